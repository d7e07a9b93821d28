// What the nursery's room tells its effects.
#pragma once

/// Nothing pulses fast any more, and no splinters wait.
void nurseryClearCues();
