/*
 * Keeps a reserve of strangers as hit points in _gReserves and sends them, one at a time, into the
 * two actors that the room has placed. ambushAt() only notes the place in the pool's AmbushMemory;
 * the task reads it when it next runs, moves a reserve into a free actor and takes a battle ref.
 * When the refs fall to 0 the fight is over, and whoever is missing from the reserves is counted
 * as dead in the game flags. ambushBegin() has to come first, since the other calls find the pool
 * through its task.
 */
#include "rooms/kit/scenes/ambush_pool.h"

#include "gameplay/areas/area.h"
#include "gameplay/combat/combat.h"
#include "gameplay/scenes/scene.h"
#include "gameplay/scripts/script.h"
#include "main/memory/gameflags.h"
#include "main/memory/stages.h"
#include "main/models/gfx.h"
#include "main/tasks/session.h"
#include "main/tasks/task_rows.h"
#include "shared/kit/creature.h"
#include "shared/scene/room_child.h"

#include <algorithm>
#include <cstdio>
#include <iterator>

namespace {

constexpr s16 FULL = 420, AVAILABLE = -999; // hit points
constexpr s16 PAUSE = 90, PAUSE_AFTER_FIGHT = 150;

/// Hit points of those who are still to come. She is never in two such rooms at once.
s16 _gReserves[5];

void _ambushTask(Task* task);
TaskDesc _gAmbushTaskDesc = taskRow(TASK_PRIORITY_CONTROLLER, _ambushTask);

const AmbushPool* _poolHere() {
    const Task* const task = roomChild(_ambushTask);
    return task ? static_cast<const AmbushPool*>(task->spawnArg1.pointer) : nullptr;
}

/// Only in these variants anybody lies in wait.
bool _isActive(const AmbushPool& pool) {
    // Variants 1 to 3 pass. This also keeps the index into comeWith in range, so _arm() may only
    // be called after it.
    const u8 variant = gGameSession->location.variant;
    return variant != 0 && variant < std::size(pool.comeWith);
}

void _arm(const AmbushPool& pool) {
    AmbushMemory& memory = *pool.memory;
    const s32 variant = gGameSession->location.variant;
    s32 left = gameFlagGetNibble(pool.leftFlag);
    // Coming back in the same variant adds nobody. With 2 left and 2 more for a new variant, left
    // becomes 4: four slots get 420 and the fifth gets 0.
    if (gameFlagGetNibble(pool.variantFlag) != variant) {
        left += pool.comeWith[variant];
        gameFlagSetNibble(pool.leftFlag, left);
        gameFlagSetNibble(pool.variantFlag, variant);
    }
    memory.armed = static_cast<s16>(std::min<s32>(left, std::size(_gReserves)));
    for (s32 i = 0; i != std::size(_gReserves); i++) {
        _gReserves[i] = i < memory.armed ? FULL : s16{0};
    }
    memory.cooldown = PAUSE;
    memory.refsBefore = 0;
    memory.owesRelease = false;
}

// --- The end of a fight

void _countDead(const AmbushPool& pool) {
    // Read before the flag is overwritten below. Whoever was sent out left a 0 in the reserves,
    // unless an escape filled it again: with 3 left and one killed, living is 2 and the dead rise
    // by 1.
    const s32 left = gameFlagGetNibble(pool.leftFlag);
    const s32 living = static_cast<s32>(std::ranges::count_if(_gReserves, [](s16 hp) { return hp > 0; }));
    if (pool.isLogged) {
        std::printf("(get_flag(266)-get_total()) = %d\n", left - living);
    }
    gameFlagSetNibble(pool.killedFlag, gameFlagGetNibble(pool.killedFlag) + left - living);
    gameFlagSetNibble(pool.leftFlag, living);
    areaSyncLocationVariant(&gGameSession->location); // the fight may have changed it
    pool.memory->cooldown = PAUSE_AFTER_FIGHT;
}

/// The next fight may begin: the last one's result has been read.
void _forgetFight() {
    SceneCombatState& state = gSceneCombatState;
    state.signals.parts.battlePhase = SCENE_COMBAT_BATTLE_IDLE;
    state.cyTargetCount = 0;
    state.battleRefs = 0;
    state.expReward = state.bpReward = state.mpReward = 0;
    gGameSession->battleResetPending = 0;
}

// --- One comes

void _command(Task* stranger, const AmbushPool& pool, u16 number) {
    const ActorCommand command = {.context = {.bytes = {STAGE_VERDANCE, pool.area}}, .command = number};
    taskMessageDispatch(stranger, ACTOR_COMMAND_MESSAGE_APPLY, taskMessageWord(&command), 0);
}

void _place(Task* stranger, const AmbushSpot& spot) {
    constexpr s32 REPLACE = 1;
    GfxCoord& root = rootOf(stranger);
    placeAt(root.coord, spot.x, 0, spot.z);
    gfxRotMatrixY(&root.coord, spot.yaw, REPLACE);
    root.composeStamp = 0;
}

// An actor is free while its hit points are AVAILABLE; _sendOne() takes it by writing real ones.
// Null when neither is free.
Task* _findAvailable() {
    constexpr s32 STRANGERS = 2;
    for (s32 i = 0; i != STRANGERS; i++) {
        Task* const stranger = sceneFindPlacedActor(i);
        const Enemy* const enemy = stranger ? enemyOf(stranger) : nullptr;
        if (enemy && enemy->hp == AVAILABLE) {
            return stranger;
        }
    }
    return nullptr;
}

void _sendOne(const AmbushPool& pool) {
    constexpr u16 LEAPS_IN = 11;
    AmbushMemory& memory = *pool.memory;
    Task* const stranger = _findAvailable();
    s16* const end = _gReserves + memory.armed;
    s16* const reserve = std::find_if(_gReserves, end, [](s16 hp) { return hp > 0; });
    if (!stranger || reserve == end) {
        return;
    }
    Enemy& enemy = *enemyOf(stranger);
    enemy.hp = *reserve;
    enemy.reactionFlags = 0;
    *reserve = 0;
    sceneAcquireBattleRef(0);
    memory.cooldown += PAUSE;
    _command(stranger, pool, LEAPS_IN);
    // Places count from 1: with two spots, place 1 takes index 0, and place 5 takes index 1, the
    // last.
    _place(stranger, pool.spots.first[std::min<s32>(memory.place, pool.spots.count) - 1]);
}

void _run(const AmbushPool& pool, Task* task) {
    AmbushMemory& memory = *pool.memory;
    const u16 refs = gSceneCombatState.battleRefs;
    memory.cooldown -= memory.cooldown > 0;
    // The ref of one who escaped is given back only while another is held, so this doesn't bring
    // the count to 0 and end the fight.
    if (memory.owesRelease && refs >= 2) {
        memory.owesRelease = false;
        sceneReleaseBattleRef(task, 0);
    }
    if (refs == 0 && memory.refsBefore > 0) {
        _countDead(pool);
    }
    // Taken before _sendOne(), so a ref acquired there is remembered one frame later.
    memory.refsBefore = gSceneCombatState.battleRefs;
    // _countDead() has set the cooldown to 150, so the rewards and the battle phase stay as they
    // are until that has run out.
    const bool isRead = gGameSession->battleResetPending == 1 && memory.cooldown == 0;
    if (isRead) {
        _forgetFight();
    }
    // Has to follow _forgetFight(), which ends the FINISHED phase that holds everyone back.
    if (memory.place && gSceneCombatState.signals.parts.battlePhase != SCENE_COMBAT_BATTLE_FINISHED) {
        _sendOne(pool);
    }
    // A place that brought nobody in this frame is dropped, not kept for later.
    memory.place = 0;
}

void _ambushTask(Task* task) {
    const AmbushPool& pool = *static_cast<const AmbushPool*>(task->spawnArg1.pointer);
    // Asked each time, since _countDead() syncs the variant and may take it out of the range.
    if (_isActive(pool)) {
        _run(pool, task);
    }
}

} // namespace

