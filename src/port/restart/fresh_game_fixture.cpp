#include "port/restart/fresh_game_fixture.h"

#include "port/assets/asset_binder.h"
#include "port/restart/overlay_data.h"
#include "port/restart/restart_span.h"
#include "vantic/kernel.h"
#include "vantic/kernel/kernel_state.h"
#include "vantic/os.h"

#include <cstdlib>
#include <gtest/gtest.h>
#include <memory>
#include <string>
#include <string_view>
#include <unistd.h>
#include <vector>

namespace {

/// The data of the engine and all modules: plain bytes, so that a copy will do.
class Span {
public:
    Span(u8* begin, const u8* end)
        : mLive(reinterpret_cast<volatile u64*>(begin)),
          mKept(static_cast<size_t>(end - begin) / sizeof(u64)) {}

    // Between the data lie a sanitizer's guard zones, which only this way may be touched.
    __attribute__((no_sanitize_address)) void keep() {
        for (size_t i = 0; i != mKept.size(); i++) {
            mKept.data()[i] = mLive[i];
        }
    }
    __attribute__((no_sanitize_address)) void putBack() {
        for (size_t i = 0; i != mKept.size(); i++) {
            mLive[i] = mKept.data()[i];
        }
    }

private:
    volatile u64* mLive;
    std::vector<u64> mKept;
};

/// The program's settings that tests make, such as where a game begins.
void _forgetEnvironment() {
    std::vector<std::string> names;
    for (char** entry = environ; *entry; entry++) {
        if (const std::string_view text = *entry; text.starts_with("CY2_")) {
            names.emplace_back(text.substr(0, text.find('=')));
        }
    }
    for (const std::string& name : names) {
        unsetenv(name.c_str());
    }
}

/// Its thread ends, too: a test's child process wouldn't have it.
void _stopKernel() {
    Vantic_KernelStop();
    kernel::irq_thread_state = 0;
    kernel::audio_clock = -1;
}

class FreshGame : public testing::EmptyTestEventListener {
    void OnTestStart(const testing::TestInfo&) override {
        if (testing::UnitTest::GetInstance()->test_to_run_count() == 1) {
            return; // the process is fresh, and this would take longer than many a test
        }
        for (Span& span : mSpans) {
            mIsKept ? span.putBack() : span.keep();
        }
        if (mIsKept) {
            // The arrays are empty again, also in the copy for restarts.
            std::construct_at(&cyAssetBinder(), cyAssetBindings(), cyRecordBindings());
            cyOverlayDataRefresh(cyOverlayDataBegin, cyOverlayDataEnd - cyOverlayDataBegin);
            cyOverlayDataRefresh(cyOverlayZeroBegin, cyOverlayZeroEnd - cyOverlayZeroBegin);
            Vantic_Srand(mLuck);
            _forgetEnvironment();
            _stopKernel();
        }
        mIsKept = true;
    }

    Span mSpans[2] = {{cyEngineDataBegin, cyOverlayDataEnd}, {cyEngineZeroBegin, cyOverlayZeroEnd}};
    const u32 mLuck = Vantic_RandState();
    bool mIsKept = false;
};

} // namespace

void giveEachTestAFreshGame() {
    testing::UnitTest::GetInstance()->listeners().Append(new FreshGame);
}
