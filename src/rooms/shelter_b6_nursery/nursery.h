// What the nursery's room tells its effects.
#pragma once

/// Ends the fast pulse, and drops splinters that wait to fly.
void nurseryClearCues();
