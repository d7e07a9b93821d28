// What hangs below the heroine's rifle, and the grenades that launchers fire.
#include "gameplay/effects/effect.h"
#include "gameplay/heroine/aim_fixture.h"
#include "gameplay/heroine/player_actor.h"
#include "gameplay/heroine/player_weapon.h"
#include "gameplay/items/equipment.h"
#include "gameplay/items/item_inventory.h"
#include "main/saves/savedata.h"
#include "main/tasks/task.h"
#include "stages/saltreach/saltreach_areas.h"
#include "weapons/shared/flamethrower.h"
#include "weapons/shared/rifle_addon.h"

#include <algorithm>
#include <ostream>

namespace {

class RifleAddOnTest : public AimTest {
protected:
    // The weapon is kept besides being handed to AimTest, since the loads are looked up by its
    // item.
    explicit RifleAddOnTest(ItemId weapon) : AimTest(weapon), mWeapon(weapon) {}

    void startLoaded() {
        // Thirty rounds go into the rifle itself. The add-on is loaded before the weapon's attack
        // is reset, so the reset comes with both loads in place.
        start(30);
        loadAddOn();
        playerActorResetWeaponAttack(player(), gPlayerStatus.weapon);
    }
    void loadAddOn() const {
        equipmentInitializeWeaponSupplies();
        // Only the launcher's load is written out, with a single grenade, so that one shot empties
        // it. The other add-ons take what equipmentInitializeWeaponSupplies gives them.
        if (mWeapon == INVENTORY_ITEM_M4A1_GRENADE) {
            *equipmentGetWeaponLoad(mWeapon) = {.primaryItemId = INVENTORY_ITEM_556_RIFLE_ROUND,
                                                .primaryQty = 30,
                                                .secondaryItemId = INVENTORY_ITEM_GRENADE_ROUND,
                                                .secondaryQty = 1};
        }
    }
    // Goes through the consuming function but only queries: the bayonet's row, which spends 0,
    // relies on two calls giving the same number.
    s32 charge() const { return equipmentConsumeWeaponLoad(mWeapon, EQUIPMENT_WEAPON_LOAD_QUERY_SECONDARY); }
    /// Up to the frame in which the add-on begins.
    void useAddOn() {
        aim();
        // Sounds made while aiming are dropped, so a test sees only those of the add-on.
        sounds.clear();
        while (actor().statePhase < ADD_ON_WORKS) {
            // Keeps an add-on that never starts from hanging the test. The limit is on the running
            // frame number, not on the frames spent here, and a failure leaves this helper only,
            // not the test that called it.
            ASSERT_LT(frame, 90);
            hold(PAD_R2, 1);
        }
    }
    static void removePosts() {
        // Unlinking the head moves the list on, so this ends when no enemy body is left for a shot
        // to meet.
        while (gWorldCollisionEnemyBodyListHead) {
            worldCollisionUnlinkBody(gWorldCollisionEnemyBodyListHead);
        }
    }

private:
    ItemId mWeapon;
};

// --- Those that strike with the weapon itself

struct Strike {
    const char* name;
    ItemId weapon;
    s32 key;
    // Reach is the distance in z between the two ends of the weapon's shape; radius is that of end
    // 0.
    s32 reach, radius;
    s32 first, frames; // hits then, counted from the frame in which it begins
    s32 sound, soundFrame;
    // Taken from the secondary load; the bayonet uses none.
    s32 spent;
};
std::ostream& operator<<(std::ostream& out, const Strike& strike) {
    return out << strike.name;
}
// The bayonet, for example, is first armed in frame 18 and for 10 frames in all. The javelin's
// reach and radius are the same as those the rifle has for its own shots.
constexpr Strike _gStrikes[] = {
    {"hammer", INVENTORY_ITEM_M4A1_HAMMER, 0x2191C, 2560, 1024, 2, 1, 0x20190005, 0, 1},
    {"bayonet", INVENTORY_ITEM_M4A1_BAYONET, 0x21A1D, 832, 256, 18, 10, 0x201A0006, 18, 0},
    {"javelin", INVENTORY_ITEM_M4A1_JAVELIN, 0x21D1F, 11776, 256, 6, 28, 0x201D0005, 0, 1},
};

class RifleStrike : public RifleAddOnTest, public testing::WithParamInterface<Strike> {
protected:
    RifleStrike() : RifleAddOnTest(GetParam().weapon) {}

