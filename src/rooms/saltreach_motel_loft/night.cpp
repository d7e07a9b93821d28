// The motel's loft by night. Whoever takes the jerry can there has company: the skylight breaks, and stalkers
// drop in.
#include "gameplay/areas/area.h"
#include "gameplay/collision/grid_patch.h"
#include "gameplay/combat/combat.h"
#include "gameplay/heroine/player_actor.h"
#include "gameplay/items/item_ids.h"
#include "gameplay/items/item_inventory.h"
#include "gameplay/items/placed_objects.h"
#include "gameplay/scenes/room_quiet.h"
#include "gameplay/scenes/scene.h"
#include "gameplay/scripts/cap_player.h"
#include "gameplay/views/view.h"
#include "main/memory/gameflags.h"
#include "main/memory/objectives.h"
#include "main/memory/random.h"
#include "main/memory/story_flags.h"
#include "main/saves/savedata.h"
#include "main/tasks/session.h"
#include "main/tasks/task.h"
#include "main/tasks/task_rows.h"
#include "rooms/kit/doors.h"
#include "rooms/kit/lights/room_effects.h"
#include "rooms/kit/question.h"
#include "rooms/kit/room_logic.h"
#include "rooms/kit/room_state.h"
#include "rooms/kit/scenes/script_scene.h"
#include "rooms/kit/sounds.h"
#include "rooms/saltreach_motel_rooms/motel_rooms.h"
#include "shared/scene/room_child.h"
#include "stages/saltreach/desert_residents.h"
#include "stages/saltreach/saltreach_areas.h"
#include "stages/saltreach/saltreach_rooms.h"

// --- Its tables. In the second state the skylight is broken.

#define ROOM_NAME SaltreachNightMotelLoft
#define ROOM_MODULE "saltreach_night_motel_loft"
#define ROOM_MESH "1"
#define ROOM_VIEW_BOUNDARY_TRIGGERS 10
#define ROOM_ACTION_TRIGGERS 8
#define ROOM_FLOOR_CLASS 4
#define ROOM_POINT_LIGHTS 8
#define ROOM_VIEWS(view)                                                                                     \
    view(1) view(2) view(3) view(4, 160, 4) view(5) view(6) view(7) view(8) view(9) view(10) view(11) view(12)
#define ROOM_TABLES(table) table(u8, BrokenViewMap, 12)
// The first state keeps the room's own tables. The second swaps in only the view map, with one
// entry for each of the twelve views, so meshes and triggers stay as they are when roomShowState
// asks for STATE_BROKEN.
#define ROOM_STATES(same) same, STATE(.views = OWN(BrokenViewMap))
#define ROOM_WAYS_IN 1
#define ROOM_THINGS 2 // The jerry can
#include "rooms/kit/room_tables.h"

