// How the horned stranger comes at her: it runs until it can charge, leap or strike. In the park it drops out
// of the trees, and where it loses sight of her it leaps away again.
#include "actors/actor_401300/actor_401300.h"

#include "gameplay/combat/damage.h"
#include "gameplay/effects/effect.h"
#include "gameplay/effects/effect_ids.h"
#include "gameplay/sounds/placed_sound.h"
#include "main/memory/random.h"
#include "main/tasks/is_here.h"
#include "main/tasks/session.h"
#include "main/tasks/task.h"
#include "shared/kit/joints.h"
#include "shared/moves/senses.h"
#include "stages/verdance/verdance_areas.h"
#include "vantic/libgte.h"

#include <algorithm>
#include <cstdlib>

namespace actor_401300 {

// Runs the horned stranger's hunt, one handler per state, each stepping the enemy by one frame. A
// hunt goes from notice to chase, which picks a strike, a charge or a leap; a finished strike goes
// back to noticing. On the woodland path blocked sight leads to leapAway instead, which ends
// hidden, while leapIn brings it back and hands over to slideOut on landing. The handlers share
// StrangerWork: isNew marks the first frame of a state, where clip and timer must be set up before
// later frames read them.
bool isHeroineFree() {
    const Task* const player = gameGetTaskSlot(GAME_TASK_SLOT_PLAYER);
    // An empty player slot counts as not free, so chase() holds its attacks back both then and
    // while a script moves her.
    return player && gameActorOf(player)->mode != GAME_ACTOR_MODE_SCRIPTED;
}

void notice(Enemy* enemy, Task* task, StrangerWork& stranger) {
    if (stranger.isNew) {
        strangerFace(task, stranger, headingOf(rootOf(task).coord)); // its room may have turned it anew
    }
    strangerNotice(enemy, task, stranger);
    // This must follow strangerNotice(), which may have just switched to chasing; the state is
    // replaced before chase() gets a frame.
    if (stranger.state == STRANGER_CHASES && isHere(STAGE_VERDANCE, area::VerdanceWoodlandPath) &&
        isSightBlocked(rootOf(task))) {
        stranger.become(STATE_LEAPS_AWAY);
    }
}

// --- It runs, and chooses how to attack

namespace {

constexpr s32 TURN = 48; // a frame, at a run

// The same pace is the rate of the run clip, so ground speed and legs change together. In whole
// numbers a pace of 15 gives 17 * 5 / 2 = 42 a frame, and 17 gives 47.
s32 _runStep(const StrangerWork& stranger) {
    return (stranger.pace + 2) * 5 / 2;
}

void _chooseStrike(StrangerWork& stranger) {
    constexpr s32 CHANCE = 7; // out of 16
    stranger.become((randomNext() & 15) < CHANCE ? s16{STRANGER_ATTACKS} : s16{STATE_STRIKES_OTHERWISE});
}

/// It strikes from near, and charges or leaps from far; in between it runs on.
void _chooseAttack(StrangerWork& stranger, s32 distance) {
    // At 4001 it charges; from 2001 to 4000 it charges 5 times in 16 and otherwise leaps; at 999
    // or less it strikes. From 1000 to 2000 no state is set, so chase() goes on and asks again on
    // the next frame.
    constexpr s32 STRIKES_WITHIN = 999, LEAPS_FROM = 2001, LEAPS_TO = 4000;
    constexpr s32 CHARGE_CHANCE = 5; // out of 16
    if (distance > LEAPS_TO) {
        stranger.become(STATE_CHARGES);
    } else if (distance >= LEAPS_FROM) {
        stranger.become((randomNext() & 15) < CHARGE_CHANCE ? STATE_CHARGES : STATE_LEAPS);
    } else if (distance <= STRIKES_WITHIN) {
        _chooseStrike(stranger);
    }
}

} // namespace

void chase(Enemy* enemy, Task* task, StrangerWork& stranger) {
    constexpr s16 ATTACKS_FROM = 40;
    // Asked before isNew is looked at, so one that should stalk never starts the run clip.
    if (strangerStalks(task)) {
        stranger.become(STRANGER_STALKS);
        return;
    }
    if (stranger.isNew) {
        strangerTakeUp(enemy, task, stranger, STRANGER_RUN, stranger.pace);
        strangerAnimate(enemy, task, stranger);
        stranger.timer = 0;
        return;
    }
    stranger.timer++;
    strangerAnimate(enemy, task, stranger);
    strangerGiveWay(task, stranger);
    const s32 turn = strangerTurnToHer(task, stranger, TURN);
    strangerStep(rootOf(task), stranger, _runStep(stranger));
    // It must have run 40 frames since it entered this state, and the turn to her must fit into
    // one frame's turning, so that an attack starts facing her. Each new chase counts from 0
    // again.
    if (std::abs(turn) <= TURN && stranger.timer >= ATTACKS_FROM && isHeroineFree()) {
        _chooseAttack(stranger, distanceTo(rootOf(task), playerActorPlace()));
    }
}

void stalk(Enemy* enemy, Task* task, StrangerWork& stranger) {
    constexpr s8 RATE = 36;
    constexpr s32 SLOW_TURN = 32, FAR_RIGHT = 512, STEP = 22, FLINCHING_STEP = 5;
    constexpr s32 STRIKES_WITHIN = 1100;
    GfxCoord& root = rootOf(task);
    // Unlike chase(), this goes on after its set-up, so it already walks and may choose a strike
    // on its first frame.
    if (stranger.isNew) {
        strangerTakeUp(enemy, task, stranger, STRANGER_WALK, RATE);
        strangerFight(task, stranger);
    }
    strangerGiveWay(task, stranger);
    strangerAnimate(enemy, task, stranger);
    // The turn is compared with its sign: 512 or more to one side holds the strike back, while any
    // negative turn passes.
    if (strangerTurnToHer(task, stranger, SLOW_TURN) < FAR_RIGHT && isSheWithin(root, STRIKES_WITHIN)) {
        _chooseStrike(stranger);
    }
    strangerRun(root, stranger, STEP, FLINCHING_STEP);
}

// --- It strikes, with one arm or the other

namespace {

// What tells the two strikes apart. The hurting body is switched on at hurtsFrom and off at
// hurtsTo, both counted in frames from the start of the state.
struct Blow {
    s16 clip;
    Attack attack;
    s16 hurtsFrom, hurtsTo;
};
constexpr Blow _gBlow = {STRANGER_STRIKE, ATTACK_STRIKE, 25, 40};
constexpr Blow _gOtherBlow = {CLIP_OTHER_STRIKE, ATTACK_OTHER_STRIKE, 21, 37};

} // namespace

// Serves two states, and the current state picks the row of numbers. The first frame only starts
// the clip and gives the hurting body its attack key, which has to be there before the body is
// switched on.
void strike(Enemy* enemy, Task* task, StrangerWork& stranger) {
    constexpr s16 AIMS_FRAMES = 13, ARMS_STEP = 64;
    const Blow& blow = stranger.state == STRANGER_ATTACKS ? _gBlow : _gOtherBlow;
    if (stranger.isNew) {
        strangerTakeUp(enemy, task, stranger, blow.clip);
        strangerAnimate(enemy, task, stranger);
        stranger.strike.body.key = damagePackEnemyAttackKey(enemy, blow.attack);
        stranger.timer = 0;
        return;
    }
    stranger.timer++;
    strangerLeaveWalls(task, stranger);
    // Only these two frames switch the body. So once a contact has switched it off below, nothing
    // turns it on again during this blow.
    if (stranger.timer == blow.hurtsFrom || stranger.timer == blow.hurtsTo) {
        setBodyOn(stranger.strike.body, stranger.timer == blow.hurtsFrom);
    }
    if (worldCollisionCountContactsByKind(stranger.strike.contacts, WORLD_COLLISION_KIND_PLAYER << 16)) {
        setBodyOn(stranger.strike.body, false); // once is enough
    }
    if (stranger.timer > blow.hurtsTo + 1) {
        Work& horned = workOf<Work>(task);
        horned.armsTarget = 0;
        horned.armsStep = ARMS_STEP;
    }
    strangerAnimate(enemy, task, stranger);
    // It follows her only for the first 13 frames. The blow hurts from frame 25 or 21, so by then
    // its direction is fixed and she can step aside.
    if (stranger.timer <= AIMS_FRAMES) {
        strangerTurnToHer(task, stranger, TURN);
    }
    if (stranger.clips.hasEnded()) {
        stranger.become(STRANGER_NOTICES);
    }
}

// --- It leaps in

namespace {

constexpr s16 APPEARS_FRAMES = 17;

/// It comes out of the dark under the trees.
void _darken(ModelLight& light, s32 frame) {
    // Light grows with the frame, 4096 being full: frame 0 is black, frame 15 gives 2048 or half,
    // and frame 17, the last darkened one, gives 2321.
    constexpr s32 FULL_FRAME = 30;
    const s32 part = frame * 4096 / FULL_FRAME;
    for (s16(&row)[3] : light.colors.m) {
        for (s16& color : row) {
            color = static_cast<s16>(color * part >> 12);
        }
    }
    for (s32& color : light.colors.t) {
        color = color * part >> 12;
    }
}

void _dropLeaves(const Task* task, s32 frame) {
    constexpr u8 JOINTS[][4] = {{3, 16, 1, 18}, {2, 17, 3, 4}, {5, 16, 1, 19}, {17, 16, 5, 18}};
    const s32 leaf =
        isHere(STAGE_VERDANCE, area::VerdanceWoodlandPath) ? s32{EffectRow::verdanceWoodlandPathLeafFallTask}
        : isHere(STAGE_VERDANCE, area::VerdanceForestZone) ? s32{EffectRow::verdanceForestZoneLeafFallTask}
                                                           : 0;
    // Leaves fall on even frames, four at a time, and the rows of joints take turns: frame 6 uses
    // the last row, frame 8 the first again. In other places leaf is 0 and nothing falls.
    if (leaf && frame % 2 == 0) {
        for (const u8 joint : JOINTS[frame / 2 % 4]) {
            effectSpawn(leaf, &partOf(task, joint), 0, nullptr);
        }
    }
}

} // namespace

void leapIn(Enemy* enemy, Task* task, StrangerWork& stranger) {
    constexpr u16 BROAD = 1280;
    constexpr s32 STEP = 120;
    ClipMixerState& clips = stranger.clips;
    if (stranger.isNew) {
        strangerTakeUp(enemy, task, stranger, CLIP_LEAP);
        clips.restart(CLIP_LEAP);
        setLockable(enemy, false);
        setGridOn(stranger.feet.body, false);
        strangerFace(task, stranger, headingOf(rootOf(task).coord));
        stranger.timer = 0;
    } else {
        stranger.timer++;
    }
    // Read once, before the clip may change below, so the whole frame is treated either as flight
    // or as landing.
    const bool isInAir = clips.main.clip == CLIP_LEAP;
    if (isInAir && stranger.timer <= APPEARS_FRAMES) { // not once more as it lands
        _darken(stranger.light, stranger.timer);
        _dropLeaves(task, stranger.timer);
    }
    strangerAnimate(enemy, task, stranger);
    stranger.body.body.radius = isInAir ? BROAD : stranger.kind->body.radius;
    // Once the landing clip runs, slideOut() has every further frame until it changes the state.
    if (!isInAir) {
        slideOut(task, stranger);
        return;
    }
    if (!stranger.isNew) {
        strangerStep(rootOf(task), stranger, STEP);
    }
    if (clips.hasEnded()) {
        clips.restart(CLIP_LAND);
        stranger.timer = 0;
    }
}

// --- It leaps away

struct WayOut {
    s32 above; // where it stands
    VECTOR3 to;
    s16 yaw; // in which it leaps
};

namespace {

// Searched from the top by the z it stands at, so the limits must fall from row to row. At z 5000
// the first row fails and the second fits: it runs to z 6300 and leaps at yaw 0. The last limit
// lets practically any z through, so the search finds a row.
constexpr WayOut _gWaysOut[] = {
    {7000, {-2900, 0, 8600}, 1024},     {4200, {0, 0, 6300}, 0},
    {900, {4800, 0, 6900}, 0},          {-2200, {4800, 0, -5000}, 2048},
    {-0x7FFFFFFF, {-180, 0, -2400}, 0},
};

/// Where it can, facing out; after a while wherever it is, or it might run around that place for ever.
bool _mayLeapAway(const GfxCoord& root, const StrangerWork& stranger, const WayOut& way) {
    constexpr s32 NEAR = 2200, FACING = 512;
    constexpr s16 FRAMES = 181;
    // Near alone isn't enough: the place must also lie straight ahead, and the heading must be
    // within 512, an eighth of a turn, of the row's yaw.
    const bool isThere = distanceTo(root, way.to) < NEAR && std::abs(turnTo(root, way.to)) <= TURN;
    return stranger.timer >= FRAMES ||
           (isThere && std::abs(yawDifference(headingOf(root.coord), way.yaw)) < FACING);
}

/// Nothing hits it in the air. Its room hears how much is left of it, and has it come again.
void _fly(const Enemy* enemy, Task* task, StrangerWork& stranger) {
    constexpr s32 STEP = 300;
    stranger.hitCooldown = 1;
    stepForward(rootOf(task), STEP);
    if (stranger.clips.hasEnded()) {
        // The order counts across frames: the hit points go out with the message before _hide()
        // overwrites them, and isPaid keeps _hide() from releasing the battle a second time.
        stranger.become(STRANGER_IS_HIDDEN);
        stranger.isPaid = true; // the room ends its battle
        taskMessageDispatch(gameGetTaskSlot(GAME_TASK_SLOT_ROOM), ROOM_MESSAGE_ACTOR_EVENT, enemy->hp, 0);
    }
}

} // namespace

void leapAway(Enemy* enemy, Task* task, StrangerWork& stranger) {
    GfxCoord& root = rootOf(task);
    // A reference to the pointer kept in the work, so the way chosen on the first frame still
    // holds on later ones.
    const WayOut*& way = workOf<Work>(task).wayOut;
    if (stranger.isNew) {
        strangerTakeUp(enemy, task, stranger, STRANGER_RUN, stranger.pace);
        strangerAnimate(enemy, task, stranger);
        stranger.timer = 0;
        way = std::ranges::find_if(_gWaysOut,
                                   [&root](const WayOut& row) { return root.coord.t[2] > row.above; });
        return;
    }
    stranger.timer++;
    strangerAnimate(enemy, task, stranger);
    // The leap clip itself marks the second half of this state; from then on it flies straight and
    // no longer steers.
    if (stranger.clips.main.clip == CLIP_LEAP) {
        _fly(enemy, task, stranger);
        return;
    }
    strangerGiveWay(task, stranger);
    const s32 turn = turnTo(root, way->to);
    stranger.clips.lookTarget = static_cast<s16>(turn);
    if (_mayLeapAway(root, stranger, *way)) {
        stranger.clips.blendTo(CLIP_LEAP);
        stranger.hitCooldown = 1;
        worldCoordPlaySound(&root, SOUND_RUSTLES);
    }
    strangerFace(task, stranger, headingOf(root.coord) + std::clamp(turn, -TURN, TURN));
    strangerStep(root, stranger, _runStep(stranger));
}

} // namespace actor_401300
