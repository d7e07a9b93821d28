// The altar's four plates: each step sounds, light rises from the edges, and two orders of steps change more
// than the altar.
#include "gameplay/areas/area.h"
#include "gameplay/areas/area_changes.h"
#include "gameplay/effects/effect_glow.h"
#include "gameplay/heroine/player_actor.h"
#include "gameplay/scripts/cap_player.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/sound/sound.h"
#include "main/tasks/session.h"
#include "main/tasks/task.h"
#include "rooms/kit/room_state.h"
#include "rooms/kit/scenes/room_movie.h"
#include "rooms/verdance_altar/altar.h"
#include "shared/scene/fade.h"
#include "stages/verdance/verdance_areas.h"

#include <algorithm>
#include <iterator>

namespace {

// --- Where they lie

struct Plate {
    s16 x, z, width, depth; // of its light
    // Kept apart from depth because the two differ for plates 3 and 4: their light ends at 700,
    // but a step still counts at 750.
    s16 reach;              // northward, of the place where she sets it off
};
constexpr Plate _gPlates[] = {
    {8640, -9840, 700, 700, 700},
    {8640, -5830, 700, 700, 700},
    {11420, -9870, 700, 700, 750},
    {11410, -5930, 700, 700, 750},
};

/// From 1 on; 0 beside them.
s16 _plateAt(const s32 (&place)[3]) {
    // Her height plays no part, and the borders belong to the plate. At x 11500, z -9120 she is 80
    // and 750 from the corner of the third plate, so the result is 3.
    const auto found = std::find_if(std::begin(_gPlates), std::end(_gPlates), [&place](const Plate& plate) {
        const s32 x = place[0] - plate.x, z = place[2] - plate.z;
        return x >= 0 && x <= plate.width && z >= 0 && z <= plate.reach;
    });
    return found == std::end(_gPlates) ? s16{0} : static_cast<s16>(found - std::begin(_gPlates) + 1);
}

// --- Both orders

constexpr s16 _gFirstTileSolution[] = {3, 4, 1, 2, 1, 2, 3, 4, 2, 1, 4, 3};
// Six times 1, twice 2, three times 3 and five times 4. It starts with 1 and the first order with
// 3, so the two can never go on together.
constexpr s16 _gSecondTileSolution[] = {1, 1, 1, 1, 1, 1, 2, 2, 3, 3, 3, 4, 4, 4, 4, 4};

enum Order : u8 { ORDER_IS_BROKEN, ORDER_GOES_ON, ORDER_IS_WHOLE };

/// The second order's end takes its time.
enum EndOfOrder : u8 { NOT_YET, IT_DARKENS, MOVIE_PLAYS };

struct Steps {
    // One slot more than the longest order has steps. When that order is whole the count stays at
    // 16, and the next step can land in plates[16] before the check clears the count.
    s16 plates[std::size(_gSecondTileSolution) + 1];
    s16 count;
    s16 onPlate;     // where she stands
    s16 lightHeight; // of the curtain
    // Counts from 0, unlike onPlate. It keeps its value when she steps off, so the light sinks
    // where it rose.
    u8 lightPlate;
    EndOfOrder end;
};
Steps _gSteps;

template <s32 COUNT> Order _follows(const s16 (&order)[COUNT], s32 solvedFlag) {
    // The count is compared first, since std::equal would otherwise read past the end of the
    // shorter order once there are 13 steps. A solved order counts as broken, so it cannot be
    // solved twice.
    if (gameFlagGetNibble(solvedFlag) || _gSteps.count > COUNT ||
        !std::equal(_gSteps.plates, _gSteps.plates + _gSteps.count, order)) {
        return ORDER_IS_BROKEN;
    }
    return _gSteps.count == COUNT ? ORDER_IS_WHOLE : ORDER_GOES_ON;
}

/// Right steps ring, wrong ones knock. Each order has its own say.
void _sound(Order order, s16 plate) {
    constexpr s32 RINGS = 0x55140001, KNOCKS = 0x55140008;
    // Plate 0 means no new step in this frame; without this test the sound would start again in
    // each frame that she stands still. Both orders ask in turn, so a first step on 3 requests
    // 0x55140003 for one and 0x5514000A for the other.
    if (plate && order != ORDER_IS_WHOLE) {
        sndEvtRequestScriptStart((order == ORDER_GOES_ON ? RINGS : KNOCKS) + plate - 1);
    }
}

/// The garden's gate opens, and others come to the island.
void _endFirstOrder() {
    constexpr s32 SOUND_OF_LAST_PLATE = 0x55140003, SOUND = 0x55140007, CAPTION = 1;
    constexpr auto UPDATES =
        areaChanges(STAGE_VERDANCE, {{area::VerdanceForestZone, 3, MARKS_MAP},
                                     {area::VerdancePavilion, 3, MARKS_MAP},
                                     {area::VerdanceGarden, 3, MARKS_MAP},
                                     {area::VerdanceBridge, 3, WITH_USUAL_CREATURES | MARKS_MAP},
                                     {area::VerdanceBridge, 11, WITH_OTHER_CREATURES | MARKS_MAP},
                                     {area::VerdanceWoodlandPath, 2, MARKS_MAP},
                                     {area::VerdancePyramid, 2, WITH_USUAL_CREATURES},
                                     {area::VerdancePyramid, 11, WITH_OTHER_CREATURES | MARKS_MAP}});
    // From now on _follows calls this order broken, which lets the next check clear the twelve
    // steps still counted.
    gameFlagSetNibble(GAME_FLAG_ALTAR_FIRST_ORDER_SOLVED, 1);
    gameFlagSetNibble(GAME_FLAG_MAP_MARK_GARDEN_SUBSTATION, 0);
    sndEvtRequestScriptStop(SOUND_OF_LAST_PLATE, 0);
    sndEvtRequestScriptStart(SOUND);
    capRunCommandWithTransition(CAPTION);
    areaApplySavedUpdates(UPDATES);
}

// --- The second order: all goes dark, a movie comes, and the switch is there

void _goOn() {
    constexpr u8 STATE_WITH_SWITCH = 2;
    // Runs at the end of the movie and takes back what _endSecondOrder set: the fade, her lost
    // control and the value that kept watchPlates waiting.
    roomFadeEnd();
    roomSetState(STATE_WITH_SWITCH, true);
    playerActorSetScriptedControl(1);
    _gSteps.end = NOT_YET;
}
constexpr RoomMovie _gMovie = {.view = 102, .end = _goOn};

void _endSecondOrder() {
    constexpr s32 SOUND = 0x5514000C;
    static constexpr RoomFade TO_BLACK = {.from = 0, .to = 255, .step = 6};
    sndEvtRequestScriptStart(SOUND);
    gameFlagSetNibble(GAME_FLAG_ALTAR_SECOND_ORDER_SOLVED, 1);
    playerActorSetScriptedControl(0);
    roomFadeStart(TO_BLACK, 0);
    _gSteps.end = IT_DARKENS;
}

/// True as long as one of the orders goes on.
bool _checkOrders(s16 plate) {
    const Order first = _follows(_gFirstTileSolution, GAME_FLAG_ALTAR_FIRST_ORDER_SOLVED);
    _sound(first, plate);
    if (first == ORDER_IS_WHOLE) {
        _endFirstOrder();
        return false;
    }
    const Order second = _follows(_gSecondTileSolution, GAME_FLAG_ALTAR_SECOND_ORDER_SOLVED);
    _sound(second, plate);
    if (second == ORDER_IS_WHOLE) {
        _endSecondOrder();
        return false;
    }
    // A wrong step clears all steps and is not itself taken as the first of a new try. After 3, 4,
    // 1 another 1 breaks both orders, and the second order still lacks its first step.
    if (first == ORDER_IS_BROKEN && second == ORDER_IS_BROKEN) {
        _gSteps.count = 0;
        verdance_altar::resetSwitch();
        return false;
    }
    return true;
}

// --- Light from the edges: brightest at the floor

constexpr s16 FLOOR = -4230;

void _drawSide(const SVECTOR& from, const SVECTOR& to, s32 height) {
    constexpr s32 BANDS = 32, BRIGHTEST = 192, STEP = 6;
    // Up is negative. A height of 3000 gives -93 for each band, so the top edge lies 2976 above
    // the floor.
    const s32 rise = -height / BANDS;
    EffectPoint low[2], high[2];
    SVECTOR ends[] = {from, to};
    const auto project = [&ends](EffectPoint(&out)[2]) {
        return effectProject(gGfxViewCoord.workm, &ends[0], &out[0]) &&
               effectProject(gGfxViewCoord.workm, &ends[1], &out[1]);
    };
    s32 shade = BRIGHTEST;
    bool isSeen = project(low);
    for (s32 band = 0; band != BANDS; band++) {
        for (SVECTOR& end : ends) {
            end.vy = static_cast<s16>(end.vy + rise);
        }
        const bool isNextSeen = project(high);
        // A band needs all four of its corners projected; otherwise it is left out.
        if (isSeen && isNextSeen) {
            const u8 bright = static_cast<u8>(shade), dim = static_cast<u8>(shade - STEP);
            const u8 lower[] = {bright, bright, bright}, upper[] = {dim, dim, dim};
            effectAddGlowQuad({low[0], lower}, {low[1], lower}, {high[0], upper}, {high[1], upper},
                              (low[0].depth + low[1].depth + high[0].depth + high[1].depth) / 4);
            shade -= STEP;
        }
        // The upper edge becomes the lower one of the next band. Points that could not be
        // projected are copied too, but isSeen keeps them from being drawn.
        std::ranges::copy(high, low);
        isSeen = isNextSeen;
    }
}

void _drawCurtain(const Plate& plate, s32 height) {
    const s16 east = static_cast<s16>(plate.x + plate.width), north = static_cast<s16>(plate.z + plate.depth);
    const SVECTOR corners[] = {{plate.x, FLOOR, plate.z, 0},
                               {east, FLOOR, plate.z, 0},
                               {east, FLOOR, north, 0},
                               {plate.x, FLOOR, north, 0}};
    for (size_t i = 0; i != std::size(corners); i++) {
        _drawSide(corners[i], corners[(i + 1) % std::size(corners)], height);
    }
}

void _light(bool isRising) {
    constexpr s32 HIGHEST = 3000, GONE = 10;
    s16& height = _gSteps.lightHeight;
    if (isRising) {
        // onPlate must not be 0 here; watchPlates asks for a rise only while she stands on a
        // plate.
        _gSteps.lightPlate = static_cast<u8>(_gSteps.onPlate - 1);
        // Half of what is left in each frame: 0, 1500, 2250, 2625. It comes to rest at 2999, where
        // half of 1 is 0.
        height = static_cast<s16>(height + ((HIGHEST - height) >> 1));
    } else {
        // A quarter, rounded up: without the 3 the height would stick at 3 and never reach 0.
        height = static_cast<s16>(height - (height + 3) / 4);
    }
    if (height > GONE) {
        _drawCurtain(_gPlates[_gSteps.lightPlate], height);
    }
}

} // namespace

void verdance_altar::resetPlates() {
    _gSteps = {};
}

void verdance_altar::watchPlates() {
    const Task* const player = gameGetTaskSlot(GAME_TASK_SLOT_PLAYER);
    if (_gSteps.end == IT_DARKENS && roomFadeIsOver()) {
        // Set before the movie is asked for, so that the next frame does not ask again.
        _gSteps.end = MOVIE_PLAYS;
        roomMoviePlay(_gMovie);
    }
    if (_gSteps.end != NOT_YET || !player) {
        return;
    }
    const s16 before = _gSteps.onPlate;
    _gSteps.onPlate = _plateAt(playerActorRoot(player).coord.t);
    // A step counts when she comes from beside the plates. To repeat a plate she has to leave it
    // first, and standing on it adds nothing.
    const s16 entered = before ? s16{0} : _gSteps.onPlate;
    if (entered) {
        _gSteps.plates[_gSteps.count++] = entered;
    }
    const bool goesOn = _gSteps.count && _checkOrders(entered);
    _light(goesOn && _gSteps.onPlate);
}
