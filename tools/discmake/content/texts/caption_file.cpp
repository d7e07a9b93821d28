// Writes caption files and paints what they show.
#include "discmake/content/texts/caption_file.h"

#include "discmake/bytes.h"
#include "discmake/content/content.h"
#include "discmake/content/pictures/texel_page.h"
#include "gameplay/scripts/caption_text.h"
#include "main/text/text_font_art.h"

#include <algorithm>
#include <charconv>

namespace {

// The order is that of CaptionSpeaker without CAPTION_NOBODY, so speaker n has the name SPEAKERS[n
// - 1]. A new name needs its enumerator at the matching place.
constexpr std::string_view SPEAKERS[] = {"Kesra", "Darro",   "Yrel",  "Tobrin",    "Pell",   "Orsk",
                                         "Dunmo", "Ostrane", "Brask", "President", "Officer"};

constexpr char FIRST_CHARACTER = ' ', LAST_CHARACTER = '~';
// From 32 to 126 that makes 95: cells 0 to 94 are characters, and the speakers' names follow from
// cell 95 on.
constexpr s32 CHARACTERS = LAST_CHARACTER - FIRST_CHARACTER + 1;

// These are indices into the palettes that captionGraphics() sets up. Entry 0 stays 0x0000 there,
// which the console does not draw.
enum Texel : u8 { TEXEL_CLEAR, TEXEL_STROKE, TEXEL_RIM };

// --- The page of glyphs

constexpr const FontArt& FONT = FONT_ART_LARGE;
constexpr s32 RIM = 1;
constexpr s32 CELL_HEIGHT = FONT.rows + 2 * RIM;

s32 _letterWidth(char letter) {
    const s32 width = fontArtFind(FONT, letter).width;
    return width ? width : FONT.spaceWidth;
}

s32 _wordWidth(std::string_view word) {
    // A letter brings one pixel of gap with it. The -1 takes back the last gap, and the rims at
    // both ends stay: letters of 5 and 6 pixels give 1 + 6 + 7 = 14.
    s32 width = 2 * RIM - 1;
    for (const char letter : word) {
        width += _letterWidth(letter) + 1;
    }
    return width;
}

/// Each character, then each speaker's name, from left to right in rows.
std::vector<TextGlyphCell> _cells() {
    // captionFile() stores these cells and captionGraphics() paints into them. Both must get the
    // same layout, or the game would cut letters out of the wrong places.
    std::vector<TextGlyphCell> cells;
    s32 u = 0, v = 0;
    const auto add = [&](s32 width) {
        // Keeps u and the cell's right edge within a byte: at u = 250 a cell of 8 would end at
        // 258, so it begins the next row.
        if (u + width > 255) {
            u = 0;
            v += CELL_HEIGHT;
        }
        cells.push_back({static_cast<u8>(u), static_cast<u8>(v), static_cast<u8>(width), CELL_HEIGHT});
        u += width;
    };
    for (s32 i = 0; i != CHARACTERS; i++) {
        add(_letterWidth(static_cast<char>(FIRST_CHARACTER + i)) + 2 * RIM);
    }
    for (const std::string_view name : SPEAKERS) {
        add(_wordWidth(name));
    }
    return cells;
}

void _paintLetter(TexelPage& page, char letter, s32 left, s32 top) {
    const FontArtGlyph art = fontArtFind(FONT, letter);
    const auto isStroke = [&](s32 x, s32 y) {
        return x >= 0 && x < art.width && y >= 0 && y < FONT.rows && art.rows[y][x] == '#';
    };
    // Goes one pixel beyond the drawing on all sides for the rim. RIM is added to the place below,
    // so x = -1 falls on the cell's first column.
    for (s32 y = -RIM; y != FONT.rows + RIM; y++) {
        for (s32 x = -RIM; x != art.width + RIM; x++) {
            bool touches = false;
            // Looks at the pixel itself and its eight neighbours. A stroke among them makes it
            // stroke or rim; without one the page keeps what it has.
            for (s32 i = 0; i != 9; i++) {
                touches |= isStroke(x + i % 3 - 1, y + i / 3 - 1);
            }
            if (touches) {
                page.set(left + RIM + x, top + RIM + y, isStroke(x, y) ? TEXEL_STROKE : TEXEL_RIM);
            }
        }
    }
}

void _paintWord(TexelPage& page, std::string_view word, const TextGlyphCell& cell) {
    s32 left = cell.u;
    for (const char letter : word) {
        _paintLetter(page, letter, left, cell.v);
        // One less than the painted width, so the right rim of a letter shares its column with the
        // left rim of the next. Strokes begin one column later and are not painted over.
        left += _letterWidth(letter) + 1;
    }
}

// --- Texts

class TextWriter {
public:
    explicit TextWriter(std::string_view text) {
        while (!text.empty()) {
            text.remove_prefix(write(text));
        }
        // A text with codes gets a line break before its end mark; an empty text is the end mark
        // alone.
        if (!mCodes.empty()) {
            mCodes.push_back(CAP_CAPTION_TEXT_LINE_BREAK);
        }
        mCodes.push_back(CAP_CAPTION_TEXT_END);
    }

