// A woman waits for Kesra in the dilapidated house, and the golem takes her place. Beaten, it reaches into
// Kesra's head: the picture bends, stands still as its own negative, goes black, and something grows out of
// her that burns it.
#include "rooms/saltreach_dilapidated_house/encounter.h"

#include "actors/actor_521100/actor_521100.h"
#include "gameplay/combat/attachment_state.h"
#include "gameplay/combat/combat.h"
#include "gameplay/effects/effect.h"
#include "gameplay/heroine/heroine_clips.h"
#include "gameplay/heroine/player_actor.h"
#include "gameplay/heroine/player_script.h"
#include "gameplay/scripts/pad_script.h"
#include "main/disc/cdqueue.h"
#include "main/frame/screen_overlay.h"
#include "main/tasks/session.h"
#include "main/tasks/task.h"
#include "rooms/kit/scenes/script_scene.h"
#include "rooms/kit/scenes/talking_heads.h"
#include "rooms/saltreach_dilapidated_house/dilapidated_house.h"
#include "shared/clips/clip_list.h"
#include "shared/figures/walker.h"
#include "shared/scene/room_child.h"
#include "shared/scene/screen_negative.h"
#include "shared/scene/screen_wave.h"
#include "stages/saltreach/saltreach_areas.h"

using namespace dilapidated_house;

