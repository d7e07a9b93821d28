// The layout of the release's discs. Its offsets are not known yet, so the tables are empty: each has one row
// that the counts leave out, since C++ has no empty arrays.
#include "port/assets/asset_layout.h"

const CyAssetPart gCyAssetParts[] = {{}};
const u32 gCyAssetPartCount = 0;

const CyAssetPart gCyAsmParts[] = {{}};
const u32 gCyAsmPartCount = 0;

const CyAssetPackage gCyAssetPackages[] = {{}};
const u32 gCyAssetPackageCount = 0;
