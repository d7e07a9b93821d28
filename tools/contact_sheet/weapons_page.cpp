// The heroine's weapons in her hand: raised, fired and reloaded at a rat.
#include "actors/actors.h"
#include "contact_sheet/room_shot.h"
#include "gameplay/combat/targets.h"
#include "gameplay/items/equipment.h"
#include "gameplay/items/item_inventory.h"
#include "gameplay/models/model_object.h"
#include "gameplay/scenes/enemy.h"
#include "main/pads/pad.h"

namespace {

// Shows the heroine with her pistol at several moments of aiming, firing and reloading. _aimed()
// fills her inventory, loads the weapon, sets a rat beside her and holds the aim for AIMED frames;
// only then does it press the buttons of the shot, so the frame of a picture counts from there.
constexpr s32 AIMED = 34; // frames from the button to a steady aim

/// `buttons` come after she has taken aim.
ContactShot _aimed(const char* name, u16 buttons, s32 frame, s32 rounds) {
    return roomShot(name, frame, [=](ContactRoom& room) {
        // The range has to be set before inventoryCarriedRange() is asked for it, as all that
        // follows goes into that range.
        gMcSaveData[0].state.carriedItems = {.firstRow = 0, .rowCount = 20};
        const InventoryItemRange* const carried = inventoryCarriedRange();
        inventoryGiveItem(carried, INVENTORY_ITEM_M93R, 1);
        inventoryGiveItem(carried, INVENTORY_ITEM_9MM_PB, 50);
        // With 0 rounds the magazine stays empty while bullets are carried, which is what makes R1
        // lead to a reload.
        equipmentLoadWeaponConsumable(carried, INVENTORY_ITEM_M93R, INVENTORY_ITEM_9MM_PB, rounds);
        Enemy* const rat = enemySpawnFromTable(&gActor300700RatTaskDesc, 0, 0, nullptr);
        GfxCoord& root = *modelObjectFrameOf(rat->task);
        root.parent = &gGfxViewCoord;
        root.coord.t[0] = ROOM_MIDDLE_X + 1100;
        root.coord.t[2] = ROOM_MIDDLE_Z + 300;
        // The camera aims 400 to her side, between her and the rat at 1100, to have both in the
        // picture.
        room.lookAt({ROOM_MIDDLE_X + 400, -600, ROOM_MIDDLE_Z, 0}, 3400);
        room.showPlayer();
        room.step();
        room.placePlayer(ROOM_MIDDLE_X, ROOM_MIDDLE_Z, 700);
        gGameSession->padHeld = PAD_SQUARE;
        for (s32 i = 0; i < AIMED; i++) {
            // Done before each step, so that her aim works with the rat's place relative to her in
            // that same frame.
            worldTargetUpdatePlayerRelativePositions();
            room.step();
        }
        // This replaces square instead of adding to it: a shot that is to go on aiming has to pass
        // PAD_SQUARE itself.
        gGameSession->padHeld = buttons;
    });
}

const ContactPage _gWeapons("weapons", {
                                           _aimed("M93R raised", PAD_SQUARE, 1, 9),
                                           _aimed("first shot", PAD_R1, 4, 9),
                                           _aimed("and its flash", PAD_R1, 5, 9),
                                           _aimed("third shot", PAD_R1, 8, 9),
                                           _aimed("empty: reloads", PAD_R1, 12, 0),
                                           _aimed("magazine in", PAD_R1, 26, 0),
                                       });

} // namespace
