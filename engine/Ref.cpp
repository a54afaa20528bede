#include "engine/Ref.h"

#include <stdexcept>
#include <vector>

namespace {

// An id is the slot's index in its lower half and the count of the slot's uses in its upper half.
constexpr LifeId OneUse = LifeId{1} << 32;

struct Slot {
    LifeId id;
    Mortal* tenant;
};

struct Slots {
    std::vector<Slot> all;
    std::vector<std::uint32_t> free;
};

// Never freed: statics may be Mortals.
Slots& TheSlots() {
    static auto* slots = new Slots;
    return *slots;
}

std::uint32_t IndexOf(LifeId id) {
    return static_cast<std::uint32_t>(id);
}

} // namespace

Mortal::Mortal() {
    auto& [all, free] = TheSlots();
    if (free.empty()) {
        free.push_back(all.size());
        all.push_back({all.size(), nullptr});
    }
    Slot& slot = all[free.back()];
    free.pop_back();
    slot.tenant = this;
    m_id = slot.id += OneUse;
}

Mortal::~Mortal() {
    Die();
}

Mortal* Mortal::Find(LifeId id) {
    const auto& all = TheSlots().all;
    return IndexOf(id) < all.size() && all[IndexOf(id)].id == id ? all[IndexOf(id)].tenant : nullptr;
}

void Mortal::Die() {
    if (!IsAlive()) return;
    TheSlots().all[IndexOf(m_id)].tenant = nullptr;
    TheSlots().free.push_back(IndexOf(m_id));
}

void ThrowDeadRef() {
    throw std::runtime_error("an object was used that does not exist, or no longer");
}
