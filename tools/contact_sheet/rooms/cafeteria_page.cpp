// The patio's ambush and the cafeteria as they are played.
#include "contact_sheet/played_show.h"
#include "gameplay/combat/combat.h"
#include "gameplay/items/placed_objects.h"
#include "gameplay/scenes/scene.h"
#include "gameplay/scripts/script.h"
#include "main/disc/cdqueue.h"
#include "main/memory/gameflags.h"
#include "main/memory/place_in.h"
#include "main/memory/story_flags.h"
#include "main/models/model_object.h"
#include "main/tasks/task.h"
#include "main/tasks/task_banks.h"
#include "main/tasks/task_rows.h"
#include "stages/meridane/meridane_areas.h"
#include "stages/meridane/rooms/cafeteria/cafeteria.h"

#include <algorithm>

namespace {

// The three functions are separate runs, each with its own program start. A page's names are
// matched to pictures by order, so a look() added or removed here needs the same change in the
// list below: 21, 8 and 6 names.
class CafeteriaShow : public PlayedShow<> {
public:
    void playCafeteria() {
        constexpr s32 JOURNAL = 3;
        startProgram();
        newGame(placeIn(STAGE_MERIDANE, area::MeridaneHallway));
        // The hallway is only a place to begin from. Both marks of progress are set there, so that
        // the cafeteria finds them when she enters.
        gameFlagSetNibble(GAME_FLAG_MERIDANE_CAFETERIA_ROUTE_PROGRESS, 1);
        cafeteria::gProgress = cafeteria::BEFORE_FIGHT;
        enter(placeIn(STAGE_MERIDANE, area::MeridaneCafeteria, {.view = 2}));
        holdUntil(0, mayWalk);
        look();
        goTo(-1900, 0);
        lookAtTexts(4);
        // Waits for the movie's frame 63, so that the picture shows the same moment in each run.
        holdUntil(PAD_CROSS, [] { return gCdCmdQueue.movieFrame > 62; });
        look();
        // Asks for both, since a battle that is already active may still have its opening script
        // running.
        pressUntil(PAD_CROSS, [] { return sceneIsBattleActive() && !evsIsScriptRunning(); });
        hold(0, 40);
        look();
        gPlayerStatus.hp = gPlayerStatus.hpMax = 900; // it strikes hard, and this player never dodges
        shootAll();
        // Once everything is shot, the next script is the sign that the scene after the fight has
        // begun.
        pressUntil(PAD_CROSS, [] { return evsIsScriptRunning(); });
        hold(0, 30);
        look();
        // Progress alone isn't enough: she also has to be able to walk before goTo() can move her.
        pressUntil(PAD_CROSS, [] { return cafeteria::gProgress == cafeteria::FIGHT_WON && mayWalk(); });
        goTo(-2550, 1000);
        look();
        turnTo(0);
        // Presses until the area itself counts the journal as taken, so a press that comes too
        // early does no harm.
        pressUntil(PAD_CROSS, [] { return areaGetCurrentObjectState(JOURNAL) == AREA_OBJECT_TAKEN; });
        holdUntil(0, [] { return evsIsScriptRunning(); });
        lookAtTexts(9);
        constexpr s32 APPEARING = 1;
        // The actor is in the room from before, but hidden. The moment its flag clears is the
        // start of the three pictures, 8 frames apart.
        pressUntil(PAD_CROSS,
                   [] { return !(sceneFindPlacedActor(APPEARING)->extra.tmd->flags & TMD_HIDDEN); });
        for (s32 i = 0; i != 3; i++) {
            hold(0, 8);
            look();
        }
    }

    void playAmbush() {
        startProgram();
        newGame(placeIn(STAGE_MERIDANE, area::MeridaneHallway));
        gameFlagSetNibble(GAME_FLAG_MERIDANE_CAFETERIA_ROUTE_PROGRESS, 2);
        enter(placeIn(STAGE_MERIDANE, area::MeridanePatio, {.roomState = 3, .warp = 3, .variant = 2}));
        holdUntil(0, mayWalk);
        look();
        turnTo(1024);
        // Keeps her walking until the ambush's script takes over.
        holdUntil(PAD_UP, [] { return evsIsScriptRunning(); });
        // Looks before it waits, so the first picture shows the very start of the script and the
        // others follow at steps of 6 frames.
        for (s32 i = 0; i != 5; i++) {
            look();
            hold(0, 6);
        }
        pressUntil(PAD_CROSS, [] { return sceneIsBattleActive() && !evsIsScriptRunning(); });
        look();
        hold(0, 60);
        look();
    }

    /// What nothing in the room begins.
    void playSpares() {
        startProgram();
        newGame(placeIn(STAGE_MERIDANE, area::MeridaneCafeteria, {.view = 2, .roomState = 4, .variant = 6}));
        goTo(-1900, 300);
        turnTo(1024);
        // The four things have task numbers in a row, from PLAYER_TASK_LOOSE_PROP on, in the order
        // of the names on the page.
        for (u16 i = 0; i != 4; i++) {
            Task* const thing =
                taskSpawn(TASK_BANK_PLAYER, static_cast<u16>(PLAYER_TASK_LOOSE_PROP + i), 0, 0);
            // Lets the task run for two frames before its place is overwritten from outside.
            hold(0, 2);
            // Starts from her own place, then moves 900 along x and 900 up, as y grows downwards.
            std::copy_n(place(), 3, modelObjectFrameOf(thing)->coord.t);
            modelObjectFrameOf(thing)->coord.t[0] += 900;
            modelObjectFrameOf(thing)->coord.t[1] -= 900;
            hold(0, 3);
            look();
        }
        cafeteria::playShaking();
        hold(0, 20);
        look();
        pressUntil(PAD_CROSS, mayWalk);
        // Static, so that the row outlives this function.
        static TaskDesc blackout = taskRow(TASK_PRIORITY_PROP, meridaneCafeteriaBlackoutTask);
        taskSpawnFromTableOnDefaultList(&blackout, 0, 0, 0);
        hold(0, 4);
        look();
    }
};

const ContactPage _gCafeteria(
    "cafeteria",
    playedShots({"she comes in", "a woman",        "she asks her",   "the grill",        "so warm",
                 "the movie",    "the fight",      "it was a woman", "the journal",      "she reads",
                 "behind her",   "it still moves", "Orsk",           "he shoots",        "again",
                 "and again",    "who is he",      "he tells",       "one kneels there", "it rears up",
                 "it stands"},
                &CafeteriaShow::playCafeteria));
const ContactPage _gAmbush("ambush",
                           playedShots({"the patio", "somebody is there", "one leaps", "both", "one lands",
                                        "they land", "the fight begins", "they are near"},
                                       &CafeteriaShow::playAmbush));
const ContactPage _gSpares("cafeteria spares", playedShots({"a pan", "a plate", "a bottle", "a stool",
                                                            "the tower shakes", "all is dark"},
                                                           &CafeteriaShow::playSpares));

} // namespace
