// The list of all arrays that have data of our own.
#include "discmake/content/tables/array_content.h"

#include <map>
#include <utility>

namespace {

// Keeps the registered makers and finders, and looks content up by key: an exact maker wins, then
// the finders are asked in the order they registered. Both lists are made on first use, because
// static objects in other files register before main in no fixed order. The map holds views, so
// the text of a key must live as long as the program.
std::map<std::string_view, ArrayMaker>& _makers() {
    static std::map<std::string_view, ArrayMaker> makers;
    return makers;
}

std::vector<ArrayMaker (*)(std::string_view key)>& _finders() {
    static std::vector<ArrayMaker (*)(std::string_view key)> finders;
    return finders;
}

} // namespace

ArrayContent::ArrayContent(std::string_view key, ArrayMaker make) {
    // A second maker for the same key replaces the first.
    _makers()[key] = std::move(make);
}

ArrayContents::ArrayContents(ArrayMaker (*find)(std::string_view key)) {
    _finders().push_back(find);
}

ArrayMaker contentFor(std::string_view key) {
    if (const auto maker = _makers().find(key); maker != _makers().end()) {
        return maker->second;
    }
    for (const auto find : _finders()) {
        if (ArrayMaker made = find(key)) {
            return made;
        }
    }
    return nullptr;
}
