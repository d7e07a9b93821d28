// The office's scenes, and what they call: words type themselves, one view melts into the next, a laptop lies
// on the desk, and a file in her hand. What happens in them is told by the disc.
#include "gameplay/doors/leave_room.h"
#include "gameplay/heroine/heroine_clips.h"
#include "gameplay/items/starter_inventory.h"
#include "gameplay/scripts/script_rows.h"
#include "main/disc/cdqueue.h"
#include "main/disc/stream.h"
#include "main/frame/display.h"
#include "main/frame/ordering_tables.h"
#include "main/models/coord.h"
#include "main/models/tmd.h"
#include "main/tasks/session.h"
#include "main/tasks/task.h"
#include "main/tasks/task_children.h"
#include "main/tasks/task_rows.h"
#include "main/text/text_fonts.h"
#include "port/assets/asset_rows.h"
#include "rooms/kit/panels/crossfade.h"
#include "rooms/kit/things/scenery.h"
#include "shared/figures/figure.h"
#include "shared/figures/person_parts.h"
#include "shared/kit/attach.h"
#include "shared/scene/room_child.h"
#include "stages/meridane/meridane_areas.h"
#include "stages/meridane/rooms/brin_r18/brin_r18.h"
#include "stages/meridane/scene_records.h"
#include "stages/meridane/stage_key_items.h"
#include "vantic/libgpu.h"
#include "vantic/libgte.h"

#include <string_view>

// The DISC macros below take their module and room from these two names.
#define DISC_MODULE "brin_r18"
#define DISC_ROOM "BrinR18"

