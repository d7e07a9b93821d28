// The mine's gorge. A board that she brings along bridges it, and then the room has another floor and other
// views. Bats come out of the deep when she first looks down, and the cavern's door has no power yet.
#include "rooms/mine_gorge/mine_gorge.h"

#include "gameplay/areas/area.h"
#include "gameplay/combat/combat.h"
#include "gameplay/heroine/game_actor.h"
#include "gameplay/heroine/heroine_clips.h"
#include "gameplay/heroine/player_actor.h"
#include "gameplay/items/item_inventory.h"
#include "gameplay/scripts/script_rows.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/sound/stagemusic.h"
#include "main/tasks/session.h"
#include "port/assets/assets.h"
#include "rooms/kit/doors.h"
#include "rooms/kit/key_items.h"
#include "rooms/kit/lights/mine_lamps.h"
#include "rooms/kit/lights/room_effects.h"
#include "rooms/kit/room_logic.h"
#include "rooms/kit/room_state.h"
#include "rooms/kit/scenes/desert_waves.h"
#include "rooms/kit/sounds.h"
#include "stages/saltreach/desert_residents.h"
#include "stages/shelter/shelter_areas.h"
#include "stages/shelter/shelter_rooms.h"
#include "vantic/libgpu.h"

#include <iterator>

// --- Its tables, by state: the gorge, and with the board over it

#define ROOM_NAME MineGorge
// A room with two states, the open gorge and the gorge with the board across, which differ in
// mesh, action triggers and order of views. Using the oak board at its spot sets a flag, switches
// the state and hands a task to the key item kit, which plays the scene and takes the board from
// her. In the ambush variant an action plays the bats' scene once; on later visits the start
// handler tells them that they are already there. The start handler also cuts the power of the
// cavern's door when the story has got that far.
#define ROOM_MODULE "mine_gorge"
#define ROOM_MESHES(mesh) mesh(CollisionGrid, "01BC4") mesh(BridgedCollisionGrid, "02430")
#define ROOM_VIEW_BOUNDARY_TRIGGERS 20
#define ROOM_ACTION_TRIGGERS 8
#define ROOM_TABLES(table) table(WorldCollisionTrigger, BridgedActionTriggers, 5)
#define ROOM_STEPS(steps) steps(GroundFootstepSounds) steps(BoardFootstepSounds)
// Ground and edge share their footsteps, only the board has its own.
#define ROOM_SURFACES(silent, heard)                                                                         \
    silent(SolidSurface) silent(OpenSurface, 1) heard(GroundSurface, GroundFootstepSounds, 2)                \
        heard(BoardSurface, BoardFootstepSounds, 3) heard(EdgeSurface, GroundFootstepSounds, 4)
#define ROOM_POINT_LIGHTS 6
#define ROOM_VIEWS(view)                                                                                     \
    view(1) view(2, 160, 9) view(3, 160, 9) view(4, 160, 9) view(5, 160, 9) view(6, 160, 9) view(7, 160, 9)  \
        view(8, 160, 9) view(9, 160, 9) view(10, 160, 9) view(11, 160, 9)
// The bridged state names only what differs from the first. room_tables.h expands this, so
// _gBridgedViews has to be declared before that include.
#define ROOM_STATES(same)                                                                                    \
    same, STATE(.mesh = &OWN(BridgedCollisionGrid), .actions = OWN(BridgedActionTriggers),                   \
                .views = _gBridgedViews)

namespace {

// All eleven views in another order: 7, 8 and 9 change places with 3, 4 and 5, the rest stay where
// they were.
u8 _gBridgedViews[] = {1, 2, 7, 8, 9, 6, 3, 4, 5, 10, 11};

} // namespace

#include "rooms/kit/room_tables.h"

