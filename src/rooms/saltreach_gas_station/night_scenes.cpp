// The gas station by night: a car burns, scavengers come, and Darro fights beside her. Then he stays.
#include "rooms/saltreach_gas_station/night_scenes.h"

#include "gameplay/areas/area.h"
#include "gameplay/collision/grid_patch.h"
#include "gameplay/combat/combat.h"
#include "gameplay/effects/effect.h"
#include "gameplay/heroine/game_actor.h"
#include "gameplay/heroine/heroine_clips.h"
#include "gameplay/heroine/player_actor.h"
#include "gameplay/heroine/player_script.h"
#include "main/sound/stagemusic.h"
#include "main/tasks/session.h"
#include "main/tasks/task.h"
#include "port/assets/asset_rows.h"
#include "rooms/kit/scenes/companion_waits.h"
#include "rooms/kit/scenes/script_scene.h"
#include "rooms/kit/scenes/talking_heads.h"
#include "shared/clips/scene_clips.h"
#include "shared/companion/moves.h"
#include "stages/saltreach/saltreach_areas.h"

using namespace gas_station;

namespace {

// --- Their clips

constexpr s32 COMPANION_TRACKS = 20;
SCENE_CLIPS(_gHers, PlayerClip, 48, "saltreach_night_gas_station", KESRA_PARTS, //
            (SHE_STANDS, _gNightStationPlayerStandClip),                        //
            (SHE_TALKS, _gNightStationPlayerTalkClip),                          //
            (SHE_NODS, _gNightStationPlayerNodClip),                            //
            (SHE_LISTENS, _gNightStationPlayerListenClip),                      //
            (SHE_AIMS, _gNightStationPlayerAimClip));
SCENE_CLIPS(_gHis, CompanionClip, 48, "saltreach_night_gas_station", COMPANION_TRACKS, //
            (HE_STANDS, _gNightStationDarroStandClip),                                 //
            (HE_TALKS, _gNightStationDarroTalkClip),                                   //
            (HE_EXPLAINS, _gNightStationDarroExplainClip),                             //
            (HE_POINTS, _gNightStationDarroPointClip),                                 //
            (HE_NODS, _gNightStationDarroNodClip),                                     //
            (HE_LISTENS, _gNightStationDarroListenClip),                               //
            (HE_REPLIES, _gNightStationDarroReplyClip),                                //
            (HE_RESTS, _gNightStationDarroRestClip),                                   //
            (HE_TURNS, _gNightStationDarroTurnClip),                                   //
            (HE_AIMS, _gNightStationDarroAimClip));
// Expands to two script steps, one for each of them. Clips must be added before a step names them.
#define BOTH_LEARN scriptAddClips(PLAYER, &_gHers), scriptAddClips(COMPANION, &_gHis)

// --- Places

constexpr ActorTransform _gHeWaits = {{13770, 0, -298, 0}, {0, 2292, 0, 0}},
                         _gSheComes = {{1630, 0, -4332, 0}, {0, 1024, 0, 0}},
                         _gSheStops = {{2670, 0, -4332, 0}, {0, 1024, 0, 0}},
                         _gSheFights = {{7767, 0, -2200, 0}, {0, 1376, 0, 0}},
                         _gHeFights = {{7335, 0, -3520, 0}, {0, 1024, 0, 0}},
                         _gSheTalks = {{12100, 0, -3180, 0}, {0, 1444, 0, 0}},
                         _gHeTalks = {{12700, 0, -2450, 0}, {0, 1480, 0, 0}};
/// Nobody walks through him.
WorldCollisionGrid _gHisBarrier;
// The grid comes from the room's data and has no effect until _blockHisPlace applies it.
CY_COLLISION("saltreach_night_gas_station_collision_0B300", _gHisBarrier);

constexpr EvsSceneKey _gSceneKey = {3, 51, 11};
enum Captions : s32 { CAPTIONS_AFTER_FIGHT = 13, CAPTIONS_COMPANION, CAPTIONS_ENCOUNTER = 22 };
enum View : s32 { VIEW_OF_FIGHT = 3, VIEW_OF_TALK = 5, VIEW_AFTERWARDS = 2 };
constexpr s32 LIGHT = 160;

// --- What the scavengers obey

enum ScavengerCue : u16 {
    // The numbers run from 1 to 8 and are what the actors receive, so a cue inserted between them
    // renumbers those behind it.
    THEY_GATHER = 1,
    THEY_STIR,
    THEY_APPEAR,
    THEY_TURN,
    THEY_ARE_LIT,
    THEY_FIGHT,
    THEY_HIDE,
    THEY_ARE_GONE,
};
// A script step keeps only the address of its command. Each cue therefore gets a constant object
// of its own through the template, which lives as long as the program.
template <u16 CUE> constexpr EvsCommand _scavengers() {
    return sceneTellActors(&gScriptCommand<STAGE_SALTREACH_NIGHT, area::SaltreachGasStation, CUE>);
}

// --- What else the scripts call

constexpr HeadAim _gToCompanion = {.who = PLAYER, .whom = COMPANION, .yawLimit = 768, .pitchLimit = 16};
// Starting comes before any _setHeadAim. The encounter then turns her head towards him, away
// again, and ends the aim; the skip script ends it too, since it may cut in while the aim is
// running.
void _startHeadAim() {
    headAimStart(_gToCompanion);
}
void _setHeadAim(s32 mode) {
    headAimSet(_gToCompanion, mode);
}
// Scripts hand over a number, so it is turned into a bool here.
void _setFlicker(s32 isOn) {
    setFlicker(isOn != 0);
}
/// Pieces of the pictures that the scene shows only once the flashes begin.
void _hideLaterPieces(s32 isHidden) {
    constexpr struct {
        u8 view, batch;
    } PIECES[] = {{5, 6}, {13, 6}, {13, 7}, {14, 6}, {14, 7}, {15, 7}, {17, 7}};
    // The encounter hides all of these and shows them again just before the first flash. A skip
    // may fall in between, so the skip script shows them as well.
    for (const auto& [view, batch] : PIECES) {
        sceneHideSprite(view, batch, isHidden != 0);
    }
}
void _blockHisPlace() {
    // Called wherever he has been put at _gHeWaits: at the end of the talk, in its skip, and on a
    // later entry. Applied before that, it would block a place where nobody stands.
    gridPatchApplyBox(_gHisBarrier, {});
}

} // namespace

