// The plaza as it is played: her way, and what happens on it.
#include "contact_sheet/played_show.h"
#include "stages/meridane/rooms/plaza/plaza_fixture.h"

#include <array>

namespace {

// Plays her way over the plaza in twelve shots, up to the films of the officers. She walks from
// point to point, and watch handles the three places where an event stops her. After the last one,
// control passes to the films, which are followed by the stream's id and the movie's frame.
class PlazaShow : public PlayedShow<PlazaTest> {
public:
    void play() {
        look();
        goTo(19500, 2400, 0);
        look();
        watch(16000, 3300, std::array{1, 3});
        goTo(9500, 6300, 0);
        look();
        watch(5500, 8500, std::array{2});
        pressUntil(PAD_CROSS, mayWalk);
        watch(1300, 13600, std::array{2, 4, 9});
        pressUntil(PAD_CROSS, [] { return gCdCmdQueue.plazaStreamSubId == PLAZA_FILM_ENTERING; });
        hold(0, 45);
        look();
        holdUntil(0, [] { return gCdCmdQueue.plazaStreamSubId == PLAZA_FILM_OFFICERS_TALK; });
        hold(0, 120);
        look();
        pressUntil(PAD_CROSS, [] { return gCdCmdQueue.movieFrame > 60; });
        look();
    }

private:
    /// After so many times that she has pressed on.
    template <size_t COUNT> void watch(s32 x, s32 z, const std::array<s32, COUNT>& presses) {
        goTo(x, z, 0);
        holdUntil(
            0, [] { return gGameSession->eventState != 0; }, 900);
        hold(0, 60);
        s32 pressed = 0;
        // The numbers are running totals, not steps: with {2, 4, 9} she presses 2, 2 and 5 times,
        // with a look after each group. They must not fall, because the inner loop stops only when
        // pressed equals times.
        for (const s32 times : presses) {
            for (; pressed != times; pressed++) {
                press(PAD_CROSS);
                hold(0, 30);
            }
            look();
        }
        pressUntil(PAD_CROSS, [] { return !gGameSession->eventState; });
        // After the event she either may walk again or a film other than a walk has taken over;
        // waiting for mayWalk alone would not cover the second case.
        holdUntil(0, [] { return mayWalk() || !plazaIsWalk(gCdCmdQueue.plazaStreamSubId); });
    }
};

const ContactPage _gPlaza("plaza",
                          playedShots({"she arrives", "on her way", "the sergeant", "her badge",
                                       "past the cars", "the wreck", "the rookie", "she asks him",
                                       "he steps aside", "she goes in", "the officers", "from above"},
                                      &PlazaShow::play));

} // namespace
