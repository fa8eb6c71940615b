/*
 * Keeps a tree of controls and works out sizes, boxes and coordinates for it. Setters store a
 * value and then ask for as little as will show it: a new picture, a repaint of the stored
 * painting, or a new layout. Layout requests climb through parent_ to the root, which passes them
 * on to its RootView. lay_out() later goes down the tree, asks needed_width() and then
 * needed_height() of the children, and stores their boxes through set_box(). A subtree without a
 * RootView collects its flags silently.
 */
#include "ui/control.h"

#include "ui/root_view.h"

namespace tuft {

// The char is never read. Only its lifetime counts: weak pointers from lifetime() expire when the
// control's members are destroyed, which is after a subclass's destructor has run.
Control::Control() : lifetime_(std::make_shared<char>()) {}
Control::~Control() = default;

// ---- the tree ----

void Control::insert_child(std::unique_ptr<Control> child) {
    Control& added = *child;
    added.parent_ = this;
    const auto is_below = [](int layer, const auto& other) { return layer < other->layer_; };
    // upper_bound finds the place after the last sibling of the same layer, so children_ stays
    // sorted: among layers 0, 0, 5, a new child of layer 0 gets index 2.
    const auto position = std::upper_bound(children_.begin(), children_.end(), added.layer_, is_below);
    children_.insert(position, std::move(child));
    // parent_ and the place in children_ are set by now, so on_added() can already look at the
    // parents and siblings.
    if (root_view_) added.enter_root_view(root_view_);
    added.relayout();
}

void Control::remove() {
    if (!parent_) return;
    auto& siblings = parent_->children_;
    const auto is_this = [this](const auto& sibling) { return sibling.get() == this; };
    const auto position = std::ranges::find_if(siblings, is_this);
    // Ownership is taken out before the erase, which would otherwise destroy the control while its
    // own method is running.
    std::unique_ptr<Control> self = std::move(*position);
    siblings.erase(position);
    // Has to come before parent_ is cleared, since the request climbs from the old parent.
    // on_removed(), called further below, sees no parent but still a RootView.
    parent_->relayout();
    parent_ = nullptr;
    RootView::free_later(std::move(self));
    if (root_view_) leave_root_view();
}

void Control::clear() {
    while (!children_.empty()) children_.back()->remove();
}

// Searches depth first: a child, then everything below it, then the next child. The control itself
// isn't compared.
Control* Control::find_any(std::string_view wanted) const {
    for (const auto& child : children_) {
        if (child->id == wanted) return child.get();
        if (Control* below = child->find_any(wanted)) return below;
    }
    return nullptr;
}

void Control::visit_tree(FunctionRef<void(Control&)> visit) {
    visit(*this);
    // Counts with an index because `visit` may add children, and a growing vector invalidates
    // iterators. Children appended meanwhile are visited too.
    for (size_t i = 0; i < children_.size(); i++) children_[i]->visit_tree(visit);
}

void Control::enter_root_view(RootView* root_view) {
    root_view_ = root_view;
    // Stored sizes may belong to a screen with another pixel density.
    known_width_ = known_for_width_ = -1;
    // The painting may also depend on the pixel density, through snapped_font(), so it is renewed
    // along with the layout.
    needs_paint_ = needs_layout_ = true;
    on_added();
    // on_added() may have added children, which are in the RootView already.
    for (size_t i = 0; i < children_.size(); i++)
        if (!children_[i]->root_view_) children_[i]->enter_root_view(root_view);
}

// Needs a non-null root_view_. Parents get on_removed() before their children, but are forgotten
// after them. The copied pointers stay valid because remove() delays freeing. A child that
// on_removed() has already taken out has no root_view_ any more and is skipped.
void Control::leave_root_view() {
    on_removed();
    // Iterate over a copy: on_removed() of one child may remove other children.
    std::vector<Control*> children;
    for (const auto& child : children_) children.push_back(child.get());
    for (Control* child : children)
        if (child->root_view_) child->leave_root_view();
    root_view_->forget(*this);
    root_view_ = nullptr;
}

// ---- appearance ----

// Requests a new picture in which this control's stored painting is used again. See redraw() for painting it anew.
void Control::request_picture() {
    if (root_view_) root_view_->needs_picture_ = true;
}

void Control::redraw() {
    needs_paint_ = true;
    request_picture();
}

void Control::relayout() {
    // Every ancestor is marked, as its size may depend on this one. The walk doesn't stop at a
    // control that is marked already, because set_box() sets needs_layout_ without telling the
    // parents.
    for (Control* control = this; control; control = control->parent_) {
        control->known_width_ = control->known_for_width_ = -1;
        control->needs_layout_ = true;
        const bool is_root = !control->parent_ && control->root_view_;
        if (!is_root) continue;
        control->root_view_->needs_layout_ = true;
        control->root_view_->needs_picture_ = true;
    }
}

void Control::set_visible(bool on) {
    if (visible_ == on) return;
    visible_ = on;
    lingering_ = false;
    relayout();
}

void Control::set_lingering(bool on) {
    // Only a hidden control can linger, so call set_visible(false) first. In the opposite order
    // the request is lost.
    lingering_ = on && !visible_;
    request_picture();
}

bool Control::visible_in_tree() const {
    for (const Control* control = this; control; control = control->parent_)
        if (!control->visible_) return false;
    return root_view_ != nullptr;
}

void Control::set_alpha(double alpha) {
    if (alpha_ == alpha) return;
    alpha_ = alpha;
    // The opacity isn't part of the stored painting, so a fade needs new pictures but no repaint.
    request_picture();
}

void Control::set_tint(Colour tint) {
    tint_ = tint;
    request_picture();
}

void Control::set_render_transform(const RenderTransform& transform) {
    if (render_transform_ == transform) return;
    render_transform_ = transform;
    request_picture();
}

void Control::set_layer(int layer) {
    if (layer_ == layer) return;
    layer_ = layer;
    if (!parent_) return;
    auto& siblings = parent_->children_;
    const auto has_lower_layer = [](const auto& a, const auto& b) { return a->layer_ < b->layer_; };
    // Siblings of equal layer keep their order. If A moves from layer 0 to 1 among A(0), B(0),
    // C(1), the result is B, A, C: A ends up below C, whereas a newly inserted child would go
    // above it.
    std::stable_sort(siblings.begin(), siblings.end(), has_lower_layer);
    parent_->relayout();
}

void Control::set_clip(ClipShape shape, double corner_radius) {
    clip_ = shape;
    clip_radius_ = corner_radius;
    request_picture();
}

void Control::set_skin(std::shared_ptr<Skin> skin) {
    skin_ = std::move(skin);
    redraw();
}

void Control::set_enabled(bool on) {
    if (enabled_ == on) return;
    enabled_ = on;
    redraw();
}

void Control::set_mark(std::string_view name, bool on) {
    // Erasing first keeps each name in the list at most once, however often it is set.
    std::erase(marks_, name);
    if (on) marks_.emplace_back(name);
}

bool Control::has_mark(std::string_view name) const {
    return std::find(marks_.begin(), marks_.end(), name) != marks_.end();
}

void Control::set_children_offset(Vec2 offset) {
    if (children_offset_ == offset) return;
    children_offset_ = offset;
    request_picture();
}

Font Control::snapped_font(Font font) const {
    constexpr double MIN_PIXELS = 4;
    if (!root_view_) return font;
    const double pixels_per_unit = root_view_->pixels_per_unit();
    // With 1.5 pixels per unit, size 15 gives 22.5 pixels, rounded to 23, so the result is about
    // 15.33 units. Size 2 would give 3 pixels and is raised to 4, or about 2.67 units.
    font.size = std::max(MIN_PIXELS, std::round(font.size * pixels_per_unit)) / pixels_per_unit;
    return font;
}

// ---- size and place ----

void Control::set_min_size(double w, double h) {
    if (min_size_ == Vec2{w, h}) return;
    min_size_ = {w, h};
    relayout();
}

void Control::set_expand(bool x, bool y, double share) {
    expand_x_ = x;
    expand_y_ = y;
    expand_share_ = share;
    relayout();
}

void Control::set_layout_align(LayoutAlign x, LayoutAlign y) {
    align_x_ = x;
    align_y_ = y;
    relayout();
}

void Control::set_placement(const Placement& placement) {
    placement_ = placement;
    relayout();
}

void Control::fill_parent(Edges inset) { set_placement({.kind = Placement::fills_parent, .inset = inset}); }

void Control::pin(double x, double y, Vec2 offset) {
    set_placement({.kind = Placement::pinned, .pin_point = {x, y}, .pin_offset = offset});
}

void Control::place_at(const Rect& box) { set_placement({.kind = Placement::fixed, .box = box}); }

// Asks the children recursively through content_width() and keeps the answer until relayout() or
// enter_root_view() resets it. A subclass whose content changes must therefore call relayout(), or
// the old size stays in use.
double Control::needed_width() const {
    if (known_width_ < 0) known_width_ = std::max(min_size_.x, content_width());
    return known_width_;
}

double Control::needed_height(double width) const {
    // Only the height for the latest width is kept, so asking for another width computes it again.
    if (known_for_width_ != width) {
        known_height_ = std::max(min_size_.y, content_height(width));
        known_for_width_ = width;
    }
    return known_height_;
}

std::vector<Control*> Control::layout_children() const {
    std::vector<Control*> list;
    for (const auto& child : children_)
        if (child->visible_ && child->placement_.kind == Placement::by_layout) list.push_back(child.get());
    return list;
}

// By default, the children are on top of each other, so the control is as large as the largest of them.
double Control::content_width() const {
    double widest = 0;
    for (const Control* child : layout_children()) widest = std::max(widest, child->needed_width());
    return widest;
}

double Control::content_height(double width) const {
    double highest = 0;
    for (const Control* child : layout_children()) highest = std::max(highest, child->needed_height(width));
    return highest;
}

void Control::arrange() {
    for (Control* child : layout_children()) place_child(*child, {0, 0, box_.w, box_.h});
}

void Control::place_child(Control& child, const Rect& area) {
    struct Span {
        double start, length;
    };
    // A child that needs more space than the area has isn't squeezed. It reaches beyond the area.
    const auto span_within = [](LayoutAlign align, Span available, double needed) -> Span {
        // Negative if the child needs more than there is. With 100 available and 140 needed, spare
        // is -40: `centre` starts at -20 and `end` at -40, so the child sticks out on both sides
        // or at the beginning.
        const double spare = available.length - needed;
        switch (align) {
        case LayoutAlign::fill: return {available.start, std::max(available.length, needed)};
        case LayoutAlign::begin: return {available.start, needed};
        case LayoutAlign::centre: return {available.start + spare / 2, needed};
        case LayoutAlign::end: return {available.start + spare, needed};
        }
        return available;
    };
    const Span x = span_within(child.align_x_, {area.x, area.w}, child.needed_width());
    // The height is asked for at the final width, since wrapped content may get lower when `fill`
    // widens the child.
    const Span y = span_within(child.align_y_, {area.y, area.h}, child.needed_height(x.length));
    child.set_box({x.start, y.start, x.length, y.length});
}

void Control::set_box(const Rect& box) {
    if (box == box_) return;
    const bool has_new_size = box.w != box_.w || box.h != box_.h;
    box_ = box;
    request_picture();
    // A control that only moves keeps its painting and its children's boxes, which are relative to
    // it.
    if (!has_new_size) return;
    needs_layout_ = needs_paint_ = true;
    on_resized();
}

// Places a child that was positioned by fill_parent, pin or place_at.
void Control::place_without_layout(Control& child) {
    const Placement& placement = child.placement_;
    switch (placement.kind) {
    case Placement::by_layout: return;
    case Placement::fills_parent: {
        const Edges& inset = placement.inset;
        // Goes through place_child(), so the child's LayoutAlign still applies within the margins.
        // Pinned and fixed children ignore it.
        place_child(child, {inset.left, inset.top, box_.w - inset.horizontal(), box_.h - inset.vertical()});
        return;
    }
    case Placement::pinned: {
        const double w = child.needed_width(), h = child.needed_height(w);
        // For a parent 540 wide and a child 100 wide, pin_point.x = 1 and an offset of -10 give 1
        // * 440 - 10 = 430, so the right edges are 10 units apart.
        const double x = placement.pin_point.x * (box_.w - w) + placement.pin_offset.x;
        const double y = placement.pin_point.y * (box_.h - h) + placement.pin_offset.y;
        child.set_box({x, y, w, h});
        return;
    }
    case Placement::fixed: {
        const double w = std::max(placement.box.w, child.needed_width());
        const double h = std::max(placement.box.h, child.needed_height(w));
        child.set_box({placement.box.x, placement.box.y, w, h});
        return;
    }
    }
}

// Lays out this control and everything below it, unless nothing has changed there.
void Control::lay_out() {
    if (!needs_layout_) return;
    // Cleared before the work, so that a relayout() called from arrange() or on_laid_out() stays
    // marked for another pass.
    needs_layout_ = false;
    arrange();
    for (size_t i = 0; i < children_.size(); i++) {
        Control& child = *children_[i];
        // A hidden child keeps its needs_layout_ flag. set_visible(true) marks the parents again,
        // which brings lay_out() back here.
        if (!child.visible_) continue;
        place_without_layout(child);
        child.lay_out();
    }
    on_laid_out();
}

Transform Control::to_parent() const {
    const Transform position = Transform::translation(box_.x, box_.y);
    if (render_transform_ == RenderTransform()) return position;
    const RenderTransform& t = render_transform_;
    const Vec2 pivot{t.pivot.x * box_.w, t.pivot.y * box_.h};
    const Vec2 moved_pivot = pivot + t.offset;
    // Applies from right to left: the pivot goes to the origin, then come scaling, rotation and
    // the way back plus the offset. In a 100 by 40 box scaled by 2 around its centre, the corner
    // (0, 0) goes to (-50, -20), (-100, -40) and finally (-50, -20), before the box position is
    // added.
    return position * Transform::translation(moved_pivot.x, moved_pivot.y) * Transform::rotation(t.rotation) *
           Transform::scaling(t.scale.x, t.scale.y) * Transform::translation(-pivot.x, -pivot.y);
}

Transform Control::to_view() const {
    Transform to_view;
    for (const Control* control = this; control; control = control->parent_) {
        to_view = control->to_parent() * to_view;
        if (!control->parent_) break;
        const Vec2 offset = control->parent_->children_offset_;
        // The parent's offset moves the placed child, so it comes after the child's to_parent()
        // and before the parent's own transform in the next round.
        to_view = Transform::translation(offset.x, offset.y) * to_view;
    }
    return to_view;
}

Rect Control::view_box() const { return to_view().map_rect({0, 0, box_.w, box_.h}); }

// ---- time ----

Timeline& Control::timeline() {
    if (!timeline_) timeline_ = std::make_unique<Timeline>();
    return *timeline_;
}

void Control::set_updating(bool on, double interval) {
    updating_ = on;
    update_interval_ = interval;
}

// ---- scenes ----

Scene::Scene() : ctx_(std::make_unique<Ctx>()) { set_updating(true); }
Scene::~Scene() = default;

}  // namespace tuft
