// The program's entry.
#include "port/host.h"
#include "port/startup.h"

int main(int argc, char** argv) {
    cyHostShutdown(host::run(argc, argv));
}
