// The security room's panels: the monitors with what their cameras see, the power supply with its lamps, and
// the two shutters that it opens.
#include "discmake/content/content.h"
#include "discmake/content/pictures/effect_art.h"
#include "discmake/content/pictures/movie_content.h"
#include "discmake/content/pictures/panel_screen.h"
#include "discmake/content/pictures/texel_page.h"
#include "discmake/content/rooms/forked_road/forked_road_plan.h"
#include "discmake/content/rooms/fountain/fountain_plan.h"
#include "discmake/content/rooms/kit/looks/meridane_finishes.h"
#include "discmake/content/rooms/kit/views/kept_views.h"
#include "discmake/content/rooms/kit/views/painted_views.h"
#include "discmake/content/rooms/security_room/security_room_plan.h"
#include "discmake/content/tables/array_content.h"
#include "stages/meridane/meridane_areas.h"

#include <array>
#include <cmath>
#include <string>

using namespace panel_art;

namespace {

// Makes the pictures and lights for what she looks at closely in the security room: camera
// screens, the power supply's panel, the glow of its lamps and the two shutters rolling up. The
// list of painted views ties each view number to a function that returns a whole picture. The
// camera screens and shutters start from photographs of other rooms' plans, so a change to those
// rooms shows up here too. A shutter's still and its movie draw on one Gate, which keeps them in
// register.
constexpr Rgb STEEL = {66, 70, 74}, INK = {18, 20, 22}, PAPER = {196, 200, 190};

// --- The monitors. Places and sizes are those of the panel's code.

constexpr s32 LEFT = -102, TOP = -95, ACROSS = 211, DOWN = 156;
// Panel coordinates count from the middle of the picture, so left and up are negative.
constexpr s32 BUTTON_WIDTH = 12, BUTTON_HEIGHT = 11;

// Draws the frame and buttons that the camera screens and the dead one share, leaving a hole of
// ACROSS by DOWN for the caller to fill. The result is a new Screen each time, so callers can
// paint over it.
Screen _monitor() {
    constexpr s32 CAMERAS[] = {-30, -7, 16, 39, 61, 82};
    constexpr s32 CAMERAS_Y = 81, LIGHT_X = -141, BRIGHTER_Y = -76, DARKER_Y = -58;
    Screen screen;
    screen.metal(-160, -120, WIDTH, HEIGHT, {48, 52, 56});
    screen.plate(LEFT - 14, TOP - 14, ACROSS + 28, DOWN + 28, STEEL);
    screen.hole(LEFT - 1, TOP - 1, ACROSS + 2, DOWN + 2, INK);
    const auto addButton = [&](s32 x, s32 y, std::string_view label) {
        screen.plate(x, y, BUTTON_WIDTH, BUTTON_HEIGHT, {118, 122, 118});
        screen.write(x + (BUTTON_WIDTH - widthOf(FONT_ART_SMALL, label)) / 2, y + 3, FONT_ART_SMALL, label,
                     INK);
    };
    screen.write(-98, CAMERAS_Y + 3, FONT_ART_SMALL, "CAMERA", PAPER);
    // The label is a view of this one character, without a terminator, so the length of 1 is
    // needed and the button must be drawn before number moves on.
    for (char number = '1'; const s32 x : CAMERAS) {
        addButton(x, CAMERAS_Y, {&number, 1});
        number++;
    }
    screen.write(LIGHT_X - 4, BRIGHTER_Y - 10, FONT_ART_SMALL, "LIGHT", PAPER);
    addButton(LIGHT_X, BRIGHTER_Y, "+");
    addButton(LIGHT_X, DARKER_Y, "-");
    return screen;
}

std::vector<u16> _deadScreen() {
    Screen screen = _monitor();
    for (s32 i = 0; i != ACROSS * DOWN; i++) {
        const s32 x = LEFT + i % ACROSS, y = TOP + i / ACROSS;
        // The comparison counts as 0 or 1 and is taken from y / 3, so whole bands of lines are
        // either grainy or plain at 10. Division rounds towards zero, which makes the band around
        // y 0 five lines high instead of three.
        const s32 noise = 10 + 3 * grainAt(x, y) * (grainAt(0, y / 3) > 9);
        screen.set(x, y, {noise, noise + 2, noise + 4});
    }
    return std::move(screen).pixels();
}

/// Without colours, and with the lines of a tube.
template <size_t CAMERA> std::vector<u16> _cameraScreen() {
    // CAMERA is the place in SECURITY_CAMERAS and also in NAMES below; the two must keep the same
    // order.
    const SecurityCamera& seen = SECURITY_CAMERAS[CAMERA];
    // The result is used without a test, so every area named in SECURITY_CAMERAS must have a plan
    // in this stage.
    const auto room = std::ranges::find_if(roomPlans(), [&](const RoomPlan& plan) {
        return plan.stage == STAGE_MERIDANE && plan.area == seen.area;
    });
    // A zoom of 0 marks an entry without a view of its own; the room's first view is then taken,
    // so that room must have one.
    const ViewCamera camera = roomCamera(seen.view.zoom ? seen.view : room->views.front());
    const std::vector<u16> photograph = keptPhotograph(
        "meridane_security_camera_" + std::to_string(CAMERA + 1), roomScene(planInState(*room, 1)),
        {camera.transform, static_cast<s32>(camera.screenDistance)});
    Screen screen = _monitor();
    for (s32 i = 0; i != ACROSS * DOWN; i++) {
        const s32 x = LEFT + i % ACROSS, y = TOP + i / ACROSS;
        // The photograph is stored row by row from its upper left corner, so half the size is
        // added to coordinates that count from the middle.
        const u16 color = photograph[static_cast<size_t>((y + HEIGHT / 2) * WIDTH + x + WIDTH / 2)];
        // Weighs red, green and blue 3, 5 and 2 of 10 and widens 5 bits to 8. White, 31 in each,
        // gives 310 * 8 / 10 = 248.
        const s32 level = (3 * (color & 31) + 5 * (color >> 5 & 31) + 2 * (color >> 10 & 31)) * 8 / 10;
        // Odd lines keep 85 of 100, so that white is 210 there and 248 on the even ones.
        const s32 grey = level * (y & 1 ? 85 : 100) / 100;
        screen.set(x, y, {grey, grey, grey});
    }
    constexpr std::string_view NAMES[] = {"OBSERVATORY", "FORKED ROAD", "HALLWAY",
                                          "FOUNTAIN",    "PATIO",       "SQUARE"};
    screen.write(LEFT + 6, TOP + 6, FONT_ART_SMALL, NAMES[CAMERA], {208, 208, 208});
    return std::move(screen).pixels();
}

// --- The power supply

std::vector<u16> _locks() {
    constexpr s32 LOCKS[] = {-68, 54}, LOCK_Y = 20, LOCK_SIZE = 24;
    constexpr s32 LAMPS[][2] = {{-89, -14}, {-21, -13}, {29, -13}, {100, -15}};
    constexpr std::string_view NAMES[] = {"FORKED ROAD", "FOUNTAIN"};
    constexpr Rgb TAGS[] = {{40, 74, 150}, {150, 40, 34}};
    Screen screen;
    screen.metal(-160, -120, WIDTH, HEIGHT, {44, 46, 48});
    screen.plate(-132, -88, 264, 172, {92, 96, 90});
    screen.screws(-132, -88, 264, 172);
    screen.write(-widthOf(FONT_ART_MEDIUM, "SHUTTERS") / 2, -78, FONT_ART_MEDIUM, "SHUTTERS", INK);
    for (s32 lock = 0; lock != 2; lock++) {
        const s32 x = LOCKS[lock], middle = x + LOCK_SIZE / 2;
        // The tag is 104 wide and starts 40 left of the lock, so its middle is x + 12, the same as
        // that of the lock.
        screen.fill(x - 40, 54, 104, 12, TAGS[lock]);
        screen.write(middle - widthOf(FONT_ART_SMALL, NAMES[lock]) / 2, 58, FONT_ART_SMALL, NAMES[lock],
                     PAPER);
        for (s32 i = 0; i != LOCK_SIZE * LOCK_SIZE; i++) {
            const s32 right = i % LOCK_SIZE - LOCK_SIZE / 2, down = i / LOCK_SIZE - LOCK_SIZE / 2;
            const s32 from = right * right + down * down;
            // Only texels inside a circle of radius 12 are set; the corners of the square keep the
            // plate behind.
            if (from < 144) {
                const bool isSlot = std::abs(right) < 2 && std::abs(down) < 7;
                // Beyond a radius of 10 the rim is dark. Inside, the shade falls from 120 at the
                // top to 80 at the bottom, as if lit from above.
                screen.set(middle + right, LOCK_Y + LOCK_SIZE / 2 + down,
                           isSlot ? INK : Rgb{176, 160, 104}.scaled(from > 100 ? 60 : 100 - 2 * down));
            }
        }
    }
    for (const auto& [x, y] : LAMPS) {
        for (s32 i = 0; i != 20 * 20; i++) {
            const s32 right = i % 20 - 10, down = i / 20 - 10, from = right * right + down * down;
            if (from < 81) {
                // The same shading as on the locks but steeper, with a radius of 9 and a dark rim
                // where the squared distance is above 56.
                screen.set(x + right, y + down, Rgb{62, 62, 58}.scaled(from > 56 ? 50 : 110 - 4 * down));
            }
        }
    }
    return std::move(screen).pixels();
}

// --- The lamps' light: a page of 8 bits a texel, each with colours of its own

constexpr s32 LAMP_SIDE = 128, LAMP_LEVELS = 256;

// Adds the light of the lamps to the room's file as levels without colour; the palettes further
// down give the colour. The page holds the same glow four times, two by two, each 128 texels wide.
void _addLamps(DiscBuilder& discs) {
    constexpr DiscPlace ROOM_FILE = {
        .archive = STAGE_MERIDANE, .folder = area::MeridaneSecurityRoom * 100 + 1, .file = 0};
    constexpr s32 PAGE_WORDS = 128, PAGE_ROWS = 256;
    // Starts at zero because the loop ors two texels into each word.
    std::vector<u16> page(PAGE_WORDS * PAGE_ROWS);
    for (s32 i = 0; i != 2 * PAGE_WORDS * PAGE_ROWS; i++) {
        const auto place = [](s32 texel) {
            constexpr float SMALLER = 1.7f;
            // Maps the middle of a texel to about -1.69 to 1.69 across one lamp. Going past 1
            // draws the glow smaller and leaves room for it to fade before the neighbouring lamp
            // begins.
            return SMALLER * ((static_cast<float>(texel % LAMP_SIDE) + 0.5f) * 2 / LAMP_SIDE - 1);
        };
        const s32 u = i % (2 * PAGE_WORDS), v = i / (2 * PAGE_WORDS);
        const float light = std::clamp(artGlow({place(u), place(v), 0, 0}), 0.0f, 1.0f);
        const s32 level = static_cast<s32>(light * (LAMP_LEVELS - 1));
        // Two texels share a word: an even u goes into the low byte, an odd one into the high
        // byte.
        page[static_cast<size_t>(v * PAGE_WORDS + u / 2)] |= static_cast<u16>(level << u % 2 * 8);
    }
    // The page takes 128 words from 704 on, so it ends at 832, where the leaf's page starts.
    discs.addChunk(ROOM_FILE, imageChunk(704, 0, PAGE_WORDS, PAGE_ROWS, page));

    // A leaf that falls in another view
    constexpr std::string_view LEAF[] = {"...ab...", "..abbc..", ".abbdbc.", "abbdbbbc",
                                         "abdbbbc.", ".bbbbc..", "..bcc...", ".d......"};
    constexpr u8 TONES[] = {0, 1, 2, 3, 4};
    TexelPage leaf;
    leaf.draw(0, 0, LEAF, ".abcd", TONES);
    discs.addChunk(ROOM_FILE, leaf.chunk(832, 0));
    constexpr u16 LEAF_COLORS = 0x4390;
    std::array<u16, 16> colors = {};
    constexpr Rgb LEAF_TONES[] = {{196, 150, 70}, {150, 96, 40}, {96, 58, 26}, {70, 44, 22}};
    // The tones go into entries 1 to 4, matching a to d in the drawing. Entry 0 stays zero, which
    // the PlayStation does not draw, so the dots around the leaf are see-through.
    for (size_t i = 0; i != std::size(LEAF_TONES); i++) {
        colors[i + 1] = texelOf(LEAF_TONES[i]);
    }
    discs.addChunk(ROOM_FILE, clutChunk(LEAF_COLORS, colors));
}
const DiscContent _gLamps(_addLamps);

/// What is left of red and green, of 8.
template <s32 RED, s32 GREEN> std::vector<u8> _lampColors() {
    std::vector<u16> colors(LAMP_LEVELS);
    // Levels below 8 would give a light of 0 but still carry the TRANSLUCENT bit. Left at plain
    // zero they are not drawn at all, and the glow has no square edge.
    for (s32 level = 8; level != LAMP_LEVELS; level++) {
        const s32 light = level / 8;
        // Packs red into the low 5 bits, then green, then blue, which stays at a sixth of the
        // light. At level 255 the light is 31: with 8 and 6 that makes red 31, green 23 and blue
        // 5.
        colors[static_cast<size_t>(level)] =
            static_cast<u16>(TRANSLUCENT | light / 6 << 10 | light * GREEN / 8 << 5 | light * RED / 8);
    }
    return bytesOf(colors);
}
const ArrayContent _gPalettes[] = {
    {"rooms/meridane/security_room/lamp_left_locked", _lampColors<8, 6>},
    {"rooms/meridane/security_room/lamp_left_released", _lampColors<1, 8>},
    {"rooms/meridane/security_room/lamp_right_locked", _lampColors<8, 6>},
    {"rooms/meridane/security_room/lamp_right_released", _lampColors<8, 1>},
};

// --- The shutters, as their cameras see them roll up: the forked road's before the escalator, and the
// fountain's before the terrace. Both are seen from straight ahead, so that their edges stay level.

constexpr float HIGH = 2100, AWAY = 2750;
constexpr s32 ZOOM = 230;

// The camera looks at a point of its own height, which keeps it level. The sums for the gate's
// size and edges below rely on that and on a distance of AWAY.
std::vector<u16> _photograph(const std::string& name, const RoomPlan& room, Point from, PlanPoint at) {
    const ViewCamera camera =
        roomCamera({.number = 1, .from = from, .at = {at.x, from.y, at.z}, .zoom = ZOOM});
    return keptPhotograph("meridane_shutter_" + name, roomScene(room),
                          {camera.transform, static_cast<s32>(camera.screenDistance)});
}

// Both pictures are taken by the same camera, so a texel of one can replace that at the same place
// in the other.
struct Gate {
    std::vector<u16> shut, open;
    s32 wide; // in the picture, where its middle is that of the gate
};
constexpr float EYES = -1150;

// Size in the picture is size times ZOOM over distance, rounded down: 1000 wide at 2750 away gives
// 83.
s32 _wideInPicture(float wide) {
    return static_cast<s32>(wide * ZOOM / AWAY);
}

/// Somebody has waited for this.
std::vector<u16> _withEyes(std::vector<u16> picture) {
    // Counted from the picture's upper left corner, unlike the panels above. Each eye is two
    // texels wide, and the second of a pair starts apart texels to the right.
    constexpr s32 EYES_AT[][3] = {{141, 158, 5}, {163, 171, 4}, {178, 146, 6}}; // x, y, how far apart
    constexpr u16 SHINE = 12 << 10 | 27 << 5 | 31;
    for (const auto& [x, y, apart] : EYES_AT) {
        for (const s32 eye : {x, x + apart}) {
            picture[static_cast<size_t>(y * WIDTH + eye)] =
                picture[static_cast<size_t>(y * WIDTH + eye + 1)] = SHINE;
        }
    }
    return picture;
}

const Gate& _escalatorsGate() {
    using namespace forked_road_plan;
    // Made at the first call and kept, since the still and each frame of the movie ask for it.
    static const Gate gate = [] {
        constexpr Point FROM = {GATE.x - AWAY, EYES, GATE.z};
        const RoomPlan& road = roomPlanOf(STAGE_MERIDANE, area::MeridaneForkedRoad);
        // A copy of the plan in its second state, so showEscalator changes only what is
        // photographed here.
        RoomPlan open = planInState(road, 2);
        showEscalator(open, 0);
        return Gate{_photograph("escalator", planInState(road, 1), FROM, GATE),
                    _photograph("escalator_open", open, FROM, GATE), _wideInPicture(GATE_WIDE)};
    }();
    return gate;
}
const Gate& _fountainsGate() {
    using namespace fountain_plan;
    static const Gate gate = [] {
        constexpr Point FROM = {TERRACE.x - AWAY, EYES, TERRACE.z};
        const RoomPlan& court = roomPlanOf(STAGE_MERIDANE, area::MeridaneFountain);
        // The eyes are put only into the open picture, so they come into sight as the shutter's
        // edge passes them.
        return Gate{_photograph("fountain", planInState(court, 1), FROM, TERRACE),
                    _withEyes(_photograph("fountain_open", planInState(court, 2), FROM, TERRACE)),
                    _wideInPicture(TERRACE_WIDTH)};
    }();
    return gate;
}

// The picture's middle row is at the camera's height. The gate's top, 950 above it, lands 79 rows
// higher, and the floor, 1150 below, 96 rows lower, so the shutter is 175 rows tall.
constexpr s32 GATE_TOP = HEIGHT / 2 - static_cast<s32>((HIGH + EYES) * ZOOM / AWAY),
              GATE_BOTTOM = HEIGHT / 2 - static_cast<s32>(EYES * ZOOM / AWAY);

/// It jerks, then runs, and stands open at the end. The movie is a part of the picture.
constexpr s32 GATE_X = 96, GATE_Y = 32, GATE_WIDTH = 128, GATE_HEIGHT = 192;
// Puts one frame together from the two pictures of a gate: open below the shutter's edge, shut
// elsewhere. Time runs from 0 up to, but not including, 1.
std::vector<u16> _opening(const Gate& gate, double time) {
    // Holds still for the first twelfth and is done at eleven twelfths. The last frame never has a
    // time of 1, yet it shows the gate fully open: 44 / 45 already gives a share of 1.
    const double share = std::clamp(time * 1.2 - 0.1, 0.0, 1.0);
    // Eases in and out. At half the share it is raised by half, 87 of 175 rows.
    const s32 raised = static_cast<s32>(share * share * (3 - 2 * share) * (GATE_BOTTOM - GATE_TOP));
    std::vector<u16> part(GATE_WIDTH * GATE_HEIGHT);
    for (s32 i = 0; i != GATE_WIDTH * GATE_HEIGHT; i++) {
        const s32 x = GATE_X + i % GATE_WIDTH, y = GATE_Y + i / GATE_WIDTH;
        // Compares doubled distances from the middle of the texel to the middle of the picture,
        // which keeps the sum in whole numbers and both sides even.
        const bool isGate = std::abs(2 * x + 1 - WIDTH) < gate.wide && y >= GATE_TOP && y < GATE_BOTTOM;
        const bool isBelow = isGate && y >= GATE_BOTTOM - raised;
        // Reads the shutter from further down, so that its slats move up with the edge. A texel
        // above the edge has y + raised below GATE_BOTTOM, so the row stays within the gate;
        // everything around it keeps its own row.
        const s32 row = isGate && !isBelow ? y + raised : y;
        part[static_cast<size_t>(i)] =
            (isBelow ? gate.open : gate.shut)[static_cast<size_t>(row * WIDTH + x)];
    }
    return part;
}

// Takes the function that gives the gate, not the gate, so the photographs are made when a frame
// is first asked for and not while the list of movies is set up.
template <const Gate& (*GATE)(), s32 FRAMES> MovieSource _gateMovie() {
    return {GATE_WIDTH, GATE_HEIGHT, FRAMES,
            [](s32 frame) { return _opening(GATE(), static_cast<double>(frame) / FRAMES); }, nullptr};
}

constexpr u8 VIEW_LEFT_OPENS = 14, VIEW_RIGHT_OPENS = 16;
constexpr u16 FOLDER = area::MeridaneSecurityRoom * 100 + 1;
// x and y are the corner at which _opening cuts its part out of the picture; with other values the
// movie would not line up with the still around it.
const RoomMovieContent _gGateMovies[] = {RoomMovieContent({.archive = STAGE_MERIDANE,
                                                           .folder = FOLDER,
                                                           .view = VIEW_LEFT_OPENS,
                                                           .make = _gateMovie<_escalatorsGate, 45>,
                                                           .x = GATE_X,
                                                           .y = GATE_Y}),
                                         RoomMovieContent({.archive = STAGE_MERIDANE,
                                                           .folder = FOLDER,
                                                           .view = VIEW_RIGHT_OPENS,
                                                           .make = _gateMovie<_fountainsGate, 75>,
                                                           .isOfView = true,
                                                           .x = GATE_X,
                                                           .y = GATE_Y})};

// The camera screens are views 8 to 13, FIRST_SECURITY_VIEW plus the template's number. The two
// shutters begin with the shut picture, which is also what the first frame of each movie shows.
const PaintedView _gViews[] = {
    {STAGE_MERIDANE, area::MeridaneSecurityRoom, 5, _deadScreen},
    {STAGE_MERIDANE, area::MeridaneSecurityRoom, 6, _locks},
    {STAGE_MERIDANE, area::MeridaneSecurityRoom, 8, _cameraScreen<0>},
    {STAGE_MERIDANE, area::MeridaneSecurityRoom, 9, _cameraScreen<1>},
    {STAGE_MERIDANE, area::MeridaneSecurityRoom, 10, _cameraScreen<2>},
    {STAGE_MERIDANE, area::MeridaneSecurityRoom, 11, _cameraScreen<3>},
    {STAGE_MERIDANE, area::MeridaneSecurityRoom, 12, _cameraScreen<4>},
    {STAGE_MERIDANE, area::MeridaneSecurityRoom, 13, _cameraScreen<5>},
    {STAGE_MERIDANE, area::MeridaneSecurityRoom, VIEW_LEFT_OPENS, [] { return _escalatorsGate().shut; }},
    {STAGE_MERIDANE, area::MeridaneSecurityRoom, VIEW_RIGHT_OPENS, [] { return _fountainsGate().shut; }}};

} // namespace
