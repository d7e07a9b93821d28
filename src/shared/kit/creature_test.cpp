/*
 * Tests what creatures share: the gate that the scene sets, hits and blasts, damage numbers, cues,
 * parts that hang on a body, and the clearing up when a record ends. Two equal posts stand in a
 * room. Each gets its work in its first frame, and from then on reads its contacts once in each
 * frame that the gate lets it run. Most tests put something into a post's work or contacts, step
 * the room and look at the result; others call the shared function directly, with the post as its
 * body.
 */
#include "main/frame/ordering_tables.h"
#include "shared/kit/creature_states.h"

#include "gameplay/areas/room_fixture.h"
#include "gameplay/combat/damage.h"
#include "gameplay/combat/hits_fixture.h"
#include "gameplay/effects/effect_shapes.h"
#include "main/models/gfx.h"
#include "main/models/model_fixture.h"
#include "main/tasks/task_rows.h"
#include "shared/clips/cues.h"
#include "shared/hits/twist.h"
#include "shared/kit/attach.h"
#include "shared/kit/limb_shadows.h"
#include "shared/kit/others.h"
#include "shared/moves/contact.h"

#include <algorithm>

namespace {

constexpr s32 PARTS = 3;
constexpr EnemyParams PARAMS = {.hpMax = 100, .bp = 7};
// A key that takeHits() gives to its second function, the one for blasts, and not to the one for
// hits.
constexpr s32 BLAST = 0x50003;

/// It stands there, takes hits and blasts, and has a frame in its record from which others hang.
struct PostWork {
    ClipPlayer<PARTS> rig;
    ModelLight light;
    CreatureBody<3> hit;
    HitMemory hits;
    HitTwist twist;
    // Part of the work, so it goes when the post does; a frame that still named it as its parent
    // would point into freed memory.
    GfxCoord frame;
    s32 hitsTaken, blastsTaken;
};
void _begin(Enemy* enemy, Task* task, PostWork& post) {
    // There is no aimed frame, so the target is the root. The contacts lie in the work and live as
    // long as the post.
    enemyBegin(enemy, task, PARAMS,
               {.contacts = post.hit.contacts, .lockState = WORLD_TARGET_HIDE_HP, .isOutOfBattle = true});
    linkBody(task, post.hit, {.list = WORLD_COLLISION_LIST_ENEMY_BODIES, .radius = 100, .key = 0x30001});
    post.frame = {.coord = rootOf(task).coord, .parent = &gGfxViewCoord};
}
void _update(Enemy* enemy, Task* task) {
    PostWork& post = workOf<PostWork>(task);
    // A post that is paused or hidden leaves its contacts unread, and its twist stands still.
    if (creatureGate(enemy, task) != CREATURE_RUNS) {
        return;
    }
    takeHits(
        post.hits, post.hit,
        [&](const WorldCollisionContact& contact) {
            post.hitsTaken++;
            // `hitsTaken` counts only what gets through the cooldown, `blastsTaken` what comes as
            // a blast. The tests tell the two ways apart by them.
            showHit(post.hits, readHit(contact, 0), &rootOf(task));
        },
        [&](const WorldCollisionContact& contact) {
            post.blastsTaken++;
            hurtEnemy(enemy, damageGetHazardDamage(contact.parts.id, DAMAGE_HAZARD_VICTIM_ENEMY));
        });
    // takeHits() leaves the contacts as they are, so without this the same blow would count again
    // in the next frame.
    worldCollisionClearContacts(post.hit.contacts);
    post.twist.step(task, {1, 2});
}
// creatureSpawn() sets the state to TASK_UPDATE, which is 1 and so the second entry. There is no
// entry for TASK_DEATH.
constexpr EnemyTaskFunc _gStates[] = {creatureSpawn<PostWork, _begin>, _update};

class Post : public RoomTest {
protected:
    Post() {
        placeCreature(&mRow);
        // The second post serves as the other one: what hangs from the first, the creature that is
        // kept, the part that is hit.
        placeCreature(&mRow, {.x = ROOM_EAST - 500, .z = ROOM_MIDDLE_Z});
        startRoom();
        // The first run allocates the work, which post() needs.
        step(2);
    }
    // Static, so that a lambda without a capture can call it, as in ATwistFades.
    static PostWork& post(s32 number = 0) { return workOf<PostWork>(creature(number)); }

