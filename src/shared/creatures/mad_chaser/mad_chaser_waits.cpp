// How mad chasers wait: on the floor, looking about; from the ceiling, until something hits them; behind a
// wall, until their room calls them out. Replays count the random numbers: each is drawn only where it
// stands.
#include "main/memory/random.h"
#include "main/models/gfx.h"
#include "shared/creatures/mad_chaser/mad_chaser.h"
#include "shared/creatures/waves/encounter_spots.h"
#include "shared/kit/joints.h"
#include "vantic/libgte.h"

#include <cstdlib>

namespace mad_chaser {

namespace {

// Moves a waiting chaser on by one step per call, through the floor states, dangle and emerge. The
// first two keep their place in chaser.step; emerge keeps it in chaser.action, which is also the
// row of its flight table. They share timer, holdFrames and speed, so a step that counts or falls
// relies on the step before it to set them. Floor states pass to each other through enter() and to
// the battle through fight(), and nearly every one of their steps first asks _joins, so that an
// alarm cuts the wait short.
constexpr s32 NOTICES_WITHIN = 3500, LISTENS_WITHIN = 5000;
constexpr s16 FEET = 60; // below its root

/// True when it joins those who have cried, whatever it did.
bool _joins(Task* task, Work& chaser) {
    if (!isAlarmed()) {
        return false;
    }
    // An alarm can come in the middle of a side step, where _beginSideStep has set this; the code
    // that would clear it at the end of the clip is then never reached.
    chaser.mayNotPause = false;
    fight(task, chaser, CRIES);
    return true;
}

// The mask adds 0 to 63, so a least of 96 gives 96 to 159 frames, and 176 gives 176 to 239.
s16 _holdFrames(s32 least) {
    return static_cast<s16>(least + (randomNext() & 63));
}

} // namespace

// --- It lurks

void idle(Enemy*, Task* task, Work& chaser) {
    enum { BEGINS, SITS, HAS_HEARD_HER };
    if (_joins(task, chaser)) {
        return;
    }
    switch (chaser.step) {
    case BEGINS:
        chaser.blendTo(CLIP_IDLE, 4);
        chaser.holdFrames = _holdFrames(96);
        chaser.timer = 0;
        chaser.step = SITS;
        break;
    case SITS:
        // The count is compared before it goes up: with a hold of 96 the wait ends on the 98th
        // call. It is tested before the distance, so in that frame the random bit decides even if
        // she is near.
        if (chaser.timer++ > chaser.holdFrames) {
            chaser.enter(randomNext() & 1 ? SHIFTS : LOOKS_ABOUT);
        } else if (chaser.distance < NOTICES_WITHIN) {
            chaser.enter(NOTICES);
        } else if (chaser.distance < LISTENS_WITHIN) {
            // From here neither distance nor timer is read. The clip plays out and it looks about,
            // even if she comes within 3500 meanwhile.
            chaser.step = HAS_HEARD_HER;
        }
        break;
    default:
        if (chaser.hasEnded()) {
            chaser.enter(LOOKS_ABOUT);
        }
    }
}

namespace {

/// It has turned around: what was behind it is before its eyes.
void _watch(Work& chaser) {
    constexpr s16 LOWERS_HEAD = 48, SWEEP = 896, SWEEP_FRAMES = 64, SEEN_LONG_ENOUGH = 16;
    // A full turn is 4096, and angles.vy still holds the yaw from before it turned. She is seen
    // only if she is more than 1088 off that yaw, which leaves 960 to either side of straight
    // behind.
    constexpr s32 BLIND = 1088; // to either side of where it faced before
    s16& yaw = chaser.spineYaw;
    if (++chaser.timer > chaser.holdFrames) {
        chaser.enter(RISES);
    } else if (chaser.timer > chaser.holdFrames - LOWERS_HEAD) {
        // For the last 48 frames the spine goes back by a 32nd each frame, as from 896 to 868.
        // This branch comes before the test for her, so she goes unnoticed during it.
        yaw = static_cast<s16>(yaw + (-yaw >> 5));
    } else if (chaser.distance < NOTICES_WITHIN && std::abs(chaser.targetTurn()) > BLIND) {
        yaw = static_cast<s16>(yaw + (yawDifference(yaw, chaser.targetYaw - chaser.angles.vy) >> 2));
        // The count is not cleared when she slips out of view: 16 frames in all, not in a row,
        // give her away.
        if (++chaser.seenFrames == SEEN_LONG_ENOUGH) {
            sceneEngageBattle();
            chaser.enter(NOTICES);
        }
    } else {
        // Bit 64 of the age flips every 64 frames, and with it the side the head makes for.
        const s32 wanted = chaser.age & SWEEP_FRAMES ? -SWEEP : SWEEP;
        yaw = static_cast<s16>(yaw + ((wanted - yaw) >> 5));
    }
}

} // namespace

void lookAbout(Enemy*, Task* task, Work& chaser) {
    enum { BEGINS, TURNS, LOOKS };
    if (_joins(task, chaser)) {
        return;
    }
    // The two steps before LOOKS each wait for a clip to end: the one already playing, then the
    // turn. The step++ below serves both, from 0 to 1 and from 1 to 2.
    if (chaser.step == LOOKS) {
        _watch(chaser);
    } else if (!chaser.hasEnded()) {
        return;
    } else if (chaser.step++ == BEGINS) {
        chaser.blendTo(CLIP_TURN_AROUND, 8);
    } else {
        chaser.blendTo(CLIP_LOOK_ABOUT, 4);
        chaser.holdFrames = _holdFrames(176);
        chaser.timer = chaser.seenFrames = 0;
    }
}

void rise(Enemy*, Task* task, Work& chaser) {
    if (_joins(task, chaser)) {
        return;
    }
    if (chaser.step == 0) {
        chaser.blendTo(CLIP_RISE, 4);
        chaser.step = 1;
    } else if (chaser.hasEnded()) {
        chaser.enter(IDLES);
    }
}

void stepSideways(GfxCoord& root, Work& chaser, s16 from, s32 distance) {
    constexpr s16 FRAMES = 12;
    const s16 frame = chaser.timer++;
    // Both ends count, so it moves in 13 frames, by 13 times the distance in all. The caller must
    // have set timer to 0 when the clip began.
    if (frame >= from && frame <= from + FRAMES) {
        stepAhead(root, chaser.angles.vy + 1024, -distance);
    }
}

namespace {

/// Both begin alike: it rises, and steps to its right.
enum SideStep : s16 { SIDE_RISES, SIDE_BEGINS, SIDE_RIGHT, SIDE_LEFT };

void _beginSideStep(Work& chaser) {
    if (chaser.step == SIDE_RISES) {
        chaser.blendTo(CLIP_RISE, 8);
        chaser.step = SIDE_BEGINS;
    } else if (chaser.hasEnded()) {
        chaser.timer = 0;
        chaser.mayNotPause = true;
        chaser.blendTo(CLIP_STEP_RIGHT, 4);
        chaser.step = SIDE_RIGHT;
    }
}

} // namespace

void notice(Enemy*, Task* task, Work& chaser) {
    if (_joins(task, chaser)) {
        return;
    }
    if (chaser.step != SIDE_RIGHT) {
        // True on the first call only, since _beginSideStep leaves SIDE_RISES in that same call.
        if (chaser.step == SIDE_RISES) {
            sceneEngageBattle();
        }
        _beginSideStep(chaser);
        return;
    }
    stepSideways(rootOf(task), chaser, STEPS_RIGHT_FROM, RIGHT);
    if (chaser.hasEnded()) {
        chaser.mayNotPause = false;
        fight(task, chaser, WALKS);
    }
}

void shift(Enemy*, Task* task, Work& chaser) {
    // An alarm is not asked for during the step to the right, which is thus finished; the step to
    // the left can be cut short.
    if (chaser.step != SIDE_RIGHT && _joins(task, chaser)) {
        return;
    }
    GfxCoord& root = rootOf(task);
    switch (chaser.step) {
    case SIDE_RIGHT:
        stepSideways(root, chaser, STEPS_RIGHT_FROM, RIGHT);
        if (chaser.hasEnded()) {
            chaser.mayNotPause = false;
            chaser.blendTo(CLIP_STEP_LEFT, 8);
            chaser.timer = 0;
            chaser.step = SIDE_LEFT;
        }
        break;
    case SIDE_LEFT:
        stepSideways(root, chaser, STEPS_LEFT_FROM, LEFT);
        if (chaser.hasEnded()) {
            chaser.enter(IDLES);
        }
        break;
    default:
        _beginSideStep(chaser);
    }
}

// --- It hangs from the ceiling

namespace {

void _sway(GfxCoord& root, Work& chaser) {
    // rsin gives up to 4096 either way, an eighth of which is 512: the pitch swings between -1536
    // and -512, once in 64 frames.
    chaser.angles.vx = static_cast<s16>((rsin(chaser.age * 64) >> 3) - 1024);
    gfxRotMatrixYXZ(&root.coord, &chaser.angles, 1);
    // takeContacts runs after this in dangle, so a hit lets it go one frame later. The flag is
    // cleared here so that the old hit is not taken for a new one during the fall.
    if (chaser.isHit) {
        chaser.isHit = chaser.isGripping = false;
        chaser.speed = chaser.faster = 0;
        chaser.step++;
    }
}

void _drop(GfxCoord& root, Work& chaser) {
    s16& pitch = chaser.angles.vx;
    pitch = static_cast<s16>(pitch + (-pitch >> 2));
    gfxRotMatrixYXZ(&root.coord, &chaser.angles, 1);
    // The acceleration grows too: speeds of 2, 6, 12 and 20 bring it down by 40 in four frames.
    // Positive y is down.
    chaser.faster += 2;
    chaser.speed += chaser.faster;
    root.coord.t[1] += chaser.speed;
    if (root.coord.t[1] > 0) {
        root.coord.t[1] = 0;
        chaser.timer = 0;
        chaser.restart(CLIP_RECOIL, 2 * ANIMATION_RATE_ONE);
        chaser.step++;
    }
}

void _landFromAbove(const Enemy* enemy, Task* task, Work& chaser) {
    if (++chaser.timer <= 2) {
        enemySound(enemy, chaser.timer == 1 ? SOUND_LANDS : SOUND_GRUNTS, rootOf(task));
    }
    if (chaser.hasEnded()) {
        // The easing in _drop can stall at -3, as 3 >> 2 is 0, so the last of the pitch is taken
        // away here.
        chaser.angles.vx = 0;
        fight(task, chaser, WALKS);
    }
}

} // namespace

/// Whatever hits it, it drops first; but a blast may kill it there.
void dangle(Enemy* enemy, Task* task, Work& chaser) {
    enum { BEGINS, SWAYS, DROPS, LANDS };
    GfxCoord& root = rootOf(task);
    switch (chaser.step) {
    case BEGINS:
        chaser.isGripping = true;
        chaser.restart(CLIP_WALK);
        chaser.step = SWAYS;
        break;
    case SWAYS:
        _sway(root, chaser);
        break;
    case DROPS:
        _drop(root, chaser);
        break;
    default:
        _landFromAbove(enemy, task, chaser);
    }
    takeContacts(enemy, task, chaser);
    if (chaser.isHit && chaser.answer == ANSWER_BLAST && enemy->hp <= 0) {
        enter(task, chaser, DIES);
    }
    animate(chaser);
    hold(task, chaser);
}

// --- Its room calls it out

namespace {

// One stretch of the way out. A row with gravity ends when it lands, and the next row follows; a
// row without gravity ends with its clip and starts the action in "then". So a row with gravity
// must have another after it.
struct Flight {
    s16 ahead;         // a frame; below 0 backwards
    s16 pitch;         // wanted
    u8 pitchPart;      // it comes nearer by 1 / 2^n; 0: it keeps its own
    s16 gravity;       // 0: it is on the floor until its clip ends
    bool grunts, hops; // in its first frame
    // Where it lands, or ends
    Clip clip;   // 0: the same goes on
    s16 speed;   // up again
    // If not set, the pitch is carried into the next row, as from the seventh row into the eighth,
    // which turns it on towards 2048.
    bool rights; // it stands straight
    bool turns;  // around: it goes on the same way, backwards
    Action then;
};
/// Three ways, each to the row that ends with an action.
constexpr Flight _gFlights[] = {
    {}, // it waits
    {.ahead = 140,
     .pitch = 2048,
     .pitchPart = 3,
     .gravity = 2,
     .clip = CLIP_RECOIL_LOW,
     .speed = -110,
     .rights = true,
     .turns = true},
    {.ahead = -80, .gravity = 4, .hops = true},
    {.ahead = -20, .hops = true, .then = CRIES},
    {.ahead = 140,
     .pitch = 512,
     .pitchPart = 5,
     .gravity = 2,
     .clip = CLIP_RECOIL,
     .speed = -110,
     .rights = true},
    {.ahead = 80, .pitch = 0, .pitchPart = 5, .gravity = 4, .hops = true},
    {.ahead = 20, .hops = true, .then = WALKS},
    {.ahead = 140, .pitch = 512, .pitchPart = 5, .gravity = 2, .clip = CLIP_RECOIL, .speed = -300},
    {.ahead = 90,
     .pitch = 2048,
     .pitchPart = 3,
     .gravity = 4,
     .grunts = true,
     .hops = true,
     .clip = CLIP_RECOIL_LOW,
     .rights = true,
     .turns = true},
    {.ahead = -20, .hops = true, .then = CRIES},
};
constexpr s16 _gFirstFlights[] = {1, 4, 7}; // by the command; the last one for all others

void _appear(Enemy* enemy, Task* task, Work& chaser) {
    constexpr s16 SPEED = 100;
    GfxCoord& root = rootOf(task);
    tmdAllocPrimitiveBuffer(task->extra.tmd);
    chaser.modelFlags = 0;
    setBodyOn(chaser.hit.body, true);
    enemy->node.state.parts.flags = 0;
    if (const EncounterSpot* const spot = encounterSpot(chaser.command >> 8 & 15)) {
        // The exclusive or turns it half around within one circle: a spot's yaw of 512 becomes
        // 2560, and 3072 becomes 1024. Without a spot it comes out where it is.
        chaser.angles = {0, static_cast<s16>((spot->yaw & YAW_MASK) ^ 2048), 0, 0};
        placeAt(root.coord, spot->x, spot->y, spot->z);
    }
    root.composeStamp = 0;
    actorRenderComposeCoord(&root);
    if (const s32 sound = encounterSpotSound()) {
        enemySound(enemy, sound, root);
    }
    chaser.faster = 0;
    chaser.speed = SPEED;
    chaser.restart(CLIP_WALK);
    // Bits 4 to 7 choose the way and bits 8 to 11 the spot. Way 1 starts at row 4; 2 and above
    // start at row 7. Both must be read before the command is cleared below.
    const s32 way = chaser.command >> 4 & 15;
    chaser.enter(_gFirstFlights[way < 2 ? way : 2]);
    chaser.timer = 0;
    chaser.command = 0;
}

void _land(GfxCoord& root, Work& chaser, const Flight& flight) {
    // It lands only once its root has sunk past 0, and is then put back to stand on its feet.
    root.coord.t[1] = -FEET;
    // _flyOn plays a row's sounds when timer is 0, so the next row needs a fresh count.
    chaser.timer = 0;
    chaser.hasShadow = true;
    if (flight.rights) {
        chaser.angles.vx = chaser.angles.vz = 0;
    }
    if (flight.turns) {
        // Half a turn of yaw takes the place of the half turn of pitch that was just dropped, so
        // it does not seem to spin round. The next row's negative step then carries it on the same
        // way.
        chaser.angles.vy = static_cast<s16>((chaser.angles.vy + 2048) & YAW_MASK);
    }
    if (flight.clip) {
        chaser.restart(flight.clip);
        chaser.speed = flight.speed;
        chaser.faster = 0;
    }
    chaser.action++;
}

void _flyOn(const Enemy* enemy, Task* task, Work& chaser, const Flight& flight) {
    GfxCoord& root = rootOf(task);
    if (chaser.timer++ == 0) {
        if (flight.hops) {
            enemySound(enemy, SOUND_HOPS, root);
        }
        if (flight.grunts) {
            enemySound(enemy, SOUND_GRUNTS, root);
        }
    }
    stepAhead(root, chaser.angles.vy, flight.ahead);
    if (flight.pitchPart) {
        s16& pitch = chaser.angles.vx;
        // With a part of 3 and 2048 wanted, the pitch goes from 0 to 256, then to 480, ever more
        // slowly.
        pitch = static_cast<s16>(pitch + ((flight.pitch - pitch) >> flight.pitchPart));
    }
    if (flight.gravity) {
        // It moves by the old speed before gravity is added: from 100 the first three frames bring
        // it down by 100, 102 and 106.
        root.coord.t[1] += chaser.speed;
        chaser.faster += flight.gravity;
        chaser.speed += chaser.faster;
        if (root.coord.t[1] > 0) {
            _land(root, chaser, flight);
        }
    } else if (chaser.hasEnded()) {
        setWallsOn(chaser, true);
        fight(task, chaser, flight.then);
    }
}

} // namespace

void emerge(Enemy* enemy, Task* task, Work& chaser) {
    const u16 command = chaser.command & COMMAND_MASK;
    // Asked first, so that it can be called off even in mid-flight.
    if (command == COMMAND_VANISH) {
        chaser.command = 0;
        enter(task, chaser, VANISHES);
        return;
    }
    if (chaser.action) {
        _flyOn(enemy, task, chaser, _gFlights[chaser.action]);
    } else if (command == COMMAND_EMERGE) {
        _appear(enemy, task, chaser);
    } else {
        // Until it is called it is neither animated nor turned, and takes no contacts.
        return;
    }
    animate(chaser);
    turnRoot(rootOf(task), chaser.angles);
    takeContacts(enemy, task, chaser);
}

} // namespace mad_chaser
