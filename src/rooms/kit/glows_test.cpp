// The glows of rooms: what each shape draws, how it flickers, and that nothing comes from behind the camera.
#include "rooms/kit/glows.h"

#include "gameplay/models/coord.h"
#include "main/frame/frame_fixture.h"
#include "main/frame/gamemain.h"
#include "rooms/kit/effects.h"
#include "rooms/kit/views.h"
#include "vantic/libgte.h"

namespace {

constexpr SVECTOR AHEAD[] = {{100, 0, 2000, 0}, {-300, 200, 2200, 0}};
constexpr SVECTOR BEHIND[] = {{100, 0, -2000, 0}, {-300, 200, -2200, 0}};
// The task's function is a lambda without captures, so `draw` hands it the row and the points
// through these.
const GlowRow* _gGlow;
const SVECTOR* _gPoints;

// Each test starts from the same camera, projection distance and frame count, since both the
// number of shapes and their flicker are compared exactly.
class Glows : public FrameTest {
protected:
    Glows() {
        gfxResetView();
        SetGeomScreen(320);
        gDisplayState.animFrame = 0;
    }

    /// Without the packets that make them add up.
    std::vector<const P_TAG*> draw(const GlowRow& glow, const SVECTOR* points) {
        // Draws the glow once: the task kills itself after its only turn, and one step collects
        // what it drew.
        _gGlow = &glow;
        _gPoints = points;
        spawn([](Task* task) {
            glowDraw(*_gGlow, _gPoints);
            taskKill(task);
        });
        step();
        std::vector<const P_TAG*> shapes;
        for (const DrawnPrim& entry : drawn) {
            const u8 code = reinterpret_cast<const POLY_G4*>(entry.prim)->code;
            // Packet codes from 0xE0 up change drawing settings and are no shapes. In a shape's
            // code, the bit of value 2 makes it translucent.
            if (code < 0xE0) {
                EXPECT_TRUE(code & 2) << "translucent";
                shapes.push_back(entry.prim);
            }
        }
        return shapes;
    }
    /// The brightest colour of a corner.
    static std::vector<s32> light(const std::vector<const P_TAG*>& shapes) {
        // Vectors compare from the front, so the greatest red wins and green only breaks a tie:
        // {64, 0, 0} beats {32, 240, 0}. The result is the colour of one quad's third corner, not
        // a maximum for each channel.
        std::vector<s32> best = {0, 0, 0};
        for (const P_TAG* prim : shapes) {
            const auto& quad = *reinterpret_cast<const POLY_G4*>(prim);
            best = std::max(best, {quad.r2, quad.g2, quad.b2});
        }
        return best;
    }
};

TEST_F(Glows, AreSeenAheadOfTheCameraOnly) {
    // Indexed by the shape's number. A shape added without a count here gets 0, and fails as soon
    // as it draws anything.
    constexpr size_t PRIMS[GLOW_SHAPES] = {1, 1, 6, 6, 6, 6, 6, 6, 4, 4, 4, 20, 20, 4, 4, 4};
    for (s32 shape = 0; shape < GLOW_SHAPES; shape++) {
        SCOPED_TRACE(shape);
        const GlowRow glow = {
            .shape = static_cast<GlowShape>(shape), .scale = 300, .angle = 300, .pulse = 90, .color = 0x123};
        EXPECT_EQ(draw(glow, AHEAD).size(), PRIMS[shape]);
        EXPECT_EQ(draw(glow, BEHIND).size(), 0u);
    }
}

TEST_F(Glows, FlickerInTheirColours) {
    // The last three hex digits of a colour are red, green and blue. GLOW_BEAM multiplies them:
    // 0x210 gives 2 * 32 = 64 in even frames and 2 * 40 = 80 in odd ones, and a channel of 0 stays
    // dark. GLOW_DISC adds instead: 0x421 gives 4 * 16 = 64, then 64 + 8 = 72. GLOW_TINTED_DISC
    // adds 32, so its green goes from 240 to 272, which a byte keeps as 16.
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
        // 5 becomes 6, an even frame; the 6 set further down becomes 7, an odd one.
        gDisplayState.animFrame = 5; // a step counts on first
        EXPECT_EQ(light(draw(row, AHEAD)), glow.even);
        gDisplayState.animFrame = 6;
        EXPECT_EQ(light(draw(row, AHEAD)), glow.odd);
    }
}

TEST_F(Glows, ComeWithTheirView) {
    static constexpr GlowRow LAMPS[] = {{.view = 3, .shape = GLOW_DISC, .scale = 200, .color = 0x111},
                                        {.view = 4, .shape = GLOW_STAR, .point = 1, .scale = 200}};
    static constexpr RoomEffectIds IDS = {.flash = 0x60290, .mote = 0x60282};
    static constexpr RoomEffects ROOM = {.ids = &IDS,
                                         .dustViews = viewSet(4),
                                         .glows = LAMPS,
                                         .points = AHEAD,
                                         .glowViews = GLOWS_BY_VIEW_NUMBER};
    // This task never kills itself, so one spawn serves all five views, and the ids are published
    // in the first step alone.
    spawn([](Task* task) { roomEffectsRun(task, ROOM); });
    const size_t quadsByView[] = {0, 0, 0, 4, 4, 0};
    for (u8 view = 1; view < 6; view++) {
        gGameSession->location.view = view;
        step();
        // `drawn` is not filtered here: each quad counts twice, with the packet that makes it add
        // up.
        EXPECT_EQ(drawn.size(), 2 * quadsByView[view]) << "view " << +view;
    }
    EXPECT_EQ(gRoomEffectFlashId, 0x60290);
    EXPECT_EQ(gRoomEffectMoteId, 0x60282);
    EXPECT_EQ(gRoomEffectHaloId, 0);
    // The ids are globals and would otherwise outlast this test.
    gRoomEffectFlashId = gRoomEffectMoteId = 0;
}

} // namespace
