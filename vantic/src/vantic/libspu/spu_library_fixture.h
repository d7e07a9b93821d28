// A started sound library whose unit makes no sound by itself: samples are mixed when a test asks for them.
#pragma once

#include "spu_library.h"
#include "vantic/audio.h"
#include "vantic/kernel.h"
#include "vantic/os.h"

#include <gtest/gtest.h>

class SpuLibraryTest : public testing::Test {
protected:
    SpuLibraryTest() {
        envSet("VANTIC_AUDIO_CLOCK", "video");
        Vantic_AudioInit();
        Vantic_SpuReset(0);
        SpuInit();
    }
    ~SpuLibraryTest() override {
        Vantic_AudioDestroy();
        envSet("VANTIC_AUDIO_CLOCK", "");
        // The next start opens its event anew.
        CloseEvent(_spu_EVdma);
        _spu_isCalled = 0;
    }
};
