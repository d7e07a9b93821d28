// The credits of our own game: the words, the letters they are set in, and pictures of its rooms beside them.
#include "discmake/bytes.h"
#include "discmake/content/all_cores.h"
#include "discmake/content/content.h"
#include "discmake/content/pictures/texel_page.h"
#include "discmake/content/rooms/kit/room_plan.h"
#include "discmake/content/rooms/kit/views/kept_views.h"
#include "discmake/picture_encode.h"
#include "kesra/ending/credits.h"
#include "main/disc/fs.h"
#include "main/text/text_font_art.h"

#include <algorithm>
#include <array>
#include <cassert>
#include <cmath>
#include <string>
#include <string_view>

namespace {

constexpr DiscPlace CREDITS_FILE = {.archive = 0, .file = 20163}; // display resource (1, 63)
constexpr DiscPlace AWARDS_FILE = {.archive = 0, .file = 20162};

// --- The words

enum class CreditStyle : u8 { TITLE, HEADING, NAME, NOTE, ORNAMENT };
// The gap runs from the lower edge of the line before to the upper edge of this one. A line with
// hasPicture takes the next picture in order, so pictures need no number here.
struct CreditLine {
    CreditStyle style;
    std::string_view text; // of a title: the number of its picture
    s32 gap = 6;           // above it, in pixels
    bool hasPicture = false;
};
constexpr CreditStyle TITLE = CreditStyle::TITLE, HEADING = CreditStyle::HEADING, NAME = CreditStyle::NAME,
                      NOTE = CreditStyle::NOTE, ORNAMENT = CreditStyle::ORNAMENT;

// Six lines have a picture, and their number decides how many photographs are taken. An empty note
// serves as a space: it adds the height of a line of letters to its gap.
constexpr CreditLine _gLines[] = {
    {TITLE, "0", 0},
    {TITLE, "1", 14},
    {ORNAMENT, "", 22},
    {NOTE, "Everything on this disc", 16},
    {NOTE, "was made for it."},

    {NOTE, "", 300}, // a picture begins when the line before it comes into sight
    {HEADING, "The people", 30, true},
    {NAME, "Kesra"},
    {NOTE, "who went in"},
    {NAME, "Darro", 14},
    {NOTE, "who went with her"},
    {NAME, "Yrel", 14},
    {NOTE, "who draws suns"},
    {NAME, "Tobrin", 14},
    {NOTE, "who read along"},
    {NAME, "Pell", 14},
    {NOTE, "who always picks up"},
    {NAME, "Brask", 14},
    {NOTE, "who was there first"},
    {NAME, "Quor", 14},
    {NOTE, "who gave them names"},

    {HEADING, "The creatures", 90, true},
    {NAME, "The rats"},
    {NOTE, "as themselves"},
    {NAME, "The strangers", 14},
    {NOTE, "as somebody else"},

    {HEADING, "The pictures", 90, true},
    {NAME, "Rooms"},
    {NOTE, "plans, lit ray by ray"},
    {NAME, "Figures", 14},
    {NOTE, "boxes, balls and patience"},
    {NAME, "Fire, water, wind, earth", 14},
    {NOTE, "a few texels each"},

    {HEADING, "The sounds", 90, true},
    {NAME, "Shots and squeals"},
    {NOTE, "hiss, hum and arithmetic"},
    {NAME, "Music", 14},
    {NOTE, "22 tools that nobody built"},

    {HEADING, "The program", 90, true},
    {NAME, "Engine"},
    {NOTE, "a console's, now on a desk"},
    {NAME, "Disc", 14},
    {NOTE, "made while you made tea"},

    {HEADING, "With thanks", 90, true},
    {NAME, "To those who keep"},
    {NAME, "old games alive"},
    {NAME, "and to you,", 24},
    {NAME, "who played to the end"},

    {ORNAMENT, "", 150},
    {HEADING, "The End", 22},
    {NOTE, "The rats will be back.", 12},
    {NOTE, "", 190}, // leaves the last words in the middle
};

// --- The letters: twice as large as the game's, and smooth

constexpr s32 SCALE = 2, LETTER_SPACE = 2, TITLE_SCALE = 5;
constexpr s32 PAGE_X = 960;
// Rows of COLORS in _palettes(). Sprites turn the number into a place in video memory in
// finishSprite(); lines of letters pass it on with the palette command.
constexpr u8 WHITE = 7, GOLD = 6, BLUE = 5, EMBER = 4; // palettes

// Whatever lies outside the drawing counts as clear, so _coverage() may ask for neighbours beyond
// the edge.
bool _isSet(const FontArtGlyph& art, s32 rows, s32 x, s32 y) {
    return x >= 0 && x < art.width && y >= 0 && y < rows && art.rows[y][x] == '#';
}

/// How much of an enlarged pixel the rounded letter covers, up to 15.
u8 _coverage(const FontArtGlyph& art, s32 rows, s32 scale, s32 x, s32 y) {
    // Sixteen points of the enlarged pixel are traced back to the small drawing. There the four
    // nearest pixels are blended, and a point counts as covered from one half on, which rounds off
    // the corners of the steps.
    constexpr s32 SAMPLES = 4;
    s32 covered = 0;
    for (s32 i = 0; i != SAMPLES * SAMPLES; i++) {
        // The last 0.5 puts the middle of a font pixel on a whole number. At scale 2 the first
        // point of x = 0 lies at 0.125 / 2 - 0.5 = -0.4375.
        const float u = (static_cast<float>(x) + (static_cast<float>(i % SAMPLES) + 0.5f) / SAMPLES) /
                            static_cast<float>(scale) -
                        0.5f;
        const float v = (static_cast<float>(y) + (static_cast<float>(i / SAMPLES) + 0.5f) / SAMPLES) /
                            static_cast<float>(scale) -
                        0.5f;
        // Rounds down, not towards zero: -0.4375 belongs to column -1, with 0.5625 of the way to
        // column 0. A plain cast would give column 0.
        const s32 column = static_cast<s32>(std::floor(u)), row = static_cast<s32>(std::floor(v));
        const float right = u - std::floor(u), down = v - std::floor(v);
        const auto at = [&](s32 dx, s32 dy) -> float { return _isSet(art, rows, column + dx, row + dy); };
        const float upper = std::lerp(at(0, 0), at(1, 0), right),
                    lower = std::lerp(at(0, 1), at(1, 1), right);
        covered += std::lerp(upper, lower, down) >= 0.5f;
    }
    // Brings 0 to 16 points to the 16 levels of a palette: 16 give 15, 8 give 7, and a single one
    // gives 0.
    return static_cast<u8>(covered * 15 / (SAMPLES * SAMPLES));
}

/// Fills the page from its top left corner on.
class LetterPage {
public:
    /// Gives its place, with the height as the roll stores it.
    EndingStfGlyph addLetter(char letter) {
        const FontArtGlyph art = fontArtFind(FONT_ART_LARGE, letter);
        // A blank takes no room on the page. It is a glyph without height that just moves the line
        // on.
        if (!art.width) {
            return {.u = 0, .v = 0, .width = SPACE_WIDTH, .heightAndPage = 0};
        }
        constexpr s32 HEIGHT = FONT_ART_LARGE.rows * SCALE;
        // The space after the letter is part of its glyph, so the width alone says where the next
        // one begins.
        const s32 width = art.width * SCALE + LETTER_SPACE;
        // Has to come before painting, as it may move mU and mV to a new row.
        takeRoom(width, HEIGHT);
        paint(art, SCALE, mU, mV, HEIGHT);
        mU += width;
        // mU already stands behind the letter, hence the subtraction. The height shares its byte
        // with the page number, which is 1 for the letters.
        return {.u = static_cast<u8>(mU - width),
                .v = static_cast<u8>(mV),
                .width = static_cast<u8>(width),
                .heightAndPage = static_cast<u8>(HEIGHT | 1 << ENDING_STF_GLYPH_PAGE_SHIFT)};
    }

