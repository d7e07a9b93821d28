// The gas station by day, where the desert begins: a car brings Kesra, and a telephone stands there.
#include "gameplay/areas/area.h"
#include "gameplay/heroine/game_actor.h"
#include "gameplay/heroine/heroine_clips.h"
#include "gameplay/scripts/cap_player.h"
#include "main/memory/gameflags.h"
#include "main/memory/objectives.h"
#include "main/memory/story_flags.h"
#include "main/sound/sound.h"
#include "main/sound/stagemusic.h"
#include "main/tasks/session.h"
#include "rooms/kit/lights/room_effects.h"
#include "rooms/kit/room_logic.h"
#include "rooms/kit/scenes/room_movie.h"
#include "rooms/kit/services/call.h"
#include "rooms/saltreach_gas_station/gas_station.h"
#include "shared/scene/fade.h"
#include "shared/scene/heroine.h"
#include "shared/scene/room_child.h"
#include "shared/scene/scene_task.h"
#include "stages/saltreach/desert_residents.h"
#include "stages/saltreach/saltreach_rooms.h"

// --- Its tables. The sun lights it, and no lamp.

namespace {

// Two lights, handed to the room through _gSaltreachGasStationRoomLights, which ROOM_LIGHTS names
// below.
WorldCoordLight _gSaltreachGasStationDirectionalLights[2];
WorldCoordRoomLights _gSaltreachGasStationRoomLights = {.directionalLights =
                                                            _gSaltreachGasStationDirectionalLights};
ROOM_TABLE("saltreach_gas_station", _gSaltreachGasStationDirectionalLights);
ROOM_TABLE("saltreach_gas_station", _gSaltreachGasStationRoomLights);

} // namespace

// The macros from here on are read by room_tables.h, so they have to stand before its include.
#define ROOM_NAME SaltreachGasStation
#define ROOM_MODULE "saltreach_gas_station"
#define ROOM_MESH "068E4"
#define ROOM_VIEW_BOUNDARY_TRIGGERS 12
#define ROOM_ACTION_TRIGGERS 20
#define ROOM_STEPS(steps) steps(SandFootstepSounds) steps(ConcreteFootstepSounds) steps(BoardsFootstepSounds)
// A surface that is heard names a set of steps, which ROOM_STEPS above has to contain.
#define ROOM_SURFACES(silent, heard)                                                                         \
    silent(SilentSurface) heard(BoardsSurface, BoardsFootstepSounds, 1)                                      \
        heard(ConcreteSurface, ConcreteFootstepSounds, 2) heard(SandSurface, SandFootstepSounds, 4)
#define ROOM_LIGHTS _gSaltreachGasStationRoomLights
#define ROOM_VIEWS(view)                                                                                     \
    view(1) view(2, 160, 9) view(3, 160, 9) view(4, 160, 9) view(5, 160, 9) view(6, 160, 9) view(7, 160, 9)  \
        view(8) view(9) view(10) view(11) view(12) view(13) view(14)
#define ROOM_WAYS_IN 3
#define ROOM_THINGS 7 // The telephone, a box, supplies
#include "rooms/kit/room_tables.h"

