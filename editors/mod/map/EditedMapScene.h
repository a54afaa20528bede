#pragma once
#include "campaign/map/MapView.h"
#include "editors/mod/rules/EraMap.h"
#include "engine/Job.h"

class RoadOverlay;

// An EraMap on the campaign's MapView, with the editor's grips over it; it tells what lies under the pointer.
class EditedMapScene : public Component {
public:
    struct Hit {
        PointInfo point;
        bool isOnGrip = false; // else on a city's picture or name
    };

    // Of the edited era; takes the camera until it is closed.
    static EditedMapScene& Open();
    void Close();

    void Show(const EraMap& map, const std::optional<PointInfo>& selected, bool withRoads);
    void ShowHovered(const std::optional<PointInfo>& point);
    // Lets the camera go wherever there is something, also beside the picture.
    void FitCamera(const EraMap& map);
    // Unless it is well in view.
    void GlideTo(Vec2 place) const;

    Vec2 OnCanvas(Vec2 place) const;
    Vec2 PlaceUnder(Vec2 canvasPoint) const;
    // The nearest grip in reach, else a city.
    std::optional<Hit> HitAt(Vec2 place) const;
    Vec2 Size() const { return m_view->Size(); }

private:
    Job ShowPictureOnceDecoded(PicturePtr picture);
    void ShowCities(const EraMap& map);
    void LateStep() override;

    Ref<MapView> m_view;
    Ref<RoadOverlay> m_overlay;
    OrderedMap<std::string, int> m_flags; // by king
    std::vector<PointInfo> m_points;      // one for each grip; the cities first, as the view has them
};
