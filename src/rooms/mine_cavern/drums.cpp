// The cavern is dark. Four drums of fuel stand in it: one that is shot bursts, and burns from then on, so
// that less and less of the dark is left.
#include "gameplay/collision/collision.h"
#include "gameplay/combat/damage.h"
#include "gameplay/effects/effect.h"
#include "gameplay/effects/effect_cells.h"
#include "gameplay/effects/effect_draw.h"
#include "gameplay/effects/effect_motion.h"
#include "gameplay/heroine/player_actor.h"
#include "gameplay/light/lights.h"
#include "gameplay/sounds/placed_sound.h"
#include "gameplay/views/view.h"
#include "main/memory/gameflags.h"
#include "main/memory/random.h"
#include "main/memory/story_flags.h"
#include "main/saves/savedata.h"
#include "main/sound/sound.h"
#include "main/tasks/session.h"
#include "main/tasks/task.h"
#include "main/tasks/task_rows.h"
#include "port/assets/asset_rows.h"
#include "rooms/kit/lights/glows.h"
#include "rooms/mine_cavern/mine_cavern.h"
#include "shared/kit/creature.h"
#include "shared/moves/contact.h"

#include <algorithm>
#include <bit>
#include <cstdio>
#include <iterator>

using namespace mine_cavern;

