// What collides in a room: bodies with their contacts, triggers, occluders, and the mesh of walls and floors.
#pragma once

#include "gameplay/areas/area_tables.h"
#include "gameplay/collision/collision_grid_types.h"
#include "main/models/coord.h"

struct Enemy;
struct Task;
struct WorldCollisionBody;

constexpr u16 WORLD_COLLISION_CONTACT_USED = 0x1;
constexpr u16 WORLD_COLLISION_CONTACT_LAST = 0x2; // of its list

struct WorldCollisionContact {
    u16 flags; // the high half of the low byte is copied from the receiving body
    s16 distance;
    union {
        s32 key; // of the other body
        struct {
            u16 id;
            u16 kind;
        } parts;
    };
    SVECTOR point;
    union {
        SVECTOR direction; // a surface's normal
        WorldCollisionBody* body;
        u64 whole;
    } response;
};
static_assert(sizeof(WorldCollisionContact) == 24);

/// The high half of a body's key says what it is.
enum WorldCollisionKeyKind : u16 {
    WORLD_COLLISION_KIND_PLAYER = 0x1,
    WORLD_COLLISION_KIND_PLAYER_ATTACK = 0x2,
    WORLD_COLLISION_KIND_ENEMY = 0x3,
    WORLD_COLLISION_KIND_ENEMY_ATTACK = 0x4,
    WORLD_COLLISION_KIND_HAZARD = 0x5, // a blast of the room's own; the low half tells which
    WORLD_COLLISION_KIND_GRID = 0x10,  // the low half: contact type << 8 | surface class
};
enum WorldCollisionGridContact : s32 {
    WORLD_COLLISION_CONTACT_FACE = 0x100000,
    WORLD_COLLISION_CONTACT_FLOOR = 0x100100,
    WORLD_COLLISION_CONTACT_EDGE = 0x100200,
};

/// With equal radii a capsule, else a cone.
struct WorldCollisionCapsule {
    SVECTOR ends[2]; // from the body's centre
    s16 end0Radius, end1Radius;
    WorldCollisionContact* contacts;
};

struct WorldCollisionMotionContext {
    SVECTOR motionDirection; // length 4096
    WorldCollisionContact* contacts;
};

/// A body's flags. The lowest three bits are its kind.
enum WorldCollisionBodyFlags : u16 {
    WORLD_COLLISION_BODY_SPHERE = 1,
    WORLD_COLLISION_BODY_KIND_2 = 2, // touches nothing
    WORLD_COLLISION_BODY_CAPSULE = 3,
    WORLD_COLLISION_BODY_MOTION_SPHERE = 4,
    WORLD_COLLISION_BODY_KIND_MASK = 7,
    WORLD_COLLISION_BODY_LINKED = 0x8,
    WORLD_COLLISION_BODY_CONTACT_FLAGS = 0xF0, // copied into the contacts that it receives
    WORLD_COLLISION_BODY_FLOOR_QUERY = 0x200,
    WORLD_COLLISION_BODY_CLIP_TO_GRID_CONTACT = 0x400, // a capsule that ends at the first surface
    WORLD_COLLISION_BODY_SINGLE_CONTACT = 0x800,       // each new contact takes the place of the last
    WORLD_COLLISION_BODY_TOUCHES_ACTIONS = 0x1000,
    WORLD_COLLISION_BODY_CROSSES_VIEWS = 0x2000,
    WORLD_COLLISION_BODY_GRID_ENABLED = 0x4000,
    WORLD_COLLISION_BODY_PAIR_ENABLED = 0x8000,
};

/// Lies in its actor's work; the lists only link it.
struct WorldCollisionBody {
    WorldCollisionBody* next;
    WorldCollisionBody** prev;
    GfxCoord* coord; // moves it
    union {
        WorldCollisionContact* contacts;     // sphere
        WorldCollisionCapsule* capsule;      // capsule
        WorldCollisionMotionContext* motion; // moving sphere
        void* contactOwner;
    } context;
    SVECTOR pos; // in its frame
    s32 key;     // written into the others' contacts; 0 leaves none
    u16 radius;
    u16 flags;
};

enum WorldCollisionListId : s32 {
    WORLD_COLLISION_LIST_PLAYER_BODIES = 0,
    WORLD_COLLISION_LIST_PLAYER_ATTACKS = 1,
    WORLD_COLLISION_LIST_ENEMY_BODIES = 2,
    WORLD_COLLISION_LIST_ENEMY_ATTACKS = 3,
    WORLD_COLLISION_LIST_PROPS = 4,
    WORLD_COLLISION_LIST_5 = 5, // meets nothing
    WORLD_COLLISION_LIST_6 = 6, // meets the player's attacks alone
    WORLD_COLLISION_LIST_GRID_ONLY = 7,
    WORLD_COLLISION_LIST_BLASTS = 8,
    WORLD_COLLISION_LIST_COUNT = 9,
};

