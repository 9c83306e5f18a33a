#pragma once

class TextMeshValue;

// Keeps the floating numbers readable in a thick fight. Each gets its place when it appears, close
// to whom it belongs to, and keeps it for its whole life.
namespace NumberCrowd {
// Where it covers least around its owner: rather another number than a hero's face or what lies
// under a `NumberCover`. Its text must be written.
void Place(TextMeshValue& text);
// Once a frame: those that have come to lie over a face, or under a cover, grow faint.
void Update();
}  // namespace NumberCrowd
