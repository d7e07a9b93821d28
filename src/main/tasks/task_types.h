// Tasks: every object of the game is one. Each runs once a frame, in order of priority.
#pragma once

#include "vantic/types.h"

struct Task;
struct TmdObject;
struct TmdSource;
struct ModelObjectCoordBody;
struct TaskMessageEntry;

struct TaskArgHalves {
    u16 low;
    s16 high;
};

/// A spawn argument: a number or a pointer, as the spawned task expects it.
union TaskSpawnArg {
    s32 value;
    u32 unsignedValue;
    void* pointer;
    TaskArgHalves halves;
    s8 signedBytes[4];
    s64 whole;

    TaskSpawnArg() = default;
    constexpr TaskSpawnArg(s32 number) : whole(number) {}
    constexpr TaskSpawnArg(u32 number) : whole(number) {}
    constexpr TaskSpawnArg(const void* address) : pointer(const_cast<void*>(address)) {}
    constexpr TaskSpawnArg(decltype(nullptr)) : whole(0) {}
};
static_assert(sizeof(TaskSpawnArg) == 8);

using TaskFunc = void (*)(Task*);

/// A list head, or the link at the start of a task.
struct TaskNode {
    Task* next;
    TaskNode* prev;
};

union TaskBody {
    TmdObject* tmd;
    ModelObjectCoordBody* coordBody;
    void* allocation;
};

enum TaskBodyKind : u8 {
    TASK_BODY_NONE = 0,
    TASK_BODY_MODEL = 1,
    TASK_BODY_COORD = 2,
    TASK_BODY_RELEASED = 255, // the list walk frees the task
};

constexpr u8 TASK_STATUS_STOP_REQUESTED = 255;

struct Task {
    TaskNode node;
    Task* parent;
    Task* firstChild;
    Task* nextSibling; // children form a ring; a task without parent points to itself
    TaskFunc callback;
    TaskFunc exitCallback;
    void* work; // freed with the task
    TaskSpawnArg spawnArg2;
    const TaskMessageEntry* msgTable;
    u8 bodyKind;
    u8 priority; // lower runs earlier
    s16 killCountdown; // counts down once it is killed; before, it is free for the task's own use
    TaskBody extra;
    s32 state; // index into the owner's table of state functions
    TaskSpawnArg spawnArg1;
    u8 status;
    union {
        s32 value;
        void* pointer;
    } extraState;
    TaskNode* list; // the list it runs on

    // Tasks that name this one as their parent without being in its ring of children.
    Task* firstFollower;
    Task* nextFollower;

    /// Left by the spawner to free what it tied to the task. Called once, however the task ends.
    void (*release)(Task*);
};

constexpr u16 TASK_DESC_SKIP_AUTO_MODEL_BUFFER = 0x100;
constexpr u16 TASK_DESC_END = 0xFFFF;

/// In which order tasks run within a frame.
enum TaskPriority : u8 {
    TASK_PRIORITY_CONTROLLER = 0x20, // rooms and what conducts them
    TASK_PRIORITY_WORLD = 0x48,      // collision and lights
    TASK_PRIORITY_PLAYER = 0x50,
    TASK_PRIORITY_CREATURE = 0x60,
    TASK_PRIORITY_EFFECT = 0x70,
    TASK_PRIORITY_PROP = 0xC0, // characters of scenes, props, panels
};

/// One row of a descriptor table. The header's low half holds the body kind and flags, its high half the
/// priority.
struct TaskDesc {
    union {
        struct {
            u16 flags;
            u16 priority;
        } fields;
        s32 word;
    } header;
    TaskFunc callback;
    union {
        TmdSource* model;
        s64 value;
    } data;
};
