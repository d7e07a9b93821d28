// What moves in the cafeteria by itself: small creatures that flee over the floor, and puffs that drift
// before one of its views. And the two things to take.
#include "gameplay/effects/effect_cells.h"
#include "gameplay/effects/room_effect_ids.h"
#include "gameplay/light/lights.h"
#include "gameplay/scenes/enemy.h"
#include "gameplay/sounds/placed_sound.h"
#include "gameplay/views/view.h"
#include "main/frame/display.h"
#include "main/memory/random.h"
#include "main/models/angles.h"
#include "main/models/gfx.h"
#include "main/sound/sound.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/on_message.h"
#include "main/tasks/session.h"
#include "main/tasks/task.h"
#include "rooms/kit/lights/room_effects.h"
#include "rooms/kit/things/placed_thing.h"
#include "stages/meridane/meridane_rooms.h"

// Runs what lives in the room apart from the story, and lights and shows the two things to take.
// At the start five creatures are spawned; each keeps its mode, heading and speed in its effect's
// work and ends once it is far enough east. Puffs come from an emitter that a message starts, and
// _arePuffsOn is what the message, the emitter and the puffs share: when it drops to 0, emitter
// and puffs end themselves. Journal and stim are separate tasks that set their model's flags and
// light again and again while they run.
#define THING(name) CY_MODEL_KEYED("model/meridane_cafeteria/_" #name, name, 1)
THING(gMeridaneCafeteriaWanderingCreatureModel);

namespace {

constexpr u8 VIEW_OF_PUFFS = 9;

// --- Puffs, as long as a scene wants them

s32 _arePuffsOn;

// Switching off only clears the flag. The emitter and the puffs read it at their next step and end
// themselves, so nothing has to be looked up here.
s32 _setPuffsOn(Task* task, s32 isOn) {
    _arePuffsOn = isOn;
    if (isOn) {
        effectSpawn(EffectRow::meridaneCafeteriaPuffEmitterTask, effectCoordOf(task), 0, nullptr);
    }
    return 0;
}
constexpr TaskMessageEntry _gMessages[] = {{CAP_ROOM_EFFECT_MESSAGE_3000, onMessage<_setPuffsOn>},
                                           {TASK_MESSAGE_TABLE_END, nullptr}};

/// Added to a puff's argument when the view is new: the puff is fully grown already.
constexpr s32 PUFF_IS_GROWN = 0x1000;

void _spawnPuff(GfxCoord* frame, bool isNewView) {
    constexpr s32 WEST = 560, WIDTH = 2620, HIGH = -300, STOREY = 400, SOUTH = 2816, DEEP = 1023;
    const s32 x = randomNext() % WIDTH + WEST, y = HIGH - STOREY * (randomNext() % 5);
    // The size is 384 to 639 and so stays below 0x1000, which leaves that bit free for
    // PUFF_IS_GROWN; the puff cuts it off again with 0xFFF.
    const s32 z = (randomNext() & DEEP) + SOUTH, size = (randomNext() & 0xFF) + 384;
    const SVECTOR at = shortVector(x, y, z);
    effectSpawn(EffectRow::meridaneCafeteriaPuffTask, frame, size | (isNewView ? PUFF_IS_GROWN : 0), &at);
}

// --- Small creatures

enum Wanderer : s32 { WANDERS_OFF, LURKS };
// Two separate cycles: a wanderer changes between MODE_TURNS and MODE_WALKS until MODE_LEAVES, a
// lurker between MODE_WAITS and MODE_DASHES. A lurker never reaches MODE_LEAVES, so it makes no
// sound.
enum WanderMode : s16 { MODE_TURNS, MODE_WALKS, MODE_WAITS, MODE_DASHES, MODE_LEAVES };

constexpr struct {
    SVECTOR at;
    Wanderer kind;
} _gWanderers[] = {{{544, -300, -1696, 0}, WANDERS_OFF},
                   {{1024, -300, -608, 0}, WANDERS_OFF},
                   {{880, -300, -2144, 0}, WANDERS_OFF},
                   {{3000, -2100, -2000, 0}, LURKS},
                   {{2850, -2100, -2304, 0}, LURKS}};

void _start(Task* task) {
    task->msgTable = _gMessages;
    gameSetTaskSlot(task, GAME_TASK_SLOT_ROOM_EFFECT);
    // The flag is static and would otherwise keep its value from an earlier visit.
    _arePuffsOn = 0;
    for (const auto& wanderer : _gWanderers) {
        effectSpawn(EFFECT_MERIDANE_CAFETERIA_WANDERING_CREATURE, effectCoordOf(task), s32{wanderer.kind},
                    &wanderer.at);
    }
}

/// Its own names for what an effect remembers.
struct Wandering {
    // References into the effect's work, so what is written here is still there in the next frame,
    // though the Wandering itself is made anew each time.
    s16 &mode, &age, &heading, &speed, &isHeard;

