// The security room and the fire escape as they are played, and the briefing's menu.
#include "contact_sheet/menu_shot.h"
#include "contact_sheet/played_show.h"
#include "gameplay/effects/effect.h"
#include "gameplay/effects/effect_ids.h"
#include "gameplay/items/item_inventory.h"
#include "main/memory/gameflags.h"
#include "main/memory/place_in.h"
#include "main/memory/story_flags.h"
#include "main/tasks/session.h"
#include "rooms/kit/panels/panel_fixture.h"
#include "stages/meridane/meridane_areas.h"
#include "stages/meridane/rooms/security_room/security_room.h"
#include "stages/meridane/stage_key_items.h"

namespace {

using namespace security_room;

// Plays the security room's monitors and locks and the fire escape, and photographs them as it
// goes. The two room scripts come in through begin and work the panels through use, which walks,
// turns, presses Cross and waits; the fire escape is entered and walked directly. Game flags are
// written between the pictures to bring about states that would take long to reach by play. The
// pictures are matched to the captions by their order, so the looks in a script and the names on
// its page have to stay equal in number. The briefing's menu at the end needs none of this and is
// opened by itself.
class SecurityShow : public PlayedShow<PanelTest> {
public:
    void playMonitors() {
        // Places on the panel for the pointer, six across in one row.
        constexpr s32 CAMERAS_X[] = {-24, -1, 22, 45, 67, 88}, CAMERAS_Y = 86;
        begin();
        look();
        // Brightness 2 is what the camera pictures are taken at, which is why the later loop goes
        // through 0, 1, 3 and 4 and leaves 2 out.
        gameFlagSetNibble(GAME_FLAG_MERIDANE_SECURITY_ROOM_MONITOR_BRIGHTNESS, 2);
        use(-780, 1600, 0);
        look();
        // Starts at 1 because the look above has already taken the picture that the panel opens
        // with. Five more follow, so the six cameras have one picture each.
        for (s32 camera = 1; camera != 6; camera++) {
            choose(CAMERAS_X[camera], CAMERAS_Y);
            hold(0, 40);
            look();
            readOn();
        }
        // Goes back to one camera, so that the next four pictures differ in brightness alone.
        choose(CAMERAS_X[3], CAMERAS_Y);
        for (const s32 brightness : {0, 1, 3, 4}) {
            gameFlagSetNibble(GAME_FLAG_MERIDANE_SECURITY_ROOM_MONITOR_BRIGHTNESS, brightness);
            hold(0, 20);
            look();
        }
        // The panel has to be left before she can walk to it again below.
        pressUntil(PAD_CIRCLE, mayWalk);
        // One step beyond the unlocked escalator, set before the panel is opened again, so that it
        // opens in the later state.
        gameFlagSetNibble(GAME_FLAG_MERIDANE_SANCTUARY_ROUTE_PROGRESS, ROUTE_ESCALATOR_UNLOCKED + 1);
        use(-780, 1600, 0);
        look();
    }

