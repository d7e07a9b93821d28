// The shooting gallery's boards, from a camera close to them, and what is seen during a course.
#include "contact_sheet/contact_sheet.h"
#include "gameplay/areas/area.h"
#include "gameplay/collision/collision.h"
#include "gameplay/combat/attachment_state.h"
#include "gameplay/combat/hits_fixture.h"
#include "main/frame/display.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/session.h"
#include "main/tasks/task.h"
#include "shared/scene/heroine.h"
#include "stages/meridane/actors/shooting_gallery_targets/boards.h"
#include "stages/meridane/rooms/brin_shooting_gallery/gallery.h"
#include "stages/meridane/rooms/brin_shooting_gallery/gallery_host.h"
#include "tour/player_fixture.h"

namespace {

// Raises the gallery's boards in front of a fixed camera and runs whole courses, returning
// pictures of both. A small fixture sets up the room, keeps the boards it raised and lets frames
// pass before a picture. Single shots build a fixture of their own, so no board is left over from
// the one before; the longer runs use one fixture for a series of pictures. Their captions are
// matched by order, so every run must return as many pictures as it has names.
constexpr u8 VIEW_OF_BOARDS = 9;
// Places 0 to 3 thus lie at z 2150, 2720, 3290 and 3860.
constexpr s16 FIRST_Z = 2150, APART = 570; // four of them fill the picture

// A GoogleTest fixture used as a plain object, hence the empty TestBody. The using line makes hold
// and press public, because the free functions below drive the game through them.
class Range : public PlayerTest {
public:
    using PlayerTest::hold, PlayerTest::press;

