/*
 * Checks the drawing helpers by the packets they leave, and the projectile's body by the collision
 * lists. PowerDraw runs a draw function in a task that kills itself after one frame, then copies
 * the textured quads out of what was drawn. Shot works in a real room and compares the lists
 * before, during and after the life of a shot.
 */
#include "cy/shared/power_draw.h"
#include "cy/shared/shot_body.h"

#include "gameplay/areas/room_fixture.h"
#include "gameplay/effects/effect.h"
#include "gameplay/effects/effect_cells.h"

#include <vector>

namespace {

/// Draws on a frame that lies straight ahead of the eye.
class PowerDraw : public FrameTest {
protected:
    // The task's function can't capture anything, so the draw function and the frame reach it
    // through statics.
    std::vector<POLY_FT4> pictures(void (*draw)(const GfxCoord* frame), s32 distance) {
        sDraw = draw;
        sFrame = {};
        sFrame.workm = unturnedAt(0, 0, distance);
        spawn([](Task* task) {
            sDraw(&sFrame);
            taskKill(task);
        });
        step();
        std::vector<POLY_FT4> found;
        for (const DrawnPrim& entry : drawn) {
            // The two lowest bits of the code only choose blending and raw texture, so 0x2C to
            // 0x2F all count as textured quads.
            if (entry.prim->len && (entry.prim->code & 0xFC) == 0x2C) {
                found.push_back(reinterpret_cast<const POLY_FT4&>(*entry.prim));
            }
        }
        return found;
    }

private:
    static inline void (*sDraw)(const GfxCoord*);
    static inline GfxCoord sFrame;
};

} // namespace

TEST_F(PowerDraw, SpritesShrinkWithTheirDistance) {
    const auto sprite = [](const GfxCoord* frame) {
        drawSpriteQuad(frame, 2000, 0, effectCell(EFFECT_CELLS_MOTE, 2, 0x42C6, BLEND_ADD));
    };
    const std::vector<POLY_FT4> near = pictures(sprite, 4000), far = pictures(sprite, 8000);
    ASSERT_EQ(near.size() + far.size(), 2u);
    // Here 2000 * 39 / 1001 is cut to 77, so the sprite is 154 high. At twice the distance 2000 *
    // 39 / 2001 gives 38, so 76.
    EXPECT_EQ(near[0].y3 - near[0].y0, 2 * (2000 * 39 / 1001));
    EXPECT_EQ(far[0].y3 - far[0].y0, 2 * (2000 * 39 / 2001));
    EXPECT_EQ(near[0].tpage, 41);
    EXPECT_EQ(near[0].u0, 80);
    EXPECT_TRUE(pictures(sprite, -4000).empty()) << "behind the eye";
}

TEST_F(PowerDraw, ABandIsClosedAndEachSegmentHasItsPicture) {
    const std::vector<POLY_FT4> band = pictures(
        [](const GfxCoord* frame) {
            // With the clock of 2 added, the phases leave 1, 2, 5, 3, 0 and 4 when divided by 6:
            // no picture comes twice, and all six bits of `cells` must be set.
            constexpr s16 PHASES[6] = {5, 0, 3, 1, 250, 2};
            drawRingBand(frame, {.bright = {600, 0}, .faint = {900, -1000}, .segments = 6}, PHASES, 2, 0x42C1,
                         nullptr);
        },
        9000);
    ASSERT_EQ(band.size(), 6u);
    s32 joints = 0, cells = 0;
    for (const POLY_FT4& segment : band) {
        cells |= 1 << segment.u0 / 40;
        EXPECT_LT(segment.y0, segment.y2) << "the faint edge is above";
        for (const POLY_FT4& next : band) {
            // A joint is where one segment's right edge is another's left edge, above and below.
            // An open band of six would have five.
            joints += segment.x1 == next.x0 && segment.y1 == next.y0 && segment.x3 == next.x2;
        }
    }
    EXPECT_EQ(joints, 6);
    EXPECT_EQ(cells, 0b111111);
}

TEST_F(PowerDraw, ABoltIsAsWideAllAlong) {
    const std::vector<POLY_FT4> bolt = pictures(
        [](const GfxCoord* frame) {
            drawBoltStrip(frame, {1200, 0, 0, 0}, 1000, 3, 0x42C8);
        },
        4000);
    ASSERT_EQ(bolt.size(), 1u);
    // 1000 * 23 / 1001 is cut to 22, so both ends must be 44 high.
    EXPECT_EQ(bolt[0].y2 - bolt[0].y0, 2 * (1000 * 23 / 1001));
    EXPECT_EQ(bolt[0].y3 - bolt[0].y1, bolt[0].y2 - bolt[0].y0);
    EXPECT_GT(bolt[0].x1, bolt[0].x0);
    EXPECT_EQ(bolt[0].u0, 128);
    EXPECT_EQ(bolt[0].v0, 232);
    EXPECT_EQ(bolt[0].v2, 255);
}

class Shot : public RoomTest {};

TEST_F(Shot, MeetsWallsAndLeavesNothingBehind) {
    startRoom();
    step(); // her own weapon has a body, too
    const auto attacks = [] {
        s32 count = 0;
        for (const WorldCollisionBody* body = gWorldCollisionPlayerAttackListHead; body; body = body->next) {
            count++;
        }
        return count;
    };
    const s32 attacksBefore = attacks();
    // 100 from the wall, while the sphere that watches walls has a radius of 160: it touches
    // without having to fly.
    constexpr SVECTOR AT_WALL = {ROOM_EAST - 100, -700, ROOM_MIDDLE_Z, 0};
    Task* const shot = effectSpawn(EFFECT_PIXEL_SPARK, nullptr, 0, &AT_WALL)->task;
    // Replaces the spark's own behaviour, so that the shot stays where it is until the test kills
    // it.
    shot->callback = [](Task*) {};
    ASSERT_TRUE(makeShotBody(shot));
    armShot(shot, 300, 0x28001);
    watchWalls(shot, 160);
    EXPECT_EQ(attacks(), attacksBefore + 1);
    step(2);
    EXPECT_EQ(takeShotContact(shot), WORLD_COLLISION_KIND_GRID);
    EXPECT_EQ(takeShotContact(shot), 0) << "told once";
    EXPECT_EQ(gWorldCollisionGridOnlyListHead, &shotBodyOf(shot)->wall);
    // Killing the task must run the release function that makeShotBody() set, which takes both
    // bodies out of their lists.
    taskKill(shot);
    EXPECT_EQ(gWorldCollisionGridOnlyListHead, nullptr);
    EXPECT_EQ(attacks(), attacksBefore);
}
