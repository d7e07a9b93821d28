// The garage by night: Kesra and Darro talk before they drive off, and then they do.
#include "actors/town_scenes.h"
#include "gameplay/areas/area.h"
#include "gameplay/doors/leave_room.h"
#include "gameplay/heroine/game_actor.h"
#include "gameplay/heroine/heroine_clips.h"
#include "gameplay/items/item_inventory.h"
#include "gameplay/scripts/cap_player.h"
#include "gameplay/scripts/script_rows.h"
#include "main/flow/loadscreen.h"
#include "main/flow/stagemode.h"
#include "main/frame/displaymode.h"
#include "main/memory/flag_values.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/saves/savedata.h"
#include "main/sound/sound.h"
#include "main/tasks/messages.h"
#include "main/tasks/session.h"
#include "main/tasks/task_rows.h"
#include "shared/clips/scene_clips.h"
#include "stages/saltreach/saltreach_rooms.h"
#include "stages/shelter/shelter_areas.h"
#include "vantic/libgpu.h"

namespace {

// The names in brackets become the values of HerClip, and the scripts play clips by these. A
// script therefore has to add the list with scriptAddClips before it names one; each script here
// that plays her clips does so near its start.
SCENE_CLIPS(_gHers, HerClip, 47, "actor_136300", KESRA_PARTS,                     //
            (SHE_STANDS, _gKesraStandClip),                                       //
            (SHE_CALLS_OUT, _gSaltreachNightGaragePlayerCallOutClip),             //
            (SHE_INSISTS, _gSaltreachNightGaragePlayerInsistClip),                //
            (SHE_BEGINS_TO_TALK, _gSaltreachNightGaragePlayerTalkStartClip),      //
            (SHE_TALKS, _gSaltreachNightGaragePlayerTalkClip),                    //
            (SHE_HAS_TALKED, _gSaltreachNightGaragePlayerTalkEndClip),            //
            (SHE_ASKS_WHAT_IT_DOES, _gSaltreachNightGaragePlayerAskWhatDoesClip), //
            (SHE_LISTENS, _gSaltreachNightGaragePlayerListenRetrovirusesClip),    //
            (SHE_IS_SHOCKED, _gSaltreachNightGaragePlayerReactShockedClip),       //
            (SHE_ASKS_WHY, _gSaltreachNightGaragePlayerAskWhyClip),               //
            (SHE_NODS, _gSaltreachNightGaragePlayerNodClip),                      //
            (SHE_WALKS, _gSaltreachNightGaragePlayerWalkClip));
// The same for his list, which _answerHer also draws on: it works only after the script has added
// these clips for the companion.
SCENE_CLIPS(_gHis, HisClip, 47, "actor_136300", 20,                       //
            (HE_RESTS, _gTobrinRestClip),                                 //
            (HE_BEGINS_TO_TALK, _gDarroTalkStartClip),                    //
            (HE_TALKS, _gDarroTalkClip),                                  //
            (HE_HAS_TALKED, _gDarroTalkEndClip),                          //
            (HE_EXPLAINS, _gDarroExplainVirusClip),                       //
            (HE_SAYS_LETS_GO, _gSaltreachNightGarageCompanionLetsGoClip), //
            (HE_SHRUGS, _gSaltreachNightGarageCompanionShrugShakeHeadClip));

// In talk they stand 700 apart on the same line, and their angles of 1024 and 3072 differ by half
// a turn, so they face each other.
constexpr ActorTransform _gPlayerComesIn = {{1600, 0, 6600, 0}, {0, 1024, 0, 0}},
                         _gPlayerTalks = {{2600, 0, 6200, 0}, {0, 1024, 0, 0}},
                         _gCompanionTalks = {{3300, 0, 6200, 0}, {0, 3072, 0, 0}};
// The first clip is for the way, the second for when she has arrived.
constexpr GameActorMoveAnim _gHerWalk = {SHE_WALKS, SHE_STANDS};

// The first is raised by the long scene and by its skip alike, so that either way leads the room
// on; the second belongs to _driveOff.
constexpr s8 EVENT_AFTER_TALK = 7, EVENT_DEPARTURE = 9;

// --- What the scripts call

void _playMovie(s32 which) {
    // 0 is the movie within the long scene, 1 the one that shows them leaving.
    taskSpawnFromTable(gSaltreachNightGarageMovieTasks, 0, which, 0);
}

/// The picture stands still for so many frames while the pad gives a blow.
void _standStillTask(Task* task) {
    // The blow is given once, on the first call, which also counts as the first of the frames.
    if (task->state == 0) {
        padScriptSpawn(gPadScriptTransitionCommands, gPadScriptTransitionSegments);
        task->state = 1;
    }
    // The value is tested before it is lowered, and it must be below 0. Given 20, the calls see 20
    // down to 0, and the 22nd sees -1 and ends the halt.
    if (task->spawnArg1.value-- < 0) {
        // The halt was queued as a mode of the stage, so the mode has to be left as well; killing
        // the task alone would not ask for that.
        stageRequestModeTaskExit();
        taskKill(task);
    }
}
TaskDesc _gStandStill = taskRow(TASK_PRIORITY_CONTROLLER, _standStillTask);
// `frames` reaches the task as its `spawnArg1`, which it counts down.
void _standStill(s32 frames) {
    displayQueueModeTask(&_gStandStill, frames, nullptr, STAGE_ENTRY_GRAY_CAPTURE);
}

/// The first visit, the second, and each later one.
void _beginTalk() {
    // The count is read before it is raised: talks 0, 1 and 2 start the captions in slots 16, 17
    // and 18. It stops at 2, so every later visit uses slot 18.
    constexpr s32 FIRST_CAPTIONS = 16, LATER = 2;
    const s32 talks = gameFlagGetNibble(GAME_FLAG_NIGHT_GARAGE_DEPARTURE_TALKS);
    capStartSequenceSlot(FIRST_CAPTIONS + talks, 0, 0);
    if (talks < LATER) {
        gameFlagSetNibble(GAME_FLAG_NIGHT_GARAGE_DEPARTURE_TALKS, talks + 1);
    }
}
constexpr s32 SHE_WANTS_TO_GO = 1, SHE_DECLINES = 2; // her answers
// Runs from _gQuestion once the captions have left her answer in the variant key. The request is
// first made with a number from HisClip, then its index is rewritten in place for the companion's
// bank, which must happen before the message goes out.
void _answerHer() {
    AnimationPlayRequest request =
        scriptRequest(capGetVariantKey() == SHE_WANTS_TO_GO ? HE_SAYS_LETS_GO : HE_SHRUGS, 8, false);
    companionWriteAnimationBankIndex(&request.source.index);
    taskMessageDispatch(gameGetTaskSlot(COMPANION), ANIMATION_MESSAGE_PLAY, taskMessageWord(&request), 0);
}

/// A line of his takes three clips.
#define HE_SAYS_IT he(HE_BEGINS_TO_TALK), scriptWait(9), he(HE_TALKS), scriptPause(), he(HE_HAS_TALKED)

} // namespace

