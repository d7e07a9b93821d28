// Conducts a battle in waves. Each slot has a task of its own, a child of the battle's, which spawns the
// slot's creatures, calls them out and waits for their end.
#include "shared/creatures/waves/waves.h"

#include "actors/beasts.h"
#include "actors/strangers.h"
#include "gameplay/scripts/script.h"
#include "main/models/model_textures.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/messages.h"
#include "main/tasks/on_message.h"
#include "main/tasks/session.h"
#include "main/tasks/task.h"
#include "shared/creatures/waves/encounter_spots.h"
#include "shared/kit/creature.h"
#include "shared/kit/others.h"

#include <algorithm>

namespace {

enum SlotStatus : u8 { SLOT_IS_EMPTY, SLOT_LIVES, SLOT_IS_DONE };
// Kept in the session and not in the battle's task, so a battle that is over stays over when its
// row is spawned again.
enum SpawnPhase : s16 { PHASE_NOT_BEGUN, PHASE_FIGHTS, PHASE_OVER };

struct Battle {
    const Waves* waves;
    // It only grows, so a slot is filled at most once.
    size_t nextSlot;
    s16 frames;
    u16 creatures; // so far
    bool isStopped;
    SlotStatus slots[WAVE_SLOTS_MAX];
};

// --- The creatures of a slot

constexpr u16 COMMAND_LEAVE = 5;

struct Guests {
    TaskDesc* table;
    s32 row; // of those who wait unseen
    s32 spawnArg;
    s8 texturePage, paletteRow; // where the room has their textures
    u16 key;                    // of their commands
    s16 comeAfter[2];           // frames; 0 for nobody
};
struct Wave {
    KeptCreature guests[2];
    s32 frames;
};

// What a case leaves out is 0. So a mad chaser and a slouch have no second time in `comeAfter`,
// and one guest is spawned; the sucklercephs come at 2 and at 2 + 61 = 63 frames.
Guests _guestsOf(const Waves& waves, WaveGuests who) {
    constexpr s16 SOON = 2, LATER = 61;
    switch (who) {
    case WAVE_MAD_CHASER:
        return {.table = waves.madChasers,
                .row = 1,
                .paletteRow = 2,
                .key = 0x2C00,
                .comeAfter = {waves.madChaserFrames}};
    case WAVE_SLOUCH:
        return {.table = gActor207000SlouchTaskDescs,
                .row = 2,
                .texturePage = 2,
                .paletteRow = 4,
                .key = 0x2A00,
                .comeAfter = {LATER}};
    default:
        return {.table = gActor207000SucklercephTaskDescs,
                .row = 1,
                .spawnArg = 1,
                .texturePage = 3,
                .paletteRow = 5,
                .key = 0x2E00,
                .comeAfter = {SOON, SOON + LATER}};
    }
}

/// When there is no memory for any of them, the slot stays empty, and the battle open.
void _spawnGuests(Task* task, Battle& battle, SlotStatus& slot, const Guests& kind) {
    Wave* const wave = enemyAllocWork<Wave>(nullptr, task);
    if (!wave) {
        // The task's state is still 0 here, so it tries again in the next frame.
        return;
    }
    for (s32 i = 0; i != 2 && kind.comeAfter[i]; i++) {
        if (Enemy* const guest = enemySpawnFromTable(kind.table, kind.row, kind.spawnArg, nullptr)) {
            // The creature's number goes in the top four bits: number 1 gives 0x1000 and 3 gives
            // 0x3000. The cast keeps 16 bits, so number 16 gives 0 again.
            guest->placeKey = static_cast<u16>(battle.creatures++ << 12);
            tmdSetTextureOffsets(guest->task->extra.tmd, kind.texturePage, kind.paletteRow);
            // Kept in this form because the creature can die and be freed while the slot still
            // waits; `creatureIfAlive` is asked before each use.
            wave->guests[i] = creatureKeep(guest);
            slot = SLOT_LIVES;
        }
    }
    if (slot == SLOT_LIVES) {
        task->state = 1;
    } else {
        taskKill(task);
    }
}

void _tell(const Enemy* guest, const Guests& kind, u16 command) {
    // The order lives on the stack, so what it points to holds only while the message is
    // dispatched.
    const ActorCommand order = {.context = {.key = kind.key}, .command = command};
    taskMessageDispatch(guest->task, ACTOR_COMMAND_MESSAGE_APPLY, taskMessageWord(&order), 0);
}

void _callOut(const Wave& wave, const Guests& kind, u16 command) {
    for (s32 i = 0; i != 2; i++) {
        Enemy* const guest = creatureIfAlive(wave.guests[i]);
        // Equal and not greater, so each is called once. `frames` has been counted up before, so
        // it is at least 1 and a time of 0 never matches.
        if (guest && wave.frames == kind.comeAfter[i]) {
            guest->workType = ENEMY_WORK_PLACED;
            _tell(guest, kind, command);
        }
    }
}

/// False once it is dead, gone or sent away. Its memory may then be another's.
bool _fightsOn(const KeptCreature& kept, const Waves& waves, const Guests& kind) {
    const Enemy* const guest = creatureIfAlive(kept);
    if (!guest || guest->hp <= 0) {
        return false;
    }
    // While a scene stops them, one that was just called out hasn't come yet, and would wait for ever.
    if (waves.isLeftBehind && gSceneCombatState.actorControl == SCENE_COMBAT_ACTORS_RUNNING &&
        waves.isLeftBehind(placeOf(rootOf(guest->task).coord))) {
        _tell(guest, kind, COMMAND_LEAVE);
        return false;
    }
    return true;
}

void _slotTask(Task* task) {
    // Works only as a child of the battle: `_fillSlot` hangs it there right after spawning it,
    // before it first runs.
    Battle& battle = workOf<Battle>(task->parent);
    const Waves& waves = *battle.waves;
    // The high half is the slot's number, the low half the command with its spot, as `_fillSlot`
    // packed them.
    const s32 number = task->spawnArg1.halves.high;
    const Guests kind = _guestsOf(waves, waves.slots[static_cast<size_t>(number)].guests);
    if (task->state == 0) {
        _spawnGuests(task, battle, battle.slots[number], kind);
        return;
    }
    Wave& wave = workOf<Wave>(task);
    // Nobody's end is looked at before the last one has been called. With sucklercephs that is
    // frame 63, so even if the first dies at frame 10 its slot stays taken until frame 64.
    if (++wave.frames <= std::max(kind.comeAfter[0], kind.comeAfter[1])) {
        _callOut(wave, kind, static_cast<u16>(task->spawnArg1.halves.low));
        return;
    }
    bool isOver = true;
    for (KeptCreature& guest : wave.guests) {
        // One that is out of the fight is forgotten at once, so it isn't told to leave again in
        // each frame while the other one fights on.
        guest = _fightsOn(guest, waves, kind) ? guest : KeptCreature{};
        isOver &= !guest.enemy;
    }
    if (isOver) {
        // The mark is in the battle's memory and outlives this task; the battle counts these marks
        // to find its end.
        battle.slots[number] = SLOT_IS_DONE;
        taskKill(task);
    }
}
/// After the creatures: a slot that is filled now counts as living in the battle's next frame.
TaskDesc _gSlotTaskDesc = taskRow(TASK_PRIORITY_CREATURE + 1, _slotTask);

// --- The battle

constexpr size_t AT_ONCE = 3;

/// Each slot draws for its spot, also one for nobody.
void _fillSlot(Task* task, Battle& battle) {
    const size_t number = battle.nextSlot++;
    const WaveSlot& slot = battle.waves->slots[number];
    // Without a chooser 0 is added, and the spot in the command's own high byte stands.
    const s32 spot = battle.waves->chooseSpot ? battle.waves->chooseSpot() : 0;
    if (slot.guests == WAVE_NOBODY) {
        return;
    }
    // Slot 2 with command 1 and spot 13 gives 0x20D01: 2 in the high half, 0x0D01 in the low one,
    // from whose high byte the creature takes the spot.
    const s32 order = static_cast<s32>(number << 16) | (slot.command + (spot << 8));
    if (Task* const wave = taskSpawnFromTable(&_gSlotTaskDesc, 0, order, 0)) {
        taskReparent(task, wave);
    }
}

s32 _obey(Task* task, const ActorCommand& request) {
    constexpr u16 COMMAND_STOP = 4;
    // Once set it stays set, whatever commands follow.
    workOf<Battle>(task).isStopped |= request.command == COMMAND_STOP;
    return 0;
}
constexpr TaskMessageEntry _gMessages[] = {
    {ACTOR_COMMAND_MESSAGE_APPLY, onMessage<_obey>},
    {TASK_MESSAGE_TABLE_END, nullptr},
};

enum BattleState : s32 { BATTLE_BEGINS, BATTLE_OPENS, BATTLE_ARMS, BATTLE_RUNS };

// With `phase` 1 it needs phase 0 begun and phase 1 not over. One that was left while it fought
// begins anew from its first slot. If there is no memory the state doesn't change, and it tries
// again in the next frame.
void _begin(Task* task, const Waves& waves) {
    const s16* const phases = gGameSession->spawnPhase;
    const bool isTooEarly = waves.phase > 0 && phases[waves.phase - 1] == PHASE_NOT_BEGUN;
    if (phases[waves.phase] == PHASE_OVER || isTooEarly) {
        taskKill(task);
    } else if (Battle* const battle = enemyAllocWork<Battle>(nullptr, task)) {
        battle->waves = &waves;
        task->msgTable = _gMessages;
        task->state = BATTLE_OPENS;
    }
}

void _arm(Task* task, Battle& battle) {
    constexpr s16 FRAMES = 15;
    // The first three slots are already filled and counting while this waits, so a sucklerceph
    // comes out at 2 frames, before the battle counts as engaged.
    if (++battle.frames == FRAMES) {
        sceneAcquireBattleRef(0);
        gGameSession->spawnPhase[battle.waves->phase] = PHASE_FIGHTS;
        sceneEngageBattle();
        task->state = BATTLE_RUNS;
    }
}

/// The killed let go of the battle only after this, and so she is paid.
void _run(Task* task, Battle& battle) {
    constexpr s32 TOO_LATE = 60; // frames, until the room burns
    // The array has room for 17; the ones beyond this battle's own slots would never be done, and
    // it would never end.
    const std::span<const SlotStatus> slots(battle.slots, battle.waves->slots.size());
    if (battle.isStopped) {
        return;
    }
    // At most one slot a frame. Its task marks it as living before this counts again, so there are
    // never more than three.
    if (std::ranges::count(slots, SLOT_LIVES) < static_cast<s32>(AT_ONCE) && battle.nextSlot < slots.size() &&
        gGameSession->sceneClock > TOO_LATE) {
        _fillSlot(task, battle);
    }
    // Empty slots don't count as done, so this can't be true before the last slot has been filled
    // and fought out.
    if (std::ranges::count(slots, SLOT_IS_DONE) == std::ssize(slots)) {
        sceneReleaseBattleRefAndClearRewards(task, 0);
        gGameSession->spawnPhase[battle.waves->phase] = PHASE_OVER;
        taskKill(task);
    }
}

} // namespace

