// The heroine aims, fires and reloads, as the pad asks.
#include "gameplay/areas/room_fixture.h"
#include "gameplay/combat/combat.h"
#include "gameplay/effects/effect.h"
#include "gameplay/heroine/player_actor.h"
#include "gameplay/heroine/player_status.h"
#include "gameplay/heroine/player_target.h"
#include "gameplay/heroine/player_weapon.h"
#include "gameplay/items/equipment.h"
#include "gameplay/items/item_inventory.h"
#include "gameplay/models/model_object.h"
#include "gameplay/scenes/enemy.h"
#include "main/memory/mem.h"
#include "main/pads/pad.h"
#include "main/tasks/task_rows.h"

#include <algorithm>

namespace {

constexpr s32 SHOT = 0x20020004, CLICK = 0x20020001, MAGAZINE_OUT = 0x20020002, MAGAZINE_IN = 0x20020003;
constexpr s32 BULLETS = INVENTORY_ITEM_9MM_PB;

struct Post {
    WorldCollisionBody body;
    WorldCollisionContact contacts[3];
};

/// Somebody who stands there and notes what hits him.
void _postTask(Task* task) {
    Enemy& enemy = *enemyOf(task);
    if (task->state == 0) {
        task->state = 1;
        auto* const post = static_cast<Post*>(memCalloc(sizeof(Post), false));
        task->work = post;
        enemy.hp = 30;
        enemy.coord = modelObjectFrameOf(task);
        enemy.coord->coord.t[0] = enemy.place->x;
        enemy.coord->coord.t[2] = enemy.place->z;
        enemy.coord->composeStamp = 0;
        enemy.bodyPos = {0, -700, 0};
        enemy.recs = post->contacts;
        worldCollisionInitContacts(post->contacts, std::size(post->contacts), 0);
        post->body = {.coord = enemy.coord,
                      .context = {.contacts = post->contacts},
                      .pos = {0, -700, 0, 0},
                      .key = 0x30007,
                      .radius = 250,
                      .flags = WORLD_COLLISION_BODY_SPHERE};
        worldCollisionLinkBody(WORLD_COLLISION_LIST_ENEMY_BODIES, &post->body);
        post->body.flags |= WORLD_COLLISION_BODY_PAIR_ENABLED;
        worldTargetLinkNode(&enemy.node);
    }
}
TaskDesc _gPostTasks[] = {taskRowWithCoord(TASK_PRIORITY_CREATURE, _postTask), TASK_ROW_END};

class M93r : public RoomTest {
protected:
    M93r() {
        gMcSaveData[0].state.carriedItems = {.firstRow = 0, .rowCount = 20};
        inventoryGiveItem(inventoryCarriedRange(), INVENTORY_ITEM_M93R, 1);
        inventoryGiveItem(inventoryCarriedRange(), BULLETS, 50);
        placeCreature(_gPostTasks, {.x = ROOM_MIDDLE_X + 1500, .z = ROOM_MIDDLE_Z});
        placeCreature(_gPostTasks, {.x = ROOM_MIDDLE_X, .z = ROOM_MIDDLE_Z - 1600});
    }
    void start(s32 rounds) {
        equipmentClearRemovableLoads(INVENTORY_ITEM_M93R);
        equipmentLoadWeaponConsumable(inventoryCarriedRange(), INVENTORY_ITEM_M93R, BULLETS, rounds);
        startRoom();
        step(2);
        placePlayer(ROOM_MIDDLE_X, ROOM_MIDDLE_Z, 700);
    }
    void hold(u16 buttons, s32 frames) {
        gGameSession->padHeld = buttons;
        while (frames-- > 0) {
            step();
            worldTargetUpdatePlayerRelativePositions(); // as the heads-up display does
            frame++;
            for (const s32 sound : soundsStarted) {
                (sound == SHOT ? shots : others).push_back(sound == SHOT ? frame : sound);
            }
            for (const WorldCollisionContact& contact : static_cast<Post*>(creature()->work)->contacts) {
                if (contact.flags & WORLD_COLLISION_CONTACT_USED) {
                    hits.push_back(contact.key);
                }
            }
            worldCollisionClearContacts(static_cast<Post*>(creature()->work)->contacts);
        }
    }
    void aim() {
        hold(PAD_SQUARE, 60);
        ASSERT_EQ(actor().state, PLAYER_ACTOR_NORMAL_AIM_STATE);
    }
    static s32 rounds() { return playerActorQueryWeaponLoads(1); }

