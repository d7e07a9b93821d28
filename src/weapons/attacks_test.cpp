// Every attack of every weapon for two seconds: what it spends, what is heard, and in which frames it hits. A
// weapon is added by a row.
#include "gameplay/heroine/aim_fixture.h"
#include "gameplay/heroine/player_actor.h"
#include "gameplay/heroine/player_weapon.h"
#include "gameplay/items/equipment.h"
#include "gameplay/items/item_inventory.h"

#include <algorithm>
#include <ostream>

namespace {

// Plays each row of a table of attacks one frame at a time and compares the hits, the sounds and
// the spent loads with what the row says. The fixture records sounds and hits while frames are
// held; afterwards all frames are shifted so that the weapon's first sound is frame 0. A second
// suite gives each listed weapon a single round, fires it, and presses again to see the weapon
// reload.
constexpr s32 TWO_SECONDS = 60;

/// A number of frames, so many apart from each other.
std::vector<s32> _every(s32 interval, s32 count) {
    std::vector<s32> frames;
    for (s32 i = 0; i < count; i++) {
        // The first is always 0: _every(4, 3) gives 0, 4 and 8.
        frames.push_back(i * interval);
    }
    return frames;
}

/// Frames count from the first sound of the weapon.
struct Attack {
    const char* name;
    ItemId weapon;
    u16 button;
    // Counted from the first press, not from the first sound: the button is down in the loop's
    // frames 0 to held - 1.
    s32 held;              // frames
    s32 key;               // of the weapon's body while it hits, or of what it launches
    // Empty for what launches something: the weapon's own body must then hit in no frame, and the
    // fixture's hits are checked by their key alone.
    std::vector<s32> hits; // in these frames
    s32 shot;              // the sound that comes with each of them
    // Taken from the primary and from the secondary load. A shot of the P229's battery has 0 and 1
    // here.
    s32 spent, secondSpent = 0;
    std::vector<StartedSound> others = {}; // more sounds of the weapon
    // An index into the accepted items, used for the primary and the secondary load alike.
    u8 load = 0;                           // which of the kinds that it takes
};
// Lets a failing test print the row's name instead of its bytes.
std::ostream& operator<<(std::ostream& out, const Attack& attack) {
    return out << attack.name;
}

// The M950 held for all 60 frames hits 14 times, last at 13 * 4 = 52. A 15th hit, at 56, would
// need the first sound within the loop's first four frames.
const Attack _gAttacks[] = {
    {"P08 with its snail drum", INVENTORY_ITEM_P08_SNAIL_MAGAZINE, PAD_R1, 1, 0x20101, {0}, 0x20010004, 1},
    {"M93R", INVENTORY_ITEM_M93R, PAD_R1, 1, 0x24201, _every(2, 3), 0x20020004, 3},
    {"M93R, one round", INVENTORY_ITEM_M93R, PAD_R2, 1, 0x20201, {0}, 0x20020004, 1},
    {"M950", INVENTORY_ITEM_M950, PAD_R1, TWO_SECONDS, 0x24301, _every(4, 14), 0x20030004, 14},
    {"M950, let go", INVENTORY_ITEM_M950, PAD_R1, 10, 0x24301, _every(4, 2), 0x20030004, 2},
    {"P08", INVENTORY_ITEM_P08, PAD_R1, 1, 0x20401, {0}, 0x20040004, 1},
    {"P08, held", INVENTORY_ITEM_P08, PAD_R1, TWO_SECONDS, 0x20401, _every(25, 3), 0x20040004, 3},
    {"P229", INVENTORY_ITEM_P229, PAD_R1, 1, 0x20501, {0}, 0x20050004, 1},
    {"P229's battery", INVENTORY_ITEM_P229, PAD_R2, 1, 0x24516, {0}, 0x20050005, 0, 1},
    {"Mongoose", INVENTORY_ITEM_MONGOOSE, PAD_R1, 1, 0x20907, {0}, 0x20090004, 1},
    {"grenade pistol",
     INVENTORY_ITEM_GRENADE_PISTOL,
     PAD_R1,
     1,
     0x20B0A,
     {},
     0,
     1,
     0,
     {{0x200B0004, 0}, {0x200B0005, 2}}},
    {"MM1, riot grenades",
     INVENTORY_ITEM_MM1,
     PAD_R1,
     1,
     0x20C0C,
     {},
     0,
     1,
     0,
     {{0x220C0004, 0}, {0x220C0005, 2}},
     2},
    {"PA3", INVENTORY_ITEM_PA3, PAD_R1, 1, 0x20D0D, {0}, 0x200D0005, 1, 0, {{0x200D0002, 31}}},
    {"PA3, firefly shells",
     INVENTORY_ITEM_PA3,
     PAD_R1,
     1,
     0x20D0E,
     {0},
     0x210D0005,
     1,
     0,
     {{0x210D0004, 1}, {0x210D0002, 31}},
     1},
    {"SP12, slugs", INVENTORY_ITEM_SP12, PAD_R1, 1, 0x20E0F, {0}, 0x220E0005, 1, 0, {{0x220E0002, 31}}, 2},
    {"AS12", INVENTORY_ITEM_AS12, PAD_R1, TWO_SECONDS, 0x20F0D, _every(33, 2), 0x200F0005, 2},
    {"M4A1", INVENTORY_ITEM_M4A1_RIFLE, PAD_R1, 1, 0x25010, _every(4, 3), 0x20100004, 3},
    {"M4A1, one round", INVENTORY_ITEM_M4A1_RIFLE, PAD_R2, 1, 0x21010, {0}, 0x20100004, 1},
    {"M4A1 +1", INVENTORY_ITEM_M4A1_PLUS_1, PAD_R1, 1, 0x25410, _every(4, 3), 0x20140004, 3},
    {"M4A1 +2", INVENTORY_ITEM_M4A1_PLUS_2, PAD_R1, 1, 0x25510, _every(4, 3), 0x20150004, 3},
    {"M4A1 with the hammer", INVENTORY_ITEM_M4A1_HAMMER, PAD_R1, 1, 0x25910, _every(4, 3), 0x20190004, 3},
    {"with its bayonet", INVENTORY_ITEM_M4A1_BAYONET, PAD_R1, 1, 0x25A10, _every(4, 3), 0x201A0004, 3},
    {"with the launcher", INVENTORY_ITEM_M4A1_GRENADE, PAD_R1, 1, 0x25B10, _every(4, 3), 0x201B0004, 3},
    {"with the pyke", INVENTORY_ITEM_M4A1_PYKE, PAD_R1, 1, 0x25C10, _every(4, 3), 0x201C0004, 3},
    {"with the javelin", INVENTORY_ITEM_M4A1_JAVELIN, PAD_R1, 1, 0x25D10, _every(4, 3), 0x201D0004, 3},
    {"M249", INVENTORY_ITEM_M249, PAD_R1, TWO_SECONDS, 0x21110, _every(2, 29), 0x20110004, 29},
    {"M249, second button", INVENTORY_ITEM_M249, PAD_R2, TWO_SECONDS, 0x25110, _every(2, 29), 0x20110004, 29},
    {"gunblade, buckshot", INVENTORY_ITEM_GUNBLADE, PAD_R2, 1, 0x2170D, {0}, 0x20170005, 1},
    {"gunblade, firefly",
     INVENTORY_ITEM_GUNBLADE,
     PAD_R2,
     1,
     0x2170E,
     {0},
     0x21170005,
     1,
     0,
     {{0x21170004, 1}},
     1},
    {"gunblade, slugs", INVENTORY_ITEM_GUNBLADE, PAD_R2, 1, 0x2170F, {0}, 0x22170005, 1, 0, {}, 2},
    {"MP5A5", INVENTORY_ITEM_MP5A5, PAD_R1, TWO_SECONDS, 0x25E01, _every(3, 20), 0x201E0004, 20},
    {"MP5A5's battery", INVENTORY_ITEM_MP5A5, PAD_R2, 1, 0x21E16, {0}, 0x201E0005, 0, 1},
    {"MP5A5 +1", INVENTORY_ITEM_MP5A5_PLUS_1, PAD_R1, TWO_SECONDS, 0x25F01, _every(3, 20), 0x201F0004, 20},
    {"MP5A5 +2", INVENTORY_ITEM_MP5A5_PLUS_2, PAD_R1, TWO_SECONDS, 0x26001, _every(3, 20), 0x20200004, 20},
};

class WeaponAttack : public AimTest, public testing::WithParamInterface<Attack> {
protected:
    WeaponAttack() : AimTest(GetParam().weapon) {}

