// The main street, by day and by night: sand between the motel, whose balcony runs along two of its sides,
// and a row of shut shops. The game has its lamps, and counts on free ground in the middle.
#include "discmake/content/figures/kit/person.h"
#include "discmake/content/pictures/effect_art.h"
#include "discmake/content/pictures/texel_page.h"
#include "discmake/content/rooms/kit/looks/street_things.h"
#include "discmake/content/rooms/kit/looks/sunlight.h"
#include "discmake/content/rooms/kit/room_plan.h"
#include "discmake/content/rooms/kit/room_things.h"
#include "discmake/content/rooms/kit/usual_rows.h"
#include "discmake/content/rooms/kit/views/drift_pictures.h"
#include "discmake/content/rooms/kit/views/view_changes.h"
#include "discmake/content/rooms/saltreach_motel_rooms/motel_front.h"
#include "discmake/content/sounds/sound_banks.h"
#include "discmake/games/saved_games.h"
#include "gameplay/areas/room.h"
#include "gameplay/effects/effect_cells.h"
#include "gameplay/items/item_ids.h"
#include "gameplay/items/item_publish.h"
#include "gameplay/scripts/cap_player.h"
#include "main/memory/objectives.h"
#include "main/memory/place_in.h"
#include "main/memory/story_flags.h"
#include "stages/saltreach/saltreach_areas.h"

#include <cmath>
#include <numeric>

namespace {

// --- The place

constexpr float WEST = -7100, EAST = 600, SOUTH = -5300, NORTH = 11100;
constexpr float BALCONY_EAST = -5200, BALCONY_SOUTH = 9200, BALCONY = 3200; // its edges, and how high it is
// The posts stand 80 inside the balcony's edge; 140 wide, they end 10 short of it. The same line
// parts the walkway from the street when views change.
constexpr float POSTS = BALCONY_EAST - 80;                                  // what it rests on
// Where the posts stand along the walkway, from south to north. All but the first are also places
// where _addViews cuts one view off from the next, so moving a post moves a cut.
constexpr float POSTS_AT[] = {-5000, -1700, 700, 2900, 5600, 7200};
constexpr float GAS_STATION_Z = -4350, DRIVEWAY_Z = 8600, CAR_PARK_Z = 2450;
// Doors 1 to 3 are in the west wall and are placed by z, door 4 is in the north wall and is placed
// by x.
constexpr float ROOM_1_Z = -3990, ROOM_2_Z = 5820, ROOM_3_Z = 9810, ROOM_4_X = -3300;
constexpr PlanPoint SMOKE = {-1035, 10185}, ICE = {-6250, NORTH - 380};
enum Wall : u32 { WALL_OF_MOTEL, WALL_NORTH, WALL_OF_SHOPS, WALL_SOUTH };
/// By night. Later it looks as the fire has left it.
constexpr PlanStates BEFORE_FIRE = inStates(1), AFTER_FIRE = inStates(2, 3);
constexpr u8 ACTION_FIRST_VISIT = 1;
// The numbers matter, not just the order: 8, 9 and 12 to 18 stay free. The last name comes to 22
// and serves as the size of the caption table.
enum Caption : u8 {
    CAPTION_ICE = 1, // the room answers
    CAPTION_SMOKE,
    CAPTION_ROOM_1,
    CAPTION_ROOM_2,
    CAPTION_ROOM_3_LOCKED,
    CAPTION_ROOM_4_LOCKED,
    CAPTION_SHOPS,
    CAPTION_ROOM_3_OPENS = 10,
    CAPTION_ROOM_4_OPENS,
    CAPTION_DRIVEWAY_BURNS = 19,
    CAPTION_NO_ICE,
    CAPTIONS_DUNMO, // by night
    CAPTIONS,
};
// These are numbers of rows in _makeSounds below; a row that is renumbered there must be
// renumbered here.
constexpr u8 CUE_CREAK = 8, CUE_LOCK = 12;

constexpr Finish SAND = {
    .pattern = Pattern::SAND, .color = color(176, 136, 92), .other = color(136, 102, 66), .size = 900};
constexpr Finish PLASTER = {
    .pattern = Pattern::PANELS, .color = color(196, 164, 124), .other = color(140, 104, 76), .size = 1200};
constexpr Finish BOARDS = {
    .pattern = Pattern::PLANKS, .color = color(136, 102, 70), .other = color(78, 56, 38), .size = 260};
constexpr Finish RAILING = {
    .pattern = Pattern::PLANKS, .color = color(164, 118, 76), .other = color(78, 54, 36), .size = 130};
constexpr Finish POST = {.color = color(118, 84, 56)};
constexpr Finish GLASS = {.color = color(40, 50, 56), .gloss = 0.5f};
constexpr Finish STEEL = {.color = color(112, 114, 114), .gloss = 0.25f};
constexpr Finish RUST = {.color = color(120, 70, 44), .gloss = 0.1f};
constexpr Finish DARK = {.color = color(26, 22, 20)};
constexpr Finish EMBERS = {.pattern = Pattern::GLOW, .color = color(255, 120, 40)};
constexpr Finish GLOWING_ASH = {.pattern = Pattern::GLOW, .color = color(156, 44, 18)};
constexpr Finish WHITE_PAINT = {.color = color(214, 218, 216), .gloss = 0.25f};
constexpr Finish BLUE_PAINT = {.color = color(44, 104, 160), .gloss = 0.3f};
constexpr Finish LAMP = {.color = color(222, 220, 204), .gloss = 0.2f};
constexpr Finish SHOP_DOOR = {
    .pattern = Pattern::PANELS, .color = color(92, 68, 50), .other = color(54, 40, 32), .size = 475};
constexpr Finish SHINING = {.pattern = Pattern::GLOW, .color = color(255, 226, 176)};
constexpr Finish SOOT = {.color = color(24, 20, 20)};
constexpr Finish GATE = {
    .pattern = Pattern::GRATING, .color = color(120, 122, 118), .other = color(64, 60, 54), .size = 160};
constexpr Finish ROOM_DOOR = {
    .pattern = Pattern::PANELS, .color = color(72, 112, 110), .other = color(44, 70, 70), .size = 525};

/// The balcony's railing, piece by piece. After the fire some are only there as long as they are whole: by
/// the batches of the pictures that show them.
struct Section {
    // The first end must be the southern or western one. addSection subtracts it from the second,
    // and swapped ends would give a negative size.
    PlanPoint from, to;
    // The pictures 14, 15 and 17 are the views 3, 4 and 6 as _addPicturesAfterFire numbers them,
    // 11 higher.
    std::vector<std::pair<u8, u8>> batches = {}; // picture, batch
};
const Section _gSections[] = {
    {{-5200, -5000}, {-5200, -2500}},
    {{-5200, -2400}, {-5200, -100}},
    {{-5200, 0}, {-5200, 3000}},
    {{-5200, 3000}, {-5200, 6000}},
    {{-5200, 6000}, {-5200, 9100}, {{14, 8}, {15, 5}}},
    {{-5100, BALCONY_SOUTH}, {-2000, BALCONY_SOUTH}, {{14, 7}, {15, 4}, {17, 6}}},
    {{-1900, BALCONY_SOUTH}, {600, BALCONY_SOUTH}, {{14, 6}, {15, 3}, {17, 5}}},
};

class Street {
public:
    // By day the flag leaves out the fire, the lights and the railing's covers, and gives the
    // lamps a finish that doesn't glow.
    Street(RoomPlan& room, bool isNight) : mRoom(room), mIsNight(isNight) {}

