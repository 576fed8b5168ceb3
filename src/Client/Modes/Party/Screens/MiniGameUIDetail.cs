namespace Client;

/// <summary>Texts and images on the poster of a game.</summary>
public sealed class MiniGameUIDetail
{
    public string GameId = "";
    public Sprite GameSmallIcon = null!;
    [Term] public string GameName = "", GameDescText = "";

    /// <summary>Large image of the poster: the name of a sprite, or a web address.</summary>
    public string GameLargeIconUrl = "";
}
