// The observatory: Darro collapses there, smoke rises from him, and afterwards he sits and talks. Kesra may
// also come alone; and later light falls in.
#include "actors/actor_450200/observatory_backdrop.h"
#include "actors/park_scenes.h"
#include "gameplay/areas/area.h"
#include "gameplay/effects/effect.h"
#include "gameplay/heroine/game_actor.h"
#include "gameplay/heroine/heroine_clips.h"
#include "gameplay/scripts/script_rows.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/saves/savedata.h"
#include "main/tasks/session.h"
#include "rooms/kit/scenes/talking_heads.h"
#include "shared/clips/scene_clips.h"
#include "shared/figures/walker.h"
#include "shared/scene/room_child.h"
#include "shared/scene/talk.h"
#include "stages/verdance/verdance_rooms.h"

namespace {

// --- Smoke rises from him

enum SmokeState : s32 { SMOKE_BEGINS, SMOKE_RISES, SMOKE_ENDS, SMOKE_THINS };

// Puffs on one part of the companion; _controlSmoke steers it by writing into task->state.
// SMOKE_BEGINS and SMOKE_ENDS last one run each and only load the frame count. Without a companion
// the task returns before count or state change, so the smoke waits instead of running out.
void _smokeTask(Task* task) {
    constexpr s16 RISES_FRAMES = 100, THINS_FRAMES = 128;
    constexpr s32 LAST_SMOKE = -31;
    constexpr u32 GLOW = 0x80000300, THIN_GLOW = 0x80000080, SMOKE = 0xF0010100;
    Task* const companion = gameGetTaskSlot(COMPANION);
    const s32 part = smokingPart();
    s16& frames = task->killCountdown;
    if (!companion) {
        return;
    }
    const auto puff = [&](s32 effect, u32 look) {
        effectSpawn(effect, &partOf(companion, part), look, nullptr);
    };
    switch (task->state) {
    case SMOKE_BEGINS:
        frames = RISES_FRAMES;
        task->state = SMOKE_RISES;
        break;
    case SMOKE_RISES:
        // Only the lowest bit of the count matters here, so the glow comes every second frame.
        // Reaching zero changes nothing; a command has to end this state.
        if (frames-- & 1) {
            puff(EFFECT_ADDITIVE_PUFF, GLOW);
        }
        break;
    case SMOKE_ENDS:
        frames = THINS_FRAMES;
        task->state = SMOKE_THINS;
        break;
    default:
        if (frames-- & 1) {
            // The count is even here, so the mask leaves multiples of 8: smoke comes at 120, 112
            // and so on down to 0, then at -8, -16 and -24. The next, -32, is below LAST_SMOKE,
            // and from there the task spawns nothing until it is killed.
            if (!(frames & 6) && frames >= LAST_SMOKE) {
                puff(EFFECT_SMOKE_PUFF, SMOKE);
            }
        } else if (frames >= 0) {
            // The look falls with the count: the first puff, at 127, adds 254 to THIN_GLOW, and
            // the last, at 1, adds 2.
            puff(EFFECT_ADDITIVE_PUFF, THIN_GLOW + 2 * static_cast<u32>(frames));
        }
    }
}
TaskDesc _gSmoke = taskRow(TASK_PRIORITY_CONTROLLER, _smokeTask);

// Start and fade have the numbers of SMOKE_RISES and SMOKE_ENDS, so they can be written into the
// task's state as they stand. Stop shares 0 with SMOKE_BEGINS and must be caught before that, or
// the smoke would begin afresh.
enum SmokeCommand : s32 { SMOKE_STOP = 0, SMOKE_START = 1, SMOKE_FADE = SMOKE_ENDS };
// Starting while smoke already exists ends in the last branch, which sets it back to rising
// instead of spawning a second task. Stop and fade do nothing without smoke, which the skip script
// needs, as it may run before the smoke has begun.
void _controlSmoke(s32 command) {
    Task* const puffs = roomChild(_smokeTask);
    if (command == SMOKE_START && !puffs) {
        roomChildSpawn(_gSmoke, 0, 0);
    } else if (command == SMOKE_STOP && puffs) {
        taskKill(puffs);
    } else if (puffs) {
        puffs->state = command;
    }
}

// --- What the scripts call besides

constexpr HeadAim _gToCompanion = {.who = PLAYER, .whom = COMPANION, .yawLimit = 512, .pitchLimit = 256};
// Only switches the aim between towards and away; headAimStart sets it up in
// actor450200InitializeObservatoryCompanion.
void _lookAtHim(s32 isEnabled) {
    headAimSet(_gToCompanion, isEnabled ? HEAD_AIM_TOWARDS : HEAD_AIM_AWAY);
}

void _setRoomState(s32 variant) {
    // The running session and the save data get the same number, so that both name the same state
    // of the room.
    gGameSession->location.roomState = gMcSaveData[0].state.location.roomState = static_cast<u8>(variant);
}

// --- Clips and places

SCENE_CLIPS(_gHers, HerClip, 48, "actor_450200", KESRA_PARTS, //
            (SHE_STANDS, _gObservatoryPlayerStandClip),       //
            (SHE_TALKS, _gObservatoryPlayerTalkClip),         //
            (SHE_LISTENS, _gObservatoryPlayerListenClip),     //
            (SHE_WALKS, _gObservatoryPlayerWalkClip),         //
            (SHE_CROUCHES, _gObservatoryPlayerCrouchClip),    //
            (SHE_CALLS_HIM, _gObservatoryPlayerCallDarroClip));
SCENE_CLIPS(_gHis, HisClip, 48, "actor_450200", 20,       //
            (HE_STANDS, _gObservatoryDarroStandClip),     //
            (HE_COLLAPSES, _gObservatoryDarroCrouchClip), //
            (HE_SITS, _gObservatoryDarroSitClip),         //
            (HE_ANSWERS, _gObservatoryDarroSitTalkClip));
constexpr GameActorMoveAnim _gWalk = {SHE_WALKS, SHE_STANDS};

// Each place is an object of static storage, so the scripts can keep its address. The height is 0
// throughout.
template <s32 X, s32 Z, s16 YAW = 0> inline constexpr ActorTransform _gPlace = {{X, 0, Z, 0}, {0, YAW, 0, 0}};
constexpr const ActorTransform *HE_RESTS_HERE = &_gPlace<9750, 11300>,
                               *SHE_LEAVES_HIM = &_gPlace<8000, 9700, -2048>;

constexpr EvsCommand _sheWalksTo(const ActorTransform* where) {
    return scriptWalkTo(PLAYER, where, &_gWalk);
}
constexpr EvsCommand _smoke(SmokeCommand command) {
    return scriptRun(_controlSmoke, command);
}

constexpr s32 DIM = 100, MUSIC_FADE = 1;
constexpr s32 SOUND_COLLAPSE = 0x55070008, SOUND_GROAN = 0x4066000A, SOUND_FALL = 0x55070007;
constexpr s32 SOUND_SHE_COMES = 0x55070001, SOUND_SHE_GOES = 0x55070002;
constexpr s32 SOUND_STEPS = 0x55070004, SOUND_WINDOW = 0x55070003;
PadScriptCmd _gFallRumble[] = {{{PAD_SCRIPT_WAIT, 6}, {PAD_SCRIPT_PLAY, 0}}, {}};
PadScriptVibrationSegment _gFallSegments[] = {{200, 40, 12, 0}};

// --- With him

// clang-format off
EvsCommand _gSheCallsHimScript[] = {she(SHE_CROUCHES), scriptWait(20), she(SHE_CALLS_HIM), scriptReturn()};
EvsCommand _gSheTalksScript[] = {
    she(SHE_STANDS), scriptWait(8), she(SHE_TALKS), scriptWait(30), she(SHE_LISTENS), scriptReturn(),
};
// Each use makes two calls with a scriptPause after each, so the three uses in the scene make six
// pauses.
#define THEY_TALK scriptCall(_gSheCallsHimScript), scriptPause(), scriptCall(_gSheTalksScript), scriptPause()
/// As he stays from then on.
EvsCommand _gHeRestsScript[] = {
    scriptAddClips(COMPANION, &_gHis), scriptAt(COMPANION, HE_RESTS_HERE),
    scriptHideWeapons(SCRIPT_COMPANIONS), heAtOnce(HE_SITS),
    scriptRun(verdanceObservatoryUpdateCompanionObstacle, 0), scriptReturn(),
};

} // namespace

