/*
 * Builds the objects of a template and ties the components it names to their elements. Builder
 * walks the nodes from the root down: MakeElement makes the object, and a node with a component
 * opens a Binding, to which the elements inside it are offered. When the whole tree stands, the
 * Bindings are filled, and after that their components are created. Build and Copy go all that
 * way, while Check stops after the filling and destroys what it made.
 */
#include "engine/view/Template.h"

#include "engine/Log.h"
#include "engine/Resources.h"
#include "engine/Strings.h"
#include "engine/draw/Picture.h"
#include "engine/view/Box.h"
#include "engine/view/Elements.h"
#include "engine/view/TemplateElement.h"

#include <fmt/core.h>

#include <algorithm>
#include <deque>

namespace {

using NodePtr = std::shared_ptr<const TemplateNode>;

template<class Members> std::vector<std::string> NamesOf(const Members& members) {
    std::vector<std::string> names;
    for (const auto& member : members) names.emplace_back(member.name);
    return names;
}

// A component and the elements that name a field of it.
class Binding {
public:
    // An unknown class leaves m_class and m_component empty; Fill and Create then do nothing, and
    // the elements are built all the same.
    Binding(const TemplateNode& node, Object& object)
        : m_node(node), m_class(ComponentClass::Find(node.Word("component"))) {
        if (m_class)
            m_component = object.Attach(m_class->make());
        else
            node.Complain(fmt::format("no component is called {}", node.Word("component")));
    }

    void Offer(std::string_view field, const TemplateNode& node, Object& element) {
        m_offers.push_back({field, node, element});
    }

    // When all elements stand.
    void Fill() const {
        if (!m_class) return;
        for (const auto& [name, value] : m_node.attributes)
            if (name.starts_with("m_")) SetValue(name, value);
        // By reference, as Give tells the first offer from later ones by its address in m_offers.
        for (const Offered& offer : m_offers) Give(offer);
        // A wanted element that was not offered may still come from above; the complaint is for
        // when that fails too.
        for (const ComponentClass::Element& element : m_class->elements)
            if (element.wanted && !FirstOffer(element.name) && !element.takeFromAbove(*m_component))
                m_node.Complain(fmt::format("{} wants an element with field=\"{}\"", m_class->name, element.name));
        const std::string fault = m_class->fault ? m_class->fault(*m_component) : "";
        if (!fault.empty()) m_node.Complain(fault);
    }

    void Create() const {
        if (m_component) m_component->Create();
    }

private:
    struct Offered {
        std::string_view field;
        const TemplateNode& node;
        Object& element;
    };

    const Offered* FirstOffer(std::string_view field) const {
        const auto found = std::ranges::find(m_offers, field, &Offered::field);
        return found == m_offers.end() ? nullptr : &*found;
    }

    void SetValue(const std::string& name, const std::string& text) const {
        const auto value = std::ranges::find(m_class->values, name, &ComponentClass::Value::name);
        if (value == m_class->values.end())
            m_node.Complain(
                fmt::format("{} has no value {}{}", m_class->name, name, Suggestion(name, NamesOf(m_class->values))));
        else if (!value->set(*m_component, text))
            m_node.Complain(fmt::format("{} of {} cannot be \"{}\"", name, m_class->name, text));
    }

    // A field that is no list takes the first element offered; a later one is refused, with the
    // complaint at its own node.
    void Give(const Offered& offer) const {
        const auto member = std::ranges::find(m_class->elements, offer.field, &ComponentClass::Element::name);
        if (member == m_class->elements.end())
            offer.node.Complain(fmt::format("{} lists no field {}{}", m_class->name, offer.field,
                                            Suggestion(offer.field, NamesOf(m_class->elements))));
        else if (!member->isList && FirstOffer(offer.field) != &offer)
            offer.node.Complain(fmt::format("{} of {} holds only one element", offer.field, m_class->name));
        else if (!member->take(*m_component, offer.element))
            offer.node.Complain(
                fmt::format("{} of {} cannot hold this {}", offer.field, m_class->name, offer.node.tag));
    }

