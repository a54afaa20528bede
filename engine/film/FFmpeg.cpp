/*
 * Loads FFmpeg's shared libraries when Get is first called and fills a table of function pointers
 * by name, which then serves every later call.
 */
#include "engine/film/FFmpeg.h"

#include <dlfcn.h>
#include <stdexcept>
#include <string>

namespace {

void* Load(const char* library) {
    if (void* loaded = dlopen(library, RTLD_LAZY)) return loaded;
    throw std::runtime_error(std::string("需要安装 FFmpeg：") + dlerror());
}

} // namespace

const FFmpeg& FFmpeg::Get() {
    // If a library or function is missing, the constructor throws and the static stays unset, so
    // the next call tries again.
    static const FFmpeg functions;
    return functions;
}

void* FFmpeg::Find(const char* name) {
    // In the versions whose structures were compiled in. The first brings libavcodec and libavutil along.
    static void* const libraries[] = {Load("libavformat.so." AV_STRINGIFY(LIBAVFORMAT_VERSION_MAJOR)),
                                      Load("libswresample.so." AV_STRINGIFY(LIBSWRESAMPLE_VERSION_MAJOR)),
                                      Load("libswscale.so." AV_STRINGIFY(LIBSWSCALE_VERSION_MAJOR))};
    for (void* library : libraries)
        if (void* function = dlsym(library, name)) return function;
    throw std::runtime_error(std::string("FFmpeg 缺少 ") + name);
}
