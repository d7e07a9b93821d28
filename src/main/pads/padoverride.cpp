// Stands between the controllers and the game: settings from the environment drive a run without a player,
// trace it and take pictures of it.
#include "main/disc/cdqueue.h"
#include "main/flow/debug_warp.h"
#include "main/frame/display.h"
#include "main/memory/random.h"
#include "main/models/tmd.h"
#include "main/pads/padtrace.h"
#include "main/saves/savedata.h"
#include "main/tasks/session.h"
#include "main/tasks/task.h"
#include "main/text/number_text.h"
#include "main/text/text_draw.h"
#include "port/assets/locations.h"
#include "port/hd/background.h"
#include "port/start/host_state.h"
#include "vantic/os.h"
#include "vantic/pads.h"
#include "vantic/video.h"

#include <cstdlib>
#include <cstring>

// Counts the calls of the hook for both ports, so with the ports served in turn port 0 sees every
// other number.
s32 cyPadTickCount;

namespace {

constexpr s32 SKIP_INTRO_TICKS = 300;
constexpr s32 TRACE_TICKS = 60;
constexpr s32 AUTO_PRESS_TICKS = 20;

/// As the report has them: the first button byte low.
constexpr u16 HOLD_START = 0x0008;
// The bytes are swapped against PadButton: PAD_CROSS is 0x0040 there.
constexpr u16 HOLD_CROSS = 0x4000;

struct Dump {
    s32 tick;
    // Points into the text that envText() returned, without a copy, so that text must stay valid
    // until the dump is done.
    const char* path; // null when off or done
};

struct Warp {
    s32 tick;
    GameLocationKey location;
};
constexpr s32 WARPS_MAX = 8;

struct PadOverride {
    bool speedsMoviesUp;
    bool skipsIntro;
    bool tracesTicks, tracesState;
    Dump vramDump, frameDump;
    u64 frameDumpKey; // 0: any frame
    Warp warps[WARPS_MAX];
    s32 warpCount;
    // In the report's byte order, so R1, 0x0008 in PadButton, is written 0800 in the setting.
    u16 holdMask;
    // The first tick counts, the last does not; equal values hold nothing.
    s32 holdFrom, holdUntil;
    bool pressesButtons;
    s32 pressFrom, pressUntil; // until 0: without end