    const std::vector<u16>& codes() const { return mCodes; }
    bool hasChoice() const { return mHasChoice; }

private:
    /// Gives how many characters it has taken.
    size_t write(std::string_view text) {
        const char first = text[0];
        if (first == '\n') {
            mCodes.push_back(CAP_CAPTION_TEXT_LINE_BREAK);
        } else if (first == '{') {
            // Of "{2}" the brace counts 1 and number() 2 more, for the digit and the closing
            // brace.
            return 1 + number(text.substr(1), CAP_CAPTION_TEXT_ICON);
        } else if (first == '[') {
            // Room for the pointer.
            mCodes.insert(mCodes.end(), 4, CAP_CAPTION_TEXT_SPACER);
            mHasChoice = true;
            // Takes "[11:" and leaves the words of the answer to be written as ordinary letters.
            // The closing bracket is dropped by the condition below.
            return 1 + number(text.substr(1), CAP_CAPTION_TEXT_CHOICE);
        } else if (first >= FIRST_CHARACTER && first <= LAST_CHARACTER && first != ']') {
            // The code is the index of the letter's cell: 'A' gives 65 - 32 = 33. Characters
            // outside the range are passed over without a code.
            mCodes.push_back(static_cast<u16>(first - FIRST_CHARACTER));
        }
        return 1;
    }

    /// With the character that ends it.
    size_t number(std::string_view digits, u16 kind) {
        u8 value = 0;
        // Without digits, or with a number above 255, value stays 0.
        const char* const end = std::from_chars(digits.begin(), digits.end(), value).ptr;
        mCodes.push_back(kind | value);
        // The 1 is for the closing character. The minimum keeps a text that breaks off after its
        // digits from being cut beyond its end.
        return std::min(digits.size(), static_cast<size_t>(end - digits.begin()) + 1);
    }

    std::vector<u16> mCodes;
    bool mHasChoice = false;
};

// --- The file

constexpr u32 HEADER_BYTES = 20, RECORD_BYTES = 12, RECORD_DATA_BYTES = 8;

void _append16(std::vector<u8>& file, u32 value) {
    file.resize(file.size() + 2);
    putLe16(file, file.size() - 2, value);
}
void _append32(std::vector<u8>& file, u32 value) {
    _append16(file, value);
    _append16(file, value >> 16);
}

// A record is eight bytes of data and a link, which is the next command in a sequence's head, the
// place of the codes in a text, and CAP_TEXT_REF_END in the last record.
struct Records {
    std::vector<u8> bytes;
    u32 count = 0; // without the sequences' heads

    void add(const u8 (&data)[RECORD_DATA_BYTES], u32 link) {
        bytes.insert(bytes.end(), std::begin(data), std::end(data));
        _append32(bytes, link);
    }
};

void _addText(Records& records, std::vector<u8>& texts, const CaptionText& text) {
    const TextWriter writer(text.text);
    // One more than the index of the name's cell, since 0 means no title: CAPTION_KESRA gives 95 +
    // 1 = 96 for cell 95.
    const u8 title = text.speaker ? static_cast<u8>(CHARACTERS + text.speaker) : 0;
    // The cue has the upper seven bits, so values above 127 do not fit.
    const u8 trigger = static_cast<u8>(text.cue << 1 | (writer.hasChoice() ? CAP_SEQUENCE_INSTANT_TEXT : 0));
    // `texts` is the file itself, so its size is the offset at which the codes are about to begin.
    // It has to be read before they are appended. The first text of a file lies at 20 + 106 * 4 =
    // 444.
    records.add({title, text.view, 0, 0, trigger, text.key, text.actionId, text.minFrames},
                static_cast<u32>(texts.size()));
    records.count++;
    for (const u16 code : writer.codes()) {
        _append16(texts, code);
    }
}

void _addSequence(Records& records, std::vector<u8>& texts, const CaptionCommand& command) {
    const CapCommandHead& head = command.head;
    records.add({head.kind, head.flags, head.maximum, head.flagLow, head.counter, head.firstObject,
                 head.objectCount, head.flagHigh},
                head.nextCommand);
    for (const CaptionText& text : command.texts) {
        _addText(records, texts, text);
    }
    records.add({}, CAP_TEXT_REF_END);
    // The closing record counts, the head does not: a sequence of two texts adds 3 but takes up
    // four records.
    records.count++;
}

} // namespace