    EndingStfSprite addTitle(std::string_view text, u8 palette) {
        constexpr s32 CAPITAL_ROWS = 9, HEIGHT = CAPITAL_ROWS * TITLE_SCALE;
        // Starts below zero to take back the gap after the last letter: two letters of 5 pixels
        // give -5 + 30 + 30 = 55, that is 25 + 5 + 25.
        s32 width = -TITLE_SCALE;
        for (const char letter : text) {
            width += advance(letter);
        }
        takeRoom(width, HEIGHT);
        s32 u = mU;
        for (const char letter : text) {
            // HEIGHT covers the upper nine rows of the font, 45 pixels, so whatever a letter has
            // below them is cut off.
            paint(fontArtFind(FONT_ART_LARGE, letter), TITLE_SCALE, u, mV, HEIGHT);
            u += advance(letter);
        }
        return finishSprite(width, HEIGHT, palette);
    }

    /// A line that thins out from a diamond.
    EndingStfSprite addOrnament(u8 palette) {
        constexpr s32 WIDTH = 240, HEIGHT = 9, MIDDLE = HEIGHT / 2;
        takeRoom(WIDTH, HEIGHT);
        for (s32 x = 0; x != WIDTH; x++) {
            const s32 away = std::abs(x - WIDTH / 2);
            for (s32 y = 0; y != HEIGHT; y++) {
                // The diamond reaches 4 pixels from the middle. After three clear ones the line
                // begins at 8 with level 14 and loses a level every 8 pixels, down to 0 at 120,
                // the left end.
                const s32 level = std::abs(y - MIDDLE) + away <= MIDDLE ? 15
                                  : y == MIDDLE && away > MIDDLE + 3    ? 15 - away / 8
                                                                        : 0;
                mPage.set(mU + x, mV + y, static_cast<u8>(std::max(level, 0)));
            }
        }
        return finishSprite(WIDTH, HEIGHT, palette);
    }

