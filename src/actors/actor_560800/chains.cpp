// Eight chains over Yrel. They sway, bend towards her, jerk up when they touch her, and fall when Darro
// shoots them.
#include "actors/actor_560800/actor_560800.h"
#include "gameplay/effects/effect.h"
#include "gameplay/light/lights.h"
#include "main/memory/random.h"
#include "main/models/angles.h"
#include "main/models/gfx.h"
#include "main/tasks/task_children.h"
#include "rooms/kit/views.h"
#include "rooms/shelter_b1_pod_service_gantry/pod_service_gantry.h"
#include "shared/kit/joints.h"
#include "shared/scene/scene_task.h"
#include "vantic/libgte.h"

#include <algorithm>
#include <cstdlib>
#include <iterator>

using namespace actor_560800;

namespace {

constexpr s32 CHAINS = 8, PARTS = 7;
// The last part isn't turned by _bend. It only marks where the chain ends, and carries the glow.
constexpr s32 TIP = PARTS - 1;
CY_MODEL_FLAT("actor_560800_model_40064", _gActor560800Model40064, PARTS);
CY_MODEL_FLAT("actor_560800_model_40E78", _gActor560800Model40E78, PARTS); // one that falls
CLIP_LIST(_gClips, "actor_560800", PARTS,                                  // by chain
          _gChains1HangFreeClip, _gChains2HangFreeClip, _gChains3HangFreeClip, _gChains4HangFreeClip,
          _gChains5HangFreeClip, _gChains6HangFreeClip, _gChains7HangFreeClip, _gChains8HangFreeClip);

// --- Where they hang, by number from 1 on. All face south.

constexpr s16 LEVEL = 1024; // a chain's model hangs upright when its pitch is a quarter turn

struct ChainPlace {
    // _groupTask and _hangOnCarrier decide what that is: the group's root, which moves with each
    // cut, or the carrier.
    SVECTOR at; // from whatever the chain hangs from
    // In units of 4096 to the turn. The pitch is kept without LEVEL, which _turnRoot adds.
    s16 pitch, roll;
};
// Also what a cut gets when no command came before it, because chainsPlace sets wanted back to
// this after a placing.
constexpr ChainPlace _gWide[CHAINS] = {
    {{400, -2800, 900, 0}, 1360, 64},   {{300, -2800, 800, 0}, 1430, 48},
    {{200, -2800, 800, 0}, 1070, 32},   {{100, -2800, 1100, 0}, 1190, 16},
    {{0, -2800, 900, 0}, 1170, 0},      {{-100, -2800, 1100, 0}, 1480, -16},
    {{-200, -2800, 900, 0}, 1150, -32}, {{-300, -2800, 900, 0}, 1200, -48},
};
// They start 900 above LOWEST. With steps of 1, 2 and 3 a chain needs 900, 450 or 300 frames to
// come down all the way.
constexpr ChainPlace _gHigh[CHAINS] = {
    {{300, -3700, 900, 0}, 1280, 0},  {{200, -3700, 800, 0}, 1280, 0},  {{100, -3700, 800, 0}, 1280, 0},
    {{0, -3700, 1100, 0}, 1280, 0},   {{-100, -3700, 900, 0}, 1280, 0}, {{-200, -3700, 1100, 0}, 1280, 0},
    {{-300, -3700, 900, 0}, 1280, 0}, {{-400, -3700, 900, 0}, 1280, 0},
};
// Half as far apart as the wide ones: 50 from chain to chain instead of 100.
constexpr ChainPlace _gClose[CHAINS] = {
    {{250, -2800, 900, 0}, 1280, -80},  {{200, -2800, 900, 0}, 1280, 64},   {{150, -2800, 800, 0}, 1280, 48},
    {{100, -2800, 800, 0}, 1280, 32},   {{50, -2800, 1100, 0}, 1280, 16},   {{0, -2800, 900, 0}, 1280, 0},
    {{-50, -2800, 1100, 0}, 1280, -16}, {{-100, -2800, 900, 0}, 1280, -32},
};
/// The others are gone by then.
constexpr SVECTOR AT_CARRIER = {0, -1100, -200, 0};
// All four hang from one point and differ only in pitch, so they spread out from there.
constexpr ChainPlace _gOnCarrier[] = {
    {AT_CARRIER, 1080, 0}, {AT_CARRIER, 968, 0}, {AT_CARRIER, 1137, 0}, {AT_CARRIER, 911, 0}};
// Also decides who stays: _hangOnCarrier ends the chains with a higher number.
constexpr s32 CHAINS_ON_CARRIER = std::size(_gOnCarrier);

// Y grows downwards, so this is an upper bound for the value. It is the height at which the wide
// and the close places hang.
constexpr s16 LOWEST = -2800;
/// How far each comes down in a frame.
constexpr s16 _gSteps[CHAINS] = {1, 2, 3, 1, 2, 3, 1, 2};

/// Those that are seen, by number. The others would be in front of who speaks.
constexpr u32 _seen(auto... numbers) {
    // Bit n stands for chain n, so bit 0 stays clear: _seen(2, 4, 8) is 4 + 16 + 256 = 0x114.
    return (... | (1u << numbers));
}
constexpr u32 SEEN_BENDING = _seen(1, 2, 3, 4, 8), SEEN_FROM_AFAR = _seen(2, 4, 8),
              SEEN_SWINGING = _seen(1, 4, 5, 6, 7, 8);
// In this view fewer chains are shown, and none sparkles.
constexpr ViewSet VIEW_FROM_AFAR = viewSet(22);

// --- Their records

enum DipStep : u8 { DIP_NONE, DIP_UP, DIP_BACK };

struct ChainWork {
    ModelLight light;
    ClipRig rig; // while it hangs free
    AnimationSlot slots[PARTS];
    u8 poses[PARTS][16];
    // Each part's angles, kept from frame to frame. The matrices are made from them, so whoever
    // changes one must see to the other.
    SVECTOR turns[PARTS];
    // The resting place, without the dip. _showChain puts the two together, so a change here is
    // seen only once that has run.
    SVECTOR hangsAt;
    // A random start, so that the chains don't sway in step.
    u32 swayBegan;
    s16 dip; // how far its tip has jerked up
    DipStep dipStep;
    // Set by chainsObey and cleared by _hang. It decides whether the clip or _bend moves the
    // chain.
    bool hangsFree;
};

/// The task that the chains hang from.
struct GroupWork {
    // Kept from the last frame in which Yrel was there.
    VECTOR3 target; // that their tips look for
    u8 wanted;      // a ChainCommand: where the next cut puts them
    // straightens holds until the next placing has used it up; comesDown holds until the next
    // command, whichever that is.
    bool straightens, comesDown;
};

// From 1 to 8, so tables are read at the number less one.
s32 _numberOf(const Task* chain) {
    return chain->spawnArg1.value;
}

void _turn(GfxCoord& part, const SVECTOR& angles) {
    gfxRotMatrixYXZ(&part.coord, &angles, 1);
}
// LEVEL goes only into the matrix. The stored pitch stays without it, and that is the one _bend
// compares with the direction to the target.
void _turnRoot(GfxCoord& root, const SVECTOR& angles) {
    _turn(root, {static_cast<s16>(angles.vx + LEVEL), angles.vy, angles.vz, 0});
}
void _addTurn(s16& angle, s32 turn) {
    // Keeps the angle within one turn: 4094 + 4 becomes 2, and 1 - 2 becomes 4095.
    angle = static_cast<s16>((angle + turn) & YAW_MASK);
}

void _hang(const Task* chain, const ChainPlace& place, bool straightens) {
    ChainWork& work = workOf<ChainWork>(chain);
    work.hangsAt = place.at;
    work.hangsFree = false;
    // Without this the links keep their bend, and the chain only moves to its new place.
    if (straightens) {
        std::ranges::fill(work.turns, SVECTOR{});
        work.turns[0] = {place.pitch, FACING_SOUTH, place.roll, 0};
        _turnRoot(rootOf(chain), work.turns[0]);
        // _bend starts from the links' present matrices, so they are set to no turn together with
        // the stored angles.
        for (s32 part = 1; part != PARTS; part++) {
            _turn(partOf(chain, part), {});
        }
    }
}

// --- A chain bends, link by link, until its tip is where it wants to be

void _sway(SVECTOR& root, const ChainWork& chain, bool isEven) {
    // The phase changes every 128 ticks. An odd chain turns by 4 one way for two phases, then back
    // for two. For an even one each quarter lasts twice as long and the step is half: 256 times 4
    // and 512 times 2 are both 1024, so at one tick a frame they swing equally wide, the even ones
    // more slowly. Both ways last equally long, so the pitch doesn't drift off.
    const u32 phase = (chain.swayBegan + static_cast<u32>(gChainSway)) >> 7;
    const u32 quarter = (isEven ? phase >> 1 : phase) & 3;
    const s32 turn = isEven ? 2 : 4;
    _addTurn(root.vx, quarter == 1 || quarter == 2 ? -turn : turn);
}

/// What lies at the end of a part, whose frame is turned like this.
void _goAlong(VECTOR& place, const MATRIX& turned, const GfxCoord& next) {
    // The next part's offset is given in this part's frame, so it has to be turned before it can
    // be added.
    const VECTOR way = {next.coord.t[0], next.coord.t[1], next.coord.t[2], 0};
    VECTOR step;
    ApplyMatrixLV(&turned, &way, &step);
    place.vx += step.vx;
    place.vy += step.vy;
    place.vz += step.vz;
}

/// Up at once when it touches, and slowly back.
void _dip(ChainWork& chain, const VECTOR& tip, const VECTOR3& target) {
    constexpr s32 NEAR_Y = 300, NEAR_Z = 200;
    constexpr s16 HIGHEST = -100, UP = 20, BACK = 2;
    switch (chain.dipStep) {
    case DIP_NONE:
        // Only height and depth count; how far the tip is to the side doesn't matter.
        if (std::abs(tip.vy - target.vy) < NEAR_Y && std::abs(tip.vz - target.vz) < NEAR_Z) {
            chain.dipStep = DIP_UP;
        }
        break;
    case DIP_UP:
        chain.dip -= UP;
        // It goes up in steps of 20 and turns only once it is past -100, so it reaches -120 after
        // six frames. At 2 a frame it takes 60 more to get back to 0, and the next one ends the
        // dip. Only then can a touch start another.
        if (chain.dip < HIGHEST) {
            chain.dipStep = DIP_BACK;
        }
        break;
    case DIP_BACK:
        chain.dip += BACK;
        if (chain.dip > 0) {
            chain.dip = 0;
            chain.dipStep = DIP_NONE;
        }
        break;
    }
}

// One pass from the root to the tip in each frame. Every link turns by one small step towards the
// target, judged from where its end lies now, so the chain closes in over many frames. Odd chains
// step by 2 and even ones by 1.
void _bend(const Task* task, ChainWork& chain, const Task* group) {
    const VECTOR3& target = workOf<GroupWork>(group).target;
    const bool isEven = _numberOf(task) % 2 == 0;
    const s32 step = isEven ? 1 : 2;
    GfxCoord& root = rootOf(task);
    // Only the parent's position is added to the root's; its turn is left out.
    const s32* const from = root.parent->coord.t;
    _sway(chain.turns[0], chain, isEven);
    _turnRoot(root, chain.turns[0]);
    MATRIX turned = root.coord;
    VECTOR place = {root.coord.t[0] + from[0], root.coord.t[1] + from[1], root.coord.t[2] + from[2], 0};
    // The sum of all pitches down to the part at hand, since each link's turn adds to those above
    // it.
    s32 pitch = chain.turns[0].vx;
    for (s32 part = 1; part != TIP; part++) {
        GfxCoord& link = partOf(task, part);
        const GfxCoord& next = partOf(task, part + 1);
        MATRIX before;
        // Writes to its third argument and leaves turned alone. The joint is first found with the
        // link's old angle, because the direction to the target is taken from there.
        MulMatrix0(&turned, &link.coord, &before);
        VECTOR joint = place;
        _goAlong(joint, before, next);

        // The direction in the plane of height and depth, so the links bend only in pitch.
        const s32 wanted = ratan2(target.vy - joint.vy, target.vz - joint.vz);
        pitch += chain.turns[part].vx;
        // The difference is wrapped into one turn, so the shorter way is taken even across 0:
        // pitch 100 and wanted 4000 give 196, at most half a turn, and the link turns back. Equal
        // angles count as beyond too, so a link that has arrived keeps moving by a step to and
        // fro.
        const bool isBeyond = ((pitch - wanted) & YAW_MASK) <= HALF_TURN;
        _addTurn(chain.turns[part].vx, isBeyond ? -step : step);
        // The links further down must reckon with the new angle, so the step is added here as
        // well.
        pitch += isBeyond ? -step : step;
        _turn(link, chain.turns[part]);
        // Now turned itself takes in the link's new angle, and place moves on along it. After the
        // last link place is what _dip takes for the tip.
        MulMatrix(&turned, &link.coord);
        _goAlong(place, turned, next);
    }
    _dip(chain, place, target);
}

// --- What is seen of a chain

void _sparkle(const Task* chain) {
    constexpr s32 EVERY = 128, SIZE = 2048, PART = 2;
    const s32 time = gChainSway + 1;
    // One chain at a time, every 128 ticks: at 256 it is number 2, at 384 number 3. Hidden chains
    // don't get this far.
    if (time % EVERY == 0 && time / EVERY % CHAINS == _numberOf(chain) && !isViewIn(VIEW_FROM_AFAR)) {
        effectSpawn(EffectRow::shelterB1PodServiceGantryEffectSpriteRiseTask, &partOf(chain, PART), SIZE,
                    nullptr);
    }
}

void _showChain(const Task* task, const ChainWork& chain) {
    constexpr s16 GLOW = 256, COLOR = 0x3C36;
    placeAt(rootOf(task), chain.hangsAt.vx, chain.hangsAt.vy + chain.dip, chain.hangsAt.vz);
    // The root is placed before this, so a hidden chain still follows its place.
    if (task->extra.tmd->flags & TMD_HIDDEN) {
        return;
    }
    lightModelAt(task->extra.tmd, rootOf(task));
    GfxCoord& tip = partOf(task, TIP);
    // The links were turned in this frame, so the tip's composed matrix is out of date. Clearing
    // the stamp has it worked out again before the glow is drawn there.
    tip.composeStamp = 0;
    actorRenderComposeCoord(&tip);
    shelterB1PodServiceGantryDrawChainGlow(&tip, _numberOf(task), GLOW, COLOR);
    _sparkle(task);
}

ChainWork* _beginChain(Task* task) {
    ChainWork* const chain = enemyAllocWork<ChainWork>(nullptr, task);
    // Without memory the state stays 0, and the next run tries again.
    if (chain) {
        chain->swayBegan = static_cast<u32>(randomNext());
        // Two more that nobody needs: the scene's numbers stay the same.
        randomNext();
        randomNext();
        task->state = 1;
    }
    return chain;
}

void _chainTask(Task* task) {
    if (task->state == 0) {
        if (ChainWork* const chain = _beginChain(task)) {
            clipRigBind(chain->rig, _gClips, task, chain->slots, chain->poses);
            // The group spawns a chain and takes it as its child in the same run, so the parent is
            // already the group here.
            rootOf(task).parent = &rootOf(task->parent);
        }
        return;
    }
    ChainWork& chain = workOf<ChainWork>(task);
    // Hanging free comes first: then the view no longer matters.
    const u32 seen = chain.hangsFree            ? SEEN_SWINGING
                     : isViewIn(VIEW_FROM_AFAR) ? SEEN_FROM_AFAR
                                                : SEEN_BENDING;
    // A chain that isn't seen leaves before it bends, so its links stand still and go on from
    // there later. This task only sets the flag; showing them goes through chainsShow.
    if (!(seen >> _numberOf(task) & 1)) {
        task->extra.tmd->flags |= TMD_HIDDEN;
        return;
    }
    // The clip and _bend both turn the links, so only one of them may run in a frame.
    if (chain.hangsFree) {
        clipRigTick(chain.rig);
    } else {
        _bend(task, chain, task->parent);
    }
    _showChain(task, chain);
}

// --- One that falls. It hangs from the carrier, but the carrier doesn't take it along.

constexpr s16 SWING = 20, SWING_MAX = 340;

struct FallWork {
    ModelLight light;
    SVECTOR swing[PARTS];
    // Which way each angle goes at present: true adds SWING, false takes it away.
    bool swingsUp[PARTS], swingsOut[PARTS];
    s16 speed;
    // fromY is the height at the start with the carrier's own height in it; fallen is the way
    // since then.
    s32 fallen, fromY;
};

void _swing(s16& angle, bool& grows, bool isLimited) {
    angle = static_cast<s16>(angle + (grows ? SWING : -SWING));
    // The turn comes only after the limit is passed. From 0 it takes 18 steps to -360; the next
    // one gives -340, which is within the limit, so it doesn't turn again at once. Without a limit
    // the angle goes on one way, round and round.
    if (isLimited && std::abs(angle) > SWING_MAX) {
        grows = !grows;
    }
}

void _fall(const Task* task, FallWork& chain) {
    constexpr s32 FIRST = 3, LAST = 5; // the upper one swings, the lower ones tumble
    constexpr s16 GRAVITY = 4;
    for (s32 part = FIRST; part <= LAST; part++) {
        SVECTOR& swing = chain.swing[part];
        // Only the upper part has its pitch limited. The two below it go right round, while the
        // sideways swing is limited for all three.
        _swing(swing.vx, chain.swingsUp[part], part == FIRST);
        _swing(swing.vz, chain.swingsOut[part], true);
        _turn(partOf(task, part), swing);
    }
    // Speed first, then the way: 4, 12, 24 and so on, which makes 220 after ten frames.
    chain.speed += GRAVITY;
    chain.fallen += chain.speed;
}

void _fallingChainTask(Task* task) {
    constexpr s32 END = 10000;
    const GfxCoord* const carrier = carrierRoot();
    GfxCoord& root = rootOf(task);
    if (task->state == 0) {
        if (FallWork* const chain = enemyAllocWork<FallWork>(nullptr, task)) {
            // _snap has copied the old chain's place by the time this first runs, so the sum is
            // where it hung when it was shot.
            chain->fromY = root.coord.t[1] + (carrier ? carrier->coord.t[1] : 0);
            task->state = 1;
            lightModelAt(task->extra.tmd, rootOf(task));
        }
        return;
    }
    FallWork& chain = workOf<FallWork>(task);
    _fall(task, chain);
    // The carrier's present height is taken off again, because the root still hangs from it. If
    // fromY is -3100 and the carrier rises from -2000 to -2200, the root's own y goes from -1100
    // to -900, and the sum stays the same.
    root.coord.t[1] = chain.fromY + chain.fallen - (carrier ? carrier->coord.t[1] : 0);
    root.composeStamp = 0;
    if (root.coord.t[1] > END) {
        taskKill(task);
        // The task has just been killed, so its model mustn't be lit any more.
        return;
    }
    lightModelAt(task->extra.tmd, rootOf(task));
}

// --- All of them

void _groupTask(Task* task);
// In the order of Row, which picks from it. The group has no model, only a frame for the chains to
// hang in.
TaskDesc _gTasks[] = {
    taskRowWithCoord(TASK_PRIORITY_PROP, _groupTask),
    taskRowWithModel(TASK_PRIORITY_PROP, _chainTask, &_gActor560800Model40064),
    taskRowWithModel(TASK_PRIORITY_PROP, _fallingChainTask, &_gActor560800Model40E78),
    TASK_ROW_END,
};
enum Row : s32 { ROW_GROUP, ROW_CHAIN, ROW_FALLING_CHAIN };

Task* _group() {
    Task* const group = taskChild(sceneConductor(), _groupTask);
    // Null also until the group has its work, so commands and placings before its first run do
    // nothing.
    return group && group->work ? group : nullptr;
}

/// Those that are left, in their order. One may end meanwhile.
template <typename Does> void _eachChain(const Task* group, Does does) {
    Task* child = group->firstChild;
    while (child) {
        // The children form a ring, so the last one is known by the first one coming next. Both
        // are read before does runs, because it may end the child.
        Task* const next = child->nextSibling;
        const bool isLast = next == group->firstChild;
        // Falling chains are children of the group too, but they have other work and must be left
        // out.
        if (child->callback == _chainTask && child->work) {
            does(child);
        }
        child = isLast ? nullptr : next;
    }
}

void _begin(Task* task) {
    if (!enemyAllocWork<GroupWork>(nullptr, task)) {
        return;
    }
    rootOf(task).parent = &gGfxViewCoord;
    // The number goes along as the first spawn argument, where _numberOf finds it. They become
    // children in this order, and _snap relies on it.
    for (s32 number = 1; number <= CHAINS; number++) {
        if (Task* const chain = taskSpawnFromTable(_gTasks, ROW_CHAIN, number, 0)) {
            taskReparent(task, chain);
        }
    }
    task->state = 1;
}

void _groupTask(Task* task) {
    if (task->state == 0) {
        _begin(task);
        return;
    }
    constexpr s32 TARGET = 9, ABOVE = 120;
    GroupWork& group = workOf<GroupWork>(task);
    if (group.comesDown) {
        _eachChain(task, [](const Task* chain) {
            s16& height = workOf<ChainWork>(chain).hangsAt.vy;
            // Stops at LOWEST: a chain at -2801 that comes down by 3 would be at -2798, and gets
            // -2800.
            height = std::min<s16>(static_cast<s16>(height + _gSteps[_numberOf(chain) - 1]), LOWEST);
        });
    }
    if (const Task* const yrel = castMember(YREL)) {
        group.target = jointPlace(partOf(yrel, TARGET));
        // Up from the joint, so the tips look for a place a little over it.
        group.target.vy -= ABOVE;
    }
}

/// The first one that is left.
void _snap(Task* group) {
    constexpr s32 PART = 3, PAIRS = 4;
    constexpr s32 FLASH = 0x10002380, SHOWER = 0x04003480, DROPS = 0x02002400, SPARKS = 0x02202300;
    Task* const chain = taskChild(group, _chainTask);
    Task* const falling = chain ? taskSpawnFromTable(_gTasks, ROW_FALLING_CHAIN, 0, 0) : nullptr;
    // With no chain left, or no room for a falling one, nothing happens and the old chain stays.
    if (!falling) {
        return;
    }
    // As the group's child it stays out of _eachChain, but still belongs to the scene.
    taskReparent(group, falling);
    GfxCoord* const from = &partOf(chain, PART);
    effectSpawn(gRoomEffectWaterSprayId, from, FLASH, nullptr);
    effectSpawn(gRoomEffectWaterSprayId, from, SHOWER, nullptr);
    for (s32 i = 0; i != PAIRS; i++) {
        effectSpawn(gRoomEffectWaterSprayId, from, DROPS, nullptr);
        effectSpawn(EffectRow::shelterB1PodServiceGantrySpriteDriftTask, from, SPARKS, nullptr);
    }
    for (s32 part = 0; part != PARTS; part++) {
        // Every part takes over the old chain's matrix, so the fall begins from the same place.
        // That also needs the same parent, set below.
        partOf(falling, part).coord = partOf(chain, part).coord;
        partOf(falling, part).composeStamp = 0;
    }
    rootOf(falling).parent = rootOf(chain).parent;
    // Last, because everything above still reads from it.
    taskKill(chain);
}

void _hangFree(const Task* chain, const ActorTransform& place) {
    constexpr s32 UP = 2710, BEHIND = 370;
    ChainWork& work = workOf<ChainWork>(chain);
    // Measured from the cut's place and not from the group, so the parent becomes the view's own
    // frame. All get the same place; their clips tell them apart.
    work.hangsAt = shortVector(place.pos.vx, place.pos.vy - UP, place.pos.vz + BEHIND);
    // _bend no longer runs and couldn't bring the dip back, but _showChain would still add it.
    work.dip = 0;
    GfxCoord& root = rootOf(chain);
    root.parent = &gGfxViewCoord;
    _turn(root, {});
}

/// The carrier takes the first four; the others are gone.
void _hangOnCarrier(Task* chain, GfxCoord* carrier) {
    // Without a carrier all of them end, whatever their number.
    if (_numberOf(chain) > CHAINS_ON_CARRIER || !carrier) {
        taskKill(chain);
        return;
    }
    rootOf(chain).parent = carrier;
    // Always straightened, since the clips have left the links turned in their own way.
    _hang(chain, _gOnCarrier[_numberOf(chain) - 1], true);
}

} // namespace