    MadeModel mBody = madeFigure(PARTS, 0x606060);
    TaskDesc mRow = creatureRow<_gStates>(mBody.finish());
};

/// The first attack that shows drained life.
s32 _drainingKey() {
    // Looks the key up instead of naming one, so the test doesn't depend on where the attack
    // stands in the table. 0 says that there is none, and the caller asserts against it.
    for (s32 key = 0x28000; key < 0x28080; key++) {
        if (damageGetPlayerAttackEffectId(key) == EFFECT_HIT_KIND_LIFE_DRAIN_MOTES) {
            return key;
        }
    }
    return 0;
}

} // namespace

/// What another one hangs from goes with the record, joints of its own included.
TEST_F(Post, NothingHangsFromItsRecordWhenItEnds) {
    GfxCoord& hanging = rootOf(creature(1));
    const VECTOR3 place = placeOf(hanging.coord);
    post().frame.coord.t[0] += 40;
    // Only the parent changes here, not the coord. When the first post ends, the second must take
    // the lost frame's place into its own coord, and so t[0] can't stay as it was.
    hanging.parent = &post().frame;
    GfxCoord& joint = partOf(creature(0), 1);
    // A joint of the dying post itself, which creatureLetGo() finds by walking through its own
    // parts.
    joint.parent = &post().frame;
    enemyDestroy(enemy(0), creature(0));
    EXPECT_EQ(hanging.parent, &gGfxViewCoord);
    EXPECT_NE(hanging.coord.t[0], place.vx) << "it stays where it was seen";
    EXPECT_EQ(joint.parent, &gGfxViewCoord);
    // Lets the room run on with the frames that were moved over: a parent that was left behind
    // would be followed here.
    step(5);
}

TEST_F(Post, ABlastCountsBetweenTwoHits) {
    // The cooldown holds off the ordinary hit, but not the blast that comes in the same frame.
    post().hits.cooldown = 3;
    hitCreature(hits::GRAZE);
    hitCreature(BLAST);
    step();
    EXPECT_EQ(post().hitsTaken, 0);
    EXPECT_EQ(post().blastsTaken, 1);
    // The blast takes 240 from 100, and the hit points stop at -140 rather than at 0.
    EXPECT_EQ(enemy()->hp, 100 - 240);
}

TEST_F(Post, DrainedLifeShowsBetweenTwoHits) {
    const s32 key = _drainingKey();
    ASSERT_TRUE(key);
    post().hits.effect = {.coord = &rootOf(creature()), .spawnArgLo = 256, .spawnArgHi = 2};
    // Without a frame for the motes nothing is drawn, with one there are new effects. The null
    // case comes first, so no motes of the other are about when it counts.
    for (GfxCoord* const motes : {static_cast<GfxCoord*>(nullptr), &partOf(creature(), 1)}) {
        post().hits.motes = motes;
        // Set again in each round, since the step counts it down. Drained life has to show
        // although the hit itself isn't taken.
        post().hits.cooldown = 9;
        const s16 before = gRoomEffectState->effectCount;
        hitCreature(key);
        step();
        EXPECT_EQ(gRoomEffectState->effectCount > before, motes != nullptr);
    }
    EXPECT_EQ(post().hitsTaken, 0);
}

/// A boss hides its hit points all the time.
TEST_F(Post, TheSceneLeavesWhatItsTargetSays) {
    EXPECT_EQ(enemy()->node.state.parts.flags, WORLD_TARGET_HIDE_HP);
    gSceneCombatState.actorControl = SCENE_COMBAT_ACTORS_HIDDEN;
    step();
    // Hiding adds its one bit to what enemyBegin() was given, and running takes just that bit away
    // again.
    EXPECT_EQ(enemy()->node.state.parts.flags, WORLD_TARGET_HIDE_HP | WORLD_TARGET_NOT_LOCKABLE);
    gSceneCombatState.actorControl = SCENE_COMBAT_ACTORS_RUNNING;
    step();
    EXPECT_EQ(enemy()->node.state.parts.flags, WORLD_TARGET_HIDE_HP);
    // Both posts begin with isOutOfBattle, so neither has taken a reference.
    EXPECT_EQ(gSceneCombatState.battleRefs, 0) << "it has joined no battle";
}

