// The scene manager: owns the room's actors, and finds them for whoever has a message for one.
#include "gameplay/scenes/scene.h"

#include "main/memory/mem.h"
#include "main/models/tmd.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/messages.h"
#include "main/tasks/session.h"
#include "main/tasks/task.h"

namespace {

// What a search message returns when nobody fits; 0 means found.
constexpr s32 NOT_FOUND = -1;

/// The first child that `isWanted` takes, or null.
template <typename Test> Task* _findChild(const Task* scene, Test isWanted) {
    // Without a scene there is nothing to find, so callers may pass an empty task slot. `isWanted`
    // must not end a child, since the walk goes on from it; one that returns false throughout
    // makes this a visit to all children.
    Task* const first = scene ? scene->firstChild : nullptr;
    Task* child = first;
    while (child) {
        if (isWanted(child)) {
            return child;
        }
        // The siblings form a ring: after the last one comes the first again, and without this
        // test a search in vain would not end.
        child = child->nextSibling == first ? nullptr : child->nextSibling;
    }
    return nullptr;
}

bool _isPlaced(const Task* child) {
    const Enemy* const enemy = enemyOf(child);
    // Only the high byte counts: 0x900 and 0x912 both give 9. A child without a record isn't
    // placed.
    return enemy && enemy->workType >> 8 == ENEMY_WORK_PLACED >> 8;
}

/// The task may have ended: only its address is looked at.
bool _isInRing(const Task* scene, const Task* task) {
    return _findChild(scene, [task](const Task* child) { return child == task; });
}

// The reply word is the address of the caller's pointer; it is written in either case, with null
// when nothing was found.
s32 _reply(Task* found, TaskMessageWord reply) {
    *reinterpret_cast<Task**>(reply) = found;
    return found ? 0 : NOT_FOUND;
}

s32 _sceneFindPlacedActor(Task* scene, s32, TaskMessageWord placeKey, TaskMessageWord reply) {
    return _reply(_findChild(scene,
                             [placeKey](const Task* child) {
                                 // The whole key is compared: placement, stage and area.
                                 return _isPlaced(child) && enemyOf(child)->placeKey == placeKey;
                             }),
                  reply);
}

/// The others are known by the low byte of their key alone.
s32 _sceneFindOtherChild(Task* scene, s32, TaskMessageWord identifier, TaskMessageWord reply) {
    return _reply(_findChild(scene,
                             [identifier](const Task* child) {
                                 const Enemy* const enemy = enemyOf(child);
                                 // Placed actors are left out because the low byte of their key is
                                 // the area, which could equal the identifier by chance.
                                 return enemy && !_isPlaced(child) && (enemy->placeKey & 0xFF) == identifier;
                             }),
                  reply);
}

/// An exit may take other actors with it, so each time the search begins anew.
template <typename Test> void _exitAll(const Task* scene, Test isWanted) {
    while (Task* const actor = _findChild(scene, isWanted)) {
        taskCallExit(actor);
        // An actor that is still a child after its exit would be found first again and again, so
        // the loop gives up here.
        if (_isInRing(scene, actor)) {
            break;
        }
    }
}

s32 _sceneExitPlacedActors(Task* scene, s32, TaskMessageWord, TaskMessageWord) {
    _exitAll(scene, _isPlaced);
    return 0;
}

/// Handlers may end any actor: those that are gone when their turn comes are left out.
s32 _sceneBroadcastToPlacedActors(Task* scene, s32, TaskMessageWord payload, TaskMessageWord messageId) {
    u32 count = 0;
    // Counts first, to learn the size of the list. Nothing ends between this walk and the one that
    // fills it, so both meet the same actors.
    _findChild(scene, [&count](const Task* child) {
        count += _isPlaced(child);
        return false;
    });
    auto** const actors = static_cast<Task**>(memMalloc(count * sizeof(Task*), false));
    if (!actors) {
        return 0;
    }
    u32 filled = 0;
    _findChild(scene, [&](Task* child) {
        if (_isPlaced(child)) {
            actors[filled++] = child;
        }
        return false;
    });
    for (u32 i = 0; i < count; i++) {
        // A handler called earlier in this loop may have ended this actor; dispatching to it would
        // then touch a task that is gone.
        if (_isInRing(scene, actors[i])) {
            taskMessageDispatch(actors[i], static_cast<s32>(messageId), payload, 0);
        }
    }
    memFree(actors);
    return 0;
}

constexpr TaskMessageEntry _gSceneManagerMessages[] = {
    {SCENE_MESSAGE_FIND_PLACED_ACTOR, _sceneFindPlacedActor},
    {SCENE_MESSAGE_FIND_OTHER_CHILD, _sceneFindOtherChild},
    {SCENE_MESSAGE_EXIT_PLACED_ACTORS, _sceneExitPlacedActors},
    {SCENE_MESSAGE_BROADCAST_TO_ACTORS, _sceneBroadcastToPlacedActors},
    {TASK_MESSAGE_TABLE_END, nullptr},
};

} // namespace

