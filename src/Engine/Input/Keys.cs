namespace Engine;

/// <summary>
/// The keyboard. Names are those printed on the keys: <c>W</c>, <c>Space</c>, <c>Enter</c>, <c>Left</c>, <c>Escape</c>, <c>Ctrl</c>.
/// A letter means the key that lies where an American keyboard has it, so that W A S D lie together on all.
/// </summary>
public static class Keys
{
    static readonly HashSet<string> sDown = new(StringComparer.OrdinalIgnoreCase);
    static readonly HashSet<string> sWentDown = new(StringComparer.OrdinalIgnoreCase);
    static readonly Dictionary<string, string> sPrinted = new(StringComparer.OrdinalIgnoreCase);

    public static bool IsDown(string key) => InputField.Focused == null && sDown.Contains(Printed(key));

    /// <summary>Not by one that only changes others: it may lead to another window.</summary>
    public static bool AnyWentDown => sWentDown.Any(static key => key is not ("Alt" or "AltGr" or "Ctrl" or "Shift") && !InputField.Wants(key));

    public static bool WentDown(string key) => WasTyped(Printed(key));

    /// <summary>By what is printed on the key, wherever it lies: for codes that the player reads.</summary>
    public static bool WasTyped(string sign) => sWentDown.Contains(sign) && !InputField.Wants(sign);

    /// <summary>What the player's own keyboard shows on a key.</summary>
    public static string Printed(string key) => sPrinted.GetValueOrDefault(key, key);

    public static float Axis(string name) => name switch
    {
        "Horizontal" => Sign("Right", "D") - Sign("Left", "A"),
        "Vertical" => Sign("Up", "W") - Sign("Down", "S"),
        _ => 0,
    };

    /// <summary>Also while a text is edited.</summary>
    internal static bool IsHeld(string key) => sDown.Contains(key);

    /// <summary>Takes over what this keyboard shows where an American one has each letter.</summary>
    internal static void Learn(Func<char, string> printed)
    {
        for (char letter = 'A'; letter <= 'Z'; letter++)
        {
            string place = $"{letter}", before = Printed(place);
            sPrinted[place] = printed(letter);
            // held just now, it will be let go by its new name
            if (Printed(place) != before) sDown.Remove(before);
        }
        Texts.TwinsChanged();
    }

    internal static void BeginFrame() => sWentDown.Clear();

    /// <param name="isTaken">Somebody else has answered it already.</param>
    /// <returns>False for a key that is held and only repeats itself.</returns>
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

    /// <summary>One name for keys that mean the same.</summary>
    internal static string NameOf(string key) => key.Replace(" ", "") switch
    {
        "Return" or "KeypadEnter" => "Enter",
        "LeftShift" or "RightShift" => "Shift",
        "LeftCtrl" or "RightCtrl" or "LeftControl" or "RightControl" or "LeftGUI" or "RightGUI"
            or "LeftCommand" or "RightCommand" or "Control" => "Ctrl",
        "LeftAlt" => "Alt",
        // writes the third sign of a key on most keyboards
        "RightAlt" or "ModeSwitch" => "AltGr",
        var name when name.StartsWith("Keypad", StringComparison.Ordinal) => name["Keypad".Length..],
        var name => name,
    };

    static int Sign(string arrow, string letter) => IsDown(arrow) || IsDown(letter) ? 1 : 0;
}
