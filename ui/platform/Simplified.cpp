/*
 * Turns traditional characters into simplified ones with OpenCC, which is looked up at run time
 * instead of linked, so the game starts without it. The first call builds one converter that later
 * calls share.
 */
#include "ui/platform/PlatformManager.h"

#include <dlfcn.h>
#include <memory>
#include <opencc/opencc.h>
#include <stdexcept>

namespace {

// Loaded when it is first needed: most players never import a table.
class OpenCC {
public:
    OpenCC() {
        // OpenCC reports a failed open with -1, not with null.
        if (m_converter == reinterpret_cast<opencc_t>(-1))
            throw std::runtime_error("找不到 OpenCC 的字典，请重新安装 OpenCC");
    }
    OpenCC(const OpenCC&) = delete;
    ~OpenCC() { close(m_converter); }

    std::string Convert(const std::string& text) const {
        // OpenCC allocates the result, so its own function must free it.
        const std::unique_ptr<char, void (*)(char*)> converted(convert_utf8(m_converter, text.data(), text.size()),
                                                               convert_utf8_free);
        if (!converted) throw std::runtime_error("无法转换为简体字");
        return converted.get();
    }

private:
    void* Find(const char* name) const {
        void* function = m_library ? dlsym(m_library, name) : nullptr;
        if (!function) throw std::runtime_error("转换繁体字需要 OpenCC，请先安装它");
        return function;
    }

    // Members are initialized in the order they are declared: library, functions, converter. Each
    // needs those before it, so keep the order.
    void* m_library = dlopen("libopencc.so.1.1", RTLD_LAZY);
#define FUNCTION(name) decltype(&opencc_##name) name = reinterpret_cast<decltype(name)>(Find("opencc_" #name));
    FUNCTION(open)
    FUNCTION(close)
    FUNCTION(convert_utf8)
    FUNCTION(convert_utf8_free)
    opencc_t m_converter = open(OPENCC_DEFAULT_CONFIG_TRAD_TO_SIMP);
};

} // namespace

std::string PlatformManager::ToSimplified(const std::string& text) {
    // When the constructor throws, the next call tries again.
    static const OpenCC converter;
    return converter.Convert(text);
}