    static s32 loaded(bool isSecond) {
        // Asked with these query values it has to leave the load as it is, since the test
        // subtracts a later answer from an earlier one.
        return equipmentConsumeWeaponLoad(GetParam().weapon, isSecond ? EQUIPMENT_WEAPON_LOAD_QUERY_SECONDARY
                                                                      : EQUIPMENT_WEAPON_LOAD_QUERY_PRIMARY);
    }

    /// Both loads, full.
    static void load() {
        equipmentClearRemovableLoads(GetParam().weapon);
        equipmentInitializeWeaponSupplies();
        for (const auto* const options :
             {&gEquipmentWeaponPrimaryLoadOptions, &gEquipmentWeaponSecondaryLoadOptions}) {
            // The rows begin with the first weapon, so its id is taken off to get an index.
            const auto& accepted = options->rows[GetParam().weapon - ITEM_FIRST_WEAPON].acceptedItemIds;
            // Given before it is loaded, because the load comes out of the carried range.
            inventoryGiveItem(inventoryCarriedRange(), accepted[GetParam().load], 200);
            equipmentLoadWeaponConsumable(inventoryCarriedRange(), GetParam().weapon,
                                          accepted[GetParam().load], EQUIPMENT_WEAPON_LOAD_TO_CAPACITY);
        }
        equipmentSyncPrimaryAttackSelector();
    }

