// The story from the plaza to the fire escape, through sixteen rooms: once with all scenes watched, once
// with all skipped. Both times she comes to the same flags.
#include "gameplay/areas/area.h"
#include "gameplay/combat/combat.h"
#include "gameplay/items/item_catalog.h"
#include "gameplay/items/item_ids.h"
#include "gameplay/items/item_inventory.h"
#include "gameplay/items/placed_objects.h"
#include "gameplay/tour/reader_fixture.h"
#include "gameplay/tour/story_fixture.h"
#include "main/memory/places.h"
#include "main/memory/story_flags.h"
#include "rooms/kit/panel_pad_fixture.h"
#include "stages/meridane/rooms/bridge/bridge.h"
#include "stages/meridane/rooms/cafeteria/cafeteria.h"
#include "stages/meridane/rooms/plaza/plaza_fixture.h"
#include "stages/meridane/rooms/security_room/security_room.h"

#include <algorithm>

namespace {

// These are numbers of objects placed in the rooms, for areaGetCurrentObjectState. The locks take
// the INVENTORY_COLLECTION_ID values instead, and the two must not be mixed up.
enum Thing : s32 { JOURNAL = 3, BLUE_KEY = 12, CARD_KEY = 19, RED_KEY = 28 };
// A full turn is 4096, so a quarter is 1024. North faces growing z and east growing x, which helps
// when a new door is added: one at the low end of x is tried facing WEST.
constexpr s32 NORTH = 0, EAST = 1024, SOUTH = 2048, WEST = 3072;

/// From there she reaches all of the room in a straight line.
struct Crossing {
    area::Area area;
    s32 x, z;
};
// Only rooms where walk or fight may need a way round an obstacle are here. For any other room
// findCrossing changes nothing, and the point of the last listed room stays in use.
constexpr Crossing _gCrossings[] = {
    {area::MeridaneHallway, 3500, 0},       {area::MeridaneFountain, 2600, -3500},
    {area::MeridaneForkedRoad, 3700, 0},    {area::MeridaneObservatory, -1500, -5000},
    {area::MeridanePromenade, -300, 0},     {area::MeridaneRoofGarden, -5900, -5000},
    {area::MeridaneFireEscape, 1400, 1350},
};

class TowerStory : public Reader<PanelPad<PlazaTest>>, public testing::WithParamInterface<bool> {
protected:
    TowerStory() {
        skips = GetParam();
        // The flags of the tests before are put in place while the fixture is built, ahead of the
        // first step.
        storyGoOnFrom(STORY_ON_PLAZA);
        gMcSaveData[0].state.cursorMode = 1; // each menu begins with its first row
    }

    // Being in the room is not enough: she must also be free to walk. Waits for a room therefore
    // last through the scene that plays on arrival.
    static bool isIn(u8 area) { return gGameSession->location.area == area && mayWalk(); }
    // The numbers are captured by value, so the condition can be handed on and called after this
    // function has returned.
    static auto isAt(s32 flag, s32 value) {
        return [=] { return gameFlagGetNibble(flag) == value; };
    }
    // A battle counts only when no script runs, so fight does not start shooting while a scene
    // still has control.
    static bool isBattleOn() { return sceneIsBattleActive() && !evsIsScriptRunning(); }
    static u8 view() { return gGameSession->location.view; }
    struct Flag {
        s32 number, value;
    };
    /// What the story has come to.
    static void expect(std::initializer_list<Flag> flags) {
        // EXPECT lets the loop go on, so one run names all flags that are wrong. Values are single
        // nibbles; the objective doesn't fit and is left to expectEnd.
        for (const Flag& flag : flags) {
            EXPECT_EQ(gameFlagGetNibble(flag.number), flag.value) << "flag " << flag.number;
        }
    }

