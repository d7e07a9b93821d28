// Ostrane on a bare pad: his lap and its end, what hits and blasts do to him, his grenade, and what bursts
// around him.
#include "stages/meridane/actors/helicopter_landing_pad_ostrane/ostrane.h"

#include "gameplay/collision/collision_fixture.h"
#include "gameplay/combat/attachment_state.h"
#include "gameplay/combat/damage.h"
#include "gameplay/combat/hits_fixture.h"
#include "gameplay/effects/effect_fixture.h"
#include "gameplay/effects/room_effect_ids.h"
#include "gameplay/scripts/script_rows.h"
#include "gameplay/views/view.h"
#include "main/memory/gameflags.h"
#include "main/memory/random.h"
#include "main/memory/story_flags.h"
#include "main/models/gfx.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/messages.h"
#include "main/tasks/task.h"
#include "main/tasks/task_children.h"
#include "shared/grips/hold_ends_fixture.h"
#include "shared/kit/attach.h"
#include "shared/kit/joints.h"

#include <algorithm>

namespace {

using namespace landing_pad_ostrane;

// An attack of hers, on the farthest-reaching row of distances
constexpr s32 POWER = 0x29301;

/// One face, a cell as large.
struct Floor {
    // Half the floor's width. His corners lie at 6600, so 9000 leaves 2400 of ground beyond them
    // on each side.
    static constexpr s16 HALF = 9000;
    // Up is negative y, and 4096 stands for a length of one.
    SVECTOR normals[1] = {{0, -4096, 0, 0}};
    SVECTOR vertices[4] = {
        {-HALF, 0, -HALF, 0}, {-HALF, 0, HALF, 0}, {HALF, 0, -HALF, 0}, {HALF, 0, HALF, 0}};
    WorldCollisionGridFace faces[1] = {{{0, 1, 2, 3}, 0, 1}};
    s16 ids[2] = {0, -1};
    s16* cells[1] = {ids};
    // The biases move places from -9000..9000 to 0..18000, the span of the single cell, so
    // whatever stands on the face falls into cell 0. The grid points into the arrays above it, so
    // a copied Floor would still refer to the first one's arrays.
    WorldCollisionGrid grid = {.viewCoord = &gGfxViewCoord,
                               .normals = normals,
                               .vertices = vertices,
                               .faces = faces,
                               .cellFaceIds = cells,
                               .xBias = HALF,
                               .zBias = HALF,
                               .cellCountX = 1,
                               .cellCountZ = 1,
                               .cellSize = 2 * HALF,
                               .faceCount = 1};
};

// Each test starts with him already fighting, because the constructor calls begin(). A test that
// needs him fresh calls begin() again, which starts the room over and gives him back his life; one
// that needs him before the fight calls appear() alone.
class PadOstrane : public HoldEndsTest {
protected:
    PadOstrane() {
        placeCreature(gHelicopterLandingPadOstraneTaskDescriptors);
        begin();
    }
    // The view map is a global table that outlives the test, so the view is put back to 1 for
    // whichever test comes next.
    ~PadOstrane() override { showView(1); }

