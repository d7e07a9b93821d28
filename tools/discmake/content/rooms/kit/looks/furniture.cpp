/*
 * Holds the furniture as lists of simple solids, with a size and two lines of text for each kind,
 * and turns them into props of a room. A place at a wall is first made into a free place with a
 * middle and a yaw; putUp then turns each part about that middle and picks its finish from the
 * stage's look or the fixed list. Where she can reach the thing, one unseen box blocks the way. A
 * text adds a caption and the action before the thing that says it. Yaws are in 4096ths of a turn.
 */
#include "discmake/content/rooms/kit/looks/furniture.h"

#include "discmake/content/rooms/kit/looks/stage_looks.h"
#include "gameplay/areas/room.h"
#include "gameplay/scripts/cap_player.h"

#include <cmath>

namespace {

/// The stage's own first.
enum Material : u8 {
    BODY,
    TRIM,
    CLOTH,
    // From here on the order is that of FIXED, which is indexed by the distance from METAL: STONE
    // is 7, METAL 3, so it takes the fifth entry, the rock. A new material needs its finish at the
    // same place there.
    METAL,
    DARK,
    GREEN,
    BARK,
    STONE,
    GLASS,
    WATER,
    PAPER,
    LAMP,
    SCREEN,
    SLIME,
    LINEN
};

// The same in whatever stage the thing stands.
constexpr Finish FIXED[] = {
    {.color = color(126, 130, 134), .gloss = 0.3f},
    {.color = color(34, 36, 40), .gloss = 0.12f},
    {.pattern = Pattern::LEAVES, .color = color(78, 118, 50), .other = color(16, 34, 16), .size = 300},
    {.color = color(86, 62, 42)},
    {.pattern = Pattern::ROCK, .color = color(150, 128, 104), .other = color(92, 76, 62), .size = 700},
    {.color = color(150, 196, 196), .gloss = 0.5f},
    {.pattern = Pattern::WATER, .color = color(20, 58, 62), .other = color(36, 92, 92), .gloss = 0.6f},
    {.pattern = Pattern::PLANKS, .color = color(176, 150, 112), .other = color(96, 52, 40), .size = 70},
    {.pattern = Pattern::GLOW, .color = color(255, 214, 150)},
    {.pattern = Pattern::GLOW, .color = color(96, 200, 214)},
    {.pattern = Pattern::GLOW, .color = color(56, 132, 72)},
    {.color = color(206, 200, 184)},
};

/// From the thing's middle, `x` to the left and `z` towards whoever stands before it.
struct Part {
    Material material;
    // `above` is the height of the underside; width runs along x and depth along z before the
    // turn. A cylinder ignores its depth, a ball both depth and height.
    float x, z, above, width, depth, height;
    SceneForm form = SceneForm::BOX; // a round one is as wide as `width`
    // Added to the turn of the whole thing; 14 degrees become 159 of 4096.
    float turn = 0;                  // in degrees
};
constexpr SceneForm ROUND = SceneForm::CYLINDER, BALL = SceneForm::BALL;

// Parts stack by their `above`: the legs end at 360, where the seat begins, and the back ends at
// 500 + 330 = 830, the height given in _gKinds.
constexpr Part _gBench[] = {{TRIM, -500, 0, 0, 90, 400, 360},
                            {TRIM, 500, 0, 0, 90, 400, 360},
                            {BODY, 0, 20, 360, 1300, 420, 70},
                            {BODY, 0, -200, 500, 1300, 50, 330}};
constexpr Part _gSofa[] = {{CLOTH, 0, 60, 90, 1500, 640, 330},
                           {CLOTH, 0, -280, 90, 1700, 180, 800},
                           {CLOTH, -800, 60, 90, 180, 640, 520},
                           {CLOTH, 800, 60, 90, 180, 640, 520},
                           {TRIM, 0, 20, 0, 1600, 600, 90}};
// The cover ends at 260 + 190 = 450, where the linen strip of 14 begins. The strip is 1004 wide
// against 1000, so its sides stand out by 2 and do not fall together with the cover's.
constexpr Part _gBed[] = {{BODY, 0, 0, 0, 1050, 1960, 260},     {CLOTH, 0, 180, 260, 1000, 1500, 190},
                          {LINEN, 0, -750, 260, 980, 380, 170}, {LINEN, 0, -745, 430, 760, 350, 70},
                          {LINEN, 0, -745, 500, 640, 240, 40},  {LINEN, 0, -440, 450, 1004, 260, 14},
                          {BODY, 0, -960, 0, 1090, 60, 950}};
constexpr Part _gTable[] = {{TRIM, -560, 0, 0, 90, 640, 700},
                            {TRIM, 560, 0, 0, 90, 640, 700},
                            {BODY, 0, 0, 700, 1450, 760, 70},
                            {GLASS, -300, 60, 770, 130, 130, 260, ROUND},
                            {PAPER, 220, -40, 770, 340, 250, 60, SceneForm::BOX, 14}};
constexpr Part _gCounter[] = {{BODY, 0, 0, 0, 2000, 520, 960},
                              {TRIM, 0, 20, 960, 2100, 640, 70},
                              {DARK, 560, 0, 1030, 360, 320, 260},
                              {GLASS, -500, 60, 1030, 130, 130, 280, ROUND}};
// Boards lie 600 apart and are 50 thick, so what stands on the one at 80 begins at 130. Whoever
// moves a board has to move its load.
constexpr Part _gShelf[] = {{BODY, 0, -170, 0, 1300, 60, 1900},     {BODY, -630, 0, 0, 50, 380, 1900},
                            {BODY, 630, 0, 0, 50, 380, 1900},       {TRIM, 0, 0, 80, 1220, 380, 50},
                            {PAPER, -120, 20, 130, 900, 280, 360},  {TRIM, 0, 0, 680, 1220, 380, 50},
                            {CLOTH, 180, 20, 730, 760, 280, 330},   {TRIM, 0, 0, 1280, 1220, 380, 50},
                            {PAPER, -260, 20, 1330, 600, 280, 300}, {TRIM, 0, 0, 1880, 1300, 380, 50}};
constexpr Part _gCabinet[] = {{BODY, 0, 0, 60, 1100, 440, 1050},
                              {TRIM, 0, 10, 1110, 1200, 500, 60},
                              {DARK, 0, 0, 0, 1000, 400, 60},
                              {GLASS, 260, 0, 1170, 170, 170, 330, ROUND},
                              {LAMP, -260, 0, 1330, 190, 190, 190, BALL}};
// The dark strips are as deep as the lockers but sit 10 further forward, which makes them show on
// the doors.
constexpr Part _gLockers[] = {{BODY, -460, 0, 60, 440, 430, 1800},  {BODY, 0, 0, 60, 440, 430, 1800},
                              {BODY, 460, 0, 60, 440, 430, 1800},   {DARK, 0, 0, 0, 1350, 400, 60},
                              {DARK, -460, 10, 1500, 300, 430, 40}, {DARK, 0, 10, 1500, 300, 430, 40},
                              {DARK, 460, 10, 1500, 300, 430, 40},  {TRIM, 0, 0, 1860, 1400, 450, 40}};
constexpr Part _gCrates[] = {{BODY, -330, -20, 0, 680, 680, 640},
                             {BODY, 400, 20, 0, 560, 560, 540, SceneForm::BOX, 11},
                             {BODY, -290, -30, 640, 520, 520, 480, SceneForm::BOX, -17},
                             {TRIM, -330, 0, 270, 700, 690, 70}};
// The hoops are 20 wider than the barrels and so stand out by 10 all round.
constexpr Part _gBarrels[] = {
    {BODY, -290, 0, 0, 540, 540, 800, ROUND},  {TRIM, -290, 0, 230, 560, 560, 50, ROUND},
    {TRIM, -290, 0, 520, 560, 560, 50, ROUND}, {CLOTH, 310, 30, 0, 540, 540, 800, ROUND},
    {TRIM, 310, 30, 230, 560, 560, 50, ROUND}, {TRIM, 310, 30, 520, 560, 560, 50, ROUND}};
constexpr Part _gPipes[] = {
    {METAL, -300, -60, 0, 190, 190, 2500, ROUND}, {METAL, 30, -60, 0, 120, 120, 2500, ROUND},
    {BODY, 320, -40, 0, 260, 260, 2500, ROUND},   {TRIM, 320, -40, 1250, 320, 320, 90, ROUND},
    {CLOTH, -300, 90, 1000, 300, 60, 300},        {DARK, 0, -100, 0, 1100, 180, 120}};
constexpr Part _gMachine[] = {
    {BODY, 0, -20, 0, 1200, 640, 1350},           {DARK, 0, 0, 300, 900, 640, 420},
    {TRIM, 0, -20, 1350, 1260, 680, 80},          {METAL, -360, -60, 1430, 230, 230, 420, ROUND},
    {LAMP, 300, 290, 1050, 90, 90, 90, BALL},     {SLIME, 430, 290, 1050, 90, 90, 90, BALL},
    {METAL, 260, -60, 1430, 150, 150, 300, ROUND}};
// The cases end at z = -60 in front, the screens at -45, so the screens stand out by 15 and are
// not swallowed by the cases.
constexpr Part _gConsole[] = {{BODY, 0, 0, 0, 1600, 560, 720},        {TRIM, 0, 40, 720, 1680, 640, 60},
                              {DARK, -420, -140, 780, 640, 160, 480}, {SCREEN, -420, -55, 830, 540, 20, 380},
                              {DARK, 400, -140, 780, 640, 160, 480},  {SCREEN, 400, -55, 830, 540, 20, 380}};
constexpr Part _gTank[] = {{BODY, 0, 0, 0, 820, 820, 330, ROUND},
                           {SLIME, 0, 0, 330, 560, 560, 1250, ROUND},
                           {METAL, 0, 0, 940, 640, 640, 40, ROUND},
                           {BODY, 0, 0, 1580, 820, 820, 260, ROUND}};
constexpr Part _gPlant[] = {{TRIM, 0, 0, 0, 460, 460, 420, ROUND},
                            {GREEN, 0, 0, 380, 620, 620, 620, BALL},
                            {GREEN, 60, 40, 820, 440, 440, 440, BALL}};
// The trunk ends at 1900, inside the lowest ball, which spans 1500 to 2800. The highest ball ends
// at 3100, the height of the kind.
constexpr Part _gTree[] = {{BARK, 0, 0, 0, 190, 190, 1900, ROUND},
                           {GREEN, 0, 0, 1500, 1300, 1300, 1300, BALL},
                           {GREEN, 420, 120, 1900, 1000, 1000, 1000, BALL},
                           {GREEN, -380, -160, 2100, 1000, 1000, 1000, BALL}};
constexpr Part _gHedge[] = {{GREEN, 0, 0, 60, 1900, 460, 820}, {STONE, 0, 0, 0, 2000, 540, 130}};
// The water ends 100 below the rim and runs 10 under it on each side, which leaves no gap.
constexpr Part _gBasin[] = {{TRIM, 0, 520, 0, 1900, 160, 380},
                            {TRIM, 0, -520, 0, 1900, 160, 380},
                            {TRIM, -870, 0, 0, 160, 900, 380},
                            {TRIM, 870, 0, 0, 160, 900, 380},
                            {WATER, 0, 0, 0, 1600, 900, 280}};
constexpr Part _gStatue[] = {{TRIM, 0, 0, 0, 760, 760, 160},
                             {BODY, 0, 0, 160, 580, 580, 760},
                             {STONE, 0, 0, 920, 340, 340, 620, ROUND},
                             {STONE, 0, 0, 1500, 300, 300, 300, BALL},
                             {STONE, 0, 30, 1180, 620, 150, 170, SceneForm::BOX, 16}};
// The lower two start 60 under the floor, and the third starts at 300, inside the first, which
// reaches 560.
constexpr Part _gRocks[] = {{STONE, -330, -40, -60, 760, 640, 620, SceneForm::BOX, 23},
                            {STONE, 330, 60, -60, 640, 560, 430, SceneForm::BOX, -31},
                            {STONE, 40, -120, 300, 460, 420, 520, SceneForm::BOX, 52}};

struct Kind {
    // The size is written by hand, not worked out from the parts. Placing, the blocking box and
    // the action all go by it, so it has to change along with them.
    FurnitureSize size;
    std::span<const Part> parts;
    const char* lines[2];
};
// One row for each Furniture in the order of that enum, as _kindOf indexes by its value.
constexpr Kind _gKinds[] = {
    {{1300, 480, 830},
     _gBench,
     {"A bench. I can rest when this is over.", "Somebody has scratched a name into it."}},
    {{1780, 740, 890},
     _gSofa,
     {"It looks soft. Better not.", "There is dust in the folds.\nNobody sits here."}},
    {{1090, 1980, 950}, _gBed, {"The bed is made.", "Still warm? No. Just my hand."}},
    {{1450, 760, 1030}, _gTable, {"Papers, and a ring where a cup stood.", "Somebody left in a hurry."}},
    {{2100, 660, 1310}, _gCounter, {"Nobody is behind the counter.", "The drawer is empty."}},
    {{1320, 400, 1930},
     _gShelf,
     {"Nothing here that I could use.", "Files, all of them by year.\nThe last one is missing."}},
    {{1200, 500, 1520}, _gCabinet, {"It is locked, and there is no key.", "Only old glasses in it."}},
    {{1400, 450, 1900}, _gLockers, {"Coats and boots. No weapons.", "Three lockers. One has no name on it."}},
    {{1400, 720, 1120}, _gCrates, {"Nailed shut.", "The seal on it is broken.\nSomebody was faster."}},
    {{1180, 600, 800}, _gBarrels, {"It sloshes. I had better not shoot here.", "Empty, by the sound."}},
    {{1100, 330, 2500}, _gPipes, {"The pipe is hot.", "The valve doesn't move."}},
    {{1260, 680, 1850},
     _gMachine,
     {"It hums. I'll leave it alone.", "Two lights. One of them should be off."}},
    {{1680, 680, 1260}, _gConsole, {"It asks for a password.", "Numbers. They are counting something."}},
    {{820, 820, 1840}, _gTank, {"Something moves in there.", "The glass is cold."}},
    {{620, 620, 1260}, _gPlant, {"Somebody still waters it.", "The leaves are made of cloth."}},
    {{1300, 1300, 3100}, _gTree, {"No birds in it.", "It is older than all this."}},
    {{2000, 540, 880}, _gHedge, {"Cut with a ruler.", "Something rustles. Only the wind."}},
    {{1900, 1200, 380}, _gBasin, {"Clear down to the ground.", "My face. I look tired."}},
    {{760, 760, 1800}, _gStatue, {"It has no face.", "The plate says nothing but a year."}},
    {{1560, 900, 820}, _gRocks, {"Only rock.", "It came down not long ago."}},
};
// Compares the number of rows, not their order.
static_assert(std::size(_gKinds) == static_cast<size_t>(Furniture::COUNT));

const Kind& _kindOf(Furniture thing) {
    return _gKinds[static_cast<size_t>(thing)];
}

// Gives a reference into `own` or FIXED, so `own` has to outlive its use.
const Finish& _finishOf(Material material, const FurnitureFinishes& own) {
    switch (material) {
    case BODY:
        return own.body;
    case TRIM:
        return own.trim;
    case CLOTH:
        return own.cloth;
    default:
        return FIXED[material - METAL];
    }
}

} // namespace

