// The mine mesa for tests that play it: she gets out of the car there, with Darro.
#pragma once

#include "actors/strangers.h"
#include "gameplay/heroine/companion_fixture.h"
#include "gameplay/items/equipment.h"
#include "gameplay/items/item_ids.h"
#include "main/memory/gameflags.h"
#include "main/memory/place_in.h"
#include "main/memory/story_flags.h"
#include "main/saves/savedata.h"
#include "main/tasks/task.h"
#include "stages/shelter/shelter_areas.h"
#include "tour/player_fixture.h"

#include <initializer_list>

constexpr GameLocationKey MESA = placeIn(STAGE_SHELTER, area::MineMesa, {.view = 2});

class MesaTest : public PlayerTest {
protected:
    /// For the first time.
    void arrive() { arriveAfter({}); }

    /// Once the first chaser is dead. Nothing begins by itself any more.
    void arriveLater() {
        arriveAfter({GAME_FLAG_MINE_MESA_BATTLE_STARTED, GAME_FLAG_MINE_MESA_ARRIVAL_SEEN,
                     GAME_FLAG_MINE_MESA_FIRST_CHASER_DEAD});
        EXPECT_TRUE(holdUntil(0, mayWalk));
    }

private:
    void arriveAfter(std::initializer_list<s32> flags) {
        startProgramWithBothDiscs();
        newGame(placeIn(STAGE_SHELTER, area::ShelterB1ElevatorHall,
                        {.view = 7, .warp = 4})); // in the elevator hall, where no scene begins by itself
        for (const s32 flag : flags) {
            gameFlagSetNibble(flag, 1);
        }
        TestCompanion::join();
        enter(MESA);
    }
};

/// `Player` is a PlayerTest.
template <typename Player> class MesaFighter : public Player {
protected:
    /// One shot fells each of them, and she has as many as she needs: this is about who comes.
    template <typename Condition> bool fightUntil(Condition isOver) {
        constexpr s32 BURSTS = 400, BURSTS_A_STAND = 8;
        constexpr s32 NEAR_THE_DROP = 2800; // over which they may throw her
        for (s32 i = 0; i != BURSTS && !isOver(); i++) {
            gPlayerStatus.hp = gPlayerStatus.hpMax;
            equipmentGetWeaponLoad(heldWeapon())->primaryQty = 20;
            for (const Task* task = gTaskDefaultList.next; task; task = task->node.next) {
                if (task->callback == gActor00100DesertChaserTaskDesc.callback && enemyOf(task)->hp > 1) {
                    enemyOf(task)->hp = 1;
                }
            }
            Player::hold(PAD_SQUARE, 8);
            Player::hold(PAD_R1, 12);
            const bool isTimeToGo = i % BURSTS_A_STAND == 0 || Player::place()[2] < NEAR_THE_DROP;
            if (isTimeToGo && Player::actor().mode == GAME_ACTOR_MODE_NORMAL) {
                Player::press(PAD_CIRCLE); // she lowers her weapon
                Player::goTo(10300, 3800); // they leap in here, and don't run into the car
            }
        }
        return isOver();
    }
};