// He collapses and smokes, she speaks to him, and he is left sitting. The smoke is stopped and
// both are moved to their last places between the closing fade-out and fade-back. The rows from
// scriptView(3) to _gHeRestsScript also stand in the skip script, so that the room ends up the
// same either way. Only her weapons are restored, since _gHeRestsScript hides his.
EvsCommand gActor450200CompanionSceneScript[] = {
    scriptFadeOut(15), scriptWait(15), scriptCaptions(7), scriptAddClips(PLAYER, &_gHers),
    scriptAddClips(COMPANION, &_gHis), scriptAt(PLAYER, &_gPlace<14000, 11600, -1024>),
    scriptAt(COMPANION, &_gPlace<11000, 12400, -1024>), scriptFadeBack(15), scriptHideWeapons(SCRIPT_BOTH),
    scriptLight(DIM), _sheWalksTo(&_gPlace<12200, 12300, -1024>), scriptWaitFor(PLAYER), scriptPause(),

    _smoke(SMOKE_START), scriptSound(SOUND_COLLAPSE), scriptSound(SOUND_GROAN), he(HE_COLLAPSES),
    scriptRumble(_gFallRumble, _gFallSegments), scriptSound(SOUND_FALL), scriptPause(),
    scriptRun(roomEffectRequestCancelAll), scriptAt(PLAYER, &_gPlace<10500, 12200, -1024>),
    scriptRun(roomEffectRequestCancelAll), _smoke(SMOKE_FADE), scriptWait(30), THEY_TALK, THEY_TALK,
    THEY_TALK,

    scriptAt(COMPANION, &_gPlace<11000, 11300, -113>), he(HE_SITS), _sheWalksTo(&_gPlace<9600, 11800, -1024>),
    scriptWaitFor(PLAYER), _sheWalksTo(&_gPlace<8400, 10600, -2048>), scriptWaitFor(PLAYER), scriptPause(),
    scriptFadeOut(30), scriptWait(30), _smoke(SMOKE_STOP), scriptRun(roomEffectRequestCancelAll),
    scriptView(3), scriptLightBack(), scriptAt(PLAYER, SHE_LEAVES_HIM), sheIdles(),
    scriptRestoreWeapons(SCRIPT_PLAYERS), scriptCall(_gHeRestsScript), scriptFadeBack(30), scriptWait(30),
    scriptLetGo(), scriptEnd(),
};
// Repeats only the lasting results of the scene, behind black: smoke gone, view 3, light back, her
// place and weapons, and him at rest. Whatever else the full scene comes to leave changed has to
// be added here, too.
EvsCommand gActor450200CompanionSceneSkipScript[] = {
    scriptBlack(), scriptWait(8), scriptCleanUp(), _smoke(SMOKE_STOP), scriptRun(roomEffectRequestCancelAll),
    scriptView(3), scriptLightBack(), scriptAt(PLAYER, SHE_LEAVES_HIM), sheIdles(),
    scriptRestoreWeapons(SCRIPT_PLAYERS), scriptCall(_gHeRestsScript), scriptBlackBack(), scriptWait(8),
    scriptLetGo(), scriptEnd(),
};