void actor_560800::chainsBegin(Task* scene) {
    if (Task* const group = taskSpawnFromTable(_gTasks, ROW_GROUP, 0, 0)) {
        // _group looks for it only among the conductor's children.
        taskReparent(scene, group);
    }
}

void actor_560800::chainsShow(bool isShown) {
    if (const Task* const group = _group()) {
        _eachChain(group, [isShown](Task* chain) {
            actorMsgSetDrawMode(chain, isShown ? ACTOR_DRAW_SHOW : ACTOR_DRAW_HIDE);
        });
    }
}

// Most commands are only noted here, and chainsPlace carries them out at the next placing. Coming
// down and snapping take effect without one.
void actor_560800::chainsObey(s32 command) {
    Task* const group = _group();
    if (!group) {
        return;
    }
    GroupWork& work = workOf<GroupWork>(group);
    // Any other command stops the coming down, a snap too.
    work.comesDown = command == CHAINS_COME_DOWN;
    switch (command) {
    case CHAINS_COME_DOWN:
        return;
    case CHAIN_SNAPS:
        _snap(group);
        return;
    case CHAINS_HANG_FREE:
        _eachChain(group, [](const Task* chain) {
            ChainWork& own = workOf<ChainWork>(chain);
            own.hangsFree = true;
            // The clip begins at once, each chain with the one of its own number. The move to the
            // new place waits for the next placing.
            own.rig.restart(static_cast<s16>(_numberOf(chain)));
            clipRigBegin(own.rig);
        });
        break;
    case CHAINS_HANG_HIGH:
    case CHAINS_HANG_WIDE:
        // The close places don't ask for this, so there the chains keep the bend they have. The
        // carrier's chains are straightened in any case.
        work.straightens = true;
        break;
    }
    work.wanted = static_cast<u8>(command);
}

