// A battle in which the heroine casts her powers, for tests and pictures.
#pragma once

#include "gameplay/areas/room_fixture.h"
#include "gameplay/hud/hud_state.h"

/// In a room that has begun: a fight with the display over it, which conducts her casts.
void startPowerBattle(HudState& hud);
/// The power's first frame is the second one from now; it isn't charged before.
void releasePower(s32 index, s32 level);

class PowerTest : public RoomTest {
protected:
    ~PowerTest() override;
    /// Starts the room and such a fight. She stands there and is seen.
    void startBattle(s32 x = ROOM_MIDDLE_X, s32 z = ROOM_MIDDLE_Z, s32 yaw = 0);

private:
    HudState mHud;
};
