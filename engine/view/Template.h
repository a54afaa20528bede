#pragma once
#include "engine/Object.h"

#include <functional>
#include <memory>

class Resources;

// Views as their XML files describe them (docs/views.md). A path is such as "Prefabs/UI_New/StartMenu". Each is read
// once. What is wrong in one is logged with file and line, and the rest of it is built.
namespace Template {

// Templates that come before the built-in ones; none for no more. Drops what was read of the former: open views stay.
void SetOverlay(std::shared_ptr<const Resources> templates);

bool Exists(std::string_view path);

// The elements as the last child of the parent, their components filled and created. Without a parent it stands at
// the top level, which is drawn too. The root is named after the last part of the path.
// None when the file is missing or no XML.
Ref<Object> Build(std::string_view path, Ref<Object> parent);

// Logs what Build would, without a component coming to life, and answers it.
std::vector<std::string> Check(std::string_view path);
// The class of the template's root; empty if it has none, or cannot be read.
std::string ClassOf(std::string_view path);

// As its preview shows it: with the sample values, and without components.
Ref<Object> BuildWithSamples(std::string_view path, Ref<Object> parent);

// Built anew from the original's place in its template, with the original's active flag, place, size and scale as they
// are now. None, and an error, for an object that no template made.
Ref<Object> Copy(const Object& original, Ref<Object> parent);

// The path of the template whose root this is; else empty.
std::string_view PathOf(const Object& root);

// Of the pictures that it may show, in all their states.
std::vector<std::string> PictureNames(std::string_view path);
// Reads it and has its pictures decoded in a worker, so that it opens at once later.
void Prefetch(std::string_view path);

// Answers for a Text's `id`.
void SetLanguageTexts(std::function<std::string(int id)> textOf);

} // namespace Template
