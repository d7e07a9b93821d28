// The sanctuary's mosaic. It bursts off its wall: what was hit flies far, the rest crumbles, and all breaks
// into ever smaller shards on the gallery below.
#include "gameplay/areas/room_records.h"
#include "gameplay/effects/effect.h"
#include "gameplay/effects/effect_shapes.h"
#include "main/frame/display.h"
#include "main/frame/ordering_tables.h"
#include "main/memory/random.h"
#include "main/models/gfx.h"
#include "main/tasks/session.h"
#include "stages/meridane/rooms/sanctuary/sanctuary.h"

namespace {

SVECTOR _gMeridaneSanctuaryMosaicOffset; // its upper left corner; the picture looks west
ROOM_TABLE("meridane_sanctuary", _gMeridaneSanctuaryMosaicOffset);

// --- The pieces of the picture

enum Size : u8 { SMALL, LARGE };
// Y grows downward and z shrinks toward the picture's right, so left is the larger of the two.
struct Shape {
    s16 top, bottom, left, right; // from its middle, y and z
    u8 width, height;             // texels from the first to the last
};
// Width and height are one less than the texel count: a small piece has 15 by 16 texels, a large
// one 30 by 32. By the scale in _placeOf, 16 texels down make 143 units, which is 71 + 72.
constexpr Shape _gShapes[] = {{-72, 71, 63, -62, 14, 15}, {-143, 143, 126, -125, 29, 31}};

constexpr u8 THROWN = 0;
struct Piece {
    u8 u, v; // of its upper left texel
    Size size;
    u8 hold; // frames before it falls, or THROWN
};
// The index in this table is the piece's number in the arguments of tiles and shards, so it must
// fit into PIECE_MASK. Drawing reads the texture corner back through it.
constexpr Piece _gPieces[] = {{0, 0, LARGE, 24},         {30, 0, LARGE, 16},       {60, 0, SMALL, 16},
                              {75, 0, SMALL, 16},        {90, 0, SMALL, 16},       {105, 0, SMALL, 16},
                              {120, 0, LARGE, 16},       {150, 0, LARGE, 24},      {60, 16, LARGE, 8},
                              {90, 16, LARGE, 8},        {0, 32, LARGE, 16},       {30, 32, LARGE, 8},
                              {120, 32, LARGE, 8},       {150, 32, LARGE, 16},     {60, 48, LARGE, THROWN},
                              {90, 48, LARGE, THROWN},   {0, 64, LARGE, 8},        {30, 64, LARGE, THROWN},
                              {120, 64, LARGE, THROWN},  {150, 64, LARGE, 8},      {60, 80, SMALL, THROWN},
                              {75, 80, LARGE, THROWN},   {105, 80, SMALL, THROWN}, {0, 96, SMALL, 8},
                              {15, 96, LARGE, THROWN},   {45, 96, SMALL, THROWN},  {60, 96, SMALL, THROWN},
                              {105, 96, SMALL, THROWN},  {120, 96, SMALL, THROWN}, {135, 96, LARGE, THROWN},
                              {165, 96, SMALL, 8},       {0, 112, SMALL, 16},      {45, 112, LARGE, THROWN},
                              {75, 112, SMALL, THROWN},  {90, 112, SMALL, THROWN}, {105, 112, LARGE, THROWN},
                              {165, 112, SMALL, 16},     {0, 128, SMALL, 24},      {15, 128, LARGE, THROWN},
                              {75, 128, SMALL, THROWN},  {90, 128, SMALL, THROWN}, {135, 128, LARGE, THROWN},
                              {165, 128, SMALL, 24},     {0, 144, SMALL, 16},      {45, 144, SMALL, THROWN},
                              {60, 144, SMALL, THROWN},  {75, 144, LARGE, THROWN}, {105, 144, SMALL, THROWN},
                              {120, 144, SMALL, THROWN}, {165, 144, SMALL, 16},    {0, 160, LARGE, 8},
                              {30, 160, LARGE, THROWN},  {60, 160, SMALL, THROWN}, {105, 160, SMALL, THROWN},
                              {120, 160, LARGE, THROWN}, {150, 160, LARGE, 8},     {60, 178, LARGE, THROWN},
                              {90, 178, LARGE, THROWN},  {0, 192, LARGE, 16},      {30, 192, LARGE, THROWN},
                              {120, 192, LARGE, THROWN}, {150, 192, LARGE, 16},    {60, 208, LARGE, THROWN},
                              {90, 208, LARGE, THROWN},  {0, 224, LARGE, 24},      {30, 224, LARGE, 8},
                              {120, 224, LARGE, 8},      {150, 224, LARGE, 24},    {60, 240, SMALL, 8},
                              {75, 240, SMALL, 16},      {90, 240, SMALL, 16},     {105, 240, SMALL, 8}};

/// Where it belongs, from the picture's corner. A texel has 2147 / 256 units across, 1145 / 128 down.
SVECTOR _placeOf(const Piece& piece) {
    const Shape& shape = _gShapes[piece.size];
    // Top is negative and left positive, so both move from the piece's upper left corner to its
    // middle. For the second piece, u 30 gives 30 * 2147 >> 8 = 251 and z = -(251 + 126) = -377,
    // which is 251 from the first piece at -126.
    return {0, static_cast<s16>((piece.v * 1145 >> 7) - shape.top),
            static_cast<s16>(-((piece.u * 2147 >> 8) + shape.left)), 0};
}

// --- How they look

constexpr u16 TEXTURE_PAGE = 140, PALETTE = 0x4200;

/// Textures it from the piece's upper left texel on; a triangle has the first three corners. False when it is
/// too near.
template <typename Polygon, s32 CORNERS>
bool _draw(const GfxCoord& frame, const SVECTOR (&corners)[CORNERS], const Piece& piece, s32 width,
           s32 height, Polygon* polygon) {
    constexpr s32 NEAREST = 18;
    EffectPoint at[CORNERS];
    for (s32 i = 0; i != CORNERS; i++) {
        effectProject(frame.workm, &corners[i], &at[i]);
    }
    SetSemiTrans(polygon, 1);
    SetShadeTex(polygon, 1);
    polygon->r0 = polygon->g0 = polygon->b0 = 128;
    polygon->tpage = TEXTURE_PAGE;
    polygon->clut = PALETTE;
    // The largest sums still fit into a byte because width and height count to the last texel: 224
    // + 31 and 240 + 15 both give 255. With the full 32 the lower edge would wrap to 0.
    const u8 right = static_cast<u8>(piece.u + width), bottom = static_cast<u8>(piece.v + height);
    polygon->x0 = at[0].x, polygon->y0 = at[0].y, polygon->u0 = piece.u, polygon->v0 = piece.v;
    polygon->x1 = at[1].x, polygon->y1 = at[1].y, polygon->u1 = right, polygon->v1 = piece.v;
    polygon->x2 = at[2].x, polygon->y2 = at[2].y, polygon->u2 = piece.u, polygon->v2 = bottom;
    if constexpr (CORNERS == 4) {
        polygon->x3 = at[3].x, polygon->y3 = at[3].y, polygon->u3 = right, polygon->v3 = bottom;
    }
    // Only the last corner decides the depth, for the nearness test as well as for the place in
    // the ordering table.
    const s32 depth = at[CORNERS - 1].depth;
    // The polygon is already allocated and filled here, but without addPrim it is not linked and
    // so not shown.
    if (depth < NEAREST) {
        return false;
    }
    addPrim(otEntryAtDepth(depth - 1), polygon);
    return true;
}

bool _drawPiece(const GfxCoord& frame, const Piece& piece) {
    const Shape& shape = _gShapes[piece.size];
    const SVECTOR corners[4] = {{0, shape.top, shape.left, 0},
                                {0, shape.top, shape.right, 0},
                                {0, shape.bottom, shape.left, 0},
                                {0, shape.bottom, shape.right, 0}};
    POLY_FT4* const quad = allocPrim<POLY_FT4>();
    SetPolyFT4(quad);
    return _draw(frame, corners, piece, shape.width, shape.height, quad);
}

/// The upper left half of a small piece; `size` 4096 is all of it.
void _drawShard(const GfxCoord& frame, const Piece& piece, s32 size) {
    // The outline comes from the small shape, the texels from the piece's own size. A shard of a
    // large piece thus squeezes up to 29 by 31 texels onto the same small triangle.
    const Shape &shape = _gShapes[SMALL], &whole = _gShapes[piece.size];
    // Fixed point with 4096 as one: at size 2048 a length of 71 becomes 35, and a texel width of
    // 14 becomes 7.
    const auto part = [size](s32 length) { return static_cast<s16>(length * size >> 12); };
    const SVECTOR corners[3] = {{0, part(shape.top), part(shape.left), 0},
                                {0, part(shape.top), part(shape.right), 0},
                                {0, part(shape.bottom), part(shape.left), 0}};
    POLY_FT3* const triangle = allocPrim<POLY_FT3>();
    SetPolyFT3(triangle);
    _draw(frame, corners, piece, part(whole.width), part(whole.height), triangle);
}

// --- How they fly. `move` is the speed, `pos` the turn of a frame. Replays count the random numbers: each is
// drawn only where it stands.

constexpr s32 BREAKS_ABOUT = 60; // frames
// Y grows downward, so this is 728 under the gallery floor at -3799. What gets this far has fallen
// past the gallery and breaks in the air.
constexpr s32 BREAKS_BELOW = -3071;
constexpr s32 FLOOR_EAST = -10048, FLOOR_Y = -3799; // the gallery
constexpr s32 CLEARED_WEST = -10432;
// More than a tile can have left to live. The longest hold is 24 + 7 frames, and with 60 of flight
// its limit is 91, so adding 100 ends it on its next run.
constexpr s32 ENDS = 100; // added to an age

/// A random number from 1 - `reach` to `reach`, which must be a power of two.
s16 _anyWay(s32 reach) {
    // The mask needs a power of two to be all ones. For a reach of 8 it is 15, and 8 minus 0 to 15
    // gives 8 down to -7.
    return static_cast<s16>(reach - (randomNext() & (2 * reach - 1)));
}
SVECTOR _anyTurn(s32 reach) {
    // Braces evaluate from left to right, so x, y and z take their random numbers in a fixed
    // order. Arguments of an ordinary call would not promise that.
    return {_anyWay(reach), _anyWay(reach), _anyWay(reach), 0};
}

void _fly(GfxCoord& frame, EffectWork& piece) {
    constexpr s16 GRAVITY = 3;
    moveBy(frame.coord, piece.move);
    gfxRotMatrixYXZ(&frame.coord, &piece.pos, 0);
    frame.composeStamp = 0;
    // Added after the move, so the first frame still flies at the starting speed.
    piece.move.vy += GRAVITY;
}

// There is no lower limit: west of the edge, whatever is at or under the floor's height counts as
// on it.
bool _isOnFloor(const GfxCoord& frame) {
    return frame.coord.t[0] < FLOOR_EAST && frame.coord.t[1] >= FLOOR_Y;
}

void _bounce(GfxCoord& frame, EffectWork& piece) {
    // The speed already includes this frame's gravity, so the lift is more than the last step
    // down. At 20 the last step was 17; the piece is raised by 40 and then climbs at 10.
    frame.coord.t[1] -= 2 * piece.move.vy;
    piece.move.vy = static_cast<s16>(-(piece.move.vy >> 1));
}

/// Nobody sees the heap that the scene has left.
void _grow(const GfxCoord& frame, EffectWork& piece) {
    constexpr u8 VIEW_MOSAIC = 16;
    constexpr s16 SOON = 60;
    const bool isWatched = gGameSession->location.view == VIEW_MOSAIC;
    // gMosaicIsCleared is set in the mosaic's view and held in the one below it, so the heap goes
    // only once she has turned from the one to the other. Pieces still in flight near the wall are
    // spared.
    if (!isWatched && sanctuary::gMosaicIsCleared && (frame.coord.t[0] < CLEARED_WEST || _isOnFloor(frame))) {
        // With the 1 below this makes at least 61. That is past a shard's limit of 60 at once,
        // while a tile with a long hold may need a second frame.
        piece.age += SOON;
    }
    piece.age++;
}

// --- Shards: their task's argument has the piece, whether it broke in the air, and their size if they are
// smaller than usual.

constexpr s32 PIECE_MASK = 0xFFF, IN_AIR = 0x1000;
// Each break halves the size, 4096 to 2048 to 1024, and the last of these breaks no more, which
// bounds the number of shards.
constexpr s16 FULL_SIZE = 4096, SMALLEST = 1024;

void _spawnShards(GfxCoord& frame, s32 count, s32 argument) {
    for (; count > 0; count--) {
        effectSpawn(EffectRow::meridaneSanctuaryMosaicShardTask, &frame, argument, nullptr);
    }
}

void _beginShard(Task* task, EffectWork& shard) {
    const s32 argument = task->spawnArg1.value;
    const bool isInAir = argument & IN_AIR;
    shard.scale = isInAir;
    // Without upper bits no size was sent, which means a shard straight from a tile, at full size.
    shard.angle = argument > 0xFFFF ? static_cast<s16>(argument >> 16) : FULL_SIZE;
    // Everything else has been read out by now. What stays is the bare number, since each later
    // frame uses it as an index into _gPieces.
    task->spawnArg1 = argument & PIECE_MASK;
    shard.move.vx = _anyWay(8);
    // Broken in the air it starts downward at 0 to 15; off the floor it springs up at 0 to 31.
    shard.move.vy = static_cast<s16>(isInAir ? randomNext() & 15 : -(randomNext() & 31));
    shard.move.vz = _anyWay(8);
    shard.pos = _anyTurn(128);
}

void _breakShard(const Task* task, GfxCoord& frame, EffectWork& shard, s32 inAir) {
    constexpr s16 SOON = 60;
    // Shifting by 15 instead of 16 puts half the size into the upper bits: 4096 << 15 is 2048 <<
    // 16.
    _spawnShards(frame, 2, shard.angle << 15 | task->spawnArg1.value | inAir);
    shard.age += SOON;
}

// --- Pieces of the picture

void _hang(const Task* mosaic, const Piece& piece) {
    const SVECTOR place = _placeOf(piece);
    // The number is the distance from the table's start, so `piece` must refer to the table's own
    // element; a copy would give nonsense.
    effectSpawn(EffectRow::meridaneSanctuaryMosaicTileTask, effectCoordOf(mosaic),
                static_cast<s32>(&piece - _gPieces), &place);
}

// Sets a tile's course once. Here `scale` remembers whether it was thrown, and `angle` holds the
// frames it waits. Thrown ones leave the wall at up to 255 a frame, the others at up to 31 after
// their hold and 0 to 7 frames more.
void _beginPiece(const Piece& tile, EffectWork& piece) {
    const bool isThrown = tile.hold == THROWN;
    piece.scale = isThrown;
    if (isThrown) {
        piece.move.vx = static_cast<s16>(-(randomNext() & 255));
        piece.move.vy = _anyWay(64);
        piece.move.vz = _anyWay(64);
        piece.pos = _anyTurn(128);
        piece.angle = 0;
    } else {
        piece.move.vx = static_cast<s16>(-(randomNext() & 31));
        piece.move.vy = static_cast<s16>(randomNext() & 7);
        piece.move.vz = _anyWay(4);
        piece.pos = _anyTurn(32);
        piece.angle = static_cast<s16>(tile.hold + (randomNext() & 7));
    }
}

void _land(GfxCoord& frame, EffectWork& piece, s32 number) {
    // Small pieces draw no random number here. A large one breaks into 2 to 4 shards three times
    // out of four and otherwise bounces like a small one.
    const s32 more = _gPieces[number].size == LARGE ? randomNext() & 3 : 0;
    if (more) {
        _spawnShards(frame, more + 1, number);
        piece.age += ENDS;
    } else {
        _bounce(frame, piece);
    }
}

} // namespace

