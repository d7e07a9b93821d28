// The soldier in the east elevator hall, with a submachine gun.
#include "stages/meridane/actors/swat_member.h"
#include "stages/meridane/actors/tower_figures.h"

namespace {

// Taken from the shared soldier, so that the body model, the clips and the walker agree on the
// number of joints.
constexpr s32 PARTS = swat_member::PARTS;
CY_MODEL("east_elevator_hall_swat_member", _gSwatMember2Body, PARTS);
CY_MODEL("east_elevator_hall_swat_member", _gSwatMember2SubmachineGun, 1);
CLIP_LIST(_gClips, "east_elevator_hall_swat_member", PARTS, //
          _gMeridaneEastElevatorHallSwatFreezeClip, _gMeridaneEastElevatorHallSwatOpeningTalkClip,
          _gMeridaneEastElevatorHallSwatWatchYourBackClip, _gMeridaneEastElevatorHallSwatRestClip,
          _gMeridaneEastElevatorHallSwatUrgeHurryClip);

// A constant, because walkerTask takes it as a template argument; it refers to the task table
// below, which in turn names it.
constexpr WalkerSpec _gSoldier = swat_member::traits(_gClips, gEastElevatorHallSwatMemberViewFigureTasks);

} // namespace

// The soldier's own row stands first and the gun's second.
TaskDesc gEastElevatorHallSwatMemberViewFigureTasks[] = {
    taskRowWithModel(TASK_PRIORITY_PROP, walkerTask<Walker<PARTS>, _gSoldier>, &_gSwatMember2Body),
    taskRowWithModel(TASK_PRIORITY_PROP, attachedPartStay, &_gSwatMember2SubmachineGun),
};
