namespace Tarsel.Analytics;

/// <summary>Names under which the game logs its events.</summary>
public static class AnalyticsConstants
{
    public const string AppProductName = "Quorrels";
    public const string AppProductCode = "zor";
}
