// What the debug server answers: the game's figures, settings and pictures, and input for it.
#include "dbgserver.h"

#include "vantic/video.h"

#include <algorithm>
#include <charconv>
#include <cstdlib>
#include <memory>
#include <stb_image_write.h>
#include <string>
#include <vector>

namespace dbgserver {
namespace {

// A word used in queries and answers, and the number the game's code has for it.
struct Name {
    std::string_view name;
    s32 value;
};
// The numbers are the modes of Vantic_VideoSetVsyncMode(), so "off" means the frame limiter and
// only "limitless" runs without any pacing.
constexpr Name g_vsync_modes[] = {{"auto", 0}, {"on", 1}, {"off", 2}, {"limitless", 3}};
constexpr Name g_dither_modes[] = {{"auto", 0}, {"off", 1}};
constexpr Name g_aspect_modes[] = {{"display", 0}, {"square", 1}};
// One bit for each button, set while it is held, so that several can be joined with OR.
constexpr Name g_buttons[] = {
    {"select", 0x100},  {"l3", 0x200},     {"r3", 0x400},    {"start", 0x800},
    {"up", 0x1000},     {"right", 0x2000}, {"down", 0x4000}, {"left", 0x8000},
    {"l2", 0x1},        {"r2", 0x2},       {"l1", 0x4},      {"r1", 0x8},
    {"triangle", 0x10}, {"circle", 0x20},  {"cross", 0x40},  {"square", 0x80},
};

/// One video setting as a parameter and as a member of the configuration document.
struct Setting {
    const char* name;
    std::span<const Name> values; // the first also stands for any value without a name
    // Both functions are called on the game's thread only; the setter gives 0 when it accepts the
    // value.
    s32 (*get)();
    s32 (*set)(s32 value);
};
// The internal resolution is a plain number without names, so the two configuration functions
// handle it apart from this table.
constexpr Setting SETTINGS[] = {
    {"vsync", g_vsync_modes, Vantic_VideoGetVsyncMode, Vantic_VideoSetVsyncMode},
    {"dither", g_dither_modes, Vantic_VideoGetDitheringMode, Vantic_VideoSetDitheringMode},
    {"aspect", g_aspect_modes, Vantic_VideoGetAspectMode, Vantic_VideoSetAspectMode},
};

// Upper and lower case differ here: "Auto" isn't found. The result points into the caller's table.
const Name* _find(std::span<const Name> names, std::string_view name) {
    const auto found = std::ranges::find(names, name, &Name::name);
    return found == names.end() ? nullptr : &*found;
}

/// 0 for text that isn't a number, -1 for one that is too large.
s32 _number(std::string_view text) {
    // Stays 0 when no digits are found. Reading stops at the first other character, so "3x" gives
    // 3.
    s32 number = 0;
    const auto result = std::from_chars(text.data(), text.data() + text.size(), number);
    // A port of 4294967296 has to become -1, which is refused, and not 0, which is a valid port.
    return result.ec == std::errc::result_out_of_range ? -1 : number;
}

// The separator is empty until the first entry is written and a comma from then on, so a skipped
// method leaves no stray comma in the list.
void _describe(const Socket& client, const char*& separator, const char* method, const char* path,
               const Endpoint& endpoint) {
    if (!endpoint.handler) {
        return;
    }
    const char* parameters = endpoint.parameters;
    // The texts go into the document unescaped, so those in the route table must not contain
    // quotes or backslashes. Without parameters the three middle strings are empty and the member
    // is left out.
    SendChunkF(client, "%s{\"method\":\"%s\",\"path\":\"%s\",%s%s%s\"description\":\"%s\"}", separator,
               method, path, parameters ? "\"params\":\"" : "", parameters ? parameters : "",
               parameters ? "\"," : "", endpoint.description);
    separator = ",\n";
}

// Reads only the constant route table and never waits for a frame, so it also answers while the
// game stands still.
void EpRoot(const Request&, const Socket& client) {
    SendHead(client, 200, JSON);
    SendChunkF(client, "{\"service\":\"vantic-debug\",\"version\":1,\"platform\":\"linux\",\n"
                       "\"capabilities\":{\"internal_resolution\":true},\n\"endpoints\":[\n");
    const char* separator = "";
    for (const Route& route : g_routes) {
        _describe(client, separator, "GET", route.path, route.get);
        _describe(client, separator, "POST", route.path, route.post);
    }
    SendChunkF(client, "\n]}\n");
    SendEnd(client);
}

void EpMetrics(const Request&, const Socket& client) {
    // Filled on the game's thread and read here only when isKnown says so. The work may refer to
    // locals, because ExecOrTimeout() returns only once it is done or withdrawn.
    VanticVideoStats stats;
    bool isKnown = false;
    // On false the client already has its 503, so a second answer must not follow. The same holds
    // for the other endpoints.
    if (!ExecOrTimeout(client, [&] { isKnown = Vantic_VideoStats(&stats) == 0; })) {
        return;
    }
    if (!isKnown) {
        return RespondError(client, 503, "stats unavailable");
    }
    // The status goes out with the head, so all that can fail has to come before it.
    SendHead(client, 200, "text/plain; version=1.0.0");
    SendChunkF(client,
               "# HELP vantic_frame_time_microseconds Last frame time.\n"
               "# TYPE vantic_frame_time_microseconds gauge\n"
               "vantic_frame_time_microseconds %.3f\n"
               "# HELP vantic_draw_time_microseconds Last draw time excluding vsync wait.\n"
               "# TYPE vantic_draw_time_microseconds gauge\n"
               "vantic_draw_time_microseconds %.3f\n"
               "# HELP vantic_target_frame_time_microseconds Target frame time.\n"
               "# TYPE vantic_target_frame_time_microseconds gauge\n"
               "vantic_target_frame_time_microseconds %.3f\n"
               "# HELP vantic_frames_total Total frames rendered.\n"
               "# TYPE vantic_frames_total counter\n"
               "vantic_frames_total %llu\n"
               "# HELP vantic_using_driver_vsync 1 if using driver VSync, 0 if using the limiter.\n"
               "# TYPE vantic_using_driver_vsync gauge\n"
               "vantic_using_driver_vsync %d\n",
               stats.frameTimeUs, stats.drawTimeUs, stats.targetFrameTimeUs,
               static_cast<unsigned long long>(stats.frames), stats.usesDriverVsync ? 1 : 0);
    SendEnd(client);
}

using Capture = u8* (*)(s32* width, s32* height);

// Only the capture itself holds up the game; the PNG is made on the server's thread afterwards.
void CapturePng(const Socket& client, Capture capture) {
    // The capture functions hand over memory that needs free(), and this releases it on every way
    // out.
    std::unique_ptr<u8, decltype(&std::free)> pixels(nullptr, std::free);
    s32 width = 0, height = 0;
    if (!ExecOrTimeout(client, [&] { pixels.reset(capture(&width, &height)); })) {
        return;
    }
    if (!pixels) {
        return RespondError(client, 503, "frame capture unavailable");
    }
    std::string png;
    // The encoder may deliver the file in several pieces, so each is added to the string passed as
    // context.
    const auto append = [](void* text, void* data, int size) {
        static_cast<std::string*>(text)->append(static_cast<const char*>(data), static_cast<size_t>(size));
    };
    // Rows follow each other without padding, so 1024 pixels of three bytes make a stride of 3072.
    // As the file is complete before anything is sent, a failure can still be answered with 500.
    if (!stbi_write_png_to_func(append, &png, width, height, 3, pixels.get(), 3 * width)) {
        return RespondError(client, 500, "png encode failed");
    }
    RespondRaw(client, "image/png", png);
}

void EpScreenshot(const Request&, const Socket& client) {
    CapturePng(client, Vantic_VideoAllocCapturedFrame);
}

void EpVram(const Request&, const Socket& client) {
    CapturePng(client, Vantic_VideoAllocVramDump);
}

/// The configuration as a document. On the game's thread.
std::string FormatConfigJson() {
    std::string json = "{";
    for (const Setting& setting : SETTINGS) {
        const auto value = std::ranges::find(setting.values, setting.get(), &Name::value);
        const Name& name = value == setting.values.end() ? setting.values.front() : *value;
        // The comma after each setting is right even for the last, because internal_resolution
        // follows.
        json.append("\"").append(setting.name).append("\":\"").append(name.name).append("\",");
    }
    // Width and height share one number: 1280 by 720 is 720 << 32 | 1280. The cast keeps the low
    // half, and without a window both are 0.
    const u64 size = Vantic_VideoGetDisplaySize();
    return json + "\n\"internal_resolution\":" + std::to_string(Vantic_VideoGetInternalResolution()) +
           ",\"display_size\":{\"w\":" + std::to_string(static_cast<u32>(size)) +
           ",\"h\":" + std::to_string(size >> 32) + "}}\n";
}

// The document is put together within one command, so all its values belong to the same moment.
void EpConfigGet(const Request&, const Socket& client) {
    std::string json;
    if (ExecOrTimeout(client, [&] { json = FormatConfigJson(); })) {
        RespondRaw(client, JSON, json);
    }
}

// Names are checked here before the game is asked, so a wrong one changes nothing:
// vsync=Auto&aspect=square leaves the aspect as it was. Parameters that aren't given leave their
// settings alone.
void EpConfigSet(const Request& request, const Socket& client) {
    struct Change {
        s32 (*set)(s32 value);
        s32 value;
    };
    std::vector<Change> changes;
    for (const Setting& setting : SETTINGS) {
        if (const auto text = QueryGet(request.query, setting.name)) {
            const Name* name = _find(setting.values, *text);
            if (!name) {
                return RespondError(client, 400, "invalid " + std::string(setting.name) + " value");
            }
            changes.push_back({setting.set, name->value});
        }
    }
    // The range is left to the setter, which runs on the game's thread; text that isn't a number
    // reaches it as 0.
    if (const auto text = QueryGet(request.query, "internal_resolution")) {
        changes.push_back({Vantic_VideoSetInternalResolution, _number(*text)});
    }

    std::string json;
    const auto apply = [&] {
        // The first refusal ends it; what was set before stays.
        if (std::ranges::all_of(changes,
                                [](const Change& change) { return change.set(change.value) == 0; })) {
            // A finished document is never empty, so an empty string afterwards means that a
            // setter refused. Without any parameters there is nothing to refuse, and the current
            // configuration is the answer.
            json = FormatConfigJson();
        }
    };
    if (!ExecOrTimeout(client, apply)) {
        return;
    }
    if (json.empty()) {
        return RespondError(client, 400, "invalid config value");
    }
    RespondRaw(client, JSON, json);
}

// Joins the bits of a list with commas and skips unknown names: "up,cross,jump" gives 0x1000 |
// 0x40 = 0x1040.
u16 _buttons(std::string_view names) {
    u16 buttons = 0;
    while (!names.empty()) {
        // Without a further comma find() gives npos, and the minimum takes the rest of the text.
        const size_t length = std::min(names.find(','), names.size());
        if (const Name* button = _find(g_buttons, names.substr(0, length))) {
            buttons |= button->value;
        }
        // Takes the comma along, but not past the end: "up,cross" loses 3 characters, then 5.
        names.remove_prefix(std::min(length + 1, names.size()));
    }
    return buttons;
}

// Without parameters it queues one frame on port 0 with no buttons held; such empty steps serve as
// pauses between others.
void EpInputQueue(const Request& request, const Socket& client) {
    const s32 port = _number(QueryGet(request.query, "port").value_or("0"));
    const u16 buttons = _buttons(QueryGet(request.query, "buttons").value_or(""));
    const s32 frames = _number(QueryGet(request.query, "frames").value_or("1"));
    s32 queued = 0;
    u64 frame = 0;
    const auto queue = [&] {
        queued = QueueInput(port, buttons, frames);
        // Taken in the same command as the queueing. The hook plays input before it runs commands,
        // so the new step starts with the following frame at the earliest.
        frame = FrameCount();
    };
    if (!ExecOrTimeout(client, queue)) {
        return;
    }
    // A full queue gets the same answer as a wrong port or number of frames, since QueueInput()
    // gives 0 for each.
    if (queued == 0) {
        return RespondError(client, 400, "invalid input params");
    }
    RespondRaw(client, JSON,
               "{\"queued_segments\":" + std::to_string(queued) +
                   ",\"current_frame\":" + std::to_string(frame) + "}\n");
}

void EpInputClear(const Request&, const Socket& client) {
    if (ExecOrTimeout(client, ClearInput)) {
        RespondRaw(client, JSON, "{\"ok\":true}");
    }
}

// Paths are compared whole, and a method left out has a null handler, which is answered with 405.
// The parameter lists are only shown to clients, so they have to be kept in step with what the
// handlers read.
constexpr Route ROUTES[] = {
    {.path = "/", .get = {EpRoot, "this document"}},
    {.path = "/metrics", .get = {EpMetrics, "prometheus text metrics"}},
    {.path = "/screenshot", .get = {EpScreenshot, "capture displayed frame as PNG"}},
    {.path = "/vram", .get = {EpVram, "dump full VRAM plane as PNG"}},
    {.path = "/config",
     .get = {EpConfigGet, "read video config"},
     .post = {EpConfigSet, "apply video config", "vsync,dither,aspect,internal_resolution"}},
    {.path = "/input", .post = {EpInputQueue, "queue scripted input", "port,buttons,frames"}},
    {.path = "/input/clear", .post = {EpInputClear, "drop pending input, release buttons"}},
};

} // namespace

// The header's extern declaration makes this constant visible to the server's thread code, while
// the table itself stays local.
const std::span<const Route> g_routes = ROUTES;

} // namespace dbgserver
