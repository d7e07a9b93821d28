// Shots taken in the test room, with the pictures and models of our own disc.
#pragma once

#include "contact_sheet/contact_sheet.h"
#include "gameplay/areas/room_fixture.h"
#include "gameplay/effects/effect.h"
#include "main/models/model_fixture.h"

#include <deque>

/// The test room with a floor and walls to see, and a camera of its own.
class ContactRoom : public RoomTest {
public:
    ContactRoom();

    using RoomTest::actor, RoomTest::creature, RoomTest::enemy, RoomTest::hitCreature,
        RoomTest::placeCreature, RoomTest::placePlayer, RoomTest::player, RoomTest::step;

    /// The first area.
    void startRoom();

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
