// What hurts the heroine, met in a room.
#include "gameplay/areas/room_fixture.h"
#include "gameplay/combat/combat.h"
#include "gameplay/combat/damage.h"
#include "gameplay/heroine/player_actor.h"
#include "gameplay/heroine/player_hits.h"
#include "gameplay/heroine/player_place.h"
#include "gameplay/heroine/player_state.h"
#include "gameplay/heroine/player_status.h"
#include "gameplay/items/equipment.h"
#include "gameplay/items/item_ids.h"
#include "gameplay/items/item_inventory.h"
#include "main/pads/pad.h"
#include "main/tasks/task_rows.h"

#include <algorithm>

// WhatSheHoldsIsSeenWithHer spawns a task with this routine and watches it follow the visibility
// of her model.
TaskRoutine modelObjectChildTask;

namespace {

// Each test starts two frames into the room, with the heroine in the middle and 100 hit points, so
// the numbers below read as 100 less the damage. One body serves for whatever touches her, so a
// test has to let go of it before it touches her again.
class Hurt : public RoomTest {
protected:
    Hurt() {
        startRoom();
        step(2);
        placePlayer(ROOM_MIDDLE_X, ROOM_MIDDLE_Z);
        gPlayerStatus.hp = 100;
    }
    // Runs after letGo() too, and in tests that touched nothing. Without it the collision list
    // could keep a pointer into a fixture that is gone.
    ~Hurt() override { worldCollisionUnlinkBody(&mBody); }

    /// Something that touches her from now on, 150 units to the north.
    void touch(s32 list, s32 key, s32 height = -300) {
        mFrame = {.coord = unturnedAt(ROOM_MIDDLE_X, height, ROOM_MIDDLE_Z + 150), .parent = &gGfxViewCoord};
        actorRenderComposeCoord(&mFrame);
        // The second contact is only the end mark, which leaves one for the body itself.
        mContacts[1].flags = WORLD_COLLISION_CONTACT_LAST;
        // This assignment replaces the whole body, whatever an earlier touch left in it, so the
        // flags have to be set after it. The radius of 200 reaches past the 150 units between the
        // body and her.
        mBody = {.coord = &mFrame, .context = {.contacts = mContacts}, .key = key, .radius = 200};
        mBody.flags = WORLD_COLLISION_BODY_SPHERE;
        worldCollisionLinkBody(list, &mBody);
        mBody.flags |= WORLD_COLLISION_BODY_PAIR_ENABLED;
    }
    void bite(DamageAttack attack) {
        touch(WORLD_COLLISION_LIST_ENEMY_ATTACKS, damagePackAttackKey(&attack, 0));
    }
    void letGo() { worldCollisionUnlinkBody(&mBody); }

    /// Frames until she is her own master again; -1 when she never is.
    s32 recover() {
        // Looks before it steps, so she gives 0 when she is already in normal mode. The limit of
        // 200 frames ends the wait for a heroine who stays down.
        for (s32 frame = 0; frame < 200; frame++) {
            if (actor().mode == GAME_ACTOR_MODE_NORMAL) {
                return frame;
            }
            step();
        }
        return -1;
    }
    bool heard(s32 sound) { return std::ranges::count(soundsStarted, sound); }

private:
    GfxCoord mFrame = {};
    WorldCollisionContact mContacts[2] = {};
    WorldCollisionBody mBody = {};
};

} // namespace

