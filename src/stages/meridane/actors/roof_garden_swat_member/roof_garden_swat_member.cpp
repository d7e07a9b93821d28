// The soldier in the roof garden, who calls for help by radio.
#include "main/sound/sound.h"
#include "shared/clips/cues.h"
#include "stages/meridane/actors/swat_member.h"
#include "stages/meridane/actors/tower_figures.h"

namespace {

constexpr s32 PARTS = swat_member::PARTS;
CY_MODEL("east_elevator_hall_swat_member", _gSwatMember2Body, PARTS);
CY_MODEL("roof_garden_swat_member", _gRoofGardenSwatMemberRadioModel, 1);
CLIP_LIST(_gClips, "roof_garden_swat_member", PARTS, //
          _gMeridaneRoofGardenSwatRadioCall1Clip, _gMeridaneRoofGardenSwatRadioCall2Clip,
          _gMeridaneRoofGardenSwatRadioCall3Clip, _gMeridaneRoofGardenSwatRadioCall4Clip,
          _gMeridaneRoofGardenSwatRadioCall5Clip);

struct RadioCue {
    // Counts from 1, as the clip requests do: 5 is the last of the five in _gClips.
    s16 clip;
    u8 slot; // whose pose counts
    s16 pose;
    s32 sound;
};
constexpr RadioCue _gCues[] = {
    {5, 19, 277, 0x510D000F}, {5, 19, 287, 0x510D000F}, {5, 16, 206, 0x510D0010}, {5, 16, 216, 0x510D0010},
    {4, 19, 200, 0x510D0011}, {4, 19, 202, 0x510D000D}, {4, 19, 205, 0x510D000E},
};

struct SoldierWork : Walker<PARTS> {
    s32 heardPose; // the last of those above
};

/// A pose that lasts is heard once, and again only after another one.
void _update(Task* task) {
    // The walker runs first, so the cues below are compared with the clip and poses it leaves
    // behind this frame.
    walkerUpdate(task);
    SoldierWork& soldier = workOf<SoldierWork>(task);
    for (const RadioCue& cue : _gCues) {
        if (soldier.rig.clip != cue.clip || clipPose(soldier.rig.context, cue.slot) != cue.pose) {
            continue;
        }
        // heardPose changes only when a cue matches. In clip 4, pose 200 sounds, 201 has no cue
        // and leaves 200 remembered, so a return to 200 stays silent; 202 sounds and lets 200 be
        // heard again.
        if (soldier.heardPose != cue.pose) {
            sndEvtRequestScriptStart(cue.sound);
        }
        soldier.heardPose = cue.pose;
    }
}

void _radioTask(Task* task) {
    constexpr s32 BESIDE_HIS_HAND = -50;
    GfxCoord& root = rootOf(task);
    root.coord.t[0] = BESIDE_HIS_HAND;
    // Zero marks the composed matrix as stale, so that the new offset takes effect.
    root.composeStamp = 0;
}

// Holds the address of the task rows defined below, so it needs no more than their declaration
// here.
constexpr WalkerSpec _gSoldier = swat_member::traits(_gClips, gRoofGardenSwatMemberViewFigureTasks);

} // namespace

TaskDesc gRoofGardenSwatMemberViewFigureTasks[] = {
    taskRowWithModel(TASK_PRIORITY_PROP, walkerTask<SoldierWork, _gSoldier, _update>, &_gSwatMember2Body),
    taskRowWithModel(TASK_PRIORITY_PROP, _radioTask, &_gRoofGardenSwatMemberRadioModel),
};