    Chunk chunk() const { return mPage.chunk(PAGE_X, 0); }

private:
    static constexpr u8 SPACE_WIDTH = 8;
    static constexpr s32 TEXELS = 256;

    static s32 advance(char letter) {
        const s32 width = fontArtFind(FONT_ART_LARGE, letter).width;
        return ((width ? width : FONT_ART_LARGE.spaceWidth) + 1) * TITLE_SCALE;
    }

    void takeRoom(s32 width, s32 height) {
        // A row holds things of one height, so another height begins a new row even if there is
        // width left. The first call finds mRowHeight at 0 and so starts at the top of the page.
        if (mU + width > TEXELS || height != mRowHeight) {
            mU = 0;
            mV += mRowHeight;
            mRowHeight = height;
        }
        // The page has 256 rows; more distinct letters or larger titles in the roll can use them
        // up.
        assert(mV + height <= TEXELS);
    }

    void paint(const FontArtGlyph& art, s32 scale, s32 left, s32 top, s32 height) {
        // A blank in a title has no drawing, and its room stays clear.
        for (s32 y = 0; y != height && art.width; y++) {
            for (s32 x = 0; x != art.width * scale; x++) {
                mPage.set(left + x, top + y, _coverage(art, FONT_ART_LARGE.rows, scale, x, y));
            }
        }
    }

    EndingStfSprite finishSprite(s32 width, s32 height, u8 palette) {
        const EndingStfSprite sprite = {.tpageX = PAGE_X,
                                        .tpageY = 0,
                                        .clutX = static_cast<u16>(896 + palette % 4 * 16),
                                        .clutY = static_cast<u16>(510 + palette / 4),
                                        .u = static_cast<u8>(mU),
                                        .v = static_cast<u8>(mV),
                                        .pixelMode = 0,
                                        .reserved = 0,
                                        .width = static_cast<u16>(width),
                                        .height = static_cast<u16>(height)};
        // After the sprite is filled in, since its u is the place before this step.
        mU += width;
        return sprite;
    }

