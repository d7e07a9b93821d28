// What the mine's tunnels are made of: rock and earth, timber that holds them up, lanterns and rails.
//
//     mine::digTunnel(room);
//     mine::putUpTimber(room, {6900, 400}, {6900, 3900});
//     mine::hangLantern(room, {6970, 3440}, 1770);
#pragma once

#include "discmake/content/rooms/kit/room_plan.h"

namespace mine {

constexpr Finish ROCK = {
    .pattern = Pattern::ROCK, .color = color(126, 94, 70), .other = color(80, 58, 44), .size = 900};
constexpr Finish EARTH = {
    .pattern = Pattern::SAND, .color = color(126, 98, 72), .other = color(88, 68, 50), .size = 900};
constexpr Finish TIMBER = {
    .pattern = Pattern::PLANKS, .color = color(116, 86, 58), .other = color(58, 42, 30), .size = 240};
constexpr Finish IRON = {.color = color(84, 74, 66), .gloss = 0.2f};
constexpr Finish HOLE = {.color = color(7, 6, 5)};
constexpr u32 LAMPLIGHT = color(255, 198, 128);

/// Rock and earth all around, and little light of its own.
void digTunnel(RoomPlan& room);

/// A post at each end, from the ground to the ceiling, and a beam over them. They stand at walls and bar no
/// way. `ceiling` 0 is the room's.
void putUpTimber(RoomPlan& room, PlanPoint from, PlanPoint to, float ground = 0, float ceiling = 0);

/// Hangs it where the room's code lets it glow. It lights what is around it, unless `outer` is 0.
void hangLantern(RoomPlan& room, PlanPoint at, float above, float outer = 5600);

/// Lays rails for carts between two places on the same line.
void layRails(RoomPlan& room, PlanPoint from, PlanPoint to);

/// A hole in a wall, which looks the way of `yaw`; `above` is its lower end.
struct Burrow {
    PlanPoint at;
    float above, width, height;
};
void digBurrow(RoomPlan& room, const Burrow& burrow, s32 yaw);

/// A way out without a leaf: one looks into the dark, or at what `beyond` shows.
void leadOut(RoomPlan& room, PlanDoor door, const Finish& beyond = HOLE);

} // namespace mine
