// The agency's office. Corvey and Orsk brief her there before she leaves for the desert: one scene follows
// the other, and she has no free moment but to read. The scenes are in brin_r18_scenes.cpp.
#include "stages/meridane/rooms/brin_r18/brin_r18.h"

#include "actors/tower_scenes.h"
#include "gameplay/scenes/room_quiet.h"
#include "main/tasks/session.h"
#include "rooms/kit/room_logic.h"
#include "stages/meridane/actors/tower_figures.h"
#include "stages/meridane/meridane_rooms.h"
#include "stages/meridane/stage_key_items.h"

// --- Its tables

#define ROOM_NAME BrinR18
// The settings down to ROOM_WAYS_IN are read by room_tables.h, so they stand above its include.
#define ROOM_MODULE "brin_r18"
#define ROOM_MESHES(mesh) mesh(FloorCollisionGrid, "floor")
#define ROOM_COLLISION_TABLE CollisionRoomResources
#define ROOM_STEPS(steps) steps(FootstepSounds)
#define ROOM_SURFACES(silent, heard) heard(SurfaceProperties, FootstepSounds)
#define ROOM_POINT_LIGHTS 5
#define ROOM_VIEWS(view)                                                                                     \
    view(1) view(2) view(3) view(4, 10) view(5) view(6, 17) view(7) view(8) view(9) view(10)
#define ROOM_VIEW_COUNTS 2
#define ROOM_WAYS_IN 1
#include "rooms/kit/room_tables.h"

namespace {

AreaResource _gBrinR18BriefingActorResources[3] = {{.taskTable = &gBrinOrskTaskDesc},
                                                   {.taskTable = gActor213000AldoCorveyTaskDescriptors}};
ROOM_TABLE("brin_r18", _gBrinR18BriefingActorResources);

// --- The briefing

enum Step : s32 { LAPTOP_COMES, FILE_COMES, SHE_READS, SHE_HAS_READ, SHE_LEAVES };
// Names the scene that is due next, not the one that plays. It outlives the room's task, so _begin
// has to set it back.
s32 _gStep;

void _begin(Task*) {
    _gStep = LAPTOP_COMES;
    office::playIntro();
}

/// Whenever a scene and the menu are over.
void _goOn(Task*) {
    if (gGameSession->eventState || !roomIsQuiet()) {
        return;
    }
    // Each case starts its scene and then moves the step on. The scene that was just started keeps
    // the next runs waiting above, so one pass starts one scene.
    switch (_gStep) {
    case LAPTOP_COMES:
        office::playLaptop();
        _gStep = FILE_COMES;
        break;
    case FILE_COMES:
        office::playFile();
        _gStep = SHE_READS;
        break;
    case SHE_READS:
        office::playReading();
        _gStep = SHE_HAS_READ;
        break;
    case SHE_HAS_READ:
        // Without the map the step is kept: once the reminder and its menu are over, the same
        // question is asked again, as often as it takes.
        if (meridaneStageWasSaltreachMapSelected()) {
            office::playDeparture();
            _gStep = SHE_LEAVES;
        } else {
            office::playReminder();
        }
        break;
    // Nothing is started any more: the departure's script leaves the room by itself, and must not
    // be played twice.
    case SHE_LEAVES:
        break;
    }
}

constexpr RoomLogic _gRoom = {.start = _begin, .update = _goOn};

} // namespace

// Variants 1 and 3 have the same two men in the same places; the others stay empty.
AreaVariant gBrinR18AreaVariants[13] = {
    {},
    {gMeridaneStageBrinR18Placements, _gBrinR18BriefingActorResources},
    {},
    {gMeridaneStageBrinR18Placements, _gBrinR18BriefingActorResources},
};
ROOM_TABLE("brin_r18", gBrinR18AreaVariants);

ROOM_LOGIC(brinR18BriefingTask, _gRoom);
