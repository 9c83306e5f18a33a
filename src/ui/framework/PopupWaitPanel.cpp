/*
 * Registers the component; its methods stand inline in the header.
 */
#include "ui/framework/PopupWaitPanel.h"

REGISTER_COMPONENT(PopupWaitPanel)
