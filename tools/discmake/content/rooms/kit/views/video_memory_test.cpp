/*
 * Builds small discs from flat-coloured pictures and checks what is reported when they want the
 * same place in a room's video memory, then checks where the covers of figures go when other
 * things lie there. The first test runs from a list of pictures through a DiscBuilder and a room's
 * real plan to lines of text. The second hands bare plans to placeCovers and reads back the place
 * and width it wrote. The two share no state.
 */
#include "discmake/content/rooms/kit/views/video_memory.h"
#include "stages/areas.h"

#include "discmake/content/content.h"

#include <gtest/gtest.h>

namespace {

struct Picture {
    DiscPlace file;
    u16 x, y, color = 0;
};
// A picture at y 256 fills rows 256 to 287, so one at 272 in the same columns meets it in rows 272
// to 287: the 64 by 16 that the second case expects.
constexpr u16 COLUMNS = 64, ROWS = 32;

DiscBuilder _discWith(const std::vector<Picture>& pictures) {
    DiscBuilder discs;
    for (const Picture& picture : pictures) {
        // One colour fills the whole picture, so two of the same colour at the same place hold
        // equal texels, which is no conflict.
        const std::vector<u16> pixels(COLUMNS * ROWS, picture.color);
        discs.addChunk(picture.file, imageChunk(picture.x, picture.y, COLUMNS, ROWS, pixels));
    }
    return discs;
}

// The test divides the folder by 100 to get the area back, and the 1 drops out: area 8 gives 801,
// and 801 / 100 is 8.
constexpr DiscPlace _fileOf(u8 stage, u8 area) {
    return {.archive = stage, .folder = area * 100 + 1};
}
constexpr DiscPlace HALLWAY = _fileOf(STAGE_MERIDANE, area::MeridaneHallway),
                    MOTEL = _fileOf(STAGE_SALTREACH, area::SaltreachMotelRoom6),
                    BREEDING_ROOM = _fileOf(STAGE_SHELTER, area::ShelterB2BreedingRoom),
                    WALKWAY = _fileOf(STAGE_SHELTER, area::ShelterB2SouthMaintenanceWalkway),
                    MAGGOTS = {.archive = 0, .file = MAGGOT_FILES[1]};

} // namespace

TEST(VideoMemory, TellsWhatWantsTheSamePlace) {
    const struct {
        std::vector<Picture> pictures;
        std::string says; // nothing when all is well
    } cases[] = {
        {{{HALLWAY, 384, 256, 1}, {HALLWAY, 448, 256, 2}}, ""},
        {{{HALLWAY, 384, 256, 1}, {HALLWAY, 384, 272, 2}}, "64 by 16 from (384, 272)"},
        {{{HALLWAY, 384, 256, 1}, {HALLWAY, 384, 256, 1}}, ""}, // two scenes bring the same letters
        {{{GAME_FILE, 768, 256, 1}, {HALLWAY, 768, 256, 2}}, "what all rooms share"},
        // A room brings the common page of effects, and paints over it.
        {{{GAME_FILE, 704, 0, 1}, {HALLWAY, 704, 0, 1}, {HALLWAY, 704, 0, 2}}, ""},
        {{{MOTEL, 512, 256, 1}}, "what the room's code puts there"}, // the picture in its mirror
        {{{BREEDING_ROOM, 512, 256, 1}}, "the picture behind a creature"},
        {{{WALKWAY, 384, 256, 1}, {MAGGOTS, 384, 256, 2}}, "the pictures of video_memory_test.cpp"},
        {{{HALLWAY, 384, 256, 1}, {MAGGOTS, 384, 256, 2}}, ""}, // none of them lives there
    };
    for (const auto& [pictures, says] : cases) {
        // The first picture names the room whose plan is asked, so no list may be empty or begin
        // with a maggot file. The game's own file belongs to no room, and the hallway is asked
        // instead.
        const DiscPlace room = pictures.front().file == GAME_FILE ? HALLWAY : pictures.front().file;
        const RoomPlan& plan = roomPlanOf(static_cast<u8>(room.archive), static_cast<u8>(room.folder / 100));
        const std::vector<std::string> conflicts = videoMemoryConflicts(_discWith(pictures), plan);
        // A wrong count must end the test here, since the next line reads conflicts[0].
        ASSERT_EQ(conflicts.size(), says.empty() ? 0u : 1u) << plan.module << ": " << says;
        EXPECT_TRUE(says.empty() || conflicts[0].find(says) != std::string::npos) << conflicts[0];
    }
}

TEST(VideoMemory, WhatCoversFiguresGivesWay) {
    const struct {
        RoomPlan plan;
        PlanTexels at;
        u16 width;
    } cases[] = {
        {{.stage = STAGE_MERIDANE, .area = area::MeridaneHallway}, {320, 256}, 256},
        {{.stage = STAGE_MERIDANE, .area = area::MeridaneHallway, .water = {.height = 400}}, {384, 256}, 256},
        {{.stage = STAGE_MERIDANE, .area = area::MeridaneHallway, .spritesAt = {512, 256}}, {512, 256}, 256},
        {{.stage = STAGE_SALTREACH, .area = area::SaltreachMotelRoom6, .views = {{.number = 1}}},
         {320, 256},
         128}, // beside the mirror's picture
        // Before what its maggots spray, and what its golems' cloaks show
        {{.stage = STAGE_SHELTER, .area = area::ShelterB2BreedingRoom}, {320, 256}, 64},
        {{.stage = STAGE_SHELTER, .area = area::ShelterB2SouthMaintenanceWalkway}, {448, 256}, 256},
        {{.stage = STAGE_SALTREACH, .area = area::SaltreachUnderpass}, {320, 256}, 128}, // its stalker's, too
    };
    // Taken by value, since placeCovers writes into the plan and the cases are const.
    for (auto [plan, at, width] : cases) {
        placeCovers(plan);
        EXPECT_EQ(plan.spritesAt, at) << plan.spritesAt.x << " in area " << int{plan.area};
        EXPECT_EQ(plan.spritesWidth, width) << int{plan.area};
    }
}