    void build() {
        addBalcony();
        addRailing();
        addMotel();
        addShops();
        addLamps();
        addSouthEnd();
        addSmoke();
        addIceMachine();
        if (mIsNight) {
            addFire();
        }
    }

private:
    void addBalcony() {
        constexpr float THICK = 120;
        // Two slabs make an L. They meet at BALCONY_EAST without overlapping, and their thickness
        // hangs below BALCONY, so that what stands up there can start at exactly 3200.
        addBox(mRoom, {WEST, SOUTH + 200}, {BALCONY_EAST, NORTH}, BALCONY - THICK, THICK, BOARDS);
        addBox(mRoom, {BALCONY_EAST, BALCONY_SOUTH}, {EAST, NORTH}, BALCONY - THICK, THICK, BOARDS);
        for (const float z : POSTS_AT) {
            addBox(mRoom, {POSTS, z}, 140, 140, 0, BALCONY, POST, true);
        }
        // The posts of the northern arm. The first takes the same x as the western row and so
        // stands at the corner.
        for (const float x : {POSTS, -2600.0f, 420.0f}) {
            addBox(mRoom, {x, BALCONY_SOUTH + 80}, 140, 140, 0, BALCONY, POST, true);
        }
    }

    void addRailing() {
        for (const Section& section : _gSections) {
            // The whole railing belongs to the state before the fire. By night seven pieces are
            // joined by eight covers, one for each pair of picture and batch.
            addSection(section, {.states = BEFORE_FIRE});
            for (const auto& [picture, batch] : section.batches) {
                if (mIsNight) {
                    addSection(section, {.coverIn = picture, .batch = batch});
                }
            }
        }
    }
    // The style comes by value, because height and blocking are set here for both kinds of piece;
    // callers choose just the states or the cover.
    void addSection(const Section& section, PropStyle style) {
        constexpr float THICK = 70, HEIGHT = 820;
        style.above = BALCONY;
        style.blocks = false;
        // A piece has no extent across its run, so THICK gives it one there and lengthens it by 35
        // at each end. From z -5000 to -2500 this makes a block 70 wide and 2570 deep around z
        // -3750.
        mRoom.props.push_back(block((section.from.x + section.to.x) / 2, (section.from.z + section.to.z) / 2,
                                    section.to.x - section.from.x + THICK,
                                    section.to.z - section.from.z + THICK, HEIGHT, RAILING, style));
    }

