// The horned stranger: its data, how it takes hits, and how its room calls it. What all strangers do stands
// in shared/creatures/stranger, how this one hunts in horned_moves.cpp and horned_charge.cpp.
#include "actors/actor_401300/actor_401300.h"

#include "actors/strangers.h"
#include "gameplay/combat/damage.h"
#include "gameplay/combat/object_fields.h"
#include "gameplay/light/lights.h"
#include "main/memory/random.h"
#include "main/tasks/is_here.h"
#include "port/assets/asset_rows.h"
#include "stages/verdance/verdance_areas.h"

namespace actor_401300 {

namespace {

// Describes the horned stranger to the shared stranger code: clips, blends, numbers and handlers
// are gathered in _gHorned, which _spawn() hands to strangerSpawn(). From then on hits come in
// through _takeHit(), _suffer() and _die(), orders through _obey() and _layDown(), and frames
// through the state table. A summoned one goes round in a circle: it waits hidden with
// HP_AVAILABLE, leaps in when ordered, and is hidden again after it burns or leaps away. Hit
// points, isDead and isPaid carry that circle, so they have to change together.
constexpr s32 PARTS = 21, TRACKS = 17;
CY_MODEL("actor_401300", _gStrangerHornedBody, PARTS);
CY_MODEL("actor_401300", _gStrangerHornedBurstArm, 1);
CY_MODEL("actor_401300", _gStrangerHornedBurstHead, 1);
CY_MODEL("actor_401300", _gStrangerHornedBurstFragment, 1);

/// By part. No clip moves its arms: followClips() does.
constexpr u8 _gTracks[PARTS] = {0, 1, 2, 3, 4, 5, 6, 0, 0, 7, 8, 9, 10, 11, 12, 13, 14, 15, 16, 0, 0};

// Pastes Clip onto the name, so _gStrangerHornedRun declares _gStrangerHornedRunClip, the name
// that the table below points to.
#define CLIP_ROW(name) CY_CLIP("actor_401300", name##Clip, TRACKS);
CLIP_ROW(_gStrangerOddBWalk)
CLIP_ROW(_gStrangerHornedRun)
CLIP_ROW(_gStrangerOddBRiseBack)
CLIP_ROW(_gStrangerOddAlert)
CLIP_ROW(_gStrangerOddFallBack)
CLIP_ROW(_gStrangerDownBack)
CLIP_ROW(_gStrangerOddDownFront)
CLIP_ROW(_gStrangerOddFlinch)
CLIP_ROW(_gStrangerOddDormant)
CLIP_ROW(_gStrangerOddDormantFidget)
CLIP_ROW(_gStrangerOddScriptedDormant)
CLIP_ROW(_gStrangerOddBackOff)
CLIP_ROW(_gStrangerOddSlide)
CLIP_ROW(_gStrangerOddAmbush)
CLIP_ROW(_gStrangerOddRiseFront)
CLIP_ROW(_gStrangerOddRefallFront)
CLIP_ROW(_gStrangerStrike)
CLIP_ROW(_gMeridanePatioStrangerWait1)
CLIP_ROW(_gStrangerHornedChargeRun)
CLIP_ROW(_gStrangerHornedChargeClose)
CLIP_ROW(_gStrangerHornedChargeFinish)
CLIP_ROW(_gStrangerHornedChargeRecoil)
CLIP_ROW(_gStrangerLeapCrouch)
CLIP_ROW(_gStrangerLeapStart)
CLIP_ROW(_gStrangerHornedLand)
CLIP_ROW(_gStrangerBurstCollapse)
#undef CLIP_ROW

constexpr auto _gClips = strangerClips<CLIPS>({
    {STRANGER_WALK, &_gStrangerOddBWalkClip},
    {STRANGER_RUN, &_gStrangerHornedRunClip},
    {STRANGER_RISE, &_gStrangerOddBRiseBackClip},
    {STRANGER_NOTICE, &_gStrangerOddAlertClip},
    {STRANGER_FALL, &_gStrangerOddFallBackClip},
    {STRANGER_DOWN, &_gStrangerDownBackClip},
    {STRANGER_DOWN_ON_FACE, &_gStrangerOddDownFrontClip},
    {STRANGER_FLINCH, &_gStrangerOddFlinchClip},
    {STRANGER_LURK, &_gStrangerOddDormantClip},
    {STRANGER_STIR, &_gStrangerOddDormantFidgetClip},
    {STRANGER_SLEEP, &_gStrangerOddScriptedDormantClip},
    {STRANGER_BACK_OFF, &_gStrangerOddBackOffClip},
    {STRANGER_SLIDE, &_gStrangerOddSlideClip},
    {STRANGER_WATCH, &_gStrangerOddAmbushClip},
    {STRANGER_RISE_FROM_FACE, &_gStrangerOddRiseFrontClip},
    {STRANGER_TWITCH, &_gStrangerDownBackClip},
    {STRANGER_TWITCH_ON_FACE, &_gStrangerOddDownFrontClip},
    {STRANGER_AGAIN_ON_FACE, &_gStrangerOddRefallFrontClip},
    {STRANGER_COLLAPSE, &_gStrangerBurstCollapseClip},
    {STRANGER_STRIKE, &_gStrangerStrikeClip},
    {CLIP_OTHER_STRIKE, &_gMeridanePatioStrangerWait1Clip},
    {CLIP_CHARGE, &_gStrangerHornedChargeRunClip},
    {CLIP_RAM, &_gStrangerHornedChargeCloseClip},
    {CLIP_SLOW_DOWN, &_gStrangerHornedChargeFinishClip},
    {CLIP_RECOIL, &_gStrangerHornedChargeRecoilClip},
    {CLIP_CROUCH, &_gStrangerLeapCrouchClip},
    {CLIP_LEAP, &_gStrangerLeapStartClip},
    {CLIP_LAND, &_gStrangerHornedLandClip},
});

// The strikes and the crouch have rows for ANY_CLIP, since they can break in on whatever is
// playing.
constexpr ClipBlend _gBlends[] = {
    {ANY_CLIP, STRANGER_STRIKE, 3},
    {ANY_CLIP, CLIP_OTHER_STRIKE, 3},
    {ANY_CLIP, CLIP_CROUCH, 5},
    {STRANGER_RUN, STRANGER_WALK, 4},
    {STRANGER_RISE, STRANGER_WALK, 5},
    {STRANGER_FALL, STRANGER_WALK, 3},
    {STRANGER_DOWN, STRANGER_WALK, 3},
    {STRANGER_WATCH, STRANGER_WALK, 10},
    {CLIP_CHARGE, STRANGER_WALK, 15},
    {STRANGER_WALK, STRANGER_RUN, 4},
    {STRANGER_RISE, STRANGER_RUN, 5},
    {STRANGER_NOTICE, STRANGER_RUN, 5},
    {STRANGER_FALL, STRANGER_RUN, 3},
    {STRANGER_DOWN, STRANGER_RUN, 3},
    {STRANGER_STIR, STRANGER_RUN, 4},
    {STRANGER_SLEEP, STRANGER_RUN, 4},
    {STRANGER_BACK_OFF, STRANGER_RUN, 5},
    {STRANGER_SLIDE, STRANGER_RUN, 6},
    {STRANGER_WATCH, STRANGER_RUN, 3},
    {STRANGER_RISE_FROM_FACE, STRANGER_RUN, 8},
    {STRANGER_WALK, STRANGER_BACK_OFF, 6},
    {STRANGER_RUN, STRANGER_BACK_OFF, 5},
    {STRANGER_NOTICE, STRANGER_BACK_OFF, 3},
    {STRANGER_DOWN_ON_FACE, STRANGER_BACK_OFF, 5},
    {STRANGER_BACK_OFF, STRANGER_LURK, 3},
    {STRANGER_RUN, STRANGER_SLIDE, 3},
    {STRANGER_RUN, STRANGER_WATCH, 3},
    {STRANGER_WALK, CLIP_CHARGE, 5},
};

// Adds the track table to the shared mixer, because the 21 parts have only 17 tracks between them:
// part 9 reads track 7, and parts 7, 8, 19 and 20 share track 0 with the root part.
constexpr MixerSpec _mixer() {
    MixerSpec mixer = strangerMixer(_gClips.values, _gBlends);
    mixer.tracks = _gTracks;
    return mixer;
}

// --- It is hit

bool _isFalling(const StrangerWork& stranger) {
    // Takes in lying and being wounded as well as the falls: in all of them a hit must not throw
    // it down again, only make it twitch.
    return stranger.isIn(STRANGER_LIES, STRANGER_FALLS, STRANGER_FALLS_ON_FACE, STRANGER_FALLS_AGAIN,
                         STRANGER_FALLS_AGAIN_ON_FACE, STRANGER_IS_WOUNDED);
}
// Being stunned is kept out of _isFalling() because a light hit then starts the stun over instead
// of adding a twitch.
bool _isDown(const StrangerWork& stranger) {
    return _isFalling(stranger) || stranger.state == STRANGER_IS_STUNNED;
}
bool _isRising(const StrangerWork& stranger) {
    return stranger.isIn(STRANGER_RISES, STRANGER_RISES_FROM_FACE);
}

/// It flinches on top of the clip that runs.
void _twitch(StrangerWork& stranger) {
    // Whatever isn't one of these four clips counts as lying on its face, and the clip mixed in
    // has to fit the way it lies.
    const bool isOnBack = stranger.isInClip(STRANGER_RISE, STRANGER_FALL, STRANGER_DOWN, STRANGER_TWITCH);
    stranger.clips.mix(isOnBack ? STRANGER_DOWN : STRANGER_AGAIN_ON_FACE);
}

// The first case that fits wins. One that is getting up ignores the hit, a critical hit breaks off
// what it does, and any other hit only mixes a flinch over the running clip, so an attack goes on.
void _takeLightHit(StrangerWork& stranger, const StrangerHit& hit) {
    if (_isFalling(stranger)) {
        _twitch(stranger);
    } else if (stranger.state == STRANGER_IS_STUNNED) {
        stranger.restart(STRANGER_IS_STUNNED);
    } else if (_isRising(stranger)) {
        return;
    } else if (hit.isCritical) {
        stranger.become(STRANGER_FLINCHES);
    } else {
        stranger.clips.mix(STRANGER_FLINCH);
    }
}

void _takeHit(Enemy* enemy, StrangerWork& stranger, const StrangerHit& hit) {
    switch (hit.reaction) {
    case DAMAGE_PLAYER_REACTION_STAGGER:
        takeReaction(enemy, ENEMY_REACTION_STAGGERED);
        // One that is already down keeps its state, but the reaction above is still taken.
        if (!_isDown(stranger)) {
            strangerFell(stranger, hit.turn);
        }
        break;
    case DAMAGE_PLAYER_REACTION_BUILDUP:
        // The buildup starts in any state. One that is stunned, lies or is wounded goes straight
        // into a new stun; any other is toppled first.
        damageStartEnemyBuildup(enemy, hit.key, 0);
        if (stranger.isIn(STRANGER_IS_STUNNED, STRANGER_LIES, STRANGER_IS_WOUNDED)) {
            stranger.restart(STRANGER_IS_STUNNED);
        } else {
            strangerTopple(stranger, hit.turn);
        }
        break;
    case DAMAGE_PLAYER_REACTION_POISON:
        // Only one that hasn't begun to hunt is startled by this; one already hunting goes on,
        // though the damage over time is tried on both.
        if (stranger.isIn(STRANGER_LURKS, STRANGER_SLEEPS, STRANGER_PATROLS)) {
            stranger.become(STRANGER_FLINCHES);
        }
        damageTryStartEnemyDamageOverTime(enemy, hit.key, 0);
        break;
    case DAMAGE_PLAYER_REACTION_BURST:
        if (!_isDown(stranger)) {
            strangerTopple(stranger, hit.turn);
        }
        break;
    default:
        // Relies on the order of the reaction values: those up to FLASH without a case of their
        // own are light hits, and higher ones change nothing here.
        if (hit.reaction <= DAMAGE_PLAYER_REACTION_FLASH) {
            _takeLightHit(stranger, hit);
        }
    }
}

// Differs from _takeLightHit() in two ways: one that is rising twitches too, and chasing, staring
// or stalking is broken off without a critical hit. Strikes, charges and leaps aren't in the list,
// so they go on with a flinch mixed in.
void _suffer(StrangerWork& stranger) {
    if (_isFalling(stranger) || _isRising(stranger)) {
        _twitch(stranger);
    } else if (stranger.isIn(STRANGER_CHASES, STRANGER_STARES, STRANGER_STALKS)) {
        stranger.become(STRANGER_FLINCHES);
    } else if (stranger.state == STRANGER_IS_STUNNED) {
        stranger.restart(STRANGER_IS_STUNNED);
    } else {
        stranger.clips.mix(STRANGER_FLINCH);
    }
}

// One that is down already needs no new fall: _lieStunned() and _writhe() look at the hit points
// themselves and lead on from there. Without a hit there is no direction to fall in, so it takes
// the plain fall.
void _die(StrangerWork& stranger, const StrangerHit* hit) {
    if (_isDown(stranger)) {
        return;
    }
    if (hit) {
        strangerFell(stranger, hit->turn);
    } else {
        stranger.become(STRANGER_FALLS);
    }
}

// --- It lies, rises and is gone

void _lieStunned(Enemy* enemy, Task* task, StrangerWork& stranger) {
    constexpr u32 WOUNDED = 32;
    strangerStunned(enemy, task, stranger);
    // strangerStunned() shows that the stun is over by changing to STRANGER_LIES. Here that state
    // is replaced before it runs: the dead burn, and one placed as wounded goes back to writhing.
    if (stranger.state != STRANGER_LIES) {
        return;
    }
    if (enemy->hp <= 0) {
        stranger.become(STRANGER_BURNS);
    } else if (task->spawnArg1.unsignedValue >> 16 == WOUNDED) {
        stranger.become(STRANGER_IS_WOUNDED);
    }
}

void _rise(Enemy* enemy, Task* task, StrangerWork& stranger) {
    // Counts from 1 on the first frame, and is set before strangerRise() runs.
    stranger.timer = static_cast<s16>(stranger.isNew ? 1 : stranger.timer + 1);
    strangerRise(enemy, task, stranger);
    // As in notice(), a chase on the woodland path is turned into a leap away, but here without
    // asking whether its sight is blocked.
    if (stranger.state == STRANGER_CHASES && isHere(STAGE_VERDANCE, area::VerdanceWoodlandPath)) {
        stranger.become(STATE_LEAPS_AWAY);
    }
}

/// It writhes for a moment, then lies still until the next time.
void _writhe(Enemy* enemy, Task* task, StrangerWork& stranger) {
    constexpr s32 FRAMES_MAX = 255;
    constexpr s16 WRITHES_FRAMES = 7;
    ClipMixerState& clips = stranger.clips;
    if (stranger.isNew) {
        strangerAppear(enemy, task, stranger);
        clips.restart(STRANGER_TWITCH);
        clips.rate = ANIMATION_RATE_ONE;
        // Plays the whole clip within one frame, so that it is first seen in the end pose. At
        // least one step is taken whatever hasEnded() says, and 255 steps are the limit if the
        // clip doesn't end.
        for (s32 i = 0; i < FRAMES_MAX && (i == 0 || !clips.hasEnded()); i++) {
            strangerAnimate(enemy, task, stranger); // it lies already
        }
        clips.rate = 2 * ANIMATION_RATE_ONE;
        return;
    }
    // The timer goes round: below 0 it waits, at -1 it starts the clip, and from 0 on it shivers.
    // Set to -100, it waits 99 frames and starts the clip on the hundredth.
    const s16 before = stranger.timer++;
    if (before == -1) {
        clips.restart(STRANGER_TWITCH);
        // Two to four times the usual rate, for the two steps taken at once here; after them the
        // rate is normal again.
        clips.rate = static_cast<s8>((2 + randomNext() % 3) * ANIMATION_RATE_ONE);
        strangerAnimate(enemy, task, stranger);
        strangerAnimate(enemy, task, stranger);
        clips.rate = ANIMATION_RATE_ONE;
    } else if (before >= 0) {
        strangerShiver(stranger);
        strangerAnimate(enemy, task, stranger);
    } else if (clips.isMixing || !clips.hasEnded()) {
        // While it waits, a clip or a mixed-in twitch still plays to its end; after that it isn't
        // animated at all.
        clips.rate = ANIMATION_RATE_ONE;
        strangerAnimate(enemy, task, stranger);
    }
    if (stranger.timer >= WRITHES_FRAMES) {
        // Gives a pause of up to 255 frames. If the draw is 0 there is no pause, and it shivers
        // for another 7 frames without starting the clip over.
        stranger.timer = static_cast<s16>(-(randomNext() & 255));
    }
    if (enemy->hp <= 0) {
        stranger.become(STRANGER_LIES);
    }
}

/// What its hit points say when a room may call it.
constexpr s16 HP_AVAILABLE = -999;

// The upper half of spawnArg1 says how it was placed: 2 here, 32 for a wounded one in _spawn() and
// _lieStunned().
bool _isSummoned(const Task* task) {
    constexpr u32 SUMMONED = 2;
    return task->spawnArg1.unsignedValue >> 16 == SUMMONED;
}

void _burn(Enemy* enemy, Task* task, StrangerWork& stranger) {
    constexpr s16 GONE_FRAME = 65;
    strangerBurn(enemy, task, stranger);
    // Both must hold: the burning has had 65 frames, and the payment that _endFrame() drives is
    // through. _hide() makes a dead one available only when it is paid.
    if (stranger.timer >= GONE_FRAME && stranger.isPaid) {
        stranger.become(STRANGER_IS_HIDDEN);
    }
}

void _hide(Enemy* enemy, Task* task, StrangerWork& stranger) {
    strangerHide(enemy, task, stranger);
    // Stops on the first frame, and once the work is done. A dead one must be paid first; a living
    // one goes on only if it is a summoned one, so that others hidden by a script keep their hit
    // points.
    if (stranger.isNew || enemy->hp == HP_AVAILABLE ||
        (stranger.isDead ? !stranger.isPaid : !_isSummoned(task))) {
        return;
    }
    // Only a living one gets here unpaid. One that leapt away was marked as paid by _fly(), so its
    // place in the battle isn't given back twice.
    if (!stranger.isPaid) {
        stranger.isPaid = true;
        sceneReleaseBattleRef(task, 0); // a script has taken it out of its fight
    }
    // Tells a room that it may be called again, and also keeps the lines above from running on
    // later frames.
    enemy->hp = HP_AVAILABLE;
    worldCoordSetActorColorMode(enemy, ACTOR_COLOR_PLAIN);
}

// --- Messages

constexpr u16 IN_FOREST = area::VerdanceForestZone << 8 | STAGE_VERDANCE,
              ON_PATH = area::VerdanceWoodlandPath << 8 | STAGE_VERDANCE;
// COMMAND_AMBUSH has no row in the orders below, because _obey() catches it before they are
// searched.
constexpr u16 COMMAND_HIDE = 0, COMMAND_LEAP_IN = 11, COMMAND_AMBUSH = 12;

// An order holds only in the place its row names, area in the upper byte and stage in the lower,
// so leaping in has to be listed for both the forest and the path.
constexpr StrangerOrder _gOrders[] = {
    {STRANGER_ON_PATIO, 1, STRANGER_SLEEPS},     {IN_FOREST, COMMAND_HIDE, STRANGER_IS_HIDDEN},
    {ON_PATH, COMMAND_HIDE, STRANGER_IS_HIDDEN}, {IN_FOREST, COMMAND_LEAP_IN, STATE_LEAPS_IN},
    {ON_PATH, COMMAND_LEAP_IN, STATE_LEAPS_IN},
};

/// Only the first one that stands there lies in wait.
void _ambush(Task* task, StrangerWork& stranger) {
    constexpr u16 SECOND_PLACE = 0x1000;
    Enemy* const enemy = enemyOf(task);
    if (enemy->placeKey >= SECOND_PLACE) {
        return;
    }
    // isPaid means that its share of the battle has been given back, so that share is taken again
    // here. If it is still counted, nothing is acquired and the count stays right.
    if (stranger.isPaid) {
        stranger.isPaid = false;
        sceneAcquireBattleRef(0);
    }
    // Needed because a hidden one may hold HP_AVAILABLE, a negative number that would pass for
    // dead.
    enemy->hp = enemy->hpMax;
    stranger.isDead = false;
    stranger.restart(STRANGER_NOTICES);
}

/// Who has it leap in has given it hit points and counted it into the battle.
s32 _obey(Task* task, const ActorCommand& command) {
    StrangerWork& stranger = workOf<StrangerWork>(task);
    // Answers 1 even where _ambush() passes over one from the second place, so the order counts as
    // understood.
    if (command.context.key == IN_FOREST && command.command == COMMAND_AMBUSH) {
        _ambush(task, stranger);
        return 1;
    }
    const s32 isKnown = strangerObey(task, command);
    // One that still holds HP_AVAILABLE fails the test for hit points and isn't revived. For the
    // others both flags are cleared without acquiring a battle reference, unlike in _ambush().
    if (isKnown && command.command == COMMAND_LEAP_IN && enemyOf(task)->hp > 0) {
        stranger.restart(STATE_LEAPS_IN);
        stranger.isPaid = stranger.isDead = false;
    }
    return isKnown;
}

/// The first clip that a script may ask for has it rise again, the others don't.
s32 _layDown(Task* task, const AnimationPlayRequest& request) {
    constexpr s32 REQUESTS = 5;
    StrangerWork& stranger = workOf<StrangerWork>(task);
    strangerLayDown(task);
    // Runs after strangerLayDown(), and only if that left it lying. Ids 0 to 4 are taken: 0 clears
    // staysDown and 1 to 4 set it; with any other id it lies as the shared code left it.
    if (stranger.state == STRANGER_LIES && request.animationId >= 0 && request.animationId < REQUESTS) {
        stranger.staysDown = request.animationId != 0;
        stranger.clips.main.clip = STRANGER_AGAIN_ON_FACE; // it isn't played, but says how it lies
    }
    return 0;
}

// Both handlers still call the shared strangerLayDown() and strangerObey(), and add only what
// differs for this kind.
constexpr TaskMessageEntry _gOwnMessages[] = {
    {ACTOR_MESSAGE_PLAY_ANIMATION, onMessage<_layDown>},
    {ACTOR_COMMAND_MESSAGE_APPLY, onMessage<_obey>},
};
constexpr auto _gActor401300Messages = messageTable(_gOwnMessages, STRANGER_MESSAGES);

// --- Its kind

constexpr BodyPiece _gPieces[] = {
    {.frame = 3, .model = &_gStrangerHornedBurstArm, .joint = 9, .at = {0, 0, 100, 0}},
    {.frame = 5, .model = &_gStrangerHornedBurstArm, .joint = 12, .at = {0, 0, 100, 0}},
    {.frame = 7, .model = &_gStrangerHornedBurstFragment, .joint = STRANGER_HIPS},
    {.frame = 8, .model = &_gStrangerHornedBurstHead, .joint = 3},
};
constexpr BodyPiece _gUpperPieces[] = {
    {.frame = 3, .model = &_gStrangerHornedBurstHead, .joint = 9, .at = {0, 0, 100, 0}},
    {.frame = 5, .model = &_gStrangerHornedBurstFragment, .joint = STRANGER_HIPS},
};

// The rows have no names, only their order, so a row put in between would move all those after it.
constexpr DamageAttack _gActor401300Attacks[] = {
    {.power = 30, .reaction = GAME_ACTOR_REACTION_SPARK_AND_PUFFS},
    {.power = 30, .reaction = GAME_ACTOR_REACTION_SPARK_AND_PUFFS},
    {.power = 50, .reaction = GAME_ACTOR_REACTION_SPARK_AND_PUFFS},
    {.power = 50, .reaction = GAME_ACTOR_REACTION_SPARK_AND_PUFFS},
    {.power = 40},
    {.power = 40},
};
constexpr EnemyParams _gActor401300EnemyParams = {
    .attacks = _gActor401300Attacks,
    .hpMax = 420,
    .exp = 115,
    .bp = 200,
    .mp = 5,
    .critChance = 100,
    .buildupSteps = 10,
    .damageOverTimeChance = 100,
    .damageOverTimeTicks = 10,
};
// The rows differ only in how it dodges: the wider the angle, the shorter the delay, from 500 with
// 7 to 900 with 3.
constexpr StrangerTuning _gTunings[] = {
    {.liesFor = 0, .dodgeAngle = 800, .dodgeDelay = 5, .noticesWithin = 2000},
    {.liesFor = 0, .dodgeAngle = 500, .dodgeDelay = 7, .noticesWithin = 2000},
    {.liesFor = 0, .dodgeAngle = 900, .dodgeDelay = 3, .noticesWithin = 2000},
};

// Runs apart from the state handlers, so payment goes on while it burns, which is what _burn()
// waits for.
void _endFrame(Enemy*, Task* task, StrangerWork& stranger) {
    carryHer(task, stranger);
    if (stranger.isDead) {
        strangerPay(task, stranger);
    }
}

// Both strikes share one handler, which tells them apart by the state. _hide(), _lieStunned(),
// _rise() and _burn() first run the shared handler and then look at what it left behind, so that
// order must stay.
constexpr auto _gStates = strangerStates<STATES>({
    {STRANGER_IS_HIDDEN, _hide},
    {STRANGER_IS_STUNNED, _lieStunned},
    {STRANGER_NOTICES, notice},
    {STRANGER_CHASES, chase},
    {STRANGER_STALKS, stalk},
    {STRANGER_ATTACKS, strike},
    {STATE_STRIKES_OTHERWISE, strike},
    {STATE_CHARGES, charge},
    {STATE_LEAPS, leap},
    {STATE_LEAPS_IN, leapIn},
    {STATE_LEAPS_AWAY, leapAway},
    {STRANGER_RISES, _rise},
    {STRANGER_IS_WOUNDED, _writhe},
    {STRANGER_BURNS, _burn},
});

// Joins the tables above into one constant. The body radius of 640 given here is what leapIn()
// goes back to after the broader one it uses in the air.
constexpr StrangerKind _gHorned = {
    .clips = _mixer(),
    .params = &_gActor401300EnemyParams,
    .states = _gStates.values,
    .tunings = _gTunings,
    .orders = _gOrders,
    .asleep = STRANGER_LURKS,
    .takeHit = _takeHit,
    .suffer = _suffer,
    .die = _die,
    .survivesInOne = true,
    .ownRuns = CLIPS_OF_RUNS,
    .hurtSound = SOUND_HURT,
    .feet = strangerFeet(-220, 350, 0xD),
    .body = strangerBody(640, STRANGER_HIPS),
    .strike = {.list = WORLD_COLLISION_LIST_ENEMY_ATTACKS, .frame = 3, .radius = 512},
    .feetTakeHits = true,
    .narrowRadius = 320,
    .yields = {320, 4},
    .climbs = true,
    .reach = 500,
    .shadow = 640,
    .scale = 6500,
    .sinksBy = 16,
    .hitPush = 10,
    .nextPush = 5,
    .walkStep = 10,
    .walkTurn = 32,
    .seesThroughWalls = true,
    .wakesWithin = 3000,
    .fallsOnFace = true,
    .risesFor = {12, 12},
    .liesLonger = 15,
    .wokenBy = SCENE_COMBAT_ACTION_NOISE,
    .moans = true,
    .pieces = _gPieces,
    .upperPieces = _gUpperPieces,
    .upperEnd = 13,
    .isHeardAtZero = true,
    .isSummoned = true,
    .dream = strangerDream,
    .followClips = followClips,
    .endFrame = _endFrame,
};

// --- The states of its task

void _spawn(Enemy* enemy, Task* task) {
    constexpr u32 WOUNDED = 32;
    constexpr s16 WOUNDED_HP = 80;
    constexpr s8 FAST = 17, STEADY = 15;
    constexpr u16 ODD_ROW = 0x1000; // of its placement
    Work* const horned = strangerSpawn<Work>(enemy, task, _gHorned);
    // With no work there is nothing to set up, and the task's state isn't moved on.
    if (!horned) {
        return;
    }
    task->msgTable = _gActor401300Messages;
    horned->isBroad = false;
    // A row with the 0x1000 bit runs at pace 17, the others at 15, which _runStep() turns into 47
    // and 42 a frame.
    horned->pace = enemy->placeKey & ODD_ROW ? FAST : STEADY;
    horned->arms = ARMS_HANG / 2;
    // Comes after strangerSpawn(), so that the hit points set here are the ones that stay. One
    // placed in neither way keeps those it was spawned with.
    if (_isSummoned(task)) {
        enemy->hp = HP_AVAILABLE;
    } else if (task->spawnArg1.unsignedValue >> 16 == WOUNDED) {
        enemy->hp = WOUNDED_HP;
        horned->restart(STRANGER_IS_WOUNDED);
    }
    task->state++;
}

// Picked by the task's state, so the order is fixed: the increment at the end of _spawn() leads
// from the first entry to strangerUpdate.
constexpr EnemyTaskFunc _gTaskStates[] = {_spawn, strangerUpdate, enemyDestroy};

} // namespace

} // namespace actor_401300

// Stands outside the namespace under its own full name, and binds the task states to the body
// model.
TaskDesc gActor401300HornedStrangerTaskDesc =
    unseenAtFirst(creatureRow<actor_401300::_gTaskStates>(&actor_401300::_gStrangerHornedBody));
