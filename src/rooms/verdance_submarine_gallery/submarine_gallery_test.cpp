#include "rooms/verdance_submarine_gallery/submarine_gallery.h"

#include "gameplay/combat/combat.h"
#include "main/memory/places.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/session.h"
#include "rooms/kit/room_rules_fixture.h"
#include "stages/verdance/rooms.h"

namespace {

class SubmarineGallery : public RoomRulesTest {
protected:
    SubmarineGallery() : RoomRulesTest(verdanceSubmarineGalleryMessageTask) {
        gGameSession->location = {
            .view = 4, .area = area::VerdanceSubmarineGallery, .stage = STAGE_VERDANCE, .variant = 1};
    }
    ~SubmarineGallery() override { gVerdanceSubmarineGallerySeaDiverAwaitingArrival = 0; }
};

/// What she says tells how far the fight is.
TEST_F(SubmarineGallery, SheSaysWhatTheDiverDoes) {
    constexpr s32 POOL = 2, GLASS = 3;
    const struct {
        s32 command;
        s16 isAwaited;
        u8 variant;
        bool isBattle;
        const char* caption;
    } ROWS[] = {
        {POOL, 1, 1, true, "Caption 2"},   {POOL, 0, 1, true, "Caption 4"},
        {GLASS, 1, 1, false, "Caption 6"}, {GLASS, 1, 1, true, "Caption 3"},
        {GLASS, 0, 4, false, "Caption 5"},
    };
    for (const auto& row : ROWS) {
        SCOPED_TRACE(row.caption);
        gVerdanceSubmarineGallerySeaDiverAwaitingArrival = row.isAwaited;
        gGameSession->location.variant = row.variant;
        gSceneCombatState.signals.parts.battlePhase =
            row.isBattle ? SCENE_COMBAT_BATTLE_ENGAGED : SCENE_COMBAT_BATTLE_IDLE;
        tell(ROOM_MESSAGE_COMMAND, row.command);
        EXPECT_EQ(read(), row.caption);
        press(PAD_CROSS);
        step(4);
    }
}

} // namespace
