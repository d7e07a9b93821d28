// What room 6 of the motel has by day and by night.
#pragma once

struct Task;

namespace motel_room_6 {

constexpr int COMMAND_TELEPHONE = 22; // of the captions

/// The call of the chapter.
void telephone();
/// The lamp beside the telephone.
void drawLamp(Task* task);

} // namespace motel_room_6
