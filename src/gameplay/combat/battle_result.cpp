// A battle is over: what it brought goes into the heroine's record, is shown in a panel, and the room
// remembers.
#include "gameplay/combat/battle_result.h"

#include "gameplay/areas/area.h"
#include "gameplay/areas/saved_slots.h"
#include "gameplay/combat/combat.h"
#include "gameplay/hud/hud_state.h"
#include "gameplay/items/equipment.h"
#include "gameplay/items/item_inventory.h"
#include "gameplay/items/item_publish.h"
#include "gameplay/menus/item_menu.h"
#include "main/flow/stagemode.h"
#include "main/frame/display.h"
#include "main/frame/frame_pacing.h"
#include "main/pads/pad.h"
#include "main/sound/stagemusic.h"
#include "main/tasks/is_here.h"
#include "main/tasks/session.h"
#include "main/tasks/task.h"
#include "main/tasks/task_rows.h"
#include "main/text/text_draw.h"
#include "main/text/ui.h"
#include "stages/meridane/meridane_areas.h"

#include <algorithm>

// The shooting gallery counts hits instead.
extern const UiObjectDesc gBrinShootingGalleryResultPanelDesc;

namespace {

// --- The rewards

s16 _gItemMenuBattleResultExpGain, _gItemMenuBattleResultBpDelta, _gItemMenuBattleResultMpGain;
// All five are counted once and then kept, because the panel draws them in each frame after they
// have been booked.
s16 _gItemMenuBattleResultHpRecovery, _gItemMenuBattleResultMpRecovery;

constexpr s32 POINTS_MAX = 999999; // no game begins with more, whatever the one before has brought
constexpr s16 ESCAPE_BP = -10, ESCAPE_MP = 1;
constexpr s32 MP_RECOVERY_MAX = 99;

// Only works the amounts out; _bookRewards must follow to change her record.
void _countRewards(bool hasEscaped) {
    // First of all, since an escape returns early and would otherwise book the recoveries of the
    // battle before.
    _gItemMenuBattleResultHpRecovery = _gItemMenuBattleResultMpRecovery = 0;
    if (hasEscaped) {
        u16& escapes = gMcSaveData[0].state.battlesEscaped;
        escapes = static_cast<u16>(std::min(escapes + 1, 0xFFFF));
        _gItemMenuBattleResultExpGain = 0;
        _gItemMenuBattleResultBpDelta = ESCAPE_BP;
        _gItemMenuBattleResultMpGain = ESCAPE_MP;
        return;
    }
    const SceneCombatState& battle = gSceneCombatState;
    _gItemMenuBattleResultExpGain = static_cast<s16>(battle.expReward);
    _gItemMenuBattleResultBpDelta = static_cast<s16>(battle.bpReward);
    _gItemMenuBattleResultMpGain = static_cast<s16>(battle.mpReward);
    if (equipmentHasEffect(EQUIPMENT_EFFECT_MP_RECOVERY)) {
        // A quarter, rounded up: 1 to 4 give 1, 5 gives 2, and 0 stays 0 because -1 >> 2 is -1.
        // From 397 on the limit of 99 holds.
        const s32 quarter = ((_gItemMenuBattleResultMpGain - 1) >> 2) + 1;
        _gItemMenuBattleResultMpRecovery = static_cast<s16>(std::min(quarter, MP_RECOVERY_MAX));
    }
    if (equipmentHasEffect(EQUIPMENT_EFFECT_HP_RECOVERY)) {
        // The health she gets back is as much as the energy gained, without the quarter on top.
        _gItemMenuBattleResultHpRecovery = _gItemMenuBattleResultMpGain;
    }
}

void _bookRewards() {
    PlayerStatus& player = gPlayerStatus;
    const auto addUpTo = [](s16 points, s32 gain, s16 max) {
        // The sum is made in 32 bits and cut to the maximum before it is narrowed, so it can't
        // wrap.
        return static_cast<s16>(std::min<s32>(points + gain, max));
    };
    if (_gItemMenuBattleResultHpRecovery) {
        player.hp = addUpTo(player.hp, _gItemMenuBattleResultHpRecovery, player.hpMax);
    }
    player.mp =
        addUpTo(player.mp, _gItemMenuBattleResultMpGain + _gItemMenuBattleResultMpRecovery, player.mpMax);
    // An escape takes 10 away, so this needs a lower bound as well: 4 points become 0, not -6.
    player.bp = std::clamp(player.bp + _gItemMenuBattleResultBpDelta, 0, POINTS_MAX);
    player.exp = std::min(player.exp + _gItemMenuBattleResultExpGain, POINTS_MAX);
}

// --- The panel

constexpr u32 LOSS_COLOR = 0x0D287F;
constexpr s8 ALIGN_LEFT = 0, ALIGN_RIGHT = 2;
constexpr s8 FONT_MEDIUM = 0, FONT_LARGE = 4;
constexpr s32 SEPARATOR_X = 28;

/// The panel task's extraState counts frames; the totals are shown one after another.
constexpr s32 FRAMES_MAX = 500;
constexpr s32 EXP_TOTAL_FRAME = 50, BP_TOTAL_FRAME = 80, MP_TOTAL_FRAME = 110, HP_TOTAL_FRAME = 140;

struct ResultRow {
    const char* label;
    s32 change;
    s32 extra; // behind a plus, if not 0
    s32 total;
    s32 totalFrame;
};

/// Draws rows from the bottom up.
class ResultPen {
public:
    // Keeps a reference to the panel, so the pen must not outlive it. It begins 3 above the lower
    // edge.
    ResultPen(const UiPanel& panel, s32 frame, s8 font)
        : mPanel(panel), mY(panel.contentBottom.s - 3), mFrame(frame), mFont(font) {}

