// Brask in the test room: he roams beside the heroine, and leads her along his routes on a wider floor.
#include "actors/actor_800200/actor_800200.h"
#include "actors/beasts.h"
#include "gameplay/areas/room_fixture.h"
#include "gameplay/combat/damage.h"
#include "gameplay/heroine/companion_fixture.h"
#include "gameplay/items/item_inventory.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/models/gfx.h"
#include "main/saves/savedata.h"
#include "main/tasks/session.h"
#include "shared/moves/steering.h"
#include "stages/saltreach/saltreach_areas.h"

#include <cstdlib>

namespace {

using namespace actor_800200;

// Drives Brask through whole frames and judges him by his state, clip, place and sounds. The plain
// tests put him and the heroine somewhere in the test room and step until something holds or a
// limit of frames is reached. The route tests run for each row of ROUTES: they swap the room's
// collision grid for a wide flat Field, set the area by hand and move her along with him or leave
// her behind. Grid, area and inventory are global, so setup has an order and the wire rope is
// taken back afterwards.
constexpr s32 ROAMS = 2;

class Brask : public RoomTest, protected TestCompanion {
protected:
    // Companion and schedule must be set before the room starts, since his task gets the schedule
    // in its argument. The flag is a nibble, so a schedule is at most 15.
    void start(s32 schedule = ROAMS) {
        TestCompanion::join(COMPANION_DOG);
        gameFlagSetNibble(GAME_FLAG_COMPANION_2_SCHEDULE, schedule);
        startRoom();
        step(2);
        ASSERT_TRUE(he());
    }
    static Task* he() { return TestCompanion::task(); }
    static GameActor& his() { return TestCompanion::actor(); }
    // False means that the frames ran out before the condition was met.
    template <typename Condition> bool stepUntil(Condition isMet, s32 framesMax = 2000) {
        return framesUntil(framesMax, isMet) >= 0;
    }
};

/// A field with room for all his routes, at height 0. A box may stand on it.
class Field {
public:
    // The field reaches from -12000 to 24000 in x and from -10000 to 14000 in z. Places in the
    // tests, hers included, must stay within that.
    static constexpr s32 CELL = 4000, CELLS_X = 9, CELLS_Z = 6, WEST = -12000, SOUTH = -10000;

    Field() {
        for (s32 x = 0; x < CELLS_X; x++) {
            for (s32 z = 0; z < CELLS_Z; z++) {
                const s32 west = WEST + x * CELL, south = SOUTH + z * CELL;
                add({{west, south}, {west, south + CELL}, {west + CELL, south}}, 0, 0, UP);
                // add() has just raised the count, so the cell's floor is the face before it. The
                // list of a cell ends with -1.
                mIds[x][z][0] = static_cast<s16>(mFaceCount - 1);
                mIds[x][z][1] = -1;
                mCells[x * CELLS_Z + z] = mIds[x][z];
            }
        }
    }
    // The grid points into this object, so the Field must outlive its use. The count of faces is
    // copied, so after putBox() this has to be called again. The biases move the field's corner to
    // 0: x 6200 becomes 18200, which lies in column 4.
    void use() {
        mGrid = {.viewCoord = &gGfxViewCoord,
                 .normals = mNormals,
                 .vertices = mVertices,
                 .faces = mFaces,
                 .cellFaceIds = mCells,
                 .xBias = -WEST,
                 .zBias = -SOUTH,
                 .cellCountX = CELLS_X,
                 .cellCountZ = CELLS_Z,
                 .cellSize = CELL,
                 .faceCount = static_cast<u16>(mFaceCount)};
        gWorldCollisionActiveGrid = &mGrid;
    }
    /// 900 wide, around a point.
    void putBox(s32 x, s32 z) {
        // Four walls, 1500 high and without a lid, with their normals outward. In each the third
        // corner repeats the first one's x and z, so that add() raises the wall straight up. The
        // arrays hold four faces beyond the floor, so a field takes one box only.
        constexpr s32 HALF = 450, HIGH = -1500;
        const s32 first = mFaceCount;
        add({{x - HALF, z - HALF}, {x - HALF, z + HALF}, {x - HALF, z - HALF}}, 0, HIGH, {-4096, 0, 0, 0});
        add({{x + HALF, z + HALF}, {x + HALF, z - HALF}, {x + HALF, z + HALF}}, 0, HIGH, {4096, 0, 0, 0});
        add({{x + HALF, z - HALF}, {x - HALF, z - HALF}, {x + HALF, z - HALF}}, 0, HIGH, {0, 0, -4096, 0});
        add({{x - HALF, z + HALF}, {x + HALF, z + HALF}, {x - HALF, z + HALF}}, 0, HIGH, {0, 0, 4096, 0});
        // Every cell lists all four walls, so nobody has to work out which cells the box touches.
        // Entry 0 stays the floor.
        for (auto& column : mIds) {
            for (auto& ids : column) {
                for (s32 i = 0; i < 4; i++) {
                    ids[1 + i] = static_cast<s16>(first + i);
                }
                ids[5] = -1;
            }
        }
    }

private:
    struct Corner {
        s32 x, z;
    };
    static constexpr SVECTOR UP = {0, -4096, 0, 0};

