// The heliport, under an open sky. Soldiers hold it: one of them sells, and Orsk or Pell waits for Kesra.
// Brask sits in the middle, and won't go on before he has what he has lost.
#include "actors/park_scenes.h"
#include "gameplay/areas/area.h"
#include "gameplay/collision/grid_patch.h"
#include "gameplay/heroine/game_actor.h"
#include "gameplay/heroine/player_actor.h"
#include "gameplay/items/item_ids.h"
#include "gameplay/scenes/scene.h"
#include "gameplay/views/wanted_view.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/models/tmd.h"
#include "main/sound/sound.h"
#include "main/tasks/session.h"
#include "rooms/kit/doors.h"
#include "rooms/kit/key_items.h"
#include "rooms/kit/question.h"
#include "rooms/kit/room_logic.h"
#include "rooms/kit/sounds.h"
#include "rooms/kit/who_is_there.h"
#include "shared/kit/creature_messages.h"
#include "shared/scene/room_child.h"
#include "stages/verdance/verdance_areas.h"
#include "stages/verdance/verdance_rooms.h"

#include <iterator>

// --- Its tables

#define ROOM_NAME Shelter1fHeliport
#define ROOM_MODULE "shelter_1f_heliport"
#define ROOM_MESH "043B4"
#define ROOM_VIEW_BOUNDARY_TRIGGERS 12
#define ROOM_ACTION_TRIGGERS 21
#define ROOM_FLOOR_CLASS 1
#define ROOM_POINT_LIGHTS 1
#define ROOM_CONE_LIGHTS 4
#define ROOM_VIEWS(view)                                                                                     \
    view(1) view(2, 160, 9) view(3, 160, 9) view(4, 160, 9) view(5, 160, 9) view(6) view(7) view(8) view(9)  \
        view(10) view(11, 160, 9) view(12)
#define ROOM_THINGS 3 // Orsk's gifts
#include "rooms/kit/room_tables.h"

