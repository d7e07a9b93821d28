// For tests of Oskvar's parts: the torso is held still beside the test room, and gives no orders of its own.
#pragma once

#include "actors/actor_503500/torso.h"
#include "actors/bosses.h"
#include "gameplay/areas/room_fixture.h"
#include "gameplay/combat/damage.h"
#include "gameplay/combat/damage_tables.h"
#include "main/models/gfx.h"
#include "main/tasks/task.h"
#include "main/tasks/task_fixture.h"

namespace actor_503500 {

/// The first of her weapons' attacks that hurts, and of which this is so.
template <typename Condition> s32 attackOfWhich(Condition isSo) {
    const auto fits = [isSo](s32 key) {
        return (key & DAMAGE_PLAYER_ATTACK_ROW_MASK) < WEAPON_ATTACK_ROWS && isSo(key) &&
               damageComputePlayerAttack(static_cast<u32>(key), 0, 0, 0) >= 5;
    };
    s32 key = WORLD_COLLISION_KIND_PLAYER_ATTACK << 16 | 1;
    while (!fits(key)) {
        key++;
    }
    return key;
}
inline s32 attackThat(s32 reaction) {
    return attackOfWhich([reaction](s32 key) { return damageGetPlayerAttackReaction(key) == reaction; });
}

class OskvarsParts : public RoomTest {
protected:
    OskvarsParts() {
        placeCreature(gActor503500EnemyTaskDescs, {.y = 600});
        startRoom();
        step(2);
        hold();
        step(60);
    }

    static void hold() { torso()->enter(IS_HELD, true); }
    /// So that she is at this bearing from then on.
    static void turnAway(s32 bearing) {
        GfxCoord& root = rootOf(torsoTask());
        faceYaw(root, yawTo(root, playerActorPlace()) - bearing);
    }
    static Enemy* part(Slot slot) { return torso()->parts[slot]; }
    static void order(Slot slot, Order what = ORDER_ATTACK) {
        part(slot)->task->killCountdown = what;
        torso()->isBusy[slot] = what == ORDER_ATTACK;
    }
    /// Gives the frames until it rests again; -1 when it never does.
    s32 framesOf(Slot slot, s32 most = 600) {
        return framesUntil(most, [=] { return isSlotEmpty(slot) || !torso()->isBusy[slot]; });
    }
    static void hit(Slot slot, s32 key) {
        WorldCollisionContact* const contact = part(slot)->recs;
        ASSERT_TRUE(contact) << "nobody can hit " << slot;
        contact->flags |= WORLD_COLLISION_CONTACT_USED;
        contact->key = key;
    }
    /// With its last hit point.
    static void kill(Slot slot) {
        part(slot)->hp = 1;
        hit(slot, attackThat(DAMAGE_PLAYER_REACTION_STAGGER));
    }
    /// How many tasks there have ever been of this function, while `isOn`.
    template <typename Test> s32 spawnedWhile(TaskFunc function, s32 most, Test isOn) {
        std::vector<const Task*> seen;
        for (s32 frame = 0; frame < most && isOn(); frame++) {
            step();
            for (const Task* task = gTaskDefaultList.next; task; task = task->node.next) {
                if (task->callback == function && !std::ranges::count(seen, task)) {
                    seen.push_back(task);
                }
            }
        }
        return static_cast<s32>(seen.size());
    }
    static bool isThere(const Task* task) {
        const Task* other = gTaskDefaultList.next;
        while (other && other != task) {
            other = other->node.next;
        }
        return other;
    }
};

} // namespace actor_503500
