// Has Darro come with the heroine in a test:
//
//     TestCompanion::join(); // into each room that begins from now on
//     startRoom();
//     step(2);
//     TestCompanion::actor();
#pragma once

#include "gameplay/heroine/game_actor.h"

struct TestCompanion {
    static void join();
    static Task* task();
    static GameActor& actor() { return *gameActorOf(task()); }
};
