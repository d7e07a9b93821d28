// The powers of fire and wind, cast at rats in the test room.
#include "actors/beasts.h"
#include "cy/shared/power_fixture.h"
#include "gameplay/combat/attachment_state.h"
#include "gameplay/combat/attachment_tables.h"
#include "gameplay/effects/effect.h"
#include "gameplay/heroine/player_status.h"
#include "main/memory/mem.h"
#include "main/models/model_object.h"
#include "main/tasks/task_rows.h"

#include <map>
#include <set>

namespace {

// Finds what a cast left behind by walking the default task list and comparing callbacks, so the
// tests need no handles from the powers themselves. Since cast takes a step of its own, the frame
// counts in the tests start after that step.
class AttackPowers : public PowerTest {
protected:
    /// She looks to the east, at rats that don't die.
    void begin() {
        startBattle(ROOM_WEST + 400, ROOM_MIDDLE_Z, 1024);
        // Only enemies that exist by now get the health, so a rat has to be placed before begin is
        // called.
        for (s32 i = 0; enemy(i); i++) {
            enemy(i)->hp = 9999;
        }
    }
    void placeRat(s32 x, s32 z) {
        placeCreature(&gActor300700RatTaskDesc, {.x = static_cast<s16>(x), .z = static_cast<s16>(z)});
    }
    /// The next step is the power's first frame.
    void cast(s32 index, s32 level) {
        // Filled up anew for each cast, so that what earlier casts in a loop may have used doesn't
        // matter.
        gPlayerStatus.mp = 50;
        releasePower(index, level);
        step();
    }
    /// The first one after another, or of all.
    static const Task* find(s32 effectId, const Task* after = nullptr) {
        // An effect id holds a table in its upper half and a row in its lower one: 0x00030005 is
        // row 5 of table 3. The mask drops the top bit. Rows that share a callback can't be told
        // apart here.
        const TaskFunc task = taskGetDesc(effectId >> 16 & 0x7FFF, effectId & 0xFFFF)->callback;
        const Task* at = after ? after->node.next : gTaskDefaultList.next;
        // A task whose body is released can still be linked in the list, but counts as gone.
        while (at && (at->callback != task || at->bodyKind == TASK_BODY_RELEASED)) {
            at = at->node.next;
        }
        return at;
    }
    static s32 count(s32 effectId) {
        s32 found = 0;
        for (const Task* at = find(effectId); at; at = find(effectId, at)) {
            found++;
        }
        return found;
    }
    /// How many frames the effect is there for, from the next one on.
    s32 lifeOf(s32 effectId) {
        // The step in which the effect vanishes isn't counted: one that is gone after the first
        // step gives 0, after the sixteenth 15. An effect that outlasts 200 steps gives -1, which
        // no expected life matches.
        for (s32 frame = 0; frame < 200; frame++) {
            step();
            if (!count(effectId)) {
                return frame;
            }
        }
        return -1;
    }
    /// Some power's body touches creatures.
    static bool isArmed() {
        constexpr s32 POWER_KEYS = 0x28000;
        const WorldCollisionBody* body = gWorldCollisionPlayerAttackListHead;
        // Bodies with smaller keys are passed over. The end of the list is null and so gives
        // false.
        while (body && body->key < POWER_KEYS) {
            body = body->next;
        }
        return body;
    }
    static void leaveNoWalls() { gWorldCollisionActiveGrid = nullptr; }
};

/// Where the display would find that the cast strikes, by frame.
std::vector<s32> _gStrikes;
s32 _gFrame;
// Only reads the flag and leaves it set, so a request that stayed up for two frames would be
// listed twice.
void _watchStrikes(Task*) {
    _gFrame++;
    if (gAttachmentState.flags & ATTACHMENT_FLAG_APPLY_EFFECTS) {
        _gStrikes.push_back(_gFrame);
    }
}

} // namespace

