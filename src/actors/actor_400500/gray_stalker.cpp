// The gray stalker: its data, its frame, how it is hit, drawn, and dies.
#include "actors/actor_400500/actor_400500.h"

#include "actors/beasts.h"
#include "gameplay/combat/damage.h"
#include "gameplay/light/lights.h"
#include "gameplay/scripts/script.h"
#include "kesra/kesra_clips.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/models/angles.h"
#include "main/models/model_lighting.h"
#include "main/saves/savedata.h"
#include "main/sound/stagemusic.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/on_message.h"
#include "main/tasks/session.h"
#include "shared/creatures/stalker/stalker_clips.h"
#include "shared/hits/death.h"
#include "shared/kit/relight_at.h"
#include "vantic/libgte.h"

#include <algorithm>

namespace actor_400500 {

namespace {

// Holds the gray stalker's data and drives its task from spawn to its removal. On a running frame
// _act measures where both are, runs the function of the current state, steps the cloak and then
// takes hits, so a state answers a hit on the next frame. Work carries everything between these
// steps; above all mayNotDie, with which a state puts off death until the body is where it can
// die. Once _act lets go, die plays the corpse or the burst. Messages from the room store a
// command for playScene to read, and the first of them starts that scene.
CY_MODEL("actor_400500", _gStalkerGrayBody, PARTS);
CY_MODEL("actor_400500", _gStalkerGrayBurstArmRight, 1);
CY_MODEL("actor_400500", _gStalkerGrayBurstArmLeft, 1);
CY_MODEL("actor_400500", _gStalkerGrayBurstHead, 1);
CY_MODEL("actor_400500", _gStalkerGrayBurstLegRight, 1);
CY_MODEL("actor_400500", _gStalkerGrayBurstLegLeft, 1);

STALKER_CLIP("actor_400500", _gStalkerGrayGrabClip);
STALKER_CLIP("actor_400500", _gStalkerGrayGrabMissClip);
STALKER_CLIP("actor_400500", _gStalkerGrayTurnYawDownClip);
STALKER_CLIP("actor_400500", _gStalkerGrayTurnYawUpClip);
STALKER_CLIPS(_gClips, "actor_400500", , , &_gStalkerGrayGrabClip, &_gStalkerGrayGrabMissClip,
              &_gStalkerGrayTurnYawDownClip, &_gStalkerGrayTurnYawUpClip, nullptr, nullptr);

constexpr DamageAttack _gAttacks[] = {{.power = 28, .reaction = GAME_ACTOR_REACTION_SPARK_AND_PUFFS},
                                      {.power = 35, .reaction = GAME_ACTOR_REACTION_CONFUSION},
                                      {.power = 8, .reaction = GAME_ACTOR_REACTION_SPARK_AND_PUFFS}};
constexpr EnemyParams _gParams = {.attacks = _gAttacks,
                                  .hpMax = 450,
                                  .exp = 500,
                                  .bp = 200,
                                  .mp = 15,
                                  .critChance = 100,
                                  .buildupSteps = 8,
                                  .damageOverTimeChance = 100,
                                  .damageOverTimeTicks = 10};

TaskDesc _gBlades[SIDES] = {bladeRow(&_gStalkerGrayBurstArmRight), bladeRow(&_gStalkerGrayBurstArmLeft)};
constexpr BodyPiece _gPieces[] = {{.model = &_gStalkerGrayBurstHead, .joint = CHEST},
                                  {.model = &_gStalkerGrayBurstLegRight, .joint = HIPS},
                                  {.model = &_gStalkerGrayBurstLegLeft, .joint = HIPS}};

constexpr StalkerKind _gKind = {
    .params = &_gParams,
    .clips = _gClips,
    .blades = _gBlades,
    .blade = {.hinge = 1024, .spheres = {{512, 592}, {1120, 656}}},
    .pieces = _gPieces,
    .shadows = LIMB_SHADOWS<256>,
    .sounds = 0x40050000,
    .corpse = {.burns = 16, .fireSize = 5, .sinks = 65, .stays = 300},
    .diesStriking = CLIP_STUN,
};

constexpr s8 CRAWL_RATE = 24;

/// The light of the store's switch: it can hardly hide then. In these states there is another one.
bool _isLightGreen() {
    // One bit for each room state without the green light. State 3 finds its bit set and gives
    // false; state 2 finds none and gives true, as does state 0.
    constexpr u32 OTHERS = 1 << 1 | 1 << 3 | 1 << 5 | 1 << 6;
    return !(OTHERS >> gGameSession->location.roomState & 1);
}

// --- Where both are

Zone _zoneOf(const Ground& ground, const VECTOR3& place) {
    // Starts behind ZONE_NONE, whose entry is an empty area. Borders belong to the zone, height is
    // ignored, and the first match wins.
    for (s32 zone = ZONE_NONE + 1; zone != ZONES; zone++) {
        const auto& area = ground.zones[zone];
        if (place.vx >= area.x && place.vx <= area.toX && place.vz >= area.z && place.vz <= area.toZ) {
            return static_cast<Zone>(zone);
        }
    }
    return ZONE_NONE;
}

void _track(const Task* task, Work& stalker) {
    constexpr s32 PACE_BITS = 8;
    const GfxCoord& root = rootOf(task);
    const VECTOR3 at = placeOf(root.coord);
    stalker.zone = _zoneOf(*stalker.ground, at);
    // Without her, distance, turn and toTarget keep their values of the last frame; herZone alone
    // tells that they are stale.
    if (!gPlayerActorTasks[0]) {
        stalker.herZone = ZONE_NONE;
        return;
    }
    const VECTOR3 hers = playerActorPlace();
    VECTOR3 target = hers;
    // This is her zone of the last frame, as the new one is found at the end. While she is in the
    // niche it heads for two points in turn: bit 8 of the count swaps them every 256 frames.
    // Setting pause to 2 each time keeps isPausing true, since _act takes off one a frame.
    if (stalker.herZone == ZONE_NICHE) {
        stalker.pause = 2;
        target = stalker.ground->paces[++stalker.paceFrames >> PACE_BITS & 1];
    }
    stalker.toTarget = {target.vx - at.vx, target.vy - at.vy, target.vz - at.vz};
    stalker.distance = groundDistanceTo(root, target);
    stalker.turn = yawDifference(stalker.angles.vy, yawTo(root, target));
    // Her movement since the last frame, measured along the way the stalker faces: positive when
    // she moves that way. At yaw 0 it is simply her change in Z. It uses her real place even when
    // the target is a pacing point.
    stalker.herStep = ((hers.vx - stalker.herPlace.vx) * rsin(stalker.angles.vy) +
                       (hers.vz - stalker.herPlace.vz) * rcos(stalker.angles.vy)) >>
                      12;
    stalker.herZone = _zoneOf(*stalker.ground, hers);
}

// --- It is hit

void _react(Work& stalker, Reaction reaction) {
    // lastReaction is kept for later: fallDead and _stepDeath use it to tell a blast from other
    // deaths.
    stalker.reaction = stalker.lastReaction = reaction;
}

/// Of an attack that came too soon after another one only this counts.
void _reactTo(Work& stalker, s32 attack) {
    switch (answerToWeapon(attack)) {
    case ANSWER_BLAST:
        return _react(stalker, REACTION_BLAST);
    case ANSWER_RECOIL:
        return _react(stalker, REACTION_HEAVY);
    case ANSWER_STUN:
        // A stun leaves the reaction as it was and sets a flag, which lie clears when the stalker
        // has recovered or landed.
        stalker.isKnockedDown = true;
        return;
    default:
        return;
    }
}

// Later answers overwrite earlier ones, so the order is a ranking: damage first, then the weapon's
// own answer, stagger, buildup and last damage over time. The second callback deals no damage and
// passes on just the reaction.
void _takeHits(Enemy* enemy, const Task* task, Work& stalker) {
    takeHits(
        stalker.hits, stalker.hit,
        [&](const WorldCollisionContact& contact) {
            constexpr s32 HEAVY = 50;
            const CreatureHit hit = takeHit(enemy, task, stalker, contact, stalker.distance, CHEST);
            stalker.isHit = true;
            // The killing blow itself sets this, so _act does not end it in the same frame; the
            // state gets a turn to bring it down first.
            stalker.mayNotDie |= enemy->hp == 0;
            // 49 is a light hit, 50 a heavy one; _reactTo may still turn either into a blast or a
            // heavy one.
            _react(stalker, hit.damage < HEAVY ? REACTION_LIGHT : REACTION_HEAVY);
            _reactTo(stalker, hit.reaction);
        },
        {},
        [&](const WorldCollisionContact& contact) {
            const CreatureHit hit = {
                .key = contact.key, .damage = 0, .reaction = damageGetPlayerAttackReaction(contact.key)};
            startReaction(enemy, hit);
            _reactTo(stalker, hit.reaction);
        });
    if (takeReaction(enemy, ENEMY_REACTION_STAGGERED)) {
        stalker.isHit = true;
        _react(stalker, REACTION_HEAVY);
    }
    if (takeReaction(enemy, ENEMY_REACTION_BUILDUP)) {
        stalker.isHit = true;
        _react(stalker, REACTION_STATUS);
    }
    if (takeDamageOverTime(enemy)) {
        stalker.isHit = true;
        _react(stalker, REACTION_HEAVY);
    }
    enemy->hp = std::max<s16>(enemy->hp, 0);
}

// --- It is drawn

/// Its shadow lies on the ceiling and on the floor, wherever it is.
void _drawShadows(const Task* task, const Work& stalker) {
    const Ground& ground = *stalker.ground;
    const auto draw = [&](s32 y, s32 shade) {
        // Under the green light a shade of 64 is drawn as 64, 32, 64.
        const s32 green = _isLightGreen() ? shade >> 1 : shade;
        const u8 rgb[] = {static_cast<u8>(shade), static_cast<u8>(green), static_cast<u8>(shade)};
        drawLimbShadows(task, stalker.kind->shadows, y, rgb);
    };
    // With scene updates paused just the ceiling gets a shadow, at full shade. Otherwise the
    // ceiling has a quarter of it: 16 where the floor has 64.
    if (gGameSession->sceneUpdatesPaused) {
        return draw(ground.ceilingY, stalker.shade);
    }
    draw(ground.ceilingY, stalker.shade >> 2);
    draw(ground.floorY, stalker.shade);
}

void _light(Enemy* enemy, const Task* task) {
    relightAt(enemy, partOf(task, HIPS));
    if (_isLightGreen()) {
        worldCoordSetModelAmbientColor(task->extra.tmd, 1024, 4096, 1024);
    } else {
        worldCoordSetModelAmbientColor(task->extra.tmd, 512, 512, 512);
    }
}

// --- Its frame

constexpr StateFunc* _gStates[STATES] = {goItsWay, grab,   strike,      strike,   lie,       wait,
                                         drop,     leapUp, rightItself, goItsWay, playScene, lie};

// The order is fixed by what each step reads: states need the fresh distance and zones, the cloak
// needs the state they chose, and the test for death needs both the hits and whatever the state
// did to mayNotDie.
void _act(Enemy* enemy, Task* task, Work& stalker) {
    constexpr u16 RADIUS = 608;
    _track(task, stalker);
    _gStates[stalker.state](enemy, task, stalker);
    // Kept after the state has run, so that the next _track finds how far she moved in one frame.
    stalker.herPlace = playerActorPlace();
    applyAngles(task, stalker);

    stalker.cloak.isLit = _isLightGreen();
    stalker.cloak.isInScene = stalker.state == PLAYS_SCENE;
    cloakStep(enemy, task, stalker, stalker.cloak);
    stalker.cloak.rests = std::max<s16>(stalker.cloak.rests - 1, 0);
    // Read before the count goes down, so a pause of n gives n frames of isPausing.
    stalker.isPausing = stalker.pause > 0;
    stalker.pause = std::max<s16>(stalker.pause - 1, 0);
    for (const Side side : {RIGHT, LEFT}) {
        showBlade(task, side, stalker.isOut[side]);
    }
    // While it grabs, its body is half as wide: 304.
    stalker.hit.body.radius = stalker.state == GRABS ? RADIUS / 2 : RADIUS;

    const bool sheLives = gPlayerStatus.hp > 0;
    // At 0 hp, as long as she lives, hits are no longer taken. Otherwise they could set mayNotDie
    // again after a state had cleared it.
    if (enemy->hp > 0 || !sheLives) {
        _takeHits(enemy, task, stalker);
    }
    // Cleared even when no hits were taken, so that old contacts do not count later.
    worldCollisionClearContacts(stalker.hit.contacts);
    // It dies when it has no hp left, she is alive, its state no longer holds death back and her
    // hold is fully over.
    if (enemy->hp <= 0 && sheLives && !stalker.mayNotDie && stalker.holdPhase == HOLDS_NOBODY) {
        task->state = TASK_DIES;
        // _stepDeath uses the same field, and DEATH_BEGINS is 0.
        stalker.step = 0;
    }
}

// --- It dies

enum DeathStep : s16 { DEATH_BEGINS, DEATH_PLAYS_LAST_CLIP, DEATH_LIES, DEATH_BURSTS };

void _leave(Task* task, Work& stalker) {
    task->state = TASK_IS_GONE;
    stalker.frames = 0;
}

// After a blast it bursts at once; otherwise it plays a last clip and then lies as a corpse. Both
// ways end in _leave.
void _stepDeath(Enemy* enemy, Task* task, Work& stalker) {
    switch (stalker.step) {
    case DEATH_BEGINS:
        stalker.foldBlades();
        attachedPartsSetFlags(task, TMD_HIDDEN);
        stalker.restart(lastClip(stalker));
        animate(stalker);
        creatureFall(enemy, task, stalker, {.keepsColor = true});
        // Recorded on the first frame of dying, so it does not depend on the corpse being played
        // to its end.
        gameFlagSetNibble(GAME_FLAG_GRAY_STALKER_DEFEATED, 1);
        stalker.frames = 0;
        stalker.step = stalker.lastReaction == REACTION_BLAST ? DEATH_BURSTS : DEATH_PLAYS_LAST_CLIP;
        return;
    case DEATH_PLAYS_LAST_CLIP:
        animate(stalker);
        if (stalker.hasEnded()) {
            corpseBegin(enemy, task, stalker);
            stalker.step = DEATH_LIES;
        }
        return;
    case DEATH_LIES:
        switch (corpseStep(task, stalker)) {
        case CORPSE_LIES:
            return;
        case CORPSE_FADES:
            return cloakOpenCorpse(task, stalker, stalker.cloak);
        case CORPSE_SINKS:
            return cloakFadeCorpse(task, stalker, stalker.cloak, 4);
        case CORPSE_IS_HIDDEN:
            return _leave(task, stalker);
        }
        return;
    case DEATH_BURSTS:
        // With no shade, die draws no shadows for the pieces.
        stalker.shade = 0;
        if (burst(task, stalker)) {
            _leave(task, stalker);
        }
        return;
    }
}

// --- Its room tells it what to do

s32 _obeyRoom(Task* task, const ActorCommand& request) {
    constexpr u16 PREPARE = 1, LAST = 4;
    constexpr s16 STAYS_BEHIND_GLASS = 30;
    Work& stalker = workOf<Work>(task);
    // Numbers outside 1 to 4 are dropped, and the last valid command stays in force.
    if (request.command >= PREPARE && request.command <= LAST) {
        stalker.command = static_cast<u8>(request.command);
    }
    // PREPARE alone changes the state; the others wait in command until playScene looks at them.
    if (request.command == PREPARE) {
        stalker.cloak.holdFrames = STAYS_BEHIND_GLASS;
        stalker.enter(PLAYS_SCENE);
    }
    return 0;
}
constexpr TaskMessageEntry _gMessages[] = {
    {ACTOR_COMMAND_MESSAGE_APPLY, onMessage<_obeyRoom>},
    {TASK_MESSAGE_TABLE_END, nullptr},
};

// --- It is spawned

/// It stands upright where it was placed, unless she has come by a way that it knows.
void _arrive(const Task* task, Work& stalker) {
    const u32 way = gMcSaveData[0].state.location.warp;
    const auto& arrivals = stalker.ground->arrivals;
    stalker.isOnCeiling = true;
    // Ways count from 1: way 1 takes arrivals[0]. With 0, or a number past the list, it stays
    // where it was placed, but is still taken to be on the ceiling.
    if (way >= 1 && way <= std::size(arrivals)) {
        const auto& arrival = arrivals[way - 1];
        placeAt(rootOf(task).coord, arrival.at);
        stalker.angles = {0, arrival.yaw, HALF_TURN, 0};
    }
    applyAngles(task, stalker);
}

} // namespace

// --- The states of its task

void spawn(Enemy* enemy, Task* task, const Ground& ground) {
    constexpr u8 BATTLE_MUSIC = 2;
    Work* const stalker = enemyAllocWork<Work>(enemy, task);
    // Without memory the task's state is left untouched, and none of the set-up below is done.
    if (!stalker) {
        return;
    }
    task->release = cloakedRelease<Work>;
    task->msgTable = _gMessages;
    // Kept as a pointer, so the ground must outlive the task; UNDERPASS is a constant of the whole
    // program.
    stalker->ground = &ground;
    enemyBegin(enemy, task, _gParams,
               {.frame = CHEST, .contacts = stalker->hit.contacts, .lockState = WORLD_TARGET_NOT_LOCKABLE});
    bodyBegin(enemy, task, *stalker, _gKind, CLIP_WALK, CRAWL_RATE);
    // Has to come before plant, which fixes a hand at the place where the body now is.
    _arrive(task, *stalker);
    plant(task, *stalker, LEFT_HAND);
    // Gives the first _track a place to compare with; otherwise herStep would begin with a jump.
    stalker->herPlace = playerActorPlace();
    cloakBegin(task, *stalker, stalker->cloak, _isLightGreen());
    linkBody(task, stalker->hit,
             {.list = WORLD_COLLISION_LIST_ENEMY_BODIES,
              .frame = CHEST,
              .pos = {0, 0, 272, 0},
              .radius = 608,
              .key = WORLD_COLLISION_KIND_ENEMY << 16 | 5,
              .flags = WORLD_COLLISION_BODY_PAIR_ENABLED});
    stalker->hits.effect = {.coord = &partOf(task, CHEST), .spawnArgLo = 256, .spawnArgHi = 3};
    stalker->hits.motes = &partOf(task, HIPS);
    stalker->enter(WAITS);
    gStageCountdownMusicEntry = BATTLE_MUSIC;
    stalker->cloak.hide();
    task->state = TASK_LIVES;
}

void live(Enemy* enemy, Task* task) {
    Work& stalker = workOf<Work>(task);
    // Ahead of the gate, so that she is released even while the stalker is hidden or not running.
    followHold(stalker);
    const CreatureGate gate = modelGate(task, stalker.look);
    if (gate == CREATURE_HIDDEN) {
        attachedPartsSetFlags(task, TMD_HIDDEN);
        return;
    }
    // A model that neither runs nor is hidden skips _act but is still lit and gets its shadows.
    if (gate == CREATURE_RUNS) {
        _act(enemy, task, stalker);
    }
    modelLightingSetLayerMaterials(stalker.cloak.glass); // all models share it
    _light(enemy, task);
    _drawShadows(task, stalker);
    if (!gGameSession->sceneUpdatesPaused) {
        cloakCapture(task);
    }
}

void die(Enemy* enemy, Task* task) {
    Work& stalker = workOf<Work>(task);
    const CreatureGate gate = modelGate(task, stalker.look);
    if (gate == CREATURE_HIDDEN) {
        return;
    }
    if (gate == CREATURE_RUNS) {
        _stepDeath(enemy, task, stalker);
    }
    _light(enemy, task);
    // Zero once it bursts, and there is nothing left to draw then.
    if (stalker.shade) {
        _drawShadows(task, stalker);
    }
}

void stayHidden(Enemy* enemy, Task* task) {
    stayGone(enemy, task, workOf<Work>(task));
}

// Y grows downwards, so the ceiling at -4000 is 3000 above the floor at -1000. Zones are listed in
// the order of Zone, the first one empty. Neighbours meet without overlap, 15300 beside 15301, so
// a whole-number place on a border has one zone.
constexpr Ground UNDERPASS = {
    .zones = {{},
              {1, 15300, -10200, -7000},
              {15301, 18000, -10200, -7000},
              {15000, 18000, -6999, -2000},
              {-1700, 0, -10200, -7000},
              {4200, 6400, -11800, -10201},
              {15000, 18000, -1999, -200}},
    .lineX = 16500,
    .lineZ = -8350,
    .ceilingY = -4000,
    .floorY = -1000,
    .begins = {-1000, -4000, -8470},
    .paces = {{10000, -1000, -8400}, {1000, -1000, -8400}},
    .arrivals = {{{5280, -4000, -8350}, 2048}, {{16500, -4000, -8350}, 0}, {{4000, -4000, -8350}, 3072}},
    .lurks = {16500, -4000, -10000},
    .lurksUntilZ = -8799,
};

} // namespace actor_400500

// The ground is a template argument of the task's functions, so another place would need its own
// Ground and its own row.
TaskDesc gActor400500TaskDesc =
    taskRowWithModel(TASK_PRIORITY_CREATURE, enemyTask<actor_400500::TASK_FUNCS<actor_400500::UNDERPASS>>,
                     &actor_400500::_gStalkerGrayBody);
