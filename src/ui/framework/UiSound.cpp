/*
 * Calls that pass a text, with or without a clip, play nothing.
 */
#include "ui/framework/UiSound.h"

void UiSound::Play(std::string_view) {}
void UiSound::Play(const AudioClip*, std::string_view) {}
