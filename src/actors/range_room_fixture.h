// The test room made wide and empty, for the range.
#pragma once

#include "actors/range_fixture.h"
#include "gameplay/areas/room_fixture.h"
#include "gameplay/collision/collision_fixture.h"

class RangeRoom : public RoomTest {
protected:
    RangeRoom();
    ~RangeRoom() override;

    /// She stands still where she is put, and the creature does as it likes.
    void measure(const RangeRow& row);

private:
    void putHer(const RangeRow& row, size_t turn);

    MadeMesh mMesh;
    s16 mFaces[8];
    s16* mCells[1] = {mFaces};
    WorldCollisionRoomResources* mRoom;
    WorldCollisionRoomResources mBefore;
};
