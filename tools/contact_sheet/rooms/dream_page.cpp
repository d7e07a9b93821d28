// What is seen where nobody walks: the president's office, and the last dream.
#include "contact_sheet/played_show.h"

namespace {

// Photographs two scenes that need no walking: one is followed text by text, the other by the
// clock. Both methods begin a game directly at the place, and both take their number of pictures
// from the constant that also sizes the captions.
constexpr s32 TALKS = 12, DREAM = 24;

class LastScenesShow : public PlayedShow<> {
public:
    void playOffice() {
        startProgramWithBothDiscs();
        beginGame(placeIn(STAGE_VERDANCE, area::VerdanceR26));
        hold(0, 60);
        lookAtTexts(TALKS);
    }
    void playDream() {
        startProgramWithBothDiscs();
        beginGame(placeIn(STAGE_VERDANCE, area::VerdanceR31));
        // The 24 pictures span 24 times 56, or 1344 frames; a longer scene needs more pictures or
        // a longer hold.
        for (s32 shot = 0; shot != DREAM; shot++) {
            hold(0, 56);
            look();
        }
    }
};

const ContactPage _gOffice("presidents office",
                           playedShots(std::vector<std::string>(TALKS, "the president's office"),
                                       &LastScenesShow::playOffice));
const ContactPage
    _gDream("last dream",
            playedShots(std::vector<std::string>(DREAM, "the last dream"), &LastScenesShow::playDream), 6);

} // namespace
