/*
 * Each turn queues a copy of a strip one pixel high onto the line below it, inside the buffer
 * being drawn, and moves down as its age grows. The place, width, pace and lifetime are drawn at
 * age 0 and kept in fields of the effect's record.
 */
#include "rooms/kit/particles/streaks.h"

#include "gameplay/effects/effect.h"
#include "gameplay/views/view.h"
#include "main/frame/display.h"
#include "main/frame/ordering_tables.h"
#include "main/memory/random.h"

void streakRun(Task* task, const StreakKind& kind) {
    constexpr s32 BOTTOM = 239, SECOND_BUFFER = 272;
    EffectWork& streak = *effectWorkOf(task);
    s16 &x = streak.move.vx, &top = streak.move.vy, &width = streak.move.vz;
    s16 &lifetime = streak.scale, &framesALine = streak.period;
    // Checked first, so a streak of another view neither starts nor draws.
    if (viewGetMappedIndex() != task->spawnArg1.value) {
        effectKillTask(&streak, task);
        return;
    }
    if (streak.age == 0) {
        const StreakPlace place = kind.start();
        x = place.x;
        top = place.y;
        lifetime = static_cast<s16>(30 + randomNext() % 90);
        width = static_cast<s16>(16 + (randomNext() & 63));
        framesALine = static_cast<s16>(1 + (randomNext() & 3));
    }
    const s32 line = streak.age / framesALine + top;
    if (line >= BOTTOM) {
        effectKillTask(&streak, task);
        return;
    }
    // The second buffer starts 272 lines down in video memory.
    const s32 lineOfBuffer = line + SECOND_BUFFER * gDisplayState.drawBuffer;
    const RECT strip = {x, static_cast<s16>(lineOfBuffer), width, 1};
    DR_MOVE* const smear = allocPrim<DR_MOVE>();
    SetDrawMove(smear, &strip, x, lineOfBuffer + 1);
    addPrim(otEntry(kind.entryOf(line)), smear);
    if (++streak.age > lifetime) {
        effectKillTask(&streak, task);
    }
}
