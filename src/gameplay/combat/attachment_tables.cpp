// The numbers of the powers, and the levels that the heroine has learned.
#include "gameplay/combat/attachment_tables.h"

#include "gameplay/combat/attachment_state.h"
#include "main/saves/savedata.h"

// clang-format off
// Rows without a comment are nobody's.
constexpr AttachmentLevelTable gAttachmentLevelTable = {
    //  exp,  mp, cast, charge, amount, outcome, effect, cooldown
    {},
    {{    0,  0,   8,  22,   70,  7,   3,   2}}, // pyrokinesis
    {{ 1250,  1,   7,  22,  100,  7,   3,   2}},
    {{ 3000,  2,   6,  22,   45,  7,   3,   2}},
    {{  750,  1,  14,  38,  120,  7,   3,   0}}, // combustion
    {{ 1750,  1,  14,  30,  140,  7,   3,   0}},
    {{ 4000,  2,  14,  22,  170,  7,   3,   0}},
    {{ 3000,  1,  30,  50,  200,  7,  11,   0}}, // inferno
    {{ 4000,  2,  30,  40,  250,  7,  11,   0}},
    {{ 5000,  4,  30,  28,  300,  7,  11,   0}},
    {{  500,  1,   7,  38,   15,  3,   2,  12}}, // necrosis
    {{ 1250,  1,   7,  30,   20,  3,   2,  12}},
    {{ 3000,  2,   7,  22,   30,  3,   2,  12}},
    {{  750,  1,   6,  18,   25,  1,   7,   0}}, // plasma
    {{ 1750,  1,   5,  18,   30,  1,   7,   0}},
    {{ 4000,  2,   4,  18,   40,  1,   7,   0}},
    {{ 3000,  1,  18,  38,   60,  2,  12,   0}}, // apobiosis
    {{ 4000,  2,  18,  38,   80,  2,  12,   0}},
    {{ 5000,  4,  18,  38,  100,  2,  12,   0}},
    {{  500,  1,   7,  36,    0,  0,   0,   0}}, // metabolism
    {{ 1250,  1,   5,  28,    0,  0,   0,   0}},
    {{ 3000,  1,   3,  18,    0,  0,   0,   0}},
    {{  750,  1,  12,  42,   30, 60,   0,   0}}, // healing
    {{ 1750,  1,  12,  30,   40, 70,   0,   0}},
    {{ 4000,  1,  12,  18,   50, 90,   0,   0}},
    {{ 3000,  1,  20,  44,  200,  0,  13,   0}}, // lifedrain
    {{ 4000,  1,  18,  36,  250,  0,  13,   0}},
    {{ 5000,  2,  16,  28,  300,  0,  13,   0}},
    {{  500,  2,   6,  36,    0,  0,   0,   0}}, // antibody
    {{ 1250,  2,   5,  28,    0,  0,   0,   0}},
    {{ 3000,  4,   4,  18,    0,  0,   0,   0}},
    {{  750,  2,  10,  36,    0,  0,   0,   0}}, // energyshot
    {{ 1750,  2,   9,  28,    0,  0,   0,   0}},
    {{ 4000,  4,   8,  18,    0,  0,   0,   0}},
    {{ 3000,  2,  15,  36,  200,  1,  14,   0}}, // energyball
    {{ 4000,  4,  15,  28,  200,  1,  14,   0}},
    {{ 5000,  9,  15,  18,  200,  1,  14,   0}},
    {{    0,  5,   5,  30,    0,  0,   0,   0}}, // reserved
    {{    0,  4,  10,  30,    0,  0,   0,   0}},
    {{    0,  3,  20,  30,    0,  0,   0,   0}},
    {}, {}, {}, {}, {}, {},
    {{    0,  0,   0,   0,   50,  9,   0,   0}}, // flare
    {}, {},
    {{    0,  0,   0,  12,    5,  2,   0,   0}}, // pepper spray
    {}, {},
    {{    0,  0,   0,  18,    0,  8,   0,   0}}, // combat light
    {}, {},
};
// clang-format on

