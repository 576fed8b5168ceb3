namespace Client;

/// <summary>Which zones of a scene open which mini-games.</summary>
public sealed class MiniGameManager : Component
{
    [Field] public List<MiniGameHolder> MiniGames = [];
}
