namespace Client;

/// <summary>Runs work where it is, or on a thread of the pool.</summary>
public sealed class VLDispatcher
{
    public static VLDispatcher Instance { get; } = new();

    public void ToMainThread(Action? action) => action?.Invoke();

    /// <summary>The action must not touch what belongs to the main thread.</summary>
    public void ToBackgroundThread(Action action) => Task.Run(action).Forget();
}
