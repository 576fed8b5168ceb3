namespace Tarsel.Analytics;

/// <summary>Types of providers that the settings can activate. Other names are ignored.</summary>
public static class ProviderTypes
{
    public const string Amplitude = "Amplitude";
    public const string Singular = "Singular";
    public const string DeltaDNA = "DeltaDNA";
    public const string Flurry = "Flurry";
    public const string Adjust = "Adjust";
}
