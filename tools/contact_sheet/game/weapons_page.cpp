// The heroine's weapons in her hand: raised, fired and reloaded at a rat.
#include "actors/beasts.h"
#include "contact_sheet/room_shot.h"
#include "gameplay/combat/targets.h"
#include "gameplay/items/equipment.h"
#include "gameplay/items/item_inventory.h"
#include "gameplay/scenes/enemy.h"
#include "main/models/model_object.h"
#include "main/pads/pad.h"

namespace {

// `_aimed` spends these frames with the square button held, before the frames of a shot begin to
// count.
constexpr s32 AIMED = 34; // frames from the button to a steady aim

// Filled by position in the table, so a new field belongs at the end. An example is "charged:
// buckshot" with 13, 3, 0, 2500, 18: three rounds of the first kind, seen from 2500; after the aim
// she holds R1 for 18 frames, then R2 for 13.
struct WeaponShot {
    const char* name;
    ItemId weapon;
    u16 buttons; // come after she has taken aim
    s32 frame;   // from then on
    s32 rounds = 6;
    u8 load = 0; // which of the kinds that it takes
    s32 distance = 2100;
    s32 held = 0; // so many frames before, with these buttons:
    u16 heldButtons = PAD_R1;
};

// Gives her the weapon with its ammunition, and loads it. It only writes to the save data, her
// status and the inventory, so it can come before she is shown.
void _arm(const WeaponShot& shot) {
    // The range of carried rows has to be there before anything is given into it. Fields not named
    // here become zero.
    gMcSaveData[0].state.carriedItems = {.firstRow = 0, .rowCount = 20};
    const InventoryItemRange* const carried = inventoryCarriedRange();
    // Her status counts weapons from 1, so the first weapon gives 1 and zero is left for empty
    // hands. The rows of the load options below count from zero and go without the 1.
    gPlayerStatus.weapon = static_cast<u8>(shot.weapon - ITEM_FIRST_WEAPON + 1);
    inventoryGiveItem(carried, shot.weapon, 1);
    // Comes before the loading, so that the rounds of the shot have the last word.
    equipmentInitializeWeaponSupplies();
    // The same `load` index is used for both attacks of the weapon: with 2, each table gives its
    // third kind.
    for (const auto* const options :
         {&gEquipmentWeaponPrimaryLoadOptions, &gEquipmentWeaponSecondaryLoadOptions}) {
        // A zero in the table means that the weapon takes nothing in this place. That attack is
        // then left without ammunition.
        if (const u8 load = options->rows[shot.weapon - ITEM_FIRST_WEAPON].acceptedItemIds[shot.load]) {
            // Fifty are given whatever the shot loads. With zero rounds, as in "M93R reloads", the
            // weapon is empty but there is something to reload it with.
            inventoryGiveItem(carried, load, 50);
            equipmentLoadWeaponConsumable(carried, shot.weapon, load, shot.rounds);
        }
    }
}

// The lambda copies `shot`, since the one passed in is a temporary of the table and gone by the
// time the picture is made.
ContactShot _aimed(const WeaponShot& shot) {
    return roomShot(shot.name, shot.frame, [shot](ContactRoom& room) {
        _arm(shot);
        // Both calls follow `_arm`, because they go by the weapon that it has put into her status.
        equipmentSyncPrimaryAttackSelector();
        playerActorRestoreEquipment();
        Enemy* const rat = enemySpawnFromTable(&gActor300700RatTaskDesc, 0, 0, nullptr);
        GfxCoord& root = *modelObjectFrameOf(rat->task);
        root.parent = &gGfxViewCoord;
        // The rat stands about 1140 away from her, a little to one side.
        root.coord.t[0] = ROOM_MIDDLE_X + 1100;
        root.coord.t[2] = ROOM_MIDDLE_Z + 300;
        // The view aims at a point about a third of the way to the rat. Shots whose effect reaches
        // further ask for a greater distance, such as 4500 for the javelin.
        room.lookAt({ROOM_MIDDLE_X + 350, -900, ROOM_MIDDLE_Z, 0}, shot.distance);
        room.showPlayer();
        room.step();
        room.placePlayer(ROOM_MIDDLE_X, ROOM_MIDDLE_Z, 700);
        // The pad is written directly, and keeps its value until the next write; each step sees
        // what was set before it.
        gGameSession->padHeld = PAD_SQUARE;
        for (s32 i = 0; i < AIMED; i++) {
            // Her targets are kept relative to her, so they are brought up to date before every
            // step of the aiming.
            worldTargetUpdatePlayerRelativePositions();
            room.step();
        }
        // For weapons that are charged first. With the usual `held` of zero no frames are asked
        // for, and these buttons give way at once to those of the shot.
        gGameSession->padHeld = shot.heldButtons;
        room.step(shot.held);
        // Set last and not stepped here: the shot's own frames run with these buttons, so `frame`
        // counts from this press. With the square button she just goes on aiming.
        gGameSession->padHeld = shot.buttons;
    });
}

// The page is a global, so `_aimed` runs before `main`. That is why it touches nothing of the game
// itself and leaves all work to the lambda.
const ContactPage
    _gWeapons("weapons",
              {
                  _aimed({"M93R raised", INVENTORY_ITEM_M93R, PAD_SQUARE, 1}),
                  _aimed({"M93R", INVENTORY_ITEM_M93R, PAD_R1, 5}),
                  _aimed({"M93R reloads", INVENTORY_ITEM_M93R, PAD_R1, 26, 0}),
                  _aimed({"P08", INVENTORY_ITEM_P08, PAD_R1, 4}),
                  _aimed({"P08, snail drum", INVENTORY_ITEM_P08_SNAIL_MAGAZINE, PAD_R1, 4}),
                  _aimed({"M950", INVENTORY_ITEM_M950, PAD_R1, 7}),
                  _aimed({"P229", INVENTORY_ITEM_P229, PAD_R1, 4}),
                  _aimed({"P229 battery", INVENTORY_ITEM_P229, PAD_R2, 4}),
                  _aimed({"Mongoose", INVENTORY_ITEM_MONGOOSE, PAD_R1, 4}),
                  _aimed({"grenade pistol", INVENTORY_ITEM_GRENADE_PISTOL, PAD_R1, 4, 1}),
                  _aimed({"MM1", INVENTORY_ITEM_MM1, PAD_R1, 4}),
                  _aimed({"PA3 buckshot", INVENTORY_ITEM_PA3, PAD_R1, 4, 3}),
                  _aimed({"PA3 is pumped", INVENTORY_ITEM_PA3, PAD_R1, 35, 3}),
                  _aimed({"SP12 firefly", INVENTORY_ITEM_SP12, PAD_R1, 4, 3, 1}),
                  _aimed({"AS12 slug", INVENTORY_ITEM_AS12, PAD_R1, 4, 3, 2}),
                  _aimed({"M4A1 raised", INVENTORY_ITEM_M4A1_RIFLE, PAD_SQUARE, 1}),
                  _aimed({"M4A1", INVENTORY_ITEM_M4A1_RIFLE, PAD_R1, 4}),
                  _aimed({"M4A1 reloads", INVENTORY_ITEM_M4A1_RIFLE, PAD_R1, 26, 0}),
                  _aimed({"M4A1 +1", INVENTORY_ITEM_M4A1_PLUS_1, PAD_R1, 4}),
                  _aimed({"M4A1 +2", INVENTORY_ITEM_M4A1_PLUS_2, PAD_R1, 4}),
                  _aimed({"M249", INVENTORY_ITEM_M249, PAD_R1, 5}),
                  _aimed({"MP5A5", INVENTORY_ITEM_MP5A5, PAD_R1, 4}),
                  _aimed({"MP5A5 battery", INVENTORY_ITEM_MP5A5, PAD_R2, 4}),
                  _aimed({"MP5A5 +1", INVENTORY_ITEM_MP5A5_PLUS_1, PAD_R1, 4}),
                  _aimed({"MP5A5 +2", INVENTORY_ITEM_MP5A5_PLUS_2, PAD_R1, 4}),
                  _aimed({"hammer", INVENTORY_ITEM_M4A1_HAMMER, PAD_SQUARE, 2}),
                  _aimed({"hammer strikes", INVENTORY_ITEM_M4A1_HAMMER, PAD_R2, 4}),
                  _aimed({"bayonet", INVENTORY_ITEM_M4A1_BAYONET, PAD_SQUARE, 1}),
                  _aimed({"bayonet stabs", INVENTORY_ITEM_M4A1_BAYONET, PAD_R2, 26}),
                  _aimed({"launcher", INVENTORY_ITEM_M4A1_GRENADE, PAD_R2, 4, 1}),
                  _aimed({"grenade bursts", INVENTORY_ITEM_M4A1_GRENADE, PAD_R2, 11, 1, 0, 3400}),
                  _aimed({"pyke", INVENTORY_ITEM_M4A1_PYKE, PAD_SQUARE, 1}),
                  _aimed({"pyke burns", INVENTORY_ITEM_M4A1_PYKE, PAD_R2, 12}),
                  _aimed({"javelin flares", INVENTORY_ITEM_M4A1_JAVELIN, PAD_R2, 8}),
                  _aimed({"javelin", INVENTORY_ITEM_M4A1_JAVELIN, PAD_R2, 18, 6, 0, 4500}),
                  _aimed({"gunblade raised", INVENTORY_ITEM_GUNBLADE, PAD_SQUARE, 1}),
                  _aimed({"gunblade swings", INVENTORY_ITEM_GUNBLADE, PAD_R1, 16}),
                  _aimed({"gunblade cuts", INVENTORY_ITEM_GUNBLADE, PAD_R1, 27, 3, 0, 3400}),
                  _aimed({"and later", INVENTORY_ITEM_GUNBLADE, PAD_R1, 31, 3, 0, 3400}),
                  _aimed({"charged: buckshot", INVENTORY_ITEM_GUNBLADE, PAD_R2, 13, 3, 0, 2500, 18}),
                  _aimed({"charged: firefly", INVENTORY_ITEM_GUNBLADE, PAD_R2, 14, 3, 1, 2500, 18}),
                  _aimed({"charged: slug", INVENTORY_ITEM_GUNBLADE, PAD_R2, 14, 3, 2, 2500, 18}),
                  _aimed({"gunblade shoots", INVENTORY_ITEM_GUNBLADE, PAD_R2, 5, 3}),
                  _aimed({"baton", INVENTORY_ITEM_TONFA_BATON, PAD_SQUARE, 1}),
                  _aimed({"baton winds up", INVENTORY_ITEM_TONFA_BATON, PAD_R1, 8}),
                  _aimed({"baton strikes", INVENTORY_ITEM_TONFA_BATON, PAD_R1, 13}),
                  _aimed({"hypervelocity", INVENTORY_ITEM_HYPERVELOCITY, PAD_SQUARE, 1}),
                  _aimed({"it charges", INVENTORY_ITEM_HYPERVELOCITY, PAD_R1, 50}),
                  _aimed({"discharges", INVENTORY_ITEM_HYPERVELOCITY, PAD_R1, 84}),
                  _aimed({"its round", INVENTORY_ITEM_HYPERVELOCITY, PAD_R1, 91, 6, 0, 4500}),
                  _aimed({"and later", INVENTORY_ITEM_HYPERVELOCITY, PAD_R1, 93, 6, 0, 4500}),
              });

} // namespace
