// The heliport, where Kesra's dog begs for something: once she has found it, she gives it to him.
#include "actors/park_scenes.h"
#include "gameplay/heroine/game_actor.h"
#include "gameplay/heroine/heroine_clips.h"
#include "gameplay/items/item_catalog.h"
#include "gameplay/items/placed_objects.h"
#include "gameplay/scripts/script_rows.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/tasks/task_rows.h"
#include "shared/clips/scene_clips.h"
#include "shared/scene/talk.h"
#include "stages/verdance/verdance_rooms.h"

namespace {

// Runs a request of the dog's through three states kept in one nibble of the game flags. On entry
// actor161500RestoreCompanionRequestScene plays the begging scene if he has not asked yet, or just
// seats him in his waiting place if he has. While the request stands,
// actor161500StartCompanionRequestReminder replays a short plea. The completion task marks it
// fulfilled and starts the handover. Scripts that move the dog to his waiting place also update
// the obstacle he forms.
enum Request : s32 { NOT_YET_ASKED, HAS_ASKED, IS_FULFILLED };

SCENE_CLIPS(_gHers, PlayerClip, 47, "actor_161500", KESRA_PARTS,         //
            (SHE_LOOKS_DOWN, _gHeliportRequestPlayerLookDownClip),       //
            (SHE_STANDS, _gHeliportRequestPlayerStandClip),              //
            (SHE_HANDS_IT_OVER, _gHeliportRequestPlayerHandOverClip),    //
            (SHE_ASKS, _gHeliportRequestPlayerAskClip),                  //
            (SHE_SHAKES_HER_HEAD, _gHeliportRequestPlayerShakeHeadClip), //
            (SHE_TALKS, _gHeliportRequestPlayerTalkClip));
/// His own.
enum DogClip : s32 { HE_STANDS = 1, HE_LOOKS_UP = 7, HE_TAKES_IT = 8, HE_SITS = 9, HE_BARKS = 10 };
constexpr s32 SOUND_PANTS = 0x55040003, SOUND_BARKS = 0x55040004;

// She listens at angle 568 and he begs at 2616, which is 2048 or half a turn more, so the two face
// each other. He comes and begs with the same heading.
constexpr ActorTransform _gPlayerListens = {{850, 0, 4400, 0}, {0, 568, 0, 0}},
                         _gDogComes = {{2510, 0, 5950, 0}, {0, 2616, 0, 0}},
                         _gDogBegs = {{1330, 0, 4780, 0}, {0, 2616, 0, 0}},
                         _gDogWaits = {{4224, 0, 5209, 0}, {0, 2048, 0, 0}};

/// What stands in her way there moves with him.
void _updateObstacle() {
    shelter1fHeliportUpdateCompanionObstacle(0);
}

// These macros expand to two script entries each, separated by a comma, so they fit only inside a
// command list. Here the turn is started and then waited for.
#define SHE_TURNS_TO_HIM scriptRun(talkTurnToCompanion), scriptWaitFor(PLAYER)
#define HE_BARKS_AT_HER scriptSound(SOUND_BARKS), he(HE_BARKS)

// clang-format off
EvsCommand _gRequest[] = {
    scriptSkipKeepsSound(), scriptCaptions(22), scriptAddClips(PLAYER, &_gHers), scriptFadeOut(1),
    sheIdles(), heAtOnce(HE_STANDS), scriptPause(), scriptHideActor(0), scriptHideActor(1),
    scriptHideWeapons(SCRIPT_BOTH), scriptLight(100), scriptFadeBack(30), scriptAt(PLAYER, &_gPlayerListens),
    scriptAt(COMPANION, &_gDogComes), scriptSound(SOUND_PANTS), scriptPause(),

    scriptWalkTo(COMPANION, &_gDogBegs), she(SHE_LOOKS_DOWN), scriptWaitFor(COMPANION), she(SHE_STANDS),
    scriptTurnTo(COMPANION, &_gDogBegs), scriptWaitFor(COMPANION),
    he(HE_STANDS), scriptPause(), he(HE_LOOKS_UP), scriptPause(), he(HE_BARKS), scriptPause(),
    he(HE_SITS), scriptPause(), she(SHE_ASKS), scriptPause(), she(SHE_SHAKES_HER_HEAD), scriptPause(),
    she(SHE_STANDS), scriptPause(), she(SHE_TALKS), scriptWait(46), she(SHE_STANDS), HE_BARKS_AT_HER,
    scriptPause(),

    scriptFadeOut(30), scriptWait(30), scriptView(3), scriptLightBack(), scriptAt(COMPANION, &_gDogWaits),
    scriptRestoreWeapons(SCRIPT_BOTH), he(HE_SITS), sheIdles(), scriptFadeBack(30),
    scriptWait(30), scriptLetGo(), scriptRun(_updateObstacle), scriptEnd(),
};
// Has to reach the same state as the request's own end: the dog sitting at _gDogWaits, light and
// weapons back, view 3. The panting is stopped by hand, since the request asks for a skip to keep
// the sound. The obstacle is updated after he has been moved.
EvsCommand _gRequestSkipped[] = {
    scriptSoundStop(SOUND_PANTS, 8), scriptBlack(), scriptWait(8), scriptAt(PLAYER, &_gPlayerListens),
    scriptAt(COMPANION, &_gDogWaits), scriptShowActor(1), scriptShowActor(0), scriptLightBack(),
    scriptRestoreWeapons(SCRIPT_BOTH), sheIdles(), he(HE_SITS), scriptView(3),
    scriptCleanUp(), scriptBlackBack(), scriptWait(8), scriptCaptions(23), scriptLetGo(),
    scriptRun(_updateObstacle), scriptEnd(),
};
/// On later visits he sits there still.
EvsCommand _gWaitingScript[] = {
    he(HE_SITS), scriptAt(COMPANION, &_gDogWaits), scriptRun(_updateObstacle), scriptEnd(),
};
// The caption sequence is the one difference between the reminders, so each number used makes its
// own copy of the script.
template <s32 SEQUENCE> EvsCommand _gReminderScript[] = {
    scriptCaptions(SEQUENCE), scriptAddClips(PLAYER, &_gHers), SHE_TURNS_TO_HIM, she(SHE_LOOKS_DOWN),
    scriptPause(), she(SHE_STANDS), HE_BARKS_AT_HER, scriptPause(), he(HE_SITS), she(SHE_HANDS_IT_OVER),
    scriptPause(), scriptLetGo(), scriptEnd(),
};
// scriptHoldHer(0) undoes the hold that _fulfilTask sets before starting this. His taking and her
// giving start together, and as the clips may differ in length the script waits for both before it
// lets the two go.
EvsCommand _gHandover[] = {
    scriptRun(_updateObstacle), scriptCaptions(28), scriptHoldHer(0),
    scriptAddClips(PLAYER, &_gHers), SHE_TURNS_TO_HIM, she(SHE_LOOKS_DOWN), scriptPause(), she(SHE_STANDS),
    scriptPause(), HE_BARKS_AT_HER, scriptWait(20), HE_BARKS_AT_HER, scriptWait(20), he(HE_TAKES_IT),
    she(SHE_HANDS_IT_OVER), scriptWaitForClip(COMPANION),
    scriptWaitForClip(PLAYER), scriptLetGo(COMPANION), scriptLetGo(), scriptEnd(),
};
// clang-format on

void _fulfilTask(Task* task) {
    constexpr s32 ITEM = 292;
    // Holds her from now until the script is running and releases her itself.
    scriptSetHerHeld(1);
    itemSetIdentified(ITEM, 1);
    // From here on neither the reminder nor the restoring function does anything, as they look for
    // the two earlier states.
    gameFlagSetNibble(GAME_FLAG_HELIPORT_SOLDIER_REQUEST_STATE, IS_FULFILLED);
    // The room has hidden the status display with the menu.
    evsStartScript(_gHandover, EVENT_SCRIPT_HUD_HIDE_RESTORE);
    // The task does its work in a single run.
    taskKill(task);
}

} // namespace

