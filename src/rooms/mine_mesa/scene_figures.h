// How the mesa's scenes lead the heroine and her companion: their clips, and rows for the scripts.
#pragma once

#include "gameplay/heroine/player_actor.h"
#include "rooms/kit/scene.h"

namespace mine_mesa {

/// Of the two, behind the clips that each of them has anyway.
enum SceneClip : s32 {
    PLAYER_LOOKS_ROUND = 48,

    COMPANION_TAKES_AIM = 48,
    COMPANION_RAISES_HAND,
    COMPANION_POINTS,
    COMPANION_NODS,
    COMPANION_WALKS_OFF,
    COMPANION_SHAKES_HEAD,
    COMPANION_RESTS_AFTER_TALK = 55,
    COMPANION_TALKS,
    COMPANION_LISTENS,
    COMPANION_RESTS,
};

constexpr s32 VIEW_AFTER_SCENES = 8;
/// What the placed chasers obey here.
enum ChaserCommand : u16 { CHASER_HIDES = 0, CHASER_LEAPS_IN = 1 };
constexpr ActorCommand chaserCommand(ChaserCommand command) {
    return {.context = {.bytes = {4, 1}}, .command = command}; // the stage and the area
}

inline constexpr AnimationPlayRequest gCompanionRests = scriptRequest(COMPANION_RESTS, 0, false);

extern const AnimationBankCopyRequest _gMineMesaPlayerSceneBankCopyRequest,
    _gMineMesaCompanionSceneBankCopyRequest;

// `who` is GAME_TASK_SLOT_PLAYER or GAME_TASK_SLOT_COMPANION.
constexpr EvsCommand place(GameTaskSlot who, const ActorTransform* where) {
    return scriptTell(who, GAME_ACTOR_MESSAGE_PLACE, scriptRecord(where));
}
constexpr EvsCommand show(GameTaskSlot who) {
    return scriptTell(who, GAME_ACTOR_MESSAGE_SET_MODEL_DRAW, PLAYER_ACTOR_MODEL_DRAW_SHOW_AUTO);
}
constexpr EvsCommand hide(GameTaskSlot who) {
    return scriptTell(who, GAME_ACTOR_MESSAGE_SET_MODEL_DRAW, PLAYER_ACTOR_MODEL_DRAW_HIDE_RELEASE);
}
constexpr EvsCommand addClips(GameTaskSlot who) {
    return scriptTell(who, ANIMATION_MESSAGE_COPY_BANK_EXTENSION,
                      scriptRecord(who == GAME_TASK_SLOT_PLAYER ? &_gMineMesaPlayerSceneBankCopyRequest
                                                                : &_gMineMesaCompanionSceneBankCopyRequest));
}

constexpr EvsCommand setAmbientLight(s32 level) {
    return {EVENT_SCRIPT_OPCODE_SET_AMBIENT_RGB, level, level, level};
}
constexpr EvsCommand clearAmbientLight() {
    return {EVENT_SCRIPT_OPCODE_CLEAR_AMBIENT_RGB};
}
constexpr EvsCommand endSkipping() {
    return {EVENT_SCRIPT_OPCODE_SET_SKIP_TARGET, nullptr};
}

} // namespace mine_mesa