    static s32 reach() { return actor().weaponShape.ends[0].vz - actor().weaponShape.ends[1].vz; }
};

// Watches the weapon's body for 60 frames from the add-on's start and notes those in which it can
// hit. The posts are removed first, so that no contact adds sounds or changes the course of the
// strike.
TEST_P(RifleStrike, KeepsToItsRowAndLeavesTheRifleAsItWas) {
    const Strike& row = GetParam();
    startLoaded();
    const s32 charged = charge();
    useAddOn();
    removePosts();
    const s32 start = frame;
    std::vector<s32> frames;
    for (s32 i = 0; i < 60; i++) {
        const WorldCollisionBody& weapon = actor().collisionBodies[GAME_ACTOR_BODY_WEAPON];
        if (weapon.flags & WORLD_COLLISION_BODY_PAIR_ENABLED) {
            // Noted before the next frame is run, so the frame in which the add-on begins counts
            // as 0.
            frames.push_back(frame - start);
            EXPECT_EQ(weapon.key, row.key);
            EXPECT_EQ(reach(), row.reach);
            EXPECT_EQ(actor().weaponShape.end0Radius, row.radius);
        }
        hold(0, 1);
    }
    // Has to stop the test on failure, as the next line reads the first element; the check of the
    // sounds below does the same for sounds[0].
    ASSERT_EQ(frames.size(), static_cast<size_t>(row.frames));
    EXPECT_EQ(frames[0], row.first);
    EXPECT_EQ(charged - charge(), row.spent);
    ASSERT_EQ(soundIds(), std::vector<s32>{row.sound});
    EXPECT_EQ(sounds[0].frame - start, row.soundFrame);
    EXPECT_EQ(actor().state, PLAYER_ACTOR_NORMAL_AIM_STATE);

    // One press of the rifle's own trigger fires three rounds, 30 to 27, and must bring back the
    // rifle's shape after the add-on changed it.
    hold(PAD_R1, 1);
    hold(0, 40);
    EXPECT_EQ(rounds(), 27);
    EXPECT_EQ(reach(), 11776);
    EXPECT_EQ(actor().weaponShape.end0Radius, 256);
}

INSTANTIATE_TEST_SUITE_P(All, RifleStrike, testing::ValuesIn(_gStrikes));

class Bayonet : public RifleAddOnTest {
protected:
    Bayonet() : RifleAddOnTest(INVENTORY_ITEM_M4A1_BAYONET) {}
};

// Here the posts stay, so that the blade has something to meet.
TEST_F(Bayonet, GratesInWhoeverItMeets) {
    startLoaded();
    useAddOn();
    hold(0, 60);
    EXPECT_FALSE(hits.empty());
    // Every hit has to carry the bayonet's key, none the rifle's.
    EXPECT_EQ(std::count(hits.begin(), hits.end(), 0x21A1D), static_cast<s32>(hits.size()));
    // At least six starts: the sound repeats while the blade is in contact, and is another than
    // the one sound of a strike that meets nothing.
    EXPECT_GT(std::count_if(sounds.begin(), sounds.end(),
                            [](const StartedSound& sound) { return sound.id == 0x201A0005; }),
              5);
}

class Hammer : public RifleAddOnTest {
protected:
    Hammer() : RifleAddOnTest(INVENTORY_ITEM_M4A1_HAMMER) {}

