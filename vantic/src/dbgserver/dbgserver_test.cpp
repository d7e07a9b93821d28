/*
 * Tests the debug server over real loopback connections, with the test itself in the part of the
 * game. The test's thread is the game's thread: each blank() shows a picture, lets the frame hook
 * run and records the buttons the game would find. request() therefore sends from a second thread
 * and blanks until the answer is there, while exchange() alone leaves the game standing still.
 * plain() reduces an answer to its status and body for comparison.
 */
#include "dbgserver.h"

#include "platform/backend.h"
#include "vantic/debug_server.h"
#include "vantic/kernel.h"
#include "vantic/libgpu.h"
#include "vantic/pads.h"
#include "vantic/video.h"

#include <SDL3/SDL.h>
#include <algorithm>
#include <arpa/inet.h>
#include <chrono>
#include <future>
#include <gtest/gtest.h>
#include <memory>
#include <stb_image.h>
#include <sys/socket.h>
#include <thread>
#include <unistd.h>
#include <vector>

namespace {

using namespace std::chrono_literals;

/// The server over a game that shows pictures whenever the test lets it.
class DebugServerTest : public testing::Test {
protected:
    DebugServerTest() {
        EXPECT_TRUE(InitPlatform());
        PadInitDirect(mPads[0], mPads[1]);
        Vantic_VideoSetVsyncMode(3); // each picture is a blank
        Vantic_PollInterrupts();     // those of other tests are over
        // Port 0 has the system pick a free one, which the server gives back.
        mPort = Vantic_DebugServer(0);
        EXPECT_GT(mPort, 0);
    }
    ~DebugServerTest() override {
        // The server and its frame hook go first, then the pointers to mPads, which would
        // otherwise outlive the arrays.
        Vantic_DebugServerStop();
        pad_buffers[0] = pad_buffers[1] = nullptr;
        ResetPlatform();
    }

    // The poll delivers the blank to the server's hook on this thread, so queued input is in the
    // pads before they are read.
    void blank() {
        Vantic_VideoVSync(0);
        Vantic_PollInterrupts();
        for (u32 port = 0; port < 2; port++) {
            // A held button is a 0 bit in the pad's data, hence the inversion: bytes 0xEF and 0xBF
            // give 0x1040, up and cross.
            mHeld[port].push_back(static_cast<u16>(~(mPads[port][2] << 8 | mPads[port][3])));
        }
    }

    /// What the server answers to these packets.
    std::string exchange(const std::vector<std::string>& packets) const {
        const int client = socket(AF_INET, SOCK_STREAM, 0);
        sockaddr_in address = {};
        address.sin_family = AF_INET;
        address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
        address.sin_port = htons(static_cast<u16>(mPort));
        EXPECT_EQ(connect(client, reinterpret_cast<sockaddr*>(&address), sizeof address), 0);
        for (const std::string& packet : packets) {
            // The server may close before the last packet is sent; without the flag, SIGPIPE would
            // end the test program.
            send(client, packet.data(), packet.size(), MSG_NOSIGNAL);
            // The pause makes the parts of a split request arrive one by one.
            std::this_thread::sleep_for(packets.size() > 1 ? 20ms : 0ms);
        }
        std::string answer;
        char buffer[4096];
        for (ssize_t length; (length = recv(client, buffer, sizeof buffer, 0)) > 0;) {
            answer.append(buffer, static_cast<size_t>(length));
        }
        close(client);
        return answer;
    }

    /// The status and the body of the answer, while the game runs.
    std::string request(const std::string& line, const std::string& headers = "") {
        // Endpoints that use ExecOrTimeout() are answered only while this thread runs frames, so
        // it can't block on the socket itself.
        auto answer = std::async(std::launch::async,
                                 [&] { return exchange({line + " HTTP/1.1\r\n" + headers + "\r\n"}); });
        while (answer.wait_for(0ms) != std::future_status::ready) {
            blank();
        }
        return plain(answer.get());
    }

    static std::string plain(const std::string& answer) {
        // A connection closed without an answer then fails the comparison instead of throwing in
        // substr().
        if (answer.size() < 12) {
            return answer;
        }
        std::string text = answer.substr(9, 4);
        size_t at = answer.find("\r\n\r\n") + 4;
        // Each chunk has its length in hexadecimal on a line before it, and length 0 ends the
        // body. With a first chunk of 5 bytes, the text starts at 3 and the next length at 3 + 5 +
        // 2 = 10, counted from the body's start.
        while (const size_t length = std::stoul(answer.substr(at), nullptr, 16)) {
            at = answer.find("\r\n", at) + 2;
            text += answer.substr(at, length);
            at += length + 2;
        }
        return text;
    }