namespace {

// --- What the disc tells of places, commands and clips

DISC_RECORD(ActorTransform, BriefingPlayerPlacement);

DISC_RECORD(AnimationPlayRequest, PlayerBaseClip1Request);
DISC_RECORD(AnimationPlayRequest, PlayerBriefingClip48Request);
DISC_RECORD(AnimationPlayRequest, PlayerBriefingClip49Request);
DISC_RECORD(AnimationPlayRequest, PlayerBriefingClip50Request);
DISC_RECORD(AnimationPlayRequest, PlayerBriefingClip51Request);
DISC_RECORD(AnimationPlayRequest, PlayerBriefingClip52Request);
DISC_RECORD(AnimationPlayRequest, PlayerBriefingClip53Request);
DISC_RECORD(AnimationPlayRequest, PlayerBriefingClip54Request);
DISC_RECORD(AnimationPlayRequest, PlayerBriefingClip55Request);
DISC_RECORD(AnimationPlayRequest, PlayerBriefingClip56Request);
DISC_RECORD(AnimationPlayRequest, PlayerBriefingClip57Request);

DISC_RECORD(AnimationPlayRequest, CorveyResetClip1Request);
DISC_RECORD(AnimationPlayRequest, CorveyIntroClip1Request);
DISC_RECORD(AnimationPlayRequest, CorveyBriefingClip2Request);
DISC_RECORD(AnimationPlayRequest, CorveyBriefingClip3Request);
DISC_RECORD(AnimationPlayRequest, CorveyBriefingClip4Request);
DISC_RECORD(AnimationPlayRequest, CorveyBriefingClip5Request);
DISC_RECORD(AnimationPlayRequest, CorveyBriefingClip6Request);
DISC_RECORD(AnimationPlayRequest, CorveyBriefingClip7Request);
DISC_RECORD(AnimationPlayRequest, CorveyBriefingClip8Request);
DISC_RECORD(AnimationPlayRequest, CorveyBriefingClip9Request);
DISC_RECORD(AnimationPlayRequest, CorveyReminderClip10Request);
DISC_RECORD(ActorCommand, CorveyShowFirstHeldModelCommand);
DISC_RECORD(ActorCommand, CorveyHideFirstHeldModelCommand);
DISC_RECORD(ActorCommand, CorveyShowSecondHeldModelCommand);
DISC_RECORD(ActorCommand, CorveyHideSecondHeldModelCommand);

DISC_RECORD(AnimationPlayRequest, OrskResetClip1Request);
DISC_RECORD(AnimationPlayRequest, OrskIntroClip1Request);
DISC_RECORD(AnimationPlayRequest, OrskBriefingClip2Request);
DISC_RECORD(AnimationPlayRequest, OrskBriefingClip3Request);
DISC_RECORD(AnimationPlayRequest, OrskBriefingClip4Request);
DISC_RECORD(AnimationPlayRequest, OrskBriefingClip5Request);
DISC_RECORD(AnimationPlayRequest, OrskBriefingClip6Request);
DISC_RECORD(AnimationPlayRequest, OrskBriefingClip7Request);
DISC_RECORD(AnimationPlayRequest, OrskReminderClip8Request);

// --- Her clips in them, which follow those that she has anyway: from 48 on

CLIP_LIST(_gBriefingPlayerClips, "brin_r18", KESRA_PARTS, //
          _gBrinR18PlayerBriefingAnim01Clip, _gBrinR18PlayerBriefingAnim02Clip,
          _gBrinR18PlayerBriefingAnim03Clip, _gBrinR18PlayerBriefingAnim04Clip,
          _gBrinR18PlayerBriefingAnim05Clip, _gBrinR18PlayerBriefingAnim06Clip,
          _gBrinR18PlayerBriefingAnim07Clip, _gBrinR18PlayerBriefingAnim08Clip,
          _gBrinR18PlayerBriefingAnim09Clip, _gBrinR18PlayerBriefingAnim10Clip);
// The list of clips is handed over whole, so there is no count to keep in step by hand, as there
// is in the car park.
AnimationBankCopyRequest _gPlayerBriefingBankCopyRequest = scriptClipBank(_gBriefingPlayerClips);
DISC_TABLE(PlayerBriefingBankCopyRequest);

// --- The file and the laptop: in her hand, and on the desk

CY_MODEL("actor_213000", _gBrinR18BriefingFile, 1);
CY_MODEL("actor_213000", _gBrinR18Laptop, 1);

// The numbers are rows of _gHeldModelTasks and also what the scripts pass: 0 for the file, 1 for
// the laptop. HELD_MODELS is the bound for the checks below and has to stay last.
enum HeldModel : s32 { HELD_FILE, HELD_LAPTOP, HELD_MODELS };

// Each has a function of its own, by which it is found.
void _fileTask(Task* task) {
    attachedPartStay(task);
}
void _laptopTask(Task* task) {
    attachedPartStay(task);
}
TaskDesc _gHeldModelTasks[] = {
    taskRowWithModel(TASK_PRIORITY_PROP, _fileTask, &_gBrinR18BriefingFile),
    taskRowWithModel(TASK_PRIORITY_PROP, _laptopTask, &_gBrinR18Laptop),
    TASK_ROW_END,
};

// Looks only among the children of the player's task. The model has to be a valid row, which both
// callers check first.
Task* _heldModel(s32 model) {
    return taskChild(gameGetTaskSlot(GAME_TASK_SLOT_PLAYER), _gHeldModelTasks[model].callback);
}

// A number out of range, or a model she already holds, is passed over. So a script that runs this
// twice does not put two files in her hand.
void _spawnAttachedModel(s32 model) {
    if (model >= 0 && model < HELD_MODELS && !_heldModel(model)) {
        attachPart(gameGetTaskSlot(GAME_TASK_SLOT_PLAYER), _gHeldModelTasks,
                   {.row = static_cast<u8>(model),
                    .joint = PERSON_RIGHT_HAND,
                    .depth = 0,
                    .hasOwnTextures = true,
                    .isShown = true});
    }
}

// The range is checked before the search, because _heldModel uses the number as an index. Nothing
// happens if she holds no such model: a skip may come before the script has given it to her.
void _killAttachedModel(s32 model) {
    Task* const held = model >= 0 && model < HELD_MODELS ? _heldModel(model) : nullptr;
    if (held) {
        taskKill(held);
    }
}

void _placedLaptopTask(Task* task) {
    constexpr RoomScenery ON_DESK = {.place = {-5270, -730, 2960, 0}, .hiddenIn = 0, .isLit = false};
    constexpr SVECTOR LIES = {1706, -3982, -819, 0};
    constexpr s8 BEFORE_THE_DESK = -8;
    // Has to be read before sceneryRun, which may move the state on; read after it, the first run
    // could be missed.
    const bool isNew = task->state == 0;
    sceneryRun(task, ON_DESK);
    if (isNew) {
        // Done once, after sceneryRun has had its first run with the model. A full turn is 4096,
        // so the angles are about 150, -350 and -72 degrees; -350 is the same as 10.
        RotMatrixZYX(&LIES, &task->extra.tmd->coords[0].coord);
        // Moves the laptop eight entries forward in the ordering table, so that it is drawn over
        // the desk it lies on.
        task->extra.tmd->otOffset = BEFORE_THE_DESK;
    }
}
TaskDesc _gPlacedLaptopTaskDesc = taskRowWithModel(TASK_PRIORITY_PROP, _placedLaptopTask, &_gBrinR18Laptop);

void _killPlacedProp() {
    if (Task* const laptop = roomChild(_placedLaptopTask)) {
        taskKill(laptop);
    }
}
// Removes a former laptop first, so there is never a second one on the desk, however often the
// scripts call this.
void _spawnPlacedProp() {
    _killPlacedProp();
    roomChildSpawn(_gPlacedLaptopTaskDesc, 0, 0);
}

// --- Typed words on a dark box

struct TypedWords {
    // One byte for each letter, each new line and the end mark. The words below need 17 + 1 + 17 +
    // 1 = 36. More than 60 would not compile, since the array is filled at compile time.
    u8 glyphs[60];
};
// Turns the words into glyph numbers, each letter into its place in the list of caption
// characters. 254 and 255 are kept for a new line and the end.
consteval TypedWords _typed(std::string_view words) {
    constexpr u8 NEW_LINE = 254, END = 255;
    TypedWords typed = {};
    u8* glyph = typed.glyphs;
    for (const char letter : words) {
        // A letter that the list lacks gives npos, which becomes 255 as a u8. That is the end
        // mark, so the words would stop there: use only letters from the list.
        const size_t number = std::string_view(TEXT_CAPTION_CHARACTERS).find(letter);
        *glyph++ = letter == '\n' ? NEW_LINE : static_cast<u8>(number);
    }
    *glyph = END;
    return typed;
}
constinit TypedWords _gBriefingCaptionScript = _typed("Brin headquarters\nThe morning after");
constinit TextStream _gBriefingCaptionStream = {
    .x = -150,
    .y = -90,
    .tpageX = 704,
    .tpageY = 48,
    .clutX = 16,
    .clutY = 260,
    .charDelay = 1,
    .cursor = 0,
    .chars = _gBriefingCaptionScript.glyphs,
    .glyphs = gTextCaptionGlyphCells,
    .lineHeight = 13,
    .delayReload = 45,
    .boxWidth = 216,
    .boxHeight = 29,
};

void _drawBox(const TextStream& words) {
    constexpr s32 BEHIND_WORDS = 5, HALF = 0;
    constexpr s16 MARGIN = 3;
    TILE* const box = allocPrim<TILE>();
    SetTile(box);
    SetSemiTrans(box, 1);
    box->r0 = box->g0 = box->b0 = 0;
    // The words begin at -150, -90, so the box begins at -153, -93. It is 215 wide and 28 high,
    // one less each way than the stream says.
    box->x0 = static_cast<s16>(words.x - MARGIN);
    box->y0 = static_cast<s16>(words.y - MARGIN);
    box->w = static_cast<s16>(words.boxWidth - 1);
    box->h = static_cast<s16>(words.boxHeight - 1);
    addPrim(otEntry(BEHIND_WORDS), box);
    DR_TPAGE* const setting = allocPrim<DR_TPAGE>();
    // Mode 0 mixes half of the picture with half of the box. The box is black, so a brightness of
    // 200 behind it becomes 100.
    SetDrawTPage(setting, 1, 0, GetTPage(0, HALF, 0, 0));
    // Added after the box though it has to work before it: addPrim puts a primitive in front of
    // those already in the entry, so the last one added is drawn first. The other way round, the
    // box would be mixed by whatever mode was set before.
    addPrim(otEntry(BEHIND_WORDS), setting);
}

/// They go with their scene, also in the midst of a line. state: how far they are; killCountdown: frames to
/// the next letter.
void _typedWordsTask(Task* task) {
    TextStream& words = _gBriefingCaptionStream;
    // The stream wants a byte and the task's state is wider, so a copy goes in. The state itself
    // keeps the old phase until the end of this run, for the comparison below.
    u8 phase = static_cast<u8>(task->state);
    // The event is asked first, so once the scene is over or skipped the words are not drawn
    // again. A result of 1 ends the task as well.
    if (!gGameSession->eventState || textDrawStream(&words, &phase, &task->killCountdown, 0) == 1) {
        taskKill(task);
        return;
    }
    constexpr u8 SHOWN = 1;
    // The phase has to be 1 both before and after the drawing. In the run that enters or leaves
    // it, the box is left out.
    if (task->state == SHOWN && phase == SHOWN) {
        _drawBox(words);
    }
    task->state = phase;
}
TaskDesc _gTypedWordsTaskDesc = taskRow(TASK_PRIORITY_PROP, _typedWordsTask);

void _spawnBriefingCaption() {
    roomChildSpawn(_gTypedWordsTaskDesc, 0, 0);
}

// --- What else the scripts call

constexpr Crossfade _gToDesk = {.right = {640, 256}, .view = 2};
// The task's function takes no setting, so this small one ties the crossfade to the view of the
// desk.
TaskDesc _gCrossfadeTaskDesc = taskRow(TASK_PRIORITY_PROP, [](Task* task) { crossfadeRun(task, _gToDesk); });

void _startBackdropCrossfade() {
    roomChildSpawn(_gCrossfadeTaskDesc, 0, 0);
}

// The first call of the intro. It marks the view as dirty and selects the streamed scene; command
// 2 then pauses the script until the view is ready, and only command 4 enqueues the playback.
void _prepareBriefingScene() {
    constexpr s32 GROUP = 1, STREAM = 30, PART = 11;
    gGameSession->viewDirty = 1;
    cdCmdSelectScene(GROUP, STREAM, PART);
    cdCmdStageSceneAudioStart();
}

/// The script waits until the view's picture has been there for a frame.
void _releaseScriptTask(Task*) {
    // The pause holds while viewReady is 1 and ends with any other value. The task does not end
    // itself, so a later pause may find it still there.
    if (gGameSession->viewReady != 1) {
        gEvsPlaybackPaused = 0;
    }
}
TaskDesc _gReleaseScriptTaskDesc = taskRow(TASK_PRIORITY_PROP, _releaseScriptTask);

void _startSceneScriptPause() {
    // The pause is set only if there is a task to end it: one that is still there, or a new one.
    // If neither can be had, the script goes on without a pause, for nothing else here would
    // release it.
    if (roomChild(_releaseScriptTask) || roomChildSpawn(_gReleaseScriptTaskDesc, 0, 0)) {
        gEvsPlaybackPaused = 1;
    }
}

// Scripts pass a signed number, and the display keeps it as a byte: -1 is stored as 255.
void _setOrderingDepthShift(s8 shift) {
    gDisplayState.otDepthShift = static_cast<u8>(shift);
}

// Carries a choice from the play functions to the script's call, which passes no argument: 0 for
// the first menu, 1 when it comes again after a reminder.
s32 _gRetainKeyItemMenuState;
void _openKeyItemMenu() {
    meridaneStageOpenKeyItemMenu(0, _gRetainKeyItemMenuState);
}

void _reloadParkingWithStarterLoadout() {
    // She gets her things before the room is left. The full departure and the skipped one both end
    // here, so she arrives with the same loadout either way.
    inventoryInitializeStarterLoadout();
    roomLeave({.roomState = 3, .area = area::BrinParking, .stage = STAGE_MERIDANE, .warp = 3});
}

// --- The scripts

DISC_SCRIPT(IntroScript, 56, //
            {0, _prepareBriefingScene}, {2, _startSceneScriptPause}, {4, cdCmdEnqueueScenePlayback},
            {7, _spawnPlacedProp}, {8, &_gPlayerBriefingBankCopyRequest}, {9, &_gPlayerBaseClip1Request},
            {15, _spawnBriefingCaption}, {17, _startBackdropCrossfade}, {23, &_gBriefingPlayerPlacement},
            {28, &_gPlayerBriefingClip48Request}, {29, &_gCorveyIntroClip1Request},
            {30, &_gOrskIntroClip1Request}, {31, streamFinishScene}, {37, &_gPlayerBriefingClip49Request},
            {39, &_gCorveyBriefingClip2Request}, {41, &_gCorveyBriefingClip3Request},
            {46, &_gCorveyShowFirstHeldModelCommand}, {51, &_gCorveyHideFirstHeldModelCommand},
            {52, &_gCorveyResetClip1Request}, {53, &_gOrskResetClip1Request});
// Stops the streamed scene and hides the model that command 46 may have shown. The typed words
// need no command, as they go when the event ends.
DISC_SCRIPT(SkipIntroScript, 8, //
            {2, cdCmdCancelScene}, {3, &_gCorveyHideFirstHeldModelCommand});

// The laptop has been on the desk since the intro: command 6 takes it away, and 13 puts it back.
DISC_SCRIPT(PlacePropScript, 16, //
            {0, &_gBriefingPlayerPlacement}, {1, &_gPlayerBriefingBankCopyRequest},
            {2, &_gPlayerBaseClip1Request}, {6, _killPlacedProp}, {13, _spawnPlacedProp});
// Leaves one laptop on the desk, no matter whether the skip came before command 6, after 13 or
// between them.
DISC_SCRIPT(SkipPlacePropScript, 7, //
            {2, _killPlacedProp}, {3, _spawnPlacedProp});

// What she is given in command 1 is taken from her in 32. The laptop leaves the desk in 27, right
// after Corvey's second model is shown in 26.
DISC_SCRIPT(FirstHeldModelScript, 37, //
            {1, _spawnAttachedModel}, {2, &_gBriefingPlayerPlacement}, {3, &_gPlayerBriefingBankCopyRequest},
            {7, &_gPlayerBriefingClip50Request}, {8, &_gCorveyResetClip1Request},
            {9, &_gOrskResetClip1Request}, {14, &_gPlayerBriefingClip51Request},
            {15, &_gCorveyBriefingClip4Request}, {16, &_gOrskBriefingClip2Request},
            {18, &_gCorveyBriefingClip5Request}, {20, &_gPlayerBriefingClip52Request},
            {22, &_gPlayerBriefingClip53Request}, {23, &_gCorveyBriefingClip6Request},
            {24, &_gOrskBriefingClip3Request}, {26, &_gCorveyShowSecondHeldModelCommand},
            {27, _killPlacedProp}, {32, _killAttachedModel}, {33, &_gCorveyHideSecondHeldModelCommand},
            {34, &_gCorveyResetClip1Request}, {35, &_gOrskResetClip1Request});
// Brings about what the full scene ends with: an empty desk and nothing in her hand or in
// Corvey's. Each kill passes over what is not there, so it does not matter how far the scene had
// come.
DISC_SCRIPT(SkipFirstHeldModelScript, 8, //
            {2, _killPlacedProp}, {3, _killAttachedModel}, {4, &_gCorveyHideSecondHeldModelCommand});

// Ends in the menu. From then on _goOn waits until the room is quiet again before it asks for the
// map.
DISC_SCRIPT(OpenKeyItemsScript, 16, //
            {1, &_gPlayerBriefingBankCopyRequest}, {2, &_gBriefingPlayerPlacement},
            {6, &_gPlayerBriefingClip57Request}, {7, &_gCorveyResetClip1Request},
            {8, &_gOrskResetClip1Request}, {11, _openKeyItemMenu});
// Opens the same menu, but not before command 15, behind the reminder clips of both men.
DISC_SCRIPT(SaltreachMapReminderScript, 20, //
            {1, &_gPlayerBriefingBankCopyRequest}, {2, &_gBriefingPlayerPlacement},
            {6, &_gPlayerBriefingBankCopyRequest}, {7, &_gPlayerBriefingClip57Request},
            {8, &_gCorveyReminderClip10Request}, {9, &_gOrskReminderClip8Request}, {15, _openKeyItemMenu});

// The depth shift is set in 12 and 16 for the scene and once more in 38, right before the room is
// left. Her model is spawned in 2 and killed in 34.
DISC_SCRIPT(DepartureScript, 41, //
            {2, _spawnAttachedModel}, {3, &_gBriefingPlayerPlacement}, {4, &_gPlayerBriefingBankCopyRequest},
            {5, &_gPlayerBriefingClip54Request}, {9, &_gCorveyResetClip1Request},
            {10, &_gOrskResetClip1Request}, {12, _setOrderingDepthShift}, {16, _setOrderingDepthShift},
            {17, &_gPlayerBriefingClip55Request}, {18, &_gCorveyBriefingClip7Request},
            {19, &_gOrskBriefingClip4Request}, {21, &_gOrskBriefingClip5Request},
            {23, &_gCorveyBriefingClip8Request}, {25, &_gOrskBriefingClip6Request},
            {27, &_gPlayerBriefingClip56Request}, {28, &_gCorveyBriefingClip9Request},
            {29, &_gOrskBriefingClip7Request}, {34, _killAttachedModel}, {35, &_gCorveyResetClip1Request},
            {36, &_gOrskResetClip1Request}, {38, _setOrderingDepthShift},
            {39, _reloadParkingWithStarterLoadout});
// Takes nothing from her hand, since the room is left at once. The depth shift has to be set
// first: it belongs to the display, not to the room, and would go along to the car park.
DISC_SCRIPT(SkipDepartureScript, 3, //
            {0, _setOrderingDepthShift}, {1, _reloadParkingWithStarterLoadout});

} // namespace

