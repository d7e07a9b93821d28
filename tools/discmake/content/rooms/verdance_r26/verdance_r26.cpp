// What the president hears while she steps out into the day.
#include "discmake/content/rooms/kit/looks/presidents_office.h"
#include "discmake/content/rooms/kit/usual_rows.h"
#include "discmake/content/sounds/sound_banks.h"
#include "discmake/content/texts/told_texts.h"
#include "discmake/games/saved_games.h"
#include "main/memory/place_in.h"
#include "main/memory/story_flags.h"
#include "stages/verdance/verdance_areas.h"

namespace {

/// The scene pauses with each of them.
std::vector<CaptionText> _talk() {
    // Binds the speaker, so a row in the list below differs only in its words and its view. The
    // text goes on as it stands, so a long line has to carry its own "\n", as the one about the
    // seven floors does.
    const auto officer = [](std::string_view text, OfficeView view) {
        return spoken(CAPTION_OFFICER, text, view);
    };
    const auto president = [](std::string_view text, OfficeView view) {
        return spoken(CAPTION_PRESIDENT, text, view);
    };
    // The order of the rows is the order of the scene, so a row put in or taken out shifts the
    // rows after it against the pauses. The view follows the talk: the first five spoken lines
    // show whoever speaks, the next two show both men, and from quiet(25, OFFICE_WINDOW) on the
    // window stays to the end.
    return told({quiet(1, OFFICE_ALL), quiet(75, OFFICE_ALL),
                 officer("Mr. President. The gate is open.", OFFICE_VISITOR),
                 president("Which gate?", OFFICE_PRESIDENT),
                 officer("The one that isn't on any map. In the desert.", OFFICE_VISITOR),
                 president("And what came out of it?", OFFICE_PRESIDENT),
                 officer("A woman. Alone, and on foot.", OFFICE_VISITOR),
                 president("Nobody told me about a woman.", OFFICE_BOTH),
                 officer("The agency didn't tell anybody. She has seen all\nseven floors, sir.", OFFICE_BOTH),
                 quiet(40, OFFICE_ALL), quiet(25, OFFICE_WINDOW),
                 officer("There is still a child down there.", OFFICE_WINDOW),
                 president("There was no child in the file that I signed.", OFFICE_WINDOW),
                 officer("No, sir.", OFFICE_WINDOW),
                 president("Close the place. Today, and for good.", OFFICE_WINDOW),
                 officer("And the woman? She will want to go back in.", OFFICE_WINDOW),
                 president("Then she has until noon.", OFFICE_WINDOW), quiet(45, OFFICE_WINDOW)});
}

RoomPlan _r26() {
    RoomPlan room = presidentsOffice(STAGE_VERDANCE, area::VerdanceR26);
    // Assigning the list drops whatever entries the shared office plan may bring, so this room has
    // exactly one, seen in the wide view with which _talk also begins.
    room.entries = {{.number = 1, .at = {-400, 3900}, .yaw = 0, .view = OFFICE_ALL}};
    say(room, 1, _talk());
    return room;
}
const RoomContent _gR26(_r26);

const SavedGameContent _gGames([] {
    // A flag in braces gets the value beside it, as the parking state gets 2; a bare flag is just
    // named. The location must stay the area that _r26 builds.
    return std::vector<SavedGame>{{.card = "surface",
                                   .name = "the president's office",
                                   .location = placeIn(STAGE_VERDANCE, area::VerdanceR26),
                                   .weapon = INVENTORY_ITEM_M4A1_RIFLE,
                                   .items = {INVENTORY_COLLECTION_ID_TEDDY_BEAR, INVENTORY_ITEM_RECOVERY_3},
                                   .flags = flagsAfter({{GAME_FLAG_STORY_CHAPTER, CHAPTER_WAY_OUT},
                                                        {GAME_FLAG_UNDERGROUND_PARKING_STATE, 2},
                                                        GAME_FLAG_BULWARK_HELIPORT_UNBLOCKED,
                                                        GAME_FLAG_SHELTER_1F_BULWARK_UNLOCKED,
                                                        GAME_FLAG_BURNER_DEFEATED},
                                                       {})}};
});

/// A clock; his chair; the folder; his steps on the carpet.
const SoundBankContent _gSounds([] {
    using namespace sounds;
    // A looped click alone would start again as soon as it had faded. The second layer is silent,
    // but its length of 1000 holds the next tick back.
    Sound clock = at(46, click(2100));
    clock.layers.push_back({.of = {Timbre::TONE, 50, 50, 1000}, .level = 0}); // until it ticks again
    clock.loops = true;
    // The keys are the sounds' numbers, in the order of the comment above. The steps are one thud
    // played three times, 480 apart.
    return roomSounds(STAGE_VERDANCE, area::VerdanceR26,
                      {{1, clock},
                       {2, at(60, thud(110, 160) + later(180, flutter(140, 2, 90)))},
                       {3, at(64, flutter(420, 3, 90))},
                       {4, at(52, repeated(3, 480, thud(85, 90)))}});
});

} // namespace
