// JSON as the pack files need it.
#include "port/hd/json.h"

#include <fstream>
#include <string_view>

namespace host {

Json HdParse(const std::string& text) {
    return Json(cJSON_ParseWithLength(text.data(), text.size()));
}

Json HdLoad(const std::string& path, size_t most) {
    std::ifstream file(path, std::ios::binary);
    std::string text(most + 1, '\0');
    file.read(text.data(), static_cast<std::streamsize>(text.size()));
    // Only a read that finds the file's end has the whole of it.
    if (!file.eof()) {
        return nullptr;
    }
    text.resize(static_cast<size_t>(file.gcount()));
    return HdParse(text);
}

const char* HdString(const cJSON* object, const char* key) {
    return cJSON_GetStringValue(cJSON_GetObjectItemCaseSensitive(object, key));
}

bool HdHex(const char* text) {
    const std::string_view digits = text;
    return digits.size() == 64 && digits.find_first_not_of("0123456789abcdef") == digits.npos;
}

} // namespace host
