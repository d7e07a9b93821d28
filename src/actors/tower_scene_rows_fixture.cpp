// The scenes of the tower and of the agency.
#include "actors/scene_rows_fixture.h"
#include "main/memory/place_in.h"
#include "main/memory/story_flags.h"
#include "shared/figures/figure.h"
#include "stages/areas.h"
#include "stages/meridane/meridane_rooms.h"
#include "stages/meridane/rooms/brin_shooting_gallery/gallery_host.h"
#include "stages/meridane/rooms/east_elevator_hall/east_elevator_hall.h"
#include "stages/meridane/rooms/helicopter_landing_pad/helicopter_landing_pad.h"
#include "stages/meridane/rooms/patio/patio.h"
#include "stages/meridane/rooms/roof_garden/roof_garden.h"
#include "stages/meridane/rooms/square/square.h"
#include "stages/meridane/rooms/west_elevator_hall/west_elevator_hall.h"

namespace {

// Fields that are not named in the braces of placeIn() keep their defaults, so the patio's
// opening, its follow-up and the cafeteria door all begin from the room's plain entry.
constexpr GameLocationKey PATIO = placeIn(STAGE_MERIDANE, area::MeridanePatio);
// Shared by the intro and the ending. Both start from view 2, and the battle count tells them
// apart afterwards: 1 when the intro has begun the fight, 0 after the ending.
constexpr GameLocationKey LANDING_PAD =
    placeIn(STAGE_MERIDANE, area::MeridaneHelicopterLandingPad, {.view = 2});
// The departure alone uses this later state of the pad. Its view and variant differ from those of
// the fight, so the two constants cannot stand in for each other.
constexpr GameLocationKey LANDING_PAD_LATER =
    placeIn(STAGE_MERIDANE, area::MeridaneHelicopterLandingPad, {.view = 18, .variant = 2});
// For the ambush, which needs the patio as it is on a later visit. The row also sets the flag that
// the room would have set, because the scene is started directly and not through the room's own
// check.
constexpr GameLocationKey PATIO_LATER =
    placeIn(STAGE_MERIDANE, area::MeridanePatio, {.roomState = 3, .warp = 3, .variant = 2});

} // namespace

