// The general store by day. Kesra comes up through the hatch, something scurries behind the shelves, and on
// her way to the door three blood sucklers leap at her.
#include "gameplay/areas/area.h"
#include "gameplay/combat/combat.h"
#include "gameplay/heroine/game_actor.h"
#include "gameplay/heroine/heroine_clips.h"
#include "gameplay/scenes/scene.h"
#include "gameplay/scripts/cap_player.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/sound/sound.h"
#include "rooms/kit/room_logic.h"
#include "rooms/kit/scenes/script_scene.h"
#include "rooms/saltreach_general_store/general_store.h"
#include "shared/clips/scene_clips.h"
#include "stages/saltreach/desert_residents.h"
#include "stages/saltreach/saltreach_areas.h"
#include "stages/saltreach/saltreach_rooms.h"

#define ROOM_NAME SaltreachGeneralStore
#define ROOM_MODULE "saltreach_general_store"
#define ROOM_MESH "03A5C"
#define ROOM_THINGS 3 // Rounds on the counter, medicine on a shelf
#include "rooms/saltreach_general_store/store_tables.h"

namespace {

// The order matters: _act looks for placement 0 to learn whether they are here at all. The first
// faces the opposite way to the other two, as 1024 and 3072 are half a turn apart.
auto _gBloodSucklerPlacements = placements({
    {.entryId = 40, .x = 1300, .z = 900, .yaw = 1024},
    {.entryId = 40, .x = 3400, .z = 2300, .yaw = 3072},
    {.entryId = 40, .x = 6300, .z = 2200, .yaw = 3072},
});

// --- The ambush

enum AmbushState : u8 { AMBUSH_WAITS, AMBUSH_IS_HEARD, AMBUSH_IS_OVER };
enum Action : u8 { ACTION_NOISE = 1, ACTION_AMBUSH };

// The nibble holds the enum's number as it is, so 0 must go on meaning that they still wait.
AmbushState _ambush() {
    return static_cast<AmbushState>(gameFlagGetNibble(GAME_FLAG_GENERAL_STORE_AMBUSH_STATE));
}
void _setAmbush(AmbushState state) {
    gameFlagSetNibble(GAME_FLAG_GENERAL_STORE_AMBUSH_STATE, state);
}

// These are told in the order of the ambush: 9 when she enters and it still waits, 0 at the noise,
// and 1 from within the scene.
constexpr ActorCommand _gHideBeforeScene = gScriptCommand<STAGE_SALTREACH, area::SaltreachGeneralStore, 9>,
                       _gAwaitBattle = gScriptCommand<STAGE_SALTREACH, area::SaltreachGeneralStore, 0>,
                       _gEnter = gScriptCommand<STAGE_SALTREACH, area::SaltreachGeneralStore, 1>;

SCENE_CLIPS(_gEncounterClipBank, HerClip, 47, "saltreach_general_store", KESRA_PARTS, //
            (CLIP_STARTS, _gSaltreachGeneralStorePlayerStartsClip));

constexpr u8 VIEW_AMBUSH = 3;
/// Past where the first one lands.
constexpr ActorTransform _gWhereSheStarts = {{3300, 0, 5000, 0}, {0, 3072, 0, 0}},
                         _gWhereSheRuns = {{1650, 0, 5300, 0}, {0, 3072, 0, 0}};

// The clips are added before the first of them is played. She is put at her start and sent running
// before the sucklers are told to enter, and the battle is engaged after a wait of 70, before she
// is let go.
EvsCommand _gEncounterScript[] = {
    scriptView(VIEW_AMBUSH),
    scriptAddClips(GAME_TASK_SLOT_PLAYER, &_gEncounterClipBank),
    sheAtOnce(CLIP_STARTS),
    scriptAt(GAME_TASK_SLOT_PLAYER, &_gWhereSheStarts),
    scriptRunTo(GAME_TASK_SLOT_PLAYER, &_gWhereSheRuns),
    sceneTellActors(&_gEnter),
    scriptWait(70),
    scriptRun(sceneEngageBattle),
    scriptWait(1),
    scriptLetGo(GAME_TASK_SLOT_PLAYER, 2),
    scriptEnd(),
};

// Moves the state on from AMBUSH_WAITS, the only one in which _act calls this, so the noise comes
// once.
void _makeNoise() {
    constexpr s32 SOUND_SCURRIES = 0x5203000F;
    sceneCommandActors(_gAwaitBattle);
    sndEvtRequestScriptStart(SOUND_SCURRIES);
    _setAmbush(AMBUSH_IS_HEARD);
}

// The usual way is noise, then ambush: the state goes from 0 to 1, then to 2 with the scene. If
// the ambush action comes first, the state goes straight from 0 to 2 without a scene, and a later
// noise does nothing.
s32 _act(const DirectionActionRequest& action) {
    constexpr s32 FIRST_OF_THEM = 0;
    if (action.actionId == ACTION_NOISE && _ambush() == AMBUSH_WAITS) {
        _makeNoise();
    } else if (action.actionId == ACTION_AMBUSH) {
        // Needs the noise before it, no battle under way, and the first suckler in his place, or
        // the script would call on nobody.
        if (_ambush() == AMBUSH_IS_HEARD && !sceneIsBattleActive() && sceneFindPlacedActor(FIRST_OF_THEM)) {
            evsStartScript(_gEncounterScript, EVENT_SCRIPT_HUD_KEEP);
        }
        // Set whether or not the scene has begun, so that the action can't start it on a later
        // pass.
        _setAmbush(AMBUSH_IS_OVER);
    }
    return 0;
}

// --- The room's task

void _start(Task*) {
    gCapRoomCompletionSoundsEnabled = 1;
    if (_ambush() == AMBUSH_WAITS) {
        // Told at each entry for as long as the ambush waits. With any other state they get no
        // command here.
        sceneCommandActors(_gHideBeforeScene);
    } else {
        _setAmbush(AMBUSH_IS_OVER); // who has left after the noise meets them as they roam
    }
}

// Doors, commands and sounds are answered by the same functions as by night; the action and the
// start belong to the day alone.
constexpr RoomLogic _gRoom = {.doors = onMessage<general_store::resolveDoor>,
                              .action = onMessage<_act>,
                              .command = onMessage<general_store::obey>,
                              .sound = onMessage<general_store::cue>,
                              .start = _start};

} // namespace

ROOM_LOGIC(saltreachGeneralStoreRoomTask, _gRoom);

/// By day the light through its shutters is in the pictures.
void saltreachGeneralStoreNoOpEffectTask(Task*) {}

// --- What the stage's tables name

ROOM_VARIANTS(gSaltreachGeneralStoreAreaVariants, {1, _gBloodSucklerPlacements, gFilesOf<BLOOD_SUCKLER>});
