// Makes the game's pack out of the files that tools/bake has listed, and its script archive.
// Also packs any folder into one compressed file, such as a MOD's scripts to hand on, and unpacks it again; and tells
// the scripts in content/tools which columns the tables have, what the entries of historical events hold, and which
// names the game keeps.
#include "config/GlobalConfig.h"
#include "config/TablePaths.h"
#include "core/pack/PackWriter.h"
#include "core/pack/UPKFolder.h"
#include "core/script/LuaScriptsLoader.h"
#include "engine/Strings.h"
#include "world/GeneralNames.h"
#include "world/events/HistoricalEventsDefine.h"

#include <iostream>

namespace {

Bytes Read(const std::string& path) {
    if (auto bytes = Files::Read(path)) return std::move(*bytes);
    throw std::runtime_error("there is no file " + path);
}

int PakVersion(const std::string& versionFile) {
    constexpr size_t Line = 11;
    const auto lines = Split(Trim(Read(versionFile)), '\n');
    if (const auto version = lines.size() >= Line ? ParseNumber<int>(lines[Line - 1]) : std::nullopt) return *version;
    throw std::runtime_error(versionFile + ":11: this line must be the pack's version, a whole number");
}

// words: kind, name, file and, for a picture, its size and anchor.
void Add(PackWriter& pack, const std::vector<std::string>& words) {
    const std::string &kind = words.at(0), &name = words.at(1), &file = words.at(2);
    const auto pairAt = [&](size_t at) { return Vec2{std::stof(words.at(at)), std::stof(words.at(at + 1))}; };
    if (kind == "text") return pack.AddText(name, Read(file));
    if (kind == "picture") return pack.AddPicture(name, Read(file), pairAt(3), pairAt(5));
    if (kind == "bytes") return pack.AddBytes(name, Read(file));
    throw std::runtime_error("unknown kind of entry: " + kind);
}

void MakeGamePack(const std::string& list, const std::string& content, const std::string& packPath,
                  const std::string& archivePath) {
    Files::Replace(archivePath, LuaScriptsLoader::WriteArchive(LuaScriptsLoader::ReadGameScripts(content)));
    PackWriter pack;
    for (const std::string& line : SplitTrimmed(Read(list), '\n')) Add(pack, Split(line, '\t'));
    pack.Save(packPath, PakVersion(Files::Join(content, "Version.txt")));
}

// One line for each kind, between tabs: its name, number, element and role, then "Cell:what" for each cell.
void ListEventKinds() {
    using namespace HistoricalEventsDefine;
    ForEachKind([]<class Record>() {
        constexpr const char* Roles[] = {"condition", "result", "dialogue"};
        const std::string name = NameOf<Record>();
        std::cout << name.substr(0, name.size() - std::string_view("Data").size()) << '\t' << int(Record::Kind.type)
                  << '\t' << Record::Kind.element << '\t' << Roles[int(Record::Kind.role)];
        ForEachDataMember<Record>([]<class Cell>(const char* cell, Cell Record::*) {
            std::cout << '\t' << cell << ':';
            if constexpr (std::is_base_of_v<NameData, Cell>)
                std::cout << Cell::Names.what;
            else
                std::cout << (std::is_same_v<Cell, NumData> ? "number" : "yes-no");
        });
        std::cout << '\n';
    });
}

void ListColumns(const std::string& path, const Columns& columns) {
    std::cout << path;
    for (const Column& column : columns) {
        const bool isNumber = std::holds_alternative<int*>(column.field);
        std::cout << '\t' << column.name << ':' << (column.IsList() ? "list" : isNumber ? "number" : "") << ':';
        if (column.names) std::cout << column.names->table;
    }
    std::cout << '\n';
}

// One line for each table, between tabs: its file, then "Column:kind:table" for each column. The kind is "number",
// "list" or nothing; the table, if there is one, that whose rows it names.
void ListTables() {
    TablePaths::ForEachTable(&ListColumns);
    DataGlobalConfig_CS constants;
    ListColumns("Scripts/Excel/DataGlobalConfig", ColumnsOf(constants));
}

} // namespace

int main(int count, char** arguments) try {
    const std::vector<std::string> words(arguments + 1, arguments + count);
    if (words.size() == 3 && words[0] == "--fold") {
        UPKFolder::PackFolder(words[1], words[2]);
    } else if (words.size() == 3 && words[0] == "--unfold") {
        UPKFolder::UnPackFolder(words[1], words[2]);
    } else if (words == std::vector<std::string>{"--event-kinds"}) {
        ListEventKinds();
    } else if (words == std::vector<std::string>{"--tables"}) {
        ListTables();
    } else if (words == std::vector<std::string>{"--kept-names"}) {
        std::cout << Utility::GuardName << '\t' << GlobalConfig::PlayerName << '\n';
    } else if (words.size() == 4) {
        MakeGamePack(words[0], words[1], words[2], words[3]);
    } else {
        throw std::runtime_error("usage: packer LIST CONTENT_FOLDER PACK SCRIPT_ARCHIVE\n"
                                 "       packer --fold FOLDER ARCHIVE\n       packer --unfold ARCHIVE FOLDER\n"
                                 "       packer --event-kinds\n       packer --tables\n       packer --kept-names");
    }
} catch (const std::exception& error) {
    std::cerr << "packer: " << error.what() << '\n';
    return 1;
}