    void playLocks() {
        begin();
        use(1200, 700, 1024);
        // The nibble holds one bit for each lock: 1 is the left, 2 the right and 3 both, as the
        // captions have it.
        for (const s32 released : {0, 1, 2, 3}) {
            gameFlagSetNibble(GAME_FLAG_MERIDANE_SECURITY_ROOM_PANEL_KEYS, released);
            hold(0, 20);
            look();
        }
        // Back to both locked, so that the blue key has a lock to release after the loop has left
        // 3 behind.
        gameFlagSetNibble(GAME_FLAG_MERIDANE_SECURITY_ROOM_PANEL_KEYS, 0);
        inventorySetCollectedBit(INVENTORY_COLLECTION_ID_BLUE_KEY);
        useItem(-56, 32);
        hold(0, 30);
        look();
        // Waits for the view itself to change and not for a number of frames, so the picture does
        // not depend on how long the scene before it takes.
        holdUntil(0, [] { return gGameSession->location.view == VIEW_LEFT_OPENS; });
        hold(0, 60);
        look();
        holdUntil(0, mayWalk);
        hold(0, 40);
        look();
        inventorySetCollectedBit(INVENTORY_COLLECTION_ID_RED_KEY);
        // The first key's scene has ended and she may walk, so the panel must be approached and
        // opened anew for the second key.
        use(1200, 700, 1024);
        useItem(66, 32);
        holdUntil(0, [] { return gGameSession->location.view == VIEW_RIGHT_OPENS; });
        hold(0, 120);
        look();
        holdUntil(0, mayWalk);
        gMcSaveData[0].state.location.view = VIEW_LEAVES;
        hold(0, 30);
        for (s16 leaf = 0; leaf != 24; leaf++) {
            // Steps of 83 across and 60 down spread the leaves along a slope. The remainder
            // scatters their depth between 500 and 1399: leaf 3 gets 921 % 900 = 21 and so lies at
            // -651, -2120, 521.
            const SVECTOR place = shortVector(-900 + 83 * leaf, -2300 + 60 * leaf, 500 + 307 * leaf % 900);
            effectSpawn(EffectRow::meridaneSecurityRoomFallingQuadTask | EFFECT_WITHOUT_LIMIT, &gGfxViewCoord,
                        0, &place);
        }
        hold(0, 30);
        look();
        // The same leaves 120 frames later; nothing is spawned in between.
        hold(0, 120);
        look();
    }

    void playFireEscape() {
        enter(placeIn(STAGE_MERIDANE, area::MeridaneFireEscape, {.view = 6}));
        goTo(-3300, 1300);
        look();
        for (const s32 x : {-1200, 700, 1900, 2600}) {
            goTo(x, 1000);
            look();
        }
        goTo(-3103, 1900);
        turnTo(0);
        // The flag is set before Cross is pressed, so the telephone answers as one that has been
        // looked at already.
        gameFlagSetNibble(GAME_FLAG_MERIDANE_FIRE_ESCAPE_TELEPHONE_INSPECTED, 1);
        press(PAD_CROSS);
        hold(0, 60);
        look();
    }

private:
    void begin() {
        enter(placeIn(STAGE_MERIDANE, area::MeridaneSecurityRoom, {.view = 3}));
        hold(0, 20);
    }
    void use(s32 x, s32 z, s32 yaw) {
        goTo(x, z);
        turnTo(yaw);
        press(PAD_CROSS);
        // The wait lets the panel open, so a caller can look or choose as soon as this returns.
        hold(0, 60);
    }
};

const ContactPage _gMonitors("monitors",
                             playedShots({"the security room", "the observatory", "the forked road", "Orsk",
                                          "a soldier", "the patio", "the square", "it is dark", "brighter",
                                          "still brighter", "as bright as it gets", "later"},
                                         &SecurityShow::playMonitors));
const ContactPage _gLocks("locks", playedShots({"both locked", "the left one released", "the right one",
                                                "both", "it darkens", "a shutter opens", "the room again",
                                                "the other shutter", "leaves fall", "and lie"},
                                               &SecurityShow::playLocks));
const ContactPage _gFireEscape("fire escape",
                               playedShots({"the upper gallery", "the stairs", "a lamp flickers", "a beacon",
                                            "a stranger", "the telephone"},
                                           &SecurityShow::playFireEscape));
// The two shots open the same menu and wait the same 120 frames. The second then presses Up and
// Cross, which must not come before the menu is open.
const ContactPage _gBriefing("briefing menu", {menuShot("what she was handed",
                                                        [](ContactMenu& game) {
                                                            meridaneStageOpenKeyItemMenu(0, 0);
                                                            game.hold(0, 120);
                                                        }),
                                               menuShot("the map", [](ContactMenu& game) {
                                                   meridaneStageOpenKeyItemMenu(0, 0);
                                                   game.hold(0, 120);
                                                   game.press({PAD_UP, PAD_CROSS});
                                               })});

} // namespace