// clang-format off
#define FLASH(number, frames) scriptRun(flash, number), scriptWait(frames), scriptRun(flash, -1)

// FLASH(0, 4) lights flash 0, waits 4 frames and puts it out with -1. Both of them are hidden
// whenever the picture belongs to the scavengers, so both have to be shown again before they are
// let go. The order at the end matters: the scene is finished first, then the battle is engaged,
// and only after that are she and Darro released and the scavengers told to fight.
static EvsCommand _gEncounterScript[] = {
    // She comes out of the store's shadow.
    BOTH_LEARN, sheAtOnce(SHE_STANDS), heAtOnce(HE_STANDS), scriptLight(LIGHT), scriptShow(PLAYER),
    scriptHide(COMPANION),
    scriptAt(PLAYER, &_gSheComes), scriptWalkTo(PLAYER, &_gSheStops),
    scriptRun(_startHeadAim), scriptRun(_setFlicker, 1), scriptRun(_hideLaterPieces, 1),
    sceneSelect(&_gSceneKey), sceneLoadSound(), scriptWait(1),
    scriptView(VIEW_OF_FIGHT), scriptCaptions(CAPTIONS_ENCOUNTER), _scavengers<THEY_GATHER>(), scriptWait(1),
    scenePlay(), scriptPause(), scriptWait(20),

    // Each flash shows more of them.
    scriptRun(_hideLaterPieces, 0), scriptPause(), scriptRun(_setFlicker, 0), scriptHide(PLAYER),
    _scavengers<THEY_STIR>(),
    FLASH(0, 4), scriptWait(25), FLASH(1, 2), scriptWait(2), FLASH(2, 4), scriptWait(25), FLASH(0, 4),
    scriptPause(),

    // Darro takes aim.
    scriptRun(stageMusicRequestAreaStop, 15), scriptRun(_setHeadAim, HEAD_AIM_TOWARDS),
    scriptShow(PLAYER), scriptAt(PLAYER, &_gSheFights), sheAtOnce(SHE_AIMS),
    scriptShow(COMPANION), scriptAt(COMPANION, &_gHeFights), heAtOnce(HE_AIMS),
    _scavengers<THEY_HIDE>(), scriptWait(10), scriptRun(startGunLine), scriptWait(30),
    scriptRun(_setHeadAim, HEAD_AIM_AWAY), scriptPause(), scriptRun(endLines),

    // The line finds one, and he fires. The others turn to them.
    scriptHide(PLAYER), scriptHide(COMPANION), _scavengers<THEY_APPEAR>(), scriptRun(startSearchingLine),
    scriptPause(), _scavengers<THEY_TURN>(), scriptRun(endLines), scriptPause(), _scavengers<THEY_ARE_LIT>(),
    scriptPause(),

    sceneFinish(), scriptWait(1), scriptRun(sceneEngageBattle), scriptRun(_setHeadAim, HEAD_AIM_END),
    scriptWait(3),
    scriptShow(PLAYER), scriptShow(COMPANION),
    scriptLetGo(PLAYER, PLAYER_ACTOR_END_SCRIPTED_KEEP_ROOT_OFFSET), scriptLetGo(COMPANION),
    _scavengers<THEY_FIGHT>(), scriptLightBack(), scriptView(VIEW_OF_FIGHT), scriptEnd(),
};
// Has to reach the same end from any point of the scene: both in their fighting places, lines and
// flicker off, pieces shown, battle engaged. The aiming clips can be used without adding them,
// because the encounter adds them in its first steps. Everything is moved while the screen is
// black.
static EvsCommand _gEncounterSkipScript[] = {
    scriptBlack(), scriptWait(8), sceneCancel(), scriptShow(PLAYER), scriptShow(COMPANION),
    scriptAt(PLAYER, &_gSheFights), scriptAt(COMPANION, &_gHeFights), sheAtOnce(SHE_AIMS), heAtOnce(HE_AIMS),
    _scavengers<THEY_FIGHT>(),
    scriptLightBack(), scriptViewAnew(VIEW_OF_FIGHT), scriptRun(_setHeadAim, HEAD_AIM_END),
    scriptRun(endLines), scriptRun(_setFlicker, 0), scriptRun(_hideLaterPieces, 0), scriptCleanUp(),
    scriptBlackBack(), scriptWait(8), scriptWait(8), scriptRun(sceneEngageBattle), scriptWait(1),
    scriptLetGo(PLAYER, PLAYER_ACTOR_END_SCRIPTED_KEEP_ROOT_OFFSET), scriptLetGo(COMPANION), scriptEnd(),
};

