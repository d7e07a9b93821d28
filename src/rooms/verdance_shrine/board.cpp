// The shrine's board: fifteen tiles and a gap, which she slides about. They begin in order, and nobody has to
// bring them back to it: three other lines make the shrine do something, when the gap is at the lower right.
#include "gameplay/areas/room.h"
#include "gameplay/combat/combat.h"
#include "gameplay/scripts/cap_player.h"
#include "gameplay/scripts/pad_script.h"
#include "gameplay/views/wanted_view.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/sound/sound.h"
#include "main/tasks/session.h"
#include "main/tasks/task_rows.h"
#include "rooms/kit/panels/panel.h"
#include "rooms/kit/panels/screen_cell.h"
#include "rooms/kit/room_state.h"
#include "rooms/verdance_shrine/shrine.h"
#include "shared/scene/room_child.h"

#include <algorithm>
#include <cstdlib>

using namespace shrine;

namespace {

// Runs the sliding puzzle as a panel and turns certain lines of tiles into events in the room. A
// press slides a tile, and each slide that succeeds is judged: it may move the mechanism, open the
// far door, or shake the board and let the beetles out. The longer events are panel states that
// count their own frames. The tiles and the raised and released marks outlive the panel, so
// resetBoard has to run before it is first opened. The fallen weight watches isReleased to know
// when to go.
constexpr s32 SIDE = 4, CELLS = SIDE * SIDE, GAP = 0, LAST_CELL = CELLS - 1;
constexpr s16 TILE = 32, CORNER = -64; // pixels

enum BoardSound : s32 {
    SOUND_SLIDES = 0x55150006,
    SOUND_MECHANISM,
    SOUND_FAR_DOOR,
    SOUND_SINKS_BACK = 0x5515000A,
};
enum BoardCaption : s32 { CAPTION_BOARD = 1, CAPTION_BESIDE_IT, CAPTION_FAR_DOOR };

void _play(BoardSound sound) {
    sndEvtRequestScriptStart(sound);
}

// --- The room's state

bool _hasStatueFallen() {
    return gameFlagGetNibble(GAME_FLAG_SHRINE_SECOND_THING_FALLEN) != 0;
}
enum Layout : u8 { LAYOUT_BASE = 1, LAYOUT_RAISED, LAYOUT_RELEASED };
void _setLayout(Layout layout) {
    constexpr u8 WITH_STATUE = 3;
    // The six room states are three layouts without the fallen statue and then the same three with
    // it: released is 3 before the fall and 6 after.
    roomSetState(static_cast<u8>(layout + (_hasStatueFallen() ? WITH_STATUE : 0)));
}

// --- Its tiles

struct TilePlace {
    s16 x, y;
};
constexpr TilePlace _placeOf(s32 cell) {
    return {static_cast<s16>(CORNER + TILE * (cell % SIDE)), static_cast<s16>(CORNER + TILE * (cell / SIDE))};
}

s16 _gTiles[CELLS];       // by cell
TilePlace _gDrawn[CELLS]; // by tile
bool _gIsRaised, _gIsReleased;

/// Halfway in each frame.
void _ease(s16& at, s16 to) {
    // The shift rounds down, so a tile that comes from the left or from above would stop one pixel
    // short for good. _drawTiles ends that by snapping it into place when it is near.
    at = static_cast<s16>(at + ((to - at) >> 1));
}
void _drawTiles() {
    constexpr s32 ENTRY = 20, NEAR = 3;
    constexpr u16 PAGE = 0x8D, PALETTE = 0x3FC0;
    for (s32 cell = 0; cell != CELLS; cell++) {
        const s32 tile = _gTiles[cell];
        const TilePlace to = _placeOf(cell);
        TilePlace& drawn = _gDrawn[tile];
        _ease(drawn.x, to.x);
        _ease(drawn.y, to.y);
        // A slide of 32 pixels leaves 16, 8, 4 and then 2, which is near enough, so the tile
        // arrives in the fourth frame.
        if (std::abs(drawn.x - to.x) <= NEAR && std::abs(drawn.y - to.y) <= NEAR) {
            drawn = to;
        }
        if (tile != GAP) {
            // The texture has no gap and starts with tile 1, four to a row: tile 6 is at u 32, v
            // 32.
            const auto texel = [](s32 number) { return static_cast<u8>(number * TILE); };
            screenCellDraw(drawn.x, drawn.y,
                           {.u = texel((tile - 1) % SIDE),
                            .v = texel((tile - 1) / SIDE),
                            .width = TILE,
                            .height = TILE,
                            .clut = PALETTE,
                            .page = PAGE},
                           ENTRY);
        }
    }
}

/// False when the gap isn't beside it.
bool _slide(s32 cell) {
    const s32 gap = static_cast<s32>(std::ranges::find(_gTiles, GAP) - _gTiles);
    // Columns and rows are counted apart: cells 3 and 4 are neighbours by number, but 3 + 1 steps
    // away. The gap itself is 0 steps away and is refused as well.
    if (std::abs(gap % SIDE - cell % SIDE) + std::abs(gap / SIDE - cell / SIDE) != 1) {
        return false;
    }
    std::swap(_gTiles[cell], _gTiles[gap]);
    _play(SOUND_SLIDES);
    return true;
}

/// Four tiles that follow each other, from either end.
struct BoardLine {
    u8 cells[SIDE];
    s16 firstTile;
};
constexpr BoardLine _gTopRow = {{0, 1, 2, 3}, 9}, _gDiagonal = {{3, 6, 9, 12}, 1},
                    _gLeftColumn = {{0, 4, 8, 12}, 5};

bool _isThere(const BoardLine& line) {
    bool isForward = true, isBackward = true;
    for (s32 i = 0; i != SIDE; i++) {
        // For the top row, 9 10 11 12 gives 0 1 2 3, and 12 11 10 9 gives 3 2 1 0. The gap within
        // the line gives -9 and fits neither.
        const s32 tile = _gTiles[line.cells[i]] - line.firstTile;
        isForward &= tile == i;
        isBackward &= tile == SIDE - 1 - i;
    }
    return _gTiles[LAST_CELL] == GAP && (isForward || isBackward);
}

// --- What they do

struct Board : PanelWork {
    bool isExamined;
    s16 frames;
};
Board& _of(Task* panel) {
    return *static_cast<Board*>(panel->work);
}

// In the same order as _gStates, which holds one function for each. _draw also relies on
// WEIGHT_FALLS coming after the states in which the board is still seen.
enum State : s32 { MECHANISM_MOVES = PANEL_OWN_STATES, BOARD_SHAKES, WEIGHT_FALLS, STATUE_FALLS };

void _begin(Task* panel, State state) {
    panelHidePointer();
    // The waits test for one exact count, so a count left over from the state before could already
    // be past it.
    _of(panel).frames = 0;
    panel->state = state;
}

void _moveMechanism(Task* panel, bool isUp) {
    _play(SOUND_MECHANISM);
    padScriptSpawnVariableMotorRamp(18, 48, 144);
    // The mark changes at once, but the room's layout only when the mechanism has stopped, 30
    // frames on.
    _gIsRaised = isUp;
    _begin(panel, MECHANISM_MOVES);
}
void _waitForMechanism(Task* panel) {
    constexpr s16 FRAMES = 30;
    panelHidePointer();
    if (++_of(panel).frames == FRAMES) {
        _setLayout(_gIsRaised ? LAYOUT_RAISED : LAYOUT_BASE);
        panel->state = PANEL_IS_WORKED;
    }
}

void _openFarDoor() {
    if (gameFlagGetNibble(GAME_FLAG_SHRINE_POWER_PLANT_1_UNLOCKED)) {
        return;
    }
    _play(SOUND_FAR_DOOR);
    gameFlagSetNibble(GAME_FLAG_SHRINE_POWER_PLANT_1_UNLOCKED, 1);
    gameFlagSetNibble(GAME_FLAG_MAP_MARK_SHRINE_POWER_PLANT_1, 0);
    capStartSequenceSlot(CAPTION_FAR_DOOR, CAP_PLAYBACK_IN_PLACE, 0);
}

void _clearTheWay() {
    _gIsReleased = false;
    _setLayout(LAYOUT_BASE);
    _play(SOUND_SINKS_BACK);
    padScriptSpawnVariableMotorRamp(40, 48, 96);
}

/// After a tile has moved. While the mechanism is up, any other line only lowers it.
void _judge(Task* panel) {
    // Each line needs the gap in the last cell, so the next slide breaks it: a raised mechanism
    // goes down, and a release is cleared, with the first tile moved afterwards.
    if (_isThere(_gTopRow)) {
        _moveMechanism(panel, true);
    } else if (_gIsRaised) {
        _moveMechanism(panel, false);
    } else if (_isThere(_gDiagonal)) {
        _openFarDoor();
    } else {
        if (_gIsReleased) {
            _clearTheWay();
        }
        if (_isThere(_gLeftColumn)) {
            // Set before the weight is made, as its task ends once it lies on the floor and this
            // is false.
            _gIsReleased = true;
            _begin(panel, BOARD_SHAKES);
        }
    }
}

// --- Beetles come out, and what kept them in comes down

enum BeetlePhase : u8 { BEETLES_SHOW = 1, BEETLES_FIGHT };

void _shake(Task* panel) {
    constexpr s16 FRAMES = 30;
    if (++_of(panel).frames == FRAMES) {
        roomChildSpawn(gWeightTaskDesc, 0, 0);
        wantedView() = VIEW_WEIGHT;
        gSceneCombatState.actorControl = SCENE_COMBAT_ACTORS_RUNNING; // she sees who crawls out
        _begin(panel, WEIGHT_FALLS);
    }
}

void _release(Task* panel) {
    gSceneCombatState.shrineEnemyPhase = BEETLES_FIGHT;
    // The statue's flag is already set on both ways here, so this is always the layout with the
    // statue.
    _setLayout(LAYOUT_RELEASED);
    panel->state = PANEL_CLOSES;
}

/// The statue comes down only once, and then the beetles need no time to show.
void _watchWeight(Task* panel) {
    constexpr s16 FRAMES = 90;
    if (++_of(panel).frames != FRAMES) {
        return;
    }
    if (_hasStatueFallen()) {
        _release(panel);
        return;
    }
    roomChildSpawn(gStatueTaskDesc, 0, 0);
    wantedView() = VIEW_OTHER_STATUE;
    gameFlagSetNibble(GAME_FLAG_SHRINE_SECOND_THING_FALLEN, 1);
    _begin(panel, STATUE_FALLS);
}

void _watchStatue(Task* panel) {
    constexpr s16 SHOW_FRAME = 30, END_FRAME = 60;
    const s16 frame = ++_of(panel).frames;
    if (frame == SHOW_FRAME) {
        gSceneCombatState.shrineEnemyPhase = BEETLES_SHOW;
    } else if (frame == END_FRAME) {
        _release(panel);
    }
}

// --- The panel

constexpr s16 BESIDE_IT = CELLS;

struct Places {
    ActionPromptHotspot rows[CELLS + 1];

