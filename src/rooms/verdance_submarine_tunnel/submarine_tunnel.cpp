// The submarine tunnel: a tube of glass on the lake's ground. A diver passes over it when she first comes,
// and much later the Ostrane golem has Yrel here.
#include "actors/actor_00400/diver_room.h"
#include "actors/beasts.h"
#include "actors/park_scenes.h"
#include "gameplay/areas/area.h"
#include "gameplay/heroine/heroine_clips.h"
#include "gameplay/scripts/script_rows.h"
#include "main/memory/gameflags.h"
#include "main/memory/objectives.h"
#include "main/memory/story_flags.h"
#include "main/saves/savedata.h"
#include "main/sound/sound.h"
#include "main/tasks/session.h"
#include "rooms/kit/doors.h"
#include "rooms/kit/lights/room_effects.h"
#include "rooms/kit/room_captions.h"
#include "rooms/kit/room_logic.h"
#include "rooms/kit/scenes/script_scene.h"
#include "rooms/kit/water/island_water.h"
#include "rooms/kit/who_is_there.h"
#include "shared/scene/screen_wave.h"
#include "stages/verdance/verdance_areas.h"
#include "stages/verdance/verdance_rooms.h"

// --- Its tables

#define ROOM_NAME VerdanceSubmarineTunnel
#define ROOM_MODULE "verdance_submarine_tunnel"
#define ROOM_MESH "04F1C"
#define ROOM_VIEW_BOUNDARY_TRIGGERS 9
#define ROOM_ACTION_TRIGGERS 12
#define ROOM_STEPS(steps) steps(SteelFootstepSounds)
#define ROOM_SURFACES(silent, heard) silent(SilentSurface) heard(SteelSurface, SteelFootstepSounds, 4)
#define ROOM_POINT_LIGHTS 8
#define ROOM_VIEWS(view)                                                                                     \
    view(1) view(2, 160, 9) view(3, 160, 9) view(4, 160, 9) view(5, 160, 9) view(6, 160, 9) view(7)          \
        view(8, 160, 9) view(9, 160, 9) view(10)
#define ROOM_WAYS_IN 2
#include "rooms/kit/room_tables.h"

