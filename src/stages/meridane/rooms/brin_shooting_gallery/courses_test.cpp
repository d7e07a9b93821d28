/*
 * Plays whole courses frame by frame in an otherwise empty room and checks what they pay, what
 * they leave behind and how their clock reads. The host's record and the course's task are both
 * started by hand, since the room's own logic is replaced with a silent one. A course then runs
 * until brinShootingGalleryWork() gives null, with the action key signalled in each frame, and the
 * boards shot down if the test wants that. The parameterised tests repeat this for each course,
 * and the clock test writes into the course's memory to skip its lessons.
 */
#include "stages/meridane/rooms/brin_shooting_gallery/courses.h"

#include "discmake/content/rooms/brin_shooting_gallery/gallery_courses.h"
#include "gameplay/areas/room_fixture.h"
#include "gameplay/combat/attachment_state.h"
#include "gameplay/combat/combat.h"
#include "gameplay/heroine/pad_input.h"
#include "gameplay/items/item_ids.h"
#include "main/disc/fs.h"
#include "rooms/kit/room_logic.h"
#include "stages/meridane/actors/shooting_gallery_targets/shooting_gallery_targets.h"
#include "stages/meridane/rooms/brin_shooting_gallery/gallery_fixture.h"
#include "stages/meridane/rooms/brin_shooting_gallery/gallery_host.h"

#include <algorithm>
#include <cstring>
#include <map>
#include <string>

namespace {

constexpr s32 TIME_ENOUGH = 12000; // frames

void _roomTask(Task* task) {
    constexpr RoomLogic SILENT = {};
    roomRun(task, SILENT);
}

/// With the boards of our own disc.
class CourseTest : OwnArrays, public RoomTest {
protected:
    CourseTest() {
        std::ranges::fill(gFsResourceSlots, FsResourceSlot{}); // nothing to read
        useRoomTask(_roomTask);
        leaveDrawingOut();
        startRoom();
        step(3);
        gMcSaveData[0].state.carriedItems = {.firstRow = 0, .rowCount = 1};
        gMcSaveData[0].state.itemRows[0] = {.itemId = INVENTORY_ITEM_GPS, .attachSlot = 1};
    }
    void begin(s32 course) {
        gMcSaveData[0].state.location.view = GALLERY_RANGE_VIEW;
        // The host counts levels from 1 and the courses count from 0, so course 0 is level 1 here.
        shootingGalleryTobrinBeginCourse(course + 1);
        brinShootingGalleryStartCourse(course);
        step(2);
        ASSERT_TRUE(brinShootingGalleryWork());
    }
    static gallery_courses::Work& work() {
        // The cast holds only while `told` stays the first member of Work.
        return *reinterpret_cast<gallery_courses::Work*>(brinShootingGalleryWork());
    }
    static s32 boards() {
        const Task* const first = work().task->firstChild;
        s32 count = 0;
        // The siblings form a ring, so the walk ends on coming back to the first one. Without
        // children `first` is null and the count stays 0.
        for (const Task* mount = first; mount;
             mount = mount->nextSibling == first ? nullptr : mount->nextSibling) {
            count++;
        }
        return count;
    }
    /// Until its results are due. Gives what her hits are worth.
    s32 play(bool isMarksman) {
        s32 score = 0;
        for (s32 frame = 0; frame != TIME_ENOUGH && brinShootingGalleryWork(); frame++) {
            brinShootingGallerySignalAction();
            if (isMarksman) {
                shootBoards();
            }
            // Score, bonus and prize are taken before the step, because the step may end the
            // course and take its work away. The last values read are the ones that remain.
            score = scoreOf(*brinShootingGalleryWork());
            mBonus = brinShootingGalleryGetBonusBp(score);
            mHasPrize = brinShootingGalleryQualifiesForPrize(mBonus);
            step();
            // Nobody is there to close the panel of results. Without this the finished course
            // would keep its work, and the loop would run on to TIME_ENOUGH.
            if (gSceneCombatState.signals.parts.battlePhase == SCENE_COMBAT_BATTLE_FINISHED) {
                gGameSession->battleResetPending = 1; // the panel of results has been read
            }
        }
        EXPECT_FALSE(brinShootingGalleryWork()) << "it has no end";
        return score;
    }
    static s32 scoreOf(const BrinShootingGalleryWork& told) {
        static const std::vector<u8> points = [] {
            RoomPlan room;
            addGalleryWaves(room);
            return room.tables["room/brin_shooting_gallery/_gBrinShootingGalleryTargetScores"];
        }();
        s32 score = 0;
        for (size_t kind = 0; kind != BRIN_SHOOTING_GALLERY_BOARD_KINDS; kind++) {
            s32 each;
            // Each kind takes eight bytes in the table, and its points are the first four: those
            // of kind 3 begin at byte 24. Copying avoids reading an s32 from bytes that may not be
            // aligned for it.
            std::memcpy(&each, &points[8 * kind], sizeof each);
            score += told.kills[kind] * each;
        }
        return score;
    }
    void expectNothingLeft() {
        step(2);
        EXPECT_EQ(gSceneCombatState.battleRefs, 0);
        EXPECT_EQ(gWorldCollisionEnemyBodyListHead, nullptr);
        EXPECT_EQ(gDisplayState.holdCount, 0);
        EXPECT_EQ(gPlayerActorStateTickHeld, 0);
        EXPECT_EQ(actor().movementInputDisabled, 0);
        EXPECT_EQ(cyFieldInputSuppression() & (PAD_R1 | PAD_R2), 0);
        EXPECT_EQ(gAttachmentState.flags & (ATTACHMENT_FLAG_SWAP_LOCK | ATTACHMENT_FLAG_OPEN_WHEEL), 0);
    }