namespace {

// A drum's number is its index in the tables of places, views and sounds below, its spawn
// argument, and its bit in the saved flag. The flag is a nibble, so there is no room for a fifth.
constexpr s32 DRUMS = 4;
constexpr VECTOR _gDrumPlaces[DRUMS] = {
    {4550, 0, 310, 0}, {13670, 0, 330, 0}, {4340, 0, 8710, 0}, {13650, 0, 8710, 0}};

CY_MODEL_FLAT("mine_cavern_model_10F60", _gDrumModel, 1);
CY_MODEL_FLAT("mine_cavern_model_11244", _gBurstDrumModel, 1);

// One bit for each drum: 5, binary 0101, means that drums 0 and 2 have burst.
s32 _burstDrums() {
    return gameFlagGetNibble(GAME_FLAG_MINE_CAVERN_TARGETS_DESTROYED);
}

// --- A whole drum

enum DrumState : s32 { DRUM_APPEARS, DRUM_STANDS, DRUM_IS_HIT, DRUM_BURSTS, DRUM_IS_GONE };

// A drum's own memory, which workOf hands back in the later states. It exists once _standUp has
// allocated it.
struct Drum {
    ModelLight light;
    CreatureBody<4> body;
    u16 frame; // since it burst
};

constexpr DamageAttack _gAttacks[] = {{18}};
// With 30 points a drum bursts at one hit of 30, at two of 15 or at three of 10, by the table
// below.
constexpr EnemyParams _gParams = {.attacks = _gAttacks, .hpMax = 30};
constexpr VECTOR3 MIDDLE = {0, -800, 0};
constexpr BodySpec _gDrumBody = {.list = WORLD_COLLISION_LIST_ENEMY_BODIES,
                                 .pos = {0, MIDDLE.vy, 0, 0},
                                 .radius = 256,
                                 .key = WORLD_COLLISION_KIND_HAZARD << 16,
                                 .flags = WORLD_COLLISION_BODY_PAIR_ENABLED};
constexpr s32 SOUND_BURSTS = 0x54020014;

/// By the row of the attack. Whatever comes after these does nothing to a drum.
constexpr u8 _gDamageByAttackRow[] = {0, 2, 2, 2, 0, 0, 0,  10, 10, 10, 30, 30, 30, 10, 30, 15, 2, 0,
                                      0, 0, 0, 0, 0, 0, 30, 30, 30, 30, 10, 1,  30, 30, 30, 0,  0, 0};

// Used by the whole drum and by its remains, so both stand in the same spot. The stamp is zeroed
// after the place has changed, so that the matrix is composed anew.
void _place(Task* task) {
    const VECTOR& place = _gDrumPlaces[task->spawnArg1.value];
    GfxCoord& root = rootOf(task);
    root.parent = &gGfxViewCoord;
    placeAt(root.coord, place);
    root.composeStamp = 0;
}

void _standUp(Enemy* enemy, Task* task) {
    Drum* const drum = enemyAllocWork<Drum>(enemy, task);
    // Without work memory there is no body to link, so nothing else is set up and the state
    // doesn't move on.
    if (!drum) {
        return;
    }
    _place(task);
    linkBody(task, drum->body, _gDrumBody);
    enemyBegin(enemy, task, _gParams,
               {.middle = MIDDLE,
                .contacts = drum->body.contacts,
                .lockState = WORLD_TARGET_NOT_LOCKABLE,
                .isOutOfBattle = true});
    relight(enemy, task);
    task->state = DRUM_STANDS;
}

/// Powers do nothing to it.
const WorldCollisionContact* _findHit(const Drum& drum) {
    // Hits count only in the two variants with a fight. In the others _stand still clears the
    // contacts, so none is kept for later.
    const WorldCollisionContact* const hit = isFightsVariant() ? findAttack(drum.body) : nullptr;
    return hit && !(hit->key & DAMAGE_PLAYER_ATTACK_ATTACHMENT) ? hit : nullptr;
}

// Takes the damage from the table by the row in the key: row 10 costs 30 and bursts a drum at
// once, row 7 costs 10. A row past the table's end costs 0.
void _takeHit(Enemy* enemy, const Task* task, s32 key) {
    const u32 row = static_cast<u32>(key) & DAMAGE_PLAYER_ATTACK_ROW_MASK;
    const s32 damage = row < std::size(_gDamageByAttackRow) ? _gDamageByAttackRow[row] : 0;
    // The distance is needed for the next call alone. The table's damage doesn't change with
    // range.
    const s32 distance = groundDistanceToHer(rootOf(task));
    damageComputePlayerAttack(static_cast<u32>(key), static_cast<u32>(distance), 0, 0); // for its draw alone
    // This may go below 0, such as 10 - 30 = -20, which is why _stand asks for hp <= 0.
    enemy->hp = static_cast<s16>(enemy->hp - damage);
    worldTargetAddReadoutAmount(&enemy->node, damage, 0);
}

void _stand(Enemy* enemy, Task* task) {
    constexpr s32 REACH = 6000;
    // While the gate is shut nothing below runs: no light, no hit, and no clearing of contacts.
    if (modelGate(task) != CREATURE_RUNS) {
        return;
    }
    Drum& drum = workOf<Drum>(task);
    GfxCoord& root = rootOf(task);
    const bool isNear = groundDistanceToHer(root) < REACH;
    // Set anew in each running frame, so the lock is lost as soon as she walks off or the battle
    // ends.
    setLockable(enemy, isNear && sceneIsBattleActive() && isFightsVariant());
    root.composeStamp = 0;
    relight(enemy, task);
    if (const WorldCollisionContact* const hit = _findHit(drum)) {
        _takeHit(enemy, task, hit->key);
        if (enemy->hp <= 0) {
            // Adds this drum's bit and keeps the others: 1 | 1 << 2 = 5. The remains and the fire
            // go by this flag, so both can appear before the explosion has begun.
            gameFlagSetNibble(GAME_FLAG_MINE_CAVERN_TARGETS_DESTROYED,
                              _burstDrums() | 1 << task->spawnArg1.value);
            // The whole model goes as the flag is set, because the remains show themselves in the
            // same place from then on.
            task->extra.tmd->flags = TMD_HIDDEN;
            // The halved depth stands where _hearFire passes an attenuation, so the burst is
            // damped less than its distance would ask.
            sndEvtRequestScriptStart(SOUND_BURSTS, worldCoordGetOriginAudioPan(&root),
                                     worldCoordGetOriginAudioDepth(&root) / 2);
            task->state = DRUM_IS_HIT;
        }
    }
    // Contacts are dropped at the end of the frame, hit or not, so that one shot isn't counted
    // again in the next.
    worldCollisionClearContacts(drum.body.contacts);
}

// The state between the hit and the explosion. It takes the drum out of targeting and collision,
// so nothing can hit it again. Her way stays blocked, since the remains have a body of their own.
void _retire(Enemy* enemy, Task* task) {
    setLockable(enemy, false);
    worldCollisionUnlinkBody(&workOf<Drum>(task).body.body);
    task->state = DRUM_BURSTS;
}

/// What flies off near it is the blizzard chaser's matter: it watches the flag.
void _burst(Enemy*, Task* task) {
    constexpr s32 FIREBALL = 0x1001200, RISES = 0x1000580, CLOUD = 0x1002500;
    constexpr u16 LAST_FRAME = 59;
    GfxCoord& root = rootOf(task);
    // The counter is read before it is raised, so the first call sees frame 0.
    const u16 frame = workOf<Drum>(task).frame++;
    task->extra.tmd->flags = TMD_HIDDEN;
    if (frame == 0) {
        std::puts("BOMB1");
        // Lifts the root to where the explosion should be. The remains have their own root and
        // stay on the ground.
        root.coord.t[1] = -600;
        root.composeStamp = 0;
        // Composed at once, so that the root's matrix already has the new height when the effect
        // is spawned on it.
        actorRenderComposeCoord(&root);
        effectSpawn(EFFECT_EXPLOSION, &root, FIREBALL, nullptr);
    } else if (frame == 1) {
        std::puts("BOMB2");
        // The spawn may give nothing, and then there is no effect to set moving.
        if (EffectWork* const fire = effectSpawn(EFFECT_EXPLOSION, &root, RISES, nullptr)) {
            fire->move = {0, -10, 0, 0};
        }
    } else if (frame == 2 || frame == 4) {
        effectSpawn(EFFECT_EXPLOSION, &root, CLOUD, nullptr);
    } else if (frame == LAST_FRAME) {
        // The drum's task lasts until here, though nothing of it is seen, because the effects were
        // given its root.
        task->state = DRUM_IS_GONE;
    }
}

// Indexed by the task's state, so the order has to be that of DrumState.
constexpr EnemyTaskFunc _gDrumStates[] = {_standUp, _stand, _retire, _burst, enemyDestroy};

// --- What is left of a burst one. It is there from the beginning, and keeps her from walking through either.
// The beast doesn't care.

struct Remains {
    ModelLight light;
    CreatureBody<1> body;
};
// Linked from the start, beside the body of a whole drum, and a little wider than it: 300 against
// 256.
constexpr BodySpec _gSolidBody = {.list = WORLD_COLLISION_LIST_ENEMY_BODIES,
                                  .pos = {0, -300, 0, 0},
                                  .radius = 300,
                                  .key = WORLD_COLLISION_KIND_ENEMY << 16 | 3,
                                  .flags = WORLD_COLLISION_BODY_PAIR_ENABLED};

void _beginRemains(Enemy* enemy, Task* task) {
    if (Remains* const remains = enemyAllocWork<Remains>(enemy, task)) {
        _place(task);
        linkBody(task, remains->body, _gSolidBody);
        task->state = 1;
    }
}
void _runRemains(Enemy* enemy, Task* task) {
    rootOf(task).composeStamp = 0;
    relight(enemy, task);
    // Read from the flag in each frame, so the remains appear without a word from the drum's task,
    // and are there again when she comes back.
    task->extra.tmd->flags = isDrumBurst(task->spawnArg1.value) ? 0 : TMD_HIDDEN;
    // Nothing here looks at the contacts. They are only kept from piling up.
    worldCollisionClearContacts(workOf<Remains>(task).body.contacts);
}
constexpr EnemyTaskFunc _gRemainsStates[] = {_beginRemains, _runRemains};

// Picks the row of _gDrumTaskDescs, so the two must keep the same order.
enum DrumRow : s32 { ROW_DRUM, ROW_REMAINS };
TaskDesc _gDrumTaskDescs[] = {
    taskRowWithModel(TASK_PRIORITY_CREATURE, enemyTask<_gDrumStates>, &_gDrumModel),
    taskRowWithModel(TASK_PRIORITY_CREATURE, enemyTask<_gRemainsStates>, &_gBurstDrumModel),
};

// --- Lamps in the dark, and fires. What they are like depends on how many drums have burst.

constexpr u8 _gDarknessColors[DRUMS + 1][3] = {
    {30, 30, 30}, {25, 25, 25}, {17, 21, 22}, {7, 15, 16}, {0, 9, 11}};

constexpr SVECTOR _gLampPlaces[] = {
    {200, -2060, 5160, 0},  {9000, -2040, 8710, 0}, {17760, -2060, 5000, 0},
    {14000, -2060, 290, 0}, {4550, -2090, 280, 0},  {6910, -2780, 3700, 0},
};
constexpr s32 LAMP_OUT_OF_VIEW_4 = 3;
// By the number of burst drums, 0 to 4, hence one entry more than there are drums. Lamps and fires
// both glow smaller as the cavern gets lighter.
constexpr s32 _gLampSizes[DRUMS + 1] = {1064, 1064, 960, 200, 128};
constexpr u8 LAMP_COLOR[3] = {48, 32, 0};

constexpr SVECTOR _gFirePlaces[DRUMS] = {
    {4550, -700, 340, 0}, {13670, -800, 330, 0}, {4340, -800, 8710, 0}, {13650, -800, 8710, 0}};
constexpr ViewSet _gFireViews[DRUMS] = {viewSet(4, 5, 18, 19, 22, 23, 24, 25), viewSet(2, 3),
                                        viewSet(6, 16, 21), viewSet(7, 8, 17, 20)};
constexpr s32 _gFireSizes[DRUMS + 1] = {1920, 1920, 1280, 640, 512};
constexpr u8 FIRE_COLOR[3] = {42, 25, 0};

/// Flickers. Where it can't be seen it draws no random number either.
void _glow(const SVECTOR& at, s32 size, s32 flicker, const u8* rgb) {
    constexpr s32 AT_DEPTH_1 = 88;
    EffectPoint place;
    if (effectProject(gGfxViewCoord.workm, &at, &place)) {
        // Size falls with depth. A fire of 1920 at depth 4000 gives 1920 * 88 / 4000 = 42, and
        // with the full flicker of 127 it gives 45. The flicker is a bit mask, so it has to be one
        // less than a power of two.
        glowAddDisc(place, (size + (randomNext() & flicker)) * AT_DEPTH_1 / place.depth, rgb);
    }
}

void _lightLamps(s32 burst, u8 view) {
    constexpr s32 FLICKER = 15;
    for (s32 lamp = 0; lamp != static_cast<s32>(std::size(_gLampPlaces)); lamp++) {
        if (lamp != LAMP_OUT_OF_VIEW_4 || view != 4) {
            _glow(_gLampPlaces[lamp], _gLampSizes[burst], FLICKER, LAMP_COLOR);
        }
    }
}

// --- How far away each fire is heard, by view

struct FireHeard {
    s32 sound;
    struct {
        ViewSet views;
        // Passed on to the sound as it is. For drum 0 it is 32 in view 18 and 13 in view 19, so
        // the fire is louder in view 19.
        s32 attenuation;
    } from[5];
};
constexpr FireHeard _gFiresHeard[DRUMS] = {
    {0x5402000F,
     {{viewSet(3, 4, 5, 25), 89},
      {viewSet(18), 32},
      {viewSet(19), 13},
      {viewSet(21, 22), 51},
      {viewSet(23, 24), 64}}},
    {0x5402000E, {{viewSet(2), 64}, {viewSet(3, 20), 51}, {viewSet(4), 32}, {viewSet(22), 89}}},
    {0x54020010,
     {{viewSet(5, 6, 25), 51},
      {viewSet(7, 16), 70},
      {viewSet(8, 21), 89},
      {viewSet(14, 15, 17), 32},
      {viewSet(23, 24), 64}}},
    {0x54020011, {{viewSet(2), 64}, {viewSet(6, 20), 70}, {viewSet(7), 51}, {viewSet(8), 32}}},
};

// Finds the row for this view and sets the fire's sound by it. A view in no row, such as 9, stops
// the sound.
void _hearFire(s32 drum, const GfxCoord& fire, u8 view) {
    const auto& [sound, from] = _gFiresHeard[drum];
    const auto* const heard =
        std::ranges::find_if(from, [view](const auto& row) { return hasView(row.views, view); });
    if (heard == std::end(from)) {
        sndEvtRequestScriptStop(sound, 1);
        return;
    }
    const s32 pan = worldCoordGetOriginAudioPan(&fire);
    // Started only if it isn't playing yet, so that a change of view alters the mix and doesn't
    // begin the sound again.
    if (!sndScriptHasActiveId(sound)) {
        sndEvtRequestScriptStart(sound, pan, heard->attenuation);
    }
    sndEvtRequestScriptMix(sound, pan, heard->attenuation);
}

// --- It burns

s16 _gTicks; // while nobody holds the room's actors
u8 _gViewBefore;
// Last frame's flag, kept so that _burn can tell when another drum has burst.
s32 _gBurstBefore;

void _throwSpark(const SVECTOR& fire) {
    constexpr u32 LOOK = 0x800004FF;
    // Moves a coordinate by -64 to 63. The three calls stand in separate steps or inside braces,
    // so the random numbers go to x, y and z in that order.
    const auto near = [](s16 middle) { return static_cast<s16>(middle + (randomNext() & 127) - 64); };
    const s16 x = near(fire.vx), y = near(fire.vy);
    const SVECTOR at = {x, y, near(fire.vz), 0};
    effectSpawn(EFFECT_ADDITIVE_PUFF, nullptr, LOOK, &at);
}

void _burn(s32 drum, s32 burst, u8 view, bool isRunning) {
    constexpr s32 FIRST_LIGHT = 4, FLICKER = 127, SPARKS_EACH = 9;
    constexpr s16 RED = 6016, OTHERS = 2048;
    constexpr s32 INNER = 950, OUTER = 2710, FARTHER = 2047;
    const SVECTOR& at = _gFirePlaces[drum];
    // An unturned matrix, in which 4096 stands for 1, at the fire's place.
    GfxCoord fire = {.coord = {.m = {{4096, 0, 0}, {0, 4096, 0}, {0, 0, 4096}}, .t = {at.vx, at.vy, at.vz}},
                     .parent = &gGfxViewCoord};
    actorRenderComposeCoord(&fire);
    // Drums 0 to 3 take the lights 4 to 7. The outer reach changes with each call, from 2710 to
    // 4757. The light is set in every view, even where the fire itself can't be seen.
    effectLightRoom(FIRST_LIGHT + drum, &fire, 2,
                    {RED, OTHERS, OTHERS, INNER, OUTER + (randomNext() & FARTHER)});
    // The sound needs new orders only when the view or the set of burst drums has changed.
    // placeDrums zeroes the old value, so fires that burn from an earlier visit are heard from the
    // first frame.
    if (gGameSession->viewReady == 1 || _burstDrums() != _gBurstBefore) {
        _hearFire(drum, fire, view);
    }
    if (!hasView(_gFireViews[drum], view)) {
        return;
    }
    _glow(at, _gFireSizes[burst], FLICKER, FIRE_COLOR);
    // A spark every ninth tick, and one at once when the view changes. Without isRunning, a tick
    // count that stopped at a multiple of 9 would throw one in every frame of a pause.
    if (isRunning && (_gTicks % SPARKS_EACH == 0 || _gViewBefore != view)) {
        _throwSpark(at);
    }
}

constexpr s8 DEMO_WITHOUT_DRUMS = 3;

} // namespace

