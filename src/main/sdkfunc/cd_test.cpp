/*
 * Takes one drive from empty, through a mounted disc and an opened lid, to closed again, expecting
 * CdlComplete only with both disc and closed lid.
 */
#include "vantic/libcd/disc_image_fixture.h"

namespace {

class DiskReady : public CdTest {};

TEST_F(DiskReady, NeedsADiscAndAClosedLid) {
    EXPECT_EQ(CdDiskReady(0), CdlDiskError);
    mount({dataSector(150)});
    EXPECT_EQ(CdDiskReady(0), CdlComplete);
    Vantic_CdShellOpen(1);
    EXPECT_EQ(CdDiskReady(0), CdlDiskError);
    Vantic_CdShellOpen(0);
    EXPECT_EQ(CdDiskReady(0), CdlComplete);
}

} // namespace
