/*
 * Brings pictures into the MOD's pack and reads, lists and stores those that are there. An import
 * of a directory asks first about pictures it would replace; then, like that of a single file, it
 * goes through FitAndImport, which measures the pictures in a worker and may ask whether to shrink
 * them, and ends in ImportPictures. Listings join the MOD's pack with the built-in one. Pictures
 * go by pack keys such as "SHAPE/FACE/..." in upper case, so names from outside are brought into
 * that form before they are compared.
 */
#include "editors/mod/ModPictures.h"

#include "core/FileTools.h"
#include "core/Folders.h"
#include "core/TimerManager.h"
#include "core/pack/AssetArchive.h"
#include "core/pack/ByteReader.h"
#include "core/pack/Dm02ToModHandler.h"
#include "core/pack/ModPicture.h"
#include "editors/import/Importer.h"
#include "editors/mod/ModEditorHelper.h"
#include "editors/mod/dialogs/PictureSelectPanel.h"
#include "editors/mod/rules/PackEntries.h"
#include "editors/mod/tables/FlagSigns.h"
#include "engine/draw/Bitmap.h"
#include "ui/toolkit/BrowserControl.h"
#include "ui/toolkit/MessageBox.h"
#include "world/events/HistoricalEventsManager.h"

#include <fmt/format.h>

namespace {

using Pictures = std::vector<ImportFile>;

// Takes its arguments by value, because a coroutine can outlive the call that started it. A
// complete failure is reported even if tellsSuccess is false; that flag silences only the report
// of a saved import. onImported runs before the message appears.
Job ImportPictures(Pictures pictures, bool tellsSuccess, Callback onImported) {
    ImportReport report;
    co_await Dm02ToModHandler::Import(std::move(pictures), Folders::Mod(), true, report);
    if (report.isSaved) onImported();
    if (report.HaveAllFailed() || (report.isSaved && tellsSuccess)) MessageBox::Show(report.Text());
}

bool IsFlag(const std::string& key) {
    return Pack::FolderOf(key) == "SHAPE/MAP/FLAGS";
}

// The map shows a city's mark and flag in their own size. None for other pictures.
Vec2 MostUnitsOnMap(const std::string& key) {
    if (IsFlag(key)) return FlagSize;
    const bool isGround = Utility::FileNameOf(key).starts_with("CHINAMAP");
    return Pack::FolderOf(key) == "SHAPE/MAP" && !isGround ? Vec2{50, 40} : Vec2{};
}

// Gives one that would cover the cities around it a size that fits. Of a damaged one the import tells.
bool Fit(ImportFile& picture) try {
    const Vec2 most = MostUnitsOnMap(picture.target);
    // A zero Vec2 means "no limit" from MostUnitsOnMap and "no size chosen" in the picture. A size
    // that the caller has set is therefore left alone.
    if (most == Vec2{} || picture.size != Vec2{}) return false;
    const Bitmap pixels = Bitmap::Decode(Files::Read(picture.path).value_or(""));
    // The smaller ratio keeps the proportions. With a limit of 50 by 40, a mark of 200 by 80
    // pixels gives 0.25 and 0.5, so the share is 0.25 and the size becomes 50 by 20. A share of 1
    // or more leaves the size unset.
    const float share = std::min(most.x / pixels.width, most.y / pixels.height);
    if (share < 1) picture.size = Vec2(pixels.width, pixels.height) * share;
    if (IsFlag(picture.target)) picture.foot = FootOfPole;
    return share < 1;
} catch (const std::exception&) {
    return false;
}

Job FitAndImport(Pictures pictures, bool tellsSuccess, Callback onImported) {
    Pictures fitted = pictures;
    Names large;
    // Decoding many pictures is slow, so it happens in a worker. The references stay valid because
    // this coroutine waits, with its locals, until the work is done.
    co_await InWorker([&] {
        for (ImportFile& picture : fitted)
            if (Fit(picture)) large.push_back(Utility::FileNameOf(picture.target));
    });
    // Copies what it needs, since the buttons of the message below call it after this coroutine
    // has ended.
    const auto bringIn = [=](const Pictures& chosen) {
        StartJob(TimerManager::Instance(), ImportPictures(chosen, tellsSuccess, onImported));
    };
    if (large.empty()) co_return bringIn(pictures);
    MessageBox::Show(
        "「" + Join(large, "」「") + "」太大，会在地图上盖住别的城。\n缩小到合适的大小吗？", [=] { bringIn(fitted); },
        [=] { bringIn(pictures); }, {"缩小", "原样导入"});
}

Names KeysOf(const Pictures& pictures) {
    Names keys;
    for (const ImportFile& picture : pictures) keys.push_back(picture.target);
    return keys;
}

void OnImportDir(const std::string& srcDir, const std::string& folder, Callback onFinish) {
    Pictures pictures;
    for (const std::string& name : Files::ListFiles(srcDir))
        if (auto file = Dm02ToModHandler::PlanImport(srcDir, name); file && file->kind == ImportFile::Kind::Picture)
            pictures.push_back({file->kind, file->path, folder + file->target});
    if (pictures.empty()) return MessageBox::Show("这个目录中没有 PNG、JPG 或 SHP 图片。");
    const std::string question = ModEditorHelper::AboutReplaced(KeysOf(pictures));
    // The question about size comes later, inside FitAndImport, so it is put only once replacing
    // has been settled.
    const auto bringIn = [=] { StartJob(TimerManager::Instance(), FitAndImport(pictures, true, onFinish)); };
    question.empty() ? bringIn() : MessageBox::Warn(question, bringIn, {"替换", ""});
}

// The MOD's own first.
OrderedMap<std::string, Names> AllKeysByFolder() {
    const auto own = Dm02ToModHandler::OpenPack(), builtIn = Pack::BuiltIn();
    auto folders = own ? KeysByFolder(*own) : OrderedMap<std::string, Names>();
    // A built-in key that the MOD also has is skipped, so no key is listed twice. Either pack may
    // be null and then counts as empty.
    for (const std::string& key : builtIn ? builtIn->Keys() : Names())
        if (!own || !own->Has(key)) folders[Pack::FolderOf(key)].push_back(key);
    return folders;
}

bool HasPixels(std::string_view body) {
    // The length is tested before anything is read. A body that is only a head has no pixels and
    // is refused, as is one with a zero or negative number after the anchor.
    if (body.size() <= ModPicture::HeadBytes) return false;
    ByteReader head(body);
    head.Seek(ModPicture::HeadBytes / 2); // past the anchor
    return head.ReadInt32() > 0 && head.ReadInt32() > 0;
}

} // namespace

