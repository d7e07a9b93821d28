// Whole attacks that several firearms share.
#pragma once

#include "weapons/shared/firearm.h"

/// Three rounds for the first button, one for the second.
void burstAttack(Task* task, const Firearm& firearm);
/// Fires on while a button is held. Its shots are `burstInterval` frames apart.
void automaticAttack(Task* task, const Firearm& firearm);
