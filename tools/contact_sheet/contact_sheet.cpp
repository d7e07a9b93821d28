// Lays the shots of a page out in rows, each with its name below.
#include "contact_sheet/contact_sheet.h"

#include "discmake/content/pictures/letters.h"
#include "picture_sheet/picture_sheet_fixture.h"

#include <algorithm>
#include <cstdio>
#include <memory>

namespace {

// The list is a function, so shots are made only when the page is written, and a slow one can look
// at what is chosen first.
struct Page {
    std::string name;
    std::function<std::vector<ContactShot>(const std::string& chosen)> list;
    s32 columns;
    ContactSource source;
};

// The pages register from constructors in several files, whose order isn't fixed. A static inside
// the function exists from the first call on, whichever page comes first.
std::vector<Page>& _pages() {
    static std::vector<Page> pages;
    return pages;
}

constexpr s32 GAP = 4, NAME_HEIGHT = 14;
constexpr s32 CELL_WIDTH = CONTACT_WIDTH + GAP, CELL_HEIGHT = CONTACT_HEIGHT + NAME_HEIGHT;
// Greys of 15 bits, with the same value in all three colours: 2 of 31 for the paper and 26 for the
// ink.
constexpr u16 PAPER = 0x0842, INK = 0x6B5A;

struct Sheet {
    s32 width;
    std::vector<u16> pixels;

    u16& at(s32 x, s32 y) { return pixels[static_cast<size_t>(y * width + x)]; }

    // Letters are neither wrapped nor clipped, so a name has to fit the width of its cell.
    void write(const std::string& text, s32 x, s32 y) {
        drawLetters(FONT_ART_MEDIUM, text, [&](s32 right, s32 down) { at(x + right, y + down) = INK; });
    }
};

bool _write(const Page& page, const std::string& path, const std::string& chosen) {
    std::vector<ContactShot> shots = page.list(chosen);
    // An empty choice keeps all shots, as every name starts with it. Shots dropped here are never
    // taken, which saves their run.
    std::erase_if(shots, [&chosen](const ContactShot& shot) { return !shot.name.starts_with(chosen); });
    if (shots.empty()) {
        std::fprintf(stderr, "%s has no pictures%s\n", page.name.c_str(),
                     chosen.empty() ? "" : " that begin so");
        // An empty page counts as success if nothing was chosen, since some lists need a choice; a
        // beginning that matches no shot is an error.
        return chosen.empty();
    }
    const s32 count = static_cast<s32>(shots.size());
    // Rounds up: 9 shots in 4 columns give (9 + 3) / 4 = 3 rows.
    const s32 rows = (count + page.columns - 1) / page.columns;
    // A page with fewer shots than columns gets narrower: two shots are 2 * 324 = 648 pixels wide.
    Sheet sheet = {.width = std::min(page.columns, count) * CELL_WIDTH, .pixels = {}};
    sheet.pixels.assign(static_cast<size_t>(sheet.width * rows * CELL_HEIGHT), PAPER);
    for (s32 i = 0; i != count; i++) {
        const ContactShot& shot = shots[static_cast<size_t>(i)];
        const s32 left = i % page.columns * CELL_WIDTH, top = i / page.columns * CELL_HEIGHT;
        // The picture has to hold CONTACT_WIDTH * CONTACT_HEIGHT pixels, as the rows below are
        // copied without asking for its size.
        const ContactPicture picture = shot.take();
        for (s32 y = 0; y != CONTACT_HEIGHT; y++) {
            std::copy_n(&picture[static_cast<size_t>(y * CONTACT_WIDTH)], CONTACT_WIDTH,
                        &sheet.at(left, top + y));
        }
        sheet.write(shot.name, left + 2, top + CONTACT_HEIGHT + 2);
    }
    if (!savePictureSheet(path, sheet.pixels, sheet.width)) {
        std::fprintf(stderr, "%s can't be written\n", path.c_str());
        return false;
    }
    std::printf("%s: %d pictures\n", path.c_str(), count);
    return true;
}

} // namespace

// All shots share one vector, which is empty until the first of them is taken. That one does the
// run and the others find its pictures, in whatever order they come.
std::vector<ContactShot> contactShotsOfRun(const std::vector<std::string>& names,
                                           std::function<std::vector<ContactPicture>()> run) {
    const auto pictures = std::make_shared<std::vector<ContactPicture>>();
    std::vector<ContactShot> shots;
    for (size_t i = 0; i != names.size(); i++) {
        shots.push_back({names[i], [=, count = names.size()] {
                             if (pictures->empty()) {
                                 *pictures = run();
                                 // Fills up with black pictures when the run ended early, and
                                 // drops any beyond the names. It also leaves the vector filled
                                 // after an empty run, so that the next shot doesn't run it again.
                                 pictures->resize(count, ContactPicture(CONTACT_WIDTH * CONTACT_HEIGHT));
                             }
                             return (*pictures)[i];
                         }});
    }
    return shots;
}

std::vector<std::string> contactFrameNames(const std::string& name, const std::vector<s32>& frames) {
    std::vector<std::string> names;
    for (const s32 frame : frames) {
        names.push_back(name + std::to_string(frame));
    }
    return names;
}

// Three pictures with a step of 10 are named for the frames 0, 10 and 20.
std::vector<std::string> contactFrameNames(const std::string& name, s32 pictures, s32 step) {
    std::vector<s32> frames;
    for (s32 i = 0; i != pictures; i++) {
        frames.push_back(i * step);
    }
    return contactFrameNames(name, frames);
}

ContactPage::ContactPage(const char* name, std::vector<ContactShot> shots, s32 columns,
                         ContactSource source) {
    // Each call hands out a copy, so the writer can erase shots from it without touching the page.
    _pages().push_back({name, [shots](const std::string&) { return shots; }, columns, source});
}

ContactPage::ContactPage(const char* name, std::vector<ContactShot> (*list)(const std::string& chosen),
                         s32 columns) {
    _pages().push_back({name, list, columns, ContactSource::ROOM});
}

// Goes through the pages in the order they registered and stops at the first failure; files
// written before it stay. A page's name must match in full, and a choice that fits none gives 0.
s32 contactWritePages(const std::string& folder, const ContactChoice& choice, ContactSource source) {
    s32 written = 0;
    for (const Page& page : _pages()) {
        if (page.source == source && (choice.page.empty() || page.name == choice.page)) {
            if (!_write(page, folder + "/" + page.name + ".png", choice.shots)) {
                return -1;
            }
            written++;
        }
    }
    return written;
}
