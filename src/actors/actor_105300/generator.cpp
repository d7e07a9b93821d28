// The power plants' generators. One stands where it is, throbs and heals itself, and nothing kills it as long
// as its life support stands elsewhere in the room. Then it can be shot down; it smoulders until the room
// tells it to go, and sinks into the floor.
#include "actors/actor_105300/generator.h"

#include "actors/bosses.h"
#include "gameplay/areas/area.h"
#include "gameplay/effects/effect.h"
#include "gameplay/light/lights.h"
#include "gameplay/scripts/script.h"
#include "main/memory/gameflags.h"
#include "main/memory/random.h"
#include "main/memory/story_flags.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/on_message.h"
#include "main/tasks/session.h"
#include "main/tasks/task_rows.h"
#include "port/assets/asset_rows.h"
#include "rooms/verdance_power_plants/power_plants.h"
#include "shared/clips/clip_list.h"
#include "shared/hits/death.h"
#include "shared/kit/creature_states.h"
#include "shared/kit/others.h"
#include "vantic/libgte.h"

#include <iterator>

using namespace actor_105300;

namespace {

// --- The two plants

CY_MODEL("actor_105300", _gVerdancePowerPlant2BetaGeneratorBody, PARTS);
CLIP_LIST(_gBetaClips, "actor_105300", PARTS, //
          _gVerdancePowerPlant2GeneratorIdleClip, _gVerdancePowerPlant2GeneratorHitClip,
          _gVerdancePowerPlant2GeneratorDeathClip);
CY_MODEL("actor_105400", _gVerdancePowerPlant1ProtoGeneratorBody, PARTS);
CLIP_LIST(_gProtoClips, "actor_105400", PARTS, //
          _gVerdancePowerPlant1GeneratorIdleClip, _gVerdancePowerPlant1GeneratorHitClip,
          _gVerdancePowerPlant1GeneratorDeathClip);
// Clips count from 1, in the order of both lists above, so entry 0 of the blend frames belongs to
// none of them. Hit and death blend over 4 frames, idle over none.
enum Clip : s16 { CLIP_IDLE = 1, CLIP_HIT, CLIP_DIE };
constexpr u8 _gBlendFrames[] = {0, 0, 4, 4};

// One entry for each view, picked in _hum(). From view 7 on, past the end of this list, it is
// heard at full level; the other plant's list reaches one view further.
constexpr AmbienceLevel _gBetaHum[] = {ambienceAway(0, 0),    ambienceAway(0, 0),    ambienceAway(15, 76),
                                       ambienceAway(-15, 70), ambienceAway(-14, 64), ambienceAway(-15, 38),
                                       ambienceAway(12, 38)};
constexpr AmbienceLevel _gProtoHum[] = {ambienceAway(0, 0),    ambienceAway(0, 0),   ambienceAway(-4, 64),
                                        ambienceAway(-15, 76), ambienceAway(15, 76), ambienceAway(-15, 51),
                                        ambienceAway(2, 64),   ambienceAway(12, 32)};

// What differs between the two plants sits here, so the code below needs no branch for either.
// sounds is a base that the sound numbers are OR-ed into, and tasks has to be the table whose
// second row is this plant's life support.
constexpr Plant _gBeta = {
    .tasks = gActor105300GeneratorTasks,
    .clips = _gBetaClips,
    .params = {.hpMax = 500, .exp = 400, .bp = 200, .mp = 100, .critChance = 100},
    .heart = {0, -500, 1000},
    .shownAt = {0, -500, 1400, 0},
    .key = WORLD_COLLISION_KIND_ENEMY << 16 | 0x35,
    .sounds = 0x55100000,
    .hum = _gBetaHum,
    .supportPlace = {6140, -6090, -8500},
    .supportIsDown = GAME_FLAG_POWER_PLANT_2_LIFE_SUPPORT_DOWN,
    .hideBrokenSupport = verdancePowerPlant2SetView6SpritesHidden,
};
constexpr Plant _gProto = {
    .tasks = gActor105400GeneratorTasks,
    .clips = _gProtoClips,
    .params = {.hpMax = 250, .exp = 200, .bp = 100, .mp = 100, .critChance = 100},
    .heart = {0, -1000, 1500},
    .shownAt = {0, -1000, 1600, 0},
    .key = WORLD_COLLISION_KIND_ENEMY << 16 | 0x36,
    .sounds = 0x55110000,
    .hum = _gProtoHum,
    .supportPlace = {1865, -1095, -4500},
    .supportIsDown = GAME_FLAG_POWER_PLANT_1_LIFE_SUPPORT_DOWN,
    .hideBrokenSupport = verdancePowerPlant1SetLifeSupportSpritesHidden,
};

// --- What it remembers

/// What the room tells it, a bit each.
enum Release : u16 { RELEASE_SINKS = 1, RELEASE_ENDS_BATTLE = 2, RELEASE_ALL = 3 };

// hit and heart report into the same contacts, so one pass reads the blows on both. height doubles
// as a flag: 0 as long as it smoulders, above 0 once it sinks.
struct Work {
    const Plant* plant;
    ClipPlayer<PARTS> rig;
    ModelLight light;
    CreatureBody<2> hit;
    WorldCollisionBody heart; // shares the contacts
    HitMemory hits;
    // The root matrix is set from this in each frame before it is scaled. ScaleMatrix() multiplies
    // what is there, so scaling the root again and again would let its size drift.
    MATRIX standing;

