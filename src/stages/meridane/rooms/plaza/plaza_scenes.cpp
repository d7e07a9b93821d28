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
#include "rooms/kit/scenes/script_scene.h"
#include "shared/scene/fade.h"
#include "shared/scene/heroine.h"
#include "shared/scene/room_child.h"
#include "stages/meridane/actors/police_officers/police_officers.h"
#include "stages/meridane/rooms/plaza/plaza.h"
#include "stages/meridane/rooms/plaza/plaza_films.h"
#include "stages/meridane/rooms/plaza/plaza_walk.h"
#include "stages/meridane/scene_records.h"

using namespace plaza;

// Runs the plaza's five scenes, each a task that startScene spawns and that kills itself at its
// end, which is how isSceneOver knows. A scene is a state machine: it brings the heroine to her
// spot or has her stand, waits in _takeOver until the film of her way rests, then starts films and
// scripts and watches the disc queue and eventState to see them end. The scripts are given their
// clips and placements by command number. The helpers share scene->state, so where _comeTo is used
// the scene's own states begin after those of the approach.
#define DISC_MODULE "meridane_plaza"
#define DISC_ROOM "MeridanePlaza"

namespace {

// --- What they do

DISC_RECORD(AnimationPlayRequest, PlayerShowBadgeRequest);
DISC_RECORD(AnimationPlayRequest, PlayerTurnToSergeantRequest);
DISC_RECORD(AnimationPlayRequest, PlayerAskSituationRequest);
DISC_RECORD(AnimationPlayRequest, PlayerTurnFromSergeantRequest);
DISC_RECORD(AnimationPlayRequest, SergeantScenePlayerPutAwayBadgeRequest);
DISC_RECORD(AnimationPlayRequest, SergeantScenePlayerIdleRequest);
DISC_RECORD(AnimationPlayRequest, PlayerIdleRequest);
DISC_RECORD(AnimationPlayRequest, PlayerAskAboutRoofRequest);
DISC_RECORD(AnimationPlayRequest, PlayerThankOfficerRequest);
DISC_RECORD(AnimationPlayRequest, PlayerAskAboutCiviliansRequest);
DISC_RECORD(AnimationPlayRequest, OfficerScenePlayerIdleRequest);
DISC_RECORD(AnimationPlayRequest, OfficerScenePlayerIdleBlendRequest);
DISC_RECORD(AnimationPlayRequest, OfficerScenePlayerShowBadgeRequest);
DISC_RECORD(AnimationPlayRequest, OfficerScenePlayerPutAwayBadgeRequest);

DISC_RECORD(AnimationPlayRequest, SergeantIdleRequest);
DISC_RECORD(AnimationPlayRequest, SergeantClearedForEntryRequest);
DISC_RECORD(AnimationPlayRequest, SergeantGoRightInRequest);
DISC_RECORD(AnimationPlayRequest, SergeantOuttaControlRequest);
DISC_RECORD(AnimationPlayRequest, SergeantOuttaControlGestureRequest);
DISC_RECORD(AnimationPlayRequest, SergeantHelicopterDownRequest);
DISC_RECORD(AnimationPlayRequest, SergeantSomethingBigRequest);
DISC_RECORD(AnimationPlayRequest, SergeantWatchYourselfRequest);
DISC_RECORD(AnimationPlayRequest, SergeantRaiseArmRequest);
DISC_RECORD(AnimationPlayRequest, SergeantLowerArmRequest);
DISC_RECORD(AnimationPlayRequest, SergeantListenRequest);
DISC_RECORD(AnimationPlayRequest, SergeantTurnHeadRequest);
DISC_RECORD(AnimationPlayRequest, SergeantHunterFromBrinRequest);
DISC_RECORD(AnimationPlayRequest, SergeantHeardOfThemRequest);
DISC_RECORD(AnimationPlayRequest, SergeantDamnRookiesRequest);
DISC_RECORD(AnimationPlayRequest, SergeantTurnAwayRequest);

DISC_RECORD(AnimationPlayRequest, OfficerLookAtBadgeRequest);
DISC_RECORD(AnimationPlayRequest, OfficerShiftStanceRequest);
DISC_RECORD(AnimationPlayRequest, OfficerExplainSwatRequest);
DISC_RECORD(AnimationPlayRequest, OfficerStepAsideRequest);
DISC_RECORD(AnimationPlayRequest, OfficerWalkToSergeantRequest);
DISC_RECORD(AnimationPlayRequest, OfficerHaltRequest);
DISC_RECORD(AnimationPlayRequest, OfficerReportAgentRequest);
DISC_RECORD(AnimationPlayRequest, OfficerAskSergeantRequest);
DISC_RECORD(AnimationPlayRequest, OfficerTurnAwayRequest);

// Applied by the script of their talk at commands 3 and 4, after both bodies have been made.
DISC_RECORD(ActorTransform, OfficersTalkOfficerPlacement);
DISC_RECORD(ActorTransform, OfficersTalkSergeantPlacement);

// --- The scripts. Whoever is to move gets his full body first, with a clip to begin with.

constexpr ScriptPointer _bodyWith(s32 command, const AnimationPlayRequest* clip) {
    // This command takes two pointers, the first of them null and the clip second. The plain rows
    // below give just one.
    return {command, static_cast<void*>(nullptr), clip};
}

// Each row names a command by its number and the record that it points to. The numbers rise and
// stay below the one given for the script, here 27 against 32. If the script's commands move,
// these numbers must move with them.
DISC_SCRIPT(SergeantSceneScript, 32, _bodyWith(0, &_gSergeantIdleRequest),
            {3, &_gSergeantScenePlayerIdleRequest}, {5, &_gPlayerShowBadgeRequest},
            {6, &_gSergeantIdleRequest}, {8, &_gSergeantScenePlayerPutAwayBadgeRequest},
            {9, &_gSergeantClearedForEntryRequest}, {11, &_gSergeantGoRightInRequest},
            {13, &_gPlayerTurnToSergeantRequest}, {15, &_gPlayerAskSituationRequest},
            {17, &_gSergeantOuttaControlRequest}, {19, &_gSergeantOuttaControlGestureRequest},
            {21, &_gSergeantHelicopterDownRequest}, {23, &_gPlayerTurnFromSergeantRequest},
            {27, &_gPlayerIdleRequest});
// A skip can come in the middle of a clip, so this script sets her idle clip as well.
DISC_SCRIPT(SergeantSceneSkipScript, 10, {3, &_gPlayerIdleRequest});
DISC_SCRIPT(HelicopterWreckScript, 6);

DISC_SCRIPT(EntranceOfficerTalkScript, 27, _bodyWith(0, &_gOfficerLookAtBadgeRequest),
            {3, &_gOfficerScenePlayerIdleRequest}, {5, &_gOfficerShiftStanceRequest},
            {6, &_gOfficerScenePlayerShowBadgeRequest}, {8, &_gOfficerLookAtBadgeRequest},
            {10, &_gOfficerScenePlayerPutAwayBadgeRequest}, {12, &_gPlayerAskAboutRoofRequest},
            {14, &_gOfficerExplainSwatRequest}, {16, &_gPlayerAskAboutCiviliansRequest},
            {18, &_gPlayerThankOfficerRequest}, {20, &_gOfficerStepAsideRequest},
            {22, &_gOfficerScenePlayerIdleBlendRequest});
DISC_SCRIPT(EntranceOfficerTalkSkipScript, 6);

// Bodies first, then places, then the same two clips once more: commands 0 and 6 share the
// rookie's walk, 1 and 7 the sergeant's raised arm. From there on the two take turns.
DISC_SCRIPT(OfficersTalkScript, 41, _bodyWith(0, &_gOfficerWalkToSergeantRequest),
            _bodyWith(1, &_gSergeantRaiseArmRequest), {3, &_gOfficersTalkOfficerPlacement},
            {4, &_gOfficersTalkSergeantPlacement}, {6, &_gOfficerWalkToSergeantRequest},
            {7, &_gSergeantRaiseArmRequest}, {9, &_gOfficerHaltRequest}, {11, &_gSergeantLowerArmRequest},
            {13, &_gOfficerReportAgentRequest}, {14, &_gSergeantListenRequest},
            {16, &_gSergeantTurnHeadRequest}, {18, &_gSergeantHunterFromBrinRequest},
            {20, &_gOfficerAskSergeantRequest}, {21, &_gSergeantListenRequest},
            {23, &_gSergeantHeardOfThemRequest}, {25, &_gOfficerAskSergeantRequest},
            {27, &_gSergeantDamnRookiesRequest}, {29, &_gOfficerTurnAwayRequest},
            {30, &_gSergeantTurnAwayRequest});
DISC_SCRIPT(OfficersTalkEndScript, 5);

DISC_SCRIPT(SergeantAgain1Script, 11, _bodyWith(0, &_gSergeantSomethingBigRequest), {3, &_gPlayerIdleRequest},
            {4, &_gSergeantSomethingBigRequest});
DISC_SCRIPT(SergeantAgain2Script, 11, _bodyWith(0, &_gSergeantWatchYourselfRequest),
            {3, &_gPlayerIdleRequest}, {4, &_gSergeantWatchYourselfRequest});
DISC_SCRIPT(SergeantAgainLaterScript, 8, {1, &_gPlayerIdleRequest});

// --- Where she stands

struct Spot {
    // A place on the floor, as _comeTo sets the height to 0. The yaw counts 4096 to a full turn.
    s32 x, z;
    s16 yaw;
};
// 3413 is about 300 degrees and 3754 about 330, so she turns some 30 degrees when she looks away
// from the wreck.
constexpr s16 FACING_OFFICERS = 3413, FACING_AFTER_HELICOPTER = 3754;
constexpr Spot _gAtSergeant = {14340, 4040, FACING_OFFICERS}, _gAtWreck = {3950, 9000, FACING_OFFICERS},
               _gAtEntrance = {990, 13310, 0};
// The same x as _gAtEntrance and 4000 more in z, which is straight ahead of her at yaw 0.
constexpr ActorTransform _gInside = {.pos = {990, 0, 17310}};

void _sendHerTo(const ActorTransform& place) {
    tellHeroine(GAME_ACTOR_MESSAGE_MOVE_TO, &place);
}

// Scenes that use _comeTo number their own states from SHE_IS_THERE, so a new step of the approach
// has to go in before it.
enum ComingState : s32 { SHE_SETS_OUT, SHE_WALKS, SHE_TURNS, SHE_IS_THERE };

/// She goes there and turns. True from then on.
bool _comeTo(Task* scene, const Spot& spot) {
    // The scene's own states lie at or above this one, so later calls fall through here and leave
    // the state alone.
    if (scene->state >= SHE_IS_THERE) {
        return true;
    }
    if (scene->state == SHE_SETS_OUT) {
        const ActorTransform place = {.pos = {spot.x, 0, spot.z, 0}};
        _sendHerTo(place);
        scene->state = SHE_WALKS;
    } else if (!isHeroineOnHerWay()) {
        // The same test ends the walk and the turn. On arrival she is told to turn and the state
        // goes from 1 to 2; when that is done too it goes from 2 to 3, and the call after that
        // returns true.
        if (scene->state == SHE_WALKS) {
            turnHeroine(spot.yaw);
        }
        scene->state++;
    }
    return false;
}

/// Once the film of her way rests: then it is the scene's turn.
bool _takeOver() {
    // The walk's task stays alive until the film has stopped, so the picture that walkRests
    // remembers is the one that stays on the screen. It is also the one from which her way goes on
    // later.
    if (!cdCmdIsIdle()) {
        return false;
    }
    walkRests();
    return true;
}

/// The rest of a scene is nothing but its script.
void _playScript(Task* scene, s32 first, EvsCommand* script, EvsCommand* skipScript) {
    // The state after `first` means that the script is running. It has no name of its own, so a
    // scene must not use that number for something else.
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
        _playScript(scene, SHE_IS_THERE, _gSergeantSceneScript, _gSergeantSceneSkipScript);
    }
}

