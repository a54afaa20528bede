#include "editors/import/Importer.h"

#include "core/FileTools.h"
#include "core/pack/Dm02ToModHandler.h"
#include "core/pack/Encryption.h"
#include "editors/import/ShpHandler.h"
#include "editors/mod/ModEditorHelper.h"
#include "engine/Strings.h"
#include "ui/toolkit/MessageBox.h"
#include "ui/toolkit/ProgressScope.h"

#include <chrono>

namespace {

constexpr size_t FilesBetweenSaves = 5001;      // bounds the bodies that wait in memory
constexpr std::chrono::milliseconds Slice{250}; // of work, after which the progress shows and a stop holds

// Goes through a folder's files, a slice at a time. Touches nothing of the main thread.
struct FolderReader {
    std::string srcDir, destDir;
    bool isCompressed;
    std::vector<std::string> files = Files::ListTree(srcDir);
    size_t next = 0, failures = 0;
    std::vector<std::pair<std::string, Bytes>> bodies;

    void ReadSlice(size_t end) {
        const auto deadline = std::chrono::steady_clock::now() + Slice;
        do {
            const std::string& name = files[next++];
            failures += !Guarded(Files::Join(srcDir, name), [&] { Read(name); });
        } while (next < end && std::chrono::steady_clock::now() < deadline);
    }

    void Read(const std::string& name) {
        const std::string path = Files::Join(srcDir, name), extension = Utility::UpperExtension(name);
        const std::string fileName = name.substr(name.rfind('/') + 1);
        const bool isAtTop = fileName == name;
        const std::string key = (isAtTop ? "/" : "") + name.substr(0, name.size() - extension.size());

        if (extension == ".SHP" || extension == ".PNG" || extension == ".JPG")
            bodies.emplace_back(key, ShpHandler::Convert(path, isCompressed));
        else if ((extension == ".XML" || extension == ".TXT") && !isAtTop && !ToUpper(name).ends_with(".INFO.TXT"))
            bodies.emplace_back(key, Encryption::Encrypt(Files::Read(path).value()));
        else if (extension == ".ASSETBUNDLE")
            bodies.emplace_back(key, Files::Read(path).value());
        else if (extension == ".MP3")
            Utility::CopyFile(path, Files::Join(destDir, "Music/" + fileName));
        else if (extension == ".WAV")
            Utility::CopyFile(path, Files::Join(destDir, "Sound/" + fileName));
        else if (extension == ".LUA")
            Utility::CopyFile(path, Files::Join(destDir, name));
        else if (extension == ".INI" && isAtTop)
            throw std::runtime_error("暂不支持导入 INI 表格");
    }
};

Job StageNextFiles(FolderReader& reader) {
    const size_t end = std::min(reader.next + FilesBetweenSaves, reader.files.size());
    while (reader.next < end) {
        ProgressControl::ShowProgress(static_cast<float>(reader.next) / reader.files.size(), reader.files[reader.next]);
        co_await InWorker([&] { reader.ReadSlice(end); });
        Dm02ToModHandler::Change([&](Pack& pack) {
            for (auto& [key, body] : reader.bodies) pack.Put(key, std::move(body));
        });
        reader.bodies.clear();
    }
}

} // namespace

Job Dm02ToModHandler::Import(std::string srcDir, std::string destDir, bool isCompressed, Callback onFinish) {
    if (!Files::IsFolder(srcDir)) co_return MessageBox::Show("找不到文件夹: " + srcDir);
    const ProgressScope progress("");
    FolderReader reader{srcDir, destDir, isCompressed};
    do {
        co_await StageNextFiles(reader);
        bool saved = false;
        co_await ModEditorHelper::SaveToPak(destDir, saved);
        if (!saved) co_return;
    } while (reader.next < reader.files.size());

    onFinish();
    if (reader.failures) MessageBox::Show(std::to_string(reader.failures) + " 个文件未能导入, 详见错误日志。");
}
