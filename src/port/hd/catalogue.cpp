// Reads and checks the pack server's catalogue.
#include "port/hd/catalogue.h"

#include "port/hd/job.h"
#include "port/hd/json.h"
#include "port/start/host_state.h"

#include <charconv>
#include <string_view>

namespace host {
namespace {

constexpr const char* FORMAT = "webp-reference-png";
constexpr const char* FEATURE = "cy2-atlas-v1";
// 2147483648 bytes, which still fits in a u32.
constexpr u32 ARCHIVE_BYTES_MAX = 1u << 31;

// Gives null when nothing is missing. A catalogue without the list passes, as the loop has nothing
// to visit; an entry that isn't a string is refused like an unknown feature.
const char* _missingFeature(const cJSON* features) {
    if (features && !cJSON_IsArray(features)) {
        return "Invalid background pack requirements. Previous pack kept.";
    }
    const cJSON* feature;
    cJSON_ArrayForEach(feature, features) {
        const char* name = cJSON_GetStringValue(feature);
        if (!name || std::string_view(name) != FEATURE) {
            return "This pack needs a newer game build. Previous pack kept.";
        }
    }
    return nullptr;
}

// The version becomes part of an address and of a folder's name, so only digits and dots may pass:
// "1.2" does, "../1.2" fails on its slashes. An empty text fails for want of a dot.
bool _isVersion(std::string_view text) {
    return text.size() <= 20 && text.find('.') != text.npos &&
           text.find_first_not_of("0123456789.") == text.npos;
}

} // namespace

std::optional<std::string> hdServer() {
    const char* wanted = envText("CY2_HD_SERVER");
    if (!wanted) {
        return CY_HD_SERVER;
    }
    constexpr std::string_view LOOPBACK = "http://127.0.0.1:";
    const std::string_view address = wanted;
    if (address.starts_with(LOOPBACK)) {
        u16 port = 0;
        const char* end = address.data() + address.size();
        // The number must reach to the end of the text, so "8080/" is refused. 65536 doesn't fit
        // in a u16: from_chars then leaves the port at 0, which is refused just as a written 0 is.
        if (std::from_chars(address.data() + LOOPBACK.size(), end, port).ptr == end && port) {
            return wanted;
        }
    }
    return std::nullopt;
}

const char* hdReadCatalogue(const std::string& answer, const std::string& server, HdCatalogue& catalogue) {
    const Json json = HdParse(answer);
    if (!json) {
        return HD_NO_CATALOGUE;
    }
    const char* format = HdString(json.get(), "format");
    if (!format || std::string_view(format) != FORMAT) {
        return "This pack needs a newer game build.";
    }
    if (const char* problem =
            _missingFeature(cJSON_GetObjectItemCaseSensitive(json.get(), "required_features"))) {
        return problem;
    }

    const char* version = HdString(json.get(), "version");
    const char* digest = HdString(json.get(), "sha256");
    const char* url = HdString(json.get(), "url");
    const cJSON* size = cJSON_GetObjectItemCaseSensitive(json.get(), "size");
    // The address has to be the very one that server and version give, so a catalogue can't send
    // the download elsewhere: for version 1.2 it ends in /cy2/upscale-v1.2.zip. Writing the size's
    // test as a negation refuses a NaN too.
    if (!version || !_isVersion(version) || !digest || !HdHex(digest) || !url ||
        url != server + "/cy2/upscale-v" + version + ".zip" || !cJSON_IsNumber(size) ||
        !(size->valuedouble >= 1) || size->valuedouble > ARCHIVE_BYTES_MAX) {
        return HD_FAILED;
    }
    // Written only after every check, so a refused answer leaves the caller's catalogue as it was.
    catalogue = {version, digest, url, static_cast<u64>(size->valuedouble)};
    return nullptr;
}

} // namespace host
