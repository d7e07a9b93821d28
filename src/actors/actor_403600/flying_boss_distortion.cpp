// While the flying boss drains her, the whole picture trembles, more and more.
#include "actors/actor_403600/flying_boss.h"
#include "actors/actor_403600/picture_pieces.h"
#include "main/frame/ordering_tables.h"
#include "main/frame/screen_overlay.h"
#include "main/models/angles.h"
#include "vantic/os.h"

namespace actor_403600 {

namespace {

// 20 columns and 15 rows of 16 make 320 by 240, and _corner centres them by DISPLAY_WIDTH and
// DISPLAY_HEIGHT, so the grid has to match the display.
constexpr s32 COLUMNS = 20, ROWS = 15, SIDE = 16;
constexpr s32 TINTED_FROM = 3072;
PicturePieces<COLUMNS * ROWS> _gPieces;

/// Numbers of its own: each frame begins with another one, and a pause with the last.
class Numbers {
public:
    explicit Numbers(u32 seed) : mState(seed) {}
    s32 next() {
        mState = mState * 5 + 0x71357911;
        // The upper half gives 0 to 65535, never a negative number; the remainders in _corner rely
        // on that.
        return static_cast<s32>(mState >> 16);
    }

private:
    u32 mState;
};

// Takes one number for a corner that stays and three for one that moves, so a seed repeats its
// picture only if the corners are asked for in the same order.
PictureCorner _corner(s32 column, s32 row, s32 strength, Numbers& numbers) {
    // Added to the strength, this moves about a quarter of the corners even at strength 1, and all
    // of them from 3072 on.
    constexpr s32 ALWAYS = 1024;
    const s32 x = column * SIDE - DISPLAY_WIDTH / 2, y = row * SIDE - DISPLAY_HEIGHT / 2;
    if ((numbers.next() & 0xFFF) >= strength + ALWAYS) {
        return pictureCorner(x, y, 0, 0);
    }
    const s32 right = numbers.next() % 8 - 4, down = numbers.next() % 8 - 4;
    return pictureCorner(x, y, right, down);
}

void _tint(POLY_FT4& piece, s32 strength) {
    SetShadeTex(&piece, 0);
    // The cast drops the 256: 3072 gives 383, kept as 127, and 4096 gives 511, kept as 255.
    piece.r0 = static_cast<u8>(strength / 8 - 1);
    // Division comes before the exclusive or: 3072 gives 0x80, and 4096 gives 64 ^ 0x80, which is
    // 192.
    piece.g0 = static_cast<u8>((strength - TINTED_FROM) / 16 ^ 0x80);
    piece.b0 = 0x80;
}

void _draw(s32 strength, u32 seed) {
    POLY_FT4* piece = _gPieces.take(COLUMNS * ROWS);
    if (!piece) {
        return;
    }
    Numbers numbers(seed);
    // Neighbouring pieces share these corners, so no gaps open between them when a corner moves.
    PictureCorner corners[ROWS + 1][COLUMNS + 1];
    for (s32 row = 0; row <= ROWS; row++) {
        for (s32 column = 0; column <= COLUMNS; column++) {
            corners[row][column] = _corner(column, row, strength, numbers);
        }
    }
    for (s32 row = 0; row != ROWS; row++) {
        for (s32 column = 0; column != COLUMNS; column++, piece++) {
            picturePieceSet(*piece, corners[row][column], corners[row][column + 1], corners[row + 1][column],
                            corners[row + 1][column + 1]);
            if (strength >= TINTED_FROM) {
                _tint(*piece, strength);
            }
            addPrim(otEntry(0), piece);
        }
    }
    frameCaptureQueue(0); // linked last: the copy is made first
    if (strength == ONE) {
        screenOverlayDraw(-1, BLEND_ADD, 192, 96, 32);
    }
}

} // namespace

/// Its extraState is the seed.
void distortionTask(Task* task) {
    const Boss* const boss = task->parent ? &bossOf(task) : nullptr;
    if (!boss || boss->isDefeated || boss->distortion <= 0) {
        return;
    }
    if (gSceneCombatState.actorControl == SCENE_COMBAT_ACTORS_RUNNING) {
        task->extraState.value = Vantic_Rand();
    }
    _draw(boss->distortion, static_cast<u32>(task->extraState.value));
}

} // namespace actor_403600
