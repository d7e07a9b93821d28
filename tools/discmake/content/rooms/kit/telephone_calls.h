// What is said at telephones. The story tells which call is due (GAME_FLAG_STORY_DIALOGUE_INDEX), and she may
// answer it wherever there is one: so a stage has one list, and its rooms only tell what is their own:
//
//     room.captionFiles = {{.captions = telephoneCalls(CallsOf::DESERT, {.view = 8, .saves = 2, .thing =
//     1})}};
#pragma once

#include "discmake/content/texts/caption_file.h"

enum class CallsOf : u8 {
    TOWER, // and the agency
    DESERT,
    DESERT_NIGHT,
    SHELTER, // and mine and island, and the desert when she comes back to it
};

struct CallPlace {
    u8 view;  // the picture in which it rings
    u8 saves; // the command that ends a call: she may save there
    u8 thing; // the telephone's number among the stage's things
};

/// The key of the text with which a call begins.
constexpr u8 CALL_IS_RINGING = 99;

/// The calls by command, for the file that the room's code names for its telephone.
std::vector<CaptionCommand> telephoneCalls(CallsOf stage, const CallPlace& place);