namespace {

// For later visits: no fade and no change of view, only his resting state.
EvsCommand _gEntryScript[] = {scriptCall(_gHeRestsScript), scriptEnd()};

// The talks differ only in the caption number, and each number makes a script array of its own.
// The head aim switched on with 1 is switched off with 0 before she stands again, so it does not
// outlast the talk.
template <s32 CAPTIONS> EvsCommand _gTalkScript[] = {
    scriptAddClips(PLAYER, &_gHers), scriptAddClips(COMPANION, &_gHis), scriptCaptions(CAPTIONS),
    scriptRun(talkTurnToCompanion), scriptWaitFor(PLAYER), scriptRun(_lookAtHim, 1),
    she(SHE_TALKS), scriptPause(),
    she(SHE_LISTENS), he(HE_ANSWERS), scriptPause(), scriptRun(_lookAtHim, 0),
    she(SHE_STANDS), he(HE_SITS), scriptWait(8), scriptLetGo(), scriptEnd(),
};
constexpr TalkScript _gTalks[] = { // he recovers, has a fever, teases her, and says that again
    {_gTalkScript<8>}, {_gTalkScript<9>}, {_gTalkScript<10>}, {_gTalkScript<11>},
};

} // namespace

// --- Without him

EvsCommand gActor450200SoloSceneScript[] = {
    scriptFadeOut(15), scriptWait(15), scriptCaptions(1), scriptAddClips(PLAYER, &_gHers),
    scriptAt(PLAYER, &_gPlace<10000, 12000, -1024>), scriptFadeBack(15), scriptHideWeapons(SCRIPT_PLAYERS),
    scriptLight(DIM), scriptHideBriefly(PLAYER), scriptPause(), scriptSound(SOUND_SHE_COMES),
    scriptShow(PLAYER), she(SHE_STANDS), scriptPause(), she(SHE_LISTENS), scriptWait(15), she(SHE_TALKS),
    scriptWait(30), she(SHE_LISTENS), scriptWait(50), scriptPause(), scriptSound(SOUND_SHE_GOES),
    scriptFadeOut(30), scriptWait(30), scriptLightBack(), scriptView(2),
    scriptAt(PLAYER, &_gPlace<10000, 12000, -1024>), sheIdles(), scriptRestoreWeapons(SCRIPT_PLAYERS),
    scriptFadeBack(30), scriptWait(30), scriptLetGo(), scriptEnd(),
};
// She has to be shown here, because the scene hides her for a while and may be skipped in that
// time. View and place are those at the end of the full scene.
EvsCommand gActor450200SoloSceneSkipScript[] = {
    scriptBlack(), scriptWait(8), scriptCleanUp(), scriptLightBack(), scriptView(2), scriptShow(PLAYER),
    scriptAt(PLAYER, &_gPlace<10000, 12000, -1024>), sheIdles(), scriptRestoreWeapons(SCRIPT_PLAYERS),
    scriptBlackBack(), scriptWait(8), scriptLetGo(), scriptEnd(),
};

