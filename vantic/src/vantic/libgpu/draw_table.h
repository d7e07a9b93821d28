// The back end's operations as the library calls them: one record, so that a test can put its own in their
// place.
#pragma once

#include "vantic/libgpu/draw_ops.h"

// Each member takes its type and its default from the operation itself, so a changed signature in
// draw_ops.h reaches the table, and a function that does not fit fails to compile. A DrawTable
// made without arguments is the complete back end: a test can replace single pointers and get the
// rest back by assigning a new one.
struct DrawTable {
    // clang-format off
    decltype(&Draw_Reset)                  reset = Draw_Reset;
    decltype(&Draw_DisplayEnable)          displayEnable = Draw_DisplayEnable;
    decltype(&Draw_DisplayArea)            displayArea = Draw_DisplayArea;
    decltype(&Draw_DisplayHorizontalRange) displayHorizontalRange = Draw_DisplayHorizontalRange;
    decltype(&Draw_DisplayVerticalRange)   displayVerticalRange = Draw_DisplayVerticalRange;
    decltype(&Draw_SetDisplayMode)         setDisplayMode = Draw_SetDisplayMode;
    decltype(&Draw_SetTexpageMode)         setTexpageMode = Draw_SetTexpageMode;
    decltype(&Draw_SetTextureWindow)       setTextureWindow = Draw_SetTextureWindow;
    decltype(&Draw_SetAreaStart)           setAreaStart = Draw_SetAreaStart;
    decltype(&Draw_SetAreaEnd)             setAreaEnd = Draw_SetAreaEnd;
    decltype(&Draw_SetOffset)              setOffset = Draw_SetOffset;
    decltype(&Draw_SetMask)                setMask = Draw_SetMask;
    decltype(&Draw_SetHorizontalGrid)      setHorizontalGrid = Draw_SetHorizontalGrid;
    decltype(&Draw_ClearImage)             clearImage = Draw_ClearImage;
    decltype(&Draw_MoveImage)              moveImage = Draw_MoveImage;
    decltype(&Draw_LoadImage)              loadImage = Draw_LoadImage;
    // The nodiscard mark does not pass through a pointer, so no warning comes here. Callers have
    // to check the result themselves, as false means that the pixels were not written.
    decltype(&Draw_StoreImage)             storeImage = Draw_StoreImage;
    // A replacement has to give at least 1 too.
    decltype(&Draw_PushPrim)               pushPrim = Draw_PushPrim;
    decltype(&Draw_ResetBuffer)            resetBuffer = Draw_ResetBuffer;
    decltype(&Draw_FlushBuffer)            flushBuffer = Draw_FlushBuffer;
    decltype(&Draw_ExequeSync)             exequeSync = Draw_ExequeSync;
    // clang-format on
};
// Shared by the whole program, so a replacement stays in force until it is put back.
extern DrawTable gDraw;
