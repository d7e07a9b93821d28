// The forked road's doors and answers, and its leaves.
#include "gameplay/areas/area.h"
#include "gameplay/combat/combat.h"
#include "gameplay/effects/effect.h"
#include "gameplay/items/placed_objects.h"
#include "gameplay/scripts/script.h"
#include "main/disc/fs.h"
#include "main/frame/display.h"
#include "main/memory/gameflags.h"
#include "main/memory/place_in.h"
#include "main/memory/story_flags.h"
#include "main/models/coord.h"
#include "main/tasks/session.h"
#include "rooms/kit/room_rules_fixture.h"
#include "stages/meridane/meridane_areas.h"
#include "stages/meridane/meridane_rooms.h"
#include "vantic/libgte.h"

namespace {

class ForkedRoad : public RoomRulesTest {
protected:
    ForkedRoad() : RoomRulesTest(meridaneForkedRoadRoomTask) {
        gGameSession->location = placeIn(STAGE_MERIDANE, area::MeridaneForkedRoad);
    }
    // These globals outlive the fixture, so they are emptied here lest the movies, location or
    // battle state of one test leak into the next.
    ~ForkedRoad() override {
        gStreamInterFile = {};
        gGameSession->location = {};
        gSceneCombatState = {};
    }
};

TEST_F(ForkedRoad, ItsDoorsFollowTheStory) {
    constexpr s32 SHUT = ROOM_VARIANT_TRANSITION_REFUSED, OPEN = ROOM_VARIANT_TRANSITION_DIRECT;
    // The first five numbers and hasMovies are set up before the door is tried; passage, caption
    // and the two After values are what must come of it. In locks, bit 1 is the left lock and bit
    // 2 the right one, so 3 means both.
    struct Case {
        s32 story, route, locks, went, bats;
        bool hasMovies;
        u16 area;
        Passage passage;
        std::string caption;
        s32 routeAfter, wentAfter;
    };
    // The fountain is shut at story 2 and open from 3. For the observatory, route 1 is shut with a
    // caption, while route 2 is refused without one because the ride begins, and the route becomes
    // 3. With no movies the same door opens directly and the route stays 2. At route 5 with both
    // locks open, the room state is 2 before the bats are seen and 1 after.
    for (const Case& door : {
             Case{2, 1, 0, 0, 0, true, area::MeridaneFountain, {SHUT}, "Caption 1", 1, 0},
             Case{3, 1, 0, 0, 0, true, area::MeridaneFountain, {OPEN}, "", 1, 1}, // with a text that only the
                                                                                  // disc has
             Case{3, 1, 1, 1, 0, true, area::MeridaneFountain, {OPEN}, "", 1, 1},
             Case{4, 5, 3, 1, 0, true, area::MeridaneFountain, {OPEN, 2}, "", 5, 1},
             Case{3, 1, 0, 1, 0, true, area::MeridaneObservatory, {SHUT}, "Caption 2", 1, 1},
             Case{3, 2, 1, 1, 0, true, area::MeridaneObservatory, {SHUT}, "", 3, 1}, // she rides
             Case{3, 2, 1, 1, 0, false, area::MeridaneObservatory, {OPEN, 1, 2}, "", 2, 1},
             Case{3, 3, 1, 1, 0, true, area::MeridaneObservatory, {OPEN, 1, 2}, "", 3, 1},
             Case{3, 5, 3, 1, 0, true, area::MeridaneObservatory, {OPEN, 2, 2}, "", 5, 1},
             Case{3, 5, 3, 1, 1, true, area::MeridaneObservatory, {OPEN, 1, 2}, "", 5, 1},
             Case{0, 0, 3, 0, 0, true, area::MeridaneSquare, {OPEN}, "", 0, 0},
         }) {
        SCOPED_TRACE("to area " + std::to_string(door.area) + ", story " + std::to_string(door.story) +
                     ", route " + std::to_string(door.route) + ", locks " + std::to_string(door.locks));
        gameFlagSetNibble(GAME_FLAG_MERIDANE_CAFETERIA_ROUTE_PROGRESS, door.story);
        gameFlagSetNibble(GAME_FLAG_MERIDANE_SANCTUARY_ROUTE_PROGRESS, door.route);
        gameFlagSetNibble(GAME_FLAG_MERIDANE_SECURITY_ROOM_PANEL_KEYS, door.locks);
        gameFlagSetNibble(GAME_FLAG_MERIDANE_FOUNTAIN_ROAD_PASSED, door.went);
        gameFlagSetNibble(GAME_FLAG_MERIDANE_OBSERVATORY_BAT_AMBUSH_SEEN, door.bats);
        // True becomes sector 1 and false 0; a start sector of 0 stands for a disc without movies.
        gStreamInterFile.startSector = door.hasMovies;
        // Way in 4 is the one that the ride up leads to as well.
        EXPECT_EQ(tryDoor(door.area, door.area == area::MeridaneObservatory ? 4 : 1), door.passage);
        EXPECT_EQ(read(), door.caption);
        EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_MERIDANE_SANCTUARY_ROUTE_PROGRESS), door.routeAfter);
        EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_MERIDANE_FOUNTAIN_ROAD_PASSED), door.wentAfter);
        // The caption is ended and given time to go, so that the next case does not read it.
        capAbortPlayback();
        step(20);
    }
}

