/*
 * Turns pictures seen by a run into the files of a pack. packReadSeen() takes them from a log and
 * raw pixel files; packMake() then makes one background and its movie atlases for each distinct
 * key, and looks for a foreground at each place where the picture was seen. PictureFiles does this
 * for one picture, cutting it into tiles that AtlasPicture stores as cells, with colours from
 * packColor() and native ones as references. Different keys are worked on at once. The manifest
 * comes last, because it sums the finished files.
 */
#include "packmake/pack_maker.h"

#include "discmake/bytes.h"
#include "discmake/content/all_cores.h"
#include "discmake/content/rooms/kit/views/cover_maker.h"
#include "packmake/atlas_picture.h"
#include "packmake/manifest.h"

#include <algorithm>
#include <atomic>
#include <cinttypes>
#include <cstdio>
#include <filesystem>
#include <fstream>
#include <set>

namespace {

constexpr s32 WIDTH = 320, HEIGHT = 240;
constexpr s32 TILE = 16, SCALE = 4;
constexpr u32 OPAQUE = 0xFF000000;

// Five bits a channel become eight, with red in the lowest byte: 31 gives 255 and 16 gives 131.
// The top bit of the native colour is ignored and the result is opaque.
u32 _widened(u16 color) {
    const auto channel = [color](u32 shift) { return (color >> shift & 31u) * 255 / 31; };
    return channel(0) | channel(5) << 8 | channel(10) << 16 | OPAQUE;
}

// The place must be on the screen: an x of 320 would read the next line.
u16 _native(std::span<const u16> picture, s32 x, s32 y) {
    return picture[static_cast<size_t>(y * WIDTH + x)];
}

// Leading zeros are kept, so names have 16 digits. packReadSeen() finds the pixel files by the
// same spelling.
std::string _hex(u64 key) {
    char text[17];
    std::snprintf(text, sizeof text, "%016" PRIx64, key);
    return text;
}

bool _writeFile(const std::string& path, std::span<const u8> bytes) {
    std::ofstream file(path, std::ios::binary);
    file.write(reinterpret_cast<const char*>(bytes.data()), static_cast<std::streamsize>(bytes.size()));
    file.close();
    return !file.fail();
}

void _put64(std::span<u8> bytes, size_t at, u64 value) {
    putLe32(bytes, at, static_cast<u32>(value));
    putLe32(bytes, at + 4, static_cast<u32>(value >> 32));
}

// --- Backgrounds

class PictureFiles {
public:
    PictureFiles(const SeenPicture& seen, const std::string& folder, const PackPlan& plan)
        : mSeen(seen), mFolder(folder + "/"), mPlan(plan) {}

    bool makeBackground() const {
        // Sixteen cells are one more row, so the atlas is taller than the tile count in the
        // metadata says.
        AtlasPicture atlas(tiles() + (mPlan.fault == PackFault::SIZE ? 16 : 0));
        eachTile([&](u32 tile, s32 x, s32 y) { addTile(atlas, tile, x, y); });
        if (mPlan.fault == PackFault::REFERENCE) {
            // Of the first native tile: those beside the screen have none.
            atlas.referencePixel(static_cast<u32>(-mPlan.spanStart / TILE), 30, 40) ^= 8;
        }
        const std::string stem = mFolder + _hex(mSeen.key);
        // Spoiling needs the atlas on disk, so it comes last; a failed step leaves out the ones
        // behind it.
        return writeMetadata(stem + ".cy2bg") && save(atlas, stem) && spoil(stem);
    }

