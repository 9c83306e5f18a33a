#include "engine/ui/VerticalLayoutGroup.h"

int VerticalLayoutGroup::MainAxis() const { return 1; }
