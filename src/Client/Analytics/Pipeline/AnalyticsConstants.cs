namespace Tarsel.Analytics;

/// <summary>Under which names the game reports its events.</summary>
public static class AnalyticsConstants
{
    public const string AppProductName = "Quorrels";
    public const string AppProductCode = "zor";
}
