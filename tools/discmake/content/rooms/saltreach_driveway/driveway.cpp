// The driveway, by day and by night: a lane from the main street in the west to the factory in the east. Half
// way a shaft leads down to the water hole, too steep without a rope. The game draws the light of three
// tubes.
#include "discmake/content/figures/kit/person.h"
#include "discmake/content/rooms/kit/looks/furniture.h"
#include "discmake/content/rooms/kit/usual_rows.h"
#include "discmake/content/sounds/sound_banks.h"
#include "discmake/games/saved_games.h"
#include "gameplay/areas/room.h"
#include "main/memory/objectives.h"
#include "main/memory/place_in.h"
#include "main/memory/story_flags.h"
#include "stages/saltreach/saltreach_areas.h"

#include <algorithm>
#include <cmath>

namespace {

// East is towards greater x and north towards greater z. Heights count upwards in props and
// panels, but downwards in the y of views and tubes.
constexpr float WEST = -10250, EAST = 5830;
constexpr float SHAFT_WEST = -500, SHAFT_EAST = 900, SHAFT_END = 4600, SHAFT_DEEP = 1770;
constexpr float NORTH = 2100, SOUTH = -900;             // of the eastern part
constexpr float STREET_NORTH = 0, STREET_SOUTH = -2900; // and of the western one
// Places in room.outline: wall n runs from corner n to the next one. The outline has 12 corners,
// so 12 is the first of innerWalls. A corner more or less shifts these numbers and the plain ones
// in Lane::build().
enum Wall : u32 {
    WALL_OF_STREET,
    WALL_OF_SHAFT = 5,
    WALL_OF_FACTORY = 8,
    WALL_OVER_DESERT,
    EDGE_OF_SHAFT = 12
};

/// In the room's other state three of the pictures are others.
enum View : u8 {
    // The numbers 6, 9 and 10 are left out here because the second state's pictures take them, and
    // by night they stand for other views than by day.
    VIEW_SHAFT = 1,
    VIEW_STREET,
    VIEW_BEND,
    VIEW_MIDDLE,
    VIEW_FACTORY,
    VIEW_BEAM = 7,
    VIEW_SCENE,
};

// Day and night share these places. The rope and the bats get their texts in _byDay(), Brask and
// the burning street in _byNight(), and the others in _room().
enum Caption : u8 {
    CAPTION_TOO_STEEP = 1,
    CAPTION_BOLTED,
    CAPTION_ROPE,
    CAPTION_BATS,
    CAPTION_BRASK_COMES,
    CAPTION_STREET_BURNS,
    CAPTION_POST,
    CAPTION_CRATES,
    CAPTION_FACTORY_OPENS,
    CAPTION_DESERT,
    CAPTIONS,
};

constexpr Finish CONCRETE = {
    .pattern = Pattern::PANELS, .color = color(146, 136, 120), .other = color(92, 84, 74), .size = 1300};
constexpr Finish RUST = {.color = color(122, 70, 44), .gloss = 0.1f};
constexpr Finish STEEL = {.pattern = Pattern::PANELS,
                          .color = color(98, 104, 104),
                          .other = color(56, 60, 62),
                          .size = 525,
                          .gloss = 0.2f};
constexpr Finish ROPE = {.color = color(176, 164, 138), .gloss = 0.2f};
constexpr Finish OAK = {
    .pattern = Pattern::PLANKS, .color = color(126, 94, 62), .other = color(70, 52, 36), .size = 200};

// Puts the fixed things of the lane into a plan that already has its outline. It holds a reference
// to that plan, so it must not outlive it; _room() uses it as a temporary within one statement.
// The states it is given apply to the rope's parts and to nothing else.
class Lane {
public:
    explicit Lane(RoomPlan& room, PlanStates withRope) : mRoom(room), mWithRope(withRope) {}