/// A way to push somebody out of what he touches, in 16.16.
union WorldCollisionDelta {
    VECTOR vector;
    struct {
        union Fixed16 {
            s32 value;
            struct {
                u16 fraction;
                s16 whole;
            } parts;
        } vx, vy, vz;
    } fixed;
};

struct WorldCollisionOccluder {
    WorldCollisionOccluder* next;
    WorldCollisionOccluder** prevLink;
    SVECTOR origin;      // in the room's frame
    SVECTOR vertices[4]; // from the origin, as a trigger's are, too
    SVECTOR normal;
    u16 radius;
    u8 flags;
    s8 unknown_3B;
};

/// Flags of triggers and occluders. A trigger's lowest three bits are the kind of its test.
constexpr u8 WORLD_COLLISION_TRIGGER_LINKED = 0x20;
constexpr u8 WORLD_COLLISION_TRIGGER_ENABLED = 0x40;
constexpr u8 WORLD_COLLISION_TRIGGER_KEPT = 0x87; // what unlinking leaves

enum WorldCollisionTriggerListId : s32 {
    WORLD_COLLISION_TRIGGERS_ACTION = 0,
    WORLD_COLLISION_TRIGGERS_VIEW_BOUNDARY = 1,
};

struct WorldCollisionFootstepSounds {
    s32 walk, run, scriptedJump;
};

struct WorldCollisionSurfaceProperties {
    u8 field_0;
    u8 probePassThrough;
    u8 weaponImpactEnabled;
    u8 suppressPushback;
    const WorldCollisionFootstepSounds* footstepSounds; // null is silent
};

// Lists
void worldCollisionResetListsAndGrid();
void worldCollisionLinkBody(s32 listIndex, WorldCollisionBody* body);
/// Clears all flags but the kind: set them again after the next link.
void worldCollisionUnlinkBody(WorldCollisionBody* body);
/// Makes and links the sphere by which a creature can be touched and hit. The id is the low half of its key.
void worldCollisionBindEnemySphere(GfxCoord* coord, WorldCollisionBody* body, WorldCollisionContact* contacts,
                                   s32 contactCount, s32 bodyId, s32 radius);
void worldCollisionLinkTrigger(s32 listIndex, WorldCollisionTrigger* trigger);
void worldCollisionUnlinkTrigger(s32 unused, WorldCollisionTrigger* trigger);
void worldCollisionClearTriggerList(s32 listIndex);
void worldCollisionLinkOccluder(s32 unused, WorldCollisionOccluder* occluder);
void worldCollisionClearOccluderList();
// A room's own records keep their links when the lists are reset. These two link them afresh, enabled and in
// the room's frame.
void worldCollisionLinkRoomTrigger(s32 listIndex, WorldCollisionTrigger* trigger);
void worldCollisionLinkRoomOccluder(WorldCollisionOccluder* occluder);

// Contacts
void worldCollisionInitContacts(WorldCollisionContact* contacts, s32 count, s32 unused);
void worldCollisionClearContacts(WorldCollisionContact* contacts);
/// The number of the contact with this key, from 1; 0 for none. Key 0 asks for any contact.
s32 worldCollisionFindContactIndex(const WorldCollisionContact* contacts, s32 searchKey);
s32 worldCollisionCountContactsByKind(const WorldCollisionContact* contacts, s32 contactKind);
WorldCollisionContact* attachmentAddTargetContact(Enemy* enemy, s32 attackKey);
void worldCollisionGetBodyComposedPosition(const WorldCollisionBody* body, VECTOR* out);
/// What separates a place of the view from a body that touched it, in the room's axes.
void worldCollisionCalcContactWorldOffset(const VECTOR* position, const WorldCollisionContact* contact,
                                          VECTOR* offset);

enum WorldCollisionPush : s32 {
    WORLD_COLLISION_PUSHBACK_NO_GRID_HIT = 0,
    WORLD_COLLISION_PUSHBACK_GRID_HIT = 1,
    WORLD_COLLISION_PUSHBACK_OPPOSED = 2, // between walls that face each other
};
/// `surfaceMaskOut` may be null.
s32 worldCollisionResolvePushback(const WorldCollisionContact* contacts, WorldCollisionDelta* out,
                                  s32 contactCount, s32* surfaceMaskOut);
s32 worldCollisionResolveResponsePushback(const WorldCollisionContact* contacts, WorldCollisionDelta* out,
                                          s32 contactCount, s32* surfaceMaskOut);

