// Opens the engine's own data, which lies before the modules'; see restart_span.h.
#include "port/restart/restart_span.h"

alignas(64) unsigned char cyEngineDataBegin[64] = {1};
alignas(64) unsigned char cyEngineZeroBegin[64];
