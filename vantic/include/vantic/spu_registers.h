// The sound unit's registers by name: byte offsets in its register window, and the bits of its control
// register.
#pragma once

#include "vantic/types.h"

namespace vantic_spu {

/// Voice registers repeat every 16 bytes. Of a pair (left and right, or voices 0-15 and 16-23) the second
/// register lies two bytes further.
enum SpuRegister : u32 {
    VOICE_VOLUME = 0x000, // pair
    VOICE_PITCH = 0x004,  // 0x1000 plays one sample a frame
    VOICE_START = 0x006,
    VOICE_ADSR1 = 0x008,
    VOICE_ADSR2 = 0x00A,
    VOICE_ENVELOPE = 0x00C,
    VOICE_LOOP = 0x00E,
    VOICE_STRIDE = 0x010,

    MAIN_VOLUME = 0x180,   // pair
    REVERB_VOLUME = 0x184, // pair
    KEY_ON = 0x188,        // pair, as those up to REVERB_ON
    KEY_OFF = 0x18C,
    PITCH_MODULATION = 0x190,
    NOISE_ON = 0x194,
    REVERB_ON = 0x198,

    REVERB_START = 0x1A2,
    IRQ_ADDRESS = 0x1A4,
    TRANSFER_ADDRESS = 0x1A6,
    TRANSFER_DATA = 0x1A8,
    CONTROL = 0x1AA,
    TRANSFER_CONTROL = 0x1AC,
    STATUS = 0x1AE,
    CD_VOLUME = 0x1B0,       // pair
    EXT_VOLUME = 0x1B4,      // pair
    MAIN_VOLUME_NOW = 0x1B8, // pair
    REVERB_PARAMS = 0x1C0,   // 32 registers
};

enum SpuControl : u16 {
    CONTROL_CD_AUDIO = 0x0001,
    CONTROL_EXT_AUDIO = 0x0002,
    CONTROL_CD_REVERB = 0x0004,
    CONTROL_EXT_REVERB = 0x0008,
    CONTROL_TRANSFER = 0x0030,
    CONTROL_TRANSFER_BY_REGISTER = 0x0010,
    CONTROL_IRQ = 0x0040,
    CONTROL_REVERB_WRITES = 0x0080,
    CONTROL_UNMUTED = 0x4000,
    CONTROL_ENABLED = 0x8000,
};

} // namespace vantic_spu
