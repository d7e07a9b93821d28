// The rooms of our disc as the game sees them: each view's picture, and the heroine in it at three places.
// Her feet belong on the floor, and a door is a quarter higher than she is.
#include "contact_sheet/room_shot.h"
#include "discmake/content/pictures/scenery.h"
#include "discmake/content/rooms/room_plan.h"
#include "gameplay/areas/stage_tables.h"
#include "gameplay/views/view.h"
#include "main/flow/gameflow.h"
#include "main/flow/room_hooks.h"
#include "main/tasks/session.h"
#include "vantic/libgpu.h"

#include <cmath>

namespace {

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

ContactPicture _photographOn(const std::vector<u16>& picture) {
    RECT screen = {0, 0, CONTACT_WIDTH, CONTACT_HEIGHT};
    DRAWENV environment;
    SetDefDrawEnv(&environment, 0, 0, CONTACT_WIDTH, CONTACT_HEIGHT);
    environment.ofs[0] = CONTACT_WIDTH / 2;
    environment.ofs[1] = CONTACT_HEIGHT / 2;
    PutDrawEnv(&environment);
    std::vector<u16> pixels = picture;
    LoadImage(&screen, reinterpret_cast<u32*>(pixels.data()));
    DrawOTag(gGpuFrameOtTags[0] + GPU_OT_ENTRIES - 1);
    StoreImage(&screen, reinterpret_cast<u32*>(pixels.data()));
    DrawSync(0);
    return pixels;
}

ContactPicture _take(const RoomPlan& room, const PlanView& view) {
    constexpr s32 PLACES[][2] = {{110, 150}, {165, 120}, {190, 180}};
    const ViewCamera camera = roomCamera(view);
    const SceneCamera eye = {camera.transform, static_cast<s32>(camera.screenDistance)};
    const Scene scene = roomScene(room);
    ContactRoom stage;
    _enter(room, view.number);
    stage.step();
    stage.hidePlayer();
    // She came in by a door, which has a view of its own.
    gMcSaveData[0].state.location.view = gGameSession->location.view = view.number;
    viewApplyCurrentCamera();
    s32 yaw = 500;
    for (const auto& [x, y] : PLACES) {
        const Point floor = scene.placeAt(eye, x, y);
        if (std::abs(floor.y + planGround(room, {floor.x, floor.z})) < 20) {
            stage.placeFigure(
                "gKesraBody1",
                {static_cast<s16>(floor.x), static_cast<s16>(floor.y), static_cast<s16>(floor.z), 0}, yaw);
        }
        yaw += 1500;
    }
    stage.step();
    return _photographOn(scene.photograph(eye));
}

/// All rooms are registered by now: this program's own files are linked last.
std::vector<ContactShot> _shots() {
    std::vector<ContactShot> shots;
    for (const RoomPlan& room : roomPlans()) {
        for (const PlanView& view : room.views) {
            shots.push_back({room.module + ", view " + std::to_string(view.number),
                             [&room, &view] { return _take(room, view); }});
        }
    }
    return shots;
}

const ContactPage _gRooms("rooms", _shots(), 3);

} // namespace
