// What stops things that fly.
#include "shared/missiles/flight.h"

// Lets a flight go on if the contact has no key, or its surface has probePassThrough set. A key
// without surface properties stops it.
bool stopsFlight(const WorldCollisionContact& contact) {
    if (!contact.key) {
        return false;
    }
    const WorldCollisionSurfaceProperties* const surface =
        worldCollisionSurfaceProperties(worldCollisionSurfaceClassFromKey(contact.key));
    return !surface || !surface->probePassThrough;
}
