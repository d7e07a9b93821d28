// Oskvar's scenes: he rises before her, his chest bursts open, he falls; then her card brings down a lift.
#include "actors/actor_503500/scenes.h"

#include "actors/actor_503500/torso.h"
#include "gameplay/areas/area.h"
#include "gameplay/combat/attachment_state.h"
#include "gameplay/doors/leave_room.h"
#include "gameplay/effects/effect.h"
#include "gameplay/heroine/game_actor.h"
#include "gameplay/heroine/heroine_clips.h"
#include "gameplay/heroine/player_weapon.h"
#include "gameplay/scenes/scene.h"
#include "gameplay/scripts/pad_script.h"
#include "gameplay/scripts/script_rows.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/tasks/session.h"
#include "main/tasks/task_rows.h"
#include "rooms/kit/scenes/script_scene.h"
#include "rooms/shelter_r48/shelter_r48.h"
#include "shared/clips/scene_clips.h"
#include "shared/kit/creature_messages.h"
#include "shared/scene/fade.h"
#include "shared/scene/heroine.h"
#include "shared/scene/room_child.h"
#include "stages/shelter/shelter_areas.h"

using namespace actor_503500;

namespace {

// --- Who plays, and where

enum Place : s32 { OSKVAR = 0, TENTACLE = 1, FIRST_SLIDER = 32, SECOND_SLIDER = 33 };

// The clips are numbered on from 48, right after her own, and she has them only once the bank is
// added. So each script that plays one of them runs scriptAddClips() first, the skip scripts too,
// since they cannot count on how far the scene had come.
SCENE_CLIPS(_gPlayerBank, PlayerClip, 48, "actor_503500", KESRA_PARTS,           //
            (SHE_STANDS, CY_actors_actor_503500_actor_503500_2_gKesraStandClip), //
            (SHE_ENTERS, _gOskvarPlayerIntro1Clip),                              //
            (SHE_STEPS_BACK, _gOskvarPlayerIntro4Clip),                          //
            (SHE_STARES, _gOskvarPlayerIntro6Clip),                              //
            (SHE_LOOKS_UP, _gOskvarPlayerIntro5Clip),                            //
            (SHE_WATCHES_HIM_FALL, _gOskvarPlayerDefeat2Clip),                   //
            (SHE_SHIELDS_HER_EYES, _gOskvarPlayerDefeat3Clip),                   //
            (SHE_BREATHES, _gOskvarPlayerDefeat4Clip),                           //
            (SHE_BRACES_HERSELF, _gKesraBraceForFightClip),                      //
            (SHE_LOOKS_DOWN, _gOskvarPlayerIntro3Clip),                          //
            (SHE_LISTENS, _gOskvarPlayerIntro2Clip));
// Below 48, so it needs no added bank. _gReadyToFightScript leaves her in this pose, whether the
// intro was watched or skipped.
constexpr PlayerClip SHE_RESTS{9}; // one of those
/// They follow the 47 clips that she has anyway.
constexpr const AnimationPlayRequest* SHE_STANDS_STILL = &gScriptRequest<SHE_STANDS, 20>;

// Angles have 4096 to the turn: 1024 is a quarter turn, 1536 is 135 degrees, and -682 is about 60
// degrees the other way. Only the yaw can be given, so whoever is placed here stands upright.
constexpr ActorTransform _at(s32 x, s32 y, s32 z, s16 yaw) {
    return {{x, y, z, 0}, {0, yaw, 0, 0}};
}
// Y grows downwards, so -2000 lies above 0. The place for the change of phase is hers only while
// that script runs: _savePlace() and _restorePlace() bring her back to where she was fighting.
constexpr ActorTransform _gPlayerIntroTransform = _at(2500, -2000, 6900, 1024),
                         _gPlayerBattleStartTransform = _at(2000, -2000, 6900, 1024),
                         _gPlayerPhaseTransitionTransform = _at(2000, 0, 1000, 0),
                         _gPlayerDefeatStartTransform = _at(1990, -2000, 6580, 910),
                         _gPlayerDefeatEndTransform = _at(2240, -2000, 6770, 910);
// He waits hidden at y 5200, which is 4200 units below the 1000 at which he fights. The rising
// clip plays at the lower place, and _gReadyToFightScript then sets him to the upper one, so these
// two places belong together with that clip.
constexpr ActorTransform _gBossIntroTransform = _at(5200, 5200, 6500, -1024),
                         _gBossBattleStartTransform = _at(7000, 1000, 7000, -1024),
                         _gBossPhaseTransitionTransform = _at(7300, 500, 7600, 1536),
                         _gBossDefeatTransform = _at(8490, 1000, 6210, -682);
constexpr ActorTransform _gTentacleDefeatStartTransform = _at(5190, 3920, 7820, 1024);
// Both sliders end at the same point, and each covers 4610 units along x and along z: 3350 to 7960
// and 11650 to 7040 for the first, 12570 to 7960 and 2430 to 7040 for the second. Their yaws, -512
// and 1535, are half a turn apart but for one unit, so the halves meet face to face.
constexpr ActorTransform _gSliderFirstCardSceneStartTransform = _at(3350, -3360, 11650, -512),
                         _gSliderSecondCardSceneStartTransform = _at(12570, -3360, 2430, 1535),
                         _gSliderFirstCardSceneEndTransform = _at(7960, -3360, 7040, -512),
                         _gSliderSecondCardSceneEndTransform = _at(7960, -3360, 7040, 1535);

/// What the torso, the tentacle or a slider makes of a command is its own.
template <s32 WHO, u16 COMMAND> constexpr EvsCommand _tell() {
    // Only the bare number travels with the stage and the area, and the numbers overlap:
    // TENTACLE_STOPS and SLIDER_STOPS are both 0. The compiler does not notice a command sent to
    // the wrong actor, so WHO has to fit the enum that the command is from.
    return scriptCommand(WHO, &gScriptCommand<STAGE_SHELTER, area::ShelterR48, COMMAND>);
}
// The order gives the values that are sent, so a new command belongs at the end.
enum TentacleCommand : u16 { TENTACLE_STOPS, TENTACLE_MOVES, TENTACLE_COLLAPSES, TENTACLE_LEAVES };
enum SliderCommand : u16 { SLIDER_STOPS, SLIDER_TAKES_FIRST_PATH, SLIDER_TAKES_SECOND_PATH, SLIDER_SHAKES };

/// Of the torso's clips: those of the fight, and those that only scenes have.
constexpr AnimationPlayRequest _gRises = scriptBankRequest(1, 2, 0), _gRoars = scriptBankRequest(1, 4, 40),
                               _gFalls = scriptBankRequest(0, TORSO_RECOILS, 0);

constexpr EvsSceneKey _gIntroKey = {6, 10, 11}, _gDefeatKey = {6, 11, 11}, _gStaffCardKey = {6, 80, 11};
constexpr s32 INTRO_CAPTIONS = 2, DEFEAT_CAPTIONS = 3, STAFF_CARD_CAPTIONS = 4, PHASE_CAPTIONS = 5;
constexpr s32 VIEW_OF_INTRO = 10, VIEW_OF_FIGHT = 2, VIEW_OF_DEFEAT = 12;
// For scriptLetGo() after the intro and after the change of phase, when the fight goes on from
// where she stands. The scripts of the defeat let her go without it.
constexpr s32 KEEP_PLACE = 2;

// --- The controller shakes

PadScriptCmd _gTentacleRumble[] = {{{PAD_SCRIPT_PLAY, 1}, {PAD_SCRIPT_PLAY, 0}}, {}};
PadScriptVibrationSegment _gTentacleSegments[] = {{255, 107, 20, 1}, {0, 0, 8, 0}};
// Goes with the segments below in one scriptRumble(). Its plays name 0, 1 and 2, and there are
// three segments, so a change to one table needs a look at the other.
PadScriptCmd _gStaffCardRumble[] = {
    {{PAD_SCRIPT_PLAY, 0}, {PAD_SCRIPT_PLAY, 1}}, {{PAD_SCRIPT_END, 0}, {PAD_SCRIPT_PLAY, 2}}, {}};
PadScriptVibrationSegment _gStaffCardSegments[] = {{0, 0, 8, 0}, {254, 252, 8, 1}, {255, 22, 11, 1}};

// --- What the scripts call besides

void _fadeFromBlack(s32 holdFrames) {
    // From 255 in steps of 8 it takes 32 steps to reach 0, the last of them only 7. The row is
    // static so that it outlives this call, whatever the fade keeps of it.
    static constexpr RoomFade FROM_BLACK = {.from = 255, .to = 0, .step = 8};
    roomFadeStart(FROM_BLACK, holdFrames);
}
// One call for each place: the intro makes three, for places 0, 1 and 2.
void _startClouds(s32 place) {
    roomChildSpawn(gActor503500DriftEmitterTaskDesc, place, 0);
}
// Scripts hand over an s32, hence the cast. The intro and its skip both hide the sprites, and they
// stay hidden through the fight until _gBodiesLeaveScript shows them again.
void _showSprites(s32 isVisible) {
    shelterR48SetBackgroundSpritesVisible(static_cast<u8>(isVisible));
}
// For the skip scripts: Start can come while the controller is still shaking, and the script that
// would have gone on to its quiet end is no longer running.
void _haltRumble() {
    padScriptHalt();
    gGameSession->padScriptFlags = 0;
}
// Adds its flag and leaves the others as they are.
void _lockPowers() {
    gAttachmentState.flags |= ATTACHMENT_FLAG_INTERRUPT;
}
// The change of phase breaks into the fight, perhaps in the middle of a swing. The attack is reset
// for the weapon that she holds at that moment.
void _endAttack() {
    playerActorResetWeaponAttack(gameGetTaskSlot(GAME_TASK_SLOT_PLAYER), gPlayerStatus.weapon);
}

/// He pays, and the battle is over so many frames later.
void _endBattle(s32 endDelayFrames) {
    // He has to be found for the rewards, so both defeat scripts run this before
    // _gBodiesLeaveScript tells him to leave. If he is not there, nothing is paid, but the battle
    // still gets its end.
    if (Task* const oskvar = sceneFindPlacedActor(OSKVAR)) {
        sceneReleaseBattleRefWithRewards(oskvar, 0);
    }
    // The field holds a byte, so the delay must stay below 256. The watched defeat passes 5, the
    // skipped one 11.
    gSceneCombatState.signals.parts.endDelayFrames = static_cast<u8>(endDelayFrames);
}
void _allowStaffCard() {
    // Reached through _gBodiesLeaveScript, which both the watched and the skipped defeat call, so
    // the card can be used after either.
    gameFlagSetNibble(GAME_FLAG_BOSS_CHAMBER_CARD_STATE, 1);
    shelterR48KeepEmpty();
}

/// Where she stood when the scene took her away; zeroes for nowhere.
ActorTransform _gActor503500SavedPlayerTransform;

// Clearing the position is enough, since _restorePlace() looks at nothing else before it acts. The
// intro does this so that a place saved in an earlier fight is not used in a new one.
void _forgetPlace() {
    _gActor503500SavedPlayerTransform.pos = {};
}
// Has to run before scriptAt() moves her, or it would save the place of the scene instead of her
// own. The position comes from her root frame, the rotation from her work, so her task must be in
// its slot.
void _savePlace() {
    const Task* const heroine = gameGetTaskSlot(GAME_TASK_SLOT_PLAYER);
    const VECTOR3 place = placeOf(rootOf(heroine).coord);
    _gActor503500SavedPlayerTransform = {{place.vx, place.vy, place.vz, 0},
                                         static_cast<const GameActor*>(heroine->work)->rotation};
}
void _restorePlace() {
    const VECTOR& place = _gActor503500SavedPlayerTransform.pos;
    // One coordinate other than zero is enough: (0, -2000, 0) is restored. Only a place at exactly
    // (0, 0, 0) is taken for none, and then she stays where the scene has put her.
    if (place.vx || place.vy || place.vz) {
        tellHeroine(GAME_ACTOR_MESSAGE_PLACE, &_gActor503500SavedPlayerTransform);
    }
}

// The card scene chooses no view of its own with scriptView(), so it marks the present one as out
// of date instead.
void _loadViewAnew() {
    gGameSession->viewDirty = 1;
}
void _goDown() {
    // The card scene holds her from its first steps on, and its script and its skip both end here.
    // So this one place undoes the hold for both, before the room is left.
    scriptSetHerHeld(false);
    roomLeave({.roomState = 1, .area = area::ShelterB2PodBottom, .stage = STAGE_SHELTER, .warp = 1});
}

// --- What scenes do alike

EvsCommand _gReadyToFightScript[] = {
    scriptAt(GAME_TASK_SLOT_PLAYER, &_gPlayerBattleStartTransform),
    scriptPlayerPlays(scriptPose(SHE_RESTS)),
    scriptActorAt(OSKVAR, &_gBossBattleStartTransform),
    _tell<OSKVAR, TORSO_COMMAND_FIGHTS>(),
    scriptLightBack(),
    scriptReturn(),
};
// Shared by the intro and its skip, as the last thing that either does. She is let go at the very
// end, so that she cannot act before the battle is engaged and the wait is over.
EvsCommand _gBattleBeginsScript[] = {
    scriptRun(sceneEngageBattle),
    scriptWait(1),
    scriptNoEffects(),
    scriptLetGo(GAME_TASK_SLOT_PLAYER, KEEP_PLACE),
    scriptReturn(),
};
// Called at the end of both defeat scripts. The sliders then stay out of sight until the card
// scene, which puts them in their places first and shows them afterwards.
EvsCommand _gSlidersHideScript[] = {
    scriptHideActor(FIRST_SLIDER),
    scriptHideActor(SECOND_SLIDER),
    scriptReturn(),
};
// Runs row by row, from left to right, not down the columns. It must come after _endBattle(),
// which still needs to find Oskvar.
EvsCommand _gBodiesLeaveScript[] = {
    _tell<OSKVAR, TORSO_COMMAND_LEAVES>(), _tell<TENTACLE, TENTACLE_LEAVES>(), scriptLightBack(),
    scriptRun(_showSprites, true),         scriptRun(_allowStaffCard),         scriptReturn(),
};

} // namespace

