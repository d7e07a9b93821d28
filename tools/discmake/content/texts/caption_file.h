// Caption files: what rooms say, by command, and the page of glyphs that all of them share.
#pragma once

#include "discmake/chunks.h"
#include "gameplay/scripts/cap_player.h"

#include <string_view>
#include <vector>

/// Whose name stands above the text.
enum CaptionSpeaker : u8 {
    CAPTION_NOBODY,
    CAPTION_KESRA,
    CAPTION_DARRO,
    CAPTION_YREL,
    CAPTION_TOBRIN,
    CAPTION_PELL,
    CAPTION_ORSK,
    CAPTION_DUNMO,
    CAPTION_OSTRANE,
    CAPTION_BRASK,
    CAPTION_PRESIDENT,
    CAPTION_OFFICER,
};

/// One box of text. A new line begins at "\n"; "{2}" is the inline icon 2; "[11:Yes]" is an answer, after
/// which the texts with the key 11 follow.
struct CaptionText {
    std::string_view text;
    u8 key = 0; // the variant that it belongs to
    CaptionSpeaker speaker = CAPTION_NOBODY;
    u8 cue = 0;       // the room and the event script hear of it
    u8 view = 0;      // the picture in which it is seen, 0 for the one that is shown
    u8 minFrames = 0; // in a streamed scene: all that it has
    u8 actionId = 0;  // a thing that the player is asked about, 0 for none
};

/// `head` says which of the texts are shown. A command without texts is the room's own.
struct CaptionCommand {
    CapCommandHead head = {};
    std::vector<CaptionText> texts;
};

/// The file's bytes, for a bundle's resource of kind 3.
std::vector<u8> captionFile(const std::vector<CaptionCommand>& commands);

/// What the file's texts are drawn with. They belong into the area's file beside it. The page of glyphs is
/// told by its place in video memory.
std::vector<Chunk> captionGraphics(u16 pageX, u16 pageY);

class TexelPage;
/// Into the page of the menus' frames.
void captionPaintIcons(TexelPage& page);
