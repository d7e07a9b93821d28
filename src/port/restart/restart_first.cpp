// Opens the two spans of module data; see restart_span.h.
#include "port/restart/restart_span.h"

alignas(64) unsigned char cyOverlayDataBegin[64] = {1};
alignas(64) unsigned char cyOverlayZeroBegin[64];
