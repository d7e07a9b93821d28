// The two desert chasers at the water tower: their data, what hits do to them, and the commands of their
// room. How chasers fight stands in shared/creatures/desert_chaser, what these do besides in the arena files.
#include "actors/actor_421600/actor_421600.h"

#include "actors/strangers.h"
#include "gameplay/combat/damage.h"
#include "gameplay/combat/object_fields.h"
#include "gameplay/light/lights.h"
#include "gameplay/views/view.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/messages.h"
#include "main/tasks/on_message.h"
#include "main/tasks/task.h"
#include "port/assets/asset_rows.h"
#include "shared/creatures/desert_chaser/chaser_traits.h"
#include "shared/kit/creature_messages.h"
#include "shared/kit/creature_states.h"
#include "stages/saltreach/saltreach_rooms.h"

#include <algorithm>
#include <iterator>

// Gives the shared chaser code the tables by which it runs these two, and decides how hits and
// orders change their state. After _spawn, chaserUpdate works from _gBuild: _beginFrame and
// _endFrame frame the state function that _gStates holds under the current number. Hits come in
// through _gHits and orders through _gMessages, and both act chiefly by setting a state for the
// next function to carry out. The room's last order stays in Work::order, where the states look up
// which fight they are in. This count of lives is common to both chasers: it is set at the spawn,
// lowered at each death and compared with a minimum when the run or the last battle starts.
s16 gActor421600RemainingLives;

