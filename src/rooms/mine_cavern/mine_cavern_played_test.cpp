// The mine's cavern as it is played: the beast is beaten twice; then the far door's fuse blows, and later it
// opens.
#include "gameplay/areas/area.h"
#include "gameplay/combat/combat.h"
#include "gameplay/items/equipment.h"
#include "gameplay/scenes/scene.h"
#include "main/memory/gameflags.h"
#include "main/memory/objectives.h"
#include "main/memory/story_flags.h"
#include "main/tasks/session.h"
#include "shared/kit/creature.h"
#include "stages/shelter/shelter_areas.h"
#include "tour/guide_fixture.h"
#include "tour/player_fixture.h"
#include "tour/reader_fixture.h"

namespace {

// Plays the cavern from a player's side, with button presses and walks through doors. One test
// goes through the intro, both fights and the scenes after them; the other starts in the state
// that these leave behind and works the far door's switch. The helpers spare the test a real
// fight: they keep her alive and the beast at its last point, but its death still has to come from
// a shot, so the room's own reaction to it is what gets tested.
class CavernPlayed : public Guide {
protected:
    static s32 progress() { return gameFlagGetNibble(GAME_FLAG_MINE_CAVERN_EVENT_PROGRESS); }
    static Enemy* chaser() {
        // The beast is placement 0 of the room. The result is null while nothing is placed there.
        const Task* const task = sceneFindPlacedActor(0);
        return task ? enemyOf(task) : nullptr;
    }

    /// Deeper than half of it, as the beast does.
    void pushIntoRidge() {
        constexpr s32 RIDGE_SOUTH = 3900, DEEP = 4600;
        GfxCoord& her = rootOf(gameGetTaskSlot(GAME_TASK_SLOT_PLAYER));
        goTo(14500, 3300);
        // This sets her 700 past the ridge's south side without walking. The variable is a
        // reference to her root, so after the 20 idle frames it shows where she was pushed: back
        // below 3900 is the side she came from.
        her.coord.t[2] = DEEP;
        hold(0, 20);
        EXPECT_LT(her.coord.t[2], RIDGE_SOUTH) << "she comes out on the other side";
    }

    /// She can't fall, and each hit is the last one.
    void beatIt() {
        const s32 before = progress();
        for (s32 bursts = 0; bursts != 400 && progress() == before; bursts++) {
            gPlayerStatus.hp = gPlayerStatus.hpMax;
            // The smaller of the two, so a beast that is already at 0 isn't brought back to 1.
            // Health and ammunition are filled up before each burst too, and the loop ends as soon
            // as the progress changes.
            chaser()->hp = std::min<s16>(chaser()->hp, 1);
            equipmentGetWeaponLoad(heldWeapon())->primaryQty = 20;
            hold(PAD_SQUARE, 8);
            hold(PAD_R1, 12);
        }
        EXPECT_EQ(progress(), before + 1);
    }
};

TEST_F(CavernPlayed, TheBeastIsBeatenTwice) {
    startProgramWithBothDiscs();
    beginGame(placeIn(STAGE_SHELTER, area::MineCavern, {.view = 2}));
    EXPECT_TRUE(pressUntil(PAD_CROSS, isInBattle));
    EXPECT_EQ(chaser()->hpMax, 500);
    pushIntoRidge();
    const s16 before = gPlayerStatus.hp;
    EXPECT_TRUE(holdUntil(
        0, [before] { return gPlayerStatus.hp < before; }, 3000))
        << "it doesn't find her";

    beatIt();
    // Being in battle isn't enough, as the first fight was one too. The larger hpMax, 2500 after
    // 500, shows that this is the second.
    EXPECT_TRUE(pressUntil(
        PAD_CROSS, [] { return isInBattle() && chaser()->hpMax == 2500; }, 100));
    EXPECT_EQ(gGameSession->location.variant, 4);
    beatIt();
    EXPECT_TRUE(pressUntil(PAD_CROSS, mayWalk, 100));
    EXPECT_EQ(objectiveNow(), OBJECTIVE_MINE_CAVERN_EVENT_OVER);
    EXPECT_EQ(gGameSession->location.roomState, 2);
    EXPECT_FALSE(sceneIsBattleActive());
}

TEST_F(CavernPlayed, TheFarDoorWantsPower) {
    constexpr s32 SWITCH = 1, FUSE = 6;
    const auto isBlown = [] { return gameFlagGetNibble(GAME_FLAG_MINE_CAVERN_FAR_DOOR_TRIED) != 0; };
    startProgramWithBothDiscs();
    newGame(placeIn(STAGE_SHELTER, area::MineCavern, {.view = 2, .roomState = 2, .variant = 4}));
    gameFlagSetNibble(GAME_FLAG_MINE_POWER_PANEL_STAGE, 1);
    EXPECT_TRUE(isShut(area::MineSecretPassage));
    EXPECT_TRUE(useCaption(SWITCH));
    EXPECT_TRUE(pressUntil(PAD_CROSS, isBlown));
    EXPECT_TRUE(beFree());
    EXPECT_TRUE(useAction(FUSE));
    EXPECT_TRUE(capIsBusy()) << "it sparks";
    EXPECT_TRUE(beFree());

    // With this state the same switch opens the door, where before it blew the fuse.
    gameFlagSetNibble(GAME_FLAG_MINE_SECRET_PASSAGE_STATE, 3); // the refuge's second wiring
    EXPECT_TRUE(useCaption(SWITCH));
    EXPECT_TRUE(goThroughDoor(area::MineSecretPassage));
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_MINE_SECRET_PASSAGE_PROGRESS), 2);
    EXPECT_TRUE(goThroughDoor(area::MineCavern));
    // Coming back through the opened door finds the room in state 3, no longer in the 2 that the
    // last scene set.
    EXPECT_EQ(gGameSession->location.roomState, 3);
}

} // namespace
