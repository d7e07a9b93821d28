// What the weapon has loaded, in the corner of the screen during a battle.
#pragma once

void _hudDrawWeaponSupplyPrompt();
