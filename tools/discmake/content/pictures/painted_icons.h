// The small pictures that stand beside the names of items.
#pragma once

class DiscBuilder;
class TexelPage;

/// Into the page of the menus' frames.
void itemPaintIcons(TexelPage& page);
/// One picture in several colours tells calibres and kinds apart.
void itemAddIconPalettes(DiscBuilder& discs);
