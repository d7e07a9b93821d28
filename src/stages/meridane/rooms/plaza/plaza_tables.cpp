// The plaza's tables: its ground, its lights, and who stands there.
#include "gameplay/areas/area_tables.h"
#include "gameplay/areas/room.h"
#include "stages/meridane/actors/police_officers/police_officers.h"
#include "stages/meridane/meridane_rooms.h"

namespace {

// Describes the plaza as data. Compact rows become six triggers on the floor, each a middle, four
// corners as offsets from it and the number of the event it sets off; three fire when she walks in
// and three want the button. The ROOM_ macros then tell the shared header which triggers, mesh,
// footsteps, lights and views to build tables from. Last, the area's variants tie the officers'
// tasks to variant 1.
struct Corner {
    s16 x, z;
};

/// On the floor, whose normal is but a little off the upright one.
constexpr WorldCollisionTrigger _place(SVECTOR origin, const Corner (&corners)[4], s16 up, Corner facing,
                                       u16 radius, u16 control, u8 event, u8 parameter, u8 flags) {
    const auto corner = [&corners](s32 i) { return SVECTOR{corners[i].x, 0, corners[i].z, 0}; };
    // The facing normal has a length of about 4096 and points against the way she has to look:
    // {-201, -4092} points south, for a place where she looks north.
    return {.origin = origin,
            .vertices = {corner(0), corner(1), corner(2), corner(3)},
            .normal = {0, up, 0, 0},
            .facingNormal = {facing.x, 0, facing.z, 0},
            .radius = radius,
            .control = control,
            .parameter0 = event,
            .parameter1 = parameter,
            .flags = flags};
}
/// The doors leave these alone.
constexpr u16 PRESSED = DIRECTION_ACTION_CLEAR, TOUCHED = PRESSED | DIRECTION_CONTROL_WITHOUT_BUTTON;

} // namespace

/// In the order of the events that they set off.
// clang-format off
WorldCollisionTrigger gMeridanePlazaActionTriggers[6] = {
    _place({5744, -112, 8227, 0}, {{2736, 3200}, {-3471, -2304}, {3471, 2305}, {-2736, -3199}}, 4113, {2106, -3513}, 4190, TOUCHED, 0, 119, 3),
    _place({17206, -32, 3038, 0}, {{1967, 3691}, {-3037, -2925}, {3036, 2925}, {-1968, -3691}}, 4098, {2106, -3513}, 4190, TOUCHED, 1, 0, 3),
    _place({928, -16, 13168, 0}, {{2575, 3297}, {-3632, -2207}, {3632, 2208}, {-2575, -3296}}, 4107, {2106, -3513}, 4222, TOUCHED, 2, 0, 3),
    _place({13615, 0, 5313, 0}, {{573, 1873}, {-1312, -558}, {1601, 143}, {-860, -1457}}, 4106, {2910, -2886}, 1958, PRESSED, 3, 0, 2),
    _place({19519, -32, 574, 0}, {{1781, -112}, {-480, 1609}, {481, -1607}, {-1748, 1137}}, 4108, {2106, -3513}, 2079, PRESSED, 6, 0, 4),
    _place({23200, -32, 2048, 0}, {{2418, 652}, {-2420, 505}, {2419, -506}, {-2419, -653}}, 4096, {-201, -4092}, 2495, PRESSED, 7, 0, 130),
};
// clang-format on

// --- A film takes the place of its pictures.

#define ROOM_NAME MeridanePlaza
#define ROOM_MODULE "meridane_plaza"
#define ROOM_TABLES(table)                                                                                   \
    table(SpriteBatch, HideImageSpriteBatches, 1) table(SpriteBatch, ShowImageSpriteBatches, 1)
// The triggers' places in the array aren't their event numbers: events 4 and 5 have no row, so the
// fifth row sets off 6 and the sixth 7.
#define ROOM_STATES(same) STATE(.actions = gMeridanePlazaActionTriggers)
#define ROOM_MESH "1BBC0"
#define ROOM_STEPS(steps) steps(DefaultFootstepSounds) steps(Class1FootstepSounds)
// A surface names the footstep sounds it makes, so these must be listed in ROOM_STEPS too.
#define ROOM_SURFACES(silent, heard)                                                                         \
    heard(DefaultSurfaceProperties, DefaultFootstepSounds)                                                   \
        heard(Class1SurfaceProperties, Class1FootstepSounds, 1)
#define ROOM_POINT_LIGHTS 30
#define SAME_VIEW VIEW(.batches = OWN(HideImageSpriteBatches))
// Eight views: seven hide the picture's sprites and only the last shows them.
#define ROOM_VIEWS(view)                                                                                     \
    SAME_VIEW SAME_VIEW SAME_VIEW SAME_VIEW SAME_VIEW SAME_VIEW SAME_VIEW VIEW(.batches = OWN(               \
                                                                                   ShowImageSpriteBatches))
// All of these macros must be defined before the include below, which reads them.
#define ROOM_WAYS_IN 1
#include "rooms/kit/room_tables.h"

namespace {

// Two officers, one task table each. The third element stays zeroed.
AreaResource _gMeridanePlazaVariant1Resources[3] = {{.taskTable = gPoliceOfficersSergeantTaskDescriptors},
                                                    {.taskTable = gPoliceOfficersRookieTaskDescriptors}};
ROOM_TABLE("meridane_plaza", _gMeridanePlazaVariant1Resources);

} // namespace

// Variant 0 is empty, so the officers and their placements come only with variant 1. The third
// element is zeroed here as well.
AreaVariant gMeridanePlazaAreaVariants[3] = {
    {}, {gMeridaneStagePlazaVariant1Placements, _gMeridanePlazaVariant1Resources}};
ROOM_TABLE("meridane_plaza", gMeridanePlazaAreaVariants);
