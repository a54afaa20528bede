#pragma once
#include "ui/toolkit/View.h"

#include <functional>

class KingInfo;

// A column of toggles, one for each king, inside a screen that wants one picked. It is built in its first frame, so
// whoever opens that screen may still set `m_type` and `m_note`.
class SelectKingListView : public ViewPart<SelectKingListView> {
public:
    enum class Purpose { None, KingChoice, ForceMap, AlliancePartner, AllianceEnemy, GiftReceiver };

    using Note = std::function<std::string(const std::string& king)>;

    Purpose m_type = Purpose::None;
    Note m_note; // below each name, if the row has a Note
    Ref<Object> m_itemExample, m_buttonsRoot;
    Ref<Object> m_content; // of a Scroll, if the rows are not to stand on the list itself
    Ref<Object> m_confirmBoxRoot, m_buttonConfirmOK, m_buttonConfirmCancel; // for the last three purposes
    Ref<Object> m_textBound; // who can be no partner, being bound to others

private:
    void Started() override;
    bool IsOffered(const KingInfo& king) const;
    bool IsBound(const KingInfo& king) const;
    Ref<Object> AddRow(const std::string& king, float y);
    void OnSelect(const std::string& king);
    void OfferToConfirm();
    void CallHook(const std::string& function, const std::string& king) const;
    void OnConfirmOK();
    Handler<std::string> Door() const;

    std::string m_currentSelect;
};
ELEMENTS(SelectKingListView, m_itemExample)
MAYBE(SelectKingListView, m_content, m_buttonsRoot, m_confirmBoxRoot, m_buttonConfirmOK, m_buttonConfirmCancel,
      m_textBound)
DESCRIBE(SelectKingListView, m_type)
