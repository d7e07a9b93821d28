// The range for firearms: whether what the heroine and Darro fire hits a post that stands still, from arm's
// length to 4000 away, at their feet and high up, and whether they hold their weapons still. A firearm is a
// row. Less than 95 of 100 hits fail, and so does a hand that shakes by more than a degree, unless the row
// says why.
//
//     ./test -R Range                                             # with the creatures' part of it
//     cd build && ./kesra_tests --gtest_filter='Range*Firearm*'   # prints the table
#include "actors/actor_800100/actor_800100.h"
#include "gameplay/combat/combat.h"
#include "gameplay/combat/targets.h"
#include "gameplay/heroine/aim_fixture.h"
#include "gameplay/heroine/companion_fixture.h"
#include "gameplay/heroine/player_actor.h"
#include "gameplay/items/equipment.h"
#include "gameplay/items/item_inventory.h"
#include "gameplay/scenes/enemy.h"
#include "main/models/coord_math.h"
#include "main/models/gfx.h"

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <filesystem>
#include <fstream>
#include <numbers>
#include <string>
#include <vector>

namespace {

// Takes a firearm through measure(), which goes over three posts and the distances below and hands
// each pair to shoot(). That one has begin() set up the room, takes shake() before the first
// round, then steps the frames with fires() and aims() while it counts rounds and hits. HerFirearm
// and DarrosFirearmRange supply these hooks: hers press a button of the pad, his let him act and
// put him back in his place. Both refill the magazine around each frame of fire, so it doesn't run
// dry over a series.
constexpr s32 DISTANCES[] = {450, 550, 700, 900, 1100, 1300, 1600, 2000, 2500, 3000, 4000};

/// Where a post hangs, and from which distances it is shot at.
struct Post {
    const char* name;
    // Also the key by which measure() finds an excuse, so an excuse must have exactly the height
    // of the usual post it stands in for.
    s32 up;
    // Both ends belong to the range: FALLS_EARLY, from 1300 to 2500, is shot at from 1300, 1600,
    // 2000 and 2500.
    s32 nearest = 0, farthest = 4000;
    const char* why = nullptr; // a firearm needn't hit it from others
};
constexpr Post AT_THE_FEET = {"at the feet", 150, 550}; // vermin gets no nearer
constexpr Post AHEAD = {"ahead", 800};
constexpr Post HIGH_UP = {"high up", 2400, 900}; // nobody bends back any farther

// This and the posts below are excuses. One takes the place of the usual post of the same height,
// with its own range of distances and a reason that is printed in the row.
constexpr Post FROM_THE_HIP = {"high up", 2400, 1300, 4000, "it is held at the hip"};
constexpr Post LOBBED_FROM_THE_HIP = {"high up", 2400, 2000, 4000,
                                      "it is held at the hip, and a grenade falls"};
constexpr Post LOBBED_HIGH_UP = {"high up", 2400, 1100, 4000, "a grenade falls"};
constexpr Post FALLS_EARLY = {"high up", 2400, 1300, 2500, "its grenades fall early"};
constexpr Post LOBBED_FAR = {"at the feet", 150, 700, 4000, "it would fly over it"};

class FirearmRange : public AimTest {
protected:
    using AimTest::AimTest;

    /// A room in which the shooter stands by the western wall, so far from the post, and aims at it.
    virtual void begin(s32 distance, s32 up) = 0;
    // Whose weapon line() reads. It is asked anew each time, so begin() may set up another actor
    // for each distance.
    virtual GameActor& shooter() const = 0;
    /// A frame with a full magazine; true when a round left it.
    virtual bool fires() = 0;
    /// A frame in which nobody fires.
    virtual void aims() { hold(0, 1); }

    // The post hangs at the same Z and `distance` farther along X, so the farthest one is at
    // ROOM_WEST + 4400.
    static constexpr s32 X = ROOM_WEST + 400, Z = ROOM_MIDDLE_Z - 400;

