// The plaza's two officers. While she walks they are plain bodies that stand where the film shows their
// places; in scenes they get bodies that move, and hand on to the heroine what scripts want of her.
#include "stages/meridane/actors/police_officers/police_officers.h"

#include "gameplay/areas/area.h"
#include "gameplay/areas/disc_list.h"
#include "gameplay/effects/effect_draw.h"
#include "gameplay/light/lights.h"
#include "gameplay/scenes/scene.h"
#include "gameplay/sounds/placed_sound.h"
#include "main/disc/cdqueue.h"
#include "main/frame/display.h"
#include "main/frame/displaymode.h"
#include "main/models/model_textures.h"
#include "main/sound/sound.h"
#include "main/tasks/on_message.h"
#include "main/tasks/session.h"
#include "main/tasks/task_children.h"
#include "main/tasks/task_rows.h"
#include "port/assets/asset_rows.h"
#include "shared/clips/clip_rig.h"
#include "shared/kit/creature.h"
#include "shared/kit/creature_messages.h"
#include "stages/meridane/rooms/plaza/plaza_films.h"

#include <algorithm>
#include <iterator>
#include <utility>

namespace {

constexpr s32 PARTS = 19;
CY_MODEL("police_officers", _gPoliceRookieBody, PARTS);
CY_MODEL("police_officers", _gPoliceRookieCulledBody, PARTS);
CY_MODEL("police_officers", _gPoliceSergeantBody, PARTS);
CY_MODEL("police_officers", _gPoliceSergeantCulledBody, PARTS);

// --- Clips. Those of the talks at the walk come with the plaza.

#define PLAZA_CLIP(name) CY_CLIP("meridane_plaza", name, PARTS)
#define OFFICER_CLIP(name) CY_CLIP("police_officers", name, PARTS)

PLAZA_CLIP(_gPoliceRookieStandClip);
PLAZA_CLIP(_gPoliceRookieLookAtBadgeClip);
PLAZA_CLIP(_gPoliceRookieShiftStanceClip);
PLAZA_CLIP(_gPoliceRookieIdleClip);
PLAZA_CLIP(_gPoliceRookieExplainSwatClip);
OFFICER_CLIP(_gPoliceRookieStepAsideClip);
OFFICER_CLIP(_gPoliceRookieAsideIdleClip);
OFFICER_CLIP(_gPoliceRookieWatchKesraEnterClip);
OFFICER_CLIP(_gPoliceRookieWalkToSergeantClip);
OFFICER_CLIP(_gPoliceRookieHaltClip);
OFFICER_CLIP(_gPoliceRookieTalkIdleClip);
OFFICER_CLIP(_gPoliceRookieAskSergeantClip);
OFFICER_CLIP(_gPoliceRookieReportAgentClip);
OFFICER_CLIP(_gPoliceRookieTurnAwayClip);

PLAZA_CLIP(_gPoliceSergeantClearedForEntryClip);
PLAZA_CLIP(_gPoliceSergeantGoRightInClip);
PLAZA_CLIP(_gPoliceSergeantTalkIdleClip);
PLAZA_CLIP(_gPoliceSergeantOuttaControlClip);
PLAZA_CLIP(_gPoliceSergeantOuttaControlGestureClip);
PLAZA_CLIP(_gPoliceSergeantHelicopterDownClip);
PLAZA_CLIP(_gPoliceSergeantSomethingBigClip);
PLAZA_CLIP(_gPoliceSergeantWatchYourselfClip);
PLAZA_CLIP(_gPoliceSergeantRaiseArmClip);
PLAZA_CLIP(_gPoliceSergeantLowerArmClip);
PLAZA_CLIP(_gPoliceSergeantListenClip);
PLAZA_CLIP(_gPoliceSergeantTurnHeadClip);
PLAZA_CLIP(_gPoliceSergeantTurnHeadBackClip);
PLAZA_CLIP(_gPoliceSergeantHeardOfThemClip);
PLAZA_CLIP(_gPoliceSergeantTurnedIdleClip);
PLAZA_CLIP(_gPoliceSergeantDamnRookiesClip);
PLAZA_CLIP(_gPoliceSergeantTurnAwayClip);
PLAZA_CLIP(_gPoliceSergeantHunterFromBrinClip);
PLAZA_CLIP(_gPoliceSergeantIdleClip);

PLAZA_CLIP(_gKesraIdleClip);
PLAZA_CLIP(_gKesraShowBadgeClip);
PLAZA_CLIP(_gKesraPutAwayBadgeClip);
PLAZA_CLIP(_gKesraTurnToSergeantClip);
PLAZA_CLIP(_gKesraFaceSergeantClip);
PLAZA_CLIP(_gKesraAskSituationClip);
PLAZA_CLIP(_gKesraTurnFromSergeantClip);
PLAZA_CLIP(_gKesraAskAboutCiviliansClip);
PLAZA_CLIP(_gKesraThankOfficerClip);
PLAZA_CLIP(_gKesraAskAboutRoofClip);
PLAZA_CLIP(_gKesraLookAtWreckClip);

/// A clip, and the one that follows when it has run out; -1 for none.
struct OfficerClip {
    AnimationSet* clip;
    s16 next = -1;
};

// Clips that the tables below or the plain body refer to by name. They are indexes, so they must
// move along with the rows.
constexpr s16 ROOKIE_STANDS = 1, ROOKIE_STANDS_ASIDE = 7;
// The index is the number that scripts send. Clip 2 runs on into 3 and that into 4, which names
// itself and so repeats until another is asked for.
constexpr OfficerClip _gRookieClips[] = {
    {nullptr, 0},
    {&_gPoliceRookieStandClip},
    {&_gPoliceRookieLookAtBadgeClip, 3},
    {&_gPoliceRookieShiftStanceClip, 4},
    {&_gPoliceRookieIdleClip, 4},
    {&_gPoliceRookieExplainSwatClip, 4},
    {&_gPoliceRookieStepAsideClip, ROOKIE_STANDS_ASIDE},
    {&_gPoliceRookieAsideIdleClip, ROOKIE_STANDS_ASIDE},
    {&_gPoliceRookieWatchKesraEnterClip},
    {&_gPoliceRookieWalkToSergeantClip},
    {&_gPoliceRookieHaltClip},
    {&_gPoliceRookieTalkIdleClip, 11},
    {&_gPoliceRookieAskSergeantClip, 11},
    {&_gPoliceRookieReportAgentClip, 11},
    {&_gPoliceRookieTurnAwayClip},
    {nullptr, 0},
};

constexpr s16 SERGEANT_TALKS = 5, SERGEANT_STANDS = 24;
// Empty rows hold their places so that the numbers after them stay right. Clip 9 goes over to 24
// and clip 21 to 20, and both of these have no follower.
constexpr OfficerClip _gSergeantClips[] = {
    {nullptr, 0},
    {nullptr},
    {&_gPoliceSergeantClearedForEntryClip},
    {nullptr},
    {&_gPoliceSergeantGoRightInClip, SERGEANT_TALKS},
    {&_gPoliceSergeantTalkIdleClip, SERGEANT_TALKS},
    {&_gPoliceSergeantOuttaControlClip},
    {&_gPoliceSergeantOuttaControlGestureClip},
    {&_gPoliceSergeantHelicopterDownClip, SERGEANT_TALKS},
    {&_gPoliceSergeantSomethingBigClip, SERGEANT_STANDS},
    {&_gPoliceSergeantWatchYourselfClip, SERGEANT_STANDS},
    {nullptr, SERGEANT_STANDS},
    {nullptr, SERGEANT_STANDS},
    {nullptr},
    {&_gPoliceSergeantRaiseArmClip},
    {&_gPoliceSergeantLowerArmClip},
    {&_gPoliceSergeantListenClip},
    {&_gPoliceSergeantTurnHeadClip},
    {&_gPoliceSergeantTurnHeadBackClip},
    {&_gPoliceSergeantHeardOfThemClip},
    {&_gPoliceSergeantTurnedIdleClip},
    {&_gPoliceSergeantDamnRookiesClip, 20},
    {&_gPoliceSergeantTurnAwayClip},
    {&_gPoliceSergeantHunterFromBrinClip, 18},
    {&_gPoliceSergeantIdleClip},
    {nullptr, 0},
};

// Takes the column of clips out of a table at compile time, because a rig wants a plain array of
// sets. The index stays the same, so one number finds both the clip and its follower.
template <size_t COUNT> struct ClipSets {
    AnimationSet* byNumber[COUNT];

    constexpr explicit ClipSets(const OfficerClip (&clips)[COUNT]) : byNumber() {
        std::ranges::transform(clips, byNumber, &OfficerClip::clip);
    }
};
constexpr ClipSets _gRookieSets(_gRookieClips);
constexpr ClipSets _gSergeantSets(_gSergeantClips);

// The null entry holds index 10, so that the last clip keeps index 11.
constexpr AnimationSet* _gPlayerClips[] = {
    &_gKesraIdleClip,
    &_gKesraShowBadgeClip,
    &_gKesraPutAwayBadgeClip,
    &_gKesraTurnToSergeantClip,
    &_gKesraFaceSergeantClip,
    &_gKesraAskSituationClip,
    &_gKesraTurnFromSergeantClip,
    &_gKesraAskAboutCiviliansClip,
    &_gKesraThankOfficerClip,
    &_gKesraAskAboutRoofClip,
    nullptr,
    &_gKesraLookAtWreckClip,
};

// --- In what they differ

/// When a foot comes down, by the clip's cue. The rookie's steps go on to the next sound, and end at the
/// last.
constexpr s32 _gSergeantSteps[] = {0x51050006, 0x51050007},
              _gRookieSteps[] = {0x51050008, 0x51050009, 0x5105000A};

// Both ends of the wreck's range count: he is gone at frames 7 and 107 and there at 6 and 108. In
// a walk he appears at frame 230.
bool _isRookieHidden(s32 film, s32 frame) {
    return (film == PLAZA_FILM_WRECK && frame >= 7 && frame <= 107) || (plazaIsWalk(film) && frame < 230);
}
// In a walk he is there from frame 75 to 195. The rookie comes at 230, so the two aren't seen
// together in these films, and from 196 to 229 neither is.
bool _isSergeantHidden(s32 film, s32 frame) {
    return (plazaIsWalk(film) && (frame < 75 || frame > 195)) || film == PLAZA_FILM_WRECK ||
           film == PLAZA_FILM_ENTRANCE_TALK || film == PLAZA_FILM_ENTERING;
}

// All that tells the two officers apart, so that one set of tasks serves both. A body's task keeps
// a pointer to it in spawnArg2, so it has to outlive the bodies.
struct Officer {
    PoliceOfficer who;
    TaskDesc* tasks;
    AnimationSet* const* clips;
    s16 clipAtFirst, clipAfterScene; // of the plain body
    bool (*isHidden)(s32 film, s32 frame);
};
constexpr Officer _gRookie = {POLICE_OFFICER_ROOKIE, gPoliceOfficersRookieTaskDescriptors,
                              _gRookieSets.byNumber, ROOKIE_STANDS,
                              ROOKIE_STANDS_ASIDE,   _isRookieHidden};
constexpr Officer _gSergeant = {POLICE_OFFICER_SERGEANT, gPoliceOfficersSergeantTaskDescriptors,
                                _gSergeantSets.byNumber, SERGEANT_STANDS,
                                SERGEANT_TALKS,          _isSergeantHidden};

/// In the tables of their tasks.
enum OfficerRow : u8 { ROW_CONTROLLER, ROW_BODY, ROW_PLAIN_BODY };

/// Null where the room's variant doesn't place him. `number` counts from 0.
const AreaPlacement* _placementOf(PoliceOfficer who, s32* number = nullptr) {
    const AreaVariant* const variant = areaGetVariant(&gGameSession->location);
    if (!variant) {
        return nullptr;
    }
    const auto placements = discList(variant->placements);
    // Should the list hold an officer twice, the first one counts. The position in this list is
    // also the number by which policeOfficer looks up his actor.
    const auto place = std::find_if(placements.begin(), placements.end(),
                                    [who](const AreaPlacement& row) { return row.entryId == who; });
    if (place == placements.end()) {
        return nullptr;
    }
    if (number) {
        *number = static_cast<s32>(place - placements.begin());
    }
    return place;
}

// --- Their bodies

enum BodyState : u8 { BODY_POSED, BODY_PLAYS, BODY_FROZEN };

struct Body {
    ModelLight light;
    ClipRig rig;
    AnimationSlot slots[PARTS];
    u8 poses[PARTS][16];
    // The record whose cue was looked at last, so that it sounds once and not in each frame it
    // lasts.
    const AnimationRecord* lastCue;
    BodyState state;
    u8 followUps; // PoliceOfficersSource
    // The next entry of _gRookieSteps. It stays at the last one when it gets there.
    u8 steps;
};

/// spawnArg1: the first clip; spawnArg2: the officer.
Body* _initBody(Task* task) {
    const Officer& officer = *static_cast<const Officer*>(task->spawnArg2.pointer);
    // A task without a model, or one for which there is no memory, is killed here. Callers have to
    // check for null and leave that task alone afterwards.
    Body* const body =
        task->bodyKind == TASK_BODY_MODEL ? static_cast<Body*>(memCalloc(sizeof(Body), false)) : nullptr;
    if (!body) {
        taskKill(task);
        return nullptr;
    }
    task->work = body;
    TmdObject& model = *task->extra.tmd;
    // The model points at matrices inside this work, so the work must last as long as the model is
    // drawn.
    model.lightMtx = &body->light.directions;
    model.colorMtx = &body->light.colors;
    model.flags = 0;
    rootOf(task).parent = &gGfxViewCoord;
    clipRigBind(body->rig, officer.clips, task, body->slots, body->poses);
    // The first clip is started and ticked at once, so the body has a proper pose in the frame in
    // which it appears.
    body->rig.restart(static_cast<s16>(task->spawnArg1.value));
    clipRigBegin(body->rig);
    clipRigTick(body->rig);
    // The room's placement says where his textures lie. If the variant doesn't place him, the
    // offsets stay as they are.
    if (const AreaPlacement* const place = _placementOf(officer.who)) {
        tmdSetTextureOffsets(&model, place->texturePageOffset, place->clutRowOffset);
    }
    // Both body tasks take a nonzero state to mean that the work exists.
    task->state = 1;
    return body;
}

void _drawShadow(const Task* task) {
    constexpr u32 SIDE = 768;
    constexpr SVECTOR DROP = {0, 896, 0, 0};
    // The shadow hangs on joint 1 and not on the root, so it stays under him when a clip carries
    // the body away from where it was placed.
    actorRenderDrawGroundShadow(&partOf(task, 1), SIDE, &DROP);
}

void _soundSteps(const Officer& officer, const GfxCoord& root, Body& body) {
    const AnimationRecord* const record = animationGetCurrentRecord(&body.rig.context, &body.slots[1]);
    if (!record || record == body.lastCue) {
        return;
    }
    body.lastCue = record;
    const auto play = [&root](s32 sound) {
        sndEvtRequestScriptStart(sound, worldCoordGetOriginAudioPan(&root), 0);
    };
    // The rookie has sounds for the first cue alone; the sergeant has one for each, and both may
    // fall on one record.
    const bool isFirst = record->flags & ANIMATION_RECORD_CUE_2,
               isSecond = record->flags & ANIMATION_RECORD_CUE_1;
    if (officer.who == POLICE_OFFICER_ROOKIE) {
        if (isFirst) {
            play(_gRookieSteps[body.steps]);
            // The index goes 0, 1, 2 and then stays at 2, the last of the three sounds.
            body.steps = std::min<u8>(body.steps + 1, std::size(_gRookieSteps) - 1);
        }
        return;
    }
    if (isFirst) {
        play(_gSergeantSteps[0]);
    }
    if (isSecond) {
        play(_gSergeantSteps[1]);
    }
}

s16 _followUpOf(const Body& body) {
    // As a size_t a negative number becomes huge, so the one comparison with the table's size
    // catches it, too. Numbers outside the table have no follower.
    const size_t clip = static_cast<size_t>(body.rig.playing);
    // The script's request says which officer's table holds the followers. It isn't taken from the
    // officer himself.
    if (body.followUps == POLICE_OFFICERS_FOLLOW_UP_ROOKIE) {
        return clip < std::size(_gRookieClips) ? _gRookieClips[clip].next : s16{-1};
    }
    return body.followUps == POLICE_OFFICERS_FOLLOW_UP_SERGEANT && clip < std::size(_gSergeantClips)
               ? _gSergeantClips[clip].next
               : s16{-1};
}

constexpr s32 BLEND_FRAMES = 8;

// The cue is read before the tick moves the clip on, and the end is looked for after it. Slot 1
// speaks for the whole body. A clip that names itself as its follower is blended into its own
// beginning over 8 frames.
void _play(const Officer& officer, const GfxCoord& root, Body& body) {
    _soundSteps(officer, root, body);
    clipRigTick(body.rig);
    const s16 next = _followUpOf(body);
    if (body.slots[1].status.fields.flags & ANIMATION_SLOT_REACHED_BOUNDARY && next >= 0) {
        body.rig.blendTo(next, BLEND_FRAMES);
        clipRigBegin(body.rig);
    }
}

/// In scenes.
void _bodyTask(Task* task) {
    // The first call sets the body up and goes straight on, so it has its shadow and light in that
    // same frame.
    Body* const body = task->state ? static_cast<Body*>(task->work) : _initBody(task);
    if (!body) {
        return;
    }
    // The shadow comes before the test, so a frozen body keeps it while its clip and its light
    // stand still.
    _drawShadow(task);
    if (body->state == BODY_FROZEN) {
        return;
    }
    if (body->state == BODY_PLAYS) {
        _play(*static_cast<const Officer*>(task->spawnArg2.pointer), rootOf(task), *body);
    }
    lightModelAt(task->extra.tmd, partOf(task, 1));
}

/// While she walks: it only stands there. The rookie has no shadow any more once he was told to play a clip.
void _plainBodyTask(Task* task) {
    if (task->state) {
        const Officer& officer = *static_cast<const Officer*>(task->spawnArg2.pointer);
        // This leans on the order of BodyState: posed, plays, frozen. The rookie has a shadow when
        // posed, the sergeant also when he plays, and neither when frozen.
        const BodyState last = officer.who == POLICE_OFFICER_ROOKIE ? BODY_POSED : BODY_PLAYS;
        if (static_cast<Body*>(task->work)->state <= last) {
            _drawShadow(task);
        }
    } else if (_initBody(task)) {
        // A plain body doesn't move, so it is lit once, when it is set up.
        lightModelAt(task->extra.tmd, partOf(task, 1));
    }
}

// --- Who has them

enum ControllerState : s32 { CONTROLLER_INIT, CONTROLLER_WATCHES, CONTROLLER_STOPPED };

struct Controller {
    s16 clip;   // with which the plain body appears
    u8 nextRow; // of a body that is to take the place of this one, or 0
    s16 nextClip;
};

const Officer& _officerOf(const Task* controller) {
    // A controller without a placement, or with any other than the rookie's, counts as the
    // sergeant's.
    const AreaPlacement* const place = enemyOf(controller)->place;
    return place && place->entryId == POLICE_OFFICER_ROOKIE ? _gRookie : _gSergeant;
}

Task* _bodyOf(const Task* controller) {
    // Bodies are known by their callback. The one for scenes is looked for first, and the plain
    // one if there is none.
    Task* const body = taskChild(controller, _bodyTask);
    return body ? body : taskChild(controller, _plainBodyTask);
}

void _spawnBody(Task* controller, OfficerRow row, s16 clip) {
    const Officer& officer = _officerOf(controller);
    // The clip and the officer travel in the two spawn arguments, from which _initBody takes them.
    Task* const body = taskSpawnFromTableOnDefaultList(officer.tasks, row, s32{clip}, &officer);
    if (!body) {
        return;
    }
    // _bodyOf searches the controller's children, so without this the body couldn't be found, told
    // anything or taken away.
    taskReparent(controller, body);
    if (const AreaPlacement* const place = _placementOf(officer.who)) {
        // He is placed before his first call below, which already lights him where he stands.
        actorMsgPlaceRotMatrix(body,
                               {.pos = {place->x, place->y, place->z, 0}, .rot = {0, place->yaw, 0, 0}});
    }
    body->callback(body); // scripts may speak to him before his turn comes
}

// --- Another body: the picture stands still until it is there.

enum SwapState : s32 { SWAP_HOLD, SWAP_WAIT_1, SWAP_WAIT_2, SWAP_INSTALL };

/// Both may have been asked for in one frame.
void _installBodies() {
    for (const PoliceOfficer who : {POLICE_OFFICER_SERGEANT, POLICE_OFFICER_ROOKIE}) {
        Task* const controller = policeOfficer(who);
        // Passed over are an officer who isn't placed, one whose controller has no work yet, and
        // one who wants no other body.
        if (!controller || !controller->work || !workOf<Controller>(controller).nextRow) {
            continue;
        }
        // The old body goes before the new one is made, so a controller doesn't end up with two.
        if (Task* const before = _bodyOf(controller)) {
            taskKill(before);
        }
        Controller& work = workOf<Controller>(controller);
        // Taking the row out sets it back to 0. That ends the request; otherwise the controller
        // would start another swap in its next frame.
        _spawnBody(controller, static_cast<OfficerRow>(std::exchange(work.nextRow, u8{0})), work.nextClip);
    }
}

void _swapBodiesTask(Task* task) {
    // The state goes up by one with each call. The first call holds the picture, two more let
    // frames pass, and the fourth changes the bodies and gives the screen back. The game loop must
    // not resume earlier, or a frame without the new body could be seen.
    if (task->state == SWAP_HOLD) {
        gDisplayState.control.flags.flipMode = DISPLAY_FLIP_HOLD;
    } else if (task->state == SWAP_INSTALL) {
        _installBodies();
        taskKill(task);
        displayResumeGameLoop();
        return;
    }
    task->state++;
}
TaskDesc _gSwapBodiesTaskDesc = taskRow(TASK_PRIORITY_PROP, _swapBodiesTask);

/// Nothing while somebody else has the screen: the controller asks again.
void _startSwap() {
    displaySpawnTaskFromTable(&_gSwapBodiesTaskDesc, 0, 0, nullptr);
}

void _swapBody(Task* controller, OfficerRow row, s16 clip) {
    Controller& work = workOf<Controller>(controller);
    // The row is the request itself. Bodies have rows 1 and 2, so 0, the controller's own row, is
    // free to mean none. A second request before the swap is done replaces the first.
    work.nextRow = row;
    work.nextClip = clip;
    _startSwap();
}

// --- Messages

s32 _playAnimation(Task* controller, const AnimationPlayRequest& request) {
    constexpr s32 PLAYER_BLEND_FRAMES = 10;
    Task* const task = _bodyOf(controller);
    Body* const body = task ? static_cast<Body*>(task->work) : nullptr;
    if (body) {
        // This happens before it is clear whom the clip is for. A request for the heroine's clip
        // therefore sets the officer's body playing, too, even one that was posed or frozen.
        body->state = BODY_PLAYS;
    }
    const s16 clip = static_cast<s16>(request.animationId);
    // The source says whose clip it is: the heroine's, or else the officer's own. In the second
    // case the same value is kept as the table for the followers. Her clips need no body of his to
    // be there.
    if (request.source.index == POLICE_OFFICERS_ANIMATION_PLAYER) {
        scenePlayerPlays(gPoliceOfficersPlayerAnimSets, clip, request.blend ? PLAYER_BLEND_FRAMES : 0);
    } else if (body) {
        if (request.blend) {
            body->rig.blendTo(clip, BLEND_FRAMES);
        } else {
            body->rig.restart(clip);
        }
        clipRigBegin(body->rig);
        body->followUps = static_cast<u8>(request.source.index);
    }
    return 0;
}

s32 _place(Task* controller, const ActorTransform& place) {
    if (Task* const body = _bodyOf(controller)) {
        // Of the rotation only the yaw is kept, so he stands upright: {100, 1024, 50} becomes {0,
        // 1024, 0}.
        actorMsgPlaceRotMatrix(body, {.pos = place.pos, .rot = {0, place.rot.vy, 0, 0}});
    }
    return 0;
}

s32 _setPlainBody(Task* controller, s32 mode) {
    // Freezing acts at once on whatever body he has. Any other mode asks for a plain body, which
    // comes with the next swap and begins with the clip he has after a scene.
    if (mode == POLICE_OFFICERS_CULLED_BODY_FREEZE) {
        if (const Task* const body = _bodyOf(controller); body && body->work) {
            static_cast<Body*>(body->work)->state = BODY_FROZEN;
        }
    } else if (controller->work) {
        _swapBody(controller, ROW_PLAIN_BODY, _officerOf(controller).clipAfterScene);
    }
    return 0;
}

s32 _setBody(Task* controller, s32, const AnimationPlayRequest& request) {
    // The message that sets a model's visibility elsewhere asks here for the body that moves, and
    // its mode isn't looked at. Before the controller has its work there is nowhere to keep a
    // request, so it is dropped.
    if (controller->work) {
        _swapBody(controller, ROW_BODY, static_cast<s16>(request.animationId));
    }
    return 0;
}

s32 _stopController(Task* controller) {
    if (Task* const body = _bodyOf(controller)) {
        taskKill(body);
    }
    // The controller itself stays and still answers messages. In this state a film no longer
    // brings a body back, but _rest still carries out a swap that a script asks for.
    controller->state = CONTROLLER_STOPPED;
    return 0;
}

constexpr TaskMessageEntry _gMessages[] = {
    {ACTOR_MESSAGE_PLAY_ANIMATION, onMessage<_playAnimation>},
    {ACTOR_MESSAGE_PLACE, onMessage<_place>},
    {POLICE_OFFICERS_MESSAGE_SET_CULLED_BODY, onMessage<_setPlainBody>},
    {ACTOR_MESSAGE_SET_MODEL_DRAW, onMessage<_setBody>},
    {POLICE_OFFICERS_MESSAGE_STOP_CONTROLLER, onMessage<_stopController>},
    {TASK_MESSAGE_TABLE_END, nullptr},
};

// --- States

void _initController(Enemy* enemy, Task* task) {
    // The state moves on only when the work was allocated, as _watch reads it without a check.
    if (Controller* const work = enemyAllocWork<Controller>(enemy, task)) {
        work->clip = _officerOf(task).clipAtFirst;
        task->msgTable = _gMessages;
        task->state = CONTROLLER_WATCHES;
    }
}

void _watch(Enemy*, Task* task) {
    Controller& work = workOf<Controller>(task);
    // A swap that is still due comes first. Returning here keeps the film from taking away or
    // adding a body while one is about to be replaced.
    if (work.nextRow) {
        _startSwap();
        return;
    }
    const s32 film = gCdCmdQueue.plazaStreamSubId;
    if (film == PLAZA_FILM_OFFICERS_TALK) {
        task->state = CONTROLLER_STOPPED; // from now on only scripts tell him what to do
        return;
    }
    // Film and frame are compared with what is there, and a body is made or killed only where the
    // two disagree. This also puts things right when a film starts anew or frames are skipped.
    const bool isHidden = _officerOf(task).isHidden(film, gCdCmdQueue.sceneFrame);
    Task* const body = _bodyOf(task);
    if (isHidden && body) {
        // The clip is remembered from a plain body alone. It is the one he was spawned with, not
        // one he was told to play later.
        if (body->callback == _plainBodyTask) {
            work.clip = static_cast<s16>(body->spawnArg1.value); // he comes back as he was
        }
        taskKill(body);
    } else if (!isHidden && !body) {
        _spawnBody(task, ROW_PLAIN_BODY, work.clip);
    }
}

void _rest(Enemy*, Task* task) {
    // Asks again in each frame until _installBodies has cleared the row, since the screen may have
    // been taken before.
    if (workOf<Controller>(task).nextRow) {
        _startSwap();
    }
}

// Indexed by ControllerState, so both must keep the same order.
constexpr EnemyTaskFunc _gControllerStates[] = {_initController, _watch, _rest};

} // namespace