namespace {

// --- Clips

CLIP_EACH(CLIP_LIST_BIND, "actor_521100", KESRA_PARTS, //
          gGolemOstranePlayerEvent48Clip, gGolemOstranePlayerEvent51Clip, gGolemOstranePlayerEvent53Clip,
          gGolemOstranePlayerEvent55Clip, gGolemOstranePlayerEvent57Clip, gGolemOstranePlayerEvent58Clip,
          gGolemOstranePlayerEvent59Clip, gGolemOstranePlayerEvent60Clip, gGolemOstranePlayerEvent61Clip)
AnimationSet* const _gPlayerClips[] = {nullptr,
                                       &gGolemOstranePlayerEvent48Clip,
                                       nullptr,
                                       nullptr,
                                       &gGolemOstranePlayerEvent51Clip,
                                       nullptr,
                                       &gGolemOstranePlayerEvent53Clip,
                                       nullptr,
                                       &gGolemOstranePlayerEvent55Clip,
                                       nullptr,
                                       &gGolemOstranePlayerEvent57Clip,
                                       &gGolemOstranePlayerEvent58Clip,
                                       &gGolemOstranePlayerEvent59Clip,
                                       &gGolemOstranePlayerEvent60Clip,
                                       &gGolemOstranePlayerEvent61Clip};
// Has to be added to the player before a script asks for 48 or above. The intro and the closing
// both do it among their first steps.
constexpr AnimationBankCopyRequest _gHers = scriptClipBank(_gPlayerClips);
// From 48 on, a number is the slot in _gPlayerClips plus 47: slot 1 is 48, slot 4 is 51, slot 13
// is 60. The null slots keep the later clips at their numbers, so none may be taken out.
// SHE_STANDS lies below that range and doesn't come from the table.
enum PlayerClip : s32 {
    SHE_STANDS = 1,
    SHE_LOOKS_ROUND = 48,
    SHE_SHRINKS_BACK = 51,
    SHE_ASKS = 53,
    SHE_BECKONS = 55,
    SHE_HOLDS_HER_HEAD = 58,
    SHE_ARCHES_HER_BACK,
    SHE_FALLS,
};
// A finished request, not a clip number, so it goes through scriptPlayerPlays where the others go
// through sheAtOnce.
constexpr const AnimationPlayRequest* SHE_AIMS = &gScriptRequest<PLAYER_ANIMATION_AIM_IDLE, 0, true>;

// Scripts count theirs otherwise than the actors do.
enum WomanClip : s32 { WOMAN_WALKS = 0, WOMAN_TALKS = 2, WOMAN_HEARS_IT = 3, WOMAN_FALLS = 9 };
enum GolemClip : s32 {
    GOLEM_IS_AWAY = 1,
    GOLEM_STANDS_BEHIND_HER,
    GOLEM_PULLS_BLADE_OUT,
    GOLEM_TALKS,
    GOLEM_POINTS,
    GOLEM_MAKES_READY,
    GOLEM_LOWERS_BLADE,
    GOLEM_STEPS_OVER_HER,
    GOLEM_GETS_UP,
    GOLEM_REACHES_OUT,
    // Set by hand because 11 and 12 are passed over: GOLEM_REACHES_OUT is 10, GOLEM_KNEELS 14 and
    // GOLEM_BURNS 15.
    GOLEM_COLLAPSES = 13,
    GOLEM_KNEELS,
    GOLEM_BURNS,
};

constexpr EvsCommand _woman(WomanClip clip) {
    return scriptActorPlays(WOMAN, scriptPose(clip));
}
constexpr EvsCommand _golem(GolemClip clip) {
    return scriptActorPlays(GOLEM, scriptPose(clip));
}
// The command is a template argument, so each order is a constant of its own, tied to this stage
// and area, and the script can keep its address.
template <u16 COMMAND> constexpr EvsCommand _orders(Visitor who) {
    return scriptCommand(who, &gScriptCommand<STAGE_SALTREACH, area::SaltreachDilapidatedHouse, COMMAND>);
}

// --- Places

constexpr s32 VIEW_OF_FIGHT = 3;
// Angles count 4096 to the full turn. _gHerPlace at 1024 and _gGolemsPlace at -1024 are half a
// turn apart, so the two face opposite ways when the fight starts. _gGolemsPlace is also where the
// room's table places the golem: (500, 300), with -1024 for the same angle as 3072.
constexpr ActorTransform _gSheArrives = {{-5304, 0, -1940, 0}, {0, 796, 0, 0}},
                         _gHerPlace = {{-2630, 0, -1900, 0}, {0, 1024, 0, 0}},
                         _gGolemsPlace = {{500, 0, 300, 0}, {0, -1024, 0, 0}},
                         _gOutOfSight = {{30000, 0, 30000, 0}, {}},
                         _gWomanComesIn = {{1200, 0, -900, 0}, {0, -1024, 0, 0}},
                         _gWomanStops = {{-600, 0, -1500, 0}, {0, -1100, 0, 0}},
                         _gBehindWoman = {{100, 0, -1600, 0}, {0, -1100, 0, 0}},
                         _gGolemKneels = {{-300, 0, -1400, 0}, {0, -1080, 0, 0}},
                         _gGolemEnds = {{900, 0, -700, 0}, {0, -1200, 0, 0}};

constexpr EvsSceneKey _gIntroKey = {2, 11, 11}, _gClosingKey = {2, 12, 11};
constexpr s32 CAPTIONS_INTRO = 9, CAPTIONS_CLOSING = 10;
constexpr s32 MUSIC_FADE = 1;

// --- How the pad shakes

constexpr PadScriptLane NOTHING = {PAD_SCRIPT_END, 0};
// The number is an index into the segment table that scriptRumble is given along with the
// commands, so the two tables of a pair have to be changed together.
constexpr PadScriptLane _plays(u8 segment) {
    return {PAD_SCRIPT_PLAY, segment};
}
PadScriptCmd _gBlow[] = {{_plays(0), _plays(1)}, {NOTHING, NOTHING}};
PadScriptVibrationSegment _gBlowSegments[] = {{.durationFrames = 5}, {200, 255, 8, 1}, {}};
PadScriptCmd _gShock[] = {{NOTHING, _plays(0)},
                          {_plays(2), {PAD_SCRIPT_WAIT, 2}},
                          {{PAD_SCRIPT_JUMP, 0}, _plays(1)},
                          {NOTHING, NOTHING}};
PadScriptVibrationSegment _gShockSegments[] = {{200, 255, 7, 1}, {200, 90, 5, 1}, {180, 60, 1, 0}};

// --- She looks at the woman

constexpr HeadAim _gToWoman = {
    .who = PLAYER, .whom = GAME_TASK_SLOT_SCENE, .placement = WOMAN, .yawLimit = 512, .pitchLimit = 384};
// The aim is started first and then given its direction, both with the same _gToWoman.
void _lookAtWoman() {
    headAimStart(_gToWoman);
    headAimSet(_gToWoman, HEAD_AIM_TOWARDS);
}
// The skip script runs this as well, since a skip can come while her head is still turned to the
// woman.
void _lookAway() {
    headAimSet(_gToWoman, HEAD_AIM_END);
}

// --- The picture bends

enum WaveRequest : s32 {
    // The negative values and 0 are requests of this file, handled one by one in _controlWave. The
    // last two are the wave's own states and have to stay above 0, or they would be taken for a
    // new start.
    WAVE_IS_PREPARED = -2, // the next view is loaded for it
    WAVE_RISES_FAST = -1,
    WAVE_RISES_SLOWLY = 0,
    WAVE_FALLS = SCREEN_WAVE_FALLS,
    WAVE_ENDS = SCREEN_WAVE_ENDS,
};
ScreenWave _gWave = {.state = SCREEN_WAVE_ENDS};

// One function with one number, so that the scripts can call all of it through scriptRun. A
// request above 0 goes into the wave's state as it is and steers the wave already there. 0 and
// below set the decode mode first, then either have the view loaded again or start a new wave.
void _controlWave(s32 request) {
    constexpr s16 FAST = 5, SLOW = 100, FULL = 256;
    constexpr s32 DECODE_WITH_MASK_BIT = 2;
    ScreenWave& wave = _gWave;
    if (request > 0) {
        wave.state = static_cast<s16>(request);
        return;
    }
    // Set before viewDirty, so that the view loaded for the wave is already decoded in this mode.
    // It stays set until _endWave: letting a wave fall doesn't put it back.
    gCdCmdQueue.imageMdecMode = DECODE_WITH_MASK_BIT;
    if (request == WAVE_IS_PREPARED) {
        gGameSession->viewDirty = 1;
        return;
    }
    // The whole wave is written anew, so nothing of an earlier one is left, its ended state
    // included. WAVE_RISES_FAST gets a span of 5, WAVE_RISES_SLOWLY one of 100.
    wave = {.span = request == WAVE_RISES_FAST ? FAST : SLOW, .scale = FULL};
    screenWaveStart(gameGetTaskSlot(GAME_TASK_SLOT_ROOM), wave, SCREEN_WAVE_FINE);
}
// Ends the wave and also gives the decode mode back, which WAVE_ENDS by itself would leave changed
// for later pictures.
void _endWave() {
    _controlWave(WAVE_ENDS);
    gCdCmdQueue.imageMdecMode = 0;
}

// --- Black-outs: after so many frames the picture stands still as its negative, then it is black

/// killCountdown: the frames until then, below 0 those since.
void _blackoutTask(Task* task) {
    // With 40 frames asked for, the first run only draws black, the next 40 count down to 0, and
    // there the negative appears. It is shown for 15 frames; the 16th run after it reaches -16,
    // and the black begins.
    constexpr s16 NEGATIVE_FRAMES = 15, BLACK_FROM = -16;
    // While the scene is paused the count stands still too, so the black-out keeps its place in
    // the scene.
    if (gEvsPlaybackPaused) {
        return;
    }
    s16& left = task->killCountdown;
    // State 0 marks a fresh count. This run draws black once and takes nothing off the count.
    if (task->state == 0) {
        task->state = 1;
        screenBlackDraw(0);
        return;
    }
    // The count stops at -16 and doesn't run on, so the black is drawn again on every run from
    // there, until _setBlackout starts a new count or ends the task. It passes 0 only once, so the
    // rumble and the negative start only once.
    left = static_cast<s16>(left > BLACK_FROM ? left - 1 : BLACK_FROM);
    if (left == 0) {
        padScriptSpawn(gPadScriptTransitionCommands, gPadScriptTransitionSegments);
        screenNegativeShow(NEGATIVE_FRAMES);
    } else if (left == BLACK_FROM) {
        screenBlackDraw(0);
    }
}
TaskDesc _gBlackoutTaskDesc = taskRow(TASK_PRIORITY_PROP, _blackoutTask);

/// 0 ends it.
void _setBlackout(s32 frames) {
    // Comes first for every request, because the negative of the count before may still be
    // standing. Without it a new count, or the end of all of them, would leave the picture frozen.
    screenNegativeEnd();
    // There is one black-out task at most. If it is still there from the last call, it is used
    // again, so two counts never draw against each other.
    Task* blackout = roomChild(_blackoutTask);
    if (!frames) {
        if (blackout) {
            taskKill(blackout);
        }
        return;
    }
    if (!blackout) {
        blackout = roomChildSpawn(_gBlackoutTaskDesc, 0, 0);
    }
    // Checked again because the spawn may give no task. The scene then goes on without this
    // black-out.
    if (blackout) {
        // Also sends a task that is already black back to its first run. In the closing the counts
        // follow one another this way: 180, 40, 40, 120, 120.
        blackout->state = 0;
        blackout->killCountdown = static_cast<s16>(frames);
    }
}

// --- What else the scripts call

void _endEffects() {
    // For the skip, which can come at any point of the closing. All three are ended whether they
    // have begun or not: the wings, the black-out with its negative, and the wave with its decode
    // mode.
    setWings(0);
    _setBlackout(0);
    _endWave();
}

// Stands ahead of sceneFinish in both closing scripts, and the script still runs on after it.
// _update in day.cpp is waiting for the event state to be something other than 1 before it ends
// the battle, so neither script may do without it.
constexpr EvsCommand EVENT_IS_OVER = scriptLeadsOn();

// --- The scripts

// clang-format off
EvsCommand _gIntroScript[] = {
    scriptTellActor(GOLEM, ACTOR_MESSAGE_ACTIVATE), scriptAddClips(PLAYER, &_gHers),
    scriptCaptions(CAPTIONS_INTRO), sheAtOnce(SHE_STANDS), sceneSelect(&_gIntroKey), sceneLoadSound(),
    scriptFadeOut(30), scriptPause(),

    // An empty house, and then it isn't.
    scriptHideWeapons(SCRIPT_PLAYERS), scriptAt(PLAYER, &_gSheArrives),
    scriptActorAt(WOMAN, &_gWomanComesIn), scriptShowActor(WOMAN),
    scriptActorAt(GOLEM, &_gOutOfSight), _golem(GOLEM_IS_AWAY),
    _orders<ACTOR_521100_ZELK_WOMAN_COMMAND_UPDATE>(WOMAN), scenePlay(), scriptFadeBack(30),
    sheAtOnce(SHE_LOOKS_ROUND), scriptPause(),
    scriptAt(PLAYER, &_gHerPlace), scriptActorWalksTo(WOMAN, &_gWomanStops), _woman(WOMAN_WALKS),
    scriptPause(),
    scriptActorAt(WOMAN, &_gWomanStops), _woman(WOMAN_TALKS), scriptRun(_lookAtWoman), scriptPause(),
    sheAtOnce(SHE_ASKS), scriptPause(),
    sheAtOnce(SHE_BECKONS), scriptPause(),
    _woman(WOMAN_HEARS_IT), scriptPause(),

    scriptActorAt(GOLEM, &_gBehindWoman), scriptShowActor(GOLEM),
    _golem(GOLEM_STANDS_BEHIND_HER), scriptRumble(_gBlow, _gBlowSegments), scriptMusic(MUSIC_FADE),
    scriptPause(),
    scriptRun(_lookAway), _orders<ACTOR_521100_ZELK_WOMAN_COMMAND_EFFECT_WOMAN>(WOMAN),
    _golem(GOLEM_PULLS_BLADE_OUT), scriptPause(),
    sheAtOnce(SHE_SHRINKS_BACK), scriptPause(),
    _golem(GOLEM_LOWERS_BLADE), _woman(WOMAN_FALLS), scriptPause(),
    _golem(GOLEM_STEPS_OVER_HER), scriptPause(),
    scriptRestoreWeapons(SCRIPT_PLAYERS), scriptPlayerPlays(SHE_AIMS), scriptPause(),
    _golem(GOLEM_TALKS), scriptPause(),
    _golem(GOLEM_POINTS), scriptPause(),

    // What is left of the woman sinks into the floor.
    scriptHideBriefly(PLAYER), _golem(GOLEM_MAKES_READY),
    _orders<ACTOR_521100_ZELK_WOMAN_COMMAND_FLATTEN>(WOMAN), scriptWait(110), scriptShow(PLAYER),
    scriptActorShown(WOMAN, WALKER_WITHOUT_BUFFER), scriptRun(sceneEngageBattle), sceneFinish(),
    scriptAt(PLAYER, &_gHerPlace), scriptView(VIEW_OF_FIGHT),
    scriptActorAt(GOLEM, &_gGolemsPlace), scriptWait(3),
    scriptLetGo(PLAYER, PLAYER_ACTOR_END_SCRIPTED_KEEP_ROOT_OFFSET), scriptEnd(),
};
// Has to leave everything as the intro's last steps do: weapons back, the woman no longer drawn,
// both fighters in their places, VIEW_OF_FIGHT, the battle engaged. It shows the golem and the
// player itself, because the skip may come before the golem has appeared or while she is hidden.
// The places are set under black, and the battle is engaged only after the picture is back.
EvsCommand _gIntroSkipScript[] = {
    scriptBlack(), scriptWait(8), sceneFinish(),
    _orders<ACTOR_521100_ZELK_WOMAN_COMMAND_STOP_EFFECTS>(WOMAN), scriptRun(_lookAway),
    scriptView(VIEW_OF_FIGHT), scriptCleanUp(), scriptRestoreWeapons(SCRIPT_PLAYERS),
    scriptActorShown(WOMAN, WALKER_WITHOUT_BUFFER), scriptShowActor(GOLEM),
    scriptActorAt(GOLEM, &_gGolemsPlace), scriptAt(PLAYER, &_gHerPlace), scriptShow(PLAYER),
    scriptPlayerPlays(SHE_AIMS), scriptRun(roomEffectRequestCancelAll), scriptBlackBack(), scriptWait(8),
    scriptRun(sceneEngageBattle), scriptWait(3), scriptMusic(MUSIC_FADE),
    scriptLetGo(PLAYER, PLAYER_ACTOR_END_SCRIPTED_KEEP_ROOT_OFFSET), scriptEnd(),
};

// Skipping is shut off before the last fade, so once the scene reaches EVENT_IS_OVER the skip
// script can't come in and go through the same end again. Each part from the slow wave on sets its
// own black-out, and the last one is ended with 0 before she falls.
EvsCommand _gClosingScript[] = {
    scriptNoEffects(), scriptAddClips(PLAYER, &_gHers), scriptCaptions(CAPTIONS_CLOSING),
    scriptFadeOut(25), scriptWait(25), sheAtOnce(SHE_STANDS), sceneSelect(&_gClosingKey), sceneLoadSound(),
    scriptPause(),

    // It is beaten, and gets up.
    scriptAt(PLAYER, &_gHerPlace), scriptPlayerPlays(SHE_AIMS), scriptActorAt(GOLEM, &_gGolemKneels),
    scriptActorShown(WOMAN, WALKER_WITHOUT_BUFFER), _golem(GOLEM_KNEELS), scenePlay(), scriptMusicStop(120),
    scriptFadeBack(25), scriptPause(),
    _golem(GOLEM_GETS_UP), scriptPause(),
    _golem(GOLEM_REACHES_OUT), scriptPause(),
    scriptRun(_controlWave, WAVE_IS_PREPARED), scriptWait(15), scriptRun(_controlWave, WAVE_RISES_FAST),
    scriptRumble(_gShock, _gShockSegments), scriptWait(10), scriptRun(_controlWave, WAVE_FALLS),

    // It is in her head.
    scriptPause(),
    scriptRun(_setBlackout, 180), scriptRun(_controlWave, WAVE_RISES_SLOWLY), scriptPause(),
    scriptHideWeapons(SCRIPT_PLAYERS), sheAtOnce(SHE_HOLDS_HER_HEAD), scriptRun(_setBlackout, 40),
    scriptPause(),
    sheAtOnce(SHE_ARCHES_HER_BACK), scriptRun(_setBlackout, 40), scriptPause(),

    // Something answers.
    scriptRun(_endWave), scriptRun(_setBlackout, 120), scriptRun(setWings, 1),
    scriptWait(75), _orders<ACTOR_521100_COMMAND_START_FIRE>(GOLEM), scriptPause(),
    scriptRun(setWings, 0), scriptRun(_setBlackout, 120), scriptActorAt(GOLEM, &_gGolemEnds),
    _golem(GOLEM_BURNS), scriptWait(60),
    _golem(GOLEM_COLLAPSES), scriptPause(),
    scriptRun(_setBlackout, 0), _orders<ACTOR_521100_COMMAND_HIDE_WEAPON>(GOLEM), sheAtOnce(SHE_FALLS),
    scriptRumble(_gBlow, _gBlowSegments), scriptPause(),

    scriptEndSkipping(), scriptFadeOut(60), scriptWait(60), EVENT_IS_OVER, sceneFinish(), scriptWait(60),
    scriptRestoreWeapons(SCRIPT_PLAYERS), scriptFadeEnd(), scriptLetGo(),
    scriptEnd(),
};
// _endEffects runs under black and before the view is set, so the wave's decode mode is back at 0
// by then. The golem goes to _gGolemEnds, where the full scene leaves it as well. EVENT_IS_OVER
// stands here too, as the battle has to be ended after a skip just the same.
EvsCommand _gClosingSkipScript[] = {
    scriptBlack(), scriptWait(8), scriptCleanUp(), scriptRun(_endEffects), scriptWait(1), EVENT_IS_OVER,
    sceneFinish(), scriptAt(PLAYER, &_gHerPlace), scriptActorAt(GOLEM, &_gGolemEnds), scriptWait(60),
    scriptRestoreWeapons(SCRIPT_PLAYERS), scriptWait(1),
    scriptView(VIEW_OF_FIGHT), scriptBlackBack(), scriptWait(8), scriptLetGo(), scriptEnd(),
};
// clang-format on

} // namespace

// Starts the script and returns. The battle is engaged by the intro or by its skip script,
// whichever comes to its end, so the caller must not do it.
void dilapidated_house::playIntro() {
    evsStartScriptWithSkip(_gIntroScript, EVENT_SCRIPT_HUD_HIDE_RESTORE, _gIntroSkipScript);
}
// The golem's release from the battle and the rewards are not part of this scene. They follow in
// day.cpp, once _update sees that the event has moved on.
void dilapidated_house::playClosing() {
    evsStartScriptWithSkip(_gClosingScript, EVENT_SCRIPT_HUD_HIDE_RESTORE, _gClosingSkipScript);
}