    /// A first corner and its neighbours along both sides; the second side leads up to `high`.
    void add(const Corner (&corners)[3], s32 low, s32 high, SVECTOR normal) {
        const u16 first = static_cast<u16>(mVertexCount);
        const Corner& a = corners[0];
        const Corner& b = corners[1];
        const Corner& c = corners[2];
        // The fourth corner completes the parallelogram: b + c - a, at the height of c. For a
        // floor cell that is the corner opposite the first.
        for (const SVECTOR& vertex : {_at(a.x, low, a.z), _at(b.x, low, b.z), _at(c.x, high, c.z),
                                      _at(b.x + c.x - a.x, high, b.z + c.z - a.z)}) {
            mVertices[mVertexCount++] = vertex;
        }
        mNormals[mFaceCount] = normal;
        mFaces[mFaceCount] = {
            {first, static_cast<u16>(first + 1), static_cast<u16>(first + 2), static_cast<u16>(first + 3)},
            static_cast<u16>(mFaceCount),
            1};
        mFaceCount++;
    }
    static SVECTOR _at(s32 x, s32 y, s32 z) { return shortVector(x, y, z); }

    static constexpr s32 FACES = CELLS_X * CELLS_Z + 4;
    // The count of vertices starts at 1, so vertex 0 stays unused and the array has one more than
    // four for each face.
    SVECTOR mVertices[1 + 4 * FACES] = {}, mNormals[FACES];
    WorldCollisionGridFace mFaces[FACES];
    // One floor, four walls and the closing -1 fill the six entries.
    s16 mIds[CELLS_X][CELLS_Z][6];
    s16* mCells[CELLS_X * CELLS_Z];
    s32 mVertexCount = 1, mFaceCount = 0;
    WorldCollisionGrid mGrid = {};
};

// Schedule and area together choose a route. `waits` marks those on which he stops for her; the
// test where she falls behind does nothing for the others.
struct RouteCase {
    s32 schedule;
    u8 area;
    s32 x, z;       // where he starts
    s32 endX, endZ; // his last waypoint
    bool waits = false;
};
// A schedule leads through several areas, and an area can have a route in more than one schedule,
// as 23 has in 1 and 7. No pair may come twice, because the tests are named by it.
constexpr RouteCase ROUTES[] = {
    {1, 23, 6200, 3900, 4530, 1500, true},
    {1, 24, 3600, 2300, 940, 2320},
    {1, 25, 2700, 1600, 200, 1650},
    {1, 26, 14200, 3800, 5100, 1250, true},
    {3, 26, 13900, 3800, 21640, 3000, true},
    {7, 20, 5600, -300, -1900, 600, true},
    {7, 22, 12600, 1400, 7940, 1590, true},
    {7, 23, 2600, 1900, 1100, 7060},
    {8, 1, 3300, -300, 9100, -1560},
    {8, 2, -10600, -1300, -4960, 1380},
    {8, 3, 600, 0, 3130, 0},
    {8, 4, 7100, 2800, 10130, 2880, true},
    {9, 5, -6100, 4800, 2100, 3390},
    {10, 15, -2300, -2000, 10, -390},
    {10, 19, 700, 7900, 10380, 6240},
    {10, 20, -1800, -3700, 1980, -6660},
    {10, 24, 2900, 18, 5570, 18},
};

class BraskLeads : public Brask, public testing::WithParamInterface<RouteCase> {
protected:
    void SetUp() override {
        const RouteCase& route = GetParam();
        leaveDrawingOut();
        start(route.schedule);
        // Only the number changes, after the room has started: the test room stays, but his route
        // is chosen as if he were in that area.
        gGameSession->location.area = route.area;
        inventorySetCollectedBit(INVENTORY_COLLECTION_ID_WIRE_ROPE);
    }
    // The collected bit would otherwise stay set for the tests that follow.
    ~BraskLeads() override { inventoryClearCollectedBit(INVENTORY_COLLECTION_ID_WIRE_ROPE); }