namespace {

// These have to agree with the numbers in ROOM_VARIANTS at the end; they choose who talks and
// which placements are restored.
constexpr u8 VARIANT_PELL = 1, VARIANT_ORSK = 2;
u8 _variant() {
    return gGameSession->location.variant;
}

// --- The dog: she walks round him while he begs.

enum Request : s32 { NOT_YET_ASKED, HAS_ASKED };
// Needs the companion to be present as well as the request to stand at HAS_ASKED; any other state
// of it counts as not begging.
bool _isBegging() {
    return gameGetTaskSlot(GAME_TASK_SLOT_COMPANION) &&
           gameFlagGetNibble(GAME_FLAG_HELIPORT_SOLDIER_REQUEST_STATE) == HAS_ASKED;
}

// The box that keeps her from walking through the dog. shelter1fHeliportUpdateCompanionObstacle
// lays it into the collision grid around him.
WorldCollisionGrid _gShelter1fHeliportCompanionObstacleTemplate;
CY_COLLISION("shelter_1f_heliport_collision_03CEC", _gShelter1fHeliportCompanionObstacleTemplate);

// The teddy bear is accepted while the dog begs and when she is at the spot for it; anything else
// is refused. The schedule is moved on as the scene starts, not when it ends.
s32 _useKeyItem(s32 item) {
    if (item != INVENTORY_COLLECTION_ID_TEDDY_BEAR || !_isBegging() || !keyItemSpot()) {
        return ROOM_KEY_ITEM_USE_REFUSED;
    }
    gameFlagSetNibble(GAME_FLAG_COMPANION_2_SCHEDULE, BRASK_SHELTER_1F);
    return keyItemScene(gActor161500CompleteCompanionRequestTaskDesc);
}

// --- Doors

void _stopAmbience() {
    // The two sounds are the ones that _start sets going, so the lists have to be kept alike.
    constexpr s32 KEEPS_RELEASE = 1;
    for (const s32 sound : {0x55040006, 0x55040007}) {
        sndEvtRequestScriptStop(sound, KEEPS_RELEASE);
    }
}

// With no seenFlag, it is staged at each passage.
constexpr StagedDoor _gBulwarkDoor = {.fades = true, .caption = 41, .sound = 0x55040001};

s32 _resolveDoor(const RoomEventMsg& request, RoomEventMsg& reply) {
    constexpr s32 CAPTION_TALK_FIRST = 43;
    resolveInVerdance(request, reply);
    const bool isTent = request.areaId == area::Shelter1fTent;
    // Doors to other areas go straight through, without touching the ambience.
    if (!isTent && request.areaId != area::Shelter1fBulwark) {
        return ROOM_VARIANT_TRANSITION_DIRECT;
    }
    // In Pell's variant the bulwark stays closed until the talk has made some progress; the tent
    // can be entered before. A query gets the same answer, without the caption.
    if (!isTent && _variant() == VARIANT_PELL && !gameFlagGetNibble(GAME_FLAG_HELIPORT_TALK_PROGRESS)) {
        if (!reply.queryOnly) {
            captionSay(CAPTION_TALK_FIRST, CAPTION_STOPS_ALL);
        }
        return ROOM_VARIANT_TRANSITION_HANDLED;
    }
    // Stopped on a real passage alone: a query leaves her in the room, which would then fall
    // silent.
    if (!reply.queryOnly) {
        _stopAmbience();
    }
    return isTent ? ROOM_VARIANT_TRANSITION_DIRECT : passDoor(_gBulwarkDoor, reply);
}

// --- Talks

s32 _act(const DirectionActionRequest& request) {
    // The numbers run from 1 to 5. ACTION_TALK depends on who is here, and does nothing in a
    // variant without Pell or Orsk.
    enum Action : u8 { ACTION_TALK = 1, ACTION_SOLDIER_B, ACTION_SOLDIER_A, ACTION_SHOP, ACTION_DOG };
    switch (request.actionId) {
    case ACTION_TALK:
        if (_variant() == VARIANT_PELL) {
            actor260500StartHeliportConversation();
        } else if (_variant() == VARIANT_ORSK) {
            actor260400StartHeliportConversation();
        }
        break;
    case ACTION_SOLDIER_B:
        actor161500StartSoldierBTalkB();
        break;
    case ACTION_SOLDIER_A:
        actor161500StartSoldierBTalkA();
        break;
    case ACTION_SHOP:
        actor161500StartSoldierBShopConversation();
        break;
    case ACTION_DOG:
        actor161500StartCompanionRequestReminder();
        break;
    }
    return 0;
}

enum Caption : s32 { CAPTION_RADIO = 33, CAPTION_MAP, CAPTION_MAP_GUARDED = 37 };

/// Until she has heard enough.
void _capDialogueLoopTask(Task* task) {
    // One task serves the whole talk: whenever roomAsk reports true, roomAskAgain sends it back to
    // the question.
    constexpr RoomQuestion QUESTION = {
        .caption = CAPTION_RADIO, .no = 15, .playback = CAP_PLAYBACK_DISPLAY_TRANSITION};
    if (roomAsk(task, QUESTION)) {
        roomAskAgain(task);
    }
}
TaskDesc _gDialogueLoopTaskDesc = taskRow(TASK_PRIORITY_CONTROLLER, _capDialogueLoopTask);

s32 _obey(s32 command) {
    if (command == CAPTION_RADIO) {
        roomChildSpawn(_gDialogueLoopTaskDesc, 0, 0);
    } else if (command == CAPTION_MAP) {
        // Whose map it is shows it to her once they know each other.
        const s32 talks = _variant() == VARIANT_PELL ? 2 : 1;
        // With Pell it takes two talks, otherwise one. After a single talk Pell's variant still
        // gives caption 37, while Orsk's already gives 34.
        const bool isShown = gameFlagGetNibble(GAME_FLAG_SOLDIER_B_TALK_COUNT_B) >= talks;
        captionSay(isShown ? CAPTION_MAP : CAPTION_MAP_GUARDED, CAPTION_STOPS_NOBODY);
    }
    return 0;
}

// --- Who is seen: scenes have the views from 6 to 10 to themselves.

constexpr u8 SHOWN = ACTOR_DRAW_SHOW, AWAY = ACTOR_DRAW_RELEASE;
// A row is a view and a column a placed actor, in the order of the placements below: Pell or Orsk,
// the soldier at the tent, the one at the gate, the seller. Row 0 belongs to no view of the room.
// The five empty rows, 6 to 10, are skipped by _update, but they keep the last row at index 11.
constexpr u8 _gPlacedActorDrawModesByView[][4] = {
    {AWAY, AWAY, AWAY, AWAY},
    {SHOWN, SHOWN, SHOWN, SHOWN},
    {AWAY, AWAY, SHOWN, SHOWN},
    {SHOWN, SHOWN, AWAY, AWAY},
    {SHOWN, SHOWN, AWAY, AWAY},
    {AWAY, AWAY, SHOWN, SHOWN},
    {},
    {},
    {},
    {},
    {},
    {AWAY, AWAY, SHOWN, SHOWN},
};

void _update(Task*) {
    constexpr u8 FIRST_OF_SCENES = 6, LAST_OF_SCENES = 10;
    const u8 view = wantedView();
    const bool isOfScene = view >= FIRST_OF_SCENES && view <= LAST_OF_SCENES;
    // Leaves the draw modes alone where the table has no say. View 8 belongs to the scenes, and
    // view 12 lies past the last row, 11. Variants above 2 have other actors than the columns
    // assume.
    if (view >= std::size(_gPlacedActorDrawModesByView) || isOfScene || _variant() > VARIANT_ORSK) {
        return;
    }
    for (s32 actor = 0; actor != 4; actor++) {
        sceneSetPlacedActorDrawMode(actor, _gPlacedActorDrawModesByView[view][actor]);
    }
}

// The scenes are restored first, because the obstacle takes the dog's place as it is at that
// moment. _update is called at once so that the draw modes are right before its first regular
// turn.
void _start(Task* room) {
    if (_variant() == VARIANT_PELL) {
        actor260500RestoreHeliportPlacement();
    } else if (_variant() == VARIANT_ORSK) {
        actor260400RestoreHeliportPlacement();
    }
    if (gameGetTaskSlot(GAME_TASK_SLOT_COMPANION)) {
        actor161500RestoreCompanionRequestScene();
    }
    shelter1fHeliportUpdateCompanionObstacle(0);
    _update(room);
    gpuResetAndInvalidateModelBuffers();
    tmdResetAuxHeapAndRestoreBuffers();
    startSounds({0x55040006, 0x55040007});
}
constexpr RoomLogic _gRoom = {.doors = onMessage<_resolveDoor>,
                              .action = onMessage<_act>,
                              .command = onMessage<_obey>,
                              .keyItem = onMessage<_useKeyItem>,
                              .start = _start,
                              .update = _update};

// --- Who is here, by variant: Pell or Orsk, two soldiers who talk, and one who sells

constexpr AreaPlacement _soldier(s16 x, s16 z, s16 yaw) {
    return {.entryId = 116, .x = x, .z = z, .yaw = yaw};
}
// The same three soldiers serve both variants, so a change here moves them in both.
constexpr AreaPlacement TALKS_AT_TENT = _soldier(420, 2640, 300), TALKS_AT_GATE = _soldier(10420, 5120, 3300),
                        SELLS = _soldier(6960, -1500, 0);
// The order gives each actor its number, which _update uses as the column of the draw modes. A new
// entry goes at the end, or the table has to change with it.
auto _gPellPlacements = placements({
    {.entryId = 115, .x = 860, .z = 6730, .yaw = 2048},
    TALKS_AT_TENT,
    TALKS_AT_GATE,
    SELLS,
});
// Orsk has Pell's number and spot, so one table of draw modes fits both variants.
auto _gOrskPlacements = placements({
    {.entryId = 144, .x = 860, .z = 6730, .yaw = 2048},
    TALKS_AT_TENT,
    TALKS_AT_GATE,
    SELLS,
});
// One resource for all three soldiers, who share the entryId 116.
constexpr AreaResource SOLDIERS = {.entryId = 116, .fileNumber = 615, .taskTable = gActor161500SoldierBTasks};
auto _gPellResources = resources(
    {SOLDIERS, {.entryId = 115, .fileNumber = 605, .fileGroupIndex = 1, .taskTable = &gActor260500PellTask}});
auto _gOrskResources = resources(
    {SOLDIERS,
     {.entryId = 144, .fileNumber = 604, .fileGroupIndex = 1, .taskTable = gActor260400OrskFenwrightTasks}});

} // namespace