constinit SceneClips gPoliceOfficersPlayerAnimSets(_gPlayerClips);

// The rows stand in the order of OfficerRow, by which _spawnBody picks them. The same holds for
// the sergeant's table.
TaskDesc gPoliceOfficersRookieTaskDescriptors[3] = {
    taskRow(TASK_PRIORITY_CREATURE, enemyTask<_gControllerStates>),
    taskRowWithModel(TASK_PRIORITY_CREATURE, _bodyTask, &_gPoliceRookieBody),
    taskRowWithModel(TASK_PRIORITY_CREATURE, _plainBodyTask, &_gPoliceRookieCulledBody),
};
TaskDesc gPoliceOfficersSergeantTaskDescriptors[3] = {
    taskRow(TASK_PRIORITY_CREATURE, enemyTask<_gControllerStates>),
    taskRowWithModel(TASK_PRIORITY_CREATURE, _bodyTask, &_gPoliceSergeantBody),
    taskRowWithModel(TASK_PRIORITY_CREATURE, _plainBodyTask, &_gPoliceSergeantCulledBody),
};

// Gives the controller, not the body. The number is set only if a placement was found, so it is
// read in that case alone; otherwise the answer is null, and callers have to expect that.
Task* policeOfficer(PoliceOfficer who) {
    s32 number;
    return _placementOf(who, &number) ? sceneFindPlacedActor(number) : nullptr;
}
