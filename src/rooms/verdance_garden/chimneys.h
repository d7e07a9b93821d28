// The substation's two chimneys, which stand before whoever comes over the bridge, too.
#pragma once

/// Raises their smoke, in each frame of a view that shows them.
void substationSmokes();