    u8 mPads[2][PAD_FRAME_BYTES] = {}; // where the game finds the controllers
    std::vector<u16> mHeld[2];         // the buttons in there, blank by blank

private:
    s32 mPort;
};

TEST_F(DebugServerTest, EachRequestHasItsAnswer) {
    // Fills the server's buffer of 4096 bytes before the head ends, hence 413, whereas 255 letters
    // fit and fail in the parser. Among the ports, 4294967296 would become the valid port 0 if it
    // were cut to 32 bits.
    const std::string tooLong(4096, 'x');
    const struct {
        std::string line, answer;
        std::string headers = "";
    } rows[] = {
        {"GET /nothing", "404 {\"error\":\"unknown endpoint\"}"},
        {"GET /Metrics", "404 {\"error\":\"unknown endpoint\"}"},
        {"get /", "405 {\"error\":\"method not allowed\"}"},
        {"POST /", "405 {\"error\":\"method not allowed\"}"},
        {"GET /input", "405 {\"error\":\"method not allowed\"}"},
        {"PROPFIND /", "400 {\"error\":\"malformed request line\"}"},
        {"GET /" + std::string(255, 'x'), "400 {\"error\":\"malformed request line\"}"},
        {"GET /" + tooLong, "413 {\"error\":\"request too large\"}"},
        {"POST /config?vsync=Auto&aspect=square", "400 {\"error\":\"invalid vsync value\"}"},
        {"POST /config?internal_resolution=99", "400 {\"error\":\"invalid config value\"}"},
        {"POST /input?port=2", "400 {\"error\":\"invalid input params\"}"},
        {"POST /input?port=4294967296", "400 {\"error\":\"invalid input params\"}"},
        {"POST /input?frames=0", "400 {\"error\":\"invalid input params\"}"},
        {"POST /input/clear", "200 {\"ok\":true}"},
        {"POST /input/clear", "403 {\"error\":\"origin not allowed\"}", "Origin: https://example.org\r\n"},
        {"POST /input/clear", "403 {\"error\":\"origin not allowed\"}",
         "origin:http://localhost.example.org\r\n"},
        {"POST /input/clear", "403 {\"error\":\"origin not allowed\"}", "ORIGIN: null\r\n"},
        {"POST /input/clear", "200 {\"ok\":true}", "Host: LocalHost\r\nOrigin: http://localhost:8080\r\n"},
        {"GET /vram", "403 {\"error\":\"host not allowed\"}", "Host: example.org:80\r\n"},
        {"GET /vram", "403 {\"error\":\"host not allowed\"}", "HOST: 127.0.0.1.example.org\r\n"},
        {"GET /nothing", "404 {\"error\":\"unknown endpoint\"}", "Host: 127.0.0.1:80\r\n"},
    };
    for (const auto& row : rows) {
        EXPECT_EQ(request(row.line, row.headers), row.answer) << row.line.substr(0, 80) << ' ' << row.headers;
    }
}

TEST_F(DebugServerTest, ASlowClientDoesNotKeepOthersWaiting) {
    const auto start = std::chrono::steady_clock::now();
    const auto slow = std::async(std::launch::async, [this] {
        return exchange(std::vector<std::string>(100, "x")); // for two seconds
    });
    // Lets the slow client connect first.
    std::this_thread::sleep_for(100ms);
    EXPECT_EQ(request("GET /nothing"), "404 {\"error\":\"unknown endpoint\"}");
    // The slow client gets one second for its request and a tenth for the rest, so the other's
    // turn comes after about 1.1 seconds, before the slow one has finished sending at 2.
    EXPECT_LT(std::chrono::steady_clock::now() - start, 1700ms);
}

TEST_F(DebugServerTest, TheRootNamesAllEndpoints) {
    const std::string root = request("GET /");
    EXPECT_EQ(root.find("200 {\"service\":\"vantic-debug\",\"version\":1,\"platform\":\"linux\",\n"), 0u);
    EXPECT_NE(
        root.find("{\"method\":\"GET\",\"path\":\"/vram\",\"description\":\"dump full VRAM plane as PNG\"},\n"
                  "{\"method\":\"GET\",\"path\":\"/config\",\"description\":\"read video config\"},\n"
                  "{\"method\":\"POST\",\"path\":\"/"
                  "config\",\"params\":\"vsync,dither,aspect,internal_resolution\","
                  "\"description\":\"apply video config\"},\n"),
        std::string::npos)
        << root;
}

TEST_F(DebugServerTest, SettingsAreReadAndChanged) {
    // Mode limitless is the fixture's own mode 3, so blanks go on as before. The dither setting
    // isn't named and keeps its value.
    EXPECT_EQ(request("POST /config?vsync=limitless&aspect=square"),
              "200 {\"vsync\":\"limitless\",\"dither\":\"auto\",\"aspect\":\"square\",\n"
              "\"internal_resolution\":1,\"display_size\":{\"w\":0,\"h\":0}}\n");
    EXPECT_EQ(Vantic_VideoGetAspectMode(), 1);
    // A query isn't part of the path, so one that nobody reads still leads to the route.
    EXPECT_NE(request("GET /metrics?x=1").find("\n# TYPE vantic_frames_total counter\nvantic_frames_total "),
              std::string::npos);
}

TEST_F(DebugServerTest, PicturesComeAsPng) {
    RECT rect = {1000, 500, 1, 1};
    u16 red = 0x001F;
    LoadImage(&rect, reinterpret_cast<u_long*>(&red));
    // The upload has to be finished before the dump is taken.
    DrawSync(0);
    const std::string answer = request("GET /vram");
    s32 width = 0, height = 0;
    // The picture starts after the four characters of status and space that plain() puts in front.
    const std::unique_ptr<stbi_uc, decltype(&std::free)> pixels(
        stbi_load_from_memory(reinterpret_cast<const stbi_uc*>(answer.data()) + 4,
                              static_cast<s32>(answer.size()) - 4, &width, &height, nullptr, 3),
        std::free);
    ASSERT_TRUE(pixels) << answer.substr(0, 100);
    ASSERT_EQ(width * 10000 + height, 1024'0512);
    const stbi_uc* pixel = &pixels.get()[3 * (500 * 1024 + 1000)];
    // Red at its full 31 of five bits becomes 248 or 255 in eight, depending on how it is widened.
    EXPECT_GT(pixel[0], 240);
    EXPECT_EQ(pixel[1], 0);
}

TEST_F(DebugServerTest, QueuedInputReachesTheGame) {
    // The %2C is a comma, and the unknown jump is skipped, which leaves 0x1000 for up and 0x40 for
    // cross.
    const std::string answer = request("POST /input?port=1&buttons=up%2Ccross,jump&frames=3");
    EXPECT_EQ(answer.find("200 {\"queued_segments\":1,\"current_frame\":"), 0u) << answer;
    for (s32 n = 0; n < 4; n++) {
        blank();
    }
    // Some of the three frames may have been played while request() was still waiting, so all
    // blanks count.
    EXPECT_EQ(std::ranges::count(mHeld[1], 0x1040), 3);
    EXPECT_EQ(mHeld[1].back(), 0);
}

TEST_F(DebugServerTest, QueuedStepsFollowWithoutAGap) {
    EXPECT_EQ(dbgserver::QueueInput(0, 0x10, 3), 1);
    EXPECT_EQ(dbgserver::QueueInput(0, 0x20, 2), 2);
    for (s32 n = 0; n < 6; n++) {
        blank();
    }
    EXPECT_EQ(mHeld[0], (std::vector<u16>{0x10, 0x10, 0x10, 0x20, 0x20, 0}));

    // The queue has run empty, so the count starts at 1 again. It holds 64 steps, and steps
    // without buttons take room too.
    for (s32 n = 1; n <= 64; n++) {
        EXPECT_EQ(dbgserver::QueueInput(0, 0, 1), n);
    }
    EXPECT_EQ(dbgserver::QueueInput(0, 0, 1), 0);
}

TEST_F(DebugServerTest, AGameThatStandsStillIsToldOf) {
    const auto start = std::chrono::steady_clock::now();
    // Without blank() the command is withdrawn after 500 ms. The blank line that ends the head is
    // split over two packets, so the server must look for it in all that has arrived.
    EXPECT_EQ(plain(exchange({"GET /con", "fig HTTP/1.1\r", "\n\r\n"})),
              "503 {\"error\":\"VSync callback not being kicked\"}");
    EXPECT_LT(std::chrono::steady_clock::now() - start, 1s);
}

} // namespace
