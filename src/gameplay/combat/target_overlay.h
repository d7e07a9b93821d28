// What the target list and the drawing over targets share.
#pragma once

struct GfxCoord;
struct WorldTargetNode;

/// The composed frame that the aim point lies in; null while the creature has none.
const GfxCoord* worldTargetFrame(const WorldTargetNode* node);

/// The node leaves the list and may be freed: its numbers stay where they are.
void worldTargetDetachOverlay(const WorldTargetNode* node);
void worldTargetResetOverlay();
