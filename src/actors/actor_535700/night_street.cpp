// The corridor of a dream: Yrel walks into it alone, and pawn golems close in on her from three sides.
#include "actors/town_scenes.h"
#include "gameplay/areas/area.h"
#include "gameplay/doors/leave_room.h"
#include "gameplay/heroine/player_actor.h"
#include "rooms/kit/scenes/script_scene.h"
#include "shared/figures/yrel_walker.h"
#include "shared/scene/fade.h"
#include "stages/saltreach/saltreach_areas.h"

namespace {

// --- Yrel

constexpr s32 PARTS = 19;
CY_MODEL("actor_535700", _gYrelBody, PARTS);
// Clips are numbered from 1 in the order of this list, and YrelClip repeats those numbers by hand:
// a clip put in the middle shifts those that follow it. The look upwards, the startle, the crouch,
// the shiver and the stop have a place here but no name in the enum.
CLIP_LIST(_gYrelClips, "actor_535700", PARTS, //
          _gYrelIdleClip, _gYrelWalkBackwardClip, _gYrelTurnClip, _gYrelNightStreetLookUpClip,
          _gYrelNightStreetRaiseHandsClip, // 5
          _gYrelNightStreetHandsGlowClip, _gYrelNightStreetLookLeftClip, _gYrelNightStreetLookRightClip,
          _gYrelNightStreetStartleClip, _gYrelNightStreetListenClip, // 10
          _gYrelNightStreetCrouchClip, _gYrelNightStreetShiverClip, _gYrelNightStreetStopClip,
          _gYrelYrelWalkClip, _gYrelNightStreetWalkSlowlyClip);
enum YrelClip : s32 {
    YREL_STANDS = 1,
    YREL_BACKS_OFF = 2,
    YREL_TURNS = 3,
    YREL_RAISES_HANDS = 5,
    YREL_GLOWS,
    YREL_LOOKS_LEFT,
    YREL_LOOKS_RIGHT,
    YREL_LISTENS = 10,
    YREL_WALKS = 14,
    YREL_WALKS_ASIDE,
};
// The last word of _sends, 0 if left out. In the script BACKWARDS goes with YREL_BACKS_OFF, SLOWLY
// with YREL_WALKS, and 0 with YREL_WALKS_ASIDE, so way and clip have to be changed together.
enum YrelWay : s32 { BACKWARDS = 1, SLOWLY = 2 };

constexpr WalkerSpec _gYrel = yrelWalker(_gYrelClips);

// --- The golems

CY_MODEL("actor_535700", _gGolemPawnBody, PARTS);
CY_MODEL("actor_535700", _gGolemBeamSword, 1);
CLIP_LIST(_gGolemClips, "actor_535700", PARTS, //
          CY_actors_actor_535700_actor_535700_gGolemIdleClip,
          CY_actors_actor_535700_actor_535700_gGolemOstraneBodyAnim02Clip,
          CY_actors_actor_535700_actor_535700_gGolemOstraneStanceEnterClip,
          CY_actors_actor_535700_actor_535700_gGolemWalkClip, _gShelterB6NurseryPawnGolemSecondEntryClip);
enum GolemClip : s32 { GOLEM_STANDS = 1, GOLEM_WALKS = 4 };

// The row counts in the table given as partTasks, gActor535700PawnGolemTasks, where row 1 is the
// sword. Joint 7 of the golem carries it.
constexpr AttachedPart _gSword[] = {{.row = 1, .joint = 7, .depth = 0, .isShown = true}};
// The clips 4 and 1 are GOLEM_WALKS and GOLEM_STANDS. At 12 units a frame the first golem needs
// about 2700 / 12 = 225 frames from z -18000 to -15300.
constexpr WalkerSpec _gGolem = {
    .clips = _gGolemClips,
    .parts = _gSword,
    .partTasks = gActor535700PawnGolemTasks,
    .walkClips = {4},
    .steps = {12},
    .arrivalClip = 1,
};

// --- The scene

constexpr s32 YREL = 0, GOLEM_1 = 1, GOLEM_2 = 2, GOLEM_3 = 3; // their placements
constexpr s32 CAPTIONS = 2;
constexpr EvsSceneKey _gSceneKey = {3, 57, 11};

// A variable and not a function, since the script takes its address: each set of arguments names
// one object that lasts as long as the program. Yaw counts 4096 to a full turn, so -2048 is half a
// turn, -1024 a quarter and -398 some 35 degrees.
template <s32 X, s32 Z, s16 YAW = 0> inline constexpr ActorTransform _gPlace = {{X, 0, Z, 0}, {0, YAW, 0, 0}};

/// Whoever has a target sets out with a walking clip.
constexpr EvsCommand _sends(s32 who, const ActorTransform* where, s32 way = 0) {
    return scriptTellActor(who, ACTOR_MESSAGE_WALK_TO, scriptRecord(where), way);
}
constexpr EvsCommand _yrel(YrelClip clip, bool blends = false) {
    return scriptActorPlays(YREL, blends ? scriptClip(clip) : scriptPose(clip));
}
// The walk goes in as a clip and standing as a pose; _yrel leaves that choice to its caller. The
// script uses GOLEM_1 for three entrances, from behind, from one side and from ahead, and each
// time sets it down with scriptActorAt before sending it.
constexpr EvsCommand _golem(s32 who, GolemClip clip) {
    return scriptActorPlays(who, clip == GOLEM_WALKS ? scriptClip(clip) : scriptPose(clip));
}
void _setBlackout(s32 frames) {
    // A step of 255 spans the way from 255 to 0 at once. The argument doubles as the switch: the
    // full script starts the blackout with 300, after the fade to white, and both scripts end it
    // with 0.
    static constexpr RoomFade BLACK = {.from = 255, .to = 0, .step = 255};
    if (frames) {
        roomFadeStart(BLACK, frames);
    } else {
        roomFadeEnd();
    }
}

void _finishScene() {
    constexpr s32 SCENE_EVENT = 6;
    // Shown alone, the scene neither marks its event nor changes the room. Otherwise both happen,
    // whether it was watched or skipped, since both scripts run this after sceneFinish.
    if (!sceneIsShownAlone()) {
        scriptSetSceneEvent(SCENE_EVENT);
        roomLeave({.roomState = 2, .area = area::SaltreachMotelBalcony, .warp = 5});
    }
}

} // namespace

