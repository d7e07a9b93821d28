// The console kernel: critical sections, events, interrupt callbacks, vertical blank and root counters.
#pragma once

#include "vantic/types.h"

using VanticCallback = void (*)();

constexpr u32 EVENT_VBLANK = 0xF0000001;
constexpr u32 EVENT_CDROM = 0xF0000003;
constexpr u32 EVENT_SPU = 0xF0000009;
constexpr u32 EVENT_RCNT0 = 0xF2000000;
constexpr u32 EVENT_RCNT1 = 0xF2000001;
constexpr u32 EVENT_RCNT2 = 0xF2000002;
constexpr u32 EVENT_RCNT3 = 0xF2000003;

constexpr u32 EVENT_SPEC_INTERRUPT = 0x0002;
constexpr u32 EVENT_SPEC_TRANSFER_END = 0x0020;
constexpr u32 EVENT_SPEC_GENERAL = 0x1000;

constexpr u32 EVENT_MODE_HANDLER = 0x1000;
constexpr u32 EVENT_MODE_READY = 0x2000;

/// Takes the lock that all callbacks run under; gives the depth. Programs use the critical sections below.
s32 KernelLock();
void Vantic_EnterCriticalSection();
void Vantic_ExitCriticalSection();

u32 OpenEvent(u32 eventClass, u32 eventSpec, u32 mode, VanticCallback handler);
s32 CloseEvent(u32 event);
s32 EnableEvent(u32 event);
s32 DisableEvent(u32 event);
s32 TestEvent(u32 event);
/// 1 once the event has arrived, 0 when it isn't enabled. It never waits inside a callback.
s32 WaitEvent(u32 event);
void DeliverEvent(u32 eventClass, u32 eventSpec);
void UnDeliverEvent(u32 eventClass, u32 eventSpec);

VanticCallback InterruptCallback(s32 line, VanticCallback callback);
s32 SetIntrMask(s32 mask);
s32 GetIntrMask();
/// Sets the game's own slot, number 4 of the eight that VSyncCallbacks() sets.
VanticCallback VSyncCallback(VanticCallback callback);
VanticCallback VSyncCallbacks(s32 slot, VanticCallback callback);
s32 ResetCallback();
s32 StopCallback();
s32 RestartCallback();
/// 1 inside a callback.
s32 CheckCallback();
VanticCallback DMACallback(s32 channel, VanticCallback callback);

/// 0 waits for the next vertical blank, n >= 2 for n blanks since the last such wait, 1 gives the lines since
/// the last blank, a negative mode the count of blanks.
s32 VSync(s32 mode);

/// Root counters; `counter` is EVENT_RCNT0 + n.
s32 SetRCnt(u32 counter, u32 target, u32 mode);
s32 GetRCnt(u32 counter);
s32 ResetRCnt(u32 counter);
s32 StartRCnt(u32 counter);
s32 StopRCnt(u32 counter);
s32 ChangeClearRCnt(u32 counter, s32 value);

/// Queues an event for delivery. Any thread may call it.
void Vantic_KernelRaise(u32 eventClass, u32 eventSpec);
/// Queues a function that then runs as interrupts do. Any thread may call it.
void Vantic_KernelPost(VanticCallback function);
void Vantic_DmaComplete(u32 channel);
void Vantic_KernelVBlank();
void Vantic_PollInterrupts();
VanticCallback Vantic_SetVSyncCb(VanticCallback callback);

void Vantic_KernelPoll();
void Vantic_KernelPauseHostClock(s32 paused);
void Vantic_KernelSetHostClockSpeed(s32 factor);
/// How many samples the mixer may produce before the next counter deadline (audio-clock mode).
u32 Vantic_KernelAudioBatch(u32 maxSamples);
void Vantic_KernelAdvanceAudio(u32 samples);
/// Ends the interrupt thread for good and waits for it, at most a second. Part of the shut-down: a kernel
/// lock that the caller holds is let go.
void Vantic_KernelStop();
