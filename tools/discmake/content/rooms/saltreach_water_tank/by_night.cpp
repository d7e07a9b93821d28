// The water tank by night: nothing but stars beyond the railing. Tobrin lies where Darro has stood.
#include "discmake/content/rooms/kit/ground/barriers.h"
#include "discmake/content/rooms/kit/room_things.h"
#include "discmake/content/rooms/kit/usual_rows.h"
#include "discmake/content/rooms/saltreach_water_tank/water_tank_plan.h"
#include "discmake/content/sounds/sound_banks.h"
#include "discmake/games/saved_games.h"
#include "gameplay/areas/area.h"
#include "gameplay/areas/room.h"
#include "gameplay/items/item_publish.h"
#include "main/memory/place_in.h"
#include "main/memory/story_flags.h"
#include "stages/saltreach/saltreach_areas.h"

namespace {

/// The ladder's ends count the other way round than by day.
enum Action : u8 { ACTION_CLIMB_DOWN = 3, ACTION_CLIMB_UP, ACTION_TOBRIN };
// Each value is an index into room.captions. From 18 the numbers run on without a gap: the bags
// take 19 to 21, CAPTION_NOT_YET is 23, and so CAPTIONS is 24. A new caption with a higher number
// has to go before CAPTIONS, or the resize in _addTexts leaves no place for it.
enum Caption : u8 {
    CAPTION_BED = 2,
    CAPTION_MECHANISM = TANK_CAPTION_MECHANISM,
    CAPTION_FOUND = 16,
    CAPTION_NO_ICE = 18,
    CAPTION_FIRST_BAG,
    CAPTION_SECOND_BAG,
    CAPTION_LAST_BAG,
    CAPTION_RESTS,
    CAPTION_NOT_YET,
    CAPTIONS,
};
// These numbers are used twice: _gives puts one into the caption's actionId, and addThings in
// _byNight gives the same one to the thing. The two have to agree, or he offers something other
// than what the room holds.
enum Thing : u8 { THING_FIRST_GIFT = 31, THING_SECOND_GIFT, THING_KEY };
// He takes over the number of the mechanism's view. _byNight replaces what that number shows, so
// the two can't be had in the same room.
constexpr u8 VIEW_TOBRIN = VIEW_MECHANISM;
// His place sets the middle of the action, the crate, the barrier's middle point and all three
// gifts, so these move along when it changes. The view and the barrier's two ends are written out
// and have to be moved by hand.
constexpr PlanPoint TOBRIN = {950, -1750};

// --- What is said

CaptionText _kesra(std::string_view text, u8 view = 0) {
    return {.text = text, .speaker = CAPTION_KESRA, .cue = 1, .view = view};
}
CaptionText _tobrin(std::string_view text, u8 view = 0) {
    return {.text = text, .speaker = CAPTION_TOBRIN, .cue = 1, .view = view};
}
/// He gives her something, or wants to.
CaptionText _gives(std::string_view text, Thing thing) {
    return {
        .text = text, .key = 1, .speaker = CAPTION_TOBRIN, .cue = 1, .view = VIEW_TOBRIN, .actionId = thing};
}
/// She stands where this view shows.
CaptionText _goesBack() {
    return {.text = "", .key = 1, .view = VIEW_SOUTH, .minFrames = 1};
}
// The text comes in by value, so only this copy gets the key. In the last talk each line carries
// key 1 in this way, whereas the earlier two talks open with a line that leaves it at its default.
CaptionText _lastly(CaptionText text) {
    text.key = 1;
    return text;
}

void _addTexts(RoomPlan& room) {
    // Makes room for the numbers 0 to 23 before the first caption is said. Numbers that nothing
    // below fills stay empty.
    room.captions.resize(CAPTIONS);
    say(room, CAPTION_BED,
        {{.text = "Darro's bedroll. He has taken the cartridges\nalong.", .speaker = CAPTION_KESRA}});
    say(room, CAPTION_MECHANISM,
        {{.text = "It is locked. The block stays out.", .key = 1, .speaker = CAPTION_KESRA}});
    say(room, CAPTION_FOUND,
        {goesOn(40, VIEW_TOBRIN), _kesra("Tobrin! What have they done to you?"),
         _tobrin("One bite. It burns, from the leg up."),
         _kesra("I'll carry you down. The shelter's lift can\nwait."), _tobrin("Ice. Main street. Run."),
         goesOn(1, VIEW_SOUTH)});
    say(room, CAPTION_NO_ICE,
        {{.text = "Ice. The machine in the main street. And be\nquick, it melts.",
          .speaker = CAPTION_TOBRIN}});
    say(room, CAPTION_FIRST_BAG,
        {_tobrin("Cold. That is good. It takes more than\none.", VIEW_TOBRIN),
         _gives("Take this. I can't hold it anyway.", THING_FIRST_GIFT), _goesBack()});
    say(room, CAPTION_SECOND_BAG,
        {_tobrin("I can feel my foot again. One more.", VIEW_TOBRIN),
         _gives("Here. You run, I lie about.", THING_SECOND_GIFT), _goesBack()});
    say(room, CAPTION_LAST_BAG,
        {_lastly(_tobrin("The fever is going down. I owe you one.", VIEW_TOBRIN)),
         _lastly(_kesra("You owe me three.")),
         _gives("Then take the key. Brin has sent you a car.", THING_KEY),
         _lastly(_tobrin("It stands at the gas station. I meant to\nbring it to you.")),
         _lastly(_tobrin("Go on. I'll come down when my legs do.")), _goesBack()});
    say(room, CAPTION_RESTS, {_tobrin("Go on. I lie well here. One sees all the\nstars.")});
    say(room, CAPTION_NOT_YET, {{.text = "Not while they are here!", .speaker = CAPTION_KESRA}});
}

// --- Light: the moon, a lamp over the door, and what still burns in the town

void _addLights(RoomPlan& room) {
    constexpr u32 MOON = color(150, 178, 232), LAMP = color(255, 206, 140), FIRE = color(255, 130, 60);
    room.sky = Sky::DESERT_NIGHT;
    room.ambient = {0.05f, 0.058f, 0.09f};
    // The fifth argument is always three tenths of the outer reach: the lamp over the door, with
    // 4600, gets 1380. Only the outer one is therefore given in the calls.
    const auto shine = [&room](PlanPoint at, float above, u32 tint, float power, float outer) {
        addLight(room, at, above, tint, power, outer * 0.3f, outer);
    };
    shine({5200, -6400}, 7000, MOON, 0.62f, 19000);
    // Measured from the corner of the house, so that globe and light move with it. The light is
    // put 250 further along z than the globe, at the same height.
    constexpr PlanPoint OVER_DOOR = {HOUSE_EAST - 350, HOUSE_NORTH + 150};
    shine({OVER_DOOR.x, OVER_DOOR.z + 250}, 2150, LAMP, 0.8f, 4600);
    room.props.push_back(globe(OVER_DOOR.x, OVER_DOOR.z, 80, {.pattern = Pattern::GLOW, .color = LAMP},
                               {.above = 2150, .blocks = false}));
    // A lantern that Darro has left beside his bed
    constexpr PlanPoint LANTERN = {BED.x + 640, BED.z - 480};
    // The lantern itself reaches from 40 to 240 above the floor. Its light sits higher, at 420.
    shine(LANTERN, 420, LAMP, 0.75f, 3600);
    room.props.push_back(pillar(LANTERN.x, LANTERN.z, 70, 200, {.pattern = Pattern::GLOW, .color = LAMP},
                                {.above = 40, .blocks = false}));
    // Gas station and main street
    shine({-13500, 23000}, 2600 - TOWN_BELOW, LAMP, 0.8f, 9000);
    // Heights in the town are written as counted from its ground. Taking TOWN_BELOW away turns
    // them into heights above the deck, whose floor is 0.
    shine({-14000, -4000}, 1600 - TOWN_BELOW, FIRE, 0.8f, 7500);
}

// --- The plan

void _addActions(RoomPlan& room) {
    // The ends are named here, so the other order in the enum takes care of itself: the foot gets
    // 4 and the top 3, while by day it is 3 and 4.
    addTankActions(room, {.foot = ACTION_CLIMB_UP, .top = ACTION_CLIMB_DOWN});
    constexpr s32 NORTH = 0;
    // The area runs from x 250 to 1850 and from z -3200 to -2300. It lacks the
    // DIRECTION_CONTROL_WITHOUT_BUTTON that the strips by day have, so walking into it isn't
    // enough.
    room.actions.push_back({.middle = {TOBRIN.x + 100, TOBRIN.z - 1000},
                            .width = 1600,
                            .depth = 900,
                            .control = DIRECTION_ACTION_ROOM,
                            .parameter0 = ACTION_TOBRIN,
                            .facing = NORTH});
    addLook(room, {BED.x - 200, BED.z - 700}, 1000, 600, CAPTION_BED, NORTH);
}

RoomPlan _byNight() {
    RoomPlan room = tankPlan(STAGE_SALTREACH_NIGHT);
    // The same pattern, colors and size as CRATE in water_tank_deck.cpp, written out again. Change
    // both if the boxes are to look alike.
    constexpr Finish SEAT = {
        .pattern = Pattern::PLANKS, .color = color(128, 98, 64), .other = color(74, 56, 38), .size = 200};
    // It needn't block her. Crate and Tobrin both lie within the three points of the barrier
    // below.
    room.props.push_back(block(TOBRIN.x, TOBRIN.z + 370, 480, 300, 560, SEAT, {.blocks = false}));
    // Views with higher numbers are gone by night, so a caption of this room must not name one.
    std::erase_if(room.views, [](const PlanView& view) { return view.number > VIEW_TOBRIN; });
    for (PlanView& view : room.views) {
        if (view.number == VIEW_TOBRIN) {
            // The whole entry is replaced: a field that isn't named here goes back to its default
            // and doesn't keep what the mechanism's view had. The loop changes a view that is
            // there already and never adds one.
            view = {
                .number = VIEW_TOBRIN, .from = {800, -1450, -3600}, .at = {1280, -800, -1900}, .zoom = 200};
        }
    }
    _addLights(room);
    _addTexts(room);
    _addActions(room);
    // It holds her back, and not a chaser's feet: one that leapt in there would never get out.
    addBarrier(room, "saltreach_night_water_tank_collision_00ACC",
               {.line = {{300, -1390}, {TOBRIN.x + 50, TOBRIN.z - 600}, {1420, -800}},
                .height = 880,
                .above = room.level + 620});
    constexpr u16 GIVEN = AREA_OBJECT_PRESENT | AREA_OBJECT_PLACE_PROMPT;
    // All three lie at the same point, since he hands them over one after the other. Which one is
    // meant is told by its number alone.
    addThings(room,
              {{.number = THING_FIRST_GIFT, .kind = INVENTORY_ITEM_RECOVERY_3, .at = TOBRIN, .state = GIVEN},
               {.number = THING_SECOND_GIFT, .kind = INVENTORY_ITEM_MP_BOOST_2, .at = TOBRIN, .state = GIVEN},
               {.number = THING_KEY, .kind = INVENTORY_COLLECTION_ID_SUV_KEY, .at = TOBRIN, .state = GIVEN}});
    // The saved game below starts in this same variant, 10.
    room.rewards = {{.variant = 10,
                     .items = {INVENTORY_ITEM_RECOVERY_2, INVENTORY_ITEM_BUCKSHOT},
                     .forMedicineWheel = INVENTORY_ITEM_MP_BOOST_2,
                     .isForHardGames = true}};
    return room;
}
const RoomContent _gByNight(_byNight);

const SoundBankContent _gSoundsByNight([] {
    using namespace sounds;
    // Number 9 is the wind that the day has too, with 220 in place of 260. It is the only sound
    // this stage hands over for the room.
    return roomSounds(STAGE_SALTREACH_NIGHT, area::SaltreachWaterTank, {{9, at(36, roar(220, 1.2f))}});
});

std::vector<SavedGame> _makeGames() {
    // Lays three flags over those left by the tower. The mechanism stands at 3 here, where the
    // game by day starts with 1.
    return {{.card = "night",
             .name = "the water tank by night",
             .location = placeIn(STAGE_SALTREACH_NIGHT, area::SaltreachWaterTank, {.variant = 10}),
             .weapon = INVENTORY_ITEM_SP12,
             .flags = flagsAfter(flagsAfterTower(), {{GAME_FLAG_WATER_TOWER_PROGRESS, 2},
                                                     {GAME_FLAG_WATER_TOWER_MECHANISM_STATE, 3},
                                                     GAME_FLAG_WATER_TANK_SCENE_SEEN})}};
}
const SavedGameContent _gGames(_makeGames);

} // namespace