    KeptCreature support;
    bool isSupported;
    AmbienceLevel hum;
    s16 untilHealed;            // frames
    s16 untilThrob, throbFrame; // while untilThrob is 0 it throbs
    bool isHit;

    u16 released;
    bool isBattleOver;
    s16 height; // 0 until it sinks
    s32 frames; // since it died, or sinks
    u16 look;   // of its model, as creatureGate() takes it
};

// --- It throbs

constexpr s16 _gThrob[] = {4032, 4096, 4160}, _gJerk[] = {3968, 3840, 4096, 4224};

/// Its size in this frame. Takes a random number when a throb is over.
s32 _throb(Work& generator, std::span<const s16> sizes, s32 pause, s32 longer) {
    // Gives ONE, full size, while the pause runs, then one entry of sizes per frame. With _gThrob
    // that is 4032, 4096 and 4160, so about 0.98, 1 and 1.02 of full size, and with the last a new
    // pause is drawn. longer is a bit mask and has to be one less than a power of two: 30 and 63
    // give 30 to 93 frames.
    if (generator.untilThrob > 0) {
        generator.untilThrob--;
        return ONE;
    }
    const s32 size = sizes[static_cast<size_t>(generator.throbFrame++)];
    if (generator.throbFrame == static_cast<s16>(sizes.size())) {
        generator.throbFrame = 0;
        generator.untilThrob = static_cast<s16>(pause + (randomNext() & longer));
    }
    return size;
}

s32 _live(const Enemy* enemy, const Task* task, Work& generator) {
    constexpr s32 PAUSE = 30, LONGER = 63;
    constexpr s16 RECOVERED = 39;
    // A hit first jerks it through the four sizes of _gJerk. throbFrame goes 1, 2, 3 and back to
    // 0, which ends the jerk; then it keeps its size until the hit clip reaches frame 39.
    if (generator.isHit) {
        const s32 size = _throb(generator, _gJerk, PAUSE, LONGER);
        generator.isHit = generator.throbFrame != 0;
        return size;
    }
    if (generator.rig.clip == CLIP_HIT) {
        if (generator.rig.frame >= RECOVERED) {
            generator.rig.clip = CLIP_IDLE;
        }
        return ONE;
    }
    // Has to be asked before _throb(), which sets untilThrob when the throb ends. The sound thus
    // comes with the last size and not in the pauses, where throbFrame is 0 as well.
    const bool throbs = generator.untilThrob == 0;
    const s32 size = _throb(generator, _gThrob, PAUSE, LONGER);
    if (throbs && generator.throbFrame == 0) {
        enemySound(enemy, generator.plant->sounds | SOUND_THROBS, rootOf(task));
    }
    return size;
}

// --- Its life support

void _hum(const Enemy* enemy, Work& generator, bool isOn) {
    const std::span<const AmbienceLevel> levels = generator.plant->hum;
    const u8 view = gGameSession->location.view;
    constexpr AmbienceLevel SILENT = {}, LOUD = ambienceAway(0, 0);
    const AmbienceLevel& level = !isOn ? SILENT : view < levels.size() ? levels[view] : LOUD;
    ambienceHear(generator.plant->sounds | SOUND_HUMS | enemy->placeKey >> 12 << 8, generator.hum, level);
}

void _raiseSupport(Enemy* enemy, Work& generator) {
    const Plant& plant = *generator.plant;
    // This may fail. isSupported is set all the same, so the next _watchSupport() finds nothing
    // alive and goes the way of a broken one, with its sprites and its flag. The hp of 1 is needed
    // because 0 would count as broken there, too.
    Enemy* const support = enemySpawnFromTable(plant.tasks, ROW_LIFE_SUPPORT, 0, enemy);
    if (support) {
        support->hp = 1; // until it begins
    }
    generator.support = creatureKeep(support);
    generator.isSupported = true;
    plant.hideBrokenSupport(1);
    gameFlagSetNibble(plant.supportIsDown, 0);
}

/// However it went: one that never came counts as broken, too.
void _watchSupport(const Enemy* enemy, Work& generator) {
    const Enemy* const support = creatureIfAlive(generator.support);
    if (generator.isSupported && (!support || support->hp <= 0)) {
        generator.isSupported = false;
        generator.plant->hideBrokenSupport(0);
        gameFlagSetNibble(generator.plant->supportIsDown, 1);
    }
    _hum(enemy, generator, generator.isSupported);
}

void _heal(Enemy* enemy, Work& generator) {
    constexpr s16 EACH = 5;
    // untilHealed stands last, so it runs only while it is both hurt and supported. Negative
    // damage gives life: 1 point each 5 frames, so 10 points take about 50.
    if (generator.isSupported && enemy->hp < enemy->hpMax && --generator.untilHealed <= 0) {
        hurtEnemy(enemy, -1);
        generator.untilHealed = EACH;
    }
}

// --- It is hit

/// True when that was its last one.
bool _takeHit(Enemy* enemy, Task* task, Work& generator, const WorldCollisionContact& contact) {
    constexpr s32 FEELS_A_TENTH = 10;
    const SVECTOR& shownAt = generator.plant->shownAt;
    GfxCoord& root = rootOf(task);
    CreatureHit hit = readHit(enemy, contact);
    // Supported, it feels a tenth, in whole numbers: 37 becomes 3, and 9 becomes 0. Critical hits
    // are rolled only without support.
    if (generator.isSupported) {
        hit.damage /= FEELS_A_TENTH;
    } else if (rollCriticalHit(enemy, hit, &root, {.flash = HIT_FLASH_NONE})) {
        effectSpawn(EFFECT_CRITICAL_HIT, &root, HIT_FLASH_CRITICAL, &shownAt);
    }
    applyHit(enemy, hit);
    // Many small hits could still add up to its death, so as long as it is supported its last
    // point is given back.
    if (enemy->hp <= 0 && generator.isSupported) {
        enemy->hp = 1;
    }
    generator.isHit = true;
    // Both at 0 make _throb() begin with the first size of _gJerk in this same frame, even in the
    // middle of a pause.
    generator.untilThrob = generator.throbFrame = 0;
    generator.rig.clip = CLIP_HIT;
    showHit(generator.hits, hit, &root, &shownAt);
    enemySound(enemy, generator.plant->sounds | SOUND_IS_HIT, root);
    if (enemy->hp > 0) {
        return false;
    }
    generator.rig.clip = CLIP_DIE;
    setLockable(enemy, false);
    task->state = TASK_DEATH;
    return true;
}

// --- It dies

void _smoulder(const Task* task) {
    constexpr s32 SPARKS = 0x400, SMOKE = 0x30011600, ASIDE = 1023;
    const auto above = [](s16 y) {
        const s16 x = static_cast<s16>(randomSwing(ASIDE));
        return SVECTOR{x, y, static_cast<s16>(randomSwing(ASIDE)), 0};
    };
    const SVECTOR sparksAt = above(-2500);
    effectSpawn(EFFECT_FLASH_BURST, &rootOf(task), SPARKS, &sparksAt);
    const SVECTOR smokeAt = above(-2400);
    effectSpawn(EFFECT_SMOKE_PUFF, &rootOf(task), SMOKE, &smokeAt);
}

void _beginToSink(Enemy* enemy, Task* task, Work& generator) {
    creatureFall(enemy, task, generator, {.isUnpaid = true});
    generator.standing = rootOf(task).coord;
    generator.height = ONE;
    // Until now this counted from its death; the marks in _sink() and GONE_AFTER count from the
    // moment it begins to sink.
    generator.frames = 0;
    generator.throbFrame = 0;
    generator.untilThrob = static_cast<s16>(10 + (randomNext() & 15));
    gSceneCombatState.generatorDeathStarted = 1;
}

void _sink(Enemy* enemy, const Task* task, Work& generator) {
    constexpr s32 IS_TRANSLUCENT = 20, BURNS = 30, IS_CHARRED = 110;
    constexpr s32 FIRE_SIZE = 5;
    GfxCoord& root = rootOf(task);
    // The jerk has to be scaled in after the root is set for this frame, or it would be lost. It
    // stretches only y, so it shakes in height.
    sinkFlat(root, generator.standing, generator.height, {.step = 32, .least = 512});
    const VECTOR jerk = {ONE, _throb(generator, _gJerk, 10, 15), ONE, 0};
    ScaleMatrix(&root.coord, &jerk);
    if (generator.frames == IS_TRANSLUCENT) {
        generator.look = TMD_SEMI_TRANSPARENT;
    } else if (generator.frames == BURNS) {
        effectSpawn(EFFECT_CORPSE_BURN, &root, FIRE_SIZE, nullptr);
    } else if (generator.frames == IS_CHARRED) {
        worldCoordSetActorColorMode(enemy, ACTOR_COLOR_BLACK);
    }
}

/// False when it is gone.
bool _dieOn(Enemy* enemy, Task* task, Work& generator) {
    constexpr s32 SMOULDERS_EACH = 4, GONE_AFTER = 120;
    // height leaves 0 here, so this happens once. The two releases are looked at separately and
    // may come in either order or together.
    if (generator.height == 0 && generator.released & RELEASE_SINKS) {
        _beginToSink(enemy, task, generator);
    }
    if (generator.released & RELEASE_ENDS_BATTLE && !generator.isBattleOver) {
        generator.isBattleOver = true;
        sceneReleaseBattleRefWithRewards(task, 0);
        areaClearMapMark(&gGameSession->location);
    }
    // After 120 frames of sinking it goes only if the battle is over. Otherwise it waits here,
    // without smoke or jerks, and looks again in the next frame.
    if (generator.height && generator.frames >= GONE_AFTER) {
        if (generator.isBattleOver) {
            enemyDestroy(enemy, task);
        }
        return !generator.isBattleOver;
    }
    if (generator.frames++ % SMOULDERS_EACH == 0) {
        _smoulder(task);
    }
    if (generator.height) {
        _sink(enemy, task, generator);
    }
    return true;
}

// --- What the room asks and tells

s32 _isAlive(Task* task) {
    return task->state != TASK_DEATH;
}
s32 _release(Task* task, const ActorCommand& command) {
    // The command is the bits themselves: 1 sinks it, 2 ends the battle, 3 does both, and higher
    // ones are ignored. They add up and are kept, so one that comes while it still lives takes
    // effect when it dies.
    if (command.command <= RELEASE_ALL) {
        workOf<Work>(task).released |= command.command;
    }
    return 0;
}
constexpr TaskMessageEntry _gGeneratorMessages[] = {
    {ACTOR_COMMAND_MESSAGE_APPLY, onMessage<_release>},
    {ACTOR_MESSAGE_IS_PRESENT, onMessage<_isAlive>},
    {TASK_MESSAGE_TABLE_END, nullptr},
};

// --- Its task

void _end(Task* task) {
    // The hum needs the Work for its plant and its level, so it is silenced before that is
    // released.
    _hum(enemyOf(task), workOf<Work>(task), false);
    creatureRelease<Work>(task);
}

void _begin(Enemy* enemy, Task* task, const Plant& plant) {
    Work* const generator = enemyAllocWork<Work>(enemy, task);
    if (!generator) {
        return;
    }
    task->release = _end;
    task->msgTable = _gGeneratorMessages;
    generator->plant = &plant;
    enemyBegin(
        enemy, task, plant.params,
        {.middle = plant.heart, .contacts = generator->hit.contacts, .lockState = WORLD_TARGET_HIDE_HP});
    generator->hits.effect = {.coord = &rootOf(task), .spawnArgLo = 0x500, .spawnArgHi = 3};
    BodySpec body = {.list = WORLD_COLLISION_LIST_ENEMY_BODIES,
                     .radius = 1500,
                     .key = plant.key,
                     .flags = WORLD_COLLISION_BODY_PAIR_ENABLED};
    linkBody(task, generator->hit, body);
    // The same spec serves again for a smaller body at the heart. It writes into the contacts of
    // the first one, so _run() reads and clears both in one go.
    body.pos = shortVector(plant.heart.vx, plant.heart.vy, plant.heart.vz);
    body.radius = 300;
    creatureLinkBody(task, generator->heart, generator->hit.contacts,
                     static_cast<s32>(std::size(generator->hit.contacts)), body);
    generator->rig.start(plant.clips, task, CLIP_IDLE);
    generator->standing = rootOf(task).coord;
    _raiseSupport(enemy, *generator);
    task->state = TASK_UPDATE;
}

void _run(Enemy* enemy, Task* task, Work& generator) {
    // The support is looked at first, so a blow in the frame in which its loss is noticed already
    // counts in full.
    _watchSupport(enemy, generator);
    takeHits<_takeHit>(enemy, task, generator);
    // Cleared once they are read, so that a blow of this frame isn't taken again in the next.
    worldCollisionClearContacts(generator.hit.contacts);
    const s32 size = _live(enemy, task, generator);
    const VECTOR scale = {size, size, size, 0};
    GfxCoord& root = rootOf(task);
    root.coord = generator.standing;
    ScaleMatrix(&root.coord, &scale);
    root.composeStamp = 0;
    generator.rig.step(_gBlendFrames);
    // This can't bring it back to life: it dies only without support, and then nothing is healed
    // here.
    _heal(enemy, generator);
}

void _die(Enemy* enemy, Task* task) {
    Work& generator = workOf<Work>(task);
    const CreatureGate gate = modelGate(task, generator.look);
    // Hidden, it neither goes on dying nor is lit. With an answer that is neither this nor
    // CREATURE_RUNS it is lit but stands still.
    if (gate == CREATURE_HIDDEN) {
        return;
    }
    if (gate == CREATURE_RUNS) {
        // It has been destroyed, so neither the rig nor the light may be touched after this.
        if (!_dieOn(enemy, task, generator)) {
            return;
        }
        generator.rig.step(_gBlendFrames);
    }
    relight(enemy, task);
}

// Begin, live and die, in the order of the task's states. The plant is a template argument, so
// plain functions without a parameter for it still know which one they serve.
template <const Plant& PLANT>
constexpr EnemyTaskFunc _gGeneratorTaskStates[] = {
    [](Enemy* enemy, Task* task) { _begin(enemy, task, PLANT); }, creatureLive<Work, _run>, _die};
template <const Plant& PLANT>
constexpr EnemyTaskFunc _gGeneratorLifeSupportStates[] = {
    [](Enemy* enemy, Task* task) { supportSpawn(enemy, task, PLANT); }, supportUpdate, supportDie};

} // namespace

TaskDesc gActor105300GeneratorTasks[] = {
    creatureRow<_gGeneratorTaskStates<_gBeta>>(&_gVerdancePowerPlant2BetaGeneratorBody),
    taskRowWithCoord(TASK_PRIORITY_CREATURE, enemyTask<_gGeneratorLifeSupportStates<_gBeta>>),
};
TaskDesc gActor105400GeneratorTasks[] = {
    creatureRow<_gGeneratorTaskStates<_gProto>>(&_gVerdancePowerPlant1ProtoGeneratorBody),
    taskRowWithCoord(TASK_PRIORITY_CREATURE, enemyTask<_gGeneratorLifeSupportStates<_gProto>>),
};
