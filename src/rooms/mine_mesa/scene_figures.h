// How the mesa's scenes lead the heroine and her companion: their clips, and what the chasers obey.
#pragma once

#include "gameplay/heroine/player_actor.h"
#include "rooms/kit/scenes/script_scene.h"

namespace mine_mesa {

/// What the two do in these scenes. The numbers follow those of the clips that each of them has anyway.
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

extern const AnimationBankCopyRequest gPlayerSceneClips, gCompanionSceneClips;

} // namespace mine_mesa
