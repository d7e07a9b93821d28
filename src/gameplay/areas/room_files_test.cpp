// Our disc has every file that a room's start can ask for, in each of the room's variants.
#include "gameplay/areas/area.h"
#include "gameplay/areas/disc_list.h"
#include "gameplay/areas/stage_records.h"
#include "main/disc/file_feed.h"
#include "main/flow/room_hooks.h"
#include "main/tasks/session.h"
#include "port/assets/locations.h"
#include "tour/player_fixture.h"

#include <map>
#include <string>

namespace {

/// By its number in the common archive.
struct Wanted {
    FsFileLoadKey key;
    std::string by; // the first who asks
};

class RoomFiles : public PlayerTest {
protected:
    /// Those of the place where the session is.
    void listFiles(const std::string& by) {
        FileFeed feed = {};
        areaListFiles(feed);
        for (s32 i = 0; i != feed.count; i++) {
            const FsFileLoadKey& key = feed.files[i].key;
            wanted.try_emplace(key.fileGroup * 10000 + key.fileIdHundreds * 100 + key.fileIndex,
                               Wanted{key, by});
        }
    }

    std::map<s32, Wanted> wanted;
};

TEST_F(RoomFiles, AreAllOnOurDisc) {
    for (u8 stage = 1; stage <= LOCATION_STAGES; stage++) {
        for (u8 area = 1; area <= cyLocationGameTables()->areaCounts[stage - 1]; area++) {
            const AreaRecord* const record = stageAreaRecord(stage, area);
            const u32 variants = record ? discArrayCount(record->variants, sizeof(AreaVariant)) : 0;
            for (u32 variant = 1; variant < variants; variant++) {
                gGameSession->location = {.view = 1, .roomState = 1, .area = area, .stage = stage, .warp = 1};
                areaSetPlacementVariant(&gGameSession->location, static_cast<s32>(variant), 1);
                listFiles("stage " + std::to_string(stage) + ", area " + std::to_string(area) + ", variant " +
                          std::to_string(variant));
            }
        }
    }
    for (const auto& [number, file] : wanted) {
        EXPECT_TRUE(load(file.key, {.loadMode = FS_LOAD_SEEK})) << "file " << number << ", for " << file.by;
    }
}

} // namespace
