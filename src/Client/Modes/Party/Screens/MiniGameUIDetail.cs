namespace Client;

/// <summary>What the poster of a game says.</summary>
public sealed class MiniGameUIDetail
{
    public string GameId = "";
    public Sprite GameSmallIcon = null!;
    [Term] public string GameName = "", GameDescText = "";

    /// <summary>A picture of the game's own, or one from the web.</summary>
    public string GameLargeIconUrl = "";
}
