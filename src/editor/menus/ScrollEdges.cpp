/*
 * Lays a fading veil with a chevron over both ends of a scroll view and shows each only while more
 * content is hidden behind it. AddScrollEdges builds the two edges, switched off, and hands them
 * to a ScrollEdges component. Its Show runs whenever the view reports a new position and works out
 * how much is out of sight at either end. A click on the button of an edge sets the view gliding
 * that way.
 */
#include "editor/menus/ScrollEdges.h"

#include <algorithm>

#include "engine/ui/Widgets.h"

namespace Mokura::Editor {

namespace {

// All in the half at that side, below the sign, and nothing at the other end.
SpritePtr Fade(Edge side) {
  // For the bottom, i = 0 gives 2 * 31 / 31 = 2, cut to 1; i = 15 is still 1, i = 16 gives 30 /
  // 31, and i = 31 gives 0. Top and right run the other way, since their outer end has the highest
  // i.
  constexpr int length = 32;
  bool isUpright = side == Edge::Top || side == Edge::Bottom;
  bool grows = side == Edge::Top || side == Edge::Right;
  Picture picture(isUpright ? 1 : length, isUpright ? length : 1, Color::White);
  for (int i = 0; i < length; ++i) {
    float alpha = std::min(2 * float(grows ? i : length - 1 - i) / (length - 1), 1.0f);
    picture.Set(isUpright ? 0 : i, isUpright ? i : 0, Color::White.WithAlpha(alpha));
  }
  auto texture = std::make_shared<Texture>(std::move(picture), "Fade");
  // Without clamping, filtering at the border could mix the opaque end with the clear one
  // opposite.
  texture->wrap = TextureWrap::Clamp;
  return MakeSprite(texture);
}

// Scrolls on by most of what is seen.
class ScrollOn final : public UIComponent, public ClickHandler {
 public:
  Vec2 way{0};  // of the content

  void HandleClick(PointerEvent&) override {
    auto& view = *Owner().GetComponentInParent<ScrollView>();
    // A viewport 500 high gives a speed of 800 and a glide of about 400, so a fifth of what was
    // seen stays in sight.
    view.SetVelocity(way * view.Viewport().Size() * 1.6f);  // it glides half as far as in a second
  }
};

SceneObject& AddEdge(ScrollView& view, Edge side, Icon icon, Color color) {
  constexpr float size = 36, iconSize = 18;
  SceneObject& edge = AddElement(view, "More").Dock(side, size).Owner();
  auto& veil = AddElement(edge, "Veil").Fill().Owner().AddComponent<Image>();
  veil.sprite = Fade(side);
  veil.color = color;
  // The veil lets touches through to the list; only the button below takes them.
  veil.catchesTouches = false;
  Image& sign = AddIcon(edge, icon, iconSize);
  sign.color = CurrentTheme().quietText;
  Vec2 outer = side == Edge::Top      ? Anchor::Top
               : side == Edge::Bottom ? Anchor::Bottom
               : side == Edge::Left   ? Anchor::Left
                                      : Anchor::Right;
  sign.Frame().Pin(outer, Vec2(iconSize));
  // A finger needs room. In a list it gets less: what is half veiled there can still be pressed.
  const Vec2 room(size, view.vertical ? iconSize : size);
  SceneObject& button = AddElement(edge, "Button").Pin(outer, room).Owner();
  // Clear, but still an image, so that there is an area to press.
  button.AddComponent<Image>().color = Color::Clear;
  // From a side to the centre is half the anchor range, doubled to a length of 1. It points
  // inward, so the upper button moves the content down.
  button.AddComponent<ScrollOn>().way = (Anchor::Center - outer) * 2.0f;
  edge.SetActive(false);
  return edge;
}

}  // namespace

void ScrollEdges::OnComponentCreated() {
  GetComponent<ScrollView>()->ValueChanged.Subscribe(*this, [this](Vec2) { Show(); });
}

void ScrollEdges::Show() {
  constexpr float least = 4;  // units out of sight
  auto& view = *GetComponent<ScrollView>();
  int axis = view.vertical ? 1 : 0;
  float hidden = view.content->Size()[axis] - view.Viewport().Size()[axis];
  // With 500 of content in a viewport of 300, hidden is 200. A vertical position of 1 is the top:
  // 200 lie towards the end, none towards the beginning, and only the lower edge shows.
  float toTheEnd = hidden * view.Position()[axis], toTheBeginning = hidden - toTheEnd;
  // A horizontal position counts from the beginning, so the two change places.
  if (!view.vertical) std::swap(toTheEnd, toTheBeginning);
  // hidden is negative when the content is smaller than the viewport, and then neither edge shows,
  // whatever the position is.
  before->SetActive(hidden > least && toTheBeginning > least);
  after->SetActive(hidden > least && toTheEnd > least);
}

ScrollEdges& AddScrollEdges(ScrollView& view, Color color) {
  SceneObject& before = view.vertical ? AddEdge(view, Edge::Top, Icon::ChevronUp, color)
                                      : AddEdge(view, Edge::Left, Icon::ChevronLeft, color);
  SceneObject& after = view.vertical ? AddEdge(view, Edge::Bottom, Icon::ChevronDown, color)
                                     : AddEdge(view, Edge::Right, Icon::ChevronRight, color);
  // Both edges are set in the callback, because Show uses them without a test.
  return view.Owner().AddComponent<ScrollEdges>([&](ScrollEdges& edges) {
    edges.before = before;
    edges.after = after;
  });
}

}  // namespace Mokura::Editor
