// The tentacle that is left when Oskvar has fallen: it lashes out of the water at the heroine, and burns. Its
// scene moves it.
#include "actors/bosses.h"
#include "gameplay/light/lights.h"
#include "shared/figures/figure.h"
#include "shared/figures/figure_place.h"
#include "shared/hits/death.h"

#include <algorithm>

namespace {

constexpr s32 PARTS = 19;
CY_MODEL("actor_361100", _gOskvarTentacle, PARTS);
CLIP_LIST(_gClips, "actor_503500", PARTS, _gOskvarTentacleMoveClip, _gOskvarTentacleCollapseClip);

// The frames count from the order to collapse. The height is the upright scale, 4096 being full,
// and the matrix is how it stood as it began to sink.
struct Tentacle : Figure<PARTS> {
    bool collapses;
    s16 frames, height;
    MATRIX standing;
};

s32 _obey(Task* task, const ActorCommand& command) {
    enum : u16 { STOPS, LASHES_OUT, COLLAPSES, LEAVES };
    Tentacle& tentacle = workOf<Tentacle>(task);
    switch (command.command) {
    case STOPS:
        tentacle.walk.velocity = {};
        break;
    // Velocities have 16 fractional bits: 16839902 / 65536 is about 257 a frame along x, and
    // -9573954 gives 146 upwards. It goes on like this until another command changes it.
    case LASHES_OUT:
        tentacle.walk.velocity = {16839902, -9573954, 427408, 0};
        break;
    case COLLAPSES:
        // It drifts on at about 19 a frame along x and 12 downwards while _collapse counts.
        tentacle.walk.velocity = {1274311, 764586, 0, 0};
        tentacle.collapses = true;
        tentacle.frames = 0;
        break;
    case LEAVES:
        task->exitCallback(task);
        break;
    }
    return 0;
}

/// False when it is gone.
bool _collapse(Task* task, Tentacle& tentacle) {
    // Counted from the order, it fades at frame 51, burns at 61, is black at 131 and gone at 181.
    enum : s16 {
        SINKS = 31,
        FADES = SINKS + 20,
        BURNS = SINKS + 30,
        IS_CHARRED = SINKS + 100,
        IS_GONE = SINKS + 150
    };
    constexpr s32 LARGE_FIRE = 2;
    Enemy* const enemy = enemyOf(task);
    GfxCoord& root = rootOf(task);
    const s16 frame = ++tentacle.frames;
    if (frame == SINKS) {
        tentacle.standing = root.coord;
        tentacle.height = 4096;
    } else if (frame > SINKS) {
        // Only the turn and scale come from the kept matrix. Without the fresh place, each sinking
        // step would start from where it stood at frame 31.
        std::copy_n(root.coord.t, 3, tentacle.standing.t); // it drifts meanwhile
        sinkFlat(root, tentacle.standing, tentacle.height, {.step = 16});
    }
    if (frame == FADES) {
        task->extra.tmd->flags |= TMD_SEMI_TRANSPARENT;
        worldCoordSetActorColorMode(enemy, ACTOR_COLOR_DYING);
    } else if (frame == BURNS) {
        effectSpawn(EFFECT_CORPSE_BURN, &root, LARGE_FIRE, nullptr);
    } else if (frame == IS_CHARRED) {
        worldCoordSetActorColorMode(enemy, ACTOR_COLOR_BLACK);
    } else if (frame == IS_GONE) {
        // Nothing may touch the work after this, so false makes _update leave before it moves or
        // lights the figure.
        enemyDestroy(enemy, task);
        return false;
    }
    return true;
}

void _update(Task* task) {
    Tentacle& tentacle = workOf<Tentacle>(task);
    if (tentacle.collapses && !_collapse(task, tentacle)) {
        return;
    }
    figureMove(task);
    if (!(task->extra.tmd->flags & TMD_HIDDEN)) {
        relight(enemyOf(task), task);
    }
}

constexpr auto _gMessages = messageTable({{ACTOR_COMMAND_MESSAGE_APPLY, onMessage<_obey>}}, FIGURE_ANSWERS);
constexpr FigureSpec _gTentacle = {.clips = _gClips, .messages = _gMessages, .keepsClip = true};

} // namespace

TaskDesc gActor503500TentacleTaskDesc =
    figureRow(figureTask<Tentacle, _gTentacle, _update, figureTellPlace>, &_gOskvarTentacle);
