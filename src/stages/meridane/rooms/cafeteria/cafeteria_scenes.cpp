// The cafeteria's scenes: a woman who changes, the fight's beginning and its end, and Orsk, who shoots what
// still moves. What happens in them is told by the disc.
#include "actors/tower_scene_clips.h"
#include "gameplay/combat/attachment_state.h"
#include "gameplay/combat/combat.h"
#include "gameplay/effects/effect.h"
#include "gameplay/heroine/game_actor.h"
#include "gameplay/heroine/heroine_clips.h"
#include "gameplay/scenes/scene.h"
#include "gameplay/scripts/script_rows.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/messages.h"
#include "main/tasks/task.h"
#include "port/assets/asset_rows.h"
#include "shared/kit/creature_messages.h"
#include "stages/meridane/meridane_rooms.h"
#include "stages/meridane/rooms/cafeteria/cafeteria.h"
#include "stages/meridane/scene_records.h"
#include "vantic/libgpu.h"

using namespace cafeteria;

// The DISC_ macros below put _g before the name they are given: DISC_RECORD(ActorTransform,
// OrskArrivalPlacement) is used as _gOrskArrivalPlacement. Searching for a record therefore needs
// both spellings.
#define DISC_MODULE "meridane_cafeteria"
#define DISC_ROOM "MeridaneCafeteria"

