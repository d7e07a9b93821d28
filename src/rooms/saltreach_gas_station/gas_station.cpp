/*
 * Answers the gas station's requests for doors and sounds. A door is first resolved by the rules
 * of the whole town; then the main street may be blocked by a flag, and the general store may be
 * shut or refused because of a fight. Sound cues are looked up in a table, except that one also
 * depends on the caption's answer.
 */
#include "rooms/saltreach_gas_station/gas_station.h"

#include "gameplay/combat/combat.h"
#include "gameplay/scripts/cap_player.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/tasks/session.h"
#include "rooms/kit/doors.h"
#include "rooms/kit/sounds.h"
#include "stages/saltreach/saltreach_areas.h"

namespace {

constexpr u8 VARIANT_ENCOUNTER = 1;
enum Caption : s32 { CAPTION_STORE_SHUT = 7, CAPTION_STREET_BLOCKED = 8, CAPTION_NOT_NOW = 21 };

constexpr ShutDoor _gStoreDoor = {.area = area::SaltreachGeneralStore,
                                  .openFlag = GAME_FLAG_GENERAL_STORE_DOOR_UNLOCKED,
                                  .caption = CAPTION_STORE_SHUT};

// Takes all three: the night stage, variant 1 and a battle still going on. Once it is won, the
// store's door follows its usual rule again.
bool _isEncounterOn() {
    const GameLocationKey& here = gGameSession->location;
    return here.stage == STAGE_SALTREACH_NIGHT && here.variant == VARIANT_ENCOUNTER && sceneIsBattleActive();
}

constexpr s32 CUE_WITH_ANSWER = 131;
constexpr RoomSound _gSounds[] = {
    {.cue = 5, .sound = 0x52010005},   {.cue = 7, .sound = 0x52010007},
    {.cue = 10, .sound = 0x5201000A},  {.cue = 13, .sound = 0x5201000D},
    {.cue = 17, .sound = 0x52010011},  {.cue = 19, .sound = 0x52010013},
    {.cue = 109, .sound = 0x5201000B}, {.cue = 115, .sound = 0x5201000E},
    {.cue = 130, .sound = 0x5201000B}, {.cue = CUE_WITH_ANSWER, .sound = 0x52010012},
};

} // namespace

// The town's resolver goes first because it fills the reply that the refusals then change. The
// street is blocked at exactly 1, not at other values.
s32 gas_station::resolveDoor(const RoomEventMsg& request, RoomEventMsg& reply) {
    resolveInSaltreach(request, reply);
    if (request.areaId == area::SaltreachMainStreet &&
        gameFlagGetNibble(GAME_FLAG_GAS_STATION_MAIN_STREET_BLOCKED) == 1) {
        return sayWhyNot(CAPTION_STREET_BLOCKED, reply, ROOM_VARIANT_TRANSITION_REFUSED);
    }
    if (request.areaId != area::SaltreachGeneralStore) {
        return ROOM_VARIANT_TRANSITION_DIRECT;
    }
    return _isEncounterOn() ? sayWhyNot(CAPTION_NOT_NOW, reply) : passDoor(_gStoreDoor, reply);
}

// Cue 131 stays silent while the variant key is 0; the others go straight to the table.
s32 gas_station::cue(s32 number) {
    return number != CUE_WITH_ANSWER || capGetVariantKey() ? playCue<_gSounds>(number) : 0;
}
