// The skull stalker: a skull that floats over the floor, comes into sight and fades again. It cries out when
// the heroine comes near, and does her no harm: the first touch or hit ends it.
#include "shared/creatures/skull_stalker/skull_stalker.h"

#include "gameplay/areas/area.h"
#include "gameplay/combat/damage.h"
#include "gameplay/combat/object_fields.h"
#include "gameplay/light/lights.h"
#include "gameplay/scripts/pad_script.h"
#include "main/memory/random.h"
#include "main/models/model_textures.h"
#include "shared/clips/clip_table.h"
#include "shared/kit/creature_states.h"
#include "shared/kit/kind_sounds.h"
#include "shared/moves/standing_bodies.h"

#include <algorithm>
#include <utility>

namespace {

// Runs the creature as a task with three states: one sets it up out of sight, one lives, one
// clears it away. Each living frame first watches for the heroine or lies stunned, then moves the
// fade on, and only then looks at what touched it. Two fields carry the fade: isFading gives the
// direction and faded how far it has come, so other code only sets isFading and _fade does the
// rest. Resting and crying are timed by the frame of the clip, while timer serves the twitching
// and the death.
constexpr s32 PARTS = 3;

} // namespace

CY_MODEL("actor_207200", _gMeridaneForkedRoadSkullStalkerBody, PARTS);

namespace {

CREATURE_CLIPS("actor_207200", PARTS,                               //
               (REST, _gMeridaneForkedRoadSkullStalkerIdleClip, 8), //
               (CRY, _gMeridaneForkedRoadSkullStalkerAlertClip, 8));

// --- Its numbers. Times are in frames.

enum Sound : s32 { SOUND_APPEARS = 6, SOUND_CRIES, SOUND_DIES };
/// The second kind has a bank of its own, in which they have these numbers and one more.
constexpr s32 BANK = 0x402E0000, OTHER_BANK = 0x40480001;

// Left empty, as it does no harm by attacking; its sight and sensor are on the attack list only to
// find the player.
constexpr DamageAttack _gAttack = {};
constexpr EnemyParams _gParams = {
    .attacks = &_gAttack,
    .hpMax = 1,
    .exp = 2,
    .bp = 32,
    .mp = 1,
    .critChance = 100,
    .buildupSteps = 20,
    .damageOverTimeChance = 100,
    .damageOverTimeTicks = 99,
};

constexpr s32 SKULL = 1;
constexpr s32 KEY = WORLD_COLLISION_KIND_ENEMY << 16 | 47;
// With ends at 0 and 5000 and a radius of 2000, it sees up to 7000 ahead, while the sensor below
// reaches 2000 to all sides.
constexpr CapsuleSpec _gSight = {
    .list = WORLD_COLLISION_LIST_ENEMY_ATTACKS,
    .ends = {{0, 0, 5000, 0}, {}},
    .radii = {2000, 2000},
    .flags = WORLD_COLLISION_BODY_PAIR_ENABLED,
};
constexpr BodySpec _gSensor = {
    .list = WORLD_COLLISION_LIST_ENEMY_ATTACKS,
    .radius = 2000,
    .flags = WORLD_COLLISION_BODY_PAIR_ENABLED,
};
constexpr BodySpec _gHit = standingHit(200, KEY), _gGrid = standingGrid(200, KEY);

constexpr s16 FADE_FRAMES = 18;
constexpr s16 CRY_FRAMES = 39, TWITCH_FRAMES = 4;
constexpr s16 DEATH_FRAMES = 5, LINGER_FRAMES = 61;

// --- What it remembers

struct Work {
    ClipPlayer<PARTS> rig;
    ModelLight light;
    CreatureCapsule<1> sight;
    CreatureBody<1> sensor;
    CreatureBody<4> hit, grid;
    VECTOR3 previousPosition;
    s32 sounds; // its bank
    s16 faded;  // 0 is quite there, FADE_FRAMES gone
    s16 wait, timer;
    bool isFading; // or gone
    bool isStunned;