namespace {

// States count from 1, the open gorge being the first.
constexpr u8 STATE_BRIDGED = 2, VARIANT_AMBUSH = 1;
constexpr u16 ITEM_OAK_BOARD = 287;

constexpr s32 POWER_PANEL_DONE = 2;
constexpr u8 ACTION_AMBUSH = 1;
constexpr s32 CAPTION_POWER_LOST = 8;
constexpr u8 MUSIC_ENTRY = 1;

// The door is shut as long as its flag is 0. _start can clear the flag again, which shuts a door
// that had power.
constexpr ShutDoor _gShutDoors[] = {
    {.area = area::MineCavern, .openFlag = GAME_FLAG_MINE_GORGE_CAVERN_DOOR_POWERED, .caption = 3}};
constexpr RoomSound _gSounds[] = {{.cue = 10, .sound = 0x5405000A}};

// --- Who is here, by variant

constexpr AreaPlacement _bat(s16 x, s16 y, s16 z, u16 mode) {
    return {.entryId = 37, .mode = mode, .x = x, .y = y, .z = z, .yaw = 2048};
}
// The same twelve places serve the ambush and the plain variants; only height and mode differ. As
// y grows downwards, 2600 is deep in the gorge and -1900 above it.
constexpr auto _bats(s16 y, u16 mode) {
    return placements({_bat(8200, y, 900, mode), _bat(8900, y, 1400, mode), _bat(9500, y, 2100, mode),
                       _bat(10100, y, 1100, mode), _bat(10700, y, 1800, mode), _bat(11300, y, 1300, mode),
                       _bat(8500, y, 2300, mode), _bat(9200, y, 600, mode), _bat(9900, y, 2600, mode),
                       _bat(10400, y, 500, mode), _bat(11000, y, 2400, mode), _bat(11600, y, 900, mode)});
}
auto _gAmbushPlacements = _bats(2600, 20); // in the deep
auto _gBatPlacements = _bats(-1900, 0);
// Those at z 300 are turned by 2048, half a circle, against those on the other side.
auto _gSucklerPlacements = placements({
    {.entryId = 15, .x = 4300, .y = -1500, .z = 3800, .yaw = 0},
    {.entryId = 15, .x = 6400, .y = -1700, .z = 300, .yaw = 2048},
    {.entryId = 15, .x = 7600, .y = -1400, .z = 3100, .yaw = 0},
    {.entryId = 15, .x = 12700, .y = -1600, .z = 300, .yaw = 2048},
    {.entryId = 15, .x = 14400, .y = -1500, .z = 3800, .yaw = 0},
    {.entryId = 15, .x = 16900, .y = -1700, .z = 3800, .yaw = 0},
});
auto _gSucklerAndMothPlacements = placements({
    {.entryId = 15, .x = 5200, .y = -1600, .z = 3800, .yaw = 0},
    {.entryId = 15, .x = 7100, .y = -1500, .z = 300, .yaw = 2048},
    {.entryId = 15, .x = 13100, .y = -1400, .z = 3800, .yaw = 0},
    {.entryId = 15, .x = 15900, .y = -1700, .z = 300, .yaw = 2048},
    {.entryId = 7, .x = 2900, .y = -1200, .z = 1400},
    {.entryId = 7, .x = 4100, .y = -1500, .z = 2300},
    {.entryId = 7, .x = 5700, .y = -1100, .z = 1600},
    {.entryId = 7, .x = 7300, .y = -1400, .z = 2200},
    {.entryId = 7, .x = 12300, .y = -1300, .z = 1200},
    {.entryId = 7, .x = 13900, .y = -1500, .z = 2600},
    {.entryId = 7, .x = 15100, .y = -1100, .z = 1700},
    {.entryId = 7, .x = 16700, .y = -1400, .z = 2900},
});

// --- The ambush

CY_CLIP_FLAT("mine_gorge_animation_00C98", _gLooksDownClip, KESRA_PARTS);
// The size of the bank counts the null entry too, so it asks for two places, of which the first is
// 47.
const AnimationSet* _gEncounterClips[] = {&_gLooksDownClip, nullptr};
constexpr AnimationBankCopyRequest _gEncounterClipBank = {_gEncounterClips, std::size(_gEncounterClips)};
constexpr s32 CLIP_LOOKS_DOWN = 47; // the first of them
constexpr s32 RATE_HALF = 8;

// The bats are called before she looks down, and the battle is engaged before she is let go, so
// she never walks freely between the scene and the fight.
EvsCommand _gEncounterScript[] = {
    scriptCaptions(4),
    scriptAddClips(GAME_TASK_SLOT_PLAYER, &_gEncounterClipBank),
    scriptPlayerPlays(&gScriptRequest<PLAYER_ANIMATION_IDLE, 10>),
    scriptPause(),
    scriptSound(0x54050007),
    scriptRun(sendBats, BATS_COME),
    scriptPause(),
    scriptTellPlayer(ANIMATION_MESSAGE_SET_RATE, RATE_HALF),
    scriptPlayerPlays(&gScriptRequest<CLIP_LOOKS_DOWN, 7, true>),
    scriptPause(),
    scriptRun(sceneEngageBattle),
    scriptWait(3),
    scriptLetGo(),
    scriptEnd(),
};

s32 _act(const DirectionActionRequest& request) {
    // Three things must hold: the right action, a scene not yet seen, and the variant whose bats
    // wait in the deep.
    if (request.actionId == ACTION_AMBUSH && !gameFlagGetNibble(GAME_FLAG_MINE_GORGE_CUTSCENE_SEEN) &&
        gGameSession->location.variant == VARIANT_AMBUSH) {
        // Set before the scene starts, so that stepping on the trigger again can't start it twice.
        // On the next visit _start reads it.
        gameFlagSetNibble(GAME_FLAG_MINE_GORGE_CUTSCENE_SEEN, 1);
        evsStartScript(_gEncounterScript, EVENT_SCRIPT_HUD_HIDE_RESTORE);
    }
    return 0;
}

// --- The oak board

constexpr s32 CLIP_STANDS_UP = 24;

// Takes over from _oakBoardTask with the display masked and her held. The fade to black comes
// before SetDispMask(1), so what appears first is black and not the room. She stays undrawn while
// the board is heard, and is shown again just before she stands up.
EvsCommand _gOakBoardScript[] = {
    scriptCaptions(2),
    scriptFadeOut(1),
    {EVENT_SCRIPT_OPCODE_SET_CAP_DIRECT_VIEW_IDS, 1},
    scriptWait(2),
    scriptHoldHer(0),
    scriptRun(SetDispMask, 1),
    scriptPlayerPlays(&gScriptRequest<PLAYER_ANIMATION_IDLE, 10>),
    scriptPause(),
    scriptTellPlayer(GAME_ACTOR_MESSAGE_SET_MODEL_DRAW, 0),
    scriptWait(1),
    scriptSound(0x54050009),
    scriptPause(),
    scriptFadeBack(30),
    scriptWait(30),
    scriptPause(),
    scriptViewBack(),
    scriptShow(GAME_TASK_SLOT_PLAYER),
    sheAtOnce(CLIP_STANDS_UP),
    scriptPause(),
    scriptWait(3),
    scriptLetGo(),
    scriptEnd(),
};
EvsCommand _gOakBoardSkipScript[] = {
    scriptBlack(),     scriptWait(8), scriptWait(1), scriptViewBack(), scriptCleanUp(),
    scriptBlackBack(), scriptWait(8), scriptLetGo(), scriptEnd(),
};

/// Its first frame is the one in which the menu has closed: nobody sees her before the scene.
void _oakBoardTask(Task* task) {
    // The state counts the runs: the first starts the scene, the second clears up and ends the
    // task.
    if (task->state++ == 0) {
        scriptSetHerHeld(1);
        // Blanks the display until the script turns it on again behind its fade.
        SetDispMask(0);
        evsStartScriptWithSkip(_gOakBoardScript, EVENT_SCRIPT_HUD_HIDE_RESTORE, _gOakBoardSkipScript);
    } else {
        taskKill(task);
        // Done by the task and not by a row of the script, so the board is gone from the inventory
        // even if the scene is skipped.
        inventoryClearCollectedBit(ITEM_OAK_BOARD);
    }
}
TaskDesc _gOakBoardTaskDesc = taskRow(TASK_PRIORITY_CONTROLLER, _oakBoardTask);

// Refuses any other item, a second board over the same gorge, and a place that is no key item
// spot. Otherwise the answer is whatever layBoard returns.
s32 _useKeyItem(s32 item) {
    if (item != ITEM_OAK_BOARD || gameFlagGetNibble(GAME_FLAG_MINE_GORGE_BOARD_LAID) || !keyItemSpot()) {
        return ROOM_KEY_ITEM_USE_REFUSED;
    }
    return mine_gorge::layBoard();
}

// --- The room's task

void _start(Task*) {
    // The scene that calls the bats up doesn't run a second time, so on later visits they have to
    // be told here.
    if (gGameSession->location.variant == VARIANT_AMBUSH &&
        gameFlagGetNibble(GAME_FLAG_MINE_GORGE_CUTSCENE_SEEN)) {
        sendBats(BATS_ARE_HERE);
    }
    // Happens once: the panel must be done and the refuge's state still 0, and the state is set to
    // 1 at once. Clearing the door's flag makes _gShutDoors bar the cavern, and the caption tells
    // her without stopping her.
    if (gameFlagGetNibble(GAME_FLAG_MINE_POWER_PANEL_STAGE) == POWER_PANEL_DONE &&
        !gameFlagGetNibble(GAME_FLAG_MINE_REFUGE_SCENE_STATE)) {
        gameFlagSetNibble(GAME_FLAG_MINE_REFUGE_SCENE_STATE, 1);
        gameFlagSetNibble(GAME_FLAG_MINE_GORGE_CAVERN_DOOR_POWERED, 0);
        captionSay(CAPTION_POWER_LOST, CAPTION_STOPS_NOBODY);
    }
    gStageCountdownMusicEntry = MUSIC_ENTRY;
}

// The list of shut doors is part of the door handler's type, so a door added there is checked
// without further code.
constexpr RoomLogic _gRoom = {.doors = onMessage<openDoors<resolveInShelter, _gShutDoors>>,
                              .action = onMessage<_act>,
                              .keyItem = onMessage<_useKeyItem>,
                              .sound = onMessage<playCue<_gSounds>>,
                              .start = _start};

// --- Lamps

constexpr SVECTOR _gFlarePoints[] = {
    {980, -2030, 3720, 0},  {2950, -2150, 260, 0},  {8960, -420, 930, 0},
    {10970, -460, 2080, 0}, {15170, -1970, 450, 0}, {17960, -1670, 3650, 0},
};
// Six rows for the six points, matched by index: lamp 1 stands at x 2950 and is seen in views 3, 6
// and 7.
constexpr GlowRow _gFlares[] = {
    mineLamp(0, viewSet(3, 6, 7)),
    mineLamp(1, viewSet(3, 6, 7)),
    mineLamp(2, viewSet(3, 4, 5, 7, 8, 9)),
    mineLamp(3, viewSet(3, 4, 5, 7, 9, 10, 11)),
    mineLamp(4, viewSet(2, 3, 4, 5, 7, 8, 9)),
    mineLamp(5, viewSet(2, 4, 5, 8, 9)),
};
// Unlike the lamps, dust is limited to views 2 and 6.
constexpr RoomEffects _gEffects = {.dustViews = viewSet(2, 6), .glows = _gFlares, .points = _gFlarePoints};

} // namespace

