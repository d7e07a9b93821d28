/*
 * Plays a room frame by frame against a creature that bars the fire escape, and reads back what it
 * leaves in shared state. The fixture first fills in the barrier's collision data, then places the
 * creature, starts the room and brings in the player. Each test then hits the creature, switches
 * the scene's control or changes the room, steps, and looks at the task, the enemy record, the
 * sounds started or the collision mesh. The barrier and the creature's answer to the presence
 * message are separate things, so the death test asks for both.
 */
#include "enemies/stranger/lesser/lesser_stranger.h"
#include "gameplay/areas/room_fixture.h"
#include "gameplay/combat/hits_fixture.h"
#include "gameplay/effects/effect.h"
#include "main/models/model_object.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/messages.h"
#include "port/assets/asset_records.h"
#include "stages/meridane/meridane_rooms.h"

#include <cstring>

namespace {

constexpr s32 CRY = 0x400A0007, DEATH_CRY = 0x400A0008;

// An unknown key fails the test but still yields a zeroed dummy, so that the caller's assignment
// has somewhere to go. The cast isn't checked: Element has to match what the binding's dst points
// to.
template <typename Element> Element& _patch(const char* key) {
    for (const CyAssetBinding& row : cyAssetBindings()) {
        if (row.key && std::strcmp(row.key, key) == 0) {
            return *static_cast<Element*>(row.dst);
        }
    }
    ADD_FAILURE() << key;
    static Element none;
    return none;
}

class LesserStranger : public RoomTest {
protected:
    /// The disc tells where the barrier is; this one has a face to recognise.
    LesserStranger() {
        _patch<SVECTOR>("lesser_stranger_collision_074DC") = {0, 0, -4096, 0};
        _patch<SVECTOR[4]>("lesser_stranger_collision_074E4")[3] = {700, -20, 60, 0};
        _patch<WorldCollisionGridFace>("lesser_stranger_collision_07504") = {{0, 1, 2, 3}, 0, 5};
        placeCreature(&gLesserStrangerTaskDesc);
        startRoom();
        placePlayer(ROOM_WEST + 400, ROOM_SOUTH + 400);
        step(2);
    }
    // Corner, normal and face have to enter and leave the mesh together; either comparison fails
    // when only a part of the barrier was copied or taken back.
    static bool isBarred() {
        const WorldCollisionGrid& mesh = *gMeridaneFireEscapeCollisionRoomResources[0].grid;
        EXPECT_EQ(mesh.faces[0].surfaceClass == 5, mesh.vertices[3].vx == 700);
        EXPECT_EQ(mesh.faces[0].surfaceClass == 5, mesh.normals[0].vz == -4096);
        return mesh.faces[0].surfaceClass == 5;
    }
    static bool isPresent() {
        // Starts at something other than 0, so that a handler which returns 0 without writing its
        // answer is caught by the comparison.
        u32 answer = 7;
        const s32 result =
            taskMessageDispatch(creature(), ACTOR_MESSAGE_IS_PRESENT, 0, taskMessageWord(&answer));
        EXPECT_EQ(result, static_cast<s32>(answer));
        return result != 0;
    }
    s32 cries(s32 sound) const { return static_cast<s32>(std::ranges::count(soundsStarted, sound)); }
};

} // namespace

TEST_F(LesserStranger, FlinchesAndSwaysOn) {
    EXPECT_EQ(enemy()->hp, 50);
    hitCreature(hits::GRAZE);
    step();
    EXPECT_EQ(cries(CRY), 1);
    const s16 hp = enemy()->hp;
    EXPECT_LT(hp, 50);
    EXPECT_GT(hp, 0);
    const s32 flinching = creature()->state;
    step(5);
    EXPECT_EQ(creature()->state, flinching);
    s32 frames = 5;
    // The cap of 200 turns a flinch without an end into a failure instead of a hang. The count
    // starts at 5 for the steps already made, so the flinch must be over by frame 59.
    for (; creature()->state == flinching && frames < 200; frames++) {
        step();
    }
    EXPECT_LT(frames, 60);
    EXPECT_EQ(enemy()->hp, hp) << "a hit counts once";
    EXPECT_TRUE(isPresent());
}

TEST_F(LesserStranger, BurnsAndSinksAndFreesTheWay) {
    EXPECT_TRUE(isBarred());
    enemy()->hp = 1;
    hitCreature(hits::DEADLY);
    step();
    EXPECT_TRUE(isBarred()) << "until it falls";
    step();
    EXPECT_FALSE(isBarred());
    EXPECT_FALSE(isPresent());
    step();
    EXPECT_EQ(cries(DEATH_CRY), 1);
    EXPECT_EQ(gSceneCombatState.expReward, 42);
    EXPECT_EQ(gSceneCombatState.battleRefs, 0);
    EXPECT_EQ(enemy()->recs, nullptr);
    // Held by reference, so that each later read gives the matrix of that moment.
    const GfxCoord& root = *modelObjectFrameOf(creature());
    step(30);
    const s16 height = root.coord.m[1][1];
    EXPECT_GT(gRoomEffectState->rumbleCount, 0) << "it burns";
    step(30);
    // 300 less after 30 steps: the root's vertical scale shrinks by 10 a step.
    EXPECT_EQ(root.coord.m[1][1], height - 300);
    EXPECT_EQ(creature()->extra.tmd->flags, TMD_SEMI_TRANSPARENT);
    step(30);
    EXPECT_EQ(creature()->extra.tmd->flags, TMD_HIDDEN);
    step(300);
    EXPECT_FALSE(isPresent()) << "the room may still ask";
}

TEST_F(LesserStranger, StandsStillWhileTheSceneHidesIt) {
    gSceneCombatState.actorControl = SCENE_COMBAT_ACTORS_HIDDEN;
    // The hit arrives while the creature is hidden and must cost nothing: hp is still the full 50
    // afterwards.
    hitCreature(hits::GRAZE);
    step(3);
    EXPECT_EQ(creature()->extra.tmd->flags, TMD_HIDDEN);
    EXPECT_EQ(enemy()->hp, 50);
    gSceneCombatState.actorControl = SCENE_COMBAT_ACTORS_RUNNING;
    step();
    EXPECT_EQ(creature()->extra.tmd->flags, 0);
}

TEST_F(LesserStranger, AnAttackWithoutANumberDoesNotFrightenIt) {
    // The low sixteen bits of this attack are zero.
    hitCreature(0x20000);
    step();
    EXPECT_EQ(cries(CRY), 0);
}

/// Other variants of the room have nobody in the way.
TEST_F(LesserStranger, TakesItsBarrierAlongWhenSheLeaves) {
    EXPECT_TRUE(isBarred());
    startRoom(ROOM_SECOND);
    EXPECT_FALSE(isBarred());
}
