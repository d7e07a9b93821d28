// The job that downloads or verifies the high-definition background pack, one at a time on a thread of its
// own.
#pragma once

namespace host {

/// Reads which pack is installed, and makes it the background pack where none is set or an earlier download
/// is.
void readHdPackState();

/// Starts a job. While one runs, a download request cancels it and a verify request is ignored.
void startHdDownload(bool verifyOnly);
/// To be called again and again while a job runs: tells its progress in `statusText`, and takes over its
/// result. Waits while the game asks for a disc.
void checkHdDownload();
/// Cancels a running job and waits for its end; part of the shut-down.
void stopHdDownload();

bool hdJobRunning();
/// Whether the last job that ended did its work.
bool hdJobSucceeded();

} // namespace host
