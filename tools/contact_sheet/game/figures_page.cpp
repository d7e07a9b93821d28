// The figures of our own disc, each in a row of poses out of one of its clips, on a floor that shows whose
// feet float or sink.
#include "contact_sheet/contact_sheet.h"
#include "contact_sheet/creatures.h"
#include "discmake/content/figures/kit/figure_kit.h"
#include "gameplay/animation/animation.h"
#include "main/frame/display.h"
#include "main/frame/frame_fixture.h"
#include "main/frame/ordering_tables.h"
#include "main/models/gfx.h"
#include "main/models/model_fixture.h"
#include "main/models/model_object.h"
#include "main/models/model_textures.h"
#include "vantic/libgte.h"

#include <algorithm>
#include <array>
#include <cstring>
#include <memory>

namespace {

// Makes pictures of figures standing in a row, either turned through their sides at rest or pulled
// to evenly spread moments of one clip. Each page is a list of ContactShots that hold a
// FigureShot, and nothing is drawn until a shot is called. Then a new FigureStage loads one model
// per pose, poses it, hangs the held things on its parts, and photographs the row in two passes,
// floor first. The later pages aren't written out by hand: they are gathered at start-up from the
// named figures and from the record bindings of the posed creatures.
constexpr s32 PARTS_MAX = 32;
// How far the camera stands from the row. The projection in photograph is scaled by the same
// number, so changing it alters the perspective but not the size of the figures.
constexpr s32 DISTANCE = 12000;

/// What hangs on a part of the figure: hands, weapons.
struct Held {
    const char* name;
    s32 part;
};

// One picture's worth of wishes. Angles count 4096 to a full turn, so a yaw of 1024 shows a side
// and 2048 the front.
struct FigureShot {
    const char* figure;
    const char* clip; // null shows the figure at rest, from all sides
    // Read only when there is a clip; figures at rest are turned by take itself.
    s32 yaw = 1024;   // 0 shows its back
    s32 size = 1900;  // units from the top of the picture to the floor
    s32 below = 0;    // of them lie below the picture
    s32 pitch = 110;  // from above
    // A clip that is not a loop needs at least two, because take divides its length by one less
    // than this.
    s32 poses = 4;
    bool isLoop = false;                     // spreads the poses over a whole round
    const CyRecordBinding* record = nullptr; // of the clip, when nobody made it by name
    std::vector<Held> held = {};
};

// A model together with the task and the data it hangs on. The vectors hold these by unique_ptr,
// so the address of owner given to modelObjectAttachTmd stays the same while a vector grows.
struct LoadedModel {
    explicit LoadedModel(const std::string& name) : made(madeModel(figureContent(name))) {
        attach();
        const TextureShift shift = figureShift(name);
        tmdSetTextureOffsets(model, shift.pages, shift.rows);
    }
    // For figures built in code, such as the floor. They have no name to look a texture shift up
    // by, so the offsets stay as they were attached.
    explicit LoadedModel(const Figure& figure) : made(madeModel(figureArrays(figure))) { attach(); }
    void attach() {
        model = modelObjectAttachTmd(&owner, made.finish());
        // Clears TMD_HIDDEN along with all other flags, so a new model is drawn until photograph
        // hides it.
        model->flags = 0;
    }

    MadeModel made;
    Task owner = {};
    TmdObject* model;
};

// Keeps a clip's arrays and an AnimationSet whose pointers lead into them. The set is good only as
// long as this object, and a copy of it would still point into the first one's arrays.
struct LoadedClip {
    explicit LoadedClip(RecordArrays content) : arrays(std::move(content)) {
        set.records = reinterpret_cast<const AnimationRecord*>(arrays[CY_CLIP_RECORDS].data());
        set.trackStartIndices = reinterpret_cast<const u16*>(arrays[CY_CLIP_TRACK_STARTS].data());
        set.poseBanks[1] = arrays[CY_CLIP_BANK1].data();
        set.poseBanks[4] = arrays[CY_CLIP_BANK4].data();
    }
    // Measures the clip on track 1 alone. The first record is skipped, then durations are added up
    // until a record whose flags reach 0x80 closes the track: later records of 5, 10 and 15 frames
    // give 30. Nothing else ends the loop, so the track must have such a record.
    s32 frames() const {
        const AnimationRecord* record = set.records + set.trackStartIndices[1];
        s32 count = 0;
        for (record++; record->flags < 0x80; record++) {
            count += record->durationFrames;
        }
        return count;
    }

