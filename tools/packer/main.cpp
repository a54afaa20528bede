// Makes the game's pack and script archive out of the files that tools/bake has listed.
#include "core/pack/AES.h"
#include "core/pack/AssetArchive.h"
#include "core/pack/PackWriter.h"
#include "engine/Strings.h"

#include <filesystem>
#include <iostream>

namespace {

constexpr size_t PakVersionLine = 10; // of the text "Version", from 0

Bytes Read(const std::string& path) {
    if (auto bytes = Files::Read(path)) return std::move(*bytes);
    throw std::runtime_error("there is no file " + path);
}

class Packer {
public:
    // kind, name, file and, for a picture, its size and anchor.
    void Add(const std::vector<std::string>& words) {
        const std::string &kind = words.at(0), &name = words.at(1);
        Bytes bytes = Read(words.at(2));
        const auto pairAt = [&](size_t at) { return Vec2{std::stof(words.at(at)), std::stof(words.at(at + 1))}; };

        if (name == "Version") TakeVersion(bytes);
        if (kind == "text")
            m_pack.AddText(name, bytes);
        else if (kind == "picture")
            m_pack.AddPicture(name, bytes, pairAt(3), pairAt(5));
        else if (kind == "bytes")
            m_pack.AddBytes(name, std::move(bytes));
        else if (kind == "script")
            AddScript(name, std::move(bytes));
        else
            throw std::runtime_error("unknown kind of entry: " + kind);
    }

    void Save(const std::string& packPath, const std::string& archivePath) {
        AddEntry("OutFiles", m_scriptList);
        Files::Replace(archivePath, AES::AESEncrypt(m_scripts.ToBytes(), AES::ScriptPassword));
        m_pack.Save(packPath, m_version);
    }

private:
    void TakeVersion(std::string_view text) {
        const auto lines = Split(Trim(text), '\n');
        const auto version = lines.size() > PakVersionLine ? ParseNumber<int>(lines[PakVersionLine]) : std::nullopt;
        if (!version) throw std::runtime_error("line 11 of Version.txt must be the pack's version, a whole number");
        m_version = *version;
    }

    void AddScript(const std::string& file, Bytes text) {
        AddEntry(std::filesystem::path(file).stem(), std::move(text));
        m_scriptList += file + '\n';
    }

    void AddEntry(const std::string& name, Bytes text) {
        if (m_scripts.Entries.Contains(name))
            throw std::runtime_error("two scripts are called " + name + "; folders don't tell them apart");
        m_scripts.Entries[name] = std::move(text);
    }

    PackWriter m_pack;
    AssetArchive m_scripts;
    std::string m_scriptList;
    int m_version = 0;
};

} // namespace

int main(int count, char** arguments) try {
    if (count != 4) throw std::runtime_error("usage: packer LIST PACK SCRIPT_ARCHIVE");
    Packer packer;
    for (const std::string& line : SplitTrimmed(Read(arguments[1]), '\n')) packer.Add(Split(line, '\t'));
    packer.Save(arguments[2], arguments[3]);
} catch (const std::exception& error) {
    std::cerr << "packer: " << error.what() << '\n';
    return 1;
}
