// The tour's best moments, as the player sees them.
#include "contact_sheet/played_show.h"
#include "tour/tour_fixture.h"

namespace {

// `Tour` plays and calls `look` with a name; this override turns each such call into a picture.
class TourShow : public PlayedShow<Tour> {
    // The name is dropped, for pictures go by order. The call is qualified because this `look`
    // hides the one without arguments.
    void look(const char*) override { PlayedShow::look(); }
};

// The names must follow the order in which the tour looks. `TourShow` is spelled out because
// `play` is inherited, so its pointer has the type of a base's member and would not lead to this
// class.
const ContactPage _gTour("tour", playedShots<TourShow>({"bitten", "she falls", "game over", "a new game",
                                                        "a shot", "the last rat", "what it pays",
                                                        "along the wall", "the next view", "a locked door",
                                                        "the blue key", "the fountain's court", "the climb",
                                                        "on the rim", "the telephone", "saved", "continued"},
                                                       &TourShow::play));

} // namespace
