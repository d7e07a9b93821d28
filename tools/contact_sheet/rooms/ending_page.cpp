// The ending from the first title to the saved game: the credits at half their size, then the awards.
#include "contact_sheet/contact_sheet.h"
#include "kesra/ending/credits.h"
#include "kesra/ending/ending_fixture.h"
#include "main/frame/display.h"
#include "main/pads/pad.h"
#include "main/saves/savedata.h"
#include "main/tasks/session.h"

namespace {

// Plays the ending once and returns its pictures in order, credits first and awards after them.
// The credits are drawn larger than a contact picture, so they are shrunk here by averaging blocks
// of two by two pixels, while the awards are kept as they are shown. The input must hold at least
// twice the contact height in rows of the credits' width.
ContactPicture _halved(const std::vector<u16>& picture) {
    ContactPicture half;
    for (s32 y = 0; y != CONTACT_HEIGHT; y++) {
        for (s32 x = 0; x != CONTACT_WIDTH; x++) {
            const u16* const at = &picture[static_cast<size_t>(y * 2 * credits::SCREEN_WIDTH + x * 2)];
            u32 color = 0;
            for (const s32 shift : {0, 5, 10}) {
                const auto level = [shift](u16 pixel) { return static_cast<u32>(pixel >> shift & 31); };
                const u32 sum = level(at[0]) + level(at[1]) + level(at[credits::SCREEN_WIDTH]) +
                                level(at[credits::SCREEN_WIDTH + 1]);
                // Adding 2 rounds to the nearest level: 31, 31, 30 and 30 sum to 122 and give 31,
                // where plain division gives 30. Levels are averaged one by one so that no color
                // carries into its neighbour.
                color |= (sum + 2) / 4 << shift;
            }
            half.push_back(static_cast<u16>(color));
        }
    }
    return half;
}

constexpr size_t CREDITS_SHOTS = 8, AWARD_SHOTS = 8;

class EndingShow : public EndingTest {
public:
    std::vector<ContactPicture> play() {
        std::vector<ContactPicture> pictures;
        startGame();
        gPlayerStatus.exp = 42000;
        gPlayerStatus.bp = 12340;
        win();
        run(200);
        while (pictures.size() != CREDITS_SHOTS) {
            run(400);
            pictures.push_back(_halved(shown()));
        }
        press(PAD_START);
        // A failed expectation is reported but does not stop the run, so the awards are still
        // photographed.
        EXPECT_TRUE(runUntil([] { return gGameSession->uiOpen != 0; }));
        run(90);
        while (pictures.size() != CREDITS_SHOTS + AWARD_SHOTS) {
            pictures.push_back(shown());
            press(PAD_CROSS);
            run(30);
        }
        return pictures;
    }

private:
    // GoogleTest leaves this pure virtual; without a body the fixture could not be created by hand
    // as the page does.
    void TestBody() override {}
};

std::vector<std::string> _names() {
    std::vector<std::string> names(CREDITS_SHOTS, "credits");
    // Resizing fills just the new places, so eight "credits" stay in front of eight "awards".
    names.resize(CREDITS_SHOTS + AWARD_SHOTS, "awards");
    return names;
}

const ContactPage _gEnding("ending", contactShotsOfRun(_names(), [] { return EndingShow().play(); }));

} // namespace
