// The wheel on which the player picks a Cindral power, and the cast from there to its end. gAttachmentState
// leads through it: idle, the wheel is open, the heroine takes her pose, the power charges.
#include "gameplay/hud/power_wheel.h"

#include "gameplay/combat/attachment_state.h"
#include "gameplay/combat/attachment_tables.h"
#include "gameplay/combat/attachments.h"
#include "gameplay/combat/combat.h"
#include "gameplay/heroine/game_actor.h"
#include "gameplay/heroine/player_status.h"
#include "gameplay/hud/hud_draw.h"
#include "gameplay/hud/hud_supply.h"
#include "gameplay/items/item_catalog.h"
#include "gameplay/items/item_inventory.h"
#include "gameplay/menus/item_icons.h"
#include "gameplay/menus/item_menu.h"
#include "main/disc/cdqueue.h"
#include "main/flow/room_hooks.h"
#include "main/flow/view_pictures.h"
#include "main/frame/display.h"
#include "main/frame/ordering_tables.h"
#include "main/frame/prim_fields.h"
#include "main/pads/pad.h"
#include "main/sound/sound.h"
#include "main/tasks/session.h"
#include "main/text/text_draw.h"
#include "main/text/ui.h"
#include "vantic/libgte.h"

#include <algorithm>

namespace {

/// Names a power in its texts and icons; the icon has the number after it.
s32 _textOf(s32 power) {
    // Powers come in groups of three, 16 apart, with 4 between neighbours. Power 4 is the second
    // of the second group: 16 * 1 + 4 * 1 = 20 after the first.
    return ITEM_TEXT_PACKED_ID_FIRST + 16 * (power / 3) + 4 * (power % 3);
}

/// What the icons are drawn on: its content begins at this place.
UiObject _plate(s32 x, s32 y) {
    UiObject plate = {};
    plate.panel.otIndex.s = HUD_CONTENT_ENTRY - 1;
    plate.panel.contentOriginX.s = static_cast<s16>(x);
    plate.panel.contentOriginY.s = static_cast<s16>(y);
    return plate;
}

// Takes back the hold that _open() puts on the heroine and the other actors. Arming, closing,
// releasing and cancelling all come through here; a way out of the wheel that left it out would
// keep the room frozen.
void _letEverybodyMove() {
    gPlayerActorStateTickHeld = 0;
    gSceneCombatState.actorControl = SCENE_COMBAT_ACTORS_RUNNING;
}

// --- The powers on the wheel

bool _isOnWheel(s32 power) {
    return gMcSaveData[0].state.cheatMode || attachmentGetLearnedLevels()[power];
}

// Counts the levels above 0 and takes no notice of cheat mode, which _turn() therefore asks for
// separately.
s32 _countLearned() {
    const u8* const levels = attachmentGetLearnedLevels();
    return static_cast<s32>(
        std::count_if(levels, levels + ATTACHMENT_POWERS, [](u8 level) { return level; }));
}

/// The next one in this direction, 1 or -1; the same one when there is no other.
s32 _neighbour(s32 power, s32 direction) {
    for (s32 i = 1; i <= ATTACHMENT_POWERS; i++) {
        // Adding ATTACHMENT_POWERS keeps the sum from going below 0, where % would give a negative
        // index. Going left from 0 leads to the last power. The last round of the loop comes back
        // to `power` itself.
        const s32 other = (power + ATTACHMENT_POWERS + direction * i) % ATTACHMENT_POWERS;
        if (_isOnWheel(other)) {
            return other;
        }
    }
    return power;
}

// --- Turning and drawing it

constexpr s8 QUARTERS_PER_SLOT = 4; // HudState::wheelTurn

// The choice changes at once, and only the picture follows: wheelTurn is set to 4 or -4 and runs
// back to 0 by one a frame. Until it is there no further turn is taken, and _choose() accepts no
// button.
void _turn(HudState* hud) {
    // The two comparisons give the sign: 4 becomes 3, -4 becomes -3, and 0 stays.
    hud->wheelTurn = static_cast<s8>(hud->wheelTurn - (hud->wheelTurn > 0) + (hud->wheelTurn < 0));
    if (hud->wheelTurn || padIsHeld(PAD_UP | PAD_DOWN)) {
        return;
    }
    const s32 direction = padIsPressed(PAD_RIGHT) ? 1 : padIsPressed(PAD_LEFT) ? -1 : 0;
    if (direction && (_countLearned() || gMcSaveData[0].state.cheatMode)) {
        gAttachmentState.wheelIndex = static_cast<s8>(_neighbour(gAttachmentState.wheelIndex, direction));
        hud->wheelTurn = static_cast<s8>(direction * QUARTERS_PER_SLOT);
    }
}

// The cosine tells how near the icon is; it serves for sorting as well as for the height on the
// screen.
struct Slot {
    s32 power, sine, cosine;
    bool isChosen;
};

/// Seen from the front, slightly from above: what is near stands lower and before the others.
void _drawRing(const HudState* hud, s32 top) {
    constexpr s32 FEW = 6; // have a ring of half the size
    Slot slots[ATTACHMENT_POWERS];
    const s32 count = _countLearned();
    s32 power = gAttachmentState.wheelIndex;
    for (s32 i = 0; i < count; i++) {
        // A full circle is 4096. With 8 powers, slot 1 is at 16384 / 32 = 512, an eighth of the
        // circle, and a wheelTurn of 4 adds just as much. So a power picked on the right starts
        // where it stood before and glides to the front.
        const s32 angle = count == 1 ? 0 : (hud->wheelTurn * 4096 + i * 16384) / (QUARTERS_PER_SLOT * count);
        slots[i] = {power, rsin(angle), rcos(angle), i == 0 && hud->wheelTurn == 0};
        power = _neighbour(power, 1);
    }
    // What is added first is drawn last.
    std::stable_sort(slots, slots + count, [](const Slot& a, const Slot& b) { return a.cosine > b.cosine; });
    const s32 shrink = count < FEW;
    UiObject plate = _plate(48, 0);
    for (const Slot* slot = slots; slot != slots + count; slot++) {
        // Sines reach from -4096 to 4096, so the shift by 7 spreads the icons 32 pixels to either
        // side and the one by 10 moves them 4 up or down. A small ring shifts by one more, which
        // gives 16 and 2.
        itemMenuDrawItemIcon(&plate, 59 + (slot->sine >> (7 + shrink)),
                             top + 17 + (slot->cosine >> (10 + shrink)), _textOf(slot->power) + 1,
                             (_attachmentIsCastBlocked(slot->power) ? ITEM_ICON_DIMMED : 0) |
                                 (slot->isChosen ? ITEM_ICON_MARKED : 0));
    }
}

void _drawWheel(HudState* hud) {
    const s32 power = gAttachmentState.wheelIndex, level = attachmentEffectiveLevel(power);
    const s16 top = static_cast<s16>(60 - gDisplayState.vramYOffset);
    // The status block marks this part of the bar. powerWheelUpdate() sets it to 0 at the start of
    // the frame, so the mark goes when the wheel is no longer drawn. The cost is stored undoubled
    // even when she is berserk.
    hud->previewCastCost = gAttachmentLevelTable[ATTACHMENT_LEVELS * power + level].castCost;

    TextDrawReq name = {.x = 16,
                        .y = static_cast<s16>(top + 34),
                        .otIndex = HUD_CONTENT_ENTRY,
                        .colorRgb = TEXT_COLOR,
                        .drawMode = 1};
    textDrawString(&name, itemGetText(_textOf(power), ITEM_TEXT_NAME, 0));
    UiObject plate = _plate(9, top);
    itemMenuDrawCindralEnergyLevel(&plate, -11, 40, level, TEXT_COLOR);
    u8 digits[12];
    // The number shown is what _pay() will take: a cost of 10 reads 20 while she is berserk.
    textItoaSigned(digits, playerIsBerserk() ? 2 * hud->previewCastCost : hud->previewCastCost);
    textDrawUiLine(&plate, 142, 40, digits, TEXT_COLOR, 3, 2);
    RECT frame = {9, static_cast<s16>(top + 23), 145, 19};
    uiDrawRectFrame(&frame, HUD_FRAME_ENTRY, UI_STYLE_TITLED, nullptr);
    _drawRing(hud, top);
}

// --- Choosing

/// Busy with anything else, she would miss that a cast begins, which then waits for her for ever.
bool _isFree() {
    constexpr u16 AIMS = 2; // the state's only bit with which she is free
    const Task* const player = gPlayerActorTasks[0];
    // No player counts as not free. _choose() relies on this, as _swallowConfirmButton() reads the
    // player's task without a check of its own.
    return player && gameActorOf(player)->mode == GAME_ACTOR_MODE_NORMAL &&
           !(gameActorOf(player)->state & ~AIMS);
}

bool _takesQueuedItem() {
    AttachmentState& state = gAttachmentState;
    const bool isScripted =
        gPlayerActorTasks[0] && gameActorOf(gPlayerActorTasks[0])->mode == GAME_ACTOR_MODE_SCRIPTED;
    // A script or an interruption drops the waiting item for good. If she is merely busy it stays
    // queued, and _choose() tries again in the next frame.
    if (isScripted || state.flags & ATTACHMENT_FLAG_INTERRUPT) {
        state.queuedIndex = 0;
    }
    // 0 stands for nothing queued, so the power with index 0 can't be asked for in this way.
    return state.queuedIndex;
}

/// Nobody else hears of the button in this frame.
void _swallowConfirmButton() {
    const u16 others = static_cast<u16>(~gPadConfirmButtonMask);
    gPadStates[0].pressedButtons &= others;
    gGameSession->padHeld &= others;
    gGameSession->padPressed &= others;
    gGameSession->padReleased &= others;
    // She would take it for a new press in the next one, and look at what lies before her while she casts.
    gameActorOf(gPlayerActorTasks[0])->padHeld |= PAD_CIRCLE;
}

// Starts the cast, but not yet its countdown: _charge() waits in this mode until
// ATTACHMENT_FLAG_POSE_TAKEN is set.
void _arm() {
    AttachmentState& state = gAttachmentState;
    state.attachId = attachmentIdOf(state.activeIndex);
    state.effectPhase = ATTACHMENT_PHASE_ARMED;
    // At least 1, even if the table has 0. _charge() releases the power as soon as this is 0 or
    // less, which would then happen before she has taken her pose.
    state.duration =
        std::max(static_cast<s8>(attachmentGetActiveLevelValue(ATTACHMENT_COLUMN_CHARGE_FRAMES)), s8{1});
    state.mode = ATTACHMENT_MODE_ARMED;
    // Asks _loadSounds() for the power's sounds. That runs at the head of powerWheelUpdate(), so
    // it answers in the next update.
    state.soundStep = 1;
    state.menuOpen = 0;
    _letEverybodyMove();
}

void _choose(const HudState* hud) {
    AttachmentState& state = gAttachmentState;
    const bool isItem = _takesQueuedItem();
    // The button is tested as held, not as newly pressed: pressed while the wheel still turns or
    // the disc is busy, it takes effect later if it is kept down.
    const bool isPicked =
        state.mode == ATTACHMENT_MODE_WHEEL_OPEN && hud->wheelTurn == 0 && padIsHeld(gPadConfirmButtonMask);
    if (!(isItem || isPicked) || !_isFree() || (attachmentIsBattleActive() && !cdCmdIsIdle())) {
        return;
    }
    // This comes before the test for a blocked cast, so a refused choice uses up the button too.
    _swallowConfirmButton();
    if (isItem) {
        state.wheelIndex = state.queuedIndex;
    }
    state.activeIndex = state.wheelIndex;
    // When the cast is blocked the mode isn't touched, and an open wheel stays open for another
    // choice.
    if (!_attachmentIsCastBlocked(state.activeIndex)) {
        state.queuedIndex = 0;
        if (!(state.flags & ATTACHMENT_FLAG_INTERRUPT)) {
            _arm();
        }
    }
}

// Serves the open wheel and the queued item alike. An item has been chosen elsewhere, so neither
// turning nor drawing is done for it.
void _useWheel(HudState* hud) {
    gGameSession->uiOpen = 1;
    if (gAttachmentState.queuedIndex == 0) {
        _turn(hud);
        _drawWheel(hud);
    }
    _choose(hud);
    // A queued item that still waits for her leaves the mode idle, and then there is no area to
    // preview. Once _choose() has armed the cast, the preview goes on in the same frame.
    if (gAttachmentState.mode != ATTACHMENT_MODE_IDLE) {
        attachmentDispatchTargetArea(ATTACHMENT_TARGET_PREVIEW, hud);
    }
}

// --- Opening and closing

bool _opens() {
    const AttachmentState& state = gAttachmentState;
    // The flag opens the wheel whatever else is going on; the checks after it apply to the button
    // alone.
    return state.flags & ATTACHMENT_FLAG_OPEN_WHEEL ||
           (_hudCanSwitchCategory(0) && !gDisplayState.pendingMode &&
            !(state.flags & ATTACHMENT_FLAG_INTERRUPT) && gGameSession->padPressed & PAD_TRIANGLE);
}

void _open() {
    AttachmentState& state = gAttachmentState;
    state.menuOpen = 1;
    state.mode = ATTACHMENT_MODE_WHEEL_OPEN;
    state.flags &= static_cast<u8>(~ATTACHMENT_FLAG_OPEN_WHEEL);
    gPlayerActorStateTickHeld = 1;
    gSceneCombatState.actorControl = SCENE_COMBAT_ACTORS_PAUSED;
    // _choose() copies a queued index here, and one at or above ATTACHMENT_POWERS has no place on
    // the wheel. Without this the tables of powers would be read past their end.
    if (state.wheelIndex < 0 || state.wheelIndex >= ATTACHMENT_POWERS) {
        state.wheelIndex = 0;
    }
    // Outside a battle the wheel opens at healing if she has learned it, not at the last choice.
    if (!attachmentIsBattleActive() && attachmentGetLearnedLevels()[ATTACHMENT_INDEX_HEALING]) {
        state.wheelIndex = ATTACHMENT_INDEX_HEALING;
    }
}

void _close() {
    // Else she would run off with the button that closes it.
    if (gPlayerActorTasks[0]) {
        gameActorOf(gPlayerActorTasks[0])->padHeld |= PAD_CROSS;
    }
    gAttachmentState.menuOpen = 0;
    // powerWheelUpdate() looks at the mode once more at its end, and so ends the preview in this
    // same frame.
    gAttachmentState.mode = ATTACHMENT_MODE_IDLE;
    _letEverybodyMove();
}

void _showWeaponLoad() {
    if (attachmentIsBattleActive()) {
        _hudDrawWeaponSupplyPrompt();
    }
}

// --- Charging

constexpr s32 GAUGE_ENTRY = -4;
constexpr s32 GAUGE_LEFT = 30;
constexpr u16 GAUGE_CLUT = 0x3C0B, GAUGE_PAGE = 0x1E;
constexpr u8 GAUGE_V = 0x68, GAUGE_CELL = 8;

// Stretches one texture cell of 8 by 8 from `left` to `right`. The ends of the frame are drawn 8
// wide, and the middle takes whatever width lies between them.
void _drawGaugePart(s32 left, s32 right, s32 top, u8 u) {
    POLY_FT4* const part = allocPrim<POLY_FT4>();
    SetPolyFT4(part);
    SetSemiTrans(part, 1);
    // The texture is shown in its own colours, so the primitive needs none set.
    SetShadeTex(part, 1);
    setPrimCorners(part, left, top, right, top + GAUGE_CELL);
    setPrimTexels(part, u, GAUGE_V, u + GAUGE_CELL, GAUGE_V + GAUGE_CELL);
    part->clut = GAUGE_CLUT;
    part->tpage = GAUGE_PAGE;
    addPrim(otEntry(GAUGE_ENTRY), part);
}

/// A frame of the charge's full length, and in it what is left.
void _drawGauge() {
    const s32 top = 89 - gDisplayState.vramYOffset;
    const s32 full = attachmentGetActiveLevelValue(ATTACHMENT_COLUMN_CHARGE_FRAMES);
    // The frame reaches 3 pixels beyond the bar on either side: for 40 frames the bar runs from 33
    // to 73 and the frame from 30 to 76. The minimum of 11 puts the right end at 39, so that the
    // middle, which begins at 38, keeps a width of at least 1.
    const s32 right = std::max(full, 11) + 28;
    if (gAttachmentState.duration > 0) {
        TILE* const left = allocPrim<TILE>();
        SetTile(left);
        left->r0 = 0, left->g0 = 192, left->b0 = 255;
        left->x0 = GAUGE_LEFT + 3;
        left->y0 = static_cast<s16>(top + 4);
        // One pixel for each frame that is left. Added ahead of the frame's parts to the same
        // entry, the bar is drawn over them.
        left->w = gAttachmentState.duration;
        left->h = 1;
        addPrim(otEntry(GAUGE_ENTRY), left);
    }
    _drawGaugePart(GAUGE_LEFT, GAUGE_LEFT + GAUGE_CELL, top, 0x98);
    _drawGaugePart(right, right + GAUGE_CELL, top, 0xA8);
    _drawGaugePart(GAUGE_LEFT + GAUGE_CELL, right, top, 0xA0);
    UiObject plate = _plate(0, 0);
    itemMenuDrawItemIcon(&plate, 13, 100 - gDisplayState.vramYOffset,
                         _textOf(gAttachmentState.activeIndex) + 1, 0);
}

/// Berserk, she pays with her health, but doesn't die of it. A blow may have felled her in this very frame.
void _pay() {
    const s32 cost = attachmentGetActiveLevelValue(ATTACHMENT_COLUMN_CAST_COST);
    if (playerIsBerserk()) {
        // With 5 points and a cost of 10, 5 - 20 is raised to 1. With 0 points the bound is 0 as
        // well, so paying doesn't bring her back to life.
        const s32 least = std::min<s32>(gPlayerStatus.hp, 1);
        gPlayerStatus.hp = static_cast<s16>(std::max(gPlayerStatus.hp - 2 * cost, least));
    } else {
        playerStateSpendMp(cost);
    }
}

void _useUpItem() {
    if (InventoryItemRow* const row = gItemMenuSelectedRow) {
        // Must come before the removal, as it still reads the item from the row.
        itemSetIdentified(row->itemId, 1);
        inventoryRemoveItemRow(nullptr, row, 0);
    }
}

// Ends the cast: the mode goes back to idle and the effect to its released phase, then the price
// is paid and the use counted. An index from ATTACHMENT_POWERS on stands for an item, which is
// used up as well.
void _release() {
    constexpr s32 INPUT_DELAY = 20;
    constexpr s16 USES_MAX = 9999;
    AttachmentState& state = gAttachmentState;
    _letEverybodyMove();
    state.menuOpen = 0;
    state.mode = ATTACHMENT_MODE_IDLE;
    state.effectPhase = ATTACHMENT_PHASE_RELEASED;
    state.soundStep = 0;
    // While this is above 0, _hudCanSwitchCategory() refuses, and the button can't open the wheel
    // again.
    gHudInputDelayUpdates = INPUT_DELAY;
    cdCmdEnqueueDisplayResource(0, 0, DISPLAY_PROFILE_VIEW);
    _pay();
    if (state.activeIndex >= ATTACHMENT_POWERS) {
        _useUpItem();
    }
    s16& uses = gMcSaveData[0].state.attachUseCounts[state.activeIndex];
    // Stops at 9999 instead of counting on.
    uses = std::min<s16>(uses + 1, USES_MAX);
}

// Runs each frame from arming to release. The flag for the pose moves the cast from armed to
// charging, and the countdown begins in that same frame.
void _charge() {
    AttachmentState& state = gAttachmentState;
    if (state.flags & ATTACHMENT_FLAG_POSE_TAKEN) {
        state.flags &= static_cast<u8>(~ATTACHMENT_FLAG_POSE_TAKEN);
        state.effectPhase = ATTACHMENT_PHASE_CHARGES;
        state.mode = ATTACHMENT_MODE_CHARGING;
    }
    if (state.activeIndex <= ATTACHMENT_POWERS) {
        _drawGauge();
    }
    // The comparison counts as 1 while charging and as 0 while armed, so the time stands still
    // until the pose is taken.
    state.duration = static_cast<s8>(state.duration - (state.mode == ATTACHMENT_MODE_CHARGING));
    if (state.duration <= 0) {
        // In a battle the release waits until the disc queue is idle; elsewhere it doesn't.
        if (!attachmentIsBattleActive() || cdCmdIsIdle()) {
            _release();
            return;
        }
        // The next frame counts down to 0 again and repeats the question. Meanwhile the cast can
        // still be given up below.
        state.duration = 1; // its sounds are still being loaded
    }
    // Only a power from the wheel can be given up with the button; an item's cast ends early
    // through an interruption alone.
    const bool isGivenUp = state.activeIndex < ATTACHMENT_POWERS && gGameSession->padPressed & PAD_CROSS;
    if (state.flags & ATTACHMENT_FLAG_INTERRUPT || isGivenUp) {
        gGameSession->loadedSndId = 0;
        cdCmdEnqueueDisplayResource(0, 0, DISPLAY_PROFILE_VIEW);
        powerWheelCancel();
    }
}

// --- What goes on beside it

void _loadSounds() {
    constexpr s8 ATTACHMENT_SOUND_LOAD_REQUESTED = 1, ATTACHMENT_SOUND_LOAD_REQUEST_HANDLED = 2;
    AttachmentState& state = gAttachmentState;
    // The step moves on to 2 below, so one request loads the sounds once and not in every frame.
    if (state.soundStep != ATTACHMENT_SOUND_LOAD_REQUESTED) {
        return;
    }
    if (attachmentIsBattleActive()) {
        sndLoadEnqueueCyFile(ATTACHMENT_LEVELS * state.activeIndex +
                             attachmentEffectiveLevel(state.activeIndex));
    } else {
        attachmentEnqueueHealingSoundLoad();
    }
    state.previewSound = 0;
    state.soundStep = ATTACHMENT_SOUND_LOAD_REQUEST_HANDLED;
}

// Not called while the wheel is open, so the time spent choosing doesn't shorten these powers.
void _countLastingPowersDown() {
    AttachmentState& state = gAttachmentState;
    // Counts down through the reference and tells whether the time is up: 2 becomes 1 and the
    // combo stays, 1 becomes 0 and the combo is cleared. At 0 or less the first test already
    // answers, and nothing is subtracted.
    const auto isOver = [](s16& ticks) { return ticks <= 0 || --ticks == 0; };
    state.antibodyCombo = isOver(state.antibodyTicks) ? s8{0} : state.antibodyCombo;
    state.energyShotCombo = isOver(state.energyShotTicks) ? s8{0} : state.energyShotCombo;
    state.metabolismCombo = isOver(state.metabolismTicks) ? u8{0} : state.metabolismCombo;
}

} // namespace

