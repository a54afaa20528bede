/*
 * The screen of the king's relations. InitView copies them into m_relations and m_list shows a row
 * for each, while the handlers of the rows work by name instead of index and so don't depend on
 * the order of the list. The handlers of a courtship follow one another through callbacks, from
 * OnSelectTarget to OfferPass.
 */
#pragma once
#include "ui/toolkit/RowList.h"
#include "ui/toolkit/SlidingView.h"
#include "world/RelationshipInfo.h"

class Field;
class Image;
class PoemQuiz;
class Text;

// The king's courtships, marriages and children.
class RelationshipControl : public SlidingView<RelationshipControl> {
public:
    static constexpr const char* PrefabPath = "Prefabs/UI/RelationshipPanel";

    // The screen is closed by then.
    static void OnDuelOver(bool hasWon);

    Ref<Object> m_title, m_panel, m_frame, m_buttonRelation, m_buttonClose, m_itemRoot, m_itemExample, m_empty;
    // Started by BeginQuiz; its result comes to OnQuizOver.
    Ref<PoemQuiz> m_poemRoot;
    Ref<Object> m_childNameRoot, m_buttonChildNameOK;
    Ref<Text> m_textChildNameMessage;
    Ref<Field> m_inputChildName;
    // Both are optional and are tested before use.
    Ref<Image> m_kingsHead, m_othersHead; // of the painted couple

private:
    void Created() override;
    // Has to follow each change to the relations, as the rows show a copy.
    void InitView();
    void PaintBesideKing(const std::string& name);
    void FillRow(Object& row, const RelationshipInfo& relation);
    void OnButtonRelation();
    void OnSelectTarget(std::string name);
    void BeginQuiz(const std::string& name);
    void OnQuizOver(const std::string& name, bool hasPassed);
    void AnnounceDuel(const std::string& name);
    // Speaks of m_opponent, so AnnounceDuel must have set it.
    void OfferPass(const std::string& name);
    void OnButtonMarry(const std::string& name);
    void OnButtonMarryOK(const std::string& name);
    // Only opens the box for the name; OnButtonChildNameOK does the naming.
    void OnButtonChild(const std::string& spouse);
    void OnButtonChildNameOK(const std::string& spouse, bool isBoy);

    std::string m_opponent; // of the test under way; none where nobody could fight
    // A snapshot of Courtship::List, indexed by the rows. It is replaced as a whole, so no
    // reference into it may outlive InitView.
    std::vector<RelationshipInfo> m_relations;
    RowList<ListRow> m_list;
};
ELEMENTS(RelationshipControl, m_title, m_panel, m_frame, m_buttonRelation, m_buttonClose, m_itemRoot, m_itemExample,
         m_empty, m_poemRoot, m_childNameRoot, m_buttonChildNameOK, m_textChildNameMessage, m_inputChildName)
MAYBE(RelationshipControl, m_kingsHead, m_othersHead)
