// The glutton of the dumping hole: each thing that it does to her, and its end. Its brother in the
// incinerator moves alike.
#include "contact_sheet/contact_sheet.h"
#include "gameplay/scenes/scene.h"
#include "main/tasks/session.h"
#include "shared/creatures/glutton/glutton.h"
#include "shared/scene/heroine.h"
#include "stages/shelter/shelter_areas.h"
#include "tour/player_fixture.h"

#include <algorithm>

namespace {

using namespace glutton;

/// The fight alone, and she before it.
class Hole : public PlayerTest {
public:
    // Begins a new game in the hole, waits until the glutton has been placed, since the accessors
    // below need its task, and gives it command 5. Only then is it moved to the place of its
    // phase.
    explicit Hole(s16 phase = 0) {
        startProgramWithBothDiscs();
        newGame(placeIn(STAGE_SHELTER, area::ShelterB3DumpingHole, {.view = 24, .warp = 3, .variant = 10}));
        holdUntil(0, [] { return _task() != nullptr; });
        tell(5);
        constexpr s32 PLACES[] = {4276, 7376, 10376};
        // The phase is used as an index and must be 0 to 2. Place and phase are set together:
        // phase 1 stands at x 7376.
        rootOf(_task()).coord.t[0] = PLACES[phase];
        _work().phase = phase;
        hold(0, 2);
    }
    // The order carries stage and area in its context bytes, and goes out through the scene to its
    // actors, not to the task directly.
    void tell(u16 command) {
        ActorCommand order = {.context = {}, .command = command};
        order.context.bytes[0] = STAGE_SHELTER;
        order.context.bytes[1] = area::ShelterB3DumpingHole;
        sceneCommandActors(order);
    }
    // Puts her ahead of the glutton along x before the state begins, so that the state starts with
    // her in reach or out of it. In phase 0 an ahead of 5600 gives x 4276 + 5600 = 9876.
    void does(State state, s32 ahead) {
        const ActorTransform there = {{rootOf(_task()).coord.t[0] + ahead, 0, -6000, 0}, {0, 3072, 0, 0}};
        tellHeroine(GAME_ACTOR_MESSAGE_PLACE, &there);
        becomeAnew(_work(), state);
    }
    // Runs one game on through all the frames, so {50, 80} means 50 frames and then 30 more. The
    // numbers must ascend: the inner loop stops only on equality and would run past a smaller one.
    std::vector<ContactPicture> watch(const std::vector<s32>& frames) {
        std::vector<ContactPicture> pictures;
        s32 frame = 0;
        for (const s32 next : frames) {
            for (; frame != next; frame++) {
                // She is healed before each frame so that she lasts the run, except while she is
                // held, when her hp is left to the glutton.
                gPlayerStatus.hp = _work().state == HOLDS_HER ? gPlayerStatus.hp : gPlayerStatus.hpMax;
                hold(0);
            }
            pictures.push_back(shown());
        }
        return pictures;
    }

private:
    // GoogleTest leaves this pure virtual. An empty body lets the fixture be created as a plain
    // object outside a test.
    void TestBody() override {}

    static Task* _task() { return sceneFindPlacedActor(0); }
    static Work& _work() { return workOf<Work>(_task()); }
};

/// From her fall to the way out.
class Story : public PlayerTest {
public:
    // Plays the story once and returns 21 pictures: 2 from the first scene, 9 from the second, 8
    // from the third and 2 on the way out. STORY names them in this order.
    std::vector<ContactPicture> watch() {
        startProgramWithBothDiscs();
        beginGame(placeIn(STAGE_SHELTER, area::ShelterB3DumpingHole, {.view = 24, .warp = 3}));
        watchScene({170, 400});
        goTo(14300, -6000);
        watchScene({20, 200, 330, 375, 395, 404, 410, 420, 470});
        hold(0, 60);
        // Ends the fight without a blow; the 30 frames after it give the closing scene time to
        // begin before watchScene looks for it.
        enemyOf(sceneFindPlacedActor(0))->hp = 0;
        hold(0, 30);
        watchScene({120, 150, 180, 200, 300, 415, 436, 470});
        for (s32 i = 0; i != 4; i++) { // past what the fight has brought
            press(PAD_CROSS);
            hold(0, 40);
        }
        for (const s32 x : {13500, 18300}) {
            goTo(x, -5950);
            mPictures.push_back(shown());
        }
        return mPictures;
    }

private:
    void TestBody() override {}

