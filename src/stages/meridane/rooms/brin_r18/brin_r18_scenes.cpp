// The office's scenes, and what they call: words type themselves, one view melts into the next, a laptop lies
// on the desk, and a file in her hand. What happens in them is told by the disc.
#include "gameplay/doors/leave_room.h"
#include "gameplay/items/starter_inventory.h"
#include "gameplay/scripts/script_rows.h"
#include "main/disc/cdqueue.h"
#include "main/disc/stream.h"
#include "main/frame/display.h"
#include "main/models/coord.h"
#include "main/models/tmd.h"
#include "main/tasks/session.h"
#include "main/tasks/task.h"
#include "main/tasks/task_children.h"
#include "main/tasks/task_rows.h"
#include "main/text/text_fonts.h"
#include "port/assets/asset_rows.h"
#include "rooms/kit/panels/crossfade.h"
#include "rooms/kit/scenes/disc_script.h"
#include "rooms/kit/things/scenery.h"
#include "shared/figures/figure.h"
#include "shared/kit/attach.h"
#include "shared/scene/room_child.h"
#include "stages/meridane/meridane_areas.h"
#include "stages/meridane/rooms/brin_r18/brin_r18.h"
#include "stages/meridane/stage_key_items.h"
#include "vantic/libgpu.h"
#include "vantic/libgte.h"

#include <string_view>

