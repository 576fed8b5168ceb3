using Tarsel.Logging;

namespace VelMora.Tests;

/// <summary>Overlay with log messages for testers.</summary>
public sealed class DebugView : Component
{
    const string kTemplate = "prefabs/tester";
    const int kMaxLines = 14;

    static DebugView? instance;

    [Field] Label mLines = null!;
    readonly Queue<string> mShownLines = [];

    /// <summary>Returns the overlay. Creates it if there is none yet.</summary>
    public static DebugView? GetInstance()
    {
        if (!instance.IsAlive()) instance = Scenes.Find<DebugView>(includeInactive: true) ?? Content.Get<Template>(kTemplate)?.Make().Get<DebugView>();
        return instance;
    }

    public static void Show() => GetInstance()?.Node.Active = true;

    protected override void OnCreated() => instance = this;

    /// <summary>Writes a line to the log, and to the overlay if there is one.</summary>
    public static void Log(string line)
    {
        DebugLogger.Log(line);
        if (instance.IsAlive()) instance.Add(line);
    }

    void Add(string line)
    {
        mShownLines.Enqueue(Label.Escape(line));
        if (mShownLines.Count > kMaxLines) mShownLines.Dequeue();
        mLines.Text = string.Join('\n', mShownLines);
    }
}
