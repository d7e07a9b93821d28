/*
 * Plays the game through its keyboard and reads the game's own state to see what came of it.
 * Nearly everything ends in hold(), which runs the frames one by one and after each looks at the
 * log, the heroine and the camera. Walking, turning and shooting are loops around it with a limit
 * on frames or tries. beginGame() and newGame() need a program that has been started, while
 * continueGame() starts it itself. What reads her actor or place needs her task, which is missing
 * in the title and after her death.
 */
#include "tour/player_fixture.h"

#include "discmake/games/saved_games.h"
#include "gameplay/combat/combat.h"
#include "gameplay/doors/leave_room.h"
#include "gameplay/effects/effect_shapes.h"
#include "gameplay/heroine/player_actor.h"
#include "gameplay/heroine/player_script.h"
#include "gameplay/heroine/player_status.h"
#include "gameplay/scenes/scene.h"
#include "gameplay/scripts/cap_player.h"
#include "main/flow/boot.h"
#include "main/frame/display.h"
#include "main/models/angles.h"
#include "main/models/model_object.h"
#include "main/models/tmd.h"
#include "main/tasks/session.h"
#include "port/assets/assets.h"
#include "port/disc/disc.h"
#include "port/start/host_state.h"
#include "tour/film_fixture.h"
#include "tour/luck_fixture.h"
#include "tour/played_frame_fixture.h"
#include "vantic/libgpu/draw_table.h"
#include "vantic/os.h"
#include "vantic/pads.h"

#include <SDL3/SDL.h>
#include <algorithm>
#include <cmath>
#include <cstdio>
#include <numbers>
#include <sstream>
#include <string_view>

namespace {

// In units of the game's angles, 4096 to a full turn: about 26 degrees. When the goal is less than
// this aside, goTo() lets her walk while she still turns.
constexpr s32 ROUGHLY = 300;
// The limit for one turnTo() or goTo(), so that a heroine who never gets there fails a test
// instead of hanging it.
constexpr s32 FRAMES_MAX = 600;
constexpr s32 TITLE_FRAMES = 250;

/// SDL has no call that presses a key.
void _holdKeys(u16 buttons) {
    // The array is SDL's own, handed out as const. Writing to it changes what a later look at the
    // keyboard finds, but sends no event. Buttons that aren't named are let go, so 0 releases all
    // of them.
    bool* const keys = const_cast<bool*>(SDL_GetKeyboardState(nullptr));
    for (u32 button = 0; button != PAD_BUTTONS; button++) {
        keys[Vantic_GetKeyboardBinding_SDL3(button)] = buttons >> button & 1;
    }
}

/// The shortest way round, from -2048 to 2047.
s32 _between(s32 yaw, s32 other) {
    // The mask needs a FULL_TURN that is a power of two. From 4000 to 100: 100 - 4000 + 2048 is
    // -1852, masked 2244, less 2048 gives 196, a short turn onward instead of 3900 back.
    return ((other - yaw + FULL_TURN / 2) & (FULL_TURN - 1)) - FULL_TURN / 2;
}

/// Not in the title, nor after her death.
bool _isThere() {
    return gameGetTaskSlot(GAME_TASK_SLOT_PLAYER) != nullptr;
}

/// Nothing else has her: she obeys the pad.
bool _isFree() {
    // Without her task the actor is null and the whole chain false, so this may be asked at any
    // time.
    const GameActor* const actor = _isThere() ? gameActorOf(gameGetTaskSlot(GAME_TASK_SLOT_PLAYER)) : nullptr;
    return actor && actor->mode == GAME_ACTOR_MODE_NORMAL && !gGameSession->uiOpen &&
           !gGameSession->eventState && !capIsBusy() && !gDisplayState.pendingMode;
}

/// The same, and this is what she does.
bool _isIn(PlayerActorNormalState state) {
    // _isFree() has to come first: it has made sure that there is a task to read the state from.
    return _isFree() && gameActorOf(gameGetTaskSlot(GAME_TASK_SLOT_PLAYER))->state == state;
}

/// Where somebody sees her at once, she raises her weapon.
bool _isFighting() {
    return _isIn(PLAYER_ACTOR_NORMAL_AIM_STATE);
}

/// She gets free when buttons are pressed often enough.
bool _isSeized() {
    const GameActor* const actor = _isThere() ? gameActorOf(gameGetTaskSlot(GAME_TASK_SLOT_PLAYER)) : nullptr;
    return actor && actor->mode == GAME_ACTOR_MODE_SCRIPTED &&
           actor->state == PLAYER_ACTOR_SCRIPTED_PRESS_HOLD_STATE;
}

bool _isDark() {
    return gPlayerStatus.statusFlags & PLAYER_STATUS_DARKNESS;
}

/// Between her knees and her head.
bool _isInPicture() {
    GfxCoord& root = *modelObjectFrameOf(gameGetTaskSlot(GAME_TASK_SLOT_PLAYER));
    // Composed anew because effectProject() reads `workm` right afterwards.
    actorRenderComposeCoord(&root);
    // Up is negative, so this point lies 1000 above her root.
    const SVECTOR chest = {0, -1000, 0, 0};
    EffectPoint at;
    effectProject(root.workm, &chest, &at);
    // The picture reaches 160 to either side of its middle and 120 up and down. The depth is asked
    // first, since a point behind the camera could still be projected between these edges.
    return at.depth > 0 && std::abs(at.x) < 160 && std::abs(at.y) < 120;
}

// Height, at index 1, is left out: somebody on a floor above her counts as near.
double _distance(const s32* a, const s32* b) {
    return std::hypot(a[0] - b[0], a[2] - b[2]);
}

double _distanceTo(const Enemy* enemy) {
    const s32* const heroine = modelObjectFrameOf(gameGetTaskSlot(GAME_TASK_SLOT_PLAYER))->coord.t;
    return _distance(modelObjectFrameOf(enemy->task)->coord.t, heroine);
}

/// Turns her by that much; `before` is the last one. She turns a frame late: a goal behind her could change
/// sides each time, and she never gets round.
u16 _buttonTowards(s32 aside, u16 before) {
    constexpr s32 EXACTLY = 60;
    // From 1748 on to either side the last button is kept. If the goal was 1900 aside and she
    // pressed right, and it is at -1950 a frame later, she goes on to the right, though the sign
    // now says left.
    if (before && std::abs(aside) > FULL_TURN / 2 - ROUGHLY) {
        return before;
    }
    const u16 button = aside > 0 ? PAD_RIGHT : PAD_LEFT;
    // Within 60 units, about 5 degrees, she faces it well enough, and 0 tells the caller that no
    // button is needed.
    return std::abs(aside) <= EXACTLY ? u16{0} : button;
}

} // namespace

