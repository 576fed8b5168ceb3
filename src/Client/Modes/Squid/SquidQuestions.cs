namespace Client;

/// <summary>What the playground asks about its room.</summary>
public static class SquidQuestions
{
    extension(GameManager game)
    {
        public SRPlayerController? GetMySRPlayerController() => game.GetSRPlayerController(game.GameData.GetMyPlayer()?.Id);
        public SRPlayerController? GetSRPlayerController(string? playerId) =>
            PlayerControl.Find(game.GameObjectData.SRPlayersDict, playerId) as SRPlayerController;
        public IEnumerable<SRPlayerController> SRFigures() =>
            game.GameObjectData.SRPlayersDict.Values.OfType<SRPlayerController>().Where(figure => figure.IsAlive());
    }
}
