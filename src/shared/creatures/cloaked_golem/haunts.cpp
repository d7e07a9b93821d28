// Where cloaked golems wait for her.
#include "shared/creatures/cloaked_golem/haunts.h"

#include "main/saves/savedata.h"
#include "main/tasks/session.h"

namespace cloaked_golem {

namespace {

// clang-format off
constexpr Haunt SLEEPING_QUARTERS[] = {
    {.radius = 2000, .x = 1600, .z = -1400},
    {.radius = 1000, .x = 10000, .z = 4200},
    {.isBox = true, .yaw = 3072, .x = 10900, .z = 4200, .minX = 1000, .maxZ = 5000, .maxX = 5000, .minZ = 3500},
    {.isBox = true, .yaw = 3072, .x = 5500, .z = 2500, .minX = 1000, .maxZ = 3500, .maxX = 3500, .minZ = 1500},
    {.isBox = true, .yaw = 0, .x = 8950, .z = 1600, .minX = 8000, .maxZ = 5800, .maxX = 9500, .minZ = 3000},
    {.isBox = true, .yaw = 1024, .x = 5500, .z = 4000, .minX = 11000, .maxZ = 4500, .maxX = 12400, .minZ = 3000},
    {.isBox = true, .yaw = 2048, .x = 1700, .z = 4700, .minX = 1000, .maxZ = 0, .maxX = 2400, .minZ = -2900},
    {.isBox = true, .yaw = 1800, .x = 1400, .z = 4700, .minX = 2400, .maxZ = 1200, .maxX = 3500, .minZ = 0},
};
// Yaws count 4096 to a full turn: 0 faces +z, 1024 faces +x, 2048 faces -z and 3072 faces -x. The
// first box here starts its golem at x = 1200 with yaw 1024, so it looks along +x to her, who
// stands between x = 6000 and 7500. When a start or a box is moved, the yaw has to go on pointing
// from the one to the other.
constexpr Haunt ACCESS_TUNNEL[] = {
    {.radius = 800, .x = 10000, .z = 5300},
    {.radius = 800, .x = 7500, .z = 8000},
    {.radius = 800, .x = 4000, .z = 8000},
    {.isBox = true, .yaw = 1024, .x = 1200, .z = 8000, .minX = 6000, .maxZ = 9000, .maxX = 7500, .minZ = 7000},
    {.isBox = true, .yaw = 3072, .x = 10300, .z = 8000, .minX = 4000, .maxZ = 9000, .maxX = 6000, .minZ = 7000},
};
// The circle reaches from x = -2500 to -1300 and so overlaps the box, which ends at x = -1900. A
// place such as (-2200, 4800) belongs to both haunts.
constexpr Haunt AIRLOCK[] = {
    {.radius = 600, .x = -1900, .z = 4800},
    {.isBox = true, .yaw = 3072, .x = 2000, .z = 4800, .minX = -5500, .maxZ = 5500, .maxX = -1900, .minZ = 4000},
};
// A circle names no box fields and a box no radius; what is left out becomes zero or false, so an
// entry without isBox is a circle. The designators must keep the order of the struct's members,
// which is minX, maxZ, maxX, minZ.
constexpr Haunt PROMENADE[] = {
    {.radius = 2000, .x = -3000, .z = -2000},
    {.radius = 1000, .x = -1500, .z = -7500},
    {.radius = 2000, .x = -100, .z = 2600},
    {.isBox = true, .yaw = 0, .x = -1000, .z = -7500, .minX = -2500, .maxZ = 4500, .maxX = 500, .minZ = 2000},
    {.isBox = true, .yaw = 2048, .x = -300, .z = 9500, .minX = -500, .maxZ = 6500, .maxX = 500, .minZ = 5000},
};
// Two rows of _gRooms use this table, one for each kind of golem in different stages, so a change
// here shows in both.
constexpr Haunt PARKING_LOT[] = {
    {.radius = 2000, .x = 7000, .z = 3000},
    {.isBox = true, .yaw = 1024, .x = -1000, .z = 2750, .minX = 1500, .maxZ = 3500, .maxX = 3500, .minZ = 2000},
    {.isBox = true, .yaw = 3072, .x = 2500, .z = 500, .minX = -3500, .maxZ = 1000, .maxX = -2000, .minZ = 0},
};
// Some boxes share an edge: the second ends at x = 15500, where the third begins, and the fourth
// ends at x = 6500, where the last begins.
constexpr Haunt UNDERPASS[] = {
    {.radius = 3000, .x = 5500, .z = -8500},
    {.radius = 2000, .x = 16500, .z = -7000},
    {.isBox = true, .yaw = 0, .x = 16500, .z = -7000, .minX = 15000, .maxZ = -500, .maxX = 18000, .minZ = -2500},
    {.isBox = true, .yaw = 1024, .x = 7500, .z = -8500, .minX = 13000, .maxZ = -7000, .maxX = 15500, .minZ = -9800},
    {.isBox = true, .yaw = 2048, .x = 16500, .z = -4000, .minX = 15500, .maxZ = -6600, .maxX = 18000, .minZ = -9800},
    {.isBox = true, .yaw = 3072, .x = 10500, .z = -8500, .minX = 4000, .maxZ = -7000, .maxX = 6500, .minZ = -9800},
    {.isBox = true, .yaw = 3072, .x = 17000, .z = -8500, .minX = 9200, .maxZ = -7000, .maxX = 12000, .minZ = -9800},
    {.isBox = true, .yaw = 3072, .x = 11000, .z = -8500, .minX = 6500, .maxZ = -7000, .maxX = 8500, .minZ = -9800},
};
// The three boxes follow one another along the corridor and touch at z = -11000 and z = -7000.
// Between z = -13000 and -5000 the direction of the attack therefore depends on the strip she is
// in.
constexpr Haunt MAIN_CORRIDOR[] = {
    {.radius = 2000, .x = 0, .z = -3000},
    {.isBox = true, .yaw = 2048, .x = 0, .z = -2000, .minX = -500, .maxZ = -7000, .maxX = 500, .minZ = -11000},
    {.isBox = true, .yaw = 0, .x = 0, .z = -18000, .minX = -500, .maxZ = -11000, .maxX = 500, .minZ = -13000},
    {.isBox = true, .yaw = 0, .x = 0, .z = -10000, .minX = -500, .maxZ = -5000, .maxX = 500, .minZ = -7000},
};
constexpr Haunt BREEDING_ROOM[] = {
    {.radius = 1000, .x = 2500, .z = 4000},
    {.isBox = true, .yaw = 1024, .x = 2500, .z = 4300, .minX = 10400, .maxZ = 5200, .maxX = 13000, .minZ = 3400},
    {.isBox = true, .yaw = 2048, .x = 10500, .z = 5700, .minX = 10000, .maxZ = 1500, .maxX = 11000, .minZ = 0},
    {.isBox = true, .yaw = 0, .x = 6450, .z = 1300, .minX = 5900, .maxZ = 5400, .maxX = 7000, .minZ = 4000},
    {.isBox = true, .yaw = 0, .x = 1700, .z = -500, .minX = 1000, .maxZ = 5800, .maxX = 2400, .minZ = 3200},
};
// The second box's golem starts at (7500, 4500), which is inside the last box, and the last box's
// golem starts at (500, 4500), inside the first.
constexpr Haunt SHRINE[] = {
    {.radius = 1000, .x = 7000, .z = -3500},
    {.radius = 2000, .x = 7000, .z = 6000},
    {.isBox = true, .yaw = 0, .x = 800, .z = 1000, .minX = 0, .maxZ = 6000, .maxX = 1550, .minZ = 3000},
    {.isBox = true, .yaw = 3072, .x = 7500, .z = 4500, .minX = 1550, .maxZ = 6000, .maxX = 4000, .minZ = 4000},
    {.isBox = true, .yaw = 2048, .x = 7000, .z = 5000, .minX = 5000, .maxZ = -4000, .maxX = 9000, .minZ = -5000},
    {.isBox = true, .yaw = 1024, .x = 500, .z = 4500, .minX = 6000, .maxZ = 6000, .maxX = 8000, .minZ = 4000},
};
// The box lies wholly inside the second circle: its farthest corner (2500, -8000) is about 1140
// from the centre, and the radius is 2000.
constexpr Haunt POD_ACCESS_TUNNEL[] = {
    {.radius = 3000, .x = 7000, .z = -1600},
    {.radius = 2000, .x = 1600, .z = -7300},
    {.isBox = true, .yaw = 2048, .x = 1600, .z = -1600, .minX = 1000, .maxZ = -7000, .maxX = 2500, .minZ = -8000},
};
constexpr Haunt POWER_PLANT[] = {
    {.radius = 600, .x = 3500, .z = -1800},
    {.isBox = true, .yaw = 3072, .x = 8500, .z = -1800, .minX = 0, .maxZ = -1000, .maxX = 2000, .minZ = -2000},
    {.isBox = true, .yaw = 0, .x = 7750, .z = -7500, .minX = 6500, .maxZ = -1000, .maxX = 9000, .minZ = -2000},
    {.isBox = true, .yaw = 2048, .x = 7750, .z = -3000, .minX = 6500, .maxZ = -6000, .maxX = 9000, .minZ = -9000},
};
// clang-format on

enum HauntedBy : u8 { BY_KNIGHT = 1, BY_BISHOP = 2, BY_BOTH = 3 };
// One row for each haunted room. The key is stage and area together, since area 15 occurs in
// stages 2, 3 and 4 with different tables or golems.
constexpr struct {
    u8 stage, area;
    // A set of bits, not a plain choice: BY_BOTH is 1 | 2 and so answers to either kind.
    HauntedBy by;
    // Holds a span over one of the tables above, whose static storage keeps it valid for the whole
    // run.
    HauntedRoom room;
} _gRooms[] = {
    {1, 11, BY_KNIGHT, {PROMENADE}},         {2, 15, BY_KNIGHT, {PARKING_LOT}},
    {3, 15, BY_BISHOP, {PARKING_LOT}},       {3, 38, BY_KNIGHT, {UNDERPASS}},
    {4, 14, BY_BOTH, {SLEEPING_QUARTERS}},   {4, 15, BY_KNIGHT, {MAIN_CORRIDOR}},
    {4, 19, BY_BOTH, {ACCESS_TUNNEL}},       {4, 32, BY_BOTH, {BREEDING_ROOM}},
    {4, 35, BY_BISHOP, {POD_ACCESS_TUNNEL}}, {5, 5, BY_BOTH, {AIRLOCK}},
    {5, 16, BY_BISHOP, {POWER_PLANT}},       {5, 21, BY_BOTH, {SHRINE}},
};

// Searches the rows for the session's present location and gives the first that also has the asked
// bit. In stage 3, area 15 the knight gets null, because that row holds 2 and 2 & 1 is 0; in stage
// 2 the same area gives it PARKING_LOT.
const HauntedRoom* _roomHere(HauntedBy by) {
    const GameLocationKey& here = gGameSession->location;
    for (const auto& row : _gRooms) {
        if (row.stage == here.stage && row.area == here.area && row.by & by) {
            return &row.room;
        }
    }
    return nullptr;
}

} // namespace

// The location is read anew at each call. A pointer kept from an earlier room stays valid but
// describes the wrong room.
const HauntedRoom* knightsRoom() {
    return _roomHere(BY_KNIGHT);
}
const HauntedRoom* bishopsRoom() {
    return _roomHere(BY_BISHOP);
}

} // namespace cloaked_golem
