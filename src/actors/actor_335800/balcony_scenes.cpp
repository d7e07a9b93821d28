// The motel's balcony by night: the burner comes up to it while Dunmo fires and Brask barks. Later it
// retreats, or dies.
#include "actors/town_scenes.h"
#include "gameplay/areas/area.h"
#include "gameplay/collision/collision.h"
#include "gameplay/combat/combat.h"
#include "gameplay/effects/effect.h"
#include "gameplay/effects/effect_draw.h"
#include "gameplay/heroine/heroine_clips.h"
#include "gameplay/heroine/player_actor.h"
#include "gameplay/heroine/player_script.h"
#include "gameplay/scripts/script_rows.h"
#include "gameplay/views/wanted_view.h"
#include "main/frame/displaymode.h"
#include "main/memory/gameflags.h"
#include "main/memory/objectives.h"
#include "main/memory/story_flags.h"
#include "main/sound/sound.h"
#include "main/sound/stagemusic.h"
#include "main/tasks/session.h"
#include "rooms/kit/room_state.h"
#include "rooms/kit/scenes/script_scene.h"
#include "shared/clips/scene_clips.h"
#include "shared/kit/creature.h"
#include "shared/kit/creature_messages.h"
#include "shared/scene/heroine.h"
#include "shared/scene/room_child.h"
#include "vantic/libgpu.h"

extern TaskDesc gSaltreachNightMotelBalconyMovieTaskDescs[];

