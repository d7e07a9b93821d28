/*
 * Holds what the day's and the night's room share: the pool, the shut hatch and the room's
 * effects. `fillPool` spawns a task that sets the water up on its first run, then scrolls and
 * draws it on each later one. `showEffects` joins the tubes of the calling room with the points
 * kept here, and lights them by the underpass's switch. Whether there is water is the caller's to
 * say, for the task and the effects alike.
 */
#include "rooms/saltreach_water_hole/water_hole.h"

#include "gameplay/combat/combat.h"
#include "gameplay/scripts/cap_player.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/sound/sound.h"
#include "main/tasks/session.h"
#include "main/tasks/task.h"
#include "main/tasks/task_rows.h"
#include "rooms/kit/water/water.h"

namespace {

// --- The pool

constexpr s16 WATER_Y = -420;

constexpr WaterSurface _gSurfaces[] = {
    {.x = 4000, .z = -2000, .width = 8000, .depth = 2000, .strips = 64, .bands = 2},
    {.x = 10000, .z = -4000, .width = 13000, .depth = 2000, .strips = 64, .bands = 2},
};
/// Blue-green at the walls, and a little darker in the middle.
constexpr WaterLook _gWaterLook = {
    .bands = {{.near = {255, 0, 0}, .far = {32, 32, 32}}, {.near = {32, 32, 32}, .far = {255, 0, 0}}},
    .swing = 16};

// Not set back when the room starts, so the waves go on from where they were.
s16 _gWaveScroll;

enum WaterState : s32 { WATER_START, WATER_ROLLS };

void _waterTask(Task* task) {
    if (task->state == WATER_START) {
        waterBegin();
        task->state = WATER_ROLLS;
    } else {
        // The comparison adds 1 or 0: while the actors don't run the waves stand still, but they
        // are still drawn.
        _gWaveScroll += gSceneCombatState.actorControl == SCENE_COMBAT_ACTORS_RUNNING;
        waterDraw(_gSurfaces, _gWaterLook, WATER_Y, _gWaveScroll);
    }
    // Outside the branches, so the height is known from the first run on, before anything has been
    // drawn.
    gGameSession->waterY = WATER_Y;
}
TaskDesc _gWaterTaskDesc = taskRow(TASK_PRIORITY_PROP, _waterTask);

// --- The tubes over the switches

constexpr SVECTOR _gTubePoints[] = {
    {10500, -1835, -100, 0},  {9500, -1835, -100, 0},   {10500, -1750, -75, 0},   {9500, -1750, -75, 0},
    {14300, -1835, -3900, 0}, {15300, -1835, -3900, 0}, {14300, -1750, -3925, 0}, {15300, -1750, -3925, 0},
    {19300, -1835, -2120, 0}, {18300, -1835, -2120, 0}, {19300, -1750, -2095, 0}, {18300, -1750, -2095, 0},
};

} // namespace

void water_hole::tryHatch(s32 sound) {
    capRunCommandWithTransition(COMMAND_HATCH);
    gameFlagSetNibble(GAME_FLAG_MAP_MARK_WATER, MAP_MARK_SHUT);
    sndEvtRequestScriptStart(sound);
}

void water_hole::fillPool() {
    taskSpawnFromTable(&_gWaterTaskDesc, 0, 0, 0);
}

void water_hole::showEffects(Task* task, const Effects& effects, bool hasWater) {
    constexpr auto WATCH = [](Task*) { waterWatchFeet(); };
    constexpr auto WADE = [](Task*) { waterWade(); };
    // Exactly 1 lights the tubes; another value leaves them dark, with no glow rows at all.
    const bool isLit = gameFlagGetNibble(GAME_FLAG_UNDERPASS_SWITCH_1) == 1;
    // The watch on her feet starts with or without water; wading needs water. The plus turns the
    // lambda into a plain function pointer, without which it and `nullptr` have no common type.
    roomEffectsRun(task, {.has = hasWater ? WATER_EFFECTS : 0,
                          .glows = isLit ? effects.tubes : GlowRows(),
                          .points = _gTubePoints,
                          .glowViews = effects.glowViews,
                          .start = WATCH,
                          .update = hasWater ? +WADE : nullptr});
}
