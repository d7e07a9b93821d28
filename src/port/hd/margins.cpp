// In most rooms figures end where the console's picture ended, because what the room draws there was never
// meant to be seen. These are the others.
#include "port/hd/margins.h"
#include "stages/areas.h"

#include <algorithm>
#include <iterator>

namespace host {
namespace {

/// The views of a room from the first to the last, but for one.
struct SceneRule {
    // A rule needs both numbers to match. The area alone would not do: the souvenir shop is listed
    // under two stages, and each of them has a rule of its own.
    s32 stage, area;
    // Both ends count, so equal values name a single view, as 9 to 9 does. A rule can leave out
    // just one view between them. That is why the main corridor takes three rules: views 8 and 10
    // to 12 are missing there.
    s32 firstView, lastView;
    // Left at 0, this excludes nothing, because each range in the table starts at view 2 or later.
    // A range that included view 0 would lose that view unless another number were set here.
    s32 exceptView = 0;
    // A rule that says nothing about the state holds in state 1 only. One that is to hold in all
    // states has to say so with `ANY`.
    s32 roomState = 1;
};
// Since 0 stands for every state, a rule can't ask for state 0 alone. Only `roomState` is tested
// against this; a 0 in another field is compared as a plain number.
constexpr s32 ANY = 0;

// One matching rule is enough, so their order has no effect and they may overlap. An `exceptView`
// holds back its own rule only: a second rule covering the same view would let it in again.
constexpr SceneRule SCENES[] = {
    {.stage = STAGE_SHELTER, .area = area::ShelterB2MainCorridor, .firstView = 2, .lastView = 7},
    {.stage = STAGE_SHELTER, .area = area::ShelterB2MainCorridor, .firstView = 9, .lastView = 9},
    {.stage = STAGE_SHELTER, .area = area::ShelterB2MainCorridor, .firstView = 13, .lastView = 13},
    {.stage = STAGE_SHELTER,
     .area = area::ShelterB2Laboratory,
     .firstView = 2,
     .lastView = 13,
     .exceptView = 11},
    {.stage = STAGE_SHELTER,
     .area = area::ShelterB4Reservoir,
     .firstView = 2,
     .lastView = 10,
     .roomState = ANY},
    {.stage = STAGE_VERDANCE, .area = area::VerdancePowerPlant2, .firstView = 2, .lastView = 6},
    {.stage = STAGE_VERDANCE, .area = area::VerdancePowerPlant1, .firstView = 2, .lastView = 6},
    {.stage = STAGE_VERDANCE, .area = area::VerdanceSubmarineGallery, .firstView = 2, .lastView = 7},
    {.stage = STAGE_VERDANCE, .area = area::VerdanceSubstation, .firstView = 4, .lastView = 8},
    {.stage = STAGE_SALTREACH,
     .area = area::SaltreachSouvenirShop,
     .firstView = 2,
     .lastView = 3,
     .roomState = ANY},
    {.stage = STAGE_SALTREACH_NIGHT,
     .area = area::SaltreachSouvenirShop,
     .firstView = 2,
     .lastView = 3,
     .roomState = ANY},
};

/// Sorted keys of pictures.
// clang-format off
constexpr u64 PICTURES[] = {
    0x00c6ebfa46d15695, 0x02dec25293759773, 0x055f76dd975ec103, 0x059f82accf023007, 0x064d6265a622547f,
    0x0a2b7244b945083c, 0x0add0ff91f44a1c6, 0x0ebcf04d045f28fd, 0x1013f2c00317d159, 0x11a463e2736cb367,
    0x12bfd62c18d90bc5, 0x152c38c815e721cd, 0x19914c4870c912c1, 0x1a7d5898be3d7fd8, 0x1c55d3e6f2b09816,
    0x1d7a457ed3906299, 0x1f980b9cedae3f11, 0x20938c698a95aa3f, 0x20e5f0747895e209, 0x216991feed9bbd31,
    0x219a84fb409716e3, 0x21e45dfdaa91b11f, 0x23093aa5c21e03e0, 0x24779e9caafe73eb, 0x2969efdfb221bb4a,
    0x29d42e528099252c, 0x31daffe3cde8b021, 0x326114c471f46412, 0x33d427a78909a7c0, 0x347bcaa10f6388fd,
    0x36704ca61eb72028, 0x3732573b56af7965, 0x37a4b8e50653a3ca, 0x38c7451dce779f4d, 0x3965737eb01d7bb4,
    0x3bcdba71946b8af6, 0x3bee0cfcad7dc9e5, 0x3c00ea8617d7804a, 0x3c59b36e4fdd59d0, 0x407589de592becec,
    0x40e255a5a2b550b7, 0x41826a7fd18801b3, 0x427fcd57d00c5432, 0x4366c3eb5992dad8, 0x43d2e26a69189431,
    0x444a1ea081efccbf, 0x44f8cf025cdf6381, 0x45c35f753cd0231a, 0x47d42f51f11f61e1, 0x48a3a1ab8f99d12b,
    0x49b67e44e2ce724e, 0x49c072101c5c24bd, 0x4bcf1661e63600d5, 0x517ab99db12b8ff1, 0x51993dd44e9122c0,
    0x51df0c8155297630, 0x521a6b6aa0ca85eb, 0x52ce6ba9345d58da, 0x5795c0dfb3ebbf74, 0x57f633678787d168,
    0x5a77e97fa18305a9, 0x5decd98345844426, 0x5e136ea13eeeb86e, 0x5eb61be60d74a2b0, 0x5f19d7f0a6645b13,
    0x5f1a5c1148432e71, 0x616fbf43b7348ba7, 0x61ccd39910414bf1, 0x627f5a434f854acc, 0x64aa050e263b6c62,
    0x6638f2cd5949a03d, 0x6721be75eeb71241, 0x712e0d79544bd818, 0x7577b5738b161b3c, 0x7860264ed97e3a24,
    0x7915ff80bbfbc935, 0x7a96dc8930b698b7, 0x7b8a7db3b9adb980, 0x7e4037536814bdef, 0x7f09934f6f240f92,
    0x7f2cf266a990df16, 0x7f36fbe4bd20a907, 0x7f7ef2c796593d7f, 0x800d3baf161e1541, 0x80f4a2fff345d9b9,
    0x82006a87cda6e121, 0x845f55c8bdae17e6, 0x85eaa87823a7b858, 0x8690fe54983509ee, 0x8b021b5291024930,
    0x8c0615ebd5abd18f, 0x8c2766a85e298256, 0x9007c87f39127f06, 0x91442c8ae2941e03, 0x92f9bbb20e70bd59,
    0x963487c0188714a3, 0x97ec98bc51dcb863, 0x98eca08224c2c57f, 0x99b2268b4b311259, 0x9b193b8ea9497a0e,
    0x9b29f508826f49e6, 0x9b3f576093b4fdde, 0x9ddb808160945976, 0x9e3c1cc8dcc9492d, 0x9ed67aa1c65ce6c2,
    0xa1c92f895524ad09, 0xa43450f64d772510, 0xa466853e4706714d, 0xa509f6a24997e9a6, 0xa6049e7455665270,
    0xa7a2528291398ee6, 0xaa79cd387883a6bb, 0xaabe5dd8bb03b135, 0xabd5f44e29b7e523, 0xac06d2a46d38619b,
    0xaca424298bcbdc2c, 0xae878387fe1c15be, 0xb025000e4fa2e7b2, 0xb22260f6f6809f73, 0xb2753a94e495a1a0,
    0xb4abcf5a0da9d3e3, 0xb8b60798c06d8be6, 0xb8fcb606230fc724, 0xbba53ec582c2654f, 0xbccb07702185edb7,
    0xbd4765839cad9ce1, 0xc2d66d077bf62021, 0xc352d436d8d591a6, 0xc46127cf07a3e088, 0xc5e4a6fd27eccf0e,
    0xca614c49b3dfa675, 0xca7aa19169f9e778, 0xd0040685e7f6e7ae, 0xd0658473516c960c, 0xd128c4378a343866,
    0xd1e8cd6be7a947c5, 0xd36994e085dc224e, 0xd3ef6d6df39ea5ce, 0xd43f574a402db485, 0xd551c90754123f37,
    0xd5e1c68d55ca089f, 0xd7606ca4f8533a35, 0xd979d49c772a3b34, 0xda701e2447c12fde, 0xdcafb0844c027bbd,
    0xded2f9787b38a25f, 0xdfd67ac4d8962587, 0xe46333e8362b17e1, 0xe72d18dfdfbaf5ee, 0xe8ca6ce8b2d4623f,
    0xe8e2986ba7c3b5f8, 0xea28f659e97a23cb, 0xec8e7706e53517f1, 0xed1802784cca0053, 0xedd6d505b56a33c0,
    0xefb38bdc91a3f3a4, 0xf2594e0a2f28f6a3, 0xf3632d0797a902d5, 0xf3de9971febbd91f, 0xf440d0c6f833ebc2,
    0xf474d83f7272fead, 0xf5e87556c2f2c1e1, 0xf72bb478cd034227, 0xf947c7f62309fcc6, 0xfe8906ba05fcabdf,
    0xff08f7fb070b0817, 0xffc5e5b7cd49cc98,
};
// clang-format on
static_assert(std::is_sorted(std::begin(PICTURES), std::end(PICTURES)));

/// Its foreground hides what the figures would show beside the picture, where the pack has that piece.
constexpr u64 PICTURE_WITH_EXTENSION = 0x1c6929d514001ea6;

// For the laboratory's rule, view 12 in state 1 gives true. View 11 lies within 2 to 13 but is the
// excepted one, and view 12 in state 2 fails on the state; both give false.
bool _isInScene(const SceneRule& rule, const HdLocation& at) {
    return at.stage == rule.stage && at.area == rule.area &&
           (rule.roomState == ANY || at.roomState == rule.roomState) && at.view >= rule.firstView &&
           at.view <= rule.lastView && at.view != rule.exceptView;
}

} // namespace

// Three independent grounds, of which one suffices: the picture is listed, the place fits a rule,
// or the foreground pack brings the extension. The first goes by the key alone, whatever the
// location says. The last depends on what is loaded at the moment, so the same arguments can give
// another answer once the foreground is available. Its pack is looked at only after that flag.
bool figuresReachMargins(u64 key, const HdLocation& location) {
    // The binary search finds keys only in ascending order, so a new one has to go in at its
    // sorted place; the assertion below the list stops the build otherwise.
    // `PICTURE_WITH_EXTENSION` must stay out of the list, or its figures would show without the
    // piece that hides them.
    return std::binary_search(std::begin(PICTURES), std::end(PICTURES), key) ||
           std::any_of(std::begin(SCENES), std::end(SCENES),
                       [&](const SceneRule& rule) { return _isInScene(rule, location); }) ||
           (key == PICTURE_WITH_EXTENSION && gHd.foregroundAvailable &&
            cyBridgeSideExtension(gHd.foregroundPack));
}

} // namespace host
