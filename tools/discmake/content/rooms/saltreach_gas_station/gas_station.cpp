// The gas station by day: pumps under a roof, the shut store with a telephone beside its door, and the car
// that has brought Kesra. West of it the town begins.
#include "discmake/content/pictures/movie_content.h"
#include "discmake/content/pictures/scenery.h"
#include "discmake/content/rooms/room_film.h"
#include "discmake/content/rooms/room_records.h"
#include "discmake/content/rooms/room_things.h"
#include "discmake/content/rooms/street_things.h"
#include "discmake/content/rooms/telephone_calls.h"
#include "discmake/games/saved_games.h"
#include "gameplay/areas/room.h"
#include "gameplay/items/item_ids.h"
#include "main/memory/objectives.h"
#include "main/memory/place_in.h"
#include "main/memory/places.h"
#include "main/memory/story_flags.h"

#include <cmath>
#include <numbers>

namespace {

constexpr u8 THING_TELEPHONE = 46;
enum View : u8 {
    VIEW_CAR = 2,
    VIEW_STORE,
    VIEW_TOWN,
    VIEW_PUMPS,
    VIEW_YARD,
    VIEW_CALL = 8,
    VIEW_ROAD, // of the movie
    VIEW_KESRA,
};
enum Caption : u8 {
    CAPTION_TELEPHONE = 1, // the room answers
    CAPTION_CAR = 3,
    CAPTION_PUMPS,
    CAPTION_STORE_SHUT = 7,
    CAPTION_STREET_BLOCKED,
    CAPTION_FIRST_LOOK = 11,
    CAPTION_ARRIVAL,
    CAPTIONS,
};

// --- The place. The telephone's lamp and where she gets out are the game's.

constexpr float WEST = -6000, SIDE = 5600, EAST = 17800, SOUTH = -5300, FRONT = 0, NORTH = 2200;
constexpr float STREET_Z = -3500, STORE_DOOR_X = 3000;
constexpr PlanPoint TELEPHONE = {4378, -150}, CAR = {15550, -2900}, PUMPS = {13100, 450};
constexpr PlanPoint BOX = {-1500, -350}, CRATE = {7300, 1700}, VEST = {16900, 1500}, PURSE = {10100, -4900};
enum Wall : u32 { WALL_OF_TOWN, WALL_OF_STORE, WALL_SIDE, WALL_NORTH, WALL_EAST, WALL_SOUTH };

constexpr Finish GLASS = {.color = color(34, 40, 46), .gloss = 0.6f};
constexpr Finish STEEL = {.color = color(120, 118, 112), .gloss = 0.25f};
constexpr Finish CREAM_PAINT = {
    .pattern = Pattern::PANELS, .color = color(206, 190, 156), .other = color(150, 92, 58), .size = 900};
constexpr Finish CONCRETE = {
    .pattern = Pattern::TILES, .color = color(158, 146, 128), .other = color(112, 102, 88), .size = 1500};
constexpr Finish RED_PAINT = {.color = color(160, 40, 30), .gloss = 0.2f};
constexpr Finish BOARDS = {
    .pattern = Pattern::PLANKS, .color = color(132, 100, 68), .other = color(76, 56, 38), .size = 240};
constexpr Finish LAMP = {.pattern = Pattern::GLOW, .color = color(40, 92, 92)};

class Yard {
public:
    explicit Yard(RoomPlan& room) : mRoom(room) {}

    void build() {
        constexpr float LAMP_ABOVE = 1383;
        // Its nose to the north. The movie moves whatever stands here.
        putUpCar(mRoom, {.at = CAR, .paint = color(126, 44, 34)});
        addPumps();
        putUpTelephone(mRoom, {.at = {TELEPHONE.x, FRONT}, .yaw = 2048}, CAPTION_TELEPHONE);
        mRoom.props.push_back(
            globe(TELEPHONE.x, TELEPHONE.z - 65, 50, LAMP, {.above = LAMP_ABOVE, .blocks = false}));
        addStore();
    }

private:
    void add(PlanPoint at, float width, float depth, float height, const Finish& finish, float above = 0,
             bool blocks = false) {
        mRoom.props.push_back(
            block(at.x, at.z, width, depth, height, finish, {.above = above, .blocks = blocks}));
    }

