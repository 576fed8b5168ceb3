namespace Arena;

/// <summary>The characters in the running scene. The game adds them; they are removed when they are destroyed.</summary>
public static class Cast
{
    public static List<Character> Characters { get; set; } = [];
    /// <summary>Only the character of the local player, if there is one.</summary>
    public static List<Character> Players { get; set; } = [];
}