namespace {

// Fills the combo side of the union, where the fourth field is a time and not the ahead flag. Both
// sides begin with the shape, so a reader must look at that first: 600 ticks read as ahead would
// pass for true. A power that works at once, such as healing, has 0.
constexpr AttachmentAreaRow _onHerself(u16 ticks) {
    return {.combo = {.shape = ATTACHMENT_AREA_SELF, .radius = 0, .extent = 0, .ticks = ticks}};
}
// Lengths are stored in hundreds and must be multiplied by the reader: pyrokinesis at level 1,
// with 6 and 65, is 600 and 6500 units.
constexpr AttachmentAreaRow _projectile(s16 radius, s16 extent) {
    return {.area = {.shape = ATTACHMENT_AREA_PROJECTILE, .radius = radius, .extent = extent, .ahead = 0}};
}
// Centred on her, as ahead is 0. Plasma grows from 24 and 24 to 38 and 30 over its levels.
constexpr AttachmentAreaRow _ellipsoid(s16 radius, s16 extent) {
    return {.area = {.shape = ATTACHMENT_AREA_ELLIPSOID, .radius = radius, .extent = extent, .ahead = 0}};
}
// Around her. The shape belongs to a level and not to a power: apobiosis has cylinders of 40 and
// 60 at its first two levels and reaches all targets at the third.
constexpr AttachmentAreaRow _cylinder(s16 radius, s16 extent) {
    return {.area = {.shape = ATTACHMENT_AREA_CYLINDER, .radius = radius, .extent = extent, .ahead = 0}};
}
// Differs from the cylinder around her only in ahead, so code that tests the shape alone would
// treat both alike. Combat light is around her at level 1 and ahead at levels 2 and 3.
constexpr AttachmentAreaRow _cylinderAhead(s16 radius, s16 extent) {
    return {.area = {.shape = ATTACHMENT_AREA_CYLINDER, .radius = radius, .extent = extent, .ahead = 1}};
}
// The -1 is no length, so the shape must be tested before anything is scaled. It also fills the
// three rows after energyball, which have no index of their own but keep flare at row 15.
constexpr AttachmentAreaRow ALL = {
    .area = {.shape = ATTACHMENT_AREA_ALL_TARGETS, .radius = -1, .extent = -1, .ahead = 0}};

} // namespace

// clang-format off
constexpr AttachmentAreaRow gAttachmentAreaTable[][ATTACHMENT_LEVELS] = {
    {_projectile(6, 65), _projectile(8, 90), _projectile(10, 200)}, // pyrokinesis
    {_cylinderAhead(16, 16), _cylinderAhead(24, 20), _cylinderAhead(32, 50)}, // combustion
    {ALL, ALL, ALL}, // inferno
    {_projectile(11, 40), _projectile(12, 60), _projectile(13, 80)}, // necrosis
    {_ellipsoid(24, 24), _ellipsoid(30, 26), _ellipsoid(38, 30)}, // plasma
    {_cylinder(40, 50), _cylinder(60, 50), ALL}, // apobiosis
    {_onHerself(600), _onHerself(600), _onHerself(600)}, // metabolism
    {_onHerself(0), _onHerself(0), _onHerself(0)}, // healing
    {_cylinder(40, 50), _cylinder(60, 50), ALL}, // lifedrain
    {_onHerself(2250), _onHerself(2250), _onHerself(2250)}, // antibody
    {_onHerself(2250), _onHerself(2250), _onHerself(2250)}, // energyshot
    {_onHerself(10), _onHerself(13), _onHerself(15)}, // energyball
    {ALL, ALL, ALL},
    {ALL, ALL, ALL},
    {ALL, ALL, ALL},
    {ALL, ALL, ALL}, // flare
    {_cylinderAhead(20, 25), _cylinderAhead(16, 22), _cylinderAhead(14, 25)}, // pepper spray
    {_cylinder(38, 28), _cylinderAhead(16, 25), _cylinderAhead(16, 20)}, // combat light
};
// clang-format on

u8 gAttachmentTrainingLevels[ATTACHMENTS];

// The array can be written through the pointer, so a change goes either to the gallery's levels or
// to the first save data. Ask again after a change of place, since the choice is made at the call.
// Level 0 must be ruled out before a table is read: healing (7) at level 2 is row 23 of the level
// table and [7][1] of the area table, but at level 0 it would be row 21, which is metabolism's
// third level, and column -1.
u8* attachmentGetLearnedLevels() {
    return attachmentIsTrainingMode() ? gAttachmentTrainingLevels : gMcSaveData[0].state.attachLevels;
}
