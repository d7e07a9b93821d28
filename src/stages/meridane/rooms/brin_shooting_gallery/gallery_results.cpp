// What a course has brought: a row for each kind of board that she has hit, and BP for a good total. The
// panels take the place of those after a battle.
#include "gameplay/menus/panel_text.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/pads/pad.h"
#include "main/saves/mcsave.h"
#include "main/tasks/session.h"
#include "main/text/panel_row.h"
#include "port/assets/asset_rows.h"
#include "stages/meridane/meridane_rooms.h"
#include "stages/meridane/rooms/brin_shooting_gallery/gallery.h"

#include <algorithm>

namespace {

// The number of a kind indexes the names, the scores and the course's kills alike, so all three
// must keep the same order.
constexpr s32 KINDS = BRIN_SHOOTING_GALLERY_BOARD_KINDS;

// --- The points for each kind

constexpr const char* _gKindNames[KINDS] = {"Bacterium",     "Bear",         "Monkey",    "Rat",  "Scorpion",
                                            "Snake",         "Spider",       "Bee",       "Crow", "Woman",
                                            "Yellow Target", "Brown Target", "Red Target"};

// The disc's rows are two words wide. Without the second field, the points of each row after the
// first would be read from the wrong place.
struct TargetScore {
    s32 points;
    s32 reserved; // where the disc has the name
};
TargetScore _gBrinShootingGalleryTargetScores[KINDS];
CY_ARRAY("room/brin_shooting_gallery/_gBrinShootingGalleryTargetScores", _gBrinShootingGalleryTargetScores);

struct Score {
    s32 rows, total;
};
// A comparison adds 1 or 0 to the rows, so kinds without a kill count for nothing. Three kills at
// 100 points and two at 50 give 2 rows and a total of 400. Without a course both stay 0.
Score _count() {
    Score score = {};
    const BrinShootingGalleryWork* const course = brinShootingGalleryWork();
    for (s32 kind = 0; course && kind != KINDS; kind++) {
        score.rows += course->kills[kind] != 0;
        score.total += course->kills[kind] * _gBrinShootingGalleryTargetScores[kind].points;
    }
    return score;
}

bool _isReadOn(const UiPanel* panel) {
    return panelIsPressed(panel, gPadConfirmButtonMask | gPadCancelButtonMask);
}

// --- The bonus

void _bonusPanelTask(Task* task) {
    constexpr s32 BP_MAX = 999999;
    UiObject* const object = panelBegin(task);
    const UiPanel* const panel = &object->panel;
    const s32 score = task->spawnArg1.value, bonus = brinShootingGalleryGetBonusBp(score);
    if (panelIsNew(task)) {
        // Paid on the panel's first run alone, since this task draws again and again. At 999990 BP
        // a bonus of 50 stops at 999999.
        gPlayerStatus.bp = std::min(gPlayerStatus.bp + bonus, BP_MAX);
    }
    const s32 right = panelContentWidth(panel) - 2;
    uiDrawPanelLabel(&object->panel, "BONUS");
    panelDrawHeading(panel, 2, 10, "TOTAL SCORE");
    panelDrawFigure(panel, right, 22, score, PANEL_TEXT_RIGHT);
    panelDrawSeparator(panel, 27);
    panelDrawHeading(panel, 2, 35, "BONUS BP");
    panelDrawFigure(panel, right, 42, bonus, PANEL_TEXT_RIGHT, ITEM_MENU_HIGHLIGHT_COLOR);
    if (_isReadOn(panel)) {
        object->result = UI_RESULT_CONFIRMED;
    }
}
constexpr UiObjectDesc _gBonusPanelDesc =
    uiPanelRow(UI_STYLE_TITLED, {-72, -48, 144, 56}, 24, _bonusPanelTask);

/// Each course pays once: the first bonus decides for good whether there is a prize, too.
bool _openBonus(UiObject* results, s32 total) {
    // Both values differ from 0, because a nibble of 0 is what marks a course as not yet paid.
    enum Prize : s32 { PRIZE_BP_ONLY = 1, PRIZE_WAITING = 2 };
    const BrinShootingGalleryWork* const course = brinShootingGalleryWork();
    const s32 bonus = brinShootingGalleryGetBonusBp(total);
    // The order matters: the panel opens only once there is a course, a bonus and no earlier
    // payment. The flag is written after that, so a panel that fails to open leaves the course
    // unpaid.
    if (!course || bonus <= 0 ||
        gameFlagGetNibble(GAME_FLAG_BRIN_SHOOTING_GALLERY_PRIZE_FIRST + course->course) ||
        !panelOpen(results, _gBonusPanelDesc, total)) {
        return false;
    }
    gameFlagSetNibble(GAME_FLAG_BRIN_SHOOTING_GALLERY_PRIZE_FIRST + course->course,
                      brinShootingGalleryQualifiesForPrize(bonus) ? PRIZE_WAITING : PRIZE_BP_ONLY);
    return true;
}

// --- The table

constexpr s32 ROW_HEIGHT = 11, FIRST_ROW_Y = 23, HEIGHT_WITHOUT_ROWS = 33;
constexpr s32 POINTS_X = 112, KILLS_X = 147;

void _drawTable(const UiPanel* panel, const Score& score) {
    const s32 right = panelContentWidth(panel);
    panelDrawHeading(panel, 32, 6, "ZLK", PANEL_TEXT_CENTRED);
    panelDrawHeading(panel, POINTS_X + 5, 6, "SCORE", PANEL_TEXT_RIGHT);
    panelDrawHeading(panel, KILLS_X + 5, 6, "KILL", PANEL_TEXT_RIGHT);
    panelDrawHeading(panel, right, 6, "TOTAL", PANEL_TEXT_RIGHT);
    panelDrawSeparator(panel, 10);
    const BrinShootingGalleryWork* const course = brinShootingGalleryWork();
    s32 y = FIRST_ROW_Y;
    for (s32 kind = 0; course && kind != KINDS; kind++) {
        const s32 kills = course->kills[kind], points = _gBrinShootingGalleryTargetScores[kind].points;
        // The same test as in _count, so the rows drawn agree with the height that _begin has set.
        if (kills) {
            panelDrawText(panel, panel->contentLeft.s + 2, panel->contentTop.s + y,
                          textBytes(_gKindNames[kind]), TEXT_COLOR, 0, PANEL_TEXT_LEFT, 3);
            panelDrawFigure(panel, POINTS_X, y, points, PANEL_TEXT_RIGHT);
            panelDrawFigure(panel, KILLS_X, y, kills, PANEL_TEXT_RIGHT);
            panelDrawFigure(panel, right, y, kills * points, PANEL_TEXT_RIGHT);
            y += ROW_HEIGHT;
        }
    }
    // y now stands one row below the last one drawn. Two rows lie at 23 and 34 and leave y at 45:
    // the line comes at 38, the total at 51, within a content height of 2 * 11 + 33 = 55.
    panelDrawSeparator(panel, y - 7);
    panelDrawHeading(panel, KILLS_X, y + 5, "TOTAL SCORE", PANEL_TEXT_RIGHT);
    panelDrawFigure(panel, right, y + 6, score.total, PANEL_TEXT_RIGHT);
}

/// False when the course has ended without results.
bool _begin(UiObject* object, const Score& score) {
    if (gGameSession->battleResetPending == 1) {
        uiStartPanelHiding(object, object->owner);
        return false;
    }
    gGameSession->battleResetPending = 1;
    UiPanel* const panel = &object->panel;
    uiSetPanelContentSize(panel, 0, score.rows * ROW_HEIGHT + HEIGHT_WITHOUT_ROWS);
    // Minus half the height keeps the middle at 0 for any number of rows, so the size has to be
    // set first.
    panel->bounds.y = static_cast<s16>(-panel->bounds.h / 2);
    uiUpdatePanelContentLayout(panel, nullptr, nullptr, 0);
    return true;
}

// _begin runs for a new panel only, thanks to the short circuit.
void _resultPanelTask(Task* task) {
    UiObject* const object = panelBegin(task);
    const Score score = _count();
    const bool isOver = panelIsNew(task) && !_begin(object, score);
    uiDrawPanelLabel(&object->panel, "Result");
    _drawTable(&object->panel, score);
    // A button press first tries to open the bonus. If it opens, this panel stays until that child
    // is answered; if there is none to pay, the press itself closes the results.
    if (isOver || itemMenuAnsweringChild(task) ||
        (_isReadOn(&object->panel) && !_openBonus(object, score.total))) {
        object->result = UI_RESULT_CONFIRMED;
    }
}

} // namespace

// The x of -104 is half the width of 208. The y and the height are just a start, which _begin
// replaces.
constexpr UiObjectDesc gBrinShootingGalleryResultPanelDesc =
    uiPanelRow(UI_STYLE_TITLED, {-104, -48, 208, 64}, 32, _resultPanelTask);
