/*
 * Keeps the tree of objects and runs the calls of their components. Create puts a component into
 * the stepping list, StartComponents gives it its start call once its object is active, and after
 * that the two step walks reach it. Destruction has separate phases: the components hear of it
 * while the tree still stands, then everything is marked dead, and the memory goes only in
 * FreeDestroyed. Calls may change the tree at any point, so the walks and the destroying methods
 * check again after them.
 */
#include "engine/Object.h"

#include "engine/Clock.h"
#include "engine/Log.h"
#include "engine/Strings.h"
#include "engine/Untrusted.h"

#include <algorithm>
#include <stdexcept>
#include <utility>

namespace {

struct SceneState {
    std::vector<Object*> roots;
    std::vector<Component*> stepping; // in order of creation; ended ones leave when they are freed
    // Dead but not yet freed, so that calls still running on them, and walks that hold their
    // pointers, stay valid.
    std::vector<std::unique_ptr<Mortal>> destroyed;
    bool orderChanged = false;
    int objectCount = 0;
};

// Never freed: statics may hold objects.
SceneState& TheScene() {
    static auto* scene = new SceneState;
    return *scene;
}

// Unlike Guarded, this builds the name only when there is something to report.
template<class F> void CallComponent(Component& component, F call) {
    try {
        call();
    } catch (const std::exception& error) {
        Log::Error(ClassName(typeid(component)) + " on \"" + component.Owner().Name + "\": " + error.what());
    }
}

Object* FindAmong(const std::vector<Object*>& objects, std::string_view path) {
    const size_t slash = path.find('/');
    for (Object* object : objects) {
        if (object->Name != path.substr(0, slash)) continue;
        // Siblings may share a name: when the first "Panel" has no "Button", the search for
        // "Panel/Button" goes on to the next "Panel".
        if (Object* found = slash == path.npos ? object : object->Child(path.substr(slash + 1))) return found;
    }
    return nullptr;
}

// Reaches every item of a list, without a copy, while the visits add to it and take from it. It starts over when the
// list has shifted, so a second visit of an item must do nothing.
template<class Pointers, class F> void VisitAll(const Pointers& list, F visit) {
    for (size_t i = 0; i < list.size();) {
        auto* item = &*list[i];
        visit(*item);
        i = i < list.size() && &*list[i] == item ? i + 1 : 0;
    }
}

// Null for the top level. What is meant for a parent that has died must not stay behind there.
Object* ParentOrTop(Ref<Object> parent) {
    return parent.Id() ? &*parent : nullptr;
}

// Whatever walks the tree does so by recursion, and scripts can build it.
constexpr int MostLevels = 200;
// The game itself may go beyond these, so that it can still show its dialogs in a scene that a script has filled.
constexpr int MostObjectsForScripts = 30'000;
constexpr size_t MostComponentsForScripts = 32;

int HeightOf(const Object& object) {
    int below = 0;
    for (const Object* child : object.Children()) below = std::max(below, HeightOf(*child));
    return below + 1;
}

// Counts the parent and those above it on top of the levels to be added. A new object brings 1:
// below a parent on level 199 it makes 200 and passes, below one on level 200 it throws.
void CheckDepth(const Object* parent, int levelsBelow) {
    for (; parent; parent = parent->Parent()) ++levelsBelow;
    if (levelsBelow > MostLevels) throw std::runtime_error("objects are nested too deeply");
}

} // namespace

void Component::Create() {
    if (m_stage != Stage::Attached) return;
    m_stage = Stage::Created;
    // Starts from the present state, so ActiveChanged reports only later changes.
    m_knownActive = m_owner->m_activeInTree;
    TheScene().stepping.push_back(this);
    CallComponent(*this, [this] { Created(); });
    // Read after Created, which may still set it. The sorting waits for the next StepComponents,
    // as a walk may be under way now.
    TheScene().orderChanged |= m_stepsFirst;
}

void Component::TellActive() {
    const bool active = m_owner->m_activeInTree;
    // A repeated visit with the same state stays silent, as VisitAll requires.
    if (HearsCalls() && std::exchange(m_knownActive, active) != active)
        CallComponent(*this, [&] { ActiveChanged(active); });
}

void Component::End() {
    const bool hearsIt = HearsCalls();
    // Set before the call, so that Destroyed already finds the component ended.
    m_stage = Stage::Ended;
    if (hearsIt) CallComponent(*this, [this] { Destroyed(); });
}

void Component::Remove() {
    End();
    // The destruction call may have removed this component or destroyed its object.
    if (!IsAlive()) return;
    Die();
    auto& all = m_owner->m_components;
    auto own = std::find_if(all.begin(), all.end(), [this](const auto& other) { return other.get() == this; });
    // Moved, not freed, since the component may be removing itself from one of its own calls. The
    // empty slot is erased afterwards.
    TheScene().destroyed.push_back(std::move(*own));
    all.erase(own);
}

Object& Object::Create(std::string name, Ref<Object> parent) {
    // The checks come before the count and the allocation, so a refusal leaves nothing to undo.
    CheckDepth(ParentOrTop(parent), 1);
    if (TheScene().objectCount >= MostObjectsForScripts && Untrusted::IsRunning())
        throw std::runtime_error("there are too many objects");
    ++TheScene().objectCount;
    auto* object = new Object(std::move(name));
    if (parent) {
        object->m_parent = parent.Get();
        object->m_activeInTree = parent->m_activeInTree;
        object->Layer = parent->Layer;
    }
    // Siblings goes by m_parent, which therefore has to be set by now.
    object->Siblings().push_back(object);
    Untrusted::NoteMaker(*object);
    return *object;
}

