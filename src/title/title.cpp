// The title: its picture, an intro that Start skips, and the menu from which games begin.
#include "title/title.h"

#include "main/disc/cdqueue.h"
#include "main/flow/gameflow.h"
#include "main/frame/display.h"
#include "main/frame/displaymode.h"
#include "main/frame/ordering_tables.h"
#include "main/frame/screen_overlay.h"
#include "main/pads/pad.h"
#include "main/saves/savedata.h"
#include "main/sound/menu_sounds.h"
#include "main/sound/sound.h"
#include "main/tasks/task.h"
#include "main/tasks/task_banks.h"
#include "main/text/panel_row.h"
#include "main/text/text_draw.h"
#include "main/text/ui.h"
#include "options/options.h"

#include <iterator>

namespace {

// The picture, as the disc's title file puts it into video memory: 15-bit texels in two pages.
constexpr s16 PICTURE_X = 640;
// Texture coordinates have 8 bits, so one sprite can't reach beyond 256 texels and the picture
// needs two.
constexpr s32 PAGE_WIDTH = 256;
/// Behind everything else.
constexpr s32 PICTURE_OT_ENTRY = 1000;

// From 255 down or from 0 up, a fade takes 32 frames at this step.
constexpr s16 FADE_STEP = 8;
constexpr s16 INTRO_FRAMES = 300;
// 1800 blanks, which is half a minute at 60 a second.
constexpr s32 IDLE_BLANKS = 30 * 60;

// --- The picture. It stays behind the options and the load dialog, until the game takes all tasks away.

void _addPicturePart(s32 left, s32 width) {
    // A sprite names no texture page itself, so a page command has to come before it. addPrim()
    // puts each primitive in front of those already in the entry, so the page is added last to be
    // drawn first. At 15 bits a texel is one pixel of video memory: the part at 256 takes its page
    // from x 640 + 256 = 896. Positions count from the middle of the screen, hence the halves
    // taken off.
    SPRT* part = allocPrim<SPRT>();
    SetSprt(part);
    SetShadeTex(part, 1);
    part->r0 = part->g0 = part->b0 = 128;
    part->x0 = static_cast<s16>(left - DISPLAY_WIDTH / 2);
    part->y0 = -DISPLAY_HEIGHT / 2;
    part->u0 = part->v0 = 0;
    part->clut = 0;
    part->w = static_cast<s16>(width);
    part->h = DISPLAY_HEIGHT;
    addPrim(otEntry(PICTURE_OT_ENTRY), part);
    DR_TPAGE* page = allocPrim<DR_TPAGE>();
    SetDrawTPage(page, 0, 0, GetTPage(2, 0, PICTURE_X + left, 0));
    addPrim(otEntry(PICTURE_OT_ENTRY), page);
}

void _titlePictureTask(Task*) {
    _addPicturePart(0, PAGE_WIDTH);
    _addPicturePart(PAGE_WIDTH, DISPLAY_WIDTH - PAGE_WIDTH);
}

// The picture outlives the title's task, so on the way back from the options it may still be
// there. A second one would draw everything twice.
void _showPicture() {
    for (const Task* task = gTaskDefaultList.next; task; task = task->node.next) {
        if (task->callback == _titlePictureTask) {
            return;
        }
    }
    taskSpawnFromTable(gTitleStartupTaskDescriptors, TITLE_STARTUP_PICTURE, 0, 0);
}

// --- The intro: the picture comes out of the dark.

enum IntroState : s32 { INTRO_BEGIN, INTRO_FADE_IN, INTRO_WAIT };

// killCountdown serves twice: first as the darkness, from 255 down, then as the frames left to
// wait. Skipping works in both states, but not in the first frame, which returns before it looks
// at the pad.
void _titleStartupTask(Task* task) {
    if (task->state == INTRO_BEGIN) {
        textUploadPalettes();
        displaySetClearColor(0, 0, 0);
        gDisplayState.control.flags.imageSource = DISPLAY_IMAGE_NONE;
        _showPicture();
        task->killCountdown = 255;
        task->state = INTRO_FADE_IN;
        return; // the picture is there from the next frame on: nothing may show before it
    }
    const bool isSkipped = gGameMainPersistentState.skipTitleIntro || padIsPressed(PAD_START);
    if (isSkipped || (task->state == INTRO_WAIT && --task->killCountdown <= 0)) {
        taskSpawn(TASK_BANK_SYSTEM, SYSTEM_TASK_TITLE, 0, 0);
        taskKill(task);
        return;
    }
    if (task->state == INTRO_FADE_IN) {
        const u32 level = static_cast<u32>(task->killCountdown);
        fadeDrawDark(level);
        task->killCountdown -= FADE_STEP;
        if (task->killCountdown <= 0) {
            task->killCountdown = INTRO_FRAMES;
            task->state = INTRO_WAIT;
        }
    } else if (gDisplayState.vsyncCount & 32) {
        // Bit 5 of the count changes every 32 blanks, so the line blinks, about half a second on
        // and half a second off.
        textDrawUiLine(nullptr, 0, 84, textBytes("PRESS START BUTTON"), 0x606060, 1, 1);
    }
}

// --- The menu

enum TitleChoice : s32 { TITLE_NEW_GAME, TITLE_CONTINUE, TITLE_OPTIONS };
// In the order of TitleChoice: the list's row number picks the text here and is compared with
// those names later.
constexpr const char* _gTitleChoices[] = {"New Game", "Continue", "Options"};

void _drawChoice(UiList* list, UiPanel* panel, s32 item) {
    UiObject* object = uiObjectOf(panel);
    textDrawUiLine(object, 0, list->rowTextY.s, textBytes(_gTitleChoices[item]), list->colorRgb, 1, 1);
    // Only a row that may take input answers the button. The result stays in the menu's object,
    // where _choose() finds it.
    if (list->rowInputEnabled && padIsPressed(gPadConfirmButtonMask | PAD_START)) {
        sndEvtRequestScriptStart(ITEM_MENU_SOUND_CONFIRM);
        object->result = UI_RESULT_CONFIRMED;
    }
}

UiListRowCallback _gTitleRows[] = {_drawChoice, _drawChoice, _drawChoice};
static_assert(std::size(_gTitleRows) == std::size(_gTitleChoices));
UiList _gTitleList = {
    .rowCallbacks = _gTitleRows, .itemCount = std::size(_gTitleRows), .wrapNavigation = 1, .rowHeight = 15};

/// Whoever has played a game that is on the card wants that one.
void _markContinue() {
    // Only the first row gives way, so someone who comes back from the options finds that choice
    // still selected.
    if (gMcSaveData[0].state.saveNumber && _gTitleList.selectedItemIndex == TITLE_NEW_GAME) {
        _gTitleList.selectedItemIndex = TITLE_CONTINUE;
    }
}

void _titleMenuContent(Task* task) {
    UiObject* object = uiObjectOf(task);
    if (task->state == 0) {
        uiFitPanelToList(&_gTitleList, &object->panel);
        _markContinue(); // not earlier: an option lets lists begin at their first row
        task->state = 1;
    }
    uiUpdateList(&_gTitleList, &object->panel);
}

constexpr UiObjectDesc _gTitleMenuDescriptor = uiPanelRow(0, {-50, 48, 100, 52}, 16, _titleMenuContent);

enum TitleState : s32 { TITLE_OPEN, TITLE_CHOOSE, TITLE_FADE_OUT, TITLE_FIND_DEMO };

struct TitleWork {
    UiObject* menu;
    s32 lastInput; // in vertical blanks
};
TitleWork _gTitle;

// If no menu could be made, the state stays and the next frame tries again. The countdown starts
// at 0 because _fadeOut() counts it up.
void _open(Task* task) {
    _showPicture();
    _gTitle = {uiSpawnObject(&_gTitleMenuDescriptor, 0, 1, 0, nullptr), gDisplayState.vsyncCount};
    if (_gTitle.menu) {
        task->killCountdown = 0;
        task->state = TITLE_CHOOSE;
    }
}

/// Not every disc has one.
void _findDemo(Task* task) {
    constexpr FsFileLoadKey DEMO_FILE = {.fileIndex = 0, .fileIdHundreds = 0, .fileGroup = 5, .stage = 0};
    constexpr CdCmdFileLoadArgs ONLY_SEEK = {
        .fileIdHundreds = 0, .loadMode = FS_LOAD_SEEK, .imageXPageOffset = 0, .imageYOffset = 0};
    // This seeks the file without loading it. Whether it exists is known only once the queue is
    // idle, which _launchDemo() waits for.
    cdCmdEnqueue(CD_CMD_LOAD_FILE, &DEMO_FILE, &ONLY_SEEK);
    task->state = TITLE_FIND_DEMO;
}

// The picture's task is left alone and stays behind whatever opens next.
void _leaveFor(Task* task, s32 choice) {
    uiStartTreeClosing(_gTitle.menu, task);
    if (choice == TITLE_CONTINUE) {
        taskSpawn(TASK_BANK_SYSTEM, SYSTEM_TASK_LOAD_DIALOG, 0, 0);
    } else {
        taskSpawnFromTable(gOptionsTaskDescriptors, 0, 0, 0);
    }
    taskKill(task);
}

void _choose(Task* task) {
    if (_gTitle.menu->result == UI_RESULT_CONFIRMED) {
        if (_gTitleList.selectedItemIndex == TITLE_NEW_GAME) {
            _gTitle.menu->panel.control = 0;
            task->state = TITLE_FADE_OUT;
        } else {
            _leaveFor(task, _gTitleList.selectedItemIndex);
        }
    } else if (gPadStates[0].buttons) {
        // A button that is merely held also counts, and puts the demo off by another half minute.
        _gTitle.lastInput = gDisplayState.vsyncCount;
    } else if (gDisplayState.vsyncCount - _gTitle.lastInput >= IDLE_BLANKS) {
        _findDemo(task);
    }
}

void _launchDemo(Task* task) {
    if (!cdCmdIsIdle()) {
        return;
    }
    if (gFsReadFailed) {
        // Without a new start for the idle time, _choose() would look for the demo again in the
        // very next frame.
        _gTitle.lastInput = gDisplayState.vsyncCount;
        task->state = TITLE_CHOOSE;
        return;
    }
    taskSpawn(TASK_BANK_SYSTEM, SYSTEM_TASK_LAUNCH_SESSION, LAUNCH_DEMO, 0);
    taskKill(task);
}

void _fadeOut(Task* task) {
    task->killCountdown += FADE_STEP;
    // 32 steps of 8 make 256, so the level is held at 255, and the game starts in the frame that
    // is fully dark.
    const u32 level = static_cast<u32>(task->killCountdown < 255 ? task->killCountdown : 255);
    fadeDrawDark(level);
    if (level == 255) {
        taskSpawn(TASK_BANK_SYSTEM, SYSTEM_TASK_LAUNCH_SESSION, LAUNCH_NEW_GAME, 0);
        taskKill(task);
    }
}

// In the order of TitleState, which is the index; a new state needs its place in both.
constexpr TaskFunc _gTitleStates[] = {_open, _choose, _fadeOut, _launchDemo};

} // namespace

// _showPicture() and the boot task pick these rows by the TITLE_STARTUP names, so their order
// matters.
TaskDesc gTitleStartupTaskDescriptors[] = {
    taskRow(TASK_PRIORITY_PROP, _titleStartupTask),
    taskRow(TASK_PRIORITY_CONTROLLER, _titlePictureTask),
};

void titleTask(Task* task) {
    _gTitleStates[task->state](task);
}

// Runs once: it clears the old session before the intro starts, then ends itself.
void _bootStartTitleTask(Task* task) {
    textUploadPalettes();
    displayConfigureFramebuffers(DISPLAY_SETUP_DEFAULT);
    gameClearSession();
    taskSpawnFromTable(gTitleStartupTaskDescriptors, TITLE_STARTUP_INTRO, 0, 0);
    taskKill(task);
}
