#pragma once

class TextMeshValue;

// Keeps the floating numbers readable in a thick fight. Each gets its place when it appears, close
// to whom it belongs to, and keeps it for its whole life.
namespace NumberCrowd {
// To the next free place, with what it says. Not over a hero's face or under a `NumberCover`.
void Place(TextMeshValue& text);
// Once a frame: those that have come to lie over a face, or under a cover, grow faint.
void Update();
}  // namespace NumberCrowd
