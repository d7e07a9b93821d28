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
    ScenePhase phase;
    u32 randomBefore;
} _gPlay;

// --- What the script calls

/// Bodies that change within the scene have their other textures beside the first ones.
void _changeTextures(s16 fromX, s16 toX, s32 picture, s8 palettesDown) {
    constexpr s16 WIDTH = 64, HEIGHT = 256;
    const FsResourceSlot& resource = gFsResourceSlots[picture];
    if (resource.kind != FILE_SYSTEM_RESOURCE_IMAGE || !resource.data) {
        return;
    }
    RECT from = {fromX, 0, WIDTH, HEIGHT};
    MoveImage(&from, toX, HEIGHT);
    gFsImageHeaderYShiftRows = palettesDown;
    fsUploadImageChunk(resource.data, 1);
    gFsImageHeaderYShiftRows = 0;
}
void _changeHerTextures() {
    _changeTextures(960, 640, 35, 5);
}
void _unmaskYrel() {
    _changeTextures(896, 512, 36, 8);
    castUnmaskYrel();
}

/// The picture stands still until the last sound has left the disc's queue.
void _waitForDiscTask(Task* task) {
    if (cdCmdIsIdle()) {
        taskKill(task);
        displayResumeGameLoop();
    }
}
TaskDesc _gWaitForDisc = taskRow(TASK_PRIORITY_PROP, _waitForDiscTask);
void _waitForDisc() {
    if (displaySpawnTaskFromTable(&_gWaitForDisc, 0, 0, nullptr)) {
        gDisplayState.control.flags.flipMode = DISPLAY_FLIP_HOLD;
        viewQueueCurrentCameraAndPackets();
    }
}

void _hideChains() {
    chainsShow(false);
}
void _postCut(s32 number) {
    for (s32 track = 0; track != TRACKS; track++) {
        scenePostCue(track << 8 | number);
    }
}
void _playSound(s32 number) {
    constexpr s32 SOUNDS = 0x404D0000;
    sndEvtRequestScriptStart(SOUNDS + number, 0, 0);
}
/// It ends with the scene.
template <TaskFunc FADE> void _startFade(s32 step) {
    Task* const fade = screenFadeStart(FADE, step);
    if (Task* const scene = sceneConductor(); fade && scene) {
        taskReparent(scene, fade);
    }
}

// --- The script

