// Closes the two spans of module data; see restart_span.h.
#include "port/restart/restart_span.h"

alignas(64) unsigned char cyOverlayDataEnd[64] = {1};
alignas(64) unsigned char cyOverlayZeroEnd[64];