TEST_F(Hurt, ABiteHurtsAndSheFlinches) {
    bite({.power = 12, .reaction = GAME_ACTOR_REACTION_ORDINARY});
    s32 frames = 0;
    // The hit may take a few frames to show, so this waits for it, but for 5 steps at most.
    while (actor().mode == GAME_ACTOR_MODE_NORMAL && frames++ < 5) {
        step();
    }
    ASSERT_EQ(actor().mode, GAME_ACTOR_MODE_DAMAGE);
    EXPECT_EQ(gPlayerStatus.hp, 88);
    EXPECT_TRUE(heard(6) || heard(7));
    letGo();
    EXPECT_GT(recover(), 2) << "the flinch takes its time";
    EXPECT_EQ(actor().recoveryTicks, PLAYER_ACTOR_HIT_RECOVERY_TICKS);

    // Nothing hurts her for a moment.
    bite({.power = 12, .reaction = GAME_ACTOR_REACTION_ORDINARY});
    // 16 of the 18 frames pass without harm. The 3 steps after them reach frame 19, when the body
    // that still touches her counts again: 88 - 12 = 76.
    step(PLAYER_ACTOR_HIT_RECOVERY_TICKS - 2);
    EXPECT_EQ(gPlayerStatus.hp, 88);
    step(3);
    EXPECT_EQ(gPlayerStatus.hp, 76);
}

/// She may walk about meanwhile, as at the roof garden's bomb.
TEST_F(Hurt, WhoeverStandsStillStrikesOnce) {
    bite({.power = 12, .reaction = GAME_ACTOR_REACTION_ORDINARY});
    gSceneCombatState.actorControl = SCENE_COMBAT_ACTORS_PAUSED;
    // Far longer than the 18 frames of recovery, so only the pause can be what keeps the second
    // blow away.
    step(200);
    EXPECT_EQ(gPlayerStatus.hp, 88);
    EXPECT_EQ(actor().mode, GAME_ACTOR_MODE_NORMAL);
    gSceneCombatState.actorControl = SCENE_COMBAT_ACTORS_RUNNING;
    step(PLAYER_ACTOR_HIT_RECOVERY_TICKS + 3);
    EXPECT_EQ(gPlayerStatus.hp, 76) << "a blow that goes on counts again";
}

TEST_F(Hurt, SheGetsOverEveryReaction) {
    for (u16 reaction = 0; reaction < 16; reaction++) {
        SCOPED_TRACE(reaction);
        gPlayerStatus.hp = 100;
        gPlayerStatus.statusFlags = 0;
        // Clears the recovery left by the reaction before, which would otherwise swallow this
        // bite.
        actor().recoveryTicks = 0;
        bite({.power = 10, .reaction = static_cast<GameActorReaction>(reaction)});
        step(3);
        EXPECT_EQ(actor().mode, GAME_ACTOR_MODE_DAMAGE);
        EXPECT_EQ(gPlayerStatus.hp, 90);
        // Has to come before recover(), or the same body could strike her again as soon as her
        // recovery ends.
        letGo();
        EXPECT_GE(recover(), 0);
        EXPECT_EQ(actor().hitRegion, PLAYER_ACTOR_HIT_REGION_NONE);
    }
}

TEST_F(Hurt, PoisonTakesPointByPointAndWearsOff) {
    struct {
        s16 movement, lost;
    } const cases[] = {
        {GAME_ACTOR_MOVEMENT_STOPPED, 5}, {GAME_ACTOR_MOVEMENT_WALK, 10}, {GAME_ACTOR_MOVEMENT_RUN, 30}};
    for (const auto& [movement, lost] : cases) {
        SCOPED_TRACE(movement);
        gPlayerStatus.hp = 100;
        playerStateSetStatusEffects(0, PLAYER_STATUS_POISON);
        ASSERT_EQ(gPlayerStatus.statusFlags, PLAYER_STATUS_POISON);
        for (s32 frame = 0; frame < 600; frame++) {
            // The flag has to be there before each of the 600 ticks and gone after the last, which
            // pins the length of the poison as well as its cost. Over that time she loses a point
            // per 120 ticks standing, per 60 walking and per 20 running.
            EXPECT_TRUE(gPlayerStatus.statusFlags);
            // The tick is called directly instead of through step(), so nothing else changes the
            // movement mode between this line and the tick that reads it.
            actor().movementMode = movement;
            playerStateTickStatusEffects(player());
        }
        EXPECT_EQ(gPlayerStatus.hp, 100 - lost);
        EXPECT_EQ(gPlayerStatus.statusFlags, 0);
    }
}