    // Y grows downwards, so a higher post gets a smaller coordinate: 150 up gives 550, 800 gives
    // -100 and 2400 gives -1700. The second enemy leaves the list of targets, so that the aim
    // doesn't go to it instead of the post.
    static void placePost(s32 distance, s32 up) {
        constexpr s32 MIDDLE = 700;
        placeAt(enemy(0)->coord->coord, X + distance, MIDDLE - up, Z);
        enemy(0)->coord->composeStamp = 0;
        worldTargetUnlinkNode(&enemy(1)->node);
    }

    // Shoots at the three posts and writes a row for each to the console and to a file in `range`,
    // below the working directory. `nearest` is a limit of the shooter's own and can only narrow a
    // post's range. The checks are EXPECTs and come after the output, so a row that fails is still
    // in the table and the next post is still tried.
    void measure(const char* name, const std::vector<Post>& excuses, s32 nearest = 0) {
        std::filesystem::create_directory("range");
        std::ofstream file(std::string("range/") + name + ".txt");
        for (const Post& usual : {AT_THE_FEET, AHEAD, HIGH_UP}) {
            // An excuse whose height matches none of the three usual posts is passed over in
            // silence.
            const auto excuse = std::ranges::find(excuses, usual.up, &Post::up);
            const Post& post = excuse == excuses.end() ? usual : *excuse;
            Tally all;
            std::string misses;
            for (const s32 distance : DISTANCES) {
                // The stricter of the two near limits counts: with Darro's 900, the post at the
                // feet loses 550 and 700 as well, and eight distances are left.
                if (distance < std::max(post.nearest, nearest) || distance > post.farthest) {
                    continue;
                }
                const Tally here = shoot(distance, post.up);
                all.rounds += here.rounds;
                all.hits += here.hits;
                all.shake = std::max(all.shake, here.shake);
                // Only distances with a miss are added, such as ", 17 from 2500", so a clean row
                // ends after the shake.
                if (here.hits < here.rounds) {
                    misses += ", " + std::to_string(here.hits) + " from " + std::to_string(distance);
                }
            }
            char line[200];
            std::snprintf(line, sizeof line, "%3d%%  %3d of %3d  %-20s %-12s shakes by %.1f degrees",
                          100 * all.hits / std::max(all.rounds, 1), all.hits, all.rounds, name, post.name,
                          all.shake);
            // The misses are joined on as a string, because their length depends on the number of
            // distances and could outgrow the buffer.
            std::string row = line + misses;
            if (post.why) {
                row += " (only from " + std::to_string(post.nearest) + " to " +
                       std::to_string(post.farthest) + ": " + post.why + ')';
            }
            std::puts(row.c_str());
            file << row << '\n';
            // Without a round the next check would hold, as 0 >= 0.
            EXPECT_GT(all.rounds, 0) << row;
            // Multiplied out, so that nothing is rounded: of 220 rounds 209 must hit, as 100 * 209
            // = 20900 = 95 * 220. The percentage in the row is cut to a whole number and is only
            // for reading.
            EXPECT_GE(100 * all.hits, 95 * all.rounds) << row;
            EXPECT_LE(all.shake, 1) << row;
        }
    }

private:
    struct Tally {
        s32 rounds = 0, hits = 0;
        double shake = 0; // degrees
    };

