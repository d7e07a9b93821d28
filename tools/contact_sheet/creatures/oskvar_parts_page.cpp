// Oskvar's parts in the boss chamber: each attacks, is hit and dies, one after another, until little is left.
#include "actors/actor_503500/emitter_kind.h"
#include "actors/actor_503500/torso.h"
#include "contact_sheet/played_show.h"
#include "gameplay/combat/combat.h"
#include "gameplay/effects/effect.h"
#include "main/saves/savedata.h"
#include "main/tasks/session.h"
#include "main/tasks/task.h"

namespace {

using namespace actor_503500;

// Shows the boss's parts in attack, under a hit and in death, within a single run. The torso is
// held so that it starts nothing itself; attack, strike and kill then write orders or contact
// records straight into the part concerned. attack and kill end in rest, which waits for the
// effects to clear and renews the hold. Order matters in play: a part that attacks does so before
// it is killed, and two parts are made targets before their deaths. The 29 pictures match the
// titles in sequence.
class OskvarPartsShow : public PlayedShow<> {
public:
    void play() {
        mayBeUnseen = true;
        if (!continueGame("the boss chamber")) {
            return;
        }
        hold(0, 30); // the scene begins
        pressUntil(PAD_START, [] { return !gGameSession->eventState; });
        hold(0, 120); // and the battle
        stand();
        hold(0, 40);
        look();
        attack(SLOT_LARGE_ORB_EMITTER_RIGHT, {134, 170});
        attack(SLOT_SMALL_ORB_EMITTER, {76, 90});
        attack(SLOT_PINK_FLASH_EMITTER, {28, 62, 76});
        attack(SLOT_ARM_RIGHT, {118, 132});
        attackOrange();
        // strike returns without a rest, so the kill on the same part follows 3 frames after this
        // hit.
        strike(SLOT_SMALL_ORB_EMITTER, 3);
        kill(SLOT_SMALL_ORB_EMITTER, {12, 40});
        kill(SLOT_LARGE_ORB_EMITTER_RIGHT, {12, 50});
        kill(SLOT_REAR_PART, {20});
        kill(SLOT_PINK_FLASH_EMITTER, {40, 58, 90});
        // Made a target first, with 60 frames to become one before it is told to attack.
        order(SLOT_YELLOW_FLASH_EMITTER, ORDER_BECOME_TARGET);
        hold(0, 60);
        attack(SLOT_YELLOW_FLASH_EMITTER, {100, 126, 134});
        kill(SLOT_YELLOW_FLASH_EMITTER, {15, 50});
        order(SLOT_ARM_RIGHT, ORDER_BECOME_TARGET);
        hold(0, 5);
        kill(SLOT_ARM_RIGHT, {20, 45, 85});
    }

private:
    /// It gives no orders of its own, no scene comes between, and she bears everything.
    void stand() {
        torso()->enter(IS_HELD, true);
        torso()->hasToldRoom = true;
        gPlayerStatus.hp = gPlayerStatus.hpMax;
        gPlayerStatus.statusFlags = 0;
    }
    static void order(Slot slot, Order what) { torso()->parts[slot]->task->killCountdown = what; }
    /// At these frames from the last one on.
    void lookAt(const std::vector<s32>& frames) {
        // Frames count from the start of the action, so only the difference is held: {28, 62, 76}
        // waits 28, then 34, then 14. The list must therefore rise.
        for (s32 last = 0; const s32 frame : frames) {
            hold(0, frame - last);
            last = frame;
            gPlayerStatus.hp = gPlayerStatus.hpMax;
            look();
        }
    }
    void rest() {
        // Each test of the condition also calls stand, so she stays healthy and the torso stays
        // held however long the effects last.
        holdUntil(0, [this] {
            stand();
            return shownEffects() == 0;
        });
        hold(0, 40);
    }
    void attack(Slot slot, const std::vector<s32>& frames) {
        setBusy(slot, true);
        order(slot, ORDER_ATTACK);
        lookAt(frames);
        rest();
    }
    void attackOrange() {
        playTorso(TORSO_ORANGE_CHARGES);
        spawnOrangeFlash(torsoTask(), 90);
        lookAt({75});
        // The second picture comes 22 frames into this clip, 97 after the charge began.
        playTorso(TORSO_ORANGE_STRIKES);
        lookAt({22});
        rest();
    }
    void strike(Slot slot, s32 frames) {
        constexpr s32 SHOT = 0x20101;
        // The hit is written by hand into the part's first contact record: a flag that marks it
        // used, the key of the attack and the point.
        WorldCollisionContact& contact = *torso()->parts[slot]->recs;
        const MATRIX& part = torso()->parts[slot]->coord->workm;
        contact.flags |= WORLD_COLLISION_CONTACT_USED;
        contact.key = SHOT;
        // The point lies 100 units from the part's own position along z.
        contact.point = shortVector(part.t[0], part.t[1], part.t[2] - 100);
        lookAt({frames});
    }
    void kill(Slot slot, const std::vector<s32>& frames) {
        constexpr s32 SHOT = 0x20101, BLAST = 0x28001; // which alone tears arms off
        // With 1 hp left a single hit is enough, whatever the part had before.
        torso()->parts[slot]->hp = 1;
        torso()->parts[slot]->recs->flags |= WORLD_COLLISION_CONTACT_USED;
        torso()->parts[slot]->recs->key = slot == SLOT_ARM_RIGHT ? BLAST : SHOT;
        lookAt(frames);
        // rest stops waiting as soon as no effect is shown, so the death gets 60 more frames first
        // to bring out its later ones.
        hold(0, 60);
        rest();
    }
};

// clang-format off
const ContactPage _gParts("oskvars parts", playedShots(
    {"he stands", "a large orb leaves", "it lingers", "small orbs", "they land",
     "the mask gathers light", "two beams", "they sweep", "an arm swings", "it strikes",
     "his chest gathers light", "it sweeps all away", "a hit",
     "the maw dies", "it is burnt", "a shoulder dies", "it is burnt", "the rear shrivels",
     "the mask tips", "it falls", "it burns",
     "what is behind gathers light", "it strikes who stands high", "its ring", "it dies", "it is burnt",
     "an arm tears", "it flies off", "it burns"},
    &OskvarPartsShow::play));
// clang-format on

} // namespace
