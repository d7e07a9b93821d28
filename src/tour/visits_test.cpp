// Every room is entered and left again and again, and is then as it was at first. The rooms are those that
// the stages' tables name: a new one needs no line here.
#include "gameplay/areas/area.h"
#include "gameplay/areas/area_tables.h"
#include "gameplay/areas/disc_list.h"
#include "gameplay/areas/stage_records.h"
#include "gameplay/collision/collision.h"
#include "gameplay/effects/effect.h"
#include "main/frame/display.h"
#include "main/memory/random.h"
#include "main/sound/sndscript.h"
#include "main/tasks/session.h"
#include "main/tasks/task_fixture.h"
#include "port/assets/locations.h"
#include "tour/player_fixture.h"
#include "vantic/libgpu.h"

#include <algorithm>
#include <filesystem>
#include <iterator>
#include <limits>
#include <malloc.h>
#include <map>
#include <string>
#include <vector>

namespace {

/// A leak shows after some twenty of them.
constexpr s32 VISITS = 40;
/// In which the creatures do something.
constexpr s32 FRAMES = 25;
/// Until the sparks of her last shots are gone: they fly a little differently each time.
constexpr s32 SPARK_FRAMES = 10;
/// Less than this a visit is what the heap keeps at hand, and how its blocks happen to be split.
constexpr s64 LEAKED_BYTES = 50;

/// What a room takes, each under a name of its own.
using Takings = std::map<std::string, s64>;

template <typename Node> s64 _length(const Node* node) {
    s64 length = 0;
    for (; node; node = node->next) {
        length++;
    }
    return length;
}

/// All of the video memory but for the two pictures that are shown in turn.
s64 _textures() {
    constexpr RECT TEXTURES = {320, 0, 704, 512};
    std::vector<u16> texels(size_t{704} * 512);
    StoreImage(&TEXTURES, texels.data());
    DrawSync(0);
    u64 sum = 0;
    for (const u16 texel : texels) {
        sum = sum * 31 + texel;
    }
    return static_cast<s64>(sum);
}

Takings _takings() {
    return {
        {"tasks", tasksRunning()},
        {"effects", gRoomEffectState->effectCount},
        {"player's bodies", _length(gWorldCollisionPlayerBodyListHead)},
        {"player's attacks", _length(gWorldCollisionPlayerAttackListHead)},
        {"enemies' bodies", _length(gWorldCollisionEnemyBodyListHead)},
        {"enemies' attacks", _length(gWorldCollisionEnemyAttackListHead)},
        {"props", _length(gWorldCollisionPropListHead)},
        {"bodies of list 6", _length(gWorldCollisionBodyList6Head)},
        {"bodies for the grid", _length(gWorldCollisionGridOnlyListHead)},
        {"blasts", _length(gWorldCollisionBlastListHead)},
        {"actions", _length(gWorldCollisionActionTriggerListHead)},
        {"view boundaries", _length(gWorldCollisionViewBoundaryListHead)},
        {"occluders", _length(gWorldCollisionOccluderListHead)},
        {"sounds",
         std::ranges::count_if(_gSndScriptInstances,
                               [](const SndScript& script) { return script.state != SND_SCRIPT_FREE; })},
        {"textures", _textures()},
        {"open files", std::distance(std::filesystem::directory_iterator("/proc/self/fd"), {})},
    };
}

s64 _usedBytes() {
    const struct mallinfo2 heap = mallinfo2();
    return static_cast<s64>(heap.uordblks + heap.hblkhd);
}

std::vector<GameLocationKey> _rooms() {
    std::vector<GameLocationKey> rooms;
    const CyLocationTables& tables = *cyLocationGameTables();
    for (u8 stage = 1; stage <= LOCATION_STAGES; stage++) {
        DirectionWarpEntry** const warps = gDirectionAreaWarpEntriesByStage[stage - 1];
        for (u8 area = 1; warps && area <= tables.areaCounts[stage - 1]; area++) {
            if (warps[area - 1] && isWalkedIn(stage, area)) {
                rooms.push_back(
                    {.view = 1, .roomState = 1, .area = area, .stage = stage, .warp = 1, .variant = 1});
            }
        }
    }
    return rooms;
}

/// As somebody comes in.
struct Way {
    GameLocationKey to;
    Takings first = {};
    s64 usedBytes = 0; // after the last visit
};

/// What she takes along from room to room, as it was when this was made.
class Baggage {
public:
    void restore() const {
        gMcSaveData[0] = mSave;
        gPlayerStatus = mStatus;
        gGameFlagNibbleBanks[0] = mFlags;
        gGameFlagMeridaneBanks[0] = mMeridane;
        gGameFlagSaltreachBanks[0] = mSaltreach;
        gGameFlagSaltreachNightBanks[0] = mSaltreachNight;
        gGameFlagMineShelterBanks[0] = mMineShelter;
        gGameFlagVerdanceBanks[0] = mVerdance;
    }

private:
    McSaveData mSave = gMcSaveData[0];
    PlayerStatus mStatus = gPlayerStatus;
    GameFlagNibbleBank mFlags = gGameFlagNibbleBanks[0];
    GameFlagMeridaneBank mMeridane = gGameFlagMeridaneBanks[0];
    GameFlagSaltreachBank mSaltreach = gGameFlagSaltreachBanks[0];
    GameFlagSaltreachNightBank mSaltreachNight = gGameFlagSaltreachNightBanks[0];
    GameFlagMineShelterBank mMineShelter = gGameFlagMineShelterBanks[0];
    GameFlagVerdanceBank mVerdance = gGameFlagVerdanceBanks[0];
};

class Visits : public PlayerTest, public testing::WithParamInterface<GameLocationKey> {
protected:
    /// In each variant, room state and by each entry at least once.
    static std::vector<Way> ways(GameLocationKey room) {
        CyLocationReport found;
        EXPECT_EQ(cyLocationCheck(cyLocationGameTables(), room.stage, room.area, 1, 1, &found),
                  LOCATION_VALID);
        const AreaRecord* const record = stageAreaRecord(room.stage, room.area);
        const u32 variants = record ? discArrayCount(record->variants, sizeof(AreaVariant)) : 0;
        EXPECT_LT(variants, 256u) << "nobody tells the size of its variants: CY_LOCATION_TABLE()";
        constexpr u32 MANY = 10; // a room may do something in a variant in which nobody is there
        const u32 lastVariant = std::clamp(variants, MANY, 256u) - 1;
        std::vector<Way> ways(std::max({lastVariant, found.roomStates, found.warps}));
        for (u32 i = 0; i != ways.size(); i++) {
            room.variant = static_cast<u8>(1 + i % lastVariant);
            room.roomState = static_cast<u8>(1 + i % found.roomStates);
            room.warp = static_cast<u8>(1 + i % found.warps);
            ways[i].to = room;
        }
        return ways;
    }

