// The president's office by night: the wind outside, and a door that opens.
#include "discmake/content/rooms/kit/looks/presidents_office.h"
#include "discmake/content/sounds/sound_banks.h"
#include "discmake/content/texts/told_texts.h"
#include "discmake/games/saved_games.h"
#include "main/memory/place_in.h"
#include "main/memory/story_flags.h"
#include "stages/shelter/shelter_areas.h"

namespace {

// Furnishes the president's office at night for a short scene, with its sounds and a saved game
// that starts there. The room is the kit's office with two more views, an entry and one
// conversation, whose lines switch to those views as they are spoken. Plan, sounds and saved game
// share only the stage and area, which must agree in all three.
RoomPlan _r49() {
    RoomPlan room = presidentsOffice(STAGE_SHELTER, area::ShelterR49, OfficeHour::NIGHT);
    room.views.push_back(officeView(OFFICE_ISLAND));
    room.views.push_back(officeView(OFFICE_LAMP));
    // Where no view sees her
    room.entries = {{.number = 1, .at = {1200, 700}, .yaw = 0, .view = OFFICE_ALL}};
    // Number 0 stays empty, so the conversation is caption 1.
    room.captions = {
        {},
        {.texts = told({quiet(1, OFFICE_ALL), quiet(1), quiet(90), quiet(50),
                        spoken(CAPTION_OFFICER, "Mr. President? The platform to the island is\nrunning.",
                               OFFICE_ISLAND),
                        spoken(CAPTION_OFFICER, "A woman from the agency is on it.", OFFICE_ISLAND),
                        spoken(CAPTION_PRESIDENT, "Then she will see it before I do.", OFFICE_LAMP)})}};
    return room;
}
const RoomContent _gR49(_r49);

const SoundBankContent _gSounds([] {
    using namespace sounds;
    enum : u8 { DOORS = 1, WIND, STEPS };
    // The door is a clack with a thud 120 later; the steps are one thud, four times, 430 apart.
    return roomSounds(STAGE_SHELTER, area::ShelterR49,
                      {{DOORS, clack(900) + later(120, thud(90, 380))},
                       {WIND, at(50, roar(320, 1.6f))},
                       {STEPS, at(70, repeated(4, 430, thud(130, 90)))}});
});

// Starts from the flags after the tower and sets two on top, the chapter among them.
std::vector<SavedGame> _makeGames() {
    return {{.card = "endings",
             .name = "the president by night",
             .location = placeIn(STAGE_SHELTER, area::ShelterR49),
             .flags = flagsAfter(flagsAfterTower(), {{GAME_FLAG_STORY_CHAPTER, CHAPTER_ISLAND},
                                                     {GAME_FLAG_COMPANION_1_SCHEDULE, 0}})}};
}
const SavedGameContent _gGames(_makeGames);

} // namespace
