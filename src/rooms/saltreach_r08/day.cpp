// A round room that isn't in the town: a ring of lamps hangs over a stage, and a girl stands under it. Her
// scene breaks the lamps one after another, and leads on into the night.
#include "actors/town_scenes.h"
#include "gameplay/areas/area.h"
#include "gameplay/effects/effect_glow.h"
#include "main/frame/display.h"
#include "main/models/gfx.h"
#include "rooms/kit/lights/room_effects.h"
#include "rooms/kit/particles/drift.h"
#include "rooms/kit/scenes/script_scene.h"
#include "rooms/kit/who_is_there.h"
#include "stages/saltreach/saltreach_rooms.h"

// --- Its tables. The light changes when the lamps have gone.

namespace {

// Makes an array of point lights and the room lights that point to it, and registers both under
// the room's module name. The bank becomes part of the names, which ROOM_LIGHTS, ROOM_STATES and
// saltreachR08SelectLightingBank spell out, so a renamed bank has to be renamed there too.
#define ROOM_LIGHTS_OF(bank, count)                                                                          \
    WorldCoordPointLight _gSaltreachR08##bank##PointLights[count];                                           \
    WorldCoordRoomLights _gSaltreachR08##bank##RoomLights = {.pointLights =                                  \
                                                                 _gSaltreachR08##bank##PointLights};         \
    ROOM_TABLE("saltreach_r08", _gSaltreachR08##bank##PointLights);                                          \
    ROOM_TABLE("saltreach_r08", _gSaltreachR08##bank##RoomLights)

ROOM_LIGHTS_OF(Default, 1);
ROOM_LIGHTS_OF(Alternate, 4);
#undef ROOM_LIGHTS_OF

} // namespace

#define ROOM_NAME SaltreachR08
#define ROOM_MODULE "saltreach_r08"
#define ROOM_MESH "1"
#define ROOM_FLOOR_CLASS 4
#define ROOM_LIGHTS _gSaltreachR08DefaultRoomLights
// View 4 gets sprite tables of its own, 160 sources and 13 batches, because its lamp pictures are
// hidden one by one as the scene goes on.
#define ROOM_TABLES(table)                                                                                   \
    table(SpriteSource, View4LampSpriteSources, 160) table(SpriteBatch, View4LampSpriteBatches, 13)
// The first state takes the default lights and the second the alternate ones, so the second is
// dark or bright without any help from saltreachR08SelectLightingBank.
#define ROOM_STATES(same) same, STATE(.lights = &OWN(AlternateRoomLights))
// The views go by their place in this list. The fourth is written with VIEW so that it can name
// its own sprite tables, and it must stay fourth to agree with VIEW_OF_LAMPS.
#define ROOM_VIEWS(view)                                                                                     \
    view(1) view(2, 160, 9) view(3, 160, 9)                                                                  \
        VIEW(.sources = OWN(View4LampSpriteSources), .batches = OWN(View4LampSpriteBatches)) view(5, 160, 9) \
            view(6, 160, 9)
#define ROOM_WAYS_IN 1
#include "rooms/kit/room_tables.h"

namespace {

// --- The ring of lamps, in the order in which they burst

constexpr s32 LAMPS = 12, VIEW_OF_LAMPS = 4;
// The first ten go round the ring and the last two hang inside it, all at one height. _drawLamps
// leaves out lamps from the front of this table, so moving a row changes which lamp goes dark
// when.
constexpr SVECTOR _gRingPoints[LAMPS] = {
    {4950, -1750, 2570, 0}, {5170, -1750, 2570, 0}, {5340, -1750, 2700, 0}, {5410, -1750, 2900, 0},
    {5340, -1750, 3100, 0}, {5170, -1750, 3230, 0}, {4950, -1750, 3230, 0}, {4770, -1750, 3100, 0},
    {4690, -1750, 2900, 0}, {4770, -1750, 2700, 0}, {4900, -1750, 2900, 0}, {5200, -1750, 2900, 0},
};
// How many lamps, counted from the front of _gRingPoints, are no longer drawn. The scene sets it
// through saltreachR08SetShatteredLampCount, and _mendLamps puts it back to 0.
s32 _gBurstLamps;

/// One disc and a star of four rays, two of them long.
void _drawLamp(const SVECTOR& lamp) {
    // The sizes are divided by the depth, so a lamp shrinks with distance: at a depth of 64 the
    // outer radius is 160 and the inner one 20. A full turn is 4096, so the rays lie on the
    // diagonals, and the two long ones, 2048 apart, make one line.
    constexpr s32 OUTER = 10240, INNER = 1280, QUARTER = 1024;
    constexpr struct { s16 angle, length; } RAYS[] = {{512, 1}, {1536, 2}, {2560, 1}, {3584, 2}};
    EffectPoint centre;
    // A depth of 0 has to be turned away here, since the radii below are divided by it.
    if (!effectProject(gGfxViewCoord.workm, &lamp, &centre) || centre.depth == 0) {
        return;
    }
    // The lowest bit of the frame counter switches between 128 and 136, which makes the lamp
    // tremble; the rays start from half of that, 64 or 68.
    const u8 grey = gDisplayState.animFrame & 1 ? 136 : 128, half = grey / 2;
    const u8 full[3] = {grey, grey, grey}, faint[3] = {half, half, half};
    const s32 outer = OUTER / centre.depth, inner = INNER / centre.depth;
    glowAddDisc(centre, outer, full, 16);
    // Each ray is a thin kite: two corners close to the centre, a quarter turn to either side, and
    // a tip at one or two outer radii. Only the centre is given a colour, so the light fades
    // towards the tip.
    for (const auto& ray : RAYS) {
        effectAddGlowQuad({effectAround(centre, inner, ray.angle - QUARTER)},
                          {effectAround(centre, ray.length * outer, ray.angle)}, {centre, faint},
                          {effectAround(centre, inner, ray.angle + QUARTER)}, centre.depth);
    }
}

// --- The other lights: round the wall, and the warnings on the desk

constexpr SVECTOR _gLightPoints[] = {
    {2730, -2150, 1920, 0}, {2730, -2150, 3880, 0}, {4120, -2150, 5270, 0}, {6080, -2150, 5270, 0},
    {7470, -2150, 3880, 0}, {7470, -2150, 1920, 0}, {6080, -2150, 530, 0},  {4120, -2150, 530, 0},
    {7090, -880, 2000, 0},  {7090, -880, 2600, 0},  {7090, -880, 3200, 0},  {7090, -880, 3800, 0},
    {7460, -2280, 2900, 0},
};
// The point is an index into _gLightPoints, so a point put in the middle of that table would shift
// the rows of _gLights.
constexpr GlowRow _disc(ViewSet views, u8 point, u16 color) {
    return {.views = views, .shape = GLOW_DISC, .point = point, .scale = 512, .color = color};
}
constexpr ViewSet FROM_DOOR = viewSet(2), OF_DESK = viewSet(5), OF_FACE = viewSet(6);
// The first of the three digits is red: RED keeps it alone, and WARM has a little less of the
// other two than WHITE.
constexpr u16 WHITE = 0x444, WARM = 0x433, RED = 0x400;
// The eight points round the wall appear twice, white from the door and warm behind the face,
// because a row has one colour for all its views. Points 8 to 11 are the red ones and show in view
// 5 only.
constexpr GlowRow _gLights[] = {
    _disc(FROM_DOOR, 0, WHITE), _disc(FROM_DOOR, 1, WHITE), _disc(FROM_DOOR, 2, WHITE),
    _disc(FROM_DOOR, 3, WHITE), _disc(FROM_DOOR, 4, WHITE), _disc(FROM_DOOR, 5, WHITE),
    _disc(FROM_DOOR, 6, WHITE), _disc(FROM_DOOR, 7, WHITE), _disc(OF_FACE, 0, WARM),
    _disc(OF_FACE, 1, WARM),    _disc(OF_FACE, 2, WARM),    _disc(OF_FACE, 3, WARM),
    _disc(OF_FACE, 4, WARM),    _disc(OF_FACE, 5, WARM),    _disc(OF_FACE, 6, WARM),
    _disc(OF_FACE, 7, WARM),    _disc(OF_DESK, 3, WHITE),   _disc(OF_DESK, 4, WHITE),
    _disc(OF_DESK, 5, WHITE),   _disc(OF_DESK, 6, WHITE),   _disc(OF_DESK, 12, WHITE),
    _disc(OF_DESK, 8, RED),     _disc(OF_DESK, 9, RED),     _disc(OF_DESK, 10, RED),
    _disc(OF_DESK, 11, RED),
};

/// The tables outlive the room.
void _mendLamps(Task*) {
    // Undoes the three things that the scene can change through the setters below: the count, the
    // lights and the hidden pictures. There are eleven pictures but twelve LAMPS, so the two
    // numbers can't stand in for each other.
    constexpr u8 PICTURES = 11;
    saltreachR08SetShatteredLampCount(0);
    saltreachR08SelectLightingBank(0);
    for (u8 lamp = 0; lamp != PICTURES; lamp++) {
        saltreachR08SetLampSpritesHidden(lamp, 0);
    }
}
// Draws the lamps that are still whole, on each update and in views 3 and 4 only. With five burst
// it draws rows 5 to 11, and with twelve none.
void _drawLamps(Task*) {
    if (isViewIn(viewSet(3, VIEW_OF_LAMPS))) {
        for (s32 lamp = _gBurstLamps; lamp < LAMPS; lamp++) {
            _drawLamp(_gRingPoints[lamp]);
        }
    }
}
constexpr RoomEffects _gEffects = {
    .glows = _gLights, .points = _gLightPoints, .start = _mendLamps, .update = _drawLamps};

// --- Who is here: a scene, with the girl's body

auto _gPlacements = placements({{.entryId = 132, .x = 5140, .y = -140, .z = 3010}});
// The entryId ties this file and task table to the placement above; both must carry the same
// number.
auto _gResources = resources({{.entryId = 132, .fileNumber = 213, .taskTable = gActor121300SceneTasks}});

} // namespace

ROOM_EFFECTS(saltreachR08LampGlowTask, _gEffects);

void saltreachR08SpriteDriftTask(Task* task) {
    spriteDriftRun(task);
}

// --- What the scene asks for

void saltreachR08SetShatteredLampCount(s32 count) {
    // Changes only the glows that _drawLamps adds. The pictures in view 4 are hidden separately,
    // through saltreachR08SetLampSpritesHidden.
    _gBurstLamps = count;
}

/// The view's first picture is no lamp's.
void saltreachR08SetLampSpritesHidden(u8 lampSprite, s8 isHidden) {
    // Lamp picture 0 is therefore sprite 1 and picture 10 is sprite 11; a number of 11 or more is
    // ignored.
    constexpr u8 PICTURES = 11;
    if (lampSprite < PICTURES) {
        sceneHideSprite(VIEW_OF_LAMPS, lampSprite + 1, isHidden != 0);
    }
}

void saltreachR08SelectLightingBank(s16 isAlternate) {
    // Swaps the pointer in entry 0 of the table and leaves the lights themselves as they are. The
    // change stays until the next call, which is why _mendLamps asks for bank 0 at the start.
    gSaltreachR08RoomLightingTable[0].lights =
        isAlternate ? &_gSaltreachR08AlternateRoomLights : &_gSaltreachR08DefaultRoomLights;
}

// --- What the stage's tables name

ROOM_VARIANTS(gSaltreachR08AreaVariants, {1, _gPlacements, _gResources});
