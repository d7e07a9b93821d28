/*
 * Measures a creature in its own room. begin() must come first: it starts the game there and waits
 * until she may walk. measure() then runs frame by frame, puts her on a new post whenever the
 * watch is over, and lets the watch judge once the frames are used up.
 */
#include "actors/range_visit_fixture.h"

#include "gameplay/scenes/scene.h"
#include "gameplay/scripts/script.h"
#include "main/tasks/message_ids.h"
#include "shared/kit/creature.h"
#include "shared/kit/joints.h"
#include "shared/scene/heroine.h"

RangeVisit::RangeVisit() {
    mayBeUnseen = true;
}

void RangeVisit::begin(const GameLocationKey& start) {
    startProgramWithBothDiscs();
    beginGame(start);
    EXPECT_TRUE(goOnUntil(mayWalk));
}

void RangeVisit::putHer(const RangePost& post, const Task* creature) {
    GfxCoord above = {.coord = unturnedAt(post.x, post.below, post.z), .parent = &gGfxViewCoord}, floor;
    actorRenderComposeCoord(&above);
    if (worldCollisionProjectGroundCoord(&above, &floor) != 1) {
        return;
    }
    const VECTOR3 from = {place()[0], place()[1], place()[2]}, to = placeOf(floor.coord);
    const s32 yaw = yawTo(floor, placeOf(rootOf(creature).coord));
    const ActorTransform there = {{to.vx, to.vy, to.vz, 0}, {0, static_cast<s16>(yaw), 0, 0}};
    tellHeroine(GAME_ACTOR_MESSAGE_PLACE, &there);
    worldCollisionFollowAcrossViews(from, to);
}

void RangeVisit::measure(const RangeVisitRow& row) {
    constexpr s32 AIM_FRAMES = 20;
    const auto find = [&row] { return row.creature ? row.creature() : sceneFindPlacedActor(0); };
    RangeWatch watch(row.grabs, AIM_FRAMES);
    size_t turn = 0;
    for (s32 frame = 0; frame != row.frames; frame++) {
        Task* const creature = find();
        if (creature && (frame == 0 || watch.isOver())) {
            // Posts are taken in a ring: with two of them, turns 0, 1 and 2 use posts 0, 1 and 0.
            // Without postBy the list must hold at least one.
            putHer(row.postBy ? row.postBy(turn) : row.posts[turn % row.posts.size()], creature);
            turn++;
            watch.sheWasMoved();
        }
        if (creature && row.tell) {
            row.tell(creature);
        }
        RangeWatch::heal();
        // Cross is down in odd frames and up in even ones, so a script that holds her gets fresh
        // presses.
        hold(actor().mode == GAME_ACTOR_MODE_SCRIPTED && frame & 1 ? PAD_CROSS : 0);
        watch.look(find());
    }
    watch.judge(row.name, row.excuses);
}
