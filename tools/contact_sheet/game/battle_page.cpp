// What a battle puts over the room, and what comes after it.
#include "contact_sheet/game/hud_task.h"
#include "contact_sheet/room_shot.h"
#include "gameplay/combat/battle_result.h"
#include "gameplay/combat/combat.h"
#include "gameplay/hud/hud_draw.h"
#include "gameplay/items/equipment.h"
#include "main/flow/gameflow.h"
#include "main/flow/room_hooks.h"
#include "main/tasks/task_rows.h"
#include "main/text/text_draw.h"

// Sets up three kinds of picture: the display during peace or battle, the result after a battle,
// and the game over screen. The first two share a room with the player in the middle; each then
// writes the state that its screen reads and spawns the task that draws it. Game over needs none
// of this and starts by ending the running tasks. The page at the end chooses the values and how
// many frames pass before each picture.
extern TaskDesc gGameOverTaskDescriptors[];

namespace {

void _showPlayer(ContactRoom& room) {
    // The text drawn over the room needs its palettes in video memory before the first frame.
    textUploadPalettes();
    room.lookAt({ROOM_MIDDLE_X, -700, ROOM_MIDDLE_Z, 0}, 3400);
    room.showPlayer();
    room.placePlayer(ROOM_MIDDLE_X, ROOM_MIDDLE_Z, 2600);
}

void _showHud(ContactRoom& room, HudState& hud) {
    // Static, so that the row outlives this call, as the spawned task does.
    static TaskDesc desc[] = {taskRow(TASK_PRIORITY_PROP, hudTask)};
    _showPlayer(room);
    // The task gets the address of hud, so the caller must keep it alive while frames are drawn.
    taskSpawnFromTableOnDefaultList(desc, 0, 0, &hud);
    // The displayed numbers start equal to the real ones, so there is no difference left to count
    // through.
    gHudDisplayedVitals = {gPlayerStatus.hp, gPlayerStatus.mp};
}

constexpr u8 JACKET = 1, TACTICAL_ARMOR = 2, VEST_THAT_HEALS = 5;

ContactShot _display(const char* name, bool isFighting, u8 armor, u8 rounds) {
    return roomShot(name, 3, [=](ContactRoom& room) {
        static HudState hud;
        // A static is initialised once only, so the state is assigned anew here; otherwise one
        // picture would start with what the last one left.
        hud = {.inBattle = isFighting, .battleStep = HUD_BATTLE_STEP_FIGHT};
        _showHud(room, hud);
        // Both are set from the same flag, so that the combat state agrees with hud.inBattle.
        gSceneCombatState.signals.parts.battlePhase = isFighting;
        gSceneCombatState.battleRefs = isFighting;
        gPlayerStatus.armor = armor;
        // Without a load for the held weapon there is nothing to fill, and rounds has no effect.
        // For the picture "empty" the load is there with a quantity of 0.
        if (EquipmentWeaponLoad* const load =
                equipmentGetWeaponLoad(heldWeapon())) {
            load->primaryItemId = INVENTORY_ITEM_9MM_PB;
            load->primaryQty = rounds;
            load->secondaryItemId = EQUIPMENT_WEAPON_SECONDARY_UNAVAILABLE;
        }
    });
}

ContactShot _result(const char* name, s32 outcome, u8 armor, s32 frame) {
    return roomShot(name, frame, [=](ContactRoom& room) {
        _showPlayer(room);
        // The rewards and totals are in place before the task starts. Added up they make 24442 exp
        // and 99831 bp, so bp stays within five digits.
        gSceneCombatState.expReward = 132;
        gSceneCombatState.bpReward = 1066;
        gSceneCombatState.mpReward = 7;
        gPlayerStatus.armor = armor;
        gPlayerStatus.exp = 24310;
        gPlayerStatus.bp = 98765;
        // The outcome travels as the argument of the task, so won and escaped share all the rest.
        taskSpawnFromTableOnDefaultList(gSceneBattleResultTaskDesc, 0, outcome, nullptr);
    });
}

ContactShot _gameOver(const char* name, s32 frame) {
    return roomShot(name, frame, [](ContactRoom&) {
        // The running tasks end first, so that the new one is not among them.
        gameFlowEndTasks();
        taskSpawnFromTableOnDefaultList(gGameOverTaskDescriptors, 0, 0, 0);
    });
}

const ContactPage _gBattle("battle", {
                                         _display("in peace", false, JACKET, 15),
                                         _display("armed, with radar", true, TACTICAL_ARMOR, 12),
                                         _display("empty", true, JACKET, 0),
                                         _result("won", SCENE_BATTLE_WON, JACKET, 70),
                                         _result("counted", SCENE_BATTLE_WON, VEST_THAT_HEALS, 160),
                                         _result("escaped", SCENE_BATTLE_ESCAPED, JACKET, 160),
                                         _gameOver("game over comes", 30),
                                         _gameOver("game over", 80),
                                     });

} // namespace
