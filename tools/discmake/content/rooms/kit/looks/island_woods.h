// The island's land beside its ways: what grows there hems her in, but never stands between her and a camera.
//
//     Land land(room, {{{.number = 2, .from = ..., .at = ...}, {{-2100, 2100, -4400, 0}}}, ...});
//     land.grow({.apart = 700, .from = 500, .to = 2600, .radius = 900, .top = 5000, .plant = _plantOak});
//     land.putGate({.wall = 1, .at = 2100, .entry = 1, .toArea = ..., .toEntry = 2, .view = 2});
#pragma once

#include "discmake/content/rooms/kit/looks/island_park.h"

#include <vector>

namespace island_woods {

using island_park::Field;

/// A camera, and the ground on which it has to show her.
struct Sight {
    PlanView view;
    std::vector<Field> shows;
};

/// Behind the room's outline, all along it.
struct Growth {
    float apart, from, to; // one from the other, and behind the outline
    float radius, top;     // what it hides
    float crown = 0;       // how far it keeps away from cameras
    void (*plant)(RoomPlan& room, PlanPoint at, float chance);
};

/// A chance from 0 to 1 that belongs to the number: every disc has the same woods.
float chanceOf(s32 number);

class Land {
public:
    /// The room's views are those of `sights`.
    Land(RoomPlan& room, std::vector<Sight> sights);

    void grow(const Growth& growth);
    /// What grows there reaches onto the ways.
    void softenEdges(const Finish& finish);
    /// Puts the door into a low wall.
    void putGate(PlanDoor door);
    bool isInTheWay(PlanPoint at, float radius, float top, float crown = 0) const;

private:
    RoomPlan& mRoom;
    std::vector<Sight> mSights;
    s32 mPlanted = 0;
};

/// Sky, sun and outline; `tables` is how the keys of the room's tables begin.
void begin(RoomPlan& room, const std::string& tables);
/// Blades that stand close together.
void plantGrass(RoomPlan& room, PlanPoint at, float height, const Finish& finish, s32 seed);
/// Only its trunk is in anybody's way.
void plantHighTree(RoomPlan& room, PlanPoint at, float chance);
void plantBush(RoomPlan& room, PlanPoint at, float chance);
/// Tells the light that figures have in each view.
void addAmbientLight(RoomPlan& room, const std::string& table, s32 views, s16 red, s16 green, s16 blue);

} // namespace island_woods
