#pragma once
#include "config/ContentReport.h"
#include "engine/Resources.h"

#include <pugixml.hpp>

// An XML text of the resources that knows its lines. One that is missing, damaged or malformed is reported and has no
// root.
class XmlFile {
public:
    enum Need { MustBeThere, MayBeMissing }; // missing, or empty

    XmlFile(const std::string& resource, ContentReport& report, Need need = MustBeThere)
        : XmlFile(*Resources::For(resource), resource, report, need) {}
    XmlFile(const Resources& from, const std::string& resource, ContentReport& report, Need need = MustBeThere);

    pugi::xml_node Root() const { return m_root; }
    // Cheapest when asked in the order of the file.
    ContentReport::Place PlaceOf(pugi::xml_node node) { return PlaceAt(node.offset_debug()); }

    // Fills the columns from the row's attributes, and the lists from its child elements. Answers what is wrong; a
    // name that no column has is told once a file.
    std::vector<Fault> ReadRow(pugi::xml_node row, const Columns& columns);

private:
    ContentReport::Place PlaceAt(std::ptrdiff_t offset);
    bool IsNewStranger(const std::string& name);

    std::string m_name, m_text;
    pugi::xml_document m_document;
    pugi::xml_node m_root;
    std::ptrdiff_t m_counted = 0; // the offset that lies in m_line
    int m_line = 1;
    std::vector<std::string> m_strangers;
};

// With that of all elements inside.
std::string InnerText(pugi::xml_node node);
