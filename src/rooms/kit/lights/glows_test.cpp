// The glows of rooms: what each shape draws, how it flickers, and that nothing comes from behind the camera.
#include "rooms/kit/lights/glows.h"

#include "main/frame/display.h"
#include "main/frame/frame_fixture.h"
#include "main/models/coord.h"
#include "rooms/kit/lights/room_effects.h"
#include "rooms/kit/views.h"
#include "vantic/libgte.h"

#include <map>

namespace {

constexpr SVECTOR AHEAD[] = {{100, 0, 2000, 0}, {-300, 200, 2200, 0}};
constexpr SVECTOR BEHIND[] = {{100, 0, -2000, 0}, {-300, 200, -2200, 0}};
const GlowRow* _gGlow;
const SVECTOR* _gPoints;

class Glows : public FrameTest {
protected:
    Glows() {
        gfxResetView();
        SetGeomScreen(320);
        gDisplayState.animFrame = 0;
    }

    /// Without the packets that make them add up.
    std::vector<const P_TAG*> draw(const GlowRow& glow, const SVECTOR* points) {
        // The task function captures nothing, so the row and the points reach it through these
        // variables.
        _gGlow = &glow;
        _gPoints = points;
        spawn([](Task* task) {
            glowDraw(*_gGlow, _gPoints);
            // Ends after one draw, so that the next call does not get this glow again.
            taskKill(task);
        });
        step();
        std::vector<const P_TAG*> shapes;
        for (const DrawnPrim& entry : drawn) {
            const u8 code = reinterpret_cast<const POLY_G4*>(entry.prim)->code;
            // Packets from 0xE0 on set the GPU's drawing mode and draw nothing.
            if (code < 0xE0) {
                EXPECT_TRUE(code & 2) << "translucent";
                shapes.push_back(entry.prim);
            }
        }
        return shapes;
    }
    /// The brightest colour of a corner.
    static std::vector<s32> light(const std::vector<const P_TAG*>& shapes) {
        std::vector<s32> best = {0, 0, 0};
        for (const P_TAG* prim : shapes) {
            const auto& quad = *reinterpret_cast<const POLY_G4*>(prim);
            // Vectors compare channel by channel from red on, so this picks one whole colour, not
            // the best of each channel. The third corner is where these shapes have their lit
            // middle.
            best = std::max(best, {quad.r2, quad.g2, quad.b2});
        }
        return best;
    }
};

TEST_F(Glows, AreSeenAheadOfTheCameraOnly) {
    // A tube is two halves of three pieces each; a disc is 4 wedges; a disc with rays is 16 wedges
    // and 4 rays; a diamond is 2 quads, and 2 more with thin rays.
    constexpr size_t PRIMS[GLOW_SHAPES] = {1, 1, 6, 6, 6, 6, 6, 6, 4, 4, 4, 20, 20, 4, 4, 4, 2, 2, 4, 20};
    for (s32 shape = 0; shape < GLOW_SHAPES; shape++) {
        SCOPED_TRACE(shape);
        const GlowRow glow = {
            .shape = static_cast<GlowShape>(shape), .scale = 300, .angle = 300, .pulse = 90, .color = 0x123};
        EXPECT_EQ(draw(glow, AHEAD).size(), PRIMS[shape]);
        EXPECT_EQ(draw(glow, BEHIND).size(), 0u);
    }
}

TEST_F(Glows, FlickerInTheirColours) {
    // The colours expected in an even and in an odd frame. In 0x1011 the top digit lies outside
    // the three channels and must change nothing.
    struct {
        GlowShape shape;
        u16 color;
        std::vector<s32> even, odd;
    } const cases[] = {
        {GLOW_GREY_CAPSULE, 0, {32, 32, 32}, {48, 48, 48}},
        {GLOW_DIM_CAPSULE, 0, {32, 32, 32}, {40, 40, 40}},
        {GLOW_BEAM, 0x210, {64, 32, 0}, {80, 40, 0}},
        {GLOW_RED_DISC, 0, {32, 0, 0}, {40, 0, 0}},
        {GLOW_FACTOR_DISC, 0x011, {0, 32, 32}, {0, 40, 40}},
        {GLOW_CAPSULE, 0x1011, {0, 16, 16}, {8, 24, 24}},
        {GLOW_DISC, 0x421, {64, 32, 16}, {72, 40, 24}},
        {GLOW_TINTED_DISC, 0x4F2, {64, 240, 32}, {96, 16, 64}}, // the brightest channel wraps around
    };
    for (const auto& glow : cases) {
        SCOPED_TRACE(glow.shape);
        const GlowRow row = {.shape = glow.shape, .scale = 300, .color = glow.color};
        gDisplayState.animFrame = 5; // a step counts on first
        EXPECT_EQ(light(draw(row, AHEAD)), glow.even);
        gDisplayState.animFrame = 6;
        EXPECT_EQ(light(draw(row, AHEAD)), glow.odd);
    }
}

TEST_F(Glows, SwellAndFade) {
    // For the beacon 4 * 32 is the peak of 128, and 3 * 85 = 255 leaves 1. For signals 14 * 9 =
    // 126 doubles to 252, while 14 * 10 = 140 is past the middle and gives 2 * (255 - 140) = 230.
    // For the star 64 * 16 is a quarter turn, the top of the sine; the disc's digit 5 takes 5 *
    // 240 / 15 = 80 of that.
    struct {
        GlowShape shape;
        s16 pulse;
        u16 color;
        u32 frame;
        std::vector<s32> light;
    } const cases[] = {
        {GLOW_BEACON, 4, 0, 32, {128, 0, 0}},
        {GLOW_BEACON, 3, 0, 85, {1, 0, 0}},
        {GLOW_BEACON, 0, 0, 32, {0, 0, 0}},
        {GLOW_SIGNAL, 14, 0, 9, {252, 0, 0}},
        {GLOW_SIGNAL_STAR, 14, 0x0FF, 10, {0, 230, 230}},
        {GLOW_STAR, 64, 0, 16, {240, 0, 0}},
        {GLOW_DISC, 64, 0x500, 16, {80, 0, 0}}, // flickers without a pulse
    };
    for (const auto& glow : cases) {
        SCOPED_TRACE(testing::Message() << +glow.shape << " in frame " << glow.frame);
        gDisplayState.animFrame = glow.frame - 1; // a step counts on first
        const GlowRow row = {.shape = glow.shape, .scale = 300, .pulse = glow.pulse, .color = glow.color};
        EXPECT_EQ(light(draw(row, AHEAD)), glow.light);
    }
}

TEST_F(Glows, TakeARoomsOwnPicture) {
    static constexpr EffectCell CELL = {.page = 0x2B, .clut = 0x4384, .u = 120, .v = 16, .span = 39};
    gDisplayState.animFrame = 6;
    const GlowRow lamp = {.shape = GLOW_FLARE, .scale = 300, .level = 96, .flicker = 12, .cell = &CELL};
    const std::vector<const P_TAG*> shapes = draw(lamp, AHEAD);
    ASSERT_EQ(shapes.size(), 1u);
    const auto& quad = *reinterpret_cast<const POLY_FT4*>(shapes[0]);
    // Drawn in frame 7, an odd one, so the flicker counts: 96 + 12.
    EXPECT_EQ(quad.r0, 108);
    EXPECT_EQ(quad.u0, 120);
    EXPECT_EQ(quad.v0, 16);
    EXPECT_EQ(quad.clut, 0x4384);
}

TEST_F(Glows, FallThroughWindowsInTheLightOfTheHour) {
    static constexpr SVECTOR WINDOW[] = {{-300, -600, 2000, 0}, {300, -600, 2000, 0}, {300, -200, 2000, 0},
                                         {-300, -200, 2000, 0}, {-300, 300, 1500, 0}, {300, 300, 1500, 0},
                                         {300, 300, 1200, 0},   {-300, 300, 1200, 0}};
    static GlowPrism hour;
    const auto light = [this](GlowPrism of) {
        hour = of;
        // Frame 4 has a swing of 0, which leaves the plain levels; moonlight's red is 16 * 3 / 4 =
        // 12.
        gDisplayState.animFrame = 3; // a step counts on first
        spawn([](Task* task) {
            actorRenderComposeCoord(&gGfxViewCoord);
            glowDrawPrism(&gGfxViewCoord, WINDOW, hour);
            taskKill(task);
        });
        step();
        const POLY_G4* pane = nullptr;
        for (const DrawnPrim& entry : drawn) {
            const auto* const quad = reinterpret_cast<const POLY_G4*>(entry.prim);
            // The last quad found will do: each of the five begins at a corner of the window,
            // which has the light's full colour.
            pane = quad->code < 0xE0 ? quad : pane;
        }
        // Without a quad the list is empty and the comparison fails, instead of a null pointer
        // being read.
        return pane ? std::vector<s32>{pane->r0, pane->g0, pane->b0} : std::vector<s32>{};
    };
    EXPECT_EQ(light(PRISM_MOONLIGHT), (std::vector<s32>{12, 16, 16}));
    EXPECT_EQ(light(PRISM_DAYLIGHT), (std::vector<s32>{24, 24, 24}));
    EXPECT_EQ(light(PRISM_FAINT_DAYLIGHT), (std::vector<s32>{20, 20, 20}));
}

TEST_F(Glows, MayLieNearerThanTheirPoint) {
    const auto width = [this](s16 nearer, s16 z) {
        const SVECTOR at[] = {{0, 0, z, 0}};
        const auto shapes = draw({.shape = GLOW_FLARE, .scale = 300, .nearer = nearer}, at);
        const auto& quad = *reinterpret_cast<const POLY_FT4*>(shapes.at(0));
        return quad.x1 - quad.x0;
    };
    // Depth is a quarter of z: 564 gives 141, less 1 and 64 is 76, the same as 308 gives without a
    // shift.
    EXPECT_EQ(width(64, 564), width(0, 564 - 4 * 64));
    // 80 less 1 is 79, not more than 64 + 16, so the shift is left out.
    EXPECT_EQ(width(64, 80 * 4), width(0, 80 * 4)) << "too near for that";
}

TEST_F(Glows, ComeWithTheirView) {
    static constexpr GlowRow LAMPS[] = {
        {.view = 3, .shape = GLOW_DISC, .scale = 200, .color = 0x111},
        {.views = viewSet(4, 37), .shape = GLOW_STAR, .point = 1, .scale = 200},
        {.shape = GLOW_SIGNAL, .point = 1, .scale = 200, .pulse = 9}, // where the disc says so
    };
    // One entry for each point, with bit `view - 1` for a view. Point 0 has all bits set, yet its
    // lamp shows in view 3 alone, since a row with a view of its own does not ask here.
    static const u16 POINT_VIEWS[] = {0xFFFF, 1 << (5 - 1) | 1 << (6 - 1)};
    static constexpr RoomEffects ROOM = {.has = GOLEM_EFFECTS,
                                         .dustViews = viewSet(2, 37),
                                         .glows = LAMPS,
                                         .points = AHEAD,
                                         .pointViews = POINT_VIEWS,
                                         .glowViews = GLOWS_BY_VIEW_NUMBER};
    // Not killed after a step, so the one task runs through all the views below.
    spawn([](Task* task) { roomEffectsRun(task, ROOM); });
    const std::map<u8, size_t> shapesByView = {{1, 0}, {3, 4}, {4, 4}, {5, 2}, {6, 2}, {7, 0}, {37, 4}};
    for (const auto& [view, shapes] : shapesByView) {
        SCOPED_TRACE("view " + std::to_string(view));
        gGameSession->location.view = view;
        step();
        // Twice, because each shape comes with a packet that makes it add up.
        EXPECT_EQ(drawn.size(), 2 * shapes);
    }
    EXPECT_EQ(gRoomEffectFlashId, EffectRow::roomVisualEffectsFlashTask);
    EXPECT_EQ(gRoomEffectHaloId, 0);
    // These ids are globals that outlive the test, so later tests would find them set.
    gRoomEffectFlashId = gRoomEffectTwinTrailId = gRoomEffectSparkBurstId = 0;
}

} // namespace
