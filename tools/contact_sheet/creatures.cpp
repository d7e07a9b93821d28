/*
 * Keeps a constant table of creatures to be posed and hands it out as a read-only view. A row
 * joins a name, the address of the task descriptor that brings the creature to life, and the
 * placement it is spawned with; placement fields that a row doesn't name keep their defaults. One
 * descriptor may serve several rows, which then differ in placement alone: the bat flies at a
 * height of -1700, and with mode 1 at -2900 it hangs on its perch. Nothing is spawned here, so
 * callers walk through the view and do that themselves.
 */
#include "contact_sheet/creatures.h"

#include "actors/beasts.h"
#include "actors/bosses.h"
#include "actors/golems.h"
#include "actors/strangers.h"
#include "enemies/stranger/lesser/lesser_stranger.h"
#include "stages/meridane/actors/cafeteria_boss_stranger/cafeteria_boss_stranger.h"

namespace {

// clang-format off
constexpr PosedCreature _gCreatures[] = {
    {"rat", &gActor300700RatTaskDesc, {.rowIndex = 7}},
    {"moth", &gActor300700MothTaskDesc, {.y = -1200}},
    {"black_beetle", &gActor103800BlackBeetleTaskDesc, {.rowIndex = 3}},
    {"black_beetle_on_its_perch", &gActor103800BlackBeetleTaskDesc, {.mode = 20, .y = -1480}},
    {"desert_chaser", &gActor00100DesertChaserTaskDesc, {}},
    {"stinger", &gActor00300Tasks[0], {}},
    {"lesser_stranger", &gLesserStrangerTaskDesc, {}},
    {"grinning_stranger", &gActor301900GrinningStrangerTaskDesc, {}},
    {"odd_stranger", &gActor401800OddStrangerTaskDesc, {}},
    {"pawn_golem_with_sword", &gActor02000PawnGolemTasks[0], {}},
    {"rook_golem_with_sword", &gActor02300RookGolemTasks[0], {}},
    {"pawn_golem_with_launcher", &gActor05600PawnGolemTasks[0], {}},
    {"rook_golem_with_launcher", &gActor05700RookGolemTasks[0], {}},
    {"horned_stranger", &gActor401300HornedStrangerTaskDesc, {}},
    {"sucklerceph", &gActor104600SucklercephTaskDesc, {}},
    {"skull_stalker", &gActor104600SkullStalkerTaskDesc, {}},
    {"slouch", &gActor107000SlouchTaskDescs[0], {}},
    {"bone_suckler", &gActor01200BoneSucklerTaskDesc, {}},
    {"blood_suckler", &gActor04000BloodSucklerTaskDesc, {.variant = 1}},
    {"mind_suckler", &gActor01500MindSucklerTaskDesc, {.mode = 1, .y = -2900}},
    {"caterpillar", &gActor05500MaggotCaterpillarTasks[0], {}},
    {"caterpillar_on_its_thread", &gActor05500MaggotCaterpillarTasks[0], {.mode = 2, .y = -2900}},
    {"maggot", &gActor02600MaggotCaterpillarBodyTask, {}},
    {"scorpion", &gActor02500Tasks[0], {}},
    {"buried_scorpion", &gActor02500Tasks[0], {.mode = 1}},
    {"bat", &gActor03700BatTaskDesc, {.y = -1700}},
    {"bat_on_its_perch", &gActor03700BatTaskDesc, {.mode = 1, .y = -2900}},
    {"mad_chaser", &gActor04400MadChaserTaskDescs[0], {}},
    {"hanging_mad_chaser", &gActor04400MadChaserTaskDescs[0], {.mode = 1, .y = -2500}},
    {"watcher", &gActor02100WatcherTaskDesc, {.x = -3100, .y = -1600, .yaw = 1024, .rowIndex = 7}},
    {"amoeba", &gActor02400Tasks[0], {}},
    {"red_amoeba", &gActor02400Tasks[0], {.mode = 1}},
    {"mossback", &gActor01100Tasks[0], {.entryId = 11}},
    {"brute_mossback", &gActor01100Tasks[0], {.entryId = 49}},
    {"scavenger", &gActor01600ScavengerTaskDesc, {}},
    {"cafeteria_stranger", &gCafeteriaBossStrangerTaskDesc, {}},
    {"creeping_stranger", &gActor207200CreepingStrangerTaskDesc, {}},
    {"zebra_stalker", &gActor400600ZebraStalkerTaskDesc, {}},
    {"second_odd_stranger", &gActor401000StrangerTaskDesc, {}},
    {"training_stinger", &gActor105100TaskDescriptors[0], {}},
};
// clang-format on

} // namespace

// The view points at the table itself, which lasts as long as the program, so callers may keep it
// without copying. Its length comes from the array: a new row needs no count changed here, and it
// appears at the place where it is written. The names all differ, which lets a caller use them to
// tell two rows of one descriptor apart.
std::span<const PosedCreature> posedCreatures() {
    return _gCreatures;
}
