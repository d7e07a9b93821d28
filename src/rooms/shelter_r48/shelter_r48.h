// What Oskvar's scenes ask of the boss chamber.
#pragma once

#include "vantic/types.h"

/// Shows or hides what lies in the middle of the chamber once he is gone. Values above 1 change nothing.
void shelterR48SetBackgroundSpritesVisible(u8 visible);
/// He is beaten: from her next visit on nobody is here.
void shelterR48KeepEmpty();
