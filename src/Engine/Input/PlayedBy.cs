namespace Engine;

/// <summary>Whether the player currently uses touch, or keyboard and mouse.</summary>
public static class PlayedBy
{
    /// <summary>True for touch, false for keyboard and mouse, and before any input.</summary>
    public static bool Touch { get; private set; }

    /// <summary>Called when the player changes from touch to keyboard and mouse, or back.</summary>
    public static Action? Changed { get; set; }

    internal static void Notice(bool isTouch)
    {
        if (isTouch == Touch) return;
        Touch = isTouch;
        Stage.Changed();
        Texts.KeyTextsChanged();
        Safely.Call(Changed);
    }

    /// <summary>Whether the component hides its node now, because the node is only for touch or only for keyboard and mouse.</summary>
    internal static bool Hides(Component component) => component switch
    {
        OnlyTouch { IsLive: true } => !Touch,
        OnlyKeys { IsLive: true } => Touch,
        _ => false,
    };

    internal static void Clear()
    {
        Touch = false;
        Changed = null;
    }
}
