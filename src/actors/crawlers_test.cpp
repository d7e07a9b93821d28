// The sucklerceph, the skull stalker, and those that a room drops in from above.
#include "actors/beasts.h"
#include "gameplay/areas/room_fixture.h"
#include "gameplay/collision/collision.h"
#include "gameplay/combat/hits_fixture.h"
#include "gameplay/heroine/player_status.h"
#include "gameplay/scripts/script.h"
#include "main/memory/random.h"
#include "main/memory/stages.h"
#include "main/models/tmd_types.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/messages.h"
#include "main/tasks/session.h"
#include "shared/creatures/waves/drop.h"

#include <algorithm>

namespace {

// Sets creatures into the test room and counts frames until they show, cry, burst, land or vanish,
// checking health, battle references and collision lists on the way. A creature is placed first,
// then the room is started, then the player is put at her distance. Leaving for ROOM_SECOND and
// coming back gives a fresh creature for another try. Where chance decides, the random state is
// set by hand, so that a run can be repeated. Drops builds on the same fixture and steers its
// creature by command messages.
class Crawlers : public RoomTest {
protected:
    // x and z of how are overwritten, so only the rest of it counts, such as y and yaw. The
    // distance runs north from the creature: 2700 puts the player at ROOM_SOUTH + 3000.
    void begin(TaskDesc* tasks, s32 distance, AreaPlacement how = {}, u8 row = 0) {
        how.x = ROOM_MIDDLE_X;
        how.z = ROOM_SOUTH + 300;
        placeCreature(tasks, how, row);
        startRoom();
        placePlayer(ROOM_MIDDLE_X, how.z + distance, 2048);
        step(2);
    }
    // False as well when there is no creature, so a wait for !isSeen() also ends if it is gone.
    static bool isSeen() { return creature() && !(creature()->extra.tmd->flags & TMD_HIDDEN); }
    s32 framesUntilHeard(s32 sound, s32 most = 300) {
        return framesUntil(most, [&] { return std::ranges::count(soundsStarted, sound) != 0; });
    }
};

} // namespace

// --- The sucklerceph

TEST_F(Crawlers, ASucklercephCrawlsUpAndBursts) {
    constexpr s32 BURST = 0x402E0003, SLUMP = 0x402E0004;
    begin(&gActor104600SucklercephTaskDesc, 2700);
    s32 bursts = 0, slumps = 0;
    // Chance decides between bursting and slumping, so twelve visits with twelve seeds must show
    // each at least twice.
    for (s32 visit = 0; visit < 12; visit++) {
        startRoom(ROOM_SECOND);
        // A burst on the visit before may have cost her 30.
        gPlayerStatus.hp = 100;
        startRoom();
        placePlayer(ROOM_MIDDLE_X, ROOM_SOUTH + 3000, 2048);
        gRandomLcgState = static_cast<u32>(visit) * 77777777;
        step(2);
        // No shot is fired: it loses its health by itself. The 60 below also turns down the
        // negative number of a wait that ran out.
        const s32 crawls = framesUntil(300, [] { return enemy()->hp == 0; });
        ASSERT_GE(crawls, 60);
        const bool hasBurst = std::ranges::count(soundsStarted, BURST) != 0;
        // One of the two sounds, not both and not neither.
        EXPECT_NE(hasBurst, std::ranges::count(soundsStarted, SLUMP) != 0);
        (hasBurst ? bursts : slumps)++;
        step(8);
        // A single burst takes 30 of 100; one that counted in two frames would leave 40.
        EXPECT_EQ(gPlayerStatus.hp, hasBurst ? 70 : 100) << "once";
    }
    EXPECT_GE(bursts, 2);
    EXPECT_GE(slumps, 2);
}

