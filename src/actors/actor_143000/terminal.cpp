// The laboratory's terminal, to which the keypad's code leads. Its menu lets her read, log out, or answer
// three questions out of eleven. Whoever knows all three is shown what the laboratory has done.
#include "actors/shelter_scenes.h"
#include "gameplay/areas/area.h"
#include "gameplay/combat/combat.h"
#include "gameplay/heroine/game_actor.h"
#include "gameplay/heroine/heroine_clips.h"
#include "gameplay/items/item_catalog.h"
#include "gameplay/items/item_inventory.h"
#include "gameplay/scripts/cap_player.h"
#include "gameplay/scripts/caption_text.h"
#include "gameplay/scripts/script_rows.h"
#include "main/disc/fs.h"
#include "main/frame/display.h"
#include "main/frame/ordering_tables.h"
#include "main/memory/gameflags.h"
#include "main/memory/objectives.h"
#include "main/memory/story_flags.h"
#include "main/tasks/session.h"
#include "main/tasks/task_rows.h"
#include "rooms/kit/panels/close_up.h"
#include "shared/clips/scene_clips.h"
#include "shared/scene/heroine.h"
#include "stages/shelter/scene_updates.h"
#include "stages/shelter/shelter_rooms.h"
#include "vantic/os.h"

namespace {

constexpr u8 VIEW_TERMINAL = 10, VIEW_SCREEN = 14, VIEW_AFTERWARDS = 15;

SCENE_CLIPS(_gHers, PlayerClip, 47, "actor_143000", KESRA_PARTS,               //
            (SHE_SITS_DOWN, gShelterB2LaboratoryPlayerAtTerminalClip),         //
            (SHE_TYPES, gShelterB2LaboratoryPlayerTypeAtTerminalClip),         //
            (SHE_IS_SHOCKED, gShelterB2LaboratoryPlayerShockedAtTerminalClip), //
            (SHE_STOPS_TYPING, gShelterB2LaboratoryPlayerStopTypingClip),      //
            (SHE_UNDERSTANDS, gShelterB2LaboratoryPlayerResultsCue16Clip));
// Not a clip of the table above but one known by its number, given the same type so that sheAtOnce
// takes it.
constexpr PlayerClip SHE_STANDS{1};

constexpr ActorTransform _gAtTerminal = {{3270, 0, -1630, 0}, {}},
                         _gBehindTerminal = {{3270, 0, -2630, 0}, {0, -2048, 0, 0}};

// --- Coming and going

void _restoreEquipment() {
    playerActorRestoreEquipment();
}
/// The keypad has hidden and held them all.
void _comeBack() {
    // The scripts that end with this already show VIEW_AFTERWARDS. It is set as the view to
    // restore before closeUpEnd gives everything back.
    gCapRestoreView = VIEW_AFTERWARDS;
    closeUpEnd();
}

// clang-format off
EvsCommand _gLoginScript[] = {
    scriptView(VIEW_TERMINAL), scriptAddClips(PLAYER, &_gHers), scriptShow(PLAYER),
    scriptAt(PLAYER, &_gAtTerminal), scriptHideWeapons(SCRIPT_PLAYERS), sheAtOnce(SHE_SITS_DOWN),
    scriptLight(100), scriptEnd(),
};
// View, place and equipment change behind the dark picture. _comeBack runs last, when she can be
// seen again and the script has let go of her.
EvsCommand _gLogoutScript[] = {
    scriptFadeOut(30), scriptWait(30), scriptView(VIEW_AFTERWARDS), scriptShow(PLAYER),
    scriptAt(PLAYER, &_gBehindTerminal), sheAtOnce(SHE_STANDS), scriptRun(_restoreEquipment),
    scriptLightBack(), scriptFadeBack(30), scriptWait(30), scriptLetGo(), scriptRun(_comeBack), scriptEnd(),
};
// clang-format on

// --- What she finds in the end. She types as the text appears.

bool _gIsTyping;
// Counts the calls of _typeAlong that draw on the screen's part; the caret is hidden for 4 of
// them, then shown for 4.
s32 _gCaretFrames;

void _drawCaret(s32 x, s32 y) {
    constexpr s16 WIDTH = 15, HEIGHT = 15, GAP = 4;
    POLY_F4* const caret = allocPrim<POLY_F4>();
    SetPolyF4(caret);
    caret->r0 = 0, caret->g0 = 124, caret->b0 = 44;
    // The corners go left to right, first above, then below, as POLY_F4 wants them. The bottom
    // edge lies on the y of the text, so the caret stands 15 pixels up from there.
    caret->x0 = caret->x2 = static_cast<s16>(x + GAP);
    caret->x1 = caret->x3 = static_cast<s16>(x + GAP + WIDTH);
    caret->y0 = caret->y1 = static_cast<s16>(y - HEIGHT);
    caret->y2 = caret->y3 = static_cast<s16>(y);
    addPrim(otEntry(2), caret);
}

// Called back by the captions with the place of the text and the character revealed last. Her
// typing follows from that alone: a letter starts it, a line break stops it, the next letter
// starts it again.
void _typeAlong(s32 x, s32 y, const u16* text, s32 revealIndex, s32 advanced) {
    constexpr s32 LOWEST = 88; // texts below it are spoken
    if (y > LOWEST) {
        return;
    }
    // Without a new character the end mark stands in for it. It matches neither case below, so
    // only the caret is drawn, and text is not read at a negative index.
    const u16 code = advanced && revealIndex >= 0 ? text[revealIndex] : CAP_CAPTION_TEXT_END;
    if (code < CAP_CAPTION_TEXT_SPECIAL) {
        // A text's first letter starts the clip even if she is still typing from the text before.
        if (!_gIsTyping || revealIndex == 0) { // else she would begin anew with each letter
            playerActorPlayArmed(SHE_TYPES, 0);
        }
        _gIsTyping = true;
    } else if (code == CAP_CAPTION_TEXT_LINE_BREAK && _gIsTyping) {
        playerActorPlayArmed(SHE_STOPS_TYPING, 10);
        _gIsTyping = false;
    }
    if (_gCaretFrames++ & 4) {
        _drawCaret(x, y);
    }
}

/// Part of the screen's picture comes from the one that lies beside it in video memory, strip by strip.
struct CaptureBand {
    s16 top, height;
    s16 strips;
};
// The script names a band by its index here. Ten strips at 6 frames each take 60 frames, so the
// first band is done before the script starts the second after 70.
constexpr CaptureBand _gBands[] = {{39, 90, 10}, {138, 75, 8}};

void _copyStrip(s32 top, s32 height) {
    constexpr s32 PICTURE_X = 448, PICTURE_Y = 256, STRIP_COLUMNS = 16;
    u16* const picture = reinterpret_cast<u16*>(gFsImageWorkspacePtr);
    // A picture in strips keeps each 16 columns wide piece complete, one behind the other;
    // otherwise the loop runs once over the whole width.
    const s32 columns = gDisplayImageLayout == DISPLAY_IMAGE_STRIPS ? STRIP_COLUMNS : DISPLAY_WIDTH;
    for (s32 x = 0; picture && x < DISPLAY_WIDTH; x += columns) {
        const RECT from = {static_cast<s16>(PICTURE_X + x), static_cast<s16>(PICTURE_Y + top),
                           static_cast<s16>(columns), static_cast<s16>(height)};
        // x * DISPLAY_HEIGHT skips the pieces to the left, top * columns the lines above within
        // this piece. With strips, x = 16 and top = 39, that is 16 * DISPLAY_HEIGHT + 624 pixels.
        // Without a workspace the loop copies nothing.
        StoreImage(&from, picture + x * DISPLAY_HEIGHT + top * columns);
    }
}

/// Its state counts the strips.
void _captureTask(Task* task) {
    constexpr s16 FRAMES = 6; // a strip
    const CaptureBand& band = _gBands[task->spawnArg1.value];
    // Leaving the view stops the copying halfway, for instance when the scene is skipped.
    if (gGameSession->location.view != VIEW_SCREEN || task->state == band.strips) {
        taskKill(task);
        return;
    }
    // Counts all frames but copies only in each sixth.
    if (++task->killCountdown % FRAMES) {
        return;
    }
    // Top and bottom come from the same division, so rounding leaves no gap. In the second band,
    // 75 lines in 8 strips, the edges are 0, 9, 18, 28 and so on to 75. The state has to be
    // counted up between the two divisions.
    const s32 top = band.height * task->state / band.strips;
    task->state++;
    _copyStrip(band.top + top, band.height * task->state / band.strips - top);
}
TaskDesc _gCaptureTaskDesc = taskRow(TASK_PRIORITY_PROP, _captureTask);

void _startCapture(s32 band) {
    taskSpawnFromTableOnDefaultList(&_gCaptureTaskDesc, 0, band, 0);
}

void _setActorControl(s32 control) {
    gSceneCombatState.actorControl = static_cast<u8>(control);
}
// Has to be matched by _resetCaptions, which both completion scripts run near their end; until
// then each caption text goes through _typeAlong.
void _beginToType() {
    _gIsTyping = false;
    _gCaretFrames = 0;
    capSetTextUpdateCallback(_typeAlong);
}
void _resetCaptions() {
    // The callback goes first, so the reset no longer reaches _typeAlong.
    capSetTextUpdateCallback(nullptr);
    capReset();
}

} // namespace