void Object::Destroy() {
    if (m_dying || !IsAlive()) return;
    EndComponents();
    if (!IsAlive()) return; // a destruction call destroyed a parent
    // Must come before Bury, which clears m_parent and with it the way to the right list.
    std::erase(Siblings(), this);
    Bury();
}

void Object::EndComponents() {
    // Makes a nested Destroy or SetParent of this object fail or return early while its components
    // hear of the end.
    m_dying = true;
    VisitAll(m_components, [](Component& component) { component.End(); });
    VisitAll(m_children, [](Object& child) { child.EndComponents(); });
}

void Object::Bury() {
    for (Object* child : std::exchange(m_children, {})) child->Bury();
    for (auto& component : m_components) component->Die();
    Die();
    m_parent = nullptr;
    m_activeInTree = false;
    --TheScene().objectCount;
    // Until here only plain pointers in the tree led to the object; now the list owns it. Its
    // components stay with it and in the stepping list until FreeDestroyed.
    TheScene().destroyed.emplace_back(this);
}

void Object::DestroyChildren() {
    // Works on a copy of references, because destroying one child may destroy others, whose
    // references then test false.
    for (Ref<Object> child : std::vector<Ref<Object>>(m_children.begin(), m_children.end()))
        if (child) child->Destroy();
}

void Object::MoveTo(Vec3 position) {
    // Only the first move in a step notes the start. From x 0 to 2 and then to 5 in one step,
    // m_cameFrom stays 0, and a blend of 0.5 draws at 2.5.
    if (std::exchange(m_movedInStep, Time::StepCount()) != Time::StepCount()) m_cameFrom = m_position;
    m_position = position;
}

Vec3 Object::DrawnPosition(float blend) const {
    return m_movedInStep == Time::StepCount() ? Lerp(m_cameFrom, m_position, blend) : m_position;
}

void Object::SetActive(bool active) {
    m_active = active;
    RefreshActive();
}

void Object::RefreshActive() {
    const bool active = IsAlive() && m_active && (!m_parent || m_parent->m_activeInTree);
    // Without a change the branch below is left alone; this also makes a second visit by VisitAll
    // harmless.
    if (std::exchange(m_activeInTree, active) == active) return;
    VisitAll(m_components, [](Component& component) { component.TellActive(); });
    VisitAll(m_children, [](Object& child) { child.RefreshActive(); });
}

std::vector<Object*>& Object::Siblings() {
    return m_parent ? m_parent->m_children : TheScene().roots;
}

void Object::SetParent(Ref<Object> parent) {
    if (m_dying || !IsAlive()) ThrowDeadRef();
    for (const Object* above = ParentOrTop(parent); above; above = above->m_parent)
        if (above == this) throw std::runtime_error("\"" + Name + "\" cannot be put below itself");
    // The whole branch moves, so its height counts. The checks precede the first change, so a
    // throw leaves the tree as it was.
    CheckDepth(parent.Get(), HeightOf(*this));
    // Leaves the old list while m_parent still names it.
    std::erase(Siblings(), this);
    m_parent = parent.Get();
    Siblings().push_back(this);
    RefreshActive();
}

Object* Object::Child(std::string_view path) const {
    return FindAmong(m_children, path);
}

Component& Object::Attach(std::unique_ptr<Component> component) {
    if (!IsAlive()) ThrowDeadRef();
    if (m_components.size() >= MostComponentsForScripts && Untrusted::IsRunning())
        throw std::runtime_error("\"" + Name + "\" has too many components");
    component->m_owner = this;
    // Only stores the component; it joins the walks when Create is called.
    return *m_components.emplace_back(std::move(component));
}

const std::vector<Object*>& Scene::Roots() {
    return TheScene().roots;
}

Object* Scene::Find(std::string_view path) {
    return FindAmong(TheScene().roots, path);
}

// By index: the calls create components, which join the same walk.
template<class F> void Scene::ForEachActive(F call) {
    const auto& stepping = TheScene().stepping;
    for (size_t i = 0; i < stepping.size(); ++i) {
        Component& component = *stepping[i];
        // Entries that wait to be freed get no call: Bury makes their object inactive, and a
        // component removed alone fails the stage tests of the callers.
        if (component.m_owner->m_activeInTree) CallComponent(component, [&] { call(component); });
    }
}

void Scene::StartComponents() {
    ForEachActive([](Component& component) {
        if (component.m_stage != Component::Stage::Created) return;
        // Set before the call, so a start call that throws is not repeated.
        component.m_stage = Component::Stage::Started;
        component.Started();
    });
}

void Scene::StepComponents() {
    auto& scene = TheScene();
    if (std::exchange(scene.orderChanged, false))
        std::stable_partition(scene.stepping.begin(), scene.stepping.end(), [](auto* c) { return c->m_stepsFirst; });
    ForEachActive([](Component& component) {
        if (component.m_stage == Component::Stage::Started) component.Step();
    });
}

void Scene::LateStepComponents() {
    ForEachActive([](Component& component) {
        if (component.m_stage == Component::Stage::Started) component.LateStep();
    });
}

void Scene::FreeDestroyed() {
    auto& scene = TheScene();
    while (!scene.destroyed.empty()) { // destructors may destroy more
        // Has to come before the freeing, as it asks the components themselves whether they are
        // alive.
        std::erase_if(scene.stepping, [](const Component* component) { return !component->IsAlive(); });
        // The list is emptied before the destructors run, so what they destroy goes into a fresh
        // one for the next round.
        std::exchange(scene.destroyed, {}).clear();
    }
}

// Looks at the list anew each time, since a destruction call may add roots or take some away.
void Scene::DestroyAll() {
    while (!TheScene().roots.empty()) TheScene().roots.back()->Destroy();
}
