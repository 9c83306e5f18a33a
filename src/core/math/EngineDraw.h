#pragma once

namespace vn {

// One number from the engine's generator, from 0 to 1 with both ends. Every quick draw of the
// library takes its chance from here.
float engineDraw();

// One draw made an index below the count; a draw of exactly 1 gives the last.
int engineIndex(int count);

}  // namespace vn