    /// What the fire has left: soot above the balcony, boards that lie in the street, embers on them.
    void addFire() {
        // Whatever goes through here is seen in the states after the fire and doesn't block, so
        // the boards in the street can't shut her in.
        const auto burnt = [this](PlanPoint at, float width, float depth, float above, float height,
                                  const Finish& finish, s32 yaw = 0) {
            mRoom.props.push_back(block(at.x, at.z, width, depth, height, finish,
                                        {.above = above, .yaw = yaw, .blocks = false, .states = AFTER_FIRE}));
        };
        // Soot on the west wall. It stands out 27 from the wall, so that the two don't share a
        // plane, and runs from 3500 to 6200, below the roof.
        for (const auto& [z, wide] : {std::pair{1500.0f, 2600.0f}, {7400.0f, 3300.0f}}) {
            burnt({WEST + 12, z}, 30, wide, BALCONY + 300, 2700, SOOT);
        }
        burnt({-3400, NORTH - 12}, 3800, 30, BALCONY + 200, 3000, SOOT);
        // Charred stumps on the balcony's edge, 560 high where the railing had 820.
        for (const float z : {-2400.0f, -100.0f, 1300.0f, 3000.0f, 4500.0f, 6000.0f}) {
            burnt({-5200, z}, 90, 90, BALCONY, 560, SOOT);
        }
        const struct {
            PlanPoint at;
            float length;
            s32 yaw;
        } boards[] = {{{-4700, 1900}, 1700, 300},  {{-4300, 2300}, 1300, 1300}, {{-4800, 4600}, 1500, 3700},
                      {{-4600, 7300}, 1900, 700},  {{-3300, 8800}, 1600, 1900}, {{-4200, 8500}, 1300, 2900},
                      {{-1700, 8900}, 1200, 1100}, {{-4500, 700}, 1100, 2300}};
        for (const auto& board : boards) {
            // A board's length runs along z before it is turned, and its top lies at 50, where the
            // embers start.
            burnt(board.at, 190, board.length, 0, 50, SOOT, board.yaw);
            // The embers' places are turned by hand with this angle, while the blocks themselves
            // take the yaw; both must use the same one, or embers would lie beside their board.
            const float turn = yawRadians(board.yaw);
            for (s32 i = 0; i != 7; i++) { // here and there along it
                // Multiples and remainders scatter the embers without chance, so each build puts
                // them in the same places. For i = 2, 74 / 97 - 0.45 is about 0.31, or some 530
                // along a board of 1700. The seven values stay between -0.45 and 0.46 of the
                // length, just inside its ends.
                const float along = board.length * (static_cast<float>(i * 37 % 97) / 97 - 0.45f),
                            aside = static_cast<float>(i * 53 % 140) - 70;
                // Along the board means (sin, cos) and across it (cos, -sin) in x and z; at yaw 0
                // these are plain z and plain x. Across, the seven values run from -70 to 55,
                // within the board's half width of 95.
                burnt({board.at.x + along * std::sin(turn) + aside * std::cos(turn),
                       board.at.z + along * std::cos(turn) - aside * std::sin(turn)},
                      26 + static_cast<float>(i * 17 % 30), 30 + static_cast<float>(i * 29 % 60), 50, 10,
                      i % 3 ? EMBERS : GLOWING_ASH, board.yaw);
            }
        }
        motel::putUpFlames(mRoom, {-4700, 2050}, 40, 520, AFTER_FIRE);
        motel::putUpFlames(mRoom, {-4550, 7150}, 40, 640, AFTER_FIRE);
        motel::putUpFlames(mRoom, {-3250, 8700}, 40, 460, AFTER_FIRE);
        // Nobody gets into the driveway.
        for (const auto& [aside, size] :
             {std::pair{-640.0f, 820.0f}, {-330.0f, 640.0f}, {0.0f, 900.0f}, {330.0f, 700.0f}}) {
            // The four stand between 640 south and 330 north of the driveway's middle, inside the
            // gate's width of 1500.
            motel::putUpFlames(mRoom, {EAST - 40, DRIVEWAY_Z + aside}, 0, size, AFTER_FIRE);
        }
    }

    /// Its upper storey, and the windows of both.
    void addMotel() {
        constexpr float TOP = 6600, DEEP = 300;
        // The upper storey stands outside the outline, behind the wall's line, so it takes nothing
        // from the room's ground.
        addBox(mRoom, {WEST - DEEP, SOUTH - 1200}, {WEST, NORTH + DEEP}, 3600, TOP - 3600, PLASTER);
        addBox(mRoom, {WEST, NORTH}, {EAST + 1200, NORTH + DEEP}, 3600, TOP - 3600, PLASTER);
        // The roof closes the walls at TOP and juts 700 out over the balcony.
        addBox(mRoom, {WEST - DEEP, SOUTH - 1200}, {WEST + 700, NORTH + DEEP}, TOP, 160, BOARDS);
        addBox(mRoom, {WEST, NORTH - 700}, {EAST + 1200, NORTH + DEEP}, TOP, 160, BOARDS);
        const auto window = [this](Wall wall, float at, float above) {
            mRoom.panels.push_back({.wall = wall,
                                    .at = at,
                                    .above = above,
                                    .width = 1100,
                                    .height = 1000,
                                    .finish = GLASS,
                                    .frameFinish = BOARDS});
        };
        for (const float z : {-1900.0f, 4300.0f}) {
            // Panels want the distance from the wall's first corner: z -1900 becomes 3400 on the
            // west wall. On the north wall WEST is subtracted in the same way.
            window(WALL_OF_MOTEL, z - SOUTH, 900);
        }
        for (const float x : {-4950.0f, -1400.0f}) {
            window(WALL_NORTH, x - WEST, 900);
        }
        for (const float z : motel::WINDOWS_WEST) {
            // The upper windows sit 900 above the balcony's floor, as the lower ones sit 900 above
            // the street.
            motel::putUpFrontWindow(mRoom, {{WEST, z}, BALCONY + 900, motel::FrontFaces::EAST});
        }
        for (const float x : motel::WINDOWS_NORTH) {
            motel::putUpFrontWindow(mRoom, {{x, NORTH}, BALCONY + 900, motel::FrontFaces::SOUTH});
        }
    }

