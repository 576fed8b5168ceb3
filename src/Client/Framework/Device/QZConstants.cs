namespace QZ;

/// <summary>Name of the game and scheme of its links.</summary>
public static class QZConstants
{
    public const string AppName = "Quorrels";
    public const string CustomScheme = "quorrels";
}
