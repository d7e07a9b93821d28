// The combat items: when each reaches the creatures, and how it is broken off.
#include "gameplay/areas/room_fixture.h"
#include "gameplay/combat/attachment_state.h"
#include "gameplay/combat/combat.h"
#include "gameplay/effects/effect.h"

#include <algorithm>

namespace {

// The frame in which each item asks for its hit, and the one in which its effect is gone.
constexpr struct ItemRow {
    s32 effect;
    u32 sound;
    s32 releaseFrame, lastFrame; // from its first one
} ROWS[] = {
    {EffectRow::flareEffectTask, 0xE03D0001, 31, 63},
    {EffectRow::pepperSprayEffectTask, 0xE03E0001, 8, 36},
    {EffectRow::combatLightEffectTask, 0xE03F0001, 1, 9},
};

// The room's own effects are counted before the item is spawned; it has ended when the count is
// back at that number.
class CombatItems : public RoomTest {
protected:
    // The state is global, so a request or phase left over would reach the next test.
    ~CombatItems() override { gAttachmentState = {}; }

    /// Up to its first frame, without the display that would serve its requests.
    void use(s32 effect) {
        startRoom();
        step();
        player()->extra.tmd->flags = 0;
        mEffects = gRoomEffectState->effectCount;
        effectSpawn(effect, &player()->extra.tmd->coords[12], 0, nullptr);
        step();
    }
    static bool has(const std::vector<s32>& sounds, u32 sound) {
        return std::find(sounds.begin(), sounds.end(), static_cast<s32>(sound)) != sounds.end();
    }

    s32 mEffects = 0;
};

} // namespace

TEST_F(CombatItems, ReachTheCreaturesOnceAndEnd) {
    for (const ItemRow& row : ROWS) {
        use(row.effect);
        EXPECT_TRUE(has(soundsStarted, row.sound)) << row.effect;
        std::vector<s32> released;
        // The step inside use was frame 1, so a request already made there, as by the combat
        // light, is found before the first step here.
        s32 frame = 1;
        for (; gRoomEffectState->effectCount > mEffects && frame < 100; frame++) {
            if (gAttachmentState.flags & ATTACHMENT_FLAG_APPLY_EFFECTS) {
                // Cleared in place of the display. Otherwise one request would be listed in every
                // later frame, and a second one couldn't be told from it.
                gAttachmentState.flags = 0;
                released.push_back(frame);
            }
            step();
        }
        EXPECT_EQ(released, std::vector{row.releaseFrame}) << row.effect;
        // The count goes up after each step, so it names the frame in which the effect vanished,
        // or 100 if it never did.
        EXPECT_EQ(frame, row.lastFrame) << row.effect;
    }
}

TEST_F(CombatItems, EndWithTheirSoundWhenTheNextIsChosen) {
    for (const ItemRow& row : ROWS) {
        use(row.effect);
        gSceneCombatState.actorControl = SCENE_COMBAT_ACTORS_PAUSED; // the wheel
        step();
        EXPECT_TRUE(has(soundsStopped, row.sound)) << row.effect;
        EXPECT_EQ(gRoomEffectState->effectCount, mEffects) << row.effect;
        // Back to running before the next item is used, which would otherwise be cut off at its
        // start.
        gSceneCombatState.actorControl = SCENE_COMBAT_ACTORS_RUNNING;
    }
}
