/*
 * Builds test rooms for the contact sheet and reads the drawn pictures back from video memory.
 * contactLoadDisc() comes first: it loads the game's common files and keeps a copy of the whole
 * video memory, which the constructor of ContactRoom uploads again, so that no shot depends on the
 * one before. A shot then lets its `setUp` place figures and camera, steps the room's tasks, which
 * fill the ordering table, and photograph() draws that table and copies the pixels.
 * contactLoadView() goes another way: it takes a room's finished picture straight from the
 * loader's workspace.
 */
#include "contact_sheet/room_shot.h"
#include "main/frame/ordering_tables.h"

#include "discmake/content/figures/kit/figure_kit.h"
#include "discmake/shared_disc_fixture.h"
#include "gameplay/effects/effect_draw.h"
#include "gameplay/light/lights.h"
#include "gameplay/views/view.h"
#include "main/disc/disc_fixture.h"
#include "main/memory/mem.h"
#include "main/memory/stages.h"
#include "main/models/gfx.h"
#include "main/models/model_object.h"
#include "main/models/model_textures.h"
#include "main/tasks/task_rows.h"
#include "tour/player_fixture.h"
#include "vantic/libcd.h"
#include "vantic/libgte.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr s32 TILE = 300, WALL_HEIGHT = 1500;
constexpr s32 BEHIND_ALL = 1040; // an entry beyond those of all depths
// Y grows downwards and the floor is at 0, so the lamp hangs 1300 above it, 200 below the top of
// the walls.
constexpr SVECTOR LAMP = {ROOM_MIDDLE_X - 900, -1300, ROOM_MIDDLE_Z - 700, 0};

// Light falls off evenly with distance: `full` up to 1050 units, a fifth of it from 4410 on. At
// 2100 the factor is 1.25 - 0.5 = 0.75, so 100 becomes 75.
u8 _light(const SVECTOR& point, s32 full) {
    const s32 x = point.vx - LAMP.vx, y = point.vy - LAMP.vy, z = point.vz - LAMP.vz;
    const double distance = std::sqrt(static_cast<double>(x * x + y * y + z * z));
    return static_cast<u8>(full * std::clamp(1.25 - distance / 4200, 0.2, 1.0));
}

/// A tile from `corner` along two edges, in one of two greys.
void _drawTile(const SVECTOR& corner, const SVECTOR& a, const SVECTOR& b, bool isDark) {
    const auto sum = [](const SVECTOR& left, const SVECTOR& right) {
        return shortVector(left.vx + right.vx, left.vy + right.vy, left.vz + right.vz);
    };
    // Row by row, not round the rim: the hardware draws a quad as the triangles 0-1-2 and 1-2-3,
    // and a rim order would fold it.
    const SVECTOR corners[4] = {corner, sum(corner, a), sum(corner, b), sum(sum(corner, a), b)};
    DVECTOR places[4];
    for (s32 i = 0; i != 4; i++) {
        s32 depthCue, flag;
        RotTransPers(&corners[i], &places[i], &depthCue, &flag);
        // The top bit of the flag reports a corner that couldn't be projected. One such corner
        // drops the whole tile, before a primitive is taken for it.
        if (flag < 0) {
            return;
        }
    }
    POLY_G4* const tile = allocPrim<POLY_G4>();
    SetPolyG4(tile);
    const s32 full = isDark ? 84 : 100;
    const auto paint = [&](s32 i, u8& red, u8& green, u8& blue, s16& x, s16& y) {
        red = green = _light(corners[i], full);
        // An eighth more blue than red and green: 80 gives 90. With `full` at most 100 this stays
        // far below 255.
        blue = static_cast<u8>(red + red / 8);
        x = places[i].vx;
        y = places[i].vy;
    };
    paint(0, tile->r0, tile->g0, tile->b0, tile->x0, tile->y0);
    paint(1, tile->r1, tile->g1, tile->b1, tile->x1, tile->y1);
    paint(2, tile->r2, tile->g2, tile->b2, tile->x2, tile->y2);
    paint(3, tile->r3, tile->g3, tile->b3, tile->x3, tile->y3);
    // All tiles share this one entry and aren't sorted by depth, so the models are drawn over
    // them.
    addPrim(otEntry(BEHIND_ALL), tile);
}

