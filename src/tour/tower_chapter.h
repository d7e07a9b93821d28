// The tower, from the plaza through sixteen rooms to the fire escape.
#pragma once

#include "gameplay/areas/area.h"
#include "gameplay/areas/saved_slots.h"
#include "main/memory/story_flags.h"
#include "stages/meridane/meridane_areas.h"
#include "stages/meridane/rooms/bridge/bridge.h"
#include "stages/meridane/rooms/cafeteria/cafeteria.h"
#include "stages/meridane/rooms/plaza/plaza_fixture.h"
#include "stages/meridane/rooms/security_room/security_room.h"
#include "tour/story_player.h"

// Plays the tower from the plaza to the fire escape, as steps given to playStory() in the order of
// the story. They share the game's flags and her place: most end with checks on the progress flags
// they have moved, in the room where the next one starts. meet() gets through a scene with its
// fight, and release() through a visit to the security room. One step dies on purpose and
// continues from the call just before it, so the blue key is fetched twice. compare() finally
// holds the flags against a known state.
class TowerChapter : public PlazaPlayer {
public:
    void play() {
        playStory<TowerChapter>(*this, {{"the plaza", &TowerChapter::enterTower},
                                        {"the square", &TowerChapter::crossSquare},
                                        {"the patio", &TowerChapter::meetSoldier},
                                        {"the key", &TowerChapter::fetchKey},
                                        {"the cafeteria", &TowerChapter::fightInCafeteria},
                                        {"the ambush and the call", &TowerChapter::callFromSquare},
                                        {"the blue key, and a death", &TowerChapter::loseBlueKey},
                                        {"the blue key again", &TowerChapter::fetchBlueKey},
                                        {"the left lock", &TowerChapter::openLeftLock},
                                        {"the patio again", &TowerChapter::followNoise},
                                        {"two rides", &TowerChapter::rideToPromenade},
                                        {"the sanctuary", &TowerChapter::meetOrsk},
                                        {"the roof garden", &TowerChapter::answerRadio},
                                        {"the right lock", &TowerChapter::openRightLock},
                                        {"the way back", &TowerChapter::fightItsWayBack},
                                        {"the bridge", &TowerChapter::raiseBridge},
                                        {"the last door", &TowerChapter::tryLastDoor},
                                        {"the fire escape", &TowerChapter::callFromFireEscape},
                                        {"flags", &TowerChapter::compare}});
    }

protected:
    /// Somebody bars the way from the fire escape to the landing pad.
    void clearStairs() {
        // Both places lie at z = 1350: going up to x = 1400 brings on the fight, and afterwards
        // she goes back down to x = 3800. The step is protected, so classes derived from this one
        // can use it too.
        constexpr PlanAction ON_STAIRS = {.middle = {1400, 1350}, .width = 400, .depth = 400},
                             BELOW_STAIRS = {.middle = {3800, 1350}, .width = 600, .depth = 600};
        ASSERT_TRUE(walkInto(ON_STAIRS));
        fight();
        ASSERT_TRUE(beFree() && walkInto(BELOW_STAIRS));
    }

private: // its steps
    static u8 view() { return gGameSession->location.view; }
    /// Uses the action, and gets past the scene and the fight that begin there.
    Outcome meet(s32 action) {
        // A failed outcome is handed on as it is, so the test reports why the action couldn't be
        // used and not that a scene has no end.
        if (const Outcome isThere = useAction(action); !isThere) {
            return isThere;
        }
        // Gives the scene time to begin; asked at once, beFree() could find her still free and the
        // scene would be missed.
        hold(0, 20);
        return beFree() && beAlone() ? testing::AssertionSuccess()
                                     : testing::AssertionFailure() << "scene " << action << " has no end";
    }

