namespace Client;

/// <summary>Texts and images with which a mini-game of Pool Party is announced before it starts.</summary>
public sealed class MiniGameUIDetail
{
    public string GameId = "";
    public Sprite GameSmallIcon = null!;
    [Term] public string GameName = "", GameDescText = "";

    /// <summary>Large image of the mini-game: the name of a sprite, or a web address.</summary>
    public string GameLargeIconUrl = "";
}
