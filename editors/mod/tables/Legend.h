#pragma once
#include "editors/mod/rules/RecordForm.h"

// What a field's stored text stands for, where it is a number or a code. Either may be missing.
struct Legend {
    std::string text;
    std::string picture; // its key
};
Legend LegendOf(const FieldDescription& description, const TableRecord& record, const std::string& field);

// What a choice for that field is good for: an item's figures, what a magic or skill does. Empty for other kinds.
std::string UseOf(const FieldDescription& description, const std::string& stored);
std::string UseOfMagic(int id);

// The first magic that has this SCRIPT. Empty for none.
std::string MagicWithEffect(const std::string& script);

// For the edges of a troop kind or formation: over which one that item of the list holds, counted from 1.
std::string OpponentAt(const FieldDescription& description, int place);

// A record in a list. It goes by the order of the descriptions.
struct Outline {
    std::string title; // its key, and its name if the key is a number or a single character
    std::string details;
    std::string picture;
};
std::string TitleOf(const FieldDescriptions& descriptions, const std::string& key, const TableRecord& record);
Outline OutlineOf(const FieldDescriptions& descriptions, const std::string& key, const TableRecord& record);
