// The incinerator burns: from then on she has five minutes.
#include "gameplay/areas/area.h"
#include "gameplay/heroine/heroine_clips.h"
#include "gameplay/scenes/room_quiet.h"
#include "gameplay/scripts/caption_text.h"
#include "gameplay/scripts/script_rows.h"
#include "main/sound/sound.h"
#include "main/tasks/task_rows.h"
#include "rooms/kit/room_state.h"
#include "rooms/kit/scenes/timed_caption.h"
#include "rooms/shelter_b3_garbage_incinerator/garbage_incinerator.h"
#include "shared/kit/creature.h"
#include "shared/scene/blaze.h"
#include "shared/scene/room_child.h"
#include "stages/shelter/scene_updates.h"
#include "stages/shelter/shelter_rooms.h"

using namespace garbage_incinerator;

namespace {

CY_CLIP_FLAT("shelter_b3_garbage_incinerator_animation_088E4", _gShelterB3GarbageIncineratorAnimation088E4,
             KESRA_PARTS);
CY_CLIP_FLAT("shelter_b3_garbage_incinerator_animation_09988", _gShelterB3GarbageIncineratorAnimation09988,
             KESRA_PARTS);
CY_CLIP_FLAT("shelter_b3_garbage_incinerator_animation_09320", _gShelterB3GarbageIncineratorAnimation09320,
             KESRA_PARTS);
// The empty first slot keeps its place, so the three clips stand at 1 to 3. Dropping it would move
// each of them down by one.
AnimationSet* const _gBlazeAnimationSets[] = {nullptr, &_gShelterB3GarbageIncineratorAnimation088E4,
                                              &_gShelterB3GarbageIncineratorAnimation09988,
                                              &_gShelterB3GarbageIncineratorAnimation09320};
constexpr AnimationBankCopyRequest _gHers = scriptClipBank(_gBlazeAnimationSets, 47);

/// One sees the pit's doors meet first.
bool _showsExit() {
    // Both must hold: the doors are shutting and the picture shows them. As soon as the view
    // changes or the phase moves on, the blaze is no longer delayed.
    constexpr u8 VIEW_OF_DOORS = 33;
    return gGameSession->incineratorExitPhase == EXIT_SHUTS && gGameSession->location.view == VIEW_OF_DOORS;
}
/// Nobody leaps from the walls any more.
void _endWaves() {
    // Called by the blaze when it catches, as the catches entry of _gBlaze.
    constexpr s16 ALL_ARE_LEFT_BEHIND = 16;
    gGameSession->enemyCullZone = ALL_ARE_LEFT_BEHIND;
}
// The blaze itself is shared code. This room gives it the clips, the sound and the two functions
// above.
constexpr Blaze _gBlaze = {
    .clips = &_gHers, .sound = SOUND_CATCHES_FIRE, .catches = _endWaves, .isDelayed = _showsExit};

TaskDesc _gClock = taskRow(TASK_PRIORITY_CONTROLLER, timedCaptionClockTask);

/// The argument: whether one hears the alarm.
void _fireTask(Task* task) {
    // Stands before everything else, so that a held blaze neither starts nor goes on, and its
    // state is kept.
    if (blazeIsHeld()) {
        return;
    }
    if (task->state != 0) {
        // The usual frame, once the work exists.
        blazeRun(task, workOf<BlazeWork>(task), _gBlaze);
    } else if (roomIsQuiet() && enemyAllocWork<BlazeWork>(nullptr, task)) {
        // Reached once, when the room is quiet and there is memory. Quiet is tested first, so no
        // memory is asked for before that. If either is missing, the state stays 0 and the next
        // frame tries again.
        roomChildSpawn(_gClock, CAP_CAPTION_DEFAULT_BOTTOM_BASELINE_Y, 0);
        // The value is the isHeard of startFire.
        if (task->spawnArg1.value) {
            sndEvtRequestScriptStart(SOUND_ALARM);
        }
        task->state = 1;
    }
}
TaskDesc _gFire = taskRow(TASK_PRIORITY_PROP, _fireTask);

} // namespace

// There is one fire at a time. A second call does nothing, so its wish for the alarm is dropped as
// well.
void garbage_incinerator::startFire(bool isHeard) {
    if (!roomChild(_fireTask)) {
        roomChildSpawn(_gFire, isHeard, 0);
    }
}

// Keeps three values in step: the room's state, whether it burns as 0 or 1, and the state counted
// from zero. State 5 gives an eventRoomIndex of 4. States start at 1, as 0 would wrap to 255.
void garbage_incinerator::setState(u8 state) {
    roomSetState(state);
    gGameSession->incineratorRoomGroup = state > STATES_WITHOUT_FIRE;
    gGameSession->eventRoomIndex = static_cast<u8>(state - 1);
}

void shelterB3GarbageIncineratorSetOnFire() {
    constexpr s32 FRAMES = 8850;
    // The clock is set before the fire that spawns its display. It is the same 8850 that
    // _beginWaves falls back on.
    gGameSession->sceneClock = FRAMES;
    startFire(false); // the scene has sounded the alarm
}

// With the pit shut the state is fixed. Otherwise it follows from how far the descent has got,
// with the fire taken as burning.
void shelterB3GarbageIncineratorShowFire(IncineratorPit pit) {
    setState(pit == INCINERATOR_PIT_IS_SHUT ? STATE_PIT_IS_SHUT
                                            : stateOf(gGameSession->incineratorDescentPhase, true));
    // The new state may bring other view tables, so the view has to be chosen again even if she
    // hasn't moved.
    gGameSession->viewDirty = 1;
    areaApplySavedUpdates(gShelterB3GarbageIncineratorDescentAreaUpdates);
}
