// The picture sheet: every drawing command with every texture depth, blend mode and dithering, one small cell
// each. All back ends must draw the same sheet.
#pragma once

#include "vantic/libgpu.h"
#include "vantic/libgpu/draw_table.h"

#include <string>
#include <vector>

/// All of video memory, 1024 by 512 pixels, row after row.
using SheetPixels = std::vector<u16>;

/// Draws the sheet through the graphics library with these operations, then reads video memory back; empty
/// when that fails. Give softwareDrawing() for the software rasterizer, and {} for the back end that
/// VANTIC_HEADLESS chooses.
SheetPixels drawPictureSheet(const DrawTable& draw);
DrawTable softwareDrawing();

/// One line for each cell that differs, with its command, or nothing when the sheets are equal.
std::string comparePictureSheets(const SheetPixels& expected, const SheetPixels& actual);

/// A PNG file, to be looked at; `width` is that of a row. The mask bit is alpha 255, and 254 without it.
[[nodiscard]] bool savePictureSheet(const std::string& path, const SheetPixels& pixels,
                                    s32 width = VRAM_WIDTH);