    bool movieIsFast;
    s32 vsyncModeBeforeMovie;
    // Starts at -1, so that tick 0 counts as reached at the first report.
    s32 previousTick; // of port 0
};
PadOverride _gOverride;

s32 _readNumber(const char* variable) {
    const char* text = host::envText(variable);
    s32 number = 0;
    return text && parseNumber(text, &number) ? number : 0;
}

/// A tick, a colon and a path.
Dump _readDump(const char* variable) {
    const char* text = host::envText(variable);
    Dump dump = {};
    const char* path = text ? parseNumber(text, &dump.tick) : nullptr;
    // "7:out" gives tick 7 and the path "out". Without a colon or a path the dump stays off.
    if (path && path[0] == ':' && path[1]) {
        dump.path = path + 1;
    }
    return dump;
}

/// Sixteen hexadecimal digits, not all of them zero; a malformed key switches the dump off.
void _readFrameDumpKey() {
    const char* text = host::envText("CY2_DUMP_FRAME_KEY");
    if (!text) {
        return;
    }
    constexpr size_t DIGITS = 16;
    const char* end = parseNumber(text, &_gOverride.frameDumpKey, 16);
    // Parsing must have ended after exactly 16 digits and at the end of the text. A key of 0 is
    // refused, as 0 stands for any frame.
    if (end != text + DIGITS || *end || !_gOverride.frameDumpKey) {
        _gOverride.frameDump.path = nullptr;
    }
}

/// Stage, area, view, room state, warp, variant; gives what follows them, or null.
const char* _parseWarp(const char* text, Warp* warp) {
    // "5:1,21,1,0,0,0" gives tick 5, stage 1, area 21, view 1 and zeros for the rest. A failed
    // parse gives null, which the loop below tests before it reads a separator.
    text = parseNumber(text, &warp->tick);
    GameLocationKey& key = warp->location;
    char separator = ':';
    for (u8* field : {&key.stage, &key.area, &key.view, &key.roomState, &key.warp, &key.variant}) {
        s32 number;
        // The fields are bytes, so a number outside 0 to 255 is refused here rather than cut off
        // by the cast.
        if (!text || *text != separator || !(text = parseNumber(text + 1, &number)) || number < 0 ||
            number > 255) {
            return nullptr;
        }
        *field = static_cast<u8>(number);
        separator = ',';
    }
    return text;
}

void _readWarps() {
    const char* text = host::envText("CY2_WARP");
    while (text && *text && _gOverride.warpCount < WARPS_MAX) {
        Warp warp = {};
        text = _parseWarp(text, &warp);
        // A malformed entry ends the list, but the warps before it stay.
        if (!text || (*text && *text != ';')) {
            return;
        }
        _gOverride.warps[_gOverride.warpCount++] = warp;
        // Steps over a semicolon but not over the closing null, on which the loop ends.
        text += *text == ';';
    }
}

void _readButtons() {
    if (const char* mask = host::envText("CY2_PAD_HOLD")) {
        _gOverride.holdMask = static_cast<u16>(std::strtoul(mask, nullptr, 16));
    }
    _gOverride.holdFrom = _readNumber("CY2_PAD_FROM");
    _gOverride.holdUntil = _readNumber("CY2_PAD_UNTIL");
    // Any text switches the presses on; one that does not begin with a number starts them at tick
    // 0.
    _gOverride.pressesButtons = host::envText("CY2_AUTOPRESS");
    _gOverride.pressFrom = _readNumber("CY2_AUTOPRESS");
    _gOverride.pressUntil = _readNumber("CY2_AUTOPRESS_UNTIL");
}

/// Port 0 sees only every other tick: what is set for one happens at the first report from then on.
bool _isReached(s32 tick) {
    // With tick 7 set, the report at 6 gives false and the one at 8 true. At 10 the previous tick
    // is 8, so it happens only once.
    return tick > _gOverride.previousTick && tick <= cyPadTickCount;
}

void _applyMovieSpeed() {
    constexpr s32 VSYNC_LIMITLESS = 3;
    const s16 step = gCdCmdQueue.movieStep;
    const bool mustBeFast = _gOverride.speedsMoviesUp && step >= 1 && step <= 5;
    // Acts only on a change. Otherwise the saved mode would be overwritten by the limitless one at
    // the next report.
    if (mustBeFast == _gOverride.movieIsFast) {
        return;
    }
    _gOverride.movieIsFast = mustBeFast;
    if (mustBeFast) {
        _gOverride.vsyncModeBeforeMovie = Vantic_VideoGetVsyncMode();
    }
    Vantic_VideoSetVsyncMode(mustBeFast ? VSYNC_LIMITLESS : _gOverride.vsyncModeBeforeMovie);
}

void _traceState(s32 tick) {
    const bool hasGame = gDisplayState.gameRunning || gDisplayState.demoScene;
    const GameLocationKey& key = gGameSession->location;
    const auto shown = [hasGame](u8 field) { return hasGame ? field : -1; };
    constexpr s32 NOWHERE[3] = {};
    const Task* player = gameGetTaskSlot(GAME_TASK_SLOT_PLAYER);
    // The body is read as a model only after bodyKind says so, and coords[0] only when there is a
    // part. If a check fails, the position is traced as 0,0,0.
    const bool hasPlayer = player && player->bodyKind == TASK_BODY_MODEL && player->extra.tmd->partCount > 0;
    const auto* position = hasPlayer ? player->extra.tmd->coords[0].coord.t : NOWHERE;
    std::fprintf(stderr,
                 "[state] tick=%d loc=%d,%d,%d,%d,%d,%d event=%d frame=%d game=%d loop=%d vsync=%d rng=%08x "
                 "hp=%d exp=%d pos=%d,%d,%d rand=%08x\n",
                 tick, shown(key.stage), shown(key.area), shown(key.roomState), shown(key.view),
                 shown(key.warp), shown(key.variant), gGameSession->eventState, gDisplayState.frameCount,
                 gDisplayState.gameTick, gDisplayState.loopTicks, gDisplayState.vsyncCount, gRandomLcgState,
                 gPlayerStatus.hp, gPlayerStatus.exp, position[0], position[1], position[2],
                 Vantic_RandState());
}

void _trace(s32 tick) {
    std::fprintf(stderr, "[trace] tick=%d movieStep=%d demo=%d\n", tick, gCdCmdQueue.movieStep,
                 gDisplayState.demoScene);
    if (_gOverride.tracesState) {
        _traceState(tick);
    }
}

void _writeFile(const char* path, const char* header, const void* data, size_t bytes) {
    FILE* file = std::fopen(path, "wb");
    bool isWritten = file && std::fputs(header, file) >= 0 && std::fwrite(data, 1, bytes, file) == bytes;
    // Closing writes out what is still buffered, so a full disk may show only here.
    if (file && std::fclose(file) != 0) {
        isWritten = false;
    }
    if (!isWritten) {
        std::fprintf(stderr, "[pad] cannot write %s\n", path);
    }
}

void _dumpVram(const char* path) {
    constexpr size_t BYTES = VRAM_WIDTH * VRAM_HEIGHT * sizeof(u16);
    const RECT all = {0, 0, VRAM_WIDTH, VRAM_HEIGHT};
    if (void* pixels = std::calloc(1, BYTES)) {
        StoreImage(&all, pixels);
        // StoreImage() may only queue the copy, so the pixels are read after the wait.
        DrawSync(0);
        _writeFile(path, "", pixels, BYTES);
        std::free(pixels);
    }
}

void _dumpFrame(s32 tick, const char* path) {
    DISPENV shown;
    GetDispEnv(&shown);
    CyBackgroundFrameInfo source = {};
    const bool isKnown = cyBackgroundGetFrameInfo(shown.disp.y, &source);
    // Leaves the path set, so the dump waits for a later frame with the right key. Past this point
    // it is spent, even when no picture comes.
    if (_gOverride.frameDumpKey && source.key != _gOverride.frameDumpKey) {
        return;
    }
    _gOverride.frameDump.path = nullptr;

    s32 width = 0, height = 0;
    u8* pixels = Vantic_VideoAllocRenderedFrame(&width, &height);
    if (!pixels) {
        std::fprintf(stderr, "[pad] no frame to write to %s\n", path);
        return;
    }
    char text[256];
    std::snprintf(text, sizeof text, "P6\n%d %d\n255\n", width, height);
    // Three bytes a pixel; the cast comes before the product, so it is not worked out in s32.
    _writeFile(path, text, pixels, static_cast<size_t>(width) * height * 3);
    std::free(pixels);

    const s32* at = source.location;
    std::snprintf(text, sizeof text,
                  "{\"tick\":%d,\"width\":%d,\"height\":%d,\"buffer_y\":%d,\"known_source\":%s,"
                  "\"key\":\"%016llx\",\"location\":[%d,%d,%d,%d,%d,%d]}\n",
                  tick, width, height, shown.disp.y, isKnown ? "true" : "false",
                  static_cast<unsigned long long>(source.key), at[0], at[1], at[2], at[3], at[4], at[5]);
    char descriptionPath[CY_PATH_BYTES];
    std::snprintf(descriptionPath, sizeof descriptionPath, "%s.json", path);
    _writeFile(descriptionPath, text, "", 0);
}

void _warp(s32 tick, const GameLocationKey& to) {
    if (cyLocationAcceptDev("CY2_WARP", to.stage, to.area, to.roomState, to.warp)) {
        textUploadPalettes(); // the title would, but may not have come yet
        cyDebugWarp(&to);
    } else {
        std::fprintf(stderr, "[location] CY2_WARP at tick %d to %u,%u,%u,%u,%u,%u skipped\n", tick, to.stage,
                     to.area, to.view, to.roomState, to.warp, to.variant);
    }
}

void _hold(u8* report, u16 mask) {
    // Buttons are active low, so clearing a bit holds the button: mask 0x0800 clears 0x08 in byte
    // 3, which is R1.
    report[2] &= static_cast<u8>(~mask);
    report[3] &= static_cast<u8>(~mask >> 8);
}

/// Start and Cross in turn, which leads through the title, dialogs and scenes.
void _pressButtons(u8* report, s32 tick) {
    const s32 from = _gOverride.pressFrom, until = _gOverride.pressUntil;
    if (!_gOverride.pressesButtons || tick < from || (until && tick >= until)) {
        return;
    }
    // Each phase lasts 20 ticks and the round 120. From tick 10, Start is held up to 28 and Cross
    // from 69 to 88. The phases between hold neither, so each hold is a new press.
    const s32 phase = (tick + 1 - from) / AUTO_PRESS_TICKS % 6;
    if (phase == 0) {
        _hold(report, HOLD_START);
    } else if (phase == 3) {
        _hold(report, HOLD_CROSS);
    }
}

} // namespace

