// The heroine's clips: all parts of her but the root play the same set, and some sets lead to the next state.
#include "gameplay/heroine/player_actor.h"
#include "gameplay/heroine/player_motion.h"
#include "gameplay/heroine/player_target.h"
#include "gameplay/heroine/player_weapon.h"

// The second character has the first bank.
const u16 gPlayerActorWeaponAnimationBankBases[2] = {1, 0};

namespace {

// A clip that has followed its jump counts as over, just as one that has settled does.
constexpr u16 CLIP_IS_OVER = ANIMATION_SLOT_FOLLOWED_JUMP | ANIMATION_SLOT_SETTLED;
constexpr u16 CLIP_MET_BOUNDARY = ANIMATION_SLOT_FOLLOWED_JUMP | ANIMATION_SLOT_REACHED_BOUNDARY;
constexpr u16 BATTLE_END_RELOAD_DONE = 1000;

template <typename Use> void _forChildSlots(GameActor& actor, Use use) {
    for (s32 slot = 1; slot < actor.animationSlotCount; slot++) {
        use(slot);
    }
}

// Asks for the settled flag alone, so a clip that follows its jump still counts as playing here,
// though CLIP_IS_OVER takes it for over. With no slot beyond the root it answers true.
bool _haveAllSettled(const GameActor& actor) {
    for (s32 slot = 1; slot < actor.animationSlotCount; slot++) {
        if (!(actor.animationSlots[slot].status.fields.flags & ANIMATION_SLOT_SETTLED)) {
            return false;
        }
    }
    return true;
}

} // namespace

void playerActorPlayChildSlots(Task* task, s32 setIndex) {
    playerActorPlayChildSlotsWithBlend(task, setIndex, 0, 0);
}

// Slot 0 is the root's and is left out. Each slot has a rate of its own, so the actor's is copied
// in after each start.
void playerActorPlayChildSlotsWithBlend(Task* task, s32 setIndex, s32, s32 blendFrames) {
    GameActor& actor = *gameActorOf(task);
    _forChildSlots(actor, [&](s32 slot) {
        animationPlaySlotWithBlend(&actor.animationContext, slot, nullptr, setIndex, 0, 0, blendFrames,
                                   actor.animationSets);
        actor.animationSlots[slot].rate = static_cast<s8>(actor.animationRate);
    });
}

void playerActorResetChildSlots(Task* task, s32 setIndex) {
    GameActor& actor = *gameActorOf(task);
    _forChildSlots(actor, [&](s32 slot) {
        animationResetSlot(&actor.animationContext, slot, setIndex);
        actor.animationSlots[slot].rate = static_cast<s8>(actor.animationRate);
    });
}

void playerActorTickChildSlots(Task* task) {
    GameActor& actor = *gameActorOf(task);
    _forChildSlots(actor, [&actor](s32 slot) { animationTickSlot(&actor.animationContext, slot); });
}

s32 playerActorIsSlotAdvancingLinearly(Task* task, s32 slot, s32, s32) {
    return !(gameActorOf(task)->animationSlots[slot].status.fields.flags & CLIP_IS_OVER);
}

s32 playerActorIsAnimationPlaying(Task* task, s32, TaskMessageWord, TaskMessageWord) {
    return !_haveAllSettled(*gameActorOf(task));
}

const AnimationRecord* playerActorCurrentRecord(const GameActor& actor) {
    return animationGetCurrentRecord(&actor.animationContext, &actor.animationSlots[1]);
}

u8 playerActorTakeCue(GameActor& actor) {
    const AnimationRecord* const record = playerActorCurrentRecord(actor);
    // Compared by address: a second call while the same record shows gives 0. A null record leaves
    // the remembered one in place, so a pause without a record doesn't repeat its cue.
    if (!record || record == actor.lastCueRecord) {
        return 0;
    }
    actor.lastCueRecord = record;
    return record->flags & ANIMATION_RECORD_CUE_MASK;
}

// Index and sets are written together, since a scripted start asks for the bank by its index while
// the slots play from the sets.
void playerActorSelectWeaponBank(GameActor& actor) {
    s32 index;
    playerActorWriteWeaponAnimationBankIndex(&index);
    actor.animationBankIndex = static_cast<u16>(index);
    actor.animationSets = gPlayerActorWeaponAnimationBanks[index];
}

void playerActorInitAnimationContext(Task* task) {
    GameActor& actor = *gameActorOf(task);
    animationInitContext(&actor.animationContext, actor.animationSets, task->extra.tmd, actor.poseBuffer,
                         actor.animationSlots);
}

// Judges the clip by slot 1, the first after the root, as the child slots play the same set. Only
// the entry into the aim waits until all of them have settled.
void playerActorTickAnimationState(Task* task) {
    GameActor& actor = *gameActorOf(task);
    if (!playerActorCurrentRecord(actor)) {
        return;
    }
    const u16 flags = actor.animationSlots[1].status.fields.flags;
    const bool isOver = flags & CLIP_IS_OVER;
    switch (actor.animationState) {
    case PLAYER_ACTOR_ANIMATION_AIM_ENTRY:
        // The phase test lets this happen once: with the phase at 1, the idle clip isn't begun
        // again in the frames that follow.
        if (actor.statePhase == 0 && _haveAllSettled(actor)) {
            actor.statePhase = 1;
            playerActorPlayChildSlotsWithBlend(task, PLAYER_ANIMATION_AIM_IDLE, 0, 5);
        }
        break;
    case PLAYER_ACTOR_ANIMATION_AIM_EXIT:
    case 6:
        if (isOver) {
            playerActorEnterLocomotion(task, 0);
        }
        break;
    case PLAYER_ACTOR_ANIMATION_RELOAD:
        if (isOver) {
            _playerActorEnterAimLocomotion(task, 3);
        }
        break;
    case PLAYER_ACTOR_ANIMATION_HIT:
    case PLAYER_ACTOR_ANIMATION_CY:
        // Adds 0 or 1. A blast or spark hit that waits in phase 2 gets to 3 this way, which its
        // tick takes as the sign to resume.
        actor.statePhase += isOver;
        break;
    case PLAYER_ACTOR_ANIMATION_TO_LOCOMOTION:
        // Reaching the boundary is enough here, while the settled flag alone isn't.
        if (flags & CLIP_MET_BOUNDARY) {
            actor.statePhase++;
            playerActorEnterLocomotion(task, 0);
        }
        break;
    case PLAYER_ACTOR_ANIMATION_BATTLE_END_RELOAD:
        if (isOver) {
            actor.statePhase = BATTLE_END_RELOAD_DONE;
        }
        break;
    }
}
