/*
 * Lets the player walk through folders and pick a file or a folder. The place is kept in
 * m_listDirectory as steps from the home folder: empty means home itself, and a first step that
 * starts with a slash means a path from the root. ShowFolder turns it into m_entries, from which
 * the rows are drawn by index. A tap changes the steps or the chosen file, and the OK button
 * closes the picker before it hands over the result.
 */
#include "ui/toolkit/BrowserControl.h"

#include "config/Labels.h"
#include "core/Folders.h"
#include "engine/Files.h"
#include "engine/Preferences.h"
#include "engine/Strings.h"
#include "engine/Untrusted.h"
#include "engine/view/Text.h"
#include "ui/toolkit/Lists.h"
#include "ui/toolkit/MessageBox.h"

#include <algorithm>
#include <cstdlib>

COMPONENT(BrowserControl)

namespace {

constexpr int FirstRowY = -20, RowStep = 32;
constexpr float SlideUnits = 600;
constexpr const char *ParentFolder = "..", *WholeComputer = "/", *LastFolderKey = "pickerFolder";
const std::vector<std::string> PicturePatterns{"*.PNG", "*.JPG", "*.SHP"};

// "a.png" gives "*.PNG"; without an extension, "*".
std::string PatternOf(const std::string& name) {
    return "*" + ToUpper(name.substr(std::min(name.rfind('.'), name.size())));
}

// Compares whole extensions and knows no wildcards: "*" finds only files without an extension. The
// patterns must be in upper case.
bool Matches(const std::string& name, const std::vector<std::string>& patterns) {
    return std::ranges::find(patterns, PatternOf(name)) != patterns.end();
}

bool IsVisible(const std::string& name) {
    return !name.starts_with('.');
}

bool IsUsualPlace(const std::string& name) {
    static const std::vector<std::string> names{"图片",      "下载",    "桌面",       "Pictures",
                                                "Downloads", "Desktop", WholeComputer};
    return std::ranges::count(names, name) > 0;
}

// Where desktops and people mount other disks.
std::vector<std::string> PlacesOfDisks() {
    const char* user = std::getenv("USER");
    if (!user) return {"/mnt/"};
    return {std::string("/media/") + user + "/", std::string("/run/media/") + user + "/", "/mnt/"};
}

// From the home folder down; a folder elsewhere is one step.
std::vector<std::string> WayTo(const std::string& folder) {
    // With "/home/p/" as home, "/home/p/Pictures/a" becomes "Pictures" and "a", while "/mnt/x"
    // stays whole. A bare name such as "Pictures" also comes back as a single step.
    const std::string home = Folders::Home();
    return folder.starts_with(home) ? Split(folder.substr(home.size()), '/') : std::vector{folder};
}

// A folder that may not be read shows as empty.
std::vector<std::string> Listing(std::vector<std::string> (*list)(const std::string&), const std::string& folder) try {
    return list(folder);
} catch (const std::runtime_error& error) {
    Log::Warning(error.what());
    return {};
}

} // namespace

void BrowserControl::Show(const std::string& title, Type type, const std::string& pattern,
                          Handler<std::string> onSelect) {
    const Ref<BrowserControl> picker = View::Show();
    if (!picker) return;
    picker->m_type = type;
    // "*.mp3 | *.ogg" becomes "*.MP3" and "*.OGG". When a folder is wanted the given pattern is
    // ignored, and pictures are listed for the player to see what it holds. This must be set
    // before ShowFolder, which filters by it.
    picker->m_patterns = type == Type::File ? SplitTrimmed(ToUpper(pattern), '|') : PicturePatterns;
    picker->m_onSelect = std::move(onSelect);
    picker->m_scrollViewTitle->SetText(title);
    picker->m_filePath->SetText("");
    picker->ShowFolder();
    picker->SlideIn(picker->m_scrollViewRoot, {-SlideUnits, 0}, Vec3{SlideUnits, 0});
    picker->SlideIn(picker->m_buttomAnchor, {0, -SlideUnits});
}

void BrowserControl::Created() {
    Untrusted::KeepOut(Owner());
    CloseOn(m_buttonClose);
    BindClick(m_buttonCancel, [this] { SlideOut(); });
    BindClick(m_buttonOK, &BrowserControl::OnButtonOK);
}

bool BrowserControl::IsOnOtherDisk() const {
    return !m_listDirectory.empty() && m_listDirectory.front().starts_with('/');
}

std::string BrowserControl::Way() const {
    // The step "/" followed by "etc" joins to "//etc", which has to become "/etc".
    return ReplaceAll(Join(m_listDirectory, "/"), "//", "/");
}

std::string BrowserControl::CurrentFolder() const {
    // Nothing is put between the two, so the home folder must end in a slash.
    return (IsOnOtherDisk() ? "" : Folders::Home()) + Way();
}

