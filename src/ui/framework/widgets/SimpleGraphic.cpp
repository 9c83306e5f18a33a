#include "ui/framework/widgets/SimpleGraphic.h"
