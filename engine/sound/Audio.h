#pragma once
#include "engine/sound/Samples.h"

#include <span>

class MusicMixer;
class VoiceMixer;

// The sound device. Without one all is silent, and everything else behaves the same.
namespace Audio {

// Returns at once: a sound server may take its time, so the device is opened beside the main thread. Call it after the
// window is open, and Close before that closes, as SDL's parts must not be started or ended at the same time.
void Open();
void Close();
bool IsOpen();
// For SDL's report that a device is lost. If it was ours the sound server has ended, perhaps only to start anew.
void Reopen(unsigned lostDevice);

MusicMixer& Music();
VoiceMixer& Voices();

// Hears all that the device gets, on its thread; for measuring. None ends it.
using Monitor = void (*)(std::span<const Sample>);
void Watch(Monitor monitor);

} // namespace Audio
