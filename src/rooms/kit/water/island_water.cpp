/*
 * Tables of where water lies in the pictures of the island's rooms, and the two tasks that draw
 * it. In each frame a task looks up the tables of the current area and hands them to the
 * refraction code, which takes the rows for the current view. Rows count from the top of the
 * picture and a rowEnd is not itself included; columns count from the middle, -160 to 160. What a
 * row leaves out reaches to the picture's edge.
 */
#include "rooms/kit/water/island_water.h"
#include "stages/verdance/verdance_areas.h"

#include "main/tasks/session.h"

namespace {

constexpr s16 CALM = 2048; // a strength
// The planeY of the waters: one for the pavilion, island, garden and bridge, one for the brook and
// one for the gallery.
constexpr s16 POOLS = 540, BROOK = 140, GALLERY = 4890;

// --- The pavilion: its steps and columns stand in the water

constexpr RefractionPart _gPavilionWest[] = {{.firstRow = 82, .rowEnd = 125},
                                             {.firstRow = 125, .right = -89},
                                             {.firstRow = 125, .rowEnd = 179, .left = 60}};
// Rows 76 to 130 are all water. From 131 on there is a strip on each side, and the columns from
// -105 to 87 stay still; the left strip ends after row 182, the right one goes on to the bottom.
constexpr RefractionPart _gPavilionEast[] = {{.firstRow = 76, .rowEnd = 131},
                                             {.firstRow = 131, .left = 87},
                                             {.firstRow = 131, .rowEnd = 183, .right = -105}};
// The water widens downwards: from column -9, then from -106, then over the full width from row
// 77.
constexpr RefractionPart _gPavilionAbove[] = {{.firstRow = 53, .rowEnd = 66, .left = -9},
                                              {.firstRow = 66, .rowEnd = 77, .left = -106},
                                              {.firstRow = 77}};
// Views 2 and 4 share their rows, as do 3 and 5. View 6 has no parts, so its water fills the whole
// width from row 99. Only views 6 and 7 keep their waves moving while a scene holds the actors.
constexpr RefractionView _gPavilion[] = {
    {.views = viewSet(2, 4),
     .water = {.firstRow = 82, .planeY = POOLS, .strength = CALM, .farther = 10, .parts = _gPavilionWest}},
    {.views = viewSet(3, 5),
     .water = {.firstRow = 76, .planeY = POOLS, .strength = CALM, .farther = 10, .parts = _gPavilionEast}},
    {.views = viewSet(6),
     .water = {.firstRow = 99, .planeY = POOLS, .strength = CALM, .farther = 10},
     .movesInScenes = true},
    {.views = viewSet(7),
     .water = {.firstRow = 53, .planeY = POOLS, .strength = CALM, .farther = 10, .parts = _gPavilionAbove},
     .movesInScenes = true},
};

// --- The island: a quay with the lagoon on both sides

constexpr RefractionPart _gIslandSouth[] = {{.firstRow = 119, .rowEnd = 169, .left = 116},
                                            {.firstRow = 162, .rowEnd = 169, .right = 116, .gentleFrom = 161},
                                            {.firstRow = 169}};
// The water on the right begins at row 76, that on the left at row 105. In rows 105 to 111 the two
// strips meet at column 82 without overlapping, and from 112 one strip covers both. Here, as in
// the other tables, gentleFrom is the row before the part's first.
constexpr RefractionPart _gIslandWest[] = {{.firstRow = 76, .rowEnd = 112, .left = 82},
                                           {.firstRow = 105, .rowEnd = 112, .right = 82, .gentleFrom = 104},
                                           {.firstRow = 112}};
// From row 67 the columns between -87 and 93 are left out. The left strip goes on to the bottom,
// while the right one widens at row 193 to begin at column 42.
constexpr RefractionPart _gIslandAbove[] = {{.firstRow = 1, .rowEnd = 67},
                                            {.firstRow = 67, .right = -87},
                                            {.firstRow = 67, .rowEnd = 193, .left = 93},
                                            {.firstRow = 193, .left = 42}};
// Views 2 and 3 leave the strength at its default; only view 4 is calm.
constexpr RefractionView _gIsland[] = {
    {.views = viewSet(2), .water = {.firstRow = 119, .planeY = POOLS, .parts = _gIslandSouth}},
    {.views = viewSet(3), .water = {.firstRow = 76, .planeY = POOLS, .parts = _gIslandWest}},
    {.views = viewSet(4),
     .water = {.firstRow = 1, .planeY = POOLS, .strength = CALM, .farther = 10, .parts = _gIslandAbove}},
};

// --- The garden's pond

constexpr RefractionPart _gPond[] = {{.firstRow = 132, .right = -85}};
// One strip at the left edge, columns -160 to -85, from row 132 down.
constexpr RefractionView _gGarden[] = {
    {.views = viewSet(2), .water = {.firstRow = 132, .planeY = POOLS, .strength = CALM, .parts = _gPond}},
};

// --- The bridge, whose railings cut the lake

constexpr RefractionPart _gBridge2[] = {{.firstRow = 127, .rowEnd = 167, .right = -125},
                                        {.firstRow = 160, .rowEnd = 167, .left = -125, .gentleFrom = 159},
                                        {.firstRow = 167}};
// The same build as _gBridge2: first the strip on one side, then seven rows in which a gentle
// strip fills the other side, then the full width. Both strips must name the same column, here
// -75, or a gap or a doubled piece would show between them.
constexpr RefractionPart _gBridge3[] = {{.firstRow = 74, .rowEnd = 112, .right = -75},
                                        {.firstRow = 105, .rowEnd = 112, .left = -75, .gentleFrom = 104},
                                        {.firstRow = 112}};
// Mirrored: the water starts on the right, at the picture's row 1, and the left side joins at row
// 117.
constexpr RefractionPart _gBridge4[] = {{.firstRow = 1, .rowEnd = 124, .left = -51},
                                        {.firstRow = 117, .rowEnd = 124, .right = -51, .gentleFrom = 116},
                                        {.firstRow = 124}};
// The first strip is alone for only six rows, 102 to 107, before the right side joins at column
// 34.
constexpr RefractionPart _gBridge5[] = {{.firstRow = 102, .rowEnd = 115, .right = 34},
                                        {.firstRow = 108, .rowEnd = 115, .left = 34, .gentleFrom = 107},
                                        {.firstRow = 115}};
// The left side begins at row 147 and the right joins at 162; from 169 the water is whole.
constexpr RefractionPart _gBridge6[] = {{.firstRow = 147, .rowEnd = 169, .right = 28},
                                        {.firstRow = 162, .rowEnd = 169, .left = 28, .gentleFrom = 161},
                                        {.firstRow = 169}};
// Each view's firstRow repeats that of its first part. Change them together, as in the other
// tables with parts.
constexpr RefractionView _gBridge[] = {
    {.views = viewSet(2), .water = {.firstRow = 127, .planeY = POOLS, .farther = 10, .parts = _gBridge2}},
    {.views = viewSet(3), .water = {.firstRow = 74, .planeY = POOLS, .farther = 10, .parts = _gBridge3}},
    {.views = viewSet(4), .water = {.firstRow = 1, .planeY = POOLS, .farther = 10, .parts = _gBridge4}},
    {.views = viewSet(5), .water = {.firstRow = 102, .planeY = POOLS, .farther = 10, .parts = _gBridge5}},
    {.views = viewSet(6), .water = {.firstRow = 147, .planeY = POOLS, .farther = 10, .parts = _gBridge6}},
};

// --- The woodland path's brook

constexpr RefractionView _gWoodlandPath[] = {
    {.views = viewSet(6), .water = {.firstRow = 165, .planeY = BROOK}},
    {.views = viewSet(7), .water = {.firstRow = 164, .planeY = BROOK}},
};

// --- The submarine gallery's pool, and the sea behind its panes

constexpr RefractionPart _gGallery2[] = {{.firstRow = 169, .rowEnd = 200, .left = 59},
                                         {.firstRow = 200, .left = 93}};
// The second part names no end, yet it stops after row 93, because the view's own rowEnd is 94.
constexpr RefractionPart _gGallery3[] = {{.firstRow = 1, .rowEnd = 74, .left = -79, .right = 79},
                                         {.firstRow = 74, .left = -58, .right = 62}};
// View 2 mirrored: what begins there at columns 59 and 93 ends here at -59 and -93.
constexpr RefractionPart _gGallery4[] = {{.firstRow = 169, .rowEnd = 200, .right = -59},
                                         {.firstRow = 200, .right = -93}};
// The second part lies over the first in columns 116 to 138 of rows 173 to 179, so both are drawn
// there. Columns -160 to -138 stay still until row 180.
constexpr RefractionPart _gGallery5[] = {{.firstRow = 161, .rowEnd = 180, .left = -138, .right = 138},
                                         {.firstRow = 173, .rowEnd = 180, .left = 116, .gentleFrom = 172},
                                         {.firstRow = 180}};
// Views 2 and 4 end before row 224 and view 3 before row 94; view 5 runs to the bottom.
constexpr RefractionView _gSubmarineGallery[] = {
    {.views = viewSet(2),
     .water = {.firstRow = 169,
               .rowEnd = 224,
               .planeY = GALLERY,
               .strength = CALM,
               .farther = -10,
               .parts = _gGallery2}},
    {.views = viewSet(3),
     .water = {.firstRow = 1,
               .rowEnd = 94,
               .planeY = GALLERY,
               .strength = CALM,
               .farther = 10,
               .parts = _gGallery3}},
    {.views = viewSet(4),
     .water = {.firstRow = 169,
               .rowEnd = 224,
               .planeY = GALLERY,
               .strength = CALM,
               .farther = -10,
               .parts = _gGallery4}},
    {.views = viewSet(5),
     .water = {.firstRow = 161, .planeY = GALLERY, .strength = CALM, .parts = _gGallery5}},
};
constexpr RefractionBand _gSea2[] = {{.firstRow = 1, .rowEnd = 64, .right = -80}};
constexpr RefractionBand _gSea4[] = {{.firstRow = 59, .rowEnd = 85, .right = -103}};
// The two bands share rows 46 to 73 but not their columns: one lies left of -78, the other between
// 1 and 85.
constexpr RefractionBand _gSea5[] = {{.firstRow = 34, .rowEnd = 74, .right = -78},
                                     {.firstRow = 46, .rowEnd = 84, .left = 1, .right = 85}};
// View 3 has pool water only and therefore no row here.
constexpr RefractionBandView _gGalleryBands[] = {
    {.views = viewSet(2), .bands = _gSea2},
    {.views = viewSet(4), .bands = _gSea4},
    {.views = viewSet(5), .bands = _gSea5},
};

// --- The sea above the submarine tunnel

constexpr RefractionBand _gAbove63[] = {{.firstRow = 1, .rowEnd = 63}};
constexpr RefractionBand _gAbove69[] = {{.firstRow = 1, .rowEnd = 69}};
constexpr RefractionBand _gAbove73[] = {{.firstRow = 1, .rowEnd = 73}};
// Like its neighbours it is named after its rowEnd: rows 1 to 113, over the full width.
constexpr RefractionBand _gAbove114[] = {{.firstRow = 1, .rowEnd = 114}};
// Views that are not listed, such as 6, draw no band.
constexpr RefractionBandView _gTunnelBands[] = {
    {.views = viewSet(2, 5), .bands = _gAbove63},
    {.views = viewSet(3, 4), .bands = _gAbove73},
    {.views = viewSet(8), .bands = _gAbove114},
    {.views = viewSet(9), .bands = _gAbove69},
};

} // namespace

