#pragma once
#include <memory>

// Drops every single instance, the youngest first: at the end of the program and between tests.
void ResetSingletons();
void RememberSingleton(void (*reset)());

// One instance, made on first use. Belongs to the main thread.
//   class UIManager : public Singleton<UIManager> { ... };   UIManager::Instance().ShowView(path);
template<class T> class Singleton {
public:
    static T& Instance() {
        if (!s_instance) {
            s_instance = std::make_unique<T>();
            RememberSingleton(Reset);
        }
        return *s_instance;
    }
    // The next use makes a new one.
    static void Reset() { s_instance.reset(); }

private:
    static inline std::unique_ptr<T> s_instance;
};
