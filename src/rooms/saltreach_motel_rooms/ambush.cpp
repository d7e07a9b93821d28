// Who looks at the breakfast in room 1 hears something snore. It wakes up, two sucklers come out from behind
// the bed, and two others fight.
#include "gameplay/areas/area.h"
#include "gameplay/combat/combat.h"
#include "gameplay/heroine/game_actor.h"
#include "gameplay/heroine/player_actor.h"
#include "gameplay/scenes/scene.h"
#include "main/models/angles.h"
#include "main/sound/sound.h"
#include "main/tasks/session.h"
#include "main/tasks/task_rows.h"
#include "rooms/saltreach_motel_rooms/motel_rooms.h"
#include "shared/moves/steering.h"
#include "shared/scene/heroine.h"
#include "shared/scene/room_child.h"
#include "shared/scene/scene_task.h"
#include "stages/saltreach/saltreach_areas.h"

namespace {

// By their placements: two are seen coming, two fight.
constexpr s32 FIRST_SEEN = 0, FIRST_FOE = 2;

// Goes out through _command to the room as a whole, by stage and area, and never to one actor.
// KEEP_AWAY is sent when the room starts, COME_FIRST and COME_ON during the scene, FIGHT when the
// battle begins, and WALK_ON_THE_SPOT when the scene is over.
enum Command : u16 { KEEP_AWAY, COME_FIRST, COME_ON, FIGHT, WALK_ON_THE_SPOT };
void _command(Command command) {
    sceneCommandActors(
        {.context = {.bytes = {STAGE_SALTREACH, area::SaltreachMotelRoom1}}, .command = command});
}

constexpr ActorTransform _gFirstPlaces[] = {{{500, 0, 1400, 0}, {}}, {{1200, 0, 2450, 0}, {}}},
                         _gSecondPlaces[] = {{{500, 0, 2000, 0}, {}}, {{1200, 0, 2400, 0}, {}}},
                         _gPlacesOfFight[] = {{{500, 0, 2800, 0}, {}}, {{1000, 0, 3200, 0}, {}}};

// Gives two actors in a row their places: first = 0 reaches placements 0 and 1, first = 2 reaches
// 2 and 3. The numbers are positions in the ambush's placement list in day.cpp, so reordering that
// list would move the wrong actors. The message carries the address of a transform, which stays
// valid because the three tables are static.
void _place(s32 first, const ActorTransform (&places)[2]) {
    for (const ActorTransform& place : places) {
        taskMessageDispatch(sceneFindPlacedActor(first++), ACTOR_MESSAGE_PLACE, taskMessageWord(&place), 0);
    }
}

// --- She turns to them

/// Where she stands.
void _face(s32 yaw) {
    // Her present place is read and sent back with the new yaw, so she turns without being moved.
    const VECTOR3 at = playerActorPlace();
    const ActorTransform facing = {{at.vx, at.vy, at.vz, 0}, {0, static_cast<s16>(yaw), 0, 0}};
    tellHeroine(GAME_ACTOR_MESSAGE_PLACE, &facing);
}

constexpr s32 TOWARDS_THEM = 1024;
// Set at frame 0 and then left alone, so that each later frame works out its step from the same
// start.
s32 _gTurnYaw; // how far she still has to turn back, to the right

/// To the side on which the way is shorter, then she takes aim.
bool _turn(Task*, s32 frame) {
    constexpr s32 STEP = 150, RATE = 48, SETTLES = 4;
    if (frame == 0) {
        const Task* const heroine = gameGetTaskSlot(GAME_TASK_SLOT_PLAYER);
        // The mask brings the difference into a single turn, never negative, so that comparing it
        // with half a turn tells the shorter side. Without a heroine it is 0, and the steps are
        // over after one frame.
        _gTurnYaw = heroine ? (gameActorOf(heroine)->rotation.vy - TOWARDS_THEM) & YAW_MASK : 0;
        playerActorPlayArmed(
            _gTurnYaw <= FULL_TURN / 2 ? PLAYER_ANIMATION_TURN_RIGHT : PLAYER_ANIMATION_TURN_LEFT, 5);
        tellHeroine(ANIMATION_MESSAGE_SET_RATE, RATE);
        return true;
    }
    const bool isUp = _gTurnYaw > FULL_TURN / 2;
    // Whole steps of 150, and one frame more. With 1000 left to turn, last is 1000 / 150 + 1 = 7:
    // frames 1 to 6 leave 850 down to 100, so she never turns past TOWARDS_THEM. Frame 7 plays the
    // idle pose, and frame 11 takes aim and ends the cue.
    const s32 last = (isUp ? FULL_TURN - _gTurnYaw : _gTurnYaw) / STEP + 1;
    if (frame < last) {
        _face(_gTurnYaw + (isUp ? frame : -frame) * STEP + TOWARDS_THEM);
    } else if (frame == last) {
        playerActorPlayArmed(PLAYER_ANIMATION_IDLE, 3);
    } else if (frame == last + SETTLES) {
        playerActorPlayArmed(PLAYER_ANIMATION_AIM_IDLE, 10);
        return false;
    }
    return true;
}

// --- The scene

enum Cue : s32 { CUE_SNORES = 1, CUE_SHE_TURNS, CUE_STIRS, CUE_FIRST_SEEN, CUE_SEEN_NEARER };

// The sound is a template argument, so that each one makes a plain function that fits into the cue
// table without any state of its own.
template <s32 SOUND> void _sound(Task*) {
    sndEvtRequestScriptStart(SOUND);
}
// The script finds these by number, so their order here need not be that of the scene: she turns
// before anything stirs, though the table has it the other way round.
constexpr SceneCue _gCues[] = {
    {0, CUE_SNORES, _sound<0x400C0005>},
    {0, CUE_STIRS, _sound<0x400C0002>},
    {0, CUE_SHE_TURNS, _turn},
    {0, CUE_FIRST_SEEN,
     [](Task*) {
         _command(COME_FIRST);
         _place(FIRST_SEEN, _gFirstPlaces);
     }},
    {0, CUE_SEEN_NEARER,
     [](Task*) {
         // The same two actors as in the cue before. The first comes from z 1400 to 2000, the
         // second only from 2450 to 2400.
         _command(COME_ON);
         tellHeroine(GAME_ACTOR_MESSAGE_SET_MODEL_DRAW, 1);
         _place(FIRST_SEEN, _gSecondPlaces);
     }},
};

// Both scripts run this, so a skipped scene leads to the same fight from the same two places. Only
// placements 2 and 3 are moved; the two that were seen stay where they are.
void _beginBattle() {
    sceneEngageBattle();
    _command(FIGHT);
    _place(FIRST_FOE, _gPlacesOfFight);
}
// Does for the skipped scene what the turning cue does in the full one: she stands aiming, at yaw
// 1024 + 256 = 1280.
void _standAfterSkip() {
    constexpr s32 ASIDE = 256;
    playerActorPlayArmed(PLAYER_ANIMATION_AIM_IDLE, 0);
    _face(TOWARDS_THEM + ASIDE);
}

constexpr s32 CAPTIONS = 5, VIEW_OF_BREAKFAST = 5, VIEW_OF_FIGHT = 2;

// The battle is engaged before she is let go, so that she never walks about in a room where the
// fight hasn't begun.
EvsCommand _gOpeningScript[] = {
    scriptCaptions(CAPTIONS),
    scriptCue(0, CUE_SNORES),
    scriptWait(3),
    scriptPause(),
    scriptPause(),
    scriptCue(0, CUE_SHE_TURNS),
    scriptPause(),
    scriptCue(0, CUE_SNORES),
    scriptPause(),
    scriptCue(0, CUE_STIRS),
    scriptPause(),
    scriptCue(0, CUE_FIRST_SEEN),
    scriptPause(),
    scriptCue(0, CUE_SEEN_NEARER),
    scriptPause(),
    scriptPause(),
    scriptRun(_beginBattle),
    scriptWait(3),
    scriptLetGo(GAME_TASK_SLOT_PLAYER, 2),
    scriptEnd(),
};
// The view and her pose are set between scriptBlack and scriptBlackBack, so that nobody sees them
// jump.
EvsCommand _gOpeningSkipScript[] = {
    scriptBlack(),
    scriptWait(8),
    scriptView(VIEW_OF_BREAKFAST),
    scriptRun(_standAfterSkip),
    scriptWait(3),
    scriptCleanUp(),
    scriptBlackBack(),
    scriptWait(8),
    scriptRun(_beginBattle),
    scriptWait(1),
    scriptLetGo(GAME_TASK_SLOT_PLAYER, 2),
    scriptRun(_beginBattle),
    scriptEnd(),
};

constexpr ConductedScene _gOpening = {
    .script = _gOpeningScript,
    .skipScript = _gOpeningSkipScript,
    .cues = _gCues,
    .begin = [](Task*) { playerActorPlayArmed(PLAYER_ANIMATION_IDLE, 5); },
    .end = [](Task*) { _command(WALK_ON_THE_SPOT); },
};

// sceneConduct moves this on; nothing else here does, apart from startAmbush, which sets it back.
ScenePhase _gPhase;

/// They wait until she comes round the corner.
void _openingTask(Task* task) {
    // Two stages in one task: it conducts the scene until that is over, then watches the view. As
    // soon as view 2 is shown it sends FIGHT once and ends itself, which lifts the
    // WALK_ON_THE_SPOT sent at the scene's end.
    if (_gPhase != SCENE_IS_OVER) {
        sceneConduct(task, _gPhase, _gOpening);
    } else if (gGameSession->location.view == VIEW_OF_FIGHT) {
        _command(FIGHT);
        taskKill(task);
    }
}
TaskDesc _gOpeningTaskDesc = taskRow(TASK_PRIORITY_PROP, _openingTask);

} // namespace

void motel_rooms::awaitAmbush() {
    _command(KEEP_AWAY);
}

void motel_rooms::startAmbush() {
    // Must come before the spawn. After an earlier run the phase would still be SCENE_IS_OVER, and
    // the new task would pass over the scene.
    _gPhase = SCENE_WAITS;
    roomChildSpawn(_gOpeningTaskDesc, 0, 0);
}
