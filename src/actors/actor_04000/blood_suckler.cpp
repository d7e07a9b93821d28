// The blood suckler: it leaps at the heroine's side and drinks until she has thrown it off. Then it bursts.
// In some rooms it comes from the ceiling, or as their scenes tell it.
#include "actors/actor_04000/actor_04000.h"

#include "actors/beasts.h"
#include "gameplay/scripts/script.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/on_message.h"
#include "main/tasks/task_rows.h"
#include "port/assets/asset_rows.h"
#include "shared/clips/clip_list.h"
#include "shared/kit/creature_messages.h"
#include "shared/kit/joints.h"

#include <cstdlib>
#include <iterator>

using namespace actor_04000;
using namespace suckler;

namespace {

CY_MODEL("actor_104000", _gSucklerBloodBody, PARTS);
// The place in the table below is the number of a clip, so its order must fit BloodClip:
// CLIP_LEAP_IN is 12 and finds the leap down there. The numbers 0, 9, 11 and 16 have no clip.
CLIP_EACH(CLIP_LIST_BIND, "actor_223600", PARTS, _gSucklerBoneHangClip, _gSucklerBoneWalkClip,
          _gSucklerBoneRunClip, _gSucklerBoneSettleClip, _gSucklerBoneSleepClip, _gSucklerBoneRouseClip,
          _gSucklerBoneAnim07Clip, _gSucklerBoneAnim08Clip, _gSucklerBoneBurstClip, _gSucklerBloodAnim09Clip,
          _gSucklerBloodLungeClip, _gSucklerBloodLatchReleaseClip, _gSucklerBloodLeapDownClip,
          _gSucklerBloodLandClip)
AnimationSet* const _gClips[] = {nullptr,
                                 &_gSucklerBoneHangClip,
                                 &_gSucklerBoneWalkClip,
                                 &_gSucklerBoneRunClip,
                                 &_gSucklerBoneSettleClip,
                                 &_gSucklerBoneSleepClip,
                                 &_gSucklerBoneRouseClip,
                                 &_gSucklerBoneAnim07Clip,
                                 &_gSucklerBoneAnim08Clip,
                                 nullptr,
                                 &_gSucklerBoneBurstClip,
                                 nullptr,
                                 &_gSucklerBloodLeapDownClip,
                                 &_gSucklerBloodLungeClip,
                                 &_gSucklerBloodLatchReleaseClip,
                                 &_gSucklerBloodAnim09Clip,
                                 nullptr,
                                 &_gSucklerBloodLandClip};

// Indexed by BloodAttack: a gulp has power 1, the burst 18.
constexpr DamageAttack _gAttacks[] = {{.power = 1, .reaction = GAME_ACTOR_REACTION_SPARK_AND_PUFFS},
                                      {.power = 18, .reaction = GAME_ACTOR_REACTION_SPARK_AND_PUFFS},
                                      {.power = 30, .reaction = GAME_ACTOR_REACTION_ORDINARY}};
// With a single hit point, the first damage it takes brings it to zero.
constexpr EnemyParams _gParams = {
    .attacks = _gAttacks,
    .hpMax = 1,
    .exp = 8,
    .bp = 28,
    .mp = 4,
    .critChance = 100,
    .buildupSteps = 100,
    .damageOverTimeChance = 100,
};

// Uses the same limits as the catch at the end of the lunge, so it leaps only when it would reach
// her if she stood still. The distance must be below 600, while a turn of exactly 511, just under
// 45 degrees, still counts.
void _meetsHer(const Task* task, SucklerWork& suckler, s32 distance) {
    constexpr s32 LUNGE_DISTANCE = 600, LUNGE_ANGLE = 511;
    if (distance < LUNGE_DISTANCE && std::abs(turnToHer(rootOf(task))) <= LUNGE_ANGLE) {
        suckler.become(LUNGES);
    }
}

// Indexed by the state, so the rows must stand in the order of BloodState, after those that all
// sucklers share.
constexpr SucklerState _gStates[] = {
    SUCKLER_STATES, {awaitsBattle, true}, {lunges},         {drinks},  {recovers}, {isThrownOff, true},
    {hangs, true},  {drops, true},        {thrashes, true}, {fallsIn}, {leapsIn},
};
// Catches a row that is missing or too many, but not two that have changed places.
static_assert(std::size(_gStates) == STATES);

// --- What scripts tell it

s32 _setVisibility(Task* task, u32 mode) {
    letHerGo(task);
    return sucklerSetVisibility(task, mode);
}

s32 _playClip(Task* task, const AnimationPlayRequest& request) {
    // Number 0, the gaps in the table and anything beyond its end are passed over, and the answer
    // is still 1. Without the test for null, a script could start a clip that isn't there.
    if (request.animationId > 0 && request.animationId < static_cast<s32>(std::size(_gClips)) &&
        _gClips[request.animationId]) {
        workOf<Work>(task).clips.restart(static_cast<s16>(request.animationId));
    }
    return 1;
}

// What one command does in one room. Room, command and number must all fit, and the search stops
// at the first row that does. So rows for a single number have to stand before the one for ANYONE,
// which would otherwise hide them.
struct Order {
    u16 room, command;
    s8 number; // of the placement; ANYONE for those without a row of their own
    BloodState state;
    // Only y tells whether there is a place, so a row that moves it needs a y other than 0.
    s16 x, y, z, yaw; // where it goes before; 0 for nowhere
};
constexpr s8 ANYONE = -1;
constexpr u16 TOILET = 0x1003, SALOON = 0x1203, STORE = 0x0302;
// One of the shared states, cast so that it fits the rows. BloodState is based on s16, so it can
// hold it.
constexpr BloodState IS_HIDDEN = static_cast<BloodState>(SUCKLER_IS_HIDDEN);
// The first row that fits.
constexpr Order _gOrders[] = {
    {TOILET, 1, ANYONE, HANGS},
    {SALOON, 1, 1, FALLS_IN, 680, -2000, 6300, 2048},
    {SALOON, 1, 0, THRASHES, -940, -240, 5740, 1000},
    {SALOON, 1, ANYONE, FALLS_IN},
    {SALOON, 0, ANYONE, IS_HIDDEN},
    {STORE, 0, ANYONE, AWAITS_BATTLE},
    {STORE, 1, 2, LEAPS_IN, 420, -1220, 4500, 1000},
    {STORE, 1, 1, LEAPS_IN, 2590, -900, 5520, 2000},
    {STORE, 1, 0, FALLS_IN, 3870, -900, 4070, -1024},
    {STORE, 1, ANYONE, FALLS_IN},
    {STORE, 9, ANYONE, IS_HIDDEN},
};

// Moves it first, then makes ready what the new state needs, and changes the state last. A row
// without a place, such as the one for HANGS, leaves it where it was put.
void _follow(Enemy* enemy, Task* task, const Order& order) {
    if (order.y) {
        GfxCoord& root = rootOf(task);
        placeAt(root.coord, order.x, order.y, order.z);
        faceYaw(root, order.yaw);
    }
    // One that hangs has to be in the pool, as that is what lets it drop. One that thrashes begins
    // the battle at once.
    if (order.state == HANGS) {
        joinPool(enemy, task);
    } else if (order.state == THRASHES) {
        sceneEngageBattle();
    }
    // It may be drinking when the order comes, and the new state knows nothing of her.
    letHerGo(task);
    workOf<Work>(task).become(order.state);
}

// Number 1 in the saloon, for example, gets command 1: it skips the toilet's row, fits the next
// one and falls in from y -2000. Number 3 passes the rows for 1 and 0, and falls in from where it
// is. The answer is 0 whether or not a row fits.
s32 _obey(Task* task, const ActorCommand& command) {
    Enemy* const enemy = enemyOf(task);
    const s32 number = enemy->placeKey >> 12;
    for (const Order& order : _gOrders) {
        if (command.context.key == order.room && command.command == order.command &&
            (order.number == ANYONE || order.number == number)) {
            // A spent one can still be hidden, but no order brings it back into play. Its row ends
            // the search all the same, so no later one is tried.
            if (order.state == IS_HIDDEN || !workOf<Work>(task).isSpent) {
                _follow(enemy, task, order);
            }
            return 0;
        }
    }
    return 0;
}

constexpr TaskMessageEntry _gMessages[] = {
    {ACTOR_MESSAGE_SET_MODEL_DRAW, onMessage<_setVisibility>},
    {ACTOR_MESSAGE_PLAY_ANIMATION, onMessage<_playClip>},
    {ACTOR_COMMAND_MESSAGE_APPLY, onMessage<_obey>},
    {ACTOR_MESSAGE_PLACE, onMessage<actorMsgPlacePitchYawRoll>},
    {ACTOR_MESSAGE_RELEASE_HOLD, onMessage<releaseHold>},
    {TASK_MESSAGE_TABLE_END, nullptr},
};

// --- Its task

constexpr SucklerKind _gKind = withSteps(
    {
        .params = &_gParams,
        .clips = _gClips,
        .states = _gStates,
        .messages = _gMessages,
        .hurtSound = 0x40280003,
        .burstSound = 0x40280004,
        .blast = {.attack = ATTACK_BURST,
                  .waveKey = 0x22222,
                  .reach = 1000,
                  .waves = {250, 500, 1000},
                  .canBeHitUntil = 40,
                  .blowEnds = 50,
                  .pays = 46},
        .contacts = 8,
        .shadow = 256,
        .givesLife = true,
        .snores = true,
        .meetsHer = _meetsHer,
        .goesOff = freeFromAll,
        .afterState = watchHold,
    },
    0x40280001);

/// She can walk again, however it ends.
void _release(Task* task) {
    // The hold is part of Work, so she has to be let go before creatureRelease() deals with that
    // memory.
    letHerGo(task);
    creatureRelease<Work>(task);
}

void _begin(Enemy* enemy, Task* task, Work& suckler) {
    // Set before the shared beginning, so that from then on the end of the task goes through
    // _release() and frees her.
    task->release = _release;
    sucklerBegin(enemy, task, suckler, _gKind);
}

// The three stages of the task: it is set up with its Work and _begin(), then updated, then
// destroyed.
constexpr EnemyTaskFunc _gTaskStates[] = {creatureSpawn<Work, _begin>, sucklerUpdate, enemyDestroy};
// The names below are copies of this row, so changing one of them at run time leaves the others as
// they are.
constexpr TaskDesc _gSuckler = creatureRow<_gTaskStates>(&_gSucklerBloodBody);

} // namespace

// One name for each disc overlay.
TaskDesc gActor04000BloodSucklerTaskDesc = _gSuckler;
TaskDesc gActor104000BloodSucklerTaskDesc = _gSuckler;
TaskDesc gActor204000BloodSucklerTaskDesc = _gSuckler;
TaskDesc gActor304000BloodSucklerTaskDesc = _gSuckler;