    RecordArrays arrays;
    AnimationSet set = {};
};

// The test fixture used as a studio: take builds the row and photograph draws it. _shot makes a
// fresh one for each picture.
class FigureStage : public FrameTest {
public:
    ContactPicture take(const FigureShot& shot) {
        std::vector<std::unique_ptr<LoadedModel>> models;
        // The share of the picture each pose gets, in units. The scale is 225 pixels to `size`
        // units, so at size 2250 a pixel is ten units and the whole row spans ten times
        // CONTACT_WIDTH.
        const s32 width = shot.size * CONTACT_WIDTH / 225 / shot.poses;
        // A record goes before the name, but only if `clip` is set too: with a null clip the
        // figure stays at rest whatever the record says.
        const auto clip = shot.clip ? std::make_unique<LoadedClip>(shot.record ? recordContent(*shot.record)
                                                                               : clipContent(shot.clip))
                                    : nullptr;
        // Frames between two poses. A clip of 30 frames in four poses gives 10, so they fall on 0,
        // 10, 20 and 30 and the last shows the end. As a loop it gives 7, for 0, 7, 14 and 21,
        // since the end of a round would only repeat its start. At least 1, so that the poses of a
        // very short clip still differ in time.
        const s32 step = clip ? std::max(clip->frames() / (shot.poses - (shot.isLoop ? 0 : 1)), 1) : 0;
        for (s32 pose = 0; pose < shot.poses; pose++) {
            // The reference outlives the growth of the vector below, because only the unique_ptr
            // moves and not the model.
            LoadedModel& figure = *models.emplace_back(std::make_unique<LoadedModel>(shot.figure));
            // At rest the poses go round the figure, beginning at the front: four of them stand at
            // 2048, 3072, 4096 and 5120, which is front, side, back and other side.
            const s32 yaw = clip ? shot.yaw : 2048 + pose * 4096 / shot.poses;
            GfxCoord& root = figure.model->coords[0];
            gfxRotMatrixY(&root.coord, yaw, 1);
            // Centres the row on 0. Four poses stand at -3, -1, 1 and 3 halves of a width.
            root.coord.t[0] = (2 * pose - shot.poses + 1) * width / 2;
            if (clip) {
                pull(figure.model, &clip->set, pose * step);
            }
            for (const Held& held : shot.held) {
                // The held model's root becomes a child of this part and so follows the hand into
                // any pose. The part number has to exist in the figure, as nothing checks it here.
                GfxCoord* const hand = &figure.model->coords[held.part];
                models.emplace_back(std::make_unique<LoadedModel>(held.name))->model->coords[0].parent = hand;
            }
        }
        return photograph(shot, models);
    }

private:
    // The test base asks for a body. It stays empty because take does the work, outside any test
    // run.
    void TestBody() override {}

    // Plays the clip from its start to the given frame, one part after the other. Part 0 is left
    // out, so the root keeps the place and yaw that take gave it.
    static void pull(TmdObject* model, AnimationSet* clip, s32 frames) {
        AnimationSet* sets[] = {nullptr, clip};
        // Both arrays are indexed by part, so a figure may have no more than PARTS_MAX parts.
        std::array<AnimationSlot, PARTS_MAX> slots = {};
        u8 poses[PARTS_MAX][16] = {};
        AnimationContext context;
        animationInitContext(&context, sets, model, poses, slots.data());
        for (s32 part = 1; part < model->partCount; part++) {
            animationResetSlot(&context, part, 1);
            // The first tick leaves the first pose already.
            for (s32 frame = 0; frame <= frames; frame++) {
                animationTickSlot(&context, part);
                // Gives back the time the first tick used up. For frame 10 the loop ticks eleven
                // times, but only ten of them count.
                if (frame == 0) {
                    slots[part].timeLeft = static_cast<s16>(slots[part].timeLeft + ANIMATION_RATE_ONE);
                }
            }
            // For the very start, one tick has already gone past the first pose. With its time
            // given back and the rate at 0, a second tick sets that pose without moving on.
            if (frames == 0) {
                slots[part].rate = 0;
                animationTickSlot(&context, part);
            }
        }
    }

