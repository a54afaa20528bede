#include "records/RecordFile.h"

#include "core/pack/Encryption.h"
#include "records/RecordSection.h"
#include "records/RecordXml.h"
#include "world/GamePublic.h"
#include "world/GeneralNames.h"

namespace {

constexpr const char* RootName = "GameRecord";
constexpr int HeadLines = 3;
constexpr int HardestDifficulty = 2;

size_t HeadLength(std::string_view text) {
    size_t length = 0;
    for (int line = 0; line < HeadLines; ++line) length = std::min(text.find('\n', length), text.size() - 1) + 1;
    return length;
}

std::string FindPlayersKing(const World& world, const std::string& shortName) {
    for (const std::string& name : {world.CurrentKing, Utility::GetGeneralNameFromShortName(shortName), shortName})
        if (world.DataManager.Kings.Contains(name)) return name;
    RefuseRecord("找不到玩家的势力: " + shortName);
}

// Gods are not saved. On the hardest level they have entered the contest when no mortal rival is left.
void RestoreGods(GamePublic& game) {
    game.InitGodList();
    if (game.Difficulty() == HardestDifficulty && game.DataManager.GetKingList().size() == 1) game.ListGod.clear();
}

} // namespace

RecordFile::RecordFile(RecordHeadInfo head) : m_head(std::move(head)) {
    const pugi::xml_node root = m_body.append_child(RootName);
    for (const RecordSection& section : RecordSection::All()) section.write(root);
}

RecordFile::RecordFile(const Bytes& file) {
    const Bytes contents = Unpack(file);
    const std::string_view text = contents;
    pugi::xml_document head;
    const pugi::xml_node info = ParseDocument(head, text.substr(0, HeadLength(text)), RootName).child("HeadInfo");
    if (!info) RefuseRecord("存档不完整");
    ReadAttributes(info, m_head, RefuseElement);
    ParseDocument(m_body, text.substr(HeadLength(text)), RootName);
}

Bytes RecordFile::Pack() const {
    pugi::xml_document head;
    WriteAttributes(head.append_child(RootName).append_child("HeadInfo"), m_head);
    return Encryption::Encrypt(DocumentText(head) + DocumentText(m_body));
}

void RecordFile::Restore() const {
    for (const RecordSection& section : RecordSection::All()) section.read(m_body.child(RootName));
    GamePublic& game = GamePublic::Instance();
    game.CurrentKing = FindPlayersKing(game, m_head.SelectKing);
    game.CurrentYear = m_head.HistoryTime;
    game.CurrentMonth = m_head.HistoryTimeMonth;
    game.IsLoadRecord = true;
    RestoreGods(game);
}
