// What stories have in common that a test plays: their steps, and what they have come to.
#pragma once

#include "gameplay/items/item_inventory.h"
#include "main/memory/gameflags.h"
#include "main/memory/objectives.h"
#include "main/memory/story_flags.h"
#include "main/saves/savedata.h"

#include <algorithm>
#include <cstdlib>
#include <gtest/gtest.h>
#include <initializer_list>
#include <iterator>
#include <map>
#include <string_view>
#include <vector>

// A step takes nothing and returns nothing, so it can tell that it failed only through GoogleTest,
// which playStory() asks afterwards. The name serves twice: CY_STORY_STEP is compared with it, and
// failures are traced by it. Only the pointer is kept, so it should be a literal.
template <typename Story> struct StoryStep {
    const char* name;
    void (Story::*play)();
};
/// Null once it is reached.
inline const char*& storyBegins() {
    // The environment is asked once, at the first call. As the function is inline, all sources
    // that include this header share the one variable, and since it is given out by reference,
    // playStory() can clear it for the whole process.
    static const char* step = std::getenv("CY_STORY_STEP");
    return step;
}
/// One after the other, as far as the first that fails. CY_STORY_STEP="the rope" leaves out all before the
/// step of that name.
template <typename Story> void playStory(Story& story, std::initializer_list<StoryStep<Story>> steps) {
    // It has to be a reference: clearing it below then lasts beyond this call, and a story that is
    // played later in the same process leaves out nothing. If no step here has the name, none is
    // played and the name stays for the next call.
    const char*& begins = storyBegins();
    for (const StoryStep<Story>& step : steps) {
        // The string_view makes this a comparison of the text; two plain pointers would be
        // compared by address. If "the rope" is the third step, the first two are left out here,
        // and from the third on the pointer is null and the text isn't looked at any more.
        if (begins && begins != std::string_view(step.name)) {
            continue;
        }
        begins = nullptr;
        SCOPED_TRACE(step.name);
        (story.*step.play)();
        // An ASSERT ends only the step in which it stands, so it has to be asked for here, before
        // a step is played that builds on the failed one. A failed EXPECT doesn't stop the story.
        // GoogleTest answers for the whole test so far: a fatal failure from before this call ends
        // the story after its first step.
        if (testing::Test::HasFatalFailure()) {
            return;
        }
    }
}

/// All flags that have a value. The objective is one, though it takes two. Some are left to chance: which of
/// the landing pad's transformers a stray shot hits, which parts of the balcony the burner breaks, and
/// whether she looks through the loft's telescope or touches the switch of the cellar's light.
using StoryFlags = std::map<s32, s32>;
// Flags at 0 are left out, so a missing flag means 0. The functions below that compare or change
// such maps rely on this.
inline StoryFlags storyFlags() {
    // The parts of the balcony have numbers in a row, so a range is enough for them: from BALCONY
    // up to BALCONY + 8.
    constexpr s32 FLAGS = 504, BALCONY = GAME_FLAG_NIGHT_MOTEL_BALCONY_SECTION_0_STATE, BALCONY_PARTS = 9;
    // The first of these isn't left to chance: it is the second half of the objective, which is
    // noted as a whole after the loop and mustn't count again as a flag of its own. A flag added
    // here is no longer seen by expectStoryFlags(), storyChanges() and StoryState.
    constexpr s32 OTHERS[] = {GAME_FLAG_CURRENT_OBJECTIVE + 1,
                              GAME_FLAG_MERIDANE_HELIPAD_TRANSFORMER_1_STATE,
                              GAME_FLAG_MERIDANE_HELIPAD_TRANSFORMER_2_STATE,
                              GAME_FLAG_MERIDANE_HELIPAD_TRANSFORMER_3_STATE,
                              GAME_FLAG_NIGHT_MOTEL_LOFT_ANSWERED,
                              GAME_FLAG_UNDERPASS_SWITCH_2,
                              GAME_FLAG_SLEEPING_QUARTERS_TEXT_3_SEEN};
    StoryFlags flags;
    for (s32 flag = 0; flag != FLAGS; flag++) {
        const s32 value = gameFlagGetNibble(flag);
        const bool isOfBalcony = flag >= BALCONY && flag < BALCONY + BALCONY_PARTS;
        if (value && !isOfBalcony && std::ranges::find(OTHERS, flag) == std::end(OTHERS)) {
            flags[flag] = value;
        }
    }
    // The loop may have noted the objective's first half under this number; the whole value
    // replaces it. This is also the one entry that is there even if its value is 0.
    flags[GAME_FLAG_CURRENT_OBJECTIVE] = objectiveNow();
    return flags;
}

