/*
 * Small helpers that the envoy forms share: the way back to the plots menu, red text, and the
 * pictures beside a choice.
 */
#include "court/diplomacy/EnvoyPanel.h"

#include "config/LuaDataManager.h"
#include "court/Display.h"
#include "court/diplomacy/UsePlotPanel.h"
#include "ui/toolkit/Portraits.h"
#include "ui/toolkit/RealmFlag.h"

void ShowPlots() {
    UsePlotPanel::Show();
}

std::string Warning(const std::string& text) {
    return "<color=#AD3628>" + text + "</color>";
}

// The name alone doesn't tell its kind, so each picture looks it up in its own table and gets the
// empty name if it isn't there. A term such as "3" can thus go through here too.
void ShowPictureOf(const std::string& choice, const Object& button) {
    const DataManager& data = DataManager::Instance();
    if (const Ref<Object> face = button.Child("Face"))
        Utility::SetGeneralFace(face, data.Generals.Contains(choice) ? choice : "");
    if (const Ref<Object> item = button.Child("Item"))
        ShowItemIcon(item, LuaDataManager::Item.Contains(choice) ? choice : "");
    if (const Ref<Object> flag = button.Child("Flag"))
        Ref(flag->Get<RealmFlag>())->Show(data.Kings.Contains(choice) ? choice : "");
}
