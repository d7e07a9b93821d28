// The sanctuary's scenes: Ostrane strikes Orsk down, and Orsk later tells her to turn back. What happens in
// them is told by the disc.
#include "actors/tower_scene_clips.h"
#include "gameplay/heroine/heroine_clips.h"
#include "gameplay/scenes/scene.h"
#include "main/saves/savedata.h"
#include "port/assets/asset_rows.h"
#include "rooms/kit/scenes/disc_script.h"
#include "rooms/kit/scenes/script_scene.h"
#include "shared/kit/creature_messages.h"
#include "shared/scene/heroine.h"
#include "stages/meridane/rooms/sanctuary/sanctuary.h"

using namespace sanctuary;

namespace {

// --- What the disc tells of places and clips

#define SANCTUARY(Record, name) ROOM_TABLE_OF("meridane_sanctuary", Record, _gMeridaneSanctuary##name)

SANCTUARY(ActorTransform, SceneOriginPlacement);
SANCTUARY(ActorTransform, PlayerSceneStartPlacement);
SANCTUARY(ActorTransform, PlayerSceneClip48Placement);
SANCTUARY(ActorTransform, PlayerSceneClip49Placement);
SANCTUARY(ActorTransform, PlayerSceneClosingPlacement);
SANCTUARY(ActorTransform, PlayerSceneEndPlacement);
SANCTUARY(ActorTransform, OrskRestoredPlacement);

SANCTUARY(AnimationPlayRequest, PlayerWeaponClip1Request);
SANCTUARY(AnimationPlayRequest, PlayerSceneClip47Request);
SANCTUARY(AnimationPlayRequest, PlayerSceneClip48Request);
SANCTUARY(AnimationPlayRequest, PlayerSceneClip49Request);
SANCTUARY(AnimationPlayRequest, PlayerSceneClip50Request);
SANCTUARY(AnimationPlayRequest, PlayerSceneClip51Request);
SANCTUARY(AnimationPlayRequest, PlayerSceneClip52Request);
SANCTUARY(AnimationPlayRequest, PlayerSceneClip52LongBlendRequest);
SANCTUARY(AnimationPlayRequest, PlayerSceneClip53Request);
SANCTUARY(AnimationPlayRequest, PlayerSceneClip54Request);
SANCTUARY(AnimationPlayRequest, PlayerWeaponRestoreRequest);
SANCTUARY(AnimationPlayRequest, PlayerSpecialWeaponRestoreRequest);
SANCTUARY(AnimationPlayRequest, OstraneClip1Request);
SANCTUARY(AnimationPlayRequest, OstraneClip2Request);
SANCTUARY(AnimationPlayRequest, OstraneClip3Request);
SANCTUARY(AnimationPlayRequest, OstraneClip4Request);
SANCTUARY(AnimationPlayRequest, OrskClip1Request);
SANCTUARY(AnimationPlayRequest, OrskClip2Request);
SANCTUARY(AnimationPlayRequest, OrskClip3Request);
SANCTUARY(AnimationPlayRequest, OrskClip4Request);
SANCTUARY(AnimationPlayRequest, OrskClip5Request);
SANCTUARY(AnimationPlayRequest, OrskClip6Request);
SANCTUARY(AnimationPlayRequest, OrskRestoredClip3Request);
SANCTUARY(EvsSceneKey, ArrivalSceneKey);

// --- Her clips in them, which follow those that she has anyway: from 47 on

CY_CLIP("meridane_sanctuary", _gMeridaneCafeteriaOrskArriveClip, KESRA_PARTS);

const AnimationSet* _gMeridaneSanctuaryPlayerSceneAnimationSets[SCENE_CLIP_SETS] = {
    &gMeridaneSanctuaryPlayerSanctuaryArrival7Clip,
    &gMeridaneSanctuaryPlayerSanctuaryArrival11Clip,
    &gMeridaneSanctuaryPlayerSanctuaryTalkClip,
    &gMeridaneSanctuaryPlayerSanctuaryTalkEndClip,
    &gMeridaneSanctuaryPlayerSanctuaryReplyClip,
    &gMeridaneSanctuaryPlayerSanctuaryListenClip,
    &gMeridaneSanctuaryPlayerSanctuaryArrival26Clip,
    &gMeridaneSanctuaryPlayerSanctuaryArrival27Clip,
    &_gMeridaneCafeteriaOrskArriveClip,
};
AnimationBankCopyRequest _gMeridaneSanctuaryPlayerSceneBankExtensionRequest = {
    _gMeridaneSanctuaryPlayerSceneAnimationSets};
ROOM_TABLE("meridane_sanctuary", _gMeridaneSanctuaryPlayerSceneBankExtensionRequest);

// --- What the scripts call

/// What a view's sprites show: the wall as it was, or as the fight has left it. `viewAndChoice` has the view
/// in its low byte and the choice above it.
void _selectSprites(s32 viewAndChoice) {
    constexpr s32 WHOLE = 1, BROKEN = 2; // batches
    const s32 view = viewAndChoice & 0xFF;
    const bool isBroken = viewAndChoice >> 8 & 0xFF;
    sceneHideSprite(view, WHOLE, isBroken);
    sceneHideSprite(view, BROKEN, !isBroken);
}

void _restoreWeaponAnimation() {
    constexpr u8 SPECIAL_WEAPON = 2;
    AnimationPlayRequest& request = gPlayerStatus.weapon == SPECIAL_WEAPON
                                        ? _gMeridaneSanctuaryPlayerSpecialWeaponRestoreRequest
                                        : _gMeridaneSanctuaryPlayerWeaponRestoreRequest;
    playerActorWriteWeaponAnimationBankIndex(&request.source.index);
    tellHeroine(ANIMATION_MESSAGE_PLAY, &request);
}

// --- The scripts

#define SANCTUARY_SCRIPT(name, count, ...)                                                                   \
    ROOM_SCRIPT("meridane_sanctuary", _gMeridaneSanctuary##name, count, __VA_ARGS__)

SANCTUARY_SCRIPT(
    ArrivalScript, 121, //
    {1, &_gMeridaneSanctuarySceneOriginPlacement}, {4, &_gMeridaneSanctuaryPlayerWeaponClip1Request},
    {5, &_gMeridaneSanctuaryPlayerSceneBankExtensionRequest}, {6, &_gMeridaneSanctuaryArrivalSceneKey},
    {10, _selectSprites}, {11, _selectSprites}, {12, &_gMeridaneSanctuaryOrskClip1Request},
    {13, &_gMeridaneSanctuaryOstraneClip1Request}, {14, &_gMeridaneSanctuaryPlayerSceneStartPlacement},
    {22, _restoreWeaponAnimation}, {27, &_gMeridaneSanctuaryOrskClip2Request},
    {28, &_gMeridaneSanctuaryOstraneClip2Request}, {31, &_gMeridaneSanctuaryOstraneClip3Request},
    {36, &_gMeridaneSanctuaryOstraneClip4Request}, {37, &_gMeridaneSanctuarySceneOriginPlacement},
    {38, &_gMeridaneSanctuaryPlayerSceneClip47Request}, {39, _selectSprites}, {44, _selectSprites},
    {53, &_gMeridaneSanctuaryPlayerSceneClip48Placement}, {54, &_gMeridaneSanctuaryPlayerSceneClip48Request},
    {55, &_gMeridaneSanctuaryOrskRestoredPlacement}, {56, &_gMeridaneSanctuaryOrskClip4Request},
    {58, &_gMeridaneSanctuaryOrskClip3Request}, {59, &_gMeridaneSanctuaryPlayerSceneClip52Request},
    {62, &_gMeridaneSanctuaryPlayerSceneClip49Placement},
    // They talk: three times she asks and he answers.
    {63, &_gMeridaneSanctuaryPlayerSceneClip49Request}, {65, &_gMeridaneSanctuaryPlayerSceneClip50Request},
    {67, &_gMeridaneSanctuaryPlayerSceneClip52Request}, {69, &_gMeridaneSanctuaryOrskClip5Request},
    {71, &_gMeridaneSanctuaryOrskClip6Request}, {73, &_gMeridaneSanctuaryOrskClip3Request},
    {75, &_gMeridaneSanctuaryPlayerSceneClip49Request}, {77, &_gMeridaneSanctuaryPlayerSceneClip50Request},
    {79, &_gMeridaneSanctuaryPlayerSceneClip52Request}, {81, &_gMeridaneSanctuaryOrskClip5Request},
    {83, &_gMeridaneSanctuaryOrskClip6Request}, {85, &_gMeridaneSanctuaryOrskClip3Request},
    {87, &_gMeridaneSanctuaryPlayerSceneClip49Request}, {89, &_gMeridaneSanctuaryPlayerSceneClip50Request},
    {91, &_gMeridaneSanctuaryPlayerSceneClip52Request}, {93, &_gMeridaneSanctuaryOrskClip5Request},
    {95, &_gMeridaneSanctuaryOrskClip6Request}, {97, &_gMeridaneSanctuaryOrskClip3Request},
    {99, &_gMeridaneSanctuaryPlayerSceneClip51Request},
    {101, &_gMeridaneSanctuaryPlayerSceneClip52LongBlendRequest},
    {103, &_gMeridaneSanctuaryPlayerSceneClip53Request},
    {106, &_gMeridaneSanctuaryPlayerSceneClosingPlacement},
    {108, &_gMeridaneSanctuaryPlayerSceneClip54Request}, {109, &_gMeridaneSanctuaryOrskClip6Request},
    {111, &_gMeridaneSanctuaryOrskClip3Request}, {115, &_gMeridaneSanctuaryPlayerWeaponClip1Request},
    {118, &_gMeridaneSanctuaryPlayerSceneEndPlacement});
SANCTUARY_SCRIPT(ArrivalSkipScript, 18, //
                 {4, &_gMeridaneSanctuaryPlayerWeaponClip1Request},
                 {5, &_gMeridaneSanctuaryPlayerSceneEndPlacement},
                 {6, &_gMeridaneSanctuaryOrskRestoredPlacement},
                 {7, &_gMeridaneSanctuaryOrskRestoredClip3Request});
SANCTUARY_SCRIPT(BlockerScript, 11, //
                 {1, &_gMeridaneSanctuaryPlayerWeaponClip1Request}, {3, &_gMeridaneSanctuaryOrskClip5Request},
                 {6, &_gMeridaneSanctuaryOrskClip6Request}, {8, &_gMeridaneSanctuaryOrskClip3Request});

} // namespace

void sanctuary::layDownOrsk() {
    if (Task* const orsk = sceneFindPlacedActor(ORSK)) {
        taskMessageDispatch(orsk, ACTOR_MESSAGE_PLAY_ANIMATION,
                            taskMessageWord(&_gMeridaneSanctuaryOrskRestoredClip3Request), 0);
        taskMessageDispatch(orsk, ACTOR_MESSAGE_PLACE,
                            taskMessageWord(&_gMeridaneSanctuaryOrskRestoredPlacement), 0);
    }
}

void sanctuary::playArrival() {
    evsStartScriptWithSkip(_gMeridaneSanctuaryArrivalScript, EVENT_SCRIPT_HUD_HIDE_RESTORE,
                           _gMeridaneSanctuaryArrivalSkipScript);
}
void sanctuary::playOrskBlocksHer() {
    evsStartScript(_gMeridaneSanctuaryBlockerScript, EVENT_SCRIPT_HUD_HIDE_RESTORE);
}
