/*
 * Runs the boss as a task: one state builds it, the next steps it frame by frame. In a frame the
 * function of the current mode acts first; then the boss moves, reacts, takes hits, plays its clip
 * and is shown. The modes, the attacks and the children share one `Boss` in the task's work
 * memory. Scenes steer it from outside by numbered commands. `become` changes the mode and `reset`
 * clears what an attack has left behind; `fightOn` does both, in that order.
 */
#include "actors/actor_403600/flying_boss.h"

#include "actors/actor_303600/actor_303600.h"
#include "actors/bosses.h"
#include "gameplay/combat/object_fields.h"
#include "gameplay/effects/effect.h"
#include "gameplay/heroine/pad_input.h"
#include "gameplay/light/lights.h"
#include "main/frame/display.h"
#include "main/frame/displaymode.h"
#include "main/memory/random.h"
#include "main/sound/sound.h"
#include "main/tasks/on_message.h"
#include "main/tasks/session.h"
#include "main/tasks/task.h"
#include "main/tasks/task_rows.h"
#include "port/assets/asset_rows.h"
#include "shared/kit/creature_messages.h"
#include "shared/kit/creature_states.h"
#include "shared/kit/own_sounds.h"
#include "shared/scene/heroine.h"
#include "vantic/libgpu.h"
#include "vantic/libgte.h"

#include <algorithm>

CY_MODEL_FLAT("yrel_body", gActor403600YrelBody, actor_403600::PARTS);

