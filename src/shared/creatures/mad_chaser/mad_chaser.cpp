// Mad chasers: how they come into their room, what they do in each frame, what touches them, and what their
// room tells them.
#include "shared/creatures/mad_chaser/mad_chaser.h"

#include "gameplay/heroine/game_actor.h"
#include "gameplay/scenes/scene.h"
#include "main/models/coord_math.h"
#include "main/models/gfx.h"
#include "main/sound/sound.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/on_message.h"
#include "main/tasks/session.h"
#include "shared/kit/joints.h"
#include "shared/kit/own_sounds.h"
#include "shared/moves/give_way.h"
#include "stages/shelter/shelter_areas.h"
#include "vantic/libgte.h"

#include <algorithm>

namespace mad_chaser {

namespace {

// Brings a mad chaser into its room and runs its frames. Both spawners go through _begin, which
// allocates the Work, starts a clip and links three bodies; then they enter the first state.
// madChaserUpdate asks a gate whether the frame runs and calls the function for task->state.
// Lurking and fighting share _act, then turn the root, read contacts and ask about death, so an
// action sees the hits of the frame before. A room's message merely stores a command for a later
// frame. The cry is shared through one byte of gSceneCombatState.
constexpr s32 KEY = WORLD_COLLISION_KIND_ENEMY << 16 | 44;
constexpr u16 RADIUS = 368, GRID_RADIUS = 548;
constexpr BodySpec _gHit = {.list = WORLD_COLLISION_LIST_ENEMY_BODIES,
                            .frame = TRUNK,
                            .radius = RADIUS,
                            .key = KEY,
                            .flags = WORLD_COLLISION_BODY_PAIR_ENABLED};
// The 368 body pairs with other bodies, and this wider one meets the grid. As they are apart,
// setWallsOn can switch off the walls and leave hits and pushes as they are.
constexpr BodySpec _gGrid = {.list = WORLD_COLLISION_LIST_ENEMY_BODIES,
                             .frame = TRUNK,
                             .radius = GRID_RADIUS,
                             .key = KEY,
                             .flags = WORLD_COLLISION_BODY_GRID_ENABLED};

constexpr s32 HEAVY_DAMAGE = 40;
constexpr s16 FEET = 60; // below its root

constexpr LimbShadow _gShadows[] = {{TAIL, GRIP, 200}, {TRUNK, HIPS, 128}, {HIPS, FOOT, 128}};

// --- Its sounds

/// Three files bring its bank, for rooms with different others.
void _loadSounds() {
    constexpr u8 FILES = 10, BANK = 44;
    const GameLocationKey& here = gGameSession->location;
    const bool isDeepDown = here.stage == STAGE_SHELTER && (here.area == area::ShelterB3DumpingHole ||
                                                            here.area == area::ShelterB3GarbageIncinerator);
    // In those two areas variant 1 takes file 2 and variant 2 takes file 3; everywhere else it is
    // file 1. The bank is the same for all three.
    loadOwnSounds(FILES, isDeepDown && (here.variant == 1 || here.variant == 2) ? here.variant + 1 : 1, BANK);
}

constexpr u8 CALL_IS_ON = 0x80;
u8 _callOf(const Enemy* enemy) {
    // The top bit tells a call from place 0 apart from no call at all, which is a plain 0. A
    // placeKey of 0x3000 gives 0x83.
    return static_cast<u8>(CALL_IS_ON | enemy->placeKey >> 12);
}

// --- Its shape

/// Its neck and what follows share the turn.
void _twistSpine(const Task* task, s32 yaw) {
    // The division drops the remainder, so a yaw from -2 to 2 turns nothing and the pose stays as
    // the clip left it.
    if (yaw / 3 == 0) {
        return;
    }
    // Parts 5, 4 and 3 take a third each: a yaw of 300 adds 100 to every one. It adds to the pose
    // of this frame, so it has to come after animate.
    for (s32 part = NECK; part >= CHEST; part--) {
        GfxCoord& joint = partOf(task, part);
        SVECTOR angles;
        gfxExtractEulerAngles(&joint.coord, &angles);
        angles.vy = static_cast<s16>(angles.vy + yaw / 3);
        RotMatrix(&angles, &joint.coord);
        joint.composeStamp = 0;
    }
}

// --- Whom it is after

void _track(const Task* task, Work& chaser) {
    const GfxCoord& root = rootOf(task);
    // Kept before anything moves in this frame, and before the early return, because _giveWay
    // needs the place it came from.
    chaser.wasAt = placeOf(root.coord);
    // With no first player the last distance and targetYaw stay in force.
    if (!gPlayerActorTasks[0]) {
        return;
    }
    // The largest value lets the first actor found win. On equal distances the earlier one stays
    // the target.
    chaser.distance = INT32_MAX;
    for (const Task* const actor : gPlayerActorTasks) {
        if (!actor) {
            continue;
        }
        const VECTOR3 place = placeOf(inRoom(rootOf(actor)));
        if (const s32 distance = groundDistanceTo(root, place); distance < chaser.distance) {
            chaser.distance = distance;
            chaser.targetYaw = yawTo(root, place);
        }
    }
}

// --- What touches it

void _takeHit(Enemy* enemy, const Task* task, Work& chaser, const WorldCollisionContact& contact) {
    // The distance is that of _track in this same frame. With several contacts in a frame, the
    // answer of the last one stands.
    CreatureHit hit = readHit(contact, chaser.distance);
    rollCriticalHit(enemy, hit, &partOf(task, CHEST));
    applyHit(enemy, hit);
    showHit(chaser.hits, hit, &partOf(task, TRUNK));
    startReaction(enemy, hit);
    chaser.isHit = true;
    chaser.answer = answerToHit(hit, HEAVY_DAMAGE);
}

/// What earlier hits have left it with.
void _reactions(Enemy* enemy, Work& chaser) {
    // The later test wins: a stun replaces a fall, and damage over time replaces both with a
    // recoil. That last case also counts as a hit, since no contact need have set isHit.
    if (takeReaction(enemy, ENEMY_REACTION_STAGGERED)) {
        chaser.answer = ANSWER_FALL;
    }
    if (takeReaction(enemy, ENEMY_REACTION_BUILDUP)) {
        chaser.answer = ANSWER_STUN;
    }
    if (takeDamageOverTime(enemy)) {
        chaser.isHit = true;
        chaser.answer = ANSWER_RECOIL;
    }
    // Keeps hp from staying below 0: 10 left and 40 taken would give -30, and becomes 0.
    enemy->hp = std::max<s16>(enemy->hp, 0);
}

void _giveWay(GfxCoord& root, Work& chaser, bool isDangling) {
    const VECTOR3 step = giveWay(root, chaser.hit, chaser.grid, {chaser.wasAt, isDangling});
    // hold pins the GRIP joint to this point, so a push that moved the root alone would be undone
    // when it is next pinned. The height of the grip stays.
    if (isDangling) {
        chaser.grip.vx += step.vx;
        chaser.grip.vz += step.vz;
    }
}

// --- It is spawned

void _release(Task* task) {
    // The call ends before the Work goes. Otherwise the room would stay alarmed by a chaser that
    // no longer exists, and callOthers would turn down all later ones.
    endCall(enemyOf(task));
    creatureRelease<Work>(task);
}

s32 _place(Task* task, const ActorTransform& place) {
    placeAt(rootOf(task), place.pos);
    return 0;
}

s32 _obeyRoom(Task* task, const ActorCommand& request) {
    constexpr u16 TO_MAD_CHASERS = 0x2C00;
    const u16 command = request.command & COMMAND_MASK;
    // Takes a request with this key whose low digit is 1 to 5, and passes over the rest without a
    // word. The whole value is kept, as the upper digits matter too: 0x321 is COMMAND_EMERGE, way
    // 2, spot 3. A newer command replaces one that still waits.
    if (request.context.key == TO_MAD_CHASERS && command >= COMMAND_EMERGE && command <= COMMAND_LEAVE) {
        workOf<Work>(task).command = request.command;
    }
    return 0;
}

constexpr TaskMessageEntry _gMessages[] = {
    {ACTOR_MESSAGE_PLACE, onMessage<_place>},
    {ACTOR_COMMAND_MESSAGE_APPLY, onMessage<_obeyRoom>},
    {TASK_MESSAGE_TABLE_END, nullptr},
};

Work* _begin(Enemy* enemy, Task* task, const MadChaserKind& kind, u8 lockState) {
    Work* const chaser = enemyAllocWork<Work>(enemy, task);
    // Without memory nothing has been linked or bound yet, and the spawners enter no state.
    if (!chaser) {
        return nullptr;
    }
    // madChaserUpdate also reads this pointer to learn whether the task was destroyed during its
    // frame.
    task->release = _release;
    _loadSounds();
    task->msgTable = _gMessages;
    chaser->kind = &kind;
    enemyBegin(enemy, task, *kind.params,
               {.frame = TRUNK, .contacts = chaser->hit.contacts, .lockState = lockState});
    chaser->hits.effect = {.coord = &partOf(task, TRUNK), .spawnArgLo = 0x140, .spawnArgHi = 2};
    chaser->hits.motes = &partOf(task, TRUNK);

    GfxCoord& root = rootOf(task);
    clipRigBind(chaser->clips, kind.clips, task, chaser->slots, chaser->poses);
    chaser->restart(CLIP_WALK);
    animate(*chaser);
    // The kept yaw is half a turn from the heading, and the mask brings it back into one turn:
    // 3072 + 2048 becomes 1024.
    chaser->angles.vy = static_cast<s16>((headingOf(root.coord) + HALF_TURN) & YAW_MASK);
    // The y axis points down, so this lifts the root until its feet are at the placed height. It
    // must come before grip and wasAt are copied.
    root.coord.t[1] -= FEET;
    chaser->grip = chaser->wasAt = placeOf(root.coord);
    chaser->hasShadow = true;

    linkBody(task, chaser->hit, _gHit);
    linkBody(task, chaser->grid, _gGrid);
    linkBody(task, chaser->leap,
             {.list = WORLD_COLLISION_LIST_ENEMY_BODIES,
              .frame = TRUNK,
              .radius = RADIUS,
              .attack = kind.params->attacks}); // it is on only while it leaps
    return chaser;
}

// --- It lurks and fights: the same frame, with an action that chooses

constexpr ActionFunc* _gActions[ACTIONS] = {idle, lookAbout, rise,   notice, shift,       hesitate, walkToHer,
                                            leap, cry,       flinch, recoil, stayStunned, fall,     bePulled};

/// False when its room wants something else of it.
bool _isFree(Task* task, Work& chaser) {
    const u16 command = chaser.command & COMMAND_MASK;
    // This command breaks in even while mayNotPause is set. Its state begins with the next frame;
    // the action of this one is left out.
    if (command == COMMAND_VANISH) {
        chaser.command = 0;
        enter(task, chaser, VANISHES);
        return false;
    }
    // While mayNotPause is set the command stays stored and is tried again in each frame. Once
    // taken it is spent, even if there is no placed actor 0 to pull; then the action goes on.
    if (command == COMMAND_PULL && !chaser.mayNotPause) {
        chaser.command = 0;
        if (sceneFindPlacedActor(0)) {
            fight(task, chaser, IS_PULLED);
            return false;
        }
    }
    return true;
}

void _end(Task* task, Work& chaser, Death death) {
    chaser.death = death;
    enter(task, chaser, DIES);
}

/// True when it is dead, or as good as that.
bool _mustDie(const Enemy* enemy, Task* task, Work& chaser) {
    // Lost hp comes first, so a kill in the same frame as a room's order still counts as won in
    // battle. The orders compare the whole command, so upper digits would keep them from matching.
    if (enemy->hp <= 0) {
        _end(task, chaser, DEATH_IN_BATTLE);
    } else if (chaser.command == COMMAND_DIE) {
        _end(task, chaser, DEATH_STAYS);
    } else if (chaser.command == COMMAND_LEAVE) {
        _end(task, chaser, DEATH_UNPAID);
    }
    return task->state == DIES;
}

void _act(Enemy* enemy, Task* task, Work& chaser) {
    // The actions read distance and targetYaw, so the target is found first. The clip is ticked
    // last, and also when a command has replaced the action.
    _track(task, chaser);
    if (_isFree(task, chaser)) {
        _gActions[chaser.action](enemy, task, chaser);
    }
    animate(chaser);
}

void _lurk(Enemy* enemy, Task* task, Work& chaser) {
    _act(enemy, task, chaser);
    _twistSpine(task, chaser.spineYaw);
    turnRoot(rootOf(task), chaser.angles);
    takeContacts(enemy, task, chaser);
    // While mayNotPause is set death has to wait. A deadly hit then still leads to HESITATES
    // below, which clears the flag, and _fight ends it a frame later.
    if (task->state == VANISHES || (!chaser.mayNotPause && _mustDie(enemy, task, chaser))) {
        return;
    }
    if (chaser.isHit && task->state == LURKS) {
        // The first hit wakes it and nothing more: its answer is dropped, so it doesn't flinch or
        // fall but goes on to cry.
        chaser.answer = ANSWER_NONE;
        chaser.mayNotPause = false;
        fight(task, chaser, HESITATES);
    }
}

void _fight(Enemy* enemy, Task* task, Work& chaser) {
    _act(enemy, task, chaser);
    // The neck straightens by about a thirty-second a frame: 320 becomes 310. The shift rounds
    // down, so a small positive rest still shrinks by 1.
    chaser.spineYaw = static_cast<s16>(chaser.spineYaw + (-chaser.spineYaw >> 5));
    _twistSpine(task, chaser.spineYaw);
    // The clip has just moved the GRIP joint against the root, so pinning comes after _act.
    hold(task, chaser);
    turnRoot(rootOf(task), chaser.angles);
    takeContacts(enemy, task, chaser);
    chaser.leapPause = std::max<s16>(chaser.leapPause - 1, 0);
    // The action may have left the fight. Without this, one that bePulled has just sent to LEAVES
    // with no hp would be put into DIES.
    if (task->state != FIGHTS) {
        return;
    }
    const bool isBlownUp = chaser.isHit && chaser.answer == ANSWER_BLAST && enemy->hp <= 0;
    // What pulls it draws in the dead, too.
    const bool isDragged = chaser.action == IS_PULLED && chaser.answer != ANSWER_BLAST && enemy->hp <= 0;
    // A deadly blast ends it at once, even in the middle of a leap. Other deaths wait until
    // mayNotPause is off, and a dead one that is being pulled goes on to the end of the pull.
    if (isBlownUp || (!chaser.mayNotPause && !isDragged)) {
        _mustDie(enemy, task, chaser);
    }
}

constexpr ActionFunc* _gStates[TASK_STATES] = {nullptr, _lurk, dangle, _fight, die, leave, emerge, vanish};

/// A text may open in the frame of its blow. Unless that holds her, too, she gets over it while she reads.
void _holdLeap(Work& chaser) {
    constexpr s32 PLAYER = WORLD_COLLISION_KIND_PLAYER << 16;
    const Task* const heroine = gPlayerActorTasks[0];
    if (heroine && gameActorOf(heroine)->mode == GAME_ACTOR_MODE_DAMAGE &&
        worldCollisionCountContactsByKind(chaser.leap.contacts, PLAYER)) {
        // hasStruck is needed as well, because _fly sets the body anew in each of its frames and
        // would turn it on again.
        setBodyOn(chaser.leap.body, false);
        chaser.hasStruck = true;
    }
}

bool _isHiddenFromAll(const Task* task, const Work& chaser) {
    return task->state == VANISHES || task->state == LEAVES || chaser.modelFlags & TMD_HIDDEN;
}

} // namespace

void madChaserSpawn(Enemy* enemy, Task* task, const MadChaserKind& kind) {
    constexpr s32 HANGS = 1;
    if (Work* const chaser = _begin(enemy, task, kind, WORLD_TARGET_KEEP_SCANNED)) {
        // The mode is the low four bits, so 0x21 hangs as 0x01 does.
        enter(task, *chaser, (task->spawnArg1.value & 15) == HANGS ? DANGLES : LURKS);
    }
}

void madChaserSpawnHidden(Enemy* enemy, Task* task, const MadChaserKind& kind) {
    if (task->spawnArg1.halves.high & 1) { // a placement that only brings its files
        _loadSounds();
        enemyDestroy(enemy, task);
        return;
    }
    if (Work* const chaser = _begin(enemy, task, kind, WORLD_TARGET_NOT_LOCKABLE)) {
        // The flags go to both places: madChaserUpdate picks the gate by the copy in the Work, and
        // writes it to the model after each frame that ran.
        chaser->modelFlags = TMD_HIDDEN | TMD_NO_BUFFER;
        task->extra.tmd->flags = chaser->modelFlags;
        chaser->hasShadow = false;
        setBodyOn(chaser->hit.body, false);
        setWallsOn(*chaser, false);
        enter(task, *chaser, EMERGES);
    }
}

void madChaserUpdate(Enemy* enemy, Task* task) {
    Work& chaser = workOf<Work>(task);
    const CreatureGate gate = _isHiddenFromAll(task, chaser) ? modelGate(task, chaser.modelFlags)
                                                             : creatureGate(enemy, task, chaser.modelFlags);
    if (gate == CREATURE_RUNS) {
        chaser.age++;
        // The null entry for SPAWNS isn't reached, as madChaserTask sends that state to the
        // spawner.
        _gStates[task->state](enemy, task, chaser);
        if (!task->release) {
            return; // it is gone, and its memory
        }
        task->extra.tmd->flags = chaser.modelFlags;
    } else {
        _holdLeap(chaser);
    }
    // Held frames come through here as well, so a chaser that stands still keeps its light and
    // shadow.
    if (task->extra.tmd->flags & TMD_HIDDEN) {
        return;
    }
    relight(enemy, task);
    if (chaser.hasShadow) {
        drawLimbShadows(task, _gShadows, 0, 255);
    }
}

void stepAhead(GfxCoord& root, s32 yaw, s32 distance) {
    // Its head is at the far end of the z axis, hence the minus. Callers that want to go towards a
    // target aim the frame at targetYaw plus HALF_TURN.
    stepAlong(root, yaw, -distance);
}

void animate(Work& chaser) {
    clipRigBegin(chaser.clips);
    clipRigTick(chaser.clips, chaser.rate);
}

void hold(const Task* task, const Work& chaser) {
    if (chaser.isGripping) {
        pinJoint(rootOf(task), partOf(task, GRIP), chaser.grip);
    }
}

void takeContacts(Enemy* enemy, Task* task, Work& chaser) {
    // isHit speaks of this frame alone. The contacts are cleared at the end, after _giveWay has
    // used them; left in place, one blow would count again in the next frame.
    chaser.isHit = false;
    takeHits<_takeHit>(enemy, task, chaser);
    _reactions(enemy, chaser);
    _giveWay(rootOf(task), chaser, task->state == DANGLES);
    worldCollisionClearContacts(chaser.hit.contacts);
    worldCollisionClearContacts(chaser.grid.contacts);
    worldCollisionClearContacts(chaser.leap.contacts);
}

bool isStanding(const Work& chaser) {
    // Indexed by Clip: CLIP_WALK, 7, is true and CLIP_CRY, 9, is false.
    constexpr bool STANDS[CLIPS] = {false, false, true, false, true,  false, true, true,  true,  false,
                                    false, true,  true, false, false, false, true, false, false, true};
    return STANDS[chaser.clips.clip];
}

void settle(Work& chaser) {
    // Differs from STANDS in the last two clips: from CLIP_LAND it collapses, and from
    // CLIP_LAND_REBOUND it sinks.
    constexpr bool COLLAPSES[CLIPS] = {false, false, true, false, true,  false, true, true,  true, false,
                                       false, true,  true, false, false, false, true, false, true, false};
    chaser.blendTo(COLLAPSES[chaser.clips.clip] ? CLIP_COLLAPSE : CLIP_SINK, 4);
}

bool isAlarmed() {
    return gSceneCombatState.madChaserAlertOwner & CALL_IS_ON;
}
void callOthers(const Enemy* enemy) {
    // The first caller keeps the call. A second one may cry, but isn't noted.
    if (!isAlarmed()) {
        gSceneCombatState.madChaserAlertOwner = _callOf(enemy);
    }
}
void endCall(const Enemy* enemy) {
    // Another's call stays untouched, so an ending chaser needn't know whether it was the one that
    // called.
    if (gSceneCombatState.madChaserAlertOwner == _callOf(enemy)) {
        gSceneCombatState.madChaserAlertOwner = 0;
    }
}
void silence(const Enemy* enemy) {
    // The shifts bind before the or: a placeKey of 0x3000 puts 3 into the second byte and gives
    // 0x402C0302.
    sndEvtRequestScriptStop(SOUND_CRY | enemy->placeKey >> 12 << 8, 15);
}
void silenceAll() {
    sndEvtRequestScriptStop(SOUND_CRY, 1);
}

void tellRuler(s32 event) {
    taskMessageDispatch(sceneFindPlacedActor(0), ROOM_MESSAGE_ACTOR_EVENT, event, 0);
}

} // namespace mad_chaser
