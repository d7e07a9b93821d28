// How long a frame's animation takes: a tick of every slot of the models of a full room.
#include "gameplay/animation/animation.h"
#include "bench/stopwatch.h"
#include "main/tasks/session.h"

#include <cstdio>
#include <memory>

namespace {

constexpr s32 MODELS = 20;
constexpr s32 PARTS = 19;
constexpr s32 KEYS = 12;
constexpr s32 FRAMES = 240;
constexpr s32 RUNS = 50;

/// One track a part, each of key poses of its own; the last leads back to the first or is held.
struct Clip {
    AnimationRecord records[PARTS * (KEYS + 1)];
    u16 starts[PARTS];
    u32 rotations[PARTS * KEYS];
    s16 places[KEYS * 6];
    AnimationSet set;

    explicit Clip(bool isLoop) : set{.records = records, .trackStartIndices = starts} {
        // A fixed seed gives the same poses in each run, which keeps timings comparable.
        u32 random = 1;
        for (u32& rotation : rotations) {
            random = random * 1103515245 + 12345;
            rotation = random & 0x0FE3F87F;
        }
        for (s32 i = 0; i < KEYS * 6; i++) {
            places[i] = static_cast<s16>(i * 7);
        }
        set.poseBanks[1] = places;
        set.poseBanks[4] = rotations;
        for (s32 part = 0; part < PARTS; part++) {
            const s32 first = part * (KEYS + 1);
            starts[part] = static_cast<u16>(first);
            for (s32 key = 0; key < KEYS; key++) {
                // Part 0 takes its poses from bank 1, three further for each key. The others take
                // theirs from bank 4, twelve a part: key 3 of part 2 is pose 27.
                const s32 pose = part == 0 ? key * 3 : part * KEYS + key;
                records[first + key] = {static_cast<u16>(pose), 5, static_cast<u8>(part == 0 ? 1 : 4)};
            }
            // Names the part's first record; the last value decides whether the track loops back
            // to it or holds.
            records[first + KEYS] = {static_cast<u16>(first), 0, static_cast<u8>(isLoop ? 0x80 : 0xFF)};
        }
    }
};

struct Model {
    GfxCoord coords[PARTS];
    AnimationSlot slots[PARTS];
    u8 poses[PARTS][16];
    AnimationContext context;
};

enum Playing { MOVING, BLENDING, HELD };

void _measure(const char* name, Playing playing) {
    // Only the held case needs a clip that doesn't loop.
    const auto clip = std::make_unique<Clip>(playing != HELD);
    const auto models = std::make_unique<Model[]>(MODELS);
    AnimationSet* sets[] = {&clip->set};
    for (s32 i = 0; i < MODELS; i++) {
        Model& model = models[i];
        model.context = {sets, model.coords, model.poses, model.slots, PARTS};
        for (s32 part = 0; part < PARTS; part++) {
            animationResetSlot(&model.context, part, 0);
            // Three slightly different rates, so that the models drift apart and don't all change
            // keys in the same frame.
            model.slots[part].rate = static_cast<s8>(ANIMATION_RATE_ONE - i % 3);
        }
    }
    const auto frames = [&](s32 count) {
        for (; count > 0; count--) {
            for (s32 i = 0; i < MODELS; i++) {
                for (s32 part = 0; part < PARTS; part++) {
                    animationTickSlot(&models[i].context, part);
                }
            }
        }
    };
    // Runs 96 frames untimed first, so that the held clip has come to its end before the measuring
    // starts.
    frames(KEYS * 8);
    const double best = bestMilliseconds(RUNS, [&] {
        if (playing == BLENDING) {
            for (s32 i = 0; i < MODELS; i++) {
                for (s32 part = 0; part < PARTS; part++) {
                    // One frame longer than the timed stretch, so the blend isn't over before it
                    // ends. Each run begins the blend anew, and the time for that is measured with
                    // it.
                    animationSeekSlotWithBlend(&models[i].context, part, 0, 3, FRAMES + 1);
                }
            }
        }
        frames(FRAMES);
    });
    // Milliseconds for 240 frames become microseconds for one: a best run of 2.4 ms prints as
    // 10.0. That covers all 380 slots.
    std::printf("%-22s %.1f us a frame\n", name, best * 1e3 / FRAMES);
}

} // namespace

int main() {
    GameSession session = {};
    gGameSession = &session;
    std::printf("%d models of %d parts\n", MODELS, PARTS);
    _measure("playing", MOVING);
    _measure("leaving another clip", BLENDING);
    _measure("holding a last pose", HELD);
    return 0;
}