    // Fires up to 20 rounds at one post and credits a round with one hit at most, however many
    // contacts it makes. FRAMES_MAX ends the series if the shooter doesn't get to fire, and the
    // rounds that are missing then don't count as misses.
    Tally shoot(s32 distance, s32 up) {
        constexpr s32 ROUNDS = 20, FRAMES_MAX = 3000, LANDS_FRAMES = 60;
        begin(distance, up);
        // The shake is taken first, while nobody has fired, so recoil isn't part of it.
        Tally tally = {.shake = shake()};
        bool isUnderWay = false;
        s32 last = 0;
        // After the last round the loop goes on until 60 frames have passed since it left, as a
        // grenade needs time to come down.
        for (s32 i = 0; i < FRAMES_MAX && (tally.rounds < ROUNDS || i < last + LANDS_FRAMES); i++) {
            // Emptied before the frame, so that what is found afterwards was hit in this frame.
            hits.clear();
            if (tally.rounds == ROUNDS) {
                aims();
            } else if (fires()) {
                tally.rounds++;
                isUnderWay = true;
                last = i;
            }
            // Comes after fires(), so a round that hits in the frame in which it leaves counts
            // too. The flag then goes down until the next round, and the other pellets of a shell
            // add nothing.
            if (isUnderWay && std::ranges::any_of(hits, _isRound)) {
                tally.hits++;
                isUnderWay = false;
            }
        }
        return tally;
    }

    /// Neither her body nor Darro's flame.
    static bool _isRound(s32 key) {
        constexpr s32 FLAME = 0x21C9E;
        // The kind is in the bits from 16 up. The flame's key has a 2 there, as the gunblade's
        // 0x2171B has, so the kind alone wouldn't keep it out.
        return key >> 16 == WORLD_COLLISION_KIND_PLAYER_ATTACK && key != FLAME;
    }

    /// By how much the line of fire swings to and fro: a single step to a target isn't meant.
    double shake() {
        constexpr s32 FRAMES = 20;
        double most = 0, lastStep = 0;
        SVECTOR last = line();
        for (s32 i = 0; i != FRAMES; i++) {
            aims();
            const SVECTOR now = line();
            // A length of 4096 is 1, and for small angles the distance between two directions is
            // the angle in radians. A degree is a step of about 71 units.
            const double step = std::hypot(now.vx - last.vx, now.vy - last.vy, now.vz - last.vz) / 4096;
            // The smaller of two steps in a row counts. A single jump between still frames gives
            // min(jump, 0) = 0, while steps of 0.02 and 0.03 give 0.02, about 1.1 degrees.
            most = std::max(most, std::min(step, lastStep));
            lastStep = step;
            last = now;
        }
        return most * 180 / std::numbers::pi;
    }
    // The direction is the Z axis of the weapon's matrix, so this measures the weapon and not the
    // actor's yaw.
    SVECTOR line() const {
        SVECTOR ahead;
        gfxReadMatrixZAxis(&shooter().weaponCollisionCoord.workm, &ahead);
        return ahead;
    }
};

// The row's name becomes the end of the test's name, so it has to be unique in its table and made
// of letters, digits and underscores.
constexpr auto _nameOf = [](const auto& row) { return std::string(row.param.name); };

// --- Hers

struct Firearm {
    const char* name;
    ItemId weapon;
    std::vector<Post> excuses = {};
    // PAD_R2 is for the rows that fire with the secondary attack: the launcher under the rifle and
    // the shotgun in the gunblade.
    u16 button = PAD_R1;
};

const Firearm _gFirearms[] = {
    {"P08Snail", INVENTORY_ITEM_P08_SNAIL_MAGAZINE},
    {"M93R", INVENTORY_ITEM_M93R},
    {"M950", INVENTORY_ITEM_M950},
    {"P08", INVENTORY_ITEM_P08},
    {"P229", INVENTORY_ITEM_P229},
    {"Mongoose", INVENTORY_ITEM_MONGOOSE},
    {"GrenadePistol", INVENTORY_ITEM_GRENADE_PISTOL},
    {"MM1", INVENTORY_ITEM_MM1, {LOBBED_FAR, LOBBED_HIGH_UP}},
    {"PA3", INVENTORY_ITEM_PA3},
    {"SP12", INVENTORY_ITEM_SP12},
    {"AS12", INVENTORY_ITEM_AS12},
    {"M4A1", INVENTORY_ITEM_M4A1_RIFLE},
    {"M4A1Plus1", INVENTORY_ITEM_M4A1_PLUS_1},
    {"M4A1Plus2", INVENTORY_ITEM_M4A1_PLUS_2},
    {"M4A1Hammer", INVENTORY_ITEM_M4A1_HAMMER},
    {"M4A1Bayonet", INVENTORY_ITEM_M4A1_BAYONET},
    {"M4A1Grenade", INVENTORY_ITEM_M4A1_GRENADE},
    {"M4A1Launcher", INVENTORY_ITEM_M4A1_GRENADE, {FALLS_EARLY}, PAD_R2},
    {"M4A1Pyke", INVENTORY_ITEM_M4A1_PYKE},
    {"M4A1Javelin", INVENTORY_ITEM_M4A1_JAVELIN},
    {"M249", INVENTORY_ITEM_M249, {FROM_THE_HIP}},
    {"Hypervelocity", INVENTORY_ITEM_HYPERVELOCITY, {FROM_THE_HIP}},
    {"Gunblade", INVENTORY_ITEM_GUNBLADE, {FROM_THE_HIP}, PAD_R2},
    {"MP5A5", INVENTORY_ITEM_MP5A5},
};

class HerFirearm : public FirearmRange, public testing::WithParamInterface<Firearm> {
protected:
    // FirearmRange is built before the base that holds the parameter. That works because
    // GetParam() is static and doesn't need the object.
    HerFirearm() : FirearmRange(GetParam().weapon) { leaveDrawingOut(); }

