// The film of her way: each of its frames looks at a place. She gets ahead of it and it goes on; she turns
// back, and the film that runs backwards takes over at the same picture.
#include "stages/meridane/rooms/plaza/plaza_walk.h"

#include "gameplay/areas/disc_list.h"
#include "gameplay/collision/grid_patch.h"
#include "gameplay/heroine/player_place.h"
#include "main/disc/cdqueue.h"
#include "main/frame/display.h"
#include "main/models/coord.h"
#include "main/tasks/task_rows.h"
#include "port/assets/asset_rows.h"
#include "shared/scene/room_child.h"
#include "stages/meridane/rooms/plaza/plaza_films.h"

#include <algorithm>
#include <iterator>

using namespace plaza;

namespace {

VECTOR3 _gTraversalShotPositions[400]; // by frame
CY_ARRAY("rooms/meridane/plaza/traversal_shot_positions", _gTraversalShotPositions);

/// Where the film went on after the last scene, or rests.
u16 _gRestFrame;

enum Way : s32 { WAY_NONE, WAY_ON, WAY_BACK };

const VECTOR3* _shotPlace() {
    return discElement(_gTraversalShotPositions, std::max(gCdCmdQueue.sceneFrame, u16{1}) - 1u);
}

/// The tower lies in the west.
Way _wayOfHers() {
    constexpr s32 AHEAD = 201, BEHIND = -21;
    const VECTOR3* const shot = _shotPlace();
    const MATRIX* const heroine = playerStatusCoordMtx();
    const s32 lead = shot && heroine ? shot->vx - heroine->t[0] : 0;
    if (lead >= AHEAD) {
        return WAY_ON;
    }
    return lead <= BEHIND && gCdCmdQueue.sceneFrame > 1 ? WAY_BACK : WAY_NONE;
}

Way _wayOfFilm() {
    return gCdCmdQueue.reverseSceneFrames ? WAY_BACK : WAY_ON;
}

/// Two walls go with her, so that she can't leave the picture: the disc's mesh has their faces.
void _moveWalls() {
    constexpr s16 WEST = -3000, EAST = 2000, SOUTH = -4096, NORTH = 12288, TOP = 0, BOTTOM = 1000;
    constexpr SVECTOR CORNERS[] = {
        {WEST, TOP, SOUTH, 0}, {WEST, TOP, NORTH, 0}, {WEST, BOTTOM, SOUTH, 0}, {WEST, BOTTOM, NORTH, 0},
        {EAST, TOP, NORTH, 0}, {EAST, TOP, SOUTH, 0}, {EAST, BOTTOM, NORTH, 0}, {EAST, BOTTOM, SOUTH, 0},
    };
    if (const VECTOR3* const shot = _shotPlace()) {
        gridPatchApply({.vertices = CORNERS, .vertexCount = std::size(CORNERS)},
                       {static_cast<s16>(shot->vx), static_cast<s16>(shot->vy), static_cast<s16>(shot->vz)});
    }
}

/// False while she stands, and where the film ends.
bool _startFilm() {
    const Way way = _wayOfHers(), before = _wayOfFilm();
    if (way == WAY_NONE) {
        return false;
    }
    const PlazaFilm film = way == WAY_ON ? PLAZA_FILM_FORWARD : PLAZA_FILM_BACK;
    const s32 frames = filmFrames(film), shown = gCdCmdQueue.movieFrame;
    const s32 next = way == before ? shown + 1 : frames + 1 - shown;
    if (next > frames) {
        return false;
    }
    gCdCmdQueue.reverseSceneFrames = way == WAY_BACK;
    playFilm(film, next);
    return true;
}

enum WalkState : s32 { WALK_BEGINS, WALK_STANDS, WALK_GETS_FILM, WALK_GOES, WALK_STOPS };

s32 _step(s32 state) {
    switch (state) {
    case WALK_BEGINS:
        if (!cdCmdIsIdle()) {
            return state;
        }
        SetDispMask(1);
        return WALK_STANDS;
    case WALK_STANDS:
        return _startFilm() ? WALK_GETS_FILM : state;
    case WALK_GETS_FILM:
        return hasFilmBegun() ? WALK_GOES : state;
    case WALK_GOES:
        if (cdCmdIsIdle()) {
            return WALK_STANDS;
        }
        if (_wayOfHers() == _wayOfFilm()) {
            return state;
        }
        gCdCmdQueue.continueMovie = 0; // after this picture
        return WALK_STOPS;
    default:
        return cdCmdIsIdle() ? _step(WALK_STANDS) : state;
    }
}

void _walkTask(Task* task) {
    task->state = _step(task->state);
    // Until it has begun, the last scene's picture may be there. Without a film she has the whole place.
    if (gCdCmdQueue.movieReady && gCdCmdQueue.movieFrameAvailable) {
        _moveWalls();
        followFilm(static_cast<PlazaFilm>(gCdCmdQueue.plazaStreamSubId));
    }
}
TaskDesc _gWalkTaskDesc = taskRow(TASK_PRIORITY_PROP, _walkTask);

} // namespace

void plaza::walkFromBeginning() {
    showFilmStill(PLAZA_FILM_FORWARD);
    roomChildSpawn(_gWalkTaskDesc, 0, 0);
}

void plaza::walkRests() {
    _gRestFrame = gCdCmdQueue.sceneFrame;
    if (Task* const walk = roomChild(_walkTask)) {
        taskKill(walk);
    }
}

void plaza::walkGoesOn() {
    CdCmdQueue& queue = gCdCmdQueue;
    queue.plazaStreamSubId = PLAZA_FILM_FORWARD;
    queue.sceneFrame = queue.movieFrame = std::max(_gRestFrame, u16{1});
    queue.reverseSceneFrames = queue.movieReady = queue.continueMovie = queue.movieAtEnd = 0;
    roomChildSpawn(_gWalkTaskDesc, 0, 0);
}
