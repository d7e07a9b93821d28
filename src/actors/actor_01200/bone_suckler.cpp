// The bone suckler: when it has been close to the heroine for a moment, it swells and bursts; when she
// touches or shoots it, it bursts at once.
#include "actors/beasts.h"
#include "gameplay/scripts/script.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/on_message.h"
#include "main/tasks/task_rows.h"
#include "port/assets/asset_rows.h"
#include "shared/clips/clip_list.h"
#include "shared/creatures/suckler/suckler.h"
#include "shared/kit/creature_messages.h"

#include <iterator>

using namespace suckler;

namespace {

CY_MODEL("actor_101200", _gSucklerBoneBody, PARTS);
CLIP_LIST(_gClips, "actor_101200", PARTS, //
          _gSucklerBoneHangClip, _gSucklerBoneWalkClip, _gSucklerBoneRunClip, _gSucklerBoneSettleClip,
          _gSucklerBoneSleepClip, _gSucklerBoneRouseClip, _gSucklerBoneAnim07Clip, _gSucklerBoneAnim08Clip,
          _gSucklerBoneAnim09Clip, _gSucklerBoneBurstClip);

constexpr DamageAttack _gAttacks[] = {{.power = 24, .reaction = GAME_ACTOR_REACTION_SPARK_AND_PUFFS}};
// With 1 hp, the smallest loss is enough to kill it.
constexpr EnemyParams _gParams = {
    .attacks = _gAttacks,
    .hpMax = 1,
    .exp = 6,
    .bp = 20,
    .mp = 3,
    .critChance = 100,
    .damageOverTimeChance = 100,
};

constexpr s16 PATIENCE = 21; // frames near her

// Called through meetsHer in _gKind. The frames near her are counted elsewhere; at 20 nothing
// happens, and from 21 on it swells.
void _meetsHer(const Task*, SucklerWork& suckler, s32) {
    if (suckler.nearFrames >= PATIENCE) {
        suckler.become(SUCKLER_SWELLS);
    }
}

// Its own states are numbered from where the shared ones end, so this is also the place of its row
// in _gStates.
constexpr s16 WALKS_ON_THE_SPOT = SUCKLER_OWN_STATES;

void _walkOnTheSpot(Enemy* enemy, Task* task) {
    SucklerWork& suckler = workOf<SucklerWork>(task);
    // The clip is taken up on the first frame of the state alone; done on each frame, it would
    // keep starting over. Nothing here moves the root, hence the spot.
    if (suckler.isNew) {
        sucklerTakeUp(enemy, task, SUCKLER_WALK);
    }
    sucklerAnimate(suckler);
}
// The shared rows must come first and its own after them in the order of their numbers, since a
// state is found by its place.
constexpr SucklerState _gStates[] = {SUCKLER_STATES, {_walkOnTheSpot}};

// --- Orders, of the motel's scene alone

s32 _obey(Task* task, const ActorCommand& command) {
    // The same command numbers sent from another room are ignored.
    constexpr u16 MOTEL_ROOM = 0x0B02;
    constexpr struct {
        u16 command;
        s16 state;
    } ORDERS[] = {{0, SUCKLER_IS_HIDDEN}, {3, SUCKLER_CHASES}, {4, WALKS_ON_THE_SPOT}};
    SucklerWork& suckler = workOf<SucklerWork>(task);
    for (const auto& order : ORDERS) {
        // It can be hidden in whatever condition it is. The other orders need it alive and
        // unspent, or a scene could set one walking that has already burst.
        const bool isAble = order.state == SUCKLER_IS_HIDDEN || (enemyOf(task)->hp > 0 && !suckler.isSpent);
        // A command without a row, such as 1 or 2, matches nothing and leaves the state alone.
        if (command.context.key == MOTEL_ROOM && command.command == order.command && isAble) {
            suckler.become(order.state);
        }
    }
    // The answer is 0 whether or not an order was followed, so the sender can't tell from it.
    return 0;
}
// The last entry marks the end, so new messages go above it.
constexpr TaskMessageEntry _gMessages[] = {
    {ACTOR_MESSAGE_SET_MODEL_DRAW, onMessage<sucklerSetVisibility>},
    {ACTOR_COMMAND_MESSAGE_APPLY, onMessage<_obey>},
    {ACTOR_MESSAGE_PLACE, onMessage<actorMsgPlacePitchYawRoll>},
    {TASK_MESSAGE_TABLE_END, nullptr},
};

// --- Its task

constexpr SucklerKind _gKind = withSteps(
    {
        .params = &_gParams,
        .clips = _gClips,
        .states = _gStates,
        .messages = _gMessages,
        .burstSound = 0x400C0004,
        .blast = {.waveKey = 0x22121, .reach = 800, .waves = {200, 400, 800}, .blowEnds = 43, .pays = 69},
        .contacts = 5,
        .shadow = 384,
        .dreadsTouch = true,
        .meetsHer = _meetsHer,
    },
    0x400C0001);

// creatureSpawn takes a function without a kind, so this one passes on the kind that makes a
// shared suckler this one.
void _begin(Enemy* enemy, Task* task, SucklerWork& suckler) {
    sucklerBegin(enemy, task, suckler, _gKind);
}

// Ordered by the task's state: set up, run, take away.
constexpr EnemyTaskFunc _gTaskStates[] = {creatureSpawn<SucklerWork, _begin>, sucklerUpdate, enemyDestroy};
constexpr TaskDesc _gSuckler = creatureRow<_gTaskStates>(&_gSucklerBoneBody);

} // namespace

// One name for each disc overlay.
TaskDesc gActor01200BoneSucklerTaskDesc = _gSuckler;
// Both are filled from _gSuckler, so a change there reaches either name.
TaskDesc gActor101200BoneSucklerTaskDesc = _gSuckler;
