// Writes one chosen frame with video memory and a report into a folder, and ends the program. The environment
// chooses the frame: a view that has settled, or one by its number.
#include "port/hd/capture.h"

#include "port/hd/report_file.h"
#include "port/start/host.h"
#include "port/start/host_state.h"
#include "vantic/video.h"

#include <algorithm>
#include <charconv>
#include <cinttypes>
#include <cstdlib>
#include <filesystem>
#include <memory>
#include <optional>
#include <string_view>
#include <vector>

namespace host {
namespace {

// Waits for one frame of the running game, writes its picture, video memory and report into a
// folder, and ends the program with 0, or with 2 when that fails. cyBackgroundEndFrame() drives
// it: the first call reads the environment, then _wantedFrame() judges the frame and _capture()
// writes it. A black picture isn't taken, and the wait goes on with the next frame. The settings
// and the count of matching frames live in _gCapture until beginCapture() resets them.
constexpr s32 EXIT_CAPTURED = 0, EXIT_NOT_CAPTURED = 2;

// UNDECIDED has to stay first: a zeroed _gCapture starts with it, and that makes
// cyBackgroundEndFrame() read the environment.
enum class CaptureMode { UNDECIDED, OFF, SURVEY, FRAME, UI_FRAME };

struct Capture {
    CaptureMode mode;
    std::string folder;
    // Without a target, _isTarget() accepts any view.
    bool hasTarget;
    CaptureTarget target;
    u32 frame;
    s32 settleFrames = 30;
    // Matching frames in a row, counted for a survey; the other modes leave it at 0.
    s32 matchingFrames;
};
Capture _gCapture;

/// A whole decimal number within the limits; nothing for any other text.
std::optional<u32> _readNumber(std::string_view text, u32 least, u32 most) {
    u32 value = 0;
    // from_chars() stops at the first character that is no digit, so "30x" is refused by comparing
    // the end. It takes no leading blank or sign, and reports an error for empty text and for
    // numbers above 32 bits.
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
    return error == std::errc() && end == text.data() + text.size() && value >= least && value <= most
               ? std::optional(value)
               : std::nullopt;
}

// A folder name that is too long or an unreadable target leaves the mode at OFF, without a
// message.
void _readSurvey(const char* target, const char* folder) {
    if (std::string_view(folder).size() < CY_PATH_BYTES &&
        cyBackgroundParseCaptureTarget(target, &_gCapture.target)) {
        _gCapture.hasTarget = true;
        _gCapture.folder = folder;
        _gCapture.mode = CaptureMode::SURVEY;
    }
}

void _readCheckpoint(const char* folder) {
    const char* const uiFrame = envText("CY2_CAPTURE_UI_FRAME");
    const char* const frame = envText("CY2_CAPTURE_FRAME_COUNT");
    const std::string_view number = frame ? frame : uiFrame ? uiFrame : "";
    // The greatest u32, 4294967295, has ten digits. The limit also refuses longer numbers padded
    // with zeros, which from_chars() would read.
    constexpr size_t MOST_DIGITS = 10;
    const std::optional<u32> value = _readNumber(number, 1, UINT32_MAX);
    if (std::string_view(folder).size() >= CY_PATH_BYTES || number.size() > MOST_DIGITS || !value) {
        return;
    }
    // Unlike in a survey, the target may be left out. One that is given but can't be read switches
    // the capture off, rather than letting it take some other view.
    if (const char* const target = envText("CY2_CAPTURE_TARGET")) {
        if (!cyBackgroundParseCaptureTarget(target, &_gCapture.target)) {
            std::fputs("[capture] invalid CY2_CAPTURE_TARGET; checkpoint disabled\n", stderr);
            return;
        }
        _gCapture.hasTarget = true;
    }
    _gCapture.folder = folder;
    _gCapture.frame = *value;
    _gCapture.mode = uiFrame ? CaptureMode::UI_FRAME : CaptureMode::FRAME;
}

void _readEnvironment() {
    // Set first, so that the readers below need to change it only when all their settings are
    // good, and so that the environment isn't read again at each frame.
    _gCapture.mode = CaptureMode::OFF;
    if (const char* const settle = envText("CY2_SURVEY_SETTLE_FRAMES")) {
        // Text that is no number from 30 to 36000 leaves the default: "10" still waits 30 frames.
        const std::optional<u32> frames = _readNumber(settle, 30, 36000);
        _gCapture.settleFrames = static_cast<s32>(frames.value_or(_gCapture.settleFrames));
    }
    const char* const target = envText("CY2_SURVEY_TARGET");
    const char* const surveyFolder = envText("CY2_SURVEY_OUTPUT");
    // A survey needs both variables. When both are set, the checkpoint's variables aren't looked
    // at, even if the survey's target turns out to be unreadable.
    if (target && surveyFolder) {
        _readSurvey(target, surveyFolder);
    } else if (const char* const folder = envText("CY2_CAPTURE_OUTPUT")) {
        _readCheckpoint(folder);
    }
}

bool _isTarget(const FrameSlot& slot) {
    return !_gCapture.hasTarget ||
           (slot.key == _gCapture.target.key && slot.location.isSameView(_gCapture.target.location));
}

// --- Which frame

/// What the wanted frame shows; nothing for every other one.
std::optional<FrameSlot> _wantedFrame(s32 row, bool isStatic, const CyBackgroundSimulationState* state) {
    const FrameSlot* const slot = findFrameSlot(row);
    if (_gCapture.mode == CaptureMode::SURVEY) {
        const bool matches = isStatic && state && slot && _isTarget(*slot);
        // A single frame that doesn't match starts the count again.
        _gCapture.matchingFrames = matches ? _gCapture.matchingFrames + 1 : 0;
        // settleFrames is at least 30, so the count can reach it only if this very frame matched;
        // that is why `slot` and `state` can't be null here. With 30, the thirtieth match in a row
        // is captured. If that one is black, the next match is tried at once.
        return _gCapture.matchingFrames >= _gCapture.settleFrames ? std::optional(*slot) : std::nullopt;
    }
    if (!state) {
        return std::nullopt;
    }
    // A room's frame takes two counts, so that the very number may never come.
    if (_gCapture.mode == CaptureMode::FRAME) {
        return state->frame_count >= _gCapture.frame && slot && _isTarget(*slot) ? std::optional(*slot)
                                                                                 : std::nullopt;
    }
    // Built here with key 0 and the current location, so that a menu can be captured even when
    // findFrameSlot() knows nothing of its row.
    const FrameSlot menu = {row, 0, gHd.location};
    return state->ui_frame >= _gCapture.frame && _isTarget(menu) ? std::optional(menu) : std::nullopt;
}

// --- Its files

struct RenderedFrame {
    s32 width = 0, height = 0;
    // The frame owns its pixels and releases them with std::free, not with delete.
    std::unique_ptr<u8, decltype(&std::free)> pixels{nullptr, std::free};