    /// The clock's digits as numbers, with the place of the first one.
    std::pair<std::string, s32> clock() const {
        constexpr u16 PALETTE = 0x4140;
        // Keyed by x, so that the text reads from left to right in whatever order the digits were
        // drawn. A glyph's cell is 16 wide in the texture: u0 of 48 gives '3', and 160 gives the
        // colon.
        std::map<s32, char> glyphs;
        for (const DrawnPrim& each : drawn) {
            const auto* const quad = reinterpret_cast<const POLY_FT4*>(each.prim);
            if (quad->code == 0x2D && quad->clut == PALETTE) {
                glyphs[quad->x0] = "0123456789:"[quad->u0 / 16];
            }
        }
        std::string text;
        for (const auto& [x, glyph] : glyphs) {
            text += glyph;
        }
        return {text, glyphs.empty() ? 0 : glyphs.begin()->first};
    }

    s32 mBonus = 0;
    bool mHasPrize = false;
};

class Courses : public CourseTest, public testing::WithParamInterface<s32> {};

TEST_P(Courses, PayInFullForEachBoardHitAtOnce) {
    begin(GetParam());
    const s32 score = play(true);
    EXPECT_EQ(mBonus, 300) << score;
    EXPECT_TRUE(mHasPrize);
    expectNothingLeft();
}

TEST_P(Courses, EndWhenNobodyFires) {
    begin(GetParam());
    EXPECT_EQ(play(false), 0);
    EXPECT_EQ(mBonus, 0);
    expectNothingLeft();
}

TEST_P(Courses, LeaveNothingWhereverTheyEnd) {
    // All five rounds share one room, so each start also relies on the end before it: a new course
    // does not begin while another one runs.
    for (const s32 most : {5, 200, 700, 1500, 3000}) {
        SCOPED_TRACE(most);
        begin(GetParam());
        for (s32 frame = 0; frame != most && brinShootingGalleryWork(); frame++) {
            brinShootingGallerySignalAction();
            step();
        }
        brinShootingGalleryEndCourse();
        expectNothingLeft();
    }
}

TEST_F(CourseTest, HasAClockThatSlidesIn) {
    begin(2);
    // A lesson number equal to the count of lessons means that they are over, which is when the
    // clock runs.
    work().progress.lesson = static_cast<s16>(work().course->lessons.size());
    step();
    EXPECT_EQ(clock(), std::pair(std::string("03:00"), -210));
    step(12);
    EXPECT_EQ(clock(), std::pair(std::string("02:59"), -120));
    // Seconds are rounded down from thirtieths: 1799 / 30 gives 59, and 29 / 30 gives 0 though
    // time is still left.
    for (const auto& [frames, text] : {std::pair(1799, "00:59"), {29, "00:00"}}) {
        work().timeLeft = static_cast<u16>(frames);
        step();
        EXPECT_EQ(clock().first, text);
    }
    gSceneCombatState.actorControl = SCENE_COMBAT_ACTORS_PAUSED;
    const u16 left = work().timeLeft;
    step(3);
    EXPECT_EQ(work().timeLeft, left) << "it stops with everybody else";
}

INSTANTIATE_TEST_SUITE_P(All, Courses, testing::Range(0, BRIN_SHOOTING_GALLERY_COURSES));

} // namespace