constexpr s32 PLAYER_BLEND_FRAMES = 10;

/// spawnArg1: how often she has asked him.
void _sergeantAgainTask(Task* scene) {
    // The scene's argument is the index, so whoever starts it must keep to 0, 1 or 2 and pass 2
    // for each later question.
    static EvsCommand* const SCRIPTS[] = {_gSergeantAgain1Script, _gSergeantAgain2Script,
                                          _gSergeantAgainLaterScript};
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
        // The caption waits for the film to rest, so it comes up over a still picture.
        if (_takeOver()) {
            capRunCommandWithTransition(scene->spawnArg1.value);
            scene->state = READS;
        }
        break;
    default:
        if (!capIsBusy()) {
            // No event script runs here that could release her, so the task does it itself before
            // it goes.
            tellHeroine(GAME_ACTOR_MESSAGE_END_SCRIPTED, 1);
            taskKill(scene);
        }
    }
}

// --- A helicopter has come down.

void _turnFromWreck() {
    scenePlayerStands(PLAYER_BLEND_FRAMES);
    // She is placed where she already stands, with only the yaw changed, so she turns at once and
    // takes no step. Without her matrix she is left as she is.
    if (const MATRIX* const heroine = playerStatusCoordMtx()) {
        const ActorTransform place = {.pos = {heroine->t[0], heroine->t[1], heroine->t[2], 0},
                                      .rot = {0, FACING_AFTER_HELICOPTER, 0, 0}};
        tellHeroine(GAME_ACTOR_MESSAGE_PLACE, &place);
    }
}

