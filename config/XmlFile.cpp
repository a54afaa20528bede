/*
 * Loads an XML resource, matches its rows against described columns and reports trouble with file
 * and line. The constructor reads and parses once; if that fails, the root stays null and the
 * report says why, except for an optional file that is missing or blank. ReadRow then hands each
 * attribute and child element to its column and collects the faults for the caller to report. The
 * text is kept beside the parsed document, because line numbers are counted in it on demand.
 */
#include "config/XmlFile.h"

#include "engine/Strings.h"

#include <algorithm>
#include <cstring>
#include <fmt/format.h>

namespace {

// Comments are kept because they count as places among the rows; attributes keep their line breaks.
constexpr unsigned ParseOptions = (pugi::parse_default | pugi::parse_comments) & ~pugi::parse_wconv_attribute;

// Files mostly keep the order of the description, so the search begins behind the last find.
const Column* FindColumn(const Columns& columns, const char* name, size_t& next) {
    // Each column is tried at most once, going round the end. With columns A, B, C and `next` at
    // 2, a search for A tries C, wraps, finds A and leaves `next` at 1. An empty list never enters
    // the loop, so nothing is indexed.
    for (size_t tried = 0; tried < columns.size(); ++tried) {
        if (next >= columns.size()) next = 0;
        const Column& column = columns[next++];
        if (std::strcmp(column.name, name) == 0) return &column;
    }
    return nullptr;
}

std::vector<std::string> NamesOf(const Columns& columns) {
    std::vector<std::string> names;
    for (const Column& column : columns) names.push_back(column.name);
    return names;
}

struct TextGatherer : pugi::xml_tree_walker {
    std::string text;

    bool for_each(pugi::xml_node& node) override {
        // Comments are nodes of their own here, since the parser keeps them; only text and CDATA
        // are added.
        if (node.type() == pugi::node_pcdata || node.type() == pugi::node_cdata) text += node.value();
        return true;
    }
};

} // namespace

XmlFile::XmlFile(const Resources& from, const std::string& resource, ContentReport& report, Need need)
    : m_name(resource.substr(resource.rfind('/') + 1) + ".xml") {
    // Whatever reading throws becomes an entry in the report, so one damaged resource does not
    // stop the caller.
    try {
        auto text = from.ReadText(resource);
        // A blank file that must be there is not caught here: it goes on to the parser, which
        // finds no document element and so has it reported.
        if (need == MayBeMissing && (!text || Trim(*text).empty())) return;
        if (!text) {
            report.Say({m_name}, {"", "缺失"});
            return;
        }
        m_text = std::move(*text);
    } catch (const std::exception& error) {
        report.Say({m_name}, {"", std::string("无法读取：") + error.what()});
        return;
    }
    // load_buffer works on a copy, so m_text keeps the bytes that the offsets refer to.
    if (const auto parsed = m_document.load_buffer(m_text.data(), m_text.size(), ParseOptions, pugi::encoding_utf8))
        m_root = m_document.document_element();
    else
        report.Say(PlaceAt(parsed.offset), {"", fmt::format("不是完整的 XML，没有读取（{}）", parsed.description())});
}

ContentReport::Place XmlFile::PlaceAt(std::ptrdiff_t offset) {
    offset = std::clamp<std::ptrdiff_t>(offset, 0, m_text.size());
    if (offset < m_counted) m_counted = 0, m_line = 1;
    m_line += std::count(m_text.begin() + m_counted, m_text.begin() + offset, '\n');
    m_counted = offset;
    return {m_name, m_line};
}

std::vector<Fault> XmlFile::ReadRow(pugi::xml_node row, const Columns& columns) {
    std::vector<Fault> faults;
    // Shared by the attributes and the child elements of this row, so the search for a child goes
    // on where the last attribute left off.
    size_t next = 0;
    const auto take = [&](const char* name, std::string_view text, bool isElement) {
        const Column* column = FindColumn(columns, name, next);
        if (!column) {
            if (IsNewStranger(name)) faults.push_back(NothingReads(name, NamesOf(columns)));
            return;
        }
        std::string what;
        // A list must come as elements and a single value as an attribute. The wrong form is a
        // fault only if it holds text, so an empty attribute for a list passes silently.
        if (column->IsList() == isElement)
            what = column->Take(text);
        else if (!text.empty())
            what = isElement ? fmt::format("只有一项，请写成 {}=\"{}\"", name, text)
                             : fmt::format("可有多项，每项请写成 <{0}>…</{0}>", name);
        if (!what.empty()) faults.push_back({name, std::move(what)});
    };
    for (pugi::xml_attribute attribute : row.attributes()) take(attribute.name(), attribute.value(), false);
    for (pugi::xml_node child : row.children())
        if (child.type() == pugi::node_element) take(child.name(), InnerText(child), true);
    return faults;
}

bool XmlFile::IsNewStranger(const std::string& name) {
    if (name == "Sequence" && m_name == "Item.xml") return false; // the older edition numbers its items
    if (name == "SPOUSE") return false;                           // former workshops wrote it with each general
    // Once more than MostErrorsOfFile names are noted, further ones are passed over; this also
    // keeps the search through them short.
    if (m_strangers.size() > ContentReport::MostErrorsOfFile || std::ranges::count(m_strangers, name)) return false;
    m_strangers.push_back(name);
    return true;
}

std::string InnerText(pugi::xml_node node) {
    TextGatherer gatherer;
    node.traverse(gatherer);
    return gatherer.text;
}
