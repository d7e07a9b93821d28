// Gives a test the host's state as it is at start, and a configuration folder of its own.
#pragma once

#include "port/start/host_state.h"

#include "discmake/disc_builder.h"
#include "platform/sdl3_common/hooks.h"

#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <gtest/gtest.h>
#include <iterator>
#include <memory>

class HostTest : public testing::Test {
protected:
    HostTest() {
        std::string pattern = std::filesystem::temp_directory_path() / "host-test-XXXXXX";
        mFolder = mkdtemp(pattern.data());
        std::destroy_at(&host::gState);
        std::construct_at(&host::gState);
        host::copyPath(host::gState.configDir, CY_PATH_BYTES, mFolder.c_str());
        host::copyPath(host::gState.configPath, CY_PATH_BYTES, path("settings.ini").c_str());
    }
    ~HostTest() override {
        gOverlay = {}; // a start-up installs the settings window's
        std::filesystem::remove_all(mFolder);
    }

    std::string path(const std::string& name) const { return mFolder + '/' + name; }
    void write(const std::string& name, const std::string& text) const { std::ofstream(path(name)) << text; }
    std::string read(const std::string& name) const {
        std::ifstream file(path(name));
        return std::string(std::istreambuf_iterator<char>(file), {});
    }
    /// Puts disc1 and disc2, each a .cue and a .bin, into the folder "discs".
    void makeDiscs() const {
        DiscBuilder builder;
        writeDiscs(builder, "discs");
    }
    /// Puts the discs of `builder` into a folder of this name.
    void writeDiscs(DiscBuilder& builder, const std::string& folder) const {
        std::filesystem::create_directory(path(folder));
        std::string error;
        ASSERT_TRUE(builder.write(path(folder), error)) << error;
    }

private:
    std::string mFolder;
};
