using System.Collections.Concurrent;
using System.Reflection;

namespace Engine;

/// <summary>A handler that a template has bound by name, as in <c>tapped="#Door.Open"</c>.</summary>
sealed class BoundCall(object target, BoundOperation operation)
{
    static readonly ConcurrentDictionary<Type, MethodInfo> sRunners = new();

    internal object Target => target;
    internal BoundOperation Operation => operation;

    /// <summary>Whether a template can bind handlers of this type: they may have up to four parameters and no return value.</summary>
    internal static bool CanBe(Type handler) =>
        handler.GetMethod("Invoke") is { } invoke && invoke.ReturnType == typeof(void) && invoke.GetParameters().Length <= 4;

    internal Delegate ToDelegate(Type handler) => Delegate.CreateDelegate(handler, this, sRunners.GetOrAdd(handler, FindRunner));

    static MethodInfo FindRunner(Type handler)
    {
        var types = handler.GetMethod("Invoke")!.GetParameters().Select(parameter => parameter.ParameterType).ToArray();
        var runner = typeof(BoundCall).GetMethod("Run" + types.Length, BindingFlags.Instance | BindingFlags.NonPublic)!;
        return types.Length == 0 ? runner : runner.MakeGenericMethod(types);
    }

    void Run0() => Run([]);
    void Run1<A>(A a) => Run([a]);
    void Run2<A, B>(A a, B b) => Run([a, b]);
    void Run3<A, B, C>(A a, B b, C c) => Run([a, b, c]);
    void Run4<A, B, C, D>(A a, B b, C c, D d) => Run([a, b, c, d]);

    void Run(ReadOnlySpan<object?> given)
    {
        if (target is Node { IsDestroyed: true } or Component { IsDestroyed: true }) return;
        try { operation.Run(target, given); }
        catch (Exception error) { Log.Error(error, target); }
    }
}
