namespace Engine;

/// <summary>
/// State of the keyboard. Keys are named by their labels: <c>W</c>, <c>Space</c>, <c>Enter</c>, <c>Left</c>, <c>Escape</c>, <c>Ctrl</c>. A letter means the key
/// in the place where an American keyboard has it, so that W, A, S and D lie together on every keyboard.
/// </summary>
public static class Keys
{
    static readonly HashSet<string> sDown = new(StringComparer.OrdinalIgnoreCase);
    static readonly HashSet<string> sWentDown = new(StringComparer.OrdinalIgnoreCase);
    static readonly Dictionary<string, string> sPrinted = new(StringComparer.OrdinalIgnoreCase);

    /// <summary>Whether a key is held. Always false while a text field is edited.</summary>
    public static bool IsDown(string key) => InputField.Focused == null && sDown.Contains(Printed(key));

    /// <summary>True if any key was pressed in this frame. Keys for a widget don't count, nor do keys such as Alt, which may begin a shortcut.</summary>
    public static bool AnyWentDown => sWentDown.Any(static key => key is not ("Alt" or "AltGr" or "Ctrl" or "Shift") && !InputField.Wants(key));

    public static bool WentDown(string key) => WasTyped(Printed(key));

    /// <summary>Whether the key with this label was pressed in this frame, wherever it lies. For codes that the player reads and types in.</summary>
    public static bool WasTyped(string sign) => sWentDown.Contains(sign) && !InputField.Wants(sign);

    /// <summary>Label of a key on the player's own keyboard.</summary>
    public static string Printed(string key) => sPrinted.GetValueOrDefault(key, key);

    public static float Axis(string name) => name switch
    {
        "Horizontal" => OneIfDown("Right", "D") - OneIfDown("Left", "A"),
        "Vertical" => OneIfDown("Up", "W") - OneIfDown("Down", "S"),
        _ => 0,
    };

    /// <summary>Whether the key with this label is held, also while a text field is edited.</summary>
    internal static bool IsHeld(string key) => sDown.Contains(key);

    /// <summary>Reads the labels that the player's keyboard has where an American one has the letters.</summary>
    internal static void Learn(Func<char, string> printed)
    {
        for (char letter = 'A'; letter <= 'Z'; letter++)
        {
            string key = $"{letter}", oldLabel = Printed(key);
            sPrinted[key] = printed(letter);
            // If the key is held now, its release will be reported with the new label. The old label would stay down for ever.
            if (Printed(key) != oldLabel) sDown.Remove(oldLabel);
        }
        Texts.KeyTextsChanged();
    }

    internal static void BeginFrame() => sWentDown.Clear();

    /// <param name="isTaken">True if a widget has already handled the key.</param>
    /// <returns>False if the key was already held and only repeats itself.</returns>
    internal static bool Press(string key, bool isTaken)
    {
        if (!sDown.Add(key)) return false;
        if (!isTaken && !InputField.Wants(key)) sWentDown.Add(key);
        return true;
    }

    internal static void Release(string key) => sDown.Remove(key);

    internal static void Clear()
    {
        sDown.Clear();
        sWentDown.Clear();
        sPrinted.Clear();
    }

    /// <summary>Returns the name of a key, which is the same for keys with the same meaning, such as both Shift keys.</summary>
    internal static string NameOf(string key) => key.Replace(" ", "") switch
    {
        "Return" or "KeypadEnter" => "Enter",
        "LeftShift" or "RightShift" => "Shift",
        "LeftCtrl" or "RightCtrl" or "LeftControl" or "RightControl" or "LeftGUI" or "RightGUI"
            or "LeftCommand" or "RightCommand" or "Control" => "Ctrl",
        "LeftAlt" => "Alt",
        // Types the third character of a key on most keyboards.
        "RightAlt" or "ModeSwitch" => "AltGr",
        var name when name.StartsWith("Keypad", StringComparison.Ordinal) => name["Keypad".Length..],
        var name => name,
    };

    static int OneIfDown(string arrow, string letter) => IsDown(arrow) || IsDown(letter) ? 1 : 0;
}
