// The sanctuary's scenes: Ostrane strikes Orsk down, and Orsk later tells her to turn back. What happens in
// them is told by the disc.
#include "actors/tower_scene_clips.h"
#include "gameplay/heroine/heroine_clips.h"
#include "gameplay/scenes/scene.h"
#include "main/saves/savedata.h"
#include "port/assets/asset_rows.h"
#include "rooms/kit/scenes/script_scene.h"
#include "shared/kit/creature_messages.h"
#include "shared/scene/heroine.h"
#include "stages/meridane/rooms/sanctuary/sanctuary.h"
#include "stages/meridane/scene_records.h"

using namespace sanctuary;

// Binds the scripts of two scenes, and a shorter one for skipping the first, to what they need:
// places, animation requests, a scene key and two functions written here. The contents of the
// records come from the disc; this code says which of them goes to which numbered entry of a
// script. Three functions are open to the rest of the room: two start a scene, and the third puts
// Orsk into his pose and place without any script.
#define DISC_MODULE "meridane_sanctuary"
#define DISC_ROOM "MeridaneSanctuary"

namespace {

// --- What the disc tells of places and clips

DISC_RECORD(ActorTransform, SceneOriginPlacement);
DISC_RECORD(ActorTransform, PlayerSceneStartPlacement);
DISC_RECORD(ActorTransform, PlayerSceneClip48Placement);
DISC_RECORD(ActorTransform, PlayerSceneClip49Placement);
DISC_RECORD(ActorTransform, PlayerSceneClosingPlacement);
// Bound near the end of the full arrival and also in its skip script, so both leave her at the
// same place.
DISC_RECORD(ActorTransform, PlayerSceneEndPlacement);
// Shared by the arrival, its skip script and layDownOrsk. A change here moves Orsk in all three.
DISC_RECORD(ActorTransform, OrskRestoredPlacement);

// All three scripts use it; the arrival does so twice, at entries 4 and 115.
DISC_RECORD(AnimationPlayRequest, PlayerWeaponClip1Request);
DISC_RECORD(AnimationPlayRequest, PlayerSceneClip47Request);
DISC_RECORD(AnimationPlayRequest, PlayerSceneClip48Request);
DISC_RECORD(AnimationPlayRequest, PlayerSceneClip49Request);
DISC_RECORD(AnimationPlayRequest, PlayerSceneClip50Request);
DISC_RECORD(AnimationPlayRequest, PlayerSceneClip51Request);
DISC_RECORD(AnimationPlayRequest, PlayerSceneClip52Request);
// A separate request beside the plain one for clip 52: the arrival uses the plain one at entries
// 59, 67, 79 and 91, and this one once, at 101, after the talk.
DISC_RECORD(AnimationPlayRequest, PlayerSceneClip52LongBlendRequest);
DISC_RECORD(AnimationPlayRequest, PlayerSceneClip53Request);
DISC_RECORD(AnimationPlayRequest, PlayerSceneClip54Request);
// _restoreWeaponAnimation picks between this and the next record, and writes into the one it
// picks, so neither may be made constant.
DISC_RECORD(AnimationPlayRequest, PlayerWeaponRestoreRequest);
DISC_RECORD(AnimationPlayRequest, PlayerSpecialWeaponRestoreRequest);
DISC_RECORD(AnimationPlayRequest, OstraneClip1Request);
DISC_RECORD(AnimationPlayRequest, OstraneClip2Request);
DISC_RECORD(AnimationPlayRequest, OstraneClip3Request);
DISC_RECORD(AnimationPlayRequest, OstraneClip4Request);
DISC_RECORD(AnimationPlayRequest, OrskClip1Request);
DISC_RECORD(AnimationPlayRequest, OrskClip2Request);
DISC_RECORD(AnimationPlayRequest, OrskClip3Request);
DISC_RECORD(AnimationPlayRequest, OrskClip4Request);
DISC_RECORD(AnimationPlayRequest, OrskClip5Request);
DISC_RECORD(AnimationPlayRequest, OrskClip6Request);
// Used where Orsk is set down without the full scene, by the skip script and by layDownOrsk; the
// running scenes use _gOrskClip3Request.
DISC_RECORD(AnimationPlayRequest, OrskRestoredClip3Request);
DISC_RECORD(EvsSceneKey, ArrivalSceneKey);

// --- Her clips in them, which follow those that she has anyway: from 47 on

CY_CLIP("meridane_sanctuary", _gMeridaneCafeteriaOrskArriveClip, KESRA_PARTS);

// The place in this array gives a clip its number: the first is 47 and the ninth, the one named
// after the cafeteria, is 55. A clip put in between would shift the numbers of those behind it, so
// new ones belong at the end. The remaining entries up to the capacity are null.
const AnimationSet* _gPlayerSceneAnimationSets[ANIMATION_BANK_EXTENSION_CAPACITY] = {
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
AnimationBankCopyRequest _gPlayerSceneBankExtensionRequest = {_gPlayerSceneAnimationSets};
DISC_TABLE(PlayerSceneBankExtensionRequest);

// --- What the scripts call

/// What a view's sprites show: the wall as it was, or as the fight has left it. `viewAndChoice` has the view
/// in its low byte and the choice above it.
void _selectSprites(s32 viewAndChoice) {
    constexpr s32 WHOLE = 1, BROKEN = 2; // batches
    const s32 view = viewAndChoice & 0xFF;
    // The shift binds before the mask, so this reads the second byte. For example 0x105 gives view
    // 5 and choice 1, the broken wall, and 0x005 gives view 5 with the whole one. Any choice other
    // than 0 means broken.
    const bool isBroken = viewAndChoice >> 8 & 0xFF;
    // The two calls get opposite values, so exactly one of the batches shows. Both are set each
    // time, and what the view showed before does not matter.
    sceneHideSprite(view, WHOLE, isBroken);
    sceneHideSprite(view, BROKEN, !isBroken);
}

void _restoreWeaponAnimation() {
    constexpr u8 SPECIAL_WEAPON = 2;
    // A reference, so the index below goes into the record itself.
    AnimationPlayRequest& request = gPlayerStatus.weapon == SPECIAL_WEAPON
                                        ? _gPlayerSpecialWeaponRestoreRequest
                                        : _gPlayerWeaponRestoreRequest;
    // Has to come before the message, since the request is played with the bank index that is
    // written here. It is written anew at each call and thus follows the weapon she carries now.
    playerActorWriteWeaponAnimationBankIndex(&request.source.index);
    tellHeroine(ANIMATION_MESSAGE_PLAY, &request);
}

// --- The scripts

DISC_SCRIPT(ArrivalScript, 121, //
            {1, &_gSceneOriginPlacement}, {4, &_gPlayerWeaponClip1Request},
            {5, &_gPlayerSceneBankExtensionRequest}, {6, &_gArrivalSceneKey}, {10, _selectSprites},
            {11, _selectSprites}, {12, &_gOrskClip1Request}, {13, &_gOstraneClip1Request},
            {14, &_gPlayerSceneStartPlacement}, {22, _restoreWeaponAnimation}, {27, &_gOrskClip2Request},
            {28, &_gOstraneClip2Request}, {31, &_gOstraneClip3Request}, {36, &_gOstraneClip4Request},
            {37, &_gSceneOriginPlacement}, {38, &_gPlayerSceneClip47Request}, {39, _selectSprites},
            {44, _selectSprites}, {53, &_gPlayerSceneClip48Placement}, {54, &_gPlayerSceneClip48Request},
            {55, &_gOrskRestoredPlacement}, {56, &_gOrskClip4Request}, {58, &_gOrskClip3Request},
            {59, &_gPlayerSceneClip52Request}, {62, &_gPlayerSceneClip49Placement},
            // They talk: three times she asks and he answers.
            {63, &_gPlayerSceneClip49Request}, {65, &_gPlayerSceneClip50Request},
            {67, &_gPlayerSceneClip52Request}, {69, &_gOrskClip5Request}, {71, &_gOrskClip6Request},
            {73, &_gOrskClip3Request}, {75, &_gPlayerSceneClip49Request}, {77, &_gPlayerSceneClip50Request},
            {79, &_gPlayerSceneClip52Request}, {81, &_gOrskClip5Request}, {83, &_gOrskClip6Request},
            {85, &_gOrskClip3Request}, {87, &_gPlayerSceneClip49Request}, {89, &_gPlayerSceneClip50Request},
            {91, &_gPlayerSceneClip52Request}, {93, &_gOrskClip5Request}, {95, &_gOrskClip6Request},
            {97, &_gOrskClip3Request}, {99, &_gPlayerSceneClip51Request},
            {101, &_gPlayerSceneClip52LongBlendRequest}, {103, &_gPlayerSceneClip53Request},
            {106, &_gPlayerSceneClosingPlacement}, {108, &_gPlayerSceneClip54Request},
            {109, &_gOrskClip6Request}, {111, &_gOrskClip3Request}, {115, &_gPlayerWeaponClip1Request},
            {118, &_gPlayerSceneEndPlacement});
// Brings about only the final state: her weapon clip and end place, then Orsk's place and pose. If
// the end of the full arrival changes, this has to change with it.
DISC_SCRIPT(ArrivalSkipScript, 18, //
            {4, &_gPlayerWeaponClip1Request}, {5, &_gPlayerSceneEndPlacement}, {6, &_gOrskRestoredPlacement},
            {7, &_gOrskRestoredClip3Request});
// Orsk's three requests come in the same order as in each round of the arrival's talk: 5, 6, then
// 3.
DISC_SCRIPT(BlockerScript, 11, //
            {1, &_gPlayerWeaponClip1Request}, {3, &_gOrskClip5Request}, {6, &_gOrskClip6Request},
            {8, &_gOrskClip3Request});

} // namespace

// Does nothing when Orsk is not among the placed actors. Otherwise it gives him the same two
// records as the skip script, so he lies as he does after a skipped arrival.
void sanctuary::layDownOrsk() {
    if (Task* const orsk = sceneFindPlacedActor(ORSK)) {
        taskMessageDispatch(orsk, ACTOR_MESSAGE_PLAY_ANIMATION, taskMessageWord(&_gOrskRestoredClip3Request),
                            0);
        taskMessageDispatch(orsk, ACTOR_MESSAGE_PLACE, taskMessageWord(&_gOrskRestoredPlacement), 0);
    }
}

void sanctuary::playArrival() {
    evsPlayScene(_gArrivalScript, _gArrivalSkipScript);
}
// Started without a skip script, unlike the arrival.
void sanctuary::playOrskBlocksHer() {
    evsStartScript(_gBlockerScript, EVENT_SCRIPT_HUD_HIDE_RESTORE);
}