/// Tells each flag that is otherwise.
inline void expectStoryFlags(const StoryFlags& expected) {
    const StoryFlags flags = storyFlags();
    // A flag that isn't in the map counts as 0, so an expectation may name it with 0 or leave it
    // out.
    const auto valueIn = [](const StoryFlags& all, s32 number) {
        const auto flag = all.find(number);
        return flag == all.end() ? 0 : flag->second;
    };
    // Has the numbers from both sides, so that a flag is also found which only one of them knows.
    // insert() keeps the value of a number that is already there, but only the numbers matter
    // here: the values are looked up anew in each map.
    StoryFlags either = flags;
    either.insert(expected.begin(), expected.end());
    for (const auto& [number, value] : either) {
        // EXPECT rather than ASSERT, so one run tells every flag that differs. A flag that is
        // expected to be 2 and isn't set shows as 0 against 2.
        EXPECT_EQ(valueIn(flags, number), valueIn(expected, number)) << "flag " << number;
    }
}

/// What has become of those that were otherwise.
inline StoryFlags storyChanges(const StoryFlags& before) {
    // Starts with everything that is set now and takes out what was the same before. What stays is
    // new or has another value.
    StoryFlags changes = storyFlags();
    for (const auto& [flag, value] : before) {
        // try_emplace() does two things here. If the flag is still set it only finds it, and an
        // equal value is taken out. If it is gone it is put in with 0, which tells that it was
        // cleared. From A=1, B=2, C=3 before and A=1, B=5, D=4 now come B=5, C=0, D=4.
        // storyAfter() understands these zeros, so the result can be laid over the old state
        // again.
        if (const auto [now, isNew] = changes.try_emplace(flag, 0); !isNew && now->second == value) {
            changes.erase(now);
        }
    }
    return changes;
}

/// It lies on a table beside which a fight may leave her, with the button pressed: nobody needs it.
constexpr s32 TAKEN_BY_CHANCE = INVENTORY_COLLECTION_ID_LUMORA_MAGAZINE;

/// The numbers of all key items that she has, and of whatever else she carries.
inline std::vector<s32> storyKeys() {
    std::vector<s32> ids;
    // The index runs over the items that have been collected, from 0 up to their number; the id
    // comes only from the call.
    for (s32 i = 0; i != inventoryCountCollectedBits(); i++) {
        if (const s32 id = inventoryGetCollectedItemId(i); id != TAKEN_BY_CHANCE) {
            ids.push_back(id);
        }
    }
    return ids;
}
inline std::vector<s32> storyThings() {
    std::vector<s32> ids;
    // Asks for the amount of each id instead of going through the bag, so the list is in ascending
    // order and has no id twice. It begins with 1: id 0 is never asked for.
    for (s32 id = 1; id != ITEM_ROW_ID_LIMIT; id++) {
        // Any amount above 0 counts. How many there are is added only by StoryState::now().
        if (inventoryGetItemQuantity(&gMcSaveData[0].state.carriedItems, id) > 0) {
            ids.push_back(id);
        }
    }
    return ids;
}

/// What a saved game has to bring back.
struct StoryState {
    // As storyFlags() gives them: two states can be equal though a flag that is left to chance
    // differs.
    StoryFlags flags;
    // A vector is compared in its order, so the same items in another order would make the states
    // unequal.
    std::vector<s32> keys;
    std::map<s32, s32> things; // how many of each
    s32 stage, area, exp, bp;

