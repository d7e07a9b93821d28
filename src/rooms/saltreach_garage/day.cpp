// Dunmo's garage by day, between the factory and his junk yard. He watches over its door until the story
// calls him home.
#include "actors/town_scenes.h"
#include "gameplay/areas/area.h"
#include "gameplay/heroine/game_actor.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/tasks/messages.h"
#include "main/tasks/session.h"
#include "rooms/kit/doors.h"
#include "rooms/kit/lights/room_effects.h"
#include "rooms/kit/room_captions.h"
#include "rooms/kit/room_logic.h"
#include "rooms/kit/room_state.h"
#include "rooms/saltreach_garage/garage.h"
#include "shared/scene/room_child.h"
#include "stages/saltreach/desert_residents.h"
#include "stages/saltreach/saltreach_areas.h"
#include "stages/saltreach/saltreach_rooms.h"

#define ROOM_NAME SaltreachGarage
#define ROOM_MODULE "saltreach_garage"
#define ROOM_MESH "02F1C"
#define ROOM_THINGS 5 // The key of room 6, the wrench, and supplies
#include "rooms/saltreach_garage/garage_tables.h"

namespace {

// The two are not of one list: the first is compared with location.variant, the second with
// location.warp.
constexpr u8 VARIANT_WITH_DUNMO = 1, WARP_FROM_JUNK_YARD = 2;
constexpr u32 PLACE_BEFORE_DUNMO = 0;
constexpr u8 ACTION_BESIDE_DUNMO = 2;
constexpr s32 CAPTION_GONE_HOME = 19;

// --- Messages

/// Behind Dunmo's back nobody gets into his yard. Once he is at home, his dog leads her there.
s32 _enterJunkYard(const RoomEventMsg& passage) {
    // With queryOnly set she gets the answer without its effects: no refusal is played and no flag
    // is set. While he is still here the answer is HANDLED, so his refusal takes the place of the
    // passage.
    constexpr s32 ROW_REFUSAL = 1;
    const bool isGone = gameFlagGetNibble(GAME_FLAG_WATER_TANK_SCENE_SEEN);
    if (!passage.queryOnly && !isGone) {
        roomChildSpawn(gActor120300TaskDescriptors[ROW_REFUSAL], 0, 0);
    } else if (!passage.queryOnly && !gameFlagGetNibble(GAME_FLAG_GARAGE_JUNK_YARD_DOOR_PASSED)) {
        // Done at the first passage; the flag keeps later ones from sending the companion to the
        // yard again.
        gameFlagSetNibble(GAME_FLAG_GARAGE_JUNK_YARD_DOOR_PASSED, 1);
        gameFlagSetNibble(GAME_FLAG_COMPANION_2_SCHEDULE, BRASK_JUNK_YARD);
    }
    return isGone ? ROOM_VARIANT_TRANSITION_DIRECT : ROOM_VARIANT_TRANSITION_HANDLED;
}

s32 _resolveDoor(const RoomEventMsg& request, RoomEventMsg& reply) {
    // Has to come first, since _enterJunkYard reads the reply and not the request. For the other
    // doors the answer is DIRECT, whatever the story says.
    resolveInSaltreach(request, reply);
    return request.areaId == area::SaltreachJunkYard ? _enterJunkYard(reply) : ROOM_VARIANT_TRANSITION_DIRECT;
}

s32 _act(const DirectionActionRequest& action) {
    // While he is here nothing is said. The answer is 0 in both cases.
    if (action.actionId == ACTION_BESIDE_DUNMO && gGameSession->location.variant != VARIANT_WITH_DUNMO) {
        captionSay(CAPTION_GONE_HOME, CAPTION_HOLDS_ACTORS);
    }
    return 0;
}

constexpr RoomCaption _gCaptions[] = {
    {.command = 16, .caption = 22, .flag = GAME_FLAG_TRAILER_COACH_WRENCH_TOLD},
    {.command = 16},
};

// --- Its start

constexpr ActorTransform _gCompanionComesIn = {{1680, 0, 6170, 0}, {0, 2048, 0, 0}};

void _start(Task*) {
    constexpr s32 CALL_OF_ARRIVAL = 1, CALL_ABOUT_DUNMO = 2;
    const GameLocationKey& here = gGameSession->location;
    Task* const companion = gameGetTaskSlot(GAME_TASK_SLOT_COMPANION);
    // The companion's slot may be empty, hence the test. One who comes with her from the yard is
    // put at a fixed place by the door's warp, 2; other ways in leave the companion alone.
    if (companion && here.warp == WARP_FROM_JUNK_YARD) {
        taskMessageDispatch(companion, GAME_ACTOR_MESSAGE_PLACE, taskMessageWord(&_gCompanionComesIn), 0);
    }
    // Moves the index from 1 to 2 and starts the telephone's count afresh. While the index stays
    // at 2, later visits leave the count as it is.
    if (gameFlagGetNibble(GAME_FLAG_STORY_DIALOGUE_INDEX) == CALL_OF_ARRIVAL) {
        gameFlagSetNibble(GAME_FLAG_TELEPHONE_DIALOGUE_COUNTER, 0);
        gameFlagSetNibble(GAME_FLAG_STORY_DIALOGUE_INDEX, CALL_ABOUT_DUNMO);
    }
    // Place 0 goes with the variant that has Dunmo in it and is switched off in the others.
    if (here.variant != VARIANT_WITH_DUNMO) {
        roomSetPlaceOn(PLACE_BEFORE_DUNMO, false);
    }
}

constexpr RoomLogic _gRoom = {.doors = onMessage<_resolveDoor>,
                              .action = onMessage<_act>,
                              .command = onMessage<sayCaption<_gCaptions>>,
                              .sound = onMessage<playCue<garage::SOUNDS>>,
                              .start = _start};

constexpr RoomEffects _gEffects = {};

// --- Who is here, by variant

constexpr u8 DUNMO = 106;
// entryId ties him to his resources below, so both lists must carry the same number. A yaw of 3072
// out of 4096 is three quarters of a circle, the same direction as -1024.
auto _gDunmoPlacements = placements({{.entryId = DUNMO, .x = 4700, .z = 5000, .yaw = 3072}});
auto _gDunmoResources =
    resources({{.entryId = DUNMO, .fileNumber = 203, .taskTable = gActor120300TaskDescriptors}});
/// Once he stays at home, others come for what he has left.
auto _gChaserPlacements = placements(
    {{.entryId = 1, .x = 7400, .z = 3100, .yaw = 3072}, {.entryId = 1, .x = 6600, .z = 1800, .yaw = 3072}});

} // namespace

ROOM_LOGIC(saltreachGarageRoomTask, _gRoom);

/// Nothing shines here by day.
ROOM_EFFECTS(saltreachGarageEffectNoopTaskD6, _gEffects);

// --- What the stage's tables name

ROOM_VARIANTS(gSaltreachGarageAreaVariants, {1, _gDunmoPlacements, _gDunmoResources},
              {3, _gChaserPlacements, gFilesOf<DESERT_CHASER>});
