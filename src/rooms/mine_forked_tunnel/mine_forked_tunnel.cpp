// The mine's forked tunnel: a shaft that leads down, and a switch at its upper end. Below lies an oak board,
// behind a machine that doesn't move by itself.
#include "rooms/mine_forked_tunnel/mine_forked_tunnel.h"

#include "gameplay/areas/area.h"
#include "gameplay/heroine/game_actor.h"
#include "gameplay/heroine/heroine_clips.h"
#include "gameplay/items/placed_objects.h"
#include "gameplay/scripts/script_rows.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/sound/sound.h"
#include "main/sound/stagemusic.h"
#include "main/tasks/task.h"
#include "port/assets/assets.h"
#include "rooms/kit/doors.h"
#include "rooms/kit/lights/mine_lamps.h"
#include "rooms/kit/lights/room_effects.h"
#include "rooms/kit/question.h"
#include "rooms/kit/room_captions.h"
#include "rooms/kit/room_logic.h"
#include "rooms/kit/scenes/script_scene.h"
#include "stages/saltreach/desert_residents.h"
#include "stages/shelter/shelter_rooms.h"

// --- Its tables

#define ROOM_NAME MineForkedTunnel
// Describes the room to the kit through macros and tables, and answers what the player does in it.
// The switch's action spawns a task that asks her; on a yes, playSwitch starts a scripted scene,
// which steers the machine by commands, and sets the flag that the machine, its box and later
// visits go by. The board is reached through a caption command instead, and whether she is offered
// it depends on a flag from the gorge. Start and update both bring the pictures into line with
// what has been taken.
#define ROOM_MODULE "mine_forked_tunnel"
#define ROOM_MESH "067B0"
#define ROOM_VIEW_BOUNDARY_TRIGGERS 10
#define ROOM_ACTION_TRIGGERS 10
#define ROOM_FLOOR_CLASS 1
#define ROOM_POINT_LIGHTS 6
// Like the other ROOM_ macros this is expanded by room_tables.h, so it must be defined before that
// include.
#define ROOM_VIEWS(view)                                                                                     \
    view(1) view(2, 160, 9) view(3, 160, 9) view(4, 160, 9) view(5, 160, 9) view(6, 160, 9) view(7, 160, 9)
#define ROOM_THINGS 4 // The board, a plug, the machine
#include "rooms/kit/room_tables.h"