TEST_F(AttackPowers, EachStrikesWhoeverIsInReachInItsFrames) {
    begin();
    static TaskDesc watcher = taskRow(TASK_PRIORITY_EFFECT + 1, _watchStrikes);
    // Spawned once and kept for all rows, which is why its list and counter are reset for each.
    taskSpawnFromTableOnDefaultList(&watcher, 0, 0, 0);
    const struct {
        s32 power, level;
        std::vector<s32> frames;
        s32 sound;
    } rows[] = {
        {ATTACHMENT_INDEX_COMBUSTION, 1, {8}, 0x0C0002},
        {ATTACHMENT_INDEX_COMBUSTION, 2, {9, 10}, 0x0F0002}, // once for each fan
        {ATTACHMENT_INDEX_COMBUSTION, 3, {10, 11}, 0x120002},
        {ATTACHMENT_INDEX_INFERNO, 1, {2}, 0x100001},
        {ATTACHMENT_INDEX_INFERNO, 2, {2}, 0x130001},
        {ATTACHMENT_INDEX_INFERNO, 3, {24}, 0x0D0001},
        {ATTACHMENT_INDEX_PLASMA, 1, {8}, 0x160001},
        {ATTACHMENT_INDEX_PLASMA, 3, {8}, 0x1C0001},
        {ATTACHMENT_INDEX_APOBIOSIS, 1, {4}, 0x170001},
        {ATTACHMENT_INDEX_APOBIOSIS, 3, {4}, 0x1D0001},
        {ATTACHMENT_INDEX_NECROSIS, 3, {}, 0x1B0001},
    };
    for (const auto& [power, level, frames, sound] : rows) {
        SCOPED_TRACE(testing::Message() << "power " << power << ", level " << level);
        const s32 before = gRoomEffectState->effectCount;
        cast(power, level);
        // Reset after the cast's own step, so the step that follows is frame 1. A strike in frame
        // 8 is seen during the seventh of the 79 steps after it.
        _gStrikes.clear();
        _gFrame = 0;
        step();
        // The rows leave out the upper bits that the sounds have in common: 0x0C0002 stands for
        // 0xE00C0002. It is looked for right after frame 1, so a sound that starts late fails.
        EXPECT_TRUE(std::ranges::count(soundsStarted, static_cast<s32>(0xE0000000) + sound));
        step(79);
        // The empty list for necrosis means that it never raises the flag; the test of the cloud
        // covers how it hurts.
        EXPECT_EQ(_gStrikes, frames);
        EXPECT_EQ(gRoomEffectState->effectCount, before) << "nothing is left of it";
    }
}

TEST_F(AttackPowers, AFireballFliesAsFarAsItsLevelAllows) {
    begin();
    leaveNoWalls();
    // Flight, and then fading from its radius; the best ones just end.
    for (const auto& [level, frames] : std::map<s32, s32>{{1, 11 + 12}, {2, 16 + 20}, {3, 15 + 30}}) {
        cast(ATTACHMENT_INDEX_PYROKINESIS, level);
        // The life lasts until no task with this callback is left. At level 3, which throws
        // several balls, the 45 frames therefore reach to the end of the last one.
        EXPECT_EQ(lifeOf(EffectRow::pyrokinesisCastTask), frames) << level;
    }
}

TEST_F(AttackPowers, AFireballBurstsOnceOnACreature) {
    placeRat(ROOM_WEST + 3000, ROOM_MIDDLE_Z);
    begin();
    cast(ATTACHMENT_INDEX_PYROKINESIS, 1);
    // A set keeps each health once, however many frames it lasts. Two values are 9999 and a single
    // lower one, so a second hit would add a third.
    std::set<s16> healths;
    s32 rings = 0;
    for (s32 frame = 0; frame < 40; frame++) {
        step();
        healths.insert(enemy()->hp);
        // The largest number at one time, not the sum over the frames, in which the same ring
        // would be counted again and again.
        rings = std::max(rings, count(EffectRow::pyrokinesisFlameRingTask));
    }
    EXPECT_EQ(healths.size(), 2u) << "unhurt and hurt";
    EXPECT_EQ(rings, 3);
}

TEST_F(AttackPowers, AFireballFadesAtAWall) {
    begin();
    // begin has put her at the west wall; here she stands close enough to the east one for the
    // ball to reach it within four frames.
    placePlayer(ROOM_EAST - 1400, ROOM_MIDDLE_Z, 1024);
    cast(ATTACHMENT_INDEX_PYROKINESIS, 1);
    step(2);
    EXPECT_NE(gWorldCollisionGridOnlyListHead, nullptr) << "the floor is no wall";
    step(2);
    // At the wall the ball gives up the body that feels for walls, but keeps the one that hurts
    // until it has faded. The 12 frames allowed below are the fading time of level 1.
    EXPECT_EQ(gWorldCollisionGridOnlyListHead, nullptr);
    EXPECT_TRUE(isArmed()) << "it still burns";
    EXPECT_LE(lifeOf(EffectRow::pyrokinesisCastTask), 12);
    EXPECT_FALSE(isArmed());
}

