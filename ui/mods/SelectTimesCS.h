#pragma once
#include "ui/toolkit/View.h"

// The list of MODs, installed and on offer: in SelectMODState a row switches to its MOD, elsewhere it downloads it.
// In SelectTimesState it lists the eras instead.
class SelectTimesCS : public View<SelectTimesCS> {
public:
    static constexpr const char* PrefabPath = "Prefabs/UI/SelectTimesCS";
};
