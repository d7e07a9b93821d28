// The observatory as it is played: both rides, the bats, and where its doors lead.
#include "gameplay/combat/combat.h"
#include "main/disc/cdqueue.h"
#include "main/disc/fs.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "rooms/kit/room_rules_fixture.h"
#include "stages/meridane/meridane_areas.h"
#include "stages/meridane/meridane_rooms.h"
#include "tour/player_fixture.h"

namespace {

constexpr u16 FORKED_ROAD = 9, PROMENADE = 11;

class MeridaneObservatoryRules : public RoomRulesTest {
protected:
    MeridaneObservatoryRules() : RoomRulesTest(meridaneObservatoryRoomTask) {}
    // The door test writes into this global to switch the movies on and off, so it is emptied
    // again for whatever runs next.
    ~MeridaneObservatoryRules() override { gStreamInterFile = {}; }
};

// Each row sets the story flags, tries one door and checks both the answer and the flags it
// leaves. In the first row the ride is unseen and movies are there, so the entry stays 0 and the
// ride counts as seen. In the third, without movies, the entry is 5, yet the ride is used up all
// the same.
TEST_F(MeridaneObservatoryRules, ItsDoorsFollowTheStory) {
    struct Case {
        s32 route, bridge, locks, rideSeen;
        bool hasMovies;
        u16 area;
        s32 roomState;
        u8 entry; // 0 for the ride that the door asks for
        s32 routeAfter, rideSeenAfter;
    };
    for (const Case& door : {
             Case{3, 0, 0, 0, true, FORKED_ROAD, 1, 0, 3, 1},
             Case{3, 0, 1, 1, true, FORKED_ROAD, 2, 5, 3, 1},
             Case{3, 0, 2, 0, false, FORKED_ROAD, 1, 5, 3, 1},
             Case{3, 0, 1, 0, true, PROMENADE, 1, 0, 4, 0},
             Case{3, 0, 1, 0, false, PROMENADE, 1, 1, 4, 0},
             Case{5, 3, 1, 0, true, PROMENADE, 2, 1, 5, 0},
         }) {
        SCOPED_TRACE(testing::Message() << "to area " << door.area << ", route " << door.route << ", locks "
                                        << door.locks << ", movies " << door.hasMovies);
        gameFlagSetNibble(GAME_FLAG_MERIDANE_SANCTUARY_ROUTE_PROGRESS, door.route);
        gameFlagSetNibble(GAME_FLAG_MERIDANE_BRIDGE_PROGRESS, door.bridge);
        gameFlagSetNibble(GAME_FLAG_MERIDANE_SECURITY_ROOM_PANEL_KEYS, door.locks);
        gameFlagSetNibble(GAME_FLAG_MERIDANE_OBSERVATORY_FORKED_ROAD_RIDE_SEEN, door.rideSeen);
        // True becomes sector 1 and false 0; that alone decides here whether a ride is possible.
        gStreamInterFile.startSector = door.hasMovies;
        EXPECT_EQ(tryDoor(door.area, 3),
                  (Passage{ROOM_VARIANT_TRANSITION_DIRECT, door.roomState, door.entry}));
        // Only the way to the promenade moves the route, and only from 3 to 4; route 5 stays 5.
        EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_MERIDANE_SANCTUARY_ROUTE_PROGRESS), door.routeAfter);
        EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_MERIDANE_OBSERVATORY_FORKED_ROAD_RIDE_SEEN),
                  door.rideSeenAfter);
    }
}

class MeridaneObservatory : public PlayerTest {
protected:
    MeridaneObservatory() {
        startProgram();
        newGame();
    }
    /// As through a door.
    void come(u8 warp, u8 view, u8 roomState = 1, u8 variant = 2) {
        enter({.view = view,
               .roomState = roomState,
               .area = area::MeridaneObservatory,
               .stage = STAGE_MERIDANE,
               .warp = warp,
               .variant = variant});
    }
    static u8 view() { return gGameSession->location.view; }
};

