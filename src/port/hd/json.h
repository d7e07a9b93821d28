// What the pack files share: JSON read with a limit on its size.
#pragma once

#include "vantic/types.h"

#include <cJSON.h>
#include <memory>
#include <string>

namespace host {

struct JsonDelete {
    void operator()(cJSON* json) const { cJSON_Delete(json); }
};
using Json = std::unique_ptr<cJSON, JsonDelete>;

/// Null when the text is not JSON.
Json HdParse(const std::string& text);
/// Null also when the file can't be read or holds more than `most` bytes.
Json HdLoad(const std::string& path, size_t most);
/// The text of an object's member; null when there is none.
const char* HdString(const cJSON* object, const char* key);
/// Whether this is a SHA-256 digest as the pack files write it: 64 lower-case hexadecimal digits.
bool HdHex(const char* text);

} // namespace host
