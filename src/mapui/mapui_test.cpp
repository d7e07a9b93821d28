/*
 * Checks the room resolvers against a table of story flags, and the island's music volume against
 * numbers of calls. Every room case starts from a reset save record, sets its flags and asks
 * twice, first for the state and then as a mere query. The music test measures each run from a
 * call in a neutral area, which clears the counters. Both tests put the shared state back at the
 * end.
 */
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/saves/savedata.h"
#include "main/sound/midi.h"
#include "main/sound/sound.h"
#include "main/sound/verdance_song.h"
#include "mapui/room_variants.h"
#include "stages/areas.h"

#include <gtest/gtest.h>

namespace {

TEST(RoomVariants, FollowTheStory) {
    struct Flag {
        s32 id, value;
    };
    struct Case {
        decltype(mapVerdanceResolveRoomVariant)* resolve;
        u16 area;
        // A case with fewer flags leaves zeros here, and the loop below then sets flag 0 to 0.
        Flag flags[2];
        s8 state;
    };
    // Differs from every state that the flags choose in the table, so a reply left alone can be
    // told from one that was written.
    constexpr s8 ASKED = 9;
    constexpr auto NIGHT = mapSaltreachFullResolveRoomVariant, SHELTER = mapShelterRoomVariantResolve,
                   VERDANCE = mapVerdanceResolveRoomVariant;
    // The junk yard by night shows the rule of value + 1: flag 2 gives state 3. The driveway is
    // not in the night's table and keeps what was asked.
    constexpr Case CASES[] = {
        {NIGHT, area::SaltreachJunkYard, {{GAME_FLAG_NIGHT_JUNK_YARD_EVENT_SEEN, 2}}, 3},
        {NIGHT, area::SaltreachDriveway, {{GAME_FLAG_NIGHT_JUNK_YARD_EVENT_SEEN, 2}}, ASKED},
        {SHELTER, area::MineCavern, {}, ASKED},
        {SHELTER, area::MineCavern, {{GAME_FLAG_MINE_CAVERN_INTRO_SEEN, 1}}, 2},
        {SHELTER,
         area::MineCavern,
         {{GAME_FLAG_MINE_CAVERN_INTRO_SEEN, 1}, {GAME_FLAG_MINE_SECRET_PASSAGE_PROGRESS, 2}},
         3},
        {SHELTER, area::ShelterB1SterilizationRoom, {{GAME_FLAG_STORY_CHAPTER, CHAPTER_WAY_OUT}}, 3},
        {SHELTER, area::ShelterB1UndergroundParking, {{GAME_FLAG_UNDERGROUND_PARKING_STATE, 1}}, 6},
        {SHELTER, area::ShelterB1UndergroundParking, {{GAME_FLAG_UNDERGROUND_PARKING_STATE, 4}}, 1},
        {SHELTER, area::ShelterB4Reservoir, {{GAME_FLAG_B4_RESERVOIR_EVENT_DONE, 1}}, 2},
        {VERDANCE, area::VerdanceAltar, {{GAME_FLAG_ALTAR_FIRST_ORDER_SOLVED, 1}}, 1},
        {VERDANCE,
         area::VerdanceAltar,
         {{GAME_FLAG_ALTAR_SECOND_ORDER_SOLVED, 1}, {GAME_FLAG_ALTAR_FIRST_ORDER_SOLVED, 1}},
         3},
        {VERDANCE, area::VerdanceShrine, {{GAME_FLAG_SHRINE_SECOND_THING_FALLEN, 1}}, 4},
        {VERDANCE, area::VerdancePyramid, {{GAME_FLAG_ALTAR_SECOND_ORDER_SOLVED, 4}}, 5},
    };
    for (const Case& c : CASES) {
        mcResetSaveData();
        for (const Flag& flag : c.flags) {
            gameFlagSetNibbleIfPresent(flag.id, flag.value);
        }
        RoomEventMsg request = {.areaId = c.area, .roomState = ASKED};
        // The resolvers take their fallback state from the reply, so it has to begin as a copy of
        // the request.
        RoomEventMsg reply = request;
        EXPECT_EQ(c.resolve(&request, &reply), 1);
        EXPECT_EQ(reply.roomState, c.state) << "area " << c.area;
        // The flags are the same as before, so only the query mark can keep the state as asked.
        request.queryOnly = 1;
        reply = request;
        EXPECT_EQ(c.resolve(&request, &reply), 1);
        EXPECT_EQ(reply.roomState, ASKED) << "area " << c.area;
    }
    mcResetSaveData();
}

TEST(VerdanceMusic, SwellsAndSinksAfterAWhile) {
    constexpr LinInterp STEADY = {};
    constexpr s32 FULL = 10000, ELSEWHERE = 1;
    const auto after = [&STEADY](s32 area, s32 calls) {
        s32 level = mapVerdanceUpdateMusicVolume(FULL, ELSEWHERE, &STEADY);
        while (calls-- > 0) {
            level = mapVerdanceUpdateMusicVolume(FULL, area, &STEADY);
        }
        return level;
    };
    // Multiplies before it divides, as the code under test does, so both round alike: 96 * 10000 /
    // 127 gives 7559.
    const auto scaled = [](s32 level) { return midiGetMasterVolume() * level / 127; };
    const s32 masterBefore = midiGetMasterVolume();
    midiSetMasterVolume(96);
    EXPECT_EQ(after(ELSEWHERE, 1), scaled(FULL));
    EXPECT_EQ(after(16, 1), scaled(FULL / 2));
    EXPECT_EQ(after(16, 240), scaled(FULL / 2));
    // The first 240 calls only wait; calls 241 and 242 add 768 each, from 5000 to 6536.
    EXPECT_EQ(after(16, 242), scaled(FULL / 2 + 2 * 768));
    // The missing 5000 takes seven steps, the last one shortened, so the level is full from call
    // 247 on.
    EXPECT_EQ(after(16, 260), scaled(FULL));
    EXPECT_EQ(after(33, 120), scaled(FULL));
    EXPECT_EQ(after(33, 121), scaled(FULL - 768));
    EXPECT_EQ(after(33, 140), scaled(FULL / 2));
    midiSetMasterVolume(masterBefore);
}

} // namespace
