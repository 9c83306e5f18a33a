#include "engine/ui/HorizontalLayoutGroup.h"

int HorizontalLayoutGroup::MainAxis() const { return 0; }
