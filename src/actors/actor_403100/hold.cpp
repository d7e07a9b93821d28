// The burner has her: what all its holds do with her.
#include "actors/actor_403100/actor_403100.h"

#include "gameplay/combat/attachment_state.h"
#include "gameplay/heroine/heroine_clips.h"
#include "gameplay/views/wanted_view.h"
#include "main/models/coord_math.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/session.h"
#include "main/tasks/task.h"
#include "port/assets/asset_rows.h"
#include "shared/kit/joints.h"
#include "shared/scene/heroine.h"
#include "vantic/libgte.h"

namespace actor_403100 {

// Carries her through a hold. seizeHer starts one of the clips below on her and notes how things
// were, keepHerInFist ties her to the hand for as long as it is called in each frame, letHerDie
// changes to a death clip, and letGo undoes what the hold has set. The flags in Work and in the
// game session stay set between these calls, so each hold has to end in letGo.
CY_CLIP("actor_403100", _gBurnerPlayerHeldClip, KESRA_PARTS);
CY_CLIP("actor_403100", _gBurnerPlayerThrownClip, KESRA_PARTS);
CY_CLIP("actor_403100", _gBurnerPlayerDraggedClip, KESRA_PARTS);
CY_CLIP("actor_403100", _gBurnerPlayerArmHitClip, KESRA_PARTS);
CY_CLIP("actor_403100", _gBurnerPlayerHeldDeathClip, KESRA_PARTS);
CY_CLIP("actor_403100", _gBurnerPlayerThrownDeathClip, KESRA_PARTS);

// By HeldClip
AnimationSet* gActor403100PlayerAnimationSets[KESRA_BANK_SETS] = {
    nullptr, &_gBurnerPlayerHeldClip,   &_gBurnerPlayerThrownClip,    &_gBurnerPlayerDraggedClip,
    nullptr, &_gBurnerPlayerArmHitClip, &_gBurnerPlayerHeldDeathClip, &_gBurnerPlayerThrownDeathClip};

// On false the hold hasn't begun: nothing but passesWalls has been touched, and the caller must
// not go on as if it had her.
bool seizeHer(Work& burner, HeldClip clip) {
    burner.hold.passesWalls = true;
    if (!burner.hold.playWithoutPresses(gActor403100PlayerAnimationSets, clip)) {
        return false;
    }
    burner.blow.handOver();
    // View and place are noted at the start, before the hold moves either of them.
    burner.viewBefore = wantedView();
    burner.seizedAt = burner.her;
    // Hits on the burner count double from here until letGo.
    burner.isOpen = true;
    burner.isDead = burner.isSetFree = false;
    gAttachmentState.flags |= ATTACHMENT_FLAG_INTERRUPT;
    return true;
}

void placeHer(const VECTOR3& place, s32 yaw) {
    const ActorTransform there = {{place.vx, place.vy, place.vz, 0}, {0, static_cast<s16>(yaw), 0, 0}};
    tellHeroine(GAME_ACTOR_MESSAGE_PLACE, &there);
}

void keepHerInFist(Task* task, const Work& burner) {
    constexpr SVECTOR GRIP = {-656, 488, 544, 0};
    Task* const player = burner.hold.whom();
    // There may be nobody in the hold, and then there is nobody to place.
    if (!player) {
        return;
    }
    const GfxCoord& hand = partOf(task, HAND);
    // The grip is a fixed point in the hand's space, so she goes along with each move and turn of
    // the hand.
    const VECTOR3 place = jointPlace(hand, GRIP);
    MATRIX turn;
    SVECTOR unused;
    gfxComposeNodeWorldTransform(&hand, &turn, &unused);
    MatrixNormal(&turn, &turn); // it is larger than she
    const ActorTransform inHand = {.pos = {place.vx, place.vy, place.vz, 0}, .rot = [&turn] {
                                       SVECTOR angles;
                                       gfxExtractEulerAngles(&turn, &angles);
                                       return angles;
                                   }()};
    tellHeroine(GAME_ACTOR_MESSAGE_PLACE, &inHand);
}

void letHerDie(Work& burner, HeldClip clip) {
    constexpr s16 CRY_FRAMES = 127;
    gGameSession->deathSoundCountdown = CRY_FRAMES;
    // Keeps the usual death checks from stepping in while the death clip plays. It stays set until
    // letGo.
    gGameSession->suppressDeathChecks = 1;
    burner.isDead = true;
    burner.deadFrames = 0;
    tellHeroine(PLAYER_ACTOR_MESSAGE_ENTER_SCRIPTED_ATTACK);
    burner.hold.play(gActor403100PlayerAnimationSets, clip);
}

void letGo(Work& burner, u8 view, PlayerActorEndScripted how) {
    constexpr u16 HEAD_RADIUS = 1024;
    setView(view);
    burner.hold.end(how);
    // Puts the head's sphere back to its usual size, whatever the hold has made of it.
    burner.head.body.radius = HEAD_RADIUS;
    burner.isOpen = burner.isInFist = burner.isTouched = burner.isForearmTouched = false;
    gGameSession->suppressDeathChecks = gGameSession->suppressViewTriggers = 0;
    // Shows the HUD again only if the burner itself has hidden it, so hiding by something else
    // stays.
    if (burner.hidesHud) {
        burner.hidesHud = false;
        gGameSession->hideHud = 0;
    }
}

} // namespace actor_403100
