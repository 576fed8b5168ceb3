namespace Engine.Tests;

/// <summary>Records the callbacks of its life cycle, in one list for all recorders.</summary>
public class Recorder : Component
{
    public static readonly List<string> Calls = [];

    /// <summary>Receives the name of each callback.</summary>
    public Action<string>? Does;

    protected override void OnCreated() => Note("created");
    protected override void OnEnabled() => Note("enabled");
    protected override void OnFirstFrame() => Note("first");
    protected override void OnFrame() => Note("frame");
    protected override void OnLateFrame() => Note("late");
    protected override void OnStep() => Note("step");
    protected override void OnDisabled() => Note("disabled");
    protected override void OnDestroyed() => Note("destroyed");
    protected override void OnPaused(bool paused) => Note(paused ? "paused" : "resumed");
    protected override void OnQuit() => Note("quit");

    /// <summary>Returns and deletes the recorded calls, such as "Door.created Door.enabled".</summary>
    public static string Take()
    {
        var calls = string.Join(" ", Calls);
        Calls.Clear();
        return calls;
    }

    void Note(string what)
    {
        Calls.Add($"{Node.Name}.{what}");
        Does?.Invoke(what);
    }
}
