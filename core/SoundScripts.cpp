/*
 * Opens both sound classes to scripts, with MusicName as a field.
 */
#include "core/SoundController.h"
#include "core/script/Bind.h"

SCRIPT_CLASS(SoundController)
SCRIPT_CLASS(EffectController)

SCRIPT_MORE(SoundController) {
    script.Field("MusicName", &SoundController::MusicName);
}