    static Work& ostrane() { return workOf<Work>(creature()); }
    static s32 tell(s32 message, TaskMessageWord argument = 0) {
        return taskMessageDispatch(creature(), message, argument, 0);
    }
    void appear() {
        showView(1);
        startRoom();
        // The global points into this fixture, so it holds only as long as the fixture lives. The
        // phase set below matters too: the transformers and the source can be aimed at only while
        // the battle is engaged.
        gWorldCollisionActiveGrid = &mFloor.grid;
        gSceneCombatState.signals.parts.battlePhase = SCENE_COMBAT_BATTLE_ENGAGED;
        gPlayerStatus.hp = gPlayerStatus.hpMax = 3000;
        step(2);
    }
    /// He fights on his first side, and she stands on it, so far ahead of him. `herYaw` 3072 faces him.
    void begin(s32 ahead = 3000, s32 herYaw = 3072) {
        appear();
        tell(OSTRANE_MESSAGE_ACTIVATE, OSTRANE_APPEARS);
        tell(OSTRANE_MESSAGE_ACTIVATE, OSTRANE_FIGHTS);
        placeAhead(ahead, herYaw);
    }
    /// Ahead of him, on the side on which he is.
    void placeAhead(s32 ahead, s32 herYaw = 3072) {
        // A lap counts his way from the first corner, 13200 to a side. The quotient is the side
        // and the remainder the way along it: 19300 is side 1, 6100 along, so he is at x 6600, z
        // -500. The lap has to stay below 52800, or SIDES is read past its end.
        const auto& [x, z, alongX, alongZ] = SIDES[ostrane().lap / 13200];
        // This doesn't turn the corner. If the sum exceeds 13200 she stands beyond the end of his
        // side, still in line with him.
        const s32 along = ostrane().lap % 13200 + ahead;
        // Her yaw is given as if he were on side 0 and turned back by 1024, a quarter turn, for
        // each side after it. 3072 thus faces him on every side; on side 2 it becomes 1024.
        placePlayer(x + alongX * along, z + alongZ * along, herYaw - 1024 * (ostrane().lap / 13200));
    }
    /// He has come so far, and waits so many frames.
    void waitAt(s32 lap, s16 frames = 1, s32 ahead = 3000, s32 herYaw = 3072) {
        // Puts him into a known state without playing the way there. With a long wait he does
        // nothing of his own, so a test sees only what is done to him; with one or two frames he
        // makes his next choice almost at once.
        Work& he = ostrane();
        become(he, PATROLS, CLIP_STANDS);
        he.timer = frames;
        he.speed = 0;
        he.lap = lap;
        // Both sides come from the lap, so that he finds her on his own side and has no reason to
        // run after her.
        he.side = he.herSide = lap / 13200;
        // On side 0 he is turned by 1024, half a turn from her default 3072, which is why they
        // face each other.
        gfxRotMatrixY(&rootOf(creature()).coord, 1024 - 1024 * he.side, 1);
        placeAhead(ahead, herYaw);
    }
    /// What a hit costs.
    s32 hit(s32 key) {
        const s16 hp = enemy()->hp;
        // Without this a hit that soon follows another could fall into the cooldown and cost
        // nothing.
        ostrane().hits.cooldown = 0;
        hitCreature(key);
        step();
        return hp - enemy()->hp;
    }
    // The kind goes into the upper half of the key and the blast into the lower, just as the
    // transformers and the source build theirs.
    s32 blast(Blast kind) { return hit(WORLD_COLLISION_KIND_HAZARD << 16 | kind); }

    /// The room's only view shows this one of the pad.
    static void showView(u8 view) { gViewIndexTables[ROOM_STAGE - 1]->viewMaps[ROOM_FIRST - 1][0][0] = view; }

    /// A transformer by its number, or the source.
    static Enemy* target(TaskFunc task, s32 number = 0) {
        // Siblings form a ring, so the walk ends when the next one is the first child again. The
        // null check covers a creature without children.
        for (Task* child = creature()->firstChild; child; child = child->nextSibling) {
            if (child->callback == task && child->spawnArg1.value == number) {
                return enemyOf(child);
            }
            if (child->nextSibling == creature()->firstChild) {
                break;
            }
        }
        return nullptr;
    }
    /// With her weapon, from where she is.
    void shoot(Enemy* what) {
        // The middle is given in the target's own frame, which may hang on a moving cable, so it
        // is turned into a place in the world before the shot is put there.
        const VECTOR3& middle = what->bodyPos;
        const VECTOR3 at = jointPlace(*what->coord, shortVector(middle.vx, middle.vy, middle.vz));
        MadeBody shot(WORLD_COLLISION_BODY_SPHERE, {at.vx, at.vy, at.vz, 0}, 60, hits::DEADLY);
        worldCollisionLinkBody(WORLD_COLLISION_LIST_PLAYER_ATTACKS, &shot.body);
        shot.body.flags |= WORLD_COLLISION_BODY_PAIR_ENABLED;
        // Two frames, so that the contact is found and the target's task then gets to read it.
        step(2);
        // The body lives on this function's stack, and has to leave the list before the function
        // returns.
        worldCollisionUnlinkBody(&shot.body);
    }

    /// As the pad's: where they begin, and which way they lead.
    static constexpr struct {
        // Each side ends where the next begins: -6600 + 13200 is 6600, the x of the second row.
        // The fourth leads back to the first corner.
        s32 x, z, alongX, alongZ;
    } SIDES[] = {{-6600, -6600, 1, 0}, {6600, -6600, 0, 1}, {6600, 6600, -1, 0}, {-6600, 6600, 0, -1}};

private:
    Floor mFloor;
};

} // namespace