// Neither of them is released here. They stand until the talk after the fight takes over, and that
// one lets her go at its end.
static EvsCommand _gRestScript[] = {
    scriptWait(60), BOTH_LEARN, sheAtOnce(SHE_STANDS), heAtOnce(HE_STANDS), scriptEnd(),
};

// Each jump follows a fade of 30 frames: first both go to the places of the talk, later Darro
// alone moves on to _gHeWaits. Only she is let go. He keeps his standing clip, and the barrier is
// applied once he is there.
static EvsCommand _gFollowupScript[] = {
    scriptFadeOut(30), scriptWait(30), BOTH_LEARN, sheAtOnce(SHE_STANDS), heAtOnce(HE_RESTS),
    scriptLight(LIGHT),
    scriptHideBriefly(PLAYER), scriptHideBriefly(COMPANION), scriptAt(PLAYER, &_gSheTalks),
    scriptAt(COMPANION, &_gHeTalks), scriptView(VIEW_OF_TALK), scriptRun(roomEffectRequestCancelAll),
    scriptFadeBack(30),
    scriptCaptions(CAPTIONS_AFTER_FIGHT), scriptPause(), scriptPause(), scriptPause(),
    scriptShow(PLAYER), scriptShow(COMPANION), sheAtOnce(SHE_TALKS), scriptPause(), heAtOnce(HE_TALKS),
    scriptPause(),
    heAtOnce(HE_EXPLAINS), scriptPause(), heAtOnce(HE_POINTS), sheAtOnce(SHE_NODS), scriptPause(),
    heAtOnce(HE_NODS),
    scriptPause(), scriptWait(1),
    scriptFadeOut(30), scriptWait(30), scriptFadeBack(30),
    scriptAt(COMPANION, &_gHeWaits), sheAtOnce(SHE_STANDS),
    heAtOnce(HE_STANDS), scriptLetGo(PLAYER), _scavengers<THEY_ARE_GONE>(), scriptLightBack(),
    scriptRun(_blockHisPlace), scriptView(VIEW_AFTERWARDS), scriptEnd(),
};
// Unlike the skip of the encounter it adds the clips itself, since the talk adds them only after
// its fade and a skip can come earlier. Darro goes straight to _gHeWaits, so that the barrier and
// he end up in the same place.
static EvsCommand _gFollowupSkipScript[] = {
    scriptBlack(), scriptWait(8), scriptShow(PLAYER), scriptShow(COMPANION), scriptAt(PLAYER, &_gSheTalks),
    scriptAt(COMPANION, &_gHeWaits), BOTH_LEARN, sheAtOnce(SHE_STANDS),
    heAtOnce(HE_STANDS), scriptLetGo(PLAYER), scriptLightBack(), scriptRun(_blockHisPlace),
    scriptRun(roomEffectRequestCancelAll), scriptWait(1), scriptViewAnew(VIEW_AFTERWARDS),
    _scavengers<THEY_ARE_GONE>(),
    scriptCleanUp(), scriptBlackBack(), scriptWait(8), scriptEnd(),
};