    s32 frame = 0;
    std::vector<s32> shots, others, hits;
};

TEST_F(M93r, TakesAimAtWhoeverIsAhead) {
    start(15);
    hold(PAD_SQUARE, 1);
    EXPECT_EQ(actor().state, PLAYER_ACTOR_NORMAL_AIM_ENTRY_STATE);
    aim();
    EXPECT_TRUE(sceneIsBattleActive());
    ASSERT_EQ(actor().targetNode, &enemy(0)->node);
    EXPECT_EQ(enemy(0)->node.state.parts.targeted, 1);
    EXPECT_NEAR(actor().rotation.vy, 1024, 100) << "she faces him";

    hold(0, 30);
    EXPECT_EQ(actor().state, PLAYER_ACTOR_NORMAL_AIM_STATE) << "the battle holds the weapon up";
    hold(PAD_CROSS, 1);
    EXPECT_EQ(actor().targetNode, nullptr);
    EXPECT_EQ(enemy(0)->node.state.parts.targeted, 0);
}

TEST_F(M93r, FiresThreeRoundsOrOneAndHits) {
    start(15);
    aim();
    hold(PAD_R1, 1);
    hold(0, 60);
    ASSERT_EQ(shots.size(), 3u);
    EXPECT_EQ(shots[1] - shots[0], 2);
    EXPECT_EQ(shots[2] - shots[1], 2);
    EXPECT_EQ(rounds(), 12);
    EXPECT_EQ(hits, std::vector<s32>(3, 0x20000 | PLAYER_ACTOR_WEAPON_ATTACK_ALTERNATE | 2 << 8 | 1));
    EXPECT_EQ(actor().state, PLAYER_ACTOR_NORMAL_AIM_STATE);

    hits.clear();
    hold(PAD_R2, 1);
    hold(0, 60);
    EXPECT_EQ(shots.size(), 4u);
    EXPECT_EQ(rounds(), 11);
    EXPECT_EQ(hits, std::vector<s32>{0x20000 | 2 << 8 | 1});
}

TEST_F(M93r, ReloadsWhenItIsEmpty) {
    start(5);
    aim();
    hold(PAD_R1, 70);
    EXPECT_EQ(shots.size(), 5u) << "the second burst ends early";
    EXPECT_EQ(rounds(), 0);
    EXPECT_EQ(others, std::vector<s32>{}) << "a held button asks for nothing new";

    hold(0, 1);
    hold(PAD_R1, 1);
    EXPECT_EQ(actor().state, PLAYER_ACTOR_NORMAL_RELOAD_STATE);
    hold(0, 4);
    EXPECT_EQ(rounds(), 0);
    hold(PAD_CROSS, 1);
    EXPECT_EQ(actor().state, PLAYER_ACTOR_NORMAL_AIM_STATE) << "she can think better of it";
    EXPECT_EQ(rounds(), 0);

    hold(0, 10);
    others.clear();
    hold(PAD_R1, 1);
    hold(0, 90);
    EXPECT_EQ(others, (std::vector<s32>{MAGAZINE_OUT, MAGAZINE_IN}));
    EXPECT_EQ(rounds(), equipmentGetWeaponLoadCapacity(INVENTORY_ITEM_M93R, 0));
    EXPECT_EQ(actor().state, PLAYER_ACTOR_NORMAL_AIM_STATE);
}

TEST_F(M93r, ClicksWhenNothingIsLeft) {
    start(3);
    inventoryConsumeFirstStack(inventoryCarriedRange(), BULLETS, 47);
    aim();
    hold(PAD_R1, 1);
    hold(0, 60);
    EXPECT_EQ(rounds(), 0);
    others.clear();
    hold(PAD_R1, 40);
    EXPECT_EQ(others, std::vector<s32>{CLICK});
    EXPECT_EQ(actor().state, PLAYER_ACTOR_NORMAL_AIM_STATE);
}

TEST_F(M93r, TheBattlesEndLowersIt) {
    start(9);
    aim();
    // As the heads-up display does it.
    playerActorEnterReload(player(), 0, PLAYER_ACTOR_RELOAD_BATTLE_END);
    hold(PAD_CROSS, 1);
    s32 frames = 0;
    while (actor().statePhase != 1000 && frames++ < 120) {
        hold(0, 1);
    }
    EXPECT_EQ(others, (std::vector<s32>{MAGAZINE_OUT, MAGAZINE_IN}));
    gSceneCombatState.signals.parts.battlePhase = SCENE_COMBAT_BATTLE_IDLE;
    playerActorExitAim(player());
    EXPECT_EQ(actor().targetNode, nullptr);
    hold(0, 40);
    EXPECT_EQ(actor().state, PLAYER_ACTOR_NORMAL_LOCOMOTION_STATE);
}

} // namespace
