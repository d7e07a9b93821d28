// The incinerator's battle as it is played: who leaps from the walls ahead of her.
#include "contact_sheet/played_show.h"

namespace {

constexpr s32 PICTURES = 16, FRAMES_BETWEEN = 36;

class IncineratorShow : public PlayedShow<> {
public:
    void play() {
        startProgramWithBothDiscs();
        newGame("4,40,2,1,3,2");
        goTo(3400, -4200);
        for (s32 i = 0; i != PICTURES; i++) {
            gPlayerStatus.hp = gPlayerStatus.hpMax;
            look();
            hold(0, FRAMES_BETWEEN);
        }
    }
};

const ContactPage _gIncinerator("incinerator",
                                playedShots(std::vector<std::string>(PICTURES, "waves in the incinerator"),
                                            &IncineratorShow::play));

} // namespace
