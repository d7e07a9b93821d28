// The bottom of the pod shaft: Kesra finds Yrel there, a tentacle takes the girl, and the boss comes up.
#include "actors/shelter_scenes.h"
#include "gameplay/areas/area.h"
#include "gameplay/combat/combat.h"
#include "gameplay/heroine/game_actor.h"
#include "gameplay/heroine/heroine_clips.h"
#include "gameplay/scripts/script_rows.h"
#include "main/frame/displaymode.h"
#include "main/tasks/session.h"
#include "main/tasks/task_rows.h"
#include "rooms/kit/scenes/script_scene.h"
#include "rooms/kit/scenes/talking_heads.h"
#include "shared/clips/scene_clips.h"
#include "shared/kit/creature_messages.h"
#include "shared/scene/room_child.h"
#include "stages/shelter/shelter_areas.h"

namespace {

// The script and the head aim find the actors by these numbers, so they must agree with the order
// in which the room places them.
constexpr s32 BOSS = 0, TENTACLE = 1, YREL = 2; // their placements
enum TentacleClip : u16 { TENTACLE_EMERGES = 1, TENTACLE_REACHES, TENTACLE_GRABS };
// The clip's number is also the number of the command, and so picks the stroke in
// tentacle_and_yrel.cpp. Yrel has strokes 0 and 1 alone: with `YREL_APPEARS` or a later clip, this
// would send her away instead of moving her.
enum YrelClip : u16 { YREL_IS_HELD = 1, YREL_APPEARS, YREL_LOOKS_ROUND, YREL_CALLS };
/// Moves them with the clip of that number.
template <s32 WHO, u16 CLIP>
constexpr EvsCommand _stroke = scriptCommand(WHO,
                                             &gScriptCommand<STAGE_SHELTER, area::ShelterB2PodBottom, CLIP>);

// The numbers go on from 48 in the order of the rows: `PLAYER_STANDS` is 48 and `PLAYER_STAGGERS`
// 56. The script adds this bank before it plays the first of them.
SCENE_CLIPS(_gPlayerBank, PlayerClip, 48, "actor_361100", KESRA_PARTS,             //
            (PLAYER_STANDS, CY_actors_actor_361100_actor_361100_gKesraStandClip),  //
            (PLAYER_SEES_YREL, _gShelterB2PodBottomPlayerPodCue4Clip),             //
            (PLAYER_SEES_TENTACLE, _gShelterB2PodBottomPlayerReactToTentacleClip), //
            (PLAYER_CALLS_YREL, _gShelterB2PodBottomPlayerCallYrelClip),           //
            (PLAYER_LOOKS_AFTER_HER, _gShelterB2PodBottomPlayerPodCue9Clip),       //
            (PLAYER_STOPS, _gShelterB2PodBottomPlayerPodCue1Clip),                 //
            (PLAYER_RUNS, _gShelterB2PodBottomPlayerRunToYrelClip),                //
            (PLAYER_BRACES_HERSELF, _gKesraBraceForFightClip),                     //
            (PLAYER_STAGGERS, _gStingerPuppetPlayerKnockbackRecoverBackClip));
// The skip script ends with this clip of her own, so it doesn't depend on the bank that the scene
// adds.
constexpr PlayerClip PLAYER_RESTS{9}; // one of those
/// They follow the 47 clips that she has anyway.
constexpr EvsSceneKey _gSceneKey = {6, 11, 21};
// A full turn is 4096. The run goes 3230 down x and 3300 up z, almost diagonally, and a yaw of
// -512, an eighth of a turn, faces that way. If one end moves, the yaw should be worked out again.
constexpr ActorTransform _gPlayerOpening = {{11540, -4010, 3190, 0}, {0, -512, 0, 0}},
                         _gPlayerRunsTo = {{8310, -4010, 6490, 0}, {0, -512, 0, 0}},
                         _gPlayerExit = {{7760, -4010, 7010, 0}, {0, -1480, 0, 0}};
constexpr GameActorMoveAnim _gRun = {PLAYER_RUNS, PLAYER_STANDS};
// y grows downwards. From `_gYrelRises` her stroke takes her 450 further down, from 2550 to 3000.
constexpr ActorTransform _gYrelOpening = {{3836, -8010, 10771, 0}, {}},
                         _gYrelRevealed = {{4440, -12880, 6960, 0}, {}},
                         _gYrelHeld = {{6870, 1830, 5310, 0}, {}},
                         _gYrelRises = {{7370, 2550, 6228, 0}, {371, 885, -450, 0}};
// Each is where a stroke begins. The first brings the tentacle up by 8289, from 9270 to 981, and
// the second by 4600, from 470 to -4130. The third has no place of its own: it goes on from where
// the second ended.
constexpr ActorTransform _gTentacleEmerges = {{8200, 9270, 4060, 0}, {0, 1536, 0, 0}},
                         _gTentacleReaches = {{4460, 470, 8650, 0}, {1024, -341, 0, 0}};

// 65535 lies past the end of both stroke tables, and that is what makes Yrel and the tentacle
// leave. The boss isn't sent it; it gets 6, 7 and 8.
constexpr const ActorCommand *BOSS_ASCENDS = &gScriptCommand<STAGE_SHELTER, area::ShelterB2PodBottom, 6>,
                             *BOSS_FIGHTS = &gScriptCommand<STAGE_SHELTER, area::ShelterB2PodBottom, 7>,
                             *BOSS_HIDES = &gScriptCommand<STAGE_SHELTER, area::ShelterB2PodBottom, 8>,
                             *LEAVE = &gScriptCommand<STAGE_SHELTER, area::ShelterB2PodBottom, 65535>;

constexpr s32 CAPTIONS = 2, MUSIC_FADE = 1, KEEP_PLACE = 2;
constexpr s32 VIEW_OF_ARRIVAL = 11, VIEW_AFTERWARDS = 10, VIEW_TO_LOAD = 13;

// --- The ground shakes

PadScriptCmd _gStrokeRumble[] = {
    {{PAD_SCRIPT_WAIT, 11}, {PAD_SCRIPT_PLAY, 0}}, {{PAD_SCRIPT_PLAY, 2}, {PAD_SCRIPT_PLAY, 1}}, {}};
PadScriptVibrationSegment _gStrokeSegments[] = {{3, 255, 15, 1}, {255, 107, 15, 1}, {0, 0, 8, 0}};
constexpr PadScriptCmd _gShakeRumble[] = {{{PAD_SCRIPT_END, 0}, {PAD_SCRIPT_PLAY, 0}}, {}};
constexpr PadScriptVibrationSegment _gShakeSegments[] = {{255, 255, 1, 1}};

/// spawnArg1: the frames left, and one.
void _shakeTask(Task* task) {
    // `left` is the value before the count goes down. From 120 it shakes while `left` runs from
    // 120 to 2, which is 119 frames, and the call that finds 1 ends the task. Odd values move the
    // picture by -1 and even ones put it back.
    const s32 left = task->spawnArg1.value--;
    // A skipped scene ends the shaking at once, however many frames are left.
    if (left < 2 || gGameSession->evtSkipped) {
        taskKill(task);
        return;
    }
    displaySetShakeY(left & 1 ? -1 : 0);
    padScriptSpawn(_gShakeRumble, _gShakeSegments);
}
TaskDesc _gShakeTaskDesc = taskRow(TASK_PRIORITY_PROP, _shakeTask);

void _shake(s32 frames) {
    if (Task* const task = roomChildSpawn(_gShakeTaskDesc, frames, 0)) {
        // The picture is set level when the task is released, not in its last frame, so that a
        // skip in an odd frame doesn't leave it shifted. If no task can be spawned, the scene goes
        // on without the shaking.
        task->release = [](Task*) { displaySetShakeY(0); };
    }
}

// --- What the script calls besides

constexpr HeadAim _gToYrel = {.who = GAME_TASK_SLOT_PLAYER,
                              .whom = GAME_TASK_SLOT_SCENE,
                              .placement = YREL,
                              .yawLimit = 768,
                              .pitchLimit = 512};
// The number that `scriptRun` hands over isn't needed here. This comes before the calls of
// `_setHeadAim`, which change the same aim.
void _startHeadAim(s32) {
    headAimStart(_gToYrel);
}
void _setHeadAim(s32 mode) {
    headAimSet(_gToYrel, mode);
}

// Both the scene and its skip script call this, so the fight starts with the same flags either
// way. The flags are set before the battle is engaged.
EvsCommand _gFightScript[] = {
    scriptRun(scriptAddFlowFlags, GAME_SESSION_FLOW_SKIP_ENDING_MUSIC),
    scriptRun(scriptAddFlowFlags, GAME_SESSION_FLOW_KEEP_AREA_MUSIC),
    scriptRun(sceneEngageBattle),
    scriptReturn(),
};
// Sends off the two figures that only the scene needs, then gives the player back her control.
// Both scripts call it last, after the boss has been told to fight.
EvsCommand _gLeaveScript[] = {
    scriptCommand(YREL, LEAVE),
    scriptCommand(TENTACLE, LEAVE),
    scriptLetGo(GAME_TASK_SLOT_PLAYER, KEEP_PLACE),
    scriptReturn(),
};

} // namespace

