// Darro fights beside the heroine in the test room, where two posts stand for creatures.
#include "actors/actor_800100/actor_800100.h"
#include "gameplay/combat/combat.h"
#include "gameplay/effects/effect.h"
#include "gameplay/heroine/aim_fixture.h"
#include "gameplay/heroine/companion_fixture.h"
#include "gameplay/heroine/player_weapon.h"
#include "gameplay/scenes/enemy.h"
#include "main/models/coord_math.h"
#include "main/tasks/task.h"
#include "shared/moves/steering.h"
#include "vantic/os.h"
#include "weapons/shared/flamethrower.h"

#include <algorithm>
#include <array>

namespace {

using namespace actor_800100;

// Stages fights between him and a fixed post, frame by frame, and reads his state, his magazine,
// the sounds and the hits. startFight() comes first in each test: he joins and gets his variant
// before the room starts, then he is placed and the battle begins. After that holdUntil() and
// reaches() let frames pass until something happens or a limit runs out, and framesOf() picks the
// shots of one weapon from the log of sounds.
constexpr s8 P229 = 1, MM1 = 2, M950 = 3, RIFLE = 4;

class DarroFights : public AimTest {
protected:
    /// Only the first post can be aimed at. He stands so far to the west of it.
    void startFight(s8 variant, s32 distance) {
        TestCompanion::join();
        gMcSaveData[0].state.companionVariant = variant;
        start(0);
        // With a maximum of 100 the health set in the tests reads as a percentage.
        gMcSaveData[0].state.companionHp = gMcSaveData[0].state.companionHpMax = 100;
        worldTargetUnlinkNode(&enemy(1)->node);
        placePlayer(ROOM_MIDDLE_X, ROOM_NORTH - 500, 2048);
        ASSERT_TRUE(he());
        standAt(distance);
        // From here on idle() finds a battle and picks his target, so the posts and his place have
        // to be settled before.
        sceneEngageBattle();
    }
    // The post lies at a higher X than he does, and 1024 of 4096 is a quarter turn, so he faces
    // it. His height stays as it was. The previous position moves along, so that the next frame
    // doesn't take the jump for a step of his.
    void standAt(s32 distance) {
        VECTOR3 post;
        worldTargetGetBodyPosition(&enemy()->node, &post);
        GfxCoord& root = playerActorRoot(he());
        root.coord.t[0] = post.vx - distance;
        root.coord.t[2] = post.vz;
        root.composeStamp = 0;
        actorRenderComposeCoord(&root);
        his().previousPosition = placeOf(root.coord);
        his().rotation.vy = 1024;
    }
    s32 distance() const { return groundDistanceTo(playerActorRoot(he()), placeOf(enemy()->coord->coord)); }

    // The condition is asked before the first frame, so what holds already costs no time. True
    // means that it was met while frames were left.
    template <typename Condition> bool holdUntil(Condition isMet, s32 framesMax = 1500) {
        for (; !isMet() && framesMax > 0; framesMax--) {
            hold(0, 1);
        }
        return framesMax > 0;
    }
    // The number of a state counts only in normal mode; the same number met while he is hit or
    // scripted doesn't end the wait.
    bool reaches(DarroState state) {
        return holdUntil([state] { return his().mode == GAME_ACTOR_MODE_NORMAL && his().state == state; });
    }
    // The frames keep the order of the log, so that neighbours can be subtracted to get the
    // interval of a burst.
    std::vector<s32> framesOf(s32 sound) const {
        std::vector<s32> frames;
        for (const StartedSound& started : sounds) {
            if (started.id == sound) {
                frames.push_back(started.frame);
            }
        }
        return frames;
    }

