#pragma once
#include "config/LuaDataManager.h"

// Where the tables of LuaDataManager stand. name: the member's.
namespace TablePaths {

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
        if (name.starts_with("Things")) return "Config/dm02/Things_" + name.substr(6);
        constexpr bool isExtension = std::is_same_v<T, Rows<Row>> || std::is_same_v<T, Table<DataTerrainColor>>;
        return (isExtension ? "Config/Extend/" : "Config/dm02/") + name;
    }
}

} // namespace TablePaths
