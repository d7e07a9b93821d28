/*
 * Checks the rules of room 6 by day and by night, and then its mirror. The room classes place her
 * in view 4 of the right stage and drive the room's task with messages, doors and actions, reading
 * back captions, flags and sounds. The mirror tests spawn the reflection task themselves beside a
 * player in a test room, and compare its model with hers. The last one enters the real room, to
 * see that the reflection also finds the camera there.
 */
#include "gameplay/areas/map_marks_fixture.h"
#include "gameplay/areas/room_fixture.h"
#include "gameplay/combat/combat.h"
#include "gameplay/scripts/cap_player.h"
#include "main/memory/gameflags.h"
#include "main/memory/place_in.h"
#include "main/memory/story_flags.h"
#include "main/models/coord_math.h"
#include "main/models/model_object.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/task_fixture.h"
#include "rooms/kit/reflections/reflection.h"
#include "rooms/kit/room_rules_fixture.h"
#include "stages/saltreach/saltreach_areas.h"
#include "stages/saltreach/saltreach_rooms.h"
#include "tour/player_fixture.h"

#include <algorithm>

namespace {

enum Command : s32 { BED = 6, TELEPHONE = 22 };
constexpr Passage OPEN = {}, REFUSED = {ROOM_VARIANT_TRANSITION_REFUSED};

class MotelRoom : public RoomRulesTest {
protected:
    // View 4 is what the call has to give back when it ends, so it must differ from the
    // telephone's view 12.
    MotelRoom(u8 stage, TaskFunc task) : RoomRulesTest(task) {
        standAt({.view = 4, .area = area::SaltreachMotelRoom6, .stage = stage});
    }

    static u8 view() { return gMcSaveData[0].state.location.view; }
};

class MotelRoomByDay : public MotelRoom {
protected:
    MotelRoomByDay() : MotelRoom(2, saltreachMotelRoom6Task) {}

    /// Until the caption shows; gives the frames.
    s32 waitForText() {
        // A limit, so that a caption that never comes ends the loop with 400 frames instead of
        // hanging the test.
        constexpr s32 LONG = 400;
        s32 frames = 0;
        while (shownText().empty() && frames < LONG) {
            step();
            // Counted after every step, because the rings are spread over the whole wait. The
            // number is the sceneSound of the call record.
            rings += std::ranges::count(soundsStarted, 0x521E0009);
            frames++;
        }
        return frames;
    }
    s64 rings = 0;
};

TEST_F(MotelRoomByDay, SheTurnsBackFromTheWaterTowerOnce) {
    EXPECT_EQ(tryDoor(area::SaltreachMotelBalcony), OPEN);
    EXPECT_EQ(tryDoor(area::SaltreachWaterTower), REFUSED);
    EXPECT_EQ(read(), "Caption 7");
    // The caption is closed first, so that the second try meets a room that is free again.
    press(PAD_CROSS);
    step(4);
    EXPECT_EQ(tryDoor(area::SaltreachWaterTower), OPEN);
}

TEST_F(MotelRoomByDay, SomebodyComesOnce) {
    const s32 before = tasksRunning();
    // Only action 0 begins the scene; any other must leave the flag alone.
    act(1);
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_MOTEL_ROOM_6_SCENE_SEEN), 0);
    act(0);
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_MOTEL_ROOM_6_SCENE_SEEN), 1);
    act(0);
    // Two calls of act(0) add one task, since the flag is already set at the second.
    EXPECT_EQ(tasksRunning(), before + 1) << "one scene began";
}

TEST_F(MotelRoomByDay, ACallShowsTheTelephoneAndGivesHerBack) {
    gameFlagSetNibble(GAME_FLAG_STORY_DIALOGUE_INDEX, 5);
    tell(ROOM_MESSAGE_COMMAND, TELEPHONE);
    step(2);
    // The view named in the call record, not the one she stands in.
    EXPECT_EQ(view(), 12);
    EXPECT_EQ(gGameSession->hideHud, 1);
    EXPECT_EQ(gSceneCombatState.actorControl, SCENE_COMBAT_ACTORS_HIDDEN);
    // Left alone, the telephone rings for more than 110 frames before the text. When she answers
    // it herself, as in the next test, the text comes in fewer than 10.
    EXPECT_GT(waitForText(), 110);
    EXPECT_EQ(rings, 2);
    EXPECT_EQ(read(), "Caption 21");

    s32 frames = 0;
    std::string followUp;
    while (gGameSession->eventState && frames++ < 200) {
        // An empty string sorts before any text, so the caption is kept after it has gone from the
        // screen.
        followUp = std::max(followUp, shownText());
        // The button goes down in every fourth frame and is let go in the three between, so each
        // time counts as a new press.
        press(frames % 4 ? 0 : PAD_CROSS);
    }
    // The follow-up that telephone() picks by day before chapter 4.
    EXPECT_EQ(followUp, "Caption 4");
    EXPECT_EQ(view(), 4);
    EXPECT_EQ(gGameSession->hideHud, 0);
    EXPECT_EQ(gSceneCombatState.actorControl, SCENE_COMBAT_ACTORS_RUNNING);
}

