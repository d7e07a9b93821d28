// The movie that repeats in a view. It plays while the queue is empty, rests for every request, and goes on
// afterwards until its view ends.
#include "main/disc/cdqueue_parts.h"
#include "main/disc/cdsync.h"
#include "main/disc/stream.h"
#include "main/frame/display.h"
#include "main/tasks/session.h"

namespace {

/// Its picture stays on the screen.
void _rest() {
    CdViewMovie& movie = gCdCmdQueue.viewMovie;
    // The frame number is kept, so serveViewMovie() can go on from there.
    if (movie.isPlaying) {
        streamPollMovieStop(1);
        movie.isPlaying = false;
    }
}

bool _canPlay() {
    const CdCmdQueue& queue = gCdCmdQueue;
    // A display task normally keeps the movie off, except while the room is about to return and
    // waits for its picture.
    const bool roomIsShown = !gDisplayState.displayOwner || queue.viewMovie.returns;
    return cdCmdIsIdle() && roomIsShown && !queue.movieOwnsScreen && !queue.suspendNormalDispatch;
}

/// False when it can't be played.
bool _begin(const CdViewMovie& movie) {
    if (streamPrepareViewMovie(movie.slot)) {
        // Reported as ready although it failed, so that returnViewMovie() doesn't wait for a
        // picture that won't come.
        gCdCmdQueue.movieReady = 1;
        return false;
    }
    gCdCmdQueue.movieFrame = movie.frame;
    gCdCmdQueue.continueMovie = 1;
    return true;
}

} // namespace

// True when the movie is now kept here and needs no request in the queue.
bool cdcmd::takeViewMovie(s32 slot) {
    CdCmdQueue& queue = gCdCmdQueue;
    const StreamSlot* const stream = streamGetSlot(slot);
    if (!stream || !stream->data.movie.loopMode || streamFillsScreen()) {
        return false;
    }
    // Asking again for the same movie doesn't restart it.
    if (!queue.viewMovie.isThere || queue.viewMovie.slot != slot) {
        _rest();
        // Takes over the queue's frame if the movie has it. With a limit of 12, frame 5 is kept,
        // while 0 or 13 begins at 1.
        const bool hasFrame = queue.movieFrame && queue.movieFrame <= stream->data.movie.frameLimit;
        queue.viewMovie = {
            .isThere = true, .slot = static_cast<u8>(slot), .frame = hasFrame ? queue.movieFrame : u16{1}};
        queue.movieReady = 0;
    }
    return true;
}

void cdcmd::serveViewMovie() {
    CdViewMovie& movie = gCdCmdQueue.viewMovie;
    // The exception for a returning room ends once no display task owns the screen.
    movie.returns &= gDisplayState.displayOwner != 0;
    if (!movie.isThere) {
        return;
    }
    if (!_canPlay()) {
        _rest();
        return;
    }
    if (!movie.isPlaying) {
        // The drive is still busy with a command; the next call tries again.
        if (cdSyncPollCommand(0, 0) == CD_SYNC_PENDING) {
            return;
        }
        if (!_begin(movie)) {
            movie = {};
            return;
        }
        movie.isPlaying = true;
    }
    // Frames count from 1, so frame 1 begins at offset 0.
    if (streamPollMoviePlayback(0, (movie.frame - 1) * CD_SECTORS_PER_MOVIE_FRAME)) {
        movie = {}; // the disc can't be read
        return;
    }
    // Noted at each step, as a request may interrupt the movie before the next one.
    movie.frame = gCdCmdQueue.movieFrame;
}

s32 cdcmd::returnViewMovie() {
    CdCmdQueue& queue = gCdCmdQueue;
    if (!queue.viewMovie.isThere) {
        return 1;
    }
    // Only the first call clears movieReady; clearing it at each poll would lose the answer being
    // waited for.
    if (!queue.viewMovie.returns) {
        queue.viewMovie.returns = true;
        queue.movieReady = 0;
    }
    // Also non-zero when the movie can't play now, so the caller is never held up by it.
    return queue.movieReady || !_canPlay();
}

void cdcmd::forgetMovies() {
    _rest();
    gCdCmdQueue.viewMovie = {};
    gCdCmdQueue.movieOwnsScreen = 0;
}

void cdCmdPlayViewMovie() {
    if (!cdCmdPrepareViewMovie()) {
        return;
    }
    const u8 args[4] = {static_cast<u8>(streamFindViewMovieSlot(&gGameSession->location))};
    // A movie that doesn't repeat is refused here and goes through the queue instead.
    if (!cdcmd::takeViewMovie(args[0])) {
        cdCmdEnqueueUnlessSceneAudioPending(CD_CMD_PLAY_MOVIE, nullptr, args);
    }
}

void cdCmdEndViewMovie() {
    if (gCdCmdQueue.viewMovie.isThere) {
        _rest();
        gCdCmdQueue.viewMovie = {};
        // Resting alone would leave the last picture up.
        gCdCmdQueue.movieFrameAvailable = 0;
    }
}