// The flag keeps the bridge for later and makes _useKeyItem refuse another board; the state
// changes the room now. The board itself leaves the inventory only in _oakBoardTask, so a caller
// must not drop the scene that is returned here.
RoomKeyItemUse mine_gorge::layBoard() {
    gameFlagSetNibble(GAME_FLAG_MINE_GORGE_BOARD_LAID, 1);
    roomSetState(STATE_BRIDGED);
    return keyItemScene(_gOakBoardTaskDesc);
}

ROOM_LOGIC(mineGorgeRoomTask, _gRoom);

ROOM_EFFECTS(mineGorgeDrawViewFlaresTask, _gEffects);

// --- What the stage's tables name

// From the tunnel, the refuge and the cavern
DirectionWarpEntry gMineGorgeWarpEntries[3] = {
    {.player = {.yaw = 3072, .x = 17800, .z = 1600},
     .companion = {.yaw = 3072, .x = 17800, .z = 1600},
     .arrivalSound = 0x54050002,
     .departureSound = 0x54050001,
     .initialView = 2},
    {.player = {.yaw = 2048, .x = 1731, .z = 3487},
     .companion = {.yaw = 2048, .x = 1731, .z = 3487},
     .arrivalSound = 0x54050004,
     .departureSound = 0x54050003,
     .initialView = 6},
    {.player = {.yaw = 1024, .x = 300, .z = 1500},
     .companion = {.yaw = 1024, .x = 300, .z = 1500},
     .arrivalSound = 0x54050006,
     .departureSound = 0x54050005,
     .blockedSound = 0x54050008,
     .initialView = 6,
     .mapFlagId = GAME_FLAG_MAP_MARK_MINE_GORGE_CAVERN},
};
// Only the third entry, the cavern's, has a blockedSound and a map flag; its door is the one
// listed in _gShutDoors.
CY_LOCATION_TABLE(gMineGorgeWarpEntries);
// Variant 1 has to keep the ambush placements, because VARIANT_AMBUSH is compared with that number
// in _act and _start. Variants 2 and 11 share one list of bats.
ROOM_VARIANTS(gMineGorgeAreaVariants, {1, _gAmbushPlacements, gFilesOf<BAT>},
              {2, _gBatPlacements, gFilesOf<BAT>},
              {3, _gSucklerPlacements, gFilesOf<MIND_SUCKLER, MINE_MOTH>},
              {4, _gSucklerAndMothPlacements, gFilesOf<MIND_SUCKLER, MINE_MOTH>},
              {11, _gBatPlacements, gFilesOf<BAT>});
