#pragma once
#include "config/Language.h"
#include "engine/Object.h"
#include "engine/draw/Color.h"

class Text;

// Texts and pictures on the elements of views. Each does nothing for an object that is gone or lacks the widget.
namespace Utility {

void SetText(Ref<Object> object, const std::string& text);
std::string GetText(Ref<Object> object);
void SetTextColor(Ref<Object> object, Color color);

// Shows GetSprite(path), adding an image where there is none, and makes the object active. Nothing happens for an
// empty path.
void SetImage(Ref<Object> object, const std::string& path);
void SetImageColor(Ref<Object> object, Color color);

// The translation of a text of the data.
void SetLanguageText(Ref<Text> label, const std::string& chinese);
// The numbered text, in the place of "{0}" if a format is given. Nothing happens for the id 0.
void GetLanguageText(int id, Ref<Text> label, const std::string& format = "");

} // namespace Utility
