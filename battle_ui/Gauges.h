#pragma once
#include "engine/Ref.h"

class Slider;
class Text;

// Neither allocates, so they may run in every frame.
void ShowNumber(Ref<Text> label, int number);
// "412/480" on its bar, which is empty for a maximum of 0.
void ShowGauge(Ref<Slider> bar, Ref<Text> label, int points, int most);