// --- He rises

EvsCommand gActor503500BossIntroScript[] = {
    sceneSelect(&_gIntroKey),
    sceneLoadSound(),
    scriptLight(100),
    scriptAddClips(GAME_TASK_SLOT_PLAYER, &_gPlayerBank),
    scriptAt(GAME_TASK_SLOT_PLAYER, &_gPlayerIntroTransform),
    scriptHideActor(OSKVAR),
    scriptActorAt(OSKVAR, &_gBossIntroTransform),
    _tell<OSKVAR, TORSO_COMMAND_HOLDS_STILL>(),
    scriptRun(_startClouds, 0),
    scriptRun(_startClouds, 1),
    scriptRun(_startClouds, 2),
    scriptRun(_fadeFromBlack, 10),
    scriptRun(_showSprites, false),
    scriptRun(_forgetPlace),
    scriptView(VIEW_OF_INTRO),
    scriptWait(0),
    scenePlay(),
    scriptPlayerPlays(scriptPose(SHE_ENTERS)),
    scriptCaptions(INTRO_CAPTIONS),
    scriptPause(),
    scriptWait(80),

    // The water stirs.
    scriptPlayerPlays(scriptPose(SHE_LISTENS)),
    scriptPause(),
    scriptPause(),
    scriptPlayerPlays(scriptPose(SHE_LOOKS_DOWN)),
    scriptPause(),
    scriptPlayerPlays(&gScriptRequest<SHE_STEPS_BACK, 10>),
    scriptWait(39),
    scriptPlayerPlays(&gScriptRequest<SHE_LOOKS_UP, 4>),
    scriptWait(30),

    // And there he is.
    scriptShowActor(OSKVAR),
    scriptActorPlays(OSKVAR, &_gRises),
    scriptMusic(1),
    scriptPause(),
    scriptPlayerPlays(scriptPose(SHE_STARES)),
    scriptActorPlays(OSKVAR, &_gRoars),
    scriptPause(),

    scriptRun(scriptAddFlowFlags, GAME_SESSION_FLOW_SKIP_ENDING_MUSIC),
    scriptRun(scriptAddFlowFlags, GAME_SESSION_FLOW_KEEP_AREA_MUSIC),
    scriptWait(3),
    sceneFinish(),
    sceneCancel(),
    scriptCall(_gReadyToFightScript),
    scriptNoEffects(),
    scriptView(VIEW_OF_FIGHT),
    scriptEndSkipping(),
    scriptWait(3),
    scriptCall(_gBattleBeginsScript),
    scriptEnd(),
};

