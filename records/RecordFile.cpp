/*
 * Turns the running world into the packed bytes of a saved game and back. For a save, the first
 * constructor lets the sections write or copy their parts, and Pack later finishes the body,
 * checks it and encrypts it behind the head. For a load, the second constructor unpacks the text
 * and parses what follows the head, and Restore checks the whole body before the sections read it
 * into the world.
 */
#include "records/RecordFile.h"

#include "core/pack/Encryption.h"
#include "records/RecordXml.h"
#include "world/GamePublic.h"
#include "world/GeneralNames.h"

namespace {

constexpr const char* RootName = "GameRecord";
constexpr int HeadLines = 3;
constexpr size_t UsualHeadBytes = 2048; // enough for a realm of 200 places

size_t HeadLength(std::string_view text) {
    size_t length = 0;
    // Without a further newline find gives npos, which the minimum caps, so the length stops at
    // the size of the text: "a\nb" gives 2, then 3 and 3. For an empty text the sum wraps round to
    // 0.
    for (int line = 0; line < HeadLines; ++line) length = std::min(text.find('\n', length), text.size() - 1) + 1;
    return length;
}

RecordHeadInfo ReadHead(std::string_view text) {
    pugi::xml_document document;
    const pugi::xml_node info = ParseDocument(document, text.substr(0, HeadLength(text)), RootName).child("HeadInfo");
    if (!info) RefuseRecord("存档不完整");
    RecordHeadInfo head;
    ReadAttributes(info, head, RefuseElement);
    return head;
}

// Moving the first child to just before the node until none is left keeps their order: x, (a, b),
// y becomes x, a, b, y.
void ReplaceByItsChildren(pugi::xml_node node) {
    while (const pugi::xml_node child = node.first_child()) node.parent().insert_move_before(child, node);
    node.parent().remove_child(node);
}

// Without what comes again after a load.
std::string ProgressIn(const pugi::xml_document& body) {
    pugi::xml_document progress;
    progress.reset(body);
    pugi::xml_node root = progress.child(RootName);
    for (const RecordSection& section : RecordSection::All())
        while (section.comesAgain && root.remove_child(section.comesAgain)) {
        }
    for (const char* asked : {"TournamentTime", "SoloYear"}) root.child("Misc").remove_attribute(asked);
    return DocumentText(progress);
}

void Check(pugi::xml_node body) {
    for (const RecordSection& section : RecordSection::All())
        if (section.check) section.check(body);
}

std::string FindPlayersKing(const World& world, const std::string& shortName) {
    // The name from the body comes first. The head has only a short name, which is tried as a
    // general's and then as it stands.
    for (const std::string& name : {world.CurrentKing, Utility::GetGeneralNameFromShortName(shortName), shortName})
        if (world.DataManager.Kings.Contains(name)) return name;
    RefuseRecord("找不到玩家的势力：" + shortName);
}

// Gods are not saved. They have entered the contest when it goes on though no mortal rival is left.
void RestoreGods(GamePublic& game) {
    game.InitGodList();
    const bool goesOn = game.Difficulty() == Options::Hard || !game.HasForceFallen;
    if (goesOn && game.DataManager.GetKingList().size() == 1) game.ListGod.clear();
}

} // namespace

RecordFile::RecordFile(RecordHeadInfo head) : m_head(std::move(head)) {
    pugi::xml_node root = m_body.append_child(RootName);
    for (const RecordSection& section : RecordSection::All()) {
        if (section.write) section.write(root);
        // The empty element holds the section's place in the order until WriteCopies fills it. The
        // records are copied now; only the writing waits.
        if (section.copy) m_copies.emplace_back(root.append_child("Section"), section.copy());
    }
}

RecordFile::RecordFile(const Bytes& file) {
    const Bytes contents = Unpack(file);
    const std::string_view text = contents;
    m_head = ReadHead(text);
    ParseDocument(m_body, text.substr(HeadLength(text)), RootName);
}

