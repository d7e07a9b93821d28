// The wheel of the Cindral powers, and what shows whom they would reach.
#include "contact_sheet/game/hud_task.h"
#include "contact_sheet/room_shot.h"
#include "gameplay/combat/attachment_state.h"
#include "gameplay/combat/attachment_tables.h"
#include "gameplay/combat/combat.h"
#include "gameplay/hud/hud_draw.h"
#include "gameplay/items/equipment.h"
#include "main/flow/room_hooks.h"
#include "main/saves/savedata.h"
#include "main/tasks/task_rows.h"
#include "main/text/text_draw.h"

namespace {

// Sets up a battle with the first `powers` powers learnt. It resets both `hud` and the attachment
// state, so callers make their own changes after it.
void _fight(ContactRoom& room, HudState& hud, s32 powers) {
    static TaskDesc desc[] = {taskRow(TASK_PRIORITY_PROP, hudTask)};
    textUploadPalettes();
    room.lookAt({ROOM_MIDDLE_X, -700, ROOM_MIDDLE_Z, 0}, 4200);
    room.showPlayer();
    room.placePlayer(ROOM_MIDDLE_X, ROOM_MIDDLE_Z, 2600);
    for (s32 power = 0; power < powers; power++) {
        // The levels go round from 1 to 3: powers 0, 1, 2 and 3 get 1, 2, 3 and 1.
        gMcSaveData[0].state.attachLevels[power] = static_cast<u8>(1 + power % 3);
    }
    sceneEngageBattle();
    gSceneCombatState.battleRefs = 1;
    gPlayerStatus.hp = 70;
    gPlayerStatus.mp = 34;
    // The shown numbers start equal to the real ones, 70 and 34, so there is no difference for the
    // display to catch up with.
    gHudDisplayedVitals = {gPlayerStatus.hp, gPlayerStatus.mp};
    gHudInputDelayUpdates = 0;
    // `hud` outlives the shot, so the whole of it is written: fields not named become zero, and no
    // turn of the wheel is left over from an earlier one.
    hud = {.inBattle = 1, .battleStep = HUD_BATTLE_STEP_FIGHT};
    // The task gets the address of `hud`, which must therefore live longer than this function; the
    // callers keep it static.
    taskSpawnFromTableOnDefaultList(desc, 0, 0, &hud);
    gAttachmentState = {};
}

ContactShot _wheel(const char* name, s32 powers, s8 chosen, s8 turn = 0) {
    return roomShot(name, 2, [=](ContactRoom& room) {
        static HudState hud;
        _fight(room, hud, powers);
        gAttachmentState.wheelIndex = chosen;
        gAttachmentState.flags = ATTACHMENT_FLAG_OPEN_WHEEL;
        // A turn other than zero catches the wheel on its way to the chosen power, as in "it
        // turns" with 3.
        hud.wheelTurn = turn;
    });
}

// Queues the power instead of opening the wheel, and lets 14 frames go by so that the charging can
// be seen.
ContactShot _charge(const char* name, s8 power) {
    return roomShot(name, 14, [=](ContactRoom& room) {
        static HudState hud;
        _fight(room, hud, ATTACHMENT_POWERS);
        // The battle has a step of its own before the power is queued.
        room.step();
        gAttachmentState.queuedIndex = power;
    });
}

const ContactPage _gWheel("wheel", {
                                       _wheel("twelve powers", 12, ATTACHMENT_INDEX_COMBUSTION),
                                       _wheel("it turns", 12, ATTACHMENT_INDEX_PLASMA, 3),
                                       _wheel("plasma", 12, ATTACHMENT_INDEX_PLASMA),
                                       _wheel("lifedrain", 12, ATTACHMENT_INDEX_LIFEDRAIN),
                                       _wheel("few powers", 4, ATTACHMENT_INDEX_NECROSIS),
                                       _wheel("one power", 1, ATTACHMENT_INDEX_PYROKINESIS),
                                       _charge("inferno charges", ATTACHMENT_INDEX_INFERNO),
                                       _charge("healing charges", ATTACHMENT_INDEX_HEALING),
                                   });

} // namespace