// Has to leave everything as the full intro does, from whatever point Start was pressed. So it
// shows Oskvar, who may still be hidden, starts the music, which may not have begun, and sets the
// same two flow flags. All of this happens behind black, and the battle begins only after the
// picture is back.
EvsCommand gActor503500BossIntroSkipScript[] = {
    scriptBlack(),
    scriptNoEffects(),
    scriptWait(8),
    scriptAddClips(GAME_TASK_SLOT_PLAYER, &_gPlayerBank),
    scriptShowActor(OSKVAR),
    scriptCall(_gReadyToFightScript),
    scriptRun(_haltRumble),
    sceneCancel(),
    scriptRun(_showSprites, false),
    scriptRun(_forgetPlace),
    scriptViewAnew(VIEW_OF_FIGHT),
    scriptCleanUp(),
    scriptBlackBack(),
    scriptMusic(1),
    scriptNoEffects(),
    scriptWait(0),
    scriptRun(scriptAddFlowFlags, GAME_SESSION_FLOW_SKIP_ENDING_MUSIC),
    scriptRun(scriptAddFlowFlags, GAME_SESSION_FLOW_KEEP_AREA_MUSIC),
    scriptWait(8),
    scriptCall(_gBattleBeginsScript),
    scriptEnd(),
};

// --- His chest bursts open