TEST_F(Hurt, SheFallsWithHerLastHitPointAndStaysThere) {
    gPlayerStatus.hp = 6;
    bite({.power = 40, .reaction = GAME_ACTOR_REACTION_ORDINARY});
    step(3);
    EXPECT_LE(gPlayerStatus.hp, 0);
    EXPECT_EQ(actor().hitRegion, PLAYER_ACTOR_HIT_REGION_STOPPED);
    EXPECT_EQ(actor().animationSlots[1].nextPose.indices.setIndex, PLAYER_ANIMATION_DEATH);
    // The body still touches her for all 200 frames, and she stays in damage mode throughout.
    EXPECT_EQ(recover(), -1);
}

TEST_F(Hurt, InAnEventNobodyDies) {
    gGameSession->eventState = 1;
    gPlayerStatus.hp = 6;
    // The result tells whether the blow was fatal. With an event on, 40 points against 6 leave her
    // 1 and give 0; with the event over, the same blow takes that last point and gives 1.
    EXPECT_EQ(playerStateApplyHpDamage(40), 0);
    EXPECT_EQ(gPlayerStatus.hp, 1);
    gGameSession->eventState = 0;
    EXPECT_EQ(playerStateApplyHpDamage(40), 1);
}

TEST_F(Hurt, WhatSheWearsSoftensABlow) {
    const auto wear = [](u32 feature) {
        // The first row with the feature will do. An armor's number is its row plus 1, so row 0 is
        // worn as 1. Some row has to have the feature, or the number would point past the table.
        const auto* const armor = std::ranges::find_if(
            gEquipmentArmorStats, [feature](const ArmorStats& row) { return row.features & feature; });
        gPlayerStatus.armor = static_cast<u8>(armor - gEquipmentArmorStats + 1);
    };
    wear(ARMOR_FEATURE_RESIST_IMPACT);
    // A blow that would be fatal leaves 1 point when she has 5 or 90, but not when she has 4. One
    // that she survives costs its full amount here: 90 - 20 = 70.
    for (const auto& [hp, damage, left] : {std::tuple{5, 5, 1}, {90, 400, 1}, {90, 20, 70}, {4, 4, 0}}) {
        SCOPED_TRACE(hp);
        gPlayerStatus.hp = static_cast<s16>(hp);
        EXPECT_EQ(playerStateApplyHpDamage(static_cast<s16>(damage)), left == 0);
        EXPECT_EQ(gPlayerStatus.hp, left);
    }
    wear(ARMOR_FEATURE_MP_GENERATION);
    gPlayerStatus.hp = 100;
    gPlayerStatus.mp = 40;
    gPlayerStatus.mpMax = 47;
    // 26 points of damage give 5 MP, 40 to 45. The second blow would make it 50, but mpMax holds
    // it at 47.
    playerStateApplyHpDamage(26);
    EXPECT_EQ(gPlayerStatus.mp, 45);
    playerStateApplyHpDamage(26);
    EXPECT_EQ(gPlayerStatus.mp, 47);

    // Takes off the armor worn above, so that the attached item alone accounts for the difference.
    // The blow of 40 costs 30, from 97 to 67, while for the blow of 3 the reduction comes to
    // nothing and she loses all 3.
    gPlayerStatus.armor = 1;
    InventoryItemRange* const carried = inventoryCarriedRange();
    *carried = {.firstRow = 0, .rowCount = 2};
    *inventoryGetRow(carried, 1) = {.itemId = INVENTORY_ITEM_HOLY_WATER, .attachSlot = 1, .qty = 1};
    gPlayerStatus.hp = 100;
    playerStateApplyHpDamage(3);
    EXPECT_EQ(gPlayerStatus.hp, 97);
    playerStateApplyHpDamage(40);
    EXPECT_EQ(gPlayerStatus.hp, 67);

    wear(ARMOR_FEATURE_RESIST_POISON);
    // Both ailments are asked for at once: the armor has to keep out the poison without dropping
    // the silence.
    playerStateSetStatusEffects(0, PLAYER_STATUS_POISON | PLAYER_STATUS_SILENCE);
    EXPECT_EQ(gPlayerStatus.statusFlags, PLAYER_STATUS_SILENCE);
}

