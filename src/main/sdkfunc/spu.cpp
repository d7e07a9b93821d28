// Sets many voices of the sound unit between two samples.
#include "vantic/spu.h"
#include "vantic/audio.h"
#include "vantic/libspu.h"

void SpuLSetVoiceAttr(s32 count, const SpuVoiceAttr* attrs) {
    VanticAudioGuard lock;
    for (s32 i = 0; i < count; i++) {
        _SpuRSetVoiceAttr(&attrs[i], 0, SPU_VOICES - 1, 0);
    }
}
