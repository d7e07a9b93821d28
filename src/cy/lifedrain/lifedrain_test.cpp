// Lifedrain in a fight, as the player meets it.
#include "actors/beasts.h"
#include "cy/shared/power_fixture.h"
#include "gameplay/combat/attachment_state.h"
#include "gameplay/combat/attachment_tables.h"
#include "gameplay/effects/effect.h"
#include "gameplay/scenes/enemy.h"

#include <algorithm>

namespace {

// Checks the drain's timetable from outside by stepping frames and looking at sounds, health and
// the number of running effects. Each test calls cast() once, which leaves the cast task on its
// own frame 1, so later steps add directly to that age.
constexpr s32 SOUND_EMPTY = static_cast<s32>(0xE0210001), SOUND_COLLECTED = static_cast<s32>(0xE0210002);
constexpr s32 FIRST_FRAME = 2; // after releasePower()

class Lifedrain : public PowerTest {
protected:
    void cast(s32 rats) {
        for (s32 i = 0; i < rats; i++) {
            placeCreature(&gActor300700RatTaskDesc,
                          {.x = static_cast<s16>(ROOM_MIDDLE_X + 700 + 500 * i), .z = ROOM_MIDDLE_Z});
        }
        startBattle();
        // Low health under a high maximum leaves room for the whole heal to show.
        gPlayerStatus.hp = 10;
        gPlayerStatus.hpMax = 300;
        // Both the number of effects and the creatures' health are taken before the release, which
        // changes them.
        mEffects = gRoomEffectState->effectCount;
        for (s32 i = 0; i < rats; i++) {
            mLife += enemy(i)->hp;
        }
        releasePower(ATTACHMENT_INDEX_LIFEDRAIN, 1);
        step(FIRST_FRAME);
    }
    bool isStarted(s32 sound) const {
        return std::find(soundsStarted.begin(), soundsStarted.end(), sound) != soundsStarted.end();
    }

    s32 mEffects = 0, mLife = 0;
};

} // namespace

TEST_F(Lifedrain, GivesWhatAllCreaturesLose) {
    cast(2);
    step(2);
    EXPECT_TRUE(isStarted(SOUND_COLLECTED));
    // Frame 1 plus 2 plus 26 is frame 29, the last before the heal; the next step makes it 30.
    step(26);
    EXPECT_EQ(gPlayerStatus.hp, 10);
    step();
    EXPECT_EQ(gPlayerStatus.hp, 10 + mLife);
}

TEST_F(Lifedrain, EndsEarlyWithoutPrey) {
    cast(0);
    step(2);
    EXPECT_TRUE(isStarted(SOUND_EMPTY));
    step(27);
    // At frame 30 the cast has only switched to its end state and still counts as an effect. Its
    // bands are gone since frame 15.
    EXPECT_EQ(gRoomEffectState->effectCount, mEffects + 1);
    step();
    EXPECT_EQ(gRoomEffectState->effectCount, mEffects);
    EXPECT_EQ(gPlayerStatus.hp, 10);
}

TEST_F(Lifedrain, ANewCastDoesNotCostWhatWasDrained) {
    cast(1);
    // This reaches frame 9, well before the heal at 30, so the health expected below can only come
    // from the branch for a cast that is cut off.
    step(8);
    gAttachmentState.effectPhase = ATTACHMENT_PHASE_ARMED;
    releasePower(ATTACHMENT_INDEX_PLASMA, 1);
    gAttachmentState.flags = 0;
    gAttachmentState.mode = ATTACHMENT_MODE_IDLE;
    roomEffectRequestCancelCy();
    step();
    EXPECT_EQ(gPlayerStatus.hp, 10 + mLife);
}
