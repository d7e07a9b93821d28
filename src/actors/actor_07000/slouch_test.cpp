#include "actors/actors.h"
#include "gameplay/areas/room_fixture.h"
#include "gameplay/collision/collision.h"
#include "gameplay/effects/effect_fixture.h"
#include "gameplay/effects/effect_ids.h"
#include "gameplay/heroine/player_status.h"
#include "gameplay/scripts/script.h"
#include "main/models/tmd_types.h"
#include "main/tasks/messages.h"
#include "main/tasks/session.h"
#include "main/tasks/task_fixture.h"
#include "shared/actor/arm_stretch.h"
#include "shared/actor/creature.h"

#include <algorithm>

namespace {

// Attacks of hers, on the farthest-reaching row of distances: 10, 40 and 60 points.
constexpr s32 GRAZES = 0x21301, HURTS = 0x21307, RECOILS = 0x2132C;
constexpr s32 LASH = 0x40460001, SPIT = 0x40460002, SPIT_BURSTS = 0x40460007;

class Slouch : public RoomTest {
protected:
    /// It looks to the north, where she stands.
    void begin(s32 distance) {
        placeCreature(gActor107000SlouchTaskDescs, {.x = ROOM_MIDDLE_X, .z = ROOM_SOUTH + 500});
        startRoom();
        placePlayer(ROOM_MIDDLE_X, ROOM_SOUTH + 500 + distance, 2048);
        step(2);
    }
    s32 framesUntilHeard(s32 sound, s32 most = 300) {
        return framesUntil(most, [&] { return std::ranges::count(soundsStarted, sound) != 0; });
    }
};

} // namespace

TEST_F(Slouch, LashesHerFromAfar) {
    begin(2400);
    const s16 hp = gPlayerStatus.hp;
    EXPECT_GE(framesUntilHeard(LASH, 600), 40);
    ASSERT_GE(framesUntil(10, [hp] { return gPlayerStatus.hp < hp; }), 0);
    EXPECT_NEAR(gPlayerStatus.hp, hp - 20, 3);
    EXPECT_TRUE(sceneIsBattleActive());
}

TEST_F(Slouch, AnswersByWhatItHasLost) {
    const struct {
        s32 attack, lashes, spits; // frames until then; -1: neither soon
    } ANSWERS[] = {{GRAZES, 41, -1}, {HURTS, -1, -1}, {RECOILS, 31, 3}};
    for (const auto& [attack, lashes, spits] : ANSWERS) {
        SCOPED_TRACE(attack);
        begin(2000);
        hitCreature(attack);
        step();
        EXPECT_NEAR(framesUntilHeard(SPIT, 20), spits, 1);
        EXPECT_NEAR(framesUntilHeard(LASH, 40), lashes < 0 ? -1 : lashes - (spits < 0 ? 20 : spits), 2);
    }
}

TEST(ArmStretch, ReachesAsFarAsShe) {
    const struct {
        s32 distance;
        s16 target;
    } REACHES[] = {{899, 0}, {900, 0}, {1900, 5120}, {2700, 9216}, {2701, 8192}};
    for (const auto& [distance, target] : REACHES) {
        ArmStretch arm = {};
        arm.aimAt(distance);
        EXPECT_EQ(arm.target, target) << distance;
        for (s32 frame = 0; frame < 12; frame++) {
            arm.grow();
        }
        EXPECT_EQ(arm.length, target);
    }
}