    // She has to stand at the door and face it before the button does anything useful, hence the
    // order. A failed assertion leaves only this helper; the step that called it runs on until it
    // ends or fails itself, and then playStory stops.
    void goThroughDoor(s32 x, s32 z, s32 yaw, u8 behind) {
        ASSERT_TRUE(goTo(x, z)) << "to the door of area " << s32{behind} << ", from " << place()[0] << ", "
                                << place()[2];
        ASSERT_TRUE(turnTo(yaw));
        press(PAD_CROSS);
        ASSERT_TRUE(goOnUntil([behind] { return isIn(behind); })) << "area " << s32{behind};
    }
    /// She walks there, and something begins on her way.
    template <typename Condition> void meetUntil(s32 x, s32 z, Condition isMet) {
        // The result is ignored on purpose: what begins on the way may stop her before she
        // arrives. Whether it did begin is what the next line asserts.
        goTo(x, z);
        ASSERT_TRUE(goOnUntil([isMet] { return isMet() && mayWalk(); })) << x << ", " << z;
    }
    void findCrossing() {
        for (const Crossing& place : _gCrossings) {
            if (place.area == gGameSession->location.area) {
                crossing[0] = place.x;
                crossing[1] = place.z;
            }
        }
    }
    /// She can't fall, has enough rounds, and each hit tells: this is about the story.
    void fight() {
        // WEAK has the same type as hp because std::min takes two values of one type.
        constexpr s16 PLENTY = 9999, ROUNDS = 150, WEAK = 5;
        findCrossing();
        gPlayerStatus.hp = PLENTY;
        inventoryGiveItem(inventoryCarriedRange(), INVENTORY_ITEM_9MM_PB, ROUNDS);
        for (Enemy* const enemy : enemies()) {
            // This only lowers: an enemy with 300 is left with 5, one with 3 keeps 3.
            enemy->hp = std::min(enemy->hp, WEAK);
        }
        ASSERT_TRUE(shootAll());
        ASSERT_TRUE(pressUntil(PAD_CROSS, mayWalk)); // where water falls, Start would open a menu
    }

public: // its steps, as far as the call
    void enterTower() {
        // The button follows from the parameter: Start skips a scene and Cross reads through it.
        // The second meeting below takes Cross in both runs.
        const u16 button = static_cast<u16>(skips ? PAD_START : PAD_CROSS);
        meet(16000, 3300, button);
        goTo(9500, 6300, 0);
        meet(5500, 8500, PAD_CROSS);
        goTo(1300, 13600, 0);
        ASSERT_TRUE(leaveBy(button));
        ASSERT_TRUE(goOnUntil([] {
            return isIn(area::MeridaneWestElevatorHall) && gameFlagGetNibble(GAME_FLAG_STORY_DIALOGUE_INDEX);
        }));
        expect({{GAME_FLAG_STORY_CHAPTER, CHAPTER_TOWER}, {GAME_FLAG_STORY_DIALOGUE_INDEX, 1}});
    }
    void crossSquare() {
        goTo(3900, 900);
        goThroughDoor(3900, 1700, NORTH, area::MeridaneSquare);
        ASSERT_TRUE(goTo(1200, 2500));
        // She walks on until the telephone scene has begun. The next line then lets go of all
        // buttons until she has control again.
        ASSERT_TRUE(holdUntil(PAD_UP, isAt(GAME_FLAG_MERIDANE_SQUARE_TELEPHONE_SCENE_SEEN, 1)));
        ASSERT_TRUE(holdUntil(0, mayWalk));
        expect({{GAME_FLAG_MERIDANE_PATIO_CUTSCENE_PROGRESS, 1},
                {GAME_FLAG_MERIDANE_SQUARE_TELEPHONE_SCENE_SEEN, 1}});
        ASSERT_TRUE(goTo(1700, 3600));
        goThroughDoor(1700, 4550, NORTH, area::MeridanePatio);
    }
    // The patio's progress goes to 3 before the fight and to 4 after it. The cafeteria door is
    // tried next and doesn't let her in: its state becomes 1, and the route stays at 0 until she
    // has fetched the key.
    void meetSoldier() {
        meetUntil(-3250, 200, isAt(GAME_FLAG_MERIDANE_PATIO_CUTSCENE_PROGRESS, 3));
        fight();
        meetUntil(-4800, 200, isAt(GAME_FLAG_MERIDANE_PATIO_CUTSCENE_PROGRESS, 4));
        tryCafeteria();
        ASSERT_TRUE(goOnUntil([] { return isIn(area::MeridanePatio); }));
        expect({{GAME_FLAG_MERIDANE_CAFETERIA_ROUTE_PROGRESS, 0},
                {GAME_FLAG_MERIDANE_PATIO_CUTSCENE_PROGRESS, 4},
                {GAME_FLAG_MERIDANE_PATIO_CAFETERIA_DOOR_STATE, 1}});
    }
    // This serves both visits. The first leaves her on the patio; the second comes after fetchKey,
    // when the door's state is 2, and takes her in.
    void tryCafeteria() {
        ASSERT_TRUE(goTo(-2500, 400));
        ASSERT_TRUE(goTo(-2500, 1850));
        ASSERT_TRUE(turnTo(NORTH));
        press(PAD_CROSS);
        // The pause gives the door time to react. meetSoldier waits for her to be on the patio,
        // which is already true before the press takes effect, so without the pause that wait
        // could end at once.
        hold(0, 30);
    }
    /// A fight may have ended behind a tree or a table.
    void goBackToSquare() {
        constexpr s32 WAYS_ROUND[][2] = {{-1700, 300}, {-4300, 0}, {-1700, -3300}, {-300, -1500}};
        // The straight way is tried first. Once it has worked, the loop does nothing more;
        // otherwise each detour starts from wherever the last attempt left her.
        bool isThere = goTo(-600, -300);
        for (const auto& [x, z] : WAYS_ROUND) {
            isThere = isThere || (goTo(x, z) && goTo(-600, -300));
        }
        ASSERT_TRUE(isThere) << "from " << place()[0] << ", " << place()[2]
                             << "; she may walk: " << mayWalk();
        goThroughDoor(50, -600, EAST, area::MeridaneSquare);
        ASSERT_TRUE(goTo(1700, 3500));
    }
    void fetchKey() {
        constexpr u16 KEY = 0x101;
        goBackToSquare();
        ASSERT_TRUE(goTo(5600, 3700));
        goThroughDoor(5600, 4550, NORTH, area::MeridaneEastElevatorHall);
        ASSERT_TRUE(goTo(-4000, 400));
        // The route's progress turns to 1 while she is on her way through the hall, so reaching
        // the point itself is not required.
        meetUntil(-1700, 400, isAt(GAME_FLAG_MERIDANE_CAFETERIA_ROUTE_PROGRESS, 1));
        expect({{GAME_FLAG_MERIDANE_CAFETERIA_ROUTE_PROGRESS, 1},
                {GAME_FLAG_MERIDANE_PATIO_CAFETERIA_DOOR_STATE, 2}});
        // Either sign will do: the bit that says it was collected, or the thing itself among what
        // she carries.
        EXPECT_TRUE(inventoryHasCollectedBit(KEY) ||
                    inventoryGetItemQuantity(&gMcSaveData[0].state.carriedItems, KEY) > 0);
        ASSERT_TRUE(goTo(-4000, 400));
        goThroughDoor(-4000, 1800, NORTH, area::MeridaneSquare);
        ASSERT_TRUE(goTo(5600, 3600));
        ASSERT_TRUE(goTo(1700, 3600));
        goThroughDoor(1700, 4550, NORTH, area::MeridanePatio);
    }
    void fightInCafeteria() {
        tryCafeteria();
        ASSERT_TRUE(goOnUntil([] { return isIn(area::MeridaneCafeteria); }));
        expect({{GAME_FLAG_MERIDANE_PATIO_CAFETERIA_DOOR_STATE, 3}});
        goTo(-1900, 0);
        ASSERT_TRUE(goOnUntil(isBattleOn));
        fight();
        // The end of the shooting is not the end of the scene. She waits for the room's own
        // progress before going for the journal, and taking that leads back to the patio.
        ASSERT_TRUE(goOnUntil([] { return cafeteria::gProgress == cafeteria::FIGHT_WON && mayWalk(); }));
        ASSERT_TRUE(goTo(-2550, 1000));
        ASSERT_TRUE(turnTo(NORTH));
        ASSERT_TRUE(
            pressUntil(PAD_CROSS, [] { return areaGetCurrentObjectState(JOURNAL) == AREA_OBJECT_TAKEN; }));
        ASSERT_TRUE(goOnUntil([] { return isIn(area::MeridanePatio); }));
        expect(
            {{GAME_FLAG_MERIDANE_CAFETERIA_ROUTE_PROGRESS, 2}, {GAME_FLAG_MERIDANE_CAFETERIA_CALL_STATE, 1}});
    }
    // The ambush on the patio comes before the call. Only the call moves the route from 2 to 3 and
    // the call's state from 1 to 4.
    void callFromSquare() {
        goTo(-1500, 200);
        ASSERT_TRUE(holdUntil(0, isAt(GAME_FLAG_MERIDANE_PATIO_AMBUSH_SEEN, 1)));
        ASSERT_TRUE(goOnUntil(isBattleOn));
        fight();
        goBackToSquare();
        ASSERT_TRUE(goTo(4700, 2270));
        ASSERT_TRUE(goTo(5600, 2270));
        ASSERT_TRUE(turnTo(EAST));
        ASSERT_TRUE(pressUntil(PAD_CROSS, isAt(GAME_FLAG_MERIDANE_CAFETERIA_ROUTE_PROGRESS, 3), 80));
        expect({{GAME_FLAG_MERIDANE_CAFETERIA_ROUTE_PROGRESS, 3},
                {GAME_FLAG_MERIDANE_CAFETERIA_CALL_STATE, 4},
                {GAME_FLAG_MERIDANE_PATIO_CAFETERIA_DOOR_STATE, 3},
                {GAME_FLAG_MERIDANE_PATIO_CUTSCENE_PROGRESS, 4},
                {GAME_FLAG_MERIDANE_PATIO_AMBUSH_SEEN, 1},
                {GAME_FLAG_STORY_CHAPTER, CHAPTER_TOWER}});
    }

protected: // ways that she goes more than once
    /// Through whatever stops her on the way.
    void walk(s32 x, s32 z) {
        constexpr s32 TRIES = 12;
        // Each round that fails to arrive clears what stopped her, goes to the room's crossing and
        // tries again from there, twelve times at most. In an open room the first goTo succeeds
        // and the body is never entered.
        for (s32 i = 0; i != TRIES && !goTo(x, z); i++) {
            ASSERT_TRUE(goOnUntil([] { return mayWalk() || isBattleOn(); }))
                << "on the way to " << x << ", " << z;
            if (isBattleOn()) {
                fight();
            }
            hold(PAD_RIGHT, 15); // what lies straight behind her is neither to the left nor to the right
            findCrossing();
            // Not getting to the crossing is no failure; the next round tries the goal from
            // wherever she is.
            goTo(crossing[0], crossing[1]);
        }
        // If the loop has arrived, this asks for the place where she already stands. If it ran out
        // of tries, this is the last one and reports where she got stuck.
        EXPECT_TRUE(goTo(x, z)) << x << ", " << z << " from " << place()[0] << ", " << place()[2];
    }
    /// Whoever is here comes at her before she has gone far.
    void clear() {
        if (nearestEnemy()) {
            fight();
        }
    }
    void take(Thing thing, s32 yaw) {
        ASSERT_TRUE(turnTo(yaw));
        ASSERT_TRUE(
            pressUntil(PAD_CROSS, [thing] { return areaGetCurrentObjectState(thing) == AREA_OBJECT_TAKEN; }));
        // The object counts as taken before she is free again, so the wait keeps the next walk
        // from starting too early.
        ASSERT_TRUE(goOnUntil(mayWalk));
    }

