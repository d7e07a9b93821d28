// The trailer coach by day, Dunmo's home. He tells what he knows, sells what he has, and has a telephone.
#include "gameplay/areas/area_changes.h"
#include "gameplay/items/item_ids.h"
#include "gameplay/items/item_inventory.h"
#include "gameplay/menus/item_menu.h"
#include "gameplay/scripts/cap_player.h"
#include "main/memory/gameflags.h"
#include "main/memory/objectives.h"
#include "main/memory/story_flags.h"
#include "main/sound/stagemusic.h"
#include "main/tasks/session.h"
#include "main/tasks/task.h"
#include "port/assets/location_rows.h"
#include "rooms/kit/doors.h"
#include "rooms/kit/lights/room_effects.h"
#include "rooms/kit/room_logic.h"
#include "rooms/kit/services/call.h"
#include "rooms/kit/who_is_there.h"
#include "rooms/saltreach_trailer_coach/trailer_coach.h"
#include "shared/scene/room_child.h"
#include "stages/saltreach/saltreach_areas.h"
#include "stages/saltreach/saltreach_rooms.h"

// --- Its tables

#define ROOM_NAME SaltreachTrailerCoach
#define ROOM_MODULE "saltreach_trailer_coach"
#define ROOM_MESH "03C90"
#define ROOM_VIEW_BOUNDARY_TRIGGERS 4
#define ROOM_ACTION_TRIGGERS 12
#define ROOM_FLOOR_CLASS 4
#define ROOM_POINT_LIGHTS 12
#define ROOM_AMBIENT_TABLE OWN(AmbientTable)
// clang-format off
#define ROOM_VIEWS(view) \
    view(1) view(2, 160, 9) view(3, 160, 9) view(4, 160, 9) view(5, 160, 9) view(6, 160, 9) \
    view(7, 160, 9) view(8, 160, 9) view(9, 160, 9) view(10) view(11)
// clang-format on
#define ROOM_WAYS_IN 2
#define ROOM_THINGS 4 // The telephone and a box
#include "rooms/kit/room_tables.h"

