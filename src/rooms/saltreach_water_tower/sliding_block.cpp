/*
 * Moves a block along z between 0 and 1800, a frame at a time. slide() only names the direction;
 * slidingBlockRun then takes it 20 further a frame, lets it tremble for 60 at the end, and place()
 * brings it to rest. The position is worked out anew from HOME each frame, so the trembling
 * doesn't add up.
 */
#include "rooms/saltreach_water_tower/sliding_block.h"

#include "gameplay/combat/combat.h"
#include "gameplay/effects/effect.h"
#include "main/models/gfx.h"
#include "main/tasks/session.h"
#include "rooms/kit/things/scenery.h"
#include "shared/kit/creature.h"

#include <iterator>

namespace {

constexpr VECTOR HOME = {3100, 0, 0, 0};
constexpr s16 WAY = 1800, SPEED = 20, SETTLES = 60;

/// While a scene holds all actors, dust stays where it rises, and would pile up to a glow.
void _raiseDust(GfxCoord& root, SlidingBlock& block) {
    if (gSceneCombatState.actorControl == SCENE_COMBAT_ACTORS_PAUSED) {
        return;
    }
    constexpr s16 ALONG_IT[] = {400, 1000, -400, -200, 0, -600, 200, 800, -1000, -800, 600};
    constexpr u32 LOOK = 0x80002300;
    const SVECTOR at = {ALONG_IT[block.dust], 0, 0, 0};
    effectSpawn(EFFECT_DUST_PUFF, &root, LOOK, &at);
    block.dust = static_cast<u8>((block.dust + 1) % std::size(ALONG_IT));
}

/// Gives how far it trembles to the side and up.
void _move(GfxCoord& root, SlidingBlock& block, s32& aside, s32& up) {
    const s32 end = block.way == SLIDES_OUT ? WAY : 0;
    if (block.settles) {
        aside = block.settles & 1 ? 5 : -5;
        if (--block.settles == 0) {
            block.place(block.way == SLIDES_OUT);
        }
        return;
    }
    block.z = static_cast<s16>(block.z + block.way * SPEED);
    // Four steps down, four up: z 20 to 60 gives 0, z 80 to 140 gives 5.
    up = block.z / SPEED & 4 ? 5 : 0;
    _raiseDust(root, block);
    // Multiplying by the way lets one test serve both directions: it holds at 1800 going out and
    // at 0 coming back.
    if ((block.z - end) * block.way >= 0) {
        block.z = static_cast<s16>(end);
        block.settles = SETTLES;
    }
}

} // namespace

// The fields not named become zero, so way turns to BLOCK_RESTS and a slide under way ends.
void SlidingBlock::place(bool isOut) {
    *this = {.z = isOut ? WAY : s16{0}};
}

void slidingBlockRun(Task* task, SlidingBlock& block, ViewSet hiddenIn) {
    constexpr s32 QUARTER = 1024;
    GfxCoord& root = rootOf(task);
    const bool isNew = task->state == 0;
    sceneryRun(task, {.place = HOME, .hiddenIn = hiddenIn, .isLit = true});
    if (isNew) {
        gfxRotMatrixY(&root.coord, QUARTER, 1);
    }
    s32 aside = 0, up = 0;
    if (block.way != BLOCK_RESTS && !gGameSession->sceneUpdatesPaused) {
        _move(root, block, aside, up);
    }
    placeAt(root.coord, HOME.vx + aside, HOME.vy + up, HOME.vz + block.z);
}
