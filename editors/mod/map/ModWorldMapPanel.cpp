/*
 * Lets the user choose a picture and an era, tells what size the map will then have, and hands the
 * picture over for import. The choice lives in m_file, m_filePixels and m_timesIndex, and whatever
 * changes one of them calls ShowSize afterwards, for the outcome depends on both picture and era.
 * Nothing is imported before OnButtonOK, which passes on the size that NewSize works out from the
 * same fields.
 */
#include "editors/mod/map/ModWorldMapPanel.h"

#include "core/FileTools.h"
#include "editors/import/ShpHandler.h"
#include "editors/mod/ModPictures.h"
#include "engine/Untrusted.h"
#include "engine/view/Text.h"
#include "ui/toolkit/BrowserControl.h"
#include "ui/toolkit/MessageBox.h"
#include "ui/toolkit/ProgressScope.h"
#include "ui/toolkit/ScrollViewPanel.h"
#include "world/GamePublic.h"
#include "world/WorldMapPicture.h"

#include <fmt/format.h>

COMPONENT(ModWorldMapPanel)

namespace {

constexpr const char* AllEras = "所有剧本";

// Decodes all of it: a file may be damaged anywhere.
Vec2 PixelsOf(const std::string& path) {
    const auto file = Files::Read(path);
    if (!file) throw std::runtime_error("无法读取文件");
    const Bitmap picture = Bitmap::Decode(*file);
    return Vec2(picture.width, picture.height);
}

} // namespace

void ModWorldMapPanel::Created() {
    if (Untrusted::IsRunning()) return Owner().Destroy(); // only the workshop opens it
    Untrusted::KeepOut(Owner());
    m_timesSelect->SetText(AllEras);
    ShowSize();
    BindClick(m_buttonWorldMap, [this] {
        BrowserControl::Show("选择大地图", BrowserControl::Type::File, "*.png|*.jpg|*.shp",
                             {this, [this](std::string path) { StartJob(this, OnWorldMapSelect(path)); }});
    });
    BindClick(m_buttonTimes, &ModWorldMapPanel::OnButtonTimes);
    BindClick(m_buttonOK, &ModWorldMapPanel::OnButtonOK);
    BindClose(m_buttonClose, [] { DestroyView(); });
}

// The path is taken by value, because the coroutine goes on after its caller's string is gone.
Job ModWorldMapPanel::OnWorldMapSelect(std::string path) {
    const std::string refusal = "图片大小不能超过4096*4096";
    Vec2 pixels;
    // The progress display ends with this block, before a handler or the size check below opens a
    // message box.
    try {
        const ProgressScope progress("正在读取图片...");
        // An SHP file is not decoded here. Its size stays 0, which also lets it through the limit
        // below.
        if (Utility::UpperExtension(path) != ".SHP") co_await InWorker([&] { pixels = PixelsOf(path); });
    } catch (const std::exception& failure) {
        Log::Error(path + ": " + failure.what());
        co_return MessageBox::Show(refusal + "\n此文件无法使用：" + failure.what());
    }
    // The longer side decides, so 3000 × 5000 is judged by 5000. The fields are set only after
    // this, and a refused file leaves the former choice in force.
    if (std::max(pixels.x, pixels.y) > ShpHandler::LongestSidePixels) co_return MessageBox::Show(refusal);
    m_file = path;
    m_filePixels = pixels;
    m_filePath->SetText(path);
    ShowSize();
}

void ModWorldMapPanel::OnButtonTimes() {
    Names choices = GamePublic::Instance().TimesList;
    // With this entry in front, the position in the list is the era's number: 0 for all, 1 for the
    // first name in TimesList.
    choices.insert(choices.begin(), AllEras);
    // The list is captured by copy, as the choice is made after this method has returned.
    const auto choose = [this, choices](std::string name) {
        m_timesIndex = std::ranges::find(choices, name) - choices.begin();
        m_timesSelect->SetText(name);
        ShowSize();
    };
    ScrollViewPanel::Show("选择时期", choices, {this, choose});
}

// A pixel is a unit; but the built-in map has two a unit, and a repainted copy of it must leave the cities in place.
Vec2 ModWorldMapPanel::NewSize() const {
    const Vec2 now = WorldMapPicture::SizeFor(m_timesIndex);
    // With a map of 2000 × 1500, a picture of 4000 × 3000 gives 2000 × 1500 again, while one of
    // 3000 × 3000 gives 3000 × 3000.
    return m_filePixels == now * 2 ? now : m_filePixels;
}

void ModWorldMapPanel::ShowSize() {
    const Vec2 now = WorldMapPicture::SizeFor(m_timesIndex), then = NewSize();
    // A size of 0 means that no picture is chosen or that it is an SHP file; the text then states
    // the rule instead of a result.
    const std::string outcome =
        then == Vec2{} ? "图片与之等大或恰为其两倍时，城市仍在原处。"
        : then == now
            ? "换图后大小不变，城市仍在原处。"
            : fmt::format("<color=#AD3628>换图后为 {} × {}，请再到地图编辑中摆放城市。</color>", then.x, then.y);
    m_textSize->SetText(fmt::format("现地图为 {} × {}。\n{}", now.x, now.y, outcome));
}

void ModWorldMapPanel::OnButtonOK() {
    // The file is looked for again, since it may have gone after it was chosen.
    if (m_file.empty() || !Files::Exists(m_file)) return MessageBox::Show("未选择图片");
    ModEditorHelper::ImportPicture(
        m_file, WorldMapPicture::OwnName(m_timesIndex), [] { DestroyView(); }, NewSize());
}
