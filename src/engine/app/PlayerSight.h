#pragma once

#include <functional>
#include <string>

#include "engine/math/Vec.h"

class Label;
class SceneObject;

// What a player sees on the screen, for whoever plays in a player's place.
namespace PlayerSight {
bool Shown(const SceneObject& object);
Vec2 Middle(const SceneObject& object);  // in screen pixels
std::string TextOf(const Label& label);  // without its tags

// The shown label with this text, of several the one drawn last; one that only contains it when
// none is equal.
Label* FindText(const std::string& text);
// The shown object at "/Root/Child", or the last one drawn whose path ends in "//Parent/Child".
SceneObject* FindPath(const std::string& path);

// Every shown object, from the back to the front.
void VisitShown(const std::function<void(SceneObject&)>& visit);
// Whether a pointer in its middle touches the object or something that lies on it.
bool InReach(const SceneObject& object);

// Every shown text with its place and path, a line each.
std::string Describe();
}  // namespace PlayerSight
