// The pictures of the Cindral powers, the mark of their levels, and the frame of gauges.
#pragma once

class DiscBuilder;
class TexelPage;

/// Into the page of the menus' frames.
void powerPaintIcons(TexelPage& page);
void powerAddIconPalettes(DiscBuilder& discs);