    /// Three fronts, each higher than the house behind it.
    void addShops() {
        // The three fronts join without gaps from z -3300 to 7600. That leaves the gates to the
        // gas station and the driveway free, which end at -3600 and begin at 7850.
        constexpr struct {
            float south, north, height;
            u32 paint, sign;
        } SHOPS[] = {{-3300, 300, 4700, color(168, 92, 64), color(226, 206, 160)},
                     {300, 3700, 4300, color(98, 122, 118), color(210, 120, 60)},
                     {3700, 7600, 5000, color(190, 160, 104), color(96, 50, 40)}};
        for (const auto& shop : SHOPS) {
            const Finish front = {
                .pattern = Pattern::PLANKS, .color = shop.paint, .other = color(60, 46, 38), .size = 240};
            // The window goes south of the middle and the door north of it. In the first shop the
            // middle is -1500, the window's -2250 and the door's -800.
            const float middle = (shop.south + shop.north) / 2;
            addBox(mRoom, {EAST - 60, shop.south}, {EAST + 200, shop.north}, 0, shop.height, front);
            // The sign reaches 10 into the front and stands out 60 from it. It begins at 2950,
            // clear of the awning that ends at 2740.
            addBox(mRoom, {EAST - 120, shop.south + 500}, {EAST - 50, shop.north - 500}, 2950, 620,
                   {.color = shop.sign});
            addBox(mRoom, {EAST - 900, shop.south + 100}, {EAST, shop.north - 100}, 2650, 90, BOARDS);
            addBox(mRoom, {EAST - 70, middle - 750}, 60, 1300, 700, 1300, GLASS);
            // The boards' outer face lies 5 before that of the glass; at the same depth the two
            // would compete for the same surface.
            addBox(mRoom, {EAST - 90, middle - 750}, 30, 1340, 1250, 90, BOARDS); // boarded up
            addBox(mRoom, {EAST - 70, middle + 700}, 60, 950, 0, 2050, SHOP_DOOR);
            addBox(mRoom, {EAST - 100, middle + 700}, 50, 1050, 900, 160, BOARDS);
            for (const float z : {shop.south + 180, shop.north - 180}) {
                // The posts end at 2650, the awning's underside.
                addBox(mRoom, {EAST - 840, z}, 110, 110, 0, 2650, POST, true);
            }
        }
    }

    /// A tube under a shade.
    void addTube(PlanPoint at, bool isAlongX, float above, float length, bool isShot = false) {
        // The length goes to the axis along which the tube lies, the thickness of 90 to the other
        // one.
        const float width = isAlongX ? length : 90, depth = isAlongX ? 90 : length;
        const auto tube = [&](const Finish& finish, PlanStates states) {
            mRoom.props.push_back(block(at.x, at.z, width, depth, 70, finish,
                                        {.above = above, .blocks = false, .states = states}));
        };
        // A tube that is shot exists twice: one with the usual finish before the fire, and a dull
        // one in the same place after it. Its light, below, is likewise limited to the time
        // before, or the dead tube would go on lighting the walkway.
        tube(lit(), isShot ? BEFORE_FIRE : PlanStates{0});
        if (isShot) {
            tube(LAMP, AFTER_FIRE);
        }
        addBox(mRoom, at, width + 50, depth + 50, above + 70, 40, STEEL);
        // The light hangs 60 below the tube, out of its body and away from the shade above it.
        shine(at, above - 60, 1, isShot ? BEFORE_FIRE : PlanStates{0});
    }
    void addGlobe(PlanPoint at, float above) {
        mRoom.props.push_back(globe(at.x, at.z, 90, lit(), {.above = above, .blocks = false}));
        // Globes hang close to a wall, so their light moves 250 into the open: east for those at
        // the west wall, south for those at the north wall. The globe at (-6910, 6660) shines from
        // x -6660; the one at (-4140, 10930) from z 10680.
        shine({at.x + (at.x < -6000 ? 250.0f : 0.0f), at.z - (at.z > 10700 ? 250.0f : 0.0f)}, above, 0.7f, 0);
    }
    Finish lit() const { return mIsNight ? SHINING : LAMP; }
    // By day no light is added, so callers needn't ask for the hour.
    void shine(PlanPoint at, float above, float power, PlanStates states) {
        if (mIsNight) {
            addLight(mRoom, at, above, color(255, 206, 140), power, 1300, 6500).states = states;
        }
    }
    /// Where the game lets them shine by night.
    void addLamps() {
        constexpr float UNDER_BALCONY = 2835;
        addTube({-1530, 10010}, true, UNDER_BALCONY, 1200);
        addTube({-6010, CAR_PARK_Z}, false, UNDER_BALCONY, 1200, true);
        addTube({-6010, -3545}, false, UNDER_BALCONY, 1210);
        // Over the ways out
        for (const auto& [x, z, above] :
             {std::tuple{-160.0f, 8575.0f, 2915.0f}, {-300.0f, -4355.0f, 3185.0f}}) {
            addTube({x, z}, false, above, 500);
            // The arm starts at 110 above the tube's underside, which is where the shade ends (70
            // + 40), and runs east to the wall that holds it.
            addBox(mRoom, {x, z - 30}, {EAST, z + 30}, above + 110, 60, STEEL);
        }
        for (const PlanPoint at : {PlanPoint{-4140, 10930}, {-6910, 10650}, {-6910, 6660}, {-6910, -3150}}) {
            addGlobe(at, 1700);
        }
        // These two belong to the upper storey, 1650 above the balcony's floor.
        addGlobe({-3150, 10920}, 4850);
        addGlobe({-6930, 5150}, 4850);
    }

    /// Somebody wanted to keep something out.
    void addSouthEnd() {
        constexpr Finish CLOTH = {.color = color(150, 124, 88)};
        putUpCar(mRoom, {.at = {-3300, SOUTH + 750}, .yaw = 1024, .paint = color(120, 70, 44)});
        // A stack of 4, 3 and 2. Each row starts 230 further east, about half a step of 470, so
        // that its pieces rest on the joints below: the first row starts at x -1100, the second at
        // -870. The last argument is true for the bottom row alone.
        for (s32 row = 0; row != 3; row++) {
            for (s32 i = 0; i != 4 - row; i++) {
                const float x = -1100 + 470 * static_cast<float>(i) + 230 * static_cast<float>(row);
                addBox(mRoom, {x, SOUTH + 250}, 450, 420, 230 * static_cast<float>(row), 225, CLOTH,
                       row == 0);
            }
        }
    }