// Triggers and occluders
void worldCollisionScanActionTriggers(WorldCollisionBody* list, s32 flagsMask, u16 flagsMatch);
void worldCollisionScanViewBoundaries(WorldCollisionBody* list, s32 flagsMask, s32 flagsMatch);
s32 worldCollisionTestActionTriggerSphere(WorldCollisionBody* body, WorldCollisionTrigger* trigger);
s32 worldCollisionTestViewBoundarySphere(WorldCollisionBody* body, WorldCollisionTrigger* trigger,
                                         const VECTOR* previousRootPosition);
void worldCollisionClearActionHits();
s32 worldCollisionReadActionHit(s16* controlOut, u8* parameter0Out, u8* parameter1Out);
void worldCollisionConsumeViewBoundaryHits();
/// The view follows whoever is put from one place of the room to another, past boundaries that she never
/// touches.
void worldCollisionFollowAcrossViews(const VECTOR3& from, const VECTOR3& to);
s32 worldCollisionSegmentOccluded(const SVECTOR* start, const SVECTOR* end);
s32 worldCollisionTestOccluderSegment(const WorldCollisionOccluder* occluder, const SVECTOR* start,
                                      const SVECTOR* end, const VECTOR* direction);
/// Turns the z axis onto a direction.
void gfxBuildDirectionRotation(const VECTOR* direction, MATRIX* out, s32 roll);

// The room's mesh
/// Before a room uses its mesh: takes out what leads outside its arrays.
void worldCollisionCheckGrid(WorldCollisionGrid* grid);
void worldCollisionViewToCell(const VECTOR* viewPosition, SVECTOR* cellOut);
s32 worldCollisionIntersectGridFace(s32 faceIndex, const VECTOR* start, const VECTOR* end,
                                    const SVECTOR* direction, VECTOR* hitPoint,
                                    const WorldCollisionBody* bodyQuery);
void worldCollisionCollideSphereGrid(WorldCollisionBody* body);
void worldCollisionCollideMotionSphereGrid(WorldCollisionBody* body);
void worldCollisionQueryMotionSphereFloor(WorldCollisionBody* body);
void worldCollisionCollideCapsuleGrid(WorldCollisionBody* body);
void worldCollisionPlaceCapsuleSegment(const WorldCollisionBody* body, VECTOR* end0, VECTOR* end1,
                                       SVECTOR* direction, s32 gridScan);
void worldCollisionPlaceFloorSegment(const WorldCollisionBody* body, VECTOR* lowerEnd, VECTOR* upperEnd,
                                     SVECTOR* direction);
/// 1 when something stands between `start` and `target`; the results may be null.
s32 worldCollisionProbeGridSegment(const SVECTOR* target, const SVECTOR* start, SVECTOR* hitPoint,
                                   SVECTOR* surfaceNormal);
/// Looks for the ground straight below. Only a result of 1 writes `hitCoord`.
s32 worldCollisionProjectGroundCoord(GfxCoord* sourceCoord, GfxCoord* hitCoord);
s32 worldCollisionProjectGroundPoint(const VECTOR3* sourcePoint, VECTOR3* hitPoint);
void worldCollisionLoadSurfacePushbackFlags();
/// What the surfaces of this class are like in the area that is played; null when it has none.
const WorldCollisionSurfaceProperties* worldCollisionSurfaceProperties(s32 surfaceClass);
s32 worldCollisionSurfaceClassFromKey(s32 key);
s32 worldCollisionSurfaceClassFromMask(const s32* mask);

// The frame's pass
void worldCollisionUpdateTask(Task* task);
void worldCollisionCollideBodyListGrid(WorldCollisionBody* list);
void worldCollisionCollideBodyLists(WorldCollisionBody* first, WorldCollisionBody* second);

extern WorldCollisionGrid* gWorldCollisionActiveGrid;
extern WorldCollisionBody* gWorldCollisionPlayerBodyListHead;
extern WorldCollisionBody* gWorldCollisionPlayerAttackListHead;
extern WorldCollisionBody* gWorldCollisionEnemyBodyListHead;
extern WorldCollisionBody* gWorldCollisionEnemyAttackListHead;
extern WorldCollisionBody* gWorldCollisionPropListHead;
extern WorldCollisionBody* gWorldCollisionBodyList6Head;
extern WorldCollisionBody* gWorldCollisionGridOnlyListHead;
extern WorldCollisionBody* gWorldCollisionBlastListHead;
extern WorldCollisionTrigger* gWorldCollisionActionTriggerListHead;
extern WorldCollisionTrigger* gWorldCollisionViewBoundaryListHead;
extern WorldCollisionOccluder* gWorldCollisionOccluderListHead;
extern s32 gWorldCollisionActionHitClearingEnabled;
extern s32 gWorldCollisionSurfacePushbackSuppression[8]; // by surface class
/// By stage - 1, area - 1 and surface class.
extern WorldCollisionSurfaceProperties*** gWorldCollisionSurfacePropertiesTables[5];
