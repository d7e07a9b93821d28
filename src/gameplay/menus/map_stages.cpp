// The map menu's tables of the stages, and what the player has seen of them.
#include "gameplay/menus/map_stages.h"

#include "gameplay/areas/area.h"
#include "gameplay/areas/disc_list.h"
#include "gameplay/areas/stage_records.h"
#include "main/memory/gameflags.h"
#include "main/memory/stages.h"
#include "main/tasks/session.h"
#include "port/assets/locations.h"

// "Full" is Saltreach by night.
#define OF_STAGES(TABLE)                                                                                     \
    gMeridaneStage##TABLE, gMapSaltreach##TABLE, gMapSaltreachFull##TABLE, gMapShelter##TABLE,               \
        gMapVerdance##TABLE

// The brackets sit in the alias so that one declaration can name five arrays of unknown size.
// Written as a plain array declaration, each name that the macro yields would need brackets of its
// own.
template <typename Element> using StageArray = Element[];

extern StageArray<MenuMapArea> OF_STAGES(Areas);
extern StageArray<MenuMapAreaName> OF_STAGES(AreaNames);
extern StageArray<MenuMapAreaShape> OF_STAGES(AreaShapes);
extern StageArray<MenuMapIcon> OF_STAGES(Icons);
extern StageArray<MenuMapMarker> OF_STAGES(Markers);
extern StageArray<u16> OF_STAGES(MarkerFlags);
extern StageArray<u8> OF_STAGES(PageFlagIds);

// The order of the names in OF_STAGES is what ties a table to its stage: menuMapOfStage() takes
// entry stage - 1, so stage 3 gets the tables with "Full" in their names. The two count tables
// below follow the same order.
MenuMapArea* gMenuMapAreaTables[] = {OF_STAGES(Areas)};
MenuMapAreaName* gMenuMapAreaNameTables[] = {OF_STAGES(AreaNames)};
MenuMapAreaShape* gMenuMapAreaShapeTables[] = {OF_STAGES(AreaShapes)};
MenuMapIcon* gMenuMapIconTables[] = {OF_STAGES(Icons)};
MenuMapMarker* gMenuMapMarkerTables[] = {OF_STAGES(Markers)};
u16* gMenuMapMarkerFlagTables[] = {OF_STAGES(MarkerFlags)};
u8* gMenuMapPageFlagTables[] = {OF_STAGES(PageFlagIds)};

s32 gMenuMapMarkedAreaBits[2];

namespace {

constexpr u8 gMenuMapNavigationLastPages[MENU_MAP_STAGES] = {2, 3, 3, 6, 3};
constexpr u8 gMenuMapAreaShapeCounts[MENU_MAP_STAGES] = {21, 39, 39, 50, 34};

constexpr s32 AREA_BITS = 64;

s32 _stage() {
    return gGameSession->location.stage;
}

// Gives 0 outside the five stages. A last page of 0 then makes menuMapIsPageReachable() refuse
// every page.
s32 _ofStage(const u8 (&values)[MENU_MAP_STAGES]) {
    return _stage() >= 1 && _stage() <= MENU_MAP_STAGES ? values[_stage() - 1] : 0;
}

// Areas count from 1: area 32 is the top bit of the first word, area 33 the lowest of the second.
// Numbers outside 1 to 64 are turned away before the words are read. The sign that the shift drags
// along does no harm, as only the lowest bit is kept.
bool _hasBit(const s32 (&words)[2], s32 area) {
    return area >= 1 && area <= AREA_BITS && words[(area - 1) / 32] >> (area - 1) % 32 & 1;
}

/// 0 when it isn't on the map.
s32 _pageOf(s32 area) {
    // This table is read at the area number itself, while the names in menuMapNameHere() are read
    // at area - 1.
    const MenuMapArea* const row =
        discElement(menuMapOfStage(gMenuMapAreaTables, _stage()), static_cast<u32>(area));
    return row && row->page <= menuMapLastPage() ? row->page : 0;
}

// The stage must be valid here, as it indexes areaCounts unchecked, and page must not be 0, which
// would match the areas that aren't on the map. menuMapIsPageReachable() sees to both first.
bool _isPageVisited(s32 page) {
    const s32 areas = static_cast<s32>(cyLocationGameTables()->areaCounts[_stage() - 1]);
    for (s32 area = 1; area <= areas; area++) {
        if (_pageOf(area) == page && menuMapIsVisited(area)) {
            return true;
        }
    }
    return false;
}

} // namespace

// --- Areas

