/*
 * Plays the engine's part towards a room's task. The constructor clears the story, loads numbered
 * captions and steps once so that the room takes its slot; tryDoor(), tell() and act() then send
 * it messages through that slot. The session's reload is replaced by _noteLeaving(), by which
 * leave() learns that a scene has led elsewhere.
 */
#include "rooms/kit/room_rules_fixture.h"

#include "gameplay/scripts/cap_player.h"
#include "main/tasks/session.h"
#include "main/tasks/task_banks.h"

#include <cstring>
#include <utility>

namespace {

bool _gIsLeft;

/// In place of the session's reload.
void _noteLeaving(Task* task) {
    _gIsLeft = true;
    taskKill(task);
}

} // namespace

void PrintTo(const Passage& passage, std::ostream* out) {
    *out << "answer " << passage.answer << ", room state " << passage.roomState << ", entry "
         << s32{passage.entry};
}

RoomRulesTest::RoomRulesTest(TaskFunc roomTask)
    : mReload(std::exchange(_gTaskSystemDescs.rows[SYSTEM_TASK_RELOAD_SESSION].callback, _noteLeaving)) {
    gGameFlagNibbleBanks[0] = {};
    gMcSaveData[0].state.location = {};
    gPlayerStatus.hp = 100;
    static const std::vector<std::string> texts = [] {
        std::vector<std::string> numbered;
        for (s32 i = 0; i < 32; i++) {
            numbered.push_back("Caption " + std::to_string(i));
        }
        return numbered;
    }();
    std::vector<CaptionCommand> commands;
    for (const std::string& text : texts) {
        commands.push_back({.texts = {{.text = text}}});
    }
    load(commands);
    spawn(roomTask);
    // Runs ROOM_TASK_START, without which no room would be in the slot.
    step();
}

RoomRulesTest::~RoomRulesTest() {
    gGameFlagNibbleBanks[0] = {};
    gMcSaveData[0] = {};
    gPlayerStatus = {};
    _gTaskSystemDescs.rows[SYSTEM_TASK_RELOAD_SESSION].callback = mReload;
}

void RoomRulesTest::standAt(const GameLocationKey& where) {
    gGameSession->location = gMcSaveData[0].state.location = where;
}

Passage RoomRulesTest::tryDoor(u16 area, u8 warp) {
    if (capIsBusy()) {
        leave(); // she has read what came before
    }
    // The same message is request and reply, so what the room writes shows up here.
    RoomEventMsg door = {.areaId = area, .warp = warp, .roomState = 1, .field_4 = 1, .queryOnly = 1};
    Task* const room = gameGetTaskSlot(GAME_TASK_SLOT_ROOM);
    const auto send = [&] {
        return taskMessageDispatch(room, ROOM_EVENT_MESSAGE_RESOLVE, taskMessageWord(&door),
                                   taskMessageWord(&door));
    };
    // Copied before the query and compared after it, as a mere question must leave the story
    // alone.
    const GameFlagNibbleBank flags = gGameFlagNibbleBanks[0];
    const s32 answer = send();
    EXPECT_EQ(std::memcmp(&flags, &gGameFlagNibbleBanks[0], sizeof flags), 0) << "the query set a flag";
    EXPECT_FALSE(capIsBusy()) << "the query began a caption";

    // The query's reply may have changed the state, so the real request starts from 1 again.
    door.roomState = 1;
    door.queryOnly = 0;
    EXPECT_EQ(send(), answer) << "the door changed its mind";
    EXPECT_EQ(door.areaId, area);
    // A warp that the room left alone is told as entry 0: asked with 1, a reply of 1 gives 0 and a
    // reply of 3 gives 3.
    return {answer, door.roomState, door.warp == warp ? u8{0} : door.warp};
}

s32 RoomRulesTest::tell(s32 messageId, s32 argument) {
    return taskMessageDispatch(gameGetTaskSlot(GAME_TASK_SLOT_ROOM), messageId, argument, 0);
}

void RoomRulesTest::act(u8 action) {
    const DirectionActionRequest request = {.actionId = action};
    taskMessageDispatch(gameGetTaskSlot(GAME_TASK_SLOT_ROOM), DIRECTION_MESSAGE_ROOM_ACTION,
                        taskMessageWord(&request), 0);
}

GameLocationKey RoomRulesTest::leave(std::vector<s32>* heard) {
    constexpr s32 FRAMES = 300;
    _gIsLeft = false;
    // The limit keeps a scene that stays in the room from running for ever.
    for (s32 i = 0; i < FRAMES && !_gIsLeft; i++) {
        // Two presses for each caption: the first brings the whole text.
        if (capIsBusy() && i % 4 == 0) {
            press(PAD_CROSS);
        } else {
            step();
        }
        if (heard) {
            // Gathered after each frame, whether a button was pressed in it or not.
            heard->insert(heard->end(), soundsStarted.begin(), soundsStarted.end());
        }
    }
    // The scene writes where it leads into the save; an empty key tells that nobody left in time.
    return _gIsLeft ? gMcSaveData[0].state.location : GameLocationKey{};
}
