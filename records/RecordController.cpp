/*
 * Keeps campaigns in numbered files. Saving takes a snapshot at once and leaves packing and
 * writing to workers, chained by a future so that they write in the order of the calls. Loading,
 * listing, checking and deleting first wait for that chain, so they see finished files. A load
 * builds a new World and swaps it in after it has succeeded. The World's AutomaticSave names the
 * latest automatic save and lets FormerCampaigns tell a continued campaign from another one.
 */
#include "records/RecordController.h"

#include "core/FileTools.h"
#include "core/Folders.h"
#include "core/Numbers.h"
#include "core/pack/ByteReader.h"
#include "engine/Strings.h"
#include "engine/Workers.h"
#include "records/FormerCampaigns.h"
#include "records/LostContent.h"
#include "records/RecordFile.h"
#include "records/RecordXml.h"
#include "world/GamePublic.h"

#include <fmt/format.h>
#include <future>
#include <map>
#include <unistd.h>

namespace {

using State = RecordSlot::State;

constexpr int FirstBackupSlot = 100, BackupSlots = 20;
constexpr const char* TemplateRoot = "GeneralDataTemplate";

// What `work` throws is logged, and becomes the refusal.
template<class F> Outcome Attempt(const std::string& failure, F work) {
    try {
        work();
        return {};
    } catch (const std::exception& error) {
        Log::Error(failure + error.what());
        return Outcome::Refused(failure + Utility::Reason(error));
    }
}

// Runs before the slot is touched, so damage found while packing leaves the old file in place.
// Other exceptions pass through to Attempt unchanged.
Bytes PackIfLoadable(RecordFile& snapshot) try { return snapshot.Pack(); } catch (const DamagedData& fault) {
    throw std::runtime_error(std::string("这份存档将无法读取，原有的存档没有改动：") + fault.what());
}

// For a worker. To be called before the snapshot is taken, in which an automatic save has a name of its own.
std::function<void(const Bytes&)> PrepareWriting(int slot) {
    using Records = RecordController;
    const std::string path = Records::PathOf(slot);
    if (slot != Records::AUTO_SAVE_INDEX) return [=](const Bytes& file) { Files::Replace(path, file); };
    Names ring;
    for (int i = 0; i < Records::FormerSlots; ++i) ring.push_back(Records::PathOf(Records::FirstFormerSlot + i));
    World& world = World::Current();
    // A campaign at its first entry that has no automatic save yet takes its RecordID as the name;
    // any later automatic save gets a new one.
    const bool isFounding = world.AutomaticSave.empty() && world.IsFirstEnter;
    // Stores the new name in the World and keeps the old one. Example: with A in the World and B
    // as the new name, a file named A in the slot is replaced, while a file named C is put aside
    // into the ring. An empty former matches no file.
    const std::string former =
        std::exchange(world.AutomaticSave, isFounding ? world.RecordID : GamePublic::NewRecordID());
    // Everything is captured by value, so the worker needn't read the World, which may have
    // changed by then.
    return [=](const Bytes& file) { FormerCampaigns::Save(path, file, former, ring); };
}

// For a worker, before a save. What seems to be later than now was saved by a clock that was ahead, so it came before;
// else it would count as the newest for years.
void BringBackFromFuture(const std::string& folder) {
    // The folder must end with a separator, as names are simply appended to it.
    const auto now = std::filesystem::file_time_type::clock::now();
    std::map<std::filesystem::file_time_type, std::string> late;
    std::error_code ignored;
    for (const std::string& file : Files::ListFiles(folder))
        if (const auto written = std::filesystem::last_write_time(folder + file, ignored); written > now)
            late[written] = folder + file;
    // The map is sorted by time, so the order among late files survives: three of them get now
    // minus 3, 2 and 1 seconds, and the save that follows is newer than all three.
    std::chrono::seconds before(late.size());
    for (const auto& [written, path] : late) std::filesystem::last_write_time(path, now - before--, ignored);
}

// A file that can't be read counts as not holding the present campaign, so nobody is told that it
// is saved on the strength of a damaged file.
bool HoldsPresent(int slot) try {
    const std::optional<Bytes> file = Utility::ReadUpTo(RecordFile::MostBytes, RecordController::PathOf(slot));
    return file && RecordFile(*file).HoldsPresent();
} catch (const std::exception&) {
    return false;
}

// Opens the file as a whole RecordFile, which throws on damage that PeekHead, used for quick
// listing, may pass over.
RecordHeadInfo CheckedHead(const Bytes& file) {
    return RecordFile(file).Head();
}

// Also for a worker.
RecordSlot Inspect(int slot, const std::string& path, RecordHeadInfo (*readHead)(const Bytes&)) {
    try {
        const std::optional<Bytes> file = Utility::ReadUpTo(RecordFile::MostBytes, path);
        // A missing file is an empty slot, not a failure.
        if (!file) return {slot};
        return {slot, State::Saved, readHead(*file), std::filesystem::last_write_time(path)};
    } catch (const std::exception& error) {
        Log::Warning(path + ": " + error.what());
        // Lacking permission says nothing about the content, so it is marked apart from real
        // damage, though the state is Damaged in both cases.
        const auto* refusal = dynamic_cast<const std::system_error*>(&error);
        return {.number = slot,
                .state = State::Damaged,
                .isLocked = refusal && refusal->code() == std::errc::permission_denied};
    }
}

void CheckInWorker(const std::vector<RecordSlot>& slots, Handler<const RecordSlot&> onDamaged) {
    // Shared by the worker, which strikes out slots, and the completion, which goes over the rest.
    // The paths are made here, before the worker starts.
    const auto suspects = std::make_shared<std::map<int, std::string>>();
    for (const RecordSlot& slot : slots)
        if (slot.state == State::Saved) suspects->emplace(slot.number, RecordController::PathOf(slot.number));
    const auto clearSoundOnes = [suspects] {
        std::erase_if(*suspects, [](const auto& suspect) {
            // A slot that was emptied meanwhile is struck out as well.
            return Inspect(suspect.first, suspect.second, CheckedHead).state != State::Damaged;
        });
    };
    // A slot may have been saved anew or deleted meanwhile, so what is left is looked at once more.
    Workers::Run(clearSoundOnes, [suspects, onDamaged] {
        for (const auto& [number, path] : *suspects)
            if (const RecordSlot now = RecordController::Instance().ReadSlot(number); now.state == State::Damaged)
                onDamaged(now);
    });
}

// Empty for none.
std::string FirstOf(Names told, const std::string& heading) {
    constexpr size_t MostTold = 6;
    if (told.empty()) return "";
    // The total is taken before the list is cut: of nine sentences six are shown, followed by the
    // count of 9.
    const std::string more = told.size() > MostTold ? fmt::format("\n等 {} 处", told.size()) : "";
    told.resize(std::min(told.size(), MostTold));
    return heading + Join(told, "\n") + more;
}

// Empty when the MOD has neither lost anything of the campaign nor got it back.
std::string WhatHasChanged() {
    const LostContent& content = LostContent::Instance();
    std::string lost = FirstOf(content.Lost, "模组里已经没有了一些内容，因此：\n");
    if (!lost.empty()) lost += "\n等模组里又有了它们，读取时会还回来。";
    const std::string returned = FirstOf(content.Returned, "模组里又有了一些内容，因此：\n");
    return lost.empty() || returned.empty() ? lost + returned : lost + "\n\n" + returned;
}

} // namespace

