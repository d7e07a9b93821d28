// The submarine gallery: a round hall on the sea's ground. All of its wall is glass, and in its middle a pool
// opens to the water below.
#include "discmake/content/content.h"
#include "discmake/content/figures/kit/materials.h"
#include "discmake/content/rooms/kit/room_plan.h"
#include "discmake/content/rooms/kit/room_rewards.h"
#include "discmake/content/rooms/kit/room_things.h"
#include "discmake/content/rooms/kit/usual_rows.h"
#include "discmake/content/sounds/sound_banks.h"
#include "discmake/games/saved_games.h"
#include "main/memory/place_in.h"
#include "stages/verdance/verdance_areas.h"

#include <array>
#include <cmath>

namespace {

// The room's own height. WATER and BOTTOM below are measured from its floor, not from here.
constexpr float LEVEL = -5000;
constexpr s32 SIDES = 16;
// The middles of the walls are nearer, at about 3923. Whatever stands before the glass has to stay
// within that.
constexpr float RADIUS = 4000; // of its corners
constexpr float HEIGHT = 3800;
// The water's top lies 60 under the floor; LOW in _hideSwimmers is the same 60.
constexpr float WATER = -60, BOTTOM = -3600;

constexpr Finish FLOOR = {.pattern = Pattern::TILES,
                          .color = color(92, 112, 118),
                          .other = color(54, 72, 80),
                          .size = 620,
                          .gloss = 0.35f};
constexpr Finish SEA = {.pattern = Pattern::WATER,
                        .color = color(24, 104, 134),
                        .other = color(64, 168, 178),
                        .size = 900,
                        .gloss = 0.12f};
constexpr Finish DEEP = {
    .pattern = Pattern::WATER, .color = color(18, 62, 78), .other = color(8, 30, 44), .gloss = 0.3f};
constexpr Finish STEEL = {.color = color(112, 128, 134), .gloss = 0.3f};
constexpr Finish PANELS = {.pattern = Pattern::PANELS,
                           .color = color(98, 116, 122),
                           .other = color(60, 80, 90),
                           .size = 780,
                           .gloss = 0.25f};
constexpr Finish STONE = {.color = color(138, 150, 150), .gloss = 0.25f};
constexpr Finish TUBE = {.pattern = Pattern::GLOW, .color = color(206, 236, 240)};
constexpr Finish CASE = {.pattern = Pattern::PANELS,
                         .color = color(196, 200, 196),
                         .other = color(170, 46, 40),
                         .size = 380,
                         .gloss = 0.2f};

/// Degrees from the north, clockwise.
PlanPoint _at(float angle, float radius) {
    // North is +z and east is +x: 0 degrees gives {0, radius}, 90 degrees gives {radius, 0}.
    return {radius * std::sin(radians(angle)), radius * std::cos(radians(angle))};
}
s32 _yaw(float angle) {
    // A full turn is 4096. Angles of 360 and more aren't wrapped here, so callers that can reach
    // them mask with 4095: 410 degrees give 4664, and masked 568, as 50 degrees do.
    return static_cast<s32>(angle * 4096 / 360);
}

/// Rows of boxes, as near to a circle as its kerb hides.
void _addPool(RoomPlan& room) {
    constexpr s16 SURFACE_OF_WATER = 3;
    // Each row starts where the one before it ends, the first at the middle box's 440. Every outer
    // corner is about 2440 from the middle, for example 1217 and 2115. That stays just inside the
    // kerb's outer edge at 2455, so no step of the boxes sticks out behind the stones.
    constexpr struct {
        float from, to, half;
    } ROWS[] = {{440, 1217, 2115}, {1217, 1665, 1784}, {1665, 2015, 1376}, {2015, 2313, 778}};
    const auto add = [&room](float south, float north, float half) {
        room.banks.push_back({{-half, south}, {half, north}, BOTTOM, BOTTOM, DEEP, SURFACE_OF_WATER});
    };
    add(-440, 440, 2400);
    for (const auto& row : ROWS) {
        add(row.from, row.to, row.half);
        // The same row mirrored to the south; its ends change places so that the smaller z still
        // comes first.
        add(-row.to, -row.from, row.half);
    }
    constexpr s32 STONES = 24;
    for (s32 i = 0; i != STONES; i++) {
        const float angle = 360.0f / STONES * static_cast<float>(i);
        // Stones 270 deep around 2320 reach from 2185 to 2455. They are 15 degrees apart, about
        // 607 along that circle, so a width of 640 lets them overlap and leaves no gap there.
        // _keepStill repeats these sizes.
        const PlanPoint middle = _at(angle, 2320);
        room.props.push_back(
            block(middle.x, middle.z, 640, 270, 90, STONE, {.yaw = _yaw(angle), .blocks = false}));
    }
}

/// Frames between the panes, and a tube on every other one.
void _addFrames(RoomPlan& room) {
    // The length of one wall, about 1561: the chord between two neighbouring corners.
    const float side = 2 * RADIUS * std::sin(radians(180.0f / SIDES));
    for (u32 wall = 0; wall != SIDES; wall++) {
        // A strip 90 wide with its middle 45 from the end closes flush with the corner, where it
        // meets the strip of the next wall.
        for (const float at : {45.0f, side - 45}) {
            room.panels.push_back({.wall = wall,
                                   .at = at,
                                   .above = 0,
                                   .width = 90,
                                   .height = HEIGHT,
                                   .finish = STEEL,
                                   .frame = 0,
                                   .depth = 80});
        }
        if (wall % 2 == 0) {
            // Its depth of 130 against the frame's 80 brings the tube out in front of the steel.
            room.panels.push_back({.wall = wall,
                                   .at = 45,
                                   .above = 1800,
                                   .width = 70,
                                   .height = 400,
                                   .finish = TUBE,
                                   .frame = 0,
                                   .depth = 130});
        }
    }
}

/// Two rings on the floor, and a square one that hangs in the north.
void _addLamps(RoomPlan& room) {
    constexpr s32 BAYS = 8;
    for (s32 bay = 0; bay != BAYS; bay++) {
        // Minus 11.25 degrees is corner 0 of the outline, and steps of 45 reach every second
        // corner after it. The lamps so stand in line with corners, not with the middles of panes.
        const float angle = -11.25f + 360.0f / BAYS * static_cast<float>(bay);
        for (const float radius : {2550.0f, 3300.0f}) {
            const PlanPoint at = _at(angle, radius);
            room.props.push_back(pillar(at.x, at.z, 45, 170, STEEL, {.blocks = false}));
            room.props.push_back(globe(at.x, at.z, 60, TUBE, {.above = 200, .blocks = false}));
        }
    }
    constexpr PlanPoint SQUARE = {1077, 3245};
    constexpr float ABOVE = 2890;
    // The lamp is stacked from below: the glowing plate from 2890 to 2900, the steel from 2900 to
    // 2970, then the rod, whose 830 end exactly at the ceiling's 3800. The plate is 60 smaller on
    // each side, which leaves a steel edge around it.
    room.props.push_back(
        block(SQUARE.x, SQUARE.z, 900, 900, 70, STEEL, {.above = ABOVE + 10, .yaw = 222, .blocks = false}));
    room.props.push_back(
        block(SQUARE.x, SQUARE.z, 780, 780, 10, TUBE, {.above = ABOVE, .yaw = 222, .blocks = false}));
    room.props.push_back(
        pillar(SQUARE.x, SQUARE.z, 30, HEIGHT - ABOVE - 80, STEEL, {.above = ABOVE + 80, .blocks = false}));
    constexpr u32 LIGHT = color(186, 230, 240);
    addLight(room, {0, 0}, 3300, LIGHT, 0.9f, 3000, 9000);
    for (s32 i = 0; i != 6; i++) {
        const PlanPoint at = _at(60 * static_cast<float>(i), 2900);
        addLight(room, at, 2500, LIGHT, 0.42f, 1400, 5200);
    }
}

/// Each part of the way round is seen from behind a pane. The pool lies there in the picture where the game
/// bends it.
void _addViews(RoomPlan& room) {
    constexpr struct {
        u8 number;
        float angle, away, eye; // where the camera stands
        float towards, down;    // where it looks, in degrees
        s32 zoom;
    } CAMERAS[] = {{2, 265, 3917, 825, 49, 0, 228},
                   {3, 270, 4260, 2760, 90, 59.4f, 150},
                   {4, 284.6f, 4107, 726, 136, 0, 274},
                   {5, 275, 4130, 1112, 96.2f, 4.5f, 330}};
    for (const auto& [number, angle, away, eye, towards, down, zoom] : CAMERAS) {
        constexpr float AHEAD = 4000;
        const PlanPoint from = _at(angle, away), ahead = _at(towards, AHEAD);
        // The target is 4000 ahead on the plan, lowered by the tangent of the angle. Heights count
        // downwards here, hence the minus before the eye. View 3 looks down by 59.4 degrees from
        // 2760 up, so its target lies about 4000 below the floor.
        room.views.push_back(
            {.number = number,
             .from = {from.x, -eye, from.z},
             .at = {from.x + ahead.x, AHEAD * std::tan(radians(down)) - eye, from.z + ahead.z},
             .zoom = zoom});
    }
    // Without her: it bursts out of the pool. With her: it passes the glass.
    room.views.push_back({.number = 6, .from = {500, -1900, 3500}, .at = {0, -900, 0}, .zoom = 190});
    // No boundary leads to views 6 and 7: walking round the hall only changes between 2 and 5.
    room.views.push_back(
        {.number = 7, .from = {-1300, -2300, -1100}, .at = {2600, -1050, 3000}, .zoom = 190});
    constexpr float RIM = 2300, WALL = 4000;
    // Seen outward from the pool, left is the side of the smaller angle. View 2 thus holds from
    // 299 over the north to 46, view 5 to 149, view 4 to 238 and view 3 to 299. Each right must be
    // the next row's left, or the ring of views breaks.
    constexpr struct {
        float angle;
        u8 left, right;
    } CHANGES[] = {{46, 2, 5}, {149, 5, 4}, {238, 4, 3}, {299, 3, 2}};
    for (const auto& [angle, left, right] : CHANGES) {
        // The line runs from within the kerb to the radius of the corners, so nobody can walk past
        // its end without changing the view.
        room.boundaries.push_back(
            {.from = _at(angle, RIM), .to = _at(angle, WALL), .left = left, .right = right});
    }
}

/// A fin that reaches out under the floor isn't seen through it: a ring of the floor between camera and pool
/// covers it.
void _hideSwimmers(RoomPlan& room) {
    constexpr struct {
        u8 view;
        float from, to; // degrees
    } STRETCHES[] = {{2, 210, 300}, {4, 240, 330}};
    constexpr float DEGREES_A_PIECE = 15, AWAY = 2710, LONG = 500, LOW = 60;
    // One degree more than the step, so that neighbours overlap by about 47 along the middle of
    // the ring.
    const float width = AWAY * radians(DEGREES_A_PIECE + 1);
    for (const auto& [view, from, to] : STRETCHES) {
        // Both ends count: 210 to 300 gives seven pieces. Steps of 15 are exact in a float, so the
        // last one isn't lost.
        for (float angle = from; angle <= to; angle += DEGREES_A_PIECE) {
            const PlanPoint middle = _at(angle, AWAY);
            // The ring reaches from 2460, just behind the kerb, to 2960. It fills the height
            // between the water and the floor, with its top level with the floor.
            room.props.push_back(block(middle.x, middle.z, width, LONG, LOW, {},
                                       {.above = -LOW,
                                        .yaw = _yaw(angle) & 4095,
                                        .blocks = false,
                                        .isSeen = false,
                                        .coverIn = view}));
        }
    }
}

/// The pool's kerb and the lamps on the camera's side keep their shape before the water.
void _keepStill(RoomPlan& room) {
    constexpr struct {
        u8 view;
        float from, to; // degrees
    } STRETCHES[] = {{2, 120, 300}, {4, 230, 410}, {5, 190, 360}};
    // The game draws its water nearer than it is. Where she never stands in these views the stones count as
    // near as that, too.
    constexpr float DEGREES_A_STONE = 15, LONG = 270, NEARER = 1430, SHE_IS_ELSEWHERE[] = {240, 295};
    for (const auto& [view, from, to] : STRETCHES) {
        for (float angle = from; angle <= to; angle += DEGREES_A_STONE) {
            const bool isBeforeCamera =
                view != 5 && angle > SHE_IS_ELSEWHERE[0] && angle < SHE_IS_ELSEWHERE[1];
            const float more = isBeforeCamera ? NEARER : 0;
            // Moving the middle out by half of the added length keeps the inner edge in place.
            // With 1430 more, the middle is at 3035 and the piece reaches from 2185 to 3885, over
            // both rings of lamps.
            const PlanPoint middle = _at(angle, 2320 + more / 2);
            room.props.push_back(
                block(middle.x, middle.z, 640, LONG + more, 90, {},
                      {.yaw = _yaw(angle) & 4095, .blocks = false, .isSeen = false, .coverIn = view}));
        }
    }
}

void _addTexts(RoomPlan& room) {
    constexpr u8 POOL = 2, GLASS = 3;
    const auto add = [&room](u8 command, float angle, float radius, s32 facing) {
        const PlanPoint at = _at(angle, radius);
        // The fields lie along the axes and can't be turned, so at north and south the long side
        // runs along x, at east and west along z. This works for quarter turns only.
        const bool isNorthward = static_cast<s32>(angle) % 180 == 0;
        addLook(room, at, isNorthward ? 1700.0f : 560.0f, isNorthward ? 560.0f : 1700.0f, command, facing,
                TO_ROOM);
    };
    for (const float angle : {0.0f, 90.0f, 180.0f, 270.0f}) {
        // Turned back to the middle: from the west, 270 + 180 degrees give 5120, masked 1024,
        // which is east. The two fields at the glass face outwards instead.
        add(POOL, angle, 2720, _yaw(angle + 180) & 4095);
    }
    add(GLASS, 0, 3620, 0);
    add(GLASS, 90, 3620, 1024);
    const auto says = [](std::string_view text) {
        return CaptionCommand{.texts = {{.text = text, .speaker = CAPTION_KESRA}}};
    };
    // A caption's number is its place in this list. The empty entries hold places, so the lift
    // stays number 9; taking one out would renumber all that follow.
    room.captions = {{},
                     {},
                     says("It stays outside. The small ones do its\nwork."),
                     says("It swims past, again and again."),
                     says("It must come up to spit."),
                     says("Nothing moves out there any more."),
                     says("Glass, and behind it the sea."),
                     {},
                     {},
                     says("The lift, up to the island.\n[10:Go up]\n[11:Stay]")};
}

RoomPlan _gallery() {
    RoomPlan room = {.stage = STAGE_VERDANCE, .area = area::VerdanceSubmarineGallery};
    for (s32 corner = 0; corner != SIDES; corner++) {
        // Half a step back puts the middle of wall 0 due north, and the middle of wall n at 22.5
        // times n degrees. The door's wall, the cases and before() below count on this.
        room.outline.push_back(_at(360.0f / SIDES * (static_cast<float>(corner) - 0.5f), RADIUS));
    }
    room.level = LEVEL;
    room.height = HEIGHT;
    room.floor = FLOOR;
    // Walls and ceiling are finished as water themselves; the steel strips of _addFrames make
    // panes of them, and the wainscot covers the lowest 520.
    room.walls = SEA;
    room.ceiling = SEA;
    room.wainscot = 520;
    room.wainscotFinish = PANELS;
    room.ambient = {0.1f, 0.15f, 0.18f};
    room.surfaces = {{.name = "SilentSurface"},
                     {.name = "WaterSurface", .letsProbesPass = true, .takesShots = false},
                     {.name = "FloorSurface"}};
    room.footsteps = {{"FootstepSounds", STEPS_ON_STONE}};
    _addPool(room);
    _addFrames(room);
    _addLamps(room);
    _addViews(room);
    _keepStill(room);
    _hideSwimmers(room);
    _addTexts(room);
    constexpr u32 SOUTH_SOUTH_WEST = 9;
    // Wall 9 has its middle at 202.5 degrees, within view 4's stretch from 149 to 238, so the door
    // names that view. 780 is half of the wall's length.
    room.doors = {{.wall = SOUTH_SOUTH_WEST,
                   .at = 780,
                   .entry = 1,
                   .toArea = area::VerdanceIsland,
                   .toEntry = 2,
                   .view = 4,
                   .blockedSound = 0,
                   .leaf = PANELS,
                   .frame = STEEL}};
    // On either side of the door, and in nobody's way
    constexpr u32 MEDICINE = SOUTH_SOUTH_WEST + 1, ROUNDS = SOUTH_SOUTH_WEST - 1;
    for (const u32 wall : {MEDICINE, ROUNDS}) {
        room.panels.push_back({.wall = wall,
                               .at = 780,
                               .above = 900,
                               .width = 700,
                               .height = 620,
                               .finish = CASE,
                               .frameFinish = STEEL,
                               .depth = 150});
    }
    // A point in front of the wall's middle, about 270 short of the glass, so each thing lies
    // before its own case.
    const auto before = [](u32 wall) { return _at(360.0f / SIDES * static_cast<float>(wall), 3650); };
    addThings(room, {{.number = 62,
                      .kind = INVENTORY_ITEM_RECOVERY_3,
                      .at = before(MEDICINE),
                      .text = "Medicine, dry in its case."},
                     {.number = 63,
                      .kind = INVENTORY_ITEM_556_RIFLE_ROUND,
                      .at = before(ROUNDS),
                      .text = "Rounds for a rifle."}});
    room.water = {.height = WATER, .light = 0.9f};
    room.rewards = {richReward(1)};
    return room;
}
const RoomContent _gGallery(_gallery);

/// The bog divers of this hall are greener: they have the second row of colours behind the usual one.
void _addColors(DiscBuilder& discs) {
    constexpr u32 SECOND = 2, LEVELS = 16;
    // The upper half of a textured polygon's first word names its row of colours. Asking
    // grainPlace for any triangle gets the usual one without writing its number here.
    const u32 usual = grainPlace({.corners = 3, .at = {{}, {1, 0, 0}, {0, 1, 0}}}, 1, {}).words[0] >> 16;
    std::array<u16, LEVELS> colors = {};
    for (u32 i = 0; i != LEVELS; i++) {
        // From 12 up to 31, the most that five bits can hold.
        const u32 level = 12 + i * 19 / (LEVELS - 1);
        // Red, green and blue take five bits each from the lowest up. Level 31 gives 19, 31 and
        // 23, so green leads. Even level 12 isn't zero, which the PlayStation would leave
        // transparent.
        colors[i] = static_cast<u16>(level * 5 / 8 | level << 5 | level * 3 / 4 << 10);
    }
    discs.addChunk({.archive = STAGE_VERDANCE, .folder = area::VerdanceSubmarineGallery * 100 + 1},
                   clutChunk(static_cast<u16>(usual + (SECOND << 6)), colors));
}
const DiscContent _gColors(_addColors);

std::vector<SavedGame> _makeGames() {
    return {{.card = "deep",
             .name = "the submarine gallery",
             .location = placeIn(STAGE_VERDANCE, area::VerdanceSubmarineGallery, {.view = 4}),
             .weapon = INVENTORY_ITEM_M4A1_RIFLE,
             .items = {INVENTORY_ITEM_RECOVERY_3, INVENTORY_ITEM_RECOVERY_3, INVENTORY_ITEM_RECOVERY_2}}};
}
const SavedGameContent _gGames(_makeGames);

/// The lift; it spits, bursts out of the pool, passes below, comes up and dives.
const SoundBankContent _gSounds([] {
    using namespace sounds;
    // The numbers follow the order of the comment above. In the third, the scream comes 160 after
    // the splash and the growl.
    return roomSounds(STAGE_VERDANCE, area::VerdanceSubmarineGallery,
                      {{1, steelDoorOpens()},
                       {2, repeated(6, 116, zap(260, 1300, 110))},
                       {3, splash(1000) + growl(60, 900) + later(160, scream(200, 380, 600))},
                       {4, whoosh(160, 420, 900) + growl(48, 900)},
                       {5, splash(600) + growl(70, 600)},
                       {6, splash(700) + thud(44, 300)}});
});

} // namespace
