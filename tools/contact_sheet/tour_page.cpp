// The tour's best moments, as the player sees them.
#include "contact_sheet/contact_sheet.h"
#include "gameplay/tour/tour_fixture.h"

namespace {

class TourShow : public Tour {
public:
    std::vector<ContactPicture> pictures;

private:
    void look(const char*) override { pictures.push_back(shown()); }
};

constexpr size_t MOMENTS = 17;

/// One run gives them all.
ContactPicture _picture(size_t number) {
    static const std::vector<ContactPicture> pictures = [] {
        TourShow show;
        show.play();
        return show.pictures;
    }();
    return number < pictures.size() ? pictures[number] : ContactPicture(CONTACT_WIDTH * CONTACT_HEIGHT);
}

std::vector<ContactShot> _shots() {
    std::vector<ContactShot> shots;
    for (size_t i = 0; i != MOMENTS; i++) {
        shots.push_back({std::to_string(i + 1), [i] { return _picture(i); }});
    }
    return shots;
}

const ContactPage _gTour("tour", _shots());

} // namespace
