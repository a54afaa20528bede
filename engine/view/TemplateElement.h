#pragma once
#include "engine/Object.h"
#include "engine/view/TemplateNode.h"

// One element of a template as an object with its Box and widget, without what lies inside. For engine/view only.
Object& MakeElement(std::shared_ptr<const TemplateNode> node, Ref<Object> parent);

// When its children stand: gives a Scroll its content and, as the last child, its bar.
void FinishScroll(const TemplateNode& node, Object& element);

// Those of the element's pictures that exist, in all states; the plain name of one that is missing.
void AddPictureNames(const TemplateNode& node, std::vector<std::string>& names);
