file(READ "${FILE}" bytes HEX)
string(REGEX REPLACE "(................................)" "\\1\n" bytes "${bytes}")
string(REGEX REPLACE "([0-9a-f][0-9a-f])" "0x\\1," bytes "${bytes}")
file(WRITE "${SOURCE}" "extern const unsigned char gOverlayFontData[];
extern const unsigned gOverlayFontSize;
const unsigned char gOverlayFontData[] = {
${bytes}
};
const unsigned gOverlayFontSize = sizeof(gOverlayFontData);
")