void _drawRoomTask(Task*) {
    // _drawTile() projects with whatever matrices are set, so the view's have to be in place
    // before the first tile.
    actorRenderComposeCoord(&gGfxViewCoord);
    SetRotMatrix(&gGfxViewCoord.workm);
    SetTransMatrix(&gGfxViewCoord.workm);
    const SVECTOR east = {TILE, 0, 0, 0}, north = {0, 0, TILE, 0}, up = {0, -TILE, 0, 0};
    for (s32 x = ROOM_WEST; x < ROOM_EAST; x += TILE) {
        for (s32 z = ROOM_SOUTH; z < ROOM_NORTH; z += TILE) {
            // A chessboard: 300 + 0 gives 1 and is dark, 300 + 300 gives 2 and is light. West or
            // south of zero the remainder can be -1, hence the test against 0 and not 1.
            _drawTile({static_cast<s16>(x), 0, static_cast<s16>(z), 0}, east, north, (x + z) / TILE % 2 != 0);
        }
        for (s32 y = 0; y < WALL_HEIGHT; y += TILE) {
            _drawTile({static_cast<s16>(x), static_cast<s16>(-y), ROOM_NORTH, 0}, east, up, false);
        }
    }
    // With the north wall above, this east wall is the last: walls in the south and west would
    // stand between the camera and the room.
    for (s32 z = ROOM_SOUTH; z < ROOM_NORTH; z += TILE) {
        for (s32 y = 0; y < WALL_HEIGHT; y += TILE) {
            _drawTile({ROOM_EAST, static_cast<s16>(-y), static_cast<s16>(z), 0}, north, up, false);
        }
    }
}

void _figureTask(Task* task) {
    TmdObject& model = *task->extra.tmd;
    GfxCoord& root = *model.coords;
    if (task->state == 0) {
        task->state = 1;
        // One block holds both matrices, the light's first and the colour's behind it.
        task->work = memCalloc(2 * sizeof(MATRIX), false);
        model.lightMtx = static_cast<MATRIX*>(task->work);
        model.colorMtx = model.lightMtx + 1;
        model.flags = 0;
    }
    root.composeStamp = 0;
    // The lighting and the shadow below work from the composed matrix, so this comes before them
    // in each frame.
    actorRenderComposeCoord(&root);
    const VECTOR place = {root.workm.t[0], root.workm.t[1], root.workm.t[2], 0};
    worldCoordSetModelLighting(&model, &place, 0, 3);
    actorRenderDrawGroundShadow(&root, 1000, nullptr);
}

/// The video memory with what the disc has brought. Shots of other pages write over it.
constexpr RECT VIDEO_MEMORY = {0, 0, 1024, 512};
// One u16 for each of the 1024 by 512 pixels. It is empty until contactLoadDisc() has run, and
// ContactRoom uploads from it without asking.
std::vector<u16> _gLoadedTextures;

constexpr RECT PAGES_OF_ROOMS = {320, 0, 640, 512};

class ContactDisc : public DiscTest {
public:
    ContactDisc() { mountShared(ownFiles()); }

    void loadGame() {
        EXPECT_TRUE(load({.fileIndex = 1})) << "panels and fonts";
        EXPECT_TRUE(load({})) << "the file that every game loads";
        EXPECT_TRUE(load({.fileIndex = 1, .fileIdHundreds = 9, .fileGroup = 2})) << "the lost game";
    }
    void loadView(u8 stage, u8 area, u8 view) {
        // Stages from the shelter on are on the second disc. The path, the command state and the
        // header have to be changed over before the stage is mounted.
        if (stage >= STAGE_SHELTER) {
            EXPECT_EQ(Vantic_CdSetDiskPath((ownFiles() + "/disc2.cue").c_str()), 0);
            cdCmdResetState();
            EXPECT_TRUE(readHeader());
        }
        FsFileLoadKey file = {.fileIdHundreds = 1, .fileGroup = area, .stage = stage};
        EXPECT_TRUE(mountStage(stage) && load(file)) << "the room's folder";
        // The same key serves twice: first for the folder, then with the view's number for the
        // file that brings the picture.
        file.fileIndex = view;
        EXPECT_TRUE(load(file)) << "the view";
    }

private:
    // The fixture is used as a plain object outside any test, but GoogleTest's pure virtual body
    // still needs an override.
    void TestBody() override {}
};

} // namespace

void contactLoadDisc() {
    const OwnArrays arrays(ownFiles());
    ContactDisc().loadGame();
    _gLoadedTextures.resize(size_t{1024} * 512);
    StoreImage(&VIDEO_MEMORY, _gLoadedTextures.data());
    // StoreImage() may only queue the copy; waiting here makes sure that the vector is filled
    // before anyone uses it.
    DrawSync(0);
}

ContactView contactLoadView(u8 stage, u8 area, u8 view) {
    constexpr s32 STRIP = 16;
    ContactDisc().loadView(stage, area, view);
    ContactView seen = {ContactPicture(CONTACT_WIDTH * CONTACT_HEIGHT),
                        std::vector<u16>(size_t{PAGES_OF_ROOMS.w} * PAGES_OF_ROOMS.h)};
    const u16* const strips = reinterpret_cast<const u16*>(gFsImageWorkspacePtr);
    for (s32 i = 0; i != CONTACT_WIDTH * CONTACT_HEIGHT; i++) {
        const s32 x = i % CONTACT_WIDTH, y = i / CONTACT_WIDTH;
        // The picture lies in upright strips 16 pixels wide, one whole strip after the other.
        // Pixel (35, 2) is in strip 2, column 3, so it is read from (2 * CONTACT_HEIGHT + 2) * 16
        // + 3.
        seen.picture[static_cast<size_t>(i)] = strips[(x / STRIP * CONTACT_HEIGHT + y) * STRIP + x % STRIP];
    }
    StoreImage(&PAGES_OF_ROOMS, seen.texels.data());
    DrawSync(0);
    return seen;
}