TEST_F(Post, ATwistFades) {
    const MATRIX before = partOf(creature(), 2).coord;
    post().twist.startNod();
    step();
    EXPECT_NE(partOf(creature(), 2).coord.m[1][1], before.m[1][1]);
    // The nod has to last a while and then end by itself: a twist that stopped at once would fail
    // as well.
    EXPECT_GE(framesUntil(13, [] { return !post().twist.isOn(); }), 7);
}

TEST_F(Post, AnotherCreatureIsForgottenWithItsTask) {
    // To keep the same creature twice gives the same mark, so that several may remember it at
    // once.
    const KeptCreature kept = creatureKeep(enemy(1)), again = creatureKeep(enemy(1));
    EXPECT_EQ(kept.mark, again.mark);
    EXPECT_EQ(creatureIfAlive(kept), enemy(1));
    enemyDestroy(enemy(1), creature(1));
    EXPECT_EQ(creatureIfAlive(kept), nullptr);
    step(40);
    // With a new creature at the old address, the pointer alone would seem to be alive. The mark
    // has to tell them apart.
    for (s32 i = 0; i < 5; i++) { // some have its memory now
        enemySpawnFromTable(&mRow, 0, 0, nullptr);
    }
    EXPECT_EQ(creatureIfAlive(kept), nullptr);
    // Nobody can be kept, too, and is not alive then.
    EXPECT_EQ(creatureIfAlive(creatureKeep(nullptr)), nullptr);
}

/// A fast clip skips poses, and what happens there is heard all the same.
TEST_F(Post, ACueThatIsPassedOverMayCount) {
    constexpr PoseCue CUES[] = {{.clip = 0, .pose = 4, .sound = 0x40440001},
                                {.clip = 0, .pose = 6, .sound = 0x40440002}};
    AnimationSlot slots[PARTS] = {};
    AnimationContext clips = {.slots = slots, .partCount = PARTS};
    CueLatch latch = {};
    Enemy* const post = enemy();
    const Task* const task = post->task;
    post->placeKey = 0x3000;
    const auto heardAt = [&](u16 pose, const CueRules& rules) {
        // Puts the clip at a pose by hand. The latch outlives the calls, so each one goes on from
        // the pose before.
        slots[1].currentPose.indices = {0, pose};
        // Leaves only what this call starts; 0 stands for silence.
        soundsStarted.clear();
        playCues(post, task, CUES, 0, clips, latch, rules);
        return soundsStarted.empty() ? 0 : soundsStarted.back();
    };
    constexpr CueRules SKIPPING = {.hasNoVoice = true, .countsSkipped = true};
    // Pose 3 lies before both cues. Pose 5 has passed the one at 4, which sounds once and not
    // again while the pose stays. Pose 9 has passed the one at 6.
    EXPECT_EQ(heardAt(3, SKIPPING), 0);
    EXPECT_EQ(heardAt(5, SKIPPING), 0x40440001);
    EXPECT_EQ(heardAt(5, SKIPPING), 0);
    EXPECT_EQ(heardAt(9, SKIPPING), 0x40440002);
    // Forgets what was passed. By the plain rules a cue needs its very pose: 5 lies between the
    // two and is silent.
    latch = {};
    EXPECT_EQ(heardAt(5, {}), 0);
    // The placeKey of 0x3000 gives voice 3, which stands in bits 8 and up: 0x40440002 becomes
    // 0x40440302.
    EXPECT_EQ(heardAt(6, {}), 0x40440302) << "each placement has its voice";
}

namespace {

constexpr s32 SECOND = 0x21302;

WorldCollisionContact _attack(s32 key) {
    // The flag tells a contact that holds an attack from an empty one, such as the last of the
    // four below.
    WorldCollisionContact contact = {.flags = WORLD_COLLISION_CONTACT_USED};
    contact.key = key;
    return contact;
}

} // namespace

