/*
 * Checks the crossfade by the sprites it links and the colours it uploads, and then where the
 * companion stands when the scene flag is clear and when it is set. The fixture puts the room task
 * into its slot. pieces() itself advances the game by one frame, so each call counts towards the
 * timing of the fade.
 */
#include "actors/actor_450200/observatory_backdrop.h"
#include "actors/park_scenes.h"
#include "gameplay/areas/room_fixture.h"
#include "gameplay/heroine/companion_fixture.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/saves/mcsave.h"
#include "vantic/libgpu.h"

namespace {

class Observatory : public RoomTest {
protected:
    Observatory() {
        useRoomTask([](Task* task) { gameSetTaskSlot(task, GAME_TASK_SLOT_ROOM); });
    }
    /// What of the backdrop is drawn in the next frame, the rearmost first.
    std::vector<const SPRT*> pieces() {
        constexpr s32 BACKDROP = 1022;
        step();
        std::vector<const SPRT*> found;
        for (const auto& [entry, prim] : drawn) {
            const SPRT* const sprite = reinterpret_cast<const SPRT*>(prim);
            // The texture page commands are linked at the same depth; the height keeps them out.
            if (entry == BACKDROP && sprite->h == DISPLAY_HEIGHT) {
                found.push_back(sprite);
            }
        }
        return found;
    }
    static u16 color(s16 line) {
        const RECT first = {7, line, 1, 1};
        u16 texel[2] = {};
        StoreImage(&first, texel);
        return texel[0];
    }
};

} // namespace

/// The first picture's colours go as those of the second come.
TEST_F(Observatory, AnotherPictureComesOutOfTheWindow) {
    constexpr s16 BEFORE = 247, AFTER = 248, BEFORE_FADED = 249, AFTER_FADED = 250;
    startRoom();
    step(2);
    const u16 red[2] = {24, 0}, blue[2] = {16 << 10, 0};
    const RECT before = {7, BEFORE, 1, 1}, after = {7, AFTER, 1, 1};
    LoadImage(&before, red);
    LoadImage(&after, blue);

    observatoryBackdropChange();
    step(2);
    EXPECT_EQ(pieces().size(), 4);
    step(14);
    // About half way through, 24 of red has fallen to about 12, and 16 of blue has risen to about
    // 8.
    EXPECT_NEAR(color(BEFORE_FADED) & 31, 12, 2);
    EXPECT_NEAR(color(AFTER_FADED) >> 10 & 31, 8, 2);
    step(20);
    const auto last = pieces();
    // Once the fade is over, only the two pieces of the second picture are left.
    ASSERT_EQ(last.size(), 2);
    s32 covered = 0;
    for (const SPRT* const piece : last) {
        covered += piece->w;
        EXPECT_EQ(piece->clut, GetClut(0, AFTER_FADED));
    }
    EXPECT_EQ(covered, DISPLAY_WIDTH);
    EXPECT_EQ(color(AFTER_FADED), 0x8000 | blue[0]);

    // Wanting view 8 makes the task kill itself, so nothing more of the backdrop is linked.
    gMcSaveData[0].state.location.view = 8;
    step();
    EXPECT_TRUE(pieces().empty()) << "the camera has turned away";
}

/// Once he has collapsed he sits there on every visit.
TEST_F(Observatory, DarroSitsThereFromThenOn) {
    for (const s32 hasCollapsed : {0, 1}) {
        gameFlagSetNibble(GAME_FLAG_OBSERVATORY_COMPANION_SCENE_SEEN, hasCollapsed);
        TestCompanion::join();
        startRoom();
        step(2);
        actor450200InitializeObservatoryCompanion();
        step(10);
        // 9750 is the X of HE_RESTS_HERE, where the entry script puts him; without the flag that
        // script is not started.
        EXPECT_EQ(TestCompanion::place().vx == 9750, hasCollapsed != 0);
    }
}