void actor161500StartCompanionRequestReminder() {
    constexpr s32 OBJECT = 3, LIES_THERE = 1;
    // The plea needs the dog to be present and the request to be open. Before it and after the
    // handover the call has no effect.
    if (gameGetTaskSlot(COMPANION) &&
        gameFlagGetNibble(GAME_FLAG_HELIPORT_SOLDIER_REQUEST_STATE) == HAS_ASKED) {
        // The state of the object chooses the captions: 29 while it is LIES_THERE, 27 otherwise.
        const bool isNear = areaGetCurrentObjectState(OBJECT) == LIES_THERE;
        evsStartScript(isNear ? _gReminderScript<29> : _gReminderScript<27>, EVENT_SCRIPT_HUD_HIDE_RESTORE);
    }
}

void actor161500RestoreCompanionRequestScene() {
    const s32 request = gameFlagGetNibble(GAME_FLAG_HELIPORT_SOLDIER_REQUEST_STATE);
    if (request == NOT_YET_ASKED) {
        evsStartScriptWithSkip(_gRequest, EVENT_SCRIPT_HUD_HIDE_RESTORE, _gRequestSkipped);
        // Marked as soon as the scene starts, not at its end, so a skipped scene counts as asked
        // as well.
        gameFlagSetNibble(GAME_FLAG_HELIPORT_SOLDIER_REQUEST_STATE, HAS_ASKED);
    } else if (request == HAS_ASKED) {
        // Nothing is said in this script, so the display stays as it is.
        evsStartScript(_gWaitingScript, EVENT_SCRIPT_HUD_KEEP);
    }
}

TaskDesc gActor161500CompleteCompanionRequestTaskDesc = taskRow(TASK_PRIORITY_PROP, _fulfilTask);
