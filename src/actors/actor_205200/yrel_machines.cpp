// The masked Yrel's machines: two or three stand in a room, and hum. Again and again a wave runs through the
// picture and costs Kesra energy; the fewer of them stand, the longer it takes. One that breaks makes Yrel
// flinch, and smoulders from then on.
#include "actors/bosses.h"
#include "gameplay/areas/area.h"
#include "gameplay/combat/attachments.h"
#include "gameplay/combat/damage.h"
#include "gameplay/light/lights.h"
#include "gameplay/scripts/pad_script.h"
#include "gameplay/scripts/script.h"
#include "gameplay/sounds/placed_sound.h"
#include "main/frame/display.h"
#include "main/memory/gameflags.h"
#include "main/memory/random.h"
#include "main/memory/story_flags.h"
#include "main/sound/sound.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/on_message.h"
#include "main/tasks/session.h"
#include "main/tasks/task.h"
#include "main/tasks/task_rows.h"
#include "rooms/shelter_b6_corridor/corridor.h"
#include "rooms/shelter_b6_training_room/training_room.h"
#include "rooms/verdance_yrel_access_tunnel/yrel_access_tunnel.h"
#include "shared/hits/death.h"
#include "shared/kit/creature.h"
#include "shared/kit/creature_states.h"
#include "shared/scene/screen_wave.h"
#include "vantic/libgte.h"

#include <algorithm>
#include <iterator>

