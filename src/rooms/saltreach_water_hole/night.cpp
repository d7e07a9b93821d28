// The water hole by night. Once the shelter has let its water out, a hatch in its ground leads there.
#include "actors/town_scenes.h"
#include "gameplay/areas/area.h"
#include "gameplay/collision/collision.h"
#include "gameplay/scenes/scene.h"
#include "gameplay/scripts/script_rows.h"
#include "main/memory/gameflags.h"
#include "main/memory/objectives.h"
#include "main/memory/story_flags.h"
#include "main/tasks/session.h"
#include "main/tasks/task.h"
#include "rooms/kit/doors.h"
#include "rooms/kit/room_logic.h"
#include "rooms/kit/scenes/script_scene.h"
#include "rooms/kit/water/water.h"
#include "rooms/saltreach_water_hole/water_hole.h"
#include "stages/saltreach/desert_residents.h"
#include "stages/saltreach/saltreach_areas.h"
#include "stages/saltreach/saltreach_rooms.h"
#include "stages/shelter/shelter_areas.h"

// --- Its tables. The state tells whether the tubes shine, and what the story has changed.

#define ROOM_NAME SaltreachNightWaterHole
#define ROOM_MODULE "saltreach_night_water_hole"
#define ROOM_MESH "039D4"
#define ROOM_VIEW_BOUNDARY_TRIGGERS 12
#define ROOM_ACTION_TRIGGERS 8
#define ROOM_STEPS(steps) steps(WaterFootstepSounds) steps(BankFootstepSounds)
#define ROOM_SURFACES(silent, heard)                                                                         \
    silent(SilentSurface) heard(WaterSurface, WaterFootstepSounds, 1, 4)                                     \
        heard(BankSurface, BankFootstepSounds, 2)
#define ROOM_POINT_LIGHTS 8
#define ROOM_VIEWS(view)                                                                                     \
    view(1, 160, 9) view(2) view(3, 160, 9) view(4, 160, 9) view(5, 160, 9) view(6, 160, 9) view(7, 160, 9)  \
        view(8, 160, 9) view(9, 160, 9) view(10) view(11, 160, 9)
#define ROOM_STATES(same) same, same, same, same
#define ROOM_WAYS_IN 3 // From the driveway, the underpass and the shelter
#include "rooms/kit/room_tables.h"

