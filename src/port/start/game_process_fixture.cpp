/*
 * Forks the game into a child process and steers it over HTTP. The child sets its environment and
 * runs the host until it ends; the parent posts input, reads the count of shown frames from the
 * metrics to know when that input is over, and fetches screenshots. Because the game waits for
 * input, each step has to say how many blanks it lasts.
 */
#include "port/start/game_process_fixture.h"

#include "dbgserver/dbgserver.h"
#include "port/start/host.h"
#include "port/start/startup.h"

#include <csignal>
#include <cstdlib>
#include <curl/curl.h>
#include <gtest/gtest.h>
#include <memory>
#include <stb_image.h>
#include <sys/wait.h>
#include <unistd.h>
#include <utility>

namespace {

// One press() thus takes 26 blanks in all.
constexpr s32 PRESS_BLANKS = 6, PAUSE_BLANKS = 20;

// Binding to port 0 lets the system choose one that is free.
s32 _freePort() {
    Socket socket;
    EXPECT_TRUE(socket.create() && socket.bindLocal(0));
    return socket.port();
}

// Runs in the child and doesn't return, so the child can't go on with the test that forked it. The
// disc is taken by value because argv needs characters that may be written to.
[[noreturn]] void _play(std::string disc, const std::string& folder, s32 port) {
    const std::pair<const char*, std::string> environment[] = {
        {"CY2_DEBUG_PORT", std::to_string(port)},
        {"CY2_CONFIG_DIR", folder},
        {"CY2_MEMORY_CARD_DIR", folder + "/cards"},
        {"CY2_LOG", folder + "/log"},
        // No clock but the blanks': it depends on the machine what another one meets.
        {"VANTIC_AUDIO_CLOCK", "video"},
        {"VANTIC_RASTER_CLOCK", "virtual"},
    };
    for (const auto& [name, value] : environment) {
        setenv(name, value.c_str(), 1);
    }
    dbgserver::g_waits_for_input = true;
    char name[] = "kesra";
    char* argv[] = {name, disc.data(), nullptr};
    cyHostShutdown(host::run(2, argv));
}

// curl passes 1 as the size, so `count` is the number of bytes. Returning anything else would make
// curl abort the transfer.
size_t _append(const char* bytes, size_t, size_t count, void* text) {
    static_cast<std::string*>(text)->append(bytes, count);
    return count;
}

} // namespace

// The port is declared, and so chosen, before the fork; that way both processes know it. The
// parent then asks until the game answers, up to 500 times with 10 ms between.
GameProcess::GameProcess(const std::string& disc, const std::string& folder)
    : mPort(_freePort()), mProcess(fork()) {
    if (mProcess == 0) {
        _play(disc, folder, mPort);
    }
    for (s32 tries = 0; tries < 500 && _frames() < 0; tries++) {
        usleep(10'000);
    }
}

GameProcess::~GameProcess() {
    // After end(), or a failed fork, this is -1, and kill() with -1 would signal every process it
    // may.
    if (mProcess > 0) {
        end(SIGKILL);
    }
}

void GameProcess::press(const std::string& buttons) const {
    hold(buttons, PRESS_BLANKS);
    hold("", PAUSE_BLANKS);
}

std::vector<u8> GameProcess::picture() const {
    const std::string png = _request("/screenshot", false);
    s32 width = 0, height = 0, channels = 0;
    // The 3 has the image converted to three channels, whatever the PNG holds.
    const std::unique_ptr<u8, decltype(&stbi_image_free)> pixels(
        stbi_load_from_memory(reinterpret_cast<const u8*>(png.data()), static_cast<s32>(png.size()), &width,
                              &height, &channels, 3),
        stbi_image_free);
    EXPECT_TRUE(pixels) << "no screenshot";
    return {pixels.get(), pixels.get() + 3 * width * height};
}

// Forgets the process before waiting for it, so that the destructor doesn't end it again. The wait
// also collects the child, which would otherwise remain as a zombie.
s32 GameProcess::end(s32 signal) {
    s32 status = -1;
    kill(mProcess, signal);
    waitpid(std::exchange(mProcess, -1), &status, 0);
    return status;
}

// The goal is fixed before the request: from frame 100, 6 blanks end at 106. If the game dies
// meanwhile, _frames() gives -1, and the check inside the loop keeps it from running forever.
void GameProcess::hold(const std::string& buttons, s32 blanks) const {
    const s64 end = _frames() + blanks;
    ASSERT_NE(_request("/input?buttons=" + buttons + "&frames=" + std::to_string(blanks), true), "");
    while (_frames() < end) {
        ASSERT_GE(_frames(), 0) << "the game has ended";
        usleep(1000);
    }
}

void GameProcess::release(s32 blanks) const {
    EXPECT_NE(_request("/input?buttons=&frames=" + std::to_string(blanks), true), "");
}

/// How many the game has shown, each a vertical blank; -1 when it doesn't answer.
s64 GameProcess::_frames() const {
    // The line break ties the name to the start of a line, and the space keeps longer names from
    // matching.
    constexpr std::string_view NAME = "\nvantic_frames_total ";
    const std::string metrics = _request("/metrics", false);
    const size_t at = metrics.find(NAME);
    return at == metrics.npos ? -1 : std::atoll(metrics.c_str() + at + NAME.size());
}

/// The document at this path; empty when there is none. On a busy machine the game may have no time for it:
/// then it is asked again.
std::string GameProcess::_request(const std::string& path, bool isPost) const {
    const std::unique_ptr<CURL, decltype(&curl_easy_cleanup)> curl(curl_easy_init(), curl_easy_cleanup);
    const std::string address = "http://127.0.0.1:" + std::to_string(mPort) + path;
    std::string answer;
    curl_easy_setopt(curl.get(), CURLOPT_URL, address.c_str());
    // Turns a status of 400 or more into an error, which ends up as the empty answer.
    curl_easy_setopt(curl.get(), CURLOPT_FAILONERROR, 1L);
    curl_easy_setopt(curl.get(), CURLOPT_WRITEFUNCTION, _append);
    curl_easy_setopt(curl.get(), CURLOPT_WRITEDATA, &answer);
    if (isPost) {
        curl_easy_setopt(curl.get(), CURLOPT_POSTFIELDS, "");
    }
    constexpr long BUSY = 503;
    CURLcode result = CURLE_OK;
    long status = BUSY;
    // Only a 503 is asked again, up to 60 times in all. Without a connection the status is 0, so
    // the loop ends at once; the constructor does its own waiting.
    for (s32 tries = 0; status == BUSY && tries != 60; tries++) {
        result = curl_easy_perform(curl.get());
        curl_easy_getinfo(curl.get(), CURLINFO_RESPONSE_CODE, &status);
    }
    return result == CURLE_OK ? answer : "";
}
