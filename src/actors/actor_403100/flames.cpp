// The burner's breath: flames that fly out of its mouth, grow, climb what they meet, and burn her. It
// breathes at her, or over the way off the balcony.
#include "actors/actor_403100/actor_403100.h"

#include "gameplay/combat/damage.h"
#include "gameplay/effects/effect_motion.h"
#include "main/memory/random.h"
#include "shared/kit/joints.h"
#include "vantic/libgte.h"

#include <algorithm>

namespace actor_403100 {

namespace {

// Runs a pool of flames kept in Work. emitFlame fills a dead slot and links its sphere into the
// enemy attack list, updateFlames draws, moves and ages the live ones, and _extinguish unlinks
// them. The two attacks are tables of steps picked by burner.step; both blow through blowFlames,
// which goes by burner.frame, so a step has to count the frame first. burntCooldown joins the two
// halves: a flame that touches her sets it, and the blowing step stops when it has run down to 1.
// flameFrames is both a flame's life and the number of slots updated, so it has to be set before
// the first flame.
constexpr SVECTOR MOUTH = {0, -496, 1568, 0};

SVECTOR _shortened(const VECTOR3& place) {
    return shortVector(place.vx, place.vy, place.vz);
}

// The two go together: emitFlame writes a whole new Flame over a dead slot, so its body has to be
// out of the collision list by then.
void _extinguish(Flame& flame) {
    flame.isAlive = false;
    worldCollisionUnlinkBody(&flame.body.body);
}

// Reads the contacts gathered since _move last cleared them, so it has to be asked before that
// clearing.
bool _touchesHer(const Flame& flame) {
    return std::any_of(flame.body.contacts, std::end(flame.body.contacts),
                       [](const WorldCollisionContact& contact) {
                           return contact.parts.kind == WORLD_COLLISION_KIND_PLAYER;
                       });
}

/// The way to the railing burns down.
void _burnBalcony(Work& burner, const VECTOR3& place) {
    constexpr s32 REGION = 2, SECTION = 2;
    // A section that is already broken is passed over, so the many flames that cross the region
    // ask for the break only while it stands.
    if (!burner.isBroken[SECTION] && regionOf(place) == REGION) {
        breakSection(burner, SECTION);
    }
}

void _draw(const Flame& flame, s32 size) {
    constexpr s32 SCALE = 2048;
    constexpr s32 NEAREST = 600 / 4; // a nearer one would cover the picture
    EffectPoint at;
    const SVECTOR place = _shortened(placeOf(flame.frame.coord));
    // The depth test also keeps the division below from a depth of 0. A flame of size 294 at depth
    // 1000 is drawn with 294 * 2048 / 1000 = 602.
    if (effectProject(gGfxViewCoord.workm, &place, &at) && at.depth > NEAREST) {
        saltreachNightMotelBalconyDrawBreathFlame(at, size * SCALE / at.depth, flame.look);
    }
}

// Works on the contacts of the last collision pass first, then moves the flame and sets up its
// body for the next pass. Clearing the contacts any earlier would lose both the touch and the
// wall.
void _move(Work& burner, Flame& flame, s32 size) {
    constexpr s16 COOLDOWN = 10, CLIMBS = 256;
    // A touch while the cooldown runs doesn't start it anew, so a stream of flames counts as one
    // burn.
    if (!burner.burntCooldown && _touchesHer(flame)) {
        burner.burntCooldown = COOLDOWN;
    }
    s32* const place = flame.frame.coord.t;
    WorldCollisionDelta push;
    if (worldCollisionResolvePushback(flame.body.contacts, &push, std::ssize(flame.body.contacts), nullptr) ==
        WORLD_COLLISION_PUSHBACK_NO_GRID_HIT) {
        place[0] += flame.velocity.vx;
        place[1] += flame.velocity.vy;
        place[2] += flame.velocity.vz;
    } else {
        // Against a wall or floor it stands still in x and z and goes up instead, as smaller y is
        // higher: with a vy of -32 it rises by 256 - 32 = 224 in this frame.
        place[1] -= flame.velocity.vy + CLIMBS;
    }
    effectRecompose(&flame.frame);
    // The sphere that burns grows with the picture but is only a third of its size: 294 gives 98,
    // and 894 gives 298.
    flame.body.body.radius = static_cast<u16>(size / 3);
    setGridOn(flame.body.body, false);
    if (!flame.isHarmless) {
        flame.body.body.flags |= WORLD_COLLISION_BODY_GRID_ENABLED;
    }
    // After a touch the bodies of all flames moved from then on are off until the cooldown is back
    // at 0; those of harmless ones stay off for good.
    setBodyOn(flame.body.body, !flame.isHarmless && !burner.burntCooldown);
    worldCollisionClearContacts(flame.body.contacts);
    flame.look++;
    // Tested for equality, so flameFrames must not drop below the age of a flame in the air. That
    // is why the flames are released before a new value is set.
    if (++flame.age == burner.flameFrames) {
        _extinguish(flame);
    }
}

void _releaseAll(Work& burner) {
    for (Flame& flame : burner.flames) {
        if (flame.isAlive) {
            _extinguish(flame);
        }
    }
}

void _puffSmoke(const Task* task) {
    constexpr SVECTOR LIPS = {0, -320, 1024, 0};
    effectSpawn(EFFECT_SMOKE_PUFF, &partOf(task, HEAD), static_cast<s32>(0xC0034C00), &LIPS);
}

// By frames of a breath
constexpr s32 BLOWS = 51, LAST_FLAME = 123, ENDS = 124, LAST_SMOKE = 135;

} // namespace

// The velocity is in the head's space, per frame. With no free slot the flame is dropped. The
// search covers the whole pool, but updateFlames walks only the first flameFrames slots: one flame
// a frame, each gone after flameFrames updates, keeps the first free slot within them as long as
// both go in step.
void emitFlame(Task* task, Work& burner, const SVECTOR& velocity, bool isHarmless) {
    Flame* const flame =
        std::find_if(burner.flames, std::end(burner.flames), [](const Flame& old) { return !old.isAlive; });
    if (flame == std::end(burner.flames)) {
        return;
    }
    const GfxCoord& head = partOf(task, HEAD);
    const SVECTOR next = shortVector(MOUTH.vx + velocity.vx, MOUTH.vy + velocity.vy, MOUTH.vz + velocity.vz);
    // Two points are taken through the head joint and subtracted, which turns the velocity into
    // the world's directions without its position. {0, -32, 240} gives the second point {0, -528,
    // 1808} in the head's space.
    const VECTOR3 from = jointPlace(head, MOUTH), to = jointPlace(head, next);
    *flame = {.velocity = _shortened({to.vx - from.vx, to.vy - from.vy, to.vz - from.vz}),
              .look = static_cast<s16>(randomNext() & 15),
              .isAlive = true,
              .isHarmless = isHarmless};
    flame->frame.coord = unturnedAt(from.vx, from.vy, from.vz);
    // Hangs on the view and not on the head, so a flame that is out keeps its own way when the
    // head turns.
    flame->frame.parent = &gGfxViewCoord;
    effectRecompose(&flame->frame);
    WorldCollisionBody& body = flame->body.body;
    worldCollisionInitContacts(flame->body.contacts, std::ssize(flame->body.contacts), 0);
    body.coord = &flame->frame;
    body.context.contacts = flame->body.contacts;
    body.key = damagePackAttackKey(gActor403100Attacks, ATTACK_FLAME);
    body.radius = 50;
    // This sets the flags afresh, so the grid and pair flags below have to come after it. A
    // harmless flame keeps only the sphere: it is linked, but meets neither walls nor her.
    body.flags = WORLD_COLLISION_BODY_SPHERE;
    worldCollisionLinkBody(WORLD_COLLISION_LIST_ENEMY_ATTACKS, &body);
    if (!isHarmless) {
        body.flags |= WORLD_COLLISION_BODY_GRID_ENABLED | WORLD_COLLISION_BODY_PAIR_ENABLED;
    }
}

void updateFlames(Work& burner) {
    constexpr s32 SMALLEST = 294, GROWTH = 60, HELD_GROWTH = 240;
    // In a scene it hits the balcony then: what still burns there flares up, too.
    static_assert(u8{FIGHT_SQUEEZES} == u8{SCENE_HITS_BALCONY});
    const s32 growth = burner.state == FIGHT_SQUEEZES ? HELD_GROWTH : GROWTH;
    // The flames' frames are children of this one, so it has to be up to date before they are
    // drawn or moved.
    effectRecompose(&gGfxViewCoord);
    for (Flame& flame : std::span(burner.flames, static_cast<size_t>(burner.flameFrames))) {
        if (!flame.isAlive) {
            continue;
        }
        _burnBalcony(burner, placeOf(flame.frame.coord));
        // At age 10 a flame has 60 * 10 + 294 = 894, in a squeeze 240 * 10 + 294 = 2694.
        const s32 size = growth * flame.age + SMALLEST;
        _draw(flame, size);
        // While the actors pause, the flames are still drawn but neither move nor age, and their
        // bodies are off so that they burn nobody. The next _move sets the bodies again.
        if (gSceneCombatState.actorControl == SCENE_COMBAT_ACTORS_PAUSED) {
            setGridOn(flame.body.body, false);
            setBodyOn(flame.body.body, false);
        } else {
            _move(burner, flame, size);
        }
    }
    // Takes 1 off as long as it is above 0. It is done once after the loop, not per flame, so the
    // 10 set by a touch is 9 at the end of the same call.
    burner.burntCooldown -= burner.burntCooldown > 0;
}

// The cooldown is cleared too: one left over from the last breath would run down to 1 and end the
// next attack at once.
void endBreath(Work& burner) {
    burner.burntCooldown = 0;
    _releaseAll(burner);
    stopBreath(1);
}

// Sounds at frame 51, blows one flame in each frame from 52 to 123, which makes 72, stops at 124
// and smokes from 125 to 135. The single frames are tested for equality, so the caller has to
// count by one for each call.
void blowFlames(const Enemy* enemy, Task* task, Work& burner, const SVECTOR& velocity) {
    const s32 frame = burner.frame;
    if (frame == BLOWS) {
        sound(enemy, task, SOUND_BREATH, JAW);
    } else if (frame > BLOWS && frame <= LAST_FLAME) {
        emitFlame(task, burner, velocity);
    } else if (frame == ENDS) {
        burner.aim = AIM_TURNS;
        stopBreath(10);
    } else if (frame > ENDS && frame <= LAST_SMOKE) {
        _puffSmoke(task);
    }
}

// --- Its two attacks. A flame that has caught her ends them soon.

namespace {

// Indexes both tables of steps below, so the order must match theirs. BREATH_HAS_BURNT is reached
// only by _hasBurntHer, as _wait leaves the attack altogether.
enum BreathStep : u8 { BREATH_BEGINS, BREATH_BLOWS, BREATH_WAITS, BREATH_HAS_BURNT, BREATH_RECOVERS };

void _inhale(Work& burner, s16 walkSpeed, s16 flameFrames) {
    // Has to come before the new flameFrames: old flames in slots beyond a smaller value would no
    // longer be updated and would stay linked.
    endBreath(burner);
    burner.walk = WALK_GOES;
    burner.walkSpeed = walkSpeed;
    burner.flameFrames = flameFrames;
    restart(burner, CLIP_FLAME_BREATH);
    nextStep(burner);
}

bool _hasBurntHer(Work& burner) {
    constexpr s16 LAST_OF_COOLDOWN = 1;
    // A touch sets 10 and each updateFlames takes 1 off, so 1 is read after nine of them. It stays
    // at 1 for one update only, so the blowing step has to ask in every frame.
    if (burner.burntCooldown != LAST_OF_COOLDOWN) {
        return false;
    }
    burner.step = BREATH_HAS_BURNT;
    return true;
}

void _light(Task* task) {
    // The mask gives steps of 256 from 0 to 1792, so red flickers between 2048 and 3840, and the
    // next two values follow it from 256 to 480 and from 128 to 240.
    const s16 red = static_cast<s16>(2048 + (randomNext() & 0x700));
    effectLightRoom(2, &partOf(task, HEAD), 8,
                    {red, static_cast<s16>(red / 8), static_cast<s16>(red / 16), 768, 12288});
}

void _beginAimed(Enemy*, Task*, Work& burner) {
    _inhale(burner, burner.isWeak ? 48 : 28, 20);
    burner.aim = AIM_TURNS;
}

void _blowAimed(Enemy* enemy, Task* task, Work& burner) {
    constexpr s32 LOOKS_UNTIL = 50, FOLLOWS = 61, SNAPS = 126;
    if (_hasBurntHer(burner)) {
        return;
    }
    const s32 frame = ++burner.frame;
    // A hit jerks the neck without stopping the breath, and a kick that is still going on isn't
    // started over.
    if (burner.isHit && !burner.neck.phase) {
        burner.neck.phase = KICK_BEGINS;
    }
    if (frame <= LOOKS_UNTIL) {
        // Around the corners of the house it can only look where she went.
        if (burner.region == 4 || burner.region == 5) {
            burner.aim = AIM_TRACKS_FAST;
            burner.aimTarget =
                burner.region == 4 ? VECTOR3{-6000, -3200, -7000} : VECTOR3{1280, -3200, 10000};
        }
        saltreachNightMotelBalconyTrySpawnFlame();
    } else if (frame == BLOWS) {
        burner.aim = AIM_TRACKS_BY_STEP;
        // How far the head's yaw goes in a frame while it blows: a weakened burner follows her
        // twice as fast, and keeps this aim past frame 61, where the other one changes to
        // AIM_TRACKS.
        burner.aimStep = burner.isWeak ? 16 : 8;
    } else if (frame == FOLLOWS && !burner.isWeak) {
        burner.aim = AIM_TRACKS;
    } else if (frame == SNAPS) {
        sound(enemy, task, SOUND_JAW, JAW);
    }
    // Comes after the aiming above, as at frame 124 it sets the aim back itself.
    blowFlames(enemy, task, burner, {0, -32, 240, 0});
    if (frame > BLOWS && frame <= LAST_FLAME) {
        _light(task);
    }
    if (burner.hasEnded) {
        burner.aim = AIM_TURNS;
        nextStep(burner);
    }
}

void _beginAside(Enemy*, Task* task, Work& burner) {
    task->extra.tmd->otOffset = 31;
    _inhale(burner, 48, 28);
}

void _blowAside(Enemy* enemy, Task* task, Work& burner) {
    if (_hasBurntHer(burner)) {
        return;
    }
    const s32 frame = ++burner.frame;
    // The target sweeps along z, a full swing in 128 frames: rsin gives up to 4096, a quarter of
    // it is 1024, so z runs from 2779 at frame 32 to 731 at frame 96.
    burner.aimTarget = {-12560, -3200, 1755 + (rsin(frame * 32) >> 2)};
    if (frame == BLOWS) {
        burner.aim = AIM_TRACKS;
    }
    blowFlames(enemy, task, burner, {0, -32, 224, 0});
    if (burner.hasEnded) {
        nextStep(burner);
    }
}

void _wait(Enemy*, Task*, Work& burner) {
    constexpr s32 FRAMES = 14;
    if (++burner.frame >= FRAMES) {
        become(burner, FIGHT_APPROACHES);
    }
}

// Only the breath stops here. Flames that are already out fly on until their age ends them.
void _stopBlowing(Enemy*, Task*, Work& burner) {
    stopBreath(10);
    blendTo(burner, CLIP_IMPACT, 20, 28);
    nextStep(burner);
}

void _recover(Enemy* enemy, Task* task, Work& burner) {
    constexpr s32 FIRST_PUFF = 50, LAST_PUFF = 60;
    const s32 frame = ++burner.frame;
    if (stamps(enemy, task, burner)) {
        burner.neck.phase = KICK_BEGINS;
    } else if (frame >= FIRST_PUFF && frame <= LAST_PUFF) {
        _puffSmoke(task);
    }
    if (burner.hasEnded) {
        become(burner, FIGHT_APPROACHES);
    }
}

// By BreathStep
constexpr Step* _gActor403100AimedFlameAttackSteps[] = {_beginAimed, _blowAimed, _wait, _stopBlowing,
                                                        _recover};
// Shares the last three steps with the aimed attack; only the start and the blowing differ.
constexpr Step* _gActor403100SideFlameSteps[] = {_beginAside, _blowAside, _wait, _stopBlowing, _recover};

} // namespace

void breathe(Enemy* enemy, Task* task, Work& burner) {
    // When this is true the burner is already in another state, so no step of the breath may run
    // on it in this frame.
    if (!isInterrupted(burner)) {
        runSteps<_gActor403100AimedFlameAttackSteps>(enemy, task, burner);
    }
}

void breatheAside(Enemy* enemy, Task* task, Work& burner) {
    if (!isInterrupted(burner)) {
        runSteps<_gActor403100SideFlameSteps>(enemy, task, burner);
    }
}

} // namespace actor_403100