namespace {

// Positions in gActor205200ControllerPartTasks, whose rows have to keep this order.
enum Row : s32 { ROW_CONTROLLER, ROW_MACHINE };

constexpr EnemyParams _gActor205200PartParams = {.hpMax = 200, .exp = 150, .critChance = 100};

// The numbers run on from the hum's. The hum and the pulse get the room's part of the placement
// key mixed in before they are played; the sparks are played as they stand here.
enum Sound : s32 {
    SOUND_HUMS = 0x40340001,
    SOUND_PULSE,
    SOUND_HIT,
    SOUND_BREAKS,
    SOUND_SPARKS,
};

// --- Where they stand

constexpr s32 MOST = 3;

struct Spot {
    s16 brokenFlag; // of the story
    s16 yaw;
    VECTOR3 at;
};
/// By the placement's mode.
struct MachineSite {
    s16 machines;
    void (*showBroken)(u8 machine, u8 isBroken);
    Spot spots[MOST];
    bool endsMusic;
};
// Mode 0 has an empty row, which keeps the modes usable as indexes; _spawnController turns it
// away.
constexpr MachineSite _gSites[] = {
    {},
    {.machines = 2,
     .showBroken = verdanceYrelAccessTunnelSetPartDestroyedSprites,
     .spots = {{GAME_FLAG_YREL_ACCESS_TUNNEL_PART_0_DOWN, 1024, {-4550, -1100, 1030}},
               {GAME_FLAG_YREL_ACCESS_TUNNEL_PART_1_DOWN, 2048, {-1260, -1100, 7420}}}},
    {.machines = 3,
     .showBroken = shelterB6CorridorSetPartDestroyedSprites,
     .spots = {{GAME_FLAG_B6_CORRIDOR_YREL_PART_0_DOWN, 0, {3000, -1500, 1600}},
               {GAME_FLAG_B6_CORRIDOR_YREL_PART_1_DOWN, 2048, {5000, -1500, -1600}},
               {GAME_FLAG_B6_CORRIDOR_YREL_PART_2_DOWN, 2048, {7000, -1500, 1600}}},
     .endsMusic = true},
    {.machines = 2,
     .showBroken = shelterB6TrainingRoomSetPartDestroyedSprites,
     .spots = {{GAME_FLAG_TRAINING_ROOM_PART_0_DOWN, 3072, {-150, -1200, 4000}},
               {GAME_FLAG_TRAINING_ROOM_PART_1_DOWN, 1024, {5150, -1200, 4000}}}},
};

// --- What they remember

enum Step : u8 { STARTS, PULSES, ENDS, IS_SILENT };

// Lives in the controller's work, and the machines write to it as well: they enter their frame and
// count themselves in when they begin, and take both back when they break.
struct Controller {
    const MachineSite* site;
    // Indexed by the machine's number, with null for one that has broken, so the others keep their
    // places.
    GfxCoord* frames[MOST]; // of those that stand
    ScreenWave wave;
    Step step;
    bool isRaised;   // the pulse
    bool isHumStale; // another machine is the nearest by now
    bool isStopped;  // by the room
    s16 standing;    // machines
    // One counter for three waits: until the hum begins, while a pulse is raised, and between two
    // pulses.
    s16 timer;       // frames
    s32 hum;         // 0 for none
};

struct Machine {
    CreatureBody<3> hit;
    HitMemory hits;
    s16 number;
    s16 untilSpark, untilSmoke; // frames; as long as it stands, until it has sparked out, or sparks anew
};

// The machines are spawned beneath the controller, so their parent's work is the one they share.
Controller& _controllerOf(const Task* machine) {
    return workOf<Controller>(machine->parent);
}

// --- The hum comes from the nearest one

s32 _attenuation(s32 distance) {
    // The distance beyond the screen's, in steps of 256: 5632 beyond it gives 22. The clamp keeps
    // the result between -128 and 127.
    return std::clamp(distance - gDisplayState.screenDistance, -32767, 32767) >> 8;
}
/// From the camera.
s32 _distanceOf(GfxCoord& frame) {
    frame.composeStamp = 0;
    actorRenderComposeCoord(&frame);
    // The frames hang from the view, so the composed place is counted from the camera and its
    // distance from zero is the distance to it.
    return distanceBetween(placeOf(frame.workm), {});
}

/// Of the nearest one. Below 0 when none stands.
s32 _distance(const Controller& machines) {
    // Below 0 stands for "none yet" as well as "none at all", so the first machine that stands is
    // taken whatever its distance.
    s32 least = -1;
    for (GfxCoord* const frame : machines.frames) {
        const s32 distance = frame ? _distanceOf(*frame) : -1;
        if (frame && (least < 0 || distance < least)) {
            least = distance;
        }
    }
    return least;
}

void _startHum(const Enemy* enemy, Controller& machines) {
    if (const s32 distance = _distance(machines); distance >= 0) {
        // The shifts bind tighter than the `|`: a key of 0x3000 gives 0x300, and the hum becomes
        // 0x40340301. It is remembered, because mixing and stopping need the same number.
        machines.hum = SOUND_HUMS | enemy->placeKey >> 12 << 8;
        sndEvtRequestScriptStart(machines.hum, 0, _attenuation(distance));
        // When no machine has entered its frame yet, the step stays STARTS and the controller
        // tries again after another wait.
        machines.step = PULSES;
    }
}
void _mixHum(Controller& machines) {
    machines.isHumStale = false;
    if (const s32 distance = _distance(machines); distance >= 0) {
        sndEvtRequestScriptMix(machines.hum, 0, _attenuation(distance));
    }
}
// May be called again and again: once the number is 0 there is nothing left to stop. A stopped
// controller calls it every frame.
void _stopHum(Controller& machines) {
    if (machines.hum) {
        sndEvtRequestScriptStop(machines.hum, 1);
        machines.hum = 0;
    }
}

// --- Pulses

/// By the number of those that stand.
constexpr s16 _gPauses[] = {0, 60, 40, 20};

// Touches a rising wave alone, so one that is falling or over isn't begun again by the calls that
// come every frame.
void _calmWave(Controller& machines) {
    if (machines.wave.state == SCREEN_WAVE_RISES) {
        machines.wave.state = SCREEN_WAVE_FALLS;
    }
}

void _raisePulse(const Enemy* enemy, Task* task, Controller& machines) {
    if (machines.wave.state != SCREEN_WAVE_ENDS) {
        return; // the last one hasn't calmed down yet
    }
    machines.wave = {.span = 15, .scale = 160};
    if (!screenWaveStart(task, machines.wave, SCREEN_WAVE_COARSE)) {
        // Without this the check at the top could turn every later pulse away. The battle and the
        // sound follow even when no wave could be started.
        machines.wave.state = SCREEN_WAVE_ENDS; // the next pulse tries again
    }
    sceneEngageBattle();
    sndEvtRequestScriptStart(SOUND_PULSE | enemy->placeKey >> 12 << 8);
}

// Raised and calm take turns. A pulse stays up for 20 frames and then costs 1 MP, so with three
// machines that is once in 40 frames, with two in 60, with one in 80. The turn changes even when
// _raisePulse gave up, and the energy is spent all the same.
void _pulse(const Enemy* enemy, Task* task, Controller& machines) {
    constexpr s16 RAISED_FRAMES = 20;
    if (--machines.timer > 0) {
        return;
    }
    if (machines.isRaised) {
        _calmWave(machines);
        playerStateSpendMp(1);
        // Taken from those that stand now, so a machine that breaks makes the very next pause
        // longer.
        machines.timer = _gPauses[machines.standing];
    } else {
        _raisePulse(enemy, task, machines);
        machines.timer = RAISED_FRAMES;
    }
    machines.isRaised = !machines.isRaised;
}

// --- The controller

s32 _stop(Task* task, const ActorCommand& command) {
    // Stays set for good. The controller falls silent by it, and each machine still standing
    // switches itself off.
    workOf<Controller>(task).isStopped |= command.command != 0;
    return 0;
}
constexpr TaskMessageEntry _gActor205200ControllerMessages[] = {
    {ACTOR_COMMAND_MESSAGE_APPLY, onMessage<_stop>},
    {TASK_MESSAGE_TABLE_END, nullptr},
};

void _releaseController(Task* task) {
    // Comes first, because the hum's number lies in the work that is released next.
    _stopHum(workOf<Controller>(task));
    creatureRelease<Controller>(task);
}

void _spawnController(Enemy* enemy, Task* task) {
    constexpr s16 HUMS_AFTER = 5;
    const u32 mode = enemy->place ? enemy->place->mode : 0;
    // Without a placement, or with a mode that has no site, there is nothing to control and the
    // task removes itself.
    if (mode == 0 || mode >= std::size(_gSites)) {
        enemyDestroy(enemy, task);
        return;
    }
    Controller* const machines = enemyAllocWork<Controller>(enemy, task);
    if (!machines) {
        return;
    }
    task->release = _releaseController;
    task->msgTable = _gActor205200ControllerMessages;
    const MachineSite& site = _gSites[mode];
    machines->site = &site;
    // Stands for "no wave at all"; _raisePulse waits for it before it starts one.
    machines->wave.state = SCREEN_WAVE_ENDS;
    machines->timer = HUMS_AFTER;
    for (s32 machine = 0; machine != site.machines; machine++) {
        // The machines aren't told their number here: each takes the next free one from `standing`
        // when it begins.
        enemySpawnFromTable(gActor205200ControllerPartTasks, ROW_MACHINE, 0, enemy);
        site.showBroken(static_cast<u8>(machine), 0);
    }
    // Every site has at least two machines, so both spots are there.
    for (const s32 machine : {0, 1}) { // what the corridor's third one was stays
        gameFlagSetNibble(site.spots[machine].brokenFlag, 0);
    }
    task->state = 1;
}

void _runController(Enemy* enemy, Task* task) {
    constexpr s32 MUSIC_FADES = 60;
    Controller& machines = workOf<Controller>(task);
    // An event only calms the wave and holds the timer; the hum goes on, and the pulses resume
    // afterwards. Being stopped by the room ends both for good.
    if (gGameSession->eventState || machines.isStopped) {
        _calmWave(machines);
        if (machines.isStopped) {
            machines.step = IS_SILENT;
            _stopHum(machines);
        }
        return;
    }
    // While the actors are held, nothing is counted and the wave is left as it is.
    if (gSceneCombatState.actorControl != SCENE_COMBAT_ACTORS_RUNNING) {
        return;
    }
    switch (machines.step) {
    case STARTS:
        if (--machines.timer <= 0) {
            _startHum(enemy, machines);
            // Taken from the site rather than from `standing`: the first pause is that of a full
            // set.
            machines.timer = _gPauses[machines.site->machines];
        }
        break;
    case PULSES:
        // The distances are counted from the camera, so a new view changes the loudness just as a
        // broken machine does.
        if (gGameSession->viewReady == 1 || machines.isHumStale) {
            _mixHum(machines);
        }
        _pulse(enemy, task, machines);
        if (machines.standing <= 0) {
            machines.step = ENDS;
        }
        break;
    // Runs for a single frame, so the music is told to fade once.
    case ENDS:
        _calmWave(machines);
        _stopHum(machines);
        if (machines.site->endsMusic) {
            sndEvtRequestMidiStop(0, MUSIC_FADES);
        }
        machines.step = IS_SILENT;
        break;
    case IS_SILENT:
        break;
    }
}

constexpr EnemyTaskFunc _gControllerStates[] = {_spawnController, _runController};

// --- A machine is hit

enum MachineState : s32 { MACHINE_SPAWNS, MACHINE_STANDS, MACHINE_BREAKS, MACHINE_SMOULDERS, MACHINE_IS_OFF };

void _spark(const Task* task, Machine& machine) {
    effectSpawnHit(EFFECT_HIT_KIND_SPARK_BURST, &rootOf(task), nullptr, &machine.hits.effect);
}

void _explode(const Enemy* enemy, const Task* task) {
    constexpr s32 BLASTS[] = {0x1002600, 0x1002600, 0x1002600, 0x2002600, 0x2002600};
    for (const s32 blast : BLASTS) {
        effectSpawn(EFFECT_EXPLOSION, &rootOf(task), blast, nullptr);
    }
    enemySound(enemy, SOUND_BREAKS, rootOf(task));
    padScriptSpawnVariableMotorRamp(10, 255, 128);
}

void _showDamage(const Enemy* enemy, const Task* task, Machine& machine, const CreatureHit& hit) {
    constexpr s16 PAUSE = 10;
    constexpr s32 MOST_SPARKS = 200;
    // While a machine stands, untilSmoke is the gap between two bursts: quick hits throw sparks
    // once in 10 frames, but the other effects of a hit aren't held back.
    if (machine.untilSmoke == 0) {
        if (hit.reaction == DAMAGE_PLAYER_REACTION_INCENDIARY) {
            effectSpawnHit(EFFECT_HIT_KIND_BLAST, &rootOf(task), nullptr, &machine.hits.effect);
        }
        _spark(task, machine);
        machine.untilSmoke = PAUSE;
    }
    // The harder the hit, the longer it goes on sparking: 50 damage gives 60 frames, 200 and more
    // give 150. _stand sparks whenever the rest is a multiple of 64, so 150 means three more
    // bursts, at 128, 64 and 0.
    machine.untilSpark = static_cast<s16>(30 + std::min(hit.damage, MOST_SPARKS) * 3 / 5);
    if (const s32 cooldown = damageGetPlayerAttackHitCooldown(hit.key); cooldown > 0) {
        machine.hits.cooldown = static_cast<s16>(cooldown);
    }
    enemySound(enemy, SOUND_HIT, rootOf(task));
}

/// False for a power: none does anything, and it hides what comes behind it.
bool _takeHit(Enemy* enemy, Task* task, Machine& machine, const WorldCollisionContact& contact) {
    if (contact.key & DAMAGE_PLAYER_ATTACK_ATTACHMENT) {
        hurtEnemy(enemy, 0);
        return false;
    }
    CreatureHit hit = readHit(enemy, contact);
    rollCriticalHit(enemy, hit, &rootOf(task));
    hurtEnemy(enemy, hit.damage);
    if (enemy->hp <= 0) {
        // Taken out at once, so that the nearest one is no longer looked for here. The count
        // follows in _break.
        _controllerOf(task).frames[machine.number] = nullptr;
        _explode(enemy, task);
        task->state = MACHINE_BREAKS;
    } else if (hit.damage > 0) {
        _showDamage(enemy, task, machine, hit);
    }
    return true;
}

/// All that touch it in one frame count.
void _takeHits(Enemy* enemy, Task* task, Machine& machine) {
    beginHits(machine.hits);
    // Read before the loop: the cooldown that one hit sets must not shut out the others of the
    // same frame.
    const bool isOpen = machine.hits.cooldown == 0;
    for (const WorldCollisionContact& contact : machine.hit.contacts) {
        if (isOpen && contact.parts.kind == WORLD_COLLISION_KIND_PLAYER_ATTACK &&
            !_takeHit(enemy, task, machine, contact)) {
            break;
        }
    }
    worldCollisionClearContacts(machine.hit.contacts);
}

void _begin(Enemy* enemy, Task* task, Machine& machine) {
    Controller& controller = _controllerOf(task);
    // Counts up as it is read, so the first machine is number 0 and takes the first spot.
    machine.number = controller.standing++;
    const Spot& spot = controller.site->spots[machine.number];
    GfxCoord& frame = rootOf(task);
    const SVECTOR turn = {0, spot.yaw, 0, 0};
    // The turn is written first and the place after it. The view as parent is what _distanceOf
    // relies on.
    RotMatrix(&turn, &frame.coord);
    placeAt(frame.coord, spot.at);
    frame.parent = &gGfxViewCoord;
    controller.frames[machine.number] = &frame;
    enemyBegin(enemy, task, _gActor205200PartParams,
               {.contacts = machine.hit.contacts, .lockState = WORLD_TARGET_HIDE_HP});
    machine.hits.effect = {.coord = &frame, .spawnArgLo = 1024, .spawnArgHi = 3};
    linkBody(task, machine.hit,
             {.list = WORLD_COLLISION_LIST_ENEMY_BODIES,
              .radius = 450,
              .key = WORLD_COLLISION_KIND_ENEMY << 16 | 0x34,
              .flags = WORLD_COLLISION_BODY_PAIR_ENABLED});
}

// The hits are taken before the sparks are counted. When the room stops the controller, the
// machine falls without pay, leaves the battle and ends in the state that does nothing.
void _stand(Enemy* enemy, Task* task) {
    constexpr s16 SPARKS_EACH = 64;
    Machine& machine = workOf<Machine>(task);
    if (creatureGate(enemy, task) != CREATURE_RUNS) {
        return;
    }
    rootOf(task).composeStamp = 0;
    machine.untilSmoke = std::max<s16>(machine.untilSmoke - 1, 0);
    _takeHits(enemy, task, machine);
    if (machine.untilSpark && --machine.untilSpark % SPARKS_EACH == 0) {
        _spark(task, machine);
    }
    if (_controllerOf(task).isStopped) {
        creatureFall(enemy, task, machine, {.keepsColor = true, .isUnpaid = true});
        sceneReleaseBattleRef(task, 0);
        task->state = MACHINE_IS_OFF;
    }
}

// --- It breaks, and smoulders

void _smoke(const Task* task, s32 puffs) {
    for (s32 puff = 0; puff != puffs; puff++) {
        effectSpawn(EFFECT_SMOKE_PUFF, &rootOf(task), static_cast<s32>(0xF2001400), nullptr);
    }
}

bool _isStopped() {
    return gSceneCombatState.actorControl != SCENE_COMBAT_ACTORS_RUNNING;
}

s16 _drawSparkPause() {
    return static_cast<s16>(30 + (randomNext() & 63));
}
s16 _drawSmokePause() {
    return static_cast<s16>(30 + (randomNext() & 31));
}

// Stays for one frame, the first in which the actors run. Here the machine leaves the count, tells
// Yrel, shows itself broken and enters the story, and its two timers take on their new meaning for
// the smouldering.
void _break(Enemy* enemy, Task* task) {
    constexpr s32 FAST_SMOKE = 0x32001400;
    if (_isStopped()) {
        return;
    }
    Machine& machine = workOf<Machine>(task);
    Controller& controller = _controllerOf(task);
    for (s32 puff = 0; puff != 2; puff++) {
        effectSpawn(EFFECT_SMOKE_PUFF, &rootOf(task), FAST_SMOKE, nullptr);
    }
    _smoke(task, 2);
    creatureFall(enemy, task, machine, {.keepsColor = true});
    // The controller mixes the hum anew in its next run, for whichever is the nearest now.
    controller.isHumStale = true;
    controller.standing--;
    // The masked Yrel hears this in her own update and flinches.
    gSceneCombatState.pairedEnemySignals |= SCENE_COMBAT_PAIRED_CHARGE_REQUEST;
    controller.site->showBroken(static_cast<u8>(machine.number), 1);
    gameFlagSetNibble(controller.site->spots[machine.number].brokenFlag, 1);
    machine.untilSpark = _drawSparkPause();
    machine.untilSmoke = _drawSmokePause();
    task->state = MACHINE_SMOULDERS;
}

// Two clocks run side by side: sparks with a puff every 30 to 93 frames, and two puffs of smoke
// every 30 to 61. Both stand still while the actors are held.
void _smoulder(Enemy*, Task* task) {
    if (_isStopped()) {
        return;
    }
    Machine& machine = workOf<Machine>(task);
    GfxCoord& frame = rootOf(task);
    frame.composeStamp = 0;
    if (--machine.untilSpark <= 0) {
        machine.untilSpark = _drawSparkPause();
        _spark(task, machine);
        _smoke(task, 1);
        const s32 attenuation = _attenuation(_distanceOf(frame)); // also from behind the camera
        // Heard from this machine's own place, with its own side and loudness, while the hum goes
        // by the nearest one.
        sndEvtRequestScriptStart(SOUND_SPARKS, worldCoordGetOriginAudioPan(&frame), attenuation);
    }
    if (--machine.untilSmoke <= 0) {
        machine.untilSmoke = _drawSmokePause();
        _smoke(task, 2);
    }
}

// The last state is empty on purpose: a machine that was switched off stays, but does nothing
// more.
constexpr EnemyTaskFunc _gActor205200PartTaskStates[] = {creatureSpawn<Machine, _begin>, _stand, _break,
                                                         _smoulder, [](Enemy*, Task*) {}};

} // namespace

// The controller spawns its machines from this same table by ROW_MACHINE, so the two rows can't be
// swapped without the enum.
TaskDesc gActor205200ControllerPartTasks[] = {
    taskRowWithCoord(TASK_PRIORITY_CREATURE, enemyTask<_gControllerStates>),
    taskRowWithCoord(TASK_PRIORITY_CREATURE, enemyTask<_gActor205200PartTaskStates>),
};
