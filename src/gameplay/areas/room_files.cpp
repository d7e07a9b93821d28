// Which files a room needs besides its own: those of its creatures and scenes, the heroine and her companion.
#include "gameplay/areas/area.h"
#include "gameplay/areas/disc_list.h"
#include "gameplay/areas/room_start.h"
#include "gameplay/heroine/game_actor.h"
#include "main/disc/file_feed.h"
#include "main/flow/room_hooks.h"
#include "main/flow/view_pictures.h"
#include "main/models/model_textures.h"
#include "main/tasks/session.h"

#include <algorithm>
#include <cstring>

namespace {

/// Where a file's pictures go: pages to the right of the place for which they were made, rows of palettes
/// below it.
struct PictureShift {
    s8 pages, palettes;
};
// Files are loaded with these shifts and the models' texture references are moved by them too.
// Both read the same constant, because a model would otherwise look for its pictures in the wrong
// place.
constexpr PictureShift SHIFT_HEROINE = {6, 0};
constexpr PictureShift SHIFT_COMPANION = {4, 6};

// The common archive has the files of modules under their numbers.
constexpr u32 FILES_OF_HEROINE = 10100; // by costume
constexpr u32 FILES_OF_WEAPONS = 10200; // by weapon
constexpr u32 FILES_OF_DARRO = 800100;  // by variant
constexpr u32 FILES_OF_COMPANIONS = 800000;

// Splits the decimal number into pairs of digits: 10102 becomes group 1, hundreds 1, index 2, and
// 800103 becomes group 80, hundreds 1, index 3.
FsFileLoadKey _keyOf(u32 file) {
    return {.fileIndex = static_cast<u8>(file % 100),
            .fileIdHundreds = static_cast<u8>(file / 100 % 100),
            .fileGroup = static_cast<u8>(file / 10000),
            .stage = 0};
}

CdCmdFileLoadArgs _argsOf(const FsFileLoadKey& key, PictureShift shift) {
    return {.fileIdHundreds = key.fileIdHundreds,
            .loadMode = FS_LOAD_NORMAL,
            .imageXPageOffset = shift.pages,
            .imageYOffset = shift.palettes};
}

/// Creatures of a kind mostly share one file and its place.
void _add(FileFeed& feed, u32 file, PictureShift shift) {
    // Key and arguments are compared together, so the same file with another shift is a file of
    // its own and is listed again.
    const FileFeed::File wanted = {_keyOf(file), _argsOf(_keyOf(file), shift)};
    const auto isWanted = [&wanted](const FileFeed::File& listed) {
        return std::memcmp(&listed, &wanted, sizeof wanted) == 0;
    };
    if (std::none_of(feed.files, feed.files + feed.count, isWanted)) {
        fileFeedAdd(feed, wanted.key, wanted.args);
    }
}

// Goes straight to the disc's command queue, without the look for duplicates that _add() makes.
void _enqueue(u32 file, PictureShift shift) {
    const FsFileLoadKey key = _keyOf(file);
    const CdCmdFileLoadArgs args = _argsOf(key, shift);
    cdCmdEnqueue(CD_CMD_LOAD_FILE, &key, &args);
}

void _addHeroine(FileFeed& feed) {
    const u8 costume = gPlayerStatus.resourceVariant;
    // Costume 0 lists nothing. The costume is marked as loaded when it is listed, not when it has
    // arrived, so a second listing leaves out both files, the weapon's too.
    if (costume && gGameSession->loadedCharacterId != costume) {
        gGameSession->loadedCharacterId = static_cast<s8>(costume);
        _add(feed, FILES_OF_HEROINE + costume, SHIFT_HEROINE);
        _add(feed, FILES_OF_WEAPONS + gPlayerStatus.weapon, SHIFT_HEROINE);
    }
}

void _addCompanion(FileFeed& feed) {
    // The type is read after the selection, so that a companion chosen for this area is the one
    // whose file is listed.
    companionSelectForArea();
    const s32 companion = gGameSession->companionType;
    // Type 1 has a file for each variant, 800100 + variant; type 2 has the one file 800200. Type 0
    // or below adds nothing.
    if (companion == 1) {
        _add(feed, FILES_OF_DARRO + static_cast<u8>(gMcSaveData[0].state.companionVariant), SHIFT_COMPANION);
    } else if (companion > 1) {
        _add(feed, FILES_OF_COMPANIONS + static_cast<u32>(companion) * 100, SHIFT_COMPANION);
    }
}

bool _isPlaced(const AreaVariant& variant, const AreaResource& resource) {
    const DiscList<AreaPlacement> placements = discList(variant.placements);
    return std::any_of(placements.begin(), placements.end(), [&resource](const AreaPlacement& placement) {
        return placement.entryId == resource.entryId;
    });
}

void _addActor(FileFeed& feed, const AreaResource& resource, u8 fileIdLow, PictureShift shift) {
    // One without a task is not placed.
    if (areaTaskOf(resource) && resource.fileNumber > 0) {
        // Group index 0, file number 7 and low digits 3 give 100000 + 700 + 3 = 100703, which
        // _keyOf() splits into 10, 7 and 3.
        _add(feed,
             (resource.fileGroupIndex + 1u) * 100000 + static_cast<u32>(resource.fileNumber) * 100 +
                 fileIdLow,
             shift);
    }
}

void _addActors(FileFeed& feed) {
    GameLocationKey& location = gGameSession->location;
    // The sync gets the session's own location and comes before the lookup, so that the files are
    // those of the variant it settles on.
    areaSyncLocationVariant(&location);
    const AreaVariant* const variant = areaGetVariant(&location);
    if (!variant) {
        return;
    }
    for (const AreaPlacement& placement : discList(variant->placements)) {
        // A placement without a resource is passed over. The low digits and the shift come from
        // the placement, so one resource placed twice can need two files.
        if (const AreaResource* const resource = areaFindResource(*variant, placement.entryId)) {
            _addActor(feed, *resource, placement.fileIdLow,
                      {placement.texturePageOffset, placement.clutRowOffset});
        }
    }
    for (const AreaResource& resource : discList(variant->resources)) {
        // Scene entries that no placement names are listed with low digits 0 and no shift. Placed
        // ones were listed above with their own, and here they would come a second time,
        // unshifted.
        if (resource.entryId >= AREA_ENTRY_SCENES && !_isPlaced(*variant, resource)) {
            _addActor(feed, resource, 0, {});
        }
    }
}

} // namespace

void areaListFiles(FileFeed& feed) {
    _addHeroine(feed);
    _addCompanion(feed);
    _addActors(feed);
}

// Shares its mark with _addHeroine(): once a costume is enqueued here, areaListFiles() lists
// neither it nor the weapon, which then has to be asked for by the function below.
void loadingEnqueueCharacterResources(s32 set) {
    if (gGameSession->loadedCharacterId != set) {
        gGameSession->loadedCharacterId = static_cast<s8>(set);
        _enqueue(FILES_OF_HEROINE + static_cast<u32>(set), SHIFT_HEROINE);
    }
}

// Nothing remembers which weapon is loaded, so each call enqueues the file again.
void loadingEnqueueEquippedWeaponResources() {
    _enqueue(FILES_OF_WEAPONS + gPlayerStatus.weapon, SHIFT_HEROINE);
}

void heroineRelocateModelTextures(Task* task) {
    tmdSetTextureOffsets(task->extra.tmd, SHIFT_HEROINE.pages, SHIFT_HEROINE.palettes);
}

void companionRelocateModelTextures(Task* task) {
    tmdSetTextureOffsets(task->extra.tmd, SHIFT_COMPANION.pages, SHIFT_COMPANION.palettes);
}
