// Keeps the modules' data as it was at start and puts it back when the engine begins anew.
#include "port/restart/overlay_data.h"

#include "port/restart/restart_span.h"

#include <algorithm>
#include <array>
#include <cstdio>
#include <cstdlib>
#include <cstring>

#if defined(__SANITIZE_ADDRESS__)
#define CY_SANITIZED 1
#elif defined(__has_feature)
#if __has_feature(address_sanitizer)
#define CY_SANITIZED 1
#endif
#endif

namespace {

constexpr size_t SPAN_BYTES_MAX = size_t{256} << 20;

struct Span {
    u8* begin;
    u8* end;
    u8* saved;

    // Markers in the wrong order give 0 as well, which the snapshot refuses like an empty span.
    size_t size() const { return end > begin ? static_cast<size_t>(end - begin) : 0; }
    bool contains(const u8* address) const { return begin <= address && address < end; }
};

std::array<Span, 3> _gSpans;
// Neither flag is ever cleared: a snapshot is taken once, or given up for good.
bool _gRecorded;
bool _gDisabled;

// Stands in for the arena until its bounds are set. Its one byte keeps that span from being empty,
// which would make the snapshot give up on all three.
u8 _gNoArena[1];

// Built anew at each call, as the arena's bounds can change; _gSpans keeps those of the moment of
// the snapshot.
std::array<Span, 3> _liveSpans() {
    return {{{cyOverlayDataBegin, cyOverlayDataEnd, nullptr},
             {cyOverlayBssBegin, cyOverlayBssEnd, nullptr},
             {cyOverlayZeroBegin, cyOverlayZeroEnd, nullptr}}};
}

#ifdef CY_SANITIZED
// The spans hold the sanitizer's guard zones, which memcpy may not touch. The volatile access keeps the
// compiler from turning the loop into a memcpy.
__attribute__((no_sanitize_address)) void _copy(u8* destination, const u8* source, size_t length) {
    for (size_t i = 0; i != length; ++i) {
        destination[i] = static_cast<const volatile u8*>(source)[i];
    }
}
#else
void _copy(u8* destination, const u8* source, size_t length) {
    std::memcpy(destination, source, length);
}
#endif

} // namespace

u8* cyOverlayBssBegin = _gNoArena;
u8* cyOverlayBssEnd = _gNoArena + sizeof(_gNoArena);

void cyOverlayDataSnapshot() {
    if (_gRecorded || _gDisabled) {
        return;
    }
    std::array<Span, 3> spans = _liveSpans();
    // All spans or none: the loop stops at the first one that can't be kept, and what the others
    // got is freed below.
    for (size_t i = 0; i != spans.size() && !_gDisabled; ++i) {
        const size_t size = spans[i].size();
        if (size == 0 || size > SPAN_BYTES_MAX) {
            std::fprintf(
                stderr,
                "[overlays] data markers out of order (span %d: %zu bytes); state is not reset on restart\n",
                static_cast<int>(i), size);
            _gDisabled = true;
        } else if (spans[i].saved = static_cast<u8*>(std::malloc(size)); spans[i].saved == nullptr) {
            std::fprintf(stderr, "[overlays] cannot keep initial data; state is not reset on restart\n");
            _gDisabled = true;
        }
    }
    if (_gDisabled) {
        for (const Span& span : spans) {
            // Spans that the loop didn't reach have null here, which free() ignores.
            std::free(span.saved);
        }
        return;
    }
    for (const Span& span : spans) {
        _copy(span.saved, span.begin, span.size());
    }
    _gSpans = spans;
    _gRecorded = true;
}

void cyOverlayDataRestore() {
    if (_gRecorded) {
        for (const Span& span : _gSpans) {
            _copy(span.begin, span.saved, span.size());
        }
    }
}

void cyOverlayDataRefresh(const void* address, size_t length) {
    if (!_gRecorded) {
        return;
    }
    const u8* const first = static_cast<const u8*>(address);
    for (const Span& span : _gSpans) {
        // Clips the range to the span. A range of 20 bytes from offset 90 of a 100-byte span
        // copies 10 bytes to offset 90 of the saved copy; one that misses the span copies nothing.
        const u8* const begin = std::max<const u8*>(first, span.begin);
        const u8* const end = std::min<const u8*>(first + length, span.end);
        if (begin < end) {
            _copy(span.saved + (begin - span.begin), begin, static_cast<size_t>(end - begin));
        }
    }
}

bool cyOverlayDataContains(const void* address) {
    // Asks the live bounds, so it works without a snapshot, too. A span's end lies outside it.
    const std::array<Span, 3> spans = _liveSpans();
    return std::any_of(spans.begin(), spans.end(), [address](const Span& span) {
        return span.contains(static_cast<const u8*>(address));
    });
}
