// What the security room's cameras see: other rooms of the tower. Where somebody stands in the picture, the
// view of the room has the same camera.
#pragma once

#include "discmake/content/rooms/kit/room_plan.h"

struct SecurityCamera {
    u8 area;
    PlanView view = {.number = 0, .from = {}, .at = {}, .zoom = 0}; // without one that room's first view
};

/// By view of the security room, from 8 on.
constexpr u8 FIRST_SECURITY_VIEW = 8;
constexpr SecurityCamera SECURITY_CAMERAS[] = {
    {10},                                                                                  // the observatory
    {9},                                                                                   // the forked road
    {7, {.number = 10, .from = {1300, -1750, -200}, .at = {-5200, -500, 0}, .zoom = 160}}, // the hallway
    {8, {.number = 11, .from = {2600, -3100, -900}, .at = {2600, -700, -6000}, .zoom = 165}}, // the fountain
    {3},                                                                                      // the patio
    {1},                                                                                      // the square
};