/// It takes others with it: these have nothing left.
TEST_F(Crawlers, ABurstHurtsOthers) {
    // The order of placing gives the index: enemy(0) is 700 from the one that bursts, enemy(1) is
    // 1400 away on the other side, and enemy(2) is the one that begin places between them.
    placeCreature(&gActor04600SucklercephTaskDesc, {.x = ROOM_MIDDLE_X + 700, .z = ROOM_SOUTH + 300});
    placeCreature(&gActor04600SucklercephTaskDesc, {.x = ROOM_MIDDLE_X - 1400, .z = ROOM_SOUTH + 300});
    begin(&gActor104600SucklercephTaskDesc, 3100);
    enemy(2)->hp = 1;
    // A deadly hit doesn't make it burst each time, so the room is begun again until the burst is
    // heard, thirty times at most.
    for (s32 shots = 0; shots < 30 && !std::ranges::count(soundsStarted, 0x402E0203); shots++) {
        startRoom(ROOM_SECOND);
        startRoom();
        placePlayer(ROOM_MIDDLE_X, ROOM_NORTH - 200, 2048);
        step(2);
        // The cast comes before the product, which outgrows s32: 28 * 77777777 is 2177777756, and
        // u32 still holds that.
        gRandomLcgState = static_cast<u32>(shots) * 77777777;
        hitCreature(hits::DEADLY, 2);
        step();
    }
    step(10);
    EXPECT_LT(enemy(0)->hp, 70);
    EXPECT_EQ(enemy(1)->hp, 70) << "too far away";
}

// Brings health to exactly 0 with an ordinary hit. The first shot measures the damage, which is
// then set as the health that is left; the second, from the same random state, takes just that. If
// a shot cost 20 of 70, hp would be 50, then be set to 70 - 50 = 20, then fall to 0.
TEST_F(Crawlers, ASucklercephLivesOnWithNothingLeft) {
    begin(&gActor04600SucklercephTaskDesc, 3100);
    constexpr u32 CHANCE = 12345; // the same damage twice
    const s16 before = enemy()->hp;
    for (s32 shots = 0; shots < 2; shots++) {
        gRandomLcgState = CHANCE;
        hitCreature(hits::SHOT);
        step();
        if (shots == 0) {
            enemy()->hp = static_cast<s16>(before - enemy()->hp);
            step(20);
        }
    }
    ASSERT_EQ(enemy()->hp, 0);
    step(10);
    // Health 0 alone doesn't end the battle: the reference goes after one more hit, and not before
    // the fourth frame.
    EXPECT_EQ(gSceneCombatState.battleRefs, 1);
    hitCreature(hits::SHOT);
    EXPECT_GE(framesUntil(10, [] { return gSceneCombatState.battleRefs == 0; }), 4);
}

// --- The skull stalker

TEST_F(Crawlers, ASkullComesAndGoes) {
    begin(&gActor207200SkullStalkerTaskDesc, 3300, {.yaw = 2048});
    EXPECT_FALSE(isSeen());
    // It can't be locked on to while hidden; the flag goes when it shows.
    EXPECT_EQ(enemy()->node.state.parts.flags, WORLD_TARGET_NOT_LOCKABLE);
    const s32 hidden = framesUntil(300, isSeen);
    EXPECT_GE(hidden, 95);
    EXPECT_LT(hidden, 170);
    EXPECT_EQ(enemy()->node.state.parts.flags, 0);
    const s32 shown = framesUntil(300, [] { return !isSeen(); });
    // Two spans of 18 frames and a stay of under 35: 36 to 70 frames in sight.
    EXPECT_GE(shown, 18 + 18);
    EXPECT_LT(shown, 18 + 18 + 35);
    EXPECT_FALSE(sceneIsBattleActive());
}