void ContactView::restoreTexels() const {
    LoadImage(&PAGES_OF_ROOMS, texels.data());
}

ContactRoom::ContactRoom() {
    LoadImage(&VIDEO_MEMORY, _gLoadedTextures.data());
    startRoom();
    step(); // she shows herself in her first frame
    hidePlayer();
    lookAt({ROOM_MIDDLE_X, -500, ROOM_MIDDLE_Z, 0}, 3000);
}

void ContactRoom::startRoom() {
    RoomTest::startRoom();
    spawn(_drawRoomTask); // the last one ended with its room
}

void ContactRoom::meet(const ContactMeeting& meeting) {
    startRoom();
    showPlayer();
    placePlayer(ROOM_MIDDLE_X, meeting.z + meeting.distance, meeting.herYaw);
    // Aims at the point halfway between the two. With z 0, distance 1000 and away 2000 she stands
    // at z 1000, and the camera looks at z 500 from 3000 units.
    lookAt({ROOM_MIDDLE_X, static_cast<s16>(-meeting.height),
            static_cast<s16>(meeting.z + meeting.distance / 2), 0},
           meeting.away + meeting.distance);
}

void ContactRoom::placeFigure(const char* name, SVECTOR place, s32 yaw) {
    // A deque that grows at its end leaves its elements where they are, so `made` and the models
    // of earlier figures stay valid while their tasks run.
    MadeModel& made = mFigures.emplace_back(madeModel(figureContent(name)));
    TaskDesc desc = taskRowWithModel(TASK_PRIORITY_CREATURE, _figureTask, made.finish());
    Task* const task = taskSpawnFromTable(&desc, 0, 0, 0);
    const TextureShift shift = figureShift(name);
    tmdSetTextureOffsets(task->extra.tmd, shift.pages, shift.rows);
    GfxCoord& root = *modelObjectFrameOf(task);
    // Hung below the view, the figure's place counts in the room's coordinates, and composing it
    // takes the camera in.
    root.parent = &gGfxViewCoord;
    gfxRotMatrixY(&root.coord, yaw, 1);
    placeAt(root.coord, place);
}

void ContactRoom::showPlayer() {
    player()->extra.tmd->flags &= ~TMD_HIDDEN;
}

void ContactRoom::hidePlayer() {
    player()->extra.tmd->flags |= TMD_HIDDEN;
}

void ContactRoom::lookAt(SVECTOR point, s32 distance) {
    ViewCamera camera = {.transform = {}, .screenDistance = 320};
    gfxRotMatrixX(&camera.transform, 200, 1);
    gfxRotMatrixY(&camera.transform, 500, 0);
    const s32 middle[] = {point.vx, point.vy, point.vz};
    for (s32 i = 0; i != 3; i++) {
        // The third row of the rotation is the direction of sight, with 4096 for 1. The result is
        // the camera's place negated: for 2048, distance 3000 and middle 500 it is 1500 - 500 =
        // 1000, a camera at -1000.
        camera.transform.t[i] = camera.transform.m[2][i] * distance / 4096 - middle[i];
    }
    viewApplyCamera(&camera);
}

ContactPicture ContactRoom::photograph() {
    RECT screen = {0, 0, CONTACT_WIDTH, CONTACT_HEIGHT};
    DRAWENV environment;
    SetDefDrawEnv(&environment, 0, 0, CONTACT_WIDTH, CONTACT_HEIGHT);
    // Projected points count from the middle of the picture, so the origin moves there, along with
    // any shaking of the screen.
    environment.ofs[0] = CONTACT_WIDTH / 2;
    environment.ofs[1] = static_cast<s16>(CONTACT_HEIGHT / 2 + gDisplayState.shakeY);
    ClearImage(&screen, 0, 0, 0);
    PutDrawEnv(&environment);
    // Drawing starts at the highest entry, the farthest one, and comes nearer, so that near things
    // cover far ones.
    DrawOTag(gGpuFrameOtTags[0] + GPU_OT_ENTRIES - 1);
    ContactPicture picture(CONTACT_WIDTH * CONTACT_HEIGHT);
    StoreImage(&screen, picture.data());
    DrawSync(0);
    return picture;
}

ContactShot roomShot(const char* name, s32 frame, std::function<void(ContactRoom& room)> setUp) {
    // Nothing is built until the shot is taken. The closure holds its own copies of `frame` and
    // `setUp`, and each shot gets a new room.
    return {name, [frame, setUp] {
                ContactRoom room;
                setUp(room);
                room.step(frame);
                return room.photograph();
            }};
}
