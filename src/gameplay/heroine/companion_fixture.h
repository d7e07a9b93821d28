// A companion for tests, as long as the soldier's own module is missing: he looks like him and does what the
// companions share, but nothing of his own.
//
//     class Led : public RoomTest {
//     protected:
//         Led() {
//             CompanionStandIn::join(); // he comes into each room from now on
//             startRoom();
//         }
//         CompanionStandIn mCompanion;
//     };
#pragma once

#include "gameplay/heroine/game_actor.h"
#include "main/models/model_fixture.h"

class CompanionStandIn {
public:
    CompanionStandIn();
    ~CompanionStandIn();
    CompanionStandIn(const CompanionStandIn&) = delete;
    CompanionStandIn& operator=(const CompanionStandIn&) = delete;

    static void join();
    static Task* task();
    static GameActor& actor() { return *gameActorOf(task()); }

private:
    MadeModel mBody;
    TaskDesc mRowBefore;
    AnimationSet** mClipsBefore;
};