bool sanctuary::gMosaicIsCleared;

s32 sanctuary::burstMosaic(Task* effects) {
    const SVECTOR corner = _gMeridaneSanctuaryMosaicOffset;
    effectSpawn(EffectRow::meridaneSanctuaryMosaicTask, effectCoordOf(effects), 0, &corner);
    return 0;
}

/// All pieces, and the small ones that were hit once more. They live on by themselves.
void meridaneSanctuaryMosaicTask(Task* task) {
    // The first run hangs the pieces; the second finds the state raised and ends this task.
    if (task->state++) {
        effectKillTask(effectWorkOf(task), task);
        return;
    }
    for (const Piece& piece : _gPieces) {
        _hang(task, piece);
    }
    for (const Piece& piece : _gPieces) {
        if (piece.size == SMALL && piece.hold == THROWN) {
            _hang(task, piece);
        }
    }
}

void meridaneSanctuaryMosaicTileTask(Task* task) {
    constexpr s32 FLIES = 60; // frames
    const s32 number = task->spawnArg1.value;
    EffectWork& piece = *effectWorkOf(task);
    GfxCoord& frame = *effectCoordOf(task);
    actorRenderComposeCoord(&frame);
    // Drawing stands first because && would skip it otherwise, and the tile would vanish after its
    // first frame.
    if (_drawPiece(frame, _gPieces[number]) && piece.age == 0) {
        _beginPiece(_gPieces[number], piece);
    }
    const s16 hold = piece.angle;
    if (piece.age > hold + FLIES) {
        effectKillTask(&piece, task);
        return;
    }
    // A thrown tile has a hold of 0 and so rests for its first frame, then flies at ages 1 to 60
    // and ends at 61.
    if (piece.age > hold) {
        _fly(frame, piece);
        const bool crumbles = !piece.scale;
        // The random number is drawn before the height is looked at, so one is used up in each
        // frame of flight. The other order would shift all numbers after it.
        if (crumbles && (randomNext() % BREAKS_ABOUT == 0 || frame.coord.t[1] >= BREAKS_BELOW)) {
            _spawnShards(frame, 1 + (randomNext() & 3), number | IN_AIR);
            piece.age += ENDS;
        }
    }
    if (_isOnFloor(frame)) {
        _land(frame, piece, number);
    }
    _grow(frame, piece);
}

