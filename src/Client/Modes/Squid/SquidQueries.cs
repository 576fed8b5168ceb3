using Protocol.Rooms;

namespace Client;

/// <summary>Looks up the current round and the figures of the playground and the island.</summary>
public static class SquidQueries
{
    static RoundRules Rounds => MatchRules.Of<RoundRules>();

    /// <summary>What the rules say about the current round; null if there is none, e.g. while players roam the island.</summary>
    public static RoundKind? Now => GameManager.GetInstance().GameData.Game is { } room ? KindOf(room.CurrentSquidGame) : null;

    /// <summary>What the rules say about a round; null if the round can't be played.</summary>
    public static RoundKind? KindOf(SquidGameType round) => Enum.GetName(round) is { } name ? Rounds.Kinds.GetValueOrDefault(name) : null;

    extension(GameManager game)
    {
        public SRPlayerController? GetMySRPlayerController() => game.GetSRPlayerController(game.GameData.GetMyPlayer()?.Id);
        public SRPlayerController? GetSRPlayerController(string? playerId) =>
            PlayerControl.Find(game.GameObjectData.SRPlayersDict, playerId) as SRPlayerController;
        public IEnumerable<SRPlayerController> SRFigures() =>
            game.GameObjectData.SRPlayersDict.Values.OfType<SRPlayerController>().Where(figure => figure.IsAlive());
    }

    extension(Util)
    {
        /// <summary>Task id of the current round, e.g. "sr.rg"; empty if there is no round.</summary>
        public static string GetSRTaskID() => Now?.Task ?? "";
    }
}
