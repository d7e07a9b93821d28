// Twists a creature's parts after a hit.
#include "shared/hits/twist.h"

#include "main/memory/random.h"
#include "shared/kit/creature.h"
#include "shared/kit/joints.h"
#include "vantic/libgte.h"

#include <cstdlib>

namespace {

// Keeps a turn of two angles that start() or startNod() sets at random and step() applies to the
// given parts, then brings closer to 0 until isOn() is false.
constexpr s16 FADES_BY = 32;

s16 _eitherWay(s32 bits) {
    // Sizes run from 64 to 191. The lowest bit also picks the sign, so 5 gives 69 and 4 gives -68,
    // but never 0.
    const s32 size = 64 + (bits & 127);
    return static_cast<s16>(bits & 1 ? size : -size);
}

s16 _faded(s16 angle) {
    // Stops at 0 instead of swinging past it: 191 is gone after six frames, 31 being the last
    // angle before 0.
    return static_cast<s16>(std::abs(angle) <= FADES_BY ? 0
                            : angle > 0                 ? angle - FADES_BY
                                                        : angle + FADES_BY);
}

} // namespace

void HitTwist::start() {
    const s32 random = randomNext();
    angles = {_eitherWay(random & 0xFF), _eitherWay(random >> 8), 0, 0};
}

void HitTwist::startNod() {
    angles = {static_cast<s16>(256 + 32 * (randomNext() & 3)), 0, 0, 0};
}

void HitTwist::step(const Task* task, std::initializer_list<u8> parts) {
    if (!isOn()) {
        return;
    }
    MATRIX turn;
    RotMatrix(&angles, &turn);
    for (const u8 number : parts) {
        GfxCoord& part = partOf(task, number);
        MATRIX turned;
        MulMatrix0(&part.coord, &turn, &turned);
        setTurn(part, turned);
    }
    angles.vx = _faded(angles.vx);
    angles.vy = _faded(angles.vy);
}
