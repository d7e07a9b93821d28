// What stands before figures, by the pictures themselves. Each pixel of a view shows something at some depth:
// whoever stands farther away there has to be covered by it, and whoever stands nearer must not be. So all
// rooms are right by themselves, whatever stands in them: furniture, walls, parapets, steps.
#pragma once

#include "discmake/content/rooms/kit/other_bodies.h"
#include "discmake/content/rooms/kit/views/room_sprites.h"

#include <map>
#include <mutex>
#include <string>
#include <vector>

class CoverSearch {
public:
    explicit CoverSearch(const RoomPlan& room)
        : mRoom(room), mScenes(room), mOwn(roomSprites(room)), mOthers(otherBodies(room)) {}

    // Several threads may ask at once.

    /// All of a view: first those that the room's code knows, then the covers. What counts least stays away
    /// where its page has no room for all.
    std::vector<RoomSprite> sprites(const PlanView& view);
    /// Tells all that they come from: views that show the same have the same.
    std::string key(const PlanView& view);
    RoomScenes& scenes() { return mScenes; }

private:
    struct Reflections;
    Reflections reflectionsIn(const PlanView& view) const;
    /// The feet of whoever may stand there: others get where she doesn't.
    const std::vector<Point>& standing(u8 state);

    const RoomPlan& mRoom;
    RoomScenes mScenes;
    const std::vector<RoomSprite> mOwn;
    const std::vector<BodyBall> mOthers;
    std::mutex mMutex;
    std::map<u8, std::vector<Point>> mStanding; // by state
};
