// What scripts see of the tables, texts, pictures and animations.
#include "config/AnimationComponent.h"
#include "config/GlobalConfig.h"
#include "config/Labels.h"
#include "config/LuaDataManager.h"
#include "config/Pictures.h"
#include "config/ScriptTables.h"
#include "config/TableReader.h"
#include "core/script/Bind.h"
#include "engine/view/Text.h"

namespace {

// Any file of that table's form, such as one of a MOD's own.
template<class Table> std::shared_ptr<Table> ReadTable(std::string resource) {
    // The report only refers to this list, so the list has to be declared first and outlive it.
    // The errors are logged and not handed to the script, which gets the table in any case, with
    // whatever was read into it.
    ContentErrors errors;
    ContentReport report(errors);
    const auto table = std::make_shared<Table>();
    TableReader::Read(resource, *table, report);
    LogAndTell(errors);
    return table;
}

} // namespace

SCRIPT_CLASS(LuaDataManager)
SCRIPT_MORE(LuaDataManager) {
    script.Add("LoadConfigs", [] {
        // A copy from before the loading is put back after it, so values that scripts have set in
        // the constants survive a reload of the tables.
        const DataGlobalConfig_CS constants = GlobalConfig::Data; // only GlobalConfig.LoadConfig reads them anew
        LogAndTell(LuaDataManager::LoadConfigs());
        GlobalConfig::Data = constants;
    });
}

SCRIPT_CLASS(ItemTable)
SCRIPT_MORE(ItemTable) {
    script.Method("GetItemList", [](const ItemTable& items) { return items.GetItemList(); });
}

SCRIPT_CLASS(DataBattle)
SCRIPT_CLASS(DataForce)
SCRIPT_CLASS(DataResourcePath)
SCRIPT_CLASS(DataItem)
SCRIPT_CLASS(DataMagic)
SCRIPT_CLASS(XMLDataMagicEffect)
SCRIPT_CLASS(XMLDataMagicGroup)
SCRIPT_CLASS(DataWise)
SCRIPT_CLASS(DataMessage)
SCRIPT_CLASS(DataTerrain)
SCRIPT_CLASS(DataThingsFlags)
SCRIPT_CLASS(XMLDataGeneralFace)
SCRIPT_CLASS(DataThingsMagic)
SCRIPT_CLASS(DataThingsSoldier)
SCRIPT_CLASS(DataThingsDeadHorse)
SCRIPT_CLASS(DataThingsThrownWeapon)
SCRIPT_CLASS(DataThingsGeneral)
SCRIPT_CLASS(DataThingsWeapon)
SCRIPT_CLASS(DataThingsHorse)
SCRIPT_CLASS(DataDunmereSystem)
SCRIPT_CLASS(DataLanguage_CS)

SCRIPT_MORE(XMLReadItem) {
    // Made as ItemTable and not as Table<DataItem>, so that the script can call GetItemList on it,
    // too.
    script.Add("New", ReadTable<ItemTable>);
}
SCRIPT_MORE(XMLReadMagic) {
    script.Add("New", ReadTable<Table<DataMagic>>);
}
SCRIPT_MORE(XMLReadMessage) {
    // The look-up of MessageTable ignores blanks around a key, which the plain table of
    // DataMessage would not promise.
    script.Add("New", ReadTable<MessageTable>);
}
SCRIPT_MORE(XMLReadTerrain) {
    script.Add("New", ReadTable<Table<DataTerrain>>);
}
SCRIPT_MORE(XMLReadThingsMagic) {
    script.Add("New", ReadTable<Table<DataThingsMagic>>);
}
SCRIPT_MORE(XMLReadWise) {
    script.Add("New", ReadTable<Table<DataWise>>);
}
SCRIPT_MORE(XMLReadDunmereSystem) {
    // Called GetData because the result is a single record and not a table of rows with keys.
    script.Add("GetData", ReadTable<DataDunmereSystem>);
}

SCRIPT_CLASS(DataGlobalConfig_CS)
SCRIPT_CLASS(GlobalConfig)
SCRIPT_MORE(GlobalConfig) {
    script.Field("ServerDress", [] { return GlobalConfig::ServerDress; }); // not theirs to change
    script.Add("LoadConfig", [] {
        ContentErrors errors;
        ContentReport report(errors);
        // Replaces all the constants at once, so what scripts had set in them before is gone.
        GlobalConfig::Data = ReadGlobalConfig(report);
        LogAndTell(errors);
    });
}

SCRIPT_CLASS(AnimationComponent)

SCRIPT_NAMESPACE(Utility, SetText, GetText, SetTextColor, SetImage, SetImageColor, SetLanguageText, YearText,
                 CreateSprite, SetSprite, SetPlanTexture, GetSpriteSize, GetSpriteSortingOrder, SetSpriteSortingOrder,
                 ScaleTexture)
SCRIPT_MORE(Utility) {
    script.Add("GetSprite", [](std::string path) { return Utility::CopyOf(Utility::GetSprite(path)); });
    script.Add("GetLanguageText", [](Value idOrText, Ref<Text> label, std::string format) {
        // One name serves both forms, and the kind of the first argument decides. A text is looked
        // up as it is, and label and format play no part, so "12" in quotes is a text and not an
        // id. The number 12 is first passed on with the label and the format; the text that is
        // returned comes from a second call, which knows nothing of the format.
        if (idOrText.GetKind() == Value::Kind::Text) return Utility::GetLanguageText(idOrText.Text());
        Utility::GetLanguageText(FromValue<int>(idOrText), label, format);
        return Utility::GetLanguageText(FromValue<int>(idOrText));
    });
}