// Where he stands once the talk is over. The long scene and its skip both put him here, so the
// room looks the same after either.
constexpr ActorTransform gActor136300CompanionGaragePlacement = {{1680, 0, 6170, 0}, {0, 2048, 0, 0}};

// clang-format off
EvsCommand gActor136300GarageCompanionSceneScript[] = {
    scriptCaptionFile(1, 384, 256), scriptCaptions(14), scriptAddClips(PLAYER, &_gHers),
    scriptAddClips(COMPANION, &_gHis), sheAtOnce(SHE_STANDS),
    heAtOnce(HE_RESTS), scriptFadeOut(1), scriptWait(1), scriptPause(),
    scriptHideWeapons(SCRIPT_PLAYERS), scriptAt(PLAYER, &_gPlayerComesIn),
    scriptWalkTo(PLAYER, &_gPlayerTalks, &_gHerWalk), scriptAt(COMPANION, &_gCompanionTalks),
    scriptFadeBack(30), scriptPause(),

    HE_SAYS_IT, she(SHE_ASKS_WHAT_IT_DOES), scriptPause(), scriptMusic(1),
    HE_SAYS_IT, she(SHE_LISTENS), scriptPause(),
    he(HE_EXPLAINS), scriptPause(), she(SHE_IS_SHOCKED), scriptPause(),
    HE_SAYS_IT, she(SHE_ASKS_WHY), scriptPause(),
    HE_SAYS_IT, she(SHE_BEGINS_TO_TALK), scriptWait(21), she(SHE_TALKS), scriptPause(),

    // What he tells is seen.
    scriptSound(11), scriptRun(_standStill, 20), scriptWait(15), scriptFadeOut(30), scriptWait(30),
    scriptRun(_playMovie, 0), scriptWait(1), scriptRun(SetDispMask, 1), scriptAddClips(PLAYER, &_gHers),
    scriptAddClips(COMPANION, &_gHis), scriptAt(PLAYER, &_gPlayerTalks),
    scriptAt(COMPANION, &_gCompanionTalks), scriptCaptions(15), scriptPause(), scriptFadeBack(0),

    she(SHE_IS_SHOCKED), scriptHideBriefly(COMPANION), scriptPause(), scriptPause(), he(HE_EXPLAINS),
    she(SHE_CALLS_OUT), scriptWait(19), she(SHE_INSISTS), scriptPause(), scriptShow(COMPANION),
    HE_SAYS_IT, she(SHE_NODS), scriptPause(), he(HE_SHRUGS), scriptPause(),

    scriptFadeOut(30), scriptMusicStop(60), scriptSceneEvent(EVENT_AFTER_TALK), scriptWait(30),
    scriptView(2), scriptRestoreWeapons(SCRIPT_PLAYERS),
    scriptAt(COMPANION, &gActor136300CompanionGaragePlacement),
    heAtOnce(HE_HAS_TALKED), scriptRun(SetDispMask, 1), scriptFadeBack(0),
    scriptWait(30), scriptLetGo(), scriptCaptionFileBack(), scriptEnd(),
};
// Has to leave the room as the long scene does: same event, view, weapons, places and caption
// file. As a skip may come at any point, it also undoes what may be half done: it switches the
// display on, shows the companion, and adds his clips again before he takes HE_HAS_TALKED.
EvsCommand gActor136300GarageCompanionSceneSkipScript[] = {
    scriptMusicStop(15), scriptBlack(), scriptWait(8), scriptCleanUp(), scriptView(2),
    scriptSceneEvent(EVENT_AFTER_TALK), scriptRestoreWeapons(SCRIPT_PLAYERS),
    scriptRun(SetDispMask, 1), scriptAt(PLAYER, &_gPlayerTalks), scriptAddClips(COMPANION, &_gHis),
    scriptAt(COMPANION, &gActor136300CompanionGaragePlacement),
    heAtOnce(HE_HAS_TALKED), scriptShow(COMPANION), scriptBlackBack(), scriptWait(8),
    scriptLetGo(), scriptCaptionFileBack(), scriptEnd(),
};

