namespace Arena;

/// <summary>Who is in the running scene; the game enters them, and they leave it by themselves.</summary>
public static class Cast
{
    public static List<Character> Characters { get; set; } = [];
    /// <summary>The first is mine.</summary>
    public static List<Character> Players { get; set; } = [];
}
