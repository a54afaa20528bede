#pragma once
#include "engine/view/Elements.h"
#include "engine/view/Template.h"
#include "ui/toolkit/Closing.h"
#include "ui/toolkit/InputManager.h"
#include "ui/toolkit/KeyController.h"
#include "ui/toolkit/UIManager.h"

// The base of a class that lives on some element of a view, such as a list's row.
// A `call` is a method of T or a lambda; it may leave out its arguments, and ends with the component.
template<class T> class ViewPart : public Component {
protected:
    template<class F> void BindClick(Ref<Object> button, F call) {
        InputManager::Instance().AddOnClickEvent(button, {Self(), call});
    }
    template<class F> void BindToggle(Ref<Object> toggle, F call) {
        InputManager::Instance().AddOnToggleEvent(toggle, {Self(), call});
    }
    // The back key, while this is shown and nothing that takes it lies above.
    template<class F> void BindBack(F call) { InputManager::Instance().PushOnEscapeEvent({Self(), call}, Owner()); }
    // A key while this is within reach; see KeyController. To tap a button with a key, put a parts/KeyCap into it.
    template<class F> void BindKey(KeyToHear key, F call) {
        KeyController::Instance().AddKeyDownListener(Owner(), key, {Self(), call});
    }
    // The stick and the keys for directions, which then move no ring: call(right, up) in each step, -1 to 1.
    template<class F> void BindStick(F call) { KeyController::Instance().AddJoystickListener(Owner(), {Self(), call}); }
    // A button and the back key alike.
    template<class F> void BindClose(Ref<Object> button, F call) {
        BindClick(button, call);
        BindBack(call);
    }

private:
    T* Self() { return static_cast<T*>(this); }
};

// The base of a class that lives on the root of a view and names its template:
//
//   class ShopPanel : public View<ShopPanel> {
//   public:
//       static constexpr const char* PrefabPath = "Prefabs/UI/Shop";
//       static void Show(std::string city) { View::Show()->Init(std::move(city)); } // only if it has arguments
//       Ref<Object> m_buttonClose;
//   private:
//       void Created() override { BindClose(m_buttonClose, [] { DestroyView(); }); }
//   };
//   ELEMENTS(ShopPanel, m_buttonClose)
//
// While `Created` runs, the view is not yet known by its path.
template<class T> class View : public ViewPart<T> {
public:
    // Opens the view, or shows the open one again. None when its template is broken, which is logged.
    static Ref<T> Show() { return On(UIManager::Instance().ShowView(T::PrefabPath)); }
    // Has its pictures decoded in a worker, so that it opens at once later.
    static void Prefetch() { Template::Prefetch(T::PrefabPath); }
    static void HideView() { UIManager::Instance().HideView(T::PrefabPath); }
    static void DestroyView() { UIManager::Instance().DestroyView(T::PrefabPath); }
    // The same for a panel that the player closes: it is gone at once, and its picture fades.
    static void FadeView() {
        const Ref<T> view = Instance();
        UIManager::Instance().m_dicUIView.Remove(T::PrefabPath);
        if (view) Closing::LeavePicture(*view);
    }
    // Of the open view, hidden or not; else none.
    static Ref<T> Instance() {
        static const std::string path = T::PrefabPath; // or each frame that asks would allocate
        return On(UIManager::Instance().GetView(path));
    }

protected:
    // For a panel that slides out: ignores all input from now on, is destroyed after that time, and then calls.
    void CloseAfter(float seconds, Callback then = {}) { Closing::Begin(this->Owner(), seconds, std::move(then)); }

private:
    static Ref<T> On(Ref<Object> view) { return view ? view->Get<T>() : nullptr; }
};
