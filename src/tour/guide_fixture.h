// A player who knows the plans: she finds her way through a room, round whatever stands there, and through
// the doors. Who bars it is shot, and what is told on it is read.
#pragma once

#include "discmake/content/rooms/kit/room_plan.h"
#include "gameplay/areas/disc_list.h"
#include "gameplay/areas/stage_records.h"
#include "gameplay/items/placed_objects.h"
#include "main/tasks/session.h"
#include "tour/reader_fixture.h"

#include <initializer_list>
#include <span>
#include <vector>

class Guide : public Reader {
protected:
    using Outcome = testing::AssertionResult;

    /// Past whatever has her: scenes, texts, fights.
    bool beFree();

    /// Until nobody is left who fights, and that is told: before that she can't use what she has.
    bool beAlone();

    /// To the door that leads there, and a press. What comes of it is another matter.
    Outcome tryDoor(u8 area);
    Outcome goThroughDoor(u8 area);
    /// Through several rooms.
    Outcome goBy(std::initializer_list<u8> areas);
    /// Something else than a door brings her there: a lift, a platform, a scene.
    Outcome comesTo(u8 area);
    /// She stays where she is, and is told why.
    Outcome isShut(u8 area);

    /// To the place on the floor that has this caption, and a press where it needs one. What begins there is
    /// over after beFree().
    Outcome useCaption(s32 number);
    /// The same for an action of the room's; several places may share it, each with an argument of its own.
    Outcome useAction(s32 number, s32 argument = ANY_ARGUMENT);

    /// What lies or hangs here, and a press.
    Outcome useThing(const AreaObjectPlace& thing);
    /// A key item, unless something else has to happen first.
    Outcome take(s32 item);
    static auto thingsHere() {
        return discList(gAreaObjectStages[room().stage].rooms[room().area].places.list);
    }

    /// False where no way leads, or when she is brought to another room.
    bool walkInto(const PlanAction& goal);

    /// Whoever is here, even if nobody has noticed her.
    void fight();
    void fightThem();
    static void fillWeapon();
    /// She can't fall, has enough rounds, and each hit tells: stories are about something else.
    static void easeFight();

    /// Running, round whatever stands between.
    bool goUpTo(s32 x, s32 z) override;

private:
    static bool isOfKind(const Enemy* enemy, const TaskDesc& kind);

    /// Ordinary rounds cost an amoeba nothing, but without hit points the next one ends it.
    void beatUnhurt();

    static const RoomPlan& room();
    static PlanPoint at();
    static bool isFighting();
    static bool isFreeOrFighting();

    Outcome isLost() const;

    bool goAlong(const std::vector<PlanPoint>& way);
    /// What has stopped her on the way to the last corner.
    PlanPoint obstacle() const;
    static PlanPoint ahead(s32 yaw, double way);
    static std::vector<PlanPoint> wayTo(const PlanAction& goal, std::span<const PlanPoint> bumps = {});
    static std::vector<PlanPoint> wayFrom(PlanPoint from, const PlanAction& goal,
                                          std::span<const PlanPoint> bumps = {});
    /// A fight may have left her nearer to a wall than any way leads: to where one begins.
    bool stepOff(const PlanAction& goal);

    /// A few steps to where nobody is near.
    void findRoom() override;

    void face(s32 yaw);
    void act();

    static constexpr s32 ANY_ARGUMENT = -1;
    Outcome useSpot(u16 control, s32 parameter, s32 argument = ANY_ARGUMENT);
    Outcome use(const PlanAction& spot);

    PlanPoint mCorner = {}; // where she goes
};