    // Puts the field in force, him at the start facing along x, and her 700 behind in z. It leaves
    // his state and waypoint as they are, so it can also bring him back in the middle of a route.
    void setOff() {
        field.use();
        gWorldCollisionActionTriggerListHead = nullptr; // the test room's door
        standAt(GetParam().x, GetParam().z, 1024);
        placePlayer(GetParam().x, GetParam().z - 700);
    }
    // A route ends in one of two ways: it is marked complete, or he lies there in the idle state.
    // When he lies down while roaming, his state is BRASK_REST instead.
    static bool hasArrived() {
        return his().companionWork->routeComplete || (his().state == BRASK_IDLE && clip() == BRASK_CLIP_LIE);
    }
    void expectEnd() {
        // The sum of both offsets, not the straight distance: 700 off in x and 700 in z make 1400
        // and still pass.
        EXPECT_LT(std::abs(place().vx - GetParam().endX) + std::abs(place().vz - GetParam().endZ), 1500);
        EXPECT_NEAR(place().vy, 0, 64);
    }
    /// She runs after him.
    void keepClose() { placePlayer(place().vx, place().vz - 700); }

    Field field;
};

} // namespace

TEST_F(Brask, FollowsHerAndLiesDownBesideHer) {
    start();
    standAt(ROOM_WEST + 500, ROOM_MIDDLE_Z, 1024);
    placePlayer(ROOM_EAST - 500, ROOM_MIDDLE_Z + 600);
    EXPECT_TRUE(stepUntil([] { return his().state == BRASK_FOLLOW; }));
    EXPECT_TRUE(stepUntil([] { return his().state == BRASK_REST && clip() == BRASK_CLIP_LIE; }));
    EXPECT_LE(distanceToHer(he()), 768 + 64);
    EXPECT_NEAR(place().vy, 0, 16);
    step(200);
    EXPECT_EQ(clip(), BRASK_CLIP_LIE) << "as long as she stays";
    // This is beyond both distances that matter: at 1280 he gets up from his rest, and from 1536
    // on roam() lets him follow.
    placePlayer(ROOM_WEST + 500, ROOM_MIDDLE_Z);
    EXPECT_TRUE(stepUntil([] { return his().state == BRASK_FOLLOW; }));
    EXPECT_TRUE(stepUntil([] { return distanceToHer(he()) <= 768 + 64; }));
}