EvsCommand gActor503500BossPhaseTransitionScript[] = {
    scriptAddClips(GAME_TASK_SLOT_PLAYER, &_gPlayerBank),
    scriptPlayerPlays(SHE_STANDS_STILL),
    scriptRun(_endAttack),
    scriptRun(_lockPowers),
    scriptRun(_savePlace),
    scriptAt(GAME_TASK_SLOT_PLAYER, &_gPlayerPhaseTransitionTransform),
    _tell<OSKVAR, TORSO_COMMAND_CHANGES_PHASE>(),
    scriptShowActor(OSKVAR),
    scriptActorAt(OSKVAR, &_gBossPhaseTransitionTransform),
    scriptCaptions(PHASE_CAPTIONS),
    scriptPause(),
    scriptPause(),
    scriptRun(_restorePlace),
    _tell<OSKVAR, TORSO_COMMAND_IS_BACK>(),
    scriptViewBack(),
    scriptLetGo(GAME_TASK_SLOT_PLAYER, KEEP_PLACE),
    scriptEnd(),
};

// --- He falls, and a tentacle reaches for her once more

EvsCommand gActor503500BossDefeatScript[] = {
    scriptAddClips(GAME_TASK_SLOT_PLAYER, &_gPlayerBank),
    scriptPlayerPlays(SHE_STANDS_STILL),
    scriptWait(1),
    sceneSelect(&_gDefeatKey),
    sceneLoadSound(),
    scriptRun(scriptAddFlowFlags, GAME_SESSION_FLOW_REEQUIP_WEAPON),
    scriptRun(_lockPowers),
    scriptNoEffects(),
    scriptLight(100),
    scriptAt(GAME_TASK_SLOT_PLAYER, &_gPlayerDefeatStartTransform),
    scriptShowActor(OSKVAR),
    scriptActorAt(OSKVAR, &_gBossDefeatTransform),
    scriptActorPlays(OSKVAR, &_gFalls),
    scriptView(VIEW_OF_DEFEAT),
    scriptWait(0),
    scenePlay(),
    scriptPlayerPlays(scriptPose(SHE_BRACES_HERSELF)),
    _tell<OSKVAR, TORSO_COMMAND_COLLAPSES>(),
    scriptCaptions(DEFEAT_CAPTIONS),
    scriptPause(),
    scriptWait(85),
    scriptBlendPictures(true),
    scriptWait(5),
    scriptBlendPictures(false),
    scriptPause(),
    scriptPlayerPlays(scriptPose(SHE_WATCHES_HIM_FALL)),
    scriptActorShown(OSKVAR, ACTOR_DRAW_RELEASE),
    scriptMusicStop(300),
    scriptPause(),
    scriptAt(GAME_TASK_SLOT_PLAYER, &_gPlayerDefeatEndTransform),
    scriptWait(80),
    scriptPlayerPlays(scriptPose(SHE_SHIELDS_HER_EYES)),

    scriptShowActor(TENTACLE),
    scriptActorAt(TENTACLE, &_gTentacleDefeatStartTransform),
    scriptActorPlays(TENTACLE, scriptPose(1)),
    _tell<TENTACLE, TENTACLE_MOVES>(),
    scriptRumble(_gTentacleRumble, _gTentacleSegments),
    scriptWait(23),
    _tell<TENTACLE, TENTACLE_STOPS>(),
    scriptPause(),
    scriptActorPlays(TENTACLE, &gScriptRequest<2, 4>),
    _tell<TENTACLE, TENTACLE_COLLAPSES>(),
    scriptWait(60),
    scriptPlayerPlays(scriptPose(SHE_BREATHES)),
    scriptWait(60),
    _tell<TENTACLE, TENTACLE_STOPS>(),
    scriptPause(),

    sceneFinish(),
    scriptRun(_endBattle, 5),
    scriptCall(_gBodiesLeaveScript),
    scriptView(VIEW_OF_FIGHT),
    scriptEndSkipping(),
    scriptWait(3),
    scriptLetGo(),
    scriptCall(_gSlidersHideScript),
    scriptEnd(),
};

