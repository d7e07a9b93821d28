// Rotation matrices and lights.
#pragma once

#include "vantic/gte_types.h"

struct GfxFlatLight {
    s32 vx, vy, vz; // direction, any length
    u8 r, g, b;
};

// `replace` 0 multiplies the matrix by the rotation instead of replacing it.
void gfxRotMatrixX(MATRIX* matrix, s32 angle, s32 replace);
void gfxRotMatrixY(MATRIX* matrix, s32 angle, s32 replace);
void gfxRotMatrixZ(MATRIX* matrix, s32 angle, s32 replace);
void gfxRotMatrixXYZ(MATRIX* matrix, const SVECTOR* angles, s32 replace);
void gfxRotMatrixYXZ(MATRIX* matrix, const SVECTOR* angles, s32 replace);
void gfxMatrixToEuler(const MATRIX* matrix, SVECTOR* angles);
void gfxReadMatrixXAxis(const MATRIX* matrix, SVECTOR* axis);
void gfxReadMatrixYAxis(const MATRIX* matrix, SVECTOR* axis);
void gfxReadMatrixZAxis(const MATRIX* matrix, SVECTOR* axis);
s32 gfxDotProduct(const SVECTOR* left, const SVECTOR* right);
void gfxNormalizeLightDirection(const s32* direction, SVECTOR* normalizedDirection);
/// The columns become the basis vectors.
void gfxBuildOrthonormalBasis(MATRIX* matrix, const SVECTOR* zAxis, const SVECTOR* yHint);
void gfxSetFlatLight(s32 lightIndex, const GfxFlatLight* light, MATRIX* directionMatrix, MATRIX* colorMatrix);
void gfxResetDefaultLights();

extern MATRIX GsWSMATRIX;
extern MATRIX GsLIGHTWSMATRIX;
extern MATRIX gGfxDefaultColorMatrix;
