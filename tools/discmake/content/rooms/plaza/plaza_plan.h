// The plaza as its plan and its films share it: the place, and the cameras of each film.
#pragma once

#include "discmake/content/rooms/kit/room_plan.h"
#include "stages/meridane/rooms/plaza/plaza_films.h"

/// Cars, lamps, the wreck and the tower's front.
void addPlazaGround(RoomPlan& room);

/// Two on each car, the red ones last.
std::vector<Point> plazaSirens();
/// The top of a barrier: they stand in pairs along her way, counted from 0.
Point plazaBarrier(size_t pair, bool isRight);
constexpr size_t PLAZA_BARRIERS = 17;

/// Two for each frame.
std::vector<ViewCamera> plazaCameras(PlazaFilm film);
/// What that of her way shows where it rests while she stands there.
PlanView plazaViewOfWay(u8 number, PlanPoint she);
/// What the film of her way looks at, by frame: it leads her to the tower's door.
std::vector<Point> plazaWay();
