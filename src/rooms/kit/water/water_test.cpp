// Water in rooms: who raises ripples, how long they and the drops live, and how the surface moves.
#include "rooms/kit/water/water.h"

#include "gameplay/areas/room_fixture.h"
#include "gameplay/combat/combat.h"
#include "gameplay/effects/effect.h"
#include "gameplay/effects/effect_fixture.h"
#include "main/disc/fs.h"
#include "main/frame/display.h"
#include "main/memory/random.h"
#include "main/models/coord.h"
#include "main/pads/pad.h"
#include "main/tasks/session.h"
#include "platform/sdl3_gpu/drawing.h"
#include "vantic/libgte.h"

#include <set>

namespace {

// The tests count and spawn the two effects by these ids, and the fixture also puts them in the
// room's own globals for as long as a test lasts.
constexpr s32 RIPPLE = EffectRow::waterRippleTask;
constexpr s32 DRIFT = EffectRow::waterDriftTask;
constexpr s16 SURFACE_Y = -420;
constexpr SVECTOR ON_WATER = {ROOM_MIDDLE_X, SURFACE_Y, ROOM_MIDDLE_Z, 0};

class Water : public RoomTest {
protected:
    Water() {
        // The combat state is global. An actorControl left over from another test would hold the
        // effects still, as AScenePausesOrEndsIt shows.
        gSceneCombatState = {};
        leaveDrawingOut();
        startRoom();
        step();
        // Both ids are globals that outlast the test, so the destructor sets them back to 0.
        gRoomEffectWaterRippleId = RIPPLE;
        gRoomEffectWaterSprayId = DRIFT;
    }
    ~Water() override { gRoomEffectWaterRippleId = gRoomEffectWaterSprayId = 0; }

