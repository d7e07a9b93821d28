// The settings overlay's pages: what each row is called, what it shows and what it changes.
#pragma once

#include "vantic/types.h"

#include <array>
#include <span>
#include <string>

namespace host {

struct OverlayRow {
    const char* label;
    std::string (*value)(s32 row);
    void (*change)(s32 direction) = nullptr; // by -1 or 1
    void (*choose)(s32 row) = nullptr;       // null: choosing is a change
};

struct OverlayPage {
    const char* tab;
    std::span<const OverlayRow> rows;
};
extern const std::array<OverlayPage, 5> gOverlayPages;

/// Changes the selected row, or chooses it.
void changeRow(s32 direction, bool choose);

} // namespace host