// clang-format off
EvsCommand gActor535700PawnGolemEncounterScript[] = {
    sceneSelect(&_gSceneKey), sceneLoadSound(), scriptFadeOut(1), scriptCaptions(CAPTIONS), scriptWait(0),
    scriptHideWeapons(SCRIPT_PLAYERS), scriptAt(PLAYER, &_gPlace<30000, 30000>),
    sheIdles(), scriptHide(PLAYER), scriptShowActor(YREL),
    scriptHideActor(GOLEM_1), scriptHideActor(GOLEM_2), scriptHideActor(GOLEM_3), scriptPause(),

    // She comes, and listens.
    scriptActorAt(YREL, &_gPlace<50, -14280>), scriptWait(0), scenePlay(), scriptPause(),
    scriptFadeBack(60), scriptPause(),
    _sends(YREL, &_gPlace<50, -11460>, SLOWLY), _yrel(YREL_WALKS), scriptWait(113), scriptPause(),
    _yrel(YREL_STANDS), scriptActorAt(YREL, &_gPlace<50, -11460>), scriptPause(),
    _yrel(YREL_LISTENS), scriptPause(), _yrel(YREL_STANDS), scriptPause(),
    scriptActorAt(YREL, &_gPlace<50, -11460, -398>), _yrel(YREL_LISTENS), scriptPause(),
    _yrel(YREL_STANDS, true), scriptPause(),

    // The first one is behind her. She backs off.
    scriptActorAt(GOLEM_1, &_gPlace<0, -18000>), scriptShowActor(GOLEM_1), _golem(GOLEM_1, GOLEM_STANDS),
    scriptPause(), scriptPause(),
    _sends(GOLEM_1, &_gPlace<0, -15300>), _golem(GOLEM_1, GOLEM_WALKS), scriptPause(),
    scriptActorAt(YREL, &_gPlace<0, -11720, -2048>), _sends(YREL, &_gPlace<0, -10000>, BACKWARDS),
    _yrel(YREL_BACKS_OFF), scriptPause(),
    _yrel(YREL_TURNS, true), scriptCommand(YREL, &gScriptCommand<3, 8, 0>), scriptPause(),
    _sends(YREL, &_gPlace<-1300, -10000>), _yrel(YREL_WALKS_ASIDE), scriptPause(),
    _sends(YREL, &_gPlace<0, -10000>, BACKWARDS), _yrel(YREL_BACKS_OFF),

    // They come from both sides, and from ahead.
    scriptActorAt(GOLEM_1, &_gPlace<-3670, -10000, -1024>), _sends(GOLEM_1, &_gPlace<-400, -10000>),
    _golem(GOLEM_1, GOLEM_WALKS), scriptPause(),
    scriptShowActor(GOLEM_2), scriptActorAt(GOLEM_2, &_gPlace<3670, -10000, -1024>),
    _sends(GOLEM_2, &_gPlace<400, -10000>), _golem(GOLEM_2, GOLEM_WALKS), scriptPause(),
    scriptActorAt(GOLEM_2, &_gPlace<3670, -10000, -1024>), _sends(GOLEM_2, &_gPlace<400, -10000>),
    _golem(GOLEM_2, GOLEM_WALKS),
    scriptActorAt(GOLEM_1, &_gPlace<0, -500, -2048>), _sends(GOLEM_1, &_gPlace<0, -4500>),
    _golem(GOLEM_1, GOLEM_WALKS),
    scriptShowActor(GOLEM_3), scriptActorAt(GOLEM_3, &_gPlace<0, -14500, -1024>),
    _sends(GOLEM_3, &_gPlace<0, -13090>), _golem(GOLEM_3, GOLEM_WALKS),
    scriptActorAt(YREL, &_gPlace<0, -10000, -2048>), _yrel(YREL_LOOKS_LEFT), scriptWait(60),
    _yrel(YREL_LOOKS_RIGHT), scriptPause(),

    // Her hands begin to glow.
    scriptActorAt(YREL, &_gPlace<-300, -10300, -1991>), _yrel(YREL_RAISES_HANDS), scriptHideActor(GOLEM_2),
    scriptHideActor(GOLEM_3), scriptPause(), _yrel(YREL_GLOWS, true), scriptPause(),
    scriptFadeToWhite(60), scriptPause(),
    scriptRun(_setBlackout, 300), scriptPause(), scriptFadeBack(60), scriptPause(),
    sceneFinish(), scriptRun(_finishScene), scriptEndSkipping(), scriptWait(60), scriptRun(_setBlackout, 0),
    scriptEnd(),
};
// A skip may come during the blackout, so that is ended here before the scene is finished.
// sceneFinish and _finishScene then follow in the order of the full script, and the black put up
// first is taken back only after them.
EvsCommand gActor535700PawnGolemEncounterSkipScript[] = {
    scriptBlack(), scriptWait(8), scriptCleanUp(), scriptRun(_setBlackout, 0), sceneFinish(),
    scriptRun(_finishScene), scriptWait(60), scriptBlackBack(), scriptWait(8), scriptEnd(),
};
// clang-format on

TaskDesc gActor535700YrelWalkerTaskDesc = yrelWalkerRow<_gYrel>(&_gYrelBody);
// _gSword asks for row 1 by number, so the sword must stay right after the body. The golem is a
// plain Walker<PARTS>, with no work or update of its own.
TaskDesc gActor535700PawnGolemTasks[] = {
    taskRowWithModel(TASK_PRIORITY_CREATURE, walkerTask<Walker<PARTS>, _gGolem>, &_gGolemPawnBody),
    taskRowWithModel(TASK_PRIORITY_CREATURE, attachedPartStay, &_gGolemBeamSword),
    TASK_ROW_END,
};
