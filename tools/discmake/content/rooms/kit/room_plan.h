// A plan a room. From it come all things that have to fit together: the pictures of its views, their cameras,
// the floor and the walls, doors, lights, and where the view changes. How a room is added:
//
//     RoomPlan _cellar() {
//         RoomPlan room = {.stage = STAGE_SALTREACH, .area = area::SaltreachDilapidatedHouse};
//         room.outline = {{0, 0}, {0, 4000}, {6000, 4000}, {6000, 0}};
//         room.floor = {.pattern = Pattern::TILES, .color = color(90, 80, 70)};
//         room.doors = {{.wall = 2, .at = 1200, .entry = 1, .toArea = 8, .toEntry = 3}};
//         room.lamps = {{.x = 3000, .z = 2000}};
//         room.props = {block(500, 3600, 900, 500, 800, OAK)};
//         room.views = {{.number = 1, .from = {200, -2400, 200}, .at = {3600, -600, 2300}}};
//         return room;
//     }
//     const RoomContent _gCellar(_cellar);
//
// Beside this file lies what a plan tells and the tables that come from it. `ground` has the floor, walls and
// water as bodies meet them, `views` the cameras, the pictures and what covers figures in them, `looks` what
// rooms are made of and furnished with.
//
// x grows to the east, z to the north; heights are those above the floor, but in points y grows downwards, as
// everywhere in the game. A person is 1650 high, a door 2100. A yaw of 0 looks north, of 1024 east.
#pragma once

#include "discmake/content/pictures/painted_scene.h"
#include "discmake/content/sounds/sound_numbers.h"
#include "discmake/content/texts/caption_file.h"
#include "gameplay/collision/collision.h"
#include "gameplay/items/item_ids.h"
#include "gameplay/views/view.h"

#include <map>
#include <source_location>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

inline float yawRadians(s32 yaw) {
    return static_cast<float>(yaw) * radians(360) / 4096;
}

struct PlanPoint {
    float x, z;

    bool operator==(const PlanPoint&) const = default;
};

/// Some of a room's states, a bit each. 0 is all of them.
using PlanStates = u16;
constexpr PlanStates inStates(auto... numbers) { // from 1
    return static_cast<PlanStates>((0 | ... | (1 << (numbers - 1))));
}
constexpr bool isInState(PlanStates states, u8 state) {
    return states == 0 || states >> (state - 1) & 1;
}

/// Places under a second storey are on the highest ground that lies below their `below`.
constexpr float ANY_STOREY = 1e30f;

/// A thing in the picture and, unless she may walk through it, on the floor.
struct PlanProp {
    SceneSolid solid;
    bool blocks = true;
    s16 surface = 0; // class
    bool isSeen = true;
    u8 coverIn = 0;
    u8 batch = 0;
    PlanStates states = 0;
    bool isReceiver = false; // of a telephone: gone from its hook while she listens
};

struct PropStyle {
    float above = 0; // its lower end, from the floor
    s32 yaw = 0;
    bool blocks = true;
    s16 surface = 0;
    bool isSeen = true; // else it only keeps her away
    /// The view in which it covers all that is farther away, if any: figures are covered without it, but not
    /// the taller things that the room's code draws.
    u8 coverIn = 0;
    /// Of that view's sprites, by which the room's code shows and hides it (sceneHideSprite()): it is in no
    /// picture then. 0 for what stays.
    u8 batch = 0;
    PlanStates states = 0;
};
/// `width` is along x, `depth` along z before the turn. The place is its middle.
PlanProp block(float x, float z, float width, float depth, float height, Finish finish, PropStyle style = {});
PlanProp pillar(float x, float z, float radius, float height, Finish finish, PropStyle style = {});
/// `above` is that of its middle.
PlanProp globe(float x, float z, float radius, Finish finish, PropStyle style);