    void enterTower() {
        // Start skips what is told, Cross reads on.
        const u16 button = static_cast<u16>(skips ? PAD_START : PAD_CROSS);
        arriveOnPlaza();
        // Has to be qualified: meet(s32) in this class hides the base's method of the same name,
        // although the parameters differ.
        PlazaPlayer::meet(16000, 3300, button);
        goTo(9500, 6300, 0);
        PlazaPlayer::meet(5500, 8500, PAD_CROSS);
        goTo(1300, 13600, 0);
        ASSERT_TRUE(leaveBy(button));
        // Being in the hall isn't enough: the step also waits for the dialogue index to leave 0.
        ASSERT_TRUE(goOnUntil(
            [] { return isIn(area::MeridaneWestElevatorHall) && flag(GAME_FLAG_STORY_DIALOGUE_INDEX); }));
        EXPECT_EQ(flag(GAME_FLAG_STORY_CHAPTER), CHAPTER_TOWER);
    }
    void crossSquare() {
        constexpr PlanAction BEFORE_TELEPHONE = {.middle = {2700, 2000}, .width = 1000, .depth = 1000};
        ASSERT_TRUE(goThroughDoor(area::MeridaneSquare));
        // Walking into this place is what starts the telephone scene; nothing is pressed for it.
        ASSERT_TRUE(walkInto(BEFORE_TELEPHONE) && beFree());
        EXPECT_EQ(flag(GAME_FLAG_MERIDANE_SQUARE_TELEPHONE_SCENE_SEEN), 1);
        EXPECT_EQ(flag(GAME_FLAG_MERIDANE_PATIO_CUTSCENE_PROGRESS), 1);
        ASSERT_TRUE(goThroughDoor(area::MeridanePatio));
    }
    void meetSoldier() {
        // Action numbers hold for one room only. Here the soldier is 1, while in fetchKey(), in
        // the east elevator hall, SOLDIER is 0.
        enum Action { FIGHT, SOLDIER };
        ASSERT_TRUE(meet(FIGHT) && meet(SOLDIER));
        EXPECT_EQ(flag(GAME_FLAG_MERIDANE_PATIO_CUTSCENE_PROGRESS), 4);
        EXPECT_TRUE(isShut(area::MeridaneCafeteria));
        // The state is 1 while the cafeteria is shut, and 2 once fetchKey() has the key.
        EXPECT_EQ(flag(GAME_FLAG_MERIDANE_PATIO_CAFETERIA_DOOR_STATE), 1);
    }
    void fetchKey() {
        enum Action { SOLDIER };
        ASSERT_TRUE(goBy({area::MeridaneSquare, area::MeridaneEastElevatorHall}));
        ASSERT_TRUE(meet(SOLDIER));
        EXPECT_TRUE(has(INVENTORY_COLLECTION_ID_PARTHENON_KEY));
        // This flag counts the route through several steps: 1 with the key, 2 with the journal, 3
        // after the call, 5 when she comes back to the patio.
        EXPECT_EQ(flag(GAME_FLAG_MERIDANE_CAFETERIA_ROUTE_PROGRESS), 1);
        EXPECT_EQ(flag(GAME_FLAG_MERIDANE_PATIO_CAFETERIA_DOOR_STATE), 2);
        ASSERT_TRUE(goBy({area::MeridaneSquare, area::MeridanePatio}));
    }
    void fightInCafeteria() {
        enum Action { JOURNAL = 0, FIGHT = 3 };
        ASSERT_TRUE(goThroughDoor(area::MeridaneCafeteria));
        // The fight comes before the journal, because using the journal takes her out to the
        // patio.
        ASSERT_TRUE(meet(FIGHT));
        EXPECT_EQ(cafeteria::gProgress, cafeteria::FIGHT_WON);
        ASSERT_TRUE(useAction(JOURNAL));
        ASSERT_TRUE(goOnUntil([] { return isIn(area::MeridanePatio); }));
        EXPECT_TRUE(has(INVENTORY_COLLECTION_ID_VESSOP_JOURNAL));
        EXPECT_EQ(flag(GAME_FLAG_MERIDANE_CAFETERIA_ROUTE_PROGRESS), 2);
        EXPECT_EQ(flag(GAME_FLAG_MERIDANE_CAFETERIA_CALL_STATE), 1);
    }
    void callFromSquare() {
        enum Action { AMBUSH = 2 };
        ASSERT_TRUE(meet(AMBUSH));
        EXPECT_EQ(flag(GAME_FLAG_MERIDANE_PATIO_AMBUSH_SEEN), 1);
        ASSERT_TRUE(goThroughDoor(area::MeridaneSquare));
        // Does two things: it makes the call that moves both flags below, and it leaves the saved
        // game from which loseBlueKey() continues.
        ASSERT_TRUE(save());
        EXPECT_EQ(flag(GAME_FLAG_MERIDANE_CAFETERIA_ROUTE_PROGRESS), 3);
        EXPECT_EQ(flag(GAME_FLAG_MERIDANE_CAFETERIA_CALL_STATE), 4);
    }
    void fetchBlueKey() {
        ASSERT_TRUE(goBy({area::MeridaneForkedRoad, area::MeridaneFountain, area::MeridaneHallway}));
        EXPECT_EQ(flag(GAME_FLAG_MERIDANE_FOUNTAIN_ROAD_PASSED), 1);
        ASSERT_TRUE(take(INVENTORY_COLLECTION_ID_BLUE_KEY));
    }
    void loseBlueKey() {
        // A failed ASSERT returns only from the method it stands in. Without this wrapper she
        // would go on to die even if the key was never reached.
        ASSERT_NO_FATAL_FAILURE(fetchBlueKey());
        // The game was saved before the key was taken, so it is gone again afterwards, and the
        // next step fetches it from the same starting place.
        dieAndContinue();
    }

