namespace Client;

/// <summary>Ids of the ad providers that the game supports.</summary>
public static class AdProviderIds
{
    public const string Local = "local";
}
