// Darro's eyes and mouth: pictures that take the place of those on his face.
#include "actors/actor_800100/actor_800100.h"
#include "gameplay/heroine/player_actor_states.h"
#include "port/assets/asset_rows.h"

namespace {

u32 _gActor800100EyesOpenPixels[84], _gActor800100EyesHalfClosedPixels[84], _gActor800100EyesClosedPixels[84];
u32 _gActor800100MouthClosedPixels[78], _gActor800100MouthOpenPixels[78];
CY_ARRAY("actor_800100/_gActor800100EyesOpenPixels", _gActor800100EyesOpenPixels);
CY_ARRAY("actor_800100/_gActor800100EyesHalfClosedPixels", _gActor800100EyesHalfClosedPixels);
CY_ARRAY("actor_800100/_gActor800100EyesClosedPixels", _gActor800100EyesClosedPixels);
CY_ARRAY("actor_800100/_gActor800100MouthClosedPixels", _gActor800100MouthClosedPixels);
CY_ARRAY("actor_800100/_gActor800100MouthOpenPixels", _gActor800100MouthOpenPixels);

// clang-format off
#define PICTURE(block) {{.pixels = block}, {.operation = 255}}
// clang-format on
GpuImageUpload _gEyesOpen[] = PICTURE(_gActor800100EyesOpenPixels);
GpuImageUpload _gEyesHalfClosed[] = PICTURE(_gActor800100EyesHalfClosedPixels);
GpuImageUpload _gEyesClosed[] = PICTURE(_gActor800100EyesClosedPixels);
GpuImageUpload _gMouthClosed[] = PICTURE(_gActor800100MouthClosedPixels);
GpuImageUpload _gMouthOpen[] = PICTURE(_gActor800100MouthOpenPixels);

GpuImageUpload* const _gOpen[] = {_gEyesOpen, nullptr};
GpuImageUpload* const _gClosing[] = {_gEyesOpen, _gEyesHalfClosed, _gEyesClosed, nullptr};
GpuImageUpload* const _gOpening[] = {_gEyesClosed, _gEyesHalfClosed, _gEyesOpen, nullptr};
GpuImageUpload* const _gBlink[] = {_gEyesOpen,       _gEyesHalfClosed, _gEyesClosed,
                                   _gEyesHalfClosed, _gEyesOpen,       nullptr};
GpuImageUpload* const _gMouthOpens[] = {_gMouthOpen, nullptr};
GpuImageUpload* const _gMouthCloses[] = {_gMouthClosed, nullptr};

// By sequence, which counts from 1.
GpuImageUpload* const* const _gActor800100EyeTextureSequences[] = {nullptr, _gOpen, _gClosing, _gOpening,
                                                                   _gBlink};
GpuImageUpload* const* const _gActor800100MouthTextureSequences[] = {nullptr, _gMouthOpens, _gMouthCloses};

constexpr PlayerActorFacePart _gEyes = {.place = {0, 40, 21, 8}, .frameTicks = 4};
constexpr PlayerActorFacePart _gMouth = {.place = {8, 64, 13, 12}, .frameTicks = 8};

template <size_t COUNT>
GpuImageUpload* const* _picturesOf(GpuImageUpload* const* const (&sequences)[COUNT], u8 sequence) {
    return sequence < COUNT ? sequences[sequence] : nullptr;
}

} // namespace

void actor_800100::tickFace(Task* task) {
    GameActor& actor = *gameActorOf(task);
    playerActorTickFacePart(task, _gEyes,
                            _picturesOf(_gActor800100EyeTextureSequences, actor.textureSequenceA),
                            actor.textureSequenceA, actor.textureDelayA, actor.textureFrameA);
    playerActorTickFacePart(task, _gMouth,
                            _picturesOf(_gActor800100MouthTextureSequences, actor.textureSequenceB),
                            actor.textureSequenceB, actor.textureDelayB, actor.textureFrameB);
}
