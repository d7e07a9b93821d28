// The sea diver: how it begins, the frame around all that it does, what hits do to it, and how it dies.
#include "actors/actor_206100/sea_diver.h"

#include "actors/actor_00400/diver_hits.h"
#include "actors/actor_00400/diver_water.h"
#include "actors/beasts.h"
#include "gameplay/areas/area.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/sound/sound.h"
#include "main/tasks/task.h"
#include "main/tasks/task_rows.h"
#include "port/assets/asset_rows.h"
#include "rooms/verdance_submarine_gallery/submarine_gallery.h"
#include "shared/hits/death.h"
#include "shared/kit/joints.h"
#include "vantic/libgte.h"

#include <algorithm>

using namespace actor_206100;

namespace {

// Runs the diver as a task with five states: it spawns, circles, fights, dies and is destroyed.
// All states share one Work, and a fight is split further into phases, each a function picked by
// Work::phase. In a living frame the phase decides first, then the clips, the neck and the root
// are posed, and in a fight the hits are read last. What they do is boiled down to a single
// Reaction left in Work. When hp reaches 0, the death steps take over and let it sink before the
// task ends.
CY_MODEL("actor_100400", _gDiverBody, PARTS); // the same as that of those it sends

CY_CLIP("actor_206100", _gDiverSurfaceClip, PARTS);
CY_CLIP("actor_206100", _gDiverSwimClip, PARTS);
CY_CLIP("actor_206100", _gDiverDischargeClip, PARTS);
CY_CLIP("actor_206100", _gDiverSwimRecoilLightClip, PARTS);
CY_CLIP("actor_206100", _gDiverSwimStunnedClip, PARTS);
CY_CLIP("actor_206100", _gDiverSwimStunnedHitClip, PARTS);
struct Clips {
    // Indexed by Clip, whose numbers have gaps: 1, 3, 7, 10, 14 and 16 get a set, while those
    // between, such as 2, stay null. Play only clips that are named in that enum.
    AnimationSet* byNumber[CLIP_JOLT + 1];