std::string ModEditorHelper::PictureFolder(const std::string& folder) {
    // The added slash lets "SHAPE" itself pass the test for the prefix; without it the result
    // would be "SHAPE/SHAPE". So "face" turns into "FACE/", then "SHAPE/FACE/", and loses the
    // slash at the end.
    std::string key = Pack::Key(folder + "/");
    if (!key.starts_with("SHAPE/")) key = Pack::Key("SHAPE/" + key);
    key.pop_back();
    return key;
}

Names ModEditorHelper::GetPictureFolders() {
    Names folders = AllKeysByFolder().Keys();
    // PictureFolder leaves a key unchanged only if it is SHAPE or lies below it, so this drops the
    // folders that hold other things.
    std::erase_if(folders, [](const std::string& folder) { return PictureFolder(folder) != folder; });
    return folders;
}

Names ModEditorHelper::GetPictureList(const std::string& folder) {
    return AllKeysByFolder().ValueOr(PictureFolder(folder));
}

std::string ModEditorHelper::AboutReplaced(const Names& keys) {
    constexpr size_t MostNamed = 8;
    Names names;
    for (const std::string& key : keys)
        if (Resources::For(key)->Has(key)) names.push_back(Utility::FileNameOf(key));
    if (names.empty()) return "";
    // Counted before the list is cut. With 11 pictures already there, the question names 8 and
    // then gives the total of 11.
    const size_t count = names.size();
    names.resize(std::min(count, MostNamed));
    return fmt::format("已有名为 {}{} 的图片，用到的地方都会换成新图。要替换吗？", Join(names, "、"),
                       count > MostNamed ? fmt::format(" 等 {} 张", count) : "");
}

void ModEditorHelper::ImportDir(const std::string& folder, Callback onFinish) {
    BrowserControl::Show("请选择目录", BrowserControl::Type::Directory, "",
                         [=](std::string srcDir) { OnImportDir(srcDir, PictureFolder(folder), onFinish); });
}

void ModEditorHelper::ImportPicture(const std::string& file, const std::string& key, Callback onImported, Vec2 size) {
    StartJob(TimerManager::Instance(), FitAndImport({{ImportFile::Kind::Picture, file, key, size}}, false, onImported));
}

PictureEntry ModEditorHelper::ReadShpResources(const std::string& path) {
    Bytes body = Resources::For(path)->ReadBytes(path).value_or("");
    if (body.empty()) throw std::runtime_error("未找到资源: " + path);
    // Tested before decoding, so that the player gets this text rather than a decoder's error.
    if (AssetArchive::IsAssetBundle(body) || !HasPixels(body)) throw std::runtime_error("不支持此图片的编辑!");
    return ModPicture::Decode(std::move(body));
}

void ModEditorHelper::SaveShpResources(const std::string& path, const PictureEntry& picture) {
    Dm02ToModHandler::AddOrChangeFile(path, ModPicture::Encode(picture.readFile(), picture.size, picture.anchor));
    SavePack();
}

TextMap ModEditorHelper::BuiltInNames(const std::string& text) {
    TextMap names;
    // A line counts only if one tab splits it into key and name; others are skipped, and a missing
    // text gives an empty map. Keys go into upper case to match those of the pack.
    for (const std::string& line : SplitTrimmed(Resources::BuiltIn()->ReadText(text).value_or(""), '\n'))
        if (const Names parts = Split(line, '\t'); parts.size() == 2) names.Add(ToUpper(parts[0]), parts[1]);
    return names;
}

void ModEditorHelper::ChooseEventPicture(const Names& pictures, const std::string& current,
                                         Handler<std::string> onChosen) {
    const auto keyOf = [](const std::string& picture) { return "SHAPE/" + ToUpper(picture); };
    Names keys;
    std::ranges::transform(pictures, std::back_inserter(keys), keyOf);
    TextMap names = BuiltInNames("Config/Language/Scenes");
    for (const EventPtr& event : HistoricalEventsManager::Instance().m_listEvent) {
        // Without this, events that show no picture would all add their names to the bare key
        // "SHAPE/".
        if (event->Picture.empty()) continue;
        // Creates an empty entry if the picture has no built-in name. A picture called "A" that
        // the events "B" and "C" show ends up as "A B C", which is what the search goes through.
        std::string& name = names[keyOf(event->Picture)];
        name += (name.empty() ? "" : " ") + event->Name;
    }
    // Turns the chosen key back into the spelling of the given list, which the caller knows. The
    // search must find something, as the keys were made from that same list; of two spellings that
    // differ only in case, the first is returned.
    const auto take = [=](const std::string& key) { onChosen(*std::ranges::find(pictures, key, keyOf)); };
    PictureSelectPanel::Show(keys, take, {}, true, keyOf(current));
    PictureSelectPanel::Explain([names] { return names; });
}
