#include "discmake/content/rooms/kit/room_rides.h"

#include "discmake/content/rooms/kit/disc_records.h"
#include "gameplay/scripts/pad_script.h"

void addRideShakes(RoomPlan& room, const std::string& table) {
    room.tables[table + "Commands"] = discRecords<PadScriptCmd>({{{PAD_SCRIPT_END, 0}, {PAD_SCRIPT_PLAY, 0}},
                                                                 {{}, {PAD_SCRIPT_PLAY, 1}},
                                                                 {{}, {PAD_SCRIPT_LOOP, 8}},
                                                                 {{}, {PAD_SCRIPT_JUMP, 0}},
                                                                 {{}, {PAD_SCRIPT_END, 0}},
                                                                 {}});
    room.tables[table + "Segments"] =
        discRecords<PadScriptVibrationSegment>({{90, 40, 12, 0}, {40, 40, 18, 0}});
}