TEST_F(MotelRoomByDay, WhoAnswersEndsTheRinging) {
    tell(ROOM_MESSAGE_COMMAND, TELEPHONE);
    step(12);
    press(PAD_CROSS);
    EXPECT_EQ(soundsStopped, std::vector<s32>{0x521E0009});
    EXPECT_LT(waitForText(), 10);
    EXPECT_EQ(rings, 0);
}

TEST_F(MotelRoomByDay, ACallEndsWhoseQuestionHasNoText) {
    gameFlagSetNibble(GAME_FLAG_STORY_DIALOGUE_INDEX, 14);
    load({});
    // Left over from another call. The call must still come to its end, though no text fits this
    // key.
    gCapVariantKey = 11; // somewhere else she wanted to hear it again
    tell(ROOM_MESSAGE_COMMAND, TELEPHONE);
    step(200);
    EXPECT_EQ(gGameSession->eventState, 0);
}

class MotelRoomByNight : public MotelRoom {
protected:
    MotelRoomByNight() : MotelRoom(3, saltreachNightMotelRoom6RoomTask) {}
};

TEST_F(MotelRoomByNight, TheBedEndsTheNightWhenSheMaySleep) {
    tell(ROOM_MESSAGE_COMMAND, BED);
    // No fuel progress yet, so the bed only speaks, with the caption that has the command's own
    // number.
    EXPECT_EQ(read(), "Caption 6");
    press(PAD_CROSS);
    step(4);

    gameFlagSetNibble(GAME_FLAG_NIGHT_GARAGE_FUEL_PROGRESS, 1);
    tell(ROOM_MESSAGE_COMMAND, BED);
    // The question has only been put. The flag must stay 0 until she has said yes.
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_NIGHT_MOTEL_ROOM_6_SLEPT), 0);
    const GameLocationKey morning = leave();
    EXPECT_EQ(morning.area, area::SaltreachR08);
    EXPECT_EQ(morning.stage, STAGE_SALTREACH_NIGHT);
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_NIGHT_MOTEL_ROOM_6_SLEPT), 2);
    EXPECT_GE(expectCreaturesWhereMarked(STAGE_SALTREACH_NIGHT), 12);
}

TEST_F(MotelRoomByNight, NobodySleepsWhileTheBalconyBurns) {
    EXPECT_EQ(tryDoor(area::SaltreachMotelBalcony), OPEN);
    gameFlagSetNibble(GAME_FLAG_NIGHT_GARAGE_FUEL_PROGRESS, 1);
    gameFlagSetNibble(GAME_FLAG_NIGHT_MOTEL_BALCONY_SCENE_SEEN, 1);
    EXPECT_EQ(tryDoor(area::SaltreachMotelBalcony), (Passage{.roomState = 3}));
    tell(ROOM_MESSAGE_COMMAND, BED);
    // The balcony's flag rules out sleep even with the fuel progress set, and it picks the bed's
    // other caption.
    EXPECT_EQ(read(), "Caption 20");
}

// --- The mirror, which hangs in the test room as it does here

/// As far behind the glass as she stands before it.
void _expectBehindGlass(const Task* reflection) {
    MATRIX behind = gameGetTaskSlot(GAME_TASK_SLOT_PLAYER)->extra.tmd->coords[0].coord, seen;
    // The glass hangs at x 2616 and the reflection lies equally far beyond it. An x of 1400
    // becomes 3832, each 1216 away. Y and z stay the same.
    behind.t[0] = 2 * 2616 - behind.t[0];
    gfxComposeTransform(&gGfxViewCoord.workm, &behind, &seen);
    const GfxCoord& root = reflection->extra.tmd->coords[0];
    for (s32 i = 0; i < 3; i++) {
        // A few units of leeway, since both sides go through fixed-point transforms that round.
        EXPECT_NEAR(root.workm.t[i], seen.t[i], 4) << i;
    }
}

