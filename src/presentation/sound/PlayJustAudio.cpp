/*
 * Registers the two components; all they do is in the header.
 */
#include "presentation/sound/PlayJustAudio.h"

REGISTER_COMPONENT(AudiorSourceToSoundManager)

REGISTER_COMPONENT(PlayJustAudio)
