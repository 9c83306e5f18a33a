#pragma once

// Whether the machine may darken and lock the screen while nobody touches it.
void AllowScreenSleep(bool allowed);
