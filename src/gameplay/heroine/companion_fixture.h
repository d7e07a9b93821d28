// Has somebody come with the heroine in a test, Darro if nobody else is named:
//
//     TestCompanion::join(); // into each room that begins from now on
//     startRoom();
//     step(2);
//     TestCompanion::actor();
#pragma once

#include "gameplay/combat/damage.h"
#include "gameplay/heroine/companion.h"

struct TestCompanion {
    static void join(CompanionType who = COMPANION_SOLDIER);
    static Task* task();
    static GameActor& actor() { return *gameActorOf(task()); }
    /// In the room; with the height he has.
    static VECTOR3 place();
    static void standAt(s32 x, s32 z, s16 yaw = 0);
    /// The number of what his body plays.
    static s32 clip();
    /// What a blow leaves in his body's contacts. He feels it in the next frame.
    static void strike(const DamageAttack& attack, GameActorBody body = GAME_ACTOR_BODY_PART4);
};
