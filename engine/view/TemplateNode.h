#pragma once
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

class Object;

// An element of a template, checked, with its parts filled in: no Use is left. For engine/view only.
struct TemplateNode {
    std::string tag;
    std::map<std::string, std::string, std::less<>> attributes;
    std::vector<TemplateNode> children;
    std::string file; // a path, as for Template::Build
    int line = 0;

    std::string path;              // of the template, on its root only
    float unit = 1, innerUnit = 1; // as in Box
    bool mirrored = false;         // left and right change places in its parent
    bool mirroredInside = false;   // and in itself
    std::string parentTag;
    bool parentScrollsAcross = false;

    // None, and an error, when the file is missing or no XML.
    static std::shared_ptr<const TemplateNode> Read(std::string_view path);
    // That made the object; may be none.
    static const TemplateNode* Of(const Object& object);
    static std::string_view LastPart(std::string_view path) { return path.substr(path.rfind('/') + 1); }

    bool IsRoot() const { return !path.empty(); }
    bool Has(std::string_view name) const { return attributes.contains(name); }
    std::optional<std::string_view> Find(std::string_view name) const;
    std::string_view Word(std::string_view name, std::string_view otherwise = {}) const {
        return Find(name).value_or(otherwise);
    }
    bool Flag(std::string_view name) const { return Find(name) == "true"; }
    std::optional<float> Number(std::string_view name) const;
    std::vector<float> Numbers(std::string_view name) const;

    // Logs it with file and line, but only once however often the element is built.
    void Complain(std::string_view what) const;
};

// While it lives, it hears every complaint, also one that was logged before.
class TemplateComplaints {
public:
    TemplateComplaints();
    TemplateComplaints(const TemplateComplaints&) = delete;
    ~TemplateComplaints();

    const std::vector<std::string>& All() const { return m_all; }

private:
    std::vector<std::string> m_all;
    std::vector<std::string>* m_outer;
};
