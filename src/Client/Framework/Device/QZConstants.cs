namespace QZ;

/// <summary>Who this program is.</summary>
public static class QZConstants
{
    public const string AppName = "Quorrels";
    public const string CustomScheme = "quorrels";
}