    TexelPage mPage;
    // The place for the next thing in the current row, and the height of that row.
    s32 mU = 0, mV = 0, mRowHeight = 0;
};

/// Eight colours from black to full, four a line.
Chunk _palettes() {
    // The index is the palette's number. The first four are black at all levels but 0, which stays
    // clear.
    constexpr std::array<u8, 3> COLORS[8] = {
        {}, {}, {}, {}, {230, 92, 40}, {132, 156, 184}, {232, 184, 96}, {236, 236, 228}};
    std::vector<u16> words;
    for (const auto& [red, green, blue] : COLORS) {
        for (s32 level = 0; level != 16; level++) {
            // Scales the colour by the level, then cuts it from eight bits to the five of a video
            // memory word. GOLD at level 15 becomes 29, 23 and 12, which is the word 0x32FD.
            const auto bits = [level](s32 color) { return color * level / 15 >> 3; };
            words.push_back(static_cast<u16>(bits(blue) << 10 | bits(green) << 5 | bits(red)));
            // What is black and no hole.
            if (level && !words.back()) {
                words.back() = 0x8000;
            }
        }
    }
    return paletteChunk(896, 510, 64, 2, words);
}

// --- The roll

constexpr u16 MIDDLE = 320, TEXT_MIDDLE = 464, PICTURES_LEFT = 44; // the columns
// Indices into the columns that file() sets and arguments of the column commands, so the order
// must be the same in both.
enum Column : u8 { COLUMN_MIDDLE, COLUMN_TEXT, COLUMN_PICTURES };

// The constructor lays out the whole roll and paints its letters on the way; file(), letters() and
// pictures() then give the results without changing anything. Commands, glyphs and lines gather in
// separate lists until file() joins them.
class StfWriter {
public:
    StfWriter() {
        // The order is what addLine() counts on: a title's digit picks sprite 0 or 1, and the
        // ornament is sprite 2. The sprites have to exist before the lines are added, because
        // their heights are read there.
        mSprites = {mPage.addTitle("CINDRAL", EMBER), mPage.addTitle("YREL II", WHITE),
                    mPage.addOrnament(GOLD)};
        for (const CreditLine& line : _gLines) {
            addLine(line);
        }
    }

    std::vector<u8> file() const {
        EndingStfHeader header = {.magic = {'S', 'T', 'F'}};
        EndingStfParams params = {.scrollSpeed = 176, .startHold = 15, .endHold = 70};
        params.columns[COLUMN_MIDDLE] = {MIDDLE, 0, 640, 0};
        // Middle, left and right edge: 464 is halfway between 304 and 624. The pictures' column
        // runs from 44 to 284 around 164, so the two do not overlap.
        params.columns[COLUMN_TEXT] = {TEXT_MIDDLE, 304, 624, 0};
        params.columns[COLUMN_PICTURES] = {PICTURES_LEFT + 120, PICTURES_LEFT, PICTURES_LEFT + 240, 0};

        // Leaves room for the header, which is copied in last, when the offsets of all the parts
        // are known.
        std::vector<u8> bytes(sizeof header);
        header.params = append(bytes, &params, 1);
        header.glyphs = append(bytes, mGlyphs.data(), mGlyphs.size());
        header.sprites = append(bytes, mSprites.data(), mSprites.size());
        const s32 commands = append(bytes, mCommands.data(), mCommands.size());
        const s32 count = static_cast<s32>(mLines.size());
        // header.lines points at the count, and the lines have to follow it directly. The count
        // has four bytes, so the alignment in append() puts no gap between them.
        header.lines = append(bytes, &count, 1);
        std::vector<EndingStfLine> lines = mLines;
        for (EndingStfLine& line : lines) {
            // Until here the offsets count from the first command; now they count from the start
            // of the file. This is done on a copy, so that file() can be called again with the
            // same result.
            line.commands += commands;
        }
        append(bytes, lines.data(), lines.size());
        std::copy_n(reinterpret_cast<const u8*>(&header), sizeof header, bytes.begin());
        return bytes;
    }
    Chunk letters() const { return mPage.chunk(); }
    u8 pictures() const { return mPictures; }

private:
    template <typename Record>
    static s32 append(std::vector<u8>& bytes, const Record* records, size_t count) {
        // Starts each part at a multiple of four, 13 becoming 16, and returns that offset and not
        // the old end.
        bytes.resize((bytes.size() + 3) & ~size_t{3});
        const size_t at = bytes.size();
        const u8* const first = reinterpret_cast<const u8*>(records);
        bytes.insert(bytes.end(), first, first + count * sizeof(Record));
        return static_cast<s32>(at);
    }

