// The agency's shooting gallery: how a game begins, Tobrin's offer with its menus, and his story in the hall.
#include "contact_sheet/played_show.h"
#include "gameplay/doors/leave_room.h"
#include "gameplay/scripts/cap_player.h"
#include "main/frame/display.h"
#include "main/memory/gameflags.h"
#include "main/memory/place_in.h"
#include "main/memory/story_flags.h"
#include "main/tasks/session.h"
#include "stages/meridane/meridane_areas.h"
#include "stages/meridane/rooms/brin_shooting_gallery/courses.h"
#include "stages/meridane/rooms/brin_shooting_gallery/gallery_fixture.h"

namespace {

// Walks through the shooting gallery's scenes and menus, with a method for each page. The
// introduction and the menus begin a game at the key below; the hall and the poster start a new
// game and mark the introduction as seen, so she can walk at once. The methods wait on small tests
// of the session, such as a view or an open menu, and then let some frames pass before a look. The
// captions are assigned by the order of the looks.
constexpr GameLocationKey NEW_GAME = placeIn(STAGE_MERIDANE, area::BrinShootingGallery, {.warp = 7});

class GalleryShow : public PlayedShow<> {
public:
    void playIntroduction() {
        startProgram();
        beginGame(NEW_GAME);
        hold(0, 80);
        look(); // the movie
        // The movie's length is not counted here; the wait ends when view 9 is on, and the next
        // two pictures are timed from that.
        holdUntil(0, isAtRange);
        hold(0, 34);
        look();
        hold(0, 12);
        look();
        pressUntil(PAD_CROSS, [] { return gGameSession->location.view == 4; });
        hold(0, 60);
        look();
    }
    void playMenus() {
        startProgram();
        beginGame(NEW_GAME);
        // Pressing stops at the question itself, so the picture shows it before the next presses
        // answer it.
        pressUntil(PAD_CROSS, isAsked);
        hold(0, 60);
        look();
        pressUntil(PAD_CROSS, isInMenu);
        hold(0, 30);
        look();
        press(PAD_CROSS);
        hold(0, 60);
        // isInMenu() tells that some menu is open, not which one. The menu is therefore left with
        // circle and given 60 frames to close, or the next wait could end on the same one.
        press(PAD_CIRCLE);
        hold(0, 60);
        pressUntil(PAD_CROSS, isInMenu);
        hold(0, 30);
        look();
        press(PAD_CROSS);
        hold(0, 120);
        look();
        // A work that is not null means the course exists, and readResults() relies on that.
        pressUntil(PAD_CROSS, [] { return brinShootingGalleryWork() != nullptr; });
        hold(0, 120);
        look();
        readResults();
    }
    void playHall() {
        startProgram();
        newGame();
        // Must be set before the room is entered, so that the room finds the introduction already
        // seen.
        gameFlagSetNibble(GAME_FLAG_BRIN_SHOOTING_GALLERY_INTRO_SEEN, 1);
        enter(placeIn(STAGE_MERIDANE, area::BrinShootingGallery, {.view = 3}));
        holdUntil(0, mayWalk);
        look();
        goTo(-13100, 2300);
        hold(0, 90);
        look();
        // Presses go on until view 16, which marks the story; a fixed number of presses would
        // break when a text is added.
        pressUntil(PAD_CROSS, [] { return gGameSession->location.view == 16; });
        hold(0, 60);
        look();
        pressUntil(PAD_CROSS, mayWalk);
        goTo(-11800, 200);
        turnTo(2048);
        press(PAD_CROSS);
        hold(0, 90);
        look();
        pressUntil(PAD_CROSS, mayWalk);
        goTo(-10950, 1300);
        turnTo(1024);
        press(PAD_CROSS);
        hold(0, 60);
        look();
    }
    void playPoster() {
        startProgram();
        newGame();
        gameFlagSetNibble(GAME_FLAG_BRIN_SHOOTING_GALLERY_INTRO_SEEN, 1);
        enter(placeIn(STAGE_MERIDANE, area::BrinShootingGallery, {.view = 8, .warp = 6}));
        holdUntil(0, mayWalk);
        look();
        goTo(-7900, 300);
        turnTo(2048);
        press(PAD_CROSS);
        hold(0, 60);
        look();
    }
    // Makes the game look finished once before the gallery is entered, which leads to the menu of
    // modes without any press. The saved values are written after newGame(), so that starting the
    // game does not replace them.
    void playModes() {
        startProgram();
        newGame();
        McSaveState& game = gMcSaveData[0].state;
        game.clearCount = 1;
        game.replayRank = 2;
        gPlayerStatus.exp = 345678;
        gPlayerStatus.bp = 70200;
        roomLeave(placeIn(STAGE_MERIDANE, area::BrinShootingGallery, {.warp = 7}));
        holdUntil(0, isInMenu);
        hold(0, 40);
        look();
        for (s32 i = 0; i != 3; i++) {
            press(PAD_DOWN);
        }
        look();
        press(PAD_CROSS);
        hold(0, 90);
        look();
    }

private:
    // Cuts a course short to reach its results. The work is read through a cast to the course's
    // own type, so this may be called only while a course is running.
    void readResults() {
        constexpr s32 FRAMES = 900;
        auto& course = *reinterpret_cast<gallery_courses::Work*>(brinShootingGalleryWork());
        pressUntil(PAD_CROSS, [] { return !gDisplayState.displayOwner; });
        // The index is set one past the last lesson: with five lessons, 0 to 4, it becomes 5. The
        // other fields of progress go back to their defaults.
        course.progress = {.lesson = static_cast<s16>(course.course->lessons.size())};
        // Boards are shot at on each of 900 frames, so there is something to count in the results.
        // This has to come before the clock is run down.
        for (s32 i = 0; i != FRAMES; i++) {
            shootBoards();
            hold(0);
        }
        // With 1 left the course ends by its own clock, and the results are reached the usual way.
        course.timeLeft = 1;
        holdUntil(0, [] { return gGameSession->battleResetPending != 0; });
        hold(0, 40);
        look();
        press(PAD_CROSS);
        hold(0, 40);
        look();
    }
    static bool isInMenu() { return gGameSession->uiOpen; }
    static bool isAtRange() { return gGameSession->location.view == 9; }
    // A script must be running and its selected sequence must be command 2. The pointers are
    // compared, not the contents, so it is true for that very command.
    static bool isAsked() {
        constexpr s32 ASKS_WHETHER = 2;
        return capIsBusy() &&
               reinterpret_cast<CapCommandHead*>(gCapSelectedSequence) == capFindCommand(ASKS_WHETHER);
    }
};

const ContactPage _gIntroduction("gallery",
                                 playedShots({"a game begins", "a board", "a red light", "they talk"},
                                             &GalleryShow::playIntroduction));
// Five looks in playMenus() and two in readResults() make these seven; the last two captions
// belong to the latter.
const ContactPage _gMenus("gallery menus", playedShots({"his offer", "songs", "weapons", "courses",
                                                        "the course begins", "its results", "its bonus"},
                                                       &GalleryShow::playMenus));
const ContactPage _gHall("gallery hall", playedShots({"the hall", "Tobrin telephones", "his story",
                                                      "the best scores", "at the counter"},
                                                     &GalleryShow::playHall));
const ContactPage _gPoster("gallery poster", playedShots({"range", "poster"}, &GalleryShow::playPoster));
const ContactPage _gModes("game modes", playedShots({"after a finished game", "the hardest mode", "its name"},
                                                    &GalleryShow::playModes));

} // namespace
