// The patio between square, cafeteria and fountain: a wounded soldier lies there, and strangers come at her.
// This file has the room's rules; patio_scenes.cpp shows what happens, patio_tables.cpp how it looks.
#include "stages/meridane/rooms/patio/patio.h"

#include "gameplay/doors/leave_room.h"
#include "gameplay/hud/hud_state.h"
#include "gameplay/items/item_catalog.h"
#include "gameplay/scenes/scene.h"
#include "gameplay/scripts/cap_player.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/sound/sound.h"
#include "main/tasks/session.h"
#include "main/tasks/task.h"
#include "rooms/kit/doors.h"
#include "rooms/kit/question.h"
#include "rooms/kit/room_logic.h"
#include "rooms/kit/sounds.h"
#include "shared/scene/room_child.h"
#include "stages/meridane/meridane_areas.h"
#include "stages/meridane/meridane_rooms.h"

#include <iterator>

namespace {

using namespace patio;

// Steps of GAME_FLAG_MERIDANE_CAFETERIA_ROUTE_PROGRESS. At exactly 2 the cafeteria keeps her out
// and the ambush may begin; from 3 on she enters the cafeteria in another room state; from 5 on
// the fountain's door lets her pass.
enum Story : s32 { STORY_AFTER_CAFETERIA = 2, STORY_CALL_MADE = 3, STORY_FOUNTAIN_OPENS = 5 };
// Steps of the cafeteria's door: 0 and 1 refuse her, 2 brings the question, 3 lets her through.
// This room writes only 1 and 3, and waits for 2 to be set.
enum Cafeteria : s32 { CAFETERIA_TRIED = 1, CAFETERIA_KEY_GIVEN = 2, CAFETERIA_OPEN = 3 };
// The scene's progress only grows: 0 and 1 both count as before, the opening sets 3, and the
// follow-up or a way out of the room sets 4.
enum Scene : s32 { SCENE_BEFORE = 1, SCENE_OPENED = 3, SCENE_OVER = 4 };
// A bit, not a step: it is tested with &, so a nibble of 3 or 6 has it and one of 1 or 4 has not.
constexpr s32 FOUNTAIN_HAS_CHANGED = 2;

constexpr s32 CAPTION_CAFETERIA = 3, CAPTION_FOUNTAIN_SHUT = 4, CAPTION_NOT_BACK = 8;
constexpr s32 CAFETERIA_KEY = 0x101;
constexpr s8 MUSIC_OF_SCENE = 3;

constexpr RoomSound _gSounds[] = {{.cue = 3, .sound = 0x51030003}};

// --- The cafeteria's door, once she has the key: does she use it?

constexpr RoomQuestion _gKeyQuestion = {
    .caption = CAPTION_CAFETERIA, .yes = 2, .playback = CAP_PLAYBACK_DISPLAY_TRANSITION};

/// spawnArg1: the way in; spawnArg2: the state of the cafeteria.
void _cafeteriaDoorSceneTask(Task* task) {
    constexpr s32 SOUND_UNLOCKS = 0x51030004;
    // Nothing below runs until this is true, so the door keeps its old state while the question is
    // open. It has to stay true in the frames after her answer, because the wait for the sound
    // lies behind it too.
    if (!roomAsk(task, _gKeyQuestion)) {
        return;
    }
    // The door counts as open before the sound and the change of room, so a later request finds it
    // open and asks nothing.
    if (task->state == 0) {
        gameFlagSetNibble(GAME_FLAG_MERIDANE_PATIO_CAFETERIA_DOOR_STATE, CAFETERIA_OPEN);
        sndEvtRequestScriptStart(SOUND_UNLOCKS);
        // Without this the sound would be started anew in each frame and the branch that leaves
        // would not be reached.
        task->state = 1;
    } else if (!sndScriptHasActiveId(SOUND_UNLOCKS)) {
        // She leaves only when the sound has ended. The way in and the room state were put into
        // the spawn arguments by _passCafeteria.
        roomLeave({.roomState = static_cast<u8>(task->spawnArg2.value),
                   .area = area::MeridaneCafeteria,
                   .warp = static_cast<u8>(task->spawnArg1.value)});
        taskKill(task);
    }
}
TaskDesc _gCafeteriaDoorSceneTaskDesc = taskRow(TASK_PRIORITY_PROP, _cafeteriaDoorSceneTask);

// Tells _resolveDoor what becomes of her at this door; only ROOM_VARIANT_TRANSITION_DIRECT lets it
// go on. The order of the checks matters: the lock first, then the story, then the key. At story
// step 2 she therefore gets the scene, even with the key in hand.
s32 _passCafeteria(const RoomEventMsg& request) {
    const s32 cafeteria = gameFlagGetNibble(GAME_FLAG_MERIDANE_PATIO_CAFETERIA_DOOR_STATE);
    // A mere query gets the same answer as a real try, but writes no flag and starts no scene.
    const bool acts = !request.queryOnly;
    if (cafeteria <= CAFETERIA_TRIED) {
        refuseDoor(CAPTION_CAFETERIA, request);
        if (acts) {
            gameFlagSetNibble(GAME_FLAG_MERIDANE_PATIO_CAFETERIA_DOOR_STATE, CAFETERIA_TRIED);
        }
        return ROOM_VARIANT_TRANSITION_REFUSED;
    }
    // Equality, not a lower bound: at 3 the same door works again.
    if (gameFlagGetNibble(GAME_FLAG_MERIDANE_CAFETERIA_ROUTE_PROGRESS) == STORY_AFTER_CAFETERIA) {
        // The scene plays the first time, and each later try brings only the caption.
        if (acts && gameFlagGetNibble(GAME_FLAG_MERIDANE_PATIO_CAFETERIA_DOOR_SCENE_SEEN)) {
            capRunCommandWithTransition(CAPTION_NOT_BACK);
        } else if (acts) {
            playCafeteriaDoor();
            gameFlagSetNibble(GAME_FLAG_MERIDANE_PATIO_CAFETERIA_DOOR_SCENE_SEEN, 1);
        }
        return ROOM_VARIANT_TRANSITION_HANDLED;
    }
    // The answer is "handled" because the spawned task changes the room itself, after the question
    // and the sound.
    if (cafeteria == CAFETERIA_KEY_GIVEN) {
        if (acts) {
            itemSetIdentified(CAFETERIA_KEY, 1);
            roomChildSpawn(_gCafeteriaDoorSceneTaskDesc, s32{request.warp}, request.roomState);
        }
        return ROOM_VARIANT_TRANSITION_HANDLED;
    }
    return ROOM_VARIANT_TRANSITION_DIRECT;
}

// --- Messages

s32 _resolveDoor(const RoomEventMsg& request, RoomEventMsg& reply) {
    // The request stays as it came; a changed room state goes only into this copy.
    reply = request;
    const s32 story = gameFlagGetNibble(GAME_FLAG_MERIDANE_CAFETERIA_ROUTE_PROGRESS);
    const bool acts = !request.queryOnly;
    if (request.areaId == area::MeridaneCafeteria) {
        if (const s32 answer = _passCafeteria(reply); answer != ROOM_VARIANT_TRANSITION_DIRECT) {
            return answer;
        }
        if (acts && story >= STORY_CALL_MADE) {
            reply.roomState = 4;
        }
    } else if (request.areaId == area::MeridaneFountain) {
        // The fountain's room state depends on a single bit, whatever else the nibble holds.
        if (acts && (gameFlagGetNibble(GAME_FLAG_MERIDANE_SECURITY_ROOM_PANEL_KEYS) & FOUNTAIN_HAS_CHANGED)) {
            reply.roomState = 2;
        }
        if (story < STORY_FOUNTAIN_OPENS) {
            return refuseDoor(CAPTION_FOUNTAIN_SHUT, reply);
        }
    }
    // If she goes on before the follow-up has played, the scene is closed here. _followUp asks for
    // SCENE_OPENED, so it won't play on a later visit.
    if (acts && gameFlagGetNibble(GAME_FLAG_MERIDANE_PATIO_CUTSCENE_PROGRESS) == SCENE_OPENED) {
        gameFlagSetNibble(GAME_FLAG_MERIDANE_PATIO_CUTSCENE_PROGRESS, SCENE_OVER);
    }
    return ROOM_VARIANT_TRANSITION_DIRECT;
}

void _open() {
    if (gameFlagGetNibble(GAME_FLAG_MERIDANE_PATIO_CUTSCENE_PROGRESS) <= SCENE_BEFORE) {
        // Set before the scene starts, so that a second action from the same trigger finds it
        // begun.
        gameFlagSetNibble(GAME_FLAG_MERIDANE_PATIO_CUTSCENE_PROGRESS, SCENE_OPENED);
        playOpening();
        gMcSaveData[0].state.sceneEvent = MUSIC_OF_SCENE;
        // An assignment, not an |=: flow flags set earlier are dropped.
        gGameSession->flowFlags = GAME_SESSION_FLOW_SKIP_ENDING_MUSIC |
                                  GAME_SESSION_FLOW_HIDE_REEQUIPPED_WEAPON | GAME_SESSION_FLOW_REEQUIP_WEAPON;
    }
}

/// Once the stranger is dead, and the fight's result has been told.
void _followUp() {
    Task* const stranger = sceneFindPlacedActor(STRANGER);
    // The tests run from left to right, so the message is sent only if the stranger was found.
    // While the victory is still to be told nothing is written, and a later action can try again.
    if (gameFlagGetNibble(GAME_FLAG_MERIDANE_PATIO_CUTSCENE_PROGRESS) == SCENE_OPENED && stranger &&
        !taskMessageDispatch(stranger, ACTOR_MESSAGE_IS_PRESENT, 0, 0) && !hudHasVictoryToTell()) {
        gameFlagSetNibble(GAME_FLAG_MERIDANE_PATIO_CUTSCENE_PROGRESS, SCENE_OVER);
        playFollowUp();
    }
}

void _ambush() {
    // The flag lets the ambush happen once, and the story must stand at 2, the same step at which
    // the cafeteria keeps her out.
    if (!gameFlagGetNibble(GAME_FLAG_MERIDANE_PATIO_AMBUSH_SEEN) &&
        gameFlagGetNibble(GAME_FLAG_MERIDANE_CAFETERIA_ROUTE_PROGRESS) == STORY_AFTER_CAFETERIA) {
        gameFlagSetNibble(GAME_FLAG_MERIDANE_PATIO_AMBUSH_SEEN, 1);
        playAmbush();
    }
}

s32 _act(const DirectionActionRequest& action) {
    // The action's id is the index: 0 opens, 1 follows up, 2 is the ambush. The order must match
    // the ids that the triggers send; ids from 3 on do nothing.
    constexpr void (*SCENES[])() = {_open, _followUp, _ambush};
    if (action.actionId < std::size(SCENES)) {
        SCENES[action.actionId]();
    }
    return 0;
}

s32 _obey(s32 command) {
    constexpr s32 COMMAND_LOOK = 1, COMMAND_SOLDIER = 2;
    if (command == COMMAND_LOOK) {
        capSpawnEventIfIdle(command, 0);
    } else if (command == COMMAND_SOLDIER) {
        // From step 2 on the soldier's command starts no event, but it still answers 0 and not the
        // 2 of other commands.
        if (gameFlagGetNibble(GAME_FLAG_MERIDANE_CAFETERIA_ROUTE_PROGRESS) < STORY_AFTER_CAFETERIA) {
            capSpawnEventIfIdle(command, 0);
        }
        return 0;
    }
    return 2;
}

// The handlers share no variables. What has happened is kept in the game flags, through which
// doors, actions and commands agree even after she has left and come back.
constexpr RoomLogic _gRoom = {.doors = onMessage<_resolveDoor>,
                              .action = onMessage<_act>,
                              .command = onMessage<_obey>,
                              .sound = onMessage<playCue<_gSounds>>,
                              .start = [](Task*) { placeFigures(); }};

} // namespace

ROOM_LOGIC(meridanePatioRoomTask, _gRoom);
