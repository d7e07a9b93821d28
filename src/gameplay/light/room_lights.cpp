// Chooses, for each model, the three lights that count most, and writes them as the console takes them.
//
// Lights stand in the room's frame, that of gGfxViewCoord, and so are all places and directions here.
#include "gameplay/areas/disc_list.h"
#include "gameplay/areas/stage_records.h"
#include "gameplay/light/lights.h"
#include "main/flow/room_hooks.h"
#include "main/models/angles.h"
#include "main/models/gfx.h"
#include "main/sdkfunc/unit_vector.h"
#include "main/tasks/session.h"
#include "main/tasks/task.h"
#include "vantic/libgte.h"

#include <algorithm>
#include <cstdlib>
#include <cstring>
#include <iterator>

// Lights a model by its place in the room: lights are scored by distance and color, sifted by cone
// and camera view, and the best become direction rows and color columns in the model's own
// matrices. The room's task keeps _gRoom current and composes light frames that moved; a model lit
// earlier makes the room ready itself. Results are kept per model and given again while its place,
// the light count and _gLightingVersion agree. A new look-up, a moved room light or an override
// therefore raises that version.
WorldCoordTransientPointLight gWorldCoordTransientPointLights[8];

namespace {

constexpr s32 LIGHTS = 3; // that fall on a model
constexpr WorldCoordRoomAmbientEntry gWorldCoordDefaultRoomAmbientEntry = {.color = {1024, 1024, 1024, 1024}};

// --- The current room

/// Looked up once: each look-up asks the disc's tables for their sizes.
struct RoomLights {
    bool isKept;     // while the room's task lives
    bool isPrepared; // the lights hang in the room
    GameLocationKey location;
    const WorldCoordRoomLighting* lighting; // null: the room has none
    WorldCoordRoomLighting sets;            // as they were looked up: a room may point at others
    DiscList<WorldCoordLight> directional;
    DiscList<WorldCoordPointLight> points;
    DiscList<WorldCoordSpotLight> cones;
    s32 lightCount;
    u8 view; // the camera's number
    WorldCoordRoomAmbientEntry ambient;
};
RoomLights _gRoom;

/// Counts whatever changes the light in the whole room.
u32 _gLightingVersion;

// A negative count gives an empty list, and a count beyond what the array holds is cut: 5 asked of
// 3 gives 3.
template <typename Light> DiscList<Light> _listOf(Light* lights, s32 count) {
    const u32 available = discArrayCount(lights, sizeof(Light));
    return {lights, lights + std::min(available, static_cast<u32>(std::max(count, 0)))};
}

// Row 0 of the table holds the number of views, the rows from 1 on their colors. View 0, a view
// above that number or a missing table falls back to the default.
WorldCoordRoomAmbientEntry _ambientOf(const WorldCoordRoomLighting& lighting, u8 view) {
    WorldCoordRoomAmbientEntry* const table = lighting.ambientTable;
    const WorldCoordRoomAmbientEntry* const count = discElement(table, 0);
    const WorldCoordRoomAmbientEntry* const entry =
        count && view != 0 && view <= count->viewCount ? discElement(table, view) : nullptr;
    return entry ? *entry : gWorldCoordDefaultRoomAmbientEntry;
}

bool _isSameRoom(const GameLocationKey& a, const GameLocationKey& b) {
    return a.stage == b.stage && a.area == b.area && a.roomState == b.roomState;
}

void _lookUpRoom() {
    const GameLocationKey& location = gGameSession->location;
    const WorldCoordRoomLighting* const lighting = stageRoomLighting(location);
    const WorldCoordRoomLighting sets = lighting ? *lighting : WorldCoordRoomLighting{};
    // isPrepared survives only for the same room with the same light set, so a mere change of view
    // doesn't place the lights again. Fields not named here become zero, which leaves the lists
    // empty for a room without lights.
    _gRoom = {.isKept = _gRoom.isKept,
              .isPrepared = _gRoom.isPrepared && _isSameRoom(_gRoom.location, location) &&
                            _gRoom.sets.lights == sets.lights,
              .location = location,
              .lighting = lighting,
              .sets = sets};
    _gLightingVersion++;
    if (!lighting) {
        return;
    }
    if (const WorldCoordRoomLights* const lights = discElement(lighting->lights, 0)) {
        _gRoom.directional = _listOf(lights->directionalLights, lights->directionalLightCount);
        _gRoom.points = _listOf(lights->pointLights, lights->pointLightCount);
        _gRoom.cones = _listOf(lights->coneLights, lights->coneLightCount);
        _gRoom.lightCount = static_cast<s32>((_gRoom.directional.last - _gRoom.directional.first) +
                                             (_gRoom.points.last - _gRoom.points.first) +
                                             (_gRoom.cones.last - _gRoom.cones.first));
    }
    _gRoom.view = viewGetMappedIndex();
    _gRoom.ambient = _ambientOf(*lighting, _gRoom.view);
}

template <typename Visit> void _eachRoomLight(Visit visit) {
    for (WorldCoordLight& light : _gRoom.directional) {
        visit(light.transform);
    }
    for (WorldCoordPointLight& light : _gRoom.points) {
        visit(light.head.transform);
    }
    for (WorldCoordSpotLight& light : _gRoom.cones) {
        visit(light.head.transform);
    }
}

// A stamp of 0 marks the frame as moved; _composeMovedLights passes over the others.
void _placeInRoom(GfxCoord& frame) {
    frame.parent = &gGfxViewCoord;
    frame.composeStamp = 0;
}

void _turnCone(WorldCoordSpotLight& light) {
    const SVECTOR& axis = light.axis;
    // The hint stands at right angles to the axis: (0, 0, 4096) gives (0, -4096, 0). An axis along
    // x would give a zero hint that way, so it takes (0, -vx, 0) instead.
    const SVECTOR hint = axis.vy || axis.vz ? SVECTOR{0, static_cast<s16>(-axis.vz), axis.vy, 0}
                                            : SVECTOR{0, static_cast<s16>(-axis.vx), 0, 0};
    gfxBuildOrthonormalBasis(&light.head.transform.coord, &axis, &hint);
}

void _composeMovedLights() {
    _eachRoomLight([](GfxCoord& frame) {
        if (frame.composeStamp == 0) {
            actorRenderComposeCoordRelative(&frame, &gGfxViewCoord);
            _gLightingVersion++;
        }
    });
}

void _prepareRoom() {
    // Composing comes last, since it takes in the parent set by _placeInRoom and the rotation
    // written by _turnCone.
    _eachRoomLight(_placeInRoom);
    std::ranges::for_each(_gRoom.cones, _turnCone);
    _composeMovedLights();
    _gRoom.isPrepared = true;
}

bool _isUpToDate() {
    const GameLocationKey& location = gGameSession->location;
    const WorldCoordRoomLighting* const lighting = _gRoom.lighting;
    // Without the room's task isKept is false, so each call looks the room up anew. The live
    // record is compared with the copied pointers too, since a room may swap its lights or ambient
    // table while the location stays the same.
    return _gRoom.isKept && _isSameRoom(_gRoom.location, location) && _gRoom.location.view == location.view &&
           (!lighting ||
            (lighting->lights == _gRoom.sets.lights && lighting->ambientTable == _gRoom.sets.ambientTable));
}

const RoomLights& _currentRoom() {
    if (!_isUpToDate()) {
        _lookUpRoom();
    }
    // Creatures may be lit before the room's task had its turn.
    if (_gRoom.isKept && !_gRoom.isPrepared) {
        _prepareRoom();
    }
    return _gRoom;
}

void _forgetRoom(Task*) {
    _gRoom = {};
}

// --- The strongest lights

struct Candidate {
    s32 score, attenuation;
    const WorldCoordLight* light;
    bool isDirectional;
};

/// The strongest first; of equal ones the first that was offered. The fourth is the one just left out.
struct Candidates {
    Candidate best[LIGHTS + 1];
    s32 count;

