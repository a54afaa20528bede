/*
 * Lends out objects made by a function of the caller and takes them back for reuse. Each entry
 * joins a reference to a flag for being in use. Objects may be destroyed elsewhere, which empties
 * their references, so lending and returning both drop such entries before they look at the list.
 */
#include "core/ObjectPool.h"

#include "core/Random.h"
#include "engine/Log.h"

#include <algorithm>
#include <utility>

void ObjectPool::Initialize(int min, int max, Creator create) {
    DestroyAll();
    m_minObjCount = min;
    m_maxObjCount = max;
    m_createObjectFunc = std::move(create);
    // Stops at the first object that cannot be made, so the pool may start below its minimum.
    for (int made = 0; made < min && CreateOneObject();) ++made;
}

void ObjectPool::DestroyAll() {
    // The list is emptied before any object is destroyed; the loop runs over the old entries.
    for (const Entry& entry : std::exchange(m_entries, {}))
        if (entry.object) entry.object->Destroy();
}

Ref<Object> ObjectPool::GetObject() {
    ForgetDestroyed();
    if (m_entries.empty()) {
        Log::Error("The pool is null;");
        return {};
    }
    if (CurrentUsedCount() == PoolObjectCount() && PoolObjectCount() < m_maxObjCount) CreateOneObject();
    // Gathered only after the pool has grown, since push_back may move the entries that these
    // pointers refer to.
    std::vector<Entry*> free;
    for (Entry& entry : m_entries)
        if (!entry.isUsed) free.push_back(&entry);
    // At the maximum with none free, an object in use is handed out again and then has two
    // holders.
    Entry& entry = free.empty() ? Random::Looks().Pick(m_entries) : *Random::Looks().Pick(free);
    entry.isUsed = true;
    entry.object->SetActive(true);
    return entry.object;
}

void ObjectPool::GiveBackObject(Ref<Object> go) {
    ForgetDestroyed();
    const auto entry = std::ranges::find(m_entries, go, &Entry::object);
    // Empty references were dropped above, so a null `go` ends here too.
    if (entry == m_entries.end()) return Log::Error(go ? "The object is not in the list" : "The object is null");
    entry->isUsed = false;
    // The returned object is still counted: with a minimum of 2, the third is destroyed and the
    // second only switched off. A destroyed one keeps its entry until the next clearing, but the
    // counts pass over it.
    if (PoolObjectCount() > m_minObjCount)
        go->Destroy();
    else
        go->SetActive(false);
}

int ObjectPool::PoolObjectCount() const {
    return std::ranges::count_if(m_entries, [](const Entry& entry) { return bool(entry.object); });
}

int ObjectPool::CurrentUsedCount() const {
    return std::ranges::count_if(m_entries, [](const Entry& entry) { return entry.object && entry.isUsed; });
}

bool ObjectPool::CreateOneObject() {
    if (!m_createObjectFunc) {
        Log::Error("The m_createObjectFunc is null");
        return false;
    }
    const Ref<Object> object = m_createObjectFunc();
    if (!object) return false;
    // Stays inactive until GetObject hands it out.
    object->SetActive(false);
    m_entries.push_back({object});
    return true;
}

// An object that is handed out goes with the screen that holds it.
void ObjectPool::ForgetDestroyed() {
    std::erase_if(m_entries, [](const Entry& entry) { return !entry.object; });
}
