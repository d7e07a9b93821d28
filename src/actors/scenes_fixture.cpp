/*
 * Gathers the scenes of all parts of the world into one table, and sets the story to where a scene
 * begins. The table is built at the first call and lives as long as the program, so references to
 * its rows stay good.
 */
#include "actors/scenes_fixture.h"

#include "actors/scene_rows_fixture.h"
#include "gameplay/items/item_inventory.h"
#include "main/memory/gameflags.h"
#include "shared/figures/figure.h"
#include "shared/figures/walker.h"
#include "shared/scene/heroine.h"

#include <algorithm>

const std::vector<SceneRow>& sceneRows() {
    static const std::vector<SceneRow> ROWS = [] {
        std::vector<SceneRow> all;
        for (const auto& part : {towerSceneRows(), townSceneRows(), shelterSceneRows(), islandSceneRows()}) {
            all.insert(all.end(), part.begin(), part.end());
        }
        return all;
    }();
    return ROWS;
}

const SceneRow& sceneNamed(const std::string& name) {
    // The name must be that of a row: a search that finds none has nothing to give back.
    return *std::ranges::find(sceneRows(), name, &SceneRow::name);
}

void scenePrepare(const SceneRow& scene) {
    std::ranges::fill(gGameFlagNibbleBanks, GameFlagNibbleBank{});
    sceneForEachRoom([](s32, AreaSavedState& room) { room = {}; });
    gMcSaveData[0].state.sceneEvent = 0;
    // Flags are set in the row's order after all were cleared, so a later entry for the same flag
    // wins.
    for (const auto& [flag, value] : scene.flags) {
        gameFlagSetNibble(flag, value);
    }
    gPlayerStatus.hp = gPlayerStatus.hpMax;
    if (scene.companion) {
        TestCompanion::join(scene.companion);
    }
}

s32 sceneClipOf(const Task* actor) {
    // An actor's kind is read from the handlers in its message table, since its work may be read
    // as a figure's or a walker's only when it is one.
    const auto answers = [actor](TaskMessageHandler handler) {
        const TaskMessageEntry* row = actor->msgTable;
        while (row && row->messageId != TASK_MESSAGE_TABLE_END && row->handler != handler) {
            row++;
        }
        return row && row->handler == handler;
    };
    return answers(onMessage<figurePlay>) ? workOf<FigureWork>(actor).rig.clip
           : answers(onMessage<walkerPlay>) || answers(onMessage<walkerPlaySuddenly>)
               ? workOf<WalkerWork>(actor).rig.clip
               : -1;
}
