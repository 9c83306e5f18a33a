#include "presentation/sound/PlayJustAudio.h"
