/*
 * Finds a free place in video memory for a room's covering sprites, and reports where two things
 * would take the same texels. PlaceOfCode and SharedPlace objects first register places in two
 * lists. placeCovers() then picks pages that nothing known from the plan uses. Once the files'
 * chunks exist, RoomCheck turns them, the code's own places and the actors of each variant into
 * claims and compares them in pairs. checkVideoMemory() does so for all rooms and throws one error
 * with every conflict.
 */
#include "discmake/content/rooms/kit/views/video_memory.h"

#include "actors/beasts.h"
#include "actors/bosses.h"
#include "actors/golems.h"
#include "discmake/bytes.h"
#include "discmake/content/content.h"
#include "discmake/content/pictures/movie_content.h"
#include "discmake/content/rooms/kit/ground/room_water.h"
#include "discmake/content/rooms/kit/placed_actors.h"
#include "discmake/content/rooms/kit/room_module.h"
#include "gameplay/areas/room_records.h"
#include "gameplay/views/frame_capture.h"
#include "main/frame/display.h"
#include "rooms/kit/reflections/reflection_places.h"

#include <algorithm>
#include <cstring>
#include <iterator>
#include <set>
#include <stdexcept>

namespace {

constexpr s32 PAGE_COLUMNS = 64, PAGE_ROWS = 256;
/// The lower pages, between the screen and what all rooms share.
constexpr s32 ROOMS_X = 320, ROOMS_Y = 256, ROOMS_END = 768;

// Areas that only touch don't meet: one from 320 with 64 columns ends before one that begins at
// 384.
bool _meet(const TexelArea& a, const TexelArea& b) {
    return a.x < b.x + b.columns && b.x < a.x + a.columns && a.y < b.y + b.rows && b.y < a.y + a.rows;
}
bool _holds(const TexelArea& whole, const TexelArea& part) {
    return whole.x <= part.x && part.x + part.columns <= whole.x + whole.columns && whole.y <= part.y &&
           part.y + part.rows <= whole.y + whole.rows;
}
// Only for areas that meet; otherwise the size would come out zero or negative.
TexelArea _common(const TexelArea& a, const TexelArea& b) {
    const s32 x = std::max(a.x, b.x), y = std::max(a.y, b.y);
    return {x, y, std::min(a.x + a.columns, b.x + b.columns) - x, std::min(a.y + a.rows, b.y + b.rows) - y};
}

// A static inside a function is made at the first call, so objects built before main() in other
// files can already add to it, whatever their order.
std::vector<RoomTexels>& _placesOfCode() {
    static std::vector<RoomTexels> places;
    return places;
}
std::vector<RoomTexels>& _sharedPlaces() {
    static std::vector<RoomTexels> places;
    return places;
}

// --- What the code puts there by itself

constexpr TexelArea PICTURE_BEHIND = {FRAME_CAPTURE_X, FRAME_CAPTURE_Y, DISPLAY_WIDTH, DISPLAY_HEIGHT};

/// Creatures that call frameCaptureQueue().
const TaskDesc* const _gCapturing[] = {&gActor402200GolemTaskDesc, &gActor403900GolemTaskDesc,
                                       &gActor403600TaskTable[0], &gActor400500TaskDesc,
                                       &gActor405800IvoryStalkerTaskDesc};

bool _isCapturing(const PlacedActor& actor) {
    return std::ranges::count(_gCapturing, actor.task);
}

std::vector<TexelArea> _placesOfRoom(const RoomPlan& room) {
    std::vector<TexelArea> places;
    for (const RoomTexels& place : _placesOfCode()) {
        if (place.stage == room.stage && place.area == room.area) {
            places.push_back(place.at);
        }
    }
    if (const RoomReflections* const mirrors = reflectionsIn({.area = room.area, .stage = room.stage})) {
        const bool isKept = std::ranges::any_of(room.views, [&](const PlanView& view) {
            // The reflection's picture needs its place as soon as one view uses it: a view that
            // isn't listed as without picture, and that has a mirror unless the room reflects
            // elsewhere too.
            const bool hasMirror = mirrorAt({.view = view.number, .area = room.area, .stage = room.stage});
            return !hasView(mirrors->withoutPicture, view.number) && (hasMirror || !mirrors->hasMirrorsOnly);
        });
        if (isKept) {
            places.push_back({mirrors->pictureX, FRAME_CAPTURE_Y, DISPLAY_WIDTH, DISPLAY_HEIGHT});
        }
    }
    return places;
}

/// Those that lie beside the screen.
std::vector<RoomMovieSource> _textureMovies(const RoomPlan& room) {
    std::vector<RoomMovieSource> movies;
    std::ranges::copy_if(roomMovies(), std::back_inserter(movies), [&room](const RoomMovieSource& movie) {
        // Area 3 has folder 301. Movies that begin left of DISPLAY_WIDTH are left out.
        return movie.archive == room.stage && movie.folder == room.area * 100 + 1 && movie.x >= DISPLAY_WIDTH;
    });
    return movies;
}
TexelArea _placeOf(const RoomMovieSource& movie) {
    const MovieSource source = movie.make();
    return {movie.x, movie.y, source.width, source.height};
}

/// All that covers would have to share with, and that the plan doesn't bring by itself.
std::vector<TexelArea> _takenIn(const RoomPlan& room) {
    std::vector<TexelArea> taken = _placesOfRoom(room);
    if (room.water.height != 0) {
        taken.push_back({WATER_TEXELS.x, WATER_TEXELS.y, PAGE_COLUMNS, PAGE_ROWS});
    }
    std::ranges::transform(_textureMovies(room), std::back_inserter(taken), _placeOf);
    for (const AreaVariant& variant : variantsOf(room)) {
        for (const PlacedActor& actor : actorsIn(room, variant)) {
            if (_isCapturing(actor)) {
                taken.push_back(PICTURE_BEHIND);
            } else if (std::ranges::count(MAGGOT_FILES, actor.file)) {
                taken.push_back(MAGGOT_SPRAY);
                // The spray moves along with its actor's pages, 64 columns for each.
                taken.back().x += actor.pagesRight * PAGE_COLUMNS;
            }
        }
    }
    return taken;
}

// --- What the files bring

/// From the bytes that imageChunk() and paletteChunk() have made.
std::vector<TexelArea> _areasOf(const Chunk& chunk) {
    const auto word = [&chunk](size_t offset) { return static_cast<s32>(getLe16(chunk.data, offset)); };
    if (chunk.type == ChunkType::PALETTE) {
        // The stored order is x, y, rows, columns, so the last two words change places here.
        return {{word(0), word(2), word(6), word(4)}};
    }
    std::vector<TexelArea> columns;
    // An image's list has 8 bytes for each column of 64 by 256 and ends with 0xFFFF. If the next
    // word has its top bit set, the rest of it is the height of the last column: 0x8040 means 64
    // rows. Such a height needs at least one column before it.
    constexpr s32 END = 0xFFFF, HAS_ROWS = 0x8000;
    for (size_t at = 0; chunk.type == ChunkType::IMAGE; at += 8) {
        if (word(at) == END) {
            if (word(at + 2) & HAS_ROWS) {
                columns.back().rows = word(at + 2) & ~HAS_ROWS;
            }
            break;
        }
        columns.push_back({word(at), word(at + 2), PAGE_COLUMNS, PAGE_ROWS});
    }
    // Columns that lie side by side are one picture.
    std::vector<TexelArea> areas;
    // Columns at x 320 and 384 with the same y become one area of 128. Only neighbours in the list
    // are joined, and the first one's rows stand for all, so a shorter last column counts at full
    // height once it joins others.
    for (const TexelArea& column : columns) {
        if (!areas.empty() && areas.back().x + areas.back().columns == column.x &&
            areas.back().y == column.y) {
            areas.back().columns += PAGE_COLUMNS;
        } else {
            areas.push_back(column);
        }
    }
    return areas;
}

/// What can't be there together anyway isn't compared.
enum class ClaimOf : u8 { ROOM, VIEWS_MOVIE, VIEWS_COVERS, ALL_ROOMS };

struct Claim {
    TexelArea at;
    std::string what;
    const Chunk* chunk = nullptr;
    ClaimOf of = ClaimOf::ROOM;

