#pragma once
#include "config/Naming.h"
#include "engine/Describe.h"
#include "engine/Geometry.h"

#include <string>
#include <string_view>
#include <variant>
#include <vector>

// One described field of one row. Readers and checks work on these, so that they need not know the row's type.
struct Column {
    const char* name;
    std::variant<std::string*, int*, float*, bool*, Vec3*, std::vector<std::string>*, std::vector<int>*> field;
    const NameTarget* names = nullptr; // what it holds, if those are names
    char separator = '\0';             // between several in one text

    bool IsList() const {
        return std::holds_alternative<std::vector<std::string>*>(field) ||
               std::holds_alternative<std::vector<int>*>(field);
    }
    const void* Address() const;
    // Sets the field, or adds an item to a list. A blank text for a number or flag leaves it as it is, which is 0 in a
    // new row. So does a text that does not fit, and then the answer says what is wrong with it; else it is empty.
    std::string Take(std::string_view text) const;
};
using Columns = std::vector<Column>;

template<Described Row> Columns ColumnsOf(Row& row) {
    Columns columns;
    ForEachDataMember<Row>([&](const char* name, auto member) {
        columns.push_back({name, &PlainOf(row.*member)});
        if constexpr (requires { (row.*member).Names; }) {
            columns.back().names = &(row.*member).Names;
            columns.back().separator = (row.*member).Separator;
        }
    });
    return columns;
}
