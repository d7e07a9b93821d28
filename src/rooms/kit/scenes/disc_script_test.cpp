#include "rooms/kit/scenes/disc_script.h"

#include "port/assets/asset_records.h"

#include <algorithm>
#include <gtest/gtest.h>

/// Whether a disc has filled them or not: a script without an end runs into whatever lies behind it.
TEST(DiscScripts, AllHaveAnEnd) {
    s32 scripts = 0;
    for (const CyAssetBinding& row : cyAssetBindings()) {
        if (row.convert != &roomTableConvert<EvsCommand>) {
            continue;
        }
        const auto* const commands = static_cast<const EvsCommand*>(row.dst);
        EXPECT_TRUE(std::any_of(commands, commands + row.records, [](const EvsCommand& command) {
            return command.opcode == EVENT_SCRIPT_OPCODE_END;
        })) << row.key;
        scripts++;
    }
    EXPECT_GT(scripts, 0);
}