namespace {

constexpr s16 FLOOR_Y = 3001;

// --- Who is here, by variant

enum Variant : u8 { VARIANT_WITH_DIVER = 1, VARIANT_WITH_YREL = 3 };

/// `round` is that of its waypoints which it swims.
constexpr AreaPlacement _diver(u16 round) {
    // The round sits above the low four bits, which hold 2 here where the gallery's divers have 1.
    // Round 0 therefore gives mode 2.
    return {.entryId = 4, .mode = static_cast<u16>(round << 4 | 2), .x = 4320, .y = 376, .z = -3500};
}
auto _gDiverPlacements = placements({_diver(0)});
auto _gDiverResources = resources({{.entryId = 4, .fileNumber = 4, .taskTable = gActor100400Tasks}});
auto _gAmoebaPlacements =
    placements({{.entryId = 24, .x = 1200, .y = FLOOR_Y, .z = 300, .yaw = 1024},
                {.entryId = 24, .mode = 1, .x = -3600, .y = FLOOR_Y, .z = -300, .yaw = 1024}});
auto _gAmoebaResources = resources({{.entryId = 24, .fileNumber = 24, .taskTable = gActor102400Tasks}});
/// He holds her.
auto _gYrelPlacements = placements({
    {.entryId = 111, .x = 300, .y = FLOOR_Y, .z = 0, .yaw = 3072},
    {.entryId = 112, .x = 780, .y = FLOOR_Y, .z = 60, .yaw = 3072},
});
// Both figures come out of the same file and group, but each has a task table of its own and so
// needs its own row.
auto _gYrelResources = resources(
    {{.entryId = 111, .fileNumber = 511, .fileGroupIndex = 3, .taskTable = &gActor451100QuietWalkTaskDesc},
     {.entryId = 112, .fileNumber = 511, .fileGroupIndex = 3, .taskTable = gActor451100PairWalkTaskDescs}});

// --- Where divers swim: twice over the tunnel, then on either side of its ends

constexpr SVECTOR _gRounds[][DIVER_WAYPOINTS] = {
    {{3456, -800, 2112, 0},
     {-3648, -850, 2112, 0},
     {-5344, -850, -1440, 0},
     {-3808, -880, -2688, 0},
     {-512, -800, 1984, 0},
     {4832, -800, -1440, 0},
     {2720, -800, -2560, 0},
     {-5376, -800, -1216, 0}},
    {{-5376, 0, -1216, 0},
     {2720, 0, -2560, 0},
     {4832, 0, -1440, 0},
     {-512, 0, 1984, 0},
     {-3808, 0, -2688, 0},
     {-5344, 0, -1440, 0},
     {-3648, 0, 2112, 0},
     {3456, 0, 2112, 0}},
    {{-7168, 0, 5696, 0},
     {-3904, 0, 4224, 0},
     {-4832, 0, 3440, 0},
     {-1344, 0, 5951, 0},
     {352, 0, 3775, 0},
     {-5344, 0, 3440, 0},
     {-1376, 0, 5439, 0},
     {-2880, 0, 6079, 0}},
    {{12700, 0, 4000, 0},
     {14400, 0, 4000, 0},
     {10304, 0, 4072, 0},
     {8160, 0, 4736, 0},
     {5024, 0, 4736, 0},
     {3872, 0, 4112, 0},
     {6400, 0, 3232, 0},
     {8320, 0, 1632, 0}},
};

// --- The picture sways

ScreenWave _gSway = {.state = SCREEN_WAVE_ENDS};

// The whole struct is replaced, so the end mark from its first value or an earlier run is gone
// before the wave starts. It lies outside the function because _endSwaying must still reach it
// later.
void _beginToSway() {
    _gSway = {.span = 1, .scale = 96, .isTinted = 1, .r = 64, .g = 128, .b = 128};
    screenWaveStart(gameGetTaskSlot(GAME_TASK_SLOT_ROOM), _gSway, SCREEN_WAVE_FINE);
}
// Only leaves a mark in the shared struct, where the running wave finds it.
void _endSwaying() {
    _gSway.state = SCREEN_WAVE_ENDS;
}

// --- The diver passes over her

CY_CLIP_FLAT("verdance_submarine_tunnel_animation_0444C", _gVerdanceSubmarineTunnelAnimation0444C,
             KESRA_PARTS);
CY_CLIP_FLAT("verdance_submarine_tunnel_animation_03EE0", _gVerdanceSubmarineTunnelAnimation03EE0,
             KESRA_PARTS);
const AnimationSet* _gEncounterAnimationSets[] = {&_gVerdanceSubmarineTunnelAnimation0444C,
                                                  &_gVerdanceSubmarineTunnelAnimation03EE0};
// The 2 is the number of sets in the array above and has to change with it.
constexpr AnimationBankCopyRequest _gHers = {_gEncounterAnimationSets, 2};
// Clips 47 and 48 belong to this scene, so the script adds her sets before it plays either of
// them.
enum HerClip : s32 { CLIP_IS_FREE = 1, CLIP_DUCKS = 47, CLIP_LOOKS_UP };
constexpr s32 RATE_HALF = 8;

// On the floor near one end of the tunnel, turned by -1024, a quarter of the 4096 units in a full
// turn.
constexpr ActorTransform _gEncounterPlayerPlacement = {{4544, FLOOR_Y, 0, 0}, {0, -1024, 0, 0}};
constexpr EvsSceneKey _gDiverEncounterSceneKey = {5, 60, 11};
constexpr const ActorCommand* SWIM_OVER_HER =
    &gScriptCommand<STAGE_VERDANCE, area::VerdanceSubmarineTunnel, 1>;
// Told after the scene, so that the diver goes over from its scripted pass to its ordinary rounds.
constexpr const ActorCommand* SWIM_ROUNDS = &gScriptCommand<STAGE_VERDANCE, area::VerdanceSubmarineTunnel, 2>;

// _act looks at this flag before it starts the encounter. It is set near the end of the script, so
// the scene counts as seen once it has played that far.
void _setEventSeen() {
    gameFlagSetNibble(GAME_FLAG_SUBMARINE_TUNNEL_EVENT_SEEN, 1);
}

constexpr u8 VIEW_OF_ENTRY = 2;
// Sound and clips are made ready first, then she is put in place, the picture begins to sway and
// the diver is sent over her. The wait of 30 matches the fade of 30, so the picture is dark when
// the weapons return, the view changes, the diver is sent on its rounds and the swaying ends.
// Moving any of these after the fade back would let the change be seen.
EvsCommand _gDiverEncounterScript[] = {
    sceneSelect(&_gDiverEncounterSceneKey),
    sceneLoadSound(),
    scriptAddClips(GAME_TASK_SLOT_PLAYER, &_gHers),
    scriptPlayerPlays(scriptPose(CLIP_IS_FREE)),
    {EVENT_SCRIPT_OPCODE_SET_CAP_DIRECT_VIEW_IDS, 1},
    scriptCaptions(1),
    scriptPause(),
    scriptHideWeapons(SCRIPT_PLAYERS),
    scriptAt(GAME_TASK_SLOT_PLAYER, &_gEncounterPlayerPlacement),
    scriptRun(_beginToSway),
    scriptPlayerPlays(scriptClip(CLIP_LOOKS_UP)),
    scriptWait(0),
    scenePlay(),
    scriptPause(),
    sceneTellActors(SWIM_OVER_HER),
    scriptPause(),
    scriptTellPlayer(ANIMATION_MESSAGE_SET_RATE, RATE_HALF),
    scriptPlayerPlays(scriptClip(CLIP_DUCKS)),
    scriptPause(),
    scriptFadeOut(30),
    scriptWait(30),
    scriptRestoreWeapons(SCRIPT_PLAYERS),
    sceneFinish(),
    scriptView(VIEW_OF_ENTRY),
    sceneTellActors(SWIM_ROUNDS),
    scriptPlayerPlays(scriptPose(CLIP_IS_FREE)),
    scriptRun(_endSwaying),
    scriptFadeBack(0),
    scriptWait(30),
    scriptRun(_setEventSeen),
    scriptLetGo(),
    scriptEnd(),
};

// --- What happens where she comes in, and in the middle

enum Action : u8 { ACTION_IN_THE_MIDDLE = 1, ACTION_FROM_FOREST, ACTION_FROM_PAVILION };
enum Entry : u8 { ENTRY_FROM_FOREST = 1, ENTRY_FROM_PAVILION };
// Kept in a flag nibble, so the values must stay below 16. They go up in this order: the scene at
// the pavilion end sets 1, and the one in the middle sets 2.
enum TunnelProgress : s32 { YREL_NOT_SEEN, YREL_SEARCHED, YREL_LOST };

/// One of the places at the ways in has done what it does: once in a visit.
bool _gEntryActionHandled;

// The flags, the objective and the scene event are written before the script starts, so they hold
// even when the scene is skipped. With the progress at YREL_LOST, the place in the middle can't
// start it a second time.
void _loseYrel() {
    constexpr s8 SCENE_EVENT = 26;
    objectiveSet(OBJECTIVE_YREL_LOST);
    gameFlagSetNibble(GAME_FLAG_SUBMARINE_TUNNEL_SCENE_PROGRESS, YREL_LOST);
    gameFlagSetNibble(GAME_FLAG_SCENE_MUSIC_OVERRIDE, 1);
    gameFlagSetNibble(GAME_FLAG_BULWARK_HELIPORT_UNBLOCKED, 1);
    gMcSaveData[0].state.sceneEvent = SCENE_EVENT;
    evsStartScriptWithSkip(gActor451100SubmarineTunnelSceneScript, EVENT_SCRIPT_HUD_HIDE_RESTORE,
                           gActor451100SubmarineTunnelSceneSkipScript);
}

// The place in the middle returns at once and leaves the entry mark alone. The two places at the
// ends go on to the shared part below the switch, which acts only if no scene has taken the
// arrival.
s32 _act(const DirectionActionRequest& place) {
    const GameLocationKey& here = gGameSession->location;
    const s32 progress = gameFlagGetNibble(GAME_FLAG_SUBMARINE_TUNNEL_SCENE_PROGRESS);
    bool& isHandled = _gEntryActionHandled;
    switch (place.actionId) {
    case ACTION_IN_THE_MIDDLE:
        // The progress must be 1, which the pavilion entry sets, so this scene can't come before
        // that one.
        if (progress == YREL_SEARCHED && here.variant == VARIANT_WITH_YREL) {
            _loseYrel();
        }
        return 0;
    case ACTION_FROM_FOREST:
        if (!gameFlagGetNibble(GAME_FLAG_SUBMARINE_TUNNEL_EVENT_SEEN) && here.variant == VARIANT_WITH_DIVER) {
            evsStartScript(_gDiverEncounterScript, EVENT_SCRIPT_HUD_HIDE_RESTORE);
            // Marks the arrival as dealt with, so that the code below the switch does not also
            // take control of her while the script runs.
            isHandled = true;
        }
        break;
    case ACTION_FROM_PAVILION:
        // All of this must hold: she came in from the pavilion, nothing has handled the arrival,
        // and Yrel is here but not yet seen. The progress then goes from 0 to 1, which both bars a
        // repeat and readies the scene in the middle.
        if (!isHandled && here.warp == ENTRY_FROM_PAVILION && progress == YREL_NOT_SEEN &&
            here.variant == VARIANT_WITH_YREL) {
            gameFlagSetNibble(GAME_FLAG_SUBMARINE_TUNNEL_SCENE_PROGRESS, YREL_SEARCHED);
            evsStartScript(gActor451100SubmarineTunnelEntryScript, EVENT_SCRIPT_HUD_HIDE_RESTORE);
            isHandled = true;
        }
        break;
    default:
        return 0;
    }
    // An ordinary arrival: only the place at the end where she came in acts, and only once. Coming
    // from the forest, warp is 1 and action 2 matches it. When she later reaches the pavilion end,
    // action 3 asks for warp 2 and nothing happens.
    const u8 entry = place.actionId == ACTION_FROM_FOREST ? ENTRY_FROM_FOREST : ENTRY_FROM_PAVILION;
    if (!isHandled && here.warp == entry) {
        playerActorSetScriptedControl(1);
        isHandled = true;
    }
    return 0;
}

// --- Messages

/// As long as the diver is out there.
s32 _lookOut(s32 command) {
    // The two panes have the same numbers as their captions, so the command is handed on as the
    // caption.
    constexpr s32 FIRST_PANE = 4, SECOND_PANE = 5;
    if (gGameSession->location.variant == VARIANT_WITH_DIVER &&
        (command == FIRST_PANE || command == SECOND_PANE)) {
        captionSay(command, CAPTION_STOPS_NOBODY);
    }
    return 0;
}

void _start(Task*) {
    constexpr s32 SOUND_OF_WATER = 0x550C0003;
    // The mark is a global that outlasts the visit. Without this reset, the places at the ends
    // would stay silent when she comes back.
    _gEntryActionHandled = false;
    sndEvtRequestScriptStart(SOUND_OF_WATER);
}

constexpr RoomLogic _gRoom = {.doors = onMessage<openDoors<resolveInVerdance>>,
                              .action = onMessage<_act>,
                              .command = onMessage<_lookOut>,
                              .start = _start};

constexpr RoomEffects _gEffects = {.has = FIREBALL_EFFECTS};

} // namespace

ROOM_LOGIC(verdanceSubmarineTunnelRoomTask, _gRoom);

ROOM_EFFECTS(verdanceSubmarineTunnelConfigureEffectsTask, _gEffects);

TaskDesc gVerdanceSubmarineTunnelWaterRefractionTaskDesc[] = {WATER_REFRACTION_ROW, WATER_DISTORT_BAND_ROW};

s16 gVerdanceSubmarineTunnelDiverWaterY = 0;
// The second round is the first one in reverse order, with y at 0 throughout instead of between
// -800 and -880. The order here is that of _gRounds, so the round number in a diver's mode counts
// the same rows.
DiverRounds gVerdanceSubmarineTunnelDiverWaypointSets = {_gRounds[0], _gRounds[1], _gRounds[2], _gRounds[3]};

// --- What the stage's tables name

ROOM_VARIANTS(gVerdanceSubmarineTunnelAreaVariants, {1, _gDiverPlacements, _gDiverResources},
              {2, _gAmoebaPlacements, _gAmoebaResources}, {3, _gYrelPlacements, _gYrelResources});
