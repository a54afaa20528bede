#include "config/ScriptTables.h"

#include "core/script/LuaFunctionHelper.h"

#include <fmt/format.h>

namespace {

std::string ReadScalar(const Column& column, const Value& value) {
    if (value.IsNil()) return fmt::format("{} is missing", column.name);
    if (value.IsTable() || value.IsFunction()) return fmt::format("{} cannot be {}", column.name, value.Description());
    return column.Take(value.Text());
}

std::string ReadList(const Column& column, const Value& list) {
    if (!list.IsTable()) return fmt::format("{} must be a list", column.name);
    const Values items = list.Items();
    std::string fault = std::ssize(items) == list.Count() ? "" : fmt::format("{} has a gap", column.name);
    for (const Value& item : items)
        if (std::string itemFault = column.Take(item.Text()); fault.empty()) fault = std::move(itemFault);
    return fault;
}

} // namespace

std::vector<std::pair<std::string, Value>> ScriptRowsOf(const std::string& name, ContentReport& report) {
    const Value section = LuaFunctionHelper::GetLuaTable(name, "Data");
    const bool mayBeEmpty = section.IsTable() && name == "DataGeneralShortName";
    if (section.Count() == 0 && !mayBeEmpty) report.Say({name + ".lua"}, "its Data is missing or empty");
    std::vector<std::pair<std::string, Value>> rows;
    for (const auto& [key, row] : section.Entries()) {
        if (row.IsTable())
            rows.emplace_back(key.Text(), row);
        else
            report.Say({name + ".lua"}, fmt::format("\"{}\" is {}, not a row", key.Text(), row.Description()));
    }
    return rows;
}

std::vector<std::string> ReadScriptRow(const Value& row, const Columns& columns) {
    std::vector<std::string> faults;
    for (const Column& column : columns) {
        const Value value = row[column.name];
        std::string fault = column.IsList() ? ReadList(column, value) : ReadScalar(column, value);
        if (!fault.empty()) faults.push_back(std::move(fault));
    }
    return faults;
}

DataGlobalConfig_CS ReadGlobalConfig(ContentReport& report) {
    const ContentReport::Place place{"DataGlobalConfig.lua"};
    DataGlobalConfig_CS constants;
    const Value row = LuaFunctionHelper::GetTable("DataGlobalConfig", "Data", 1);
    if (!row.IsTable())
        report.Say(place, "its Data has no row 1; the game's own values serve");
    else
        for (const std::string& fault : ReadScriptRow(row, ColumnsOf(constants))) report.Say(place, fault);
    return constants;
}
