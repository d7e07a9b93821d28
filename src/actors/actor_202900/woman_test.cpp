/*
 * Checks that the woman's glasses are drawn while she herself is hidden, and that her sound starts
 * once per pass of the opening clip. Both tests place her from her task table, start the room and
 * let two frames go by. The first then speaks to her through messages, while the second puts a
 * clip table of its own into her rig and counts the sounds.
 */
#include "actors/tower_scenes.h"
#include "shared/figures/figure_fixture.h"
#include "shared/figures/person_parts.h"
#include "shared/figures/walker.h"

#include <algorithm>

class CafeteriaWoman : public FigureTest {};

TEST_F(CafeteriaWoman, HasGlassesThatStay) {
    constexpr s32 OPENING = 1;
    placeCreature(gActor202900WomanTaskDescriptors);
    startRoom();
    step(2);
    show(0);
    EXPECT_FALSE(isSeen(creature()) || isPartSeen(PERSON_HEAD));
    step();
    EXPECT_FALSE(isSeen(creature()));
    EXPECT_TRUE(isPartSeen(PERSON_HEAD));

    EXPECT_EQ(play(3), 0) << "an empty clip";
    step(3);
    // Her table ends at 4, so 5 is refused, whereas the empty place 3 within it is accepted.
    EXPECT_EQ(play(5), -1);
    const AnimationPlayRequest blended = *scriptClip(OPENING);
    EXPECT_EQ(tell(ACTOR_MESSAGE_PLAY_ANIMATION, taskMessageWord(&blended)), 0);
    EXPECT_EQ(workOf<WalkerWork>(creature()).rig.playing, OPENING);
}

/// A pose of her clip is heard once, however long it lasts.
TEST_F(CafeteriaWoman, IsHeardOncePerPass) {
    constexpr s32 SOUND = 0x5104000D, OPENING = 1;
    placeCreature(gActor202900WomanTaskDescriptors);
    startRoom();
    step(2);
    AnimationRecord records[24] = {};
    for (AnimationRecord& record : records) {
        record = {0, 3, 4};
    }
    records[23] = {0, 0, 0x80}; // begins anew
    const u16 starts[19] = {};
    const u32 turns[] = {0};
    const AnimationSet clip = {records, starts, {nullptr, nullptr, nullptr, nullptr, turns}};
    const AnimationSet* const clips[] = {nullptr, &clip};
    workOf<WalkerWork>(creature()).rig.context.sets = const_cast<AnimationSet**>(clips);
    play(OPENING);
    s32 heard = 0;
    // One pass is 23 poses of 3 frames, 69 in all; two passes make 138 frames and two sounds.
    for (s32 frame = 0; frame != 23 * 3 * 2; frame++) {
        step();
        heard += static_cast<s32>(std::ranges::count(soundsStarted, SOUND));
    }
    EXPECT_EQ(heard, 2);
}
