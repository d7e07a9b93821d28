// The doors of the savanna and of the south promenade.
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "rooms/kit/room_rules_fixture.h"
#include "stages/verdance/verdance_areas.h"
#include "stages/verdance/verdance_rooms.h"

namespace {

// Tries doors against the logic of two rooms: each fixture hands its room's task to RoomRulesTest,
// and the tests check the passage that comes back, the story flags, the captions and the sounds.
struct Savanna : RoomRulesTest {
    Savanna() : RoomRulesTest(verdanceSavannaZoneRoomTask) {}
};
struct SouthPromenade : RoomRulesTest {
    SouthPromenade() : RoomRulesTest(verdanceSouthPromenadeRoomTask) {}
};
// The rest of the passage stays at its defaults: no variant is chosen while the scene shows.
constexpr Passage SHOWS = {ROOM_VARIANT_TRANSITION_HANDLED};

} // namespace

TEST_F(Savanna, ShowsSomethingOnEachWayOnce) {
    const struct {
        u16 area;
        s32 flag;
        const char* caption;
        s32 sound;
    } ROWS[] = {
        {area::VerdanceSouthPromenade, GAME_FLAG_SAVANNA_TO_PROMENADE_SCENE, "Caption 3", 0x55120003},
        {area::VerdanceShrine, GAME_FLAG_SAVANNA_TO_SHRINE_SCENE, "Caption 2", 0x55120001},
    };
    for (const auto& row : ROWS) {
        SCOPED_TRACE(row.caption);
        EXPECT_EQ(tryDoor(row.area), SHOWS);
        // The flag is set as soon as the door is tried, before the caption is read.
        EXPECT_EQ(gameFlagGetNibble(row.flag), 1);
        EXPECT_EQ(read(), row.caption);
        std::vector<s32> heard;
        EXPECT_EQ(leave(&heard).area, row.area);
        EXPECT_TRUE(std::ranges::count(heard, row.sound));
        EXPECT_EQ(tryDoor(row.area), Passage{}) << "the second time";
    }
    EXPECT_EQ(tryDoor(area::VerdanceObservatory), Passage{});
}

TEST_F(SouthPromenade, ChoosesTheRoomsBehindItsDoors) {
    // With this flag set, the observatory is expected in variant 2.
    gameFlagSetNibble(GAME_FLAG_OBSERVATORY_LIGHT_SCENE_SEEN, 1);
    EXPECT_EQ(tryDoor(area::VerdanceObservatory), (Passage{ROOM_VARIANT_TRANSITION_DIRECT, 2}));
    EXPECT_EQ(tryDoor(area::VerdanceSavannaZone), Passage{});
}
