// The gray stalker's way: an L, along which it hunts her. On its back it flees instead, and can't turn: it
// has to right itself first.
#include "actors/actor_400500/actor_400500.h"
#include "main/memory/random.h"
#include "main/models/angles.h"

#include <cstdlib>

namespace actor_400500 {

namespace {

// The values are yaws, so a way can be compared with angles.vy directly, and flipping the
// HALF_TURN bit gives the opposite way.
enum Way : s16 { NORTH = FACING_NORTH, EAST = FACING_EAST, SOUTH = FACING_SOUTH, WEST = FACING_WEST };
constexpr bool _isAlongX(s16 way) {
    return way == EAST || way == WEST;
}

/// Each frame of a way belongs to one of these.
enum Step : s16 { LOOKS, TURNS, TURNS_AT_CORNER, GOES };

constexpr s8 CRAWL_RATE = 24;

// --- It attacks whoever is near enough, and ahead

bool _isNear(const Work& stalker, s32 distance, s32 turn) {
    constexpr s32 LOOKS_AHEAD = 8; // frames
    // Her step shifts the range by eight frames of movement: with a herStep of 40, a range of 1600
    // shrinks to 1280, and a negative one widens it. The turn counts to either side.
    return stalker.distance < distance - LOOKS_AHEAD * stalker.herStep && std::abs(stalker.turn) < turn;
}
bool _mayStrike(const Work& stalker) {
    return _isNear(stalker, 1600, 768);
}

bool _attacks(Work& stalker) {
    constexpr s16 GRABS_EARLY = 7;
    // The two ranges exclude each other. With herStep 0 and her straight ahead, at 1000 it can
    // only grab, from the ceiling and up to 7 frames before its pause ends; at 1400 it strikes
    // once the pause is over.
    if (_isNear(stalker, 1280, 736)) {
        if (stalker.isOnCeiling && stalker.pause <= GRABS_EARLY) {
            stalker.enter(GRABS);
            return true;
        }
    } else if (_mayStrike(stalker) && stalker.pause == 0) {
        stalker.enter(stalker.isOnCeiling ? STRIKES_FROM_CEILING : STRIKES);
        return true;
    }
    return false;
}

// --- It turns by an eighth at a time

void _startTurn(Work& stalker) {
    // The masked difference picks the shorter side. From yaw 1024 to 0 it is 1024, so it turns
    // down; from 3072 to 0 it is 3072, more than half a turn, so it turns up through 4096. Exactly
    // half a turn goes down.
    const s32 turn = (stalker.angles.vy - stalker.way) & YAW_MASK;
    stalker.turning = turn <= HALF_TURN ? -1 : 1;
    // At its ends it turns past her.
    if (stalker.step == TURNS && stalker.way == EAST && stalker.herZone == ZONE_WEST_END) {
        stalker.turning = stalker.toTarget.vz > 0 ? 1 : -1;
    } else if (stalker.step == TURNS && stalker.way == SOUTH && stalker.herZone == ZONE_NORTH_END) {
        stalker.turning = stalker.toTarget.vx > 0 ? 1 : -1;
    }
    stalker.frames = 0;
}

/// False when it doesn't turn now.
bool _turnsOn(const Enemy* enemy, const Task* task, Work& stalker) {
    // The entries add up to 512, an eighth of the 4096 in a full turn, so one pass of 16 frames
    // makes one eighth.
    constexpr u8 BY_FRAME[] = {0, 0, 0, 0, 0, 0, 32, 48, 64, 80, 96, 80, 64, 48, 0, 0};
    constexpr s32 HAND_COMES_DOWN = 8, FRAMES = std::size(BY_FRAME), EIGHTHS = 0xE00;
    if (!stalker.turning) {
        return false;
    }
    const bool isUp = stalker.turning > 0;
    const s32 frame = ++stalker.frames % FRAMES;
    stalker.angles.vy = static_cast<s16>(stalker.angles.vy + stalker.turning * BY_FRAME[frame]);
    if (stalker.frames == 1) {
        stalker.restart(isUp ? CLIP_TURNS_UP : CLIP_TURNS_DOWN);
    } else if (stalker.hasEnded()) {
        stalker.turning = 0;
        // Keeps only whole eighths and wraps the yaw: 4096 becomes 0, and -512 becomes 3584.
        // Without this the comparison with way, which must match exactly, could fail.
        stalker.angles.vy &= EIGHTHS;
    } else if (frame == HAND_COMES_DOWN) {
        sound(enemy, task, stalker, isUp ? SOUND_OTHER_HAND : SOUND_FIRST_HAND);
    }
    // A hit taken during an eighth is dropped in each of its frames, so no recoil is left over to
    // start after it.
    stalker.forgetHit();
    return true;
}

// --- It chooses its way

bool _isHerZone(const Work& stalker, std::initializer_list<Zone> zones) {
    for (const Zone zone : zones) {
        if (stalker.herZone == zone) {
            return true;
        }
    }
    return false;
}
bool _isSheNorthward(const Work& stalker) {
    return _isHerZone(stalker, {ZONE_CORNER, ZONE_ALONG_Z, ZONE_NORTH_END});
}

// Only north and west lead out of the corner. EAST means that it first has to reach the other
// line, beyond which _go turns it round.
s16 _wayFromCorner(const GfxCoord& root, const Work& stalker) {
    const Ground& ground = *stalker.ground;
    const bool isOnBack = stalker.state == CRAWLS_ON_BACK;
    if (_isHerZone(stalker, {ZONE_ALONG_X, ZONE_WEST_END, ZONE_NICHE})) {
        return WEST;
    }
    // Facing north is not enough: short of lineX it would crawl beside its line, so it goes east
    // first.
    if (stalker.herZone == ZONE_ALONG_Z && stalker.angles.vy == NORTH) {
        return root.coord.t[0] < ground.lineX ? EAST : NORTH;
    }
    if (stalker.herZone == ZONE_CORNER) {
        return isOnBack ? WEST : root.coord.t[2] > ground.lineZ ? NORTH : EAST;
    }
    return EAST;
}

/// It has left its way.
void _beginAnew(const Task* task, Work& stalker) {
    GfxCoord& root = rootOf(task);
    placeAt(root.coord, stalker.ground->begins);
    stalker.angles.vy = EAST;
    if (stalker.state == CRAWLS) {
        stalker.angles = {0, EAST, HALF_TURN, 0};
        stalker.isOnCeiling = true;
    }
    applyAngles(task, stalker);
}

void _look(const Task* task, Work& stalker) {
    const bool isOnBack = stalker.state == CRAWLS_ON_BACK;
    const VECTOR3& target = stalker.toTarget;
    stalker.turning = 0;
    stalker.step = GOES;
    switch (stalker.zone) {
    case ZONE_ALONG_X:
        // On its back the choice is reversed, since it flees: with her at vx -500 it crawls WEST,
        // but on its back EAST.
        stalker.way = (target.vx < 0) != isOnBack ? WEST : EAST;
        break;
    case ZONE_CORNER:
        stalker.way = _wayFromCorner(rootOf(task), stalker);
        break;
    case ZONE_ALONG_Z:
        stalker.way = (target.vz < 0) != isOnBack ? SOUTH : NORTH;
        break;
    case ZONE_WEST_END:
    case ZONE_NORTH_END:
        // Only one way leads out of an end, whatever she does. It has to turn only if it doesn't
        // face that way yet.
        stalker.way = stalker.zone == ZONE_WEST_END ? EAST : SOUTH;
        stalker.step = stalker.angles.vy == stalker.way ? GOES : TURNS;
        break;
    // It is in none of the zones, so it is set down at the start of its way, facing east.
    default:
        stalker.way = EAST;
        _beginAnew(task, stalker);
    }
}

// --- It goes

/// How far she is ahead; below 0 she is behind it.
s32 _ahead(const Work& stalker) {
    const s32 toHer = _isAlongX(stalker.way) ? stalker.toTarget.vx : stalker.toTarget.vz;
    return stalker.way == EAST || stalker.way == NORTH ? toHer : -toHer;
}

void _turnBack(Work& stalker) {
    stalker.way ^= HALF_TURN;
    stalker.step = TURNS;
}

void _lookRoundAlongX(Work& stalker) {
    constexpr s32 FAR_BEHIND = -4000;
    const s32 ahead = _ahead(stalker);
    if (stalker.zone == ZONE_WEST_END && stalker.way == WEST) {
        return _turnBack(stalker);
    }
    if (stalker.zone != ZONE_ALONG_X) {
        return;
    }
    // Fleeing on its back, it rights itself once she is 4000 or more behind.
    if (stalker.state == CRAWLS_ON_BACK) {
        if (ahead <= FAR_BEHIND) {
            stalker.enter(RIGHTS_ITSELF);
        }
    } else if (!stalker.isPausing) {
        if (ahead <= 0) {
            _turnBack(stalker);
        }
    } else if (ahead <= FAR_BEHIND && (randomNext() & 31) == 0) {
        stalker.enter(stalker.isOnCeiling ? DROPS : LEAPS_UP);
    }
}

void _lookRoundAlongZ(const GfxCoord& root, Work& stalker) {
    const s32 ahead = _ahead(stalker);
    if (stalker.zone == ZONE_NORTH_END && stalker.way == NORTH) {
        _turnBack(stalker);
    } else if (stalker.zone == ZONE_ALONG_Z) {
        // On its back it turns away when she is ahead. Otherwise it turns back when she is behind,
        // but not during a pause.
        if (stalker.state == CRAWLS_ON_BACK ? ahead > 0 : !stalker.isPausing && ahead < 0) {
            _turnBack(stalker);
        }
    } else if (stalker.zone == ZONE_CORNER && stalker.way == SOUTH &&
               root.coord.t[2] < stalker.ground->lineZ) {
        stalker.way = WEST;
        stalker.step = TURNS;
    }
}

/// Hand over hand.
void _crawlOn(const Enemy* enemy, const Task* task, Work& stalker, bool isOnBack) {
    const Gait& gait = isOnBack ? CRAWL_ON_BACK : CRAWL;
    // A turn or a recoil leaves its own clip behind. This frame's animate was spent on that one,
    // so the new clip is animated here once before crawl works with it.
    if (stalker.clips.clip != gait.clip) {
        stalker.restart(gait.clip, isOnBack ? s8{ANIMATION_RATE_ONE} : CRAWL_RATE);
        animate(stalker);
    }
    stalker::crawl(enemy, task, stalker, gait, stalker.rate);
}

void _go(const Enemy* enemy, const Task* task, Work& stalker) {
    GfxCoord& root = rootOf(task);
    const Ground& ground = *stalker.ground;
    const bool isOnBack = stalker.state == CRAWLS_ON_BACK, isAlongX = _isAlongX(stalker.way);
    // The coordinate across its way. Each path that stays in this function to its end sets it back
    // to the line, so the crawl can't drift away from it.
    s32& beside = root.coord.t[isAlongX ? 2 : 0];
    const s32 line = isAlongX ? ground.lineZ : ground.lineX;
    if (stalker.angles.vy != stalker.way) {
        if (!isOnBack) {
            _startTurn(stalker);
            beside = line;
            return;
        }
        stalker.enter(RIGHTS_ITSELF);
    } else if (stalker.way == EAST && stalker.zone == ZONE_CORNER && root.coord.t[0] > ground.lineX) {
        stalker.way = WEST;
        stalker.step = _isSheNorthward(stalker) ? TURNS_AT_CORNER : TURNS;
        beside = line;
        return;
    } else if (isAlongX) {
        _lookRoundAlongX(stalker);
    } else {
        _lookRoundAlongZ(root, stalker);
    }
    // isOnBack was read before the state could change, so the frame ends in the gait it began
    // with.
    _crawlOn(enemy, task, stalker, isOnBack);
    beside = line;
}

// Runs between two eighths: it goes on if the yaw has arrived, and otherwise starts the next one.
// On its back it can't turn and rights itself instead.
void _turn(Work& stalker) {
    if (stalker.step == TURNS_AT_CORNER) {
        stalker.way = _isSheNorthward(stalker) ? NORTH : WEST;
    }
    if (stalker.angles.vy == stalker.way) {
        stalker.step = GOES;
    } else if (stalker.state == CRAWLS) {
        _startTurn(stalker);
    } else {
        stalker.enter(RIGHTS_ITSELF);
    }
}

// --- What keeps it from that

bool _recoilsOnBack(Work& stalker) {
    constexpr s8 FAST = 28;
    if (!stalker.isHit) {
        return false;
    }
    switch (stalker.reaction) {
    // A hit takes two stages. The first frame starts the clip and sets the reaction to none; from
    // then on isHit stays true until that clip has ended.
    case REACTION_NONE:
        stalker.isHit = !stalker.hasEnded();
        return true;
    case REACTION_LIGHT:
        stalker.restart(CLIP_FLINCH_ON_BACK, FAST);
        break;
    case REACTION_STATUS:
        stalker.restart(CLIP_SPARE_14);
        break;
    case REACTION_HEAVY:
    case REACTION_BLAST:
        stalker.restart(CLIP_RECOIL_ON_BACK);
        break;
    }
    stalker.cloak.show();
    stalker.reaction = REACTION_NONE;
    return true;
}

bool _isKeptOnBack(Work& stalker) {
    if (isFelled(stalker)) {
        return true;
    }
    if (_mayStrike(stalker)) {
        stalker.enter(RIGHTS_ITSELF);
        return true;
    }
    return _recoilsOnBack(stalker);
}
bool _isKept(Work& stalker) {
    // The order decides: being felled comes before an attack, and an attack that has just begun
    // leaves a waiting recoil untouched.
    return isFelled(stalker) || (stalker.herZone != ZONE_NICHE && _attacks(stalker)) || recoils(stalker);
}

} // namespace

bool recoils(Work& stalker) {
    constexpr s32 BLENDS = 4;
    if (!stalker.isHit) {
        return false;
    }
    switch (stalker.reaction) {
    case REACTION_NONE:
        stalker.isHit = !stalker.hasEnded();
        return true;
    // Crawling on its hands it shrugs off a light hit, which on its back would make it flinch.
    case REACTION_LIGHT:
        stalker.forgetHit();
        return false;
    case REACTION_STATUS:
        stalker.forgetHit();
        stalker.enter(IS_STUNNED);
        return true;
    case REACTION_HEAVY:
    case REACTION_BLAST:
        break;
    }
    stalker.cloak.show();
    stalker.blendTo(CLIP_RECOIL, BLENDS);
    stalker.reaction = REACTION_NONE;
    return true;
}

void goItsWay(Enemy* enemy, Task* task, Work& stalker) {
    const bool isOnBack = stalker.state == CRAWLS_ON_BACK;
    // Nothing below runs once it is dead, so this branch has to animate it, show it and fold its
    // blades by itself.
    if (enemy->hp <= 0) {
        fallDead(enemy, task, stalker);
        animate(stalker);
        stalker.cloak.show();
        stalker.foldBlades();
        return;
    }
    // As it looks round, its clip is yet to begin; a recoil runs on.
    if (stalker.step != LOOKS || stalker.isHit) {
        animate(stalker);
    }
    // A turning left over from before must not run on while it looks round; _look clears it. Once
    // begun, an eighth keeps everything below waiting, even being felled.
    const bool turns = stalker.step != LOOKS && _turnsOn(enemy, task, stalker);
    if (!turns && !(isOnBack ? _isKeptOnBack(stalker) : _isKept(stalker))) {
        switch (stalker.step) {
        case LOOKS:
            stalker.restart(isOnBack ? CLIP_CRAWL_ON_BACK : CLIP_WALK,
                            isOnBack ? s8{ANIMATION_RATE_ONE} : CRAWL_RATE);
            animate(stalker);
            _look(task, stalker);
            // Only after _look, which may have set it down somewhere else: the hand has to be
            // planted where it is now.
            plant(task, stalker, isOnBack ? RIGHT_HAND : LEFT_HAND);
            break;
        case GOES:
            _go(enemy, task, stalker);
            break;
        default:
            _turn(stalker);
        }
    }
    stalker.cloak.hide();
}

} // namespace actor_400500
