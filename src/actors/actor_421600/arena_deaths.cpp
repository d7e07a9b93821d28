// How the water tower's chasers die and come again: both together have a few lives, and with the last of them
// in play the battle ends.
#include "actors/actor_421600/actor_421600.h"

#include "gameplay/effects/effect.h"
#include "gameplay/light/lights.h"
#include "gameplay/scenes/scene.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/messages.h"
#include "main/tasks/session.h"
#include "main/tasks/task.h"

namespace actor_421600 {

// Carries a chaser from its fall to its next life or out of the fight. Either shrink or burst
// disposes of the body and then goes to STATE_WAITS, where waitForReturn settles the battle
// references and asks whether a life is left. Both chasers draw on gActor421600RemainingLives,
// which has already been lowered at the moment of death, so it counts a partner that still stands.
// Each tells itself from its partner by the placement in the top bits of its place key.
Chaser whichOf(const Enemy* enemy) {
    const s32 placement = enemy->placeKey >> 12;
    return placement < NEITHER ? static_cast<Chaser>(placement) : NEITHER;
}

// The room's key is stage and area; the placement goes on top, so the first asks for 0x1000 and
// the second for 0.
Enemy* partnerOf(const Enemy* enemy) {
    constexpr u16 SECOND_PLACEMENT = 0x1000;
    const GameLocationKey& here = gGameSession->location;
    const s32 room = here.stage << 8 | here.area;
    return sceneFindEnemyByPlaceKey(
        static_cast<u16>(room | (whichOf(enemy) == FIRST ? SECOND_PLACEMENT : 0)));
}

namespace {

/// Nobody is left to fight with.
void _endBattle(const Enemy* enemy, Task* task) {
    const Enemy* const partner = partnerOf(enemy);
    const bool isAlone = !partner || workOf<Work>(partner->task).state == CHASER_IS_HIDDEN;
    if (isAlone && sceneIsBattleActive()) {
        // However many references are still held, the count is set to 1 first, so that this one
        // release is the last.
        gSceneCombatState.battleRefs = 1;
        sceneReleaseBattleRef(task, 0);
    }
}

} // namespace

void hide(Enemy* enemy, Task* task, ChaserWork& chaser) {
    chaserHide(enemy, task, chaser);
    if (chaser.isNew) {
        // _comeAgain reads this zero too: a hidden partner with hp left would keep the last life
        // from the other one.
        enemy->hp = 0; // the room may ask whether it is there
        _endBattle(enemy, task);
    }
}

void lie(Enemy* enemy, Task* task, ChaserWork& chaser) {
    if (!chaserLieOn(enemy, task, chaser)) {
        return;
    }
    switch (tower(chaser).order) {
    case SALTREACH_WATER_TOWER_CHASER_COMMAND_START_RUN:
    case SALTREACH_WATER_TOWER_CHASER_COMMAND_END_RUN:
        chaser.become(STATE_FLEES);
        break;
    case SALTREACH_WATER_TOWER_CHASER_COMMAND_START_FINAL_BATTLE:
        // One that lies in the court, in cells 12 to 15, rises on the spot. One at cell 6, say,
        // must first go round to the entry.
        chaser.become(cellAt(rootOf(task)) < 11 ? s16{STATE_COMES_BACK} : s16{CHASER_RISES});
        break;
    default:
        chaser.become(CHASER_RISES);
    }
}

void shrink(Enemy* enemy, Task* task, ChaserWork& chaser) {
    constexpr s16 SINKS_FROM = 11, TRANSLUCENT_FRAME = 20, LAST_FRAME = 38;
    u16& flags = task->extra.tmd->flags;
    if (chaser.isNew) {
        chaserBurnOut(enemy, task, chaser);
        return;
    }
    chaser.timer++;
    // The flags are assigned, not added, so this also clears TMD_HIDDEN.
    if (chaser.timer == TRANSLUCENT_FRAME) {
        flags = TMD_SEMI_TRANSPARENT; // a scene may have hidden it meanwhile
        worldCoordSetActorColorMode(enemy, ACTOR_COLOR_BLACK);
    }
    if (chaser.timer >= SINKS_FROM) {
        chaserSink(rootOf(task), chaser.timer);
    }
    if (chaser.timer == LAST_FRAME) {
        flags = TMD_HIDDEN;
        chaser.become(STATE_WAITS);
    }
}

void burst(Enemy* enemy, Task* task, ChaserWork& chaser) {
    constexpr s16 GONE_FRAME = 10;
    static constexpr SVECTOR AT_ITS_SIDE = {100, 0, 0, 0};
    TmdObject* const model = task->extra.tmd;
    if (chaser.isNew) {
        chaserDropOut(enemy, task, chaser);
        model->flags = TMD_HIDDEN;
        chaser.timer = 0;
        effectSpawn(EFFECT_030, &partOf(task, CHASER_BACK), 0x10300, &AT_ITS_SIDE);
    }
    // The flag is set before the buffer is freed, so the model is at no time without its buffer
    // and unmarked.
    if (chaser.timer == 2) {
        model->flags |= TMD_NO_BUFFER;
        tmdFreePrimitiveBuffer(model);
    }
    chaserThrowPieces(task, {3, 5, 7, 8}, chaser.timer);
    if (chaser.timer == GONE_FRAME) {
        chaser.become(STATE_WAITS);
    } else {
        chaser.timer++;
    }
}

// --- It may come again

namespace {

/// Both fight on as long as there are lives for both. The last one is for whoever comes first.
void _comeAgain(Enemy* enemy, Task* task, ChaserWork& chaser) {
    const Enemy* const partner = partnerOf(enemy);
    const Chaser which = whichOf(enemy);
    if (!partner || which == NEITHER) {
        return;
    }
    // With two lives left and both fighting, a death leaves 1, and that one belongs to the partner
    // still standing. If both are down, the first to get here takes it, and its restored hp then
    // sends the other into hiding.
    if (gActor421600RemainingLives == 1 && partner->hp > 0) {
        chaser.become(CHASER_IS_HIDDEN);
        return;
    }
    moveTo(rootOf(task), gReturnSpots[which]);
    worldCoordSetActorColorMode(enemy, ACTOR_COLOR_PLAIN);
    enemy->reactionFlags = 0;
    enemy->hp = static_cast<s16>(enemy->param->hpMax);
    chaser.become(STATE_COMES_BACK);
}

} // namespace

void waitForReturn(Enemy* enemy, Task* task, ChaserWork& chaser) {
    if (chaser.isNew) {
        if (chaser.hold.isOn) {
            // The restart keeps isNew for the next frame, so the release and the count of lives
            // below wait until she is free.
            chaser.restart(STATE_WAITS); // she has to get up first
            return;
        }
        // The last reference isn't released here but in _endBattle, once both are out.
        if (gSceneCombatState.battleRefs >= 2) {
            sceneReleaseBattleRefWithRewards(task, 1);
        }
        if (gActor421600RemainingLives <= 0) {
            taskMessageDispatch(gameGetTaskSlot(GAME_TASK_SLOT_ROOM), ROOM_MESSAGE_ACTOR_EVENT, 0, 0);
            chaser.become(CHASER_IS_HIDDEN);
            return;
        }
    }
    if (isInLastBattle(chaser)) {
        _comeAgain(enemy, task, chaser);
    } else {
        chaser.become(CHASER_IS_HIDDEN);
    }
}

} // namespace actor_421600
