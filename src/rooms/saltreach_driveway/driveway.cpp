/*
 * Decides whether she may leave the driveway and what she is told if not. A request first gets its
 * reply filled in by the stage's resolver, and the helpers then work on that reply. The target
 * area and the game flags choose between opening the way, a staged door and a refusal with a
 * caption. The sounds that go with captions are looked up by cue number in a small table.
 */
#include "rooms/saltreach_driveway/driveway.h"

#include "gameplay/combat/combat.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/tasks/session.h"
#include "rooms/kit/doors.h"
#include "rooms/kit/sounds.h"
#include "stages/saltreach/saltreach_areas.h"

namespace {

using namespace driveway;

constexpr StagedDoor _gFactoryDoor = {
    .seenFlag = GAME_FLAG_DRIVEWAY_TO_FACTORY_SCENE, .caption = CAPTION_FACTORY_OPENS, .sound = 0x52190003};
constexpr RoomSound _gSounds[] = {{.cue = 8, .sound = 0x52190008}, {.cue = 10, .sound = 0x5219000A}};

/// She only reads why.
s32 _stop(Caption caption, const RoomEventMsg& passage) {
    refuseDoor(caption, passage);
    return ROOM_VARIANT_TRANSITION_HANDLED;
}

/// Down to the water hole. The dog doesn't climb.
s32 _climbDown(const RoomEventMsg& passage) {
    constexpr s32 BRASK_STAYS_BEHIND = 2;
    if (gameFlagGetNibble(GAME_FLAG_DRIVEWAY_PROGRESS) != ROPE_HANGS) {
        // During the battle with the bats the refusal comes without a caption.
        const bool isFighting = gGameSession->location.variant == VARIANT_WITH_BATS && sceneIsBattleActive();
        return isFighting ? ROOM_VARIANT_TRANSITION_REFUSED : refuseDoor(CAPTION_TOO_STEEP, passage);
    }
    // A query must leave the dog's schedule as it is, so it changes on a real passage alone.
    if (!passage.queryOnly &&
        gameFlagGetNibble(GAME_FLAG_COMPANION_2_SCHEDULE) == BRASK_FACTORY_TO_JUNK_YARD) {
        gameFlagSetNibble(GAME_FLAG_COMPANION_2_SCHEDULE, BRASK_STAYS_BEHIND);
    }
    return openDoor(passage);
}

} // namespace

s32 driveway::resolveDoor(const RoomEventMsg& request, RoomEventMsg& reply) {
    resolveInSaltreach(request, reply);
    switch (request.areaId) {
    case area::SaltreachMainStreet:
        return gameFlagGetNibble(GAME_FLAG_NIGHT_MOTEL_BALCONY_SCENE_SEEN)
                   ? _stop(CAPTION_STREET_BURNS, reply)
                   : openDoor(reply);
    case area::SaltreachWaterHole:
        return _climbDown(reply);
    case area::SaltreachFactory:
        return gameFlagGetNibble(GAME_FLAG_DRIVEWAY_FACTORY_DOOR_LOCKED) == 1
                   ? _stop(CAPTION_BOLTED, reply)
                   : passDoor(_gFactoryDoor, reply);
    default:
        return ROOM_VARIANT_TRANSITION_DIRECT;
    }
}

s32 driveway::cue(s32 number) {
    return playCue<_gSounds>(number);
}
