// The ivory stalker: it lives in the mine's secret passage, mostly under the ceiling, and one sees through
// it. What it shares with others stands in shared/creatures/stalker.
#pragma once

#include "main/memory/stages.h"
#include "shared/creatures/stalker/glass_cloak.h"
#include "shared/creatures/stalker/hunter.h"

namespace actor_405800 {

using namespace stalker;

/// Its own, beside Clip
enum IvoryClip : s16 { CLIP_BITES = 33, CLIP_ENDS_BITE };

/// The only place in which it lives: a passage along x.
struct Ground {
    Stage stage;
    u8 area;
    s16 ceilingY;
    s32 ceilingEnds; // beyond this x it stays on the floor,
    s32 farEnd;      // and from here on she is safe: it goes back
    VECTOR3 back;
    struct {
        VECTOR3 at;
        s16 yaw;
    } arrivals[2]; // when she has come in by the first way, and by another
};
extern const Ground SECRET_PASSAGE;

struct Work : Hunter {
    const Ground* ground;
    GlassCloak cloak;
    CreatureBody<8> bulk; // larger than what can be hit: walls stop it
};

void spawn(Enemy* enemy, Task* task, const Ground& ground);
template <const Ground& GROUND>
constexpr EnemyTaskFunc TASK_FUNCS[HUNTER_TASKS] = {
    [](Enemy* enemy, Task* task) { spawn(enemy, task, GROUND); }, hunterLive, hunterDie, hunterStayGone};

} // namespace actor_405800
