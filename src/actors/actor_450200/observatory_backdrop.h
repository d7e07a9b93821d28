// What is seen through the observatory's window: another picture comes out of it, and the beams of light grow
// with it.
#pragma once

void observatoryBackdropChange();
