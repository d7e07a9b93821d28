// A player who beats Oskvar from the ring round his water: she shoots at whatever she can aim at, heals in
// time, and runs aside from his light.
#pragma once

#include "actors/actor_503500/scenes.h"
#include "actors/actor_503500/torso.h"
#include "gameplay/combat/combat.h"
#include "gameplay/heroine/player_actor.h"
#include "gameplay/items/equipment.h"
#include "gameplay/items/item_ids.h"
#include "gameplay/items/item_inventory.h"
#include "gameplay/menus/medicine.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/models/angles.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/task.h"
#include "tour/powers_fixture.h"
#include "tour/story_player.h"
#include "vantic/libgte.h"

#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <vector>

namespace actor_503500 {

class OskvarFighter : public virtual StoryPlayer {
protected:
    /// Where she turns when she runs along the water.
    struct Post {
        s32 x, z;
    };
    static constexpr Post CORNERS[] = {{2500, 1100}, {13500, 1100}, {13500, 12900}, {2500, 12900}};
    static constexpr s32 MIDDLE_X = 8000, MIDDLE_Z = 7000;

    static s32 sceneStep() { return gameFlagGetNibble(GAME_FLAG_BOSS_CHAMBER_SCENE_STEP); }
    static bool isWon() { return gameFlagGetNibble(GAME_FLAG_BOSS_CHAMBER_CARD_STATE) == 1; }

    /// She shoots at whatever she can aim at, heals in time, and runs aside from his light.
    template <typename Condition> bool fightsUntil(Condition isMet) {
        constexpr s32 FRAMES_MAX = 20000;
        const s32 end = framesPlayed + FRAMES_MAX;
        while (isAlive() && !isMet() && framesPlayed < end) {
            if (hitsTell && torso()) {
                easeAllParts();
            }
            playOn();
        }
        return isAlive() && isMet();
    }
    std::vector<s32> medicines;

    static double wayTo(const Post& post) { return std::hypot(post.x - place()[0], post.z - place()[2]); }

private:
    static void easeAllParts() {
        constexpr s16 WEAK = 30;
        easeFight();
        for (Enemy* const part : torso()->parts) {
            if (part) {
                part->hp = std::min(part->hp, WEAK);
            }
        }
    }

    static Task* heroine() { return gameGetTaskSlot(GAME_TASK_SLOT_PLAYER); }
    static bool isAlive() { return heroine() && gPlayerStatus.hp > 0; }

    // --- His light: it sweeps away whoever is before him. From well aside she can hit what it comes from.

    static constexpr s32 SAFE_FROM = 540, RUNS_TO = 680, SEES_CHEST_TO = 740;

    static bool playsFrom(TorsoClip first, TorsoClip last) {
        return torso() && torso()->clip >= first && torso()->clip <= last;
    }
    static bool isLightNear() { return playsFrom(TORSO_ORANGE_CHARGES, TORSO_ORANGE_STRIKES); }
    static bool isChestOpen() {
        return torso() && torso()->body.body.flags & WORLD_COLLISION_BODY_PAIR_ENABLED;
    }
    static s32 aside() { return std::abs(measurePlayerBearing(torsoTask())); }
    static bool isInLight() { return isLightNear() && aside() < SAFE_FROM; }
    static bool isTooFarAside() {
        return playsFrom(TORSO_ORANGE_CHARGES, TORSO_ORANGE_RECOVERS) && aside() > SEES_CHEST_TO &&
               aside() < 2 * SEES_CHEST_TO;
    }

    /// His shoulders are hit from a gallery. For all else she stays low, where his other lights don't reach
    /// her: at an end of the northern side, so that she has all of it to run along.
    static const Post& post() {
        static constexpr Post GALLERY = {2300, 7000};
        const bool isLow = sceneStep() == OSKVAR_SCENE_PHASE || torso()->parts[SLOT_SMALL_ORB_EMITTER];
        return !isLow ? GALLERY : wayTo(CORNERS[2]) < wayTo(CORNERS[3]) ? CORNERS[2] : CORNERS[3];
    }
    /// Towards greater bearings, or smaller ones: where there is more room.
    static s32 wayOut() {
        constexpr s32 NORTHERN_SIDE = 12000;
        return place()[2] > NORTHERN_SIDE ? (place()[0] < MIDDLE_X ? 1 : -1) : sideOfHim();
    }
    static s32 sideOfHim() { return measurePlayerBearing(torsoTask()) < 0 ? -1 : 1; }