    void drawRow(const ResultRow& row, s32 height) {
        const s32 left = mPanel.contentLeft.s;
        draw(left + 2, textBytes(row.label), TEXT_COLOR, ALIGN_LEFT);

        u8 text[32];
        // The end it returns is where the plus overwrites the terminator; the second number then
        // brings its own. A change of 12 with 3 extra reads 12+3.
        u8* const end = textItoaSigned(text, row.change);
        if (row.extra > 0) {
            *end = '+';
            textItoaSigned(end + 1, row.extra);
        }
        draw(left + SEPARATOR_X + 6, text, row.change < 0 ? LOSS_COLOR : TEXT_COLOR, ALIGN_LEFT);
        // Strictly later: a total due at frame 50 appears in frame 51.
        if (mFrame > row.totalFrame) {
            textItoaSigned(text, row.total);
            draw(mPanel.contentRight.s - 2, text, TEXT_COLOR, ALIGN_RIGHT);
        }
        mY -= height;
    }
    // Moves the pen to the top and changes its font for good, so it has to come after the rows.
    void drawHeading(const char* text) {
        mY = mPanel.contentTop.s + 5;
        mFont = FONT_SMALL;
        draw(mPanel.contentRight.s - 2, textBytes(text), TEXT_COLOR, ALIGN_RIGHT);
    }

private:
    void draw(s32 x, const u8* text, u32 color, s8 alignment) const {
        TextDrawReq request = {.x = static_cast<s16>(mPanel.contentOriginX.s + x),
                               .y = static_cast<s16>(mPanel.contentOriginY.s + mY),
                               .otIndex = mPanel.otIndex.s + 1,
                               .colorRgb = color,
                               .glyphTable = mFont,
                               .alignment = alignment,
                               .drawMode = 1};
        textDrawString(&request, text);
    }

    const UiPanel& mPanel;
    s32 mY, mFrame;
    s8 mFont;
};

void _drawResult(UiObject* object, s32 frame) {
    UiPanel* const panel = &object->panel;
    const s32 left = panel->contentLeft.s, right = panel->contentRight.s, top = panel->contentTop.s;
    uiDrawTitle(panel, "Battle Result");
    uiDrawHorizontalSeparator(panel, left, right, top + 9);
    uiDrawVerticalSeparator(panel, top + 12, panel->contentBottom.s, left + SEPARATOR_X);

    const PlayerStatus& player = gPlayerStatus;
    const bool showsHp = _gItemMenuBattleResultHpRecovery > 0;
    // Four rows of 10 take about the room of three rows of 14, so the health row fits into the
    // same panel with a smaller font.
    const s32 height = showsHp ? 10 : 14;
    ResultPen pen(*panel, frame, showsHp ? FONT_MEDIUM : FONT_LARGE);
    if (showsHp) {
        // Totals are read from her record, which was booked before the first drawing, so they
        // include the gain. As the pen climbs, the row drawn last stands on top.
        pen.drawRow({"HP", _gItemMenuBattleResultHpRecovery, 0, player.hp, HP_TOTAL_FRAME}, height);
    }
    pen.drawRow(
        {"MP", _gItemMenuBattleResultMpGain, _gItemMenuBattleResultMpRecovery, player.mp, MP_TOTAL_FRAME},
        height);
    pen.drawRow({"BP", _gItemMenuBattleResultBpDelta, 0, player.bp, BP_TOTAL_FRAME}, height);
    pen.drawRow({"EXP", _gItemMenuBattleResultExpGain, 0, player.exp, EXP_TOTAL_FRAME}, height);
    pen.drawHeading("Total");
}

} // namespace

