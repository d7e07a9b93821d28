// The loading screen: text on black, which goes on beside the disc's queue.
#include "main/flow/loadscreen.h"

#include "main/frame/display.h"
#include "main/frame/frame_pacing.h"
#include "main/saves/savedata.h"
#include "main/text/text_draw.h"
#include "main/text/text_fonts.h"

#include <cstring>

GameFlowLoadScreenDestination gGameFlowLoadScreenDestination;
s32 gGameFlowLoadAlternateCaption;
s32 gGameFlowLoadImageSlot;
s32 gGameFlowLoadPresentationStep;
const u8* gGameFlowLoadCaption;
const u8* gGameFlowLegacySecondaryLoadCaption;

namespace {

// The phases follow one another: idle until the screen is started, reading until the noted slot of
// the queue is empty, then shown. gameFlowBeginLoadScreen() returns to idle.
enum LoadScreenPhase : s32 { LOAD_SCREEN_IDLE, LOAD_SCREEN_READING, LOAD_SCREEN_SHOWN };
s32 gGameFlowLoadScreenPhase;

constexpr s16 CAPTION_X = -136;
constexpr s16 CAPTION_Y = 72;
constexpr s16 CAPTION_LINE = 16;
constexpr s16 FONT_COLORS_X = 256;
constexpr s16 FONT_COLORS_Y = 243;

// What a text keeps between frames. The first entry is the caption, the second the line below it,
// at y 72 and 88.
struct Caption {
    TextStream stream;
    u8 phase;
    s16 framesLeft;
} _gCaptions[2];

// Sets the text up while the presentation step is 0 and draws on from there afterwards, so a text
// exchanged later isn't taken up before the step is 0 again. A null text draws nothing.
void _stepCaption(Caption& caption, const u8* text, s16 y) {
    if (!text) {
        return;
    }
    if (gGameFlowLoadPresentationStep == 0) {
        // Assigning the whole struct also clears the phase, the frames left and the stream's
        // fields that aren't named.
        caption = {.stream = {.x = CAPTION_X,
                              .y = y,
                              .tpageX = FONT_PAGE_X,
                              .tpageY = FONT_PAGE_Y,
                              .clutX = FONT_COLORS_X,
                              .clutY = FONT_COLORS_Y,
                              .chars = const_cast<u8*>(text),
                              .glyphs = gTextCaptionGlyphCells,
                              .lineHeight = CAPTION_LINE,
                              .delayReload = INT16_MAX}};
    }
    textDrawStream(&caption.stream, &caption.phase, &caption.framesLeft, 0);
}

} // namespace

// There is no picture to be read: the texts come as soon as all that was asked for before is there.
void gameFlowStartLoadScreenImage() {
    // The slot written last. Adding the number of slots first keeps the index from going below
    // zero: with 8 slots and writeIdx 0 it gives 7.
    gGameFlowLoadImageSlot = (gCdCmdQueue.writeIdx + CD_CMD_SLOTS - 1) % CD_CMD_SLOTS;
}

void gameFlowStepLoadScreenPresentation(const u8* caption, const u8* secondaryCaption) {
    _stepCaption(_gCaptions[0], caption, CAPTION_Y);
    _stepCaption(_gCaptions[1], secondaryCaption, CAPTION_Y + CAPTION_LINE);
    // Set after both texts, as both need to see step 0 to be set up.
    gGameFlowLoadPresentationStep = 1;
}

void gameFlowBeginLoadScreen(const GameLocationKey* destination, s32 alternateCaption) {
    // From here on the disc's queue calls the step function while it works.
    cdCmdSetWaitingCallback(gameFlowStepLoadScreen);
    gCdCmdQueue.bootLoadActive = 1;
    gGameFlowLoadScreenDestination = {destination->stage, destination->area};
    gGameFlowLoadAlternateCaption = alternateCaption;
    std::memset(gFsImageWorkspacePtr, 0, DISPLAY_PICTURE_BYTES);
    displaySetFrameTiming(FRAME_TIMING_ROOM);
    gGameFlowLoadScreenPhase = LOAD_SCREEN_IDLE;
}

void gameFlowEnsureLoadScreenImageStarted() {
    // Later calls change nothing, so the slot waited for stays the first one noted. The loader of
    // a location calls this before it queues its own files, so the texts don't wait for those.
    if (gGameFlowLoadScreenPhase == LOAD_SCREEN_IDLE) {
        gameFlowStartLoadScreenImage();
        gGameFlowLoadScreenPhase = LOAD_SCREEN_READING;
    }
}

void gameFlowStepLoadScreen() {
    if (gGameFlowLoadScreenPhase == LOAD_SCREEN_READING && cdCmdIsSlotEmpty(gGameFlowLoadImageSlot)) {
        gGameFlowLoadScreenPhase = LOAD_SCREEN_SHOWN;
        // Makes the next call set the texts up anew; this one draws nothing yet.
        gGameFlowLoadPresentationStep = 0;
    } else if (gGameFlowLoadScreenPhase == LOAD_SCREEN_SHOWN) {
        gameFlowStepLoadScreenPresentation(gGameFlowLoadCaption, gGameFlowLegacySecondaryLoadCaption);
    }
}
