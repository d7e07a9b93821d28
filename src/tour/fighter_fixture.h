// A player who isn't good at it, but sensible: she shoots from where she stands, runs to another post when
// somebody comes near, and takes a medicine below a third of her health.
#pragma once

#include "gameplay/heroine/player_actor.h"
#include "gameplay/heroine/player_status.h"
#include "gameplay/items/item_ids.h"
#include "gameplay/menus/medicine.h"
#include "gameplay/scenes/scene.h"
#include "gameplay/scripts/cap_player.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/task.h"
#include "shared/kit/creature.h"
#include "shared/kit/joints.h"
#include "tour/player_fixture.h"
#include "tour/powers_fixture.h"
#include "tour/reader_fixture.h"

#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <span>
#include <vector>

struct Post {
    s32 x, z;
};

class Fighter : public Reader {
protected:
    /// Round the room: from each she gets to the next one in a straight line, and from the last to the first.
    std::span<const Post> posts;
    s32 keepsAway = 1500;
    s32 goesNearerFrom = 5000; // as far as it makes sense to shoot
    /// Nobody can aim at who hides: she turns to where she hears it, and fires that way.
    bool listens = false;
    std::vector<s32> medicines; // that she has at hand
    std::vector<s32> remedies;  // against what else blows do to her: each keeps it away for a while
    s32 hpLost = 0;             // so far
    s32 worstBlow = 0;          // with no more than that left she heals, too
    /// Which of her weapon's two attacks she uses now.
    virtual u16 trigger() const { return PAD_R1; }
    /// Whom nobody can see may still fall on who stands still.
    virtual bool mustMove() const { return false; }
    /// Whom she shoots at: the nearest one, but for rooms with something better.
    virtual bool isWorthShooting(const WorldTargetNode* target) const {
        return !nearestEnemy() || target == &nearestEnemy()->node;
    }
    /// While she aims.
    virtual bool holdsFire() { return false; }

    /// True when nobody is left; false when she has fallen, or when it takes too long.
    bool winsFight() {
        constexpr s32 FRAMES_MAX = 12000;
        const s32 end = framesPlayed + FRAMES_MAX;
        while (isAlive() && !isWon() && framesPlayed < end) {
            const s32 before = gPlayerStatus.hp;
            playOn();
            hpLost += std::max(before - gPlayerStatus.hp, 0);
        }
        return isAlive() && isWon();
    }

    // --- Her ways, from post to post

    /// To the next post or to the one before, whichever leads away from them.
    virtual void runAway() {
        const auto roomOnWayTo = [&](const Post& post) {
            constexpr double STEP = 1500;
            const double part = STEP / std::max(wayToPost(post), 1.0);
            return roomAt(static_cast<s32>(place()[0] + part * (post.x - place()[0])),
                          static_cast<s32>(place()[2] + part * (post.z - place()[2])));
        };
        const size_t here = nearestPost();
        const Post& next = posts[(here + 1) % posts.size()];
        const Post& last = posts[(here + posts.size() - 1) % posts.size()];
        runTo(roomOnWayTo(next) > roomOnWayTo(last) ? next : last);
    }
    /// From there she may see them.
    virtual void findThem() {
        if (!posts.empty()) {
            runTo(posts[(nearestPost() + 1) % posts.size()]);
        }
    }
    virtual void goNearer(const Enemy* foe, s32 near) {
        const MATRIX& there = rootOf(foe->task).coord;
        press(PAD_CIRCLE);
        goTo(there.t[0], there.t[2], PAD_CIRCLE, near);
    }

    /// How far the nearest one is from there.
    static s32 roomAt(s32 x, s32 z) {
        s32 nearest = INT32_MAX;
        for (const Enemy* const enemy : enemies()) {
            nearest = std::min(nearest, groundDistanceTo(rootOf(enemy->task), {x, 0, z}));
        }
        return nearest;
    }
    static double wayToPost(const Post& post) { return std::hypot(post.x - place()[0], post.z - place()[2]); }

private:
    static constexpr s32 REACTION = 5; // frames
    static constexpr s32 BURST_FRAMES = 6;
    static constexpr s32 FIRE_REACHES = 1400;

