// The garage's movies by night: what Darro has seen below the mine, and how he and Kesra leave the town.
#include "discmake/content/pictures/movie_content.h"
#include "discmake/content/pictures/painted_scenery.h"
#include "discmake/content/rooms/kit/usual_rows.h"
#include "discmake/content/rooms/kit/views/kept_views.h"
#include "discmake/content/rooms/kit/views/room_film.h"
#include "discmake/content/rooms/saltreach_garage/garage_plan.h"
#include "discmake/content/sounds/scene_sounds.h"
#include "discmake/content/turn.h"
#include "stages/saltreach/saltreach_areas.h"
#include "stages/shelter/shelter_areas.h"

#include <algorithm>
#include <cmath>

namespace {

/// Both discs have them, under numbers of their own.
struct Movie {
    // Registers one movie for each disc and keeps nothing itself. The second disc gets the next
    // number: 100 also takes 101, and 102 also takes 103, so the numbers given must be at least 2
    // apart.
    Movie(u16 view, s32 pictures, std::vector<u16> (*paint)(s32), double (*listen)(double, bool)) {
        for (const u16 disc : {0, 1}) {
            // The inner function copies its values, since it may be called long after this
            // constructor has returned.
            RoomMovieContent(
                {STAGE_SALTREACH_NIGHT, area::SaltreachGarage * 100 + 1, static_cast<u16>(view + disc), [=] {
                     return MovieSource{SCENERY_WIDTH, SCENERY_HEIGHT, pictures, paint, listen};
                 }});
        }
    }
};

// --- A hall of tanks, and a slow walk between them

constexpr s32 HALL_PICTURES = 8 * MOVIE_FRAMES_PER_SECOND;
// Rows of tanks start at 900 and stand APART from each other, so nine fit, the last at 14500.
constexpr float HALL_LONG = 15000, APART = 1700;

// A tapering rod between two points of a body, with a radius for each end. Where one limb carries
// on from another, both name the same point and radius, so change them together.
struct Limb {
    float fromAside, fromAbove, toAside, toAbove, fromRadius, toRadius;
};
/// They float with bent knees. The virus has got farther with each.
constexpr Limb _gBodies[][12] = {
    {{24, 1585, 10, 1560, 92, 84},
     {4, 1490, 0, 1330, 46, 118},
     {0, 1330, -12, 1120, 118, 88},
     {-12, 1120, 0, 985, 88, 104},
     {104, 1375, 186, 1180, 46, 34},
     {186, 1180, 120, 1010, 34, 24},
     {-104, 1375, -192, 1210, 46, 34},
     {-192, 1210, -168, 1010, 34, 24},
     {52, 950, 124, 720, 68, 46},
     {124, 720, 66, 470, 46, 26},
     {-52, 950, -36, 690, 68, 46},
     {-36, 690, -104, 450, 46, 26}},
    {{-58, 1500, -78, 1455, 88, 70},
     {-30, 1470, 0, 1330, 56, 132},
     {0, 1330, 16, 1120, 132, 78},
     {16, 1120, 0, 985, 78, 92},
     {118, 1390, 214, 1100, 50, 34},
     {214, 1100, 168, 720, 34, 14},
     {-118, 1390, -206, 1080, 50, 34},
     {-206, 1080, -222, 690, 34, 14},
     {48, 950, 60, 700, 62, 44},
     {60, 700, 128, 470, 44, 22},
     {-48, 950, -116, 720, 62, 44},
     {-116, 720, -50, 480, 44, 22}},
    {{0, 1600, 36, 1540, 112, 84},
     {14, 1480, 0, 1310, 60, 142},
     {0, 1310, 0, 1100, 142, 112},
     {-40, 1640, -84, 1600, 92, 74},
     {126, 1390, 214, 1240, 56, 38},
     {214, 1240, 104, 1480, 38, 26},
     {-126, 1390, -216, 1140, 56, 40},
     {-216, 1140, -150, 860, 40, 16},
     {60, 1010, 140, 760, 80, 50},
     {140, 760, 92, 470, 50, 24},
     {-60, 1010, -104, 740, 80, 50},
     {-104, 740, -150, 480, 50, 24}},
};

// `side` is 1 for the western row and -1 for the eastern, and turns the body towards the aisle.
// The body's middle is 170 aside and 330 south of the tank's axis, about 371 away. That is just
// outside the fluid's radius of 360; further in, the glowing pillar would hide it.
void _addTank(RoomPlan& hall, float x, float z, float side, const Limb (&body)[12]) {
    constexpr Finish STEEL = {.color = color(70, 78, 82), .gloss = 0.3f};
    constexpr Finish FLUID = {.pattern = Pattern::GLOW, .color = color(60, 150, 96)};
    constexpr Finish BODY = {.color = color(14, 26, 20)};
    const auto stand = [&](float radius, float above, float height, const Finish& finish) {
        hall.props.push_back(pillar(x, z, radius, height, finish, {.above = above}));
    };
    // Foot, fluid and lid meet without a gap: 0 to 360, 360 to 2150, 2150 to 2470.
    stand(480, 0, 360, STEEL);
    stand(480, 2150, 320, STEEL);
    stand(360, 360, 1790, FLUID);
    // What floats there is seen against the light, as one comes along the aisle.
    const float ahead = x + 170 * side, south = z - 330;
    for (const Limb& limb : body) {
        constexpr s32 PIECES = 18;
        // Dividing by PIECES - 1 puts a globe on both ends of the limb. A limb 210 high has its
        // globes about 12 apart, much less than their radius, so they merge into one shape.
        for (s32 i = 0; i != PIECES; i++) {
            const float share = static_cast<float>(i) / (PIECES - 1);
            const auto between = [share](float from, float to) { return from + (to - from) * share; };
            const float aside = 0.9f * between(limb.fromAside, limb.toAside);
            hall.props.push_back(globe(ahead + aside * side, south + aside / 2,
                                       0.9f * between(limb.fromRadius, limb.toRadius), BODY,
                                       {.above = between(limb.fromAbove, limb.toAbove)}));
        }
    }
}

RoomPlan _hall() {
    RoomPlan hall = {.stage = STAGE_SHELTER, .area = area::ShelterB2BreedingRoom};
    hall.outline = {{-2600, 0}, {-2600, HALL_LONG}, {2600, HALL_LONG}, {2600, 0}};
    hall.height = 3300;
    hall.floor = {.pattern = Pattern::TILES,
                  .color = color(48, 54, 56),
                  .other = color(30, 34, 36),
                  .size = 900,
                  .gloss = 0.4f};
    hall.walls = {.color = color(60, 66, 66)};
    hall.ceiling = {.color = color(34, 38, 40)};
    hall.ambient = {0.02f, 0.03f, 0.03f};
    size_t number = 0;
    for (float z = 900; z < HALL_LONG; z += APART) {
        // The tank across the aisle takes the next body, so a pair never shows the same one twice.
        _addTank(hall, -1700, z, 1, _gBodies[number % 3]);
        _addTank(hall, 1700, z, -1, _gBodies[(number + 1) % 3]);
        number++;
    }
    // Lamps hang halfway between two rows, at every third gap: 1750, 6850 and 11950.
    for (float z = 1750; z < HALL_LONG; z += 3 * APART) {
        addLight(hall, {0, z}, 1300, color(84, 210, 140), 0.8f, 1500, 5200);
    }
    return hall;
}

PictureBytes _walkThroughHall() {
    // The scene is built once and shared by all the shots; only the camera moves.
    const auto scene = std::make_shared<Scene>(roomScene(_hall()));
    return keptFilm("saltreach_garage_tanks", HALL_PICTURES, [&scene](size_t picture) {
        const float time = static_cast<float>(picture) / HALL_PICTURES;
        // Starts 300 before the hall's southern end. The sway also lifts the eye by up to 20 at
        // each side, about every 0.63 seconds, close to the 0.62 between the steps in _hearHall.
        const float z = -300 + 5600 * time, sway = 60 * std::sin(time * 40);
        return FilmShot{scene, roomCamera({.number = 1,
                                           .from = {sway, -1560 - std::abs(sway) / 3, z},
                                           .at = {1500 * time * time, -1350, z + 3600},
                                           .zoom = 210})};
    });
}
std::vector<u16> _paintHall(s32 frame) {
    // Made at the first call and kept, so later frames only take their pixels from it.
    static const PictureBytes film = _walkThroughHall();
    return keptPixels(film, frame);
}
/// Pumps, and steps that echo.
double _hearHall(double seconds, bool isRight) {
    // The right ear runs 3 milliseconds ahead, which spreads the sound between the two sides.
    const double time = seconds + (isRight ? 0.003 : 0.0);
    // Rounds down to the start of the latest step: at 2.0 seconds that is 3 * 0.62 = 1.86. It uses
    // `seconds`, so both ears hear the step begin together.
    const double step = loudnessSince(seconds, 0.62 * std::floor(seconds / 0.62), 0.05);
    return 0.16 * std::sin(TURN * 46 * time) * (1 + 0.5 * std::sin(TURN * 0.7 * time)) +
           0.3 * step * noiseAt(time, 420);
}
const Movie _gTold(100, HALL_PICTURES, _paintHall, _hearHall);

// --- The car leaves by the gate, backwards

constexpr s32 LEAVING_PICTURES = 5 * MOVIE_FRAMES_PER_SECOND;

void _leave(RoomPlan& room, s32 picture) {
    constexpr float WAY = 9000, CAR_WEST = 5400, CAR_SOUTH = 4900;
    // Stays 0 for the first fifth, one second, while the motor starts, then climbs towards 1.
    // Halfway through the film it is 0.3 / 0.8 = 0.375.
    const float time = std::max(0.0f, static_cast<float>(picture) / LEAVING_PICTURES - 0.2f) / 0.8f;
    // begin() lists the gate first. A panel put before it would turn dark in its place.
    room.panels.front().finish = {.color = color(8, 9, 16)}; // the gate is open
    for (PlanProp& prop : room.props) {
        Point& at = prop.solid.middle;
        const bool isOnFloor = prop.solid.half.y < 20,
                   isDunmosLamp = prop.solid.form == SceneForm::BALL && finishShines(prop.solid.finish);
        // The car is known only by where it stands. Anything else put in this corner drives off
        // with it, unless it is flat or a shining ball. The post and the drums lie south of 4900
        // and stay.
        if (at.x > CAR_WEST && at.x < garage_plan::EAST && at.z > CAR_SOUTH && !isOnFloor && !isDunmosLamp) {
            // The whole way since the start, not the step since the last picture, so it counts on
            // a room where nothing has been moved yet. At a time of 0.375 it is about 1266.
            at.x += WAY * time * time;
        }
    }
}
std::vector<u16> _paintLeaving(s32 frame) {
    static const RoomFilm film("saltreach_garage_leaving",
                               {.stage = STAGE_SALTREACH_NIGHT,
                                .area = area::SaltreachGarage,
                                .view = garage_plan::VIEW_LEAVING,
                                .pictures = LEAVING_PICTURES},
                               _leave);
    return film.picture(frame);
}
/// The motor starts at the second try, and goes away.
double _hearLeaving(double seconds, bool isRight) {
    const double time = seconds + (isRight ? 0.004 : 0.0);
    const bool isCranking = (seconds > 0.1 && seconds < 0.45) || (seconds > 0.6 && seconds < 0.9);
    const double crank = isCranking ? 0.2 * std::sin(TURN * 24 * time) * noiseAt(time, 300) : 0;
    // Swells from 0.9 seconds, as the second try ends, and fades from 2 to 5 while the car draws
    // away.
    const double runs = std::clamp((seconds - 0.9) * 6, 0.0, 1.0) * std::clamp((5 - seconds) / 3, 0.0, 1.0);
    // The square makes the pitch rise, by 8 turns a second each second: from 46 at one second to
    // 78 at five.
    return crank +
           0.28 * runs * std::sin(TURN * (38 * time + 4 * time * time) + 1.3 * std::sin(TURN * 19 * time));
}
const Movie _gLeaving(102, LEAVING_PICTURES, _paintLeaving, _hearLeaving);

} // namespace
