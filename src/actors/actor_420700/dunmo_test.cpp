/*
 * Drives him as scripts do, with messages sent to his task, and reads the outcome from his work
 * and his head's matrix. The constructor puts him in the test room and lets him settle, so each
 * test starts with his head at rest. Frame counts in the tests follow from his turning speeds and
 * must change with them.
 */
#include "actors/town_scenes.h"
#include "gameplay/areas/room_fixture.h"
#include "gameplay/scripts/script_rows.h"
#include "main/tasks/messages.h"
#include "main/tasks/session.h"
#include "shared/figures/walker.h"
#include "vantic/libgte.h"

#include <cstdlib>

namespace {

// The same numbers as HEAD_TURNS_TO_HER and HEAD_TURNS_BACK, which are private to his own file.
constexpr s32 TO_HER = 1, FROM_HER = 2;

class TrailerCoach : public RoomTest {
protected:
    TrailerCoach() {
        placeCreature(gActor420700DunmoHesketTaskDescriptors);
        startRoom();
        step(2);
    }
    static s32 play(s32 clip, s32 bank) {
        AnimationPlayRequest request = scriptRequest(clip, 4, false);
        request.source.index = bank;
        return taskMessageDispatch(creature(), ACTOR_MESSAGE_PLAY_ANIMATION, taskMessageWord(&request), 0);
    }
    static s32 command(u16 number, u16 context = 27 << 8 | 2) {
        const ActorCommand command = {.context = {.key = context}, .command = number};
        return taskMessageDispatch(creature(), ACTOR_COMMAND_MESSAGE_APPLY, taskMessageWord(&command), 0);
    }
    static s32 clip() { return workOf<WalkerWork>(creature()).rig.clip; }
    /// His clips turn it a little, too.
    static bool looksAtHer() {
        const MATRIX& head = partOf(creature(), 4).coord;
        // 250 of 4096 is about 22 degrees.
        return std::abs(ratan2(head.m[0][2], head.m[2][2])) > 250;
    }
};

} // namespace

TEST_F(TrailerCoach, ScriptsCountHisClipsInBanks) {
    constexpr struct { s32 clip, bank, played; } CLIPS[] = {{4, 0, 4}, {3, 1, 13}, {3, 2, 20}};
    for (const auto& [number, bank, played] : CLIPS) {
        EXPECT_EQ(play(number, bank), 0);
        EXPECT_EQ(clip(), played);
    }
    EXPECT_EQ(play(21, 0), -1);
    // 17 + 4 is 21, one more than he has clips. The refusal must leave clip 20 playing.
    EXPECT_EQ(play(4, 2), -1) << "past the table";
    EXPECT_EQ(clip(), 20);
}

/// When she turns her back his head follows her, and he stands still meanwhile.
TEST_F(TrailerCoach, HisHeadFollowsHerBack) {
    const s8& rate = workOf<WalkerWork>(creature()).clipRate;
    placePlayer(ROOM_MIDDLE_X + 500, ROOM_MIDDLE_Z + 900, 512 + 2048);
    step(70);
    EXPECT_FALSE(looksAtHer());
    placePlayer(ROOM_MIDDLE_X + 500, ROOM_MIDDLE_Z + 900, 512);
    // 64 frames at 64 each make exactly the full 4096.
    step(64);
    EXPECT_TRUE(looksAtHer());
    EXPECT_EQ(rate, 0);
    gGameSession->eventState = 1; // a scene has him
    // Back at 128 a frame takes 32 frames, with one to spare.
    step(33);
    EXPECT_FALSE(looksAtHer());
    EXPECT_EQ(rate, ANIMATION_RATE_ONE);

    EXPECT_EQ(command(TO_HER, 1), -1) << "meant for another room";
    step(33);
    EXPECT_FALSE(looksAtHer());
    EXPECT_EQ(command(TO_HER), 0);
    // A command turns him twice as fast as he does by himself, so 32 frames suffice.
    step(32);
    EXPECT_TRUE(looksAtHer());
    EXPECT_EQ(command(FROM_HER), 0);
    step(32);
    EXPECT_FALSE(looksAtHer());
}