namespace actor_403600 {

// The rows stand in the order of `Attack`, which is their index: the slam does 74 and nothing
// else, the drain 74 with silence.
const DamageAttack attacks[ATTACKS] = {
    {35}, {25, GAME_ACTOR_REACTION_PARALYSIS}, {74}, {74, GAME_ACTOR_REACTION_SILENCE}, {35}};

namespace {

constexpr EnemyParams _gActor403600BossParams = {.attacks = attacks,
                                                 .hpMax = 6000,
                                                 .exp = 5000,
                                                 .bp = 10000,
                                                 .mp = 100,
                                                 .critChance = 100,
                                                 .buildupSteps = 7,
                                                 .damageOverTimeChance = 100,
                                                 .damageOverTimeTicks = 4};

constexpr BodySpec _gFloorProbe = {
    .list = WORLD_COLLISION_LIST_ENEMY_ATTACKS, .frame = MIDDLE, .pos = {0, 2000, 0, 0}, .radius = 100};

// --- It begins, and ends

constexpr s32 SOUNDS_OF_ROOM = 0x50000000;

// Undoes what the boss has changed outside itself: muted sounds, the heroine in its hold, a
// shifted picture and, if it was dying, the locked pad. The boss's own release comes last, as the
// lines before still read its state.
void _release(Task* task) {
    Boss& boss = workOf<Boss>(task);
    muteSounds(SOUNDS_OF_ROOM, boss.hasMutedRoom, false);
    letHerGo(boss.victim);
    if (boss.shakeFrames) {
        displaySetShakeY(0);
    }
    if (boss.mode == DIES) {
        padInputChangeSuppression(PAD_INPUT_SUPPRESSION_CLEAR, PAD_INPUT_SUPPRESS_GAMEPLAY);
    }
    creatureRelease<Boss>(task);
}

/// What Oskvar's other parts had left makes it stronger.
void _addHitPoints(Enemy* enemy) {
    // If the other parts had 8000 left, it starts with 6000 + 6000 = 12000. The sum is capped
    // because `hp` holds 16 bits with a sign.
    const s32 hp = _gActor403600BossParams.hpMax + gGameSession->bossPartsHpSum * 75 / 100;
    enemy->hp = static_cast<s16>(std::min(hp, 0x7FFF));
    enemy->hpMax = static_cast<u16>(enemy->hp);
}

void _hide(Enemy* enemy, Boss& boss) {
    boss.look = TMD_HIDDEN;
    worldTargetDisableNodeLockOn(&enemy->node);
}

// --- Its frame

void _react(Enemy* enemy, Task* task, Boss& boss) {
    constexpr s16 STUN_FRAMES = 210, IS_SAFE_FROM = 499;
    constexpr s32 PART_OF_POISON = 5;
    if (takeReaction(enemy, ENEMY_REACTION_STAGGERED)) {
        become(boss, STAGGERS);
    }
    if (takeReaction(enemy, ENEMY_REACTION_BUILDUP)) {
        become(boss, IS_STUNNED);
        boss.play(CLIP_IS_STUNNED);
        boss.stunFrames = STUN_FRAMES;
    }
    if (!(enemy->reactionFlags & ENEMY_REACTION_DAMAGE_OVER_TIME)) {
        return;
    }
    if (const s32 damage = boss.action == RUSHES ? 0 : damageTickEnemyDamageOverTime(enemy)) {
        const bool isForwards = randomNext() & 1;
        const s16 nod = static_cast<s16>((randomNext() & 3) * 32 + 128);
        boss.nod = isForwards ? nod : static_cast<s16>(-nod);
        hurtBoss(enemy, task, boss, damage / PART_OF_POISON);
    }
    // Asked after the tick, so the one that brings it to 499 or below is also the last.
    if (damageIsEnemyDamageOverTimeExpired(enemy) || enemy->hp <= IS_SAFE_FROM) {
        enemy->reactionFlags &= static_cast<u8>(~ENEMY_REACTION_DAMAGE_OVER_TIME);
    }
}

/// Smoke comes out of it until it has had enough.
void _beWeak(const Enemy* enemy, const Task* task, Boss& boss) {
    constexpr s16 RECOVERS_AFTER = 901;
    if (boss.weakness != IS_WEAK) {
        return;
    }
    // One puff in four frames, at 3, 7, 11 and so on. The count stops at 901, which leaves 1 when
    // divided by 4, so the smoke ends there by itself.
    if (boss.weakFrames % 4 == 3 && !boss.isBelow) {
        flyerEffect(task, EFFECT_HIT_PUFF, 0x12800);
    }
    boss.weakFrames = std::min<s16>(boss.weakFrames + 1, RECOVERS_AFTER);
    flyerHover(boss, 8, 6);
    // It recovers only between two attacks, and with more than a tenth of its hit points; at a
    // tenth or less it stays weak. The count is held at its end, so a recovery that has to wait
    // comes as soon as the boss chooses again.
    if (boss.mode == FIGHTS && boss.action == CHOOSES && enemy->hp > enemy->hpMax / 10 &&
        boss.weakFrames >= RECOVERS_AFTER) {
        become(boss, RECOVERS);
    }
}

/// Its eyes and its mouth, copied to where its model looks for them.
void _changeFace(Boss& boss) {
    constexpr struct {
        RECT calm, diving;
        s16 toX, toY;
    } FEATURES[] = {{{321, 499, 21, 10}, {354, 354, 21, 10}, 321, 338},
                    {{383, 427, 23, 21}, {367, 258, 23, 21}, 321, 356}};
    // The pictures are copied only when the dive begins or ends, not in each frame.
    if (boss.hasDivingFace == boss.isDiving) {
        return;
    }
    boss.hasDivingFace = boss.isDiving;
    for (const auto& feature : FEATURES) {
        RECT from = boss.isDiving ? feature.diving : feature.calm;
        MoveImage(&from, feature.toX, feature.toY);
    }
}

void _shakeScreen(Boss& boss) {
    constexpr s16 GENTLE_FROM = 16;
    if (boss.shakeFrames == 0) {
        return;
    }
    // An eighth of a turn a frame makes a swing of 8 frames. While it is strong the lines run 0,
    // 1, 2, 1, 0, -1, -2, -1; in the last 16 frames the division leaves just 1 and -1 at the
    // peaks. The last frame sets 0, or the picture would stay shifted.
    const s32 lines = boss.shakeFrames > GENTLE_FROM ? 2 : 1;
    const s32 swing = rsin(static_cast<s32>(gDisplayState.animFrame) << 9) * lines / 4096;
    displaySetShakeY(--boss.shakeFrames ? swing : 0);
}

bool _isFighting(const Boss& boss) {
    // Rests on the order of `Mode`: the modes of a fight stand together between these two, those
    // of scenes after them.
    return boss.mode >= FIGHTS && boss.mode <= RECOVERS;
}

// Whether it fights is asked again after each group of steps, as the mode may have changed in
// between. Scenes get the clip, the shake and the heroine's fall, but no hits, no reactions and no
// movement by `flyerMove`.
void _live(Enemy* enemy, Task* task, Boss& boss) {
    modes[boss.mode](enemy, task, boss);
    if (_isFighting(boss)) {
        flyerMove(boss);
        _react(enemy, task, boss);
    }
    if (_isFighting(boss)) {
        takeHitsOfBoss(enemy, task, boss);
    }
    flyerStepClip(boss);
    if (_isFighting(boss)) {
        flyerNod(task, boss);
        _beWeak(enemy, task, boss);
        _changeFace(boss);
    }
    // Set anew each frame, so the lock is lost while the boss is under the floor and returns when
    // it comes up.
    setLockable(enemy, _isFighting(boss) && !boss.isBelow);
    _shakeScreen(boss);
    runVictim(enemy, boss);
}

void _update(Enemy* enemy, Task* task) {
    constexpr u8 FAMILY = 0xF0, MENUS = 0x40;
    Boss& boss = workOf<Boss>(task);
    const CreatureGate gate = modelGate(task, boss.look);
    // While hidden it doesn't live at all: no mode function runs, and a command from a scene has
    // to bring it back.
    if (gate == CREATURE_HIDDEN) {
        setLockable(enemy, false);
        return;
    }
    // The upper four bits of the pending mode tell its family: 0x43, for one, counts as a menu.
    // `hasMutedRoom` keeps whether the room is silent, so that `_release` can undo it.
    muteSounds(SOUNDS_OF_ROOM, boss.hasMutedRoom,
               gate == CREATURE_PAUSED || (gDisplayState.pendingMode & FAMILY) == MENUS);
    if (gate == CREATURE_RUNS) {
        _live(enemy, task, boss);
    }
    // Also done when the boss is paused, so it stays in the picture while its time stands still.
    flyerShow(enemy, boss);
    if (boss.glow) {
        worldCoordSetModelAmbientColor(task->extra.tmd, boss.glow, boss.glow, boss.glow);
    }
}

// --- What scenes command

constexpr s32 SCENE_YAW = 512;

// Shows it hanging at a place, its clip from the start even if that was playing already. It leaves
// the speed and the traces of an attack alone; commands that need a clean start call `reset`
// before it.
void _appear(Boss& boss, Mode mode, const VECTOR3& place) {
    become(boss, mode);
    boss.rig.restart(CLIP_HANGS);
    flyerPlace(boss, place);
    flyerFace(boss, SCENE_YAW);
    boss.look = 0;
}

s32 _obey(Task* task, const ActorCommand& command) {
    // The numbers are what scenes send, so the order is fixed. 0 and unknown numbers do nothing.
    enum : u16 { POSE = 1, SHOOT_DOWN, BRIGHTEN, FALL, FADE, ASCEND, FIGHT, HIDE, END_BATTLE };
    constexpr ActorTransform BEFORE_IT = {{7821, -3999, 6854, 0}, {0, -1536, 0, 0}}, NOWHERE = {};
    Enemy* const enemy = enemyOf(task);
    Boss& boss = workOf<Boss>(task);
    switch (command.command) {
    case POSE:
        reset(boss);
        _appear(boss, POSES, {7546, -5210, 6574});
        worldTargetDisableNodeLockOn(&enemy->node);
        tellHeroine(GAME_ACTOR_MESSAGE_PLACE, &BEFORE_IT);
        herClipPlays(boss.victim, HER_CLIP_POSES);
        return 0;
    case SHOOT_DOWN:
        boss.rig.restart(CLIP_IS_SHOT_DOWN);
        herClipPlays(boss.victim, HER_CLIP_FIGHTS);
        return 0;
    case BRIGHTEN:
        // `become` leaves the glow as it is, while `reset` would put it out.
        boss.glow = 1000;
        become(boss, BRIGHTENS);
        return 0;
    case FALL:
        playerActorSetDrawMode(ACTOR_DRAW_HIDE);
        _hide(enemy, boss);
        // The figure takes the place of the double in `summoned`; `FADE` finds it there, so `FALL`
        // must have come before.
        boss.summoned = dropFigure();
        return 0;
    case FADE:
        // From then on the fading figure places her in each frame.
        tellHeroine(GAME_ACTOR_MESSAGE_PLACE, &NOWHERE);
        herClipPlays(boss.victim, HER_CLIP_FLOATS);
        letFigureFade(boss.summoned);
        return 0;
    case ASCEND:
        _appear(boss, ASCENDS, {6510, -2000, 5680});
        boss.speed = -80;
        return 0;
    case FIGHT:
        reset(boss);
        _appear(boss, FIGHTS, {6510, -7010, 5680});
        return 0;
    case HIDE:
        // `IS_PARKED` is not a mode of the fight, so it can neither be hit nor locked on to.
        become(boss, IS_PARKED);
        _hide(enemy, boss);
        return 0;
    case END_BATTLE:
        sceneReleaseBattleRefWithRewards(task, 0);
        gGameSession->flowFlags |= GAME_SESSION_FLOW_REEQUIP_WEAPON;
        gSceneCombatState.signals.parts.endDelayFrames = 5;
        return 0;
    default:
        return 0;
    }
}
constexpr auto _gActor403600SceneCommandMessages =
    messageTable({{ACTOR_COMMAND_MESSAGE_APPLY, onMessage<_obey>}});

// Hit points come after `flyerBegin`, which is handed the plain 6000, and replace them. The
// model's flags are taken from `look` before `reset`, which sets `look` to 0.
void _begin(Enemy* enemy, Task* task, Boss& boss) {
    task->release = _release;
    task->msgTable = _gActor403600SceneCommandMessages;
    flyerBegin(enemy, task, boss,
               {.params = &_gActor403600BossParams,
                .aimedAt = {0, -500, 0},
                .strike = &attacks[ATTACK_SWIPE],
                .clip = CLIP_HANGS,
                .lockState = WORLD_TARGET_NOT_LOCKABLE | WORLD_TARGET_HIDE_HP});
    _addHitPoints(enemy);
    linkBody(task, boss.floorProbe, _gFloorProbe);
    _hide(enemy, boss);
    task->extra.tmd->flags = boss.look;
    reset(boss);
    spawnChild(task, CHILD_DISTORTION, 0);
    spawnChild(task, CHILD_LIMBS, 0);
}

constexpr EnemyTaskFunc _gActor403600BossStates[] = {creatureSpawn<Boss, _begin>, _update};

// The rows stand in the order of `Child`, which `spawnChild` uses as the index.
TaskDesc _gActor403600ChildTaskTable[] = {
    taskRow(TASK_PRIORITY_CREATURE - 1, distortionTask), taskRowWithCoord(TASK_PRIORITY_CREATURE, shotTask),
    taskRow(TASK_PRIORITY_CREATURE + 1, limbsTask), taskRowWithCoord(TASK_PRIORITY_EFFECT, floorRippleTask)};

} // namespace

// The child hangs from the boss, which is what lets `bossOf` reach the boss's state through the
// parent. If no task can be had, the boss goes on without it.
void spawnChild(Task* boss, Child row, s32 argument) {
    if (Task* const child = taskSpawnFromTable(_gActor403600ChildTaskTable, row, argument, 0)) {
        taskReparent(boss, child);
    }
}

// Leaves the mode, the weakness and the shake as they are. The strike is switched off here because
// an attack can be broken off while it hurts. The boss then waits 10 frames before it chooses.
void reset(Boss& boss) {
    boss.halt();
    boss.cutsToClip = boss.isDiving = boss.isDefeated = boss.passesWalls = false;
    boss.isVulnerable = boss.isBelow = false;
    boss.aim = AIM_AT_HER;
    boss.action = CHOOSES;
    boss.step = boss.roll = boss.glow = boss.sweep = 0;
    boss.pause = 10;
    boss.clipRate = ANIMATION_RATE_ONE;
    boss.turnRate = 64;
    boss.look = 0;
    boss.startCounting();
    setBodyOn(boss.strike.body, false);
}

void become(Boss& boss, Mode mode) {
    // Any way out of the recovery ends the weakness, even a stagger in the middle of it; the white
    // picture and the pale skin must not outlast it.
    if (boss.mode == RECOVERS && mode != RECOVERS) {
        boss.weakness = NOT_WEAK;
        boss.whiteout = 0;
        wear(SKIN_NORMAL);
    }
    boss.mode = mode;
    boss.step = boss.timer = 0;
    // Worked out last, after the weakness may have been cleared above. While it regains its
    // strength it still counts as slow.
    boss.isSlow = boss.weakness != NOT_WEAK;
}

// `reset` doesn't touch the mode, so `become` has to follow.
void fightOn(Boss& boss) {
    reset(boss);
    become(boss, FIGHTS);
}

void wear(Skin skin) {
    // Both lie to the right of the letters, which have the page at 384 to themselves.
    constexpr RECT SKINS[] = {{448, 0, 64, 128}, {448, 128, 64, 128}},
                   PALETTES[] = {{0, 253, 256, 1}, {0, 254, 256, 1}};
    // Copies texels and palette over those in use. The sources lie elsewhere and stay whole, so it
    // can change back and forth.
    RECT texels = SKINS[skin], palette = PALETTES[skin];
    MoveImage(&texels, 384, 384);
    MoveImage(&palette, 0, 249);
}

} // namespace actor_403600

using namespace actor_403600;

// The order counts: `dropFigure` spawns the falling figure by its index, 2.
TaskDesc gActor403600TaskTable[3] = {
    creatureRow<_gActor403600BossStates>(&gActor403600YrelBody),
    taskRowWithModel(TASK_PRIORITY_CREATURE, doubleTask, &gActor403600Model199B8),
    taskRowWithModel(TASK_PRIORITY_CREATURE, figureTask, &gActor303600Model02DD0)};
