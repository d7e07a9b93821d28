// The scene before the observatory: the president is told by night that she is on her way there.
#include "actors/actor_143900/officers.h"
#include "actors/shelter_scenes.h"
#include "gameplay/doors/leave_room.h"
#include "main/tasks/task.h"
#include "stages/shelter/shelter_rooms.h"

using namespace actor_143900;

namespace {

constexpr s32 SCENE_EVENT_OBSERVATORY = 20;
// About 39 percent. Both scripts undo it with scriptLightBack.
constexpr s32 DIM = 100; // of 256
// Used when the full scene starts the music and when the skip script stops it.
constexpr s32 MUSIC_FADE = 1;
constexpr s32 SOUND_WIND = 0x54310002, SOUND_DOORS = 0x54310001, SOUND_STEPS = 0x54310003;

// Run by both scripts, so the way on is the same whether the scene is watched or skipped. When the
// scene is shown alone, neither the event is set nor the transition started.
void _leadOn() {
    if (!sceneIsShownAlone()) {
        scriptSetSceneEvent(SCENE_EVENT_OBSERVATORY);
        taskSpawnFromTable(gShelterR49ObservatoryTransitionTasks, 0, 0, 0);
    }
}

} // namespace

// Weapons and light are given back only after the closing fade of 60 frames has been waited out.
// Skipping ends right after _leadOn, because the skip script runs it as well and would start a
// second transition.
EvsCommand gActor143900ObservatoryEntryScript[] = {
    scriptFadeOut(1),
    scriptCaptions(1),
    scriptHideWeapons(SCRIPT_BOTH),
    scriptLight(DIM),
    scriptWait(0),
    scriptSound(SOUND_WIND),
    sheIdles(),
    scriptPause(),
    scriptActorPlays(PRESIDENT, scriptPose(HE_STANDS)),
    scriptPause(),
    scriptFadeBack(60),
    scriptWait(60),
    scriptSound(SOUND_DOORS),
    scriptMusic(MUSIC_FADE),
    scriptPause(),
    scriptWait(0),
    scriptSound(SOUND_STEPS),
    scriptPause(),
    presidentPlays(HE_WALKS),
    scriptPause(),
    presidentPlays(HE_TURNS),
    scriptPause(),
    presidentPlays(HE_TALKS),
    scriptPause(),
    scriptFadeOut(60),
    scriptWait(60),
    scriptLightBack(),
    scriptRestoreWeapons(SCRIPT_BOTH),
    scriptRun(_leadOn),
    scriptEndSkipping(),
    scriptWait(60),
    scriptEnd(),
};

EvsCommand gActor143900ObservatoryEntrySkipScript[] = {
    scriptMusicStop(MUSIC_FADE),
    scriptBlack(),
    scriptWait(8),
    scriptCleanUp(),
    scriptRestoreWeapons(SCRIPT_BOTH),
    scriptLightBack(),
    scriptRun(_leadOn),
    scriptWait(60),
    scriptBlackBack(),
    scriptWait(8),
    scriptLetGo(),
    scriptEnd(),
};
