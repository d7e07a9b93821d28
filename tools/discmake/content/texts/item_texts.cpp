// The items of our own disc: what they cost, and what is written about them.
#include "discmake/content/texts/item_texts.h"

#include "discmake/content/tables/array_content.h"

#include <algorithm>
#include <iterator>
#include <string>

namespace {

/// The low four bits of `classification`: the calibre of what weapons load, and a medicine's cross.
enum ItemKind : u8 {
    // The names that share 0 differ only for the reader of the table; in the record they are the
    // same. MEDICINE and CALIBER_9MM share 1 as well, so this number alone doesn't tell a medicine
    // from a 9 mm round.
    SUPPLY = 0,
    THING = 0,
    PART = 0,
    GUN = 0,
    KEY = 0,
    MEDICINE = 1,
    CALIBER_9MM = 1,
    CALIBER_44 = 3,
    CALIBER_40MM = 4,
    GAUGE_12 = 5,
    CALIBER_556 = 6,
};
// Short names for the flags column of the table, where 0 sets neither of them.
constexpr u8 KEPT = ITEM_FLAG_KEPT;
constexpr u8 UNWEARABLE = ITEM_FLAG_UNWEARABLE;

// One row holds everything that is written out about an item: price, kind and flags go into the
// descriptor records, the strings into the item's text. The strings are literals, so pointers to
// them stay valid as long as the program runs.
struct OwnItem {
    // The key of every search. An id must stand in the table only once: _find takes the first row
    // that has it, while _makeDescriptors lets the last one win, so a double would mix the text of
    // one row with the price of another.
    s32 id;
    // Sixteen bits, as in the record, so 65535 is the most that an item can cost; the dearest one
    // here costs 20000. Key items have 0.
    u16 price; // BP
    // Written unchanged into the `classification` byte of the record.
    ItemKind kind;
    u8 flags;
    // Not unique: the three levels of a power share one name, and only the id tells them apart.
    // For weapons the beginning counts, too, because the pages about ammunition leave out a weapon
    // whose name is another listed one's plus a space and more.
    const char* name;
    // The first of the two lines of description. It goes into the item's text and, through
    // itemTextOf, onto the item's page as well, so one change here reaches both.
    const char* description;
    const char* more;
    // As long as the player doesn't know it; without them it is known from the start.
    const char* unknownName = "";
    // Both defaults are empty strings and not null, because _textOf appends each field without a
    // test, and a null pointer must not be appended to a std::string. As they stand last, with
    // defaults, a row can simply end after `more`.
    const char* unknownDescription = "";
};

// clang-format off
constexpr OwnItem _gOwnItems[] = {
    // Ordinary items
    {INVENTORY_ITEM_RECOVERY_1, 50, MEDICINE, 0, "Medicine 1", "Restores 50 HP, in a fight 45.", "A dressing and two tablets for small wounds."},
    {INVENTORY_ITEM_RECOVERY_2, 150, MEDICINE, 0, "Medicine 2", "Restores 100 HP, in a fight 90.", "A field kit with everything but a doctor."},
    {INVENTORY_ITEM_RECOVERY_3, 400, MEDICINE, 0, "Medicine 3", "Restores all HP, in a fight 150.", "For those who should be in a hospital bed."},
    {INVENTORY_ITEM_STIM, 80, MEDICINE, 0, "Stim", "Clears the mind, and keeps it clear.", "Ends silence, confusion and rage."},
    {INVENTORY_ITEM_COLA, 60, MEDICINE, 0, "Cola", "Restores 80 MP and 20 HP.", "Warm, flat and very sweet."},
    {INVENTORY_ITEM_MP_BOOST_1, 120, MEDICINE, 0, "MP Boost 1", "Restores 30 MP, in a fight 25.", "A blue ampoule for the nerves.", "Blue ampoule", "Nobody remembers what it is for."},
    {INVENTORY_ITEM_MP_BOOST_2, 450, MEDICINE, 0, "MP Boost 2", "Restores all MP, in a fight 100.", "The same as the small one, but much more of it.", "Violet ampoule", "Nobody remembers what it is for."},
    {INVENTORY_ITEM_PENICILLIN, 80, MEDICINE, 0, "Penicillin", "Heals the body, and keeps it well.", "Ends darkness, paralysis and poison."},
    {INVENTORY_ITEM_SMG_CLIP_HOLDER, 900, PART, UNWEARABLE, "SMG clip holder", "Joins two magazines of the MP5A5.", "Adds 30 rounds, up to twice."},
    {INVENTORY_ITEM_RIFLE_CLIP_HOLDER, 1200, PART, UNWEARABLE, "Rifle clip holder", "Joins two magazines of the M4A1.", "Adds 30 rounds, up to twice."},
    {INVENTORY_ITEM_LIPSTICK, 300, THING, 0, "Lipstick", "Worn in a slot, it keeps her voice.", "Used up, it raises the greatest MP by 1."},
    {INVENTORY_ITEM_SNAIL_MAGAZINE, 700, PART, UNWEARABLE, "Snail magazine", "A drum of 32 rounds for the P08.", "Looks like its name."},
    {INVENTORY_ITEM_BELT_POUCH, 500, THING, UNWEARABLE, "Belt pouch", "Adds a slot to the armor she wears.", "Sewn on for good."},
    {INVENTORY_ITEM_MD_PLAYER, 400, THING, 0, "MD player", "Worn in a slot, it keeps her calm.", "Prevents confusion and rage."},

    // Powers
    {INVENTORY_ITEM_PYROKINESIS_1, 800, THING, UNWEARABLE, "Pyrokinesis", "A ball of fire that flies ahead.", "One ball."},
    {INVENTORY_ITEM_PYROKINESIS_2, 2000, THING, UNWEARABLE, "Pyrokinesis", "A ball of fire that flies ahead.", "Larger and farther."},
    {INVENTORY_ITEM_PYROKINESIS_3, 4000, THING, UNWEARABLE, "Pyrokinesis", "A ball of fire that flies ahead.", "A volley of small ones."},
    {INVENTORY_ITEM_COMBUSTION_1, 800, THING, UNWEARABLE, "Combustion", "Burns all that stand close ahead.", "A short flame."},
    {INVENTORY_ITEM_COMBUSTION_2, 2000, THING, UNWEARABLE, "Combustion", "Burns all that stand close ahead.", "A longer flame."},
    {INVENTORY_ITEM_COMBUSTION_3, 4000, THING, UNWEARABLE, "Combustion", "Burns all that stand close ahead.", "A wall of fire."},
    {INVENTORY_ITEM_INFERNO_1, 800, THING, UNWEARABLE, "Inferno", "Burns everybody.", "Slow to call."},
    {INVENTORY_ITEM_INFERNO_2, 2000, THING, UNWEARABLE, "Inferno", "Burns everybody.", "Hotter."},
    {INVENTORY_ITEM_INFERNO_3, 4000, THING, UNWEARABLE, "Inferno", "Burns everybody.", "Hotter still, and faster."},
    {INVENTORY_ITEM_NECROSIS_1, 800, THING, UNWEARABLE, "Necrosis", "A cloud that eats what it touches.", "A small cloud."},
    {INVENTORY_ITEM_NECROSIS_2, 2000, THING, UNWEARABLE, "Necrosis", "A cloud that eats what it touches.", "Wider."},
    {INVENTORY_ITEM_NECROSIS_3, 4000, THING, UNWEARABLE, "Necrosis", "A cloud that eats what it touches.", "Wider still, and faster."},
    {INVENTORY_ITEM_PLASMA_1, 800, THING, UNWEARABLE, "Plasma", "Throws back whoever is near.", "Close by."},
    {INVENTORY_ITEM_PLASMA_2, 2000, THING, UNWEARABLE, "Plasma", "Throws back whoever is near.", "Wider."},
    {INVENTORY_ITEM_PLASMA_3, 4000, THING, UNWEARABLE, "Plasma", "Throws back whoever is near.", "Wider still."},
    {INVENTORY_ITEM_APOBIOSIS_1, 800, THING, UNWEARABLE, "Apobiosis", "Numbs all that stand around.", "Close by."},
    {INVENTORY_ITEM_APOBIOSIS_2, 2000, THING, UNWEARABLE, "Apobiosis", "Numbs all that stand around.", "In half the room."},
    {INVENTORY_ITEM_APOBIOSIS_3, 4000, THING, UNWEARABLE, "Apobiosis", "Numbs all that stand around.", "In all the room."},
    {INVENTORY_ITEM_METABOLISM_1, 800, THING, UNWEARABLE, "Metabolism", "Ends and prevents ailments.", "For a short while."},
    {INVENTORY_ITEM_METABOLISM_2, 2000, THING, UNWEARABLE, "Metabolism", "Ends and prevents ailments.", "Costs less."},
    {INVENTORY_ITEM_METABOLISM_3, 4000, THING, UNWEARABLE, "Metabolism", "Ends and prevents ailments.", "Costs least."},
    {INVENTORY_ITEM_HEALING_1, 800, THING, UNWEARABLE, "Healing", "Restores HP.", "30 to 60 HP."},
    {INVENTORY_ITEM_HEALING_2, 2000, THING, UNWEARABLE, "Healing", "Restores HP.", "40 to 70 HP."},
    {INVENTORY_ITEM_HEALING_3, 4000, THING, UNWEARABLE, "Healing", "Restores HP.", "50 to 90 HP."},
    {INVENTORY_ITEM_LIFEDRAIN_1, 800, THING, UNWEARABLE, "Lifedrain", "Takes HP from all around her.", "Close by."},
    {INVENTORY_ITEM_LIFEDRAIN_2, 2000, THING, UNWEARABLE, "Lifedrain", "Takes HP from all around her.", "In half the room."},
    {INVENTORY_ITEM_LIFEDRAIN_3, 4000, THING, UNWEARABLE, "Lifedrain", "Takes HP from all around her.", "In all the room."},
    {INVENTORY_ITEM_ANTIBODY_1, 800, THING, UNWEARABLE, "Antibody", "Softens every blow for a while.", "A little."},
    {INVENTORY_ITEM_ANTIBODY_2, 2000, THING, UNWEARABLE, "Antibody", "Softens every blow for a while.", "Called faster."},
    {INVENTORY_ITEM_ANTIBODY_3, 4000, THING, UNWEARABLE, "Antibody", "Softens every blow for a while.", "Called at once."},
    {INVENTORY_ITEM_ENERGYSHOT_1, 800, THING, UNWEARABLE, "Energyshot", "Weapons hit harder for a while.", "A little."},
    {INVENTORY_ITEM_ENERGYSHOT_2, 2000, THING, UNWEARABLE, "Energyshot", "Weapons hit harder for a while.", "Called faster."},
    {INVENTORY_ITEM_ENERGYSHOT_3, 4000, THING, UNWEARABLE, "Energyshot", "Weapons hit harder for a while.", "Called at once."},
    {INVENTORY_ITEM_ENERGYBALL_1, 800, THING, UNWEARABLE, "Energyball", "Bright balls circle her and strike.", "One ball."},
    {INVENTORY_ITEM_ENERGYBALL_2, 2000, THING, UNWEARABLE, "Energyball", "Bright balls circle her and strike.", "Two balls."},
    {INVENTORY_ITEM_ENERGYBALL_3, 4000, THING, UNWEARABLE, "Energyball", "Bright balls circle her and strike.", "Three balls."},

    // Charms, combat items and weapon parts
    {INVENTORY_ITEM_SKULL_CRYSTAL, 3000, THING, 0, "Skull crystal", "Worn in a slot, it makes weapons hit harder.", "Used up, it teaches a power of fire.", "Clear crystal", "A piece of quartz, cut with great care."},
    {INVENTORY_ITEM_MEDICINE_WHEEL, 2000, THING, 0, "Medicine wheel", "Worn in a slot, it finds more after a battle.", "Used up, it teaches a power of wind.", "Willow hoop", "A hoop with feathers."},
    {INVENTORY_ITEM_HOLY_WATER, 2500, THING, 0, "Holy water", "Worn in a slot, it softens every blow.", "Used up, it teaches a power of water.", "Small bottle", "Plain water, by the look of it."},
    {INVENTORY_ITEM_OFUDA, 2500, THING, 0, "Ofuda", "Worn in a slot, it makes powers stronger.", "Used up, it teaches a power of earth.", "Paper strip", "Somebody has written on it with a brush."},
    {INVENTORY_ITEM_FLARE, 100, THING, 0, "Flare", "Burns everybody.", "Pull the cap, throw, look away."},
    {INVENTORY_ITEM_PEPPER_SPRAY, 60, THING, 0, "Pepper spray", "Stops whoever stands ahead.", "Mind the wind."},
    {INVENTORY_ITEM_PROTEIN_CAPSULE, 1000, MEDICINE, 0, "Protein capsule", "Raises the greatest HP by 5.", "Restores all HP, too."},
    {INVENTORY_ITEM_RINGERS_SOLUTION, 800, MEDICINE, 0, "Ringer's solution", "Restores all HP and MP.", "A bag, a needle and ten quiet minutes."},
    {INVENTORY_ITEM_EAU_DE_TOILETTE, 200, THING, 0, "Eau de toilette", "Sends her into a rage.", "Somebody else's scent."},
    {INVENTORY_ITEM_HUNTER_GOGGLES, 350, THING, 0, "Hunter goggles", "Worn in a slot, they keep the dark away.", "Amber glass in a rubber frame."},
    {INVENTORY_ITEM_GPS, 600, THING, 0, "GPS", "Worn in a slot, it shows who is near.", "It counts satellites, and footsteps."},
    {INVENTORY_ITEM_COMBAT_LIGHT, 250, THING, 0, "Combat light", "Blinds whoever stands around.", "One flash, then the bulb is gone."},
    {INVENTORY_ITEM_HAMMER, 2500, PART, UNWEARABLE, "Hammer", "A stunner to mount on the M4A1.", "Runs on a battery of its own."},
    {INVENTORY_ITEM_PYKE, 3000, PART, UNWEARABLE, "Pyke", "A flame thrower to mount on the M4A1.", "Runs on a tank of its own."},
    {INVENTORY_ITEM_JAVELIN, 5000, PART, UNWEARABLE, "Javelin", "A laser to mount on the M4A1.", "Runs on a battery of its own."},
    {INVENTORY_ITEM_M203, 1800, PART, UNWEARABLE, "M203", "A grenade launcher to mount on the M4A1.", "Loads one round at a time."},
    {INVENTORY_ITEM_M9, 400, PART, UNWEARABLE, "M9", "A bayonet to mount on the M4A1.", "Never needs loading."},

    // Armour
    {INVENTORY_ITEM_LEATHER_JACKET, 300, THING, UNWEARABLE, "Leather jacket", "Prevents paralysis.", "Three slots. Her own, and older than her badge."},
    {INVENTORY_ITEM_TACTICAL_ARMOR, 6000, THING, UNWEARABLE, "Tactical armor", "Shows who is near and how they fare.", "Eight slots. The best that money can buy."},
    {INVENTORY_ITEM_COMBAT_ARMOR, 3200, THING, UNWEARABLE, "Combat armor", "Shows who is near and keeps her voice.", "Five slots. Steel under canvas."},
    {INVENTORY_ITEM_ASSAULT_SUIT, 900, THING, UNWEARABLE, "Assault suit", "Prevents poison.", "Five slots. Standard issue at headquarters."},
    {INVENTORY_ITEM_PASGT_VEST, 1600, THING, UNWEARABLE, "PASGT vest", "Heals after a battle, and prevents poison.", "Six slots. Army surplus."},
    {INVENTORY_ITEM_TACTICAL_VEST, 2400, THING, UNWEARABLE, "Tactical vest", "Heals after a battle, and speeds her aim.", "Seven slots. More pockets than vest."},
    {INVENTORY_ITEM_EOD_SUIT, 5000, THING, UNWEARABLE, "EOD suit", "She keeps her feet, whatever hits her.", "Five slots. Made for people who cut the red wire."},
    {INVENTORY_ITEM_TURTLE_VEST, 1200, THING, UNWEARABLE, "Turtle vest", "Returns MP after a battle.", "Three slots. Prevents paralysis."},
    {INVENTORY_ITEM_CHICKEN_PLATE, 2800, THING, UNWEARABLE, "Chicken plate", "She keeps her feet, and heals after a battle.", "Five slots. Made for helicopter crews."},
    {INVENTORY_ITEM_NBC_SUIT, 1800, THING, UNWEARABLE, "NBC suit", "Prevents poison and paralysis.", "Six slots. Hot, tight and well worth it."},
    {INVENTORY_ITEM_PSY_SUIT, 2600, THING, UNWEARABLE, "Psy suit", "Prevents confusion, and shows how foes fare.", "Four slots. It hums when nobody speaks."},
    {INVENTORY_ITEM_KESRA_SPECIAL, 7000, THING, UNWEARABLE, "Kesra special", "Returns MP after a battle, and speeds her aim.", "Seven slots. Made to measure."},
    {INVENTORY_ITEM_SHOULDER_HOLSTER, 700, THING, UNWEARABLE, "Shoulder holster", "Speeds her aim.", "Four slots. No protection at all."},
    {INVENTORY_ITEM_MONK_ROBE, 9000, THING, UNWEARABLE, "Monk robe", "Turns pain into MP.", "Ten slots. A belt of rope comes with it."},

    // Weapons
    {INVENTORY_ITEM_P08_SNAIL_MAGAZINE, 1600, GUN, 0, "P08 snail", "A P08 with the snail magazine.", "32 rounds of 9 mm."},
    {INVENTORY_ITEM_M93R, 600, GUN, KEPT, "M93R", "Her service pistol. Fires bursts of three.", "20 rounds of 9 mm."},
    {INVENTORY_ITEM_M950, 3500, GUN, 0, "M950", "A pistol with a very long breath.", "100 rounds of 9 mm."},
    {INVENTORY_ITEM_P08, 900, GUN, 0, "P08", "An old pistol with a steady hand.", "7 rounds of 9 mm."},
    {INVENTORY_ITEM_P229, 1400, GUN, 0, "P229", "A pistol with a light under its barrel.", "12 rounds of 9 mm, and a battery."},
    {INVENTORY_ITEM_MONGOOSE, 2200, GUN, 0, "Mongoose", "A revolver that settles arguments.", "6 rounds of .44."},
    {INVENTORY_ITEM_GRENADE_PISTOL, 1200, GUN, 0, "Grenade pistol", "One shot, one crater.", "Loads a single grenade."},
    {INVENTORY_ITEM_MM1, 4500, GUN, 0, "MM1", "A drum of grenades with a handle.", "12 grenades."},
    {INVENTORY_ITEM_PA3, 1000, GUN, 0, "PA3", "A short shotgun for short distances.", "3 shells."},
    {INVENTORY_ITEM_SP12, 1900, GUN, 0, "SP12", "A shotgun for a whole corridor.", "7 shells."},
    {INVENTORY_ITEM_AS12, 4200, GUN, 0, "AS12", "A shotgun that doesn't wait.", "20 shells."},
    {INVENTORY_ITEM_M4A1_RIFLE, 2800, GUN, 0, "M4A1", "A rifle that takes every add-on.", "30 rounds of 5.56 mm."},
    {INVENTORY_ITEM_M249, 6500, GUN, 0, "M249", "A machine gun. Bring friends to carry it.", "200 rounds of 5.56 mm."},
    {INVENTORY_ITEM_TONFA_BATON, 100, GUN, KEPT, "Tonfa baton", "Never runs out.", "For the polite part of a conversation."},
    {INVENTORY_ITEM_M4A1_PLUS_1, 3800, GUN, 0, "M4A1 +1", "An M4A1 with a second magazine.", "60 rounds of 5.56 mm."},
    {INVENTORY_ITEM_M4A1_PLUS_2, 5000, GUN, 0, "M4A1 +2", "An M4A1 with a third magazine.", "90 rounds of 5.56 mm."},
    {INVENTORY_ITEM_HYPERVELOCITY, 20000, GUN, 0, "Hypervelocity", "Shoots a hole through the day.", "Runs on a battery of its own."},
    {INVENTORY_ITEM_GUNBLADE, 15000, GUN, 0, "Gunblade", "A sword that can be loaded.", "12 shells."},
    {INVENTORY_ITEM_M4A1_HAMMER, 5300, GUN, 0, "M4A1 Hammer", "An M4A1 with a stunner.", "30 rounds of 5.56 mm, and a battery."},
    {INVENTORY_ITEM_M4A1_BAYONET, 3200, GUN, 0, "M4A1 Bayonet", "An M4A1 with a bayonet.", "30 rounds of 5.56 mm."},
    {INVENTORY_ITEM_M4A1_GRENADE, 4600, GUN, 0, "M4A1 Grenade", "An M4A1 with a grenade launcher.", "30 rounds of 5.56 mm, and a grenade."},
    {INVENTORY_ITEM_M4A1_PYKE, 5800, GUN, 0, "M4A1 Pyke", "An M4A1 with a flame thrower.", "30 rounds of 5.56 mm, and a tank."},
    {INVENTORY_ITEM_M4A1_JAVELIN, 7800, GUN, 0, "M4A1 Javelin", "An M4A1 with a laser.", "30 rounds of 5.56 mm, and a battery."},
    {INVENTORY_ITEM_MP5A5, 1700, GUN, 0, "MP5A5", "A submachine gun with a light.", "30 rounds of 9 mm, and a battery."},
    {INVENTORY_ITEM_MP5A5_PLUS_1, 2600, GUN, 0, "MP5A5 +1", "An MP5A5 with a second magazine.", "60 rounds of 9 mm, and a battery."},
    {INVENTORY_ITEM_MP5A5_PLUS_2, 3500, GUN, 0, "MP5A5 +2", "An MP5A5 with a third magazine.", "90 rounds of 9 mm, and a battery."},

    // What weapons load
    {INVENTORY_ITEM_9MM_PB, 50, CALIBER_9MM, 0, "9 mm PB", "Plain rounds for pistols and MP5A5.", "Fifty to the box."},
    {INVENTORY_ITEM_9MM_HYDRA, 150, CALIBER_9MM, 0, "9 mm Hydra", "Hollow rounds that stay in the target.", "Weak against shells and armor.", "9 mm rounds", "Their tips are hollow."},
    {INVENTORY_ITEM_9MM_SPARTAN, 300, CALIBER_9MM, 0, "9 mm Spartan", "Hard rounds that go through.", "Good against shells and armor.", "9 mm rounds", "Their tips are black."},
    {INVENTORY_ITEM_44_MAGNUM, 200, CALIBER_44, 0, ".44 Magnum", "Heavy rounds for the Mongoose.", "Fifty to the box."},
    {INVENTORY_ITEM_44_VARDO_SP, 350, CALIBER_44, 0, ".44 Vardo SP", "Soft-nosed rounds for the Mongoose.", "Twenty-five to the box.", ".44 rounds", "The box has no label."},
    {INVENTORY_ITEM_44_POISON, 500, CALIBER_44, 0, ".44 Poison", "Poisoned rounds for the Mongoose.", "Wash your hands.", ".44 rounds", "They smell of almonds."},
    {INVENTORY_ITEM_GRENADE_ROUND, 200, CALIBER_40MM, 0, "Grenade", "Explodes where it lands.", "Four to the pack."},
    {INVENTORY_ITEM_AIRBURST, 300, CALIBER_40MM, 0, "Airburst", "Explodes above its target.", "Four to the pack."},
    {INVENTORY_ITEM_RIOT, 200, CALIBER_40MM, 0, "Riot", "Gas instead of splinters.", "Four to the pack."},
    {INVENTORY_ITEM_BUCKSHOT, 80, GAUGE_12, 0, "Buckshot", "Hits all that stand ahead.", "Ten to the pack."},
    {INVENTORY_ITEM_FIREFLY, 250, GAUGE_12, 0, "Firefly", "Burns where it hits.", "Ten to the pack.", "Red shells", "They are warm to the touch."},
    {INVENTORY_ITEM_R_SLUG, 200, GAUGE_12, 0, "R. slug", "One heavy bullet a shell.", "Ten to the pack."},
    {INVENTORY_ITEM_556_RIFLE_ROUND, 150, CALIBER_556, 0, "5.56 mm", "Rounds for the M4A1 and the M249.", "Eighty to the box."},
    {INVENTORY_ITEM_PARALIZER, 400, CALIBER_556, 0, "Paralizer", "Rounds that numb what they hit.", "For the M4A1 and the M249."},
    {INVENTORY_ITEM_FLASHBOMB, 400, CALIBER_556, 0, "Flashbomb", "Rounds that blind what they hit.", "For the M4A1 and the M249."},
    {INVENTORY_ITEM_P229_MP5A5_BATTERY, 100, SUPPLY, 0, "Battery", "Feeds the light below the barrel.", "Of the P229 and the MP5A5."},
    {INVENTORY_ITEM_HYPERVELOCITY_BATTERY, 2000, SUPPLY, 0, "Large battery", "Feeds the Hypervelocity.", "Too heavy to take out."},
    {INVENTORY_ITEM_M4A1_HAMMER_BATTERY, 100, SUPPLY, 0, "Hammer battery", "Feeds the M4A1's stunner.", "Lasts for 40 blows."},
    {INVENTORY_ITEM_M4A1_PYKE_FUEL, 150, SUPPLY, 0, "Pyke fuel", "Feeds the M4A1's flame thrower.", "Keep away from fire."},
    {INVENTORY_ITEM_M4A1_JAVELIN_BATTERY, 300, SUPPLY, 0, "Javelin battery", "Feeds the M4A1's laser.", "Lasts for a minute of light."},

    // Key items
    {INVENTORY_COLLECTION_ID_PARTHENON_KEY, 0, KEY, 0, "Parthenon key", "Opens a door behind the columns.", "The tag says: return to the front desk."},
    {INVENTORY_COLLECTION_ID_MICRO_DEVICE, 0, KEY, 0, "Micro device", "It was under somebody's skin.", "No larger than a grain of rice."},
    {INVENTORY_COLLECTION_ID_RED_KEY, 0, KEY, 0, "Red key", "Opens a door in the tower.", "A red tag hangs on it."},
    {INVENTORY_COLLECTION_ID_BLUE_KEY, 0, KEY, 0, "Blue key", "Opens a door in the tower.", "A blue tag hangs on it."},
    {INVENTORY_COLLECTION_ID_ARMORY_CARDKEY, 0, KEY, 0, "Armory cardkey", "Opens the armory at headquarters.", "The photo on it is not hers."},
    {INVENTORY_COLLECTION_ID_BRIN_BADGE, 0, KEY, 0, "Brin badge", "Proof of who she works for.", "Number 27."},
    {INVENTORY_COLLECTION_ID_VESSOP_JOURNAL, 0, KEY, 0, "Vessop's journal", "Notes on things that change.", "The last pages are missing."},
    {INVENTORY_COLLECTION_ID_CLIPBOARD, 0, KEY, 0, "Clipboard", "A list of names, most of them crossed out.", "The pen is still there."},
    {INVENTORY_COLLECTION_ID_BRIN_SEARCH_WARRANT, 0, KEY, 0, "Search warrant", "She may open what is locked.", "Signed and stamped."},
    {INVENTORY_COLLECTION_ID_QUOR_PHOTO, 0, KEY, 0, "Quor photo", "Shows what she is up against.", "Taken in a hurry."},
    {INVENTORY_COLLECTION_ID_MANUAL, 0, KEY, 0, "Brin manual", "What an agent has to know.", "Read by few, signed by all."},
    {INVENTORY_COLLECTION_ID_SALTREACH_MAP, 0, KEY, 0, "Saltreach map", "The town and the road out of it.", "The motel is marked."},
    {INVENTORY_COLLECTION_ID_MOTEL_ROOM_6_KEY, 0, KEY, 0, "Room 6 key", "Opens a room at the motel.", "Heavy enough to be remembered."},
    {INVENTORY_COLLECTION_ID_SALOON_KEY, 0, KEY, 0, "Saloon key", "Opens the saloon.", "Greasy."},
    {INVENTORY_COLLECTION_ID_MONKEY_WRENCH, 0, KEY, 0, "Monkey wrench", "Turns what fingers can't.", "Red paint on the handle."},
    {INVENTORY_COLLECTION_ID_LOBBY_KEY, 0, KEY, 0, "Lobby key", "Opens the motel's lobby.", "It hung behind the clock."},
    {INVENTORY_COLLECTION_ID_BRONCO_MASTERKEY, 0, KEY, 0, "Master key", "Opens every room of the motel.", "The owner wants it back."},
    {INVENTORY_COLLECTION_ID_WIRE_ROPE, 0, KEY, 0, "Wire rope", "Ten meters of steel.", "It holds a car."},
    {INVENTORY_COLLECTION_ID_FACTORY_KEY, 0, KEY, 0, "Factory key", "Opens the factory gate.", "Rust has eaten the teeth, but not all."},
    {INVENTORY_COLLECTION_ID_TRUCK_KEY, 0, KEY, 0, "Car key", "Starts a car, with some luck.", "A rabbit's foot hangs on it."},
    {INVENTORY_COLLECTION_ID_JERRY_CAN, 0, KEY, 0, "Jerry can", "An empty can for gasoline.", "Twenty liters."},
    {INVENTORY_COLLECTION_ID_GASOLINE, 0, KEY, 0, "Gasoline", "A can full of it.", "No smoking."},
    {INVENTORY_COLLECTION_ID_ICE_BAG, 0, KEY, 0, "Ice bag", "Cold, but not for long.", "Two minutes in this heat."},
    {INVENTORY_COLLECTION_ID_BAG_OF_WATER, 0, KEY, 0, "Bag of water", "It was ice.", "Somewhere there is a freezer."},
    {INVENTORY_COLLECTION_ID_BOTTLECAP_MAGNET, 0, KEY, 0, "Bottlecap magnet", "A magnet on a string.", "Pulls small things out of deep holes."},
    {INVENTORY_COLLECTION_ID_SUV_KEY, 0, KEY, 0, "SUV key", "Starts her own car.", "Her own, on paper."},
    {INVENTORY_COLLECTION_ID_OAK_BOARD, 0, KEY, 0, "Oak board", "Long enough to walk on.", "Strong enough, too."},
    {INVENTORY_COLLECTION_ID_JUMPER_PLUG, 0, KEY, 0, "Jumper plug", "Joins two contacts.", "Made for an old switchboard."},
    {INVENTORY_COLLECTION_ID_STILLERS_CARD, 0, KEY, 0, "Stiller's card", "Opens doors below the ground.", "Level 2."},
    {INVENTORY_COLLECTION_ID_HASKELS_CARD, 0, KEY, 0, "Haskel's card", "Opens doors below the ground.", "Level 3."},
    {INVENTORY_COLLECTION_ID_ELECTRIC_CAR_KEY, 0, KEY, 0, "Electric car key", "Starts one of the small cars.", "Fifteen kilometers an hour."},
    {INVENTORY_COLLECTION_ID_TEDDY_BEAR, 0, KEY, 0, "Teddy bear", "Somebody misses it.", "One ear is loose."},
    {INVENTORY_COLLECTION_ID_TOBRIN_MEMO, 0, KEY, 0, "Tobrin's memo", "A few words in a hurry.", "She knows the handwriting."},
    {INVENTORY_COLLECTION_ID_LUMORA_MAGAZINE, 0, KEY, 0, "Lumora", "A magazine about the stars.", "The crossword is half done."},
    {INVENTORY_COLLECTION_ID_HESKET_LETTER, 0, KEY, 0, "Hesket's letter", "Never sent.", "The ink has run."},
    {INVENTORY_COLLECTION_ID_BREEDING_LOG, 0, KEY, 0, "Breeding log", "Who was bred, day by day.", "The last entry is a stain."},
    {INVENTORY_COLLECTION_ID_JUMPER_PLUG_KEY_12C, 0, KEY, 0, "Plug and key 12C", "Both fit the same panel.", "Tied together with tape."},
    {INVENTORY_COLLECTION_ID_MICRO_DEVICE_IDENTIFIED, 0, KEY, 0, "Tracking device", "It tells somebody where its host is.", "No larger than a grain of rice."},
    {INVENTORY_COLLECTION_ID_TOBRIN_RESCUE_BONUS, 0, KEY, 0, "Tobrin's thanks", "He got out alive.", "That counts for something."},
    {INVENTORY_COLLECTION_ID_SOLDIER_RESCUE_BONUS, 0, KEY, 0, "Soldier's thanks", "He got out alive.", "That counts for something."},
};
// clang-format on

constexpr const OwnItem* _find(s32 id) {
    // Goes through the rows from the top, so their order is free and they can be grouped for the
    // reader. It is constexpr because the assertions below run it while compiling; itemTextOf runs
    // the same search at run time.
    const OwnItem* const item = std::ranges::find(_gOwnItems, id, &OwnItem::id);
    // The search returns the end of the table when it finds nothing. That is no row and must not
    // be read, so it becomes null, which callers can test and which makes a static_assert fail.
    return item != std::end(_gOwnItems) ? item : nullptr;
}

// The list of items is included with ITEM defined as an assertion, so each item in it is looked up
// while compiling. One without a row in _gOwnItems stops the build with its name in the message:
// an entry named Cola would give "Cola has no text". The other direction isn't checked here: a row
// whose id the list doesn't have gets no text of its own from _gTexts.
#define ITEM(id, constant, name) static_assert(_find(id), #name " has no text");
#include "gameplay/items/items.def"
#undef ITEM

// Lays out the strings of an item as six lines, each closed by a newline. For the cola these are
// the name with 5 bytes, the description with 26, the second line with 27, and three bare newlines
// for the two unknown texts and the empty string at the end: 61 bytes in all.
std::vector<u8> _textOf(const OwnItem& item) {
    std::string text;
    // The position tells which field a line is, so the order must stay as it is. An empty field
    // still writes its newline; if it were left out, the lines after it would move up and be taken
    // for something else.
    for (const char* const field :
         {item.name, item.description, item.more, item.unknownName, item.unknownDescription, ""}) {
        // No text in the table may contain a newline of its own, for it would count as the end of
        // the field and push the others down by one.
        text.append(field).append("\n");
    }
    // Copies the characters alone. The zero that ends a C string is not among them, so the length
    // of the vector and the newlines are all that marks the end.
    return {text.begin(), text.end()};
}
// The id is a template argument so that each item has a function of its own without parameters, as
// with _makeDescriptors further down. That is why an id in the list has to be a constant.
template <s32 ID> std::vector<u8> _makeText() {
    // Reads the row without a test for null. The assertions above cover this, because they go
    // through the same list of items that the table below is made from; an instance for an id
    // outside the list would not have that cover.
    return _textOf(*_find(ID));
}

// The same list once more, now with ITEM as a row of the table. The name is put together from
// three literals: an entry named Cola becomes "inventory/text/_gItemColaTextFields". An item added
// to the list gets its row here by itself, and only its text has to be written by hand.
const ArrayContent _gTexts[] = {
#define ITEM(id, constant, name) {"inventory/text/_gItem" #name "TextFields", _makeText<id>},
#include "gameplay/items/items.def"
#undef ITEM
};

// Makes a table with a place for each id from FIRST_ID on, COUNT of them, so that a record is
// found by its position and needs no id inside. With FIRST_ID 100 and COUNT 40 the table would
// take the ids 100 to 139, and id 105 would be record 5.
template <s32 FIRST_ID, u32 COUNT> std::vector<u8> _makeDescriptors() {
    // The order and the widths of the fields are the layout of the bytes: the price at 0, the
    // classification at 2, the flags at 3 and the text at 4, which makes 8 bytes without a gap. A
    // field that is added, widened or moved shifts the records that follow.
    struct Record {
        u16 price;
        u8 classification, flags;
        // Stays 0 in every record made here. The strings themselves go out separately, through
        // _gTexts, under a name for each item.
        u32 text;
    };
    // All records start as zeros, so an id without a row keeps its place with price,
    // classification and flags of 0. Leaving such ids out would shift all later records away from
    // their ids.
    std::vector<Record> records(COUNT);
    for (const OwnItem& item : _gOwnItems) {
        // Every row of _gOwnItems comes by, and those of the other range are passed over. The test
        // is also what keeps the index inside the vector. COUNT is unsigned, and its cast keeps
        // the whole comparison signed.
        if (item.id >= FIRST_ID && item.id < FIRST_ID + static_cast<s32>(COUNT)) {
            // The subtraction is done while the numbers are signed and can't go below zero after
            // the test above, so the cast is exact. The kind fits into its byte without a cast,
            // since ItemKind is declared with u8 beneath it.
            records[static_cast<size_t>(item.id - FIRST_ID)] = {item.price, item.kind, item.flags, 0};
        }
    }
    return bytesOf(records);
}

// Begins at 0, so the position of a record is the item's id itself. ITEM_ROW_ID_LIMIT is a count
// here and therefore the first id that is no longer in the table.
const ArrayContent _gDescriptors("inventory/gItemDescriptors", _makeDescriptors<0, ITEM_ROW_ID_LIMIT>);
// Here the first record belongs to ITEM_FIRST_KEY_ITEM, and a key item's position is its id less
// that number. ITEM_KEY_ITEMS has to reach the last key item, because a row beyond it would be
// passed over without any message.
const ArrayContent _gKeyDescriptors("inventory/gItemKeyDescriptors",
                                    _makeDescriptors<ITEM_FIRST_KEY_ITEM, ITEM_KEY_ITEMS>);

} // namespace

// The way by which other code reads the table, such as the item pages. Null means that there is no
// such item, which _weaponsFor uses to skip gaps between the weapons' ids. What comes back
// otherwise is a literal, which the caller neither frees nor has to copy.
const char* itemTextOf(s32 itemId, ItemTextField field) {
    const OwnItem* const item = _find(itemId);
    // The test for null has to come first, because each branch after it reads the row. The last
    // branch has no test of its own: whatever field is neither the name nor the first description
    // gives `more`. A further field therefore needs a branch before it, and the texts for unknown
    // items can't be asked for here.
    return !item                                  ? nullptr
           : field == ITEM_TEXT_NAME              ? item->name
           : field == ITEM_TEXT_DESCRIPTION_FIRST ? item->description
                                                  : item->more;
}
