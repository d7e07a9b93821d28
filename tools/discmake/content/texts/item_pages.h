// The texts in the items' files, which fill the page about an item.
#pragma once

#include "vantic/types.h"

#include <string>

/// Five lines beside the picture, then the description, which begins with the two lines that the catalogue
/// has, too.
std::string itemPageText(s32 itemId);
