/*
 * Keeps two global sources, the built-in one and an overlay, behind one mutex, and implements a
 * source held in memory. Lookups hand out shared pointers, so a reader can finish with a source
 * that has been replaced meanwhile.
 */
#include "engine/Resources.h"

#include "engine/Strings.h"

#include <atomic>
#include <mutex>

namespace {

std::mutex g_mutex;
// Atomic, so that Generation can read it without taking the lock.
std::atomic<int> g_generation;
std::shared_ptr<const Resources> g_builtIn = std::make_shared<MemoryResources>(), g_overlay;

// Works only because Add and AddPicture store their keys in upper case: "Click" and "click" both
// look for "CLICK".
template<class T> std::optional<T> Look(const std::map<std::string, T>& entries, std::string_view name) {
    auto found = entries.find(ToUpper(name));
    if (found == entries.end()) return std::nullopt;
    return found->second;
}

} // namespace

std::shared_ptr<const Resources> Resources::BuiltIn() {
    std::lock_guard lock(g_mutex);
    return g_builtIn;
}

void Resources::SetBuiltIn(std::shared_ptr<const Resources> resources) {
    std::lock_guard lock(g_mutex);
    // An empty source stands in for null, so BuiltIn and For always have something to return.
    g_builtIn = resources ? std::move(resources) : std::make_shared<MemoryResources>();
    ++g_generation;
}

void Resources::SetOverlay(std::shared_ptr<const Resources> resources) {
    std::lock_guard lock(g_mutex);
    g_overlay = std::move(resources);
    ++g_generation;
}

int Resources::Generation() {
    return g_generation;
}

std::shared_ptr<const Resources> Resources::For(std::string_view name) {
    std::lock_guard lock(g_mutex);
    // Has runs while the mutex is held, and std::mutex is not recursive: an overlay's Has must not
    // call the static functions that lock it.
    return g_overlay && g_overlay->Has(name) ? g_overlay : g_builtIn;
}

void MemoryResources::Add(std::string_view name, Bytes contents) {
    m_contents[ToUpper(name)] = std::move(contents);
}

void MemoryResources::AddPicture(std::string_view name, Vec2 size, Bytes png, Vec2 anchor) {
    // The function owns the PNG and returns a copy on each call, so an entry stays usable after
    // this object is gone.
    m_pictures[ToUpper(name)] = {size, anchor, [png = std::move(png)] { return png; }};
}

bool MemoryResources::Has(std::string_view name) const {
    return m_contents.contains(ToUpper(name)) || m_pictures.contains(ToUpper(name));
}

std::optional<Bytes> MemoryResources::ReadBytes(std::string_view name) const {
    return Look(m_contents, name);
}

std::optional<PictureEntry> MemoryResources::FindPicture(std::string_view name) const {
    return Look(m_pictures, name);
}
