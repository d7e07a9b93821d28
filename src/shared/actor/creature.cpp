// The frame around what a creature does.
#include "shared/actor/creature.h"

#include "gameplay/areas/area.h"
#include "gameplay/effects/effect_draw.h"
#include "gameplay/light/lights.h"
#include "main/sound/sound.h"

s32 placementRow(const Enemy* enemy) {
    // Only the low three bits count: a rowIndex of 10 gives row 2. An enemy without a placement
    // gets row 0.
    return enemy->place ? enemy->place->rowIndex & 7 : 0;
}

// Keeps the addresses of params and of the contacts, so both must live as long as the record uses
// them.
void enemyBegin(Enemy* enemy, Task* task, const EnemyParams& params, const EnemyTarget& target) {
    GfxCoord& root = rootOf(task);
    root.composeStamp = 0;
    task->extra.tmd->flags = 0;

    enemy->field_4 = &root.coord;
    enemy->coord = &partOf(task, target.frame);
    enemy->bodyPos = target.middle;
    enemy->param = &params;
    enemy->recs = target.contacts;
    enemy->hp = static_cast<s16>(params.hpMax);
    enemy->hpMax = params.hpMax;
    worldTargetLinkNode(&enemy->node);
    enemy->node.state.parts.flags = target.lockState;
    sceneAcquireBattleRef(0);
}

CreatureGate creatureGate(Enemy* enemy, Task* task) {
    switch (gSceneCombatState.actorControl) {
    case SCENE_COMBAT_ACTORS_HIDDEN:
        task->extra.tmd->flags = TMD_HIDDEN;
        enemy->node.state.parts.flags = WORLD_TARGET_NOT_LOCKABLE;
        return CREATURE_HIDDEN;
    case SCENE_COMBAT_ACTORS_PAUSED:
        // Nothing is touched here, so a creature that was hidden before the pause stays hidden.
        return CREATURE_PAUSED;
    default:
        task->extra.tmd->flags = 0;
        // Running clears the lock state in each frame, also the one that enemyBegin set. A state
        // that must stay out of aim has to set it again after the gate.
        enemy->node.state.parts.flags = 0;
        return CREATURE_RUNS;
    }
}

void relight(Enemy* enemy, Task* task) {
    GfxCoord& root = rootOf(task);
    // Composing first brings workm up to date; otherwise the light would be taken for an earlier
    // place.
    actorRenderComposeCoord(&root);
    const VECTOR place = {root.workm.t[0], root.workm.t[1], root.workm.t[2], 0};
    worldCoordUpdateActorColor(enemy, &place, 0, 0);
}

void relightAndShadow(Enemy* enemy, Task* task, s32 shadowSize, s16 shadowShade) {
    relight(enemy, task);
    const VECTOR3 place = placeOf(rootOf(task).workm);
    effectDrawGroundShadow(&place, shadowSize, shadowShade);
}

void relightAndShadowBelow(Enemy* enemy, Task* task, s32 shadowSize, s16 shadowShade) {
    relight(enemy, task);
    VECTOR3 place = placeOf(rootOf(task).workm);
    // The ground point overwrites the place it was sought from. With a height of 0 no shadow is
    // drawn.
    if (const s32 height = worldCollisionProjectGroundPoint(&place, &place)) {
        const s32 shade =
            effectGetGroundShadowShade(static_cast<s16>(shadowSize), shadowShade, static_cast<s16>(height));
        effectDrawGroundShadow(&place, shadowSize, static_cast<s16>(shade));
    }
}

void enemySound(const Enemy* enemy, s32 soundId, const GfxCoord& from) {
    // Moves the key's bits from 12 up down to bit 8: 0x3005 gives 0x300, and sound 0x41 becomes
    // 0x341.
    const s32 voice = enemy->placeKey >> 12 << 8;
    sndEvtRequestScriptStart(soundId | voice, worldCoordGetOriginAudioPan(&from),
                             worldCoordGetOriginAudioDepth(&from));
}