// The order within a step matters. The tentacle is placed before its stroke is sent, because
// placing it clears its velocity and would stop a stroke already begun. The shaking is a task of
// its own: the script waits 90 frames after starting it, and the rest of its 119 fall into what
// follows. She is put at `_gPlayerExit` while the tentacle has Yrel, and isn't placed again, so
// she stands there when the fight begins.
EvsCommand gActor361100PodSceneScript[] = {
    sceneSelect(&_gSceneKey),
    sceneLoadSound(),
    scriptLight(100),
    scriptAddClips(GAME_TASK_SLOT_PLAYER, &_gPlayerBank),
    scriptPlayerPlays(&gScriptRequest<PLAYER_STANDS, 20>),
    scriptAt(GAME_TASK_SLOT_PLAYER, &_gPlayerOpening),
    scriptCommand(BOSS, BOSS_HIDES),
    scriptView(VIEW_OF_ARRIVAL),
    scriptWait(0),
    scenePlay(),
    scriptRun(_startHeadAim),
    scriptCaptions(CAPTIONS),
    scriptPause(),

    // She runs to Yrel, who calls.
    scriptRunTo(GAME_TASK_SLOT_PLAYER, &_gPlayerRunsTo, &_gRun),
    scriptActorAt(YREL, &_gYrelOpening),
    scriptRun(_setHeadAim, HEAD_AIM_TOWARDS),
    scriptWait(70),
    scriptPlayerPlays(&gScriptRequest<PLAYER_STOPS, 8>),
    scriptPause(),
    scriptShowActor(YREL),
    scriptActorAt(YREL, &_gYrelRevealed),
    scriptActorPlays(YREL, scriptPose(YREL_APPEARS)),
    scriptRun(_setHeadAim, HEAD_AIM_END),
    scriptWait(40),
    scriptActorPlays(YREL, scriptPose(YREL_LOOKS_ROUND)),
    scriptPause(),
    scriptActorPlays(YREL, scriptPose(YREL_CALLS)),
    scriptPause(),
    sheAtOnce(PLAYER_SEES_YREL),
    scriptPause(),

    // The tentacle rises, reaches for her and takes her.
    scriptShowActor(TENTACLE),
    scriptActorAt(TENTACLE, &_gTentacleEmerges),
    scriptActorPlays(TENTACLE, scriptPose(TENTACLE_EMERGES)),
    _stroke<TENTACLE, TENTACLE_EMERGES>,
    scriptRumble(_gStrokeRumble, _gStrokeSegments),
    scriptWait(5),
    sheAtOnce(PLAYER_SEES_TENTACLE),
    scriptPause(),
    scriptActorAt(TENTACLE, &_gTentacleReaches),
    scriptActorPlays(TENTACLE, scriptPose(TENTACLE_REACHES)),
    _stroke<TENTACLE, TENTACLE_REACHES>,
    scriptPause(),
    scriptActorPlays(TENTACLE, &gScriptRequest<TENTACLE_GRABS, 4>),
    _stroke<TENTACLE, TENTACLE_GRABS>,
    scriptHideActor(YREL),
    scriptPause(),
    scriptFadeOut(30),
    scriptPause(),
    scriptFadeBack(0),
    scriptAt(GAME_TASK_SLOT_PLAYER, &_gPlayerExit),
    sheAtOnce(PLAYER_LOOKS_AFTER_HER),
    scriptActorShown(TENTACLE, ACTOR_DRAW_RELEASE),
    scriptShowActor(YREL),
    scriptActorAt(YREL, &_gYrelHeld),
    scriptActorPlays(YREL, scriptPose(YREL_IS_HELD)),
    scriptWait(35),
    scriptPlayerPlays(&gScriptRequest<PLAYER_CALLS_YREL, 4>),
    scriptPause(),

    // Yrel sinks, and the ground shakes.
    scriptShowActor(YREL),
    scriptActorAt(YREL, &_gYrelRises),
    scriptActorPlays(YREL, scriptPose(YREL_IS_HELD)),
    _stroke<YREL, YREL_IS_HELD>,
    scriptPause(),
    scriptHideActor(YREL),
    scriptWait(30),
    scriptRun(_shake, 120),
    scriptWait(90),
    scriptPause(),
    scriptFadeOut(30),
    scriptPause(),
    scriptFadeBack(0),
    sheAtOnce(PLAYER_STAGGERS),
    scriptPause(),

    // The boss comes up.
    scriptBlendPictures(true),
    scriptMusic(MUSIC_FADE),
    scriptPlayerPlays(&gScriptRequest<PLAYER_BRACES_HERSELF, 10>),
    scriptCommand(BOSS, BOSS_ASCENDS),
    scriptPause(),
    scriptLightBack(),
    scriptBlendPictures(false),
    sceneFinish(),
    sceneCancel(),
    scriptWait(3),
    scriptCall(_gFightScript),
    scriptWait(3),
    scriptActorShown(YREL, ACTOR_DRAW_RELEASE),
    scriptEndSkipping(),
    scriptView(VIEW_AFTERWARDS),
    scriptWait(3),
    scriptCommand(BOSS, BOSS_FIGHTS),
    scriptCall(_gLeaveScript),
    scriptEnd(),
};