void _wreckTask(Task* scene) {
    // LOOKS is 3, the value at which _comeTo begins to return true. The states up to FILM_BEGINS
    // return early, since there is no picture of this film to follow yet; the last two go on to
    // followFilm.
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
        // The script starts with the film's first picture and not with the request, so the time
        // the disc needs doesn't set the two apart.
        if (hasFilmBegun()) {
            evsStartScript(_gHelicopterWreckScript, EVENT_SCRIPT_HUD_KEEP);
            scene->state = SHE_TURNS_AWAY;
        }
        return;
    case SHE_TURNS_AWAY:
        // An idle queue counts as well: if the film ends before frame 96 she still turns, and the
        // scene can end.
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
    // The order matters. The rookie gets the body meant for this and her model is released before
    // the buffers are reset; only then is the memory laid out anew and the auxiliary region
    // chosen. It is called with the display off, so none of this is seen.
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

// The order divides the work: below ENTRANCE_IS_IN _meetRookie runs, below OFFICERS_TALK
// _showOfficers, and from there on _letOfficersTalk. Each of them handles its last state in a
// default branch, so a state added at the wrong place would land there.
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
    // True on the call numbered `frames`: with 11, ten calls return false and the eleventh true.
    // The count then goes back to 0 for the next state that waits.
    if (++scene->killCountdown < frames) {
        return false;
    }
    scene->killCountdown = 0;
    return true;
}

