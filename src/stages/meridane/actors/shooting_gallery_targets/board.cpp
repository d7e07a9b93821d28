// A board: it lies on its mount, grows, swings up, rocks when it is hit, folds when its time is over, and
// tumbles away when it has been hit often enough. Some charge up and shoot back.
#include "gameplay/collision/geometry.h"
#include "gameplay/combat/damage.h"
#include "gameplay/effects/effect_shapes.h"
#include "gameplay/effects/room_effect_ids.h"
#include "gameplay/heroine/game_actor.h"
#include "gameplay/heroine/player_hits.h"
#include "gameplay/light/lights.h"
#include "gameplay/sounds/placed_sound.h"
#include "main/frame/display.h"
#include "main/frame/ordering_tables.h"
#include "main/memory/random.h"
#include "main/models/angles.h"
#include "main/models/coord_math.h"
#include "main/tasks/task.h"
#include "shared/kit/creature_states.h"
#include "stages/meridane/actors/shooting_gallery_targets/boards.h"
#include "stages/meridane/rooms/brin_shooting_gallery/gallery.h"
#include "vantic/libgte.h"

#include <algorithm>
#include <iterator>

namespace shooting_gallery_targets {

namespace {

enum Sound : s32 {
    SOUND_RISES = 0x51140007,
    SOUND_HIT,
    SOUND_FOLDS,
    SOUND_SHOOTS = 0x5114000E,
    SOUND_WOMAN_FALLS = 0x51140010,
    SOUND_BEAST_FALLS,
    SOUND_DISC_FALLS,
    SOUND_CHARGES,
    SOUND_SHE_IS_STRUCK = 6,
};

// Splits the kinds for _fallSound: beasts below it, discs above. Its single hit point means that
// any damage brings it down.
constexpr s32 KIND_WOMAN = 9;
/// By kind. Those without are for show: nobody can hit them.
constexpr u16 _gHitPoints[BRIN_SHOOTING_GALLERY_BOARD_KINDS] = {32, 24, 16, 12, 60, 36, 28,
                                                                20, 12, 1,  12, 20, 28};

// Heights are negative upwards: the body's middle is 592 above the root, which is the hinge.
constexpr BodySpec _board(u16 radius) {
    return {.list = WORLD_COLLISION_LIST_ENEMY_BODIES,
            .pos = {0, -592, 0, 0},
            .radius = radius,
            .key = WORLD_COLLISION_KIND_ENEMY << 16 | 0x4C};
}
constexpr BodySpec _gStandingBody = _board(400), _gHangingBody = _board(544);
constexpr VECTOR3 AIMED_AT = {0, -580, 0};

// A quarter turn of 4096. At pitch 0 the board stands upright.
constexpr s16 FLAT = 1024; // its pitch
// Growing runs 10, 42, 74, 106, and shrinking takes the same steps back to 10; a board for show
// goes 100, 68, 36, 4. Neither row meets a value from 21 to 31, from which one more step down
// would wrap the unsigned byte. Check this before changing any of these numbers.
constexpr s16 SMALL_PERCENT = 10, FULL_PERCENT = 100, GROWTH_PERCENT = 32, FOLDED_PERCENT = 20;
enum ColorMode : s32 { COLOR_LIT = 0, COLOR_BLACK = 2 };

constexpr u8 HOLES = 8;

// The order counts: the number picks the handler in _gModes, and _act looks for hits in every mode
// before WAITS_TO_FOLD.
enum Mode : s16 {
    LIES,
    WIDENS,
    LENGTHENS,
    SWINGS_UP,
    WOBBLES,
    STANDS,
    ROCKS,
    // It leaves, and nobody can hit it any more
    WAITS_TO_FOLD,
    FOLDS,
    SHRINKS,
    IS_FOLDED, // until its mount has sunk
    BURSTS,
    TUMBLES,
    IS_GONE,
};

struct Board {
    ModelLight light;
    CreatureBody<8> hit;
    HitMemory hits;
    SVECTOR angles, spin; // pitch, yaw and roll; and by how much they change in a frame
    SVECTOR speed;
    s16 fall; // which way the last hit went: down above 0, of 4096
    Mode mode;
    s16 timer;
    s16 rocks;  // the damage that moves it yet
    s16 charge; // frames since its last shot
    s16 glow;   // of 16
    u8 kind;
    u8 widthPercent, heightPercent;
    // The first of its places in _gHolePlaces, drawn at random, and how many are filled from there
    // on.
    u8 firstHole, holes;
};

void _enter(Board& board, Mode mode) {
    board.mode = mode;
    board.timer = 0;
}

// A board has to be the child of a mount's task. The two talk through the mount's work: the board
// reads step, yaw and order, and reports its own progress in the mount's board field.
Mount& _mountOf(const Task* task) {
    return workOf<Mount>(task->parent);
}

// --- It rises

void _lie(Enemy*, Task* task, Board& board) {
    if (_mountOf(task).step >= MOUNT_WAITS) {
        _enter(board, WIDENS);
    }
}

/// True once it is large enough.
bool _grow(u8& percent) {
    percent += GROWTH_PERCENT;
    return percent >= FULL_PERCENT;
}

void _widen(Enemy*, Task*, Board& board) {
    // Width first, then height; _shrink goes the other way round.
    if (_grow(board.widthPercent)) {
        _enter(board, LENGTHENS);
    }
}

void _lengthen(Enemy*, Task* task, Board& board) {
    if (_grow(board.heightPercent)) {
        worldCoordPlaySound(&rootOf(task), SOUND_RISES);
        _enter(board, SWINGS_UP);
    }
}

/// Faster and faster, and a little too far.
void _swingUp(Enemy*, Task*, Board& board) {
    s16& pitch = board.angles.vx;
    // The step is a quarter of the way already turned, plus 32. From 1024 it goes to 1016, 1006,
    // 994 and so on, and after 16 frames from 173 to -47, close to the first swing of _wobble.
    // Without the 32 the first step would be 0 and the board would never start.
    pitch -= static_cast<s16>((FLAT + 32 - pitch) / 4);
    if (pitch < 1) {
        _enter(board, WOBBLES);
    }
}

constexpr s16 WOBBLE_FRAMES = 4;

// Here alone the body is switched on, so a rising board cannot be hit. It runs again after every
// rocking, which merely repeats the same settings. Kinds without hit points keep their body off.
void _stand(Enemy* enemy, Task* task, Board& board) {
    _enter(board, STANDS);
    _mountOf(task).board = BOARD_STANDS;
    worldCoordSetActorColorMode(enemy, COLOR_LIT);
    if (board.kind < std::size(_gHitPoints)) {
        enemy->node.state.parts.flags = WORLD_TARGET_KEEP_SCANNED;
        setBodyOn(board.hit.body, true);
    }
}

/// Twice after a hit: its timer begins below 0 then.
void _wobble(Enemy* enemy, Task* task, Board& board) {
    constexpr s16 SWINGS[WOBBLE_FRAMES] = {-48, 0, -32, 0};
    // The mask brings a negative timer into the table as well: -4 to -1 read entries 0 to 3, then
    // 0 to 3 read them again, so a hit board wobbles for eight frames and a risen one for four.
    board.angles.vx = SWINGS[board.timer & (WOBBLE_FRAMES - 1)];
    if (++board.timer == WOBBLE_FRAMES) {
        _stand(enemy, task, board);
    }
}

/// Back and forth again, the further the more it hurt.
void _rock(Enemy*, Task*, Board& board) {
    constexpr s32 FRAMES = 6, HEAVY = 86, FARTHEST = 512;
    // Six units for each point of damage: 85 gives 510, and from 86 on it is 512.
    const s32 reach = board.rocks >= HEAVY ? FARTHEST : 6 * board.rocks;
    const s32 left = FRAMES - board.timer;
    s16& pitch = board.angles.vx;
    // Three frames away and up to three back, each slower or faster by a ninth of the reach.
    // Damage 30 has a reach of 180 and moves the pitch from 0 to 60, 100, 120, then 60 and -20.
    // Having passed 0 it waits there, and the last frame sets it upright.
    if (left > 3 && pitch < FARTHEST) {
        pitch += static_cast<s16>(reach / 3 + reach / 9 * (left - FRAMES));
    } else if (left <= 3 && pitch > 0) {
        pitch += static_cast<s16>(reach / 9 * (left - 3) - reach / 3);
    }
    if (++board.timer == FRAMES) {
        pitch = 0;
        // Must be cleared, or _act would start the rocking over again.
        board.rocks = 0;
        _enter(board, WOBBLES);
        board.timer = -WOBBLE_FRAMES;
    }
}

// --- It shoots back

constexpr s16 CHARGED = 120, SHOT = 210;

void _strikeHer(Task* player) {
    constexpr s16 DAMAGE = 10;
    GameActor& actor = *gameActorOf(player);
    // She is still taking an earlier hit, so this one is dropped, though the board's charge is
    // spent.
    if (actor.mode == GAME_ACTOR_MODE_DAMAGE) {
        return;
    }
    // With 11 hp she is left with 1; with 10 or less the damage becomes 0 and she lives on.
    const bool isLast = gPlayerStatus.hp <= DAMAGE;
    BrinShootingGalleryWork* const course = brinShootingGalleryWork();
    if (isLast && course) {
        course->lethalHit = 1; // the course ends with it, not she
    }
    actor.pendingDamage = isLast ? s16{0} : DAMAGE;
    actor.hitRegion = PLAYER_ACTOR_HIT_REGION_PART4;
    actor.damageReaction = GAME_ACTOR_REACTION_HIT_FLASHES;
    // Comes after the fields above, since they describe the hit that it takes up.
    playerActorEnterPendingHit(player);
    worldCoordPlaySound(&rootOf(player), SOUND_SHE_IS_STRUCK);
}

void _attack(const Task* task, Board& board) {
    constexpr s32 CHEST = 4;
    // Compared for equality, so the sound starts once a charge. The shot follows 90 frames later.
    // _act calls this only while the board is up, so rocking holds the charge where it is and
    // delays the shot.
    if (++board.charge == CHARGED) {
        worldCoordPlaySound(&rootOf(task), SOUND_CHARGES);
    }
    Task* const player = gameGetTaskSlot(GAME_TASK_SLOT_PLAYER);
    // Without a player the charge is kept, and the shot falls as soon as there is one.
    if (board.charge < SHOT || !player) {
        return;
    }
    board.charge = 0;
    GfxCoord& chest = partOf(player, CHEST);
    effectSpawn(EFFECT_BRIN_GALLERY_TRACER, &chest, 0, nullptr);
    worldCoordPlaySound(&chest, SOUND_SHOOTS);
    _strikeHer(player);
}

/// It glows ever brighter before it shoots, in place of its colours.
void _glow(Board& board) {
    constexpr s16 FULL = 16;
    // One step a frame: 16 frames to glow fully, and as many to fade after the shot or after
    // _leave has cleared the charge.
    board.glow = std::clamp<s16>(board.glow + (board.charge >= CHARGED ? 1 : -1), 0, FULL);
    for (s32 light = 0; light < 3; light++) {
        s16(&colors)[3][3] = board.light.colors.m;
        // One column holds the red, green and blue of one light. The weights add up to 16 of 33,
        // so this is a little under half its brightness: a white light of 4096 gives 1985.
        const s32 grey = (7 * colors[0][light] + 6 * colors[1][light] + 3 * colors[2][light]) / 33;
        // The sine swings by 4096 either way and ONE lifts it, so the pulse stays at or above the
        // grey. At 198 a frame, one swing takes about 21 frames.
        const s32 pulse = grey + rsin(gDisplayState.loopCount * 198) + ONE;
        for (auto& row : colors) {
            row[light] = static_cast<s16>((row[light] * (FULL - board.glow) + pulse * board.glow) / FULL);
        }
    }
}

// --- It leaves

/// Nobody can hit it or aim at it.
void _leave(Enemy* enemy, Task* task, Board& board, Mode mode) {
    _enter(board, mode);
    _mountOf(task).board = BOARD_LEAVES;
    board.charge = 0;
    worldTargetUnlinkNode(&enemy->node);
    enemy->recs = nullptr;
    setBodyOn(board.hit.body, false);
}

void _waitToFold(Enemy* enemy, Task* task, Board& board) {
    constexpr s16 FRAMES = 7;
    if (++board.timer == FRAMES) {
        // The holes go before the board turns, so the folding board is plain black.
        board.holes = 0;
        worldCoordSetActorColorMode(enemy, COLOR_BLACK);
        worldCoordPlaySound(&rootOf(task), SOUND_FOLDS);
        _enter(board, FOLDS);
    }
}

void _fold(Enemy*, Task*, Board& board) {
    constexpr s16 STEP = 128;
    // From upright this takes 8 frames. The upper limit makes sure that the test for FLAT below is
    // met exactly.
    board.angles.vx = std::min<s16>(board.angles.vx + STEP, FLAT);
    if (board.angles.vx == FLAT) {
        _enter(board, SHRINKS);
    }
}

/// False when it is as small as it gets.
bool _shrink(Board& board) {
    // Height shrinks until it is at most 20, then width. A board of 106 by 106 takes three frames
    // for each, and the seventh call returns false.
    u8& percent = board.heightPercent > FOLDED_PERCENT ? board.heightPercent : board.widthPercent;
    if (percent <= FOLDED_PERCENT) {
        return false;
    }
    percent -= GROWTH_PERCENT;
    return true;
}

void _shrinkAway(Enemy*, Task* task, Board& board) {
    if (!_shrink(board)) {
        _enter(board, IS_FOLDED);
        _mountOf(task).board = BOARD_IS_GONE;
    }
}

// For modes in which the board itself has nothing to do: a standing one is moved on by _act or by
// a hit.
void _rest(Enemy*, Task*, Board&) {}

// --- It has been shot down

s32 _fallSound(const Board& board) {
    return board.kind < KIND_WOMAN    ? SOUND_BEAST_FALLS
           : board.kind == KIND_WOMAN ? SOUND_WOMAN_FALLS
                                      : SOUND_DISC_FALLS;
}

s16 _anySpin() {
    const s32 random = randomNext();
    const s32 spin = random & 0x7F;
    // The lowest bit gives the sign and is part of the size too, so odd numbers turn one way and
    // even ones the other: 5 stays 5, 6 becomes -6.
    return static_cast<s16>(random & 1 ? spin : -spin);
}

/// A shot from above throws it up.
s16 _rebound(const Board& board, const MATRIX& root) {
    constexpr s32 HIGH_UP = -2000, FASTEST = 220;
    // Up is negative. A fall of 800 gives -200, or -50 for a board higher than 2000; a shot from
    // below gives a positive speed, downwards. The limit of 220 holds for the upward throw alone.
    return static_cast<s16>(-std::min(board.fall >> (root.t[1] < HIGH_UP ? 4 : 2), FASTEST));
}

void _tumble(Enemy*, Task* task, Board& board) {
    constexpr s16 FRAMES = 16, DROP = 64;
    // _fallOff already makes the first of these calls, so the board moves 15 times and is gone on
    // the 16th.
    if (++board.timer == FRAMES) {
        _enter(board, IS_GONE);
        _mountOf(task).board = BOARD_IS_GONE;
        return;
    }
    // The throw loses about a sixteenth a frame, and the spin below a sixty-fourth.
    board.speed.vy -= static_cast<s16>(board.speed.vy >> 4);
    for (s16 SVECTOR::*const axis : {&SVECTOR::vx, &SVECTOR::vy, &SVECTOR::vz}) {
        board.spin.*axis -= static_cast<s16>(board.spin.*axis >> 6);
        board.angles.*axis += board.spin.*axis;
    }
    s32& height = rootOf(task).coord.t[1];
    height += board.speed.vy;
    // It sinks by a steady 64 on top of its speed until it is within 64 of height 0. Thrown at
    // -200, the speed drops to -187 and the board rises by 123 in its first frame.
    height += height < -DROP ? DROP : 0;
    // The result doesn't matter here, for the timer ends the tumbling.
    _shrink(board);
}

/// One frame after the burst.
void _fallOff(Enemy* enemy, Task* task, Board& board) {
    const Mount& mount = _mountOf(task);
    board.holes = 0;
    worldCoordSetActorColorMode(enemy, COLOR_BLACK);
    GfxCoord& root = rootOf(task);
    worldCoordPlaySound(&root, _fallSound(board));
    // Until now the mount's own frame turned the board. Once it hangs from the view it has to
    // carry the mount's yaw itself, and the half turn of a hanging one.
    board.angles.vy = mount.yaw;
    board.angles.vz = mount.order.behaviour == MOUNT_HANGING ? HALF_TURN : s16{0};
    const s16 pitch = _anySpin(), yaw = _anySpin(), roll = _anySpin();
    board.spin = {pitch, yaw, roll, 0};
    gfxReparentCoord(&gGfxViewCoord, &root);
    // Has to follow the change of parent: _rebound compares the height in the root's coord with a
    // height in the room, not one above the mount.
    board.speed.vy = _rebound(board, root.coord);
    _enter(board, TUMBLES);
    _tumble(enemy, task, board);
}

// One handler for each Mode, in the order of the enum. The assertion below notices a missing row,
// but not two that are swapped.
constexpr void (*_gModes[])(Enemy*, Task*, Board&) = {_lie,  _widen,   _lengthen,   _swingUp, _wobble,
                                                      _rest, _rock,    _waitToFold, _fold,    _shrinkAway,
                                                      _rest, _fallOff, _tumble,     _rest};
static_assert(std::size(_gModes) == IS_GONE + 1);

// --- It is hit

void _takeHit(Enemy* enemy, const Task* task, Board& board, const WorldCollisionContact& contact) {
    const GfxCoord& root = rootOf(task);
    const CreatureHit hit = readHit(contact, groundDistanceTo(root, playerActorPlace(contact.key)));
    hurtEnemy(enemy, hit.damage);
    enemy->hp = std::max<s16>(enemy->hp, 0);
    const VECTOR way = collision::wide(contact.response.direction);
    // Turned into the view coord's frame first, so that a tilted board or mount has no part in it.
    // The last contact of the frame decides.
    board.fall = static_cast<s16>(collision::turnToFrame(gGfxViewCoord.workm, way).vy);
    // A hit without damage still sets the direction, but neither rocks the board nor leaves a
    // hole.
    if (hit.damage > 0) {
        board.rocks = static_cast<s16>(std::min<s32>(hit.damage, 4096));
        // Adds 1 until all eight places are filled.
        board.holes += board.holes < HOLES;
        worldCoordPlaySound(&root, SOUND_HIT);
    }
}

/// Takes all hits of this frame, then none until the cooldown ends.
void _takeHits(Enemy* enemy, Task* task, Board& board) {
    s32 pause = 0;
    takeHits(board.hits, board.hit, [&](const WorldCollisionContact& contact) {
        _takeHit(enemy, task, board, contact);
        // Of several hits in a frame, the last one's cooldown counts.
        pause = damageGetPlayerAttackHitCooldown(contact.key);
    });
    board.hits.cooldown += static_cast<s16>(std::max(pause, 0));
    worldCollisionClearContacts(board.hit.contacts);
    if (enemy->hp <= 0) {
        if (BrinShootingGalleryWork* const course = brinShootingGalleryWork()) {
            // Counted once a board, since _leave ends the modes in which hits are taken.
            course->kills[board.kind]++;
        }
        _leave(enemy, task, board, BURSTS);
    }
}

// --- What hits leave on it

struct Hole {
    s16 half; // side
    u8 u, side;
    s16 nearer, nearest; // before the board; and how near it may be to be seen
};
// A hole is 192 wide and shows 16 texels from u 104; the burst is 512 wide and shows 40 from u 64,
// which end just before it.
constexpr Hole HOLE = {96, 104, 16, 64, 128}, BURST = {256, 64, 40, 160, 224};
constexpr DVECTOR BURST_PLACE = {0, -224};
constexpr DVECTOR _gHolePlaces[HOLES] = {{0, -288},   {96, -160},   {-112, -96}, {192, -320},
                                         {-32, -448}, {-160, -352}, {224, -48},  {0, 0}};
constexpr s16 HOLES_UP = -384; // from the hinge

void _drawHole(const MATRIX& frame, const DVECTOR& at, const Hole& hole) {
    constexpr u16 PAGE = 153, PALETTE = 16000;
    const auto project = [&](s32 right, s32 down, EffectPoint& point) {
        // The corners lie in the board's own plane, so its frame tilts and shrinks the holes along
        // with it.
        const SVECTOR place = {static_cast<s16>(at.vx + right * hole.half),
                               static_cast<s16>(at.vy + HOLES_UP + down * hole.half), 0, 0};
        return effectProject(frame, &place, &point);
    };
    EffectPoint middle, a, b, c, d;
    // The middle alone decides whether it is too near; any corner that cannot be projected drops
    // the whole hole. The least depth allowed also keeps the sorting depth below positive: 128 -
    // 64 and 224 - 160 both leave 64.
    if (!project(0, 0, middle) || middle.depth < hole.nearest || !project(-1, -1, a) || !project(1, -1, b) ||
        !project(-1, 1, c) || !project(1, 1, d)) {
        return;
    }
    POLY_FT4* const quad = allocPrim<POLY_FT4>();
    SetPolyFT4(quad);
    // Draws the texture in its own colours, so the quad needs none set.
    SetShadeTex(quad, 1);
    quad->x0 = a.x, quad->y0 = a.y;
    quad->x1 = b.x, quad->y1 = b.y;
    quad->x2 = c.x, quad->y2 = c.y;
    quad->x3 = d.x, quad->y3 = d.y;
    quad->u0 = quad->u2 = hole.u;
    // The last texel, not the one after it: 104 + 16 - 1 = 119.
    quad->u1 = quad->u3 = static_cast<u8>(hole.u + hole.side - 1);
    quad->v0 = quad->v1 = 0;
    quad->v2 = quad->v3 = static_cast<u8>(hole.side - 1);
    quad->tpage = PAGE;
    quad->clut = PALETTE;
    addPrim(otEntryAtDepth(middle.depth - hole.nearer), quad);
}

void _drawHoles(const Task* task, const Board& board) {
    const MATRIX& frame = rootOf(task).workm;
    for (s32 i = 0; i < board.holes; i++) {
        if (board.mode == BURSTS && i == board.holes - 1) {
            _drawHole(frame, BURST_PLACE, BURST); // the last shot's
        } else {
            // Goes round the table: from place 6, three holes take 6, 7 and 0.
            _drawHole(frame, _gHolePlaces[(board.firstHole + i) % HOLES], HOLE);
        }
    }
}

// --- The states of its task

void _place(const Board& board, GfxCoord& root) {
    // Writes the rotation afresh every time, so the scaling after it doesn't build up from frame
    // to frame. The position stays untouched, which _tumble relies on.
    RotMatrixYXZ(&board.angles, &root.coord);
    const auto share = [](s32 percent) { return percent * 4096 / FULL_PERCENT; };
    const VECTOR size = {share(board.widthPercent), share(board.heightPercent), 4096, 0};
    ScaleMatrix(&root.coord, &size);
    root.composeStamp = 0;
}

void _begin(Enemy* enemy, Task* task, Board& board, bool isForShow) {
    // A board on a fixed mount starts upright and full-sized, with three holes, and goes straight
    // to folding. It skips _stand, so its body is not switched on.
    if (isForShow) {
        constexpr u8 SHOWN_HOLES = 3;
        board.widthPercent = board.heightPercent = FULL_PERCENT;
        board.holes = SHOWN_HOLES;
        _leave(enemy, task, board, WAITS_TO_FOLD);
        return;
    }
    board.angles.vx = FLAT;
    board.firstHole = static_cast<u8>(randomNext() & (HOLES - 1));
    board.widthPercent = board.heightPercent = SMALL_PERCENT;
    worldCoordSetActorColorMode(enemy, COLOR_BLACK);
    enemy->colorBlend = 0;
}

void _spawn(Enemy* enemy, Task* task, Board& board) {
    const MountOrder& order = _mountOf(task).order;
    enemyBegin(enemy, task, BOARD_PARAMS,
               {.middle = AIMED_AT,
                .contacts = board.hit.contacts,
                .lockState = WORLD_TARGET_NOT_LOCKABLE,
                .isOutOfBattle = true});
    // After enemyBegin, and with a larger radius for a board that hangs.
    linkBody(task, board.hit, order.behaviour == MOUNT_HANGING ? _gHangingBody : _gStandingBody);
    board.kind = order.kind;
    if (order.kind < std::size(_gHitPoints)) {
        enemy->hpMax = _gHitPoints[order.kind];
        enemy->hp = static_cast<s16>(enemy->hpMax);
    }
    _begin(enemy, task, board, order.behaviour == MOUNT_FIXED);
    // Placed at once, so that the first picture doesn't show it unturned and at full size.
    _place(board, rootOf(task));
}

bool _isUp(const Board& board) {
    // The first four wobbles after a hit, with the timer below 0, don't count: until they are over
    // the board neither rocks again, leaves nor charges.
    return board.mode == STANDS || (board.mode == WOBBLES && board.timer >= 0);
}

void _act(Enemy* enemy, Task* task, Board& board) {
    const Mount& mount = _mountOf(task);
    // The order ranks them: a hit is rocked out before the mount's call to leave is heeded, and
    // that call goes before another shot.
    if (_isUp(board) && board.rocks) {
        _enter(board, ROCKS);
    } else if (_isUp(board) && mount.step == MOUNT_LEAVES) {
        _leave(enemy, task, board, WAITS_TO_FOLD);
    } else if (_isUp(board) && mount.order.attacks) {
        _attack(task, board);
    }
    // Reads the mode after the choice above, so a new one begins in the same frame. The test below
    // reads it again, as the handler may have changed it.
    _gModes[board.mode](enemy, task, board);
    if (board.mode < WAITS_TO_FOLD) {
        _takeHits(enemy, task, board);
    }
    _place(board, rootOf(task));
}

void _update(Enemy* enemy, Task* task) {
    Board& board = workOf<Board>(task);
    const CreatureGate gate = modelGate(task);
    if (gate == CREATURE_HIDDEN) {
        return;
    }
    // A board that is neither hidden nor running keeps its state, but is still lit and drawn.
    if (gate == CREATURE_RUNS) {
        _act(enemy, task, board);
        task->extra.tmd->flags = board.mode == TUMBLES   ? TMD_SEMI_TRANSPARENT
                                 : board.mode == IS_GONE ? TMD_HIDDEN
                                                         : u16{0};
    }
    relight(enemy, task);
    // Blends into the light's colours in place, so it must follow relight; otherwise each frame
    // would blend the last one's result again.
    _glow(board);
    _drawHoles(task, board);
    if (BrinShootingGalleryWork* const course = brinShootingGalleryWork()) {
        course->targetLockMask = static_cast<u8>(worldTargetGetActorLockMask(&enemy->node));
    }
}

constexpr EnemyTaskFunc _gStates[] = {creatureSpawn<Board, _spawn>, _update};

} // namespace

// Must be started as the child of a mount, because _spawn reads the mount's order straight away.
void boardTask(Task* task) {
    enemyTask<_gStates>(task);
}

} // namespace shooting_gallery_targets
