// Rotation matrices and lights.
#include "main/models/gfx.h"

#include "main/sdkfunc/unit_vector.h"
#include "vantic/libgte.h"

#include <cstring>

// The world-space directions of the flat lights, one light to a row, as gfxSetFlatLight writes
// them.
MATRIX GsLIGHTWSMATRIX;
MATRIX gGfxDefaultColorMatrix;

namespace {

constexpr s32 AMBIENT_LIGHT = 64;

constexpr GfxFlatLight _gDefaultLights[] = {
    {.vx = 100, .vy = 100, .vz = 100, .r = 208, .g = 208, .b = 208},
    {.vx = 20, .vy = -50, .vz = -100, .r = 128, .g = 128, .b = 128},
    {.vx = -20, .vy = 20, .vz = 100, .r = 96, .g = 96, .b = 96},
};

// Only the nine rotation elements are replaced, so the translation in `t` survives. Otherwise the
// rotation is multiplied in from the right and therefore acts before what the matrix already
// holds.
void _gfxApplyEulerRotation(MATRIX* matrix, const MATRIX* rotation, s32 replace) {
    if (replace) {
        memcpy(matrix->m, rotation->m, sizeof(matrix->m));
    } else {
        MulMatrix(matrix, rotation);
    }
}

void _readColumn(const MATRIX* matrix, s32 column, SVECTOR* axis) {
    axis->vx = matrix->m[0][column];
    axis->vy = matrix->m[1][column];
    axis->vz = matrix->m[2][column];
}

} // namespace

// A full turn is 4096, so the cast to 16 bits may wrap without harm: 65536 is 16 whole turns.
void gfxRotMatrixX(MATRIX* matrix, s32 angle, s32 replace) {
    const SVECTOR angles = {static_cast<s16>(angle), 0, 0, 0};
    gfxRotMatrixXYZ(matrix, &angles, replace);
}

void gfxRotMatrixY(MATRIX* matrix, s32 angle, s32 replace) {
    const SVECTOR angles = {0, static_cast<s16>(angle), 0, 0};
    gfxRotMatrixXYZ(matrix, &angles, replace);
}

void gfxRotMatrixZ(MATRIX* matrix, s32 angle, s32 replace) {
    const SVECTOR angles = {0, 0, static_cast<s16>(angle), 0};
    gfxRotMatrixXYZ(matrix, &angles, replace);
}

void gfxRotMatrixXYZ(MATRIX* matrix, const SVECTOR* angles, s32 replace) {
    MATRIX rotation;
    _gfxApplyEulerRotation(matrix, RotMatrix(angles, &rotation), replace);
}

void gfxRotMatrixYXZ(MATRIX* matrix, const SVECTOR* angles, s32 replace) {
    MATRIX rotation;
    _gfxApplyEulerRotation(matrix, RotMatrixYXZ(angles, &rotation), replace);
}

// Takes apart what gfxRotMatrixXYZ puts together, X times Y times Z. The third column gives x;
// turning a copy back by x leaves Y times Z, from which y and z can be read directly. The y found
// this way lies within a quarter turn of 0, so a larger y comes back as another triple for the
// same rotation.
void gfxMatrixToEuler(const MATRIX* matrix, SVECTOR* angles) {
    const s32 x = -ratan2(matrix->m[1][2], matrix->m[2][2]);
    MATRIX rest = *matrix;
    RotMatrixX(-x, &rest);
    angles->vx = static_cast<s16>(x);
    angles->vy = static_cast<s16>(ratan2(rest.m[0][2], rest.m[2][2]));
    angles->vz = static_cast<s16>(ratan2(rest.m[1][0], rest.m[1][1]));
}

void gfxReadMatrixXAxis(const MATRIX* matrix, SVECTOR* axis) {
    _readColumn(matrix, 0, axis);
}

void gfxReadMatrixYAxis(const MATRIX* matrix, SVECTOR* axis) {
    _readColumn(matrix, 1, axis);
}

void gfxReadMatrixZAxis(const MATRIX* matrix, SVECTOR* axis) {
    _readColumn(matrix, 2, axis);
}

// Three products of 16-bit values can exceed 32 bits, hence the 64-bit sum. The shift takes out
// one factor of 4096: two equal unit vectors give 4096.
s32 gfxDotProduct(const SVECTOR* left, const SVECTOR* right) {
    const s64 sum = s64{left->vx} * right->vx + s64{left->vy} * right->vy + s64{left->vz} * right->vz;
    return static_cast<s32>(sum >> 12);
}

void gfxNormalizeLightDirection(const s32* direction, SVECTOR* normalizedDirection) {
    unitVector(direction[0], direction[1], direction[2], &normalizedDirection->vx);
}

// X is hint cross z and y is z cross x, so the hint need not be perpendicular to z. A hint
// parallel to z, or a zero axis, makes the cross product zero and leaves no usable x and y.
void gfxBuildOrthonormalBasis(MATRIX* matrix, const SVECTOR* zAxis, const SVECTOR* yHint) {
    // In floating point the products stay exact, however long or short the two axes are.
    const double hx = yHint->vx, hy = yHint->vy, hz = yHint->vz;
    const double zx = zAxis->vx, zy = zAxis->vy, zz = zAxis->vz;
    const double xx = hy * zz - hz * zy;
    const double xy = hz * zx - hx * zz;
    const double xz = hx * zy - hy * zx;
    MATRIX rows;
    unitVector(xx, xy, xz, rows.m[0]);
    unitVector(zy * xz - zz * xy, zz * xx - zx * xz, zx * xy - zy * xx, rows.m[1]);
    unitVector(zx, zy, zz, rows.m[2]);
    // The vectors were built as rows because unitVector writes three neighbouring values;
    // transposing makes them columns. The translation of `matrix` stays.
    TransposeMatrix(&rows, matrix);
}

void gfxSetFlatLight(s32 lightIndex, const GfxFlatLight* light, MATRIX* directionMatrix,
                     MATRIX* colorMatrix) {
    const s32 direction[3] = {light->vx, light->vy, light->vz};
    SVECTOR unit;
    gfxNormalizeLightDirection(direction, &unit);
    // Negated, so that a normal facing against the light's direction gets a positive product and
    // is lit.
    directionMatrix->m[lightIndex][0] = static_cast<s16>(-unit.vx);
    directionMatrix->m[lightIndex][1] = static_cast<s16>(-unit.vy);
    directionMatrix->m[lightIndex][2] = static_cast<s16>(-unit.vz);
    // A light's colour fills a column, one channel to a row. Times 16 brings 8 bits to the scale
    // where 4096 is one: 208 becomes 3328.
    colorMatrix->m[0][lightIndex] = static_cast<s16>(light->r * 16);
    colorMatrix->m[1][lightIndex] = static_cast<s16>(light->g * 16);
    colorMatrix->m[2][lightIndex] = static_cast<s16>(light->b * 16);
}

void gfxResetDefaultLights() {
    for (s32 i = 0; i < 3; i++) {
        gfxSetFlatLight(i, &_gDefaultLights[i], &GsLIGHTWSMATRIX, &gGfxDefaultColorMatrix);
        // Here `i` counts colour channels, not lights: the translation of the colour matrix holds
        // the ambient red, green and blue.
        gGfxDefaultColorMatrix.t[i] = AMBIENT_LIGHT;
    }
}
