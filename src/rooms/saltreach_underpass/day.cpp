// The underpass by day, between the water hole, the cellar and the general store. Something crawls over its
// ceiling.
#include "gameplay/areas/area.h"
#include "gameplay/combat/combat.h"
#include "gameplay/heroine/game_actor.h"
#include "gameplay/heroine/heroine_clips.h"
#include "gameplay/scenes/scene.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/tasks/session.h"
#include "rooms/kit/doors.h"
#include "rooms/kit/room_logic.h"
#include "rooms/kit/scenes/script_scene.h"
#include "rooms/saltreach_underpass/underpass.h"
#include "shared/clips/scene_clips.h"
#include "stages/saltreach/desert_residents.h"
#include "stages/saltreach/saltreach_rooms.h"

#define ROOM_NAME SaltreachUnderpass
#define ROOM_MODULE "saltreach_underpass"
#define ROOM_MESH "02B70"
#define ROOM_THINGS 3 // Rounds and medicine in the niche
#include "rooms/saltreach_underpass/underpass_tables.h"

namespace {

// Variant 1 is the one entry of the variants table at the file's end, so no other variant places
// anybody for the event.
constexpr u8 VARIANT_STALKER = 1, ACTION_EVENT = 1;

// A smaller y is higher: -4000 lies above the lamps at about -3480, while she stands at -1000 for
// the fight. Its position in this list, 0, is the number that STALKER gives to the script.
auto _gGrayStalkerPlacements = placements({{.entryId = 5, .x = 16500, .y = -4000, .z = -10000}});

// --- The stalker: it waits, crawls over the ceiling behind her, shows itself, and fights

constexpr s32 STALKER = 0; // its placement

constexpr ActorCommand _stalkerCommand(u16 command) {
    return {.context = {.key = 0x0B05}, .command = command}; // it doesn't look at the key
}
// _start sends the first of these before the event. The script sends the other three in this
// order.
constexpr ActorCommand _gStalkerWaits = _stalkerCommand(1), _gStalkerCrawls = _stalkerCommand(2),
                       _gStalkerIsSeen = _stalkerCommand(3), _gStalkerFights = _stalkerCommand(4);

SCENE_CLIPS(_gEventClipBank, HerClip, 47, "saltreach_underpass", KESRA_PARTS, //
            (CLIP_TURNS, _gSaltreachUnderpassPlayerTurnClip),                 //
            (CLIP_LOOKS_BACK, _gSaltreachUnderpassPlayerLookBackClip));
constexpr s32 RATE_HALF = 8;

constexpr s32 CAPTIONS_EVENT = 4, VIEW_AFTERWARDS = 2;
// She is put here just before the fight begins, so it starts from the same place and heading
// wherever the turning clip has left her.
constexpr ActorTransform _gFacingIt = {{16096, -1000, -3624, 0}, {0, -2048, 0, 0}};

// The battle is engaged and the room's state worked out anew before the view changes, so the view
// that follows already belongs to the state after the event. That relies on _act having set the
// flag first.
EvsCommand _gStalkerScript[] = {
    {EVENT_SCRIPT_OPCODE_SET_CAP_DIRECT_VIEW_IDS, 1},
    scriptAddClips(GAME_TASK_SLOT_PLAYER, &_gEventClipBank),
    scriptCaptions(CAPTIONS_EVENT),
    she(CLIP_LOOKS_BACK),
    scriptPause(),
    scriptCommand(STALKER, &_gStalkerCrawls),
    scriptPause(),
    scriptTellPlayer(ANIMATION_MESSAGE_SET_RATE, RATE_HALF),
    she(CLIP_TURNS),
    scriptPause(),
    scriptCommand(STALKER, &_gStalkerIsSeen),
    scriptPause(),
    scriptAt(GAME_TASK_SLOT_PLAYER, &_gFacingIt),
    scriptCommand(STALKER, &_gStalkerFights),
    scriptRun(sceneEngageBattle),
    scriptRun(underpass::refreshState),
    scriptWait(1),
    scriptView(VIEW_AFTERWARDS),
    scriptLetGo(GAME_TASK_SLOT_PLAYER, 2),
    scriptWait(3),
    scriptEnd(),
};

// Both _start and _act ask this. The last condition makes sure that there is an actor to hear the
// commands, and the flag keeps the event from coming twice.
bool _isStalkerDue() {
    return gGameSession->location.variant == VARIANT_STALKER &&
           !gameFlagGetNibble(GAME_FLAG_UNDERPASS_EVENT_SEEN) && sceneFindPlacedActor(STALKER);
}

// --- The room's task

void _start(Task*) {
    underpass::forgetNiche();
    if (_isStalkerDue()) {
        // Once the event has been seen this is left out, and the stalker gets no order to wait
        // when she comes back.
        sceneCommandActors(_gStalkerWaits);
    }
}

s32 _act(const DirectionActionRequest& action) {
    if (action.actionId == ACTION_EVENT && _isStalkerDue()) {
        // The flag is set before the script starts because the script's refreshState reads the
        // story. It also makes a second touch of the trigger find nothing due.
        gameFlagSetNibble(GAME_FLAG_UNDERPASS_EVENT_SEEN, 1);
        evsStartScript(_gStalkerScript, EVENT_SCRIPT_HUD_HIDE_RESTORE);
    }
    return 0;
}

// Doors, switches, sounds and the niche are handled as by night; the action and the order given at
// the start are the day's own.
constexpr RoomLogic _gRoom = {.doors = onMessage<openDoors<resolveInSaltreach>>,
                              .action = onMessage<_act>,
                              .command = onMessage<underpass::useSwitch>,
                              .sound = onMessage<underpass::cue>,
                              .start = _start,
                              .update = [](Task*) { underpass::watchNiche(); }};

} // namespace

ROOM_LOGIC(saltreachUnderpassRoomTask, _gRoom);

void saltreachUnderpassDrawFlaresTask(Task* task) {
    underpass::drawFlares(task);
}

// --- What the stage's tables name

ROOM_VARIANTS(gSaltreachUnderpassAreaVariants, {1, _gGrayStalkerPlacements, gFilesOf<GRAY_STALKER>});