// While a scene holds the actors the battle neither fills, arms nor ends. The slots' tasks don't
// pass through here and count their frames on.
void wavesConduct(Task* task, const Waves& waves) {
    if (gSceneCombatState.actorControl != SCENE_COMBAT_ACTORS_RUNNING) {
        return;
    }
    // Handled apart, since there is no `Battle` to work on until `_begin` has made one.
    if (task->state == BATTLE_BEGINS) {
        _begin(task, waves);
        return;
    }
    Battle& battle = workOf<Battle>(task);
    switch (task->state) {
    case BATTLE_OPENS:
        // It goes by the slots drawn and not by those living, so a slot for nobody takes one of
        // the three places here. A battle with fewer than three slots opens with what it has.
        while (battle.nextSlot < std::min(AT_ONCE, waves.slots.size())) {
            _fillSlot(task, battle);
        }
        task->state = BATTLE_ARMS;
        break;
    case BATTLE_ARMS:
        _arm(task, battle);
        break;
    default:
        _run(task, battle);
    }
}

AreaResource gWaveResources[4] = {
    {.entryId = WAVE_ENTRY_MAD_CHASERS,
     .fileNumber = 424,
     .fileGroupIndex = 2,
     .taskIndex = 1,
     .taskTable = gActor342400MadChaserTaskDescs},
    {.entryId = WAVE_ENTRY_SLOUCHES,
     .fileNumber = 70,
     .fileGroupIndex = 1,
     .taskIndex = 2,
     .taskTable = gActor207000SlouchTaskDescs},
    {.entryId = WAVE_ENTRY_SUCKLERCEPHS,
     .fileNumber = 71,
     .fileGroupIndex = 1,
     .taskIndex = 1,
     .taskTable = gActor207000SucklercephTaskDescs},
    {.entryId = AREA_ENTRY_END},
};
