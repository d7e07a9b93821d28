// What Oskvar's torso orders its parts to do: by chance, by where she stands, and by how far the fight has
// come.
#include "actors/actor_503500/torso.h"
#include "main/frame/display.h"
#include "shared/kit/joints.h"

#include <cstdlib>
#include <iterator>

namespace actor_503500 {
namespace {

// Picks an attack by phase, her height, her bearing and a roll, then calls that same function
// again until it gives a rest. Each attack function has two halves: before `isAttackOrdered` is
// set it looks for a free part and gives the order, afterwards it watches the busy marks.
// chooseAndAttack turns a result other than 0 into IDLES with that many frames of delay. The
// orange flash goes another way: its attack raises `flashes`, and stepFlash, called apart from the
// attack, plays it through and clears the busy mark for which the attack waits.
constexpr s32 TURNED_AWAY = 2000; // it shows her its back, where the chains are
constexpr s32 NO_ATTACK = 1;      // frames of rest

// --- Orders

bool _isFree(const Torso& torso, Slot slot) {
    // A slot must hold a part, have no cooldown left and not be busy. The two last are separate: a
    // part may still work when its cooldown is over, or be done long before.
    return torso.parts[slot] && torso.cooldowns[slot] == 0 && !torso.isBusy[slot];
}
void _command(Torso& torso, Slot slot, s16 cooldown) {
    // The order travels in the part's `killCountdown`. The slot is not checked for null here, so
    // the caller must know that the part is there.
    torso.parts[slot]->task->killCountdown = ORDER_ATTACK;
    torso.isBusy[slot] = true;
    torso.cooldowns[slot] = cooldown;
}
bool _commandIfFree(Torso& torso, Slot slot, s16 cooldown) {
    const bool isFree = _isFree(torso, slot);
    if (isFree) {
        _command(torso, slot, cooldown);
    }
    return isFree;
}
bool _isAtWork(const Torso& torso, Slot slot) {
    // A part that is gone counts as finished even if its busy mark still stands. Without the first
    // test, an attack whose part was shot off in the middle could wait forever.
    return torso.parts[slot] && torso.isBusy[slot];
}
/// The order is given: from now on the attack waits.
s32 _begin(Torso& torso, s32 yawOffset) {
    // The 0 it returns is what the attack hands on, and it means that the attack goes on.
    torso.yawOffset = static_cast<s16>(yawOffset);
    torso.isAttackOrdered = true;
    return 0;
}

// --- The attacks

s32 _strikeWithArm(Torso& torso) {
    constexpr s16 COOLDOWN = 120, RESTS = 1;
    if (torso.isAttackOrdered) {
        return _isAtWork(torso, torso.attackSlot) ? 0 : RESTS;
    }
    // In the nearest band either arm will do: an even roll asks the right one first, an odd roll
    // the left one. Further aside only the arm on her side is asked, so at a bearing of 800 in
    // band 1 a busy right arm means no attack.
    const bool isBefore = torso.bearingBand == 0;
    const bool isRightFirst = isBefore ? !(torso.roll & 1) : torso.bearing > 0;
    const Slot first = isRightFirst ? SLOT_ARM_RIGHT : SLOT_ARM_LEFT,
               other = isRightFirst ? SLOT_ARM_LEFT : SLOT_ARM_RIGHT;
    if (_commandIfFree(torso, first, COOLDOWN)) {
        torso.attackSlot = first;
    } else if (isBefore && _commandIfFree(torso, other, COOLDOWN)) {
        torso.attackSlot = other;
    } else {
        return NO_ATTACK;
    }
    return _begin(torso, 0);
}

/// In the order in which they are asked.
constexpr Slot gActor503500PositiveSideChainCandidates[] = {
    SLOT_LARGE_CHAIN_RIGHT, SLOT_LUNGING_CHAIN_RIGHT_1, SLOT_LUNGING_CHAIN_RIGHT_2, SLOT_CHAIN_BASE_RIGHT};
// The lunging chains are numbered the other way round on this side: LEFT_2 has the part of
// RIGHT_1, the nearer range, and _reaches pairs them in the same way.
constexpr Slot gActor503500NegativeSideChainCandidates[] = {SLOT_LARGE_CHAIN_LEFT, SLOT_LUNGING_CHAIN_LEFT_2,
                                                            SLOT_LUNGING_CHAIN_LEFT_1, SLOT_CHAIN_BASE_LEFT};

/// `aside` is how far she stands to the chain's side.
bool _reaches(const Torso& torso, Slot slot, s32 aside) {
    // The two lunging chains of a side share the range at 1699: at 1600 the first one reaches, at
    // 1800 the second. If one of them is gone, the other takes the whole range from 1001. Below
    // 1001 no chain reaches at all.
    constexpr s32 CHAIN_FROM = 1001, FIRST_TO = 1699, BASE_FROM = 1501, BASE_TO = 1899;
    switch (slot) {
    case SLOT_CHAIN_BASE_RIGHT:
    case SLOT_CHAIN_BASE_LEFT:
        return aside >= BASE_FROM && aside <= BASE_TO;
    case SLOT_LUNGING_CHAIN_RIGHT_1:
        return aside >= CHAIN_FROM && (aside <= FIRST_TO || !torso.parts[SLOT_LUNGING_CHAIN_RIGHT_2]);
    case SLOT_LUNGING_CHAIN_LEFT_2:
        return aside >= CHAIN_FROM && (aside <= FIRST_TO || !torso.parts[SLOT_LUNGING_CHAIN_LEFT_1]);
    case SLOT_LUNGING_CHAIN_RIGHT_2:
        return aside >= CHAIN_FROM && (aside > FIRST_TO || !torso.parts[SLOT_LUNGING_CHAIN_RIGHT_1]);
    case SLOT_LUNGING_CHAIN_LEFT_1:
        return aside >= CHAIN_FROM && (aside > FIRST_TO || !torso.parts[SLOT_LUNGING_CHAIN_LEFT_2]);
    default:
        return aside >= CHAIN_FROM;
    }
}

// Frames of rest, by the chain that has struck.
s16 _restAfterChain(Slot slot) {
    switch (slot) {
    case SLOT_LARGE_CHAIN_RIGHT:
    case SLOT_LARGE_CHAIN_LEFT:
        return 15;
    case SLOT_CHAIN_BASE_RIGHT:
    case SLOT_CHAIN_BASE_LEFT:
        return 90;
    default:
        return 60;
    }
}

s32 _strikeWithChain(Torso& torso) {
    constexpr s16 WAITS = 91, BASE_COOLDOWN = 100;
    if (torso.isAttackOrdered) {
        // A base takes as long as it likes.
        const bool isBase =
            torso.attackSlot == SLOT_CHAIN_BASE_RIGHT || torso.attackSlot == SLOT_CHAIN_BASE_LEFT;
        // The frames are compared before they are counted: from 0, a chain that stays busy is
        // waited for through 91 calls, and the next one ends the attack. Such a chain keeps its
        // busy mark, so _isFree refuses it until it is done.
        const bool waits = _isAtWork(torso, torso.attackSlot) && (isBase || torso.attackFrames < WAITS);
        torso.attackFrames = static_cast<s16>(torso.attackFrames + 1);
        return waits ? 0 : _restAfterChain(torso.attackSlot);
    }
    // A bearing of exactly 0 goes to the left side.
    const bool isRight = torso.bearing >= 1;
    for (const Slot slot :
         isRight ? gActor503500PositiveSideChainCandidates : gActor503500NegativeSideChainCandidates) {
        const bool isBase = slot == SLOT_CHAIN_BASE_RIGHT || slot == SLOT_CHAIN_BASE_LEFT;
        // The first chain that both reaches her and is free gets the order, so the large chain
        // goes before all others. Apart from the bases, a cooldown of 1 leaves little but the busy
        // mark to hold a chain back.
        if (_reaches(torso, slot, std::abs(torso.bearing)) &&
            _commandIfFree(torso, slot, isBase ? BASE_COOLDOWN : s16{1})) {
            torso.attackSlot = slot;
            return _begin(torso, TURNED_AWAY);
        }
    }
    // No chain could take the order: the offset of an earlier attack is dropped, so that the torso
    // no longer keeps its back to her.
    torso.yawOffset = 0;
    return NO_ATTACK;
}

s32 _flash(Torso& torso) {
    constexpr s16 COOLDOWN = 60, RESTS = 30;
    if (torso.isAttackOrdered) {
        // stepFlash takes the busy mark away, when the flash has ended or when it is interrupted.
        return _isAtWork(torso, SLOT_BODY) ? 0 : RESTS;
    }
    if (torso.flashes || torso.cooldowns[SLOT_BODY]) {
        return NO_ATTACK;
    }
    // No part gets an order here. The step and its frames must start at 0, since stepFlash goes on
    // from wherever they stand.
    torso.flashes = true;
    torso.flashStep = torso.flashFrames = 0;
    torso.isBusy[SLOT_BODY] = true;
    torso.cooldowns[SLOT_BODY] = COOLDOWN;
    return _begin(torso, 0);
}

s32 _throwFromBases(Torso& torso) {
    constexpr s16 COOLDOWN = 150, WAITS = 91, RESTS = 240, NOBODY_RESTS = 30;
    if (torso.isAttackOrdered) {
        // Both bases must still be at work, so the attack ends as soon as either one stops. If
        // only one could be ordered and the other is idle, the long rest begins at the next call.
        // The frames are counted before they are compared: from 0, the 91st call ends the wait.
        const bool waits = _isAtWork(torso, SLOT_CHAIN_BASE_RIGHT) &&
                           _isAtWork(torso, SLOT_CHAIN_BASE_LEFT) && ++torso.attackFrames < WAITS;
        return waits ? 0 : RESTS;
    }
    torso.yawOffset = 0;
    // Two separate calls, so that the second base is asked even when the first has accepted. One
    // that accepts is enough for the attack.
    const bool isRight = _commandIfFree(torso, SLOT_CHAIN_BASE_RIGHT, COOLDOWN),
               isLeft = _commandIfFree(torso, SLOT_CHAIN_BASE_LEFT, COOLDOWN);
    return isRight || isLeft ? _begin(torso, TURNED_AWAY) : NOBODY_RESTS;
}

constexpr s16 FLASH_COOLDOWN = 150;

s32 _flashPinkOrYellow(Torso& torso) {
    constexpr s32 PINK_WITHIN = 500, RESTS = 90;
    if (torso.isAttackOrdered) {
        return _isAtWork(torso, torso.attackSlot) ? 0 : RESTS;
    }
    // The nearest band can reach to 700, but pink needs less than 500: at 600 yellow is asked at
    // once. Yellow also steps in when she is within 500 and the pink emitter is gone, busy or
    // cooling down.
    if (std::abs(torso.bearing) < PINK_WITHIN &&
        _commandIfFree(torso, SLOT_PINK_FLASH_EMITTER, FLASH_COOLDOWN)) {
        torso.attackSlot = SLOT_PINK_FLASH_EMITTER;
    } else if (_commandIfFree(torso, SLOT_YELLOW_FLASH_EMITTER, FLASH_COOLDOWN)) {
        torso.attackSlot = SLOT_YELLOW_FLASH_EMITTER;
    } else {
        return NO_ATTACK;
    }
    return _begin(torso, 0);
}

/// One part alone.
template <Slot SLOT, s16 COOLDOWN, s16 RESTS, bool TURNS_FIRST> s32 _attackWith(Torso& torso) {
    if (torso.isAttackOrdered) {
        return _isAtWork(torso, SLOT) ? 0 : RESTS;
    }
    // The offset is cleared even if the part then refuses. Without TURNS_FIRST a refusal leaves
    // the torso turned as it was.
    if (TURNS_FIRST) {
        torso.yawOffset = 0;
    }
    return _commandIfFree(torso, SLOT, COOLDOWN) ? _begin(torso, 0) : NO_ATTACK;
}
constexpr AttackFunc _flashYellow = _attackWith<SLOT_YELLOW_FLASH_EMITTER, FLASH_COOLDOWN, 150, false>;
constexpr AttackFunc _throwSmallOrbs = _attackWith<SLOT_SMALL_ORB_EMITTER, 60, 30, true>;

/// One side leads, the other one follows whatever it does.
bool _leadWithLargeOrbs(Torso& torso, Slot leads, Slot follows) {
    constexpr s16 COOLDOWN = 180;
    // Only the leading side has to be free. If it isn't, neither side gets an order and the caller
    // may try the other way round.
    if (!_commandIfFree(torso, leads, COOLDOWN)) {
        return false;
    }
    // The follower's busy mark and cooldown are set anew even if it was still at work, so both
    // sides count from the same frame.
    if (torso.parts[follows]) {
        _command(torso, follows, COOLDOWN);
    } else {
        torso.isBusy[follows] = false;
    }
    return true;
}
s32 _throwLargeOrbs(Torso& torso) {
    constexpr s16 ASIDE_FROM = 512, ASIDE_TO = 1536, RESTS = 10;
    if (torso.isAttackOrdered) {
        return _isAtWork(torso, SLOT_LARGE_ORB_EMITTER_RIGHT) || _isAtWork(torso, SLOT_LARGE_ORB_EMITTER_LEFT)
                   ? 0
                   : RESTS;
    }
    // Aside means 513 to 1535. A side does not lead while she stands aside on the opposite one: at
    // -800 the right is passed over and the left leads. At 100 both may lead, and the right is
    // asked first.
    const auto isAside = [](s32 bearing) { return bearing > ASIDE_FROM && bearing < ASIDE_TO; };
    const bool isOrdered =
        (!isAside(-torso.bearing) &&
         _leadWithLargeOrbs(torso, SLOT_LARGE_ORB_EMITTER_RIGHT, SLOT_LARGE_ORB_EMITTER_LEFT)) ||
        (!isAside(torso.bearing) &&
         _leadWithLargeOrbs(torso, SLOT_LARGE_ORB_EMITTER_LEFT, SLOT_LARGE_ORB_EMITTER_RIGHT));
    // The offset is handed back unchanged: this attack is thrown from however the torso is turned.
    return isOrdered ? _begin(torso, torso.yawOffset) : NO_ATTACK;
}

// --- Which one, by chance

/// Weights out of 256. What is left is nothing.
struct Choice {
    // Null in the unused places of a row, which _choose passes over.
    AttackFunc attack;
    s16 weight;
};
using Choices = Choice[4];

// In the order of the rows in the table, like the bearing bands and phases below.
enum HeightBand : s8 { IS_HIGH, IS_BETWEEN, IS_LOW, HEIGHT_BANDS };
// `hasToldRoom` is the index of the phase: false is the first, true the second.
constexpr s32 BEARING_BANDS = 4, PHASES = 2;

/// By phase, height and bearing.
constexpr Choices gActor503500AttackChoices[PHASES][HEIGHT_BANDS][BEARING_BANDS] = {
    {{{{_flashPinkOrYellow, 127}, {_strikeWithArm, 79}, {_throwLargeOrbs, 47}},
      {{_strikeWithArm, 127}, {_flashYellow, 79}, {_throwLargeOrbs, 47}},
      {{_strikeWithArm, 127}, {_flashYellow, 79}, {_throwLargeOrbs, 47}},
      {{_flashYellow, 79}, {_strikeWithChain, 63}, {_throwFromBases, 47}, {_throwLargeOrbs, 31}}},
     {{{_flashPinkOrYellow, 159}, {_throwLargeOrbs, 95}},
      {{_throwLargeOrbs, 159}, {_flashYellow, 95}},
      {{_throwLargeOrbs, 111}, {_strikeWithChain, 79}, {_flashYellow, 63}},
      {{_strikeWithChain, 159}, {_throwFromBases, 63}, {_flashYellow, 31}}},
     {{{_throwSmallOrbs, 95}, {_flashPinkOrYellow, 95}, {_throwLargeOrbs, 63}},
      {{_throwLargeOrbs, 159}, {_strikeWithChain, 95}},
      {{_throwLargeOrbs, 159}, {_strikeWithChain, 95}},
      {{_strikeWithChain, 223}, {_throwLargeOrbs, 31}}}},
    {{{{_flash, 111}, {_flashPinkOrYellow, 111}, {_strikeWithArm, 31}},
      {{_flashPinkOrYellow, 159}, {_strikeWithArm, 95}},
      {{_flashPinkOrYellow, 159}, {_strikeWithArm, 95}},
      {{_throwFromBases, 255}}},
     {{{_flash, 127}, {_flashPinkOrYellow, 127}},
      {{_throwLargeOrbs, 159}, {_flashYellow, 95}},
      {{_throwLargeOrbs, 95}, {_strikeWithChain, 79}, {_flashYellow, 63}},
      {{_strikeWithChain, 159}, {_throwFromBases, 63}, {_flashYellow, 31}}},
     {{{_flash, 127}, {_throwSmallOrbs, 127}},
      {{_throwLargeOrbs, 159}, {_strikeWithChain, 95}},
      {{_throwLargeOrbs, 159}, {_strikeWithChain, 95}},
      {{_strikeWithChain, 127}, {_throwFromBases, 127}}}},
};

/// To either side. Low down she soon stands beside it.
s8 _bandOf(const Torso& torso) {
    // In the first phase a bearing of -400 is band 1 when she is low, but band 0 when she is
    // higher, where the edge is 700. Bands 2 and 3 begin past 1000 and 1300 at any height.
    constexpr s16 LOW_FIRST[PHASES] = {300, 500};
    const s32 aside = std::abs(torso.bearing);
    const s16 first = torso.heightBand == IS_LOW ? LOW_FIRST[torso.hasToldRoom] : s16{700};
    return aside <= first ? 0 : aside <= 1000 ? 1 : aside <= 1300 ? 2 : 3;
}

/// Each band reaches a little into the next one, so that a step doesn't change it.
s8 _heightBand(s8 last, s32 y) {
    // A smaller y is higher up. At -1000 she stays low if she was low, and between if she was
    // between. One call moves by one band at most: from low, a y of -4000 gives between first and
    // high only at the next choice.
    switch (last) {
    case IS_LOW:
        return y < -1200 ? IS_BETWEEN : IS_LOW;
    case IS_BETWEEN:
        return y >= -799 ? IS_LOW : y <= -3201 ? IS_HIGH : IS_BETWEEN;
    default:
        return y >= -2799 ? IS_BETWEEN : IS_HIGH;
    }
}

AttackFunc _choose(const Torso& torso) {
    const Choices& choices =
        gActor503500AttackChoices[torso.hasToldRoom][torso.heightBand][torso.bearingBand];
    // The roll is compared with the running sum, and equal counts as a hit. With weights 127, 79
    // and 47 the sums are 127, 206 and 253: rolls 0 to 127 take the first, 128 to 206 the second,
    // 207 to 253 the third, and 254 and 255 give null.
    const s32 roll = torso.roll & 0xFF;
    s32 sum = 0;
    for (const Choice& choice : choices) {
        sum += choice.weight;
        if (choice.attack && roll <= sum) {
            return choice.attack;
        }
    }
    return nullptr;
}

void _rest(Torso& torso, s32 frames) {
    // The delay is written after the change of state, so that this length stands whatever entering
    // does.
    torso.enter(IDLES);
    torso.attackDelay = static_cast<s16>(frames);
}

} // namespace

void chooseAndAttack(const Task* task, Torso& torso) {
    constexpr s32 NOTHING_CHOSEN = 15;
    // Taken anew at every call, while the two bands stay as they were when the attack was chosen.
    torso.bearing = bearingFrom(torso.yaw, placeOf(rootOf(task).coord));
    if (!torso.attack) {
        // The height comes first, because _bandOf reads it for its nearest edge, and _choose needs
        // both.
        torso.heightBand = _heightBand(torso.heightBand, playerActorPlace().vy);
        torso.bearingBand = _bandOf(torso);
        torso.attack = _choose(torso);
    }
    // With nothing chosen it rests 15 frames. An attack that found no free part gives 1, so
    // another choice can follow soon.
    const s32 rests = torso.attack ? torso.attack(torso) : NOTHING_CHOSEN;
    if (rests) {
        _rest(torso, rests);
    }
}

// --- The orange flash: its chest opens, and can be hit

void stepFlash(const Task* task, Torso& torso) {
    constexpr s16 OPENS = 75, CLOSES = 14, CHARGE = 90, STRIKES = 50;
    enum { WINDS_UP, OPENS_UP, CHARGES, STRIKES_HER, RECOVERS, ENDS };
    if (!torso.flashes) {
        return;
    }
    // The cooldown is cleared too, so an interrupted flash does not hold back the next one.
    if (isInterrupted()) {
        torso.flashes = torso.isBusy[SLOT_BODY] = false;
        torso.flashStep = torso.flashFrames = torso.cooldowns[SLOT_BODY] = 0;
        return;
    }
    // Moves on by exactly one step, so the order of the enum is the order of the flash. The frames
    // go back to 0 for the steps that count them.
    const auto go = [&](TorsoClip clip) {
        torsoPlays(task, torso, clip);
        torso.flashFrames = 0;
        torso.flashStep++;
    };
    switch (torso.flashStep) {
    case WINDS_UP:
        go(TORSO_ORANGE_WINDS_UP);
        // She can aim at it only after these 75 frames, as the chest opens.
        torso.becomesTarget = true;
        torso.targetDelay = OPENS;
        break;
    case OPENS_UP:
        // Also true when some other clip has taken over, so the flash can't get stuck here.
        if (isClipOver(torso, TORSO_ORANGE_WINDS_UP)) {
            go(TORSO_ORANGE_CHARGES);
            spawnOrangeFlash(task, CHARGE);
        }
        break;
    case CHARGES:
        // Counted before it is compared: the strike begins at the 91st call. The flash at the
        // chest was given the same 90 frames.
        if (++torso.flashFrames > CHARGE) {
            go(TORSO_ORANGE_STRIKES);
        }
        break;
    case STRIKES_HER:
        if (++torso.flashFrames > STRIKES) {
            go(TORSO_ORANGE_RECOVERS);
        }
        break;
    case RECOVERS:
        if (isClipOver(torso, TORSO_ORANGE_RECOVERS)) {
            go(TORSO_ORANGE_ENDS);
            // The way back: 14 frames later she can no longer aim at it.
            torso.becomesTarget = false;
            torso.targetDelay = CLOSES;
        }
        break;
    case ENDS:
        if (isClipOver(torso, TORSO_ORANGE_ENDS)) {
            // With the busy mark gone, _flash gives its rest at its next call.
            torso.flashes = torso.isBusy[SLOT_BODY] = false;
            gDisplayState.otDepthShift = 0;
            torsoPlays(task, torso, TORSO_STANDS_AT_ONCE);
        }
        break;
    }
}

} // namespace actor_503500
