// The cafeteria's stranger: what it is, what happens in each of its frames, and what scripts tell it.
#include "stages/meridane/actors/cafeteria_boss_stranger/cafeteria_boss_stranger.h"

#include "gameplay/combat/combat.h"
#include "gameplay/effects/effect_draw.h"
#include "main/frame/displaymode.h"
#include "main/tasks/is_here.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/on_message.h"
#include "main/tasks/session.h"
#include "shared/clips/clip_table.h"
#include "shared/hits/death.h"
#include "shared/kit/creature_messages.h"
#include "shared/kit/creature_states.h"
#include "shared/kit/joints.h"
#include "shared/moves/contact.h"
#include "stages/meridane/actors/cafeteria_boss_stranger/boss.h"
#include "stages/meridane/meridane_areas.h"
#include "vantic/libgte.h"

#include <cstdio>

using namespace cafeteria_boss;

// Numbers 0 to 3 of the animation requests. _lie() and _lurk() also show number 0 and _idle()
// number 1, so an order that exchanges a clip here changes those states too.
s16 cafeteria_boss::gSceneClips[] = {CLIP_COLLAPSES, CLIP_SLUMPS, CLIP_RISES, CLIP_FALLS};

namespace {

CY_MODEL("lesser_stranger", _gMeridaneCafeteriaBossStrangerBody, PARTS);
CLIP_LIST(_gClips, "cafeteria_boss_stranger", PARTS, //
          _gMeridaneCafeteriaBossStrangerWalkClip, _gMeridanePatioStrangerWait1Clip, _gStrangerStrikeClip,
          _gStrangerOddAlertClip, _gStrangerOddFlinchClip, _gStrangerOddDownFrontClip,
          _gMeridaneCafeteriaBossStrangerCommand9Clip, _gStrangerDownBackClip,
          gMeridaneCafeteriaBossStrangerCollapseClip, gStrangerLesserIdleClip,
          gMeridaneCafeteriaBossStrangerFollowUp3Clip, gMeridaneCafeteriaExtraAnim6Clip,
          gMeridaneCafeteriaExtraAnim7Clip);
// Clip numbers begin at 1, so the 13 clips named above belong to a CLIPS of 14. A clip added on
// one side alone stops the build.
static_assert(std::size(_gClips) == CLIPS);

// --- How its clips go over into each other, and what they set off

constexpr ClipBlend _gBlends[] = {
    {CLIP_WALKS, CLIP_STRIKES, 4},     {CLIP_WALKS, CLIP_STRIKES_IN_RAGE, 4}, {CLIP_WALKS, CLIP_NOTICES, 8},
    {CLIP_STRIKES, CLIP_WALKS, 3},     {CLIP_STRIKES_IN_RAGE, CLIP_WALKS, 3}, {CLIP_NOTICES, CLIP_WALKS, 12},
    {CLIP_COLLAPSES, CLIP_NOTICES, 9}, {CLIP_COLLAPSES, CLIP_LIES, 6},
};
constexpr PoseCue _gCues[] = {
    {.clip = CLIP_WALKS, .pose = 38, .sound = SOUND_STEP_1},
    {.clip = CLIP_WALKS, .pose = 51, .sound = SOUND_STEP_2},
    {.clip = CLIP_STRIKES, .pose = 11, .sound = SOUND_STRIKES},
    {.clip = CLIP_STRIKES_IN_RAGE, .pose = 9, .sound = SOUND_STRIKES},
    {.clip = CLIP_NOTICES, .pose = 4, .sound = SOUND_NOTICES},
};

// A flinch shows down to its arms.
constexpr s16 FLINCH = 4096 - 2936;
// 1160 of 4096, a little over a quarter, for joints 1 to 10. Joint 0 takes no part.
constexpr s16 _gFlinchShares[] = {0,      FLINCH, FLINCH, FLINCH, FLINCH, FLINCH,
                                  FLINCH, FLINCH, FLINCH, FLINCH, FLINCH};
constexpr TurnedJoint _gLookingJoints[] = {{HEAD, 1}, {NECK, 4}};
constexpr MixerSpec _gMixer = {.clips = _gClips,
                               .blends = _gBlends,
                               .mixed = _gFlinchShares,
                               .slowdown = 3,
                               .mixedRate = 3 * ANIMATION_RATE_ONE,
                               .look = {.joints = _gLookingJoints, .limit = 1024, .rate = 256}};

// --- Its numbers

constexpr DamageAttack _gAttacks[] = {{.power = 18, .reaction = GAME_ACTOR_REACTION_SPARK_AND_PUFFS},
                                      {.power = 15, .reaction = GAME_ACTOR_REACTION_SPARK_AND_PUFFS}};
constexpr EnemyParams _gParams = {
    .attacks = _gAttacks,
    .hpMax = 350,
    .exp = 300,
    .bp = 200,
    .mp = 30,
    .critChance = 100,
    .buildupSteps = 4,
    .damageOverTimeChance = 100,
};

constexpr s32 KEY = WORLD_COLLISION_KIND_ENEMY << 16;
constexpr BodySpec _gBody = {.list = WORLD_COLLISION_LIST_ENEMY_BODIES,
                             .pos = {0, -700, 400, 0},
                             .radius = 330,
                             .key = KEY,
                             .flags = WORLD_COLLISION_BODY_PAIR_ENABLED};
constexpr BodySpec _gFeet = {.list = WORLD_COLLISION_LIST_ENEMY_BODIES,
                             .pos = {0, -292, 0, 0},
                             .radius = 420,
                             .key = KEY | 13,
                             .flags = WORLD_COLLISION_BODY_GRID_ENABLED | WORLD_COLLISION_BODY_PAIR_ENABLED};
// Hangs on the neck and so moves with the blow. _attack() switches it on for the poses that hurt.
constexpr BodySpec _gStrike = {
    .list = WORLD_COLLISION_LIST_ENEMY_ATTACKS, .frame = NECK, .radius = 512, .attack = _gAttacks};

// What its placement tells, four bits each: how large and fast it is, how far it sees, how far it walks.
struct Build {
    s8 pace;
    s16 scale, walkStep;
};
// A scale of 4096 is the model's own size, so 4500 is about 1.1 times and 6500 about 1.6 times as
// large. The last row has a step of 0 and so patrols without getting anywhere.
constexpr Build _gBuilds[] = {{20, 4096, 10}, {16, 4500, 8}, {16, 6500, 14}, {0, 4096, 0}};
constexpr struct { s16 ahead, around; } _gSight[] = {{3000, 500}, {4000, 1000}, {6000, 2000}, {8000, 2000}};
constexpr s16 _gPatrolLengths[] = {1500, 3000, 4000, 5000};

template <typename Row, size_t ROWS> const Row& _chosen(const Row (&rows)[ROWS], const Task* task, s32 bit) {
    // Numbers past the last row take the last one. 0x1210 gives build 1 at bit 4 (scale 4500),
    // sight 2 at bit 8 (6000 ahead, 2000 around) and patrol 1 at bit 12 (3000); a 9 in any of them
    // would give row 3.
    return rows[std::min<size_t>(task->spawnArg1.unsignedValue >> bit & 15, ROWS - 1)];
}

// --- Scripts

s32 _playScene(Work& boss, s16 clip) {
    boss.clips.restart(clip);
    boss.restart(PLAYS_SCENE);
    return 1;
}

/// Some lay it down for good, also for her next visit.
s32 _playAnimation(Task* task, const AnimationPlayRequest& request) {
    constexpr s32 LIES_DOWN = 0, FALLS_SHOT = 4;
    constexpr u8 CORPSE = 1;
    Work& boss = workOf<Work>(task);
    const s32 number = request.animationId;
    if (number == LIES_DOWN || number == FALLS_SHOT) {
        creatureSaveCorpse(enemyOf(task), CORPSE);
    }
    // 4 is taken out before the table is read, so the index stays within 0 to 3. A number it
    // doesn't know starts its present clip again, still as a scene.
    const bool isKnown = number >= 0 && number <= FALLS_SHOT;
    _playScene(boss, number == FALLS_SHOT ? s16{CLIP_FALLS_SHOT}
                     : isKnown            ? gSceneClips[number]
                                          : boss.clips.main.clip);
    return 0;
}

s32 _setModelDraw(Task* task, u32 mode) {
    if (mode == ACTOR_DRAW_SHOW) {
        task->extra.tmd->flags = 0;
    } else if (mode <= ACTOR_DRAW_SHOW_AS_IT_IS) {
        task->extra.tmd->flags = TMD_HIDDEN;
        // Without this state _isRunning() would clear the flag in the next running frame.
        workOf<Work>(task).state = IS_HIDDEN;
    }
    return 0;
}

s32 _isPresent(Task* task) {
    Enemy* const enemy = enemyOf(task);
    if (enemy->hp > 0) {
        return 1;
    }
    Work& boss = workOf<Work>(task);
    // Once it is beaten, being asked takes the red and the rage off it, so later scenes show it in
    // its usual colours.
    boss.redness = 0;
    boss.isEnraged = false;
    enemy->reactionFlags = 0;
    return 0;
}

s32 _place(Task* task, const ActorTransform& place) {
    const s32 yaw = actorPlaceRecorded(task, place, false);
    faceScaled(rootOf(task), yaw, workOf<Work>(task).walker.scale);
    return 1;
}

/// Who plays a clip by an order finds it under that number later.
constexpr struct SceneOrder {
    Order order;
    // The number is a row of gSceneClips, so 0 to 3. ORDER_SLUMP, for one, puts CLIP_SLUMPS under
    // 3, and a later request for animation 3 shows that in place of CLIP_FALLS.
    s16 number, clip;
} _gSceneOrders[] = {
    {ORDER_COLLAPSE, 1, CLIP_COLLAPSES},     {ORDER_FALL_SHOT, 2, CLIP_COLLAPSES},
    {ORDER_SLUMP, 3, CLIP_SLUMPS},           {ORDER_RISE, 0, CLIP_RISES},
    {ORDER_FLINCH_SHOT, 1, CLIP_FALLS_SHOT}, {ORDER_SETTLE, 3, CLIP_SLUMPS},
};

s32 _obey(Task* task, const ActorCommand& command) {
    Work& boss = workOf<Work>(task);
    // Noted before anything else: _wasTold() asks for it when the scene's state runs, to add the
    // wounds.
    boss.lastCommand = command;
    // Asked for before the test below, which turns away what doesn't share ORDER_START's context.
    // This is no restart: one that lurks already goes on lurking.
    if (command.context.key == ORDER_LURK.context.key && command.command == ORDER_LURK.command) {
        boss.state = LURKS;
        return 1;
    }
    if (command.context.key != order(ORDER_START).context.key) {
        return 0;
    }
    switch (command.command) {
    case ORDER_START:
        boss.restart(WAITS_FOR_FIGHT);
        return 1;
    case ORDER_BURN:
        boss.restart(BURNS);
        return 1;
    case ORDER_TWITCH:
        return _playScene(boss, CLIP_TWITCHES);
    }
    for (const SceneOrder& row : _gSceneOrders) {
        if (row.order == command.command) {
            gSceneClips[row.number] = row.clip;
            return _playScene(boss, row.clip);
        }
    }
    return 0;
}

s32 _fight(Task* task) {
    sceneAcquireBattleRef(0);
    workOf<Work>(task).state = NOTICES;
    return 1;
}

constexpr TaskMessageEntry _gMessages[] = {
    {ACTOR_MESSAGE_PLAY_ANIMATION, onMessage<_playAnimation>},
    {ACTOR_MESSAGE_SET_MODEL_DRAW, onMessage<_setModelDraw>},
    {ACTOR_MESSAGE_IS_PRESENT, onMessage<_isPresent>},
    {ACTOR_MESSAGE_PLACE, onMessage<_place>},
    {ACTOR_COMMAND_MESSAGE_APPLY, onMessage<_obey>},
    {MESSAGE_FIGHT, onMessage<_fight>},
    {TASK_MESSAGE_TABLE_END, nullptr},
};

// --- It comes

/// It patrols from where it stands to a place ahead and to its right, and back.
void _layPatrol(const GfxCoord& root, Work& boss, s32 length) {
    constexpr s32 TURN = 1892;
    // Static, because the walker still reads it after this has returned.
    static constexpr u8 BACK_AND_FORTH[] = {0, 1, ROUTE_END};
    const VECTOR3 from = placeOf(root.coord);
    const s32 yaw = headingOf(root.coord) + TURN;
    boss.patrol[0] = {static_cast<s16>(from.vx), static_cast<s16>(from.vz)};
    // rsin and rcos give 4096ths, hence the shift. The added 1892 is about 166 degrees: heading 0
    // with a length of 3000 leads about 710 along x and -2910 along z.
    boss.patrol[1] = {static_cast<s16>(from.vx + (rsin(yaw) * length >> 12)),
                      static_cast<s16>(from.vz + (rcos(yaw) * length >> 12))};
    std::printf("emc_m->tsv[%d]( %d, %d, %d )\n", 1, boss.patrol[1].x, from.vy, boss.patrol[1].z);
    boss.walker.points = boss.patrol;
    boss.walker.round = BACK_AND_FORTH;
}

State _firstState(const Enemy* enemy, const Task* task) {
    constexpr s32 IS_THERE_ONCE_SAVED = 1, NEVER_THERE = 3, IS_IDLE = 4;
    const s32 variant = task->spawnArg1.unsignedValue >> 16 & 15;
    // These two and IS_IDLE come before spawnState, so a saved corpse changes nothing for them.
    // Variants without a name here patrol, unless it was saved as lying.
    if (variant == WAITS_HIDDEN || variant == NEVER_THERE) {
        return IS_HIDDEN;
    }
    if (variant == IS_IDLE) {
        return IDLES;
    }
    return enemy->spawnState ? LIES_AS_SAVED : variant == IS_THERE_ONCE_SAVED ? IS_HIDDEN : PATROLS;
}

/// The picture stands still again.
void _release(Task* task) {
    displaySetShakeY(0);
    creatureRelease<Work>(task);
}

void _begin(Enemy* enemy, Task* task, Work& boss) {
    task->release = _release;
    enemyBegin(enemy, task, _gParams,
               {.frame = NECK,
                .contacts = boss.body.contacts,
                .lockState = WORLD_TARGET_NOT_LOCKABLE | WORLD_TARGET_HIDE_HP,
                .isOutOfBattle = true});
    enemy->reactionFlags = 0;
    task->msgTable = _gMessages;

    GfxCoord& root = rootOf(task);
    root.parent = &gGfxViewCoord;
    const Build& build = _chosen(_gBuilds, task, 4);
    faceScaled(root, headingOf(root.coord), build.scale);
    // Has to come before _layPatrol(): the whole walker is replaced here, and its points and round
    // would be lost.
    boss.walker = {.turnLimit = 32, .scale = build.scale};
    boss.pace = build.pace;
    boss.walkStep = build.walkStep;
    boss.seesAhead = _chosen(_gSight, task, 8).ahead;
    boss.seesAround = _chosen(_gSight, task, 8).around;
    _layPatrol(root, boss, _chosen(_gPatrolLengths, task, 12));

    linkBody(task, boss.feet, _gFeet);
    // The root's scale also stretches this offset, so it is divided out: at 6500 it becomes -184,
    // which comes to about -292 again in the world. linkBody() goes first, or it would put back
    // the place from _gFeet.
    boss.feet.body.pos.vy = static_cast<s16>(_gFeet.pos.vy * 4096 / build.scale);
    linkBody(task, boss.body, _gBody);
    linkBody(task, boss.strike, _gStrike);
    boss.hitEffect = {.coord = &partOf(task, HIPS), .spawnArgLo = 256, .spawnArgHi = 3};
    boss.clips.start(_gMixer, task, CLIP_WALKS);
    // One step gives it a pose before its first frame. animate() would play cues as well.
    clipMixerStep(boss.clips, _gMixer);
    // previousState becomes -1, so whichever state this is, the first running frame takes it as
    // new.
    boss.restart(_firstState(enemy, task));
    relight(enemy, task);
}

// --- Its frame

void _drawShadow(const Task* task) {
    constexpr s32 SIZE = 640;
    const VECTOR3 place = placeOf(rootOf(task).workm);
    effectDrawGroundShadow(&place, SIZE, gRoomEffectState->groundShadowShade);
}

/// False when it does nothing in this frame.
bool _isRunning(Task* task, const Work& boss) {
    const u8 control = gSceneCombatState.actorControl;
    if (control == SCENE_COMBAT_ACTORS_HIDDEN) {
        task->extra.tmd->flags = TMD_HIDDEN;
        return false;
    }
    // These two keep flags of their own. The others are shown again in each running frame, which
    // also ends a hiding by the scene's control.
    if (!boss.isIn(IS_HIDDEN, BURNS)) {
        if (control == SCENE_COMBAT_ACTORS_RUNNING) {
            task->extra.tmd->flags = 0;
        }
        _drawShadow(task);
    }
    // Paused, it still stands there with its shadow, while its state, its hits and its clips wait.
    return control != SCENE_COMBAT_ACTORS_PAUSED;
}

/// The picture jumps twice.
void _shakeFloor(Work& boss) {
    constexpr s16 FRAMES = 4;
    if (boss.floorShakes) {
        // Frames 1 to 4 give 1, 0, 1, 0, so the last one leaves the picture level.
        displaySetShakeY(boss.floorShakes & 1);
        boss.floorShakes = boss.floorShakes == FRAMES ? s16{0} : static_cast<s16>(boss.floorShakes + 1);
    }
}

void _redden(Work& boss) {
    s32(&light)[3] = boss.light.colors.t;
    // Red loses two thirds of what green and blue lose: with the rage's full 2067, that is 1378.
    light[0] -= 2 * boss.redness / 3;
    light[1] -= boss.redness;
    light[2] -= boss.redness;
}

void _update(Enemy* enemy, Task* task) {
    Work& boss = workOf<Work>(task);
    rootOf(task).composeStamp = 0;
    relight(enemy, task);
    if (_isRunning(task, boss)) {
        // Compared before the state runs, so a change made further down, by the state itself or by
        // a hit, begins in the next running frame with isNew set.
        boss.isNew = boss.state != boss.previousState;
        boss.previousState = boss.state;
        gStates[boss.state](enemy, task, boss);
        _shakeFloor(boss);
        // After the state, so that what a hit makes of boss.state wins over the state's own
        // choice.
        takeHits(enemy, task, boss);
        if (enemy->hp <= 0 && gPlayerStatus.hp <= 0) {
            enemy->hp = 1; // she has lost, whoever fell first
        }
        setBodyOn(boss.body.body, !boss.isOutOfPlay());
        setBodyOn(boss.feet.body, !boss.isOutOfPlay());
    }
    _redden(boss);
    // Also in frames where it stands still, or old contacts would count when it goes on.
    worldCollisionClearContacts(boss.body.contacts);
    worldCollisionClearContacts(boss.feet.contacts);
    worldCollisionClearContacts(boss.strike.contacts);
}

constexpr EnemyTaskFunc _gTaskStates[] = {creatureSpawn<Work, _begin>, _update};

} // namespace

const PoseCue* cafeteria_boss::animate(const Enemy* enemy, const Task* task, Work& boss) {
    if (clipMixerStep(boss.clips, _gMixer)) {
        boss.cues = {};
    }
    // Cues come from the main clip alone: a flinch mixed in sets nothing off.
    const ClipRig& main = boss.clips.main;
    return playCues(enemy, task, _gCues, main.playing, main.context, boss.cues);
}

void cafeteria_boss::walk(Task* task, Work& boss) {
    GfxCoord& root = rootOf(task);
    routeWalk(root, boss.walker);
    // It moves first and is put right afterwards. Either way the feet do the touching, so their
    // body must be on the grid; _appear() sees to that.
    if (isHere(STAGE_MERIDANE, area::MeridanePatio)) {
        followFloor(root, boss.feet);
    } else {
        pushOffWalls(root, boss.feet);
    }
}

TaskDesc gCafeteriaBossStrangerTaskDesc = creatureRow<_gTaskStates>(&_gMeridaneCafeteriaBossStrangerBody);
