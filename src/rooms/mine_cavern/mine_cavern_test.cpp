// The cavern's rules: its doors, the far door's switch, what the beast's death sets off, and the drums.
#include "gameplay/areas/room_fixture.h"
#include "gameplay/combat/attachment_state.h"
#include "gameplay/combat/attachments.h"
#include "gameplay/combat/combat.h"
#include "gameplay/scripts/script.h"
#include "main/memory/gameflags.h"
#include "main/memory/objectives.h"
#include "main/memory/story_flags.h"
#include "main/tasks/session.h"
#include "rooms/kit/room_rules_fixture.h"
#include "stages/shelter/shelter_areas.h"
#include "stages/shelter/shelter_rooms.h"

namespace {

// Checks the room's rules without playing it. The first fixture runs the room's task alone and
// sends it messages and door attempts, then reads flags, captions and objectives; the second
// starts a test room with real drums and hits them. Both set the battle phase by hand through
// _fight, since the rules depend on the variant together with a running battle. Flags carry over
// from one step of a test to the next, so the order of the steps matters.
constexpr Passage OPEN = {}, REFUSED = {ROOM_VARIANT_TRANSITION_REFUSED};

void _fight(bool isOn) {
    gSceneCombatState.signals.parts.battlePhase =
        isOn ? SCENE_COMBAT_BATTLE_ENGAGED : SCENE_COMBAT_BATTLE_IDLE;
}

class MineCavern : public RoomRulesTest {
protected:
    MineCavern() : RoomRulesTest(mineCavernRoomTask) { gSceneCombatState = {}; }
    // Combat, attachments and the session are globals that the tests write to, so they are emptied
    // again for whichever test comes next.
    ~MineCavern() override {
        gSceneCombatState = {};
        gAttachmentState = {};
        *gGameSession = {};
    }
    static s32 progress() { return gameFlagGetNibble(GAME_FLAG_MINE_CAVERN_EVENT_PROGRESS); }
};

TEST_F(MineCavern, NobodyLeavesInTheFight) {
    constexpr struct {
        u8 variant;
        bool isFighting;
        Passage toGorge;
        // 9, 11 and 13 are CAPTION_FAR_DOOR_IN_FIGHT, CAPTION_GORGE_IN_FIGHT and CAPTION_FAR_DOOR.
        // Variant 2 is none of the story's fights, so even a running battle leaves the gorge open
        // there.
        const char* atFarDoor;
    } ROWS[] = {{1, true, REFUSED, "Caption 9"},
                {4, true, REFUSED, "Caption 13"},
                {2, true, OPEN, "Caption 13"},
                {1, false, OPEN, "Caption 13"}};
    for (const auto& row : ROWS) {
        SCOPED_TRACE(testing::Message() << "variant " << +row.variant);
        gGameSession->location.variant = row.variant;
        _fight(row.isFighting);
        EXPECT_EQ(tryDoor(area::MineGorge), row.toGorge);
        if (row.toGorge == REFUSED) {
            EXPECT_EQ(read(), "Caption 11");
        }
        EXPECT_EQ(tryDoor(area::MineSecretPassage), REFUSED);
        EXPECT_EQ(read(), row.atFarDoor);
        // The comparison gives 0 for the first row and 1 for the others. The flag isn't cleared
        // between rows, so the row that expects 0 has to come first.
        EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_MINE_SECRET_PASSAGE_PROGRESS), &row != ROWS)
            << "in the first fight she doesn't look at it";
    }
}

TEST_F(MineCavern, TheFarDoorBeginsANewTalkOnce) {
    gameFlagSetNibble(GAME_FLAG_MINE_SECRET_PASSAGE_STATE, 1);
    // The index is put back to 7 before each try. The first passage resets it to 0, the second has
    // to leave the 7 alone.
    for (const s32 index : {0, 7}) {
        gameFlagSetNibble(GAME_FLAG_STORY_DIALOGUE_INDEX, 7);
        EXPECT_EQ(tryDoor(area::MineSecretPassage), OPEN);
        EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_STORY_DIALOGUE_INDEX), index);
    }
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_MINE_SECRET_PASSAGE_PROGRESS), 2);
}

TEST_F(MineCavern, TheSwitchBlowsItsFuseAndOpensTheDoorLater) {
    // One slot for each caption number up to 18, so 19 in all, the value of CAPTIONS. Just the
    // three that the switch can show get a text.
    std::vector<CaptionCommand> texts(19);
    texts[5].texts = {{.text = "5\n[11:Pull]"}};
    texts[17].texts = {{.text = "17"}};
    texts[18].texts = {{.text = "18\n[21:Pull]"}};
    load(texts);
    const auto pull = [this] {
        tell(ROOM_MESSAGE_COMMAND, 1);
        leave();
    };
    // With the nursery's progress set, pulling must change nothing. It is cleared again below, or
    // the later pulls would do nothing either.
    gameFlagSetNibble(GAME_FLAG_B6_NURSERY_PROGRESS, 1);
    pull();
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_MINE_CAVERN_FAR_DOOR_TRIED), 0) << "it isn't there any more";
    gameFlagSetNibble(GAME_FLAG_B6_NURSERY_PROGRESS, 0);

    gameFlagSetNibble(GAME_FLAG_MINE_POWER_PANEL_STAGE, 1);
    gameFlagSetNibble(GAME_FLAG_MINE_POWER_PANEL_SWITCHED_ON, 1);
    pull();
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_MINE_CAVERN_FAR_DOOR_TRIED), 1);
    // The first pull moves the panel from stage 1 to 2 and turns it off. The next pull finds stage
    // 2, so the fuse doesn't blow again.
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_MINE_POWER_PANEL_STAGE), 2);
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_MINE_POWER_PANEL_SWITCHED_ON), 0);

    gameFlagSetNibble(GAME_FLAG_MINE_CAVERN_FAR_DOOR_TRIED, 0); // as the refuge does
    pull();
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_MINE_CAVERN_FAR_DOOR_TRIED), 0) << "it only says what is missing";
    gameFlagSetNibble(GAME_FLAG_MINE_SECRET_PASSAGE_STATE, 3);
    pull();
    // State 3 becomes 1, the state in which the far door lets her through in the test above.
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_MINE_SECRET_PASSAGE_STATE), 1);
}

