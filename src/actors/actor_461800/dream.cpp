// What Kesra dreams as she lies unconscious: Darro sits beside her in a dark, wavering picture, and then
// there is Yrel. The story goes on, or is over.
#include "actors/actor_151000/yrel_clips.h"
#include "actors/park_scenes.h"
#include "gameplay/areas/area.h"
#include "gameplay/doors/leave_room.h"
#include "gameplay/heroine/heroine_clips.h"
#include "gameplay/items/item_inventory.h"
#include "main/disc/stream.h"
#include "main/flow/loadscreen.h"
#include "main/frame/displaymode.h"
#include "main/frame/screen_overlay.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/saves/savedata.h"
#include "main/tasks/session.h"
#include "rooms/kit/scenes/script_scene.h"
#include "shared/figures/person_parts.h"
#include "shared/figures/yrel_walker.h"
#include "shared/scene/room_child.h"
#include "stages/shelter/shelter_areas.h"
#include "stages/verdance/verdance_rooms.h"

#include <algorithm>

namespace {

// --- Darro, who sits

constexpr s32 DARRO_PARTS = 20;
CY_MODEL("actor_461800", CY_actors_actor_461800_actor_461800_gDarroBody, DARRO_PARTS);
CY_MODEL("actor_461800", _gDarroHandLeft3, 1);
CY_MODEL("actor_461800", _gDarroHandRight2, 1);
CLIP_LIST(_gDarroClips, "actor_461800", DARRO_PARTS, //
          _gVerdanceR31DarroSitClip, _gVerdanceR31DarroSitNodClip, _gVerdanceR31DarroSitTurnHeadClip);
// Starts at 1 because clips are numbered from 1, in the order of _gDarroClips; keep both in the
// same order.
enum DarroClip : s32 { DARRO_SITS = 1, DARRO_NODS, DARRO_TURNS_HIS_HEAD };

// The row counts into gActor461800ScriptedWalkerTasks, where row 0 is Darro himself, so moving a
// row there changes what hangs on a joint here.
constexpr AttachedPart _gHands[] = {{.row = 1, .joint = PERSON_RIGHT_HAND, .depth = 0, .isShown = true},
                                    {.row = 2, .joint = PERSON_LEFT_HAND, .depth = 0, .isShown = true}};
constexpr WalkerSpec _gDarro = {
    .clips = _gDarroClips, .parts = _gHands, .partTasks = gActor461800ScriptedWalkerTasks};

// --- Yrel

CY_MODEL("actor_461800", _gYrelBody, YREL_PARTS);
constexpr WalkerSpec _gYrel = yrelWalker(gFootstepWalkAnimationSets);
constexpr s32 YREL_LIES = 18;

// --- How it looks

/// The task's state is what the script asked for last.
void _setState(TaskDesc& row, s32 state) {
    // BEGIN only spawns, and only if the task isn't there yet; other states only go to a task that
    // is. So a second BEGIN changes nothing, and a state asked for before BEGIN or after the
    // task's end is dropped.
    constexpr s32 BEGIN = -1;
    Task* const task = roomChild(row.callback);
    if (state == BEGIN && !task) {
        roomChildSpawn(row, 0, 0);
    } else if (state != BEGIN && task) {
        task->state = state;
    }
}

enum FadeState : s32 { FADE_IS_DARK = 0, FADE_LIGHTENS = 2, FADE_DARKENS = 3 };
// Subtracts a grey from the picture: level 90 gives 255 and black, 45 gives 127, 0 leaves the
// picture as it is. The level moves by one a frame, so a whole fade takes 90 frames, and a
// half-done one turns round from where it is. The task goes on drawing at either end, which keeps
// the screen dark after the last FADE_DARKENS, while _finish runs.
void _fadeTask(Task* task) {
    constexpr s32 DARK = 90, DEPTH = 5;
    s32& level = task->spawnArg1.value;
    switch (task->state) {
    case FADE_IS_DARK:
        level = DARK;
        break;
    case FADE_LIGHTENS:
        level = std::max(level - 1, 0);
        break;
    case FADE_DARKENS:
        level = std::min(level + 1, DARK);
        break;
    }
    const u8 shade = static_cast<u8>(level * 255 / DARK);
    screenOverlayDraw(DEPTH, BLEND_SUBTRACT, shade, shade, shade);
}

enum DistortionState : s32 {
    DISTORTION_IS_STRONG = 0,
    DISTORTION_STAYS = 2,
    DISTORTION_FADES = 3,
    DISTORTION_ENDS = 4,
};
void _distortionTask(Task* task) {
    constexpr s32 STRONG = 16, STAYS_FRAMES = 19, FRAMES_PER_STEP = 4;
    s32 &strength = task->spawnArg1.value, &frame = task->spawnArg2.value;
    switch (task->state) {
    case DISTORTION_IS_STRONG:
        strength = STRONG;
        frame = 0;
        break;
    case DISTORTION_STAYS:
        // This wait ends by itself: the task moves on to DISTORTION_FADES without the script,
        // whose next request is the end.
        if (++frame == STAYS_FRAMES) {
            task->state = DISTORTION_FADES;
        }
        break;
    case DISTORTION_FADES:
        // The count runs on from 19, so the first drop comes at once, at frame 20, and then one
        // every fourth frame. Strength 16 is used up at frame 80.
        if (++frame % FRAMES_PER_STEP == 0) {
            strength = std::max(strength - 1, 0);
        }
        break;
    default:
        // Returns before the shift is written below; otherwise an ending task could set it again
        // after _stopDistortion has put it to -1.
        taskKill(task);
        return;
    }
    // From 8 at strength 16 down to 3 at strength 0, so some of the shift stays until
    // DISTORTION_ENDS.
    gVerdanceR31FramebufferShiftPixels = strength / 3 + 3;
}
void _stopDistortion(Task*) {
    displaySetShakeY(0);
    gVerdanceR31FramebufferShiftPixels = -1;
}

// The two setters below pick their row by position, 0 for the fade and 1 for the distortion.
TaskDesc _gEffects[] = {taskRow(TASK_PRIORITY_CONTROLLER, _fadeTask),
                        taskRow(TASK_PRIORITY_CONTROLLER, _distortionTask)};

void _setFade(s32 state) {
    _setState(_gEffects[0], state);
}
void _setDistortion(s32 state) {
    TaskDesc& row = _gEffects[1];
    _setState(row, state);
    // The release can be hung on only once _setState has spawned the task, so it is set after
    // every request that finds one. Setting it again changes nothing.
    if (Task* const task = roomChild(row.callback)) {
        task->release = _stopDistortion;
    }
}

// --- How it ends

void _finish() {
    constexpr s32 SOLDIER_IS_SAVED = 2, TOBRINS_THANKS = 47, SOLDIERS_THANKS = 48;
    constexpr GameLocationKey GOES_ON = {
        .roomState = 1, .area = area::ShelterR36, .stage = STAGE_SHELTER, .warp = 1};
    constexpr s16 FADE_FRAMES = 15;
    // A dream shown by itself must leave no trace: no item bits, no change of room, no ending.
    // Both scripts call _finish, so this holds for a skipped dream too.
    if (sceneIsShownAlone()) {
        return;
    }
    if (gameFlagGetNibble(GAME_FLAG_STERILIZATION_SOLDIER_SCENE) == SOLDIER_IS_SAVED) {
        inventorySetCollectedBit(SOLDIERS_THANKS);
    }
    if (gameFlagGetNibble(GAME_FLAG_GOLEM_FREEZER_TOBRIN_PROGRESS)) {
        inventorySetCollectedBit(TOBRINS_THANKS);
    }
    // Either flag is enough to go on to the shelter; with both at zero the game turns to its
    // ending. Tobrin's flag counts twice, for his thanks above and for the way out here.
    if (gameFlagGetNibble(GAME_FLAG_MEMO_CALL_MADE) ||
        gameFlagGetNibble(GAME_FLAG_GOLEM_FREEZER_TOBRIN_PROGRESS)) {
        gameFlowBeginLoadScreen(&GOES_ON, 0);
        roomLeave(GOES_ON);
        streamFinishScene();
    } else {
        gGameSession->restartMode = GAME_SESSION_RESTART_ENDING;
        gGameSession->deathFadeFrames = FADE_FRAMES;
        // Else the credits wait in the dark until the dream's sound is over.
        streamFinishScene();
    }
}

// --- The scene

constexpr s32 DARRO = 0, YREL = 1; // their placements
constexpr EvsSceneKey _gSceneKey = {6, 18, 11};
// The long wait is meant to outlast the room, so that the script doesn't reach its end while what
// _finish has set going takes over.
constexpr s32 CAPTIONS = 1, UNTIL_ROOM_ENDS = 1000000;

CLIP_LIST(_gPlayerClips, "actor_461800", KESRA_PARTS, _gVerdanceR31PlayerLieUnconsciousClip);
// The bank starts at number 47 and holds one clip, so SHE_LIES has to be the same 47.
constexpr AnimationBankCopyRequest _gHers = scriptClipBank(_gPlayerClips, 47);
constexpr s32 SHE_LIES = 47;
constexpr ActorTransform _gPlayersPlace = {{7710, 980, 6290, 0}, {0, -1479, 0, 0}},
                         _gYrelsPlace = {{7030, 980, 7530, 0}, {0, -1820, 0, 0}};

constexpr EvsCommand _darro(DarroClip clip) {
    return scriptActorPlays(DARRO, scriptPose(clip));
}
/// And then he only sits again.
#define DARRO_ANSWERS(clip, frames) _darro(clip), scriptWait(frames), _darro(DARRO_SITS), scriptPause()

} // namespace

