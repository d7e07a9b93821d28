// The security room's monitors: six cameras, and two buttons that make the screen brighter or darker. Who has
// gone further up finds a dead screen.
#include "gameplay/effects/effect.h"
#include "gameplay/effects/effect_cells.h"
#include "gameplay/scripts/cap_player.h"
#include "gameplay/views/wanted_view.h"
#include "main/frame/ordering_tables.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/sound/sound.h"
#include "rooms/kit/panels/panel.h"
#include "rooms/kit/views.h"
#include "stages/meridane/rooms/security_room/security_room.h"

#include <cstdlib>

using namespace security_room;

namespace {

// Runs the monitor panel, where a press either picks one of six camera views or changes the
// brightness by one step. The view is chosen through wantedView and the brightness is kept in a
// game flag, so it outlasts the panel; the panel's work holds the sweeping line and what concerns
// Orsk. After each confirmed press she may say something about whom she sees. Above a certain
// route progress a second panel with the same places takes over and answers with one caption.
constexpr s32 CAPTION_ORSK = 12, CAPTION_SOLDIER = 13, CAPTION_DEAD = 14;

enum MonitorSound : s32 {
    SOUND_SELECT = 0x51060003,
    SOUND_BRIGHTER = 0x51060006,
    SOUND_DARKER = 0x51060007,
};
void _play(MonitorSound sound) {
    sndEvtRequestScriptStart(sound);
}

// --- Its places. Those of the cameras have the numbers of their views.

enum Place : s16 { BRIGHTER = 100, DARKER };

// Only position and id differ between the buttons; size and kind are the same for all.
constexpr ActionPromptHotspot _button(s16 x, s16 y, s16 id) {
    constexpr u8 PUSH = 1;
    return {x, y, 12, 11, id, PUSH};
}
// The ids 8 to 13 go to _selectCamera as view numbers, so they have to change together with the
// room's views. The brightness buttons start at 100 to stay clear of them.
constexpr ActionPromptHotspot _gMonitorHotspots[] = {
    _button(-30, 81, 8), _button(-7, 81, 9),  _button(16, 81, 10),          _button(39, 81, 11),
    _button(61, 81, 12), _button(82, 81, 13), _button(-141, -76, BRIGHTER), _button(-141, -58, DARKER),
};

// --- How bright the screen is

constexpr s32 BRIGHTEST = 4;

s32 _brightness() {
    return gameFlagGetNibble(GAME_FLAG_MERIDANE_SECURITY_ROOM_MONITOR_BRIGHTNESS);
}

void _brighten(s32 step, MonitorSound sound) {
    const s32 wanted = _brightness() + step;
    // A step beyond either end changes nothing and makes no sound: at 4 the brighter button is
    // silent, at 0 the darker one.
    if (wanted >= 0 && wanted <= BRIGHTEST) {
        gameFlagSetNibble(GAME_FLAG_MERIDANE_SECURITY_ROOM_MONITOR_BRIGHTNESS, wanted);
        _play(sound);
    }
}

// --- What is seen

struct Monitors : PanelWork {
    // The line's distance from the top of the screen, 0 to 150.
    s16 sweep;
    bool awaitsOrsk; // his channel was chosen before he had gone
    // Kept in the work and not in a flag, so the remark on Orsk is held back only for as long as
    // this work lasts.
    bool hasNamedOrsk;
};
Monitors& _monitorsOf(const Task* panel) {
    return *static_cast<Monitors*>(panel->work);
}

void _selectCamera(Monitors& monitors, s16 view) {
    // Pressing the button of the current camera is silent and leaves awaitsOrsk untouched.
    if (view == wantedView()) {
        return;
    }
    wantedView() = static_cast<u8>(view);
    _play(SOUND_SELECT);
    // Added with |=, so once set it survives visits to other cameras. The flag is read at the
    // moment of choosing; Orsk's scene being marked as seen later does not undo it.
    monitors.awaitsOrsk |=
        view == VIEW_ORSK &&
        !(gameFlagGetNibble(GAME_FLAG_MERIDANE_SECURITY_ROOM_MONITOR_SCENES_SEEN) & SEEN_ORSK);
}

/// She says something of whom she sees, once. In the dark she sees nobody.
void _comment(Monitors& monitors) {
    if (_brightness() == 0) {
        return;
    }
    const s32 seen = gameFlagGetNibble(GAME_FLAG_MERIDANE_SECURITY_ROOM_MONITOR_SCENES_SEEN);
    // Uses the wanted view, since _selectCamera may have changed it just before in the same
    // answer.
    if (wantedView() == VIEW_SOLDIER && !(seen & SEEN_SOLDIER)) {
        capStartSequenceSlot(CAPTION_SOLDIER, CAP_PLAYBACK_IN_PLACE, 0);
        // Saved as a bit beside the others, so the soldier is remarked on once for the whole game
        // and not once for each visit.
        gameFlagSetNibble(GAME_FLAG_MERIDANE_SECURITY_ROOM_MONITOR_SCENES_SEEN, seen | SEEN_SOLDIER);
    } else if (wantedView() == VIEW_ORSK && monitors.awaitsOrsk && !monitors.hasNamedOrsk &&
               !gameFlagGetNibble(GAME_FLAG_MERIDANE_SECURITY_ROOM_MONITOR_ORSK_SCENE_SEEN)) {
        capStartSequenceSlot(CAPTION_ORSK, CAP_PLAYBACK_IN_PLACE, 0);
        monitors.hasNamedOrsk = true;
    }
}

void _answer(Task* panel, const ActionPromptHotspot& place, bool isConfirmed) {
    if (!isConfirmed) {
        return;
    }
    Monitors& monitors = _monitorsOf(panel);
    if (place.id == BRIGHTER) {
        _brighten(1, SOUND_BRIGHTER);
    } else if (place.id == DARKER) {
        _brighten(-1, SOUND_DARKER);
    } else {
        _selectCamera(monitors, place.id);
    }
    // Also runs after the brightness buttons: with the soldier's camera chosen at brightness 0, a
    // press on the brighter one makes him visible and brings her remark.
    _comment(monitors);
}

void _begin(Task*) {
    // A nibble holds up to 15, while the steps end at 4. A larger value starts again at 0, from
    // where _brighten can work.
    if (_brightness() > BRIGHTEST) {
        gameFlagSetNibble(GAME_FLAG_MERIDANE_SECURITY_ROOM_MONITOR_BRIGHTNESS, 0);
    }
}

// --- The screen over the camera's picture. What lies deeper is drawn earlier.

constexpr s16 LEFT = -102, RIGHT = 108, TOP = -95, BOTTOM = 60;
// Because the greater depth is drawn first, the sweeping line comes before the shade and is
// brightened or darkened with the picture, and the edge covers both.
constexpr s32 EDGE_DEPTH = 11, SHADE_DEPTH = 12, SWEEP_DEPTH = 14;

void _setBlend(s32 depth, BlendMode blend) {
    DR_TPAGE* const mode = allocPrim<DR_TPAGE>();
    SetDrawTPage(mode, 0, 0, GetTPage(0, blend, 0, 0));
    // Callers therefore add their primitive first and the blend mode second, at the same depth;
    // the other way round the primitive would be drawn in whatever mode was set before.
    addPrim(otEntry(depth), mode); // what is linked later is drawn earlier
}

void _drawBox(s16 top, s16 bottom, s32 depth, u8 level, bool isTranslucent) {
    POLY_F4* const box = allocPrim<POLY_F4>();
    SetPolyF4(box);
    SetSemiTrans(box, isTranslucent);
    box->r0 = box->g0 = box->b0 = level;
    // The corners of a POLY_F4 go in a Z: upper left, upper right, lower left, lower right. Taken
    // round the outline instead, the box would come out twisted.
    box->x0 = box->x2 = LEFT;
    box->x1 = box->x3 = RIGHT;
    box->y0 = box->y1 = top;
    box->y2 = box->y3 = bottom;
    addPrim(otEntry(depth), box);
}

void _drawSweep(s16& sweep) {
    constexpr u8 LEVEL = 96;
    constexpr s16 LINES = 151;
    LINE_F2* const line = allocPrim<LINE_F2>();
    SetLineF2(line);
    SetSemiTrans(line, 1);
    line->r0 = line->g0 = line->b0 = LEVEL;
    line->x0 = LEFT;
    line->x1 = RIGHT;
    line->y0 = line->y1 = static_cast<s16>(TOP + sweep);
    addPrim(otEntry(SWEEP_DEPTH), line);
    _setBlend(SWEEP_DEPTH, BLEND_AVERAGE);
    // Wraps after 151 lines. The line runs from -95 to 55 and so ends just above the dark edge,
    // which begins at 56.
    sweep = static_cast<s16>((sweep + 1) % LINES);
}

/// Light is added to the picture or taken from it.
void _draw(Task* panel) {
    constexpr s32 DARKEST = 4, STEP = 62, NEUTRAL = 127;
    constexpr s16 EDGE = 4;
    const u8 view = viewGetMappedIndex();
    // Outside the camera views nothing is laid over the picture, and the sweep stands still too.
    if (view < VIEW_FIRST_CAMERA || view > VIEW_LAST_CAMERA) {
        return;
    }
    // Brightness 0 to 4 gives -123, -61, 1, 63 and 125. The sign chooses between taking light away
    // and adding it, and the amount always fits into a byte. With another STEP or BRIGHTEST that
    // has to be checked again.
    const s32 light = DARKEST + _brightness() * STEP - NEUTRAL;
    _drawBox(TOP, BOTTOM, SHADE_DEPTH, static_cast<u8>(std::abs(light)), true);
    _setBlend(SHADE_DEPTH, light >= 0 ? BLEND_ADD : BLEND_SUBTRACT);
    _drawBox(BOTTOM - EDGE, BOTTOM, EDGE_DEPTH, 0, false);
    _drawSweep(_monitorsOf(panel).sweep);
}

constexpr RoomPanel _gMonitors = {.view = VIEW_FIRST_CAMERA,
                                  .viewAfter = VIEW_ROOM_AFTER_MONITORS,
                                  .places = _gMonitorHotspots,
                                  .begin = _begin,
                                  .answer = _answer,
                                  .draw = _draw};

// --- The dead screen

bool _pressInVain(Task*, const ActionPromptHotspot&) {
    capRunCommand(CAPTION_DEAD, CAP_PLAYBACK_IN_PLACE);
    return true;
}
// Has no begin, so the saved brightness is left as it is, and no draw, so nothing is laid over
// this view.
constexpr RoomPanel _gDeadScreen = {.view = VIEW_DEAD_SCREEN,
                                    .viewAfter = VIEW_ROOM_AFTER_MONITORS,
                                    .places = _gMonitorHotspots,
                                    .press = _pressInVain,
                                    .answer = nullptr};

} // namespace

void meridaneSecurityRoomMonitorTask(Task* task) {
    const bool isDead =
        gameFlagGetNibble(GAME_FLAG_MERIDANE_SANCTUARY_ROUTE_PROGRESS) > ROUTE_ESCALATOR_UNLOCKED;
    // Both panels get work of the size of Monitors, although only the live one reads it.
    panelRun(task, isDead ? _gDeadScreen : _gMonitors, sizeof(Monitors));
}
