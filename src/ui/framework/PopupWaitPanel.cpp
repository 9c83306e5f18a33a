#include "ui/framework/PopupWaitPanel.h"