namespace {

using namespace trailer_coach;

// Values of the saved warp. At 2 _start plays her arrival; using the telephone turns 2 into 1.
constexpr u8 WARP_AFTERWARDS = 1, WARP_OF_FIRST_VISIT = 2;
constexpr GameTaskSlot BRASK = GAME_TASK_SLOT_COMPANION;

/// What has happened here: GAME_FLAG_TRAILER_COACH_PROGRESS.
enum Progress : s32 { SHE_HAS_COME = 1, FIRST_STORY_TOLD, SECOND_STORY_TOLD };

// Entries without a number count on from the one before: the shop is 4, the first story 5, the
// second 6, the repeat 7, and after 27 come 28 and 29. A new entry in between would shift those
// that follow it.
enum Captions : s32 {
    CAPTIONS_ARRIVAL = 1,
    CAPTIONS_QUESTION = 3,
    CAPTIONS_SHOP,
    CAPTIONS_FIRST_STORY,
    CAPTIONS_SECOND_STORY,
    CAPTIONS_REPEAT,
    CAPTIONS_WRENCH = 27,
    CAPTIONS_WRENCH_AGAIN,
    CAPTION_TELEPHONE,
};
// The first is where the talks leave the camera. The second is the one view in which the room's
// update turns fine sorting off.
constexpr s32 VIEW_AFTER_TALKS = 3, VIEW_UNSORTED = 8;
constexpr s32 SOUND_CLOCK = 0x521B0007, SOUND_STORY_ENDS = 0x521B000D, SOUND_MEMORY = 0x521B000E;

// --- Her arrival. Brask lies down where Dunmo can see him.

constexpr ActorTransform _gBraskLies = {{4467, 0, -1843, 0}, {0, 3400, 0, 0}};
constexpr s32 HE_LIES = 9; // of Brask's clips

// clang-format off
EvsCommand _gArrivalScript[] = {
    scriptCaptions(CAPTIONS_ARRIVAL), scriptAddClips(PLAYER, &gHerClips), GUN_AWAY,
    she(SHE_LOOKS_ROUND), scriptPause(),
    scriptWait(30), scriptMusic(1), scriptAt(BRASK, &_gBraskLies), heAtOnce(HE_LIES),
    scriptPause(),
    scriptLight(100), scriptAt(PLAYER, &AT_TALK), she(SHE_TALKS), heLooks<LOOKS_AT_HER>(), scriptPause(),
    he(HE_TALKS), she(SHE_STANDS), scriptPause(),
    he(HE_LISTENS), she(SHE_ASKS), scriptPause(),
    heLooks<LOOKS_ASIDE>(), he(HE_EXPLAINS), she(SHE_LISTENS), scriptPause(),
    he(HE_IDLES), she(SHE_SHAKES_HEAD), scriptPause(),
    heLooks<LOOKS_AT_HER>(), he(HE_NODS), she(SHE_STANDS), scriptPause(),
    heLooks<LOOKS_BACK>(), he(HE_IDLES), scriptWait(3),
    scriptView(VIEW_AFTER_TALKS), scriptLightBack(), GUN_BACK,
    scriptAt(PLAYER, &AFTER_TALK), heLooks<LOOKS_BY_HIMSELF>(), scriptLetGo(BRASK), scriptLetGo(),
    scriptEnd(),
};
// Sets under black what the arrival leaves behind: light, gun, view and the places of both her and
// Brask. The music is requested here as well, because _start doesn't do it on a first visit, and a
// skip may come before the arrival's own request.
EvsCommand _gArrivalSkipScript[] = {
    scriptBlack(), scriptWait(8), scriptMusic(1), scriptLightBack(), GUN_BACK,
    scriptView(VIEW_AFTER_TALKS), scriptAt(PLAYER, &AFTER_TALK), scriptAt(BRASK, &_gBraskLies),
    he(HE_IDLES), heLooks<LOOKS_BY_HIMSELF>(), scriptCleanUp(), scriptBlackBack(), scriptWait(8),
    scriptLetGo(BRASK), scriptLetGo(), scriptEnd(),
};

// --- What she may ask him

/// Before the first story he doesn't know her yet.
void _ask() {
    // Progress 0 or 1 gives variant 1 of the question, progress 2 or 3 gives variant 2.
    const bool isKnown = gameFlagGetNibble(GAME_FLAG_TRAILER_COACH_PROGRESS) >= FIRST_STORY_TOLD;
    // What she picks isn't returned here. _talkTask reads it with capGetVariantKey after the
    // question's script has ended.
    capStartSequenceSlot(CAPTIONS_QUESTION, CAP_PLAYBACK_IN_PLACE, isKnown ? 2 : 1);
}

// Has no TALK_ENDS of its own. _answer starts a further script in every branch, and each of those
// ends with it, so view, gun and control are given back once, after the answer.
EvsCommand _gQuestionScript[] = {
    scriptCaptions(CAPTIONS_QUESTION), scriptTell(GAME_TASK_SLOT_CAP_CONTROL, CAP_CONTROL_MESSAGE_HIDE_HUD),
    scriptAddClips(PLAYER, &gHerClips), heLooks<LOOKS_AT_HER>(), he(HE_TALKS), scriptPause(),
    scriptWait(4), he(HE_LISTENS), scriptRun(_ask), scriptPause(),
    scriptWait(4), he(HE_IDLES), scriptEnd(),
};

// What is said shows the one who speaks: afterwards she is seen again.
#define TALK_ENDS                                                                                            \
    scriptView(VIEW_AFTER_TALKS), heLooks<LOOKS_BACK>(), he(HE_IDLES), GUN_BACK, scriptWait(3),              \
        heLooks<LOOKS_BY_HIMSELF>(), scriptLetGo()

// The lambda takes the 32 that scriptRun hands over and passes it on as the shop's stock. His last
// gesture and the usual ending follow after the shop was opened.
EvsCommand _gShopScript[] = {
    scriptCaptions(CAPTIONS_SHOP), he(HE_SHOWS_GOODS), scriptPause(),
    scriptRun([](s32 stock) { shopOpenSession(stock); }, 32), scriptWait(1),
    he(HE_SHAKES_HEAD), scriptWait(20), TALK_ENDS, scriptEnd(),
};

// Fades out for 30 and waits as long before anything is moved, so that nobody sees Brask vanish,
// the light change or her jump to her place. The clock runs under the whole story. A second fade
// covers the way back: the clock stops, the music returns and Brask is shown again before the
// picture does.
EvsCommand _gFirstStoryScript[] = {
    scriptFadeOut(30), scriptWait(30), scriptCaptions(CAPTIONS_FIRST_STORY), GUN_AWAY,
    scriptHide(BRASK), scriptLight(75), scriptMusicStop(1), scriptSound(SOUND_CLOCK),
    scriptAt(PLAYER, &AT_TALK), she(SHE_ASKS), he(HE_LISTENS), scriptFadeBack(30), scriptPause(),
    he(HE_TELLS), she(SHE_LISTENS), scriptPause(),
    heLooks<LOOKS_ASIDE>(), he(HE_EXPLAINS), scriptPause(),
    he(HE_TALKS), scriptPause(),
    she(SHE_ASKS), he(HE_IDLES), heLooks<LOOKS_AT_HER>(), scriptPause(),
    he(HE_SHAKES_HEAD), she(SHE_LISTENS), scriptPause(),
    he(HE_TELLS), scriptPause(),
    she(SHE_TALKS), he(HE_LISTENS), scriptPause(),
    he(HE_POINTS), she(SHE_NODS), scriptPause(),
    he(HE_EXPLAINS), she(SHE_LISTENS), scriptPause(),
    scriptSound(SOUND_STORY_ENDS), he(HE_NODS), she(SHE_THINKS), scriptPause(),
    scriptFadeOut(30), scriptWait(30), scriptSoundStop(SOUND_CLOCK, 30), scriptMusic(240),
    scriptView(VIEW_AFTER_TALKS), scriptLightBack(), scriptShow(BRASK),
    scriptAt(PLAYER, &AFTER_TALK), scriptRun(playerActorSetScriptedControl, false), scriptFadeBack(30),
    scriptWait(30), TALK_ENDS, scriptEnd(),
};
// Must undo whatever the story had changed when it was broken off. Without these steps the clock
// would go on ticking, Brask could stay hidden and the light dimmed. It sets no flags, since
// _tellFirstStory has done so by then.
EvsCommand _gFirstStorySkipScript[] = {
    scriptBlack(), scriptWait(8), scriptSoundStop(SOUND_CLOCK, 8), scriptMusic(240), scriptLightBack(),
    GUN_BACK, scriptShow(BRASK), scriptView(VIEW_AFTER_TALKS),
    scriptAt(PLAYER, &AFTER_TALK), he(HE_IDLES), heLooks<LOOKS_BY_HIMSELF>(), scriptCleanUp(),
    scriptBlackBack(), scriptWait(8), scriptLetGo(), scriptEnd(),
};

/// Of somebody who had the dog before him.
EvsCommand _gSecondStoryScript[] = {
    scriptCaptions(CAPTIONS_SECOND_STORY), GUN_AWAY, scriptLight(100), scriptSound(SOUND_MEMORY),
    scriptAt(PLAYER, &AT_TALK), she(SHE_ASKS), scriptPause(),
    heLooks<LOOKS_ASIDE>(), he(HE_TELLS), she(SHE_LISTENS), scriptPause(),
    he(HE_EXPLAINS), scriptPause(), he(HE_SHAKES_HEAD), she(SHE_THINKS), scriptPause(),
    scriptView(VIEW_AFTER_TALKS), scriptLightBack(), scriptAt(PLAYER, &AFTER_TALK), TALK_ENDS, scriptEnd(),
};
// Shorter than the first story's, because the second neither hides Brask nor stops the music.
EvsCommand _gSecondStorySkipScript[] = {
    scriptBlack(), scriptWait(8), scriptLightBack(), GUN_BACK, scriptView(VIEW_AFTER_TALKS),
    scriptAt(PLAYER, &AFTER_TALK),
    he(HE_IDLES), heLooks<LOOKS_BY_HIMSELF>(), scriptCleanUp(), scriptBlackBack(), scriptWait(8),
    scriptLetGo(),
    scriptEnd(),
};

// Played without a skip script, like the shop and the two short talks.
EvsCommand _gWrenchScript[] = {
    scriptCaptions(CAPTIONS_WRENCH), GUN_AWAY, she(SHE_TALKS), he(HE_LISTENS), scriptPause(),
    he(HE_TALKS), she(SHE_LISTENS), scriptPause(), she(SHE_ASKS), he(HE_IDLES), scriptPause(),
    he(HE_POINTS), she(SHE_NODS), scriptPause(), he(HE_STOPS_HER), she(SHE_STANDS), scriptPause(),
    TALK_ENDS, scriptEnd(),
};

// Expands to a whole initializer in braces. The scripts made from it differ in their captions and
// in his clip; she listens in both.
#define SHORT_TALK(captions, clip)                                                                           \
    {scriptCaptions(captions), GUN_AWAY, he(clip), she(SHE_LISTENS), scriptPause(), TALK_ENDS, scriptEnd()}
EvsCommand _gWrenchAgainScript[] = SHORT_TALK(CAPTIONS_WRENCH_AGAIN,
    HE_POINTS);
EvsCommand _gNothingNewScript[] = SHORT_TALK(CAPTIONS_REPEAT, HE_TALKS);
#undef SHORT_TALK
#undef TALK_ENDS
// clang-format on

/// Who has moved in town since she has heard him.
constexpr auto _gTownChanges =
    areaChanges(STAGE_SALTREACH, {{area::SaltreachBackStreet, 7, WITH_OTHER_CREATURES | MARKS_MAP},
                                  {area::SaltreachMotelRoom1, 2, WITH_USUAL_CREATURES | MARKS_MAP},
                                  {area::SaltreachMotelRoom1, 7, WITH_OTHER_CREATURES | MARKS_MAP},
                                  {area::SaltreachMotelRoom2, 2, WITH_USUAL_CREATURES | MARKS_MAP},
                                  {area::SaltreachMotelRoom2, 7, WITH_OTHER_CREATURES | MARKS_MAP},
                                  {area::SaltreachToilet, 2, WITH_USUAL_CREATURES | MARKS_MAP},
                                  {area::SaltreachToilet, 7, WITH_OTHER_CREATURES | MARKS_MAP},
                                  {area::SaltreachGRKitchen, 2, MARKS_MAP},
                                  {area::SaltreachWaterTower, 2, MARKS_MAP},
                                  {area::SaltreachWaterTank, 2},
                                  {area::SaltreachBreezeway, 3, MARKS_MAP},
                                  {area::SaltreachGarage, 3, MARKS_MAP},
                                  {area::SaltreachDriveway, 2},
                                  {area::SaltreachJunkYard, 2}});

// Flags, objective and changes in town are set in the call that starts the scene, not by the
// script's own steps. So they are the same whether the story is heard out or skipped.
void _tellFirstStory() {
    evsPlayScene(_gFirstStoryScript, _gFirstStorySkipScript);
    constexpr s8 EVENT_AFTERWARDS = 6;
    // This closes the branch in _answer that leads here, so the changes below are applied once.
    gameFlagSetNibble(GAME_FLAG_TRAILER_COACH_PROGRESS, FIRST_STORY_TOLD);
    gameFlagSetNibble(GAME_FLAG_DRIVEWAY_PROGRESS, 1);
    gameFlagSetNibble(GAME_FLAG_COMPANION_2_SCHEDULE, BRASK_FACTORY_TO_JUNK_YARD);
    objectiveSet(OBJECTIVE_TRAILER_COACH_STORY_HEARD);
    gMcSaveData[0].state.sceneEvent = EVENT_AFTERWARDS;
    // Among other things this moves the toilet on from its ambush: variants 2 and 7 have the
    // suckers instead.
    areaApplySavedUpdates(_gTownChanges);
}

// The order of the tests is the order of importance. The shop opens at any progress, and the first
// story comes before all other talk. While the machine has been seen and the wrench is missing,
// the hint holds back the second story: at progress 2 she hears the hint, then its short form each
// time, and only with the wrench in hand the second story, after that the repeat.
void _answer(s32 wish) {
    const s32 progress = gameFlagGetNibble(GAME_FLAG_TRAILER_COACH_PROGRESS);
    if (wish == ANSWER_SHOP) {
        evsPlayScene(_gShopScript);
    } else if (progress < FIRST_STORY_TOLD) {
        _tellFirstStory();
    } else if (!inventoryHasCollectedBit(INVENTORY_COLLECTION_ID_MONKEY_WRENCH) &&
               gameFlagGetNibble(GAME_FLAG_WAREHOUSE_MACHINE_SEEN)) {
        // The flag is read here before it is set below. The other way round, the long talk about
        // the wrench would never be heard.
        evsPlayScene(gameFlagGetNibble(GAME_FLAG_TRAILER_COACH_WRENCH_TOLD) ? _gWrenchAgainScript
                                                                            : _gWrenchScript);
        gameFlagSetNibble(GAME_FLAG_TRAILER_COACH_WRENCH_TOLD, 1);
    } else if (progress == FIRST_STORY_TOLD) {
        evsPlayScene(_gSecondStoryScript, _gSecondStorySkipScript);
        gameFlagSetNibble(GAME_FLAG_TRAILER_COACH_PROGRESS, SECOND_STORY_TOLD);
    } else {
        evsPlayScene(_gNothingNewScript);
    }
}

// Lives from the command to the answer. The first turn starts the question; the later ones wait
// until the session's eventState is zero, which means that the script is over and her choice can
// be read.
void _talkTask(Task* task) {
    enum { TALK_BEGINS, TALK_ASKS };
    if (task->state == TALK_BEGINS) {
        playerActorSetScriptedControl(false);
        evsStartScript(_gQuestionScript, EVENT_SCRIPT_HUD_KEEP);
        task->state = TALK_ASKS;
    } else if (!gGameSession->eventState) {
        // The choice is read before _answer starts the next script, whose captions come from
        // another sequence.
        _answer(capGetVariantKey());
        // Once it is gone, roomChild in _obey finds no talk, and she can speak to him again.
        taskKill(task);
    }
}
TaskDesc _gTalkTaskDesc = taskRow(TASK_PRIORITY_CONTROLLER, _talkTask);

// --- The telephone, and the room's task

constexpr RoomTelephone _gTelephone = {.call = {.view = 10,
                                                .capSlot = ROOM_CALL_OF_THE_STORY,
                                                .capFile = 1,
                                                .startSound = 0x521B0003,
                                                .endSound = 0x521B0005,
                                                .afterSceneSound = 0x521B0006,
                                                .sceneSound = 0x521B0004},
                                       .followUp = 3,
                                       .knownFlag = GAME_FLAG_TRAILER_COACH_TELEPHONE_USED,
                                       .firstLook = CAPTION_TELEPHONE};

s32 _obey(s32 command) {
    if (command == COMMAND_TELEPHONE) {
        // A reference, so the change goes straight into the saved state.
        u8& warp = gMcSaveData[0].state.location.warp;
        if (warp == WARP_OF_FIRST_VISIT) {
            warp = WARP_AFTERWARDS; // a game that she saves doesn't begin with her arrival
        }
        telephoneUse(_gTelephone);
    } else if (command == COMMAND_TALK && !roomChild(_talkTask)) {
        // Reached only if no talk is under way: a second command during the question is ignored
        // instead of starting another task.
        roomChildSpawn(_gTalkTaskDesc, 0, 0);
    }
    return 0;
}

// Any warp but that of the first visit just asks for the room's music. The first visit leaves the
// music to the arrival's scripts, both of which start it.
void _start(Task*) {
    constexpr s32 CALL_OF_COACH = 4;
    if (gMcSaveData[0].state.location.warp != WARP_OF_FIRST_VISIT) {
        stageMusicRequestAreaStart(1);
        return;
    }
    evsPlayScene(_gArrivalScript, _gArrivalSkipScript);
    // The first visit also sets the telephone back to the beginning of its talk, with 4 as the
    // index of the story's call.
    gameFlagSetNibble(GAME_FLAG_TELEPHONE_DIALOGUE_COUNTER, 0);
    gameFlagSetNibble(GAME_FLAG_STORY_DIALOGUE_INDEX, CALL_OF_COACH);
}

// The doors resolve to nothing special here, and fine sorting is set anew on each update, so it
// follows every change of view.
constexpr RoomLogic _gRoom = {
    .doors = onMessage<openDoors<resolveNothing>>,
    .command = onMessage<_obey>,
    .start = _start,
    .update = [](Task*) { sortFinely(gGameSession->location.view != VIEW_UNSORTED); }};

// --- The lamp over the telephone

constexpr SVECTOR _gLampPoint[] = {{163, -1532, -766, 0}};
// Neither row names a point, so both take 0, the single lamp. View 10 is the one that the
// telephone's call uses; there the lamp is a disc at a quarter of the scale, 48 against 192.
constexpr GlowRow _gLamp[] = {
    {.views = viewSet(2, 8), .shape = GLOW_DIAMOND, .scale = 192, .pulse = 96},
    {.view = 10, .shape = GLOW_PULSING_DISC, .scale = 48, .pulse = 96},
};
constexpr RoomEffects _gEffects = {.glows = _gLamp, .points = _gLampPoint};

} // namespace

ROOM_LOGIC(saltreachTrailerCoachRoomTask, _gRoom);

ROOM_EFFECTS(saltreachTrailerCoachDrawGlowsTask, _gEffects);

// --- What the stage's tables name

ROOM_VARIANTS(gSaltreachTrailerCoachAreaVariants, {1, gDunmoPlacements, gDunmoResources});
// The list has no count: the END entry closes it, and has to stay last if another object is added.
AreaObjectSpawn gSaltreachTrailerCoachObjectSpawns[] = {boxSpawn(&gSaltreachTrailerCoachItemBoxModel),
                                                        {.kind = AREA_OBJECT_END}};
CY_LOCATION_TABLE(gSaltreachTrailerCoachObjectSpawns);