namespace {

// --- What the disc tells of places, commands and clips

#define OFFICE(Record, name) ROOM_TABLE_OF("brin_r18", Record, name)

OFFICE(ActorTransform, _gBrinR18BriefingPlayerPlacement);

OFFICE(AnimationPlayRequest, _gBrinR18PlayerBaseClip1Request);
OFFICE(AnimationPlayRequest, _gBrinR18PlayerBriefingClip48Request);
OFFICE(AnimationPlayRequest, _gBrinR18PlayerBriefingClip49Request);
OFFICE(AnimationPlayRequest, _gBrinR18PlayerBriefingClip50Request);
OFFICE(AnimationPlayRequest, _gBrinR18PlayerBriefingClip51Request);
OFFICE(AnimationPlayRequest, _gBrinR18PlayerBriefingClip52Request);
OFFICE(AnimationPlayRequest, _gBrinR18PlayerBriefingClip53Request);
OFFICE(AnimationPlayRequest, _gBrinR18PlayerBriefingClip54Request);
OFFICE(AnimationPlayRequest, _gBrinR18PlayerBriefingClip55Request);
OFFICE(AnimationPlayRequest, _gBrinR18PlayerBriefingClip56Request);
OFFICE(AnimationPlayRequest, _gBrinR18PlayerBriefingClip57Request);

OFFICE(AnimationPlayRequest, _gBrinR18CorveyResetClip1Request);
OFFICE(AnimationPlayRequest, _gBrinR18CorveyIntroClip1Request);
OFFICE(AnimationPlayRequest, _gBrinR18CorveyBriefingClip2Request);
OFFICE(AnimationPlayRequest, _gBrinR18CorveyBriefingClip3Request);
OFFICE(AnimationPlayRequest, _gBrinR18CorveyBriefingClip4Request);
OFFICE(AnimationPlayRequest, _gBrinR18CorveyBriefingClip5Request);
OFFICE(AnimationPlayRequest, _gBrinR18CorveyBriefingClip6Request);
OFFICE(AnimationPlayRequest, _gBrinR18CorveyBriefingClip7Request);
OFFICE(AnimationPlayRequest, _gBrinR18CorveyBriefingClip8Request);
OFFICE(AnimationPlayRequest, _gBrinR18CorveyBriefingClip9Request);
OFFICE(AnimationPlayRequest, _gBrinR18CorveyReminderClip10Request);
OFFICE(ActorCommand, _gBrinR18CorveyShowFirstHeldModelCommand);
OFFICE(ActorCommand, _gBrinR18CorveyHideFirstHeldModelCommand);
OFFICE(ActorCommand, _gBrinR18CorveyShowSecondHeldModelCommand);
OFFICE(ActorCommand, _gBrinR18CorveyHideSecondHeldModelCommand);

OFFICE(AnimationPlayRequest, _gBrinR18OrskResetClip1Request);
OFFICE(AnimationPlayRequest, _gBrinR18OrskIntroClip1Request);
OFFICE(AnimationPlayRequest, _gBrinR18OrskBriefingClip2Request);
OFFICE(AnimationPlayRequest, _gBrinR18OrskBriefingClip3Request);
OFFICE(AnimationPlayRequest, _gBrinR18OrskBriefingClip4Request);
OFFICE(AnimationPlayRequest, _gBrinR18OrskBriefingClip5Request);
OFFICE(AnimationPlayRequest, _gBrinR18OrskBriefingClip6Request);
OFFICE(AnimationPlayRequest, _gBrinR18OrskBriefingClip7Request);
OFFICE(AnimationPlayRequest, _gBrinR18OrskReminderClip8Request);

// --- Her clips in them, which follow those that she has anyway: from 48 on

CLIP_LIST(_gBriefingPlayerClips, "brin_r18", 19, //
          _gBrinR18PlayerBriefingAnim01Clip, _gBrinR18PlayerBriefingAnim02Clip,
          _gBrinR18PlayerBriefingAnim03Clip, _gBrinR18PlayerBriefingAnim04Clip,
          _gBrinR18PlayerBriefingAnim05Clip, _gBrinR18PlayerBriefingAnim06Clip,
          _gBrinR18PlayerBriefingAnim07Clip, _gBrinR18PlayerBriefingAnim08Clip,
          _gBrinR18PlayerBriefingAnim09Clip, _gBrinR18PlayerBriefingAnim10Clip);
AnimationBankCopyRequest _gBrinR18PlayerBriefingBankCopyRequest = scriptClipBank(_gBriefingPlayerClips);
ROOM_TABLE("brin_r18", _gBrinR18PlayerBriefingBankCopyRequest);

// --- The file and the laptop: in her hand, and on the desk

CY_MODEL("actor_213000", _gBrinR18BriefingFile, 1);
CY_MODEL("actor_213000", _gBrinR18Laptop, 1);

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

Task* _heldModel(s32 model) {
    return taskChild(gameGetTaskSlot(GAME_TASK_SLOT_PLAYER), _gHeldModelTasks[model].callback);
}

void _brinR18SpawnAttachedModel(s32 model) {
    constexpr u8 HAND = 8;
    if (model >= 0 && model < HELD_MODELS && !_heldModel(model)) {
        attachPart(gameGetTaskSlot(GAME_TASK_SLOT_PLAYER), _gHeldModelTasks,
                   {.row = static_cast<u8>(model),
                    .joint = HAND,
                    .depth = 0,
                    .hasOwnTextures = true,
                    .isShown = true});
    }
}

void _brinR18KillAttachedModel(s32 model) {
    Task* const held = model >= 0 && model < HELD_MODELS ? _heldModel(model) : nullptr;
    if (held) {
        taskKill(held);
    }
}

void _placedLaptopTask(Task* task) {
    constexpr RoomScenery ON_DESK = {.place = {-5270, -730, 2960, 0}, .hiddenIn = 0, .isLit = false};
    constexpr SVECTOR LIES = {1706, -3982, -819, 0};
    constexpr s8 BEFORE_THE_DESK = -8;
    const bool isNew = task->state == 0;
    sceneryRun(task, ON_DESK);
    if (isNew) {
        RotMatrixZYX(&LIES, &task->extra.tmd->coords[0].coord);
        task->extra.tmd->otOffset = BEFORE_THE_DESK;
    }
}
TaskDesc _gPlacedLaptopTaskDesc = taskRowWithModel(TASK_PRIORITY_PROP, _placedLaptopTask, &_gBrinR18Laptop);

void _brinR18KillPlacedProp() {
    if (Task* const laptop = roomChild(_placedLaptopTask)) {
        taskKill(laptop);
    }
}
void _brinR18SpawnPlacedProp() {
    _brinR18KillPlacedProp();
    roomChildSpawn(_gPlacedLaptopTaskDesc, 0, 0);
}

// --- Typed words on a dark box

struct TypedWords {
    u8 glyphs[60];
};
consteval TypedWords _typed(std::string_view words) {
    constexpr u8 NEW_LINE = 254, END = 255;
    TypedWords typed = {};
    u8* glyph = typed.glyphs;
    for (const char letter : words) {
        const size_t number = std::string_view(TEXT_CAPTION_CHARACTERS).find(letter);
        *glyph++ = letter == '\n' ? NEW_LINE : static_cast<u8>(number);
    }
    *glyph = END;
    return typed;
}
constinit TypedWords _gBrinR18BriefingCaptionScript = _typed("Brin headquarters\nThe morning after");
constinit TextStream _gBrinR18BriefingCaptionStream = {
    .x = -150,
    .y = -90,
    .tpageX = 704,
    .tpageY = 48,
    .clutX = 16,
    .clutY = 260,
    .charDelay = 1,
    .cursor = 0,
    .chars = _gBrinR18BriefingCaptionScript.glyphs,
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
    box->x0 = static_cast<s16>(words.x - MARGIN);
    box->y0 = static_cast<s16>(words.y - MARGIN);
    box->w = static_cast<s16>(words.boxWidth - 1);
    box->h = static_cast<s16>(words.boxHeight - 1);
    addPrim(otEntry(BEHIND_WORDS), box);
    DR_TPAGE* const setting = allocPrim<DR_TPAGE>();
    SetDrawTPage(setting, 1, 0, GetTPage(0, HALF, 0, 0));
    addPrim(otEntry(BEHIND_WORDS), setting);
}

/// They go with their scene, also in the midst of a line. state: how far they are; killCountdown: frames to
/// the next letter.
void _typedWordsTask(Task* task) {
    TextStream& words = _gBrinR18BriefingCaptionStream;
    u8 phase = static_cast<u8>(task->state);
    if (!gGameSession->eventState || textDrawStream(&words, &phase, &task->killCountdown, 0) == 1) {
        taskKill(task);
        return;
    }
    constexpr u8 SHOWN = 1;
    if (task->state == SHOWN && phase == SHOWN) {
        _drawBox(words);
    }
    task->state = phase;
}
TaskDesc _gTypedWordsTaskDesc = taskRow(TASK_PRIORITY_PROP, _typedWordsTask);

void _brinR18SpawnBriefingCaption() {
    roomChildSpawn(_gTypedWordsTaskDesc, 0, 0);
}

// --- What else the scripts call

constexpr Crossfade _gToDesk = {.right = {640, 256}, .view = 2};
TaskDesc _gCrossfadeTaskDesc = taskRow(TASK_PRIORITY_PROP, [](Task* task) { crossfadeRun(task, _gToDesk); });

void _brinR18StartBackdropCrossfade() {
    roomChildSpawn(_gCrossfadeTaskDesc, 0, 0);
}

void _brinR18PrepareBriefingScene() {
    constexpr s32 GROUP = 1, STREAM = 30, PART = 11;
    gGameSession->viewDirty = 1;
    cdCmdSelectScene(GROUP, STREAM, PART);
    cdCmdStageSceneAudioStart();
}

/// The script waits until the view's picture has been there for a frame.
void _releaseScriptTask(Task*) {
    if (gGameSession->viewReady != 1) {
        gEvsPlaybackPaused = 0;
    }
}
TaskDesc _gReleaseScriptTaskDesc = taskRow(TASK_PRIORITY_PROP, _releaseScriptTask);

void _brinR18StartSceneScriptPause() {
    if (roomChild(_releaseScriptTask) || roomChildSpawn(_gReleaseScriptTaskDesc, 0, 0)) {
        gEvsPlaybackPaused = 1;
    }
}

void _brinR18SetOrderingDepthShift(s8 shift) {
    gDisplayState.otDepthShift = static_cast<u8>(shift);
}

s32 _gRetainKeyItemMenuState;
void _brinR18OpenKeyItemMenu() {
    meridaneStageOpenKeyItemMenu(0, _gRetainKeyItemMenuState);
}

void _brinR18ReloadParkingWithStarterLoadout() {
    inventoryInitializeStarterLoadout();
    roomLeave({.roomState = 3, .area = area::BrinParking, .stage = STAGE_MERIDANE, .warp = 3});
}

// --- The scripts

ROOM_SCRIPT("brin_r18", _gBrinR18IntroScript, 56, //
            {0, _brinR18PrepareBriefingScene}, {2, _brinR18StartSceneScriptPause},
            {4, cdCmdEnqueueScenePlayback}, {7, _brinR18SpawnPlacedProp},
            {8, &_gBrinR18PlayerBriefingBankCopyRequest}, {9, &_gBrinR18PlayerBaseClip1Request},
            {15, _brinR18SpawnBriefingCaption}, {17, _brinR18StartBackdropCrossfade},
            {23, &_gBrinR18BriefingPlayerPlacement}, {28, &_gBrinR18PlayerBriefingClip48Request},
            {29, &_gBrinR18CorveyIntroClip1Request}, {30, &_gBrinR18OrskIntroClip1Request},
            {31, streamFinishScene}, {37, &_gBrinR18PlayerBriefingClip49Request},
            {39, &_gBrinR18CorveyBriefingClip2Request}, {41, &_gBrinR18CorveyBriefingClip3Request},
            {46, &_gBrinR18CorveyShowFirstHeldModelCommand}, {51, &_gBrinR18CorveyHideFirstHeldModelCommand},
            {52, &_gBrinR18CorveyResetClip1Request}, {53, &_gBrinR18OrskResetClip1Request});
ROOM_SCRIPT("brin_r18", _gBrinR18SkipIntroScript, 8, //
            {2, cdCmdCancelScene}, {3, &_gBrinR18CorveyHideFirstHeldModelCommand});

ROOM_SCRIPT("brin_r18", _gBrinR18PlacePropScript, 16, //
            {0, &_gBrinR18BriefingPlayerPlacement}, {1, &_gBrinR18PlayerBriefingBankCopyRequest},
            {2, &_gBrinR18PlayerBaseClip1Request}, {6, _brinR18KillPlacedProp},
            {13, _brinR18SpawnPlacedProp});
ROOM_SCRIPT("brin_r18", _gBrinR18SkipPlacePropScript, 7, //
            {2, _brinR18KillPlacedProp}, {3, _brinR18SpawnPlacedProp});

ROOM_SCRIPT("brin_r18", _gBrinR18FirstHeldModelScript, 37, //
            {1, _brinR18SpawnAttachedModel}, {2, &_gBrinR18BriefingPlayerPlacement},
            {3, &_gBrinR18PlayerBriefingBankCopyRequest}, {7, &_gBrinR18PlayerBriefingClip50Request},
            {8, &_gBrinR18CorveyResetClip1Request}, {9, &_gBrinR18OrskResetClip1Request},
            {14, &_gBrinR18PlayerBriefingClip51Request}, {15, &_gBrinR18CorveyBriefingClip4Request},
            {16, &_gBrinR18OrskBriefingClip2Request}, {18, &_gBrinR18CorveyBriefingClip5Request},
            {20, &_gBrinR18PlayerBriefingClip52Request}, {22, &_gBrinR18PlayerBriefingClip53Request},
            {23, &_gBrinR18CorveyBriefingClip6Request}, {24, &_gBrinR18OrskBriefingClip3Request},
            {26, &_gBrinR18CorveyShowSecondHeldModelCommand}, {27, _brinR18KillPlacedProp},
            {32, _brinR18KillAttachedModel}, {33, &_gBrinR18CorveyHideSecondHeldModelCommand},
            {34, &_gBrinR18CorveyResetClip1Request}, {35, &_gBrinR18OrskResetClip1Request});
ROOM_SCRIPT("brin_r18", _gBrinR18SkipFirstHeldModelScript, 8, //
            {2, _brinR18KillPlacedProp}, {3, _brinR18KillAttachedModel},
            {4, &_gBrinR18CorveyHideSecondHeldModelCommand});

ROOM_SCRIPT("brin_r18", _gBrinR18OpenKeyItemsScript, 16, //
            {1, &_gBrinR18PlayerBriefingBankCopyRequest}, {2, &_gBrinR18BriefingPlayerPlacement},
            {6, &_gBrinR18PlayerBriefingClip57Request}, {7, &_gBrinR18CorveyResetClip1Request},
            {8, &_gBrinR18OrskResetClip1Request}, {11, _brinR18OpenKeyItemMenu});
ROOM_SCRIPT("brin_r18", _gBrinR18SaltreachMapReminderScript, 20, //
            {1, &_gBrinR18PlayerBriefingBankCopyRequest}, {2, &_gBrinR18BriefingPlayerPlacement},
            {6, &_gBrinR18PlayerBriefingBankCopyRequest}, {7, &_gBrinR18PlayerBriefingClip57Request},
            {8, &_gBrinR18CorveyReminderClip10Request}, {9, &_gBrinR18OrskReminderClip8Request},
            {15, _brinR18OpenKeyItemMenu});

ROOM_SCRIPT("brin_r18", _gBrinR18DepartureScript, 41, //
            {2, _brinR18SpawnAttachedModel}, {3, &_gBrinR18BriefingPlayerPlacement},
            {4, &_gBrinR18PlayerBriefingBankCopyRequest}, {5, &_gBrinR18PlayerBriefingClip54Request},
            {9, &_gBrinR18CorveyResetClip1Request}, {10, &_gBrinR18OrskResetClip1Request},
            {12, _brinR18SetOrderingDepthShift}, {16, _brinR18SetOrderingDepthShift},
            {17, &_gBrinR18PlayerBriefingClip55Request}, {18, &_gBrinR18CorveyBriefingClip7Request},
            {19, &_gBrinR18OrskBriefingClip4Request}, {21, &_gBrinR18OrskBriefingClip5Request},
            {23, &_gBrinR18CorveyBriefingClip8Request}, {25, &_gBrinR18OrskBriefingClip6Request},
            {27, &_gBrinR18PlayerBriefingClip56Request}, {28, &_gBrinR18CorveyBriefingClip9Request},
            {29, &_gBrinR18OrskBriefingClip7Request}, {34, _brinR18KillAttachedModel},
            {35, &_gBrinR18CorveyResetClip1Request}, {36, &_gBrinR18OrskResetClip1Request},
            {38, _brinR18SetOrderingDepthShift}, {39, _brinR18ReloadParkingWithStarterLoadout});
ROOM_SCRIPT("brin_r18", _gBrinR18SkipDepartureScript, 3, //
            {0, _brinR18SetOrderingDepthShift}, {1, _brinR18ReloadParkingWithStarterLoadout});

} // namespace

