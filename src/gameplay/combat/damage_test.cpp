/*
 * Checks damage, critical hits, poison and stuns against numbers worked out from the tables. The
 * functions read global state, so each test sets the fields it needs and the fixture puts them all
 * back. Damage tests fix the random draw before each attack and allow a point or two for rounding,
 * while critical hits are counted over many draws. Poison and stuns are run frame by frame until
 * they end, with a limit on the frames so that one that never ends fails and doesn't hang.
 */
#include "gameplay/combat/damage.h"

#include "gameplay/combat/attachment_state.h"
#include "gameplay/combat/object_fields.h"
#include "gameplay/heroine/player_status.h"
#include "gameplay/scenes/enemy.h"
#include "main/frame/frame_fixture.h"
#include "main/memory/random.h"

namespace {

// Powers take the same draw modulo 10, which is 5, so they become 5 percent stronger.
constexpr u32 SEED = 0x2CCCA; // the next draw makes an attack 15 percent stronger

// Resets before and after each test, so that nothing set here reaches the next test, whichever
// fixture that has. Zeroed state means difficulty 0, where her attacks have their full 100
// percent.
class Damage : public FrameTest {
protected:
    Damage() { reset(); }
    ~Damage() override { reset(); }
    static void reset() {
        gSceneCombatState = {};
        gAttachmentState = {};
        gPlayerStatus = {};
        gMcSaveData[0] = {};
        gRandomLcgState = SEED;
    }
};

// Kind 2 in the high half marks an attack of hers; a creature's has 4. Row 8 with distance row 2
// is 0x20208.
constexpr s32 _key(u32 row, u32 distanceRow = 0, u32 flags = 0) {
    return static_cast<s32>(0x20000 | row | distanceRow << 8 | flags);
}
// Seeds anew for each attack, so that results differ by the key, the distance and the state alone.
u32 _attack(s32 key, u32 distance = 0) {
    gRandomLcgState = SEED;
    return damageComputePlayerAttack(static_cast<u32>(key), distance, 0, 0);
}

TEST_F(Damage, AShotLosesForceOnItsWay) {
    // Fails at once if the generator changes, as the numbers below all rest on this draw.
    ASSERT_EQ(randomNext() % 20, 15);
    // Row 8 has 70 points, so 80 with this draw; distance row 2 falls from 100 to 50 percent.
    constexpr struct {
        // 3999 and 4000 lie on either side of a class, 70 and 60 percent. At 256000 the band is
        // 256, which wraps to 0 in eight bits, so the full 80 is back.
        u32 distance, damage;
    } ROWS[] = {{0, 80}, {1000, 64}, {3999, 55}, {4000, 48}, {15999, 40}, {16000, 40}, {256000, 80}};
    for (const auto& [distance, damage] : ROWS) {
        SCOPED_TRACE(distance);
        EXPECT_NEAR(_attack(_key(8, 2), distance), damage, 1);
    }
    EXPECT_EQ(_attack(0x40008), 0u) << "a creature's";
    EXPECT_EQ(_attack(_key(22, 22)), 0u) << "an attack without force stays so";
    // At 12000 units this weapon keeps 30 percent of a single point, which would round down to 0.
    EXPECT_EQ(_attack(_key(17, 17), 12000), 1u) << "any other takes a point at least";
}

TEST_F(Damage, WhatMakesHerAttacksStronger) {
    constexpr s32 PLAIN = DAMAGE_PLAYER_ATTACK_PLAIN;
    gPlayerStatus.statusFlags = PLAYER_STATUS_BERSERKER;
    // 70 points, half as much again, and 15 percent on top.
    EXPECT_NEAR(_attack(_key(8, 2)), 120, 1);
    EXPECT_NEAR(_attack(_key(8, 2, PLAIN)), 80, 1);
    // Taken away first, so that the combo is measured alone.
    gPlayerStatus.statusFlags = 0;
    gAttachmentState.energyShotCombo = 2 << 4 | 1; // 140 percent
    EXPECT_NEAR(_attack(_key(8, 2)), 112, 2);
    EXPECT_NEAR(_attack(_key(8, 2, PLAIN)), 80, 1);
    gSceneCombatState.difficulty = 3;
    // The combo is still set but doesn't count for a plain key; the difficulty does, and leaves 60
    // percent of 80.
    EXPECT_NEAR(_attack(_key(8, 2, PLAIN)), 48, 1);
}

TEST_F(Damage, APowerThatDrainsIsSharedByItsTargets) {
    constexpr s32 DRAIN = 26; // 250 points
    const s32 key = _key(DRAIN, 0, DAMAGE_PLAYER_ATTACK_ATTACHMENT);
    // No targets are counted yet, so there is nothing to share out.
    EXPECT_EQ(_attack(key), 0u);
    gSceneCombatState.cyTargetCount = 3;
    EXPECT_NEAR(_attack(key), 83 * 105 / 100, 4);
    Enemy enemy = {.hp = 40};
    // The first call is capped at the 40 hit points and the second adds its 13, as the call
    // doesn't lower the creature's hit points. The third has a row that drains nothing. Together
    // that is 53.
    damageAccumulateLifeDrainHp(&enemy, key, 87, 0);
    damageAccumulateLifeDrainHp(&enemy, key, 13, 0);
    damageAccumulateLifeDrainHp(&enemy, _key(8), 9, 0);
    EXPECT_EQ(gSceneCombatState.lifeDrainHp, 53) << "no more than the creature has";
}

TEST_F(Damage, TheWeakerSheIsTheLessSheLoses) {
    constexpr DamageAttack BITE = {.power = 60, .reaction = GAME_ACTOR_REACTION_POISON};
    const s32 key = damagePackAttackKey(&BITE, 0);
    EXPECT_EQ(key, 0x4303C);
    constexpr struct {
        s16 hp;
        u8 difficulty;
        // The damage is the bite's 60 times a percentage: with 59 hit points 80 percent for her
        // and 50 for a companion, so 48 and 30. 110, 250 and -50 lie beyond the ends of the bands.
        s32 damage, companionDamage;
    } ROWS[] = {{110, 0, 60, 36}, {59, 0, 48, 30},   {40, 0, 48, 30}, {30, 0, 42, 24},  {5, 0, 30, 12},
                {-50, 0, 30, 12}, {110, 1, 120, 36}, {5, 4, 15, 6},   {250, 2, 180, 36}};
    for (const auto& row : ROWS) {
        SCOPED_TRACE(row.hp);
        // Her hit points and the companion's are kept in different places, and each call reads
        // just one of them.
        gPlayerStatus.hp = gMcSaveData[0].state.companionHp = row.hp;
        gSceneCombatState.difficulty = row.difficulty;
        s32 reaction = 0;
        EXPECT_NEAR(damageComputeReceived(key, 0, &reaction, 0), row.damage, 1);
        EXPECT_NEAR(damageComputeReceived(key, 0, nullptr, 1), row.companionDamage, 1);
        EXPECT_EQ(reaction, 3);
    }
    // The difficulty is still 2 from the last row above. Full health there means 300 percent, the
    // combo halves it, and 150 percent of 60 is 90.
    gPlayerStatus.hp = 250;
    gAttachmentState.antibodyCombo = 3 << 4 | 2; // half
    EXPECT_NEAR(damageComputeReceived(key, 0, nullptr, 0), 90, 1);
    // A key without power, then one of her own attacks: neither gets the least damage of one
    // point.
    EXPECT_EQ(damageComputeReceived(0x43000, 0, nullptr, 0), 0);
    EXPECT_EQ(damageComputeReceived(0x2303C, 0, nullptr, 0), 0);
    EXPECT_GE(damageComputeReceived(0x43001, 0, nullptr, 0), 1);
}

TEST_F(Damage, CriticalHitsComeAsOftenAsTheRowsSay) {
    constexpr EnemyParams PARAMS = {.critChance = 50};
    GfxCoord frame = {.coord = unturnedAt(0, 0, 1200)};
    Enemy enemy = {.coord = &frame, .bodyPos = {0, 0, 900}, .param = &PARAMS};
    // Draws go on from one roll to the next without a new seed. At 18 percent, 20000 rolls stray
    // by about 0.3, so a tolerance of 1 is wide enough.
    const auto percent = [&](s32 key) {
        s32 hits = 0;
        for (s32 i = 0; i < 20000; i++) {
            hits += damageRollCriticalHit(&enemy, static_cast<u32>(key), 0);
        }
        return hits / 200.0;
    };
    EXPECT_EQ(percent(_key(8, 9)), 0) << "without her";
    // The roll measures the distance from the task in this slot, and gives 0 while the slot is
    // empty.
    gameSetTaskSlot(spawn(taskNoopCallback, 0, 0, TASK_BODY_COORD), GAME_TASK_SLOT_PLAYER);
    // 2100 units away: 40 percent of the row, 50 of the creature, 90 of the distance.
    EXPECT_NEAR(percent(_key(8, 9)), 18, 1);
    // Row 11 explodes, so its own table gives 80 percent at this distance where the weapon has 90.
    EXPECT_NEAR(percent(_key(11, 9)), 16, 1) << "an explosion has its own distances";
    EXPECT_EQ(percent(_key(8, 9, DAMAGE_PLAYER_ATTACK_ATTACHMENT)), 0);
    // A creature in this state is hit critically twice as often.
    enemy.reactionFlags = ENEMY_REACTION_BUILDUP;
    EXPECT_NEAR(percent(_key(8, 9)), 36, 1.5);
}

TEST_F(Damage, PoisonPulsesThroughACreatureUntilItWearsOff) {
    constexpr EnemyParams PARAMS = {.hpMax = 50, .damageOverTimeChance = 100, .damageOverTimeTicks = 5};
    struct {
        s32 key;
        u16 power;
        s32 pulses, damage;
    } const cases[] = {{_key(8), 133, 6, 8}, {_key(10, 0, DAMAGE_PLAYER_ATTACK_ATTACHMENT), 213, 4, 4}};
    for (const auto& row : cases) {
        SCOPED_TRACE(row.power);
        Enemy enemy = {.param = &PARAMS};
        EXPECT_TRUE(damageIsEnemyDamageOverTimeExpired(&enemy));
        gAttachmentState.attachId = row.power;
        damageTryStartEnemyDamageOverTime(&enemy, row.key, 0);
        s32 frames = 0, pulses = 0;
        // The end is looked for before each tick, so the tick that ends the poison is still
        // counted.
        for (; !damageIsEnemyDamageOverTimeExpired(&enemy) && frames < 2000; frames++) {
            // Most frames return 0; only a pulse returns damage.
            if (const s32 damage = damageTickEnemyDamageOverTime(&enemy)) {
                EXPECT_EQ(damage, row.damage);
                pulses++;
            }
        }
        EXPECT_EQ(pulses, row.pulses);
        // Pulses come 83 to 98 frames apart on average, so six of them take 498 to 588 frames.
        EXPECT_GE(frames, 83 * pulses);
        EXPECT_LE(frames, 98 * pulses);
    }
    // The chance is left at 0, and the start must then leave no flag behind.
    constexpr EnemyParams IMMUNE = {.hpMax = 50};
    Enemy enemy = {.param = &IMMUNE};
    damageTryStartEnemyDamageOverTime(&enemy, _key(8), 0);
    EXPECT_EQ(enemy.reactionFlags, 0);
}

TEST_F(Damage, AStunBuildsUpHoldsAndEnds) {
    // FIRM has no steps at all, which stands for a creature that can't be stunned.
    constexpr EnemyParams PARAMS = {.buildupSteps = 5}, FIRM = {};
    gAttachmentState.attachId = 232;
    // 200, 120 and 200 percent of the steps.
    struct {
        s32 key, steps;
    } const cases[] = {{_key(8), 10},
                       {_key(16, 0, DAMAGE_PLAYER_ATTACK_ATTACHMENT), 6},
                       {_key(49, 0, DAMAGE_PLAYER_ATTACK_ATTACHMENT), 10}};
    for (const auto& row : cases) {
        Enemy enemy = {.param = &PARAMS};
        damageStartEnemyBuildup(&enemy, row.key, 0);
        // Starts at 1 because the tick that ends the loop is not counted inside it.
        s32 frames = 1;
        while (!damageTickEnemyBuildup(&enemy) && frames < 1000) {
            frames++;
        }
        // The time grows with the steps: ten of them last 311 to 566 frames, six 187 to 442.
        EXPECT_GT(frames, 31 * row.steps);
        EXPECT_LE(frames, 31 * row.steps + 256);
    }
    Enemy enemy = {.param = &FIRM};
    damageStartEnemyBuildup(&enemy, _key(8), 0);
    // Without steps the tick must never report an end, however long it runs.
    for (s32 i = 0; i < 1000; i++) {
        ASSERT_EQ(damageTickEnemyBuildup(&enemy), 0);
    }
}

} // namespace