    void watchScene(const std::vector<s32>& frames) {
        // Runs as long as an event is on, but at least one frame, so frame 0 does not depend on
        // the event having begun. A frame number past the scene's end yields no picture and would
        // shift the names of those that follow.
        for (s32 frame = 0; gGameSession->eventState || frame == 0; frame++) {
            if (std::ranges::find(frames, frame) != frames.end()) {
                mPictures.push_back(shown());
            }
            // Taps the button for one frame in sixty, at 59, 119 and so on, and leaves it released
            // in between, so each tap is a new press.
            hold(frame % 60 == 59 ? PAD_CROSS : 0);
        }
    }

    // Filled by both watchScene and watch; the order of filling is the order of the names.
    std::vector<ContactPicture> mPictures;
};
// One name for each picture that Story::watch returns, in the same order.
constexpr const char* STORY[] = {
    "she has fallen",      "she gets up",    "something breathes", "garbage heaves", "higher and higher",
    "she shields herself", "wreckage hangs", "and flies",          "farther",        "and farther",
    "it is there",         "a gantry",       "sheds splinters",    "breaks loose",   "and falls",
    "the glutton falls",   "the wall",       "gives way",          "for good",       "behind the fight",
    "the way out"};

// One run of the fight: phase and state to start from, and the ascending frames at which it is
// pictured.
struct Moment {
    const char* name;
    State state;
    s16 phase;
    s32 ahead; // where she is
    std::vector<s32> frames;
};

std::vector<ContactShot> _shots() {
    const Moment moments[] = {
        {"at rest", CHOOSES, 0, 5600, {20}},
        {"it breathes in", BREATHES, 0, 6200, {50, 80, 125, 180, 225}},
        {"it swallows her", BREATHES, 0, 3900, {140, 160, 175, 190, 205}},
        {"it rains", RAINS, 0, 6500, {30, 70, 110, 130}},
        {"it spits slime", SPITS, 1, 6500, {50, 60, 75, 110}},
        {"it slings wreckage", SLINGS, 1, 7000, {50, 80, 120, 170}},
        {"it strikes", SWIPES, 2, 4200, {30, 44, 49, 54, 64, 100}},
        {"it draws back", DRAWS_BACK, 0, 5600, {10, 50}},
        {"it calls", CALLS, 1, 6000, {50, 110, 170, 260}},
        {"it walks", WALKS, 0, 6500, {30, 60}},
    };
    std::vector<ContactShot> shots;
    for (const Moment& moment : moments) {
        const std::vector<std::string> names =
            contactFrameNames(std::string(moment.name) + ", ", moment.frames);
        // The frames of a moment share a single game. The moment is copied into the closure, since
        // the array it comes from is local to this function.
        for (ContactShot& shot : contactShotsOfRun(names, [moment] {
                 Hole game(moment.phase);
                 game.does(moment.state, moment.ahead);
                 return game.watch(moment.frames);
             })) {
            shots.push_back(std::move(shot));
        }
    }
    for (ContactShot& shot : contactShotsOfRun(
             contactFrameNames("it breaks down, ", std::vector<s32>{20, 62, 140, 340, 500}), [] {
                 // The frames stand here twice, once for the names and once for the run, and have
                 // to stay alike. Command 10 is given on top of CHOOSES and brings on the
                 // breakdown.
                 Hole game;
                 game.does(CHOOSES, 6500);
                 game.tell(10);
                 return game.watch({20, 62, 140, 340, 500});
             })) {
        shots.push_back(std::move(shot));
    }
    for (ContactShot& shot : contactShotsOfRun({std::begin(STORY), std::end(STORY)}, [] {
             Story game;
             return game.watch();
         })) {
        shots.push_back(std::move(shot));
    }
    return shots;
}
const ContactPage _gPage("gluttons", _shots(), 4);

} // namespace