// Six numbers with commas between them: stage 2, area 5 and nothing else told becomes
// "2,5,0,0,0,0". beginGame() hands this to the program through the environment.
std::string startLocation(const GameLocationKey& place) {
    std::string text;
    for (const u8 part : {place.stage, place.area, place.view, place.roomState, place.warp, place.variant}) {
        text += (text.empty() ? "" : ",") + std::to_string(part);
    }
    return text;
}

OwnArrays::OwnArrays(const std::string& discs) {
    CyDisc* const disc = cyDiscOpen((discs + "/disc1.cue").c_str());
    // An EXPECT, so that the disc is closed even if loading has failed.
    EXPECT_GE(cyAssetsLoad(disc), 0);
    cyDiscClose(disc);
}

PlayerTest::PlayerTest() {
    mountShared(ownDisc());
    // Changes an entry of the table through which the game draws, so it would outlast this test.
    // watch() puts the real function back, and the destructor calls it.
    if (!gIsEveryPlayerWatched && !filmIsMade()) {
        // Wherever the game draws, it finds no room.
        gDraw.setAreaEnd = [](s32, s32) { Draw_SetAreaEnd(-1, -1); };
    }
}

void PlayerTest::watch() {
    gDraw.setAreaEnd = Draw_SetAreaEnd;
}

// The order counts. Faults still in the log have to be added before HasFailure() is asked, and
// situation() has to read the session before it is emptied. Resetting session and saved data keeps
// the next test from finding this one's game.
PlayerTest::~PlayerTest() {
    checkTheLog();
    watch();
    if (HasFailure()) {
        ADD_FAILURE() << "then she was in " << situation();
    }
    *gGameSession = {};
    mcResetSaveData();
}

void PlayerTest::startProgram() {
    gGameMainPersistentState.skipTitleIntro = 1;
    spawn(bootColdStartTask);
    hold(0, TITLE_FRAMES);
    // Seeded after the title's frames, so that whatever they drew from the generator makes no
    // difference to what follows.
    tryLuck();
}

