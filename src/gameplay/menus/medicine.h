// What she swallows, injects or puts on, and how much good it does. What is taken in a battle acts less.
#pragma once

#include "vantic/types.h"

enum MedicinePlace : s32 { MEDICINE_IN_MENU, MEDICINE_IN_BATTLE };

/// True when she would feel the medicine now. False for all that is no medicine.
bool medicineHelps(s32 itemId, MedicinePlace place);
void medicineTake(s32 itemId, MedicinePlace place);

// A larger maximum for the rest of the game, and all of it at once.
void medicineRaiseMaxHp();
void medicineRaiseMaxMp();