    /// A drum in which something still burns.
    void addSmoke() {
        mRoom.props.push_back(pillar(SMOKE.x, SMOKE.z, 300, 640, RUST));
        // The embers lie on the drum's top at 640, with a smaller radius, so a rim of rust stays
        // visible round them.
        mRoom.props.push_back(pillar(SMOKE.x, SMOKE.z, 250, 12, EMBERS, {.above = 640, .blocks = false}));
    }

    void addIceMachine() {
        addBox(mRoom, ICE, 1150, 700, 0, 1750, WHITE_PAINT, true);
        // The machine's front lies 350 before its middle. Panel, flap and handle are each set a
        // little further out, so that each shows before the one behind it.
        addBox(mRoom, {ICE.x, ICE.z - 352}, 1000, 10, 1250, 360, BLUE_PAINT);
        addBox(mRoom, {ICE.x, ICE.z - 356}, 760, 14, 620, 470, STEEL);
        addBox(mRoom, {ICE.x, ICE.z - 370}, 500, 60, 980, 50, DARK);
    }

    RoomPlan& mRoom;
    bool mIsNight;
};

// --- Views. The game counts on 2 after the scene, on 8 for the smoke, and on 10 to 13 in the scene.

constexpr u8 VIEW_SMOKE = 8;

/// Along the street, and along the walkway below the balcony.
void _addViews(RoomPlan& room) {
    // Heights come in as positive numbers and are negated here, since y grows downward. All these
    // views look at a point 1100 above the ground.
    const auto look = [&room](u8 number, PlanPoint from, PlanPoint at, float high, s32 zoom = 250) {
        room.views.push_back(
            {.number = number, .from = {from.x, -high, from.z}, .at = {at.x, -1100, at.z}, .zoom = zoom});
    };
    constexpr float STREET = -2300, WALKWAY = -6000, OPEN = 2950, BELOW_BALCONY = 2750;
    look(2, {STREET, 2900}, {STREET, -2600}, OPEN);
    look(3, {STREET, -5400}, {STREET, 100}, OPEN, 218);
    look(4, {STREET, -1250}, {STREET, 4250}, OPEN);
    look(VIEW_SMOKE, {-4000, 2500}, {-2250, 8400}, BELOW_BALCONY);
    look(7, {WALKWAY, 3200}, {WALKWAY, -1800}, BELOW_BALCONY);
    look(6, {WALKWAY, -2600}, {WALKWAY, 2400}, BELOW_BALCONY);
    look(5, {WALKWAY, 2700}, {WALKWAY, 7700}, BELOW_BALCONY);

    // The line between walkway and street, cut into stretches. Both sides of a stretch must agree
    // with the cuts across, above: between CORNER and LAST the walkway shows 5 and the street 4.
    const auto along = [&room](float south, float north, u8 west, u8 east) {
        changeViewAtX(room, POSTS, south, north, west, east);
    };
    // Parts of the street and of the walkway. They meet at posts: nobody crosses two ends at once, which
    // would leave a view behind her.
    constexpr float SECOND = POSTS_AT[1], MIDDLE = POSTS_AT[2], THIRD = POSTS_AT[3], CORNER = POSTS_AT[4],
                    LAST = POSTS_AT[5];
    // The view for the north comes first, then the one for the south. From south to north the
    // street shows 2, 3, 4 and 8, with cuts at z -1700, 2900 and 7200; the walkway shows 7, 6 and
    // 5, with cuts at 700 and 5600.
    changeViewAtZ(room, SECOND, POSTS, EAST, 3, 2);
    changeViewAtZ(room, THIRD, POSTS, EAST, 4, 3);
    changeViewAtZ(room, LAST, POSTS, EAST, VIEW_SMOKE, 4);
    changeViewAtZ(room, MIDDLE, WEST, POSTS, 6, 7);
    changeViewAtZ(room, CORNER, WEST, POSTS, 5, 6);
    along(SOUTH, SECOND, 7, 2);
    along(SECOND, MIDDLE, 7, 3);
    along(MIDDLE, THIRD, 6, 3);
    along(THIRD, CORNER, 6, 4);
    along(CORNER, LAST, 5, 4);
    along(LAST, NORTH, 5, VIEW_SMOKE);
}

// --- What is said

void _addTexts(RoomPlan& room) {
    // This has to come before the texts: indexing a vector doesn't enlarge it. _byDay and _byNight
    // also write into these slots later.
    room.captions.resize(CAPTIONS);
    say(room, CAPTION_ROOM_1, "Number 1 isn't locked. Something hums\nbehind it.");
    say(room, CAPTION_ROOM_2,
        {kesraSays("Number 2. The chain has been torn out of\nthe frame.", {.cue = CUE_CREAK})});
    // Another text when she tries it again
    room.captions[CAPTION_ROOM_3_LOCKED] = {.head = {.kind = CAP_COMMAND_COUNTED,
                                                     .flags = CAP_COMMAND_COUNTS_IN_FLAG,
                                                     .maximum = 1,
                                                     .flagLow = GAME_FLAG_MOTEL_ROOM_3_TEXT_SEEN},
                                            .texts = {kesraSays("Number 3. Locked, and nobody answers."),
                                                      kesraSays("Number 3 is still locked.", {.key = 1})}};
    room.captions[CAPTION_ROOM_4_LOCKED] = {
        .head = {.kind = CAP_COMMAND_COUNTED,
                 .flags = CAP_COMMAND_COUNTS_IN_FLAG,
                 .maximum = 1,
                 .flagLow = GAME_FLAG_MOTEL_ROOM_4_TEXT_SEEN},
        .texts = {kesraSays("Number 4. Somebody has hung out \"Do not\ndisturb\"."),
                  kesraSays("I won't disturb number 4.", {.key = 1})}};
    say(room, CAPTION_ROOM_3_OPENS, {kesraSays("The master key turns in number 3.", {.cue = CUE_LOCK})});
    say(room, CAPTION_ROOM_4_OPENS, {kesraSays("The master key turns in number 4.", {.cue = CUE_LOCK})});
    say(room, CAPTION_SHOPS, "\"Back in five minutes.\" In each of them.");
}

void _addActions(RoomPlan& room) {
    // The spot ends at z 10370, exactly at the machine's front. TO_ROOM hands the look to the
    // room, which is why the caption for it differs between day and night.
    addLook(room, {ICE.x, ICE.z - 800}, 1200, 900, CAPTION_ICE, 0, TO_ROOM);
    // No side is given, as the drum stands free and can be looked at from all round.
    addLook(room, SMOKE, 1900, 1900, CAPTION_SMOKE);
    addLook(room, {EAST - 500, 2000}, 900, 9000, CAPTION_SHOPS, 1024);
}

RoomPlan _room(u8 stage) {
    RoomPlan room = {.stage = stage, .area = area::SaltreachMainStreet};
    room.outline = {{WEST, SOUTH}, {WEST, NORTH}, {EAST, NORTH}, {EAST, SOUTH}};
    // The street has no ceiling; the sky is set by _byDay and _byNight.
    room.height = 0;
    room.unseenWalls = {WALL_SOUTH};
    room.floor = SAND;
    room.walls = PLASTER;
    room.footsteps = {{"BoardsFootstepSounds", STEPS_ON_BOARDS}};
    room.steps = STEPS_ON_SAND;
    const auto door = [&room](u8 entry, Wall wall, float at, area::Area to, u8 toEntry, u8 view) {
        room.doors.push_back(
            {.wall = wall, .at = at, .entry = entry, .toArea = to, .toEntry = toEntry, .view = view});
        // The pointer holds until the next door is added, as the vector may then move its
        // elements. So the callers below use it within the same statement and don't keep it.
        return &room.doors.back();
    };
    const auto gate = [](PlanDoor* way) {
        way->width = 1500;
        way->height = 2500;
        way->leaf = GATE;
        way->frame = STEEL;
    };
    // The last number is the view she arrives in, and it must suit the stretches in _addViews:
    // entry 2 opens onto the walkway at z 2450, between 700 and 5600, hence 6. Entry 3 is in the
    // street north of 7200, hence the smoke's view.
    gate(door(1, WALL_OF_SHOPS, NORTH - GAS_STATION_Z, area::SaltreachGasStation, 2, 2));
    // The west wall counts from SOUTH, the shops' wall from NORTH, because the outline runs round
    // the room.
    gate(door(2, WALL_OF_MOTEL, CAR_PARK_Z - SOUTH, area::SaltreachParkingLot, 1, 6));
    gate(door(3, WALL_OF_SHOPS, NORTH - DRIVEWAY_Z, area::SaltreachDriveway, 1, VIEW_SMOKE));
    door(4, WALL_OF_MOTEL, ROOM_1_Z - SOUTH, area::SaltreachMotelRoom1, 1, 7)->leaf = ROOM_DOOR;
    door(5, WALL_OF_MOTEL, ROOM_2_Z - SOUTH, area::SaltreachMotelRoom2, 1, 5)->leaf = ROOM_DOOR;
    door(6, WALL_OF_MOTEL, ROOM_3_Z - SOUTH, area::SaltreachMotelRoom3, 1, 5)->leaf = ROOM_DOOR;
    door(7, WALL_NORTH, ROOM_4_X - WEST, area::SaltreachMotelRoom4, 1, VIEW_SMOKE)->leaf = ROOM_DOOR;
    Street(room, stage == STAGE_SALTREACH_NIGHT).build();
    _addViews(room);
    _addTexts(room);
    _addActions(room);
    return room;
}

// --- By day

RoomPlan _byDay() {
    RoomPlan room = _room(STAGE_SALTREACH);
    room.sky = Sky::DESERT_DAY;
    room.ambient = {0.42f, 0.41f, 0.4f};
    addSunInPictures(room, {9000, -16000}, 24000);
    const auto addSceneView = [&room](u8 number, Point from, Point at, s32 zoom) {
        room.views.push_back({.number = number, .from = from, .at = at, .zoom = zoom});
    };
    // The scene's views belong to the day alone. By night number 13 is taken by the street's view
    // 2 after the fire.
    addSceneView(10, {-1500, -1500, -400}, {-2300, -1250, -2100}, 230);
    addSceneView(11, {-3400, -700, -1700}, {-2250, -1250, 1455}, 230);
    addSceneView(12, {-2800, -1700, -3700}, {-2150, -900, 900}, 230);
    addSceneView(13, {-5000, -2100, 900}, {-2600, -700, -2300}, 200);
    // A strip across the whole width, from z -2500 to -2100, that answers without a button. She
    // can't walk north from the gas station without crossing it.
    room.actions.push_back({.middle = {(WEST + EAST) / 2, -2300},
                            .width = EAST - WEST,
                            .depth = 400,
                            .control = DIRECTION_ACTION_ROOM | DIRECTION_CONTROL_WITHOUT_BUTTON,
                            .parameter0 = ACTION_FIRST_VISIT});
    room.captions[CAPTION_NO_ICE].texts = {
        kesraSays("An ice machine. It hums away, and nobody\nis thirsty.")};
    room.captions[CAPTION_SMOKE].texts = {
        kesraSays("Rags and oil. Somebody has lit this to be\nseen, and not long ago.")};
    room.rewards = {{.variant = 1,
                     .items = {INVENTORY_ITEM_RECOVERY_1, INVENTORY_ITEM_9MM_PB},
                     .forMedicineWheel = INVENTORY_ITEM_COLA}};
    return room;
}
const RoomContent _gByDay(_byDay);

// --- By night

constexpr u8 THING_ICE = 27;

/// Each street view again, as it looks after the fire. The game has their numbers.
void _addPicturesAfterFire(RoomPlan& room) {
    constexpr u8 LATER = 11, LAST = 24;
    std::vector<u8> map(LAST);
    // At first each number stands for itself, at the index one below it. Views that get no later
    // picture keep that entry.
    std::iota(map.begin(), map.end(), u8{1});
    // A copy, because the loop adds to room.views, and growing that vector would invalidate
    // iterators into it. It also keeps the new views from being doubled in turn.
    const std::vector<PlanView> before = room.views;
    for (PlanView view : before) {
        // View 8 has index 7 and becomes 19. The seven views of _addViews take the numbers 13 to
        // 19.
        map[view.number - 1u] = static_cast<u8>(view.number + LATER);
        view.number = map[view.number - 1u];
        view.state = 2;
        room.views.push_back(view);
    }
    // Dunmo's
    constexpr u8 VIEW_DUNMO = 9;
    // This view isn't among those of _addViews, so the loop doesn't reach it; its entry and its
    // picture, 20, are added by hand.
    map[VIEW_DUNMO - 1] = VIEW_DUNMO + LATER;
    room.views.push_back({.number = VIEW_DUNMO + LATER,
                          .from = {-5000, -1700, 900},
                          .at = {-3500, -1150, 2650},
                          .zoom = 230,
                          .state = 2});
    // An empty map and then the same one twice, in step with the one state before the fire and the
    // two after it.
    room.viewMaps = {{}, map, map};
}

void _addTalks(RoomPlan& room) {
    const auto dunmo = [](std::string_view text) {
        return CaptionText{.text = text, .speaker = CAPTION_DUNMO};
    };
    // One caption holds the whole talk, and its texts follow in this order.
    room.captions[CAPTIONS_DUNMO].texts = {
        dunmo("Still on your feet. Good. That thing went\nthrough the driveway like a train."),
        dunmo("Your soldier is on his feet, too. He waits in\nmy garage."),
        dunmo("The driveway burns. Go by the saloon's\nkitchen, and round the tower."),
        dunmo("I'll stay and count the barrels that\nhaven't gone up yet."),
        {.text = "", .cue = 1, .minFrames = 1}};
    room.captions[CAPTION_DRIVEWAY_BURNS].texts = {
        kesraSays("It burns from wall to wall. I'd rather go\nby the saloon's kitchen.")};
    room.captions[CAPTION_SMOKE].texts = {
        kesraSays("Still warm. It is the only thing here that\nhasn't changed.")};
    room.captions[CAPTION_NO_ICE].texts = {kesraSays("Ice. I don't need any.")};
    // As long as she has a bag there is no other.
    room.captions[CAPTION_ICE] = {
        .head = {.kind = CAP_COMMAND_BY_OBJECTS, .firstObject = THING_ICE, .objectCount = 1},
        .texts = {kesraSays("One bag at a time. It melts in my hands.\nRun!"),
                  {.text = "A bag of ice. It won't last long.",
                   .key = 1,
                   .speaker = CAPTION_KESRA,
                   .actionId = THING_ICE}}};
}

RoomPlan _byNight() {
    RoomPlan room = _room(STAGE_SALTREACH_NIGHT);
    room.sky = Sky::DESERT_NIGHT;
    room.ambient = {0.06f, 0.068f, 0.1f};
    // Embers
    addLight(room, {-4500, 1700}, 900, color(255, 140, 70), 0.7f, 900, 4200).states = AFTER_FIRE;
    // The light stands 500 inside the driveway's gate, before the four flames that addFire puts
    // there.
    addLight(room, {EAST - 500, DRIVEWAY_Z}, 1000, color(255, 132, 58), 1.1f, 900, 5200).states = AFTER_FIRE;
    // It needs the views that _room has added, and nothing may add street views after it, or they
    // would have no picture after the fire.
    _addPicturesAfterFire(room);
    _addTalks(room);
    // The bag lies at the middle of the machine, so its place moves with ICE.
    addThings(room, {{.number = THING_ICE,
                      .kind = INVENTORY_COLLECTION_ID_ICE_BAG,
                      .at = {ICE.x, ICE.z},
                      .state = AREA_OBJECT_PLACE_PROMPT | AREA_OBJECT_PRESENT}});
    room.hints = {
        {OBJECTIVE_NIGHT_MAIN_STREET_SEEN,
         "The driveway burns. Darro waits in the garage:\nby the kitchen, the water tower, the factory."}};
    // Two variants get the same reward. The braces make both entries u8, so the list has one type
    // and no number is narrowed.
    for (const u8 variant : {u8{3}, u8{7}}) {
        room.rewards.push_back({.variant = variant,
                                .items = {INVENTORY_ITEM_RECOVERY_2, INVENTORY_ITEM_BUCKSHOT},
                                .forMedicineWheel = INVENTORY_ITEM_MP_BOOST_1});
    }
    return room;
}
const RoomContent _gByNight(_byNight);

// --- What she does in the scene: she stops, listens, and looks about for a long time, which the scene
// shortens

RecordArrays _listen() {
    constexpr PersonPose READY = {.right = {.forward = 30, .out = 10, .bend = 62},
                                  .left = {.out = 10, .bend = 30}};
    // It starts as a copy of READY, so the arms stay as they are and only hips, chest and head
    // turn.
    PersonPose listens = READY;
    listens.hips = {0, 20, -10};
    listens.chest = {-4, -8, 0};
    listens.head = {-10, -24, 0};
    // The same pose twice in a row keeps her still between the two.
    return personClip({{0, READY}, {8, listens}, {30, listens}}, CLIP_HOLDS);
}
RecordArrays _lookRound() {
    PersonPose left = {.hips = {0, 40, -20},
                       .right = {.forward = 46, .out = 10, .bend = 58},
                       .left = {.forward = 24, .out = 12, .bend = 60}};
    left.waist = {6, -14, 0};
    left.chest = {6, -18, 0};
    left.head = {-8, -36, 0};
    // The copy keeps hips and arms; the turns of waist, chest and head change sign, from -14, -18
    // and -36 to 14, 18 and 36. She looks to the other side without moving her feet or hands anew.
    PersonPose right = left;
    right.waist = {6, 14, 0};
    right.chest = {6, 18, 0};
    right.head = {-12, 36, 0};
    return personClip({{0, left}, {42, left}, {36, right}, {72, right}}, CLIP_HOLDS);
}
const ClipContent _gClips[] = {{"saltreach_main_street_animation_03BF0", _listen},
                               {"saltreach_main_street_animation_03F84", _lookRound}};

// --- Smoke, below the lamps' flares on the room's page of effects

void _addSmoke(DiscBuilder& discs) {
    constexpr EffectStrip PUFFS = {704, 0, 128, 48, 48, 10, 5};
    constexpr u16 PALETTE = 0x4383, ROWS = 48;
    TexelPage page;
    // The page is painted once, before the loop, and both stages get the same pixels.
    paintCells(page, PUFFS, artSmoke);
    for (const u8 stage : {u8{STAGE_SALTREACH}, u8{STAGE_SALTREACH_NIGHT}}) {
        // The folder is worked out from the area's number, times 100 and plus 1, so that area 4
        // would give 401. Day and night differ in the archive alone.
        const DiscPlace file = {.archive = stage, .folder = 100 * area::SaltreachMainStreet + 1, .file = 0};
        // Two bands of 48 rows go out one after the other, 96 in all, starting at the strip's
        // first row. A strip with more rows would need more steps here.
        for (u16 row = PUFFS.v; row != PUFFS.v + 2 * ROWS; row += ROWS) {
            discs.addChunk(file, page.rowsChunk(PUFFS.page, row, ROWS));
        }
        discs.addChunk(file, clutChunk(PALETTE, tintedShades({4, 4, 4})));
    }
}
const DiscContent _gSmoke(_addSmoke);

// --- Sounds and saved games

/// Doors, chains, keys, and the ice machine.
SoundRows _makeSounds() {
    using namespace sounds;
    // Rows 8 and 12 are the ones the captions ask for through CUE_CREAK and CUE_LOCK. Day and
    // night each get their own copy and add to it.
    return {{5, growl(190, 420) + later(300, clack(380))},
            {8, growl(150, 500)},
            {9, click(700)},
            {10, click(900) + later(180, clack(520))},
            {12, clack(640) + later(110, clack(560))},
            {13, repeated(3, 70, clack(900)) + later(240, thud(120, 200))}};
}
/// Tiles slide off a roof; it roars.
const SoundBankContent _gSoundsByDay([] {
    using namespace sounds;
    SoundRows rows = _makeSounds();
    rows.push_back({14, growl(84, 900) + scream(420, 260, 700)});
    rows.push_back({15, repeated(4, 150, clack(300)) + later(700, thud(90, 300))});
    return roomSounds(STAGE_SALTREACH, area::SaltreachMainStreet, rows);
});

const SoundBankContent _gSoundsByNight([] {
    using namespace sounds;
    constexpr u8 WIND = 126, FIRE = 127;
    Sound fire = flames(1500);
    // The fire has to go on for as long as she is there, so the sound is changed to loop before it
    // goes into its row.
    fire.loops = true;
    SoundRows rows = _makeSounds();
    rows.push_back({WIND, at(56, roar(360, 1.5f))});
    rows.push_back({FIRE, at(70, fire)});
    return roomSounds(STAGE_SALTREACH_NIGHT, area::SaltreachMainStreet, rows);
});

std::vector<SavedGame> _makeGames() {
    // The night's place is by the parking lot's gate: warp 2 is its entry and 6 its view. Room
    // state 2 is one of those after the fire, so the view keeps its ordinary number and the map in
    // _addPicturesAfterFire leads to picture 17.
    return {{.card = "desert",
             .name = "the main street",
             .location = placeIn(STAGE_SALTREACH, area::SaltreachMainStreet, {.view = 2}),
             .flags = flagsAfterTower()},
            {.card = "night",
             .name = "the main street after the fire",
             .location = placeIn(STAGE_SALTREACH_NIGHT, area::SaltreachMainStreet,
                                 {.view = 6, .roomState = 2, .warp = 2, .variant = 2}),
             .weapon = INVENTORY_ITEM_M4A1_RIFLE,
             .items = {INVENTORY_COLLECTION_ID_BRONCO_MASTERKEY},
             .flags =
                 flagsAfter(flagsAfterTower(), {{GAME_FLAG_STORY_CHAPTER, CHAPTER_NIGHT},
                                                GAME_FLAG_NIGHT_GARAGE_FUEL_PROGRESS,
                                                {GAME_FLAG_NIGHT_GAS_STATION_PROGRESS, 2},
                                                {GAME_FLAG_NIGHT_MOTEL_ROOM_6_SLEPT, 2},
                                                GAME_FLAG_NIGHT_MOTEL_BALCONY_SCENE_SEEN,
                                                GAME_FLAG_BURNER_DEFEATED,
                                                {GAME_FLAG_COMPANION_1_SCHEDULE, DARRO_GARAGE},
                                                {GAME_FLAG_CURRENT_OBJECTIVE, OBJECTIVE_NIGHT_BURNER_MET}})}};
}
const SavedGameContent _gGames(_makeGames);

} // namespace
