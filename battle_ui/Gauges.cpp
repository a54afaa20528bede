/*
 * Puts figures on labels and bars.
 */
#include "battle_ui/Gauges.h"

#include "court/Display.h"
#include "engine/view/Slider.h"
#include "engine/view/Text.h"

void ShowNumber(Ref<Text> label, int number) {
    label->SetText(std::to_string(number));
}

void ShowGauge(Ref<Slider> bar, Ref<Text> label, int points, int most) {
    // The cast keeps the fraction: 120 of 480 gives 0.25, not 0.
    bar->SetValue(most > 0 ? float(points) / most : 0);
    label->SetText(Fraction(points, most));
}
