// The telephone rings once in the story, until she answers it or walks away. The light above it, which
// flashes faster meanwhile, stands in square_effects.cpp.
#include "gameplay/areas/area.h"
#include "gameplay/light/lights.h"
#include "gameplay/sounds/placed_sound.h"
#include "gameplay/views/wanted_view.h"
#include "main/memory/gameflags.h"
#include "main/memory/mem.h"
#include "main/memory/story_flags.h"
#include "main/sound/sound.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/messages.h"
#include "main/tasks/session.h"
#include "main/tasks/task_rows.h"
#include "rooms/kit/scenes/disc_script.h"
#include "rooms/kit/services/call.h"
#include "rooms/kit/views.h"
#include "shared/scene/room_child.h"
#include "stages/meridane/meridane_areas.h"
#include "stages/meridane/rooms/square/square.h"

ROOM_SCRIPT("meridane_square", _gMeridaneSquareTelephoneSceneScript, 7);
ROOM_SCRIPT("meridane_square", _gMeridaneSquareTelephoneSceneSkipScript, 8);

namespace {

constexpr s32 CALL_AFTER_MISSED = 2;
constexpr s32 SOUND_RINGS = 0x51010009;

// The task steps through these by adding 1, so their order is the sequence itself. The two pauses
// have no case in the switch, and each simply lets one frame pass.
enum RingState : s32 {
    RING_BEGINS,
    RING_FIRST_PAUSE,
    RING_SECOND_PAUSE,
    RING_FIRST_SOUND,
    RING_DURING_SCENE,
    RING_UNTIL_ANSWERED,
};

// Lives in the ring task's work memory. Once isPending is false, the task ends itself on its next
// run in the last state.
struct Ring {
    s16 frames; // since the last sound
    bool isPending;
};
Ring& _ringOf(Task* task) {
    return *static_cast<Ring*>(task->work);
}

// Plays the sound at the same point that the light's first place has. The matrix is the identity,
// 4096 being 1.0, and it must be composed with the view before the sound can be placed.
void _ring(Ring& ring) {
    GfxCoord telephone = {
        .coord = {.m = {{4096, 0, 0}, {0, 4096, 0}, {0, 0, 4096}}, .t = {6570, -3990, 2270}},
        .parent = &gGfxViewCoord};
    actorRenderComposeCoord(&telephone);
    worldCoordPlaySound(&telephone, SOUND_RINGS);
    ring.frames = 0;
}

void _ringAgain(Ring& ring) {
    constexpr s16 PAUSE = 120;
    // Compared before it is counted up: after a ring sets 0, the 121st call rings again.
    if (ring.frames++ >= PAUSE) {
        _ring(ring);
    }
}

bool _isHeard() {
    // Asks for the wanted view, not the one in the session's location.
    return hasView(viewSet(5, 6, 7, 9), wantedView());
}

void _telephoneRingTask(Task* task) {
    if (task->state == RING_BEGINS) {
        task->work = memCalloc(sizeof(Ring), false);
        if (!task->work) {
            // Without memory the scene is given up, and eventState must not go on saying that one
            // is running.
            gGameSession->eventState = 0;
            taskKill(task);
            return;
        }
        // Control is taken from her here and given back when RING_DURING_SCENE is over.
        playerActorSetScriptedControl(0);
        _ringOf(task).isPending = true;
        evsStartScriptWithSkip(_gMeridaneSquareTelephoneSceneScript, EVENT_SCRIPT_HUD_HIDE_RESTORE,
                               _gMeridaneSquareTelephoneSceneSkipScript);
    }
    Ring& ring = _ringOf(task);
    switch (task->state) {
    case RING_FIRST_SOUND:
        _ring(ring);
        break;
    case RING_DURING_SCENE:
        _ringAgain(ring);
        // As long as the event runs, the task returns before the increment at the end, and so
        // stays in this state and keeps ringing.
        if (gGameSession->eventState) {
            return;
        }
        playerActorSetScriptedControl(1);
        break;
    case RING_UNTIL_ANSWERED:
        // Two ways lead past this: she answered, which cleared isPending, or she went where it
        // isn't heard. Only in the second case does missCall() below still find a pending ring and
        // write its flags.
        if (ring.isPending && _isHeard()) {
            _ringAgain(ring);
            return;
        }
        square::missCall();
        // Sets the light back to slow, whichever way the ringing ended.
        taskMessageDispatch(gameGetTaskSlot(GAME_TASK_SLOT_ROOM_EFFECT),
                            MERIDANE_SQUARE_MESSAGE_SET_TELEPHONE_LIGHT_MODE, 0, 0);
        sndEvtRequestScriptStop(SOUND_RINGS, 1);
        taskKill(task);
        return;
    }
    // Reached by the states that are done; those that wait have returned above.
    task->state++;
}
TaskDesc _gTelephoneRingTaskDesc = taskRow(TASK_PRIORITY_CONTROLLER, _telephoneRingTask);

// Not constant, because answerTelephone() sets skipScene anew for each call.
RoomCutsceneRec _gCall = {.view = 9,
                          .capSlot = ROOM_CALL_OF_THE_STORY,
                          .capFile = 1,
                          .startSound = 0x51010001,
                          .endSound = 0x51010007,
                          .afterSceneSound = 0x5101000B,
                          .sceneSound = 0x51010006};

/// Null while nobody has to answer.
Ring* _ringing() {
    // Work memory can still be missing just after the spawn, so it is checked as well as the task.
    const Task* const task = roomChild(_telephoneRingTask);
    Ring* const ring = task ? static_cast<Ring*>(task->work) : nullptr;
    return ring && ring->isPending ? ring : nullptr;
}

} // namespace

s32 meridaneSquareStartTelephoneScene(s32) {
    constexpr GameLocationKey SQUARE = {.area = area::MeridaneSquare, .stage = STAGE_MERIDANE};
    constexpr s32 VARIANT_AFTERWARDS = 2; // nobody is there
    // Set before anything else happens, so the scene can't start a second time. 1 tells the caller
    // that nothing was started.
    if (gameFlagGetNibble(GAME_FLAG_MERIDANE_SQUARE_TELEPHONE_SCENE_SEEN)) {
        return 1;
    }
    gameFlagSetNibble(GAME_FLAG_MERIDANE_SQUARE_TELEPHONE_SCENE_SEEN, 1);
    areaSetPlacementVariant(&SQUARE, VARIANT_AFTERWARDS, 1);
    // If the task couldn't be spawned, this is 0 and no event counts as running.
    gGameSession->eventState = roomChildSpawn(_gTelephoneRingTaskDesc, 0, 0) != nullptr;
    return 0;
}

// Does nothing unless a ring is pending, so it may be called at any time, and a second call
// changes nothing.
void square::missCall() {
    if (Ring* const ring = _ringing()) {
        ring->isPending = false;
        gameFlagSetNibble(GAME_FLAG_TELEPHONE_DIALOGUE_COUNTER, 0);
        gameFlagSetNibble(GAME_FLAG_STORY_DIALOGUE_INDEX, CALL_AFTER_MISSED);
    }
}

void square::answerTelephone() {
    constexpr s32 CAPTION_SAVE = 2;
    Ring* const ring = _ringing();
    // Has to be settled from the pointer found before isPending is cleared, as _ringing() would
    // return null afterwards.
    _gCall.skipScene = ring != nullptr;
    if (ring) {
        ring->isPending = false;
    }
    roomCall(_gCall, CAPTION_SAVE);
}
