#pragma once
#include "engine/view/Text.h"
#include "ui/toolkit/View.h"

// The base of a page, on whose lines the value and the button beside it do the same.
template<class T> class CheatMakerPage : public ViewPart<T> {
protected:
    using Line = std::vector<Ref<Object>>;

    template<class F> void BindLine(const Line& buttons, F call) {
        for (const Ref<Object>& button : buttons) this->BindClick(button, call);
    }
};

// The tapped row's.
std::string NameOfRow(const OrderedMap<Ref<Object>, std::string>& names, Ref<Object> list, int row);
// Hides the image when there is no such flag.
void ShowFlag(Ref<Object> image, int number);
// Dashes for the empty name.
void ShowName(Ref<Text> label, const std::string& name);
