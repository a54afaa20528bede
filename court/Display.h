#pragma once
#include "engine/Object.h"

#include <string>

class CityInfo;
class GeneralInfo;
class Slider;
class Text;
struct DataItem;

// What the court's screens show alike.

// A question mark stands in for a picture that the MOD lacks.
void ShowIcon(Ref<Object> image, const std::string& path);
// The empty name hides the image.
void ShowItemIcon(Ref<Object> image, const std::string& item);

// For a text that fills the Content of a Scroll.
void ShowScrolledText(Ref<Text> label, const std::string& text);

// "412/480"
std::string Fraction(int part, int whole);
// Of how many. The last recruits may go a little beyond the limit, and the people of a place may have become fewer.
std::string ReservistsOf(const CityInfo& city);
// Neither allocates, so they may run in every frame. The bar is empty for a maximum of 0.
void ShowNumber(Ref<Text> label, int number);
void ShowGauge(Ref<Slider> bar, Ref<Text> label, int points, int most);
// Translated; "--" for the empty name.
std::string NameOrDashes(const std::string& name);
// A captive whose realm has gone counts among the bandits, and has none.
std::string RulerOrDashes(const GeneralInfo& general);
// His title, if any, and his figures: what a list of the player's men shows beside each name.
std::string FiguresOf(const std::string& general);
// Keeps the first line break only.
std::string InTwoLines(const std::string& text);
// For a shop: what it is, and what it does.
std::string DescribeWare(const DataItem& item);

// What the player's king says to a notice of the game's own, which hangs beside him; see Inform.
void KingSays(std::string notice, const std::string& situation = "Informed");
