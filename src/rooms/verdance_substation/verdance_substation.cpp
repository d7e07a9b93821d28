// The substation: two long passages between the garden and the second power plant. Tubes of light shine low
// on the walls, and all hums until that plant's generator has fallen.
#include "gameplay/areas/area.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/tasks/session.h"
#include "rooms/kit/doors.h"
#include "rooms/kit/lights/lamps.h"
#include "rooms/kit/lights/room_effects.h"
#include "rooms/kit/room_captions.h"
#include "rooms/kit/room_logic.h"
#include "rooms/kit/services/room_ambience.h"
#include "rooms/kit/who_is_there.h"
#include "stages/verdance/verdance_rooms.h"

#include <iterator>

// --- Its tables

#define ROOM_NAME VerdanceSubstation
// The ROOM_ macros have to stand above the include of room_tables.h, which builds the room's
// tables from them.
#define ROOM_MODULE "verdance_substation"
#define ROOM_MESH "1"
#define ROOM_VIEW_BOUNDARY_TRIGGERS 12
#define ROOM_ACTION_TRIGGERS 10
#define ROOM_FLOOR_CLASS 4
#define ROOM_POINT_LIGHTS 8
// A list macro: whoever expands it passes the name of another macro, which is then applied to each
// view in turn. View 1 goes without the two further numbers, so that macro must accept both forms.
#define ROOM_VIEWS(view)                                                                                     \
    view(1) view(2, 160, 9) view(3, 160, 9) view(4, 160, 9) view(5, 160, 9) view(6, 160, 9) view(7, 160, 9)  \
        view(8, 160, 9)
#define ROOM_WAYS_IN 2
#define ROOM_THINGS 3 // Medicine and rounds
#include "rooms/kit/room_tables.h"