namespace {

// --- What the disc tells of places, commands and clips

DISC_RECORD(ActorTransform, PlayerOpeningScenePlacement);
DISC_RECORD(ActorTransform, PlayerOpeningResumePlacement);
DISC_RECORD(ActorTransform, PlayerBattleStartPlacement);
DISC_RECORD(ActorTransform, PlayerFollowUpStartPlacement);
DISC_RECORD(ActorTransform, PlayerBeforeOrskArrivalPlacement);
DISC_RECORD(ActorTransform, PlayerFollowUpWalkStartPlacement);
DISC_RECORD(ActorTransform, PlayerFollowUpWalkTarget);
DISC_RECORD(ActorTransform, StrangerBattleIntroPlacement);
DISC_RECORD(ActorTransform, StrangerBattleStartPlacement);
DISC_RECORD(ActorTransform, StrangerPostBattlePlacement);
DISC_RECORD(ActorTransform, StrangerFollowUpStartPlacement);
DISC_RECORD(ActorTransform, StrangerFollowUpPlacement);
DISC_RECORD(ActorTransform, StrangerFollowUpAnimation48Placement);
DISC_RECORD(ActorTransform, StrangerRecoilPlacement);
DISC_RECORD(ActorTransform, StrangerFollowUpBurnPlacement);
DISC_RECORD(ActorTransform, GrinningStrangerScenePlacement);
DISC_RECORD(ActorTransform, OrskArrivalPlacement);
DISC_RECORD(ActorTransform, OrskConversationPlacement);
DISC_RECORD(ActorTransform, OrskDeparturePlacement);

DISC_RECORD(ActorCommand, StrangerStartCommand);
DISC_RECORD(ActorCommand, StrangerPostBattleCommand);
DISC_RECORD(ActorCommand, StrangerRecoilCommand);
// No script names this one; layDownStranger sends it directly.
DISC_RECORD(ActorCommand, StrangerSettleCommand);
DISC_RECORD(ActorCommand, StrangerFollowUpCommand);
DISC_RECORD(ActorCommand, StrangerFollowUpClipCommand);
DISC_RECORD(ActorCommand, StrangerFollowUpTripleHitCommand);
DISC_RECORD(ActorCommand, StrangerFollowUpBurnCommand);

// Shared by the opening and its skip, the battle intro, the follow-up and the shaking scene, so a
// change to it shows in all of them.
DISC_RECORD(AnimationPlayRequest, PlayerAnimation1);
DISC_RECORD(AnimationPlayRequest, PlayerOpeningAnimation47);
DISC_RECORD(AnimationPlayRequest, PlayerPostBattleAnimation8);
DISC_RECORD(AnimationPlayRequest, PlayerPostBattleAnimation9);
DISC_RECORD(AnimationPlayRequest, PlayerFollowUpAnimation47);
DISC_RECORD(AnimationPlayRequest, PlayerFollowUpAnimation48);
DISC_RECORD(AnimationPlayRequest, PlayerFollowUpAnimation49);
DISC_RECORD(AnimationPlayRequest, PlayerFollowUpAnimation50);
DISC_RECORD(AnimationPlayRequest, OpeningWomanAnimation1);
DISC_RECORD(AnimationPlayRequest, OrskShootingAnimation1);
DISC_RECORD(AnimationPlayRequest, OrskArrivalAnimation2);
DISC_RECORD(AnimationPlayRequest, OrskReloadAnimation3);
DISC_RECORD(AnimationPlayRequest, OrskDepartureAnimation4);
DISC_RECORD(GameActorMoveAnim, PlayerFollowUpWalkAnimations);
DISC_RECORD(EvsSceneKey, FollowUpSceneKey);

// --- Her clips in them, which follow those that she has anyway: from 47 on

DISC_CLIP(FollowUpPlayerClip, KESRA_PARTS);

// The first slot answers to clip 47, the next to 48 and so on; slots left out are null. Opening
// and follow-up both play a clip 47, but a different one, depending on which bank was copied last.
const AnimationSet* _gOpeningPlayerAnimationSets[ANIMATION_BANK_EXTENSION_CAPACITY] = {
    &gMeridaneCafeteriaPlayerOpeningClip};
/// In the last two she talks to Orsk, as she will do again in the sanctuary.
const AnimationSet* _gFollowUpPlayerAnimationSets[ANIMATION_BANK_EXTENSION_CAPACITY] = {
    &gMeridaneCafeteriaPlayerFollowUpStartClip,
    &_gFollowUpPlayerClip,
    &gMeridaneSanctuaryPlayerSanctuaryTalkClip,
    &gMeridaneSanctuaryPlayerSanctuaryTalkEndClip,
};
// A script must run its copy before it plays a clip from 47 on. The opening copies at step 2 and
// plays at step 10; the follow-up copies at step 8 and plays 47 at step 10, 48 at 33, 49 at 57 and
// 50 at 69.
AnimationBankCopyRequest _gOpeningPlayerBankCopy = {_gOpeningPlayerAnimationSets},
                         _gFollowUpPlayerBankCopy = {_gFollowUpPlayerAnimationSets};
DISC_TABLE(OpeningPlayerBankCopy);
DISC_TABLE(FollowUpPlayerBankCopy);

// --- What the scripts call

void _setPlayerSurface(s32 surfaceClass) {
    // Called from a step of the opening script. With no player in the slot it does nothing, and
    // the script goes on.
    if (Task* const player = gameGetTaskSlot(GAME_TASK_SLOT_PLAYER)) {
        gameActorOf(player)->surfaceClass = surfaceClass;
    }
}

/// What the stranger looks like now lies on the room's own page of effects.
void _copyPostBattleVram() {
    constexpr RECT IMAGE = {704, 0, 64, 256}, PALETTE = {0, 271, 256, 1};
    MoveImage(&IMAGE, 384, 256);
    MoveImage(&PALETTE, 0, 247);
}

// --- The scripts

DISC_SCRIPT(OpeningSceneScript, 35, //
            {0, roomEffectRequestCancelCy}, {2, &_gOpeningPlayerBankCopy}, {8, &_gOpeningWomanAnimation1},
            {10, &_gPlayerOpeningAnimation47}, {12, &_gPlayerOpeningScenePlacement}, {14, _setPlayerSurface},
            {24, &_gPlayerAnimation1}, {30, &_gPlayerAnimation1}, {33, &_gPlayerOpeningResumePlacement});
// Each row gives the number of a step and what that step points at; here steps 3, 8 and 10 of 14.
// The skip must leave her as the whole scene does: in animation 1 and at the resume placement,
// which the long script reaches at step 33.
DISC_SCRIPT(OpeningSceneSkipScript, 14, //
            {3, &_gPlayerAnimation1}, {8, &_gPlayerAnimation1}, {10, &_gPlayerOpeningResumePlacement});

// Started without a skip script, so step 10, which engages the battle, cannot be jumped over. The
// two battle placements come after it, while the script is still running; whoever waits for the
// fight must wait for the script's end as well.
DISC_SCRIPT(BattleIntroScript, 19, //
            {0, &_gPlayerAnimation1}, {3, &_gStrangerBattleIntroPlacement}, {5, &_gStrangerStartCommand},
            {8, SetDispMask}, {10, sceneEngageBattle}, {12, &_gPlayerBattleStartPlacement},
            {13, &_gStrangerBattleStartPlacement});

// Running effects end first. The new picture is copied at step 5, before the stranger is placed at
// 7 and given her command at 8, so that she is not shown there with the old one.
DISC_SCRIPT(PostBattleSceneScript, 19, //
            {0, scriptEndEffects}, {1, &_gPlayerPostBattleAnimation9}, {5, _copyPostBattleVram},
            {7, &_gStrangerPostBattlePlacement}, {8, &_gStrangerPostBattleCommand},
            {17, &_gPlayerPostBattleAnimation8});
// Makes the same copy and sets the same stranger placement and final player animation as the whole
// scene. Without the copy at step 5 a player who skips would go on with the picture from before.
DISC_SCRIPT(PostBattleSceneSkipScript, 15, //
            {4, &_gStrangerRecoilCommand}, {5, _copyPostBattleVram}, {6, &_gStrangerPostBattlePlacement},
            {13, &_gPlayerPostBattleAnimation8});

// Figures are placed before they are told what to play: Orsk arrives at step 25 and starts his
// clip at 26, and he is placed at 54 before he reloads at 55. Step 44 takes two records, the
// target of her walk and the animations for it; step 48 names the same target again.
DISC_SCRIPT(FollowUpSceneScript, 80, //
            {0, &_gFollowUpSceneKey}, {7, &_gStrangerFollowUpStartPlacement}, {8, &_gFollowUpPlayerBankCopy},
            {9, &_gPlayerFollowUpStartPlacement}, {10, &_gPlayerFollowUpAnimation47},
            {12, &_gStrangerFollowUpClipCommand}, {17, &_gStrangerRecoilCommand},
            {19, &_gPlayerBeforeOrskArrivalPlacement}, {20, &_gStrangerFollowUpPlacement},
            {21, &_gStrangerFollowUpCommand}, {25, &_gOrskArrivalPlacement}, {26, &_gOrskArrivalAnimation2},
            {31, &_gStrangerFollowUpAnimation48Placement}, {32, &_gStrangerFollowUpTripleHitCommand},
            {33, &_gPlayerFollowUpAnimation48}, {36, &_gStrangerRecoilPlacement},
            {37, &_gOrskConversationPlacement}, {38, &_gStrangerFollowUpClipCommand},
            {39, &_gOrskShootingAnimation1}, {40, &_gPlayerFollowUpWalkStartPlacement},
            {44, &_gPlayerFollowUpWalkTarget, &_gPlayerFollowUpWalkAnimations},
            {48, &_gPlayerFollowUpWalkTarget}, {50, &_gPlayerAnimation1},
            {52, &_gStrangerFollowUpBurnPlacement}, {53, &_gStrangerFollowUpBurnCommand},
            {54, &_gOrskConversationPlacement}, {55, &_gOrskReloadAnimation3},
            {56, &_gOrskConversationPlacement}, {57, &_gPlayerFollowUpAnimation49},
            {62, &_gGrinningStrangerScenePlacement}, {63, &_gStrangerStartCommand},
            {66, &_gOrskDeparturePlacement}, {67, &_gOrskDepartureAnimation4},
            {68, &_gOrskDeparturePlacement}, {69, &_gPlayerFollowUpAnimation50});
// The empty last argument is meant: none of these ten steps points at anything defined here.
DISC_SCRIPT(FollowUpSceneSkipScript, 10, );

DISC_SCRIPT(Cap13ShakeScript, 6, {2, &_gPlayerAnimation1});
// Places the grinning stranger and then gives the start command, the same pair as steps 62 and 63
// of the follow-up.
DISC_SCRIPT(GrinningStrangerAppearanceScript, 4, //
            {1, &_gGrinningStrangerScenePlacement}, {2, &_gStrangerStartCommand});

// Sends the record's address, not its contents. Pass only records that outlive the message, as the
// static ones above do, and never a temporary.
template <typename Record> void _tell(Task* actor, s32 messageId, const Record& record) {
    taskMessageDispatch(actor, messageId, taskMessageWord(&record), 0);
}

} // namespace

