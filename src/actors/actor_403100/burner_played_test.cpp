// The burner as it is played, on the motel's balcony.
#include "actors/actor_403100/actor_403100.h"
#include "gameplay/combat/combat.h"
#include "gameplay/scenes/scene.h"
#include "main/frame/display.h"
#include "main/frame/ordering_tables.h"
#include "main/memory/gameflags.h"
#include "main/memory/place_in.h"
#include "main/memory/story_flags.h"
#include "main/tasks/session.h"
#include "main/tasks/task.h"
#include "stages/saltreach/saltreach_areas.h"
#include "tour/player_fixture.h"
#include "vantic/libgpu.h"

#include <algorithm>
#include <iterator>
#include <vector>

namespace {

using namespace actor_403100;

// One row is one round of a test. provoke() puts her at place and the burner at z, sets the view
// and forces the state. The loop over the table then compares the damage with hurts and a sighting
// of hold.isOn with holdsHer.
struct Attack {
    FightState state;
    VECTOR3 place; // hers
    s32 z;         // where it stands
    u8 view;
    // Compared with EXPECT_GE, so 0 accepts no damage at all. Together with holdsHer, 0 also marks
    // a hold that doesn't kill her, which HerDeathEndsTheGame relies on.
    s16 hurts = 0; // at least
    bool holdsHer = false;
};
constexpr VECTOR3 ON_WALKWAY = {-6200, -3200, 2400};
// The places suit the regions in fight.cpp: x -6200 with z 2400 or 4400 is region 3, the squeeze's
// z 9800 is region 1, and x -11000 is region 2, where it breathes aside.
constexpr Attack _gAttacks[] = {
    {FIGHT_SWINGS, ON_WALKWAY, 2400, 6, 15},
    {FIGHT_BREATHES, {-6200, -3200, 4400}, 2400, 5, 15},
    {FIGHT_JUMPS, ON_WALKWAY, 2400, 6, 15},
    {FIGHT_SQUEEZES, {-5600, -3200, 9800}, 5200, 4, 50, true},
    {FIGHT_BREATHES_ASIDE, {-11000, -3200, 2000}, 1300, 8, 15},
    {FIGHT_DRAGS, ON_WALKWAY, 2400, 6, 25, true},
    {FIGHT_STAGGERS, ON_WALKWAY, 2400, 6},
    {FIGHT_WEAKENS, ON_WALKWAY, 2400, 6, 0, true},
    {FIGHT_IS_STUNNED, ON_WALKWAY, 2400, 6},
};
// Bound to the order of the table: a row put in before the fourth would make this another attack.
constexpr const Attack& SQUEEZE = _gAttacks[3];

class BurnerPlayed : public PlayerTest {
protected:
    /// Past the scene in which it comes.
    void begin() {
        startProgramWithBothDiscs();
        newGame(placeIn(STAGE_SALTREACH_NIGHT, area::SaltreachMotelRoom6));
        enter(placeIn(STAGE_SALTREACH_NIGHT, area::SaltreachMotelBalcony,
                      {.view = 5, .roomState = 2, .variant = 2}));
        ASSERT_TRUE(burner()) << "it isn't there";
        ASSERT_TRUE(pressUntil(PAD_START, isFighting));
        ASSERT_TRUE(holdUntil(0, [] { return isApproaching() && isFree() && sceneIsBattleActive(); }));
    }
    // The state is forced after the 30 idle frames, since during them the burner goes on
    // approaching and may choose an attack by itself. Only its z is set: _keepLane() eases x, and
    // the height follows its stride.
    void provoke(const Attack& attack) {
        heal();
        placeHer(attack.place, 1024);
        rootOf(burner()).coord.t[2] = attack.z;
        setView(attack.view);
        hold(0, 30);
        become(work(), attack.state);
        hold(0);
    }
    static void heal() { gPlayerStatus.hp = gPlayerStatus.hpMax; }
    static Task* burner() { return sceneFindPlacedActor(0); }
    // Needs a burner that is there; isFighting() asks for that before isApproaching() reads the
    // state.
    static Work& work() { return workOf<Work>(burner()); }
    static bool isFighting() { return burner() && burner()->state == LIFE_FIGHTS; }
    static bool isApproaching() { return isFighting() && work().state == FIGHT_APPROACHES; }
    /// She walks as before, and the game notices all that it should.
    static bool isFree() {
        return actor().mode == GAME_ACTOR_MODE_NORMAL && !gGameSession->eventState &&
               !gGameSession->hideHud && !gGameSession->suppressDeathChecks &&
               !gGameSession->suppressViewTriggers;
    }
    // True in the weakness scene as well, which sets hold.isOn to keep her out of the way. That is
    // why the FIGHT_WEAKENS row expects a hold without damage.
    static bool hasHer() { return work().hold.isOn; }
};

TEST_F(BurnerPlayed, AttacksHerInEachWayAndLetsHerGo) {
    begin();
    for (const Attack& attack : _gAttacks) {
        SCOPED_TRACE(static_cast<s32>(attack.state));
        provoke(attack);
        s32 hurt = 0;
        bool hasHeld = false;
        EXPECT_TRUE(holdUntil(
            0,
            [&] {
                // She is healed in each frame, so the difference is what this frame took, and the
                // sum is the whole attack. With hpMax 100, a frame that leaves 85 adds 15.
                hurt += gPlayerStatus.hpMax - gPlayerStatus.hp;
                heal();
                hasHeld |= hasHer();
                return isApproaching() && isFree();
            },
            1500));
        EXPECT_GE(hurt, attack.hurts);
        EXPECT_EQ(hasHeld, attack.holdsHer);
        EXPECT_NEAR(place()[1], -3200, 40) << "she is on the balcony";
    }
    for (const s32 section : {0, 1}) {
        // The states of the two sections are flags in a row, so the section's number is added to
        // the first. drag.cpp breaks section 0.
        EXPECT_GT(gameFlagGetNibble(GAME_FLAG_NIGHT_MOTEL_BALCONY_SECTION_0_STATE + section), 0)
            << "it has thrown her there";
    }
}

/// How wide the nearest flame is on the screen, in either of the two pictures that are made in turn.
s32 _widestFlame() {
    constexpr u16 PAGE = 41;
    constexpr u8 SPRITE = 0x2C, KIND = 0xFC;
    s32 widest = 0;
    for (const OT_TYPE(&table)[GPU_OT_ENTRIES] : gGpuFrameOtTags) {
        // The chain starts at the table's last entry and follows the tags from record to record
        // until OT_END.
        const OT_TYPE* record = std::end(table) - 1;
        for (; record->tag != OT_END; record = reinterpret_cast<const OT_TYPE*>(record->tag)) {
            const POLY_FT4& sprite = *reinterpret_cast<const POLY_FT4*>(record);
            // Entries inside the table are bare links, so code and tpage are read only from
            // records outside it. The mask 0xFC drops the two low bits of the code, which tell
            // semi-transparency and raw texture.
            const bool isPrimitive = record < table || record >= std::end(table);
            if (isPrimitive && (sprite.code & KIND) == SPRITE && sprite.tpage == PAGE) {
                // From the first corner to the second. A mirrored sprite gives a negative width,
                // which never exceeds the 0 that widest starts with.
                widest = std::max(widest, sprite.x1 - sprite.x0);
            }
        }
    }
    return widest;
}

/// Around the corner it breathes past the camera.
TEST_F(BurnerPlayed, ItsFlamesLeaveThePictureToBeSeen) {
    constexpr s32 SCREEN = 320;
    begin();
    provoke({FIGHT_BREATHES, {-6200, -3200, 9800}, 2400, 4});
    s32 widest = 0;
    EXPECT_TRUE(holdUntil(0, [&] {
        heal();
        widest = std::max(widest, _widestFlame());
        return isApproaching() && isFree();
    }));
    // 0 would mean that no flame was found at all, and the upper limit of 2 * 320 = 640 would then
    // hold without proving anything.
    EXPECT_GT(widest, 0);
    EXPECT_LT(widest, 2 * SCREEN);
}

TEST_F(BurnerPlayed, LetsHerFireWhenSheStrugglesAndGoesWithItsRoom) {
    begin();
    provoke(SQUEEZE);
    EXPECT_TRUE(holdUntil(0, [] { return work().isAsked; }));
    // Each press is followed by a release, so that the next one counts as new. The loop ends early
    // once the struggle has made it pause.
    for (s32 i = 0; i != 60 && !work().pauseFrames; i++) {
        heal();
        hold(PAD_CROSS);
        hold(0);
    }
    EXPECT_TRUE(holdUntil(
        0, [] { return work().pauseFrames > 0; }, 100));
    EXPECT_EQ(actor().state, PLAYER_ACTOR_SCRIPTED_ATTACK_STATE);
    enemyOf(burner())->hp -= 100;
    EXPECT_TRUE(holdUntil(0, [] { return work().flames[0].isAlive; })) << "it breathes fire at her";

    // Read before the burner is destroyed, since work() needs it. Destroying it in the middle of
    // the hold must still give back control and this view.
    const u8 view = work().viewBefore;
    enemyDestroy(enemyOf(burner()), burner());
    hold(0, 30);
    EXPECT_TRUE(isFree());
    EXPECT_EQ(gGameSession->location.view, view);
    EXPECT_NEAR(place()[1], -3200, 40);
}

/// How many texels of its skin glow.
s64 _glowing() {
    // Looks at the lowest four bits of a word, so that a word counts once at most: 0x1238 gives 8
    // and counts, 0x1237 gives 7 and doesn't.
    constexpr u16 FIRST_OF_FIRE = 8, TONES = 16;
    RECT skin = {384, 256, 30, 130};
    std::vector<u16> words(static_cast<size_t>(skin.w * skin.h));
    StoreImage(&skin, words.data());
    // StoreImage only queues the transfer; the words may be read once DrawSync(0) has waited for
    // it.
    DrawSync(0);
    return std::ranges::count_if(words, [](u16 word) { return word % TONES >= FIRST_OF_FIRE; });
}

TEST_F(BurnerPlayed, ItsSkinBreaksOpenWhenItGrowsWeak) {
    // Has to lie below 35 percent of hpMax, where _act() sets isWeak, and above 0, or it would die
    // instead.
    constexpr s16 WEAK = 1500;
    begin();
    EXPECT_EQ(_glowing(), 0);
    enemyOf(burner())->hp = WEAK;
    EXPECT_TRUE(holdUntil(0, [] { return work().hasShownWeakness && isApproaching(); }));
    EXPECT_GT(_glowing(), 200);
}

TEST_F(BurnerPlayed, FallsAndSinks) {
    begin();
    enemyOf(burner())->hp = 0;
    EXPECT_TRUE(holdUntil(
        0, [] { return gameFlagGetNibble(GAME_FLAG_BURNER_DEFEATED) == 1; }, 2000));
    EXPECT_TRUE(pressUntil(PAD_CROSS, [] { return !burner(); })) << "she reads what it brought";
    EXPECT_TRUE(pressUntil(PAD_CROSS, mayWalk));
}

TEST_F(BurnerPlayed, LeavesWhenSheTakesTooLong) {
    begin();
    provoke(_gAttacks[0]);
    // The next _act() counts this down to -1, and a negative value is what _beginWeakness() takes
    // for time run out.
    work().framesLeft = 0;
    enemyOf(burner())->hp = 1000;
    EXPECT_TRUE(holdUntil(0, [] { return !isFighting(); }));
    EXPECT_TRUE(holdUntil(
        0, [] { return !burner(); }, 2500));
    EXPECT_EQ(gGameSession->location.variant, 4);
    EXPECT_FALSE(gameFlagGetNibble(GAME_FLAG_BURNER_DEFEATED));
}

// --- Whatever it does, a death ends it well

class BurnerPlayedIn : public BurnerPlayed, public testing::WithParamInterface<Attack> {
protected:
    /// In the middle of it, or once it has her.
    void beginAttack() {
        begin();
        provoke(GetParam());
        const s32 first = framesPlayed;
        EXPECT_TRUE(holdUntil(0, [&] { return GetParam().holdsHer ? hasHer() : framesPlayed > first + 20; }));
    }
};

TEST_P(BurnerPlayedIn, ItsDeathBeginsItsLastScene) {
    beginAttack();
    enemyOf(burner())->hp = 0;
    EXPECT_TRUE(holdUntil(
        0,
        [] {
            // She has to live: _die() gives the burner hp again when she is dead, and its last
            // scene would not begin.
            heal();
            return !isFighting();
        },
        1500));
    EXPECT_TRUE(gGameSession->eventState);
    EXPECT_FALSE(hasHer());
}

TEST_P(BurnerPlayedIn, HerDeathEndsTheGame) {
    beginAttack();
    // What holds her kills her itself, and shows it before the game may notice.
    const bool isKilled = GetParam().holdsHer && GetParam().hurts;
    // Becomes 1 or 0. With 1, the next damage from the hold kills her, and death checks must be
    // suppressed meanwhile. With 0 she is dead at once, and the game may notice without delay.
    gPlayerStatus.hp = isKilled;
    EXPECT_TRUE(holdUntil(0, [] { return gPlayerStatus.hp <= 0; }));
    EXPECT_EQ(gGameSession->suppressDeathChecks, isKilled);
    EXPECT_TRUE(holdUntil(0, [] { return gGameSession->deathVariant != 0; }));
}

// The state's number names each test, so no two rows may have the same state.
INSTANTIATE_TEST_SUITE_P(EachAttack, BurnerPlayedIn, testing::ValuesIn(_gAttacks),
                         [](const auto& attack) { return std::to_string(attack.param.state); });

} // namespace
