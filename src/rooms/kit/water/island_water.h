// The island's pools, brooks and channels, which bend what lies under them: which rows of which view.
//
//     TaskDesc gVerdanceBridgeWaterRefractionTaskDesc[] = {WATER_REFRACTION_ROW};
//
// The rooms' cameras are so placed that the painted water begins in the same row.
#pragma once

#include "main/tasks/task_rows.h"
#include "rooms/kit/water/refraction.h"

/// What this area has; none elsewhere.
ConstantRows<RefractionView> islandWaterOf(u8 area);
ConstantRows<RefractionBandView> islandWaterBandsOf(u8 area);

void waterRefractionTask(Task* task);
/// Far water above the submarine tunnel and beside the gallery.
void waterDistortBandTask(Task* task);

constexpr TaskDesc WATER_REFRACTION_ROW = taskRow(TASK_PRIORITY_PROP, waterRefractionTask);
constexpr TaskDesc WATER_DISTORT_BAND_ROW = taskRow(TASK_PRIORITY_PROP, waterDistortBandTask);