constexpr EvsCommand PAUSE = scriptPause();
constexpr EvsCommand _place(s32 cut) {
    return scriptRun(cutPlaceAll, cut);
}
constexpr EvsCommand _cut(s32 number) {
    return scriptRun(_postCut, number);
}
constexpr EvsCommand _plays(Member who, s32 clip) {
    return scriptRun(
        [](s32 given) { castPlay(static_cast<Member>(given >> 8), static_cast<s16>(given & 0xFF)); },
        who << 8 | clip);
}
constexpr EvsCommand _she(s32 clip) {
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

constexpr EvsSceneKey _gPhases[] = {{6, 8, 11}, {6, 8, 21}, {6, 8, 31}};
constexpr s32 LETTERS_X = 384, LETTERS_Y = 0;

// clang-format off
EvsCommand _gActor560800CutsceneScript[] = {
    // Ostrane has Yrel, and talks to Darro. She listens.
    scriptCaptions(1), _chains(CHAINS_HANG_HIGH), _place(1), sceneSelect(&_gPhases[0]), sceneLoadSound(),
    PAUSE, scriptWait(2), scenePlay(), _cut(1), _light(5), scriptMusic(0), PAUSE, _chains(CHAINS_COME_DOWN),
    PAUSE, _chains(CHAINS_HANG_CLOSE), _place(2), PAUSE, _cut(2), scriptWait(0), _sound(1), PAUSE,
    _plays(OSTRANE, 3), PAUSE, _plays(OSTRANE, 5), PAUSE, _place(3), PAUSE, _cut(3), PAUSE,
    _chains(CHAINS_HANG_WIDE), _place(4), PAUSE, _cut(4), scriptWait(0), _sound(2), PAUSE, _sound(3),
    _plays(OSTRANE, 8), PAUSE, _plays(OSTRANE, 10), PAUSE, _sound(4), _plays(OSTRANE, 11), PAUSE,
    _plays(OSTRANE, 12), PAUSE, _place(5), PAUSE, _cut(5), PAUSE, _place(6), PAUSE, _cut(6), scriptWait(0),
    _sound(5), PAUSE, _plays(OSTRANE, 14), PAUSE, _plays(OSTRANE, 16), PAUSE, _sound(6), _plays(OSTRANE, 17),
    PAUSE, _sound(7), _plays(OSTRANE, 18), PAUSE, _sound(8), _plays(OSTRANE, 20), PAUSE, _plays(OSTRANE, 21),
    PAUSE, _plays(OSTRANE, 22), PAUSE, _sound(9), _plays(OSTRANE, 41), PAUSE, _place(7), PAUSE, _cut(7),
    PAUSE, _place(8), PAUSE, _cut(8), scriptWait(0), _sound(10), PAUSE, _sound(11), _plays(OSTRANE, 16),
    PAUSE, _sound(12), _plays(OSTRANE, 14), PAUSE, PAUSE, _place(9), PAUSE, _cut(9), scriptWait(0),
    _sound(13), PAUSE, _place(10), PAUSE, _cut(10), scriptWait(0), _sound(14), PAUSE, _place(11), PAUSE,
    _cut(11), scriptWait(0), _sound(15), PAUSE, _sound(16), PAUSE, _place(12), PAUSE, _cut(12), PAUSE,
    _place(13), PAUSE, _cut(13), scriptWait(0), _sound(17), PAUSE, _sound(18), _plays(OSTRANE, 28),
    scriptCue(HIS, HE_LOOKS_AWAY), PAUSE, scriptCue(HIS, HE_LOOKS_BACK), PAUSE, _dark(8), PAUSE,
    sceneCancel(), sceneFinish(), scriptWait(3), scriptRun(_waitForDisc), scriptWait(1),
    scriptCaptionFile(1, LETTERS_X, LETTERS_Y),

    // Darro aims at her, and fires.
    scriptCaptions(1), _place(14), _cut(14), sceneSelect(&_gPhases[1]), sceneLoadSound(), _light(8), PAUSE,
    scriptWait(2), scriptRun(_changeHerTextures), scenePlay(), _cut(14), PAUSE,
    scriptCue(HERS, SHE_LOWERS_GUN), PAUSE, _she(7), PAUSE, _plays(DARRO, 26), PAUSE, _plays(DARRO, 32),
    PAUSE, _plays(DARRO, 33), PAUSE, _place(15), PAUSE, _cut(15), PAUSE, _place(16), PAUSE, _cut(16), PAUSE,
    _plays(DARRO, 28), PAUSE, _plays(DARRO, 32), PAUSE, scriptCue(HIS, HE_AIMS_LONG), PAUSE,
    _plays(DARRO, 26), PAUSE, _she(7), PAUSE, _plays(DARRO, 32), PAUSE, _plays(DARRO, 28), PAUSE, _place(17),
    PAUSE, _cut(17), PAUSE, _plays(OSTRANE, 29), PAUSE, _plays(OSTRANE, 15), _plays(DARRO, 10), PAUSE,
    _place(18), PAUSE, _cut(18), PAUSE, _she(7), PAUSE, _place(19), PAUSE, _cut(19), PAUSE, _place(20), PAUSE,
    _cut(20), PAUSE, scriptRun(SetDispMask, 0), PAUSE, sceneCancel(), sceneFinish(), scriptWait(3),
    scriptRun(_waitForDisc), scriptWait(1), scriptCaptionFile(2, LETTERS_X, LETTERS_Y),

    // He shoots the golem, then the chains. The carrier takes them, and at last the golem.
    scriptCaptions(1), scriptRun(kesraIsHurt), _light(5), sceneSelect(&_gPhases[2]), sceneLoadSound(),
    scriptWait(3), scriptRun(SetDispMask, 1), _place(21), PAUSE, _cut(21), scriptWait(2), scenePlay(), PAUSE,
    _place(22), PAUSE, _cut(22), PAUSE, PAUSE, _plays(DARRO, 13), PAUSE, _chains(CHAINS_HANG_FREE),
    _place(23), PAUSE, _cut(23), PAUSE, _place(24), PAUSE, _cut(24), PAUSE, scriptCue(HIS, HE_SHOOTS_OSTRANE),
    PAUSE, _carrier(CARRIER_COMES), _chains(CHAINS_HANG_ON_CARRIER), _place(25), PAUSE, _cut(25), PAUSE,
    scriptRun(darroFires), _chains(CHAIN_SNAPS), PAUSE, scriptRun(darroFires), _plays(YREL, 2),
    _chains(CHAIN_SNAPS), _carrier(CARRIER_SINKS), PAUSE, scriptRun(darroFires), _chains(CHAIN_SNAPS), PAUSE,
    scriptRun(darroFires), _chains(CHAIN_SNAPS), _carrier(CARRIER_RISES), PAUSE, PAUSE, _dark(5), PAUSE,
    scriptRun(_unmaskYrel), _place(26), _carrier(CARRIER_HIDES), scriptRun(_hideChains), PAUSE, _light(10),
    _cut(26), PAUSE,
    _plays(OSTRANE, 36), _carrier(CARRIER_COMES_AGAIN), PAUSE, _place(27), _carrier(CARRIER_HIDES), PAUSE,
    _cut(27), PAUSE, _plays(OSTRANE, 39), PAUSE, _plays(OSTRANE, 38), PAUSE, _carrier(CARRIER_TAKES_OSTRANE),
    scriptWait(2), _plays(OSTRANE, 40), PAUSE, _dark(5), PAUSE, _place(28), _carrier(CARRIER_HIDES), PAUSE,
    _light(10), _cut(28), PAUSE, scriptCue(HIS, HE_TURNS_SLOWLY), PAUSE, _place(29), PAUSE, _cut(29), PAUSE,
    _place(30), PAUSE, _cut(30), PAUSE, _place(31), PAUSE, _cut(31), PAUSE, _place(32), PAUSE, _cut(32),
    PAUSE, _plays(YREL, 5), PAUSE, _plays(YREL, 6), PAUSE, _place(33), PAUSE, _cut(33), PAUSE, PAUSE,
    _plays(DARRO, 18), _dark(2), PAUSE, sceneCancel(), sceneFinish(), scriptWait(3), scriptEnd(),
};
// clang-format on

void _skip() {
    sceneDropCues();
    kesraIsHurt();
    roomEffectRequestCancelAll();
    cdCmdCancelScene();
    while (Task* const fade = taskChild(sceneConductor(), screenFadeInAndOnTask)) {
        taskKill(fade); // it would show the picture again
    }
    SetDispMask(0);
}
constexpr s32 MUSIC_FADE = 10, SHE_IS_FREE = 2;
EvsCommand _gActor560800CutsceneSkipScript[] = {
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
    static constexpr SVECTOR DIM = {1440, 1440, 1440, 0};
    castBegin(scene);
    chainsBegin(scene);
    carrierBegin(scene);
    worldCoordSetAmbientColorOverride(&DIM);
    scriptUseCaptionFile(0);
    // The chains sway alike each time.
    _gPlay.randomBefore = gRandomLcgState;
    gRandomLcgState = 0;
}
void _end(Task* scene) {
    gRandomLcgState = _gPlay.randomBefore;
    roomEffectRequestCancelAll();
    scenePlayerStands(0);
    taskRequestKill(scene, 0);
}

} // namespace

void actor560800SceneTask(Task* task) {
    if (task->state == 0) {
        _gPlay = {};
        cutsBegin();
        task->state = 1;
    }
    kesraGoesOn();
    const ConductedScene scene = {.script = _gActor560800CutsceneScript,
                                  .skipScript = _gActor560800CutsceneSkipScript,
                                  .cues = cutCues(),
                                  .begin = _begin,
                                  .end = _end};
    sceneConduct(task, _gPlay.phase, scene); // it may end here
}
