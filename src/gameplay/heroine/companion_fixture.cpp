/*
 * Puts a companion into a test room and lets the test move, read and hit him. The joining step
 * writes only the save and a story flag, so it has to come before the room starts; the rest
 * reaches him through his task slot and needs him to be there.
 */
#include "gameplay/heroine/companion_fixture.h"

#include "gameplay/heroine/player_actor.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/saves/savedata.h"
#include "main/tasks/task.h"

void TestCompanion::join(CompanionType who) {
    // The soldier as he comes to the mine, the dog where he roams.
    constexpr struct {
        // Indexed by CompanionType, so the rows must keep its order; the empty first one stands
        // for nobody.
        s32 flag, schedule;
    } SCHEDULES[] = {{},
                     {GAME_FLAG_COMPANION_1_SCHEDULE, DARRO_MESA},
                     {GAME_FLAG_COMPANION_2_SCHEDULE, 2},
                     {GAME_FLAG_COMPANION_3_SCHEDULE, 1}};
    gameFlagSetNibble(SCHEDULES[who].flag, SCHEDULES[who].schedule);
    gMcSaveData[0].state.companionVariant = 1;
}

Task* TestCompanion::task() {
    return gameGetTaskSlot(GAME_TASK_SLOT_COMPANION);
}

VECTOR3 TestCompanion::place() {
    const s32* const t = playerActorRoot(task()).coord.t;
    return {t[0], t[1], t[2]};
}

void TestCompanion::standAt(s32 x, s32 z, s16 yaw) {
    GfxCoord& root = playerActorRoot(task());
    root.coord.t[0] = x;
    root.coord.t[2] = z;
    root.composeStamp = 0;
    // The remembered position jumps along, so the move doesn't look like a distance he has walked.
    actor().previousPosition = place();
    actor().rotation.vy = yaw;
}

s32 TestCompanion::clip() {
    return actor().animationSlots[1].nextPose.indices.setIndex;
}

void TestCompanion::strike(const DamageAttack& attack, GameActorBody body) {
    WorldCollisionContact& contact = actor().collisionContacts[1]; // the first one is the floor's
    contact.flags |= static_cast<u16>(WORLD_COLLISION_CONTACT_USED | body << 4);
    contact.key = damagePackAttackKey(&attack, 0);
}
