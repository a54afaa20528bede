#include "engine/Files.h"

#include <algorithm>
#include <cerrno>
#include <fcntl.h>
#include <filesystem>
#include <fstream>
#include <system_error>
#include <unistd.h>

namespace fs = std::filesystem;

namespace {

[[noreturn]] void Fail(const std::string& path) {
    throw std::system_error(errno, std::generic_category(), path);
}

template<class Walker> std::vector<std::string> List(const std::string& folder, fs::file_type type) {
    std::vector<std::string> names;
    std::error_code error, ignored;
    for (Walker walk(folder, fs::directory_options::skip_permission_denied, error); !error && walk != Walker();
         walk.increment(error))
        if (walk->status(ignored).type() == type) names.push_back(walk->path().lexically_relative(folder));
    std::sort(names.begin(), names.end());
    return names;
}

} // namespace

bool Files::Exists(const std::string& path) {
    std::error_code ignored;
    return fs::is_regular_file(path, ignored);
}

bool Files::IsFolder(const std::string& path) {
    std::error_code ignored;
    return fs::is_directory(path, ignored);
}

std::optional<Bytes> Files::Read(const std::string& path) {
    if (!Exists(path)) return std::nullopt;
    std::ifstream file(path, std::ios::binary | std::ios::ate);
    if (!file) Fail(path);
    Bytes bytes(std::max<std::streamoff>(file.tellg(), 0), '\0');
    if (!file.seekg(0).read(bytes.data(), bytes.size())) Fail(path);
    return bytes;
}

void Files::Replace(const std::string& path, std::string_view bytes) {
    Replacement file(path);
    file.Write(bytes);
    file.Commit();
}

std::vector<std::string> Files::ListFiles(const std::string& folder) {
    return List<fs::directory_iterator>(folder, fs::file_type::regular);
}

std::vector<std::string> Files::ListFolders(const std::string& folder) {
    return List<fs::directory_iterator>(folder, fs::file_type::directory);
}

std::vector<std::string> Files::ListTree(const std::string& folder) {
    return List<fs::recursive_directory_iterator>(folder, fs::file_type::regular);
}

std::string Files::Join(std::string_view folder, std::string_view name) {
    while (folder.ends_with('/')) folder.remove_suffix(1);
    while (name.starts_with('/')) name.remove_prefix(1);
    return std::string(folder) + '/' + std::string(name);
}

bool Files::StaysInside(std::string_view relativePath) {
    if (relativePath.empty() || relativePath.find('\0') != relativePath.npos) return false;
    std::string slashed(relativePath);
    std::replace(slashed.begin(), slashed.end(), '\\', '/');
    const fs::path path(slashed);
    return path.is_relative() && std::find(path.begin(), path.end(), "..") == path.end();
}

std::string Files::ProgramFolder() {
    return fs::read_symlink("/proc/self/exe").parent_path();
}

Files::Replacement::Replacement(std::string path) : m_path(std::move(path)), m_sidePath(m_path + ".bk") {
    fs::create_directories(fs::absolute(m_path).parent_path());
    m_file = open(m_sidePath.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, 0666);
    if (m_file < 0) Fail(m_path);
}

Files::Replacement::~Replacement() {
    if (m_file < 0) return;
    close(m_file);
    unlink(m_sidePath.c_str());
}

void Files::Replacement::Write(std::string_view bytes) {
    while (!bytes.empty()) {
        const ssize_t written = write(m_file, bytes.data(), bytes.size());
        if (written < 0 && errno != EINTR) Fail(m_path);
        if (written > 0) bytes.remove_prefix(written);
    }
}

void Files::Replacement::Commit() {
    if (fdatasync(m_file) != 0 || rename(m_sidePath.c_str(), m_path.c_str()) != 0) Fail(m_path);
    close(m_file);
    m_file = -1;
}
