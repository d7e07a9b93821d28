/*
 * Moves the lid of a box as a task: it waits shut, opens step by step, queues the pickup screen
 * and closes again afterwards. A script asks by message, and the handler only stores the pointer
 * to the request; the shut lid finds it on its next run. The pointer is kept until the lid is down
 * again, and only then is the request marked as done, so whoever asked waits through the whole
 * course. An empty box answers at once and doesn't move.
 */
#include "gameplay/items/box_lid.h"

#include "gameplay/areas/area.h"
#include "gameplay/combat/combat.h"
#include "gameplay/items/placed_objects.h"
#include "gameplay/light/lights.h"
#include "gameplay/scenes/enemy.h"
#include "gameplay/scripts/cap_player.h"
#include "gameplay/sounds/placed_sound.h"
#include "main/frame/displaymode.h"
#include "main/memory/mem.h"
#include "main/models/coord.h"
#include "main/models/gfx.h"
#include "main/models/model_hidden.h"
#include "main/models/model_object.h"
#include "main/sound/sound.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/messages.h"
#include "main/tasks/session.h"
#include "main/tasks/task.h"
#include "main/tasks/task_banks.h"
#include "stages/shelter/shelter_areas.h"

#include <algorithm>

namespace {

/// Of a task: its `work`.
struct ItemPickupLid {
    // The model points at these two matrices, so this block must live as long as the model is
    // drawn.
    MATRIX light, color;
    CapActionRequest* request; // of the caption that waits for the box; null while nobody does
    s32 opened;                // steps
};
// Open means 20 steps of 32, a tilt of 640. Opening takes 20 frames at one step each, closing 5
// frames at four.
constexpr s32 LID_STEPS = 20, ANGLE_OF_STEP = 32, STEPS_CLOSED_A_FRAME = 4;

enum LidState : s32 { LID_NEW, LID_CLOSED, LID_OPENING, LID_CLOSING_BEGINS, LID_CLOSING };

// Valid only after _begin() has set `work`.
ItemPickupLid& _lidOf(const Task* task) {
    return *static_cast<ItemPickupLid*>(task->work);
}

bool _isEmpty(const Task* task) {
    // The low byte of the key is the object's number in the area: 0xF317 gives 0x17, which is 23.
    constexpr u16 NUMBER_MASK = 0xFF;
    return areaGetCurrentObjectState(enemyOf(task)->placeKey & NUMBER_MASK) == AREA_OBJECT_TAKEN;
}

struct LidSounds {
    u8 stage, area;
    s32 opening, closing; // 0 for none
};
constexpr LidSounds _gLidSounds[] = {
    {1, 6, 0x51060009, 0x5106000A},  {1, 12, 0x510C0005, 0x510C0006}, {2, 27, 0x521B000B, 0},
    {3, 27, 0x531B000B, 0x531B000C}, {4, 16, 0x54100012, 0x54100013}, {4, 31, 0x541F0015, 0x541F0016},
    {4, 39, 0x54270008, 0x54270009},
};

void _itemPickupPlayLidSound(const Task* task, s32 soundEventId) {
    const GfxCoord* const frame = modelObjectFrameOf(task);
    worldCoordPlaySound(frame, soundEventId);
}

// The member pointer picks the column, opening or closing. A place without a row stays silent, as
// does a row with 0 in that column. The loop doesn't stop at a find, so a second row for the same
// place would play as well.
void _playSound(const Task* task, s32 LidSounds::*sound) {
    const GameLocationKey& place = gGameSession->location;
    for (const LidSounds& row : _gLidSounds) {
        if (row.stage == place.stage && row.area == place.area && row.*sound) {
            _itemPickupPlayLidSound(task, row.*sound);
        }
    }
}

/// Some views look at the box from where a wall would hide it.
bool _isHidden() {
    const GameLocationKey& place = gGameSession->location;
    // False in any other area, so there the view doesn't matter. In the sterilization room views 8
    // and 9 show the box, and view 7 hides it.
    const auto isOutside = [&place](u8 area, u8 firstView, u8 lastView) {
        return place.stage == STAGE_SHELTER && place.area == area &&
               (place.view < firstView || place.view > lastView);
    };
    return gSceneCombatState.actorControl == SCENE_COMBAT_ACTORS_HIDDEN ||
           isOutside(area::ShelterB2Laboratory, 3, 3) || isOutside(area::ShelterB1SterilizationRoom, 8, 9) ||
           isOutside(area::ShelterB1UndergroundParking, 17, 17);
}

s32 _itemPickupHandleLidActionRequest(Task* task, s32, TaskMessageWord request, TaskMessageWord) {
    CapActionRequest* const asked = reinterpret_cast<CapActionRequest*>(request);
    if (_isEmpty(task)) {
        asked->done = 1;
    } else {
        // Kept as a pointer, so the request must stay alive until `done` is set.
        _lidOf(task).request = asked;
    }
    return 0;
}
constexpr TaskMessageEntry _gItemPickupLidMessages[] = {
    {ACTOR_COMMAND_MESSAGE_APPLY, _itemPickupHandleLidActionRequest}, {TASK_MESSAGE_TABLE_END, nullptr}};

// --- What the lid does

void _turn(const Task* task, s32 steps) {
    // The tilt comes from the whole number of steps, not from the last frame's matrix, so 0 steps
    // gives exactly the shut lid again. The box's own turn about Y goes first and the tilt after
    // it; the other way round the lid would tip about another axis.
    _lidOf(task).opened = steps;
    GfxCoord* const frame = modelObjectFrameOf(task);
    gfxRotMatrixY(&frame->coord, frame->param.rot.vy, 1);
    gfxRotMatrixX(&frame->coord, steps * ANGLE_OF_STEP, 0);
    frame->composeStamp = 0;
}

/// The light is that above the box, and stays as it was when the room began.
void _begin(Task* task) {
    constexpr s32 ABOVE = -100;
    ItemPickupLid* const lid = static_cast<ItemPickupLid*>(memCalloc(sizeof(ItemPickupLid), false));
    // Without memory the state stays LID_NEW, and the next frame tries again.
    if (!lid) {
        return;
    }
    task->work = lid;
    TmdObject* const model = task->extra.tmd;
    model->lightMtx = &lid->light;
    model->colorMtx = &lid->color;
    GfxCoord* const frame = modelObjectFrameOf(task);
    // The world position read below is only up to date once the frame has been composed.
    actorRenderComposeCoord(frame);
    const VECTOR place = {frame->workm.t[0], frame->workm.t[1] + ABOVE, frame->workm.t[2], 0};
    worldCoordSetModelLighting(model, &place, 0, 3);
    // Set after `work`, because the handler writes into it as soon as a message can arrive.
    task->msgTable = _gItemPickupLidMessages;
    task->state = LID_CLOSED;
}

void _open(Task* task) {
    const s32 steps = _lidOf(task).opened + 1;
    _turn(task, steps);
    if (steps >= LID_STEPS) {
        displayQueueModeTask(taskGetDesc(TASK_BANK_OBJECT, OBJECT_TASK_ITEM_PICKUP), 0, enemyOf(task), 0);
        // Set in the same frame as the screen is queued, so that the screen is asked for only
        // once.
        task->state = LID_CLOSING_BEGINS;
    }
}

/// The room stands still while the screen is open.
void _close(Task* task) {
    ItemPickupLid& lid = _lidOf(task);
    // From 20 it goes 16, 12, 8, 4, 0. The limit keeps the lid from sinking into the box if the
    // steps don't divide evenly.
    _turn(task, std::max(lid.opened - STEPS_CLOSED_A_FRAME, 0));
    if (lid.opened == 0) {
        lid.request->done = 1;
        lid.request = nullptr;
        task->state = LID_CLOSED;
    }
}

} // namespace

void itemPickupContainerLidTask(Task* task) {
    // Done on every run and in every state, since the view can change while the lid moves.
    modelSetHidden(*task->extra.tmd, _isHidden());
    switch (task->state) {
    case LID_NEW:
        _begin(task);
        break;
    case LID_CLOSED:
        if (_lidOf(task).request) {
            _playSound(task, &LidSounds::opening);
            task->state = LID_OPENING;
        }
        break;
    case LID_OPENING:
        _open(task);
        break;
    case LID_CLOSING_BEGINS:
        _playSound(task, &LidSounds::closing);
        task->state = LID_CLOSING;
        // The first closing turn falls in the frame of the sound. The state of its own makes the
        // sound play once and not in each closing frame.
        [[fallthrough]];
    default:
        _close(task);
        break;
    }
}
