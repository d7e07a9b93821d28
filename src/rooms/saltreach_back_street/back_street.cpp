/*
 * Decides what happens at the back street's doors, for the day room and the night room alike. The
 * town's common rules fill the reply, then the dilapidated house may still refuse by its flag,
 * with a caption that depends on the stage. By day, a passage that goes through also fades out the
 * wind.
 */
#include "rooms/saltreach_back_street/back_street.h"

#include "main/memory/story_flags.h"
#include "main/sound/sound.h"
#include "main/tasks/session.h"
#include "rooms/kit/doors.h"
#include "stages/saltreach/saltreach_areas.h"

namespace {

constexpr ShutDoor _gHouseByDay = {.area = area::SaltreachDilapidatedHouse,
                                   .openFlag = GAME_FLAG_DILAPIDATED_HOUSE_DOOR_UNLOCKED,
                                   .caption = 2};
constexpr ShutDoor _gHouseByNight = {.area = area::SaltreachDilapidatedHouse,
                                     .openFlag = GAME_FLAG_DILAPIDATED_HOUSE_DOOR_UNLOCKED,
                                     .caption = 9};

} // namespace

s32 back_street::resolveDoor(const RoomEventMsg& request, RoomEventMsg& reply) {
    constexpr s16 FADE_FRAMES = 15;
    const bool isDay = gGameSession->location.stage == STAGE_SALTREACH;
    // Has to come first: passDoor and the queryOnly test below work on the reply that is filled
    // here.
    resolveInSaltreach(request, reply);
    if (request.areaId == area::SaltreachDilapidatedHouse &&
        passDoor(isDay ? _gHouseByDay : _gHouseByNight, reply) == ROOM_VARIANT_TRANSITION_REFUSED) {
        return ROOM_VARIANT_TRANSITION_REFUSED;
    }
    // A mere query mustn't silence the wind, and a refused house has already returned above.
    if (isDay && !reply.queryOnly) {
        sndEvtRequestScriptStop(SOUND_WIND, FADE_FRAMES);
    }
    return ROOM_VARIANT_TRANSITION_DIRECT;
}
