/*
 * Lets the heroine burn to death in a scripted scene, and sets single fires in the room. A room
 * calls blazeRun() with its work; once nothing delays it, it notes task, work and blaze in one
 * shared record and starts the script. The script's functions take no such arguments and read that
 * record, so just one scene can run at a time. Fires on her and in the room are tasks of their
 * own, which spawn blasts on a beat taken from the shared frame counter.
 */
#include "shared/scene/blaze.h"

#include "gameplay/areas/room.h"
#include "gameplay/combat/attachment_state.h"
#include "gameplay/effects/effect.h"
#include "gameplay/scripts/cap_player.h"
#include "gameplay/scripts/script_rows.h"
#include "main/disc/fs.h"
#include "main/frame/display.h"
#include "main/memory/random.h"
#include "main/models/gfx.h"
#include "main/saves/savedata.h"
#include "main/sound/sound.h"
#include "main/tasks/session.h"
#include "main/tasks/task_rows.h"
#include "shared/kit/creature.h"
#include "shared/scene/fade.h"
#include "shared/scene/heroine.h"
#include "shared/scene/room_child.h"

#include <cstring>
#include <iterator>

namespace {

constexpr s16 SMALL_FIRE = 16, LARGE_FIRE = 256;

bool _isEvery(s32 frames) {
    // The counter is common to all tasks, so fires with the same interval flare up in the same
    // frame.
    return gDisplayState.animFrame % frames == 0;
}

// --- On her

/// The first ones are above her hips.
constexpr u8 _gBurningParts[] = {2, 4, 6, 10, 1, 3, 5, 7, 8, 9, 11, 12, 13, 15, 16, 18};
// _burn() picks from the first so many entries of the table, so their order matters.
constexpr s32 UPPER_PARTS = 4;

void _burn(const Task* player, s32 random, s32 parts, s16 size) {
    EffectSpawnArg fire = {&partOf(player, _gBurningParts[random % parts]), size, 1};
    effectSpawnHit(EFFECT_HIT_KIND_BLAST, &rootOf(player), nullptr, &fire);
}

/// `spawnArg1` says whether she burns everywhere.
void _bodyFireTask(Task* task) {
    constexpr s32 FRAMES_A_FIRE = 16, FRAMES_EVERYWHERE = 8;
    // Drawn before anything is checked, so the task takes one random number in each frame, with or
    // without a fire.
    const s32 random = randomNext();
    const Task* const player = gameGetTaskSlot(GAME_TASK_SLOT_PLAYER);
    if (!player) {
        return;
    }
    if (task->state == 0) {
        // The first fire is large and doesn't wait for the beat. After it come small ones on the
        // upper parts every 16 frames, or large ones on all 16 parts every 8.
        _burn(player, random, UPPER_PARTS, LARGE_FIRE);
        task->state = 1;
    } else if (task->spawnArg1.value && _isEvery(FRAMES_EVERYWHERE)) {
        _burn(player, random, std::size(_gBurningParts), LARGE_FIRE);
    } else if (!task->spawnArg1.value && _isEvery(FRAMES_A_FIRE)) {
        _burn(player, random, UPPER_PARTS, SMALL_FIRE);
    }
}
TaskDesc _gBodyFire = taskRow(TASK_PRIORITY_PROP, _bodyFireTask);

void _burnHer(s32 everywhere) {
    // There is one such task at most: a second call changes how the running one burns instead of
    // adding another.
    if (Task* const fire = roomChild(_bodyFireTask)) {
        fire->spawnArg1 = everywhere;
    } else {
        roomChildSpawn(_gBodyFire, everywhere, 0);
    }
}

// --- In the room

s16 _swing() {
    const s32 distance = randomNext() & 63;
    // Gives -63 to 63 and takes two random numbers, one for the distance and one for the side.
    return static_cast<s16>(randomNext() & 1 ? -distance : distance);
}

/// Its `spawnArg1` are the frames until it begins.
void _fireTask(Task* task) {
    constexpr s32 FRAMES_A_FIRE = 16;
    if (task->spawnArg1.value > 0) {
        // The delay puts off the first fire only. After it, the fire still waits for the next
        // frame that 16 divides.
        task->spawnArg1.value--;
        return;
    }
    if (!_isEvery(FRAMES_A_FIRE)) {
        return;
    }
    GfxCoord& root = *effectCoordOf(task);
    actorRenderComposeCoord(&root);
    SVECTOR offset = {};
    offset.vx = _swing();
    // Up only, by 0 to 63, so that no fire starts below its root.
    offset.vy = static_cast<s16>(-(randomNext() & 63));
    offset.vz = _swing();
    EffectSpawnArg fire = {&root, LARGE_FIRE, 1};
    effectSpawnHit(EFFECT_HIT_KIND_BLAST, &root, &offset, &fire);
}
TaskDesc _gFire = taskRowWithCoord(TASK_PRIORITY_PROP, _fireTask);

// --- The picture

constexpr FadeColor GLOW = {80, 0, 0}, RED = {255, 0, 0};
// These hang together with the waits of the script. At one step a frame, the red rises from 80 to
// 200 during the wait of 120, and the last fade starts from just that red. Whoever changes the
// wait has to change that colour too.
constexpr RoomFade _gGlows = {.from = 0, .to = GLOW, .step = 10, .isLight = true},
                   _gReddens = {.from = GLOW, .to = RED, .step = 1, .isLight = true},
                   _gWhitens = {.from = {200, 0, 0}, .to = 255, .step = 8, .isLight = true};

// Makes a function without arguments of each fade, as scriptRun() is given them here.
template <const RoomFade& FADE> void _fade() {
    roomFadeStart(FADE, 0);
}

// --- The scene

/// Its own task and memory may end before the script: then the room ends, too.
struct Burning {
    Task* task;
    BlazeWork* work;
    // A pointer, not a copy: the blaze must last as long as the script.
    const Blaze* blaze;
};
Burning _gBurning;

enum PlayerClip : s32 { SHE_STANDS = 47, SHE_WRITHES, SHE_FALLS };
template <PlayerClip CLIP> constexpr EvsCommand _she = scriptPlayerPlays(&gScriptRequest<CLIP, 15>);

void _catchFire() {
    sndEvtRequestScriptStart(_gBurning.blaze->sound);
    scriptEndEffects();
    // Optional, as is the call in _spread().
    if (_gBurning.blaze->catches) {
        _gBurning.blaze->catches();
    }
    _burnHer(0);
}
void _spread() {
    if (_gBurning.blaze->spreads) {
        _gBurning.blaze->spreads();
    }
}
void _startHaze() {
    ScreenWave& haze = _gBurning.work->haze;
    // It lies in the work and not on the stack, since _killHer() still sets its state much later.
    // The assignment also clears its other fields.
    haze = {.span = 600, .scale = 256};
    screenWaveStart(_gBurning.task, haze, SCREEN_WAVE_COARSE);
}

/// The picture stays white when the room has gone, and the game is over.
void _killHer() {
    constexpr s32 WHITE = 0xFF;
    _gBurning.work->haze.state = SCREEN_WAVE_ENDS;
    std::memset(gFsImageWorkspacePtr, WHITE, DISPLAY_PICTURE_BYTES);
    // With no health left, blazeRun() doesn't start the scene again.
    gPlayerStatus.hp = 0;
    gGameSession->restartMode = GAME_SESSION_RESTART_PRESERVE_DISPLAY;
}

// clang-format off
EvsCommand _gScript[] = {
    _she<SHE_STANDS>, scriptWait(30), scriptRun(_catchFire), scriptRun(_fade<_gGlows>), scriptWait(15),
    _she<SHE_WRITHES>, scriptRun(_spread), scriptWait(60), scriptRun(_startHaze), _she<SHE_FALLS>,
    scriptRun(_burnHer, 1), scriptWait(75), scriptRun(_fade<_gReddens>), scriptWait(120),
    scriptRun(_fade<_gWhitens>), scriptWait(30), scriptRun(_killHer), scriptEnd(),
};
// clang-format on

} // namespace