    explicit Wandering(EffectWork& work)
        : mode(work.index), age(work.age), heading(work.angle), speed(work.step), isHeard(work.period) {}
};

// Turns by -127 to +128, so it sways on the spot without a lasting direction.
void _turnAbout(Wandering& creature) {
    creature.heading = static_cast<s16>(creature.heading - (randomNext() & 0xFF) + 128);
}
// Turns 16 to 79 towards east without stopping there. From 30 above it, a turn of 70 ends 40
// below, and the next one comes back: the creature weaves about its course.
void _turnEast(Wandering& creature) {
    const s32 turn = (randomNext() & 63) + 16;
    creature.heading = static_cast<s16>(creature.heading + (creature.heading > FACING_EAST ? -turn : turn));
}

/// Turns and walks by turns, until it has had enough.
void _changeMind(Wandering& creature, WanderMode other) {
    constexpr s32 ONCE_IN = 30;
    constexpr s16 ENOUGH = 120;
    // Drawn even when age decides, so that each call uses up exactly one random number. Age wins
    // over the wish.
    const bool wants = randomNext() % ONCE_IN == 0;
    if (creature.age > ENOUGH) {
        creature.mode = MODE_LEAVES;
    } else if (wants) {
        creature.mode = other;
    }
}

void _flee(Wandering& creature, const GfxCoord& frame) {
    constexpr u8 VIEW = 7;
    constexpr s32 SOUND = 0x51040006;
    _turnEast(creature);
    creature.speed = 768;
    // Until this view is shown isHeard stays false, so a creature already fleeing can still be
    // heard when the view changes to it; after that it is silent.
    if (!creature.isHeard && viewGetMappedIndex() == VIEW) {
        worldCoordPlaySound(&frame, SOUND);
        creature.isHeard = true;
    }
}

/// Each random number is drawn only where it stands.
void _decide(Wandering& creature, const GfxCoord& frame) {
    constexpr s32 DASHES_ONCE_IN = 240;
    constexpr s16 SPEED = 512;
    // A new mode acts from the next frame on; this frame still moves with the speed set here.
    switch (creature.mode) {
    case MODE_TURNS:
        _turnAbout(creature);
        creature.speed = 0;
        _changeMind(creature, MODE_WALKS);
        break;
    case MODE_WALKS:
        if (randomNext() & 1) {
            _turnEast(creature);
        }
        creature.speed = SPEED;
        _changeMind(creature, MODE_TURNS);
        break;
    case MODE_WAITS:
        _turnAbout(creature);
        if (randomNext() % DASHES_ONCE_IN == 0) {
            creature.heading = FACING_EAST;
            creature.speed = SPEED;
            creature.mode = MODE_DASHES;
        }
        break;
    case MODE_DASHES:
        // One chance in eight each frame to stop. The heading isn't touched, so a dash runs
        // straight east.
        if (!(randomNext() & 7)) {
            creature.speed = 0;
            creature.mode = MODE_WAITS;
        }
        break;
    case MODE_LEAVES:
        _flee(creature, frame);
        break;
    }
}

void _walk(const Wandering& creature, GfxCoord& frame) {
    gfxRotMatrixY(&frame.coord, creature.heading, 1);
    for (s32 axis = 0; axis != 3; axis++) {
        // Column 2 is the creature's own forward axis, with 4096 for a length of one. Straight
        // along an axis, speed 512 gives 4096 * 512 / 65536 = 32 units a frame, and 768 gives 48.
        frame.coord.t[axis] += frame.coord.m[axis][2] * creature.speed / 65536;
    }
    frame.composeStamp = 0;
}

constexpr RoomEffects _gEffects = {.has = GOLEM_EFFECTS, .start = _start};

} // namespace

