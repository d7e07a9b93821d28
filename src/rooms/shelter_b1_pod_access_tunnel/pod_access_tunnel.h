// What happens when she comes into the pods' tunnel for the first time.
#pragma once

namespace pod_access_tunnel {

/// She sees a girl who isn't there.
void playVision();

} // namespace pod_access_tunnel
