/*
 * Supplies what a ride needs besides its pictures: the two tables of a pad script, put into the
 * room's plan, and the sound of an escalator as a function of time. The sound keeps no state of
 * its own here, each value being computed from the time and the channel alone.
 */
#include "discmake/content/rooms/kit/room_rides.h"

#include "discmake/content/pictures/movie_content.h"
#include "discmake/content/rooms/kit/disc_records.h"
#include "discmake/content/sounds/scene_sounds.h"
#include "discmake/content/turn.h"
#include "gameplay/scripts/pad_script.h"

#include <cmath>

void addRideShakes(RoomPlan& room, const std::string& table) {
    // Both keys are made from one name, and a table that the plan already has under either is
    // replaced.
    room.tables[table + "Commands"] = discRecords<PadScriptCmd>({{{PAD_SCRIPT_END, 0}, {PAD_SCRIPT_PLAY, 0}},
                                                                 {{}, {PAD_SCRIPT_PLAY, 1}},
                                                                 {{}, {PAD_SCRIPT_LOOP, 8}},
                                                                 {{}, {PAD_SCRIPT_JUMP, 0}},
                                                                 {{}, {PAD_SCRIPT_END, 0}},
                                                                 {}});
    room.tables[table + "Segments"] =
        discRecords<PadScriptVibrationSegment>({{90, 40, 12, 0}, {40, 40, 18, 0}});
}

double listenToEscalator(double seconds, bool isRight) {
    constexpr double TREAD = 8.0 / MOVIE_FRAMES_PER_SECOND;
    // The right channel runs 4 ms ahead in motor and noise, which sets the two apart. The time
    // since the last tread ignores this, so a clack starts in both at once.
    const double time = seconds + (isRight ? 0.004 : 0.0), since = std::fmod(seconds, TREAD);
    // A tone whose pitch wavers slowly, with a weaker, steady one at three times its frequency (3
    // * 58 = 174).
    const double motor =
        std::sin(TURN * 58 * time + 0.6 * std::sin(TURN * 3.7 * time)) + 0.4 * std::sin(TURN * 174 * time);
    // The clack dies away quickly: a tenth of a second after the tread about 3% is left
    // (exp(-3.4)).
    const double clack = std::exp(-since * 34) * (std::sin(TURN * 240 * since) + noiseAt(time, 1100));
    // Fades in over the first third of a second, so the sound starts from silence; at 0.1 s the
    // factor is 0.3.
    return std::min(1.0, seconds * 3) * (0.13 * motor + 0.05 * noiseAt(time, 420) + 0.2 * clack);
}
