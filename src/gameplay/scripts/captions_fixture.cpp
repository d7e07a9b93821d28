/*
 * Lets a test play captions without a disc. load() puts a caption file where the player looks for
 * its first resource and starts the control task, press() gives the pad for one frame, and
 * shownText() turns the glyphs of the last frame back into letters. A command can be run once
 * load() has returned.
 */
#include "gameplay/scripts/captions_fixture.h"

#include "gameplay/combat/combat.h"
#include "gameplay/scripts/cap_player.h"
#include "main/disc/fs.h"
#include "main/tasks/task_banks.h"
#include "vantic/host_memory.h"

#include <algorithm>

namespace {

constexpr u8 CODE_GLYPH = 0x3F;
constexpr u16 PAGE_SUBTRACTS = 0x40;

void _standBy(Task*) {}

char _characterOf(const POLY_GT4& quad) {
    // A glyph is known by its corner in the texture; the cells follow the order of the characters
    // from space to tilde.
    for (s32 i = 0; i != '~' - ' ' + 1; i++) {
        if (gCapGlyphCells[i].u == quad.u0 && gCapGlyphCells[i].v == quad.v0) {
            return static_cast<char>(' ' + i);
        }
    }
    return '?';
}

} // namespace

CaptionTest::CaptionTest() {
    gPadStates[0] = {.inputFormat = 0x41};
    gSceneCombatState = {};
    gCapControlFlags = 0;
}

CaptionTest::~CaptionTest() {
    // The tasks go first, so that none is left when the caption resources are reset.
    taskResetDefaultList();
    cyCapResourcesReset();
    gFsResourceSlots[0] = {};
    gPadStates[0] = {.inputFormat = 0x41};
}

void CaptionTest::load(const std::vector<CaptionCommand>& commands) {
    const std::vector<u8> file = captionFile(commands);
    u8* const place = gHostRam + 0x10000;
    std::ranges::copy(file, place);
    cyCapResourcesReset();
    gFsResourceSlots[0] = {FILE_SYSTEM_RESOURCE_DATA, place};
    // The size is set after the reset and before the control task starts, so the task finds the
    // resource complete.
    cyCapSetResourceSize(0, file.size());
    taskSpawn(TASK_BANK_SCRIPT, SCRIPT_TASK_CAPTION_CONTROL, 0, 0);
    step();
}

void CaptionTest::press(u16 buttons) {
    gPadStates[0].buttons = gPadStates[0].pressedButtons = buttons;
    step();
    // Released after one frame, so that the next press counts as a new one.
    gPadStates[0].buttons = gPadStates[0].pressedButtons = 0;
}

std::string CaptionTest::shownText() const {
    std::string text;
    s32 baseline = 0;
    // What was linked last comes first.
    for (auto entry = drawn.rbegin(); entry != drawn.rend(); ++entry) {
        const POLY_GT4& quad = *reinterpret_cast<const POLY_GT4*>(entry->prim);
        // Each glyph is drawn twice; leaving out the darkening copy keeps letters from appearing
        // double.
        if (quad.code != CODE_GLYPH || quad.tpage & PAGE_SUBTRACTS) {
            continue;
        }
        // Cells of a line share their bottom edge whatever their height, so another bottom means
        // another line.
        if (!text.empty() && quad.y2 != baseline) {
            text += '/';
        }
        baseline = quad.y2;
        text += _characterOf(quad);
    }
    return text;
}

std::string CaptionTest::read() {
    std::string text;
    // Steps until a frame adds nothing more. A text that waits for the button has then been shown
    // in full.
    do {
        text = shownText();
        step();
    } while (shownText() != text);
    return text;
}

Task* CaptionTest::answerIn(GameTaskSlot slot, const TaskMessageEntry* messages) {
    // The task does nothing in its frames; it is there to own the message table and fill the slot.
    Task* const task = spawn(_standBy);
    task->msgTable = messages;
    gameSetTaskSlot(task, slot);
    return task;
}
