// The agency's car park: the sign that Tobrin holds up, his badge, the van's tailgate, and what he and Kesra
// do there that no word in a clip's name tells.
#include "discmake/content/figures/kit/person_gestures.h"

#include <string_view>

using namespace gestures;

namespace {

// --- The sign. It always looks at the camera, which is behind it as seen from its front.

constexpr float DOT = 22;
// Five rows from the top down, in which '#' is a dot of ink. _sign() reads three characters of
// each row, so none may be shorter.
struct Letter {
    std::string_view rows[5];
};
// Reads KESRAH. The width of the card follows from the number of letters.
constexpr Letter _gName[] = {{{"# #", "# #", "## ", "# #", "# #"}}, {{"###", "#  ", "## ", "#  ", "###"}},
                             {{" ##", "#  ", " # ", "  #", "## "}}, {{"## ", "# #", "## ", "# #", "# #"}},
                             {{" # ", "# #", "###", "# #", "# #"}}, {{"# #", "# #", "###", "# #", "# #"}}};

Figure _sign() {
    constexpr u32 INK = color(40, 36, 44), CARD = color(226, 218, 196), STICK = hide(120, 88, 56);
    // Three columns and an empty one make a letter 88 wide, so six letters reach 264 to either
    // side of the middle.
    constexpr float ABOVE = -330, LETTER = 4 * DOT;
    constexpr float HALF = std::size(_gName) * LETTER / 2;
    // Turned about so that it faces backwards, to where the camera is.
    const Solid dot = turned(patch({}, DOT / 2, DOT / 2, INK), {0, 180, 0});
    std::vector<Solid> solids;
    for (size_t letter = 0; letter != std::size(_gName); letter++) {
        for (size_t row = 0; row != 5; row++) {
            for (size_t column = 0; column != 3; column++) {
                if (_gName[letter].rows[row][column] == '#') {
                    // The added DOT centres the name, since the empty column comes after each
                    // letter: the outermost dots lie at -242 and 242. Columns run towards positive
                    // x, which is left to right for someone looking forwards from behind. At -14
                    // the ink lies clear of the card's face at -8.
                    solids.push_back(moved(dot, {static_cast<float>(letter) * LETTER - HALF + DOT +
                                                     static_cast<float>(column) * DOT,
                                                 ABOVE + (static_cast<float>(row) - 2) * DOT, -14}));
                }
            }
        }
    }
    solids.push_back(box({0, ABOVE, 0}, {HALF + 30, 100, 8}, CARD));
    // Set back by 6, so that its thickness of 12 to each side does not come through the lettered
    // face.
    solids.push_back(limb({0, 60, 6}, {0, ABOVE, 6}, 12, 12, STICK, 4));
    return {{0, {}, joined(solids)}};
}

/// Hangs from its upper edge.
Figure _tailgate() {
    // The paint reaches from 0 to 1340, so the origin lies on the upper edge and the gate swings
    // about it. Glass and lamps are thicker than the paint and stand out on both sides.
    constexpr u32 PAINT = metal(78, 82, 76), GLASS = metal(30, 38, 46), LAMP = color(170, 40, 34);
    return {{0,
             {},
             joined({box({0, 330, 0}, {600, 250, 26}, GLASS), box({-640, 1050, 0}, {50, 90, 28}, LAMP),
                     box({640, 1050, 0}, {50, 90, 28}, LAMP), box({0, 670, 0}, {740, 670, 20}, PAINT)})}};
}

Figure _badge() {
    return {{0, {}, patch({70, -60, 150}, 34, 24, color(214, 220, 226))}};
}

const FigureContent _gThings[] = {
    {"_gBrinParkingHandBillboard", _sign},
    {"_gTobrinIdBadge", _badge},
    {"gBrinParkingHingedPanelModel", _tailgate},
};

// --- What they do

constexpr PersonPose _holding(float up) {
    // `up` only raises the upper arm; the elbow keeps its bend.
    return {.head = {2, 0, 0},
            .right = {.forward = 40 + up, .out = 4, .bend = 84},
            .left = {.out = 8, .bend = 18}};
}
RecordArrays _holdSign() {
    // Swings up past the mark to 26 and settles at 20, from where _lowerSign() starts. The two
    // values must stay equal, or the sign jumps between the clips.
    return withStillPart(personClip({{10, _holding(0)}, {24, _holding(26)}, {24, _holding(20)}}, CLIP_HOLDS));
}
RecordArrays _lowerSign() {
    return withStillPart(personClip({{0, _holding(20)}, {20, _holding(-30)}}, CLIP_HOLDS));
}
// Makes one of the shared gestures fit for Tobrin, whose clips need the still part. As a template
// it gives a plain function that can stand in the table.
template <RecordArrays (*MAKE)()> RecordArrays _his() {
    return withStillPart(MAKE());
}

// Tobrin's clips all carry the still part, by _his() or in their own function. The others are for
// the heroine's bones and take the gestures as they are.
const ClipContent _gClips[] = {
    {"_gTobrinParkingArrival9Clip", _holdSign},
    {"_gTobrinParkingArrival10Clip", _lowerSign},
    {"_gTobrinParkingArrival7Clip", _his<talk>},
    {"_gTobrinParkingArrival12Clip", _his<shakeHead>},
    {"_gTobrinDeparturePromptClip", _his<explain>},
    {"_gTobrinJokeClip", _his<talk>},
    {"gBrinParkingStandCopyClip", stand},
    {"gBrinParkingTalkStartCopyClip", explain},
    {"gBrinParkingPlayerConversationAnim21CopyClip", nod},
    {"gBrinParkingPlayerConversationAnim04Clip", stand},
    {"gBrinParkingPlayerConversationAnim05Clip", stand},
    {"gBrinParkingPlayerConversationAnim06Clip", lookRound},
    {"gBrinParkingPlayerConversationAnim07Clip", shakeHead},
    {"gBrinParkingPlayerConversationAnim08Clip", shakeHead},
    {"gBrinParkingPlayerConversationAnim09Clip", point},
    {"gBrinParkingPlayerConversationAnim10Clip", lookRound},
    {"gBrinParkingPlayerConversationAnim20Clip", nod},
    {"gBrinParkingPlayerConversationAnim21Clip", nod},
    {"gKesraItsNothingClip", shakeHead},
    {"gKesraOnMyWayClip", nod},
};

} // namespace
