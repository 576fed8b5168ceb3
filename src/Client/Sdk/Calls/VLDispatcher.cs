namespace Client;

/// <summary>Runs actions on the main thread or on a background thread.</summary>
public sealed class VLDispatcher
{
    static VLDispatcher? sInstance;

    public static VLDispatcher Instance => sInstance ??= new VLDispatcher();

    /// <summary>Runs an action on the main thread: at once if called there, or else in the next frame.</summary>
    public void ToMainThread(Action action) => Run(App.Frames, action).Forget();

    /// <summary>Runs an action on a background thread. It must not use anything that belongs to the main thread.</summary>
    public void ToBackgroundThread(Action action) => Task.Run(action).Forget();

    static async Task Run(SynchronizationContext context, Action action)
    {
        // The rest runs in the context.
        await context;
        action();
    }
}
