#pragma once
#include "engine/Geometry.h"
#include "engine/Ref.h"

#include <memory>
#include <string>
#include <string_view>
#include <vector>

class Object;

// A piece of behaviour on an object. An exception in one of its calls is logged and ends only that call.
class Component : public Mortal {
public:
    Object& Owner() const { return *m_owner; }

    // Runs the creation call of a component that came by Object::Attach; later calls do nothing.
    void Create();
    // Takes the component off its object.
    void Remove();

protected:
    virtual void Created() {}           // inside AddComponent
    virtual void Started() {}           // once it is active, before it first steps or is drawn
    virtual void Step() {}              // each frame while active, in order of creation
    virtual void LateStep() {}          // after all Steps, jobs and tweens
    virtual void ActiveChanged(bool) {} // its object was shown or hidden, itself or through a parent
    virtual void Destroyed() {}         // inside the destroy call, while Refs still answer

    // Puts this component's calls before those of all others, from the next frame on.
    void StepFirst() { m_stepsFirst = true; }

private:
    friend class Object;
    friend class Scene;
    enum class Stage { Attached, Created, Started, Ended };

    bool HearsCalls() const { return m_stage == Stage::Created || m_stage == Stage::Started; }
    void TellActive();
    void End();

    Object* m_owner = nullptr;
    Stage m_stage = Stage::Attached;
    bool m_stepsFirst = false;
    bool m_knownActive = true; // what it was last told
};

// A named node of the scene's tree. Its place, rotation and scale count from its parent.
class Object final : public Mortal {
public:
    // Without a parent it stands at the top level; a parent that has died throws. It takes its parent's layer.
    static Object& Create(std::string name, Ref<Object> parent = {});
    // Takes children, components and all that they own along. The memory goes at the end of the frame.
    void Destroy();

    std::string Name;
    Vec3 Rotation; // degrees about each axis
    Vec3 Scale{1, 1, 1};
    int Layer = 0;

    Vec3 Position() const { return m_position; }
    // Stands there at once.
    void SetPosition(Vec3 position) { m_position = m_cameFrom = position; }
    // For movers: frames drawn before the next step show it on its way there.
    void MoveTo(Vec3 position);
    // blend: how much of the time until the next step has passed, 0 to 1.
    Vec3 DrawnPosition(float blend) const;

    bool Active() const { return m_active; }
    void SetActive(bool active);
    bool ActiveInTree() const { return m_activeInTree; }

    Object* Parent() const { return m_parent; }
    // Becomes the last child, keeping its own place, rotation and scale. Throws for a parent that has died or lies
    // below itself, and once its own destruction has begun.
    void SetParent(Ref<Object> parent);
    // Changes when children come or go: walk a copy, or by index, to do that on the way.
    const std::vector<Object*>& Children() const { return m_children; }
    void DestroyChildren();
    // By a path of names, "Button/Label"; hidden ones too.
    Object* Child(std::string_view path) const;

    template<class T, class... Args> T& AddComponent(Args&&... args) {
        auto& component = static_cast<T&>(Attach(std::make_unique<T>(std::forward<Args>(args)...)));
        component.Create();
        return component;
    }
    // Without the creation call, so that a template can fill the component's fields first.
    Component& Attach(std::unique_ptr<Component> component);

    template<class T> T* Get() const {
        for (const auto& component : m_components)
            if (auto* found = dynamic_cast<T*>(component.get())) return found;
        return nullptr;
    }
    template<class T> T& GetOrAdd() {
        T* found = Get<T>();
        return found ? *found : AddComponent<T>();
    }
    // On this object or the nearest one above that has it.
    template<class T> T* GetAbove() const {
        for (const Object* object = this; object; object = object->m_parent)
            if (T* found = object->Get<T>()) return found;
        return nullptr;
    }
    const std::vector<std::unique_ptr<Component>>& Components() const { return m_components; }

private:
    friend class Component;
    friend class Scene;

    explicit Object(std::string name) : Name(std::move(name)) {}
    std::vector<Object*>& Siblings();
    void RefreshActive();
    void EndComponents();
    void Bury();

    Object* m_parent = nullptr;
    std::vector<Object*> m_children; // owned; Bury hands them to the scene
    std::vector<std::unique_ptr<Component>> m_components;
    Vec3 m_position, m_cameFrom;
    long m_movedInStep = -1;
    bool m_active = true, m_activeInTree = true, m_dying = false;
};

// All objects that there are.
class Scene {
public:
    static const std::vector<Object*>& Roots();
    // By a path of names from the top level, "UI Root/Pool".
    static Object* Find(std::string_view path);

    // For the frame.
    static void StartComponents();
    static void StepComponents();
    static void LateStepComponents();
    static void FreeDestroyed();
    static void DestroyAll();

private:
    template<class F> static void ForEachActive(F call);
};
