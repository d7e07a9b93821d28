// Ten chasers leap onto the mesa, two at a time. With the last one the battle ends.
#include "rooms/mine_mesa/mine_mesa.h"

#include "actors/strangers.h"
#include "gameplay/areas/area.h"
#include "gameplay/areas/disc_list.h"
#include "gameplay/combat/combat.h"
#include "gameplay/heroine/companion.h"
#include "gameplay/scenes/enemy.h"
#include "gameplay/views/view.h"
#include "main/memory/random.h"
#include "main/models/gfx.h"
#include "main/models/model_object.h"
#include "main/models/model_textures.h"
#include "main/sound/stagemusic.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/messages.h"
#include "main/tasks/on_message.h"
#include "main/tasks/session.h"
#include "main/tasks/task_rows.h"
#include "shared/scene/room_child.h"
#include "stages/shelter/shelter_rooms.h"

#include <cstdio>
#include <iterator>

namespace {

using namespace mine_mesa;

constexpr s16 KILLS = 10;
constexpr s16 FRAMES_BETWEEN = 80;    // one less after the first of two
constexpr s32 LEAPS_IN = 3 << 16 | 2; // mode and variant, as a placement tells them
constexpr u16 SECOND_PLACEMENT = 0x1000;

s16 _gKillsLeft;
// The slots of the two that may be alive together. A slot is emptied by a counted death or when
// its chaser is no longer in the scene.
Enemy* _gChasers[2];
s16 _gPause; // goes on in the next fight

constexpr LeapPlace _gLeaps[] = {
    {2247, -7235, 0}, {1247, -6535, 256}, {19000, 4300, -800}, {18700, 5300, -1200}};

// Gives an index into _gLeaps, for a random number of 0 or more. View 2 never yields place 0: 8
// gives 8 % 3 + 1 = 3. Views 3 and 8 yield 2 or 3, view 4 yields 1 or 3, view 5 yields 0 or 1, and
// other views any of the four.
s32 _chooseLeap(s32 view, s32 random) {
    switch (view) {
    case 2:
        return random % 3 + 1;
    case 3:
    case 8:
        return 2 + (random & 1);
    case 4:
        return random & 1 ? 1 : 3;
    case 5:
        return random & 1;
    default:
        return random & 3;
    }
}

/// In one view the wave has a choice of its own, with a second random number.
const LeapPlace& _chooseLeapOfWave() {
    if (viewGetMappedIndex() != 4) {
        return mineMesaChooseLeap();
    }
    // Place 1 comes up for half of the draws, and 0 and 2 share the other half. Place 3, which
    // mineMesaChooseLeap can give in this view, never does.
    const s32 other = randomNext() & 1 ? 0 : 2;
    return _gLeaps[randomNext() & 1 ? 1 : other];
}

/// Its textures lie where those of the room's first creature do.
void _takeTextures(const Task* chaser) {
    constexpr s8 DEMO_WITH_NUMBERS = 10;
    // A copy, so that syncing the variant leaves the session's own location alone.
    GameLocationKey here = gGameSession->location;
    areaSyncLocationVariant(&here);
    const AreaVariant* const variant = areaGetVariant(&here);
    const auto [first, end] = discList(variant ? variant->placements : nullptr);
    if (first == end) {
        return;
    }
    tmdSetTextureOffsets(chaser->extra.tmd, first->texturePageOffset, first->clutRowOffset);
    if (gMcSaveData[0].state.demoScene == DEMO_WITH_NUMBERS) {
        std::printf("tpage=%x, clut=%x, eno=%x\n", first->texturePageOffset, first->clutRowOffset,
                    first->entryId);
    }
}

void _spawn(s32 slot, s16 pause) {
    Enemy* const enemy = enemySpawnFromTable(&gActor00100DesertChaserTaskDesc, 0, LEAPS_IN, nullptr);
    if (!enemy) {
        return; // the next frame tries again
    }
    _gChasers[slot] = enemy;
    enemy->workType = ENEMY_WORK_PLACED;
    // Both chasers are spawned with the same arguments. The extra bit tells the second one's key
    // from the first's.
    enemy->placeKey |= slot ? SECOND_PLACEMENT : 0;
    const LeapPlace& point = _chooseLeapOfWave();
    GfxCoord& root = *modelObjectFrameOf(enemy->task);
    placeAt(root.coord, point.x, 0, point.z);
    gfxRotMatrixY(&root.coord, point.yaw, 1);
    root.composeStamp = 0;
    _takeTextures(enemy->task);
    _gPause = pause;
}

/// Something else than a death may have taken it away. It doesn't count then.
bool _isInScene(const Enemy* enemy) {
    const Task* const scene = gameGetTaskSlot(GAME_TASK_SLOT_SCENE);
    const Task* const first = scene ? scene->firstChild : nullptr;
    // The siblings form a ring, so the walk stops where it would meet the first child again. Only
    // addresses are compared, so the enemy passed in is never read and may be null or already
    // gone.
    for (const Task* child = first; child;
         child = child->nextSibling == first ? nullptr : child->nextSibling) {
        if (enemyOf(child) == enemy) {
            return true;
        }
    }
    return false;
}

// --- The task

void _fillSlots() {
    // Slots whose chaser has left the scene are emptied first, without lowering _gKillsLeft, so a
    // replacement comes for it.
    Enemy*(&enemies)[2] = _gChasers;
    for (Enemy*& enemy : enemies) {
        enemy = _isInScene(enemy) ? enemy : nullptr;
    }
    // With one kill left, a chaser still in a slot is the tenth, and no other may join it. This
    // keeps the total at ten.
    const bool isLast = _gKillsLeft == 1;
    if (isLast && (enemies[0] || enemies[1])) {
        return;
    }
    // At most one spawn per call. The pause it sets keeps _waveTask from calling again until it
    // has run out.
    if (!enemies[0]) {
        _spawn(0, FRAMES_BETWEEN - 1);
    } else if (!enemies[1]) {
        _spawn(1, FRAMES_BETWEEN);
    }
}

s32 _countDeath(s32 slot) {
    if (slot < 0 || slot >= static_cast<s32>(std::size(_gChasers))) {
        return 1;
    }
    // Other events of a living chaser don't count. Emptying the slot keeps a second message about
    // the same death from counting twice.
    if (Enemy*& enemy = _gChasers[slot]; enemy && enemy->hp <= 0) {
        enemy = nullptr;
        _gKillsLeft--;
    }
    return 1;
}

constexpr TaskMessageEntry _gMessages[] = {
    {ROOM_MESSAGE_ACTOR_EVENT, onMessage<_countDeath>},
    {TASK_MESSAGE_TABLE_END, nullptr},
};

enum WaveState : s32 { WAVE_BEGINS, WAVE_SPAWNS, WAVE_IS_OVER, WAVE_ENDS };

void _waveTask(Task* task) {
    switch (task->state) {
    case WAVE_BEGINS:
        _gKillsLeft = KILLS;
        _gChasers[0] = _gChasers[1] = nullptr;
        task->msgTable = _gMessages;
        task->state = WAVE_SPAWNS;
        break;
    case WAVE_SPAWNS:
        // The pause is looked at before the kills, so after a quick last kill the wave ends only
        // when the pause has run out.
        if (_gPause > 0) {
            _gPause--;
        } else if (_gKillsLeft == 0) {
            task->state = WAVE_IS_OVER;
        } else {
            _fillSlots();
        }
        break;
    case WAVE_IS_OVER:
        gMcSaveData[0].state.companionType = COMPANION_NONE;
        // Set to 1 first, so that the release brings it to 0 and finishes the battle, however many
        // references were held.
        gSceneCombatState.battleRefs = 1;
        sceneReleaseBattleRef(nullptr, 0);
        gStageCountdownMusicEntry = 1;
        task->state = WAVE_ENDS;
        break;
    case WAVE_ENDS:
        taskKill(task);
        break;
    }
}
TaskDesc _gWaveTaskDesc = taskRow(TASK_PRIORITY_CONTROLLER, _waveTask);

} // namespace

const LeapPlace& mineMesaChooseLeap() {
    return _gLeaps[_chooseLeap(viewGetMappedIndex(), randomNext())];
}

Task* mine_mesa::enemyWave() {
    return roomChild(_waveTask);
}

// A second task would share the kill count and the slots with the first and reset them in
// WAVE_BEGINS, so a call during a running wave does nothing.
void mine_mesa::startEnemyWave() {
    if (!enemyWave()) {
        roomChildSpawn(_gWaveTaskDesc, 0, 0);
    }
}