/// Wall n leads from corner n of the outline to the next one; those of `innerWalls` go on counting. `at` is
/// the way along it to the middle.
struct PlanDoor {
    u32 wall = 0;
    float at = 0;  // 0 for a door behind the way in that the room's code has
    u8 entry;      // who comes in by this entry stands before the door; 0 for a door that stays shut
    u8 toArea = 0; // 0 for where it leads by the code, or by the plan of the room behind it
    u8 toEntry = 0;
    u8 view = 1;  // the first that whoever comes in sees
    u8 flags = 0; // DirectionWarpEntry::flags
    u16 mapFlagId = 0;
    s32 departureSound = SOUND_DOOR_OPENS, arrivalSound = SOUND_DOOR_CLOSES;
    s32 blockedSound = SOUND_DOOR_LOCKED;
    float width = 1050, height = 2100;
    Finish leaf = {.pattern = Pattern::PANELS,
                   .color = color(92, 58, 36),
                   .other = color(196, 160, 92),
                   .size = 525,
                   .gloss = 0.12f};
    Finish frame = {.color = color(150, 118, 66), .gloss = 0.2f};
    float below = ANY_STOREY;
    PlanStates states = 0; // in which one can leave by it
    bool isShutInBattle = false;
};

/// Windows, pictures, mirrors: flat, and in the picture only.
struct PlanPanel {
    u32 wall;
    float at, above, width, height;
    Finish finish;
    float frame = 60; // its width, 0 for none
    Finish frameFinish = {.color = color(150, 118, 66), .gloss = 0.2f};
    float depth = 55; // how far it stands out
    PlanStates states = 0;
};

/// A point light of the room and what shines there.
struct PlanLamp {
    float x, z;
    float above = 2300;
    u32 color = ::color(255, 232, 196);
    float power = 0.9f;
    float inner = 900, outer = 5200;
    float radius = 110; // of its globe; 0 for a light without one
    PlanStates states = 0;
};

struct PlanView {
    u8 number;
    Point from, at;
    s32 zoom = 230; // the screen's distance: 160 sees a right angle
    u8 state = 1;   // in which its picture shows the room
};

/// From one point to the other: with the first at her feet and the second ahead, view `left` is to the left.
struct PlanBoundary {
    PlanPoint from, to;
    u8 left, right;
    float below = ANY_STOREY;
    PlanStates states = 0;
};

/// Something high between two points that nobody looks or aims through: a wall within the room.
struct PlanOccluder {
    PlanPoint from, to;
    float height = 2600;
    PlanStates states = 0;
};

constexpr s32 FACING_ANYWHERE = -1, FACING_THE_MIDDLE = -2;

/// A place on the floor where something happens.
struct PlanAction {
    PlanPoint middle;
    float width, depth; // along x and z
    u16 control;
    u8 parameter0 = 0, parameter1 = 0;
    s32 facing = FACING_ANYWHERE; // or the yaw with which she acts
    s32 number = -1;              // its row, where the room's code counts on it
    float above = 0;
    PlanStates states = 0;
};

/// An entry without a door.
struct PlanEntry {
    u8 number;
    PlanPoint at;
    s32 yaw;
    u8 view;
    float below = ANY_STOREY;
};

/// One of the room's kinds of ground. `name` is the end of its table's name.
struct PlanSurface {
    std::string name;
    bool letsProbesPass = false, takesShots = true;
};
struct PlanFootsteps {
    std::string name;
    WorldCollisionFootstepSounds sounds; // each is followed by that of the other foot
};
constexpr WorldCollisionFootstepSounds STEPS_ON_STONE = {0x10000059, 0x1000005B, 0x10000059};
constexpr WorldCollisionFootstepSounds STEPS_ON_BOARDS = {0x1000002D, 0x1000002F, 0x1000002D};
constexpr WorldCollisionFootstepSounds STEPS_ON_METAL = {0x10000015, 0x10000017, 0x10000019};
constexpr WorldCollisionFootstepSounds STEPS_ON_SAND = {0x10000039, 0x1000003B, 0x10000039};
constexpr WorldCollisionFootstepSounds STEPS_IN_WATER = {0x10000089, 0x1000008B, 0x10000089};

