#pragma once
#include "engine/Object.h"

#include <functional>

// Ready-made objects, active exactly while they are handed out. It grows to its maximum and shrinks back to its
// minimum.
class ObjectPool {
public:
    using Creator = std::function<Ref<Object>()>;

    void Initialize(int min, int max, Creator create);
    void DestroyAll();

    // Any free one, else a new one, else any that is in use. None from a pool without a minimum.
    Ref<Object> GetObject();
    // A surplus one is destroyed.
    void GiveBackObject(Ref<Object> go);

    int PoolObjectCount() const;
    int CurrentUsedCount() const;

private:
    struct Entry {
        Ref<Object> object;
        bool isUsed = false;
    };

    bool CreateOneObject();
    void ForgetDestroyed();

    int m_minObjCount = 0, m_maxObjCount = 0;
    std::vector<Entry> m_entries;
    Creator m_createObjectFunc;
};