/// Only once the right lock is open, where there are caterpillars, and once a game.
TEST_F(ForkedRoad, CaterpillarsWaitForHer) {
    struct Case {
        s32 locks;
        u8 variant, action;
        s32 ambush;
    };
    // Locks 1 lacks the right lock, variant 7 has no caterpillars and action 0 is not the one that
    // triggers the scene. Locks 2 with variant 4 shows that the left lock is not needed.
    for (const Case& place :
         {Case{1, 8, 1, 0}, Case{3, 7, 1, 0}, Case{3, 8, 0, 0}, Case{3, 8, 1, 1}, Case{2, 4, 1, 1}}) {
        SCOPED_TRACE("variant " + std::to_string(place.variant) + ", locks " + std::to_string(place.locks));
        gameFlagSetNibble(GAME_FLAG_MERIDANE_SECURITY_ROOM_PANEL_KEYS, place.locks);
        // The flag is cleared for each case, or the first ambush would keep the later one from
        // starting.
        gameFlagSetNibble(GAME_FLAG_MERIDANE_FORKED_ROAD_AMBUSH_SEEN, 0);
        gGameSession->location.variant = place.variant;
        act(place.action);
        EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_MERIDANE_FORKED_ROAD_AMBUSH_SEEN), place.ambush);
        EXPECT_EQ(evsIsScriptRunning(), place.ambush);
        step(3);
        ASSERT_FALSE(evsIsScriptRunning()) << "without the disc's data a scene ends at once";
        // After an ambush the flag now holds it back; in the other cases the condition that failed
        // before still fails.
        act(place.action);
        EXPECT_FALSE(evsIsScriptRunning()) << "not twice";
    }
}

TEST_F(ForkedRoad, SheLooksIntoThePlant) {
    constexpr s32 THING = 24;
    for (const auto& [state, caption] :
         {std::pair{AREA_OBJECT_PRESENT, "Caption 3"}, std::pair{AREA_OBJECT_TAKEN, "Caption 4"}}) {
        areaSetObjectState(THING, state, gGameSession->location.stage);
        tell(ROOM_MESSAGE_COMMAND, 3);
        EXPECT_EQ(read(), caption);
        capAbortPlayback();
        step(20);
    }
    EXPECT_EQ(tell(ROOM_MESSAGE_USE_KEY_ITEM, 260), ROOM_KEY_ITEM_USE_REFUSED);
}

/// A leaf turns as it falls, lies for eight frames and shines for seven.
TEST_F(ForkedRoad, LeavesFallAndFade) {
    *gRoomEffectState = {};
    gfxResetView();
    SetGeomScreen(320);
    // This moves the scene 2500 away from the camera, so that the leaf lies in front of it and is
    // drawn.
    gGfxViewCoord.coord.t[2] = 2500;
    gGfxViewCoord.composeStamp = 0;
    // Y grows downwards, so the leaf starts 700 above the origin and its height value rises as it
    // falls.
    constexpr SVECTOR ABOVE = {0, -700, 0, 0};
    EffectWork* const leaf = effectSpawn(EffectRow::meridaneForkedRoadLeafFallTask, nullptr, 0, &ABOVE);
    ASSERT_TRUE(leaf);
    // The effect frees itself during the loop, so it is looked up through this handle on each
    // frame instead of through the old pointer.
    const KeptEffect kept = effectKeep(leaf);
    const auto look = [this]() -> s32 { // its brightness, 0 for its own colours, -1 for none
        for (const DrawnPrim& entry : drawn) {
            const auto& quad = *reinterpret_cast<const POLY_FT4*>(entry.prim);
            if (quad.clut == 0x4390) {
                // Code 0x2D is a textured quad drawn with the texture's own colours, so r0 has no
                // effect there. With other codes r0 is the brightness.
                return quad.code == 0x2D ? 0 : quad.r0;
            }
        }
        return -1;
    };
    s32 falls = 0, lies = 0;
    std::vector<s32> shine;
    s32 last = ABOVE.vy;
    for (s32 frame = 0; frame != 200; frame++) {
        step();
        const EffectWork* const work = effectIfAlive(kept);
        if (!work) {
            break;
        }
        const s32 height = effectCoordOf(work->task)->coord.t[1], seen = look();
        // A change of height means falling. At a constant height a leaf in its own colours is
        // lying, and one with a brightness is fading. A frame without any leaf would put -1 into
        // the list and fail the comparison below.
        if (height != last) {
            falls++;
            lies = 0; // it may stand still in the air
            EXPECT_LE(height - last, 30);
        } else if (seen == 0) {
            lies++;
        } else {
            shine.push_back(seen);
        }
        last = height;
    }
    EXPECT_FALSE(effectIfAlive(kept));
    EXPECT_GT(falls, 30);
    EXPECT_EQ(lies, 8);
    // The brightness drops by 16 a frame from 112, and the leaf is gone when it would reach 0.
    EXPECT_EQ(shine, (std::vector<s32>{112, 96, 80, 64, 48, 32, 16}));
    EXPECT_GT(last, 0);
}

} // namespace