// One frame of the wheel. What holds for a single frame is reset first, then one branch is taken:
// an open wheel, else a running cast, else a queued item, else the button that opens it.
void powerWheelUpdate(HudState* hud) {
    AttachmentState& state = gAttachmentState;
    _loadSounds();
    hud->previewCastCost = 0;
    hud->frameAux = 0;
    gGameSession->uiOpen = 0;
    if (state.flags & ATTACHMENT_FLAG_APPLY_EFFECTS) {
        attachmentReleaseTargetEffects();
        // Cleared after use, so that the effects are released once for each time the flag is set.
        state.flags &= static_cast<u8>(~ATTACHMENT_FLAG_APPLY_EFFECTS);
    }

    if (state.mode == ATTACHMENT_MODE_WHEEL_OPEN) {
        // The press that opens the wheel is handled in the other branch, so it can't close it
        // again in the same frame.
        if (gGameSession->padPressed & (PAD_TRIANGLE | PAD_CROSS)) {
            _close();
            _showWeaponLoad();
        } else {
            _useWheel(hud);
        }
    } else {
        _countLastingPowersDown();
        if (state.mode != ATTACHMENT_MODE_IDLE) {
            _charge();
        } else if (state.queuedIndex) {
            _useWheel(hud);
        } else if (_opens()) {
            _open();
            _useWheel(hud);
        } else {
            _showWeaponLoad();
        }
    }
    // Asked anew, since the branches above may have closed the wheel or finished the cast.
    if (state.mode == ATTACHMENT_MODE_IDLE) {
        attachmentEndPreview();
    }
}

// Also lets go of the actors, so it can be called with the wheel still open as well as during the
// charge.
void powerWheelCancel() {
    attachmentCancel();
    gAttachmentState.menuOpen = 0;
    _letEverybodyMove();
}

// `ignoreSwapLock` lifts the swap lock alone; the other conditions hold in either case. _opens()
// passes 0 and so respects the lock.
s32 _hudCanSwitchCategory(s32 ignoreSwapLock) {
    return _isFree() && (ignoreSwapLock || !(gAttachmentState.flags & ATTACHMENT_FLAG_SWAP_LOCK)) &&
           !gGameSession->dirActionBusy && !gPlayerStatus.interactionPressed && gHudInputDelayUpdates <= 0 &&
           !gSceneCombatState.signals.parts.endDelayFrames;
}
