using System.Diagnostics.CodeAnalysis;

namespace Engine;

/// <summary>Checks whether a node or component still exists, and cancels asynchronous code whose component is gone.</summary>
public static class Alive
{
    public static bool IsAlive([NotNullWhen(true)] this Node? node) => node is { IsDestroyed: false };

    public static bool IsAlive([NotNullWhen(true)] this Component? component) => component is { IsDestroyed: false };

    /// <summary>
    /// Waits for the work. If the component is gone by then, throws <see cref="OperationCanceledException"/>, so that the code after
    /// <c>await Fetch().For(this)</c> doesn't run.
    /// </summary>
    public static async Task For(this Task work, Component owner)
    {
        await work;
        ThrowIfGone(owner);
    }

    /// <inheritdoc cref="For(Task, Component)"/>
    public static async Task<T> For<T>(this Task<T> work, Component owner)
    {
        T result = await work;
        ThrowIfGone(owner);
        return result;
    }

    /// <inheritdoc cref="For(Task, Component)"/>
    public static async Task<T?> For<T>(this Job<T> work, Component owner)
    {
        T? result = await work;
        ThrowIfGone(owner);
        return result;
    }

    static void ThrowIfGone(Component owner)
    {
        if (!owner.IsAlive()) throw new OperationCanceledException();
    }
}
