// Reads CUE sheets as people have them: any letter case, either path separator, with or without quotes.
#include "cue_sheet.h"

#include <algorithm>
#include <cctype>
#include <cerrno>
#include <cstdio>
#include <cstring>
#include <filesystem>
#include <fstream>
#include <string_view>

namespace {

namespace fs = std::filesystem;

constexpr std::string_view UTF8_BYTE_ORDER_MARK = "\xEF\xBB\xBF";
constexpr std::string_view WHITE_SPACE = " \t\r\n\v\f";

// A sheet of 99 tracks takes a few kilobytes; an image that was named by mistake must not be read whole.
constexpr size_t SHEET_BYTES_MAX = 1 << 20;

constexpr s32 TRACK_NUMBER_MAX = 99;
constexpr s64 SECTORS_PER_SECOND = 75;
constexpr s64 SECTORS_PER_MINUTE = 60 * SECTORS_PER_SECOND;

bool _sameLetters(std::string_view a, std::string_view b) {
    return std::ranges::equal(
        a, b, [](unsigned char x, unsigned char y) { return std::tolower(x) == std::tolower(y); });
}

std::string_view _trimmed(std::string_view text) {
    const size_t first = text.find_first_not_of(WHITE_SPACE);
    if (first == std::string_view::npos) {
        return {};
    }
    return text.substr(first, text.find_last_not_of(WHITE_SPACE) - first + 1);
}

/// Takes the first word off `text`, with the white space around it.
std::string_view _takeWord(std::string_view& text) {
    text = _trimmed(text);
    const std::string_view word = text.substr(0, text.find_first_of(WHITE_SPACE));
    text = _trimmed(text.substr(word.size()));
    return word;
}

bool _isPresentFile(const fs::path& path) {
    std::error_code ignored;
    return fs::is_regular_file(path, ignored);
}

/// Something else than a file: whoever opened a pipe, say, would wait for its other end for ever.
bool _isNoFile(const fs::path& path, std::string& error) {
    std::error_code ignored;
    if (!fs::exists(path, ignored) || _isPresentFile(path)) {
        return false;
    }
    error = "\"" + path.string() + "\" is not an ordinary file";
    return true;
}

/// The only file beside `path` whose name differs from its name in letter case alone, else an empty path.
fs::path _onlyNameIgnoringCase(const fs::path& path) {
    const fs::path folder = path.has_parent_path() ? path.parent_path() : fs::path(".");
    const std::string name = path.filename().string();
    fs::path found;
    std::error_code error;
    for (fs::directory_iterator entry(folder, error), end; !error && entry != end; entry.increment(error)) {
        const std::string entryName = entry->path().filename().string();
        if (!_sameLetters(entryName, name) || !_isPresentFile(entry->path())) {
            continue;
        }
        if (!found.empty()) {
            return {};
        }
        found = path.parent_path() / entryName;
    }
    return found;
}

/// The path under which the file `name` of a sheet in `folder` can be opened. A missing one stays as written.
std::string _resolve(const std::string& folder, std::string_view name) {
    const bool whole = name.starts_with('/') || name.starts_with('\\') || (name.size() > 1 && name[1] == ':');
    const std::string named = whole ? std::string(name) : folder + std::string(name);
    if (_isPresentFile(named)) {
        return named;
    }
    std::string slashed = named;
    std::ranges::replace(slashed, '\\', '/');
    if (_isPresentFile(slashed)) {
        return slashed;
    }
    const fs::path found = _onlyNameIgnoringCase(slashed);
    return found.empty() ? named : found.string();
}

class CueReader {
public:
    CueReader(const std::string& sheetPath, CueSheet& sheet)
        : mSheet(sheet), mFolder(sheetPath.substr(0, sheetPath.find_last_of("/\\") + 1)) {}

