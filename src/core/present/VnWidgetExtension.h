#pragma once

#include <string>

#include "engine/ui/Button.h"
#include "engine/ui/CanvasGroup.h"

namespace VnWidgetExtension {

// Also dims the button's texts while it is out of use.
void SetInteractableExt(Selectable* button, bool value);
// Texts on inactive objects are left alone, here and below.
void SetChildrenTextInteractableColor(Selectable* button, bool value);
void SetChildrenTextSet(Selectable* button, const std::string& str);
inline void AllowRaycast(CanvasGroup* group, bool value) { group->blocksRaycasts = value; }

}  // namespace VnWidgetExtension