void office::playIntro() {
    evsStartScriptWithSkip(_gIntroScript, EVENT_SCRIPT_HUD_HIDE_RESTORE, _gSkipIntroScript);
}
void office::playLaptop() {
    evsStartScriptWithSkip(_gPlacePropScript, EVENT_SCRIPT_HUD_HIDE_RESTORE, _gSkipPlacePropScript);
}
void office::playFile() {
    // The file is the last scene before the first menu, so the state is cleared here and not in
    // playReading.
    _gRetainKeyItemMenuState = 0;
    evsStartScriptWithSkip(_gFirstHeldModelScript, EVENT_SCRIPT_HUD_HIDE_RESTORE, _gSkipFirstHeldModelScript);
}
// Has no script for a skip, and neither has the reminder: both lead to the menu, and without it
// she could not choose the map that lets her leave.
void office::playReading() {
    evsStartScript(_gOpenKeyItemsScript, EVENT_SCRIPT_HUD_HIDE_RESTORE);
}
void office::playReminder() {
    // Set before the script starts, because its command 15 reads it when it opens the menu.
    _gRetainKeyItemMenuState = 1;
    evsStartScript(_gSaltreachMapReminderScript, EVENT_SCRIPT_HUD_HIDE_RESTORE);
}
// Both scripts end by leaving the room, so skipping shortens the scene but does not change where
// she goes.
void office::playDeparture() {
    evsStartScriptWithSkip(_gDepartureScript, EVENT_SCRIPT_HUD_HIDE_RESTORE, _gSkipDepartureScript);
}
