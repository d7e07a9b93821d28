// How the fountain looks, its ground, and the spray over the water.
#include "rooms/kit/lights/room_effects.h"
#include "stages/meridane/meridane_rooms.h"
#include "stages/meridane/rooms/fountain/fountain_water.h"

#define ROOM_NAME MeridaneFountain
#define ROOM_MODULE "meridane_fountain"
// Room2ViewMap is handed out in ROOM_STATES and SprayOffset in _gFountain, so each name has to
// match its use there.
#define ROOM_TABLES(table) table(u8, Room2ViewMap, 24) table(SVECTOR, SprayOffset, 1)
#define ROOM_STATES(same) same, STATE(.views = OWN(Room2ViewMap))
#define ROOM_MESH "0204C"
#define ROOM_VIEW_BOUNDARY_TRIGGERS 12
#define ROOM_ACTION_TRIGGERS 9
#define ROOM_STEPS(steps) steps(Class4FootstepSounds) steps(Class5FootstepSounds)
#define ROOM_SURFACES(silent, heard)                                                                         \
    silent(DefaultSurfaceProperties) silent(Class2SurfaceProperties, 2)                                      \
        heard(Class4SurfaceProperties, Class4FootstepSounds, 4)                                              \
            heard(Class5SurfaceProperties, Class5FootstepSounds, 5)
#define ROOM_POINT_LIGHTS 6
// The entry between 14 and 16 has no number of its own: it names the sprite tables of view 7, so a
// change to those tables shows in both views.
#define ROOM_VIEWS(view)                                                                                     \
    view(1) view(2) view(3, 95, 9) view(4, 84, 15) view(5, 73, 8) view(6, 16, 3) view(7, 71, 9)              \
        view(8, 99, 18) view(9) view(10) view(11, 54, 9) view(12, 92, 15) view(13, 39, 8) view(14, 8, 3)     \
            VIEW(.sources = OWN(View7SpriteSources), .batches = OWN(View7SpriteBatches)) view(16)            \
                view(17, 28, 4) view(18) view(19) view(20, 9, 3) view(21) view(22)
#define ROOM_CAMERAS 21
#define ROOM_WAYS_IN 5
#include "rooms/kit/room_tables.h"

namespace {

// The row names views but no room state. The state test in runWater covers only the movie and its
// sound, not this glow.
constexpr GlowRow _gSpray[] = {
    {.views = viewSet(7, 8, 15, 21), .shape = GLOW_CLIPPED_FLARE, .texture = 2, .scale = 512, .level = 64}};
// runWater keeps its last view and its hearing in the scale and index of the effect work of the
// task it is given, so nothing else may use those two fields on that task.
constexpr RoomEffects _gFountain = {
    .glows = _gSpray, .points = _gMeridaneFountainSprayOffset, .update = fountain::runWater};

} // namespace

void meridaneFountainViewEffectsTask(Task* task) {
    roomEffectsRun(task, _gFountain);
}
