// What others name before its module is built. The name is declared once, in the header that the module will
// include, too: actors/actors.h for creatures, the stage's rooms.h for rooms. Whoever can do without it says
// so in his own file, and asks before he uses it:
//
//     AWAITED(saltreachR08SetShatteredLampCount);
//
//     if (saltreachR08SetShatteredLampCount) {
//         saltreachR08SetShatteredLampCount(3);
//     }
//
// Until then a function or a table reads null. When the module is there, the line is no longer needed. Never
// in a header: a definition that sees it would be taken for a stand-in.
#pragma once

#define AWAITED(name) [[gnu::weak]] extern decltype(name) name
