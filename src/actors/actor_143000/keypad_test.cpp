// The keypad and the terminal behind it, worked with the pad alone.
#include "actors/actor_143000/typist_fixture.h"
#include "actors/shelter_scenes.h"
#include "gameplay/combat/combat.h"
#include "gameplay/scripts/cap_player.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/tasks/session.h"
#include "rooms/kit/panels/panel_fixture.h"

#include <string_view>

namespace {

class LaboratoryKeypad : public Typist<PanelTest> {
protected:
    static std::vector<CaptionCommand> numbered(s32 count) {
        return std::vector<CaptionCommand>(static_cast<size_t>(count), {.texts = {{.text = "Text"}}});
    }
    // The highest caption the keypad plays is 10, and numbering starts at 0, so it takes eleven.
    LaboratoryKeypad() { read({numbered(11)}); }
};

TEST_F(LaboratoryKeypad, OpensToItsCodeAlone) {
    const struct {
        std::string_view typed;
        bool isRight;
    } rows[] = {
        {"R7KT2WQN5", false},
        {"#R7KT2WQN5HA", false},
        {"#GOQ", false},                             // for demonstrations
        {"#-R7KT2WQN5HABCDEFGHIJK----------", true}, // it takes no more than twenty
    };
    // One opened keypad serves all rows. A refusal leaves it open and the right code closes it, so
    // the row that is right has to come last. That row types 21 characters; the last is dropped,
    // and ten deletions from 20 leave the ten of the code.
    open(gActor143000KeypadTaskDesc);
    ASSERT_TRUE(examineKeyboard());
    for (const auto& [typed, isRight] : rows) {
        SCOPED_TRACE(typed);
        type(typed);
        enterCode();
        EXPECT_EQ(isOpen(), !isRight);
    }
    EXPECT_EQ(result(), 1);
}

/// The keyboard types by itself, and the terminal follows.
TEST_F(LaboratoryKeypad, RemembersACodeThatWasAccepted) {
    // Captions 0 to 34, the last being the one for three right answers. Number 2 is the menu
    // without a card, and 99 is the key for logging out.
    std::vector<CaptionCommand> terminal = numbered(35);
    terminal[2] = {.texts = {{.text = "[99:Log out]"}}};
    read({numbered(11), terminal});
    gameFlagSetNibble(GAME_FLAG_SHELTER_B2_LABORATORY_PROGRESS, 1);
    open(gActor143000KeypadTaskDesc);
    ASSERT_TRUE(examineKeyboard());
    // A key takes at most 15 frames, so 160 are enough for all ten.
    hold(0, 10 * 16);
    enterCode();
    EXPECT_EQ(result(), 1);
    EXPECT_TRUE(capIsBusy()) << "the terminal's menu";
    ASSERT_TRUE(readOn());
    ASSERT_TRUE(readOn());
    EXPECT_TRUE(holdUntil(0, mayWalk));
    EXPECT_FALSE(gGameSession->hideHud);
    EXPECT_EQ(gSceneCombatState.actorControl, SCENE_COMBAT_ACTORS_RUNNING);
}

} // namespace