ROOM_EFFECTS(meridaneCafeteriaInitRoomEffectsTask, _gEffects);

void meridaneCafeteriaModelWanderTask(Task* task) {
    // The lurkers start at x 3000 and 2850, already beyond the wanderers' limit of 2816, so they
    // need one of their own.
    constexpr s32 FARTHEST[] = {2816, 3472}; // by Wanderer
    const s32 kind = task->spawnArg1.value ? LURKS : WANDERS_OFF;
    EffectWork& work = *effectWorkOf(task);
    const s16 control = gRoomEffectState->effectControl;
    // Paused effects return before the age is counted, so a pause doesn't bring a creature nearer
    // to leaving.
    if (control != ROOM_EFFECT_CONTROL_RUNNING) {
        if (control >= ROOM_EFFECT_CONTROL_CANCEL_MIN) {
            effectKillTask(&work, task);
        }
        return;
    }
    GfxCoord& frame = *effectCoordOf(task);
    actorRenderComposeCoord(&frame);
    Wandering creature(work);
    creature.age++;
    if (task->state == 0) {
        task->extra.tmd->flags &= static_cast<u16>(~TMD_HIDDEN);
        creature.mode = kind == LURKS ? MODE_WAITS : MODE_TURNS;
        creature.heading = kind == LURKS ? static_cast<s16>(randomNext() & 0xF00) : FACING_EAST;
        gfxRotMatrixY(&frame.coord, creature.heading, 0);
        task->state = 1;
        return;
    }
    _decide(creature, frame);
    _walk(creature, frame);
    if (frame.coord.t[0] > FARTHEST[kind]) {
        effectKillTask(&work, task);
    }
}

void meridaneCafeteriaPuffEmitterTask(Task* task) {
    constexpr s32 AT_ONCE = 40, STEADY = 2;
    EffectWork& work = *effectWorkOf(task);
    if (!_arePuffsOn) {
        effectKillTask(&work, task);
        return;
    }
    const u8 view = gGameSession->location.view;
    const bool isNewView = work.index != VIEW_OF_PUFFS;
    // Puffs end themselves when the view is left. On coming back 40 grown ones fill the picture at
    // once, then two a frame keep it filled; in other views none are made, but the view is still
    // remembered below.
    for (s32 i = view != VIEW_OF_PUFFS ? 0 : isNewView ? AT_ONCE : STEADY; i > 0; i--) {
        _spawnPuff(effectCoordOf(task), isNewView);
    }
    work.index = view;
}