    void offer(WorldCoordLight& light, s32 attenuation, bool isDirectional) {
        light.transform.param.light.attenuation = static_cast<s16>(attenuation);
        const auto [r, g, b, reserved] = light.color;
        // Nearness weighs far more than color. White at 4096 per channel adds 65536 >> 8 = 256 to
        // 3840, which makes 4096; black stays at 3840. At an attenuation of 2048 they score 2048
        // and 1920.
        const s64 score = s64{((8 * r + 6 * g + 2 * b) >> 8) + 3840} * attenuation;
        if (score < ONE) {
            return;
        }
        const Candidate candidate = {static_cast<s32>(score / ONE), attenuation, &light, isDirectional};
        s32 slot = count;
        // Only strictly weaker entries are passed, which keeps equal scores in the order of their
        // offers.
        while (slot > 0 && best[slot - 1].score < candidate.score) {
            slot--;
        }
        if (slot > LIGHTS) {
            return;
        }
        count = std::min(count + 1, LIGHTS + 1);
        // With four entries the count stays at 4 and the weakest falls out: for slot 1, entries 1
        // and 2 move to 2 and 3.
        std::move_backward(best + slot, best + count - 1, best + count);
        best[slot] = candidate;
    }
};

VECTOR _offset(const VECTOR& place, const WorldCoordLight& light) {
    const s32* const at = light.transform.workm.t;
    return {place.vx - at[0], place.vy - at[1], place.vz - at[2], 0};
}

s32 _attenuation(const VECTOR& offset, s32 inner, s32 outer) {
    // Halves are squared, so the sum is a quarter of the squared distance; full and end are
    // divided by 4 to match.
    const auto square = [](s64 value) { return value / 2 * (value / 2); };
    const s64 distance = square(offset.vx) + square(offset.vy) + square(offset.vz);
    const s64 full = s64{inner} * inner / 4, end = s64{outer} * outer / 4;
    if (distance > end) {
        return 0;
    }
    if (distance <= full) {
        return ONE;
    }
    // Here range is at least 1, since distance lies above full and not above end. Light fades in
    // step with the squared distance: inner 1000 and outer 2000 give full 250000 and end 1000000;
    // 1500 away along x is 562500, so 4096 * 437500 / 750000 = 2389.
    s64 range = end - full, into = distance - full;
    // Both shrink by the same factor, so their ratio holds but for rounding. A range that shrinks
    // ends at 65536 or more and can't become a zero divisor.
    while (range >= 1 << 20) {
        range /= 16;
        into /= 16;
    }
    return static_cast<s32>(ONE * (range - into) / range);
}

bool _isSeen(const WorldCoordLight& light, u8 view) {
    const s16 only = light.transform.param.light.viewId;
    return only == 0 || only == view;
}

bool _isInCone(const WorldCoordSpotLight& light, const VECTOR& offset) {
    const MATRIX& frame = light.head.transform.workm;
    s16 direction[3];
    unitVector(offset.vx, offset.vy, offset.vz, direction);
    // The third column of the frame serves as the cone's axis. Both vectors are scaled to 4096,
    // hence the shift by 12. The angle is the full opening: 1024, a quarter turn, admits what is
    // less than 512 off the axis, a cosine above about 2896.
    const s32 cosine =
        (frame.m[0][2] * direction[0] + frame.m[1][2] * direction[1] + frame.m[2][2] * direction[2]) >> 12;
    return cosine > rcos(light.angle / 2);
}

// Lights are offered in the order transient, point, cone, directional, and that order settles
// ties. Transient lights shine in every view; the others are tested with _isSeen.
Candidates _choose(const RoomLights& room, const VECTOR& place) {
    Candidates chosen = {};
    for (WorldCoordTransientPointLight& transient : gWorldCoordTransientPointLights) {
        if (transient.framesLeft) {
            WorldCoordPointLight& light = transient.light;
            chosen.offer(light.head, _attenuation(_offset(place, light.head), light.inner, light.outer),
                         false);
        }
    }
    for (WorldCoordPointLight& light : room.points) {
        const VECTOR offset = _offset(place, light.head);
        // A point light farther off than its outer radius on x or z alone would get an attenuation
        // of 0 anyway, so it is dropped before the squares are reckoned.
        if (_isSeen(light.head, room.view) && std::abs(offset.vx) / 2 <= light.outer / 2 &&
            std::abs(offset.vz) / 2 <= light.outer / 2) {
            chosen.offer(light.head, _attenuation(offset, light.inner, light.outer), false);
        }
    }
    for (WorldCoordSpotLight& light : room.cones) {
        const VECTOR offset = _offset(place, light.head);
        if (_isSeen(light.head, room.view) && _isInCone(light, offset)) {
            chosen.offer(light.head, _attenuation(offset, light.inner, light.outer), false);
        }
    }
    for (WorldCoordLight& light : room.directional) {
        if (_isSeen(light, room.view)) {
            chosen.offer(light, ONE, true);
        }
    }
    return chosen;
}

// --- The two matrices

bool gWorldCoordAmbientColorOverrideEnabled, _gWorldCoordLightColorScaleOverrideEnabled;
SVECTOR gWorldCoordAmbientColorOverride;
u16 _gWorldCoordLightColorScaleOverride[3];

// Null switches the override off and leaves the old values in place. The version rises either way,
// since kept colors already include the overrides.
bool _setOverride(const SVECTOR* values, void* destination, u32 bytes) {
    _gLightingVersion++;
    if (values) {
        std::memcpy(destination, values, bytes);
    }
    return values;
}

/// One row: from the model to the light.
void _writeDirection(const Candidate& chosen, const VECTOR& place, s16* row) {
    const s32* const at = chosen.light->transform.workm.t;
    if (chosen.isDirectional) {
        // The position of a directional light, seen from the room's origin, is itself the
        // direction, so the model's place doesn't matter.
        unitVector(at[0], at[1], at[2], row);
    } else {
        unitVector(at[0] - place.vx, at[1] - place.vy, at[2] - place.vz, row);
    }
}

/// Two lights that change places must not be seen to do so: the last one fades as the next comes near to it,
/// and both go on as ambient light. Gives what is left of the last one.
s32 _handOver(const Candidate& last, const Candidate& next, s32* ambient) {
    constexpr s32 FADE = 512;
    s32 left = last.attenuation;
    const s32 lead = last.attenuation - next.attenuation;
    // The order goes by score, so the last light may have less attenuation than the next; max then
    // holds the result at 0. With 1000 against 800 the lead is 200, and 1000 * 200 / 512 = 390 is
    // left. A directional light as the next one causes no fading.
    if (!next.isDirectional && lead < FADE) {
        left = std::max(last.attenuation * lead / FADE, 0);
    }
    // With those numbers and a next score of 800, (1000 - 390) / 4 + 800 / 4 = 352 goes to each
    // channel, before the next light's own tint.
    const s32 shared = (last.attenuation - left) / 4 + next.score / 4;
    ambient[0] = shared + next.light->color.r / 64;
    ambient[1] = shared + next.light->color.g / 64;
    ambient[2] = shared + next.light->color.b / 64;
    return left;
}

void _writeMatrices(const Candidates& chosen, const VECTOR& place, s32 first, s32 end, MATRIX* light,
                    MATRIX* color) {
    // Row i of the light matrix and column i of the color matrix belong to the same light. The end
    // is at most 3, so best[i + 1] lies within the four entries.
    for (s32 i = first; i < std::min(end, chosen.count); i++) {
        const Candidate& candidate = chosen.best[i];
        s32 attenuation = candidate.attenuation;
        if (i == end - 1 && i + 1 < chosen.count) {
            attenuation = _handOver(candidate, chosen.best[i + 1], color->t);
        }
        _writeDirection(candidate, place, light->m[i]);
        color->m[0][i] = static_cast<s16>(candidate.light->color.r * attenuation / ONE);
        color->m[1][i] = static_cast<s16>(candidate.light->color.g * attenuation / ONE);
        color->m[2][i] = static_cast<s16>(candidate.light->color.b * attenuation / ONE);
    }
}

void _writeAmbient(const WorldCoordRoomAmbientEntry& room, MATRIX* color) {
    // The override replaces even the share that _handOver wrote. Without it, the brighter of that
    // share and the room's ambient stands in each channel.
    if (gWorldCoordAmbientColorOverrideEnabled) {
        placeAt(*color, gWorldCoordAmbientColorOverride);
    } else {
        color->t[0] = std::max<s32>(color->t[0], room.color.r);
        color->t[1] = std::max<s32>(color->t[1], room.color.g);
        color->t[2] = std::max<s32>(color->t[2], room.color.b);
    }
    if (_gWorldCoordLightColorScaleOverrideEnabled) {
        for (s32 i = 0; i < 3; i++) {
            for (s16& value : color->m[i]) {
                // Row i is one color channel across the three lights, and a scale of ONE leaves it
                // as it is. The ambient color, in t, isn't scaled.
                value = static_cast<s16>(value * _gWorldCoordLightColorScaleOverride[i] / ONE);
            }
        }
    }
}

/// What a model was last given. Most models stand still most of the time.
struct KeptLighting {
    const TmdObject* model;
    VECTOR place;
    u32 version;
    s32 lightCount;
    MATRIX light, color;
};
KeptLighting _gKeptLighting[64];

KeptLighting& _keptFor(const TmdObject* model) {
    // Models whose addresses lie 4096 bytes apart (64 slots of 64 bytes) share a slot and push
    // each other out; the model pointer in the entry tells whose result it is.
    return _gKeptLighting[reinterpret_cast<uintptr_t>(model) / 64 % std::size(_gKeptLighting)];
}

s32 _countTransientLights() {
    return static_cast<s32>(std::ranges::count_if(
        gWorldCoordTransientPointLights,
        [](const WorldCoordTransientPointLight& transient) { return transient.framesLeft != 0; }));
}

} // namespace

