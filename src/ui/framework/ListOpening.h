#pragma once

#include <functional>

#include "engine/scene/SceneObject.h"

// A list that fills up from its beginning had better open where there is still something to do.
namespace ListOpening {

// Once the page that has just been shown is laid out, its list has this entry in the middle; with
// none it stays where it is.
void At(SceneObject& page, std::function<SceneObject*()> entry);

}  // namespace ListOpening
