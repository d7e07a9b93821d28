// Yrel's access tunnel: a platform that goes down to the shelter, and two ways from it that end at machines.
#include "discmake/content/rooms/kit/looks/yrel_machine.h"
#include "discmake/content/rooms/kit/room_plan.h"
#include "discmake/content/rooms/kit/usual_rows.h"
#include "discmake/content/sounds/sound_banks.h"
#include "discmake/games/saved_games.h"
#include "gameplay/areas/room.h"
#include "main/memory/place_in.h"
#include "main/memory/story_flags.h"
#include "stages/shelter/shelter_areas.h"
#include "stages/verdance/verdance_areas.h"

namespace {

constexpr float HEIGHT = 2700;
// Corners of the outline and places of the machines both use these, so a way and its machine move
// together. The west view in _addViews writes the -4700 out again and has to follow by hand.
constexpr float WEST_END = -4700, NORTH_END = 7570; // where the machines stand
constexpr float MIDDLE_X = -1250, MIDDLE_Z = 1040;  // of the ways

constexpr Finish FLOOR = {.pattern = Pattern::GRATING,
                          .color = color(88, 96, 98),
                          .other = color(50, 58, 62),
                          .size = 760,
                          .gloss = 0.2f};
constexpr Finish WALLS = {.pattern = Pattern::PANELS,
                          .color = color(104, 116, 118),
                          .other = color(62, 74, 78),
                          .size = 900,
                          .gloss = 0.14f};
constexpr Finish CEILING = {.color = color(54, 62, 66)};
constexpr Finish STEEL = {.color = color(138, 146, 148), .gloss = 0.3f};
constexpr Finish PLATFORM = {.pattern = Pattern::PANELS,
                             .color = color(128, 112, 56),
                             .other = color(74, 66, 42),
                             .size = 820,
                             .gloss = 0.2f};
constexpr Finish TUBE = {.pattern = Pattern::GLOW, .color = color(226, 236, 236)};

// Views, boundaries, the entry, the door and the broken machines all go by these numbers, so they
// must agree everywhere. Number 1 is not in use here.
constexpr u8 HALL = 2, WEST_WAY = 3, NORTH_WAY = 4, NORTH_WAYS_END = 5;

void _addLights(RoomPlan& room) {
    // `above` is how high the tube's underside hangs over the floor; at 0 it lies on it. None of
    // them blocks, so those on the floor can be stepped over.
    const auto addTube = [&room](PlanPoint middle, float width, float depth, float above) {
        room.props.push_back(
            block(middle.x, middle.z, width, depth, 30, TUBE, {.above = above, .blocks = false}));
    };
    // The platform covers x from -1770 to -370 and z from 214 to 1614. These three lie on the
    // floor just outside its west, east and north edges.
    addTube({-1874, 914}, 60, 520, 0);
    addTube({-267, 914}, 60, 520, 0);
    addTube({-1085, 1836}, 520, 60, 0);
    // A tube is 30 thick, so it ends at 2550, which is 150 below the ceiling.
    constexpr float CEILING_TUBES = 2520;
    for (const float z : {928.0f, 1155.0f}) {
        addTube({-3296, z}, 1040, 70, CEILING_TUBES);
    }
    for (const float x : {-1355.0f, -1123.0f}) {
        addTube({x, 3397}, 70, 1040, CEILING_TUBES);
        addTube({x, 6262}, 70, 1040, CEILING_TUBES);
    }
    // Four lights do for nine tubes: one for the hall, one for the west way and two for the north
    // way. The one at x -3296, for example, lies between the pair of tubes at z 928 and 1155.
    for (const PlanPoint at :
         {PlanPoint{-1070, 900}, {-3296, MIDDLE_Z}, {MIDDLE_X, 3400}, {MIDDLE_X, 6200}}) {
        addLight(room, at, 2300, color(216, 230, 232), 0.6f, 1400, 4800);
    }
}

// Up is negative y, hence the minus before both heights. Three of the cameras stand outside the
// outline, such as the hall's at z -3900 where the floor begins at -200, to get enough of the room
// into the picture.
void _addViews(RoomPlan& room) {
    constexpr float EYE = 2000, LOOKS_AT = 900;
    constexpr s32 ZOOM = 320;
    // Eye and target share their x, so the camera looks straight along z, and slightly down: from
    // 2000 to 900 over a length of 6000.
    const auto addNorthward = [&room](u8 number, float x, float z, s32 zoom) {
        room.views.push_back(
            {.number = number, .from = {x, -EYE, z}, .at = {x, -LOOKS_AT, z + 6000}, .zoom = zoom});
    };
    // The hall has to stay first in the list: viewFiles falls back on the first view for a camera
    // number that the plan doesn't have.
    addNorthward(HALL, -1050, -3900, ZOOM);
    addNorthward(NORTH_WAY, MIDDLE_X, -1400, ZOOM);
    addNorthward(NORTH_WAYS_END, MIDDLE_X, 1500, ZOOM);
    room.views.push_back({.number = WEST_WAY,
                          .from = {1300, -EYE, MIDDLE_Z},
                          .at = {-4700, -LOOKS_AT, MIDDLE_Z},
                          .zoom = ZOOM});
    // Left and right are meant as one goes from `from` to `to`, with x growing eastwards and z
    // northwards. The first line runs north, so the west way is on its left; the other two run
    // east, so what lies further north is.
    room.boundaries = {
        {.from = {-2200, 100}, .to = {-2200, 1980}, .left = WEST_WAY, .right = HALL},
        {.from = {-2140, 2100}, .to = {-340, 2100}, .left = NORTH_WAY, .right = HALL},
        {.from = {-2140, 4900}, .to = {-340, 4900}, .left = NORTH_WAYS_END, .right = NORTH_WAY},
    };
}

void _addTexts(RoomPlan& room) {
    const auto says = [](std::string_view text) {
        return CaptionCommand{.texts = {{.text = text, .speaker = CAPTION_KESRA}}};
    };
    // The place in the list, counted from 0, is what matters, so the empty ones must stay. Places
    // 6 and 7 carry the numbers given to addYrelMachineText, which is why the same words stand
    // there twice. The assignment replaces the whole list, so whatever appends a caption has to
    // run after it.
    room.captions = {{},
                     says("No power. \"Plant 2\", says the plate on the\nlift."),
                     says("It only goes down. All the way.\n[11:Take it][12:Not yet]"),
                     says("The platform goes back to the shelter.\n[11:Ride up][12:Stay here]"),
                     {},
                     says("It doesn't move any more. No way back."),
                     says("When it hums, something goes out of me."),
                     says("When it hums, something goes out of me."),
                     says("Burnt out. It won't hum again."),
                     says("Nothing but soot and wires.")};
}

RoomPlan _tunnel() {
    RoomPlan room = {.stage = STAGE_VERDANCE, .area = area::VerdanceYrelAccessTunnel};
    // Wall n runs from corner n to the next one, counted from 0. A corner put in or taken out
    // before the east wall shifts EAST_OF_HALL.
    room.outline = {{-2200, -200},      {-2200, 100},      {WEST_END, 100}, {WEST_END, 1980}, {-2140, 1980},
                    {-2140, NORTH_END}, {-340, NORTH_END}, {-340, 1980},    {100, 1980},      {100, -200}};
    room.height = HEIGHT;
    room.steps = STEPS_ON_METAL;
    room.floor = FLOOR;
    room.walls = WALLS;
    room.ceiling = CEILING;
    room.ambient = {0.1f, 0.11f, 0.12f};
    constexpr PlanPoint EASTWARD = {1, 0}, SOUTHWARD = {0, -1};
    constexpr PlanPoint WEST_MACHINE = {WEST_END, 1030}, NORTH_MACHINE = {-1260, NORTH_END};
    addYrelMachine(room, WEST_MACHINE, EASTWARD, {{WEST_WAY, 4, EASTWARD}});
    // Three cameras look up the north way and see this machine, so its broken casing is listed
    // once for each, with a batch of its own. All three look north, so southward is towards them.
    // The batches 1 to 4 are shared out over both machines without a repeat.
    addYrelMachine(room, NORTH_MACHINE, SOUTHWARD,
                   {{HALL, 1, SOUTHWARD}, {NORTH_WAY, 3, SOUTHWARD}, {NORTH_WAYS_END, 2, SOUTHWARD}});
    addYrelMachineText(room, 6, WEST_MACHINE, EASTWARD);
    addYrelMachineText(room, 7, NORTH_MACHINE, SOUTHWARD);
    // It is 16 high and must not block, for entry 1 sets the player down in its very middle.
    room.props.push_back(block(-1070, 914, 1400, 1400, 16, PLATFORM, {.blocks = false}));
    _addLights(room);
    _addViews(room);
    _addTexts(room);
    // From {100, 1980} to {100, -200}, a length of 2180. The door's 1090 is therefore the middle
    // of it, at z 890.
    constexpr u32 EAST_OF_HALL = 8;
    // The platform's panel, beside whoever arrives
    room.props.push_back(block(-130, -90, 300, 160, 1050, STEEL));
    const auto addRide = [&room](PlanPoint middle, float width, float depth) {
        room.actions.push_back({.middle = middle,
                                .width = width,
                                .depth = depth,
                                .control = DIRECTION_ACTION_ROOM,
                                .parameter0 = 10,
                                .parameter1 = area::ShelterB2MainCorridor});
    };
    // The square before the panel, x from -750 to 50 and z from 0 to 800. It does the same as the
    // one on the platform, since both come from addRide.
    addRide({-350, 400}, 800, 800);
    addRide({-1090, 950}, 300, 900); // whoever stands on it needn't look for the panel
    room.entries = {{.number = 1, .at = {-1070, 914}, .yaw = 0, .view = HALL}};
    room.doors = {{.wall = EAST_OF_HALL,
                   .at = 1090,
                   .entry = 2,
                   .toArea = area::VerdanceYrelElevator,
                   .toEntry = 1,
                   .view = HALL,
                   .mapFlagId = GAME_FLAG_MAP_MARK_YREL_ACCESS_TUNNEL_ELEVATOR,
                   .blockedSound = 0, // it asks first
                   .leaf = STEEL,
                   .frame = STEEL}};
    // Away from the platform
    addSupplies(room, {.number = 58,
                       .medicine = INVENTORY_ITEM_RECOVERY_2,
                       .medicineAt = {-1760, 200},
                       .roundsAt = {-800, 6500},
                       .medicineText = "Medicine, left for whoever comes up."});
    // The same variant as in _makeGames, whose game starts in it.
    room.rewards = {{.variant = 11, .items = {INVENTORY_ITEM_RECOVERY_2}}};
    return room;
}
const RoomContent _gTunnel(_tunnel);

std::vector<SavedGame> _makeGames() {
    return {
        {.card = "deep",
         .name = "Yrel's access tunnel",
         .location = placeIn(STAGE_VERDANCE, area::VerdanceYrelAccessTunnel, {.view = HALL, .variant = 11}),
         .weapon = INVENTORY_ITEM_M4A1_RIFLE,
         .items = {INVENTORY_ITEM_RECOVERY_2}}};
}
const SavedGameContent _gGames(_makeGames);

/// A relay in the wall; the lift's door.
const SoundBankContent _gSounds([] {
    using namespace sounds;
    // The thud is set 850 after the growl begins, so that the door is heard to run first and then
    // to strike.
    return roomSounds(STAGE_VERDANCE, area::VerdanceYrelAccessTunnel,
                      {{1, clack(420)}, {3, growl(90, 900) + later(850, thud(60, 320))}});
});

} // namespace
