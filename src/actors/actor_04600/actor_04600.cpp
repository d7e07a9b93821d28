// The sucklerceph and the skull stalker, which come with one file. One name for each disc overlay.
#include "actors/beasts.h"
#include "shared/creatures/skull_stalker/skull_stalker.h"
#include "shared/creatures/sucklerceph/sucklerceph.h"

TaskDesc gActor04600SucklercephTaskDesc = SUCKLERCEPH;
TaskDesc gActor104600SucklercephTaskDesc = SUCKLERCEPH;
TaskDesc gActor204600SucklercephTaskDesc = SUCKLERCEPH;

TaskDesc gActor04600SkullStalkerTaskDesc = SKULL_STALKER;
TaskDesc gActor104600SkullStalkerTaskDesc = SKULL_STALKER;
TaskDesc gActor204600SkullStalkerTaskDesc = SKULL_STALKER;
TaskDesc gActor207200SkullStalkerTaskDesc = SKULL_STALKER;