// Each row is a scene that can be tried by itself: where she is, which story flags hold, what
// starts it, and what must be true at the end. Without .start the scene has to begin by itself on
// entering the room, as in SanctuaryArrival and CarParkArrival. Functions that take an argument
// are wrapped in a lambda, such as playEnding(false). The designated fields must stay in the order
// in which SceneRow declares them: name, start, room, flags, expected, whenSkipped, canBeSkipped.
std::vector<SceneRow> towerSceneRows() {
    // whenSkipped holds for the skipped run alone, and SCENE_ANYTHING lets a value differ there.
    // In PatioAmbush view 1 and two battles are expected, but the places of actors 2 and 3 are
    // left open after a skip, since both are already moving. A scene may also end elsewhere than
    // it began: LandingPadDeparture starts on the pad and is checked in room 118, with a script
    // still running and her still held. A row that cannot be skipped says so with canBeSkipped =
    // false.
    return {
        {.name = "PatioOpening",
         .start = patio::playOpening,
         .room = PATIO,
         .expected = {{"view", 2}, {"actor 0 is hidden", 0}, {"actor 1 is hidden", 0}}},
        {.name = "PatioFollowUp",
         .start = patio::playFollowUp,
         .room = PATIO,
         .expected = {{"view", 2}, {"actor 0 is hidden", 0}}},
        {.name = "PatioCafeteriaDoor", .start = patio::playCafeteriaDoor, .room = PATIO},
        {.name = "PatioAmbush",
         .start = patio::playAmbush,
         .room = PATIO_LATER,
         .flags = {GAME_FLAG_MERIDANE_PATIO_AMBUSH_SEEN}, // as the room sets it
         .expected = {{"view", 1}, {"battles", 2}, {"actor 2 is hidden", 0}, {"actor 3 is hidden", 0}},
         .whenSkipped = {{"actor 2 x", SCENE_ANYTHING}, // the fight has begun
                         {"actor 2 z", SCENE_ANYTHING},
                         {"actor 3 x", SCENE_ANYTHING},
                         {"actor 3 z", SCENE_ANYTHING}}},
        {.name = "WestHallArrival",
         .start = west_elevator_hall::playArrival,
         .room = placeIn(STAGE_MERIDANE, area::MeridaneWestElevatorHall, {.view = 4, .warp = 2}),
         .expected = {{"view", 2}, {"Kesra z", 1100}}},
        {.name = "EastHallOpening",
         .start = east_elevator_hall::playOpening,
         .room = placeIn(STAGE_MERIDANE, area::MeridaneEastElevatorHall, {.view = 4}),
         .expected = {{"view", 2}, {"Kesra x", 300}, {"actor 0's clip", 4}},
         .canBeSkipped = false}, // who skips it still has to take the key: see SquarePlayed
        {.name = "SquareArrival",
         .start = square::playArrival,
         .room = placeIn(STAGE_MERIDANE, area::MeridaneSquare, {.view = 8, .warp = 4, .variant = 2}),
         .expected = {{"view", 13}}},
        {.name = "SquareTelephone",
         .start = [] { meridaneSquareStartTelephoneScene(0); },
         .room = placeIn(STAGE_MERIDANE, area::MeridaneSquare, {.view = 7, .variant = 2}),
         .expected = {{"view", 7}}},
        {.name = "SanctuaryArrival",
         .room = placeIn(STAGE_MERIDANE, area::MeridaneSanctuary, {.view = 2, .warp = 3}),
         .expected = {{"view", 2}, {"event", 6}, {"actor 0 is hidden", 1}, {"actor 1 is hidden", 0}},
         .whenSkipped = {{"sprites taken away", 0}}}, // the disc's script leaves the mosaic whole
        {.name = "RoofGardenArrival",
         .start = roof_garden::playArrival,
         .room = placeIn(STAGE_MERIDANE, area::MeridaneRoofGarden, {.view = 4}),
         .expected = {{"view", 5}, {"actor 0 is hidden", 1}}},
        {.name = "LandingPadIntro",
         .start = landing_pad::playIntro,
         .room = LANDING_PAD,
         .expected = {{"view", 5}, {"battles", 1}, {"actor 0 is hidden", 0}}},
        {.name = "LandingPadEnding",
         .start = [] { landing_pad::playEnding(false); },
         .room = LANDING_PAD,
         .expected = {{"view", 2}, {"battles", 0}, {"actor 0 is hidden", 1}}},
        {.name = "LandingPadDeparture",
         .start = landing_pad::playDeparture,
         .room = LANDING_PAD_LATER,
         // The agency's first scene follows at once.
         .expected = {{"room", 118},
                      {"event", 1},
                      {"a script runs", 1},
                      {"an event runs", 1},
                      {"she is held", 1},
                      {"HUD is hidden", 1}}},
        {.name = "TobrinsStory",
         .start = [] { gallery_scenes::play(gallery_scenes::STORY); },
         .room = placeIn(STAGE_MERIDANE, area::BrinShootingGallery, {.view = 3}),
         .flags = {{GAME_FLAG_BRIN_SHOOTING_GALLERY_INTRO_SEEN, 1},
                   {GAME_FLAG_BRIN_SHOOTING_GALLERY_CONTROL_ROOM_SCENE_SEEN, 1}},
         .expected = {{"view", 2}},
         .whenSkipped = {{"light on her", SCENE_ANYTHING}}}, // she is put back a little later
        {.name = "FountainClimb",
         .start = [] { meridaneFountainStartClimb(0, 0); },
         .room = placeIn(STAGE_MERIDANE, area::MeridaneFountain),
         .canBeSkipped = false},
        {.name = "CarParkArrival",
         .room =
             placeIn(STAGE_MERIDANE, area::BrinParking, {.view = 5, .roomState = 3, .warp = 3, .variant = 2}),
         .flags = {GAME_FLAG_STORY_CHAPTER, GAME_FLAG_BRIN_TOBRIN_IN_PARKING_LOT},
         .expected = {{"view", 5}, {"Kesra x", -900}, {"actor 0 is hidden", 0}, {"actor 0's clip", 1}}},
    };
}