    void goFromFountainToHallway() {
        clear();
        walk(2600, -3000);
        goThroughDoor(5900, -2600, EAST, area::MeridaneHallway);
    }
    void goFromHallwayToRoad() {
        walk(-3900, 0);
        goThroughDoor(-4550, 0, WEST, area::MeridaneFountain);
        clear();
        walk(600, -3000);
        goThroughDoor(-1050, -4650, WEST, area::MeridaneForkedRoad);
    }
    /// One of the security room's two.
    struct Lock {
        s32 x, key;
    };
    // She starts and ends in the hallway, so it can be called for either lock. The lock's x is a
    // place on the panel, not in the room: -56 for the left one and 66 for the right.
    void release(const Lock& lock) {
        constexpr s32 LOCKS_Y = 32;
        walk(500, 0);
        goThroughDoor(500, -800, SOUTH, area::MeridaneSecurityRoom);
        ASSERT_TRUE(goTo(1200, 700) && turnTo(EAST));
        press(PAD_CROSS);
        // The key can be pointed at a lock only when the panel is in view. The wait and the short
        // pause after it keep useKey from acting while the view still changes.
        ASSERT_TRUE(holdUntil(0, [] { return view() == security_room::VIEW_LOCKS; }));
        hold(0, 20);
        ASSERT_TRUE(useKey(lock.x, LOCKS_Y, lock.key));
        ASSERT_TRUE(goOnUntil([] { return view() == security_room::VIEW_ROOM_AFTER_LOCKS && mayWalk(); }));
        ASSERT_TRUE(goTo(900, 0));
        goThroughDoor(900, -1000, SOUTH, area::MeridaneHallway);
    }
    // The two doors lie at the same x and differ in z, so one method serves both directions: from
    // -1748 to -10550 on the way to the promenade, and with the two swapped on the way back.
    void crossObservatory(s32 fromZ, s32 toZ, u8 behind) {
        walk(-1500, fromZ);
        walk(-1500, toZ);
        goThroughDoor(-6150, toZ, WEST, behind);
    }
    void stepOnEscalator() {
        walk(-1400, -1500);
        goThroughDoor(-900, -3000, EAST, area::MeridaneObservatory);
    }

