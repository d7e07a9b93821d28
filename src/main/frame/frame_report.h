// What a presented frame tells the background layer of the simulation, for the tools that make its packs.
#pragma once

#include "port/hd/background.h"

struct FrameReport {
    CyBackgroundSimulationState state;
    CyBackgroundModelState models[64];
};

/// `state` points into the report. Models and player are added where CY2_SURVEY_TARGET asks for them.
void frameReportFill(FrameReport* report);
