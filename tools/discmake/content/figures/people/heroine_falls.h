// How the heroine lies and gets up after a blow, whoever dealt it.
#pragma once

#include "discmake/content/figures/kit/person.h"

/// On her back with `side` 1, on her face with -1.
PersonPose heroineLies(float side = 1);
PersonPose heroineKneels();