    // Sets her down in the room, writes the view straight into the saved state and turns the
    // lights on. The 60 frames pass before the first board, so the times in the functions below
    // count from a room that already runs.
    explicit Range(u8 view) {
        startProgram();
        newGame(placeIn(STAGE_MERIDANE, area::BrinShootingGallery, {.view = 18, .warp = 6}));
        constexpr ActorTransform THERE = {{-4300, 0, 1700, 0}, {0, 1024, 0, 0}};
        tellHeroine(GAME_ACTOR_MESSAGE_PLACE, &THERE);
        gMcSaveData[0].state.location.view = view;
        brinShootingGallerySelectRoomLights(true);
        hold(0, 60);
    }
    // Boards are remembered in the order they are raised, which is the number hit() takes; place
    // only sets the z.
    void raise(MountOrder order, s32 place, s32 x = 4700) {
        const bool hangs = order.behaviour == MOUNT_HANGING;
        mounts.push_back(shootingGalleryTargetsRaise(
            order.word(), {x, hangs ? HANGING_MOUNT_Y : 0, FIRST_Z + place * APART}));
    }
    // Writes a contact into the board's enemy as if a shot had landed. Nothing comes of it until
    // frames run, so a call to after() has to follow. The number must be that of a board already
    // raised.
    void hit(size_t number, s32 key) const {
        WorldCollisionContact* const contacts = enemyOf(mounts[number]->firstChild)->recs;
        contacts[0].flags = WORLD_COLLISION_CONTACT_USED;
        contacts[0].key = key;
    }
    ContactPicture after(s32 frames) {
        hold(0, frames);
        return shown();
    }

private:
    void TestBody() override {}
    std::vector<Task*> mounts;
};

// The kind is captured by value and the range is built inside the lambda, so the game starts when
// the shot is taken. A first kind of 8 raises 8, 9, 10 and 11 from place 0 to 3.
ContactShot _row(const char* name, u8 firstKind) {
    return {name, [firstKind] {
                Range range(VIEW_OF_BOARDS);
                for (u8 i = 0; i != 4; i++) {
                    range.raise({.kind = static_cast<u8>(firstKind + i)}, i);
                }
                return range.after(70);
            }};
}

std::vector<ContactPicture> _lifeOfABoard() {
    constexpr u8 BEAR = 1, CROW = 8, WOMAN = 9;
    Range range(VIEW_OF_BOARDS);
    range.raise({.kind = BEAR}, 0);
    range.raise({.kind = CROW}, 1);
    range.raise({.kind = WOMAN, .turns = true}, 2);
    range.raise({.kind = BEAR, .attacks = true}, 3);
    // A braced list is evaluated from left to right, so the pictures come after 20, 32, 37 and 70
    // frames. As arguments of an ordinary call their order would not be fixed.
    std::vector<ContactPicture> pictures = {range.after(20), range.after(12), range.after(5),
                                            range.after(33)};
    // The first board is grazed and the second shot, so one run shows both answers. The last
    // picture waits 108 frames more, for the board that attacks.
    range.hit(0, hits::GRAZE);
    pictures.push_back(range.after(4));
    range.hit(1, hits::SHOT);
    pictures.push_back(range.after(2));
    pictures.push_back(range.after(5));
    pictures.push_back(range.after(108));
    return pictures;
}

std::vector<ContactPicture> _course() {
    Range range(18);
    // The course is begun with a number one higher than the one it is started with, 2 and 1 here;
    // _lessons() keeps the same distance with COURSE + 1 and COURSE.
    shootingGalleryTobrinBeginCourse(2);
    brinShootingGalleryStartCourse(1);
    std::vector<ContactPicture> pictures = {range.after(75)};
    for (s32 captions = 0; captions != 5; captions++) {
        range.hold(0, 20);
        range.press(PAD_CROSS);
        range.hold(0, 8);
    }
    pictures.push_back(range.after(70));
    pictures.push_back(range.after(150));
    pictures.push_back(range.after(120));
    return pictures;
}

/// All that he explains before the course with the powers runs, and its first moment.
std::vector<ContactPicture> _lessons() {
    constexpr s32 COURSE = 3, CAPTIONS = 11, SOON = 400;
    Range range(18);
    brinShootingGalleryPrepareTrainingLoadout(COURSE + 1);
    shootingGalleryTobrinBeginCourse(COURSE + 1);
    gAttachmentState.flags |= ATTACHMENT_FLAG_SWAP_LOCK;
    brinShootingGalleryStartCourse(COURSE);
    std::vector<ContactPicture> pictures;
    for (s32 caption = 0; caption != CAPTIONS; caption++) {
        // Signals an action on each frame until a text is on the display, for lessons that wait
        // for her to do something. After 400 frames it gives up and the picture is taken anyway,
        // so the count stays at 11.
        for (s32 i = 0; i != SOON && !gDisplayState.displayOwner; i++) {
            brinShootingGallerySignalAction();
            range.hold(0);
        }
        pictures.push_back(range.after(20));
        range.press(PAD_CROSS);
        // If cross has left a text standing, triangle is pressed too, so the next pass does not
        // find the display still taken.
        if (gDisplayState.displayOwner) {
            range.press(PAD_TRIANGLE);
        }
    }
    pictures.push_back(range.after(60));
    return pictures;
}

ContactShot _hanging() {
    return {"from the ceiling", [] {
                Range range(18);
                for (u8 i = 0; i != 4; i++) {
                    // The remainder gives kinds 10, 11, 12 and 10 again. They hang at x 1500
                    // instead of the 4700 that raise() takes by default.
                    range.raise({.kind = static_cast<u8>(10 + i % 3), .behaviour = MOUNT_HANGING}, i, 1500);
                }
                return range.after(80);
            }};
}
ContactShot _bolt() {
    return {"one strikes back", [] {
                Range range(18);
                range.raise({.kind = 4, .attacks = true}, 1, 0);
                range.hold(0, 56);
                // Runs frame by frame so the picture falls 3 frames after her first loss of hp,
                // whenever that is. The board has to hit her for the loop to end, and she must
                // start with full hp.
                while (gPlayerStatus.hp == gPlayerStatus.hpMax) {
                    range.hold(0);
                }
                return range.after(3);
            }};
}

// Six single shots, then eight and four from the two runs, make 18; in four columns that is four
// full rows and one of two.
std::vector<ContactShot> _shots() {
    std::vector<ContactShot> shots = {_row("bacterium, bear, monkey, rat", 0),
                                      _row("scorpion, snake, spider, bee", 4),
                                      _row("crow, woman, yellow, brown", 8),
                                      _row("red, for show, halves", 12),
                                      _hanging(),
                                      _bolt()};
    // Turns the pictures of one run into named shots and moves them behind those already there, so
    // the calls below decide the order on the page.
    const auto add = [&shots](const std::vector<std::string>& names, std::vector<ContactPicture> (*run)()) {
        for (ContactShot& shot : contactShotsOfRun(names, run)) {
            shots.push_back(std::move(shot));
        }
    };
    add({"they lie", "swing up", "wobble", "stand", "one is hit", "one bursts", "tumbles", "one glows"},
        _lifeOfABoard);
    add({"a lesson", "red light", "the clock", "boards cross"}, _course);
    return shots;
}
const ContactPage _gLessons("gallery lessons", contactShotsOfRun({"1", "2", "3", "4", "5", "6", "7", "8", "9",
                                                                  "10", "11", "the clock runs"},
                                                                 _lessons));
const ContactPage _gBoards("gallery boards", _shots(), 4);

} // namespace