namespace {

// --- The can stands in a corner, and nobody gets there before it is taken.

constexpr s32 THING_CAN = 10, PLACE_OF_CAN = 0;
constexpr s32 VIEW_CAN = 4, SPRITE_CAN = 1;

SVECTOR _gSaltreachNightMotelLoftJerryCanBarrierTemplateNormals[1],
    _gSaltreachNightMotelLoftJerryCanBarrierTemplateVerts[4];
WorldCollisionGridFace _gSaltreachNightMotelLoftJerryCanBarrierTemplateFaces[1];
ROOM_TABLE("saltreach_night_motel_loft", _gSaltreachNightMotelLoftJerryCanBarrierTemplateNormals);
ROOM_TABLE("saltreach_night_motel_loft", _gSaltreachNightMotelLoftJerryCanBarrierTemplateVerts);
ROOM_TABLE("saltreach_night_motel_loft", _gSaltreachNightMotelLoftJerryCanBarrierTemplateFaces);
constexpr GridPatch _gBarrier = {.normals = _gSaltreachNightMotelLoftJerryCanBarrierTemplateNormals,
                                 .vertices = _gSaltreachNightMotelLoftJerryCanBarrierTemplateVerts,
                                 .faces = _gSaltreachNightMotelLoftJerryCanBarrierTemplateFaces,
                                 .normalCount = 1,
                                 .vertexCount = 4,
                                 .faceCount = 1};

// What _showCan last put on show, not what the save says. _update compares the two, so nothing but
// _showCan may write it.
bool _gIsCanTaken;

// Moves the barrier, the thing and the sprite together, so that she can never walk into the corner
// while the can still stands there, nor bump into a barrier whose can is gone.
void _showCan(bool isTaken) {
    // Y grows downwards here and the floor lies at 0, so an offset of 3000 takes the barrier under
    // the floor. The patch is moved and not removed, and the zero offset brings it back.
    constexpr SVECTOR STANDS = {}, SUNK = {0, 3000, 0, 0};
    _gIsCanTaken = isTaken;
    gridPatchApply(_gBarrier, isTaken ? SUNK : STANDS);
    roomSetPlaceOn(PLACE_OF_CAN, !isTaken);
    sceneHideSprite(VIEW_CAN, SPRITE_CAN, isTaken);
}
bool _isCanTaken() {
    return areaGetCurrentObjectState(THING_CAN) == AREA_OBJECT_TAKEN;
}

// --- The stalkers

constexpr s32 STALKER = 0; // the first placement; the others follow it

// The values are the numbers under which the stage keeps its script commands for this area, since
// _gStalker passes them on as they are. Putting them in another order would send the stalker the
// wrong command.
enum StalkerCommand : u16 { STALKER_DROPS, STALKER_WAITS };
template <StalkerCommand COMMAND>
constexpr const ActorCommand& _gStalker =
    gScriptCommand<STAGE_SALTREACH_NIGHT, area::SaltreachMotelLoft, COMMAND>;

constexpr s32 CAPTIONS_ENCOUNTER = 5, STATE_BROKEN = 2;
constexpr s32 SOUND_GLASS = 0x531F0006;
// The order carries the scene. The glass is heard before the room changes to its broken state, the
// room is broken before the first stalker is told to drop through it, and the battle is engaged
// only after that. The player's slot is let go last, so she stays held while the scene plays.
EvsCommand _gEncounterScript[] = {
    scriptCaptions(CAPTIONS_ENCOUNTER),
    she(PLAYER_ANIMATION_IDLE),
    scriptPause(), // she has looked into it
    scriptPause(), // and looks up
    scriptSound(SOUND_GLASS),
    scriptWait(4), // the glass falls
    scriptRun(roomShowState, STATE_BROKEN),
    scriptPause(),
    scriptCommand(STALKER, &_gStalker<STALKER_DROPS>),
    scriptPause(),
    scriptPause(),
    scriptPause(),
    scriptRun(sceneEngageBattle),
    scriptWait(3),
    scriptLetGo(GAME_TASK_SLOT_PLAYER, 2),
    scriptEnd(),
};

void _start(Task*) {
    Task* const stalker = sceneFindPlacedActor(STALKER);
    // The flag is set as the encounter begins, so it is found here on a later visit. The first
    // placed actor then gets the waiting command instead of dropping in again. With no such actor
    // in the variant there is nobody to tell.
    if (stalker && gameFlagGetNibble(GAME_FLAG_NIGHT_MOTEL_LOFT_STALKERS_SEEN)) {
        taskMessageDispatch(stalker, ACTOR_COMMAND_MESSAGE_APPLY, taskMessageWord(&_gStalker<STALKER_WAITS>),
                            0);
    }
    // Runs on every entry, whatever the flag says, because the room must match the save and
    // _gIsCanTaken may still hold the value of an earlier visit.
    _showCan(_isCanTaken());
}

void _update(Task*) {
    constexpr s8 SCENE_EVENT = 3;
    // Both sides are bools, so when they differ the opposite of the shown value is the saved one.
    // _showCan stores it, and the work is done once for each change and not in every update.
    if (_isCanTaken() != _gIsCanTaken) {
        _showCan(!_gIsCanTaken);
    }
    // Having the can is not enough. The encounter waits until the room is quiet and no caption is
    // running, so that the script does not cut into the pick-up, and it needs a placed first actor
    // to command.
    if (roomIsQuiet() && !capIsBusy() && inventoryHasCollectedBit(INVENTORY_COLLECTION_ID_JERRY_CAN) &&
        !gameFlagGetNibble(GAME_FLAG_NIGHT_MOTEL_LOFT_STALKERS_SEEN) && sceneFindPlacedActor(STALKER)) {
        // Set before the script starts, so that the next update fails the test above and cannot
        // start it a second time.
        gameFlagSetNibble(GAME_FLAG_NIGHT_MOTEL_LOFT_STALKERS_SEEN, 1);
        evsStartScript(_gEncounterScript, EVENT_SCRIPT_HUD_HIDE_RESTORE);
        objectiveSet(OBJECTIVE_NIGHT_FUEL_CAN_TAKEN);
        gMcSaveData[0].state.sceneEvent = SCENE_EVENT;
    }
}

// --- The telescope

constexpr s32 COMMAND_TELESCOPE = 3, CAPTION_AGAIN = 18, ANSWER_LOOKS = 31;

/// Once she has looked, she knows what is there.
void _telescopeTask(Task* task) {
    // _obey read the flag when it spawned this task, so the caption cannot change while the
    // question is open. It is 0 the first time, which asks with caption 3, the command's own
    // number, and 1 after a yes, which asks with caption 18.
    const bool hasLooked = task->spawnArg1.value;
    if (roomAsk(task, {.caption = hasLooked ? CAPTION_AGAIN : COMMAND_TELESCOPE,
                       .yes = ANSWER_LOOKS,
                       .isSideBySide = true})) {
        // Reached only once roomAsk gives true; until then the task comes back each turn and
        // changes nothing. She must be released before the task is killed, as nothing runs here
        // afterwards.
        gameFlagSetNibble(GAME_FLAG_NIGHT_MOTEL_LOFT_ANSWERED, 1);
        roomReleaseHeroine();
        taskKill(task);
    }
}
TaskDesc _gTelescopeTaskDesc = taskRow(TASK_PRIORITY_CONTROLLER, _telescopeTask);

s32 _obey(s32 command) {
    if (command == COMMAND_TELESCOPE) {
        roomChildSpawn(_gTelescopeTaskDesc, gameFlagGetNibble(GAME_FLAG_NIGHT_MOTEL_LOFT_ANSWERED), 0);
    }
    // The answer is 0 for every command, also for those that do nothing here.
    return 0;
}

constexpr RoomSound _gSounds[] = {{.cue = 5, .sound = 0x531F0005}};

constexpr RoomLogic _gRoom = {.doors = onMessage<openDoors<resolveInSaltreach>>,
                              .command = onMessage<_obey>,
                              .sound = onMessage<playCue<_gSounds>>,
                              .start = _start,
                              .update = _update};

// --- Lamps, and the glass: it rains where the skylight breaks, and once more where she sees the room next

enum Picture : u8 {
    // These are compared with the mapped view index, so they must keep to the numbers of the
    // views. Unnamed values count on from the last given one: CORNER is 4, the view that holds the
    // can's sprite, SKYLIGHT is 8, and the broken pictures are 9 to 11.
    EAST_END = 2,
    MIDDLE,
    CORNER,
    NORTH_WEST = 6,
    LANDING,
    SKYLIGHT,
    BROKEN_EAST,
    BROKEN_MIDDLE,
    BROKEN_LANDING
};

// Two rows of three at one height. The second row runs the other way round, so points 0 and 5
// share an x of 5200, and points 2 and 3 one of -4600. _lamp refers to them by index, so a point
// put in between would shift the lamps after it.
constexpr SVECTOR _gFlarePoints[] = {
    {5200, -2110, -1240, 0}, {-10, -2110, -1240, 0}, {-4600, -2110, -1240, 0},
    {-4600, -2110, 1500, 0}, {-10, -2110, 1500, 0},  {5200, -2110, 1500, 0},
};
constexpr GlowRow _lamp(u8 point, ViewSet views) {
    return {.views = views, .shape = GLOW_CLIPPED_FLARE, .point = point, .scale = 768};
}
// A lamp that shows in a picture with a broken counterpart must name both, or its flare would go
// out when the skylight breaks. Lamp 0 names EAST_END and BROKEN_EAST; CORNER and NORTH_WEST have
// no second picture.
constexpr GlowRow _gLamps[] = {
    _lamp(0, viewSet(EAST_END, BROKEN_EAST)),
    _lamp(1, viewSet(MIDDLE, BROKEN_MIDDLE)),
    _lamp(2, viewSet(MIDDLE, CORNER, BROKEN_MIDDLE)),
    _lamp(3, viewSet(NORTH_WEST)),
    _lamp(4, viewSet(MIDDLE, LANDING, BROKEN_MIDDLE, BROKEN_LANDING)),
    _lamp(5, viewSet(EAST_END, LANDING, BROKEN_EAST, BROKEN_LANDING)),
};

// How many showers have fallen since the room was entered: 0, 1 or 2. The start of the effects
// sets it back to 0.
s32 _gShowers;

// Replays count the random numbers: braces take them from left to right.
void _rainGlass(s32 shards) {
    // Shards begin at x 3001 to 4024, y -3420 to -2909 and z -1023 to 1024, with a size of 16 to
    // 79. Each takes four random numbers here, x, y, z and then size, so 48 shards use up 192.
    // Another order or count would change everything drawn after them.
    constexpr s32 EAST = 4024, HIGHEST = -3420, NORTH = 1024, SMALLEST = 16;
    for (; shards > 0; shards--) {
        const SVECTOR from = {static_cast<s16>(EAST - (randomNext() & 1023)),
                              static_cast<s16>((randomNext() & 511) + HIGHEST),
                              static_cast<s16>(NORTH - (randomNext() & 2047)), 0};
        effectSpawn(EffectRow::saltreachNightMotelLoftFallingShardTask, nullptr,
                    SMALLEST + (randomNext() & 63), &from);
    }
}

void _letGlassRain(Task*) {
    const s32 picture = viewGetMappedIndex();
    // The showers come in a fixed order. The middle of the room brings no glass until the skylight
    // has been on screen, and each step raises the counter, so staying in a view or coming back to
    // it does not start the rain again.
    if (_gShowers == 0 && picture == SKYLIGHT) {
        _gShowers = 1;
        _rainGlass(48);
    } else if (_gShowers == 1 && (picture == MIDDLE || picture == BROKEN_MIDDLE)) {
        _gShowers = 2;
        _rainGlass(32);
    }
}
constexpr RoomEffects _gEffects = {.glows = _gLamps,
                                   .points = _gFlarePoints,
                                   .start = [](Task*) { _gShowers = 0; },
                                   .update = _letGlassRain};

// --- Who is here, by variant

constexpr u16 WALKS = 1, DROPS_IN = 0x21, FOLLOWS = 0x51; // modes

// The one that drops in must stay first, because STALKER finds it by its index 0. Its x of 3300
// and z of 0 lie inside the patch where _rainGlass lets the shards fall.
auto _gFallingStalkerPlacements =
    placements({{.entryId = 6, .mode = DROPS_IN, .x = 3300, .yaw = 3072},
                {.entryId = 6, .mode = FOLLOWS, .x = 2300, .z = 1200, .yaw = 3072},
                {.entryId = 6, .mode = FOLLOWS, .x = 4300, .z = 700, .yaw = 3072}});
// Variants 3 and 4 share these. A stalker comes first here too, so the commands sent to index 0
// reach one in every variant.
auto _gMixedPlacements = placements({{.entryId = 6, .mode = WALKS, .x = 900, .z = -900, .yaw = 1024},
                                     {.entryId = 16, .x = 2600, .z = 900, .yaw = 1024}});
// The entryId of 16 ties this resource to the second placement above, so the two numbers must
// change together.
auto _gMixedResources = resources(
    {ZEBRA_STALKER,
     {.entryId = 16, .fileNumber = 16, .fileGroupIndex = 2, .taskTable = &gActor301600ScavengerTaskDesc}});

} // namespace

ROOM_LOGIC(saltreachNightMotelLoftRoomTask, _gRoom);

ROOM_EFFECTS(saltreachNightMotelLoftFlaresAndShardsTask, _gEffects);

// --- What the stage's tables name

ROOM_VARIANTS(gSaltreachNightMotelLoftAreaVariants, {1, _gFallingStalkerPlacements, gFilesOf<ZEBRA_STALKER>},
              {3, _gMixedPlacements, _gMixedResources}, {4, _gMixedPlacements, _gMixedResources});
