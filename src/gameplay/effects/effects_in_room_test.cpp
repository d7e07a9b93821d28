// The shared effects in a room: how long they live, what they spawn, light and sound, and who ends them.
#include "gameplay/areas/room_fixture.h"
#include "gameplay/combat/attachment_state.h"
#include "gameplay/combat/combat.h"
#include "gameplay/effects/effect.h"
#include "gameplay/effects/effect_fixture.h"
#include "gameplay/effects/weapon_flash.h"
#include "gameplay/light/lights.h"
#include "main/memory/mem.h"
#include "main/models/gfx.h"
#include "main/models/model_object.h"
#include "main/saves/savedata.h"

#include <cmath>
#include <cstring>

namespace {

// Up is negative, so this is 600 units above the middle of the room.
constexpr SVECTOR IN_AIR = {ROOM_MIDDLE_X, -600, ROOM_MIDDLE_Z, 0};
// The same number in the low byte; the form with 0xFF above it is the one that the stop is
// recorded under.
constexpr s32 BURN_SOUND = 13, BURN_SOUND_IN_ROOM = 0xFF0D;

// Runs the real tasks in a started room. Tests spawn into the air, step the game and look at how
// many effects live, what was drawn and which sounds started or stopped. The count before the test
// is taken last in the constructor, after the room has spawned its own effects, so living() leaves
// those out.
class Effects : public RoomTest {
protected:
    Effects() {
        gSceneCombatState = {};
        gAttachmentState = {};
        leaveDrawingOut(); // what is drawn comes from effects
        startRoom();
        step();
        mBefore = gRoomEffectState->effectCount;
    }

