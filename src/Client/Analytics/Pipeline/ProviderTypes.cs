namespace Tarsel.Analytics;

/// <summary>The receivers that the settings can switch on; any other name builds nothing.</summary>
public static class ProviderTypes
{
    public const string Amplitude = "Amplitude";
    public const string Singular = "Singular";
    public const string DeltaDNA = "DeltaDNA";
    public const string Flurry = "Flurry";
    public const string Adjust = "Adjust";
}