/// Also when it has just begun to fade, or something has driven it away.
TEST_F(Crawlers, ASkullThatHasNoticedHerStaysInSight) {
    constexpr s32 CRIES = 0x402E0007;
    begin(&gActor04600SkullStalkerTaskDesc, 3300, {.yaw = 2048});
    ASSERT_GE(framesUntil(300, isSeen), 0);
    // Opaque first, then half transparent again: without this wait, the next could end while it is
    // still fading in.
    ASSERT_GE(framesUntil(300, [] { return creature()->extra.tmd->flags == 0; }), 0);
    ASSERT_GE(framesUntil(300, [] { return creature()->extra.tmd->flags == TMD_SEMI_TRANSPARENT; }), 0);
    placePlayer(ROOM_MIDDLE_X, ROOM_SOUTH + 1800, 2048);
    ASSERT_GE(framesUntilHeard(CRIES, 10), 0);
    EXPECT_TRUE(sceneIsBattleActive());
    // Lets the first cry drop out of soundsStarted, or the next wait would end on it at once.
    step();
    EXPECT_NEAR(framesUntilHeard(CRIES, 60), 40, 1);
    // Longer than a span of 18, so one that had gone on fading would be hidden by now.
    step(20);
    EXPECT_TRUE(isSeen());
    EXPECT_EQ(enemy()->node.state.parts.flags, 0);
}

// Nobody shoots: 150 is near enough to touch. Its death still pays, and costs her nothing.
TEST_F(Crawlers, ASkullDiesAtATouch) {
    begin(&gActor04600SkullStalkerTaskDesc, 150);
    EXPECT_GE(framesUntil(10, [] { return gSceneCombatState.battleRefs == 0; }), 3);
    EXPECT_EQ(gSceneCombatState.bpReward, 32);
    EXPECT_EQ(gPlayerStatus.hp, 100);
}

// --- From above

namespace {

struct Dropper {
    const char* name;
    TaskDesc* tasks;
    u8 row;
    s32 lands; // how it sounds
};

class Drops : public Crawlers, public testing::WithParamInterface<Dropper> {
protected:
    // Hangs it 2000 above the floor, as y grows downwards, then moves her to a far corner.
    Drops() {
        begin(GetParam().tasks, 2600, {.y = -2000}, GetParam().row);
        placePlayer(ROOM_EAST - 400, ROOM_NORTH - 400);
        step(10);
    }
    /// As the garbage incinerator would.
    static void command(u16 what, u8 area = 40) {
        // The low byte is the order, the high byte the spot: 0x0101 drops it at spot 1, 0x0003
        // hides it, 0x0005 sends it away.
        const ActorCommand request = {.context = {}, .command = what};
        Task* const receiver = creature();
        const GameLocationKey here = gGameSession->location;
        // Spots depend on the session's area, so the session is moved there for the length of the
        // call and put back after it.
        gGameSession->location.stage = STAGE_SHELTER;
        gGameSession->location.area = area;
        taskMessageDispatch(receiver, ACTOR_COMMAND_MESSAGE_APPLY, taskMessageWord(&request), 0);
        gGameSession->location = here;
    }
    s32 framesUntilItLands() { return framesUntilHeard(GetParam().lands, 100); }
    static constexpr u16 NO_SPOT = 0xC801;
    static const MATRIX& root() { return rootOf(creature()).coord; }
};

} // namespace

TEST_P(Drops, WaitUnseenAndFall) {
    EXPECT_FALSE(isSeen());
    EXPECT_EQ(enemy()->node.state.parts.flags, WORLD_TARGET_NOT_LOCKABLE);
    step(50);
    EXPECT_EQ(root().t[1], -2000);

    command(NO_SPOT); // no room has as many: it falls where it is
    EXPECT_TRUE(isSeen());
    EXPECT_GE(framesUntilItLands(), 12);
    EXPECT_EQ(root().t[1], 0);
    EXPECT_GT(root().t[2], ROOM_SOUTH + 300 + 1500) << "ahead, as it falls";
    step(10);
    const s32 x = root().t[0];
    command(0x0101);
    EXPECT_EQ(root().t[0], x) << "it is there already";
    command(0x0003);
    step(2);
    EXPECT_FALSE(isSeen());
}