    /// The cells under the movie show what is drawn at its blocks, which may begin between tiles.
    bool makeMovie(const PackMovie& movie) const {
        AtlasPicture atlas(tiles());
        eachTile([&](u32 tile, s32 x, s32 y) { addTile(atlas, tile, x, y); });
        for (s32 y = movie.y; y < movie.y + movie.height; y += TILE) {
            for (s32 x = movie.x; x < movie.x + movie.width; x += TILE) {
                // The tile in which the block's corner lies: with a span of -48 to 368, a block at
                // (40, 20) goes to cell 26 * 1 + 88 / 16 = 31. That tile begins at 32, but its
                // cell shows the picture from 40 on. Blocks are a tile apart, so no two share a
                // cell.
                const u32 tile = static_cast<u32>(columns() * (y / TILE) + (x - mPlan.spanStart) / TILE);
                atlas.setPicture(tile, [&](s32 right, s32 down) {
                    const s32 atX = x * SCALE + right, atY = y * SCALE + down;
                    // 0 is fully transparent. The last blocks may reach past the movie, and show
                    // the still picture there.
                    return moves(movie, atX, atY) ? 0 : packColor(mSeen.pixels, atX, atY);
                });
            }
        }
        char name[64];
        std::snprintf(name, sizeof name, "-%d-%d-%d-%d.movie", movie.x, movie.y, movie.width, movie.height);
        return save(atlas, mFolder + _hex(mSeen.key) + name);
    }

    /// Nothing when the view has no sprites.
    bool makeForeground() const;

private:
    s32 columns() const { return (mPlan.spanEnd - mPlan.spanStart) / TILE; }
    // Columns times 15 rows: 390 for a span of -48 to 368.
    u32 tiles() const { return static_cast<u32>(columns() * HEIGHT / TILE); }

    /// With the tile's place in native pixels.
    template <typename Visit> void eachTile(const Visit& visit) const {
        for (u32 tile = 0; tile < tiles(); tile++) {
            const s32 number = static_cast<s32>(tile);
            // Row by row from the left end of the span: with 26 columns, tile 27 is at (-32, 16).
            visit(tile, mPlan.spanStart + number % columns() * TILE, number / columns() * TILE);
        }
    }

    void addTile(AtlasPicture& atlas, u32 tile, s32 x, s32 y) const {
        atlas.setPicture(tile, [&](s32 right, s32 down) {
            return packColor(mSeen.pixels, x * SCALE + right, y * SCALE + down);
        });
        // Tiles beside the screen replace nothing, so their references stay zero. Their pictures
        // are there all the same, as packColor() mirrors the screen into them.
        if (x >= 0 && x < WIDTH) {
            atlas.setReference(tile, [&](s32 right, s32 down) {
                return _widened(_native(mSeen.pixels, x + right, y + down));
            });
        }
    }

    static bool moves(const PackMovie& movie, s32 x, s32 y) {
        // Places are in pack pixels, four to a native one. A movie 64 wide covers 256 of them and
        // moves from 48 to 207; the rest of its width stays still.
        constexpr s32 STILL = 12 * SCALE; // along its edges
        const s32 right = x - movie.x * SCALE, down = y - movie.y * SCALE;
        return right >= STILL && right < movie.width * SCALE - STILL && down >= STILL &&
               down < movie.height * SCALE - STILL;
    }

    bool writeMetadata(const std::string& path) const {
        // The name is at 0, the key at 8, six values from 16 on and the tile count at 40. The last
        // four bytes stay zero.
        std::vector<u8> bytes(48);
        std::ranges::copy("CY2BG1", bytes.begin());
        // Only the key inside the file is changed; the file's name keeps the true one.
        _put64(bytes, 8, mPlan.fault == PackFault::KEY ? mSeen.key ^ 4 : mSeen.key);
        size_t at = 16;
        for (const s32 value : {WIDTH, HEIGHT, mPlan.spanStart, mPlan.spanEnd, 1, SCALE}) {
            putLe32(bytes, at, static_cast<u32>(value));
            at += 4;
        }
        putLe32(bytes, at, tiles());
        return _writeFile(path, bytes);
    }

    bool save(const AtlasPicture& atlas, const std::string& stem) const {
        // A plain pack has both halves in one PNG, a release has them in two files.
        return mPlan.form == PackForm::PLAIN ? atlas.savePng(stem + ".png") : atlas.saveHalves(stem);
    }