    constexpr Places() : rows() {
        for (s16 cell = 0; cell != CELLS; cell++) {
            const TilePlace at = _placeOf(cell);
            rows[cell] = {at.x, at.y, TILE, TILE, cell};
        }
        // Covers the whole screen, the sixteen cells included, and so stands after them. Its id,
        // 16, is no cell.
        rows[CELLS] = {-160, -120, 320, 240, BESIDE_IT};
    }
};
constexpr Places _gPlaces;

/// She has to look at it first.
bool _press(Task* panel, const ActionPromptHotspot& place) {
    if (place.id == BESIDE_IT || !_of(panel).isExamined) {
        return false;
    }
    if (_slide(place.id)) {
        _judge(panel);
    }
    return true;
}

void _examine(Task* panel, const ActionPromptHotspot& place, bool isConfirmed) {
    if (isConfirmed) {
        const bool isBoard = place.id != BESIDE_IT;
        _of(panel).isExamined |= isBoard;
        capStartSequenceSlot(isBoard ? CAPTION_BOARD : CAPTION_BESIDE_IT, CAP_PLAYBACK_IN_PLACE, 0);
    }
}

void _draw(Task* panel) {
    // The tiles are drawn while the board is worked, the mechanism moves or the board shakes. From
    // WEIGHT_FALLS on, another view is wanted.
    if (panel->state >= PANEL_IS_WORKED && panel->state != PANEL_CLOSES && panel->state < WEIGHT_FALLS) {
        _drawTiles();
    }
}

constexpr TaskFunc _gStates[] = {_waitForMechanism, _shake, _watchWeight, _watchStatue};
constexpr RoomPanel _gPanel = {.view = VIEW_BOARD,
                               .viewAfter = VIEW_BEFORE_BOARD,
                               .places = _gPlaces.rows,
                               .press = _press,
                               .answer = _examine,
                               .states = _gStates,
                               .draw = _draw};

} // namespace

void shrine::resetBoard() {
    for (s32 cell = 0; cell != CELLS; cell++) {
        // Cell 0 gets tile 1, and cell 15 gets 16 % 16 = 0, the gap. The drawn places are set too,
        // or the tiles would glide there from their old ones.
        const s32 tile = (cell + 1) % CELLS;
        _gTiles[cell] = static_cast<s16>(tile);
        _gDrawn[tile] = _placeOf(cell);
    }
    _gIsRaised = _gIsReleased = false;
}

bool shrine::isReleased() {
    return _gIsReleased;
}

TaskDesc shrine::gBoardTaskDesc = taskRow(TASK_PRIORITY_PROP, panelTask<Board, _gPanel>);
