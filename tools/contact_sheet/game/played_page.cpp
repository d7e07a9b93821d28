// Our saved games, played through the whole program: every weapon fired at a rat in the hallway, and every
// power cast from the wheel.
#include "contact_sheet/contact_sheet.h"
#include "discmake/games/continued_game_fixture.h"

#include <filesystem>
#include <unistd.h>

namespace fs = std::filesystem;

namespace {

constexpr const char* PRIMARY = "r1";
constexpr const char* SECONDARY = "r2";

/// Of the 320 by 240 pixels shown; it is enlarged to the whole picture.
struct Detail {
    s32 left, top, width;
};
constexpr Detail WHOLE = {0, 0, 320}, HER_AND_THE_RAT = {100, 50, 160};

ContactPicture _photograph(const GameProcess& game, const Detail& detail) {
    std::vector<u8> shown = game.picture();
    shown.resize(3 * CONTACT_WIDTH * CONTACT_HEIGHT); // black when the game has ended
    ContactPicture picture;
    for (s32 y = 0; y != CONTACT_HEIGHT; y++) {
        for (s32 x = 0; x != CONTACT_WIDTH; x++) {
            const s32 column = detail.left + x * detail.width / CONTACT_WIDTH;
            const s32 row = detail.top + y * detail.width / CONTACT_WIDTH;
            const u8* const color = &shown[static_cast<size_t>(3 * (row * CONTACT_WIDTH + column))];
            picture.push_back(static_cast<u16>(color[0] >> 3 | color[1] >> 3 << 5 | color[2] >> 3 << 10));
        }
    }
    return picture;
}

/// She steps to the middle of the hallway, the rats come near, and she aims at the nearest one.
void _faceTheRats(const GameProcess& game) {
    game.hold("right", 19);
    game.hold("up,cross", 30);
    game.wait(60);
    game.hold("square", 240); // the battle begins meanwhile
}

template <typename Play> ContactShot _played(const char* name, const char* saved, Detail detail, Play play) {
    return {name, [=] {
                const fs::path folder =
                    fs::temp_directory_path() / ("contact_sheet_" + std::to_string(getpid()));
                ContactPicture picture;
                {
                    const ContinuedGame game(saved, folder);
                    play(game);
                    picture = _photograph(game, detail);
                }
                fs::remove_all(folder);
                return picture;
            }};
}

/// So many blanks after the button goes down.
ContactShot _fired(const char* saved, s32 blanks, const char* button = PRIMARY, const char* name = nullptr) {
    return _played(name ? name : saved, saved, HER_AND_THE_RAT, [=](const GameProcess& game) {
        _faceTheRats(game);
        game.hold(button, blanks);
    });
}

/// So many blanks after it was chosen: the first ones charge it. Before that she may let the rats bite.
ContactShot _cast(const char* name, s32 power, s32 blanks, s32 idleBlanks = 0) {
    return _played(name, "M93R", WHOLE, [=](const GameProcess& game) {
        _faceTheRats(game);
        game.wait(idleBlanks + 1);
        game.press("triangle");
        for (s32 i = 0; i != power; i++) {
            game.press("right");
        }
        game.press("cross");
        game.wait(blanks);
    });
}

// clang-format off
const ContactPage _gFired("fired", {
    _fired("M93R", 12),
    _fired("P08", 12),
    _fired("P08 with the snail drum", 12),
    _fired("M950", 24),
    _fired("P229", 12),
    _fired("P229", 12, SECONDARY, "its battery"),
    _fired("Mongoose", 12),
    _fired("grenade pistol", 20),
    _fired("MM1", 20),
    _fired("PA3", 12),
    _fired("SP12", 12),
    _fired("AS12", 12),
    _fired("M249", 16),
    _fired("MP5A5", 12),
    _fired("MP5A5", 12, SECONDARY, "its battery"),
    _fired("MP5A5 +1", 12),
    _fired("MP5A5 +2", 12),
    _fired("M4A1", 12),
    _fired("M4A1 +1", 12),
    _fired("M4A1 +2", 12),
    _fired("M4A1 with the hammer", 20, SECONDARY),
    _fired("M4A1 with the bayonet", 56, SECONDARY),
    _fired("M4A1 with the launcher", 20, SECONDARY),
    _fired("M4A1 with the pyke", 30, SECONDARY),
    _fired("M4A1 with the javelin", 20, SECONDARY),
    _fired("tonfa baton", 30),
    _fired("gunblade", 50),
    _fired("gunblade", 12, SECONDARY, "its shot"),
    _fired("hypervelocity", 150),
}, 4, ContactSource::PROGRAM);

/// They come while she stands by the door.
ContactShot _waited(const char* name, const char* saved, s32 blanks) {
    return _played(name, saved, WHOLE, [=](const GameProcess& game) { game.wait(blanks); });
}
const ContactPage _gStrangers("strangers played", {
    _waited("she stands there", "grinning strangers", 20),
    _waited("it sees her", "grinning strangers", 440),
    _waited("it runs", "grinning strangers", 520),
    _waited("it strikes", "grinning strangers", 600),
    _waited("and again", "grinning strangers", 700),
    _waited("later", "grinning strangers", 900),
    _waited("a horned one walks", "a horned stranger in the observatory", 40),
    _waited("it bellows", "a horned stranger in the observatory", 390),
    _waited("she has met it", "a horned stranger in the observatory", 620),
    _waited("an odd one seizes her", "an odd stranger among rats", 200),
    _waited("it strikes", "an odd stranger among rats", 330),
    _waited("and looks for more", "an odd stranger among rats", 400),
}, 3, ContactSource::PROGRAM);

const ContactPage _gCast("cast", {
    _cast("pyrokinesis", 0, 70),
    _cast("combustion", 1, 70),
    _cast("inferno", 2, 74),
    _cast("necrosis", 3, 70),
    _cast("plasma", 4, 50),
    _cast("apobiosis", 5, 110),
    _cast("metabolism", 6, 60),
    _cast("healing", 7, 50, 450),
    _cast("lifedrain", 8, 150),
    _cast("antibody", 9, 60),
    _cast("energyshot", 10, 60),
    _cast("energyball", 11, 80),
}, 4, ContactSource::PROGRAM);
// clang-format on

} // namespace