namespace {

// The pause after _beginTalk and the one after her clip come before _answerHer, which needs the
// answer. There is no scriptLetGo here: control stays with _departureTask, which gives it back
// only if she declines.
EvsCommand _gQuestion[] = {
    scriptAddClips(PLAYER, &_gHers), scriptAddClips(COMPANION, &_gHis), scriptRun(_beginTalk), scriptPause(),
    she(SHE_ASKS_WHY), scriptPause(), scriptRun(_answerHer), scriptPause(), scriptWait(3), scriptEnd(),
};
// The screen is dark before the movie is spawned, since the fade and the wait take the same 30
// frames.
EvsCommand _gMovie[] = {
    scriptFadeOut(30), scriptWait(30), scriptRun(_playMovie, 1), scriptWait(0),
    scriptLeadsOn(), scriptWait(30), scriptLetGo(), scriptEnd(),
};
// clang-format on

// --- The departure

/// The story goes on in the mine.
void _driveOff() {
    constexpr s32 ALL_SOUNDS = static_cast<s32>(0x80000000), ITEM_FUEL = 278;
    // Written in one go and before roomLeave, so the story already stands at the next chapter when
    // the room is left.
    constexpr GameFlagValue FLAGS[] = {{GAME_FLAG_STORY_CHAPTER, CHAPTER_SHELTER},
                                       {GAME_FLAG_NIGHT_GARAGE_CAR_TEXT, 0},
                                       {GAME_FLAG_SALTREACH_LEFT_1, 1},
                                       {GAME_FLAG_SALTREACH_LEFT_2, 1},
                                       {GAME_FLAG_TELEPHONE_DIALOGUE_COUNTER, 0},
                                       {GAME_FLAG_STORY_DIALOGUE_INDEX, 15},
                                       {GAME_FLAG_COMPANION_1_SCHEDULE, DARRO_MESA}};
    // One key serves for both the load screen and the leaving, so the two cannot name different
    // places.
    constexpr GameLocationKey MINE = {
        .roomState = 1, .area = area::MineMesa, .stage = STAGE_SHELTER, .warp = 1};
    SetDispMask(1);
    sndEvtRequestScriptStop(ALL_SOUNDS, 0);
    gameFlagsSet(FLAGS);
    scriptSetSceneEvent(EVENT_DEPARTURE);
    // The fuel is used up by the drive and is taken only here, so a refusal leaves it with her.
    inventoryClearCollectedBit(ITEM_FUEL);
    gameFlowBeginLoadScreen(&MINE, 0);
    roomLeave(MINE);
}

// Asks, waits for the answer, and then either gives the room back or plays the movie and leaves.
// Each state is left by watching `eventState`, as the scripts run on their own beside this task.
void _departureTask(Task* task) {
    enum : s32 { BEGINS, TALKS, DRIVES_OFF };
    // Only frames on which `eventState` is not 1 are counted. From 0, the test sees 0, 1, 2 and
    // then 3, so the fourth such frame drives off.
    constexpr s32 UNTIL_MOVIE = 3;
    switch (task->state) {
    case BEGINS:
        // The HUD and her control are taken away before the script starts, and the script is told
        // to keep the HUD as it is, so it does not come back between the question and the movie.
        gGameSession->hideHud = 1;
        playerActorSetScriptedControl(false);
        evsStartScript(_gQuestion, EVENT_SCRIPT_HUD_KEEP);
        task->state = TALKS;
        break;
    case TALKS:
        // Non-zero means that the question is still being played, and the key is not yet to be
        // read.
        if (gGameSession->eventState) {
            break;
        }
        // Only this answer ends the matter here. Both things taken in the first state are given
        // back before the task goes, and a later spawn can ask again.
        if (capGetVariantKey() == SHE_DECLINES) {
            gGameSession->hideHud = 0;
            playerActorSetScriptedControl(true);
            taskKill(task);
            break;
        }
        evsStartScript(_gMovie, EVENT_SCRIPT_HUD_KEEP);
        task->state = DRIVES_OFF;
        break;
    default:
        // The movie needs a moment to stop the room.
        if (gGameSession->eventState != 1 && task->killCountdown++ >= UNTIL_MOVIE) {
            _driveOff();
            taskKill(task);
        }
    }
}

} // namespace

// Row 0 ends itself on its first call; the departure is spawned as row 1.
TaskDesc gActor136300TaskTable[] = {taskRow(TASK_PRIORITY_PROP, taskKill),
                                    taskRow(TASK_PRIORITY_CONTROLLER, _departureTask), TASK_ROW_END};