    // Draws every model that is not hidden in one pass and waits until it is done. The table is
    // cleared first, or the primitives of the pass before would be drawn again; DrawOTag starts at
    // the last entry because the table is linked from back to front.
    static void drawAll() {
        gpuClearFrameOrderingTable(0);
        gGpuCurrentOt = gGpuFrameOtTags[0] + GPU_OT_FRONT_ENTRIES;
        actorRenderComposeAndDrawActiveModels(nullptr);
        DrawOTag(gGpuFrameOtTags[0] + GPU_OT_ENTRIES - 1);
        DrawSync(0);
    }

    /// Stripes of 200 units. Seen from the side they show a walker whether her feet keep their place.
    static Figure floorOf(const FigureShot& shot) {
        // The floor reaches `size` units to either side in stripes a ninth of that wide, which is
        // about 211 units at size 1900. It grows with the shot, so the stripes look equally wide
        // in every picture.
        const float half = static_cast<float>(shot.size), wide = half / 9;
        Solid stripes;
        // Eighteen stripes. The lowest bit of a negative odd number is set too, so the two colours
        // alternate across the middle without a break.
        for (s32 i = -9; i < 9; i++) {
            const float left = static_cast<float>(i) * wide;
            const Solid stripe =
                sheet({left, 0, half / 2}, {left + wide, 0, half / 2}, {left, 0, -half / 2},
                      {left + wide, 0, -half / 2}, i & 1 ? color(70, 80, 90) : color(90, 100, 110));
            stripes.insert(stripes.end(), stripe.begin(), stripe.end());
        }
        return {{0, {}, stripes}};
    }