    // Compares every member, so one that is added later counts by itself. PrintTo() below has to
    // be told of it by hand, else a failure could show two states that look alike.
    bool operator==(const StoryState&) const = default;
    // Takes a copy of the running game, which stays as it is while the game goes on. So one can be
    // taken before a game is saved and another after it is loaded, and the two compared.
    static StoryState now() {
        // Place and carried items are read from this state, but experience and BP from
        // gPlayerStatus.
        const McSaveState& game = gMcSaveData[0].state;
        StoryState state = {.flags = storyFlags(),
                            .keys = storyKeys(),
                            .stage = game.location.stage,
                            .area = game.location.area,
                            .exp = gPlayerStatus.exp,
                            .bp = gPlayerStatus.bp};
        // The initializer above has left this map empty. Here it gets the amounts, so that a game
        // which brings back an item but another number of it is unequal.
        for (const s32 id : storyThings()) {
            state.things[id] = inventoryGetItemQuantity(&game.carriedItems, id);
        }
        return state;
    }
};
// GoogleTest calls this for both sides when a comparison of two states fails; without it there
// would be only bytes to read. PrintToString() writes out the maps and vectors, with flags and
// items by their numbers.
inline void PrintTo(const StoryState& state, std::ostream* out) {
    *out << "stage " << state.stage << ", area " << state.area << ", " << state.exp << " EXP, " << state.bp
         << " BP, flags " << testing::PrintToString(state.flags) << ", key items "
         << testing::PrintToString(state.keys) << ", things " << testing::PrintToString(state.things);
}

// What the chapters have come to.
inline const StoryFlags STORY_ON_PLAZA = {
    {GAME_FLAG_CURRENT_OBJECTIVE, OBJECTIVE_BRIN_SHOOTING_GALLERY_BRIEFED},
    {GAME_FLAG_BRIN_TOBRIN_IN_PARKING_LOT, 1},
    {GAME_FLAG_BRIN_SHOOTING_GALLERY_CONTROL_ROOM_SCENE_SEEN, 1},
    {GAME_FLAG_BRIN_SHOOTING_GALLERY_INTRO_SEEN, 1},
    {GAME_FLAG_BRIN_SHOOTING_GALLERY_PRIZE_FIRST, 2}};
// Written out in full, not built on STORY_ON_PLAZA: four of that state's flags stand here again,
// so a change there has to be made here, too. The later states are reckoned from this one by
// storyAfter() when the program starts, each from one above it. So their order in this header has
// to stay, and a change here goes on into all of them.
inline const StoryFlags STORY_ON_FIRE_ESCAPE = {
    {GAME_FLAG_MERIDANE_CAFETERIA_ROUTE_PROGRESS, 5},
    {GAME_FLAG_MERIDANE_SANCTUARY_ROUTE_PROGRESS, 5},
    {GAME_FLAG_MERIDANE_BRIDGE_PROGRESS, 3},
    {GAME_FLAG_TELEPHONE_DIALOGUE_COUNTER, 1},
    {GAME_FLAG_MERIDANE_SANCTUARY_ORSK_LEFT, 1},
    {GAME_FLAG_MERIDANE_SANCTUARY_BOMB_SCENE_STATE, 1},
    {GAME_FLAG_MERIDANE_PATIO_CAFETERIA_DOOR_STATE, 3},
    {GAME_FLAG_MERIDANE_SECURITY_ROOM_PANEL_KEYS, 3},
    {GAME_FLAG_MERIDANE_CAFETERIA_CALL_STATE, 4},
    {GAME_FLAG_MERIDANE_BRIDGE_FIRE_ESCAPE_DOOR_SCENE_SEEN, 1},
    {GAME_FLAG_MERIDANE_FOUNTAIN_ROAD_PASSED, 1},
    {GAME_FLAG_MERIDANE_SQUARE_TELEPHONE_SCENE_SEEN, 1},
    {GAME_FLAG_MERIDANE_PATIO_CUTSCENE_PROGRESS, 4},
    {GAME_FLAG_MERIDANE_OBSERVATORY_FORKED_ROAD_RIDE_SEEN, 1},
    {GAME_FLAG_MERIDANE_PATIO_AMBUSH_SEEN, 1},
    {GAME_FLAG_STORY_CHAPTER, CHAPTER_TOWER},
    {GAME_FLAG_CURRENT_OBJECTIVE, OBJECTIVE_MERIDANE_SANCTUARY_ENTERED},
    {GAME_FLAG_MERIDANE_OBSERVATORY_BAT_AMBUSH_SEEN, 1},
    {GAME_FLAG_MERIDANE_ROOF_GARDEN_ENEMY_DROP_STATE, 2},
    {GAME_FLAG_MERIDANE_FORKED_ROAD_AMBUSH_SEEN, 1},
    {GAME_FLAG_BRIN_TOBRIN_IN_PARKING_LOT, 1},
    {GAME_FLAG_BRIN_SHOOTING_GALLERY_CONTROL_ROOM_SCENE_SEEN, 1},
    {GAME_FLAG_BRIN_SHOOTING_GALLERY_INTRO_SEEN, 1},
    {GAME_FLAG_BRIN_SHOOTING_GALLERY_PRIZE_FIRST, 2},
    {GAME_FLAG_STORY_DIALOGUE_INDEX, 5},
    {GAME_FLAG_MERIDANE_FIRE_ESCAPE_TELEPHONE_INSPECTED, 1}};
