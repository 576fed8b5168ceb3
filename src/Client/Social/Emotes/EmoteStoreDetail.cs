namespace Client;

/// <summary>An emote as a thing that one can own.</summary>
public readonly record struct EmoteStoreDetail(EmoteData Data)
{
    public GameElement? GetGameElement => GameElementManager.GetGameElementById(Data.Id);

    /// <summary>This version of the game can show it.</summary>
    public bool IsSupportedByClient => GetGameElement?.IsSupportedByClient == true;
}