struct Ride {
    u8 warp, firstView, lastView;
    s32 x, z;
};
// The x and z repeat the end points of the two rides in observatory.cpp, and the warps its two
// constants; a ride that ends elsewhere has to be changed here as well.
constexpr Ride _gRides[] = {{4, 1, 2, -2408, -1748}, {3, 5, 4, -2296, -10550}};

/// Each comes once in a visit, and again with the next one.
TEST_F(MeridaneObservatory, RidesBringHer) {
    // The pass in the middle skips both rides; the last one shows that skipping doesn't cost her
    // the ride of the next visit.
    for (const bool isSkipped : {false, true, false}) {
        for (const Ride& ride : _gRides) {
            SCOPED_TRACE(testing::Message() << "warp " << s32{ride.warp} << ", skipped " << isSkipped);
            come(ride.warp, ride.firstView);
            // Past frame 20 the ride is well under way, so the checks below catch her between
            // start and end.
            ASSERT_TRUE(holdUntil(0, [] { return gCdCmdQueue.movieReady && gCdCmdQueue.movieFrame > 20; }));
            hold(0, 2);
            EXPECT_EQ(view(), ride.firstView);
            EXPECT_NEAR(place()[2], ride.z, 10);
            // For the first ride this means below -3408, over 1000 short of its end.
            EXPECT_LT(place()[0], ride.x - 1000) << "she is on her way";
            // Y grows downwards, so anything above -2689 in number is still at least 300 under the
            // floor she is brought to.
            EXPECT_GT(place()[1], -2989 + 300) << "and still below";
            EXPECT_EQ(gSceneCombatState.actorControl, SCENE_COMBAT_ACTORS_PAUSED);
            EXPECT_FALSE(mayWalk() && goTo(0, ride.z)) << "she can't get off";
            if (isSkipped) {
                press(PAD_START);
            }
            ASSERT_TRUE(holdUntil(0, [] { return mayWalk() && !gSceneCombatState.actorControl; }));
            EXPECT_NEAR(place()[0], ride.x, 150);
            EXPECT_NEAR(place()[1], -2989, 60);
            EXPECT_TRUE(holdUntil(0, [&] { return view() == ride.lastView; }));
            EXPECT_TRUE(goTo(-1200, ride.z) && goTo(-1900, ride.z)) << "she obeys";
            // The room's update goes on through these frames; without its mark of arrival it would
            // start the ride over.
            hold(0, 30);
            EXPECT_TRUE(mayWalk()) << "there is no second ride";
        }
    }
}

TEST_F(MeridaneObservatory, BatsSwoopDownOnce) {
    // Warp 2 brings no ride, room state 2 is the one with the ambush, and variant 3 is the row
    // whose resources make the bats.
    come(2, 2, 2, 3);
    ASSERT_TRUE(holdUntil(0, mayWalk));
    EXPECT_EQ(enemies().size(), 9u);
    hold(0, 60);
    EXPECT_FALSE(sceneIsBattleActive()) << "they wait for her";
    goTo(-1200, -5000);
    goTo(-1200, -7700);
    // Already set by the trigger, before any battle starts.
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_MERIDANE_OBSERVATORY_BAT_AMBUSH_SEEN), 1);
    EXPECT_TRUE(holdUntil(0, [] { return sceneIsBattleActive() && actor().mode == GAME_ACTOR_MODE_NORMAL; }))
        << "she aims at them";
    // The last step of the ambush has put the room from state 2 into state 1.
    EXPECT_EQ(gGameSession->location.roomState, 1);
    EXPECT_EQ(gSceneCombatState.battleRefs, 9);
}

TEST_F(MeridaneObservatory, WithoutBatsSheGoesOn) {
    // The same way in and room state as above, but variant 2 places no bats.
    come(2, 2, 2, 2);
    ASSERT_TRUE(holdUntil(0, mayWalk));
    goTo(-1200, -5000);
    goTo(-1200, -7700);
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_MERIDANE_OBSERVATORY_BAT_AMBUSH_SEEN), 1);
    // A limit of 60 is far below the 300 of the ambush's own wait: with no one in battleRefs that
    // wait has to end at once.
    EXPECT_TRUE(holdUntil(0, mayWalk, 60));
    EXPECT_FALSE(sceneIsBattleActive());
}

} // namespace