// Blending is switched off first, because Start may come in the five frames for which the scene
// has it on. The rumble is halted for the same reason. Then come the same results as in the
// watched defeat: the weapon flag, her last place, the end of the battle, the bodies leaving and
// the hidden sliders. She is let go last, once the picture is back.
EvsCommand gActor503500BossDefeatSkipScript[] = {
    scriptBlendPictures(false),
    scriptRun(_haltRumble),
    scriptMusicStop(60),
    scriptBlack(),
    scriptWait(8),
    scriptRun(scriptAddFlowFlags, GAME_SESSION_FLOW_REEQUIP_WEAPON),
    scriptAt(GAME_TASK_SLOT_PLAYER, &_gPlayerDefeatEndTransform),
    scriptAddClips(GAME_TASK_SLOT_PLAYER, &_gPlayerBank),
    scriptPlayerPlays(SHE_STANDS_STILL),
    scriptRun(_endBattle, 11),
    scriptCall(_gBodiesLeaveScript),
    scriptRun(_lockPowers),
    scriptNoEffects(),
    sceneCancel(),
    scriptWait(3),
    scriptViewAnew(VIEW_OF_FIGHT),
    scriptCleanUp(),
    scriptWait(20),
    scriptBlackBack(),
    scriptWait(8),
    scriptCall(_gSlidersHideScript),
    scriptLetGo(),
    scriptEnd(),
};

