// The blizzard chaser: its data, its frame, and what scripts tell it. How it hunts stands in ring_hunt.cpp,
// how it catches the heroine in catches.cpp, what hits do to it in chaser_hits.cpp, how it dies in falls.cpp.
#include "actors/actor_403000/actor_403000.h"

#include "actors/actor_403000/blizzard_commands.h"
#include "actors/strangers.h"
#include "gameplay/effects/effect_draw.h"
#include "gameplay/light/lights.h"
#include "gameplay/scripts/script.h"
#include "main/frame/display.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/models/gfx.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/on_message.h"
#include "main/tasks/task.h"
#include "port/assets/asset_rows.h"
#include "shared/grips/hold_release.h"
#include "shared/kit/creature_messages.h"
#include "shared/kit/creature_states.h"
#include "shared/moves/senses.h"

#include <algorithm>
#include <cstdlib>

namespace actor_403000 {

namespace {

CY_MODEL("actor_403000", _gMineCavernBlizzardChaserBody, PARTS);

// By Clip
// clang-format off
#define OWN_CLIPS(CLIP)                                                                                      \
    CLIP(BlizzardChaserInitial) CLIP(BlizzardChaserProwl) CLIP(BlizzardChaserWalk) CLIP(Anim3)                \
    CLIP(BlizzardChaserStand) CLIP(Anim5) CLIP(Anim6) CLIP(BlizzardChaserLunge) CLIP(BlizzardChaserDrop)      \
    CLIP(BlizzardChaserTurn) CLIP(Anim10) CLIP(BlizzardChaserGrabRush) CLIP(Anim12)                           \
    CLIP(BlizzardChaserHitFlinch) CLIP(BlizzardChaserKnockdown) CLIP(BlizzardChaserDown)                      \
    CLIP(BlizzardChaserGetUp) CLIP(BlizzardChaserLungeCatch)
#define SCENE_CLIPS(CLIP)                                                                                    \
    CLIP(Anim24) CLIP(Anim25) CLIP(Anim26) CLIP(Anim27) CLIP(BlizzardChaserScriptedBurn) CLIP(Anim29)
// clang-format on
#define CLIP_ROW(name) CY_CLIP("actor_403000", _gMineCavern##name##Clip, PARTS);
#define CLIP_POINTER(name) &_gMineCavern##name##Clip,
// Both lists are expanded twice, here to define the clips and below for the pointers to them, so a
// clip added to a list lands in both.
OWN_CLIPS(CLIP_ROW)
SCENE_CLIPS(CLIP_ROW)
AnimationSet* const _gClips[] = {OWN_CLIPS(CLIP_POINTER) nullptr, nullptr, nullptr, nullptr, nullptr, nullptr,
                                 SCENE_CLIPS(CLIP_POINTER)};
// Eighteen own clips take 0 to 17, six empty places 18 to 23, and the scenes' clips 24 to 29. This
// catches a clip too many or too few, but not two that have changed places.
static_assert(std::size(_gClips) == CLIP_SCENE_29 + 1);

constexpr ClipBlend _gBlends[] = {
    {0, 2, 5}, {1, 13, 8}, {1, 14, 8}, {1, 15, 8}, {2, 3, 3},  {4, 0, 5},  {5, 0, 5},  {12, 0, 5}, {6, 0, 5},
    {6, 2, 5}, {8, 0, 5},  {8, 2, 5},  {13, 0, 5}, {14, 0, 5}, {15, 0, 5}, {13, 1, 7}, {14, 1, 7}, {15, 1, 7},
};

/// Half of a flinch shows in its fore part.
constexpr s16 _gFlinchShares[] = {0, 2048, 2048, 2048, 2048, 2048, 2048, 2048, 2048, 2048, 2048};
constexpr TurnedJoint _gLookingJoints[] = {{CHEST, 3}, {3, 3}, {NECK, 2}};
constexpr TurnedJoint _gWaistJoints[] = {{10, -1}};

/// Since its first turn nothing follows where it looks and goes.
constexpr MixerSpec STIFF = {.clips = _gClips,
                             .blends = _gBlends,
                             .mixed = _gFlinchShares,
                             .slowdown = 3,
                             .mixedRate = 2 * ANIMATION_RATE_ONE,
                             .look = {.limit = 1280, .rate = 113},
                             .waist = {.limit = 512, .rate = 12}};
// Adds nothing but the joints. Clips, limits and rates are those of STIFF, so a change there
// reaches both.
constexpr MixerSpec _limber() {
    MixerSpec limber = STIFF;
    limber.look.joints = _gLookingJoints;
    limber.waist.joints = _gWaistJoints;
    return limber;
}
constexpr MixerSpec LIMBER = _limber();

/// Where two are passed at once, the last one is heard.
constexpr PoseCue _gCues[] = {
    {.clip = CLIP_PROWL, .pose = 33, .sound = 0x401E0002},
    {.clip = CLIP_PROWL, .pose = 44, .sound = 0x401E0001},
    {.clip = CLIP_WALK, .pose = 29, .sound = 0x401E0003},
    {.clip = CLIP_WALK, .pose = 23, .sound = 0x401E0004},
    {.clip = CLIP_LUNGE, .pose = 21, .sound = 0x401E0009},
    {.clip = CLIP_DROP, .pose = 13, .sound = 0x401E000D},
    {.clip = CLIP_TURN, .pose = 5, .sound = 0x401E0002},
    {.clip = CLIP_TURN, .pose = 10, .sound = 0x401E0001},
    {.clip = CLIP_GRAB_RUSH, .pose = 18, .sound = 0x401E0007},
    {.clip = CLIP_GRAB_RUSH, .pose = 15, .sound = 0x401E000C},
    {.clip = CLIP_12, .pose = 19, .sound = 0x401E0008},
    {.clip = CLIP_12, .pose = 18, .sound = 0x401E0007},
    {.clip = CLIP_12, .pose = 15, .sound = 0x401E000C},
    {.clip = CLIP_KNOCKDOWN, .pose = 15, .sound = 0x401E000E},
    {.clip = CLIP_LUNGE_CATCH, .pose = 8, .sound = 0x401E000B},
};

// By Attack: the lunge costs 30, the grab 20, the drop 25. No Attack names row 2, yet it has to
// stay, or the drop at 3 would move. The burnt rows below need the same order, since _take() swaps
// one table for the other.
constexpr DamageAttack _gAttacks[] = {{30, GAME_ACTOR_REACTION_SPARK_AND_PUFFS},
                                      {20, GAME_ACTOR_REACTION_SPARK_AND_PUFFS},
                                      {20, GAME_ACTOR_REACTION_SPARK_AND_PUFFS},
                                      {25}};
constexpr EnemyParams _gParams = {.attacks = _gAttacks,
                                  .hpMax = 500,
                                  .exp = 300,
                                  .bp = 200,
                                  .mp = 10,
                                  .critChance = 100,
                                  .buildupSteps = 6,
                                  .damageOverTimeChance = 100};
/// Once it has burnt.
constexpr DamageAttack _gBurntAttacks[] = {{20, GAME_ACTOR_REACTION_POISON},
                                           {12, GAME_ACTOR_REACTION_SPARK_AND_PUFFS},
                                           {12, GAME_ACTOR_REACTION_SPARK_AND_PUFFS},
                                           {18}};
// Its blows are weaker now, 20 instead of 30 for the lunge, but it has five times the hit points.
constexpr EnemyParams _gBurntParams = {.attacks = _gBurntAttacks,
                                       .hpMax = 2500,
                                       .exp = 500,
                                       .bp = 300,
                                       .mp = 30,
                                       .critChance = 100,
                                       .buildupSteps = 3,
                                       .damageOverTimeChance = 100,
                                       .damageOverTimeTicks = 20};

// --- Its bodies

constexpr s32 HIT_KEY = WORLD_COLLISION_KIND_ENEMY << 16 | 0x1E,
              GROUND_KEY = WORLD_COLLISION_KIND_ENEMY << 16 | 1;
// What her attacks can meet. These bodies share one key, and _update() switches them on and off
// together.
constexpr BodySpec _hitBody(Joint joint, u16 radius, s16 z = 0) {
    return {.list = WORLD_COLLISION_LIST_ENEMY_BODIES,
            .frame = joint,
            .pos = {0, 0, z, 0},
            .radius = radius,
            .key = HIT_KEY,
            .flags = WORLD_COLLISION_BODY_PAIR_ENABLED};
}
constexpr BodySpec _gTorso = _hitBody(TORSO, 1000), _gHind = _hitBody(HIND, 800, -256),
                   _gNeck = _hitBody(NECK, 800);
// It hangs on the root, and y grows downwards: centre 284 above the ground, radius 300, so it
// reaches 16 units below it.
constexpr BodySpec _gFeet = {.list = WORLD_COLLISION_LIST_ENEMY_BODIES,
                             .pos = {0, -284, 0, 0},
                             .radius = 300,
                             .key = GROUND_KEY,
                             .flags = WORLD_COLLISION_BODY_GRID_ENABLED};
// Feels for walls ahead. It ends 700 along z and has a radius of 300, so it reaches 1000; its
// underside stays 84 above the ground.
constexpr CapsuleSpec _gProbe = {.list = WORLD_COLLISION_LIST_ENEMY_BODIES,
                                 .ends = {{0, -384, 0, 0}, {0, -384, 700, 0}},
                                 .radii = {300, 300},
                                 .key = GROUND_KEY,
                                 .flags = WORLD_COLLISION_BODY_GRID_ENABLED};
constexpr CapsuleSpec _gHead = {.list = WORLD_COLLISION_LIST_ENEMY_BODIES,
                                .frame = HEAD,
                                .ends = {{0, 0, -1000, 0}, {0, 0, 400, 0}},
                                .radii = {512, 512},
                                .key = HIT_KEY,
                                .flags = WORLD_COLLISION_BODY_PAIR_ENABLED};

// Indexed by State, so the order has to be that of the enum. The assertion below checks only the
// number of rows.
constexpr StateFunc* _gStates[] = {
    hide,  playScene,       patrol,     watch,       turn,     chase, holdGrabbed,
    grab,  lunge,           holdLunged, retreat,     approach, drop,  holdDropped,
    prowl, lieInAmbush,     lieStunned, fall,        lie,      rise,  dissolve,
    burn,  dissolveInScene, smoulder,   takeHitDown,
};
static_assert(std::size(_gStates) == STATES);

// --- How it moves

/// Its head rolls into a turn, further and further while that lasts.
void _sway(const Task* task, Work& chaser) {
    // An example: while the look moves by 30 a frame, the target grows by 32 a frame and reaches
    // 640 after 20 of them. In the next it drops to 0 and starts again. Moving by 8 to 23 it grows
    // by only 2, and below 8 it goes back to 0.
    constexpr s32 LIMIT = 640, RATE = 48, SLOW = 8, FAST = 24;
    const s32 change = chaser.clips.look - chaser.lastLook, size = std::abs(change);
    // Kept from frame to frame, so the change is that of one frame only as long as this is called
    // in each.
    chaser.lastLook = chaser.clips.look;
    const s32 way = change < 0 ? -1 : 1, step = way * (size < FAST ? 2 : 32);
    s32 target = chaser.swayTarget;
    if (size < SLOW || target * way >= LIMIT) {
        target = 0;
    } else {
        // A turn the other way doesn't work off the old roll but starts from one step on the new
        // side.
        target = target * way < 0 ? step : target + step;
    }
    chaser.swayTarget = static_cast<s16>(std::clamp(target, -LIMIT, LIMIT));
    // The target may jump, the roll itself never changes by more than 48 a frame.
    chaser.sway = static_cast<s16>(chaser.sway + std::clamp(chaser.swayTarget - chaser.sway, -RATE, RATE));
    // With `replaces` 0 the roll is added to the pose of the clip, with 1 it takes its place. The
    // cleared stamp has the joint composed anew with its changed matrix.
    const auto roll = [task](s32 part, s32 angle, s32 replaces) {
        gfxRotMatrixZ(&partOf(task, part).coord, angle, replaces);
        partOf(task, part).composeStamp = 0;
    };
    // Joint 6 takes half and joint 7 three quarters: at 640 that is 320 and 480.
    roll(6, chaser.sway / 2, 0);
    roll(7, 3 * chaser.sway / 4, 0);
    roll(22, 0, 1); // its tail is straight
    roll(23, 0, 1);
}

} // namespace

void animate(Enemy* enemy, Task* task, Work& chaser) {
    // The clips come first, because they set the pose that the sway then rolls. When the mixer
    // reports true, the latch is emptied, so that poses passed before can sound again.
    if (clipMixerStep(chaser.clips, chaser.isStiff ? STIFF : LIMBER)) {
        chaser.cues = {};
    }
    if (!chaser.isStiff) {
        _sway(task, chaser);
    }
    playCues(enemy, task, _gCues, chaser.clips.main.clip, chaser.clips.main.context, chaser.cues,
             {.hasNoVoice = true, .countsSkipped = true});
}

void appear(Task* task, Work& chaser) {
    // Gives the lock back to _updateLock(), which leaves it alone as long as this is set.
    chaser.keepsLock = false;
    task->extra.tmd->flags = 0;
    tmdAllocPrimitiveBuffer(task->extra.tmd);
    setGridOn(chaser.feet.body, true);
}

void takeUp(Task* task, Work& chaser, Clip clip) {
    appear(task, chaser);
    // The state before may have left a flinch, another speed or a turned waist, and the new clip
    // would inherit them.
    chaser.clips.blendTo(clip);
    chaser.clips.isMixing = false;
    chaser.clips.rate = ANIMATION_RATE_ONE;
    chaser.clips.waistTarget = 0;
}

void turnBy(GfxCoord& root, s32 turn, s32 most) {
    // Limited both ways: with `most` at 50, a turn of 300 becomes 50 and one of -300 becomes -50.
    faceYaw(root, headingOf(root.coord) + std::clamp(turn, -most, most));
}

bool isAboveHer(const Task* task) {
    // The smaller y is the higher place.
    return rootOf(task).coord.t[1] < playerActorPlace().vy;
}

namespace {

// --- A frame

constexpr StateSet GONE = statesOf(IS_HIDDEN, DISSOLVES, DISSOLVES_IN_SCENE);

/// False when it does nothing in this frame.
bool _isRunning(Task* task, const Work& chaser) {
    constexpr s32 SHADOW = 384;
    u16& flags = task->extra.tmd->flags;
    const u8 control = gSceneCombatState.actorControl;
    // Hidden, it isn't drawn and doesn't run. Paused, as the last line tells, it stands still but
    // keeps its shadow and stays in sight.
    if (control == SCENE_COMBAT_ACTORS_HIDDEN) {
        flags = TMD_HIDDEN;
        return false;
    }
    // Its flags are cleared in each frame, which also brings it back after the scene had hidden
    // it. States in GONE look after their own flags.
    if (!chaser.isIn(GONE)) {
        const VECTOR3 place = placeOf(rootOf(task).workm);
        flags = 0;
        effectDrawGroundShadow(&place, SHADOW, gRoomEffectState->groundShadowShade);
    }
    return control != SCENE_COMBAT_ACTORS_PAUSED;
}

/// She can aim at it while it is near and nothing is in between. It looks for both in turns.
void _updateLock(Enemy* enemy, Task* task, Work& chaser) {
    constexpr s32 REACH = 9001;
    constexpr u8 LOCKABLE = WORLD_TARGET_KEEP_SCANNED | WORLD_TARGET_HIDE_HP;
    // Made lockable first and then taken back if one of the two checks has failed. Both answers
    // come from earlier frames. They are kept up to date even while the lock is left alone, so
    // they are ready when appear() gives it back.
    if (!chaser.keepsLock) {
        enemy->node.state.parts.flags = LOCKABLE;
        if (!chaser.isInSight || !chaser.isInReach) {
            worldTargetDisableNodeLockOn(&enemy->node);
        }
    }
    const VECTOR3 heroine = playerActorPlace();
    // Odd frames look for something in between, even ones measure the distance, so neither answer
    // is more than two frames old.
    if (gDisplayState.animFrame & 1) {
        chaser.isInSight = !isBlockedBetween(heroine, placeOf(inRoom(rootOf(task))));
    } else {
        chaser.isInReach = distanceTo(rootOf(task), heroine) < REACH;
    }
}

/// It may have carried her through a wall.
void _keepHerInCavern() {
    constexpr s32 FLOOR = 3;
    const Task* const player = gameGetTaskSlot(GAME_TASK_SLOT_PLAYER);
    // Nobody to keep while the player's task doesn't exist.
    if (!player) {
        return;
    }
    GfxCoord& root = rootOf(player);
    root.coord.t[0] = std::clamp(root.coord.t[0], 250, 18300);
    // Only downwards is there a limit, as y grows that way. A hold may lift her as high as it
    // likes.
    root.coord.t[1] = std::min(root.coord.t[1], FLOOR);
    root.coord.t[2] = std::clamp(root.coord.t[2], -400, 8800);
    root.composeStamp = 0;
}

/// It is faster than its feet are wide, and would run through rock. Walls still turn it: it stays within
/// their reach.
void _keepInCavern(const Task* task, const Work& chaser) {
    constexpr s32 WEST = 200, EAST = 18400, SOUTH = -300, NORTH = 9050;
    constexpr s32 RIDGE_WEST = 2800, RIDGE_EAST = 15800, RIDGE_SOUTH = 3700, RIDGE_NORTH = 5100;
    // In these states its place isn't a matter of walking. Hanging above the middle of the ring,
    // for one, it is within the ridge's rectangle and would be pushed out sideways.
    if (chaser.isIn(GONE | statesOf(PLAYS, LIES_IN_AMBUSH, DROPS, HOLDS_DROPPED, BURNS, SMOULDERS))) {
        return;
    }
    GfxCoord& root = rootOf(task);
    s32& x = root.coord.t[0];
    s32& z = root.coord.t[2];
    x = std::clamp(x, WEST, EAST);
    z = std::clamp(z, SOUTH, NORTH);
    // The signed ways to the four edges of the ridge, the two along x first. It is inside when
    // west and south are negative and the other two positive; on an edge it counts as outside.
    const s32 ways[] = {RIDGE_WEST - x, RIDGE_EAST - x, RIDGE_SOUTH - z, RIDGE_NORTH - z};
    if (ways[0] < 0 && ways[1] > 0 && ways[2] < 0 && ways[3] > 0) {
        // Leaves by the nearest edge. At x 3000, z 4400 the ways are -200, 12800, -700 and 700, so
        // x becomes 2800. Between equal ones the first wins: at x 9300, z 4400 it goes south to
        // 3700. The first two places belong to x, which is how the next line chooses.
        const auto* const out = std::ranges::min_element(ways, {}, [](s32 way) { return std::abs(way); });
        (out - ways < 2 ? x : z) += *out;
    }
    root.composeStamp = 0;
}

// A body with contacts of its own has to be added here, or its old contacts would be met again in
// the next frame.
void _clearContacts(Work& chaser) {
    for (WorldCollisionContact* const contacts :
         {chaser.torso.contacts, chaser.hind.contacts, chaser.neck.contacts, chaser.feet.contacts,
          chaser.probe.contacts, chaser.head.contacts}) {
        worldCollisionClearContacts(contacts);
    }
}

void _update(Enemy* enemy, Task* task) {
    Work& chaser = workOf<Work>(task);
    rootOf(task).composeStamp = 0;
    relight(enemy, task);
    rootOf(task).composeStamp = 0;
    // Contacts are dropped even when nothing runs, so that hits from a pause don't count once it
    // is over.
    if (!_isRunning(task, chaser)) {
        _clearContacts(chaser);
        return;
    }
    // Before the state runs: if a hit changes the state, the new one begins in this very frame,
    // with isNew set. A change made by the state function itself shows only in the next frame.
    takeHits(enemy, task, chaser);
    chaser.isNew = chaser.state != chaser.previousState;
    // Has to be noted before the call, as the state may change in it. restart() puts -1 here, so
    // that even the same state counts as new.
    chaser.previousState = chaser.state;
    _gStates[chaser.state](enemy, task, chaser);

    // Judged by the state as it is after the call, so it can't be touched from the frame in which
    // it is gone or burns.
    const bool isTouchable = !chaser.isIn(GONE | statesOf(BURNS));
    for (WorldCollisionBody* const body :
         {&chaser.torso.body, &chaser.hind.body, &chaser.neck.body, &chaser.head.body}) {
        setBodyOn(*body, isTouchable);
    }
    // The torso, with a radius of 1000 against 300 of the feet, meets the walls only while it is
    // being knocked down.
    setGridOn(chaser.torso.body, chaser.state == IS_KNOCKED_DOWN);
    _updateLock(enemy, task, chaser);
    // After the state, so that she follows to where it has moved in this frame.
    driveHold(enemy, task, chaser);
    drawGlow(task, chaser);
    // Hits and states have read the contacts by now. What gathers from here on belongs to the next
    // frame.
    _clearContacts(chaser);
    // Last, because the state and the hold may have moved both of them out of bounds.
    _keepInCavern(task, chaser);
    _keepHerInCavern();
}

// --- What scripts tell it

void _take(Enemy* enemy, const EnemyParams& params) {
    // The enemy keeps the pointer, so the parameters have to be static. It always comes with full
    // hit points, whatever was left before.
    enemy->param = &params;
    enemy->hpMax = params.hpMax;
    enemy->hp = static_cast<s16>(params.hpMax);
}

void _play(Enemy* enemy, Work& chaser, Clip clip) {
    worldCoordSetActorColorMode(enemy, ACTOR_COLOR_PLAIN);
    enemy->reactionFlags = 0;
    // Set directly instead of through blendTo(), which takeUp() uses for its hunting clips.
    chaser.clips.main.clip = clip;
    // A scene may ask for the same clip twice, and become() wouldn't start it again.
    chaser.restart(PLAYS);
}

void _startHunt(Enemy* enemy, const Task* task, Work& chaser) {
    chaser.restart(TURNS);
    // It sets out towards cell 9 and watches the other way.
    chaser.patrolWay = chaser.turnWay = 1;
    chaser.watchWay = -1;
    // Hunting after it has burnt, it starts with 2500 fresh hit points. On its first hunt it keeps
    // those it has.
    if (task->extra.tmd->texturePageOffset == BURNT_PAGE) {
        enemy->reactionFlags = 0;
        _take(enemy, _gBurntParams);
    }
}

void _playBurnt(const Task* task, Work& chaser, State state) {
    // The looks come first and stay: the burnt page is also how _startHunt() knows its second
    // life.
    lookBurnt(task);
    chaser.restart(state);
}

// False for a command it doesn't know, which the sender gets back as 0.
bool _obey(Enemy* enemy, const Task* task, Work& chaser, u16 command) {
    switch (command) {
    case BLIZZARD_CHASER_HIDES:
        enemy->hp = 0;
        // If it is hidden already, nothing begins anew.
        chaser.become(IS_HIDDEN);
        return true;
    case BLIZZARD_CHASER_PLAYS_24:
        // _play() clears its reactions and _take() then fills its hit points. The two don't depend
        // on each other's order.
        _play(enemy, chaser, CLIP_SCENE_24);
        _take(enemy, _gParams);
        return true;
    case BLIZZARD_CHASER_PLAYS_25:
        _play(enemy, chaser, CLIP_SCENE_25);
        _take(enemy, _gParams);
        return true;
    // The stronger ones differ only in the parameters, so a hunt that follows is fought with
    // those.
    case BLIZZARD_CHASER_PLAYS_26_STRONGER:
        _play(enemy, chaser, CLIP_SCENE_26);
        _take(enemy, _gBurntParams);
        return true;
    case BLIZZARD_CHASER_PLAYS_25_STRONGER:
        _play(enemy, chaser, CLIP_SCENE_25);
        _take(enemy, _gBurntParams);
        return true;
    // This scene and the one in the dark leave parameters and hit points as they are.
    case BLIZZARD_CHASER_PLAYS_27:
        _play(enemy, chaser, CLIP_SCENE_27);
        return true;
    case BLIZZARD_CHASER_PLAYS_24_IN_THE_DARK:
        _play(enemy, chaser, CLIP_SCENE_24);
        return true;
    case BLIZZARD_CHASER_BURNS:
        _playBurnt(task, chaser, BURNS);
        return true;
    case BLIZZARD_CHASER_DISSOLVES:
        _playBurnt(task, chaser, DISSOLVES);
        return true;
    case BLIZZARD_CHASER_DISSOLVES_SOONER:
        _playBurnt(task, chaser, DISSOLVES_IN_SCENE);
        return true;
    case BLIZZARD_CHASER_SMOULDERS:
        _playBurnt(task, chaser, SMOULDERS);
        return true;
    case BLIZZARD_CHASER_HUNTS:
        _startHunt(enemy, task, chaser);
        return true;
    }
    return false;
}

s32 _applyCommand(Task* task, const ActorCommand& command) {
    Work& chaser = workOf<Work>(task);
    // Noted before the context is compared, so it also holds a command that isn't obeyed.
    chaser.command = command.command;
    return command.context.key == blizzardChaserCommand({}).context.key &&
           _obey(enemyOf(task), task, chaser, command.command);
}

// Unlike _play() this leaves its colour and its reactions alone, and the hit points too.
s32 _playAnimation(Task* task, const AnimationPlayRequest& request) {
    Work& chaser = workOf<Work>(task);
    chaser.clips.main.clip = static_cast<s16>(request.animationId);
    chaser.restart(PLAYS);
    return 0;
}

s32 _setVisibility(Task* task, u32 mode) {
    // Only hiding changes the state. Showing the model doesn't wake it: for that it needs a
    // command or a clip.
    if (actorSetVisibility(task, mode) && mode != ACTOR_DRAW_SHOW) {
        workOf<Work>(task).become(IS_HIDDEN);
    }
    return 0;
}

constexpr TaskMessageEntry _gMessages[] = {
    {ACTOR_MESSAGE_SET_MODEL_DRAW, onMessage<_setVisibility>},
    {ACTOR_MESSAGE_IS_PRESENT, onMessage<actorMsgIsPresentUntilHidden>},
    {ACTOR_MESSAGE_PLACE, onMessage<actorMsgPlaceYawFirst<Work>>},
    {ACTOR_COMMAND_MESSAGE_APPLY, onMessage<_applyCommand>},
    {ACTOR_MESSAGE_PLAY_ANIMATION, onMessage<_playAnimation>},
    {TASK_MESSAGE_TABLE_END, nullptr},
};

// --- The states of its task

void _begin(Enemy* enemy, Task* task, Work& chaser) {
    // If the task goes away while it holds her, this lets her go.
    task->release = holdRelease<Work>;
    // The battle is its room's.
    enemyBegin(enemy, task, _gParams,
               {.frame = CHEST,
                .contacts = chaser.torso.contacts,
                .lockState = WORLD_TARGET_NOT_LOCKABLE,
                .isOutOfBattle = true});
    // The mixer that animate() picks as long as it isn't stiff. One frame is played before the
    // bodies are linked, so the joints they hang on have a pose.
    chaser.clips.start(LIMBER, task, CLIP_INITIAL);
    animate(enemy, task, chaser);
    linkBody(task, chaser.torso, _gTorso);
    linkBody(task, chaser.hind, _gHind);
    linkBody(task, chaser.neck, _gNeck);
    linkBody(task, chaser.feet, _gFeet);
    linkCapsule(task, chaser.probe, _gProbe);
    linkCapsule(task, chaser.head, _gHead);
    // Targets destroyed before it came are no news to it.
    chaser.targetsDestroyed = gameFlagGetNibble(GAME_FLAG_MINE_CAVERN_TARGETS_DESTROYED);
    task->msgTable = _gMessages;
    rootOf(task).parent = &gGfxViewCoord;
    relight(enemy, task);
    // It begins as not lockable, and _updateLock() mustn't change that before appear() is called.
    chaser.keepsLock = true;
    chaser.patrolWay = chaser.watchWay = -1;
    chaser.state = APPROACHES;
    // No state has this number, so the first update treats the approach as new.
    chaser.previousState = -1;
}

// By the task's state: spawn, update, destroy.
constexpr EnemyTaskFunc _gTaskStates[] = {creatureSpawn<Work, _begin>, _update, enemyDestroy};

} // namespace

} // namespace actor_403000

TaskDesc gActor403000TaskDesc =
    unseenAtFirst(creatureRow<actor_403000::_gTaskStates>(&actor_403000::_gMineCavernBlizzardChaserBody));
