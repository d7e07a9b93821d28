// Where Kesra lies after the fall down the pod shaft, and what she dreams there. The picture is seen twice as
// long as she does.
#include "actors/park_scenes.h"
#include "gameplay/areas/area.h"
#include "gameplay/scripts/script.h"
#include "main/frame/ordering_tables.h"
#include "main/frame/screen_overlay.h"
#include "main/tasks/task.h"
#include "rooms/kit/doors.h"
#include "rooms/kit/room_logic.h"
#include "rooms/kit/who_is_there.h"
#include "shared/scene/picture_mask.h"
#include "stages/verdance/verdance_rooms.h"
#include "vantic/libgpu.h"

#include <algorithm>

// --- Its tables

#define ROOM_NAME VerdanceR31
#define ROOM_MODULE "verdance_r31"
#define ROOM_MESH "1"
#define ROOM_FLOOR_CLASS 4
#define ROOM_POINT_LIGHTS 5
#define ROOM_VIEWS(view)                                                                                     \
    view(1, 160, 9) view(2, 160, 9) view(3, 160, 9) view(4, 160, 9) view(5, 160, 9) view(6, 160, 9)
#define ROOM_WAYS_IN 1
#include "rooms/kit/room_tables.h"

s32 gVerdanceR31FramebufferShiftPixels;

namespace {

// --- The picture is laid over itself once more, half transparent and a little to the left.

constexpr s32 IN_FRONT_OF_FIGURES = 12;

void _linkHalf(s32 left, s32 pageX) {
    constexpr s32 BUFFER_LINES = 16, LAST_TEXEL = 255;
    const s32 buffer = gDisplayState.otBuffer;
    // The second buffer ends with its page, where a texture can't: its last line stays as it is.
    const s32 above = BUFFER_LINES * buffer + gDisplayState.vramYOffset;
    const s32 top = std::max(above, 0), bottom = std::min(above + DISPLAY_HEIGHT, LAST_TEXEL);
    const s32 firstTexel = left + DISPLAY_WIDTH / 2 - pageX;
    POLY_FT4* const half = allocPrim<POLY_FT4>();
    SetPolyFT4(half);
    SetSemiTrans(half, 1);
    SetShadeTex(half, 1);
    half->clut = 0;
    half->tpage = GetTPage(TEXELS_15_BIT, BLEND_AVERAGE, pageX, buffer * 256);
    half->u0 = half->u2 = static_cast<u8>(firstTexel);
    half->u1 = half->u3 = static_cast<u8>(firstTexel + DISPLAY_WIDTH / 2);
    half->v0 = half->v1 = static_cast<u8>(top);
    half->v2 = half->v3 = static_cast<u8>(bottom);
    half->x0 = half->x2 = static_cast<s16>(left - gVerdanceR31FramebufferShiftPixels);
    half->x1 = half->x3 = static_cast<s16>(half->x0 + DISPLAY_WIDTH / 2);
    half->y0 = half->y1 = static_cast<s16>(top - above - DISPLAY_HEIGHT / 2);
    half->y2 = half->y3 = static_cast<s16>(bottom - above - DISPLAY_HEIGHT / 2);
    addPrim(otEntry(IN_FRONT_OF_FIGURES), half);
}

void _framebufferShiftTask(Task* task) {
    constexpr s32 AT_FIRST = 3, RIGHT_PAGE = 128;
    if (task->state == 0) {
        gVerdanceR31FramebufferShiftPixels = AT_FIRST;
        task->state = 1;
    } else if (gVerdanceR31FramebufferShiftPixels < 0) {
        taskKill(task);
        return;
    }
    _linkHalf(-DISPLAY_WIDTH / 2, 0);
    _linkHalf(0, RIGHT_PAGE);
    pictureMaskDrawn(OT_LAST_ENTRY, IN_FRONT_OF_FIGURES); // only what has the bit lets the other picture through
}

// --- Who is in the dream. Where Darro sits, Yrel lies in the end.

constexpr u8 ENTRY_DARRO = 101, ENTRY_YREL = 132;
constexpr s16 FLOOR_Y = 980;

auto _gPlacements = placements({
    {.entryId = ENTRY_DARRO, .x = 6350, .y = FLOOR_Y, .z = 7050, .yaw = 1246},
    {.entryId = ENTRY_YREL, .x = 7030, .y = FLOOR_Y, .z = 7530, .yaw = -1820},
});
auto _gDefaultResources = resources({
    {.entryId = ENTRY_DARRO,
     .fileNumber = 618,
     .fileGroupIndex = 3,
     .taskTable = gActor461800ScriptedWalkerTasks},
    {.entryId = ENTRY_YREL,
     .fileNumber = 618,
     .fileGroupIndex = 3,
     .taskTable = &gActor461800FootstepWalkerTaskDesc},
});

// --- The room

void _start(Task*) {
    pictureMaskStart();
    evsStartScriptWithSkip(gActor461800VerdanceSceneScript, EVENT_SCRIPT_HUD_HIDE_RESTORE,
                           gActor461800VerdanceSceneSkipScript);
}

constexpr RoomLogic _gRoom = {.doors = onMessage<openDoors<resolveInVerdance>>,
                              .start = _start,
                              .update = [](Task*) { pictureMaskKeep(); }};

} // namespace

TaskDesc gVerdanceR31FramebufferShiftTaskDesc[] = {taskRow(TASK_PRIORITY_PROP, _framebufferShiftTask),
                                                   TASK_ROW_END};

ROOM_LOGIC(verdanceR31RoomTask, _gRoom);

// --- What the stage's tables name

ROOM_VARIANTS(gVerdanceR31AreaVariants, {1, _gPlacements, _gDefaultResources});
