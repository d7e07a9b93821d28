// The roof garden above the sanctuary, where a radio has called her: somebody has left a bomb here, and
// something hangs in the trees.
#include "stages/meridane/rooms/roof_garden/roof_garden.h"

#include "gameplay/items/placed_objects.h"
#include "main/memory/gameflags.h"
#include "main/memory/objectives.h"
#include "main/memory/story_flags.h"
#include "main/saves/savedata.h"
#include "main/tasks/session.h"
#include "rooms/kit/room_captions.h"
#include "rooms/kit/room_logic.h"
#include "rooms/kit/services/room_ambience.h"
#include "rooms/kit/sounds.h"
#include "rooms/kit/things/placed_thing.h"
#include "rooms/kit/views.h"
#include "stages/meridane/meridane_areas.h"
#include "stages/meridane/meridane_rooms.h"
#include "stages/meridane/rooms/sanctuary/sanctuary.h"

namespace {

constexpr u8 WARP_SCENE = 2;
constexpr s32 CARD_KEY = 19;

// The nibble goes up one step at a time and is not set back here, so the ambush is sprung once.
enum Ambush : s32 { AMBUSH_FAR, AMBUSH_IS_NEAR, AMBUSH_SPRUNG };

constexpr RoomSound _gSounds[] = {{.cue = 3, .sound = 0x510D0003}};

// --- The bomb hums, louder where she sees it from near by

constexpr s32 SOUND_HUM = 0x510D0005;
AmbienceLevel _gAmbienceHeard;

// View 5 hears the hum at 30 percent and view 7 in full. In all others it is 0, which is passed on
// as well, so that the hum dies away when the view changes.
s32 _percentHeard(u8 view) {
    return view == 5 ? 30 : view == 7 ? 100 : 0;
}

// --- The story

void _start(Task*) {
    constexpr s8 EVENT_SANCTUARY = 6, EVENT_AFTERWARDS = 5;
    s8& event = gMcSaveData[0].state.sceneEvent;
    // Event 6 is turned into 5 once, as the room begins; other events are left alone.
    if (event == EVENT_SANCTUARY) {
        event = EVENT_AFTERWARDS;
    }
    _gAmbienceHeard = {};
}

void _update(Task*) {
    // Asked in each frame, and the warp stays 2 for the visit. It is the flag, once it is no
    // longer zero, that keeps the scene from starting again.
    if (!gameFlagGetNibble(GAME_FLAG_MERIDANE_SANCTUARY_ORSK_LEFT) &&
        gGameSession->location.warp == WARP_SCENE) {
        roof_garden::playArrival();
        sanctuary::sendOrskAway();
    }
    ambienceHear(SOUND_HUM, _gAmbienceHeard, ambiencePercent(_percentHeard(gGameSession->location.view)));
}

// --- Messages

s32 _resolveDoor(const RoomEventMsg& request, RoomEventMsg& reply) {
    reply = request;
    // A query does not mean that she leaves, so the radio call is missed on a real passage only.
    if (request.areaId == area::MeridaneSanctuary && !request.queryOnly) {
        sanctuary::missRadioCall();
    }
    return ROOM_VARIANT_TRANSITION_DIRECT;
}

/// Two places, one behind the other.
s32 _act(const DirectionActionRequest& action) {
    constexpr u8 ACTION_NEAR = 1, ACTION_UNDER = 2;
    const u8 variant = gGameSession->location.variant;
    const s32 ambush = gameFlagGetNibble(GAME_FLAG_MERIDANE_ROOF_GARDEN_ENEMY_DROP_STATE);
    // The ambush belongs to variants 1 and 7. The answer is 1 in every case, whether something
    // happened or not.
    if (variant != 1 && variant != 7) {
        return 1;
    }
    // She has to pass the near place before the one under the trees counts: going straight under
    // them does nothing while the state is AMBUSH_FAR. The state was read once above, so one
    // action makes at most one step.
    if (action.actionId == ACTION_NEAR && ambush == AMBUSH_FAR) {
        gameFlagSetNibble(GAME_FLAG_MERIDANE_ROOF_GARDEN_ENEMY_DROP_STATE, AMBUSH_IS_NEAR);
    } else if (action.actionId == ACTION_UNDER && ambush == AMBUSH_IS_NEAR) {
        roof_garden::playAmbush();
        gameFlagSetNibble(GAME_FLAG_MERIDANE_ROOF_GARDEN_ENEMY_DROP_STATE, AMBUSH_SPRUNG);
    }
    return 1;
}

/// Afterwards there is more to tell by telephone.
void _lookAtBomb() {
    constexpr s32 CAPTION_BOMB = 4, DIALOGUE = 6;
    // The index is only ever raised: 3 becomes 6, while 7 stays. The counter is cleared along with
    // it, so looking again does not start the telephone's dialogue over.
    if (gameFlagGetNibble(GAME_FLAG_STORY_DIALOGUE_INDEX) < DIALOGUE) {
        gameFlagSetNibble(GAME_FLAG_TELEPHONE_DIALOGUE_COUNTER, 0);
        gameFlagSetNibble(GAME_FLAG_STORY_DIALOGUE_INDEX, DIALOGUE);
    }
    captionPlay(CAPTION_BOMB, CAP_PLAYBACK_DISPLAY_TRANSITION); // seen from near: she stands still, too
    objectiveSet(OBJECTIVE_MERIDANE_BOMB_REPORTED);
}

s32 _obey(s32 command) {
    constexpr s32 COMMAND_CARD_KEY = 2, COMMAND_BOMB = 4;
    constexpr s32 CAPTION_TAKE = 5, CAPTION_NOTHING_LEFT = 2;
    if (command == COMMAND_BOMB) {
        _lookAtBomb();
    } else if (command == COMMAND_CARD_KEY) {
        // Any state below taken offers the key; from taken on, the caption says that nothing is
        // left.
        if (areaGetCurrentObjectState(CARD_KEY) < AREA_OBJECT_TAKEN) {
            capRunCommandWithTransition(CAPTION_TAKE);
        } else {
            capStartSequenceSlot(CAPTION_NOTHING_LEFT, CAP_PLAYBACK_DISPLAY_TRANSITION, 0);
        }
    }
    return 0;
}

constexpr RoomLogic _gRoom = {.doors = onMessage<_resolveDoor>,
                              .action = onMessage<_act>,
                              .command = onMessage<_obey>,
                              .sound = onMessage<playCue<_gSounds>>,
                              .start = _start,
                              .update = _update};

} // namespace

ROOM_LOGIC(meridaneRoofGardenRoomTask, _gRoom);

/// The card key, where it can be seen.
void meridaneRoofGardenPickupModelTask(Task* task) {
    constexpr ViewSet SHOWN = viewSet(5, 6, 7);
    // Asked anew each frame, so the key vanishes from the picture as soon as it is taken.
    showThing(task, isViewIn(SHOWN) && !isThingTaken(task));
}