// Lays the dog's box where he sits while he begs, and far off in height otherwise. The box doesn't
// follow by itself: after a change of the request or of his place this has to be called again. The
// argument isn't used.
void shelter1fHeliportUpdateCompanionObstacle(s32) {
    constexpr s32 OUT_OF_REACH = 10000;
    const Task* const dog = gameGetTaskSlot(GAME_TASK_SLOT_COMPANION);
    // Without a dog the player's place serves instead. _isBegging is then false, so the box is
    // moved out of reach and doesn't close round her.
    const Task* const followed = dog ? dog : gameGetTaskSlot(GAME_TASK_SLOT_PLAYER);
    if (!followed) {
        return;
    }
    // A copy, so that the shift below moves the box and not the actor.
    MATRIX place = playerActorRoot(followed).coord;
    // While he begs the height changes by 0 and the box stands around him. Otherwise it gets 10000
    // more and blocks nobody on the ground.
    place.t[1] += _isBegging() ? 0 : OUT_OF_REACH;
    gridPatchApplyBoxAround(_gShelter1fHeliportCompanionObstacleTemplate, place);
}

ROOM_LOGIC(shelter1fHeliportRoomTask, _gRoom);

void shelter1fHeliportNoOpEffectTask(Task*) {}

// --- What the stage's tables name

// From the bulwark and the tent
DirectionWarpEntry gShelter1fHeliportWarpEntries[2] = {
    {.player = {.yaw = 3072, .x = 9920, .z = 3450},
     .companion = {.yaw = 3072, .x = 10130, .z = 2880},
     .arrivalSound = 0x55040002,
     .departureSound = 0x55040001,
     .initialView = 11},
    {.player = {.yaw = 1024, .x = 440, .z = 4340},
     .companion = {.yaw = 3072, .x = 10130, .z = 2880},
     .initialView = 3},
};
// Entry 0 comes from the bulwark, entry 1 from the tent. The companion has the same spot in both,
// far from the tent, and the way from the tent names no sounds.
CY_LOCATION_TABLE(gShelter1fHeliportWarpEntries);
ROOM_VARIANTS(gShelter1fHeliportAreaVariants, {1, _gPellPlacements, _gPellResources},
              {2, _gOrskPlacements, _gOrskResources});
