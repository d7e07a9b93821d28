// The first basement's main corridor, as one walks through it: three doors on each side of a high hall, and a
// low way in from the lift.
#include "discmake/content/rooms/kit/room_rewards.h"
#include "discmake/content/rooms/kit/room_things.h"
#include "discmake/content/rooms/kit/usual_rows.h"
#include "discmake/content/rooms/shelter_b1_main_corridor/main_corridor_plan.h"
#include "discmake/content/rooms/shelter_b1_walkways/first_basement.h"
#include "discmake/content/sounds/sound_banks.h"
#include "discmake/games/saved_games.h"
#include "gameplay/items/item_ids.h"
#include "main/memory/place_in.h"
#include "main/memory/story_flags.h"
#include "rooms/shelter_b1_main_corridor/main_corridor_b1.h"
#include "stages/shelter/shelter_areas.h"

namespace {

using namespace first_basement;
using main_corridor_plan::Gate;

// These repeat numbers from main_corridor_b1.cpp, which puts up the walls. If the outline changes
// there, the boundaries and the furniture here must follow.
constexpr float SIDE = 3600, ENTRY = 750, SOUTH = -15500;
constexpr u8 THING_MEDICINE = 52;
enum View : u8 {
    VIEW_ENTRY_SOUTH = 2,
    VIEW_ENTRY_NORTH,
    VIEW_SOUTH,
    VIEW_ARMORY,
    VIEW_CONTROL_TUNNEL,
    VIEW_NORTH,
    VIEW_TRANSFER_TUNNEL,
    VIEW_QUARTERS,
    VIEW_AT_TRANSFER_TUNNEL,
};

void _addDoors(RoomPlan& room) {
    // gate() knows the wall, the place on it, the size and the finishes; this adds where the door
    // leads. entry is the number on this side, toEntry the one in the other room. Only the
    // transfer tunnel's door passes a mark.
    const auto add = [&room](Gate gate, u8 entry, u8 area, u8 toEntry, u8 view, u16 mark = 0) {
        PlanDoor door = main_corridor_plan::gate(gate);
        door.entry = entry;
        door.toArea = area;
        door.toEntry = toEntry;
        door.view = view;
        door.mapFlagId = mark;
        room.doors.push_back(steelDoor(room, door));
    };
    add(Gate::SOUTH, 1, area::ShelterB1ElevatorHall, 2, VIEW_ENTRY_SOUTH);
    add(Gate::WEST_SOUTH, 2, area::ShelterB1ControlRoomAccessTunnel, 1, VIEW_CONTROL_TUNNEL);
    add(Gate::EAST_SOUTH, 3, area::ShelterB1Armory, 2, VIEW_ARMORY);
    add(Gate::WEST_NORTH, 4, area::ShelterB1TransferTunnel, 1, VIEW_TRANSFER_TUNNEL,
        GAME_FLAG_MAP_MARK_B1_TRANSFER_TUNNEL);
    add(Gate::EAST_NORTH, 5, area::ShelterB1SleepingQuarters, 2, VIEW_QUARTERS);
    add(Gate::NORTH, 6, area::ShelterB1SterilizationRoom, 1, VIEW_NORTH);
}

void _addLights(RoomPlan& room) {
    constexpr u32 WHITE = color(236, 236, 222), GREEN = color(150, 236, 170), RED = color(255, 116, 92);
    // hall() has already put lamps of its own into the plan. They must go, or they would shine
    // along with these and light up the dark middle. So this has to run after hall().
    room.lamps.clear();
    addLight(room, {0, -17500}, 1900, WHITE, 0.9f, 900, 4600);
    addLight(room, {0, -12500}, 4500, WHITE, 0.85f, 2400, 7200);
    // The middle gets less than half the power of its neighbours, 0.4 against 0.85, to go with the
    // lamps that MIDDLE_IS_DARK leaves out.
    addLight(room, {0, -7400}, 4300, WHITE, 0.4f, 1800, 6400);
    addLight(room, {0, -2500}, 4500, WHITE, 0.85f, 2400, 7200);
    // The green pair shines at the southern gates, z -10000, and the red light at the northern
    // gate, z 0.
    addLight(room, {-2900, -10000}, 2150, GREEN, 0.7f, 500, 3300);
    addLight(room, {2900, -10000}, 2150, GREEN, 0.7f, 500, 3300);
    addLight(room, {0, -600}, 2200, RED, 0.7f, 400, 3000);
}

void _addViews(RoomPlan& room) {
    room.views = {
        {.number = 1, .from = {3200, -3900, -14900}, .at = {-900, -400, -7500}, .zoom = 190},
        {.number = VIEW_ENTRY_SOUTH, .from = {520, -2150, -14700}, .at = {-60, -650, -18500}, .zoom = 235},
        {.number = VIEW_ENTRY_NORTH, .from = {0, -2200, -19350}, .at = {-60, -700, -15900}, .zoom = 215},
        {.number = VIEW_SOUTH, .from = {300, -3800, -3400}, .at = {0, -1300, -13105}, .zoom = 400},
        {.number = VIEW_ARMORY, .from = {1200, -3800, -5500}, .at = {1650, -1300, -8730}, .zoom = 295},
        {.number = VIEW_CONTROL_TUNNEL,
         .from = {-1200, -3800, -5500},
         .at = {-1650, -1300, -8730},
         .zoom = 295},
        {.number = VIEW_NORTH, .from = {300, -3800, -15300}, .at = {0, -1300, -6502}, .zoom = 360},
        {.number = VIEW_TRANSFER_TUNNEL,
         .from = {-300, -3000, -6200},
         .at = {-1455, -900, -3110},
         .zoom = 250},
        {.number = VIEW_QUARTERS, .from = {300, -3000, -6200}, .at = {1455, -900, -3110}, .zoom = 250},
        {.number = VIEW_AT_TRANSFER_TUNNEL,
         .from = {-500, -1600, -3300},
         .at = {-3400, -1150, -2000},
         .zoom = 230},
    };
    constexpr float GATES = -11900, BEFORE_NORTH = -7900, NORTH = -3950;
    // The line runs from west to east, so its left is north. from must be the smaller x: with the
    // ends swapped, the two views would change places.
    const auto across = [](float z, float from, float to, u8 north, u8 south) {
        return PlanBoundary{.from = {from, z}, .to = {to, z}, .left = north, .right = south};
    };
    // Between z -11900 and -7900, and again north of -3950, the hall is split at x 0. The lines
    // across come in halves there, because west and east have different views on one side of them.
    // At x 1000, z -10000, for example, VIEW_ARMORY holds.
    room.boundaries = {
        across(-17300, -ENTRY, ENTRY, VIEW_ENTRY_NORTH, VIEW_ENTRY_SOUTH),
        across(SOUTH, -ENTRY, ENTRY, VIEW_SOUTH, VIEW_ENTRY_NORTH),
        across(GATES, -SIDE, 0, VIEW_CONTROL_TUNNEL, VIEW_SOUTH),
        across(GATES, 0, SIDE, VIEW_ARMORY, VIEW_SOUTH),
        {.from = {0, GATES}, .to = {0, BEFORE_NORTH}, .left = VIEW_CONTROL_TUNNEL, .right = VIEW_ARMORY},
        across(BEFORE_NORTH, -SIDE, 0, VIEW_NORTH, VIEW_CONTROL_TUNNEL),
        across(BEFORE_NORTH, 0, SIDE, VIEW_NORTH, VIEW_ARMORY),
        across(NORTH, -SIDE, 0, VIEW_TRANSFER_TUNNEL, VIEW_NORTH),
        across(NORTH, 0, SIDE, VIEW_QUARTERS, VIEW_NORTH),
        {.from = {0, NORTH}, .to = {0, 0}, .left = VIEW_TRANSFER_TUNNEL, .right = VIEW_QUARTERS},
    };
}

void _addTexts(RoomPlan& room) {
    using namespace b1_main_corridor;
    // The sound bank at the end repeats both as bare numbers, 13 and 14; change them together.
    constexpr u8 CUE_CRACKLES = 13, CUE_CLICKS = 14;
    // No boundary leads to VIEW_AT_TRANSFER_TUNNEL; this line calls it up.
    say(room, CAPTION_NO_CURRENT,
        {kesraSays("No current. It's switched in the terminal\nroom.", {.view = VIEW_AT_TRANSFER_TUNNEL})});
    say(room, CAPTION_LIFT_HALL_OPENS, "The bolt is on my side. So that's where the\nlift is.");
    say(room, CAPTION_ARMORY, "\"Armory\". It's about time.");
    say(room, CAPTION_QUARTERS, "The quarters, from the other end.");
    say(room, CAPTION_BLOCKED, "Blocked from the other side. The pods are left.");
    say(room, CAPTION_STERILIZATION, "It smells of chlorine. \"Sterilization\", and an\narrow: \"pods\".");
    say(room, CAPTION_CONTROL_TUNNEL, "\"Control room\". I'd like to see who is in\ncontrol.");
    say(room, CAPTION_TRANSFER_TUNNEL, "Now it has current. Red lamps, all the way.");
    say(room, CAPTION_SPEAKER,
        {kesraSays("A loudspeaker. It crackles when I come near.", {.cue = CUE_CRACKLES})});
    say(room, CAPTION_SWITCH,
        {kesraSays("Switches for the lamps. Three of them do\nnothing.", {.cue = CUE_CLICKS})});
    // Both looks share their z with the thing on the wall that _furnish puts up. 1024 is a quarter
    // turn, to the eastern wall, and 3072 faces the western one.
    addLook(room, {2900, -6300}, 900, 900, CAPTION_SPEAKER, 1024);
    addLook(room, {-2900, -13700}, 900, 900, CAPTION_SWITCH, 3072);
    // The red box on the wall is scenery from _furnish at the same z. Whoever moves one must move
    // the other.
    addThings(room, {{.number = THING_MEDICINE,
                      .kind = INVENTORY_ITEM_RECOVERY_2,
                      .at = {-2850, -6300},
                      .text = "First aid, behind a broken seal.",
                      .reach = 700}});
    say(room, CAPTION_DREAM,
        "I know this hall. I've never been here, but I\nhave dreamed of it. She stood under the lamps.");
}

void _furnish(RoomPlan& room) {
    constexpr Finish MEDICINE_RED = {.color = color(190, 56, 50)};
    // Half the depth comes off SIDE, so the back lies on the wall: 3540 with a depth of 120 gives
    // 3480 to 3600. The plate in front reaches from 3469 to 3481 and so sinks 1 into the box,
    // which leaves no gap.
    addBox(room, {SIDE - 60, -6300}, 120, 520, 1900, 420, DARK_STEEL);
    addBox(room, {SIDE - 125, -6300}, 12, 420, 1950, 320, RUBBER);
    addBox(room, {60 - SIDE, -13700}, 120, 460, 1050, 620, STEEL);
    addBox(room, {125 - SIDE, -13700}, 12, 60, 1250, 200, RED_GLASS);
    addBox(room, {100 - SIDE, -6300}, 200, 520, 980, 560, MEDICINE_RED);
}

RoomPlan _corridor() {
    // Bit i stands for lamp i in both rows. Bits 0, 1, 5 and 6 are set, so lamps 2, 3 and 4 are
    // out on each side.
    constexpr u8 MIDDLE_IS_DARK = 0b1100011;
    RoomPlan room = main_corridor_plan::hall(STAGE_SHELTER, area::ShelterB1MainCorridor, MIDDLE_IS_DARK);
    room.isClimbed = true; // by zebra stalkers
    _addDoors(room);
    _addLights(room);
    _furnish(room);
    _addViews(room);
    _addTexts(room);
    // Each reward belongs to a variant of the room. The saved games below start variants 1 and 2,
    // so both kinds, listed items and a rich reward, can be tried from there.
    room.rewards = {{.variant = 1,
                     .items = {INVENTORY_ITEM_RECOVERY_2, INVENTORY_ITEM_PENICILLIN},
                     .forMedicineWheel = INVENTORY_ITEM_MP_BOOST_1},
                    richReward(2),
                    {.variant = 3,
                     .items = {INVENTORY_ITEM_RECOVERY_2, INVENTORY_ITEM_556_RIFLE_ROUND},
                     .forMedicineWheel = INVENTORY_ITEM_MP_BOOST_1},
                    richReward(7),
                    richReward(11)};
    return room;
}
const RoomContent _gCorridor(_corridor);

std::vector<SavedGame> _makeGames() {
    constexpr ItemId RIFLE = INVENTORY_ITEM_M4A1_RIFLE;
    // Entry 5 and VIEW_QUARTERS are what _addDoors gives to the door of the sleeping quarters. If
    // they change there, they must change here too.
    const auto byQuarters = [](u8 variant) {
        return placeIn(STAGE_SHELTER, area::ShelterB1MainCorridor,
                       {.view = VIEW_QUARTERS, .warp = 5, .variant = variant});
    };
    return {{.card = "corridors",
             .name = "the first basement's main corridor",
             .location = byQuarters(1),
             .weapon = RIFLE,
             .items = {INVENTORY_ITEM_RECOVERY_2, INVENTORY_ITEM_STIM},
             .flags = {{GAME_FLAG_STORY_CHAPTER, CHAPTER_SHELTER}, GAME_FLAG_B1_ELEVATOR_HALL_SEEN}},
            savedFight("corridors", "zebra stalkers in the main corridor", byQuarters(2), RIFLE)};
}
const SavedGameContent _gGames(_makeGames);

const SoundBankContent _gSounds([] {
    using namespace sounds;
    // The clacks start at 0, 320 and 640: three, like the switches in the caption that do nothing.
    return roomSounds(STAGE_SHELTER, area::ShelterB1MainCorridor,
                      {{DOOR_OPENS, steelDoorOpens()},
                       {DOOR_SHUTS, steelDoorCloses()},
                       {DOOR_LOCKED, beeps(220, 2, 160)},
                       {13, zap(1900, 700, 240) + later(300, zap(900, 1700, 420))},
                       {14, clack(700) + later(320, clack(640)) + later(640, clack(600))}});
});

} // namespace
