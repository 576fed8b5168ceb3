namespace Engine;

/// <summary>What the player used last: a finger, or keys and mouse.</summary>
public static class PlayedBy
{
    /// <summary>False with keys and mouse, also before anything was used.</summary>
    public static bool Touch { get; private set; }

    /// <summary>By the first finger after keys and mouse, and the other way round.</summary>
    public static Action? Changed { get; set; }

    internal static void Notice(bool isTouch)
    {
        if (isTouch == Touch) return;
        Touch = isTouch;
        Stage.Changed();
        Texts.TwinsChanged();
        Safely.Call(Changed);
    }

    /// <summary>Whether this keeps its node out of the player's sight and reach just now.</summary>
    internal static bool Hides(Component component) => component switch
    {
        OnlyTouch { IsLive: true } => !Touch,
        OnlyKeys { IsLive: true } => Touch,
        _ => false,
    };

    internal static void Clear() => (Touch, Changed) = (false, null);
}