TEST_P(Drops, ComeFromTheSpotsOfTheirRooms) {
    const struct {
        u8 area;
        u16 spot;
        VECTOR3 at;
    } SPOTS[] = {{39, 0, {1500, -3950, -550}},   {39, 11, {16500, -3950, -12450}}, {39, 12, {}},
                 {40, 12, {8000, -2500, -5300}}, {40, 15, {11200, -2500, -24500}}, {40, 16, {}}};
    for (const auto& [area, spot, at] : SPOTS) {
        SCOPED_TRACE(testing::Message() << s32{area} << ", " << spot);
        // Hidden first, because one that is already down ignores a new drop. For area 39, spot 11
        // the next command is 0x0B01.
        command(0x0003);
        command(static_cast<u16>(spot << 8 | 1), area);
        EXPECT_EQ(root().t[0], at.vx);
        EXPECT_EQ(root().t[1], at.vy);
        EXPECT_EQ(root().t[2], at.vz);
    }
}

/// One that was left behind goes, and the battle ends without it, even if it was told so in the air.
TEST_P(Drops, AreSentAway) {
    for (const bool isInTheAir : {false, true}) {
        SCOPED_TRACE(isInTheAir);
        startRoom(ROOM_SECOND);
        startRoom();
        step(5);
        command(NO_SPOT);
        step(2);
        if (!isInTheAir) {
            ASSERT_GE(framesUntilItLands(), 0);
        }
        command(0x0005);
        // Sent away, it keeps the battle open for 40 frames or more; its task and its collision
        // body may take longer still.
        EXPECT_GE(framesUntil(200, [] { return gSceneCombatState.battleRefs == 0; }), 40);
        step(130);
        EXPECT_EQ(creature(), nullptr);
        EXPECT_EQ(gWorldCollisionEnemyBodyListHead, nullptr);
    }
}

TEST_P(Drops, CanBeRemovedAtAnyMoment) {
    // Right after the command, in mid-air (a fall takes at least 12 frames), and later on.
    for (const s32 frames : {0, 5, 40}) {
        startRoom(ROOM_SECOND);
        startRoom();
        step(5);
        command(NO_SPOT);
        step(frames);
        enemyDestroy(enemy(), creature());
        step(2);
        EXPECT_EQ(gWorldCollisionEnemyBodyListHead, nullptr);
        EXPECT_EQ(gWorldCollisionEnemyAttackListHead, nullptr);
    }
}

/// Between two walls, too.
TEST(Drop, AlwaysComesDown) {
    GfxCoord root = {.coord = {.m = {{4096, 0, 0}, {0, 4096, 0}, {0, 0, 4096}}, .t = {0, -2500, 0}}};
    Drop drop = {.speed = 200, .fallSpeed = 100, .isFalling = true};
    const auto wall = [](s16 normal, u16 flags) {
        WorldCollisionContact contact = {.flags = flags, .distance = 50};
        contact.key = WORLD_COLLISION_CONTACT_FACE;
        contact.response.direction = {0, 0, normal, 0};
        return contact;
    };
    s32 frames = 0;
    for (DropEvent event = DROP_GOES_ON; event != DROP_LANDS && frames < 50; frames++) {
        // Built anew in each round, so that each frame meets the same two walls. They face each
        // other along z, so its speed ahead must come to nothing while it still falls.
        WorldCollisionContact walls[] = {
            wall(4096, WORLD_COLLISION_CONTACT_USED),
            wall(-4096, WORLD_COLLISION_CONTACT_USED | WORLD_COLLISION_CONTACT_LAST)};
        event = dropFall(root, drop, walls, 2, 80);
        EXPECT_EQ(root.coord.t[2], 0);
    }
    // The frame of landing is counted too. 2500 in 15 frames is about 167 a frame, more than the
    // 100 it starts with. One that never landed would stop at 50 and fail.
    EXPECT_NEAR(frames, 15, 1);
}

// Row 1 of two and row 2 of three: the last entry of each table.
INSTANTIATE_TEST_SUITE_P(Kinds, Drops,
                         testing::Values(Dropper{"Sucklerceph", gActor07000SucklercephTaskDescs, 1,
                                                 0x402C0008},
                                         Dropper{"Slouch", gActor07000SlouchTaskDescs, 2, 0x402C0009}),
                         [](const auto& kind) { return kind.param.name; });
