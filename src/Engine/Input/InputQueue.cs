namespace Engine;

/// <summary>Where all input waits for the next frame: the window and drive mode post to it alike.</summary>
public static class InputQueue
{
    static readonly Queue<InputEvent> sWaiting = new();

    public static void Post(InputEvent what) => sWaiting.Enqueue(what);

    internal static bool TryTake(out InputEvent next) => sWaiting.TryDequeue(out next);

    internal static void Clear() => sWaiting.Clear();
}