    void command(EndingStfOp op, s32 argument = 0) { mCommands.push_back({op, static_cast<u8>(argument)}); }

    u8 glyphOf(char letter) {
        // The position of a letter in mLetters is also the index of its glyph, so both lists must
        // grow together. A letter is painted when it first occurs and is found here from then on.
        const size_t known = mLetters.find(letter);
        if (known != std::string::npos) {
            return static_cast<u8>(known);
        }
        mLetters += letter;
        mGlyphs.push_back(mPage.addLetter(letter));
        return static_cast<u8>(mGlyphs.size() - 1);
    }

    void addLine(const CreditLine& line) {
        // Noted before the line's own commands are added, as the offset in bytes of the first of
        // them.
        mLines.push_back({.commands = static_cast<s32>(mCommands.size() * sizeof(EndingStfCommand)), .y = 0});
        if (line.hasPicture) {
            command(ENDING_STF_COMMAND_COLUMN_LEFT, COLUMN_PICTURES);
            // Numbers the picture from 0. As mPictures is no longer 0 afterwards, this line's own
            // text already goes into the text column, and so do those after it.
            command(ENDING_STF_COMMAND_PICTURE, mPictures++);
        }
        // Before the first picture the screen is free.
        command(ENDING_STF_COMMAND_COLUMN_CENTER, mPictures ? COLUMN_TEXT : COLUMN_MIDDLE);
        s32 height = FONT_ART_LARGE.rows * SCALE;
        if (line.style == TITLE || line.style == ORNAMENT) {
            const s32 sprite = line.style == TITLE ? line.text[0] - '0' : 2;
            command(ENDING_STF_COMMAND_SPRITE, sprite);
            height = mSprites[static_cast<size_t>(sprite)].height;
        } else {
            command(ENDING_STF_COMMAND_PALETTE, line.style == HEADING ? GOLD
                                                : line.style == NOTE  ? BLUE
                                                                      : WHITE);
            for (const char letter : line.text) {
                command(ENDING_STF_COMMAND_GLYPH, glyphOf(letter));
            }
        }
        // Commands of all lines lie in one list, and this mark is what separates a line from the
        // next.
        command(ENDING_STF_COMMAND_END);
        // y is the lower edge of the line, counted from the top of the roll. The first title ends
        // at 45, the second at 45 + 14 + 45 = 104, the ornament at 104 + 22 + 9 = 135.
        mBottom += line.gap + height;
        mLines.back().y = mBottom;
    }

