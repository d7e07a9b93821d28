// How long a frame's collision takes: twenty creatures of three bodies each and the player, in a room of a
// hundred faces.
#include "gameplay/collision/collision.h"
#include "bench/stopwatch.h"
#include "gameplay/heroine/game_actor.h"
#include "main/frame/display.h"
#include "main/models/gfx.h"
#include "main/tasks/task.h"

#include <algorithm>
#include <cstdio>
#include <vector>

namespace {

constexpr s32 CREATURES = 20, CONTACTS = 12, FRAMES = 5000;
// The room is 15000 wide and centered, so BIAS is 7500 and coordinates go from -7500 to 7500.
constexpr s32 CELLS = 5, CELL = 3000, BIAS = CELLS * CELL / 2;

// Owns all the arrays that the grid points into. It must stay where it is and get no more faces
// once the constructor is done.
struct Room {
    // One vertex is there from the start, so the faces' own vertices begin at index 1. The normals
    // are those of floors, of walls along z and of walls along x, in the order of the numbers
    // given to add().
    std::vector<SVECTOR> vertices = {{}}, normals = {{0, -4096, 0, 0}, {4096, 0, 0, 0}, {0, 0, 4096, 0}};
    std::vector<WorldCollisionGridFace> faces;
    std::vector<s16> cells[CELLS * CELLS];
    s16* table[CELLS * CELLS];
    WorldCollisionGrid grid;

    // Adds the parallelogram that `a` and `b` span from the corner. The fourth vertex lies
    // opposite the first, so the order is row by row and not around the edge.
    void add(SVECTOR corner, SVECTOR a, SVECTOR b, u16 normal) {
        // Taken before the insertion, while the size is still the index of the first new vertex.
        const auto first = static_cast<u16>(vertices.size());
        const auto at = [&](s32 i, s32 j) {
            return shortVector(corner.vx + a.vx * i + b.vx * j, corner.vy + a.vy * i + b.vy * j,
                               corner.vz + a.vz * i + b.vz * j);
        };
        vertices.insert(vertices.end(), {at(0, 0), at(1, 0), at(0, 1), at(1, 1)});
        faces.push_back(
            {{first, static_cast<u16>(first + 1), static_cast<u16>(first + 2), static_cast<u16>(first + 3)},
             normal,
             1});
    }

    /// Each cell has a floor, two walls and a step, and knows its neighbours' faces.
    Room() {
        for (s32 i = 0; i < CELLS * CELLS; i++) {
            // The quotient counts cells along x, the remainder along z: cell 7 starts at x -4500
            // and z -1500.
            const auto x = static_cast<s16>(i / CELLS * CELL - BIAS),
                       z = static_cast<s16>(i % CELLS * CELL - BIAS);
            add({x, 0, z, 0}, {CELL, 0, 0, 0}, {0, 0, CELL, 0}, 0);
            add({x, 0, z, 0}, {0, 0, CELL / 2, 0}, {0, -2000, 0, 0}, 1);
            add({x, 0, z, 0}, {CELL / 2, 0, 0, 0}, {0, -2000, 0, 0}, 2);
            add({x, -100, z, 0}, {600, 0, 0, 0}, {0, 0, 600, 0}, 0);
        }
        for (s32 i = 0; i < CELLS * CELLS; i++) {
            for (s32 j = 0; j < CELLS * CELLS; j++) {
                // Neighbours include the diagonal ones and the cell itself. A cell in the middle
                // lists nine cells with 36 faces, one in a corner four with 16.
                if (std::abs(i / CELLS - j / CELLS) <= 1 && std::abs(i % CELLS - j % CELLS) <= 1) {
                    for (s32 face = 0; face < 4; face++) {
                        // Relies on the loop above adding exactly four faces a cell, in the order
                        // of the cells.
                        cells[i].push_back(static_cast<s16>(j * 4 + face));
                    }
                }
            }
            cells[i].push_back(-1);
            // Only now is the list complete; another push_back could move its data and leave the
            // table pointing to the old place.
            table[i] = cells[i].data();
        }
        grid = {&gGfxViewCoord,
                normals.data(),
                vertices.data(),
                faces.data(),
                table,
                BIAS,
                BIAS,
                CELLS,
                CELLS,
                CELL,
                static_cast<u16>(faces.size())};
    }
};

// One place in the room with three bodies, each with a contact list of its own. Bodies, motion and
// capsule point to other members, so a Creature must not move after start().
struct Creature {
    GfxCoord coord;
    WorldCollisionBody hit, walk, sight;
    WorldCollisionContact contacts[3][CONTACTS];
    WorldCollisionMotionContext motion;
    WorldCollisionCapsule capsule;

