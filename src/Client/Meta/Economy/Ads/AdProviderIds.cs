namespace Client;

/// <summary>Who provides advertisements that this game can show.</summary>
public static class AdProviderIds
{
    public const string Local = "local";
}