// --- He appears, and fights

TEST_F(PadOstrane, WaitsUnseenUntilAScenesEnds) {
    // The constructor has already let him fight, so the room starts over here without any message
    // to him.
    appear();
    step(30);
    EXPECT_TRUE(creature()->extra.tmd->flags & TMD_HIDDEN);
    EXPECT_EQ(gSceneCombatState.battleRefs, 0);
    // The scene and its shorter form may both say so.
    tell(OSTRANE_MESSAGE_ACTIVATE, OSTRANE_APPEARS);
    tell(OSTRANE_MESSAGE_ACTIVATE, OSTRANE_APPEARS);
    tell(OSTRANE_MESSAGE_ACTIVATE, OSTRANE_FIGHTS);
    // The repeated message must not count twice; a battle counted twice would need to be ended
    // twice.
    EXPECT_EQ(gSceneCombatState.battleRefs, 1);
    step(2);
    // What he carries has models of its own with their own hidden flags, so showing his body alone
    // would leave these unseen.
    for (const s32 joint : {OSTRANE_RIGHT_HAND, OSTRANE_CHEST}) {
        EXPECT_FALSE(attachedPartOn(creature(), joint)->extra.tmd->flags & TMD_HIDDEN);
    }
    EXPECT_EQ(enemy()->node.state.parts.flags, WORLD_TARGET_HIDE_HP);
    EXPECT_GT(effectsLiving(EFFECT_OSTRANE_GOLEM_FLAME), 0);
    tell(OSTRANE_MESSAGE_ACTIVATE, OSTRANE_IS_OVER);
    step(2);
    EXPECT_TRUE(creature()->extra.tmd->flags & TMD_HIDDEN);
    EXPECT_EQ(effectsLiving(EFFECT_HELICOPTER_LANDING_PAD_OSTRANE_FLAME_JET), 0);
}

/// Two slashes and a lunge, until one of them hits her.
TEST_F(PadOstrane, OpensWithHisSword) {
    begin(3000);
    step(110);
    placeAhead(900);
    const s16 hp = gPlayerStatus.hp;
    // framesUntil gives a negative number if the condition isn't met in time, so a lower bound of
    // 0 means "at all" and a higher one also "not too soon". Here the blow must take ten frames or
    // more to land.
    EXPECT_GE(framesUntil(100, [hp] { return gPlayerStatus.hp < hp - 10; }), 10);
    EXPECT_GE(framesUntil(200, [] { return ostrane().step == 3 && ostrane().state == SLASHES; }), 0);
    EXPECT_EQ(ostrane().flame, FLAME_DIES) << "the hit puts the flame out";
    // From 6000 away the slashes don't reach her, so he goes on to the lunge.
    begin(6000);
    EXPECT_GE(framesUntil(400, [] { return ostrane().state == LUNGES; }), 180);
    EXPECT_GE(framesUntil(200, [] { return ostrane().state == PATROLS; }), 60);
}

/// Wherever she goes: he runs after her, and still comes to his end.
TEST_F(PadOstrane, GoesRoundThePadAndKillsAtItsEnd) {
    // The place across from each of his sides, by the number of the side. The condition below
    // moves her there in every frame, so he doesn't catch up with her.
    constexpr struct { s32 x, z; } OPPOSITE[] = {{0, 6600}, {-5000, 0}, {0, -6600}, {6600, 0}};
    s32 lap = 0, sides = 0;
    const s32 frames = framesUntil(9000, [&] {
        const Work& he = ostrane();
        EXPECT_LE(he.lap, 46700);
        sides = std::max(sides, he.side);
        lap = std::max(lap, he.lap);
        placePlayer(OPPOSITE[he.side].x, OPPOSITE[he.side].z);
        return he.state == KILLS;
    });
    ASSERT_GE(frames, 300);
    EXPECT_EQ(sides, 3);
    // The end is 46200: three sides are 39600, and 6600 more is the middle of the fourth. He may
    // run past it by less than a stride, hence the 46700 above.
    EXPECT_GE(lap, 46200);
    EXPECT_EQ(rootOf(creature()).coord.t[0], -6600);

    // She isn't there.
    EXPECT_GE(framesUntil(400, [] { return ostrane().lastBlow == LAST_BLOW_STRIKES; }), 250);
    EXPECT_EQ(gGameSession->deathRestartDelay, 128);
    EXPECT_GE(framesUntil(200, [] { return ostrane().state == PATROLS; }), 90);
    // The restart delay is set to 128 as he strikes, before it is known whether she dies. After a
    // miss it has to be taken back.
    EXPECT_EQ(gGameSession->deathRestartDelay, 0) << "or a later death would be silent";
    EXPECT_EQ(gGameSession->deathSoundCountdown, 0);
    EXPECT_GT(gPlayerStatus.hp, 0);

    // He is still at the end of his lap, so he soon tries again, and this time she is put within
    // his reach.
    ASSERT_GE(framesUntil(100, [] { return ostrane().state == KILLS; }), 0);
    placeAhead(1300);
    EXPECT_GE(framesUntil(400, [] { return gPlayerStatus.hp <= 0; }), 250);
    EXPECT_EQ(gGameSession->deathRestartDelay, 128);
    step(300);
    EXPECT_EQ(ostrane().state, KILLS) << "he stays with her";
}

