/*
 * Checks tellScript against one bound script: told commands go into the rows of the script's
 * table, and one that brings a clip has to land on a row with a place for it. The good case
 * compares opcodes and the clip's own table, the bad ones expect std::logic_error.
 */
#include "discmake/content/rooms/kit/room_script.h"

#include <gtest/gtest.h>
#include <stdexcept>

namespace {

/// Fifteen commands; the second brings a clip.
const std::string SCRIPT = "room/meridane_promenade/_gMeridanePromenadeBattleFollowupScript";
const std::string CLIP = "room/meridane_promenade/_gMeridanePromenadeBattleFollowupAnimationRequest";

// A row is 24 bytes and begins with its opcode, which is copied out because a byte array promises
// no alignment for an s32.
s32 _opcode(const RoomPlan& room, size_t row) {
    constexpr size_t DISC_BYTES = 24;
    s32 opcode;
    std::memcpy(&opcode, &room.tables.at(SCRIPT)[row * DISC_BYTES], sizeof opcode);
    return opcode;
}

} // namespace

TEST(RoomScripts, RowsFindTheirPlacesByWhatTheyBring) {
    RoomPlan room = {};
    // Row 0 is left without a command, since the clip of kesraPlays has its place in row 1.
    tellScript(room, SCRIPT, {kesraPlays(9), scriptWait(3), scriptEnd()});
    EXPECT_EQ(_opcode(room, 0), EVENT_SCRIPT_OPCODE_NONE);
    EXPECT_EQ(_opcode(room, 1), EVENT_SCRIPT_OPCODE_PLAY_WEAPON_ANIMATION);
    EXPECT_EQ(_opcode(room, 2), EVENT_SCRIPT_OPCODE_WAIT_FRAMES);
    EXPECT_EQ(_opcode(room, 3), EVENT_SCRIPT_OPCODE_END);
    EXPECT_EQ(room.tables.at(CLIP), discRecords(std::vector{scriptRequest(9, 8, false)}));
}

TEST(RoomScripts, WhatDoesntFitIsRefused) {
    const auto refuses = [](const std::vector<ToldCommand>& rows) {
        RoomPlan room = {};
        EXPECT_THROW(tellScript(room, SCRIPT, rows), std::logic_error);
    };
    refuses({scriptWait(1), scriptWait(2), kesraPlays(9), scriptEnd()}); // no room before the clip
    refuses({scriptWait(1), scriptEnd()});                               // no clip
    refuses({kesraPlays(9), kesraPlays(9), scriptEnd()});                // one clip too many
    refuses({kesraStandsAt({}, 0), scriptEnd()});                        // a place where the code has a clip
    refuses({calls(), scriptEnd()});
}
