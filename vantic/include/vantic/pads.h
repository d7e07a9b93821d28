// The two controller ports over keyboard and gamepads, and their key bindings.
#pragma once

#include "vantic/types.h"

constexpr s32 PAD_FRAME_BYTES = 34;
constexpr s32 PAD_BUTTONS = 16;

enum PadKind : u8 {
    PAD_KIND_DIGITAL = 0x41,
    PAD_KIND_ANALOG = 0x73,
    PAD_KIND_STICK = 0x53,
    PAD_KIND_MOUSE = 0x12,
    PAD_KIND_HEADER_ONLY = 0x96,
    PAD_KIND_NONE = 0xFF,
};

void PadInit(s32 mode);
u32 PadRead(s32 unused);
void PadStop();
s32 InitPAD(void* bufferA, s32 lengthA, void* bufferB, s32 lengthB);
s32 StartPAD();
void StopPAD();
s32 PAD_init();
s32 PAD_dr(u32 port, void* destination);
void _96_remove();
void ChangeClearPAD(s32 value);
s32 ReadInitPadFlag();
s32 InitTAP(void* bufferA, s32 lengthA, void* bufferB, s32 lengthB);
s32 StartTAP();
s32 PadInitDirect(void* buffer1, void* buffer2);
void PadInitMtap(void* buffer1, void* buffer2);
void PadStartCom();
s32 PadGetState(s32 port);
void PadSetAct(s32 port, u8* data, s32 length);
s32 PadSetActAlign(s32 port, const u8* table);

// Carried out for the engine in src/main/sdkfunc.
s32 PadInfoMode(s32 port, s32 term, s32 offset);
s32 PadSetMainMode(s32 port, s32 offset, s32 lock);

/// Starts the gamepads and opens those that are connected.
void MyPadInit();
void Vantic_PadsPoll();
void Vantic_PadsSet(u32 port, const void* source, s32 length);
void Vantic_PadsGet(u32 port, void* destination, s32 length);
s32 Vantic_PadsSetKind(u32 port, u32 position, s32 kind);
s32 Vantic_GetKeyboardBinding_SDL3(u32 button);
s32 Vantic_SetKeyboardBinding_SDL3(u32 button, s32 scancode);
s32 Vantic_GetGamepadBinding_SDL3(u32 button);
s32 Vantic_SetGamepadBinding_SDL3(u32 button, s32 control);

/// The game's hook after each port's frame was copied into its receive buffer. Optional.
void Vantic_PadsOverride(s32 port, u8* buffer, s32 length);

// Shared with the kernel's vertical-blank step, which copies the frames, and with the debug server.
extern u8* pad_buffers[2];
extern s32 pad_buffer_lens[2];
extern u8 pads_sampled;