namespace actor_421600 {

namespace {

// The body comes from another actor's assets, while the clips are this one's own; CHASER_PARTS has
// to fit both.
CY_MODEL("actor_323000", _gChaserDesertBody, CHASER_PARTS);

#define CLIP_ROW(name) CY_CLIP("actor_421600", _gChaserDesert##name##Clip, CHASER_PARTS);
// The shared lists are expanded twice, here to declare the clips and below to take their
// addresses, so both keep the same order.
CHASER_CLIP_LIST(CLIP_ROW)
CHASER_HIT_CLIP_LIST(CLIP_ROW)
CLIP_ROW(HitDowned)
#undef CLIP_ROW
#define SCENE_CLIP_ROW(name)                                                                                 \
    CY_CLIP("actor_421600", _gSaltreachWaterTowerDesertChaser##name##Clip, CHASER_PARTS);
SCENE_CLIP_ROW(IntroFirstOpening)
SCENE_CLIP_ROW(IntroSecondOpening)
SCENE_CLIP_ROW(IntroFirstClosing)
SCENE_CLIP_ROW(IntroFirstClosingEnd)
SCENE_CLIP_ROW(ArenaEntry)
#undef SCENE_CLIP_ROW
AnimationSet* const _gClips[] = {CHASER_CLIP_LIST(CHASER_CLIP_POINTER) nullptr,
                                 nullptr, // they never fall
                                 CHASER_HIT_CLIP_LIST(CHASER_CLIP_POINTER) & _gChaserDesertHitDownedClip,
                                 &_gChaserDesertKnockDownClip,
                                 &_gSaltreachWaterTowerDesertChaserIntroFirstOpeningClip,
                                 &_gSaltreachWaterTowerDesertChaserIntroSecondOpeningClip,
                                 &_gSaltreachWaterTowerDesertChaserIntroFirstClosingClip,
                                 &_gSaltreachWaterTowerDesertChaserIntroFirstClosingEndClip,
                                 &_gSaltreachWaterTowerDesertChaserArenaEntryClip};
// Clip numbers are places in this table, so the null entries have to stay. The check catches a
// missing row, but not two rows that changed places.
static_assert(std::size(_gClips) == CLIPS);

/// What scripts call the clips: those of the scenes come behind the first thirteen.
s16 _clipOf(s32 number) {
    constexpr s32 SCENES = 13, BEHIND = 18;
    // Numbers 0 to 12 stay as they are. 13 to 17 give the clips of the scenes, so 15 is
    // CLIP_FIRST_CLOSING, and from 18 on the flinches follow: 20 is CHASER_FLINCH + 2.
    return static_cast<s16>(number < SCENES   ? number
                            : number < BEHIND ? number - SCENES + CLIP_FIRST_OPENING
                                              : number - BEHIND + CHASER_FLINCH);
}

constexpr s16 _gFlinchShares[] = {0, 1024, 2048, 2594, 2594, 2594, 1072, 1072, 1072, 1072, 1072};

constexpr auto _gCues = chaserCues({
    {.clip = CHASER_LEAP_BACK,
     .pose = 6,
     .dust = {CHASER_HANDS[0], CHASER_HANDS[1]},
     .sound = CHASER_SOUND_CUE_11},
    {.clip = CHASER_LEAP_BACK,
     .pose = 13,
     .dust = {chaserHand(CHASER_LEFT_HAND, 0x80002200), chaserHand(CHASER_RIGHT_HAND, 0x80002240),
              chaserFoot(CHASER_LEFT_FOOT, 0x80003300), chaserFoot(CHASER_RIGHT_FOOT, 0x80003340)},
     .sound = CHASER_SOUND_CUE_11},
    {.clip = CLIP_SECOND_OPENING,
     .pose = 8,
     .dust = {chaserHand(CHASER_RIGHT_HAND, 0x80002300), chaserHand(CHASER_RIGHT_HAND, 0x80003400)}},
    {.clip = CLIP_SECOND_OPENING, .pose = 9, .dust = {chaserHand(CHASER_RIGHT_HAND, 0x80002300)}},
});

// --- What hits do to them

/// As it gets into the court, or dies.
bool _isBeyondHits(const ChaserWork& chaser) {
    return chaser.state == STATE_GETS_IN || chaser.state == CHASER_DIES;
}

void _wakeUp(ChaserWork& chaser, ChaserStateSet asleep) {
    // The caller says which states count as asleep, since not every kind of hit rouses it from the
    // same ones. One that steers takes CHASER_RESUMES first instead of pursuing at once.
    if (chaser.isIn(asleep)) {
        chaser.become(CHASER_PURSUES);
    } else if (chaser.state == CHASER_STEERS) {
        chaser.become(CHASER_RESUMES);
    }
}

void _stagger(ChaserWork& chaser) {
    constexpr s16 VULNERABLE_FRAMES = 10;
    // Hit in frame 9 of its rising it still staggers; from frame 10 it counts as standing and is
    // knocked down.
    if (chaserIsOnTheGround(chaser) || (chaser.state == CHASER_RISES && chaser.timer < VULNERABLE_FRAMES)) {
        chaser.become(CHASER_STAGGERS);
    } else if (!_isBeyondHits(chaser) && !chaser.isIn(chaserStates(CHASER_IS_HIDDEN, STATE_WAITS))) {
        chaser.become(CHASER_IS_KNOCKED_DOWN);
    }
}

void _fell(ChaserWork& chaser, bool isUnsteady) {
    if (isUnsteady) {
        // A restart, so that a further hit begins the stagger from its first frame even if it is
        // staggering already.
        chaser.restart(CHASER_STAGGERS);
    } else if (!_isBeyondHits(chaser)) {
        chaser.become(CHASER_IS_KNOCKED_DOWN);
    }
}

void _flinch(ChaserWork& chaser) {
    constexpr ChaserStateSet BUSY =
        chaserStates(CHASER_IS_STUNNED, CHASER_STAGGERS, CHASER_LIES, CHASER_IS_KNOCKED_DOWN, CHASER_DIES,
                     CHASER_RESUMES, CHASER_RISES, STATE_GETS_IN, STATE_WAITS);
    // This comes before the test for BUSY: one that was steering is in CHASER_RESUMES by then and
    // gets no flinch on top.
    _wakeUp(chaser, chaserStates(STATE_PLAYS, CHASER_PATROLS, CHASER_ROAMS, STATE_ROAMS_WITHIN));
    // The sum is cleared only when no blend is running, so a hit that comes during the last flinch
    // doesn't wipe out what that one counted.
    if (!chaser.clips.isMixing) {
        chaser.recentDamage = 0;
    }
    if (!chaser.isIn(BUSY)) {
        chaser.clips.mix(CHASER_FLINCH_LIGHT);
    }
}

void _react(Enemy* enemy, ChaserWork& chaser, s32 key, s32) {
    switch (damageGetPlayerAttackReaction(key)) {
    case DAMAGE_PLAYER_REACTION_NONE:
    case DAMAGE_PLAYER_REACTION_EXPLOSION:
    case DAMAGE_PLAYER_REACTION_INCENDIARY:
    case DAMAGE_PLAYER_REACTION_REPEL:
    case DAMAGE_PLAYER_REACTION_FLASH:
        _flinch(chaser);
        break;
    case DAMAGE_PLAYER_REACTION_STAGGER:
        _stagger(chaser);
        break;
    case DAMAGE_PLAYER_REACTION_BUILDUP:
        // One that steers counts as unsteady here and staggers, while the burst and piercing hits
        // below ask only whether it is on the ground.
        _fell(chaser, chaser.isDown() || chaser.state == CHASER_STEERS);
        damageStartEnemyBuildup(enemy, key, 0);
        break;
    case DAMAGE_PLAYER_REACTION_POISON:
        // Poison rouses it from watching as well, but without a flinch; the damage then follows
        // over time.
        _wakeUp(chaser, chaserStates(STATE_PLAYS, CHASER_PATROLS, CHASER_WATCHES, CHASER_ROAMS));
        damageTryStartEnemyDamageOverTime(enemy, key, 0);
        break;
    case DAMAGE_PLAYER_REACTION_BURST:
    case DAMAGE_PLAYER_REACTION_PIERCING:
        _fell(chaser, chaserIsOnTheGround(chaser));
        break;
    }
}

void _die(Enemy* enemy, Task* task, ChaserWork& chaser, s32 reaction) {
    // There are two ways to die, here and in _suffer, and each takes exactly one life. The count
    // has to fall before waitForReturn reads it.
    gActor421600RemainingLives--;
    if (reaction == DAMAGE_PLAYER_REACTION_BURST) {
        chaser.become(CHASER_BURSTS);
    } else if (chaser.isDown() || chaser.state == CHASER_STEERS) {
        chaser.restart(CHASER_STAGGERS);
    } else {
        enemySound(enemy, CHASER_SOUND_HEAVY_HIT, rootOf(task));
        // One killed on its way in can't be knocked down there, so it goes straight to
        // CHASER_DIES.
        chaser.become(chaser.state == STATE_GETS_IN ? CHASER_DIES : CHASER_IS_KNOCKED_DOWN);
    }
    // A partner that still stands in its scene takes this as its cue and begins to track her, as
    // _obeyOthers shows.
    chaserTellAll(CHASER_COMMAND_HOLD_OFF); // the other one comes
}

void _suffer(Enemy* enemy, ChaserWork& chaser) {
    if (enemy->hp <= 0) {
        gActor421600RemainingLives--;
        // One already down dies where it lies; one on its feet has to collapse first.
        chaser.become(chaser.isDown() ? CHASER_DIES : CHASER_COLLAPSES);
        chaserTellAll(CHASER_COMMAND_HOLD_OFF);
        return;
    }
    if (chaser.state == CHASER_PURSUES) {
        chaser.become(CHASER_ROAMS);
    }
    chaser.clips.mix(CHASER_FLINCH);
}

constexpr ChaserHitRules _gHits = {
    .react = _react,
    .isOpen = [](const ChaserWork& chaser) { return chaser.isDown() || chaser.state == CHASER_RISES; },
    .keepsItsFeet =
        [](const ChaserWork& chaser) {
            // In the run the answer is yes whatever its state; in the other fights only the four
            // states named here count.
            return isInRun(chaser) || chaser.isIn(chaserStates(STATE_GETS_IN, CHASER_LIES,
                                                               CHASER_IS_KNOCKED_DOWN, CHASER_STEERS));
        },
    .die = _die,
    .suffer = _suffer,
    .factor = 2,
};

// --- A frame

/// She mustn't be in its hands when her time is up.
void _watchHerTime(PlayerHold& hold) {
    // With two frames left the hold no longer moves her, and with one left it ends, so she is free
    // before the time runs out. At zero or below only the push is stopped.
    const s32 framesLeft = gSaltreachWaterTowerRunTimeLimitFrames - gSaltreachWaterTowerRunElapsedFrames;
    if (framesLeft == 1) {
        hold.end(PLAYER_ACTOR_END_SCRIPTED_DEFAULT);
    } else if (framesLeft < 3) {
        hold.push.displacement = {};
    }
}

void _beginFrame(Enemy*, Task*, ChaserWork& chaser) {
    // Shared states such as rising or leaping back end in STATE_TRACKS, which belongs to the ring.
    // In the last battle that is turned into roaming within before its function can run and lead
    // it round the tower.
    if (isInLastBattle(chaser) && chaser.isIn(chaserStates(CHASER_ROAMS, STATE_TRACKS))) {
        chaser.become(STATE_ROAMS_WITHIN);
    }
    if (isInRun(chaser) && chaser.hold.isOn) {
        _watchHerTime(chaser.hold);
    }
}

bool _touchesHeroine(const ChaserWork& chaser) {
    return std::ranges::any_of(chaser.front.contacts, [](const WorldCollisionContact& contact) {
        return contact.parts.kind == WORLD_COLLISION_KIND_PLAYER;
    });
}

void _endFrame(Enemy*, Task* task, ChaserWork& chaser) {
    constexpr s32 VIEW_OF_OPENING = 5, VIEW_BETWEEN = 14, VIEWS_WITHIN[] = {9, 18};
    const s32 view = viewGetMappedIndex();
    // The order alone doesn't end the scene for a chaser left in STATE_PLAYS; it also has to wait
    // for this view.
    if (chaser.state == STATE_PLAYS && view == VIEW_OF_OPENING &&
        tower(chaser).order == SALTREACH_WATER_TOWER_CHASER_COMMAND_START_BATTLE) {
        chaser.become(STATE_TRACKS);
    }
    // It may have pushed her through a wall. The last battle is within, whatever view shows it.
    const Task* const player = gameGetTaskSlot(GAME_TASK_SLOT_PLAYER);
    // In VIEW_BETWEEN she is left where she is, as the view doesn't tell which side of the wall is
    // hers.
    if (player && view != VIEW_BETWEEN && _touchesHeroine(chaser)) {
        const bool isWithin = isInLastBattle(chaser) || std::ranges::count(VIEWS_WITHIN, view);
        (isWithin ? keepInside : keepOutside)(rootOf(player));
    }
    // Set anew each frame, so the grid goes off by itself as soon as it leaves CHASER_MEETS_WALL,
    // whichever way that happens.
    setGridOn(chaser.front.body, chaser.state == CHASER_MEETS_WALL);
    keepOffPillar(rootOf(task));
}

// The place is the state's number: first the shared states, with playScene in place 1 as
// STATE_PLAYS says, then those of OwnState from track on.
constexpr ChaserStateFunc* _gStates[] = {
    hide,           playScene,      nullptr,
    burst,          chaserStunned,  nullptr,
    nullptr,        chaserStagger,  turnRight,
    chaserTurnLeft, chaserCollapse, nullptr,
    nullptr,        nullptr,        nullptr,
    nullptr,        nullptr,        lie,
    nullptr,        nullptr,        chaserKnockDown,
    shrink,         nullptr,        nullptr,
    patrol,         nullptr,        nullptr,
    nullptr,        chaserPursue,   endLunge,
    throwHer,       leapBack,       watchHerRun,
    chaserSteer,    resumePursuit,  meetWall,
    rise,           catchClose,     roam,
    track,          rush,           flee,
    comeBack,       getIn,          waitForReturn,
    roamWithin,
};
// Only the number of rows is checked; a new state needs its function in the same place as in the
// enum.
static_assert(std::size(_gStates) == STATES);

// The sets unseen and untouched differ in two states: getting in stands only in the first and
// fleeing only in the second. That is why the hit functions above ask for STATE_GETS_IN
// themselves.
constexpr ChaserBuild _gBuild = {
    .clips = chaserMixer(_gClips,
                         std::span(CHASER_BLENDS).first(std::size(CHASER_BLENDS) - CHASER_BLENDS_OF_TURNS),
                         _gFlinchShares),
    .cues = _gCues.rows,
    .cueRules = {.hasNoVoice = true},
    .states = _gStates,
    .hits = &_gHits,
    .unseen = chaserStates(CHASER_IS_HIDDEN, CHASER_BURSTS, CHASER_DIES, STATE_GETS_IN, STATE_WAITS),
    .untouched = chaserStates(CHASER_IS_HIDDEN, CHASER_BURSTS, CHASER_DIES, STATE_FLEES, STATE_WAITS),
    .pace = ANIMATION_RATE_ONE,
    .contacts = 12,
    .heldStep = 300,
    .steersUntil = 1500,
    .unseenIn = 19,
    .forgetsInPause = true,
    .beginFrame = _beginFrame,
    .endFrame = _endFrame,
};

// --- Commands

constexpr s16 LIVES = 8;

/// The last one may have ended long ago.
void _prepareBattle() {
    gSceneCombatState.signals.parts.battlePhase = SCENE_COMBAT_BATTLE_IDLE;
    // The count may fall below zero, and as an unsigned number -1 would be 65535 references, so it
    // is cut off at 0.
    gSceneCombatState.battleRefs = static_cast<u16>(std::max<s16>(gActor421600RemainingLives, 0));
}
void _beginBattle() {
    _prepareBattle();
    // With no life left there is nobody to fight, and the battle isn't engaged.
    if (gSceneCombatState.battleRefs) {
        sceneEngageBattle();
    }
}

void _revive(Enemy* enemy) {
    worldCoordSetActorColorMode(enemy, ACTOR_COLOR_PLAIN);
    enemy->reactionFlags = 0;
    enemy->hp = static_cast<s16>(enemy->param->hpMax);
}

void _startBattle(Enemy* enemy, Work& chaser) {
    _beginBattle();
    enemy->hp = static_cast<s16>(enemy->param->hpMax);
    // Only the first one sets out at once. The second stays in its scene until the view changes or
    // the first one dies.
    if (whichOf(enemy) == FIRST) {
        chaser.become(STATE_TRACKS);
    }
}

void _startRun(Enemy* enemy, Task* task, Work& chaser) {
    constexpr s16 LIVES_MIN[] = {4, 5};
    constexpr Spot HIDING_PLACES[] = {{4183, -4515, -1024}, {5223, 1209, 1980}};
    // The battle is only prepared here; it is engaged when one of them comes rushing out.
    _prepareBattle();
    if (const Chaser which = whichOf(enemy); which != NEITHER) {
        // With five lives or more both lie in wait, with four only the first, and with three or
        // fewer neither does.
        if (gActor421600RemainingLives < LIVES_MIN[which]) {
            chaser.restart(CHASER_IS_HIDDEN);
        } else if (chaser.state == CHASER_IS_HIDDEN) {
            moveTo(rootOf(task), HIDING_PLACES[which]);
            chaser.restart(CHASER_WATCHES);
        }
    }
    _revive(enemy);
}

void _startLastBattle(Enemy* enemy, Task* task, Work& chaser) {
    constexpr s16 LIVES_MIN[] = {1, 2};
    _beginBattle();
    const Chaser which = whichOf(enemy);
    // With one life left only the first comes, with two or more both do.
    if (which != NEITHER && gActor421600RemainingLives >= LIVES_MIN[which]) {
        moveTo(rootOf(task), gReturnSpots[which]);
        _revive(enemy);
        chaser.restart(STATE_COMES_BACK);
    }
    // With no lives left no death will follow to tell the room, so it is told at once.
    if (gActor421600RemainingLives <= 0) {
        taskMessageDispatch(gameGetTaskSlot(GAME_TASK_SLOT_ROOM), ROOM_MESSAGE_ACTOR_EVENT, 0, 0);
    }
}

void _endRun(Work& chaser) {
    constexpr ChaserStateSet OUT_OF_IT = chaserStates(CHASER_IS_HIDDEN, CHASER_BURSTS, CHASER_LIES,
                                                      CHASER_IS_KNOCKED_DOWN, CHASER_DIES, STATE_WAITS);
    // She is let go before the state changes, as the flight would otherwise begin with her still
    // held.
    chaser.hold.end();
    // Those in these states aren't disturbed. One that lies flees later, when lie finds the order
    // to end the run.
    if (!chaser.isIn(OUT_OF_IT)) {
        chaser.restart(STATE_FLEES);
    }
}

s32 _obeyRoom(Task* task, u16 command) {
    Enemy* const enemy = enemyOf(task);
    Work& chaser = workOf<Work>(task);
    // Stored before anything else and kept until the next order, because the state functions go on
    // asking for it in later frames.
    chaser.order = command;
    switch (command) {
    case SALTREACH_WATER_TOWER_CHASER_COMMAND_START_BATTLE:
        _startBattle(enemy, chaser);
        return 1;
    case SALTREACH_WATER_TOWER_CHASER_COMMAND_START_RUN:
        _startRun(enemy, task, chaser);
        return 1;
    case SALTREACH_WATER_TOWER_CHASER_COMMAND_START_FINAL_BATTLE:
        _startLastBattle(enemy, task, chaser);
        return 1;
    case SALTREACH_WATER_TOWER_CHASER_COMMAND_END_RUN:
        _endRun(chaser);
        return 1;
    case SALTREACH_WATER_TOWER_CHASER_COMMAND_HIDE:
        chaser.restart(CHASER_IS_HIDDEN);
        return 1;
    }
    return 0;
}

void _obeyOthers(Work& chaser, u16 command) {
    if (command == CHASER_COMMAND_PURSUIT) {
        // The other one has begun to pursue, so this one waits its time before it may do the same.
        chaser.holdOff = chaser.tuning.holdsOffFor;
    } else if (command == CHASER_COMMAND_HOLD_OFF && chaser.state == STATE_PLAYS) {
        chaser.become(STATE_TRACKS);
    }
}

s32 _applyCommand(Task* task, const ActorCommand& command) {
    if (command.context.key == CHASER_COMMANDS) {
        _obeyOthers(workOf<Work>(task), command.command);
        return 1;
    }
    // The command built from nothing serves only for its key, which tells the room's orders from
    // all others. Anything else is answered with 0.
    return command.context.key == waterTowerCommand({}).context.key ? _obeyRoom(task, command.command) : 0;
}

s32 _playAnimation(Task* task, const AnimationPlayRequest& request) {
    Work& chaser = workOf<Work>(task);
    // The clip field carries the number over to playScene, which reads it on its first frame. The
    // restart makes a second request start over even while a scene is playing.
    chaser.clips.main.clip = _clipOf(request.animationId);
    chaser.restart(STATE_PLAYS);
    return 0;
}

s32 _hearIt() {
    return 1;
}

constexpr TaskMessageEntry _gMessages[] = {
    {ACTOR_COMMAND_MESSAGE_APPLY, onMessage<_applyCommand>},
    {ACTOR_MESSAGE_PLAY_ANIMATION, onMessage<_playAnimation>},
    {ACTOR_MESSAGE_SET_MODEL_DRAW, onMessage<actorMsgSetVisibility<Work, CHASER_PATROLS>>},
    {ACTOR_MESSAGE_IS_PRESENT, onMessage<actorMsgIsPresentUntilHidden>},
    {ACTOR_MESSAGE_PLACE, onMessage<actorMsgPlaceYawFirst<Work>>},
    {ROOM_MESSAGE_ACTOR_EVENT, onMessage<_hearIt>},
    {TASK_MESSAGE_TABLE_END, nullptr},
};

// --- The states of its task

void _spawn(Enemy* enemy, Task* task) {
    Work* const chaser = chaserSpawn<Work>(enemy, task, _gBuild);
    // Without its work the task isn't moved on to chaserUpdate, which would need it.
    if (!chaser) {
        return;
    }
    // The variant is in bits 16 to 19: 0x20000 gives 2, and it steers. Values other than 1 and 2
    // make it patrol.
    const u32 variant = task->spawnArg1.unsignedValue >> 16 & 15;
    chaser->state = variant == 1 ? CHASER_IS_HIDDEN : variant == 2 ? CHASER_STEERS : CHASER_PATROLS;
    task->msgTable = _gMessages;
    // Eight lives for both together, not for each. Every spawn sets the count anew.
    gActor421600RemainingLives = gSceneCombatState.battleRefs = LIVES;
    task->state++;
}

// The task's state is the index: _spawn raises it from 0 to 1, and chaserUpdate runs from then on.
constexpr EnemyTaskFunc _gTaskStates[] = {_spawn, chaserUpdate, enemyDestroy};

} // namespace

} // namespace actor_421600

TaskDesc gActor421600DesertChaserTaskDesc =
    unseenAtFirst(creatureRow<actor_421600::_gTaskStates>(&actor_421600::_gChaserDesertBody));
