namespace Client;

/// <summary>Lists the zones of a scene and the mini-games that they open.</summary>
public sealed class MiniGameManager : Component
{
    [Field] public List<MiniGameHolder> MiniGames = [];
}
