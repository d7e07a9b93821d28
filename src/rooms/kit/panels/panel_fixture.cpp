/*
 * Sets up a game in which a panel can be opened, left and repeated as a room would do it. A task
 * polls the panel for its end, notes the result, and puts the test's caption files back when slot
 * 0 has lost them. Key items sent to the room go on to the panel through the room's message table.
 * The files, the open panel and its result are statics, shared by these callbacks and the
 * fixture's methods.
 */
#include "rooms/kit/panels/panel_fixture.h"

#include "gameplay/combat/combat.h"
#include "main/disc/fs.h"
#include "main/frame/display.h"
#include "main/saves/savedata.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/messages.h"
#include "main/tasks/on_message.h"
#include "main/tasks/session.h"
#include "main/tasks/task.h"
#include "vantic/host_memory.h"

#include <algorithm>
#include <malloc.h>

namespace {

std::vector<std::vector<u8>> _gFiles;
Task* _gPanel;
s32 _gResult;

s32 _passOn(s32 item) {
    return _gPanel ? taskMessageDispatch(_gPanel, ROOM_MESSAGE_USE_KEY_ITEM, item, 0) : 0;
}
constexpr TaskMessageEntry _gMessages[] = {
    {ROOM_MESSAGE_USE_KEY_ITEM, onMessage<_passOn>},
    {TASK_MESSAGE_TABLE_END, nullptr},
};

/// A menu that closes loads the disc's again.
void _keepCaptions() {
    u8* place = gHostRam + HOST_RAM_BYTES - 0x10000; // far behind what the rooms' files bring
    // Slot 0 tells whether the files are still in place; read() empties it so that new ones are
    // copied in.
    if (_gFiles.empty() || gFsResourceSlots[0].data == place) {
        return;
    }
    cyCapResourcesReset();
    std::ranges::fill(gFsResourceSlots, FsResourceSlot{});
    for (u32 slot = 0; const std::vector<u8>& file : _gFiles) {
        std::ranges::copy(file, place);
        gFsResourceSlots[slot] = {FILE_SYSTEM_RESOURCE_DATA, place};
        cyCapSetResourceSize(slot++, file.size());
        // Each file begins a multiple of 4 bytes after the first: one of 10 bytes takes up 12.
        place += (file.size() + 3) & ~size_t{3};
    }
}

void _roomTask(Task*) {
    _keepCaptions();
    if (_gPanel && taskPollKill(_gPanel, &_gResult)) {
        _gPanel = nullptr;
    }
}
TaskDesc _gRoomTaskDesc = {.header = {.fields = {TASK_BODY_NONE, 1}}, .callback = _roomTask, .data = {}};

} // namespace

PanelTest::PanelTest() {
    mayBeUnseen = true; // a panel leaves a view of its own room
    mayMissRoomSounds = true;
    startProgram();
    newGame(placeIn(STAGE_MERIDANE, area::MeridaneFountain));
    gMcSaveData[0].state.cursorMode = 1; // each menu begins with its first row
    gameGetTaskSlot(GAME_TASK_SLOT_ROOM)->msgTable = _gMessages;
    taskSpawnFromTableOnDefaultList(&_gRoomTaskDesc, 0, 0, 0);
}

PanelTest::~PanelTest() {
    // These outlive the fixture, and the next test would otherwise find this one's files and
    // panel.
    _gFiles.clear();
    _gPanel = nullptr;
}

void PanelTest::read(const std::vector<std::vector<CaptionCommand>>& files) {
    _gFiles.clear();
    for (const std::vector<CaptionCommand>& commands : files) {
        _gFiles.push_back(captionFile(commands));
    }
    gFsResourceSlots[0] = {};
    _keepCaptions();
}

void PanelTest::open(TaskDesc& panel) {
    playerActorSetScriptedControl(0);
    // -1 stands until _roomTask() has polled the end, so a panel that is still open can't pass for
    // one that ended with 0.
    _gResult = -1;
    _gPanel = taskSpawnFromTableOnDefaultList(&panel, 0, 0, 0);
    hold(0, 20);
}

bool PanelTest::isOpen() {
    return _gPanel;
}

s32 PanelTest::result() {
    return _gResult;
}

bool PanelTest::leave() {
    return pressUntil(PAD_CIRCLE, [] { return !isOpen(); }) && holdUntil(0, mayWalk);
}

void PanelTest::repeat(const std::function<void()>& play) {
    constexpr s32 TIMES = 100, HALF = TIMES / 2;
    constexpr s64 SMALLEST_BLOCK = 32;
    const u8 view = gMcSaveData[0].state.location.view;
    s64 used[TIMES + 1];
    for (s64& bytes : used) {
        play();
        ASSERT_TRUE(holdUntil(0, mayWalk));
        gMcSaveData[0].state.location.view = view; // the one that a panel leaves belongs to its own room
        ASSERT_TRUE(holdUntil(0, [] { return gDisplayState.holdState >= 0; })) << "menus stay shut";
        hold(0, 12);
        // hblkhd adds the large blocks that malloc maps on their own, which uordblks leaves out.
        bytes = static_cast<s64>(mallinfo2().uordblks + mallinfo2().hblkhd);
    }
    // A leak of one 32-byte block a round adds 50 * 32 = 1600 bytes to both halves and fails. The
    // smaller growth counts, so memory that is taken once and kept may fall into one half.
    EXPECT_LT(std::min(used[HALF] - used[0], used[TIMES] - used[HALF]), HALF * SMALLEST_BLOCK);
    EXPECT_FALSE(gGameSession->hideHud || gGameSession->cutsceneHold || gGameSession->eventState);
    EXPECT_EQ(gSceneCombatState.actorControl, SCENE_COMBAT_ACTORS_RUNNING);
    EXPECT_TRUE(turnTo(1000) && turnTo(2000)) << "she doesn't obey";
}
