// Ostrane's fire: how long each effect lives, and how the flame of his sword burns and dies.
#include "gameplay/areas/room_fixture.h"
#include "gameplay/effects/effect_fixture.h"
#include "gameplay/effects/room_effect_ids.h"
#include "gameplay/light/lights.h"
#include "stages/meridane/actors/helicopter_landing_pad_ostrane/ostrane.h"

namespace {

using namespace landing_pad_ostrane;

constexpr SVECTOR IN_AIR = {ROOM_MIDDLE_X, -900, ROOM_MIDDLE_Z, 0};

class OstranesFire : public RoomTest {
protected:
    OstranesFire() {
        leaveDrawingOut(); // what is drawn comes from effects
        startRoom();
        step(2);
        // Taken after two frames, so that effects the room itself has started are left out of
        // living().
        mBefore = gRoomEffectState->effectCount;
    }
    s32 living() const { return gRoomEffectState->effectCount - mBefore; }
    static Task* spawn(s32 effectId, u32 argument) {
        return effectSpawn(effectId, nullptr, argument, &IN_AIR)->task;
    }
    // Slot 2 is the one that the jet lights.
    static s32 light() { return gWorldCoordTransientPointLights[2].framesLeft; }
    s32 framesUntilGone(s32 most = 200) {
        return framesUntil(most, [this] { return living() == 0; });
    }

private:
    s32 mBefore;
};

} // namespace

TEST_F(OstranesFire, LivesItsTime) {
    constexpr u32 MOVES = 0x10000, ALONE = 0x10000000;
    // The bounds follow from the counts of each effect: chance gives a flame 1 to 16 turns and a
    // streak 16 or 32. Where an effect spawns others the row waits for those too: the muzzle flash
    // is gone after one call but its streaks are not, and the burst ends in its turn 62 with smoke
    // still in the air.
    const struct {
        s32 effect;
        u32 argument;
        s32 least, most;
    } ROWS[] = {
        {EFFECT_OSTRANE_GOLEM_FLAME, 256, 1, 16},
        {EFFECT_OSTRANE_GOLEM_FLAME, MOVES, 1, 16},
        {EFFECT_OSTRANE_FLAME_TONGUE, MOVES | 256, 8, 8},
        {EFFECT_OSTRANE_FLAME_SPRITE, MOVES | 128, 12, 12},
        {EFFECT_OSTRANE_GUNFIRE_PARTICLE, 384, 8, 8},
        {EFFECT_OSTRANE_GOLEM_DEBRIS_STREAK, 0, 16, 32},
        {EFFECT_OSTRANE_EXPLOSION_FIREBALL, ALONE, 23, 23},
        {EFFECT_OSTRANE_MUZZLE_FLASH, 0, 16, 64},
        {EFFECT_HELICOPTER_LANDING_PAD_OSTRANE_IMPACT_BURST, 0, 62, 95},
    };
    for (const auto& [effect, argument, least, most] : ROWS) {
        SCOPED_TRACE(testing::Message() << std::hex << effect);
        spawn(effect, argument);
        // Waits for the last one to go, since living() would count leftovers in the next row.
        const s32 frames = framesUntilGone();
        EXPECT_GE(frames, least);
        EXPECT_LE(frames, most);
    }
}

TEST_F(OstranesFire, IsHeldWithTheActors) {
    const Task* const tongue = spawn(EFFECT_OSTRANE_FLAME_TONGUE, 256);
    step(3);
    const s16 age = effectWorkOf(tongue)->age;
    gRoomEffectState->effectControl = ROOM_EFFECT_CONTROL_PAUSED;
    // Called by hand, to show that the effect itself holds still while paused.
    tongue->callback(const_cast<Task*>(tongue));
    EXPECT_EQ(effectWorkOf(tongue)->age, age);
    gRoomEffectState->effectControl = ROOM_EFFECT_CONTROL_RUNNING;
    // A tongue has 8 frames, of which about 3 are used up, and the pause must not cost it more.
    EXPECT_GE(framesUntilGone(), 4);
}

TEST_F(OstranesFire, FollowsHisSwordUntilItIsReleased) {
    Task* const jet =
        spawn(EFFECT_HELICOPTER_LANDING_PAD_OSTRANE_FLAME_JET | EFFECT_WITHOUT_LIMIT, FLAME_OFF);
    step(5);
    EXPECT_EQ(living(), 1);
    EXPECT_EQ(light(), 0);
    jet->spawnArg1 = FLAME_BURNS;
    step(20);
    EXPECT_GT(effectsLiving(EFFECT_OSTRANE_GOLEM_FLAME), 2);
    EXPECT_GT(light(), 10);

    jet->spawnArg1 = FLAME_DIES;
    // Past the 29 frames of flames, so that smoke has begun.
    step(31);
    EXPECT_GE(effectsLiving(EFFECT_OSTRANE_GUNFIRE_PARTICLE), 1) << "smoke";
    // About 29 frames of smoke are left, and then the glow has to run out.
    EXPECT_GE(framesUntil(60, [jet] { return jet->spawnArg1.value == FLAME_OFF; }), 25);
    step(20);
    EXPECT_EQ(living(), 1);
    EXPECT_EQ(light(), 0);

    // A scene that cancels all effects leaves it to him.
    jet->spawnArg1 = FLAME_BLASTS;
    // Long enough for the blast to light up before the cancel.
    step(3);
    roomEffectRequestCancelAll();
    step(2);
    EXPECT_EQ(effectsLiving(EFFECT_HELICOPTER_LANDING_PAD_OSTRANE_FLAME_JET), 1);
    jet->spawnArg1 = FLAME_IS_RELEASED;
    // The jet goes at once, but sprites that it has thrown finish their own lives.
    EXPECT_GE(framesUntilGone(40), 1);
}