    /// The pictures with this palette in the last frame.
    std::vector<const POLY_FT4*> shown(const WaterPicture& picture) const {
        std::vector<const POLY_FT4*> found;
        for (const DrawnPrim& entry : drawn) {
            const auto* const quad = reinterpret_cast<const POLY_FT4*>(entry.prim);
            // 0x2C is the GPU's code for a textured flat quad. The mask drops the two low bits,
            // blending and raw texture, so a translucent picture counts as well. The palette is
            // compared only once the code has shown that the primitive is such a quad.
            if ((quad->code & 0xFC) == 0x2C && quad->clut == picture.palette) {
                found.push_back(quad);
            }
        }
        return found;
    }
};

TEST_F(Water, ARippleGrowsAndFadesForThirtyTwoFrames) {
    ASSERT_TRUE(effectSpawn(RIPPLE, nullptr, 64, &ON_WATER));
    std::vector<s32> lights;
    // Forty frames are eight more than a ripple should last, so one that lived too long would add
    // lights and fail the count.
    for (s32 frame = 0; frame < 40; frame++) {
        step();
        for (const POLY_FT4* const ring : shown(WATER_RIPPLE_PICTURE)) {
            lights.push_back(ring->r0);
        }
    }
    // A fall of 2 a frame fits all three numbers: 64, 62 and so on down to 2 makes 32 values.
    ASSERT_EQ(lights.size(), 32u);
    EXPECT_EQ(lights.front(), 64);
    EXPECT_EQ(lights.back(), 2);
    EXPECT_EQ(effectsLiving(RIPPLE), 0);
}

TEST_F(Water, DropsLiveForEightPictures) {
    const struct {
        // The expected life is eight pictures times the second argument of waterSpray, and one
        // frame more: 8 * 2 + 1 = 17 and 8 * 3 + 1 = 25. An argument of 0 counts like 1, which
        // gives 9.
        s32 argument, frames;
        const WaterPicture& picture;
        bool moves;
    } rows[] = {
        {waterSpray(300, 2, 0, WATER_LAUNCH_SPRAY), 17, WATER_PICTURES.drop, true},
        {waterSpray(200, 0, 0, WATER_LAUNCH_NONE | WATER_IS_UPRIGHT), 9, WATER_PICTURES.spray, false},
        {waterSpray(200, 3, 9, WATER_LAUNCH_JET | WATER_IS_UPRIGHT), 25, WATER_PICTURES.spray, true},
    };
    for (const auto& row : rows) {
        SCOPED_TRACE(testing::Message() << std::hex << row.argument);
        const EffectWork* const drop = effectSpawn(DRIFT, nullptr, row.argument, &ON_WATER);
        ASSERT_TRUE(drop);
        const s32* const place = effectCoordOf(drop->task)->coord.t;
        // Five steps fall within the shortest life, nine frames, so the picture and the place are
        // read while the drop still exists.
        step(5);
        EXPECT_EQ(shown(row.picture).size(), 1u);
        EXPECT_EQ(place[1] != SURFACE_Y, row.moves);
        // This brings the total to one frame short of the end. For 17 frames that is 5 + 11 = 16,
        // where the drop must still live, and the single step after it must end it.
        step(row.frames - 6);
        EXPECT_EQ(effectsLiving(DRIFT), 1);
        step();
        EXPECT_EQ(effectsLiving(DRIFT), 0);
    }
}

TEST_F(Water, ADropKeepsTheSpeedThatItIsGiven) {
    EffectWork* const drop =
        effectSpawn(DRIFT, nullptr, waterSpray(300, 9, 32, WATER_LAUNCH_ANY_WAY), &ON_WATER);
    ASSERT_TRUE(drop);
    // The speed is set after the spawn but before the first step, so it has to take the place of
    // whatever the launch kind would have given.
    drop->move = {30, -100, 7, 0};
    const s32* const place = effectCoordOf(drop->task)->coord.t;
    step(3);
    // Three steps make two moves, because the drop stays where it was put in its first frame.
    EXPECT_EQ(place[0], ROOM_MIDDLE_X + 2 * 30);
    // The second move is 6 shorter than the first, -100 and then -94, so the drop ends at -420 -
    // 194 = -614. Negative y is up, and the pull downwards is added between moves.
    EXPECT_EQ(place[1], SURFACE_Y - 100 - 94) << "it falls";
}

TEST_F(Water, AScenePausesOrEndsIt) {
    const EffectWork* const ripple = effectSpawn(RIPPLE, nullptr, 64, &ON_WATER);
    const EffectWork* const drop =
        effectSpawn(DRIFT, nullptr, waterSpray(300, 5, 32, WATER_LAUNCH_SPRAY), &ON_WATER);
    ASSERT_TRUE(ripple && drop);
    step(4);
    // Each value other than 0 has to pause the water in the same way.
    for (const u8 control : {1, 2, 3}) {
        gSceneCombatState.actorControl = control;
        // One step lets the new control take effect before the two values to compare are read.
        step();
        const s16 half = ripple->scale, age = drop->age;
        // Fifty frames outlast a ripple's 32 and this drop's 8 * 5 + 1 = 41, so either would be
        // gone if it had gone on running.
        step(50);
        EXPECT_EQ(ripple->scale, half);
        EXPECT_EQ(drop->age, age);
        EXPECT_EQ(shown(WATER_RIPPLE_PICTURE).size(), 1u) << "it is seen all the same";
        EXPECT_EQ(shown(WATER_PICTURES.drop).size(), 1u);
    }
    gSceneCombatState.actorControl = 0;
    // This is a request, which the effects get two frames to carry out. Control is back at 0 by
    // then, so they are running again when they end.
    roomEffectRequestCancelAll();
    step(2);
    EXPECT_EQ(effectsLiving(RIPPLE) + effectsLiving(DRIFT), 0);
}

// --- Who wades

void _wade(Task* task) {
    // The first run watches the feet and then wades in the same call. Later runs only wade.
    if (task->state == 0) {
        task->state = 1;
        waterWatchFeet();
    }
    waterWade();
}

TEST_F(Water, OnlyWhoStandsBelowTheSurfaceRaisesRipples) {
    const struct {
        // y grows downwards, so SURFACE_Y + 500 = 80 puts the surface lower than in the other
        // rows. There even walking may raise nothing.
        s16 surface;
        u16 pad;
        bool ripples, sprays;
    } rows[] = {{SURFACE_Y, 0, true, false},
                {SURFACE_Y, PAD_UP, true, true},
                {SURFACE_Y + 500, PAD_UP, false, false}};
    // A fixed seed makes the random draws the same in each run of the test.
    gRandomLcgState = 12345;
    for (const auto& row : rows) {
        SCOPED_TRACE(testing::Message() << row.surface << ", pad " << row.pad);
        placePlayer(ROOM_MIDDLE_X, ROOM_SOUTH + 500);
        // She settles with no button held before the water level is set and the wading task
        // starts.
        step(40);
        gGameSession->waterY = row.surface;
        Task* const wading = spawn(_wade);
        s32 ripples = 0, sprays = 0;
        gGameSession->padHeld = row.pad;
        for (s32 frame = 0; frame < 60; frame++) {
            step();
            // This adds up how many live in each frame, so one ripple is counted many times. Only
            // whether the sum is above 0 has a meaning.
            ripples += effectsLiving(RIPPLE);
            sprays += effectsLiving(DRIFT);
        }
        gGameSession->padHeld = 0;
        EXPECT_EQ(ripples > 0, row.ripples);
        EXPECT_EQ(sprays > 0, row.sprays);
        // The wading task goes first, so that nothing new is raised. The 60 frames then let the
        // ripples of this row, which last 32, die out before the next row counts.
        taskKill(wading);
        step(60);
    }
    gGameSession->waterY = 0;
}

// --- The surface

constexpr WaterSurface POOL[] = {
    {.x = -600, .z = 2000, .width = 1600, .depth = 800, .strips = 16, .bands = 2},
    {.x = -600, .z = 2800, .width = 300, .depth = 900, .strips = 3, .axis = WATER_ALONG_Z, .bands = 1}};
// Red tells the lines apart. It is 128 along the near edge and 32 along the line where the two
// bands meet.
constexpr WaterLook LOOK = {.bands = {{{128, 0, 0}, {32, 32, 32}}, {{32, 32, 32}, {96, 0, 0}}}, .swing = 64};
// A task function can't capture anything, so the frame number reaches it through this variable.
s32 _gFrame;

class WaterSurfaces : public FrameTest {
protected:
    WaterSurfaces() {
        gfxResetView();
        SetGeomScreen(320);
    }

