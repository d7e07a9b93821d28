// The tour of the rooms that are there, played from the title to a saved game and on: rats, a key, a climb, a
// telephone, a death.
#pragma once

#include "tour/player_fixture.h"

class Tour : public PlayerTest {
public:
    void play();

protected:
    /// Called at the moments that are worth a picture.
    virtual void look(const char* /*what*/) {}

private:
    void TestBody() override {}

    /// She begins at a place before the door.
    void goThroughDoor(s32 x, s32 z, u8 behind);
    void dieOfBites();
    void fightRats();
    void walk();
    void tryLockedDoor();
    void takeKey();
    void climbFountain();
    void save();
    void dieAndContinue();
};
