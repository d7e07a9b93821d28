/*
 * Runs tasks a frame at a time without the frame loop and keeps what they ask for. step() clears
 * the records, runs the default task list, then reads back the ordering table and empties the disc
 * queue into discWork. Sound calls come in through the wrappers at the end, which write to the
 * fixture that _gRequests points to, or pass on to the service when there is none.
 */
#include "main/frame/frame_fixture.h"

#include "main/frame/ordering_tables.h"
#include "main/memory/mem.h"
#include "main/memory/random.h"
#include "main/models/coord.h"
#include "main/sound/sound.h"
#include "main/tasks/task_rows.h"
#include "vantic/libgte.h"

namespace {

/// Null between the tests of this fixture.
FrameRequests* _gRequests;

void _emptyHeaps() {
    taskResetDefaultList();
    memInitHeaps();
    memReleaseParked();
    memReleaseParked();
}

// Follows the links from the last table entry down to OT_END. Records inside the table are entries
// and set the current number; others are primitives of that entry. Numbers count from
// gGpuCurrentOt, so front entries come out negative.
std::vector<DrawnPrim> _drawnPrims() {
    const OT_TYPE* const table = gGpuFrameOtTags[0];
    std::vector<DrawnPrim> drawn;
    s32 entry = 0;
    for (const OT_TYPE* record = table + GPU_OT_ENTRIES - 1;;
         record = reinterpret_cast<const OT_TYPE*>(record->tag)) {
        if (record >= table && record < table + GPU_OT_ENTRIES) {
            entry = static_cast<s32>(record - gGpuCurrentOt);
        } else {
            drawn.push_back({entry, reinterpret_cast<const P_TAG*>(record)});
        }
        if (record->tag == OT_END) {
            return drawn;
        }
    }
}

} // namespace

FrameTest::FrameTest() {
    _emptyHeaps();
    gDisplayState = {};
    gDisplayState.frameTicks = 1;
    *gGameSession = {};
    gRandomLcgState = 1;
    gCdCmdQueue = {};
    memConfigureImageMemory(0, 0);
    actorRenderResetLists();
    InitGeom();
    _gRequests = this;
}

FrameTest::~FrameTest() {
    // Taken away before the heaps are emptied, so that sound requests made meanwhile go to the
    // service and not into a fixture that is ending.
    _gRequests = nullptr;
    _emptyHeaps();
}

void FrameTest::step(s32 frames) {
    for (s32 frame = 0; frame < frames; frame++) {
        for (s32* count : {&gDisplayState.frameCount, &gDisplayState.vsyncCount, &gDisplayState.gameTick,
                           &gDisplayState.loopTicks, &gDisplayState.loopCount}) {
            ++*count;
        }
        gDisplayState.animFrame++;

        // Resets the base part alone: after step(3) the sound lists hold what the third frame
        // asked for.
        static_cast<FrameRequests&>(*this) = {};
        gpuClearFrameOrderingTable(0);
        gGpuCurrentOt = gGpuFrameOtTags[0] + GPU_OT_FRONT_ENTRIES;
        // Primitives go to the same memory in each step, so the pointers in drawn hold until the
        // next one.
        gGpuPrimCursor = gGpuPrimitiveBufferBase;
        gGpuSystemPrimCursor = gDisplayStaticPrimitiveArena;

        taskExecDefaultList(nullptr);

        drawn = _drawnPrims();
        // The requests are recorded and dropped, not carried out. The slot is the index modulo
        // CD_CMD_SLOTS.
        for (; gCdCmdQueue.readIdx != gCdCmdQueue.writeIdx; gCdCmdQueue.readIdx++) {
            discWork.push_back(gCdCmdQueue.entries[gCdCmdQueue.readIdx % CD_CMD_SLOTS]);
        }
        gCdCmdQueue = {};
        memReleaseParked();
    }
}

Task* FrameTest::spawn(TaskFunc task, TaskSpawnArg arg1, TaskSpawnArg arg2, TaskBodyKind body) {
    TaskDesc desc = taskRow(TASK_PRIORITY_CREATURE, task);
    desc.header.fields.flags = body;
    return _taskSpawnFromDesc(&desc, arg1, arg2, &gTaskDefaultList);
}

// Requests are recorded in front of the services. frame_fixture.link has the test program linked with --wrap
// for each function below: calls come to __wrap_NAME, and __real_NAME is the service, which tests without
// this fixture reach.

decltype(sndEvtRequestScriptStart) _recordScriptStart asm("__wrap__Z24sndEvtRequestScriptStartiii");
// These are mangled names: 29 is the length of the function's name and iii its three s32
// arguments. A changed signature needs a new name here.
decltype(sndEvtRequestStageScriptStart)
    _recordStageScriptStart asm("__wrap__Z29sndEvtRequestStageScriptStartiii");
decltype(sndEvtRequestScriptStop) _recordScriptStop asm("__wrap__Z23sndEvtRequestScriptStopii");
decltype(sndEvtRequestMidiStart) _recordMidiStart asm("__wrap__Z22sndEvtRequestMidiStartii");

decltype(sndEvtRequestScriptStart) _realScriptStart asm("__real__Z24sndEvtRequestScriptStartiii");
decltype(sndEvtRequestStageScriptStart)
    _realStageScriptStart asm("__real__Z29sndEvtRequestStageScriptStartiii");
decltype(sndEvtRequestScriptStop) _realScriptStop asm("__real__Z23sndEvtRequestScriptStopii");
decltype(sndEvtRequestMidiStart) _realMidiStart asm("__real__Z22sndEvtRequestMidiStartii");

s32 _recordScriptStart(s32 soundId, s32 panOffset, s32 attenuation) {
    if (!_gRequests) {
        return _realScriptStart(soundId, panOffset, attenuation);
    }
    if (soundId) { // 0 is no sound
        _gRequests->soundsStarted.push_back(soundId);
    }
    return soundId;
}

s32 _recordStageScriptStart(s32 soundId, s32 panOffset, s32 attenuation) {
    if (!_gRequests) {
        return _realStageScriptStart(soundId, panOffset, attenuation);
    }
    if (soundId) { // 0 is no sound
        _gRequests->soundsStarted.push_back(soundId);
    }
    return soundId;
}

// Unlike a start, a stop is recorded for selector 0 too.
void _recordScriptStop(s32 soundSelector, s32 stopControl) {
    if (!_gRequests) {
        return _realScriptStop(soundSelector, stopControl);
    }
    _gRequests->soundsStopped.push_back(soundSelector);
}

s32 _recordMidiStart(s32 sequenceId, s32 fadeTicks) {
    if (!_gRequests) {
        return _realMidiStart(sequenceId, fadeTicks);
    }
    _gRequests->musicStarted.push_back(sequenceId);
    return sequenceId;
}