void ambushBegin(const AmbushPool& pool) {
    if (roomChildSpawn(_gAmbushTaskDesc, &pool, 0) && _isActive(pool)) {
        _arm(pool);
    }
}

void ambushHold() {
    const AmbushPool* const pool = _poolHere();
    if (pool && _isActive(*pool)) {
        // ambushAt() wants exactly 0, and _run() counts down only from above 0, so -1 stays.
        // ambushNow() ends it by setting PAUSE.
        pool->memory->cooldown = -1;
    }
}

void ambushNow(const AmbushSpot& spot) {
    constexpr u16 ATTACKS = 12;
    const AmbushPool* const pool = _poolHere();
    Task* const stranger = sceneFindPlacedActor(0);
    if (!pool || !_isActive(*pool) || !stranger) {
        return;
    }
    _command(stranger, *pool, ATTACKS);
    if (Enemy* const enemy = enemyOf(stranger)) {
        // The first reserve is taken without a search, so it must still hold hit points; after use
        // it is 0.
        enemy->hp = _gReserves[0];
        enemy->reactionFlags = 0;
        _gReserves[0] = 0;
    }
    _place(stranger, spot);
    pool->memory->cooldown = PAUSE;
}

s32 ambushAt(const DirectionActionRequest& place) {
    const AmbushPool* const pool = _poolHere();
    if (!pool || !_isActive(*pool)) {
        return pool ? 0 : -1;
    }
    AmbushMemory& memory = *pool->memory;
    // lastPlace changes below even when the cooldown turns her away. A place reached too soon is
    // thus used up, and she has to come to another before it counts again.
    const bool isNew = memory.cooldown == 0 && place.actionId != memory.lastPlace;
    memory.place = isNew ? place.actionId : u8{0};
    memory.lastPlace = place.actionId;
    return 1;
}

s32 ambushEscaped(s32 hp) {
    constexpr s32 STRONGER_PERCENT = 110;
    const AmbushPool* const pool = _poolHere();
    if (!pool || !_isActive(*pool)) {
        return pool ? 0 : -1;
    }
    AmbushMemory& memory = *pool->memory;
    // 100 hit points come back as 110; 400 would make 440 but stops at 420. Whoever _sendOne()
    // brought left an empty slot below `armed`, so the first empty one is among those it searches.
    if (pool->savesUp && hp > 0) {
        s16* const empty = std::ranges::find(_gReserves, 0);
        if (empty == std::end(_gReserves)) {
            return 1;
        }
        *empty = static_cast<s16>(std::min<s32>(hp * STRONGER_PERCENT / 100, FULL));
        // With two refs one can go at once. With a single one, _run() would see 0 and count the
        // fight as over, so it waits there until another stranger has come.
        if (gSceneCombatState.battleRefs >= 2) {
            sceneReleaseBattleRef(roomChild(_ambushTask), 0);
        } else {
            memory.owesRelease = true; // or the fight would end with its flight
        }
    }
    memory.cooldown += PAUSE;
    return 1;
}
