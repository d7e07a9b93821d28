// A player who beats the flying boss at the bottom of the shaft. She stays below the walkway, runs to and fro
// along the western wall while it dives, and strikes when it hangs there.
#pragma once

#include "actors/actor_403600/flying_boss.h"
#include "gameplay/heroine/player_actor.h"
#include "gameplay/items/item_ids.h"
#include "gameplay/menus/medicine.h"
#include "gameplay/scenes/scene.h"
#include "shared/kit/joints.h"
#include "tour/powers_fixture.h"
#include "tour/story_player.h"

#include <algorithm>
#include <cmath>
#include <cstdlib>

namespace actor_403600 {

class FlyingBossFighter : public virtual StoryPlayer {
protected:
    static Task* placed() { return sceneFindPlacedActor(0); }
    static Boss& boss() { return workOf<Boss>(placed()); }

    bool beatsFlyingBoss() {
        constexpr s32 FRAMES_MAX = 20000;
        const s32 end = framesPlayed + FRAMES_MAX;
        while (!isOver() && framesPlayed < end) {
            if (hitsTell) {
                easeFight();
                enemyOf(placed())->hpMax = static_cast<u16>(enemyOf(placed())->hp); // it fights as if unhurt
            }
            if (isAbove()) {
                goDown();
            } else {
                playOn();
            }
        }
        return isOver() && gPlayerStatus.hp > 0;
    }
    s32 medicinesLeft = 0;

private:
    /// From when it has chosen where to, until it hangs there again.
    static bool dives() {
        constexpr s32 RUSH_AIMS = 2, SWOOP_LOOKS = 2;
        return boss().mode == FIGHTS && !boss().isOpen &&
               ((boss().action == RUSHES && boss().step >= RUSH_AIMS) ||
                (boss().action == SWOOPS && boss().step >= SWOOP_LOOKS));
    }

    static bool isOver() { return gPlayerStatus.hp <= 0 || !placed() || boss().mode == DIES; }

    // --- The scene leaves her on the walkway. It ends at stairs.

    static bool isAbove() { return place()[1] < -2500; }
    void goDown() {
        constexpr struct {
            s32 x, z;
        } WAY[] = {{1050, 8000}, {1050, 12900}, {3300, 12900}, {4000, 11200}, {4850, 9950}, {8000, 6800}};
        constexpr s32 NEAR = 350;
        const auto wayTo = [](const auto& corner) {
            return std::hypot(corner.x - place()[0], corner.z - place()[2]);
        };
        const auto* const here = std::ranges::min_element(WAY, {}, wayTo);
        if (holdUntil(0, mayRun) && goTo(here->x, here->z, PAD_CIRCLE, NEAR) && here != WAY) {
            goTo(here[-1].x, here[-1].z, PAD_CIRCLE, NEAR);
        }
    }

    /// It claws at her until it is shot: null when it isn't there.
    static const Enemy* itsDouble() {
        const Enemy* const summoned = placed() ? creatureIfAlive(boss().summoned) : nullptr;
        return summoned && !(summoned->node.state.parts.flags & WORLD_TARGET_NOT_LOCKABLE) ? summoned
                                                                                           : nullptr;
    }

    static bool isFree() { return actor().mode == GAME_ACTOR_MODE_NORMAL; }
    static s32 wayToBoss() { return groundDistanceToHer(boss().frame); }

    void playOn() {
        constexpr s32 TOO_NEAR = 2600;
        if (!isFree()) {
            hold(0);
        } else if (actor().state == PLAYER_ACTOR_NORMAL_PARALYSIS_STATE) {
            press(PAD_CROSS); // presses free her
        } else if (gPlayerStatus.hp * 2 < gPlayerStatus.hpMax && medicinesLeft > 0) {
            medicinesLeft--;
            medicineTake(INVENTORY_ITEM_RECOVERY_3, MEDICINE_IN_BATTLE);
            hold(0, 60); // as long as the menu and the sip take her
        } else if (gPlayerStatus.hp * 3 < gPlayerStatus.hpMax * 2 && boss().isOpen && beginsHealing()) {
            hold(0, POWER_FRAMES);
        } else if (boss().isOpen && renewsPowers()) {
            hold(0, POWER_FRAMES);
        } else if (itsDouble()) {
            shootDouble();
        } else if (mayRun() && (dives() || (wayToBoss() < TOO_NEAR && !boss().isOpen))) {
            runToAndFro();
        } else if (mayRun() && std::abs(place()[2] - LANDING_Z) > 1200 && !actor().targetNode) {
            runTowards(WALL_X, LANDING_Z, STEPS); // from there her shots reach it
        } else {
            shoot();
        }
    }
    void shoot() {
        constexpr s32 BURST_FRAMES = 200, PATIENCE = 40;
        if (actor().targetNode) {
            const s32 hp = enemyOf(placed())->hp, end = framesPlayed + PATIENCE;
            holdUntil(
                PAD_R1,
                [=, this] {
                    const bool isInVain = framesPlayed > end && enemyOf(placed())->hp == hp;
                    return dives() || !actor().targetNode || !isFree() || isInVain;
                },
                BURST_FRAMES);
            if (enemyOf(placed())->hp == hp && mayRun()) {
                runTowards(WALL_X, LANDING_Z, STEPS);
            }
        } else {
            hold(PAD_SQUARE, 2);
        }
        hold(0, 3);
    }
    /// Its claws bring darkness, in which she can only aim by hand.
    void shootDouble() {
        constexpr s32 BURST_FRAMES = 60, TURNS_FRAMES = 40, EXACTLY = 100;
        const auto isAimedAt = [] { return itsDouble() && actor().targetNode == &itsDouble()->node; };
        const auto turn = [] { return playerTurnTo(workOf<Flyer>(itsDouble()->task).frame); };
        const auto isHeldUp = [] { return !itsDouble() || !isFree(); };
        if (!isAimedAt()) {
            hold(PAD_SQUARE, 2); // each time it is pressed, she aims at another one
            hold(0, 2);
        }
        if (!isHeldUp() && !actor().targetNode) {
            holdUntil(
                turn() > 0 ? PAD_RIGHT : PAD_LEFT, [=] { return isHeldUp() || std::abs(turn()) < EXACTLY; },
                TURNS_FRAMES);
        }
        if (isAimedAt() || !actor().targetNode) {
            holdUntil(PAD_R1, isHeldUp, BURST_FRAMES);
        }
        hold(0, 3);
    }
    void runToAndFro() {
        constexpr s32 SOUTH = 1500, NORTH = 8000, NEAR = 700;
        mGoal = std::abs(place()[2] - mGoal) < NEAR ? NORTH + SOUTH - mGoal : mGoal;
        runTowards(WALL_X, mGoal, STEPS);
    }
    static constexpr s32 WALL_X = 1700, LANDING_Z = 7100, STEPS = 900;
    s32 mGoal = 1500;
};

} // namespace actor_403600