void padOverrideStart() {
    padTraceStart();
    cyPadTickCount = 0;
    // Clears the settings and the warp count, so the readers below start from nothing.
    _gOverride = {.previousTick = -1};
    _gOverride.speedsMoviesUp = host::envText("CY2_FAST");
    _gOverride.skipsIntro = host::envText("CY2_SKIPINTRO");
    const char* trace = host::envText("CY2_TRACE");
    _gOverride.tracesTicks = trace;
    _gOverride.tracesState = trace && !std::strcmp(trace, "state");
    _gOverride.vramDump = _readDump("CY2_DUMP_VRAM");
    _gOverride.frameDump = _readDump("CY2_DUMP_FRAME");
    // Must follow the line above: a bad key takes away the path just read.
    _readFrameDumpKey();
    _readWarps();
    _readButtons();
}

void Vantic_PadsOverride(s32 port, u8* report, s32 length) {
    if (port != 0) {
        cyPadTickCount++;
        return;
    }
    const s32 tick = cyPadTickCount;
    _applyMovieSpeed();
    if (_gOverride.skipsIntro && tick < SKIP_INTRO_TICKS) {
        gGameMainPersistentState.skipTitleIntro = 1;
    }
    if (_gOverride.tracesTicks && tick % TRACE_TICKS == 0) {
        _trace(tick);
    }
    if (_gOverride.vramDump.path && _isReached(_gOverride.vramDump.tick)) {
        _dumpVram(_gOverride.vramDump.path);
    }
    // Not _isReached(): with a key, the dump may have to wait many reports after its tick.
    if (_gOverride.frameDump.path && tick >= _gOverride.frameDump.tick) {
        _dumpFrame(tick, _gOverride.frameDump.path);
    }
    for (s32 i = 0; i < _gOverride.warpCount; i++) {
        if (_isReached(_gOverride.warps[i].tick)) {
            _warp(tick, _gOverride.warps[i].location);
        }
    }
    // Set only after the dumps and warps, which compare their ticks with the report before.
    _gOverride.previousTick = tick;
    cyPadTickCount++;
    // Too short for the two button bytes. The tick, dumps and warps have counted all the same.
    if (length < 4) {
        return;
    }
    cyMemoryCardAdvanceIo();
    if (tick >= _gOverride.holdFrom && tick < _gOverride.holdUntil) {
        _hold(report, _gOverride.holdMask);
    }
    _pressButtons(report, tick);
    // Comes last, so it gets the report with the holds and presses in it.
    padTraceStep(report, length);
}
