// The effects that rooms have for their creatures: how long they live, and what a scene does to them.
#include "rooms/kit/lights/room_effects.h"

#include "gameplay/areas/room_fixture.h"
#include "gameplay/combat/combat.h"
#include "gameplay/effects/effect_fixture.h"

namespace {

constexpr SVECTOR IN_AIR = {ROOM_MIDDLE_X, -600, ROOM_MIDDLE_Z, 0};
constexpr s32 FLASH = EffectRow::roomVisualEffectsFlashTask;
constexpr s32 TWIN_TRAIL = EffectRow::roomVisualEffectsTwinTrailTask;
constexpr s32 SPARK_BURST = EffectRow::roomVisualEffectsSparkBurstTask;
constexpr s32 MOTE = EffectRow::roomVisualEffectsMoteTask;
constexpr s32 HALO = EffectRow::roomVisualEffectsHaloTask;
constexpr s32 ORANGE_BURST = EffectRow::roomVisualEffectsOrangeBurstTask;
constexpr s32 SPARK_EMITTER = EffectRow::roomVisualEffectsSparkEmitterTask;
constexpr s32 GLOW_DISC = EffectRow::roomVisualEffectsGlowDiscTask;
constexpr s32 FLYING_SPARK = EffectRow::roomVisualEffectsFlyingSparkTask;

class RoomEffectsTest : public RoomTest {
protected:
    RoomEffectsTest() {
        gSceneCombatState = {};
        leaveDrawingOut(); // what is drawn comes from effects
        startRoom();
        step();
        // The spark emitter spawns its motes by this id, which no room has published here.
        gRoomEffectMoteId = MOTE;
        gRoomEffectFlyingSparkId = FLYING_SPARK;
    }
    // The ids are global and would reach into the next test.
    ~RoomEffectsTest() override { gRoomEffectMoteId = gRoomEffectFlyingSparkId = 0; }

    /// Hangs from the heroine where it needs a parent.
    static EffectWork* spawnEffect(s32 effectId, s32 argument) {
        return effectSpawn(effectId, player()->extra.tmd->coords, argument, &IN_AIR);
    }
};

// `frames` counts the turns up to and including the one that ends the effect.
struct Life {
    s32 effect, argument, frames;
};

TEST_F(RoomEffectsTest, EachEndsByItself) {
    for (const Life& life : {
             // A spark burst has its last frame on turn 7 and ends on turn 8, with smoke or
             // without. An orange burst has 9 turns with its ring and 9 that fade. Both motes last
             // as long as their top byte says, 0x1E or 30; the one that ends in 4 has no steady
             // flag and rises.
             Life{FLASH, 5, 1 + 5 + 15 + 1}, Life{FLASH, 300, 1 + 300 + 15 + 1}, Life{TWIN_TRAIL, 9, 9},
             Life{SPARK_BURST, 0, 8}, Life{SPARK_BURST, 3, 8}, Life{HALO, 0x20001, 1 + 1 + 15 + 1},
             Life{ORANGE_BURST, 0, 18}, Life{MOTE, 0x1E080401, 30}, Life{MOTE, 0x1E080404, 30},
             Life{SPARK_EMITTER, 0, 21}, // its motes live on
         }) {
        SCOPED_TRACE(testing::Message() << std::hex << life.effect << ", argument " << life.argument);
        ASSERT_TRUE(spawnEffect(life.effect, life.argument));
        // One turn short of its life it must still be there, so that an early end fails too.
        step(life.frames - 1);
        EXPECT_EQ(effectsLiving(life.effect), 1);
        step();
        EXPECT_EQ(effectsLiving(life.effect), 0);
    }
}

TEST_F(RoomEffectsTest, ABrokenChargeShowsNoStar) {
    for (const s32 effect : {FLASH, HALO}) {
        SCOPED_TRACE(testing::Message() << std::hex << effect);
        // A flash of 40 would last 57 frames, so its end after ten comes from the state set below.
        const EffectWork* const work = spawnEffect(effect, 40);
        ASSERT_TRUE(work);
        step(9);
        work->task->state = 3; // as their creatures do it
        step();
        EXPECT_EQ(effectsLiving(effect), 0);
    }
}

TEST_F(RoomEffectsTest, AScenePausesOrEndsThem) {
    for (const s32 effect :
         {FLASH, TWIN_TRAIL, SPARK_BURST, HALO, ORANGE_BURST, SPARK_EMITTER, MOTE, GLOW_DISC}) {
        SCOPED_TRACE(testing::Message() << std::hex << effect);
        // With an argument of 0 a mote would be gone by the third frame; this one has a life of
        // 48.
        const EffectWork* const work = spawnEffect(effect, effect == MOTE ? 0x30080401 : 0);
        ASSERT_TRUE(work);
        step(3);
        for (const u8 control : {2, 3, 1}) {
            gSceneCombatState.actorControl = control;
            // The new control gets one frame before the age is taken, so the 40 frames after it
            // measure just the pause.
            step();
            const s16 age = work->age;
            step(40);
            // Golems that merely pause keep their trails.
            EXPECT_EQ(work->age, effect == TWIN_TRAIL && control == 1 ? age + 40 : age);
        }
        gSceneCombatState.actorControl = 0;
        roomEffectRequestCancelAll();
        step(2);
        // A golem ends its trail itself.
        EXPECT_EQ(effectsLiving(effect), effect == TWIN_TRAIL);
    }
}

TEST_F(RoomEffectsTest, AGlowDiscDrawsSparksUntilItIsReleased) {
    const EffectWork* const disc = spawnEffect(GLOW_DISC, 1);
    ASSERT_TRUE(disc);
    Task* const task = disc->task;
    step(60);
    EXPECT_EQ(disc->scale, 192);
    EXPECT_EQ(disc->angle, 512);
    EXPECT_GT(effectsLiving(FLYING_SPARK), 1);
    task->state = ROOM_VISUAL_EFFECTS_GLOW_DISC_FLICKER;
    // A flying spark takes one turn to aim and 20 to fly, so 21 frames outlast those already under
    // way and show that no new ones came.
    step(21);
    EXPECT_EQ(effectsLiving(FLYING_SPARK), 0);
    task->state = ROOM_VISUAL_EFFECTS_GLOW_DISC_RELEASE;
    // Once released, the disc ends on the twelfth frame.
    step(11);
    EXPECT_EQ(effectsLiving(GLOW_DISC), 1);
    step();
    EXPECT_EQ(effectsLiving(GLOW_DISC), 0);
}

} // namespace
