// What each attack of the heroine does, row by row.
#include "gameplay/combat/damage_tables.h"

// clang-format off
constexpr WeaponAttackRow gWeaponAttackRows[WEAPON_ATTACK_ROWS] = {
    // amount, -, reaction, effect, cooldown
    {   0, 0, 0,  0,  0}, // WEAPON_ATTACK_NONE
    {  10, 0, 0,  1,  0}, // WEAPON_ATTACK_9MM_PB
    {  15, 0, 0,  1,  0}, // WEAPON_ATTACK_9MM_HYDRA
    {  20, 0, 0,  1,  0}, // WEAPON_ATTACK_9MM_SPARTAN
    {9999, 0, 0,  0,  0}, // WEAPON_ATTACK_DEADLY
    {9999, 0, 0,  0,  0}, // 5
    {9999, 0, 0,  0,  0}, // 6
    {  40, 0, 0,  1,  0}, // WEAPON_ATTACK_44_MAGNUM
    {  70, 0, 3,  2,  0}, // WEAPON_ATTACK_44_VARDO_SP
    { 999, 0, 3,  2,  0}, // WEAPON_ATTACK_44_POISON
    { 270, 0, 4,  3, 10}, // WEAPON_ATTACK_GRENADE_ROUND
    { 220, 0, 6,  4,  3}, // WEAPON_ATTACK_AIRBURST
    {  60, 0, 9,  0, 10}, // WEAPON_ATTACK_RIOT
    {  40, 0, 6,  4,  0}, // WEAPON_ATTACK_BUCKSHOT
    {  70, 0, 7,  3,  0}, // WEAPON_ATTACK_FIREFLY
    {  90, 0, 5,  5,  0}, // WEAPON_ATTACK_SLUG
    {  22, 0, 0,  1,  0}, // WEAPON_ATTACK_RIFLE_ROUND
    {   1, 0, 2,  0,  0}, // WEAPON_ATTACK_PARALIZER
    {   1, 0, 9,  0,  0}, // WEAPON_ATTACK_FLASHBOMB
    {9999, 0, 0,  0,  0}, // 19
    {9999, 0, 0,  0,  0}, // 20
    {  10, 0, 0,  6, 11}, // WEAPON_ATTACK_BATON_COMBO
    {   0, 0, 8,  0,  0}, // WEAPON_ATTACK_BATTERY_SHOT
    {  10, 0, 0,  6,  8}, // WEAPON_ATTACK_BATON
    {1500, 0, 6,  4,  9}, // WEAPON_ATTACK_CHARGED_BUCKSHOT
    {2000, 0, 7,  3,  9}, // WEAPON_ATTACK_CHARGED_FIREFLY
    {2000, 0, 1,  7, 10}, // WEAPON_ATTACK_HYPERVELOCITY
    { 100, 0, 1,  8,  9}, // WEAPON_ATTACK_GUNBLADE
    {  80, 0, 1, 15,  0}, // WEAPON_ATTACK_HAMMER
    {  90, 0, 0,  8, 10}, // WEAPON_ATTACK_BAYONET
    {  35, 0, 7, 16,  5}, // WEAPON_ATTACK_PYKE
    {  25, 0, 0, 10,  5}, // WEAPON_ATTACK_JAVELIN
    {2500, 0, 5,  5,  9}, // WEAPON_ATTACK_CHARGED_SLUG
    {  60, 0, 6,  4,  2}, // 33
    {  80, 0, 6,  4,  2}, // 34
    { 100, 0, 6,  4,  2}, // 35
    {  15, 0, 7,  3,  5}, // 36
    {  30, 0, 1,  0,  1}, // 37
    {  45, 0, 1, 10,  0}, // 38
    {  80, 0, 1, 10,  0}, // 39
    {  45, 0, 2,  7,  0}, // 40
    {  45, 0, 1, 10,  0}, // 41
    {  12, 0, 0,  1,  0}, // 42
    {  40, 0, 1,  1,  1}, // 43
    {  60, 0, 1,  1,  1}, // 44
    {  60, 0, 7,  3,  1}, // 45
    { 100, 0, 7,  3,  1}, // 46
};

