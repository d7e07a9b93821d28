// Saves the picture sheet as a PNG file: `picture_sheet sheet.png`. VANTIC_HEADLESS says what draws it: 1 the
// software rasterizer, gpu the GPU without a window.
#include "picture_sheet_fixture.h"

#include <cstdio>

int main(int argc, char** argv) {
    if (argc != 2) {
        std::fprintf(stderr, "usage: picture_sheet FILE.png\n");
        return 2;
    }
    if (!savePictureSheet(argv[1], drawPictureSheet({}))) {
        std::fprintf(stderr, "%s can't be written, or nothing was drawn\n", argv[1]);
        return 1;
    }
    return 0;
}
