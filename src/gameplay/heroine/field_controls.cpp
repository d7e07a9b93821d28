// Walking by the screen's directions: the camera tells which way on the floor looks like the pad's.
#include "gameplay/heroine/field_controls.h"

#include "gameplay/heroine/pad_input.h"
#include "gameplay/heroine/player_actor.h"
#include "gameplay/heroine/player_status.h"
#include "main/frame/display.h"
#include "main/tasks/session.h"
#include "main/tasks/task.h"
#include "port/start/host.h"
#include "vantic/libgte.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr u16 PAD_DIRECTIONS = PAD_UP | PAD_RIGHT | PAD_DOWN | PAD_LEFT;

// The stick's raw bytes have 128 in the middle.
constexpr s32 STICK_MIDDLE = 128, STICK_REST_MIN = 90, STICK_REST_MAX = 160;
// Compared with x * x + y * y: straight along one axis it takes 108 of the possible 127, as 108 *
// 108 is 11664 and 107 * 107 only 11449.
constexpr s32 STICK_RUN_LENGTH_SQUARED = 11654;

/// To the right and downwards on the screen, in any length.
struct ScreenDirection {
    s32 x, y;
    bool isNone() const { return x == 0 && y == 0; }
};

bool _isRoomQuiet() {
    const GameSession& session = *gGameSession;
    return !session.eventState && !session.cutsceneHold && !session.uiOpen && !session.viewDirty &&
           !session.deathVariant && !gDisplayState.demoScene && !gDisplayState.pendingMode &&
           !gGameDebugState->inputOverrideMode;
}

bool _isInRoom(const GameLocationKey& here) {
    return here.stage >= 1 && here.stage <= 5 && here.area && here.roomState && here.view;
}

u16 _rawHeld() {
    // The pad reports a held button as a 0 bit, hence the inversion: high byte 0xFF and low byte
    // 0xEF give 0x0010.
    return static_cast<u16>(~(gPadRawPorts[0].buttonsHigh << 8 | gPadRawPorts[0].buttonsLow));
}

ScreenDirection _readStick() {
    const u8* const raw = gPadRawPorts[0].stickAxes;
    // Raising 0 to 1 makes both ends equal: -127 on one side, 255 - 128 = 127 on the other.
    const s32 x = std::max<s32>(raw[2], 1), y = std::max<s32>(raw[3], 1);
    const auto rests = [](s32 axis) { return axis >= STICK_REST_MIN && axis <= STICK_REST_MAX; };
    // The stick rests only when both axes do. With x at 200 and y at 140 the small 12 still
    // counts, and the direction is (72, 12).
    return rests(x) && rests(y) ? ScreenDirection{} : ScreenDirection{x - STICK_MIDDLE, y - STICK_MIDDLE};
}

struct Steering {
    ScreenDirection direction;
    bool runs;
};

/// Where she went last, and the view that led her there.
struct Course {
    ScreenDirection direction;
    s16 yaw;
    GameLocationKey seenFrom;
};
// Lives from frame to frame; it is emptied when the player lets go, so a new push is worked out
// from the current view.
Course _gCourse;

Steering _steer(u16 held) {
    const McSaveState& state = gMcSaveData[0].state;
    // Suppressing the cross bars running by the stick as well as by the button.
    const bool mayRun = !(cyFieldInputSuppression() & PAD_CROSS);
    const bool isButtonHeld = held & padInputRunButton(state.buttonLayout);
    Steering steering = {.direction = {}, .runs = mayRun && isButtonHeld};
    if (held & PAD_DIRECTIONS) {
        // Opposite buttons cancel each other. The stick isn't asked while a direction button is
        // held.
        steering.direction = {(held & PAD_RIGHT ? 1 : 0) - (held & PAD_LEFT ? 1 : 0),
                              (held & PAD_DOWN ? 1 : 0) - (held & PAD_UP ? 1 : 0)};
    } else if (gPadRawPorts[0].controllerId == PAD_INPUT_FORMAT_ANALOG) {
        const auto [x, y] = steering.direction = _readStick();
        if (mayRun && !isButtonHeld && !steering.direction.isNone()) {
            // The result stands for the run button, as which cyFieldPrepareMovement passes it on,
            // so the option turns it round: a full push sets it in the other mode, a light push in
            // the run mode.
            steering.runs = (x * x + y * y >= STICK_RUN_LENGTH_SQUARED) !=
                            (state.moveMode == MEMORY_CARD_OPTION_MOVEMENT_RUN);
        }
    }
    return steering;
}

