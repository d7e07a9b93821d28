// What rooms use in their scenes: fades, heads that turn to each other, and boxes set into the mesh.
#include "enemies/stranger/lesser/lesser_stranger.h"
#include "gameplay/areas/room_fixture.h"
#include "gameplay/collision/collision.h"
#include "gameplay/collision/grid_patch.h"
#include "gameplay/combat/combat.h"
#include "gameplay/heroine/player_actor.h"
#include "gameplay/scripts/script.h"
#include "gameplay/views/view.h"
#include "main/frame/screen_overlay.h"
#include "main/models/model_fixture.h"
#include "main/models/tmd.h"
#include "main/tasks/task_rows.h"
#include "port/assets/assets.h"
#include "rooms/kit/scenes/after_battle.h"
#include "rooms/kit/scenes/script_scene.h"
#include "rooms/kit/scenes/talking_heads.h"
#include "rooms/kit/things/scenery.h"
#include "shared/figures/person_parts.h"
#include "shared/scene/fade.h"
#include "shared/scene/room_child.h"
#include "stages/meridane/meridane_rooms.h"

#include <algorithm>

namespace {

// --- Fades

class RoomScenes : public RoomTest {
protected:
    RoomScenes() {
        leaveDrawingOut();
        startRoom();
        step(2);
    }
    /// How dark the next frame is: 0 when nothing lies over it.
    s32 shade() {
        constexpr s32 OVER_ROOM = -15;
        step();
        s32 level = 0;
        // Adds up the red of full-width tiles at this entry, so two fades lying over each other
        // would show as a level too high. A frame without one gives 0.
        for (const auto& [entry, prim] : drawn) {
            const TILE& tile = reinterpret_cast<const ScreenOverlay*>(prim)->tile;
            if (entry == OVER_ROOM && tile.w == DISPLAY_WIDTH) {
                level += tile.r0;
            }
        }
        return level;
    }
};

TEST_F(RoomScenes, HoldUntilTheyAreLetGoOrTheirFramesAreOver) {
    // Steps of 100 from 255 go 155, 55 and then past the end, where the level is held at 0 instead
    // of -45.
    constexpr RoomFade FROM_BLACK = {.from = 255, .to = 0, .step = 100};
    for (const bool isLetGo : {false, true}) {
        SCOPED_TRACE(isLetGo);
        // Both runs hold for the three frames below, one by its count, the other because
        // roomFadeGoOn() cuts its 900 short, so the same shades must follow.
        roomFadeStart(FROM_BLACK, isLetGo ? 900 : 3);
        for (s32 i = 0; i < 3; i++) {
            EXPECT_EQ(shade(), 255) << i;
        }
        if (isLetGo) {
            roomFadeGoOn();
        }
        // A braced list is evaluated from left to right, so these are five frames in order. The
        // first is still 255, since a fade begins by showing its starting value.
        const s32 shades[] = {shade(), shade(), shade(), shade(), shade()};
        EXPECT_EQ(std::vector(std::begin(shades), std::end(shades)), (std::vector<s32>{255, 155, 55, 0, 0}));
    }
}

TEST_F(RoomScenes, TheLastOneCountsAndDarkOnesStay) {
    constexpr RoomFade TO_BLACK = {.from = 0, .to = 255, .frames = 3},
                       HALF = {.from = 120, .to = 0, .step = 9};
    // HALF would lie there at 120 for 50 frames. No frame passes between the two starts, and the
    // first shade below is 0, so nothing of it is left.
    roomFadeStart(HALF, 50);
    roomFadeStart(TO_BLACK, 0);
    const s32 shades[] = {shade(), shade(), shade(), shade()};
    EXPECT_EQ(std::vector(std::begin(shades), std::end(shades)), (std::vector<s32>{0, 85, 170, 255}));
    step(40);
    EXPECT_EQ(shade(), 255);
    roomFadeEnd();
    EXPECT_EQ(shade(), 0);
}

TEST_F(RoomScenes, ColoursOfLightComeOneByOne) {
    // Red climbs 0, 30, 60 and then 80, not 90. The second fade begins where the first ends, so
    // red stays at 80 while green and blue take two frames to 255.
    constexpr RoomFade TO_RED = {.from = 0, .to = {80, 0, 0}, .step = 30, .isLight = true},
                       TO_WHITE = {.from = {80, 0, 0}, .to = {80, 255, 255}, .frames = 2, .isLight = true};
    // Goes on by one frame at each call and looks at that frame. An empty list means that no
    // overlay was drawn.
    const auto overlay = [this] {
        constexpr s32 OVER_ROOM = -15;
        step();
        const TILE* tile = nullptr;
        for (const auto& [entry, prim] : drawn) {
            const auto* const candidate = reinterpret_cast<const ScreenOverlay*>(prim);
            if (entry == OVER_ROOM && candidate->tile.w == DISPLAY_WIDTH) {
                // Bits 5 and 6 of the draw mode word say how half-transparent pixels blend; light
                // has to be added to the picture.
                EXPECT_EQ(candidate->drawMode.code[0] >> 5 & 3, u32{BLEND_ADD});
                tile = &candidate->tile;
            }
        }
        return tile ? std::vector<s32>{tile->r0, tile->g0, tile->b0} : std::vector<s32>{};
    };
    EXPECT_TRUE(roomFadeIsOver());
    roomFadeStart(TO_RED, 0);
    EXPECT_FALSE(roomFadeIsOver());
    step(2);
    EXPECT_EQ(overlay(), (std::vector<s32>{60, 0, 0}));
    step(10);
    EXPECT_TRUE(roomFadeIsOver());
    EXPECT_EQ(overlay(), (std::vector<s32>{80, 0, 0})) << "it stays";
    // The step after this shows the starting colour, and the next frame is half way: 255 / 2 is
    // 127 in whole numbers.
    roomFadeStart(TO_WHITE, 0);
    step();
    EXPECT_EQ(overlay(), (std::vector<s32>{80, 127, 127}));
    roomFadeEnd();
}

// --- Scenery

TEST_F(RoomScenes, SceneryIsHiddenInSomeViews) {
    static constexpr RoomScenery STONE = {.place = {700, -40, 900}, .hiddenIn = viewSet(2, 5), .isLit = true};
    static MadeModel model = madeFigure(1, 0x808080);
    // The lambda captures nothing; it can reach STONE because that is static.
    static TaskDesc stone = taskRowWithModel(
        TASK_PRIORITY_PROP, [](Task* task) { sceneryRun(task, STONE); }, model.finish());
    const Task* const task = roomChildSpawn(stone, 0, 0);
    ASSERT_TRUE(task);
    for (const u8 view : {1, 2, 1}) {
        gGameSession->location.view = view;
        step();
        EXPECT_EQ(task->extra.tmd->flags, view == 2 ? TMD_HIDDEN : 0);
    }
    EXPECT_EQ(task->extra.tmd->coords[0].coord.t[2], 900);
    EXPECT_TRUE(task->extra.tmd->lightMtx);
    startRoom(ROOM_SECOND); // it ends with its room
}

// --- What follows a fight

s32 _gScenes;

TEST_F(RoomScenes, ASceneFollowsTheBattlesResult) {
    constexpr AfterBattle THANKS = {.scene = [] { _gScenes++; },
                                    .flowFlags = GAME_SESSION_FLOW_REEQUIP_WEAPON};
    auto& signals = gSceneCombatState.signals.parts;
    _gScenes = 0;
    // A flag left over from an earlier fight must not be taken for the result of this one: five
    // frames pass without the scene.
    gGameSession->battleResetPending = 1; // of the fight before
    afterBattle(THANKS);
    step(5);
    EXPECT_EQ(_gScenes, 0);
    sceneAcquireBattleRef(0);
    sceneEngageBattle();
    step(2);
    EXPECT_TRUE(gGameSession->flowFlags & GAME_SESSION_FLOW_REEQUIP_WEAPON);
    gGameSession->battleResetPending = 0; // as the battle's beginning has it
    sceneReleaseBattleRef(nullptr, 0);
    EXPECT_NE(signals.battlePhase, SCENE_COMBAT_BATTLE_ENGAGED);
    step(5);
    EXPECT_EQ(_gScenes, 0) << "its result is still shown";
    // Now the battle is released and its result is through. A count of 1 after five frames shows
    // that the scene runs once and not in every frame.
    gGameSession->battleResetPending = 1;
    step(5);
    EXPECT_EQ(_gScenes, 1);
    // Both globals outlast the test. The session is cleared but for its location, which is read
    // before the assignment.
    gSceneCombatState = {};
    *gGameSession = {.location = gGameSession->location};
}

// --- Heads

constexpr HeadAim TO_STRANGER = {.who = GAME_TASK_SLOT_PLAYER,
                                 .whom = GAME_TASK_SLOT_SCENE,
                                 .placement = 0,
                                 .yawLimit = 700,
                                 .pitchLimit = 256};

class RoomHeads : public RoomTest {
protected:
    RoomHeads() {
        leaveDrawingOut();
        placeCreature(&gLesserStrangerTaskDesc);
        startRoom();
        step(2);
        placePlayer(ROOM_MIDDLE_X - 1200, ROOM_MIDDLE_Z - 1200); // it stands half to her right
        step(10);
    }
    static constexpr s32 BREATH = 250; // what her clip turns
    /// To her side, as the head's way out goes; ONE is all the way.
    static s32 gazeAside() { return player()->extra.tmd->coords[PERSON_HEAD].coord.m[0][2]; }
};

TEST_F(RoomHeads, TurnThereAndBack) {
    const s32 ahead = gazeAside();
    headAimStart(TO_STRANGER);
    step(3);
    EXPECT_NEAR(gazeAside(), ahead, BREATH) << "nobody has asked yet";
    headAimSet(TO_STRANGER, HEAD_AIM_TOWARDS);
    // The head turns by 256 of 4096 a frame, so 8 frames are half of the way and 16 the whole.
    step(8);
    const s32 halfWay = gazeAside();
    step(8);
    const s32 there = gazeAside();
    EXPECT_GT(halfWay, ahead + 600);
    EXPECT_GT(there, halfWay + 600);

    // In the pause _turnHead() returns before it counts. The mode changes at once, but these 20
    // frames turn nothing back, and the 8 after them reach the middle.
    gEvsPlaybackPaused = 1;
    headAimSet(TO_STRANGER, HEAD_AIM_AWAY);
    step(20);
    gEvsPlaybackPaused = 0;
    step(8);
    EXPECT_NEAR(gazeAside(), halfWay, 200) << "the pause doesn't count";
    step(8);
    EXPECT_NEAR(gazeAside(), ahead, BREATH);
}

TEST_F(RoomHeads, FollowNobodyWhoHasGone) {
    const s32 ahead = gazeAside();
    headAimStart(TO_STRANGER);
    // A second start ends the first aim and puts its own in place, so a single task turns the
    // head.
    headAimStart(TO_STRANGER);
    headAimSet(TO_STRANGER, HEAD_AIM_TOWARDS);
    step(20);
    EXPECT_GT(gazeAside(), ahead + 600);
    // Without a partner the task ends itself, and the clip has the head again within three frames
    // instead of the 16 of a turn back.
    taskCallExit(creature());
    step(3);
    EXPECT_NEAR(gazeAside(), ahead, BREATH);
    headAimSet(TO_STRANGER, HEAD_AIM_TOWARDS); // it isn't there any more
    step(3);
    EXPECT_NEAR(gazeAside(), ahead, BREATH);

    headAimStart(TO_STRANGER);
    headAimSet(TO_STRANGER, HEAD_AIM_END);
    step(2);
}

TEST_F(RoomScenes, SheStandsWithHerWeapon) {
    placePlayer(ROOM_MIDDLE_X, ROOM_MIDDLE_Z);
    GameActor& heroine = *gameActorOf(player());
    for (const s32 blendFrames : {0, 10}) {
        scenePlayerStands(blendFrames);
        step(15);
        EXPECT_EQ(heroine.mode, GAME_ACTOR_MODE_SCRIPTED);
        EXPECT_EQ(heroine.animationSlots[1].currentPose.indices.setIndex, PLAYER_ANIMATION_IDLE);
    }
}

// --- Patches of the mesh

/// A mesh whose arrays have a known length, as those from the disc.
struct Patches : RoomTest {
    Patches() {
        leaveDrawingOut();
        startRoom();
        step(2);
        mBefore = gWorldCollisionActiveGrid;
        gWorldCollisionActiveGrid = &mesh;
        // Bytes divided by the size of one normal; at most 200, which fits a u8.
        normals = static_cast<u8>(std::min<u64>(cyAssetBindingBytes(mesh.normals) / sizeof(SVECTOR), 200));
        // Numbers that tell the vertices apart: vertex 3 is (103, -21, 6).
        for (s16 i = 0; i < 4; i++) {
            mesh.vertices[i] = shortVector(100 + i, -7 * i, 3 + i);
        }
        mesh.normals[0] = {0, 4096, 0, 0};
        mesh.faces[0] = {{1, 2, 3, 0xFFFF}, 0, 4};
    }
    ~Patches() override {
        // The mesh belongs to the game's data and not to the fixture, so what the constructor
        // wrote is wiped for the next test.
        std::fill_n(mesh.vertices, 4, SVECTOR{});
        mesh.normals[0] = {};
        mesh.faces[0] = {};
    }
    WorldCollisionGrid& mesh = *gMeridaneFireEscapeCollisionRoomResources[0].grid;
    u8 normals;

private:
    WorldCollisionGrid* mBefore;
};

constexpr SVECTOR NORMAL[] = {{-4096, 0, 0, 0}};
constexpr SVECTOR CORNERS[] = {{10, 20, 30, 0}, {10, -500, 30, 0}, {10, 20, 900, 0}, {10, -500, 900, 0}};
constexpr WorldCollisionGridFace FACE[] = {{{0, 1, 2, 3}, 0, 5}};
constexpr GridPatch WALL = {.normals = NORMAL,
                            .vertices = CORNERS,
                            .faces = FACE,
                            .normalCount = 1,
                            .vertexCount = 4,
                            .faceCount = 1};

TEST_F(Patches, GoWithTheirRoom) {
    // The second one lies over a part of the first.
    constexpr GridPatch CORNER = {.vertices = CORNERS, .firstVertex = 2, .vertexCount = 1};
    EXPECT_TRUE(gridPatchApply(WALL, {1000, 0, 5, 0}));
    EXPECT_EQ(mesh.vertices[3].vx, 1010);
    EXPECT_EQ(mesh.vertices[3].vz, 905);
    EXPECT_EQ(mesh.normals[0].vx, -4096);
    EXPECT_EQ(mesh.faces[0].surfaceClass, 5);
    // Its one corner, CORNERS[0], goes to vertex 2 of the mesh: y is 20 - 60.
    EXPECT_TRUE(gridPatchApply(CORNER, {0, -60, 0, 0}));
    EXPECT_EQ(mesh.vertices[2].vy, -40);
    // The place counts from the patch's own corners, not from where it lay before: 10 + 2000, not
    // 1010 + 2000.
    EXPECT_TRUE(gridPatchApply(WALL, {2000, 0, 5, 0})) << "it moves";
    EXPECT_EQ(mesh.vertices[2].vx, 2010);

    // Vertex 2 has been written three times, yet it must come back as the mesh had it before the
    // first: x 102, y -14.
    startRoom(ROOM_SECOND);
    for (s16 i = 0; i < 4; i++) {
        EXPECT_EQ(mesh.vertices[i].vx, 100 + i);
        EXPECT_EQ(mesh.vertices[i].vy, -7 * i);
    }
    EXPECT_EQ(mesh.normals[0].vy, 4096);
    EXPECT_EQ(mesh.faces[0].surfaceClass, 4);
}

TEST_F(Patches, CanBeTakenOut) {
    constexpr GridPatch CORNER = {.vertices = CORNERS, .firstVertex = 2, .vertexCount = 1};
    gridPatchEnd(WALL); // there is none yet
    EXPECT_TRUE(gridPatchApply(WALL, {1000, 0, 5, 0}));
    EXPECT_TRUE(gridPatchApply(CORNER, {0, -60, 0, 0}));
    // Vertex 2 goes back to the mesh's own -7 * 2, not to the 20 that the wall had put there.
    gridPatchEnd(CORNER);
    EXPECT_EQ(mesh.vertices[2].vy, -14);
    EXPECT_EQ(mesh.vertices[3].vx, 1010) << "the wall's other corners stay";
    gridPatchEnd(WALL);
    for (s16 i = 0; i < 4; i++) {
        EXPECT_EQ(mesh.vertices[i].vx, 100 + i);
    }
    EXPECT_EQ(mesh.normals[0].vy, 4096);
    EXPECT_EQ(mesh.faces[0].surfaceClass, 4);
    EXPECT_TRUE(gridPatchApply(WALL, {})) << "once more";
    startRoom(ROOM_SECOND);
    EXPECT_EQ(mesh.vertices[3].vx, 103);
}

TEST_F(Patches, MayComeBeforeTheRoomsOwnTask) {
    gameSetTaskSlot(nullptr, GAME_TASK_SLOT_ROOM);
    EXPECT_TRUE(gridPatchApply(WALL, {}));
    EXPECT_EQ(mesh.vertices[3].vx, 10);
    startRoom(ROOM_SECOND);
    EXPECT_EQ(mesh.vertices[3].vx, 103);
}

TEST_F(Patches, StandAroundAFigure) {
    // She looks along the x axis: what was to her front, along z, is there now.
    constexpr MATRIX FIGURE = {.m = {{0, 0, 4096}, {0, 4096, 0}, {-4096, 0, 0}}, .t = {5000, 10000, -300}};
    // This is the same grid as mesh, so the box is read from the very arrays that the patch
    // writes.
    WorldCollisionGrid& box = *gMeridaneFireEscapeCollisionRoomResources[0].grid;
    box.normals[0] = {0, 0, 4096, 0};
    // Turned, (200, -50, 700) becomes (700, -50, -200), and the figure's place makes that (5700,
    // 9950, -500). The normal is turned but not moved.
    box.vertices[1] = {200, -50, 700, 0};
    EXPECT_TRUE(gridPatchApplyBoxAround(box, FIGURE));
    EXPECT_EQ(mesh.normals[0].vx, 4096);
    EXPECT_EQ(mesh.normals[0].vz, 0);
    EXPECT_EQ(mesh.vertices[1].vx, 5700);
    EXPECT_EQ(mesh.vertices[1].vy, 9950);
    EXPECT_EQ(mesh.vertices[1].vz, -500);
    EXPECT_FALSE(gridPatchApplyBoxAround({}, FIGURE));
}

TEST_F(Patches, AreLeftOutWhereTheMeshIsTooShort) {
    GridPatch behind = WALL;
    // From here the wall's normal no longer fits. The vertices and the face would, but the patch
    // is refused as a whole and leaves them alone.
    behind.firstNormal = normals;
    EXPECT_FALSE(gridPatchApply(behind, {}));
    EXPECT_EQ(mesh.vertices[0].vx, 100);
    EXPECT_EQ(mesh.faces[0].surfaceClass, 4);
    EXPECT_FALSE(gridPatchApplyBox({}, {})) << "the disc has no such box";
    // The mesh is its own box here, moved by 9: vertex 3 goes from 103 to 112.
    EXPECT_TRUE(gridPatchApplyBox(mesh, {9, 0, 0, 0})) << "all of it";
    EXPECT_EQ(mesh.vertices[3].vx, 112);
    gWorldCollisionActiveGrid = nullptr;
    EXPECT_FALSE(gridPatchApply(WALL, {}));
}

// --- Sprites of a view

TEST_F(RoomScenes, ASpriteIsHiddenInItsViewAlone) {
    SpriteBatch batches[2][3] = {};
    // Stages and rooms count from 1, the tables from 0.
    SpriteView* const views = gSpriteAreaTables[ROOM_STAGE - 1]->areaViews[ROOM_FIRST - 1];
    views[0].batches = batches[0];
    views[1].batches = batches[1];
    // Views count from 1 and batches from 0, so this is batches[1][1].
    sceneHideSprite(2, 1, true);
    EXPECT_EQ(batches[1][1].hidden, 1);
    EXPECT_EQ(batches[0][1].hidden + batches[1][0].hidden + batches[1][2].hidden, 0);
    sceneHideSprite(2, 1, false);
    EXPECT_EQ(batches[1][1].hidden, 0);
    // The batches live on this function's stack, and the table outlives them.
    views[0].batches = views[1].batches = nullptr;
}

} // namespace
