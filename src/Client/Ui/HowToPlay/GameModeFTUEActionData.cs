namespace Client;

/// <summary>The mode whose rules are shown, and what happens afterwards.</summary>
public sealed class GameModeFTUEActionData
{
    public string GameId = "";
    public Action<string>? OnFTUEComplete;
}