RecordHeadInfo RecordFile::PeekHead(const Bytes& file) {
    const Bytes start = Encryption::DecryptStart(file, UsualHeadBytes);
    // A head that takes up the whole start may have been cut off, so it is used only if text
    // follows it. Otherwise the whole file is unpacked.
    return ReadHead(HeadLength(start) < start.size() ? start : Unpack(file));
}

size_t RecordFile::Fingerprint() {
    RecordFile snapshot{RecordHeadInfo()};
    // Without this the copied sections would be empty placeholders, and a change in a general
    // would leave the hash as it was.
    snapshot.WriteCopies();
    snapshot.m_body.child(RootName).child("Misc").remove_attribute("AutomaticSave"); // another after each
    return std::hash<std::string>()(DocumentText(snapshot.m_body));
}

SavedRealms RecordFile::Realms() const {
    const pugi::xml_node body = m_body.child(RootName);
    SavedRealms realms{.era = body.child("Misc").attribute("CurrentTimes").as_int()};
    for (const pugi::xml_node element : body.children("KingsInfo"))
        ReadAttributes(element, realms.forces.emplace_back(), RefuseElement);
    for (const pugi::xml_node element : body.children("CitiesInfo"))
        ReadAttributes(element, realms.places.emplace_back(), RefuseElement);
    return realms;
}

std::string RecordFile::Campaign() const {
    return m_body.child(RootName).child("Misc").attribute("RecordID").value();
}

std::string RecordFile::AutomaticSave() const {
    return m_body.child(RootName).child("Misc").attribute("AutomaticSave").value();
}

int RecordFile::YearsPlayed() const {
    const pugi::xml_node body = m_body.child(RootName);
    // A missing YearsPlayed counts as INT_MAX and so wins; a missing FuBenYears counts as 0. With
    // 12 and 30 the answer is 30.
    return std::max(body.child("Misc").attribute("YearsPlayed").as_int(INT_MAX),
                    body.child("Fuben").attribute("FuBenYears").as_int());
}

// The founding save bears its campaign's name. A challenge is founded in mid-campaign.
bool RecordFile::HasBegun() const {
    return AutomaticSave() != Campaign() || m_body.child(RootName).child("Fuben").attribute("FuBenID").as_int();
}

bool RecordFile::HoldsPresent() const {
    RecordFile present{RecordHeadInfo()};
    present.WriteCopies();
    return ProgressIn(present.m_body) == ProgressIn(m_body);
}

void RecordFile::WriteCopies() {
    // Taking the list out first leaves m_copies empty, so a second call does nothing. Each
    // function is given its placeholder as if that were the root.
    for (const auto& [place, write] : std::exchange(m_copies, {})) {
        write(place);
        ReplaceByItsChildren(place);
    }
}

Bytes RecordFile::Pack() {
    WriteCopies();
    // This must follow WriteCopies: CheckArmies, for one, looks up its generals among elements
    // that come from a copied section.
    Check(m_body.child(RootName));
    pugi::xml_document head;
    WriteAttributes(head.append_child(RootName).append_child("HeadInfo"), m_head);
    const std::string text = DocumentText(head) + DocumentText(m_body);
    m_body.reset(); // here, so that the game's thread need not free it
    return ::Pack(text);
}

void RecordFile::Restore() const {
    Check(m_body.child(RootName));
    // Every section needs a `read`, which is called without the test for null that `write`, `copy`
    // and `check` get.
    for (const RecordSection& section : RecordSection::All()) section.read(m_body.child(RootName));
    GamePublic& game = GamePublic::Instance();
    game.CurrentKing = FindPlayersKing(game, m_head.SelectKing);
    game.CurrentYear = m_head.HistoryTime;
    game.CurrentMonth = m_head.HistoryTimeMonth;
    game.IsLoadRecord = true;
    RestoreGods(game);
}
