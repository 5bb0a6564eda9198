/*
 * Turns a HarfBuzz glyph into closed polygons, and those into simpler outlines, merged outlines or
 * triangles. ReadOutline has HarfBuzz call the pen functions, which flatten curves into points
 * measured in ems. Simplified drops corners that matter little, Cleaned joins overlapping contours
 * and Filled makes triangles; the last two share a GLU tessellation whose callbacks collect the
 * result. A contour is closed without repeating its first point.
 */
#include "engine/text/GlyphOutline.h"

#include <GL/glu.h>

#include <algorithm>
#include <cmath>
#include <deque>
#include <memory>

namespace Engine {
namespace {

constexpr float Tolerance = 0.0015f;  // how far a flattened curve may be off
constexpr int MaxSteps = 16;

struct Pen {
  Outline outline;
  Vec2 at{0};
  float scale;

  Vec2 Point(float x, float y) const { return Vec2(x, y) * scale; }
  void Add(Vec2 point) {
    at = point;
    // Repeated points would give edges without length. `at` moves even when the point is left out,
    // because the next curve starts there.
    if (outline.back().empty() || glm::distance(outline.back().back(), point) > 1e-5f)
      outline.back().push_back(point);
  }
  // `bend`: the largest second difference of the control points.
  template <class Curve>
  void AddCurve(float bend, Curve curve) {
    // A curve cut into n lines is off by at most bend / (4 * n * n), which is solved for n here. A
    // bend of 0.1 gives the root of 16.7, about 4.1, so 5 steps; a straight one still gets 1.
    int steps = std::clamp(int(std::ceil(std::sqrt(bend / (4 * Tolerance)))), 1, MaxSteps);
    for (int i = 1; i <= steps; ++i) Add(curve(float(i) / float(steps)));
  }
};

void MoveTo(hb_draw_funcs_t*, void* data, hb_draw_state_t*, float x, float y, void*) {
  Pen& pen = *static_cast<Pen*>(data);
  // Add writes to the last contour, so a move has to come before lines and curves.
  pen.outline.emplace_back();
  pen.Add(pen.Point(x, y));
}

void LineTo(hb_draw_funcs_t*, void* data, hb_draw_state_t*, float x, float y, void*) {
  Pen& pen = *static_cast<Pen*>(data);
  pen.Add(pen.Point(x, y));
}

void QuadraticTo(hb_draw_funcs_t*, void* data, hb_draw_state_t*, float x1, float y1, float x2, float y2,
                 void*) {
  Pen& pen = *static_cast<Pen*>(data);
  Vec2 a = pen.at, b = pen.Point(x1, y1), c = pen.Point(x2, y2);
  pen.AddCurve(glm::length(a - 2.0f * b + c), [=](float t) {
    float s = 1 - t;
    return a * (s * s) + b * (2 * s * t) + c * (t * t);
  });
}

void CubicTo(hb_draw_funcs_t*, void* data, hb_draw_state_t*, float x1, float y1, float x2, float y2, float x3,
             float y3, void*) {
  Pen& pen = *static_cast<Pen*>(data);
  Vec2 a = pen.at, b = pen.Point(x1, y1), c = pen.Point(x2, y2), d = pen.Point(x3, y3);
  // A cubic's second derivative reaches 6 times the larger difference, a quadratic's 2 times. The
  // factor 3 lets both use the same formula for steps.
  float bend = 3 * std::max(glm::length(a - 2.0f * b + c), glm::length(b - 2.0f * c + d));
  pen.AddCurve(bend, [=](float t) {
    float s = 1 - t;
    return a * (s * s * s) + b * (3 * s * s * t) + c * (3 * s * t * t) + d * (t * t * t);
  });
}

// Runs GLU's tessellator, which needs no graphics context.
class Tessellation {
 public:
  // Does all the work at once; GLU hands `this` to the callbacks as their last argument. With
  // edgesOnly the result is the boundary in `lines`, otherwise it is triangles, three indices each
  // in `order`.
  Tessellation(const Outline& outline, bool edgesOnly) {
    std::unique_ptr<GLUtesselator, decltype(&gluDeleteTess)> tess(gluNewTess(), gluDeleteTess);
    using Callback = void (*)();
    gluTessCallback(tess.get(), GLU_TESS_BEGIN_DATA, reinterpret_cast<Callback>(&Begin));
    gluTessCallback(tess.get(), GLU_TESS_VERTEX_DATA, reinterpret_cast<Callback>(&Vertex));
    gluTessCallback(tess.get(), GLU_TESS_COMBINE_DATA, reinterpret_cast<Callback>(&Combine));
    // With edge flags asked for, there are only plain triangles.
    if (!edgesOnly)
      gluTessCallback(tess.get(), GLU_TESS_EDGE_FLAG_DATA, reinterpret_cast<Callback>(&EdgeFlag));
    gluTessProperty(tess.get(), GLU_TESS_WINDING_RULE,
                    edgesOnly ? GLU_TESS_WINDING_NONZERO : GLU_TESS_WINDING_POSITIVE);
    gluTessProperty(tess.get(), GLU_TESS_BOUNDARY_ONLY, edgesOnly);
    // Fixes the plane and the sense of turning, so that counterclockwise contours count as
    // positive. Without it GLU would work out a normal from the points.
    gluTessNormal(tess.get(), 0, 0, 1);
    gluTessBeginPolygon(tess.get(), this);
    for (auto& contour : outline) {
      gluTessBeginContour(tess.get());
      for (Vec2 point : contour) {
        Corner& corner = NewCorner(point.x, point.y);
        gluTessVertex(tess.get(), corner.place, &corner);
      }
      gluTessEndContour(tess.get());
    }
    gluTessEndPolygon(tess.get());
  }