    // Spawns the impact flash on her own root, as if a hammer had struck her.
    static Task* strikeHer() {
        return effectSpawn(EFFECT_M4A1_HAMMER_IMPACT_FLASH, &playerActorRoot(player()), 1, nullptr)->task;
    }
};

// The effect count tells who is alive. With the glow counted in `effects`, taking the equipment
// away ends glow and bolt together and leaves one fewer. A bolt spawned without a glow brings the
// count back up, still lives after 20 frames and is gone by 30.
TEST_F(Hammer, ItsBoltsEndWithItsGlowAndDoWithoutIt) {
    startLoaded();
    hold(0, 2);
    const Task* const glow = actor().weaponEffectTask;
    ASSERT_TRUE(glow);
    const s16 effects = gRoomEffectState->effectCount;
    const Task* const bolt = strikeHer();
    hold(0, 2);
    // Being the glow's child is what makes the bolt end with it.
    EXPECT_EQ(bolt->parent, glow);
    playerActorRemoveEquipment();
    hold(0, 2);
    EXPECT_EQ(gRoomEffectState->effectCount, effects - 1);
    strikeHer();
    hold(0, 20);
    EXPECT_EQ(gRoomEffectState->effectCount, effects);
    hold(0, 10);
    EXPECT_EQ(gRoomEffectState->effectCount, effects - 1);
}

// --- The flamethrower

class Pyke : public RifleAddOnTest {
protected:
    Pyke() : RifleAddOnTest(INVENTORY_ITEM_M4A1_PYKE) {}

    // The nozzle's setting is kept in the effect task's first spawn argument. The effect must
    // exist when this is called.
    static s32 flame() { return actor().weaponEffectTask->spawnArg1.value; }
    /// The flames that can still hurt somebody.
    static std::vector<s32> radii() {
        std::vector<s32> found;
        for (const WorldCollisionBody* body = gWorldCollisionPlayerAttackListHead; body; body = body->next) {
            if (body->key == 0x21C1E) {
                found.push_back(body->radius);
            }
        }
        // Sorted by size, so the order of the collision list doesn't matter to the comparison.
        std::sort(found.begin(), found.end());
        return found;
    }
};

// Follows the nozzle from pilot light to fire and back, then to off when the fuel is spent.
TEST_F(Pyke, BurnsAsLongAsItsButtonIsHeldAndThereIsFuel) {
    startLoaded();
    const s32 fuel = charge();
    EXPECT_EQ(flame(), FLAMETHROWER_PILOT);
    useAddOn();
    hold(PAD_R2, 6);
    EXPECT_EQ(flame(), FLAMETHROWER_FIRE);
    EXPECT_FALSE(hits.empty());
    EXPECT_EQ(hits[0], 0x21C1E);
    hold(PAD_R2, 40);
    // Fuel goes by time, not by flame: 46 frames of holding the button cost 3 charges, and the 70
    // frames without it cost none.
    EXPECT_EQ(fuel - charge(), 3);
    hold(0, 70);
    EXPECT_EQ(fuel - charge(), 3);
    EXPECT_EQ(flame(), FLAMETHROWER_PILOT);
    EXPECT_EQ(actor().state, PLAYER_ACTOR_NORMAL_AIM_STATE);

    // With one charge left the flame dies while the button is still held, and the pilot light goes
    // out too.
    equipmentGetWeaponLoad(INVENTORY_ITEM_M4A1_PYKE)->secondaryQty = 1;
    hold(PAD_R2, 40);
    EXPECT_EQ(flame(), FLAMETHROWER_OFF);
}

TEST_F(Pyke, ItsFlamesGrowAndEndAtWalls) {
    startLoaded();
    useAddOn();
    // Without posts the flames fly on until they reach a wall.
    removePosts();
    hold(PAD_R2, 5);
    // A flame starts at 256 and gains 32 a frame, so five frames of fire leave one of each size up
    // to 256 + 4 * 32 = 384. Older, larger ones may follow, which is why just the beginning is
    // compared.
    const std::vector<s32> grown = {256, 288, 320, 352, 384};
    const std::vector<s32> found = radii();
    ASSERT_GE(found.size(), grown.size());
    EXPECT_TRUE(std::equal(grown.begin(), grown.end(), found.begin()));
    // The east wall is nearer than 21 frames of flight: what has met it floats, but no longer hurts.
    hold(0, 40);
    EXPECT_TRUE(radii().empty());
}

/// Her companion's module has the same one, with numbers of its own.
TEST_F(Pyke, HasATwinInOtherHands) {
    startLoaded();
    // The heroine's task stands in for the companion's, and the slot is emptied again at the end
    // so that it doesn't outlast the test.
    gameSetTaskSlot(player(), GAME_TASK_SLOT_COMPANION);
    const EffectWork* const nozzle =
        effectSpawn(EFFECT_COMPANION_WEAPON_FLARE, &playerActorRoot(actor().equipmentTasks[1]),
                    FLAMETHROWER_FIRE, nullptr);
    ASSERT_TRUE(nozzle);
    hold(0, 4);
    s32 flames = 0;
    for (const WorldCollisionBody* body = gWorldCollisionPlayerAttackListHead; body; body = body->next) {
        // The companion's flames differ from the heroine's 0x21C1E by 0x80 in the key.
        flames += body->key == 0x21C9E;
    }
    EXPECT_GE(flames, 2);
    gameSetTaskSlot(nullptr, GAME_TASK_SLOT_COMPANION);
}

// --- Grenades

class LauncherGrenades : public RifleAddOnTest {
protected:
    LauncherGrenades() : RifleAddOnTest(INVENTORY_ITEM_M4A1_GRENADE) {}

