using Protocol.Rooms;

namespace Client;

/// <summary>What the playground asks about its room.</summary>
public static class SquidQuestions
{
    static RoundRules Rounds => MatchRules.Of<RoundRules>();

    /// <summary>The round that is played now; null between them.</summary>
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
        /// <summary>What missions call the playground round that runs; empty between them.</summary>
        public static string GetSRTaskID() => Now?.Task ?? "";
    }
}
