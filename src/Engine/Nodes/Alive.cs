using System.Diagnostics.CodeAnalysis;

namespace Engine;

/// <summary>Tells whether something still exists, and ends with it what waits.</summary>
public static class Alive
{
    public static bool IsAlive([NotNullWhen(true)] this Node? node) => node is { IsDestroyed: false };

    public static bool IsAlive([NotNullWhen(true)] this Component? component) => component is { IsDestroyed: false };

    /// <summary>
    /// <c>await Fetch().For(this)</c>: the rest of the operation runs only if its component still exists by then.
    /// Else it ends as a cancelled task, and so does whoever awaits it.
    /// </summary>
    public static async Task For(this Task work, Component owner)
    {
        await work;
        EndWith(owner);
    }

    /// <inheritdoc cref="For(Task, Component)"/>
    public static async Task<T> For<T>(this Task<T> work, Component owner)
    {
        T result = await work;
        EndWith(owner);
        return result;
    }

    /// <inheritdoc cref="For(Task, Component)"/>
    public static async Task<T?> For<T>(this Job<T> work, Component owner)
    {
        T? result = await work;
        EndWith(owner);
        return result;
    }

    static void EndWith(Component owner)
    {
        if (!owner.IsAlive()) throw new OperationCanceledException();
    }
}