    GameActor& shooter() const override { return actor(); }

    // Starts afresh for each distance, so neither the rounds nor the pose of the last series carry
    // over. The 60 frames at the end give her time to turn and raise the weapon before shake()
    // measures it.
    void begin(s32 distance, s32 up) override {
        constexpr s32 EAST = 1024, ASIDE = 500;
        start(0);
        equipmentInitializeWeaponSupplies();
        for (const auto* const options :
             {&gEquipmentWeaponPrimaryLoadOptions, &gEquipmentWeaponSecondaryLoadOptions}) {
            // The tables begin with the first weapon, hence the subtraction. The first kind of
            // round that a weapon accepts is the one it is tested with.
            const u8 rounds = options->rows[GetParam().weapon - ITEM_FIRST_WEAPON].acceptedItemIds[0];
            inventoryGiveItem(inventoryCarriedRange(), rounds, 50);
            equipmentLoadWeaponConsumable(inventoryCarriedRange(), GetParam().weapon, rounds,
                                          EQUIPMENT_WEAPON_LOAD_TO_CAPACITY);
        }
        equipmentSyncPrimaryAttackSelector();
        // With 4096 to a full turn, 500 is about 44 degrees away from the post.
        placePlayer(X, Z, EAST + ASIDE); // she has to turn
        placePost(distance, up);
        aim();
        hold(0, 60);
        // Back to the start of the rhythm, so the first frame of fires() presses the button.
        mFrame = 0;
    }