TEST_F(PadOstrane, ChoosesByDistanceAndPlace) {
    constexpr s32 FACES_HIM = 3072, FACES_AWAY = 1024;
    constexpr u8 BULLETS = 1, GRENADE = 11;
    const struct {
        const char* name;
        s32 lap, ahead, herYaw;
        u8 load;
        std::vector<State> states;
        Clip clip; // where the state tells too little
    } ROWS[] = {
        {"close", 6000, 2700, FACES_HIM, BULLETS, {SLASHES}, CLIP_NONE},
        {"a leap away", 6000, 3700, FACES_HIM, BULLETS, {LUNGES}, CLIP_NONE},
        {"farther", 6000, 4700, FACES_HIM, BULLETS, {LUNGES, THROWS}, CLIP_NONE},
        {"far", 6000, 6000, FACES_HIM, BULLETS, {THROWS}, CLIP_NONE},
        {"far, and she runs from him", 6000, 6000, FACES_AWAY, BULLETS, {THROWS, DASHES}, CLIP_NONE},
        {"beside a transformer", 19300, 6000, FACES_HIM, BULLETS, {SLASHES}, CLIP_NONE},
        {"near the end", 44800, 1500, FACES_HIM, BULLETS, {PATROLS}, CLIP_WALK_BEGINS},
        {"near the end, and she aims a grenade",
         44800,
         1500,
         FACES_HIM,
         GRENADE,
         {PATROLS},
         CLIP_GUARD_BEGINS},
        {"at the end", 46200, 1500, FACES_HIM, BULLETS, {KILLS}, CLIP_NONE},
    };
    for (const auto& [name, lap, ahead, herYaw, load, states, clip] : ROWS) {
        SCOPED_TRACE(name);
        // The choice is partly random, so each row runs with eight seeds and each outcome has to
        // be among those listed. A row with two states accepts either, and doesn't prove that both
        // occur.
        for (u32 seed = 1; seed != 9; seed++) {
            begin();
            gPlayerStatus.weaponSlotItem = load;
            // Seeded after begin(), so that random numbers drawn while the room starts don't shift
            // the sequence.
            gRandomLcgState = seed * 0x31415926;
            waitAt(lap, 2, ahead, herYaw);
            enemy()->node.state.parts.targeted = 1;
            // The wait of two frames runs out here, and the state seen is the first one he
            // chooses.
            step(2);
            ASSERT_TRUE(std::ranges::count(states, ostrane().state)) << int{ostrane().state};
            // Rows with CLIP_NONE skip this. Near the end he stays in PATROLS whether he walks or
            // guards, and only the clip tells them apart.
            EXPECT_TRUE(!clip || ostrane().rig.clip == clip) << ostrane().rig.clip;
        }
    }
}

// --- What hurts him