/// The yaw that looks like the direction on the screen where she stands; false when there is none.
bool _findYaw(const GfxCoord& root, ScreenDirection direction, s16* yaw) {
    const auto& r = gGfxViewRotCoord.coord.m;
    const s32* const offset = gGfxViewOffsetCoord.coord.t;
    const double x = direction.x, y = direction.y;
    double place[3];
    for (s32 i = 0; i < 3; i++) {
        // Her place in view coordinates starts from this sum; inView turns it by the camera's
        // rotation, where 4096 is 1, and so scales the offset by 4096 too.
        place[i] = static_cast<double>(gGfxViewCoord.coord.t[i]) + root.coord.t[i];
    }
    const auto inView = [&](s32 axis) {
        return 4096.0 * offset[axis] + r[axis][0] * place[0] + r[axis][1] * place[1] + r[axis][2] * place[2];
    };
    const double depth = inView(2);
    // Her place on the screen, with the sign turned. Behind the camera there is none, and she is
    // treated as standing in the middle.
    const double kx = depth > 0 ? -inView(0) / depth : 0, ky = depth > 0 ? -inView(1) / depth : 0;

    // How a step in x and z moves her on the screen, and back.
    const double a = r[0][0] + kx * r[2][0], b = r[0][2] + kx * r[2][2];
    // With a and b this forms the matrix from a floor step to a screen step. The common division
    // by the depth is left out, since only the direction counts.
    const double c = r[1][0] + ky * r[2][0], d = r[1][2] + ky * r[2][2];
    const double determinant = a * d - b * c;
    // Used when the floor is seen almost edge-on and the matrix can't be inverted: right follows
    // the camera's right, up its depth. With an unturned camera, up (0, -1) gives east 0 and north
    // 4096, which is yaw 0.
    double east = r[0][0] * x - r[2][0] * y, north = r[0][2] * x - r[2][2] * y;
    if (std::abs(determinant) > 4096) {
        // The inverse would divide by the determinant; only its sign changes the direction, so its
        // size is dropped.
        const double sign = determinant > 0 ? 1 : -1;
        east = sign * (d * x - b * y);
        north = sign * (a * y - c * x);
    }
    // Brings the longer part to 4096, so that whole numbers keep enough precision for ratan2: 3
    // and -1.5 become 4096 and -2048. A length of 0 is turned away first, as it can't be divided
    // by.
    const double longest = std::max(std::abs(east), std::abs(north));
    if (longest == 0) {
        return false;
    }
    *yaw = static_cast<s16>(
        ratan2(static_cast<s32>(east * 4096 / longest), static_cast<s32>(north * 4096 / longest)) & YAW_MASK);
    return true;
}

/// Within 30 degrees: a stick isn't held quite still.
bool _areAlike(ScreenDirection a, ScreenDirection b) {
    const s32 along = a.x * b.x + a.y * b.y;
    // The squared cosine of 30 degrees is 3/4, which saves a root; the sign is tested apart,
    // because squaring hides it. Right against right-down gives 4 against 6, so neighbouring
    // directions of the pad count as different.
    return along > 0 && 4.0 * along * along >= 3.0 * (a.x * a.x + a.y * a.y) * (b.x * b.x + b.y * b.y);
}

