// The chain scene above the pod. Ostrane has Yrel under eight chains, Darro comes for her, and shoots Kesra,
// the golem and the chains. This file has the script and its task.
#include "actors/actor_560800/actor_560800.h"
#include "gameplay/effects/effect.h"
#include "gameplay/light/lights.h"
#include "gameplay/views/view.h"
#include "main/disc/cdqueue.h"
#include "main/disc/fs.h"
#include "main/frame/display.h"
#include "main/frame/displaymode.h"
#include "main/memory/random.h"
#include "main/sound/sound.h"
#include "main/tasks/task_children.h"
#include "rooms/kit/scenes/script_scene.h"
#include "shared/scene/screen_fade.h"
#include "vantic/libgpu.h"

using namespace actor_560800;

namespace {

/// One scene at a time.
struct Play {
    // Handed to sceneConduct on each run of the scene's task, and cleared only when that task
    // begins.
    ScenePhase phase;
    // The random generator's state from just before _begin set its own, kept so that _end can
    // write it back.
    u32 randomBefore;
} _gPlay;

// --- What the script calls

/// Bodies that change within the scene have their other textures beside the first ones.
void _changeTextures(s16 fromX, s16 toX, s32 picture, s8 palettesDown) {
    // HEIGHT serves twice: it is the height of the block, and the row that the block is copied to.
    // A block from the upper 256 rows of video memory so lands in the lower 256.
    constexpr s16 WIDTH = 64, HEIGHT = 256;
    const FsResourceSlot& resource = gFsResourceSlots[picture];
    // Leaves before the copy, so a picture that isn't loaded changes neither the textures nor the
    // palettes.
    if (resource.kind != FILE_SYSTEM_RESOURCE_IMAGE || !resource.data) {
        return;
    }
    RECT from = {fromX, 0, WIDTH, HEIGHT};
    MoveImage(&from, toX, HEIGHT);
    // The shift is a global, set for this one upload. It must be 0 again afterwards, or later
    // pictures would have their palettes shifted as well.
    gFsImageHeaderYShiftRows = palettesDown;
    fsUploadImageChunk(resource.data, 1);
    gFsImageHeaderYShiftRows = 0;
}
void _changeHerTextures() {
    // The 64 by 256 block at (960, 0) goes to (640, 256), then picture 35 is uploaded with its
    // palettes 5 rows further down.
    _changeTextures(960, 640, 35, 5);
}
void _unmaskYrel() {
    // The textures have to be there before the cast changes her. The script runs this after a fade
    // to dark, so the copy isn't seen.
    _changeTextures(896, 512, 36, 8);
    castUnmaskYrel();
}

/// The picture stands still until the last sound has left the disc's queue.
void _waitForDiscTask(Task* task) {
    // Asked anew on each run. Only when the queue is empty does the task end and the game loop go
    // on.
    if (cdCmdIsIdle()) {
        taskKill(task);
        displayResumeGameLoop();
    }
}
TaskDesc _gWaitForDisc = taskRow(TASK_PRIORITY_PROP, _waitForDiscTask);
void _waitForDisc() {
    // The picture is held only if the waiting task was spawned, since that task is what lets the
    // game loop go on again.
    if (displaySpawnTaskFromTable(&_gWaitForDisc, 0, 0, nullptr)) {
        gDisplayState.control.flags.flipMode = DISPLAY_FLIP_HOLD;
        viewQueueCurrentCameraAndPackets();
    }
}

void _hideChains() {
    chainsShow(false);
}
void _postCut(s32 number) {
    // Each track gets the same cut as its own cue, the track above the low byte and the cut within
    // it: track 2 and cut 5 make 0x205. A cut's number must therefore stay below 256, or it would
    // run into the track.
    for (s32 track = 0; track != TRACKS; track++) {
        scenePostCue(track << 8 | number);
    }
}
/// They are heard in the order of their numbers.
void _playSound(s32 number) {
    // Number 0 of the scene's sounds. The script's numbers are added to it, so 3 asks for
    // 0x404D0003.
    constexpr s32 SOUNDS = 0x404D0000;
    sndEvtRequestScriptStart(SOUNDS + number);
}
/// It ends with the scene.
template <TaskFunc FADE> void _startFade(s32 step) {
    Task* const fade = screenFadeStart(FADE, step);
    // As a child of the conductor the fade can also be found by _skip, which looks for running
    // fades there. If there is no conductor, the fade is left where it was started.
    if (Task* const scene = sceneConductor(); fade && scene) {
        taskReparent(scene, fade);
    }
}

// --- The script

constexpr EvsCommand PAUSE = scriptPause();
/// Everybody stands where the cut wants them. Its picture comes with the next pause.
constexpr EvsCommand _place(Cut cut) {
    return scriptRun(cutPlaceAll, cut);
}
/// Everybody begins what the cut wants of them.
constexpr EvsCommand _cut(Cut cut) {
    return scriptRun(_postCut, cut);
}
// Three commands in a row, so it fits only into a list of commands. The pause in the middle lets
// everybody be seen in their new places before the cues set them going. The PAUSE that often
// follows SHOW in the script is a second one, for the cut itself.
#define SHOW(cut) _place(cut), PAUSE, _cut(cut)
constexpr EvsCommand _plays(CastClip clip) {
    // A script command carries a plain s32, so the clip is turned back into its own type on the
    // way to castPlay.
    return scriptRun([](s32 given) { castPlay(static_cast<CastClip>(given)); }, clip);
}
constexpr EvsCommand _she(KesraClip clip) {
    return scriptRun(kesraPlays, clip);
}
constexpr EvsCommand _chains(ChainCommand command) {
    return scriptRun(chainsObey, command);
}
constexpr EvsCommand _carrier(CarrierCommand command) {
    return scriptRun(carrierObey, command);
}
constexpr EvsCommand _sound(s32 number) {
    return scriptRun(_playSound, number);
}
constexpr EvsCommand _light(s32 step) {
    return scriptRun(_startFade<screenFadeInAndOnTask>, step);
}
constexpr EvsCommand _dark(s32 step) {
    return scriptRun(_startFade<screenFadeOutAndOffTask>, step);
}

// One for each of the script's three parts, in their order. A part selects its key before it loads
// its sound, and only the last number differs: 11, 21, 31.
constexpr EvsSceneKey _gPhases[] = {{6, 8, 11}, {6, 8, 21}, {6, 8, 31}};
// Where the second and third caption files go, both to the same place. The first file, number 0,
// is asked for in _begin.
constexpr s32 LETTERS_X = 384, LETTERS_Y = 0;

// clang-format off
EvsCommand _gScript[] = {
    // Ostrane has Yrel, and talks to Darro. She listens.
    scriptCaptions(1), _chains(CHAINS_HANG_HIGH), _place(CUT_CHAINS_COME_DOWN), sceneSelect(&_gPhases[0]),
    sceneLoadSound(), PAUSE, scriptWait(2), scenePlay(), _cut(CUT_CHAINS_COME_DOWN), _light(5),
    scriptMusic(0), PAUSE, _chains(CHAINS_COME_DOWN), PAUSE, _chains(CHAINS_HANG_CLOSE),
    SHOW(CUT_OSTRANE_SHOWS_YREL), scriptWait(0), _sound(1), PAUSE, _plays(OSTRANE_POINTS_AT_YREL), PAUSE,
    _plays(OSTRANE_WAITS_FOR_DARRO), PAUSE,
    SHOW(CUT_SHE_AIMS), PAUSE, _chains(CHAINS_HANG_WIDE),
    SHOW(CUT_DARRO_COMES), scriptWait(0), _sound(2), PAUSE, _sound(3), _plays(OSTRANE_NODS), PAUSE,
    _plays(OSTRANE_TALKS), PAUSE, _sound(4), _plays(OSTRANE_ASKS), PAUSE, _plays(OSTRANE_REFUSES), PAUSE,
    SHOW(CUT_SHE_WONDERS), PAUSE,
    SHOW(CUT_THEY_BARGAIN), scriptWait(0), _sound(5), PAUSE, _plays(OSTRANE_TELLS), PAUSE,
    _plays(OSTRANE_OFFERS), PAUSE, _sound(6), _plays(OSTRANE_ANSWERS), PAUSE, _sound(7),
    _plays(OSTRANE_ORDERS), PAUSE, _sound(8), _plays(OSTRANE_SAYS), PAUSE, _plays(OSTRANE_QUESTIONS), PAUSE,
    _plays(OSTRANE_LOOKS_AWAY), PAUSE, _sound(9), _plays(OSTRANE_TALKS_OVER_YREL), PAUSE,
    SHOW(CUT_SHE_CALLS), PAUSE,
    SHOW(CUT_OSTRANE_OFFERS), scriptWait(0), _sound(10), PAUSE, _sound(11), _plays(OSTRANE_OFFERS), PAUSE,
    _sound(12), _plays(OSTRANE_TELLS), PAUSE, PAUSE,
    SHOW(CUT_SHE_LISTENS), scriptWait(0), _sound(13), PAUSE,
    SHOW(CUT_OSTRANE_TALKS), scriptWait(0), _sound(14), PAUSE,
    SHOW(CUT_OSTRANE_HALTS_DARRO), scriptWait(0), _sound(15), PAUSE, _sound(16), PAUSE,
    SHOW(CUT_SHE_AIMS_ON), PAUSE,
    SHOW(CUT_DARRO_LOOKS_ROUND), scriptWait(0), _sound(17), PAUSE, _sound(18), _plays(OSTRANE_LOWERS_HANDS),
    scriptCue(HIS, HE_LOOKS_AWAY), PAUSE, scriptCue(HIS, HE_LOOKS_BACK), PAUSE, _dark(8), PAUSE,
    sceneCancel(), sceneFinish(), scriptWait(3), scriptRun(_waitForDisc), scriptWait(1),
    scriptCaptionFile(1, LETTERS_X, LETTERS_Y),

    // Darro aims at her, and fires.
    scriptCaptions(1), _place(CUT_DARRO_WALKS_IN), _cut(CUT_DARRO_WALKS_IN), sceneSelect(&_gPhases[1]),
    sceneLoadSound(), _light(8), PAUSE, scriptWait(2), scriptRun(_changeHerTextures), scenePlay(),
    _cut(CUT_DARRO_WALKS_IN), PAUSE, scriptCue(HERS, SHE_LOWERS_GUN), PAUSE, _she(SHE_STANDS), PAUSE,
    _plays(DARRO_TELLS), PAUSE, _plays(DARRO_OFFERS), PAUSE, _plays(DARRO_TURNS_TO_YREL), PAUSE,
    SHOW(CUT_OSTRANE_WATCHES), PAUSE,
    SHOW(CUT_DARRO_AIMS_AT_HER), PAUSE, _plays(DARRO_REFUSES), PAUSE, _plays(DARRO_OFFERS), PAUSE,
    scriptCue(HIS, HE_AIMS_LONG), PAUSE, _plays(DARRO_TELLS), PAUSE, _she(SHE_STANDS), PAUSE,
    _plays(DARRO_OFFERS), PAUSE, _plays(DARRO_REFUSES), PAUSE,
    SHOW(CUT_OSTRANE_AIMS), PAUSE, _plays(OSTRANE_POINTS_AT_DARRO), PAUSE, _plays(OSTRANE_HEARS),
    _plays(DARRO_SHAKES_HEAD), PAUSE,
    SHOW(CUT_SHE_BACKS_AWAY), PAUSE, _she(SHE_STANDS), PAUSE,
    SHOW(CUT_SHE_REACTS), PAUSE,
    SHOW(CUT_DARRO_SHOOTS_HER), PAUSE, scriptRun(SetDispMask, 0), PAUSE, sceneCancel(), sceneFinish(),
    scriptWait(3), scriptRun(_waitForDisc), scriptWait(1), scriptCaptionFile(2, LETTERS_X, LETTERS_Y),

    // He shoots the golem, then the chains. The carrier takes them, and at last the golem.
    scriptCaptions(1), scriptRun(kesraIsHurt), _light(5), sceneSelect(&_gPhases[2]), sceneLoadSound(),
    scriptWait(3), scriptRun(SetDispMask, 1),
    SHOW(CUT_SHE_LIES), scriptWait(2), scenePlay(), PAUSE,
    SHOW(CUT_DARRO_ANSWERS), PAUSE, PAUSE, _plays(DARRO_AIMS_AT_GOLEM), PAUSE, _chains(CHAINS_HANG_FREE),
    SHOW(CUT_OSTRANE_LOOKS_ROUND), PAUSE,
    SHOW(CUT_DARRO_SHOOTS_OSTRANE), PAUSE, scriptCue(HIS, HE_SHOOTS_OSTRANE), PAUSE,
    _carrier(CARRIER_COMES), _chains(CHAINS_HANG_ON_CARRIER),
    SHOW(CUT_DARRO_SHOOTS_CHAINS), PAUSE, scriptRun(darroFires), _chains(CHAIN_SNAPS), PAUSE,
    scriptRun(darroFires), _plays(YREL_LOOKS_UP), _chains(CHAIN_SNAPS), _carrier(CARRIER_SINKS), PAUSE,
    scriptRun(darroFires), _chains(CHAIN_SNAPS), PAUSE, scriptRun(darroFires), _chains(CHAIN_SNAPS),
    _carrier(CARRIER_RISES), PAUSE, PAUSE, _dark(5), PAUSE, scriptRun(_unmaskYrel),
    _place(CUT_OSTRANE_KNEELS), _carrier(CARRIER_HIDES), scriptRun(_hideChains), PAUSE, _light(10),
    _cut(CUT_OSTRANE_KNEELS), PAUSE, _plays(OSTRANE_LOOKS_FOR_YREL), _carrier(CARRIER_COMES_AGAIN), PAUSE,
    _place(CUT_OSTRANE_IS_TAKEN), _carrier(CARRIER_HIDES), PAUSE, _cut(CUT_OSTRANE_IS_TAKEN), PAUSE,
    _plays(OSTRANE_LOOKS_UP_ALONE), PAUSE, _plays(OSTRANE_HALTS_ALONE), PAUSE,
    _carrier(CARRIER_TAKES_OSTRANE), scriptWait(2), _plays(OSTRANE_HANDS_UP), PAUSE, _dark(5), PAUSE,
    _place(CUT_DARRO_TURNS_TO_HER), _carrier(CARRIER_HIDES), PAUSE, _light(10),
    _cut(CUT_DARRO_TURNS_TO_HER), PAUSE, scriptCue(HIS, HE_TURNS_SLOWLY), PAUSE,
    SHOW(CUT_SHE_BLEEDS), PAUSE,
    SHOW(CUT_DARRO_BOWS_HEAD), PAUSE,
    SHOW(CUT_SHE_LIES_STILL), PAUSE,
    SHOW(CUT_YREL_CALLS), PAUSE, _plays(YREL_CALLS), PAUSE, _plays(YREL_KNEELS), PAUSE,
    SHOW(CUT_DARRO_KNEELS), PAUSE, PAUSE, _plays(DARRO_STANDS_UP), _dark(2), PAUSE, sceneCancel(),
    sceneFinish(), scriptWait(3), scriptEnd(),
};
// clang-format on

void _skip() {
    // Cues still waiting go first, so that none of them starts somebody while the rest is put
    // away.
    sceneDropCues();
    // The script does this only at the start of its third part. A scene left before that would
    // otherwise end with her unhurt.
    kesraIsHurt();
    roomEffectRequestCancelAll();
    cdCmdCancelScene();
    // taskChild gives one fade at a time, so this goes on until the conductor has none left. Each
    // one has to be gone from the children at once when it is killed, or the loop wouldn't end.
    while (Task* const fade = taskChild(sceneConductor(), screenFadeInAndOnTask)) {
        taskKill(fade); // it would show the picture again
    }
    SetDispMask(0);
}
// SHE_IS_FREE is what scriptLetGo is given for the player's slot, as the last step before the end.
constexpr s32 MUSIC_FADE = 10, SHE_IS_FREE = 2;
// Played when the scene is left early. It goes black and waits 8 before _skip takes things apart,
// so that this isn't seen. Her other textures are asked for here too, because a skip in the first
// part comes before the script's own change. The clean-up comes before she is let go.
EvsCommand _gSkipScript[] = {
    scriptBlack(),
    scriptWait(8),
    scriptRun(_skip),
    scriptRun(_changeHerTextures),
    {EVENT_SCRIPT_OPCODE_CANCEL_PRIMARY_FADE},
    scriptMusicStop(MUSIC_FADE),
    scriptCleanUp(),
    scriptWait(3),
    scriptLetGo(GAME_TASK_SLOT_PLAYER, SHE_IS_FREE),
    scriptEnd(),
};

// --- Its task

void _begin(Task* scene) {
    // Three equal channels, so the override is a plain grey.
    static constexpr SVECTOR DIM = {1440, 1440, 1440, 0};
    // Cast, chains and carrier all get the scene's task to belong to. The chains' commands look
    // for their group among the conductor's children.
    castBegin(scene);
    chainsBegin(scene);
    carrierBegin(scene);
    worldCoordSetAmbientColorOverride(&DIM);
    scriptUseCaptionFile(0);
    // The chains sway alike each time.
    _gPlay.randomBefore = gRandomLcgState;
    // The chains draw their numbers later, when each first runs, and so from a sequence that
    // starts here. The old state has to be saved before this line.
    gRandomLcgState = 0;
}
void _end(Task* scene) {
    // What the scene drew leaves no trace in the numbers that the game draws afterwards.
    gRandomLcgState = _gPlay.randomBefore;
    roomEffectRequestCancelAll();
    scenePlayerStands(0);
    taskRequestKill(scene, 0);
}

} // namespace

void actor560800SceneTask(Task* task) {
    // There is no return in here: the first run goes straight on and conducts the scene. The phase
    // has to be cleared by then, and the cuts begun.
    if (task->state == 0) {
        _gPlay = {};
        cutsBegin();
        task->state = 1;
    }
    // Before sceneConduct, because the task may be gone after it.
    kesraGoesOn();
    // Built anew on each run, so cutCues is asked each time, and the struct lives only as long as
    // this call.
    const ConductedScene scene = {
        .script = _gScript, .skipScript = _gSkipScript, .cues = cutCues(), .begin = _begin, .end = _end};
    sceneConduct(task, _gPlay.phase, scene); // it may end here
}
