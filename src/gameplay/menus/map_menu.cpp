// The map menu: loads a page, turns pages and gives a hint.
#include "gameplay/menus/map_menu.h"

#include "gameplay/menus/map_stages.h"
#include "gameplay/menus/panel_kit.h"
#include "main/disc/cdqueue.h"
#include "main/flow/view_pictures.h"
#include "main/frame/display.h"
#include "main/frame/displaymode.h"
#include "main/frame/frame_pacing.h"
#include "main/memory/gameflags.h"
#include "main/memory/mem.h"
#include "main/memory/objectives.h"
#include "main/memory/story_flags.h"
#include "main/pads/pad.h"
#include "main/tasks/is_here.h"
#include "main/tasks/session.h"
#include "main/tasks/task.h"
#include "main/text/panel_row.h"
#include "main/text/text_draw.h"
#include "stages/shelter/shelter_areas.h"

// Counts from 1. Set from her area on opening, then by _turnPage.
u8 gMenuMapSelectedPage;
// Added to the page's number to give the file; map_draw.cpp also reads it to choose outlines.
u8 gMenuMapPictureOffset;

namespace {

// The objective's number when the hint was asked for, which is also the number of the hint's file.
u8 gMenuMapHelpFileIndex;
/// False while the disc has no picture for the page: older video memory would be shown.
bool _gIsPageThere;

// --- Hints

constexpr u32 NAME_COLOR = 0x806020;

void menuMapAreaNameTask(Task* task) {
    constexpr s32 NAME_X = 2, NAME_Y = 11;
    UiObject* const object = uiObjectOf(task);
    UiPanel& panel = object->panel;
    const u8* const name = menuMapNameHere();
    if (panelIsNew(task)) {
        // The low half of the measured size is the width; the margin is added for both sides.
        uiSetPanelContentSize(&panel, static_cast<s32>(textMeasureUiTextSize(name) & 0xFFFF) + 2 * NAME_X,
                              uiGetTextRowsHeight(1));
    }
    textDrawUiLine(object, panel.contentLeft.s + NAME_X, panel.contentTop.s + NAME_Y, name, NAME_COLOR, 1, 0);
}

constexpr UiObjectDesc gMenuMapAreaNamePanelDesc =
    uiPanelRow(3, {-140, -107, 170, 15}, 24, menuMapAreaNameTask);

enum HelpState : s32 { HELP_ASK, HELP_WAIT, HELP_SHOW };

// Asks for the text, waits for the disc, then shows it. The buttons are looked at in each state,
// so the hint can be closed before its text has come.
void menuMapHelpTask(Task* task) {
    constexpr s32 FILES_OF_HINTS = 8, PROFILE_PLAIN = 3;
    UiObject* const object = panelBegin(task);
    UiPanel& panel = object->panel;
    uiDrawPanelLabel(&panel, "Help");
    if (task->state == HELP_ASK) {
        cdCmdEnqueueDisplayResource(FILES_OF_HINTS, gMenuMapHelpFileIndex, PROFILE_PLAIN);
        task->state = HELP_WAIT;
    } else if (task->state == HELP_WAIT && cdCmdIsIdle()) {
        // An empty name opens no panel.
        if (*menuMapNameHere()) {
            uiSpawnObject(&gMenuMapAreaNamePanelDesc, 0, 0, 1, object);
        }
        task->state = HELP_SHOW;
    }
    // After a failed read the panel stays empty but can still be closed.
    if (task->state == HELP_SHOW && !gFsReadFailed) {
        textDrawUiLines(object, panel.contentLeft.s + 2, panel.contentTop.s + 20, fsGetChunkPayload(),
                        TEXT_COLOR, 1, 0);
    }
    // A cancelled result passes through the map's panel and closes the map as well, while a
    // confirmed one closes just the hint.
    if (panelIsPressed(&panel, gPadMenuButtonMask)) {
        object->result = UI_RESULT_CANCELLED;
    } else if (panelIsPressed(&panel, gPadCancelButtonMask | PAD_TRIANGLE)) {
        object->resultValue = 1;
        object->result = UI_RESULT_CONFIRMED;
    }
    if (object->result) {
        itemMenuPlay(ITEM_MENU_SOUND_CANCEL);
    }
}

constexpr UiObjectDesc gMenuMapHelpPanelDesc =
    uiPanelRow(UI_STYLE_TITLED, {-140, 50, 280, 50}, 20, menuMapHelpTask);

// --- Pages

/// Some change with the story.
u8 _pictureOffset() {
    constexpr s32 PAGE_RESERVOIR = 6, PAGE_ALTAR = 1;
    const s32 stage = gGameSession->location.stage;
    // Until the reservoir's event is done, page 6 takes file 6 + 1 = 7.
    if (stage == STAGE_SHELTER && gMenuMapSelectedPage == PAGE_RESERVOIR &&
        gameFlagGetNibble(GAME_FLAG_B4_RESERVOIR_EVENT_DONE) == 0) {
        return MENU_MAP_SHELTER_RESERVOIR_PICTURE_OFFSET;
    }
    // With the altar's switch on, page 1 takes file 1 + 3 = 4.
    if (stage == STAGE_VERDANCE && gMenuMapSelectedPage == PAGE_ALTAR &&
        gameFlagGetNibble(GAME_FLAG_ALTAR_SWITCH_ON) == 1) {
        return MENU_MAP_VERDANCE_ALTAR_PICTURE_OFFSET;
    }
    return 0;
}

void _menuMapLoadPage() {
    constexpr u8 GROUP_MAPS = 3;
    // Must come before the key, which adds the offset to the page.
    gMenuMapPictureOffset = _pictureOffset();
    gGameSession->loadedSndId = 0;
    const FsFileLoadKey key = {.fileIndex = static_cast<u8>(gMenuMapPictureOffset + gMenuMapSelectedPage),
                               .fileGroup = GROUP_MAPS};
    const CdCmdFileLoadArgs args = {.fileIdHundreds = gGameSession->location.stage};
    cdCmdEnqueue(CD_CMD_LOAD_FILE, &key, &args);
    gCdCmdViewSeekPending = 1;
}

/// The nearest reachable one in this direction, or 0.
s32 _nextPage(s32 direction) {
    // A page of this kind is shown by itself: no button leads away from it. The 0 cannot be
    // mistaken for a page, since they count from 1.
    if (menuMapPageFlag(gMenuMapSelectedPage) == MENU_MAP_PAGE_NONE) {
        return 0;
    }
    for (s32 page = gMenuMapSelectedPage + direction; page >= 1 && page <= menuMapLastPage();
         page += direction) {
        if (menuMapIsPageReachable(page)) {
            return page;
        }
    }
    return 0;
}

void _drawLoadedPage(UiObject* object) {
    if (_gIsPageThere) {
        menuMapDrawPage(object);
        menuMapDrawPageHints(object);
    }
}

// --- The room's pictures, which the page replaces. They wait where the captured picture of the room lay:
// nothing shows it behind the map.

constexpr RECT STRIP = {MENU_MAP_TEXTURE_STRIP_X_PIXELS, 0, MENU_MAP_TEXTURE_STRIP_WIDTH_PIXELS,
                        MENU_MAP_TEXTURE_STRIP_HEIGHT_PIXELS};
// 128 by 256 pixels of two bytes make 65536 bytes, which must fit into the space of the captured
// picture.
static_assert(STRIP.w * STRIP.h * 2 <= DISPLAY_PICTURE_BYTES);

// Opening and closing both work out this address, so nothing may write there while the map is
// open.
u8* _savedStrip() {
    return gGpuPrimitiveBufferBase - DISPLAY_PICTURE_BYTES;
}

// --- States

enum MenuMapState : s32 {
    // The values index gMenuMapStateHandlers; both must keep the same order.
    MENU_MAP_STATE_OPEN,
    MENU_MAP_STATE_WAIT_FOR_PAGE = 1,
    MENU_MAP_STATE_NAVIGATE,
    MENU_MAP_STATE_CLOSING = 3,
};

void menuMapOpenTask(UiObject*, Task* task) {
    // menuMapCloseTask tests the same condition, as it may put back only what was saved here.
    if (!gDisplayState.keepGraphics) {
        displaySetTaskDrawMode(DISPLAY_DRAW_ON_BLACK);
        StoreImage2(&STRIP, _savedStrip());
        // Waits until the copy is complete; the page's file is about to overwrite the strip.
        DrawSync(0);
    }
    menuMapRebuildMarkedAreaBits();
    const MenuMapArea* const here = menuMapHere();
    // An area that is not on the map opens the first page.
    gMenuMapSelectedPage = here ? static_cast<u8>(here->page) : 1;
    _menuMapLoadPage();
    task->state = MENU_MAP_STATE_WAIT_FOR_PAGE;
}

/// A panel that is still to open stays hidden meanwhile.
void menuMapWaitForPageTask(UiObject* object, Task* task) {
    if (!cdCmdIsIdle()) {
        object->panel.animationTicks++;
        return;
    }
    object->panel.animationTicks = 1;
    // Kept apart from gFsReadFailed because a hint reads a file of its own later, and its outcome
    // must not decide whether the page is drawn.
    _gIsPageThere = !gFsReadFailed;
    _drawLoadedPage(object);
    task->state = MENU_MAP_STATE_NAVIGATE;
}

void _beginClosing(UiObject* object, Task* task) {
    constexpr s16 FRAMES = 4;
    displaySetFrameTiming(FRAME_TIMING_ROOM);
    // menuMapCloseTask counts this down: at 4, 3 and 2 it still draws the page, and the fourth
    // call draws nothing and puts the strip back.
    task->killCountdown = FRAMES;
    object->panel.animationTicks = 0;
    // Cleared here so that menuMapCloseTask does its work; it sets the value to 1 when finished.
    task->spawnArg1 = 0;
    task->state = MENU_MAP_STATE_CLOSING;
    const GameLocationKey& here = gGameSession->location;
    if (isAt(here, STAGE_SHELTER, area::ShelterB3GarbageIncinerator)) {
        loadingRestoreViewImageAndEnqueueResources(1);
    }
}

void _turnPage(Task* task, s32 direction) {
    // With no page to go to, the press does nothing and makes no sound.
    if (const s32 page = _nextPage(direction)) {
        displaySetTaskDrawMode(DISPLAY_DRAW_NOTHING); // the old page stays until the new one is there
        itemMenuPlay(ITEM_MENU_SOUND_SYSTEM_CURSOR);
        // Set before loading, because the file's number is worked out from it.
        gMenuMapSelectedPage = static_cast<u8>(page);
        _menuMapLoadPage();
        task->state = MENU_MAP_STATE_WAIT_FOR_PAGE;
    }
}

void menuMapNavigateTask(UiObject* object, Task* task) {
    _drawLoadedPage(object);
    // Replaces the mode that opening or _turnPage has set, now that the page can be drawn.
    displaySetTaskDrawMode(gDisplayState.keepGraphics);
    const UiPanel* const panel = &object->panel;
    // The first match wins, so one frame closes the map, turns a page or opens the hint, but does
    // not do two of these.
    if (panelIsPressed(panel, gPadCancelButtonMask | PAD_SELECT)) {
        object->resultValue = ITEM_MENU_SCREEN_MAIN_FROM_MAP;
        object->result = UI_RESULT_CONFIRMED;
    } else if (panelIsPressed(panel, gPadMenuButtonMask)) {
        object->result = UI_RESULT_CANCELLED;
    } else if (panelIsPressed(panel, PAD_RIGHT)) {
        _turnPage(task, 1);
    } else if (panelIsPressed(panel, PAD_LEFT)) {
        _turnPage(task, -1);
    } else if (panelIsPressed(panel, PAD_TRIANGLE)) {
        // Stored before the panel opens, since the hint's task reads it for its request.
        gMenuMapHelpFileIndex = static_cast<u8>(objectiveNow());
        itemMenuPlay(ITEM_MENU_SOUND_CONFIRM);
        panelOpen(object, gMenuMapHelpPanelDesc, 0);
    }
    panelTakeAnswers(object);
    // The result may come from a button here or from the hint's answer just taken; both close the
    // map the same way.
    if (object->result) {
        _beginClosing(object, task);
    }
}

/// The first argument tells that all is as it was.
void menuMapCloseTask(UiObject* object, Task* task) {
    if (task->spawnArg1.value) {
        return;
    }
    // The last call leaves the page out, because its texels are replaced below.
    if (task->killCountdown > 1 && _gIsPageThere) {
        menuMapDrawPage(object);
    }
    if (--task->killCountdown > 0) {
        return;
    }
    if (!gDisplayState.keepGraphics) {
        loadingUploadCachedViewImage();
        LoadImage2(&STRIP, _savedStrip());
    }
    task->spawnArg1 = 1;
}

constexpr void (*gMenuMapStateHandlers[])(UiObject*, Task*) = {menuMapOpenTask, menuMapWaitForPageTask,
                                                               menuMapNavigateTask, menuMapCloseTask};

} // namespace

void menuMapTask(Task* task) {
    // The panel is begun before the state's handler in every frame, whichever state it is.
    gMenuMapStateHandlers[task->state](panelBegin(task), task);
}

constexpr UiObjectDesc gMenuMapPanelDesc = uiPanelRow(0, {-145, -107, 290, 215}, 56, menuMapTask);
