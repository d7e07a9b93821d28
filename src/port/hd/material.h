// A material: the picture file of an atlas, from the pack folder into the store. For the pack files only.
#pragma once

#include "port/hd/hd_internal.h"
#include "vantic/hd_image.h"

#include <optional>

namespace host {

struct Material {
    u64 atlasKey;
    std::string pngPath;              // the plain form's name, from which the others follow
    const ForegroundPack* foreground; // null for materials of the current picture

    Surface picture = nullptr;
    bool lacksReferences = false;

    u32 cells() const { return foreground ? foreground->cellCount : gHd.currentPack.tileCount; }
};

/// Decodes and tests the material's file, whichever form it has: without a `picture`, none was usable. Runs
/// on any thread while the current picture stays.
void readMaterial(Material& material);

/// Whether the store has this file's atlas.
bool materialIsStored(const Material& material);
/// Brings a material that was read into the store.
[[nodiscard]] bool storeMaterial(Material& material);
/// Forgets every atlas, if there are any.
void dropAtlases();

/// The native picture as an atlas for `currentPack`, black beside it; null without memory.
Surface makeNativeAtlas();

// foreground_pack.cpp
enum class ForegroundFile { NONE, INVALID, READ };
/// Looks for the foreground of the current background pack.
ForegroundFile readForegroundFile(const HdLocation& location);

// pack.cpp
/// The file's first bytes, `most` of them; nothing when it can't be opened or read.
std::optional<std::string> readFileStart(const std::string& path, size_t most);

} // namespace host
