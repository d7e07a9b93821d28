// The vision in the pods' tunnel: what is heard and said, what she does, and its last two pictures, one above
// the other. They look up a shaft that the tunnel doesn't have.
#include "discmake/content/content.h"
#include "discmake/content/figures/kit/person_gestures.h"
#include "discmake/content/figures/people/heroine_falls.h"
#include "discmake/content/pictures/painted_scenery.h"
#include "discmake/content/pictures/paletted_picture.h"
#include "discmake/content/rooms/kit/usual_rows.h"
#include "discmake/content/rooms/kit/views/kept_views.h"
#include "discmake/content/rooms/kit/views/painted_views.h"
#include "discmake/content/rooms/shelter_b1_pod_access_tunnel/pod_access_tunnel_plan.h"
#include "discmake/content/rooms/shelter_b2_laboratory/basement_fittings.h"
#include "discmake/content/sounds/scene_sounds.h"
#include "discmake/content/turn.h"
#include "stages/shelter/shelter_areas.h"

#include <algorithm>
#include <cmath>
#include <string>

using namespace pod_access_tunnel;

// --- Each cue begins what one sees next

std::vector<CaptionText> pod_access_tunnel::visionTexts() {
    const auto yrel = [](std::string_view text, u8 frames) {
        return CaptionText{.text = text, .speaker = CAPTION_YREL, .cue = 1, .minFrames = frames};
    };
    // View 0 is none of the tunnel's views: such a text stays with the picture that is there.
    const auto kesra = [](std::string_view text, u8 frames, u8 view = 0) {
        return kesraSays(text, {.cue = 1, .view = view, .minFrames = frames});
    };
    // The order is the scene's own: a step put in or taken out shifts all that follows it. The
    // entry with nothing but .minFrames has no cue, so it waits 90 frames without beginning
    // anything new.
    return {
        goesOn(30, VIEW_SHE), // she hears something
        kesra("Who's there?", 60),
        goesOn(50), // it gets dark
        goesOn(150, VIEW_TUNNEL),
        yrel("You are late.", 60),
        kesra("A girl? Down here?", 60, VIEW_GIRL),
        goesOn(140), // something flies past her
        yrel("They are all asleep. Don't wake them.", 80),
        goesOn(100), // she runs, and is gone
        goesOn(250, VIEW_SHAFT),
        {.text = "", .minFrames = 90}, // until the pictures stand still
        yrel("Come down.", 70),
        yrel("Not that way.", 70),
        goesOn(70),
        goesOn(130, VIEW_SHE),
        kesra("My head ...", 60),
        kesra("She had my face.", 100),
        goesOn(1),
    };
}