// Brings about what the whole scene would have left behind: the player at `_gPlayerExit`, the view
// `VIEW_AFTERWARDS`, the boss fighting, and Yrel and the tentacle gone. It may cut in at any step,
// so it also undoes what may be under way: the head aim, the light and the blended pictures. The
// black is lifted only after the clean-up. A change to how the scene ends has to be made here too.
EvsCommand gActor361100PodSceneSkipScript[] = {
    scriptBlack(),
    scriptWait(8),
    scriptActorShown(TENTACLE, ACTOR_DRAW_RELEASE),
    scriptActorShown(YREL, ACTOR_DRAW_RELEASE),
    scriptCommand(BOSS, BOSS_FIGHTS),
    scriptAt(GAME_TASK_SLOT_PLAYER, &_gPlayerExit),
    sheAtOnce(PLAYER_RESTS),
    scriptLightBack(),
    scriptBlendPictures(false),
    sceneCancel(),
    scriptRun(_setHeadAim, HEAD_AIM_END),
    scriptViewAnew(VIEW_TO_LOAD),
    scriptWait(3),
    scriptView(VIEW_AFTERWARDS),
    scriptCleanUp(),
    scriptBlackBack(),
    scriptMusic(MUSIC_FADE),
    scriptWait(13),
    scriptCall(_gFightScript),
    scriptWait(1),
    scriptCall(_gLeaveScript),
    scriptEnd(),
};