TEST_F(AttackPowers, ANewCastEndsTheOneBefore) {
    begin();
    leaveNoWalls();
    cast(ATTACHMENT_INDEX_PYROKINESIS, 3);
    step(10);
    EXPECT_EQ(count(EffectRow::pyrokinesisCastTask), 2);
    // Set by hand, this is the phase that powerIsCutOff asks for. One step has to be enough to end
    // both balls.
    gAttachmentState.effectPhase = ATTACHMENT_PHASE_ARMED;
    step();
    EXPECT_EQ(count(EffectRow::pyrokinesisCastTask), 0);
    // Long enough for a third ball to show itself if the cast were still throwing.
    step(20);
    EXPECT_EQ(count(EffectRow::pyrokinesisCastTask), 0) << "the third one isn't thrown";
    EXPECT_FALSE(isArmed());
}

TEST_F(AttackPowers, ACloudHurtsWhoeverStaysInIt) {
    placeRat(ROOM_EAST - 700, ROOM_MIDDLE_Z);
    begin();
    placePlayer(ROOM_EAST - 1700, ROOM_MIDDLE_Z, 1024);
    cast(ATTACHMENT_INDEX_NECROSIS, 3);
    std::set<s16> healths;
    for (s32 frame = 1; frame <= 21; frame++) {
        step();
        healths.insert(enemy()->hp);
        EXPECT_EQ(isArmed(), frame < 21) << frame;
    }
    EXPECT_EQ(gWorldCollisionGridOnlyListHead, nullptr) << "it stopped before the wall";
    // At least three values mean at least two separate hits, unlike the single one of a fireball.
    EXPECT_GE(healths.size(), 3u);
    // The cast is gone in frame 37. After 21 steps that is the sixteenth, and lifeOf doesn't count
    // the step in which it vanishes, which leaves 15.
    EXPECT_EQ(lifeOf(EffectRow::necrosisCastTask), 37 - 21 - 1);
}

TEST_F(AttackPowers, TheyStandStillWhileTheWheelIsOpen) {
    begin();
    leaveNoWalls();
    cast(ATTACHMENT_INDEX_PLASMA, 1);
    step(4);
    gSceneCombatState.actorControl = SCENE_COMBAT_ACTORS_PAUSED;
    step(30);
    EXPECT_EQ(count(EffectRow::plasmaCastTask), 1);
    constexpr u16 RING_PALETTE = 0x42C1;
    // That the task survives isn't enough, its rings must also be drawn while they are held. The
    // mask drops the two lowest bits of the primitive's code, which only choose blending and
    // shading, and leaves 0x2C for a flat textured quad.
    EXPECT_GT(std::ranges::count_if(drawn,
                                    [](const DrawnPrim& drawnPrim) {
                                        const auto* quad = reinterpret_cast<const POLY_FT4*>(drawnPrim.prim);
                                        return (quad->code & 0xFC) == 0x2C && quad->clut == RING_PALETTE;
                                    }),
              16);
    gSceneCombatState.actorControl = SCENE_COMBAT_ACTORS_RUNNING;
    // The 30 held frames don't count towards its age: 4 steps before and 16 after make the 20 that
    // it has.
    EXPECT_EQ(lifeOf(EffectRow::plasmaCastTask), 20 - 4 - 1);
}

TEST_F(AttackPowers, AHitsShardNeedsNoCast) {
    begin();
    cast(ATTACHMENT_INDEX_APOBIOSIS, 1);
    step(90);
    // The shards of the cast must be gone first, or find could give one of them instead of the
    // hit's.
    ASSERT_EQ(count(EffectRow::apobiosisCastTask), 0);
    gAttachmentState.attachId = 0;
    effectSpawnHit(EFFECT_HIT_KIND_APOBIOSIS, modelObjectFrameOf(player()), nullptr, nullptr);
    step();
    const Task* const shard = find(EFFECT_APOBIOSIS_SHARD);
    ASSERT_TRUE(shard);
    // Without a parent, no cast's end takes the shard with it.
    EXPECT_EQ(shard->parent, nullptr);
    EXPECT_EQ(lifeOf(EFFECT_APOBIOSIS_SHARD), 22);
}