    /// False when the sheet's first FILE line names no file.
    bool line(std::string_view text) {
        std::string_view rest = text;
        const std::string_view keyword = _takeWord(rest);
        if (_sameLetters(keyword, "FILE")) {
            return _file(rest);
        }
        if (_sameLetters(keyword, "TRACK")) {
            _track(rest);
        } else if (_sameLetters(keyword, "INDEX")) {
            _index(rest);
        } else {
            _remark(VANTIC_WARN, "CUE line not recognized: " + std::string(_trimmed(text)));
        }
        return true;
    }

private:
    bool _file(std::string_view rest) {
        const bool quoted = rest.starts_with('"');
        rest.remove_prefix(quoted ? 1 : 0);
        const size_t end = rest.find_first_of(quoted ? std::string_view("\"") : WHITE_SPACE);
        const std::string_view name = rest.substr(0, end);
        const bool usable = !name.empty() && (!quoted || end != std::string_view::npos);
        if (!usable && mSheet.files.empty()) {
            return false;
        }
        // A later file without a name counts as a missing one: its tracks must not fall to the file before.
        mSheet.files.push_back(_resolve(mFolder, name));
        return true;
    }

    void _track(std::string_view rest) {
        // The INDEX lines of a track that is passed over must not move the one before it.
        mInTrack = false;
        mTrackSeen = true;
        s32 number = 0;
        char mode[64];
        if (std::sscanf(std::string(rest).c_str(), "%9d %63s", &number, mode) != 2) {
            return;
        }
        if (number < 1 || number > TRACK_NUMBER_MAX) {
            _remark(VANTIC_ERROR, "Invalid track number: " + std::to_string(number));
            return;
        }
        if (mSheet.files.empty()) {
            return;
        }
        mInTrack = true;
        mSheet.tracks.push_back({.number = number,
                                 .fileIndex = static_cast<s32>(mSheet.files.size()) - 1,
                                 .index1Sector = 0,
                                 .audio = _sameLetters(mode, "AUDIO")});
    }

    void _index(std::string_view rest) {
        if (!mTrackSeen) {
            _remark(VANTIC_ERROR, "INDEX found before TRACK");
            return;
        }
        s32 number = 0;
        s32 minutes = 0;
        s32 seconds = 0;
        s32 sectors = 0;
        const s32 fields =
            std::sscanf(std::string(rest).c_str(), "%9d %4d:%4d:%4d", &number, &minutes, &seconds, &sectors);
        if (mInTrack && fields == 4 && number == 1 && minutes >= 0 && seconds >= 0 && sectors >= 0) {
            mSheet.tracks.back().index1Sector =
                static_cast<s32>(minutes * SECTORS_PER_MINUTE + seconds * SECTORS_PER_SECOND + sectors);
        }
    }

    void _remark(VanticLogLevel level, std::string text) {
        mSheet.remarks.push_back({level, std::move(text)});
    }

    CueSheet& mSheet;
    std::string mFolder; // with its last separator, or empty
    bool mTrackSeen = false;
    bool mInTrack = false;
};

} // namespace

bool cueSheetRead(const std::string& path, CueSheet& sheet, std::string& error) {
    sheet = {};
    if (_isNoFile(path, error)) {
        sheet.remarks.push_back({VANTIC_ERROR, error});
        return false;
    }
    std::ifstream file(path, std::ios::binary);
    if (!file) {
        error = "cannot open \"" + path + "\": " + std::strerror(errno);
        sheet.remarks.push_back({VANTIC_ERROR, "error opening CUE file " + path});
        return false;
    }
    std::string text(SHEET_BYTES_MAX, '\0');
    file.read(text.data(), static_cast<std::streamsize>(text.size()));
    text.resize(static_cast<size_t>(file.gcount()));

    std::string_view rest = text;
    if (rest.starts_with(UTF8_BYTE_ORDER_MARK)) {
        rest.remove_prefix(UTF8_BYTE_ORDER_MARK.size());
    }
    CueReader reader(path, sheet);
    bool usable = true;
    while (usable && !rest.empty()) {
        const size_t end = std::min(rest.find('\n'), rest.size() - 1);
        usable = reader.line(rest.substr(0, end + 1));
        rest.remove_prefix(end + 1);
    }
    if (sheet.tracks.empty()) {
        sheet.remarks.push_back({VANTIC_ERROR, "No valid tracks found in CUE file"});
    }
    if (sheet.files.empty()) {
        error = "\"" + path + "\" has no usable FILE line, so it is not a CUE sheet for a disc image";
        return false;
    }
    if (std::ranges::any_of(sheet.files,
                            [&error](const std::string& name) { return _isNoFile(name, error); })) {
        sheet.remarks.push_back({VANTIC_ERROR, error});
        return false;
    }
    return true;
}
