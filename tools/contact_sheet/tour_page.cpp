// The tour's best moments, as the player sees them.
#include "contact_sheet/contact_sheet.h"
#include "gameplay/tour/tour_fixture.h"

namespace {

// Plays the whole tour once and keeps a picture each time the tour calls look(). The captions of
// the page are matched to the pictures by order, so they depend on the sequence of looks in Tour.
class TourShow : public Tour {
public:
    std::vector<ContactPicture> pictures;

private:
    // The tour's own label is dropped, since the page has its captions.
    void look(const char*) override { pictures.push_back(shown()); }
};

std::vector<ContactPicture> _play() {
    TourShow show;
    show.play();
    return show.pictures;
}

const ContactPage _gTour("tour",
                         contactShotsOfRun({"bitten", "she falls", "game over", "a new game", "a shot",
                                            "the last rat", "what it pays", "along the wall", "the next view",
                                            "a locked door", "the blue key", "the fountain's court",
                                            "the climb", "on the rim", "the telephone", "saved", "continued"},
                                           _play));

} // namespace