    // Two actors may bring the very same thing to the same place, which does no harm. Claims
    // without a chunk are the same only if both lack one.
    bool isSameAs(const Claim& other) const {
        const bool haveSameTexels =
            chunk && other.chunk ? chunk->data == other.chunk->data : !chunk && !other.chunk;
        return at == other.at && what == other.what && haveSameTexels;
    }
};

std::string _nameOf(const Chunk& chunk) {
    // Without a slash, rfind() gives npos, and adding 1 wraps to 0, so the whole name is kept.
    const std::string source(chunk.from.substr(chunk.from.rfind('/') + 1));
    return source == "room_files.cpp" ? "letters (lettersAt)" : "the pictures of " + source;
}

class RoomCheck {
public:
    RoomCheck(const DiscBuilder& discs, const RoomPlan& room) : mDiscs(discs), mRoom(room) {}

    std::vector<std::string> run() {
        // This must come before addGamesFiles(), because it fills mPaintedOver, which decides what
        // of the game's files still counts.
        addFile({.archive = mRoom.stage, .folder = mRoom.area * 100 + 1}, {});
        addCovers();
        for (const TexelArea& place : _placesOfRoom(mRoom)) {
            mClaims.push_back({place, "what the room's code puts there"});
        }
        for (const RoomMovieSource& movie : _textureMovies(mRoom)) {
            mClaims.push_back({_placeOf(movie), "a view's movie", nullptr, ClaimOf::VIEWS_MOVIE});
        }
        addGamesFiles();
        compareAll(0);
        // Claims up to here hold in every variant and are compared once. Each variant then cuts
        // the list back to them, so that its actors meet the lasting claims and each other, but
        // not those of another variant.
        const size_t always = mClaims.size();
        for (const AreaVariant& variant : variantsOf(mRoom)) {
            mClaims.resize(always);
            addActors(actorsIn(mRoom, variant));
            compareAll(always);
        }
        return {mConflicts.begin(), mConflicts.end()};
    }

private:
    const std::vector<Chunk>& chunksAt(const DiscPlace& place) const {
        // Static, because a reference to it is returned. A place without a file thus counts as one
        // without chunks.
        static const std::vector<Chunk> none;
        const auto found = mDiscs.chunks().find(place);
        return found == mDiscs.chunks().end() ? none : found->second;
    }

