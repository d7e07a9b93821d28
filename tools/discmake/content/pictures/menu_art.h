// What the item menu's main screen and its comparisons show beside text: arrows, words, and the heroine.
#pragma once

class DiscBuilder;
class TexelPage;

/// Into the page of the menus' frames.
void menuPaintArt(TexelPage& page);
void menuAddArtPalettes(DiscBuilder& discs);
