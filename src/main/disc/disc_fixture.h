// Runs the disc's queue on a disc that a test makes.
#pragma once

#include "discmake/disc_builder.h"
#include "main/disc/cdqueue.h"
#include "main/frame/loop_fixture.h"

#include <string>
#include <vector>

class DiscTest : public LoopTest {
protected:
    DiscTest();
    ~DiscTest() override;

    /// Writes the disc, mounts it and reads its tables.
    void mount(DiscBuilder& discs);
    /// Mounts a disc that tests share, and reads its tables.
    void mountShared(const std::string& folder);
    /// Mounts the first disc as it lies in the folder, for instance after a test damaged it.
    void mountAgain();
    /// False when the table of the common archive doesn't come to an end; gFsReadFailed tells whether it was
    /// read.
    bool readHeader();
    std::string discFile() const { return mFolder + "/disc1.bin"; }

    /// Serves the queue until it is idle. Gives the frames that it took, or -1 when it doesn't come to rest.
    s32 finishRequests();
    /// Loads one file. False when it could not be read.
    bool load(const FsFileLoadKey& key, const CdCmdFileLoadArgs& args = {});
    bool mountStage(u8 stage);

private:
    std::string mFolder;
};