    void build() {
        addShaft();
        addRope();
        // A beam from wall to wall, with a tube below it
        addBox(mRoom, {-3960, 600}, 180, 3400, 2200, 200, RUST);
        // Centred over the middle one of the three tubes, which runs from z = 140 to 890 at a
        // height of 2070. It has to move along with that tube.
        addBox(mRoom, {-3960, 515}, 60, 900, 2110, 50, STEEL);
        // What is left of deliveries, in the corners: along the walls something may come running.
        putUp(mRoom, Furniture::CRATES, {.wall = 11, .at = 5350});
        // Measured from the wall's first corner: wall 1 begins at WEST, so these barrels stand at
        // x = -9800. Wall 9 begins at EAST, so 450 there is x = 5380.
        putUp(mRoom, Furniture::BARRELS, {.wall = 1, .at = 450});
        putUp(mRoom, Furniture::CRATES, {.wall = 3, .at = 600});
        putUp(mRoom, Furniture::CRATES, {.wall = 7, .at = 4300});
        putUp(mRoom, Furniture::PIPES, {.wall = 7, .at = 1200});
        putUp(mRoom, Furniture::BARRELS, {.wall = WALL_OVER_DESERT, .at = 450});
    }

private:
    void addShaft() {
        constexpr float EDGE = 350;
        // The slope drops from 350 below the lane at its southern end to SHAFT_DEEP at its
        // northern one; isNorthward makes the two heights apply in that direction.
        mRoom.banks = {{.from = {SHAFT_WEST, NORTH},
                        .to = {SHAFT_EAST, SHAFT_END},
                        .west = -EDGE,
                        .east = -SHAFT_DEEP,
                        .finish = CONCRETE,
                        .surface = 0,
                        .isNorthward = true}};
        // The gate at the foot of the shaft, in the middle of the end wall. It stands on the deep
        // floor at -1770, so with its height of 1600 it ends at -170, still below the lane.
        mRoom.panels.push_back({.wall = WALL_OF_SHAFT,
                                .at = (SHAFT_EAST - SHAFT_WEST) / 2,
                                .above = -SHAFT_DEEP,
                                .width = 1050,
                                .height = 1600,
                                .finish = STEEL,
                                .frame = 110,
                                .frameFinish = RUST});
        for (const float x : {SHAFT_WEST - 90, SHAFT_EAST + 90}) {
            addBox(mRoom, {x, NORTH - 90}, 180, 180, 0, 900, CONCRETE, true);
        }
        mRoom.props.push_back(pillar(POST.x, POST.z, 75, 720, RUST));
        // The cap needs no blocking of its own, since the post beneath it already blocks.
        mRoom.props.push_back(pillar(POST.x, POST.z, 120, 60, RUST, {.above = 720, .blocks = false}));
    }

    /// From the post over the edge, and down.
    void addRope() {
        constexpr float ABOVE = 130, STEP = 200;
        mRoom.props.push_back(
            pillar(POST.x, POST.z, 105, 150, ROPE, {.above = 300, .blocks = false, .states = mWithRope}));
        // The level part, from the post at x = -900 to x = 200, the middle of the shaft. A box is
        // placed by its middle, hence half the sum for x and the difference for the width.
        addBox(mRoom, {(POST.x + 200) / 2, NORTH - 110}, 200 - POST.x, 45, ABOVE, 45, ROPE, false, 0,
               mWithRope);
        // Twelve level pieces, from z = 2040 to 4240, follow the slope by lying lower one after
        // the other. Each is 40 longer than the step, so that seen from above they overlap.
        for (float z = NORTH - 60; z < SHAFT_END - 300; z += STEP) {
            // The first piece begins before the edge, where the share would be -0.024. Held at 0,
            // it stays at the height of the level part instead of rising above it.
            const float way = std::max(0.0f, (z - NORTH) / (SHAFT_END - NORTH));
            addBox(mRoom, {200, z}, 45, STEP + 40, ABOVE - way * (SHAFT_DEEP - 100), 45, ROPE, false, 0,
                   mWithRope);
        }
    }