void meridaneSanctuaryMosaicShardTask(Task* task) {
    // Compared with greater than, so the second bounce is the last: the shard ends on the run
    // after it.
    constexpr s16 LIVES = 60, BOUNCES = 1;
    EffectWork& shard = *effectWorkOf(task);
    if (shard.age > LIVES || shard.index > BOUNCES) {
        effectKillTask(&shard, task);
        return;
    }
    GfxCoord& frame = *effectCoordOf(task);
    actorRenderComposeCoord(&frame);
    // Has to come before the drawing, which needs the bare number and the size that this sets.
    if (shard.age == 0) {
        _beginShard(task, shard);
    }
    _drawShard(frame, _gPieces[task->spawnArg1.value], shard.angle);
    _fly(frame, shard);
    // On the floor the random number is drawn even for the smallest shards, in the air only for
    // those that may still break. Both orders matter to the count.
    const bool mayBreak = shard.angle > SMALLEST;
    if (_isOnFloor(frame)) {
        if ((randomNext() & 1) && mayBreak) {
            _breakShard(task, frame, shard, 0);
        } else {
            _bounce(frame, shard);
            shard.index++;
        }
    } else if (mayBreak && (randomNext() % BREAKS_ABOUT == 0 || frame.coord.t[1] >= BREAKS_BELOW)) {
        _breakShard(task, frame, shard, IN_AIR);
    }
    _grow(frame, shard);
}
