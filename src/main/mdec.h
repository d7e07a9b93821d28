// The decoder of still pictures: the title, the rooms' views, the loading screens.
#pragma once

/// One step of the picture that is being decoded; gCdCmdQueue.imageLoadStatus reads 0xFF once there is none.
void mdecStepImageDecode();