    static Task* heroine() { return gameGetTaskSlot(GAME_TASK_SLOT_PLAYER); }
    static bool isAlive() { return heroine() && gPlayerStatus.hp > 0; }
    static bool isWon() { return !nearestEnemy() && !sceneIsBattleActive(); }
    static bool isFree() { return actor().mode == GAME_ACTOR_MODE_NORMAL; }
    static bool isAiming() { return isFree() && actor().state == PLAYER_ACTOR_NORMAL_AIM_STATE; }
    static s32 roomAroundHer() { return roomAt(place()[0], place()[2]); }

    void playOn() {
        if (actor().mode == GAME_ACTOR_MODE_SCRIPTED || capIsBusy()) {
            hold(PAD_CROSS, 2); // presses free her
            hold(0, 2);
        } else if (!isFree()) {
            holdUntil(0, [] { return !isAlive() || isFree(); });
            hold(0, REACTION);
        } else if (isWeak() && !medicines.empty()) {
            heal();
        } else if (isWeak() && beginsHealing()) {
            hold(0, POWER_FRAMES);
        } else if (const auto remedy = std::ranges::find_if(remedies, curesHer); remedy != remedies.end()) {
            take(*remedy);
            remedies.erase(remedy);
        } else if (isStalemate()) {
            findThem();
        } else if (mustMove() || (roomAroundHer() < keepsAway && framesPlayed >= mStaysUntil)) {
            constexpr s32 STAYS_FRAMES = 45;
            runAway();
            mStaysUntil = framesPlayed + STAYS_FRAMES; // even when that has brought her no farther
        } else {
            shoot();
        }
    }

    bool isWeak() const {
        return gPlayerStatus.hp * 3 < gPlayerStatus.hpMax || gPlayerStatus.hp <= worstBlow;
    }
    void heal() {
        take(medicines.back());
        medicines.pop_back();
    }
    /// As the menu has her do it.
    static void take(s32 medicine) {
        medicineTake(medicine, MEDICINE_IN_BATTLE);
        taskMessageDispatch(heroine(), PLAYER_ACTOR_MESSAGE_ENTER_ITEM_USE, 0, 0);
    }
    static bool curesHer(s32 remedy) {
        const u8 ailments = remedy == INVENTORY_ITEM_STIM
                                ? PLAYER_STATUS_CONFUSION | PLAYER_STATUS_BERSERKER | PLAYER_STATUS_SILENCE
                                : PLAYER_STATUS_DARKNESS | PLAYER_STATUS_PARALYSIS;
        return remedy != INVENTORY_ITEM_MP_BOOST_1 && gPlayerStatus.statusFlags & ailments &&
               medicineHelps(remedy, MEDICINE_IN_BATTLE);
    }

    size_t nearestPost() const {
        return static_cast<size_t>(std::ranges::min_element(posts, {}, wayToPost) - posts.begin());
    }
    void runTo(const Post& post) {
        constexpr s32 NEAR = 300;
        press(PAD_CIRCLE); // she lowers her weapon
        goTo(post.x, post.z, PAD_CIRCLE, NEAR);
    }

    /// Nobody has hurt anybody for long, or since she has changed her place: a wall is between them.
    bool isStalemate() {
        constexpr s32 LONG = 600, LOOKS_FRAMES = 120;
        s32 hp = gPlayerStatus.hp;
        for (const Enemy* const enemy : enemies()) {
            hp += enemy->hp;
        }
        if (hp != mHpOfAll) {
            mHpOfAll = hp;
            mStaleFrom = framesPlayed + LONG;
        }
        const bool isStale = framesPlayed >= mStaleFrom;
        if (isStale) {
            mStaleFrom = framesPlayed + LOOKS_FRAMES;
        }
        return isStale;
    }

