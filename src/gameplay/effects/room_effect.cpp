// Conducts a room's effects: publishes in every frame, before any of them runs, whether they move, wait or
// end.
#include "gameplay/effects/room_effect.h"

#include "gameplay/combat/attachment_state.h"
#include "gameplay/combat/combat.h"
#include "gameplay/effects/effect.h"
#include "gameplay/heroine/player_status.h"
#include "gameplay/light/lights.h"
#include "main/sound/sound.h"
#include "main/tasks/session.h"
#include "main/tasks/task.h"

#include <algorithm>

// A controller task picks its step from a table by task->state: the first run sets up the room's
// shared effect state, and later ones refresh it. Combat signals and cancel requests come in;
// battleState, effectControl and cyEffectControl go out for the effects to read.
// roomEffectRequestCancelAll and roomEffectRequestCancelCy only set bits, which wait for the
// controller's next tick and count for that tick alone.
s32 gRoomEffectFlashId, gRoomEffectTwinTrailId, gRoomEffectSparkBurstId, gRoomEffectFlyingSparkId,
    gRoomEffectGlowDiscId, gRoomEffectOrangeBurst2Id, gRoomEffectMoteId, gRoomEffectHaloId,
    gRoomEffectOrangeBurstId, gRoomEffectSparkEmitterId, gRoomEffectWaterRippleId, gRoomEffectWaterSprayId;
s32 gEnergyBallInFlightCount;

// The record outlives its controller: effects and creatures read it before a room's first frame and after its
// last one.
static RoomEffectState sRoomEffectState;
RoomEffectState* const gRoomEffectState = &sRoomEffectState;

namespace {

constexpr s32 EFFECT_RUMBLE_SOUND = 0xFF0D;

void _roomEffectInitController(Task* task) {
    // Wipes what the last room left, pending cancel requests included, before any effect is
    // spawned below.
    sRoomEffectState = {};
    sRoomEffectState.groundTraceEnabled = 1;
    for (s32* effect : {&gRoomEffectFlashId, &gRoomEffectTwinTrailId, &gRoomEffectSparkBurstId,
                        &gRoomEffectFlyingSparkId, &gRoomEffectGlowDiscId, &gRoomEffectOrangeBurst2Id,
                        &gRoomEffectMoteId, &gRoomEffectHaloId, &gRoomEffectOrangeBurstId,
                        &gRoomEffectSparkEmitterId, &gRoomEffectWaterRippleId, &gRoomEffectWaterSprayId}) {
        *effect = 0;
    }
    gEnergyBallInFlightCount = 0;
    for (WorldCoordTransientPointLight& light : gWorldCoordTransientPointLights) {
        light.framesLeft = 0;
        light.light.head.transform.parent = &gGfxViewCoord;
    }
    task->state = 1;

    effectSpawn(EFFECT_PLAYER_GROUND_SHADOW, nullptr, 0, nullptr);
    if (const s32 ambient = roomEffectOfArea(gGameSession->location)) {
        effectSpawn(ambient, nullptr, 0, nullptr);
    }
    taskSpawn(TASK_BANK_EFFECT, static_cast<u16>(EffectRow::effectControlTask07), 0, 0);
}

void _cancelPowers() {
    AttachmentState& powers = gAttachmentState;
    powers.antibodyCombo = powers.energyShotCombo = 0;
    powers.metabolismCombo = 0;
    powers.antibodyTicks = powers.energyShotTicks = powers.metabolismTicks = 0;
    powers.mindWard = powers.bodyWard = 0;
    gPlayerStatus.statusFlags &= ~PLAYER_STATUS_BERSERKER;
}

void _roomEffectTickController(Task*) {
    RoomEffectState& state = sRoomEffectState;
    // A count that was lowered once too often returns to 0 here, so the surplus doesn't swallow
    // the next increase.
    state.effectCount = std::max<s16>(state.effectCount, 0);
    state.rumbleCount = std::max<s16>(state.rumbleCount, 0);

    const u8 phase = gSceneCombatState.signals.parts.battlePhase;
    // battleState still holds the last tick's phase here, so the rumble is stopped once, on the
    // tick that leaves the engaged phase. Assigning battleState first would hide that change.
    if (state.battleState == ROOM_EFFECT_BATTLE_ENGAGED && phase != SCENE_COMBAT_BATTLE_ENGAGED) {
        sndEvtRequestScriptStop(EFFECT_RUMBLE_SOUND, 1);
        state.rumbleCount = 0;
    }
    state.battleState = phase;

    const u8 control = gSceneCombatState.actorControl;
    const u16 cancelled = state.pendingCancelFlags;
    state.effectControl = static_cast<s16>((cancelled & ROOM_EFFECT_CANCEL_ALL) | control);
    // A cancel-all request reaches both controls, a CY request only this one, so effects that go
    // by effectControl carry on. The pending bits are cleared below, or the cancel would repeat in
    // every tick.
    state.cyEffectControl =
        static_cast<s16>((cancelled & (ROOM_EFFECT_CANCEL_ALL | ROOM_EFFECT_CANCEL_CY)) | control);
    state.pendingCancelFlags = 0;

    if (!(control & SCENE_COMBAT_ACTORS_PAUSED)) {
        for (WorldCoordTransientPointLight& light : gWorldCoordTransientPointLights) {
            // The comparison gives 1 or 0, so a light at 0 stays there instead of going negative.
            light.framesLeft -= light.framesLeft != 0;
        }
    }
    if (state.cyEffectControl >= ROOM_EFFECT_CONTROL_CANCEL_MIN) {
        _cancelPowers();
    }
}

constexpr TaskFunc _gRoomEffectControllerStates[] = {_roomEffectInitController, _roomEffectTickController,
                                                     taskKill};
constexpr TaskFunc _gEffectControl07StateHandlers[] = {_effectControlTask07State0, _effectControlTask07State1,
                                                       taskKill};

} // namespace

void _roomEffectControllerTask(Task* task) {
    _gRoomEffectControllerStates[task->state](task);
}

void effectControlTask07(Task* task) {
    _gEffectControl07StateHandlers[task->state](task);
}

void roomEffectRequestCancelAll() {
    sRoomEffectState.pendingCancelFlags |= ROOM_EFFECT_CANCEL_ALL;
}

void roomEffectRequestCancelCy() {
    sRoomEffectState.pendingCancelFlags |= ROOM_EFFECT_CANCEL_CY;
}

// Stored one higher, so that cue 0 gives 1 and differs from the 0 that the reset leaves.
void roomEffectRecordAnimationSoundCue(s32 cueIndex) {
    sRoomEffectState.lastAnimationSoundCue = static_cast<s16>(cueIndex + 1);
}