    /// A room brings the game's page of effects anew, and paints over it.
    bool isOfGame(const Chunk& chunk) const {
        // The type and bytes must both be equal; where the chunk came from doesn't matter.
        return std::ranges::any_of(chunksAt(GAME_FILE), [&chunk](const Chunk& other) {
            return other.type == chunk.type && other.data == chunk.data;
        });
    }

    void addFile(const DiscPlace& place, const PlacedActor& mover) {
        constexpr s32 FIRST_MOVED_ROW = 245, LAST_MOVED_ROW = 255;
        for (const Chunk& chunk : chunksAt(place)) {
            // Neither the copy nor the game's own chunk makes a claim afterwards, so the room may
            // use that place for something else.
            if (isOfGame(chunk)) {
                mPaintedOver.push_back(&chunk);
                continue;
            }
            for (TexelArea at : _areasOf(chunk)) {
                const std::string name = _nameOf(chunk);
                // An actor's pictures in the lower pages move right by whole pages, and what
                // begins in rows 245 to 255 moves down instead. With palettesDown 3, row 248
                // becomes 251. The claim must use the moved place, since that is where the texels
                // end up.
                if (chunk.type == ChunkType::IMAGE && at.y >= ROOMS_Y) {
                    at.x += mover.pagesRight * PAGE_COLUMNS;
                } else if (at.y >= FIRST_MOVED_ROW && at.y <= LAST_MOVED_ROW) {
                    at.y += mover.palettesDown;
                }
                mClaims.push_back({at, name, &chunk});
            }
        }
    }

    /// Each view's file brings its own.
    void addCovers() {
        for (const PlanView& view : mRoom.views) {
            for (const Chunk& chunk :
                 chunksAt({.archive = mRoom.stage, .folder = mRoom.area * 100 + 1, .file = view.number})) {
                for (const TexelArea& at : _areasOf(chunk)) {
                    mClaims.push_back({at, "what covers figures (spritesAt)", &chunk, ClaimOf::VIEWS_COVERS});
                }
            }
        }
    }

    /// What is there in all rooms.
    void addGamesFiles() {
        for (const DiscPlace& file : {GAME_FILE, TITLE_FILE}) {
            for (const Chunk& chunk : chunksAt(file)) {
                const auto isSame = [&chunk](const Chunk* other) { return other->data == chunk.data; };
                // Of the title's file, only what begins at or below DISPLAY_HEIGHT counts.
                for (const TexelArea& at : _areasOf(chunk)) {
                    // The title itself goes when a game begins.
                    if ((file == GAME_FILE || at.y >= DISPLAY_HEIGHT) &&
                        std::ranges::none_of(mPaintedOver, isSame)) {
                        mClaims.push_back({at, "what all rooms share", &chunk, ClaimOf::ALL_ROOMS});
                    }
                }
            }
        }
    }

    void addActors(const std::vector<PlacedActor>& actors) {
        std::vector<s32> files;
        for (const PlacedActor& actor : actors) {
            if (_isCapturing(actor)) {
                mClaims.push_back({PICTURE_BEHIND, "the picture behind a creature"});
            }
            // A file counts once in a variant, at the place its first actor gives it.
            if (!std::ranges::count(files, actor.file)) {
                files.push_back(actor.file);
                addFile({.archive = 0, .file = actor.file}, actor);
            }
        }
    }

