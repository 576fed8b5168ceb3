namespace Engine;

/// <summary>Shows notifications on the player's desktop. Can be used from any thread.</summary>
public static class DesktopNotices
{
    static readonly Lock sGate = new();
    static readonly List<DesktopNotice> sShown = [];
    static NoticeBus? sBus;

    /// <summary>Notifications that were neither clicked, replaced nor cleared, oldest first.</summary>
    public static IReadOnlyList<DesktopNotice> Shown
    {
        get { lock (sGate) return [.. sShown]; }
    }

    public static void Show(DesktopNotice notice)
    {
        lock (sGate)
        {
            sShown.RemoveAll(older => older.Tag == notice.Tag);
            sShown.Add(notice);
            if (!App.Options.Headless) (sBus ??= new()).Show(notice);
        }
    }

    public static void Clear()
    {
        lock (sGate)
        {
            foreach (var notice in sShown) sBus?.Remove(notice.Tag);
            sShown.Clear();
        }
    }

    /// <summary>Called when the player has clicked a notification.</summary>
    internal static void Choose(string tag)
    {
        DesktopNotice? chosen;
        lock (sGate)
        {
            chosen = sShown.Find(notice => notice.Tag == tag);
            if (chosen is not null) sShown.Remove(chosen);
        }
        if (chosen is null) return;
        GameWindow.AskForFront();
        if (chosen.Chosen is { } call) App.Post(call);
    }
}
