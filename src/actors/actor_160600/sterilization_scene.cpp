// The scene after the sterilization: the soldier stops the heroine, hears who she is and shows her the way.
// Who came with her stays behind.
#include "actors/shelter_scenes.h"
#include "gameplay/areas/area.h"
#include "gameplay/heroine/companion.h"
#include "gameplay/heroine/heroine_clips.h"
#include "gameplay/scripts/script_rows.h"
#include "shared/clips/scene_clips.h"

namespace {

constexpr s32 SOLDIER = 0; // his placement

// What she does in this scene, and who came with her.
constexpr s32 COMPANION_TRACKS = 20;
SCENE_CLIPS(_gHers, PlayerClip, 47, "actor_160600", KESRA_PARTS,                   //
            (PLAYER_WALKS, _gSterilizationPlayerWalkClip),                         //
            (PLAYER_STOPS, _gSterilizationPlayerStopClip),                         //
            (PLAYER_RAISES_HANDS, _gSterilizationPlayerHandsUpClip),               //
            (PLAYER_LOWERS_HANDS, _gSterilizationPlayerHandsDownClip),             //
            (PLAYER_EXPLAINS, _gSterilizationPlayerExplainClip),                   //
            (PLAYER_SHOWS_BADGE, _gSterilizationPlayerShowBadgeClip),              //
            (PLAYER_LISTENS, _gSterilizationPlayerListenClip),                     //
            (PLAYER_ASKS, _gSterilizationPlayerAskClip),                           //
            (PLAYER_LOOKS_ROUND, _gSterilizationPlayerLookRoundClip),              //
            (PLAYER_NODS, _gSterilizationPlayerNodClip),                           //
            (PLAYER_SHAKES_HEAD, _gSterilizationPlayerShakeHeadClip),              //
            (PLAYER_POINTS_BACK, _gSterilizationPlayerPointBackClip),              //
            (PLAYER_AGREES, _gSterilizationPlayerAgreeClip),                       //
            (PLAYER_TURNS_TO_COMPANION, _gSterilizationPlayerTurnToCompanionClip), //
            (PLAYER_THANKS, _gSterilizationPlayerThankClip));
SCENE_CLIPS(_gHis, CompanionClip, 47, "actor_160600", COMPANION_TRACKS, //
            (COMPANION_STANDS, _gSterilizationCompanionStandClip),      //
            (COMPANION_AGREES, _gSterilizationCompanionAgreeClip),      //
            (COMPANION_WAVES, _gSterilizationCompanionWaveClip));

/// They follow the clips that each of them has anyway.
enum SoldierClip : s32 {
    // The numbers are places in the soldier's own clip list, counted from 1. The clips 9, 11 and
    // 12 have no name here because no script of this scene plays them.
    SOLDIER_IDLE = 1,
    SOLDIER_STERILIZES = 2,
    SOLDIER_CHALLENGES = 3,
    SOLDIER_ORDERS = 4,
    SOLDIER_ASKS = 5,
    SOLDIER_REASSURES = 6,
    SOLDIER_REASSURED = 7,
    SOLDIER_POINTS = 8,
    SOLDIER_RESTS = 10,
    SOLDIER_LISTENS = 13,
    SOLDIER_DOUBTS = 14,
    SOLDIER_NODS = 15,
};

// Her walk in the opening goes straight along z, 1430 units from 1170 to 2600.
constexpr ActorTransform _gPlayerOpening = {{2300, 0, 1170, 0}, {0, -113, 0, 0}};
constexpr ActorTransform _gPlayerOpeningTarget = {{2300, 0, 2600, 0}, {}};
// Where she stands when play goes on; the ending and the skip script both use it and have to
// agree.
constexpr ActorTransform _gPlayerRestored = {{2066, 0, 6626, 0}, {}};
constexpr ActorTransform _gSoldierOpening = {{6080, 0, 3850, 0}, {0, -1251, 0, 0}};
// He is moved here once her walk is over and keeps this place for the whole conversation. The skip
// script sets it directly, since the skip may come before that step.
constexpr ActorTransform _gSoldierRestored = {{6080, 0, 4000, 0}, {0, -967, 0, 0}};
constexpr GameActorMoveAnim _gOpeningWalk = {PLAYER_WALKS, PLAYER_STOPS};

constexpr s32 SOUND_ROOM = 0x54100017, SOUND_DOOR = 0x5410000A, SOUND_DOG = 0x40720009;
// The captions of the opening also serve the conversation, which selects none of its own. Number
// 12 or 13 follows only after it, when the two scenes part.
constexpr s32 CAPTIONS_OPENING = 11, CAPTIONS_ALONE = 12, CAPTIONS_WITH_COMPANION = 13;
constexpr s32 VIEW_AFTERWARDS = 6;

constexpr EvsCommand _soldier(SoldierClip clip) {
    return scriptActorPlays(SOLDIER, scriptClip(clip));
}

// Has to be called before the other parts, since it adds the clips that the conversation and the
// companion's lines play from, and hides the weapons that _gEnding restores. It fades out first,
// so that the figures are placed after the picture has gone. It closes with scriptReturn, which
// takes the script back to the scene that called it.
EvsCommand _gOpening[] = {
    scriptCaptions(CAPTIONS_OPENING),
    sheIdles(),
    scriptFadeOut(1),
    scriptPause(),
    scriptHideWeapons(SCRIPT_BOTH),
    scriptFadeBack(60),
    scriptAddClips(GAME_TASK_SLOT_COMPANION, &_gHis),
    scriptAddClips(GAME_TASK_SLOT_PLAYER, &_gHers),
    scriptAt(GAME_TASK_SLOT_PLAYER, &_gPlayerOpening),
    scriptActorAt(SOLDIER, &_gSoldierOpening),
    scriptShowActor(SOLDIER),
    scriptActorPlays(SOLDIER, scriptPose(SOLDIER_IDLE)),
    scriptPause(),
    _soldier(SOLDIER_STERILIZES),
    scriptPause(),
    scriptWalkTo(GAME_TASK_SLOT_PLAYER, &_gPlayerOpeningTarget, &_gOpeningWalk),
    scriptPause(),
    scriptActorAt(SOLDIER, &_gSoldierRestored),
    scriptActorPlays(SOLDIER, scriptPose(SOLDIER_IDLE)),
    scriptReturn(),
};

// clang-format off
EvsCommand _gConversation[] = {
    _soldier(SOLDIER_CHALLENGES), scriptPause(),
    she(PLAYER_RAISES_HANDS), scriptPause(),
    _soldier(SOLDIER_ORDERS), scriptPause(),
    she(PLAYER_LOWERS_HANDS), scriptPause(),
    she(PLAYER_EXPLAINS), scriptPause(),
    _soldier(SOLDIER_ASKS), scriptPause(),
    she(PLAYER_SHOWS_BADGE), scriptPause(),
    _soldier(SOLDIER_DOUBTS), scriptPause(),
    she(PLAYER_EXPLAINS), scriptPause(),
    _soldier(SOLDIER_LISTENS), scriptPause(),
    she(PLAYER_ASKS), scriptPause(),
    _soldier(SOLDIER_REASSURES), scriptPause(),
    she(PLAYER_LISTENS), scriptPause(),
    _soldier(SOLDIER_REASSURED), scriptPause(),
    she(PLAYER_LOOKS_ROUND), scriptPause(),
    _soldier(SOLDIER_NODS), scriptPause(),
    she(PLAYER_POINTS_BACK), scriptPause(),
    _soldier(SOLDIER_ASKS), scriptPause(),
    she(PLAYER_SHAKES_HEAD), scriptPause(),
    _soldier(SOLDIER_LISTENS), scriptPause(),
    she(PLAYER_ASKS), scriptPause(),
    _soldier(SOLDIER_DOUBTS), scriptPause(),
    she(PLAYER_NODS), scriptPause(),
    _soldier(SOLDIER_REASSURES), scriptPause(),
    _soldier(SOLDIER_REASSURED), scriptPause(),
    she(PLAYER_AGREES), scriptPause(),
    _soldier(SOLDIER_IDLE), scriptPause(),
    scriptWait(0),
    scriptReturn(),
};
// clang-format on

EvsCommand _gEnding[] = {
    scriptSound(SOUND_DOOR),
    scriptFadeOut(30),
    scriptWait(30),
    scriptRestoreWeapons(SCRIPT_BOTH),
    scriptAt(GAME_TASK_SLOT_PLAYER, &_gPlayerRestored),
    sheIdles(),
    scriptHideActor(SOLDIER),
    scriptView(VIEW_AFTERWARDS),
    scriptRun(companionLeave),
    scriptActorPlays(SOLDIER, scriptPose(SOLDIER_RESTS)),
    scriptSound(SOUND_DOOR),
    scriptFadeBack(30),
    scriptWait(30),
    scriptEndSkipping(),
    scriptLetGo(),
    scriptReturn(),
};

} // namespace