/// What the mesh keeps free at its beginning for faces that the room's code sets into it.
struct PlanPatch {
    u8 normals = 0, vertices = 0, faces = 0;
};

/// A face of the mesh that the room's code moves. These come first, in their order, and so do their corners.
struct PlanFace {
    std::vector<Point> corners; // three, or four of which 0, 1, 3, 2 go round
    Point out;                  // to the side on which one stands
    s16 surface = 0;
};

/// Ground above the room's floor or below it: level, or with steps up to one of its ends. She climbs what is
/// twice as long as high; from 30 degrees on it is refused. Nobody falls from its other sides.
struct PlanBank {
    PlanPoint from, to; // its south-western and its north-eastern corner
    float west, east;   // how high its ends are
    Finish finish;
    s16 surface;
    bool isNorthward = false; // the ends are the southern and the northern one
    float thick = 0;          // of a second storey, below which one can walk; 0 for ground
    bool hasBars = false;     // in place of boards: one sees through between them
    PlanStates states = 0;
};

/// Water over all ground below its height. Lines across the pictures cover whoever wades, and the code's
/// surface rolls over them (waterDraw()): cameras look to the north-east or the south-west, since to the
/// other sides its strips would mix with the lines.
struct PlanWater {
    float height = 0;           // 0 for none
    float light = 1;            // that of a bright room
    std::vector<u8> views = {}; // in which somebody wades; all where nothing is told
    PlanStates states = 0;      // whose pictures have it
};

/// A place in video memory.
struct PlanTexels {
    u16 x, y;

    bool operator==(const PlanTexels&) const = default;
};

/// Texts that the code reads for a call or a scene, and where it has their letters (capSetTexturePage()).
struct PlanCaptionFile {
    std::vector<CaptionCommand> captions = {};
    PlanTexels lettersAt = {960, 0};
};

/// What the map says as long as this is her goal: what has just happened here, and where to go now.
struct PlanHint {
    u8 objective; // an Objective, or 0 for who has none
    std::string_view text;
};

/// What a fight brings against those who stand here in this variant.
struct PlanReward {
    u8 variant;
    std::vector<ItemId> items;                     // up to three
    ItemId forMedicineWheel = INVENTORY_ITEM_NONE; // only for her who wears one
    bool isForHardGames = false;                   // too: most fights bring nothing there
};

/// Arrays by key, as the disc stores them. Lists may be shorter than the game's arrays.
using RoomTables = std::map<std::string, std::vector<u8>, std::less<>>;

