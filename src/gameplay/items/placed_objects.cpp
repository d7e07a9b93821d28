// The things of the rooms have two bits each in the saved game, which tell whether they are still there.
#include "gameplay/items/placed_objects.h"

#include "gameplay/areas/disc_list.h"
#include "gameplay/areas/stage_records.h"
#include "gameplay/scenes/enemy.h"
#include "main/models/gfx.h"
#include "main/models/model_object.h"
#include "main/tasks/session.h"
#include "main/tasks/task.h"

#include <iterator>

namespace {

// Two bits for each thing, so the 64 things of a stage fill four words of 32 bits.
constexpr s32 STATES_PER_WORD = 16;
constexpr u32 STATE_MASK = 3;
constexpr u16 NUMBER_MASK = 0xFF; // of a place key

// Stage 0 and numbers beyond the table have no states and give null, which each caller checks.
u32* _statesOf(s32 stage) {
    return stage > 0 && stage < std::ssize(gAreaObjectStages) ? gAreaObjectStages[stage].objectStates
                                                              : nullptr;
}

// Models are matched by kind and not by thing, so several places of one kind share a row.
AreaObjectSpawn* _findModel(const AreaObjectRoom& room, u16 kind) {
    for (AreaObjectSpawn& spawn : discList(room.spawns)) {
        if (spawn.kind == kind) {
            return &spawn;
        }
    }
    return nullptr;
}

// Ties the model to its place: the key keeps the thing's number in its low byte, where
// areaObjectModelTask() finds it again. 0xF1 and number 4 give 0xF104. A thing without a frame is
// left as it was spawned.
void _place(Enemy& thing, const AreaObjectPlace& place) {
    GfxCoord* const frame = modelObjectFrameOf(thing.task);
    if (!frame) {
        return;
    }
    thing.placeKey = static_cast<u16>(place.placeKeyHigh << 8 | place.flagIndex);
    thing.workType = place.kind;
    placeAt(frame->coord, place.x, place.y, place.z);
    frame->param.rot.vy = static_cast<s16>(place.yaw);
    if (place.yaw) {
        gfxRotMatrixY(&frame->coord, place.yaw, 1);
    }
    frame->composeStamp = 0;
}

} // namespace

void areaSeedStageObjectStates(s32 stage) {
    constexpr s32 SALTREACH_BY_NIGHT = 3; // has the states of the day
    // Seeding the night too would overwrite the states it shares with the day.
    if (!_statesOf(stage) || stage == SALTREACH_BY_NIGHT) {
        return;
    }
    for (const AreaObjectRoom& room : discList(gAreaObjectStages[stage].rooms)) {
        for (const AreaObjectPlace& place : discList(room.places.list)) {
            areaSetObjectState(place.flagIndex, place.state, stage);
        }
    }
}

s32 areaGetCurrentObjectState(s32 flagIndex) {
    const u32* const states = _statesOf(gGameSession->location.stage);
    if (!states || flagIndex < 0 || flagIndex >= AREA_OBJECTS_PER_STAGE) {
        return AREA_OBJECT_UNSEEDED;
    }
    // The shift binds tighter than the mask. Thing 17 lies in word 1 at shift 2, so its state is
    // bits 2 and 3.
    return static_cast<s32>(states[flagIndex / STATES_PER_WORD] >> flagIndex % STATES_PER_WORD * 2 &
                            STATE_MASK);
}

void areaSetCurrentObjectState(s32 flagIndex, s32 state) {
    areaSetObjectState(flagIndex, state, gMcSaveData[0].state.location.stage);
}

void areaSetObjectState(s32 flagIndex, s32 state, s32 stage) {
    u32* const states = _statesOf(stage);
    // A number outside 0 to 63 is ignored here and reads as AREA_OBJECT_UNSEEDED above, so it
    // never reaches a neighbouring word.
    if (!states || flagIndex < 0 || flagIndex >= AREA_OBJECTS_PER_STAGE) {
        return;
    }
    u32& word = states[flagIndex / STATES_PER_WORD];
    const s32 shift = flagIndex % STATES_PER_WORD * 2;
    // Clears the two old bits before it sets the new ones, and cuts the state to two bits so that
    // it cannot spill into the next thing. Thing 17 with state 2 puts 8 into word 1.
    word = (word & ~(STATE_MASK << shift)) | (static_cast<u32>(state) & STATE_MASK) << shift;
}

// Spawns the models without a look at the states; a thing already taken removes itself through its
// task.
void areaSpawnRoomObjects(const GameLocationKey* location) {
    const AreaObjectRoom* const room = stageObjectRoom(location->stage, location->area);
    if (!room || isListEnd(*room)) {
        return;
    }
    for (const AreaObjectPlace& place : discList(room->places.list)) {
        AreaObjectSpawn* const model = _findModel(*room, place.kind);
        if (!model || !model->taskDesc.callback) {
            continue; // part of the picture
        }
        if (Enemy* const thing = enemySpawnFromTable(&model->taskDesc, 0, place.kind, nullptr)) {
            _place(*thing, place);
        }
    }
}

enum ObjectModelState : s32 { AREA_OBJECT_MODEL_INITIAL, AREA_OBJECT_MODEL_WAITING };

// The first run only raises the flag; from the second on, the task asks each time whether the
// thing was taken. The flag is lowered before the exit.
void areaObjectModelTask(Task* task) {
    u16& flags = task->extra.tmd->flags;
    if (task->state == AREA_OBJECT_MODEL_INITIAL) {
        flags = TMD_FLAGGED;
        task->state = AREA_OBJECT_MODEL_WAITING;
    } else if (areaGetCurrentObjectState(enemyOf(task)->placeKey & NUMBER_MASK) == AREA_OBJECT_TAKEN) {
        flags &= static_cast<u16>(~TMD_FLAGGED);
        taskCallExit(task);
    }
}
