/*
 * Checks the actors of a departure scene in two ways. The Departure cases place one actor in a
 * test room, drive it with messages and clips, and count effects, parts and child tasks after an
 * exact number of frames, so a change of timing by one frame can fail them. The Flight cases start
 * the whole program at a saved place instead: one changes the view through the save data and
 * follows the helicopter's x position, the other reads a pixel back from video memory to see a
 * light flash. Drawing has to be switched on by a message before an actor is seen.
 */
#include "gameplay/effects/effect.h"
#include "gameplay/effects/effect_fixture.h"
#include "gameplay/scenes/scene.h"
#include "main/saves/savedata.h"
#include "main/tasks/session.h"
#include "shared/figures/figure_fixture.h"
#include "shared/figures/person_parts.h"
#include "stages/meridane/actors/ostrane_models.h"
#include "stages/meridane/actors/tower_figures.h"
#include "tour/player_fixture.h"
#include "vantic/libgpu.h"

namespace {

class Departure : public FigureTest {
protected:
    void bring(TaskDesc* table) {
        placeCreature(table);
        startRoom();
        step(2);
    }
};

TEST_F(Departure, OrskFiresOnce) {
    constexpr s32 SHOOTS = 1, TALKS = 3;
    bring(gHelicopterDepartureOrskTaskDescriptors);
    EXPECT_FALSE(isSeen(creature()));
    show(ACTOR_DRAW_SHOW);
    command(0);
    EXPECT_TRUE(isPartSeen(PERSON_RIGHT_HAND));
    play(SHOOTS);
    // The flash belongs to frame 16 of the clip: none after 15 frames, one after the next.
    step(15);
    EXPECT_EQ(effectsLiving(EFFECT_ACTOR_MUZZLE_FLASH), 0);
    step();
    EXPECT_EQ(effectsLiving(EFFECT_ACTOR_MUZZLE_FLASH), 1);
    step(60);
    play(TALKS);
    step(5);
    play(SHOOTS);
    // The second time the clip runs without a flash; 40 frames reach well past the sixteenth,
    // where it would come.
    for (s32 frame = 0; frame != 40; frame++) {
        step();
        EXPECT_EQ(effectsLiving(EFFECT_ACTOR_MUZZLE_FLASH), 0);
    }
    command(1);
    EXPECT_FALSE(isPartSeen(PERSON_RIGHT_HAND));
}

TEST_F(Departure, OstraneIsGoneAfterHisLeap) {
    constexpr s32 FACES_THEM = 1, LEAPS_AWAY = 3, FRAMES = 98;
    bring(gHelicopterDepartureOstraneGolemTaskDescriptors);
    EXPECT_FALSE(isSeen(creature()));
    EXPECT_FALSE(isPartSeen(OSTRANE_RIGHT_HAND)) << "no sword without him";
    show(ACTOR_DRAW_SHOW);
    EXPECT_TRUE(isPartSeen(OSTRANE_RIGHT_HAND));
    EXPECT_EQ(play(4), -1);
    play(FACES_THEM);
    step(200);
    ASSERT_TRUE(creature());
    play(LEAPS_AWAY);
    // After 98 frames of the leap he still exists, and the next frame removes him.
    step(FRAMES);
    EXPECT_TRUE(creature());
    step();
    EXPECT_FALSE(creature());
}

TEST_F(Departure, TheHelicopterBringsItsRotorsOnce) {
    constexpr s32 PARTS = 3;
    bring(gHelicopterDepartureHelicopterTaskDescriptors);
    const auto parts = [] {
        s32 count = 0;
        // The children form a ring, so the walk ends where the next sibling is the first child
        // again.
        for (const Task* part = creature()->firstChild; part;
             part = part->nextSibling == creature()->firstChild ? nullptr : part->nextSibling) {
            count++;
        }
        return count;
    };
    EXPECT_EQ(parts(), 0);
    show(ACTOR_DRAW_SHOW);
    // Shown a second time, it must not bring a second set: the count stays 3.
    show(ACTOR_DRAW_SHOW);
    EXPECT_EQ(parts(), PARTS);
    EXPECT_EQ(show(4), 1);
    step(2);
    const Task* const rotor = creature()->firstChild;
    const s16 turn = rootOf(rotor).coord.m[0][0];
    step();
    EXPECT_NE(rootOf(rotor).coord.m[0][0], turn);
    show(ACTOR_DRAW_HIDE);
    step(2);
    EXPECT_FALSE(isSeen(rotor));
}

class Flight : public PlayerTest {
protected:
    static constexpr s32 HELICOPTER = 2;
};

TEST_F(Flight, LastsAsLongAsItsViewIsShown) {
    constexpr s32 FRAMES = 120;
    constexpr u8 VIEW_OF_FLIGHT = 24, VIEW_OF_PAD = 18;
    mayBeUnseen = true;
    startProgram();
    newGame(placeIn(STAGE_MERIDANE, area::MeridaneHelicopterLandingPad, {.view = 18, .variant = 2}));
    const Task* const hull = sceneFindPlacedActor(HELICOPTER);
    ASSERT_TRUE(hull);
    const auto look = [this](u8 view, s32 frames) {
        // The session takes the view over from the save data some frames later, so the frames
        // asked for are counted only from then on.
        gMcSaveData[0].state.location.view = view;
        holdUntil(0, [view] { return gGameSession->location.view == view; });
        hold(0, frames);
    };
    const s32& x = rootOf(hull).coord.t[0];
    const s32 atFirst = x;
    look(VIEW_OF_PAD, 20);
    EXPECT_EQ(x, atFirst);
    look(VIEW_OF_FLIGHT, 40);
    const s32 onItsWay = x;
    EXPECT_NE(onItsWay, atFirst);
    look(VIEW_OF_PAD, 20);
    // The slack of 400 covers the way it still makes until the change of view takes hold.
    EXPECT_NEAR(x, onItsWay, 400) << "it waits in the air";
    look(VIEW_OF_FLIGHT, FRAMES);
    const s32 arrived = x;
    hold(0, 20);
    EXPECT_EQ(x, arrived);
    EXPECT_LT(arrived, onItsWay);
}

TEST_F(Flight, ShowsLightsThatFlash) {
    constexpr s32 CYCLE = 34, RED = 31;
    startProgram();
    newGame(placeIn(STAGE_MERIDANE, area::MeridaneHelicopterLandingPad, {.view = 18, .variant = 2}));
    taskMessageDispatch(sceneFindPlacedActor(HELICOPTER), ACTOR_MESSAGE_SET_MODEL_DRAW, ACTOR_DRAW_SHOW, 0);
    s32 brightFrames = 0, darkFrames = 0;
    for (s32 frame = 0; frame != CYCLE; frame++) {
        hold(0, 1);
        RECT color = {15, 264, 1, 1};
        u32 texel = 0;
        StoreImage(&color, &texel);
        // StoreImage only queues the copy; texel can be read once DrawSync has waited for it.
        DrawSync(0);
        brightFrames += (texel & RED) > 24;
        darkFrames += (texel & RED) < 8;
    }
    EXPECT_GE(brightFrames, 1);
    // 3 * 34 / 4 is 25 in whole numbers, so at least 26 of the 34 frames must be dark.
    EXPECT_GT(darkFrames, 3 * CYCLE / 4);
}

} // namespace
