namespace Client;

/// <summary>An emote and its entry in the catalogue.</summary>
public readonly record struct EmoteStoreDetail(EmoteData Data)
{
    public GameElement? GetGameElement => GameElementManager.GetGameElementById(Data.Id);

    /// <summary>True if this version of the client can show the emote.</summary>
    public bool IsSupportedByClient => GetGameElement?.IsSupportedByClient == true;
}