void PlayerTest::startProgramWithBothDiscs() {
    // Takes away the last five characters, as in "disc1.cue", which leaves "disc". The loop puts
    // "1.cue" and "2.cue" behind it. Both paths are stored before the program starts.
    const std::string discs = discFile().substr(0, discFile().size() - 5);
    for (s32 disc = 0; disc != 2; disc++) {
        const std::string path = discs + std::to_string(disc + 1) + ".cue";
        host::copyPath(host::gState.discPaths[disc], CY_PATH_BYTES, path.c_str());
    }
    startProgram();
}

// The saved game is put on the card before the program starts. False if it can't be put there or
// if she never appears.
bool PlayerTest::continueGame(const char* savedGame) {
    if (!savedGameInsert(ownDisc(), savedGame, cards.path(".."))) {
        return false;
    }
    mcResetSaveData(); // nobody has played it yet
    startProgramWithBothDiscs();
    press(PAD_DOWN);
    return pressUntil(PAD_CROSS, _isThere);
}

// A stage of 0 leaves the variable empty, so no place is told. This ends as soon as the view is
// ready, when a scene may still have her; newGame() also waits until she may walk.
void PlayerTest::beginGame(const GameLocationKey& start) {
    envSet("CY2_START_LOCATION", start.stage ? startLocation(start).c_str() : "");
    press(PAD_CROSS);
    ASSERT_TRUE(holdUntil(0, [] { return gGameSession->viewReady != 0; }));
}

void PlayerTest::newGame(const GameLocationKey& start) {
    beginGame(start);
    ASSERT_TRUE(holdUntil(0, mayWalk));
    hold(0, 30);
}

void PlayerTest::enter(const GameLocationKey& place) {
    areaSetPlacementVariant(&place, place.variant, 1);
    roomLeave(place);
    // More than a question: each time it is asked while a display has an owner, it also presses
    // cross.
    const auto hasLeft = [this] {
        if (gDisplayState.displayOwner) {
            hold(PAD_CROSS); // who leaves a battle is told so first
        }
        return !_isThere();
    };
    // Both waits are needed. The view of the old room may still count as ready, so the second
    // alone could end before she has left.
    ASSERT_TRUE(holdUntil(0, hasLeft)) << "she doesn't leave";
    ASSERT_TRUE(holdUntil(0, [] { return gGameSession->viewReady != 0; }));
}

// True if she is still in that place once she is free. A scene may take her elsewhere or end with
// her gone; that gives false, but is no failure of the test.
bool PlayerTest::arrive(const GameLocationKey& place) {
    constexpr s32 SOON = 120, CLOCK = 8850;
    gGameSession->sceneClock = CLOCK; // where she runs from a fire, it has just broken out
    enter(place);
    const auto hasGoneOn = [&place] {
        const GameLocationKey& here = gGameSession->location;
        return !_isThere() || here.stage != place.stage || here.area != place.area;
    };
    const auto isFree = [] { return mayWalk() || _isFighting(); };
    // First a short while without any button, so that an ordinary room isn't skipped through. Only
    // if she isn't free by then are start and cross pressed.
    if (!holdUntil(0, isFree, SOON)) {
        constexpr u16 SKIPS_AND_ANSWERS = PAD_START | PAD_CROSS;
        EXPECT_TRUE(pressUntil(SKIPS_AND_ANSWERS, [&] { return isFree() || hasGoneOn(); }))
            << "a scene has no end";
    }
    if (_isFighting()) {
        press(PAD_CIRCLE); // she lowers it
    }
    return !hasGoneOn();
}

void PlayerTest::hold(u16 buttons, s32 frames) {
    _holdKeys(buttons);
    // One frame at a time, because the checks have to see each of them: run(frames) would show
    // them only the last. With 0 frames the game would never notice the buttons.
    for (s32 frame = 0; frame != frames; frame++) {
        run(1);
        filmFrame();
        if (gAfterPlayedFrame) {
            gAfterPlayedFrame();
        }
        checkTheLog();
        checkThatSheIsSeen();
        checkTheCamera();
    }
    framesPlayed += frames;
    _holdKeys(0);
}

void PlayerTest::checkTheLog() {
    constexpr std::string_view ROOM_SOUND = "[sound] 5";
    for (const std::string& fault : takeFaults()) {
        // Missing room sounds pass only if the test allows them. Each other fault fails the test
        // but lets it play on, so that later ones are told as well.
        if (!mayMissRoomSounds || !fault.starts_with(ROOM_SOUND)) {
            ADD_FAILURE() << "the program says: " << fault << "\nin " << situation();
        }
    }
}

