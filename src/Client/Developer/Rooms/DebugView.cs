using Tarsel.Logging;

namespace VelMora.Tests;

/// <summary>What testers read above the game.</summary>
public sealed class DebugView : Component
{
    const string kTemplate = "prefabs/tester";
    const int kLines = 14;

    static DebugView? instance;

    [Field] Label mLines = null!;
    readonly Queue<string> mTold = [];

    public static DebugView? GetInstance() =>
        instance.IsAlive() ? instance : instance = Scenes.Find<DebugView>(inactive: true) ?? Content.Get<Template>(kTemplate)?.Make().Get<DebugView>();

    public static void Show() => GetInstance()?.Node.Active = true;

    protected override void OnCreated() => instance = this;

    /// <summary>For the log, and for the overlay if somebody has it open.</summary>
    public static void Tell(string line)
    {
        DebugLogger.Log(line);
        if (instance.IsAlive()) instance.Add(line);
    }

    void Add(string line)
    {
        mTold.Enqueue(Label.Escape(line));
        if (mTold.Count > kLines) mTold.Dequeue();
        mLines.Text = string.Join('\n', mTold);
    }
}
