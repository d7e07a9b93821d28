/*
 * Plays Dunmo's later talks in a test room, with the meeting marked as done beforehand so that he
 * only listens. Each talk is started by a real button press at a trigger made over for him, and is
 * told from the others by his first gesture.
 */
#include "actors/scenes_fixture.h"
#include "actors/town_scenes.h"
#include "gameplay/areas/room_fixture.h"
#include "gameplay/collision/collision.h"
#include "gameplay/scripts/script.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/pads/pad.h"
#include "main/tasks/session.h"

class Garage : public RoomTest {
protected:
    static constexpr u8 BEFORE_HIM = 1, BESIDE_HIM = 2, ELSEWHERE = 3;
    static constexpr s32 SAYS_NOTHING = 0, STANDS = 8;

    Garage() { placeCreature(gActor120300TaskDescriptors); }
    // The flags set by meetHim would otherwise reach the next test.
    ~Garage() override { mcResetSaveData(); }

    void meetHim(s32 isRoomOpen) {
        gameFlagSetNibble(GAME_FLAG_GARAGE_DUNMO_MET, 1);
        gameFlagSetNibble(GAME_FLAG_MOTEL_ROOM_6_UNLOCKED, isRoomOpen);
        startRoom();
        step(2);
    }
    /// Gives the first gesture of his answer. The room has none for her there.
    s32 speak(u8 place) {
        // The first trigger in the room's list is made into one that leaves its action to him; its
        // parameter arrives as the place.
        WorldCollisionTrigger& trigger = *gWorldCollisionActionTriggerListHead;
        trigger.control = DIRECTION_ACTION_ROOM;
        trigger.parameter0 = place;
        placePlayer(ROOM_DOOR_X, ROOM_NORTH - 400);
        step(2);
        EXPECT_FALSE(evsIsScriptRunning()) << "she says nothing";
        gGameSession->padHeld = PAD_CIRCLE;
        step();
        gGameSession->padHeld = 0;
        step();
        s32 gesture = SAYS_NOTHING;
        EXPECT_GE(framesUntil(600,
                              [&] {
                                  const s32 clip = sceneClipOf(creature());
                                  // Keeps the first clip that isn't STANDS. In the first talk he
                                  // stands while she asks, then explains, so 13 is kept even when
                                  // he stands again at the end.
                                  gesture = gesture || clip == STANDS ? gesture : clip;
                                  return !evsIsScriptRunning();
                              }),
                  0);
        step(10);
        return gesture;
    }
};

TEST_F(Garage, DunmoHearsWhatSheSaysToHim) {
    meetHim(0);
    EXPECT_EQ(speak(ELSEWHERE), SAYS_NOTHING);
    EXPECT_NE(speak(BESIDE_HIM), SAYS_NOTHING);
}

/// Her room in the motel needs its key, however often they talk. He doesn't tell her of it when it is open.
TEST_F(Garage, TalksWithDunmoOpenNoDoor) {
    constexpr s32 EXPLAINS = 13, TALKS = 7, NODS = 12;
    for (const s32 isOpen : {0, 1}) {
        meetHim(isOpen);
        // With the room open his count starts at 1, so the first answer is already TALKS. The
        // second NODS shows that the last talk repeats.
        if (!isOpen) {
            EXPECT_EQ(speak(BEFORE_HIM), EXPLAINS);
        }
        EXPECT_EQ(speak(BEFORE_HIM), TALKS);
        EXPECT_EQ(speak(BEFORE_HIM), NODS);
        EXPECT_EQ(speak(BEFORE_HIM), NODS);
        EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_MOTEL_ROOM_6_UNLOCKED), isOpen);
    }
}