    /// Damages the file that was written last.
    bool spoil(const std::string& stem) const {
        const std::string path = stem + (mPlan.form == PackForm::PLAIN ? ".png" : ".ref.png");
        std::error_code failure;
        // Without a fault that damages files, asking for the size is all that happens, and it
        // fails if the file is missing.
        const u64 middle = std::filesystem::file_size(path, failure) / 2;
        if (mPlan.fault == PackFault::CUT_SHORT) {
            std::filesystem::resize_file(path, middle, failure);
        } else if (mPlan.fault == PackFault::CHANGED_BIT) {
            std::fstream file(path, std::ios::binary | std::ios::in | std::ios::out);
            file.seekg(static_cast<std::streamoff>(middle));
            const int byte = file.get();
            // Reading has moved the place on by one. A seek is also needed between reading from a
            // stream and writing to it.
            file.seekp(static_cast<std::streamoff>(middle));
            file.put(static_cast<char>(byte ^ 16));
            file.close();
            return !file.fail();
        }
        return !failure;
    }

    const SeenPicture& mSeen;
    std::string mFolder;
    const PackPlan& mPlan;
};

// --- Foreground

const RoomPlan* _planOf(const SeenPicture& seen) {
    const auto& rooms = roomPlans();
    const auto found = std::ranges::find_if(
        rooms, [&seen](const RoomPlan& room) { return room.stage == seen.stage && room.area == seen.area; });
    return found == rooms.end() ? nullptr : &*found;
}

/// A sprite in the pack, which has it from its first cell on.
struct Piece {
    // Refers into the list given to _pieces(), which must outlive the pieces and not change.
    const RoomSprite& sprite;
    bool isClamped; // the last column and row of cells end at its edge
    u32 firstCell;