// Nobody is moved, so they talk wherever she has addressed him. Darro goes back to standing and
// isn't released, because he has to stay at his barrier.
static EvsCommand _gTalkScript[] = {
    BOTH_LEARN, scriptCaptions(CAPTIONS_COMPANION), scriptPause(), sheAtOnce(SHE_STANDS),
    heAtOnce(HE_REPLIES),
    scriptPause(), heAtOnce(HE_STANDS), scriptLetGo(PLAYER), scriptEnd(),
};
// clang-format on

void gas_station::playEncounter() {
    evsStartScriptWithSkip(_gEncounterScript, EVENT_SCRIPT_HUD_HIDE_RESTORE, _gEncounterSkipScript);
}
void gas_station::restAfterFight() {
    // It has no skip script: it is only a short wait and two standing clips.
    evsStartScript(_gRestScript, EVENT_SCRIPT_HUD_HIDE_RESTORE);
}
void gas_station::playTalkAfterFight() {
    evsStartScriptWithSkip(_gFollowupScript, EVENT_SCRIPT_HUD_HIDE_RESTORE, _gFollowupSkipScript);
}

void gas_station::placeCompanion() {
    // Rebuilds without a script what the talk leaves behind: Darro at _gHeWaits and the barrier
    // around him.
    companionWaits(_gHeWaits, COMPANION_CLIP_IDLE);
    _blockHisPlace();
}

void gas_station::talkToCompanion() {
    evsStartScript(_gTalkScript, EVENT_SCRIPT_HUD_HIDE_RESTORE);
}