class Mirror : public RoomTest {
protected:
    Mirror() {
        startRoom();
        step(3);
        placePlayer(1400, 700, 300);
        // The mirrors are registered by area, so the save must name room 6 before the reflection
        // is spawned in the test room.
        gMcSaveData[0].state.location.area = area::SaltreachMotelRoom6;
        reflection =
            taskSpawnFromTable(gSaltreachMotelRoom6ReflectionTaskDescs, 0, PLANAR_REFLECTION_MODE_PLANE, 0);
        step(2);
    }

    bool isSeen() const { return !(reflection->extra.tmd->flags & TMD_HIDDEN); }
    /// What stands for a thing that she holds.
    static const Task* reflectionOf(const Task* held) { return held ? held->firstChild : nullptr; }

    Task* reflection;
};

TEST_F(Mirror, ShowsHerBehindTheGlassInItsViewsAlone) {
    ASSERT_EQ(reflection->parent, player());
    EXPECT_TRUE(isSeen());
    _expectBehindGlass(reflection);

    // The mirror is set for views 1 and 8 only, so view 2 has to hide the reflection and view 1 to
    // bring it back.
    gMcSaveData[0].state.location.view = 2;
    step(3);
    EXPECT_FALSE(isSeen());
    gMcSaveData[0].state.location.view = 1;
    step(3);
    EXPECT_TRUE(isSeen());
}

TEST_F(Mirror, ShowsWhatSheHolds) {
    Task* const hand = actor().attachmentTasks[1];
    ASSERT_TRUE(hand);
    const auto weaponIsSeen = [this] {
        const Task* const weapon = reflectionOf(actor().equipmentTasks[1]);
        // The reflected weapon must be built from the same model as the one she holds, so it has
        // to follow when she changes weapons, and it may be neither hidden nor turned inside out.
        return weapon && weapon->extra.tmd->source == actor().equipmentTasks[1]->extra.tmd->source &&
               !(weapon->extra.tmd->flags & (TMD_HIDDEN | TMD_REVERSED));
    };
    EXPECT_TRUE(weaponIsSeen());
    gPlayerStatus.weapon = 4;
    playerActorRestoreEquipment();
    step(2);
    EXPECT_TRUE(weaponIsSeen());
    // A scene takes it away and gives it back.
    playerActorRemoveEquipment();
    step(2);
    playerActorRestoreEquipment();
    step(2);
    EXPECT_TRUE(weaponIsSeen());
}

TEST_F(Mirror, AFloorCopiesThePictureOnceAView) {
    static constexpr s32 BEHIND_ALL = 1023;
    // More than 8 primitives at the furthest entry count as a copy of the picture.
    const auto copies = [this] { return std::ranges::count(drawn, BEHIND_ALL, &DrawnPrim::entry) > 8; };
    const Task* const floor =
        taskSpawnFromTable(gSaltreachMotelRoom6ReflectionTaskDescs, 0, PLANAR_REFLECTION_MODE_FLOOR, 0);
    step();
    EXPECT_TRUE(copies());
    EXPECT_FALSE(floor->extra.tmd->flags & TMD_HIDDEN);
    // Nothing has changed since the last step, so the picture is not copied again, though the
    // floor is still there.
    step();
    EXPECT_FALSE(copies());
    gMcSaveData[0].state.location.view = 2;
    step(); // the view changes behind it
    step();
    EXPECT_TRUE(copies());
}

TEST_F(Mirror, GoesWithHer) {
    leaveBy();
    step(10);
    for (const Task* child = player()->firstChild; child;) {
        EXPECT_NE(child->callback, saltreachMotelRoom6PlayerReflectionTask);
        // The children form a ring, so the walk ends when the next one is the first again. Without
        // this it would never stop.
        child = child->nextSibling == player()->firstChild ? nullptr : child->nextSibling;
    }
}

/// Whose camera comes after the room's tasks have begun, in the same frame.
class MirrorOfNewRoom : public PlayerTest {};

TEST_F(MirrorOfNewRoom, KnowsItsCamera) {
    startProgramWithBothDiscs();
    newGame();
    enter(placeIn(STAGE_SALTREACH, area::SaltreachMotelRoom6, {.view = 1}));
    hold(0, 20);
    const Task* reflection = gameGetTaskSlot(GAME_TASK_SLOT_PLAYER)->firstChild;
    // The floor's reflection has the same callback, so the mode is needed to tell the mirror's
    // task from it.
    while (reflection->callback != saltreachMotelRoom6PlayerReflectionTask ||
           reflection->spawnArg1.value != PLANAR_REFLECTION_MODE_PLANE) {
        reflection = reflection->nextSibling;
    }
    _expectBehindGlass(reflection);
}

} // namespace
