// What the sound library's files share: its state and its inner steps.
#pragma once

#include "vantic/libspu.h"
#include "vantic/spu.h"
#include "vantic/spu_registers.h"

namespace libspu {

using namespace vantic_spu;

constexpr u16 HIGHEST_PITCH = 0x3FFF;
/// What the status register shows of transfers.
constexpr u16 STATUS_TRANSFER = 0x7FF;

/// Writes both registers of a pair.
void writePair(SpuRegister first, u16 low, u16 high);
/// Replaces the bits of `mask` and keeps the others.
void change(u32 offset, u16 mask, u16 value);
/// Polls until the bits of `mask` read `value`. When they never do, says so under `name` and gives false.
bool await(SpuRegister source, u16 mask, u16 value, const char* name);

} // namespace libspu

// Sound memory is addressed in units of 8 bytes.
constexpr u32 _spu_mem_mode = 2;
constexpr u32 _spu_mem_mode_plus = _spu_mem_mode + 1;
constexpr u32 _spu_mem_mode_unit = 1 << _spu_mem_mode_plus;
constexpr u32 _spu_mem_mode_unitM = _spu_mem_mode_unit - 1;

constexpr s32 SPU_REVERB_MODES = 10;

struct SpuReverbParam {
    u32 mask; // bit k selects register k; 0 selects all
    u16 registers[32];
};

extern u32 _spu_keystat; // bit n: voice n is keyed on
extern u16 _spu_voice_centerNote[SPU_VOICES];

extern u32 _spu_tsa;       // where the next transfer starts, in units of 8 bytes
extern s32 _spu_transMode; // 0 block copy, 1 through the data register
extern s32 _spu_inTransfer;
extern SpuTransferCallbackProc _spu_transferCallback;
extern SpuIRQCallbackProc _spu_IRQCallback;
extern u32 _spu_EVdma; // the event of a finished transfer
extern s32 _spu_isCalled;

extern s32 _spu_rev_flag;
extern s32 _spu_rev_reserve_wa;
extern u32 _spu_rev_offsetaddr; // units of 8 bytes
extern SpuReverbAttr _spu_rev_attr;
extern const u16 _spu_rev_startaddr[SPU_REVERB_MODES]; // units of 8 bytes
extern const SpuReverbParam _spu_rev_param[SPU_REVERB_MODES];

/// A block of sound memory that the allocator has given out or keeps free.
struct SpuMemBlock {
    u32 start; // byte address; bit 31 marks a free block, bit 30 the list's end
    u32 size;
};
extern const SpuMemBlock* _spu_memList;
extern s32 _spu_AllocBlockNum;
extern s32 _spu_AllocLastNum;

void _SpuInit(s32 mode);
s32 _spu_init(s32 mode);
void _SpuDataCallback(void (*callback)());
void _SpuCallback(SpuIRQCallbackProc callback);

u32 _SpuSetAnyVoice(s32 onOff, u32 bits, u32 lowRegister, u32 highRegister);

void _spu_FsetRXX(s32 index, u32 value, s32 isAddress);
/// Rounds an address up to a whole unit and writes it to register `index`. Index -2 only gives the rounded
/// address, index -1 only its register form.
u32 _spu_FsetRXXa(s32 index, u32 address);
u32 _spu_Fw(const void* source, u32 bytes);
u32 _spu_Fr(void* destination, u32 bytes);
void _spu_FwriteByIO(const void* source, u32 bytes);
void _spu_FiDMA();
void _spu_DmaDone();
void _spu_Fw1ts();

void _spu_setReverbAttr(const SpuReverbParam* param);
s32 _SpuIsInAllocateArea(u32 address);
s32 _SpuIsInAllocateArea_(u32 addressInUnits);
