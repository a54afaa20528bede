#include "config/XmlFile.h"

#include "engine/Resources.h"
#include "engine/Strings.h"

#include <algorithm>
#include <cstring>
#include <fmt/format.h>

namespace {

// Comments are kept because they count as places among the rows; attributes keep their line breaks.
constexpr unsigned ParseOptions = (pugi::parse_default | pugi::parse_comments) & ~pugi::parse_wconv_attribute;

// Files mostly keep the order of the description, so the search begins behind the last find.
const Column* FindColumn(const Columns& columns, const char* name, size_t& next) {
    for (size_t tried = 0; tried < columns.size(); ++tried) {
        if (next >= columns.size()) next = 0;
        const Column& column = columns[next++];
        if (std::strcmp(column.name, name) == 0) return &column;
    }
    return nullptr;
}

struct TextGatherer : pugi::xml_tree_walker {
    std::string text;

    bool for_each(pugi::xml_node& node) override {
        if (node.type() == pugi::node_pcdata || node.type() == pugi::node_cdata) text += node.value();
        return true;
    }
};

} // namespace

XmlFile::XmlFile(const std::string& resource, ContentReport& report, Need need)
    : m_name(resource.substr(resource.rfind('/') + 1) + ".xml") {
    try {
        auto text = Resources::For(resource)->ReadText(resource);
        if (need == MayBeMissing && (!text || Trim(*text).empty())) return;
        if (!text) {
            report.Say({m_name}, "the MOD has no " + resource);
            return;
        }
        m_text = std::move(*text);
    } catch (const std::exception& error) {
        report.Say({m_name}, std::string("cannot be read: ") + error.what());
        return;
    }
    if (const auto parsed = m_document.load_buffer(m_text.data(), m_text.size(), ParseOptions, pugi::encoding_utf8))
        m_root = m_document.document_element();
    else
        report.Say(PlaceAt(parsed.offset),
                   fmt::format("malformed XML ({}); the file is left out", parsed.description()));
}

ContentReport::Place XmlFile::PlaceAt(std::ptrdiff_t offset) {
    offset = std::clamp<std::ptrdiff_t>(offset, 0, m_text.size());
    if (offset < m_counted) m_counted = 0, m_line = 1;
    m_line += std::count(m_text.begin() + m_counted, m_text.begin() + offset, '\n');
    m_counted = offset;
    return {m_name, m_line};
}

std::vector<std::string> XmlFile::ReadRow(pugi::xml_node row, const Columns& columns) {
    std::vector<std::string> faults;
    size_t next = 0;
    const auto take = [&](const char* name, std::string_view text, bool isElement) {
        const Column* column = FindColumn(columns, name, next);
        std::string fault;
        if (!column)
            fault = Stranger(name, columns);
        else if (column->IsList() == isElement)
            fault = column->Take(text);
        else if (!text.empty())
            fault = isElement ? fmt::format("{0} must be an attribute: {0}=\"{1}\"", name, text)
                              : fmt::format("{0} is a list: write <{0}>...</{0}> for each item", name);
        if (!fault.empty()) faults.push_back(std::move(fault));
    };
    for (pugi::xml_attribute attribute : row.attributes()) take(attribute.name(), attribute.value(), false);
    for (pugi::xml_node child : row.children())
        if (child.type() == pugi::node_element) take(child.name(), InnerText(child), true);
    return faults;
}

std::string XmlFile::Stranger(const std::string& name, const Columns& columns) {
    if (name == "Sequence" && m_name == "Item.xml") return ""; // the older edition numbers its items
    if (m_strangers.size() > ContentReport::MostErrorsOfFile || std::ranges::count(m_strangers, name)) return "";
    m_strangers.push_back(name);
    std::vector<std::string> names;
    for (const Column& column : columns) names.push_back(column.name);
    return NothingReads(name, names);
}

std::string InnerText(pugi::xml_node node) {
    TextGatherer gatherer;
    node.traverse(gatherer);
    return gatherer.text;
}
