// How long our own disc's pictures take: the first views of some rooms, each with its light.
#include "bench/stopwatch.h"
#include "discmake/content/rooms/kit/room_plan.h"

#include <algorithm>
#include <cstdint>
#include <cstdio>
#include <span>

int main() {
    constexpr size_t ROOMS = 8, VIEWS = 2;
    const std::vector<RoomPlan>& rooms = roomPlans();
    for (size_t i = 0; i != ROOMS; i++) {
        const RoomPlan& room = rooms[i * writtenPlans() / ROOMS];
        const Scene scene = roomScene(planInState(room, 1));
        u64 sum = 0;                 // tells whether the pictures are still the same
        scene.isOpen({}, {1, 1, 1}); // it is prepared when somebody looks
        const double start = processorMilliseconds();
        for (const PlanView& view : std::span(room.views).first(std::min(VIEWS, room.views.size()))) {
            const ViewCamera camera = roomCamera(view);
            for (const u16 pixel :
                 scene.photograph({camera.transform, static_cast<s32>(camera.screenDistance)})) {
                sum = sum * 31 + pixel;
            }
        }
        std::printf("%-40s %7.1f ms, sum %016jx\n", room.module.c_str(), processorMilliseconds() - start,
                    static_cast<uintmax_t>(sum));
    }
}