s32 _enter(Task* scene) {
    constexpr s32 SOUND_ENTERS = 0x51050003, CUE_FRAME = 31, FADE_FRAME = 61;
    static constexpr RoomFade TO_BLACK = {.from = 0, .to = 255, .step = 9};
    // _hasWaited raises the count only afterwards, hence the + 1: the sound starts on the 31st
    // frame and the fade on the 61st.
    if (scene->killCountdown + 1 == CUE_FRAME) {
        sndEvtRequestScriptStart(SOUND_ENTERS);
    }
    if (!_hasWaited(scene, FADE_FRAME)) {
        return ENTRANCE_GOES_IN;
    }
    // Only started here. In steps of 9, 255 takes 29 steps, and the next state follows the film
    // meanwhile.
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
        // The film plays to its end first; the talk then runs over its last picture.
        if (!cdCmdIsIdle()) {
            followFilm(PLAZA_FILM_ENTRANCE_TALK);
            return scene->state;
        }
        evsStartScriptWithSkip(_gEntranceOfficerTalkScript, EVENT_SCRIPT_HUD_KEEP,
                               _gEntranceOfficerTalkSkipScript);
        return ENTRANCE_LISTEN;
    case ENTRANCE_LISTEN:
        if (gGameSession->eventState) {
            return scene->state;
        }
        // A skip leaves out the film of her going in, the sound and the fade to black. The display
        // goes off instead, and the next state finds an idle queue.
        if (gGameSession->evtSkipped) {
            SetDispMask(0);
            return ENTRANCE_IS_IN;
        }
        showFilm(PLAZA_FILM_ENTERING);
        return ENTRANCE_OPENS;
    case ENTRANCE_OPENS:
        // She sets out and the rookie turns his eyes to her only when the film has begun, so that
        // all three go together.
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
        // The film of her going in is followed to its last picture. After a skip there is none,
        // and this passes at once.
        if (!cdCmdIsIdle()) {
            followFilm(PLAZA_FILM_ENTERING);
            return scene->state;
        }
        SetDispMask(0);
        // From 255 to 255 is black at once. After a skip there has been no fade, so the black
        // can't be taken for granted here.
        roomFadeStart(BLACK, 0);
        _makeRoomForOfficers();
        sndEvtRequestScriptVolume(SOUND_WALK_AMBIENCE, DISTANT);
        showFilmStill(PLAZA_FILM_OFFICERS_TALK);
        return OFFICERS_COME;
    case OFFICERS_COME:
        if (!cdCmdIsIdle()) {
            return scene->state;
        }
        evsStartScript(_gOfficersTalkScript, EVENT_SCRIPT_HUD_KEEP);
        return OFFICERS_FADE_IN;
    case OFFICERS_FADE_IN:
        if (!_hasWaited(scene, FADE_IN_FRAME)) {
            return scene->state;
        }
        sndEvtRequestScriptStart(SOUND_WALK_IN);
        roomFadeStart(FROM_BLACK, 0);
        return OFFICERS_APPEAR;
    default:
        // The display comes on two frames after the fade has begun, so the first thing seen is
        // nearly black. Counted from the script's start, the fade begins on frame 11 and the
        // display comes on at frame 13.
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
        // Start is read by hand, as this script was started without a skip script. It counts only
        // during the talk; once the officers part it is no longer looked at.
        if (padIsStartPressed()) {
            stageMusicRequestAreaStop(MUSIC_STOPS);
            cdCmdRequestCancel();
            return OFFICERS_END;
        }
        if (gGameSession->eventState) {
            return scene->state;
        }
        stageMusicRequestAreaStop(MUSIC_ENDS);
        // Until now the film has been a still. Both counters go back to the first picture so that
        // it plays from there.
        gCdCmdQueue.sceneFrame = gCdCmdQueue.movieFrame = 1;
        playFilm(PLAZA_FILM_OFFICERS_TALK, 1);
        return OFFICERS_PART;
    case OFFICERS_PART:
        if (!hasFilmBegun()) {
            return scene->state;
        }
        evsStartScript(_gOfficersTalkEndScript, EVENT_SCRIPT_HUD_KEEP);
        return OFFICERS_END;
    default:
        // Both ways meet here: the film that has run out and the one that was cancelled. She is
        // released only when the queue is empty.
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
    // Each part returns the next state, or the present one to stay, and this is the only place
    // where it is stored after the approach.
    if (scene->state < ENTRANCE_IS_IN) {
        scene->state = _meetRookie(scene);
    } else if (scene->state < OFFICERS_TALK) {
        scene->state = _showOfficers(scene);
    } else {
        scene->state = _letOfficersTalk(scene);
    }
}

// Indexed by Scene, so the rows must keep the order of that enum. Each scene has a callback of its
// own, by which isSceneOver finds it.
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
    // Also true for a scene that was never started, so ask only after startScene.
    return !roomChild(_gScenes[scene].callback);
}
