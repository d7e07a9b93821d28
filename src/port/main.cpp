// The program's entry.
#include "port/start/host.h"
#include "port/start/startup.h"

int main(int argc, char** argv) {
    cyHostShutdown(host::run(argc, argv));
}
