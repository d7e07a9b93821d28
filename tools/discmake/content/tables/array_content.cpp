// The list of all arrays that have data of our own.
#include "discmake/content/tables/array_content.h"

#include <map>

namespace {

std::map<std::string_view, ArrayMaker>& _makers() {
    static std::map<std::string_view, ArrayMaker> makers;
    return makers;
}

} // namespace

ArrayContent::ArrayContent(std::string_view key, ArrayMaker make) {
    _makers()[key] = make;
}

ArrayMaker contentFor(std::string_view key) {
    const auto maker = _makers().find(key);
    return maker != _makers().end() ? maker->second : nullptr;
}
