// Behind a grating the gate's key hangs on a cord. A magnet draws it to the gap through which her hand fits.
// Who moves away too fast, or farther than the cord is long, loses it: it swings back.
#include "gameplay/areas/room.h"
#include "gameplay/items/item_inventory.h"
#include "gameplay/scripts/cap_player.h"
#include "gameplay/views/view.h"
#include "main/frame/display.h"
#include "main/frame/ordering_tables.h"
#include "main/models/angles.h"
#include "main/models/gfx.h"
#include "main/models/tmd.h"
#include "main/sound/sound.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/on_message.h"
#include "main/tasks/session.h"
#include "main/tasks/task.h"
#include "main/tasks/task_rows.h"
#include "port/assets/asset_rows.h"
#include "rooms/kit/panels/panel.h"
#include "rooms/kit/room_captions.h"
#include "rooms/saltreach_breezeway/breezeway.h"
#include "vantic/libgte.h"

#include <algorithm>
#include <cstdlib>

using namespace breezeway;

namespace {

CY_MODEL("saltreach_breezeway", _gSaltreachBreezewayModel04E8C, 1);

constexpr u8 VIEW_GRATING = 6, VIEW_AFTERWARDS = 4;
constexpr s32 SOUND_SCRAPES = 0x5216000D;

constexpr ActionPromptHotspot _gPlaces[] = {{-16, 20, 32, 48, 1}},
                              _gGap[] = {{102, -80, 34, 30, 1}, {115, -50, 20, 30, 1}};

// --- The cord, in pixels from the screen's centre

using Place = ActionPromptCursorPos;
constexpr Place HOOK = {0, -80};
// The key rests at -80 + 112 = 32, straight below the hook. REACH is how far the magnet may be
// from the key and still hold it.
constexpr s16 CORD = 112, HANGS_AT = HOOK.y + CORD, REACH = 32; // of the magnet

struct Cord {
    Place end;
    s16 fall;            // pixels a frame
    s16 released, swing; // where it was let go, and frames since then
};

s32 _distance(Place from, Place to) {
    const s32 x = to.x - from.x, y = to.y - from.y;
    return SquareRoot0(x * x + y * y);
}

/// The faster the farther it is from the magnet.
bool _follow(Cord& cord, Place magnet) {
    // All three limits must hold: the cord's length, a magnet below the hook, and a magnet near
    // the key. With the key at rest at (0, 32), a magnet at (20, 40) is near enough to it but
    // about 121 pixels from the hook, more than 112, so the key is not drawn.
    if (_distance(HOOK, magnet) > CORD || magnet.y <= HOOK.y || _distance(cord.end, magnet) > REACH) {
        return false;
    }
    const Place before = cord.end;
    // A quarter of the way each frame: from (0, 32) towards a magnet at (20, 20) the key goes to
    // (5, 29). The division drops fractions, so it stops once it is within three pixels on both
    // axes.
    cord.end.x = static_cast<s16>(before.x + (magnet.x - before.x) / 4);
    cord.end.y = static_cast<s16>(before.y + (magnet.y - before.y) / 4);
    // While the key follows, its fall and swing stay at zero and its latest x is noted, so that
    // _swingBack starts afresh from wherever the magnet lets go.
    cord.fall = cord.swing = 0;
    cord.released = cord.end.x;
    // A key that did not move makes no noise, and a scrape still sounding is not started again on
    // top of itself.
    if (cord.end != before && !sndScriptHasActiveId(sndScriptResolveStageId(SOUND_SCRAPES))) {
        sndEvtRequestStageScriptStart(SOUND_SCRAPES, 0, 0);
    }
    return true;
}

/// Down, and to and fro, each time a little less.
void _swingBack(Cord& cord) {
    constexpr s32 SWINGS = 8, FRAMES = 8;
    // The fall gains a pixel a frame and stops at the resting height: let go at 20, the key goes
    // to 21, 23, 26, 30 and then 32, not 35.
    cord.end.y = std::min<s16>(static_cast<s16>(cord.end.y + ++cord.fall), HANGS_AT);
    // Each eight frames make half a swing and take an eighth off its width. Let go at x = 40, the
    // key is at -35 after eight frames and at 30 after sixteen; after 64 it hangs still.
    const s32 left = SWINGS - ++cord.swing / FRAMES;
    if (left <= 0) {
        // Holding the count at 64 keeps it from growing while the key hangs at rest.
        cord.swing = SWINGS * FRAMES;
        cord.end.x = 0;
    } else {
        cord.end.x =
            static_cast<s16>(cord.released * left / SWINGS * rcos(cord.swing * HALF_TURN / FRAMES) / 4096);
    }
}

// --- Its picture

constexpr s32 ON_PICTURE = 1022;

void _drawPiece(Place from, Place to) {
    constexpr u8 RED = 150, GREEN = 132, BLUE = 104;
    LINE_F2* const line = allocPrim<LINE_F2>();
    SetLineF2(line);
    line->r0 = RED;
    line->g0 = GREEN;
    line->b0 = BLUE;
    line->x0 = from.x;
    line->y0 = from.y;
    line->x1 = to.x;
    line->y1 = to.y;
    addPrim(otEntry(ON_PICTURE), line);
}

/// It leaves the hook downwards and bends towards its end.
void _drawCord(const Cord& cord) {
    // A piece is 112 * 16 / 30 = 59 sixteenths, about 3.7 pixels. Whole pixels would lose the
    // fraction, and thirty pieces would fall well short of the cord's length.
    constexpr s32 PIECES = 30, LENGTH = CORD * 16 / PIECES; // 1/16 pixel
    constexpr s32 STRAIGHT = 128, BEND = 256, SHARP_BEND = 512;
    const auto pixel = [](s32 place) { return static_cast<s16>(place / 16); };
    s32 x = HOOK.x * 16, y = HOOK.y * 16, heading = 0; // 0 is down
    for (s32 i = 0; i != PIECES; i++) {
        const s32 right = cord.end.x * 16 - x, down = cord.end.y * 16 - y;
        // Less than one piece away on both axes, another full piece would overshoot the end, so
        // the closing line below does the rest.
        if (std::abs(right) < LENGTH && std::abs(down) < LENGTH) {
            break;
        }
        // Wraps the difference into half a turn either way, so the cord bends the shorter way
        // round: 3000 becomes -1096. The arguments of ratan2 are x before y, which makes 0 point
        // down, as rsin and rcos below expect.
        const s32 off = ((ratan2(right, down) - heading + FULL_TURN / 2) & (FULL_TURN - 1)) - FULL_TURN / 2;
        // This limit on the bend is what makes a curve: 100 is taken whole, 400 is cut to 256, and
        // 1000 to 512.
        const s32 bend = std::min(std::abs(off), std::abs(off) < FULL_TURN / 8 ? BEND : SHARP_BEND);
        heading += std::abs(off) <= STRAIGHT ? off : off < 0 ? -bend : bend;
        const Place from = {pixel(x), pixel(y)};
        x += LENGTH * rsin(heading) / 4096;
        y += LENGTH * rcos(heading) / 4096;
        _drawPiece(from, {pixel(x), pixel(y)});
    }
    // Drawn even when all thirty pieces are used up, so the cord meets the key in any case.
    _drawPiece({pixel(x), pixel(y)}, cord.end);
}

struct KeyLight {
    MATRIX directions, colors;
};

/// It hangs before the camera, wherever that is.
void _placeKey(TmdObject& key, KeyLight& light, const Cord& cord) {
    constexpr s16 HALF = 2048;
    constexpr s32 AHEAD = 900;
    // A colour matrix has a column for each light, so only the first light counts here, with the
    // same strength in red, green and blue.
    light = {.directions = {.m = {{ONE, 0, 0}, {0, ONE, 0}, {0, 0, ONE}}, .t = {}},
             .colors = {.m = {{HALF, 0, 0}, {HALF, 0, 0}, {HALF, 0, 0}}, .t = {HALF, HALF, HALF}}};
    key.flags = 0; // it is seen
    // The model keeps these pointers after the call, which is why the light lives in the panel's
    // work and not in a local variable.
    key.lightMtx = &light.directions;
    key.colorMtx = &light.colors;
    const s32 screen = static_cast<s32>(viewGetMappedCamera(&gGameSession->location)->screenDistance);
    GfxCoord& root = key.coords[0];
    root.parent = nullptr;
    // Undoes the perspective, so the key appears at the cord's end. With a screen distance of 450,
    // ten pixels become twenty units at depth 900. The lower bound of 1 keeps the division from
    // zero.
    placeAt(root.coord, cord.end.x * AHEAD / std::max<s32>(screen, 1),
            cord.end.y * AHEAD / std::max<s32>(screen, 1), AHEAD);
    // The sine serves as the angle itself, so the key turns one way and then back; the motion
    // repeats after 4096 / 16 = 256 counts.
    gfxRotMatrixY(&root.coord, rsin(static_cast<s32>(gDisplayState.animFrame) * 16), 1);
    root.composeStamp = 0;
}

// --- The panel

struct Fishing : PanelWork {
    KeyLight light;
    Cord cord;
    bool hasMagnet; // at the key
};
// Holds only for tasks of this panel, whose panelTask is given Fishing as its work.
Fishing& _of(const Task* panel) {
    return *static_cast<Fishing*>(panel->work);
}

// These count on from the panel's own states, and _gStates must list its functions in the same
// order.
enum State : s32 { LEADS_KEY = PANEL_OWN_STATES, TAKES_KEY };

// Using the magnet only notes that it is there. The state changes in _answer, once that is called
// without a confirmation.
s32 _useMagnet(Task* task, s32 item) {
    if (item != INVENTORY_COLLECTION_ID_BOTTLECAP_MAGNET) {
        return ROOM_KEY_ITEM_USE_REFUSED;
    }
    _of(task).hasMagnet = true;
    return ROOM_KEY_ITEM_USE_SHOW_USED_NOTICE;
}

void _answer(Task* task, const ActionPromptHotspot&, bool isConfirmed) {
    if (isConfirmed) {
        capStartSequenceSlot(CAPTION_CLOSE_UP, CAP_PLAYBACK_IN_PLACE, 0);
    } else if (_of(task).hasMagnet) {
        task->state = LEADS_KEY;
    }
}

/// The key and the magnet are both before the gap.
bool _isAtGap(Place key, Place magnet) {
    const ActionPromptHotspot* const gap = actionPromptHitTest(_gGap, key);
    // Both have to be within the same one of the two rectangles; the key in one and the magnet in
    // the other is not enough.
    return gap && actionPromptHitTest({gap, 1}, magnet);
}

void _leadKey(Task* task) {
    constexpr s16 SPEED = 128;
    ActionPrompt& magnet = gActionPromptSlots[0];
    Cord& cord = _of(task).cord;
    // The cord moves first, so the test at the gap sees this frame's place, after a pull or a
    // swing alike.
    const bool follows = _follow(cord, magnet.screen);
    gGameSession->hideHud = gGameSession->eventState = 1;
    magnet.cursorSpeed = SPEED;
    magnet.mode = follows ? ACTION_PROMPT_MODE_HIGHLIGHTED : ACTION_PROMPT_MODE_NORMAL;
    if (!follows) {
        _swingBack(cord);
    }
    // Tested before the cancel button: if both come in one frame, the key is taken.
    if (_isAtGap(cord.end, magnet.screen)) {
        panelHidePointer();
        captionPlay(CAPTION_KEY, CAP_PLAYBACK_DISPLAY_TRANSITION);
        task->state = TAKES_KEY;
    } else if (magnet.buttons[ACTION_PROMPT_CANCEL].state == ACTION_PROMPT_BUTTON_PRESSED) {
        task->state = PANEL_CLOSES;
    }
}

void _takeKey(Task* task) {
    panelHidePointer();
    // The panel has to stay open until the caption is over.
    if (!capIsBusy()) {
        task->state = PANEL_CLOSES;
    }
}

void _draw(Task* task) {
    Fishing& fishing = _of(task);
    _drawCord(fishing.cord);
    _placeKey(*task->extra.tmd, fishing.light, fishing.cord);
}

constexpr TaskMessageEntry _gMessages[] = {
    {ROOM_MESSAGE_USE_KEY_ITEM, onMessage<_useMagnet>},
    {TASK_MESSAGE_TABLE_END, nullptr},
};
constexpr TaskFunc _gStates[] = {_leadKey, _takeKey};
constexpr RoomPanel _gGrating = {.view = VIEW_GRATING,
                                 .viewAfter = VIEW_AFTERWARDS,
                                 .places = _gPlaces,
                                 .messages = _gMessages,
                                 .begin =
                                     [](Task* task) {
                                         // Puts the key at its resting place before the first
                                         // frame; from there the magnet can pick it up.
                                         _of(task).cord.end = {HOOK.x, HANGS_AT};
                                     },
                                 .answer = _answer,
                                 .states = _gStates,
                                 .draw = _draw};
TaskDesc _gGratingTaskDesc =
    taskRowWithModel(TASK_PRIORITY_PROP, panelTask<Fishing, _gGrating>, &_gSaltreachBreezewayModel04E8C);

} // namespace

void breezeway::openGrating() {
    panelOpen(_gGratingTaskDesc);
}
