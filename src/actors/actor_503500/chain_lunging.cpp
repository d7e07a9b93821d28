// The thin chains, two on each side. Each sways, rears its tip high over whoever stands on its side, curls,
// and throws it down.
#include "actors/actor_503500/chain.h"
#include "actors/actor_503500/chain_links.h"
#include "main/models/angles.h"
#include "main/models/coord_math.h"
#include "vantic/libgte.h"

#include <algorithm>

namespace actor_503500 {

namespace {

// The throw moves the tip more than ten times as fast as the rest of its life does. Only
// _stepLunge sets the higher speed, and _update puts the lower one back.
constexpr s32 RESTING_SPEED = 96 * CHAIN_SPEED, THROWING_SPEED = 1024 * CHAIN_SPEED;

// What a thin chain needs beyond the common Chain. The callbacks are handed the Chain alone, so
// they fetch the whole from the task with workOf.
struct LungingChain : Chain {
    CreatureBody<4> strike;
    VECTOR3 aim; // where she was
    // Counted over the whole lunge from its aiming on, so that _lunge can give up on one that
    // rears for too long.
    s16 lungeFrames;
    s16 wave; // of its tip's sway, 4096 to the round
    // Weights for _bend, where 4096 counts as one. sway stays within 0 and ONE, while curl goes up
    // to 8192 and so doubles the nods of _gCurl.
    s16 sway, curl;
};

constexpr SVECTOR _gSmoke[3] = {{0, -600, 0, 0}, {-400, 0, 0, 0}, {400, 0, 0, 0}};

/// The two of a side, told for the right one. They share what lies beside and behind the torso.
struct Place {
    VECTOR3 rest;    // of its tip
    s16 strikesAt;   // aside of its tip
    s16 first, last; // bearings, 4096 to the round
};
// The two ranges meet without a gap, 1001 to 1699 and 1700 to 2195. The inner one goes past 2048,
// straight behind, so the inner chains of both sides overlap there.
constexpr Place _gOuter = {{3500, -3000, -5200}, -200, 1001, 1699},
                _gInner = {{1800, -2000, -5200}, 200, 1700, 2195};

// The numbering isn't mirrored: the outer chain is the first on the right, but the second on the
// left.
const Place& _placeOf(Slot slot) {
    return slot == SLOT_LUNGING_CHAIN_RIGHT_1 || slot == SLOT_LUNGING_CHAIN_LEFT_2 ? _gOuter : _gInner;
}
s16 _sideOf(Slot slot) {
    return isLeft(slot) ? -1 : 1;
}
// Relies on the two slots of a side being neighbours, the first one lower.
Slot _partnerOf(Slot slot) {
    const bool isFirst = slot == SLOT_LUNGING_CHAIN_RIGHT_1 || slot == SLOT_LUNGING_CHAIN_LEFT_1;
    return static_cast<Slot>(slot + (isFirst ? 1 : -1));
}
VECTOR3 _rest(Slot slot) {
    const VECTOR3& right = _placeOf(slot).rest;
    return {right.vx * _sideOf(slot), right.vy, right.vz};
}
/// One that is alone strikes where both did.
bool _reaches(Slot slot, s32 bearing) {
    const bool isAlone = isSlotEmpty(_partnerOf(slot));
    const Place& place = _placeOf(slot);
    // The product is taken before the mask, so a left chain's bearing is mirrored first and then
    // wrapped. On the left -1700 becomes 1700; on the right -1901 becomes 2195, the last one still
    // in reach.
    const s32 aside = bearing * _sideOf(slot) & YAW_MASK;
    // Alone, either chain takes the outer's first and the inner's last bearing, 1001 to 2195.
    return aside >= (isAlone ? _gOuter : place).first && aside <= (isAlone ? _gInner : place).last;
}

void _ease(s16& weight, s32 by) {
    weight = static_cast<s16>(std::max(weight - by, 0));
}

// --- It sways, and lunges

bool _idle(Enemy*, Task* task, Chain& chain) {
    LungingChain& own = workOf<LungingChain>(task);
    // Set anew on each idle frame, which is also what brings the tip home after a lunge, finished
    // or broken off.
    chain.tip.goal = _rest(slotOf(task));
    // From nothing it takes 4096 / 32 = 128 frames until it sways fully again, so it doesn't jerk
    // after a throw.
    own.sway = static_cast<s16>(std::min<s32>(own.sway + 32, ONE));
    _ease(own.curl, 273);
    if (takeOrder(task, ORDER_ATTACK)) {
        chainBecome(task, chain, CHAIN_ATTACKS);
    }
    return true;
}

// The order counts: _lunge takes a step up to REARS as one that can still be called off.
enum LungeStep : s8 { AIMS, REARS, THROWS, ARRIVES, RECOVERS };

void _stepLunge(Task* task, LungingChain& chain) {
    constexpr s32 OVER_HER = -5000, UNDER_HER = 500;
    constexpr s16 CURLED = 8192, RELEASES_AT = 2000, THROWING_FRAMES = 30;
    switch (chain.step) {
    case AIMS:
        // Her place is taken once and kept for the throw as well, so she can get away by moving
        // while the chain rears.
        chain.aim = playerActorPlace();
        chain.lungeFrames = 0;
        chain.tip.goal = chainSees(task, moved(chain.aim, 0, OVER_HER, 0));
        playTorso(TORSO_CHAIN_LUNGES);
        chain.go(REARS);
        break;
    case REARS:
        chain.curl = static_cast<s16>(std::min<s32>(chain.curl + 136, CURLED));
        // The tip has to be up there, and the wave in the later half of its round. The wave goes
        // on by 128 a frame, so the wait for it is about 16 frames at most.
        if (chain.tip.hasArrived && chain.wave > RELEASES_AT) {
            chain.tip.goal = chainSees(task, moved(chain.aim, 0, UNDER_HER, 0));
            chain.tip.topSpeed = THROWING_SPEED;
            // On from the start of the way down. It goes off on arrival, or earlier in _update
            // once it has touched the player.
            setBodyOn(chain.strike.body, true);
            chain.go(THROWS);
        }
        break;
    case THROWS:
        _ease(chain.curl, 512);
        _ease(chain.sway, 128);
        // Time alone ends this step, wherever the tip is. The next one waits for the arrival, with
        // the strike still on.
        if (++chain.frames > THROWING_FRAMES) {
            chain.go(ARRIVES);
        }
        break;
    case ARRIVES:
        _ease(chain.curl, 682);
        if (chain.tip.hasArrived) {
            setBodyOn(chain.strike.body, false);
            chain.go(RECOVERS);
        }
        break;
    case RECOVERS:
        _ease(chain.curl, 1024);
        // The goal is still the spot below her, so the tip stays down there for a while before
        // _idle calls it back.
        if (++chain.frames > THROWING_FRAMES) {
            chainBecome(task, chain, CHAIN_IDLES);
        }
        break;
    }
}

bool _lunge(Enemy*, Task* task, Chain&) {
    constexpr s16 AIMING_FRAMES = 120;
    LungingChain& chain = workOf<LungingChain>(task);
    // Breaks off a lunge at any step, even a thrown one. The strike and the speed are put right by
    // _update on the next frame.
    if (isInterrupted()) {
        chainBecome(task, chain, CHAIN_IDLES);
        return true;
    }
    _stepLunge(task, chain);
    chain.lungeFrames++;
    // The state is asked again because _stepLunge may just have ended the lunge. Up to REARS it is
    // given up after 120 frames, or as soon as she leaves this chain's range; once thrown, it runs
    // its course.
    if (chain.state == CHAIN_ATTACKS && chain.step <= REARS &&
        (chain.lungeFrames > AIMING_FRAMES || !_reaches(slotOf(task), playerBearing()))) {
        chainBecome(task, chain, CHAIN_IDLES);
    }
    return true;
}

// --- It grows out of a large chain that has split, or out of its root

void _growBy(Enemy* enemy, Task* task, Chain& chain, s16 rate) {
    // Capped at ONE, so that the comparison below is met whatever the rate. Until then the chain
    // is no target.
    chain.grown = static_cast<s16>(std::min<s32>(chain.grown + rate, ONE));
    if (chain.grown == ONE) {
        setPartTarget(enemy, chain.sphere, true);
        chainBecome(task, chain, CHAIN_IDLES);
    }
}
// 4096 / 16 makes 256 frames.
bool _unfold(Enemy* enemy, Task* task, Chain& chain) {
    _growBy(enemy, task, chain, 16);
    return true;
}
// Twice as fast as unfolding, 128 frames.
bool _regrow(Enemy* enemy, Task* task, Chain& chain) {
    _growBy(enemy, task, chain, 32);
    return true;
}

// --- Its pose

/// How far each link nods when the chain is curled up.
constexpr s16 _gCurl[LINKS] = {0, 10, 30, 60, 80, 120, 180, 200, 300};

void _bend(const Task* task, Chain&) {
    constexpr s32 WHOLE = (1 << 16) - 1, SWAY = 64;
    LungingChain& chain = workOf<LungingChain>(task);
    const MATRIX root = inRoom(rootOf(task));
    // Sideways and forward in the root's own directions. ApplyMatrixLV turns it without moving it,
    // and it becomes the curve's second point, so the chain leaves its root outwards before it
    // bends to the tip.
    const VECTOR aside = {1000 * _sideOf(slotOf(task)), 0, 1000, 0};
    VECTOR ahead;
    ApplyMatrixLV(&root, &aside, &ahead);
    const VECTOR3 begin = placeOf(root), end = chainPlace(task, chain.tip.at);
    const ChainCurve way = {{begin, moved(begin, ahead.vx, ahead.vy, ahead.vz), end, end}};
    VECTOR3 points[LINKS];
    for (s32 link = 0; link != LINKS; link++) {
        // The first link already lies a step along the curve and the last one gets WHOLE, its end
        // at the tip.
        points[link] = way.at(WHOLE * (link + 1) / LINKS);
    }
    chainLay(task, points);

    // In between the links keep their way to the side, and a wave runs along.
    for (s32 link = 2; link != TIP; link++) {
        MATRIX& own = partOf(task, link).coord;
        // Each link is an eighth of a round behind the next one out, so the wave runs from the tip
        // towards the root. The mask also brings the negative offsets back into the round.
        const s32 wave = rsin((chain.wave + (link - TIP) * 512) & YAW_MASK);
        SVECTOR angles;
        gfxExtractSmallestEuler(&angles, &own);
        // Replaces the nod that chainLay gave, while the other two angles stay. At full sway the
        // wave adds up to 64 either way; a full curl of 8192 makes a link's 120 from the table
        // into 240.
        angles.vx =
            static_cast<s16>(((SWAY * chain.sway >> 12) * wave >> 12) + (chain.curl * _gCurl[link] >> 12));
        RotMatrixZYX(&angles, &own);
    }
    // A round takes 32 frames. _stepLunge reads this to time the throw, so another pace here
    // shifts the throw too.
    chain.wave = static_cast<s16>((chain.wave + 128) & YAW_MASK);
}

constexpr ChainStateFunc* _gStates[] = {_idle, _lunge, nullptr, nullptr, _unfold, _regrow};
constexpr ChainKind _gKind = {
    .part = {.frame = TIP, .middle = {0, 0, 400, 0}, .radius = 600},
    .showsHitsAt = 500,
    .isThin = true,
    .states = _gStates,
    .bend = _bend,
    .droopsTo = 2000,
    .droopingSpeed = RESTING_SPEED,
    .smoke = _gSmoke,
    .sinks = [](s32 rootY) { return rootY >= -10 && rootY <= 990; },
};

// --- Its task

void _spawn(Enemy* enemy, Task* task) {
    const Slot slot = slotOf(task);
    // Read before the setup below and put back after it, for a chain that unfolds or regrows. One
    // that is simply there keeps what the setup gives it.
    const s16 hp = enemy->hp; // whoever has it grow gives it as many
    LungingChain* const chain = allocPart<LungingChain>(enemy, task);
    if (!chain) {
        return;
    }
    chain->tip.begin(_rest(slot), RESTING_SPEED);
    chain->sway = ONE;
    chainBegin(enemy, task, *chain, _gKind);
    linkBody(task, chain->strike,
             {.list = WORLD_COLLISION_LIST_ENEMY_ATTACKS,
              .frame = TIP,
              .pos = {static_cast<s16>(_placeOf(slot).strikesAt * _sideOf(slot)), 0, 400, 0},
              .radius = 500,
              .attack = LUNGING_CHAIN_ATTACKS});
    // Both are asked for before either is acted on. With neither, the chain is ready and a target
    // at once; otherwise _growBy makes it one when it is grown.
    const bool unfolds = takeOrder(task, ORDER_BECOME_TARGET), regrows = takeOrder(task, ORDER_REGROW);
    if (!unfolds && !regrows) {
        setPartTarget(enemy, chain->sphere, true);
        chainBecome(task, *chain, CHAIN_IDLES);
        return;
    }
    enemy->hp = hp;
    chain->grown = 0;
    if (regrows) {
        // With no offset or turn of their own, the links past the root all lie on it, so the chain
        // starts with no length. One that unfolds is left in the pose it has.
        for (s32 link = 1; link != LINKS; link++) {
            chain->from[link] = IDENTITY;
            partOf(task, link).coord = chain->from[link];
        }
    }
    chainBecome(task, *chain, unfolds ? CHAIN_CHANGES : CHAIN_REGROWS);
}

void _update(Enemy* enemy, Task* task) {
    LungingChain& chain = workOf<LungingChain>(task);
    const bool hasStruck =
        std::ranges::any_of(chain.strike.contacts, [](const WorldCollisionContact& contact) {
            return contact.parts.kind == WORLD_COLLISION_KIND_PLAYER;
        });
    // Cleared once read, so that a touch counts for one frame only.
    worldCollisionClearContacts(chain.strike.contacts);
    if (chain.state != CHAIN_ATTACKS) {
        chain.tip.topSpeed = RESTING_SPEED;
    }
    // Covers each way out of the attack, so no step has to clean up when it is broken off.
    // Switching off at the first touch of the player lets a lunge strike her once.
    if (hasStruck || chain.state != CHAIN_ATTACKS) {
        setBodyOn(chain.strike.body, false);
    }
    chainUpdate(enemy, task, _gKind);
}

constexpr EnemyTaskFunc _gTaskStates[] = {_spawn, _update};

} // namespace

void lungingChainTask(Task* task) {
    enemyTask<_gTaskStates>(task);
}

} // namespace actor_503500
