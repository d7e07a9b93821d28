// Shots of the game as it is played, from the title on and with the pad alone:
//
//     class ParkShow : public PlayedShow<> {
//     public:
//         void play() {
//             startProgram();
//             newGame(placeIn(STAGE_MERIDANE, area::BrinParking, {.view = 6}));
//             look();
//             ...
//         }
//     };
//     const ContactPage _gPark("park", playedShots({"at the gate", ...}, &ParkShow::play));
#pragma once

#include "contact_sheet/contact_sheet.h"
#include "tour/player_fixture.h"

/// `Player` may also be the fixture of a room.
template <typename Player = PlayerTest> class PlayedShow : public Player {
public:
    std::vector<ContactPicture> pictures;

protected:
    void look() { pictures.push_back(this->shown()); }
    /// Goes through this many texts, with a picture of each.
    void lookAtTexts(s32 texts) {
        for (s32 i = 0; i != texts; i++) {
            this->hold(0, 40);
            look();
            this->press(PAD_CROSS);
            this->press(PAD_CROSS);
        }
    }

private:
    void TestBody() override {}
};

/// What a new show has seen when it has played this.
template <typename Show>
std::vector<ContactShot> playedShots(const std::vector<std::string>& names, void (Show::*play)()) {
    return contactShotsOfRun(names, [play] {
        Show show;
        (show.*play)();
        return show.pictures;
    });
}