namespace {

// The scripts address the actors by these numbers, so they have to match the order in which the
// room places them.
constexpr s32 BURNER = 0, DUNMO = 1, BRASK = 2; // their placements
// Clips count from 1 in _gDunmoClips, and 1 is his rest, so the scene's clips begin at 2.
enum DunmoClip : s32 { DUNMO_FIRES = 2, DUNMO_AIMS, DUNMO_RUNS };
constexpr s32 BRASK_BARKS = 1;

SCENE_CLIPS(_gHers, PlayerClip, 48, "actor_335800", KESRA_PARTS,                                //
            (SHE_STANDS, _gKesraStandClip),                                                     //
            (SHE_COMES_OUT, _gSaltreachNightMotelBalconyPlayerBalconyEntryClip),                //
            (SHE_WATCHES, _gSaltreachNightMotelBalconyPlayerSceneAnimationExtensionAnim03Clip), //
            (SHE_BRACES_HERSELF, _gSaltreachNightMotelBalconyPlayerBurnerSceneEndClip));
constexpr const AnimationPlayRequest* SHE_RESTS = &gScriptRequest<PLAYER_ANIMATION_AIM_IDLE, 0, true>;

// The order is used in sums: 0 is where she comes out, 1 and 2 are the near and far end with one
// yaw, 3 and 4 the same two ends with the other. _placeAfterwards adds 1 for the far end.
constexpr ActorTransform _gHerPlaces[] = {
    {{-7180, -3200, 4310, 0}, {0, 1024, 0, 0}}, {{-6280, -3200, 1000, 0}, {0, 1024, 0, 0}},
    {{-6280, -3200, 5570, 0}, {0, 1024, 0, 0}}, {{-6280, -3200, 1000, 0}, {0, 2047, 0, 0}},
    {{-6280, -3200, 5570, 0}, {0, 2047, 0, 0}},
};
constexpr ActorTransform _gBraskScene = {{-1287, 0, -2750, 0}, {0, -1650, 0, 0}},
                         _gDunmoArrives = {{-4000, 0, 1970, 0}, {0, 2047, 0, 0}},
                         _gDunmoAims = {{-7730, 0, 1280, 0}, {0, -1024, 0, 0}},
                         _gDunmoRuns = {{-6260, 0, 1280, 0}, {0, -1024, 0, 0}};

constexpr EvsSceneKey _gEntryKey = {3, 58, 11}, _gRetreatKey = {3, 59, 11}, _gDefeatKey = {3, 60, 11};

enum BurnerCommand : u16 {
    COMES_UP = 1,
    AIMS = 2,
    ADVANCES = 3,
    THROWS_FLAMES = 4,
    HITS_BALCONY = 5,
    TURNS = 6,
    RETREATS = 7,
    DEPARTS = 8,
    DIES = 10,
    FIGHTS = 65535,
};
// The command is a template argument because the script keeps a pointer: each number gets a
// constant of its own that lasts as long as the program.
template <u16 COMMAND> constexpr EvsCommand _burner() {
    return scriptCommand(BURNER, &gScriptCommand<3, 29, COMMAND>);
}

constexpr s8 SCENE_EVENT = 7;
constexpr u8 ROOM_STATE = 3;
constexpr s32 SOUND_LAST_CRY = 0x401F000A;

// --- What runs beside the scripts

/// As the pad shakes.
void _shakeTask(Task* task) {
    constexpr u8 SMALL = 1, LARGE = 2;
    // Ends with the event or as soon as it is skipped, so no script has to stop it.
    if (!gGameSession->eventState || gGameSession->evtSkipped) {
        taskKill(task);
        return;
    }
    // Frames alternate. The small motor alone gives 0 and 1 in turn, the large one alone -1 and 0,
    // both together -1 and 1.
    const u8 motors = gGameSession->padScriptFlags;
    const s32 odd = task->extraState.value++ & 1;
    const s32 small = motors & SMALL ? odd : 0;
    displaySetShakeY(motors & LARGE && !odd ? -1 : small);
}
TaskDesc _gShake = taskRow(TASK_PRIORITY_PROP, _shakeTask);

void _startShake() {
    if (Task* const shake = roomChildSpawn(_gShake, 0, 0)) {
        // Runs however the task ends, so the picture can't stay shifted by a line.
        shake->release = [](Task*) { displaySetShakeY(0); };
    }
}

/// The burner's: it comes from behind Dunmo, slows down over him and rests there for a moment.
void _shadowTask(Task* task) {
    constexpr s32 BEHIND = 1000, SPEED = 100, BRAKE = 6, SLOWEST = -61, REST = 4, SIZE = 2048;
    enum : s32 { BEGINS, COMES, RESTS };
    GfxCoord& shadow = rootOf(task);
    const VECTOR& dunmo = _gDunmoArrives.pos;
    // The task's countdown serves as the speed while the shadow comes, and as the count of frames
    // while it rests.
    s16& speed = task->killCountdown;
    if (task->state == BEGINS) {
        placeAt(shadow.coord, dunmo.vx, dunmo.vy, dunmo.vz - BEHIND);
        speed = SPEED;
        task->state = COMES;
    }
    // Starting at z 970, it reaches Dunmo's 1970 after ten frames at 100. It is past him one frame
    // later, and then loses 6 a frame. It runs out to 2854, drifts back, and stops at 2564 when
    // the speed gets to -62, the first value at or below SLOWEST.
    if (task->state == COMES) {
        speed = static_cast<s16>(shadow.coord.t[2] > dunmo.vz ? speed - BRAKE : speed);
        if (speed <= SLOWEST) {
            speed = 0;
            task->state = RESTS;
        }
        // The speed is 0 in the frame that changes to RESTS, so the count there starts from 0:
        // three more frames are drawn and the fourth ends the task.
        shadow.coord.t[2] += speed;
    } else if (++speed == REST) {
        taskKill(task);
        return;
    }
    // The shadow belongs to one shot, so a new view ends it early, wherever it is.
    if (gGameSession->viewReady) {
        taskKill(task);
        return;
    }
    // The position was changed by hand; clearing the stamp has the world matrix composed again
    // before the ground is looked for below it.
    shadow.composeStamp = 0;
    actorRenderComposeCoord(&shadow);
    if (VECTOR3 ground = placeOf(shadow.workm); worldCollisionProjectGroundPoint(&ground, &ground)) {
        effectDrawGroundShadow(&ground, SIZE, gRoomEffectState->groundShadowShade);
    }
}
TaskDesc _gShadow = taskRowWithCoord(TASK_PRIORITY_PROP, _shadowTask);

// --- What the scripts call

void _startMovies() {
    taskSpawnFromTable(gSaltreachNightMotelBalconyMovieTaskDescs, 0, 0, 0);
}

void _silenceStreet(s32 isSilent) {
    gameFlagSetNibble(GAME_FLAG_STAGE_AMBIENCE_MUTED, isSilent);
}

/// -1 without her. The walkway leads along z.
s32 _herZ() {
    const Task* const player = gameGetTaskSlot(PLAYER);
    return player ? rootOf(player).coord.t[2] : -1;
}
// The ends are the z values in _gHerPlaces. MIDDLE decides for places and views alike, so the two
// agree.
constexpr s32 MIDDLE = 3155, FAR_END = 5570, NEAR_END = 1000;

/// To the nearer end of the walkway, out of the burner's way.
void _makeRoom() {
    // Someone already at an end or beyond it stays, and so does a missing heroine, whose -1 is
    // below NEAR_END. From z 3200 she goes to 5570, from 3000 to 1000.
    if (const s32 z = _herZ(); z > NEAR_END && z < FAR_END) {
        tellHeroine(GAME_ACTOR_MESSAGE_PLACE, &_gHerPlaces[z >= MIDDLE ? 2 : 1]);
    }
}
void _placeAfterwards(s32 looksOut) {
    const bool isFar = _herZ() >= MIDDLE;
    // From z 5570, looking out gives place 2, otherwise place 4. She stays in her half of the
    // walkway, so _restoreView picks the same view before or after this.
    tellHeroine(GAME_ACTOR_MESSAGE_PLACE, &_gHerPlaces[looksOut ? 1 + isFar : 3 + isFar]);
}
void _restoreView() {
    constexpr u8 FAR_VIEW = 5, NEAR_VIEW = 6;
    if (gameGetTaskSlot(PLAYER)) {
        const u8 view = _herZ() >= MIDDLE ? FAR_VIEW : NEAR_VIEW;
        // Both the wanted and the present view are set, and view and room objects are marked for
        // renewal, since the scene leaves with a view of its own.
        wantedView() = gGameSession->location.view = view;
        gGameSession->viewDirty = gGameSession->roomObjsDirty = 1;
    }
}

// Showing the lamps doesn't take the flag back. The opening shows them for 10 frames and then
// hides them for good, which is when the flag is set.
void _hideLamps(s32 areHidden) {
    constexpr s32 VIEW = 39;
    sceneHideSprite(VIEW, 2, areHidden);
    sceneHideSprite(VIEW, 3, areHidden);
    if (areHidden) {
        gameFlagSetNibble(GAME_FLAG_NIGHT_MOTEL_BALCONY_LAMP_STATE, 1);
    }
}

// Called at the end of _gOpening, which both endings share, so the room's state and the objective
// change whether the burner retreats or dies.
void _changeRoom() {
    roomSetState(ROOM_STATE);
    objectiveSet(OBJECTIVE_NIGHT_BURNER_MET);
}

void _stopMusic(s32 frames) {
    sndEvtRequestMidiStop(gStageCountdownMusicEntry, frames);
}

// Has to come before any of the SHE_ clips is asked for, which is why each script that uses them
// begins with it or has it early.
constexpr EvsCommand _addClips() {
    return scriptAddClips(PLAYER, &_gHers);
}
constexpr EvsCommand _bark() {
    return scriptActorPlays(BRASK, &gScriptRequest<BRASK_BARKS, 10>);
}

// clang-format off
EvsCommand _gOpening[] = {
    scriptNoEffects(), scriptView(12), scriptHide(PLAYER), _addClips(),
    scriptPlayerPlays(&gScriptRequest<SHE_STANDS, 20>), scriptRun(_makeRoom), scriptRun(_startShake),
    scriptWait(0), scenePlay(), scriptWait(140), scriptWait(38),
    scriptView(39), scriptRun(_hideLamps, 0), scriptWait(10), scriptRun(_hideLamps, 1), scriptWait(42),
    scriptView(37), scriptWait(150), scriptRun(_changeRoom), scriptReturn(),
};
// Follows _gOpening and returns to its caller. The music fades over the same 60 frames as the
// picture. Sound, view and her place are put right while the picture is still out, and only then
// does it come back. She is let go 100 frames later, before the scene event is raised.
EvsCommand _gRetreat[] = {
    scriptView(36), _addClips(), sheAtOnce(SHE_BRACES_HERSELF), scriptHide(PLAYER),
    _burner<RETREATS>(), scriptWait(270), scriptFadeOut(30), scriptWait(30), scriptFadeBack(0),
    scriptView(29), _burner<DEPARTS>(), scriptWait(180), scriptRun(_stopMusic, 60),
    scriptFadeOut(60), scriptWait(60), sceneFinish(), scriptWait(0), scriptRun(_silenceStreet, 0),
    scriptRun(_restoreView), scriptShow(PLAYER), scriptRun(_placeAfterwards, 0), scriptFadeBack(0),
    scriptWait(100), scriptLetGo(), scriptSceneEvent(SCENE_EVENT), scriptReturn(),
};
// Follows _gOpening like _gRetreat, but its caller has already stopped the music. She is placed
// while hidden and the view is on the burner's end, so the move isn't seen. The fade to white
// covers the return to the room's own view, and no scene event is raised.
EvsCommand _gDefeat[] = {
    scriptView(36), scriptHide(PLAYER), _addClips(), sheAtOnce(SHE_BRACES_HERSELF),
    _burner<DIES>(), scriptWait(300), scriptView(37), scriptRun(_placeAfterwards, 1), scriptWait(180),
    scriptSound(SOUND_LAST_CRY), scriptFadeToWhite(30), scriptWait(30), sceneFinish(), scriptWait(0),
    scriptShow(PLAYER), scriptRun(_silenceStreet, 0), scriptRun(_restoreView), scriptFadeBack(0),
    scriptWait(75), scriptLetGo(), scriptReturn(),
};

} // namespace

