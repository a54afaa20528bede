#pragma once
#include "config/ContentReport.h"
#include "config/GlobalConfig.h"
#include "core/script/Value.h"

// Tables that are scripts: a module whose `Data` maps keys to rows. Fields that no column has are the scripts' own.

// Those entries of `Data` that are rows, in the interpreter's order. name: "DataForce".
std::vector<std::pair<std::string, Value>> ScriptRowsOf(const std::string& name, ContentReport& report);
// Fills the columns from a row and answers what is wrong. A column that the row lacks stays as it is.
std::vector<Fault> ReadScriptRow(const Value& row, const Columns& columns);

template<class Row> void ReadScriptTable(const std::string& name, Table<Row>& table, ContentReport& report) {
    const ContentReport::Place place{name + ".lua"};
    for (const auto& [key, fields] : ScriptRowsOf(name, report)) {
        Row row;
        std::string& keyField = row.*KeyMember(&row) = key;
        Columns columns = ColumnsOf(row);
        std::erase_if(columns, [&](const Column& column) { return column.Address() == &keyField; });
        for (const Fault& fault : ReadScriptRow(fields, columns)) report.Say(place, row, fault);
        if (table.Contains(key))
            report.Say(place, row, {"", "重复，只读取了一项"});
        else
            report.Remember(&table.Put(std::move(row)), place);
    }
}

DataGlobalConfig_CS ReadGlobalConfig(ContentReport& report);
