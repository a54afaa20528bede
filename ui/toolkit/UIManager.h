#pragma once
#include "core/OrderedMap.h"
#include "core/Singleton.h"
#include "engine/Describe.h"
#include "engine/Object.h"

// The open views by the path of their template: at most one of each. Classes reach theirs through View<T>.
// A view that was destroyed in another way counts as absent.
class UIManager : public Singleton<UIManager> {
public:
    OrderedMap<std::string, Ref<Object>> m_dicUIView;

    // "UI Root", made when there is none.
    Ref<Object> UIRoot() const;

    // A view that is there is made active and otherwise left as it is. None, and an error, when the template fails.
    Ref<Object> ShowView(const std::string& name);
    void HideView(const std::string& name);
    void DestroyView(const std::string& name);
    void DestroyViewObject(Ref<Object> view);
    void DestroyAllView();
    // Hidden ones too; never loads.
    Ref<Object> GetView(const std::string& name) const;

    // A copy that the manager does not keep: there may be many, and DestroyAllView spares them.
    static Ref<Object> LoadFreeView(const std::string& name);
};
DESCRIBE(UIManager, Instance, m_dicUIView, ShowView, HideView, DestroyView, DestroyAllView, GetView)
COMPUTED(UIManager, UIRoot)
