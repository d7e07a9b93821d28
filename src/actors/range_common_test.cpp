// The range for common creatures: vermin, strangers, chasers, and what sits and creeps.
#include "actors/actor_00300/actor_00300.h"
#include "actors/beasts.h"
#include "actors/range_room_fixture.h"
#include "actors/strangers.h"

namespace {

// Passed as the Stinger's tell, so it runs before each frame in which the creature lives and sets
// the same two points again. A Stinger spawned anew in a restarted room thus gets its round
// without a step of its own.
void _givesRound(Task* task) {
    // Static, as the work keeps a pointer to these points after this function has returned.
    static constexpr actor_00300::PatrolPoint ROUND[] = {{0, 0}, {1000, 0}};
    auto& stinger = workOf<actor_00300::Work>(task);
    stinger.patrolPoints = ROUND;
    stinger.patrolPointCount = std::size(ROUND);
}

/// Before it has noticed her.
const std::vector<RangeExcuse> SWINGS_ABOUT = {{"BruteAndMossbackSwingLeft", "it swings at nobody"},
                                               {"BruteAndMossbackSwingRight", "it swings at nobody"}};

// Rows without designators fill name, task, place and excuses in that order. SWINGS_ABOUT has to
// stand above: such objects are built from top to bottom, and a row copies its excuses. Names in
// grabs and excuses are compared with what _nameOf() leaves of a clip's key, so they go without
// the "_g" before and the "Clip" behind. Mossback and BruteMossback share one task table and
// differ in entryId, 11 and 49.
const RangeRow _gRows[] = {
    {"Rat", &gActor00700RatTaskDesc, {.rowIndex = 7}},
    {.name = "Moth",
     .task = &gActor00700MothTaskDesc,
     .place = {.y = -1200},
     .tell = [](Task*) { gSceneCombatState.actor00700DeathAlert = 1; }},
    {"BlackBeetle", &gActor03800BlackBeetleTaskDesc, {.rowIndex = 3}},
    {"Scorpion", gActor02500Tasks},
    {"Maggot", &gActor02600MaggotCaterpillarBodyTask},
    {"Caterpillar", gActor05500MaggotCaterpillarTasks},
    {"Bat", &gActor03700BatTaskDesc, {.y = -1500}},
    {.name = "Slouch",
     .task = gActor07000SlouchTaskDescs,
     .excuses = {{"SucklercephAndSlouchSlouchSpit", "chance decides how far it spits"}},
     .looksAhead = true},
    {.name = "DesertChaser", .task = &gActor00100DesertChaserTaskDesc, .grabs = {"ChaserDesertLunge"}},
    {.name = "MadChaser", .task = gActor04400MadChaserTaskDescs, .grabs = {"ChaserMadLeap"}},
    {"GrinningStranger", &gActor01900GrinningStrangerTaskDesc},
    {.name = "OddStranger", .task = &gActor401800OddStrangerTaskDesc, .grabs = {"StrangerOddGrabReach"}},
    {.name = "OddStrangerOfTheTown",
     .task = &gActor401000StrangerTaskDesc,
     .grabs = {"StrangerOddGrabReach"}},
    {"CreepingStranger", &gActor207200CreepingStrangerTaskDesc},
    {"Mossback", gActor01100Tasks, {.entryId = 11}, SWINGS_ABOUT},
    {"BruteMossback", gActor01100Tasks, {.entryId = 49}, SWINGS_ABOUT},
    {.name = "Scavenger", .task = &gActor01600ScavengerTaskDesc, .grabs = {"ScavengerGrabApproach"}},
    {.name = "Amoeba",
     .task = gActor02400Tasks,
     .tell = [](Task*) { gSceneCombatState.actor02400Alert = 1; }},
    {.name = "RedAmoeba",
     .task = gActor02400Tasks,
     .place = {.mode = 1},
     .tell = [](Task*) { gSceneCombatState.actor02400Alert = 1; }},
    {.name = "Stinger", .task = gActor00300Tasks, .tell = _givesRound},
    {"BoneSuckler", &gActor01200BoneSucklerTaskDesc},
    {.name = "BloodSuckler",
     .task = &gActor04000BloodSucklerTaskDesc,
     .place = {.variant = 1},
     .grabs = {"SucklerBloodLunge"}},
    {"MindSuckler", &gActor01500MindSucklerTaskDesc},
    {"Sucklerceph", &gActor04600SucklercephTaskDesc},
    {"Watcher", &gActor02100WatcherTaskDesc, {.y = -900, .rowIndex = 7}},
};

// Each row gets a fixture of its own, so the room is built and put back around each creature.
class CommonCreatures : public RangeRoom, public testing::WithParamInterface<RangeRow> {};

} // namespace

TEST_P(CommonCreatures, HitHerWhoStandsStill) {
    measure(GetParam());
}
// The row's name ends the test's name, as in Range/CommonCreatures.HitHerWhoStandsStill/Rat, and
// also names its file in range/. It must be unique and made of letters, digits or underscores, or
// GoogleTest refuses it.
INSTANTIATE_TEST_SUITE_P(Range, CommonCreatures, testing::ValuesIn(_gRows),
                         [](const auto& row) { return std::string(row.param.name); });