void worldCoordUpdateRoomLightsTask(Task* task) {
    if (task->state == 0) {
        task->release = _forgetRoom;
        task->state = 1;
        _gRoom = {.isKept = true};
        for (WorldCoordTransientPointLight& transient : gWorldCoordTransientPointLights) {
            _placeInRoom(transient.light.head.transform);
            transient.framesLeft = 0;
        }
    }
    if (!_currentRoom().lighting) {
        taskKill(task);
        return;
    }
    // The room's frame is composed first, because the light frames are then composed relative to
    // it.
    actorRenderComposeCoord(&gGfxViewCoord);
    for (WorldCoordTransientPointLight& transient : gWorldCoordTransientPointLights) {
        if (transient.framesLeft) {
            // Transient lights are composed on each run without raising the version: no result is
            // kept or reused while one of them shines.
            actorRenderComposeCoordRelative(&transient.light.head.transform, &gGfxViewCoord);
        }
    }
    _composeMovedLights();
}

void worldCoordSetModelLighting(const TmdObject* model, const VECTOR* worldPosition, s32 firstLightIndex,
                                s32 lightCount) {
    const RoomLights& room = _currentRoom();
    // With no room lighting, or a range that reaches past the third light, the matrices keep what
    // they held.
    if (!room.lighting || firstLightIndex + lightCount > LIGHTS) {
        return;
    }
    const MATRIX& view = gGfxViewCoord.workm;
    // Taking off the frame's translation and then applying its transposed rotation undoes the
    // composed frame, which brings the place into the frame of the lights.
    const VECTOR fromView = {worldPosition->vx - view.t[0], worldPosition->vy - view.t[1],
                             worldPosition->vz - view.t[2], 0};
    VECTOR place = {};
    ApplyTransposeMatrixLV(&view, &fromView, &place);

    const s32 transientCount = _countTransientLights();
    // A start above 0 leaves the earlier columns to the caller, so such a result isn't this
    // function's alone and isn't kept.
    const bool isKept = room.isKept && transientCount == 0 && firstLightIndex == 0;
    KeptLighting& kept = _keptFor(model);
    MATRIX& color = *model->colorMtx;
    if (isKept && kept.model == model && kept.version == _gLightingVersion && kept.lightCount == lightCount &&
        kept.place.vx == place.vx && kept.place.vy == place.vy && kept.place.vz == place.vz) {
        std::memcpy(model->lightMtx->m, kept.light.m, sizeof(kept.light.m));
        color = kept.color;
        return;
    }

    for (auto& row : color.m) {
        // Cleared columns make unused slots dark, whatever direction their rows still hold.
        // Columns before firstLightIndex stay as they are.
        std::fill(row + firstLightIndex, std::end(row), s16{0});
    }
    std::ranges::fill(color.t, 0);
    const s32 used = std::min(lightCount, room.lightCount + transientCount);
    _writeMatrices(_choose(room, place), place, firstLightIndex, firstLightIndex + used, model->lightMtx,
                   &color);
    _writeAmbient(room.ambient, &color);
    if (isKept) {
        // Copied after the ambient step, so the overrides are in it, while anything a caller
        // paints on the matrix later is not.
        kept = {model, place, _gLightingVersion, lightCount, *model->lightMtx, color};
    }
}

