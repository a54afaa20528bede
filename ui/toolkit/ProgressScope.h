#pragma once
#include "ui/toolkit/ProgressControl.h"

// A job's hold on the progress view, which takes all input: however the job ends, the view goes.
class ProgressScope : public Mortal {
public:
    explicit ProgressScope(std::string message) : m_message(std::move(message)) {}
    ~ProgressScope() { ProgressControl::DestroyView(); }

    // Shows the share that it is called with; the view appears with the first.
    Handler<float> Shower() {
        return {Ref<Mortal>(this), [this](float share) { ProgressControl::ShowProgress(share, m_message); }};
    }

private:
    std::string m_message;
};
