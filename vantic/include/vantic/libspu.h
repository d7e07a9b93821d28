// The console's sound library: voices, transfers into sound memory and reverb.
#pragma once

#include "vantic/types.h"

struct SpuVolume {
    s16 left, right;
};

struct SpuVoiceAttr {
    u_long voice; // bit n selects voice n
    u_long mask;  // SPU_VOICE_* bits; 0 means all
    SpuVolume volume;
    SpuVolume volmode;
    SpuVolume volumex;
    u16 pitch;
    u16 note;        // note number in the high byte, 1/128 semitone in the low byte
    u16 sample_note; // likewise
    s16 envx;
    u_long addr; // byte address in sound memory
    u_long loop_addr;
    s32 a_mode;
    s32 s_mode;
    s32 r_mode;
    u16 ar, dr, sr, rr, sl;
    u16 adsr1, adsr2;
};

struct SpuExtAttr {
    SpuVolume volume;
    s32 reverb;
    s32 mix;
};

struct SpuCommonAttr {
    u_long mask;
    SpuVolume mvol;
    SpuVolume mvolmode;
    SpuVolume mvolx;
    SpuExtAttr cd;
    SpuExtAttr ext;
};

struct SpuReverbAttr {
    u_long mask;
    s32 mode;
    SpuVolume depth;
    s32 delay;
    s32 feedback;
};

/// What _SpuRSetVoiceAttr() applies.
enum SpuVoiceMask : u32 {
    SPU_VOICE_VOLL = 0x1,
    SPU_VOICE_VOLR = 0x2,
    SPU_VOICE_VOLMODEL = 0x4,
    SPU_VOICE_VOLMODER = 0x8,
    SPU_VOICE_PITCH = 0x10,
    SPU_VOICE_NOTE = 0x20,
    SPU_VOICE_SAMPLE_NOTE = 0x40,
    SPU_VOICE_WDSA = 0x80,
    SPU_VOICE_ADSR_AMODE = 0x100,
    SPU_VOICE_ADSR_SMODE = 0x200,
    SPU_VOICE_ADSR_RMODE = 0x400,
    SPU_VOICE_ADSR_AR = 0x800,
    SPU_VOICE_ADSR_DR = 0x1000,
    SPU_VOICE_ADSR_SR = 0x2000,
    SPU_VOICE_ADSR_RR = 0x4000,
    SPU_VOICE_ADSR_SL = 0x8000,
    SPU_VOICE_LSAX = 0x10000,
    SPU_VOICE_ADSR_ADSR1 = 0x20000,
    SPU_VOICE_ADSR_ADSR2 = 0x40000,
};

/// What SpuSetCommonAttr() applies. A volume's mode counts only beside the volume itself.
enum SpuCommonMask : u32 {
    SPU_COMMON_MAIN_LEFT = 0x1,
    SPU_COMMON_MAIN_RIGHT = 0x2,
    SPU_COMMON_MAIN_MODE_LEFT = 0x4,
    SPU_COMMON_MAIN_MODE_RIGHT = 0x8,
    SPU_COMMON_CD_LEFT = 0x40,
    SPU_COMMON_CD_RIGHT = 0x80,
    SPU_COMMON_CD_REVERB = 0x100,
    SPU_COMMON_CD_MIX = 0x200,
    SPU_COMMON_EXT_LEFT = 0x400,
    SPU_COMMON_EXT_RIGHT = 0x800,
    SPU_COMMON_EXT_REVERB = 0x1000,
    SPU_COMMON_EXT_MIX = 0x2000,
};

/// What SpuSetReverbModeParam() and SpuSetReverbDepth() apply.
enum SpuReverbMask : u32 {
    SPU_REVERB_MODE = 0x1,
    SPU_REVERB_DEPTH_LEFT = 0x2,
    SPU_REVERB_DEPTH_RIGHT = 0x4,
    SPU_REVERB_DELAY = 0x8,
    SPU_REVERB_FEEDBACK = 0x10,
};

/// Added to a reverb mode: clears the mode's work area first.
constexpr s32 SPU_REVERB_CLEAR_WORK_AREA = 0x100;

constexpr s32 SPU_OFF = 0;
constexpr s32 SPU_ON = 1;
constexpr s32 SPU_RESET = 3;

using SpuIRQCallbackProc = void (*)();
using SpuTransferCallbackProc = void (*)();

void SpuInit();
void SpuStart();
SpuIRQCallbackProc SpuSetIRQCallback(SpuIRQCallbackProc callback);
SpuTransferCallbackProc SpuSetTransferCallback(SpuTransferCallbackProc callback);

void SpuSetKey(s32 onOff, u32 voiceBits);
/// Fills 24 bytes: 0 off, 1 on, 2 off but still sounding, 3 on but silent.
void SpuGetAllKeysStatus(u8* status);
s32 SpuRGetAllKeysStatus(s32 min, s32 max, u8* status);
void SpuGetVoiceEnvelope(s32 voice, s16* envx);
/// Does nothing.
void SpuNGetVoiceAttr(SpuVoiceAttr* attr);
void SpuSetVoiceAttr(const SpuVoiceAttr* attr);
s32 _SpuRSetVoiceAttr(const SpuVoiceAttr* attr, s32 min, s32 max, s32 flag);
/// Applies `count` records, each to the voices it names, in one go. Carried out in src/main/sdkfunc.
void SpuLSetVoiceAttr(s32 count, const SpuVoiceAttr* attrs);
u32 SpuSetReverbVoice(s32 onOff, u32 voiceBits);
void SpuSetCommonAttr(const SpuCommonAttr* attr);

s32 SpuSetIRQ(s32 onOff);
u32 SpuSetIRQAddr(u32 address);
u32 SpuSetTransferStartAddr(u32 address);
u32 SpuWrite(const void* source, u32 bytes);
u32 SpuWritePartly(const void* source, u32 bytes);
s32 SpuIsTransferCompleted(s32 flag);

u16 _spu_note2pitch(u16 centreNote, u16 centreFine, u16 note, u16 fine);
/// `base` raised by `offset` 1/128 semitones, without a limit.
u32 _spu_2pitch(u16 base, u16 offset);
u16 _spu_pitch2note(u16 centreNote, u16 centreFine, u16 pitch);

s32 SpuSetReverb(s32 onOff);
s32 SpuSetReverbDepth(const SpuReverbAttr* attr);
void SpuSetReverbModeDepth(s16 left, s16 right);
s32 SpuSetReverbModeType(s32 mode);
s32 SpuSetReverbModeParam(const SpuReverbAttr* attr);
s32 SpuClearReverbWorkArea(s32 mode);
