/*
 * Checks the rules of the gas station by day without playing it: messages go straight to the
 * room's task, and the tests read its replies, captions, sounds and save record. The fixture
 * stands her at view 3 and warp 1, and each test changes only what its case needs. Flags, session
 * and combat state are global, so a case has to reset what an earlier one may have written there.
 */
#include "gameplay/combat/combat.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/session.h"
#include "rooms/kit/room_rules_fixture.h"
#include "stages/saltreach/saltreach_areas.h"
#include "stages/saltreach/saltreach_rooms.h"

#include <algorithm>

namespace {

constexpr s32 TELEPHONE = 1; // a command

class GasStation : public RoomRulesTest {
protected:
    GasStation() : RoomRulesTest(saltreachGasStationRoomTask) {
        standAt({.view = 3,
                 .area = area::SaltreachGasStation,
                 .stage = STAGE_SALTREACH,
                 .warp = 1,
                 .variant = 1});
    }
    // The door table writes the battle phase into a global, which would otherwise outlive the
    // test.
    ~GasStation() override { gSceneCombatState = {}; }
};

TEST_F(GasStation, ItsDoorsFollowTheStory) {
    constexpr Passage REFUSED = {ROOM_VARIANT_TRANSITION_REFUSED},
                      HANDLED = {ROOM_VARIANT_TRANSITION_HANDLED};
    const struct {
        std::initializer_list<std::pair<s32, s32>> flags;
        area::Area door;
        Passage passage;
        const char* caption = "";
        u8 stage = STAGE_SALTREACH;
    } rows[] = {
        {{}, area::SaltreachMainStreet, {}},
        {{{GAME_FLAG_NIGHT_MOTEL_BALCONY_SCENE_SEEN, 1}, {GAME_FLAG_STORY_CHAPTER, CHAPTER_NIGHT}},
         area::SaltreachMainStreet,
         {.roomState = 2}},
        {{{GAME_FLAG_STORY_CHAPTER, CHAPTER_SHELTER}}, area::SaltreachMainStreet, {.roomState = 3}},
        {{{GAME_FLAG_GAS_STATION_MAIN_STREET_BLOCKED, 1}}, area::SaltreachMainStreet, REFUSED, "Caption 8"},
        {{}, area::SaltreachGeneralStore, REFUSED, "Caption 7"},
        {{{GAME_FLAG_GENERAL_STORE_DOOR_UNLOCKED, 1}}, area::SaltreachGeneralStore, {}},
        {{{GAME_FLAG_GENERAL_STORE_DOOR_UNLOCKED, 1}},
         area::SaltreachGeneralStore,
         HANDLED,
         "Caption 21",
         STAGE_SALTREACH_NIGHT},
    };
    for (const auto& row : rows) {
        SCOPED_TRACE(&row - rows);
        // Bank 0 starts at zero for each row, so a flag set for one row can't decide the next.
        gGameFlagNibbleBanks[0] = {};
        for (const auto& [flag, value] : row.flags) {
            gameFlagSetNibble(flag, value);
        }
        gGameSession->location.stage = row.stage;
        // Only the last row plays in the night stage, and there a battle is engaged. The other
        // rows put the phase back to 0.
        gSceneCombatState.signals.parts.battlePhase =
            row.stage == STAGE_SALTREACH_NIGHT ? SCENE_COMBAT_BATTLE_ENGAGED : 0;
        EXPECT_EQ(tryDoor(row.door), row.passage);
        // An empty caption means that the row makes no claim about captions, not that none may
        // appear.
        if (*row.caption) {
            EXPECT_EQ(read(), row.caption);
        }
    }
}

TEST_F(GasStation, TheTelephoneIsLookedAtBeforeItIsUsed) {
    tell(ROOM_MESSAGE_COMMAND, TELEPHONE);
    EXPECT_EQ(read(), "Caption 11");
    leave();
    // Looking leaves the record alone: its warp is still the fixture's 1. The second command
    // changes it at once, while the view is checked only three steps later.
    EXPECT_EQ(gMcSaveData[0].state.location.warp, 1);
    tell(ROOM_MESSAGE_COMMAND, TELEPHONE);
    EXPECT_EQ(gMcSaveData[0].state.location.warp, 2) << "a saved game would begin with the movie";
    step(3);
    EXPECT_EQ(gMcSaveData[0].state.location.view, 8);
}

TEST_F(GasStation, OneSoundWaitsForAnAnswer) {
    const auto isHeard = [this](s32 cue) {
        // Both cues are sent with the key at 0, so only the cue's number differs between the two
        // calls.
        gCapVariantKey = 0;
        step();
        tell(ROOM_MESSAGE_SOUND, cue);
        return !soundsStarted.empty();
    };
    EXPECT_TRUE(isHeard(130));
    EXPECT_FALSE(isHeard(131));
}

} // namespace