// The opening, the conversation and the ending are shared with the other scene, and a change to
// them shows in both. What belongs to this one alone is the short close between conversation and
// ending. Letting go of the scene is left to _gEnding, so nothing but scriptEnd may follow it.
EvsCommand gActor160600SceneWithoutCompanionScript[] = {
    scriptSound(SOUND_ROOM),    scriptCall(_gOpening),
    scriptCall(_gConversation), scriptCaptions(CAPTIONS_ALONE),
    _soldier(SOLDIER_POINTS),   scriptPause(),
    she(PLAYER_THANKS),         scriptPause(),
    scriptCall(_gEnding),       scriptEnd(),
};

// COMPANION_STANDS comes after the opening because his clips are added there. Near the close she
// thanks and he waves with no pause between the two, so both move at once and a single scriptPause
// serves them. He is still in the room until _gEnding runs companionLeave behind the fade.
EvsCommand gActor160600SceneWithCompanionScript[] = {
    scriptSound(SOUND_ROOM),
    scriptCall(_gOpening),
    scriptSound(SOUND_DOG),
    he(COMPANION_STANDS),
    scriptCall(_gConversation),
    scriptCaptions(CAPTIONS_WITH_COMPANION),
    she(PLAYER_TURNS_TO_COMPANION),
    scriptPause(),
    he(COMPANION_AGREES),
    scriptPause(),
    _soldier(SOLDIER_POINTS),
    scriptPause(),
    she(PLAYER_THANKS),
    he(COMPANION_WAVES),
    scriptPause(),
    scriptSound(SOUND_DOG),
    scriptCall(_gEnding),
    scriptEnd(),
};

// Serves both scenes and reaches the state that _gEnding leaves: she stands at _gPlayerRestored
// with the weapons back, the soldier is hidden in his resting clip, the view is the same and
// companionLeave has run. Whatever is added to the ending and has to last must be added here as
// well. All of it happens between scriptBlack and scriptBlackBack, so the jumps are not seen.
EvsCommand gActor160600SceneSkipScript[] = {
    scriptBlack(),
    scriptWait(8),
    scriptCleanUp(),
    scriptRestoreWeapons(SCRIPT_BOTH),
    scriptAt(GAME_TASK_SLOT_PLAYER, &_gPlayerRestored),
    sheIdles(),
    scriptActorAt(SOLDIER, &_gSoldierRestored),
    scriptHideActor(SOLDIER),
    scriptActorPlays(SOLDIER, scriptPose(SOLDIER_RESTS)),
    scriptView(VIEW_AFTERWARDS),
    scriptRun(companionLeave),
    scriptWait(0),
    scriptBlackBack(),
    scriptWait(8),
    scriptLetGo(),
    scriptEnd(),
};