    void addPumps() {
        constexpr float ROOF = 3350;
        add(PUMPS, 4400, 2500, 320, CREAM_PAINT, ROOF);
        add(PUMPS, 4420, 2520, 90, RED_PAINT, ROOF + 110);
        for (const float x : {-1800.0f, 1800.0f}) {
            add({PUMPS.x + x, PUMPS.z}, 220, 220, ROOF, STEEL, 0, true);
        }
        for (const float x : {-750.0f, 750.0f}) {
            const PlanPoint at = {PUMPS.x + x, PUMPS.z};
            add(at, 620, 420, 1350, RED_PAINT, 0, true);
            add(at, 640, 440, 260, CREAM_PAINT, 820);
            add(at, 420, 300, 300, CREAM_PAINT, 1350);
        }
    }

    void addStore() {
        const float middle = (STORE_DOOR_X + 900) / 2;
        add({middle, FRONT - 500}, 8600, 1000, 120, BOARDS, 2700);
        add({middle, FRONT - 60}, 5200, 80, 620, RED_PAINT, 2950);
        add({middle, FRONT - 110}, 4600, 30, 90, CREAM_PAINT, 3210);
        for (const float x : {-2100.0f, 6000.0f}) {
            add({x < 0 ? x : SIDE - 300, FRONT - 920}, 110, 110, 2700, BOARDS, 0, true);
        }
        for (const float x : {-3900.0f, 900.0f}) {
            mRoom.panels.push_back({.wall = WALL_OF_STORE,
                                    .at = x - WEST,
                                    .above = 800,
                                    .width = 1700,
                                    .height = 1200,
                                    .finish = GLASS,
                                    .frameFinish = BOARDS});
        }
        add(BOX, 900, 520, 560, STEEL, 0, true);
        add(CRATE, 800, 600, 520, BOARDS, 0, true);
        add(VEST, 700, 500, 700, BOARDS, 0, true);
        add(PURSE, 500, 400, 300, BOARDS, 0, true);
    }