FurnitureSize furnitureSize(Furniture thing) {
    return _kindOf(thing).size;
}

const char* furnitureLine(Furniture thing, u32 chance) {
    // Takes any number; even ones give the first line, odd ones the second.
    return _kindOf(thing).lines[chance % 2];
}

PlaceAnywhere furniturePlace(const RoomPlan& room, Furniture thing, const PlaceAtWall& place) {
    const PlanWall wall = planWall(room, place.wall);
    // Half its depth from the wall, so that its back touches it: lockers 450 deep have their
    // middle at 225. It faces the way the wall does.
    return {wall.at(place.at, _kindOf(thing).size.depth / 2), wall.yaw()};
}

void addFurnitureLine(RoomPlan& room, Furniture thing, const PlaceAnywhere& place, const char* text) {
    const FurnitureSize& size = _kindOf(thing).size;
    constexpr float BEFORE = 420, DEEP = 760;
    const float turn = static_cast<float>(place.yaw) * radians(360) / 4096;
    // The middle of the action lies 420 before the thing's front: 645 from the middle of lockers
    // 450 deep. At yaw 0 that is towards positive z.
    const float away = size.depth / 2 + BEFORE, x = std::sin(turn), z = std::cos(turn);
    // The action's rectangle lies along the axes, so at a slant it takes the nearer one. A thing
    // that faces along z has its width along x; otherwise the two measures change places.
    const bool isAlongX = std::abs(z) > std::abs(x);
    // The caption's number is the list's present size, so this has to come before the caption is
    // added, and the number must fit in a u8. She has to face against the thing's own direction:
    // for a yaw of 3072 that is 5120, which the mask brings back to 1024.
    room.actions.push_back({.middle = {place.middle.x + x * away, place.middle.z + z * away},
                            .width = isAlongX ? size.width : DEEP,
                            .depth = isAlongX ? DEEP : size.width,
                            .control = DIRECTION_ACTION_CAPTION,
                            .parameter0 = static_cast<u8>(room.captions.size()),
                            .parameter1 = CAP_EVENT_ACTION_CAPTURE,
                            .facing = (place.yaw + 2048) & 4095});
    room.captions.push_back({.texts = {{.text = text, .speaker = CAPTION_KESRA}}});
}

