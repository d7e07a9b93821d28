// The game's scenes, each a row: the tests play them watched and skipped, in their own rooms of our disc. A
// new scene is a row in the file of its part of the world: scene_rows_fixture.h names them.
#pragma once

#include "gameplay/areas/room_fixture.h"
#include "gameplay/areas/saved_slots.h"
#include "gameplay/heroine/companion_fixture.h"
#include "gameplay/scripts/cap_player.h"

#include <map>
#include <string>
#include <vector>

/// What a player would notice afterwards, each under a name of its own.
using SceneEnds = std::map<std::string, s32>;

struct SceneFlag {
    s32 flag, value;

    constexpr SceneFlag(s32 number, s32 set = 1) : flag(number), value(set) {}
};

constexpr s32 SCENE_ANYTHING = INT32_MIN;

struct SceneRow {
    const char* name;
    void (*start)() = nullptr; // null for a scene that begins when she comes in
    GameLocationKey room;
    CompanionType companion = COMPANION_NONE;
    std::vector<SceneFlag> flags = {}; // what has happened before
    SceneEnds expected = {};
    /// What is to be different for the one who skips, or doesn't count because the room is left.
    SceneEnds whenSkipped = {};
    /// Some can't be skipped: then one player takes her time, and the other presses on at once.
    bool canBeSkipped = true;
};

const std::vector<SceneRow>& sceneRows();
/// What the saved game keeps of each room; its number as "room" in SceneEnds.
template <typename Visit> void sceneForEachRoom(Visit visit) {
    constexpr s32 STAGES = 5, AREAS = 49;
    for (s32 stage = 1; stage <= STAGES; stage++) {
        for (s32 area = 1; area <= AREAS; area++) {
            if (AreaSavedState* const room = areaSavedSlot(static_cast<u32>(stage), static_cast<u32>(area))) {
                visit(stage * 100 + area, *room);
            }
        }
    }
}
/// For the test that needs it by itself.
const SceneRow& sceneNamed(const std::string& name);

/// The story stands where the scene begins.
void scenePrepare(const SceneRow& scene);
/// That of a figure or a walker; -1 for others.
s32 sceneClipOf(const Task* actor);