struct RoomPlan {
    u8 stage, area;
    std::string module = {}; // as the disc calls it: comes by itself
    std::vector<PlanPoint> outline = {};
    float level = 0;     // where the game has the floor, upwards; 0 for that of the code's ways in
    float height = 2900; // 0 without a ceiling
    Sky sky = Sky::CITY; // above a place without one
    Finish floor = {}, walls = {}, ceiling = {};
    /// From one point to the other, with the room to the right: only for doors. What is seen there are props.
    std::vector<std::pair<PlanPoint, PlanPoint>> innerWalls = {};
    std::vector<u32> openWalls = {};   // a parapet, and the city behind it
    std::vector<u32> unseenWalls = {}; // behind the cameras: nothing is there, and the ground goes on
    /// Neither ground nor walls are seen: the outline is where the way ends, and props show why.
    bool isWild = false;
    float wainscot = 0; // height of the walls' lower part
    Finish wainscotFinish = {};
    s16 floorSurface = 4, wallSurface = 0;
    PlanPatch patch = {};
    std::vector<PlanFace> movedFaces = {};
    std::vector<PlanBank> banks = {};
    /// Holes in the picture alone: the ground over them is whole, and the room's code keeps everybody off.
    std::vector<PlanBank> shafts = {};
    PlanWater water = {};
    bool isClimbed = false; // by creatures that need walls up to the ceiling, and that
    Light ambient = {0.03f, 0.034f, 0.05f};
    std::vector<PlanDoor> doors = {};
    std::vector<PlanPanel> panels = {};
    std::vector<PlanLamp> lamps = {};
    std::vector<PlanProp> props = {};
    std::vector<PlanView> views = {};
    std::vector<PlanBoundary> boundaries = {};
    std::vector<PlanOccluder> occluders = {};
    std::vector<PlanAction> actions = {};
    std::vector<PlanEntry> entries = {};
    std::vector<PlanSurface> surfaces = {};
    std::vector<PlanFootsteps> footsteps = {};
    WorldCollisionFootstepSounds steps = STEPS_ON_STONE; // on all other ground
    std::vector<CaptionCommand> captions = {};
    std::vector<PlanCaptionFile> captionFiles = {}; // from 1 on
    /// By state the number of the picture that each view shows; its own where nothing is told.
    std::vector<std::vector<u8>> viewMaps = {};
    /// What covers figures takes so many columns there, and 256 rows. It gives way by itself to what the code
    /// and its creatures put there, but not to letters and panes of the plan's own.
    PlanTexels spritesAt = {320, 256};
    u16 spritesWidth = 256; // whole pages of 64
    bool isFilmed = false;  // a film takes the pictures' place: nothing of them can be drawn over it
    std::vector<PlanHint> hints = {};
    std::vector<PlanReward> rewards = {};
    /// What the plan can't know, by key: who stands there, what lies there.
    RoomTables tables = {};
    /// Comes by itself, with the heights in props, lamps, views, banks and actions: they are then the game's
    /// own, and no longer those above the floor.
    float floorAt = 0;
};

/// Registers a room by a static object.
struct RoomContent {
    explicit RoomContent(RoomPlan (*make)(),
                         const std::source_location& from = std::source_location::current());
};

/// All rooms of our disc. What their plans don't tell comes by itself.
const std::vector<RoomPlan>& roomPlans();
/// One of roomPlans(), by its place there, without making the others.
const RoomPlan& roomPlan(size_t number);
/// The finished plan of a room whose code is there.
const RoomPlan& roomPlanOf(u8 stage, u8 area);
/// How many of roomPlans() have a plan that somebody wrote. They come first.
size_t writtenPlans();
/// What comes when nobody has written anything for a room.
RoomPlan planByItself(u8 stage, u8 area);
/// What lies behind a door that its own plan doesn't tell: where another plan leads here, or where the list
/// says. Nobody knows it of all others: they lead on to the next way into the same room.
struct PlanBehind {
    u8 area = 0, entry = 0;

    bool operator==(const PlanBehind&) const = default;
};
PlanBehind planBehind(u8 stage, u8 area, u8 entry);
/// Begins a lot that falls alike for a room each time.
u32 planSeed(const RoomPlan& room);

/// The room as it is in one of its states.
RoomPlan planInState(const RoomPlan& room, u8 state);

/// What the game's records need of a plan.
ViewCamera roomCamera(const PlanView& view);
/// The scene shows all that is there in any state.
Scene roomScene(const RoomPlan& room);

RoomTables roomTables(const RoomPlan& room);
/// The record of a trigger that a room's code links by itself.
WorldCollisionTrigger roomTrigger(const PlanAction& action);

/// A wall's line and the way into the room.
struct PlanWall {
    PlanPoint from, along, inward; // unit vectors
    float length;

    PlanPoint at(float distance, float into = 0) const {
        return {from.x + along.x * distance + inward.x * into, from.z + along.z * distance + inward.z * into};
    }
    /// Whoever looks into the room from here.
    s32 yaw() const;
};
PlanWall planWall(const RoomPlan& room, u32 wall);
/// How high the ground is at a place.
float planGround(const RoomPlan& room, PlanPoint at, float below = ANY_STOREY);
float bankHeight(const PlanBank& bank, PlanPoint at);
