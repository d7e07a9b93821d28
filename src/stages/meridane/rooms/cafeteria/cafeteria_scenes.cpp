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
#include "rooms/kit/scenes/disc_script.h"
#include "shared/kit/creature_messages.h"
#include "stages/meridane/meridane_rooms.h"
#include "stages/meridane/rooms/cafeteria/cafeteria.h"
#include "vantic/libgpu.h"

using namespace cafeteria;

namespace {

// --- What the disc tells of places, commands and clips

#define CAFETERIA(Record, name) ROOM_TABLE_OF("meridane_cafeteria", Record, _gMeridaneCafeteria##name)

CAFETERIA(ActorTransform, PlayerOpeningScenePlacement);
CAFETERIA(ActorTransform, PlayerOpeningResumePlacement);
CAFETERIA(ActorTransform, PlayerBattleStartPlacement);
CAFETERIA(ActorTransform, PlayerFollowUpStartPlacement);
CAFETERIA(ActorTransform, PlayerBeforeOrskArrivalPlacement);
CAFETERIA(ActorTransform, PlayerFollowUpWalkStartPlacement);
CAFETERIA(ActorTransform, PlayerFollowUpWalkTarget);
CAFETERIA(ActorTransform, StrangerBattleIntroPlacement);
CAFETERIA(ActorTransform, StrangerBattleStartPlacement);
CAFETERIA(ActorTransform, StrangerPostBattlePlacement);
CAFETERIA(ActorTransform, StrangerFollowUpStartPlacement);
CAFETERIA(ActorTransform, StrangerFollowUpPlacement);
CAFETERIA(ActorTransform, StrangerFollowUpAnimation48Placement);
CAFETERIA(ActorTransform, StrangerRecoilPlacement);
CAFETERIA(ActorTransform, StrangerFollowUpBurnPlacement);
CAFETERIA(ActorTransform, GrinningStrangerScenePlacement);
CAFETERIA(ActorTransform, OrskArrivalPlacement);
CAFETERIA(ActorTransform, OrskConversationPlacement);
CAFETERIA(ActorTransform, OrskDeparturePlacement);

CAFETERIA(ActorCommand, StrangerStartCommand);
CAFETERIA(ActorCommand, StrangerPostBattleCommand);
CAFETERIA(ActorCommand, StrangerRecoilCommand);
CAFETERIA(ActorCommand, StrangerSettleCommand);
CAFETERIA(ActorCommand, StrangerFollowUpCommand);
CAFETERIA(ActorCommand, StrangerFollowUpClipCommand);
CAFETERIA(ActorCommand, StrangerFollowUpTripleHitCommand);
CAFETERIA(ActorCommand, StrangerFollowUpBurnCommand);

CAFETERIA(AnimationPlayRequest, PlayerAnimation1);
CAFETERIA(AnimationPlayRequest, PlayerOpeningAnimation47);
CAFETERIA(AnimationPlayRequest, PlayerPostBattleAnimation8);
CAFETERIA(AnimationPlayRequest, PlayerPostBattleAnimation9);
CAFETERIA(AnimationPlayRequest, PlayerFollowUpAnimation47);
CAFETERIA(AnimationPlayRequest, PlayerFollowUpAnimation48);
CAFETERIA(AnimationPlayRequest, PlayerFollowUpAnimation49);
CAFETERIA(AnimationPlayRequest, PlayerFollowUpAnimation50);
CAFETERIA(AnimationPlayRequest, OpeningWomanAnimation1);
CAFETERIA(AnimationPlayRequest, OrskShootingAnimation1);
CAFETERIA(AnimationPlayRequest, OrskArrivalAnimation2);
CAFETERIA(AnimationPlayRequest, OrskReloadAnimation3);
CAFETERIA(AnimationPlayRequest, OrskDepartureAnimation4);
CAFETERIA(GameActorMoveAnim, PlayerFollowUpWalkAnimations);
CAFETERIA(EvsSceneKey, FollowUpSceneKey);

// --- Her clips in them, which follow those that she has anyway: from 47 on

CY_CLIP("meridane_cafeteria", _gMeridaneCafeteriaFollowUpPlayerClip, KESRA_PARTS);

const AnimationSet* _gMeridaneCafeteriaOpeningPlayerAnimationSets[SCENE_CLIP_SETS] = {
    &gMeridaneCafeteriaPlayerOpeningClip};
/// In the last two she talks to Orsk, as she will do again in the sanctuary.
const AnimationSet* _gMeridaneCafeteriaFollowUpPlayerAnimationSets[SCENE_CLIP_SETS] = {
    &gMeridaneCafeteriaPlayerFollowUpStartClip,
    &_gMeridaneCafeteriaFollowUpPlayerClip,
    &gMeridaneSanctuaryPlayerSanctuaryTalkClip,
    &gMeridaneSanctuaryPlayerSanctuaryTalkEndClip,
};
AnimationBankCopyRequest
    _gMeridaneCafeteriaOpeningPlayerBankCopy = {_gMeridaneCafeteriaOpeningPlayerAnimationSets},
    _gMeridaneCafeteriaFollowUpPlayerBankCopy = {_gMeridaneCafeteriaFollowUpPlayerAnimationSets};
ROOM_TABLE("meridane_cafeteria", _gMeridaneCafeteriaOpeningPlayerBankCopy);
ROOM_TABLE("meridane_cafeteria", _gMeridaneCafeteriaFollowUpPlayerBankCopy);

// --- What the scripts call

void _setPlayerSurface(s32 surfaceClass) {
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

#define CAFETERIA_SCRIPT(name, count, ...)                                                                   \
    ROOM_SCRIPT("meridane_cafeteria", _gMeridaneCafeteria##name, count, __VA_ARGS__)

CAFETERIA_SCRIPT(OpeningSceneScript, 35, //
                 {0, roomEffectRequestCancelCy}, {2, &_gMeridaneCafeteriaOpeningPlayerBankCopy},
                 {8, &_gMeridaneCafeteriaOpeningWomanAnimation1},
                 {10, &_gMeridaneCafeteriaPlayerOpeningAnimation47},
                 {12, &_gMeridaneCafeteriaPlayerOpeningScenePlacement}, {14, _setPlayerSurface},
                 {24, &_gMeridaneCafeteriaPlayerAnimation1}, {30, &_gMeridaneCafeteriaPlayerAnimation1},
                 {33, &_gMeridaneCafeteriaPlayerOpeningResumePlacement});
CAFETERIA_SCRIPT(OpeningSceneSkipScript, 14, //
                 {3, &_gMeridaneCafeteriaPlayerAnimation1}, {8, &_gMeridaneCafeteriaPlayerAnimation1},
                 {10, &_gMeridaneCafeteriaPlayerOpeningResumePlacement});

CAFETERIA_SCRIPT(BattleIntroScript, 19, //
                 {0, &_gMeridaneCafeteriaPlayerAnimation1},
                 {3, &_gMeridaneCafeteriaStrangerBattleIntroPlacement},
                 {5, &_gMeridaneCafeteriaStrangerStartCommand}, {8, SetDispMask}, {10, sceneEngageBattle},
                 {12, &_gMeridaneCafeteriaPlayerBattleStartPlacement},
                 {13, &_gMeridaneCafeteriaStrangerBattleStartPlacement});

CAFETERIA_SCRIPT(PostBattleSceneScript, 19, //
                 {0, scriptEndEffects}, {1, &_gMeridaneCafeteriaPlayerPostBattleAnimation9},
                 {5, _copyPostBattleVram}, {7, &_gMeridaneCafeteriaStrangerPostBattlePlacement},
                 {8, &_gMeridaneCafeteriaStrangerPostBattleCommand},
                 {17, &_gMeridaneCafeteriaPlayerPostBattleAnimation8});
CAFETERIA_SCRIPT(PostBattleSceneSkipScript, 15, //
                 {4, &_gMeridaneCafeteriaStrangerRecoilCommand}, {5, _copyPostBattleVram},
                 {6, &_gMeridaneCafeteriaStrangerPostBattlePlacement},
                 {13, &_gMeridaneCafeteriaPlayerPostBattleAnimation8});

CAFETERIA_SCRIPT(
    FollowUpSceneScript, 80, //
    {0, &_gMeridaneCafeteriaFollowUpSceneKey}, {7, &_gMeridaneCafeteriaStrangerFollowUpStartPlacement},
    {8, &_gMeridaneCafeteriaFollowUpPlayerBankCopy}, {9, &_gMeridaneCafeteriaPlayerFollowUpStartPlacement},
    {10, &_gMeridaneCafeteriaPlayerFollowUpAnimation47},
    {12, &_gMeridaneCafeteriaStrangerFollowUpClipCommand}, {17, &_gMeridaneCafeteriaStrangerRecoilCommand},
    {19, &_gMeridaneCafeteriaPlayerBeforeOrskArrivalPlacement},
    {20, &_gMeridaneCafeteriaStrangerFollowUpPlacement}, {21, &_gMeridaneCafeteriaStrangerFollowUpCommand},
    {25, &_gMeridaneCafeteriaOrskArrivalPlacement}, {26, &_gMeridaneCafeteriaOrskArrivalAnimation2},
    {31, &_gMeridaneCafeteriaStrangerFollowUpAnimation48Placement},
    {32, &_gMeridaneCafeteriaStrangerFollowUpTripleHitCommand},
    {33, &_gMeridaneCafeteriaPlayerFollowUpAnimation48}, {36, &_gMeridaneCafeteriaStrangerRecoilPlacement},
    {37, &_gMeridaneCafeteriaOrskConversationPlacement},
    {38, &_gMeridaneCafeteriaStrangerFollowUpClipCommand}, {39, &_gMeridaneCafeteriaOrskShootingAnimation1},
    {40, &_gMeridaneCafeteriaPlayerFollowUpWalkStartPlacement},
    {44, &_gMeridaneCafeteriaPlayerFollowUpWalkTarget, &_gMeridaneCafeteriaPlayerFollowUpWalkAnimations},
    {48, &_gMeridaneCafeteriaPlayerFollowUpWalkTarget}, {50, &_gMeridaneCafeteriaPlayerAnimation1},
    {52, &_gMeridaneCafeteriaStrangerFollowUpBurnPlacement},
    {53, &_gMeridaneCafeteriaStrangerFollowUpBurnCommand},
    {54, &_gMeridaneCafeteriaOrskConversationPlacement}, {55, &_gMeridaneCafeteriaOrskReloadAnimation3},
    {56, &_gMeridaneCafeteriaOrskConversationPlacement}, {57, &_gMeridaneCafeteriaPlayerFollowUpAnimation49},
    {62, &_gMeridaneCafeteriaGrinningStrangerScenePlacement}, {63, &_gMeridaneCafeteriaStrangerStartCommand},
    {66, &_gMeridaneCafeteriaOrskDeparturePlacement}, {67, &_gMeridaneCafeteriaOrskDepartureAnimation4},
    {68, &_gMeridaneCafeteriaOrskDeparturePlacement}, {69, &_gMeridaneCafeteriaPlayerFollowUpAnimation50});
CAFETERIA_SCRIPT(FollowUpSceneSkipScript, 10, );

CAFETERIA_SCRIPT(Cap13ShakeScript, 6, {2, &_gMeridaneCafeteriaPlayerAnimation1});
CAFETERIA_SCRIPT(GrinningStrangerAppearanceScript, 4, //
                 {1, &_gMeridaneCafeteriaGrinningStrangerScenePlacement},
                 {2, &_gMeridaneCafeteriaStrangerStartCommand});

template <typename Record> void _tell(Task* actor, s32 messageId, const Record& record) {
    taskMessageDispatch(actor, messageId, taskMessageWord(&record), 0);
}

} // namespace

void cafeteria::placeFigures() {
    constexpr s32 KEY_GIVEN = 1, AFTER_CAFETERIA = 2;
    const s32 story = gameFlagGetNibble(GAME_FLAG_MERIDANE_CAFETERIA_ROUTE_PROGRESS);
    if (story == KEY_GIVEN) {
        sceneSetPlacedActorDrawMode(STRANGER, ACTOR_DRAW_HIDE);
        sceneSetPlacedActorDrawMode(WOMAN, ACTOR_DRAW_SHOW);
    } else if (story == AFTER_CAFETERIA) {
        constexpr s32 FIGHT_BEGINS = 9; // where she stepped for it
        sceneSetPlacedActorDrawMode(STRANGER, ACTOR_DRAW_SHOW);
        sceneSetPlacedActorDrawMode(WOMAN, ACTOR_DRAW_RELEASE);
        sceneSetPlacedActorDrawMode(ORSK, ACTOR_DRAW_SHOW);
        worldCollisionUnlinkTrigger(WORLD_COLLISION_TRIGGERS_ACTION,
                                    &gMeridaneCafeteriaCollisionRooms[0].actionTriggers[FIGHT_BEGINS]);
        _tell(sceneFindPlacedActor(ORSK), ACTOR_MESSAGE_PLACE, _gMeridaneCafeteriaOrskConversationPlacement);
    }
}

void cafeteria::playOpening() {
    // The fight follows at once.
    evsStartScriptWithSkip(_gMeridaneCafeteriaOpeningSceneScript, EVENT_SCRIPT_HUD_KEEP,
                           _gMeridaneCafeteriaOpeningSceneSkipScript);
}
void cafeteria::playFightBegins() {
    evsStartScript(_gMeridaneCafeteriaBattleIntroScript, EVENT_SCRIPT_HUD_HIDE_RESTORE);
}
void cafeteria::playFightIsOver() {
    evsStartScriptWithSkip(_gMeridaneCafeteriaPostBattleSceneScript, EVENT_SCRIPT_HUD_HIDE_RESTORE,
                           _gMeridaneCafeteriaPostBattleSceneSkipScript);
}
void cafeteria::playFollowUp() {
    evsStartScriptWithSkip(_gMeridaneCafeteriaFollowUpSceneScript, EVENT_SCRIPT_HUD_HIDE_RESTORE,
                           _gMeridaneCafeteriaFollowUpSceneSkipScript);
}

void cafeteria::playShaking() {
    evsStartScript(_gMeridaneCafeteriaCap13ShakeScript, EVENT_SCRIPT_HUD_HIDE_RESTORE);
}
void cafeteria::playAppearance() {
    evsStartScript(_gMeridaneCafeteriaGrinningStrangerAppearanceScript, EVENT_SCRIPT_HUD_HIDE_RESTORE);
}

void cafeteria::layDownStranger(Task* stranger) {
    _tell(stranger, ACTOR_MESSAGE_PLACE, _gMeridaneCafeteriaStrangerRecoilPlacement);
    _tell(stranger, ACTOR_COMMAND_MESSAGE_APPLY, _gMeridaneCafeteriaStrangerSettleCommand);
}