// The actors are all hidden first and each is shown for its own shots. The scene is selected
// before its sound is loaded and played. Dunmo's dimming comes 14 frames after the shadow starts,
// when it has passed over him and is slowing down. At the end the picture is faded out before the
// heroine is shown again and the burner is told to fight.
EvsCommand gActor335800BalconyEntryScript[] = {
    scriptRun(_silenceStreet, 1), scriptRun(_startMovies), scriptWait(0), scriptRun(SetDispMask, 1),
    sceneSelect(&_gEntryKey), sceneLoadSound(), scriptRun(_startShake), scriptWait(0),

    _addClips(), scriptAt(PLAYER, &_gHerPlaces[0]),
    scriptActorShown(BURNER, ACTOR_DRAW_RELEASE), scriptActorShown(DUNMO, ACTOR_DRAW_RELEASE),
    scriptActorShown(BRASK, ACTOR_DRAW_RELEASE), scriptView(22), sheAtOnce(SHE_COMES_OUT),
    _burner<HITS_BALCONY>(), scriptWait(0), scenePlay(), scriptWait(49),

    // It comes up.
    _burner<COMES_UP>(), scriptHide(PLAYER), scriptShowActor(BURNER), scriptView(17),
    scriptWait(140), scriptView(18), _burner<AIMS>(),

    // Brask barks at it.
    scriptShowActor(BRASK), scriptActorAt(BRASK, &_gBraskScene),
    scriptActorPlays(BRASK, scriptPose(BRASK_BARKS)), scriptWait(18), _bark(), scriptWait(18), _bark(),
    scriptWait(38), _bark(), scriptWait(40), _bark(), scriptWait(30),
    scriptActorShown(BRASK, ACTOR_DRAW_RELEASE),

    // Dunmo fires, and runs.
    scriptShowActor(DUNMO), scriptActorAt(DUNMO, &_gDunmoArrives),
    scriptActorPlays(DUNMO, scriptPose(DUNMO_FIRES)), scriptView(21), scriptWait(30),
    scriptRun([](s32) { roomChildSpawn(_gShadow, 0, 0); }), _burner<THROWS_FLAMES>(), scriptWait(14),
    scriptCommand(DUNMO, &gScriptCommand<3, 29, 0>), scriptWait(16),
    scriptActorAt(DUNMO, &_gDunmoAims), scriptActorPlays(DUNMO, scriptPose(DUNMO_AIMS)), scriptWait(50),
    scriptShowActor(BURNER), _burner<ADVANCES>(), scriptActorAt(DUNMO, &_gDunmoRuns),
    scriptView(19), scriptWait(45), scriptActorPlays(DUNMO, scriptPose(DUNMO_RUNS)), scriptWait(45),

    // The fight begins.
    scriptFadeOut(30), scriptWait(29), sceneFinish(), scriptPlayerPlays(SHE_RESTS), scriptWait(0),
    scriptShow(PLAYER), scriptActorShown(DUNMO, ACTOR_DRAW_RELEASE), _burner<FIGHTS>(), scriptView(5),
    scriptMusic(1), scriptWait(3), scriptFadeBack(0), scriptEnd(),
};
// Has to leave what the whole entry would: the street muted, the display on, the burner shown and
// fighting, Dunmo and Brask hidden, the music and view 5. It sets all of this again because the
// skip can come at any point. The shake needs no line here, as it ends itself when the event is
// skipped.
EvsCommand gActor335800BalconyEntrySkipScript[] = {
    scriptBlack(), scriptWait(7), sceneCancel(), scriptRun(_silenceStreet, 1), scriptNoEffects(),
    scriptWait(0), scriptPlayerPlays(SHE_RESTS), scriptAt(PLAYER, &_gHerPlaces[0]),
    scriptShow(PLAYER), scriptShowActor(BURNER),
    scriptActorShown(DUNMO, ACTOR_DRAW_RELEASE), _burner<FIGHTS>(),
    scriptActorShown(BRASK, ACTOR_DRAW_RELEASE), scriptViewAnew(5), scriptRun(SetDispMask, 1), scriptMusic(1),
    scriptCleanUp(), scriptBlackBack(), scriptEnd(),
};

