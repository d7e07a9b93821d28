// Scavengers that wait unseen: for the wave that they belong to, or for their part in a scene. Once a scene
// has begun the fight, the last death is told to the room.
#include "actors/actor_01600/actor_01600.h"

#include "gameplay/areas/area.h"
#include "gameplay/effects/effect.h"
#include "gameplay/scripts/script.h"
#include "main/memory/random.h"
#include "main/tasks/is_here.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/messages.h"
#include "main/tasks/session.h"
#include "main/tasks/task.h"
#include "stages/saltreach/saltreach_areas.h"
#include "stages/shelter/shelter_areas.h"

#include <span>

namespace actor_01600 {

namespace {

// Values of actor01600Wave, which all scavengers in the scene read. A placement's mode decides
// which of them it reacts to.
constexpr u8 WAVE_FIRST = 1, WAVE_RETURNS = 2;

// --- Where they stand when she comes back to them

struct Spot {
    s16 x, z;
};
// The order matters: a scavenger finds its spot by its placement number, so moving an entry sends
// another one there.
constexpr Spot _gActor01600ParkingLotSecondWavePositions[] = {
    {5632, 3040}, {3168, 1408}, {992, 2880}, {-2688, 1408}};
constexpr Spot _gActor01600MineTunnelSecondWavePositions[] = {
    {13024, 832}, {9632, 2432}, {6592, 864}, {3616, 2523}, {2176, 861}};

// Other areas get an empty span, and then nobody is moved.
std::span<const Spot> _spotsHere() {
    if (isHere(STAGE_SALTREACH_NIGHT, area::SaltreachParkingLot)) {
        return _gActor01600ParkingLotSecondWavePositions;
    }
    if (isHere(STAGE_SHELTER, area::MineTunnel)) {
        return _gActor01600MineTunnelSecondWavePositions;
    }
    return {};
}

/// Rooms with more of them than spots leave the others where they are.
void _takeSecondSpot(const Enemy* enemy, Task* task) {
    const std::span<const Spot> spots = _spotsHere();
    // The number is in the bits from 12 up: a key of 0x2004 gives 2, which in the parking lot is
    // the spot at 992, 2880.
    const size_t number = enemy->placeKey >> 12;
    if (number < spots.size()) {
        placeAt(rootOf(task), spots[number].x, 0, spots[number].z);
    }
}

// --- They come

void _come(Enemy* enemy, Task* task, Work& scavenger, State first) {
    // Shared by all ways of arriving. It is held up only if it arrives in the air, by a leap or a
    // lunge; one that advances stands on the floor. The state is entered last, when the rest is
    // set.
    scavenger.isActive = true;
    scavenger.isHeldUp = first == LEAPS || first == LUNGES;
    linkBodies(enemy, task, scavenger);
    scavenger.hasBitten = false;
    engage();
    scavenger.become(first);
}

void _awaitFirstWave(Enemy* enemy, Task* task, Work& scavenger) {
    scavenger.turn = {};
    turnStep(task, scavenger);
    const u8 wave = gSceneCombatState.actor01600Wave;
    // The delay runs only while the first wave is on, since the wave is tested first. A delay of 1
    // thus means coming in the very frame in which the wave is seen.
    if (wave == WAVE_FIRST && --scavenger.delay <= 0) {
        scavengerSound(enemy, task, SOUND_RUSTLES);
        // Some leap out from where nobody could stand.
        _come(enemy, task, scavenger, enemy->place && enemy->place->variant ? LUNGES : LEAPS);
    } else if (wave == WAVE_RETURNS) {
        // Moved before it becomes active, so it begins its advance from the new spot. No delay is
        // counted for this wave.
        _takeSecondSpot(enemy, task);
        _come(enemy, task, scavenger, ADVANCES);
    }
}

// Keeps three things in step: the flag, the drawn model and whether she can lock on to it. The
// model's flags are replaced as a whole, so others set there are lost.
void _show(Task* task, Work& scavenger, bool isShown) {
    scavenger.isShown = isShown;
    task->extra.tmd->flags = isShown ? 0 : TMD_HIDDEN;
    setLockable(enemyOf(task), isShown);
}

/// The shot that a scene shows breaks it.
void _breakStaged(Task* task, Work& scavenger) {
    constexpr u8 BREAKS = 2;
    // Zero means no shot. The count starts at 1 and is compared before it is raised, so the first
    // frame sees 1 and the second sees 2 and breaks it.
    if (scavenger.shotFrames && scavenger.shotFrames++ == BREAKS) {
        effectSpawn(EFFECT_CRITICAL_HIT, &partOf(task, BODY), HIT_FLASH_CRITICAL, nullptr);
        burst(task, scavenger, false);
        _show(task, scavenger, false);
    }
}

/// What a scene has it play: it turns in place.
void _playStaged(Task* task, Work& scavenger) {
    constexpr s16 TURNS_FROM = 4, TURNS_TO = 20;
    constexpr s32 TURN = 50;
    // A stagedClip of 0 means that nothing is waiting, so a clip with that value can't be played
    // later. The delay is counted only while one waits.
    if (scavenger.stagedClip && --scavenger.delay <= 0) {
        scavenger.play(static_cast<ScavengerClip>(scavenger.stagedClip));
        scavenger.stagedClip = 0;
    }
    const s16 clip = scavenger.rig.playing, frame = scavenger.rig.frame;
    // Both ends are included: 17 frames of 50 make 850. It relies on each frame of the clip being
    // seen once.
    if ((clip == CLIP_TURN_RIGHT || clip == CLIP_TURN_LEFT) && frame >= TURNS_FROM && frame <= TURNS_TO) {
        face(task, scavenger, scavenger.yaw + (clip == CLIP_TURN_RIGHT ? TURN : -TURN));
    }
}

// Plays its part until the wave reaches WAVE_STAGED. From then on it either leaves, if it was
// placed for the scene alone, or waits out its delay and leaps in.
void _awaitScene(Enemy* enemy, Task* task, Work& scavenger) {
    constexpr u8 ONLY_IN_SCENE = 1; // the variant of such a placement
    if (gSceneCombatState.actor01600Wave < WAVE_STAGED) {
        _playStaged(task, scavenger);
        _breakStaged(task, scavenger);
        if (scavenger.isShown) {
            scavengerShow(enemy, task, scavenger, false);
        }
    } else if (enemy->place && enemy->place->variant == ONLY_IN_SCENE) {
        // One that never fights still holds a battle reference, which has to go before the enemy
        // does, or the battle would count it on.
        sceneReleaseBattleRefWithRewards(task, 0);
        enemyDestroy(enemy, task);
    } else if (scavenger.stagedClip = 0; --scavenger.delay <= 0) {
        _come(enemy, task, scavenger, LEAPS);
    }
}

/// Those of later waves leap in from far away.
void _awaitLaterWave(Enemy* enemy, Task* task, Work& scavenger) {
    constexpr s32 TO_THE_WEST = -1024;
    // Here the mode is itself the number of the wave to wait for. The delay isn't touched until
    // that wave has come, and a higher wave brings them as well.
    if (gSceneCombatState.actor01600Wave < scavenger.mode || --scavenger.delay > 0) {
        return;
    }
    face(task, scavenger, TO_THE_WEST);
    // Both are set before _come, because that ends by starting the leap.
    scavenger.leapsFar = scavenger.hidesShadow = true;
    _come(enemy, task, scavenger, LEAPS);
}

} // namespace

void hideForWave(Enemy* enemy, Task* task, Work& scavenger) {
    scavenger.isHeldUp = true;
    // True up to PLACE_STAGED; the modes above it, those of later waves, set leapsFar instead when
    // they come.
    scavenger.entersLeaping = scavenger.mode <= PLACE_STAGED;
    if (scavenger.mode == PLACE_FIRST_WAVE) {
        // Makes it come in the first frame of the wave. The other modes keep the delay that they
        // already have.
        scavenger.delay = 1;
    }
    task->extra.tmd->flags = TMD_HIDDEN;
    setLockable(enemy, false);
}

// Has to run in each frame of waiting, as the delays below are counted in calls.
void waitForWave(Enemy* enemy, Task* task, Work& scavenger) {
    switch (scavenger.mode) {
    case PLACE_FIRST_WAVE:
    case PLACE_JOINS_FIRST_WAVE:
        _awaitFirstWave(enemy, task, scavenger);
        break;
    case PLACE_STAGED:
        _awaitScene(enemy, task, scavenger);
        break;
    default:
        _awaitLaterWave(enemy, task, scavenger);
    }
}

// --- What a scene tells them

namespace {

// The numbers run from 1 to 8 by position and are what scenes send, so a new command belongs at
// the end.
enum Command : u16 {
    COMMAND_APPEAR_FIRST = 1,
    COMMAND_LUNGE,
    COMMAND_APPEAR,
    COMMAND_TURN,
    COMMAND_LIGHT,
    COMMAND_FIGHT,
    COMMAND_HIDE,
    COMMAND_END,
};

// There is room for one clip: a second call replaces the one that waits, along with its delay.
void _playLater(Work& scavenger, ScavengerClip clip, s32 delay) {
    scavenger.stagedClip = static_cast<u8>(clip);
    scavenger.delay = static_cast<s16>(delay);
}

// Variants other than 1 and 2 are only shown and go on with the clip they have.
void _appear(Task* task, Work& scavenger, u8 variant) {
    _show(task, scavenger, true);
    if (variant == 2) {
        scavenger.play(CLIP_ROAM_IDLE);
        // Between 0 and 19 frames, so that several of them don't settle in step.
        _playLater(scavenger, CLIP_SETTLE, randomNext() % 20);
    } else if (variant == 1) {
        scavenger.play(CLIP_SETTLE);
    }
}

/// Poised where the scene looks first, but not to be seen yet.
void _poise(Task* task, Work& scavenger) {
    constexpr s32 YAW = 1536;
    scavenger.play(CLIP_POSED);
    face(task, scavenger, YAW);
    // A fixed point of the scene, wherever it was placed before. It is shown there by the next
    // command, COMMAND_LUNGE.
    placeAt(rootOf(task), 16417, -400, -1728);
    _show(task, scavenger, false);
}

/// The one in front has been shot; the others turn.
void _turnAway(Work& scavenger, u8 variant) {
    if (variant == 1) {
        // Starts the count in _breakStaged, which breaks it two frames later.
        scavenger.shotFrames = 1;
    } else if (variant == 2) {
        scavenger.play(CLIP_ROAM_IDLE);
    }
    if (variant == 2 || variant == 4) {
        // Variant 4 turns after 7 frames and variant 2 after 10, so they don't move as one.
        _playLater(scavenger, CLIP_TURN_RIGHT, variant == 4 ? 7 : 10);
    }
}

void _end(Task* task) {
    // Released while the task still exists, since the release is given that task.
    sceneReleaseBattleRefWithRewards(task, 0);
    enemyDestroy(enemyOf(task), task);
}

} // namespace

// Returns 0 for each command it knows, also when the variant has no part in it, and -1 for others.
// Without a placement the variant counts as 0, which none of the variant branches match.
s32 obeyCommand(Task* task, const ActorCommand& command) {
    Work& scavenger = workOf<Work>(task);
    const Enemy* const enemy = enemyOf(task);
    const u8 variant = enemy->place ? enemy->place->variant : u8{0};
    switch (command.command) {
    case COMMAND_APPEAR_FIRST:
        if (variant == 2) {
            _appear(task, scavenger, variant);
        } else if (variant == 3) {
            _poise(task, scavenger);
        } else if (variant == 4) {
            scavenger.play(CLIP_POSED);
        }
        return 0;
    case COMMAND_LUNGE:
        if (variant == 1) {
            scavenger.play(CLIP_LUNGE);
        } else if (variant == 2) {
            // Variant 2 may have appeared with the first command already; then its idle clip and
            // random delay start over.
            _appear(task, scavenger, variant);
        } else if (variant == 3) {
            _show(task, scavenger, true);
        }
        return 0;
    case COMMAND_APPEAR:
        _appear(task, scavenger, variant);
        return 0;
    case COMMAND_TURN:
        _turnAway(scavenger, variant);
        return 0;
    case COMMAND_LIGHT: // whoever is shown is lit in each frame
        return 0;
    case COMMAND_FIGHT:
        // Written by each scavenger that gets the command, always with the same value. It moves
        // all staged ones on to the second part of _awaitScene, where variant 1 is removed.
        gSceneCombatState.actor01600Wave = WAVE_STAGED;
        if (variant == 3) {
            _end(task);
        } else if (variant == 2 || variant == 4) {
            _show(task, scavenger, true);
        }
        return 0;
    case COMMAND_HIDE:
        // Hidden but not ended: it still waits and can be shown again by a later command.
        _show(task, scavenger, false);
        return 0;
    case COMMAND_END:
        _end(task);
        return 0;
    default:
        return -1;
    }
}

// --- The end of them

bool countsForRoom(const Work& scavenger) {
    // Only deaths after the scene has begun the fight count, and never those of scavengers that
    // were placed without waiting.
    return gSceneCombatState.actor01600Wave >= WAVE_STAGED && scavenger.mode != PLACE_HERE;
}

// Decides who reports. While another is still there, a dying one releases its battle reference and
// leaves. The last keeps its reference, so the battle stays on until the room has been told and
// sends COMMAND_END.
void endInRoom(Task* task, Work& scavenger) {
    const auto isStillThere = [](const Work& other) {
        return other.mode != PLACE_HERE && other.deathStep < DEATH_REPORTS;
    };
    if (!scavenger.isUnpaid) {
        scavenger.deathStep = DEATH_LEAVES;
    } else if (anyOther(task, isStillThere)) {
        sceneReleaseBattleRefWithRewards(task, 0);
        scavenger.deathStep = DEATH_LEAVES;
    } else {
        scavenger.deathStep = DEATH_REPORTS;
    }
}

void reportLast(Task* task, Work& scavenger) {
    // Leaves deathStep as it is, so the report is only put off and a later call can make it.
    if (gGameSession->eventState || gGameSession->dirActionBusy) {
        return;
    }
    // Moved on before the message is sent, so the room is told once.
    scavenger.deathStep = DEATH_IS_REPORTED;
    roomEffectRequestCancelAll();
    taskMessageDispatch(gameGetTaskSlot(GAME_TASK_SLOT_ROOM), ROOM_MESSAGE_ACTOR_EVENT, taskMessageWord(task),
                        0);
}

void vanish(Enemy* enemy, Task* task, Work& scavenger) {
    scavengerSound(enemy, task, SOUND_FALLS);
    scavengerSound(enemy, task, SOUND_IS_GONE);
    // Lets go of whoever it holds before it dies, or they would stay caught in the hold.
    endGrab(scavenger);
    scavenger.isDead = scavenger.hasBurst = true;
    // Worked out before the next two calls, since both of them go by it.
    scavenger.isUnpaid = countsForRoom(scavenger);
    creatureFall(enemy, task, scavenger, {.isUnpaid = scavenger.isUnpaid});
    endInRoom(task, scavenger);
    task->state = TASK_DEATH;
}

} // namespace actor_01600