void lightModelAt(const TmdObject* model, GfxCoord& frame) {
    actorRenderComposeCoord(&frame);
    const VECTOR place = {frame.workm.t[0], frame.workm.t[1], frame.workm.t[2], 0};
    worldCoordSetModelLighting(model, &place, 0, LIGHTS);
}

void worldCoordSetModelAmbientColor(const TmdObject* model, s16 r, s16 g, s16 b) {
    // Lasts only until the model's lighting is next written, as that sets t anew.
    placeAt(*model->colorMtx, r, g, b);
}

void worldCoordSetAmbientColorOverride(const SVECTOR* color) {
    gWorldCoordAmbientColorOverrideEnabled =
        _setOverride(color, &gWorldCoordAmbientColorOverride, sizeof(gWorldCoordAmbientColorOverride));
}

void worldCoordSetLightColorScaleOverride(const SVECTOR* scale) {
    // Three 16-bit values are copied, one for each color channel; the fourth of the SVECTOR stays
    // behind.
    _gWorldCoordLightColorScaleOverrideEnabled =
        _setOverride(scale, _gWorldCoordLightColorScaleOverride, sizeof(_gWorldCoordLightColorScaleOverride));
}

void taskRunExitCallbackTask(Task* task) {
    taskCallExit(task);
}
