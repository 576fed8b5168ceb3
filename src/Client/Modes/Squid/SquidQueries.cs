using Protocol.Rooms;

namespace Client;

/// <summary>Looks up the current round and the figures of the playground and the island.</summary>
public static class SquidQueries
{
    static RoundRules Rounds => MatchRules.Of<RoundRules>();

    /// <summary>The round that is being played; null between rounds.</summary>
    public static RoundKind? Now => GameManager.GetInstance().GameData.Game is { } room ? KindOf(room.CurrentSquidGame) : null;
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
        /// <summary>Id of the current round in missions and analytics; empty between rounds.</summary>
        public static string GetSRTaskID() => Now?.Task ?? "";
    }
}