bool blazeIsHeld() {
    // One of the four is enough. blazeRun() doesn't ask this itself, so a caller that wants to
    // wait has to.
    return gGameSession->sceneUpdatesPaused || gAttachmentState.menuOpen || gSceneCombatState.actorControl ||
           gDirectionActionActive;
}

void blazeRun(Task* task, BlazeWork& work, const Blaze& blaze) {
    // May be called in each frame: it returns while the scene clock runs, when she is dead, or
    // once the scene has begun. A blaze without a test for delay starts as soon as the rest
    // allows.
    if (work.burns || gGameSession->sceneClock > 0 || gPlayerStatus.hp <= 0 ||
        (blaze.isDelayed && blaze.isDelayed())) {
        return;
    }
    work.burns = true;
    // Must be filled before the script starts, as its functions read it.
    _gBurning = {task, &work, &blaze};
    tellHeroine(ANIMATION_MESSAGE_COPY_BANK_EXTENSION, blaze.clips);
    playerActorSetScriptedControl(false);
    gAttachmentState.flags |= ATTACHMENT_FLAG_INTERRUPT;
    evsStartScript(_gScript, EVENT_SCRIPT_HUD_KEEP);
    capTell(CAP_CONTROL_MESSAGE_HIDE_HUD);
}

void blazeBurnAt(const VECTOR3& place) {
    constexpr s32 DELAY_MASK = 31;
    // Up to 31 frames of delay, so that fires set together don't all begin together. If no task
    // can be had, nothing burns there.
    if (Task* const fire = roomChildSpawn(_gFire, randomNext() & DELAY_MASK, 0)) {
        GfxCoord& root = *effectCoordOf(fire);
        // Hung right under the view, so that the place counts as one in the room.
        root.parent = &gGfxViewCoord;
        gfxRotMatrixY(&root.coord, 0, 1);
        placeAt(root, place);
    }
}
