/*
 * Copies the displayed picture out of video memory at intervals and writes it as a PPM file into
 * the folder that CY_FILM names. filmFrame counts its calls and takes a picture once enough have
 * passed since the last one kept, sooner in a scene than in play. The counters and the last pixels
 * are shared by all calls, so the spacing runs on from one test to the next within a process.
 */
#include "tour/film_fixture.h"

#include "gameplay/scripts/cap_player.h"
#include "gameplay/scripts/script.h"
#include "main/frame/display.h"
#include "main/tasks/session.h"
#include "vantic/libgpu.h"

#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <vector>

namespace {

constexpr s32 FRAMES_IN_SCENE = 45, FRAMES_IN_PLAY = 450;

// Starting at minus 450 lets the very first frame through: 1 + 450 = 451 is above either limit.
s32 _gFrame, _gLastFrame = -FRAMES_IN_PLAY;
std::vector<u16> _gLast;

bool _isScene() {
    return !gDisplayState.gameRunning || evsIsScriptRunning() || capIsBusy() || gGameSession->eventState;
}

void _save(const char* path, const DISPENV& display, const std::vector<u16>& pixels) {
    std::FILE* const file = std::fopen(path, "wb");
    if (!file) {
        std::perror(path);
        std::exit(1);
    }
    std::fprintf(file, "P6 %d %d 255\n", display.disp.w, display.disp.h);
    for (const u16 pixel : pixels) {
        for (const s32 shift : {0, 5, 10}) {
            // Each channel has five bits, and PPM wants eight here, so 31 becomes 248.
            std::fputc((pixel >> shift & 31) << 3, file);
        }
    }
    std::fclose(file);
}

} // namespace

bool filmIsMade() {
    return std::getenv("CY_FILM") != nullptr;
}

void filmFrame() {
    const char* const folder = std::getenv("CY_FILM");
    const bool isScene = _isScene();
    if (!folder || ++_gFrame - _gLastFrame < (isScene ? FRAMES_IN_SCENE : FRAMES_IN_PLAY)) {
        return;
    }
    std::error_code error; // told when the picture can't be written
    std::filesystem::create_directories(folder, error);
    DISPENV display;
    GetDispEnv(&display);
    std::vector<u16> pixels(static_cast<size_t>(display.disp.w) * static_cast<size_t>(display.disp.h));
    StoreImage(&display.disp, pixels.data());
    // StoreImage only queues the copy; the pixels may be read once the drawing queue is empty.
    DrawSync(0);
    // An unchanged picture leaves _gLastFrame as it was, so the following frames are compared too,
    // until one differs.
    if (pixels == _gLast) {
        return;
    }
    const GameLocationKey& at = gGameSession->location;
    char path[1024];
    std::snprintf(path, sizeof path, "%s/%07d-%d.%02d.v%02d%s.ppm", folder, _gFrame, at.stage, at.area,
                  at.view, isScene ? "" : "-play");
    _save(path, display, pixels);
    _gLast = std::move(pixels);
    _gLastFrame = _gFrame;
}
