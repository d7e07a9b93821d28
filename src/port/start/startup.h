// The program's course up to the game's main loop, and the steps of cyHostStartup() in their order.
#pragma once

#include "vantic/types.h"

#include <optional>

namespace host {

/// Runs the program. Gives its exit code when it ends before the game starts; the game itself never returns.
s32 run(s32 argc, char** argv);

/// As cyHostStartup() reports it: the game starts, the program ends normally, or an error was reported.
enum StartResult : s32 { START_FAILED = -1, START_END = 0, START_GAME = 1 };

void readSettings();

/// Sends the standard error stream into the file that CY2_LOG names.
void openLog(s32 argc, char** argv);

struct CommandLine {
    const char* discs[2]; // images for disc 1 and disc 2, null for none; options replace the environment's
    bool hostMenu;
    bool validateDiscs;
    std::optional<bool> widescreen;
    std::optional<bool> hdBackgrounds;
    const char* hdPackPath; // with hdBackgrounds on
};
/// False after a message on the standard error stream.
[[nodiscard]] bool readCommandLine(s32 argc, char** argv, CommandLine& line);

/// Settles on the disc images, asking the player where it must.
StartResult settleDiscs(const CommandLine& line, const char** discPath);

/// Windows, dialogs and gamepads. False after a reported error.
[[nodiscard]] bool startVideo();
/// The console's graphics and what shows them. False after a reported error.
[[nodiscard]] bool startGraphics();

} // namespace host
