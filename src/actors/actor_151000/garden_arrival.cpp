// The garden: in a flash of light Yrel stands before Kesra, and runs off.
#include "actors/actor_151000/yrel_clips.h"
#include "actors/park_scenes.h"
#include "gameplay/areas/area.h"
#include "gameplay/heroine/heroine_clips.h"
#include "gameplay/scripts/script_rows.h"
#include "main/frame/screen_overlay.h"
#include "shared/clips/scene_clips.h"
#include "shared/figures/yrel_walker.h"
#include "shared/scene/room_child.h"
#include "shared/scene/scene_figure.h"

namespace {

CY_MODEL("actor_151000", _gYrelBody, YREL_PARTS);
// The values are places in gFootstepWalkAnimationSets, which starts with an empty entry 0, so 15
// is the entry marked 15 there. Number 18, in which she lies unconscious, is left out because this
// scene does not use it.
enum YrelClip : s32 { YREL_WALKS = 15, YREL_SWINGS_HER_ARMS, YREL_CLUTCHES_HER_HEAD, YREL_TALKS = 19 };
constexpr WalkerSpec _gYrel = yrelWalker(gFootstepWalkAnimationSets);

SCENE_CLIPS(_gHers, PlayerClip, 47, "actor_151000", KESRA_PARTS,      //
            (SHE_SHADES_HER_EYES, _gGardenPlayerShadeEyesClip),       //
            (SHE_STEPS_TOWARD_HER, _gGardenPlayerStepTowardYrelClip), //
            (SHE_REACHES_AFTER_HER, _gGardenPlayerReachAfterYrelClip));

// --- The scene

constexpr s32 YREL = 0; // her placement
constexpr s32 CAPTIONS = 2, VIEW_AFTERWARDS = 3;
constexpr s32 SOUND_FLASH = 0x550F0007, SOUND_AFTER_FLASH = 0x550F0008;

// She is moved to _gYrelDeparts before she runs, so the run itself covers 1300 units along x and
// 3050 along z. The fade out starts 20 frames after she sets off, without a pause for her arrival.
constexpr ActorTransform _gPlayerArrives = {{-7700, 0, -18100, 0}, {}},
                         _gPlayerReturns = {{-6300, 0, -17200, 0}, {0, 227, 0, 0}},
                         _gYrelArrives = {{-7480, 0, -17590, 0}, {}},
                         _gYrelDeparts = {{-4900, 0, -15550, 0}, {}},
                         _gYrelRunsTo = {{-3600, 0, -12500, 0}, {}};
constexpr const ActorCommand* HEAR_STEPS = &gScriptCommand<5, 15, 1>;

/// Over the room and all who are in it, but below the script's own fades.
void _blackoutTask(Task*) {
    constexpr s32 DEPTH = 10;
    // Taking 255 from each colour leaves black whatever lies beneath. It is drawn anew at each
    // update, so the dark lasts exactly as long as the task.
    screenOverlayDraw(DEPTH, BLEND_SUBTRACT, 255, 255, 255);
}
TaskDesc _gBlackout = taskRow(TASK_PRIORITY_PROP, _blackoutTask);

void _setBlackout(s32 isOn) {
    // The running task is looked up each time and no pointer is kept. Switching on twice therefore
    // gives one blackout, and switching off without one does nothing, which the skip script relies
    // on.
    Task* const blackout = roomChild(_blackoutTask);
    if (isOn && !blackout) {
        roomChildSpawn(_gBlackout, 0, 0);
    } else if (!isOn && blackout) {
        taskKill(blackout);
    }
}

constexpr EvsCommand _yrel(YrelClip clip) {
    // YREL_TALKS alone goes through scriptClip, so a clip newly added to the enum is played as a
    // pose unless this condition names it.
    return scriptActorPlays(YREL, clip == YREL_TALKS ? scriptClip(clip) : scriptPose(clip));
}

} // namespace

// clang-format off
EvsCommand gActor151000GardenArrivalScript[] = {
    scriptSkipKeepsSound(), scriptCaptions(CAPTIONS), scriptAddClips(PLAYER, &_gHers),
    scriptAt(PLAYER, &_gPlayerArrives), scriptActorAt(YREL, &_gYrelArrives),
    scriptCommand(YREL, HEAR_STEPS), scriptRun(_setBlackout, 1), scriptPause(),

    // Out of the dark comes light, and out of the light the garden.
    scriptLight(100), scriptHideWeapons(SCRIPT_PLAYERS), scriptShowActor(YREL),
    sheAtOnce(SHE_SHADES_HER_EYES), _yrel(YREL_SWINGS_HER_ARMS), scriptSound(SOUND_FLASH),
    scriptSound(SOUND_AFTER_FLASH), scriptWait(14), scriptFadeToWhite(15), scriptWait(15),
    scriptRun(_setBlackout, 0), scriptFadeBack(60), scriptPause(),
    _yrel(YREL_TALKS), scriptPause(), _yrel(YREL_CLUTCHES_HER_HEAD), scriptPause(),
    sheAtOnce(SHE_STEPS_TOWARD_HER), scriptPause(),

    scriptAt(PLAYER, &_gPlayerReturns), sheAtOnce(SHE_REACHES_AFTER_HER), scriptActorAt(YREL, &_gYrelDeparts),
    _yrel(YREL_WALKS), scriptActorWalksTo(YREL, &_gYrelRunsTo), scriptWait(20), scriptFadeOut(15),
    scriptWait(15), scriptPause(),

    scriptView(VIEW_AFTERWARDS), scriptLightBack(), _yrel(YREL_SWINGS_HER_ARMS), scriptHideActor(YREL),
    sheIdles(), scriptRestoreWeapons(SCRIPT_PLAYERS), scriptFadeBack(15), scriptWait(30), scriptLetGo(),
    scriptEnd(),
};
// A skip can come while the blackout is still up, so it is taken down here; otherwise it would go
// on darkening the room after the script has ended. The rest matches the end of the full script:
// she stands at _gPlayerReturns with her weapons back, and Yrel is hidden.
EvsCommand gActor151000GardenArrivalSkipScript[] = {
    scriptBlack(), scriptWait(8), scriptCleanUp(), scriptView(VIEW_AFTERWARDS), scriptRun(_setBlackout, 0),
    _yrel(YREL_SWINGS_HER_ARMS), scriptRestoreWeapons(SCRIPT_PLAYERS), scriptLightBack(), sheIdles(),
    scriptHideActor(YREL), scriptAt(PLAYER, &_gPlayerReturns), scriptBlackBack(), scriptWait(8),
    scriptLetGo(), scriptEnd(),
};
// clang-format on

TaskDesc gActor151000WalkerTaskDesc = taskRowWithModel(
    TASK_PRIORITY_PROP, walkerTask<YrelWalker, _gYrel, yrelWalkerUpdate, sceneFigureWaits>, &_gYrelBody);
