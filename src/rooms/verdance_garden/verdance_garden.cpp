// The garden between the lake and the substation. Its gate opens with the altar's first order; much later
// Yrel stands here in a flash of light, and runs off.
#include "actors/beasts.h"
#include "actors/park_scenes.h"
#include "gameplay/areas/area.h"
#include "gameplay/areas/area_changes.h"
#include "gameplay/scripts/script.h"
#include "main/frame/display.h"
#include "main/frame/ordering_tables.h"
#include "main/memory/gameflags.h"
#include "main/memory/objectives.h"
#include "main/memory/story_flags.h"
#include "main/models/gfx.h"
#include "main/tasks/session.h"
#include "rooms/kit/doors.h"
#include "rooms/kit/lights/room_effects.h"
#include "rooms/kit/room_captions.h"
#include "rooms/kit/room_logic.h"
#include "rooms/kit/services/room_ambience.h"
#include "rooms/kit/water/island_water.h"
#include "rooms/kit/who_is_there.h"
#include "rooms/verdance_garden/chimneys.h"
#include "stages/verdance/verdance_areas.h"
#include "stages/verdance/verdance_rooms.h"
#include "vantic/libgte.h"

#include <iterator>

// --- Its tables

#define ROOM_NAME VerdanceGarden
#define ROOM_MODULE "verdance_garden"
#define ROOM_MESH "04104"
#define ROOM_VIEW_BOUNDARY_TRIGGERS 18
#define ROOM_ACTION_TRIGGERS 12
#define ROOM_STEPS(steps) steps(GravelFootstepSounds)
#define ROOM_SURFACES(silent, heard)                                                                         \
    silent(SilentSurface) silent(WaterSurface, 1) heard(GravelSurface, GravelFootstepSounds, 4)
#define ROOM_DIRECTIONAL_LIGHTS 2
#define ROOM_POINT_LIGHTS 1
#define ROOM_VIEWS(view)                                                                                     \
    view(1) view(2, 160, 9) view(3, 160, 9) view(4, 160, 9) view(5, 160, 9) view(6, 160, 9) view(7, 160, 9)
#define ROOM_WAYS_IN 3
#include "rooms/kit/room_tables.h"

