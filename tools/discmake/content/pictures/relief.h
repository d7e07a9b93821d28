// Small pictures of things that lie on a ground: flat shapes with round edges, lit from the top left. They
// cost far less than a scene's photograph. Places and sizes are in pixels, from the picture's middle.
#pragma once

#include "vantic/types.h"

#include <vector>

enum class ReliefForm : u8 { BOX, OVAL, RING };

struct ReliefPart {
    ReliefForm form = ReliefForm::BOX;
    float x = 0, y = 0;
    float wide = 1, high = 1; // half the extent; of a ring, its radius and half its thickness
    u32 color = 0;
    float thick = 6;  // above what lies below
    float turn = 0;   // in degrees, clockwise
    float taper = 1;  // how wide a box is at its lower end
    float corner = 2; // a box's, rounded
    float gloss = 0.3f;
    bool shines = false; // by itself
};

class Relief {
public:
    Relief(s32 width, s32 height, u32 ground) : mWidth(width), mHeight(height), mGround(ground) {}

    void add(const ReliefPart& part) { mParts.push_back(part); }
    /// Later parts lie on earlier ones. Pixels of 15 bits, row by row; none is 0.
    std::vector<u16> paint() const;
    /// Equal for reliefs that look the same.
    u64 fingerprint() const;

private:
    struct Spot {
        float height = 0, gloss = 0, red, green, blue;
        bool shines = false;
    };
    std::vector<Spot> spots() const;

    s32 mWidth, mHeight;
    u32 mGround;
    std::vector<ReliefPart> mParts;
};
