namespace Arena;

/// <summary>The characters in the running scene. The game adds them; they are removed when they are destroyed.</summary>
public static class Cast
{
    public static List<Character> Characters { get; set; } = [];
    /// <summary>Characters of players. The first is that of the local player.</summary>
    public static List<Character> Players { get; set; } = [];
}
