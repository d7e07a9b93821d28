#include "main/memory/gameflags.h"
#include "main/saves/savedata.h"
#include "main/sound/midi.h"
#include "main/sound/sound.h"
#include "mapui/room_variants.h"

#include <gtest/gtest.h>

namespace {

TEST(RoomVariants, FollowTheStory) {
    struct Flag {
        s32 id, value;
    };
    struct Case {
        decltype(mapVerdanceResolveRoomVariant)* resolve;
        u16 area;
        Flag flags[2];
        s8 state;
    };
    constexpr s8 ASKED = 9;
    constexpr Case CASES[] = {
        {mapSaltreachFullResolveRoomVariant, 26, {{159, 2}}, 3},
        {mapSaltreachFullResolveRoomVariant, 25, {{159, 2}}, ASKED},
        {mapShelterRoomVariantResolve, 2, {}, ASKED},
        {mapShelterRoomVariantResolve, 2, {{271, 1}}, 2},
        {mapShelterRoomVariantResolve, 2, {{271, 1}, {282, 2}}, 3},
        {mapShelterRoomVariantResolve, 16, {{122, 6}}, 3},
        {mapShelterRoomVariantResolve, 20, {{244, 1}}, 6},
        {mapShelterRoomVariantResolve, 20, {{244, 4}}, 1},
        {mapShelterRoomVariantResolve, 45, {{183, 1}}, 2},
        {mapVerdanceResolveRoomVariant, 20, {{220, 1}}, 1},
        {mapVerdanceResolveRoomVariant, 20, {{221, 1}, {220, 1}}, 3},
        {mapVerdanceResolveRoomVariant, 21, {{233, 1}}, 4},
        {mapVerdanceResolveRoomVariant, 32, {{221, 4}}, 5},
    };
    for (const Case& c : CASES) {
        mcResetSaveData();
        for (const Flag& flag : c.flags) {
            gameFlagSetNibbleIfPresent(flag.id, flag.value);
        }
        RoomEventMsg request = {.areaId = c.area, .roomState = ASKED};
        RoomEventMsg reply = request;
        EXPECT_EQ(c.resolve(&request, &reply), 1);
        EXPECT_EQ(reply.roomState, c.state) << "area " << c.area;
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
    const auto scaled = [](s32 level) { return midiGetMasterVolume() * level / 127; };
    const s32 masterBefore = midiGetMasterVolume();
    midiSetMasterVolume(96);
    EXPECT_EQ(after(ELSEWHERE, 1), scaled(FULL));
    EXPECT_EQ(after(16, 1), scaled(FULL / 2));
    EXPECT_EQ(after(16, 240), scaled(FULL / 2));
    EXPECT_EQ(after(16, 242), scaled(FULL / 2 + 2 * 768));
    EXPECT_EQ(after(16, 260), scaled(FULL));
    EXPECT_EQ(after(33, 120), scaled(FULL));
    EXPECT_EQ(after(33, 121), scaled(FULL - 768));
    EXPECT_EQ(after(33, 140), scaled(FULL / 2));
    midiSetMasterVolume(masterBefore);
}

} // namespace
