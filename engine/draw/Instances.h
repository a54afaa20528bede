#pragma once
#include <vector>

// A base that lists all components of class T in the order of their creation, so that nobody walks the tree for them.
template<class T> class Instances {
public:
    // For those on active objects. The call must not create or free any.
    template<class F> static void ForEachActive(F call) {
        for (Instances* instance : All()) {
            T& component = static_cast<T&>(*instance);
            if (component.IsAlive() && component.Owner().ActiveInTree()) call(component);
        }
    }

protected:
    Instances() { All().push_back(this); }
    Instances(const Instances&) = delete;
    ~Instances() { std::erase(All(), this); }

private:
    static std::vector<Instances*>& All() {
        static auto* all = new std::vector<Instances*>; // never freed: statics may hold objects
        return *all;
    }
};