// Lays changes over a state. The flags come in as a copy, so the state from which the next chapter
// is made stays as it was.
inline StoryFlags storyAfter(StoryFlags flags, const StoryFlags& changes) {
    for (const auto& [number, value] : changes) {
        // Replaces the value or adds the flag; insert() would keep the old value.
        flags[number] = value;
    }
    // A change to 0 takes the flag away, just as storyFlags() doesn't list it.
    // STORY_ON_FIRE_ESCAPE has GAME_FLAG_STORY_DIALOGUE_INDEX at 5 and the desert sets it to 0, so
    // STORY_IN_DESERT no longer has it.
    std::erase_if(flags, [](const auto& flag) { return flag.second == 0; });
    return flags;
}
/// Where the second one begins.
inline const StoryFlags STORY_IN_DESERT =
    storyAfter(STORY_ON_FIRE_ESCAPE, {{GAME_FLAG_STORY_CHAPTER, CHAPTER_DESERT},
                                      {GAME_FLAG_CURRENT_OBJECTIVE, OBJECTIVE_SALTREACH_REACHED},
                                      {GAME_FLAG_BRIN_PARKING_SALTREACH_DEPARTURE_STATE, 3},
                                      {GAME_FLAG_TELEPHONE_DIALOGUE_COUNTER, 0},
                                      {GAME_FLAG_STORY_DIALOGUE_INDEX, 0}});
/// In the house, after Darro's story.
inline const StoryFlags STORY_IN_NIGHT =
    storyAfter(STORY_IN_DESERT, {{GAME_FLAG_TRAILER_COACH_PROGRESS, 2},
                                 {GAME_FLAG_FACTORY_HINT_GIVEN, 1},
                                 {GAME_FLAG_GARAGE_DUNMO_MET, 1},
                                 {GAME_FLAG_MOTEL_ROOM_6_UNLOCKED, 1},
                                 {GAME_FLAG_GARAGE_JUNK_YARD_DOOR_PASSED, 1},
                                 {GAME_FLAG_MOTEL_ROOM_6_SCENE_SEEN, 1},
                                 {GAME_FLAG_WATER_TOWER_PROGRESS, 2},
                                 {GAME_FLAG_WATER_TANK_SCENE_SEEN, 1},
                                 {GAME_FLAG_KITCHEN_WATER_TOWER_DOOR_UNLOCKED, 1},
                                 {GAME_FLAG_SALOON_PARKING_LOT_DOOR_UNLOCKED, 1},
                                 {GAME_FLAG_WATER_TANK_MOVIE_SEEN, 1},
                                 {GAME_FLAG_BREEZEWAY_FACTORY_DOOR_UNLOCKED, 1},
                                 {GAME_FLAG_JUNK_YARD_PROGRESS, 2},
                                 {GAME_FLAG_JUNK_YARD_RETURN_SCENE_SEEN, 1},
                                 {GAME_FLAG_DRIVEWAY_PROGRESS, 2},
                                 {GAME_FLAG_GENERAL_STORE_DOOR_UNLOCKED, 1},
                                 {GAME_FLAG_WAREHOUSE_EVENT_SEEN, 1},
                                 {GAME_FLAG_GAS_STATION_MAIN_STREET_BLOCKED, 1},
                                 {GAME_FLAG_FACTORY_BARRIER_CLEARED, 1},
                                 {GAME_FLAG_FACTORY_POWER_ON, 1},
                                 {GAME_FLAG_FACTORY_LAMP_PROGRESS, 2},
                                 {GAME_FLAG_COMPANION_2_SCHEDULE, 6},
                                 {GAME_FLAG_COMPANION_1_SCHEDULE, DARRO_NIGHT},
                                 {GAME_FLAG_WAREHOUSE_MACHINE_SEEN, 1},
                                 {GAME_FLAG_DRIVEWAY_AMBUSH_SEEN, 1},
                                 {GAME_FLAG_MOTEL_ROOM_6_TOWER_EXIT_TRIED, 1},
                                 {GAME_FLAG_WATER_TOWER_MECHANISM_STATE, 3},
                                 {GAME_FLAG_BREEZEWAY_FACTORY_DOOR_PROGRESS, 4},
                                 {GAME_FLAG_NIGHT_SALOON_CUTSCENE_SEEN, 1},
                                 {GAME_FLAG_NIGHT_SALOON_TALK_PROGRESS, 2},
                                 {GAME_FLAG_BREEZEWAY_EVENT_SEEN, 1},
                                 {GAME_FLAG_GENERAL_STORE_AMBUSH_STATE, 2},
                                 {GAME_FLAG_MAIN_STREET_SCENE_SEEN, 1},
                                 {GAME_FLAG_GENERAL_STORE_UNDERPASS_BLOCKED, 1},
                                 {GAME_FLAG_STORY_CHAPTER, CHAPTER_NIGHT},
                                 {GAME_FLAG_NIGHT_DILAPIDATED_HOUSE_EVENT_SEEN, 1},
                                 {GAME_FLAG_CURRENT_OBJECTIVE, OBJECTIVE_NIGHT_DARRO_JOINED},
                                 {GAME_FLAG_UNDERPASS_EVENT_SEEN, 1},
                                 {GAME_FLAG_GRAY_STALKER_DEFEATED, 1},
                                 {GAME_FLAG_TRAILER_COACH_TELEPHONE_USED, 1},
                                 {GAME_FLAG_TRAILER_COACH_WRENCH_TOLD, 1},
                                 {GAME_FLAG_BREEZEWAY_KEY_SEEN, 1},
                                 {GAME_FLAG_DRIVEWAY_TO_FACTORY_SCENE, 1}});