namespace {

// The warp in the saved location tells whether the arrival is still to be played: _start looks for
// 1, and _obey changes it to 2 after the telephone.
constexpr u8 WARP_ARRIVAL = 1, WARP_AFTERWARDS = 2;

// --- The arrival: a movie, the car in the dark, and she gets out

CY_CLIP_FLAT("saltreach_gas_station_animation_04A70", _gStandsClip, KESRA_PARTS);
CY_CLIP_FLAT("saltreach_gas_station_animation_055A4", _gLooksRoundClip, KESRA_PARTS);
CY_CLIP_FLAT("saltreach_gas_station_animation_05848", _gTurnsClip, KESRA_PARTS);
CY_CLIP_FLAT("saltreach_gas_station_animation_05210", _gWalksClip, KESRA_PARTS);
// A Clip is the index into _gClips, so both lists must keep the same order.
enum Clip : s32 { CLIP_STANDS, CLIP_LOOKS_ROUND, CLIP_TURNS, CLIP_WALKS };
AnimationSet* const _gClips[] = {&_gStandsClip, &_gLooksRoundClip, &_gTurnsClip, &_gWalksClip};
constinit SceneClips _gArrivalClips(_gClips);

// She gets out at the first transform and walks to the place that the other two share. They differ
// in yaw alone: with 4096 to a full turn, 2560 is 225 degrees and 3072 is 270.
constexpr ActorTransform _gAtCar = {{14408, 0, -2630, 0}, {0, 3584, 0, 0}},
                         _gTurned = {{14158, 0, -2380, 0}, {0, 2560, 0, 0}},
                         _gAfterwards = {{14158, 0, -2380, 0}, {0, 3072, 0, 0}};

constexpr s32 SOUND_MOTOR = 0x52010011, SOUND_CAR_STOPS = 0x52010012, SOUND_CAR_DOOR = 0x52010013;
constexpr s32 CAPTIONS_ARRIVAL = 12, VIEW_AFTERWARDS = 2;
constexpr RoomFade _gFromBlack = {.from = 255, .to = 0, .step = 30};

void _plays(Clip clip, s32 blendFrames = 0) {
    scenePlayerPlays(_gArrivalClips, clip, blendFrames, false);
}
// The rate is sent after the clip has been started, since it is meant for that clip and not for
// the one before.
void _playsSlowly(Clip clip) {
    constexpr s32 HALF_SPEED = 8;
    _plays(clip);
    tellHeroine(ANIMATION_MESSAGE_SET_RATE, HALF_SPEED);
}

// Runs once for each frame of the cue and returns whether it wants another. Frame 0 starts the
// clip without moving her; frames 1 to 30 move her.
bool _walk(Task*, s32 frame) {
    constexpr s32 FRAMES = 30, BLEND_FRAMES = 15;
    // Whole-number division drops the rest: -250 / 30 is -8 and 250 / 30 is 8. Thirty steps make
    // 240 of the 250 units on each axis, so she ends 10 short in x and z. The script's later
    // placement at _gTurned makes up for it.
    constexpr GameActorMoveBy STEP = {.displacement = {(_gAfterwards.pos.vx - _gAtCar.pos.vx) / FRAMES, 0,
                                                       (_gAfterwards.pos.vz - _gAtCar.pos.vz) / FRAMES, 0}};
    if (frame == 0) {
        _playsSlowly(CLIP_WALKS);
        tellHeroine(GAME_ACTOR_MESSAGE_SET_RUN_MOVEMENT);
        return true;
    }
    tellHeroine(GAME_ACTOR_MESSAGE_MOVE_BY, &STEP);
    // The last step has been made by now. Standing is blended in over 15 frames, while the cue
    // itself ends here.
    if (frame == FRAMES) {
        _plays(CLIP_STANDS, BLEND_FRAMES);
    }
    return frame < FRAMES;
}
// The script starts this walk with scriptCue(0, 1).
constexpr SceneCue _gCues[] = {{0, 1, _walk}};

// The end that both scripts share, so a skipped scene leaves her in the same place and pose as one
// that was watched. It also fades out the motor, which would otherwise run on into play.
void _standAfterwards() {
    constexpr s32 FADE_FRAMES = 60;
    tellHeroine(GAME_ACTOR_MESSAGE_PLACE, &_gAfterwards);
    _plays(CLIP_STANDS);
    sndEvtRequestScriptStop(SOUND_MOTOR, FADE_FRAMES);
}

// The screen is still black from _playArrival when this begins, so placing her and the first two
// sounds happen unseen. roomFadeGoOn lets the picture in, and then she walks, looks round and
// turns. The weapons hidden at the start have to be given back before she is let go, here as in
// the skip script.
EvsCommand _gArrivalScript[] = {
    scriptCaptions(CAPTIONS_ARRIVAL),
    scriptHideWeapons(SCRIPT_PLAYERS),
    scriptAt(GAME_TASK_SLOT_PLAYER, &_gAtCar),
    scriptSound(SOUND_MOTOR),
    scriptSound(SOUND_CAR_STOPS),
    scriptPause(),
    scriptPause(),
    scriptRun(roomFadeGoOn),
    scriptPause(),
    scriptCue(0, 1),
    scriptPause(),
    scriptRun([](s32) { _playsSlowly(CLIP_LOOKS_ROUND); }),
    scriptPause(),
    scriptSound(SOUND_CAR_DOOR),
    scriptAt(GAME_TASK_SLOT_PLAYER, &_gTurned),
    scriptRun([](s32) { _plays(CLIP_TURNS, 30); }),
    scriptPause(),
    scriptRestoreWeapons(SCRIPT_PLAYERS),
    scriptRun(_standAfterwards),
    scriptPause(),
    scriptWait(3),
    scriptLetGo(),
    scriptEnd(),
};
// Can break in at any point of the arrival, so it settles whatever may still be under way.
// Everything changes behind black. The cues are dropped before _standAfterwards, or a walk not yet
// finished could push her off her place, and the fade is ended in case it was still holding the
// dark.
EvsCommand _gArrivalSkipScript[] = {
    scriptBlack(),
    scriptWait(8),
    scriptRun(sceneDropCues),
    scriptRun(roomFadeEnd),
    scriptView(VIEW_AFTERWARDS),
    scriptRestoreWeapons(SCRIPT_PLAYERS),
    scriptRun(_standAfterwards),
    scriptWait(2),
    scriptCleanUp(),
    scriptBlackBack(),
    scriptWait(8),
    scriptLetGo(),
    scriptEnd(),
};
// The objective is set at the beginning and not by the script, so it holds for a skipped arrival
// as well.
constexpr ConductedScene _gArrival = {
    .script = _gArrivalScript,
    .skipScript = _gArrivalSkipScript,
    .cues = _gCues,
    .begin =
        [](Task*) {
            _plays(CLIP_STANDS);
            objectiveSet(OBJECTIVE_SALTREACH_REACHED);
        },
};

// Kept outside the task, so it doesn't reset itself: _playArrival has to set it back before it
// spawns the task.
ScenePhase _gArrivalPhase;
void _arrivalTask(Task* task) {
    sceneConduct(task, _gArrivalPhase, _gArrival);
}
TaskDesc _gArrivalTaskDesc = taskRow(TASK_PRIORITY_PROP, _arrivalTask);

/// It stays dark until the scene shows her.
void _playArrival() {
    constexpr s32 LONGEST = 900;
    // The dark comes first, so that nothing of the room shows between the movie's end and the
    // scene's first step.
    roomFadeStart(_gFromBlack, LONGEST);
    _gArrivalPhase = SCENE_WAITS;
    roomChildSpawn(_gArrivalTaskDesc, 0, 0);
}
// The area's music is asked for while the movie still runs, at frame 390, and the scene follows
// when the movie ends.
constexpr RoomMovie _gArrivalMovie = {
    .view = 100, .end = _playArrival, .cue = [] { stageMusicRequestAreaStart(10); }, .cueFrame = 390};

// With a warp other than 1 the room asks for its music and is done. An arrival opens the desert
// chapter, sets the telephone's dialogue counters back to 0, and goes on to the movie, which leads
// to _playArrival.
void _start(Task*) {
    gCapRoomCompletionSoundsEnabled = 1;
    if (gMcSaveData[0].state.location.warp != WARP_ARRIVAL) {
        stageMusicRequestAreaStart(1);
        return;
    }
    gameFlagSetNibble(GAME_FLAG_STORY_CHAPTER, CHAPTER_DESERT);
    gameFlagSetNibble(GAME_FLAG_TELEPHONE_DIALOGUE_COUNTER, 0);
    gameFlagSetNibble(GAME_FLAG_STORY_DIALOGUE_INDEX, 0);
    roomMoviePlay(_gArrivalMovie);
}

// --- The telephone

constexpr RoomTelephone _gTelephone = {.call = {.view = 8,
                                                .capSlot = ROOM_CALL_OF_THE_STORY,
                                                .capFile = 1,
                                                .startSound = 0x52010005,
                                                .endSound = 0x52010007,
                                                .afterSceneSound = 0x52010010,
                                                .sceneSound = 0x52010008},
                                       .followUp = 2,
                                       .knownFlag = GAME_FLAG_GAS_STATION_TELEPHONE_USED,
                                       .firstLook = 11};

// The order of the conditions counts: the telephone is used on its command whatever the warp is,
// but the warp changes only if the use succeeds and it was still 1. After that, _start no longer
// plays the arrival.
s32 _obey(s32 command) {
    constexpr s32 COMMAND_TELEPHONE = 1;
    // A reference, so that writing to it changes the saved location itself.
    u8& warp = gMcSaveData[0].state.location.warp;
    if (command == COMMAND_TELEPHONE && telephoneUse(_gTelephone) && warp == WARP_ARRIVAL) {
        warp = WARP_AFTERWARDS; // a game that she saves doesn't begin with the movie
    }
    return 0;
}

// Doors and sounds are answered in gas_station.cpp; the telephone and the start belong to this
// room by day.
constexpr RoomLogic _gRoom = {.doors = onMessage<gas_station::resolveDoor>,
                              .command = onMessage<_obey>,
                              .sound = onMessage<gas_station::cue>,
                              .start = _start};

// --- The lamp over the telephone

constexpr ViewSet FROM_AFAR = viewSet(4, 6, 11, 12);
constexpr SVECTOR _gLampPoint[] = {{4378, -1383, -215, 0}};
// The two view sets complete each other, so the lamp has one glow in each view: a larger diamond
// from afar, a pulsing disc from the rest. Both use the single point above.
constexpr GlowRow _gLamp[] = {
    {.views = FROM_AFAR, .shape = GLOW_DIAMOND, .scale = 128, .pulse = 96},
    {.views = ALL_VIEWS & ~FROM_AFAR, .shape = GLOW_PULSING_DISC, .scale = 64, .pulse = 96},
};
constexpr RoomEffects _gEffects = {.dustViews = ALL_VIEWS, .glows = _gLamp, .points = _gLampPoint};

// --- Who stands here, by variant

auto _gMadChaserPlacements = placements({
    {.entryId = 44, .x = 11800, .z = -4300, .yaw = 700},
    {.entryId = 44, .x = 8200, .z = -1500, .yaw = 1900},
    {.entryId = 44, .x = 6900, .z = -4700, .yaw = 3300},
    {.entryId = 44, .x = 1200, .z = -1700, .yaw = 1100},
    {.entryId = 44, .x = -2600, .z = -3900, .yaw = 1000},
});
// One entry serves all five placements, which refer to it by the id 44.
auto _gMadChaserResources =
    resources({{.entryId = 44, .fileNumber = 44, .taskTable = gActor04400MadChaserTaskDescs}});
auto _gDesertChaserPlacements = placements(
    {{.entryId = 1, .x = 9100, .z = -2100, .yaw = 1000}, {.entryId = 1, .x = 300, .z = -4200, .yaw = 1000}});

} // namespace

ROOM_LOGIC(saltreachGasStationRoomTask, _gRoom);

ROOM_EFFECTS(saltreachGasStationCyanGlowTask, _gEffects);

// --- What the stage's tables name

ROOM_VARIANTS(gSaltreachGasStationAreaVariants, {9, _gMadChaserPlacements, _gMadChaserResources},
              {10, _gDesertChaserPlacements, gFilesOf<DESERT_CHASER>});
