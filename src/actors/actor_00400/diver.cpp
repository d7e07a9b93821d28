// The diver: how it comes into its room, the frame around all that it does, and what scripts tell it.
#include "actors/actor_00400/actor_00400.h"

#include "actors/actor_00400/diver_water.h"
#include "actors/beasts.h"
#include "gameplay/light/lights.h"
#include "gameplay/scripts/script.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/models/gfx.h"
#include "main/sound/stagemusic.h"
#include "main/tasks/is_here.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/on_message.h"
#include "main/tasks/task.h"
#include "main/tasks/task_rows.h"
#include "port/assets/asset_rows.h"
#include "rooms/kit/views.h"
#include "shared/clips/clip_list.h"
#include "shared/kit/creature_messages.h"
#include "shared/kit/joints.h"
#include "stages/shelter/shelter_areas.h"
#include "stages/verdance/verdance_areas.h"
#include "vantic/libgte.h"

using namespace actor_00400;

namespace {

// PARTS also sizes the slots and poses in Work, so the model, the clip list and those two arrays
// have to agree on the number of parts.
CY_MODEL("actor_100400", _gDiverBody, PARTS);

// By DiverClip
CLIP_LIST(_gActor00400AnimationBank, "actor_100400", PARTS, _gDiverSurfaceClip, _gDiverBogStrandedIdleClip,
          _gDiverSwimClip, _gDiverBogCrawlClip, _gDiverSurfaceSwimClip, _gDiverBogAnim06Clip,
          _gDiverDischargeClip, _gDiverAnim08Clip, _gDiverBogStrandedDischargeClip,
          _gDiverSwimRecoilLightClip, _gDiverSwimRecoilHeavyClip, _gDiverBogStrandedRecoilLightClip,
          _gDiverBogStrandedRecoilHeavyClip, _gDiverSwimStunnedClip, _gDiverBogStrandedStunnedClip,
          _gDiverSwimStunnedLoopClip, _gDiverBogStrandedStunnedLoopClip, _gDiverSwimStunnedHitClip,
          _gDiverBogWoundedGroundFlinchClip);

constexpr EnemyParams _gActor00400EnemyParams = {
    .attacks = ATTACKS,
    .hpMax = 240,
    .exp = 70,
    .bp = 88,
    .mp = 3,
    .critChance = 100,
    .buildupSteps = 10,
    .damageOverTimeChance = 100,
};
// 30 points. The 240 repeats hpMax by hand, so the two have to be changed together.
constexpr s16 WOUNDED_HP = 240 / 8;

// --- Its rooms

const struct DiverRoom {
    // A row that gives only a place, like the first, leaves the pointers null. _placeMode then
    // turns the modes that need waypoints or spots into a stranded diver.
    u8 stage, area;
    bool hasWalls; // that a swimmer can meet
    DiverRounds* rounds;
    const SVECTOR* spots;
    // A pointer and not a height, because _followSurface reads the level again in each frame that
    // the diver lives.
    const s16* waterY;
} _gActor00400AreaConfigs[] = {
    {STAGE_SHELTER, area::ShelterB4WaterSupply},
    {STAGE_SHELTER, area::ShelterB4Reservoir, true, &gShelterB4ReservoirDiverPatrolRings,
     gShelterB4ReservoirDiverSurfaceSpots, &gShelterB4ReservoirMainWaterY},
    {STAGE_SHELTER, area::ShelterB2SepticTank, true, &gShelterB2SepticTankDiverPatrolRings,
     gShelterB2SepticTankDiverSurfaceSpots, &gShelterB2SepticTankWaterY},
    {STAGE_SHELTER, area::ShelterB4UpperSewer, true, &gShelterB4UpperSewerDiverPatrolRings,
     gShelterB4UpperSewerDiverSurfaceSpots, &gShelterB4UpperSewerWaterY},
    {STAGE_VERDANCE, area::VerdanceBridge, false, &gVerdanceBridgeDiverPatrolRings,
     gVerdanceBridgeDiverSurfaceSpots, &gVerdanceBridgeDiverWaterY},
    {STAGE_VERDANCE, area::VerdanceSubmarineGallery, true, &gVerdanceSubmarineGalleryDiverPatrolRings,
     gVerdanceSubmarineGalleryDiverSurfaceSpots, &gVerdanceSubmarineGalleryDiverWaterY},
    {STAGE_VERDANCE, area::VerdanceSubmarineTunnel, false, &gVerdanceSubmarineTunnelDiverWaypointSets,
     nullptr, &gVerdanceSubmarineTunnelDiverWaterY},
    {STAGE_VERDANCE, area::VerdancePavilion, false, &gVerdancePavilionDiverPatrolRings,
     gVerdancePavilionDiverSurfaceSpots, &gVerdancePavilionDiverWaterY},
    {STAGE_VERDANCE, area::VerdanceIsland, false, &gVerdanceIslandDiverPatrolRings,
     gVerdanceIslandDiverSurfaceSpots, &gVerdanceIslandDiverWaterY},
    {STAGE_SHELTER, area::ShelterB2MainCorridor, false, &gShelterB2MainCorridorDiverPatrolWaypointSets,
     gShelterB2MainCorridorDiverSurfaceSpots, &gShelterB2MainCorridorWaterY},
    {STAGE_SHELTER, area::ShelterB4LowerSewer, true, &gShelterB4LowerSewerDiverPatrolRings,
     gShelterB4LowerSewerDiverSurfaceSpots, &gShelterB4LowerSewerWaterY},
};

/// Null where no diver lives.
const DiverRoom* _room() {
    for (const DiverRoom& room : _gActor00400AreaConfigs) {
        if (isHere(room.stage, room.area)) {
            return &room;
        }
    }
    // _spawn removes a diver for which this is null, and _followSurface then leaves the heights as
    // they are.
    return nullptr;
}

// --- Its bodies

constexpr s32 KEY = WORLD_COLLISION_KIND_ENEMY << 16 | 4;
constexpr BodySpec _gTrunk = {.list = WORLD_COLLISION_LIST_ENEMY_BODIES,
                              .frame = TRUNK,
                              .radius = 768,
                              .key = KEY,
                              .flags = WORLD_COLLISION_BODY_PAIR_ENABLED};
constexpr BodySpec _gHead = {.list = WORLD_COLLISION_LIST_ENEMY_BODIES,
                             .frame = HEAD,
                             .radius = 192,
                             .key = KEY,
                             .flags = WORLD_COLLISION_BODY_PAIR_ENABLED};
// It has no flags of its own: _setWallsOn adds the grid bit once _begin has settled what life the
// diver leads.
constexpr BodySpec _gWalls = {.list = WORLD_COLLISION_LIST_ENEMY_BODIES, .radius = 896, .key = KEY};
constexpr BodySpec _gDischarge = {.list = WORLD_COLLISION_LIST_ENEMY_ATTACKS,
                                  .frame = TRUNK,
                                  .radius = 1152,
                                  .attack = &ATTACKS[ATTACK_DISCHARGE]};

// Changes the grid bit alone and keeps the body's other flags. The mask is 32 bits wide, hence the
// cast back to u16.
void _setWallsOn(Work& diver, bool isOn) {
    constexpr u32 WALLS = WORLD_COLLISION_BODY_GRID_ENABLED;
    u16& flags = diver.walls.body.flags;
    flags = static_cast<u16>(isOn ? flags | WALLS : flags & ~WALLS);
}

// --- What scripts tell it

/// Message 2011
s32 _actor00400ApplyCommand(Task* task, const ActorCommand& command) {
    Work& diver = workOf<Work>(task);
    Enemy* const enemy = enemyOf(task);
    // Takes 1 to 6, and only while it has hit points. The answer is 0 either way, so the sender
    // can't tell a refusal from it.
    if (command.command < COMMAND_SWIM_TUNNEL || command.command > COMMAND_STRAND || enemy->hp <= 0) {
        return 0;
    }
    diver.command = static_cast<Command>(command.command);
    // The other commands are only stored here, and a newer one replaces the last. This one acts at
    // once, whatever the diver was doing.
    if (diver.command == COMMAND_STRAND) {
        worldCoordSetActorColorMode(enemy, ACTOR_COLOR_PLAIN);
        setLockable(enemy, true);
        joinBattle(diver);
        diver.aim = HEAD;
        enemy->coord = &partOf(task, HEAD);
        diver.critChance = 0;
        rootOf(task).coord.t[1] = 0;
        rootOf(task).composeStamp = 0;
        // The life picks the table in which the state is looked up, so both change together:
        // DECIDES is decideInWater for a swimmer and decideAshore here. As BEGINS is skipped, the
        // lines above do the setting up: battle, aim, lock and height.
        task->state = IS_STRANDED;
        diver.become(DECIDES);
    }
    return 0;
}

/// Message 2005
s32 _actor00400SetModelDraw(Task* task, u32 mode) {
    if (mode == ACTOR_DRAW_HIDE || mode == ACTOR_DRAW_SHOW) {
        Work& diver = workOf<Work>(task);
        diver.isHidden = mode == ACTOR_DRAW_HIDE;
        // Written at once, because _update returns early for a hidden diver and no longer touches
        // the flags.
        task->extra.tmd->flags = diver.isHidden ? diver.look | TMD_HIDDEN : diver.look;
        if (diver.isHidden) {
            // _live doesn't run while it is hidden, so stepDischarge can't end a discharge that is
            // under way. Left on, the body would go on as an attack around a diver that nobody
            // sees.
            setBodyOn(diver.discharge.body, false);
        }
    }
    return 0;
}

constexpr TaskMessageEntry _gActor00400Messages[] = {
    {ACTOR_COMMAND_MESSAGE_APPLY, onMessage<_actor00400ApplyCommand>},
    {ACTOR_MESSAGE_SET_MODEL_DRAW, onMessage<_actor00400SetModelDraw>},
    {TASK_MESSAGE_TABLE_END, nullptr},
};

// --- How it comes

enum PlaceMode : s32 {
    // The low four bits of spawnArg1, so the order is fixed by the placements. Bits 4 and 5 choose
    // the round: 0x21 means PLACE_SWIMS on round 2. PLACE_MODES is 8, and _spawn turns away 8 to
    // 15.
    PLACE_STRANDED,
    PLACE_SWIMS,
    PLACE_IN_TUNNEL,
    PLACE_COMES_UP,
    PLACE_ENTERS_ROOM,
    PLACE_AWAITS_FIGHT,
    PLACE_LIES_WOUNDED,
    PLACE_FLOATS_WOUNDED,
    PLACE_MODES
};
constexpr s32 INTRO_IS_OVER = 2;

void _start(Task* task, Work& diver, Life life, State state, DiverClip clip) {
    task->state = life;
    diver.become(state);
    diver.restart(clip);
}

/// What stays behind under it.
void _bleed(Task* task) {
    // The stain takes a copy of the diver's place and then becomes its child. When no task can be
    // had, the diver simply lies there without one.
    if (Task* const stain = taskSpawnFromTable(gActor00400Tasks, ROW_STAIN, 0, nullptr)) {
        rootOf(stain).coord = rootOf(task).coord;
        taskReparent(task, stain);
    }
}

// Has to come after enemyBegin, which is given the full hpMax, a lock state that can't be aimed at
// and a place outside the battle. This overrides all three for a diver that is found wounded.
void _wound(Enemy* enemy, Task* task, Work& diver) {
    joinBattle(diver);
    diver.aim = TRUNK;
    enemy->coord = &partOf(task, TRUNK);
    setLockable(enemy, true);
    enemy->hp = WOUNDED_HP;
}

/// What the reservoir loses, the sewers get.
bool _isDry() {
    // While the flag is 0 the reservoir is wet and both sewers are dry; once it is set, it is the
    // other way round. Any other room counts as wet.
    const bool isDrained = gameFlagGetNibble(GAME_FLAG_B4_RESERVOIR_EVENT_DONE);
    return isHere(STAGE_SHELTER, area::ShelterB4Reservoir)
               ? isDrained
               : !isDrained && (isHere(STAGE_SHELTER, area::ShelterB4UpperSewer) ||
                                isHere(STAGE_SHELTER, area::ShelterB4LowerSewer));
}

/// Where there is no water for what it was to do, it lies stranded.
PlaceMode _placeMode(const Task* task, const Work& diver) {
    const PlaceMode mode = static_cast<PlaceMode>(task->spawnArg1.value & 15);
    switch (mode) {
    case PLACE_SWIMS:
        return diver.waypoints && diver.spots && !_isDry() ? mode : PLACE_STRANDED;
    case PLACE_IN_TUNNEL:
        return diver.waypoints ? mode : PLACE_STRANDED;
    case PLACE_COMES_UP:
    case PLACE_ENTERS_ROOM:
    case PLACE_AWAITS_FIGHT:
        if (!diver.waypoints || !diver.spots) {
            return PLACE_STRANDED;
        }
        // Once the intro is over, the two entrances of the scene become plain swimming, so that
        // coming back doesn't wait for a scene again. PLACE_COMES_UP stays as it is.
        return mode != PLACE_COMES_UP &&
                       gameFlagGetNibble(GAME_FLAG_SEPTIC_TANK_ENCOUNTER_PHASE) == INTRO_IS_OVER
                   ? PLACE_SWIMS
                   : mode;
    default:
        return mode;
    }
}

void _begin(Enemy* enemy, Task* task, Work& diver) {
    constexpr s32 COMES_FROM = 2000;
    // The mask takes in the two bits of the round. 0x02 is round 0 and enters the tunnel; 0x12 is
    // round 1 and passes it.
    constexpr s32 HIDES_IN_TUNNEL = 0xF0; // of the placement's mode: it has been seen before
    switch (_placeMode(task, diver)) {
    case PLACE_STRANDED:
        // Its placement may be meant for swimming, so in a drained room it is put at height 0.
        // Stranded anywhere else, it keeps the height it was placed at.
        if (_isDry()) {
            rootOf(task).coord.t[1] = 0;
        }
        return _start(task, diver, IS_STRANDED, BEGINS, CLIP_LIES);
    case PLACE_SWIMS:
        return _start(task, diver, SWIMS, BEGINS, CLIP_AFLOAT);
    case PLACE_IN_TUNNEL:
        diver.isDark = true;
        return _start(task, diver, SWIMS,
                      task->spawnArg1.value & HIDES_IN_TUNNEL ? PASSES_TUNNEL : ENTERS_TUNNEL, CLIP_SWIM);
    case PLACE_COMES_UP:
        // The order matters: claimSpot looks for the place nearest to the target, so the target
        // must be known, and the position below is read from the spot it claims. Heights grow
        // downwards, so adding COMES_FROM starts it 2000 below the surface.
        findTarget(task, diver);
        claimSpot(task, diver);
        placeAt(rootOf(task),
                {diver.spots[diver.spot].vx, diver.waterY + COMES_FROM, diver.spots[diver.spot].vz});
        diver.goalY = diver.waterY;
        joinBattle(diver);
        return _start(task, diver, SWIMS, APPROACHES, CLIP_SWIM);
    case PLACE_ENTERS_ROOM:
        return _start(task, diver, SWIMS, ENTERS_ROOM, CLIP_AFLOAT);
    case PLACE_AWAITS_FIGHT:
        // With its own height as the goal, _drift has nothing to close and it stays down.
        diver.goalY = static_cast<s16>(rootOf(task).coord.t[1]); // below, where nobody sees it yet
        return _start(task, diver, SWIMS, AWAITS_FIGHT, CLIP_AFLOAT);
    case PLACE_LIES_WOUNDED:
        _wound(enemy, task, diver);
        _bleed(task);
        return _start(task, diver, LIES_WOUNDED, BEGINS, CLIP_STUNNED);
    case PLACE_FLOATS_WOUNDED:
        _wound(enemy, task, diver);
        diver.floatDepth = 200;
        diver.goalY = diver.waterY;
        return _start(task, diver, FLOATS_WOUNDED, BEGINS, CLIP_DRIFT);
    // Not reached, as _spawn has already turned such a mode away.
    case PLACE_MODES:
        break;
    }
}

// Reads the life from the task, so it is of use only after _begin has set it. On the ground walls
// always count; for a swimmer the room decides; one that floats wounded does without.
bool _usesWalls(const Task* task, const DiverRoom& room) {
    const Life life = static_cast<Life>(task->state);
    const bool isAshore = life == IS_STRANDED || life == LIES_WOUNDED;
    return isAshore || (room.hasWalls && life == SWIMS);
}

void _spawn(Enemy* enemy, Task* task) {
    constexpr u8 BATTLE_MUSIC = 11;
    constexpr s32 IS_ABSENT = 1; // of the placement's variant
    // Comes before the checks, so a diver that is absent still sets the music.
    gStageCountdownMusicEntry = BATTLE_MUSIC;
    const DiverRoom* const room = _room();
    if (!room || task->spawnArg1.halves.high & IS_ABSENT || (task->spawnArg1.value & 15) >= PLACE_MODES) {
        enemyDestroy(enemy, task);
        return;
    }
    Work* const diver = enemyAllocWork<Work>(enemy, task);
    if (!diver) {
        return;
    }
    const s32 round = task->spawnArg1.value >> 4 & 3;
    diver->waypoints = room->rounds ? (*room->rounds)[round] : nullptr;
    diver->spots = room->spots;
    diver->waterY = room->waterY ? *room->waterY : s16{0};
    diver->aim = HEAD;

    GfxCoord& root = rootOf(task);
    root.parent = &gGfxViewCoord;
    enemyBegin(enemy, task, _gActor00400EnemyParams,
               {.frame = HEAD,
                .contacts = diver->contacts,
                .lockState = WORLD_TARGET_NOT_LOCKABLE,
                .isOutOfBattle = true});
    enemy->spawnState = 0;
    task->msgTable = _gActor00400Messages;
    // The heading lives in yaw from here on. _live turns the root to it in each frame, so whatever
    // turns the diver has to change yaw and not the root's matrix.
    diver->yaw = static_cast<s16>(headingOf(root.coord) & YAW_MASK);
    diver->hits.effect = {.coord = &partOf(task, TRUNK), .spawnArgLo = 0x600, .spawnArgHi = 3};
    diver->hits.motes = &partOf(task, TRUNK);
    creatureLinkBody(task, diver->trunk, diver->contacts, 6, _gTrunk);
    creatureLinkBody(task, diver->head, diver->contacts, 6, _gHead);
    linkBody(task, diver->walls, _gWalls);
    linkBody(task, diver->discharge, _gDischarge);
    // The rig must be bound before _begin, which restarts a clip on it. stepClips at the end then
    // steps the clip that was chosen.
    clipRigBind(diver->rig, _gActor00400AnimationBank, task, diver->slots, diver->poses);
    _begin(enemy, task, *diver);
    _setWallsOn(*diver, _usesWalls(task, *room));
    stepClips(*diver);
}

// --- Its frame

constexpr StateFunc* _gActor00400SwimStates[STATES] = {
    beginSwimming, patrol,       decideInWater, comeUp,     dive,        nullptr,   flinchInWater,
    recoilInWater, floatStunned, spit,          passTunnel, enterTunnel, enterRoom, awaitFight};
// Both tables are indexed by State and must keep its order. Ashore there is nothing for COMES_UP
// or for SPITS and later, and in water nothing for DISCHARGES. _live calls the entry without a
// check, so no state may be entered that is null for that life.
constexpr StateFunc* _gActor00400StrandedStates[STATES] = {beginStranded, watch,        decideAshore,
                                                           nullptr,       crawl,        dischargeAshore,
                                                           flinchAshore,  recoilAshore, lieStunned};

// The two wounded lives have one function each, whatever the state. Default stands for
// IS_STRANDED, the only other life that _live is run for.
StateFunc* _stateOf(s32 life, State state) {
    switch (life) {
    case SWIMS:
        return _gActor00400SwimStates[state];
    case LIES_WOUNDED:
        return lieWounded;
    case FLOATS_WOUNDED:
        return floatWounded;
    default:
        return _gActor00400StrandedStates[state];
    }
}

constexpr s32 SEEN_DOWN_TO = 400; // below the surface

/// Up and down in the water. Whoever dives deep can't be aimed at; in scenes the scene tells.
void _drift(Enemy* enemy, Task* task, Work& diver) {
    // It closes a sixteenth of the gap in each frame. The shift rounds down, so from below it
    // reaches the goal exactly, while from above it can stop up to 15 short: 15 >> 4 is 0, but -15
    // >> 4 is -1.
    s32& height = rootOf(task).coord.t[1];
    height += (diver.goalY - height) >> 4;
    if (diver.state <= SPITS) {
        // A full circle is 4096, so one bob lasts 64 frames and adds up to 16 a frame. The test
        // relies on the order of State: everything after SPITS is a scene.
        height += rsin(diver.bob * 64) >> 8;
    }
    if (diver.shakeFrames) {
        diver.shakeFrames--;
        // A quarter of a circle each frame: 0, 64, 0, -64, a quick shake around the same height.
        height += rsin(diver.frames * 1024) >> 6;
    }
    enemy->coord = &partOf(task, diver.aim);
    if (diver.state <= SPITS) {
        setLockable(enemy, jointPlace(*enemy->coord).vy <= diver.waterY + SEEN_DOWN_TO);
    }
}

/// Some rooms fill with water only after their creatures have come.
void _followSurface(Work& diver) {
    const DiverRoom* const room = _room();
    if (room && room->waterY) {
        // Moves the goal along with the surface, so the depth stays the same, and needs the old
        // waterY, which is replaced only afterwards. With water at 500 and a goal of 700, a rise
        // to 300 gives a goal of 500, still 200 below.
        diver.goalY = static_cast<s16>(diver.goalY + *room->waterY - diver.waterY);
        diver.waterY = *room->waterY;
    }
}

void _live(Enemy* enemy, Task* task, Work& diver) {
    // Kept for the whole frame, since the state function may change the task's life. The steps
    // below then still suit the life that the frame began with.
    const s32 life = task->state;
    diver.bob++;
    diver.frames++;
    diver.before = placeOf(rootOf(task).coord);
    _followSurface(diver);
    findTarget(task, diver);
    _stateOf(life, diver.state)(enemy, task, diver);
    stepDischarge(enemy, task, diver);
    if (diver.surfaceDelay) {
        diver.surfaceDelay--;
    }
    // The neck and the gaze are worked out after this, on top of the new pose.
    stepClips(diver);
    GfxCoord& root = rootOf(task);
    faceYaw(root, diver.yaw);
    if (life == SWIMS) {
        drawNeckIn(task, diver);
    } else if (life == IS_STRANDED) {
        lookAtTarget(task, diver);
    }
    suffer(enemy, task, diver);
    if (life == SWIMS) {
        _drift(enemy, task, diver);
    } else if (life == FLOATS_WOUNDED) {
        root.coord.t[1] += (diver.goalY - root.coord.t[1]) >> 4;
    }
    // Checked after suffer, so a deadly hit changes the life in the same frame. _die takes over in
    // the next one, with step and timer at 0.
    if (enemy->hp <= 0) {
        task->state = life == SWIMS || life == FLOATS_WOUNDED ? DIES_IN_WATER : DIES_ASHORE;
        diver.become(BEGINS);
    }
}

void _die(Enemy* enemy, Task* task, Work& diver) {
    if (task->state == DIES_ASHORE) {
        dieAshore(enemy, task, diver);
        return;
    }
    dieInWater(enemy, task, diver);
    GfxCoord& root = rootOf(task);
    diver.isNeckDrawnIn = true;
    drawNeckIn(task, diver);
    // Dead, it eases towards floatDepth below its goal, where a living floater eases to the goal
    // itself.
    root.coord.t[1] += (diver.goalY + diver.floatDepth - root.coord.t[1]) >> 4;
    root.composeStamp = 0;
}

/// Two views of the corridor look at niches without water.
bool _isOutOfSight(const Task* task, const Work& diver) {
    const bool isElsewhere = isHere(STAGE_SHELTER, area::ShelterB2MainCorridor) && isViewIn(viewSet(10, 11));
    const bool isInWater = task->state == SWIMS || task->state == DIES_IN_WATER;
    return isInWater && (isElsewhere || diverIsUnderFloor(jointPlace(partOf(task, TRUNK)), diver.waterY));
}

void _update(Enemy* enemy, Task* task) {
    Work& diver = workOf<Work>(task);
    const CreatureGate gate = diver.isHidden ? CREATURE_HIDDEN : modelGate(task);
    if (gate == CREATURE_HIDDEN) {
        return;
    }
    const bool isAlive = task->state != DIES_ASHORE && task->state != DIES_IN_WATER;
    // With any other gate it stands still, but is still lit and drawn below.
    if (gate == CREATURE_RUNS) {
        (isAlive ? _live : _die)(enemy, task, diver);
    }
    relight(enemy, task);
    // Has to follow relight, or the ambient colour would not stay black.
    if (diver.isDark) {
        worldCoordSetModelAmbientColor(task->extra.tmd, 0, 0, 0);
    }
    // Written anew in each frame, so a lasting change to the model's flags belongs in look.
    task->extra.tmd->flags = _isOutOfSight(task, diver) ? TMD_HIDDEN : diver.look;
    if (task->state == IS_STRANDED || task->state == LIES_WOUNDED) {
        drawShadows(task, 128);
    } else if (task->state == DIES_ASHORE && diver.shadow) {
        drawShadows(task, diver.shadow);
    }
}

void _leave(Enemy* enemy, Task* task) {
    constexpr s16 FRAMES = 300;
    // Counted from 0, the 301st call removes it. Until then its task and work remain.
    if (++workOf<Work>(task).timer > FRAMES) {
        enemyDestroy(enemy, task);
    }
}

// Indexed by Life. Both deaths go through _update too, which chooses between _live and _die.
constexpr EnemyTaskFunc _gActor00400BodyStates[] = {_spawn,  _update, _update, _update,
                                                    _update, _leave,  _update, _update};

// --- Its kind

template <typename Test> bool _isAnyDiver(Test test) {
    // The order of the tests matters: the callback proves that it is a diver before its work is
    // read as Work, and one that still spawns may have no work yet. The dead don't count.
    for (const Task* task = gTaskDefaultList.next; task; task = task->node.next) {
        // One that has ended stays on the list for some frames, without its release function.
        if (task->callback == enemyTask<_gActor00400BodyStates> && task->state != SPAWNS && task->release &&
            enemyOf(task)->hp > 0 && test(task, workOf<Work>(task))) {
            return true;
        }
    }
    return false;
}

constexpr TaskDesc DIVER = creatureRow<_gActor00400BodyStates>(&_gDiverBody);
constexpr TaskDesc SHOT = taskRowWithCoord(TASK_PRIORITY_CREATURE, shotTask);
constexpr TaskDesc STAIN = taskRowWithCoord(TASK_PRIORITY_CREATURE, stainTask);

} // namespace

// Leaves out the asker, so its own claim doesn't stand in its way. A diver that dies frees its
// spot at once, as only those with hit points are looked at.
bool actor_00400::isSpotTaken(const Task* task, s32 spot) {
    return _isAnyDiver(
        [=](const Task* other, const Work& diver) { return other != task && diver.spot == spot; });
}

bool actor_00400::isAnyHidden() {
    return _isAnyDiver([](const Task*, const Work& diver) { return diver.isHidden; });
}

// One name for each disc overlay.
TaskDesc gActor00400Tasks[] = {DIVER, SHOT, STAIN};
// The rows must stay in this order in each table, as ROW_SHOT and ROW_STAIN are indices into it.
TaskDesc gActor100400Tasks[] = {DIVER, SHOT, STAIN};
TaskDesc gActor200400Tasks[] = {DIVER, SHOT, STAIN};