    // Three bytes a pixel. The size_t comes first so that the product isn't computed in 32-bit
    // numbers.
    size_t bytes() const { return size_t{3} * width * height; }
    bool isEmpty() const {
        return std::all_of(pixels.get(), pixels.get() + bytes(), [](u8 value) { return value == 0; });
    }
};

struct FrameClock {
    s32 gameTick, vsyncCount;
};

void _printModels(ReportFile& report, const CyBackgroundSimulationState& state) {
    report.print("\"models_complete\":%s,\"models\":[", state.models_complete ? "true" : "false");
    for (u32 i = 0; i < state.model_count; i++) {
        const CyBackgroundModelState& model = state.models[i];
        report.print("%s{\"parts\":%u,\"flags\":%u,\"root\":[%d,%d,%d],\"local\":\"%016" PRIx64
                     "\",\"composed\":\"%016" PRIx64 "\"}",
                     i ? "," : "", model.parts, model.flags, model.root_translation[0],
                     model.root_translation[1], model.root_translation[2], model.local_hash,
                     model.composed_hash);
    }
    report.print("]");
}

void _printSimulation(ReportFile& report, const CyBackgroundSimulationState& state) {
    report.print("\"simulation_state\":{\"anim_frame\":%u,\"frame_count\":%u,\"loop_count\":%u,"
                 "\"loop_ticks\":%u,\"random_lcg\":%u,\"random_bios\":%u},\"player_root\":",
                 state.anim_frame, state.frame_count, state.loop_count, state.loop_ticks, state.random_lcg,
                 state.random_bios);
    // An invalid root is written as null, so that a reader can't take its numbers for a position.
    if (state.player_root_valid) {
        for (size_t i = 0; i < std::size(state.player_root); i++) {
            report.print("%c%d", i ? ',' : '[', state.player_root[i]);
        }
        report.print("]");
    } else {
        report.print("null");
    }
    report.print(",\"ui_frame\":%u,\"player_pose\":{\"parts\":%u,\"local\":\"%016" PRIx64
                 "\",\"composed\":\"%016" PRIx64 "\",\"view\":\"%016" PRIx64 "\"},",
                 state.ui_frame, state.player_parts, state.player_pose_hash, state.player_composed_hash,
                 state.view_hash);
    _printModels(report, state);
}

// The default stands for FRAME: cyBackgroundEndFrame() returns before any capture while the mode
// is OFF.
const char* _formatName() {
    switch (_gCapture.mode) {
    case CaptureMode::SURVEY:
        return "cy2-static-view-survey-v3";
    case CaptureMode::UI_FRAME:
        return "cy2-ui-frame-checkpoint-v1";
    default:
        return "cy2-frame-checkpoint-v1";
    }
}

[[nodiscard]] bool _writeReport(const RenderedFrame& frame, const FrameSlot& slot, FrameClock clock,
                                const CyBackgroundSimulationState& state) {
    const HdLocation& at = slot.location;
    ReportFile report(_gCapture.folder + "/report.json");
    // The pieces make one JSON object only in this order: this one and the next end with a comma,
    // and _printSimulation() ends without one.
    report.print("{\"format\":\"%s\",\"matched_frames\":%d,\"key\":\"%016" PRIx64
                 "\",\"location\":[%d,%d,%d,%d,%d,%d],\"width\":%d,\"height\":%d,\"buffer_y\":%d,",
                 _formatName(), _gCapture.matchingFrames, slot.key, at.stage, at.area, at.view, at.roomState,
                 at.warp, at.variant, frame.width, frame.height, slot.row);
    report.print("\"foreground_replacements\":%u,\"draw_frame\":%u,\"game_tick\":%u,\"vsync_count\":%u,",
                 gHd.foregroundDrawn, gHd.drawFrameIndex, static_cast<u32>(clock.gameTick),
                 static_cast<u32>(clock.vsyncCount));
    _printSimulation(report, state);
    report.print("}\n");
    return report.close();
}

[[nodiscard]] bool _writeFrame(const RenderedFrame& frame) {
    ReportFile picture(_gCapture.folder + "/frame.ppm");
    // P6 is the binary form of PPM: after the greatest value, 255, come three bytes for each
    // pixel, as bytes() counts them.
    picture.print("P6\n%d %d\n255\n", frame.width, frame.height);
    picture.write(frame.pixels.get(), frame.bytes());
    return picture.close();
}

[[nodiscard]] bool _writeVideoMemory() {
    std::vector<u16> pixels(VRAM_WIDTH * VRAM_HEIGHT);
    const RECT everything = {0, 0, VRAM_WIDTH, VRAM_HEIGHT};
    if (StoreImage(&everything, pixels.data()) != 0) {
        return false;
    }
    // Bare 16-bit pixels without a header; a reader has to know the width and height.
    ReportFile file(_gCapture.folder + "/vram.bin");
    file.write(pixels.data(), pixels.size() * sizeof pixels[0]);
    return file.close();
}

[[nodiscard]] bool _writeFiles(const RenderedFrame& frame, const FrameSlot& slot, FrameClock clock,
                               const CyBackgroundSimulationState& state) {
    std::error_code error;
    std::filesystem::create_directories(_gCapture.folder, error);
    // The chain stops at the first failure, and the report comes last: it isn't begun unless the
    // files before it were written. The comparison with 1 also passes over an audit that is still
    // undecided at -1.
    return !error && _writeFrame(frame) && _writeVideoMemory() &&
           (gHd.audit.enabled != 1 || writeGpuAudit(slot.row, slot, _gCapture.folder)) &&
           _writeReport(frame, slot, clock, state);
}

/// Comes back only from a black frame, which is not what anybody waits for.
void _capture(const FrameSlot& slot, FrameClock clock, const CyBackgroundSimulationState& state) {
    // Lets the queued drawing finish before the display is changed and read.
    DrawSync(0);
    DISPENV display;
    GetDispEnv(&display);
    // A copy, so that `display` keeps the game's own setting. Only the copy is moved to the row of
    // the wanted frame, which need not be the one on display.
    DISPENV shown = display;
    shown.disp.y = static_cast<s16>(slot.row);
    PutDispEnv(&shown);
    DrawSync(0);

    RenderedFrame frame;
    frame.pixels.reset(Vantic_VideoAllocRenderedFrame(&frame.width, &frame.height));
    if (!frame.pixels) {
        // The code below counts on this call not returning, as there are no pixels to look at.
        cyHostShutdown(EXIT_NOT_CAPTURED);
    }
    if (frame.isEmpty()) {
        // The game runs on after a black frame, so it gets its display setting back.
        PutDispEnv(&display);
        return;
    }
    if (!_writeFiles(frame, slot, clock, state)) {
        cyHostShutdown(EXIT_NOT_CAPTURED);
    }
    const HdLocation& at = slot.location;
    std::fprintf(stderr, "[survey] captured %d/%d/%d room %d key %016" PRIx64 "\n", at.stage, at.area,
                 at.view, at.roomState, slot.key);
    cyHostShutdown(EXIT_CAPTURED);
}

} // namespace

bool cyBackgroundParseCaptureTarget(const char* text, CaptureTarget* target) {
    u32 stage, area, view, roomState;
    unsigned long long key;
    s32 length = 0;
    // %n stores how many characters were read but doesn't add to the result, which is 5 for a full
    // match. The text must end there, so a seventeenth digit of the key or a sixth number is
    // refused. "1,2,3,4:ab" gives stage 1, area 2, view 3, room state 4 and key 0xab. A negative
    // number wraps to a large one and fails the ranges.
    if (std::sscanf(text, "%u,%u,%u,%u:%16llx%n", &stage, &area, &view, &roomState, &key, &length) != 5 ||
        text[length] != '\0' || stage < 1 || stage > 5 || area < 1 || area > 255 || view < 1 || view > 50 ||
        roomState < 1 || roomState > 255 || key == 0) {
        return false;
    }
    *target = {{static_cast<s32>(stage), static_cast<s32>(area), static_cast<s32>(view),
                static_cast<s32>(roomState)},
               key};
    return true;
}

// Emptying the state also brings back the default of 30 frames and the mode UNDECIDED. The -1
// makes the next beginGpuAudit() ask for its own variable again.
void beginCapture() {
    _gCapture = {};
    gHd.audit.enabled = -1;
}

} // namespace host

void cyBackgroundEndFrame(s32 row, s32 staticView, s32 gameTick, s32 vsyncCount,
                          const CyBackgroundSimulationState* state) {
    using namespace host;
    if (_gCapture.mode == CaptureMode::UNDECIDED) {
        _readEnvironment();
    }
    if (_gCapture.mode == CaptureMode::OFF) {
        return;
    }
    // _wantedFrame() gives a slot only when `state` isn't null, which the dereference below relies
    // on.
    if (const std::optional<FrameSlot> slot = _wantedFrame(row, staticView != 0, state)) {
        _capture(*slot, {gameTick, vsyncCount}, *state);
    }
}
