// The decoder of still pictures: the title, the rooms' views, the loading screens.
#pragma once

#include "vantic/types.h"

/// One step of the picture that is being decoded; gCdCmdQueue.imageLoadStatus reads CD_IMAGE_IDLE once there
/// is none.
void mdecStepImageDecode();

/// gCdCmdQueue.imageMdecMode and the mode below
enum MdecImageMode : u8 {
    MDEC_IMAGE_MODE_RGB16 = 0,
    MDEC_IMAGE_MODE_RGB16_MASK_BIT = 2, // set in every pixel
};

/// Decodes a compressed picture into strips, 16 columns wide, whose height is rounded up to full macroblocks.
/// False when the data holds no such picture; the pixels are then undefined.
bool mdecDecodePicture(const void* data, u32 bytes, s32 width, s32 height, s32 mode, void* strips);
