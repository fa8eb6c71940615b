// A function that is called only while the call lasts that it is given to. Nothing is kept of it, so that handing one over costs nothing:
//
//     void cel(Ctx& c, FunctionRef<void(Ctx&)> path, Colour fill);
//     cel(c, [&](Ctx& c) { c.rect(0, 0, w, h); }, "#F2A65A");
//
// What is kept for later is a std::function.
#pragma once
#include <concepts>
#include <memory>
#include <type_traits>

namespace tuft {

template <class Signature>
class FunctionRef;

template <class Answer, class... Given>
class FunctionRef<Answer(Given...)> {
public:
    FunctionRef() = default;  // nothing to call
    template <class F>
        requires(!std::same_as<F, FunctionRef> && !std::is_function_v<F> &&
                 std::is_invocable_r_v<Answer, const F&, Given...>)
    FunctionRef(const F& does)
        : of_(std::addressof(does)), call_([](const void* of, Given... given) -> Answer { return (*static_cast<const F*>(of))(static_cast<Given&&>(given)...); }) {
        if constexpr (requires { does == nullptr; })
            if (does == nullptr) call_ = nullptr;  // a std::function without any
    }
    FunctionRef(Answer (*does)(Given...))
        : of_(reinterpret_cast<const void*>(does)),
          call_([](const void* of, Given... given) -> Answer {
              return reinterpret_cast<Answer (*)(Given...)>(const_cast<void*>(of))(static_cast<Given&&>(given)...);
          }) {
        if (!does) call_ = nullptr;
    }

    template <class F>
        requires(!std::same_as<F, FunctionRef>)
    FunctionRef& operator=(const F&) = delete;  // it would be gone with the line

    explicit operator bool() const { return call_; }
    Answer operator()(Given... given) const { return call_(of_, static_cast<Given&&>(given)...); }

private:
    const void* of_ = nullptr;
    Answer (*call_)(const void*, Given...) = nullptr;
};

}  // namespace tuft
