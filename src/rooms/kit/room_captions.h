// What a room says, where that depends on the story. Places and captions with a command of the room's own are
// answered by a table:
//
//     constexpr RoomCaption _gCaptions[] = {
//         {.command = 10, .caption = 16, .flag = GAME_FLAG_...}, // once the flag is set
//         {.command = 10},                             // until then: caption 10
//         {.command = 3, .caption = 5, .thing = 6, .thingState = AREA_OBJECT_TAKEN},
//     };
//
//     constexpr RoomLogic _gRoom = {.command = onMessage<sayCaption<_gCaptions>>};
#pragma once

#include "gameplay/combat/combat.h"
#include "gameplay/scripts/cap_player.h"

/// What the others do while a caption is read.
enum CaptionWay : s8 {
    CAPTION_STOPS_ALL = -1, // the picture stands still
    CAPTION_STOPS_NOBODY = 0,
    CAPTION_HOLDS_ACTORS = CAP_EVENT_PAUSE_ACTORS,
};

/// In place of a text's key: what is said is left to the caption.
constexpr s16 CAPTION_CHOOSES_TEXT = -1;

/// Is said when all holds that the row tells.
struct RoomCaption {
    s16 command;
    s16 caption = 0; // 0 for that of the command's number
    CaptionWay way = CAPTION_STOPS_ALL;
    s16 text = CAPTION_CHOOSES_TEXT; // or the key of one of its texts, which stops all
    s16 flag = -1;                   // of the story, from this value on
    u8 flagFrom = 1;
    s16 thing = -1; // by its number in the stage, in this state
    u8 thingState = 0;
    u16 item = 0; // a key item that she has
};

/// The first row of the command that holds is said. False when there is none.
bool captionAnswer(const RoomCaption* rows, s32 count, s32 command);

template <const auto& ROWS> s32 sayCaption(s32 command) {
    captionAnswer(ROWS, sizeof ROWS / sizeof ROWS[0], command);
    return 0;
}

/// For a room that says other things in a battle.
template <const auto& IN_BATTLE, const auto& AT_REST> s32 sayCaption(s32 command) {
    return sceneIsBattleActive() ? sayCaption<IN_BATTLE>(command) : sayCaption<AT_REST>(command);
}

/// Says nothing while another caption plays.
void captionSay(s32 caption, CaptionWay way);

/// A caption of the room's file, also one whose command the room answers by itself: capRunCommand() would ask
/// the room again.
s32 captionPlay(s32 caption, CapPlaybackMode playback, s32 text = CAPTION_CHOOSES_TEXT);

/// A caption of another of the room's files. She is held until it is read; then the first file counts again,
/// and `ended` is called. The file is told as in scripts (script_rows.h):
///
///     constexpr s32 SCENE_TEXTS = scriptFileAndLetters(1, 704, 0);
///
///     captionSayFrom(SCENE_TEXTS, 7);
void captionSayFrom(s32 fileAndLetters, s32 caption,
                    CapPlaybackMode playback = CAP_PLAYBACK_DISPLAY_TRANSITION, void (*ended)() = nullptr);
