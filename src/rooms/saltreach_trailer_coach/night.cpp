// The trailer coach by night. Dunmo has a car without fuel, a key to begin with, and still his shop.
#include "gameplay/areas/area.h"
#include "gameplay/heroine/companion.h"
#include "gameplay/items/placed_objects.h"
#include "gameplay/menus/item_menu.h"
#include "gameplay/scripts/cap_player.h"
#include "main/memory/gameflags.h"
#include "main/memory/objectives.h"
#include "main/memory/story_flags.h"
#include "main/tasks/session.h"
#include "main/tasks/task.h"
#include "port/assets/location_rows.h"
#include "rooms/kit/doors.h"
#include "rooms/kit/lights/room_effects.h"
#include "rooms/kit/room_logic.h"
#include "rooms/kit/scenes/companion_waits.h"
#include "rooms/kit/services/call.h"
#include "rooms/kit/sounds.h"
#include "rooms/kit/who_is_there.h"
#include "rooms/saltreach_trailer_coach/trailer_coach.h"
#include "shared/companion/moves.h"
#include "shared/scene/heroine.h"
#include "shared/scene/room_child.h"
#include "stages/saltreach/saltreach_rooms.h"

// --- Its tables

#define ROOM_NAME SaltreachNightTrailerCoach
#define ROOM_MODULE "saltreach_night_trailer_coach"
#define ROOM_MESH "03E48"
#define ROOM_VIEW_BOUNDARY_TRIGGERS 4
#define ROOM_ACTION_TRIGGERS 12
#define ROOM_FLOOR_CLASS 4
#define ROOM_POINT_LIGHTS 12
// clang-format off
#define ROOM_VIEWS(view) \
    view(1) view(2, 160, 9) view(3, 160, 9) view(4, 160, 9) view(5, 160, 9) view(6, 160, 9) \
    view(7, 160, 9) view(8) view(9, 160, 9)
// clang-format on
#define ROOM_WAYS_IN 3
#define ROOM_THINGS                                                                                          \
    5 // The telephone, a box, the lobby's key, and what hangs on a hook after the burner's fall
#include "rooms/kit/room_tables.h"

