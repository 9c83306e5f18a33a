#pragma once

// Keeps the floating numbers readable while they move: none lies on another, on a hero's face or
// under a `NumberCover`.
namespace NumberCrowd {
// Once a frame. Of two that meet the smaller one goes; of two equal ones the older.
void Sort();
}  // namespace NumberCrowd
