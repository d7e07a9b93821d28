// A generator: how it throbs, is hit, and loses its life support; how it smoulders, sinks and burns.
#include "actors/actor_105300/generator.h"
#include "actors/bosses.h"
#include "contact_sheet/played_show.h"
#include "main/tasks/task_children.h"
#include "tour/reader_fixture.h"

namespace {

using namespace actor_105300;

// Fights one generator in a continued game and takes seven pictures, as many as the page has
// names. Both plants go through the same steps; only the saved game and the task table differ, and
// the table serves to find the life support among the generator's children. Life points are set by
// hand in between, so that each stage comes without a long fight.
class GeneratorShow : public PlayedShow<Reader> {
public:
    void playFirst() { play("the first power plant", gActor105400GeneratorTasks); }
    void playSecond() { play("the second power plant", gActor105300GeneratorTasks); }

private:
    void play(const char* game, TaskDesc* tasks) {
        if (!continueGame(game) || !nearestEnemy()) {
            return;
        }
        Task* const generator = nearestEnemy()->task;
        const s32* const at = rootOf(generator).coord.t;
        goTo(at[0], at[2] - 2700);
        turnTo(0);
        lookAfter(30);
        // Up to six presses go through the targets until the generator is the one aimed at; the
        // frame without a button makes the next a new press.
        for (s32 i = 0; i != 6 && actor().targetNode != &enemyOf(generator)->node; i++) {
            hold(PAD_SQUARE, 8);
            hold(0);
        }
        hold(0, 60); // the battle begins
        hold(PAD_R1, 14);
        look();
        enemyOf(taskChild(generator, tasks[ROW_LIFE_SUPPORT].callback))->hp = 0;
        lookAfter(8);
        lookAfter(60);
        // One point is left so that a shot that lands can kill it in the usual way; at most 60
        // shots of 13 frames each are tried.
        enemyOf(generator)->hp = 1;
        for (s32 i = 0; i != 60 && generator->state != TASK_DEATH; i++) {
            hold(PAD_R1, 12);
            hold(0);
        }
        lookAfter(20);
        lookAfter(40);
        lookAfter(40);
    }
    void lookAfter(s32 frames) {
        hold(0, frames);
        look();
    }
};

const std::vector<std::string> SHOWN = {"it throbs", "she fires", "its support bursts", "broken", "it dies",
                                        "it sinks",  "it burns"};
const ContactPage _gFirst("first generator", playedShots(SHOWN, &GeneratorShow::playFirst));
const ContactPage _gSecond("second generator", playedShots(SHOWN, &GeneratorShow::playSecond));

} // namespace
