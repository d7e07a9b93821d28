/*
 * Runs the heliport's room task under the room rules fixture and checks its door, its map and its
 * radio. The constructor loads captions with recognisable texts, and each test then sets up the
 * state it needs, sends a door request or a command, and reads which text came up or where she
 * went. The location's variant and the talk flags are global state, so they have to be set before
 * the door or the command is tried.
 */
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/tasks/session.h"
#include "rooms/kit/room_rules_fixture.h"
#include "stages/verdance/verdance_areas.h"
#include "stages/verdance/verdance_rooms.h"

namespace {

constexpr Passage OPEN = {}, HANDLED = {ROOM_VARIANT_TRANSITION_HANDLED};

class Heliport : public RoomRulesTest {
protected:
    Heliport() : RoomRulesTest(shelter1fHeliportRoomTask) {
        std::vector<CaptionCommand> commands(44);
        // Every text differs, so what read() returns tells which caption number the room chose.
        for (const auto& [number, text] :
             {std::pair{34u, "The map."}, {37u, "Hands off."}, {41u, "Down again."}, {43u, "Talk first."}}) {
            commands[number].texts = {{.text = text}};
        }
        // Answer 11 leads to the text with key 11, "Noise."; answer 15 has no text of its own
        // here.
        commands[33].texts = {{.text = "Which?\n[11:One][15:Off]"}, {.text = "Noise.", .key = 11}};
        load(commands);
    }
    // The session outlives the fixture, so a variant left set would reach the next test.
    ~Heliport() override { gGameSession->location.variant = 0; }
};

TEST_F(Heliport, SheHearsPellBeforeSheGoesBack) {
    gGameSession->location.variant = 1;
    EXPECT_EQ(tryDoor(area::Shelter1fTent), OPEN);
    EXPECT_EQ(tryDoor(area::Shelter1fBulwark), HANDLED);
    EXPECT_EQ(read(), "Talk first.");
    EXPECT_EQ(leave().area, 0);

    const auto isOpen = [this] {
        EXPECT_EQ(tryDoor(area::Shelter1fBulwark), HANDLED);
        std::vector<s32> heard;
        EXPECT_EQ(leave(&heard).area, area::Shelter1fBulwark);
        EXPECT_EQ(heard, std::vector{0x55040001});
    };
    gGameSession->location.variant = 2; // Orsk holds nobody
    isOpen();
    gGameSession->location.variant = 1;
    // One step of talk progress opens in variant 1 what variant 2 opens without any.
    gameFlagSetNibble(GAME_FLAG_HELIPORT_TALK_PROGRESS, 1);
    isOpen();
}

TEST_F(Heliport, TheMapIsShownToHerWhomTheSoldierKnows) {
    const struct {
        u8 variant;
        s32 talks;
        // Variant 1 needs two talks before the map is shown, variant 2 only one.
        const char* says;
    } cases[] = {{1, 1, "Hands off."}, {1, 2, "The map."}, {2, 0, "Hands off."}, {2, 1, "The map."}};
    for (const auto& [variant, talks, says] : cases) {
        gGameSession->location.variant = variant;
        gameFlagSetNibble(GAME_FLAG_SOLDIER_B_TALK_COUNT_B, talks);
        tell(ROOM_MESSAGE_COMMAND, 34);
        step();
        EXPECT_EQ(read(), says) << "variant " << s32{variant} << ", talks " << talks;
        leave();
    }
}

TEST_F(Heliport, TheRadioAsksUntilSheHasEnough) {
    tell(ROOM_MESSAGE_COMMAND, 33);
    for (s32 time = 0; time != 2; time++) {
        // Cross is pressed on every fourth frame, starting with frame 0; the limit of 60 keeps a
        // caption that never comes from hanging the test.
        for (s32 frame = 0; frame != 60 && read() != "Noise."; frame++) {
            frame % 4 ? step() : press(PAD_CROSS);
        }
        EXPECT_EQ(read(), "Noise.");
        while (capIsBusy() && read() == "Noise.") {
            press(PAD_CROSS);
            step(2);
        }
        step(4);
        EXPECT_TRUE(capIsBusy()) << "it asks again";
    }
    read();
    // Right moves from the first answer to "Off", which ends the caption instead of asking again.
    press(PAD_RIGHT);
    press(PAD_CROSS);
    step(4);
    EXPECT_FALSE(capIsBusy());
}

} // namespace
