// How the parts of Oskvar's body are hit, die, come off and burn.
#include "actors/actor_503500/part_life.h"

#include "gameplay/light/lights.h"
#include "main/models/coord_math.h"
#include "main/sound/sound.h"
#include "main/tasks/session.h"
#include "shared/hits/death.h"
#include "vantic/libgte.h"

namespace actor_503500 {

namespace {

s16 _whole(s32 fixed) {
    return static_cast<s16>(fixed >> 16);
}

// Adds a 16.16 speed to a whole coordinate and keeps the fraction for the next frame. At 0x18000,
// one and a half, place moves by 1, then by 2. At -0x8000 it moves by -1, then by 0, since rest
// stays between 0 and 0xFFFF.
void _move(s32& place, s32 speed, s32& rest) {
    rest += speed;
    place += rest >> 16;
    rest &= 0xFFFF;
}

void _stopBurning() {
    constexpr s32 BY_ITSELF = 1;
    sndEvtRequestScriptStop(SOUND_BURNS, BY_ITSELF);
}

} // namespace

// --- Hits

bool isSameAttackAgain(const WorldCollisionContact* contacts, const WorldCollisionContact& contact) {
    // There is no count: contact has to be an element of this very array, as its address ends the
    // search. With keys A, B, A the third contact is a repeat, the first two are not.
    while (contacts != &contact && contacts->key != contact.key) {
        contacts++;
    }
    return contacts != &contact;
}

PartHit readPartHit(const Enemy* part, const WorldCollisionContact& contact) {
    const VECTOR3 place = placeOf(inRoom(*part->coord));
    PartHit hit = {readHit(contact, distanceBetween(place, playerActorPlace(contact.key))), HIT_FLASH_NONE};
    if (rollCriticalHit(part, hit, part->coord, {.flash = HIT_FLASH_NONE})) {
        hit.flash = HIT_FLASH_CRITICAL;
    }
    return hit;
}

void showPartHit(const Enemy* part, HitMemory& hits, const WorldCollisionContact& contact, s32 reach,
                 const PartHit& hit) {
    const MATRIX& frame = part->coord->workm;
    const VECTOR3 point = {contact.point.vx, contact.point.vy, contact.point.vz};
    const s32 length = distanceBetween(point, placeOf(frame));
    SVECTOR way = {};
    if (length > 0) {
        // Scales the way from the part's origin to the contact down or up to reach. An offset of
        // 300, 400, 0 is 500 long, so a reach of 100 gives 60, 80, 0. At length 0 the hit shows at
        // bodyPos itself.
        const auto along = [=](s32 to, s32 from) { return static_cast<s16>((to - from) * reach / length); };
        way = {along(point.vx, frame.t[0]), along(point.vy, frame.t[1]), along(point.vz, frame.t[2]), 0};
        // The transposed rotation undoes the frame's own, which brings the way into the part's
        // frame, where bodyPos is.
        MATRIX toFrame;
        TransposeMatrix(&frame, &toFrame);
        ApplyMatrixSV(&toFrame, &way, &way);
    }
    const SVECTOR at =
        shortVector(part->bodyPos.vx + way.vx, part->bodyPos.vy + way.vy, part->bodyPos.vz + way.vz);
    showHit(hits, hit, part->coord, &at);
    if (hit.flash != HIT_FLASH_NONE) {
        effectSpawn(EFFECT_CRITICAL_HIT, part->coord, hit.flash, &at);
    }
}

// --- Death

void partDies(Enemy* part, Task* task, const void* work, size_t workBytes) {
    constexpr u8 REACTIONS =
        ENEMY_REACTION_STAGGERED | ENEMY_REACTION_BUILDUP | ENEMY_REACTION_DAMAGE_OVER_TIME;
    sceneAcquireBattleRef(0); // only to be paid
    creatureFall(part, task, work, workBytes, {.keepsColor = true});
    takeReaction(part, REACTIONS);
    // The slot is free from here on, though the task still has its burning ahead.
    emptySlot(slotOf(task));
    tellPartLost();
}

// A part cleared this way may not reach the last frame of partBurns(), so the sound is stopped
// here.
bool isClearedByScene() {
    const bool isCleared = gGameSession->eventState && gGameSession->viewReady;
    if (isCleared) {
        _stopBurning();
    }
    return isCleared;
}

// The steps are matched exactly, so frame has to go up by one each time: a skipped 40 would leave
// the sound running. Frames below 40 return true.
bool partBurns(Enemy* part, Task* task, s16 frame) {
    constexpr s16 FADES = 10, IS_CHARRED = 30, IS_GONE = 40;
    // The gate shows it anew in each frame.
    task->extra.tmd->flags = frame >= FADES ? TMD_SEMI_TRANSPARENT : 0;
    if (frame == FADES) {
        worldCoordSetActorColorMode(part, ACTOR_COLOR_DYING);
        soundFrom(SOUND_BURNS, rootOf(task));
    } else if (frame == IS_CHARRED) {
        worldCoordSetActorColorMode(part, ACTOR_COLOR_BLACK);
    } else if (frame == IS_GONE) {
        _stopBurning();
    }
    return frame < IS_GONE;
}

// --- What comes off

void partComesOff(GfxCoord& root) {
    gfxReparentCoord(&gGfxViewCoord, &root);
    root.composeStamp = 0;
    actorRenderComposeCoord(&root);
}

void LooseFlight::comeOff(const Task* task, const VECTOR& speedInItsFrame) {
    GfxCoord& root = rootOf(task);
    partComesOff(root);
    // Only after the new parent is set does root.coord turn the speed into the space in which
    // step() adds it.
    ApplyMatrixLV(&root.coord, &speedInItsFrame, &speed);
    // The model points into this object from now on, so the object must outlast it.
    task->extra.tmd->lightMtx = &light.directions;
    task->extra.tmd->colorMtx = &light.colors;
}

void LooseFlight::step(GfxCoord& root) {
    const SVECTOR angles = {_whole(spin.vx), _whole(spin.vy), _whole(spin.vz), 0};
    MATRIX turn;
    RotMatrix(&angles, &turn);
    // Multiplied from the right, the turn goes about the part's own axes. Spin is an angle per
    // frame, and its fraction is dropped, not saved up as with the speed.
    MulMatrix(&root.coord, &turn);
    _move(root.coord.t[0], speed.vx, rest.vx);
    _move(root.coord.t[1], speed.vy, rest.vy);
    _move(root.coord.t[2], speed.vz, rest.vz);
    root.composeStamp = 0;
}

} // namespace actor_503500