    /// False in a room that the game leaves by itself.
    bool visit(Way& way, const Baggage& baggage) {
        SCOPED_TRACE("variant " + std::to_string(way.to.variant) + ", entry " + std::to_string(way.to.warp));
        constexpr u32 SEED = 0x12345678; // everybody does the same each time
        gRandomLcgState = SEED;
        baggage.restore();
        if (!arrive(way.to)) {
            return false;
        }
        gRandomLcgState = SEED;      // the last room has drawn some, too
        gDisplayState.animFrame = 0; // by which some creatures look round
        hold(PAD_UP | PAD_CIRCLE, FRAMES);
        hold(PAD_SQUARE, FRAMES);
        hold(PAD_SQUARE | PAD_R1, FRAMES);
        hold(0, SPARK_FRAMES); // cloaked golems copy the picture to the video memory
        EXPECT_TRUE(pressUntil(PAD_CROSS, [] { return !gDisplayState.displayOwner; }))
            << "a panel stays open";
        const Takings now = _takings();
        if (way.first.empty()) {
            way.first = now;
        }
        EXPECT_EQ(now, way.first);
        return true;
    }
};

} // namespace

TEST_P(Visits, LeaveTheRoomAsItWas) {
    startProgramWithBothDiscs();
    newGame();
    std::vector<Way> all = ways(GetParam());
    constexpr size_t FIRST_ROUNDS = 2;   // in which some things are made that stay, also by this test
    constexpr size_t COUNTED_ROUNDS = 3; // what is made once, late, is in one of them alone
    const size_t rounds = std::max(VISITS / all.size(), FIRST_ROUNDS + 1 + COUNTED_ROUNDS);
    const Baggage baggage;
    Way before = all.back(); // what the last room does until it is gone has its share in the next one
    if (!visit(before, baggage)) {
        return;
    }
    // From each visit to the next one by the same way all ways are gone once. A leak grows every time; what
    // is made once, now or later, doesn't.
    s64 leastGrowth = std::numeric_limits<s64>::max();
    for (size_t round = 0; round != rounds && !HasFailure(); round++) {
        for (Way& way : all) {
            visit(way, baggage);
            const s64 usedBytes = _usedBytes();
            if (round > FIRST_ROUNDS) {
                leastGrowth = std::min(leastGrowth, usedBytes - way.usedBytes);
            }
            way.usedBytes = usedBytes;
        }
        for (Way& way : all) {
            if (round < FIRST_ROUNDS) {
                way.first = {}; // the pictures of whoever stood here before stay in the video memory
            }
        }
    }
    if (!HasFailure()) {
        EXPECT_LT(leastGrowth, LEAKED_BYTES * static_cast<s64>(all.size())) << "in each round of all ways";
    }
}

INSTANTIATE_TEST_SUITE_P(Rooms, Visits, testing::ValuesIn(_rooms()), [](const auto& room) {
    return "Stage" + std::to_string(room.param.stage) + "Area" + std::to_string(room.param.area);
});