// Sets the figures to match the story when no scene has just done so. With the key given, the
// woman is shown and the stranger hidden; after the cafeteria, the stranger and Orsk are shown and
// the woman is released. For other values nothing is touched.
void cafeteria::placeFigures() {
    constexpr s32 KEY_GIVEN = 1, AFTER_CAFETERIA = 2;
    const s32 story = gameFlagGetNibble(GAME_FLAG_MERIDANE_CAFETERIA_ROUTE_PROGRESS);
    if (story == KEY_GIVEN) {
        sceneSetPlacedActorDrawMode(STRANGER, ACTOR_DRAW_HIDE);
        sceneSetPlacedActorDrawMode(WOMAN, ACTOR_DRAW_SHOW);
    } else if (story == AFTER_CAFETERIA) {
        // Counts within the action triggers of the first collision room, so it has to follow any
        // change in that table's order. Unlinking the trigger keeps her step there from asking for
        // the fight again.
        constexpr s32 FIGHT_BEGINS = 9; // where she stepped for it
        sceneSetPlacedActorDrawMode(STRANGER, ACTOR_DRAW_SHOW);
        sceneSetPlacedActorDrawMode(WOMAN, ACTOR_DRAW_RELEASE);
        sceneSetPlacedActorDrawMode(ORSK, ACTOR_DRAW_SHOW);
        worldCollisionUnlinkTrigger(WORLD_COLLISION_TRIGGERS_ACTION,
                                    &gMeridaneCafeteriaCollisionRooms[0].actionTriggers[FIGHT_BEGINS]);
        // The same spot that the follow-up gives him at steps 37, 54 and 56, so he stands where
        // that scene had him talk.
        _tell(sceneFindPlacedActor(ORSK), ACTOR_MESSAGE_PLACE, _gOrskConversationPlacement);
    }
}

