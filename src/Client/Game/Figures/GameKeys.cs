namespace Client;

/// <summary>The keys as the running game hears them: not while a screen lies over it, for then they are meant for that.</summary>
public static class GameKeys
{
    static (long Frame, bool Covered) sLook = (-1, false);

    /// <summary>A screen, such as the settings or the list of voices, lies over the middle of the game.</summary>
    public static bool AreCovered
    {
        get
        {
            if (sLook.Frame != Clock.Frame) sLook = (Clock.Frame, IsOfScreen(Pointer.TargetAt(Engine.Screen.Size / 2)));
            return sLook.Covered;
        }
    }

    public static bool WentDown(string key) => Keys.WentDown(key) && !AreCovered;

    /// <summary>A sign of a code, wherever its key lies.</summary>
    public static bool WasTyped(string sign) => Keys.WasTyped(sign) && !AreCovered;

    /// <summary>Where to walk, by stick and keys; may be longer than 1.</summary>
    public static Vector2 Way(Stick? stick = null) =>
        AreCovered ? default : (stick?.Value ?? default) + new Vector2(Keys.Axis("Horizontal"), Keys.Axis("Vertical"));

    static bool IsOfScreen(Node? node) => node?.GetAbove<PopUp>() is not null || node?.GetAbove<QZAbstractGameScreen>() is not null;
}
