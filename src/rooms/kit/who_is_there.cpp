/*
 * Defines the shared empty lists, which hold nothing but their end row.
 */
#include "rooms/kit/who_is_there.h"

AreaPlacement gNobody[] = {LAST_PLACEMENT};
AreaResource gNoFiles[] = {LAST_RESOURCE};