    // Each claim from this index on is compared with all before it, so every new pair comes up
    // exactly once and the old pairs aren't repeated.
    void compareAll(size_t from) {
        for (size_t i = from; i < mClaims.size(); i++) {
            for (size_t k = 0; k != i; k++) {
                compare(mClaims[k], mClaims[i]);
            }
        }
    }

    void compare(const Claim& first, const Claim& second) {
        if (!_meet(first.at, second.at) || first.isSameAs(second) ||
            (first.of != ClaimOf::ROOM && first.of == second.of)) {
            return;
        }
        const TexelArea both = _common(first.at, second.at);
        const auto isShared = [&](const RoomTexels& place) {
            // One shared place must hold the whole overlap; covering part of it doesn't settle the
            // conflict.
            return place.stage == mRoom.stage && place.area == mRoom.area && _holds(place.at, both);
        };
        if (std::ranges::none_of(_sharedPlaces(), isShared)) {
            mConflicts.insert(mRoom.module + ": " + first.what + " and " + second.what +
                              " want the same place in video memory: " + std::to_string(both.columns) +
                              " by " + std::to_string(both.rows) + " from (" + std::to_string(both.x) + ", " +
                              std::to_string(both.y) + ") on. " + freePages());
        }
    }

    std::string freePages() const {
        std::string free;
        // Goes over the seven pages from x 320 to 704. The answer depends on the claims at that
        // moment, the current variant's actors included.
        for (s32 x = ROOMS_X; x != ROOMS_END; x += PAGE_COLUMNS) {
            const TexelArea page = {x, ROOMS_Y, PAGE_COLUMNS, PAGE_ROWS};
            if (std::ranges::none_of(mClaims, [&](const Claim& claim) { return _meet(claim.at, page); })) {
                free += (free.empty() ? "Free pages there begin at x " : ", ") + std::to_string(x);
            }
        }
        return free.empty() ? "No page is free there." : free + ".";
    }

    const DiscBuilder& mDiscs;
    const RoomPlan& mRoom;
    std::vector<Claim> mClaims;
    std::vector<const Chunk*> mPaintedOver;
    std::set<std::string> mConflicts; // many variants have the same
};

} // namespace

// Has to run before roomSprites(), which puts spritesAt into each sprite's texture page and packs
// for spritesWidth.
void placeCovers(RoomPlan& room) {
    const RoomPlan usual = {};
    // A plan that sets either value itself keeps both.
    if (room.spritesAt != usual.spritesAt || room.spritesWidth != usual.spritesWidth) {
        return;
    }
    const std::vector<TexelArea> taken = _takenIn(room);
    s32 free = 0, widest = 0;
    for (s32 x = ROOMS_X; x != ROOMS_END; x += PAGE_COLUMNS) {
        const TexelArea page = {x, ROOMS_Y, PAGE_COLUMNS, PAGE_ROWS};
        const bool isFree = std::ranges::none_of(taken, [&](const TexelArea& at) { return _meet(at, page); });
        // The width of the free run that ends with this page; a taken page starts it anew.
        free = isFree ? free + PAGE_COLUMNS : 0;
        // Takes the widest run, up to the usual width, and the leftmost among equals. If 384 and
        // 448 are free, the second gives 448 + 64 - 128 = 384 as the start. A longer run is used
        // from its left end. With no free page the usual place stays.
        if (free > widest && free <= usual.spritesWidth) {
            widest = free;
            room.spritesAt.x = static_cast<u16>(x + PAGE_COLUMNS - free);
            room.spritesWidth = static_cast<u16>(free);
        }
    }
}

// Making the object is all it takes to register the place, so it must exist before placeCovers()
// and the check read the list.
PlaceOfCode::PlaceOfCode(const RoomTexels& place) {
    _placesOfCode().push_back(place);
}
SharedPlace::SharedPlace(const RoomTexels& place) {
    _sharedPlaces().push_back(place);
}

std::vector<std::string> videoMemoryConflicts(const DiscBuilder& discs, const RoomPlan& room) {
    return RoomCheck(discs, room).run();
}

void checkVideoMemory(const DiscBuilder& discs) {
    // Gathers the conflicts of all rooms, one to a line, before throwing, so that one build shows
    // them all.
    std::string all;
    for (const RoomPlan& room : roomPlans()) {
        for (const std::string& conflict : videoMemoryConflicts(discs, room)) {
            all += (all.empty() ? "" : "\n") + conflict;
        }
    }
    if (!all.empty()) {
        throw std::runtime_error(all);
    }
}