    /// A few steps round the water, towards greater bearings or smaller ones.
    void runAlongWater(s32 side) {
        constexpr s32 AT_CORNER = 500;
        const auto turnTo = [&](const Post& corner) {
            const s32 east = corner.x - place()[0], north = corner.z - place()[2];
            const s32 turn = ratan2(corner.x - MIDDLE_X, corner.z - MIDDLE_Z) -
                             ratan2(place()[0] - MIDDLE_X, place()[2] - MIDDLE_Z);
            return std::hypot(east, north) < AT_CORNER ? FULL_TURN : side * turn & (FULL_TURN - 1);
        };
        const Post& corner = *std::ranges::min_element(CORNERS, {}, turnTo);
        runTowards(corner.x, corner.z);
    }
    template <typename Condition> void runWhile(s32 side, Condition goesOn) {
        constexpr s32 SOON = 30;
        while (isAlive() && goesOn() && holdUntil(0, mayRun, SOON)) {
            runAlongWater(side);
        }
    }

    /// His light costs 120.
    static s32 leastHp() { return sceneStep() == OSKVAR_SCENE_PHASE ? 120 : 60; }

    void playOn() {
        constexpr s32 NEAR = 900;
        if (gGameSession->eventState || !torso()) {
            goOnUntil([] { return isWon() || !gGameSession->eventState; });
        } else if (actor().mode != GAME_ACTOR_MODE_NORMAL) {
            hold(0, 2);
        } else if (actor().state == PLAYER_ACTOR_NORMAL_PARALYSIS_STATE) {
            press(PAD_CROSS); // presses free her
        } else if (gPlayerStatus.hp <= leastHp() && !medicines.empty()) {
            medicineTake(medicines.back(), MEDICINE_IN_BATTLE);
            medicines.pop_back();
            taskMessageDispatch(heroine(), PLAYER_ACTOR_MESSAGE_ENTER_ITEM_USE, 0, 0);
        } else if (gPlayerStatus.hp <= leastHp() && !isLightNear() && beginsHealing()) {
            hold(0, POWER_FRAMES);
        } else if (isInLight()) {
            runWhile(wayOut(), [] { return isLightNear() && aside() < RUNS_TO; });
        } else if (mNeedsRounds && isEmpty() && !isChestOpen() && mayRun()) {
            takeRounds();
        } else if (!isChestOpen() && mayRun() && wayTo(post()) > NEAR) {
            runTowards(post().x, post().z);
        } else if (isTooFarAside()) {
            runWhile(-sideOfHim(), isTooFarAside);
        } else {
            shoot();
        }
    }

    // --- What she shoots at: his chest while it is open. What throws orbs goes first, then he turns more
    // slowly.

    static bool isAimedWell() {
        const WorldTargetNode* const target = actor().targetNode;
        const auto isAt = [target](Slot slot) {
            const Enemy* const part = torso()->parts[slot];
            return part && target == &part->node;
        };
        return target &&
               (isChestOpen() ? isAt(SLOT_BODY)
                              : isAt(SLOT_SMALL_ORB_EMITTER) || isAt(SLOT_REAR_PART) ||
                                    isAt(SLOT_LARGE_ORB_EMITTER_RIGHT) || isAt(SLOT_LARGE_ORB_EMITTER_LEFT));
    }

    /// Out of the case by the door, which is never empty.
    void takeRounds() {
        constexpr Post CASE = {2250, 5950};
        constexpr s32 NEAR = 700, WATER_FROM = 2800; // where she stands at the corner she is past it
        if (place()[0] > WATER_FROM) {
            runTowards(CORNERS[3].x, CORNERS[3].z); // round it
        } else if (wayTo(CASE) > NEAR) {
            runTowards(CASE.x, CASE.z);
        } else {
            inventoryGiveItem(inventoryCarriedRange(), INVENTORY_ITEM_556_RIFLE_ROUND,
                              INVENTORY_GIVE_FULL_STACK);
            hold(0, 60); // as long as the panel takes her
            mNeedsRounds = false;
        }
    }
    static bool isEmpty() {
        return equipmentConsumeWeaponLoad(heldWeapon(), EQUIPMENT_WEAPON_LOAD_QUERY_PRIMARY) == 0;
    }

    void shoot() {
        constexpr s32 BURST_FRAMES = 200, TARGETS = 4;
        if (actor().targetNode && (isAimedWell() || mTried >= TARGETS)) {
            const WorldTargetNode* const target = actor().targetNode;
            const bool isOpen = isChestOpen();
            mTried = 0;
            holdUntil(
                PAD_R1,
                [=] {
                    return !torso() || isInLight() || isOpen != isChestOpen() ||
                           actor().targetNode != target || actor().mode != GAME_ACTOR_MODE_NORMAL;
                },
                BURST_FRAMES);
            mNeedsRounds = isEmpty();
        } else {
            mTried++;
            hold(PAD_SQUARE, 2);
        }
        hold(0, 3);
    }

    bool mNeedsRounds = false;
    s32 mTried = 0;
};

} // namespace actor_503500