    // The look for CAPTION_POST in _room() lies before this post, but with plain numbers, so both
    // have to be moved together.
    static constexpr PlanPoint POST = {-900, NORTH - 260};

    RoomPlan& mRoom;
    const PlanStates mWithRope;
};

/// One of the three tubes, from one end to the other.
void _addTube(RoomPlan& room, Point from, Point to, const Finish& finish) {
    // Boxes are not tilted here, so a sloping tube becomes six short steps. They are laid out
    // along z, which means that both ends must have the same x. The first tube rises by 300 over a
    // length of 430: pieces of about 72, each 50 higher than the last.
    constexpr s32 PIECES = 6;
    const float length = std::hypot(to.x - from.x, to.z - from.z) / PIECES;
    for (s32 i = 0; i != PIECES; i++) {
        // The half gives the middle of a piece, by which a box is placed.
        const float share = (static_cast<float>(i) + 0.5f) / PIECES;
        const Point at = from + (to - from) * share;
        // Heights in a Point count downwards, hence the minus; the 25 is half the box's thickness.
        // The extra 12 of length closes the joints.
        room.props.push_back(
            block(at.x, at.z, 50, length + 12, 50, finish, {.above = -at.y - 25, .blocks = false}));
    }
}
void _addTubes(RoomPlan& room, const Finish& finish) {
    // The middles of the tubes are at z = -1425, 515 and 670, and the lamps in _byNight() repeat
    // these numbers.
    _addTube(room, {-10160, -2800, -1210}, {-10160, -3100, -1640}, finish);
    _addTube(room, {-3960, -2070, 890}, {-3960, -2070, 140}, finish);
    _addTube(room, {5740, -2160, 440}, {5740, -2430, 900}, finish);
}

void _addViews(RoomPlan& room) {
    // No boundary leads to VIEW_SHAFT or VIEW_SCENE. By day the bats' caption switches to both and
    // then returns to VIEW_MIDDLE.
    room.views = {
        {.number = VIEW_SHAFT, .from = {1100, -2300, 300}, .at = {150, 300, 2900}, .zoom = 200},
        {.number = VIEW_STREET, .from = {-5600, -2500, -500}, .at = {-9600, -700, -1500}, .zoom = 225},
        {.number = VIEW_BEND, .from = {-671, -2570, -983}, .at = {-4366, -1075, -27}, .zoom = 188},
        {.number = VIEW_BEAM, .from = {700, -2500, 1500}, .at = {-3500, -700, 300}, .zoom = 225},
        {.number = VIEW_FACTORY, .from = {-400, -2500, -500}, .at = {4400, -700, 900}, .zoom = 225},
        {.number = VIEW_MIDDLE, .from = {-3400, -2500, -500}, .at = {400, -500, 1400}, .zoom = 215},
        {.number = VIEW_SCENE, .from = {2300, -1500, 100}, .at = {100, -900, 1700}, .zoom = 230},
    };
    // Takes the southern point first, so that left is west and right is east along the whole lane.
    const auto change = [&room](PlanPoint south, PlanPoint north, u8 west, u8 east) {
        room.boundaries.push_back({.from = south, .to = north, .left = west, .right = east});
    };
    change({-7600, STREET_SOUTH}, {-7600, STREET_NORTH}, VIEW_STREET, VIEW_BEND);
    // Slants from one corner of the outline to another, where the street widens into the eastern
    // part, so it closes off the full width at the bend.
    change({-3400, SOUTH}, {-4700, NORTH}, VIEW_BEND, VIEW_BEAM);
    change({-1400, SOUTH}, {-1400, NORTH}, VIEW_BEAM, VIEW_MIDDLE);
    change({1900, SOUTH}, {1900, NORTH}, VIEW_MIDDLE, VIEW_FACTORY);
}

RoomPlan _room(u8 stage, PlanStates withRope) {
    RoomPlan room = {.stage = stage, .area = area::SaltreachDriveway};
    room.outline = {{WEST, STREET_SOUTH},    {WEST, STREET_NORTH}, {-5600, STREET_NORTH},
                    {-4700, NORTH},          {SHAFT_WEST, NORTH},  {SHAFT_WEST, SHAFT_END},
                    {SHAFT_EAST, SHAFT_END}, {SHAFT_EAST, NORTH},  {EAST, NORTH},
                    {EAST, SOUTH},           {-3400, SOUTH},       {-4300, STREET_SOUTH}};
    room.openWalls = {WALL_OVER_DESERT};
    // A line across the mouth of the shaft, which the outline leaves open. It becomes wall 12 and
    // carries the kerb that serves as a door.
    room.innerWalls = {{{SHAFT_WEST, NORTH}, {SHAFT_EAST, NORTH}}};
    // Distances run from the wall's first corner. The street's wall goes northwards, so the door
    // at z = -1425 is 1475 from STREET_SOUTH. The factory's goes southwards, so NORTH - 670 = 1430
    // puts that door at z = 670.
    room.doors = {{.wall = WALL_OF_STREET,
                   .at = -1425 - STREET_SOUTH,
                   .entry = 1,
                   .toArea = area::SaltreachMainStreet,
                   .toEntry = 3,
                   .view = VIEW_STREET,
                   .width = 1500,
                   .height = 2300,
                   .leaf = OAK},
                  // A kerb before the shaft. She doesn't hear a door.
                  {.wall = EDGE_OF_SHAFT,
                   .at = (SHAFT_EAST - SHAFT_WEST) / 2,
                   .entry = 2,
                   .toArea = area::SaltreachWaterHole,
                   .toEntry = 1,
                   .view = VIEW_MIDDLE,
                   .departureSound = 0,
                   .arrivalSound = 0,
                   .blockedSound = 0,
                   .width = 1100,
                   .height = 110,
                   .leaf = CONCRETE,
                   .frame = CONCRETE,
                   .isShutInBattle = true},
                  {.wall = WALL_OF_FACTORY,
                   .at = NORTH - 670,
                   .entry = 3,
                   .toArea = area::SaltreachFactory,
                   .toEntry = 2,
                   .view = VIEW_FACTORY,
                   .leaf = STEEL,
                   .frame = RUST}};
    // Comes after the outline and the inner wall, since the things it puts up name walls by their
    // numbers.
    Lane(room, withRope).build();
    _addViews(room);
    // Makes room for the captions of both times of day at once; _byDay() and _byNight() later
    // write to their places directly and rely on them being there.
    room.captions.resize(CAPTIONS);
    say(room, CAPTION_TOO_STEEP, {kesraSays("Too steep without a rope. That post would\nhold one.")});
    say(room, CAPTION_BOLTED, {kesraSays("Bolted from inside. There must be another\nway in.")});
    say(room, CAPTION_POST, {kesraSays("An iron post, as thick as my arm. It would\nhold a car.")});
    say(room, CAPTION_CRATES, {kesraSays("For the general store. Nobody has come for\nthem.")});
    say(room, CAPTION_FACTORY_OPENS, {kesraSays("It gives way. And somewhere behind it\nsomebody hammers.")});
    say(room, CAPTION_DESERT, {kesraSays("Sand as far as the hills. Nobody would\nwalk from here.")});
    // The last number is the direction she has to look in: 0 is north, where the post stands, and
    // 2048 south, towards the crates and the desert.
    addLook(room, {-900, 1350}, 900, 700, CAPTION_POST, 0);
    addLook(room, {-9400, -2000}, 1300, 900, CAPTION_CRATES, 2048);
    addLook(room, {3200, -450}, 2600, 800, CAPTION_DESERT, 2048);
    return room;
}

RoomPlan _byDay() {
    // The rope belongs to the second state. The copied views below get state 2 to match, or they
    // would be painted without it.
    constexpr PlanStates ROPED = inStates(2);
    RoomPlan room = _room(STAGE_SALTREACH, ROPED);
    _addTubes(room, {.color = color(176, 186, 182), .gloss = 0.4f});
    // The sun stands in the south.
    for (const PlanPoint at :
         {PlanPoint{-9000, -2500}, {-6300, -2500}, {-3300, -600}, {-300, -600}, {2700, -600}, {5200, -600}}) {
        addLight(room, at, 4300, color(255, 236, 200), 0.9f, 2600, 8200);
    }
    addLight(room, {200, 3300}, 2600, color(255, 236, 200), 0.5f, 1200, 5200);
    // The same pictures with the rope
    constexpr u8 SHAFT_ROPED = 10, MIDDLE_ROPED = 6, BEAM_ROPED = 9;
    for (const auto& [view, number] :
         {std::pair{VIEW_SHAFT, SHAFT_ROPED}, {VIEW_MIDDLE, MIDDLE_ROPED}, {VIEW_BEAM, BEAM_ROPED}}) {
        // A copy, because push_back() may move the list and leave a reference hanging. The result
        // of the search is used unchecked, so the view must be one that _addViews() has added.
        PlanView later = *std::ranges::find(room.views, view, &PlanView::number);
        later.number = number;
        later.state = 2;
        room.views.push_back(later);
    }
    // One map for each state. The entry at place n - 1 replaces view n: view 1 becomes 10, 4
    // becomes 6 and 7 becomes 9, while 10, 6 and 9 lead back. Used twice, the map therefore gives
    // the first number again, and another pair of pictures needs both directions.
    room.viewMaps = {{},
                     {SHAFT_ROPED, VIEW_STREET, VIEW_BEND, MIDDLE_ROPED, VIEW_FACTORY, VIEW_MIDDLE,
                      BEAM_ROPED, VIEW_SCENE, VIEW_BEAM, VIEW_SHAFT}};
    // The same numbers as in _gSoundsByDay, where 8 is the knot and 10 the rope running out.
    constexpr u8 SOUND_KNOT = 8, SOUND_ROPE = 10;
    // Reaches from x = -1100 to 1500 and from z = 400 up to the edge at 2100, so the rope can be
    // used beside the post as well as before the shaft.
    room.actions.push_back({.middle = {200, 1250},
                            .width = 2600,
                            .depth = 1700,
                            .control = DIRECTION_ACTION_ROOM,
                            .parameter0 = KEY_ITEM_SPOT,
                            .parameter1 = KEY_ITEM_SPOT,
                            .facing = 0});
    room.captions[CAPTION_ROPE].texts = {silence(SOUND_KNOT, 70), silence(SOUND_ROPE, 50),
                                         kesraSays("It holds. And there is water down there."),
                                         silence(1, 1)};
    // Goes from the scene's view into the shaft and back, and ends on VIEW_MIDDLE, the walking
    // view at this place. Another last view would leave her with the wrong picture.
    room.captions[CAPTION_BATS].texts = {kesraSays("Something moves down there.", {.view = VIEW_SCENE}),
                                         silence(1, 35, VIEW_SHAFT), silence(2, 45, VIEW_SCENE),
                                         silence(3, 1, VIEW_MIDDLE)};
    room.hints = {{OBJECTIVE_DRIVEWAY_BLACKOUT,
                   "Water hole, underpass, warehouse. If\nsomething is stuck, ask Dunmo."}};
    room.rewards = {{.variant = 1,
                     .items = {INVENTORY_ITEM_RECOVERY_1, INVENTORY_ITEM_BUCKSHOT},
                     .forMedicineWheel = INVENTORY_ITEM_COLA}};
    return room;
}
const RoomContent _gByDay(_byDay);

// --- By night. Once the motel burns, nobody gets through to the street.

void _addFire(RoomPlan& room) {
    // Whatever this adds, the lamp included, is there in the second state alone. Nothing of it
    // blocks.
    constexpr PlanStates BURNS = inStates(2);
    constexpr Finish CHARRED = {
        .pattern = Pattern::PLANKS, .color = color(52, 40, 34), .other = color(18, 14, 12), .size = 160};
    constexpr Finish EMBERS = {.pattern = Pattern::GLOW, .color = color(255, 120, 36)};
    constexpr Finish FLAME = {.pattern = Pattern::GLOW, .color = color(255, 196, 92)};
    const auto add = [&room](PlanPoint at, float width, float depth, float above, float height,
                             const Finish& finish, s32 yaw) {
        room.props.push_back(block(at.x, at.z, width, depth, height, finish,
                                   {.above = above, .yaw = yaw, .blocks = false, .states = BURNS}));
    };
    const struct {
        PlanPoint at;
        float length, above;
        s32 yaw;
    } beams[] = {{{-9900, -1900}, 1900, 0, 300},   {{-9850, -900}, 2100, 0, 3700},
                 {{-9950, -1400}, 2300, 260, 60},  {{-9900, -2400}, 1500, 180, 900},
                 {{-9950, -400}, 1400, 140, 3300}, {{-9980, -1500}, 2000, 560, 4000}};
    for (const auto& beam : beams) {
        add(beam.at, 190, beam.length, beam.above, 190, CHARRED, beam.yaw);
        // A strip of embers lies on top of the beam, hence the 190 more, which is the beam's
        // height. It is narrower and shorter: the beam of 2300 carries 1610.
        add({beam.at.x + 60, beam.at.z}, 130, beam.length * 0.7f, beam.above + 190, 40, EMBERS, beam.yaw);
    }
    // Each flame narrows towards its tip.
    constexpr s32 PIECES = 7;
    for (s32 flame = 0; flame != 11; flame++) {
        // Eleven flames from z = -2650 to -150 fill the street, which is 2900 wide. The waves make
        // their heights differ between 290 and 950 without chance, so the room comes out the same
        // whenever it is built.
        const float number = static_cast<float>(flame), z = -2650 + 250 * number;
        const float high = 620 + 330 * std::sin(number * 2.3f), thick = 95 + 25 * std::cos(number * 1.7f);
        for (s32 piece = 0; piece != PIECES; piece++) {
            const float way = static_cast<float>(piece) / PIECES;
            // The share of the height runs from 0 to 6/7, so the radius shrinks to about a quarter
            // at the tip and never to nothing. Pieces 0 to 2 are below 0.3 and get the colour of
            // embers. The 4 added to the height lets the pieces overlap.
            room.props.push_back(pillar(-9960 - 90 * std::cos(number * 3),
                                        z + 70 * std::sin(number + 5 * way), thick * (1 - way * way),
                                        high / PIECES + 4, way < 0.3f ? EMBERS : FLAME,
                                        {.above = 330 + high * way, .blocks = false, .states = BURNS}));
        }
    }
    // Without the states this light would already fall on the street before it burns.
    addLight(room, {-9700, -1400}, 1300, color(255, 138, 54), 1.5f, 1400, 7000).states = BURNS;
}

RoomPlan _byNight() {
    RoomPlan room = _room(STAGE_SALTREACH_NIGHT, 0);
    constexpr u32 TUBE = color(222, 232, 228), MOON = color(140, 170, 230);
    _addTubes(room, {.pattern = Pattern::GLOW, .color = TUBE});
    // The three lamps stand at the middles of the tubes along z, so the light seems to come from
    // them.
    addLight(room, {-9900, -1425}, 2900, TUBE, 0.9f, 1100, 5200);
    addLight(room, {-3960, 515}, 2000, TUBE, 0.9f, 1100, 5200);
    addLight(room, {5500, 670}, 2250, TUBE, 0.9f, 1100, 5200);
    for (const PlanPoint at : {PlanPoint{-6500, -2400}, {-500, -700}, {2700, -700}}) {
        addLight(room, at, 4600, MOON, 0.45f, 2600, 8000);
    }
    _addFire(room);
    // By day these numbers belong to other pictures, so they are local to this function.
    constexpr u8 BEAM_BURNS = 6, STREET_BURNS = 9, BEND_BURNS = 10;
    for (const auto& [view, number] :
         {std::pair{VIEW_STREET, STREET_BURNS}, {VIEW_BEND, BEND_BURNS}, {VIEW_BEAM, BEAM_BURNS}}) {
        PlanView later = *std::ranges::find(room.views, view, &PlanView::number);
        later.number = number;
        later.state = 2;
        room.views.push_back(later);
    }
    // Works like the day's map, with other pairs: 2 and 9, 3 and 10, 6 and 7. VIEW_MIDDLE keeps
    // its number because there is no burning picture of it.
    room.viewMaps = {{},
                     {1, STREET_BURNS, BEND_BURNS, 4, 5, VIEW_BEAM, BEAM_BURNS, 8, VIEW_STREET, VIEW_BEND}};
    // Where Brask comes from the factory
    *std::ranges::find(room.views, VIEW_SCENE, &PlanView::number) = {
        .number = VIEW_SCENE, .from = {-1500, -1500, -500}, .at = {1700, -700, 1000}, .zoom = 225};
    // The doors already use 1 to 3. This entry lies in line with the middle of the shaft, and the
    // saved game with Brask starts from it.
    room.entries = {{.number = 4, .at = {200, 1100}, .yaw = 2048, .view = VIEW_MIDDLE}};
    room.captions[CAPTION_STREET_BURNS].texts = {
        kesraSays("The street burns from wall to wall. I have\nto go through the factory.")};
    // The silences count the cues from 1 to 6, and her lines between them carry none. A step put
    // in between shifts the cues after it.
    room.captions[CAPTION_BRASK_COMES].texts = {silence(1, 40),
                                                kesraSays("Somebody runs there."),
                                                silence(2, 10),
                                                kesraSays("Brask! Has he left you alone?"),
                                                silence(3, 40),
                                                silence(4, 40),
                                                kesraSays("All right. Show me."),
                                                silence(5, 1),
                                                silence(6, 1)};
    room.rewards = {
        {.variant = 3, .items = {INVENTORY_ITEM_BUCKSHOT}, .forMedicineWheel = INVENTORY_ITEM_COLA}};
    return room;
}
const RoomContent _gByNight(_byNight);

/// On her way to the factory, and with Dunmo's rope.
std::vector<SavedGame> _makeGames() {
    const GameLocationKey fromStreet =
        placeIn(STAGE_SALTREACH, area::SaltreachDriveway, {.view = VIEW_STREET});
    // Entry 3 is the factory's door, with the view that the door starts with.
    const GameLocationKey fromFactory =
        placeIn(STAGE_SALTREACH, area::SaltreachDriveway, {.view = VIEW_FACTORY, .warp = 3, .variant = 2});
    // Shared by the game with the rope and, as a first layer, by the one with Brask.
    const SavedFlags withRope = {GAME_FLAG_FACTORY_POWER_ON,
                                 {GAME_FLAG_FACTORY_LAMP_PROGRESS, 2},
                                 GAME_FLAG_FACTORY_BARRIER_CLEARED,
                                 GAME_FLAG_GARAGE_DUNMO_MET,
                                 GAME_FLAG_MOTEL_ROOM_6_UNLOCKED,
                                 GAME_FLAG_WATER_TANK_SCENE_SEEN,
                                 GAME_FLAG_GARAGE_JUNK_YARD_DOOR_PASSED,
                                 {GAME_FLAG_JUNK_YARD_PROGRESS, 2},
                                 {GAME_FLAG_TRAILER_COACH_PROGRESS, 2},
                                 {GAME_FLAG_DRIVEWAY_PROGRESS, 1},
                                 GAME_FLAG_DRIVEWAY_AMBUSH_SEEN,
                                 GAME_FLAG_DRIVEWAY_TO_FACTORY_SCENE};
    SavedGame bats = savedFight("desert", "the driveway: bats", fromStreet, INVENTORY_ITEM_M93R);
    bats.flags = flagsAfterTower();
    SavedGame brask = {.card = "night",
                       .name = "the driveway: Brask",
                       .location = placeIn(STAGE_SALTREACH_NIGHT, area::SaltreachDriveway,
                                           {.view = VIEW_MIDDLE, .roomState = 2, .warp = 4, .variant = 10}),
                       .flags = flagsAfter(flagsAfterTower(), withRope)};
    // Laid over the flags from above, and it has to come second: GAME_FLAG_DRIVEWAY_PROGRESS is 1
    // in withRope and must end as 2 here.
    brask.flags = flagsAfter(brask.flags, {{GAME_FLAG_STORY_CHAPTER, CHAPTER_SHELTER},
                                           {GAME_FLAG_DRIVEWAY_PROGRESS, 2},
                                           GAME_FLAG_NIGHT_MOTEL_BALCONY_SCENE_SEEN,
                                           GAME_FLAG_BURNER_DEFEATED,
                                           {GAME_FLAG_COMPANION_2_SCHEDULE, BRASK_DESERT_BY_NIGHT}});
    return {bats,
            brask,
            {.card = "desert",
             .name = "the driveway: a rope",
             .location = fromFactory,
             .items = {INVENTORY_COLLECTION_ID_WIRE_ROPE},
             .flags = flagsAfter(flagsAfterTower(), withRope)}};
}
const SavedGameContent _gGames(_makeGames);

/// The factory's door; a knot, the rope runs out, she pulls at it; wings out of the deep.
const SoundBankContent _gSoundsByDay([] {
    using namespace sounds;
    // Numbers 8 and 10 are cued by the caption of the rope in _byDay(), so they have to change in
    // both places.
    return roomSounds(STAGE_SALTREACH, area::SaltreachDriveway,
                      {{3, growl(120, 500) + later(480, clang(150, 500))},
                       {8, growl(300, 160) + later(190, clack(420))},
                       {9, whoosh(500, 180, 700)},
                       {10, clack(300) + later(160, growl(210, 240))},
                       {12, whoosh(400, 1300, 900) + later(120, flutter(420, 14, 60))}});
});

/// The door and the rope sound as by day. New are paws on concrete.
const SoundBankContent _gSoundsByNight([] {
    using namespace sounds;
    // Number 3 repeats the day's sound of the door, so a change to one has to be made to the
    // other.
    return roomSounds(
        STAGE_SALTREACH_NIGHT, area::SaltreachDriveway,
        {{3, growl(120, 500) + later(480, clang(150, 500))}, {13, repeated(12, 95, thud(240, 40))}});
});

/// From beside the dog.
RecordArrays _rise() {
    // Her hips are low and her feet apart, one before and one behind, so that rising needs no
    // step.
    constexpr PersonPose BESIDE_HIM = {.hips = {0, 330, -60},
                                       .waist = {-16, 0, 0},
                                       .chest = {-14, 0, 0},
                                       .right = {.forward = 60, .bend = 30},
                                       .left = {.forward = 24, .bend = 50},
                                       .rightFoot = {{100, 0, 130}, 0, 8},
                                       .leftFoot = {{-100, 0, -120}, -30, 8}};
    // The numbers are lengths, not moments: 24 frames to get from the crouch to the plain pose,
    // then 10 more in it. Naming that pose twice is what makes her stand still at the end.
    return personClip({{0, BESIDE_HIM}, {24, {}}, {10, {}}}, CLIP_HOLDS);
}
const ClipContent _gClips[] = {{"_gSaltreachNightDrivewayPlayerRiseClip", _rise}};

} // namespace