void putUp(RoomPlan& room, Furniture thing, const PlaceAnywhere& place, const char* text) {
    const Kind& kind = _kindOf(thing);
    const FurnitureFinishes& own = lookOf(room).furniture;
    const float turn = static_cast<float>(place.yaw) * radians(360) / 4096;
    const float sine = std::sin(turn), cosine = std::cos(turn);
    for (const Part& part : kind.parts) {
        // Turns the part about the thing's middle: at a yaw of 1024 a part at x = 500, z = 0 ends
        // up 500 towards negative z. The turn in addFurnitureLine has the same sense, so the front
        // and its action stay together.
        const float x = place.middle.x + part.x * cosine + part.z * sine;
        const float z = place.middle.z + part.z * cosine - part.x * sine;
        const s32 yaw = place.yaw + static_cast<s32>(part.turn / 360 * 4096);
        // Boxes and cylinders do not block one by one, as the unseen box below stands for the
        // whole.
        const PropStyle style = {.above = part.above, .yaw = yaw, .blocks = false};
        const Finish& finish = _finishOf(part.material, own);
        const float radius = part.width / 2;
        switch (part.form) {
        case SceneForm::BOX:
            room.props.push_back(block(x, z, part.width, part.depth, part.height, finish, style));
            break;
        case SceneForm::CYLINDER:
            room.props.push_back(pillar(x, z, radius, part.height, finish, style));
            break;
        case SceneForm::BALL:
            // A globe is placed by its middle, while `above` in a part is its underside, hence the
            // radius on top.
            room.props.push_back(globe(x, z, radius, finish, {.above = part.above + radius}));
            break;
        }
    }
    // What stands beyond a parapet skips this.
    if (place.isInReach) {
        // One box keeps her away from all of it; nobody bumps into a crown.
        const FurnitureSize size = thing == Furniture::TREE ? FurnitureSize{400, 400, 1900} : kind.size;
        // Needs no finish as it is not drawn, and does not count when the furnisher asks what
        // hides her. It is appended after the parts, so whoever removes the props from the first
        // part on removes it too.
        room.props.push_back(block(place.middle.x, place.middle.z, size.width, size.depth, size.height, {},
                                   {.yaw = place.yaw, .isSeen = false}));
    }
    // With a null text the thing stays silent; the furnisher uses that and adds the line once the
    // thing may stay.
    if (text) {
        addFurnitureLine(room, thing, place, text);
    }
}

void putUp(RoomPlan& room, Furniture thing, const PlaceAtWall& place, const char* text) {
    // The wall decides the yaw here, so a caller gives just the wall and the distance along it.
    putUp(room, thing, furniturePlace(room, thing, place), text);
}