    // Rounded up: a sprite 40 wide takes 3 cells.
    s32 across() const { return (sprite.source.w + TILE - 1) / TILE; }
    s32 cells() const { return across() * ((sprite.source.h + TILE - 1) / TILE); }
};

std::vector<Piece> _pieces(const std::vector<RoomSprite>& sprites) {
    std::vector<Piece> pieces;
    u32 cells = 0;
    for (const RoomSprite& sprite : sprites) {
        const SpriteSource& source = sprite.source;
        // Whole tiles need no clamping, as their last cells end at the edge anyway.
        const bool isWhole = source.w % TILE == 0 && source.h % TILE == 0;
        // Small and narrow ones are left to the program, which finds room for whole tiles.
        const bool isSmall = std::min(source.w, source.h) < TILE || std::max(source.w, source.h) < 2 * TILE;
        // A sprite of 40 by 40 is clamped; one of 24 by 24 is small and isn't. Clamped ones are
        // thus at least a tile wide and high, which _addPiece() relies on.
        pieces.push_back({sprite, !isWhole && !isSmall, cells});
        cells += static_cast<u32>(pieces.back().cells());
    }
    return pieces;
}

// Needs at least one piece, since the number of cells is worked out from the last one.
std::vector<u8> _foregroundFile(const SeenPicture& seen, u64 atlasKey, const std::vector<Piece>& pieces) {
    constexpr size_t HEADER = 48, RECORD = 16;
    constexpr u32 CLAMPED = 0x1000;
    std::vector<u8> bytes(HEADER + pieces.size() * RECORD);
    std::ranges::copy("CY2FG2", bytes.begin());
    _put64(bytes, 8, seen.key);
    _put64(bytes, 16, atlasKey);
    const u32 cells = pieces.back().firstCell + static_cast<u32>(pieces.back().cells());
    size_t at = 24;
    for (const u32 value :
         {static_cast<u32>(seen.stage), static_cast<u32>(seen.area), static_cast<u32>(seen.view),
          static_cast<u32>(seen.roomState), static_cast<u32>(pieces.size()), cells}) {
        putLe32(bytes, at, value);
        at += 4;
    }
    for (u32 number = 0; number != pieces.size(); number++, at += RECORD) {
        const Piece& piece = pieces[number];
        const SpriteSource& source = piece.sprite.source;
        // The number shares its field with the flag, so it has to stay below 0x1000.
        putLe32(bytes, at, number | (piece.isClamped ? CLAMPED : 0));
        putLe16(bytes, at + 4, source.tpage);
        putLe16(bytes, at + 6, source.clut);
        putLe16(bytes, at + 8, static_cast<u32>(source.w));
        putLe16(bytes, at + 10, static_cast<u32>(source.h));
        bytes[at + 12] = source.u0;
        bytes[at + 13] = source.v0;
        // Sixteen bits: the cells before the last piece may not exceed 65,535.
        putLe16(bytes, at + 14, piece.firstCell);
    }
    return bytes;
}

/// `page` has the texels of the view's sprites.
void _addPiece(AtlasPicture& atlas, const Piece& piece, std::span<const u16> picture,
               std::span<const u16> page) {
    const SpriteSource& source = piece.sprite.source;
    for (s32 cell = 0; cell != piece.cells(); cell++) {
        s32 left = cell % piece.across() * TILE, top = cell / piece.across() * TILE;
        if (piece.isClamped) {
            // The last cell is moved back to end at the edge: in a sprite 40 wide the cells begin
            // at 0, 16 and 24, and the last two overlap by 8.
            left = std::min(left, source.w - TILE);
            top = std::min(top, source.h - TILE);
        }
        const u32 number = piece.firstCell + static_cast<u32>(cell);
        atlas.setPicture(number, [&](s32 right, s32 down) {
            // Taken from the picture at the place where the sprite is drawn, so the two match.
            return packColor(picture, (piece.sprite.x + left) * SCALE + right,
                             (piece.sprite.y + top) * SCALE + down);
        });
        atlas.setReference(number, [&](s32 right, s32 down) {
            const s32 x = left + right, y = top + down;
            const s32 texel = (source.v0 + y) * SPRITE_PAGE_WIDTH + source.u0 + x;
            // Cells that aren't clamped can reach past the sprite. There the reference is opaque
            // black, and the page isn't read.
            return _widened(x < source.w && y < source.h ? page[static_cast<size_t>(texel)] : u16{0});
        });
    }
}

bool PictureFiles::makeForeground() const {
    const RoomPlan* const room = _planOf(mSeen);
    const std::span<const PlanView> views = room ? room->views : std::span<const PlanView>();
    const auto view = std::ranges::find(views, mSeen.view, &PlanView::number);
    if (view == views.end()) {
        // An unknown room or view has no foreground, and that is no failure. The same goes for a
        // view without sprites below.
        return true;
    }
    CoverSearch search(*room);
    const std::vector<RoomSprite> sprites = search.sprites(*view);
    if (sprites.empty()) {
        return true;
    }
    // Gives the foreground's atlas a name apart from the background's. The .cy2fg file holds both
    // keys, and so leads to it.
    const u64 atlasKey = mSeen.key ^ 0xF0F0;
    const std::vector<Piece> pieces = _pieces(sprites);
    AtlasPicture atlas(pieces.back().firstCell + static_cast<u32>(pieces.back().cells()));
    const std::vector<u16> page = search.scenes().spritePage(*view, mSeen.pixels, sprites);
    for (const Piece& piece : pieces) {
        _addPiece(atlas, piece, mSeen.pixels, page);
    }
    char place[64];
    std::snprintf(place, sizeof place, "-%d-%d-%d-%d.cy2fg", mSeen.stage, mSeen.area, mSeen.view,
                  mSeen.roomState);
    return _writeFile(mFolder + _hex(mSeen.key) + place, _foregroundFile(mSeen, atlasKey, pieces)) &&
           save(atlas, mFolder + _hex(atlasKey) + ".fg");
}

// Both the --spoil option and the usage text of packmake take their names from here.
constexpr PackFaultName _gFaultNames[] = {{PackFault::CUT_SHORT, "cut-short"},
                                          {PackFault::CHANGED_BIT, "changed-bit"},
                                          {PackFault::SIZE, "size"},
                                          {PackFault::KEY, "key"},
                                          {PackFault::REFERENCE, "reference"}};

} // namespace

std::span<const PackFaultName> packFaultNames() {
    return _gFaultNames;
}