// The saves under way. Each worker waits for the one before it, so the last save of a slot is the one that stays.
struct RecordController::Writes : Mortal {
    // Becomes ready when the latest save has been written; not valid before the first one.
    std::shared_future<void> last;
    // Saves begun whose outcome hasn't been told. It can still be above 0 after Wait, since
    // telling comes later than writing.
    int untold = 0;

    void Wait() const {
        if (last.valid()) last.wait();
    }

    void Start(std::function<Outcome()> write, Handler<const Outcome&> onComplete) {
        // The first of several overlapping saves shows the tip, and Tell hides it with the last.
        if (untold++ == 0) RecordScreens::Instance().showTip("正在保存...");
        const auto outcome = std::make_shared<Outcome>();
        const auto written = std::make_shared<std::promise<void>>();
        Workers::Run(
            [=, before = last] {
                // Without this wait two workers could write the same slot in either order, and an
                // older save could replace a newer one.
                if (before.valid()) before.wait();
                *outcome = write();
                // Set after the outcome is stored, which releases the next worker and whoever is
                // in Wait. The work handed in should answer failures as an Outcome rather than
                // throw, as SaveRecord does through Attempt.
                written->set_value();
            },
            {this, [=, this] { Tell(*outcome, onComplete); }});
        // The worker may be done already; the promise keeps its state, so the future is then ready
        // at once.
        last = written->get_future();
    }