/// Somebody right before the lens is seen from within: pieces of a face hang in the air.
void PlayerTest::checkTheCamera() {
    constexpr double NEAR = 300, HEAD = 1700;
    constexpr s32 BODY_PARTS = 12, MOMENT = 10; // somebody may leap past it
    if (!gGameSession->viewReady || !_isThere()) {
        return;
    }
    for (TmdListNode* node = gTmdList.next; node; node = node->next) {
        const TmdObject& model = *reinterpret_cast<TmdObject*>(node);
        // Only bodies count: models with at least twelve parts that are shown and have a buffer.
        if (model.partCount < BODY_PARTS || model.flags & (TMD_HIDDEN | TMD_REVERSED) || !model.buffer) {
            continue;
        }
        const MATRIX& root = model.coords[0].workm; // as the camera sees it
        double above = 0, square = 0;
        for (s32 i = 0; i != 3; i++) {
            // Column 1 is the body's own upright axis, with 4096 for 1, and the camera is the
            // origin. As y points down, the sum is how high the camera stands above the root.
            above += root.m[i][1] / 4096.0 * root.t[i];
        }
        for (s32 i = 0; i != 3; i++) {
            // What remains of the way to the root without its part along the axis. With an upright
            // body and its root at 0, 1000, 100, `above` is 1000 and `square` 10000: within 300
            // and below the head, so it counts.
            const double aside = root.t[i] - root.m[i][1] / 4096.0 * above;
            square += aside * aside;
        }
        const GameLocationKey& here = gGameSession->location;
        // One number for each view: stage 2, area 5, view 3 is 20503. It stays unique while area
        // and view are below 100.
        const s32 place = (here.stage * 100 + here.area) * 100 + here.view;
        // The counter comes last, so it grows only when somebody is that near. It is never set
        // back here, so the frames needn't follow each other, and asking for exactly ten reports a
        // view once.
        if (square < NEAR * NEAR && above > 0 && above < HEAD && ++mFramesFromWithin[place] == MOMENT) {
            ADD_FAILURE() << "stage " << int{here.stage} << ", area " << int{here.area} << ", view "
                          << int{here.view} << ": the camera stands in somebody";
        }
    }
}

/// Wherever a scene, a panel or a door has left her, and in whatever state the room is.
void PlayerTest::checkThatSheIsSeen() {
    constexpr s32 SOON = 30; // the view changes a little later than she crosses its end
    const bool isUnseen = !mayBeUnseen && _isFree() && !_isInPicture();
    // One frame in the picture, or one in which she isn't free, starts the count again. Asking for
    // exactly thirty tells of each such walk once, not in each further frame.
    mFramesUnseen = isUnseen ? mFramesUnseen + 1 : 0;
    if (mFramesUnseen == SOON) {
        const GameLocationKey& here = gGameSession->location;
        ADD_FAILURE() << "stage " << int{here.stage} << ", area " << int{here.area} << ", state "
                      << int{here.roomState} << ": she walks outside the picture of view " << int{here.view}
                      << ", at " << place()[0] << ", " << place()[2];
    }
}

void PlayerTest::press(u16 buttons) {
    hold(buttons, 3);
    // hold() lets go of the keys but runs no frame afterwards. Without these five, two presses in
    // a row would reach the game as one long one.
    hold(0, 5);
}

// Hands each button back to _buttonTowards(), which needs the last one for a goal behind her. True
// at once if she already faces it.
bool PlayerTest::turnTo(s32 yaw) {
    u16 turn = 0;
    for (s32 frames = 0; frames != FRAMES_MAX; frames++) {
        turn = _buttonTowards(_between(actor().rotation.vy, yaw), turn);
        if (!turn) {
            return true;
        }
        hold(turn);
    }
    return false;
}