/// Some feel one attack in a frame, and some feel a little of those that the last one protects them from.
TEST_F(Post, FeelsOfItsHitsWhatItWants) {
    CreatureBody<4> chest = {.contacts = {_attack(hits::GRAZE), _attack(BLAST), _attack(SECOND), {}}};
    const CreatureBody<4> head = chest;
    std::vector<s32> felt, late;
    const auto feel = [&](const WorldCollisionContact& contact) { felt.push_back(contact.key); };
    const auto feelLate = [&](const WorldCollisionContact& contact) { late.push_back(contact.key); };

    HitMemory hits = {};
    // A function that returns true ends the round: of three attacks only the first is felt.
    takeHits(hits, chest, [&](const WorldCollisionContact& contact) {
        feel(contact);
        return true;
    });
    EXPECT_EQ(felt, (std::vector<s32>{hits::GRAZE}));

    hits.cooldown = 2;
    // Under protection, the two ordinary attacks go to the late function and none to the first.
    // The blast goes to neither, as the function for blasts is left empty.
    takeHits(hits, chest, feel, {}, feelLate);
    EXPECT_EQ(felt.size(), 1);
    EXPECT_EQ(late, (std::vector<s32>{hits::GRAZE, SECOND}));

    // The protection has run out by now. Chest and head bring two hits each, which makes 1 + 4 =
    // 5, and nothing more comes late.
    takeHits(hits, chest, feel, {}, feelLate);
    takeMoreHits(hits, head, feel, {}, feelLate);
    EXPECT_EQ(felt.size(), 5) << "its head too";
    EXPECT_EQ(late.size(), 2);

    // isProtected() counts down by itself: a cooldown of 2 protects twice, and the third call
    // finds it used up.
    s16 cooldown = 2;
    EXPECT_TRUE(isProtected(cooldown));
    EXPECT_TRUE(isProtected(cooldown));
    EXPECT_FALSE(isProtected(cooldown));
    // Empties the chest, so that the search has to go on to the head. It gives a pointer into the
    // body it was given, not a copy.
    worldCollisionInitContacts(chest.contacts, 4, 0);
    EXPECT_EQ(findAttack(chest, head), &head.contacts[0]);
}

/// Its arm is hit, and its life goes.
TEST_F(Post, ANumberStandsOverThePartThatWasHit) {
    const auto numbers = [this] {
        step();
        // Counts what one frame draws into the ordering table's entry -10, where the numbers lie.
        return std::ranges::count_if(drawn, [](const DrawnPrim& prim) { return prim.entry == -10; });
    };
    // The first creature loses the life, while the number stands over the second. So when the
    // second is hurt itself, the damage joins that number, and the count stays.
    hurtEnemy(enemy(0), 1, enemy(1));
    const auto one = numbers();
    hurtEnemy(enemy(1), 1);
    EXPECT_EQ(numbers(), one) << "it joins the first";
    // Without a third argument the number stands over the first post, which has none yet, so more
    // is drawn.
    hurtEnemy(enemy(0), 1);
    EXPECT_GT(numbers(), one);
    // Hurt twice by 1, it has 98 left; the other lost only the 1 that was its own.
    EXPECT_EQ(enemy(0)->hp, 98);
    EXPECT_EQ(enemy(1)->hp, 99);
}

TEST_F(Post, LooksAsItWantsWhileTheSceneShowsIt) {
    for (const u16 wanted : {TMD_SEMI_TRANSPARENT, TMD_HIDDEN}) {
        gSceneCombatState.actorControl = SCENE_COMBAT_ACTORS_RUNNING;
        EXPECT_EQ(creatureGate(enemy(), creature(), wanted), CREATURE_RUNS);
        EXPECT_EQ(creature()->extra.tmd->flags, wanted);
        // With TMD_HIDDEN as its look it still runs, but can't be aimed at. Half transparent it
        // can.
        EXPECT_EQ(enemy()->node.state.parts.flags & WORLD_TARGET_NOT_LOCKABLE, wanted == TMD_HIDDEN);
        gSceneCombatState.actorControl = SCENE_COMBAT_ACTORS_HIDDEN;
        EXPECT_EQ(creatureGate(enemy(), creature(), wanted), CREATURE_HIDDEN);
        EXPECT_EQ(creature()->extra.tmd->flags, wanted | TMD_HIDDEN);
    }
    gSceneCombatState.actorControl = SCENE_COMBAT_ACTORS_RUNNING;
}

