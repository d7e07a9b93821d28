/*
 * Holds what room 6 shares by day and by night: its telephone call, its lamp and its reflections.
 * The telephone function fills the one call record according to chapter and stage and hands it to
 * roomCall. That record outlives the call, so whatever is not written again keeps its last value.
 * The mirror and the floor are registered once for each stage.
 */
#include "rooms/saltreach_motel_room_6/motel_room_6.h"

#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/tasks/session.h"
#include "rooms/kit/lights/room_effects.h"
#include "rooms/kit/reflections/reflection_places.h"
#include "rooms/kit/services/call.h"
#include "stages/saltreach/saltreach_areas.h"

namespace {

RoomCutsceneRec _gCall = {.view = 12,
                          .capSlot = ROOM_CALL_OF_THE_STORY,
                          .startSound = 0x521E0008,
                          .endSound = 0x521E000B,
                          .afterSceneSound = 0x521E000A,
                          .sceneSound = 0x521E0009};

constexpr SVECTOR _gLampPoint[] = {{550, -850, 5170, 0}};
constexpr GlowRow _gLamp[] = {
    {.views = viewSet(3, 4), .shape = GLOW_DIAMOND, .scale = 144, .pulse = 96},
    {.view = 12, .shape = GLOW_PULSING_DISC, .scale = 128, .pulse = 96},
};

constexpr MirrorPlace _gMirrors[] = {
    {.views = viewSet(1, 8), .normal = {-4096, 0, 0, 0}, .point = {2616, 0, 0, 0}, .mix = REFLECTION_ALONE}};
constexpr RoomReflections _gReflections = {.mirrors = _gMirrors,
                                           .floor = {.drop = 105, .mix = REFLECTION_ALONE}};
ROOM_REFLECTIONS(STAGE_SALTREACH, area::SaltreachMotelRoom6, _gReflections);
ROOM_REFLECTIONS(STAGE_SALTREACH_NIGHT, area::SaltreachMotelRoom6, _gReflections);

} // namespace

void motel_room_6::telephone() {
    const s32 chapter = gameFlagGetNibble(GAME_FLAG_STORY_CHAPTER);
    const bool isDay = gGameSession->location.stage == STAGE_SALTREACH;
    RoomCutsceneRec& call = _gCall;
    s32 followUp = 0;
    // Chapter 3 takes file 1, with follow-up 4 by day and 2 by night. Chapters 4 to 6 take file 2
    // and follow-up 2 in both stages. From 7 on the follow-up stays 0.
    if (chapter < 4) {
        call.capFile = 1;
        call.capTPageX = isDay ? 960 : 896;
        followUp = isDay ? 4 : 2;
    } else if (chapter < 7) {
        call.capFile = 2;
        call.capTPageX = 960;
        followUp = 2;
    } // later the texts stay those of the last call
    roomCall(call, followUp);
}

constexpr RoomEffects motel_room_6::EFFECTS = {.glows = _gLamp, .points = _gLampPoint};