  Outline lines;  // triangles come as one line of their corners
  std::vector<uint32_t> order;
  // Includes the corners that Combine made, in the order of their indices, so `order` can point
  // straight into the result.
  std::vector<Vec2> Points() const {
    std::vector<Vec2> points;
    for (const Corner& corner : corners_) points.emplace_back(corner.place[0], corner.place[1]);
    return points;
  }

 private:
  struct Corner {
    GLdouble place[3];
    uint32_t index;
  };
  Corner& NewCorner(double x, double y) {
    return corners_.emplace_back(Corner{{x, y, 0}, uint32_t(corners_.size())});
  }

  static void Begin(GLenum, void* self) { static_cast<Tessellation*>(self)->lines.emplace_back(); }
  static void Vertex(void* data, void* self) {
    auto& corner = *static_cast<Corner*>(data);
    auto& tessellation = *static_cast<Tessellation*>(self);
    tessellation.lines.back().emplace_back(corner.place[0], corner.place[1]);
    tessellation.order.push_back(corner.index);
  }
  // GLU calls this where edges cross or points coincide, and needs a corner that outlives the
  // call. Outlines that cross themselves can't be tessellated without it.
  static void Combine(GLdouble place[3], void* [4], GLfloat[4], void** made, void* self) {
    *made = &static_cast<Tessellation*>(self)->NewCorner(place[0], place[1]);
  }
  // Does nothing itself: that it is registered is what keeps GLU from making fans and strips.
  static void EdgeFlag(GLboolean, void*) {}

  std::deque<Corner> corners_;  // GLU keeps their addresses
};

// Adds the start of the line from one corner to another, and the corners between that lie too far from it.
void AddCorners(const std::vector<Vec2>& contour, size_t from, size_t to, float tolerance,
                std::vector<Vec2>& kept) {
  // `to` may be the contour's size, which stands for the first corner again and so closes the
  // loop. The contour must not be empty.
  Vec2 start = contour[from], way = contour[to % contour.size()] - start;
  float length = glm::length(way), farthest = tolerance;
  size_t corner = from;
  for (size_t i = from + 1; i < to; ++i) {
    Vec2 aside = contour[i] - start;
    // On the first call start and end are the same corner, so there is no line and the plain
    // distance counts. For a unit square the opposite corner is farthest at 1.41; the other two
    // then lie 0.71 off the diagonal.
    float distance = length > 0 ? std::abs(way.x * aside.y - way.y * aside.x) / length : glm::length(aside);
    if (distance <= farthest) continue;
    farthest = distance;
    corner = i;
  }
  // The end isn't added here, since the next stretch adds it as its own start. Thus no corner
  // comes twice, and the order of the two calls below keeps that of the contour.
  if (corner == from) return kept.push_back(start);
  AddCorners(contour, from, corner, tolerance, kept);
  AddCorners(contour, corner, to, tolerance, kept);
}

}  // namespace

Outline ReadOutline(hb_font_t* font, hb_codepoint_t glyph) {
  static hb_draw_funcs_t* functions = [] {
    hb_draw_funcs_t* made = hb_draw_funcs_create();
    hb_draw_funcs_set_move_to_func(made, MoveTo, nullptr, nullptr);
    hb_draw_funcs_set_line_to_func(made, LineTo, nullptr, nullptr);
    hb_draw_funcs_set_quadratic_to_func(made, QuadraticTo, nullptr, nullptr);
    hb_draw_funcs_set_cubic_to_func(made, CubicTo, nullptr, nullptr);
    return made;
  }();
  int widthOfEm, heightOfEm;
  hb_font_get_scale(font, &widthOfEm, &heightOfEm);
  Pen pen;
  // Makes the em 1 wide: with a scale of 1000, x 250 becomes 0.25. A scale of 0 puts all points in
  // one place, and the contours are dropped below.
  pen.scale = widthOfEm ? 1.0f / float(widthOfEm) : 0;
  hb_font_get_glyph_shape(font, glyph, functions, &pen);
  for (auto& contour : pen.outline) {
    // Fonts may end a contour on its starting point, which would be a corner twice.
    if (contour.size() > 1 && glm::distance(contour.front(), contour.back()) < 1e-5f) contour.pop_back();
  }
  std::erase_if(pen.outline, [](auto& contour) { return contour.size() < 3; });
  return std::move(pen.outline);
}

Outline Simplified(const Outline& outline, float tolerance) {
  Outline simple;
  for (const std::vector<Vec2>& contour : outline) {
    std::vector<Vec2> kept;
    AddCorners(contour, 0, contour.size(), tolerance, kept);
    // The first corner is kept at any tolerance, but one or two corners enclose nothing, so small
    // contours can vanish altogether.
    if (kept.size() > 2) simple.push_back(std::move(kept));
  }
  return simple;
}

// Under the non-zero rule, overlapping contours that turn the same way become one boundary, and
// one that turns the other way can still cut a hole.
Outline Cleaned(const Outline& outline) {
  Outline lines = std::move(Tessellation(outline, true).lines);
  std::erase_if(lines, [](auto& contour) { return contour.size() < 3; });
  return lines;
}

// Under the positive rule only areas with a winding above zero are filled: a clockwise contour
// inside a counterclockwise one is a hole, and alone it gives no triangles.
FlatTriangles Filled(const Outline& outline) {
  Tessellation tessellation(outline, false);
  return {tessellation.Points(), std::move(tessellation.order)};
}

}  // namespace Engine
