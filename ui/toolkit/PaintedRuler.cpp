/*
 * Lays a king's head and the colour of his realm's cloth over a scene, or switches its whole
 * object off.
 */
#include "ui/toolkit/PaintedRuler.h"

#include "engine/Resources.h"
#include "engine/view/Image.h"
#include "ui/toolkit/Portraits.h"
#include "ui/toolkit/RealmFlag.h"

COMPONENT(PaintedRuler)

void PaintedRuler::Show(const std::string& king) {
    const PicturePtr robe = m_robe->GetPicture();
    // Scene and robe must come from the same resources, or the robe would lie over a picture it
    // was not made for.
    const bool isShown = !king.empty() && robe && Resources::For(m_scene) == Resources::For(robe->Name());
    Owner().SetActive(isShown);
    if (!isShown) return;
    m_robe->Tint = RealmColors::Of(king).cloth;
    Utility::SetGeneralHead(m_head, king);
    for (const auto& part : Owner().Children())
        if (const PicturePtr picture = Ref(part->Get<Image>())->GetPicture()) picture->Prefetch();
}