    // Draws the pool once, from a task that ends itself, so that a second call doesn't find the
    // first one still drawing.
    std::vector<const POLY_G4*> draw(s32 frame) {
        _gFrame = frame;
        spawn([](Task* task) {
            waterDraw(POOL, LOOK, 400, _gFrame);
            taskKill(task);
        });
        step();
        std::vector<const POLY_G4*> strips;
        for (const DrawnPrim& entry : drawn) {
            const auto* const strip = reinterpret_cast<const POLY_G4*>(entry.prim);
            // 0x3A is a shaded quad with four colors and blending on.
            if (strip->code == 0x3A) {
                strips.push_back(strip);
            }
        }
        return strips;
    }
};

TEST_F(WaterSurfaces, RollBetweenEdgesThatStandStill) {
    const auto heights = [this](s32 frame) {
        std::set<s32> edges, crests;
        const std::vector<const POLY_G4*> strips = draw(frame);
        // The first surface gives 2 bands of 16 strips and the second 1 band of 3, which makes 35.
        EXPECT_EQ(strips.size(), 2u * 16 + 3);
        for (const POLY_G4* const strip : strips) {
            const auto* const bytes = reinterpret_cast<const u8*>(strip);
            EXPECT_TRUE(bytes >= gFsActorBuffer2Base && bytes < gFsActorBuffer2Base + FS_ACTOR_BUFFER_BYTES)
                << "no primitives are taken from the frame";
            (strip->r0 == 32 ? crests : edges).insert(strip->y0);
        }
        return std::pair(edges, crests);
    };
    const auto [edges, crests] = heights(0);
    const auto [laterEdges, laterCrests] = heights(20);
    EXPECT_EQ(edges, laterEdges);
    // More than four different heights show that the inner line is a wave and not a flat line that
    // moves as a whole.
    EXPECT_GT(crests.size(), 4u);
    EXPECT_NE(crests, laterCrests);
}

/// The water's near side lies lower on the screen than its end there.
TEST_F(WaterSurfaces, EndWhereOnlyTheWiderPictureShowsIt) {
    // With right 0 and down 1 the limit is a plain screen height: in view 5 the water may reach
    // down to y = 60.
    static constexpr WaterEdge END = {.view = 5, .right = 0, .down = 1, .limit = 60};
    static constexpr WaterSurface SHORE[] = {
        {.x = -600, .z = 2000, .width = 1600, .depth = 800, .strips = 4, .bands = 1, .edge = &END}};
    const auto nearSide = [this](u8 view, bool isWide) {
        gGameSession->location.view = view;
        gGpu.widescreen = isWide;
        spawn([](Task* task) {
            waterDraw(SHORE, LOOK, 400, 0);
            taskKill(task);
        });
        step();
        // The setting is global, so it is put back before anything else is drawn.
        gGpu.widescreen = false;
        const POLY_G4* strip = nullptr;
        for (const DrawnPrim& entry : drawn) {
            const auto* const found = reinterpret_cast<const POLY_G4*>(entry.prim);
            strip = found->code == 0x3A ? found : strip;
        }
        return strip ? std::pair<s32, s32>(strip->y0, strip->r0) : std::pair(0, 0);
    };
    // The near side lies at 400 * 320 / 2000 = 64. It stays there with its full red when the
    // picture is narrow, and in the next line when the view isn't the edge's own.
    EXPECT_EQ(nearSide(5, false), std::pair(64, 128));
    EXPECT_EQ(nearSide(4, true), std::pair(64, 128));
    const auto [y, red] = nearSide(5, true);
    // The corner is drawn back from 64 to 60. That is a depth of about 400 * 320 / 60 = 2133, some
    // way into the band, so its red has already begun to fall from 128 towards 32.
    EXPECT_EQ(y, 60);
    EXPECT_LT(red, 128) << "it takes on what the water has there";
}

} // namespace