    static constexpr s32 FROM_ROAD = -1748, FROM_PROMENADE = -10550;

public: // and from there on
    // The forked road is passed before the fountain because that passage sets a flag of its own,
    // and the end result needs it.
    void fetchBlueKey() {
        walk(0, -2500);
        goThroughDoor(-3250, -2500, WEST, area::MeridaneForkedRoad);
        clear();
        walk(-3000, 0);
        goThroughDoor(-4150, 0, WEST, area::MeridaneFountain);
        expect({{GAME_FLAG_MERIDANE_FOUNTAIN_ROAD_PASSED, 1}});
        goFromFountainToHallway();
        clear();
        walk(2800, 0);
        walk(3950, 400);
        take(BLUE_KEY, EAST);
    }
    void openLeftLock() {
        // The panel's value is 1 after this lock and 3 after the other, so openRightLock can tell
        // from it that the first key still counts.
        release({-56, INVENTORY_COLLECTION_ID_BLUE_KEY});
        expect({{GAME_FLAG_MERIDANE_SECURITY_ROOM_PANEL_KEYS, 1},
                {GAME_FLAG_MERIDANE_SANCTUARY_ROUTE_PROGRESS, 2}});
    }
    void followNoise() {
        walk(-3900, 0);
        goThroughDoor(-4550, 0, WEST, area::MeridaneFountain);
        walk(600, -2600);
        goThroughDoor(600, -1000, NORTH, area::MeridanePatio);
        expect({{GAME_FLAG_MERIDANE_CAFETERIA_ROUTE_PROGRESS, 5}});
        // The warp tells by which door she came in. From this one she goes on to the patio's far
        // western door, which leads to another end of the fountain.
        EXPECT_EQ(gGameSession->location.warp, 2);
        goThroughDoor(-8600, -2200, WEST, area::MeridaneFountain);
    }
    void rideToPromenade() {
        goThroughDoor(-1050, -4650, WEST, area::MeridaneForkedRoad);
        stepOnEscalator();
        expect({{GAME_FLAG_MERIDANE_SANCTUARY_ROUTE_PROGRESS, 3}});
        clear();
        crossObservatory(FROM_ROAD, FROM_PROMENADE, area::MeridanePromenade);
        expect({{GAME_FLAG_MERIDANE_SANCTUARY_ROUTE_PROGRESS, 4}});
        ASSERT_TRUE(goTo(-300, 4200)); // out of the lift
        clear();
    }
    void meetOrsk() {
        goThroughDoor(1500, 1500, EAST, area::MeridaneSanctuary);
        // The two zeros at the end are the state before the radio scene; answerRadio then expects
        // both at 1, which shows that the change happens there.
        expect({{GAME_FLAG_MERIDANE_SANCTUARY_ROUTE_PROGRESS, 5},
                {GAME_FLAG_MERIDANE_BRIDGE_PROGRESS, 2},
                {GAME_FLAG_MERIDANE_OBSERVATORY_FORKED_ROAD_RIDE_SEEN, 1},
                {GAME_FLAG_STORY_DIALOGUE_INDEX, 5},
                {GAME_FLAG_MERIDANE_SANCTUARY_ORSK_LEFT, 0},
                {GAME_FLAG_MERIDANE_SANCTUARY_BOMB_SCENE_STATE, 0}});
        ASSERT_TRUE(goTo(-7300, -5000) && goTo(-8500, -5150));
        take(RED_KEY, SOUTH);
    }
    void answerRadio() {
        ASSERT_TRUE(goTo(-6900, -5000));
        // She isn't meant to arrive: the scene on the way takes her to the roof garden, and the
        // wait below asks for the room and the flag together.
        goTo(-5600, -7400);
        ASSERT_TRUE(goOnUntil([] {
            return isIn(area::MeridaneRoofGarden) &&
                   gameFlagGetNibble(GAME_FLAG_MERIDANE_SANCTUARY_ORSK_LEFT) == 1;
        }));
        expect({{GAME_FLAG_MERIDANE_SANCTUARY_BOMB_SCENE_STATE, 1}});
        ASSERT_TRUE(goTo(-6300, -3900));
        take(CARD_KEY, NORTH);
        goTo(-5900, -5200);
        goTo(-5900, -6600);
        ASSERT_TRUE(goOnUntil(isBattleOn));
        fight();
        expect({{GAME_FLAG_MERIDANE_ROOF_GARDEN_ENEMY_DROP_STATE, 2}});
        walk(-5900, -7000);
        goThroughDoor(-6000, -8800, SOUTH, area::MeridaneSanctuary);
    }
    // This is the way from the security room back to front: sanctuary, promenade, observatory,
    // forked road, fountain and hallway. crossObservatory gets its two z values swapped for it.
    void openRightLock() {
        walk(-6900, -5000);
        goThroughDoor(-6900, -1050, NORTH, area::MeridanePromenade);
        walk(100, 4500);
        goThroughDoor(100, 5850, NORTH, area::MeridaneObservatory);
        crossObservatory(FROM_PROMENADE, FROM_ROAD, area::MeridaneForkedRoad);
        walk(-1400, -1500);
        goThroughDoor(-4150, 0, WEST, area::MeridaneFountain);
        goFromFountainToHallway();
        release({66, INVENTORY_COLLECTION_ID_RED_KEY});
        expect({{GAME_FLAG_MERIDANE_SECURITY_ROOM_PANEL_KEYS, 3}});
    }
    void fightItsWayBack() {
        goFromHallwayToRoad();
        goTo(-2000, 0);
        ASSERT_TRUE(goOnUntil(isBattleOn));
        // The flag is already set when the battle begins, so it is checked before clear.
        // stepOnEscalator needs the road to be passable again.
        expect({{GAME_FLAG_MERIDANE_FORKED_ROAD_AMBUSH_SEEN, 1}});
        clear();
        stepOnEscalator();
        EXPECT_EQ(gGameSession->location.roomState, 2);
        crossObservatory(FROM_ROAD, FROM_PROMENADE, area::MeridanePromenade);
        expect({{GAME_FLAG_MERIDANE_OBSERVATORY_BAT_AMBUSH_SEEN, 1}});
    }
    void raiseBridge() {
        clear();
        walk(100, -4000);
        goThroughDoor(100, -5850, SOUTH, area::MeridaneBridge);
        // The bridge is crossed in short legs along z 1150, and if one of them fails the later
        // ones are not tried.
        ASSERT_TRUE(goTo(-3000, 1150) && goTo(-7300, 1150) && goTo(-10200, 1150) && goTo(-14150, 1150));
        ASSERT_TRUE(turnTo(NORTH));
        press(PAD_CROSS);
        // The caption has to be up before readOn, or there would be nothing to read yet and the
        // keypad would not come.
        ASSERT_TRUE(holdUntil(0, [] { return capIsBusy() != 0; }) && readOn());
        ASSERT_TRUE(holdUntil(0, [] { return view() == bridge::VIEW_KEYPAD; }));
        hold(0, 20);
        typeCode();
        // Raising the bridge may end in a fight, so a battle is as good an end of this wait as
        // freedom to walk. tryLastDoor goes on from here.
        ASSERT_TRUE(
            goOnUntil([] { return gGameSession->location.roomState == 2 && (mayWalk() || isBattleOn()); }));
        expect({{GAME_FLAG_MERIDANE_BRIDGE_PROGRESS, 3}});
    }
    void typeCode() {
        constexpr s32 FIRST_X = 30, FIRST_Y = -31, STEP = 21;
        ASSERT_TRUE(choose(FIRST_X, FIRST_Y));
        ASSERT_TRUE(readOn());
        for (const s32 shift : {8, 4, 0}) {
            // The code holds three digits of four bits, highest first. Digit 5 has index 4 and so
            // lies in the second column and row, at 51, -10. Digits must run from 1 to 9: a 0
            // would give index -1 and point left of the pad.
            const s32 key = (bridge::CODE >> shift & 15) - 1;
            ASSERT_TRUE(point(FIRST_X + key % 3 * STEP, FIRST_Y + key / 3 * STEP));
            press(PAD_CROSS);
        }
    }
    /// The first time it bursts.
    void tryLastDoor() {
        ASSERT_TRUE(goTo(-14150, -2000) && goTo(-15400, -2015) && turnTo(WEST));
        press(PAD_CROSS);
        // The press first plays the scene at the door while she is still on the bridge. The flag
        // is awaited before the room, so both halves are seen in their order.
        ASSERT_TRUE(goOnUntil(isAt(GAME_FLAG_MERIDANE_BRIDGE_FIRE_ESCAPE_DOOR_SCENE_SEEN, 1)));
        EXPECT_EQ(gGameSession->location.area, area::MeridaneBridge);
        ASSERT_TRUE(goOnUntil([] { return isIn(area::MeridaneFireEscape); }));
    }
    void callFromFireEscape() {
        ASSERT_TRUE(goTo(-3103, 1900) && turnTo(NORTH));
        ASSERT_TRUE(pressUntil(PAD_CROSS, [] { return gGameSession->uiOpen != 0; }));
        // Its first answer is always the one that loses nothing.
        const auto isSaved = [saves = gMcSaveData[0].state.saveCount] {
            return gMcSaveData[0].state.saveCount != saves;
        };
        // Twenty answers are the limit. After each one she waits a while for the save, and that
        // wait may fail without harm, since the check below the loop decides.
        for (s32 answers = 0; answers != 20 && !isSaved(); answers++) {
            press(PAD_UP);
            press(PAD_CROSS);
            holdUntil(0, isSaved, 60);
        }
        EXPECT_TRUE(isSaved());
        ASSERT_TRUE(goOnUntil(mayWalk));
        ASSERT_TRUE(goTo(0, 1350));
        clear();
        EXPECT_TRUE(goTo(3800, 1350)) << "nobody bars the way to the landing pad";
    }
    /// All flags, and who waits for her.
    void expectEnd() {
        constexpr s32 CAR_PARK = 19, TOBRIN = 2;
        // The comparison covers every flag with a value, including those the plaza began with. The
        // same map is the starting point for the test that follows in the story, so a change here
        // must be made there too.
        EXPECT_EQ(storyFlags(), STORY_ON_FIRE_ESCAPE);
        EXPECT_EQ(areaSavedSlot(1, CAR_PARK)->variant, TOBRIN);
    }
};

} // namespace