void menuMapRebuildMarkedAreaBits() {
    // The loop only adds bits, so those of an earlier stage have to go first. menuMapIsMarked()
    // knows nothing newer than the last rebuild.
    gMenuMapMarkedAreaBits[0] = gMenuMapMarkedAreaBits[1] = 0;
    for (s32 area = 1; area <= AREA_BITS; area++) {
        const GameLocationKey key = {
            .view = 2, .roomState = 1, .area = static_cast<u8>(area), .stage = static_cast<u8>(_stage())};
        const AreaRecord* const record = stageAreaRecord(key.stage, key.area);
        if (record && record->savedState && record->savedState->spawnFlags & AREA_SPAWN_MAP_MARK &&
            !areaIsSavedPoseRestoreEnabled(&key)) {
            gMenuMapMarkedAreaBits[(area - 1) / 32] |= static_cast<s32>(1u << (area - 1) % 32);
        }
    }
}

bool menuMapIsMarked(s32 area) {
    return _hasBit(gMenuMapMarkedAreaBits, area);
}

bool menuMapIsVisited(s32 area) {
    const auto isVisited = [area](s32 stage) {
        // The headers are indexed by the stage itself, not by stage - 1 as the map's tables are.
        const GameFlagStageHeader* const flags =
            stage >= 1 && stage <= MENU_MAP_STAGES ? gGameFlagStageHeaders[stage] : nullptr;
        return flags && _hasBit(flags->visitedAreas, area);
    };
    // She knows by night where she was by day.
    return isVisited(_stage()) || (_stage() == STAGE_SALTREACH_NIGHT && isVisited(STAGE_SALTREACH));
}

const MenuMapArea* menuMapHere() {
    const u32 area = gGameSession->location.area;
    return _pageOf(static_cast<s32>(area)) ? discElement(menuMapOfStage(gMenuMapAreaTables, _stage()), area)
                                           : nullptr;
}

const u8* menuMapNameHere() {
    const u32 area = gGameSession->location.area;
    // Area 0 has to be caught beforehand: as an unsigned number, 0 - 1 would become a huge index.
    const MenuMapAreaName* const name =
        area ? discElement(menuMapOfStage(gMenuMapAreaNameTables, _stage()), area - 1) : nullptr;
    return reinterpret_cast<const u8*>(name ? name->text : "");
}

// --- Pages

s32 menuMapLastPage() {
    return _ofStage(gMenuMapNavigationLastPages);
}

s32 menuMapShapeCount() {
    return _ofStage(gMenuMapAreaShapeCounts);
}

u8 menuMapPageFlag(s32 page) {
    const u8* const flag =
        discElement(menuMapOfStage(gMenuMapPageFlagTables, _stage()), static_cast<u32>(page));
    return flag ? *flag : MENU_MAP_PAGE_BY_VISIT;
}

bool menuMapIsPageKnown(s32 page) {
    const u8 flag = menuMapPageFlag(page);
    // The three special values aren't flags to be looked up, so they are sorted out before the
    // nibble is read.
    return flag != MENU_MAP_PAGE_BY_VISIT && flag != MENU_MAP_PAGE_NOT_BY_TURNING &&
           flag != MENU_MAP_PAGE_NONE && gameFlagGetNibble(flag);
}

bool menuMapIsPageReachable(s32 page) {
    const u8 flag = menuMapPageFlag(page);
    // The order matters: the page's range is tested before _isPageVisited() runs, and outside the
    // known stages no page passes it.
    return _stage() != STAGE_VERDANCE && page >= 1 && page <= menuMapLastPage() &&
           flag != MENU_MAP_PAGE_NOT_BY_TURNING && flag != MENU_MAP_PAGE_NONE &&
           (menuMapIsPageKnown(page) || _isPageVisited(page));
}

// --- Markers

s32 menuMapGetMarkerState(s32 index) {
    constexpr u16 FLAG_MASK = 0x7FF;
    const u16* const flag =
        discElement(menuMapOfStage(gMenuMapMarkerFlagTables, _stage()), static_cast<u32>(index));
    // An entry of 0x805 reads flag 5 and keeps 0x800 beside its state, so a nibble of 2 comes back
    // as 0x802. Test for UNAVAILABLE first: -1 has the picture's bit set too.
    return flag ? gameFlagGetNibble(*flag & FLAG_MASK) | (*flag & MENU_MAP_MARKER_ALTERNATE_PICTURE)
                : MENU_MAP_MARKER_STATE_UNAVAILABLE;
}
