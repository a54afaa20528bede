/*
 * Keeps the player's wallet: the gold lives in the current world, the totals and tournament prizes
 * here and in an enciphered file. SaveInfo writes the whole text anew and ReadInfo takes it apart
 * entry by entry, so the two must agree on the separators. AddMoney and CostMoney change the gold
 * and save at once. GoldOfMod and StartingGold only work out an amount and store nothing.
 */
#include "world/UserInfoControl.h"

#include "core/FileTools.h"
#include "core/Folders.h"
#include "core/Numbers.h"
#include "core/Random.h"
#include "core/pack/AES.h"
#include "core/pack/ByteReader.h"
#include "core/pack/Dm02ToModHandler.h"
#include "core/pack/Encryption.h"
#include "engine/Strings.h"
#include "world/World.h"

#include <climits>
#include <cstdio>

// The file holds, enciphered:   Money:120|Rmb:30|Cost:40|BiWu:campaign_5,campaign_10
namespace {

std::string InfoPath() {
    return Folders::Mod() + "userInfo.bin";
}

// Adds in 64 bits and then clamps, so INT_MAX plus 1 stays INT_MAX instead of overflowing.
int SumWithinRange(std::int64_t a, std::int64_t b) {
    return static_cast<int>(std::clamp<std::int64_t>(a + b, INT_MIN, INT_MAX));
}

// No file contents and an exception while reading or deciphering both end as nullopt, on which
// ReadInfo starts a new wallet.
std::optional<std::string> ReadInfoText() {
    const std::string path = InfoPath();
    try {
        constexpr size_t MostBytes = 1 << 20;
        const std::optional<Bytes> file = Utility::ReadUpTo(MostBytes, path);
        return file ? std::optional(AES::AESDecrypt(*file, UserInfoControl::PassPhrase)) : std::nullopt;
    } catch (const std::exception& error) {
        Log::Error("钱包文件无法读取，已另存为 " + path + ".damaged：" + error.what());
        // Moved away at this point because ReadInfo then saves a fresh wallet under the same path.
        std::rename(path.c_str(), (path + ".damaged").c_str());
        return std::nullopt;
    }
}

// The gold is not taken from here: it belongs to the campaign.
void ReadEntry(UserInfoControl& wallet, const std::string& entry) {
    Names parts = Split(entry, ':');
    // Guarantees that parts[1] exists: an entry without a colon gets an empty value.
    parts.resize(2);
    const std::string &key = parts[0], &value = parts[1];
    if (key == "Rmb") wallet.Rmb = Utility::GetDataInt(value);
    if (key == "Cost") wallet.Cost = Utility::GetDataInt(value);
    if (key != "BiWu") return;
    for (const std::string& prize : Split(value, ','))
        if (const Names pair = Split(prize, '_'); pair.size() > 1) wallet.AddBiWu(pair[0], pair[1]);
}

} // namespace

const char* const UserInfoControl::PassPhrase = DUNMERE_WALLET_PHRASE;

int UserInfoControl::Money() const {
    return World::Current().Gold;
}

void UserInfoControl::SetMoney(int money) {
    World::Current().Gold = money;
}

void UserInfoControl::AddMoney(int add) {
    SetMoney(SumWithinRange(Money(), add));
    SaveInfo();
}

bool UserInfoControl::CostMoney(int cost) {
    if (Money() < cost) return false;
    Cost = SumWithinRange(Cost, cost);
    // Widened before the minus sign, since the negative of INT_MIN does not fit an int.
    SetMoney(SumWithinRange(Money(), -std::int64_t{cost}));
    SaveInfo();
    return true;
}

int UserInfoControl::GoldOfMod(int otherwise) {
    const std::optional<Bytes> entry = Dm02ToModHandler::GetResourcesBuffer(GoldEntry);
    const Bytes number = entry ? Encryption::Decrypt(*entry) : "";
    // Fewer bytes than an int32 needs mean that no amount is fixed, so the caller's value comes
    // back.
    return number.size() < sizeof(std::int32_t) ? otherwise : ByteReader(number).ReadInt32();
}

int UserInfoControl::StartingGold(int former) {
    return Dm02ToModHandler::GetResourcesBuffer(GoldEntry) ? GoldOfMod(former) : Random::Rules().Range(10, 20);
}

void UserInfoControl::ReadInfo() {
    // Reset first, because the file may lack entries and AddBiWu appends: a second read would
    // otherwise double the prizes.
    Rmb = Cost = 0;
    BiWuYear.Clear();
    if (const std::optional<std::string> text = ReadInfoText()) {
        for (const std::string& entry : Split(*text, '|')) ReadEntry(*this, entry);
    } else {
        // Not the rules' draws: a seed gives the same campaign on a first run as on any other.
        SetMoney(Random::Looks().Range(10, 15));
        SaveInfo();
    }
}

void UserInfoControl::SaveInfo() const {
    std::string text =
        "Money:" + std::to_string(Money()) + "|Rmb:" + std::to_string(Rmb) + "|Cost:" + std::to_string(Cost);
    Names prizes;
    for (const auto& [campaign, years] : BiWuYear)
        for (const std::string& year : years) prizes.push_back(campaign + "_" + year);
    if (!BiWuYear.empty()) text += "|BiWu:" + Join(prizes, ",");
    Guarded("saving the wallet", [&] { Files::Replace(InfoPath(), AES::AESEncrypt(text, PassPhrase)); });
}