TEST_F(PadOstrane, AnswersHits) {
    // He waits 1000 frames, far longer than this takes, so a change of state comes from the hit
    // and not from his own choice.
    waitAt(6000, 1000);
    EXPECT_GT(hit(hits::SHOT), 0);
    EXPECT_TRUE(ostrane().twist.isOn());
    EXPECT_GT(hit(POWER), 0);
    EXPECT_EQ(ostrane().state, RECOILS);
    EXPECT_GE(framesUntil(120, [] { return ostrane().state == PATROLS; }), 80);

    const struct {
        Blast kind;
        State state;
        s32 damage;
    } BLASTS[] = {{BLAST_SHOCKS, IS_SHOCKED, 180},
                  {BLAST_THROWS_BACK, RECOILS, 240},
                  {BLAST_STUNS, IS_SHOCKED_LONG, 520}};
    // He isn't given new life between the rows. The blasts cost 940 together, so of his 1600 the
    // shot and the power above must leave more than that, or he would not patrol again.
    for (const auto& [kind, state, damage] : BLASTS) {
        waitAt(6000, 1000);
        EXPECT_EQ(blast(kind), damage);
        EXPECT_EQ(ostrane().state, state);
        EXPECT_GE(framesUntil(120, [] { return ostrane().state == PATROLS; }), 70);
        // A loop still held here would go on sounding after the shock.
        EXPECT_EQ(ostrane().shockLoop, 0);
    }
}

/// He still takes it on his feet.
TEST_F(PadOstrane, DiesOfABlast) {
    for (const Blast kind : {BLAST_SHOCKS, BLAST_THROWS_BACK, BLAST_STUNS}) {
        begin();
        waitAt(6000, 1000);
        // Less than the 180 of the weakest blast, so each of the three is deadly.
        enemy()->hp = 170;
        blast(kind);
        EXPECT_TRUE(tell(ACTOR_MESSAGE_IS_PRESENT));
        // He has to remain present for at least 70 frames, while he reacts to the blast and falls,
        // before he reports himself gone.
        EXPECT_GE(framesUntil(120, [] { return !tell(ACTOR_MESSAGE_IS_PRESENT); }), 70);
        EXPECT_EQ(ostrane().state, DIES);
    }
}

/// Every way out of it ends the stun.
TEST_F(PadOstrane, IsStunnedOnlyWhileHeLives) {
    const auto stun = [this] {
        waitAt(6000, 1000);
        // Sets the flag directly, instead of hitting him until enough has built up.
        enemy()->reactionFlags = ENEMY_REACTION_BUILDUP;
        step(2);
    };
    stun();
    EXPECT_TRUE(ostrane().isStunned());
    EXPECT_GE(framesUntil(1200, [] { return ostrane().state == PATROLS; }), 60);
    stun();
    blast(BLAST_THROWS_BACK);
    EXPECT_FALSE(ostrane().isStunned());
    // His life is gone before the buildup comes, so the stun must not take hold at all.
    enemy()->hp = 0;
    stun();
    EXPECT_FALSE(ostrane().isStunned());
}

TEST_F(PadOstrane, CannotBeStoppedInHisLastBlow) {
    // 46300 is just past the end at 46200, so he begins his last blow as soon as the wait is over.
    waitAt(46300);
    ASSERT_GE(framesUntil(20, [] { return ostrane().state == KILLS; }), 0);
    step(30);
    // The same power makes him recoil while he patrols; here his state must not change.
    hit(POWER);
    EXPECT_EQ(ostrane().state, KILLS);
    ASSERT_GE(framesUntil(400, [] { return ostrane().lastBlow == LAST_BLOW_STRIKES; }), 200);
    enemy()->hp = 5;
    hit(hits::DEADLY);
    // During the last blow his life stops at 1, even under a deadly hit, so he finishes the blow
    // and stays present.
    EXPECT_EQ(enemy()->hp, 1);
    EXPECT_TRUE(tell(ACTOR_MESSAGE_IS_PRESENT));
}

TEST_F(PadOstrane, DiesWhileSheLives) {
    for (const bool sheDies : {false, true}) {
        begin();
        waitAt(6000, 1000);
        enemy()->hp = 5;
        gAttachmentState.flags = ATTACHMENT_FLAG_OPEN_WHEEL | ATTACHMENT_FLAG_INTERRUPT;
        // Set after begin(), which fills her life up to 3000.
        gPlayerStatus.hp = sheDies ? s16{0} : s16{40};
        hit(hits::DEADLY);
        // With her dead he must not go within the 140 frames; with her alive he must.
        EXPECT_EQ(framesUntil(140, [] { return !tell(ACTOR_MESSAGE_IS_PRESENT); }) >= 0, !sheDies);
        EXPECT_EQ(enemy()->hp > 0, sheDies) << "then he gets up again";
        if (!sheDies) {
            // His death closes the wheel but leaves the other flag as it was.
            EXPECT_EQ(gAttachmentState.flags, ATTACHMENT_FLAG_INTERRUPT);
            EXPECT_NE(ostrane().flame, FLAME_BURNS);
            EXPECT_EQ(ostrane().flameLoop, 0);
        }
    }
    // The flags are global, and would reach into the next test.
    gAttachmentState.flags = 0;
}

