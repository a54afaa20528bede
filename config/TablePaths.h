/*
 * Works out where a table's file stands from its type and member name, and shows the columns of
 * the tables to a visitor. ForEachTable goes through LuaDataManager and then EraTables, Of gives
 * the path, and TellColumns describes a blank row, so no table has to be loaded.
 */
#pragma once
#include "config/Columns.h"
#include "config/LuaDataManager.h"

// Where the tables of LuaDataManager stand. name: the member's.
namespace TablePaths {

// A new script table must be added here, or Of gives it the path of an XML table.
template<class T>
constexpr bool IsScript = std::is_same_v<T, Table<DataBattle>> || std::is_same_v<T, Table<DataForce>> ||
                          std::is_same_v<T, Table<DataResourcePath>> || std::is_same_v<T, Table<DataLanguage_CS>> ||
                          std::is_same_v<T, Table<DataGeneralShortName>>;

// A table's file is named after it.
template<class T> std::string Of(const std::string& name) {
    if constexpr (std::is_same_v<T, DataDunmereSystem>) {
        return "Config/dm02/Dunmar_System";
    } else if constexpr (IsScript<T>) {
        return "Scripts/Excel/Data" + name;
    } else {
        using Row = typename T::RowType;
        if (name.starts_with("Language")) return "Config/Language/" + name;
        // ThingsFlags becomes Config/dm02/Things_Flags: the six letters of the prefix are cut and
        // put back with an underscore.
        if (name.starts_with("Things")) return "Config/dm02/Things_" + name.substr(6);
        // A member declared as Rows instead of Table counts as an extension; DataTerrainColor is
        // the one Table that does too.
        constexpr bool isExtension = std::is_same_v<T, Rows<Row>> || std::is_same_v<T, Table<DataTerrainColor>>;
        return (isExtension ? "Config/Extend/" : "Config/dm02/") + name;
    }
}

template<class Row, class F> void TellColumns(const std::string& path, F f) {
    // The columns point into this local row, so f must not keep them after the call.
    Row row;
    Columns columns = ColumnsOf(row);
    for (Column& column : columns)
        if (column.names) column.names = &TargetIn(path.substr(path.rfind('/') + 1), *column.names);
    f(path, columns);
}

// Calls f(path, columns) for each table whose rows have columns; {0} stands for the number of an era.
template<class F> void ForEachTable(F f) {
    const auto tell = [&]<class T>(const char* name, std::type_identity<T>) {
        if constexpr (requires { typename T::RowType; } && !std::is_same_v<T, MessageTable>)
            TellColumns<typename T::RowType>(Of<T>(name), f);
    };
#define TELL_TABLE(T, member) tell(#member, std::type_identity<decltype(T::member)>());
    FOR_EACH(TELL_TABLE, LuaDataManager, ALL_TABLES)
#undef TELL_TABLE
    ForEachDataMember<EraTables>([&]<class T>(const char* name, T EraTables::*) {
        TellColumns<typename T::RowType>(std::string("Config/dm02/Times{0}_") + name, f);
    });
}

} // namespace TablePaths