void actor_560800::chainsPlace(const ActorTransform& place) {
    const Task* const group = _group();
    if (!group) {
        return;
    }
    GroupWork& work = workOf<GroupWork>(group);
    if (work.wanted == CHAINS_HANG_FREE) {
        _eachChain(group, [&place](const Task* chain) { _hangFree(chain, place); });
        return; // wherever the next cuts are
    }
    if (work.wanted == CHAINS_HANG_ON_CARRIER) {
        GfxCoord* const carrier = carrierRoot();
        _eachChain(group, [carrier](Task* chain) { _hangOnCarrier(chain, carrier); });
        // The sway starts over, so from here on it doesn't depend on how long the scene has run.
        gChainSway = gActor560800ChainGlowTick = 1;
    } else {
        const auto& places = work.wanted == CHAINS_HANG_HIGH    ? _gHigh
                             : work.wanted == CHAINS_HANG_CLOSE ? _gClose
                                                                : _gWide;
        // The wide, high and close places are measured from the group's root, so moving it takes
        // all the chains along to the cut.
        placeAt(rootOf(group), place.pos);
        _eachChain(group,
                   [&](const Task* chain) { _hang(chain, places[_numberOf(chain) - 1], work.straightens); });
        work.straightens = false;
    }
    // A special place holds for one placing only; the next one is wide unless another command
    // comes first.
    work.wanted = CHAINS_HANG_WIDE;
}