/// In the mine, after the burner has fallen.
inline const StoryFlags STORY_ON_MESA =
    storyAfter(STORY_IN_NIGHT, {{GAME_FLAG_DILAPIDATED_HOUSE_DOOR_UNLOCKED, 1},
                                {GAME_FLAG_MOTEL_LOBBY_DOOR_UNLOCKED, 1},
                                {GAME_FLAG_MOTEL_LOFT_UNLOCKED, 1},
                                {GAME_FLAG_GAS_STATION_MAIN_STREET_BLOCKED, 0},
                                {GAME_FLAG_COMPANION_2_SCHEDULE, 5},
                                {GAME_FLAG_COMPANION_1_SCHEDULE, DARRO_MESA},
                                {GAME_FLAG_NIGHT_TRAILER_COACH_STORY_TOLD, 1},
                                {GAME_FLAG_NIGHT_MOTEL_BALCONY_SCENE_SEEN, 1},
                                {GAME_FLAG_GENERAL_STORE_UNDERPASS_BLOCKED, 0},
                                {GAME_FLAG_NIGHT_GAS_STATION_PROGRESS, 2},
                                {GAME_FLAG_NIGHT_TRAILER_COACH_FIRST_ENTRY, 1},
                                {GAME_FLAG_NIGHT_GARAGE_FUEL_PROGRESS, 2},
                                {GAME_FLAG_NIGHT_MOTEL_ROOM_6_SLEPT, 2},
                                {GAME_FLAG_NIGHT_GARAGE_DEPARTURE_TALKS, 1},
                                {GAME_FLAG_BURNER_DEFEATED, 1},
                                {GAME_FLAG_NIGHT_MOTEL_LOBBY_REGISTER_OPENED, 1},
                                {GAME_FLAG_NIGHT_PARKING_LOT_SCAVENGERS_SEEN, 1},
                                {GAME_FLAG_STORY_CHAPTER, CHAPTER_SHELTER},
                                {GAME_FLAG_NIGHT_MAIN_STREET_CUTSCENE_SEEN, 1},
                                {GAME_FLAG_NIGHT_MOTEL_BALCONY_LAMP_STATE, 2},
                                {GAME_FLAG_NIGHT_GARAGE_DARRO_SCENE_SEEN, 1},
                                {GAME_FLAG_TRAILER_COACH_NIGHT_EVENT_ENTRY, 1},
                                {GAME_FLAG_NIGHT_MOTEL_LOFT_STALKERS_SEEN, 1},
                                {GAME_FLAG_SALTREACH_LEFT_1, 1},
                                {GAME_FLAG_SALTREACH_LEFT_2, 1},
                                {GAME_FLAG_NIGHT_JUNK_YARD_EVENT_SEEN, 1},
                                {GAME_FLAG_NIGHT_GAS_STATION_ENTERED, 1},
                                {GAME_FLAG_NIGHT_MOTEL_LOBBY_TELEPHONE_USED, 1},
                                {GAME_FLAG_CURRENT_OBJECTIVE, OBJECTIVE_NIGHT_MAIN_STREET_SEEN},
                                {GAME_FLAG_NIGHT_MOTEL_BALCONY_BATTLE_STATE, 2},
                                {GAME_FLAG_STORY_DIALOGUE_INDEX, 15}});
