/*
 * Converts the values, elements and documents of saved games to text and back. On saving,
 * DocumentText produces the text that Pack encrypts; on loading, Unpack restores it and
 * ParseDocument builds the tree from it. Refusals go through RefuseRecord, which throws
 * DamagedData, so a caller has one kind of exception to catch for them.
 */
#include "records/RecordXml.h"

#include "core/pack/ByteReader.h"
#include "core/pack/Encryption.h"
#include "engine/Strings.h"
#include "world/GeneralInfo.h"
#include "world/GeneralNames.h"

namespace {

constexpr const char* NotARecord = "文件已损坏，或不是本游戏的存档";
constexpr size_t LongestText = 16 << 20;

struct TextWriter : pugi::xml_writer {
    std::string text;
    void write(const void* data, size_t size) override { text.append(static_cast<const char*>(data), size); }
};

} // namespace

std::string ToText(const Counts& counts, char separator) {
    std::string text;
    for (const auto& [name, count] : counts) text += name + separator + ToText(count) + separator;
    // The loop leaves "a,1,b,2," with one separator too many. An empty text has none, and pop_back
    // on it would be undefined.
    if (!text.empty()) text.pop_back();
    return text;
}

bool FromText(std::string_view text, Counts& counts, char separator) {
    const Names parts = Split(text, separator);
    counts.Clear();
    for (size_t i = 0; i + 1 < parts.size(); i += 2) counts.Set(parts[i], ParseNumber<int>(parts[i + 1]).value_or(0));
    return true;
}

std::string ToText(const std::vector<Vec3>& route) {
    Names points;
    for (Vec3 point : route) points.push_back(ToText(point));
    return Join(points, "|");
}

bool FromText(std::string_view text, std::vector<Vec3>& route) {
    // Collected apart, so that a bad point leaves the caller's route as it was.
    std::vector<Vec3> points;
    for (const std::string& point : SplitTrimmed(text, '|'))
        if (!FromText(point, points.emplace_back())) return false;
    route = std::move(points);
    return true;
}

void RefuseRecord(const std::string& why) {
    throw DamagedData(why);
}

void RefuseElement(pugi::xml_node element, const std::string& what) {
    RefuseRecord(std::string("内容有误（") + element.name() + " " + element.attribute("Name").value() + "：" + what +
                 "）");
}

ElementsByKey IndexElements(pugi::xml_node body, const char* kind, const char* key) {
    ElementsByKey elements;
    // The keys are views into the document, so the map must not outlive it. A missing key reads as
    // an empty name, and two such elements count as a duplicate.
    for (pugi::xml_node element : body.children(kind))
        if (const char* name = element.attribute(key).value(); !elements.emplace(name, element).second)
            RefuseRecord(std::string("名称重复：") + name);
    return elements;
}

bool IsGuard(const std::string& generalName) {
    return generalName.starts_with(Utility::GuardName);
}

void WriteGeneral(pugi::xml_node parent, const GeneralInfo& general) {
    if (!IsGuard(general.Name)) WriteAttributes(parent.append_child("GeneralsInfo"), general);
}

GeneralPtr ReadGeneral(pugi::xml_node element) {
    auto general = std::make_shared<GeneralInfo>();
    // King and city are left to ReadGenerals, which sets them once the general is in the registry.
    ReadAttributesExcept(element, *general, {"King", "City"});
    if (IsGuard(general->Name)) return nullptr;
    general->CheckBattleData();
    general->CheckForceData();
    general->CheckEquipment();
    return general;
}

std::string DocumentText(const pugi::xml_document& document) {
    TextWriter writer;
    // A declaration would add a line to the head of a saved game, whose end is found by counting
    // three lines.
    document.save(writer, "  ", pugi::format_indent | pugi::format_no_declaration);
    return std::move(writer.text);
}

Bytes Pack(std::string_view text) {
    // The same limit as in Unpack, so that what is packed here is not too long to be unpacked.
    if (text.size() > LongestText) RefuseRecord("内容超过 16 MB");
    return Encryption::Encrypt(text);
}

std::string Unpack(std::string_view file) {
    try {
        return Encryption::DecryptStrict(file, LongestText);
    } catch (const DamagedData&) {
        RefuseRecord(NotARecord);
    }
}

pugi::xml_node ParseDocument(pugi::xml_document& document, std::string_view text, const char* rootName) {
    // pugixml parses a copy of its own, so the text may go afterwards; the node returned lives
    // only as long as the document.
    if (!document.load_buffer(text.data(), text.size(), pugi::parse_default, pugi::encoding_utf8) ||
        !document.child(rootName))
        RefuseRecord(NotARecord);
    return document.child(rootName);
}
