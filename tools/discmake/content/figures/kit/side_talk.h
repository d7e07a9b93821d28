// What people do who stand side by side in a scene and talk: they turn to each other, wherever the scene has
// their feet point. Weapons hang in right hands, so the left one speaks.
#pragma once

#include "discmake/content/figures/kit/person.h"

enum class SideGesture : u8 { STANDS, TALKS, EXPLAINS, POINTS, NODS };

/// `aside` is where the other one stands: so many degrees to the right of the way in which the scene turns
/// this one, below 0 to the left. What is pointed at lies ahead. For the heroine's bones.
RecordArrays sideTalk(SideGesture gesture, float aside);
/// To somebody at arm's length, whom a hand held out would touch: it stays before his own chest.
RecordArrays nearTalk(SideGesture gesture, float aside = 0);
/// Out of a can in his right hand, which stands on the floor from frame 70 on. Then he turns to whom he
/// talks.
RecordArrays fillTank(float tankAside, float otherAside);