    void start(s32 i, s32 bodies, s32 attacks) {
        coord = {.coord = IDENTITY, .parent = &gGfxViewCoord};
        // Rows of five: x goes from -6400 to 5200 and z from -5000 to 5800, all inside the room.
        // Number 20, the player, begins a fifth row.
        const s32 place[] = {i % 5 * 2900 - 6400, -300, i / 5 * 2700 - 5000};
        std::copy_n(place, 3, coord.coord.t);
        for (WorldCollisionContact* const list : contacts) {
            worldCollisionInitContacts(list, CONTACTS, 0);
        }
        motion = {{0, 0, 4096, 0}, contacts[1]};
        capsule = {{{0, 0, 2500, 0}, {0, 0, 0, 0}}, 700, 200, contacts[2]};
        hit = {
            .coord = &coord, .context = {.contacts = contacts[0]}, .key = 0x30001, .radius = 400, .flags = 1};
        walk = {.coord = &coord, .context = {.motion = &motion}, .key = 0x30002, .radius = 350, .flags = 4};
        sight = {.coord = &coord, .context = {.capsule = &capsule}, .key = 0x40001, .flags = 3};
        worldCollisionLinkBody(bodies, &hit);
        worldCollisionLinkBody(bodies, &walk);
        worldCollisionLinkBody(attacks, &sight);
        for (WorldCollisionBody* const body : {&hit, &walk, &sight}) {
            // Adds to the flags set above, so all three bodies are tested against each other's
            // lists and against the room.
            body->flags |= WORLD_COLLISION_BODY_PAIR_ENABLED | WORLD_COLLISION_BODY_GRID_ENABLED;
        }
        walk.flags |= WORLD_COLLISION_BODY_FLOOR_QUERY;
    }

    // Has to run before each update: it empties the contacts, so that they hold one frame's worth,
    // and turns the creature by 16 of 4096, a full turn in 256 frames.
    void step(s32 frame) {
        for (WorldCollisionContact* const list : contacts) {
            worldCollisionClearContacts(list);
        }
        gfxRotMatrixY(&coord.coord, frame * 16, 1);
        // Clears the stamp of the last composition, so that the new turn is taken over.
        coord.composeStamp = 0;
        actorRenderComposeCoord(&coord);
    }
};

} // namespace

int main() {
    gfxResetView();
    const SVECTOR camera = {300, 800, 0, 0};
    gfxRotMatrixXYZ(&gGfxViewRotCoord.coord, &camera, 1);
    // The view must be composed before the creatures, whose coords have it as their parent.
    actorRenderComposeCoord(&gGfxViewCoord);
    static Room room;
    gWorldCollisionActiveGrid = &room.grid;

    static GameActor actor;
    Task player = {};
    player.work = &actor;
    gameSetTaskSlot(&player, GAME_TASK_SLOT_PLAYER);
    // The last one plays the player and is linked into the player's lists, so creatures and player
    // can meet as opponents.
    static Creature creatures[CREATURES + 1];
    for (s32 i = 0; i <= CREATURES; i++) {
        const bool isPlayer = i == CREATURES;
        creatures[i].start(
            i, isPlayer ? WORLD_COLLISION_LIST_PLAYER_BODIES : WORLD_COLLISION_LIST_ENEMY_BODIES,
            isPlayer ? WORLD_COLLISION_LIST_PLAYER_ATTACKS : WORLD_COLLISION_LIST_ENEMY_ATTACKS);
    }

    double best = 1e9, sum = 0;
    s32 contacts = 0;
    for (s32 frame = 0; frame < FRAMES; frame++) {
        // Starts again in each frame, so the printed number is that of the last frame, while the
        // time is an average over all of them.
        contacts = 0;
        for (Creature& creature : creatures) {
            creature.step(frame);
        }
        // Only the update itself is timed; moving the creatures and counting contacts stay
        // outside.
        const double start = processorMilliseconds();
        worldCollisionUpdateTask(nullptr);
        const double taken = processorMilliseconds() - start;
        best = std::min(best, taken);
        sum += taken;
        for (const Creature& creature : creatures) {
            for (const auto& list : creature.contacts) {
                contacts += static_cast<s32>(std::ranges::count_if(
                    list, [](const auto& contact) { return contact.flags & WORLD_COLLISION_CONTACT_USED; }));
            }
        }
    }
    std::printf(
        "%d creatures of 3 bodies, %zu faces, %d contacts: %.3f ms of processor time a frame, %.3f at best\n",
        CREATURES, room.faces.size(), contacts, sum / FRAMES, best);
    return 0;
}