    /// Of this weapon, with any load.
    static bool isItsSound(s32 id) {
        // The mask drops the digit that differs by load and the low half that tells the weapon's
        // sounds apart: 0x200D0005 and 0x210D0005 both leave 0x200D0000. Weapons count from 1 in
        // these ids, hence the + 1.
        return static_cast<s32>(id & 0xF0FF0000) ==
               (WEAPON_SOUND_BANKS | (GetParam().weapon - ITEM_FIRST_WEAPON + 1) << WEAPON_SOUND_SHIFT);
    }
};

TEST_P(WeaponAttack, KeepsToItsRow) {
    const Attack& row = GetParam();
    start(0);
    load();
    aim();
    // Read once she aims and before the button is pressed, so that the differences at the end are
    // what the attack alone has spent.
    const s32 first = loaded(false), second = loaded(true);
    // A sound of the weapon from loading or aiming would otherwise be taken for frame 0 and shift
    // everything after it.
    sounds.clear();

    std::vector<s32> hitFrames;
    for (s32 i = 0; i < TWO_SECONDS; i++) {
        // A single frame at a time, because the body's flag has to be looked at after each one: a
        // hit may last no longer.
        hold(i < row.held ? row.button : 0, 1);
        const WorldCollisionBody& weapon = actor().collisionBodies[GAME_ACTOR_BODY_WEAPON];
        // A body that stayed enabled between two shots would add frames here and fail the
        // comparison with the row.
        if (weapon.flags & WORLD_COLLISION_BODY_PAIR_ENABLED) {
            hitFrames.push_back(frame);
            EXPECT_EQ(weapon.key, row.key);
        }
    }
    std::erase_if(sounds, [](const StartedSound& sound) { return !isItsSound(sound.id); });
    // Has to stop the test, as the next line reads the first element.
    ASSERT_FALSE(sounds.empty());
    const s32 start = sounds[0].frame;
    for (s32& hit : hitFrames) {
        // If the first sound came in frame 107, hits in 107 and 140 become 0 and 33.
        hit -= start;
    }
    EXPECT_EQ(hitFrames, row.hits);
    if (row.hits.empty()) {
        ASSERT_FALSE(hits.empty()) << "what it launched has missed";
        // The row doesn't tell how often a launched thing hits, only that each hit bears its key.
        EXPECT_EQ(std::count(hits.begin(), hits.end(), row.key), std::ssize(hits));
    } else {
        // One hit for each frame of the row, so a round that misses or counts twice fails: the
        // M93R's burst needs exactly three times 0x24201.
        EXPECT_EQ(hits, std::vector<s32>(row.hits.size(), row.key)) << "what she aims at";
    }

    std::vector<std::pair<s32, s32>> heard, expected;
    for (const StartedSound& sound : sounds) {
        heard.emplace_back(sound.frame - start, sound.id);
    }
    for (const s32 hit : row.hits) {
        expected.emplace_back(hit, row.shot);
    }
    for (const StartedSound& sound : row.others) {
        expected.emplace_back(sound.frame, sound.id);
    }
    // Pairs sort by frame, then by id, so a row may list its other sounds in any order. What was
    // heard stays as it was recorded: two sounds of one frame would have to come with the lower id
    // first.
    std::sort(expected.begin(), expected.end());
    EXPECT_EQ(heard, expected);

    EXPECT_EQ(first - loaded(false), row.spent);
    // Rows that name no second amount expect 0, so a shot from the primary load mustn't touch the
    // other one.
    EXPECT_EQ(second - loaded(true), row.secondSpent);
}

INSTANTIATE_TEST_SUITE_P(All, WeaponAttack, testing::ValuesIn(_gAttacks));

class WeaponReload : public AimTest, public testing::WithParamInterface<ItemId> {
protected:
    WeaponReload() : AimTest(GetParam()) {}
};

TEST_P(WeaponReload, FillsWhatIsEmpty) {
    // With one round the first press empties the weapon, and the second finds nothing to fire.
    start(1);
    aim();
    hold(PAD_R1, 1);
    // Time for the shot to end before the next press, which has to count as a new one.
    hold(0, 70);
    ASSERT_EQ(rounds(), 0);
    hold(PAD_R1, 1);
    EXPECT_EQ(actor().state, PLAYER_ACTOR_NORMAL_RELOAD_STATE);
    hold(0, 80);
    // A weapon that takes more than 49 gets only those 49; a smaller one is filled to its
    // capacity.
    EXPECT_EQ(rounds(), std::min(equipmentGetWeaponLoadCapacity(GetParam(), 0), 49)) << "of what she carries";
    // The button was let go after one frame, so she has to be aiming again and not firing the new
    // rounds.
    EXPECT_EQ(actor().state, PLAYER_ACTOR_NORMAL_AIM_STATE);
}

INSTANTIATE_TEST_SUITE_P(All, WeaponReload,
                         testing::Values(INVENTORY_ITEM_P08_SNAIL_MAGAZINE, INVENTORY_ITEM_M950,
                                         INVENTORY_ITEM_P08, INVENTORY_ITEM_P229, INVENTORY_ITEM_MONGOOSE,
                                         INVENTORY_ITEM_GRENADE_PISTOL, INVENTORY_ITEM_MM1,
                                         INVENTORY_ITEM_PA3, INVENTORY_ITEM_SP12, INVENTORY_ITEM_AS12,
                                         INVENTORY_ITEM_M4A1_RIFLE, INVENTORY_ITEM_M249,
                                         INVENTORY_ITEM_MP5A5));

} // namespace
