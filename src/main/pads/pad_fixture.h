// Settings of the pad hook for the length of a test.
#pragma once

#include "main/pads/padtrace.h"
#include "vantic/os.h"

#include <string>
#include <utility>
#include <vector>

class PadSettings {
public:
    using Values = std::vector<std::pair<const char*, std::string>>;

    explicit PadSettings(Values values) : mValues(std::move(values)) {
        for (const auto& [name, value] : mValues) {
            envSet(name, value.c_str());
        }
        // The hook reads its settings only in padOverrideStart(), so this must come after the last
        // envSet(). It also puts the tick count back to 0.
        padOverrideStart();
    }
    ~PadSettings() {
        for (const auto& [name, value] : mValues) {
            envSet(name, "");
        }
        padOverrideStart();
    }
    PadSettings(const PadSettings&) = delete;
    PadSettings& operator=(const PadSettings&) = delete;

private:
    // The names are kept as pointers, so they must outlive this object.
    Values mValues;
};
