// The woman who goes before the Ostrane golem: a walker of the house's scenes that bleeds, is pressed flat
// and burns.
#include "actors/actor_521100/actor_521100.h"
#include "actors/bosses.h"
#include "gameplay/effects/effect.h"
#include "main/memory/random.h"
#include "main/models/gfx.h"
#include "main/tasks/task.h"
#include "main/tasks/task_children.h"
#include "shared/figures/walker.h"
#include "shared/kit/relight_at.h"
#include "vantic/libgte.h"

#include <algorithm>

namespace {

constexpr s32 PARTS = 19, HIPS = 1;
CY_MODEL("actor_521100", _gZelkWoman3Body, PARTS);
// The table under these clips is read by clip number and its row 0 is null, so numbers run from 1
// to 10. Numbers 5 to 9 have no clip of their own and repeat the walk.
CLIP_EACH(CLIP_LIST_BIND, "actor_521100", PARTS, //
          _gGolemOstraneZelkWomanWalkClip, _gGolemOstraneZelkWomanAnim02Clip,
          _gGolemOstraneZelkWomanAnim03Clip, _gGolemOstraneZelkWomanAnim04Clip,
          _gGolemOstraneZelkWomanAnim10Clip)
AnimationSet* const _gActor521100ZelkWomanAnimationSets[] = {nullptr,
                                                             &_gGolemOstraneZelkWomanWalkClip,
                                                             &_gGolemOstraneZelkWomanAnim02Clip,
                                                             &_gGolemOstraneZelkWomanAnim03Clip,
                                                             &_gGolemOstraneZelkWomanAnim04Clip,
                                                             &_gGolemOstraneZelkWomanWalkClip,
                                                             &_gGolemOstraneZelkWomanWalkClip,
                                                             &_gGolemOstraneZelkWomanWalkClip,
                                                             &_gGolemOstraneZelkWomanWalkClip,
                                                             &_gGolemOstraneZelkWomanWalkClip,
                                                             &_gGolemOstraneZelkWomanAnim10Clip};

enum WomanState : s32 { WOMAN_WALKS = 1, WOMAN_IS_PRESSED };

struct WomanWork : Walker<PARTS> {
    // Her root matrix at full height, taken as the pressing begins. Each pressed frame is scaled
    // from it and not from the frame before, since ScaleMatrix works in place and the factors
    // would multiply.
    MATRIX standing;
    s16 height; // 4096 is her own; 0 before she is pressed
    s16 pressedFrames;
    GfxCoord fire;
    GfxCoord blood[2]; // from her, and from the heroine
};

// --- She is pressed flat. She stays so until she is placed again, or walks.

/// Darker with her height, and flickering.
void _darken(const Task* task, s16 height) {
    // The rows of a light colour matrix are red, green and blue, so ScaleMatrixL, which scales by
    // rows, gives each colour its own factor. A draw of 0 gives half of height and 0x8000 the
    // whole: 2048 and 4096 at full height.
    relightAt(enemyOf(task), partOf(task, HIPS));
    const auto light = [height] { return height * (randomNext() + 0x8000) / 0x10000; };
    const s32 red = light(), green = light(), blue = light();
    const VECTOR scale = {red, green, blue, 0};
    ScaleMatrixL(task->extra.tmd->colorMtx, &scale);
}

void _burn(const GfxCoord& root, WomanWork& woman) {
    constexpr s32 FLAMES = 5;
    // The offsets run along the axes of root's parent and don't turn with her, unlike those of
    // _beside. _press calls this before it scales, so root still has the height of the frame
    // before, 4096 - 14 * 16 = 3872.
    woman.fire = root;
    woman.fire.coord.t[0] -= 500;
    woman.fire.coord.t[2] -= 100;
    woman.fire.composeStamp = 0;
    effectSpawn(EFFECT_CORPSE_BURN, &woman.fire, FLAMES, nullptr);
}

void _press(Task* task, WomanWork& woman) {
    constexpr s16 FLAT = 256, STEP = 16;
    // (4096 - 256) / 16 = 240 steps bring her down to 256, and one frame more passes before _press
    // stops touching her.
    constexpr s16 LAST_FRAME = (ONE - FLAT) / STEP + 1;
    constexpr s16 TRANSLUCENT_FRAME = 10, FIRE_FRAME = 15;
    GfxCoord& root = rootOf(task);
    // Height 0 is the sign to begin, left by _obey. This call only turns her to her yaw and keeps
    // the matrix; scaling starts with the next, so the fire comes in the sixteenth call.
    if (woman.height == 0) {
        gfxRotMatrixY(&root.coord, woman.yaw, 1);
        woman.standing = root.coord;
        woman.height = ONE;
        woman.pressedFrames = 0;
    } else if (woman.pressedFrames == LAST_FRAME) {
        // Leaving here skips the rig and the darkening too: once flat, she holds her last pose and
        // her last light.
        return;
    } else {
        if (++woman.pressedFrames == FIRE_FRAME) {
            _burn(root, woman);
        } else if (woman.pressedFrames == TRANSLUCENT_FRAME) {
            task->extra.tmd->flags = TMD_SEMI_TRANSPARENT;
        }
        woman.height = std::max<s16>(woman.height - STEP, FLAT);
        const VECTOR scale = {ONE, woman.height, ONE, 0};
        root.coord = woman.standing;
        ScaleMatrix(&root.coord, &scale);
    }
    root.composeStamp = 0;
    clipRigTick(woman.rig);
    _darken(task, woman.height);
}

void _update(Task* task) {
    if (task->state == WOMAN_IS_PRESSED) {
        _press(task, workOf<WomanWork>(task));
    } else {
        walkerUpdate(task);
    }
}

// --- Blood, a splash every eighth frame

enum Bleeding : s32 { WOMAN_BLEEDS, HEROINE_BLEEDS };

/// A frame beside the body, along the axes of what that hangs from.
GfxCoord _beside(const GfxCoord& body, s32 x, s32 y, s32 z) {
    GfxCoord frame = body;
    moveBy(frame.coord, x, y, z);
    frame.composeStamp = 0;
    actorRenderComposeCoord(&frame);
    return frame;
}

/// The argument tells who bleeds; its state counts the frames.
void _bleed(Task* task) {
    constexpr s32 LAST_FRAME = 130, SPLASH_EVERY = 8;
    const Task* const woman = task->parent;
    const Task* const heroine = gameGetTaskSlot(GAME_TASK_SLOT_PLAYER);
    const bool isHers = task->spawnArg1.value == WOMAN_BLEEDS;
    // States 0 to 130 bleed, with splashes at 0, 8 and so on to 128, which makes 17. The heroine
    // is looked up anew in each frame, and her blood ends if she is gone.
    if (task->state > LAST_FRAME || (!isHers && !heroine)) {
        taskKill(task);
        return;
    }
    if (task->state++ % SPLASH_EVERY == 0) {
        // This frame lies in the woman's work, so the parent must be set before the task runs.
        // Index 0 is for her blood, 1 for the heroine's, and the next splash of the same kind
        // writes over it.
        GfxCoord& from = workOf<WomanWork>(woman).blood[!isHers];
        if (isHers) {
            const s32 height = (randomNext() * 200 - 100 * 0x10000) / 0x10000;
            from = _beside(partOf(woman, HIPS), -50, -250 - height, 50);
        } else {
            from = _beside(rootOf(heroine), 700, -900, 0);
        }
        EffectSpawnArg splash = {.coord = &from, .spawnArgLo = 320, .spawnArgHi = 1};
        effectSpawnHit(EFFECT_HIT_KIND_SPLATTER, &from, nullptr, &splash);
    }
}

void _beginBleeding(Task* woman, Bleeding who) {
    // Row 1 of the table is _bleed, so the rows must keep their order. It has to become her child,
    // because _endBleeding finds it among her children. If no task can be had, nothing bleeds.
    if (Task* const blood = taskSpawnFromTable(gActor521100ZelkWomanTaskDescs, 1, who, nullptr)) {
        taskReparent(woman, blood);
    }
}

void _endBleeding(const Task* woman) {
    // Each effect command adds a task of its own, so there may be several. The loop ends only
    // because a killed task is no longer found as her child.
    while (Task* const blood = taskChild(woman, _bleed)) {
        taskKill(blood);
    }
}

// --- Messages

/// Scripts count her clips from 0.
s32 _play(Task* task, const AnimationPlayRequest& request) {
    AnimationPlayRequest own = request;
    own.animationId++;
    // The test reads the number as it was sent: -1 would otherwise become 0 and reach the null row
    // of the table.
    return request.animationId < 0 ? -1 : walkerPlaySuddenly(task, own);
}

s32 _obey(Task* task, const ActorCommand& command) {
    WomanWork& woman = workOf<WomanWork>(task);
    switch (command.command) {
    case ACTOR_521100_ZELK_WOMAN_COMMAND_STOP_EFFECTS:
        _endBleeding(task);
        [[fallthrough]];
    case ACTOR_521100_ZELK_WOMAN_COMMAND_UPDATE:
        task->state = WOMAN_WALKS;
        break;
    case ACTOR_521100_ZELK_WOMAN_COMMAND_EFFECT_WOMAN:
        _beginBleeding(task, WOMAN_BLEEDS);
        break;
    case ACTOR_521100_ZELK_WOMAN_COMMAND_EFFECT_PLAYER:
        _beginBleeding(task, HEROINE_BLEEDS);
        break;
    case ACTOR_521100_ZELK_WOMAN_COMMAND_FLATTEN:
        // Sent again while she is pressed, this makes _press begin over from full height.
        woman.height = 0;
        task->state = WOMAN_IS_PRESSED;
        break;
    }
    return 0;
}

constexpr auto _gActor521100ZelkWomanMessages = messageTable(
    {{ACTOR_MESSAGE_PLAY_ANIMATION, onMessage<_play>}, {ACTOR_COMMAND_MESSAGE_APPLY, onMessage<_obey>}},
    WALKER_ANSWERS);

// Only clip 1 is listed as a walk, though numbers 5 to 9 show the same one. It is also the clip of
// her arrival.
constexpr WalkerSpec _gWoman = {
    .clips = _gActor521100ZelkWomanAnimationSets,
    .messages = _gActor521100ZelkWomanMessages,
    .walkClips = {1},
    .steps = {20, 20, 20},
    .arrivalClip = 1,
    .shade = WALKER_WITHOUT_SHADOW,
};

} // namespace

TaskDesc gActor521100ZelkWomanTaskDescs[2] = {
    taskRowWithModel(TASK_PRIORITY_PROP, walkerTask<WomanWork, _gWoman, _update>, &_gZelkWoman3Body),
    taskRow(TASK_PRIORITY_PROP, _bleed),
};