/// When the view changes while she walks, she goes on as she went until the player steers anew. Two views
/// that face each other would send her to and fro between them for ever.
bool _findCourse(const GfxCoord& root, ScreenDirection direction, s16* yaw) {
    const GameLocationKey &here = gGameSession->location, &there = _gCourse.seenFrom;
    const bool hasViewChanged =
        here.view != there.view && here.area == there.area && here.stage == there.stage;
    // A kept course leaves seenFrom as it was, so it holds through further views until she is seen
    // from the first one again, the direction changes, or she enters another area.
    if (hasViewChanged && _areAlike(direction, _gCourse.direction)) {
        *yaw = _gCourse.yaw;
        return true;
    }
    if (!_findYaw(root, direction, yaw)) {
        return false;
    }
    _gCourse = {direction, *yaw, here};
    return true;
}

} // namespace

s32 fieldAcceptsMovement(Task* task) {
    // The task is checked for null, work and a model before its actor is read below.
    if (!cyScreenRelativeMovement() || !task || task != gameGetTaskSlot(GAME_TASK_SLOT_PLAYER) ||
        !task->work || task->bodyKind != TASK_BODY_MODEL) {
        return 0;
    }
    const GameActor& actor = *gameActorOf(task);
    const s8 layout = gMcSaveData[0].state.buttonLayout;
    return actor.mode == GAME_ACTOR_MODE_NORMAL && actor.state == PLAYER_ACTOR_NORMAL_LOCOMOTION_STATE &&
           !actor.movementInputDisabled && !(cyFieldInputSuppression() & PAD_DIRECTIONS) &&
           !gPadStates[0].inputBlockPolls && layout >= MEMORY_CARD_OPTION_BUTTON_LAYOUT_A &&
           layout <= MEMORY_CARD_OPTION_BUTTON_LAYOUT_C && _isInRoom(gGameSession->location) &&
           _isRoomQuiet() && gPlayerStatus.hp > 0 && !(gPlayerStatus.statusFlags & PLAYER_STATUS_CONFUSION);
}

s32 cyFieldPrepareMovement(Task* task, s16* yaw) {
    const PadRawPort& port = gPadRawPorts[0];
    const bool hasPad = port.status == 0 && (port.controllerId == PAD_INPUT_FORMAT_ANALOG ||
                                             port.controllerId == PAD_INPUT_FORMAT_DIGITAL);
    // Returning here leaves the actor's buttons as they were, so the usual controls go on.
    if (!hasPad || !fieldAcceptsMovement(task)) {
        return 0;
    }
    const Steering steering = _steer(_rawHeld());
    if (steering.direction.isNone()) {
        // An empty direction is like no other, so the next push can't take up the old course.
        _gCourse = {};
    }
    const bool goes =
        !steering.direction.isNone() && _findCourse(playerActorRoot(task), steering.direction, yaw);

    GameActor& actor = *gameActorOf(task);
    constexpr u16 REPLACED = PAD_DIRECTIONS | PAD_CROSS;
    // Whatever the direction, she walks forwards: the yaw carries it, and the actor sees just
    // PAD_UP.
    const u16 held = static_cast<u16>((goes ? PAD_UP : 0) | (steering.runs ? PAD_CROSS : 0));
    const auto replace = [](u16& buttons, s32 by) {
        buttons = static_cast<u16>((buttons & ~REPLACED) | (by & REPLACED));
    };
    replace(actor.padHeld, held);
    // Pressed and released are worked out anew against the last frame, since the raw pad may show
    // another direction. Walking on from right to down is no new press, as both are PAD_UP.
    replace(actor.padPressed, held & ~actor.previousPadHeld);
    replace(actor.padReleased, actor.previousPadHeld & ~held);
    actor.runButtonHeld = steering.runs;
    actor.movementSign = goes;
    actor.turnSign = 0;
    // The yaw is written only when this is 1.
    return goes;
}

void cyFieldApplyFacing(Task* task, s32 yaw) {
    GameActor& actor = *gameActorOf(task);
    // Needs the movementSign that cyFieldPrepareMovement has set, so it comes after it; a sign of
    // 0 or -1 leaves her facing as it is.
    if (fieldAcceptsMovement(task) && actor.movementSign == 1) {
        actor.rotation.vy = static_cast<s16>(yaw);
        actor.turnSign = 0;
    }
}
