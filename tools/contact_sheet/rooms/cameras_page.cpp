// Cameras for whoever writes a room's plan: `contact_sheet FOLDER cameras mine_gorge` looks for places from
// which one sees her wherever she walks while a view shows, and prints them as the plan has them, with how
// many places each of them misses.
#include "contact_sheet/contact_sheet.h"
#include "discmake/content/rooms/kit/views/room_cameras.h"
#include "discmake/content/rooms/kit/views/room_sprites.h"

#include <cmath>
#include <cstdio>
#include <memory>

namespace {

constexpr size_t PROPOSALS = 3;

/// With heights above the floor.
void _print(const RoomPlan& room, const PlanView& view) {
    const auto whole = [](float value) { return static_cast<s32>(std::lround(value)); };
    std::printf("{.number = %d, .from = {%d, %d, %d}, .at = {%d, %d, %d}, .zoom = %d", view.number,
                whole(view.from.x), whole(view.from.y + room.floorAt), whole(view.from.z), whole(view.at.x),
                whole(view.at.y + room.floorAt), whole(view.at.z), view.zoom);
    std::printf(view.state == 1 ? "}," : ", .state = %d},", view.state);
    const SeenPlaces places = seenPlaces(room, view);
    std::printf(" // she isn't seen at %zu of %zu places\n", places.unseen, places.all);
}

std::vector<ContactShot> _shots(const std::string& chosen) {
    std::vector<ContactShot> shots;
    for (const RoomPlan& room : roomPlans()) {
        if (chosen.empty() || !room.module.starts_with(chosen.substr(0, chosen.find(',')))) {
            continue;
        }
        const auto scenes = std::make_shared<RoomScenes>(room);
        for (const PlanView& view : room.views) {
            const std::string name = room.module + ", view " + std::to_string(view.number);
            std::vector<PlanView> proposals;
            if (name.starts_with(chosen)) {
                proposals = proposeViews(room, view, PROPOSALS);
            }
            for (const PlanView& proposal : proposals) {
                shots.push_back({name, [&room, proposal, scenes] {
                                     _print(room, proposal);
                                     return scenes->photograph(proposal);
                                 }});
            }
        }
    }
    return shots;
}

const ContactPage _gCameras("cameras", _shots, PROPOSALS);

} // namespace