    LetterPage mPage;
    std::string mLetters; // by glyph
    std::vector<EndingStfGlyph> mGlyphs;
    std::vector<EndingStfSprite> mSprites;
    std::vector<EndingStfCommand> mCommands;
    std::vector<EndingStfLine> mLines;
    s32 mBottom = 0;
    u8 mPictures = 0;
};

// --- The pictures: first one of each room, then others

constexpr s32 WIDTH = credits::ENDING_PICTURE_WIDTH, HEIGHT = credits::ENDING_PICTURE_HEIGHT;

/// Three quarters of its size; two lines are left out above and below.
std::vector<u16> _reduced(const std::vector<u16>& photograph) {
    std::vector<u16> picture;
    for (s32 y = 0; y != HEIGHT; y++) {
        for (s32 x = 0; x != WIDTH; x++) {
            const s32 left = x * 4 / 3, top = (y + 2) * 4 / 3;
            const u16* const at = &photograph[static_cast<size_t>(top * 320 + left)];
            u32 color = 0;
            for (const s32 shift : {0, 5, 10}) {
                // A pixel covers one of the old ones and a third of the next.
                const auto level = [shift](u16 pixel) { return pixel >> shift & 31; };
                // The weights are 3/4 and 1/4 in both directions, and together 16. Adding 8 rounds
                // to the nearest level; full white gives (496 + 8) / 16 = 31 and stays within its
                // five bits.
                const s32 sum = 9 * level(at[0]) + 3 * level(at[1]) + 3 * level(at[320]) + level(at[321]);
                color |= static_cast<u32>((sum + 8) / 16) << shift;
            }
            picture.push_back(static_cast<u16>(color));
        }
    }
    return picture;
}

// Points into the plans that roomPlans() hands out, which have to outlive the choice.
struct Shot {
    const RoomPlan* room;
    const PlanView* view;
};

std::vector<Shot> _chooseShots(size_t count) {
    std::vector<Shot> shots;
    // Goes round by round: the first view of each room, then the second ones, passing over rooms
    // that have no more. Rooms with 1, 3 and 2 views and a count of 5 give A0, B0, C0, B1, C1.
    // After ten rounds it ends, even with fewer shots than asked for.
    for (size_t number = 0; shots.size() < count && number != 10; number++) {
        for (const RoomPlan& room : roomPlans()) {
            if (number < room.views.size() && shots.size() < count) {
                shots.push_back({&room, &room.views[number]});
            }
        }
    }
    return shots;
}

std::vector<BundleResource> _takePictures(size_t count) {
    constexpr u8 COMPRESSED_PICTURE = 4;
    constexpr size_t BYTES_MAX = 24 * 1024;
    const std::vector<Shot> shots = _chooseShots(count);
    // Has its full size before the work is shared out. A job writes to its own element, so nothing
    // is moved meanwhile and the order is that of the shots, whichever is finished first.
    std::vector<BundleResource> pictures(shots.size(), {COMPRESSED_PICTURE, {}});
    onAllCores(shots.size(), [&](size_t i) {
        const ViewCamera camera = roomCamera(*shots[i].view);
        // Room and view together tell the photographs apart, so two shots do not share a name.
        const std::string name =
            "credits_" + shots[i].room->module + '_' + std::to_string(shots[i].view->number);
        const std::vector<u16> photograph = keptPhotograph(
            name, roomScene(*shots[i].room), {camera.transform, static_cast<s32>(camera.screenDistance)});
        pictures[i].data = pictureEncode(WIDTH, HEIGHT, _reduced(photograph), BYTES_MAX);
    });
    return pictures;
}

void _addCredits(DiscBuilder& discs) {
    constexpr u32 LOAD_ADDRESS = 0x80010000;
    const StfWriter roll;
    // The number of pictures comes from the roll, so the roll has to be built first. It is the
    // same for each disc, since the lines are constant.
    static const std::vector<BundleResource> pictures = _takePictures(roll.pictures()); // for all discs
    std::vector<BundleResource> resources = {{FILE_SYSTEM_RESOURCE_DATA, roll.file()}};
    // The roll is resource 0, and picture n follows as resource n + 1, in the order in which
    // addLine() numbered them.
    resources.insert(resources.end(), pictures.begin(), pictures.end());
    discs.addChunk(CREDITS_FILE, roll.letters());
    discs.addChunk(CREDITS_FILE, _palettes());
    discs.addChunk(CREDITS_FILE, bundleChunk(LOAD_ADDRESS, resources));
    // The roll is drawn over the panels' colours, which the awards need again.
    discs.repeatPictures(TITLE_FILE, AWARDS_FILE);
}
const DiscContent _gCredits(_addCredits);

} // namespace
