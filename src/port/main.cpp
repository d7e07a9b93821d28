// The program's entry.
#include "platform/sdl3_common/hooks.h"
#include "port/host.h"
#include "port/startup.h"

int main(int argc, char** argv) {
    Vantic_SetQuitHandler([] { cyHostShutdown(0); });
    cyHostShutdown(host::run(argc, argv));
}
