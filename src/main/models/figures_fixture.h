// The figures and clips of the disc that we make, in the game's own records.
#pragma once

#include "main/models/model_fixture.h"

/// For its lifetime every record that a module declared has its content, as if the disc were in.
class MadeFigures {
public:
    MadeFigures();
    ~MadeFigures();
    MadeFigures(const MadeFigures&) = delete;
    MadeFigures& operator=(const MadeFigures&) = delete;
};
