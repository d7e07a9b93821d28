// The console's report of a fatal error, which ends nothing here.
#include "vantic/os.h"

void SystemError(char character, s32 code) {
    vantic_log(VANTIC_ERROR, "vantic\\src\\vantic\\libapi", __LINE__, "SystemError",
               "SystemError('%c', 0x%X)", character, static_cast<u32>(code));
}
