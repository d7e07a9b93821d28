// The console's geometry library. The unit's own registers and commands are in vantic/gte.h.
#pragma once

#include "vantic/gte_types.h"

void InitGeom();

void SetRotMatrix(const MATRIX* m);
void SetTransMatrix(const MATRIX* m);
void SetTransVector(const VECTOR* v);
void SetLightMatrix(const MATRIX* m);
void SetColorMatrix(const MATRIX* m);
MATRIX* ReadRotMatrix(MATRIX* out);
void PushMatrix();
void PopMatrix();

s32 SetGeomOffset(s32 ofx, s32 ofy);
void SetGeomScreen(s32 h);
void SetBackColor(s32 r, s32 g, s32 b);
void SetFarColor(s32 r, s32 g, s32 b);
void SetFogNear(s32 a, s32 h);

MATRIX* RotMatrix(const SVECTOR* r, MATRIX* m);
MATRIX* RotMatrixYXZ(const SVECTOR* r, MATRIX* m);
MATRIX* RotMatrixZYX(const SVECTOR* r, MATRIX* m);
MATRIX* RotMatrixX(s32 angle, MATRIX* m);
MATRIX* RotMatrixY(s32 angle, MATRIX* m);
MATRIX* RotMatrixZ(s32 angle, MATRIX* m);
MATRIX* TransMatrix(MATRIX* m, const VECTOR* v);
/// Column j of m is scaled by component j of s.
MATRIX* ScaleMatrix(MATRIX* m, const VECTOR* s);
/// m0 = m0 * m1.
MATRIX* MulMatrix(MATRIX* m0, const MATRIX* m1);
MATRIX* CompMatrix(const MATRIX* m0, const MATRIX* m1, MATRIX* out);
MATRIX* TransposeMatrix(const MATRIX* m, MATRIX* out);
s32 MatrixNormal_0(const MATRIX* m, MATRIX* out);
s32 MatrixNormal_1(const MATRIX* m, MATRIX* out);
s32 MatrixNormal_2(const MATRIX* m, MATRIX* out);

s32 VectorNormal(const VECTOR* v, VECTOR* out);
s32 VectorNormalS(const VECTOR* v, SVECTOR* out);
s32 VectorNormalSS(const SVECTOR* v, SVECTOR* out);
VECTOR* OuterProduct0(const VECTOR* a, const VECTOR* b, VECTOR* out);
VECTOR* OuterProduct12(const VECTOR* a, const VECTOR* b, VECTOR* out);

s32 rsin(s32 angle);
s32 rcos(s32 angle);
s32 ratan2(s32 y, s32 x);
s32 SquareRoot0(s32 a);
s32 SquareRoot12(s32 a);

// A screen word holds x in the low and y in the high half, as a packet does from `x0` on; `flag` takes the
// unit's status bits.
s32 RotTrans(const SVECTOR* v, VECTOR* out, s32* flag);
VECTOR* ApplyMatrix(const MATRIX* m, const SVECTOR* v, VECTOR* out);
VECTOR* ApplyRotMatrix(const SVECTOR* v, VECTOR* out);
s32 RotTransPers(const SVECTOR* v, void* sxy, s32* p, s32* flag);
s32 RotTransPers3(const SVECTOR* v0, const SVECTOR* v1, const SVECTOR* v2, void* sxy0, void* sxy1, void* sxy2,
                  s32* p, s32* flag);
s32 RotTransPers4(const SVECTOR* v0, const SVECTOR* v1, const SVECTOR* v2, const SVECTOR* v3, void* sxy0,
                  void* sxy1, void* sxy2, void* sxy3, s32* p, s32* flag);
s32 RotAverage3(const SVECTOR* v0, const SVECTOR* v1, const SVECTOR* v2, void* sxy0, void* sxy1, void* sxy2,
                s32* p, s32* flag);
s32 RotAverage4(const SVECTOR* v0, const SVECTOR* v1, const SVECTOR* v2, const SVECTOR* v3, void* sxy0,
                void* sxy1, void* sxy2, void* sxy3, s32* p, s32* flag);
s32 RotAverageNclip3(const SVECTOR* v0, const SVECTOR* v1, const SVECTOR* v2, void* sxy0, void* sxy1,
                     void* sxy2, s32* p, s32* otz, s32* flag);
s32 RotAverageNclip4(const SVECTOR* v0, const SVECTOR* v1, const SVECTOR* v2, const SVECTOR* v3, void* sxy0,
                     void* sxy1, void* sxy2, void* sxy3, s32* p, s32* otz, s32* flag);
s32 NormalClip(s32 sxy0, s32 sxy1, s32 sxy2);
s32 AverageZ3(s32 z0, s32 z1, s32 z2);
s32 AverageZ4(s32 z0, s32 z1, s32 z2, s32 z3);
void NormalColorCol(const SVECTOR* n, const CVECTOR* c, CVECTOR* out);
void NormalColorDpq(const SVECTOR* n, const CVECTOR* c, s32 p, CVECTOR* out);
CVECTOR* DpqColor(const CVECTOR* c, s32 p, CVECTOR* out);

// Carried out for the engine in src/main/sdkfunc.
/// Each row is brought to length 4096; a zero row stays. Gives element (2, 2).
s32 MatrixNormal(const MATRIX* m, MATRIX* out);
/// m becomes the loaded rotation times m.
MATRIX* MulRotMatrix(MATRIX* m);
/// out = a * b, its elements limited to 16 bits; the unit keeps its registers.
MATRIX* MulMatrix0(const MATRIX* a, const MATRIX* b, MATRIX* out);
/// m = Rz * Rx * Ry.
MATRIX* RotMatrixZXY(const SVECTOR* r, MATRIX* m);
MATRIX* RotMatrix_gte(const SVECTOR* r, MATRIX* m);
/// Row i of m is scaled by component i of s.
MATRIX* ScaleMatrixL(MATRIX* m, const VECTOR* s);
/// out = m * v, added up in 64 bits; `out` may be `v`.
VECTOR* ApplyMatrixLV(const MATRIX* m, const VECTOR* v, VECTOR* out);
VECTOR* ApplyTransposeMatrixLV(const MATRIX* m, const VECTOR* v, VECTOR* out);
SVECTOR* ApplyMatrixSV(const MATRIX* m, const SVECTOR* v, SVECTOR* out);
s32 RotTransSV(const SVECTOR* v, SVECTOR* out, s32* flag);
/// (a * wa + b * wb) >> 12 for the three colour bytes.
void LoadAverageCol(const u8* a, const u8* b, s32 wa, s32 wb, u8* out);
/// Adds deltas * weight / 4096 to the vertices.
void gteMIMefunc(SVECTOR* vertices, const SVECTOR* deltas, s32 count, s32 weight);
