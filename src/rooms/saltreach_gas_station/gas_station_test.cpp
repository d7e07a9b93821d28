#include "gameplay/combat/combat.h"
#include "main/memory/gameflags.h"
#include "main/memory/places.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/session.h"
#include "rooms/kit/room_rules_fixture.h"
#include "stages/saltreach/rooms.h"

#include <algorithm>

namespace {

enum Area : u16 { MAIN_STREET = 2, GENERAL_STORE = 3 };
enum Flag : s32 { STORE_OPEN = 59, STREET_BLOCKED = 69, FIRE = 97, CHAPTER = 122, TELEPHONE_SEEN = 363 };
constexpr s32 TELEPHONE = 1; // a command
constexpr u8 BY_DAY = 2, BY_NIGHT = 3;

class GasStation : public RoomRulesTest {
protected:
    GasStation() : RoomRulesTest(saltreachGasStationRoomTask) {
        gGameSession->location = {
            .view = 3, .area = area::SaltreachGasStation, .stage = BY_DAY, .warp = 1, .variant = 1};
        gMcSaveData[0].state.location = gGameSession->location;
    }
    ~GasStation() override {
        gMcSaveData[0] = {};
        gSceneCombatState = {};
    }
};

TEST_F(GasStation, ItsDoorsFollowTheStory) {
    constexpr Passage REFUSED = {ROOM_VARIANT_TRANSITION_REFUSED},
                      HANDLED = {ROOM_VARIANT_TRANSITION_HANDLED};
    const struct {
        std::initializer_list<std::pair<s32, s32>> flags;
        Area door;
        Passage passage;
        const char* caption = "";
        u8 stage = BY_DAY;
    } rows[] = {
        {{}, MAIN_STREET, {}},
        {{{FIRE, 1}, {CHAPTER, 3}}, MAIN_STREET, {.roomState = 2}},
        {{{CHAPTER, 4}}, MAIN_STREET, {.roomState = 3}},
        {{{STREET_BLOCKED, 1}}, MAIN_STREET, REFUSED, "Caption 8"},
        {{}, GENERAL_STORE, REFUSED, "Caption 7"},
        {{{STORE_OPEN, 1}}, GENERAL_STORE, {}},
        {{{STORE_OPEN, 1}}, GENERAL_STORE, HANDLED, "Caption 21", BY_NIGHT},
    };
    for (const auto& row : rows) {
        SCOPED_TRACE(&row - rows);
        gGameFlagNibbleBanks[0] = {};
        for (const auto& [flag, value] : row.flags) {
            gameFlagSetNibble(flag, value);
        }
        gGameSession->location.stage = row.stage;
        gSceneCombatState.signals.parts.battlePhase = row.stage == BY_NIGHT ? SCENE_COMBAT_BATTLE_ENGAGED : 0;
        EXPECT_EQ(tryDoor(row.door), row.passage);
        if (*row.caption) {
            EXPECT_EQ(read(), row.caption);
        }
    }
}

TEST_F(GasStation, TheTelephoneIsLookedAtBeforeItIsUsed) {
    tell(ROOM_MESSAGE_COMMAND, TELEPHONE);
    EXPECT_EQ(read(), "Caption 11");
    leave();
    EXPECT_EQ(gMcSaveData[0].state.location.warp, 1);
    tell(ROOM_MESSAGE_COMMAND, TELEPHONE);
    EXPECT_EQ(gMcSaveData[0].state.location.warp, 2) << "a saved game would begin with the movie";
    step(3);
    EXPECT_EQ(gMcSaveData[0].state.location.view, 8);
}

TEST_F(GasStation, OneSoundWaitsForAnAnswer) {
    const auto isHeard = [this](s32 cue) {
        gCapVariantKey = 0;
        step();
        tell(ROOM_MESSAGE_SOUND, cue);
        return !soundsStarted.empty();
    };
    EXPECT_TRUE(isHeard(130));
    EXPECT_FALSE(isHeard(131));
}

} // namespace
