// Light in the dark: the red line with which Darro looks for a target, and flashes that show what is there.
#include "gameplay/effects/effect.h"
#include "gameplay/effects/effect_shapes.h"
#include "gameplay/scenes/scene.h"
#include "main/frame/ordering_tables.h"
#include "main/models/gfx.h"
#include "main/tasks/task.h"
#include "main/tasks/task_rows.h"
#include "port/assets/asset_rows.h"
#include "rooms/kit/scenes/script_scene.h"
#include "rooms/saltreach_gas_station/night_scenes.h"
#include "shared/kit/creature.h"
#include "shared/scene/room_child.h"
#include "vantic/libgte.h"
#include "vantic/os.h"

#include <iterator>

namespace {

// Two tasks read this one track by their frame count: the searching line takes its offsets from
// it, and the flicker the lowest bit of x. An index must stay below TRACK_POINTS. All that is
// drawn here goes into the same ordering table entry, so the order of linking alone decides what
// is drawn first.
constexpr s32 TRACK_POINTS = 100, ENTRY = 10;
SVECTOR _gRedStreakTrack[TRACK_POINTS];
CY_ARRAY("saltreach_night_gas_station_motion_0AFC0", _gRedStreakTrack);

// --- Drawing. What is linked last is drawn first.

void _addLight() {
    // Sets the blending that adds a colour to what is behind it. As addPrim links at the head of
    // the entry, this has to be called after the shapes it is meant for.
    constexpr s32 ADD = 1;
    DR_TPAGE* const mode = allocPrim<DR_TPAGE>();
    SetDrawTPage(mode, 0, 1, GetTPage(0, ADD, 0, 0));
    addPrim(otEntry(ENTRY), mode);
}

// The red runs evenly from one end to the other. Since colours are added, an end with red 0 fades
// into the picture instead of showing as black.
void _drawLine(s32 fromX, s32 fromY, s32 fromRed, s32 toX, s32 toY, s32 toRed) {
    LINE_G2* const line = allocPrim<LINE_G2>();
    SetLineG2(line);
    SetSemiTrans(line, 1);
    line->r0 = static_cast<u8>(fromRed), line->g0 = line->b0 = 0;
    line->r1 = static_cast<u8>(toRed), line->g1 = line->b1 = 0;
    line->x0 = static_cast<s16>(fromX), line->y0 = static_cast<s16>(fromY);
    line->x1 = static_cast<s16>(toX), line->y1 = static_cast<s16>(toY);
    addPrim(otEntry(ENTRY), line);
    _addLight();
}

// Leaves the blending to the caller, so that several spots can share one _addLight.
void _drawSpot(s32 x, s32 y, s16 size, u8 red) {
    TILE* const spot = allocPrim<TILE>();
    SetTile(spot);
    SetSemiTrans(spot, 1);
    spot->r0 = red, spot->g0 = spot->b0 = 0;
    spot->x0 = static_cast<s16>(x), spot->y0 = static_cast<s16>(y);
    spot->w = spot->h = size;
    addPrim(otEntry(ENTRY), spot);
}

// --- The lines. A task's state counts its frames.

void _searchingLineTask(Task* task) {
    constexpr s32 TURN = -610, DIMMEST = 80, FLICKER = 60;
    constexpr VECTOR3 MIDDLE = {15139, -1176, -3446};
    // Tested before the track is read: states 0 to 99 draw, and at 100 the task ends.
    if (task->state == TRACK_POINTS) {
        taskKill(task);
        return;
    }
    // The state advances before anything is projected, so a frame in which the spot can't be seen
    // still counts.
    const SVECTOR& step = _gRedStreakTrack[task->state++];
    // Turns the track's offset about the vertical axis, in fixed point where 4096 is one. An
    // offset of 100 along x becomes about 59 along x and 80 along z, and is then added to MIDDLE.
    const s32 sine = rsin(TURN), cosine = rcos(TURN);
    const SVECTOR spot =
        shortVector(MIDDLE.vx + ((step.vx * cosine + step.vz * sine) >> 12), MIDDLE.vy + step.vy,
                    MIDDLE.vz + ((step.vz * cosine - step.vx * sine) >> 12));
    // The beam's start is no part of a model, but a point at a fixed distance from the spot, and
    // so it moves along with it.
    const SVECTOR gun = shortVector(spot.vx - 1000, spot.vy + 500, spot.vz + 500);
    EffectPoint at, from;
    if (!effectProject(gGfxViewCoord.workm, &spot, &at)) {
        return;
    }
    _drawSpot(at.x - 1, at.y - 1, 3, 128);
    _drawSpot(at.x, at.y, 1, 255);
    _addLight();
    if (effectProject(gGfxViewCoord.workm, &gun, &from)) {
        // Red is 0 at the far end and 80 to 139 at the spot, drawn anew each frame.
        _drawLine(from.x, from.y + 10, 0, at.x, at.y, DIMMEST + Vantic_Rand() % FLICKER);
    }
}

void _gunLineTask(Task* task) {
    constexpr s32 HAND = 8, FRAMES = 100, DIMMEST = 130, FLICKER = 100;
    constexpr SVECTOR MUZZLE = {-30, 290, 40, 0}, END = {-30, 690, 40, 0};
    const Task* const companion = gameGetTaskSlot(GAME_TASK_SLOT_COMPANION);
    if (task->state == 0) {
        // Seeded on the first frame only; seeding on every frame would give the same brightness
        // each time and no flicker.
        Vantic_Srand(1);
    }
    // The beam lasts for states 0 to 99, and ends sooner if the companion is gone. His slot is
    // looked up anew each frame, so no old pointer is kept.
    if (task->state++ == FRAMES || !companion) {
        taskKill(task);
        return;
    }
    GfxCoord& hand = partOf(companion, HAND);
    // Both projections below read hand.workm, so it is composed first.
    actorRenderComposeCoord(&hand);
    EffectPoint muzzle, end;
    if (effectProject(hand.workm, &MUZZLE, &muzzle) && effectProject(hand.workm, &END, &end)) {
        _drawLine(muzzle.x, muzzle.y, DIMMEST + Vantic_Rand() % FLICKER, end.x, end.y, 0);
    }
}

// --- Flashes: pieces of the pictures that only they show

void _showLitThings(bool areShown) {
    constexpr struct { u8 view, from, to; } PIECES[] = {{14, 8, 9}, {15, 8, 10}, {17, 8, 10}};
    for (const auto& piece : PIECES) {
        // The last batch is included: view 14 has two pieces, 8 and 9, and the other views three.
        for (s32 batch = piece.from; batch <= piece.to; batch++) {
            sceneHideSprite(piece.view, batch, !areShown);
        }
    }
}

/// The track also tells when it is light: the lowest bit of x.
void _flickerTask(Task* task) {
    const SVECTOR& step = _gRedStreakTrack[task->state];
    _showLitThings(!(step.vx & 1));
    // After 99 comes 0, so this task never ends by itself; setFlicker has to end it.
    task->state = (task->state + 1) % TRACK_POINTS;
}

TaskDesc _gSearchingLine = taskRow(TASK_PRIORITY_PROP, _searchingLineTask),
         _gGunLine = taskRow(TASK_PRIORITY_PROP, _gunLineTask),
         _gFlicker = taskRow(TASK_PRIORITY_PROP, _flickerTask);

void _end(TaskFunc function) {
    if (Task* const task = roomChild(function)) {
        taskKill(task);
    }
}

} // namespace

