/*
 * Gives the motel's rooms their common shell and fittings. room() comes first, since it sets the
 * stage, the finishes and the first caption; the other functions then append props, panels, lights
 * and captions to that plan. Day or night is read from the plan's stage, so callers pass no flag
 * for it.
 */
#include "discmake/content/rooms/saltreach_motel_rooms/motel_look.h"

#include "discmake/content/rooms/kit/usual_rows.h"
#include "main/memory/stages.h"

#include <cmath>

namespace motel {

bool isNight(const RoomPlan& room) {
    return room.stage == STAGE_SALTREACH_NIGHT;
}

RoomPlan room(u8 stage, u8 area, u32 wallpaper) {
    RoomPlan room = {.stage = stage, .area = area};
    room.floor = BOARDS;
    room.steps = STEPS_ON_BOARDS;
    room.walls = {.pattern = Pattern::DAMASK, .color = wallpaper, .other = color(126, 104, 78), .size = 560};
    room.wainscot = 520;
    room.wainscotFinish = DADO;
    room.ceiling = WHITEWASH;
    room.ambient = isNight(room) ? Light{0.075f, 0.08f, 0.11f} : Light{0.36f, 0.34f, 0.31f};
    // A blank caption takes number 0, so the first look() gets 1.
    room.captions = {{}};
    return room;
}

void putUpLamps(RoomPlan& room, std::span<const Lamp> lamps) {
    constexpr u32 WARM = color(255, 200, 132), COLD = color(206, 224, 232);
    constexpr Finish SHADE = {.color = color(206, 184, 146)};
    constexpr float RADIUS = 95, FOOT = 230;
    for (const auto& [at, on] : lamps) {
        // The game's y grows downwards: a lamp at y = -970 hangs 970 above the floor.
        const float above = -at.y;
        const u32 tint = on == LampOn::WALL ? COLD : WARM;
        const Finish shade = isNight(room) ? Finish{.pattern = Pattern::GLOW, .color = tint} : SHADE;
        room.props.push_back(globe(at.x, at.z, RADIUS, shade, {.above = above}));
        if (on != LampOn::WALL) {
            // A table lamp's foot runs from 230 below the globe's middle up to it; a ceiling
            // lamp's rod runs from the globe's top to the ceiling.
            const float low = on == LampOn::TABLE ? above - FOOT : above + RADIUS,
                        high = on == LampOn::TABLE ? above : room.height;
            room.props.push_back(pillar(at.x, at.z, 22, high - low, STEEL, {.above = low, .blocks = false}));
        }
        if (isNight(room)) {
            const bool isLow = on == LampOn::TABLE;
            addLight(room, {at.x, at.z}, above + (isLow ? 250 : 0), tint, isLow ? 0.75f : 1.0f,
                     isLow ? 700.0f : 1100.0f, isLow ? 4200.0f : 6200.0f);
        }
    }
}

void putUpWindow(RoomPlan& room, u32 wall, float at, float width) {
    constexpr Finish BY_DAY = {.pattern = Pattern::PAINTING,
                               .color = color(150, 108, 66),
                               .other = color(168, 204, 236)},
                     BY_NIGHT = {.pattern = Pattern::PAINTING,
                                 .color = color(16, 16, 24),
                                 .other = color(36, 46, 84)};
    room.panels.push_back({.wall = wall,
                           .at = at,
                           .above = 900,
                           .width = width,
                           .height = 1150,
                           .finish = isNight(room) ? BY_NIGHT : BY_DAY});
    if (!isNight(room)) {
        // The daylight starts 600 inside the wall, at a height within the pane's 900 to 2050.
        const PlanPoint inside = planWall(room, wall).at(at, 600);
        addLight(room, inside, 1700, color(255, 236, 204), 1.0f, 1500, 6800);
    }
}

void furnishBathroom(RoomPlan& room, const Bathroom& bath) {
    constexpr float FLAT = 4;
    room.props.push_back(block((bath.west + bath.east) / 2, (bath.south + bath.north) / 2,
                               bath.east - bath.west, bath.north - bath.south, FLAT, TILES,
                               {.blocks = false}));
    const PlanWall wall = planWall(room, bath.wall);
    // The basin is 420 deep, so with its middle 210 from the wall its back touches it.
    const PlanPoint basin = wall.at(bath.at, 210);
    room.props.push_back(block(basin.x, basin.z, 620, 420, 160, CHINA, {.above = 680, .yaw = wall.yaw()}));
    room.props.push_back(pillar(basin.x, basin.z, 90, 680, CHINA));
    // The origin stands for no tub, so a tub cannot have its middle there.
    if (bath.tub != PlanPoint{}) {
        constexpr Finish RUST = {.color = color(120, 84, 58)};
        room.props.push_back(block(bath.tub.x, bath.tub.z, 720, 1560, 520, CHINA));
        room.props.push_back(
            block(bath.tub.x, bath.tub.z, 560, 1380, 6, RUST, {.above = 520, .blocks = false}));
    }
    room.panels.push_back(
        {.wall = bath.wall, .at = bath.at, .above = 1150, .width = 560, .height = 620, .finish = GLASS});
}

void look(RoomPlan& room, PlanPoint at, float reach, const char* text, s32 facing) {
    // The number is the caption's index to be, so it must be read before the caption is pushed. It
    // has to fit in a u8.
    addLook(room, at, 2 * reach, 2 * reach, static_cast<u8>(room.captions.size()), facing);
    room.captions.push_back({.texts = {{.text = text, .speaker = CAPTION_KESRA}}});
}

} // namespace motel