namespace {

using namespace mine_forked_tunnel;

constexpr u8 ACTION_SWITCH = 1;
// These numbers are handed to areaGetCurrentObjectState, and they start at 1.
enum Thing : s32 { THING_BOARD = 1, THING_PLUG };

// --- Who is here, by variant

auto _gScavengerPlacements = placements({
    {.entryId = 16, .x = 2600, .y = 380, .z = 6400},
    {.entryId = 16, .x = 1900, .y = 650, .z = 4600},
    {.entryId = 16, .x = 1200, .y = 960, .z = 2100},
    {.entryId = 16, .x = 700, .y = 960, .z = 1200},
});
// Y grows downwards. The scorpions follow the floor as it falls, from 440 at z 6000 to 960 at z
// 1600, while the moths have negative heights, up in the air.
auto _gScorpionAndMothPlacements = placements({{.entryId = 25, .x = 2400, .y = 440, .z = 6000},
                                               {.entryId = 25, .x = 900, .y = 960, .z = 1600},
                                               {.entryId = 7, .x = 2700, .y = -1100, .z = 8300},
                                               {.entryId = 7, .x = 1800, .y = -1000, .z = 7300},
                                               {.entryId = 7, .x = 2500, .y = -800, .z = 6200},
                                               {.entryId = 7, .x = 1900, .y = -700, .z = 5100},
                                               {.entryId = 7, .x = 2600, .y = -500, .z = 4100},
                                               {.entryId = 7, .x = 2000, .y = -400, .z = 3000},
                                               {.entryId = 7, .x = 1100, .y = -300, .z = 1900},
                                               {.entryId = 7, .x = 800, .y = -400, .z = 900}});
// Yaw 1024 and 3072 are a quarter and three quarters of a turn, so the suckler at x 3000 faces the
// opposite way to the two at x 1500 and 350.
auto _gScorpionAndMindSucklerPlacements =
    placements({{.entryId = 25, .x = 2200, .y = 470, .z = 5800},
                {.entryId = 25, .x = 1100, .y = 960, .z = 1800},
                {.entryId = 15, .x = 3000, .y = -1000, .z = 7000, .yaw = 1024},
                {.entryId = 15, .x = 1500, .y = -700, .z = 4900, .yaw = 3072},
                {.entryId = 15, .x = 350, .y = -400, .z = 1700, .yaw = 3072}});
auto _gBatPlacements = placements(
    {{.entryId = 37, .x = 2600, .y = -1200, .z = 6900}, {.entryId = 37, .x = 1900, .y = -800, .z = 4500}});

// --- The switch

CY_CLIP_FLAT("mine_forked_tunnel_animation_049C4", _gStandsClip, KESRA_PARTS);
CY_CLIP_FLAT("mine_forked_tunnel_animation_04C50", _gThrowsSwitchClip, KESRA_PARTS);
CY_CLIP_FLAT("mine_forked_tunnel_animation_05B1C", _gWatchesClip, KESRA_PARTS);
// The position in this array makes the clip's id: the bank starts at 47, so the empty first place
// is 47 and _gStandsClip is 48. A new order here needs the same order in Clip.
AnimationSet* const _gSwitchSceneClips[] = {nullptr, &_gStandsClip, &_gThrowsSwitchClip, &_gWatchesClip};
constexpr AnimationBankCopyRequest _gSwitchSceneClipBank = scriptClipBank(_gSwitchSceneClips, 47);
enum Clip : s32 { CLIP_STANDS = 48, CLIP_THROWS_SWITCH, CLIP_WATCHES };

constexpr ActorTransform _gAtSwitch = {{2251, 0, 9707, 0}, {0, 2047, 0, 0}};

constexpr s32 SOUND_SWITCH = 0x54070003, SOUND_MOVES = 0x54070005, SOUND_STANDS = 0x54070006;
// VIEW_SWITCH comes out as 3 and VIEW_MACHINE as 7. VIEW_SWITCH is also the view in which she
// arrives from the entrance.
enum View : u8 { VIEW_DOWN = 2, VIEW_SWITCH, VIEW_ARM = 6, VIEW_MACHINE };

// A script row holds only the address of its command, so the command is a template argument, and
// each one gets an object of its own that lasts.
template <MachineCommand COMMAND> constexpr EvsCommand _machine() {
    return scriptCommand(MACHINE, &gScriptCommand<4, 7, COMMAND>);
}
// The script starts this sound with 0 and 32 as its last values. This asks for 0 and 0 once the
// view down the way is up.
void _hearMachineFully() {
    sndEvtRequestScriptMix(SOUND_MOVES, 0, 0);
}

// The waits are matched to the machine's tables. After the arm begins to tip, 1 + 60 frames pass
// before the view changes, enough for its 54 rows. After MACHINE_ROLLS come 50 + 1 + 59 = 110
// frames, just the WAY_FRAMES of its way, and then the picture fades. Whoever changes a wait or a
// table has to keep the two together. MACHINE_RESETS comes first so that both motions start at
// their first row.
EvsCommand _gSwitchSceneScript[] = {
    scriptMusicStop(60),
    scriptHideWeapons(SCRIPT_PLAYERS),
    scriptAddClips(GAME_TASK_SLOT_PLAYER, &_gSwitchSceneClipBank),
    sheAtOnce(CLIP_THROWS_SWITCH),
    scriptWait(1),
    scriptAt(GAME_TASK_SLOT_PLAYER, &_gAtSwitch),
    _machine<MACHINE_RESETS>(),
    scriptView(VIEW_ARM),
    _machine<MACHINE_TIPS_ARM>(),
    scriptWait(1),
    scriptSound(SOUND_SWITCH),
    scriptWait(60),
    scriptView(VIEW_MACHINE),
    sheAtOnce(CLIP_WATCHES),
    scriptWait(1),
    scriptSound(SOUND_MOVES, 0, 32),
    scriptWait(20),
    _machine<MACHINE_ROLLS>(),
    scriptWait(50),
    scriptView(VIEW_DOWN),
    scriptPlayerPlays(&gScriptRequest<CLIP_STANDS, 30>),
    scriptWait(1),
    scriptRun(_hearMachineFully),
    scriptWait(59),
    scriptFadeOut(30),
    scriptSoundStop(SOUND_MOVES, 60),
    scriptWait(30),
    scriptFadeBack(0),
    scriptLetGo(),
    scriptRestoreWeapons(SCRIPT_PLAYERS),
    _machine<MACHINE_IS_PARKED>(),
    scriptView(VIEW_SWITCH),
    scriptWait(1),
    scriptSound(SOUND_STANDS),
    scriptEnd(),
};
// Has to leave the room as the full scene does: the machine parked and its box raised, the sound
// of its rolling stopped, the weapons back and the view at the switch. Parking also ends a roll
// that was still under way.
EvsCommand _gSwitchSceneSkipScript[] = {
    scriptBlack(),
    scriptSoundStop(SOUND_MOVES, 60),
    scriptWait(8),
    scriptLetGo(),
    scriptRestoreWeapons(SCRIPT_PLAYERS),
    _machine<MACHINE_IS_PARKED>(),
    scriptViewAnew(VIEW_SWITCH),
    scriptSound(SOUND_STANDS),
    scriptCleanUp(),
    scriptBlackBack(),
    scriptWait(8),
    scriptEnd(),
};

constexpr RoomQuestion _gSwitchQuestion = {.caption = 1, .yes = 1};

// Runs every frame and does nothing until roomAsk reports the yes. A no never gets as far as
// playSwitch, so the flag stays clear and the switch can be tried again.
void _switchTask(Task* task) {
    if (roomAsk(task, _gSwitchQuestion)) {
        // The tasks of machine and arm return early unless actorControl is running. Started before
        // this, the scene could give its commands, but no row of the motions would be played.
        roomReleaseHeroine(); // the machine would stand still, too
        playSwitch();
        taskKill(task);
    }
}
TaskDesc _gSwitchTaskDesc = taskRow(TASK_PRIORITY_CONTROLLER, _switchTask);

s32 _act(const DirectionActionRequest& action) {
    // Once the flag is set the switch no longer asks anything.
    if (action.actionId == ACTION_SWITCH && !gameFlagGetNibble(GAME_FLAG_MINE_FORKED_TUNNEL_SWITCH_USED)) {
        taskSpawnFromTableOnDefaultList(&_gSwitchTaskDesc, 0, 0, 0);
    }
    return 0;
}

// --- The board and the plug. They belong to two pictures.

void _showThings(Task* = nullptr) {
    // Worked out anew from the objects' states at every call, not remembered, so a thing vanishes
    // from both its pictures as soon as it counts as taken. Passing false shows the sprite again.
    const auto isTaken = [](Thing thing) { return areaGetCurrentObjectState(thing) == AREA_OBJECT_TAKEN; };
    sceneHideSprite(4, 5, isTaken(THING_BOARD));
    sceneHideSprite(5, 3, isTaken(THING_BOARD));
    sceneHideSprite(4, 6, isTaken(THING_PLUG));
    sceneHideSprite(5, 4, isTaken(THING_PLUG));
}

constexpr s32 CAPTION_BOARD = 2, CAPTION_TOO_HEAVY = 5;
enum BoardText : s16 { TEXT_ASKS, TEXT_TAKES };
constexpr RoomQuestion _gBoardQuestion = {.caption = CAPTION_BOARD, .text = TEXT_ASKS, .yes = 2};

enum BoardState : s32 { BOARD_IS_WANTED, BOARD_IS_REACHED_FOR, BOARD_IS_HANDED_OVER };

/// Even then she may still leave it there.
void _boardTask(Task* task) {
    constexpr s32 DELAY = 10;
    // Called on every frame, also after the yes; the states below only move on in frames where it
    // returns true.
    if (!roomAsk(task, _gBoardQuestion)) {
        return;
    }
    switch (task->state) {
    case BOARD_IS_WANTED:
        // The count is first lowered on the next call, so the caption follows ten calls after this
        // one.
        task->killCountdown = DELAY;
        task->state = BOARD_IS_REACHED_FOR;
        break;
    case BOARD_IS_REACHED_FOR:
        if (--task->killCountdown <= 0) {
            captionPlay(CAPTION_BOARD, CAP_PLAYBACK_IN_PLACE, TEXT_TAKES);
            task->state = BOARD_IS_HANDED_OVER;
        }
        break;
    case BOARD_IS_HANDED_OVER:
        // Her answer is given while the caption plays, so she is let go only when it is over.
        if (!capIsBusy()) {
            roomReleaseHeroine();
            taskKill(task);
        }
        break;
    }
}
TaskDesc _gBoardTaskDesc = taskRow(TASK_PRIORITY_CONTROLLER, _boardTask);

// The command bears the number of the board's caption. Once the board has been taken nothing
// happens, not even a caption.
s32 _obey(s32 command) {
    if (command != CAPTION_BOARD || areaGetCurrentObjectState(THING_BOARD) != AREA_OBJECT_PRESENT) {
        return 0;
    }
    // Until she has looked across the gorge she has no use for the board, and is only told that it
    // is too heavy.
    if (gameFlagGetNibble(GAME_FLAG_MINE_GORGE_LOOKED_ACROSS)) {
        taskSpawnFromTableOnDefaultList(&_gBoardTaskDesc, 0, 0, 0);
    } else {
        capRunCommandWithTransition(CAPTION_TOO_HEAVY);
    }
    return 0;
}

// --- The room's task

void _start(Task*) {
    gStageCountdownMusicEntry = 1;
    // Sets the sprites before the first update, so that a board taken on an earlier visit isn't
    // seen.
    _showThings();
}

constexpr RoomLogic _gRoom = {.doors = onMessage<openDoors<resolveInShelter>>,
                              .action = onMessage<_act>,
                              .command = onMessage<_obey>,
                              .start = _start,
                              .update = _showThings};

// --- Lanterns

constexpr SVECTOR _gFlarePoints[] = {
    {2250, -1870, 9120, 0}, {2250, -1260, 6010, 0}, {2250, -1060, 3200, 0}, {430, -950, 2530, 0}};
// The first number of a lamp is its index in _gFlarePoints, the set holds the views that show it.
// Lamp 1 is the point at z 6010, seen in view 4. Moving a point means renumbering here.
constexpr GlowRow _gFlares[] = {
    mineLamp(0, viewSet(2, 3)),
    mineLamp(1, viewSet(4)),
    mineLamp(2, viewSet(4)),
    mineLamp(3, viewSet(5)),
};
constexpr RoomEffects _gEffects = {.dustViews = ALL_VIEWS, .glows = _gFlares, .points = _gFlarePoints};

} // namespace