/// Whether he stands or lies there.
TEST_F(Brask, MakesWayForHerWhoStandsInHim) {
    start();
    for (const bool lies : {false, true}) {
        SCOPED_TRACE(lies);
        standAt(ROOM_MIDDLE_X, ROOM_MIDDLE_Z, 1024);
        // At 700 she is neither so near nor so far that he would get up, so he can lie down in the
        // second round. At 100 she stands over him; he must then get up before he makes way.
        placePlayer(ROOM_MIDDLE_X + 700, ROOM_MIDDLE_Z);
        EXPECT_TRUE(!lies || stepUntil([] { return clip() == BRASK_CLIP_LIE; }));
        placePlayer(place().vx + 100, place().vz);
        step(100);
        EXPECT_GT(distanceToHer(he()), 550);
        EXPECT_LT(distanceToHer(he()), 1000);
    }
}

TEST_F(Brask, StandsAgainAfterAHitAndPaysNothing) {
    constexpr DamageAttack BLOW = {.power = 12};
    start();
    const s16 hp = gMcSaveData[0].state.companionHp;
    // Set directly, so that the blow interrupts a doing and the test shows that he comes back to
    // standing.
    his().state = BRASK_BARK;
    strike(BLOW, GAME_ACTOR_BODY_ROOT);
    step();
    ASSERT_EQ(his().mode, GAME_ACTOR_MODE_DAMAGE);
    EXPECT_EQ(clip(), PLAYER_ANIMATION_HIT_LOW);
    EXPECT_TRUE(stepUntil([] { return his().mode == GAME_ACTOR_MODE_NORMAL; }, 60));
    EXPECT_EQ(clip(), COMPANION_CLIP_IDLE) << "he doesn't lie down";
    EXPECT_EQ(gMcSaveData[0].state.companionHp, hp);
}

TEST_F(Brask, BarksAtCreaturesAndRunsToThem) {
    leaveDrawingOut();
    for (const s16 z : {ROOM_NORTH - 400, ROOM_MIDDLE_Z}) {
        placeCreature(&gActor00700RatTaskDesc, {.x = ROOM_EAST - 400, .z = z, .rowIndex = 7});
    }
    start();
    s32 barks = 0, runs = 0;
    for (s32 frame = 0; frame < 3000; frame++) {
        // Her health is filled up each frame, so that she lasts through 3000 frames with the
        // creatures.
        gPlayerStatus.hp = gPlayerStatus.hpMax;
        step();
        // Both sums count frames, not barks or runs. Variant 1 is the bark at a creature; a run
        // counts only once he has turned, because enterGo() begins with the walking mode.
        barks += his().state == BRASK_BARK && his().attackControl.targetVariant == 1;
        runs += his().state == BRASK_GO && his().movementMode == GAME_ACTOR_MOVEMENT_COMPANION_RUN;
    }
    EXPECT_GT(barks, 100);
    EXPECT_GT(runs, 10);
}

TEST_F(Brask, FindsAWayOutOfACorner) {
    start();
    placePlayer(ROOM_EAST - 400, ROOM_SOUTH + 400);
    // Yaw 0 looks along z and 1024 along x, so 3072 looks against x. The wall is 450 away, and
    // follow() must notice it on its first tick.
    standAt(ROOM_WEST + 450, ROOM_NORTH - 450, 3072); // he looks at the west wall
    step(2);
    enterFollow(he());
    step();
    ASSERT_EQ(his().state, BRASK_WAY_OUT);
    EXPECT_TRUE(stepUntil([] { return distanceToHer(he()) <= 768 + 64; }, 6000));
}

/// What sounds under her boots sounds otherwise under his paws.
TEST_F(Brask, HasPaws) {
    start();
    // The surfaces keep a pointer to this, so it has to live as long as the steps below.
    const WorldCollisionFootstepSounds stone = {.walk = 0x1000002D};
    for (s32 i = 0; i < 8; i++) {
        surfaces()[i].footstepSounds = &stone;
    }
    standAt(ROOM_WEST + 500, ROOM_MIDDLE_Z, 1024);
    placePlayer(ROOM_EAST - 500, ROOM_MIDDLE_Z);
    s32 first = 0, second = 0;
    for (s32 frame = 0; frame < 90; frame++) {
        step();
        for (const s32 id : soundsStarted) {
            first += id == 0x40720004;
            second += id == 0x40720003;
            // Each sound that starts must come from his own set, so one of her footsteps would
            // fail here.
            EXPECT_EQ(id >> 16, 0x4072) << std::hex << id;
        }
    }
    EXPECT_GE(first, 2);
    EXPECT_GE(second, 2);
}

