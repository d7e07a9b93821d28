// What the cells of effects show, as densities: a texel's level in its palette.
#pragma once

#include "vantic/types.h"

/// A place in a cell, from -1 at the left and top to 1, and its time from 0 in the first cell to 1 in the
/// last.
struct ArtPoint {
    float x, y, time;
    s32 cell;
};

/// Gives the light there, from 0, which isn't drawn, to 1. Values outside are cut.
using EffectArt = float (*)(const ArtPoint& at);

class TexelPage;
struct EffectStrip;
/// All cells of a strip, in 15 levels.
void paintCells(TexelPage& page, const EffectStrip& cells, EffectArt art);

float artSplash(const ArtPoint& at);
float artSmoke(const ArtPoint& at);
float artExplosion(const ArtPoint& at);
float artGroundGlow(const ArtPoint& at);
float artSpark(const ArtPoint& at);
float artEmber(const ArtPoint& at);
float artBlot(const ArtPoint& at);
float artChip(const ArtPoint& at);
float artBolt(const ArtPoint& at);
float artFlameBall(const ArtPoint& at);
float artMote(const ArtPoint& at);
float artFlame(const ArtPoint& at);
float artStain(const ArtPoint& at);
float artGlow(const ArtPoint& at);
float artFlare(const ArtPoint& at);
float artWater(const ArtPoint& at);
float artRipple(const ArtPoint& at);
/// Rises from y 0.5 and falls back there.
float artSpray(const ArtPoint& at);
float artSparkle(const ArtPoint& at);
float artPuff(const ArtPoint& at);
float artCloud(const ArtPoint& at);
float artJet(const ArtPoint& at);
float artPool(const ArtPoint& at);