// --- The light

EvsCommand gActor450200RoomVariantSceneScript[] = {
    scriptFadeOut(15), scriptCaptions(2), scriptAddClips(PLAYER, &_gHers), scriptMusic(MUSIC_FADE),
    scriptWait(15), scriptHideWeapons(SCRIPT_PLAYERS), scriptAt(PLAYER, &_gPlace<6271, 3306, -682>),
    scriptFadeBack(15), scriptSound(SOUND_STEPS), _sheWalksTo(&_gPlace<4200, 4500, -682>),
    scriptWaitFor(PLAYER), scriptPause(), scriptSound(SOUND_STEPS), _sheWalksTo(&_gPlace<2100, 5900, -682>),
    scriptWaitFor(PLAYER), scriptPause(), she(SHE_LISTENS), scriptWait(68), she(SHE_TALKS), scriptWait(15),
    she(SHE_LISTENS), scriptWait(30), scriptPause(), she(SHE_TALKS), scriptWait(120), she(SHE_LISTENS),
    scriptWait(20), she(SHE_STANDS), scriptWait(30), scriptPause(),

    scriptSound(SOUND_WINDOW), scriptRun(observatoryBackdropChange), scriptWait(15), scriptWait(160),
    scriptAt(PLAYER, &_gPlace<880, 6890, 967>), scriptView(8), scriptWait(3), sheIdles(),
    scriptRun(_setRoomState, 2), scriptRestoreWeapons(SCRIPT_PLAYERS), scriptLetGo(), scriptEnd(),
};
// Spawns no crossfade but sets the beams to 160, the value at which the fade leaves them. View 8
// also ends a crossfade task that is already running when the scene is skipped. The room state
// becomes 2, as in the full scene.
EvsCommand gActor450200RoomVariantSceneSkipScript[] = {
    scriptBlack(), scriptWait(8), scriptCleanUp(), scriptAt(PLAYER, &_gPlace<880, 6890, 967>), sheIdles(),
    scriptView(8), scriptWait(3), scriptRun(verdanceObservatorySetLightBeamIntensity, 160),
    scriptRun(_setRoomState, 2), scriptRestoreWeapons(SCRIPT_PLAYERS), scriptBlackBack(), scriptWait(8),
    scriptLetGo(), scriptEnd(),
};
// clang-format on

// --- For the room

void actor450200InitializeObservatoryCompanion() {
    // Both branches bring the obstacle up to date: the script does it through _gHeRestsScript
    // after he has been moved to his resting place, the other branch does it directly.
    if (gameFlagGetNibble(GAME_FLAG_OBSERVATORY_COMPANION_SCENE_SEEN)) {
        evsStartScript(_gEntryScript, EVENT_SCRIPT_HUD_KEEP);
    } else {
        verdanceObservatoryUpdateCompanionObstacle(0);
    }
    if (gameGetTaskSlot(COMPANION)) {
        headAimStart(_gToCompanion);
    }
}

void actor450200StartCompanionTalk() {
    talkGoOn(GAME_FLAG_OBSERVATORY_DARRO_TALK_COUNT, _gTalks);
}

/// The room's placement that names it spawns nobody.
TaskDesc gActor450200SceneTaskDescs[] = {taskRow(TASK_PRIORITY_PROP, taskKill), TASK_ROW_END};
