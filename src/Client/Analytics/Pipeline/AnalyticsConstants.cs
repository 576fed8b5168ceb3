namespace Tarsel.Analytics;

/// <summary>Name and short code of the game in analytics.</summary>
public static class AnalyticsConstants
{
    public const string AppProductName = "Quorrels";
    public const string AppProductCode = "zor";
}
