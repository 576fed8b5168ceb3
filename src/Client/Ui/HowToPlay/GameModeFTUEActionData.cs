namespace Client;

/// <summary>Whose rules are shown, and what follows them.</summary>
public sealed class GameModeFTUEActionData
{
    public string GameId = "";
    public Action<string>? OnFTUEComplete;
}
