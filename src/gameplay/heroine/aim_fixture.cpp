/*
 * Puts the armed heroine between two standing posts and records what her shooting does. The
 * constructor fills the save data and places the posts, start() loads the weapon and opens the
 * room, and hold() then runs it frame by frame. Sounds and hits pile up over all calls of hold(),
 * so a test reads totals since its beginning. start() has to come before aim() and hold(), which
 * need the room running.
 */
#include "gameplay/heroine/aim_fixture.h"

#include "gameplay/combat/targets.h"
#include "gameplay/heroine/player_actor.h"
#include "gameplay/heroine/player_weapon.h"
#include "gameplay/items/equipment.h"
#include "gameplay/items/item_inventory.h"
#include "gameplay/scenes/enemy.h"
#include "main/memory/mem.h"
#include "main/models/model_object.h"
#include "main/tasks/task_rows.h"

namespace {

// The enemy record and the body both point into these contacts, so they share one allocation that
// hangs from the task.
struct Post {
    WorldCollisionBody body;
    WorldCollisionContact contacts[3];
};

/// Stands there and notes what hits it.
void _postTask(Task* task) {
    if (task->state != 0) {
        return;
    }
    task->state = 1;
    Enemy& enemy = *enemyOf(task);
    auto* const post = static_cast<Post*>(memCalloc(sizeof(Post), false));
    task->work = post;
    enemy.hp = 30;
    enemy.coord = modelObjectFrameOf(task);
    enemy.coord->coord.t[0] = enemy.place->x;
    enemy.coord->coord.t[2] = enemy.place->z;
    // A stamp of 0 has the frame composed anew after its position was written directly.
    enemy.coord->composeStamp = 0;
    enemy.bodyPos = {0, -700, 0};
    enemy.recs = post->contacts;
    worldCollisionInitContacts(post->contacts, std::size(post->contacts), 0);
    // A sphere of radius 250, 700 over the floor, since y grows downwards; its centre is the same
    // as the enemy's bodyPos.
    post->body = {.coord = enemy.coord,
                  .context = {.contacts = post->contacts},
                  .pos = {0, -700, 0, 0},
                  .key = WORLD_COLLISION_KIND_ENEMY << 16 | 7,
                  .radius = 250,
                  .flags = WORLD_COLLISION_BODY_SPHERE};
    worldCollisionLinkBody(WORLD_COLLISION_LIST_ENEMY_BODIES, &post->body);
    post->body.flags |= WORLD_COLLISION_BODY_PAIR_ENABLED;
    worldTargetLinkNode(&enemy.node);
}
TaskDesc _gPostTasks[] = {taskRowWithCoord(TASK_PRIORITY_CREATURE, _postTask), TASK_ROW_END};

} // namespace

AimTest::AimTest(ItemId weapon)
    : mWeapon(weapon),
      mBullets(gEquipmentWeaponPrimaryLoadOptions.rows[weapon - ITEM_FIRST_WEAPON].acceptedItemIds[0]) {
    gMcSaveData[0].state.carriedItems = {.firstRow = 0, .rowCount = 20};
    // The status counts weapons from 1, the load options above from 0, hence the 1 added here.
    gPlayerStatus.weapon = static_cast<u8>(weapon - ITEM_FIRST_WEAPON + 1);
    inventoryGiveItem(inventoryCarriedRange(), weapon, 1);
    inventoryGiveItem(inventoryCarriedRange(), mBullets, 50);
    // The order matters: hold() reads the contacts of the first post only.
    placeCreature(_gPostTasks, {.x = ROOM_MIDDLE_X + 1500, .z = ROOM_MIDDLE_Z});
    placeCreature(_gPostTasks, {.x = ROOM_MIDDLE_X, .z = ROOM_MIDDLE_Z - 1600});
}

void AimTest::start(s32 rounds) {
    equipmentClearRemovableLoads(mWeapon);
    // With 0 rounds she starts with an empty weapon, though the bullets are still in her bag.
    if (rounds) {
        equipmentLoadWeaponConsumable(inventoryCarriedRange(), mWeapon, mBullets, rounds);
    }
    startRoom();
    step(2);
    placePlayer(ROOM_MIDDLE_X, ROOM_MIDDLE_Z, 700);
}

void AimTest::hold(u16 buttons, s32 frames) {
    // The buttons stay held after the return, until the next call sets others; hold(0, n) lets go.
    gGameSession->padHeld = buttons;
    while (frames-- > 0) {
        step();
        frame++;
        worldTargetUpdatePlayerRelativePositions(); // as the heads-up display does
        for (const s32 id : soundsStarted) {
            sounds.push_back({id, frame});
        }
        for (const WorldCollisionContact& contact : static_cast<Post*>(creature()->work)->contacts) {
            if (contact.flags & WORLD_COLLISION_CONTACT_USED) {
                hits.push_back(contact.key);
            }
        }
        // Cleared after reading, or a hit would be noted again in the next frame.
        worldCollisionClearContacts(enemy()->recs);
    }
}

void AimTest::aim() {
    hold(PAD_SQUARE, 60);
    // A failed ASSERT leaves only this function; the test that called it goes on.
    ASSERT_EQ(actor().state, PLAYER_ACTOR_NORMAL_AIM_STATE);
}

s32 AimTest::rounds() {
    return playerActorQueryWeaponLoads(PLAYER_ACTOR_ATTACK_BUTTON_PRIMARY);
}

std::vector<s32> AimTest::soundIds() const {
    std::vector<s32> ids;
    for (const StartedSound& sound : sounds) {
        ids.push_back(sound.id);
    }
    return ids;
}
