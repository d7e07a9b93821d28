// The sounds of the first chapter's creatures and of those that share a family's, and those of her
// companion's weapons: the bank that a creature's code names (7 is 0x4007), all files that bring it, and its
// sounds. Newer creatures have theirs beside their figures.
#include "discmake/content/sounds/sound_banks.h"

#include <algorithm>
#include <iterator>

namespace {

using namespace sounds;

/// All golems: their steps on four kinds of floor, how they fall there, first on their knees, and a rook's
/// scream, how it silences her, and how its shield bursts. 7 is the weapon's.
SoundRows _golem(const Sound& weapon) {
    return {{1, clang(240, 70) + thud(110, 150)},
            {2, like(1, -2)},
            {3, thud(92, 170)},
            {4, like(3, -2)},
            {5, thud(130, 110) + clang(900, 20)},
            {6, like(5, -2)},
            {7, weapon},
            {8, blast(0.6f)},
            {9, clang(150, 250) + thud(60, 240)},
            {10, thud(52, 260) + clang(210, 160)},
            {11, thud(64, 230) + clang(480, 120)},
            {12, thud(74, 190) + whoosh(900, 500, 90)},
            {13, like(12, -2)},
            {14, thud(46, 280) + whoosh(700, 260, 240)},
            {15, clang(220, 180)},
            {16, thud(78, 170)},
            {17, thud(96, 150) + clang(700, 60)},
            {18, thud(66, 190)},
            {19, at(80, scream(180, 1400, 810) + whoosh(200, 2200, 810))},
            {20, scream(1500, 240, 560) + growl(70, 560)},
            {21, clang(640, 260) + later(40, clang(910, 200)) + blast(0.4f)}};
}

SoundRows _mossback() {
    return {{1, thud(52, 360) + growl(60, 120)},
            {2, thud(64, 240) + whoosh(200, 420, 260)},
            {3, thud(38, 620) + squelch(260, 200)},
            {4, at(70, growl(58, 900) + whoosh(700, 260, 900))},
            {6, growl(92, 1100) + later(260, scream(240, 90, 900))},
            {7, growl(130, 340) + scream(300, 210, 240)},
            {8, whoosh(240, 1500, 320) + growl(84, 260)},
            {10, squelch(360, 240) + whoosh(700, 300, 220)},
            {11, squelch(260, 320) + thud(140, 120)},
            {12, whoosh(1600, 500, 700) + squelch(200, 300)}};
}
/// A mossback in the water hole.
SoundRows _wetMossback() {
    SoundRows sounds = _mossback();
    sounds.push_back({13, squelch(180, 260) + whoosh(1900, 700, 420)});
    return sounds;
}

const struct {
    u8 bank;
    std::vector<s32> files;
    SoundRows sounds;
} _gCreatures[] = {
    // The desert chaser: its steps, how it lands, falls, lunges, is hurt, meets a wall and throws her; then
    // it leaps, and cries from afar. 13 and 14 are its leaps into a scene.
    {1,
     {100100, 323000, 323400, 421600},
     {{1, thud(120, 90)},
      {2, like(1, -2)},
      {3, thud(85, 200) + growl(130, 260)},
      {4, thud(70, 260)},
      {5, thud(55, 380) + whoosh(900, 300, 300)},
      {6, growl(95, 500) + later(120, scream(420, 760, 420))},
      {7, scream(620, 380, 300)},
      {8, scream(760, 240, 700)},
      {9, thud(62, 420) + clang(210, 140)},
      {10, growl(120, 350) + later(160, whoosh(300, 900, 350))},
      {13, like(5, -2)},
      {14, like(5, 1)},
      {15, thud(60, 340) + later(60, growl(90, 400))},
      {16, scream(340, 680, 600) + whoosh(250, 1100, 700)},
      {17, thud(95, 160)},
      {18, at(70, scream(380, 820, 500) + later(620, scream(820, 300, 1100)))}}},
    // The stinger: its steps, how it flinches, falls, throws fire, charges it, is hurt, dies, glows, drains
    // her and has healed itself.
    {3,
     {100300, 200300},
     {{1, thud(95, 150) + squelch(320, 120)},
      {2, like(1, -2)},
      {3, squelch(420, 260)},
      {4, thud(60, 380) + squelch(260, 400)},
      {5, whoosh(500, 1700, 380) + flames(500)},
      {6, growl(140, 700)},
      {7, scream(900, 430, 420)},
      {8, scream(820, 160, 1100) + later(500, squelch(200, 700))},
      {9, at(60, whoosh(200, 1500, 1600))},
      {10, whoosh(700, 1900, 260) + later(180, squelch(500, 450))},
      {11, chime(620, 700)}}},
    // The diver: how it swims, drags itself along on either hand, comes up, is hurt, roars, dives, spits,
    // crackles.
    {4,
     {100400, 200400},
     {{1, at(60, whoosh(240, 600, 420))},
      {2, thud(70, 180) + squelch(240, 300)},
      {3, like(2, -2)},
      {4, splash(700)},
      {6, scream(520, 300, 420) + growl(120, 400)},
      {7, growl(88, 900) + later(120, scream(260, 460, 700))},
      {8, splash(900) + thud(50, 300)},
      {10, zap(300, 1500, 260) + whoosh(500, 1500, 300)},
      {11, at(80, zap(1800, 900, 160))}}},
    // The rat: it rests, is hurt, notices her, backs off, dies. The moth: it bursts, it flutters.
    {7,
     {100700, 200700, 300700},
     {{1, at(55, repeated(3, 90, scream(1500, 1750, 60)))},
      {2, scream(1900, 1200, 170)},
      {3, scream(1100, 2000, 260)},
      {4, bite(1300) + later(90, growl(480, 200))},
      {5, scream(1900, 620, 520) + later(380, squelch(500, 200))},
      {6, squelch(900, 260) + whoosh(2600, 700, 200)},
      {8, flutter(850, 4, 55)}}},
    // All strangers: their steps, at a walk and at a run, how they land, notice her, are hurt and die,
    // strike, seize, leap and come down; from the patio's roof, too.
    {10,
     {101900, 301900, 401000, 401800},
     {{1, thud(105, 130)},
      {2, like(1, -2)},
      {3, thud(125, 110) + squelch(420, 60)},
      {4, like(3, -2)},
      {5, thud(62, 340) + squelch(300, 260)},
      {6, growl(120, 300) + later(140, scream(420, 980, 620))},
      {7, scream(700, 420, 300)},
      {8, scream(820, 170, 900) + later(420, squelch(240, 500))},
      {11, like(17, -1)},
      {12, whoosh(500, 1500, 260) + growl(150, 240)},
      {13, growl(110, 380) + squelch(260, 200)},
      {16, thud(90, 120) + whoosh(400, 900, 220)},
      {17, thud(72, 240)}}},
    // The mossback brings its own: its strides, how it falls, sighs, dies, is hurt, punches, spits, and what
    // that does.
    {11, {101100, 201100, 301100, 101101}, _mossback()},
    // The horned stranger: its steps, how it falls, bellows, is hurt and dies, leaps, lands, strikes, meets a
    // wall, and how she falls.
    {13,
     {356100, 401300},
     {{1, thud(74, 220)},
      {2, like(1, -2)},
      {3, thud(88, 180) + growl(70, 90)},
      {4, like(3, -2)},
      {5, thud(46, 460) + squelch(240, 260)},
      {6, growl(74, 700) + later(160, scream(220, 420, 700))},
      {7, growl(110, 260) + scream(380, 240, 260)},
      {8, scream(420, 90, 1200) + later(500, thud(44, 400))},
      {10, growl(84, 420) + whoosh(300, 1200, 420)},
      {11, thud(40, 520)},
      {12, whoosh(380, 1300, 300) + growl(96, 260)},
      {18, thud(42, 460) + clang(160, 240)},
      {19, thud(70, 260)}}},
    // The bone suckler: its steps, how it bursts, and lies down or snores, as the blood suckler does, too.
    {12,
     {101200, 123200, 201200, 223600, 301200, 104000, 204000, 304000},
     {{1, clang(1300, 16) + thud(240, 40)},
      {2, clang(1300, 16) + later(90, clang(1150, 16)) + later(200, growl(210, 260))},
      {4, squelch(300, 500) + blast(0.5f)},
      {5, at(60, growl(150, 500) + later(620, whoosh(500, 260, 400)))}}},
    // The mind suckler: its warning, how it takes off, flies and is hurt.
    {15,
     {101500},
     {{1, at(60, repeated(4, 40, scream(1700, 1900, 30)))},
      {2, flutter(260, 6, 16)},
      {3, at(70, flutter(210, 6, 16))},
      {4, scream(1500, 700, 260) + squelch(500, 120)}}},
    // The scavenger: how it lands and takes off, its feet, how it falls, mutters, is gone, thrown off, dies,
    // bites and stirs.
    {16,
     {101600, 201600, 301600},
     {{1, thud(140, 80)},
      {2, thud(200, 50) + whoosh(600, 1200, 120)},
      {3, clang(1500, 12) + thud(260, 40)},
      {4, like(3, -2)},
      {5, thud(84, 220) + squelch(380, 140)},
      {6, at(60, repeated(3, 70, scream(900, 760, 50)))},
      {7, at(60, growl(260, 180) + later(150, scream(700, 940, 90)))},
      {8, at(60, scream(620, 1100, 200))},
      {10, scream(900, 180, 900)},
      {11, whoosh(500, 1600, 240) + scream(1200, 700, 260)},
      {12, scream(1150, 260, 620) + later(300, squelch(320, 260))},
      {13, bite(800) + squelch(640, 200)},
      {14, whoosh(300, 900, 260) + thud(180, 60)}}},
    {20, {102000, 202000, 302000, 102001, 102002, 102003, 102004}, _golem(whoosh(420, 1900, 240))},
    // The watcher: it charges, locks, fires one of four beams, drives and stops, is hurt, breaks, and shoots.
    {21,
     {102100, 202100},
     {{1, at(60, hum(420, 9))},
      {2, beeps(1800, 2, 60)},
      {3, zap(2600, 500, 260)},
      {4, zap(1800, 240, 420) + blast(0.3f)},
      {5, zap(900, 2400, 380)},
      {6, zap(3000, 1200, 300)},
      {7, at(45, hum(130, 6))},
      {8, clang(420, 90)},
      {9, clang(900, 140) + zap(1400, 700, 90)},
      {10, blast(0.7f) + later(140, clang(320, 400))},
      {11, shot(0.4f)}}},
    // The knight and the bishop, which nobody sees: as other golems, and how they appear and vanish, strike,
    // and drop her.
    {22,
     {402200, 403900, 402201, 402202, 402203, 402204},
     {{1, clang(240, 70) + thud(110, 150)},
      {2, like(1, -2)},
      {3, thud(92, 170)},
      {4, like(3, -2)},
      {5, thud(130, 110) + clang(900, 20)},
      {6, like(5, -2)},
      {7, at(60, whoosh(160, 1700, 900) + hum(70, 9))},
      {8, at(60, whoosh(1700, 160, 800))},
      {9, clang(150, 250) + thud(60, 240)},
      {10, thud(52, 260) + clang(210, 160)},
      {11, thud(64, 230) + clang(480, 120)},
      {15, zap(1400, 200, 160)},
      {16, whoosh(420, 1900, 240)},
      {17, thud(84, 260)},
      {18, thud(74, 190) + whoosh(900, 500, 90)},
      {19, like(18, -2)},
      {20, thud(46, 280) + whoosh(700, 260, 240)}}},
    {23, {102300, 202300, 102301, 102302, 102303, 102304}, _golem(whoosh(360, 1600, 280))},
    // The scorpion: its steps, how it comes out of the ground, strikes and stings, its puddle, its claws at
    // rest, how it is hurt and dies.
    {25,
     {102500, 202500, 302500},
     {{1, clang(1700, 14) + thud(300, 30)},
      {2, like(1, -3)},
      {3, thud(58, 320) + whoosh(260, 900, 420)},
      {5, whoosh(500, 1900, 240)},
      {6, bite(700) + squelch(620, 200)},
      {7, squelch(300, 420) + whoosh(2400, 1500, 500)},
      {8, at(60, repeated(4, 60, clang(2100, 20)))},
      {9, clang(900, 60) + scream(1300, 900, 160)},
      {10, scream(1500, 380, 620) + later(360, clang(420, 160))}}},
    // Caterpillars and maggots: how they crawl, land and spray.
    {26,
     {102600, 202600, 105500, 205500},
     {{1, at(70, squelch(420, 220) + later(110, squelch(560, 160)))},
      {2, thud(84, 220) + squelch(320, 300)},
      {3, squelch(700, 260) + whoosh(2200, 900, 520)}}},
    // The mine's chaser: its steps, slow and fast, how it is hurt, mutters, rushes, snaps, leaps, throws her,
    // bites, strikes, lands and falls; it stirs above her, dies, and dies again. In scenes it burns, cracks,
    // shakes itself and roars.
    {30,
     {403000},
     {{1, thud(82, 150)},
      {2, like(1, -2)},
      {3, thud(64, 190)},
      {4, like(3, -2)},
      {5, scream(420, 210, 240) + growl(80, 240)},
      {6, growl(58, 240)},
      {7, whoosh(300, 1100, 170) + growl(90, 170)},
      {8, like(7, -2)},
      {9, growl(72, 250) + scream(260, 620, 250)},
      {10, thud(70, 190)},
      {11, clang(310, 90) + growl(76, 180)},
      {12, whoosh(500, 1600, 220)},
      {13, thud(44, 240) + clang(120, 160)},
      {14, like(13, -3)},
      {15, like(6, 2)},
      {16, at(80, growl(54, 220) + whoosh(200, 500, 220))},
      {17, scream(520, 120, 380) + growl(60, 380)},
      {18, like(17, -5)},
      {19, whoosh(400, 1900, 240)},
      {20, clang(190, 140) + thud(70, 160)},
      {21, like(20, -2)},
      {22, like(9, -5)}}},
    // The burner: its step, jaws, arm and breath, how it cries, slams her down and lets her get up, seizes,
    // is hurt and dies; it weakens, squeezes her, burns her, draws back and throws her.
    {31,
     {403100},
     {{1, thud(38, 460) + clang(70, 300)},
      {2, growl(62, 400) + later(180, clack(200))},
      {3, thud(46, 420) + blast(0.5f)},
      {4, at(100, roar(380, 1.3f))},
      {5, growl(54, 700) + later(150, scream(220, 120, 540))},
      {6, thud(80, 240) + clack(300)},
      {7, thud(150, 120)},
      {8, whoosh(300, 900, 400) + later(260, thud(60, 260))},
      {9, growl(88, 520)},
      {10, growl(44, 1150) + later(300, scream(180, 70, 800))},
      {11, growl(50, 840) + later(400, squelch(180, 400))},
      {12, growl(70, 420) + later(100, clack(180))},
      {13, flames(600)},
      {14, thud(40, 440)},
      {15, whoosh(240, 1300, 400)}}},
    // The bat: it notices her, dives, is driven off or dies, bites, beats its wings.
    {37,
     {103700, 203700},
     {{1, repeated(2, 80, scream(2300, 2700, 60))},
      {2, scream(2700, 1900, 220) + whoosh(700, 1700, 260)},
      {3, scream(2600, 1100, 340)},
      {4, bite(1500) + squelch(900, 120)},
      {5, at(60, flutter(420, 2, 70))}}},
    // The amoeba: it pulses, strikes, is hurt, spits.
    {24,
     {102400, 202400},
     {{1, at(60, squelch(190, 260))},
      {2, squelch(420, 260) + whoosh(400, 1100, 200)},
      {3, squelch(560, 200)},
      {4, whoosh(500, 1700, 360) + squelch(300, 200) + flames(400)}}},
    // The cafeteria's stranger: its steps, its cry, how it is hurt, strikes and hits her.
    {29,
     {102900},
     {{1, thud(44, 420) + thud(130, 90)},
      {2, like(1, -2)},
      {6, growl(74, 900) + later(160, scream(260, 620, 800))},
      {7, scream(460, 240, 380) + growl(90, 300)},
      {12, whoosh(300, 1300, 340) + growl(100, 260)},
      {13, thud(66, 260) + squelch(300, 200)}}},
    // What swims beneath Meridane's bridge: how it bursts under her feet, and flaps.
    {41,
     {104100},
     {{2, squelch(360, 340) + thud(110, 140)},
      {3, at(75, squelch(640, 90) + repeated(2, 110, thud(190, 60)))}}},
    // The black beetle: its steps, how it lands, is hurt and dies.
    {38,
     {103800, 203800},
     {{1, clang(900, 30) + thud(160, 60)},
      {2, thud(80, 260) + clang(420, 90)},
      {3, growl(210, 220) + scream(700, 520, 200)},
      {4, scream(640, 180, 700) + later(300, squelch(320, 350))}}},
    // The Ostrane golem: its steps, how its blade stops a hit, how it is thrown back and hurt, takes its
    // stance, slashes and swings; how it dies of her fire, that fire, and how it throws her.
    {28,
     {521100},
     {{1, clang(200, 80) + thud(92, 190)},
      {2, like(1, -2)},
      {3, clang(1250, 320) + clang(1870, 240)},
      {4, growl(92, 340) + clang(300, 140)},
      {5, like(4, -2)},
      {6, growl(118, 240)},
      {7, at(60, growl(70, 700) + whoosh(200, 700, 600))},
      {8, whoosh(420, 1900, 240) + growl(110, 200)},
      {9, whoosh(300, 2300, 320) + growl(84, 320)},
      {12, growl(76, 1200) + scream(420, 110, 1100) + later(900, thud(46, 420))},
      {14, blast(0.6f) + flames(700)},
      {15, whoosh(260, 1400, 360) + later(240, thud(66, 320))}}},
    // The mad chaser: its steps, its cry, how it is hurt, lands, leaps and hops. And how those land who drop
    // in from above: a sucklerceph, a slouch.
    {44,
     {104400, 104401, 104402, 104403, 341700, 342400},
     {{1, thud(120, 90) + squelch(380, 60)},
      {2, at(75, scream(300, 1050, 700) + later(650, scream(1050, 520, 900)) + later(200, growl(90, 1100)))},
      {3, scream(760, 420, 220) + squelch(420, 120)},
      {4, thud(70, 280) + squelch(300, 160)},
      {5, growl(140, 180) + whoosh(400, 1500, 320)},
      {8, squelch(260, 260) + thud(90, 160)},
      {9, thud(64, 320) + squelch(200, 300)}}},
    // The sucklerceph: it sucks, is hurt, bursts, slumps, dies. The skull stalker: it appears, cries, dies.
    {46,
     {104600, 204600},
     {{1, squelch(300, 260) + later(180, squelch(420, 200))},
      {2, scream(980, 620, 180) + squelch(500, 140)},
      {3, blast(0.4f) + squelch(180, 500)},
      {4, squelch(240, 420) + growl(180, 380)},
      {5, squelch(160, 700)},
      {6, whoosh(260, 1300, 500) + chime(310, 500)},
      {7, at(70, scream(540, 1240, 420) + later(380, scream(1240, 700, 380)))},
      {8, clang(620, 180) + scream(900, 220, 500)}}},
    // The blood suckler: its steps, how it is hurt and bursts.
    {40,
     {104000, 204000, 304000},
     {{1, squelch(420, 60) + thud(200, 50)},
      {3, scream(900, 480, 240) + squelch(500, 160)},
      {4, squelch(240, 620) + blast(0.5f)}}},
    {56, {105600, 205600, 105601, 105602, 105603, 105604}, _golem(thud(120, 210) + whoosh(900, 300, 240))},
    {57, {105700, 205700, 105701, 105702, 105703, 105704}, _golem(thud(105, 240) + whoosh(800, 260, 260))},
    // The slouch: its arm, how it spits, mutters, is hurt, dies, mutters its last, and where its spit bursts.
    // The sucklerceph of its file, as in bank 46.
    {70,
     {107000, 207000, 107100, 207100},
     {{1, whoosh(300, 1500, 260) + later(120, bite(700))},
      {2, squelch(520, 180) + whoosh(900, 400, 160)},
      {3, at(60, repeated(4, 240, growl(95, 200)))},
      {4, growl(170, 260) + squelch(360, 180)},
      {5, growl(120, 700) + later(280, squelch(180, 600))},
      {6, growl(75, 420)},
      {7, squelch(420, 260)},
      {9, squelch(340, 260) + later(160, squelch(460, 220))},
      {10, scream(880, 560, 180) + squelch(500, 140)},
      {11, blast(0.4f) + squelch(200, 500)},
      {12, squelch(260, 420) + growl(200, 380)},
      {13, squelch(180, 700)}}},
    // The creeping stranger: its head is hurt, it snaps, loses its head, fidgets, bites, cries. The skull
    // stalker
    // of its file: it appears, cries, dies.
    {72,
     {207200},
     {{1, growl(130, 240) + squelch(460, 160)},
      {2, growl(90, 220) + whoosh(700, 300, 200)},
      {3, squelch(200, 620) + scream(620, 180, 360)},
      {4, growl(64, 420)},
      {5, bite(520) + squelch(360, 200)},
      {6, at(75, scream(340, 700, 300) + later(280, scream(700, 260, 620)))},
      {7, whoosh(240, 1200, 500) + chime(290, 500)},
      {8, at(70, scream(500, 1160, 420) + later(380, scream(1160, 640, 380)))},
      {9, clang(580, 180) + scream(840, 200, 500)}}},
    {75, {101102}, _wetMossback()},
    // The scene with the chains: steps, grips and breaths of those who are in it.
    {77,
     {560800},
     {{1, clang(240, 400) + later(260, clang(310, 300))},
      {2, clang(180, 260)},
      {3, thud(80, 240)},
      {4, clang(260, 200) + thud(70, 200)},
      {5, like(3, -2)},
      {6, growl(80, 420)},
      {7, like(6, 2)},
      {8, like(6, -2)},
      {9, growl(70, 700)},
      {10, like(3, 2)},
      {11, like(6, 1)},
      {12, like(6, 3)},
      {13, clack(700)},
      {14, like(2, 2)},
      {15, like(2, -2)},
      {16, clack(520)},
      {17, like(1, -2)},
      {18, at(70, growl(62, 900))}}},
};

/// The soldier's weapons, and how he groans when he is struck: a bank and a file a weapon. The dog's paws on
/// four kinds of ground, how he barks and howls; the girl's cries.
std::vector<SoundBankRow> _makeCompanionBanks() {
    const SoundRow groan = {10, thud(150, 140) + later(20, growl(125, 330))};
    const Sound launch = thud(130, 200) + whoosh(700, 300, 260);
    return {{0x4065, {{.file = 800101}}, {{1, shot(0.45f)}, groan}},
            {0x4066, {{.file = 800102}}, {{1, launch}, {2, blast(0.6f)}, groan}},
            {0x4067, {{.file = 800103}}, {{1, shot(0.3f)}, groan}},
            {0x4068, {{.file = 800104}}, {{1, shot(0.6f)}, {2, roar(460, 3)}, groan}},
            {0x4072,
             {{.file = 800200}},
             {{1, thud(260, 36)},
              {2, like(1, -2)},
              {3, clang(1500, 18) + thud(240, 30)},
              {4, like(3, -2)},
              {5, thud(180, 44)},
              {6, like(5, -2)},
              {7, squelch(700, 40)},
              {8, like(7, -2)},
              {9, growl(330, 120) + later(230, growl(300, 130))},
              {10, growl(250, 170) + later(200, growl(230, 190))}}}};
}
const SoundBankContent _gCompanionBanks(_makeCompanionBanks);

std::vector<SoundBankRow> _makeCreatureBanks() {
    std::vector<SoundBankRow> banks;
    for (const auto& [number, files, sounds] : _gCreatures) {
        std::ranges::move(creatureSounds(number, files, sounds), std::back_inserter(banks));
    }
    return banks;
}
const SoundBankContent _gCreatureBanks(_makeCreatureBanks);

} // namespace
