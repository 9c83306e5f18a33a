#include "ui/framework/widgets/Spin.h"
