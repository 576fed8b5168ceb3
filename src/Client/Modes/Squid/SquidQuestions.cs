namespace Client;

/// <summary>What the playground asks about its room.</summary>
public static class SquidQuestions
{
    extension(GameManager game)
    {
        public Component? GetMySRPlayerController() => game.GetSRPlayerController(game.GameData.GetMyPlayer()?.Id);
        public Component? GetSRPlayerController(string? playerId) => PlayerControl.Find(game.GameObjectData.SRPlayersDict, playerId);
    }
}