/// An arm that is a creature of its own shows with its body, until it comes off.
TEST_F(Post, WhatHangsOnItShowsWithIt) {
    // The arm is made from the post's own row, so it has a model, a record and a work of its own.
    TaskDesc rows[] = {mRow, TASK_ROW_END};
    const Enemy* const arm = attachEnemy(enemy(), rows, {.row = 0, .joint = 1});
    ASSERT_TRUE(arm);
    u16& flags = arm->task->extra.tmd->flags;
    attachedPartsSetFlags(creature(), TMD_SEMI_TRANSPARENT);
    EXPECT_EQ(flags, TMD_SEMI_TRANSPARENT);
    creature()->extra.tmd->flags = TMD_HIDDEN;
    attachedPartFollowLook(arm->task);
    EXPECT_EQ(flags, TMD_HIDDEN);
    // To hang from the view instead of the joint is what it means to have come off. From here on
    // the body's flags no longer reach it, so the 0 below changes nothing.
    rootOf(arm->task).parent = &gGfxViewCoord;
    attachedPartsSetFlags(creature(), 0);
    attachedPartFollowLook(arm->task);
    EXPECT_EQ(flags, TMD_HIDDEN);
}

/// A planted hand: the root follows, on the level or along a wall.
TEST_F(Post, MovesAroundAPinnedJoint) {
    GfxCoord& root = rootOf(creature());
    const VECTOR3 before = placeOf(root.coord), hand = jointPlace(partOf(creature(), 1));
    // Different distances for the three axes, so that a mix-up of two would show.
    const VECTOR3 pinned = {hand.vx + 10, hand.vy + 20, hand.vz + 30};
    const struct {
        PinnedWays ways;
        s32 x, y, z;
    } ROWS[] = {{PINNED, 10, 20, 30}, {PINNED_ON_FLOOR, 10, 0, 30}, {PINNED_ON_WALL, 10, 20, 0}};
    for (const auto& row : ROWS) {
        // Back to the start for each row, as pinJoint() moves the root itself.
        root.coord.t[0] = before.vx, root.coord.t[1] = before.vy, root.coord.t[2] = before.vz;
        pinJoint(root, partOf(creature(), 1), pinned, row.ways);
        EXPECT_EQ(root.coord.t[0] - before.vx, row.x);
        EXPECT_EQ(root.coord.t[1] - before.vy, row.y);
        EXPECT_EQ(root.coord.t[2] - before.vz, row.z);
    }
}

/// Under an upright limb on the wall behind it, half a bone longer at either end.
TEST_F(Post, ALimbThrowsItsShadowOnAWall) {
    constexpr s16 WALL = ROOM_MIDDLE_Z + 700, WIDTH = 128;
    constexpr LimbShadow LIMB[] = {{1, 2, WIDTH}};
    constexpr u8 SHADE[3] = {200, 200, 200};
    GfxCoord &upper = partOf(creature(), 1), &lower = partOf(creature(), 2);
    // With the view as their parent, the coords below are places in the room and don't depend on
    // the figure's pose.
    lower.parent = upper.parent = &gGfxViewCoord;
    upper.coord.t[0] = lower.coord.t[0] = ROOM_MIDDLE_X;
    // y grows downwards: the bone reaches from -1500 down to -500 and is 1000 long. Half of that
    // at either end gives a shadow from -2000 to 0, the two points that are projected below.
    upper.coord.t[1] = -1500, lower.coord.t[1] = -500;
    upper.composeStamp = lower.composeStamp = 0;
    // Taken before the call, as the shadow is written where the cursor stands. A cursor that
    // hasn't moved means that nothing was drawn.
    const auto* const quad = reinterpret_cast<const POLY_FT4*>(gGpuPrimCursor);
    drawLimbShadowsOnWall(creature(), LIMB, WALL, SHADE);
    ASSERT_NE(reinterpret_cast<const u8*>(quad), gGpuPrimCursor);
    const SVECTOR top = {ROOM_MIDDLE_X, -2000, WALL, 0}, bottom = {ROOM_MIDDLE_X, 0, WALL, 0};
    EffectPoint high, low;
    ASSERT_TRUE(effectProject(gGfxViewCoord.workm, &top, &high) &&
                effectProject(gGfxViewCoord.workm, &bottom, &low));
    // Corners 0 and 1 are the upper edge, 2 and 3 the lower one. The middle of an edge lies on the
    // bone's line however wide the shadow is, to within a pixel of rounding.
    EXPECT_NEAR((quad->x0 + quad->x1) / 2, high.x, 1);
    EXPECT_NEAR((quad->y0 + quad->y1) / 2, high.y, 1);
    EXPECT_NEAR((quad->x2 + quad->x3) / 2, low.x, 1);
    EXPECT_NEAR((quad->y2 + quad->y3) / 2, low.y, 1);
}
