// The panels that fill the screen: what lies behind them, 320 by 240 pixels, and the pictures that their code
// lays over it.
#pragma once

#include "vantic/types.h"

#include <vector>

/// The picture of the view in which the laboratory's keypad is worked.
std::vector<u16> keypadScreen();
/// The picture of the view with the mine refuge's circuit panel.
std::vector<u16> circuitScreen();

class DiscBuilder;
class TexelPage;
/// The pointer, into the page of the menus' frames.
void panelPaintPointer(TexelPage& page);
void panelAddPointerPalettes(DiscBuilder& discs);