// clang-format off
#define SCREEN_ANSWERS(sound) scriptPause(), scriptWait(10), scriptSound(sound), scriptPause()

// Whatever this script changes for longer than itself, such as the typing callback, the hidden
// actors, light, weapons and ambience, is put right near its end and again in the skip script.
// Skipping ends before the captions are reset and _comeBack runs, so neither happens twice.
EvsCommand gActor143000CompletionScript[] = {
    scriptCaptionFile(3, 384, 256), scriptFadeOut(30), scriptCaptions(3), scriptRun(_beginToType),
    scriptAddClips(PLAYER, &_gHers), scriptWait(30), scriptPause(), scriptShow(PLAYER), scriptFadeBack(30),
    scriptAt(PLAYER, &_gAtTerminal), scriptHideWeapons(SCRIPT_PLAYERS), sheAtOnce(SHE_SITS_DOWN),
    scriptLight(100),

    sheAtOnce(SHE_SITS_DOWN), SCREEN_ANSWERS(0x541F0009),
    sheAtOnce(SHE_SITS_DOWN), SCREEN_ANSWERS(0x541F000A),
    sheAtOnce(SHE_SITS_DOWN), SCREEN_ANSWERS(0x541F000B),
    SCREEN_ANSWERS(0x541F000C),
    sheAtOnce(SHE_SITS_DOWN), SCREEN_ANSWERS(0x541F000D),

    // The screen alone
    scriptHideBriefly(PLAYER), scriptRun(_setActorControl, SCENE_COMBAT_ACTORS_HIDDEN), scriptWait(1),
    scriptSound(0x541F000F), scriptRun(_startCapture, 0), scriptWait(70), scriptRun(_startCapture, 1),
    scriptPause(),

    scriptShow(PLAYER), scriptRun(_setActorControl, SCENE_COMBAT_ACTORS_RUNNING), sheAtOnce(SHE_IS_SHOCKED),
    scriptFadeOut(60), scriptWait(60), scriptFadeBack(30), {EVENT_SCRIPT_OPCODE_SET_EVENT_STATE, 1},
    scriptRun(shelterB2LaboratoryStartAmbience), scriptMusicStop(1),
    scriptPlayerPlays(&gScriptRequest<SHE_UNDERSTANDS, 10>),
    scriptWait(30), scriptFadeOut(30), scriptWait(30), scriptLightBack(), scriptView(VIEW_AFTERWARDS),
    scriptAt(PLAYER, &_gBehindTerminal), sheAtOnce(SHE_STANDS), scriptRun(_restoreEquipment),
    scriptFadeBack(30), scriptEndSkipping(), scriptRun(_resetCaptions), scriptWait(1), scriptWait(30),
    scriptLetGo(), scriptRun(_comeBack), scriptEnd(),
};
// Can be entered at any moment before that, even while the actors are hidden for the screen's
// picture. So it sets them running and shows her without asking whether that is needed.
EvsCommand gActor143000CompletionSkipScript[] = {
    scriptBlack(), scriptMusicStop(1), scriptWait(8), scriptCleanUp(), scriptView(VIEW_AFTERWARDS),
    scriptRun(_setActorControl, SCENE_COMBAT_ACTORS_RUNNING), scriptShow(PLAYER),
    scriptAt(PLAYER, &_gBehindTerminal), sheAtOnce(SHE_STANDS), scriptWait(3),
    scriptRun(shelterB2LaboratoryStartAmbience), scriptRun(_restoreEquipment), scriptLightBack(),
    scriptBlackBack(), scriptWait(8),
    scriptRun(_resetCaptions), scriptLetGo(), scriptRun(_comeBack), scriptEnd(),
};
// clang-format on

