// The areas of all stages, for those who know the whole story.
#pragma once

#include "stages/meridane/meridane_areas.h"
#include "stages/saltreach/saltreach_areas.h"
#include "stages/shelter/shelter_areas.h"
#include "stages/verdance/verdance_areas.h"
