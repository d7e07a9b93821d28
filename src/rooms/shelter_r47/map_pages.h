// What the map terminal knows of each page: where it marks the rooms, in pixels from the screen's middle. Our
// disc's maps are drawn round these marks.
#pragma once

#include "vantic/types.h"

#include <span>

namespace terminal_room {

// Gives each page of the map terminal its room marks and the rectangle its picture fills. The
// terminal takes the span for the current page from MAP_MARKS, looks up each mark's stage and
// area, and draws a sign at x and y if that room is to be marked.
struct MapMark {
    u8 stage, area;
    s16 x, y;
};

inline constexpr MapMark _gMarksOfB1[] = {
    {4, 47, 100, -77}, {4, 17, 64, -58}, {4, 16, 55, -12}, {4, 15, 51, 48},
    {4, 14, 94, 13},   {4, 12, 130, -3}, {4, 11, 102, 40}, {4, 13, 86, 56},
    {4, 10, 120, 81},  {4, 9, 100, 93},  {4, 25, 24, 53},  {4, 24, 24, 25},
    {4, 18, -15, 52},  {4, 21, -15, 36}, {4, 19, 5, 25},   {4, 20, -41, -17}};
inline constexpr MapMark _gMarksOfB2[] = {
    {4, 48, 53, -73}, {4, 35, 13, -73}, {4, 34, 7, -11}, {4, 33, 11, 45}, {4, 27, 20, 94},
    {4, 28, 84, 78},  {4, 29, 67, 33},  {4, 31, 45, 59}, {4, 30, 86, 2},  {4, 32, 56, 9}};
inline constexpr MapMark _gMarksOfB3[] = {
    {4, 39, -33, -59}, {4, 40, 85, -53}, {4, 41, 89, 51}, {4, 42, 99, 74}};
inline constexpr MapMark _gMarksOfVerdance[] = {
    {5, 8, 146, 6},    {5, 10, 135, -65}, {5, 11, 45, -75}, {5, 12, -15, -75}, {5, 13, -57, -78},
    {5, 14, -23, -44}, {5, 27, -53, -36}, {5, 15, -65, 24}, {5, 33, -21, 28},  {5, 16, -21, 40},
    {5, 17, -29, 60},  {5, 21, 25, 79},   {5, 18, 84, 60},  {5, 19, 136, 52}};
inline constexpr MapMark _gMarksOf1f[] = {{5, 1, 124, 0}, {5, 2, 87, 0},    {5, 3, 55, 0},
                                          {5, 4, 0, 0},   {5, 5, 100, -17}, {5, 28, -57, 0}};

// The order is shared: a page's number indexes MAP_MARKS and the terminal's title tables, and is
// added to VIEW_FIRST_MAP and to the first captions. MAP_PAGES is the count by which turning
// wraps.
enum MapPage : u8 { PAGE_B1, PAGE_B2, PAGE_B3, PAGE_VERDANCE, PAGE_1F, MAP_PAGES };
// A new page needs its span here as well. Without one its entry would be an empty span, which
// compiles and draws no marks.
inline constexpr std::span<const MapMark> MAP_MARKS[MAP_PAGES] = {_gMarksOfB1, _gMarksOfB2, _gMarksOfB3,
                                                                  _gMarksOfVerdance, _gMarksOf1f};

/// Of the map's picture.
constexpr s16 MAP_LEFT = -77, MAP_TOP = -103, MAP_WIDTH = 232, MAP_HEIGHT = 206;

} // namespace terminal_room
