#pragma once
#include "core/Folders.h"
#include "core/Random.h"
#include "core/pack/ByteReader.h"
#include "core/pack/PackWriter.h"

#include <csignal>
#include <sys/resource.h>

// A path in the test's own folder.
inline std::string Scratch(const std::string& name) {
    return Folders::Storage() + name;
}

// A pack whose one text, "Config/Text", is this.
inline std::string WritePack(const std::string& path, const std::string& text, int version = 1) {
    PackWriter writer;
    writer.AddText("Config/Text", text);
    writer.Save(path, version);
    return path;
}

// Lines from the top, each as its 16-bit values without the end mark.
inline Bytes ShpFile(int width, int anchorX, int anchorY, const std::vector<std::vector<int>>& lines) {
    ByteWriter head, data;
    head.WriteBytes(Bytes(20, '\0'));
    for (int number : {width, static_cast<int>(lines.size()), anchorX, anchorY}) head.WriteInt32(number);
    for (const auto& line : lines) {
        head.WriteCount(36 + 4 * lines.size() + data.Written().size());
        for (int value : line) data.Write<std::uint16_t>(value);
        data.Write<std::uint16_t>(0xFFFF);
    }
    return head.Take() + data.Take();
}

// Cut, or with a few bytes changed, or with a number that readers tend to trip over.
inline Bytes Mutilated(Bytes bytes, Random& random) {
    const auto place = [&] { return random.Range(0, bytes.size()); };
    const int kind = random.Range(0, 4);
    if (kind == 0) return bytes.substr(0, place());
    if (kind == 1) {
        const std::vector<std::int32_t> numbers = {0, -1, 1, INT32_MAX, INT32_MIN, 0x7FFF, 0x10000};
        return bytes.replace(place(), 4, reinterpret_cast<const char*>(&random.Pick(numbers)), 4);
    }
    for (int left = random.Range(1, 4); left > 0; --left) bytes[place()] = random.Range(0, 256);
    return bytes;
}

// While it lives, no file can grow beyond that.
class FullDisk {
public:
    explicit FullDisk(rlim_t bytes) : m_handler(std::signal(SIGXFSZ, SIG_IGN)) {
        getrlimit(RLIMIT_FSIZE, &m_before);
        const rlimit limit{bytes, m_before.rlim_max};
        setrlimit(RLIMIT_FSIZE, &limit);
    }
    ~FullDisk() {
        setrlimit(RLIMIT_FSIZE, &m_before);
        std::signal(SIGXFSZ, m_handler);
    }

private:
    rlimit m_before;
    void (*m_handler)(int);
};
