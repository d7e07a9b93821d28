// The joints of people, by which their models count: the heroine, her companions and most others have them.
// Creatures have their own.
//
//      0 place on the floor    4 neck and head
//      1 hips                  5 right collar    9 left collar     13 right thigh    16 left thigh
//      2 waist                 6 upper arm      10 upper arm       14 shin           17 shin
//      3 chest                 7 forearm        11 forearm         15 foot           18 foot
//                              8 hand           12 hand
//
// The heroine's hands and her companions' are models of their own; the weapon hangs on part 8.
#pragma once

#include "vantic/types.h"

enum PersonPart : u32 {
    PERSON_ROOT,
    PERSON_HIPS,
    PERSON_WAIST,
    PERSON_CHEST,
    PERSON_HEAD,
    PERSON_RIGHT_ARM, // four parts
    PERSON_RIGHT_HAND = PERSON_RIGHT_ARM + 3,
    PERSON_LEFT_ARM,
    PERSON_LEFT_HAND = PERSON_LEFT_ARM + 3,
    PERSON_RIGHT_LEG, // three parts
    PERSON_LEFT_LEG = PERSON_RIGHT_LEG + 3,
    PERSON_PARTS = PERSON_LEFT_LEG + 3,
};
