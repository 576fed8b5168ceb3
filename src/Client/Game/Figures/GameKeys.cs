namespace Client;

/// <summary>Keys for the running game. While a screen covers the game, the keys are meant for that screen, and are ignored here.</summary>
public static class GameKeys
{
    static (long Frame, bool Covered) sLastCheck = (-1, false);

    /// <summary>True while a screen covers the middle of the game.</summary>
    public static bool AreCovered
    {
        get
        {
            if (sLastCheck.Frame != Clock.Frame)
            {
                Node? middle = Pointer.TargetAt(Engine.Screen.Size / 2);
                sLastCheck = (Clock.Frame, IsOfScreen(middle));
            }
            return sLastCheck.Covered;
        }
    }

    public static bool WentDown(string key) => Keys.WentDown(key) && !AreCovered;

    /// <summary>Whether the key with this label was pressed in this frame, wherever it lies on the keyboard.</summary>
    public static bool WasTyped(string sign) => Keys.WasTyped(sign) && !AreCovered;

    /// <summary>Direction from joystick and keys. Its length may exceed 1.</summary>
    public static Vector2 Way(Stick? stick = null)
    {
        if (AreCovered) return default;
        Vector2 ofStick = stick?.Value ?? default;
        Vector2 ofKeys = new(Keys.Axis("Horizontal"), Keys.Axis("Vertical"));
        return ofStick + ofKeys;
    }

    static bool IsOfScreen(Node? node) => node?.GetAbove<PopUp>() is not null || node?.GetAbove<QZAbstractGameScreen>() is not null;
}
