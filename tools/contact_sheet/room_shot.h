// Shots taken in the test room, with the pictures and models of our own disc.
#pragma once

#include "contact_sheet/contact_sheet.h"
#include "gameplay/areas/room_fixture.h"
#include "gameplay/effects/effect.h"
#include "main/models/model_fixture.h"

#include <deque>

/// The heroine stands north of a creature, and they look at each other. One sees them from the side.
struct ContactMeeting {
    s16 z, distance;  // the creature's place, and how far she is from it
    s32 height, away; // of the picture's middle; the camera's way to it, beside `distance`
    s32 herYaw = 2048;
};

/// The test room with a floor and walls to see, and a camera of its own.
class ContactRoom : public RoomTest {
public:
    ContactRoom();

    using RoomTest::actor, RoomTest::creature, RoomTest::enemy, RoomTest::hitCreature,
        RoomTest::placeCreature, RoomTest::placePlayer, RoomTest::player, RoomTest::step;

    /// The first area.
    void startRoom();
    /// As startRoom(), and she meets whom placeCreature() has put there.
    void meet(const ContactMeeting& meeting);

    /// A figure of our disc, lit by the room and with its shadow.
    void placeFigure(const char* name, SVECTOR place, s32 yaw);
    /// The heroine is there, but hidden at first.
    void showPlayer();
    void hidePlayer();
    /// Looks at a point of the room from the south-west, slightly from above.
    void lookAt(SVECTOR point, s32 distance);
    ContactPicture photograph();

private:
    void TestBody() override {}

    std::deque<MadeModel> mFigures;
};

/// `frame` counts from the end of `setUp`; the first one is 1.
ContactShot roomShot(const char* name, s32 frame, std::function<void(ContactRoom& room)> setUp);

/// Makes our disc and loads from it what every game has. Call it once, before any shot.
void contactLoadDisc();

/// What the file of a room's view brings.
struct ContactView {
    ContactPicture picture;
    std::vector<u16> texels;

    /// Gives the room its own pages of video memory back: a ContactRoom begins without them.
    void restoreTexels() const;
};
ContactView contactLoadView(u8 stage, u8 area, u8 view);
