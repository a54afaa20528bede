// Kings, cities, generals and armies in a saved game. The lists of who is where are rebuilt from the generals and the
// cities; what the file says of them only restores their order.
#include "config/LuaDataManager.h"
#include "records/LostContent.h"
#include "records/Mending.h"
#include "records/RecordSection.h"
#include "records/RecordXml.h"
#include "world/DataManager.h"

namespace {

DataManager& Registry() {
    return DataManager::Instance();
}

void WriteKings(pugi::xml_node body) {
    for (const auto& [name, king] : Registry().Kings) {
        pugi::xml_node element = body.append_child("KingsInfo");
        WriteAttributes(element, *king);
        if (king->ObjectsDic.empty()) element.remove_attribute("ObjectsDic");
    }
}

void CheckKings(pugi::xml_node body) {
    CheckElements<KingInfo>(body, "KingsInfo");
}

// Only the player would miss it.
void LoseFromStock(KingInfo& king, const std::string& item) {
    // Counted before the removal, since the report below needs the number that was there.
    const int number = king.GetObjectsNum(item);
    king.ObjectsDic.Remove(item);
    if (king.Name != World::Current().CurrentKing) return;
    LostContent::Instance().Pieces.push_back({LostContent::Stock, "", item, "", number});
    LostContent::Instance().Lost.push_back("仓中的「" + item + "」没有了");
}

void ReadKings(pugi::xml_node body) {
    for (pugi::xml_node element : body.children("KingsInfo")) {
        auto king = std::make_shared<KingInfo>();
        // The two lists fill up again as generals and cities are linked to their king; Settle then
        // reads these attributes for their order alone.
        ReadAttributesExcept(element, *king, {"Citys", "Generals"});
        // Stock can also stand as a plain list of names, which is added one by one to what
        // ObjectsDic gave.
        for (const std::string& item : GetXMLData<Names>(element, "Objects")) king->ObjectsAdd(item);
        for (const std::string& item : king->GetObjects())
            if (!LuaDataManager::Item.Contains(item)) LoseFromStock(*king, item);
        Registry().Kings.Add(king->Name, king);
    }
    Registry().AddBandits();
}

void WriteCities(pugi::xml_node body) {
    for (const auto& [name, city] : Registry().Citys) WriteAttributes(body.append_child("CitiesInfo"), *city);
}

void CheckCities(pugi::xml_node body) {
    CheckElements<CityInfo>(body, "CitiesInfo");
}

void ReadCities(pugi::xml_node body) {
    for (pugi::xml_node element : body.children("CitiesInfo")) {
        auto city = std::make_shared<CityInfo>();
        ReadAttributesExcept(element, *city, {"Generals"});
        Registry().Citys.Add(city->Name, city);
    }
}

RecordSection::Writing CopyGenerals() {
    std::vector<GeneralInfo> generals;
    generals.reserve(Registry().Generals.size());
    // Copies the generals themselves, not the pointers, so the function returned can run in a
    // worker without looking at the registry.
    for (const auto& [name, general] : Registry().Generals) generals.push_back(*general);
    return [generals = std::move(generals)](pugi::xml_node body) {
        for (const GeneralInfo& general : generals) WriteGeneral(body, general);
    };
}

std::string TextOf(pugi::xml_node element, const char* attribute) {
    return element.attribute(attribute).value();
}

bool IsServing(pugi::xml_node general) {
    return TextOf(general, "Status") == GeneralStatus::Serving && !IsGuard(TextOf(general, "Name"));
}

void CheckGenerals(pugi::xml_node body) {
    CheckElements<GeneralInfo>(body, "GeneralsInfo");
    const ElementsByKey cities = IndexElements(body, "CitiesInfo");
    // Only a serving general needs his city to exist. One with another status passes even if the
    // city is unknown, and so does a guard, whom ReadGeneral drops anyway.
    for (pugi::xml_node general : body.children("GeneralsInfo"))
        if (const std::string city = TextOf(general, "City");
            !city.empty() && !cities.contains(city) && IsServing(general))
            RefuseRecord(TextOf(general, "Name") + "所在的城池不存在：" + city);
}

void Station(GeneralInfo& general, const std::string& cityName) {
    // A captive may sit anywhere, but a free serving general in a city without a king is logged
    // and left with no city. City() is asked last, when the general is known to serve and to name
    // a city, the case in which CheckGenerals has refused a missing one.
    const bool isNobodys = general.IsServing() && general.Prisoner().empty() && !cityName.empty() &&
                           City(cityName).King().empty(); // nobody serves there
    if (isNobodys) Log::Error("Name:" + general.Name + ",generalInfo.City: " + cityName);
    general.SetCity(isNobodys ? "" : cityName);
}

void ReadGenerals(pugi::xml_node body) {
    for (pugi::xml_node element : body.children("GeneralsInfo")) {
        const GeneralPtr general = ReadGeneral(element);
        if (!general) continue;
        Registry().Generals.Add(general->Name, general);
        general->SetKing(GetXMLData<std::string>(element, "King"));
        Station(*general, GetXMLData<std::string>(element, "City"));
    }
    // Once for all, after the last general has been added.
    Registry().LinkNames();
}

void WriteArmies(pugi::xml_node body) {
    for (const ArmyPtr& army : Registry().Armys) {
        if (!army->IsInPlay() || army->Generals.empty()) continue;
        // A copy, so that the padding of the route does not reach the army in play.
        ArmyInfo written = *army;
        // Brings a route of no points to two and one of a single point to three. DropPadding
        // recognises both forms on loading, so the two functions must change together.
        if (written.Route.size() < 2) written.Route.insert(written.Route.end(), {army->Position, army->NextPosition});
        pugi::xml_node element = body.append_child("ArmiesInfo");
        WriteAttributes(element, written);
        if (army->RunSpeed != 0) SetXMLData(element, "RunSpeed", army->RunSpeed);
    }
}

// A route of one point is written as "end, here, end", on which the army would come back once more; none at all as
// "here, end".
void DropPadding(ArmyInfo& army) {
    // With the army at (1, 0, 0) and its next position (5, 0, 0), the route (1, 0, 0)|(5, 0, 0)
    // becomes empty, and (5, 0, 0)|(1, 0, 0)|(5, 0, 0) becomes (5, 0, 0) alone. Other routes stay
    // as they are.
    if (army.Route == std::vector{army.Position, army.NextPosition}) army.Route.clear();
    if (army.Route == std::vector{army.NextPosition, army.Position, army.NextPosition}) army.Route.resize(1);
}

void CheckArmies(pugi::xml_node body) {
    const ElementsByKey generals = IndexElements(body, "GeneralsInfo");
    for (pugi::xml_node army : body.children("ArmiesInfo")) {
        CheckAttributes<ArmyInfo>(army);
        // Checked by itself because WriteArmies writes it apart from the other attributes, and
        // only when it is not 0.
        GetXMLData<float>(army, "RunSpeed", RefuseElement);
        if (GetXMLData<int>(army, "State", RefuseElement) == ArmyInfo::Removed) continue;
        // Guards have no element of their own in the file, so their names are let through;
        // ReadArmies takes them out.
        for (const std::string& name : GetXMLData<Names>(army, "Generals"))
            if (!generals.contains(name) && !IsGuard(name)) RefuseRecord("部队中的武将不存在：" + name);
    }
}

void ReadArmies(pugi::xml_node body) {
    for (pugi::xml_node element : body.children("ArmiesInfo")) {
        auto army = std::make_shared<ArmyInfo>();
        ReadAttributes(element, *army, RefuseElement);
        army->RunSpeed = GetXMLData<float>(element, "RunSpeed", RefuseElement);
        if (!army->IsInPlay()) continue;
        DropPadding(*army);
        // The commander may have been among the guards removed, so he is chosen anew if there were
        // any.
        if (std::erase_if(army->Generals, IsGuard)) army->FindMajorWise();
        // ReadGenerals may have stationed them in a city; on the march they have none. The lookup
        // relies on CheckArmies having refused unknown names, and on the generals being read
        // first.
        for (const std::string& name : army->Generals) General(name).SetCity("");
        // Unlike a missing general, a missing prisoner does not end the load: his name is dropped.
        std::erase_if(army->Prisons, [](const std::string& name) { return !Registry().Generals.Contains(name); });
        // An army that consisted of guards alone is empty by now and is not added, nor is one
        // whose king is gone.
        if (!army->Generals.empty() && Registry().Kings.Contains(army->King)) Registry().AddArmy(army);
    }
}

void RestoreOrder(Names& list, pugi::xml_node element, const char* attribute) {
    const Names saved = GetXMLData<Names>(element, attribute);
    // Sorts by the position in the saved list. Names not found there share the end position and so
    // come last, in the order they had: c, a, b, d with b, a saved becomes b, a, c, d. Nobody is
    // added or removed.
    std::ranges::stable_sort(list, {}, [&](const std::string& name) { return std::ranges::find(saved, name); });
}

// CheckData drops a force whose ruler is out of play, or that has nobody but captives; the player's must stay.
void CheckPlayersForce(pugi::xml_node body) {
    const std::string king = TextOf(body.child("Misc"), "CurrentKing");
    if (king.empty()) return; // then the head names him
    const auto isFollower = [&](pugi::xml_node general) {
        if (TextOf(general, "King") != king || !IsServing(general) || !TextOf(general, "Prisoner").empty())
            return false;
        // A general without a city, as on the march, finds no element, so the owner is empty and
        // he counts. One in a city of another king does not.
        const pugi::xml_node city = body.find_child_by_attribute("CitiesInfo", "Name", TextOf(general, "City").c_str());
        const std::string owner = TextOf(city, "King");
        return owner.empty() || owner == king;
    };
    // Three things must hold: the king has an element, he is himself a serving general, and
    // somebody follows him, which may be the king himself.
    const auto generals = body.children("GeneralsInfo");
    if (!body.find_child_by_attribute("KingsInfo", "Name", king.c_str()) ||
        !IsServing(body.find_child_by_attribute("GeneralsInfo", "Name", king.c_str())) ||
        std::none_of(generals.begin(), generals.end(), isFollower))
        RefuseRecord("找不到玩家的势力：" + king);
}

void Settle(pugi::xml_node body) {
    // Else CheckData would fetch a commander who has marched off, or raise one who has died.
    for (const auto& [name, city] : Registry().Citys) city->FindMajorWise();
    Registry().CheckData();
    MendRegistry();

    // The order comes last, because CheckData and MendRegistry can still change the lists.
    // CheckData may also have dropped a king whom the file names, hence the test for null.
    for (pugi::xml_node element : body.children("KingsInfo")) {
        const KingPtr king = Registry().GetKingInfo(element.attribute("Name").value());
        if (!king) continue;
        RestoreOrder(king->Citys, element, "Citys");
        RestoreOrder(king->Generals, element, "Generals");
    }
    for (pugi::xml_node element : body.children("CitiesInfo"))
        RestoreOrder(Registry().GetCityInfo(element.attribute("Name").value())->Generals, element, "Generals");
}

// The order of reading matters: Station asks who owns a city, so cities precede generals, and
// armies take generals out of their cities, so they follow. Settle needs all of them. It has
// neither `write` nor `copy` and adds nothing to the file.
const RecordSection::Registration Sections[] = {
    {{.order = 200, .write = WriteKings, .read = ReadKings, .check = CheckKings}},
    {{.order = 300, .write = WriteCities, .read = ReadCities, .check = CheckCities}},
    {{.order = 500, .read = ReadGenerals, .copy = CopyGenerals, .check = CheckGenerals}},
    {{.order = 600, .write = WriteArmies, .read = ReadArmies, .check = CheckArmies}},
    {{.order = 650, .read = Settle, .check = CheckPlayersForce}},
};

} // namespace