TEST_F(Hurt, OnlySomeCreaturesPushHerAway) {
    // A body at her side: 3 pushes, 7 doesn't.
    for (const auto& [creature, isPushed] : {std::pair{3, true}, {7, false}}) {
        SCOPED_TRACE(creature);
        // The first creature has moved her, so each pass puts her back before it measures.
        placePlayer(ROOM_MIDDLE_X, ROOM_MIDDLE_Z);
        touch(WORLD_COLLISION_LIST_ENEMY_BODIES, 0x30000 + creature);
        step(20);
        if (isPushed) {
            // The body stands at the greater z, so being pushed away means a smaller z. The other
            // creature must not move her by a single unit.
            EXPECT_LT(gHostPlayerCoordMtx->t[2], ROOM_MIDDLE_Z - 100);
        } else {
            EXPECT_EQ(gHostPlayerCoordMtx->t[2], ROOM_MIDDLE_Z);
        }
        EXPECT_EQ(gPlayerStatus.hp, 100);
        letGo();
    }
}

TEST_F(Hurt, TheShockOfAHazardFlashesOnHerBody) {
    // The key is given as it is instead of being packed from an attack, so the 20 points and the
    // reaction come from what the game makes of the key.
    touch(WORLD_COLLISION_LIST_ENEMY_ATTACKS, 0x50004);
    step(3);
    EXPECT_EQ(gPlayerStatus.hp, 80);
    EXPECT_EQ(actor().damageReaction, GAME_ACTOR_REACTION_HIT_FLASHES);
    letGo();
    EXPECT_GT(recover(), 6);
}

TEST_F(Hurt, WhatSheHoldsIsSeenWithHer) {
    constexpr u16 PRIORITY = TASK_PRIORITY_PLAYER + 2;
    TaskDesc hand[] = {taskRowWithModel(PRIORITY, modelObjectChildTask, player()->extra.tmd->source),
                       TASK_ROW_END};
    Task* const task = taskSpawnFromTable(hand, 0, 0, 0);
    taskReparent(player(), task);
    task->extra.tmd->coords[0].param.clearFlags = 0;
    step(2);
    EXPECT_EQ(task->extra.tmd->flags & TMD_HIDDEN, 0);
    player()->extra.tmd->flags = TMD_HIDDEN;
    // One step is enough for the child to take over the flag. The whole word is compared, so no
    // other flag may be left on it.
    step();
    EXPECT_EQ(task->extra.tmd->flags, TMD_HIDDEN);
}

TEST_F(Hurt, ConfusionLeadsHerElsewhere) {
    playerStateSetStatusEffects(0, PLAYER_STATUS_CONFUSION);
    s32 strayed = 0;
    for (s32 frame = 0; frame < 300; frame++) {
        gGameSession->padHeld = PAD_UP;
        step();
        // Counts what the actor was told, not the session's pad, which holds only up. Left or
        // right can therefore come only from the confusion.
        strayed += (actor().padHeld & (PAD_LEFT | PAD_RIGHT)) != 0;
        // Back to the middle each frame, or 300 frames of walking would take her to the walls.
        placePlayer(ROOM_MIDDLE_X, ROOM_MIDDLE_Z);
    }
    EXPECT_GT(strayed, 50);
    EXPECT_LT(strayed, 300) << "now and then she goes where she is led";
    gGameSession->padHeld = 0;
    step();
    EXPECT_EQ(actor().padHeld, 0) << "she stands when nothing is held";
}