TEST_F(MineCavern, TheBeastDiesTwice) {
    // The death is counted at once, but its scene has to wait until the wheel is closed. So
    // progress is 1 while no script runs yet.
    gAttachmentState.mode = ATTACHMENT_MODE_WHEEL_OPEN;
    tell(ROOM_MESSAGE_ACTOR_EVENT, 0);
    step(3);
    EXPECT_EQ(progress(), 1);
    EXPECT_FALSE(evsIsScriptRunning()) << "the wheel is open";
    gAttachmentState.mode = ATTACHMENT_MODE_IDLE;
    step(2);
    EXPECT_TRUE(evsIsScriptRunning());
    EXPECT_EQ(objectiveNow(), 0);

    // The second pass is a third death. It must leave the progress at 2 and not count on.
    for (s32 i = 0; i != 2; i++) {
        tell(ROOM_MESSAGE_ACTOR_EVENT, 0);
        EXPECT_EQ(progress(), 2);
        EXPECT_EQ(objectiveNow(), OBJECTIVE_MINE_CAVERN_EVENT_OVER);
    }
}

// --- In the test room, where they stand behind the walls

class CavernsDrums : public RoomTest {
protected:
    CavernsDrums() {
        gameFlagSetNibble(GAME_FLAG_MINE_CAVERN_INTRO_SEEN, 1);
        gameFlagSetNibble(GAME_FLAG_MINE_CAVERN_TARGETS_DESTROYED, 0);
        useRoomTask(mineCavernRoomTask);
    }
    ~CavernsDrums() override { gSceneCombatState = {}; }

    void begin(u8 variant) {
        startRoom();
        step(3);
        // Variant and battle are set once the room has started and run for three steps, so the
        // drums already stand when the fight is on.
        gGameSession->location.variant = variant;
        _fight(true);
    }
    static Enemy* drum(s32 number) {
        for (WorldTargetNode* node = gWorldTargetListHead; node; node = node->next) {
            Enemy* const enemy = enemyOfTargetNode(node);
            // Drums are told from other targets by their 30 hpMax, and from each other by the
            // number they were spawned with. A burst drum is no longer found.
            if (enemy->hpMax == 30 && enemy->task->spawnArg1.value == number) {
                return enemy;
            }
        }
        return nullptr;
    }
    static s32 burst() { return gameFlagGetNibble(GAME_FLAG_MINE_CAVERN_TARGETS_DESTROYED); }
};

TEST_F(CavernsDrums, BurstInTheStorysFightsAlone) {
    constexpr s32 NEVER = 40;
    constexpr struct {
        u8 variant;
        s32 attack, hits;
    } ROWS[] = {{1, 0x2010A, 1},     {4, 0x2010F, 2},     {1, 0x20107, 3},
                {1, 0x20100, NEVER}, {1, 0x2810A, NEVER}, {2, 0x2010A, NEVER}};
    for (const auto& row : ROWS) {
        SCOPED_TRACE(testing::Message()
                     << "variant " << +row.variant << ", attack " << std::hex << row.attack);
        // Clearing the flag puts drum 2 back for the next row. Without that, burst() would be true
        // from the start and the loop would count 0 hits.
        gameFlagSetNibble(GAME_FLAG_MINE_CAVERN_TARGETS_DESTROYED, 0);
        begin(row.variant);
        ASSERT_TRUE(drum(2));
        s32 hits = 0;
        // Counts the hits up to the one that bursts it. A drum that survives leaves the loop at
        // 40, which is what NEVER stands for.
        for (; hits != NEVER && !burst(); hits++) {
            attachmentAddTargetContact(drum(2), row.attack);
            step();
        }
        EXPECT_EQ(hits, row.hits);
    }
}

TEST_F(CavernsDrums, StayBurst) {
    begin(1);
    attachmentAddTargetContact(drum(3), 0x2010A);
    step(70);
    // One bit for each drum: number 3 gives 1 << 3, which is 8.
    EXPECT_EQ(burst(), 8);
    // The first pass looks at the room in which it burst, the second at the room after a new
    // start. Drum 0 shows that the others are still there.
    for (s32 visit = 0; visit != 2; visit++) {
        EXPECT_FALSE(drum(3));
        EXPECT_TRUE(drum(0));
        begin(1);
    }
}

} // namespace
