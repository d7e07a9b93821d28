// The boss chamber as it is played: Oskvar is fought from the ring round his water, and a card leads down.
#include "actors/actor_503500/oskvar_fighter_fixture.h"
#include "gameplay/scripts/cap_player.h"
#include "main/memory/place_in.h"
#include "main/models/angles.h"
#include "stages/shelter/shelter_areas.h"

#include <string>

namespace {

using namespace actor_503500;

constexpr s32 DOOR_X = 1200, DOOR_Z = 6900;
constexpr s32 READER_X = 8210, READER_Z = 150;

class BossChamber : public OskvarFighter {
protected:
    BossChamber() { skips = true; }

    void begin() {
        ASSERT_TRUE(continueGame("the boss chamber"));
        ASSERT_TRUE(goOnUntil([] { return isInBattle() && actor().mode == GAME_ACTOR_MODE_NORMAL; }));
    }

    /// Round the water: he looks for her on three heights.
    void goOverHighestGallery() {
        constexpr s32 HIGHEST = -3001;
        ASSERT_TRUE(goTo(CORNERS[3].x, CORNERS[3].z) && goTo(CORNERS[2].x, CORNERS[2].z));
        ASSERT_TRUE(goTo(CORNERS[2].x, MIDDLE_Z));
        EXPECT_LE(place()[1], HIGHEST);
        ASSERT_TRUE(goTo(CORNERS[1].x, CORNERS[1].z) && goTo(READER_X, READER_Z));
    }
    void useCard() {
        ASSERT_TRUE(goOnUntil([] { return mayWalk() && !sceneIsBattleActive(); }));
        ASSERT_TRUE(goTo(2000, 1000) && goTo(5600, 700) && goTo(READER_X, READER_Z));
        ASSERT_TRUE(turnTo(FACING_SOUTH));
        useKeyItem(INVENTORY_COLLECTION_ID_STILLERS_CARD);
        EXPECT_TRUE(goOnUntil([] { return isAt(area::ShelterB2PodBottom); }));
    }
};

/// With the medicine of her saved game, and rounds out of the case by the door.
TEST_F(BossChamber, IsWonFromTheRingAndACardLeadsDown) {
    begin();
    medicines = {INVENTORY_ITEM_RECOVERY_2, INVENTORY_ITEM_RECOVERY_3, INVENTORY_ITEM_RECOVERY_3,
                 INVENTORY_ITEM_RECOVERY_3, INVENTORY_ITEM_RECOVERY_3};
    const auto told = [this] {
        std::string parts;
        for (s32 slot = 0; torso() && slot != SLOTS; slot++) {
            const Enemy* const part = torso()->parts[slot];
            parts += (part ? std::to_string(part->hp) : "-") + " ";
        }
        return std::to_string(gPlayerStatus.hp) + " hit points left, " + std::to_string(medicines.size()) +
               " medicines, frame " + std::to_string(framesPlayed) + ", his parts: " + parts;
    };
    ASSERT_TRUE(fightsUntil([] { return sceneStep() == OSKVAR_SCENE_PHASE && !gGameSession->eventState; }))
        << told();
    ASSERT_TRUE(fightsUntil(isWon)) << told();
    useCard();
}

/// The case by the door is never empty, nor does it hold her: its panel closes, also once she can carry no
/// more.
TEST_F(BossChamber, SheTakesRoundsOutOfTheCaseInTheFight) {
    constexpr Post BESIDE = {2100, 5500}, CASE = {2250, 5950};
    constexpr s32 ROUNDS = INVENTORY_ITEM_556_RIFLE_ROUND, ALL = 800, SOON = 120;
    const auto carries = [] { return inventoryGetItemQuantity(inventoryCarriedRange(), ROUNDS); };
    begin();
    for (s32 steps = 0; steps != 10 && wayTo(BESIDE) > 250; steps++) {
        ASSERT_TRUE(holdUntil(0, mayRun));
        runTowards(BESIDE.x, BESIDE.z);
    }
    inventoryConsumeFirstStack(inventoryCarriedRange(), ROUNDS, ALL);
    ASSERT_EQ(carries(), 0);
    ASSERT_TRUE(turnTo(ratan2(CASE.x - place()[0], CASE.z - place()[2]) & YAW_MASK));
    ASSERT_TRUE(pressUntil(PAD_CROSS, [&] { return carries() == ALL; }));
    ASSERT_TRUE(pressUntil(PAD_CROSS, [] { return !capIsBusy(); }));
    EXPECT_TRUE(holdUntil(0, mayRun, SOON));

    ASSERT_TRUE(pressUntil(PAD_CROSS, [] { return capIsBusy() != 0; }));
    ASSERT_TRUE(pressUntil(PAD_CROSS, [] { return !capIsBusy(); }));
    EXPECT_TRUE(holdUntil(0, mayRun, SOON));
}

/// Nobody leaves the fight. Afterwards it is as if he had never been there, but for the slot that wants a
/// card.
TEST_F(BossChamber, IsEmptyAfterwardsAndACardLeadsDown) {
    begin();
    press(PAD_CIRCLE);
    hold(0, 60);
    ASSERT_TRUE(goTo(DOOR_X, DOOR_Z, PAD_CIRCLE, 300));
    ASSERT_TRUE(turnTo(FACING_WEST));
    press(PAD_CROSS);
    hold(0, 60);
    ASSERT_EQ(gGameSession->location.area, area::ShelterR48);

    gameFlagSetNibble(GAME_FLAG_BOSS_CHAMBER_SCENE_STEP, OSKVAR_SCENE_PHASE);
    enemyOf(torsoTask())->hp = 0;
    torso()->isBeaten = true;
    torso()->enter(IS_BEATEN);
    ASSERT_TRUE(goOnUntil([] { return isWon() && mayWalk() && !sceneIsBattleActive(); }));
    enter(placeIn(STAGE_SHELTER, area::ShelterB2PodAccessTunnel));
    enter(placeIn(STAGE_SHELTER, area::ShelterR48, {.view = 2, .variant = 4}));
    ASSERT_TRUE(holdUntil(0, mayWalk)) << "no scene";
    EXPECT_EQ(torsoTask(), nullptr);

    goOverHighestGallery();
    useCard();
}

} // namespace
