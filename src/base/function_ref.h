// A parameter type for callbacks that are only called during the call that they are passed to. It allocates no memory.
//
//     void cel(Ctx& c, FunctionRef<void(Ctx&)> path, Colour fill);
//     cel(c, [&](Ctx& c) { c.rect(0, 0, w, h); }, "#F2A65A");
//
// Use std::function for callbacks that are stored and called later.
#pragma once
#include <concepts>
#include <memory>
#include <type_traits>

namespace tuft {

template <class Signature>
class FunctionRef;

template <class Result, class... Arguments>
class FunctionRef<Result(Arguments...)> {
public:
    FunctionRef() = default;  // refers to nothing, and converts to false

    // Refers to a lambda or another object that can be called.
    template <class F>
        requires(!std::same_as<F, FunctionRef> && !std::is_function_v<F> &&
                 std::is_invocable_r_v<Result, const F&, Arguments...>)
    FunctionRef(const F& function)
        : target_(std::addressof(function)),
          call_([](const void* target, Arguments... arguments) -> Result {
              return (*static_cast<const F*>(target))(static_cast<Arguments&&>(arguments)...);
          }) {
        // An empty std::function becomes an empty reference.
        if constexpr (requires { function == nullptr; })
            if (function == nullptr) call_ = nullptr;
    }

    // Refers to a plain function.
    FunctionRef(Result (*function)(Arguments...))
        : target_(reinterpret_cast<const void*>(function)),
          call_([](const void* target, Arguments... arguments) -> Result {
              const auto function = reinterpret_cast<Result (*)(Arguments...)>(const_cast<void*>(target));
              return function(static_cast<Arguments&&>(arguments)...);
          }) {
        if (!function) call_ = nullptr;
    }

    // A lambda can't be assigned, because it is destroyed at the end of the statement.
    template <class F>
        requires(!std::same_as<F, FunctionRef>)
    FunctionRef& operator=(const F&) = delete;

    explicit operator bool() const { return call_; }
    Result operator()(Arguments... arguments) const { return call_(target_, static_cast<Arguments&&>(arguments)...); }

private:
    const void* target_ = nullptr;
    Result (*call_)(const void* target, Arguments...) = nullptr;
};

}  // namespace tuft
