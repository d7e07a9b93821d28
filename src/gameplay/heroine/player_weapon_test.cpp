// What the heroine's weapon is to the room, whichever it is.
#include "gameplay/combat/combat.h"
#include "gameplay/effects/effect.h"
#include "gameplay/heroine/aim_fixture.h"
#include "gameplay/heroine/player_actor.h"
#include "gameplay/heroine/player_script.h"
#include "gameplay/heroine/player_weapon.h"
#include "gameplay/items/equipment.h"
#include "gameplay/items/item_inventory.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/messages.h"

namespace {

// Checks what the heroine's held weapon leaves in the room: its task, its collision body in the
// list of player attacks, the shape of that body, and the marks it makes on walls. The tests start
// the scene of AimTest, call the weapon's functions or press buttons, let frames pass, and then
// read the actor's state back. The last fixture, TwoLoads, runs the same scene with another weapon
// to tell the two attack buttons apart.
class PlayerWeapon : public AimTest {
protected:
    static WorldCollisionBody& line() { return actor().collisionBodies[GAME_ACTOR_BODY_WEAPON]; }
    // Counts what is linked at this moment by walking the list from its head; an empty list gives
    // 0. A body that was unlinked twice or left behind would show in this number.
    static s32 bodies() {
        s32 count = 0;
        for (const WorldCollisionBody* body = gWorldCollisionPlayerAttackListHead; body; body = body->next) {
            count++;
        }
        return count;
    }
};

TEST_F(PlayerWeapon, IsTakenAwayAndGivenBack) {
    start(9);
    ASSERT_TRUE(actor().equipmentTasks[1]);
    EXPECT_EQ(actor().equipmentTasks[1]->parent, actor().attachmentTasks[1]);
    // The key is put together as in the test of the reaches below: 0x20000, weapon 2 shifted up by
    // 8 bits, and ammunition 1.
    EXPECT_EQ(line().key, 0x20201);
    EXPECT_EQ(bodies(), 1);

    // Removal works at once: the task pointer and the linked body have to be gone before another
    // frame is stepped.
    EXPECT_EQ(playerActorRemoveEquipment(), 1);
    EXPECT_FALSE(actor().equipmentTasks[1]);
    EXPECT_EQ(bodies(), 0);
    step(3);
    EXPECT_TRUE(playerActorRestoreEquipment());
    // Asking again while she holds the weapon returns the task that is already there, and the
    // count of bodies stays at 1.
    EXPECT_EQ(playerActorRestoreEquipment(), actor().equipmentTasks[1]) << "she holds one of them";
    EXPECT_EQ(bodies(), 1);

    // As the menu does it when she has chosen another one.
    taskCallExitForPriority(&gTaskDefaultList, TASK_PRIORITY_PLAYER + 2);
    // The weapon's task is ended from outside here, without playerActorRemoveEquipment. Its exit
    // alone has to clear the actor's pointer and unlink the body, or both would outlive the task.
    EXPECT_FALSE(actor().equipmentTasks[1]);
    EXPECT_EQ(bodies(), 0);
    step(3);
    // With weapon 0 there is nothing to put in her hand, and the restore returns null.
    gPlayerStatus.weapon = 0;
    EXPECT_FALSE(playerActorRestoreEquipment());
    step(3);
}

TEST_F(PlayerWeapon, ReachesAsFarAsItsRowSays) {
    start(9);
    struct {
        s32 weapon, ammunition;
        // The far end is the row's startZ plus its reach: for weapon 19 that is 128 - 736 = -608,
        // so its line runs backwards along z. Weapon 13 widens from a radius of 256 to 2304, while
        // the other two keep one radius along the line.
        s16 far, near, farRadius, nearRadius;
    } const cases[] = {{2, 1, 8704, 0, 256, 256}, {13, 13, 8704, 0, 2304, 256}, {19, 0, -608, 128, 640, 640}};
    for (const auto& [weapon, ammunition, far, near, farRadius, nearRadius] : cases) {
        SCOPED_TRACE(weapon);
        playerActorInitWeaponCollision(player(), weapon, ammunition);
        EXPECT_EQ(actor().weaponShape.ends[0].vz, far);
        EXPECT_EQ(actor().weaponShape.ends[1].vz, near);
        EXPECT_EQ(actor().weaponShape.end0Radius, farRadius);
        EXPECT_EQ(actor().weaponShape.end1Radius, nearRadius);
        // For weapon 13 with ammunition 13 this is 0x20D0D.
        EXPECT_EQ(line().key, 0x20000 | weapon << 8 | ammunition);
        // Setting up the shape doesn't switch it on: the body takes part in no pairs yet.
        EXPECT_FALSE(line().flags & WORLD_COLLISION_BODY_PAIR_ENABLED);
    }
}

TEST_F(PlayerWeapon, MarksTheNearestWallThatShowsIt) {
    start(9);
    const GfxCoord& root = playerActorRoot(player());
    WorldCollisionContact* const contacts = actor().weaponContacts;
    surfaces()[2].weaponImpactEnabled = 0;
    // Fakes a contact as the collision would report it. The point is moved along x only, so
    // `aside` is its distance from the root. The test clears none of them, so each call below adds
    // to the ones before.
    const auto touch = [&](s32 i, s32 key, s32 aside) {
        contacts[i].flags |= WORLD_COLLISION_CONTACT_USED;
        contacts[i].key = key;
        contacts[i].point = shortVector(root.workm.t[0] + aside, root.workm.t[1], root.workm.t[2]);
    };
    GfxCoord impact;
    EXPECT_EQ(playerActorSpawnWeaponImpact(contacts, &root, &impact), 0);
    touch(0, WORLD_COLLISION_CONTACT_FACE | 2, 100);
    // This is the only contact so far, and its surface had its marks switched off above, so there
    // is nothing to mark.
    EXPECT_EQ(playerActorSpawnWeaponImpact(contacts, &root, &impact), 0);
    touch(1, WORLD_COLLISION_CONTACT_FACE | 1, 900);
    touch(2, WORLD_COLLISION_CONTACT_FACE | 3, 500);
    touch(3, WORLD_COLLISION_CONTACT_FACE | 1, 700);
    const s16 effects = gRoomEffectState->effectCount;
    // Left to choose from are 900, 500 and 700. The mark goes to 500, which is neither the first
    // nor the last in the array, and the contact at 100 is passed over.
    EXPECT_EQ(playerActorSpawnWeaponImpact(contacts, &root, &impact), 1);
    EXPECT_NEAR(impact.workm.t[0], root.workm.t[0] + 500, 12);
    EXPECT_GT(gRoomEffectState->effectCount, effects);
    // An enemy among the contacts prevents the mark, even at 2000, far behind the walls.
    touch(4, WORLD_COLLISION_KIND_ENEMY << 16 | 7, 2000);
    EXPECT_EQ(playerActorSpawnWeaponImpact(contacts, &root, &impact), 0);
}

TEST_F(PlayerWeapon, FiresUnderAScriptUntilTheBattleEnds) {
    start(9);
    aim();
    taskMessageDispatch(player(), PLAYER_ACTOR_MESSAGE_ENTER_SCRIPTED_ATTACK, 0, 0);
    EXPECT_EQ(actor().mode, GAME_ACTOR_MODE_SCRIPTED);
    hold(0, 10);
    hold(PAD_R2, 1);
    // Under the script she fires through the normal attack state. Only afterwards does the state
    // tell the two cases apart: she goes back to the scripted attack state, not to locomotion.
    EXPECT_EQ(actor().state, PLAYER_ACTOR_NORMAL_ATTACK_STATE);
    hold(0, 60);
    EXPECT_EQ(rounds(), 8);
    EXPECT_EQ(actor().mode, GAME_ACTOR_MODE_SCRIPTED);
    EXPECT_EQ(actor().state, PLAYER_ACTOR_SCRIPTED_ATTACK_STATE);
    // The end of the battle is what gives her back; no second message is sent.
    gSceneCombatState.signals.parts.battlePhase = SCENE_COMBAT_BATTLE_FINISHED;
    hold(0, 60);
    EXPECT_EQ(actor().mode, GAME_ACTOR_MODE_NORMAL);
    EXPECT_EQ(actor().state, PLAYER_ACTOR_NORMAL_LOCOMOTION_STATE);
}

/// The P229 has bullets and a battery, and each button its own.
class TwoLoads : public AimTest {
protected:
    TwoLoads() : AimTest(INVENTORY_ITEM_P229) {}
};

TEST_F(TwoLoads, EachButtonAsksForItsOwn) {
    start(0);
    // Spare bullets are taken away, and the load is then overwritten. Fields that aren't named
    // there become zero, so the weapon has a battery for the second button and nothing for the
    // first.
    inventoryConsumeFirstStack(inventoryCarriedRange(), bullets(), 50);
    *equipmentGetWeaponLoad(INVENTORY_ITEM_P229) = {.secondaryItemId = INVENTORY_ITEM_P229_MP5A5_BATTERY,
                                                    .secondaryQty = 3};
    aim();
    hold(PAD_R1, 1);
    EXPECT_EQ(soundIds(), std::vector<s32>{0x20050001}) << "empty";
    // Cleared so that the next check hears only what follows the first button's click.
    sounds.clear();
    hold(0, 20);
    hold(PAD_R2, 1);
    EXPECT_EQ(soundIds(), std::vector<s32>{}) << "loaded";
}

} // namespace