    bool fires() override {
        constexpr s32 HOLDS = 20, LETS_GO = 4; // the button, for those that fire once each time
        const bool isCharged = GetParam().weapon == INVENTORY_ITEM_HYPERVELOCITY;
        EquipmentWeaponLoad& load = *equipmentGetWeaponLoad(GetParam().weapon);
        // Chooses the load to watch. The launcher's grenades are a secondary load; the gunblade
        // also fires with R2, but its shells are the primary one, which is where an empty
        // secondary load leads.
        u8& left = GetParam().button == PAD_R2 && load.secondaryQty ? load.secondaryQty : load.primaryQty;
        const u8 full = left;
        // Pressed in frames 0 to 19 and released in 20 to 23, then over again, so a weapon that
        // fires once for each press gets a new one every 24 frames. The Hypervelocity's button
        // stays down throughout.
        hold(isCharged || mFrame++ % (HOLDS + LETS_GO) < HOLDS ? GetParam().button : u16{0}, 1);
        const bool hasFired = left < full;
        // Put back after the comparison, so the next frame begins with the same number. However
        // much the load has dropped, the frame counts as one round.
        left = full;
        return hasFired;
    }

private:
    s32 mFrame = 0;
};

TEST_P(HerFirearm, HitsAPost) {
    measure(GetParam().name, GetParam().excuses);
}
INSTANTIATE_TEST_SUITE_P(Range, HerFirearm, testing::ValuesIn(_gFirearms), _nameOf);

// --- Darro's. He does as he likes, but is put back when he goes away

struct DarrosFirearm {
    const char* name;
    // Chooses the firearm he carries, by way of the save data.
    s8 variant;
    std::vector<Post> excuses = {};
};
const DarrosFirearm _gDarrosFirearms[] = {
    {"DarrosP229", 1},
    {"DarrosMM1", 2, {LOBBED_FROM_THE_HIP}},
    {"DarrosM950", 3},
    {"DarrosM4A1", 4},
};

class DarrosFirearmRange : public FirearmRange, public testing::WithParamInterface<DarrosFirearm> {
protected:
    // The gunblade is only what she carries. No button is pressed in this class, so she doesn't
    // attack and the rounds that hit are his.
    DarrosFirearmRange() : FirearmRange(INVENTORY_ITEM_GUNBLADE) { leaveDrawingOut(); }

    GameActor& shooter() const override { return TestCompanion::actor(); }

    // She stands at the northern wall, off the line between Darro and the post. He starts with yaw
    // 0 while the post is at 1024, so he has to turn, and he gets 90 frames for that and for
    // raising his firearm.
    void begin(s32 distance, s32 up) override {
        TestCompanion::join();
        gMcSaveData[0].state.companionVariant = GetParam().variant;
        gMcSaveData[0].state.companionHp = gMcSaveData[0].state.companionHpMax = 100;
        start(0);
        placePlayer(ROOM_MIDDLE_X, ROOM_NORTH - 500, 2048);
        placePost(distance, up);
        TestCompanion::standAt(X, Z, 0);
        sceneEngageBattle();
        for (s32 times = 0; times != RAISES_FRAMES; times++) {
            aims();
        }
    }

    void aims() override {
        stay();
        // Renewed before each frame, so the cooldown doesn't run out and he goes on aiming without
        // a shot.
        shooter().attackControl.cooldownTicks = 2;
        hold(0, 1);
    }

    bool fires() override {
        GameActor& he = shooter();
        stay();
        u8& left = he.companionWork->activity.combat.attacksRemaining;
        // Filled up before the frame, so a smaller number afterwards means that he fired in it,
        // and he has no cause to reload.
        left = companionRounds();
        hold(0, 1);
        return left < companionRounds();
    }

    static constexpr s32 NEAREST = 900; // else he runs away

private:
    static constexpr s32 RAISES_FRAMES = 90;

    // Undoes his walking about, in the three states that would change the distance. He keeps his
    // yaw, so the aim needn't start over, and is sent back to decide anew. In other states he is
    // left alone, as a restart would cut off his shot.
    void stay() {
        using namespace actor_800100;
        const u16 state = shooter().state;
        if (state == DARRO_RETREAT || state == DARRO_APPROACH || state == DARRO_SCAN) {
            TestCompanion::standAt(X, Z, shooter().rotation.vy);
            companionEnterState(TestCompanion::task(), DARRO_DECIDE);
        }
    }
};

TEST_P(DarrosFirearmRange, HitsAPost) {
    measure(GetParam().name, GetParam().excuses, NEAREST);
}
INSTANTIATE_TEST_SUITE_P(Range, DarrosFirearmRange, testing::ValuesIn(_gDarrosFirearms), _nameOf);

} // namespace
