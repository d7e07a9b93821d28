// The fire escape between the bridge and the landing pad. A lesser stranger bars the way, a telephone hangs
// on the wall, and the night is heard the louder the further out she is.
#include "enemies/stranger/lesser/lesser_stranger.h"
#include "gameplay/areas/area.h"
#include "gameplay/scenes/scene.h"
#include "gameplay/scripts/cap_player.h"
#include "main/memory/gameflags.h"
#include "main/memory/objectives.h"
#include "main/memory/story_flags.h"
#include "main/saves/savedata.h"
#include "main/sound/sound.h"
#include "main/sound/stagemusic.h"
#include "main/tasks/session.h"
#include "main/tasks/task.h"
#include "rooms/kit/room_logic.h"
#include "rooms/kit/room_state.h"
#include "rooms/kit/services/call.h"
#include "rooms/kit/services/room_ambience.h"
#include "stages/meridane/meridane_areas.h"
#include "stages/meridane/meridane_rooms.h"

namespace {

// Two values of the save's scene event. The room acts on the first and moves it to the second;
// other values it leaves alone.
enum SceneEvent : s8 { SCENE_EVENT_QUIET = 5, SCENE_EVENT_OUTSIDE = 7 };

// --- Who stands here

AreaResource _gMeridaneFireEscapeActorResources[2] = {{.taskTable = &gLesserStrangerTaskDesc}};
ROOM_TABLE("meridane_fire_escape", _gMeridaneFireEscapeActorResources);

// False both when no stranger is placed and when the placed one answers that it is no longer
// present. The null check comes first, as the message needs a task to go to.
bool _isStrangerPresent() {
    constexpr s32 STRANGER = 0; // its placement
    Task* const stranger = sceneFindPlacedActor(STRANGER);
    return stranger && taskMessageDispatch(stranger, ACTOR_MESSAGE_IS_PRESENT, 0, 0);
}

/// She looks at it as long as it is there.
void _updateStrangerPlace() {
    constexpr u32 PLACE = 5;
    // Set anew with each update, so the place goes off by itself once the stranger is gone, with
    // no message needed from it.
    roomSetPlaceOn(PLACE, _isStrangerPresent());
}

// --- The night

constexpr s32 SOUND_NIGHT = 0x510F0005;
// How the night is heard now, kept from one update to the next so that ambienceHear can tell a
// change from what goes on. _start empties it.
AmbienceLevel _gAmbienceHeard;

// Percent of full loudness by view. Views without a case, such as 6 and the telephone's 9, give 0,
// which is silence.
s32 _percentHeard(u8 view) {
    switch (view) {
    case 2:
    case 3:
        return 30;
    case 4:
    case 5:
        return 15;
    case 8:
        return 100;
    default:
        return 0;
    }
}

/// The music begins when she first steps out.
void _updateMusic(u8 view) {
    constexpr u8 VIEW_OUTSIDE = 8;
    // A reference into the save's own state, so the assignment below is kept there and the music
    // is not begun again on a later visit.
    s8& event = gMcSaveData[0].state.sceneEvent;
    if (view == VIEW_OUTSIDE && event == SCENE_EVENT_QUIET) {
        // Moving on from QUIET makes the condition false for the next update. Without it a music
        // task would be spawned with each update in view 8.
        event = SCENE_EVENT_OUTSIDE;
        // The parameters are set before the task that plays by them is spawned.
        gStageMusicParams = {1, 1};
        taskSpawnFromTable(gStageMusicTaskDesc, 0, 0, 0);
        // Takes back the KEEPS_QUIET that _start set.
        gGameSession->flowFlags = 0;
    }
}

// --- The telephone is looked at first.

constexpr RoomTelephone _gTelephone = {.call = {.view = 9,
                                                .capSlot = ROOM_CALL_OF_THE_STORY,
                                                .capFile = 1,
                                                .startSound = 0x510F0001,
                                                .endSound = 0x510F0004,
                                                .afterSceneSound = 0x510F0008,
                                                .sceneSound = 0x510F0007},
                                       .followUp = 3,
                                       .knownFlag = GAME_FLAG_MERIDANE_FIRE_ESCAPE_TELEPHONE_INSPECTED,
                                       .firstLook = 11};

// --- Messages

s32 _resolveDoor(const RoomEventMsg& request, RoomEventMsg& reply) {
    constexpr s32 BRIDGE_RAISED = 3, FADE = 15;
    // The request is copied whole, so an exit that is not to the bridge keeps the room state it
    // was asked with.
    reply = request;
    // A query asks merely whether the door would open. It must not fade out the night while she
    // stays here.
    if (!request.queryOnly) {
        sndEvtRequestScriptStop(SOUND_NIGHT, FADE);
        if (reply.areaId == area::MeridaneBridge) {
            // The bridge is entered in state 2 if its progress is exactly 3, otherwise in state 1.
            reply.roomState = gameFlagGetNibble(GAME_FLAG_MERIDANE_BRIDGE_PROGRESS) == BRIDGE_RAISED ? 2 : 1;
        }
    }
    return ROOM_VARIANT_TRANSITION_DIRECT;
}

void _tellOfBomb() {
    constexpr s32 CALL_WITH_BOMB = 6;
    // Moves the story forward and not back: index 5 becomes 6 and the counter starts at 0, while
    // at 6 or above both stay. Without the check, hearing of the bomb again would reset a call
    // already begun.
    if (gameFlagGetNibble(GAME_FLAG_STORY_DIALOGUE_INDEX) < CALL_WITH_BOMB) {
        gameFlagSetNibble(GAME_FLAG_TELEPHONE_DIALOGUE_COUNTER, 0);
        gameFlagSetNibble(GAME_FLAG_STORY_DIALOGUE_INDEX, CALL_WITH_BOMB);
    }
    // Outside the condition, so the objective is set even when the dialogue had already come this
    // far.
    objectiveSet(OBJECTIVE_MERIDANE_BOMB_REPORTED);
}

s32 _obey(s32 command) {
    enum Command : s32 { COMMAND_GATE = 1, COMMAND_BOMB = 3, COMMAND_TELEPHONE = 4 };
    constexpr s32 CAPTION_GATE_IS_BARRED = 9;
    switch (command) {
    case COMMAND_GATE:
        // The command's number serves as the caption's: 1 for the free gate, and 9 in its stead
        // while the stranger is present. The bomb's command does the same with 3, so renumbering a
        // command would change its caption.
        capSpawnEventIfIdle(_isStrangerPresent() ? CAPTION_GATE_IS_BARRED : command, CAP_EVENT_PAUSE_ACTORS);
        break;
    case COMMAND_BOMB:
        _tellOfBomb();
        capSpawnEventIfIdle(command, CAP_EVENT_PAUSE_ACTORS);
        break;
    case COMMAND_TELEPHONE:
        telephoneUse(_gTelephone);
        break;
    }
    return 0;
}

// --- Its task

void _start(Task*) {
    constexpr u8 KEEPS_QUIET = 8;
    // The sound's state outlives the room's task, so it is emptied before the first update hears
    // the night.
    _gAmbienceHeard = {};
    // Only while the music has not begun yet. After that the flow flags stay as they are.
    if (gMcSaveData[0].state.sceneEvent == SCENE_EVENT_QUIET) {
        gGameSession->flowFlags = KEEPS_QUIET;
    }
}

void _update(Task*) {
    // Read once, so that music and night go by the same view within an update.
    const u8 view = gGameSession->location.view;
    _updateStrangerPlace();
    _updateMusic(view);
    ambienceHear(SOUND_NIGHT, _gAmbienceHeard, ambiencePercent(_percentHeard(view)));
}

constexpr RoomLogic _gRoom = {
    .doors = onMessage<_resolveDoor>, .command = onMessage<_obey>, .start = _start, .update = _update};

} // namespace

// --- What the stage's tables name

AreaVariant gMeridaneFireEscapeAreaVariants[5] = {
    {},
    {gMeridaneStageFireEscapePlacements, _gMeridaneFireEscapeActorResources},
    {gMeridaneStageFireEscapePlacements, _gMeridaneFireEscapeActorResources},
    {gMeridaneStageFireEscapePlacements, _gMeridaneFireEscapeActorResources},
};
// Variants 1 to 3 are alike and can have the stranger; 0 and 4 are all zeros.
ROOM_TABLE("meridane_fire_escape", gMeridaneFireEscapeAreaVariants);

ROOM_LOGIC(meridaneFireEscapeRoomTask, _gRoom);
