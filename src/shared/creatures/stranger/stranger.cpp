// The frame around a stranger's states: light and shadow, its clips, its bodies, where it faces.
#include "shared/creatures/stranger/stranger.h"

#include "gameplay/effects/effect.h"
#include "gameplay/effects/effect_draw.h"
#include "gameplay/scenes/scene.h"
#include "main/models/gfx.h"
#include "shared/kit/joints.h"
#include "shared/moves/senses.h"
#include "vantic/libgte.h"

#include <algorithm>
#include <iterator>

namespace stranger {

namespace {

// Variants of its placement
constexpr u32 HIDDEN = 2, ASLEEP = 4, BROAD = 16;

// strangerBegin() sets this table on the task, so a kind with its own has to set it afterwards.
constexpr auto _gMessages = messageTable(STRANGER_MESSAGES);

constexpr s32 PATROL_LENGTH = 2000;
constexpr s16 HIT_EFFECT_SIZE = 768, HIT_EFFECT_PARTICLES = 2;

void _drawShadow(const Task* task, const StrangerWork& stranger) {
    const VECTOR3 place = placeOf(rootOf(task).workm);
    effectDrawGroundShadow(&place, stranger.kind->shadow, gRoomEffectState->groundShadowShade);
}

/// False when it does nothing in this frame.
bool _isRunning(Task* task, const StrangerWork& stranger) {
    u16& flags = task->extra.tmd->flags;
    const u8 control = gSceneCombatState.actorControl;
    if (control == SCENE_COMBAT_ACTORS_HIDDEN) {
        flags = TMD_HIDDEN;
        return false;
    }
    // Legs alone are seen as long as they walk. When it isn't seen, the flags stay as its state
    // left them.
    const bool isSeen = stranger.state == STRANGER_LEGS_WALK_ON
                            ? stranger.clips.main.clip == STRANGER_WALK
                            : !stranger.isIn(STRANGER_IS_HIDDEN, STRANGER_BURNS, STRANGER_BURSTS);
    if (control <= SCENE_COMBAT_ACTORS_PAUSED && isSeen) {
        flags = 0;
        _drawShadow(task, stranger);
    }
    // A paused one is still drawn with its shadow above, but its state stands still.
    return control != SCENE_COMBAT_ACTORS_PAUSED;
}

/// Shots at one that dodges go to where it was.
void _trackChest(Enemy* enemy, const Task* task, StrangerWork& stranger) {
    const VECTOR3 chest = jointPlace(partOf(task, STRANGER_CHEST));
    // Written before the index moves on, which then points to the oldest of the 7 places: after
    // slot 6 it is slot 0, from six frames ago.
    stranger.trail[stranger.trailEnd] = chest;
    stranger.trailEnd = static_cast<s16>((stranger.trailEnd + 1) % std::ssize(stranger.trail));
    const s16 clip = stranger.clips.main.clip;
    const bool isDodging = clip == STRANGER_DODGE_LEFT || clip == STRANGER_DODGE_RIGHT;
    // Asked of the clip and not of the state, so the lag lasts as long as the dodge can be seen.
    enemy->bodyPos = isDodging ? stranger.trail[stranger.trailEnd] : chest;
    enemy->coord = &gGfxViewCoord;
}

/// Whatever ends a grab, it stands where it reached out, and she is free.
void _leaveGrab(Task* task, StrangerWork& stranger) {
    // An attack moves it back only in a kind that may grab; a strike at her in its grip does so in
    // all kinds.
    if (stranger.previousState == STRANGER_STRIKES_HER ||
        (stranger.previousState == STRANGER_ATTACKS && stranger.kind->mayGrab)) {
        placeAt(rootOf(task), stranger.grabsFrom);
    }
    // Something may have happened to it before it began to pull her in.
    if (stranger.kind->mayGrab && !stranger.isHoldingHer()) {
        // Reached at each change into a state that doesn't hold her, whether or not a grab took
        // place.
        stranger.hold.end(PLAYER_ACTOR_END_SCRIPTED_DEFAULT);
    }
}

void _runState(Enemy* enemy, Task* task, StrangerWork& stranger) {
    // Hits come first, so a state they set begins in this same frame. One that the state function
    // sets itself begins in the next.
    strangerTakeHits(enemy, task, stranger);
    stranger.isNew = stranger.isRestarted || stranger.state != stranger.previousState;
    if (stranger.isNew) {
        // Needs the old previousState, which is overwritten below.
        _leaveGrab(task, stranger);
        if (stranger.previousState == STRANGER_SLEEPS) {
            strangerWakeUp(enemy); // however its sleep ends
        }
    }
    // Cleared before the state runs, so that a restart() from within it still counts in the next
    // frame.
    stranger.isRestarted = false;
    stranger.previousState = stranger.state;
    stranger.staysDown = stranger.staysDown && stranger.state == STRANGER_LIES;
    const bool isOutOfPlay = stranger.isOutOfPlay();
    // Set anew in each frame before the state runs, so a body that a state switches otherwise
    // stays so for that frame alone.
    setBodyOn(stranger.body.body, !isOutOfPlay);
    setBodyOn(stranger.feet.body, !isOutOfPlay && stranger.kind->feetTakeHits);
    // A kind's table may hold null for a state it doesn't use; then nothing runs.
    if (StrangerStateFunc* const run = stranger.kind->states[stranger.state]) {
        run(enemy, task, stranger);
    }
    // Asked after the patrol has run, so an alert turns it to her from the next frame on.
    if (gSceneCombatState.signals.parts.enemyAlert == 1 && stranger.state == STRANGER_PATROLS) {
        stranger.become(STRANGER_NOTICES);
    }
    // After the state, whose clips have moved the chest by now.
    _trackChest(enemy, task, stranger);
    if (stranger.kind->endFrame) {
        stranger.kind->endFrame(enemy, task, stranger);
    }
}

} // namespace

void strangerBegin(Enemy* enemy, Task* task, StrangerWork& stranger, const StrangerKind& kind) {
    const u32 spawned = task->spawnArg1.unsignedValue;
    // The upper half is the variant, the lowest four bits the mode: 0x00040001 is variant 4,
    // asleep, with tuning row 1.
    const u32 variant = spawned >> 16, mode = spawned & 15;
    const bool isSummoned = kind.isSummoned && variant == HIDDEN;
    enemyBegin(enemy, task, *kind.params,
               {.frame = STRANGER_CHEST,
                .contacts = stranger.body.contacts,
                .lockState = WORLD_TARGET_NOT_LOCKABLE,
                .isOutOfBattle = isSummoned});
    // Counts as paid from the start, since it isn't part of the battle that gives the reward.
    stranger.isPaid = isSummoned;
    task->extra.tmd->flags = TMD_HIDDEN; // until its state shows it
    stranger.kind = &kind;
    // A mode past the last row takes row 0, so a kind needs at least one row.
    stranger.tuning = kind.tunings[mode < kind.tunings.size() ? mode : 0];
    stranger.isBroad = variant == BROAD;
    stranger.pace = ANIMATION_RATE_ONE;
    stranger.clips.start(kind.clips, task, STRANGER_WALK);
    // Needs the kind and the clips from above. The kind's followClips() runs here already, before
    // the bodies are linked and the waypoints set.
    strangerAnimate(enemy, task, stranger);
    linkBody(task, stranger.feet, kind.feet);
    linkBody(task, stranger.body, kind.body);
    linkBody(task, stranger.strike, kind.strike);

    // It patrols from where it stands to a place ahead.
    GfxCoord& root = rootOf(task);
    SVECTOR ahead;
    gfxReadMatrixZAxis(&root.coord, &ahead);
    // Flattened and then brought back to length 4096, so a tilted root doesn't shorten the patrol.
    ahead.vy = 0;
    VectorNormalSS(&ahead, &ahead);
    const s32 x = root.coord.t[0], z = root.coord.t[2];
    stranger.waypoints[0] = {static_cast<s16>(x), 0, static_cast<s16>(z), 0};
    // Straight along an axis gives the full 2000; at 45 degrees 2896 * 2000 >> 12 gives 1414 on
    // each axis.
    stranger.waypoints[1] = {static_cast<s16>(x + (ahead.vx * PATROL_LENGTH >> 12)), 0,
                             static_cast<s16>(z + (ahead.vz * PATROL_LENGTH >> 12)), 0};
    root.parent = &gGfxViewCoord;
    relight(enemy, task);
    stranger.hitEffect = {&partOf(task, STRANGER_HIPS), HIT_EFFECT_SIZE, HIT_EFFECT_PARTICLES};
    // Only the low digit of the variant counts here, as strangerStalks() reads the one above it:
    // 0x14 sleeps first and stalks later. restart() makes the first state new whatever
    // previousState holds.
    stranger.restart((variant & 15) == ASLEEP   ? kind.asleep
                     : (variant & 15) == HIDDEN ? STRANGER_IS_HIDDEN
                                                : STRANGER_PATROLS);
    task->msgTable = _gMessages.rows;
    // Keeps its heading; the call is there to bring the kind's scale into the root.
    strangerFace(task, stranger, headingOf(root.coord));
}

void strangerUpdate(Enemy* enemy, Task* task) {
    StrangerWork& stranger = workOf<StrangerWork>(task);
    rootOf(task).composeStamp = 0;
    relight(enemy, task);
    if (_isRunning(task, stranger)) {
        _runState(enemy, task, stranger);
    }
    // Cleared even when the state didn't run, so contacts from a paused frame aren't taken for new
    // ones later.
    worldCollisionClearContacts(stranger.feet.contacts);
    worldCollisionClearContacts(stranger.body.contacts);
    worldCollisionClearContacts(stranger.strike.contacts);
}

s32 strangerLayDown(Task* task) {
    StrangerWork& stranger = workOf<StrangerWork>(task);
    if (enemyOf(task)->hp > 0) {
        // restart() lays it down anew even if it lies already. The state has to be this one, or
        // _runState() drops staysDown again.
        stranger.restart(STRANGER_LIES);
        stranger.staysDown = stranger.kind->staysDown;
    }
    return 0;
}

s32 strangerObey(Task* task, const ActorCommand& command) {
    constexpr s32 CORNER_X = -1429, CORNER_Z = -1457, CORNER_YAW = -1024;
    StrangerWork& stranger = workOf<StrangerWork>(task);
    // Noted before the search, so even a command without an order, or one to the dead, is kept.
    stranger.lastCommand = command;
    const auto& orders = stranger.kind->orders;
    const auto order = std::ranges::find_if(orders, [&command](const StrangerOrder& row) {
        return row.context == command.context.key && row.command == command.command;
    });
    if (order == orders.end()) {
        return 0;
    }
    // The dead obey only an order to hide. The answer is still 1, since the command was known; 0
    // means that no row fits.
    if (order->state != STRANGER_IS_HIDDEN && enemyOf(task)->hp <= 0) {
        return 1;
    }
    if (order->state == STRANGER_WATCHES) {
        MATRIX& root = rootOf(task).coord;
        placeAt(root, CORNER_X, 0, CORNER_Z);
        strangerFace(task, stranger, CORNER_YAW);
    }
    // With become(), an order for the state it is in already doesn't begin that state again.
    stranger.become(order->state);
    return 1;
}

s32 strangerSetVisibility(Task* task, u32 mode) {
    // A request to show a dead one is dropped with 0; others go on to the shared handler.
    const bool isDead = enemyOf(task)->hp <= 0;
    return isDead && mode == ACTOR_DRAW_SHOW
               ? 0
               : actorMsgSetVisibility<StrangerWork, STRANGER_PATROLS>(task, mode);
}

void strangerAnimate(Enemy* enemy, Task* task, StrangerWork& stranger) {
    ClipMixerState& clips = stranger.clips;
    // The latch is emptied before playCues() reads it below.
    if (clipMixerStep(clips, stranger.kind->clips)) {
        stranger.cues = {};
    }
    if (!stranger.kind->cues.empty()) {
        playCues(enemy, task, stranger.kind->cues, clips.main.playing, clips.main.context, stranger.cues);
    }
    if (stranger.kind->followClips) {
        stranger.kind->followClips(enemy, task, stranger);
    }
}

void strangerAppear(Enemy* enemy, Task* task, StrangerWork& stranger) {
    setLockable(enemy, true);
    task->extra.tmd->flags = 0;
    tmdAllocPrimitiveBuffer(task->extra.tmd);
    // A dodge makes the body narrower, so whatever state comes next puts the full radius back
    // here.
    stranger.body.body.radius = stranger.kind->body.radius;
    setBodyOn(stranger.strike.body, false);
    setGridOn(stranger.feet.body, true);
}

void strangerTakeUp(Enemy* enemy, Task* task, StrangerWork& stranger, s16 clip, s8 rate) {
    strangerAppear(enemy, task, stranger);
    stranger.clips.blendTo(clip);
    stranger.clips.rate = rate;
    stranger.clips.isMixing = false;
}

namespace {

/// Whoever turns the root anew has made it as small as its model.
void _grow(GfxCoord& root, const StrangerWork& stranger) {
    const s32 scale = stranger.kind->scale;
    const VECTOR size = {scale, scale, scale, 0};
    // This multiplies what the matrix holds. At scale 2048 a second call without a fresh rotation
    // would leave a quarter of the size instead of half.
    ScaleMatrix(&root.coord, &size);
    root.composeStamp = 0;
}

} // namespace

void strangerFace(Task* task, const StrangerWork& stranger, s32 yaw) {
    GfxCoord& root = rootOf(task);
    gfxRotMatrixY(&root.coord, yaw, 1);
    _grow(root, stranger);
}

s32 strangerPlace(Task* task, const ActorTransform& place) {
    const s32 answer = actorMsgPlaceRecordYaw<StrangerWork>(task, place);
    // The shared handler has turned the root, which loses the scale.
    _grow(rootOf(task), workOf<StrangerWork>(task));
    return answer;
}

// Gives the whole turn and not the part it made: 300 off with `most` 64, it turns by 64 and
// returns 300. `most` mustn't be below 0, or the clamp has no valid range.
s32 strangerTurnToHer(Task* task, StrangerWork& stranger, s32 most) {
    const GfxCoord& root = rootOf(task);
    const s32 turn = turnToHer(root);
    stranger.clips.lookTarget = static_cast<s16>(turn);
    strangerFace(task, stranger, headingOf(root.coord) + std::clamp(turn, -most, most));
    return turn;
}

void strangerStep(GfxCoord& root, const StrangerWork& stranger, s32 step) {
    const s32 reach = stranger.kind->reach;
    // A reach of 0 skips the test, so such a kind walks on however near she is.
    if (!reach || isOutOfReach(root, step, reach)) {
        stepForward(root, step);
    }
}

bool strangerLeaveWalls(Task* task, const StrangerWork& stranger) {
    GfxCoord& root = rootOf(task);
    return stranger.kind->climbs ? pushOffGrid(root, stranger.feet, STRANGER_HEIGHTS)
                                 : pushOffWalls(root, stranger.feet);
}

TouchedPlayer strangerYield(Task* task, const StrangerWork& stranger) {
    return yieldPartWay(rootOf(task), partOf(task, STRANGER_HIPS), stranger.body, stranger.kind->yields);
}

bool strangerGiveWay(Task* task, const StrangerWork& stranger) {
    // Walls go first and end it, so in that frame others can't push it back into one.
    if (strangerLeaveWalls(task, stranger)) {
        return true;
    }
    strangerYield(task, stranger);
    return false;
}

void strangerMeetHer(const Task* task, StrangerWork& stranger) {
    // A kind that refuses gets neither the battle nor the new state; a null test counts as
    // consent.
    if (!stranger.kind->mayNotice || stranger.kind->mayNotice(task)) {
        sceneEngageBattle();
        stranger.become(STRANGER_NOTICES);
    }
}

void strangerFight(const Task* task, const StrangerWork& stranger) {
    // Unlike strangerMeetHer() this leaves the state alone: a refusal just keeps the battle from
    // starting.
    if (!stranger.kind->mayFight || stranger.kind->mayFight(task, stranger)) {
        sceneEngageBattle();
    }
}

} // namespace stranger