    void Tell(const Outcome& outcome, const Handler<const Outcome&>& onComplete) {
        // Counted down before onComplete, so a handler that asks SavesUnderWay no longer finds
        // this save.
        if (--untold == 0) RecordScreens::Instance().hideTip();
        if (!outcome) RecordScreens::Instance().showMessage(outcome.text);
        onComplete(outcome);
    }
};

RecordController::RecordController() : m_writes(std::make_unique<Writes>()) {}

RecordController::~RecordController() {
    // Saves under way are finished before the object they belong to goes.
    m_writes->Wait();
}

std::optional<RecordHeadInfo> RecordController::SaveRecord(int slot, Handler<const Outcome&> onComplete) {
    static constexpr const char* Failure = "保存出错, 请重新保存!\n";
    std::shared_ptr<RecordFile> snapshot;
    // Read before PrepareWriting, which puts a new name in its place for the automatic slot.
    const std::string former = World::Current().AutomaticSave;
    const auto put = PrepareWriting(m_lastSlot = slot);
    const auto tell = [=, given = World::Current().AutomaticSave](const Outcome& outcome) {
        std::string& present = World::Current().AutomaticSave;
        // Example: the name went from A to B and writing failed. The World goes back to A, or the
        // next automatic save would take the file A for another campaign and put it aside. If a
        // later save or a load has changed the name meanwhile, it is left alone. For other slots
        // both names are equal and nothing changes.
        if (!outcome && !former.empty() && present == given) present = former; // on the disk the former is still there
        onComplete(outcome);
    };
    // The snapshot is taken here, not in the worker, so play can go on while it is written.
    const Outcome taken = Attempt(Failure, [&] {
        const std::optional<RecordHeadInfo> head = RecordHeadInfo::OfCampaign();
        if (!head) throw std::runtime_error("找不到玩家的势力");
        snapshot = std::make_shared<RecordFile>(*head);
    });
    const auto write = [=, folder = Folders::Saves()] {
        // Packing comes first, as it may refuse; late files are set back before the new one is
        // written, which makes that the newest.
        const Bytes file = PackIfLoadable(*snapshot);
        BringBackFromFuture(folder);
        put(file);
    };
    // Started even if the snapshot failed, so that the failure is shown and onComplete called in
    // the usual way.
    m_writes->Start([=] { return taken ? Attempt(Failure, write) : taken; }, tell);
    return snapshot ? std::optional(snapshot->Head()) : std::nullopt;
}

int RecordController::SavesUnderWay() const {
    return m_writes->untold;
}

Outcome RecordController::LoadRecord(int slot) {
    m_writes->Wait();
    Outcome loaded = Attempt("加载存档失败:", [&] {
        const std::optional<Bytes> file = Utility::ReadUpTo(RecordFile::MostBytes, PathOf(slot));
        if (!file) RefuseRecord("存档不存在");
        // The new World is current while Restore fills it. If anything throws, the scope ends
        // without Keep and the old campaign is current again.
        World next;
        World::Scope scope(next);
        RecordFile(*file).Restore();
        scope.Keep();
    });
    if (loaded) m_lastSlot = slot;
    // Reads LostContent of the World just loaded, so it has to follow the swap.
    if (loaded) loaded.text = WhatHasChanged();
    return loaded;
}

bool RecordController::HasRecord(int slot) {
    m_writes->Wait();
    return Files::Exists(PathOf(slot));
}

bool RecordController::IsPresentSaved(int next) {
    m_writes->Wait();
    // The set drops repeated numbers, so no file is read twice. Before any save or load m_lastSlot
    // is 0, which isn't a slot.
    return std::ranges::any_of(std::set{m_lastSlot, AUTO_SAVE_INDEX, next}, &HoldsPresent);
}