TEST_P(BraskLeads, ToTheEndWithHerAtHisHeels) {
    setOff();
    for (s32 frame = 0; frame < 9000 && !hasArrived(); frame++) {
        keepClose();
        step();
    }
    EXPECT_TRUE(hasArrived());
    expectEnd();
}

TEST_P(BraskLeads, RoundABox) {
    // Halfway to where he goes first.
    setOff();
    // The first run only finds out where he goes first. The box then goes halfway: between x 600
    // and 3000 it stands around 1800, with walls at 1350 and 2250. After that both are set back to
    // the start.
    ASSERT_TRUE(stepUntil([] { return his().state == BRASK_GO; }, 300));
    const VECTOR3 goal = his().destination;
    field.putBox((GetParam().x + goal.vx) / 2, (GetParam().z + goal.vz) / 2);
    setOff();
    for (s32 frame = 0; frame < 20000 && !hasArrived(); frame++) {
        keepClose();
        step();
    }
    EXPECT_TRUE(hasArrived());
    expectEnd();
}

TEST_P(BraskLeads, WaitsAndBarksWhereSheFallsBehind) {
    if (!GetParam().waits) {
        return; // he goes on alone
    }
    setOff();
    // She goes far from the start: for schedule 3 to the west end of the field, almost 25000 away,
    // else to its low edge in z.
    placePlayer(GetParam().schedule == 3 ? -11000 : GetParam().x, GetParam().schedule == 3 ? 0 : -9500);
    const auto barks = [] { return his().state == BRASK_BARK; };
    ASSERT_TRUE(stepUntil(barks, 3000));
    const VECTOR3 there = place();
    // Each round needs him to stop barking and begin again, which shows that he goes back to
    // waiting in between.
    for (s32 bark = 0; bark < 4; bark++) {
        EXPECT_TRUE(stepUntil([barks] { return !barks(); }, 300));
        EXPECT_TRUE(stepUntil(barks, 300));
    }
    EXPECT_LT(groundDistanceTo(playerActorRoot(he()), there), 600) << "he stays there";
    EXPECT_FALSE(hasArrived());
    for (s32 frame = 0; frame < 9000 && !hasArrived(); frame++) {
        keepClose();
        step();
    }
    EXPECT_TRUE(hasArrived()) << "she has come";
    expectEnd();
}

INSTANTIATE_TEST_SUITE_P(All, BraskLeads, testing::ValuesIn(ROUTES), [](const auto& route) {
    return "schedule" + std::to_string(route.param.schedule) + "area" + std::to_string(route.param.area);
});

/// In the junk yard the way on needs the wire rope, however near she is.
TEST_F(Brask, DoesNotLeaveTheJunkYardWithoutTheWireRope) {
    // It must stay alive until the last step, because the active grid points into it.
    Field field;
    start(1);
    gGameSession->location.area = area::SaltreachJunkYard;
    field.use();
    standAt(2600, 1500);
    // Begins at the waypoint where the rope is asked for, without the way there. For 900 frames
    // the index must not move although she is close; with the rope the route runs to its end.
    his().companionWork->waypointIndex = 2;
    for (s32 frame = 0; frame < 900; frame++) {
        placePlayer(place().vx, place().vz - 700);
        step();
    }
    EXPECT_EQ(his().companionWork->waypointIndex, 2);
    inventorySetCollectedBit(INVENTORY_COLLECTION_ID_WIRE_ROPE);
    EXPECT_TRUE(stepUntil([] { return his().companionWork->routeComplete != 0; }));
    inventoryClearCollectedBit(INVENTORY_COLLECTION_ID_WIRE_ROPE);
}
