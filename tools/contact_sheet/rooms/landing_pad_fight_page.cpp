// The fight on the landing pad: each of Ostrane's attacks, what hurts him, and what burns and bursts there.
#include "contact_sheet/contact_sheet.h"
#include "gameplay/areas/area.h"
#include "gameplay/collision/collision_fixture.h"
#include "gameplay/combat/hits_fixture.h"
#include "gameplay/effects/effect_shapes.h"
#include "gameplay/scenes/scene.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/messages.h"
#include "main/tasks/session.h"
#include "main/tasks/task_children.h"
#include "shared/kit/joints.h"
#include "shared/scene/heroine.h"
#include "stages/meridane/actors/helicopter_landing_pad_ostrane/ostrane.h"
#include "tour/player_fixture.h"

#include <algorithm>

namespace {

using namespace landing_pad_ostrane;

// How far he has come where the views look over the corners of the pad, and which view shows it.
struct Place {
    s32 lap;
    u8 view;
};
constexpr Place SOUTH = {9800, 5}, BELOW_FIRST = {20335, 6}, BELOW_THIRD = {45900, 10}, AT_END = {46300, 11};

/// Three times as large, around a point of the room.
ContactPicture _closer(const ContactPicture& picture, const VECTOR3& middle) {
    constexpr s32 ZOOM = 3, WIDTH = CONTACT_WIDTH / ZOOM, HEIGHT = CONTACT_HEIGHT / ZOOM;
    const SVECTOR at = shortVector(middle.vx, middle.vy, middle.vz);
    EffectPoint point = {};
    // The point is projected by the view that is set now, so this must be called before another
    // frame or view replaces the one in the picture.
    effectProject(gGfxViewCoord.workm, &at, &point);
    // The projected point counts from the middle of the screen, so half the width is added to get
    // a column. Near an edge the clamp stops the window, and the point is then no longer in its
    // middle.
    const s32 left = std::clamp(CONTACT_WIDTH / 2 + point.x - WIDTH / 2, 0, CONTACT_WIDTH - WIDTH),
              top = std::clamp(CONTACT_HEIGHT / 2 + point.y - HEIGHT / 2, 0, CONTACT_HEIGHT - HEIGHT);
    ContactPicture closer(picture.size());
    for (s32 y = 0; y != CONTACT_HEIGHT; y++) {
        for (s32 x = 0; x != CONTACT_WIDTH; x++) {
            // Whole division repeats each pixel three times both ways: columns 3, 4 and 5 all read
            // left + 1.
            closer[static_cast<size_t>(y * CONTACT_WIDTH + x)] =
                picture[static_cast<size_t>((top + y / ZOOM) * CONTACT_WIDTH + left + x / ZOOM)];
        }
    }
    return closer;
}

// A fight set up for a single run. The constructor starts the program and a new game and brings
// Ostrane in; after that meet puts both in place, then begin, hit or burst sets something off, and
// watch lets the frames run and takes the pictures. It borrows the test fixture for its controls
// but is made as a plain object.
class Pad : public PlayerTest {
public:
    Pad() {
        startProgram();
        newGame(placeIn(STAGE_MERIDANE, area::MeridaneHelicopterLandingPad, {.view = 2}));
        _tell(OSTRANE_APPEARS);
        _tell(OSTRANE_FIGHTS);
    }

