// What bursts around the pad: three transformers on their cables, and a source that lies bare once the third
// one sparks. She shoots them where she can see them, while she aims at them; Ostrane strikes one down. Their
// blasts hurt him, each once.
#include "gameplay/combat/damage.h"
#include "gameplay/effects/room_effect_ids.h"
#include "gameplay/light/lights.h"
#include "gameplay/sounds/placed_sound.h"
#include "gameplay/views/view.h"
#include "main/memory/gameflags.h"
#include "main/memory/random.h"
#include "main/memory/story_flags.h"
#include "main/models/gfx.h"
#include "port/assets/asset_rows.h"
#include "shared/kit/creature_states.h"
#include "stages/meridane/actors/helicopter_landing_pad_ostrane/ostrane.h"

#include <algorithm>
#include <iterator>

namespace landing_pad_ostrane {

namespace {

constexpr EnemyParams _gNoCreature = {};

// Starts out not lockable. Both update functions also set that flag anew in each frame they run,
// and _offer takes it back.
constexpr EnemyTarget _target(s32 frame, VECTOR3 middle) {
    return {.frame = frame, .middle = middle, .lockState = WORLD_TARGET_NOT_LOCKABLE, .isOutOfBattle = true};
}
/// What is shot, and what it does to him then. Both are off at first.
constexpr BodySpec _shotAt(s32 frame, SVECTOR at, u16 radius) {
    return {.list = WORLD_COLLISION_LIST_ENEMY_BODIES, .frame = frame, .pos = at, .radius = radius};
}
// The key is not part of the spec, because the source learns only when it is shot which blast it
// gives.
constexpr BodySpec _burstsAt(s32 frame, SVECTOR at, u16 radius) {
    return {.list = WORLD_COLLISION_LIST_BLASTS, .frame = frame, .pos = at, .radius = radius};
}
constexpr s32 _blastKey(Blast blast) {
    return WORLD_COLLISION_KIND_HAZARD << 16 | blast;
}

/// She can aim at it while she fights.
void _offer(Enemy* enemy) {
    // Holds for this frame alone, as the next update sets the flag back first. A target that stops
    // calling this can thus no longer be aimed at.
    enemy->node.state.parts.flags = gSceneCombatState.signals.parts.battlePhase == SCENE_COMBAT_BATTLE_ENGAGED
                                        ? u8{0}
                                        : WORLD_TARGET_NOT_LOCKABLE;
}
/// Whether she has shot it: with a weapon, no power, and while she aims at it.
bool _isShot(const Enemy* enemy, const CreatureBody<1>& body) {
    // The damage is worked out for a fixed distance of 1000, not the real one, and serves just as
    // a test: a hit that would cost nothing there doesn't count. The contact is not cleared here;
    // callers do that in each frame.
    constexpr u32 DISTANCE = 1000;
    const WorldCollisionContact& contact = body.contacts[0];
    return contact.parts.kind == WORLD_COLLISION_KIND_PLAYER_ATTACK &&
           !(contact.key & DAMAGE_PLAYER_ATTACK_ATTACHMENT) && enemy->node.state.parts.targeted == 1 &&
           damageComputePlayerAttack(static_cast<u32>(contact.key), DISTANCE, 0, 0) != 0;
}
void _hurtOnce(CreatureBody<1>& blast) {
    // Whoever is touched first uses the blast up, since nothing turns the body on again
    // afterwards. That keeps a blast that lasts many frames from hurting him in each of them.
    if (touchesAnything(blast)) {
        setBodyOn(blast.body, false);
    }
    worldCollisionClearContacts(blast.contacts);
}

void _setState(const KeptEffect& kept, s32 state) {
    // The effect may have ended by itself, or the handle may be empty; then nothing is written.
    if (const EffectWork* const effect = effectIfAlive(kept)) {
        effect->task->state = state;
    }
}

} // namespace

// --- The transformers

namespace {

// The joints run from 0 to 10, so the end of the cable is the last of them.
constexpr s32 CABLE_PARTS = 11, END_OF_CABLE = 10;
#define MODULE "helicopter_landing_pad_ostrane"
CY_CLIP(MODULE, _gGolemOstraneHelipadCableIntactClip, CABLE_PARTS);
CY_CLIP(MODULE, _gGolemOstraneHelipadCableBreakClip, CABLE_PARTS);
// These values are indices into _gCableClips, where 0 has no clip.
enum CableClip : s16 { CABLE_HANGS = 1, CABLE_BREAKS };
AnimationSet* const _gCableClips[] = {nullptr, &_gGolemOstraneHelipadCableIntactClip,
                                      &_gGolemOstraneHelipadCableBreakClip};
constexpr u8 _gBlendFrames[std::size(_gCableClips)] = {};

// The state decides what the update does, while the status is what gets remembered outside.
// sparkFrames goes on counting down even while the transformer is out of view.
struct Transformer {
    ModelLight light;
    ClipPlayer<CABLE_PARTS> rig;
    CreatureBody<1> body, blast;
    KeptEffect sparks;
    TransformerState state;
    TransformerStatus status;
    s16 sparkFrames;
    s32 number;
};

// The views are those in which it can be seen. It has three entries in any case, so a transformer
// with one view repeats it.
struct TransformerPlace {
    VECTOR3 at;
    s16 yaw;
    u8 views[3];
};
// The index is the transformer's number, which also picks its flag, so the order matters.
constexpr TransformerPlace _gPlaces[] = {
    {{6458, -2658, 535}, 2048, {5, 6, 7}},
    {{-1336, -2658, 6552}, 1024, {7, 8, 9}},
    {{-6441, -2658, -100}, 0, {10, 10, 10}},
};
constexpr s32 THIRD = 2;

// The body that can be shot has the same offset of -200 as the point she aims at. The blast below
// sits on the end of the cable itself and is wider.
constexpr BodySpec _gTransformer = _shotAt(END_OF_CABLE, {-200, 0, 0, 0}, 200);
constexpr BodySpec _gTransformerBlast = _burstsAt(END_OF_CABLE, {}, 350);

void _beginTransformer(Enemy* enemy, Task* task, Transformer& transformer) {
    // An argument outside the table is brought back to its nearest end: 5 becomes 2, and -1
    // becomes 0.
    transformer.number = std::clamp<s32>(task->spawnArg1.value, 0, std::ssize(_gPlaces) - 1);
    const auto& [at, yaw, views] = _gPlaces[transformer.number];
    enemyBegin(enemy, task, _gNoCreature, _target(END_OF_CABLE, {-200, 0, 0}));
    task->extra.tmd->flags = TMD_HIDDEN;
    GfxCoord& root = rootOf(task);
    gfxRotMatrixY(&root.coord, yaw, 1);
    placeAt(root.coord, at);
    root.parent = &gGfxViewCoord;
    transformer.rig.start(_gCableClips, task, CABLE_HANGS);
    linkBody(task, transformer.body, _gTransformer);
    linkBody(task, transformer.blast, _gTransformerBlast);
    // Set once, as a transformer gives the same blast however it breaks.
    transformer.blast.body.key = _blastKey(BLAST_SHOCKS);
}

// Does all of the break in one frame: the body goes off so that it can't be shot twice, and the
// blast goes on. The sparks are kept, because they have to be told later how to end; the explosion
// is left to itself.
void _break(Task* task, Transformer& transformer) {
    constexpr SVECTOR BELOW = {0, 128, 0, 0};
    constexpr s32 EXPLOSION = 512;
    constexpr s16 SPARKS_FOR = 120;
    GfxCoord& end = partOf(task, END_OF_CABLE);
    transformer.status = STATUS_BROKEN;
    transformer.state = TRANSFORMER_SPARKS;
    transformer.sparkFrames = SPARKS_FOR;
    // The update steps the rig after this, so the cable starts to break in the same frame.
    transformer.rig.clip = CABLE_BREAKS;
    transformer.sparks = effectKeep(landingPadSpawnEffect(
        task, EFFECT_HELIPAD_TRANSFORMER_SPARKS | EFFECT_WITHOUT_LIMIT, &end, 0, &BELOW));
    effectSpawn(EFFECT_EXPLOSION, &end, EXPLOSION, &BELOW);
    setBodyOn(transformer.body.body, false);
    setBodyOn(transformer.blast.body, true);
    worldCoordPlaySound(&end, SOUND_TRANSFORMER_BURSTS);
}

void _hang(Enemy* enemy, Task* task, Transformer& transformer, Work& ostrane) {
    // Once he is beaten, a transformer that still hangs is finished without a burst, and can't be
    // shot any more.
    if (ostrane.isBeaten) {
        transformer.status = STATUS_STOPPED;
        transformer.state = TRANSFORMER_IS_DONE;
        return;
    }
    _offer(enemy);
    setBodyOn(transformer.body.body, true);
    // Ostrane counts transformers from 1, so his 1 means number 0 here, and neither 0 nor -1
    // matches one. The mark alone isn't enough: the blow must also have been struck.
    const bool isSlashed = transformer.number + 1 == ostrane.slashed && ostrane.hasSlashed;
    if (isSlashed) {
        ostrane.slashed = -1;
    }
    if (isSlashed || _isShot(enemy, transformer.body)) {
        _break(task, transformer);
    }
    // Cleared whether or not it broke. A shot fired while she wasn't aiming would otherwise count
    // as soon as she did.
    worldCollisionClearContacts(transformer.body.contacts);
}

// The handle is dropped only on release. After CABLE_SPARKS_BURSTS_ONLY the effect lives on, and
// has to be reached again when he is beaten or the view changes.
void _endSparks(Transformer& transformer, CableSparks how) {
    _setState(transformer.sparks, how);
    if (how == CABLE_SPARKS_RELEASE) {
        transformer.sparks = {};
    }
}

void _sparkle(const Task* task, Transformer& transformer, const Work& ostrane) {
    constexpr u8 SPARKING[] = {9, 8, 7, 6};
    _hurtOnce(transformer.blast);
    for (const u8 joint : SPARKING) {
        meridaneHelicopterLandingPadDrawLowerSparkLine(&partOf(task, joint));
    }
    // Counts below 1 as spent, not just 0: if the time ran out unseen, this goes from 0 to -1 and
    // ends the sparks in the first frame back in view.
    const bool isSpent = --transformer.sparkFrames < 1;
    if (isSpent || ostrane.isBeaten) {
        transformer.status = STATUS_SPENT;
        transformer.state = TRANSFORMER_IS_DONE;
        setBodyOn(transformer.blast.body, false);
        // If the time is up and he is beaten in the same frame, the first wins; the update then
        // releases the sparks in the next frame.
        _endSparks(transformer, isSpent ? CABLE_SPARKS_BURSTS_ONLY : CABLE_SPARKS_RELEASE);
    }
}

/// Time goes on, and nothing can happen to it.
void _waitUnseen(Task* task, Transformer& transformer) {
    task->extra.tmd->flags = TMD_HIDDEN;
    setBodyOn(transformer.body.body, false);
    setBodyOn(transformer.blast.body, false);
    // Runs in every unseen frame, which does no harm because the handle is empty after the first.
    // Neither the sparks nor the blast come back when the view returns.
    _endSparks(transformer, CABLE_SPARKS_RELEASE);
    // Takes off 1 until it reaches 0 and stays there. The state isn't changed here; _sparkle does
    // that once it is seen again.
    transformer.sparkFrames -= transformer.sparkFrames != 0;
}

void _tell(const Transformer& transformer, Work& ostrane) {
    // The third one's flag also depends on the source, so it leaves its state and status with
    // Ostrane, and the source writes the flag from both. The flags of the others are found by
    // adding the number to the first.
    if (transformer.number == THIRD) {
        ostrane.thirdState = transformer.state;
        ostrane.thirdStatus = transformer.status;
    } else {
        gameFlagSetNibble(GAME_FLAG_MERIDANE_HELIPAD_TRANSFORMER_1_STATE + transformer.number,
                          transformer.status);
    }
}

void _relight(const Task* task) {
    constexpr s32 LIGHTS = 3;
    GfxCoord& root = rootOf(task);
    // The root has to be composed first, since the place for the light is read from the result.
    actorRenderComposeCoord(&root);
    const VECTOR place = {root.workm.t[0], root.workm.t[1], root.workm.t[2], 0};
    worldCoordSetModelLighting(task->extra.tmd, &place, 0, LIGHTS);
}

void _updateTransformer(Enemy* enemy, Task* task) {
    Transformer& transformer = workOf<Transformer>(task);
    const CreatureGate gate = modelGate(task);
    if (gate == CREATURE_PAUSED) {
        _relight(task);
        return;
    }
    // Comes before the check for hidden, so that a hidden transformer can't be aimed at.
    enemy->node.state.parts.flags = WORLD_TARGET_NOT_LOCKABLE;
    if (gate == CREATURE_HIDDEN) {
        return;
    }
    const auto& views = _gPlaces[transformer.number].views;
    if (std::ranges::find(views, viewGetMappedIndex()) == std::end(views)) {
        _waitUnseen(task, transformer);
        // The clip goes on out of view, so a cable that has begun to break isn't found halfway
        // when the view returns.
        transformer.rig.step(_gBlendFrames);
        return;
    }
    // The parent's work is taken to be Ostrane's, so this task has to be his child.
    Work& ostrane = workOf<Work>(task->parent);
    if (transformer.state == TRANSFORMER_HANGS) {
        _hang(enemy, task, transformer, ostrane);
    } else if (transformer.state == TRANSFORMER_SPARKS) {
        _sparkle(task, transformer, ostrane);
    } else if (ostrane.isBeaten) {
        _endSparks(transformer, CABLE_SPARKS_RELEASE);
    }
    // Comes after the state has run, so that a break is remembered in the frame in which it
    // happens.
    _tell(transformer, ostrane);
    transformer.rig.step(_gBlendFrames);
    rootOf(task).composeStamp = 0;
    _relight(task);
}

constexpr EnemyTaskFunc _gTransformerStates[] = {creatureSpawn<Transformer, _beginTransformer>,
                                                 _updateTransformer};

} // namespace

void transformerTask(Task* task) {
    enemyTask<_gTransformerStates>(task);
}

// --- The source

namespace {

// The order is that of the rows in _gFlagValues, and SOURCE_STATES is their number.
enum SourceState : s16 {
    SOURCE_SLEEPS,
    SOURCE_LIES_BARE,
    SOURCE_IS_SHOT,
    SOURCE_FLARES,
    SOURCE_IS_SPENT,
    SOURCE_IS_STOPPED,
    SOURCE_STATES
};

struct Source {
    CreatureBody<1> body, blast;
    KeptEffect flare;
    // Chosen when it is shot, but given to the effect one frame later.
    SourceFlare look;
    SourceState state;
    s16 flareFrames;
};

constexpr u8 VIEW = 10;
constexpr BodySpec _gSource = _shotAt(0, {}, 300);
// Centred 512 above the source with a radius of 512, it reaches from the source's own height to
// 1024 above it.
constexpr BodySpec _gSourceBlast = _burstsAt(0, {0, -512, 0, 0}, 512);

/// As the third transformer's flag remembers both.
constexpr u8 _gFlagValues[SOURCE_STATES][STATUSES] = {{0, 1, 2, 6}, {0, 1, 2, 6}, {0, 4, 4, 6},
                                                      {0, 4, 4, 6}, {0, 5, 5, 6}, {0, 5, 5, 6}};

void _beginSource(Enemy* enemy, Task* task, Source& source) {
    GfxCoord& frame = rootOf(task);
    frame.coord = unturnedAt(-6100, -1110, 380);
    frame.parent = &gGfxViewCoord;
    enemyBegin(enemy, task, _gNoCreature, _target(0, {}));
    linkBody(task, source.body, _gSource);
    linkBody(task, source.blast, _gSourceBlast);
}

/// It throws him back; while the transformer still sparks, it stuns him.
void _shoot(Task* task, Source& source, const Work& ostrane) {
    constexpr s16 FLARES_FOR = 60;
    GfxCoord& frame = rootOf(task);
    source.state = SOURCE_IS_SHOT;
    source.flareFrames = FLARES_FOR;
    effectSpawn(EFFECT_IMPACT_SPARK, &frame, 0, nullptr);
    source.flare = effectKeep(landingPadSpawnEffect(task, EFFECT_05F | EFFECT_WITHOUT_LIMIT, &frame));
    setBodyOn(source.body.body, false);
    setBodyOn(source.blast.body, true);
    // Being late goes by the transformer's state at the moment of the shot. If its sparks end
    // while the source flares, the blast stays the stronger one.
    const bool isLate = ostrane.thirdState == TRANSFORMER_IS_DONE;
    source.look = isLate ? SOURCE_FLARE_RAW_COLOR : SOURCE_FLARE_FLICKERING;
    source.blast.body.key = _blastKey(isLate ? BLAST_THROWS_BACK : BLAST_STUNS);
    worldCoordPlaySound(&frame, SOUND_SOURCE_BURSTS);
}

void _stop(Source& source) {
    source.state = SOURCE_IS_STOPPED;
    setBodyOn(source.blast.body, false);
    _setState(source.flare, SOURCE_FLARE_RELEASE);
    // With the handle emptied, later calls have nothing left to release.
    source.flare = {};
}

void _flare(Source& source, const Work& ostrane) {
    _hurtOnce(source.blast);
    // The frame of SOURCE_IS_SHOT isn't counted, so a flare in view lasts 60 calls of this. As
    // with the sparks, a count that ran out unseen ends here at once.
    if (--source.flareFrames < 1) {
        source.state = SOURCE_IS_SPENT;
        setBodyOn(source.blast.body, false);
        // The handle is kept, as the embers still have to be released when he is beaten.
        _setState(source.flare, SOURCE_FLARE_EMBERS);
    } else if (ostrane.isBeaten) {
        _stop(source);
    }
}

void _runSource(Enemy* enemy, Task* task, Source& source, const Work& ostrane) {
    switch (source.state) {
    case SOURCE_SLEEPS:
        // Waits for the sparks themselves. A third transformer that was stopped without bursting
        // goes straight to done, and the source sleeps on.
        if (ostrane.thirdState == TRANSFORMER_SPARKS) {
            source.state = SOURCE_LIES_BARE;
        }
        break;
    case SOURCE_LIES_BARE:
        _offer(enemy);
        // Turned on in each frame, because _hideSource turns it off whenever the view changes.
        setBodyOn(source.body.body, true);
        if (_isShot(enemy, source.body)) {
            _shoot(task, source, ostrane);
        }
        worldCollisionClearContacts(source.body.contacts);
        break;
    case SOURCE_IS_SHOT:
        // Moves on first, so the look is given to the effect a single time.
        source.state = SOURCE_FLARES;
        _setState(source.flare, source.look);
        _hurtOnce(source.blast);
        break;
    case SOURCE_FLARES:
        _flare(source, ostrane);
        break;
    case SOURCE_IS_SPENT:
        if (ostrane.isBeaten) {
            _stop(source);
        }
        break;
    default:
        break;
    }
}

// The state stays as it is while the flare's time runs on. The flare and the blast are gone for
// good, and only the count is picked up again by _flare.
void _hideSource(Source& source) {
    setBodyOn(source.body.body, false);
    setBodyOn(source.blast.body, false);
    source.flareFrames -= source.flareFrames != 0;
    _setState(source.flare, SOURCE_FLARE_RELEASE);
    source.flare = {};
}

void _updateSource(Enemy* enemy, Task* task) {
    constexpr s32 EMBER_IN = 3; // frames, by chance
    const CreatureGate gate = modelGate(task);
    if (gate == CREATURE_PAUSED) {
        return;
    }
    enemy->node.state.parts.flags = WORLD_TARGET_NOT_LOCKABLE;
    if (gate == CREATURE_HIDDEN) {
        return;
    }
    Source& source = workOf<Source>(task);
    if (viewGetMappedIndex() != VIEW) {
        _hideSource(source);
        return;
    }
    const Work& ostrane = workOf<Work>(task->parent);
    _runSource(enemy, task, source, ostrane);
    // Written in each frame in view, after the source has run, so that the flag holds the state
    // just reached.
    gameFlagSetNibble(GAME_FLAG_MERIDANE_HELIPAD_TRANSFORMER_1_STATE + THIRD,
                      _gFlagValues[source.state][ostrane.thirdStatus]);
    // One frame in three on average, in whatever state the source is, as long as it is in view.
    if (randomNext() % EMBER_IN == 0) {
        effectSpawn(EFFECT_MERIDANE_HELIPAD_EMBER, &rootOf(task), EMBER_DRIFTS, nullptr);
    }
}

constexpr EnemyTaskFunc _gSourceStates[] = {creatureSpawn<Source, _beginSource>, _updateSource};

} // namespace

void sourceTask(Task* task) {
    enemyTask<_gSourceStates>(task);
}

} // namespace landing_pad_ostrane
