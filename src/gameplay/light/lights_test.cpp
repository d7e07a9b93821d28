/*
 * Puts lights of its own into the global room tables, runs the room's light task for a frame and
 * reads the matrices filled in for a bare model at a chosen place. Tests change the lights, the
 * ambient table or the location between calls to see which changes show at once and which get
 * another frame first. Later ones lay a creature's colour modes over that lighting, and the last
 * checks the pan and depth of sounds, which needs no lights.
 */
#include "gameplay/areas/room_fixture.h"
#include "gameplay/light/lights.h"
#include "gameplay/sounds/placed_sound.h"
#include "main/frame/display.h"
#include "main/memory/stages.h"
#include "main/models/gfx.h"
#include "vantic/libgte.h"

#include <cstdlib>

namespace {

constexpr u8 AREA = 9;
// The place becomes the frame's translation: a position for lamps, a direction for the sun. With
// viewId 0 a light shines in both views used here, with 2 only in view 2.
WorldCoordLight _at(VECTOR place, s16 r, s16 g, s16 b, s16 viewId = 0) {
    WorldCoordLight light = {.color = {r, g, b, 0}};
    light.transform.coord = IDENTITY;
    placeAt(light.transform.coord, place);
    light.transform.param.light.viewId = viewId;
    return light;
}

/// A room of nothing but lights, whose camera looks north from the origin and a little to the side.
class Lights : public FrameTest {
protected:
    Lights() {
        gGameSession->location = {.view = 1, .roomState = 1, .area = AREA, .stage = STAGE_SALTREACH};
        gWorldCoordRoomLightingTables[1] = byArea;
        byArea[AREA - 1] = &lighting;
        gfxResetView();
        gfxRotMatrixY(&gGfxViewRotCoord.coord, 300, 1);
        gGfxViewRotCoord.composeStamp = 0;
    }
    ~Lights() override {
        // byArea and lighting go away with the fixture, so the global table must not keep pointing
        // at them; the task list is reset for the same reason.
        gWorldCoordRoomLightingTables[1] = before;
        gfxResetView();
        taskResetDefaultList();
    }

    void shine() {
        spawn(worldCoordUpdateRoomLightsTask);
        step();
    }
    void light(VECTOR place, s32 count = 3) {
        VECTOR world = {};
        // Turns a place in the room into the camera's space, where the lighting expects it; the
        // rotation is in 4096ths. It reads the composed view, so shine() comes first.
        for (s32 i = 0; i < 3; i++) {
            const s16* const row = gGfxViewCoord.workm.m[i];
            (&world.vx)[i] =
                (row[0] * place.vx + row[1] * place.vy + row[2] * place.vz) / 4096 + gGfxViewCoord.workm.t[i];
        }
        worldCoordSetModelLighting(&model, &world, 0, count);
    }
    s32 red(s32 number) { return color.m[0][number]; }

