#pragma once

// The modules' data, which a restart puts back, lies between these marks. The build gives the linker
// restart_first.cpp, then all modules, then restart_last.cpp; each span holds its own first mark, so it is
// never empty.
extern unsigned char cyOverlayDataBegin[];
extern unsigned char cyOverlayDataEnd[];
extern unsigned char cyOverlayZeroBegin[];
extern unsigned char cyOverlayZeroEnd[];

// The engine's, which a restart leaves alone, begins with restart_engine.cpp and ends where the modules'
// does. Tests put back both.
extern unsigned char cyEngineDataBegin[];
extern unsigned char cyEngineZeroBegin[];