    RoomPlan& mRoom;
};

void _addViews(RoomPlan& room) {
    room.views = {
        {.number = VIEW_CAR, .from = {11770, -2300, -6260}, .at = {14100, -540, -3630}, .zoom = 192},
        {.number = VIEW_STORE, .from = {8040, -2300, -7470}, .at = {4240, -300, -1800}, .zoom = 200},
        {.number = VIEW_TOWN, .from = {3690, -2300, -5700}, .at = {-1220, -360, -2050}, .zoom = 212},
        {.number = VIEW_PUMPS, .from = {6870, -2300, -600}, .at = {9180, -810, 580}, .zoom = 212},
        {.number = VIEW_YARD, .from = {11850, -2450, -6780}, .at = {10000, -300, -3470}, .zoom = 204},
        {.number = VIEW_CALL, .from = {3700, -1450, -1500}, .at = {4420, -1120, -100}, .zoom = 240},
        {.number = VIEW_ROAD, .from = {11900, -1500, -1100}, .at = {15000, -900, -4700}, .zoom = 190},
        {.number = VIEW_KESRA, .from = {12500, -1500, -4300}, .at = {14500, -900, -2300}, .zoom = 240},
    };
    constexpr float TOWN = 1900, STORE = 8300, YARD = 12300, ROOF = -900;
    room.boundaries = {
        {.from = {TOWN, SOUTH}, .to = {TOWN, FRONT}, .left = VIEW_TOWN, .right = VIEW_STORE},
        {.from = {STORE, SOUTH}, .to = {STORE, ROOF}, .left = VIEW_STORE, .right = VIEW_YARD},
        {.from = {STORE, ROOF}, .to = {STORE, NORTH}, .left = VIEW_STORE, .right = VIEW_PUMPS},
        {.from = {YARD, SOUTH}, .to = {YARD, ROOF}, .left = VIEW_YARD, .right = VIEW_CAR},
        {.from = {STORE, ROOF}, .to = {YARD, ROOF}, .left = VIEW_PUMPS, .right = VIEW_YARD},
        {.from = {YARD, ROOF}, .to = {EAST, ROOF}, .left = VIEW_PUMPS, .right = VIEW_CAR},
    };
}

// --- What is said

CaptionText _kesra(std::string_view text, u8 cue = 0) {
    return {.text = text, .speaker = CAPTION_KESRA, .cue = cue};
}
CaptionText _silence(u8 frames, u8 view = 0) {
    return {.text = "", .cue = 1, .view = view, .minFrames = frames};
}

void _addCaptions(RoomPlan& room) {
    room.captions.resize(CAPTIONS);
    const auto say = [&room](Caption command, std::vector<CaptionText> texts) {
        room.captions[command].texts = std::move(texts);
    };
    say(CAPTION_CAR, {_kesra("The engine is still ticking. It won't get\nany further today.")});
    say(CAPTION_PUMPS, {_kesra("Dry, both of them.")});
    say(CAPTION_STORE_SHUT, {_kesra("The general store. Locked, and the\nshutters are down.")});
    say(CAPTION_STREET_BLOCKED, {_kesra("I can't get through there.")});
    say(CAPTION_FIRST_LOOK, {_kesra("A telephone in the middle of nowhere.\nAnd it works.")});
    // The motor in the dark, it stops, she gets out, walks, looks round and turns.
    say(CAPTION_ARRIVAL, {_silence(60), _silence(40), _silence(50, VIEW_CAR), _silence(50, VIEW_KESRA),
                          _kesra("Saltreach. Where is everybody?", 1), _silence(60), _silence(10, VIEW_CAR)});

    room.captionFiles = {{.captions = telephoneCalls(
                              CallsOf::DESERT, {.view = VIEW_CALL, .saves = 2, .thing = THING_TELEPHONE})}};
}

void _addActions(RoomPlan& room) {
    const auto look = [&room](PlanPoint at, float width, float depth, Caption caption) {
        room.actions.push_back({.middle = at,
                                .width = width,
                                .depth = depth,
                                .control = DIRECTION_ACTION_CAPTION,
                                .parameter0 = caption,
                                .parameter1 = CAP_EVENT_ACTION_CAPTURE,
                                .facing = FACING_THE_MIDDLE});
    };
    look(CAR, 3400, 5200, CAPTION_CAR);
    look(PUMPS, 3600, 2000, CAPTION_PUMPS);
}

/// The sun, and what the sand throws back.
void _addSun(RoomPlan& room) {
    constexpr s16 ONE = 4096;
    const auto light = [](VECTOR3 toIt, s16 red, s16 green, s16 blue) {
        WorldCoordLight sun = {};
        sun.transform.coord = {.m = {{ONE, 0, 0}, {0, ONE, 0}, {0, 0, ONE}},
                               .t = {toIt.vx, toIt.vy, toIt.vz}};
        sun.transform.param.light.attenuation = ONE;
        sun.color = {red, green, blue, 0};
        return sun;
    };
    const std::string key = "room/saltreach_gas_station/_gSaltreachGasStation";
    room.tables[key + "DirectionalLights"] = discRecords(std::vector{
        light({-1800, -3000, -2200}, 3000, 2850, 2500), light({1500, 2500, 1000}, 900, 760, 600)});
    room.tables[key + "RoomLights"] =
        discRecords(std::vector<WorldCoordRoomLights>{{.directionalLightCount = 2}});
    // The same in the pictures
    room.lamps = {{.x = -4000,
                   .z = -20000,
                   .above = 26000,
                   .color = color(255, 240, 214),
                   .power = 0.9f,
                   .inner = 60000,
                   .outer = 90000,
                   .radius = 0}};
}

void _addThings(RoomPlan& room) {
    constexpr u16 KIND_TELEPHONE = 0x804, KIND_BOX = 0x703;
    addThings(room, {{THING_TELEPHONE, KIND_TELEPHONE, TELEPHONE},
                     {1, KIND_BOX, BOX, "A strongbox. My key fits."},
                     {2, INVENTORY_ITEM_9MM_PB, CRATE, "Rounds, more than I can carry.", AREA_OBJECT_SUPPLY},
                     {38, INVENTORY_ITEM_TACTICAL_VEST, VEST, "Somebody has left a vest in here."},
                     {39, INVENTORY_ITEM_LIPSTICK, PURSE, "A handbag. What did she run from?"}});
}

RoomPlan _gasStation() {
    RoomPlan room = {.stage = STAGE_SALTREACH, .area = area::SaltreachGasStation};
    room.outline = {{WEST, SOUTH}, {WEST, FRONT}, {SIDE, FRONT}, {SIDE, NORTH}, {EAST, NORTH}, {EAST, SOUTH}};
    room.height = 0;
    room.unseenWalls = {WALL_NORTH, WALL_EAST, WALL_SOUTH};
    room.footsteps = {{"ConcreteFootstepSounds", STEPS_ON_STONE}};
    room.doors = {{.wall = WALL_OF_TOWN,
                   .at = STREET_Z - SOUTH,
                   .entry = 2,
                   .toArea = area::SaltreachMainStreet,
                   .toEntry = 1,
                   .view = VIEW_TOWN},
                  {.wall = WALL_OF_STORE,
                   .at = STORE_DOOR_X - WEST,
                   .entry = 3,
                   .toArea = area::SaltreachGeneralStore,
                   .toEntry = 1,
                   .view = VIEW_STORE}};
    room.entries = {{.number = 1, .at = {14158, -2380}, .yaw = 3072, .view = VIEW_CAR}};
    Yard(room).build();
    _addViews(room);
    _addCaptions(room);
    _addActions(room);
    _addThings(room);
    _addSun(room);
    room.hints = {
        {OBJECTIVE_SALTREACH_REACHED, "Somebody must live here. Beyond the main\nstreet lies a factory."}};
    room.rewards = {{.variant = 9, .items = {INVENTORY_ITEM_9MM_PB}, .forMedicineWheel = INVENTORY_ITEM_COLA},
                    {.variant = 10,
                     .items = {INVENTORY_ITEM_RECOVERY_1, INVENTORY_ITEM_BUCKSHOT},
                     .forMedicineWheel = INVENTORY_ITEM_COLA}};
    return room;
}
const RoomContent _gGasStation(_gasStation);

// --- The movie: the car comes in from the road.

constexpr s32 PICTURES = 6 * MOVIE_FRAMES_PER_SECOND;

void _driveIn(RoomPlan& room, s32 picture) {
    constexpr float WAY = 15000;
    const float left = 1 - static_cast<float>(picture) / (PICTURES - 1);
    for (PlanProp& prop : room.props) {
        Point& at = prop.solid.middle;
        if (std::abs(at.x - CAR.x) < 900 && std::abs(at.z - CAR.z) < 2000) {
            at.z -= WAY * left * left;
        }
    }
}
std::vector<u16> _paintMovie(s32 frame) {
    static const RoomFilm film("saltreach_gas_station_movie",
                               {.stage = STAGE_SALTREACH,
                                .area = area::SaltreachGasStation,
                                .view = VIEW_ROAD,
                                .pictures = PICTURES},
                               _driveIn);
    return film.picture(frame);
}
double _listen(double seconds, bool isRight) {
    constexpr double TURN = 2 * std::numbers::pi;
    const double near = std::min(1.0, 0.15 + seconds / 5), time = seconds + (isRight ? 0.004 : 0.0);
    return 0.25 * near * std::sin(TURN * (58 * time - 2.2 * time * time) + 1.4 * std::sin(TURN * 29 * time));
}
const RoomMovieContent
    _gMovie({2, 101, 100, [] {
                 return MovieSource{SCENERY_WIDTH, SCENERY_HEIGHT, PICTURES, _paintMovie, _listen};
             }});

std::vector<SavedGame> _makeGames() {
    return {{.card = "desert",
             .name = "the gas station",
             .location = placeIn(STAGE_SALTREACH, area::SaltreachGasStation, {.view = 2}),
             .flags = flagsAfterTower()}};
}
const SavedGameContent _gGames(_makeGames);

} // namespace
