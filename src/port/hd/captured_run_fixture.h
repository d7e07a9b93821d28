// Plays the whole program on its own, as its environment tells it, until it has captured a frame.
#pragma once

#include "port/start/host_fixture.h"
#include "port/start/startup.h"

#include "discmake/shared_disc_fixture.h"
#include "main/tasks/task_rows.h"
#include "platform/backend.h"

#include <SDL3/SDL_hints.h>
#include <algorithm>
#include <map>
#include <regex>
#include <string>

TaskRoutine meridaneFountainRoomTask;
extern TaskDesc gMeridaneStageRoomTaskDescriptors[];

class CapturedRunTest : public HostTest {
protected:
    using Environment = std::map<const char*, std::string>;

    /// For a test's child process. The run begins in the fountain's court.
    [[noreturn]] void play(Environment environment) const {
        environment.insert({{"CY2_CONFIG_DIR", path("config")},
                            {"CY2_MEMORY_CARD_DIR", path("cards")},
                            {"CY2_WARP", "60:1,8,1,1,1,0"},
                            {"VANTIC_AUDIO_CLOCK", "video"},
                            {"VANTIC_RASTER_CLOCK", "virtual"}});
        // Tests before this one may have begun another back end, and read another driver's name.
        QuitPlatform();
        SDL_SetHint(SDL_HINT_VIDEO_DRIVER, "offscreen");
        for (const auto& [name, value] : environment) {
            setenv(name, value.c_str(), 1);
        }
        char name[] = "kesra";
        std::string disc = ownDisc() + "/disc1.cue";
        char* argv[] = {name, disc.data(), nullptr};
        constexpr u32 SECONDS_AT_MOST = 60;
        alarm(SECONDS_AT_MOST);
        cyHostShutdown(host::run(2, argv));
    }

    /// For a test's child process: the court begins with `task`, which goes on with the room's own.
    static void beginCourtWith(TaskRoutine* task) {
        constexpr s32 ROOMS = 20;
        std::find_if(gMeridaneStageRoomTaskDescriptors, gMeridaneStageRoomTaskDescriptors + ROOMS,
                     [](const TaskDesc& room) { return room.callback == meridaneFountainRoomTask; })
            ->callback = task;
    }

    /// The first match of the pattern's group in a file.
    std::string find(const std::string& file, const char* pattern) const {
        const std::string text = read(file);
        std::smatch match;
        return std::regex_search(text, match, std::regex(pattern)) ? match[1].str() : "nothing in " + text;
    }
};
