// What a body looks like as long as nobody has made its figure: some beast or person, the same each time. Its
// clips come by themselves, too, so that a creature lives as soon as its module is there.
#pragma once

#include "discmake/content/figures/kit/figure_kit.h"

/// Has exactly so many parts; empty for what is no body.
Figure figureByItself(const CyRecordBinding& model);