// --- His grenade

TEST_F(PadOstrane, LetsHerGoHoweverItEnds) {
    // Throws for real until the grenade exists as his child, then sets him to wait for 10000
    // frames. From then on whatever holds her is the grenade, not something he does.
    const auto getCaught = [this] {
        begin(5000);
        waitAt(6000, 1, 4000);
        become(ostrane(), THROWS, CLIP_THROW);
        ASSERT_GE(framesUntil(60, [] { return taskChild(creature(), grenadeTask) != nullptr; }), 20);
        become(ostrane(), PATROLS, CLIP_STANDS);
        ostrane().timer = 10000;
        ASSERT_GE(framesUntil(160, [] { return !isFree(); }), 15);
    };
    endInEachWay(getCaught, {{"it is over", [](HoldEndsTest& test) { test.step(100); }, false},
                             {"he dies", [](HoldEndsTest&) { ostrane().isBeaten = true; }, false}});
    // A scene that begins has her, and frees her itself.
    getCaught();
    // With a scene running, the grenade still has to go, but it must leave her held, since the
    // scene now has charge of her.
    gGameSession->eventState = 1;
    ostrane().isBeaten = true;
    step(120);
    EXPECT_FALSE(isFree());
    EXPECT_FALSE(taskChild(creature(), grenadeTask));
    gGameSession->eventState = 0;
}

// --- What bursts around the pad

TEST_F(PadOstrane, TransformersBurstWhereTheyAreSeen) {
    // View 7 shows both of these transformers, so each row uses a view that shows just one. The
    // laps put him level with them: the first is at z 535 on side 1, and 13200 + 6600 + 535 is
    // 20335.
    const struct {
        s32 number;
        u8 view, otherView;
        s32 flag;
        s32 lap; // where he stands below it
    } ROWS[] = {{0, 6, 8, GAME_FLAG_MERIDANE_HELIPAD_TRANSFORMER_1_STATE, 20335},
                {1, 8, 5, GAME_FLAG_MERIDANE_HELIPAD_TRANSFORMER_2_STATE, 34336}};
    for (const auto& [number, view, otherView, flag, lap] : ROWS) {
        SCOPED_TRACE(number);
        begin();
        // The long wait keeps him from striking the transformer down himself.
        waitAt(lap, 10000);
        Enemy* const transformer = target(transformerTask, number);
        ASSERT_TRUE(transformer);
        showView(otherView);
        step(2);
        EXPECT_EQ(transformer->node.state.parts.flags, WORLD_TARGET_NOT_LOCKABLE);
        showView(view);
        step(2);
        EXPECT_EQ(transformer->node.state.parts.flags, 0);
        EXPECT_EQ(gameFlagGetNibble(flag), STATUS_WHOLE);
        shoot(transformer);
        // This shot must not be remembered either, or it would count once she aims. The
        // transformer clears its contacts in every frame in which it hangs.
        EXPECT_EQ(gameFlagGetNibble(flag), STATUS_WHOLE) << "she doesn't aim at it";
        transformer->node.state.parts.targeted = 1;
        shoot(transformer);
        EXPECT_EQ(gameFlagGetNibble(flag), STATUS_BROKEN);
        EXPECT_EQ(effectsLiving(EFFECT_HELIPAD_TRANSFORMER_SPARKS), 1);
        EXPECT_GE(framesUntil(100, [] { return ostrane().state == IS_SHOCKED; }), 0);
        // The sparks go on for many frames, but the blast is turned off at its first touch, so he
        // pays the 180 a single time.
        EXPECT_EQ(enemy()->hp, 1600 - 180) << "once";
        EXPECT_GE(framesUntil(200, [flag = flag] { return gameFlagGetNibble(flag) == STATUS_SPENT; }), 20);
    }
}