// First the folders where people keep pictures, beside the home folder also other disks and all that lies outside it;
// hidden ones, of which a home folder is full, come last, even after the files. The picker always begins there, so the
// folder of the last choice is one tap away.
std::vector<BrowserControl::Entry> BrowserControl::GetListItem() const {
    std::vector<std::string> folders = Listing(Files::ListFolders, CurrentFolder());
    if (m_listDirectory.empty()) {
        for (const std::string& place : PlacesOfDisks())
            for (const std::string& disk : Listing(Files::ListFolders, place)) folders.push_back(place + disk);
        folders.push_back(WholeComputer);
    }
    std::ranges::stable_partition(folders, IsUsualPlace);
    const std::string last = Preferences::GetString(LastFolderKey);
    // Inserted after the sorting, so that it stays on top. The check drops a folder that has since
    // been deleted or whose disk is not mounted.
    if (m_listDirectory.empty() && !last.empty() && Files::IsFolder(last)) folders.insert(folders.begin(), last);
    std::vector<Entry> entries;
    for (std::string& name : folders) entries.push_back({std::move(name), true});
    for (std::string& name : Listing(Files::ListFiles, CurrentFolder()))
        if (IsVisible(name) && Matches(name, m_patterns)) entries.push_back({std::move(name), false});
    std::ranges::stable_partition(entries, IsVisible, &Entry::name);
    // Added after the partition, which would take ".." for a hidden name and move it to the end.
    // At home there is no such row, so OnItemSelect cannot take a step from an empty list.
    if (!m_listDirectory.empty()) entries.insert(entries.begin(), {ParentFolder, true});
    return entries;
}

void BrowserControl::ShowFolder() {
    // The name belongs to the folder just left; kept, it would be joined to the new one.
    m_currentFileName.clear();
    m_folder->SetText("在 " + CurrentFolder());
    // Must come before the rows are shown, because ShowOneItem reads them from here.
    m_entries = GetListItem();
    Utility::ShowScrowView(m_scrollViewContentRoot, m_buttonExample, FirstRowY, RowStep, m_entries.size(),
                           {this, &BrowserControl::ShowOneItem});
}

void BrowserControl::ShowOneItem(Ref<Object> row, int index) {
    const Entry entry = m_entries[index];
    const bool isMusic = !entry.isFolder && PatternOf(entry.name) == "*.MP3";
    const bool isPicture = !entry.isFolder && Matches(entry.name, PicturePatterns);
    row->Child("Music")->SetActive(isMusic);
    row->Child("Picture")->SetActive(isPicture);
    row->Child("Folder")->SetActive(!isMusic && !isPicture);
    row->Child("Chosen")->SetActive(entry.name == m_currentFileName);
    // The last folder is stored as a full path, so the same name met as a bare step does not
    // match. The row shows it from home down, such as "Pictures/a".
    const bool isLast = entry.isFolder && entry.name == Preferences::GetString(LastFolderKey);
    Utility::SetText(row, entry.name == ParentFolder    ? entry.name
                          : entry.name == WholeComputer ? "整台电脑"
                          : isLast                      ? "上次：" + Join(WayTo(entry.name), "/")
                                                        : Utility::AlignText(entry.name));
    // The row keeps its own copy of the entry, since opening a folder replaces m_entries.
    BindClick(row, [this, entry] { OnItemSelect(entry); });
}

void BrowserControl::OnItemSelect(Entry entry) {
    // From home, a path such as that of the last choice is split into steps, so that ".." then
    // climbs one folder at a time. Further down, the names are bare and are simply appended.
    if (entry.isFolder) {
        if (entry.name == ParentFolder)
            m_listDirectory.pop_back();
        else if (m_listDirectory.empty())
            m_listDirectory = WayTo(entry.name);
        else
            m_listDirectory.push_back(entry.name);
        ShowFolder();
    } else if (m_type == Type::File) {
        m_currentFileName = entry.name;
        // The folder has not changed, so redrawing the rows is enough to move the mark of the
        // chosen one.
        Utility::RefreshRows(m_scrollViewContentRoot);
    }
    // For display only: the home folder appears under a label here, while the path that is handed
    // over comes from CurrentFolder.
    const std::string place = (IsOnOtherDisk() ? "" : "SD卡/") + Way();
    m_filePath->SetText(m_currentFileName.empty() ? place : Files::Join(place, m_currentFileName));
}

// In this order, so that a picker which the call opens is a fresh one.
void BrowserControl::OnButtonOK() {
    // A folder needs no choice of its own: the one on show is the answer.
    if (m_type == Type::File && m_currentFileName.empty()) return MessageBox::Show("请选择一个文件!");
    SlideOut();
    // Home is not stored, as the picker begins there anyway; an earlier last folder stays
    // remembered.
    if (!m_listDirectory.empty()) {
        Preferences::SetString(LastFolderKey, CurrentFolder());
        Preferences::Save();
    }
    m_onSelect(m_type == Type::File ? Files::Join(CurrentFolder(), m_currentFileName) : CurrentFolder());
}