namespace {

// These two decide what `_start` and `_act` do. The variant has to be asked before a placement is
// looked up: in variant 2, placement 0 is one of the two later walkers and not the stalker of the
// scene.
constexpr u8 VARIANT_WITH_STALKER = 1, VARIANT_WITH_COMPANION_SCENE = 10;

constexpr s32 SOUND_HATCH = 0x53200004;
constexpr RoomDeparture _gShelter = {.stage = STAGE_SHELTER,
                                     .area = area::ShelterB4WaterSupply,
                                     .warp = 3,
                                     .roomState = 1,
                                     .facing = 3072,
                                     .sndEvent = 0x53200007};

// --- How its ground sounds without the water

WorldCollisionSurfaceProperties _gSaltreachNightWaterHoleShelterRouteOpenClasses1And4Surface = {
    .footstepSounds = &_gSaltreachNightWaterHoleBankFootstepSounds};
// Class 2 has the bank's footsteps with water too. Classes 1 and 4 are the ones whose steps
// change, from water to bank.
WorldCollisionSurfaceProperties _gSaltreachNightWaterHoleShelterRouteOpenClass2Surface = {
    .footstepSounds = &_gSaltreachNightWaterHoleBankFootstepSounds};
ROOM_TABLE("saltreach_night_water_hole", _gSaltreachNightWaterHoleShelterRouteOpenClasses1And4Surface);
ROOM_TABLE("saltreach_night_water_hole", _gSaltreachNightWaterHoleShelterRouteOpenClass2Surface);

/// Hidden until it is told to come.
auto _gStalkerPlacements =
    placements({{.entryId = 6, .mode = 0x11, .x = 14000, .y = -800, .z = -2000, .yaw = 1024}});
/// Once Dunmo has his fuel, two walk about.
auto _gLaterPlacements = placements({
    {.entryId = 6, .mode = 1, .x = 11000, .z = -1000, .yaw = 3072},
    {.entryId = 6, .mode = 1, .x = 15000, .z = -3000, .yaw = 1024},
});

// --- The stalker: it walks along a wall and leaps into the water

constexpr s32 STALKER = 0; // its placement

// The first two are sent by the scripts below, the last two by `_start` when the scene has been
// seen already.
enum StalkerCommand : u16 {
    STALKER_COMES_ALONG_NORTH_WALL,
    STALKER_COMES_ALONG_SOUTH_WALL,
    STALKER_WAITS_IN_WEST, // when it has come in an earlier visit
    STALKER_WAITS_IN_EAST,
};
template <StalkerCommand COMMAND>
constexpr const ActorCommand& _gStalker =
    gScriptCommand<STAGE_SALTREACH_NIGHT, area::SaltreachWaterHole, COMMAND>;

constexpr u16 STALKER_LANDS_AFTER = 126; // frames, at most

// The script waits a fixed time and not for a sign from the stalker. If its leap took longer than
// `STALKER_LANDS_AFTER`, the view would go back before it has landed.
EvsCommand _gNorthWallScript[] = {
    scriptRun(playerActorSetScriptedControl, false), // the view after it is the one before
    scriptView(9),
    scriptCommand(STALKER, &_gStalker<STALKER_COMES_ALONG_NORTH_WALL>),
    scriptWait(STALKER_LANDS_AFTER),
    scriptViewBack(),
    scriptLetGo(),
    scriptEnd(),
};
// The same course as along the north wall, with view 11 instead of 9 and the other command. A
// change to one script's order belongs in the other too.
EvsCommand _gSouthWallScript[] = {
    scriptRun(playerActorSetScriptedControl, false),
    scriptView(11),
    scriptCommand(STALKER, &_gStalker<STALKER_COMES_ALONG_SOUTH_WALL>),
    scriptWait(STALKER_LANDS_AFTER),
    scriptViewBack(),
    scriptLetGo(),
    scriptEnd(),
};

// --- Messages

s32 _act(const DirectionActionRequest& action) {
    // Nothing happens while there is no stalker to come.
    if (gGameSession->location.variant != VARIANT_WITH_STALKER ||
        gameFlagGetNibble(GAME_FLAG_NIGHT_WATER_HOLE_STALKER_SEEN) ||
        (action.actionId != 1 && action.actionId != 2) || !sceneFindPlacedActor(STALKER)) {
        // The flag stays as it is here, so a trigger that comes too early doesn't use up the
        // scene.
        return 0;
    }
    // Action 1 brings it along the north wall, action 2 along the south wall; other numbers have
    // been turned away above.
    evsStartScript(action.actionId == 1 ? _gNorthWallScript : _gSouthWallScript,
                   EVENT_SCRIPT_HUD_HIDE_RESTORE);
    // Set as the script starts and not at its end. The other trigger then can't start a second
    // scene, and on her next visit `_start` finds the stalker already come.
    gameFlagSetNibble(GAME_FLAG_NIGHT_WATER_HOLE_STALKER_SEEN, 1);
    return 0;
}

s32 _obey(s32 command) {
    if (command != water_hole::COMMAND_HATCH) {
        return 0;
    }
    // With the route open she leaves at once: no caption is shown and the map's mark isn't
    // touched. Until then the hatch does the same as by day.
    if (gameFlagGetNibble(GAME_FLAG_WATER_HOLE_SHELTER_ROUTE_OPEN)) {
        roomDepart(_gShelter);
    } else {
        water_hole::tryHatch(SOUND_HATCH);
    }
    return 0;
}

// --- Its start

/// Both ways: the tables outlive the room.
void _setGround(bool isDry) {
    // This is the room's own table and not a copy, so what is written here is still there when the
    // room is entered again.
    WorldCollisionSurfaceProperties** const classes = gSaltreachNightWaterHoleSurfacePropertiesByClass;
    // Classes 1 and 4 share one surface in both cases, and class 2 has its own. The other classes
    // are left alone.
    classes[1] = classes[4] = isDry ? &_gSaltreachNightWaterHoleShelterRouteOpenClasses1And4Surface
                                    : &_gSaltreachNightWaterHoleWaterSurface;
    classes[2] = isDry ? &_gSaltreachNightWaterHoleShelterRouteOpenClass2Surface
                       : &_gSaltreachNightWaterHoleBankSurface;
    // Comes after the pointers have been exchanged, so that it works with the ground just chosen.
    worldCollisionLoadSurfacePushbackFlags();
    // Views count from 1, so the last one is included. The first count stands for all, as the four
    // states have the same views.
    for (s32 view = 1; view <= gSaltreachNightWaterHoleViewCounts[0]; view++) {
        // Also called when there is water, to show again the sprites that a dry visit has hidden.
        sceneHideSprite(view, WATER_SPRITES, isDry);
    }
}

void _start(Task*) {
    // The nibble becomes a bool, so any value but 0 means that the water is gone.
    const bool isDry = gameFlagGetNibble(GAME_FLAG_WATER_HOLE_SHELTER_ROUTE_OPEN);
    _setGround(isDry);
    // Without this call no water task runs: nothing is drawn, and `waterY` isn't set from here.
    if (!isDry) {
        water_hole::fillPool();
    }
    const GameLocationKey& location = gGameSession->location;
    // Null in the other variants, and also when the actor isn't found, so the test below covers
    // both.
    Task* const stalker = location.variant == VARIANT_WITH_STALKER ? sceneFindPlacedActor(STALKER) : nullptr;
    if (stalker && gameFlagGetNibble(GAME_FLAG_NIGHT_WATER_HOLE_STALKER_SEEN)) {
        // Warp 2 makes it wait in the east; any other way in, such as 1 or 3, makes it wait in the
        // west.
        const ActorCommand& waits =
            location.warp == 2 ? _gStalker<STALKER_WAITS_IN_EAST> : _gStalker<STALKER_WAITS_IN_WEST>;
        // `waits` is a reference, so the address sent is that of the lasting command and not of a
        // local that ends with this block.
        taskMessageDispatch(stalker, ACTOR_COMMAND_MESSAGE_APPLY, taskMessageWord(&waits), 0);
    }
    // All three must hold: the right variant, a companion who is really there, and a parting that
    // hasn't been yet. Without the companion's task the flag stays 0, and the scene can still come
    // on a later visit.
    if (location.variant == VARIANT_WITH_COMPANION_SCENE && gameGetTaskSlot(GAME_TASK_SLOT_COMPANION) &&
        !gameFlagGetNibble(GAME_FLAG_SHELTER_DARRO_PARTED)) {
        // Set before the scene is spawned, so that entering again doesn't play it twice. The test
        // above asks only whether the value is 0.
        gameFlagSetNibble(GAME_FLAG_SHELTER_DARRO_PARTED, 2);
        objectiveSet(OBJECTIVE_WATER_HOLE_DARRO_PARTED);
        taskSpawnFromTable(gActor146000WaterHoleSceneTasks, 1, 0, 0);
    }
}

constexpr RoomLogic _gRoom = {.doors = onMessage<openDoors<resolveInSaltreach>>,
                              .action = onMessage<_act>,
                              .command = onMessage<_obey>,
                              .start = _start};

constexpr GlowRow _tube(u8 view, u8 end) {
    return water_hole::tube(GLOW_SHAFT, view, end);
}
// The ten rows of the day, and four for views 9 and 11. Those are the views of the stalker's two
// scripts, and both show the second switch with points 4 and 6.
constexpr GlowRow _gTubes[] = {
    _tube(3, 0),  _tube(3, 2),                            //
    _tube(4, 0),  _tube(4, 2),  _tube(4, 4), _tube(4, 6), //
    _tube(6, 4),  _tube(6, 6),                            //
    _tube(7, 8),  _tube(7, 10),                           //
    _tube(9, 4),  _tube(9, 6),                            //
    _tube(11, 4), _tube(11, 6),                           //
};

} // namespace

ROOM_LOGIC(saltreachNightWaterHoleRoomTask, _gRoom);

void saltreachNightWaterHoleSplashAndLightShaftsTask(Task* task) {
    // The same flag as in `_start`. The two must agree, or she would wade through a pool that
    // nobody has filled.
    water_hole::showEffects(task, {_gTubes, GLOWS_BY_VIEW_NUMBER},
                            !gameFlagGetNibble(GAME_FLAG_WATER_HOLE_SHELTER_ROUTE_OPEN));
}

// --- What the stage's tables name

ROOM_VARIANTS(gSaltreachNightWaterHoleAreaVariants, {1, _gStalkerPlacements, gFilesOf<ZEBRA_STALKER>},
              {2, _gLaterPlacements, gFilesOf<ZEBRA_STALKER>});
