// The tentacle and the two halves of the platform, as their scenes tell them.
#include "actors/actor_503500/slider.h"
#include "actors/bosses.h"
#include "discmake/content/tables/array_content.h"
#include "port/assets/asset_records.h"
#include "shared/figures/figure_fixture.h"

#include <algorithm>
#include <array>
#include <string_view>

namespace {

using namespace actor_503500;

class OskvarsTentacle : public FigureTest {
protected:
    OskvarsTentacle() {
        placeCreature(&gActor503500TentacleTaskDesc);
        startRoom();
        step(2);
        show(ACTOR_DRAW_SHOW);
    }
    static VECTOR3 at() { return placeOf(rootOf(creature()).coord); }
};

// The numbers follow from the velocities: 23 frames at about 257 are 5910 along x, and at 146 are
// 3360 upwards. The quarter turn it is placed with doesn't swing this course. Five more frames
// after the stop must add nothing.
TEST_F(OskvarsTentacle, LashesOutAndBurns) {
    enum : u16 { STOPS, LASHES_OUT, COLLAPSES };
    place({{5190, 3920, 7820, 0}, {0, 1024, 0, 0}});
    play(1);
    command(LASHES_OUT);
    step(23);
    command(STOPS);
    step(5);
    EXPECT_NEAR(at().vx, 5190 + 5910, 2);
    EXPECT_NEAR(at().vy, 3920 - 3360, 2);
    command(COLLAPSES);
    // 18 frames at 19.4 are 350 along x. Sinking begins only at frame 31, so the upright scale is
    // still the full 4096.
    step(18);
    EXPECT_NEAR(at().vx, 5190 + 5910 + 350, 2);
    EXPECT_EQ(rootOf(creature()).coord.m[1][1], 4096);
    step(60);
    EXPECT_LT(rootOf(creature()).coord.m[1][1], 3500) << "it sinks";
    // 78 frames of the collapse have passed and it goes at 181, which leaves about 103.
    EXPECT_GE(framesUntil(200, [] { return !creature(); }), 90);
}

class ChamberPlatform : public RoomTest {
protected:
    ChamberPlatform() {
        // Fills the ways of both halves. The sizes are compared because the copy goes into fixed
        // arrays: 360 stops of 4 bytes are 1440.
        for (const CyAssetBinding& binding : cyAssetBindings()) {
            if (binding.key && std::string_view(binding.key).starts_with("actor_503500_motion")) {
                const std::vector<u8> way = contentFor(binding.key)();
                EXPECT_EQ(way.size(), binding.size);
                std::ranges::copy(way, static_cast<u8*>(binding.dst));
            }
        }
        startRoom();
        step(2);
        for (size_t i = 0; i != mHalves.size(); i++) {
            mSpawns[i] = sliderSpawn(static_cast<u16>(SLIDER_KIND_FIRST + i));
            Enemy* const half = enemySpawnFromTable(&mSpawns[i].taskDesc, 0, 0, nullptr);
            // The slider reads from this key which half it is, and only number 32 shakes the
            // picture.
            half->placeKey = static_cast<u16>(SLIDER_FIRST + i);
            half->workType = mSpawns[i].kind;
            mHalves[i] = half->task;
        }
        step();
    }
    VECTOR3 at(s32 half) const { return placeOf(rootOf(mHalves[static_cast<size_t>(half)]).coord); }
    bool isSeen(s32 half) const {
        return !(mHalves[static_cast<size_t>(half)]->extra.tmd->flags & TMD_HIDDEN);
    }

    std::array<AreaObjectSpawn, 2> mSpawns;
    std::array<Task*, 2> mHalves;
};

// The command is a template argument because the script holds the address of a constant made for
// each value.
template <u16 COMMAND> constexpr EvsCommand _tell(s32 half) {
    return scriptCommand(half, &gScriptCommand<4, 48, COMMAND>);
}

TEST_F(ChamberPlatform, MeetsInTheMiddleAsItsSceneTells) {
    enum : u16 { STANDS, GOES_FIRST_WAY, GOES_SECOND_WAY };
    EXPECT_FALSE(isSeen(0));
    static EvsCommand go[] = {
        scriptActorShown(SLIDER_FIRST, ACTOR_DRAW_SHOW), scriptActorShown(SLIDER_SECOND, ACTOR_DRAW_SHOW),
        _tell<GOES_FIRST_WAY>(SLIDER_FIRST), _tell<GOES_SECOND_WAY>(SLIDER_SECOND), scriptEnd()};
    evsStartScript(go, 0);
    step(10);
    EXPECT_TRUE(isSeen(0) && isSeen(1));
    const VECTOR3 first = at(0), second = at(1);
    EXPECT_NEAR(first.vx, 3350, 100);
    EXPECT_NEAR(second.vx, 12570, 100);
    // With the ten before, 380 frames have run, more than the 360 of a way, so both halves rest at
    // their last stops. Both ways end at the same point, so the halves' origins meet there.
    step(370);
    for (const s32 half : {0, 1}) {
        EXPECT_NEAR(at(half).vx, 7960, 20);
        EXPECT_NEAR(at(half).vz, 7040, 20);
    }
}

} // namespace