// No step can be moved or left out, since each begins in the room, and with the flags and keys,
// that the one before has left her.
TEST_P(TowerStory, LeadsFromThePlazaToTheFireEscape) {
    playStory<TowerStory>(*this, {{"the plaza", &TowerStory::enterTower},
                                  {"the square", &TowerStory::crossSquare},
                                  {"the patio", &TowerStory::meetSoldier},
                                  {"the key", &TowerStory::fetchKey},
                                  {"the cafeteria", &TowerStory::fightInCafeteria},
                                  {"the ambush and the call", &TowerStory::callFromSquare},
                                  {"the blue key", &TowerStory::fetchBlueKey},
                                  {"the left lock", &TowerStory::openLeftLock},
                                  {"the patio again", &TowerStory::followNoise},
                                  {"two rides", &TowerStory::rideToPromenade},
                                  {"the sanctuary", &TowerStory::meetOrsk},
                                  {"the roof garden", &TowerStory::answerRadio},
                                  {"the right lock", &TowerStory::openRightLock},
                                  {"the way back", &TowerStory::fightItsWayBack},
                                  {"the bridge", &TowerStory::raiseBridge},
                                  {"the last door", &TowerStory::tryLastDoor},
                                  {"the fire escape", &TowerStory::callFromFireEscape},
                                  {"flags", &TowerStory::expectEnd}});
}
INSTANTIATE_TEST_SUITE_P(All, TowerStory, testing::Bool(), [](const testing::TestParamInfo<bool>& skips) {
    return skips.param ? "Skipped" : "Watched";
});