    // Entry 0 is the count, so view 1 reads entry 1 and view 2 reads entry 2.
    WorldCoordRoomAmbientEntry ambient[3] = {
        {.viewCount = 2}, {.color = {500, 600, 700, 600}}, {.color = {300, 310, 320, 310}}};
    WorldCoordRoomLights lights = {};
    WorldCoordRoomLighting lighting = {&lights, ambient};
    WorldCoordRoomLighting* byArea[38] = {};
    WorldCoordRoomLighting** const before = gWorldCoordRoomLightingTables[1];
    MATRIX directions = {}, color = {};
    TmdObject model = {.lightMtx = &directions, .colorMtx = &color};
};

TEST_F(Lights, FadeBetweenTheirRadii) {
    WorldCoordPointLight lamp = {_at({1000, 0, 2000, 0}, 4000, 2000, 1000), 800, 1600};
    lights.pointLightCount = 1;
    lights.pointLights = &lamp;
    shine();
    // The 2333 is what a fall by squared distance gives: (1600² - 1200²) / (1600² - 800²) = 7/12
    // of 4000. A fall by plain distance would give 2000.
    constexpr struct { s32 distance, red; } ROWS[] = {{100, 4000}, {796, 4000}, {1200, 2333}, {1610, 0}};
    for (const auto& row : ROWS) {
        light({1000 + row.distance, 0, 2000, 0});
        EXPECT_NEAR(red(0), row.red, 30) << row.distance;
    }
    light({1000, 0, 1500, 0});
    // The camera is turned by 300 of 4096, about 26 degrees, so a direction left in its space
    // would give about 3670. The 4096 shows that it is turned back into the room's axes.
    EXPECT_NEAR(directions.m[0][2], 4096, 30) << "toward the light";
    EXPECT_NEAR(color.m[1][0], 2000, 1);
    EXPECT_EQ(color.t[1], 600);
}

TEST_F(Lights, TheStrongestThreeFallOnAModel) {
    // All alike but the fourth, which is too weak to be among them.
    WorldCoordPointLight lamps[] = {{_at({0, 0, 1300, 0}, 1001, 900, 800), 2000, 4000},
                                    {_at({0, 0, 1200, 0}, 1001, 900, 800, 2), 2000, 4000},
                                    {_at({300, 0, 1000, 0}, 1001, 900, 800), 2000, 4000},
                                    {_at({0, 0, 8000, 0}, 4096, 4096, 4096), 1000, 9000}};
    WorldCoordLight sun = _at({0, -700, 0, 0}, 2200, 2100, 2000);
    lights = {
        .directionalLightCount = 1, .directionalLights = &sun, .pointLightCount = 4, .pointLights = lamps};
    ambient[1].color = {};
    shine();
    light({0, 0, 1000, 0});
    EXPECT_EQ(red(0), 2200);
    EXPECT_EQ(directions.m[0][1], -4096);
    EXPECT_EQ(red(1), 1001);
    // Equal lamps keep their table order, so lamps[0] straight ahead comes before lamps[2] at the
    // side.
    EXPECT_NEAR(directions.m[1][2], 4096, 40) << "the first of two equal ones";
    EXPECT_EQ(red(2), 1001);
    EXPECT_NEAR(directions.m[2][0], 4096, 40);
    EXPECT_GT(color.t[0], 300) << "the fourth is in the ambient light";

    // The second lamp belongs to another camera.
    gGameSession->location.view = 2;
    step();
    light({0, 0, 1000, 0});
    // In view 2 lamps[1] joins in and takes the last place from lamps[2], so this direction is
    // along z too.
    EXPECT_NEAR(directions.m[2][2], 4096, 40);
    EXPECT_GE(color.t[2], 320);
}

TEST_F(Lights, AConeLightsWhatIsBeforeIt) {
    // The cone points down from 3000 above; 683 of 4096 is 60 degrees, 30 to each side. 1600 aside
    // is 28 degrees off the axis and lit, 2500 is 40 degrees and dark. Both lie well within the
    // inner radius, so the angle alone decides.
    WorldCoordSpotLight lamp = {_at({0, -3000, 0, 0}, 3000, 3000, 3000), {0, 4096, 0, 0}, 9000, 9900, 683};
    lights.coneLightCount = 1;
    lights.coneLights = &lamp;
    shine();
    for (const auto& [aside, lit] : {std::pair{0, true}, {1600, true}, {2500, false}, {-2500, false}}) {
        light({aside, 0, 0, 0});
        EXPECT_EQ(red(0) != 0, lit) << aside;
    }
}

TEST_F(Lights, WhatIsKeptFollowsEveryChange) {
    WorldCoordPointLight lamp = {_at({0, 0, 1000, 0}, 2000, 2000, 2000), 3000, 6000};
    lights.pointLightCount = 1;
    lights.pointLights = &lamp;
    shine();
    const VECTOR place = {0, 0, 0, 0};
    light(place);
    color.m[0][0] = 17; // as colour modes do
    light(place);
    // The place and the lights are unchanged, yet the matrix has to be filled again, or the 17
    // would stay.
    EXPECT_EQ(red(0), 2000);

    // 4096 is full strength, so red alone is halved, while the ambient colour is replaced
    // outright.
    const SVECTOR half = {2048, 4096, 4096, 0}, dark = {11, 12, 13, 0};
    worldCoordSetLightColorScaleOverride(&half);
    worldCoordSetAmbientColorOverride(&dark);
    light(place);
    EXPECT_EQ(red(0), 1000);
    EXPECT_EQ(color.t[2], 13);
    worldCoordSetLightColorScaleOverride(nullptr);
    worldCoordSetAmbientColorOverride(nullptr);

    WorldCoordTransientPointLight& flash = gWorldCoordTransientPointLights[3];
    flash.light = {_at({0, 0, 200, 0}, 4096, 4000, 4000), 3000, 6000};
    flash.light.head.transform.parent = &gGfxViewCoord;
    flash.framesLeft = 2;
    step();
    light(place);
    EXPECT_EQ(red(0), 4096);
    // The end of a flash shows at once, without a step between.
    flash.framesLeft = 0;
    light(place);
    EXPECT_EQ(red(0), 2000);

    lamp.head.transform.coord.t[2] = 90000;
    // The stamp is cleared so that the moved frame is composed anew.
    lamp.head.transform.composeStamp = 0;
    step();
    light(place);
    EXPECT_EQ(red(0), 0);
    EXPECT_EQ(color.t[0], 500);
}

TEST_F(Lights, AnotherStateOfTheRoomBringsItsOwn) {
    WorldCoordPointLight lamps[2] = {{_at({0, 0, 1000, 0}, 2000, 2000, 2000), 3000, 6000},
                                     {_at({-1000, 0, 0, 0}, 900, 800, 700), 3000, 6000}};
    WorldCoordRoomLights states[2] = {{.pointLightCount = 1, .pointLights = &lamps[0]},
                                      {.pointLightCount = 1, .pointLights = &lamps[1]}};
    WorldCoordRoomLighting table[2] = {{&states[0], nullptr}, {&states[1], nullptr}};
    byArea[AREA - 1] = table;
    shine();
    light({0, 0, 0, 0});
    EXPECT_EQ(red(0), 2000);
    gGameSession->location.roomState = 2;
    light({0, 0, 0, 0}); // before the lights had their frame
    step();
    light({0, 0, 0, 0});
    EXPECT_EQ(red(0), 900);
    EXPECT_EQ(directions.m[0][0], -4096);
}

TEST_F(Lights, TheRoomMayChangeToAnotherSetAtAnyTime) {
    WorldCoordPointLight lamps[2] = {{_at({0, 0, 1000, 0}, 2000, 2000, 2000), 3000, 6000},
                                     {_at({-1000, 0, 0, 0}, 900, 800, 700), 3000, 6000}};
    WorldCoordSpotLight cone = {_at({0, -3000, 0, 0}, 400, 300, 200), {0, 4096, 0, 0}, 9000, 9900, 683};
    WorldCoordRoomLights other = {
        .pointLightCount = 1, .pointLights = &lamps[1], .coneLightCount = 1, .coneLights = &cone};
    WorldCoordRoomAmbientEntry otherAmbient[2] = {{.viewCount = 1}, {.color = {1700, 1800, 1900, 1800}}};
    lights = {.pointLightCount = 1, .pointLights = &lamps[0]};
    shine();
    light({0, 0, 0, 0});
    EXPECT_EQ(red(0), 2000);

    // Swaps both pointers inside the entry in use, while view, area and room state stay the same,
    // so a change of location cannot be what announces the new set.
    lighting = {&other, otherAmbient};
    for (s32 frame = 0; frame < 2; frame++) {
        light({0, 0, 0, 0}); // creatures are lit before the room's task has its turn, and after it
        EXPECT_EQ(red(0), 900);
        EXPECT_EQ(directions.m[0][0], -4096);
        EXPECT_EQ(red(1), 400);
        EXPECT_EQ(color.t[0], 1700);
        step();
    }
    // Lights and ambient colour go back one at a time. The place the cone had must drop to 0 and
    // not keep its 400.
    lighting.lights = &lights;
    light({0, 0, 0, 0});
    EXPECT_EQ(red(0), 2000);
    EXPECT_EQ(red(1), 0);
    lighting.ambientTable = ambient;
    light({0, 0, 0, 0});
    EXPECT_EQ(color.t[0], 500);
}

TEST_F(Lights, ACreatureFadesIntoItsColour) {
    WorldCoordPointLight lamp = {_at({0, 0, 1000, 0}, 3300, 3300, 3300), 3000, 6000};
    lights.pointLightCount = 1;
    lights.pointLights = &lamp;
    shine();
    Task task = {.bodyKind = TASK_BODY_MODEL, .extra = {.tmd = &model}};
    Enemy enemy = {.task = &task};
    const auto update = [&] {
        // The view's translation is the room's origin in the camera's space, 1000 from the lamp
        // and within its inner radius.
        const VECTOR place = {gGfxViewCoord.workm.t[0], gGfxViewCoord.workm.t[1], gGfxViewCoord.workm.t[2],
                              0};
        worldCoordUpdateActorColor(&enemy, &place, 0, 0);
        return red(0);
    };
    EXPECT_EQ(update(), 3300);
    worldCoordSetActorColorMode(&enemy, 2);
    EXPECT_EQ(update(), 3300);
    for (s32 i = 0; i < 7; i++) {
        update();
    }
    // The first update had 16 steps left and the seven after it 15 down to 9, so this one has 8:
    // half of 3300 and half black.
    EXPECT_NEAR(update(), 1650, 2);
    gSceneCombatState.actorControl = SCENE_COMBAT_ACTORS_PAUSED;
    EXPECT_EQ(update(), update());
    gSceneCombatState.actorControl = SCENE_COMBAT_ACTORS_RUNNING;
    worldCoordSetActorColorMode(&enemy, 1); // starts anew from black
    EXPECT_EQ(enemy.colorBlend, 16);
    EXPECT_EQ(update(), 0);
    // The update above used step 16, so fifteen of these finish the blend and the last shows the
    // pure mode.
    for (s32 i = 0; i < 16; i++) {
        update();
    }
    EXPECT_EQ(red(0), 4 * (16 * 3300 / 33));
    enemy.colorMode = 0x80;
    update();
    EXPECT_EQ(red(0), 512);
    EXPECT_EQ(update(), 3300) << "a flash lasts for one frame";
}

TEST_F(Lights, SoundsComeFromWhereTheyAreSeen) {
    gDisplayState.screenDistance = 500;
    SetGeomScreen(500);
    SetGeomOffset(0, 0);
    // At screen distance 500, x 1000 and z 5000 land 500 * 1000 / 5000 = 100 from the centre, a
    // pan of 10. 9000 to either side runs into the ends, -16 and 15. The place behind the camera
    // gives pan 0 and a negative depth.
    constexpr struct {
        VECTOR place;
        s32 pan, depth;
    } ROWS[] = {{{0, 0, 5000, 0}, 0, 17},
                {{1000, 0, 5000, 0}, 10, 17},
                {{-9000, 0, 5000, 0}, -16, 17},
                {{9000, 0, 5000, 0}, 15, 17},
                {{300, 0, -5000, 0}, 0, -22}};
    for (const auto& row : ROWS) {
        GfxCoord coord = {.workm = IDENTITY};
        coord.workm.t[0] = row.place.vx;
        coord.workm.t[2] = row.place.vz;
        EXPECT_EQ(worldCoordGetOriginAudioPan(&coord), row.pan);
        EXPECT_EQ(worldCoordGetOriginAudioDepth(&coord), row.depth);
    }
}

} // namespace
