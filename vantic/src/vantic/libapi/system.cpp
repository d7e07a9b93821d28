// The console's report of a fatal error, which ends nothing here.
#include "vantic/log.h"

static constexpr const char* LOG_SOURCE = "vantic\\src\\vantic\\libapi";

void SystemError(char character, s32 code) {
    LOG(VANTIC_ERROR, "SystemError('%c', 0x%X)", character, static_cast<u32>(code));
}