// True once she is within `near` on both axes, a square around the goal and not a circle. False if
// she is gone, stands still too long, comes no nearer or runs out of frames.
bool PlayerTest::goTo(s32 x, s32 z, u16 buttons, s32 near) {
    constexpr s32 STUCK_FRAMES = 40;
    constexpr s32 LOOKS_UP_EVERY = 200, NEARER = 150; // else she circles round it, or a wall is in the way
    double away = INFINITY;
    s32 before[3] = {}, yawBefore = 0, standing = 0;
    u16 turn = 0;
    for (s32 frames = 0; frames != FRAMES_MAX && _isThere() && standing != STUCK_FRAMES; frames++) {
        const s32 east = x - place()[0], north = z - place()[2];
        if (std::abs(east) < near && std::abs(north) < near) {
            return true;
        }
        // At frame 0 `away` is infinite and nothing can fail. At 200 and 400 she must be at least
        // 150 nearer than at the last look.
        if (frames % LOOKS_UP_EVERY == 0) {
            const double now = std::hypot(east, north);
            if (now > away - NEARER) {
                return false;
            }
            away = now;
        }
        // East comes first, so 0 points along z and a goal due east gives 1024, a quarter of a
        // turn.
        const s32 yaw = static_cast<s32>(std::atan2(east, north) * FULL_TURN / 2 / std::numbers::pi);
        const s32 aside = _between(actor().rotation.vy, yaw);
        turn = _buttonTowards(aside, turn);
        const bool isWalking = std::abs(aside) < ROUGHLY;     // first she turns on the spot
        const bool isHeld = actor().rotation.vy == yawBefore; // somebody has seized her
        // Moving less than 5 in a frame counts only while she ought to walk or doesn't turn
        // either. A single real step sets it back to 0.
        standing = (isWalking || isHeld) && _distance(before, place()) < 5 ? standing + 1 : 0;
        std::copy_n(place(), 3, before);
        yawBefore = actor().rotation.vy;
        // The caller's buttons are held only together with up, not while she turns on the spot.
        hold(turn | (isWalking ? PAD_UP | buttons : 0));
    }
    return false;
}

void PlayerTest::approach() {
    press(PAD_CIRCLE); // she lowers her weapon
    if (const Enemy* const nearest = nearestEnemy()) {
        const s32* const target = modelObjectFrameOf(nearest->task)->coord.t;
        if (!goUpTo(target[0], target[2])) {
            findRoom();
        }
    }
}

bool PlayerTest::mayWalk() {
    return _isIn(PLAYER_ACTOR_NORMAL_LOCOMOTION_STATE);
}

bool PlayerTest::isAt(u8 area) {
    return gGameSession->location.area == area;
}

bool PlayerTest::isInBattle() {
    return sceneIsBattleActive() && !gGameSession->eventState;
}

std::string PlayerTest::situation() {
    const GameLocationKey& here = gGameSession->location;
    std::ostringstream text;
    // The parts are bytes, which a stream would write as characters; int{} makes them numbers.
    text << "stage " << int{here.stage} << ", area " << int{here.area} << ", view " << int{here.view}
         << ", state " << int{here.roomState} << ", variant " << int{here.variant};
    // Has to return here, because what follows reads her place and her actor.
    if (!_isThere()) {
        return text.str() + "; she isn't there";
    }
    const auto tellPlace = [&text](const s32* at) {
        text << " at " << at[0] << ", " << at[1] << ", " << at[2];
    };
    text << "; she stands";
    tellPlace(place());
    text << " with " << gPlayerStatus.hp << " hit points, mode " << actor().mode << ", action "
         << actor().state << ", ailments " << int{gPlayerStatus.statusFlags};
    for (const auto& [isSo, what] : {std::pair{gGameSession->uiOpen != 0, "a menu is open"},
                                     {gGameSession->eventState != 0, "a scene has her"},
                                     {capIsBusy() != 0, "somebody speaks"},
                                     {sceneIsBattleActive() != 0, "a battle is on"}}) {
        text << (isSo ? "; " : "") << (isSo ? what : "");
    }
    // Goes through the game's targets without the filters of enemies(), neither by place nor by
    // hit points.
    for (const WorldTargetNode* target = gWorldTargetListHead; target; target = target->next) {
        const Enemy* const foe = enemyOfTargetNode(target);
        const bool isHidden = target->state.parts.flags & WORLD_TARGET_NOT_LOCKABLE;
        text << "; a foe" << (isHidden ? " out of sight" : "") << " with " << foe->hp << " hit points";
        tellPlace(modelObjectFrameOf(foe->task)->coord.t);
    }
    return text.str();
}

GameActor& PlayerTest::actor() {
    return *gameActorOf(gameGetTaskSlot(GAME_TASK_SLOT_PLAYER));
}

// Points at her live position, which changes with the frames; goTo() copies it to compare it with
// the next.
const s32* PlayerTest::place() {
    return modelObjectFrameOf(gameGetTaskSlot(GAME_TASK_SLOT_PLAYER))->coord.t;
}