TEST_F(PadOstrane, StrikesDownATransformerThatHurtsHim) {
    begin();
    // A transformer out of view doesn't look at his sword, so the view has to show the first one.
    showView(6);
    waitAt(19200 - 100);
    ASSERT_GE(framesUntil(10, [] { return ostrane().state == SLASHES; }), 0);
    ASSERT_GE(framesUntil(60,
                          [] {
                              return gameFlagGetNibble(GAME_FLAG_MERIDANE_HELIPAD_TRANSFORMER_1_STATE) ==
                                     STATUS_BROKEN;
                          }),
              25);
    // The transformer that breaks takes the mark away, so one slash can't break it again or count
    // for another.
    EXPECT_EQ(ostrane().slashed, -1);
}

/// While the third transformer still sparks, it stuns him.
TEST_F(PadOstrane, TheSourceWakesWithTheThirdTransformer) {
    for (const bool isLate : {false, true}) {
        SCOPED_TRACE(isLate);
        begin();
        // 6300 short of the third transformer, so that its own blast doesn't reach him and blur
        // the count below.
        waitAt(40000, 10000);
        showView(10);
        step(2);
        Enemy *const third = target(transformerTask, 2), *const source = target(sourceTask);
        ASSERT_TRUE(third && source);
        EXPECT_EQ(source->node.state.parts.flags, WORLD_TARGET_NOT_LOCKABLE);
        third->node.state.parts.targeted = 1;
        shoot(third);
        // The transformer sparks for 120 frames: after 130 it is done, after 5 it still sparks.
        step(isLate ? 130 : 5);
        EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_MERIDANE_HELIPAD_TRANSFORMER_3_STATE), isLate ? 2 : 1);
        EXPECT_EQ(source->node.state.parts.flags, 0);
        source->node.state.parts.targeted = 1;
        // He stands before it.
        GfxCoord& he = rootOf(creature());
        const s16 hp = enemy()->hp;
        // 46000 is on the same side as 40000, so the side set by waitAt still fits. It puts him at
        // z 200, close to the source at z 380.
        ostrane().lap = 46000;
        shoot(source);
        EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_MERIDANE_HELIPAD_TRANSFORMER_3_STATE), 4);
        EXPECT_GE(framesUntil(30, [hp] { return enemy()->hp < hp; }), 0) << he.coord.t[2];
        // Late, the source throws him back for 240; while the transformer still sparks it stuns
        // him for 520.
        EXPECT_EQ(hp - enemy()->hp, isLate ? 240 : 520);
        EXPECT_EQ(ostrane().state, isLate ? RECOILS : IS_SHOCKED_LONG);
        EXPECT_GE(
            framesUntil(
                90, [] { return gameFlagGetNibble(GAME_FLAG_MERIDANE_HELIPAD_TRANSFORMER_3_STATE) == 5; }),
            50);
    }
}

// --- Scenes

TEST_F(PadOstrane, TossesHisDetonatorInScenes) {
    const Task* const prop = attachedPartOn(creature(), OSTRANE_LEFT_HAND);
    const auto isSeen = [prop] { return !(prop->extra.tmd->flags & TMD_HIDDEN); };
    const auto play = [](s32 clip) {
        // The message carries the address of a local, so it has to be read before play() returns.
        const AnimationPlayRequest request = {.animationId = clip};
        tell(ACTOR_MESSAGE_PLAY_ANIMATION, taskMessageWord(&request));
    };
    gGameSession->eventState = 1;
    step();
    EXPECT_FALSE(isSeen());
    play(3);
    EXPECT_NEAR(framesUntil(300, isSeen), 200, 1);
    play(4);
    s32 highest = 0;
    for (s32 frame = 0; frame != 90; frame++) {
        step();
        const VECTOR3 hand = jointPlace(partOf(creature(), OSTRANE_LEFT_HAND)),
                      thing = jointPlace(rootOf(prop));
        // Up is negative y, so the hand's y less the detonator's is its height above the hand.
        highest = std::max(highest, hand.vy - thing.vy);
    }
    EXPECT_NEAR(highest, 432, 80);
    // After the toss it hangs on the hand again, and so follows it.
    EXPECT_EQ(rootOf(prop).parent, &partOf(creature(), OSTRANE_LEFT_HAND));
    play(5);
    EXPECT_NEAR(framesUntil(300, [] { return ostrane().flame == FLAME_BURNS && ostrane().sceneFlameLoop; }),
                210, 2);
    gGameSession->eventState = 0;
    tell(OSTRANE_MESSAGE_ACTIVATE, OSTRANE_FIGHTS);
    step(2);
    // Back in the fight, the detonator must be hidden although the scene had shown it.
    EXPECT_FALSE(isSeen());
}
