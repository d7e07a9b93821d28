// The glutton of the dumping hole: it rises from its pit, comes nearer twice as it weakens, and at last
// breaks down. What its files share; all else is in shared/creatures/glutton.
#pragma once

#include "shared/creatures/glutton/glutton.h"

namespace actor_403200 {

// --- lumps.cpp: slime that it throws
enum LumpRow : s32 { LUMP_OF_SLIME, LUMP_OF_RAIN, LUMPS };
/// Rain has numbers from 0 to 7.
void throwLump(Enemy* enemy, LumpRow row, s32 number = 0);

// --- junk.cpp: what lies about, until its breath takes it along
void layOutJunk(Enemy* enemy);

// --- views.cpp
/// For GluttonKind::end.
void chooseView(Enemy* enemy, Task* task, glutton::Work& glutton);
enum ViewChoice : u8 {
    VIEWS_OF_FIGHT,
    VIEWS_OF_RAIN,
    VIEWS_OF_SLIME,
    VIEWS_NEAR,
    VIEWS_OF_WRECKAGE,
    VIEWS_OF_MOUTH,
    VIEWS_BY_HER_PLACE,
    VIEWS_OF_ADVANCE,
};

} // namespace actor_403200