    /// He is there, and she so far ahead of him on his way.
    void meet(const Place& place, s32 ahead) {
        Work& he = _ostrane();
        become(he, PATROLS, CLIP_STANDS);
        // With no speed and a timer far above the 63 frames held here, he stays where lap puts him
        // until he is given something else to do.
        he.timer = 10000;
        he.speed = 0;
        he.lap = place.lap;
        gMcSaveData[0].state.location.view = place.view;
        // These frames let him take up his new place; his root and side are read only after them.
        hold(0, 3);
        const GfxCoord& root = rootOf(sceneFindPlacedActor(0));
        // One entry for each side of the pad: the step along his way, and the turn that makes her
        // face him. On side 0 with 1500 ahead she stands 1500 further along x, turned by 3072 of
        // 4096.
        constexpr s8 ALONG[][2] = {{1, 0}, {0, 1}, {-1, 0}, {0, -1}};
        constexpr s16 FACES_HIM[] = {3072, 2048, 1024, 0};
        const s32 side = he.side;
        const ActorTransform there = {
            {root.coord.t[0] + ALONG[side][0] * ahead, 0, root.coord.t[2] + ALONG[side][1] * ahead, 0},
            {0, FACES_HIM[side], 0, 0}};
        taskMessageDispatch(gameGetTaskSlot(GAME_TASK_SLOT_PLAYER), GAME_ACTOR_MESSAGE_PLACE,
                            taskMessageWord(&there), 0);
        hold(0, 60);
    }
    void begin(State state, Clip clip, s16 step) {
        become(_ostrane(), state, clip, step);
        // Takes the place of the 10000 from meet, so that the new state is not held up by it.
        _ostrane().timer = 1;
    }
    /// A transformer by its number from 1 on; then the source, if that is to burst, too.
    void burst(s16 transformer, bool withSource) {
        // What a slash of his would leave behind is written here, so that no slash has to be aimed
        // at the transformer.
        _ostrane().slashed = transformer;
        _ostrane().hasSlashed = true;
        hold(0, 4);
        if (!withSource) {
            return;
        }
        Enemy* const source = enemyOf(taskChild(sceneFindPlacedActor(0), sourceTask));
        const GfxCoord& at = rootOf(source->task);
        MadeBody shot(WORLD_COLLISION_BODY_SPHERE, {at.coord.t[0], at.coord.t[1], at.coord.t[2], 0}, 60,
                      hits::SHOT);
        // The shot is a sphere of radius 60 on the source itself. It is among the player's attacks
        // for two frames and has to be unlinked before this method ends, as the list would
        // otherwise keep a body that is gone from the stack.
        worldCollisionLinkBody(WORLD_COLLISION_LIST_PLAYER_ATTACKS, &shot.body);
        shot.body.flags |= WORLD_COLLISION_BODY_PAIR_ENABLED;
        source->node.state.parts.targeted = 1;
        hold(0, 2);
        worldCollisionUnlinkBody(&shot.body);
    }
    void hit(Blast kind) {
        attachmentAddTargetContact(enemyOf(sceneFindPlacedActor(0)),
                                   WORLD_COLLISION_KIND_HAZARD << 16 | kind);
    }

    /// Himself, when no place is told.
    std::vector<ContactPicture> watch(const std::vector<s32>& frames, const VECTOR3* middle = nullptr) {
        std::vector<ContactPicture> pictures;
        s32 frame = 0;
        for (const s32 next : frames) {
            // Frames count from this call and must not fall, for the loop stops only on equality:
            // {22, 36, 62, 90} holds 22, 14, 26 and 28 frames. The same number twice gives the
            // same frame twice.
            for (; frame != next; frame++) {
                hold(0);
            }
            pictures.push_back(_closer(
                shown(), middle ? *middle : jointPlace(partOf(sceneFindPlacedActor(0), OSTRANE_CHEST))));
        }
        return pictures;
    }

private:
    // The test framework asks for a body; an empty one lets Pad be created outside a test.
    void TestBody() override {}

