// How Kesra holds a weapon. What she does with it in her hands is the same for all.
#pragma once

#include "discmake/content/figures/kit/person.h"

struct Hold {
    PersonPose (*standing)();
    /// `kick` throws the weapon up and back.
    PersonPose (*aiming)(float kick, float breath);
    /// What her arms do meanwhile.
    PersonPose (*walking)();
    PersonPose (*running)();
    RecordArrays (*reload)();
};

extern const Hold HOLDS_PISTOL, HOLDS_RIFLE, HOLDS_MACHINE_GUN;
/// The soldier's, who goes with her.
extern const Hold HOLDS_PISTOL_ONE_HANDED, HOLDS_PISTOL_STRAIGHT, HOLDS_RIFLE_STRAIGHT,
    HOLDS_MACHINE_GUN_STRAIGHT;
/// Their attacks have clips of their own.
extern const Hold HOLDS_BLADE, HOLDS_BATON, HOLDS_CANNON;
