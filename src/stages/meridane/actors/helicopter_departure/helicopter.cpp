// The helicopter that comes for her: it flies along a path while the camera follows, its rotors turn, and for
// a moment its searchlight dazzles.
#include "gameplay/effects/effect_glow.h"
#include "gameplay/views/view.h"
#include "main/models/angles.h"
#include "main/tasks/session.h"
#include "shared/figures/figure.h"
#include "stages/meridane/actors/tower_figures.h"
#include "vantic/libgpu.h"
#include "vantic/libgte.h"

#include <algorithm>
#include <cstdlib>

namespace {

// Each of the four tracks holds one entry per frame, and a single frame number reads them
// together.
constexpr s16 FRAMES = 120, COLORS = 16;
constexpr u8 VIEW_OF_FLIGHT = 24;

CY_MODEL("helicopter_departure", _gHelicopterDepartureHelicopterHullModel, 1);
CY_MODEL("helicopter_departure", _gMeridaneHelicopterLandingPadMainRotor, 1);
CY_MODEL("helicopter_departure", _gMeridaneHelicopterLandingPadTailRotor, 1);
CY_MODEL("helicopter_departure", _gMeridaneHelicopterLandingPadSearchlight, 1);

SVECTOR _gPlaces[FRAMES], _gTurns[FRAMES], _gSearchlightTurns[FRAMES];
ViewCamera _gCameras[FRAMES];
u16 _gLitColors[COLORS], _gDarkColors[COLORS];
#define TRACK(name, array) CY_ARRAY("rooms/meridane/helicopter_landing_pad/" name, array)
TRACK("helicopter_translation_track", _gPlaces);
TRACK("helicopter_rotation_track", _gTurns);
TRACK("searchlight_rotation_track", _gSearchlightTurns);
TRACK("helicopter_camera_track", _gCameras);
TRACK("helicopter_palette_lit", _gLitColors);
TRACK("helicopter_palette_dark", _gDarkColors);

// The flight's frame is kept here for the searchlight too, which reads it through its parent task.
struct HullWork : Figure<1> {
    u16 colors[COLORS]; // on their way to the video memory
    s16 frame;          // of the flight
    u8 flashFrame;
    // Keeps a second show from attaching the rotors and the searchlight again.
    bool hasParts;
};

enum Part : u8 { HULL, MAIN_ROTOR, TAIL_ROTOR, SEARCHLIGHT };
constexpr AttachedPart _gParts[] = {
    {.row = MAIN_ROTOR, .joint = 0, .depth = 0, .hasOwnTextures = true, .offset = {0, -1350, 1360, 0}},
    {.row = TAIL_ROTOR, .joint = 0, .depth = 0, .hasOwnTextures = true, .offset = {340, -230, -5790, 0}},
    {.row = SEARCHLIGHT, .joint = 0, .depth = 0, .hasOwnTextures = true, .offset = {0, 1520, 50, 0}}};

// Sets only the rotation; the translation in the matrix stays. The angles are kept in param.rot,
// from which the rotors go on turning, and the cleared stamp has the world matrix composed again.
void _turn(GfxCoord& root, const SVECTOR& angles) {
    root.param.rot = angles;
    RotMatrix(&root.param.rot, &root.coord);
    root.composeStamp = 0;
}

// --- What the scene tells it

s32 _flyAgain(Task* task, const AnimationPlayRequest&) {
    // Playing any animation means restarting the flight, as the hull has no clips. _update counts
    // before it places, so the next frame flown is 1.
    workOf<HullWork>(task).frame = 0;
    return 0;
}

s32 _setDrawMode(Task* task, u32 mode) {
    HullWork& hull = workOf<HullWork>(task);
    const s32 answer = figureSetDrawMode(task, mode);
    // The parts come into being with the first show, not with the hull.
    if (mode == ACTOR_DRAW_SHOW && !hull.hasParts) {
        hull.hasParts = true;
        for (const AttachedPart& part : _gParts) {
            attachPart(task, gHelicopterDepartureHelicopterTaskDescriptors, part);
        }
    }
    return answer;
}

// --- The hull

/// Its lights flash once in 34 frames, by their colours alone.
void _flash(HullWork& hull) {
    constexpr RECT PALETTE = {0, 264, COLORS, 1};
    constexpr s32 CYCLE = 34, FADE = 1365, CHANNEL = 31;
    // Share of the dark palette, out of 4096: 0, 1365, 2730, 4095, then 4096 for the other 30
    // frames. The flash thus starts at full light and fades within four frames.
    const s32 dark = std::min(hull.flashFrame * FADE, ONE);
    hull.flashFrame = static_cast<u8>((hull.flashFrame + 1) % CYCLE);
    for (s32 i = 0; i != COLORS; i++) {
        // Mixes one 5-bit channel by itself, so that nothing spills into its neighbour: 31 against
        // 0 at 1365 gives 31 * 2731 / 4096 = 20. Bit 15 of the palettes is not carried over.
        const auto channel = [=](s32 shift) {
            const s32 lit = _gLitColors[i] >> shift & CHANNEL, unlit = _gDarkColors[i] >> shift & CHANNEL;
            return (lit * (ONE - dark) + unlit * dark) / ONE << shift;
        };
        hull.colors[i] = static_cast<u16>(channel(10) | channel(5) | channel(0));
    }
    // The transfer may run after this returns, so the colours lie in the task's work and not on
    // the stack.
    LoadImage(&PALETTE, hull.colors);
}

void _fly(GfxCoord& root, s32 frame) {
    placeAt(root.coord, _gPlaces[frame]);
    _turn(root, _gTurns[frame]);
}

void _begin(Task* task) {
    _fly(rootOf(task), 0);
}

void _update(Task* task) {
    HullWork& hull = workOf<HullWork>(task);
    // While it is hidden, neither the palette nor the flash count moves.
    if (!(task->extra.tmd->flags & TMD_HIDDEN)) {
        _flash(hull);
    }
    // The flight advances only in its own view. Camera and hull take the same frame, which keeps
    // them in step; at 119 it stops and both hold their last pose.
    if (gGameSession->location.view == VIEW_OF_FLIGHT) {
        hull.frame = std::min<s16>(hull.frame + 1, FRAMES - 1);
        viewQueueCamera(&_gCameras[hull.frame]);
        _fly(rootOf(task), hull.frame);
    }
    figureUpdate(task);
}

constexpr TaskMessageEntry _gMessages[] = {
    {ACTOR_MESSAGE_PLAY_ANIMATION, onMessage<_flyAgain>},
    {ACTOR_MESSAGE_PLACE, onMessage<actorMsgPlaceShown>},
    {ACTOR_MESSAGE_SET_MODEL_DRAW, onMessage<_setDrawMode>},
    {TASK_MESSAGE_TABLE_END, nullptr},
};
constexpr FigureSpec _gHull = {
    .clips = {}, .messages = _gMessages, .middle = 0, .startsHidden = true, .isLitAlways = true};

// --- What hangs on it

template <s16 SVECTOR::*AXIS, s32 SPEED> void _rotorTask(Task* rotor) {
    attachedPartFollow(rotor);
    if (!(rotor->extra.tmd->flags & TMD_HIDDEN)) {
        SVECTOR angles = rootOf(rotor).param.rot;
        // Wraps within one turn: 3960 + 660 = 4620 becomes 524.
        angles.*AXIS = static_cast<s16>((angles.*AXIS + SPEED) & 0xFFF);
        _turn(rootOf(rotor), angles);
    }
}

/// A light over the whole picture, brightest in its middle.
void _dazzle(GfxCoord& searchlight, s32 brightness) {
    constexpr s32 NEARER = 30, DIMMER = 30, RADIUS = 300, STEP = FULL_TURN / 16;
    // The caller has just turned the searchlight, so its matrix must be composed before the centre
    // is projected.
    actorRenderComposeCoord(&searchlight);
    EffectPoint centre;
    effectProject(&searchlight, &centre); // also when it lies behind the camera
    centre.depth = std::max(centre.depth - NEARER, 0);
    const auto grey = [](s32 level) { return static_cast<u8>(level); };
    const u8 middle[3] = {grey(brightness), grey(brightness), grey(brightness)};
    // The brightness has to be at least DIMMER, or the rim would wrap round to a bright grey. The
    // lowest one passed is 60, which gives 30.
    const u8 rim[3] = {grey(brightness - DIMMER), grey(brightness - DIMMER), grey(brightness - DIMMER)};
    // Eight quads, each from the centre over two sixteenths of the circle, close the disc. The
    // loop ends only on equality, so its stride must divide a full turn.
    for (s32 angle = 0; angle != FULL_TURN; angle += 2 * STEP) {
        const auto edge = [&](s32 way) { return GlowCorner{effectAround(centre, RADIUS, way), rim}; };
        effectAddGlowQuad(edge(angle), {centre, middle}, edge(angle + STEP), edge(angle + 2 * STEP),
                          centre.depth);
    }
}

void _searchlightTask(Task* task) {
    constexpr s32 FACES_CAMERA_AT = 89;
    constexpr s32 BRIGHTNESS[] = {255, 200, 150, 60}; // by the frames to that one
    // Comes before the check of the view, so that the searchlight stays on the hull in the other
    // views as well.
    attachedPartFollow(task);
    if (gGameSession->location.view != VIEW_OF_FLIGHT) {
        return;
    }
    const s32 frame = workOf<HullWork>(task->parent).frame, away = std::abs(frame - FACES_CAMERA_AT);
    _turn(rootOf(task), _gSearchlightTurns[frame]);
    // Dazzles for seven frames, 86 to 92: 255 at 89, 200 at 88 and 90, 150 at 87 and 91, 60 at the
    // outermost two.
    if (away < std::ssize(BRIGHTNESS)) {
        _dazzle(rootOf(task), BRIGHTNESS[away]);
    }
}

} // namespace

// Rows stand in the order of Part, by which _gParts picks them.
TaskDesc gHelicopterDepartureHelicopterTaskDescriptors[] = {
    figureRow(figureTask<HullWork, _gHull, _update, _begin>, &_gHelicopterDepartureHelicopterHullModel),
    figureRow(_rotorTask<&SVECTOR::vy, 660>, &_gMeridaneHelicopterLandingPadMainRotor),
    figureRow(_rotorTask<&SVECTOR::vx, 1000>, &_gMeridaneHelicopterLandingPadTailRotor),
    figureRow(_searchlightTask, &_gMeridaneHelicopterLandingPadSearchlight),
    TASK_ROW_END,
};