void mine_forked_tunnel::playSwitch() {
    // The flag is set right after the start and not by the last row, so it holds whether the scene
    // is watched or skipped. It must be set before either script parks the machine, as _placeBox
    // reads it then.
    evsStartScriptWithSkip(_gSwitchSceneScript, EVENT_SCRIPT_HUD_HIDE_RESTORE, _gSwitchSceneSkipScript);
    gameFlagSetNibble(GAME_FLAG_MINE_FORKED_TUNNEL_SWITCH_USED, 1);
}

ROOM_LOGIC(mineForkedTunnelRoomTask, _gRoom);

ROOM_EFFECTS(mineForkedTunnelDrawViewFlaresTask, _gEffects);

// --- What the stage's tables name

// From the entrance
DirectionWarpEntry gMineForkedTunnelWarpEntries[1] = {
    {.player = {.yaw = 2048, .x = 2350, .z = 10500},
     .companion = {.yaw = 2048, .x = 2350, .z = 10500},
     .arrivalSound = 0x54070002,
     .departureSound = 0x54070001,
     .initialView = VIEW_SWITCH},
};
CY_LOCATION_TABLE(gMineForkedTunnelWarpEntries);
// Ties a variant's number to its residents and to the files these need. A new kind of creature in
// a placement list needs its files named in the same row.
ROOM_VARIANTS(gMineForkedTunnelAreaVariants, {2, _gScavengerPlacements, gFilesOf<SCAVENGER>},
              {3, _gScorpionAndMothPlacements, gFilesOf<SCORPION, MINE_MOTH>},
              {4, _gScorpionAndMindSucklerPlacements, gFilesOf<SCORPION, MIND_SUCKLER>},
              {11, _gBatPlacements, gFilesOf<BAT>});