void office::playIntro() {
    evsStartScriptWithSkip(_gBrinR18IntroScript, EVENT_SCRIPT_HUD_HIDE_RESTORE, _gBrinR18SkipIntroScript);
}
void office::playLaptop() {
    evsStartScriptWithSkip(_gBrinR18PlacePropScript, EVENT_SCRIPT_HUD_HIDE_RESTORE,
                           _gBrinR18SkipPlacePropScript);
}
void office::playFile() {
    _gRetainKeyItemMenuState = 0;
    evsStartScriptWithSkip(_gBrinR18FirstHeldModelScript, EVENT_SCRIPT_HUD_HIDE_RESTORE,
                           _gBrinR18SkipFirstHeldModelScript);
}
void office::playReading() {
    evsStartScript(_gBrinR18OpenKeyItemsScript, EVENT_SCRIPT_HUD_HIDE_RESTORE);
}
void office::playReminder() {
    _gRetainKeyItemMenuState = 1;
    evsStartScript(_gBrinR18SaltreachMapReminderScript, EVENT_SCRIPT_HUD_HIDE_RESTORE);
}
void office::playDeparture() {
    evsStartScriptWithSkip(_gBrinR18DepartureScript, EVENT_SCRIPT_HUD_HIDE_RESTORE,
                           _gBrinR18SkipDepartureScript);
}
