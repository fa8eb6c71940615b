#include "ui/control.h"

#include "ui/root_view.h"

namespace tuft {

Control::Control() : alive_(std::make_shared<char>()) {}
Control::~Control() = default;

// ---- the tree ----

void Control::adopt(std::unique_ptr<Control> child) {
    Control& c = *child;
    c.parent_ = this;
    const auto above = std::upper_bound(children_.begin(), children_.end(), c.layer_, [](int layer, const auto& other) { return layer < other->layer_; });
    children_.insert(above, std::move(child));
    if (root_view_) c.enter(root_view_);
    c.relayout();
}

void Control::remove() {
    if (!parent_) return;
    auto& siblings = parent_->children_;
    const auto me = std::find_if(siblings.begin(), siblings.end(), [this](const auto& c) { return c.get() == this; });
    std::unique_ptr<Control> self = std::move(*me);
    siblings.erase(me);
    parent_->relayout();
    parent_ = nullptr;
    RootView::free_later(std::move(self));
    if (root_view_) leave();
}

void Control::clear() {
    while (!children_.empty()) children_.back()->remove();
}

Control* Control::find_any(std::string_view wanted) const {
    for (const auto& child : children_) {
        if (child->id == wanted) return child.get();
        if (Control* below = child->find_any(wanted)) return below;
    }
    return nullptr;
}

void Control::visit_tree(FunctionRef<void(Control&)> with) {
    with(*this);
    for (size_t i = 0; i < children_.size(); i++) children_[i]->visit_tree(with);
}

void Control::enter(RootView* root_view) {
    root_view_ = root_view;
    // What was measured elsewhere was measured for another screen.
    known_width_ = known_for_ = -1;
    stale_ = unlaid_ = true;
    on_added();
    for (size_t i = 0; i < children_.size(); i++)
        if (!children_[i]->root_view_) children_[i]->enter(root_view);
}

void Control::leave() {
    on_removed();
    // A copy: what leaves may remove others on its way out.
    std::vector<Control*> below;
    for (const auto& child : children_) below.push_back(child.get());
    for (Control* child : below)
        if (child->root_view_) child->leave();
    root_view_->forget(*this);
    root_view_ = nullptr;
}

// ---- how it shows ----

void Control::redraw() {
    stale_ = true;
    if (root_view_) root_view_->changed_ = true;
}

void Control::relayout() {
    for (Control* c = this; c; c = c->parent_) {
        c->known_width_ = c->known_for_ = -1;
        c->unlaid_ = true;
        if (!c->parent_ && c->root_view_) c->root_view_->unlaid_ = c->root_view_->changed_ = true;
    }
}

void Control::set_visible(bool on) {
    if (visible_ == on) return;
    visible_ = on;
    lingering_ = false;
    relayout();
}

void Control::set_lingering(bool on) {
    lingering_ = on && !visible_;
    if (root_view_) root_view_->changed_ = true;
}

bool Control::visible_in_tree() const {
    for (const Control* c = this; c; c = c->parent_)
        if (!c->visible_) return false;
    return root_view_ != nullptr;
}

void Control::set_alpha(double alpha) {
    if (alpha_ == alpha) return;
    alpha_ = alpha;
    if (root_view_) root_view_->changed_ = true;
}

void Control::set_tint(Colour tint) {
    tint_ = tint;
    if (root_view_) root_view_->changed_ = true;
}

void Control::set_render_transform(const RenderTransform& transform) {
    if (render_transform_ == transform) return;
    render_transform_ = transform;
    if (root_view_) root_view_->changed_ = true;
}

void Control::set_layer(int layer) {
    if (layer_ == layer) return;
    layer_ = layer;
    if (!parent_) return;
    std::stable_sort(parent_->children_.begin(), parent_->children_.end(), [](const auto& a, const auto& b) { return a->layer_ < b->layer_; });
    parent_->relayout();
}

void Control::set_clip(ClipShape shape, double radius) {
    clip_ = shape;
    radius_ = radius;
    if (root_view_) root_view_->changed_ = true;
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
    std::erase(marks_, name);
    if (on) marks_.emplace_back(name);
}

bool Control::has_mark(std::string_view name) const { return std::find(marks_.begin(), marks_.end(), name) != marks_.end(); }

void Control::set_children_offset(Vec2 shift) {
    if (children_offset_ == shift) return;
    children_offset_ = shift;
    if (root_view_) root_view_->changed_ = true;
}

// ---- size and place ----

Font Control::snapped_font(Font font) const {
    if (!root_view_) return font;
    const double px = root_view_->pixels_per_unit();
    font.size = std::max(4.0, std::round(font.size * px)) / px;
    return font;
}

void Control::set_min_size(double w, double h) {
    if (min_size_ == Vec2{w, h}) return;
    min_size_ = {w, h};
    relayout();
}

void Control::set_expand(bool x, bool y, double share) {
    expand_x_ = x;
    expand_y_ = y;
    share_ = share;
    relayout();
}

void Control::set_layout_align(LayoutAlign x, LayoutAlign y) {
    align_x_ = x;
    align_y_ = y;
    relayout();
}

void Control::fill_parent(Edges inset) {
    place_ = {Place::inset, inset, {}, {}, {}};
    relayout();
}

void Control::pin(double x, double y, Vec2 offset) {
    place_ = {Place::pinned, {}, {x, y}, offset, {}};
    relayout();
}

void Control::place_at(const Rect& box) {
    place_ = {Place::fixed, {}, {}, {}, box};
    relayout();
}

double Control::needed_width() const {
    if (known_width_ < 0) known_width_ = std::max(min_size_.x, content_width());
    return known_width_;
}

double Control::needed_height(double width) const {
    if (known_for_ != width) {
        known_height_ = std::max(min_size_.y, content_height(width));
        known_for_ = width;
    }
    return known_height_;
}

std::vector<Control*> Control::layout_children() const {
    std::vector<Control*> list;
    for (const auto& child : children_)
        if (child->visible_ && child->place_.kind == Place::flow) list.push_back(child.get());
    return list;
}

double Control::content_width() const {
    double w = 0;
    for (const Control* child : layout_children()) w = std::max(w, child->needed_width());
    return w;
}

double Control::content_height(double width) const {
    double h = 0;
    for (const Control* child : layout_children()) h = std::max(h, child->needed_height(width));
    return h;
}

void Control::arrange() {
    for (Control* child : layout_children()) place_child(*child, {0, 0, box_.w, box_.h});
}

void Control::place_child(Control& child, const Rect& room) {
    // What is too small for a child doesn't squeeze it: it reaches beyond its room.
    auto along = [](LayoutAlign align, double at, double room, double need) {
        if (align == LayoutAlign::fill) return std::pair(at, std::max(room, need));
        const double left = room - need;
        return std::pair(at + (align == LayoutAlign::centre ? left / 2 : align == LayoutAlign::end ? left : 0), need);
    };
    const auto [x, w] = along(child.align_x_, room.x, room.w, child.needed_width());
    const auto [y, h] = along(child.align_y_, room.y, room.h, child.needed_height(w));
    child.set_box({x, y, w, h});
}

void Control::set_box(const Rect& box) {
    const bool new_size = box.w != box_.w || box.h != box_.h;
    if (new_size || box.x != box_.x || box.y != box_.y) {
        box_ = box;
        if (root_view_) root_view_->changed_ = true;
    }
    if (!new_size) return;
    unlaid_ = stale_ = true;
    on_resized();
}

void Control::lay_out() {
    if (!unlaid_) return;
    unlaid_ = false;
    arrange();
    for (size_t i = 0; i < children_.size(); i++) {
        Control& c = *children_[i];
        if (!c.visible_) continue;
        const Place& p = c.place_;
        if (p.kind == Place::inset) {
            place_child(c, {p.edges.left, p.edges.top, box_.w - p.edges.horizontal(), box_.h - p.edges.vertical()});
        } else if (p.kind != Place::flow) {
            const double w = std::max(p.box.w, c.needed_width());
            const double h = std::max(p.box.h, c.needed_height(w));
            c.set_box({p.point.x * (box_.w - w) + p.offset.x + p.box.x, p.point.y * (box_.h - h) + p.offset.y + p.box.y, w, h});
        }
        c.lay_out();
    }
    on_laid_out();
}

Transform Control::to_parent() const {
    const Transform place = Transform::translation(box_.x, box_.y);
    if (render_transform_ == RenderTransform()) return place;
    const RenderTransform& t = render_transform_;
    const Vec2 pivot{t.pivot.x * box_.w, t.pivot.y * box_.h}, to = pivot + t.offset;
    return place * Transform::translation(to.x, to.y) * Transform::rotation(t.rotation) * Transform::scaling(t.scale.x, t.scale.y) *
           Transform::translation(-pivot.x, -pivot.y);
}

Transform Control::to_view() const {
    Transform t;
    for (const Control* c = this; c; c = c->parent_) {
        t = c->to_parent() * t;
        if (c->parent_) t = Transform::translation(c->parent_->children_offset_.x, c->parent_->children_offset_.y) * t;
    }
    return t;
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

Scene::Scene() : ctx_(std::make_unique<Ctx>()) { set_updating(true); }
Scene::~Scene() = default;

}  // namespace tuft