namespace {

// All flags and area updates are written before the script starts, so skipping the scene loses
// none of them. With the progress at 2 the keypad no longer types by itself.
void _complete() {
    objectiveSet(OBJECTIVE_B2_LABORATORY_QUESTIONS_ANSWERED);
    gameFlagSetNibble(GAME_FLAG_SHELTER_B2_LABORATORY_PROGRESS, 2);
    gameFlagSetNibble(GAME_FLAG_COMPANION_2_SCHEDULE, 0);
    areaApplySavedUpdates(gShelterB2LaboratoryQuizCompletionAreaUpdates);
    // The updates for the pod tunnel are applied only while this flag is still 0.
    if (!gameFlagGetNibble(GAME_FLAG_NIGHT_WATER_TANK_TOBRIN_FOUND)) {
        areaApplySavedUpdates(gShelterB2LaboratoryPodTunnelAreaUpdates);
    }
    gameFlagSetNibble(GAME_FLAG_TELEPHONE_DIALOGUE_COUNTER, 0);
    gameFlagSetNibble(GAME_FLAG_STORY_DIALOGUE_INDEX, 3);
    evsStartScriptWithSkip(gActor143000CompletionScript, EVENT_SCRIPT_HUD_HIDE_RESTORE,
                           gActor143000CompletionSkipScript);
}

// --- Its menu

enum SessionCaption : s32 {
    CAPTION_MENU_WITH_CARD = 1,
    CAPTION_MENU,
    CAPTION_PAGE,
    CAPTION_QUIZ,
    // The eleven questions take captions 5 to 15 in a row; _ask adds the question's number to this
    // one.
    CAPTION_FIRST_QUESTION,
    CAPTION_LOGOUT = 32,
    CAPTION_RESULT, // by how many answers were right
    CAPTION_ALL_RIGHT,
};
// Keys that the choices in the caption texts carry. The texts and these numbers have to agree.
enum Answer : s32 { ANSWER_QUIZ = 10, ANSWER_RIGHT = 11, ANSWER_LOGOUT = 99 };

constexpr s32 QUESTIONS = 11, QUESTIONS_ASKED = 3;

// A state that puts something to her is followed by one that hears the answer; _sessionTask lets
// the caption finish in between.
enum SessionState : s32 {
    SESSION_BEGINS,
    SESSION_SHOWS_MENU,
    SESSION_HEARS_MENU,
    SESSION_LOGS_OUT,
    SESSION_ENDS,
    SESSION_ASKS,
    SESSION_HEARS_ANSWER,
    SESSION_COMPLETES,
};

// Cleared whenever she chooses the quiz from the menu, so each attempt starts with no question
// asked.
struct Quiz {
    bool isAsked[QUESTIONS];
    s32 asked, right;
};
Quiz _gQuiz;

/// False without such a text.
bool _say(s32 caption) {
    capRunCommand(caption, CAP_PLAYBACK_IN_PLACE);
    // A text that exists makes the captions busy at once, so being idle here means that there was
    // none.
    return capIsBusy();
}

SessionState _begin(const Task* task) {
    constexpr s32 CARDS[] = {INVENTORY_COLLECTION_ID_STILLERS_CARD, INVENTORY_COLLECTION_ID_HASKELS_CARD};
    // The second argument has to be the keypad's fade; this lets the picture come back from the
    // dark.
    static_cast<ScreenFade*>(task->spawnArg2.pointer)->phase = SCREEN_FADE_RETURNING;
    // Seeded by the time, so the questions differ from one visit to the next.
    Vantic_Srand(static_cast<u32>(gDisplayState.gameTick));
    playerActorSetScriptedControl(0);
    scriptUseCaptionFile(scriptFileAndLetters(1, 832, 0));
    const bool hasTexts = gCapFile;
    for (const s32 card : CARDS) {
        // Both cards are marked, whether she has them or not; _showMenu asks separately for the
        // one it needs.
        itemSetIdentified(card, 1);
    }
    evsStartScript(_gLoginScript, EVENT_SCRIPT_HUD_KEEP);
    // The login script runs in either case, and the next step waits for it. Without a caption file
    // there is no menu, so she is logged out right after it.
    return hasTexts ? SESSION_SHOWS_MENU : SESSION_LOGS_OUT;
}

SessionState _showMenu() {
    const bool hasCard = inventoryHasCollectedBit(INVENTORY_COLLECTION_ID_STILLERS_CARD);
    // Without a menu text she could choose nothing and would be stuck here, so that leads to the
    // logout as well.
    return _say(hasCard ? CAPTION_MENU_WITH_CARD : CAPTION_MENU) ? SESSION_HEARS_MENU : SESSION_LOGS_OUT;
}

SessionState _hearMenu() {
    // The key can be read because _sessionTask comes here only after the menu has closed. Keys
    // other than these two show a page and return to the menu.
    switch (capGetVariantKey()) {
    case ANSWER_LOGOUT:
        _say(CAPTION_LOGOUT);
        return SESSION_LOGS_OUT;
    case ANSWER_QUIZ:
        _gQuiz = {};
        _say(CAPTION_QUIZ);
        return SESSION_ASKS;
    default:
        _say(CAPTION_PAGE);
        return SESSION_SHOWS_MENU;
    }
}

SessionState _ask() {
    s32 question;
    do {
        // Scales 15 random bits to 0 to 10: 16384 * 11 >> 15 is 5.
        question = (Vantic_Rand() & 0x7FFF) * QUESTIONS >> 15;
    } while (_gQuiz.isAsked[question]);
    _gQuiz.isAsked[question] = true;
    _say(CAPTION_FIRST_QUESTION + question);
    return SESSION_HEARS_ANSWER;
}

SessionState _hearAnswer() {
    // A right answer adds 1, any other 0.
    _gQuiz.right += capGetVariantKey() == ANSWER_RIGHT;
    if (++_gQuiz.asked != QUESTIONS_ASKED) {
        return SESSION_ASKS;
    }
    if (_gQuiz.right == QUESTIONS_ASKED) {
        _say(CAPTION_ALL_RIGHT);
        return SESSION_COMPLETES;
    }
    // Zero to two right answers choose the text of the result. The menu follows, where she may try
    // again.
    capStartSequenceSlot(CAPTION_RESULT, CAP_PLAYBACK_IN_PLACE, _gQuiz.right);
    return SESSION_SHOWS_MENU;
}

SessionState _step(Task* task) {
    switch (task->state) {
    case SESSION_BEGINS:
        return _begin(task);
    case SESSION_SHOWS_MENU:
        return _showMenu();
    case SESSION_HEARS_MENU:
        return _hearMenu();
    case SESSION_ASKS:
        return _ask();
    case SESSION_HEARS_ANSWER:
        return _hearAnswer();
    case SESSION_LOGS_OUT:
        // SESSION_ENDS then waits until this script is over.
        evsStartScript(_gLogoutScript, EVENT_SCRIPT_HUD_HIDE_RESTORE);
        return SESSION_ENDS;
    default:
        return SESSION_ENDS;
    }
}

void _sessionTask(Task* task) {
    // Each step starts at most captions and a script, and the next step waits here for both. That
    // is why the steps can set the next state at once.
    if (capIsBusy() || evsIsScriptRunning()) {
        return;
    }
    if (task->state == SESSION_ENDS || task->state == SESSION_COMPLETES) {
        // The captions are reset before _complete, whose script loads a caption file of its own.
        capReset();
        if (task->state == SESSION_COMPLETES) {
            _complete();
        }
        taskKill(task);
        return;
    }
    gGameSession->eventState = 1; // the script before has ended its own
    // Takes one step a frame at most; the steps only return the next state and leave it to this
    // line to store it.
    task->state = _step(task);
}

} // namespace

// The keypad spawns the session by its row number, 1, so the rows have to keep their order.
TaskDesc gActor143000TerminalTasks[] = {
    taskRow(TASK_PRIORITY_PROP, taskKill), // the room's placement, which brings the file
    taskRow(TASK_PRIORITY_CONTROLLER, _sessionTask),
    TASK_ROW_END,
};
