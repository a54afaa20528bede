// What scripts remember, as an element for each value: <Value Key="Luck"><Value Key="lot" Number="7"/></Value>.
#include "engine/Log.h"
#include "engine/Strings.h"
#include "records/RecordSection.h"
#include "world/ScriptMemory.h"

#include <algorithm>
#include <cstring>
#include <pugixml.hpp>

namespace {

using Kind = Value::Kind;

// Writer, reader and registration share this name, so a change here also makes sections saved
// under the old name unreadable.
constexpr const char* Element = "ScriptMemory";
constexpr int MostDepth = 10;   // a table may hold itself
constexpr int MostRefusals = 9; // each may have taken a while

// Scripts may remember so much. Whoever writes or reads a value takes it off the room that is left.
struct Room {
    // 524288 bytes. As each value costs at least 32, no more than 16384 of them fit.
    size_t bytes = 512 << 10;

    // Charges 32 bytes and the length of each attribute's value, so <Value Key="lot" Number="7"/>
    // costs 32 + 3 + 1 = 36. Children pay for themselves, and a refusal takes nothing.
    bool Take(const pugi::xml_node& value) {
        size_t needed = 32;
        for (const pugi::xml_attribute& attribute : value.attributes()) needed += std::strlen(attribute.value());
        if (needed > bytes) return false;
        bytes -= needed;
        return true;
    }
};

const char* AttributeOf(const Value& value) {
    switch (value.GetKind()) {
    case Kind::Boolean: return "Flag";
    case Kind::Number: return "Number";
    case Kind::Text: return "Text";
    default: throw ScriptError(value.Description() + " can't be saved");
    }
}

// So that equal memories make equal files.
std::vector<std::pair<Value, Value>> InOrder(const Value& table) {
    std::vector<std::pair<Value, Value>> entries = table.Entries();
    std::ranges::sort(entries, {}, [](const auto& entry) {
        const double* number = entry.first.template If<double>();
        // Numbers come before texts, as false sorts before true, and go by value: 10, "a" and 2
        // become 2, 10, "a".
        return std::tuple(!number, number ? *number : 0, entry.first.Text());
    });
    return entries;
}

// Appends its element before it checks anything. When it throws, the half-written element stays in
// the parent for WriteMemory to remove.
void Write(pugi::xml_node parent, const Value& key, const Value& value, Room& room, int depth = 1) {
    pugi::xml_node element = parent.append_child("Value");
    if (key.GetKind() != Kind::Text && key.GetKind() != Kind::Number)
        throw ScriptError("a key must be a text or a number");
    element.append_attribute(key.GetKind() == Kind::Text ? "Key" : "Place") = key.Text().c_str();
    if (!value.IsTable()) element.append_attribute(AttributeOf(value)) = value.Text().c_str();
    if (depth > MostDepth) throw ScriptError("its tables lie too deep in each other");
    // Comes after the attributes are set, as Take counts their lengths.
    if (!room.Take(element)) throw ScriptError("there is no room left for it");
    if (!value.IsTable()) return;
    for (const auto& [innerKey, inner] : InOrder(value)) Write(element, innerKey, inner, room, depth + 1);
}

// What can't be saved costs only the entry of the memory in which it lies.
void WriteMemory(pugi::xml_node body) {
    const auto entries = InOrder(ScriptMemory::Instance().Table());
    if (entries.empty()) return;
    pugi::xml_node memory = body.append_child(Element);
    Room room;
    int refusals = 0;
    for (const auto& [key, value] : entries) {
        if (refusals == MostRefusals) return;
        // A trial copy: what a refused entry had used up is not charged to those after it.
        Room left = room;
        try {
            Write(memory, key, value, left);
            room = left;
        } catch (const ScriptError& error) {
            ++refusals;
            // Write appends before it can throw, so the last child is the refused entry with all
            // that it holds.
            memory.remove_child(memory.last_child());
            Log::Error("GamePublic.Memory." + key.Text() + " is not saved: " + error.what());
        }
    }
}

Value ReadValue(pugi::xml_node element, Room& room, int depth);

void ReadEntries(pugi::xml_node element, const Value& table, Room& room, int depth = 1) {
    for (const pugi::xml_node child : element.children("Value")) {
        // Stops at the first value that is too deep or too large and keeps what was read before
        // it.
        if (depth > MostDepth || !room.Take(child)) return;
        const pugi::xml_attribute text = child.attribute("Key");
        // A Place that is missing or no number gives the key 0.
        const Value key =
            text ? Value(text.value()) : Value(ParseNumber<double>(child.attribute("Place").value()).value_or(0));
        table.Set(key, ReadValue(child, room, depth));
    }
}

Value ReadValue(pugi::xml_node element, Room& room, int depth) {
    // The attribute's presence decides, not its content, so an empty text stays a text. An element
    // with none of the three is a table.
    if (const pugi::xml_attribute text = element.attribute("Text")) return text.value();
    if (const pugi::xml_attribute flag = element.attribute("Flag")) return flag.as_bool();
    if (const pugi::xml_attribute number = element.attribute("Number"))
        return ParseNumber<double>(number.value()).value_or(0);
    const Value table = Value::NewTable();
    ReadEntries(element, table, room, depth + 1);
    return table;
}

void ReadMemory(pugi::xml_node body) {
    Room room;
    // Without the element there are no children to go through, and the memory stays as it is.
    ReadEntries(body.child(Element), ScriptMemory::Instance().Table(), room);
}

const RecordSection::Registration
    Section({.order = 1069, .write = WriteMemory, .read = ReadMemory, .comesAgain = Element});

} // namespace
