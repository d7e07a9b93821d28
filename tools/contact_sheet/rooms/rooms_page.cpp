// The rooms of our disc as the game sees them: each view's picture with what covers figures in it, and the
// heroine where she is nearest, farthest and half hidden. Her feet belong on the floor, and a door is a
// quarter higher than she is.
#include "contact_sheet/room_shot.h"
#include "discmake/content/pictures/painted_scenery.h"
#include "discmake/content/rooms/kit/ground/room_walk.h"
#include "gameplay/areas/stage_records.h"
#include "gameplay/views/view.h"
#include "main/flow/gameflow.h"
#include "main/flow/room_hooks.h"
#include "main/frame/ordering_tables.h"
#include "main/tasks/session.h"
#include "vantic/libgpu.h"

#include <algorithm>
#include <cmath>

namespace {

// Makes one contact sheet picture per view of the room plans. _shots wraps _take in a closure for
// each view, and _take does the work when that closure runs: it loads the painted picture, starts
// the room through _enter, sets figures where _tellingPlaces finds room for them, and lets
// _photographOn draw the frame over the picture. The place is kept both in the first save's state
// and in gGameSession, so whoever moves the view has to change the two together and then apply the
// camera again.
void _enter(const RoomPlan& room, u8 view) {
    const GameLocationKey location = {
        .view = view, .roomState = 1, .area = room.area, .stage = room.stage, .warp = 1, .variant = 1};
    gMcSaveData[0].state.location = location;
    gameFlowEndTasks();
    gGameSession->location = location;
    gGameSession->spriteVariant = 1;
    areaStartRoomRuntime();
    viewApplyCurrentCamera();
}

ContactPicture _photographOn(const ContactPicture& picture) {
    RECT screen = {0, 0, CONTACT_WIDTH, CONTACT_HEIGHT};
    DRAWENV environment;
    SetDefDrawEnv(&environment, 0, 0, CONTACT_WIDTH, CONTACT_HEIGHT);
    // The drawing offset is the middle of the picture, so a vertex at 0, 0 lands there and not in
    // the upper left corner.
    environment.ofs[0] = CONTACT_WIDTH / 2;
    environment.ofs[1] = CONTACT_HEIGHT / 2;
    PutDrawEnv(&environment);
    std::vector<u16> pixels = picture;
    LoadImage(&screen, reinterpret_cast<u32*>(pixels.data()));
    // The table is drawn from its last entry towards its first, which paints far things before
    // near ones. It has to follow LoadImage, or the picture would cover the figures.
    DrawOTag(gGpuFrameOtTags[0] + GPU_OT_ENTRIES - 1);
    StoreImage(&screen, reinterpret_cast<u32*>(pixels.data()));
    // The drawing calls are queued, so the pixels may be handed out only after this wait;
    // StoreImage is still writing into them until then.
    DrawSync(0);
    return pixels;
}

/// The view that shows this picture: some states have pictures of their own for it.
u8 _viewOf(const RoomPlan& room, const PlanView& picture) {
    // States count from 1. A state of 0 wraps round to a huge index, fails the size check and
    // leaves the list empty, like a state without a map.
    const size_t state = picture.state - size_t{1};
    const std::vector<u8> shown = state < room.viewMaps.size() ? room.viewMaps[state] : std::vector<u8>();
    // Position in the map plus one is the view: with a map of {1, 2, 7}, picture 7 belongs to view
    // 3. A picture that is not in the map keeps its own number.
    const auto view = std::ranges::find(shown, picture.number);
    return view == shown.end() ? picture.number : static_cast<u8>(view - shown.begin() + 1);
}

/// Of all places in the picture. Less where she walks nowhere.
std::vector<GroundPlace> _tellingPlaces(const RoomPlan& room, const PlanView& view) {
    constexpr float KNEES = 400, HEAD = 1600;
    const Scene scene = roomScene(planInState(room, view.state));
    const Point ahead = unit(view.at - view.from), right = unit(cross({0, 1, 0}, ahead));
    const auto depthOf = [&](const GroundPlace& place) {
        return dot(Point{place.at.x, -place.ground, place.at.z} - view.from, ahead);
    };
    const auto partOf = [](const GroundPlace& place, float height) {
        return Point{place.at.x, -place.ground - height, place.at.z};
    };
    std::vector<GroundPlace> places = walkedPlaces(room, view.state)[_viewOf(room, view)];
    std::erase_if(places, [&](const GroundPlace& place) {
        const Point way = partOf(place, (KNEES + HEAD) / 2) - view.from;
        const float depth = dot(way, ahead), zoom = static_cast<float>(view.zoom);
        // Sideways distance times zoom over depth is the distance from the middle in pixels: 800
        // aside at depth 4000 with zoom 500 makes 100. Both sides are multiplied by the depth
        // instead of dividing, which holds because the first test has already dropped what is near
        // or behind the camera. The 10 keeps a margin at the edges.
        return depth < HEAD || std::abs(dot(way, right)) * zoom > depth * (CONTACT_WIDTH / 2 - 10) ||
               std::abs(dot(way, cross(ahead, right))) * zoom > depth * (CONTACT_HEIGHT / 2 - 10);
    });
    // Without this, the iterators below would point at the end of an empty list and could not be
    // read.
    if (places.empty()) {
        return {};
    }
    const auto [nearest, farthest] = std::ranges::minmax_element(places, {}, depthOf);
    // With a single place left, nearest and farthest are the same and it is listed twice.
    std::vector<GroundPlace> chosen = {*nearest, *farthest};
    // Half hidden means that the line from the camera to her head is free and the one to her knees
    // is not. The first such place is taken.
    const auto hidden = std::ranges::find_if(places, [&](const GroundPlace& place) {
        return scene.isOpen(view.from, partOf(place, HEAD)) && !scene.isOpen(view.from, partOf(place, KNEES));
    });
    if (hidden != places.end()) {
        chosen.push_back(*hidden);
    }
    return chosen;
}

ContactPicture _take(const RoomPlan& room, const PlanView& view) {
    const ContactView seen = contactLoadView(room.stage, room.area, view.number);
    ContactRoom stage;
    _enter(room, view.number);
    stage.step();
    stage.hidePlayer();
    // She came in by a door, which has a view of its own.
    gMcSaveData[0].state.location.view = gGameSession->location.view = view.number;
    viewApplyCurrentCamera();
    viewAllocateSpritePackets();
    seen.restoreTexels();
    s32 yaw = 500;
    // Up to three figures, turned to 500, 2000 and 3500. With no places the picture is still
    // taken, without a figure.
    for (const GroundPlace& place : _tellingPlaces(room, view)) {
        stage.placeFigure("gKesraBody1", shortVector(place.at.x, -place.ground, place.at.z), yaw);
        yaw += 1500;
    }
    // The figures are set before this step and the photograph comes after it, so that they can be
    // in the table it draws.
    stage.step();
    return _photographOn(seen.picture);
}

std::vector<ContactShot> _shots(const std::string&) {
    std::vector<ContactShot> shots;
    for (const RoomPlan& room : roomPlans()) {
        for (const PlanView& view : room.views) {
            // The closure keeps references to the plan and its view, so the plans must stay where
            // they are until the picture is taken.
            shots.push_back({room.module + ", view " + std::to_string(view.number),
                             [&room, &view] { return _take(room, view); }});
        }
    }
    return shots;
}

const ContactPage _gRooms("rooms", _shots, 3);

} // namespace
