/*
 * Uploads pictures of the eyes over a model's texture, at once for a mode and frame by frame while
 * a blink runs.
 */
#include "shared/figures/figure_eyes.h"

s32 figureSetEyes(Task* task, FigureEyes& eyes, FigureBlink& blink, s32 mode) {
    GpuImageUpload* const pictures[] = {eyes.open, eyes.closed, eyes.open, eyes.halfOpen};
    if (mode < EYES_OPEN || mode > EYES_BLINK) {
        return 0;
    }
    if (mode == EYES_BLINK) {
        // Delay and picture go back to 0, so a blink that is already running begins anew.
        blink = {.isOn = 1};
    }
    return actorRenderUploadTexture(task, pictures[mode], &eyes.part.place);
}

void figureBlink(Task* task, FigureEyes& eyes, FigureBlink& blink) {
    GpuImageUpload* const pictures[] = {eyes.closed, eyes.halfOpen, eyes.open, nullptr};
    playerActorTickFacePart(task, eyes.part, pictures, blink.isOn, blink.delay, blink.picture);
}
