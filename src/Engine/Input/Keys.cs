namespace Engine;

/// <summary>The keyboard. Names are those printed on the keys: <c>W</c>, <c>Space</c>, <c>Enter</c>, <c>Left</c>, <c>Escape</c>, <c>Ctrl</c>.</summary>
public static class Keys
{
    static readonly HashSet<string> sDown = new(StringComparer.OrdinalIgnoreCase);
    static readonly HashSet<string> sWentDown = new(StringComparer.OrdinalIgnoreCase);

    public static bool IsDown(string key) => InputField.Focused == null && sDown.Contains(key);

    /// <summary>Not by one that only changes others: it may lead to another window.</summary>
    public static bool AnyWentDown => InputField.Focused == null && sWentDown.Any(static key => key is not ("Alt" or "AltGr" or "Ctrl" or "Shift"));

    public static bool WentDown(string key) => InputField.Focused == null && sWentDown.Contains(key);

    public static float Axis(string name) => name switch
    {
        "Horizontal" => Sign("Right", "D") - Sign("Left", "A"),
        "Vertical" => Sign("Up", "W") - Sign("Down", "S"),
        _ => 0,
    };

    /// <summary>Also while a text is edited.</summary>
    internal static bool IsHeld(string key) => sDown.Contains(key);

    internal static void BeginFrame() => sWentDown.Clear();

    internal static void Press(string key)
    {
        key = NameOf(key);
        if (sDown.Add(key) && InputField.Focused == null) sWentDown.Add(key);
    }

    internal static void Release(string key) => sDown.Remove(NameOf(key));

    internal static void Clear()
    {
        sDown.Clear();
        sWentDown.Clear();
    }

    /// <summary>One name for keys that mean the same.</summary>
    internal static string NameOf(string key) => key.Replace(" ", "") switch
    {
        "Return" or "KeypadEnter" => "Enter",
        "LeftShift" or "RightShift" => "Shift",
        "LeftCtrl" or "RightCtrl" or "LeftControl" or "RightControl" or "LeftGUI" or "RightGUI" or "Control" => "Ctrl",
        "LeftAlt" => "Alt",
        // writes the third sign of a key on most keyboards
        "RightAlt" or "ModeSwitch" => "AltGr",
        var name => name,
    };

    static int Sign(string arrow, string letter) => IsDown(arrow) || IsDown(letter) ? 1 : 0;
}
