// What happens on her way over the plaza. The disc tells what is said and done; all that figures are to do
// goes through an officer, also what the heroine does herself.
#include "gameplay/heroine/player_actor.h"
#include "gameplay/heroine/player_place.h"
#include "gameplay/scripts/cap_player.h"
#include "main/disc/cdqueue.h"
#include "main/frame/display.h"
#include "main/memory/mem.h"
#include "main/models/tmd.h"
#include "main/pads/pad.h"
#include "main/sound/sound.h"
#include "main/sound/stagemusic.h"
#include "main/tasks/session.h"
#include "main/tasks/task_rows.h"
#include "rooms/kit/scenes/disc_script.h"
#include "rooms/kit/scenes/script_scene.h"
#include "shared/scene/fade.h"
#include "shared/scene/heroine.h"
#include "shared/scene/room_child.h"
#include "stages/meridane/actors/police_officers/police_officers.h"
#include "stages/meridane/rooms/plaza/plaza.h"
#include "stages/meridane/rooms/plaza/plaza_films.h"
#include "stages/meridane/rooms/plaza/plaza_walk.h"

using namespace plaza;

namespace {

// --- What they do

#define PLAZA(Record, name) ROOM_TABLE_OF("meridane_plaza", Record, _gMeridanePlaza##name)

PLAZA(AnimationPlayRequest, PlayerShowBadgeRequest);
PLAZA(AnimationPlayRequest, PlayerTurnToSergeantRequest);
PLAZA(AnimationPlayRequest, PlayerAskSituationRequest);
PLAZA(AnimationPlayRequest, PlayerTurnFromSergeantRequest);
PLAZA(AnimationPlayRequest, SergeantScenePlayerPutAwayBadgeRequest);
PLAZA(AnimationPlayRequest, SergeantScenePlayerIdleRequest);
PLAZA(AnimationPlayRequest, PlayerIdleRequest);
PLAZA(AnimationPlayRequest, PlayerAskAboutRoofRequest);
PLAZA(AnimationPlayRequest, PlayerThankOfficerRequest);
PLAZA(AnimationPlayRequest, PlayerAskAboutCiviliansRequest);
PLAZA(AnimationPlayRequest, OfficerScenePlayerIdleRequest);
PLAZA(AnimationPlayRequest, OfficerScenePlayerIdleBlendRequest);
PLAZA(AnimationPlayRequest, OfficerScenePlayerShowBadgeRequest);
PLAZA(AnimationPlayRequest, OfficerScenePlayerPutAwayBadgeRequest);

PLAZA(AnimationPlayRequest, SergeantIdleRequest);
PLAZA(AnimationPlayRequest, SergeantClearedForEntryRequest);
PLAZA(AnimationPlayRequest, SergeantGoRightInRequest);
PLAZA(AnimationPlayRequest, SergeantOuttaControlRequest);
PLAZA(AnimationPlayRequest, SergeantOuttaControlGestureRequest);
PLAZA(AnimationPlayRequest, SergeantHelicopterDownRequest);
PLAZA(AnimationPlayRequest, SergeantSomethingBigRequest);
PLAZA(AnimationPlayRequest, SergeantWatchYourselfRequest);
PLAZA(AnimationPlayRequest, SergeantRaiseArmRequest);
PLAZA(AnimationPlayRequest, SergeantLowerArmRequest);
PLAZA(AnimationPlayRequest, SergeantListenRequest);
PLAZA(AnimationPlayRequest, SergeantTurnHeadRequest);
PLAZA(AnimationPlayRequest, SergeantHunterFromBrinRequest);
PLAZA(AnimationPlayRequest, SergeantHeardOfThemRequest);
PLAZA(AnimationPlayRequest, SergeantDamnRookiesRequest);
PLAZA(AnimationPlayRequest, SergeantTurnAwayRequest);

PLAZA(AnimationPlayRequest, OfficerLookAtBadgeRequest);
PLAZA(AnimationPlayRequest, OfficerShiftStanceRequest);
PLAZA(AnimationPlayRequest, OfficerExplainSwatRequest);
PLAZA(AnimationPlayRequest, OfficerStepAsideRequest);
PLAZA(AnimationPlayRequest, OfficerWalkToSergeantRequest);
PLAZA(AnimationPlayRequest, OfficerHaltRequest);
PLAZA(AnimationPlayRequest, OfficerReportAgentRequest);
PLAZA(AnimationPlayRequest, OfficerAskSergeantRequest);
PLAZA(AnimationPlayRequest, OfficerTurnAwayRequest);

PLAZA(ActorTransform, OfficersTalkOfficerPlacement);
PLAZA(ActorTransform, OfficersTalkSergeantPlacement);

// --- The scripts. Whoever is to move gets his full body first, with a clip to begin with.

constexpr ScriptPointer _bodyWith(s32 command, const AnimationPlayRequest* clip) {
    return {command, static_cast<void*>(nullptr), clip};
}

#define PLAZA_SCRIPT(name, count, ...)                                                                       \
    ROOM_SCRIPT("meridane_plaza", _gMeridanePlaza##name, count, __VA_ARGS__)

PLAZA_SCRIPT(SergeantSceneScript, 32, _bodyWith(0, &_gMeridanePlazaSergeantIdleRequest),
             {3, &_gMeridanePlazaSergeantScenePlayerIdleRequest}, {5, &_gMeridanePlazaPlayerShowBadgeRequest},
             {6, &_gMeridanePlazaSergeantIdleRequest},
             {8, &_gMeridanePlazaSergeantScenePlayerPutAwayBadgeRequest},
             {9, &_gMeridanePlazaSergeantClearedForEntryRequest},
             {11, &_gMeridanePlazaSergeantGoRightInRequest},
             {13, &_gMeridanePlazaPlayerTurnToSergeantRequest},
             {15, &_gMeridanePlazaPlayerAskSituationRequest},
             {17, &_gMeridanePlazaSergeantOuttaControlRequest},
             {19, &_gMeridanePlazaSergeantOuttaControlGestureRequest},
             {21, &_gMeridanePlazaSergeantHelicopterDownRequest},
             {23, &_gMeridanePlazaPlayerTurnFromSergeantRequest}, {27, &_gMeridanePlazaPlayerIdleRequest});
PLAZA_SCRIPT(SergeantSceneSkipScript, 10, {3, &_gMeridanePlazaPlayerIdleRequest});
PLAZA_SCRIPT(HelicopterWreckScript, 6);

PLAZA_SCRIPT(EntranceOfficerTalkScript, 27, _bodyWith(0, &_gMeridanePlazaOfficerLookAtBadgeRequest),
             {3, &_gMeridanePlazaOfficerScenePlayerIdleRequest},
             {5, &_gMeridanePlazaOfficerShiftStanceRequest},
             {6, &_gMeridanePlazaOfficerScenePlayerShowBadgeRequest},
             {8, &_gMeridanePlazaOfficerLookAtBadgeRequest},
             {10, &_gMeridanePlazaOfficerScenePlayerPutAwayBadgeRequest},
             {12, &_gMeridanePlazaPlayerAskAboutRoofRequest}, {14, &_gMeridanePlazaOfficerExplainSwatRequest},
             {16, &_gMeridanePlazaPlayerAskAboutCiviliansRequest},
             {18, &_gMeridanePlazaPlayerThankOfficerRequest}, {20, &_gMeridanePlazaOfficerStepAsideRequest},
             {22, &_gMeridanePlazaOfficerScenePlayerIdleBlendRequest});
PLAZA_SCRIPT(EntranceOfficerTalkSkipScript, 6);

PLAZA_SCRIPT(
    OfficersTalkScript, 41, _bodyWith(0, &_gMeridanePlazaOfficerWalkToSergeantRequest),
    _bodyWith(1, &_gMeridanePlazaSergeantRaiseArmRequest), {3, &_gMeridanePlazaOfficersTalkOfficerPlacement},
    {4, &_gMeridanePlazaOfficersTalkSergeantPlacement}, {6, &_gMeridanePlazaOfficerWalkToSergeantRequest},
    {7, &_gMeridanePlazaSergeantRaiseArmRequest}, {9, &_gMeridanePlazaOfficerHaltRequest},
    {11, &_gMeridanePlazaSergeantLowerArmRequest}, {13, &_gMeridanePlazaOfficerReportAgentRequest},
    {14, &_gMeridanePlazaSergeantListenRequest}, {16, &_gMeridanePlazaSergeantTurnHeadRequest},
    {18, &_gMeridanePlazaSergeantHunterFromBrinRequest}, {20, &_gMeridanePlazaOfficerAskSergeantRequest},
    {21, &_gMeridanePlazaSergeantListenRequest}, {23, &_gMeridanePlazaSergeantHeardOfThemRequest},
    {25, &_gMeridanePlazaOfficerAskSergeantRequest}, {27, &_gMeridanePlazaSergeantDamnRookiesRequest},
    {29, &_gMeridanePlazaOfficerTurnAwayRequest}, {30, &_gMeridanePlazaSergeantTurnAwayRequest});
PLAZA_SCRIPT(OfficersTalkEndScript, 5);

PLAZA_SCRIPT(SergeantAgain1Script, 11, _bodyWith(0, &_gMeridanePlazaSergeantSomethingBigRequest),
             {3, &_gMeridanePlazaPlayerIdleRequest}, {4, &_gMeridanePlazaSergeantSomethingBigRequest});
PLAZA_SCRIPT(SergeantAgain2Script, 11, _bodyWith(0, &_gMeridanePlazaSergeantWatchYourselfRequest),
             {3, &_gMeridanePlazaPlayerIdleRequest}, {4, &_gMeridanePlazaSergeantWatchYourselfRequest});
PLAZA_SCRIPT(SergeantAgainLaterScript, 8, {1, &_gMeridanePlazaPlayerIdleRequest});

// --- Where she stands

struct Spot {
    s32 x, z;
    s16 yaw;
};
constexpr s16 FACING_OFFICERS = 3413, FACING_AFTER_HELICOPTER = 3754;
constexpr Spot _gAtSergeant = {14340, 4040, FACING_OFFICERS}, _gAtWreck = {3950, 9000, FACING_OFFICERS},
               _gAtEntrance = {990, 13310, 0};
constexpr ActorTransform _gInside = {.pos = {990, 0, 17310}};

void _sendHerTo(const ActorTransform& place) {
    tellHeroine(GAME_ACTOR_MESSAGE_MOVE_TO, &place);
}

enum ComingState : s32 { SHE_SETS_OUT, SHE_WALKS, SHE_TURNS, SHE_IS_THERE };

/// She goes there and turns. True from then on.
bool _comeTo(Task* scene, const Spot& spot) {
    if (scene->state >= SHE_IS_THERE) {
        return true;
    }
    if (scene->state == SHE_SETS_OUT) {
        const ActorTransform place = {.pos = {spot.x, 0, spot.z, 0}};
        _sendHerTo(place);
        scene->state = SHE_WALKS;
    } else if (!isHeroineOnHerWay()) {
        if (scene->state == SHE_WALKS) {
            turnHeroine(spot.yaw);
        }
        scene->state++;
    }
    return false;
}

/// Once the film of her way rests: then it is the scene's turn.
bool _takeOver() {
    if (!cdCmdIsIdle()) {
        return false;
    }
    walkRests();
    return true;
}

/// The rest of a scene is nothing but its script.
void _playScript(Task* scene, s32 first, EvsCommand* script, EvsCommand* skipScript) {
    if (scene->state == first) {
        if (_takeOver()) {
            evsStartScriptWithSkip(script, EVENT_SCRIPT_HUD_KEEP, skipScript);
            scene->state++;
        }
    } else if (!gGameSession->eventState) {
        taskKill(scene);
    }
}

// --- The sergeant checks her badge, and later has a word for her.

void _sergeantTask(Task* scene) {
    if (_comeTo(scene, _gAtSergeant)) {
        _playScript(scene, SHE_IS_THERE, _gMeridanePlazaSergeantSceneScript,
                    _gMeridanePlazaSergeantSceneSkipScript);
    }
}

constexpr s32 PLAYER_BLEND_FRAMES = 10;

/// spawnArg1: how often she has asked him.
void _sergeantAgainTask(Task* scene) {
    static EvsCommand* const SCRIPTS[] = {_gMeridanePlazaSergeantAgain1Script,
                                          _gMeridanePlazaSergeantAgain2Script,
                                          _gMeridanePlazaSergeantAgainLaterScript};
    enum : s32 { STOPS, TALKS };
    if (scene->state == STOPS) {
        scenePlayerStands(PLAYER_BLEND_FRAMES);
        scene->state = TALKS;
    } else {
        _playScript(scene, TALKS, SCRIPTS[scene->spawnArg1.value], nullptr);
    }
}

/// spawnArg1: its command.
void _captionTask(Task* scene) {
    enum : s32 { STOPS, LOOKS, READS };
    switch (scene->state) {
    case STOPS:
        scenePlayerStands(PLAYER_BLEND_FRAMES);
        scene->state = LOOKS;
        break;
    case LOOKS:
        if (_takeOver()) {
            capRunCommandWithTransition(scene->spawnArg1.value);
            scene->state = READS;
        }
        break;
    default:
        if (!capIsBusy()) {
            tellHeroine(GAME_ACTOR_MESSAGE_END_SCRIPTED, 1);
            taskKill(scene);
        }
    }
}

// --- A helicopter has come down.

void _turnFromWreck() {
    scenePlayerStands(PLAYER_BLEND_FRAMES);
    if (const MATRIX* const heroine = playerStatusCoordMtx()) {
        const ActorTransform place = {.pos = {heroine->t[0], heroine->t[1], heroine->t[2], 0},
                                      .rot = {0, FACING_AFTER_HELICOPTER, 0, 0}};
        tellHeroine(GAME_ACTOR_MESSAGE_PLACE, &place);
    }
}

void _wreckTask(Task* scene) {
    enum : s32 { LOOKS = SHE_IS_THERE, FILM_COMES, FILM_BEGINS, SHE_TURNS_AWAY, FILM_ENDS };
    constexpr s32 TURNS_AT = 96;
    if (!_comeTo(scene, _gAtWreck)) {
        return;
    }
    switch (scene->state) {
    case LOOKS:
        scenePlayerPlays(gPoliceOfficersPlayerAnimSets, POLICE_SCENE_PLAYER_ANIMATION_LOOK_AT_WRECK);
        scene->state = FILM_COMES;
        return;
    case FILM_COMES:
        if (_takeOver()) {
            showFilm(PLAZA_FILM_WRECK);
            scene->state = FILM_BEGINS;
        }
        return;
    case FILM_BEGINS:
        if (hasFilmBegun()) {
            evsStartScript(_gMeridanePlazaHelicopterWreckScript, EVENT_SCRIPT_HUD_KEEP);
            scene->state = SHE_TURNS_AWAY;
        }
        return;
    case SHE_TURNS_AWAY:
        if (gCdCmdQueue.movieFrame >= TURNS_AT || cdCmdIsIdle()) {
            _turnFromWreck();
            scene->state = FILM_ENDS;
        }
        break;
    case FILM_ENDS:
        if (cdCmdIsIdle()) {
            tellHeroine(GAME_ACTOR_MESSAGE_END_SCRIPTED);
            taskKill(scene);
        }
        break;
    }
    followFilm(PLAZA_FILM_WRECK);
}

// --- The rookie lets her in, and talks about her behind her back.

/// The officers need the memory of her model, which isn't seen any more.
void _makeRoomForOfficers() {
    taskMessageDispatch(policeOfficer(POLICE_OFFICER_ROOKIE), POLICE_OFFICERS_MESSAGE_SET_CULLED_BODY,
                        POLICE_OFFICERS_CULLED_BODY_ROOKIE, 0);
    tellHeroine(GAME_ACTOR_MESSAGE_SET_MODEL_DRAW, s32{PLAYER_ACTOR_MODEL_DRAW_HIDE_RELEASE});
    gpuResetAndInvalidateModelBuffers();
    memConfigureImageMemory(gGameSession->location.stage, gGameSession->location.area);
    memSelectAuxHeapRegion(true);
    tmdResetAuxHeapAndRestoreBuffers();
}

void _letRookieWatchHer() {
    constexpr AnimationPlayRequest WATCHES = {.source = {.index = POLICE_OFFICERS_FOLLOW_UP_ROOKIE},
                                              .animationId = POLICE_ROOKIE_ANIMATION_WATCH_KESRA_ENTER,
                                              .blend = ANIMATION_BLEND_RESET};
    taskMessageDispatch(policeOfficer(POLICE_OFFICER_ROOKIE), ACTOR_MESSAGE_PLAY_ANIMATION,
                        taskMessageWord(&WATCHES), 0);
}

enum EntranceState : s32 {
    ENTRANCE_FILM = SHE_IS_THERE,
    ENTRANCE_TALK,
    ENTRANCE_LISTEN,
    ENTRANCE_OPENS,
    ENTRANCE_GOES_IN,
    ENTRANCE_IS_IN,
    OFFICERS_COME,
    OFFICERS_FADE_IN,
    OFFICERS_APPEAR,
    OFFICERS_TALK,
    OFFICERS_PART,
    OFFICERS_END,
};

/// killCountdown counts the frames of a state.
bool _hasWaited(Task* scene, s32 frames) {
    if (++scene->killCountdown < frames) {
        return false;
    }
    scene->killCountdown = 0;
    return true;
}

s32 _enter(Task* scene) {
    constexpr s32 SOUND_ENTERS = 0x51050003, CUE_FRAME = 31, FADE_FRAME = 61;
    static constexpr RoomFade TO_BLACK = {.from = 0, .to = 255, .step = 9};
    if (scene->killCountdown + 1 == CUE_FRAME) {
        sndEvtRequestScriptStart(SOUND_ENTERS, 0, 0);
    }
    if (!_hasWaited(scene, FADE_FRAME)) {
        return ENTRANCE_GOES_IN;
    }
    roomFadeStart(TO_BLACK, 0);
    return ENTRANCE_IS_IN;
}

s32 _meetRookie(Task* scene) {
    switch (scene->state) {
    case ENTRANCE_FILM:
        if (!_takeOver()) {
            return scene->state;
        }
        showFilm(PLAZA_FILM_ENTRANCE_TALK);
        return ENTRANCE_TALK;
    case ENTRANCE_TALK:
        if (!cdCmdIsIdle()) {
            followFilm(PLAZA_FILM_ENTRANCE_TALK);
            return scene->state;
        }
        evsStartScriptWithSkip(_gMeridanePlazaEntranceOfficerTalkScript, EVENT_SCRIPT_HUD_KEEP,
                               _gMeridanePlazaEntranceOfficerTalkSkipScript);
        return ENTRANCE_LISTEN;
    case ENTRANCE_LISTEN:
        if (gGameSession->eventState) {
            return scene->state;
        }
        if (gGameSession->evtSkipped) {
            SetDispMask(0);
            return ENTRANCE_IS_IN;
        }
        showFilm(PLAZA_FILM_ENTERING);
        return ENTRANCE_OPENS;
    case ENTRANCE_OPENS:
        if (!hasFilmBegun()) {
            return scene->state;
        }
        tellHeroine(GAME_ACTOR_MESSAGE_END_SCRIPTED, 1);
        _sendHerTo(_gInside);
        _letRookieWatchHer();
        return ENTRANCE_GOES_IN;
    default:
        followFilm(PLAZA_FILM_ENTERING);
        return _enter(scene);
    }
}

s32 _showOfficers(Task* scene) {
    constexpr s32 SOUND_WALK_IN = 0x5105000B, FADE_IN_FRAME = 11, APPEAR_FRAMES = 2;
    constexpr s32 DISTANT = 38;
    static constexpr RoomFade BLACK = {.from = 255, .to = 255},
                              FROM_BLACK = {.from = 255, .to = 0, .step = 8};
    switch (scene->state) {
    case ENTRANCE_IS_IN:
        if (!cdCmdIsIdle()) {
            followFilm(PLAZA_FILM_ENTERING);
            return scene->state;
        }
        SetDispMask(0);
        roomFadeStart(BLACK, 0);
        _makeRoomForOfficers();
        sndEvtRequestScriptVolume(SOUND_WALK_AMBIENCE, DISTANT);
        showFilmStill(PLAZA_FILM_OFFICERS_TALK);
        return OFFICERS_COME;
    case OFFICERS_COME:
        if (!cdCmdIsIdle()) {
            return scene->state;
        }
        evsStartScript(_gMeridanePlazaOfficersTalkScript, EVENT_SCRIPT_HUD_KEEP);
        return OFFICERS_FADE_IN;
    case OFFICERS_FADE_IN:
        if (!_hasWaited(scene, FADE_IN_FRAME)) {
            return scene->state;
        }
        sndEvtRequestScriptStart(SOUND_WALK_IN, 0, 0);
        roomFadeStart(FROM_BLACK, 0);
        return OFFICERS_APPEAR;
    default:
        if (!_hasWaited(scene, APPEAR_FRAMES)) {
            return scene->state;
        }
        SetDispMask(1);
        return OFFICERS_TALK;
    }
}

s32 _letOfficersTalk(Task* scene) {
    constexpr s32 MUSIC_ENDS = 480, MUSIC_STOPS = 10, AMBIENCE_ENDS = 180;
    followFilm(PLAZA_FILM_OFFICERS_TALK);
    switch (scene->state) {
    case OFFICERS_TALK:
        if (padIsStartPressed()) {
            stageMusicRequestAreaStop(MUSIC_STOPS);
            cdCmdRequestCancel();
            return OFFICERS_END;
        }
        if (gGameSession->eventState) {
            return scene->state;
        }
        stageMusicRequestAreaStop(MUSIC_ENDS);
        gCdCmdQueue.sceneFrame = gCdCmdQueue.movieFrame = 1;
        playFilm(PLAZA_FILM_OFFICERS_TALK, 1);
        return OFFICERS_PART;
    case OFFICERS_PART:
        if (!hasFilmBegun()) {
            return scene->state;
        }
        evsStartScript(_gMeridanePlazaOfficersTalkEndScript, EVENT_SCRIPT_HUD_KEEP);
        return OFFICERS_END;
    default:
        if (cdCmdIsIdle()) {
            sndEvtRequestScriptStop(SOUND_ENTRY_AMBIENCE, AMBIENCE_ENDS);
            tellHeroine(GAME_ACTOR_MESSAGE_END_SCRIPTED, 1);
            taskKill(scene);
        }
        return scene->state;
    }
}

void _entranceTask(Task* scene) {
    if (!_comeTo(scene, _gAtEntrance)) {
        return;
    }
    if (scene->state < ENTRANCE_IS_IN) {
        scene->state = _meetRookie(scene);
    } else if (scene->state < OFFICERS_TALK) {
        scene->state = _showOfficers(scene);
    } else {
        scene->state = _letOfficersTalk(scene);
    }
}

TaskDesc _gScenes[SCENES] = {
    taskRow(TASK_PRIORITY_PROP, _wreckTask),    taskRow(TASK_PRIORITY_PROP, _sergeantTask),
    taskRow(TASK_PRIORITY_PROP, _entranceTask), taskRow(TASK_PRIORITY_PROP, _sergeantAgainTask),
    taskRow(TASK_PRIORITY_PROP, _captionTask),
};

} // namespace

void plaza::startScene(Scene scene, s32 argument) {
    roomChildSpawn(_gScenes[scene], argument, 0);
}

bool plaza::isSceneOver(Scene scene) {
    return !roomChild(_gScenes[scene].callback);
}