namespace {

// --- Messages

constexpr s16 COMMAND_TRANSFORMERS = 3, CAPTION_THEY_HUM = 5;
// Both rows answer the same command. The one with the flag stands first and names no caption, so
// nothing is said about the hum once the plant is cleared.
constexpr RoomCaption _gCaptions[] = {
    {.command = COMMAND_TRANSFORMERS, .flag = GAME_FLAG_POWER_PLANT_2_CLEARED},
    {.command = COMMAND_TRANSFORMERS, .caption = CAPTION_THEY_HUM},
};

// --- The hum. A new view is heard a little later

constexpr AmbienceLevel _gAmbienceMixesByView[] = {
    ambienceAway(0, 0),    ambienceAway(0, 0),    ambienceAway(-5, 80),
    ambienceAway(6, 76),   ambienceAway(-14, 56), ambienceAway(9, 36),
    ambienceAway(-12, 12), ambienceAway(12, 0),   ambienceAway(14, 16),
};
constexpr s32 SOUND_HUM = 0x55210003;

// What _hear carries from one update to the next: the level heard so far, whether there is a hum
// in this visit, the view last seen, and the updates still to wait.
struct Hum {
    AmbienceLevel heard;
    bool isOn;
    u8 view;
    u8 wait; // frames
};
Hum _gHum;

// Writes the whole state anew, as it outlives a visit. The fields left out become zero, so the
// first update doesn't wait, and taking the present view keeps it from counting as a change. The
// flag is read only here: if it changes during a visit, the hum follows at the next start.
void _start(Task*) {
    _gHum = {.isOn = !gameFlagGetNibble(GAME_FLAG_POWER_PLANT_2_CLEARED),
             .view = gGameSession->location.view};
}
// Runs once per update. On a change from view 2 to 3, wait becomes 4 and drops to 3 at once; the
// next two updates make it 2 and 1, and the one after reaches 0 and goes on to ambienceHear. So
// three updates are skipped, and another change meanwhile starts the count again.
void _hear(Task*) {
    constexpr u8 WAIT = 4;
    Hum& hum = _gHum;
    const u8 view = gGameSession->location.view;
    if (view != hum.view) {
        hum.view = view;
        hum.wait = WAIT;
    }
    // wait is tested before it is lowered because it is unsigned: lowering 0 would give 255 and
    // keep the hum from being updated for as many frames.
    if (!hum.isOn || (hum.wait && --hum.wait)) {
        return;
    }
    // The table has nine levels, for views 0 to 8. A view beyond them takes the level of entry 0
    // instead of reading past the end.
    const bool isTold = view < std::size(_gAmbienceMixesByView);
    ambienceHear(SOUND_HUM, hum.heard, _gAmbienceMixesByView[isTold ? view : 0]);
}

constexpr RoomLogic _gRoom = {.doors = onMessage<openDoors<resolveInVerdance>>,
                              .command = onMessage<sayCaption<_gCaptions>>,
                              .start = _start,
                              .update = _hear};

// --- Its tubes: low ones along both passages, others below the ceiling

#define LOW_IN_NORTH(x)                                                                                      \
    {x, -220, 75, 0}, {                                                                                      \
        x + 360, -220, 75, 0                                                                                 \
    }
// Each of these macros yields two points, the ends of one tube, and so fills two places in the
// table. LOW_IN_EAST(-1320) gives z -1320 and -1680. The braces look unbalanced only because the
// pair is split across the lines.
#define LOW_IN_EAST(z)                                                                                       \
    {9065, -220, z, 0}, {                                                                                    \
        9065, -220, z - 360, 0                                                                               \
    }
// This one lies across the passage: x stays the same and z runs from -1170 to -1830.
#define HIGH_IN_NORTH(x)                                                                                     \
    {x, -2440, -1170, 0}, {                                                                                  \
        x, -2440, -1830, 0                                                                                   \
    }
// Lies along the passage, 660 long: HIGH_IN_EAST(-1175) ends at z -1835.
#define HIGH_IN_EAST(z)                                                                                      \
    {8560, -2090, z, 0}, {                                                                                   \
        8560, -2090, z - 660, 0                                                                              \
    }
// The order numbers the tubes for _gGlows: 0 to 3 low in the north, 4 to 7 low in the east, 8 and
// 9 high in the north, 10 to 13 high in the east. Putting one in between shifts the numbers after
// it.
constexpr SVECTOR _gGlowPoints[] = {
    LOW_IN_NORTH(1320),  LOW_IN_NORTH(3320),  LOW_IN_NORTH(5320),  LOW_IN_NORTH(7320),  LOW_IN_EAST(-1320),
    LOW_IN_EAST(-3320),  LOW_IN_EAST(-5320),  LOW_IN_EAST(-7320),  HIGH_IN_NORTH(1500), HIGH_IN_NORTH(3500),
    HIGH_IN_EAST(-1175), HIGH_IN_EAST(-3175), HIGH_IN_EAST(-5175), HIGH_IN_EAST(-7175),
};
#undef LOW_IN_NORTH
#undef LOW_IN_EAST
#undef HIGH_IN_NORTH
#undef HIGH_IN_EAST

constexpr GlowRow _tube(u8 view, u8 number, u16 color) {
    return litTube(viewSet(view), number, 512, color);
}
// One row for each tube in each view, since its color may differ from view to view: tube 0 has
// 0x444 in views 2 and 3 but 0x222 in view 4. View 1 has no rows.
constexpr GlowRow _gGlows[] = {
    _tube(2, 0, 0x444),  _tube(3, 0, 0x444),  _tube(3, 1, 0x444), _tube(3, 2, 0x444), _tube(3, 3, 0x444),
    _tube(4, 0, 0x222),  _tube(4, 1, 0x333),  _tube(4, 2, 0x444), _tube(4, 3, 0x444), _tube(4, 8, 0x222),
    _tube(4, 9, 0x333),  _tube(5, 2, 0x444),  _tube(5, 3, 0x333), _tube(6, 4, 0x333), _tube(6, 5, 0x444),
    _tube(6, 10, 0x444), _tube(7, 5, 0x444),  _tube(7, 6, 0x333), _tube(7, 7, 0x222), _tube(7, 11, 0x444),
    _tube(7, 12, 0x333), _tube(7, 13, 0x222), _tube(8, 7, 0x444),
};
constexpr RoomEffects _gEffects = {.glows = _gGlows, .points = _gGlowPoints};

} // namespace

ROOM_LOGIC(verdanceSubstationRoomTask, _gRoom);

ROOM_EFFECTS(verdanceSubstationDrawLightGlowsTask, _gEffects);

// --- What the stage's tables name

EMPTY_ROOM(gVerdanceSubstationAreaVariants);