    const TemplateNode& m_node;
    const ComponentClass* m_class;
    Ref<Component> m_component;
    std::vector<Offered> m_offers;
};

class Builder {
public:
    Object& Add(const NodePtr& node, Ref<Object> parent, Binding* binding = nullptr) {
        Object& object = MakeElement(node, parent);
        // Offered before binding is replaced: an element with both a field and a component is
        // offered to the component around it.
        if (binding && node->Has("field")) binding->Offer(node->Word("field"), *node, object);
        const bool hasComponent = node->Has("component");
        if (hasComponent) binding = &m_bindings.emplace_back(*node, object);
        // The pointer to the child shares ownership of the whole tree, so a Box that keeps it
        // keeps all the nodes alive.
        for (const TemplateNode& child : node->children) Add(NodePtr(node, &child), object, binding);
        // Comes after the children, since it looks for the Content among them and adds the bar
        // behind them.
        if (node->tag == "Scroll") FinishScroll(*node, object);
        // A bar that is no flag names a field, and the bar just added is the last child. If the
        // Scroll has a component itself, that one is offered the bar.
        if (binding && node->Has("bar") && !ParseBool(node->Word("bar")))
            binding->Offer(node->Word("bar"), *node, *object.Children().back());
        // Listed after the children, so that for a component A around B the order is B, A.
        if (hasComponent) m_insideFirst.push_back(binding);
        return object;
    }

    void FillComponents() const {
        for (const Binding& binding : m_bindings) binding.Fill();
    }

    void CreateComponents() const {
        // All are filled before the first is created, so a Create finds the other components'
        // fields set.
        FillComponents();
        for (const Binding* binding : m_insideFirst) binding->Create();
    }

private:
    // A deque, as the pointers to its elements must survive emplace_back; a growing vector would
    // move them.
    std::deque<Binding> m_bindings;
    std::vector<const Binding*> m_insideFirst;
};

void CollectPictureNames(const TemplateNode& node, std::vector<std::string>& names) {
    AddPictureNames(node, names);
    for (const TemplateNode& child : node.children) CollectPictureNames(child, names);
}

} // namespace

Ref<Object> Template::Build(std::string_view path, Ref<Object> parent) {
    const NodePtr root = TemplateNode::Read(path);
    if (!root) return {};
    Builder builder;
    // A Ref, as a component may destroy the view while it is created; the answer is then empty.
    const Ref<Object> view = builder.Add(root, parent);
    builder.CreateComponents();
    return view;
}

std::vector<std::string> Template::Check(std::string_view path) {
    const TemplateComplaints complaints;
    if (const NodePtr root = TemplateNode::Read(path)) {
        Builder builder;
        Object& view = builder.Add(root, {});
        builder.FillComponents();
        view.Destroy();
    }
    return complaints.All();
}

std::string Template::ClassOf(std::string_view path) {
    const NodePtr root = TemplateNode::Read(path);
    // Copied, as the word belongs to the node, which may go with root.
    return root ? std::string(root->Word("component")) : "";
}

Ref<Object> Template::Copy(const Object& original, Ref<Object> parent) {
    if (!TemplateNode::Of(original)) {
        Log::Error(fmt::format("\"{}\" cannot be copied: no template made it", original.Name));
        return {};
    }
    const Box& box = *original.Get<Box>();
    const NodePtr node = box.Source;
    Builder builder;
    // Without a binding, so a field on the copied element itself is offered to nobody.
    const Ref<Object> copy = builder.Add(node, parent);
    // The place and the active flag are set before the components are created, so these start with
    // the copy's real state.
    copy->Get<Box>()->TakeOver(box);
    copy->SetActive(original.Active());
    builder.CreateComponents();
    return copy;
}

std::string_view Template::PathOf(const Object& root) {
    const TemplateNode* node = TemplateNode::Of(root);
    return node ? std::string_view(node->path) : std::string_view();
}

std::vector<std::string> Template::PictureNames(std::string_view path) {
    std::vector<std::string> names;
    if (const NodePtr root = TemplateNode::Read(path)) CollectPictureNames(*root, names);
    std::ranges::sort(names);
    // unique drops only equal neighbours, hence the sort before it.
    names.erase(std::unique(names.begin(), names.end()), names.end());
    return names;
}

void Template::Prefetch(std::string_view path) {
    // The list can hold a name with no picture behind it; that one is passed over.
    for (const std::string& name : PictureNames(path))
        if (const PicturePtr picture = Picture::Find(name)) picture->Prefetch();
}