void meridaneCafeteriaPuffTask(Task* task) {
    constexpr s32 NEAREST = 17, ITS_PLACE = 2817; // there it turns upwards
    constexpr EffectStrip PUFFS = {704, 0, 0, 48, 48, 10, 5};
    constexpr u16 PALETTE = 0x4380;
    constexpr s16 GROWN = 10, BRIGHTEST = 40;
    EffectWork& puff = *effectWorkOf(task);
    GfxCoord& frame = *effectCoordOf(task);
    if (!_arePuffsOn || gGameSession->location.view != VIEW_OF_PUFFS) {
        effectKillTask(&puff, task);
        return;
    }
    actorRenderComposeCoord(&frame);
    EffectPoint centre;
    // The least depth also keeps the division for the sprite's size away from zero. A puff that
    // fails this at its start is dropped; later it just isn't drawn and goes on ageing.
    const bool isAhead = effectProject(&frame, &centre) && centre.depth >= NEAREST;
    s16& cellFrames = puff.period;
    if (task->state == 0) {
        if (!isAhead) {
            effectKillTask(&puff, task);
            return;
        }
        puff.angle = static_cast<s16>(randomNext() & 0xFFF);
        puff.move.vy = static_cast<s16>((randomNext() & 15) + 4);
        puff.move.vz = static_cast<s16>(-4 - (randomNext() & 15));
        // Each cell of the strip stays for 3 to 6 frames, chosen once for each puff.
        cellFrames = static_cast<s16>((randomNext() & 3) + 3);
        puff.age = task->spawnArg1.value & PUFF_IS_GROWN ? GROWN : 0;
        task->state = 1;
    }
    if (isAhead) {
        // Brightens by 4 a frame: 36 at age 9, then 40 for good, so there is no jump. A grown puff
        // starts at age 10 and skips this.
        const u8 level = static_cast<u8>(puff.age < GROWN ? 4 * puff.age : BRIGHTEST);
        const u8 rgb[3] = {level, level, level};
        effectAddSprite(centre, (task->spawnArg1.value & 0xFFF) * PUFFS.width / centre.depth, puff.angle,
                        effectCell(PUFFS, puff.age / cellFrames, PALETTE, BLEND_ADD), rgb);
    }
    s32* const place = frame.coord.t;
    // First only z shrinks, by 4 to 19 a frame; once it is below 2817 only y grows, by 4 to 19.
    place[2] >= ITS_PLACE ? place[2] += puff.move.vz : place[1] += puff.move.vy;
    frame.composeStamp = 0;
    // Ending here also keeps the cell number above below PUFFS.count.
    if (++puff.age >= PUFFS.count * cellFrames) {
        effectKillTask(&puff, task);
    }
}

// --- The stim, and the journal. Light of their own falls on them.

THING(gMeridaneCafeteriaStimPickupModel);
THING(gMeridaneCafeteriaVessopJournalModel);

namespace {

constexpr MATRIX _colors(s32 background) {
    constexpr s16 HALF = 2048;
    return {.m = {{HALF, HALF, HALF}, {HALF, HALF, HALF}, {HALF, HALF, HALF}},
            .t = {background, background, background}};
}
MATRIX _gLight = {.m = {{128, 128, 128}, {-2048, -2048, -2048}, {-2048, -2048, -2048}},
                  .t = {2048, 2048, 2048}};
MATRIX _gJournalColors = _colors(2048), _gStimColors = _colors(4096);

// The model keeps the addresses, not copies, so the matrices have to be static.
void _light(Task* thing, MATRIX& colors) {
    thing->extra.tmd->lightMtx = &_gLight;
    thing->extra.tmd->colorMtx = &colors;
}

} // namespace

void meridaneCafeteriaVessopPickupTask(Task* task) {
    TmdObject& journal = *task->extra.tmd;
    if (isThingTaken(task)) {
        journal.flags |= TMD_HIDDEN;
    } else {
        _light(task, _gJournalColors);
        journal.flags = 0;
    }
    const u8 view = viewGetMappedIndex();
    // Shifts the journal in the drawing order by view, since the same place needs another depth in
    // each picture.
    journal.otOffset = view == 12 ? 7 : view == 24 ? 4 : -2;
}

void meridaneCafeteriaStimPickupTask(Task* task) {
    constexpr u16 NUMBER = 0xFF, LIES_FLAT = 10;
    if (!isViewIn(viewSet(VIEW_OF_PUFFS))) {
        task->extra.tmd->flags = TMD_HIDDEN;
        return;
    }
    // The low byte of the key tells the placements apart; number 10 is turned by 1024, a quarter
    // of the full 4096.
    if ((enemyOf(task)->placeKey & NUMBER) == LIES_FLAT) {
        gfxRotMatrixX(&effectCoordOf(task)->coord, 1024, 1);
    }
    _light(task, _gStimColors);
    if (isThingTaken(task)) {
        task->extra.tmd->flags &= static_cast<u16>(~TMD_FLAGGED);
        // Unlike the journal, which stays and hides, a taken stim ends its task, but only once its
        // view is shown.
        taskCallExit(task);
        return;
    }
    task->extra.tmd->flags = TMD_FLAGGED;
    task->extra.tmd->otOffset = 0;
    tmdAllocPrimitiveBuffer(task->extra.tmd);
}
