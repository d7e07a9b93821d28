// The contact sheet: what the game shows at its best moments, to be looked at. A page is one file in the
// folders below and becomes one PNG file:
//
//     const ContactPage _gRats("rats", {
//         roomShot("a rat bites", 12, [](ContactRoom& room) { room.startRoom(); ... }),
//         roomShot("a rat dies", 40, ...),
//     });
#pragma once

#include "vantic/types.h"

#include <functional>
#include <string>
#include <vector>

constexpr s32 CONTACT_WIDTH = 320, CONTACT_HEIGHT = 240;
/// Pixels of 15 bits, row by row.
using ContactPicture = std::vector<u16>;

struct ContactShot {
    std::string name;
    std::function<ContactPicture()> take;
};

/// Shots of a single run, which begins when the first one is taken. Those that it doesn't get to stay black.
std::vector<ContactShot> contactShotsOfRun(const std::vector<std::string>& names,
                                           std::function<std::vector<ContactPicture>()> run);

/// A name for each of its frames: "it jumps, " and 40 make "it jumps, 40".
std::vector<std::string> contactFrameNames(const std::string& name, const std::vector<s32>& frames);
/// For `pictures` of them, one each `step` frames from the first on.
std::vector<std::string> contactFrameNames(const std::string& name, s32 pictures, s32 step);

/// Where the shots come from. The whole program starts in a fork, before this process has used the engine
/// itself.
enum class ContactSource : u8 { ROOM, PROGRAM };

struct ContactPage {
    ContactPage(const char* name, std::vector<ContactShot> shots, s32 columns = 4,
                ContactSource source = ContactSource::ROOM);
    /// For a list of shots that takes a while by itself. It gets what is chosen, and may be empty without.
    ContactPage(const char* name, std::vector<ContactShot> (*list)(const std::string& chosen),
                s32 columns = 4);
};

/// Empty for all of them.
struct ContactChoice {
    std::string page;
    std::string shots; // how their names begin
};

/// Writes `folder`/NAME.png for each page of this source that is chosen. Gives their number, or -1 when one
/// can't be written.
[[nodiscard]] s32 contactWritePages(const std::string& folder, const ContactChoice& choice,
                                    ContactSource source);