namespace {

using namespace trailer_coach;

// These match the three ways in counted by ROOM_WAYS_IN. _start() plays a scene for 2 and for 3
// and none for 1, which is why the telephone stores 1 before she can save.
constexpr u8 WARP_AFTERWARDS = 1, WARP_OF_FIRST_VISIT = 2, WARP_AFTER_BURNER = 3;

enum Captions : s32 {
    CAPTION_SAVES = 3,
    // Counting on from 8 gives the question 9, the shop 10, the reply 11, the story 12 and its
    // repeat 13. After the hook's 23 come 24 and 25. An entry put in between shifts those behind
    // it, and they must keep matching the caption file.
    CAPTIONS_ARRIVAL = 8,
    CAPTIONS_QUESTION,
    CAPTIONS_SHOP,
    CAPTIONS_REPLY,
    CAPTIONS_STORY,
    CAPTIONS_STORY_AGAIN,
    CAPTIONS_KEY = 17,
    CAPTION_HOOK = 23,
    CAPTIONS_SHOP_AGAIN,
    CAPTIONS_SECOND_ARRIVAL,
};
// The place on the floor sends the same number as its caption has, so changing one of the two
// means changing both.
constexpr s32 COMMAND_HOOK = CAPTION_HOOK;
constexpr s32 VIEW_AFTER_TALKS = 3, VIEW_UNSORTED = 5;

// --- The scripts

constexpr EvsCommand SHOW_HUD = scriptTell(GAME_TASK_SLOT_CAP_CONTROL, CAP_CONTROL_MESSAGE_SHOW_HUD);

// clang-format off
#define TALK_BEGINS                                                                                          \
    scriptAddClips(PLAYER, &gHerClips), GUN_AWAY, scriptAt(PLAYER, &AT_TALK), heLooks<LOOKS_AT_HER>()
// She gets her weapon back and his head turns in two steps, with a short wait between them. SHOP
// uses this macro too, and macros expand where they are used, so it has to stay defined until the
// last script below.
#define TALK_ENDS                                                                                            \
    heLooks<LOOKS_BACK>(), he(HE_IDLES), GUN_BACK, scriptWait(3), heLooks<LOOKS_BY_HIMSELF>()

// TALK_BEGINS isn't used here, because she first looks round where she came in and is moved to
// AT_TALK only after he has stopped her. Her clips are still added before the first she(), as
// those numbers refer to that bank. Both figures are let go at the end.
EvsCommand _gFirstArrivalScript[] = {
    scriptCaptions(CAPTIONS_ARRIVAL), scriptAddClips(PLAYER, &gHerClips), GUN_AWAY, she(SHE_LOOKS_ROUND),
    scriptPause(),
    he(HE_STOPS_HER), heLooks<LOOKS_AT_HER>(), scriptPause(),
    scriptAt(PLAYER, &AT_TALK), she(SHE_ASKS), he(HE_IDLES), scriptPause(),
    he(HE_TELLS), she(SHE_LISTENS), scriptPause(), she(SHE_TALKS), he(HE_LISTENS), scriptPause(),
    he(HE_POINTS), she(SHE_STANDS), scriptPause(),
    scriptView(VIEW_AFTER_TALKS), scriptAt(PLAYER, &AFTER_TALK), TALK_ENDS, scriptLetGo(COMPANION),
    scriptLetGo(),
    scriptEnd(),
};
/// The burner has fallen.
EvsCommand _gArrivalAfterBurnerScript[] = {
    scriptCaptions(CAPTIONS_SECOND_ARRIVAL), TALK_BEGINS, she(SHE_STANDS), he(HE_NODS), scriptPause(),
    he(HE_TELLS), scriptPause(), she(SHE_TALKS), he(HE_LISTENS), scriptPause(),
    he(HE_POINTS), she(SHE_NODS), scriptPause(),
    scriptView(VIEW_AFTER_TALKS), scriptAt(PLAYER, &AFTER_TALK), TALK_ENDS, scriptLetGo(COMPANION),
    scriptLetGo(),
    scriptEnd(),
};
// Serves both arrivals. Behind a black picture it sets what their last lines would have left: the
// view, her place, his idling, his head and her weapon. Whatever is added to the end of an arrival
// and has to last must be repeated here.
EvsCommand _gArrivalSkipScript[] = {
    scriptBlack(), scriptWait(8), scriptView(VIEW_AFTER_TALKS), scriptAt(PLAYER, &AFTER_TALK), he(HE_IDLES),
    heLooks<LOOKS_BY_HIMSELF>(), GUN_BACK, scriptCleanUp(), scriptBlackBack(), scriptWait(8),
    scriptLetGo(COMPANION),
    scriptLetGo(), scriptEnd(),
};

// Run by the question script once his own line is over. It puts up the choices of the same
// caption, and _talkTask() reads the picked one with capGetVariantKey() when the script has ended.
void _ask() {
    capStartSequenceSlot(CAPTIONS_QUESTION, CAP_PLAYBACK_IN_PLACE, 1);
    gCapChoiceRowStride = 2; // as they stand
}
// Ends with the HUD hidden and without letting her go, so that the answer follows without a gap.
// Each way out of _answer() therefore has to do both, be it by the end of its script or by
// messages.
EvsCommand _gQuestionScript[] = {
    scriptCaptions(CAPTIONS_QUESTION), scriptTell(GAME_TASK_SLOT_CAP_CONTROL, CAP_CONTROL_MESSAGE_HIDE_HUD),
    heLooks<LOOKS_AT_HER>(), he(HE_TALKS), scriptPause(),
    scriptWait(4), he(HE_LISTENS), scriptRun(_ask), scriptPause(),
    scriptWait(4), he(HE_IDLES), scriptEnd(),
};

enum Stock : s32 { STOCK = 0x20, LATE_STOCK = 0x21 };
// The flag is read when the script reaches this step, not when the script is chosen. _greet() sets
// it right after starting the late script, so that very visit already opens 0x21.
void _openShop() {
    shopOpenSession(gameFlagGetNibble(GAME_FLAG_NIGHT_TRAILER_COACH_LATE_STOCK) ? LATE_STOCK : STOCK);
}
// The shop opens only after his first caption, and the script goes on to his nod after a further
// pause. Only the opening function differs between the three scripts.
#define SHOP(captions, open)                                                                                 \
    {scriptCaptions(captions), heLooks<LOOKS_AT_HER>(), he(HE_SHOWS_GOODS), scriptPause(), scriptRun(open),  \
     scriptWait(1), scriptPause(), he(HE_NODS), scriptPause(), TALK_ENDS, scriptLetGo(), SHOW_HUD,           \
     scriptEnd()}
EvsCommand _gShopScript[] =
    SHOP(CAPTIONS_SHOP, _openShop);
EvsCommand _gLateShopScript[] =
    SHOP(CAPTIONS_SHOP_AGAIN, _openShop);
// Reached through the question, so before the balcony scene, and opens 0x20 whatever the flag
// says. The lambda is a macro argument: a comma outside its parentheses would split it in two.
EvsCommand _gShopChoiceScript[] = SHOP(CAPTIONS_SHOP,
    [] { shopOpenSession(STOCK); });
#undef SHOP

// Nothing here moves her to AFTER_TALK, so she stays at AT_TALK, where TALK_BEGINS has put her.
// The story moves her back, this reply and the story's repeat don't.
EvsCommand _gReplyScript[] = {
    scriptCaptions(CAPTIONS_REPLY), TALK_BEGINS, she(SHE_LISTENS), he(HE_TELLS), scriptPause(),
    heLooks<LOOKS_ASIDE>(), he(HE_EXPLAINS), scriptPause(),
    scriptView(VIEW_AFTER_TALKS), TALK_ENDS, scriptLetGo(), SHOW_HUD, scriptEnd(),
};
/// The key comes last: nobody skips it.
EvsCommand _gStoryScript[] = {
    scriptCaptions(CAPTIONS_STORY), TALK_BEGINS, she(SHE_ASKS), he(HE_LISTENS), scriptPause(),
    he(HE_TELLS), she(SHE_LISTENS), scriptPause(), he(HE_EXPLAINS), scriptPause(),
    she(SHE_TALKS), he(HE_IDLES), scriptPause(), heLooks<LOOKS_ASIDE>(), he(HE_SHAKES_HEAD), she(SHE_LISTENS),
    scriptPause(), heLooks<LOOKS_AT_HER>(), he(HE_POINTS), scriptPause(),
    scriptEndSkipping(), he(HE_SHOWS_GOODS), she(SHE_NODS), scriptPause(),
    scriptView(VIEW_AFTER_TALKS), scriptAt(PLAYER, &AFTER_TALK), TALK_ENDS, scriptLetGo(), SHOW_HUD,
    scriptEnd(),
};
/// She is held until she has it.
EvsCommand _gStorySkipScript[] = {
    scriptBlack(), scriptWait(8), scriptView(VIEW_AFTER_TALKS), scriptAt(PLAYER, &AFTER_TALK), he(HE_IDLES),
    heLooks<LOOKS_BY_HIMSELF>(), GUN_BACK, scriptCleanUp(), scriptBlackBack(), scriptWait(8),
    scriptCaptions(CAPTIONS_KEY),
    scriptPause(), scriptLetGo(), SHOW_HUD, scriptEnd(),
};
EvsCommand _gStoryAgainScript[] = {
    scriptCaptions(CAPTIONS_STORY_AGAIN), TALK_BEGINS, she(SHE_LISTENS), he(HE_EXPLAINS), scriptPause(),
    he(HE_POINTS), she(SHE_NODS), scriptPause(),
    scriptView(VIEW_AFTER_TALKS), TALK_ENDS, scriptLetGo(), SHOW_HUD, scriptEnd(),
};
#undef TALK_BEGINS
#undef TALK_ENDS
// clang-format on

// --- The talk

void _tellStory() {
    constexpr s8 EVENT_AFTERWARDS = 2;
    // Flag, schedule and objective are set outside the script, so they come out the same whether
    // she listens or skips. From now on the same question gets _gStoryAgainScript.
    gameFlagSetNibble(GAME_FLAG_NIGHT_TRAILER_COACH_STORY_TOLD, 1);
    gameFlagSetNibble(GAME_FLAG_COMPANION_1_SCHEDULE, 0);
    evsStartScriptWithSkip(_gStoryScript, EVENT_SCRIPT_HUD_KEEP, _gStorySkipScript);
    objectiveSet(OBJECTIVE_NIGHT_TRAILER_COACH_STORY_HEARD);
    gMcSaveData[0].state.sceneEvent = EVENT_AFTERWARDS;
}

// Takes the key of the chosen entry, not its place in the list. With 13 and the flag at 0 the
// story is told and the flag becomes 1; the next 13 gets the short version. Any key but 11, 12 and
// 13 ends the talk.
void _answer(s32 wish) {
    if (wish == ANSWER_SHOP) {
        evsStartScript(_gShopChoiceScript, EVENT_SCRIPT_HUD_HIDE_RESTORE);
    } else if (wish == ANSWER_TALK) {
        evsStartScript(_gReplyScript, EVENT_SCRIPT_HUD_KEEP);
    } else if (wish == ANSWER_STORY && !gameFlagGetNibble(GAME_FLAG_NIGHT_TRAILER_COACH_STORY_TOLD)) {
        _tellStory();
    } else if (wish == ANSWER_STORY) {
        evsStartScript(_gStoryAgainScript, EVENT_SCRIPT_HUD_KEEP);
    } else {
        // No script follows here, so the two things the question left open are done by message:
        // she is released and the HUD returns.
        tellHeroine(GAME_ACTOR_MESSAGE_END_SCRIPTED);
        capTell(CAP_CONTROL_MESSAGE_SHOW_HUD);
    }
}

/// Since the balcony burns he only sells.
void _greet() {
    // True on one visit only, since the flag set below rules it out afterwards. With the balcony
    // scene seen, the night chapter gives caption 10 and stock 0x20, the first visit from
    // CHAPTER_SHELTER on gives caption 24 and stock 0x21, and later visits give caption 10 again,
    // but still stock 0x21.
    const bool comesFromMine = !gameFlagGetNibble(GAME_FLAG_NIGHT_TRAILER_COACH_LATE_STOCK) &&
                               gameFlagGetNibble(GAME_FLAG_STORY_CHAPTER) >= CHAPTER_SHELTER;
    evsStartScript(comesFromMine ? _gLateShopScript : _gShopScript, EVENT_SCRIPT_HUD_HIDE_RESTORE);
    if (comesFromMine) {
        gameFlagSetNibble(GAME_FLAG_NIGHT_TRAILER_COACH_LATE_STOCK, 1);
    }
}

// Starts the question, waits for it, starts the answer, waits again and ends itself. As long as it
// lives, _obey() begins no second talk.
void _talkTask(Task* task) {
    // The first state is 0, that of a new task. The script macro TALK_BEGINS must be undefined by
    // this point, or the enumerator of that name would be replaced by script steps.
    enum { TALK_BEGINS, TALK_ASKS, TALK_ANSWERS };
    if (task->state == TALK_BEGINS) {
        playerActorSetScriptedControl(false);
        // After the balcony scene there is no question, so nothing is left to wait for and the
        // task ends at once while the shop script runs on.
        if (gameFlagGetNibble(GAME_FLAG_NIGHT_MOTEL_BALCONY_SCENE_SEEN)) {
            _greet();
            taskKill(task);
            return;
        }
        evsStartScript(_gQuestionScript, EVENT_SCRIPT_HUD_KEEP);
        task->state = TALK_ASKS;
    } else if (gGameSession->eventState) {
        // Holds both waiting states while a script runs. This counts on eventState being set by
        // the task's next run after evsStartScript(); otherwise the key would be read before she
        // has chosen.
        return;
    } else if (task->state == TALK_ASKS) {
        _answer(capGetVariantKey());
        // If the answer started no script, eventState remains 0 and the next run ends the task.
        task->state = TALK_ANSWERS;
    } else {
        taskKill(task);
    }
}
TaskDesc _gTalkTaskDesc = taskRow(TASK_PRIORITY_CONTROLLER, _talkTask);

// --- Messages

RoomCutsceneRec _gCall = {.view = 8,
                          .capSlot = ROOM_CALL_OF_THE_STORY,
                          .startSound = 0x531B0003,
                          .endSound = 0x531B0005,
                          .afterSceneSound = 0x531B0006,
                          .sceneSound = 0x531B0004};

void _telephone() {
    const bool isNight = gameFlagGetNibble(GAME_FLAG_STORY_CHAPTER) < CHAPTER_SHELTER;
    RoomCutsceneRec& call = _gCall;
    // _gCall keeps its contents between calls, so both fields are written each time: file 1 with
    // 896 before CHAPTER_SHELTER, file 2 with 960 from then on.
    call.capFile = isNight ? 1 : 2;
    call.capTPageX = isNight ? 896 : 960;
    gMcSaveData[0].state.location.warp = WARP_AFTERWARDS; // a game that she saves doesn't begin with a talk
    roomCall(call, CAPTION_SAVES);
}

// Receives the numbers of the places on the floor: 3, 14 and 23. Others are passed over, and the
// result is 0 in every case.
s32 _obey(s32 command) {
    if (command == COMMAND_TELEPHONE) {
        _telephone();
    } else if (command == COMMAND_HOOK) {
        capRunCommandWithTransition(CAPTION_HOOK);
    } else if (command == COMMAND_TALK && !roomChild(_talkTask)) {
        roomChildSpawn(_gTalkTaskDesc, 0, 0);
    }
    return 0;
}

constexpr RoomSound _gSounds[] = {{.cue = 99, .sound = 0x531B000D}};

void _start(Task*) {
    constexpr s32 THING_ON_HOOK = 34;
    constexpr ActorTransform COMPANIONS_PLACE = {{2450, 0, -1900, 0}, {0, 1024, 0, 0}};
    // She may come alone, so the companion is placed only if the slot is taken.
    if (gameGetTaskSlot(COMPANION)) {
        companionWaits(COMPANIONS_PLACE, COMPANION_CLIP_IDLE);
    }
    const u8 warp = gMcSaveData[0].state.location.warp;
    if (warp == WARP_OF_FIRST_VISIT || warp == WARP_AFTER_BURNER) {
        evsStartScriptWithSkip(warp == WARP_AFTER_BURNER ? _gArrivalAfterBurnerScript : _gFirstArrivalScript,
                               EVENT_SCRIPT_HUD_HIDE_RESTORE, _gArrivalSkipScript);
    } else {
        companionSetScriptedControl(true);
    }
    // Stands outside the script, so the object is there even if she skips the scene.
    if (warp == WARP_AFTER_BURNER) {
        areaSetCurrentObjectState(THING_ON_HOOK, AREA_OBJECT_PRESENT);
    }
    // Only this one objective is replaced. A later one, such as that set by the story, survives
    // her coming back.
    if (objectiveNow() == OBJECTIVE_WATER_HOLE_DARRO_PARTED) {
        objectiveSet(OBJECTIVE_NIGHT_TRAILER_COACH_AGAIN);
    }
}

// The sorting is set anew on every update because the view changes while she walks about: view 5
// gets the coarse sorting, all others the fine one.
constexpr RoomLogic _gRoom = {
    .doors = onMessage<openDoors<resolveInSaltreach>>,
    .command = onMessage<_obey>,
    .sound = onMessage<playCue<_gSounds>>,
    .start = _start,
    .update = [](Task*) { sortFinely(gGameSession->location.view != VIEW_UNSORTED); }};

// --- Lamps: that over the telephone, tubes below the ceiling and below the cupboards

constexpr SVECTOR _gGlowPoints[] = {
    {163, -1532, -766, 0},
    // In the west
    {2035, -2313, -657, 0},
    {3165, -2313, -657, 0},
    {2035, -2313, -762, 0},
    {3165, -2313, -762, 0},
    {2035, -2313, -2482, 0},
    {3165, -2313, -2482, 0},
    {2035, -2313, -2587, 0},
    {3165, -2313, -2587, 0},
    // Over Dunmo
    {4435, -2313, -657, 0},
    {5565, -2313, -657, 0},
    {4435, -2313, -762, 0},
    {5565, -2313, -762, 0},
    {4435, -2313, -2482, 0},
    {5565, -2313, -2482, 0},
    {4435, -2313, -2587, 0},
    {5565, -2313, -2587, 0},
    // Over the bed, and in the kitchen
    {6835, -2313, -657, 0},
    {7965, -2313, -657, 0},
    {6835, -2313, -762, 0},
    {7965, -2313, -762, 0},
    {6835, -2313, -2482, 0},
    {7965, -2313, -2482, 0},
    {6835, -2313, -2587, 0},
    {7965, -2313, -2587, 0},
    {6020, -1883, -548, 0},
    {6975, -1883, -548, 0},
    {6020, -1883, -656, 0},
    {6975, -1883, -656, 0},
    {7015, -1883, -548, 0},
    {7960, -1883, -548, 0},
    {7015, -1883, -656, 0},
    {7960, -1883, -656, 0},
};
// Takes the first of two neighbouring points that differ only in x. Tube 1 has points 1 and 2,
// from x 2035 to 3165, so the rows below count in twos, and a point inserted above would shift all
// tubes behind it.
constexpr GlowRow _tube(u8 point, ViewSet views, s16 scale = 256) {
    return {.views = views, .shape = GLOW_CAPSULE, .point = point, .scale = scale, .color = 0x111};
}
// View 3 is in all three sets and so draws all sixteen tubes, while view 4 has only the eastern
// eight.
constexpr ViewSet TO_THE_WEST = viewSet(2, 3, 5, 7), OVER_DUNMO = viewSet(3), IN_THE_EAST = viewSet(3, 4);
// The first two rows name no point and count on the default being entry 0, the lamp over the
// telephone. View 8, which the call uses, gets a smaller glow of another shape.
constexpr GlowRow _gLamps[] = {
    {.views = viewSet(2, 5, 7), .shape = GLOW_DIAMOND, .scale = 160, .pulse = 96},
    {.view = 8, .shape = GLOW_PULSING_DISC, .scale = 48, .pulse = 96},
    _tube(1, TO_THE_WEST),
    _tube(3, TO_THE_WEST),
    _tube(5, TO_THE_WEST),
    _tube(7, TO_THE_WEST),
    _tube(9, OVER_DUNMO),
    _tube(11, OVER_DUNMO),
    _tube(13, OVER_DUNMO),
    _tube(15, OVER_DUNMO),
    _tube(17, IN_THE_EAST),
    _tube(19, IN_THE_EAST),
    _tube(21, IN_THE_EAST),
    _tube(23, IN_THE_EAST),
    _tube(25, IN_THE_EAST, 192),
    _tube(27, IN_THE_EAST, 192),
    _tube(29, IN_THE_EAST, 192),
    _tube(31, IN_THE_EAST, 192),
};
constexpr RoomEffects _gEffects = {
    .glows = _gLamps, .points = _gGlowPoints, .glowViews = GLOWS_BY_VIEW_NUMBER};

} // namespace

ROOM_LOGIC(saltreachNightTrailerCoachRoomTask, _gRoom);

ROOM_EFFECTS(saltreachNightTrailerCoachDrawGlowsTask, _gEffects);

// --- What the stage's tables name

ROOM_VARIANTS(gSaltreachNightTrailerCoachAreaVariants, {1, gDunmoPlacements, gDunmoResources});
// The row with AREA_OBJECT_END closes the list, so further objects go before it.
AreaObjectSpawn gSaltreachNightTrailerCoachObjectSpawns[] = {boxSpawn(&gSaltreachTrailerCoachItemBoxModel),
                                                             {.kind = AREA_OBJECT_END}};
CY_LOCATION_TABLE(gSaltreachNightTrailerCoachObjectSpawns);