    static const WorldCollisionBody* grenade() {
        for (const WorldCollisionBody* body = gWorldCollisionPlayerAttackListHead; body; body = body->next) {
            // The rifle's own body may be in the same list, and a body without a key can't be a
            // grenade.
            if (body != &actor().collisionBodies[GAME_ACTOR_BODY_WEAPON] && body->key) {
                return body;
            }
        }
        return nullptr;
    }
    /// Frames until it is gone.
    s32 watch(u16* widest) {
        s32 frames = 0;
        // The blast has a body in the list as well, so it is part of both the frame count and the
        // widest radius. A grenade that never goes away gives 100.
        for (*widest = 0; grenade() && frames < 100; frames++) {
            *widest = std::max(*widest, grenade()->radius);
            hold(0, 1);
        }
        return frames;
    }
};

struct Round {
    ItemId item;
    s32 key, burstSound;
    u16 radius;
    size_t frames; // of the blast
};
constexpr Round _gRounds[] = {
    {INVENTORY_ITEM_GRENADE_ROUND, 0x21B0A, 0x201B0007, 500, 8},
    {INVENTORY_ITEM_AIRBURST, 0x21B0B, 0x211B0007, 1200, 1},
    {INVENTORY_ITEM_RIOT, 0x21B0C, 0x221B0007, 2000, 8},
};
class GrenadeRounds : public LauncherGrenades, public testing::WithParamInterface<Round> {};

// The posts are left standing so that the grenade and its blast have something to hit.
TEST_P(GrenadeRounds, BurstAsWideAndAsLongAsTheirKind) {
    const Round& round = GetParam();
    startLoaded();
    // Only the kind is changed; the quantity stays 1, hence the empty load at the end.
    equipmentGetWeaponLoad(INVENTORY_ITEM_M4A1_GRENADE)->secondaryItemId = round.item;
    useAddOn();
    ASSERT_TRUE(grenade());
    EXPECT_EQ(grenade()->key, round.key);
    u16 widest;
    watch(&widest);
    EXPECT_EQ(widest, round.radius);
    // One hit for the grenade and one for each frame of its blast: 9 for a grenade round, 2 for an
    // airburst.
    EXPECT_EQ(hits, std::vector<s32>(1 + round.frames, round.key)) << "the grenade, then its blast";
    EXPECT_EQ(charge(), 0);
    EXPECT_EQ(soundIds().back(), round.burstSound);
}
INSTANTIATE_TEST_SUITE_P(All, GrenadeRounds, testing::ValuesIn(_gRounds));

// Spawns the grenades directly, without the button or a load, to cover launchers other than the
// rifle's.
TEST_F(LauncherGrenades, KeepTheLaunchersNumberAndSound) {
    startLoaded();
    aim();
    // The key repeats the low 16 bits of the argument over 0x20000: 0x10C0B gives 0x20C0B. In the
    // last case 0x80 is added, so 0x110C0A gives 0x20C8A.
    struct {
        s32 holder, launcher, argument, key, burstSound;
    } const cases[] = {{0, 1, 0x0B0A, 0x20B0A, 0x200B0005},
                       {0, 2, 0x10C0B, 0x20C0B, 0x210C0005},
                       {1, 2, 0x110C0A, 0x20C8A, 0x40660002}};
    for (const auto& [holder, launcher, argument, key, burstSound] : cases) {
        SCOPED_TRACE(argument);
        ASSERT_TRUE(playerActorSpawnGrenadeProjectile(player(), holder, launcher, argument));
        // The grenade's body is looked for after one frame has run.
        hold(0, 1);
        ASSERT_TRUE(grenade());
        EXPECT_EQ(grenade()->key, key);
        u16 widest;
        // Waits until the grenade is gone, so that the last sound is its burst and the next case
        // starts with an empty list.
        watch(&widest);
        EXPECT_EQ(soundIds().back(), burstSound);
    }
}

struct Floor {
    const char* name;
    bool letsShotsThrough, showsHits, isWaterTower;
    bool bursts;
    // Bounds on how long grenade and blast together stay in the collision list.
    s32 least, most; // frames
};
std::ostream& operator<<(std::ostream& out, const Floor& floor) {
    return out << floor.name;
}
// Water lets the grenade through, so it lasts 65 to 75 frames; the water tower's lets shots
// through too, yet there the grenade bursts as soon as on stone.
constexpr Floor _gFloors[] = {
    {"stone", false, true, false, true, 10, 20},
    {"a damper", false, false, false, false, 2, 12},
    {"water", true, false, false, true, 65, 75}, // later, in the air
    {"the water tower's", true, false, true, true, 10, 20},
};
class GrenadeFloors : public LauncherGrenades, public testing::WithParamInterface<Floor> {};

TEST_P(GrenadeFloors, TellWhetherTheyBurst) {
    const Floor& floor = GetParam();
    startLoaded();
    // Applied before the launch, to the first three surfaces of the room.
    for (s32 i = 0; i < 3; i++) {
        surfaces()[i].probePassThrough = floor.letsShotsThrough;
        surfaces()[i].weaponImpactEnabled = floor.showsHits;
    }
    useAddOn();
    // With the posts gone only the surfaces can stop the grenade.
    removePosts();
    if (floor.isWaterTower) {
        gMcSaveData[0].state.location.area = area::SaltreachWaterTower;
        gMcSaveData[0].state.location.stage = STAGE_SALTREACH_NIGHT;
    }
    u16 widest;
    const s32 frames = watch(&widest);
    // 500 is the blast radius of the grenade round that startLoaded puts in; a grenade that
    // doesn't burst never gets that wide.
    EXPECT_EQ(widest == 500, floor.bursts);
    EXPECT_GE(frames, floor.least);
    EXPECT_LE(frames, floor.most);
}
INSTANTIATE_TEST_SUITE_P(All, GrenadeFloors, testing::ValuesIn(_gFloors));

} // namespace