    /// She goes from the hallway into the security room, uses the key there, and comes back.
    void release(s32 lockX, s32 key) {
        enum Caption { LOCKS = 2 };
        // Both locks are at this height; only x tells them apart, -56 for the left and 66 for the
        // right.
        constexpr s32 LOCKS_Y = 32;
        ASSERT_TRUE(goThroughDoor(area::MeridaneSecurityRoom));
        ASSERT_TRUE(useCaption(LOCKS));
        // The lock's coordinates are meant for the close view, so she must not point before the
        // camera has changed.
        ASSERT_TRUE(holdUntil(0, [] { return view() == security_room::VIEW_LOCKS; }));
        hold(0, 20);
        ASSERT_TRUE(useKey(lockX, LOCKS_Y, key));
        // Waits for the view that follows the locks and for her to walk again; the door can't be
        // used earlier.
        ASSERT_TRUE(goOnUntil([] { return view() == security_room::VIEW_ROOM_AFTER_LOCKS && mayWalk(); }));
        ASSERT_TRUE(goThroughDoor(area::MeridaneHallway));
    }
    void openLeftLock() {
        ASSERT_NO_FATAL_FAILURE(release(-56, INVENTORY_COLLECTION_ID_BLUE_KEY));
        // 1 after the left lock; the right one adds 2, so openRightLock() expects 3.
        EXPECT_EQ(flag(GAME_FLAG_MERIDANE_SECURITY_ROOM_PANEL_KEYS), 1);
        EXPECT_EQ(flag(GAME_FLAG_MERIDANE_SANCTUARY_ROUTE_PROGRESS), 2);
    }
    void followNoise() {
        // Entering the patio is enough to move the route on. She then returns to the fountain,
        // where the next step's way begins.
        ASSERT_TRUE(goBy({area::MeridaneFountain, area::MeridanePatio}));
        EXPECT_EQ(flag(GAME_FLAG_MERIDANE_CAFETERIA_ROUTE_PROGRESS), 5);
        ASSERT_TRUE(goThroughDoor(area::MeridaneFountain));
    }
    void rideToPromenade() {
        ASSERT_TRUE(goBy({area::MeridaneForkedRoad, area::MeridaneObservatory}));
        // The sanctuary route advances room by room: 2 after the left lock, 3 here, 4 on the
        // promenade, 5 in the sanctuary.
        EXPECT_EQ(flag(GAME_FLAG_MERIDANE_SANCTUARY_ROUTE_PROGRESS), 3);
        ASSERT_TRUE(goThroughDoor(area::MeridanePromenade));
        EXPECT_EQ(flag(GAME_FLAG_MERIDANE_SANCTUARY_ROUTE_PROGRESS), 4);
    }
    void meetOrsk() {
        ASSERT_TRUE(goThroughDoor(area::MeridaneSanctuary));
        EXPECT_EQ(flag(GAME_FLAG_MERIDANE_SANCTUARY_ROUTE_PROGRESS), 5);
        EXPECT_EQ(flag(GAME_FLAG_MERIDANE_BRIDGE_PROGRESS), 2);
        ASSERT_TRUE(take(INVENTORY_COLLECTION_ID_RED_KEY));
    }
    void answerRadio() {
        enum InSanctuary { RADIO = 1 };
        // Two enums in one method, because the step spans two rooms: RADIO and NEAR_BOMB are both
        // 1, and UNDER_TREES is 2.
        enum InGarden { NEAR_BOMB = 1, UNDER_TREES };
        ASSERT_TRUE(useAction(RADIO));
        // The radio's scene ends in the roof garden, so no door is used on the way there.
        ASSERT_TRUE(goOnUntil([] { return isIn(area::MeridaneRoofGarden); }) && beFree());
        EXPECT_EQ(flag(GAME_FLAG_MERIDANE_SANCTUARY_ORSK_LEFT), 1);
        EXPECT_EQ(flag(GAME_FLAG_MERIDANE_SANCTUARY_BOMB_SCENE_STATE), 1);
        ASSERT_TRUE(take(INVENTORY_COLLECTION_ID_ARMORY_CARDKEY));
        ASSERT_TRUE(meet(NEAR_BOMB) && meet(UNDER_TREES));
        EXPECT_EQ(flag(GAME_FLAG_MERIDANE_ROOF_GARDEN_ENEMY_DROP_STATE), 2);
        ASSERT_TRUE(goThroughDoor(area::MeridaneSanctuary));
    }
    void openRightLock() {
        ASSERT_TRUE(goBy({area::MeridanePromenade, area::MeridaneObservatory, area::MeridaneForkedRoad,
                          area::MeridaneFountain, area::MeridaneHallway}));
        ASSERT_NO_FATAL_FAILURE(release(66, INVENTORY_COLLECTION_ID_RED_KEY));
        EXPECT_EQ(flag(GAME_FLAG_MERIDANE_SECURITY_ROOM_PANEL_KEYS), 3);
    }
    void fightItsWayBack() {
        ASSERT_TRUE(goBy({area::MeridaneFountain, area::MeridaneForkedRoad, area::MeridaneObservatory}));
        EXPECT_EQ(flag(GAME_FLAG_MERIDANE_FORKED_ROAD_AMBUSH_SEEN), 1);
        // Read while she is still in the observatory, since the value belongs to the place she is
        // in.
        EXPECT_EQ(gGameSession->location.roomState, 2);
        ASSERT_TRUE(goThroughDoor(area::MeridanePromenade));
        EXPECT_EQ(flag(GAME_FLAG_MERIDANE_OBSERVATORY_BAT_AMBUSH_SEEN), 1);
    }
    void raiseBridge() {
        enum Caption { KEYPAD = 7 };
        ASSERT_TRUE(goThroughDoor(area::MeridaneBridge));
        ASSERT_TRUE(useCaption(KEYPAD) && readOn());
        // As with the locks, pointing at keys makes sense only once the keypad fills the view.
        ASSERT_TRUE(holdUntil(0, [] { return view() == bridge::VIEW_KEYPAD; }));
        hold(0, 20);
        ASSERT_NO_FATAL_FAILURE(typeCode());
        ASSERT_TRUE(goOnUntil([] { return gGameSession->location.roomState == 2; }) && beFree());
        EXPECT_EQ(flag(GAME_FLAG_MERIDANE_BRIDGE_PROGRESS), 3);
    }
    void typeCode() {
        constexpr s32 FIRST_X = 30, FIRST_Y = -31, STEP = 21;
        ASSERT_TRUE(choose(FIRST_X, FIRST_Y)); // first she only looks at it
        ASSERT_TRUE(readOn());
        // The code holds three digits of four bits each, the first one uppermost, so the shifts go
        // down from 8 to 0.
        for (const s32 shift : {8, 4, 0}) {
            // Keys lie in rows of three and start with 1. Digit 6 gives key 5, so column 2 and row
            // 1, which is x = 30 + 42 = 72 and y = -31 + 21 = -10. Only 1 to 9 fit: a 0 would give
            // key -1 and x = 9, left of the first key.
            const s32 key = (bridge::CODE >> shift & 15) - 1;
            ASSERT_TRUE(point(FIRST_X + key % 3 * STEP, FIRST_Y + key / 3 * STEP));
            press(PAD_CROSS);
        }
    }
    void tryLastDoor() {
        // The first try has to find the door shut, for it brings on the scene; only after that
        // does the door lead on.
        EXPECT_TRUE(isShut(area::MeridaneFireEscape)) << "it bursts";
        EXPECT_EQ(flag(GAME_FLAG_MERIDANE_BRIDGE_FIRE_ESCAPE_DOOR_SCENE_SEEN), 1);
        ASSERT_TRUE(goThroughDoor(area::MeridaneFireEscape));
    }
    void callFromFireEscape() {
        // Saved before she goes up, since the fight on the stairs follows at once.
        ASSERT_TRUE(save());
        ASSERT_NO_FATAL_FAILURE(clearStairs());
    }
    /// Compares all flags, and who waits for her.
    void compare() {
        constexpr s32 CAR_PARK = 19, TOBRIN = 2;
        expectStoryFlags(STORY_ON_FIRE_ESCAPE);
        // She isn't in the car park now, so its variant is read from the slot saved for that room.
        EXPECT_EQ(areaSavedSlot(STAGE_MERIDANE, CAR_PARK)->variant, TOBRIN);
    }
};