/// What the mine changes.
inline const StoryFlags STORY_THROUGH_MINE = {
    {GAME_FLAG_COMPANION_1_SCHEDULE, 0},
    {GAME_FLAG_MINE_MESA_BATTLE_STARTED, 1},
    {GAME_FLAG_MINE_FORKED_TUNNEL_SWITCH_USED, 1},
    {GAME_FLAG_MINE_MESA_ARRIVAL_SEEN, 1},
    {GAME_FLAG_MINE_TUNNEL_EVENT_SEEN, 1},
    {GAME_FLAG_CURRENT_OBJECTIVE, OBJECTIVE_B1_ELEVATOR_HALL_REACHED},
    {GAME_FLAG_MINE_GORGE_BOARD_LAID, 1},
    {GAME_FLAG_MINE_GORGE_CAVERN_DOOR_POWERED, 1},
    {GAME_FLAG_MINE_SECRET_PASSAGE_STATE, 1},
    {GAME_FLAG_MINE_POWER_PANEL_STAGE, 2},
    {GAME_FLAG_MINE_POWER_PANEL_SOCKET_1, 1},
    {GAME_FLAG_MINE_POWER_PANEL_SOCKET_1 + 3, 2},
    {GAME_FLAG_MINE_POWER_PANEL_SWITCHED_ON, 1},
    {GAME_FLAG_MINE_GORGE_CUTSCENE_SEEN, 1},
    {GAME_FLAG_MINE_MESA_FIRST_CHASER_DEAD, 1},
    {GAME_FLAG_MINE_CAVERN_EVENT_PROGRESS, 2},
    {GAME_FLAG_MINE_CAVERN_INTRO_SEEN, 1},
    {GAME_FLAG_MINE_POWER_PANEL_PLUG_TAKEN, 1},
    {GAME_FLAG_MINE_SECRET_PASSAGE_PROGRESS, 2},
    {GAME_FLAG_B1_ELEVATOR_HALL_SEEN, 1},
    {GAME_FLAG_MINE_REFUGE_PROMPT_ACCEPTED, 1},
    {GAME_FLAG_MINE_GORGE_LOOKED_ACROSS, 1},
    {GAME_FLAG_STORY_DIALOGUE_INDEX, 0},
    {GAME_FLAG_MINE_REFUGE_SCENE_STATE, 2},
    {GAME_FLAG_MESA_TO_TUNNEL_ENTRANCE_SCENE, 1},
    {GAME_FLAG_MINE_SECRET_PASSAGE_INTRO_SEEN, 1}};
/// In the shelter's first hall, out of the mine.
inline const StoryFlags STORY_IN_SHELTER = storyAfter(STORY_ON_MESA, STORY_THROUGH_MINE);
// Sets only the flags that are named and clears no others. Since these maps leave out flags at 0,
// the game comes to the given state only if nothing else is set in it, as in a new one.
inline void storyGoOnFrom(const StoryFlags& flags) {
    // The objective takes two nibbles and goes in as a byte: a single nibble has room for no more
    // than 0 to 15. This is the counterpart of storyFlags(), which notes it whole under its first
    // number and leaves out the second.
    for (const auto& [number, value] : flags) {
        (number == GAME_FLAG_CURRENT_OBJECTIVE ? gameFlagSetPackedByte : gameFlagSetNibble)(number, value);
    }
}
