// Who is placed in a room, and the file that the game loads for it: its sounds and pictures.
#pragma once

#include "discmake/content/rooms/kit/room_plan.h"
#include "gameplay/areas/area.h"

#include <span>
#include <vector>

class DiscBuilder;

constexpr s32 NO_FILE = -1;

struct PlacedActor {
    const TaskDesc* task;
    s32 file;                     // of the common archive
    s32 pagesRight, palettesDown; // its file's pictures
};

std::span<const AreaVariant> variantsOf(const RoomPlan& room);
std::vector<PlacedActor> actorsIn(const RoomPlan& room, const AreaVariant& variant);

/// The game asks for the files of all who are placed. Many bring nothing, since their figures have all they
/// need from the arrays: no plan has to tell of those.
void needActorFiles(DiscBuilder& discs);
