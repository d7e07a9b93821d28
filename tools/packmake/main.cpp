// packmake SEEN PACK [--plain] [--span START END] [--movie X Y WIDTH HEIGHT]... [--spoil FAULT]: makes a
// background pack of the pictures that a run with CY2_DUMP_BACKGROUNDS=SEEN came by. Columns and places are
// those of native pixels.
#include "packmake/pack_maker.h"

#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <string_view>

namespace {

// Takes one option with its values and leaves `at` behind them. False for an unknown option, too
// few values or values out of range, and the plan may then be half changed.
bool _readOption(std::span<char*> arguments, size_t& at, PackPlan& plan) {
    const std::string_view option = arguments[at++];
    // Asked after `at` has moved past the option, so it counts the values only.
    const auto hasMore = [&](size_t count) { return arguments.size() - at >= count; };
    const auto number = [&] { return std::atoi(arguments[at++]); };
    if (option == "--plain") {
        plan.form = PackForm::PLAIN;
    } else if (option == "--span" && hasMore(2)) {
        // One statement each, because number() moves `at` and the start must be read first.
        plan.spanStart = number();
        plan.spanEnd = number();
        constexpr s32 TILE = 16;
        // The span has to hold the whole screen, with up to 96 pixels more on either side, in
        // whole tiles: -48 to 368 is 26 columns.
        return plan.spanStart >= -96 && plan.spanStart <= 0 && plan.spanEnd >= 320 && plan.spanEnd <= 416 &&
               plan.spanStart % TILE == 0 && plan.spanEnd % TILE == 0;
    } else if (option == "--movie" && hasMore(4)) {
        PackMovie& movie = plan.movies.emplace_back();
        for (s32* const value : {&movie.x, &movie.y, &movie.width, &movie.height}) {
            *value = number();
        }
        // The movie must lie within the screen but may begin between tiles. An x of 300 with a
        // width of 32 ends at 332 and is refused.
        return movie.x >= 0 && movie.y >= 0 && movie.width > 0 && movie.height > 0 &&
               movie.x + movie.width <= 320 && movie.y + movie.height <= 240;
    } else if (option == "--spoil" && hasMore(1)) {
        const auto names = packFaultNames();
        const auto fault = std::ranges::find(names, std::string_view(arguments[at++]), &PackFaultName::name);
        // An unknown name is refused, so main() prints the names there are.
        plan.fault = fault == names.end() ? PackFault::NONE : fault->fault;
        return fault != names.end();
    } else {
        return false;
    }
    return true;
}

} // namespace

int main(int argc, char** argv) {
    const std::span arguments(argv, static_cast<size_t>(argc));
    PackPlan plan = {.form = PackForm::RELEASE};
    bool isUnderstood = argc >= 3;
    // Options start behind SEEN and PACK; the first one not understood ends the loop.
    for (size_t at = 3; isUnderstood && at < arguments.size();) {
        isUnderstood = _readOption(arguments, at, plan);
    }
    if (!isUnderstood) {
        std::fprintf(stderr, "usage: packmake SEEN PACK [--plain] [--span START END] "
                             "[--movie X Y WIDTH HEIGHT]... [--spoil FAULT]\nfaults:");
        for (const PackFaultName& fault : packFaultNames()) {
            std::fprintf(stderr, " %s", fault.name);
        }
        std::fprintf(stderr, "\n");
        return 1;
    }
    const std::vector<SeenPicture> seen = packReadSeen(argv[1]);
    // With no pictures, packMake() isn't called and no folder is made.
    if (seen.empty() || !packMake(seen, argv[2], plan)) {
        std::fprintf(stderr, seen.empty() ? "[packmake] no pictures in %s\n" : "[packmake] can't write %s\n",
                     seen.empty() ? argv[1] : argv[2]);
        return 1;
    }
    std::printf("%s: %zu pictures\n", argv[2], seen.size());
    return 0;
}
