// The firearms by themselves, from both sides, and how the heroine goes about with them.
#include "contact_sheet/room_shot.h"
#include "discmake/content/figures/kit/figure_kit.h"
#include "gameplay/items/item_inventory.h"
#include "main/models/gfx.h"
#include "main/models/model_object.h"
#include "main/pads/pad.h"
#include "main/tasks/task_rows.h"

namespace {

// Puts things into the test room and photographs them after some frames: each firearm alone from
// both sides, then the heroine carrying one. _show spawns a task for each model, and this
// function, run as that task, keeps the model visible. _carried instead goes through her inventory
// and equipment, so the weapon reaches her hands the way the game puts it there, and the pad
// buttons do the rest. Both hand their set-up to roomShot as a function that copies its arguments.
void _showTask(Task* task) {
    task->extra.tmd->flags = 0;
}

/// Lies in the air, the muzzle to one side.
void _show(const char* figure, s16 height, s32 yaw) {
    // Static, since the spawned tasks still need the models after _show returns. A deque, because
    // `made` has to stay valid when another model is added. It is not emptied between shots.
    static std::deque<MadeModel> models;
    MadeModel& made = models.emplace_back(madeModel(figureContent(figure)));
    TaskDesc desc = taskRowWithModel(TASK_PRIORITY_CREATURE, _showTask, made.finish());
    GfxCoord& root = *modelObjectFrameOf(taskSpawnFromTable(&desc, 0, 0, 0));
    root.parent = &gGfxViewCoord;
    gfxRotMatrixY(&root.coord, yaw, 1);
    // A quarter turn on top of the yaw, which must therefore be set first.
    gfxRotMatrixX(&root.coord, 1024, 0);
    // The yaw also chooses the side: 524 goes 170 units one way and 2572 goes 170 the other.
    placeAt(root.coord, ROOM_MIDDLE_X + (yaw < 2048 ? -170 : 170), height, ROOM_MIDDLE_Z);
}

// The two yaws are 2048 apart, exactly half a turn, so the pair shows both sides of the weapon. As
// y points down, -1000 is the upper one and -620 the lower, with the camera aimed at -800 between
// them.
ContactShot _gun(const char* name, const char* figure) {
    return roomShot(name, 2, [=](ContactRoom& room) {
        room.lookAt({ROOM_MIDDLE_X, -800, ROOM_MIDDLE_Z, 0}, 1450);
        _show(figure, -1000, 524);
        _show(figure, -620, 2572);
    });
}

const ContactPage _gFirearms("firearms", {
                                             _gun("P08", "gP08WeaponModel"),
                                             _gun("with its snail drum", "gP08SnailWeaponModel"),
                                             _gun("M93R", "gM93rWeaponModel"),
                                             _gun("M950", "gM950WeaponModel"),
                                             _gun("P229", "gP229WeaponModel"),
                                             _gun("Mongoose", "gMongooseWeaponModel"),
                                             _gun("grenade pistol", "gGrenadePistolWeaponModel"),
                                             _gun("MM1", "gMm1WeaponModel"),
                                             _gun("PA3", "gPa3WeaponModel"),
                                             _gun("SP12", "gSp12WeaponModel"),
                                             _gun("AS12", "gAs12WeaponModel"),
                                             _gun("M249", "gM249WeaponModel"),
                                             _gun("M4A1", "gM4a1WeaponModel"),
                                             _gun("M4A1 +1", "gM4a1P1WeaponModel"),
                                             _gun("M4A1 +2", "gM4a1P2WeaponModel"),
                                             _gun("with the hammer", "gM4a1HammerWeaponModel"),
                                             _gun("with its bayonet", "gM4a1BayonetWeaponModel"),
                                             _gun("with the launcher", "gM4a1GrenadeWeaponModel"),
                                             _gun("with the pyke", "gM4a1PykeWeaponModel"),
                                             _gun("with the javelin", "gM4a1JavelinWeaponModel"),
                                             _gun("MP5A5", "gMp5a5WeaponModel"),
                                             _gun("MP5A5 +1", "gMp5a5P1WeaponModel"),
                                             _gun("MP5A5 +2", "gMp5a5P2WeaponModel"),
                                         });

ContactShot _carried(const char* name, ItemId weapon, s32 yaw, u16 buttons, s32 frame) {
    return roomShot(name, frame, [=](ContactRoom& room) {
        // The range of rows has to be set before inventoryGiveItem can put the weapon into it.
        gMcSaveData[0].state.carriedItems = {.firstRow = 0, .rowCount = 20};
        inventoryGiveItem(inventoryCarriedRange(), weapon, 1);
        // Weapons are counted from 1 here, so ITEM_FIRST_WEAPON itself becomes 1. Only items from
        // there on may be passed.
        gPlayerStatus.weapon = static_cast<u8>(weapon - ITEM_FIRST_WEAPON + 1);
        // Comes after the weapon is chosen and before she is shown, so she appears with the right
        // one.
        playerActorRestoreEquipment();
        room.lookAt({ROOM_MIDDLE_X, -800, ROOM_MIDDLE_Z, 0}, 2100);
        room.showPlayer();
        // One step runs before place, yaw and buttons are set, so no button moves her during it
        // and a walk begins in the middle of the room.
        room.step();
        room.placePlayer(ROOM_MIDDLE_X, ROOM_MIDDLE_Z, yaw);
        gGameSession->padHeld = buttons;
    });
}

// Standing and aiming use the same three yaws, 1900, 2600 and 700, so their pictures can be
// compared in pairs. The aimed ones run 40 frames instead of 20, which gives her time to raise the
// rifle.
const ContactPage _gCarried("carried",
                            {
                                _carried("M4A1", INVENTORY_ITEM_M4A1_RIFLE, 1900, 0, 20),
                                _carried("from her left", INVENTORY_ITEM_M4A1_RIFLE, 2600, 0, 20),
                                _carried("from her right", INVENTORY_ITEM_M4A1_RIFLE, 700, 0, 20),
                                _carried("aimed", INVENTORY_ITEM_M4A1_RIFLE, 1900, PAD_SQUARE, 40),
                                _carried("from her left", INVENTORY_ITEM_M4A1_RIFLE, 2600, PAD_SQUARE, 40),
                                _carried("from her right", INVENTORY_ITEM_M4A1_RIFLE, 700, PAD_SQUARE, 40),
                                _carried("walks", INVENTORY_ITEM_M4A1_RIFLE, 1900, PAD_UP, 9),
                                _carried("runs", INVENTORY_ITEM_M4A1_RIFLE, 1000, PAD_UP | PAD_CROSS, 9),
                                _carried("M249", INVENTORY_ITEM_M249, 1100, 0, 20),
                                _carried("MM1", INVENTORY_ITEM_MM1, 1100, 0, 20),
                                _carried("AS12", INVENTORY_ITEM_AS12, 1100, 0, 20),
                                _carried("P08", INVENTORY_ITEM_P08, 1500, 0, 20),
                            });

} // namespace