// Picked by bits 8 to 13 of an attack key: the weapon for her attacks, and from 33 on the attack
// row again. The order is therefore part of every key. Weapon 2 at 4000 units is class 3 and keeps
// 60 percent of the damage; the last column counts from 16000 units on. A row of zeros still lets
// an attack with force take one point, but never a critical hit. The same damage columns weigh the
// chance of a critical hit, except for explosions. The extern declaration in the header is what
// makes this constexpr table visible to other files.
constexpr AttackDistanceRow gDamageAttackDistanceRows[WEAPON_ATTACK_ROWS] = {
    // damage by distance class, then a critical hit's chance: usual, alternate
    {{  0,   0,   0,   0,   0,   0}, { 0,  0}}, // PLAYER_ACTOR_WEAPON_NONE
    {{100, 100,  90,  80,  80,  80}, {40,  0}}, // PLAYER_ACTOR_WEAPON_P08_SNAIL
    {{100,  80,  70,  60,  50,  50}, {30, 10}}, // PLAYER_ACTOR_WEAPON_M93R
    {{ 70,  70,  60,  50,  40,  40}, { 0,  0}}, // PLAYER_ACTOR_WEAPON_M950
    {{100, 100,  90,  80,  80,  80}, {40,  0}}, // PLAYER_ACTOR_WEAPON_P08
    {{100, 100,  90,  80,  80,  80}, {40,  0}}, // PLAYER_ACTOR_WEAPON_P229
    {{  0,   0,   0,   0,   0,   0}, { 0,  0}}, // 6
    {{  0,   0,   0,   0,   0,   0}, { 0,  0}}, // 7
    {{  0,   0,   0,   0,   0,   0}, { 0,  0}}, // 8
    {{100, 100,  90,  80,  80,  80}, {40, 40}}, // PLAYER_ACTOR_WEAPON_MONGOOSE
    {{  0,   0,   0,   0,   0,   0}, { 0,  0}}, // 10
    {{ 70,  70,  70,  70,  70,  70}, { 0,  0}}, // PLAYER_ACTOR_WEAPON_GRENADE_PISTOL
    {{ 70,  70,  70,  70,  70,  70}, { 0,  0}}, // PLAYER_ACTOR_WEAPON_MM1
    {{120, 120,  80,  80,  80,  80}, { 0,  0}}, // PLAYER_ACTOR_WEAPON_PA3
    {{120, 120,  80,  80,  80,  80}, { 0,  0}}, // PLAYER_ACTOR_WEAPON_SP12
    {{120, 120,  80,  80,  80,  80}, { 0,  0}}, // PLAYER_ACTOR_WEAPON_AS12
    {{ 70,  70,  70,  70,  70,  70}, {25,  5}}, // PLAYER_ACTOR_WEAPON_M4A1
    {{ 60,  60,  50,  40,  30,  30}, { 0,  0}}, // PLAYER_ACTOR_WEAPON_M249
    {{  0,   0,   0,   0,   0,   0}, { 0,  0}}, // 18
    {{100, 100, 100, 100, 100, 100}, { 0, 15}}, // PLAYER_ACTOR_WEAPON_TONFA_BATON
    {{ 70,  70,  70,  70,  70,  70}, {25,  5}}, // PLAYER_ACTOR_WEAPON_M4A1_PLUS_1
    {{ 70,  70,  70,  70,  70,  70}, {25,  5}}, // PLAYER_ACTOR_WEAPON_M4A1_PLUS_2
    {{100, 100, 100, 100, 100, 100}, { 0,  0}}, // PLAYER_ACTOR_WEAPON_HYPERVELOCITY
    {{ 80,  80,  80,  80,  80,  80}, { 0,  0}}, // PLAYER_ACTOR_WEAPON_GUNBLADE
    {{  0,   0,   0,   0,   0,   0}, { 0,  0}}, // 24
    {{ 60,  60,  60,  60,  60,  60}, { 0,  0}}, // PLAYER_ACTOR_WEAPON_HAMMER
    {{ 70,  70,  70,  70,  70,  70}, {20,  5}}, // PLAYER_ACTOR_WEAPON_BAYONET
    {{ 60,  60,  60,  60,  60,  60}, { 0,  0}}, // PLAYER_ACTOR_WEAPON_GRENADE
    {{ 60,  60,  60,  60,  60,  60}, { 0,  0}}, // PLAYER_ACTOR_WEAPON_PYKE
    {{ 70,  70,  70,  70,  70,  70}, { 0,  5}}, // PLAYER_ACTOR_WEAPON_JAVELIN
    {{ 70,  70,  60,  50,  40,  40}, { 0,  0}}, // PLAYER_ACTOR_WEAPON_MP5A5
    {{ 70,  70,  60,  50,  40,  40}, { 0,  0}}, // PLAYER_ACTOR_WEAPON_MP5A5_PLUS_1
    {{ 70,  70,  60,  50,  40,  40}, { 0,  0}}, // PLAYER_ACTOR_WEAPON_MP5A5_PLUS_2
    {{100, 100, 100, 100, 100, 100}, { 0,  0}}, // 33
    {{100, 100, 100, 100, 100, 100}, { 0,  0}}, // 34
    {{100, 100, 100, 100, 100, 100}, { 0,  0}}, // 35
    {{100, 100, 100, 100, 100, 100}, { 0,  0}}, // 36
    {{100, 100, 100, 100, 100, 100}, { 0,  0}}, // 37
    {{100, 100, 100, 100, 100, 100}, { 0,  0}}, // 38
    {{100, 100, 100, 100, 100, 100}, { 0,  0}}, // 39
    {{100, 100, 100, 100, 100, 100}, { 0,  0}}, // 40
    {{100, 100, 100, 100, 100, 100}, { 0,  0}}, // 41
    {{100, 100, 100, 100, 100, 100}, { 0,  0}}, // 42
    {{100, 100, 100, 100, 100, 100}, { 0,  0}}, // 43
    {{100, 100, 100, 100, 100, 100}, { 0,  0}}, // 44
    {{100, 100, 100, 100, 100, 100}, { 0,  0}}, // 45
    {{100, 100, 100, 100, 100, 100}, { 0,  0}}, // 46
};
// clang-format on
