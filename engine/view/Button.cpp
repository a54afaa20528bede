/*
 * Gives a button its pictures for the four control states and passes presses and clicks on to its
 * handlers. CurrentLook picks the picture and plate of the state and falls back to the plain ones
 * where a state has none. On a press or release, Control changes its state first and the handler
 * runs after.
 */
#include "engine/view/Button.h"

#include <utility>

Button::StatePictures Button::FindStates(std::string_view name) {
    const auto find = [name](const char* ending) { return Picture::Find(std::string(name) + ending); };
    return {FindWithEnding(name, {"-normal"}), find("-highlighted"), find("-pressed"), find("-disabled")};
}

void Button::SetPicture(PicturePtr picture) {
    // Else state pictures of an earlier name would go on hiding the new one.
    m_pictures = {};
    Image::SetPicture(std::move(picture));
}

void Button::SetPictureNamed(std::string_view name) {
    m_pictures = FindStates(name);
    Image::SetPicture(m_pictures[0]);
}

void Button::SetPlateNamed(std::string_view name) {
    m_plates = FindStates(name);
    Plate = std::move(m_plates[0]);
}

void Button::SetStatePicture(ControlState state, PicturePtr picture) {
    m_pictures[size_t(state)] = std::move(picture);
}

Image::Look Button::CurrentLook() const {
    const ControlState state = State();
    const PicturePtr &picture = m_pictures[size_t(state)], &plate = m_plates[size_t(state)];
    return {picture ? picture : GetPicture(), plate ? plate : Plate,
            state == ControlState::Disabled && !picture && GetPicture()};
}

void Button::PointerDown(const PointerEvent& event) {
    Control::PointerDown(event);
    // Kept so that a press reported while enabled gets its release even if the button is disabled
    // in between.
    m_reportedPress = Interactable;
    if (Interactable) OnPress(true);
}

void Button::PointerUp(const PointerEvent& event) {
    Control::PointerUp(event);
    if (std::exchange(m_reportedPress, false)) OnPress(false);
}

void Button::PointerClicked() {
    Interactable ? OnClick() : OnRefused();
}