void sceneManagerTask(Task* sceneTask) {
    // The first call enters the task in its slot, which is where the functions below look for the
    // scene, and only then can messages reach it. Later calls just draw the target overlay.
    if (sceneTask->state == 0) {
        gameSetTaskSlot(sceneTask, GAME_TASK_SLOT_SCENE);
        sceneTask->msgTable = _gSceneManagerMessages;
        sceneTask->state = 1;
    } else {
        worldTargetDrawOverlay();
    }
}

void sceneCommandActors(const ActorCommand& command) {
    // The payload is the command's address, and the last word is the message that each actor is to
    // get.
    taskMessageDispatch(gameGetTaskSlot(GAME_TASK_SLOT_SCENE), SCENE_MESSAGE_BROADCAST_TO_ACTORS,
                        taskMessageWord(&command), ACTOR_COMMAND_MESSAGE_APPLY);
}

Task* sceneFindPlacedActor(s32 placementIndex) {
    constexpr s32 PLACEMENTS = 16; // a place key has four bits for them
    // Index 16 would become 0x10000, lose its top bit in the 16-bit key and find placement 0
    // instead.
    if (placementIndex < 0 || placementIndex >= PLACEMENTS) {
        return nullptr;
    }
    const GameLocationKey& location = gGameSession->location;
    // Placement 3 in stage 2, area 5 has the key 0x3205.
    const u16 placeKey = static_cast<u16>(placementIndex << 12 | location.stage << 8 | location.area);
    // Stays null if the message finds no handler, so the result holds even without a scene.
    Task* actor = nullptr;
    taskMessageDispatch(gameGetTaskSlot(GAME_TASK_SLOT_SCENE), SCENE_MESSAGE_FIND_PLACED_ACTOR, placeKey,
                        taskMessageWord(&actor));
    return actor;
}

void sceneSetPlacedActorDrawMode(s32 placeIndex, s32 drawMode) {
    if (Task* const actor = sceneFindPlacedActor(placeIndex)) {
        taskMessageDispatch(actor, ACTOR_MESSAGE_SET_MODEL_DRAW, drawMode, 0);
    }
}

// Looks at placed actors and others alike and compares all 16 bits; the first child with that key
// wins.
Enemy* sceneFindEnemyByPlaceKey(u16 placeKey) {
    const Task* const actor =
        _findChild(gameGetTaskSlot(GAME_TASK_SLOT_SCENE), [placeKey](const Task* child) {
            return enemyOf(child) && enemyOf(child)->placeKey == placeKey;
        });
    return actor ? enemyOf(actor) : nullptr;
}

void sceneFreeActorPrimitiveBuffers() {
    _findChild(gameGetTaskSlot(GAME_TASK_SLOT_SCENE), [](Task* child) {
        // Only a task with a model body has a model in `extra`, so the kind has to be checked
        // before it is used.
        if (child->bodyKind == TASK_BODY_MODEL) {
            child->extra.tmd->flags |= TMD_NO_BUFFER;
            tmdFreePrimitiveBuffer(child->extra.tmd);
        }
        return false;
    });
}

void sceneExitOthersOfPriority(u8 priority) {
    // A child without a record counts as not placed, so it is ended too if its priority fits.
    _exitAll(gameGetTaskSlot(GAME_TASK_SLOT_SCENE),
             [priority](const Task* child) { return !_isPlaced(child) && child->priority == priority; });
}
