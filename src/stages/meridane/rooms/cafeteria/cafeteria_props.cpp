// Loose things that fall on Kesra: whatever touches one kicks it away, and it spins and slides until it
// rests. Nothing of the room drops them.
#include "gameplay/collision/collision.h"
#include "gameplay/heroine/player_place.h"
#include "main/memory/mem.h"
#include "main/models/gfx.h"
#include "main/models/model_object.h"
#include "main/tasks/task.h"
#include "port/assets/asset_rows.h"
#include "shared/kit/creature.h"
#include "stages/meridane/meridane_rooms.h"
#include "vantic/libgte.h"
#include "vantic/os.h"

#include <initializer_list>

// The asset key is put together from the variable's own name after an underscore, so renaming a
// model here also changes the key under which it is looked up.
#define LOOSE_PROP(name) CY_MODEL_KEYED("model/meridane_cafeteria/_" #name, name, 1)
LOOSE_PROP(gMeridaneCafeteriaLooseProp1Model);
LOOSE_PROP(gMeridaneCafeteriaLooseProp2Model);
LOOSE_PROP(gMeridaneCafeteriaLooseProp3Model);
LOOSE_PROP(gMeridaneCafeteriaLooseProp4Model);

namespace {

// The order counts: _slide moves on by adding 1, from spinning to sliding or from sliding to
// settling. Resting must stay 0, because _begin sets no phase and relies on zeroed work.
enum PropPhase : u16 { PROP_RESTS, PROP_SPINS, PROP_SLIDES, PROP_SETTLES };

// Belongs to the task through its work pointer. The body is embedded, so the collision list refers
// into this memory for as long as the prop is linked.
struct PropWork {
    CreatureBody<6> body;
    u32 kickStrength; // less with each frame
    VECTOR3 velocity;
    SVECTOR rotation;
    PropPhase phase;
};

constexpr BodySpec _gBody = {.list = WORLD_COLLISION_LIST_PROPS,
                             .radius = 250,
                             .key = 0x50000,
                             .flags = WORLD_COLLISION_BODY_SPHERE | WORLD_COLLISION_BODY_PAIR_ENABLED};

/// Loses a part of itself, and ends when little is left.
s32 _fade(s32 value, s32 numerator, s32 denominator) {
    // Whatever falls between -8 and 8 becomes 0. With 6/7, 10 gives 8 and so 0, while 11 gives 9
    // and lasts one call longer.
    constexpr s32 LEAST = 9;
    const s32 left = value * numerator / denominator;
    return left > -LEAST && left < LEAST ? 0 : left;
}

/// Kicks the prop the way she faces. A hard kick overflows and sends it back at her: keep that.
void _kick(PropWork& prop) {
    // Starts at zero, so without a player the prop only hops straight up.
    SVECTOR way = {};
    if (const MATRIX* const player = playerStatusCoordMtx()) {
        gfxReadMatrixZAxis(player, &way);
        VectorNormalSS(&way, &way);
    }
    Vantic_Rand(); // replays count the draws
    // At a strength of 8192, half is 4096 and the speed 262144; a full axis of 4096 then gives 64
    // a frame. From 11586 on the product passes 31 bits, and a fresh prop starts at 12288 or more.
    const u32 half = prop.kickStrength >> 1;
    const s32 speed = static_cast<s32>(half * half >> 6);
    prop.velocity = {way.vx * speed >> 24, -256, way.vz * speed >> 24};
    prop.phase = PROP_SPINS;
}

// The lift of -256 loses 16 a frame, so the climb lasts 16 frames at most. _slide runs after this
// in the same frame and ends the spin earlier if the sideways speed has faded out by then.
void _spin(PropWork& prop) {
    constexpr s32 GRAVITY = 16;
    const bool isRising = prop.velocity.vy < 1 - GRAVITY;
    prop.velocity.vy += GRAVITY;
    if (!isRising) {
        prop.velocity.vy = 0;
        prop.phase = PROP_SLIDES;
        return;
    }
    // Draws one random number for each axis, three a frame. At a strength of 0x3000 an angle grows
    // by 192 to 319, where 4096 is a full turn.
    for (s16* const angle : {&prop.rotation.vx, &prop.rotation.vy, &prop.rotation.vz}) {
        *angle = static_cast<s16>(*angle + static_cast<s32>(prop.kickStrength / 64) + (Vantic_Rand() & 0x7F));
    }
}

// Serves the spinning and the sliding phase alike. The last move still happens in the frame in
// which the speed reaches 0, so that vy is applied too.
void _slide(PropWork& prop, MATRIX& place) {
    VECTOR3& velocity = prop.velocity;
    velocity.vx = _fade(velocity.vx, 6, 7);
    velocity.vz = _fade(velocity.vz, 6, 7);
    if (!velocity.vx && !velocity.vz) {
        prop.phase = static_cast<PropPhase>(prop.phase + 1);
    }
    moveBy(place, velocity);
}

// Only the tilt fades, by a third each frame; vy is left as it is, so the prop lies flat but keeps
// its heading. Once it rests it can be kicked again.
void _settle(PropWork& prop) {
    SVECTOR& rotation = prop.rotation;
    rotation.vx = static_cast<s16>(_fade(rotation.vx, 2, 3));
    rotation.vz = static_cast<s16>(_fade(rotation.vz, 2, 3));
    if (!rotation.vx && !rotation.vz) {
        prop.phase = PROP_RESTS;
    }
}

// --- The states of its task

void _release(Task* task) {
    // The body lies inside the task's work, so it has to leave the collision list before that
    // memory goes.
    worldCollisionUnlinkBody(&workOf<PropWork>(task).body.body);
}

// Runs once as state 0. If there is no memory the task ends before it has work or a release
// routine, so _release never meets a null work pointer from here.
void _begin(Task* task) {
    constexpr s32 ABOVE = 2048, AHEAD = 2048;
    PropWork* const prop = static_cast<PropWork*>(memCalloc(sizeof(PropWork), false));
    if (!prop) {
        taskKill(task);
        return;
    }
    task->work = prop;
    task->release = _release;
    task->state++;
    GfxCoord& frame = *modelObjectFrameOf(task);
    frame.parent = &gGfxViewCoord;
    task->extra.tmd->flags = 0;
    RotMatrix(&prop->rotation, &frame.coord);
    // Gives 12288 to 16383: the low twelve bits are random and the two above them are always set.
    prop->kickStrength = (static_cast<u32>(Vantic_Rand()) & 0xFFF) | 0x3000;
    if (const MATRIX* const player = playerStatusCoordMtx()) {
        // Ahead means along the world's z axis, not the way she faces. Without a player the prop
        // stays where its frame already was.
        placeAt(frame.coord, player->t[0], player->t[1] - ABOVE, player->t[2] + AHEAD);
    }
    frame.composeStamp = 0;
    linkBody(task, prop->body, _gBody);
}

/// It sinks all the while, whatever else it does.
void _update(Task* task) {
    constexpr s32 SINKS = 128;
    PropWork& prop = workOf<PropWork>(task);
    GfxCoord& frame = *modelObjectFrameOf(task);
    prop.kickStrength--;
    frame.coord.t[1] += SINKS;
    frame.composeStamp = 0;
    actorRenderComposeCoord(&frame);
    switch (prop.phase) {
    case PROP_RESTS:
        // Contacts count only while the prop rests; in the other phases they are dropped unread at
        // the end of the frame.
        if (worldCollisionFindContactIndex(prop.body.contacts, 0)) {
            _kick(prop);
        }
        break;
    case PROP_SPINS:
        _spin(prop);
        [[fallthrough]];
    case PROP_SLIDES:
        _slide(prop, frame.coord);
        break;
    case PROP_SETTLES:
        _settle(prop);
        break;
    }
    // The rotation may have changed since the frame was composed above, so the matrix is rebuilt
    // and the stamp cleared once more.
    RotMatrix(&prop.rotation, &frame.coord);
    frame.composeStamp = 0;
    // Cleared after the phases have looked, so that a touch counts for one frame and the next one
    // starts empty.
    worldCollisionClearContacts(prop.body.contacts);
}

void _requestExit(Task* task) {
    task->state++;
}

// Indexed by the task's state, so the order is fixed. _update never raises the state itself: the
// last two run only when it is raised from elsewhere, and then in successive calls.
constexpr TaskFunc _gStates[] = {_begin, _update, _requestExit, taskKill};

} // namespace

void meridaneCafeteriaLoosePropTask(Task* task) {
    _gStates[task->state](task);
}
