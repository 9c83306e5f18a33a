#pragma once

// What the window system tells of a key before an input method sees it.
void PushNativePress(unsigned place, bool shift = false, bool released = false,
                     bool numLock = true);
