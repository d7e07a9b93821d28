// The garbage of the dumping hole heaves: something large comes up from below, shaking, and throws off what
// lies on it. The room shows it, and says when.
#include "actors/bosses.h"
#include "gameplay/scripts/script.h"
#include "main/memory/random.h"
#include "main/models/coord_math.h"
#include "main/models/gfx.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/messages.h"
#include "main/tasks/on_message.h"
#include "port/assets/asset_rows.h"
#include "shared/kit/creature.h"
#include "shared/kit/creature_messages.h"
#include "shared/kit/creature_states.h"
#include "shared/kit/relight_at.h"
#include "stages/shelter/shelter_rooms.h"

#include <algorithm>
#include <cstring>
#include <iterator>

namespace {

// The light is taken at the part numbered MIDDLE.
constexpr s32 PARTS = 11, MIDDLE = 1;
CY_MODEL_FLAT("actor_341700_model_13558", _gActor341700Model13558, PARTS);

/// What it throws off in each frame from THROWS_FROM on: numbers of places, up to the first 0.
u8 _gActor341700PropSpriteSchedule[150][4];
CY_ARRAY("actor_341700_motion_142DC", _gActor341700PropSpriteSchedule);
// Both ends count, so frames 120 to 240 read rows 0 to 120 of the schedule.
constexpr s32 THROWS_FROM = 120, THROWS_UNTIL = 240;

enum ThingState : s16 { THING_IS_HIDDEN, THING_RISES };

// What the task keeps between frames. `isNew` stays set until an update has run to its end in the
// new state, so a pause in between doesn't lose it. `joints` is filled once at the start and only
// read afterwards.
struct Work {
    ModelLight light;
    ThingState state;
    bool isNew;     // in this state
    bool isCovered; // only while the scene hides all actors
    s32 frames;
    s32 sway;
    s16 placedYaw;
    MATRIX joints[PARTS]; // at rest
};

// --- It throws things off

void _throw(Task* task, const SVECTOR& from) {
    shelterB3DumpingHoleSpawnActorSprite(&rootOf(task), from);
}

/// The first 47 lie along its back. The numbers above name eight bytes of the schedule itself.
SVECTOR _placeOf(u8 number) {
    constexpr s32 ON_ITS_BACK = 48, FRONT = 3000, STEP = 500;
    constexpr SVECTOR SIDES[] = {{200, -2400, 0, 0}, {0, -2500, 0, 0}};
    // Odd numbers lie on the middle line, even ones to the side, each 500 behind the one before: 1
    // is at z 3000, 2 at 2500, 7 at 0 and 47 at -20000. A 0 never gets here, as _throwOff() stops
    // at it.
    if (number < ON_ITS_BACK) {
        SVECTOR place = SIDES[number & 1];
        place.vz = static_cast<s16>(FRONT - STEP * (number - 1));
        return place;
    }
    SVECTOR place = {};
    // Number 48 means the first eight bytes, 49 the next eight, and so on. The schedule has 600
    // bytes, so 122 is the last number that fits; for a higher one the place stays at the origin.
    const size_t at = static_cast<size_t>(number - ON_ITS_BACK) * sizeof place;
    if (at + sizeof place <= sizeof _gActor341700PropSpriteSchedule) {
        std::memcpy(&place, &_gActor341700PropSpriteSchedule[0][0] + at, sizeof place);
    }
    return place;
}

void _throwOff(Task* task, s32 frame) {
    if (frame < THROWS_FROM || frame > THROWS_UNTIL) {
        return;
    }
    for (const u8 number : _gActor341700PropSpriteSchedule[frame - THROWS_FROM]) {
        if (number == 0) {
            return;
        }
        // One random number moves the thing on all three axes. Its lowest bit gives the sign and
        // is also part of the amount, so odd amounts are negative: 53 becomes -53, which shifts x
        // by -26, y by 53 and z by -53.
        const s32 random = randomNext();
        const s32 aside = random & 1 ? -(random & 0xFF) : random & 0xFF;
        const SVECTOR place = _placeOf(number);
        _throw(task, shortVector(place.vx + aside / 2, place.vy - aside, place.vz + aside));
    }
}

// --- It rises

/// Up and down by turns, two frames each.
struct Heave {
    // Both ends count.
    s32 from, until; // frames
    s16 up, down, shakes;
};
// Up is the larger step, so each full round of four frames gains a little: 6, then 16, then 20.
// Between frames 17 and 121 it lies still. The last heave has no end, so from 166 on there is
// always one to be found.
constexpr Heave _gHeaves[] = {{11, 17, 33, 30, 1}, {121, 165, 58, 50, 2}, {166, INT32_MAX, 100, 90, 3}};

// A single thing thrown from a fixed place at one frame, apart from the schedule.
struct Stir {
    s32 frame;
    SVECTOR from;
};
// All of these fall within the first heave, long before the schedule begins.
constexpr Stir _gStirs[] = {{11, {2500, -500, 2000, 0}},
                            {12, {200, -2400, -500, 0}},
                            {13, {1500, -1500, -1000, 0}},
                            {15, {1700, -1100, -500, 0}},
                            {16, {1700, -1100, -1500, 0}}};

/// Forwards for three frames, and back.
void _shake(const Task* task, Work& thing, s32 amount) {
    constexpr s32 SHARES[PARTS] = {0, 4, 8, -8, 4, 2, 6, 0, 2, 1, 9};
    // Three frames one way and three back cancel out. With an amount of 3 the sway goes from 0 to
    // -9 in frames 6 to 8 and is 0 again after frame 11.
    thing.sway += thing.frames % 6 > 2 ? amount : -amount;
    for (s32 part = 1; part != PARTS; part++) {
        MATRIX& joint = partOf(task, part).coord;
        // The joint goes back to its rest pose before it is turned. Turning what the last frame
        // left would add the angles up and let rounding errors grow.
        joint = thing.joints[part];
        gfxRotMatrixX(&joint, SHARES[part] * thing.sway, 0);
    }
}

void _rise(Task* task, Work& thing) {
    constexpr s32 BELOW = 1800, TOP = 200, BOBS = 100;
    s32& y = rootOf(task).coord.t[1];
    // A new rise starts from below with its counts at 0, wherever the last one ended.
    if (thing.isNew) {
        thing.frames = thing.sway = 0;
        y = BELOW;
    }
    const s32 frame = ++thing.frames;
    const auto isNow = [frame](const Heave& heave) { return frame >= heave.from && frame <= heave.until; };
    // Y grows downwards, so this is true once it has come up far enough. The bob goes down and up
    // in the same frames as the heaves, so when it dips below TOP again the last heave carries on
    // in step.
    if (y <= TOP) {
        y += frame % 4 <= 1 ? BOBS : -BOBS;
        // At the top it goes on shaking as hard as in the last heave.
        _shake(task, thing, std::rbegin(_gHeaves)->shakes);
    } else if (const Heave* const heave = std::ranges::find_if(_gHeaves, isNow);
               heave != std::end(_gHeaves)) {
        // Bit 1 of the frame changes every two frames: 166 and 167 lift by 100 each, 168 and 169
        // drop by 90 each.
        y += frame & 2 ? -heave->up : heave->down;
        _shake(task, thing, heave->shakes);
    }
    for (const Stir& stir : _gStirs) {
        if (stir.frame == frame) {
            _throw(task, stir.from);
        }
    }
    _throwOff(task, frame);
}

// --- Its task

s32 _show(Task* task, u32 mode) {
    // An order to show or hide overrides what the scene had covered. If the mark stayed, a thing
    // hidden meanwhile would be shown again when the actors come back.
    workOf<Work>(task).isCovered = false;
    actorSetVisibility(task, mode);
    return 0;
}
s32 _obey(Task* task, const ActorCommand& request) {
    constexpr u16 TO_THE_THING = 0x2704, COMMAND_RISE = 1;
    if (request.context.key == TO_THE_THING) {
        Work& thing = workOf<Work>(task);
        // Any command but COMMAND_RISE hides it.
        const ThingState next = request.command == COMMAND_RISE ? THING_RISES : THING_IS_HIDDEN;
        // Repeating the current command doesn't restart the rise, and the |= keeps a change that
        // no update has seen yet.
        thing.isNew |= next != thing.state;
        thing.state = next;
    }
    return 1;
}
constexpr TaskMessageEntry _gMessages[] = {
    {ACTOR_MESSAGE_SET_MODEL_DRAW, onMessage<_show>},
    {ACTOR_COMMAND_MESSAGE_APPLY, onMessage<_obey>},
    {ACTOR_MESSAGE_PLACE, onMessage<actorMsgPlaceRecordYaw<Work>>},
    {TASK_MESSAGE_TABLE_END, nullptr},
};

void _begin(Enemy* enemy, Task* task, Work& thing) {
    GfxCoord& root = rootOf(task);
    root.parent = &gGfxViewCoord;
    placeAt(root, 5000, 0, -6000);
    enemy->field_4 = &root.coord;
    enemy->coord = &root;
    task->msgTable = _gMessages;
    // The rest pose must be copied before the first shake, since _shake() overwrites the joints.
    for (s32 part = 0; part != PARTS; part++) {
        thing.joints[part] = partOf(task, part).coord;
    }
    // Makes the first full update in the hidden state set the flags that hide the model.
    thing.isNew = true;
}

void _update(Enemy* enemy, Task* task) {
    Work& thing = workOf<Work>(task);
    u16& flags = task->extra.tmd->flags;
    relightAt(enemy, partOf(task, MIDDLE));
    // Leaving here keeps the frame count and `isNew`, so the rise goes on where it stopped.
    if (gSceneCombatState.actorControl == SCENE_COMBAT_ACTORS_PAUSED) {
        return;
    }
    if (gSceneCombatState.actorControl == SCENE_COMBAT_ACTORS_HIDDEN) {
        // Only a model that was visible gets the mark. From the second frame on it is hidden
        // already, and the |= keeps what the first one found.
        thing.isCovered |= !(flags & TMD_HIDDEN);
        flags |= TMD_HIDDEN;
        return;
    }
    if (thing.isCovered) {
        thing.isCovered = false;
        flags = static_cast<u16>(flags & ~TMD_HIDDEN);
    }
    // Rising doesn't make it visible; ACTOR_MESSAGE_SET_MODEL_DRAW does that.
    if (thing.state == THING_RISES) {
        _rise(task, thing);
    } else if (thing.isNew) {
        flags = TMD_HIDDEN | TMD_NO_BUFFER;
    }
    thing.isNew = false;
    for (s32 part = 0; part != PARTS; part++) {
        partOf(task, part).composeStamp = 0;
    }
}

// The first state sets up the work through _begin(), the second runs from then on.
constexpr EnemyTaskFunc _gStates[] = {creatureSpawn<Work, _begin>, _update};

} // namespace

TaskDesc gActor341700PropTaskDesc = unseenAtFirst(creatureRow<_gStates>(&_gActor341700Model13558));
