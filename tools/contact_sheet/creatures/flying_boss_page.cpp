// The flying boss: each of its attacks, how it turns pale, and its end.
#include "actors/actor_403600/flying_boss.h"
#include "contact_sheet/played_show.h"
#include "gameplay/heroine/player_status.h"
#include "gameplay/scenes/scene.h"
#include "main/tasks/session.h"
#include "tour/reader_fixture.h"

namespace {

using namespace actor_403600;

// Replays the boss fight from a named point of the game and takes pictures as it runs. play() goes
// through the attacks in a fixed order, walking her across the room between some of them, and
// playEnd() shows only the death. Pictures get their names by position, so the calls to look() in
// play() have to agree with the rows in _names() in order and number: 33 of each.
class FlyingBossShow : public PlayedShow<Reader> {
public:
    void play() {
        mayBeUnseen = true;
        if (!continueGame("the pod bottom: the fight")) {
            return;
        }
        makeStrong();
        show(RUSHES, 60, 30, 3);
        // The rush leads to this by itself; no action is forced, only awaited.
        holdUntil(0, [] { return boss().isBelow; });
        lookEach(12, 3);
        show(DRAINS, 150, 70, 3);
        // On the way across
        for (const auto& [x, z] : {WayPoint{1200, 12600}, {3300, 11700}, {5900, 8900}}) {
            goTo(x, z);
            makeStrong();
        }
        show(SLAMS, 30, 30, 4);
        enemyOf(placed())->hp = 2000;
        show(FIRES, 90, 24, 5);
        show(SWOOPS, 90, 15, 5);
        for (const auto& [x, z] : {WayPoint{3300, 11700}, {2400, 12900}}) {
            goTo(x, z);
            makeStrong();
        }
        show(SUMMONS, 40, 30, 6);
        // Forced at once, whereas show() waits for the boss to choose.
        become(boss(), WEAKENS);
        lookEach(20, 4);
    }
    void playEnd() {
        mayBeUnseen = true;
        if (continueGame("the pod bottom: the fight")) {
            // No blow is struck: the boss finds its hp at zero and dies over the next 15 pictures,
            // 80 frames apart.
            enemyOf(placed())->hp = 0;
            lookEach(80, END);
        }
    }
    // Shared with the page's list of names, so that pictures and names stay equal in number.
    static constexpr s32 END = 15;

private:
    struct WayPoint {
        s32 x, z;
    };
    static Task* placed() { return sceneFindPlacedActor(0); }
    static Boss& boss() { return workOf<Boss>(placed()); }
    static void makeStrong() { gPlayerStatus.hp = gPlayerStatus.hpMax = 999; }

    /// Until it chooses this; whatever else it begins is broken off.
    void show(Action action, s32 after, s32 step, s32 count) {
        makeStrong();
        // The condition also acts. Each time it is asked, an action that is neither the wanted one
        // nor CHOOSES is broken off with fightOn, so the boss chooses again until it hits on the
        // right one.
        holdUntil(
            0,
            [action] {
                if (boss().action != action && boss().action != CHOOSES) {
                    fightOn(boss());
                }
                return boss().action == action;
            },
            2000);
        // lookEach waits before its first picture, so one step is taken off here. With 60, 30, 3
        // it holds 30 and the pictures fall on 60, 90 and 120; a step greater than after would
        // make the hold negative.
        hold(0, after - step);
        lookEach(step, count);
    }
    void lookEach(s32 frames, s32 count) {
        for (; count != 0; count--) {
            hold(0, frames);
            look();
        }
    }
};

std::vector<std::string> _names() {
    std::vector<std::string> names;
    const struct {
        const char* what;
        // Repeats the numbers given to show() and lookEach(); change both together. {"it rushes",
        // 60, 30, 3} yields "it rushes, 60", "it rushes, 90" and "it rushes, 120".
        s32 first, step, count;
    } rows[] = {{"it rushes", 60, 30, 3},  {"it is below", 12, 12, 3},  {"it drains her", 150, 70, 3},
                {"it slams", 30, 30, 4},   {"it fires", 90, 24, 5},     {"it swoops", 90, 15, 5},
                {"its double", 40, 30, 6}, {"it turns pale", 20, 20, 4}};
    for (const auto& row : rows) {
        for (s32 i = 0; i != row.count; i++) {
            names.push_back(std::string(row.what) + ", " + std::to_string(row.first + i * row.step));
        }
    }
    return names;
}

const ContactPage _gFlyingBoss("flying boss", playedShots(_names(), &FlyingBossShow::play), 5);
const ContactPage
    _gItsEnd("down the shaft",
             playedShots(contactFrameNames("it dies", FlyingBossShow::END, 80), &FlyingBossShow::playEnd), 5);

} // namespace