namespace {

// --- What she does

/// With her hips above her place: when the scene lets her go, she stands there.
PersonPose _kneels() {
    PersonPose pose = heroineKneels();
    // The feet must be moved before the hips are set to 0, as they need the old value. With hips
    // at 40 and a foot at 100 the foot goes to 60, and the distance between them stays 60.
    pose.rightFoot.at.z -= pose.hips.z;
    pose.leftFoot.at.z -= pose.hips.z;
    pose.hips.z = 0;
    return pose;
}

const ClipContent _gClips[] = {
    {"_gShelterB1PodAccessTunnelStandClip", gestures::stand},
    {"_gShelterB1PodAccessTunnelFalterClip",
     [] {
         constexpr PersonPose DIZZY = {.hips = {0, 110, 0},
                                       .waist = {-14, 0, 0},
                                       .chest = {-16, -8, 0},
                                       .head = {-22, -6, 0},
                                       .right = {.forward = 20, .out = 22, .bend = 20},
                                       .left = {.forward = 128, .out = 20, .bend = 118},
                                       .rightFoot = {{120, 0, 80}, 0, 10},
                                       .leftFoot = {{-120, 0, -90}, 0, 12}};
         // It ends in the pose in which the kneeling clip stays and the rising one begins. All
         // three take it from _kneels, so she doesn't jump from one clip to the next.
         return personClip({{0, {}}, {14, DIZZY}, {50, _kneels()}}, CLIP_HOLDS);
     }},
    {"_gShelterB1PodAccessTunnelKneelClip",
     [] {
         // The same pose twice: she keeps still for as long as the scene wants.
         return personClip({{0, _kneels()}, {30, _kneels()}}, CLIP_HOLDS);
     }},
    {"_gShelterB1PodAccessTunnelRiseClip",
     [] {
         return personClip({{0, _kneels()}, {36, {}}}, CLIP_HOLDS);
     }},
    {"_gShelterB1PodAccessTunnelShakeHeadClip", gestures::shakeHead},
    {"_gShelterB1PodAccessTunnelLookRoundClip", gestures::lookRound},
    {"_gShelterB1PodAccessTunnelListenClip",
     [] { // with her left hand at her ear: her weapon is in the other one
         constexpr PersonPose HEARS = {.chest = {0, -10, 0},
                                       .head = {4, -30, 0},
                                       .right = {.out = 8, .bend = 18},
                                       .left = {.forward = 20, .out = 30, .bend = 132}},
                              LOOKS = {.chest = {0, 10, 0},
                                       .head = {0, 24, 0},
                                       .right = {.out = 8, .bend = 18},
                                       .left = {.forward = 12, .out = 20, .bend = 60}};
         // Chest and head turn to one side and then to the other, and the hand comes down from the
         // ear meanwhile. This one loops, so it has no last pose to hold.
         return personClip({{30, HEARS}, {34, LOOKS}}, CLIP_LOOPS);
     }},
};

// --- The pictures: the tunnel without its ceiling, with a gallery high above

constexpr float GALLERY_X = 3620, GALLERY_ABOVE = 4450, SHAFT = 11000;

RoomPlan _shaft() {
    // A copy, so nothing that is changed here gets into the room that one walks in.
    RoomPlan room = roomPlanOf(STAGE_SHELTER, area::ShelterB1PodAccessTunnel);
    const float floor = room.floorAt;
    // y points down, so the top of a prop is -middle.y + half.y. With the floor at 0 the tubes
    // (2758) and pipes (2650) go, and so do ribs, cable and rails, which reach 2900. The pod stays
    // with its 2150.
    const auto isHigh = [=](const PlanProp& prop) {
        return -prop.solid.middle.y + prop.solid.half.y > floor + 2500; // tubes, pipes, what hangs
    };
    // This comes before the gallery and the rings are added, as they are higher than the limit and
    // would be taken out too.
    std::erase_if(room.props, isHigh);
    room.height = SHAFT;
    // -1770 is the middle between the tunnel's walls, and the gallery's 1940 are its whole width.
    const auto add = [&](float x, float width, float depth, float above, float height, const Finish& finish) {
        room.props.push_back(
            block(x, -1770, width, depth, height, finish, {.above = floor + above, .blocks = false}));
    };
    add(GALLERY_X, 900, 1940, GALLERY_ABOVE - 90, 90, basement::DARK_STEEL);
    // The lights repeat upwards to show how high the shaft is. The bar at x = 5200 is nearer to
    // the camera and hangs 900 higher than its partner at 1500.
    for (const float above : {3900.0f, 6100.0f, 8300.0f, 10100.0f}) { // rings of light
        add(5200, 60, 1900, above + 900, 40, basement::CYAN_GLASS);
        add(1500, 60, 1900, above, 50, basement::WHITE_GLASS);
    }
    addLight(room, {GALLERY_X + 700, -1744}, floor + GALLERY_ABOVE + 1500, color(206, 232, 255), 1, 900,
             4600);
    addLight(room, {3000, -1744}, floor + 8600, color(150, 190, 255), 0.8f, 900, 5200);
    return room;
}

/// As the view's camera sees it, or what is 240 lines higher in the same picture.
std::vector<u16> _photograph(bool isUpper) {
    const RoomPlan& room = roomPlanOf(STAGE_SHELTER, area::ShelterB1PodAccessTunnel);
    // The result isn't checked: the tunnel's plan must have a VIEW_SHAFT.
    const PlanView view = *std::ranges::find(room.views, u8{VIEW_SHAFT}, &PlanView::number);
    ViewCamera camera = roomCamera(view);
    // A ray through column x and line y is x * m[0] + y * m[1] + zoom * m[2]. Taking m[1] * 240 /
    // zoom from m[2] makes that (y - 240) * m[1] + zoom * m[2], the first camera's ray 240 lines
    // further up. A camera that was simply tilted would bend the walls where the two pictures
    // meet.
    if (isUpper) {
        for (s32 axis = 0; axis != 3; axis++) {
            s16& ahead = camera.transform.m[2][axis];
            ahead = static_cast<s16>(ahead - camera.transform.m[1][axis] * SCENERY_HEIGHT / view.zoom);
        }
    }
    // The two pictures need different names, or one would stand for the other.
    return keptPhotograph(isUpper ? "pods_shaft_above" : "pods_shaft", roomScene(_shaft()),
                          {camera.transform, view.zoom});
}

// The lower picture is used twice: here as the view itself, and in few colours by _addPicture.
std::vector<u16> _paintView() {
    return _photograph(false);
}
const PaintedView _gShaftView(STAGE_SHELTER, area::ShelterB1PodAccessTunnel, VIEW_SHAFT, _paintView);

/// In whole pages.
void _addPicture(DiscBuilder& discs, bool isUpper, u16 x, u16 y, u16 paletteRow) {
    constexpr DiscPlace FILE = {.archive = 4, .folder = 1701, .file = 0};
    constexpr u16 COLUMNS = 192, ROWS = 256;
    const PalettedPicture picture = inFewColors(_photograph(isUpper));
    // A word holds two pixels, so a row of the picture takes SCENERY_WIDTH / 2 words. The page is
    // wider and higher than the picture, and what is left over stays 0.
    std::vector<u16> page(COLUMNS * ROWS);
    for (s32 row = 0; row != SCENERY_HEIGHT; row++) {
        std::copy_n(picture.words.begin() + row * SCENERY_WIDTH / 2, SCENERY_WIDTH / 2,
                    page.begin() + row * COLUMNS);
    }
    discs.addChunk(FILE, imageChunk(x, y, COLUMNS, ROWS, page));
    discs.addChunk(FILE, paletteChunk(0, paletteRow, PalettedPicture::COLORS, 1, picture.colors));
}
const DiscContent _gPictures([](DiscBuilder& discs) {
    // The two pages don't overlap: the upper picture takes columns 832 to 1023 of rows 0 to 255,
    // the lower one 576 to 767 of rows 256 to 511. Each has a palette row of its own.
    _addPicture(discs, true, 832, 0, 255);
    _addPicture(discs, false, 576, 256, 256);
});

/// A high tone that comes and goes until something flies past, her steps, and what is left below.
double _listen(double seconds, bool isRight) {
    constexpr double FLIGHT = 20;
    // The right ear hears everything 3 ms shifted, which makes the sound wide.
    const double time = seconds + (isRight ? 0.003 : 0.0);
    const double swell = 0.6 + 0.4 * std::sin(TURN * 0.13 * seconds);
    // The high tone is full until second 18, half at 20 and gone at 22. The low one has no such
    // end, so it is what remains.
    const double high = 0.03 * std::clamp((FLIGHT + 2 - seconds) / 4, 0.0, 1.0);
    const double tone = swell * (high * std::sin(TURN * 1180 * time) + 0.045 * std::sin(TURN * 59 * time));
    const bool walks = seconds > 9 && seconds < 13;
    // A step every 0.55 seconds, each dying away at once.
    const double step =
        walks ? 0.3 * noiseAt(time, 900) * loudnessSince(std::fmod(seconds, 0.55), 0, 0.04) : 0;
    // Loudest at second 20, down to about a third half a second before and after. Meanwhile the
    // noise sinks from 1900 at second 19 over 1200 to 500 at 21, as when something passes by.
    const double near = std::exp(-std::pow((seconds - FLIGHT) / 0.5, 2.0));
    return tone + step + 0.5 * near * noiseAt(time, 500 + 700 * std::clamp(FLIGHT + 1 - seconds, 0.0, 2.0));
}
const SceneSoundContent _gScene({STAGE_SHELTER, area::ShelterB1PodAccessTunnel, 4, 10, 55, _listen});

} // namespace