// --- Her card: two halves of a lift come together, and take her down

namespace {

// The sliders are placed while hidden and shown only after she has been hidden herself, so she is
// not seen beside them. Once they have slid along their paths, both are set to their exact end
// places and told to stop, so the halves fit whatever the movement left over. The rumble comes
// with that meeting.
EvsCommand _gActor503500StaffCardScript[] = {
    sceneSelect(&_gStaffCardKey),
    sceneLoadSound(),
    scriptHoldHer(true),
    scriptWait(2),
    scriptAddClips(GAME_TASK_SLOT_PLAYER, &_gPlayerBank),
    scriptPlayerPlays(SHE_STANDS_STILL),
    scriptActorAt(FIRST_SLIDER, &_gSliderFirstCardSceneStartTransform),
    scriptActorAt(SECOND_SLIDER, &_gSliderSecondCardSceneStartTransform),
    scriptRun(_loadViewAnew),
    scriptWait(0),
    scenePlay(),
    scriptCaptions(STAFF_CARD_CAPTIONS),
    scriptPause(),
    _tell<FIRST_SLIDER, SLIDER_SHAKES>(),
    scriptPause(),
    scriptHide(GAME_TASK_SLOT_PLAYER),
    scriptShowActor(FIRST_SLIDER),
    scriptShowActor(SECOND_SLIDER),
    scriptPause(),
    _tell<FIRST_SLIDER, SLIDER_TAKES_FIRST_PATH>(),
    _tell<SECOND_SLIDER, SLIDER_TAKES_SECOND_PATH>(),
    scriptPause(),
    scriptPause(),
    scriptActorAt(FIRST_SLIDER, &_gSliderFirstCardSceneEndTransform),
    scriptActorAt(SECOND_SLIDER, &_gSliderSecondCardSceneEndTransform),
    _tell<FIRST_SLIDER, SLIDER_STOPS>(),
    _tell<SECOND_SLIDER, SLIDER_STOPS>(),
    scriptRumble(_gStaffCardRumble, _gStaffCardSegments),
    scriptPause(),
    sceneFinish(),
    scriptRun(_goDown),
    scriptEnd(),
};
// Needs no sliders at all, since it leaves the room at once. What counts is _goDown() at the end,
// which also ends her hold.
EvsCommand _gActor503500StaffCardSkipScript[] = {
    scriptBlack(),
    scriptAddClips(GAME_TASK_SLOT_PLAYER, &_gPlayerBank),
    scriptPlayerPlays(SHE_STANDS_STILL),
    scriptWait(8),
    sceneCancel(),
    scriptCleanUp(),
    scriptRun(_goDown),
    scriptEnd(),
};

// Runs for a single frame: it starts the script together with its skip and ends itself, and the
// script goes on without it.
void _staffCardSceneTask(Task* task) {
    evsStartScriptWithSkip(_gActor503500StaffCardScript, 0, _gActor503500StaffCardSkipScript);
    taskKill(task);
}

} // namespace

// The card scripts are private to this file, so the chamber starts this scene by spawning a task,
// not by naming a script as it does for the others.
TaskDesc gActor503500StaffCardSceneTaskDesc = taskRow(TASK_PRIORITY_PROP, _staffCardSceneTask);
