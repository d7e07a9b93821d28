// A page for each creature of creatures.cpp, by its name: what it does by itself before the heroine, and how
// it takes her hits. The camera follows it.
#include "contact_sheet/creatures.h"
#include "contact_sheet/room_shot.h"
#include "gameplay/combat/hits_fixture.h"
#include "gameplay/scenes/enemy.h"
#include "main/models/model_object.h"
#include "main/text/text_draw.h"

#include <algorithm>
#include <cmath>

namespace {

// Makes a page for each posed creature from five runs: left alone, grazed, staggered, killed and
// blown up. A run builds a Fight, deals its hit if it has one, and then steps through the room
// once, taking a picture whenever a listed frame is reached. The camera is set anew before each of
// these steps from the creature's own model, so the creature may move freely. Creature and heroine
// start 1700 apart along z.
constexpr s16 CREATURE_Z = ROOM_SOUTH + 900, HEROINE_Z = CREATURE_Z + 1700;

class Fight : public ContactRoom {
public:
    explicit Fight(const PosedCreature& creature) {
        // A copy, since the creature is shared by all its runs; x and z are replaced, and the rest
        // of its placement is kept.
        AreaPlacement placement = creature.placement;
        placement.x = ROOM_MIDDLE_X;
        placement.z = CREATURE_Z;
        textUploadPalettes(); // of the numbers that tell how much a hit takes
        placeCreature(creature.task, placement);
        // The creature is placed before the room starts, and the heroine only after a frame has
        // passed, once she is there to be moved.
        startRoom();
        step(); // she shows herself
        placePlayer(ROOM_MIDDLE_X, HEROINE_Z, 2048);
    }

    /// All of them, in one run.
    std::vector<ContactPicture> photographAt(const std::vector<s32>& frames) {
        std::vector<ContactPicture> pictures;
        s32 frame = 0;
        for (const s32 next : frames) {
            // The count goes on from picture to picture: for 5 and 20 it makes five steps, then
            // fifteen. The frames must rise, because a smaller number would never be reached; an
            // equal one gives a second picture without a step.
            for (; frame != next; frame++) {
                // Comes before the step, so the view rests on where the creature was after the
                // frame before.
                follow();
                step();
            }
            pictures.push_back(photograph());
        }
        return pictures;
    }

    void hit(s32 attack) {
        constexpr s32 FRAMES_BEFORE = 3;
        // These frames are not in the count of photographAt(), so "frame 8" is eight frames after
        // the hit.
        step(FRAMES_BEFORE);
        // If no enemy is there after those frames, nothing is hit and the run goes on.
        if (Enemy* const living = enemy()) {
            // One point left lets the deadly hit and the grenade kill any creature; for the others
            // its own hp stays.
            living->hp = attack == hits::DEADLY || attack == hits::GRENADE ? s16{1} : living->hp;
            attachmentAddTargetContact(living, attack);
        }
    }

private:
    /// Where it was last, when it is gone.
    void follow() {
        const Task* const task = creature();
        // extra.tmd may be read only while the body is a model, so both tests come first.
        if (!task || task->bodyKind != TASK_BODY_MODEL) {
            return;
        }
        const TmdObject& model = *task->extra.tmd;
        const s32* const root = model.coords[0].workm.t;
        // The distance from the root to its farthest part, but at least 600. That puts the camera
        // at 3300 or more; a reach of 1000 gives 4100.
        double reach = 600;
        for (s32 part = 1; part < model.partCount; part++) {
            const s32* const at = model.coords[part].workm.t;
            reach = std::max(reach, std::hypot(at[0] - root[0], at[1] - root[1], at[2] - root[2]));
        }
        const s32* const place = model.coords[0].coord.t;
        lookAt(shortVector(place[0], place[1] - 500, place[2]), 2100 + static_cast<s32>(2 * reach));
    }
};

void _addRun(std::vector<ContactShot>& page, const PosedCreature& creature, const char* name, s32 attack,
             const std::vector<s32>& frames) {
    // The frames are copied, but the creature is held by reference and has to outlive the page.
    const auto run = [&creature, attack, frames] {
        Fight fight(creature);
        if (attack) {
            fight.hit(attack);
        }
        return fight.photographAt(frames);
    };
    // One run serves all its frames, so names and pictures must be in the same order; both come
    // from the same list.
    for (ContactShot& shot :
         contactShotsOfRun(contactFrameNames(std::string(name) + ", frame ", frames), run)) {
        page.push_back(std::move(shot));
    }
}

std::vector<ContactPage> _makePages() {
    std::vector<ContactPage> pages;
    // The five runs make 8 + 2 + 4 + 4 + 2 pictures, twenty for each creature.
    for (const PosedCreature& creature : posedCreatures()) {
        std::vector<ContactShot> page;
        _addRun(page, creature, "by itself", 0, {5, 20, 35, 50, 70, 90, 120, 160});
        _addRun(page, creature, "grazed", hits::GRAZE, {4, 10});
        _addRun(page, creature, "staggered", hits::FLASH, {6, 20, 45, 75});
        _addRun(page, creature, "killed", hits::DEADLY, {8, 20, 40, 70});
        _addRun(page, creature, "blown up", hits::GRENADE, {4, 16});
        pages.emplace_back(creature.name, page);
    }
    return pages;
}
// Filled during static initialisation, so posedCreatures() must be usable by then.
const std::vector<ContactPage> _gFights = _makePages();

} // namespace