u32 packColor(std::span<const u16> picture, s32 x, s32 y) {
    // A screen's width is added before dividing, because division rounds towards zero: -1 gives
    // 1279 / 4 - 320 = -1, where -1 / 4 would be 0. This holds for x from -1280 on.
    s32 column = (x + WIDTH * SCALE) / SCALE - WIDTH;
    // Mirrored at the edges: -1 shows column 0 and -2 column 1, 320 shows 319 and 321 shows 318.
    column = column < 0 ? -1 - column : column >= WIDTH ? 2 * WIDTH - 1 - column : column;
    // Below the screen the last line is repeated.
    const u32 native = _widened(_native(picture, column, std::min(y / SCALE, HEIGHT - 1)));
    // The shift of 1280 is 40 squares of 32, so the pattern's grid stays in line with x = 0.
    const u32 right = static_cast<u32>(x + WIDTH * SCALE), down = static_cast<u32>(y);
    // Every pixel of 32 by 32 has its own red and green, every such square among its neighbours its own blue.
    const u32 detail[] = {right & 31, down & 31, (right / 32 + 5 * (down / 32)) & 31};
    u32 color = OPAQUE;
    for (u32 channel = 0; channel != 3; channel++) {
        // Seven eighths leave room for the detail: at most 223 + 31 = 254, so no channel runs over
        // into the next.
        color |= ((native >> channel * 8 & 0xFF) * 7 / 8 + detail[channel]) << channel * 8;
    }
    return color;
}

std::vector<SeenPicture> packReadSeen(const std::string& folder) {
    std::vector<SeenPicture> seen;
    std::set<std::string> names;
    std::ifstream log(folder + "/observations.jsonl");
    for (std::string line; std::getline(log, line);) {
        SeenPicture picture = {};
        // Lines without all five values are skipped. The rest count once by their text before
        // "warp", so the same view reached by another warp isn't listed again; without that word
        // the whole line counts.
        if (std::sscanf(line.c_str(),
                        "{\"key\":\"%" SCNx64 "\",\"stage\":%d,\"area\":%d,\"view\":%d,\"room_state\":%d",
                        &picture.key, &picture.stage, &picture.area, &picture.view,
                        &picture.roomState) != 5 ||
            !names.insert(line.substr(0, line.find(",\"warp\""))).second) {
            continue;
        }
        picture.pixels.resize(WIDTH * HEIGHT);
        std::ifstream file(folder + "/" + _hex(picture.key) + ".rgb555", std::ios::binary);
        // A picture whose file is missing or too short is left out.
        if (file.read(reinterpret_cast<char*>(picture.pixels.data()), WIDTH * HEIGHT * sizeof(u16))) {
            seen.push_back(std::move(picture));
        }
    }
    return seen;
}

bool packMake(const std::vector<SeenPicture>& seen, const std::string& folder, const PackPlan& plan) {
    std::error_code failure;
    std::filesystem::create_directories(folder, failure);
    std::atomic<bool> isWritten = !failure;
    // A picture that was seen at several places has one atlas.
    std::vector<const SeenPicture*> pictures;
    for (const SeenPicture& picture : seen) {
        // The pointers go into `seen`, which stays unchanged until all work is done.
        if (std::ranges::find(pictures, picture.key, &SeenPicture::key) == pictures.end()) {
            pictures.push_back(&picture);
        }
    }
    onAllCores(pictures.size(), [&](size_t i) {
        const PictureFiles files(*pictures[i], folder, plan);
        // The call comes before the old result, so the other files are still made after a failure.
        isWritten = files.makeBackground() && isWritten;
        for (const PackMovie& movie : plan.movies) {
            isWritten = files.makeMovie(movie) && isWritten;
        }
        // The background depends on the pixels alone, but sprites belong to a stage, area and
        // view. Places that share a picture therefore each get their own .cy2fg file.
        for (const SeenPicture& place : seen) {
            if (place.key == pictures[i]->key) {
                isWritten = PictureFiles(place, folder, plan).makeForeground() && isWritten;
            }
        }
    });
    // A pack with a file missing gets no manifest, nor does a plain one.
    return isWritten && (plan.form == PackForm::PLAIN || packWriteManifest(folder));
}