    // The floor has a pass of its own before the figures, so it can't cover a foot that sinks
    // below it. All models are drawn from shared lists, so hiding is what decides which pass a
    // model belongs to.
    static ContactPicture photograph(const FigureShot& shot,
                                     std::vector<std::unique_ptr<LoadedModel>>& models) {
        gfxResetView();
        gfxResetDefaultLights();
        gfxRotMatrixX(&gGfxViewOffsetCoord.coord, shot.pitch, 1);
        gGfxViewOffsetCoord.coord.t[2] = DISTANCE;
        // The projection is centred on 0; the drawing environment's offset below moves it to its
        // place in the picture.
        SetGeomOffset(0, 0);
        // Makes a unit at DISTANCE 225 / size pixels large. Size 1900 gives a screen distance of
        // 1421.
        SetGeomScreen(DISTANCE * 225 / shot.size);

        RECT screen = {0, 0, CONTACT_WIDTH, CONTACT_HEIGHT};
        DRAWENV environment;
        SetDefDrawEnv(&environment, 0, 0, CONTACT_WIDTH, CONTACT_HEIGHT);
        environment.ofs[0] = CONTACT_WIDTH / 2;
        // Puts the floor 14 pixels above the lower edge, and `below` pushes it further down. The
        // face shot, with size 620 and 1150 below, moves it by 417 pixels, so it lies 403 under
        // the edge.
        environment.ofs[1] = static_cast<s16>(CONTACT_HEIGHT - 14 + shot.below * 225 / shot.size);
        // Cleared once, before both passes, so that the figures are drawn over the finished floor.
        ClearImage(&screen, 40, 44, 52);
        PutDrawEnv(&environment);
        for (const auto& model : models) {
            model->model->flags = TMD_HIDDEN;
        }
        // Made after the others are hidden, so it is the only one of this shot's models in the
        // first pass.
        LoadedModel ground(floorOf(shot));
        drawAll();
        ground.model->flags = TMD_HIDDEN;
        for (const auto& model : models) {
            model->model->flags = 0;
        }
        drawAll();
        ContactPicture picture(CONTACT_WIDTH * CONTACT_HEIGHT);
        StoreImage(&screen, picture.data());
        // StoreImage only queues the transfer; the picture may not be returned before it has
        // finished.
        DrawSync(0);
        // Done while the floor and the figures still exist. They are freed as photograph and take
        // return, and the lists must not lead to them after that.
        actorRenderResetLists();
        return picture;
    }
};

// The shot is copied into the function, but its names are only pointers and must last until the
// picture is taken.
ContactShot _shot(const char* name, const FigureShot& shot) {
    return {name, [shot] { return FigureStage().take(shot); }};
}

// Stands before the pages because objects at this level are made in the order they are written,
// and _kesra copies it while the first page is made. The weapon shares part 8 with the right hand.
const std::vector<Held> HANDS = {
    {"gKesra1GripLeftHand", 12}, {"gKesra1GripRightHand", 8}, {"gM93rWeaponModel", 8}};

ContactShot _kesra(const char* name, const char* clip, s32 yaw = 1024, bool isLoop = false) {
    return _shot(name, {.figure = "gKesraBody1", .clip = clip, .yaw = yaw, .isLoop = isLoop, .held = HANDS});
}
// Walks and runs are passed as loops, so their last pose leads on to the first; single actions end
// on their last frame.
const ContactPage _gKesraPage(
    "kesra",
    {
        _kesra("at rest", nullptr),
        _shot("face", {.figure = "gKesraBody1", .clip = nullptr, .size = 620, .below = 1150, .held = HANDS}),
        _kesra("idle", "_gM93rIdleClip", 2300),
        _kesra("walk", "_gM93rWalkClip", 1024, true),
        _kesra("walk, from the front", "_gM93rWalkClip", 2300, true),
        _kesra("run", "_gM93rRunClip", 1024, true),
        _kesra("run, from the front", "_gM93rRunClip", 2300, true),
        _kesra("backwards", "_gM93rWalkBackClip", 1024, true),
        _kesra("turn", "_gM93rTurnRightClip", 2300),
        _kesra("aim", "_gM93rAimEnterClip", 1400),
        _kesra("fire", "_gM93rFireClip", 1024),
        _kesra("aim, forwards", "_gM93rAimForwardClip", 1024, true),
        _kesra("reload", "_gM93rReloadClip", 1700),
        _kesra("hit high", "_gM93rHitHighClip"),
        _kesra("hit low", "_gM93rHitLowClip"),
        _kesra("death", "_gM93rDeathClip", 1300),
        _kesra("weary", "_gM93rLowHealthIdleClip", 1500),
        _kesra("power ahead", "_gM93rPower0CastClip", 1400),
        _kesra("power up", "_gM93rPower1CastClip", 1400),
        _kesra("power down", "_gM93rPower2CastClip", 1400),
        _kesra("examine", "_gM93rExamineEnterClip", 1200),
        _kesra("stairs", "_gM93rStairUpEndOddClip"),
        _kesra("item", "_gM93rItemUseClip", 1900),
    });

// Like _kesra, with the weapon chosen by the caller. Size 2200 instead of 1900 draws her about a
// seventh smaller, which leaves more room around her.
ContactShot _armed(const char* name, const char* weapon, const char* clip, s32 yaw = 1024,
                   bool isLoop = false) {
    return _shot(name, {.figure = "gKesraBody1",
                        .clip = clip,
                        .yaw = yaw,
                        .size = 2200,
                        .isLoop = isLoop,
                        .held = {{"gKesra1GripLeftHand", 12}, {"gKesra1GripRightHand", 8}, {weapon, 8}}});
}

// Weapon and clip are named apart and need not match: the baton idles in the clip of the M93R, the
// hypervelocity in that of the M4A1.
const ContactPage _gHolds(
    "holds",
    {
        _armed("gunblade, idle", "gGunbladeWeaponModel", "_gGunbladeIdleClip", 2300),
        _armed("gunblade, walk", "gGunbladeWeaponModel", "_gGunbladeWalkClip", 1024, true),
        _armed("gunblade, run", "gGunbladeWeaponModel", "_gGunbladeRunClip", 1024, true),
        _armed("gunblade, slash", "gGunbladeWeaponModel", "_gGunbladeFireClip", 1024),
        _armed("slash, from the front", "gGunbladeWeaponModel", "_gGunbladeFireClip", 2300),
        _armed("gunblade, reload", "gGunbladeWeaponModel", "_gGunbladeReloadClip", 1700),
        _armed("gunblade lowered", "gGunbladeWeaponModel", "_gGunbladeBattleEndReloadClip", 1700),
        _armed("gunblade, hit", "gGunbladeWeaponModel", "_gGunbladeHitHighClip"),
        _armed("baton, idle", "gTonfaBatonWeaponModel", "_gM93rIdleClip", 2300),
        _armed("baton, strike", "gTonfaBatonWeaponModel", "_gTonfaBatonFireClip"),
        _armed("baton, second strike", "gTonfaBatonWeaponModel", "_gTonfaBatonSecondFireClip"),
        _armed("hypervelocity, idle", "gHypervelocityRootModel", "_gM4a1IdleClip", 2300),
        _armed("hypervelocity, run", "gHypervelocityRootModel", "_gM4a1RunClip", 1024, true),
        _armed("hypervelocity fires", "gHypervelocityRootModel", "_gHypervelocitySecondFireClip", 1400),
    });

// A negative `below` lifts the floor: -150 at size 500 raises it 67 pixels, to 81 above the lower
// edge. A pitch of 600 looks down at about 53 degrees, and two poses show front and back.
const ContactPage _gThings("things", {
                                         _shot("blue key", {.figure = "_gMeridaneHallwayBlueKeyPickupModel",
                                                            .clip = nullptr,
                                                            .size = 500,
                                                            .below = -150,
                                                            .pitch = 600,
                                                            .poses = 2}),
                                     });

// Cuts off the body. The floor lies 323 pixels under the picture, so the lower edge is about 1005
// units above the ground.
ContactShot _head(const char* name, const char* figure) {
    return _shot(name, {.figure = figure, .clip = nullptr, .size = 700, .below = 1050});
}
constexpr const char* STRANGER = "_gMeridaneCafeteriaBossStrangerBody";
const ContactPage
    _gPeople("people",
             {
                 _shot("lesser stranger", {.figure = STRANGER, .clip = nullptr}),
                 _head("its head", STRANGER),
                 _shot("it sways", {.figure = STRANGER, .clip = "_gStrangerLesserIdleClip", .yaw = 2300}),
                 _shot("it flinches", {.figure = STRANGER, .clip = "_gStrangerDownBackClip", .yaw = 1300}),
                 _shot("the soldier", {.figure = "gDarro800101Body", .clip = nullptr}),
                 _head("his head", "gDarro800101Body"),
                 _head("Darro at the water tank", "_gDarroBody"),
                 _head("the president", "_gPresidentBody"),
                 _head("his officer", "_gStaffOfficerBody"),
             });

/// How high the picture must be for so many of them beside one another.
s32 _sizeFor(const Figure& figure, s32 poses) {
    // No part is turned and the body is at its own place, so these are the places of the figure at
    // rest.
    const std::vector<Point> places =
        partPlaces(figure, {std::vector<Turn>(figure.size()), figure[bodyPart(figure)].at});
    float high = 0, wide = 0;
    for (size_t part = 0; part != figure.size(); part++) {
        for (const Face& face : figure[part].solid) {
            // One corner of each face stands for the whole face, which gives a near measure and
            // not an exact one. Heights are negative, as y points down.
            const Point at = places[part] + face.at[0];
            high = std::max(high, -at.y);
            // Takes the larger of x and z because the figure is also shown turned.
            wide = std::max({wide, std::abs(at.x), std::abs(at.z)});
        }
    }
    // A figure 1700 high and 400 wide needs 1870 for its height. Three poses need 1740 in breadth,
    // so 1870 stands; four need 2320 and breadth decides. The figure must have faces, since the
    // result is later divided by.
    return static_cast<s32>(std::max(high * 1.1f, wide * 1.45f * static_cast<float>(poses)));
}

/// All that has parts, at rest and from several sides: whoever adds a figure finds it here.
std::vector<ContactShot> _allAtRest() {
    std::vector<ContactShot> shots;
    for (const std::string_view name : figureNames()) {
        const Figure figure = figureNamed(name);
        if (figure.size() > 1) {
            // Three poses if three side by side already need more than the height does, otherwise
            // four. With a height of 1700, a width of 400 gives four poses at size 2320, and a
            // width of 500 gives three at 2175.
            const s32 poses = _sizeFor(figure, 3) > _sizeFor(figure, 1) ? 3 : 4;
            // The shot keeps name.data() as a C string, so the names must end in a null and
            // outlive the page.
            shots.push_back(_shot(
                name.data(),
                {.figure = name.data(), .clip = nullptr, .size = _sizeFor(figure, poses), .poses = poses}));
        }
    }
    return shots;
}
const ContactPage _gAtRest("at_rest", _allAtRest());

// --- A page for each creature of creatures.cpp, with all its clips pose by pose

std::string_view _folderOf(const CyRecordBinding& record) {
    // The key without its first and last piece: "a/b/c/d" gives "b/c". The result is a view into
    // the record's key.
    const std::string_view key = record.key;
    return key.substr(0, key.rfind('/')).substr(key.find('/') + 1);
}

// Finds the clips that belong to a model: those in the same folder and with the same number of
// parts. The model's key must contain a slash, which _makeClipPages has checked.
std::vector<ContactShot> _clipsOf(const CyRecordBinding& model) {
    constexpr s32 POSES = 3;
    const char* const figure = std::strrchr(model.key, '/') + 1;
    std::vector<ContactShot> shots;
    for (const CyRecordBinding& record : cyRecordBindings()) {
        // The slash is tested before _folderOf runs, and the name is cut out behind it further
        // down.
        const bool isItsOwn = record.kind == CY_RECORD_CLIP && record.parts == model.parts &&
                              std::strrchr(record.key, '/') && _folderOf(record) == _folderOf(model);
        // A figure that nobody has made comes back empty. Then no shot is added, and
        // _makeClipPages leaves the page out.
        if (isItsOwn && !figureNamed(figure).empty()) {
            const char* const clip = std::strrchr(record.key, '/') + 1;
            // Three poses without a loop show start, middle and end. The shot keeps the record's
            // address, so the bindings must outlive the pages.
            shots.push_back(_shot(clip, {.figure = figure,
                                         .clip = clip,
                                         .size = _sizeFor(figureNamed(figure), POSES),
                                         .poses = POSES,
                                         .record = &record}));
        }
    }
    return shots;
}

// Finds each creature's model by comparing the address in its task with those in the bindings. The
// search stops at the first match, so a creature gets one page at most.
std::vector<ContactPage> _makeClipPages() {
    std::vector<ContactPage> pages;
    for (const PosedCreature& creature : posedCreatures()) {
        for (const CyRecordBinding& record : cyRecordBindings()) {
            if (record.record == creature.task->data.model && std::strrchr(record.key, '/')) {
                if (std::vector<ContactShot> shots = _clipsOf(record); !shots.empty()) {
                    // The joined name lives only until the end of this statement, so the page must
                    // not hold on to the pointer.
                    pages.emplace_back((creature.name + std::string("_clips")).c_str(), std::move(shots));
                }
                break;
            }
        }
    }
    return pages;
}
const std::vector<ContactPage> _gClips = _makeClipPages();

} // namespace