    /// How many live that the test spawned, or that came from them.
    s32 living() const { return gRoomEffectState->effectCount - mBefore; }
    // Without a parent the offset is a place in the world.
    static EffectWork* spawnInAir(s32 effectId, u32 argument) {
        return effectSpawn(effectId, nullptr, argument, &IN_AIR);
    }
    static bool contains(const std::vector<s32>& sounds, s32 sound) {
        return std::ranges::find(sounds, sound) != sounds.end();
    }

private:
    s32 mBefore;
};

TEST_F(Effects, EachIsSeenAndLeavesNothing) {
    // The frames are upper bounds and not exact lives. For sparks they follow from the tasks: a
    // line spark has 14 frames and one turn in which it is thrown, which makes 15; a flash burst
    // is drawn 6 times and ends in the 7th.
    struct {
        s32 effect;
        u32 argument;
        s32 framesMax;
        bool isModel = false; // drawn with the room's models
    } const cases[] = {
        {EFFECT_030, 0x300, 400},
        {EFFECT_030, 0x10300, 400},
        {EFFECT_030, 0x20300, 400},
        {EFFECT_MUZZLE_FLARE, 0x300, 3},
        {EffectRow::effectSpriteTask35, 0x300, 9},
        {EFFECT_BULLET_CASING, 2, 71, true},
        {EFFECT_IMPACT_SPARK, 0, 60},
        {EFFECT_DUST_PUFF, 0x80002300, 17},
        {EFFECT_HIT_PUFF, 0x12380, 17},
        {EFFECT_EXPLOSION, 0x10002600, 17},
        {EFFECT_ACTOR_MUZZLE_FLASH, 9, 40},
        {EFFECT_RIFLE_MUZZLE_FLASH, 16, 90},
        {EFFECT_GRENADE_MUZZLE_FLASH, 27, 40},
        {EFFECT_RELOAD_CASINGS_DROP, 0, 90, true},
        {EFFECT_RELOAD_EMITTER, 12, 120, true},
        {EFFECT_SMOKE_PUFF, 0, 9},
        {EFFECT_SMOKE_PUFF, 0x32FF1400, 9},
        {EffectRow::effectControlTask71, 10, 80},
        {EffectRow::effectControlTask71, 12, 100},
        {EFFECT_MUZZLE_FLARE_ADDITIVE, 0x300, 3},
        {EFFECT_IMPACT_FLASH, 0x600, 6},
        {EFFECT_BOUNCING_SPARK, 0x120, 41},
        {EFFECT_HIT_BLAST, 0x200C0, 60},
        {EFFECT_ADDITIVE_PUFF, 0x80000300, 9},
        {EffectRow::effectSpriteTask8D, 0x300, 60},
        {EFFECT_HIT_SPARK_BURST, 0x200C0, 60},
        {EffectRow::effectLineTask92, 1, 15},
        {EFFECT_HIT_PARTICLE_EMITTER, 0x40100, 60},
        {EFFECT_HIT_SPLATTER_SPRAY, 0x40100, 60},
        {EFFECT_CRITICAL_HIT, 5, 15},
        {EFFECT_RED_GROUND_GLOW, 0, 91},
        {EffectRow::effectControlTaskA1, 13 << 16 | 13, 110},
        {EFFECT_PIXEL_SPARK, 1, 27},
        {EFFECT_CORPSE_BURN, 2, 400},
        {EFFECT_FLASH_BURST, 0x10300, 7},
        {EFFECT_SPARK_FADE, 384, 13},
        {EFFECT_FIRE_BURST, 768, 9},
        {EffectRow::effectHitSmokeEmitterTask, 0x10400, 60},
    };
    for (const auto& [effect, argument, framesMax, isModel] : cases) {
        SCOPED_TRACE(testing::Message() << std::hex << effect << ' ' << argument);
        // A step between the cases, so that the count below is that of a frame without the effect
        // before it.
        step();
        const size_t drawnBefore = drawn.size();
        size_t drawnMost = 0;
        ASSERT_TRUE(spawnInAir(effect, argument));
        s32 frames = 0;
        // Stops one frame past the bound, so an effect that never ends fails the test and doesn't
        // hang it.
        while (living() > 0 && frames <= framesMax) {
            step();
            // The most over its whole life, because an emitter may draw nothing in some of its
            // frames.
            drawnMost = std::max(drawnMost, drawn.size());
            frames++;
        }
        EXPECT_EQ(living(), 0);
        EXPECT_LE(frames, framesMax);
        // Casings are drawn with the models, which this fixture leaves out, so nothing can be
        // asked of them here.
        EXPECT_TRUE(isModel || drawnMost > drawnBefore);
    }
}

TEST_F(Effects, SpritesWaitWhileActorsStandAndEndWithACancel) {
    spawnInAir(EFFECT_SMOKE_PUFF, 0x2300);
    step(3);
    const size_t moving = drawn.size();
    gSceneCombatState.actorControl = SCENE_COMBAT_ACTORS_PAUSED;
    // Far longer than the smoke lives when it may move, so it is still there only if its age stood
    // still. It is drawn as before.
    step(100);
    EXPECT_EQ(living(), 1);
    EXPECT_EQ(drawn.size(), moving);
    gSceneCombatState.actorControl = SCENE_COMBAT_ACTORS_HIDDEN;
    step();
    // Hidden actors take the smoke out of the picture but do not end it.
    EXPECT_LT(drawn.size(), moving);
    EXPECT_EQ(living(), 1);
    // The actors are still hidden here: a cancel must reach effects that are not being drawn.
    roomEffectRequestCancelAll();
    step();
    EXPECT_EQ(living(), 0);
}

TEST_F(Effects, ADecalLiesUntilItsOwnerLetsItGo) {
    EffectWork* const decal =
        effectSpawn(EFFECT_GROUND_DECAL | EFFECT_WITHOUT_LIMIT, nullptr, 0x10280, &IN_AIR);
    // No age ends a decal. It goes only after its owner sets the state to 3, and then within 30
    // frames.
    step(300);
    ASSERT_EQ(living(), 1);
    decal->task->state = 3;
    step(30); // as long as a puddle's owner waits
    EXPECT_EQ(living(), 0);
}

// --- Shots

TEST_F(Effects, AShotByItsWeapon) {
    // A profile that is not known, such as 77, behaves like 1. Adding 0x10000 to a profile takes
    // its noise away and changes nothing else. A light of 0 frames means that the shot gives none.
    struct {
        s32 argument;
        s32 casing, lightFrames, frames;
        bool hasFlare, isLoud;
    } const cases[] = {
        {1, EFFECT_BULLET_CASING, 4, 5, true, true},
        {EFFECT_WEAPON_FLASH_PROFILE_M93R, EFFECT_BULLET_CASING, 4, 5, true, true},
        {EFFECT_WEAPON_FLASH_PROFILE_M950 | 0x10000, EFFECT_BULLET_CASING, 4, 5, true, false},
        {EFFECT_WEAPON_FLASH_PROFILE_P229, EFFECT_P229_CASING, 0, 5, false, true},
        {EFFECT_WEAPON_FLASH_PROFILE_MP5A5_UPGRADE_1, EFFECT_BULLET_CASING, 2, 3, true, true},
        {EFFECT_WEAPON_FLASH_PROFILE_NPC_PISTOL, EFFECT_P229_CASING, 0, 5, true, false},
        {77, EFFECT_BULLET_CASING, 4, 5, true, true},
    };
    for (const auto& shot : cases) {
        SCOPED_TRACE(shot.argument);
        // Both outlast a shot, so they are cleared to keep one case from answering for the next.
        gRoomEffectState->burstRequest = 0;
        gWorldCoordTransientPointLights[0] = {};
        ASSERT_TRUE(spawnInAir(EFFECT_HANDGUN_MUZZLE_FLASH, static_cast<u32>(shot.argument)));
        // It goes on although everybody stands still.
        gSceneCombatState.actorControl = SCENE_COMBAT_ACTORS_PAUSED;
        step();
        EXPECT_EQ(gWorldCoordTransientPointLights[0].framesLeft, shot.lightFrames);
        EXPECT_EQ(gWorldCoordTransientPointLights[0].light.inner, 3600);
        EXPECT_EQ(gRoomEffectState->burstRequest, shot.isLoud);
        EXPECT_EQ(effectsLiving(EFFECT_MUZZLE_FLARE), shot.hasFlare);
        EXPECT_EQ(effectsLiving(shot.casing), 1);
        // One step has been taken already, so the count starts at 1.
        s32 frames = 1;
        for (; effectsLiving(EFFECT_HANDGUN_MUZZLE_FLASH); frames++) {
            step();
        }
        EXPECT_EQ(frames, shot.frames);
        // The flare and the casing may outlive the flash. They are cancelled here so that the next
        // case counts only its own.
        roomEffectRequestCancelAll();
        gSceneCombatState.actorControl = SCENE_COMBAT_ACTORS_RUNNING;
        step(2);
        ASSERT_EQ(living(), 0);
    }
}

// --- Hits

TEST_F(Effects, EmittersCountTheirPuffs) {
    // The high half of the argument sets how long an emitter works: for the particle emitter 1
    // gives 3 frames, 2 gives 6 and 0 gives none. The low half sets how many come in a frame: 767
    // gives one, 1600 gives three, and with 0 there is still one.
    struct {
        s32 emitter, argument, child, perFrame, frames;
    } const cases[] = {
        {EFFECT_HIT_PARTICLE_EMITTER, 2 << 16 | 767, EFFECT_HIT_PUFF, 1, 6},
        {EFFECT_HIT_PARTICLE_EMITTER, 1 << 16 | 1600, EFFECT_HIT_PUFF, 3, 3},
        {EFFECT_HIT_PARTICLE_EMITTER, 300, EFFECT_HIT_PUFF, 0, 0},
        {EFFECT_HIT_PARTICLE_EMITTER, 1 << 16, EFFECT_HIT_PUFF, 1, 3}, // no width
        {EFFECT_HIT_SPLATTER_SPRAY, 2 << 16 | 300, EFFECT_HIT_PUFF, 1, 8},
        {EffectRow::effectHitSmokeEmitterTask, 2 << 16 | 300, EFFECT_SMOKE_PUFF, 1, 7},
    };
    for (const auto& [emitter, argument, child, perFrame, frames] : cases) {
        SCOPED_TRACE(testing::Message() << std::hex << emitter << ' ' << argument);
        spawnInAir(emitter, static_cast<u32>(argument));
        s32 spawned = 0;
        for (s32 last = 0; effectsLiving(emitter) != 0;) {
            step();
            const s32 now = effectsLiving(child);
            // The differences add up to the children living at the last step, which is the number
            // spawned as long as none of them ends before its emitter.
            spawned += now - last;
            last = now;
        }
        EXPECT_EQ(spawned, perFrame * frames);
        roomEffectRequestCancelAll();
        step(2);
        ASSERT_EQ(living(), 0);
    }
}

/// Creatures are gone long before the last puff of what killed them.
TEST_F(Effects, AnEmitterOutlivesWhatItHangsFrom) {
    Task* const creature = spawn(taskNoopCallback, 0, 0, TASK_BODY_COORD);
    const SVECTOR wound = {0, -300, 40, 0};
    modelObjectFrameOf(creature)->coord.t[0] = 700;
    const EffectWork* const emitter =
        effectSpawn(EFFECT_HIT_PARTICLE_EMITTER, modelObjectFrameOf(creature), 20 << 16 | 100, &wound);
    step(2);
    taskKill(creature);
    step(2);
    constexpr size_t BYTES = sizeof(ModelObjectCoordBody);
    // Fills a block of the same size, which is likely the one just freed. An emitter that still
    // read the creature's frame would then get nonsense for its place.
    std::memset(memMalloc(BYTES, false), 0xA5, BYTES); // where the creature's body was
    step(20);
    const GfxCoord& frame = *effectCoordOf(emitter->task);
    EXPECT_EQ(frame.parent, &gGfxViewCoord);
    // 700 from the creature and -300 from the wound, as at the spawn.
    EXPECT_EQ(frame.coord.t[0], 700);
    EXPECT_EQ(frame.coord.t[1], -300);
}

TEST_F(Effects, SmokeOfAHitIsNeverRefused) {
    spawnInAir(EffectRow::effectHitSmokeEmitterTask, 4 << 16 | 300);
    // Pushes the count far over the limit. The plain puff is refused, while the emitter still gets
    // one smoke puff out in each of the two steps.
    gRoomEffectState->effectCount += 500;
    EXPECT_FALSE(spawnInAir(EFFECT_HIT_PUFF, 0));
    step(2);
    EXPECT_EQ(effectsLiving(EFFECT_SMOKE_PUFF), 2);
    // Taken back, because living() works with this count.
    gRoomEffectState->effectCount -= 500;
}

// --- Gravity particles

TEST_F(Effects, AParticleThatMeetsNothingFliesFor81Frames) {
    // Without a grid there is nothing to collide with, so only its age can end the particle.
    gWorldCollisionActiveGrid = nullptr;
    spawnInAir(EFFECT_030, 0x300);
    s32 frames = 0;
    for (; living(); frames++) {
        step();
    }
    EXPECT_EQ(frames, 81);
}

// --- The heroine's powers

class Powers : public Effects {
protected:
    Powers() {
        player()->extra.tmd->flags = 0;
        gSceneCombatState.signals.parts.battlePhase = SCENE_COMBAT_BATTLE_ENGAGED;
        step();
        gAttachmentState.attachId = 112;
        gPlayerStatus.hp = 80;
        gPlayerStatus.statusFlags = 0;
    }
    static constexpr s32 CHARGE_SOUND = 39;
};

TEST_F(Powers, AChargeSoundsOnceAndEmits32Motes) {
    // With 8 the charge makes no sound and sends out nothing, however often it runs; with 99 it
    // starts in the very next step.
    gAttachmentState.duration = 8;
    spawnInAir(EffectRow::effectCyChargeTask, 0);
    step(5);
    EXPECT_TRUE(soundsStarted.empty());
    EXPECT_EQ(effectsLiving(EffectRow::effectSpriteTask32), 0);

    gAttachmentState.duration = 99;
    step();
    EXPECT_EQ(soundsStarted, std::vector{CHARGE_SOUND});
    step(50);
    // Counted 50 frames later, with the charge still going: it stops at 32 by itself.
    EXPECT_EQ(effectsLiving(EffectRow::effectSpriteTask32), 32);

    gAttachmentState.effectPhase = ATTACHMENT_PHASE_CANCELLED;
    step();
    // The sound ends in the same step as the cancel, while the motes get up to 20 more frames.
    EXPECT_EQ(soundsStopped, std::vector{CHARGE_SOUND});
    step(20);
    EXPECT_EQ(living(), 0);
}

TEST_F(Powers, WithoutAPowerThereIsNoSound) {
    // Ids on both sides of the real ones: nothing chosen, and numbers for which no sound is to be
    // found. The effect itself must still run and end.
    for (const u16 power : {0, 5, 500, 999}) {
        gAttachmentState.attachId = power;
        gAttachmentState.duration = 20;
        spawnInAir(EffectRow::effectControlTaskAE, 0);
        step(2);
        EXPECT_TRUE(soundsStarted.empty()) << power;
        // A duration of 0 ends the effect, which then needs a few frames to go out.
        gAttachmentState.duration = 0;
        step(40);
        EXPECT_EQ(living(), 0);
    }
}

TEST_F(Powers, AntibodyAnswersAHitOnce) {
    gAttachmentState.antibodyTicks = 500;
    spawnInAir(EffectRow::effectAntibodyAuraTask, 0);
    step(2);
    // The aura is told of no hit; it notices that the health is lower than before.
    gPlayerStatus.hp -= 7;
    step();
    EXPECT_EQ(soundsStarted, std::vector{14});
    EXPECT_EQ(effectsLiving(EffectRow::effectPolyTaskC1), 3);
    gPlayerStatus.hp -= 7; // while it is still bright
    step();
    // The list holds the sounds of the last step only, so 14 is gone from it and the second hit
    // has added none.
    EXPECT_TRUE(soundsStarted.empty());

    gAttachmentState.antibodyTicks = 0;
    step();
    // Sound 35 is the one that goes on with the aura, unlike the 14 of a hit, and it must be
    // stopped when the ticks run out.
    EXPECT_EQ(soundsStopped, std::vector{35});
    EXPECT_EQ(effectsLiving(EffectRow::effectAntibodyAuraTask), 0);
}

TEST_F(Powers, APowersCancelLeavesOtherEffects) {
    gAttachmentState.energyShotTicks = 500;
    spawnInAir(EffectRow::effectEnergyShotAuraTask, 0);
    // 15 frames for each cell, so the smoke can't have ended by itself when it is counted below.
    spawnInAir(EFFECT_SMOKE_PUFF, 0xF300);
    step(2);
    roomEffectRequestCancelCy();
    step();
    EXPECT_EQ(effectsLiving(EffectRow::effectEnergyShotAuraTask), 0);
    EXPECT_EQ(effectsLiving(EFFECT_SMOKE_PUFF), 1);
}

// --- Burning corpses

TEST_F(Effects, AllBurnsShareOneSound) {
    Task* const killed = spawnInAir(EFFECT_CORPSE_BURN, 1)->task;
    step();
    EXPECT_TRUE(contains(soundsStarted, BURN_SOUND));
    spawnInAir(EFFECT_CORPSE_BURN, 0);
    step();
    EXPECT_FALSE(contains(soundsStarted, BURN_SOUND));
    // The sound is shared but the rumble counts each burn, so that the last one to end can be told
    // from the others.
    EXPECT_EQ(gRoomEffectState->rumbleCount, 2);

    taskKill(killed); // as with its creature
    // A burn that is killed from outside must give its share back just like one that ends by
    // itself.
    EXPECT_EQ(gRoomEffectState->rumbleCount, 1);
    s32 frames = 0;
    while (effectsLiving(EFFECT_CORPSE_BURN)) {
        // The second burn still needs the sound, so it may stop only in the step that ends the
        // loop.
        EXPECT_FALSE(contains(soundsStopped, BURN_SOUND_IN_ROOM));
        step();
        frames++;
    }
    // Counted from after the second burn's first step.
    EXPECT_EQ(frames, 101);
    EXPECT_TRUE(contains(soundsStopped, BURN_SOUND_IN_ROOM));
    EXPECT_EQ(gRoomEffectState->rumbleCount, 0);
}

TEST_F(Effects, ABurnSetsThreeFlamesABurst) {
    spawnInAir(EFFECT_CORPSE_BURN, 2);
    std::vector<s32> flames;
    for (s32 frame = 0; frame < 20; frame++) {
        step();
        flames.push_back(effectsLiving(EffectRow::effectDeathFlameTask));
    }
    EXPECT_EQ(flames[0], 3);
    EXPECT_EQ(flames[9], 3);
    // Three new ones in every tenth frame. The first three still burn then, so the count goes from
    // 3 to 6.
    EXPECT_EQ(flames[10], 6);
    EXPECT_EQ(flames[19], 6);
}

TEST_F(Effects, AFlameCreepsOverTheGroundHoweverTheBodyLies) {
    GfxCoord lying = {.coord = {.t = {1000, -150, 2000}}, .parent = &gGfxViewCoord};
    // A quarter turn about x, as for a body on its back. Its own y axis then lies along the
    // ground.
    gfxRotMatrixX(&lying.coord, -0x400, 1);
    EffectWork* const flame = effectSpawn(EffectRow::effectDeathFlameTask, &lying, 1, nullptr);
    ASSERT_TRUE(flame);
    step(30);
    const s32(&at)[3] = effectCoordOf(flame->task)->coord.t;
    // The height is the same after 30 frames and only x and z have changed, so the flame moves by
    // the axes of the world and not by those of the body.
    EXPECT_EQ(at[1], -150);
    EXPECT_GT(std::hypot(at[0] - 1000, at[2] - 2000), 50);
}

} // namespace
