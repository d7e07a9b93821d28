// The amoeba: lies flat until the heroine comes near, casts a power, or another one spits. Then it swells up
// and crawls after her. What it touches loses energy, and gets a ball of fire for it, which hurts everybody.
#include "actors/beasts.h"
#include "gameplay/areas/area.h"
#include "gameplay/combat/attachments.h"
#include "gameplay/combat/damage.h"
#include "gameplay/light/lights.h"
#include "gameplay/sounds/placed_sound.h"
#include "main/memory/random.h"
#include "main/models/gfx.h"
#include "main/models/model_textures.h"
#include "main/sound/sound.h"
#include "main/tasks/task.h"
#include "main/tasks/task_rows.h"
#include "port/assets/asset_rows.h"
#include "rooms/kit/lights/room_effects.h"
#include "shared/kit/creature_states.h"
#include "shared/missiles/fireball.h"
#include "shared/moves/senses.h"
#include "shared/moves/standing_bodies.h"
#include "vantic/libgte.h"

#include <algorithm>
#include <iterator>

namespace {

constexpr s32 PARTS = 4;
constexpr s32 HEART = 1, ARM = 2, HAND = 3;
CY_MODEL("actor_102400", _gGreenAndRedAmoebaBody, PARTS);

// --- Its numbers. Angles have 4096 to the turn, times are in frames; a size of 4096 is its own.

enum Sound : s32 { SOUND_PULSE = 0x40180001, SOUND_STRIKES, SOUND_HURT, SOUND_SPITS };

// In pairs of touch and fire, the green one's first. A touch has no power; what it costs her is
// `drains`.
constexpr DamageAttack _gAttacks[] = {
    {.power = 0, .reaction = GAME_ACTOR_REACTION_SILENCE}, // the green one's touch, and its fire
    {.power = 28, .reaction = GAME_ACTOR_REACTION_BODY_BLAST},
    {.power = 0, .reaction = GAME_ACTOR_REACTION_BERSERKER}, // the red one's
    {.power = 38, .reaction = GAME_ACTOR_REACTION_BODY_BLAST},
};
/// One is green, the other red.
struct Strain {
    EnemyParams params;
    const DamageAttack *touch, *fire;
    s32 fireOnCreatures; // the key by which they take it for an attack of hers
    s16 drains;          // energy
    s16 aimFrames;
};
// Green before red: _begin picks with 0 or 1, and _glow passes the same number to its effect.
constexpr Strain _gStrains[] = {
    {.params = {.attacks = _gAttacks,
                .hpMax = 80,
                .exp = 12,
                .bp = 86,
                .mp = 8,
                .damageOverTimeChance = 100,
                .damageOverTimeTicks = 99},
     .touch = &_gAttacks[0],
     .fire = &_gAttacks[1],
     .fireOnCreatures = 0x22D2D,
     .drains = 2,
     .aimFrames = 90},
    {.params = {.attacks = _gAttacks,
                .hpMax = 280,
                .exp = 16,
                .bp = 420,
                .mp = 30,
                .damageOverTimeChance = 100,
                .damageOverTimeTicks = 99},
     .touch = &_gAttacks[2],
     .fire = &_gAttacks[3],
     .fireOnCreatures = 0x22E2E,
     .drains = 5,
     .aimFrames = 30},
};

enum Response : u8 { SHAKES, SUFFERS, SUFFERS_MUCH, IS_KILLED };
/// By the row of her attack.
constexpr u8 _gResponses[] = {0, 0, 0, 0, 0, 0, 0, 0, 3, 0, 3, 0, 0, 0, 1, 0, 0, 0, 0, 0, 0, 2, 0, 2,
                              1, 1, 1, 1, 0, 1, 1, 1, 1, 2, 2, 2, 1, 0, 1, 1, 1, 1, 0, 1, 1, 0, 0, 0};
constexpr s32 WEAKNESS_FACTOR = 5;
/// What shows on it, by EffectHitKind.
constexpr u32 SHOWN_HITS = 1 << 0 | 1 << EFFECT_HIT_KIND_TINTED_PUFF | 1 << EFFECT_HIT_KIND_BLAST |
                           1 << EFFECT_HIT_KIND_SPARK_BURST | 0x3F << EFFECT_HIT_KIND_SMOKE;

constexpr s32 KEY = WORLD_COLLISION_KIND_ENEMY << 16 | 24;
constexpr s16 RADIUS = 200;
// Two bodies of the same radius: this one meets other bodies, the next one walls and floor. They
// are apart because _resize sets them at different heights.
constexpr BodySpec _gHit = {.list = WORLD_COLLISION_LIST_ENEMY_BODIES,
                            .radius = RADIUS,
                            .key = KEY,
                            .flags = WORLD_COLLISION_BODY_PAIR_ENABLED};
constexpr BodySpec _gGrid = {.list = WORLD_COLLISION_LIST_ENEMY_BODIES,
                             .radius = RADIUS,
                             .key = KEY,
                             .flags = WORLD_COLLISION_BODY_GRID_ENABLED | WORLD_COLLISION_BODY_FLOOR_QUERY};
constexpr u16 TOUCH_RADIUS = 100;
constexpr s32 TOUCHES_AHEAD = 250;

// Flat is 0.375 of its own size, swollen 1.75.
constexpr s16 FLAT = 1536, ROUND = 4096, SWOLLEN = 7168;
constexpr s32 WAKES_WITHIN = 1500;
constexpr s16 SHAKES_MOST = 19, SHAKE_FRAMES = 60; // more within these frames stuns it
constexpr s16 HURT_FRAMES = 16, STUN_FRAMES = 361, ARM_FRAMES = 7;
constexpr s16 TURN_RATE = 25, CREEP_SPEED = 10, SURGE_SPEED = 20;
constexpr s16 PULSE_FRAMES = 25;

// --- What it remembers

enum Mode : s16 {
    // The order is that of _gModes, and _live counts on being hurt and being stunned to come last.
    LIES_FLAT,
    WAKES,
    TURNS,
    SURGES,
    REACHES_OUT,
    DRAWS_BACK,
    SWELLS,
    AIMS,
    SHRINKS,
    IS_HURT,
    IS_STUNNED,
    MODES
};

struct Work {
    ModelLight light;
    CreatureBody<4> hit, grid;
    CreatureBody<1> touch;
    HitMemory hits;
    CreatureDeath death;
    CreatureGait gait;
    const Strain* strain;
    KeptEffect glow; // while it gathers fire
    // The scale along its own axes. _resize divides by vy, so that must stay above 0.
    SVECTOR size;
    bool isShrinking; // with its pulse
    bool hasTouched;  // it spits for that
    s16 mode, timer;
    s16 swelling; // how much faster it grows
    s16 wantedSpeed;
    s16 shaken, shakenTimer;
    s16 pulseTimer;
};

void _enter(Work& amoeba, Mode mode, s16 timer = 0) {
    amoeba.mode = mode;
    amoeba.timer = timer;
}
void _crawl(Work& amoeba) {
    _enter(amoeba, TURNS, static_cast<s16>(randomUpTo(31) + 30));
}

// --- Its shape

/// Higher and flatter, around a height.
void _pulse(Work& amoeba, s16 height, s16 step = 128, s16 swing = 256) {
    // It turns once it has passed the height by more than the swing. Around 1536 with steps of 128
    // it climbs to 1920, the first size above 1792, and sinks to 1152, the first below 1280.
    s16& size = amoeba.size.vy;
    size = static_cast<s16>(amoeba.isShrinking ? size - step : size + step);
    amoeba.isShrinking = amoeba.isShrinking ? size >= height - swing : size > height + swing;
}

/// In all directions, in surges. True when it is as large as it gets.
bool _swell(Work& amoeba, s16 atLeast) {
    // The growth itself swings between -256 and 256 in steps of 64 and evens out, so `atLeast` is
    // what the size gains on average. For a while it may even lose: with 64, up to 192 in a frame.
    s16& swelling = amoeba.swelling;
    swelling = static_cast<s16>(amoeba.isShrinking ? swelling - 64 : swelling + 64);
    amoeba.isShrinking = amoeba.isShrinking ? swelling > -256 : swelling > 255;
    for (s16* const size : {&amoeba.size.vx, &amoeba.size.vy, &amoeba.size.vz}) {
        *size = static_cast<s16>(*size + swelling + atLeast);
    }
    return amoeba.size.vy > SWOLLEN;
}

void _shrink(s16& size, s16 step, s16 least) {
    // Lands exactly on `least`, which _shrinkAgain relies on. A size below it is lifted to it at
    // once.
    size = std::max<s16>(size - step, least);
}

void _relax(Work& amoeba, s16 height) {
    _shrink(amoeba.size.vx, 128, ROUND);
    _shrink(amoeba.size.vz, 128, ROUND);
    _pulse(amoeba, height);
}

// --- The glow in which it gathers fire

void _glow(Task* task, Work& amoeba) {
    EffectWork* const glow = effectSpawn(gRoomEffectGlowDiscId, &rootOf(task),
                                         static_cast<s32>(amoeba.strain - _gStrains), nullptr);
    amoeba.glow = effectKeep(glow);
    if (glow) {
        taskReparent(task, glow->task);
    }
}

void _setGlow(Work& amoeba, RoomVisualEffectsGlowDisc state) {
    // The glow may have ended by itself, hence the look whether it lives. From RELEASE upward the
    // handle is dropped, and a later call finds nothing.
    if (const EffectWork* const glow = effectIfAlive(amoeba.glow)) {
        glow->task->state = state;
    }
    if (state >= ROOM_VISUAL_EFFECTS_GLOW_DISC_RELEASE) {
        amoeba.glow = {};
    }
}

// --- What it does. Replays count the random numbers: each is drawn only where it stands.

void _lieFlat(Enemy*, Task* task, Work& amoeba) {
    bool feelsPower = false;
    // It listens for powers when the timer runs out, not in every frame, and draws the next wait
    // at the same moment. The alert and her nearness need no such wait.
    if (--amoeba.timer < 0) {
        amoeba.timer = randomUpTo(15);
        feelsPower = hears(SCENE_COMBAT_ACTION_CY_ACTIVE);
    }
    if (gSceneCombatState.actor02400Alert || feelsPower || groundDistanceToHer(rootOf(task)) < WAKES_WITHIN) {
        _enter(amoeba, WAKES);
        amoeba.swelling = 0;
        // It jumps from flat to its full round size, and _wake swells it from there.
        amoeba.size = {ROUND, ROUND, ROUND, 0};
        sceneEngageBattle();
    }
}

/// It goes faster and slower by degrees, and strikes as soon as it has touched her.
void _creep(Enemy* enemy, Task* task, Work& amoeba) {
    // The callers put _creep last, since a touch overrides the mode they may have just chosen.
    // From 10 to 20 it takes five frames, from 20 to 10 four: 17, 14, 11, 10.
    s16& speed = amoeba.gait.speed;
    speed = speed < amoeba.wantedSpeed ? std::min<s16>(speed + 2, amoeba.wantedSpeed)
                                       : std::max<s16>(speed - 3, amoeba.wantedSpeed);
    if (!amoeba.hasTouched) {
        return;
    }
    _enter(amoeba, REACHES_OUT);
    amoeba.gait.stand();
    amoeba.size = {ROUND, ROUND, ROUND, 0};
    GfxCoord& arm = partOf(task, ARM);
    // Between about 22 and 45 degrees.
    gfxRotMatrixX(&arm.coord, 256 + randomUpTo(255), 1);
    arm.composeStamp = 0;
    enemySound(enemy, SOUND_STRIKES, rootOf(task));
    _glow(task, amoeba);
}

void _wake(Enemy* enemy, Task* task, Work& amoeba) {
    amoeba.gait.turnRate = 0;
    if (_swell(amoeba, 128)) {
        _crawl(amoeba);
        _relax(amoeba, ROUND);
    }
    _creep(enemy, task, amoeba);
}

// At 25 a frame a half turn of 2048 takes 82 frames, so it may need more than one spell of turning
// to face her.
void _turn(Enemy* enemy, Task* task, Work& amoeba) {
    amoeba.gait.targetYaw = yawTo(rootOf(task), playerActorPlace());
    amoeba.gait.turnRate = TURN_RATE;
    amoeba.wantedSpeed = CREEP_SPEED;
    if (--amoeba.timer < 0) {
        _enter(amoeba, SURGES, static_cast<s16>(randomUpTo(63) + 30));
    }
    _relax(amoeba, ROUND);
    _creep(enemy, task, amoeba);
}

// Goes straight on, twice as fast and without turning, so she can step out of its way.
void _surge(Enemy* enemy, Task* task, Work& amoeba) {
    amoeba.gait.turnRate = 0;
    amoeba.wantedSpeed = SURGE_SPEED;
    if (--amoeba.timer < 0) {
        _crawl(amoeba);
    }
    _relax(amoeba, FLAT);
    _creep(enemy, task, amoeba);
}

void _reachOut(Enemy*, Task*, Work& amoeba) {
    // Lasts one frame: _live has kept REACHES_OUT for _stretchArm, which pushes the arm out in
    // this frame and draws it back in the next ones.
    _enter(amoeba, DRAWS_BACK);
    _pulse(amoeba, ROUND);
}

void _drawBack(Enemy*, Task*, Work& amoeba) {
    if (++amoeba.timer >= ARM_FRAMES) {
        // Until here the touch stays remembered. It is forgotten before the swelling, or the next
        // crawl would strike again.
        amoeba.hasTouched = false;
        _enter(amoeba, SWELLS);
        amoeba.swelling = 0;
        amoeba.isShrinking = false;
        // From here on it grows as a ball, evenly in all directions, starting at its present
        // height.
        amoeba.size.vx = amoeba.size.vz = amoeba.size.vy;
    } else {
        _pulse(amoeba, ROUND);
    }
}

void _swellUp(Enemy*, Task*, Work& amoeba) {
    amoeba.gait.stand();
    if (_swell(amoeba, 64)) {
        _enter(amoeba, AIMS);
        _setGlow(amoeba, ROOM_VISUAL_EFFECTS_GLOW_DISC_FLICKER);
    }
}

void _spit(Enemy* enemy, Task* task, Work& amoeba) {
    // Row 1 is FIREBALL, so the table has to keep its order. The alert set next wakes those that
    // still lie flat.
    enemySpawnFromTable(gActor02400Tasks, 1, 0, enemy);
    gSceneCombatState.actor02400Alert = 1; // for good
    _setGlow(amoeba, ROOM_VISUAL_EFFECTS_GLOW_DISC_RELEASE);
    enemySound(enemy, SOUND_SPITS, rootOf(task));
    _enter(amoeba, SHRINKS);
}

void _aim(Enemy* enemy, Task* task, Work& amoeba) {
    const s16 frames = amoeba.strain->aimFrames;
    if (amoeba.timer > frames) {
        _spit(enemy, task, amoeba);
        return;
    }
    _pulse(amoeba, SWOLLEN);
    amoeba.gait.targetYaw = yawTo(rootOf(task), playerActorPlace());
    // The last frame before the shot has no turning. A green one turns for 90 frames, holds its
    // direction in the 91st and spits in the 92nd.
    amoeba.gait.turnRate = ++amoeba.timer > frames ? s16{0} : TURN_RATE;
}

void _shrinkAgain(Enemy*, Task*, Work& amoeba) {
    SVECTOR& size = amoeba.size;
    _shrink(size.vx, 128, ROUND);
    _shrink(size.vy, 128, FLAT);
    _shrink(size.vz, 128, ROUND);
    // _shrink stops exactly at these sizes, so equality will do. Its touch is switched on here,
    // once it is small again.
    if (size.vx == ROUND && size.vy == FLAT && size.vz == ROUND) {
        _crawl(amoeba);
        setBodyOn(amoeba.touch.body, true);
    }
}

// Being hit breaks off the gathering of fire. Its touch stays off until the hold is over, and a
// new hit starts the hold anew, because _enter sets the timer to 0.
void _hold(Work& amoeba, s16 frames) {
    _setGlow(amoeba, ROOM_VISUAL_EFFECTS_GLOW_DISC_CANCEL);
    const bool isOver = ++amoeba.timer >= frames;
    setBodyOn(amoeba.touch.body, isOver);
    if (isOver) {
        _crawl(amoeba);
    }
}

void _suffer(Enemy*, Task*, Work& amoeba) {
    _pulse(amoeba, 5632, 512, 512);
    _hold(amoeba, HURT_FRAMES);
}

void _lieStunned(Enemy*, Task*, Work& amoeba) {
    _shrink(amoeba.size.vx, 64, ROUND);
    _shrink(amoeba.size.vy, 128, FLAT);
    _shrink(amoeba.size.vz, 64, ROUND);
    _hold(amoeba, STUN_FRAMES);
}

constexpr CreatureFunc<Work> _gModes[MODES] = {_lieFlat, _wake, _turn,        _surge,  _reachOut,  _drawBack,
                                               _swellUp, _aim,  _shrinkAgain, _suffer, _lieStunned};

/// The larger, the louder.
void _soundPulse(const Enemy* enemy, const GfxCoord& root, Work& amoeba) {
    if (++amoeba.pulseTimer < PULSE_FRAMES) {
        return;
    }
    amoeba.pulseTimer = 0;
    const s32 height = std::clamp<s32>(amoeba.size.vy, FLAT, SWOLLEN + 256);
    // From 50 when flat to 100 at 7424. At 4096 it is 50 + 2560 * 50 / 5888, that is 71, so a
    // depth of 27 becomes 127 - 71, or 56: a quieter pulse has a higher depth.
    const s32 loudness = 50 + (height - FLAT) * 50 / (SWOLLEN + 256 - FLAT); // percent
    sndEvtRequestScriptStart(SOUND_PULSE | enemy->placeKey >> 12 << 8, worldCoordGetOriginAudioPan(&root),
                             127 - (127 - worldCoordGetOriginAudioDepth(&root)) * loudness / 100);
}

// --- What touches it

/// What an attack does to it counts more than whose it is.
Response _responseTo(const CreatureHit& hit) {
    switch (hit.reaction) {
    case DAMAGE_PLAYER_REACTION_POISON:
    case DAMAGE_PLAYER_REACTION_BURST:
        return IS_KILLED;
    case DAMAGE_PLAYER_REACTION_STAGGER:
    case DAMAGE_PLAYER_REACTION_INCENDIARY:
        return SUFFERS;
    }
    // Powers are looked up as row 0, so they shake it unless their reaction has decided above. A
    // row past the end of the table shakes it, too.
    const u32 row = hit.key & DAMAGE_PLAYER_ATTACK_ATTACHMENT ? 0 : hit.key & DAMAGE_PLAYER_ATTACK_ROW_MASK;
    return static_cast<Response>(row < std::size(_gResponses) ? _gResponses[row] : 0);
}

/// It costs no hit points, but too much of it stuns.
void _shake(Work& amoeba, s32 damage) {
    // Three hits of 8 in quick succession give 8, 16 and 20, the last held at the cap, and stun
    // it. Each hit short of that starts the 60 frames anew, and one on a stunned amoeba starts its
    // stun anew.
    amoeba.shaken = static_cast<s16>(std::min<s32>(amoeba.shaken + damage, SHAKES_MOST + 1));
    if (amoeba.shaken > SHAKES_MOST || amoeba.mode == IS_STUNNED) {
        amoeba.shaken = amoeba.shakenTimer = 0;
        _enter(amoeba, IS_STUNNED);
    } else {
        amoeba.shakenTimer = SHAKE_FRAMES;
        _enter(amoeba, IS_HURT);
    }
}

void _takeHit(Enemy* enemy, Task* task, Work& amoeba, const WorldCollisionContact& contact) {
    GfxCoord& root = rootOf(task);
    CreatureHit hit = {.key = contact.key, .reaction = damageGetPlayerAttackReaction(contact.key)};
    const Response response = _responseTo(hit);
    // A deadly one draws by itself.
    hit.damage =
        response == IS_KILLED ? enemy->hpMax + 200 + randomUpTo(127) : readHit(enemy, contact).damage;
    bool isSeen = false;
    switch (response) {
    case SHAKES:
        _shake(amoeba, hit.damage);
        // The damage has gone into _shake and is cleared before applyHit, which would take it off
        // its points.
        hit.damage = 0;
        break;
    case SUFFERS:
        _enter(amoeba, IS_HURT);
        // Held to 31, since shifting 32 bits any further is undefined.
        isSeen = SHOWN_HITS >> std::min<u16>(damageGetPlayerAttackEffectId(hit.key), 31) & 1;
        break;
    case SUFFERS_MUCH:
        _enter(amoeba, IS_HURT);
        multiplyHit(hit, WEAKNESS_FACTOR, HIT_FLASH_WEAKNESS, &root);
        break;
    case IS_KILLED:
        _enter(amoeba, IS_HURT);
        // By 1, so the damage stays as it is and just the flash is added.
        multiplyHit(hit, 1, HIT_FLASH_WEAKNESS, &root);
        break;
    }
    amoeba.gait.stand();
    applyHit(enemy, hit);
    if (!isSeen) {
        amoeba.hits.shownKey = hit.key;
    }
    showHit(amoeba.hits, hit, &root);
    enemySound(enemy, SOUND_HURT, root);
    // Contacts that are left in this frame are passed over: _contacts asks for this state before
    // each.
    if (enemy->hp <= 0) {
        task->state = TASK_DEATH;
    }
}

void _touchHer(Work& amoeba) {
    if (landsOnce(amoeba.touch)) {
        amoeba.hasTouched = true;
        playerStateSpendMp(amoeba.strain->drains);
    }
}

void _contacts(Enemy* enemy, Task* task, Work& amoeba) {
    // The grid comes first, to correct the last step, then the hits. pushOffCreatures is given the
    // same body, so its contacts are cleared after that.
    GfxCoord& root = rootOf(task);
    settleOnGrid(root, amoeba.grid, amoeba.gait.previousPosition);
    takeHits(amoeba.hits, amoeba.hit, [&](const WorldCollisionContact& contact) {
        if (task->state != TASK_DEATH) {
            _takeHit(enemy, task, amoeba, contact);
        }
    });
    pushOffCreatures(root, root, amoeba.hit);
    worldCollisionClearContacts(amoeba.hit.contacts);
    _touchHer(amoeba);
    if (amoeba.shakenTimer && --amoeba.shakenTimer == 0) {
        amoeba.shaken = 0;
    }
}

// --- How it moves and looks

/// The root is made anew in each frame, since its size lies in it.
void _move(GfxCoord& root, CreatureGait& gait) {
    gait.yaw = static_cast<s16>(turnedYaw(gait.yaw, gait.targetYaw, gait.turnRate));
    gfxRotMatrixY(&root.coord, gait.yaw, 1);
    stepGround(root, gait.speed, gait.previousPosition);
}

/// Its arm grows out of it, twice: a piece, and a longer one on that.
void _stretchArm(const Task* task, bool isReaching) {
    GfxCoord &arm = partOf(task, ARM), &hand = partOf(task, HAND);
    const s32 armLength = arm.coord.t[2], handLength = hand.coord.t[2];
    hand.coord.t[0] = hand.coord.t[1] = 0;
    // On the way out the arm gains 20 and the hand 80. On the way back the arm loses 40, down to
    // 0, and the hand 160, but not below 30: 200 becomes 40, and 190 goes straight to 30.
    placeAt(arm.coord, 0, -95, isReaching ? armLength + 20 : std::max(armLength - 40, 0));
    hand.coord.t[2] = isReaching ? handLength + 80 : handLength > 190 ? handLength - 160 : 30;
    arm.composeStamp = hand.composeStamp = 0;
}

void _resize(GfxCoord& root, Work& amoeba) {
    // The scale in the root acts on the offsets of its bodies, too, so the heights are divided by
    // it first: at a size of 2048 the -200 becomes -400, and half of that is -200 again.
    const SVECTOR& size = amoeba.size;
    // They keep their height above the floor.
    amoeba.hit.body.pos.vy = static_cast<s16>(-RADIUS * ROUND / size.vy);
    amoeba.grid.body.pos.vy = static_cast<s16>((GROUND_FALL - RADIUS) * ROUND / size.vy);
    amoeba.touch.body.pos.vz = static_cast<s16>(size.vz * TOUCHES_AHEAD / ROUND);
    // The columns are scaled, each by its own size, so it swells along its own axes whichever way
    // it faces.
    for (s16(&row)[3] : root.coord.m) {
        row[0] = static_cast<s16>(row[0] * size.vx >> 12);
        row[1] = static_cast<s16>(row[1] * size.vy >> 12);
        row[2] = static_cast<s16>(row[2] * size.vz >> 12);
    }
    root.composeStamp = 0;
}

// --- The states of its task

void _begin(Enemy* enemy, Task* task, Work& amoeba) {
    // The lowest bit of the mode makes it red; without a placement it is green.
    const bool isRed = enemy->place && enemy->place->mode & 1;
    amoeba.strain = &_gStrains[isRed];
    if (isRed) {
        TmdObject& model = *task->extra.tmd;
        // The red one has the same model and texture, with its colours one row further on.
        tmdSetTextureOffsets(&model, model.texturePageOffset, model.clutRowOffset + 1);
    }
    enemyBegin(enemy, task, amoeba.strain->params, {.middle = {0, -150, 0}, .contacts = amoeba.hit.contacts});
    amoeba.hits.effect = {.coord = &partOf(task, HEART), .spawnArgLo = 0x200, .spawnArgHi = 1};
    amoeba.size = {FLAT, FLAT, FLAT, 0};
    amoeba.timer = randomUpTo(15);
    const GfxCoord& root = rootOf(task);
    amoeba.gait.begin(root.coord);

    linkBody(task, amoeba.hit, _gHit);
    linkBody(task, amoeba.grid, _gGrid);
    // The offset given here holds until the first _resize, which sets z anew from the size.
    linkBody(task, amoeba.touch,
             {.list = WORLD_COLLISION_LIST_ENEMY_ATTACKS,
              .frame = HAND,
              .pos = {0, 0, 500, 0},
              .radius = TOUCH_RADIUS,
              .attack = amoeba.strain->touch,
              .flags = WORLD_COLLISION_BODY_PAIR_ENABLED});
}

void _live(Enemy* enemy, Task* task, Work& amoeba) {
    GfxCoord& root = rootOf(task);
    _contacts(enemy, task, amoeba);
    // Read after the hits and before the mode's own work, which may change it: sound and arm go by
    // the mode in which this frame ran.
    const s16 mode = amoeba.mode;
    _gModes[mode](enemy, task, amoeba);
    if (mode != LIES_FLAT && mode < IS_HURT) {
        _soundPulse(enemy, root, amoeba);
    }
    // The scale goes in last, on a rotation freshly made by _move; put twice on the same matrix,
    // it would multiply.
    _move(root, amoeba.gait);
    _stretchArm(task, mode == REACHES_OUT);
    _resize(root, amoeba);
}

void _show(Enemy* enemy, Task* task, Work&) {
    relightAndShadow(enemy, task, 512, 48);
}

void _death(Enemy* enemy, Task* task) {
    constexpr DeathSpec DEATH = {.fireArgument = 3};
    Work& amoeba = workOf<Work>(task);
    // A gate that neither hides it nor lets it run leaves just the light. After a false from
    // creatureDie nothing more of it is touched.
    const CreatureGate gate = creatureGate(enemy, task);
    if (gate == CREATURE_HIDDEN) {
        return;
    }
    if (gate == CREATURE_RUNS) {
        _setGlow(amoeba, ROOM_VISUAL_EFFECTS_GLOW_DISC_CANCEL);
        if (!creatureDie(enemy, task, amoeba.death, DEATH, &amoeba, sizeof amoeba)) {
            return;
        }
    }
    relight(enemy, task);
}

constexpr EnemyTaskFunc _gStates[] = {creatureSpawn<Work, _begin>, creatureLive<Work, _live, _show>, _death};

// --- What it spits

FireballAttack _fire(const Task* amoeba) {
    // Reads the strain from the amoeba that spits, so the ball hurts by its colour: with a power
    // of 28 from the green one, 38 from the red.
    const Strain& strain = *workOf<Work>(amoeba).strain;
    return {.onHer = damagePackAttackKey(strain.fire, 0), .onCreatures = strain.fireOnCreatures};
}
constexpr FireballKind _gFireball = {
    .attack = _fire,
    .leaves = {0, -350, 0, 0},
    .speed = 200,
    .lifetime = 90,
    .radius = 200,
    .probe = 210,
    .glow = 768,
    .burst = &gRoomEffectOrangeBurst2Id,
};

constexpr TaskDesc BODY = creatureRow<_gStates>(&_gGreenAndRedAmoebaBody);
constexpr TaskDesc FIREBALL = taskRowWithCoord(TASK_PRIORITY_CREATURE, fireballTask<_gFireball>);

} // namespace

// One name for each disc overlay.
TaskDesc gActor02400Tasks[] = {BODY, FIREBALL};
// _spit takes the fireball from the first table, whichever of the three the amoeba came from.
TaskDesc gActor102400Tasks[] = {BODY, FIREBALL};
TaskDesc gActor202400Tasks[] = {BODY, FIREBALL};
