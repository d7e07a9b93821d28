// The pictures of the rooms' views, each with what covers figures in it. They take long, so they are kept
// from one build to the next, and each is taken anew only when its camera or what it sees has changed.
#pragma once

#include "discmake/chunks.h"
#include "discmake/content/rooms/kit/room_plan.h"

/// What view n's file holds, from 1 on; the first one is empty. A view that the plan doesn't tell has the
/// first one's picture, as it has its camera.
using ViewFiles = std::vector<std::vector<Chunk>>;
/// Those of each room.
std::vector<ViewFiles> viewFiles(const std::vector<RoomPlan>& rooms);