bool mine_cavern::isDrumBurst(s32 drum) {
    // Shifts first and masks afterwards. With the flag at 5, drum 2 gives 1 and drum 1 gives 0.
    return _burstDrums() >> drum & 1;
}

void mine_cavern::placeDrums() {
    // These outlast a visit to the room. View 0 differs from any that the room numbers, so the
    // first frame counts as a change of view.
    _gTicks = 0;
    _gViewBefore = 0;
    _gBurstBefore = 0;
    if (gMcSaveData[0].state.demoScene == DEMO_WITHOUT_DRUMS || !gameGetTaskSlot(GAME_TASK_SLOT_SCENE)) {
        return; // the scene's task holds them
    }
    for (s32 drum = 0; drum != DRUMS; drum++) {
        // A burst drum isn't put up again, but its remains are spawned in either case and decide
        // for themselves whether to show.
        if (!isDrumBurst(drum)) {
            enemySpawnFromTable(_gDrumTaskDescs, ROW_DRUM, drum, nullptr);
        }
        enemySpawnFromTable(_gDrumTaskDescs, ROW_REMAINS, drum, nullptr);
    }
}

void mine_cavern::lightDrums() {
    if (gMcSaveData[0].state.demoScene == DEMO_WITHOUT_DRUMS) {
        return;
    }
    const u8 view = static_cast<u8>(viewGetMappedIndex());
    // Gives 0 to 4, which fits the tables of DRUMS + 1 rows: a flag of 5 gives 2.
    const s32 burst = std::popcount(static_cast<u32>(_burstDrums() & 15));
    const bool isRunning = gSceneCombatState.actorControl == SCENE_COMBAT_ACTORS_RUNNING;
    // The color is taken away from the picture. It goes from 30, 30, 30 with no drum burst to 0,
    // 9, 11 with four, so the room gets lighter and warmer.
    effectDrawScreenTint(_gDarknessColors[burst], BLEND_SUBTRACT);
    // Has to come before the glows, which project through this matrix.
    actorRenderComposeCoord(&gGfxViewCoord);
    _lightLamps(burst, view);
    for (s32 drum = 0; drum != DRUMS; drum++) {
        // After that chapter the fires are out, but the burst drums still count for the darkness
        // and for the size of the lamps.
        const bool hasBurntOut = gameFlagGetNibble(GAME_FLAG_STORY_CHAPTER) > CHAPTER_SHELTER;
        if (isDrumBurst(drum) && !hasBurntOut) {
            _burn(drum, burst, view, isRunning);
        }
    }
    // Stands still during a pause. It may wrap round to negative numbers, which the test for a
    // multiple of 9 bears.
    _gTicks = static_cast<s16>(_gTicks + isRunning);
    // Stored after the loop, since _burn compares with the values of the frame before.
    _gViewBefore = view;
    _gBurstBefore = _burstDrums();
}