    constexpr Clips() : byNumber() {
        byNumber[CLIP_AFLOAT] = &_gDiverSurfaceClip;
        byNumber[CLIP_SWIM] = &_gDiverSwimClip;
        byNumber[CLIP_SPIT] = &_gDiverDischargeClip;
        byNumber[CLIP_FLINCH] = &_gDiverSwimRecoilLightClip;
        byNumber[CLIP_STUNNED] = &_gDiverSwimStunnedClip;
        byNumber[CLIP_JOLT] = &_gDiverSwimStunnedHitClip;
    }
};
constexpr Clips _gActor206100SeaDiverAnimationSets;

constexpr EnemyParams _gActor206100SeaDiverParams = {
    .hpMax = 2000,
    .exp = 400,
    .bp = 1000,
    .mp = 15,
    .critChance = 200,
    .buildupSteps = 3,
    .damageOverTimeChance = 100,
    .damageOverTimeTicks = 5,
};

// About 1.92 times as large.
constexpr s32 SIZE = 7850;       // 4096 is that of a bog diver
constexpr s32 BEHIND_WATER = 10; // depths of the ordering table: the pool's surface covers what is below it

// Nothing touches it before it comes.
constexpr s32 KEY = WORLD_COLLISION_KIND_ENEMY << 16 | 61;
// This body and the head's write into the same six contacts. _appear switches both on when the
// diver shows itself behind the glass.
constexpr BodySpec _gTrunk = {
    .list = WORLD_COLLISION_LIST_ENEMY_BODIES, .frame = TRUNK, .radius = 1024, .key = KEY};
constexpr BodySpec _gHead = {
    .list = WORLD_COLLISION_LIST_ENEMY_BODIES, .frame = HEAD, .radius = 512, .key = KEY};

// Runs however the task ends, so she isn't left held and the looping sound doesn't go on.
// letHeroineGo reads Work and must come before creatureRelease. After a normal death both have
// been done already, and doing them again changes nothing.
void _release(Task* task) {
    letHeroineGo(workOf<Work>(task));
    sndEvtRequestScriptStop(SOUND_SPITS, 1);
    creatureRelease<Work>(task);
}

void _stepClips(Work& diver) {
    clipRigBegin(diver.rig);
    clipRigTick(diver.rig, diver.clipRate);
}

void _begin(Enemy* enemy, Task* task, Work& diver) {
    task->release = _release;
    gVerdanceSubmarineGallerySeaDiverAwaitingArrival = 1;
    diver.waterY = gVerdanceSubmarineGalleryDiverWaterY;
    diver.aim = HEAD;
    enemyBegin(enemy, task, _gActor206100SeaDiverParams,
               {.frame = HEAD, .contacts = diver.contacts, .lockState = WORLD_TARGET_NOT_LOCKABLE});
    rootOf(task).parent = &gGfxViewCoord;
    task->extra.tmd->otOffset = BEHIND_WATER;
    diver.hits.effect = {.coord = &partOf(task, TRUNK), .spawnArgLo = 0x580, .spawnArgHi = 3};
    diver.hits.motes = &partOf(task, TRUNK);
    creatureLinkBody(task, diver.trunk, diver.contacts, 6, _gTrunk);
    creatureLinkBody(task, diver.head, diver.contacts, 6, _gHead);
    // The rig must be bound before beginCircling, which starts the swimming clip and sets the clip
    // rate. The tick after that poses the joints before the first regular frame.
    clipRigBind(diver.rig, _gActor206100SeaDiverAnimationSets.byNumber, task, diver.slots, diver.poses);
    beginCircling(enemy, task, diver);
    _stepClips(diver);
}

// --- Its frame

void _poseRoot(const Task* task, Work& diver) {
    constexpr VECTOR LARGE = {SIZE, SIZE, SIZE, 0};
    GfxCoord& root = rootOf(task);
    // ScaleMatrix multiplies the matrix in place, so it has to follow this frame's turn. Scaling
    // an already scaled matrix would make the body grow from frame to frame.
    turnRoot(root, diver.angles);
    ScaleMatrix(&root.coord, &LARGE);
}

void _show(Enemy* enemy, Task* task, const Work& diver) {
    relight(enemy, task);
    const bool isUnseen = diverIsUnderFloor(jointPlace(partOf(task, TRUNK)), diver.waterY);
    task->extra.tmd->flags = isUnseen ? TMD_HIDDEN : 0;
}

void _circle(Enemy* enemy, Task* task) {
    Work& diver = workOf<Work>(task);
    const CreatureGate gate = modelGate(task);
    if (gate == CREATURE_HIDDEN) {
        return;
    }
    if (gate == CREATURE_RUNS) {
        if (circle(enemy, task, diver)) {
            task->state = FIGHTS;
            diver.become(ENTERS);
        }
        // The neck comes after the clips, as it alters the joints that the tick has just posed.
        // This still runs in the frame that switches to the fight, so no frame goes without a
        // pose.
        _stepClips(diver);
        bendNeck(task, diver);
        _poseRoot(task, diver);
    }
    _show(enemy, task, diver);
}

void _findTarget(const Task* task, Work& diver) {
    constexpr s32 COMPANION = 0x80; // a key of his
    // Without a heroine the last target and distance stay in force.
    if (!gameGetTaskSlot(GAME_TASK_SLOT_PLAYER)) {
        return;
    }
    const VECTOR3 heroine = playerActorPlace(), companion = playerActorPlace(COMPANION);
    const s32 toHeroine = groundDistanceTo(rootOf(task), heroine),
              toCompanion = groundDistanceTo(rootOf(task), companion);
    // A tie goes to the heroine. With her 900 away and him 700, he becomes the target and
    // targetDistance is 700, which _takeHit later uses to read the hits.
    diver.target = toCompanion < toHeroine ? companion : heroine;
    diver.targetDistance = std::min(toHeroine, toCompanion);
}

// --- Hits

Reaction _reactionTo(const CreatureHit& hit) {
    constexpr s32 HEAVY_FROM = 180;
    switch (hit.reaction) {
    case DAMAGE_PLAYER_REACTION_BURST:
        return BLAST;
    case DAMAGE_PLAYER_REACTION_PIERCING:
    case DAMAGE_PLAYER_REACTION_EXPLOSION:
    case DAMAGE_PLAYER_REACTION_INCENDIARY:
        return HEAVY_HIT;
    case DAMAGE_PLAYER_REACTION_REPEL:
        return NO_REACTION;
    case DAMAGE_PLAYER_REACTION_FLASH:
        return LIGHT_HIT;
    default:
        // For the remaining kinds the damage decides: 179 is still light, 180 is heavy.
        return hit.damage >= HEAVY_FROM ? HEAVY_HIT : LIGHT_HIT;
    }
}

/// True when it feels it.
bool _takeHit(Enemy* enemy, Work& diver, const WorldCollisionContact& attack) {
    CreatureHit hit = readHit(attack, diver.targetDistance);
    rollCriticalHit(enemy, hit, enemy->coord);
    showHit(diver.hits, hit, enemy->coord);
    diver.reaction = _reactionTo(hit);
    startReaction(enemy, hit);
    // The doubling has to come before applyHit, or it would be shown without counting.
    if (hit.reaction == DAMAGE_PLAYER_REACTION_INCENDIARY) {
        multiplyHit(hit, 2, HIT_FLASH_WEAKNESS, enemy->coord);
    }
    // Takes back a stagger that startReaction may just have set. Left pending, it would turn this
    // into a heavy hit in _suffer.
    if (diverIsStung(hit.key)) {
        takeReaction(enemy, ENEMY_REACTION_STAGGERED);
        diver.reaction = LIGHT_HIT;
    }
    applyHit(enemy, hit);
    return diver.reaction != NO_REACTION;
}

void _suffer(Enemy* enemy, Work& diver) {
    diver.isHit = false;
    diver.reaction = NO_REACTION;
    takeHits(diver.hits, diver, [&](const WorldCollisionContact& contact) {
        diver.isHit = _takeHit(enemy, diver, contact);
        return diver.isHit;
    });
    // Otherwise the same contacts would be read again in the next frame.
    worldCollisionClearContacts(diver.contacts);
    // Later checks override earlier ones: a stagger turns even a blast into a heavy hit, and a
    // full buildup turns that into a stun.
    if (takeReaction(enemy, ENEMY_REACTION_STAGGERED)) {
        diver.reaction = HEAVY_HIT;
    }
    if (takeReaction(enemy, ENEMY_REACTION_BUILDUP)) {
        diver.reaction = STUN;
    }
    // The damage over time is asked for first so that it runs on in frames with a hit too. The
    // hit's own reaction then stands.
    if (takeDamageOverTime(enemy) && !diver.isHit) {
        diver.isHit = true;
        diver.reaction = LIGHT_HIT;
    }
    enemy->hp = std::max<s16>(enemy->hp, 0);
}

// --- It fights

constexpr PhaseFunc* _gPhases[PHASES] = {enter, attack, dive, comeUp, recoil, holdStill};

// The order matters: the phase sees the reaction left by the previous frame, since _suffer clears
// and refills it only after the body has been posed.
void _live(Enemy* enemy, Task* task, Work& diver) {
    GfxCoord& root = rootOf(task);
    diver.before = placeOf(root.coord);
    _findTarget(task, diver);
    _gPhases[diver.phase](enemy, task, diver);
    // Counts down to 0. Started at 32, it would crackle at 32, 24, 16 and 8, with the burst of
    // sparks at 24.
    if (diver.crackles) {
        if (diver.crackles % 8 == 0) {
            sound(enemy, task, SOUND_CRACKLES);
        }
        if (diver.crackles == 24) {
            effectSpawnHit(EFFECT_HIT_KIND_SPARK_BURST, &partOf(task, TRUNK), nullptr, &diver.hits.effect);
        }
        diver.crackles--;
    }
    _stepClips(diver);
    bendNeck(task, diver);
    stepSwings(enemy, task, diver);
    _poseRoot(task, diver);
    _suffer(enemy, diver);
    // Waits until the neck and the root are posed, so that the shot belongs to this frame's pose.
    if (diver.shoots) {
        shoot(task);
        diver.shoots = false;
    }
    if (enemy->hp <= 0) {
        task->state = DIES;
        // The phases use the same counter, so it must go back to FALLS here.
        diver.step = 0;
    }
    // Closes a sixteenth of the gap each frame: 160 gives 10. The shift rounds down, so going down
    // it halts up to 15 short, while going up it arrives exactly.
    root.coord.t[1] += (diver.goalY - root.coord.t[1]) >> 4;
    enemy->coord = &partOf(task, diver.aim);
}

void _fight(Enemy* enemy, Task* task) {
    constexpr s32 SEEN_DOWN_TO = 400; // below the surface
    Work& diver = workOf<Work>(task);
    const CreatureGate gate = modelGate(task);
    if (gate == CREATURE_RUNS) {
        _live(enemy, task, diver);
    }
    if (gate != CREATURE_HIDDEN) {
        _show(enemy, task, diver);
    }
    // Heights grow downwards. A head 300 below the surface can be locked on to, one 500 below
    // can't.
    setLockable(enemy, jointPlace(*enemy->coord).vy <= diver.waterY + SEEN_DOWN_TO);
}

// --- It dies: it drifts, then it sinks, and its blood spreads on the water

enum DeathStep : s16 { FALLS, TURNS_OVER, DRIFTS, SINKS };

void _fall(Enemy* enemy, Task* task, Work& diver) {
    letHeroineGo(diver);
    sndEvtRequestScriptStop(SOUND_SPITS, 1);
    areaApplySavedUpdates(gVerdanceSubmarineGallerySeaDiverDefeatAreaUpdates);
    gameFlagSetNibble(GAME_FLAG_SEA_DIVER_DEFEATED, 1);
    creatureFall(enemy, task, diver, {.keepsColor = true});
    diver.goalY = diver.waterY;
    diver.timer = 0;
    sound(enemy, task, SOUND_HURT);
}

void _sink(Task* task, Work& diver) {
    constexpr s16 SPEED = 16, BLEEDS = 90, IS_DOWN = 270;
    diver.timer++;
    diver.goalY += SPEED;
    // The body goes on sinking under the spreading blood. By frame 270 its goal lies 270 * 16 =
    // 4320 below the surface, and the next state destroys it.
    if (diver.timer == BLEEDS) {
        taskSpawnFromTable(gVerdanceSubmarineGalleryRedDiscTaskDesc, 0, 0, nullptr);
    } else if (diver.timer == IS_DOWN) {
        task->state = IS_GONE;
    }
}

void _stepDeath(Enemy* enemy, Task* task, Work& diver) {
    constexpr s16 DRIFTS_FOR = 50;
    switch (diver.step) {
    case FALLS:
        _fall(enemy, task, diver);
        diver.step = TURNS_OVER;
        break;
    case TURNS_OVER:
        diver.play(CLIP_STUNNED, 4);
        _stepClips(diver);
        diver.step = DRIFTS;
        break;
    case DRIFTS:
        _stepClips(diver);
        if (++diver.timer == DRIFTS_FOR) {
            // _sink counts from 0 with the same timer.
            diver.timer = 0;
            diver.step = SINKS;
        }
        break;
    case SINKS:
        _sink(task, diver);
        break;
    }
    const VECTOR3 place = placeOf(rootOf(task).coord);
    // Draws it to the middle of the hall by a sixteenth a frame, from x = 1600 to 1500, while its
    // height follows goalY. The minus binds before the shift.
    placeAt(rootOf(task), {place.vx + (-place.vx >> 4), place.vy + ((diver.goalY - place.vy) >> 4),
                           place.vz + (-place.vz >> 4)});
}

void _die(Enemy* enemy, Task* task) {
    Work& diver = workOf<Work>(task);
    const CreatureGate gate = modelGate(task);
    if (gate == CREATURE_RUNS) {
        _stepDeath(enemy, task, diver);
    }
    if (gate != CREATURE_HIDDEN) {
        _show(enemy, task, diver);
    }
}

// Indexed by task->state, so the order must be that of Life.
constexpr EnemyTaskFunc _gActor206100TaskStates[] = {creatureSpawn<Work, _begin>, _circle, _fight, _die,
                                                     enemyDestroy};

} // namespace

// Turns by a fixed step and stops within the dead band. With 300 to go, a rate of 44 and a band of
// 256, one step leaves 256 and the turning ends. A band under half the rate could make it swing to
// and fro.
void actor_206100::turnTowards(const Task* task, Work& diver, const VECTOR3& place, s16 rate, s32 deadBand) {
    const s32 turn = yawDifference(diver.angles.vy, yawTo(rootOf(task), place));
    if (std::abs(turn) > deadBand) {
        diver.angles.vy = static_cast<s16>(diver.angles.vy + (turn > 0 ? rate : -rate));
    }
}

void actor_206100::sound(const Enemy* enemy, const Task* task, s32 id) {
    enemySound(enemy, id, rootOf(task));
}

TaskDesc gActor206100SeaDiverTaskDescriptors[] = {
    taskRowWithModel(TASK_PRIORITY_CREATURE, enemyTask<_gActor206100TaskStates>, &_gDiverBody),
    taskRowWithCoord(TASK_PRIORITY_CREATURE, shotTask),
};
