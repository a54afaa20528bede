/*
 * Turns the rows of script tables into C++ rows by way of their column descriptions. ScriptRowsOf
 * picks out the entries of a module's Data that are tables, and ReadScriptRow hands each value to
 * its column. The small readers answer a fault as text, and an empty text means none. Faults are
 * gathered or reported and the reading goes on.
 */
#include "config/ScriptTables.h"

#include "core/script/LuaFunctionHelper.h"

#include <fmt/format.h>

namespace {

std::string ReadScalar(const Column& column, const Value& value) {
    if (value.IsNil()) return "没有填写";
    if (value.IsTable() || value.IsFunction()) return "不能是 " + value.Description();
    return column.Take(value.Text());
}

std::string ReadList(const Column& column, const Value& list) {
    if (!list.IsTable()) return "须是列表";
    const Values items = list.Items();
    std::string fault = std::ssize(items) == list.Count() ? "" : "中间有空缺";
    // Every item is taken even after a fault, because Take also stores it. Only the first fault is
    // answered, and a gap comes before those of the items.
    for (const Value& item : items)
        if (std::string itemFault = column.Take(item.Text()); fault.empty()) fault = std::move(itemFault);
    return fault;
}

} // namespace

std::vector<std::pair<std::string, Value>> ScriptRowsOf(const std::string& name, ContentReport& report) {
    const Value section = LuaFunctionHelper::GetLuaTable(name, "Data");
    // Being empty is excused only for a Data that exists; a missing one is reported for this table
    // too.
    const bool mayBeEmpty = section.IsTable() && name == "DataGeneralShortName";
    if (section.Count() == 0 && !mayBeEmpty) report.Say({name + ".lua"}, {"", "没有内容"});
    std::vector<std::pair<std::string, Value>> rows;
    for (const auto& [key, row] : section.Entries()) {
        if (row.IsTable())
            rows.emplace_back(key.Text(), row);
        else
            report.Say({name + ".lua"}, key.Text(), {"", fmt::format("是 {}，不是一项记录", row.Description())});
    }
    return rows;
}

std::vector<Fault> ReadScriptRow(const Value& row, const Columns& columns) {
    std::vector<Fault> faults;
    for (const Column& column : columns) {
        const Value value = row[column.name];
        std::string what = column.IsList() ? ReadList(column, value) : ReadScalar(column, value);
        if (!what.empty()) faults.push_back({column.name, std::move(what)});
    }
    return faults;
}

DataGlobalConfig_CS ReadGlobalConfig(ContentReport& report) {
    const ContentReport::Place place{"DataGlobalConfig.lua"};
    DataGlobalConfig_CS constants;
    const Value row = LuaFunctionHelper::GetTable("DataGlobalConfig", "Data", 1);
    if (!row.IsTable())
        report.Say(place, {"", "没有第 1 项，用的是游戏自带的数值"});
    else
        for (const Fault& fault : ReadScriptRow(row, ColumnsOf(constants))) report.Say(place, fault);
    return constants;
}