namespace {

// --- Who is here, by variant

constexpr u8 VARIANT_WITH_YREL = 2, WARP_FROM_GROWTH_ROOM = 3;

// She is placed in variant 2 whichever way the garden is entered; the arrival scene alone brings
// her into sight.
auto _gYrelPlacements = placements({{.entryId = 110, .x = -7480, .z = -17590}});
auto _gYrelResources =
    resources({{.entryId = 110, .fileNumber = 510, .taskTable = &gActor151000WalkerTaskDesc}});
/// Out of the pond, once the altar's first order is solved: away from the way to the substation, since shots
/// hardly hurt them.
auto _gAmoebaPlacements = placements({
    {.entryId = 24, .x = -5300, .z = -14700, .yaw = 1024},
    {.entryId = 24, .mode = 1, .x = -8500, .z = -14300, .yaw = 1024},
});
// One row serves both, since they differ only in mode and place.
auto _gAmoebaResources = resources({{.entryId = 24, .fileNumber = 24, .taskTable = gActor102400Tasks}});

/// At other visits she isn't seen.
void _start(Task*) {
    // The variant alone isn't enough: it stays after the scene, so the warp must also show that
    // she has just come that way. The second script is for a player who skips the scene.
    const GameLocationKey& here = gGameSession->location;
    if (here.variant == VARIANT_WITH_YREL && here.warp == WARP_FROM_GROWTH_ROOM) {
        evsStartScriptWithSkip(gActor151000GardenArrivalScript, 0, gActor151000GardenArrivalSkipScript);
        objectiveSet(OBJECTIVE_GARDEN_REACHED);
    }
}

// --- Messages

constexpr ShutDoor _gShutDoors[] = {
    {.area = area::VerdanceSubstation, .openFlag = GAME_FLAG_ALTAR_FIRST_ORDER_SOLVED, .caption = 1}};

enum Command : s16 { COMMAND_SHORE = 4, COMMAND_FANS, COMMAND_LIGHT = 7 };

// Each command has two rows, the first with a flag and a caption of its own and the second with
// neither, for when that flag doesn't apply. Keep the pairs in this order.
constexpr RoomCaption _gCaptions[] = {
    {.command = COMMAND_SHORE, .caption = 6, .flag = GAME_FLAG_VERDANCE_LATER_TEXTS},
    {.command = COMMAND_SHORE},
    {.command = COMMAND_FANS,
     .caption = 10,
     .way = CAPTION_STOPS_NOBODY,
     .flag = GAME_FLAG_B6_NURSERY_PROGRESS},
    {.command = COMMAND_FANS, .way = CAPTION_STOPS_NOBODY},
    {.command = COMMAND_LIGHT,
     .caption = 9,
     .way = CAPTION_STOPS_NOBODY,
     .flag = GAME_FLAG_B6_NURSERY_PROGRESS},
    {.command = COMMAND_LIGHT, .way = CAPTION_STOPS_NOBODY},
};

// Variant 2 means two strangers in wait in the forest, and two beetles beside the east diver on
// the bridge.
constexpr auto _gCommand4AreaUpdates = areaChanges(
    STAGE_VERDANCE, {{area::VerdanceForestZone, 2, MARKS_MAP}, {area::VerdanceBridge, 2, MARKS_MAP}});

/// Something comes ashore while she looks back from here.
s32 _lookAt(s32 command) {
    sayCaption<_gCaptions>(command);
    // The caption is said at each look, but the rooms change once at most. Without the first flag,
    // another look would set both back to variant 2, whatever they had become since; with the
    // altar's first order solved, it is too late for the change.
    if (command == COMMAND_SHORE && !gameFlagGetNibble(GAME_FLAG_GARDEN_COMMAND_4_DONE) &&
        !gameFlagGetNibble(GAME_FLAG_ALTAR_FIRST_ORDER_SOLVED)) {
        gameFlagSetNibble(GAME_FLAG_GARDEN_COMMAND_4_DONE, 1);
        areaApplySavedUpdates(_gCommand4AreaUpdates);
    }
    return 0;
}

constexpr RoomLogic _gRoom = {.doors = onMessage<openDoors<resolveInVerdance, _gShutDoors>>,
                              .command = onMessage<_lookAt>,
                              .start = _start};

// --- The substation hums behind the hedges, from another side in each view

constexpr s32 SOUND_HUM = 0x550F0003, SOUND_FANS = 0x550F0004;

constexpr struct Hum {
    s16 humPan, fansPan, loudness;
    bool begins; // else it is only heard once it has begun
} _gHumByView[] = {
    {-8, 0, 127 - 50, true},     // 2
    {-15, -14, 127 - 76, false}, //
    {-12, 12, 127, true},        //
    {-14, -13, 127 - 64, true},  // 5
    {13, 15, 127 - 76, false},   //
    {-12, -12, 127, false},      //
};
// Row 0 belongs to view 2, so a new row at the front has to change this number.
constexpr u8 FIRST_HEARD = 2;

// An all-zero state names picture 0, which isn't in the table, so the first view after a start
// counts as new and is waited for like any other.
struct Ambience {
    AmbienceLevel hum, fans;
    bool hasBegun;
    u8 picture;
    u8 wait; // frames until a new view is heard
};
Ambience _gAmbience;

// Runs once a frame. A new view must hold for four calls before it is heard, and the fifth sets
// the levels; a view that changes again sooner starts the wait anew, so quick cuts don't make the
// hum jump.
void _hear(u8 picture) {
    constexpr u8 WAIT = 4;
    Ambience& now = _gAmbience;
    if (picture != now.picture) {
        now.picture = picture;
        now.wait = WAIT;
    }
    // The subtraction is unsigned, so view 1 wraps round to a huge number and fails the same test
    // as a view past the end. View 7 gives 5, the last row.
    const u32 row = picture - u32{FIRST_HEARD};
    if (row >= std::size(_gHumByView)) {
        return;
    }
    if (now.wait) {
        now.wait--;
        return;
    }
    const Hum& level = _gHumByView[row];
    // Stays true until the effects start again. Whoever comes in at view 3 hears nothing, but
    // after view 2 has been heard, view 3 sounds too, at 127 - 76 = 51.
    now.hasBegun |= level.begins;
    if (now.hasBegun) {
        // Both sounds share one loudness and differ in pan; each keeps its own level.
        ambienceHear(SOUND_HUM, now.hum, {level.loudness, level.humPan});
        ambienceHear(SOUND_FANS, now.fans, {level.loudness, level.fansPan});
    }
}

// --- What turns, shines and smokes there

constexpr SVECTOR _gFans[] = {{2010, -1980, -15510, 0}, {2010, -1980, -19500, 0}};

// Draws a square that turns about the x axis, so its x stays that of the centre. A full turn of
// 4096 takes 4096 / 128 = 32 frames.
void _drawFan(const SVECTOR& centre) {
    constexpr s32 HALF = 250, TURN = 128; // in a frame
    constexpr u16 PAGE_256_COLORS_AT_768 = 0xAC, PALETTE_ROW_271 = 0x43C0;
    constexpr u8 EDGE = 63, RAW_TEXTURE = 0x2D;
    const s32 angle = TURN * static_cast<s32>(gDisplayState.animFrame);
    // The sine and cosine are scaled by 4096, which the shift takes out again. At angle 0,
    // corner(-1, 1) lies 250 above the centre and 250 further along z.
    const auto corner = [&](s32 y, s32 z) {
        return SVECTOR{centre.vx,
                       static_cast<s16>(centre.vy + (HALF * (y * rcos(angle) - z * rsin(angle)) >> 12)),
                       static_cast<s16>(centre.vz + (HALF * (y * rsin(angle) + z * rcos(angle)) >> 12)), 0};
    };
    // The corners go in rows, not round the edge, as a PlayStation quad wants them; in circular
    // order it would fold over itself.
    const SVECTOR corners[] = {corner(-1, 1), corner(1, 1), corner(-1, -1), corner(1, -1)};
    // The corners are already in the room's coordinates, so the view's matrix alone is loaded, and
    // it must be in place before they are projected.
    SetRotMatrix(&gGfxViewCoord.workm);
    SetTransMatrix(&gGfxViewCoord.workm);
    DVECTOR places[4];
    s32 depthCue, flag;
    const s32 depth = RotTransPers4(&corners[0], &corners[1], &corners[2], &corners[3], &places[0],
                                    &places[1], &places[2], &places[3], &depthCue, &flag);
    // The sign bit reports a failed projection, such as a corner too near the eye. Leaving here,
    // before the primitive is allocated, takes no room in the packet buffer.
    if (flag < 0) {
        return;
    }
    POLY_FT4* const fan = allocPrim<POLY_FT4>();
    SetPolyFT4(fan);
    // Must follow SetPolyFT4, which writes a code of its own. Raw texture ignores the primitive's
    // colour, so none is set.
    fan->code = RAW_TEXTURE;
    fan->x0 = places[0].vx, fan->y0 = places[0].vy;
    fan->x1 = places[1].vx, fan->y1 = places[1].vy;
    fan->x2 = places[2].vx, fan->y2 = places[2].vy;
    fan->x3 = places[3].vx, fan->y3 = places[3].vy;
    // U follows the corners' y and v their z, in the order above, so the 64 by 64 picture turns
    // with the square.
    fan->u0 = fan->u2 = 0;
    fan->u1 = fan->u3 = EDGE;
    fan->v0 = fan->v1 = 0;
    fan->v2 = fan->v3 = EDGE;
    fan->tpage = PAGE_256_COLORS_AT_768;
    // The row stands above the low six bits: 271 * 64 = 0x43C0.
    fan->clut = PALETTE_ROW_271;
    // The mean depth picks the entry, so that nearer things are drawn over the fan.
    addPrim(otEntryAtDepth(depth), fan);
}

enum View : u8 { VIEW_POND = 2, VIEW_LIGHT, VIEW_FANS };
constexpr SVECTOR _gStarPosition[] = {{-6360, -1370, -18980, 0}};
constexpr GlowRow _gGlows[] = {{.view = VIEW_LIGHT, .shape = GLOW_STAR, .scale = 192, .pulse = 1536}};

void _show(Task*) {
    const u8 picture = viewGetMappedIndex();
    // Called in every view, because it counts the frames since the last change, even where nothing
    // is drawn.
    _hear(picture);
    if (picture == VIEW_FANS) {
        for (const SVECTOR& fan : _gFans) {
            _drawFan(fan);
        }
    }
    if (picture == VIEW_POND || picture == VIEW_FANS) {
        substationSmokes();
    }
}
// The ambience outlives the task, so it is cleared at each start; otherwise the hum would count as
// begun from the visit before.
constexpr RoomEffects _gEffects = {.has = FIREBALL_EFFECTS,
                                   .glows = _gGlows,
                                   .points = _gStarPosition,
                                   .start = [](Task*) { _gAmbience = {}; },
                                   .update = _show};

} // namespace

ROOM_LOGIC(verdanceGardenRoomTask, _gRoom);

ROOM_EFFECTS(verdanceGardenAmbienceTask, _gEffects);

TaskDesc gVerdanceGardenWaterRefractionTaskDesc[] = {WATER_REFRACTION_ROW};

// --- What the stage's tables name

ROOM_VARIANTS(gVerdanceGardenAreaVariants, {2, _gYrelPlacements, _gYrelResources},
              {3, _gAmoebaPlacements, _gAmoebaResources});
