// The Cindral power that is being cast, and those that last for a while.
#pragma once

#include "vantic/types.h"

/// effectPhase, for one frame each.
enum AttachmentPhase : s8 {
    ATTACHMENT_PHASE_ARMED = -2,
    ATTACHMENT_PHASE_CHARGES = -1,
    ATTACHMENT_PHASE_NONE = 0,
    ATTACHMENT_PHASE_RELEASED = 1,
    ATTACHMENT_PHASE_CANCELLED = 2,
};

/// flags
constexpr u8 ATTACHMENT_FLAG_INTERRUPT = 0x01;
constexpr u8 ATTACHMENT_FLAG_SWAP_LOCK = 0x02;
constexpr u8 ATTACHMENT_FLAG_POSE_TAKEN = 0x04;
constexpr u8 ATTACHMENT_FLAG_APPLY_EFFECTS = 0x08;
constexpr u8 ATTACHMENT_FLAG_OPEN_WHEEL = 0x10;

enum AttachmentMode : s8 {
    ATTACHMENT_MODE_IDLE = 0,
    ATTACHMENT_MODE_WHEEL_OPEN = 1,
    ATTACHMENT_MODE_ARMED = 2,
    ATTACHMENT_MODE_CHARGING = 3,
};

struct AttachmentState {
    u16 attachId; // 100 x element + 10 x ability + level, all from 1
    s8 duration;  // frames left of the charge
    s8 effectPhase;
    u8 reserved;
    s8 activeIndex;
    u8 flags;
    s8 previewSound; // nothing reads it here
    s8 soundStep;
    s8 menuOpen;
    s8 mode;
    s8 wheelIndex;
    s8 antibodyCombo, energyShotCombo; // (level << 4) + count, 0 for none
    s8 queuedIndex;
    u8 metabolismCombo;
    s16 antibodyTicks, energyShotTicks, metabolismTicks;
    s8 mindWard, bodyWard;
};
extern AttachmentState gAttachmentState;

/// The bank of sounds that is loaded with a power.
constexpr u16 attachmentSoundBank(u32 attachId) {
    constexpr u32 FIRST_BANK = 0xE00B, INFERNO = 13, BANKS_OF_ELEMENT = 10, POWERS = 3, LEVELS = 3;
    const u32 element = attachId / 100 - 1, ability = attachId / 10 % 10 - 1;
    // The disc has inferno's one level further on, and the last one's first.
    const u32 level = attachId / 10 == INFERNO ? attachId % 10 % LEVELS : attachId % 10 - 1;
    return static_cast<u16>(FIRST_BANK + BANKS_OF_ELEMENT * element + POWERS * level + ability);
}

/// In the shooting gallery the powers have levels of their own.
bool attachmentIsTrainingMode();