    static Task* he() { return TestCompanion::task(); }
    static GameActor& his() { return TestCompanion::actor(); }
    // A reference, because the reload test also writes it.
    static auto& magazine() { return his().companionWork->activity.combat.attacksRemaining; }
};

/// Each weapon by its first attack.
const struct {
    s8 variant;
    s32 sound;
    s32 interval; // between the shots of a burst, 0 for single shots
    s32 key;      // of what hits
} _gWeapons[] = {{P229, 0x40650001, 0, 0x20583},
                 {MM1, 0x40660001, 0, 0x20C8A},
                 {M950, 0x40670001, 3, 0x20383},
                 {RIFLE, 0x40680001, 4, 0x25C90}};

TEST_F(DarroFights, WithEachWeaponInItsOwnRhythm) {
    for (const auto& [variant, sound, interval, key] : _gWeapons) {
        SCOPED_TRACE(variant);
        startFight(variant, 2500);
        sounds.clear();
        hits.clear();
        ASSERT_TRUE(reaches(DARRO_ATTACK));
        // Read before a shot is heard, so that the loss can be compared with the number of sounds.
        const s32 rounds = magazine();
        ASSERT_TRUE(holdUntil([&] { return !framesOf(sound).empty(); }));
        // Time for the rest of a burst: at an interval of 3, shots could follow after 3, 6, 9 and
        // 12 frames. A single shot has to stay alone for as long.
        hold(0, 12);
        const std::vector<s32> shots = framesOf(sound);
        EXPECT_EQ(magazine(), rounds - static_cast<s32>(shots.size()));
        EXPECT_EQ(shots.size() > 1, interval > 0);
        for (size_t i = 1; i < shots.size(); i++) {
            EXPECT_EQ(shots[i] - shots[i - 1], interval);
        }
        // The hit needn't fall into the frame of the sound, so it gets 40 more.
        hold(0, 40);
        EXPECT_TRUE(std::ranges::find(hits, key) != hits.end());
    }
}

/// Each number that he may draw comes once. Distances are no more exact than a hundredth.
TEST_F(DarroFights, ChoosesByDistanceAndHealth) {
    startFight(P229, 1500);
    // Looks for a seed whose first number has the wanted low bits, then sows it again so that
    // decide() draws that very number. For draw 5 of 16 it tries seeds 1, 2 and so on until the
    // number & 15 is 5. The count of draws must be a power of two, since draws - 1 serves as the
    // mask.
    const auto tally = [this](s32 draws) {
        std::array<s32, 12> chosen = {};
        for (s32 draw = 0; draw < draws; draw++) {
            u32 seed = 0;
            do {
                Vantic_Srand(++seed);
            } while ((Vantic_Rand() & (draws - 1)) != draw);
            Vantic_Srand(seed);
            // Set back before each draw, so that a state left unchanged is counted as
            // DARRO_DECIDE.
            his().state = DARRO_DECIDE;
            decide(he());
            chosen[his().state]++;
        }
        return chosen;
    };
    // The last three numbers are sixteenths and add up to 16 in each row: {5080, 25, 6, 8, 2}
    // means that 6 draws bring him closer, 8 attack and 2 retreat.
    struct {
        s32 distance, hp, approach, attack, retreat;
    } const cases[] = {
        {880, 100, 0, 0, 16},  {910, 100, 0, 11, 5}, {1010, 50, 0, 8, 8},  {1010, 25, 0, 3, 13},
        {1040, 100, 0, 13, 3}, {2030, 25, 0, 7, 9},  {2060, 51, 0, 15, 1}, {3050, 25, 0, 11, 5},
        {3090, 100, 10, 6, 0}, {5080, 50, 8, 8, 0},  {5080, 25, 6, 8, 2},  {5150, 25, 16, 0, 0},
    };
    for (const auto& [distance, hp, approaches, attacks, retreats] : cases) {
        SCOPED_TRACE(testing::Message() << distance << " away with " << hp);
        gMcSaveData[0].state.companionHp = static_cast<s16>(hp);
        standAt(distance);
        const auto chosen = tally(16);
        EXPECT_EQ(chosen[DARRO_APPROACH], approaches);
        EXPECT_EQ(chosen[DARRO_ATTACK], attacks);
        EXPECT_EQ(chosen[DARRO_RETREAT], retreats);
    }
    // Now there is no post left to aim at. The eight draws split into 4, 1 and 3.
    worldTargetUnlinkNode(&enemy()->node);
    const auto chosen = tally(8);
    EXPECT_EQ(chosen[DARRO_DECIDE], 4) << "he waits";
    EXPECT_EQ(chosen[DARRO_APPROACH], 1) << "to her";
    EXPECT_EQ(chosen[DARRO_SCAN], 3);
}

TEST_F(DarroFights, ReloadsAnEmptyMagazine) {
    for (const auto& [variant, sound, interval, key] : _gWeapons) {
        SCOPED_TRACE(variant);
        startFight(variant, 2500);
        const u8 full = magazine();
        // With one round left, even the weapons that fire bursts must stop after a single shot.
        magazine() = 1;
        ASSERT_TRUE(reaches(DARRO_RELOAD));
        EXPECT_EQ(framesOf(sound).size(), 1) << "the last round ends his attacks";
        // The rounds are back one frame into the reload, while its state may still last.
        hold(0, 1);
        EXPECT_EQ(magazine(), full);
        EXPECT_TRUE(reaches(DARRO_DECIDE));
        sounds.clear();
    }
}

TEST_F(DarroFights, HisFlameBurnsUntilHeLosesHisTarget) {
    for (const bool isTargetLost : {false, true}) {
        SCOPED_TRACE(isTargetLost);
        startFight(RIFLE, 1500);
        const auto flame = [] { return his().weaponEffectTask->spawnArg1.value; };
        // The rifle also has the attack listed in _gWeapons, so several decisions may pass before
        // the flame comes; hence the longer limit.
        ASSERT_TRUE(holdUntil([&] { return flame() == FLAMETHROWER_FIRE; }, 6000));
        hits.clear();
        hold(0, 30);
        EXPECT_TRUE(std::ranges::find(hits, 0x21C9E) != hits.end()) << "it reaches the post";
        // A lost target puts the flame out within 2 frames. Otherwise it still burns 50 frames
        // after it was first seen (30 + 20) and is out after 70.
        if (isTargetLost) {
            worldTargetDisableNodeLockOn(&enemy()->node);
            hold(0, 2);
        } else {
            hold(0, 20);
            EXPECT_EQ(flame(), FLAMETHROWER_FIRE);
            hold(0, 20);
        }
        EXPECT_NE(flame(), FLAMETHROWER_FIRE);
    }
}

TEST_F(DarroFights, KeepsHisDistance) {
    startFight(P229, 700);
    ASSERT_TRUE(reaches(DARRO_RETREAT));
    EXPECT_TRUE(holdUntil([this] { return distance() > 900; }));

    // At such a distance an attack may be drawn before the approach, as the table above has it for
    // 3090 with 6 of 16; reaches() waits through it.
    startFight(P229, 3500);
    ASSERT_TRUE(reaches(DARRO_APPROACH));
    EXPECT_TRUE(holdUntil([this] { return distance() < 3400; }));
    EXPECT_TRUE(reaches(DARRO_DECIDE));
}

TEST_F(DarroFights, LowersHisWeaponWhenItIsOver) {
    startFight(P229, 2000);
    ASSERT_TRUE(reaches(DARRO_DECIDE));
    // The posts still stand; the phase alone has to make him lower his weapon and let go of his
    // target.
    gSceneCombatState.signals.parts.battlePhase = SCENE_COMBAT_BATTLE_FINISHED;
    ASSERT_TRUE(reaches(DARRO_LOWER_WEAPON));
    EXPECT_TRUE(reaches(DARRO_IDLE));
    EXPECT_EQ(his().targetNode, nullptr);
}

} // namespace
