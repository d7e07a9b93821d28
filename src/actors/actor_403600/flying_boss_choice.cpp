// What the flying boss does next: by where she is, and by how much it has left.
#include "actors/actor_403600/flying_boss.h"
#include "main/memory/random.h"

#include <algorithm>
#include <iterator>

namespace actor_403600 {

namespace {

// Decides the flying boss's next action and sets up its fields. choose() hangs in the air for
// boss.pause frames, tries a swipe, and otherwise draws a pick by her zone, which _isAllowed() may
// refuse. A pick that passes is remembered and started by _begin(); a refused or empty one leads
// to a new draw on the next call. The picks are also the row numbers of the table in _begin(), so
// both must keep the same order.
enum Pick : u8 { PICK_NOTHING, PICK_SLAM, PICK_FIRE, PICK_SWOOP, PICK_RUSH, PICK_SUMMON, PICK_DRAIN };

// Heights are negative upwards: from -2000 down she is on the floor, above -4100 she is too high
// to be attacked.
constexpr s32 FLOOR = -2000, TOO_HIGH = -4100;

bool _isHeads() {
    return randomNext() & 1;
}
s32 _dice() {
    return randomNext() & 15;
}
bool _isBelow(const Enemy* enemy, s32 percent) {
    // Equality counts too: at 60 percent, 300 of 500 already passes.
    return enemy->hp <= enemy->hpMax * percent / 100;
}

Zone _zoneOf(const VECTOR3& her) {
    if (her.vy >= FLOOR) {
        return ON_THE_FLOOR;
    }
    const bool isInside = her.vx >= 4000 && her.vx <= 12000 && her.vz >= 3000 && her.vz <= 11000;
    return isInside ? IN_THE_MIDDLE : OUTSIDE;
}

Pick _pickFor(Zone zone, bool isHurt) {
    // Before it is hurt only these two come in the middle. The other zones draw from their full
    // lists at any time and leave refusals to _isAllowed().
    if (zone == IN_THE_MIDDLE && !isHurt) {
        return _isHeads() ? PICK_RUSH : PICK_SLAM;
    }
    const s32 dice = _dice();
    switch (zone) {
    case ON_THE_FLOOR:
        if (dice < 11) {
            return dice < 3 ? PICK_FIRE : dice < 6 ? PICK_SWOOP : PICK_SUMMON;
        }
        return _isHeads() ? PICK_DRAIN : PICK_RUSH;
    case IN_THE_MIDDLE:
        if (dice < 6) {
            return dice < 2 ? PICK_RUSH : PICK_SWOOP;
        }
        return _isHeads() ? PICK_FIRE : PICK_SLAM;
    default:
        if (dice < 8) {
            return dice < 2 ? PICK_SWOOP : dice < 5 ? PICK_DRAIN : PICK_RUSH;
        }
        return _isHeads() ? PICK_FIRE : PICK_SUMMON;
    }
}

/// Some come later in the fight, and nothing comes three times running.
bool _isAllowed(const Enemy* enemy, const Boss& boss, Pick pick) {
    constexpr s32 IS_HURT = 60, IS_HURT_BADLY = 35, SUMMONS_MAX = 10;
    if ((pick == PICK_FIRE || pick == PICK_SWOOP) && !_isBelow(enemy, IS_HURT)) {
        return false;
    }
    if (pick == PICK_SUMMON && (!_isBelow(enemy, IS_HURT_BADLY) || boss.summons >= SUMMONS_MAX)) {
        return false;
    }
    // True unless both remembered picks equal this one.
    return std::ranges::count(boss.lastPicks, pick) != std::ssize(boss.lastPicks);
}

// --- How each attack begins

constexpr VECTOR3 HIGH_CORNERS[] = {{1376, -9000, 13632}, {14432, -9000, 480}};

/// It swoops from the far corner when she is in the middle, to cross over her; else from the near one.
void _beginSwoop(Boss& boss) {
    const auto wayTo = [](s32 x, s32 z) {
        const VECTOR3 her = playerActorPlace();
        return distanceBetween({her.vx, 0, her.vz}, {x, 0, z});
    };
    const auto wayToCorner = [&](s32 corner) {
        return wayTo(HIGH_CORNERS[corner].vx, HIGH_CORNERS[corner].vz);
    };
    const bool isFirstNearer = wayToCorner(0) < wayToCorner(1);
    // With her at 8000, 6600 the second corner is nearer, so in the middle it starts from the
    // first; _swoopGoal() then crosses to the second.
    boss.swoopsFromSecond = boss.zone == IN_THE_MIDDLE ? isFirstNearer : !isFirstNearer;
    boss.swoopsToSecond = wayTo(13600, 12600) < wayTo(2400, 1370);
    boss.target = HIGH_CORNERS[boss.swoopsFromSecond];
    boss.passesWalls = true;
}

void _chooseCharge(Boss& boss) {
    // Gives 40 to 59 frames: a draw of 33 makes 13 + 40 = 53.
    boss.chargeFrames = static_cast<s16>(randomNext() % 20 + 40);
}

void _beginRush(Boss& boss) {
    boss.passesWalls = true;
    setGridOn(boss.floorProbe.body, true);
    boss.lastPass = static_cast<s16>(2 * (randomNext() & 3));
    _chooseCharge(boss);
    boss.target = rushTarget();
}

void _begin(Boss& boss, Pick pick) {
    constexpr struct {
        Action action;
        Aim aim;
        Clip clip;
    } ROWS[] = {{CHOOSES, AIM_AT_HER, CLIP_HANGS},   {SLAMS, AIM_AT_TARGET, CLIP_HANGS},
                {FIRES, AIM_AT_HER, CLIP_FOLDS},     {SWOOPS, AIM_AT_HER, CLIP_HANGS},
                {RUSHES, AIM_AT_TARGET, CLIP_HANGS}, {SUMMONS, AIM_AT_HER, CLIP_FLIES},
                {DRAINS, AIM_AT_HER, CLIP_FLIES}};
    boss.action = ROWS[pick].action;
    boss.aim = ROWS[pick].aim;
    boss.play(ROWS[pick].clip);
    // Zero is the first step of the slam, fire, swoop, summon and drain alike.
    boss.step = boss.roll = 0;
    if (pick == PICK_SWOOP) {
        _beginSwoop(boss);
    } else if (pick == PICK_RUSH) {
        _beginRush(boss);
    } else if (pick == PICK_SUMMON) {
        _chooseCharge(boss);
        boss.summons++;
    }
}

bool _startSwiping(Boss& boss) {
    if (boss.hasGivenUpSwiping || groundDistanceToHer(boss.frame) > SWIPE_REACH) {
        return false;
    }
    boss.action = SWIPES;
    boss.play(CLIP_FLIES);
    // _comeNear() counts its 90 frames on this timer, so it must start at zero.
    boss.speed = boss.timer = boss.step = 0;
    return true;
}

} // namespace

void choose(Enemy* enemy, Task*, Boss& boss) {
    constexpr s16 USUAL_PAUSE = 10;
    boss.halt();
    if (boss.play(CLIP_HANGS) < boss.pause) {
        return;
    }
    boss.pause = USUAL_PAUSE;
    boss.startCounting();
    if (_startSwiping(boss)) {
        return;
    }
    const VECTOR3 her = playerActorPlace();
    const bool isWithDouble = creatureIfAlive(boss.summoned);
    // OUTSIDE also makes a swoop start at the corner nearer to her and end low.
    boss.zone = isWithDouble ? OUTSIDE : _zoneOf(her); // it leaves the middle to its double
    const Pick pick = isWithDouble        ? (_isHeads() ? PICK_FIRE : PICK_SWOOP)
                      : her.vy < TOO_HIGH ? PICK_NOTHING
                                          : _pickFor(boss.zone, _isBelow(enemy, 60));
    const bool isAllowed = _isAllowed(enemy, boss, pick);
    if (isAllowed) {
        // The two slots are overwritten in turn. PICK_NOTHING is stored as well, so it breaks up a
        // row of equal attacks.
        boss.lastPicks[boss.pickSlot] = pick;
        boss.pickSlot ^= 1;
    }
    if (isAllowed && pick != PICK_NOTHING) {
        // Cleared only when an attack begins, so after giving up a swipe it must do something else
        // first.
        boss.hasGivenUpSwiping = false;
        _begin(boss, pick);
    } else {
        boss.pause = 0; // it chooses again at once
    }
}

} // namespace actor_403600