    // In the middle of a fade both this and isThere are false, so _rest cannot turn the skull back
    // halfway.
    bool isGone() const { return isFading && faded == FADE_FRAMES; }
    bool isThere() const { return !isFading && faded == 0; }
};

// --- It comes and goes. Replays count the random numbers: each is drawn only where it stands.

s16 _hiddenFrames() {
    // From 100 to 163 frames, the 18 of fading out included.
    return static_cast<s16>((randomNext() & 63) + 100);
}

void _appear(const Enemy* enemy, Work& skull) {
    kindSound<Work>(enemy, SOUND_APPEARS);
    skull.rig.frame = 0;
    skull.isFading = false;
    // From 18 to 49 frames. The least is the length of the fade, so that it is wholly there before
    // it may go again.
    skull.wait = static_cast<s16>((randomNext() & 31) + FADE_FRAMES);
}

void _rest(const Enemy* enemy, Work& skull) {
    // The wait is measured on the clip, so whoever sets a new one also puts the frame back to 0.
    if (skull.rig.frame <= skull.wait) {
        return;
    }
    if (skull.isThere()) {
        skull.rig.frame = 0;
        skull.isFading = true;
        skull.wait = _hiddenFrames();
    } else if (skull.isGone()) {
        _appear(enemy, skull);
    }
}

void _notice(const Enemy* enemy, Work& skull) {
    sceneSetEnemyAlert(1);
    skull.rig.clip = CLIP_CRY;
    // If it is only partly faded it goes on fading, and comes back when the first cry is over, in
    // _watch. The random number in _appear is drawn only if it was gone.
    if (skull.isGone()) {
        _appear(enemy, skull);
    }
    kindSound<Work>(enemy, SOUND_CRIES);
    // With both bodies off she is not found again, so this happens once in its life.
    setBodyOn(skull.sight.body, false);
    setBodyOn(skull.sensor.body, false);
    sceneEngageBattle();
}

void _watch(const Enemy* enemy, Work& skull) {
    const auto sees = [](const auto& body) {
        return body.contacts[0].parts.kind == WORLD_COLLISION_KIND_PLAYER;
    };
    if (sees(skull.sensor) || sees(skull.sight)) {
        _notice(enemy, skull);
    }
    worldCollisionClearContacts(skull.sensor.contacts);
    worldCollisionClearContacts(skull.sight.contacts);
    if (skull.rig.clip != CLIP_CRY) {
        // The clip asked for and the one playing can differ for a while; without the first test,
        // frames of the resting clip would count towards the cry.
        _rest(enemy, skull);
    } else if (skull.rig.playing == CLIP_CRY && skull.rig.frame > CRY_FRAMES) {
        kindSound<Work>(enemy, SOUND_CRIES);
        skull.rig.frame = 0;
        skull.isFading = false; // whatever drove it away
    }
}

/// It can be seen, and twitches.
void _lieStunned(Enemy* enemy, Work& skull) {
    skull.isFading = false;
    if (++skull.timer == TWITCH_FRAMES) {
        skull.timer = 0;
        skull.rig.restart(skull.rig.clip);
    }
    // It stays stunned until the tick returns true. Meanwhile _live does not call _watch, so it
    // neither notices her nor rests.
    skull.isStunned = !damageTickEnemyBuildup(enemy);
}

void _fade(Enemy* enemy, Task* task, Work& skull) {
    // True only in the first frame of a whole fade, as faded moves off its end just below. The
    // colour must therefore be set before the clamp.
    if (skull.isFading ? skull.faded == 0 : skull.faded == FADE_FRAMES) {
        worldCoordSetActorColorMode(enemy, skull.isFading ? ACTOR_COLOR_BLACK : ACTOR_COLOR_PLAIN);
    }
    skull.faded = std::clamp<s16>(skull.faded + (skull.isFading ? 1 : -1), 0, FADE_FRAMES);
    // The gate shows the model anew in each frame.
    task->extra.tmd->flags = skull.faded == FADE_FRAMES ? TMD_HIDDEN : skull.faded ? TMD_SEMI_TRANSPARENT : 0;
    setLockable(enemy, skull.faded != FADE_FRAMES);
}

// --- What touches it

void _die(Enemy* enemy, Task* task, Work& skull) {
    constexpr SVECTOR ABOVE = {0, -100, 0, 0}, AHEAD = {0, 0, 100, 0};
    GfxCoord& root = rootOf(task);
    kindSound<Work>(enemy, SOUND_DIES);
    effectSpawn(EFFECT_030, &root, 512, &ABOVE);
    effectSpawn(EFFECT_030, &root, 512, &ABOVE);
    effectSpawn(EFFECT_RED_GROUND_GLOW, &root, 0, &AHEAD);
    task->extra.tmd->flags = TMD_HIDDEN;
    enemy->hp = 0;
    // _death counts on this same field, which may still hold frames of twitching.
    skull.timer = 0;
    task->state = TASK_DEATH;
}

void _takeHit(Enemy* enemy, Task* task, Work& skull, const WorldCollisionContact& contact) {
    const CreatureHit hit = sufferHit(enemy, contact, nullptr, {.flash = HIT_FLASH_NONE});
    // Any damage at all ends it, whatever its hit points.
    if (hit.damage) {
        _die(enemy, task, skull);
    } else if (hit.reaction == DAMAGE_PLAYER_REACTION_REPEL) {
        // Driven off, not hurt: it fades as if by itself, and _rest or the end of a cry brings it
        // back.
        skull.isFading = true;
    } else if (hit.reaction == DAMAGE_PLAYER_REACTION_BUILDUP ||
               hit.reaction == DAMAGE_PLAYER_REACTION_FLASH) {
        damageStartEnemyBuildup(enemy, hit.key, 0);
    }
}

void _contacts(Enemy* enemy, Task* task, Work& skull) {
    for (const WorldCollisionContact& contact : skull.hit.contacts) {
        // Up to four contacts can come in one frame. Without this a second one would kill it
        // again, with its sounds and effects.
        if (task->state == TASK_DEATH) {
            break;
        }
        if (contact.parts.kind == WORLD_COLLISION_KIND_PLAYER_ATTACK) {
            _takeHit(enemy, task, skull, contact);
        } else if (contact.parts.kind == WORLD_COLLISION_KIND_PLAYER) {
            padScriptSpawnVariableMotorRamp(10, 96, 96);
            _die(enemy, task, skull);
        }
    }
    worldCollisionClearContacts(skull.hit.contacts);
}

// --- The states of its task

void _begin(Enemy* enemy, Task* task, Work& skull) {
    constexpr u16 OTHER_KIND = 1; // its placement's mode
    enemyBegin(enemy, task, _gParams,
               {.frame = SKULL, .contacts = skull.hit.contacts, .lockState = WORLD_TARGET_NOT_LOCKABLE});
    skull.rig.start(_gClips, task, CLIP_REST);
    skull.previousPosition = placeOf(rootOf(task).coord);
    linkCapsule(task, skull.sight, _gSight);
    linkBody(task, skull.sensor, _gSensor);
    linkBody(task, skull.hit, _gHit);
    linkBody(task, skull.grid, _gGrid);

    TmdObject* const model = task->extra.tmd;
    model->flags = TMD_HIDDEN;
    // Already at the far end of the fade, it counts as gone, so _rest lets it appear after the
    // first wait and no colour change is set off.
    skull.isFading = true;
    skull.faded = FADE_FRAMES;
    skull.wait = _hiddenFrames();
    worldCoordSetActorColorMode(enemy, ACTOR_COLOR_BLACK);
    skull.sounds = BANK;
    // The second kind differs in its sounds and in its textures, which lie one page and one
    // palette row further on. An enemy without a placement is of the first kind.
    if (enemy->place && enemy->place->mode == OTHER_KIND) {
        skull.sounds = OTHER_BANK;
        tmdSetTextureOffsets(model, model->texturePageOffset + 1, model->clutRowOffset + 1);
    }
}

void _live(Enemy* enemy, Task* task, Work& skull) {
    stepGround(rootOf(task), 0, skull.previousPosition);
    if (skull.isStunned) {
        _lieStunned(enemy, skull);
    } else {
        _watch(enemy, skull);
    }
    _fade(enemy, task, skull);
    // Taking the flags and clearing them in one go makes each buildup stun it once. The stun shows
    // from the next frame, as the choice above has been made.
    if (std::exchange(enemy->reactionFlags, 0) & ENEMY_REACTION_BUILDUP) {
        skull.isStunned = true;
        skull.timer = 0;
    }
    settleOnGrid(rootOf(task), skull.grid, skull.previousPosition);
    // Must come after _fade, which sets the model's flags anew and would show a skull that _die
    // has just hidden.
    _contacts(enemy, task, skull);
    skull.rig.step(_gBlendFrames);
}

/// It is gone from sight at once.
void _death(Enemy* enemy, Task* task) {
    Work& skull = workOf<Work>(task);
    // While the gate holds the task back the count stands still, so a pause does not shorten the
    // death.
    if (modelGate(task) != CREATURE_RUNS) {
        return;
    }
    task->extra.tmd->flags = TMD_HIDDEN;
    if (++skull.timer == DEATH_FRAMES) {
        creatureFall(enemy, task, skull, {.keepsColor = true});
    } else if (skull.timer == DEATH_FRAMES + LINGER_FRAMES) {
        enemyDestroy(enemy, task);
    }
}

// In the order of the task's states; _die reaches the last one through TASK_DEATH.
constexpr EnemyTaskFunc _gStates[] = {creatureSpawn<Work, _begin>, creatureLive<Work, _live>, _death};

} // namespace

void skullStalkerTask(Task* task) {
    enemyTask<_gStates>(task);
}
