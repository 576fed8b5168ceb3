namespace Client;

/// <summary>What the party asks about its room.</summary>
public static class PartyQuestions
{
    extension(GameManager game)
    {
        public bool IsFloorIsLava => game.CurrentDPGMiniGameId == "fil";
        public bool IsGoForGold => game.CurrentDPGMiniGameId == "gfg";
        public Component? GetMyDPGPlayerController() => game.GetDPGPlayerController(game.GameData.State.MyPlayer()?.Id);
        public Component? GetDPGPlayerController(string? playerId) => PlayerControl.Find(game.GameObjectData.DPGPlayersDict, playerId);
    }
}
