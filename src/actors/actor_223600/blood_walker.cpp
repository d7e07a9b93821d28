// The blood sucklers that are seen coming in the general store's scene: they walk to the counter, or leap
// down from the ceiling and roll over. Those that fight are actor_04000.
#include "actors/beasts.h"
#include "gameplay/scripts/script.h"
#include "main/models/gfx.h"
#include "main/saves/savedata.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/on_message.h"
#include "main/tasks/task_rows.h"
#include "port/assets/asset_rows.h"
#include "shared/clips/clip_list.h"
#include "shared/creatures/suckler/scene_walker.h"
#include "shared/kit/creature_messages.h"
#include "shared/kit/joints.h"
#include "shared/moves/contact.h"
#include "stages/saltreach/saltreach_areas.h"

#include <algorithm>
#include <iterator>

using namespace suckler;

namespace {

CY_MODEL("actor_104000", _gSucklerBloodBody, PARTS);
CLIP_LIST(_gClips, "actor_223600", PARTS, //
          _gSucklerBoneHangClip, _gSucklerBoneWalkClip, _gSucklerBloodLeapDownClip, _gSucklerBloodLandClip);
// These go on from the shared clip numbers in the order of _gClips, where the leap comes right
// after the walk and the landing last. Reordering that list would play the wrong clip.
enum Clip : s16 { CLIP_LEAP = SUCKLER_WALK + 1, CLIP_LAND };

enum State : s16 { DROPS_IN = WALKER_OWN_STATES };

// What a drop must remember from tick to tick. The frame starts below zero for one that still
// waits, counts through the fall, and starts again from 0 at the landing.
struct Work : SceneWalker {
    s16 frame; // of the way down, or since it has landed
    s16 fallSpeed;
};

// The number is what stands above the low twelve bits of the place key: 0x2005 gives 2. It picks
// the start of the walk, the perch, and how long the landing lasts.
s32 _numberOf(const Task* task) {
    return enemyOf(task)->placeKey >> 12;
}

void _place(GfxCoord& root, const VECTOR3& at, s32 yaw) {
    faceYaw(root, yaw);
    placeAt(root, at);
}

// --- It walks to the counter

void _walk(Task* task, bool isNew) {
    constexpr VECTOR3 STARTS[] = {{2700, 1, 2600}, {900, 1, 2400}}, COUNTER = {4445, 1, 4821};
    constexpr s32 STEP = 5, TURN = 16;
    GfxCoord& root = rootOf(task);
    if (isNew) {
        const auto number = static_cast<size_t>(_numberOf(task));
        // Only numbers 0 and 1 have a start of their own. Any other number is put back where it
        // already stands, but turned to yaw 0.
        _place(root, number < std::size(STARTS) ? STARTS[number] : placeOf(root.coord), 0);
        walkerSetOut(task, SUCKLER_WALK);
    }
    // It turns by at most 16 a tick, so it comes round in a bend: 300 to go turns it by 16, and -7
    // by -7. The turn comes before the step, so that the step follows the new heading.
    gfxRotMatrixY(&root.coord, headingOf(root.coord) + std::clamp(turnTo(root, COUNTER), -TURN, TURN), 1);
    stepForward(root, STEP);
    walkerTick(task, workOf<Work>(task).rate);
}

// --- It leaps from the ceiling

struct Perch {
    VECTOR3 at;
    s16 yaw;
    s16 frame; // 0 is when it leaps
    s16 fallSpeed;
};
// One row for each number. The first waits ten ticks at frames -10 to -1 and leaps at 0; the
// second leaps on the tick after it is placed; the third begins 60 frames into its fall, and so is
// the first to land.
constexpr Perch _gPerches[] = {{{2590, -900, 5520}, 2000, -10, 180},
                               {{300, -1220, 4500}, 1000, 0, 190},
                               {{4170, -900, 4070}, -1024, 60, 70}};
constexpr s32 FALLS_AT_ONCE = 2; // the last one

/// As it is at the end of its leap.
void _hasLeapt(Task* task, const Work& walker) {
    // Runs the leap clip through within a single tick, at four times the usual rate, until slot 1
    // reports a boundary or a followed jump. TICKS_MAX ends the loop if neither flag ever comes.
    constexpr s32 AHEAD = 350, TICKS_MAX = 64;
    constexpr s8 FAST = 4 * ANIMATION_RATE_ONE;
    constexpr u16 IS_OVER = ANIMATION_SLOT_REACHED_BOUNDARY | ANIMATION_SLOT_FOLLOWED_JUMP;
    stepForward(rootOf(task), AHEAD);
    for (s32 tick = 0; tick != TICKS_MAX && !(walker.slots[1].status.fields.flags & IS_OVER); tick++) {
        walkerTick(task, FAST);
    }
}

// Sets up the clip, the place and the fall on the first tick of the drop. The number is checked
// against the table before it is used as an index; one past the end keeps the place it was given.
void _beginDrop(Task* task, Work& walker) {
    const s32 number = _numberOf(task);
    const bool isThere = number < static_cast<s32>(std::size(_gPerches));
    walkerSetOut(task, number == FALLS_AT_ONCE ? s16{CLIP_LEAP} : s16{SUCKLER_WALK});
    if (isThere) {
        const Perch& perch = _gPerches[number];
        _place(rootOf(task), perch.at, perch.yaw);
        walker.frame = perch.frame;
        walker.fallSpeed = perch.fallSpeed;
    }
    if (number == FALLS_AT_ONCE) {
        _hasLeapt(task, walker);
    }
    walkerTick(task, ANIMATION_RATE_ONE);
}

void _fall(Task* task, Work& walker) {
    GfxCoord& root = rootOf(task);
    sucklerFall(root, walker.frame, walker.fallSpeed, _numberOf(task) != FALLS_AT_ONCE);
    // Y grows downwards, so it has come through the floor once its height is above 0. The frame
    // must have reached SUCKLER_FALLS as well. _dropIn() still adds one after the reset, so
    // _land() first sees frame 1.
    if (walker.frame >= SUCKLER_FALLS && root.coord.t[1] > 0) {
        walkerSetOut(task, CLIP_LAND);
        walker.frame = 0;
    }
}

/// Along its own axis: 0 to its side, 1 down. Like stepForward(), nothing while the game holds its actors.
void _slide(GfxCoord& root, s32 axis, s32 distance) {
    if (gMcSaveData[0].state.actorsFrozen == 1) {
        return;
    }
    for (s32 i = 0; i != 3; i++) {
        // The column of the matrix is the axis in fixed point, where 4096 is one: a distance of
        // -20 along an entry of 2048 moves it by -10.
        root.coord.t[i] += root.coord.m[i][axis] * distance >> 12;
    }
}

// Turns the trunk on top of the pose of this tick, so it has to come after walkerTick(). The stamp
// is cleared because the matrix was changed by hand.
void _turnTrunk(Task* task, s32 pitch, s32 roll) {
    GfxCoord& trunk = partOf(task, SUCKLER_TRUNK);
    gfxRotMatrixX(&trunk.coord, pitch, 0);
    gfxRotMatrixZ(&trunk.coord, roll, 0);
    trunk.composeStamp = 0;
}

/// It slides on, topples, and rolls over: then it looks back. The first one struggles longer.
void _land(Task* task, const Work& walker) {
    // Sliding and toppling overlap from frame 5 to 10, hence the separate conditions. The pitch
    // goes from -204 at frame 5 to -1836 at 13, then stays at -HALF_TURN. Toppling lifts it by 20
    // on nine frames, 180 in all; rolling lowers it by 11 a frame, which is 176 over frames 14 to
    // 29.
    constexpr s32 SLIDES_UNTIL = 10, TOPPLES = 5, ROLLS = 14;
    GfxCoord& root = rootOf(task);
    const s16 frame = walker.frame;
    const bool isFirst = _numberOf(task) == 0;
    const s32 liesAfter = isFirst ? 36 : 29;
    if (frame <= SLIDES_UNTIL) {
        stepForward(root, 35);
    }
    if (frame >= TOPPLES && frame < ROLLS) {
        _slide(root, 1, -20);
        _turnTrunk(task, 816 - frame * 204, 0);
    } else if (frame >= ROLLS && frame <= liesAfter) {
        const SucklerRoll roll = sucklerRoll(frame, isFirst);
        _slide(root, 1, 11);
        _slide(root, 0, roll.aside);
        _turnTrunk(task, -HALF_TURN, roll.angle);
    } else if (frame > liesAfter) {
        // Half a turn about X and half a turn about Z together make half a turn about Y, so it
        // ends upright and facing backwards. This is done again on each tick, as the clip goes on
        // posing the trunk.
        _turnTrunk(task, -HALF_TURN, HALF_TURN);
    }
}

void _dropIn(Task* task, bool isNew) {
    Work& walker = workOf<Work>(task);
    if (isNew) {
        _beginDrop(task, walker);
        return;
    }
    // The frame is also 0 at the moment of landing, so the clip is asked for too: only one that
    // still waits may leap.
    if (walker.frame == 0 && walker.clips.playing == SUCKLER_WALK) {
        walkerSetOut(task, CLIP_LEAP);
    }
    const bool isWaiting = walker.clips.playing == SUCKLER_WALK;
    walkerTick(task, isWaiting ? 2 * ANIMATION_RATE_ONE : ANIMATION_RATE_ONE);
    if (walker.clips.playing == CLIP_LEAP) {
        _fall(task, walker);
    } else if (walker.clips.playing == CLIP_LAND) {
        _land(task, walker);
    }
    // The count stops at 32766, so adding one never goes past what an s16 holds. If it wrapped to
    // a negative number, a sucker long since landed would start to slide again.
    walker.frame = std::min<s16>(walker.frame + 1, INT16_MAX - 1);
}

// --- What the scene tells it

s32 _obey(Task* task, const ActorCommand& command) {
    // Only the stage and the area are compared, so the command number in ROOM does not matter.
    // Commands for another room get the same 0 as those that are obeyed. The state set here takes
    // effect in _update().
    constexpr ActorCommand ROOM = {.context = {.bytes = {STAGE_SALTREACH, area::SaltreachGeneralStore}},
                                   .command = 0};
    enum : u16 { COMES = 1, HIDES = 2, HIDES_UNTIL_SCENE = 9 };
    if (command.context.key != ROOM.context.key) {
        return 0;
    }
    if (command.command == COMES) {
        workOf<Work>(task).state = DROPS_IN;
    } else if (command.command == HIDES || command.command == HIDES_UNTIL_SCENE) {
        workOf<Work>(task).state = WALKER_IS_HIDDEN;
    }
    return 0;
}
constexpr TaskMessageEntry _gMessages[] = {
    {ACTOR_MESSAGE_SET_MODEL_DRAW, onMessage<walkerSetVisibility>},
    {ACTOR_COMMAND_MESSAGE_APPLY, onMessage<_obey>},
    {ACTOR_MESSAGE_PLACE, onMessage<actorMsgPlacePitchYawRoll>},
    {TASK_MESSAGE_TABLE_END, nullptr},
};

// --- Its task

void _begin(Enemy* enemy, Task* task, Work& walker) {
    walkerBegin(enemy, task, walker, _gClips, _gMessages);
    // Set after walkerBegin(), so that nothing done there can write over it.
    walker.brightness = WALKER_BRIGHT;
}
void _update(Enemy* enemy, Task* task) {
    // Every state but DROPS_IN is given _walk(), so one that is shown without the command to come
    // walks to the counter.
    walkerUpdate(enemy, task, workOf<Work>(task).state == DROPS_IN ? _dropIn : _walk);
}

constexpr EnemyTaskFunc _gStates[] = {creatureSpawn<Work, _begin>, _update, enemyDestroy};

} // namespace

TaskDesc gActor223600BloodSucklerTaskDesc = creatureRow<_gStates>(&_gSucklerBloodBody);