    /// Once she has, it is before her.
    bool turnsToSound() {
        constexpr s32 ROUGHLY = 200;
        const Enemy* const foe = nearestEnemy();
        if (!listens || !foe || !(foe->node.state.parts.flags & WORLD_TARGET_NOT_LOCKABLE) ||
            std::abs(playerTurnTo(rootOf(foe->task))) < ROUGHLY) {
            return false;
        }
        if (isAiming()) {
            press(PAD_CIRCLE);
        }
        return turnTo(actor().rotation.vy + playerTurnTo(rootOf(foe->task)));
    }

    void shoot() {
        constexpr s32 CLOSER = 1000, PAUSE = 3;
        if (turnsToSound() || !isAiming()) {
            hold(PAD_SQUARE, 2);
        } else if (const Enemy* const enemy = nearestEnemy(); enemy && roomAroundHer() > goesNearerFrom) {
            goNearer(enemy, goesNearerFrom - CLOSER);
        } else {
            aim();
            if (isInVain()) {
                tryOtherwise(enemy);
            } else {
                hold(holdsFire() ? u16{0} : trigger(), BURST_FRAMES); // which reloads an empty weapon
            }
        }
        hold(0, PAUSE);
    }
    /// She sees that her shots hurt it no longer, or never have, and remembers whom they don't hurt.
    bool isInVain() {
        constexpr s32 BURSTS = 6;
        const WorldTargetNode* const target = actor().targetNode;
        if (!target) {
            return false;
        }
        const Enemy* const foe = enemyOfTargetNode(target);
        const bool isSame = target == mTarget && foe->hp == mTargetsHp;
        mTarget = target;
        mTargetsHp = foe->hp;
        mBurstsInVain = isSame ? mBurstsInVain + 1 : 0;
        if (mBurstsInVain >= BURSTS && foe->hp == foe->hpMax && roomAroundHer() < FIRE_REACHES) {
            mIsProof = foe->task->callback;
        }
        return mBurstsInVain >= BURSTS || foe->task->callback == mIsProof;
    }
    /// Fire, where it reaches them; else from another place.
    void tryOtherwise(const Enemy* foe) {
        constexpr s32 NEAR = 900;
        const auto boost = std::ranges::find(remedies, INVENTORY_ITEM_MP_BOOST_1);
        if (roomAroundHer() < FIRE_REACHES && beginsPower(ATTACHMENT_INDEX_COMBUSTION)) {
            hold(0, POWER_FRAMES);
        } else if (foe && roomAroundHer() > FIRE_REACHES) {
            goNearer(foe, NEAR);
        } else if (boost != remedies.end() && !(gPlayerStatus.statusFlags & PLAYER_STATUS_SILENCE)) {
            take(*boost);
            remedies.erase(boost);
        } else {
            mBurstsInVain = 0;
            hold(trigger(), BURST_FRAMES);
        }
    }
    /// At the right one, if she can: each time it is pressed, she takes another one. She turns by herself.
    void aim() {
        constexpr s32 TARGETS = 3, TURNS_FRAMES = 20, EXACTLY = 150;
        const auto isAtRightOne = [this] { return !isAiming() || isWorthShooting(actor().targetNode); };
        for (s32 i = 0; i != TARGETS && !isAtRightOne(); i++) {
            hold(PAD_SQUARE, 2);
            hold(0, 3);
        }
        const auto facesTarget = [] {
            const WorldTargetNode* const target = actor().targetNode;
            return !isAiming() || !target ||
                   std::abs(playerTurnTo(rootOf(enemyOfTargetNode(target)->task))) < EXACTLY;
        };
        holdUntil(0, facesTarget, TURNS_FRAMES);
    }

    s32 mStaysUntil = 0;
    s32 mHpOfAll = 0, mStaleFrom = 0;
    const WorldTargetNode* mTarget = nullptr;
    s32 mTargetsHp = 0, mBurstsInVain = 0;
    decltype(Task::callback) mIsProof = nullptr;
};
