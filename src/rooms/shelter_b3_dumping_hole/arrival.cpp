// Kesra falls into the dumping hole: black, a thud, dust; then she gets up and looks about.
#include "gameplay/heroine/heroine_clips.h"
#include "gameplay/heroine/player_actor.h"
#include "gameplay/scripts/pad_script.h"
#include "gameplay/scripts/script_rows.h"
#include "main/frame/displaymode.h"
#include "main/tasks/task_rows.h"
#include "rooms/kit/scenes/script_scene.h"
#include "rooms/shelter_b3_dumping_hole/dumping_hole.h"
#include "shared/clips/clip_list.h"
#include "shared/kit/joints.h"
#include "shared/moves/steering.h"
#include "shared/scene/room_child.h"
#include "stages/shelter/shelter_areas.h"

using namespace dumping_hole;

namespace {

CY_CLIP_FLAT("shelter_b3_dumping_hole_animation_0C810", _gShelterB3DumpingHoleAnimation0C810, KESRA_PARTS);
CY_CLIP_FLAT("shelter_b3_dumping_hole_animation_0CCB4", _gShelterB3DumpingHoleAnimation0CCB4, KESRA_PARTS);
CY_CLIP_FLAT("shelter_b3_dumping_hole_animation_0D9C4", _gShelterB3DumpingHoleAnimation0D9C4, KESRA_PARTS);
// The clips stand in the same order as the ids of HerClip, behind an empty first slot. Moving one
// changes what the script's poses show.
AnimationSet* const _gArrivalAnimationSets[] = {nullptr, &_gShelterB3DumpingHoleAnimation0C810,
                                                &_gShelterB3DumpingHoleAnimation0CCB4,
                                                &_gShelterB3DumpingHoleAnimation0D9C4};
constexpr AnimationBankCopyRequest _gClips = scriptClipBank(_gArrivalAnimationSets);
// The ids count on from 48, so she falls with 49 and gets up with 50.
enum HerClip : s32 { SHE_WAITS = 48, SHE_FALLS, SHE_GETS_UP };

// She lands and gets up at the same x and z, but the second pose starts 100 higher and a quarter
// turn round. Where she stands at the end is elsewhere, and the script moves her there during a
// fade.
constexpr ActorTransform _gWhereSheLands = {{10500, 0, -3300, 0}, {0, -2048, 0, 0}},
                         _gWhereSheGetsUp = {{10500, -100, -3300, 0}, {0, -1024, 0, 0}},
                         _gWhereSheStands = {{8800, 0, -6000, 0}, {0, 1024, 0, 0}};
// Both scripts send this, since a skip may come before the full one has done so.
constexpr ActorCommand _gHide = gScriptCommand<STAGE_SHELTER, area::ShelterB3DumpingHole, CUE_HIDE>;

constexpr s32 SOUND_SLIDES = 0x54270001, SOUND_LANDS = 0x54270002, CAPTIONS = 2;
// Both scripts end in the view of the hall, so play goes on from the same picture either way.
constexpr s32 VIEW_OF_FALL = 15, VIEW_OF_HER = 16, VIEW_OF_HALL = 24;

PadScriptCmd _gThud[] = {{{1, 1}, {1, 0}}, {}};
PadScriptVibrationSegment _gThudSegments[] = {{255, 250, 9, 1}, {0, 0, 9, 0}};

/// Up and down for nine frames.
void _shakeTask(Task* task) {
    // The task's state is its frame counter. Frame 0 leaves the picture level, frames 1 to 9 go 3,
    // -3, 3 and so on, and frame 10 puts it back to 0 before the task ends; without that last step
    // the picture would stay shifted.
    constexpr s32 FRAMES = 10, LINES = 3;
    const s32 frame = task->state++;
    displaySetShakeY(frame == 0 || frame == FRAMES ? 0 : frame & 1 ? LINES : -LINES);
    if (frame == FRAMES) {
        taskKill(task);
    }
}
TaskDesc _gArrivalShakeTaskDesc = taskRow(TASK_PRIORITY_PROP, _shakeTask);

// The script runs this 25 frames after it shows her falling, together with the sound and the
// rumble, so a change to that wait moves the whole impact.
void _land() {
    constexpr s32 HIPS = 1;
    roomChildSpawn(_gArrivalShakeTaskDesc, 0, 0);
    // Without a player the picture still shakes, but no dust rises, as the dust takes its place
    // from her hips.
    if (const Task* const player = gameGetTaskSlot(PLAYER)) {
        for (const s16 aside : {0, -10, 10}) {
            raiseDust(DUST_OF_HER, jointPlace(player->extra.tmd->coords[HIPS]), aside);
        }
    }
}

} // namespace

namespace dumping_hole {

// clang-format off
EvsCommand gArrivalScript[] = {
    scriptAddClips(PLAYER, &_gClips), sceneTellActors(&_gHide), scriptHideBriefly(PLAYER),
    scriptPlayerPlays(&gScriptRequest<SHE_WAITS, 30, true>), scriptHideWeapons(SCRIPT_PLAYERS),
    scriptView(VIEW_OF_FALL), scriptWait(0), scriptSound(SOUND_SLIDES), scriptWait(130),
    scriptPlayerPlays(scriptPose(SHE_FALLS)), scriptAt(PLAYER, &_gWhereSheLands), scriptWait(0),
    scriptShow(PLAYER), scriptWait(25),
    scriptSound(SOUND_LANDS), scriptRun(_land), scriptRumble(_gThud, _gThudSegments), scriptWait(30),
    scriptFadeOut(30), scriptWait(90), scriptView(VIEW_OF_HER), scriptRun(settleDust, DUST_OF_HER),
    scriptFadeBack(0), scriptWait(90),
    scriptPlayerPlays(scriptPose(SHE_GETS_UP)), scriptAt(PLAYER, &_gWhereSheGetsUp), scriptWait(70),
    scriptCaptions(CAPTIONS), scriptPause(), scriptPause(),
    scriptFadeOut(30), scriptWait(30), scriptFadeBack(0), scriptLetGo(), scriptAt(PLAYER, &_gWhereSheStands),
    scriptRestoreWeapons(SCRIPT_PLAYERS), scriptView(VIEW_OF_HALL), scriptEnd(),
};
// It has to reach the same end as the full script from any point in it: she is shown, let go and
// placed, her weapons are back and the dust is settled. The two sounds are stopped because either
// may still be playing, and the picture stays black until all this is done.
EvsCommand gArrivalSkipScript[] = {
    scriptBlack(), sceneTellActors(&_gHide), scriptSoundStop(SOUND_SLIDES, 8), scriptSoundStop(SOUND_LANDS, 8),
    scriptWait(8), scriptShow(PLAYER), scriptLetGo(), scriptAt(PLAYER, &_gWhereSheStands),
    scriptRun(settleDust, DUST_OF_HER), scriptRestoreWeapons(SCRIPT_PLAYERS), scriptViewAnew(VIEW_OF_HALL),
    scriptCleanUp(), scriptBlackBack(), scriptWait(8), scriptEnd(),
};
// clang-format on

} // namespace dumping_hole