    static void _tell(OstraneActivation what) {
        taskMessageDispatch(sceneFindPlacedActor(0), OSTRANE_MESSAGE_ACTIVATE, what, 0);
    }
    static Work& _ostrane() { return workOf<Work>(sceneFindPlacedActor(0)); }
};

struct Moment {
    const char* name;
    State state;
    Clip clip;
    Place place;
    s32 ahead;
    std::vector<s32> frames;
    s16 step = 0;
    // Left at zero, it means that state, clip and step are begun; otherwise the blast is dealt and
    // those three have no effect.
    Blast blast = {};
};

std::vector<ContactShot> _shots(const std::vector<Moment>& moments) {
    std::vector<ContactShot> shots;
    for (const Moment& moment : moments) {
        const std::vector<std::string> names =
            contactFrameNames(std::string(moment.name) + ", ", moment.frames);
        // All pictures of a moment come from one run with one Pad. The moment is copied so that
        // the run does not depend on the list it came from.
        for (ContactShot& shot : contactShotsOfRun(names, [moment] {
                 Pad pad;
                 pad.meet(moment.place, moment.ahead);
                 if (moment.blast) {
                     pad.hit(moment.blast);
                 } else {
                     pad.begin(moment.state, moment.clip, moment.step);
                 }
                 return pad.watch(moment.frames);
             })) {
            shots.push_back(std::move(shot));
        }
    }
    return shots;
}

const ContactPage
    _gAttacks("ostrane",
              _shots({{"he slashes", SLASHES, CLIP_RAISES_SWORD, SOUTH, 1500, {22, 36, 62, 90}},
                      {"he lunges", LUNGES, CLIP_LIGHTS_SWORD, SOUTH, 3000, {66, 92, 124, 140}},
                      {"he throws", THROWS, CLIP_THROW, SOUTH, 2600, {19, 24, 40, 64}},
                      {"he dashes", DASHES, CLIP_DASH_BEGINS, SOUTH, 3200, {40, 90, 104, 124}},
                      {"he shoots", PATROLS, CLIP_WALK_BEGINS, SOUTH, 4200, {44, 45, 47, 84}, 1},
                      {"he kills", KILLS, CLIP_LIGHTS_SWORD, AT_END, 1000, {160, 276, 292, 330}}}),
              4);
const ContactPage
    _gHurts("ostrane is hurt",
            _shots({{"shocked", PATROLS, CLIP_NONE, SOUTH, 3000, {4, 20, 50, 76}, 0, BLAST_SHOCKS},
                    {"thrown back", PATROLS, CLIP_NONE, SOUTH, 3000, {8, 24, 40, 70}, 0, BLAST_THROWS_BACK},
                    {"stunned", PATROLS, CLIP_NONE, SOUTH, 3000, {4, 20, 40, 70}, 0, BLAST_STUNS},
                    {"he steps back", PATROLS, CLIP_BACKSTEP, SOUTH, 3000, {2, 14, 20, 30}},
                    {"he dies", DIES, CLIP_DEATH, SOUTH, 3000, {20, 60, 90, 120}}}),
            4);

// --- What bursts around the pad

std::vector<ContactShot> _bursts() {
    const struct {
        const char* name;
        s16 transformer;
        bool withSource;
        Place place;
        VECTOR3 middle;
    } rows[] = {{"the first transformer", 1, false, BELOW_FIRST, {6300, -2100, 535}},
                {"the third", 3, false, BELOW_THIRD, {-6300, -2100, -100}},
                {"the source", 3, true, BELOW_THIRD, {-6200, -1400, 100}}};
    std::vector<ContactShot> shots;
    for (const auto& row : rows) {
        const std::string name = row.name;
        for (ContactShot& shot :
             contactShotsOfRun({name, name + " bursts", name + ", sparks", name + ", later"}, [row] {
                 Pad pad;
                 pad.meet(row.place, 3000);
                 std::vector<ContactPicture> pictures = pad.watch({1}, &row.middle);
                 pad.burst(row.transformer, row.withSource);
                 // Counting starts again here: the first of these is 6 frames after the slash, or
                 // 8 when the source bursts too.
                 for (const ContactPicture& picture : pad.watch({2, 40, 100}, &row.middle)) {
                     pictures.push_back(picture);
                 }
                 return pictures;
             })) {
            shots.push_back(std::move(shot));
        }
    }
    return shots;
}
const ContactPage _gBursts("transformers", _bursts(), 4);

} // namespace
