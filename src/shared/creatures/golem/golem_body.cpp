// What all golems have in common: floors, light, and how they are felled.
#include "shared/creatures/golem/golem_body.h"

#include "gameplay/collision/geometry.h"
#include "gameplay/combat/damage.h"
#include "gameplay/effects/effect.h"
#include "gameplay/effects/effect_draw.h"
#include "main/disc/cdqueue.h"
#include "main/memory/random.h"
#include "main/models/gfx.h"
#include "main/tasks/session.h"
#include "shared/clips/cues.h"
#include "shared/kit/joints.h"
#include "shared/kit/relight_at.h"
#include "shared/moves/standing_bodies.h"
#include "vantic/libgte.h"

#include <algorithm>

namespace golem {

namespace {

// --- Floors on which its steps are heard

struct FloorAreas {
    u8 stage, floor;
    u8 areas[9]; // zeroes fill it up: no area has that number
};
constexpr FloorAreas _gFloors[] = {
    {1, 2, {4, 9, 11}},
    {2, 2, {29}},
    {2, 4, {2, 5, 15}},
    {3, 4, {1, 5, 15, 26, 38}},
    {4, 1, {10, 12, 24, 25, 28, 30, 35}},
    {4, 2, {11, 15, 17, 32, 33, 34, 43, 44}},
    {4, 3, {9, 14, 19, 27}},
    {4, 4, {1, 2}},
    {5, 1, {27}},
    {5, 2, {2, 3, 5, 10, 13, 14, 16, 19, 21}},
    {5, 4, {11, 18, 32}},
};

// Gives the row of GolemFloor for the room. A stage can have several rows, so a miss goes on to
// the next: stage 4, area 17 passes floor 1 and is found at floor 2. What no row names is floor 0.
u8 _floorHere() {
    const GameLocationKey& here = gGameSession->location;
    for (const FloorAreas& row : _gFloors) {
        // Area 0 must be kept out, or it would match the zeroes that fill up the shorter rows.
        if (row.stage == here.stage && here.area &&
            std::ranges::find(row.areas, here.area) != std::end(row.areas)) {
            return row.floor;
        }
    }
    return 0;
}

// The floor picks the file within the group, the module's number its hundreds. There is no such
// file to ask for on floor 0, so the caller tests that first.
void _loadFloorSounds(const GolemBody& golem) {
    const FsFileLoadKey key = {.fileIndex = golem.floor, .fileGroup = golem.traits->floorFiles};
    const CdCmdFileLoadArgs args = {.fileIdHundreds = golem.traits->number};
    cdCmdEnqueue(CD_CMD_LOAD_FILE, &key, &args);
}

// --- Its bodies

constexpr BodySpec _gHurt = {.list = WORLD_COLLISION_LIST_ENEMY_BODIES,
                             .frame = GOLEM_CHEST,
                             .flags = WORLD_COLLISION_BODY_PAIR_ENABLED};

// --- How it falls and lies. Times are frames of its clip.

struct Fall {
    s16 knees, lands, ends;
    s16 jerks; // when it is hit there
    s16 hitAt; // its chest's middle then
};
// By GolemPose; the row of one that stands is never read for a fall. Only the fall on its back has
// a frame for the knees.
constexpr Fall _gFalls[GOLEM_POSES] = {
    {},
    {.knees = 20, .lands = 44, .ends = 66, .jerks = 16, .hitAt = -167},
    {.lands = 25, .ends = 49, .jerks = 22, .hitAt = 265},
};
constexpr u16 LYING_RADIUS = 350;
constexpr s16 WRITHING_FRAMES = 10;

/// From now on walls stop its chest, which lies where it falls.
void _fall(const Enemy* enemy, GolemBody& golem) {
    // Set first, since the clip and the chest's middle below are looked up by it.
    golem.pose = golem.hitFromAhead ? GOLEM_ON_FACE : GOLEM_ON_BACK;
    // Remembered for the whole fall: _isDown and golemLie both go by it when the clip comes to its
    // end.
    golem.diesFalling = enemy->hp <= 0;
    golem.lyingStep = GOLEM_FALLS;
    golem.rig.clip = golem.traits->lying[golem.pose].fall;
    golem.gait.stand();
    golem.hurt.body.pos.vz = _gFalls[golem.pose].hitAt;
    golem.hurt.body.radius = LYING_RADIUS;
    // The two bodies change places here: the chest is now tested against the walls and the ground
    // body no longer is. golemGiveWay handles both each time, so it needs no case for one that
    // lies.
    golem.hurt.body.flags |= WORLD_COLLISION_BODY_GRID_ENABLED;
    golem.ground.body.flags &= static_cast<u16>(~WORLD_COLLISION_BODY_GRID_ENABLED);
}

void _rest(GolemBody& golem) {
    golem.rig.clip = golem.traits->lying[golem.pose].lie;
    golem.lyingStep = GOLEM_LIES;
    // From 0 to 63 frames. golemLie counts down before it tests, so 0 and 1 both end in the next
    // frame.
    golem.lyingTimer = static_cast<s16>(randomNext() & 63);
}

/// Whether it has come down. One that dies as it falls is a frame earlier, and takes no random number.
bool _isDown(const Enemy* enemy, const Task* task, GolemBody& golem) {
    const Fall& fall = _gFalls[golem.pose];
    const GolemFloor& sounds = (*golem.traits->floors)[golem.floor];
    const s16 frame = golem.rig.frame;
    // Set in each frame of the fall, so that golemWalk adds no drop of its own to the clip.
    golem.isOnGround = true;
    if (frame == fall.lands) {
        golemSound(enemy, golem, sounds.lands, rootOf(task));
    } else if (fall.knees && frame == fall.knees) {
        golemSound(enemy, golem, sounds.knees, rootOf(task));
    }
    // The flag counts as 1: on its back it is down at frame 66, or at 65 if it dies.
    return frame >= fall.ends - golem.diesFalling;
}

} // namespace

// Needs `traits` to be set already. The spec is copied because its key and radius differ from
// golem to golem.
void golemBodyBegin(const Task* task, GolemBody& golem) {
    const GolemTraits& traits = *golem.traits;
    BodySpec hurt = _gHurt;
    // The kind lies in the upper 16 bits of the key, the golem's body number in the lower ones.
    hurt.key = WORLD_COLLISION_KIND_ENEMY << 16 | traits.bodyId();
    hurt.radius = traits.chestRadius;
    linkBody(task, golem.hurt, hurt);
    linkBody(task, golem.ground, standingGrid(traits.groundRadius, 0));
    // The first golemGiveWay then compares with where it really stands, not with zeroes.
    golem.gait.previousPosition = placeOf(rootOf(task).coord);
    golem.floor = _floorHere();
    if (golem.floor) {
        _loadFloorSounds(golem);
    }
}

void golemSound(const Enemy* enemy, const GolemBody& golem, s32 number, const GfxCoord& from) {
    if (number) {
        enemySound(enemy, golemSoundId(*golem.traits, number), from);
    }
}

void golemStepSounds(const Enemy* enemy, const Task* task, GolemBody& golem) {
    // Floor 0 must stop here: golemSoundId makes an id other than 0 even of sound 0, and these
    // cues don't pass through golemSound.
    if (golem.floor) {
        const GolemFloor& sounds = (*golem.traits->floors)[golem.floor];
        playFloorCues(enemy, task,
                      {.cue1 = golemSoundId(*golem.traits, sounds.rightStep),
                       .cue2 = golemSoundId(*golem.traits, sounds.leftStep)},
                      golem.rig.context, golem.stepMarks);
    }
}

void golemGiveWay(const Task* task, GolemBody& golem) {
    GfxCoord& root = rootOf(task);
    settleOnGrid(root, golem.ground, golem.gait.previousPosition);
    keepOffWalls(root, golem.hurt, golem.gait.previousPosition);
}

void golemWalk(const Task* task, GolemBody& golem) {
    walk(rootOf(task), golem.gait, golem.isOnGround ? 0 : GROUND_FALL);
}

void golemRelight(Enemy* enemy, Task* task, GolemJoint trunk) {
    constexpr s16 SHADE = 128;
    // The root is composed before light and shadow ask where the trunk is.
    actorRenderComposeCoord(&rootOf(task));
    relightAt(enemy, partOf(task, trunk));
    golemCastShadow(task, SHADE, trunk);
}

void golemCastShadow(const Task* task, s16 shade, GolemJoint trunk) {
    constexpr s32 SIZE = 768;
    const VECTOR3 place = jointPlace(partOf(task, trunk));
    // Beneath the trunk, but at the root's height: when the body falls away from its root the
    // shadow goes along and stays on the floor.
    const VECTOR below =
        collision::toView(gGfxViewCoord.workm, {place.vx, rootOf(task).coord.t[1], place.vz, 0});
    const VECTOR3 shadow = {below.vx, below.vy, below.vz};
    effectDrawGroundShadow(&shadow, SIZE, shade);
}

void golemMultiplyHit(const Enemy* enemy, const Task* task, CreatureHit& hit) {
    GfxCoord& chest = partOf(task, GOLEM_CHEST);
    const bool isPiercing = hit.reaction == DAMAGE_PLAYER_REACTION_PIERCING;
    if (isPiercing) {
        multiplyHit(hit, 2, HIT_FLASH_WEAKNESS, &chest);
    }
    // The roll works on a hit that may be doubled already: 30 that pierces enters it as 60. It
    // then gets no flash of its own, as the one for a weakness has been given.
    rollCriticalHit(enemy, hit, &chest, {.flash = isPiercing ? HIT_FLASH_NONE : HIT_FLASH_CRITICAL});
}

void golemLookAtHer(const Task* task) {
    constexpr s32 ABOVE_HER = 1536, SIDEWAYS = 1024, UP = 768, AHEAD = 512; // it is so tall
    GfxCoord& head = partOf(task, GOLEM_HEAD);
    const VECTOR3 eyes = jointPlace(head), her = playerActorPlace();
    // Y grows downwards, so taking off ABOVE_HER aims at a point over her place.
    const VECTOR way = {her.vx - eyes.vx, her.vy - ABOVE_HER - eyes.vy, her.vz - eyes.vz, 0};
    VECTOR ahead;
    // The transposed rotation is the inverse one: it turns the way from the room's axes into those
    // of the golem's body, in which the limits below are meant.
    ApplyTransposeMatrixLV(&rootOf(task).coord, &way, &ahead);
    ahead.vx = std::clamp(ahead.vx, -SIDEWAYS, SIDEWAYS);
    ahead.vy = std::clamp(ahead.vy, -UP, UP);
    // Never less than 512 ahead, so the head can't look back when she is behind. With 1024 to the
    // side that is at most about 63 degrees.
    ahead.vz = std::max(ahead.vz, AHEAD);
    gfxBuildDirectionRotation(&ahead, &head.coord, 0);
    head.composeStamp = 0;
}

void golemSpark(const Task* task, s32 size) {
    const SVECTOR above = {0, static_cast<s16>(-(randomNext() & 511)), 0, 0};
    effectSpawn(EFFECT_FLASH_BURST, &partOf(task, GOLEM_CHEST), size, &above);
}

// Only notes what is to come; the next golemLie acts on it. Don't call it while isFalling() is
// true: the pose is set by then, so the fall would be cut short by a hit on the ground.
void golemLieDown(GolemBody& golem) {
    golem.lyingStep = golem.pose == GOLEM_STANDS ? GOLEM_GOES_DOWN : GOLEM_IS_HIT;
}

bool golemLie(const Enemy* enemy, const Task* task, GolemBody& golem) {
    // While it still stands this is the empty row. GOLEM_GOES_DOWN must not use it; _fall looks up
    // its own once the pose is set.
    const GolemLyingClips& clips = golem.traits->lying[golem.pose];
    switch (golem.lyingStep) {
    case GOLEM_GOES_DOWN:
        _fall(enemy, golem);
        return true;
    case GOLEM_FALLS:
        if (!_isDown(enemy, task, golem)) {
            return true;
        }
        // One that was dead when it began to fall gets no clip for lying here, as the corpse takes
        // it over.
        if (!golem.diesFalling) {
            _rest(golem);
        }
        return enemy->hp > 0;
    case GOLEM_LIES:
        if (--golem.lyingTimer <= 0) {
            golem.rig.clip = clips.writhe;
            golem.lyingStep = GOLEM_WRITHES;
            golem.lyingTimer = WRITHING_FRAMES;
        }
        return true;
    case GOLEM_WRITHES:
        if (--golem.lyingTimer <= 0) {
            _rest(golem);
        }
        return true;
    // Takes a frame of its own, since the next step reads `rig.frame`, which until the clip has
    // ticked still belongs to the clip before.
    case GOLEM_IS_HIT:
        golem.rig.clip = clips.hit;
        golem.lyingStep = GOLEM_JERKS;
        return true;
    default:
        // The jerk plays up to frame 16 on its back, or 22 on its face, even after a deadly hit.
        // Only then is false given.
        if (golem.rig.frame < _gFalls[golem.pose].jerks) {
            return true;
        }
        if (enemy->hp > 0) {
            _rest(golem);
        }
        return enemy->hp > 0;
    }
}

void golemTakeCorpsePose(GolemBody& golem, s32 savedPose) {
    golem.pose = savedPose == GOLEM_ON_FACE ? GOLEM_ON_FACE : GOLEM_ON_BACK;
    golem.rig.clip = golem.traits->lying[golem.pose].lie;
}

void golemBeginAsCorpse(const Enemy* enemy, const Task* task, GolemBody& golem, AnimationSet* const* clips) {
    // The pose comes first, because it chooses the clip with which the rig starts. Its bodies are
    // not linked here, and an old corpse makes golemLieDead neither spark nor leave the battle
    // again.
    golemTakeCorpsePose(golem, enemy->spawnState);
    golem.rig.start(clips, task, golem.rig.clip);
    golem.corpse = GOLEM_CORPSE_IS_OLD;
}

} // namespace golem
