// What the console tells about the disc in its drive.
#include "vantic/libcd/cd_state.h"

s32 CdDiskReady(s32) {
    const bool hasDisc = !(CdStatus() & CdlStatShellOpen) && libcd::g_track_count > 0;
    return hasDisc ? CdlComplete : CdlDiskError;
}

s32 CdGetDiskType() {
    constexpr s32 CD_ROM = 1;
    return CD_ROM;
}
