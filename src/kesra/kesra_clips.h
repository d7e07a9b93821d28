// Kesra's banks of clips, one for each weapon in her hand.
#pragma once

#include "gameplay/animation/animation_types.h"
#include "gameplay/heroine/heroine_clips.h"

// Indexed by clip number. Numbers without a clip hold null, so a reader has to avoid or test them.
// Many banks point to the same sets, and a write through one bank's entry is seen through the
// others.
extern AnimationSet* gM93rPlayerAnimationBank[KESRA_BANK_SETS];
extern AnimationSet* gP08PlayerAnimationBank[KESRA_BANK_SETS];
extern AnimationSet* gM950PlayerAnimationBank[KESRA_BANK_SETS];
extern AnimationSet* gP229PlayerAnimationBank[KESRA_BANK_SETS];
extern AnimationSet* gMongoosePlayerAnimationBank[KESRA_BANK_SETS];
// Has the same entries as the Mongoose's bank.
extern AnimationSet* gGrenadePistolPlayerAnimationBank[KESRA_BANK_SETS];
extern AnimationSet* gMm1PlayerAnimationBank[KESRA_BANK_SETS];
extern AnimationSet* gPa3PlayerAnimationBank[KESRA_BANK_SETS];
extern AnimationSet* gSp12PlayerAnimationBank[KESRA_BANK_SETS];
extern AnimationSet* gAs12PlayerAnimationBank[KESRA_BANK_SETS];
extern AnimationSet* gM4a1PlayerAnimationBank[KESRA_BANK_SETS];
extern AnimationSet* gM249PlayerAnimationBank[KESRA_BANK_SETS];
extern AnimationSet* gTonfaBatonPlayerAnimationBank[KESRA_BANK_SETS];
extern AnimationSet* gHypervelocityPlayerAnimationBank[KESRA_BANK_SETS];
extern AnimationSet* gGunbladePlayerAnimationBank[KESRA_BANK_SETS];
// Equal to the M4A1's bank in every entry, as are those of the javelin and the MP5A5.
extern AnimationSet* gM4a1HammerPlayerAnimationBank[KESRA_BANK_SETS];
// The bayonet, the grenade launcher and the pyke change just the second attack of the M4A1.
extern AnimationSet* gM4a1BayonetPlayerAnimationBank[KESRA_BANK_SETS];
extern AnimationSet* gM4a1GrenadePlayerAnimationBank[KESRA_BANK_SETS];
extern AnimationSet* gM4a1PykePlayerAnimationBank[KESRA_BANK_SETS];
extern AnimationSet* gM4a1JavelinPlayerAnimationBank[KESRA_BANK_SETS];
extern AnimationSet* gMp5a5PlayerAnimationBank[KESRA_BANK_SETS];
/// Of weapons that the game doesn't have.
extern AnimationSet* gUnused85PlayerAnimationBank[KESRA_BANK_SETS];
extern AnimationSet* gUnused86PlayerAnimationBank[KESRA_BANK_SETS];