// The parts follow one another as header, glyph cells, codes, records and a directory with an
// entry for each command. Codes go straight into the file while the records gather aside, as a
// record needs the offset of its text. The header's three offsets are filled in once they are
// known.
std::vector<u8> captionFile(const std::vector<CaptionCommand>& commands) {
    std::vector<u8> file = {'C', 'A', 'P', 0, 0, 0, 0, 0};
    file.resize(HEADER_BYTES);
    for (const TextGlyphCell& cell : _cells()) {
        file.insert(file.end(), {cell.u, cell.v, cell.width, cell.height});
    }
    Records records;
    std::vector<u32> places; // within the records, from 1; 0 for the room's own
    for (const CaptionCommand& command : commands) {
        // Read before the sequence is added, because its head will lie there. The added 1 keeps
        // the first sequence, at 0, apart from a command without texts.
        places.push_back(command.texts.empty() ? 0 : static_cast<u32>(records.bytes.size()) + 1);
        if (!command.texts.empty()) {
            _addSequence(records, file, command);
        }
    }
    // Brings the records to a multiple of four: 474 becomes 476.
    file.resize((file.size() + 3) / 4 * 4);
    const u32 sequences = static_cast<u32>(file.size());
    _append16(file, records.count);
    _append16(file, RECORD_BYTES);
    file.insert(file.end(), records.bytes.begin(), records.bytes.end());

    putLe32(file, 8, HEADER_BYTES);
    putLe32(file, 12, sequences);
    putLe32(file, 16, static_cast<u32>(file.size()));
    _append32(file, static_cast<u32>(places.size()));
    for (const u32 place : places) {
        // The 4 steps over the count and the record size, and the -1 undoes the shift in `places`.
        // With sequences at 476, place 1 gives 480 and place 49 gives 528.
        _append32(file, place ? sequences + 4 + place - 1 : 0);
    }
    return file;
}

std::vector<Chunk> captionGraphics(u16 pageX, u16 pageY) {
    static const TexelPage page = [] { // the same in all rooms
        const std::vector<TextGlyphCell> cells = _cells();
        TexelPage letters;
        for (size_t i = 0; i != cells.size(); i++) {
            const char character = static_cast<char>(FIRST_CHARACTER + i);
            _paintWord(letters, i < CHARACTERS ? std::string_view(&character, 1) : SPEAKERS[i - CHARACTERS],
                       cells[i]);
        }
        return letters;
    }();
    // Four palettes of 16 for the texts; the names have one of their own, in the next row. A colour without
    // its highest bit covers what lies below.
    constexpr u16 RIM_COLOR = 0x0421;
    std::vector<u16> colors(64), nameColors(16);
    constexpr u16 STROKES[] = {0x739C, 0x3BDE, 0x7EEF, 0x2A9F};
    for (size_t i = 0; i != std::size(STROKES); i++) {
        colors[i * 16 + TEXEL_STROKE] = STROKES[i];
        // One step in each channel, because 0x0000 would be a hole instead of a black rim.
        colors[i * 16 + TEXEL_RIM] = RIM_COLOR;
    }
    nameColors[TEXEL_STROKE] = 0x4BF2;
    nameColors[TEXEL_RIM] = RIM_COLOR;
    return {page.chunk(pageX, pageY), paletteChunk(256, 245, 64, 1, colors),
            paletteChunk(304, 246, 16, 1, nameColors)};
}

// --- Icons: the four buttons

namespace {

// Nine by nine pixels, with the last row and column empty. The order has to match
// gCapInlineIconCells.
constexpr std::string_view ICONS[][10] = {
    {"....#.....", "...###....", "...#.#....", "..##.##...", "..#...#...", ".##...##..", ".#.....#..",
     "##.....##.", "#########.", ".........."},
    {"...###....", ".##...##..", ".#.....#..", "#.......#.", "#.......#.", "#.......#.", ".#.....#..",
     ".##...##..", "...###....", ".........."},
    {"#.......#.", "##.....##.", ".##...##..", "..##.##...", "...###....", "..##.##...", ".##...##..",
     "##.....##.", "#.......#.", ".........."},
    {"#########.", "#.......#.", "#.......#.", "#.......#.", "#.......#.", "#.......#.", "#.......#.",
     "#.......#.", "#########.", ".........."},
};

void _addIconColors(DiscBuilder& discs) {
    // One for each button, in the order of the icons.
    std::vector<u16> colors(16);
    colors[1] = 0x3B4D, colors[2] = 0x31BF, colors[3] = 0x7F0E, colors[4] = 0x5E7E;
    discs.addChunk(TITLE_FILE, paletteChunk(0, 240, 16, 1, colors));
}
const DiscContent _gIconColors(_addIconColors);

} // namespace

void captionPaintIcons(TexelPage& page) {
    for (size_t icon = 0; icon != std::size(ICONS); icon++) {
        const TextGlyphCell& cell = gCapInlineIconCells[icon];
        for (s32 y = 0; y != 10; y++) {
            for (s32 x = 0; x != 10; x++) {
                if (ICONS[icon][y][static_cast<size_t>(x)] == '#') {
                    // Icon n is painted with texel n + 1, its entry in the palette above, so one
                    // palette serves all four shapes.
                    page.set(cell.u + 1 + x, cell.v + 1 + y, static_cast<u8>(icon + 1));
                }
            }
        }
    }
}
