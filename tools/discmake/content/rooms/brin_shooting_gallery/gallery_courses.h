// What the shooting gallery's courses bring into its room: which boards rise when, and what Tobrin explains.
#pragma once

#include "discmake/content/rooms/kit/room_plan.h"

/// The room's second caption file beside its own, with the letters at (832, 0).
PlanCaptionFile galleryCourseCaptions();

/// The boards of all courses, and what each kind pays, into the room's tables.
void addGalleryWaves(RoomPlan& room);
