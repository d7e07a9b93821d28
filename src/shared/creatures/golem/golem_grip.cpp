// How the heroine dies in a golem's fist.
#include "shared/creatures/golem/golem_grip.h"

#include "gameplay/combat/combat.h"
#include "gameplay/effects/effect.h"
#include "gameplay/scripts/pad_script.h"
#include "gameplay/sounds/placed_sound.h"
#include "main/disc/cdqueue.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/session.h"
#include "shared/figures/person_parts.h"
#include "shared/kit/creature.h"

#include <iterator>

namespace golem {

namespace {

// Steps the death in the grip as a small state machine, called once a frame, whose place is kept
// in the caller's `step`. At one exact clip frame it kills her and sets up the restart and the
// scripted death state, then it queues her cry from the disc, and it plays the cry when the disc
// queue is idle. An empty hold leaves everything as it is, so the sequence waits.
constexpr u8 _gFatalHp[] = {6, 11, 16, 16, 4, 0};

constexpr s32 FATAL_FRAME = 26;
constexpr s16 RESTART_DELAY = 90, CRY_HOLDS_MUSIC = 127;
constexpr s32 SOUND_HER_DEATH = 0x70010001;
constexpr struct { s32 kind, index, profile; } _gCry = {9, 30, 3};

void _kill(const PlayerHold& hold) {
    constexpr SVECTOR AT = {0, -150, 200, 0};
    Task* const heroine = hold.whom();
    EffectSpawnArg puff = {.coord = nullptr, .spawnArgLo = 300, .spawnArgHi = 1};
    gGameSession->deathRestartDelay = RESTART_DELAY;
    gGameSession->deathSoundCountdown = CRY_HOLDS_MUSIC;
    effectSpawnHit(EFFECT_HIT_KIND_PUFF, &partOf(heroine, PERSON_HEAD), &AT, &puff);
    padScriptSpawnVariableMotorRamp(10, 255, 8);
    gameActorOf(heroine)->state = PLAYER_ACTOR_SCRIPTED_ATTACK_STATE;
    taskMessageDispatch(heroine, PLAYER_ACTOR_MESSAGE_ENTER_SCRIPTED_ATTACK, 0, 0);
    gPlayerStatus.hp = 0;
}

} // namespace

s32 golemFatalHp() {
    const u8 difficulty = gSceneCombatState.difficulty;
    // Difficulty 1 gives 11, so she dies with 10 or fewer. A value of 6 or more lies past the
    // table and gives 0.
    return difficulty < std::size(_gFatalHp) ? _gFatalHp[difficulty] : 0;
}

void golemCloseFist(GolemGripStep& step, const PlayerHold& hold, s32 frame) {
    if (!hold.whom()) {
        return;
    }
    switch (step) {
    case GRIP_CLOSES:
        // Tested for equality: a clip that skips this frame leaves the step at GRIP_CLOSES.
        if (frame == FATAL_FRAME) {
            _kill(hold);
            step = GRIP_LOADS_CRY;
        }
        break;
    case GRIP_LOADS_CRY:
        // The request has a step of its own, so it is queued once and not again in each frame of
        // waiting.
        cdCmdEnqueueDisplayResource(_gCry.kind, _gCry.index, _gCry.profile);
        step = GRIP_WAITS_FOR_CRY;
        break;
    case GRIP_WAITS_FOR_CRY:
        if (cdCmdIsIdle()) {
            worldCoordPlaySound(&rootOf(hold.whom()), SOUND_HER_DEATH, 0);
            step = GRIP_IS_OVER;
        }
        break;
    case GRIP_IS_OVER:
        break;
    }
}

} // namespace golem
