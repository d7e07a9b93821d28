/*
 * Puts one boss into a test room and checks how he changes phase, keeps to his scenes, goes down,
 * turns and ends his attacks. A small room task counts the actor events it is sent, which is how
 * the tests see what he has reported. The fixture starts the room, lets three frames pass and then
 * clears that count. From there the tests kill parts, send messages or write his state directly,
 * step on and look at the result.
 */
#include "actors/actor_503500/torso.h"

#include "actors/actor_503500/parts_fixture.h"
#include "actors/bosses.h"
#include "gameplay/areas/room.h"
#include "main/tasks/on_message.h"
#include "shared/kit/creature_messages.h"

#include <algorithm>
#include <cstdlib>
#include <iterator>
#include <string>
#include <vector>

namespace {

using namespace actor_503500;

s32 _gEvents; // that the room has heard

s32 _hear() {
    _gEvents++;
    return 0;
}
constexpr auto _gMessages = messageTable({{ROOM_MESSAGE_ACTOR_EVENT, onMessage<_hear>}});
void _roomTask(Task* task) {
    task->msgTable = _gMessages;
    gameSetTaskSlot(task, GAME_TASK_SLOT_ROOM);
}

class OskvarsTorso : public RoomTest {
protected:
    OskvarsTorso() {
        placeCreature(gActor503500EnemyTaskDescs, {.x = 8000, .y = 1000, .z = 7000});
        useRoomTask(_roomTask);
        begin();
    }
    // Tests call it again to start afresh after parts were lost. The count is cleared after the
    // three frames, so that nothing heard during the start is taken for a result.
    void begin() {
        startRoom();
        step(3);
        _gEvents = 0;
        torso()->attackDelay = 1000;
    }
    static void lose(Slot slot) {
        // A slot may be empty, and then nothing happens. The part goes by the end of its task,
        // without a hit.
        if (const Enemy* const part = torso()->parts[slot]) {
            taskKill(part->task);
        }
    }
    static void tell(u16 number) {
        const ActorCommand command = {.context = {}, .command = number};
        taskMessageDispatch(torsoTask(), ACTOR_COMMAND_MESSAGE_APPLY, taskMessageWord(&command), 0);
    }
    static void place(const ActorTransform& place) {
        taskMessageDispatch(torsoTask(), ACTOR_MESSAGE_PLACE, taskMessageWord(&place), 0);
    }
    /// She is at this bearing now.
    static void face(s32 bearing) {
        GfxCoord& root = rootOf(torsoTask());
        // With her at yaw 3000 and a bearing of 2000 he is turned to 1000. His own yaw gets the
        // same number, so that it agrees with the root.
        faceYaw(root, yawTo(root, playerActorPlace()) - bearing);
        torso()->yaw = static_cast<s16>(yawTo(root, playerActorPlace()) - bearing);
    }
};

/// Whatever he has lost, his scene comes once.
TEST_F(OskvarsTorso, ChangesHisPhaseOnceHeHasLostEnough) {
    const struct {
        std::vector<Slot> lost;
        bool isEnough;
    } cases[] = {
        {{SLOT_PINK_FLASH_EMITTER}, false}, // the yellow one is still to come
        {{SLOT_PINK_FLASH_EMITTER, SLOT_YELLOW_FLASH_EMITTER}, true},
        {{SLOT_PINK_FLASH_EMITTER, SLOT_SMALL_ORB_EMITTER}, true},
        {{SLOT_SMALL_ORB_EMITTER, SLOT_REAR_PART, SLOT_LARGE_CHAIN_LEFT, SLOT_LARGE_CHAIN_RIGHT}, false},
        {{SLOT_CHAIN_BASE_RIGHT}, true},
        {{SLOT_CHAIN_BASE_LEFT}, true},
        {{SLOT_ARM_RIGHT}, true},
        {{SLOT_ARM_LEFT}, true},
        {{SLOT_LARGE_ORB_EMITTER_RIGHT}, false},
        {{SLOT_LARGE_ORB_EMITTER_RIGHT, SLOT_LARGE_ORB_EMITTER_LEFT}, true},
    };
    for (const auto& [lost, isEnough] : cases) {
        SCOPED_TRACE("the first one is " + std::to_string(lost[0]) + ", of " + std::to_string(lost.size()));
        begin();
        // This part isn't there at the start, so it has to be spawned before it can be lost.
        if (std::ranges::count(lost, SLOT_YELLOW_FLASH_EMITTER)) {
            ASSERT_TRUE(spawnPart(SLOT_YELLOW_FLASH_EMITTER));
            step();
        }
        std::ranges::for_each(lost, lose);
        // While she is in scripted mode the scene has to wait; it may come once she is back to
        // normal.
        actor().mode = GAME_ACTOR_MODE_SCRIPTED;
        step(10);
        EXPECT_EQ(_gEvents, 0) << "she can't take part in it now";
        actor().mode = GAME_ACTOR_MODE_NORMAL;
        step(60);
        // The bool counts as 0 or 1, so a second event fails the test just as a missing one does.
        EXPECT_EQ(_gEvents, isEnough);
    }
}

/// He strikes out of where he stood, not out of where the scene had put him.
TEST_F(OskvarsTorso, IsBackWhereHeStoodAfterHisScene) {
    const VECTOR3 before = placeOf(rootOf(torsoTask()).coord);
    tell(TORSO_COMMAND_CHANGES_PHASE);
    place({{7300, 500, 7600, 0}, {0, 1536, 0, 0}});
    step(200);
    EXPECT_EQ(placeOf(rootOf(torsoTask()).coord).vx, 7300);
    tell(TORSO_COMMAND_IS_BACK);
    step(3);
    EXPECT_LT(distanceBetween(placeOf(rootOf(torsoTask()).coord), before), 20);
    EXPECT_GE(framesUntil(500, [] { return torso()->state == IDLES; }), 200);
    step(240);
    EXPECT_EQ(shownEffects(), 0);
}

/// A part that dies, or a stun, can't take him out of them.
TEST_F(OskvarsTorso, EndsHisScenesOnlyWhenHeIsTold) {
    for (const TorsoState bound : {CHANGES_PHASE, COLLAPSES, IS_BEATEN}) {
        torso()->enter(bound, true);
        tellPartLost();
        enemyOf(torsoTask())->reactionFlags |= ENEMY_REACTION_BUILDUP;
        step(2);
        EXPECT_EQ(torso()->state, bound);
    }
    tell(TORSO_COMMAND_FIGHTS);
    EXPECT_EQ(torso()->state, IDLES);
    // The same message works now, which shows that it was the scenes that held it off before.
    tellPartLost();
    EXPECT_EQ(torso()->state, LOST_A_PART);
}

/// The next boss gets what his parts have left.
TEST_F(OskvarsTorso, TellsTheRoomOfHisDefeat) {
    s32 left = 0;
    for (s32 slot = SLOT_BODY + 1; slot != SLOTS; slot++) {
        left += torso()->parts[slot] ? torso()->parts[slot]->hp : 0;
    }
    // Without this a sum of 0 could match further down and prove nothing.
    ASSERT_GT(left, 7000);
    torso()->enter(IS_HELD, true);
    step();
    setBodyOn(torso()->body.body, true);
    enemyOf(torsoTask())->hp = 1;
    // The hit is written straight into his first contact, for the next step to read; with 1 hit
    // point left it is his last.
    torso()->body.contacts[0].flags |= WORLD_COLLISION_CONTACT_USED;
    torso()->body.contacts[0].key = attackThat(DAMAGE_PLAYER_REACTION_STAGGER);
    step();
    EXPECT_TRUE(isDefeated());
    step(2);
    EXPECT_EQ(gGameSession->bossPartsHpSum, left);
    step(25);
    // 27 frames after the hit the room has heard nothing, and 30 later exactly one event.
    EXPECT_EQ(_gEvents, 0);
    step(30);
    EXPECT_EQ(_gEvents, 1);
}

/// With what hung on him he loses his balance.
TEST_F(OskvarsTorso, TurnsSlowerWithoutHisLimbs) {
    const auto fastestTurn = [this] {
        s32 fastest = 0;
        // 2000 is just short of half a turn of 4096, so he has far to go and time to reach his top
        // speed.
        face(2000);
        for (s32 frame = 0; frame != 120; frame++) {
            step();
            fastest = std::max(fastest, std::abs(torso()->turnSpeed));
        }
        return fastest;
    };
    EXPECT_EQ(fastestTurn(), 0x70000);
    // An arm is enough to bring on his scene, which would get in the way of the turn.
    torso()->hasToldRoom = true;
    for (const Slot slot : {SLOT_ARM_RIGHT, SLOT_ARM_LEFT, SLOT_REAR_PART, SLOT_SMALL_ORB_EMITTER}) {
        lose(slot);
    }
    // That is 55 percent of the full speed: 458752 becomes 252314.
    EXPECT_EQ(fastestTurn(), 0x3D99A);
}

/// From wherever she meets him, before and after the change: he always rests again, and in the end nothing of
/// it is left.
TEST_F(OskvarsTorso, EndsEachOfHisAttacks) {
    struct Height {
        s16 y;
        s8 band;
    };
    constexpr Height HEIGHTS[] = {{-3300, 0}, {-2000, 1}, {0, 2}};
    constexpr s32 BEARINGS = 16, ROLLS[] = {10, 140, 200, 250};
    leaveDrawingOut();
    std::vector<AttackFunc> seen;
    for (const bool isLater : {false, true}) {
        begin();
        torso()->hasToldRoom = isLater;
        if (isLater) {
            for (const Slot slot : {SLOT_PINK_FLASH_EMITTER, SLOT_LARGE_CHAIN_RIGHT, SLOT_LARGE_CHAIN_LEFT}) {
                lose(slot); // what lies below them comes into play
            }
            ASSERT_TRUE(spawnPart(SLOT_YELLOW_FLASH_EMITTER));
            step(5);
        }
        for (const Height& height : HEIGHTS) {
            for (s32 number = 0; number != BEARINGS * std::ssize(ROLLS); number++) {
                // Number 37 gives 37 % 16 = 5 and so bearing -640, and 37 / 16 = 2 and so roll
                // 200.
                const s32 bearing = number % BEARINGS * 256 - 1920;
                SCOPED_TRACE("height " + std::to_string(height.y) + ", bearing " + std::to_string(bearing));
                gPlayerStatus.hp = gPlayerStatus.hpMax = 999;
                std::ranges::fill(torso()->cooldowns, s16{0});
                torso()->heightBand = height.band;
                torso()->roll = static_cast<u16>(ROLLS[number / BEARINGS]);
                rootOf(player()).coord.t[1] = height.y;
                face(bearing);
                torso()->enter(ATTACKS_HER);
                // Called directly, so that band, roll and bearing are still as set above and no
                // frame has changed them.
                chooseAndAttack(torsoTask(), *torso());
                if (torso()->attack && !std::ranges::count(seen, torso()->attack)) {
                    seen.push_back(torso()->attack);
                }
                ASSERT_GE(framesUntil(900, [] { return torso()->state == IDLES; }), 0);
                torso()->attackDelay = 1000;
            }
        }
        torso()->enter(IS_HELD, true);
        step(400);
        EXPECT_EQ(shownEffects(), 0);
    }
    // Distinct attacks over both rounds; if one could no longer be reached, the count would fall
    // short.
    EXPECT_EQ(seen.size(), 8u);
}

} // namespace