// clang-format off
EvsCommand gActor461800VerdanceSceneScript[] = {
    sceneSelect(&_gSceneKey), sceneLoadSound(), scriptCaptions(CAPTIONS), scriptLight(100),
    scriptAddClips(PLAYER, &_gHers), scriptAt(PLAYER, &_gPlayersPlace),
    scriptRun(_setFade, -1), scriptRun(_setDistortion, -1),
    scriptHideBriefly(PLAYER), scriptShowActor(DARRO), scriptHideActor(YREL),
    scriptActorAt(YREL, &_gYrelsPlace), _darro(DARRO_SITS), scriptHideWeapons(SCRIPT_PLAYERS), scriptPause(),
    sheAtOnce(SHE_LIES), scriptWait(0), scenePlay(), scriptPause(),

    scriptRun(_setFade, FADE_LIGHTENS), scriptPause(),
    scriptRun(_setDistortion, DISTORTION_STAYS), scriptPause(),
    DARRO_ANSWERS(DARRO_NODS, 41), DARRO_ANSWERS(DARRO_TURNS_HIS_HEAD, 55), DARRO_ANSWERS(DARRO_NODS, 41),
    scriptRun(_setFade, FADE_DARKENS), scriptPause(),
    scriptRun(_setDistortion, DISTORTION_ENDS), scriptPause(),

    scriptShow(PLAYER), scriptHideActor(DARRO), scriptShowActor(YREL),
    scriptActorPlays(YREL, scriptPose(YREL_LIES)), scriptRun(_setFade, FADE_LIGHTENS),
    scriptPause(), scriptRun(_setFade, FADE_DARKENS), scriptPause(), scriptPause(),

    scriptRun(_finish), scriptEndSkipping(), scriptWait(UNTIL_ROOM_ENDS), scriptEnd(),
};
// Goes black and waits 8 frames before scriptCleanUp, so that the dream isn't seen coming apart.
EvsCommand gActor461800VerdanceSceneSkipScript[] = {
    scriptBlack(), scriptWait(8), scriptCleanUp(), scriptRun(_finish), scriptWait(UNTIL_ROOM_ENDS),
    scriptBlackBack(), scriptWait(8), scriptEnd(),
};
// clang-format on

TaskDesc gActor461800ScriptedWalkerTasks[] = {
    taskRowWithModel(TASK_PRIORITY_PROP, walkerTask<Walker<DARRO_PARTS>, _gDarro>,
                     &CY_actors_actor_461800_actor_461800_gDarroBody),
    taskRowWithModel(TASK_PRIORITY_PROP, attachedPartStay, &_gDarroHandLeft3),
    taskRowWithModel(TASK_PRIORITY_PROP, attachedPartStay, &_gDarroHandRight2),
    TASK_ROW_END,
};
TaskDesc gActor461800FootstepWalkerTaskDesc = yrelWalkerRow<_gYrel>(&_gYrelBody);
