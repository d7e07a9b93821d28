// The burner at the motel: how it comes, each of its attacks, and how it goes.
#include "actors/actor_403100/actor_403100.h"
#include "contact_sheet/contact_sheet.h"
#include "gameplay/scenes/scene.h"
#include "main/memory/place_in.h"
#include "main/tasks/session.h"
#include "stages/saltreach/saltreach_areas.h"
#include "tour/player_fixture.h"

namespace {

using namespace actor_403100;

/// On the balcony, with the burner before her.
class Balcony : public PlayerTest {
public:
    // The game begins in the motel room and moves to the balcony from there. Each object starts
    // the program afresh, so nothing carries over from one run to the next.
    Balcony() {
        startProgramWithBothDiscs();
        newGame(placeIn(STAGE_SALTREACH_NIGHT, area::SaltreachMotelRoom6));
        enter(placeIn(STAGE_SALTREACH_NIGHT, area::SaltreachMotelBalcony,
                      {.view = 5, .roomState = 2, .variant = 2}));
    }

    // Frames count from this call, not from the start of the game, and must ascend, as the inner
    // loop ends only on meeting the next number. Her health is refilled before each frame, so she
    // lives through long runs such as the 790 frames of the squeeze.
    std::vector<ContactPicture> watch(const std::vector<s32>& frames) {
        std::vector<ContactPicture> pictures;
        s32 frame = 0;
        for (const s32 next : frames) {
            for (; frame != next; frame++) {
                gPlayerStatus.hp = gPlayerStatus.hpMax;
                hold(0);
            }
            pictures.push_back(shown());
        }
        return pictures;
    }

    void beginFight() {
        pressUntil(PAD_START, [] { return _task()->state == LIFE_FIGHTS; });
        // All three must hold in the same frame: it approaches, she is under normal control, and
        // no event is running. Otherwise provoke() could break into the end of the entry scene.
        holdUntil(0, [] {
            return _work().state == FIGHT_APPROACHES && actor().mode == GAME_ACTOR_MODE_NORMAL &&
                   !gGameSession->eventState;
        });
    }
    /// It attacks her there.
    void provoke(FightState state, const VECTOR3& place, s32 z, u8 view) {
        // Only the z of the burner is set; its x and y stay as the fight left them. The attack is
        // forced last, after 40 frames in the new view and places, so the frames of an Attack
        // count from its start and not from the move.
        placeHer(place, 1024);
        rootOf(_task()).coord.t[2] = z;
        setView(view);
        hold(0, 40);
        become(_work(), state);
    }

private:
    void TestBody() override {}

    static Task* _task() { return sceneFindPlacedActor(0); }
    static Work& _work() { return workOf<Work>(_task()); }
};

const ContactPage _gEntry(
    "burner comes",
    contactShotsOfRun({"she comes out", "a giant comes up", "to the roof", "Brask barks", "Dunmo fires",
                       "it breathes fire", "it steps over him", "she is alone with it"},
                      [] {
                          return Balcony().watch({20, 110, 230, 300, 400, 440, 520, 620});
                      }),
    4);

// The place is hers and the z is the burner's. For the squeeze that puts 9800 - 5200 = 4600
// between them.
struct Attack {
    const char* name;
    FightState state;
    VECTOR3 place;
    s32 z;
    u8 view;
    std::vector<s32> frames;
};

std::vector<ContactShot> _shots() {
    const Attack attacks[] = {
        {"it swings", FIGHT_SWINGS, {-6200, -3200, 2400}, 2400, 6, {40, 56, 66, 100}},
        {"it jumps", FIGHT_JUMPS, {-6200, -3200, 2400}, 2400, 6, {40, 70, 86, 100}},
        {"it breathes", FIGHT_BREATHES, {-6200, -3200, 4400}, 2400, 5, {40, 70, 96, 130}},
        {"it breathes aside", FIGHT_BREATHES_ASIDE, {-11000, -3200, 2000}, 1300, 8, {40, 70, 96, 120}},
        {"it drags her", FIGHT_DRAGS, {-6200, -3200, 2400}, 2400, 6, {52, 66, 74, 96}},
        {"it squeezes her",
         FIGHT_SQUEEZES,
         {-5600, -3200, 9800},
         5200,
         4,
         {50, 72, 110, 200, 300, 700, 760, 790}},
        {"it weakens", FIGHT_WEAKENS, {-6200, -3200, 2400}, 2400, 6, {30, 110, 230, 300}},
    };
    std::vector<ContactShot> shots;
    for (const Attack& attack : attacks) {
        const std::vector<std::string> names =
            contactFrameNames(std::string(attack.name) + ", ", attack.frames);
        // The attack is captured as a copy, since the table is gone when _shots() returns. One run
        // on a new balcony yields all pictures of an attack, so they show the same course of
        // events.
        for (ContactShot& shot : contactShotsOfRun(names, [attack] {
                 Balcony game;
                 game.beginFight();
                 game.provoke(attack.state, attack.place, attack.z, attack.view);
                 return game.watch(attack.frames);
             })) {
            shots.push_back(std::move(shot));
        }
    }
    return shots;
}
const ContactPage _gFight("burner", _shots(), 4);

} // namespace