void cafeteria::playOpening() {
    // The fight follows at once.
    evsStartScriptWithSkip(_gOpeningSceneScript, EVENT_SCRIPT_HUD_KEEP, _gOpeningSceneSkipScript);
}
void cafeteria::playFightBegins() {
    evsStartScript(_gBattleIntroScript, EVENT_SCRIPT_HUD_HIDE_RESTORE);
}
void cafeteria::playFightIsOver() {
    evsStartScriptWithSkip(_gPostBattleSceneScript, EVENT_SCRIPT_HUD_HIDE_RESTORE,
                           _gPostBattleSceneSkipScript);
}
void cafeteria::playFollowUp() {
    evsStartScriptWithSkip(_gFollowUpSceneScript, EVENT_SCRIPT_HUD_HIDE_RESTORE, _gFollowUpSceneSkipScript);
}

// Has no skip script, like the appearance below, so it runs to its end once started.
void cafeteria::playShaking() {
    evsStartScript(_gCap13ShakeScript, EVENT_SCRIPT_HUD_HIDE_RESTORE);
}
void cafeteria::playAppearance() {
    evsStartScript(_gGrinningStrangerAppearanceScript, EVENT_SCRIPT_HUD_HIDE_RESTORE);
}

// Brings the stranger to the recoil placement without a script. The place goes first, so that the
// settling starts from the right spot.
void cafeteria::layDownStranger(Task* stranger) {
    _tell(stranger, ACTOR_MESSAGE_PLACE, _gStrangerRecoilPlacement);
    _tell(stranger, ACTOR_COMMAND_MESSAGE_APPLY, _gStrangerSettleCommand);
}