// The battle is engaged one frame before she is let go.
EvsCommand gActor335800BalconyBattleStartScript[] = {
    scriptWait(30), scriptRun(sceneEngageBattle), scriptWait(1),
    scriptLetGo(PLAYER, PLAYER_ACTOR_END_SCRIPTED_KEEP_ROOT_OFFSET), scriptEnd(),
};

// The key is selected here because _gOpening is shared and plays whichever scene was chosen. The
// music goes on through the opening; _gRetreat stops it near its end.
EvsCommand gActor335800BurnerRetreatSceneScript[] = {
    _addClips(), sheAtOnce(SHE_BRACES_HERSELF), scriptWait(1), sceneSelect(&_gRetreatKey),
    sceneLoadSound(), _burner<TURNS>(), scriptCall(_gOpening),
    scriptCall(_gRetreat), scriptEnd(),
};
// Differs from the retreat before the shared opening only in its key and in stopping the music at
// once, with 1 frame instead of 60.
EvsCommand gActor335800BurnerDefeatSceneScript[] = {
    _addClips(), sheAtOnce(SHE_BRACES_HERSELF), scriptWait(1), scriptRun(_stopMusic, 1),
    sceneSelect(&_gDefeatKey), sceneLoadSound(), _burner<TURNS>(),
    scriptCall(_gOpening),
    scriptCall(_gDefeat), scriptEnd(),
};
// clang-format on
