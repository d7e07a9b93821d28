// Pictures with the mask bit on every pixel. Where a wave bends the whole picture, or a copy is laid over it,
// only such pixels let the other one through: black ones, too.
#pragma once

/// When the room starts: the picture that is shown already, and all that come.
void pictureMaskStart();
/// In each later frame: another view's picture may have come without, as after a movie.
void pictureMaskKeep();
