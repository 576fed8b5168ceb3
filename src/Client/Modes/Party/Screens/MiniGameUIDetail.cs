namespace Client;

/// <summary>Texts and images on the poster of a game.</summary>
public sealed class MiniGameUIDetail
{
    public string GameId = "";
    public Sprite GameSmallIcon = null!;
    [Term] public string GameName = "", GameDescText = "";

    /// <summary>Name of the poster's large image among the game's content, or its web address.</summary>
    public string GameLargeIconUrl = "";
}