// Goes by the area's number alone, so it must be asked only for areas of this stage. A new room
// needs its table above and a case here.
ConstantRows<RefractionView> islandWaterOf(u8 area) {
    switch (area) {
    case area::VerdancePavilion:
        return _gPavilion;
    case area::VerdanceIsland:
        return _gIsland;
    case area::VerdanceGarden:
        return _gGarden;
    case area::VerdanceBridge:
        return _gBridge;
    case area::VerdanceWoodlandPath:
        return _gWoodlandPath;
    case area::VerdanceSubmarineGallery:
        return _gSubmarineGallery;
    default:
        // No rows, so a water task in such a room draws nothing.
        return {};
    }
}

// All three arms must have one type, so the tables are wrapped here; two arrays of different
// lengths would not fit together. The gallery is the one area that has both bands and a pool.
ConstantRows<RefractionBandView> islandWaterBandsOf(u8 area) {
    return area == area::VerdanceSubmarineGallery  ? ConstantRows{_gGalleryBands}
           : area == area::VerdanceSubmarineTunnel ? ConstantRows{_gTunnelBands}
                                                   : ConstantRows<RefractionBandView>{};
}

// The area is read anew in each frame, so the task keeps no table of its own.
void waterRefractionTask(Task* task) {
    refractionRun(task, islandWaterOf(gGameSession->location.area));
}

// The same for the bands. A room with both kinds of water, like the gallery, needs both tasks.
void waterDistortBandTask(Task* task) {
    refractionRunBands(task, islandWaterBandsOf(gGameSession->location.area));
}