// Both kinds of line are ended first, so starting one twice, or one after the other, leaves a
// single line.
void gas_station::startSearchingLine() {
    endLines();
    roomChildSpawn(_gSearchingLine, 0, 0);
}
void gas_station::startGunLine() {
    endLines();
    roomChildSpawn(_gGunLine, 0, 0);
}
void gas_station::endLines() {
    _end(_searchingLineTask);
    _end(_gunLineTask);
}

// The old task goes first, so switching on twice doesn't leave two. Switching off also hides the
// pieces, since the flicker may have stopped on a lit frame.
void gas_station::setFlicker(bool isOn) {
    _end(_flickerTask);
    if (isOn) {
        roomChildSpawn(_gFlicker, 0, 0);
    } else {
        _showLitThings(false);
    }
}

void gas_station::flash(s32 number) {
    constexpr s32 WHERE_THEY_COME_FROM = 2; // a placement
    constexpr struct {
        s32 size;
        SVECTOR offset;
    } FLASHES[] = {{768, {0, -100, -300, 0}}, {512, {200, -100, -200, 0}}, {512, {-100, -100, -200, 0}}};
    const Task* const scavenger = sceneFindPlacedActor(WHERE_THEY_COME_FROM);
    if (!scavenger) {
        return;
    }
    // Tested before FLASHES is read: 2 is the last row, while 3 or -1 reads none and only hides
    // the pieces.
    const bool isLight = number >= 0 && number < std::ssize(FLASHES);
    if (isLight) {
        effectSpawn(EffectRow::effectSpriteTaskE0, &rootOf(scavenger), FLASHES[number].size,
                    &FLASHES[number].offset);
    }
    _showLitThings(isLight);
}
