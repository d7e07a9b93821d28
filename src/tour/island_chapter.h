// The story on the park island: from the platform that has brought her there to the last lift of all, and
// much later, with Yrel, back from the garden to the observatory.
#pragma once

#include "main/memory/objectives.h"
#include "rooms/kit/scenes/view_movie.h"
#include "rooms/shelter_b2_main_corridor/main_corridor_b2.h"
#include "rooms/verdance_altar/plates_fixture.h"
#include "rooms/verdance_power_plants/plants_fixture.h"
#include "rooms/verdance_shrine/board_fixture.h"
#include "rooms/verdance_yrel_access_tunnel/machines_fixture.h"
#include "stages/shelter/shelter_areas.h"
#include "stages/verdance/verdance_areas.h"
#include "tour/story_player.h"

// Plays the island as two lists of named steps. Each step begins in the room where the one before
// it has ended, and many count on flags that an earlier one has brought about, so their order
// can't be changed freely. The base classes bring the moves for the tiles, the plates, the plants
// and the machines; the rooms between them are walked here. Which way the story has come, with
// Darro or without, is read from way, which has to be set before the first step.
class IslandChapter : public TileSlider,
                      public PlateStepper,
                      public PlantBreaker,
                      public TunnelMachineBreaker {
public:
    /// She stands in the observatory, alone or with Darro, and in the end before the shelter's sixth
    /// basement.
    void playIsland() {
        playStory<IslandChapter>(*this, {{"the observatory", &IslandChapter::arrive},
                                         {"a telephone", &IslandChapter::telephone},
                                         {"the dome", &IslandChapter::letInLight},
                                         {"the shrine", &IslandChapter::moveTiles},
                                         {"the first plant", &IslandChapter::breakFirstPlant},
                                         {"the north", &IslandChapter::goNorth},
                                         {"the pyramid", &IslandChapter::turnDisc},
                                         {"the altar", &IslandChapter::followOrder},
                                         {"the lake", &IslandChapter::crossLake},
                                         {"the second plant", &IslandChapter::breakSecondPlant},
                                         {"the way back", &IslandChapter::takeLift},
                                         {"the last lift", &IslandChapter::rideDown}});
    }
    /// She comes into the garden with Yrel, and in the end back to the shelter alone.
    void playWayBack() {
        playStory<IslandChapter>(*this, {{"the garden", &IslandChapter::followYrel},
                                         {"the tunnel", &IslandChapter::loseYrel},
                                         {"the lift", &IslandChapter::goBack}});
    }

private:
    static constexpr s32 SHUT = 2; // so the map marks a door that she has tried
    // The numbers go up from 1, so LIGHT is 2, DARRO 3 and RETURN 4, but LIFT is 10. They are good
    // in the observatory only: other rooms count their own actions, as DISC is 1 in the pyramid.
    enum ObservatoryAction : s32 { ARRIVAL = 1, LIGHT, DARRO, RETURN, LIFT = 10 };

    /// What has been seen isn't seen again.
    void lookInto(u8 area) {
        // Noted before she leaves, since the location changes with the room. She ends where she
        // began, but has entered it anew, and the caller can go on from there.
        const u8 here = gGameSession->location.area;
        ASSERT_TRUE(goBy({area, here}));
    }

    // --- To the first power plant

    void arrive() {
        // On the way with Darro the story begins with 2 here, so it is the arrival that has to
        // raise it.
        constexpr s32 HAS_BROKEN_DOWN = 3;
        ASSERT_TRUE(useAction(ARRIVAL));
        // The scene needs a moment to begin. Asked at once, beFree() could find her still free and
        // return before anything has happened.
        hold(0, 10);
        ASSERT_TRUE(beFree());
        EXPECT_EQ(flag(GAME_FLAG_OBSERVATORY_COMPANION_SCENE_SEEN), 1);
        // Only on this way is he there to talk to. The flags expected in the end hold one talk
        // with him, so a second one here would have to be counted there, too.
        if (way == WAY_WITH_DARRO) {
            EXPECT_EQ(flag(GAME_FLAG_SHELTER_DARRO_PROGRESS), HAS_BROKEN_DOWN);
            ASSERT_TRUE(useAction(DARRO) && beFree());
        }
    }
    /// There is none up here: she saves below, dies, and goes on from there.
    void telephone() {
        using namespace b2_main_corridor;
        ASSERT_TRUE(useAction(LIFT));
        ASSERT_TRUE(comesTo(area::ShelterB2MainCorridor));
        ASSERT_TRUE(goThroughDoor(area::ShelterB2Laboratory));
        // She has to be alone before she can use the telephone.
        ASSERT_TRUE(beAlone() && save());
        ASSERT_TRUE(goThroughDoor(area::ShelterB2MainCorridor));
        ASSERT_NO_FATAL_FAILURE(dieAndContinue());
        // The same door as before her death: she died in the corridor, but goes on from the save
        // in the laboratory and has to come out again.
        ASSERT_TRUE(goThroughDoor(area::ShelterB2MainCorridor));
        // The platform's action has several destinations, and the argument picks one. rideDown()
        // uses the same action with another.
        ASSERT_TRUE(useAction(ACTION_PLATFORM, PLATFORM_TO_OBSERVATORY));
        ASSERT_TRUE(comesTo(area::VerdanceObservatory));
    }
    void letInLight() {
        // Still 1 after the ride down, the death and the return; the light makes it 2.
        EXPECT_EQ(gGameSession->location.roomState, 1);
        ASSERT_TRUE(useAction(LIGHT));
        hold(0, 10);
        ASSERT_TRUE(beFree());
        EXPECT_EQ(flag(GAME_FLAG_OBSERVATORY_LIGHT_SCENE_SEEN), 1);
        EXPECT_EQ(gGameSession->location.roomState, 2);
        // Out and in again, to see that the room is still in state 2 when it is loaded anew.
        lookInto(area::VerdanceSouthPromenade);
        EXPECT_EQ(gGameSession->location.roomState, 2);
        ASSERT_TRUE(goThroughDoor(area::VerdanceNorthPromenade));
        // Tried while it is still shut, since the mark on the map comes from the attempt. The
        // first power plant opens this door later.
        EXPECT_TRUE(isShut(area::VerdanceForestZone));
        EXPECT_EQ(flag(GAME_FLAG_MAP_MARK_NORTH_PROMENADE_FOREST), SHUT);
        ASSERT_TRUE(goThroughDoor(area::VerdanceObservatory));
    }
    void moveTiles() {
        ASSERT_TRUE(goBy({area::VerdanceSouthPromenade, area::VerdanceSavannaZone, area::VerdanceShrine}));
        EXPECT_EQ(flag(GAME_FLAG_SAVANNA_TO_SHRINE_SCENE), 1);
        // This has to come before the board is solved, for that unlocks the door.
        EXPECT_TRUE(isShut(area::VerdancePowerPlant1));
        EXPECT_EQ(flag(GAME_FLAG_MAP_MARK_SHRINE_POWER_PLANT_1), SHUT);
        lookInto(area::VerdanceSavannaZone);
        ASSERT_TRUE(openBoard());
        // The solution comes in two parts: the fixture's moves up to the rising line, then 15 as
        // the last. The flag is looked at only when the text is read and the board is closed.
        slideBeforeRisingLine();
        slide({15});
        ASSERT_TRUE(readOn() && closeBoard());
        EXPECT_EQ(flag(GAME_FLAG_SHRINE_POWER_PLANT_1_UNLOCKED), 1);
    }
    void breakFirstPlant() {
        ASSERT_TRUE(goThroughDoor(area::VerdancePowerPlant1));
        // She can still leave before the fight and come back to it.
        lookInto(area::VerdanceShrine);
        breakPlant1();
        EXPECT_EQ(flag(GAME_FLAG_POWER_PLANT_1_CLEARED), 1);
        // This is the door that letInLight() has found shut, and goNorth() goes through it.
        EXPECT_EQ(flag(GAME_FLAG_NORTH_PROMENADE_FOREST_OPEN), 1);
    }

    // --- To the second one

    void goNorth() {
        ASSERT_TRUE(goBy({area::VerdanceShrine, area::VerdanceSavannaZone, area::VerdanceSouthPromenade,
                          area::VerdanceObservatory}));
        EXPECT_FALSE(gameGetTaskSlot(GAME_TASK_SLOT_COMPANION)) << "Darro has gone on by himself";
        ASSERT_TRUE(useAction(RETURN));
        hold(0, 10);
        ASSERT_TRUE(beFree());
        EXPECT_EQ(flag(GAME_FLAG_OBSERVATORY_ROOM_SCENE_SEEN), 1);
        ASSERT_TRUE(goBy({area::VerdanceNorthPromenade, area::VerdanceForestZone}));
        // There and back, and then there once more below: the way into the woods has to work both
        // before and after its scene has been seen.
        lookInto(area::VerdanceWoodlandPath);
        EXPECT_EQ(flag(GAME_FLAG_FOREST_AMBUSH_SEEN), 1);
        ASSERT_TRUE(goThroughDoor(area::VerdanceWoodlandPath));
    }
    void turnDisc() {
        constexpr s32 DISC = 1;
        ASSERT_TRUE(goThroughDoor(area::VerdancePyramid));
        ASSERT_TRUE(beAlone() && useAction(DISC));
        // One press is enough to begin. From there she goes on until four steps of the disc are
        // counted, the number that the flags expected in the end hold as well.
        ASSERT_TRUE(goOnUntil([] { return flag(GAME_FLAG_PYRAMID_DISC_STEPS) == 4; }) && beFree());
    }
    void followOrder() {
        ASSERT_TRUE(goThroughDoor(area::VerdanceAltar));
        ASSERT_TRUE(beAlone());
        // The order is asked of the fixture, not written down here. Whoever is in the room has to
        // be gone first, or the fight would get in the way of her steps.
        step(firstOrder());
        ASSERT_TRUE(beFree());
        EXPECT_EQ(flag(GAME_FLAG_ALTAR_FIRST_ORDER_SOLVED), 1);
    }
    void crossLake() {
        ASSERT_TRUE(goBy({area::VerdancePyramid, area::VerdanceWoodlandPath, area::VerdanceForestZone,
                          area::VerdanceSubmarineTunnel, area::VerdancePavilion}));
        EXPECT_EQ(flag(GAME_FLAG_SUBMARINE_TUNNEL_EVENT_SEEN), 1);
        // The event in the tunnel was seen on the way here, so this second visit must let her
        // through without it.
        lookInto(area::VerdanceSubmarineTunnel);
        ASSERT_TRUE(goBy({area::VerdanceBridge, area::VerdanceGarden, area::VerdanceSubstation}));
    }
    void breakSecondPlant() {
        ASSERT_TRUE(goThroughDoor(area::VerdancePowerPlant2));
        lookInto(area::VerdanceSubstation);
        breakPlant2();
        EXPECT_EQ(flag(GAME_FLAG_POWER_PLANT_2_CLEARED), 1);
        EXPECT_EQ(flag(GAME_FLAG_YREL_ACCESS_TUNNEL_ELEVATOR_ENABLED), 1);
    }

    // --- Down

    void takeLift() {
        ASSERT_TRUE(goBy({area::VerdanceSubstation, area::VerdanceGarden, area::VerdanceBridge,
                          area::VerdancePavilion, area::VerdanceSubmarineTunnel, area::VerdanceForestZone,
                          area::VerdanceNorthPromenade, area::VerdanceObservatory}));
        ASSERT_TRUE(useAction(LIFT));
        ASSERT_TRUE(comesTo(area::ShelterB2MainCorridor));
        EXPECT_EQ(flag(GAME_FLAG_CONTROL_ROOM_RETURN_TAKEN), 1);
        EXPECT_EQ(flag(GAME_FLAG_CONTROL_ROOM_GOLEM_SCENE_SEEN), 1);
    }
    void rideDown() {
        using namespace b2_main_corridor;
        ASSERT_TRUE(useAction(ACTION_PLATFORM, PLATFORM_TO_TUNNEL));
        ASSERT_TRUE(goOnUntil([] { return isAt(area::VerdanceYrelAccessTunnel); }));
        // To be in the area isn't enough for what follows: breakMachines() needs her there as a
        // task and the battle begun, so both are awaited with nothing pressed.
        ASSERT_TRUE(
            holdUntil(0, [] { return gameGetTaskSlot(GAME_TASK_SLOT_PLAYER) && sceneIsBattleActive(); }));
        hold(0, 30);
        EXPECT_EQ(flag(GAME_FLAG_B2_CORRIDOR_TUNNEL_PLATFORM_CLOSED), 1);
        breakMachines();
        // Without an argument any place with this action will do. The press is meant to lead
        // nowhere, so afterwards she must still be in the tunnel.
        ASSERT_TRUE(useAction(ACTION_PLATFORM));
        ASSERT_TRUE(beFree());
        EXPECT_TRUE(isIn(area::VerdanceYrelAccessTunnel)) << "there is no way back";
        ASSERT_TRUE(goThroughDoor(area::VerdanceYrelElevator));
        // The step ends with the movie, and no room is awaited after it.
        ASSERT_TRUE(holdUntil(0, viewMovieIsOver, 1200));
    }

    // --- Much later

    void followYrel() {
        constexpr s32 BEHIND_DOOR = 3;
        ASSERT_TRUE(beFree());
        EXPECT_EQ(objectiveNow(), OBJECTIVE_GARDEN_REACHED);
        ASSERT_TRUE(goBy({area::VerdanceBridge, area::VerdancePavilion, area::VerdanceSubmarineTunnel}));
        ASSERT_TRUE(useAction(BEHIND_DOOR));
        hold(0, 10);
        ASSERT_TRUE(beFree());
        // The scene behind the door makes this 1, and the one in the middle of the tunnel, in
        // loseYrel(), makes it 2.
        EXPECT_EQ(flag(GAME_FLAG_SUBMARINE_TUNNEL_SCENE_PROGRESS), 1);
        // This brings her back into the tunnel, where loseYrel() has to begin.
        lookInto(area::VerdancePavilion);
    }
    void loseYrel() {
        constexpr s32 IN_THE_MIDDLE = 1;
        ASSERT_TRUE(useAction(IN_THE_MIDDLE));
        hold(0, 10);
        ASSERT_TRUE(beFree());
        EXPECT_EQ(flag(GAME_FLAG_SUBMARINE_TUNNEL_SCENE_PROGRESS), 2);
        EXPECT_EQ(flag(GAME_FLAG_BULWARK_HELIPORT_UNBLOCKED), 1);
        EXPECT_EQ(flag(GAME_FLAG_SCENE_MUSIC_OVERRIDE), 1);
    }
    void goBack() {
        ASSERT_TRUE(
            goBy({area::VerdanceForestZone, area::VerdanceNorthPromenade, area::VerdanceObservatory}));
        // The same lift as in takeLift(), but now she is alone, and the flags of the first ride
        // aren't looked at again.
        ASSERT_TRUE(useAction(LIFT));
        ASSERT_TRUE(comesTo(area::ShelterB2MainCorridor));
    }
};
