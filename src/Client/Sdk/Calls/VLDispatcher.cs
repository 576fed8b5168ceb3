namespace Client;

/// <summary>Runs work in its place: on the thread of the frames, or beside it.</summary>
public sealed class VLDispatcher
{
    static VLDispatcher? sInstance;

    public static VLDispatcher Instance => sInstance ??= new VLDispatcher();

    /// <summary>Called on the main thread, the action has run when this returns; from any other it waits for the next frame.</summary>
    public void ToMainThread(Action action) => Run(App.Frames, action).Forget();

    /// <summary>The action must leave alone what the frames use.</summary>
    public void ToBackgroundThread(Action action) => Task.Run(action).Forget();

    static async Task Run(SynchronizationContext context, Action action)
    {
        await context;
        action();
    }
}
