// Movies and the sound of scenes take longest to encode, so they are kept from one build to the next.
#pragma once

#include "discmake/movie.h"

#include <string>

/// As movieSectors() and soundSectors() make them. They are encoded anew when they look or sound otherwise
/// than last time; `name` is that stream's own.
SectorRun keptMovie(const std::string& name, const MovieSource& movie);
SectorRun keptSound(const std::string& name, double seconds, double (*listen)(double seconds, bool isRight));