RecordSlot RecordController::ReadSlot(int slot) {
    m_writes->Wait();
    return Inspect(slot, PathOf(slot), CheckedHead);
}

std::vector<RecordSlot> RecordController::ListSlots(bool withAutoSave, Handler<const RecordSlot&> onDamaged) {
    m_writes->Wait();
    std::vector<RecordSlot> slots;
    const auto list = [&](int slot) { slots.push_back(Inspect(slot, PathOf(slot), RecordFile::PeekHead)); };
    // Relies on the former slots following directly on the automatic one: 1001, then 1002 to 1007.
    // Empty ones are left out, whereas the player's ten are listed regardless.
    for (int slot = AUTO_SAVE_INDEX; withAutoSave && slot < FirstFormerSlot + FormerSlots; ++slot)
        if (HasRecord(slot)) list(slot);
    for (int slot = 1; slot <= MAX_RECORD; ++slot) list(slot);
    CheckInWorker(slots, std::move(onDamaged));
    return slots;
}

Outcome RecordController::DeleteRecord(int slot) {
    m_writes->Wait();
    return Attempt("删除存档失败：", [path = PathOf(slot)] {
        Files::RequireOwnWay(path);
        // A file that is already gone is no failure; any other error is thrown and becomes the
        // refusal.
        if (unlink(path.c_str()) != 0 && errno != ENOENT) throw std::system_error(errno, std::generic_category(), path);
    });
}

// The one free slot marks the place in the ring. Where it can't be emptied, which is logged, the ring begins anew.
int RecordController::GetFubenBackIndex() {
    // Example: with 100 to 104 filled and 105 free, 105 is answered and 106 emptied for the next
    // call. With all twenty filled, place is 20, and 20 % 20 leads back to 100.
    int place = 0;
    while (place < BackupSlots && HasRecord(FirstBackupSlot + place)) ++place;
    const int slot = FirstBackupSlot + place % BackupSlots;
    std::ignore = DeleteRecord(slot + 1);
    return slot;
}

std::string RecordController::PathOf(int slot) {
    return fmt::format("{}SAVE{}.bin", Folders::Saves(), slot);
}

bool RecordController::IsSlot(int number) {
    // The end is exclusive: a first of 100 and a count of 20 take in 100 to 119.
    const auto isOneOf = [=](int first, int count) { return number >= first && number < first + count; };
    return isOneOf(1, MAX_RECORD) || isOneOf(FirstBackupSlot, BackupSlots) || number == AUTO_SAVE_INDEX ||
           isOneOf(FirstFormerSlot, FormerSlots);
}

std::string RecordController::GetHeadInfoString(const RecordHeadInfo& head) {
    return fmt::format("{}  城数{:02}  武将{:03}  时间{}{}", Utility::AlignText(head.SelectKing), head.CitiesNum,
                       head.GeneralsNum, head.HistoryTime,
                       head.HistoryTimeMonth == 0 ? "年" : "." + std::to_string(head.HistoryTimeMonth));
}

std::string RecordController::TemplatePath() {
    return Folders::Saves() + "GeneralDataTemplate.bin";
}

RecordController::Templates RecordController::LoadGeneralDataTemplate() {
    const std::optional<Bytes> file = Utility::ReadUpTo(RecordFile::MostBytes, TemplatePath());
    // No file yet means no templates; one that is there but can't be read throws.
    if (!file) return {};
    Templates templates;
    pugi::xml_document document;
    for (pugi::xml_node element : ParseDocument(document, Unpack(*file), TemplateRoot).children("GeneralsInfo"))
        if (const GeneralPtr general = ReadGeneral(element)) AddOnce(templates, general->Name, general);
    return templates;
}

void RecordController::SaveGeneralDataTemplate(const Templates& templates) {
    pugi::xml_document document;
    const pugi::xml_node root = document.append_child(TemplateRoot);
    for (const auto& [name, general] : templates) WriteGeneral(root, *general);
    // Descriptions are stripped after writing, so templates are stored without them.
    for (pugi::xml_node element : root.children()) element.remove_attribute("Description");
    Files::Replace(TemplatePath(), Pack(DocumentText(document)));
}