void itemMenuBattleResultTask(Task* task) {
    UiObject* const object = uiObjectOf(task);
    s32& frame = task->extraState.value;
    // Runs once per panel. Repeated, it would count the escape and book the rewards again in each
    // frame.
    if (task->state == 0) {
        task->state = 1;
        frame = 0;
        _countRewards(task->spawnArg1.value == SCENE_BATTLE_ESCAPED);
        _bookRewards();
    }
    // State 0 goes on to this without returning, so the panel is drawn in its first frame too.
    frame = std::min(frame + 1, FRAMES_MAX);
    _drawResult(object, frame);
    if (object->panel.control == 1 && padIsPressed(gPadConfirmButtonMask | gPadCancelButtonMask)) {
        // Only leaves the answer here; _wait of the mode's task reads it and closes the panel.
        object->result = UI_RESULT_CONFIRMED;
    }
}

bool sceneIsInShootingGallery() {
    return isHere(STAGE_MERIDANE, area::BrinShootingGallery);
}

namespace {

constexpr UiObjectDesc _gItemMenuBattleResultPanelDesc = {.style = UI_STYLE_TITLED,
                                                          .bounds = {-72, -48, 144, 70},
                                                          .otIndexSeed = 16,
                                                          .taskFlags = TASK_BODY_NONE,
                                                          .taskPriority = TASK_PRIORITY_PROP,
                                                          .contentCallback = itemMenuBattleResultTask};

// --- The mode

constexpr s16 CLOSING_TICKS = 10;
constexpr s32 MUSIC_FADE_TICKS = 60;
constexpr u8 MUSIC_IS_LOADED = 255;

// Each CLOSE must directly follow its WAIT, because _wait moves on by adding 1. RESULT_LEAVE has
// no case of its own and is handled by the task's default.
enum ResultState : s32 {
    RESULT_OPEN,
    RESULT_WAIT,
    RESULT_CLOSE,
    BATTLE_FIELD_OPEN, // what the beaten have left
    BATTLE_FIELD_WAIT,
    BATTLE_FIELD_CLOSE,
    RESULT_LEAVE,
};

/// The last result was told on a way out, and the room goes on for some frames.
bool _gIsLeaving;

bool _isTold() {
    // Both are needed: _gIsLeaving keeps its value until the next _leave, so alone it would also
    // silence a later battle's result.
    return _gIsLeaving && gGameSession->battleResetPending;
}

/// Who leaves the room hears the next one's.
bool _musicReturns(const Task* task) {
    // Asked twice, when the panel opens to load the music and in _leave to start it. Both must
    // come to the same answer.
    return task->spawnArg1.value == SCENE_BATTLE_WON && task->spawnArg2.pointer && !_isTold() &&
           !(gGameSession->flowFlags & GAME_SESSION_FLOW_KEEP_AREA_MUSIC);
}

void _leave(Task* task) {
    // Must be asked before the lines below, which change the two values that _isTold reads.
    if (_musicReturns(task)) {
        stageMusicRequestAreaReturn(MUSIC_FADE_TICKS);
    }
    HudState* const hud = static_cast<HudState*>(task->spawnArg2.pointer);
    // With a HUD the room goes on, so its battle display is set back. A null means that she is on
    // her way out, which is noted for _isTold.
    if (hud) {
        hud->inBattle = hud->battleStep = 0;
    }
    _gIsLeaving = !hud;
    gGameSession->battleResetPending = 1;
    taskKill(task);
    stageRequestModeTaskExit();
}

/// Who has died here stays dead. On a way out the story may have placed them anew already, for her next
/// visit: the fight's beginning has marked them, and that takes the mark away.
void _rememberVictory(const Task* task) {
    const GameLocationKey& here = gGameSession->location;
    const AreaSavedState* const saved = areaSavedSlot(here.stage, here.area);
    // With a HUD the victory is always remembered. Without one it is remembered only if the saved
    // slot still has the purge flag; an area with no slot is left alone.
    if (task->spawnArg2.pointer || (saved && saved->spawnFlags & AREA_SPAWN_PURGE_POSES)) {
        areaRememberVictory(here);
    }
}

void _open(Task* task) {
    // Leaves without a panel. Since the panel's task does the booking, the rewards aren't given a
    // second time.
    if (_isTold()) {
        _leave(task);
        return;
    }
    const bool isTraining = sceneIsInShootingGallery();
    const UiObjectDesc* const panel =
        isTraining ? &gBrinShootingGalleryResultPanelDesc : &_gItemMenuBattleResultPanelDesc;
    task->extraState.pointer = uiSpawnObject(panel, task->spawnArg1, 1, 0, nullptr);
    // If no panel could be made the state stays RESULT_OPEN and the next frame tries again. What
    // must happen once therefore stands below this.
    if (!task->extraState.pointer) {
        return;
    }
    if (task->spawnArg1.value == SCENE_BATTLE_WON && !isTraining) {
        _rememberVictory(task);
    }
    if (_musicReturns(task)) {
        gStageMusicParams = {};
        // Only loads the music while she reads the panel; _leave asks for its return.
        taskSpawnFromTable(gStageMusicTaskDesc, 0, STAGE_MUSIC_REQUEST_LOAD_ONLY, 0);
    }
    task->state = RESULT_WAIT;
}

// Serves both the result panel and the transfer screen, whose object is in extraState each time.
void _wait(Task* task) {
    UiObject* const object = static_cast<UiObject*>(task->extraState.pointer);
    if (object->result == UI_RESULT_CONFIRMED || object->result == UI_RESULT_CANCELLED) {
        uiStartTreeClosing(object, task);
        // Gives the closing its time, which _isClosed counts down from the next state on.
        task->killCountdown = CLOSING_TICKS;
        task->state++;
    }
}

bool _isClosed(Task* task) {
    // Counts ticks and not frames, so the wait lasts as long at any frame rate: at 2 ticks a
    // frame, 10 are used up at the fifth call.
    task->killCountdown = static_cast<s16>(task->killCountdown - gDisplayState.frameTicks);
    return task->killCountdown <= 0;
}

/// Puts it where the transfer screen looks for it.
bool _findThings(const Task* task) {
    constexpr u16 BATTLE_FIELD = 0x700;
    if (task->spawnArg1.value != SCENE_BATTLE_WON || sceneIsInShootingGallery()) {
        return false;
    }
    InventoryItemRange field = gInventoryBattleRewardRange;
    // Empties the range first, or things left from an earlier battle would be offered again.
    inventoryClearItems(&field);
    // Nothing given means no transfer screen at all, and the mode goes straight to leaving.
    if (!inventoryGrantBattleRewards(&field)) {
        return false;
    }
    itemPickupPublish(0, BATTLE_FIELD);
    return true;
}

void _openBattleField(Task* task) {
    constexpr s32 ON_BATTLE_FIELD = 1;
    // The buffer is made sure of before the screen is spawned and given back in _closeBattleField.
    stageEnsureHeapTaskPrimitiveBuffer();
    task->extraState.pointer =
        uiSpawnObject(&gItemMenuTransferScreenDescriptor, ON_BATTLE_FIELD, 1, 1, nullptr);
    // On failure the state stays, and the next frame tries again with the room's timing still in
    // force.
    if (task->extraState.pointer) {
        displaySetFrameTiming(FRAME_TIMING_MENU);
        task->state = BATTLE_FIELD_WAIT;
    }
}

void _closeBattleField(Task* task) {
    // Undoes what _openBattleField set up, but only after the closing has run out, as the screen
    // needs its buffer until then.
    if (_isClosed(task)) {
        gUiPromptObject = nullptr;
        displaySetFrameTiming(FRAME_TIMING_ROOM);
        stageReleaseTaskPrimitiveBuffer();
        task->state = RESULT_LEAVE;
    }
}

void _sceneBattleResultTask(Task* task) {
    switch (task->state) {
    case RESULT_OPEN:
        _open(task);
        break;
    case RESULT_WAIT:
    case BATTLE_FIELD_WAIT:
        _wait(task);
        break;
    case RESULT_CLOSE:
        if (_isClosed(task)) {
            // Called once, in the frame in which the panel has closed: it hands out the items, so
            // it must not be repeated while waiting.
            task->state = _findThings(task) ? BATTLE_FIELD_OPEN : RESULT_LEAVE;
        }
        break;
    case BATTLE_FIELD_OPEN:
        _openBattleField(task);
        break;
    case BATTLE_FIELD_CLOSE:
        _closeBattleField(task);
        break;
    default:
        // Holds the exit back until the music is loaded, even when _leave won't ask for it.
        if (gStageMusicLoadState == MUSIC_IS_LOADED) {
            _leave(task);
        }
        break;
    }
}

} // namespace

TaskDesc gSceneBattleResultTaskDesc[] = {taskRow(TASK_PRIORITY_CONTROLLER, _sceneBattleResultTask)};