std::vector<Enemy*> PlayerTest::enemies() {
    constexpr u16 PLACE = 0xFFF;
    const GameLocationKey& here = gGameSession->location;
    // Stage above area, as in the low twelve bits of a foe's key: stage 2, area 5 is 0x205.
    const auto isMeant = [place = here.stage << 8 | here.area](const Enemy* enemy) {
        const s32 its = enemy->placeKey & PLACE;
        return its == place || (countsSummoned && its == 0);
    };
    // Some live on without a hit point, until the next hit.
    const auto isAlive = [](const Enemy* enemy) {
        const auto& target = enemy->node.state.parts;
        return enemy->hp > 0 || (target.onList && !(target.flags & WORLD_TARGET_NOT_LOCKABLE));
    };
    std::vector<Enemy*> living;
    const Task* const scene = gameGetTaskSlot(GAME_TASK_SLOT_SCENE);
    const Task* const first = scene ? scene->firstChild : nullptr;
    // The children form a ring, so coming back to the first one ends the loop. Without a scene or
    // a child it never starts.
    for (const Task* child = first; child;
         child = child->nextSibling == first ? nullptr : child->nextSibling) {
        if (Enemy* const enemy = enemyOf(child); enemy && isMeant(enemy) && isAlive(enemy)) {
            living.push_back(enemy);
        }
    }
    // Gives a fixed order by key; those with the same key stay as the scene has them.
    std::ranges::stable_sort(living, {}, &Enemy::placeKey);
    return living;
}

Enemy* PlayerTest::nearestEnemy() {
    // Distances are measured from her place, so without her there is no nearest one.
    if (!_isThere()) {
        return nullptr;
    }
    const std::vector<Enemy*> living = enemies();
    const auto nearest =
        std::ranges::min_element(living, {}, [](const Enemy* enemy) { return _distanceTo(enemy); });
    return nearest == living.end() ? nullptr : *nearest;
}

// Each try deals with what keeps her from shooting, then aims at the nearest foe and fires. The
// result asks only whether anybody is left in the place where she is at the end, even if that is
// another one.
bool PlayerTest::shootAll(s32 triesMax) {
    constexpr s32 RANGE = 3000, TARGETS = 6, AIM_FRAMES = 8, BURST_FRAMES = 12, BURSTS = 6, PRESSES = 40,
                  MISSES = 4, FLIGHTS = 10;
    const u8 area = gGameSession->location.area; // she may leave it meanwhile
    s32 misses = 0;
    for (s32 tries = 0; tries != triesMax && isAt(area) && nearestEnemy(); tries++) {
        for (s32 i = 0; i != PRESSES && _isSeized(); i++) {
            hold(PAD_CROSS);
            hold(0);
        }
        for (s32 i = 0; i != FLIGHTS && isAt(area) && _isThere() && _isDark(); i++) {
            press(PAD_CIRCLE); // she can't aim until it is light again
            findRoom();
        }
        const Enemy* const nearest = nearestEnemy();
        if (!nearest) {
            break; // it has died of an earlier shot
        }
        if (_distanceTo(nearest) > RANGE) {
            approach();
            continue;
        }
        // Each time it is pressed, she aims at another one.
        const auto isSame = [=] { return isAt(area) && nearestEnemy() == nearest; };
        for (s32 i = 0; i != TARGETS && isSame() && actor().targetNode != &nearest->node; i++) {
            hold(PAD_SQUARE, AIM_FRAMES);
            hold(0);
        }
        const s16 before = isSame() ? nearest->hp : s16{0};
        for (s32 i = 0; i != BURSTS && isSame(); i++) {
            hold(PAD_R1, BURST_FRAMES);
            hold(0);
        }
        // Any hit, or a change of the nearest foe, starts the count anew. Otherwise the fourth,
        // eighth and each further fourth miss in a row brings her closer, and the others make her
        // look for another spot.
        if (!isSame() || nearest->hp != before) {
            misses = 0;
        } else if (++misses % MISSES == 0) {
            approach(); // a wall is between them
        } else {
            press(PAD_CIRCLE);
            findRoom();
        }
    }
    return enemies().empty();
}

// Needs a running test, whose results it reads. They are printed here because _exit() ends the
// process at once, without destructors or a report by the test library. The exit status is 1 if
// anything has failed, else 0.
void endPlayedProcess() {
    const testing::TestResult& result = *testing::UnitTest::GetInstance()->current_test_info()->result();
    for (s32 i = 0; i != result.total_part_count(); i++) {
        const testing::TestPartResult& part = result.GetTestPartResult(i);
        std::fprintf(stderr, "%s:%d: %s\n", part.file_name(), part.line_number(), part.message());
    }
    _exit(testing::Test::HasFailure());
}
